/**
 * Maps the English wording of the terminal's lock, PIN, approval and device pairing screens to
 * Hindi. The English text itself is the key, so a lookup finds an entry when the text agrees
 * character for character, including arrows, emoji and the three dots of "Verifying PIN...".
 * Placeholders such as {x}, {n}, {n2} and {t} stand in both texts under the same names, but may
 * move: "(revert to {x})" has the name last, its Hindi has it first. The entry for "requires
 * manager authorization…" begins with a postposition, because it continues a sentence whose
 * subject stands before it.
 */
export const TEXTS = {
  "(revert to {x})": "({x} पर लौटें)",
  "{n} Staff Available": "{n} कर्मचारी उपलब्ध",
  "{x} runs its tills and kitchen screens on approved devices only. Tell a manager this code:":
    "{x} के टिल और किचन स्क्रीन केवल मंज़ूर डिवाइस पर चलते हैं। मैनेजर को यह कोड बताएँ:",
  "👥 Switch User (Tap Name)": "👥 कर्मचारी बदलें (नाम छुएँ)",
  "🛡️ Shared Terminal Security · Station automatically locks to prevent unauthorized orders or actions.":
    "🛡️ साझा टर्मिनल की सुरक्षा · बिना अनुमति के ऑर्डर रोकने के लिए यह अपने-आप लॉक होता है।",
  "Approve it myself": "ख़ुद मंज़ूर करें",
  "Approved by {x}": "{x} ने मंज़ूरी दी",
  "Authorize Action": "मंज़ूरी दें",
  "Clear PIN": "PIN मिटाएँ",
  "Currently logged in": "अभी लॉग इन",
  "Demo PINs: {n} (manager) or {n2} (staff)": "डेमो PIN: {n} (मैनेजर) या {n2} (स्टाफ़)",
  "Enter 4-digit PIN": "4 अंकों का PIN डालें",
  "Enter your 4-digit PIN on the number block to resume session or switch user.":
    "जारी रखने या यूज़र बदलने के लिए 4 अंकों का PIN डालें।",
  "Enter your 4-digit Staff PIN": "अपना 4 अंकों का स्टाफ़ PIN डालें",
  "Invalid Manager PIN": "मैनेजर का PIN ग़लत है",
  "Invalid PIN. Try again.": "ग़लत PIN। फिर कोशिश करें।",
  "It is entered under Settings → Receipts & Devices → Paired terminals. This screen opens by itself then.":
    "इसे सेटिंग्स → रसीद और डिवाइस → जुड़े टर्मिनल में डालें। फिर यह स्क्रीन अपने-आप खुलेगी।",
  "Locked by {x}": "{x} ने लॉक किया",
  "Manager 4-digit PIN": "मैनेजर का 4 अंकों का PIN",
  "Manager PIN Required": "मैनेजर PIN चाहिए",
  "Number pad or physical keyboard supported": "नंबर पैड या कीबोर्ड दोनों चलते हैं",
  "requires manager authorization. Ask a manager to enter their 4-digit PIN below.":
    "के लिए मैनेजर की मंज़ूरी चाहिए। मैनेजर से नीचे 4 अंकों का PIN डलवाएँ।",
  "Restaurant POS Terminal": "रेस्टोरेंट POS टर्मिनल",
  "Shared Station · ID Protection Active": "साझा टर्मिनल · पहचान सुरक्षा चालू",
  "Sign Out Completely": "पूरी तरह साइन आउट करें",
  "Switched station to {x} ({t})": "अब {x} ({t}) काम कर रहे हैं",
  "Temporarily hand this shared terminal to another staff member using their 4-digit PIN (this changes the active employee identity and permissions, unlike Workspace layout view).":
    "4 अंकों के PIN से यह साझा टर्मिनल कुछ देर के लिए किसी और को दें (इससे कर्मचारी और अधिकार बदलते हैं, केवल लेआउट नहीं)।",
  "TERMINAL LOCKED": "टर्मिनल लॉक है",
  "This device is no longer approved": "यह डिवाइस अब मंज़ूर नहीं है",
  "This device waits for approval": "यह डिवाइस मंज़ूरी के इंतज़ार में है",
  "Unlocking as {x}": "{x} के रूप में खोला जा रहा है",
  "Verifying PIN...": "PIN जाँचा जा रहा है…",
  "Demo PIN of the signed-in account: {n}": "साइन इन खाते का डेमो PIN: {n}",
  "It then offers what both that person and the signed-in account may do. What needs more asks for a manager's PIN.":
    "फिर इस पर वही मिलता है जिसकी अनुमति उस व्यक्ति और साइन इन खाते, दोनों को है। इससे ज़्यादा के लिए मैनेजर का PIN चाहिए।",
  "Wrong password": "ग़लत पासवर्ड",
  "Back to the signed-in account with its password": "पासवर्ड से साइन इन खाते पर वापस",
  "Password of {x}": "{x} का पासवर्ड",
  "Set your PIN first": "पहले अपना PIN रखें",
  "Your PIN is saved. The screen opens with it again.": "आपका PIN सेव हो गया। स्क्रीन इसी से फिर खुलेगी।",
  "A locked screen opens with a PIN, and you have none yet. Choose four digits that only you know: the screen is locked right after.":
    "लॉक स्क्रीन PIN से खुलती है, और आपका अभी कोई PIN नहीं है। चार अंक चुनें जो सिर्फ़ आप जानें: इसके तुरंत बाद स्क्रीन लॉक होगी।",
};
