/**
 * Gives the Hindi wording for the order terminal's settings, its start and PIN messages and the
 * printer and SMS options. Each key is the English text, so the English in the interface and the
 * key must change together. Matching is exact: "🔒 Staff PIN Protected" and "Staff PIN Protected"
 * are two entries that differ by the lock alone, and "Saving PIN…" ends in the single ellipsis
 * character, not in three dots. TypeScript rejects a key that is written twice in the literal.
 */
export const TEXTS = {
  "✨ Connect Printer": "✨ प्रिंटर जोड़ें",
  "📱 Send pickup number & receipt by SMS": "📱 नंबर और रसीद SMS से भेजें",
  "📲 UPI Scan & Pay QR": "📲 UPI QR से पेमेंट",
  "🔒 Staff PIN Protected": "🔒 स्टाफ़ PIN से सुरक्षित",
  "🖥️ Show Giant Order Number on Screen": "🖥️ स्क्रीन पर बड़ा ऑर्डर नंबर",
  "🖨️ Print pickup number & receipt on assigned printer": "🖨️ तय प्रिंटर पर नंबर और रसीद छापें",
  "A printer that was removed": "हटाया गया प्रिंटर",
  "Activated Self-Service Order Terminal mode on device": "इस डिवाइस पर ऑर्डर टर्मिनल चालू",
  "Always Active": "हमेशा चालू",
  "Assigned Terminal Receipt Printer": "टर्मिनल का रसीद प्रिंटर",
  "Assigned Thermal Printer": "तय किया प्रिंटर",
  "Auto-reset for next guest (seconds)": "अगले मेहमान के लिए रीसेट (सेकंड)",
  "Auto-reset timer must be between 8 and 120 seconds.": "रीसेट का समय 8 से 120 सेकंड हो।",
  "Checking PIN…": "PIN जाँच रहे हैं…",
  "Configure provider in SMS settings": "SMS सेटिंग में प्रोवाइडर लगाएँ",
  "Convert Device to Order Terminal": "ऑर्डर टर्मिनल बनाएँ",
  "Convert This Device into an Order Terminal": "इस डिवाइस को ऑर्डर टर्मिनल बनाएँ",
  "Could not launch Order Terminal mode.": "टर्मिनल शुरू नहीं हुआ।",
  "Could not save staff PIN.": "स्टाफ़ PIN सेव नहीं हुआ।",
  "Could not verify staff PIN setup.": "स्टाफ़ PIN की जाँच नहीं हुई।",
  "Demo simulated SMS active": "डेमो SMS चालू",
  "Dining Choices": "खाने का तरीका",
  "Enable at least Eat In or Take Away for kiosk guests.": "'यहीं खाना' या 'ले जाना' में से एक चालू रखें।",
  "Enable at least UPI QR or Card payment for kiosk checkout.": "UPI QR या कार्ड में से एक चालू रखें।",
  "Enable Self-Service Order Terminal": "सेल्फ़-सर्विस ऑर्डर टर्मिनल चालू करें",
  "Enter Fullscreen & Start Terminal": "फ़ुलस्क्रीन में शुरू करें",
  "Gateways →": "गेटवे →",
  "Guest Kiosk Screen": "मेहमान की कियोस्क स्क्रीन",
  "Guest SMS": "मेहमान को SMS",
  "Guests choose their dishes, pay and pick up by number, without a queue at the counter.":
    "मेहमान डिश चुनें, पे करें और नंबर से लें — बिना लाइन के।",
  "How guests get their pickup number and itemised receipt after paying.":
    "पेमेंट के बाद मेहमान को नंबर और रसीद कैसे मिले।",
  "How it works": "यह कैसे चलता है",
  "Kiosk Checkout": "कियोस्क चेकआउट",
  "Kiosk Payment Methods": "कियोस्क पर पेमेंट",
  "Lets any signed-in tablet or touchscreen PC become a terminal at which guests order and pay.":
    "साइन-इन टैबलेट या टचस्क्रीन को ऑर्डर और पेमेंट का टर्मिनल बनाता है।",
  "Manage printers": "प्रिंटर सँभालें",
  "Open SMS Settings →": "SMS सेटिंग खोलें →",
  "Order Confirmation Screen": "ऑर्डर पुष्टि की स्क्रीन",
  "Order Number & Receipt Delivery": "ऑर्डर नंबर और रसीद",
  "Order Terminal Mode is disabled for this location.": "यहाँ ऑर्डर टर्मिनल बंद है।",
  "Payments & Reports": "पेमेंट और रिपोर्ट",
  "Please enter a 4-digit staff PIN.": "4 अंकों का स्टाफ़ PIN डालें।",
  "Please fix validation errors before starting Order Terminal Mode.":
    "टर्मिनल शुरू करने से पहले ग़लतियाँ ठीक करें।",
  "Printer test failed: {t}": "प्रिंटर टेस्ट नहीं हुआ: {t}",
  "Require mobile number at checkout": "चेकआउट पर मोबाइल नंबर ज़रूरी",
  "Save PIN & Continue": "PIN सेव करें और आगे बढ़ें",
  "Saved Self-Service Order Terminal settings": "ऑर्डर टर्मिनल की सेटिंग सेव हुई",
  "Saving PIN…": "PIN सेव हो रहा है…",
  "See cartoon walkthrough": "चित्रों में देखें",
  "Selected printer will use system/station print routing during Kiosk checkout.":
    "कियोस्क पर स्टेशन के प्रिंटर से छपेगा।",
  "Set a 4-Digit Staff Exit PIN First": "पहले 4 अंकों का स्टाफ़ PIN बनाएँ",
  "SMS Gateway status:": "SMS गेटवे की स्थिति:",
  "Staff can start the fullscreen terminal on a device. Paid orders go straight to the kitchen screen and into payments and reports.":
    "स्टाफ़ डिवाइस पर टर्मिनल शुरू कर सकता है। पेड ऑर्डर सीधे किचन और रिपोर्ट में जाते हैं।",
  "Staff navigation, POS controls and reports are hidden from guests.":
    "स्टाफ़ मेन्यू, POS और रिपोर्ट मेहमानों से छिपे रहते हैं।",
  "Staff PIN Protected": "स्टाफ़ PIN से सुरक्षित",
  "Staff PIN saved! You can use this PIN anytime to unlock the Order Terminal.":
    "PIN सेव हुआ! इससे कभी भी टर्मिनल खोल सकते हैं।",
  "Start Screen Headline": "पहली स्क्रीन का शीर्षक",
  "Start Screen Subtitle": "पहली स्क्रीन का उपशीर्षक",
  "Starting Terminal…": "टर्मिनल शुरू हो रहा है…",
  "Switch Device to Fullscreen Order Terminal?": "इस डिवाइस को फ़ुलस्क्रीन ऑर्डर टर्मिनल बनाएँ?",
  "Take Away": "टेकअवे",
  "Terminal Start Screen": "टर्मिनल की पहली स्क्रीन",
  "Terminal Welcome, Dining Options & Checkout": "स्वागत, खाने का तरीका और पेमेंट",
  "Test printer": "प्रिंटर जाँचें",
  "The large order number always shows on screen. Printer and SMS, where switched on, follow by themselves when the payment is confirmed.":
    "बड़ा नंबर हमेशा स्क्रीन पर दिखता है। प्रिंटर और SMS चालू हों तो अपने आप जाते हैं।",
  "The number, such as #42, always shows after payment.": "पेमेंट के बाद नंबर (जैसे #42) हमेशा दिखता है।",
  "The screen switches to fullscreen guest self-ordering. To leave it, tap the small lock at the top left and enter the PIN of anybody on your active staff.":
    "स्क्रीन फ़ुलस्क्रीन ऑर्डर पर जाती है। निकलने को ऊपर बाईं ओर ताला दबाकर किसी स्टाफ़ का PIN डालें।",
  "The start screen's headline, eating in or taking away, the cashless payments and the pause before the next guest.":
    "शुरुआती स्क्रीन का शीर्षक, यहीं खाना या ले जाना, पेमेंट और अगले मेहमान तक का समय।",
  "This device switches to fullscreen and becomes a Self-Service Order Terminal for the guests of":
    "यह डिवाइस फ़ुलस्क्रीन ऑर्डर टर्मिनल बनेगा, मेहमानों के लिए:",
  "To leave, tap the small lock icon in the top-left corner and enter any active staff member's PIN.":
    "निकलने के लिए ऊपर बाईं ओर ताला दबाएँ और किसी स्टाफ़ का PIN डालें।",
  "While this is off, guests never enter a name or phone number.":
    "बंद हो तो मेहमान से नाम या फ़ोन नहीं पूछा जाता।",
  "Your own self-service kiosk": "आपका अपना कियोस्क",
  "Your PIN is saved, but you are not on the team of {x}. Somebody who is needs a PIN to unlock the terminal.":
    "PIN सेव हुआ, पर आप {x} की टीम में नहीं हैं। टर्मिनल खोलने को टीम के किसी का PIN चाहिए।",
  "Guests don't see it: it isn't set up under Payment methods.":
    "मेहमानों को नहीं दिखता: यह पेमेंट के तरीकों में सेट नहीं है।",
  "You have no PIN yet. Create one now: with it you take this device back from the guests.":
    "आपका अभी कोई PIN नहीं है। अभी बनाएँ: इसी से आप यह डिवाइस मेहमानों से वापस लेंगे।",
};
