/**
 * Gives the Hindi wording for texts of the screens in this folder, with the English text itself as
 * the key. A key has to follow the English wording on the screen, so a change there needs the same
 * change here and in texts.ko.ts. The loader in texts.ts finds this module by its file name and
 * picks the export called TEXTS, so neither name can change alone. The tests demand the same keys
 * in both languages, a wording that isn't empty, and the same places in braces as in the key. A
 * text that also stands in another folder's table must be worded identically there, because the
 * loaded tables are merged into one.
 */
export const TEXTS = {
  "Ask a manager to adjust your role.": "मैनेजर से अपनी भूमिका बदलवाएँ।",
  "Daily Goods Market": "रोज़ का बाज़ार",
  "Restaurant Operations Area": "रेस्टोरेंट का अंदरूनी हिस्सा",
  "Stock & inventory tracking": "स्टॉक ट्रैकिंग",
  "Stock tracking is turned off": "स्टॉक का हिसाब बंद है",
  "This operational section is reserved for restaurant staff. As a market seller or customer, you can manage your products, incoming orders, and catalog in the markets.":
    "यह हिस्सा रेस्टोरेंट के स्टाफ़ के लिए है। विक्रेता या ग्राहक के तौर पर आप अपने उत्पाद और ऑर्डर बाज़ार में संभाल सकते हैं।",
  "This page belongs to a restaurant. Open one with “Support View” to see it.":
    "यह पेज किसी रेस्टोरेंट का है। देखने के लिए “सहायता मोड” से कोई रेस्टोरेंट खोलें।",
  "Choose a Restaurant": "रेस्टोरेंट चुनें",
  "Turn on “Stock & inventory tracking” in Settings to count portions and deduct ingredients when dishes are sold.":
    "पोर्शन गिनने और बिक्री पर सामग्री घटाने के लिए “स्टॉक और इन्वेंटरी” चालू करें।",
  "You don't have access to this area": "आपको इस हिस्से की अनुमति नहीं है",
  "Your restaurant admin can turn on stock & inventory tracking in Settings.":
    "एडमिन इसे सेटिंग्स में चालू कर सकते हैं।",
  "We are maintaining the system": "सिस्टम का रखरखाव चल रहा है",
  "Your data is safe. This page opens again by itself as soon as we are done.":
    "आपका डेटा सुरक्षित है। काम पूरा होते ही यह पेज अपने आप खुल जाएगा।",
  "The system is being maintained and opens again soon. Nothing is lost.":
    "सिस्टम का रखरखाव चल रहा है, जल्दी फिर खुलेगा। कुछ भी नहीं खोएगा।",
  "This area is switched off": "यह हिस्सा बंद है",
  "The platform has switched it off for everybody. What you have stored here stays as it is.":
    "प्लेटफ़ॉर्म ने इसे सबके लिए बंद किया है। आपका यहाँ का डेटा सुरक्षित है।",
  "This part of the system is switched off for everybody at the moment":
    "सिस्टम का यह हिस्सा अभी सबके लिए बंद है",
  "Your employee account is switched off": "आपका कर्मचारी खाता बंद है",
  "Ask your manager to switch it on again. Until then you can't work here.":
    "अपने मैनेजर से इसे फिर चालू करने को कहें। तब तक आप यहाँ काम नहीं कर सकते।",
  "You belong to the platform's team": "आप प्लेटफ़ॉर्म की टीम में हैं",
  "Your role opens the markets and your own support tickets today. Customers' tickets and the Platform Console are for Platform Admins: ask one of them if your work needs more.":
    "आपकी भूमिका से अभी बाज़ार और आपके अपने सहायता टिकट खुलते हैं। ग्राहकों के टिकट और प्लेटफ़ॉर्म कंसोल प्लेटफ़ॉर्म एडमिन के लिए हैं: काम के लिए ज़्यादा चाहिए तो उनमें से किसी से कहें।",
  "Support tickets": "सहायता टिकट",
  "This page opens with your password": "यह पेज आपके पासवर्ड से खुलता है",
  "This device is signed in as somebody else. Sign in on your own to see your orders, offers and tickets.":
    "इस डिवाइस पर कोई और साइन इन है। अपने ऑर्डर, ऑफ़र और टिकट देखने के लिए अपने डिवाइस पर साइन इन करें।",
};
