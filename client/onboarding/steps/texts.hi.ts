/**
 * Maps the English wording of the onboarding assistant to Hindi, with the English text itself as
 * the key. Rewording a text in a step therefore means changing its key here as well, down to
 * dashes, curly quotes and ellipses. Marks such as {x}, {n} and {t} stand for values filled in
 * later and must survive in the translation, though they may move: "Everything is ready for {x}!"
 * puts the name last, the Hindi puts it first. Some keys include the emoji of a title, others hold
 * just the words. Two keys may share one translation, as both tax headings do.
 */
export const TEXTS = {
  "“{x}” is already on your menu": "“{x}” पहले से मेन्यू में है",
  "{n}% tax ({t})": "{n}% टैक्स ({t})",
  "🌐 Enable my own 0%-commission Online Ordering link (Pickup & Delivery)":
    "🌐 अपना 0% कमीशन वाला ऑर्डर लिंक चालू करें (पिकअप और डिलीवरी)",
  "🌿 Add Patio / Terrace zone (+4 tables)": "🌿 आँगन / छत जोड़ें (+4 टेबल)",
  "🍸 Add Bar Counter seats (+3 seats)": "🍸 बार की सीटें जोड़ें (+3 सीट)",
  "📱 Yes — Waiter confirms QR orders first (Recommended)": "📱 हाँ: पहले वेटर मंज़ूर करे (बेहतर)",
  "1-tap sample pack or add a few dishes in seconds": "एक टैप में तैयार पैक या कुछ डिश ख़ुद जोड़ें",
  "1-Tap Sample Starter Menu (editable anytime):": "एक टैप में नमूना मेन्यू (कभी भी बदलें):",
  "Add tax on top of menu prices": "टैक्स ऊपर से जोड़ें",
  'Added "{x}"': '"{x}" जुड़ी',
  "Added {n} starter dishes — you can edit or rename them anytime!":
    "{n} डिश जुड़ीं; कभी भी बदल सकते हैं!",
  "added on bill": "बिल में जुड़ेगा",
  "Adding dish": "डिश जुड़ रही है",
  "AI is connected and ready to read your menu photo or PDF!": "AI आपका मेन्यू पढ़ने को तैयार है!",
  "Applying your setup": "सेटअप लग रहा है",
  "Bakery / Desserts Counter": "बेकरी / मिठाई",
  "Bar / Coffee & Drinks Counter": "बार / कॉफ़ी और ड्रिंक्स",
  "Based on your choice, Dizodad automatically sets up your order screen, kitchen timers, receipt style, and service flow. You can tweak anything later in Settings.":
    "आपकी पसंद से ऑर्डर स्क्रीन, टाइमर और रसीद अपने-आप तैयार होती हैं। सेटिंग में कभी भी बदलें।",
  "Café, Bakery or Counter Service": "कैफ़े, बेकरी या काउंटर",
  "Can seated guests scan a Table QR code to order from their phone?":
    "क्या मेहमान QR से अपने फ़ोन पर ऑर्डर कर सकते हैं?",
  "Cash payments & change calculator": "नकद और छुट्टे का हिसाब",
  "Cloud Kitchen / Delivery & Pickup": "क्लाउड किचन / डिलीवरी और पिकअप",
  "Confirm your name, currency & local clock so every bill and report matches your region.":
    "नाम, मुद्रा और समय जाँचें, ताकि हर बिल और रिपोर्ट सही हो।",
  "Could not add starter dishes: {x}": "डिश नहीं जुड़ीं: {x}",
  "Counter / Delivery mode (0 tables)": "काउंटर / डिलीवरी (कोई टेबल नहीं)",
  "Current Menu Preview": "अभी का मेन्यू",
  "Default Tax / GST / VAT Rate (%)": "टैक्स / GST / VAT दर (%)",
  "Dining Space & Ordering": "टेबल और ऑर्डर",
  "Dish name (e.g. Greek Salad)": "डिश का नाम (जैसे ग्रीक सलाद)",
  "Do Menu Later": "मेन्यू बाद में",
  "Enter your AI key once to unlock Paper Menu Scanning (or choose “Do Menu Later”). This assistant waits for you right here.":
    "मेन्यू स्कैन के लिए एक बार AI key डालें (या “मेन्यू बाद में” चुनें)। यह सेटअप यहीं रुकेगा।",
  "Everything is ready for {x}!": "{x} के लिए सब तैयार!",
  "Exact table count:": "ठीक संख्या:",
  "Fast counter or table orders for coffee, pastries & meals with quick prep timers.":
    "कॉफ़ी और नाश्ते के तेज़ ऑर्डर, छोटे टाइमर के साथ।",
  "Fastest table turnaround — guest phone orders appear immediately on the kitchen screen.":
    "सबसे तेज़: फ़ोन के ऑर्डर तुरंत किचन स्क्रीन पर।",
  "Final Step": "आख़िरी चरण",
  "Finish & Go to Menu": "पूरा करें और मेन्यू पर जाएँ",
  "Finish & Open {x}": "पूरा करें और {x} खोलें",
  "First, tell us about your place": "पहले अपनी जगह के बारे में बताएँ",
  "Franchise Brand Name": "ब्रांड का नाम",
  "Guest pays the exact price printed on your menu.": "मेहमान मेन्यू पर छपी कीमत ही देते हैं।",
  "Guest table ordering mode": "मेहमान कैसे ऑर्डर करें",
  "Guests scan QR to browse & order; your staff approve with 1 tap before kitchen starts.":
    "मेहमान QR से ऑर्डर करते हैं; स्टाफ़ 1 टैप में मंज़ूर करता है, फिर किचन शुरू करता है।",
  "Guests sit at tables, waiters or QR take orders, kitchen prepares, and guests pay at the end.":
    "मेहमान बैठते हैं, वेटर या QR से ऑर्डर, आख़िर में पेमेंट।",
  "How do guests enjoy your food & drinks?": "मेहमान आपका खाना कैसे लेते हैं?",
  "How does your team track orders in the kitchen?": "किचन में आपकी टीम ऑर्डर कैसे देखती है?",
  "How many dining tables should we place to start?": "शुरू में कितने टेबल रखें?",
  "included in menu prices": "मेन्यू की कीमत में शामिल",
  "included in price": "कीमत में शामिल",
  "Kitchen display style": "किचन में ऑर्डर कैसे दिखें",
  "Live digital tickets with sound chime & colour timers.":
    "स्क्रीन पर ऑर्डर, आवाज़ और रंगीन टाइमर के साथ।",
  "Local Time Zone": "समय क्षेत्र",
  "Main / Hot Kitchen": "मुख्य किचन",
  "Main dishes, starters & hot food (always active)": "मुख्य डिश, स्टार्टर और गरम खाना (हमेशा चालू)",
  "Menu prices ALREADY include tax": "मेन्यू की कीमत में टैक्स शामिल है",
  "Menu setup choice": "मेन्यू कैसे जोड़ें",
  "Most popular": "सबसे लोकप्रिय",
  "Need to re-run this assistant later?": "बाद में फिर चलाना है?",
  "No complicated jargon": "कुछ मुश्किल नहीं",
  "No dining room needed — run pickup & delivery orders from your online link and apps.":
    "बैठने की जगह नहीं: अपने लिंक और ऐप से पिकअप और डिलीवरी।",
  "No dishes added yet — pick a starter pack, scan a menu, or choose “Do Menu Later”.":
    "अभी कोई डिश नहीं: पैक चुनें, मेन्यू स्कैन करें या “मेन्यू बाद में”।",
  "No tables (Counter/Delivery)": "कोई टेबल नहीं (काउंटर/डिलीवरी)",
  "Once finished, this assistant won't pop up again automatically — and you can restart it anytime with one click in Settings → Restart Onboarding Assistant.":
    "पूरा होने पर यह अपने-आप नहीं खुलेगा। सेटिंग में एक टैप से फिर चला सकते हैं।",
  "Open Paper Menu Scanner": "मेन्यू स्कैनर खोलें",
  "Or type a dish of your own:": "या अपनी डिश लिखें:",
  "Pick a starter table count — you can drag, rename, or redesign your exact floor layout anytime.":
    "टेबल की संख्या चुनें; फ़्लोर कभी भी बदल सकते हैं।",
  "Printed Slips + Screen": "छपी पर्ची + स्क्रीन",
  "Quick Add Now": "अभी जल्दी जोड़ें",
  "Quick Takeaway / Food Counter": "टेकअवे / फ़ूड काउंटर",
  "Remove “{x}” from your menu? This can't be undone.": "“{x}” को मेन्यू से हटाएँ? यह वापस नहीं होगा।",
  "Restaurant / Café Name": "रेस्टोरेंट / कैफ़े का नाम",
  "Review your setup summary below. You can change any of these settings later, or restart this assistant anytime in Settings.":
    "नीचे सब देख लें। सेटिंग में कभी भी बदल सकते हैं या यह सेटअप फिर चला सकते हैं।",
  "Scan a printed menu photo, tap a quick starter pack, or skip and add dishes later.":
    "छपे मेन्यू की फ़ोटो लें, तैयार पैक चुनें या बाद में जोड़ें।",
  "Scan Paper Menu": "काग़ज़ी मेन्यू स्कैन करें",
  "Scheduled for later — add or scan dishes anytime in Menu":
    "बाद में: मेन्यू में कभी भी डिश जोड़ें या स्कैन करें",
  "Select your preparation counters so drinks go to the bar and food goes to the kitchen automatically.":
    "काउंटर चुनें, ताकि ड्रिंक्स बार को और खाना किचन को अपने-आप जाए।",
  "Separates cakes, pastries, waffles & ice cream onto a Desserts view.":
    "केक, पेस्ट्री और आइसक्रीम मिठाई की स्क्रीन पर अलग दिखते हैं।",
  "Separates coffees, cocktails, mocktails & cold drinks onto a Bar view.":
    "कॉफ़ी और ड्रिंक्स बार की स्क्रीन पर अलग दिखते हैं।",
  "Sounds great — we'll leave the menu for later!": "ठीक है, मेन्यू बाद में करेंगे!",
  "Staff take all orders on phone/tablet POS (table QR acts as a view-only digital menu).":
    "स्टाफ़ ही ऑर्डर लेता है (QR पर सिर्फ़ मेन्यू दिखता है)।",
  "Street Address / City (printed on guest receipts — optional)":
    "पता / शहर (रसीद पर छपेगा, वैकल्पिक)",
  "Table Service Restaurant / Bistro": "टेबल सर्विस रेस्टोरेंट / बिस्ट्रो",
  "Take a photo or PDF — AI extracts dishes & prices": "फ़ोटो या PDF दें; AI डिश और कीमतें पढ़ता है",
  "Tax is added separately on the final bill.": "टैक्स बिल में अलग से जुड़ता है।",
  "Tax pricing mode": "टैक्स कैसे लगे",
  "Taxes & how customers pay": "टैक्स और पेमेंट",
  "Taxes & Payments": "टैक्स और पेमेंट",
  "Tell us about your Franchise Brand": "अपने ब्रांड के बारे में बताएँ",
  "Those starter dishes are already on your menu!": "ये डिश पहले से मेन्यू में हैं!",
  "UPI QR Code on POS & Bills": "POS और बिल पर UPI QR",
  "Venue & Style": "जगह और अंदाज़",
  "Venue service style": "सर्विस का तरीका",
  "Waiter / Staff POS ordering only": "सिर्फ़ स्टाफ़ ऑर्डर ले",
  "Watch the sample bill update live as you pick your tax rule and payment options.":
    "टैक्स और पेमेंट चुनते ही नमूना बिल बदलता है।",
  "Where are food & drinks prepared?": "खाना और ड्रिंक्स कहाँ बनते हैं?",
  "Which payment methods do you accept at the counter/table?": "काउंटर/टेबल पर कैसे पेमेंट लेते हैं?",
  "Would you like to add your menu now or later?": "मेन्यू अभी जोड़ें या बाद में?",
  "Yes — Send QR orders straight to Kitchen": "हाँ: सीधे किचन में भेजें",
  "You get a menu link of your own to share on social media, in messages and on maps.":
    "सोशल मीडिया, मैसेज और नक्शे पर देने के लिए अपना मेन्यू लिंक।",
  "Your Business UPI ID (optional — you can also add this later)":
    "आपकी UPI ID (वैकल्पिक, बाद में भी जोड़ सकते हैं)",
  "Your dining space & how guests order": "टेबल और ऑर्डर का तरीका",
  "Your tables, POS billing, kitchen stations, tax rules, and payment methods will all be ready now. Whenever you're ready, open Menu in the sidebar to scan a paper menu or add dishes.":
    "टेबल, बिलिंग, किचन, टैक्स और पेमेंट अभी तैयार हो जाएँगे। मेन्यू जब चाहें बाईं सूची से खोलकर जोड़ें।",
};
