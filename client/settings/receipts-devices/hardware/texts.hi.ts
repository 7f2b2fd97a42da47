/**
 * Maps the English texts of the hardware settings to Hindi, with the English sentence itself as
 * the key. A lookup is exact: an emoji, a curly quote or "…" changed in the English text must
 * change here too. Placeholders such as {x}, {n} and {t} keep their spelling but may move, as in
 * "✓ {x} जुड़ा" for "✓ Added {x}". Some texts quote a button, so "+ IP ख़ुद डालें" and "सीधा
 * सेटअप" must agree with those buttons' own entries. The browser's "Allow" prompt stays quoted in
 * English.
 */
export const TEXTS = {
  "{x} can't be asked whether it is open. Look at it.":
    "{x} से पता नहीं चलता कि खुला है या नहीं। ख़ुद देख लें।",
  "{x} has no network address to ask. Print a test page instead.":
    "{x} का नेटवर्क पता नहीं है। टेस्ट पेज छापकर देखें।",
  "{x} is not connected: nothing was sent. Type the amount into the machine and record the payment at the till.":
    "{x} जुड़ी नहीं है: कुछ नहीं भेजा। मशीन में रकम ख़ुद डालें और टिल पर पेमेंट दर्ज करें।",
  "↻ Auto-Detect Network IP": "↻ नेटवर्क IP अपने आप खोजें",
  "+ Connect & Pair": "+ जोड़ें",
  "+ Manual IP Setup": "+ IP ख़ुद डालें",
  "⚡ Direct Setup": "⚡ सीधा सेटअप",
  "⚡ Test Chit (ESC/POS)": "⚡ टेस्ट पर्ची (ESC/POS)",
  "✂️ Cut Paper": "✂️ काग़ज़ काटें",
  "✓ {x} connected": "✓ {x} जुड़ गया",
  "✓ {x} ready for Direct Printing (zero host OS printer configuration required)!":
    "✓ {x} सीधे छपाई को तैयार! (कंप्यूटर पर सेटअप नहीं चाहिए)",
  "✓ Added {x}": "✓ {x} जुड़ा",
  "✨ Connect New Printer (Easy Wizard)": "✨ नया प्रिंटर जोड़ें (आसान तरीका)",
  "⬇️ Download Print Helper": "⬇️ प्रिंट सहायक डाउनलोड करें",
  "🍳 Kitchen Ticket Printer (KOT)": "🍳 किचन टिकट प्रिंटर (KOT)",
  "🏷️ Barcode & Label Printer (Zebra ZPL, TSC TSPL, Honeywell, Xprinter, Brother QL)":
    "🏷️ बारकोड और लेबल प्रिंटर (Zebra ZPL, TSC TSPL, Honeywell, Xprinter, Brother QL)",
  "🏷️ Print Test Barcode Label": "🏷️ टेस्ट बारकोड लेबल छापें",
  "💳 Card Payment Terminal (EDC)": "💳 कार्ड मशीन (EDC)",
  "💳 Push Test Charge": "💳 टेस्ट पेमेंट भेजें",
  "💵 Electronic Cash Drawer": "💵 कैश ड्रॉअर",
  "📡 Ping": "📡 पिंग",
  "🔌 Choose serial port on this device": "🔌 इस डिवाइस का सीरियल पोर्ट चुनें",
  "🔌 Connect Bluetooth on this device": "🔌 इस डिवाइस पर ब्लूटूथ जोड़ें",
  "🔌 Connect USB on this device": "🔌 इस डिवाइस पर USB जोड़ें",
  "🔓 Kick / Open Drawer (24V Pulse)": "🔓 ड्रॉअर खोलें (24V)",
  "🔔 Buzzer": "🔔 घंटी बजाएँ",
  "🔔 Check Sensor": "🔔 सेंसर जाँचें",
  "🖨️ Connect Any Desktop, Barcode, or Receipt Printer — Zero OS Config Needed":
    "🖨️ ऑफ़िस, बारकोड या रसीद प्रिंटर जोड़ें — कंप्यूटर पर सेटअप नहीं",
  "🖨️ Print Test Page": "🖨️ टेस्ट पेज छापें",
  "🖨️ Regular Desktop / Office Printer (HP, Canon, Brother, Epson, Xerox, Kyocera)":
    "🖨️ ऑफ़िस प्रिंटर (HP, Canon, Brother, Epson, Xerox, Kyocera)",
  "🤝 Handshake": "🤝 कनेक्शन जाँचें",
  "🧾 POS Thermal Receipt / Bill Printer (80mm / 58mm ESC/POS & Star)":
    "🧾 रसीद / बिल प्रिंटर (80mm / 58mm ESC/POS और Star)",
  "A drawer has no network chip. Its RJ11/RJ12 cable goes into the receipt printer's drawer-kick port, and the printer fires a 24 V pulse (ESC p 0 25 250).":
    "ड्रॉअर में नेटवर्क नहीं होता। इसका RJ11/RJ12 तार रसीद प्रिंटर में लगता है और प्रिंटर 24 V के सिग्नल से खोलता है।",
  "Add Device": "डिवाइस जोड़ें",
  "Add Network / USB Hardware Device": "नेटवर्क / USB डिवाइस जोड़ें",
  "and start it with": "और इससे चालू करें:",
  "Audible chime alarm triggered on {x}": "{x} की घंटी बजी",
  "barcode / label printer": "बारकोड / लेबल प्रिंटर",
  "Card Payment Machines (EDC)": "कार्ड मशीन (EDC)",
  "Charge Amount ({x})": "रकम ({x})",
  "Clear Logs": "लॉग मिटाएँ",
  "Connection Endpoint:": "कनेक्शन का पता:",
  "Connection Protocol (Zero Host OS Setup)": "जुड़ने का तरीका (कंप्यूटर पर सेटअप नहीं)",
  "Could not print to {x}.": "{x} पर नहीं छपा।",
  "Could not reach {x}": "{x} तक नहीं पहुँचे",
  "Current IP: {n}": "अभी का IP: {n}",
  "desktop / office printer": "ऑफ़िस प्रिंटर",
  "Desktop & Thermal Printers": "ऑफ़िस और थर्मल प्रिंटर",
  "Desktop A4 • Barcode ZPL/TSPL • Receipt ESC/POS & Star • LAN • Wi-Fi • Direct USB • BT":
    "A4 ऑफ़िस • बारकोड ZPL/TSPL • रसीद ESC/POS और Star • LAN • वाई-फ़ाई • USB • ब्लूटूथ",
  "Desktop printers take IPP / AirPrint / Mopria on port 631, LPD on 515 and JetDirect on 9100, and show their web page on 80, 443 or 8080. POS thermal printers take ESC/POS on 9100, Epson ePOS on 8008 or 8043, or Star WebPRNT on 80 or 443.":
    "ऑफ़िस प्रिंटर IPP / AirPrint / Mopria (631), LPD (515) और JetDirect (9100) से चलते हैं। थर्मल प्रिंटर ESC/POS (9100), Epson ePOS (8008, 8043) या Star WebPRNT (80, 443) से।",
  "Detected local network range {n}": "नेटवर्क रेंज मिली: {n}",
  "Detected your network IP {n} ({n2})": "नेटवर्क IP मिला: {n} ({n2})",
  "Detecting network IP…": "नेटवर्क IP खोज रहे हैं…",
  "Detecting your network IP…": "आपका नेटवर्क IP खोज रहे हैं…",
  "Device Name *": "डिवाइस का नाम *",
  "Device Type *": "डिवाइस का प्रकार *",
  "Direct USB / Local": "सीधा USB / लोकल",
  "Disconnected {x}": "{x} हटाया",
  "Discovered Hardware Visible on Network ({n})": "नेटवर्क पर मिले डिवाइस ({n})",
  "Drawer Sensor Status: Micro-switch reports CLOSED": "ड्रॉअर सेंसर: बंद है",
  "e.g. HP DeskJet, Zebra ZD421 Barcode, or Counter Receipt Printer": "जैसे काउंटर का रसीद प्रिंटर",
  "Electronic Cash Drawers": "कैश ड्रॉअर",
  "Failed to add device: {t}": "डिवाइस नहीं जुड़ा: {t}",
  "Finds your network's range, then looks for printers and other devices on hosts .1 to .254.":
    "आपका नेटवर्क ढूँढकर .1 से .254 तक प्रिंटर और डिवाइस देखता है।",
  'For a printer with a USB cable only, or one that stays silent, use "+ Manual IP Setup" or start the print service on this computer.':
    'सिर्फ़ USB वाला या चुप प्रिंटर हो तो "+ IP ख़ुद डालें" या इस कंप्यूटर पर प्रिंट सेवा चालू करें।',
  "Hardware MAC:": "MAC पता:",
  "Hide Protocol Guide": "गाइड छिपाएँ",
  "How Printers & POS Hardware Connect: Desktop Printers, Thermal Printers, Drawers & EDC":
    "प्रिंटर और POS डिवाइस कैसे जुड़ते हैं: ऑफ़िस, थर्मल, ड्रॉअर और कार्ड मशीन",
  "IP Address (or /dev/usb/lp0)": "IP पता (या /dev/usb/lp0)",
  "Live Hardware Socket & Protocol Signal Log": "डिवाइस सिग्नल का लॉग",
  "Local Network Hardware Scanner (All 254 IPs • All Printer Ports)":
    "नेटवर्क डिवाइस की खोज (सभी 254 IP • सभी प्रिंटर पोर्ट)",
  "Manufacturer / Brand": "कंपनी / ब्रांड",
  "Network IP / Range:": "नेटवर्क IP / रेंज:",
  "No hardware devices paired yet": "अभी कोई डिवाइस नहीं जुड़ा",
  "No network printers responded on {n} yet.": "{n} पर अभी किसी प्रिंटर ने जवाब नहीं दिया।",
  "No print service can ask {x} from here. Open “Direct Setup” to start one.":
    "यहाँ से {x} तक कोई प्रिंट सेवा नहीं। “सीधा सेटअप” से चालू करें।",
  "Office printers by IPP (631), PCL5 (9100) and LPD (515), barcode and label printers by ZPL II and TSPL2, and the receipt and kitchen printers of a restaurant.":
    "ऑफ़िस प्रिंटर (IPP 631, PCL5 9100, LPD 515), बारकोड और लेबल प्रिंटर (ZPL II, TSPL2), और रेस्टोरेंट के रसीद व किचन प्रिंटर।",
  "Paired Network Devices & Peripherals ({n})": "जुड़े डिवाइस ({n})",
  "PAX POSLink on port 10009, Pine Labs Plutus on port 8080, Stripe Terminal. The bill amount is pushed to the terminal, where the customer taps or inserts a card.":
    "PAX POSLink (10009), Pine Labs Plutus (8080), Stripe Terminal। रकम मशीन पर जाती है और ग्राहक कार्ड टैप या डालता है।",
  "Please enter a device name": "डिवाइस का नाम लिखें",
  'Press "Search Local Network" above, or connect a printer with the wizard.':
    'ऊपर "लोकल नेटवर्क खोजें" दबाएँ, या आसान तरीके से प्रिंटर जोड़ें।',
  "Printer Solenoid Kick Pin 2": "प्रिंटर का ड्रॉअर पिन 2",
  "Push to Terminal Screen →": "मशीन पर भेजें →",
  "Read Hardware & Protocol Guide ▾": "डिवाइस गाइड पढ़ें ▾",
  "Ready to exchange signals. Press a test button on one of the paired devices above.":
    "तैयार। ऊपर किसी जुड़े डिवाइस का टेस्ट बटन दबाएँ।",
  "Ready to Pair & Connect": "जोड़ने को तैयार",
  "RJ11 Trigger Relay:": "ड्रॉअर का तार:",
  "Scan failed: {t}": "खोज नहीं हुई: {t}",
  "Scanning {n}/254 IPs across ports 631, 9100–9102, 515, 80, 443, 8080, 8008, 8043, 10009…":
    "{n}/254 IP देखे, पोर्ट 631, 9100–9102, 515, 80, 443, 8080, 8008, 8043, 10009…",
  "Scanning All 254 IPs...": "सभी 254 IP देख रहे हैं...",
  "Send test pages, barcode labels, chits, kick cash drawers, or push terminal transactions":
    "टेस्ट पेज, लेबल, पर्ची, ड्रॉअर खोलना या कार्ड मशीन जाँचें",
  "Signal error: {t}": "सिग्नल में गड़बड़ी: {t}",
  "Signals & Data Exchange": "सिग्नल और टेस्ट",
  "Switch the printer on, and connect it to the same Wi-Fi or router.":
    "प्रिंटर चालू करें और उसी वाई-फ़ाई या राउटर से जोड़ें।",
  "Test Charge: {x}": "टेस्ट पेमेंट: {x}",
  "Transmit a test purchase request to the card payment terminal at {x}.":
    "{x} की कार्ड मशीन पर टेस्ट पेमेंट भेजें।",
  Unpair: "हटाएँ",
  "Unpair and disconnect {x}?": "{x} को हटा दें?",
  "Unpair Device": "डिवाइस हटाएँ",
  'When the browser asks to "Allow local network access", click "Allow".':
    'ब्राउज़र "Allow local network access" पूछे तो "Allow" दबाएँ।',
  "You may not change this restaurant's devices": "आप इस रेस्टोरेंट के डिवाइस नहीं बदल सकते",
  "You may not remove this device, or it is gone": "यह डिवाइस आप नहीं हटा सकते, या वह हट चुका है",
  "Choose stations": "स्टेशन चुनें",
  "No order comes out here.": "यहाँ कोई ऑर्डर नहीं छपता।",
  "Prints for {x}": "{x} के लिए छापता है",
  "Prints for {x} and {x2}": "{x} और {x2} के लिए छापता है",
  "Prints for no station yet": "अभी किसी स्टेशन के लिए नहीं छापता",
};
