/**
 * Gives the Hindi wording for the guest experience settings as a whole: table QR orders, the
 * direct ordering link, loyalty points, birthday emails and valet parking. The English sentence is
 * the key and the Hindi its value, so one feature's label, help text and error messages are
 * separate entries that should use the same terms. The order of the entries has no effect on a
 * lookup by key, which means related phrases can lie far apart; search for the term before
 * changing it in one place.
 */
export const TEXTS = {
  "Add your UPI ID or a payment gateway": "अपनी UPI ID या पेमेंट गेटवे जोड़ें",
  "Guests see your store as paused, because they have no way to pay there yet.":
    "मेहमानों को आपका स्टोर रुका दिखता है, क्योंकि वहाँ भुगतान का कोई तरीक़ा नहीं है।",
  "Open Store ↗": "स्टोर खोलें ↗",
  "{n} dish on menu": "मेन्यू में {n} डिश",
  "{n}% effective return": "असल फ़ायदा {n}%",
  "✓ An active coupon has this code.": "✓ यह कोड एक चालू कूपन का है।",
  "A greeting with a gift code for guests who told you their birthday and agreed to marketing emails.":
    "जिन्होंने जन्मदिन बताया और ईमेल की सहमति दी, उन्हें बधाई और गिफ़्ट कोड।",
  "Allow guests to order from table QR": "मेहमानों को टेबल QR से ऑर्डर करने दें",
  "Allow Home Delivery": "होम डिलीवरी चालू करें",
  "Allow Self Pickup": "ख़ुद लेने आने दें",
  "Allow table point pooling": "टेबल पर पॉइंट मिलाने दें",
  "An order paid on this link shows as “Paid Online · Needs Confirmation” to waiters and at the till. They press “Confirm & Send to Kitchen”. If a dish is out of stock, they delete its line and that part is refunded, or they cancel the order and refund all of it.":
    "इस लिंक का ऑर्डर “ऑनलाइन पेड · पुष्टि बाकी” दिखता है। स्टाफ़ “पुष्टि करें और किचन भेजें” दबाता है। डिश न हो तो उसे हटाकर उतना रिफ़ंड, या पूरा ऑर्डर रद्द कर पूरा रिफ़ंड।",
  "Automatic birthday emails": "जन्मदिन के ईमेल अपने आप",
  "Birthday message & gift code": "जन्मदिन संदेश और गिफ़्ट कोड",
  "Check Email Sending Setup": "ईमेल सेटिंग जाँचें",
  "Checkout Address & Phone Validation": "चेकआउट पर पता और फ़ोन की जाँच",
  "Commission-free direct online ordering link": "बिना कमीशन ऑनलाइन ऑर्डर लिंक",
  "Configure Payment Providers": "पेमेंट प्रोवाइडर सेट करें",
  "Configured Payment Providers": "लगे हुए पेमेंट प्रोवाइडर",
  "Copied Direct Online Ordering link!": "ऑनलाइन ऑर्डर का लिंक कॉपी हुआ!",
  "Copy Link": "लिंक कॉपी करें",
  "Could not update link slug": "लिंक नहीं बदला",
  "Customer loyalty programme": "ग्राहक लॉयल्टी प्रोग्राम",
  "Customer Profiles": "ग्राहक प्रोफ़ाइल",
  "Customize URL slug": "लिंक का नाम बदलें",
  "Decides whether guests earn points on settled bills and redeem them at the till and at the table.":
    "मेहमान बिल पर पॉइंट कमाएँ और इस्तेमाल करें या नहीं।",
  "Decides whether guests who scan the code on their table can order from their phone.":
    "टेबल का कोड स्कैन करने वाले मेहमान फ़ोन से ऑर्डर कर सकें या नहीं।",
  "Default store earning & redemption rates": "पॉइंट कमाने और इस्तेमाल की दरें",
  "Defines the parking zones, numbered bays and capacity limits that valet attendants use when cars come in and go out.":
    "गाड़ी आने-जाने के लिए पार्किंग ज़ोन, नंबर वाली जगहें और क्षमता।",
  "Delivery fee ({x})": "डिलीवरी शुल्क ({x})",
  "Delivery, pickup & confirmation rules": "डिलीवरी, पिकअप और पुष्टि के नियम",
  "Digital Guest Car Claim Link (/v/:token)": "मेहमान की गाड़ी का लिंक (/v/:token)",
  "e.g. 10% off your first order": "जैसे पहले ऑर्डर पर 10% छूट",
  "Email body is required": "संदेश ज़रूरी है",
  "Email subject": "ईमेल का विषय",
  "Enable at least Home Delivery or Self Pickup.": "होम डिलीवरी या पिकअप में से एक चालू रखें।",
  "Enable automatic birthday emails": "जन्मदिन के ईमेल चालू करें",
  "Enable customer loyalty programme": "लॉयल्टी प्रोग्राम चालू करें",
  "Enable direct online ordering link": "सीधे ऑनलाइन ऑर्डर का लिंक चालू करें",
  "Enter 0 or a positive delivery fee.": "डिलीवरी शुल्क 0 या ज़्यादा लिखें।",
  "Enter 0 or a positive minimum order.": "न्यूनतम ऑर्डर 0 या ज़्यादा लिखें।",
  "Est. prep time (mins)": "बनने का समय (मिनट)",
  "Everybody whose birthday it is has been greeted today.": "आज जिनका जन्मदिन है, सबको बधाई जा चुकी।",
  "Floor Table Alerts": "फ़्लोर पर टेबल की सूचना",
  "Flyer / Takeaway Bag QR": "पर्चे / पैकेट के लिए QR",
  "Free delivery above ({x})": "इससे ऊपर मुफ़्त डिलीवरी ({x})",
  "Guest Balances at Sister Restaurants": "साथी रेस्टोरेंट में मेहमानों के पॉइंट",
  "Guest Order Tracker": "मेहमान का ऑर्डर ट्रैकर",
  "Guest QR Account": "मेहमान का QR अकाउंट",
  "Guest Table QR Page (/t/:token)": "मेहमान का टेबल QR पेज (/t/:token)",
  "Guests browse without an account, or sign in to fill in their saved phone and address. They pay first, and the paid order waits for your staff's confirmation before the kitchen sees it.":
    "मेहमान बिना अकाउंट देखें या साइन इन करें। पहले पेमेंट, फिर स्टाफ़ की पुष्टि, तब किचन।",
  "Guests give a phone number and a delivery address at checkout.": "मेहमान फ़ोन और पता देते हैं।",
  "Guests give a phone number and collect the order at the counter.":
    "मेहमान फ़ोन देते हैं और काउंटर से लेते हैं।",
  "Guests see live menu availability, fill a cart for their table and send the order from their phone.":
    "मेहमान ताज़ा मेन्यू देखते, कार्ट भरते और फ़ोन से ऑर्डर भेजते हैं।",
  "Guests' orders alert the floor first and reach the kitchen once staff approve them.":
    "ऑर्डर पहले फ़्लोर पर दिखते हैं और मंज़ूरी के बाद किचन जाते हैं।",
  "Holds what guests order for a waiter's look before tickets reach the kitchen screen.":
    "किचन से पहले वेटर मेहमान का ऑर्डर देखता है।",
  "How guests get their order, what delivery costs, the smallest order, and how missing dishes are refunded.":
    "ऑर्डर कैसे मिले, डिलीवरी का ख़र्च, न्यूनतम ऑर्डर और रिफ़ंड।",
  "How Waiter Confirmation & Refunds work:": "पुष्टि और रिफ़ंड कैसे चलता है:",
  "Kitchen KDS (after confirmation)": "किचन स्क्रीन (पुष्टि के बाद)",
  "Leave the field empty for a random link. Older links go on leading to your store.":
    "ख़ाली छोड़ें तो अपने आप लिंक बनेगा। पुराने लिंक भी चलते रहेंगे।",
  "Loyalty prompts are hidden. The points that guests hold stay stored.":
    "लॉयल्टी छिपी रहती है। मेहमानों के पॉइंट सुरक्षित रहते हैं।",
  "Manage campaigns & day-to-day rewards in Marketing": "कैंपेन और रोज़ के इनाम मार्केटिंग में",
  "Marketing holds seasonal campaigns, bonus multipliers and messages to guests. This page sets the store's default rates.":
    "कैंपेन, बोनस और संदेश मार्केटिंग में हैं। यहाँ डिफ़ॉल्ट दरें तय होती हैं।",
  "Marketing Hub": "मार्केटिंग",
  "Message body": "संदेश",
  "Minimum order ({x})": "न्यूनतम ऑर्डर ({x})",
  "Minimum points to redeem": "इस्तेमाल के लिए न्यूनतम पॉइंट",
  "Minimum redeem points must be 0 or higher": "न्यूनतम पॉइंट 0 या ज़्यादा हों",
  "Multi-tier & group loyalty programmes": "कई स्तर और समूह के लॉयल्टी प्रोग्राम",
  "New orders on this link pause. Ordering from the tables goes on as it is.":
    "इस लिंक के नए ऑर्डर रुकते हैं। टेबल के ऑर्डर चलते रहते हैं।",
  "No active coupon has this code: the mail leaves it out. Add the coupon under Marketing.":
    "इस कोड का कोई चालू कूपन नहीं है: ईमेल में कोड नहीं जाएगा। मार्केटिंग में कूपन जोड़ें।",
  "No birthday emails are sent.": "जन्मदिन के ईमेल नहीं जाते।",
  "Open Marketing": "मार्केटिंग खोलें",
  "Open QR Codes": "QR कोड खोलें",
  "Opted-in birthdays today: {n}": "आज जन्मदिन वाले सहमत मेहमान: {n}",
  "Opted-in Guests": "सहमत मेहमान",
  "Optional gift / coupon code": "गिफ़्ट / कूपन कोड (वैकल्पिक)",
  "Orders go to the kitchen screen and the station printers as soon as guests place them.":
    "ऑर्डर तुरंत किचन स्क्रीन और प्रिंटर पर जाते हैं।",
  "Outgoing Email Server": "ईमेल भेजने का सर्वर",
  "Point Discount Value": "पॉइंट पर छूट",
  "Point redemption value must be greater than 0": "पॉइंट की कीमत 0 से ज़्यादा हो",
  "Points Earned per Bill": "हर बिल पर पॉइंट",
  "Points per 100 {x} spent": "हर 100 {x} ख़र्च पर पॉइंट",
  "Points per 100 spent must be between 1 and 100": "100 पर पॉइंट 1 से 100 के बीच हों",
  "Prep time must be between 5 and 180 minutes.": "बनने का समय 5 से 180 मिनट हो।",
  "Print & test table QR codes": "टेबल QR कोड छापें और जाँचें",
  "Programmes with dates of their own, shared ones too. While one is active, it takes the place of the rates above.":
    "अपनी तारीख़ों वाले प्रोग्राम, साझे भी। चालू होने पर ऊपर की दरों की जगह लगते हैं।",
  "Public Storefront (/order/:slug)": "ऑनलाइन दुकान (/order/:slug)",
  "QR codes on your tables": "टेबल पर लगे QR कोड",
  "Require waiter confirmation on QR orders": "QR ऑर्डर पर वेटर की पुष्टि ज़रूरी",
  "Saved birthday greeting template": "जन्मदिन का संदेश सेव हुआ",
  "Saved Direct Online Ordering rules": "ऑनलाइन ऑर्डर के नियम सेव हुए",
  "Saved loyalty fallback defaults": "लॉयल्टी के डिफ़ॉल्ट सेव हुए",
  "Send today’s emails": "आज के ईमेल भेजें",
  "Separate from Table QR:": "टेबल QR से अलग:",
  "serve guests who sit in the house. This link is for social media, chats, map listings and flyers: for orders from outside.":
    "अंदर बैठे मेहमानों के लिए हैं। यह लिंक सोशल मीडिया, चैट, नक्शे और पर्चों के लिए है: बाहर के ऑर्डर।",
  "Several signed-in diners at one table can combine their points towards a shared bill.":
    "एक टेबल के मेहमान मिलकर पॉइंट से बिल चुका सकते हैं।",
  "Shared Table Point Pooling": "टेबल के पॉइंट मिलाना",
  "Spending {n} earns {n2} points worth {n3}.": "{n} ख़र्च पर {n3} के {n2} पॉइंट मिलते हैं।",
  "Storefront banner note (optional)": "दुकान पर दिखने वाला नोट (वैकल्पिक)",
  "Subject line is required": "विषय ज़रूरी है",
  "The code opens a menu to browse. Guests can still call a waiter.":
    "कोड से सिर्फ़ मेन्यू खुलता है। मेहमान वेटर बुला सकते हैं।",
  "The greetings go out when you press the button.": "बटन दबाने पर बधाई जाती है।",
  "The rates that count whenever no scheduled campaign sets its own.": "जब कोई कैंपेन न हो तब की दरें।",
  "The till and the guest pages show the guest's balance, add points by themselves and take them as payment.":
    "टिल और मेहमान पेज बैलेंस दिखाते, पॉइंट जोड़ते और पेमेंट में लेते हैं।",
  "The valet console opens with a coming update. Your zones are kept until then.":
    "वैले स्क्रीन आने वाले अपडेट के साथ खुलेगी। तब तक आपके ज़ोन सहेजे रहेंगे।",
  "These guests can receive it on their birthday, by your business day.":
    "इन मेहमानों को जन्मदिन पर मिलेगी।",
  "Turn on QR table ordering above to configure waiter confirmation.":
    "वेटर की पुष्टि के लिए पहले ऊपर QR ऑर्डर चालू करें।",
  "Update Link": "लिंक अपडेट करें",
  "Valet Console (/valet)": "वैले स्क्रीन (/valet)",
  "Valet parking zones & bay capacity": "वैले ज़ोन और क्षमता",
  "View Guest Directory": "मेहमानों की सूची देखें",
  "Waiter & POS Confirmation Queue": "वेटर और POS की पुष्टि सूची",
  "Waiter Confirmation & Missing-Item Partial Refunds": "वेटर की पुष्टि और कम डिश का रिफ़ंड",
  "Waiters & Floor Screen": "वेटर और फ़्लोर स्क्रीन",
  "Where to manage day-to-day rewards:": "रोज़ के इनाम कहाँ सँभालें:",
  "Without a code the mail is a greeting alone.": "कोड के बिना ईमेल में सिर्फ़ शुभकामना जाएगी।",
  "Worth of 1 point ({x})": "1 पॉइंट की कीमत ({x})",
  "Your own public menu (/order/:slug) for delivery and pickup. Guests pay online through your payment providers, and no aggregator takes a commission.":
    "डिलीवरी और पिकअप का आपका अपना मेन्यू (/order/:slug)। मेहमान ऑनलाइन पे करते हैं, कोई कमीशन नहीं।",
  "Your Unique Direct Online Storefront Link": "आपकी ऑनलाइन दुकान का लिंक",
};
