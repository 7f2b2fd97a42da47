/**
 * Hindi wording for the receipt settings, keyed by the English text itself. A label changed in the
 * code, such as a title in COUPON_PRINT_MODES, needs its key changed here as well, down to
 * punctuation and emoji. Names in braces mark the parts that vary and have to be the same in key
 * and translation: with 2 for {n}, the first entry reads "2 प्रिंटर सेट". Toasts and change
 * summaries have entries too, so their fixed words must match the strings built in
 * save-template.ts. The Korean table holds the same keys, and a new text needs an entry in both.
 */
export const TEXTS = {
  "{n} printer(s) configured": "{n} प्रिंटर सेट",
  "✨ Connect Printer (Wizard)": "✨ प्रिंटर जोड़ें (आसान तरीका)",
  "Active paper layout preset": "चालू लेआउट",
  "Automatic receipt & coupon print on payment": "पेमेंट पर रसीद और कूपन अपने आप प्रिंट",
  "Bill + Tear-Off Food Coupon": "बिल + फाड़ने वाला फ़ूड कूपन",
  "Bills are printed as plain text until you choose a layout here or save one in the designer.":
    "यहाँ दूसरा लेआउट चुनने या डिज़ाइनर में सेव करने तक बिल सादा छपता है।",
  "Confirmed cash, card, SoftPOS and UPI payments print without a click.":
    "कैश, कार्ड, SoftPOS और UPI पेमेंट अपने आप छपते हैं।",
  "Counter Receipt Printer": "काउंटर का रसीद प्रिंटर",
  "Custom Template": "अपना टेम्पलेट",
  "Emailed Digital Receipts": "ईमेल वाली रसीदें",
  "Error saving template: {t}": "टेम्पलेट सेव नहीं हुआ: {t}",
  "Food counter banner line": "फ़ूड काउंटर की लाइन",
  "Food Counter Tokens": "फ़ूड काउंटर के टोकन",
  "Food coupon split mode": "फ़ूड कूपन कैसे बँटें",
  "Hardware Hub": "डिवाइस केंद्र",
  "No dedicated thermal printer paired yet (uses browser print dialog)":
    "कोई रसीद प्रिंटर नहीं जुड़ा (ब्राउज़र से छपता है)",
  "No network thermal printer paired yet.": "अभी कोई नेटवर्क रसीद प्रिंटर नहीं जुड़ा।",
  "Open WYSIWYG Receipt Designer": "रसीद डिज़ाइनर खोलें",
  "Pair printer": "प्रिंटर जोड़ें",
  "Plain text, no layout chosen": "सादा टेक्स्ट, कोई लेआउट नहीं चुना",
  "Print via Browser": "ब्राउज़र से छापें",
  "Printed Customer Bills": "छपे हुए बिल",
  "Printer signal failed: {t}": "प्रिंटर का सिग्नल नहीं गया: {t}",
  "Prints 1 customer tax bill. Best for classic table service.":
    "ग्राहक का 1 बिल छपता है। टेबल सर्विस के लिए सबसे अच्छा।",
  "Prints the customer bill plus a tear-off food token for the pickup counter.":
    "ग्राहक का बिल और काउंटर के लिए फ़ूड टोकन छपता है।",
  "Prints the customer's bill, and the food counter coupon where it is enabled, as soon as the money is in.":
    "पेमेंट होते ही ग्राहक का बिल और (चालू हो तो) फ़ूड कूपन छपता है।",
  "Receipt footer message": "रसीद का निचला संदेश",
  "Receipt header greeting": "रसीद का ऊपरी संदेश",
  "Receipt text, counter food coupons & template": "रसीद का टेक्स्ट, फ़ूड कूपन और टेम्पलेट",
  "Receipts open the browser's print dialog until an ESC/POS LAN or Wi-Fi printer is paired in Hardware.":
    "जब तक डिवाइस में नेटवर्क प्रिंटर न जुड़े, रसीद ब्राउज़र से छपती है।",
  "sample receipt": "नमूना रसीद",
  "Sample Receipt Print Preview": "रसीद की झलक",
  'Saved custom receipt template "{x}"': 'अपना रसीद टेम्पलेट "{x}" सेव हुआ',
  'Saved receipt template "{x}"': 'रसीद टेम्पलेट "{x}" सेव हुआ',
  "Saved receipt text & print format": "रसीद का टेक्स्ट और छपाई सेव हुई",
  "Send test chit": "टेस्ट पर्ची भेजें",
  "Separate tear-off coupon per dish": "हर डिश का अलग कूपन",
  "Single combined bill-cum-token with large order number (saves paper).":
    "बड़े नंबर वाला एक ही बिल-टोकन (काग़ज़ बचता है)।",
  "Single combined food coupon": "एक ही फ़ूड कूपन",
  "Staff print a bill when a guest asks for it.": "मेहमान के माँगने पर स्टाफ़ बिल छापता है।",
  "Tax ID / GSTIN / VAT number": "टैक्स ID / GSTIN / VAT नंबर",
  "Tax ID: {x}": "टैक्स ID: {x}",
  "Test print preview": "टेस्ट की झलक",
  "Tax registration": "टैक्स रजिस्ट्रेशन",
  "The number under which this restaurant sells. It stands on every bill and is its own, also in a chain.":
    "वह नंबर जिससे यह रेस्तराँ बेचता है। यह हर बिल पर होता है और चेन में भी रेस्तराँ का अपना रहता है।",
  "The words at the head and foot of a bill, the tokens for a food counter and the layout on paper.":
    "बिल के ऊपर और नीचे के शब्द, फ़ूड काउंटर के टोकन और काग़ज़ पर लेआउट।",
};
