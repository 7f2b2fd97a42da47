/**
 * Gives the Hindi wording for the team's staff screens, keyed by the English sentence itself. A
 * key has to match the English text character for character, including the curly apostrophe in
 * "employee’s" and the long dash, so rewording the English means changing the key here and in the
 * Korean table. Placeholders such as {x}, {t} and {n} must survive in the translation but may
 * move: "{x} {t} by manager override" puts the manager first here. The text for "clocked in" has
 * to read well on its own and inside such a sentence. Many entries are shorter than the English
 * and not word for word.
 */
export const TEXTS = {
  "An employer has set this person a new password and could have answered in their name, so the invitation ended. You can send it again.":
    "किसी नियोक्ता ने इनका पासवर्ड बदल दिया है और इनके नाम से जवाब दे सकता था, इसलिए बुलावा ख़त्म हुआ। आप इसे फिर भेज सकते हैं।",
  "An employer of this person could have answered in their name.":
    "इनका कोई नियोक्ता इनके नाम से जवाब दे सकता था।",
  "Invitation ended": "बुलावा ख़त्म",
  "Invite again": "फिर बुलाएँ",
  "{x} {t} by manager override": "मैनेजर ने {x} को {t} किया",
  "All staff": "सभी स्टाफ़",
  "Clock-in override": "ड्यूटी शुरू करवाएँ",
  "Clock-out override": "ड्यूटी ख़त्म करवाएँ",
  "clocked in": "ड्यूटी पर",
  "clocked out": "ड्यूटी ख़त्म",
  "Confirm clock-in": "ड्यूटी शुरू करें",
  "Confirm clock-out": "ड्यूटी ख़त्म करें",
  "Currently off the clock": "अभी ड्यूटी पर नहीं",
  "Enter a short reason for the attendance override": "वजह लिखें",
  "Full details": "पूरा विवरण",
  "Give these to {x}. The password is shown only now — they can ask a manager to reset it any time.":
    "यह {x} को दें। पासवर्ड सिर्फ़ अभी दिखता है; मैनेजर कभी भी बदल सकता है।",
  "Invitation taken back": "न्योता वापस लिया",
  Invite: "बुलाएँ",
  "Invite a colleague": "साथी को बुलाएँ",
  Invited: "बुलाया गया",
  "Last sign-in {x}": "पिछला साइन इन {x}",
  "Manager Clock-In Override": "मैनेजर से ड्यूटी शुरू",
  "Manager Clock-Out Override": "मैनेजर से ड्यूटी ख़त्म",
  "Managers can record an audited attendance override if the employee cannot self-clock via GPS.":
    "GPS से दर्ज न हो तो मैनेजर हाज़िरी दर्ज कर सकता है।",
  "Never signed in": "कभी साइन इन नहीं किया",
  "No matching staff members": "कोई स्टाफ़ नहीं मिला",
  "On clock": "ड्यूटी पर",
  "On Clock ({n})": "ड्यूटी पर ({n})",
  "Reason for Override (Required) *": "वजह (ज़रूरी) *",
  "Reports to:": "सुपरवाइज़र:",
  "Salary & bank profile": "वेतन और बैंक",
  "Search name, @username, role": "नाम, @यूज़रनेम, भूमिका खोजें",
  "Send invitation": "निमंत्रण भेजें",
  "Staff Details": "स्टाफ़ का विवरण",
  "Take back the invitation": "न्योता वापस लें",
  "The name they already sign in with. They are asked to join at their next sign-in.":
    "जिस नाम से वे साइन इन करते हैं। अगले साइन इन पर उनसे पूछा जाएगा।",
  "Their username": "उनका यूज़रनेम",
  "This closes the employee’s active timecard and logs your manager override in the restaurant audit trail.":
    "चालू हाज़िरी बंद होगी और रिकॉर्ड में आपका नाम रहेगा।",
  "This records an immediate timecard entry and logs your manager override in the restaurant audit trail.":
    "हाज़िरी अभी दर्ज होगी और रिकॉर्ड में आपका नाम रहेगा।",
  "View shifts in Schedule": "शेड्यूल में शिफ़्ट देखें",
  "Was asked to join and has not answered yet.": "बुलाया गया है, जवाब बाकी है।",
  "Was asked to join and has not answered yet. The question waits at their next sign-in.":
    "बुलाया गया है, जवाब बाकी है। अगले साइन इन पर सवाल दिखेगा।",
};
