/**
 * Maps the English texts of printer set-up to Hindi, with the exact English string as the key.
 * Rewording an English text, such as a description or the error message in `platform-setup.ts`,
 * therefore needs the same change here. Placeholders like `{x}`, `{x2}` and `{t}` must survive in
 * the translation. Many entries are pieces of one sentence, and Hindi word order moves meaning
 * between them: "no printer installation or configuration in {x}" loses its "no", which returns in
 * "is required!" as "ज़रूरी नहीं!". Change such pieces together, keeping their brackets and
 * punctuation.
 */
export const TEXTS = {
  ") over Wi-Fi. If your Wi-Fi router blocks Bonjour discovery across subnets, tap below to install a native Apple AirPrint Profile pinned directly to":
    "), Wi-Fi पर। राउटर प्रिंटर को न ढूँढने दे, तो नीचे छूकर इस पते की AirPrint प्रोफ़ाइल लगाएँ —",
  ") so Dizodad sends PWG-Raster / ESC-POS directly to": "), ताकि Dizodad सीधे यहाँ प्रिंट भेजे:",
  "), or (2) the printer is installed on your device.": "), या (2) प्रिंटर को इस डिवाइस पर इंस्टॉल करें।",
  "⏳ Waiting automatically — this window checks": "⏳ इंतज़ार है — यह विंडो जाँचती है:",
  "⚡ Enable Direct Network Printing on {x} (Zero Host OS Printer Config Needed)":
    "⚡ {x} पर सीधी नेटवर्क प्रिंटिंग चालू करें (सिस्टम में प्रिंटर सेट करना नहीं पड़ता)",
  "⚡ Print via RawBT (Direct ESC/POS)": "⚡ RawBT से प्रिंट (सीधा ESC/POS)",
  "✓ Direct Host-Independent Printing is ACTIVE!": "✓ सीधी प्रिंटिंग चालू है!",
  "📥 Download 1-Click Installer": "📥 एक-क्लिक इंस्टॉलर डाउनलोड करें",
  "📲 Install iOS AirPrint Profile (.mobileconfig)": "📲 iOS AirPrint प्रोफ़ाइल लगाएँ (.mobileconfig)",
  "Also Add to Host OS Printers": "सिस्टम के प्रिंटरों में भी जोड़ें",
  "below (if not listed automatically, tap All printers → + Add printer → Enter IP":
    "(नीचे; सूची में न हो तो All printers → + Add printer → IP डालें:",
  "Copied 1-line setup command to clipboard": "सेटअप की कमांड कॉपी हुई",
  "Could not add OS queue automatically.": "सिस्टम की कतार अपने-आप नहीं जुड़ी।",
  "Desktop Inkjet / Laser Printers (HP, Canon, Brother, Epson on Wi-Fi :631):":
    "डेस्कटॉप इंकजेट / लेज़र प्रिंटर (HP, Canon, Brother, Epson, Wi-Fi :631):",
  "Direct Print Service": "सीधी प्रिंट सेवा",
  "Direct Print Service is not running yet — run Step 1 below first.":
    "सीधी प्रिंट सेवा अभी नहीं चल रही — पहले नीचे का क़दम 1 करें।",
  "Dizodad talks directly to": "Dizodad सीधे बात करता है:",
  "Double-click the downloaded .bat file to start Direct Network Printing on Windows.":
    "Windows पर सीधी प्रिंटिंग शुरू करने के लिए डाउनलोड हुई .bat फ़ाइल पर डबल-क्लिक करें।",
  "Downloaded {x}": "{x} डाउनलोड हुआ",
  "Downloaded {x} — {x2}": "{x} डाउनलोड हुआ — {x2}",
  "every second and prints immediately as soon as the service starts!":
    "हर सेकंड, और सेवा शुरू होते ही प्रिंट करती है!",
  "for instant silent ESC/POS printing without OS setup.": ", सिस्टम सेटअप के बिना तुरंत प्रिंट के लिए।",
  "Installed printer in OS queue": "प्रिंटर सिस्टम में जुड़ा",
  "Installing…": "इंस्टॉल हो रहा है…",
  "iPhones and iPads natively speak IPP AirPrint (": "iPhone और iPad ख़ुद IPP AirPrint चलाते हैं (",
  "is required!": "ज़रूरी नहीं!",
  "no printer installation or configuration in {x}": "{x} में प्रिंटर इंस्टॉल या सेट करना",
  "once).": "एक बार)।",
  "Open Browser System Print Dialog Instead": "इसकी जगह ब्राउज़र का प्रिंट डायलॉग खोलें",
  'Open Settings on your iPhone/iPad -> tap "Profile Downloaded" -> tap Install.':
    'iPhone/iPad पर Settings खोलें -> "Profile Downloaded" छुएँ -> Install छुएँ।',
  "Open the downloaded .command file (or run the 1-line Terminal command) on your Mac.":
    "Mac पर डाउनलोड हुई .command फ़ाइल खोलें (या टर्मिनल की कमांड चलाएँ)।",
  "Optional: Want to also add": "चाहें तो जोड़ें:",
  "Or paste in Windows PowerShell (takes 3 seconds, no admin required):":
    "या Windows PowerShell में पेस्ट करें (3 सेकंड, एडमिन नहीं चाहिए):",
  "Or run this 1-line command in Terminal (takes 2 seconds, no sudo required):":
    "या टर्मिनल में यह कमांड चलाएँ (2 सेकंड, sudo नहीं चाहिए):",
  "OS CUPS Printers": "सिस्टम प्रिंटर",
  "over network IPP 2.0 / TCP —": "से, नेटवर्क IPP 2.0 / TCP पर —",
  "POS Printer": "POS प्रिंटर",
  "POS Thermal Printers (:9100 / Bluetooth / USB OTG):": "POS थर्मल प्रिंटर (:9100 / ब्लूटूथ / USB OTG):",
  "Print via RawBT": "RawBT से प्रिंट",
  "Registered printer in OS print queue.": "प्रिंटर सिस्टम की कतार में दर्ज हुआ।",
  "Run the 1-line command below (or bash ~/Downloads/install-dizodad-printer-ubuntu.sh) to print directly without Ubuntu printer configuration.":
    "सीधे प्रिंट के लिए नीचे की कमांड चलाएँ (या bash ~/Downloads/install-dizodad-printer-ubuntu.sh)।",
  "runs on this device (prints directly to the printer IP with": "इस डिवाइस पर चलाएँ (",
  "Select and copy the command shown below": "नीचे दिखी कमांड चुनें और कॉपी करें",
  "Select Device Platform (auto-detected:": "डिवाइस चुनें (पहचाना गया:",
  "Starts the background Dizodad Direct Print Service (": "Dizodad की सीधी प्रिंट सेवा शुरू करता है (",
  Tap: "छुएँ:",
  "This page has no web address": "इस पेज का कोई वेब पता नहीं",
  "to your {t} list for other apps?": "को {t} की सूची में, दूसरे ऐप के लिए?",
  "Ubuntu / Linux Direct Print Setup (No CUPS / HPLIP Config Needed)":
    "Ubuntu / Linux पर सीधी प्रिंटिंग का सेटअप",
  "unless either (1) our tiny": "पर प्रिंट के लिए या तो (1)",
  "Web browsers block HTTPS websites from sending raw IPP/TCP print packets directly to":
    "वेब ब्राउज़र HTTPS साइट से सीधे प्रिंटर को भेजना रोकते हैं —",
  "Windows Desktop & Tablet Direct Print Setup": "Windows कंप्यूटर और टैबलेट पर सीधी प्रिंटिंग का सेटअप",
  "Windows Printers": "Windows प्रिंटर",
  "without needing OS drivers.": "— सिस्टम ड्राइवर के बिना।",
  "zero OS printer configuration": "सिस्टम में कोई प्रिंटर सेटअप नहीं",
  "Close printer setup dialog": "प्रिंटर सेटअप बंद करें",
  "Device platform setup": "इस डिवाइस का सेटअप",
};
