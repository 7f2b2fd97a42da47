/**
 * Holds the Hindi for the texts of the kitchen, stations and workflow areas and for the timing
 * errors, keyed by their English wording. Where the code puts values into a sentence, the key has
 * markers instead: "Saved kitchen timing (Warn: 8m · Late: 15m)" corresponds to the key with {n}
 * for 8 and {n2} for 15. Swapping those two in a translation would swap the warning and late
 * times. Curly quotes, arrows and middle dots are part of the keys, so an edit to the English in a
 * component calls for the same edit here.
 */
export const TEXTS = {
  "Allow 1-tap direct “Finish”": "एक टैप में “पूरा” करने दें",
  "Allow 1-tap Recall / Undo": "एक टैप में वापस बुलाने दें",
  "At {n}m": "{n} मिनट पर",
  "At {n}m+": "{n} मिनट से ऊपर",
  "Bar View (/kds?station=bar)": "बार की स्क्रीन (/kds?station=bar)",
  "Both — item buttons & whole-order bump": "दोनों — हर डिश और पूरा ऑर्डर",
  "Decides when kitchen tickets turn amber and red, whether the kitchen hears a chime, and which bump steps cooks take.":
    "टिकट कब पीला और लाल हो, घंटी बजे या नहीं, और रसोइये कौन से बटन दबाएँ।",
  "Defines the order of steps from guest arrival to payment for dine-in, takeaway and delivery.":
    "डाइन-इन, टेकअवे और डिलीवरी में आने से पेमेंट तक का क्रम।",
  "Elapsed: {n}m ({t})": "{n} मिनट हुए ({t})",
  "Enter a valid late alert time in minutes": "लेट का समय मिनट में लिखें",
  "Every station view on the kitchen screen highlights ageing orders and chimes by these times.":
    "हर किचन स्क्रीन इसी समय से पुराने ऑर्डर दिखाती और घंटी बजाती है।",
  "Full order ticket buttons only": "सिर्फ़ पूरे टिकट का बटन",
  "Guest QR Tracker": "मेहमान का QR ट्रैकर",
  "Include “Mark Served” in kitchen": "किचन में “परोसा” शामिल करें",
  "Individual dish buttons only": "सिर्फ़ हर डिश के बटन",
  "Items advance New → Preparing → Ready.": "डिश नई → बन रही → तैयार के क्रम से चलती है।",
  "Keep Ready tickets visible until marked Served.": "परोसे जाने तक तैयार टिकट दिखता रहता है।",
  "Kitchen Display Station Tabs": "किचन स्क्रीन के स्टेशन टैब",
  "Kitchen screen timing, chimes & bump controls": "किचन स्क्रीन का समय, आवाज़ और बटन",
  "Kitchen stations, cook lines & printer routing": "किचन स्टेशन और प्रिंटर",
  "Late alert must be greater than warning time (> {n} min)":
    "लेट का समय चेतावनी ({n} मिनट) से ज़्यादा हो",
  "Late alert threshold (minutes)": "लेट का समय (मिनट)",
  "Lets cooks recall accidentally bumped tickets back to active prep.":
    "ग़लती से हटा टिकट वापस बनने में आ जाता है।",
  "Live sample-ticket progression (Warn: {n}m · Late: {n2}m)":
    "नमूना टिकट (चेतावनी {n} मिनट · लेट {n2} मिनट)",
  "Menu Dish Routing": "कौन सी डिश कहाँ",
  "Plays a kitchen bell chime when orders arrive or cross Late.":
    "ऑर्डर आने या लेट होने पर किचन में घंटी बजती है।",
  "POS & Billing": "POS और बिल",
  "Require “Start / Preparing” step": "“शुरू / बन रहा” ज़रूरी",
  "Routes each dish to the right preparation screen and ticket printer.":
    "हर डिश सही किचन स्क्रीन और प्रिंटर पर जाती है।",
  "Saved kitchen timing (Warn: {n}m · Late: {n2}m)":
    "किचन का समय सेव (चेतावनी {n} मिनट · लेट {n2} मिनट)",
  "Service workflow (Dine-in, Takeaway & Delivery)": "सर्विस का क्रम (डाइन-इन, टेकअवे और डिलीवरी)",
  "Shows Finish alongside Start for fast drinks or sides.":
    "जल्दी बनने वाली चीज़ों के लिए 'शुरू' के साथ 'पूरा' भी दिखता है।",
  "Sound alerts on new & late tickets": "नए और लेट टिकट पर आवाज़",
  "Sound alerts on new and late tickets": "नए और लेट टिकट पर आवाज़",
  "Station Ticket Printers": "स्टेशन के प्रिंटर",
  "Ticket button granularity": "टिकट के बटन",
  "Tickets turn amber (“Due soon”) once waiting {n} min.":
    "{n} मिनट बाद टिकट पीला (“जल्द देय”) होता है।",
  "Tickets turn red (“Late”) and pulse once waiting {n} min.":
    "{n} मिनट बाद टिकट लाल (“लेट”) होकर चमकता है।",
  "Today's Late-Ticket Alerts": "आज के लेट टिकट",
  "Warning threshold (minutes)": "चेतावनी का समय (मिनट)",
  "Warning time must be at least 1 minute": "चेतावनी का समय कम से कम 1 मिनट हो",
};
