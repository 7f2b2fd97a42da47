/**
 * Holds the order terminal's wording in Hindi as one flat object: the property name is the full
 * English sentence, the value its translation. A lookup finds an entry only when the English
 * matches character for character, down to the dashes, the "…" and the curly quotes. So a changed
 * English sentence must change here, in texts.ko.ts and where it is used, as with PHONE_MISSING in
 * use-kiosk-payment.ts. Marks such as {n} and {x} stand for values and must survive translation by
 * name, though their order may differ: "Please choose at least {n} option for {x}" puts {x} first
 * here.
 */
export const TEXTS = {
  "This device may be an order terminal again after a reload":
    "पेज फिर लोड होने पर यह डिवाइस फिर ऑर्डर टर्मिनल बन सकता है",
  "Fast Self-Service Ordering · No Queue": "झटपट खुद ऑर्डर करें · कोई कतार नहीं",
  "Dine inside — pick up tray when called": "यहीं खाएँ — नंबर आने पर ट्रे ले लें",
  "Freshly packed to take with you": "साथ ले जाने के लिए ताज़ा पैक",
  "Choose Eat In or Take Away": "यहाँ खाना या ले जाना चुनें",
  "Return to Fullscreen": "फिर पूरी स्क्रीन पर",
  Fullscreen: "पूरी स्क्रीन",
  "Staff PIN lock — exit Order Terminal": "स्टाफ़ पिन लॉक — ऑर्डर टर्मिनल से बाहर",
  "Staff only: enter PIN to exit Order Terminal":
    "केवल स्टाफ़: ऑर्डर टर्मिनल से बाहर निकलने के लिए पिन डालें",
  "What would you like?": "आप क्या लेना चाहेंगे?",
  "Search menu items": "मेन्यू में खोजें",
  "Loading freshly prepared menu…": "ताज़ा मेन्यू लोड हो रहा है…",
  "No dishes match this filter. Tap “All Menu” to see everything.":
    "इस फ़िल्टर से कोई डिश नहीं मिली। सब देखने के लिए “पूरा मेन्यू” छुएँ।",
  "Details, photos and videos for {x}": "{x} की जानकारी, फ़ोटो और वीडियो",
  "View full description, photos, videos & attributes for {x}":
    "{x} का पूरा विवरण, फ़ोटो, वीडियो और गुण देखें",
  "Freshly prepared to order — tap info for details.": "ऑर्डर पर ताज़ा बनता है — जानकारी के लिए i छुएँ।",
  "My Order ({n})": "मेरा ऑर्डर ({n})",
  "Start Over": "फिर से शुरू करें",
  "Tap any dish on the left to add it to your tray.": "ट्रे में रखने के लिए बाईं ओर कोई भी डिश छुएँ।",
  "Checkout & Pay": "आगे बढ़ें और पेमेंट करें",
  "Back to payment": "पेमेंट पर वापस",
  "Your payment is open. Cancel it first to change your order.":
    "आपका पेमेंट चल रहा है। ऑर्डर बदलने के लिए पहले उसे रद्द करें।",
  "Customize {x}": "{x} अपनी पसंद से",
  "Close customization": "पसंद बंद करें",
  "Kitchen Note (Optional)": "रसोई के लिए नोट (वैकल्पिक)",
  "e.g. No onions, extra spicy…": "जैसे प्याज़ नहीं, ज़्यादा तीखा…",
  "Add to Order · {n}": "ऑर्डर में जोड़ें · {n}",
  "Customize & Add ({n})": "पसंद चुनें और जोड़ें ({n})",
  "Please choose at least {n} option for {x}": "{x} के लिए कम से कम {n} विकल्प चुनें",
  "Close dish details": "डिश की जानकारी बंद करें",
  "Freshly prepared to order with quality seasonal ingredients.":
    "अच्छी मौसमी सामग्री से ऑर्डर पर ताज़ा बनता है।",
  "Dish Details & Attributes": "डिश की जानकारी और गुण",
  "Prep Time": "बनने का समय",
  "~{n} mins": "~{n} मिनट",
  "Prepared At": "कहाँ बनता है",
  "Spice Level": "तीखापन",
  "Not Spicy": "तीखा नहीं",
  "Allergens: {x}": "एलर्जी वाली चीज़ें: {x}",
  "Allergens: No major allergens listed for this dish.":
    "एलर्जी: इस डिश में कोई मुख्य एलर्जी वाली चीज़ दर्ज नहीं है।",
  "Available Customizations & Add-ons:": "उपलब्ध विकल्प और ऐड-ऑन:",
  "(Required · min {n})": "(ज़रूरी · कम से कम {n})",
  "1 photo": "1 फ़ोटो",
  "1 video": "1 वीडियो",
  "{n} videos": "{n} वीडियो",
  "Back to Menu": "मेन्यू पर वापस",
  "Review Your Order": "अपना ऑर्डर देख लें",
  "Mobile Number for SMS Order Number & Receipt": "ऑर्डर नंबर और रसीद SMS से पाने के लिए मोबाइल नंबर",
  "We'll text your pickup number and paid receipt right away — no account registration needed.":
    "आपका नंबर और रसीद तुरंत SMS से भेजेंगे — खाता बनाने की ज़रूरत नहीं।",
  "Enter a valid 7–15 digit mobile number to receive your SMS receipt.":
    "SMS रसीद पाने के लिए 7–15 अंकों का सही मोबाइल नंबर डालें।",
  "Please enter a valid mobile number so we can send your order number by SMS.":
    "सही मोबाइल नंबर डालें ताकि हम ऑर्डर नंबर SMS से भेज सकें।",
  "Tap How You Want to Pay": "पेमेंट का तरीका छुएँ",
  "Nothing can be paid here yet. Please order at the counter.":
    "यहाँ अभी पेमेंट नहीं हो सकता। कृपया काउंटर पर ऑर्डर करें।",
  "Pay with UPI QR": "UPI QR से पेमेंट",
  "Starting UPI QR…": "UPI QR शुरू हो रहा है…",
  "GPay · PhonePe · Paytm · Any UPI": "GPay · PhonePe · Paytm · कोई भी UPI",
  "Pay by Card": "कार्ड से पेमेंट",
  "Starting Card…": "कार्ड शुरू हो रहा है…",
  "Tap · Chip · Credit or Debit Card": "टैप · चिप · क्रेडिट या डेबिट कार्ड",
  "Could not start payment on this terminal.": "इस टर्मिनल पर पेमेंट शुरू नहीं हो सका।",
  "Scan UPI QR to Pay": "पेमेंट के लिए UPI QR स्कैन करें",
  "Enter 12-digit UPI Ref / UTR after paying:": "पेमेंट के बाद 12 अंकों का UPI रेफ़ / UTR डालें:",
  "12-digit UTR number": "12 अंकों का UTR नंबर",
  "Confirm UPI Payment": "UPI पेमेंट पक्का करें",
  "Verifying…": "जाँच हो रही है…",
  "Scan or open secure card payment link below:": "नीचे का सुरक्षित कार्ड पेमेंट लिंक स्कैन करें या खोलें:",
  "Open card payment": "कार्ड पेमेंट खोलें",
  "Tap, insert, or swipe your card on the payment reader attached to this terminal.":
    "इस टर्मिनल से जुड़े रीडर पर कार्ड टैप करें, डालें या स्वाइप करें।",
  "Simulate Instant UPI Scan & Pay": "UPI स्कैन और पेमेंट का नमूना चलाएँ",
  "Simulate Tap Card Payment": "कार्ड टैप पेमेंट का नमूना चलाएँ",
  "Staff: payment received": "स्टाफ़: पैसा मिल गया",
  "Card Approved on Reader": "रीडर पर कार्ड मंज़ूर हुआ",
  "Cancel & Change Payment Method": "रद्द करें और दूसरा तरीका चुनें",
  "A member of staff confirms this payment": "स्टाफ़ का कोई सदस्य यह पेमेंट पक्का करता है",
  "Enter 4-digit staff PIN": "4 अंकों का स्टाफ़ पिन डालें",
  "Payment Confirmed · Sent to Kitchen": "पेमेंट हो गया · रसोई में भेजा गया",
  "Your Order Number": "आपका ऑर्डर नंबर",
  "Please watch for #{n} at the pickup counter!": "पिकअप काउंटर पर #{n} देखते रहें!",
  "Order #{n} displayed on screen & sent to Kitchen Display":
    "ऑर्डर #{n} स्क्रीन पर है और रसोई की स्क्रीन पर भेजा गया",
  "Receipt & Order #{n} printed on {x}": "रसीद और ऑर्डर #{n} {x} पर छपे",
  "Printer offline — please note your number on screen":
    "प्रिंटर बंद है — कृपया स्क्रीन से अपना नंबर नोट कर लें",
  "Assigned receipt printer is offline or not configured yet.":
    "रसीद का चुना प्रिंटर बंद है या अभी सेट नहीं है।",
  "Order #{n} & receipt sent by SMS to {x}": "ऑर्डर #{n} और रसीद SMS से {x} पर भेजे गए",
  "SMS could not be sent — please note your number above":
    "SMS नहीं भेजा जा सका — कृपया ऊपर का नंबर नोट कर लें",
  "PAID RECEIPT": "पेमेंट की रसीद",
  "Total Paid ({x})": "कुल चुकाया ({x})",
  "Done — Next Customer ({n}s)": "हो गया — अगला ग्राहक ({n} से)",
  "Staff Exit Lock": "स्टाफ़ लॉक",
  "Keep Order Terminal active": "ऑर्डर टर्मिनल चालू रखें",
  "Enter any active staff member's PIN to unlock and exit Order Terminal Mode.":
    "ऑर्डर टर्मिनल से बाहर निकलने के लिए किसी भी सक्रिय स्टाफ़ का पिन डालें।",
  "Demo Mode PIN:": "डेमो पिन:",
  "(or {n} — never shown in Live mode)": "(या {n} — लाइव में कभी नहीं दिखता)",
  "Fill {n}": "{n} भरें",
  "Staff PIN": "स्टाफ़ पिन",
  "Stay in Kiosk": "कियोस्क में रहें",
  "Unlock & Exit": "खोलें और बाहर निकलें",
  "Order Terminal unlocked by {x}": "{x} ने ऑर्डर टर्मिनल खोला",
  "Please choose to eat in or to take away": "चुनें कि यहाँ खाएँगे या ले जाएँगे",
  "This order costs nothing. Please order it at the counter.":
    "इस ऑर्डर का कोई दाम नहीं है। कृपया काउंटर पर ऑर्डर करें।",
  "Your money has come, but your order had ended or costs more. Please show this at the counter.":
    "आपका पैसा आ गया, पर ऑर्डर बंद हो चुका था या उसका दाम ज़्यादा है। कृपया यह काउंटर पर दिखाएँ।",
  "This payment has ended. Please choose how you want to pay.":
    "यह पेमेंट बंद हो गया। कृपया पेमेंट का तरीका चुनें।",
  "Not confirmed yet. Our staff look whether your money has arrived.":
    "अभी पक्का नहीं हुआ। हमारा स्टाफ़ देख रहा है कि पैसा आया या नहीं।",
  "A member of staff confirms card payments with their PIN.":
    "कार्ड पेमेंट स्टाफ़ अपने पिन से पक्का करता है।",
  "Payment not confirmed yet. If you have already paid, wait a moment.":
    "पेमेंट अभी पक्का नहीं हुआ। पैसे दे चुके हैं तो थोड़ा रुकें।",
  "The gateway confirms this payment": "यह पेमेंट गेटवे पक्का करता है",
  "Confirming payments requires the till": "पेमेंट पक्का करने के लिए बिलिंग का अधिकार चाहिए",
  "Our staff have not found your payment. Please show it at the counter, or pay another way.":
    "हमारे स्टाफ़ को आपका पेमेंट नहीं मिला। कृपया काउंटर पर दिखाएँ या दूसरे तरीके से दें।",
  "Our staff still look for your payment. Please ask at the counter before you pay again.":
    "हमारा स्टाफ़ अब भी आपका भुगतान ढूँढ रहा है। दोबारा चुकाने से पहले कृपया काउंटर पर पूछें।",
  "This payment has ended. If your phone says that you have paid, please ask at the counter before you pay again.":
    "यह भुगतान ख़त्म हो गया। फ़ोन पर भुगतान हुआ दिखे तो दोबारा देने से पहले काउंटर पर पूछें।",
};
