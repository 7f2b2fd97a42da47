/**
 * Maps the English sentences of the partner settings to Hindi, with the English text itself as the
 * key. A key has to equal the English wording character for character, including dashes, ellipses
 * and emoji, so an edit on either side has to be made on both. Names in braces stand for parts
 * that vary: {x} and {x2} for names, ids or similar, {t} for the detail of a failure. They keep
 * their names in the Hindi value but may move, as in "Online orders are paused at {x}", where
 * Hindi puts {x} first. The Korean table has the same keys, so an entry added here belongs there
 * too.
 */
export const TEXTS = {
  "Accept and track Zomato Dining bookings with Gold offers.":
    "Gold ऑफ़र वाली Zomato Dining बुकिंग लें और देखें।",
  "Accept Magicpin dining table bookings and sync customer offers.":
    "Magicpin की टेबल बुकिंग और ग्राहकों के ऑफ़र लें।",
  "Active Dineout Deal / Discount Tag": "चालू Dineout ऑफ़र",
  "Auto-Accept Incoming {x} Orders": "{x} के ऑर्डर अपने-आप लें",
  "Auto-Accept Incoming Orders": "आने वाले ऑर्डर अपने-आप लें",
  'Auto-generated — click "Copy & Use" and paste into Magicpin Merchant Portal.':
    'अपने-आप बना — "कॉपी करें और लगाएँ" दबाएँ और Magicpin Merchant Portal में पेस्ट करें।',
  'Auto-generated — click "Copy & Use" and provide this HMAC secret in Zomato Merchant Dashboard.':
    'अपने-आप बना — "कॉपी करें और लगाएँ" दबाएँ और यह HMAC सीक्रेट Zomato Merchant Dashboard में दें।',
  'Auto-generated — click "Copy & Use" and provide this HMAC secret to Swiggy Partner Portal.':
    'अपने-आप बना — "कॉपी करें और लगाएँ" दबाएँ और यह HMAC सीक्रेट Swiggy Partner Portal में दें।',
  "Auto-Register Webhooks": "वेबहुक अपने-आप दर्ज करें",
  "Cannot save enabled {x} integration: {t}": "चालू {x} कनेक्शन सेव नहीं हुआ: {t}",
  "Checking Live API…": "API जाँच रहे हैं…",
  'Click "Copy & Use" for custom OpenAPI, or paste your Uber Eats Client Secret (X-Uber-Signature).':
    'दूसरी सेवा के लिए "कॉपी करें और लगाएँ" दबाएँ, या अपना Uber Eats Client Secret (X-Uber-Signature) पेस्ट करें।',
  "Connect live Swiggy, Zomato, Magicpin & Uber Eats orders, rider tracking, menu sync, and table reservations (Dineout / Zomato Dining).":
    "Swiggy, Zomato, Magicpin और Uber Eats के ऑर्डर, राइडर, मेन्यू और टेबल बुकिंग (Dineout / Zomato Dining) जोड़ें।",
  "Connect Uber Eats (https://api.uber.com/v1/eats) or a custom delivery platform through signed JSON webhooks.":
    "Uber Eats (https://api.uber.com/v1/eats) या दूसरी डिलीवरी सेवा को हस्ताक्षर वाले JSON वेबहुक से जोड़ें।",
  "Connect UrbanPiper and save it first": "पहले UrbanPiper जोड़ें और सेव करें",
  "Connect UrbanPiper, or enter the address and key of {x}'s own API":
    "UrbanPiper जोड़ें, या {x} के अपने API का पता और key लिखें",
  "Copied {x} Webhook URL to clipboard!": "{x} वेबहुक का पता कॉपी हुआ!",
  "Could not save UrbanPiper settings before sync: {t}":
    "भेजने से पहले UrbanPiper की सेटिंग सेव नहीं हुई: {t}",
  "Create the signing secret first, with Copy & Use": "पहले सीक्रेट बनाएँ: कॉपी करें और लगाएँ",
  "Custom Partner API / Status Callback URL (Defaults to https://api.uber.com/v1/eats/stores)":
    "दूसरी सेवा का API / स्थिति का पता (ख़ाली हो तो https://api.uber.com/v1/eats/stores)",
  "Custom UrbanPiper API Host (Optional)": "UrbanPiper का अपना API होस्ट (ज़रूरी नहीं)",
  "Default Kitchen Prep Time (Mins)": "किचन का सामान्य समय (मिनट)",
  "Default Prep Time (Mins)": "सामान्य तैयारी समय (मिनट)",
  "Dineout Outlet ID": "Dineout आउटलेट ID",
  "Dining Outlet ID": "डाइनिंग आउटलेट ID",
  "Direct Partner API / Status Callback URL (Leave blank if using UrbanPiper Hub)":
    "पार्टनर का सीधा API / स्थिति का पता (UrbanPiper हो तो ख़ाली छोड़ें)",
  "Direct Partner API Key / Bearer Token (Optional with UrbanPiper)":
    "पार्टनर की सीधी API key / टोकन (UrbanPiper के साथ ज़रूरी नहीं)",
  "Direct Partner API Key / Token (Optional with UrbanPiper)":
    "पार्टनर की सीधी API key या टोकन (UrbanPiper के साथ ज़रूरी नहीं)",
  "Direct Swiggy API Token": "Swiggy का सीधा API टोकन",
  "Direct Zomato API Key": "Zomato की सीधी API key",
  Direction: "दिशा",
  "Directly route order to kitchen stations and signal Magicpin delivery fleet for rider dispatch.":
    "ऑर्डर सीधे किचन जाता है और Magicpin से राइडर माँगा जाता है।",
  "Directly route to kitchen stations and acknowledge upstream immediately.":
    "ऑर्डर सीधे किचन स्टेशन जाता है और तुरंत पुष्टि होती है।",
  "e.g. Flat 20% Off on Food Bill": "जैसे खाने के बिल पर 20% छूट",
  "e.g. Flat 25% Off + 15% Magic Points Cashback": "जैसे 25% छूट + 15% Magic Points कैशबैक",
  "e.g. Zomato Gold 1+1 on Food": "जैसे Zomato Gold में खाने पर 1+1",
  "Enter live {x}": "असली {x} लिखें",
  "Enter the address that the API key of {x} is for": "{x} की API key का पता भी लिखें",
  "Enter the API key of {x} (a stored one holds for its own address only)":
    "{x} की API key लिखें (सेव की हुई key सिर्फ़ अपने पते के लिए है)",
  "Enter the API key of UrbanPiper (a stored one holds for its own host only)":
    "UrbanPiper की API key लिखें (सेव की हुई key सिर्फ़ अपने होस्ट के लिए है)",
  "Enter the API username of UrbanPiper": "UrbanPiper का API यूज़रनेम लिखें",
  "Enter the id that your restaurant has at {x}": "{x} पर अपने रेस्टोरेंट की ID लिखें",
  "Enter the store reference of UrbanPiper": "UrbanPiper का स्टोर रेफ़रेंस लिखें",
  "Failed to save aggregator settings: {t}": "डिलीवरी ऐप की सेटिंग सेव नहीं हुई: {t}",
  "Immediately dispatch to kitchen line and acknowledge upstream without requiring manual cashier tap.":
    "कैशियर के बिना ऑर्डर सीधे किचन जाता है और Swiggy को पुष्टि मिलती है।",
  "In-Store Live Voucher Redemption": "रेस्टोरेंट में वाउचर लेना",
  "Keep it": "रहने दें",
  "Key set {x}": "key सेव है {x}",
  "Live aggregator integration settings verified & saved!": "डिलीवरी ऐप के कनेक्शन जाँचे और सेव किए!",
  "Live Voucher Verification API URL": "वाउचर जाँच का API पता",
  "Live Webhook & Partner API Delivery Logs": "वेबहुक और पार्टनर API का रिकॉर्ड",
  "Magicpin Delivery, Dining & Vouchers": "Magicpin डिलीवरी, डाइनिंग और वाउचर",
  "Magicpin Dining & Table Reservations": "Magicpin डाइनिंग और टेबल बुकिंग",
  "Magicpin Dining Offer Text": "Magicpin डाइनिंग ऑफ़र का टेक्स्ट",
  "Magicpin Dining Outlet ID": "Magicpin डाइनिंग आउटलेट ID",
  "Magicpin Live API Key": "Magicpin की असली API key",
  "Magicpin Merchant Partner": "Magicpin मर्चेंट पार्टनर",
  "Magicpin Merchant Store ID": "Magicpin स्टोर ID",
  "Magicpin Partner API Key": "Magicpin पार्टनर API key",
  "Magicpin Webhook Ingestion URL (Paste into Magicpin Merchant Portal)":
    "Magicpin वेबहुक का पता (Magicpin Merchant Portal में पेस्ट करें)",
  "Menu sync failed: {t}": "मेन्यू नहीं भेजा गया: {t}",
  "No aggregator webhook deliveries or outbound API pushes recorded yet for this restaurant.":
    "इस रेस्टोरेंट में अभी कुछ आया या भेजा नहीं गया।",
  "OAuth Bearer Token / API Key": "OAuth टोकन / API key",
  "Official Partner / Webhook": "आधिकारिक पार्टनर / वेबहुक",
  "Online Delivery Aggregators & Table Bookings": "डिलीवरी ऐप और टेबल बुकिंग",
  "Online orders are on again at {x}": "{x} पर ऑनलाइन ऑर्डर फिर चालू हैं",
  "Online orders are paused at {x}": "{x} पर ऑनलाइन ऑर्डर रुके हैं",
  "Open Kitchen Display ➔": "किचन स्क्रीन खोलें ➔",
  "Optional partner Biz ID": "Biz ID, अगर हो",
  "Partner API / Status Callback URL (Optional with UrbanPiper)":
    "पार्टनर का API / स्थिति का पता (UrbanPiper के साथ ज़रूरी नहीं)",
  "Pause Online Orders": "ऑनलाइन ऑर्डर रोकें",
  "Pausing…": "रोक रहे हैं…",
  "Processed OK": "ठीक से हुआ",
  "Push Live Menu & Taxes": "मेन्यू और टैक्स भेजें",
  "Pushing Menu…": "मेन्यू भेज रहे हैं…",
  "Receive live online orders from Zomato, rider telemetry, and table bookings from Zomato Dining / Gold.":
    "Zomato के ऑर्डर, राइडर की ख़बर और Zomato Dining / Gold की टेबल बुकिंग पाएँ।",
  "Receive live Swiggy delivery orders, rider tracking updates, and Swiggy Dineout table reservations.":
    "Swiggy के डिलीवरी ऑर्डर, राइडर की ख़बर और Swiggy Dineout की टेबल बुकिंग पाएँ।",
  "Receive online delivery orders from Magicpin, accept Magicpin Dining table bookings, and verify live customer vouchers.":
    "Magicpin के डिलीवरी ऑर्डर और टेबल बुकिंग लें, और ग्राहकों के वाउचर जाँचें।",
  "Recent inbound webhooks (aggregator-webhook) and outbound kitchen status / menu catalogue pushes.":
    "हाल में आए वेबहुक (aggregator-webhook) और भेजी गई किचन स्थिति / मेन्यू।",
  "Recommended for India Live POS": "भारत में लाइव POS के लिए सुझाव",
  "Ref ID": "रेफ़ ID",
  "Refresh Logs": "रिकॉर्ड ताज़ा करें",
  "Registering…": "दर्ज हो रहा है…",
  "Remove stored key": "सेव की हुई key हटाएँ",
  "Resume Online Orders": "ऑनलाइन ऑर्डर फिर शुरू करें",
  "Resuming…": "शुरू कर रहे हैं…",
  "Save Integrations": "कनेक्शन सेव करें",
  'Sent as header "x_api_token" in UrbanPiper Atlas → Webhooks (or auto-registered below).':
    'UrbanPiper Atlas → Webhooks में हेडर "x_api_token" के रूप में जाता है (या नीचे अपने-आप दर्ज)।',
  "Store / Branch UUID": "स्टोर / ब्रांच UUID",
  "Store Reference ID (Location ID)": "स्टोर रेफ़रेंस ID (लोकेशन ID)",
  "Store status update failed: {t}": "स्थिति नहीं बदली: {t}",
  "Swiggy & Zomato require certified middleware (UrbanPiper Atlas/Hub) for independent restaurants to sync live menus, 86 stock toggles, rider tracking, and kitchen status updates.":
    "स्वतंत्र रेस्टोरेंट के लिए Swiggy और Zomato को प्रमाणित सेवा (UrbanPiper Atlas/Hub) चाहिए। उसी से मेन्यू, ख़त्म डिश, राइडर और किचन की स्थिति पहुँचती है।",
  "Swiggy Delivery & Dineout Partner": "Swiggy डिलीवरी और Dineout",
  "Swiggy Dineout Table Reservations Integration": "Swiggy Dineout टेबल बुकिंग",
  "Swiggy Outlet / Store ID": "Swiggy आउटलेट / स्टोर ID",
  "Swiggy Webhook Ingestion URL (Paste into Swiggy Partner Portal)":
    "Swiggy वेबहुक का पता (Swiggy Partner Portal में पेस्ट करें)",
  "Sync dine-in table bookings directly into your Bookings & Floor management view.":
    "टेबल बुकिंग सीधे आपकी बुकिंग और फ़्लोर स्क्रीन पर आती है।",
  "The address of {x} answers. Whether it knows the key shows with the first order.":
    "{x} का पता जवाब देता है। key सही है या नहीं, यह पहले ऑर्डर पर दिखेगा।",
  "The API address of {x} starts with https://": "{x} का API पता https:// से शुरू होता है",
  "The custom host of UrbanPiper starts with https://":
    "UrbanPiper का अपना होस्ट https:// से शुरू होता है",
  "The stored key goes with the next save.": "अगली बार सेव करने पर यह key हट जाएगी।",
  "The webhook address has changed. Save the settings first.":
    "वेबहुक का पता बदल गया है। पहले सेटिंग सेव करें।",
  "Uber Eats / Custom OpenAPI Aggregator": "Uber Eats / दूसरी डिलीवरी सेवा",
  "Uber Eats / Custom Webhook Ingestion URL": "Uber Eats / दूसरी सेवा के वेबहुक का पता",
  "Uber Eats OAuth Token": "Uber Eats OAuth टोकन",
  "Uber Eats Store UUID": "Uber Eats स्टोर UUID",
  "UrbanPiper API Key": "UrbanPiper API key",
  "UrbanPiper API Username": "UrbanPiper API यूज़रनेम",
  "UrbanPiper Biz ID (Optional — multi-brand X-UPR-Biz-Id)":
    "UrbanPiper Biz ID (ज़रूरी नहीं — कई ब्रांड, X-UPR-Biz-Id)",
  "UrbanPiper Hub (Certified Swiggy / Zomato / Magicpin Bridge)":
    "UrbanPiper हब (Swiggy / Zomato / Magicpin का प्रमाणित पुल)",
  "UrbanPiper Live API Key": "UrbanPiper की असली API key",
  "UrbanPiper now sends orders and rider updates here":
    "UrbanPiper अब ऑर्डर और राइडर की ख़बर यहाँ भेजता है",
  "UrbanPiper Unified Webhook URL (Events: order_placed, order_status_update, rider_status_update · Header: x_api_token)":
    "UrbanPiper वेबहुक का पता (ख़बरें: order_placed, order_status_update, rider_status_update · हेडर: x_api_token)",
  "Use UrbanPiper's POS sandbox (pos-int.urbanpiper.com) instead of Production":
    "असली की जगह UrbanPiper का टेस्ट सर्वर (pos-int.urbanpiper.com) लें",
  "Verification failed: {t}": "जाँच नहीं हुई: {t}",
  "Verifies customer voucher codes at POS checkout against your Live Voucher Verification API URL, webhook-verified Magicpin reservations, or active Marketing coupons (never arbitrary pattern discounts in live mode).":
    "POS पर ग्राहक के वाउचर की जाँच आपके API पते, Magicpin की पक्की बुकिंग या चालू मार्केटिंग कूपन से होती है (मनमानी छूट नहीं)।",
  "Verify Magicpin": "Magicpin जाँचें",
  "Verify Swiggy": "Swiggy जाँचें",
  "Verify Uber Eats": "Uber Eats जाँचें",
  "Verify UrbanPiper API": "UrbanPiper API जाँचें",
  "Verify Zomato": "Zomato जाँचें",
  "Webhook registration failed: {t}": "वेबहुक दर्ज नहीं हुआ: {t}",
  "Zomato Delivery & Zomato Dining": "Zomato डिलीवरी और Zomato Dining",
  "Zomato Dining / Gold Offer Text": "Zomato Dining / Gold ऑफ़र का टेक्स्ट",
  "Zomato Dining & Gold Table Bookings": "Zomato Dining और Gold टेबल बुकिंग",
  "Zomato For Merchants": "Zomato मर्चेंट",
  "Zomato Restaurant ID (ResID)": "Zomato रेस्टोरेंट ID (ResID)",
  "Zomato Webhook Ingestion URL (Paste into Zomato Merchant Dashboard)":
    "Zomato वेबहुक का पता (Zomato Merchant Dashboard में पेस्ट करें)",
  "Live Aggregator Webhook & Partner API Mode Active": "असली पार्टनर वेबहुक और API चालू",
  "All credentials are verified live against UrbanPiper / partner servers. Signed webhooks route real customer orders, rider telemetry, and table reservations directly into POS & KDS (synthetic simulators are disabled).":
    "सभी keys UrbanPiper / पार्टनर के सर्वर पर जाँची जाती हैं। ग्राहकों के असली ऑर्डर, राइडर की जानकारी और टेबल बुकिंग सीधे POS और KDS में आते हैं (नक़ली ऑर्डर बंद हैं)।",
  "Swiggy Order": "Swiggy ऑर्डर",
  "Zomato Order": "Zomato ऑर्डर",
  "Magicpin Order": "Magicpin ऑर्डर",
  "Dineout Booking": "Dineout बुकिंग",
  "Magicpin Booking": "Magicpin बुकिंग",
  "Booking failed: {t}": "बुकिंग नहीं हो सकी: {t}",
  "{x} order incoming! Order ID: {x2}. Check POS and KDS right corner!":
    "{x} का ऑर्डर आ रहा है! ऑर्डर ID: {x2}. POS और KDS का दायाँ कोना देखें!",
  "📅 {x} reservation #{x2} received!": "📅 {x} बुकिंग #{x2} आ गई!",
  "📅 {x} reservation #{x2} received! Check Guests tab.": "📅 {x} बुकिंग #{x2} आ गई! मेहमान टैब देखें।",
  "📅 {x} reservation #{x2} received! Check Bookings & Guests tab.":
    "📅 {x} बुकिंग #{x2} आ गई! बुकिंग और मेहमान टैब देखें।",
  "Instant Order & Reservation Simulation Studio (Demo Mode)": "ऑर्डर और बुकिंग आज़माने का स्टूडियो (डेमो)",
  "Dispatch realistic test orders and table bookings to test your demo kitchen display and POS workflows.":
    "असली जैसे टेस्ट ऑर्डर और टेबल बुकिंग भेजें और डेमो किचन डिस्प्ले व POS को आज़माएँ।",
  "Booking…": "बुक हो रहा है…",
  "{x} order incoming! Order ID: Created. Check POS and KDS right corner!":
    "{x} का ऑर्डर आ रहा है! POS और KDS का दायाँ कोना देखें!",
  "📅 {x} reservation # received! Check Guests tab.": "📅 {x} बुकिंग आ गई! मेहमान टैब देखें।",
  "📅 {x} reservation # received! Check Bookings & Guests tab.":
    "📅 {x} बुकिंग आ गई! बुकिंग और मेहमान टैब देखें।",
  "The delivery is no JSON": "यह संदेश JSON नहीं है",
  "No address to report to is entered for {x}: use its own app":
    "{x} को बताने का पता नहीं भरा है: उसका अपना ऐप चलाएँ",
  "This order is not known here": "यह ऑर्डर यहाँ नहीं है",
  "Nothing here is concerned by this": "इससे यहाँ कुछ नहीं बदलता",
  "Magicpin has not confirmed how this address is asked. Try it with a real voucher before you rely on it.":
    "Magicpin ने पुष्टि नहीं की है कि इस पते से कैसे पूछा जाता है। भरोसा करने से पहले इसे किसी असली वाउचर से आज़माएँ।",
};
