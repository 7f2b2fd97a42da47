export const TEXTS = {
  "✕ Exit Fullscreen": "✕ पूरी स्क्रीन बंद करें",
  "🖼️ Upload Picture": "🖼️ तस्वीर डालें",
  "A UPI ID takes rupees only.": "UPI ID से सिर्फ़ रुपये लिए जा सकते हैं।",
  "AI Auto-Verify ON": "AI अपने-आप जाँचता है",
  "Card payments are not configured. Connect a card terminal or a gateway in Settings → Sales & Payments.":
    "कार्ड पेमेंट अभी सेट नहीं है। सेटिंग्स → बिक्री और पेमेंट में कार्ड मशीन या गेटवे जोड़ें।",
  "Card payments are not configured. Connect a payment gateway in Settings → Sales & Payments.":
    "कार्ड पेमेंट अभी सेट नहीं है। सेटिंग्स → बिक्री और पेमेंट में पेमेंट गेटवे जोड़ें।",
  'Cashfree did not return a live UPI QR within 10s. Check that "UPI" is enabled in Cashfree Payment Methods and your domain is whitelisted under Developers → Whitelisting.':
    "Cashfree ने 10 सेकंड में UPI QR नहीं दिया। जाँचें कि Cashfree में UPI चालू है और आपका डोमेन मंज़ूर सूची में है।",
  "Cashfree rejected UPI QR generation": "Cashfree ने UPI QR नहीं बनाया",
  "Cashfree Sandbox mode does not generate real bank-scannable UPI QR codes (it only serves Cashfree sample docs QRs). Switch Cashfree to Live Production in Settings → Payments.":
    "Cashfree का टेस्ट मोड असली UPI QR नहीं बनाता। सेटिंग्स → पेमेंट में लाइव चुनें।",
  "Cashfree UPI QR component failed to load": "Cashfree UPI QR लोड नहीं हुआ",
  "Cashfree UPI QR Unavailable": "Cashfree UPI QR उपलब्ध नहीं",
  "Checking screenshot (amount, receiver & reference)…":
    "स्क्रीनशॉट जाँचा जा रहा है (रकम, पाने वाला, रेफ़रेंस)…",
  "Checking your payment screenshot…": "स्क्रीनशॉट जाँचा जा रहा है…",
  "Completing transaction…": "ट्रांज़ैक्शन पूरा हो रहा है…",
  "Compressing photo…": "फ़ोटो छोटी की जा रही है…",
  "Could not load gateway SDK from {x}": "{x} से पेमेंट गेटवे लोड नहीं हुआ",
  "Could not verify this payment photo. Ensure the completed Paid screen, Amount, and 12-digit UTR are clearly visible.":
    "यह फ़ोटो जाँची नहीं जा सकी। भुगतान की स्क्रीन, रकम और 12 अंकों का UTR साफ़ दिखना चाहिए।",
  "Customer Paid? Snap or Upload Phone Screen": "ग्राहक ने चुकाया? फ़ोन की स्क्रीन की फ़ोटो लें",
  "Demo mode: tap to simulate customer scan": "डेमो: ग्राहक का स्कैन आज़माने के लिए छुएँ",
  "Enlarge QR": "QR बड़ा करें",
  "Failed to process payment screenshot.": "स्क्रीनशॉट नहीं पढ़ा गया।",
  "Fullscreen Scan": "पूरी स्क्रीन पर स्कैन",
  "Hold steady for guest phone to scan — closes automatically when paid":
    "मेहमान के स्कैन करने तक स्थिर रखें — पेमेंट होते ही बंद हो जाएगा",
  "Magicpin is not connected. Connect it in Settings → Modules & Integrations.":
    "Magicpin जुड़ा नहीं है। इसे सेटिंग्स → मॉड्यूल और इंटीग्रेशन में जोड़ें।",
  "Not confirmed yet": "अभी पक्का नहीं",
  "Paid on your UPI app? Upload screenshot": "UPI ऐप से चुकाया? स्क्रीनशॉट डालें",
  "Payment failed": "पेमेंट नहीं हुआ",
  "Payment failed in Cashfree Checkout": "Cashfree में पेमेंट नहीं हुआ",
  "Payment failed in Razorpay Checkout": "Razorpay में पेमेंट नहीं हुआ",
  "Photo Proof": "फ़ोटो का सबूत",
  "Please choose another payment method or show this screen to your server.":
    "पेमेंट का दूसरा तरीका चुनें या यह स्क्रीन वेटर को दिखाएँ।",
  "Razorpay Checkout SDK could not be initialized": "Razorpay शुरू नहीं हुआ",
  "Requesting Live UPI QR from Cashfree…": "Cashfree से UPI QR आ रहा है…",
  "Restaurant Order Payment": "रेस्टोरेंट ऑर्डर का पेमेंट",
  "Scan with customer phone camera or UPI app": "ग्राहक के फ़ोन कैमरे या UPI ऐप से स्कैन करें",
  "Take a photo or upload a screenshot showing the reference number, amount & receiver to complete this payment.":
    "पेमेंट पूरा करने के लिए फ़ोटो या स्क्रीनशॉट डालें, जिसमें रेफ़रेंस, रकम और पाने वाला दिखे।",
  "Tap to enlarge fullscreen for easy phone-to-phone scan":
    "बड़ा करने के लिए छुएँ, ताकि फ़ोन से स्कैन आसान हो",
  "This way to pay is switched off in Settings → Sales & Payments":
    "यह पेमेंट तरीका सेटिंग्स → बिक्री और पेमेंट में बंद है",
  "This way to pay isn't available here. Please choose another one.":
    "यहाँ इस तरीके से पेमेंट नहीं हो सकता। कृपया दूसरा चुनें।",
  "Unable to initialize Cashfree UPI QR": "Cashfree UPI QR शुरू नहीं हुआ",
  "UPI is not configured. Add your UPI ID or a gateway in Settings → Sales & Payments.":
    "UPI अभी सेट नहीं है। सेटिंग्स → बिक्री और पेमेंट में अपनी UPI ID या गेटवे जोड़ें।",
  "UPI QR code unavailable": "UPI QR कोड उपलब्ध नहीं",
  "Upload a photo of the paid UPI screen (GPay, PhonePe, Paytm, BHIM, etc.) to verify the amount, receiver & reference.":
    "चुकाए गए UPI की स्क्रीन (GPay, PhonePe, Paytm, BHIM आदि) डालें, ताकि रकम, पाने वाला और रेफ़रेंस जाँचे जाएँ।",
  "Upload a photo or screenshot of your completed UPI payment screen showing the amount and reference number.":
    "पूरे हुए UPI पेमेंट की फ़ोटो या स्क्रीनशॉट डालें, जिसमें रकम और रेफ़रेंस नंबर दिखे।",
  "Uploading payment photo…": "पेमेंट की फ़ोटो अपलोड हो रही है…",
  "Verification Check Failed": "जाँच सफल नहीं हुई",
  "{t}. Your waiter has been told and looks whether the money has arrived.":
    "{t}। वेटर को बता दिया है, वह देख रहा है कि पैसे आए या नहीं।",
  "{t}. Take another one, or look whether the money has arrived and confirm the payment by its reference.":
    "{t}। दूसरी फ़ोटो लें, या देखें कि पैसे आए या नहीं और रेफ़रेंस से पेमेंट पक्का करें।",
  "The picture shows no completed payment": "तस्वीर में पूरा हुआ पेमेंट नहीं दिखता",
  "The amount can't be read": "रकम पढ़ी नहीं जा रही",
  "The picture shows {n}, but {n2} is due": "तस्वीर में {n} है, पर {n2} देना है",
  "The picture shows a payment to {x}": "तस्वीर में {x} को पेमेंट दिखता है",
  "The reference with 12 digits can't be read": "12 अंकों का रेफ़रेंस पढ़ा नहीं जा रहा",
  "The reference {x} has settled a payment before": "रेफ़रेंस {x} से पहले ही एक पेमेंट हो चुका है",
  "The time of the payment can't be read": "पेमेंट का समय पढ़ा नहीं जा रहा",
  "The picture shows an older payment": "तस्वीर में पुराना पेमेंट है",
  "The picture did not arrive. Please send it again": "तस्वीर नहीं पहुँची। कृपया दोबारा भेजें",
  "This picture is too large": "यह तस्वीर बहुत बड़ी है",
  "The picture could not be checked": "तस्वीर जाँची नहीं जा सकी",
  "Delivery partners": "डिलीवरी पार्टनर",
  'Standard Bank UPI QR ("upi") is not yet activated on your Cashfree Merchant Account. Enable "UPI" under Cashfree Dashboard → Payment Gateway → Payment Methods (or complete KYC approval).':
    'आपके Cashfree खाते पर UPI QR ("upi") अभी चालू नहीं है। Cashfree Dashboard → Payment Gateway → Payment Methods में "UPI" चालू करें (या KYC पूरा करें)।',
  "Zoom QR only": "सिर्फ़ QR दिखाएँ",
  "Full poster": "पूरा पोस्टर",
  'Cashfree blocked embedded UPI QR on {x} ({t}). Whitelist {x2} in Cashfree Dashboard → Developers → Whitelisting, and ensure "UPI" is enabled under Payment Methods.':
    'Cashfree ने {x} पर UPI QR रोक दिया ({t})। Cashfree Dashboard → Developers → Whitelisting में {x2} जोड़ें, और देखें कि Payment Methods में "UPI" चालू है।',
  'Standard Bank UPI QR ("upi") is not enabled on your Cashfree Merchant Account yet. Enable "UPI" in Cashfree Dashboard → Payment Gateway → Payment Methods.':
    'आपके Cashfree खाते पर UPI QR ("upi") अभी चालू नहीं है। Cashfree Dashboard → Payment Gateway → Payment Methods में "UPI" चालू करें।',
  "Cashfree could not generate a live UPI QR for this account.":
    "Cashfree इस खाते के लिए UPI QR नहीं बना सका।",
  "your domain": "आपका डोमेन",
  "domain not whitelisted": "डोमेन की अनुमति नहीं है",
};
