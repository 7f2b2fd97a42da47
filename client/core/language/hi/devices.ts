/**
 * Maps English texts about finding, connecting and printing to devices to their Hindi wording.
 * Placeholders keep their names but may move: "Printer {x} did not respond on {x2}" puts {x2}
 * first in Hindi, so values must be matched by name, not position. Singular and plural are
 * separate keys, as in "({n} device found)" and "({n} devices found)", because the Hindi verb
 * changes too. Some entries are pieces of one sentence, like the text ending in "AirPrint (" and
 * the one starting with ") over Wi-Fi"; read neighbouring pieces together before rewording one, or
 * brackets and word order break. Changing an English key makes it a different entry.
 */
export const DEVICES = {
  "QZ Tray timed out": "QZ Tray ने समय पर जवाब नहीं दिया",
  "Could not connect to QZ Tray": "QZ Tray से नहीं जुड़ सके",
  "QZ Tray error": "QZ Tray में गड़बड़ी",
  "Android Tablet / Phone": "Android टैबलेट / फ़ोन",
  "Windows PC / POS Terminal": "Windows PC / POS टर्मिनल",
  "Linux Terminal": "Linux टर्मिनल",
  "This Device": "यह डिवाइस",
  "On iPad/iPhone, use LAN/Wi-Fi (Epson ePOS, Star WebPRNT, or AirPrint) — Apple iOS blocks direct browser USB/WebBluetooth.":
    "iPad/iPhone पर LAN/Wi-Fi लें (Epson ePOS, Star WebPRNT या AirPrint) — iOS ब्राउज़र से USB/ब्लूटूथ नहीं देता।",
  "On Android tablets, USB (OTG), Bluetooth BLE, RawBT 1-tap print service, and LAN/Wi-Fi are all supported!":
    "Android टैबलेट पर USB (OTG), ब्लूटूथ, RawBT और LAN/Wi-Fi सब चलते हैं!",
  "On Windows POS PCs, Dizodad Print Helper (or QZ Tray) auto-detects LAN :9100 & USB printers reliably.":
    "Windows POS पर Dizodad Print Helper (या QZ Tray) LAN और USB प्रिंटर ख़ुद ढूँढता है।",
  "LAN/Wi-Fi printers work great across all devices. USB & Bluetooth connect directly from Chrome/Edge.":
    "LAN/Wi-Fi प्रिंटर हर डिवाइस पर चलते हैं। USB और ब्लूटूथ Chrome/Edge से सीधे जुड़ते हैं।",
  "Direct Bluetooth pairing requires Chrome or Edge (or RawBT / System Print on mobile).":
    "सीधे ब्लूटूथ के लिए Chrome या Edge चाहिए (मोबाइल पर RawBT / सिस्टम प्रिंट)।",
  'Found Bluetooth printer, and it uses Classic Bluetooth / OS Driver rather than BLE. Tap "Use System / RawBT Bluetooth Print" below to print to it!':
    'ब्लूटूथ प्रिंटर मिला, पर वह क्लासिक ब्लूटूथ का है। प्रिंट करने के लिए नीचे "Use System / RawBT Bluetooth Print" छुएँ!',
  "Bluetooth Printer": "ब्लूटूथ प्रिंटर",
  "Bluetooth scan was cancelled before selecting a printer.": "प्रिंटर चुनने से पहले ब्लूटूथ खोज रद्द हुई।",
  "Serial/SPP port connection requires desktop Chrome or Edge.":
    "सीरियल पोर्ट के लिए कंप्यूटर पर Chrome या Edge चाहिए।",
  "USB-Serial POS Printer ({x})": "USB-सीरियल POS प्रिंटर ({x})",
  "Serial / Bluetooth SPP Thermal Printer": "सीरियल / ब्लूटूथ SPP थर्मल प्रिंटर",
  "No serial / Bluetooth COM port was selected.": "कोई सीरियल / ब्लूटूथ पोर्ट नहीं चुना।",
  "Could not open serial printer port.": "सीरियल प्रिंटर का पोर्ट नहीं खुला।",
  'The USB printer answered "{x}"': 'USB प्रिंटर का जवाब: "{x}"',
  "The serial port is closed": "सीरियल पोर्ट बंद है",
  "Generic Network Receipt / Label / Office Printer": "सामान्य नेटवर्क रसीद / लेबल / ऑफ़िस प्रिंटर",
  "Generic / Universal Printer": "सामान्य प्रिंटर",
  "Universal LAN / Wi-Fi Printer (:9100 / :631 / :515)":
    "सामान्य LAN / Wi-Fi प्रिंटर (:9100 / :631 / :515)",
  "USB Printer ({x})": "USB प्रिंटर ({x})",
  "Direct USB Printer": "सीधा USB प्रिंटर",
  "Auto-detecting your local network IP & Wi-Fi/LAN subnet…": "आपका नेटवर्क पहचाना जा रहा है…",
  "Scanning all 254 IPs on {x}.1–254 across desktop & POS printer ports…":
    "{x}.1–254 पर प्रिंटर खोजे जा रहे हैं…",
  "Scanning {x} ({x2}/254 IPs)…": "{x} खोज रहे हैं ({x2}/254 पते)…",
  "Probing printer ports (631, 80, 443, 8080, 8008, 8043, 9101, 10009) on {x}…":
    "{x} पर प्रिंटर के पोर्ट जाँचे जा रहे हैं (631, 80, 443, 8080, 8008, 8043, 9101, 10009)…",
  "Zebra Link-OS Barcode Printer ({x})": "Zebra बारकोड प्रिंटर ({x})",
  "Epson Smart ePOS Printer ({x})": "Epson ePOS प्रिंटर ({x})",
  "Desktop All-in-One Printer": "डेस्कटॉप ऑल-इन-वन प्रिंटर",
  "Desktop / Network Printer": "डेस्कटॉप / नेटवर्क प्रिंटर",
  "IPP / AirPrint / Desktop Printer": "IPP / AirPrint / डेस्कटॉप प्रिंटर",
  "Wi-Fi / LAN {t} Printer ({x})": "Wi-Fi / LAN {t} प्रिंटर ({x})",
  Desktop: "डेस्कटॉप",
  "Network {t} Printer ({x})": "नेटवर्क {t} प्रिंटर ({x})",
  "JetDirect / Network Printer": "JetDirect / नेटवर्क प्रिंटर",
  "LAN Print Server (:9100 / :9101)": "LAN प्रिंट सर्वर (:9100 / :9101)",
  "PAX Smart POS Terminal ({x})": "PAX POS टर्मिनल ({x})",
  "POSLink Card Terminal (Port 10009)": "कार्ड टर्मिनल (पोर्ट 10009)",
  "Checking network interfaces, Wi-Fi/LAN printers, unconfigured USB & local queues…":
    "नेटवर्क, Wi-Fi/LAN प्रिंटर, USB और सिस्टम की कतारें जाँची जा रही हैं…",
  "Scanning all 254 IPs on {x}.1–254 across ports 631, 9100–9102, 6101, 515, 80, 443, 8008, 8043, 8080, 10009 + USB…":
    "{x}.1–254 के सभी पते और USB जाँचे जा रहे हैं (पोर्ट 631, 9100–9102, 6101, 515, 80, 443, 8008, 8043, 8080, 10009)…",
  "Checking direct physical USB & system print queues…": "USB और सिस्टम के प्रिंटर जाँचे जा रहे हैं…",
  "Scan complete ({n} device found)": "खोज पूरी ({n} डिवाइस मिला)",
  "Scan complete ({n} devices found)": "खोज पूरी ({n} डिवाइस मिले)",
  "Scan complete ({n} printer found)": "खोज पूरी ({n} प्रिंटर मिला)",
  "Scan complete ({n} printers found)": "खोज पूरी ({n} प्रिंटर मिले)",
  "Network Printer": "नेटवर्क प्रिंटर",
  "Wi-Fi / LAN Printer": "Wi-Fi / LAN प्रिंटर",
  "USB Printer": "USB प्रिंटर",
  "System Printer": "सिस्टम प्रिंटर",
  "Epson ePOS-Print XML delivered to {x}": "{x} को Epson ePOS से भेजा गया",
  "Star WebPRNT XML delivered to {x}": "{x} को Star WebPRNT से भेजा गया",
  "Could not reach {x}:{x2}. Verify the printer is powered ON and connected.":
    "{x}:{x2} तक नहीं पहुँचे। देखें कि प्रिंटर चालू और जुड़ा है।",
  "Printed {x} via QZ Tray ({x2})": "{x} QZ Tray से प्रिंट हुआ ({x2})",
  "LPD printer {x}:{x2} did not accept job.": "LPD प्रिंटर {x}:{x2} ने काम नहीं लिया।",
  "Could not write to USB printer {x}. Check USB cable and power.":
    "USB प्रिंटर {x} पर नहीं लिख सके। केबल और बिजली देखें।",
  "Printed directly to USB printer {x} ({x2}) via {x3} — zero OS printer configuration required":
    "USB प्रिंटर {x} ({x2}) पर {x3} से सीधे प्रिंट हुआ",
  "USB write failed": "USB पर नहीं लिख सके",
  "Bluetooth write failed": "ब्लूटूथ पर नहीं लिख सके",
  "Serial write failed": "सीरियल पर नहीं लिख सके",
  "Printed {x} directly to USB printer {x2} via {x3}": "{x} USB प्रिंटर {x2} पर {x3} से सीधे प्रिंट हुआ",
  "Could not print to {x}:{x2}. Make sure the printer is powered ON and has paper.":
    "{x}:{x2} पर प्रिंट नहीं हुआ। देखें कि प्रिंटर चालू है और काग़ज़ है।",
  "Direct Network Print Service is not running on this {x} yet. Use the 1-Click Direct Print Setup window to print to {x2}:{x3} without configuring host OS printers.":
    "इस डिवाइस ({x}) पर सीधी प्रिंट सेवा अभी नहीं चल रही। {x2}:{x3} पर प्रिंट करने के लिए एक-क्लिक सेटअप चलाएँ।",
  "Direct Print Service is not running on this device yet. Use the 1-Click Direct Print Setup window to print {x} directly to {x2} with zero OS printer setup.":
    "इस डिवाइस पर सीधी प्रिंट सेवा नहीं चल रही। {x} को {x2} पर प्रिंट करने के लिए एक-क्लिक सेटअप चलाएँ।",
  "Printer {x} did not respond on {x2}. Check power, paper, and Wi-Fi/cable.":
    "{x2} पर प्रिंटर {x} ने जवाब नहीं दिया। बिजली, काग़ज़ और Wi-Fi/केबल देखें।",
  "{x} refuses print jobs at {x2}, port {x3}. Restart the printer, and if that doesn't help, correct its address in Settings → Printers.":
    "{x} ({x2}, पोर्ट {x3}) प्रिंट नहीं ले रहा। प्रिंटर फिर चालू करें; न चले तो सेटिंग्स → प्रिंटर में पता सुधारें।",
  "{x} does not answer. Switch it on, check its cable or Wi-Fi, and print again.":
    "{x} जवाब नहीं दे रहा। उसे चालू करें, केबल या Wi-Fi देखें और फिर प्रिंट करें।",
  "{x} does not answer at {x2}. Switch it on, check its cable or Wi-Fi, and print again.":
    "{x} ({x2}) जवाब नहीं दे रहा। उसे चालू करें, केबल या Wi-Fi देखें और फिर प्रिंट करें।",
  "{x} stopped in the middle. Check its paper and cover, and print again only if nothing comes out.":
    "{x} बीच में रुक गया। काग़ज़ और ढक्कन देखें, और कुछ न निकले तभी फिर प्रिंट करें।",
  "The print service did not answer in time. Look at the printer before you print again.":
    "प्रिंट सेवा ने समय पर जवाब नहीं दिया। फिर प्रिंट करने से पहले प्रिंटर देखें।",
  "No local TCP print bridge responded": "कोई लोकल प्रिंट सेवा नहीं मिली",
  "Printer {x}:{x2} did not accept TCP job": "प्रिंटर {x}:{x2} ने काम नहीं लिया",
  "Local Print Service needs a 1-click update for Direct IPP :631 printing.":
    "IPP :631 पर प्रिंट के लिए लोकल प्रिंट सेवा को एक क्लिक में अपडेट करें।",
  "Printer {x}:{x2} rejected IPP job.": "प्रिंटर {x}:{x2} ने प्रिंट मना किया।",
  "Printer {x}:{x2} did not accept IPP job.": "प्रिंटर {x}:{x2} ने प्रिंट नहीं लिया।",
  "Direct Network Print Service is not running on this device yet.":
    "इस डिवाइस पर नेटवर्क प्रिंट सेवा अभी नहीं चल रही।",
  "Local Print Service needs a 1-click update for Direct LPD :515 printing.":
    "LPD :515 पर प्रिंट के लिए लोकल प्रिंट सेवा को एक क्लिक में अपडेट करें।",
  "LPD printer {x} rejected job.": "LPD प्रिंटर {x} ने काम मना किया।",
  "LPD print failed.": "LPD से प्रिंट नहीं हुआ।",
  "Local Print Service needs a 1-click update for Direct Unconfigured USB printing.":
    "सीधे USB प्रिंट के लिए लोकल प्रिंट सेवा को एक क्लिक में अपडेट करें।",
  "Direct USB print failed.": "सीधे USB से प्रिंट नहीं हुआ।",
  "Direct Print Service is not running on this device yet.":
    "इस डिवाइस पर सीधी प्रिंट सेवा अभी नहीं चल रही।",
  "Direct Print Service must be running to auto-register an OS print queue.":
    "सिस्टम में प्रिंटर जोड़ने के लिए सीधी प्रिंट सेवा चलनी चाहिए।",
  "Generic Desktop / Laser / Inkjet Printer (Any Brand)": "कोई भी डेस्कटॉप / लेज़र / इंकजेट प्रिंटर",
  "Generic POS Thermal Printer (Any Brand)": "कोई भी POS थर्मल प्रिंटर",
  "Standard 80mm Thermal Printer": "सामान्य 80mm थर्मल प्रिंटर",
  "Compact 58mm Thermal / Portable Printer": "छोटा 58mm थर्मल / पोर्टेबल प्रिंटर",
  "Direct Print Service is not running yet — run Step 1 below first.":
    "सीधी प्रिंट सेवा अभी नहीं चल रही — पहले नीचे का क़दम 1 करें।",
  "POS Printer": "POS प्रिंटर",
  "Downloaded {x} — {x2}": "{x} डाउनलोड हुआ — {x2}",
  "Downloaded {x}": "{x} डाउनलोड हुआ",
  "✓ Direct Host-Independent Printing is ACTIVE!": "✓ सीधी प्रिंटिंग चालू है!",
  "⚡ Enable Direct Network Printing on {x} (Zero Host OS Printer Config Needed)":
    "⚡ {x} पर सीधी नेटवर्क प्रिंटिंग चालू करें (सिस्टम में प्रिंटर सेट करना नहीं पड़ता)",
  "Direct Print Service": "सीधी प्रिंट सेवा",
  "zero OS printer configuration": "सिस्टम में कोई प्रिंटर सेटअप नहीं",
  "Select Device Platform (auto-detected:": "डिवाइस चुनें (पहचाना गया:",
  "📲 Install iOS AirPrint Profile (.mobileconfig)": "📲 iOS AirPrint प्रोफ़ाइल लगाएँ (.mobileconfig)",
  "Desktop Inkjet / Laser Printers (HP, Canon, Brother, Epson on Wi-Fi :631):":
    "डेस्कटॉप इंकजेट / लेज़र प्रिंटर (HP, Canon, Brother, Epson, Wi-Fi :631):",
  "for instant silent ESC/POS printing without OS setup.": ", सिस्टम सेटअप के बिना तुरंत प्रिंट के लिए।",
  "POS Thermal Printers (:9100 / Bluetooth / USB OTG):": "POS थर्मल प्रिंटर (:9100 / ब्लूटूथ / USB OTG):",
  "Print via RawBT": "RawBT से प्रिंट",
  "⚡ Print via RawBT (Direct ESC/POS)": "⚡ RawBT से प्रिंट (सीधा ESC/POS)",
  "📥 Download 1-Click Installer": "📥 एक-क्लिक इंस्टॉलर डाउनलोड करें",
  "Ubuntu / Linux Direct Print Setup (No CUPS / HPLIP Config Needed)":
    "Ubuntu / Linux पर सीधी प्रिंटिंग का सेटअप",
  "Windows Desktop & Tablet Direct Print Setup": "Windows कंप्यूटर और टैबलेट पर सीधी प्रिंटिंग का सेटअप",
  "Select and copy the command shown below": "नीचे दिखी कमांड चुनें और कॉपी करें",
  "Copied 1-line setup command to clipboard": "सेटअप की कमांड कॉपी हुई",
  "Or paste in Windows PowerShell (takes 3 seconds, no admin required):":
    "या Windows PowerShell में पेस्ट करें (3 सेकंड, एडमिन नहीं चाहिए):",
  "Or run this 1-line command in Terminal (takes 2 seconds, no sudo required):":
    "या टर्मिनल में यह कमांड चलाएँ (2 सेकंड, sudo नहीं चाहिए):",
  "Registered printer in OS print queue.": "प्रिंटर सिस्टम की कतार में दर्ज हुआ।",
  "Installed printer in OS queue": "प्रिंटर सिस्टम में जुड़ा",
  "Could not add OS queue automatically.": "सिस्टम की कतार अपने-आप नहीं जुड़ी।",
  "Installing…": "इंस्टॉल हो रहा है…",
  "Also Add to Host OS Printers": "सिस्टम के प्रिंटरों में भी जोड़ें",
  "Double-click the downloaded .bat file to start Direct Network Printing on Windows.":
    "Windows पर सीधी प्रिंटिंग शुरू करने के लिए डाउनलोड हुई .bat फ़ाइल पर डबल-क्लिक करें।",
  "Run the 1-line command below (or bash ~/Downloads/install-dizodad-printer-ubuntu.sh) to print directly without Ubuntu printer configuration.":
    "सीधे प्रिंट के लिए नीचे की कमांड चलाएँ (या bash ~/Downloads/install-dizodad-printer-ubuntu.sh)।",
  "This page has no web address": "इस पेज का कोई वेब पता नहीं",
  "Direct WebUSB is not supported in this browser. Use Chrome or Edge, or use Direct Print Service / AirPrint.":
    "यह ब्राउज़र सीधा USB नहीं चलाता। Chrome या Edge लें, या सीधी प्रिंट सेवा / AirPrint।",
  "USB Printer ({x}:{x2})": "USB प्रिंटर ({x}:{x2})",
  "No USB printer was selected in the browser prompt.": "ब्राउज़र में कोई USB प्रिंटर नहीं चुना।",
  "Could not open USB printer.": "USB प्रिंटर नहीं खुला।",
  "Dizodad talks directly to": "Dizodad सीधे बात करता है:",
  "over network IPP 2.0 / TCP —": "से, नेटवर्क IPP 2.0 / TCP पर —",
  "no printer installation or configuration in {x}": "{x} में प्रिंटर इंस्टॉल या सेट करना",
  "is required!": "ज़रूरी नहीं!",
  "Web browsers block HTTPS websites from sending raw IPP/TCP print packets directly to":
    "वेब ब्राउज़र HTTPS साइट से सीधे प्रिंटर को भेजना रोकते हैं —",
  "unless either (1) our tiny": "पर प्रिंट के लिए या तो (1)",
  "runs on this device (prints directly to the printer IP with": "इस डिवाइस पर चलाएँ (",
  "), or (2) the printer is installed on your device.": "), या (2) प्रिंटर को इस डिवाइस पर इंस्टॉल करें।",
  "iPhones and iPads natively speak IPP AirPrint (": "iPhone और iPad ख़ुद IPP AirPrint चलाते हैं (",
  ") over Wi-Fi. If your Wi-Fi router blocks Bonjour discovery across subnets, tap below to install a native Apple AirPrint Profile pinned directly to":
    "), Wi-Fi पर। राउटर प्रिंटर को न ढूँढने दे, तो नीचे छूकर इस पते की AirPrint प्रोफ़ाइल लगाएँ —",
  Tap: "छुएँ:",
  "below (if not listed automatically, tap All printers → + Add printer → Enter IP":
    "(नीचे; सूची में न हो तो All printers → + Add printer → IP डालें:",
  "once).": "एक बार)।",
  "Starts the background Dizodad Direct Print Service (": "Dizodad की सीधी प्रिंट सेवा शुरू करता है (",
  ") so Dizodad sends PWG-Raster / ESC-POS directly to": "), ताकि Dizodad सीधे यहाँ प्रिंट भेजे:",
  "without needing OS drivers.": "— सिस्टम ड्राइवर के बिना।",
  "⏳ Waiting automatically — this window checks": "⏳ इंतज़ार है — यह विंडो जाँचती है:",
  "every second and prints immediately as soon as the service starts!":
    "हर सेकंड, और सेवा शुरू होते ही प्रिंट करती है!",
  "Optional: Want to also add": "चाहें तो जोड़ें:",
  "to your {t} list for other apps?": "को {t} की सूची में, दूसरे ऐप के लिए?",
  "Windows Printers": "Windows प्रिंटर",
  "OS CUPS Printers": "सिस्टम प्रिंटर",
  "Sent {n} {x} bytes directly to {x2}:{x3} via {x4} — zero host OS setup required":
    "{n} {x} बाइट {x4} से सीधे {x2}:{x3} को भेजे",
  "Sent {n} {x} bytes to {x2}:{x3} via QZ Tray": "{n} {x} बाइट QZ Tray से {x2}:{x3} को भेजे",
  "Sent {n} {x} bytes directly to {x2}:{x3} via Direct LPD (:515) — zero host OS setup required":
    "{n} {x} बाइट LPD (:515) से सीधे {x2}:{x3} को भेजे",
  "Sent {x} payload to Android RawBT Print App": "{x} Android के RawBT ऐप को भेजा",
  "Opened {x} AirPrint / Mopria / System print sheet for {x2}": "{x2} के लिए {x} प्रिंट डायलॉग खुला",
  'Open Settings on your iPhone/iPad -> tap "Profile Downloaded" -> tap Install.':
    'iPhone/iPad पर Settings खोलें -> "Profile Downloaded" छुएँ -> Install छुएँ।',
  "Open the downloaded .command file (or run the 1-line Terminal command) on your Mac.":
    "Mac पर डाउनलोड हुई .command फ़ाइल खोलें (या टर्मिनल की कमांड चलाएँ)।",
  "Open Browser System Print Dialog Instead": "इसकी जगह ब्राउज़र का प्रिंट डायलॉग खोलें",
};
