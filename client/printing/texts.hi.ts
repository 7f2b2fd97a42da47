/**
 * Maps English printing messages to Hindi, with the full English sentence as the key. A key has to
 * match its source text character for character, so rewording a message means changing its key
 * here too; "Could not open USB printer." in usb-pairing.ts is one such text. Placeholders such as
 * {x}, {x2} and {n} stand for inserted values and may move within the sentence, but their names
 * must stay: "via {x4}" comes last in English and before {x2}:{x3} in Hindi. Two messages that
 * differ only in {n} or {x3} for the port are separate keys. A button name quoted inside a message
 * stays in English.
 */
export const TEXTS = {
  "{x} does not answer at {x2}. Switch it on, check its cable or Wi-Fi, and print again.":
    "{x} ({x2}) जवाब नहीं दे रहा। उसे चालू करें, तार या Wi-Fi देखें और फिर प्रिंट करें।",
  "{x} does not answer. Switch it on, check its cable or Wi-Fi, and print again.":
    "{x} जवाब नहीं दे रहा। उसे चालू करें, तार या Wi-Fi देखें और फिर प्रिंट करें।",
  "{x} refuses print jobs at {x2}, port {n}. Restart the printer, and if that doesn't help, correct its address in Settings → Printers.":
    "{x} ({x2}, पोर्ट {n}) प्रिंट नहीं ले रहा। प्रिंटर बंद करके चालू करें; फिर भी न चले तो सेटिंग्स → प्रिंटर में पता ठीक करें।",
  "{x} refuses print jobs at {x2}, port {x3}. Restart the printer, and if that doesn't help, correct its address in Settings → Printers.":
    "{x} ({x2}, पोर्ट {x3}) प्रिंट नहीं ले रहा। प्रिंटर फिर चालू करें; न चले तो सेटिंग्स → प्रिंटर में पता सुधारें।",
  "{x} refuses print jobs, port {n}. Restart the printer, and if that doesn't help, correct its address in Settings → Printers.":
    "{x} (पोर्ट {n}) प्रिंट नहीं ले रहा। प्रिंटर बंद करके चालू करें; फिर भी न चले तो सेटिंग्स → प्रिंटर में पता ठीक करें।",
  "{x} stopped in the middle. Check its paper and cover, and print again only if nothing comes out.":
    "{x} बीच में रुक गया। काग़ज़ और ढक्कन देखें, और कुछ न निकले तभी फिर प्रिंट करें।",
  "Android / Tablet": "Android / टैबलेट",
  "Android Phone & Tablet Direct Printing": "Android फ़ोन और टैबलेट से सीधा प्रिंट",
  "Android Tablet / Phone": "Android टैबलेट / फ़ोन",
  "Bluetooth scan was cancelled before selecting a printer.": "प्रिंटर चुनने से पहले ब्लूटूथ खोज रद्द हुई।",
  "Bluetooth write failed": "ब्लूटूथ पर नहीं लिख सके",
  "Compact 58mm Thermal / Portable Printer": "छोटा 58mm थर्मल / पोर्टेबल प्रिंटर",
  "Copy Command": "कमांड कॉपी करें",
  "Could not connect to QZ Tray": "QZ Tray से नहीं जुड़ सके",
  "Could not open serial printer port.": "सीरियल प्रिंटर का पोर्ट नहीं खुला।",
  "Could not open USB printer.": "USB प्रिंटर नहीं खुला।",
  "Could not print to {x}:{x2}. Make sure the printer is powered ON and has paper.":
    "{x}:{x2} पर प्रिंट नहीं हुआ। देखें कि प्रिंटर चालू है और काग़ज़ है।",
  "Could not reach {x}:{x2}. Verify the printer is powered ON and connected.":
    "{x}:{x2} तक नहीं पहुँचे। देखें कि प्रिंटर चालू और जुड़ा है।",
  "Could not write to USB printer {x}. Check USB cable and power.":
    "USB प्रिंटर {x} पर नहीं लिख सके। केबल और बिजली देखें।",
  Desktop: "डेस्कटॉप",
  "Direct Bluetooth pairing requires Chrome or Edge (or RawBT / System Print on mobile).":
    "सीधे ब्लूटूथ के लिए Chrome या Edge चाहिए (मोबाइल पर RawBT / सिस्टम प्रिंट)।",
  "Direct Network Print Service is not running on this {x} yet. Use the 1-Click Direct Print Setup window to print to {x2}:{x3} without configuring host OS printers.":
    "इस डिवाइस ({x}) पर सीधी प्रिंट सेवा अभी नहीं चल रही। {x2}:{x3} पर प्रिंट करने के लिए एक-क्लिक सेटअप चलाएँ।",
  "Direct Network Print Service is not running on this device yet.":
    "इस डिवाइस पर नेटवर्क प्रिंट सेवा अभी नहीं चल रही।",
  "Direct Network Printing & 1-Click Device Setup": "नेटवर्क से सीधा प्रिंट और एक क्लिक में सेटअप",
  "Direct Print Service is not running on this device yet.":
    "इस डिवाइस पर सीधी प्रिंट सेवा अभी नहीं चल रही।",
  "Direct Print Service is not running on this device yet. Use the 1-Click Direct Print Setup window to print {x} directly to {x2} with zero OS printer setup.":
    "इस डिवाइस पर सीधी प्रिंट सेवा नहीं चल रही। {x} को {x2} पर प्रिंट करने के लिए एक-क्लिक सेटअप चलाएँ।",
  "Direct Print Service must be running to auto-register an OS print queue.":
    "सिस्टम में प्रिंटर जोड़ने के लिए सीधी प्रिंट सेवा चलनी चाहिए।",
  "Direct USB print failed.": "सीधे USB से प्रिंट नहीं हुआ।",
  "Direct WebUSB is not supported in this browser. Use Chrome or Edge, or use Direct Print Service / AirPrint.":
    "यह ब्राउज़र सीधा USB नहीं चलाता। Chrome या Edge लें, या सीधी प्रिंट सेवा / AirPrint।",
  "Epson ePOS-Print XML delivered to {x}": "{x} को Epson ePOS से भेजा गया",
  'Found Bluetooth printer, and it uses Classic Bluetooth / OS Driver rather than BLE. Tap "Use System / RawBT Bluetooth Print" below to print to it!':
    'ब्लूटूथ प्रिंटर मिला, पर वह क्लासिक ब्लूटूथ का है। प्रिंट करने के लिए नीचे "Use System / RawBT Bluetooth Print" छुएँ!',
  "Generic Desktop / Laser / Inkjet Printer (Any Brand)": "कोई भी डेस्कटॉप / लेज़र / इंकजेट प्रिंटर",
  "Generic POS Thermal Printer (Any Brand)": "कोई भी POS थर्मल प्रिंटर",
  "iPhone & iPad (iOS / iPadOS) 1-Tap AirPrint Provisioning": "iPhone और iPad: एक टैप में AirPrint",
  "LAN/Wi-Fi printers work great across all devices. USB & Bluetooth connect directly from Chrome/Edge.":
    "LAN/Wi-Fi प्रिंटर हर डिवाइस पर चलते हैं। USB और ब्लूटूथ Chrome/Edge से सीधे जुड़ते हैं।",
  "Linux Terminal": "Linux टर्मिनल",
  "Local Print Service needs a 1-click update for Direct IPP :631 printing.":
    "IPP :631 पर प्रिंट के लिए लोकल प्रिंट सेवा को एक क्लिक में अपडेट करें।",
  "Local Print Service needs a 1-click update for Direct LPD :515 printing.":
    "LPD :515 पर प्रिंट के लिए लोकल प्रिंट सेवा को एक क्लिक में अपडेट करें।",
  "Local Print Service needs a 1-click update for Direct Unconfigured USB printing.":
    "सीधे USB प्रिंट के लिए लोकल प्रिंट सेवा को एक क्लिक में अपडेट करें।",
  "LPD print failed.": "LPD से प्रिंट नहीं हुआ।",
  "LPD printer {x} rejected job.": "LPD प्रिंटर {x} ने काम मना किया।",
  "LPD printer {x}:{x2} did not accept job.": "LPD प्रिंटर {x}:{x2} ने काम नहीं लिया।",
  "macOS Direct Print Setup": "macOS पर सीधा प्रिंट",
  "No local TCP print bridge responded": "कोई लोकल प्रिंट सेवा नहीं मिली",
  "No serial / Bluetooth COM port was selected.": "कोई सीरियल / ब्लूटूथ पोर्ट नहीं चुना।",
  "No USB printer was selected in the browser prompt.": "ब्राउज़र में कोई USB प्रिंटर नहीं चुना।",
  "On Android tablets, USB (OTG), Bluetooth BLE, RawBT 1-tap print service, and LAN/Wi-Fi are all supported!":
    "Android टैबलेट पर USB (OTG), ब्लूटूथ, RawBT और LAN/Wi-Fi सब चलते हैं!",
  "On iPad/iPhone, use LAN/Wi-Fi (Epson ePOS, Star WebPRNT, or AirPrint) — Apple iOS blocks direct browser USB/WebBluetooth.":
    "iPad/iPhone पर LAN/Wi-Fi लें (Epson ePOS, Star WebPRNT या AirPrint) — iOS ब्राउज़र से USB/ब्लूटूथ नहीं देता।",
  "On Windows POS PCs, Dizodad Print Helper (or QZ Tray) auto-detects LAN :9100 & USB printers reliably.":
    "Windows POS पर Dizodad Print Helper (या QZ Tray) LAN और USB प्रिंटर ख़ुद ढूँढता है।",
  "Open Android Mopria Print Sheet": "Android का प्रिंट पेज खोलें",
  "Open iOS AirPrint Sheet Now": "iOS का AirPrint पेज खोलें",
  "Opened {x} AirPrint / Mopria / System print sheet for {x2}": "{x2} के लिए {x} प्रिंट डायलॉग खुला",
  "Print Directly Now": "अभी सीधे प्रिंट करें",
  "Printed {x} directly to USB printer {x2} via {x3}": "{x} USB प्रिंटर {x2} पर {x3} से सीधे प्रिंट हुआ",
  "Printed {x} via QZ Tray ({x2})": "{x} QZ Tray से प्रिंट हुआ ({x2})",
  "Printed directly to USB printer {x} ({x2}) via {x3} — zero OS printer configuration required":
    "USB प्रिंटर {x} ({x2}) पर {x3} से सीधे प्रिंट हुआ",
  "Printer {x} did not respond on {x2}. Check power, paper, and Wi-Fi/cable.":
    "{x2} पर प्रिंटर {x} ने जवाब नहीं दिया। बिजली, काग़ज़ और Wi-Fi/केबल देखें।",
  "Printer {x}:{x2} did not accept IPP job.": "प्रिंटर {x}:{x2} ने प्रिंट नहीं लिया।",
  "Printer {x}:{x2} did not accept TCP job": "प्रिंटर {x}:{x2} ने काम नहीं लिया",
  "Printer {x}:{x2} rejected IPP job.": "प्रिंटर {x}:{x2} ने प्रिंट मना किया।",
  "printer IP: {x}": "प्रिंटर IP: {x}",
  "QZ Tray error": "QZ Tray में गड़बड़ी",
  "QZ Tray timed out": "QZ Tray ने समय पर जवाब नहीं दिया",
  "Sent {n} {x} bytes directly to {x2}:{x3} via {x4} — zero host OS setup required":
    "{n} {x} बाइट {x4} से सीधे {x2}:{x3} को भेजे",
  "Sent {n} {x} bytes directly to {x2}:{x3} via Direct LPD (:515) — zero host OS setup required":
    "{n} {x} बाइट LPD (:515) से सीधे {x2}:{x3} को भेजे",
  "Sent {n} {x} bytes to {x2}:{x3} via QZ Tray": "{n} {x} बाइट QZ Tray से {x2}:{x3} को भेजे",
  "Sent {x} payload to Android RawBT Print App": "{x} Android के RawBT ऐप को भेजा",
  "Serial / Bluetooth SPP Thermal Printer": "सीरियल / ब्लूटूथ SPP थर्मल प्रिंटर",
  "Serial write failed": "सीरियल पर नहीं लिख सके",
  "Serial/SPP port connection requires desktop Chrome or Edge.":
    "सीरियल पोर्ट के लिए कंप्यूटर पर Chrome या Edge चाहिए।",
  "Standard 80mm Thermal Printer": "सामान्य 80mm थर्मल प्रिंटर",
  "Star WebPRNT XML delivered to {x}": "{x} को Star WebPRNT से भेजा गया",
  "The print service did not answer in time. Look at the printer before you print again.":
    "प्रिंट सेवा ने समय पर जवाब नहीं दिया। फिर प्रिंट करने से पहले प्रिंटर देखें।",
  "The serial port is closed": "सीरियल पोर्ट बंद है",
  'The USB printer answered "{x}"': 'USB प्रिंटर का जवाब: "{x}"',
  "This Device": "यह डिवाइस",
  "USB Printer ({x}:{x2})": "USB प्रिंटर ({x}:{x2})",
  "USB write failed": "USB पर नहीं लिख सके",
  "USB-Serial POS Printer ({x})": "USB-सीरियल POS प्रिंटर ({x})",
  "Windows PC / POS Terminal": "Windows PC / POS टर्मिनल",
  "your printer: {x}": "आपका प्रिंटर: {x}",
  "This browser reaches printers by USB, Bluetooth or serial cable only over https, and this address has none. Print over the network, with Direct Print Service or with AirPrint.":
    "यह ब्राउज़र USB, ब्लूटूथ या सीरियल केबल वाले प्रिंटर तक सिर्फ़ https पर पहुँचता है, और इस पते पर https नहीं है। नेटवर्क, Direct Print Service या AirPrint से छापें।",
};
