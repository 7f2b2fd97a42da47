/**
 * Maps the dish editor's English texts to Hindi, with the English wording itself as the key. A key
 * has to match its source character for character, and the punctuation varies: “can't be undone”
 * has a straight apostrophe, “can’t be ordered” a curly one. Placeholders such as {x}, {x2} and
 * {n} keep their names in the translation but may stand elsewhere in the sentence. Some entries
 * quote others: both delete questions name the button “डिश सेव करें”, which is the entry for “Save
 * dish”, so these change together. The iPhone setting names stay in English here.
 */
export const TEXTS = {
  "“{x}” is {n} MB — videos can be at most {x2} MB. Trim it on your phone first.":
    "“{x}” {n} MB का है — वीडियो अधिकतम {x2} MB का हो सकता है। पहले फ़ोन पर छोटा करें।",
  "{n} photos": "{n} फ़ोटो",
  "🌐 Hindi (हिन्दी) & Korean (한국어) Title & Description": "🌐 हिन्दी और कोरियाई नाम और विवरण",
  "A recipe can't use less than nothing.": "रेसिपी में मात्रा शून्य से कम नहीं हो सकती।",
  "Add photos": "फ़ोटो जोड़ें",
  "Add to menu": "मेन्यू में जोड़ें",
  "Add video": "वीडियो जोड़ें",
  "AI dish assistant is unavailable": "AI सहायक उपलब्ध नहीं",
  "Allergen suggestion applied to form — verify ingredients before saving":
    "एलर्जन का सुझाव भरा गया — सेव करने से पहले सामग्री जाँचें",
  "Automatically displayed when a user selects Hindi or Korean in the language selector.":
    "भाषा हिन्दी या कोरियाई चुनने पर अपने-आप दिखता है।",
  "Available to order": "ऑर्डर के लिए उपलब्ध",
  "Choose stock item…": "स्टॉक आइटम चुनें…",
  Cover: "कवर",
  "Delete “{x}” from the menu? This can't be undone.": "“{x}” को मेन्यू से हटाएँ? यह वापस नहीं होगा।",
  "Delete this photo? It is removed from the menu when you press “Save dish”.":
    "यह फ़ोटो हटाएँ? “डिश सेव करें” दबाने पर यह मेन्यू से हटेगी।",
  "Delete this video? It is removed from the menu when you press “Save dish”.":
    "यह वीडियो हटाएँ? “डिश सेव करें” दबाने पर यह मेन्यू से हटेगा।",
  "Describe key ingredients and preparation style.": "मुख्य सामग्री और बनाने का तरीका लिखें।",
  "Diet & spice": "आहार और तीखापन",
  "Dish added to the menu": "डिश मेन्यू में जुड़ी",
  "Dish deleted": "डिश मिटाई गई",
  "Dish details": "डिश का विवरण",
  "Dish saved": "डिश सेव हुई",
  "File too large for storage ({x}).": "फ़ाइल बहुत बड़ी है ({x})।",
  "Guests and staff can order it.": "मेहमान और स्टाफ़ ऑर्डर कर सकते हैं।",
  "Kitchen station": "किचन स्टेशन",
  "Make cover": "कवर बनाएँ",
  "More options & recipe ingredients": "और विकल्प और रेसिपी",
  "No photo yet — take one, upload one, or let AI create it.":
    "अभी कोई फ़ोटो नहीं — खींचें, अपलोड करें या AI से बनवाएँ।",
  "Not chosen: guests see no mark, and no diet filter finds this dish.":
    "नहीं चुना: मेहमानों को निशान नहीं दिखता और आहार फ़िल्टर में डिश नहीं आती।",
  "not counted": "गिना नहीं जाता",
  "Photos & videos": "फ़ोटो और वीडियो",
  "Photos: JPG, PNG, WebP, HEIC, GIF · Videos: MP4, MOV, WebM, 3GP (max {x} MB)":
    "फ़ोटो: JPG, PNG, WebP, HEIC, GIF · वीडियो: MP4, MOV, WebM, 3GP (अधिकतम {x} MB)",
  "Portions in stock": "स्टॉक में पोर्शन",
  "Portions in stock are counted in whole numbers from 0.":
    "स्टॉक के पोर्शन 0 या उससे ज़्यादा, पूरी संख्या में लिखें।",
  "Restaurant default": "रेस्टोरेंट का डिफ़ॉल्ट",
  "Save dish": "डिश सेव करें",
  "Select every allergen present in the kitchen recipe.": "रेसिपी में मौजूद हर एलर्जन चुनें।",
  "Shown as “Not available” and can’t be ordered.": "“उपलब्ध नहीं” दिखेगी और ऑर्डर नहीं होगी।",
  "Size, toppings, sides… — tap to add": "साइज़, टॉपिंग, साथ में… — जोड़ने के लिए छुएँ",
  "Stock & recipe ingredients": "स्टॉक और रेसिपी",
  "Stock used per portion": "हर पोर्शन में लगने वाला स्टॉक",
  "Suggest allergens": "एलर्जी सुझाएँ",
  "Suggesting…": "सुझाव बन रहे हैं…",
  "The prep time is a whole number of minutes.": "तैयारी का समय पूरे मिनट में लिखें।",
  "The price can't be below 0.": "कीमत 0 से कम नहीं हो सकती।",
  "The starred cover photo or video is shown on the menu (cover videos play after 2s in Card view).":
    "तारे वाली कवर फ़ोटो या वीडियो मेन्यू पर दिखती है (कार्ड व्यू में वीडियो 2 सेकंड बाद चलता है)।",
  "This browser can’t read HEIC photos. On iPhone choose “Most Compatible” (Settings → Camera → Formats), or upload from Safari.":
    "यह ब्राउज़र HEIC फ़ोटो नहीं पढ़ता। iPhone पर “Most Compatible” चुनें (Settings → Camera → Formats), या Safari से अपलोड करें।",
  "Upload failed": "अपलोड नहीं हुआ",
  "Uploading {x}…": "{x} अपलोड हो रही है…",
  "Uploading video…": "वीडियो अपलोड हो रहा है…",
  Photo: "फ़ोटो",
  "No photo yet — take one, or upload one.": "अभी कोई फ़ोटो नहीं — फ़ोटो लें या अपलोड करें।",
  "Guests are told to ask about each ⚠️ word. Choose the allergens that it stands for, then take it off.":
    "मेहमानों से कहा जाता है कि हर ⚠️ शब्द के बारे में पूछें। जिन एलर्जन के लिए वह है उन्हें चुनें, फिर शब्द हटा दें।",
};
