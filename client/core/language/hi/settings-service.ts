/**
 * Maps English interface sentences about kitchen timing, service steps and valet handling to
 * Hindi, with the complete English sentence as the key. Changing one character of a key, even a
 * curly quote, a dash or "&" against "and", makes it a different entry, which is why
 * near-identical sentences appear separately. Tokens such as {n}, {n2}, {t} and {x} stand in both
 * key and value and must keep their spelling, since the names tell the values apart. With n as 10
 * and n2 as 20, "चेतावनी {n} मिनट · लेट {n2} मिनट" reads "चेतावनी 10 मिनट · लेट 20 मिनट"; swapping
 * the tokens would swap the two times.
 */
export const SETTINGS_SERVICE = {
  "Sound alerts on new & late tickets": "नए और लेट टिकट पर आवाज़",
  "Plays a kitchen bell chime when orders arrive or cross Late.":
    "ऑर्डर आने या लेट होने पर किचन में घंटी बजती है।",
  "Sound alerts on new and late tickets": "नए और लेट टिकट पर आवाज़",
  "Require “Start / Preparing” step": "“शुरू / बन रहा” ज़रूरी",
  "Items advance New → Preparing → Ready.": "डिश नई → बन रही → तैयार के क्रम से चलती है।",
  "Allow 1-tap direct “Finish”": "एक टैप में “पूरा” करने दें",
  "Shows Finish alongside Start for fast drinks or sides.":
    "जल्दी बनने वाली चीज़ों के लिए 'शुरू' के साथ 'पूरा' भी दिखता है।",
  "Include “Mark Served” in kitchen": "किचन में “परोसा” शामिल करें",
  "Keep Ready tickets visible until marked Served.": "परोसे जाने तक तैयार टिकट दिखता रहता है।",
  "Allow 1-tap Recall / Undo": "एक टैप में वापस बुलाने दें",
  "Lets cooks recall accidentally bumped tickets back to active prep.":
    "ग़लती से हटा टिकट वापस बनने में आ जाता है।",
  "Saved kitchen timing (Warn: {n}m · Late: {n2}m)":
    "किचन का समय सेव (चेतावनी {n} मिनट · लेट {n2} मिनट)",
  "Decides when kitchen tickets turn amber and red, whether the kitchen hears a chime, and which bump steps cooks take.":
    "टिकट कब पीला और लाल हो, घंटी बजे या नहीं, और रसोइये कौन से बटन दबाएँ।",
  "Every station view on the kitchen screen highlights ageing orders and chimes by these times.":
    "हर किचन स्क्रीन इसी समय से पुराने ऑर्डर दिखाती और घंटी बजाती है।",
  "Bar View (/kds?station=bar)": "बार की स्क्रीन (/kds?station=bar)",
  "Today's Late-Ticket Alerts": "आज के लेट टिकट",
  "Warning threshold (minutes)": "चेतावनी का समय (मिनट)",
  "Tickets turn amber (“Due soon”) once waiting {n} min.":
    "{n} मिनट बाद टिकट पीला (“जल्द देय”) होता है।",
  "Late alert threshold (minutes)": "लेट का समय (मिनट)",
  "Tickets turn red (“Late”) and pulse once waiting {n} min.":
    "{n} मिनट बाद टिकट लाल (“लेट”) होकर चमकता है।",
  "Ticket button granularity": "टिकट के बटन",
  "Both — item buttons & whole-order bump": "दोनों — हर डिश और पूरा ऑर्डर",
  "Full order ticket buttons only": "सिर्फ़ पूरे टिकट का बटन",
  "Individual dish buttons only": "सिर्फ़ हर डिश के बटन",
  "At {n}m": "{n} मिनट पर",
  "At {n}m+": "{n} मिनट से ऊपर",
  "Live sample-ticket progression (Warn: {n}m · Late: {n2}m)":
    "नमूना टिकट (चेतावनी {n} मिनट · लेट {n2} मिनट)",
  "Elapsed: {n}m ({t})": "{n} मिनट हुए ({t})",
  "Routes each dish to the right preparation screen and ticket printer.":
    "हर डिश सही किचन स्क्रीन और प्रिंटर पर जाती है।",
  "Kitchen Display Station Tabs": "किचन स्क्रीन के स्टेशन टैब",
  "Menu Dish Routing": "कौन सी डिश कहाँ",
  "Station Ticket Printers": "स्टेशन के प्रिंटर",
  "Defines the order of steps from guest arrival to payment for dine-in, takeaway and delivery.":
    "डाइन-इन, टेकअवे और डिलीवरी में आने से पेमेंट तक का क्रम।",
  "POS & Billing": "POS और बिल",
  "Guest QR Tracker": "मेहमान का QR ट्रैकर",
  "Warning time must be at least 1 minute": "चेतावनी का समय कम से कम 1 मिनट हो",
  "Enter a valid late alert time in minutes": "लेट का समय मिनट में लिखें",
  "Late alert must be greater than warning time (> {n} min)":
    "लेट का समय चेतावनी ({n} मिनट) से ज़्यादा हो",
  'Apply "{t}" preset?': '"{t}" प्रीसेट लगाएँ?',
  "Keep current draft": "मौजूदा ड्राफ़्ट रखें",
  "Apply preset to draft": "ड्राफ़्ट पर लगाएँ",
  "{t} This updates your draft only — nothing goes live until you click":
    "{t} सिर्फ़ ड्राफ़्ट बदलता है, लागू तभी होगा जब आप दबाएँ:",
  "Publish workflow": "सर्विस क्रम लागू करें",
  "Changes to your current draft ({n})": "ड्राफ़्ट में बदलाव ({n})",
  "Your draft already matches the operational settings of this preset.":
    "ड्राफ़्ट पहले से इस प्रीसेट जैसा है।",
  "Could not publish: {x}. Your draft is safe — try again.":
    "लागू नहीं हुआ: {x}. ड्राफ़्ट सुरक्षित है — फिर कोशिश करें।",
  "— fix the red sequence issue above to publish": "— लागू करने से पहले लाल निशान वाला क्रम ठीक करें",
  "Optional version note (e.g. Weekend rush thresholds)": "संस्करण का नोट (वैकल्पिक, जैसे वीकेंड की भीड़)",
  "Discard draft": "ड्राफ़्ट छोड़ें",
  "Publishing…": "लागू हो रहा है…",
  "Fix all automatically": "सब अपने आप ठीक करें",
  "Must fix": "ज़रूर ठीक करें",
  "Heads-up": "ध्यान दें",
  "Guest sees:": "मेहमान को दिखेगा:",
  "Hidden on guest QR progress tracker": "मेहमान के ट्रैकर में छिपा",
  "Drag card to reorder": "क्रम बदलने को खींचें",
  "Edit step": "क़दम बदलें",
  "{n}m reminder": "{n} मिनट पर याद",
  "Skipped (Off)": "छोड़ा गया (बंद)",
  "Informational — reminder only, no screen changes": "सिर्फ़ जानकारी — याद दिलाना, स्क्रीन नहीं बदलती",
  "Workflow published (v{n})": "सर्विस क्रम लागू (v{n})",
  "Workflow published": "सर्विस क्रम लागू हुआ",
  "Service journey & workflow": "सर्विस का सफ़र और क्रम",
  "Preset: {t}": "प्रीसेट: {t}",
  "Decide the steps from arrival to payment for Dine-in, Takeaway and Delivery. Changes stay in a safe draft until you publish.":
    "आने से पेमेंट तक के क़दम तय करें। लागू करने तक बदलाव ड्राफ़्ट में रहते हैं।",
  "Hide simulator": "नमूना छिपाएँ",
  "Simulate order": "नमूना ऑर्डर चलाएँ",
  "When do {t} guests pay?": "{t} के मेहमान कब पे करते हैं?",
  'Moves the "Bill is paid" step automatically for {t} without changing your other service types.':
    'सिर्फ़ {t} में "बिल चुका" क़दम अपने आप खिसकता है, बाकी वैसे ही रहते हैं।',
  "What will change when you publish": "लागू करने पर क्या बदलेगा",
  "Step names, reminders, guest wording or informational step order changed — operational buttons on POS and KDS stay the same.":
    "नाम, याद, मेहमान के शब्द या क्रम बदला — POS और किचन के बटन वही रहेंगे।",
  "{n} steps": "{n} क़दम",
  "Sample-order simulator · {t}": "नमूना ऑर्डर · {t}",
  "Walk a sample order from start to finish and see what each person sees on their screen.":
    "नमूना ऑर्डर शुरू से अंत तक चलाएँ और देखें किसे क्या दिखता है।",
  Previous: "पिछला",
  "Sees update": "अपडेट देखता है",
  "No screen change during this step.": "इस क़दम में स्क्रीन नहीं बदलती।",
  "Edit step · {t}": "क़दम बदलें · {t}",
  "Apply to draft": "ड्राफ़्ट में डालें",
  "1. What should this step be called?": "1. इस क़दम का नाम क्या हो?",
  "When does this happen? {t}": "यह कब होता है? {t}",
  "2. Who needs to act?": "2. किसे करना है?",
  "The team member responsible for completing this step.": "इस क़दम का ज़िम्मेदार।",
  "3. What happens next?": "3. आगे क्या होता है?",
  "Informational step — keeps your team aligned and powers reminders, without adding extra buttons on POS or KDS.":
    "जानकारी का क़दम — टीम को याद दिलाता है, नए बटन नहीं जुड़ते।",
  "Payment timing for {t}": "{t} में पेमेंट कब",
  "4. What does the guest see?": "4. मेहमान को क्या दिखे?",
  "Shown on the guest's live QR order tracker. Leave empty if guests should not see this step.":
    "मेहमान के ट्रैकर पर दिखता है। न दिखाना हो तो ख़ाली छोड़ें।",
  "Hidden from guest tracker": "ट्रैकर में छिपा",
  "Use default wording": "डिफ़ॉल्ट शब्द लगाएँ",
  "5. When should staff be reminded or the order marked late?":
    "5. स्टाफ़ को कब याद दिलाएँ या ऑर्डर लेट मानें?",
  "Remind staff if this step takes longer than (minutes, optional)":
    "इससे ज़्यादा लगे तो याद दिलाएँ (मिनट, वैकल्पिक)",
  "No timer": "टाइमर नहीं",
  "More options": "और विकल्प",
  "Team note / SOP instructions (optional)": "टीम का नोट / तरीका (वैकल्पिक)",
  "Optional internal note for staff training": "स्टाफ़ की ट्रेनिंग के लिए नोट",
  "This step is turned off, so orders skip straight past it.": "यह क़दम बंद है, ऑर्डर आगे बढ़ जाता है।",
  'Once finished, the order moves to "{t}".': 'पूरा होने पर ऑर्डर "{t}" पर जाता है।',
  "This is the final step — completing it finishes the journey.": "यह आख़िरी क़दम है।",
  "{t} step": "{t} का क़दम",
  'Cooks tap "Start" before "Ready"': 'रसोइया "तैयार" से पहले "शुरू" दबाए',
  "Shows when cooking started (New → Preparing → Ready). When off, one tap marks Ready.":
    "बनना कब शुरू हुआ यह दिखता है। बंद हो तो एक टैप में तैयार।",
  'Keep ready tickets until marked "Served"': '"परोसा" होने तक तैयार टिकट रखें',
  'Adds the "Food is served" step for Dine-in. When off, tapping Ready completes the ticket.':
    "डाइन-इन में \"खाना परोसा\" जुड़ता है। बंद हो तो 'तैयार' पर टिकट पूरा।",
  "Applies to all kitchen stations across Dine-in, Takeaway and Delivery.":
    "सभी किचन स्टेशनों पर लागू।",
  'Warn "Due soon" after (minutes)': '"जल्द देय" की चेतावनी (मिनट)',
  'Mark "Late" after (minutes)': '"लेट" का समय (मिनट)',
  "Plays an alert chime when a new order arrives or a ticket becomes late.":
    "नया ऑर्डर आने या लेट होने पर घंटी बजती है।",
  "Lets cooks finish quick items (like drinks or sides) without tapping Start first.":
    "जल्दी बनने वाली चीज़ें बिना 'शुरू' दबाए पूरी हों।",
  "Lets kitchen staff pull a ticket back if it was bumped too early.":
    "जल्दी हटा टिकट वापस ला सकते हैं।",
  "Show Recall buttons on kitchen tickets": "टिकट पर 'वापस बुलाएँ' बटन दिखाएँ",
  "How cooks bump items on the kitchen screen": "रसोइये डिश कैसे पूरी करें",
  "Whole ticket button + individual dish buttons (Recommended)": "पूरे टिकट और हर डिश के बटन (सुझाव)",
  "Whole ticket button only": "सिर्फ़ पूरे टिकट का बटन",
  "Valet can register new guests at the door": "वैले दरवाज़े पर नए मेहमान जोड़ सके",
  "When off, valet can only attach cars to already-registered guests.":
    "बंद हो तो सिर्फ़ पहले से जुड़े मेहमान की गाड़ी ले सकते हैं।",
  "Send digital valet ticket by SMS on intake": "गाड़ी लेते समय SMS से वैले टिकट",
  "Falls back to a printed paper tag automatically when SMS is off.":
    "SMS बंद हो तो काग़ज़ की पर्ची छपती है।",
  'Send "Your car is ready" SMS': '"गाड़ी तैयार है" SMS भेजें',
  "Texts the guest as soon as their vehicle arrives at the entrance.":
    "गाड़ी गेट पर आते ही मेहमान को SMS जाता है।",
  "Restored workflow to v{n}": "सर्विस क्रम v{n} पर लौटाया",
  "Workflow version history & rollback": "सर्विस क्रम के संस्करण",
  "Every published workflow is saved as a version. Restore any earlier version in one click if you want to undo a change.":
    "हर बार लागू करने पर संस्करण सेव होता है। एक क्लिक में पुराना लौटाएँ।",
  "Could not restore version: {t}": "संस्करण नहीं लौटा: {t}",
  "Loading published versions…": "संस्करण आ रहे हैं…",
  "No published versions recorded yet. Publish a workflow change to create a snapshot.":
    "अभी कोई संस्करण नहीं। बदलाव लागू करें तो बनेगा।",
  "Current published": "अभी चालू",
  "Published workflow v{n}": "सर्विस क्रम v{n}",
  "Restore v{n}": "v{n} लौटाएँ",
  "Published service workflow": "सर्विस क्रम लागू किया",
  "Host / Front door": "होस्ट / दरवाज़ा",
  "Kitchen cooks": "रसोइये",
  "Bar / Drinks line": "बार / ड्रिंक",
  "Cashier / Counter": "कैशियर / काउंटर",
  "Valet attendant": "वैले कर्मचारी",
  '"Late" minutes ({n}) must be greater than "Due soon" warning minutes ({n2}).':
    '"लेट" का समय ({n}) "जल्द देय" ({n2}) से ज़्यादा हो।',
  "Fine dining": "फ़ाइन डाइनिंग",
  "Casual dining": "कैज़ुअल डाइनिंग",
  "Express / counter": "एक्सप्रेस / काउंटर",
  "Guests eat first and pay before leaving (table service).":
    "मेहमान पहले खाते हैं, जाने से पहले पे करते हैं (टेबल सर्विस)।",
  "Pay when ordering": "ऑर्डर पर पेमेंट",
  "Counter service: payment is taken when the order is sent to the kitchen.":
    "काउंटर सर्विस: ऑर्डर किचन जाते समय पेमेंट।",
  "As the guest drives up, before they come in.": "मेहमान गाड़ी से आए, अंदर आने से पहले।",
  "Reception bar": "रिसेप्शन",
  "When the guest walks in and is greeted at the door.": "मेहमान अंदर आए और स्वागत हो।",
  "When the party is shown to a table.": "मेहमानों को टेबल दिखाई जाए।",
  "When the waiter enters the order on the POS or the guest orders from the table QR.":
    "वेटर POS पर ऑर्डर डाले या मेहमान QR से करे।",
  "POS / Billing": "POS / बिल",
  "Guest QR page": "मेहमान का QR पेज",
  "Right after a guest orders from the table QR, before the kitchen sees it.":
    "QR ऑर्डर के तुरंत बाद, किचन से पहले।",
  "As soon as the order is sent to the kitchen.": "ऑर्डर किचन जाते ही।",
  "When ready food is carried to the table.": "तैयार खाना टेबल पर जाए।",
  "When the guest pays — before cooking (pay first) or at the end.":
    "मेहमान पे करे — पकने से पहले या अंत में।",
  "When the guest asks for their car on the way out.": "जाते समय मेहमान गाड़ी माँगे।",
  "After paying, when the guest leaves and the table is cleared.":
    "पेमेंट के बाद मेहमान जाए और टेबल साफ़ हो।",
  '{t} finishes "{t2}", then the order moves to "{t3}".':
    '{t} "{t2}" पूरा करे, फिर ऑर्डर "{t3}" पर जाता है।',
  "Records the car, photos and parking spot; the guest gets a ticket.":
    "गाड़ी, फ़ोटो और जगह दर्ज होती है; मेहमान को टिकट मिलता है।",
  "Routed Menu Items": "यहाँ आने वाली डिशें",
  "Assigned Printers": "लगे प्रिंटर",
  "Paired Displays": "जुड़ी स्क्रीनें",
};
