/**
 * Hindi wording, keyed by the English text itself. A key must match its source to the character:
 * the refusal in queries.ts and the group name "Other Tables" in table-groups.ts both stand here
 * as keys, so rewording them there means changing the key too. Keep {x} and {n} in each
 * translation, though their place in the sentence may differ. The ending "|name" belongs to the
 * key alone and is not translated. The printing hints quote the labels “सभी” and “अभी प्रिंट
 * करें”, so they must change along with those buttons.
 */
export const TEXTS = {
  "🖨 Print Now": "🖨 अभी प्रिंट करें",
  "🖨 Print Now ({n})": "🖨 अभी प्रिंट करें ({n})",
  "Copy this link: {x}": "यह लिंक कॉपी करें: {x}",
  "Deselect All": "सब हटाएँ",
  "Generate a new code for table {x}? This immediately invalidates every printed QR code for this table — guests who scan the old code will see an error until you print and place the new code.":
    "टेबल {x} का नया कोड बनाएँ? इस टेबल के सभी छपे QR कोड तुरंत बेकार हो जाएँगे — नया कोड छापकर रखने तक मेहमानों को गड़बड़ी दिखेगी।",
  "Guests scan to browse the menu, order and call a waiter.":
    "मेहमान स्कैन करके मेन्यू देखते, ऑर्डर करते और वेटर बुलाते हैं।",
  "Guests scan to browse the menu, order and call a waiter. Links open {x}":
    "मेहमान स्कैन करके मेन्यू देखते, ऑर्डर करते और वेटर बुलाते हैं। लिंक खोलता है: {x}",
  "Link for table {x} copied": "टेबल {x} का लिंक कॉपी हुआ",
  "New code": "नया कोड",
  "New code created for table {x} — reprint it before guests scan the old one.":
    "टेबल {x} का नया कोड बना — मेहमान पुराना स्कैन करें, उससे पहले छापें।",
  "No tables yet — add some on the Floor page.": "अभी कोई टेबल नहीं — फ़्लोर पेज पर जोड़ें।",
  "Other Tables": "अन्य टेबल",
  "Print Codes": "कोड प्रिंट करें",
  "Print Now": "अभी प्रिंट करें",
  "QR ordering is off — guests scan to browse the menu only.":
    "QR ऑर्डर बंद है — मेहमान सिर्फ़ मेन्यू देख सकते हैं।",
  "QR ordering is off — guests scan to browse the menu only. Links open {x}":
    "QR ऑर्डर बंद है — मेहमान सिर्फ़ मेन्यू देख सकते हैं। लिंक खोलता है: {x}",
  "Scan to order & pay": "ऑर्डर और पेमेंट के लिए स्कैन करें",
  "Scan to view the menu": "मेन्यू देखने के लिए स्कैन करें",
  "Select the tables you wish to print, or click All to select every table. Clicking Print Now opens your device's printer dialog.":
    "जिन टेबल के कोड छापने हैं, चुनें, या सभी के लिए “सभी” छुएँ। “अभी प्रिंट करें” से प्रिंटर का डायलॉग खुलता है।",
  "Tap tables to print, then tap Print Now.": "प्रिंट के लिए टेबल छुएँ, फिर “अभी प्रिंट करें” छुएँ।",
  "These links point to localhost, which phones can't open. Deploy the app and set the public app URL deployment setting to the app's public address before printing.":
    "ये लिंक localhost के हैं, जो फ़ोन पर नहीं खुलते। छापने से पहले ऐप को सर्वर पर लगाएँ और उसका सार्वजनिक पता सेट करें।",
  "You may not change the code of this table.": "आप इस टेबल का कोड नहीं बदल सकते।",
  "floor plans": "फ़्लोर प्लान",
  "Select all table QR codes": "सभी टेबल के QR कोड चुनें",
  "Clear selected tables": "चुनी हुई टेबल हटाएँ",
  "Exit selection mode": "चुनना बंद करें",
  "Select at least one table code to print": "छापने के लिए कम से कम एक टेबल चुनें",
  "Print {n} selected codes with device printer": "चुने हुए {n} कोड इस डिवाइस के प्रिंटर से छापें",
  "Select which QR codes to print": "छापने के QR कोड चुनें",
  "Select table {x}|name": "टेबल {x} चुनें",
  "🌐 Direct Online Ordering Link (Delivery & Pickup — Outside Restaurant)":
    "🌐 सीधे ऑनलाइन ऑर्डर का लिंक (डिलीवरी और पिकअप — रेस्टोरेंट के बाहर से)",
  "Separate from table standees below: share": "नीचे की टेबल वाली तख़्तियों से अलग: यह लिंक बाँटें",
  "so customers can order & pay directly online without Zomato/Swiggy.":
    "ताकि ग्राहक Zomato/Swiggy के बिना सीधे ऑनलाइन ऑर्डर और भुगतान कर सकें।",
  "The store is paused now: guests see the menu there, but can't order.":
    "स्टोर अभी रुका हुआ है: मेहमान वहाँ मेन्यू देख सकते हैं, पर ऑर्डर नहीं कर सकते।",
  "Open Direct Store ↗": "ऑनलाइन स्टोर खोलें ↗",
  "Copy Direct Link": "सीधा लिंक कॉपी करें",
  "Copied Direct Online Ordering link to clipboard.": "सीधे ऑनलाइन ऑर्डर का लिंक कॉपी हो गया।",
};
