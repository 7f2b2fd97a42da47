/**
 * Gives the Hindi wording for the settings texts on printers, cash drawers, card terminals and
 * device approval. The English sentence itself is the key, down to its apostrophes and ampersands,
 * so changing one character makes a different key. The Korean table has the same keys in the same
 * alphabetical order, and a sentence added here needs its counterpart there. The wording is free:
 * the "kitchen display" is simply the kitchen.
 */
export const TEXTS = {
  "A browser that isn't approved shows a 6-character pairing code until a manager approves it.":
    "बिना मंज़ूरी वाला ब्राउज़र मैनेजर की मंज़ूरी तक 6 अक्षर का कोड दिखाता है।",
  "Any signed-in staff browser opens POS, floor and kitchen display at once.":
    "साइन-इन स्टाफ़ किसी भी ब्राउज़र में POS, फ़्लोर और किचन खोल सकता है।",
  "Assign station printers": "स्टेशन के प्रिंटर लगाएँ",
  "Cash Drawer Kick": "कैश ड्रॉअर खोलना",
  "Counter Card Charges": "काउंटर पर कार्ड पेमेंट",
  "Finds, pairs and tests LAN and Wi-Fi printers, cash drawers on a printer's cable and the counter's card terminals.":
    "नेटवर्क के प्रिंटर, उनसे जुड़े कैश ड्रॉअर और कार्ड मशीनें खोजता, जोड़ता और जाँचता है।",
  "Kitchen KDS Monitors": "किचन की स्क्रीनें",
  "Limits tills, floor and kitchen display to approved tablets and wall screens, even when a staff password is known.":
    "पासवर्ड पता हो तब भी POS, फ़्लोर और किचन सिर्फ़ मंज़ूर डिवाइस पर खुलते हैं।",
  "Network printers, cash drawers & card machines": "नेटवर्क प्रिंटर, कैश ड्रॉअर और कार्ड मशीन",
  "POS Bill Printing": "POS बिल की छपाई",
  "Print Test Barcode Label": "टेस्ट बारकोड लेबल छापें",
  "Print Test Page": "टेस्ट पेज छापें",
  "Require device authorization": "डिवाइस की मंज़ूरी ज़रूरी",
  "Require device pairing before running POS or KDS": "POS या KDS से पहले डिवाइस जोड़ना ज़रूरी",
  "Tablets & Counter Screens": "टैबलेट और काउंटर स्क्रीन",
};
