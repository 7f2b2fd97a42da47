/** English text to translation. Names in quotation marks stay English: the screen's own translation replaces them. */
export const HINDI_HELP: Readonly<Record<string, string>> = {
  "Help & Page Guide": "मदद और इस पेज की गाइड",
  "Search help guides": "मदद में खोजें",
  "Search guides (e.g. AI features, API key, Gemini, valet, happy hour, KDS)…":
    "गाइड खोजें (जैसे AI सुविधाएँ, API की, Gemini, वैले, हैपी आवर, KDS)…",
  "Matched to current page:": "इस पेज की गाइड:",
  "On this page": "इसी पेज पर",
  "More guides": "और गाइड",
  "{n} min read": "{n} मिनट में पढ़ें",
  "Step-by-step workflow": "एक-एक कदम",
  "How to Activate AI Features (Step-by-Step)": "AI कैसे चालू करें (एक-एक कदम)",
  "Practical tips": "काम की बातें",
  "Common questions": "आम सवाल",
  "Today & Shift Action Centre": "आज की स्क्रीन और शिफ़्ट",
  "Home & Live Triage": "होम और ताज़ा हाल",
  "Open Today": "आज की स्क्रीन खोलें",
  "Today is where a shift begins. It shows what needs somebody right now, and how the day is going, arranged for the work you do.":
    "शिफ़्ट की शुरुआत आज की स्क्रीन से होती है। यह दिखाती है कि अभी किस काम पर ध्यान देना है और दिन कैसा चल रहा है, आपके काम के हिसाब से।",
  "The evening by the clock: who comes when, and at which table.":
    "शाम घड़ी के हिसाब से: कौन कब आएगा और किस टेबल पर।",
  "How many guests come back, and what their visits bring.":
    "कितने मेहमान लौटकर आते हैं, और उनसे कितनी आमदनी होती है।",
  "Every car from the door to the bay and back, one column for each step.":
    "दरवाज़े से पार्किंग और वापसी तक हर गाड़ी, हर क़दम का अपना कॉलम।",
  "The week at a glance: who works when.": "एक नज़र में हफ़्ता: कौन कब काम करता है।",
  "The whole network first: sales, outlets, and what needs the head office.":
    "पहले पूरा नेटवर्क: बिक्री, आउटलेट और मुख्यालय के काम।",
  "Fresh goods with their price, their seller and the smallest order.":
    "ताज़ा सामान, उसका दाम, विक्रेता और सबसे छोटा ऑर्डर।",
  "Places for your advertisement and used equipment, in one market.":
    "आपके विज्ञापन की जगहें और पुराने उपकरण, एक ही बाज़ार में।",
  "All settings by area, with a search that understands plain words.":
    "हर सेटिंग अपने हिस्से में, और सीधी भाषा समझने वाली खोज।",
  "The day's figures first, then everything that waits for somebody.":
    "पहले दिन के आँकड़े, फिर वह सब जो किसी का इंतज़ार कर रहा है।",
  "1. Begin with what is urgent": "1. ज़रूरी काम से शुरू करें",
  "Late dishes, calling guests and requests that wait for an answer each have a line. The button at its end, such as “Kitchen Screen” or “Open Tables”, takes you there.":
    "देर हो रहे व्यंजन, बुला रहे मेहमान और जवाब का इंतज़ार करते अनुरोध, सबकी अपनी पंक्ति है। उसके अंत का बटन, जैसे “Kitchen Screen” या “Open Tables”, आपको वहीं ले जाता है।",
  "2. Switch the layout to your work": "2. स्क्रीन को अपने काम के हिसाब से रखें",
  "The list that says “View: All functions” arranges the screen for a waiter, a cashier or the kitchen. You can change it at any time.":
    "“View: All functions” वाली सूची से स्क्रीन वेटर, कैशियर या किचन के लिए सज जाती है। इसे कभी भी बदल सकते हैं।",
  "3. Keep an eye on the day": "3. दिन पर नज़र रखें",
  "Sales, open orders and guests count for the current business day, which ends when your restaurant closes, not at midnight. “Refresh” reads them again.":
    "बिक्री, खुले ऑर्डर और मेहमान मौजूदा कारोबारी दिन के गिने जाते हैं। यह दिन आधी रात को नहीं, रेस्टोरेंट बंद होने पर ख़त्म होता है। “Refresh” उन्हें फिर से पढ़ता है।",
  "Press Ctrl+K (Cmd+K on a Mac) anywhere and type a word, such as “printer”: you jump straight to it.":
    "कहीं भी Ctrl+K (Mac पर Cmd+K) दबाएँ और कोई शब्द लिखें, जैसे “printer”। आप सीधे वहाँ पहुँच जाएँगे।",
  "On a phone, “Customize navigation” puts the four screens you use most into the bar at the bottom.":
    "फ़ोन पर “Customize navigation” आपकी चार सबसे ज़रूरी स्क्रीन नीचे की पट्टी में रखता है।",
  "I own the restaurant. Does a layout such as “Waiter” take rights away from me?":
    "रेस्टोरेंट मेरा है। क्या “Waiter” जैसा लेआउट मेरे अधिकार कम कर देता है?",
  "Never. A layout only brings other things to the top. Everything you may do stays within reach.":
    "कभी नहीं। लेआउट सिर्फ़ यह बदलता है कि ऊपर क्या दिखे। आपके सारे अधिकार वैसे ही रहते हैं।",
  "AI Features": "AI सुविधाएँ",
  "Activation, API Keys & Co-Pilot": "चालू करना, API की और सहायक",
  "Open AI Settings": "AI सेटिंग खोलें",
  "The AI reads paper menus, invoices and receipts, writes dish descriptions, makes dish photos and answers questions about your figures. It only ever suggests: nothing is saved before one of you has looked at it and confirmed it.":
    "AI छपा हुआ मेन्यू, बिल और रसीदें पढ़ता है, व्यंजनों का विवरण लिखता है, उनकी फ़ोटो बनाता है और आपके आँकड़ों के सवालों के जवाब देता है। वह सिर्फ़ सुझाव देता है: जब तक आप देखकर हाँ न कहें, कुछ भी सेव नहीं होता।",
  "Where to Activate & Add Your API Key in Settings": "सेटिंग में AI कहाँ चालू करें और API की कहाँ डालें",
  "One key, entered once, switches the AI on for the whole restaurant.":
    "एक की, एक बार डालें, और पूरे रेस्टोरेंट में AI चालू।",
  "Choose Managed AI or paste & test your API key": "मैनेज्ड AI चुनें या अपनी API की डालकर जाँचें",
  "Guided restaurant setup & paper menu AI import": "रेस्टोरेंट का निर्देशित सेटअप और छपे मेन्यू का AI आयात",
  "All AI Features in Dizodad (Quick Overview)": "Dizodad की सभी AI सुविधाएँ (एक नज़र में)",
  "Paper Menu Photo & PDF Scanner": "छपे मेन्यू की फ़ोटो और PDF पढ़ना",
  "Photograph your printed menu, and its dishes and prices stand ready for your check.":
    "अपने छपे मेन्यू की फ़ोटो लें, और व्यंजन व दाम आपकी जाँच के लिए तैयार हैं।",
  "Descriptions, Dish Research, Allergens & Translations": "विवरण, व्यंजन की जानकारी, एलर्जी और अनुवाद",
  "Fills in what guests ask about a dish: what is in it, what it may trigger, and its name in their language.":
    "वह भरता है जो मेहमान पूछते हैं: व्यंजन में क्या है, किससे एलर्जी हो सकती है और उनकी भाषा में उसका नाम।",
  "AI Dish Photo & 2s Video Studio": "AI से व्यंजन की फ़ोटो और 2 सेकंड का वीडियो",
  "Makes a photo or a short video of a dish that has none, or a better one from your own photo.":
    "जिस व्यंजन की फ़ोटो नहीं है उसकी फ़ोटो या छोटा वीडियो बनाता है, या आपकी फ़ोटो को बेहतर करता है।",
  "Expense Receipt OCR": "ख़र्च की रसीद पढ़ना",
  "Reads the vendor, the date and the amounts from a photo of a receipt.":
    "रसीद की फ़ोटो से विक्रेता, तारीख़ और रकम पढ़ता है।",
  "Supplier Invoice & Stock Sheet OCR": "सप्लायर का बिल और स्टॉक शीट पढ़ना",
  "Takes deliveries and handwritten counts over from a photo, line by line.":
    "आया हुआ माल और हाथ से लिखी गिनती फ़ोटो से एक-एक पंक्ति उतार लेता है।",
  "Grounded Report Q&A & Chef Prep Suggestions": "रिपोर्ट पर सवाल-जवाब और तैयारी के सुझाव",
  "Answers questions from your own sales figures and suggests how much to prepare.":
    "आपकी अपनी बिक्री से सवालों के जवाब देता है और बताता है कि कितना तैयार करें।",
  "Guest Review Replies & Complaint Clustering": "समीक्षाओं के जवाब और शिकायतों की छँटाई",
  "Drafts a polite reply to a review and shows which complaints come up again and again.":
    "समीक्षा का विनम्र जवाब लिखता है और दिखाता है कि कौन-सी शिकायतें बार-बार आती हैं।",
  "Settings Assistant & SOP / Academy Q&A": "सेटिंग सहायक और मैनुअल के सवाल",
  "Finds the right setting for a plain question and answers from your own manuals.":
    "आसान सवाल पर सही सेटिंग ढूँढता है और आपके अपने मैनुअल से जवाब देता है।",
  "1. Open the AI settings": "1. AI सेटिंग खोलें",
  "Press “Open AI Settings” above. Only people who may change settings can do this.":
    "ऊपर “Open AI Settings” दबाएँ। यह वही कर सकते हैं जिन्हें सेटिंग बदलने का अधिकार है।",
  "2. Choose who provides the AI": "2. चुनें कि AI कौन देगा",
  "“Simple Managed AI” needs nothing from you, where your Dizodad server offers it. Otherwise choose “Advanced Provider mode” and use a key of your own.":
    "अगर आपका Dizodad सर्वर देता है, तो “Simple Managed AI” में आपको कुछ नहीं करना। नहीं तो “Advanced Provider mode” चुनें और अपनी की इस्तेमाल करें।",
  "3. Create a key and paste it": "3. की बनाएँ और यहाँ डालें",
  "Pick one provider from the list below, press “Create API Key”, copy the key and paste it into the AI settings. It takes about two minutes.":
    "नीचे की सूची से एक कंपनी चुनें, “Create API Key” दबाएँ, की कॉपी करें और AI सेटिंग में डालें। इसमें करीब दो मिनट लगते हैं।",
  "4. Test, then save": "4. जाँचें, फिर सेव करें",
  "Press “Test”. When the key works, press “Save AI settings”. The AI buttons now show in Menu, Stock and Reports.":
    "“Test” दबाएँ। की काम करे तो “Save AI settings” दबाएँ। अब मेन्यू, स्टॉक और रिपोर्ट में AI के बटन दिखेंगे।",
  "Every AI result is a suggestion. Read it before you confirm it, above all allergens and prices.":
    "AI का हर नतीजा एक सुझाव है। हाँ कहने से पहले पढ़ें, ख़ासकर एलर्जी और दाम।",
  "In your restaurant the key stays on the server and is never shown again. In a demo it stays in this browser.":
    "आपके रेस्टोरेंट में की सर्वर पर रहती है और दोबारा नहीं दिखती। डेमो में वह इसी ब्राउज़र में रहती है।",
  "Texts and pictures can come from two different providers.":
    "लिखाई और तस्वीरें दो अलग कंपनियों से आ सकती हैं।",
  "Which provider should I start with?": "किस कंपनी से शुरू करूँ?",
  "Google Gemini. An ordinary Google account is enough, it has a free tier, and one key reads menus, writes texts and makes photos.":
    "Google Gemini से। साधारण Google खाता काफ़ी है, कुछ इस्तेमाल मुफ़्त है, और एक ही की मेन्यू पढ़ती है, लिखती है और फ़ोटो बनाती है।",
  "Does the AI cost extra?": "क्या AI का अलग ख़र्च है?",
  "Dizodad adds nothing. With a key of your own you pay the provider for what you use, usually less than a rupee for a page of menu.":
    "Dizodad कुछ नहीं जोड़ता। अपनी की से आप कंपनी को उतना ही देते हैं जितना इस्तेमाल करते हैं, अक्सर मेन्यू के एक पन्ने का एक रुपये से भी कम।",
  "Can the AI invent figures?": "क्या AI आँकड़े गढ़ सकता है?",
  "Answers about your sales are made from your own records. A figure that isn't in them is pointed out to you.":
    "बिक्री के जवाब आपके अपने रिकॉर्ड से बनते हैं। जो आँकड़ा उनमें नहीं है, उसके बारे में आपको बताया जाता है।",
  "I already pay for a chat subscription. Why is there another bill?":
    "मैं चैट की सदस्यता के पैसे देता हूँ। फिर एक और बिल क्यों?",
  "Providers sell the chat app and the API apart. A key is billed through the API account, even when you have a subscription.":
    "कंपनियाँ चैट ऐप और API अलग-अलग बेचती हैं। सदस्यता होने पर भी की का बिल API खाते से आता है।",
  "Tables & Floor Plan": "टेबल और फ़्लोर प्लान",
  "Front of House": "डाइनिंग हॉल",
  "Open Tables": "टेबल खोलें",
  "Your dining room as it is right now: which table is free, who is waiting for food, who wants to pay. Touch a table to work with it.":
    "आपका हॉल, जैसा वह अभी है: कौन-सी टेबल ख़ाली है, कौन खाने का इंतज़ार कर रहा है, कौन भुगतान करना चाहता है। काम करने के लिए टेबल को छुएँ।",
  "The room as cards: each table with its guests, its time and its bill.":
    "हॉल कार्ड के रूप में: हर टेबल के साथ मेहमान, समय और बिल।",
  "1. Choose how you see the room": "1. चुनें कि हॉल कैसे दिखे",
  "“Map” draws the tables where they stand, “Cards” shows more about each one, and “List” is quickest on a small phone.":
    "“Map” टेबल वहीं दिखाता है जहाँ वे रखी हैं, “Cards” हर टेबल के बारे में ज़्यादा बताता है, और छोटे फ़ोन पर “List” सबसे तेज़ है।",
  "2. Seat guests and take their order": "2. मेहमानों को बिठाएँ और ऑर्डर लें",
  "Touch a free table, choose how many people there are, and press “Seat … & Open POS”. Their order opens at once. Touching a taken table opens its order again.":
    "ख़ाली टेबल को छुएँ, चुनें कि कितने लोग हैं, और सबसे नीचे का बड़ा बटन दबाएँ। उनका ऑर्डर तुरंत खुल जाता है। भरी हुई टेबल छूने पर उसका ऑर्डर फिर खुलता है।",
  "3. Answer calls and free the table": "3. बुलावे का जवाब दें और टेबल ख़ाली करें",
  "A guest who calls shows above the room: press “On my way”, then “Done”. After payment the table needs cleaning. Touch it once it is clean, and it is free again.":
    "बुलाने वाला मेहमान हॉल के ऊपर दिखता है: “On my way” दबाएँ, फिर “Done”। भुगतान के बाद टेबल साफ़ करनी होती है। साफ़ हो जाए तो उसे छुएँ, और वह फिर ख़ाली है।",
  "“Edit layout” and the QR codes for the tables are there for people with the right “Floor Plan & QR Codes”.":
    "“Edit layout” और टेबल के QR कोड उन्हें दिखते हैं जिनके पास “Floor Plan & QR Codes” का अधिकार है।",
  "The guests want to sit somewhere else. What happens to their order?":
    "मेहमान कहीं और बैठना चाहते हैं। उनके ऑर्डर का क्या होगा?",
  "It moves with them. Touch their table, press “Move”, touch the new table and press “Confirm Move”. In the order itself, “Move Table” does the same.":
    "वह उनके साथ जाता है। उनकी टेबल छुएँ, “Move” दबाएँ, नई टेबल छुएँ और पक्का करें। ऑर्डर में “Move Table” भी यही करता है।",
  "Orders (POS) & Payments": "ऑर्डर (POS) और भुगतान",
  "Service & POS": "सर्विस और POS",
  "Open Orders": "ऑर्डर खोलें",
  "The till. Here you put dishes on an order, send them to the kitchen and take the money, for guests at a table as well as for takeaway and delivery.":
    "यह काउंटर है। यहाँ आप ऑर्डर में व्यंजन डालते हैं, किचन को भेजते हैं और पैसे लेते हैं, टेबल के मेहमानों के लिए भी और पार्सल व डिलीवरी के लिए भी।",
  "The till during a happy hour: dishes on the left, the order on the right.":
    "हैपी आवर में काउंटर: बाईं ओर व्यंजन, दाईं ओर ऑर्डर।",
  "1. Start an order": "1. ऑर्डर शुरू करें",
  "Press “New” and choose “Dine-in”, “Takeaway” or “Delivery”. For dine-in, pick the table.":
    "“New” दबाएँ और “Dine-in”, “Takeaway” या “Delivery” चुनें। यहीं खाने वालों के लिए टेबल भी चुनें।",
  "2. Touch the dishes": "2. व्यंजनों को छुएँ",
  "Each touch adds one. A dish with choices, such as a size, asks first: choose, then press “Add to ticket”. Touch a line of the order to change its number or add a note.":
    "हर बार छूने पर एक जुड़ता है। जिस व्यंजन में कुछ चुनना हो, जैसे साइज़, वह पहले पूछता है: चुनें, फिर “Add to ticket” दबाएँ। ऑर्डर की पंक्ति छूकर संख्या बदलें या नोट लिखें।",
  "3. Send it, then take the money": "3. भेजें, फिर पैसे लें",
  "“Send to kitchen” starts the cooking. When the guests want to pay, press “Pay”, choose cash, card or UPI, and press “Charge”. Bills can be split there, too.":
    "“Send to kitchen” से खाना बनना शुरू होता है। मेहमान भुगतान करना चाहें तो “Pay” दबाएँ, नकद, कार्ड या UPI चुनें और “Charge” दबाएँ। बिल वहीं बाँटा भी जा सकता है।",
  "Leaving a shared till? “Lock screen” under “Tools” keeps it closed until somebody types their PIN.":
    "साझा काउंटर छोड़ रहे हैं? “Tools” में “Lock screen” उसे तब तक बंद रखता है जब तक कोई अपना PIN न डाले।",
  "“Switch PIN” hands the till to a colleague without signing out.":
    "“Switch PIN” साइन आउट किए बिना काउंटर साथी को दे देता है।",
  "Who may take a dish off after it went to the kitchen?": "किचन में जा चुका व्यंजन कौन हटा सकता है?",
  "Whoever has the right to void. Everybody else presses “Manager PIN Approval”, and a manager types their PIN.":
    "जिसके पास रद्द करने का अधिकार है। बाकी सब “Manager PIN Approval” दबाते हैं और मैनेजर अपना PIN डालता है।",
  "Kitchen & Bar Display (KDS)": "किचन और बार की स्क्रीन (KDS)",
  "Kitchen & Bar": "किचन और बार",
  "Open Kitchen": "किचन खोलें",
  "This screen takes the place of paper tickets. Each order appears by itself, the oldest first, and turns from on time to late as it waits.":
    "यह स्क्रीन काग़ज़ की पर्चियों की जगह लेती है। हर ऑर्डर अपने आप आता है, सबसे पुराना पहले, और इंतज़ार बढ़ने पर समय पर से देर में बदल जाता है।",
  "Late tickets stand on top, so the next one to cook is always the first.":
    "देर वाली पर्चियाँ सबसे ऊपर हैं, इसलिए अगला काम हमेशा पहला है।",
  "1. Choose your station": "1. अपना स्टेशन चुनें",
  "The row at the top has one button for each station, such as the hot kitchen or the bar. You then see only what is cooked there. “All stations” shows everything.":
    "सबसे ऊपर हर स्टेशन का एक बटन है, जैसे हॉट किचन या बार। तब आपको सिर्फ़ वही दिखता है जो वहाँ बनता है। “All stations” सब कुछ दिखाता है।",
  "2. Start, then hand out": "2. शुरू करें, फिर दे दें",
  "Press “Start ticket” when you begin and “Ready” when the food stands at the pass. Pressed too early? Find it under “Completed” and press “Recall”.":
    "बनाना शुरू करें तो “Start ticket” दबाएँ और खाना तैयार हो तो “Ready”। जल्दी दब गया? उसे “Completed” में ढूँढें और “Recall” दबाएँ।",
  "3. Say when something has run out": "3. बताएँ कि क्या ख़त्म हो गया",
  "On the till, “Mark 86” beside a dish takes it off sale at once, for waiters and for guests who order by phone. On the Menu screen it is the switch beside the dish.":
    "काउंटर पर व्यंजन के पास “Mark 86” उसकी बिक्री तुरंत रोक देता है, वेटरों के लिए भी और फ़ोन से ऑर्डर करने वाले मेहमानों के लिए भी। मेन्यू स्क्रीन पर व्यंजन के पास वाला स्विच यही करता है।",
  "After how many minutes a ticket counts as due soon or late is set in Settings → Kitchen & Service → Kitchen screen timing & sounds.":
    "कितने मिनट बाद पर्ची पर चेतावनी आए या देर मानी जाए, यह “Settings → Kitchen & Service → Kitchen screen timing & sounds” में तय होता है।",
  "How does the waiter learn that a dish is ready?": "वेटर को कैसे पता चलता है कि व्यंजन तैयार है?",
  "At once and by itself: it shows above the tables, in the order on the till, and on the waiter's Today screen.":
    "तुरंत और अपने आप: टेबलों के ऊपर, काउंटर के ऑर्डर में और वेटर की आज की स्क्रीन पर दिखता है।",
  "Bookings, Register & Guests": "बुकिंग, रजिस्टर और मेहमान",
  "Reception & Guest Ops": "रिसेप्शन और मेहमान",
  "Open Bookings": "बुकिंग खोलें",
  "Everything about guests before they sit and after they leave: reservations, people at the door, and what they thought of the evening.":
    "मेहमानों के बैठने से पहले और जाने के बाद का सब कुछ: बुकिंग, दरवाज़े पर आए लोग और उन्हें शाम कैसी लगी।",
  "1. Note who is coming": "1. लिखें कि कौन आ रहा है",
  "2. Remind them": "2. उन्हें याद दिलाएँ",
  "3. Follow up a bad evening": "3. ख़राब शाम का हाल पूछें",
  "Guests get marketing only when they have agreed to it. Nobody is ever added by default.":
    "मार्केटिंग सिर्फ़ उन्हीं को जाती है जिन्होंने हाँ कहा है। कोई अपने आप नहीं जोड़ा जाता।",
  "Where do I set up the e-mail that reminders are sent with?":
    "याद दिलाने वाला ई-मेल कहाँ सेट होता है?",
  "In Settings → Modules & Integrations → Email sending.":
    "“Settings → Modules & Integrations → Email sending” में।",
  "Valet Parking": "वैले पार्किंग",
  "Guest Arrival & Departure": "मेहमान का आना और जाना",
  "Open Valet": "वैले पार्किंग खोलें",
  "Keeps track of every car from the moment its key is handed over until it drives away.":
    "चाबी मिलने से लेकर गाड़ी के जाने तक हर गाड़ी का हिसाब रखता है।",
  "1. Take the car in": "1. गाड़ी लें",
  "2. Record its condition": "2. उसकी हालत दर्ज करें",
  "Photos of scratches that were there before protect the guest and you.":
    "पहले से मौजूद खरोंचों की फ़ोटो मेहमान को भी बचाती है और आपको भी।",
  "3. Bring it back": "3. गाड़ी वापस लाएँ",
  "Zones and bays are set in Settings → Guest Experience → Valet zones & bays.":
    "ज़ोन और जगहें “Settings → Guest Experience → Valet zones & bays” में तय होती हैं।",
  "We send no SMS. How does a guest ask for the car?": "हम SMS नहीं भेजते। मेहमान गाड़ी कैसे माँगे?",
  "By scanning the QR code on the printed claim tag.": "छपी हुई पर्ची का QR कोड स्कैन करके।",
  "Cash Drawer & Z-Reports": "कैश ड्रॉअर और Z-रिपोर्ट",
  "Cashier & Finance": "कैशियर और हिसाब",
  "Open Cash": "कैश खोलें",
  "Shows how much cash should be in the drawer at any moment, and closes the day with a report that nobody can change afterwards.":
    "हर पल दिखाता है कि ड्रॉअर में कितना नकद होना चाहिए, और दिन को ऐसी रिपोर्ट के साथ बंद करता है जिसे बाद में कोई नहीं बदल सकता।",
  "What should be in the drawer, and where it came from.":
    "ड्रॉअर में कितना होना चाहिए और वह कहाँ से आया।",
  "1. Start the day": "1. दिन शुरू करें",
  "Count the change that is in the drawer, type the amount and press “Open Drawer / Account”.":
    "ड्रॉअर के छुट्टे गिनें, रकम डालें और “Open Drawer / Account” दबाएँ।",
  "2. Note what goes in and out": "2. लिखें कि क्या आया और क्या गया",
  "Money you add is a “Pay in”, money you take for an errand a “Pay out”, and notes that go to the safe are a “Safe drop”. Cash from guests counts by itself.":
    "आप जो पैसे डालते हैं वह “Pay in” है, किसी काम के लिए निकाले पैसे “Pay out”, और तिजोरी में गए नोट “Safe drop”। मेहमानों का नकद अपने आप गिना जाता है।",
  "3. Count and close": "3. गिनें और बंद करें",
  "In the evening press “Close the day”, type what you counted and press “Close & lock the day”. You see at once whether it is balanced, short or over. This is the Z-report.":
    "शाम को “Close the day” दबाएँ, गिनी हुई रकम डालें और “Close & lock the day” दबाएँ। तुरंत दिखता है कि हिसाब बराबर है, कम है या ज़्यादा। यही Z-रिपोर्ट है।",
  "The Today screen warns you while guests are paying and no drawer is open.":
    "मेहमान भुगतान कर रहे हों और कोई ड्रॉअर खुला न हो, तो आज की स्क्रीन चेतावनी देती है।",
  "Can I still see last month's reports?": "क्या मैं पिछले महीने की रिपोर्ट देख सकता हूँ?",
  "Yes. Closed days are kept for good. They stand under “Previous days”: touch one to open its report.":
    "हाँ। बंद किए गए दिन हमेशा रहते हैं। वे “Previous days” में हैं: किसी दिन को छुएँ और उसकी रिपोर्ट खुल जाती है।",
  "Menu, Offers & Stock": "मेन्यू, ऑफ़र और स्टॉक",
  "Catalog & Promotions": "व्यंजन और ऑफ़र",
  "Open Menu": "मेन्यू खोलें",
  "What you sell, at what price, and what goes into it. A change here shows at once on the till and on the phones of your guests.":
    "आप क्या बेचते हैं, किस दाम पर और उसमें क्या लगता है। यहाँ का बदलाव तुरंत काउंटर और मेहमानों के फ़ोन पर दिखता है।",
  "Each dish with its price and the switch that takes it off sale.":
    "हर व्यंजन के साथ उसका दाम और बिक्री रोकने का स्विच।",
  "1. Add your dishes": "1. अपने व्यंजन जोड़ें",
  "Press “Add dish”, give it a name, a price and a category, and press “Add to menu”. Touch a dish to change it. New categories are made under “Categories”.":
    "“Add dish” दबाएँ, नाम, दाम और श्रेणी दें और “Add to menu” दबाएँ। बदलने के लिए व्यंजन को छुएँ। नई श्रेणियाँ “Categories” में बनती हैं।",
  "2. Make an offer": "2. ऑफ़र बनाएँ",
  "On the Offers screen, “Coupons” are codes that guests name, and “Offers & Happy Hours” lower prices by themselves at the times you choose.":
    "ऑफ़र स्क्रीन पर “Coupons” वे कोड हैं जो मेहमान बताते हैं, और “Offers & Happy Hours” आपके चुने समय पर दाम अपने आप घटाते हैं।",
  "3. Part of a brand? Look for the HQ badge": "3. किसी ब्रांड का हिस्सा हैं? मुख्यालय का निशान देखें",
  "In a franchise outlet a badge shows what the head office decides. What has none is yours to change.":
    "फ़्रैंचाइज़ी आउटलेट में निशान बताता है कि मुख्यालय क्या तय करता है। जिस पर निशान नहीं, उसे आप बदल सकते हैं।",
  "Dishes take their ingredients off the stock when you switch that on in Settings → Modules & Integrations → Stock & inventory.":
    "व्यंजन बिकने पर सामग्री स्टॉक से घटे, इसके लिए “Settings → Modules & Integrations → Stock & inventory” में इसे चालू करें।",
  "Two happy hours run at the same time. Which one counts?":
    "दो हैपी आवर एक साथ चल रहे हैं। कौन-सा लागू होगा?",
  "The one with the higher discount. When overlapping offers are allowed in the settings, a dish gets one discount after the other.":
    "जिसमें छूट ज़्यादा है। अगर सेटिंग में एक साथ ऑफ़र की अनुमति है, तो व्यंजन पर एक के बाद एक दोनों छूट लगती हैं।",
  "Staff, Roles & Payroll": "स्टाफ़, भूमिकाएँ और वेतन",
  "Team & Access": "टीम और अधिकार",
  "Open Staff": "स्टाफ़ खोलें",
  "Who works for you, when, what they may do in the system, and what they are paid for it.":
    "आपके यहाँ कौन काम करता है, कब, सिस्टम में क्या कर सकता है और उसे कितना मिलता है।",
  "1. Add your people": "1. अपने लोगों को जोड़ें",
  "Under “Staff Directory” press “Add staff”. Give each person a name, a role and a 4-digit PIN of their own. With the PIN they take over a shared till.":
    "“Staff Directory” में “Add staff” दबाएँ। हर व्यक्ति को नाम, भूमिका और उसका अपना 4 अंकों का PIN दें। PIN से वे साझा काउंटर सँभालते हैं।",
  "2. Decide what each role may do": "2. तय करें कि हर भूमिका क्या कर सकती है",
  "Settings → Staff & Access → Role permissions has a list for waiters, cashiers, the kitchen and so on. Tick what they need and press “Save Template”.":
    "“Settings → Staff & Access → Role permissions” में वेटर, कैशियर, किचन वगैरह की सूची है। जो चाहिए उस पर निशान लगाएँ और “Save Template” दबाएँ।",
  "3. Hours become wages": "3. घंटों से वेतन बनता है",
  "People clock in on their own phones. “Hours & Pay” shows their time. On the Payroll screen, “New payroll run” makes the payslips from it.":
    "लोग अपने फ़ोन से हाज़िरी लगाते हैं। “Hours & Pay” उनका समय दिखाता है। वेतन स्क्रीन पर “New payroll run” उसी से वेतन पर्चियाँ बनाता है।",
  "Everybody has a screen of their own, “Myself”, with their shifts, leave and payslips. Nobody else's are shown there.":
    "हर किसी की अपनी स्क्रीन “Myself” है, जिसमें उसकी शिफ़्ट, छुट्टियाँ और वेतन पर्चियाँ हैं। किसी और की वहाँ नहीं दिखतीं।",
  "Do I have to give myself rights as the owner?": "मैं मालिक हूँ। क्या मुझे ख़ुद को अधिकार देने होंगे?",
  "No. Owners may do everything in their restaurant from the start.":
    "नहीं। मालिक अपने रेस्टोरेंट में शुरू से सब कुछ कर सकते हैं।",
  "Franchise HQ & Brand Portal": "फ़्रैंचाइज़ी मुख्यालय और ब्रांड पोर्टल",
  "Multi-Outlet Governance": "कई आउटलेट का प्रबंधन",
  "Open Franchise": "फ़्रैंचाइज़ी खोलें",
  "For brands with several outlets: the head office sets the rules, and each outlet orders its supplies and settles its fees.":
    "कई आउटलेट वाले ब्रांड के लिए: मुख्यालय नियम बनाता है, और हर आउटलेट अपना सामान मँगाता है और फ़ीस चुकाता है।",
  "1. Find your way around the head office": "1. मुख्यालय की स्क्रीन को जानें",
  "2. Rules for all, exceptions for one": "2. सबके लिए नियम, एक के लिए छूट",
  "3. What an outlet sees": "3. आउटलेट को क्या दिखता है",
  "Its own portal, with its orders for supplies, its invoices and its audits.":
    "उसका अपना पोर्टल, जिसमें सामान के ऑर्डर, बिल और जाँच हैं।",
  "A single restaurant becomes a brand in Settings → Advanced → Account & franchise conversion.":
    "एक रेस्टोरेंट को ब्रांड बनाने के लिए “Settings → Advanced → Account & franchise conversion” में जाएँ।",
  "Can one franchisee see the figures of another?": "क्या एक फ़्रैंचाइज़ी दूसरे के आँकड़े देख सकता है?",
  "No. Each one sees only their own outlets.": "नहीं। हर कोई सिर्फ़ अपने आउटलेट देखता है।",
  "Settings Centre & Workflows": "सेटिंग और काम का तरीका",
  "Configuration & Audit Trail": "सेटअप और बदलावों का इतिहास",
  "Open Settings": "सेटिंग खोलें",
  "Everything about your restaurant that can be set, in eight groups. You don't have to know where something is: say what you want.":
    "रेस्टोरेंट में जो कुछ भी तय हो सकता है, आठ समूहों में। आपको यह जानने की ज़रूरत नहीं कि कौन-सी चीज़ कहाँ है: बस बताएँ कि आप क्या चाहते हैं।",
  "1. Type what you want to change": "1. लिखें कि क्या बदलना है",
  "Write it in plain words under “Find or adjust a setting”, such as “late orders”. Ctrl+K (Cmd+K on a Mac) does the same from any screen.":
    "“Find or adjust a setting” के नीचे आसान शब्दों में लिखें, जैसे “late orders”। Ctrl+K (Mac पर Cmd+K) किसी भी स्क्रीन से यही करता है।",
  "2. Change it without fear": "2. बेफ़िक्र होकर बदलें",
  "Only what you changed is saved. Settings → Advanced → Change history keeps who changed what and when, and “Restore previous value” takes it back.":
    "सिर्फ़ वही सेव होता है जो आपने बदला। “Settings → Advanced → Change history” में रहता है कि किसने क्या और कब बदला, और “Restore previous value” उसे वापस कर देता है।",
  "Settings that need an account elsewhere, such as card payments or SMS, show whether they are connected.":
    "जिन सेटिंग को बाहर के खाते की ज़रूरत है, जैसे कार्ड भुगतान या SMS, वे दिखाती हैं कि जुड़ी हैं या नहीं।",
  "A colleague is changing other settings at the same time. Do we overwrite each other?":
    "एक साथी उसी समय दूसरी सेटिंग बदल रहा है। क्या हम एक-दूसरे का काम मिटा देंगे?",
  "No. A save touches its own area and nothing else.":
    "नहीं। सेव करने से सिर्फ़ वही हिस्सा बदलता है, और कुछ नहीं।",
  "Guests & Reviews": "मेहमान और समीक्षाएँ",
  "Regulars & Feedback": "नियमित मेहमान और राय",
  "Who comes to you, how often, and what they thought of it. The waiting list for people without a booking is here, too.":
    "आपके यहाँ कौन आता है, कितनी बार, और उसे कैसा लगा। बिना बुकिंग आए लोगों की प्रतीक्षा सूची भी यहीं है।",
  "1. Find a guest": "1. मेहमान खोजें",
  "“All Guests” finds people by name, phone number or e-mail. “Quick Add” notes somebody new.":
    "“All Guests” में नाम, फ़ोन नंबर या ई-मेल से खोजें। “Quick Add” से किसी नए मेहमान को जोड़ें।",
  "2. Keep the queue in order": "2. कतार को क्रम में रखें",
  "When every table is taken, “Walk-in Waitlist” keeps who came first and how long you told them it would take.":
    "जब सभी टेबल भरी हों, तो “Walk-in Waitlist” याद रखती है कि पहले कौन आया और आपने कितना समय बताया था।",
  "3. Answer reviews": "3. समीक्षाओं का जवाब दें",
  "Under “Reviews & Recovery” low ratings stand out until somebody has taken care of them. Press “Respond & Notes”, write the answer, read it once more, then press “Approve reply”.":
    "“Reviews & Recovery” में कम रेटिंग तब तक अलग दिखती है जब तक कोई उसे संभाल न ले। “Respond & Notes” दबाएँ, जवाब लिखें, एक बार फिर पढ़ें, फिर “Approve reply” दबाएँ।",
  "Points and visits count by themselves when a bill names its guest.":
    "जब बिल पर मेहमान का नाम हो, तो पॉइंट और विज़िट अपने आप गिने जाते हैं।",
  "Can other restaurants see my guests?": "क्या दूसरे रेस्टोरेंट मेरे मेहमानों को देख सकते हैं?",
  "What somebody ordered and spent with you stays with you.":
    "किसी ने आपके यहाँ क्या ऑर्डर किया और कितना खर्च किया, यह आपके पास ही रहता है।",
  "Online Store & Order Terminal": "ऑनलाइन स्टोर और ऑर्डर टर्मिनल",
  "Guests Order Themselves": "मेहमान खुद ऑर्डर करें",
  "Open Online Store": "ऑनलाइन स्टोर खोलें",
  "Guests order and pay by themselves: at home in your online store, or at a tablet on your counter. Their orders reach the kitchen like all others.":
    "मेहमान खुद ऑर्डर और भुगतान करते हैं: घर से आपके ऑनलाइन स्टोर में, या आपके काउंटर पर रखे टैबलेट पर। उनके ऑर्डर बाकी सबकी तरह रसोई में पहुँचते हैं।",
  "1. Say how guests pay": "1. बताएँ कि मेहमान कैसे भुगतान करेंगे",
  "Orders from outside are paid before they are cooked. Add your UPI ID or a payment gateway in Settings → Sales & Payments first.":
    "बाहर से आए ऑर्डर पकने से पहले चुकाए जाते हैं। पहले Settings → Sales & Payments में अपनी UPI ID या पेमेंट गेटवे जोड़ें।",
  "2. Share the address of your store": "2. अपने स्टोर का पता साझा करें",
  "Switch on “Commission-free direct online ordering link”. “Copy Link” takes its address to your website, and its QR code fits on flyers and bags.":
    "“Commission-free direct online ordering link” चालू करें। “Copy Link” से उसका पता अपनी वेबसाइट पर डालें; उसका QR कोड पर्चों और थैलियों पर छापें।",
  "3. Turn a tablet into a terminal": "3. टैबलेट को टर्मिनल बनाएँ",
  "On the tablet itself, open Settings → Guest Experience → Self-service order terminal and press “Convert Device to Order Terminal”. Guests then see nothing but your menu.":
    "उसी टैबलेट पर Settings → Guest Experience → Self-service order terminal खोलें और “Convert Device to Order Terminal” दबाएँ। फिर मेहमानों को सिर्फ़ आपका मेन्यू दिखता है।",
  "A dish that is sold out disappears from the store and the terminal at once.":
    "जो डिश खत्म हो गई, वह स्टोर और टर्मिनल से तुरंत हट जाती है।",
  "How do I get the tablet back?": "टैबलेट वापस कैसे पाऊँ?",
  "Staff leave the terminal with their PIN.": "स्टाफ़ अपने PIN से टर्मिनल से बाहर आता है।",
  "Delivery Partners": "डिलीवरी पार्टनर",
  "Orders From Delivery Apps": "डिलीवरी ऐप के ऑर्डर",
  "Open Partners": "पार्टनर खोलें",
  "Orders from delivery apps arrive on your own till and in your kitchen, so nobody has to type them again.":
    "डिलीवरी ऐप के ऑर्डर सीधे आपके बिलिंग काउंटर और रसोई में आते हैं, इसलिए किसी को दोबारा टाइप नहीं करना पड़ता।",
  "1. Connect your account": "1. अपना खाता जोड़ें",
  "Switch the partner on, type the keys that it gave you, and press “Save Integrations”. The button that begins with “Verify” says whether they work.":
    "पार्टनर को चालू करें, उससे मिली कुंजियाँ भरें और “Save Integrations” दबाएँ। ⚡ वाला बटन बताता है कि वे काम करती हैं या नहीं।",
  "2. Send your menu": "2. अपना मेन्यू भेजें",
  "“Push Live Menu & Taxes” sends it through the hub to all apps, which then sell what you sell, at your prices. Send it again after you change many dishes.":
    "“Push Live Menu & Taxes” उसे हब के ज़रिए सभी ऐप तक भेजता है। फिर वे वही बेचते हैं जो आप बेचते हैं, आपकी कीमतों पर। कई डिश बदलने के बाद इसे फिर भेजें।",
  "3. Pause when the kitchen is full": "3. रसोई भरी हो तो रोकें",
  "“Pause Online Orders” stops new ones; those that you have accepted go on. “Resume Online Orders” opens again.":
    "“Pause Online Orders” नए ऑर्डर रोकता है; जो आप स्वीकार कर चुके हैं, वे चलते रहते हैं। “Resume Online Orders” से फिर शुरू करें।",
  "Send the menu again when a dish has run out, and the partner stops selling it.":
    "कोई डिश खत्म हो जाए तो मेन्यू फिर भेजें, पार्टनर उसे बेचना बंद कर देगा।",
  "Where do these orders show?": "ये ऑर्डर कहाँ दिखते हैं?",
  "On the Orders screen and in the kitchen, marked with the partner's name.":
    "ऑर्डर स्क्रीन पर और रसोई में, पार्टनर के नाम के साथ।",
  "Daily Goods Market": "रोज़ के सामान का बाज़ार",
  "Buy & Sell Supplies": "सामान खरीदें और बेचें",
  "Open Market": "बाज़ार खोलें",
  "Vegetables, dairy, spices and packaging straight from suppliers. You order from several of them in one go, and you can sell here yourself.":
    "सब्ज़ियाँ, डेयरी, मसाले और पैकेजिंग सीधे सप्लायर से। एक ही बार में कई से मँगाएँ, और चाहें तो खुद भी यहाँ बेचें।",
  "1. Fill your cart": "1. कार्ट भरें",
  "Under “Shop the Market” add what you need, then touch the cart. It shows what each supplier charges for the delivery before you order.":
    "“Shop the Market” में ज़रूरत का सामान जोड़ें, फिर कार्ट दबाएँ। ऑर्डर से पहले ही दिखता है कि हर सप्लायर डिलीवरी का कितना लेता है।",
  "2. Follow your orders": "2. अपने ऑर्डर देखें",
  "“My Orders” shows what is packed, what is on its way and its tracking number.":
    "“My Orders” में दिखता है कि क्या पैक हुआ, क्या रास्ते में है और उसका ट्रैकिंग नंबर।",
  "3. Sell your own goods": "3. अपना सामान बेचें",
  "Apply under “Seller Portal”. Once you are approved, “Add New Product” puts your goods on sale, and orders wait there to be packed.":
    "“Seller Portal” में आवेदन करें। मंज़ूरी के बाद “Add New Product” से सामान बिक्री पर लगाएँ; ऑर्डर वहीं पैक होने का इंतज़ार करते हैं।",
  "Anybody may look around. To order, sign in.": "कोई भी देख सकता है। ऑर्डर के लिए साइन इन करें।",
  "I don't see the seller portal. Why?": "मुझे सेलर पोर्टल नहीं दिखता। क्यों?",
  "Your role doesn't include selling. An owner can add it to your profile.":
    "आपकी भूमिका में बेचना शामिल नहीं है। मालिक इसे आपकी प्रोफ़ाइल में जोड़ सकते हैं।",
  "Equipment & Ad Market": "उपकरण और विज्ञापन बाज़ार",
  "Used Equipment & Promotion": "पुराने उपकरण और प्रचार",
  "Open Placements": "विज्ञापन बाज़ार खोलें",
  "Buy and sell ovens, fridges and furniture among restaurants, and book places where other restaurants' guests see your advertisement.":
    "रेस्टोरेंटों के बीच ओवन, फ्रिज और फ़र्नीचर खरीदें-बेचें, और वे जगहें बुक करें जहाँ दूसरे रेस्टोरेंट के मेहमान आपका विज्ञापन देखें।",
  "1. Buy or bid": "1. खरीदें या बोली लगाएँ",
  "“Equipment & Auctions” has goods at a fixed price and auctions. Name the most that you would pay and press “Place Bid”.":
    "“Equipment & Auctions” में तय कीमत वाला सामान और नीलामियाँ हैं। अपनी अधिकतम रकम लिखें और “Place Bid” दबाएँ।",
  "2. Sell what you no longer need": "2. जो नहीं चाहिए उसे बेचें",
  "The button beside the search posts your own item. Photos and an honest description sell it faster.":
    "खोज के पास वाला बटन आपका सामान सूची में डालता है। फ़ोटो और सच्चा विवरण उसे जल्दी बिकवाते हैं।",
  "3. Book an advertisement": "3. विज्ञापन बुक करें",
  "Under “Ad Placements” choose a place, write your text and pay. “My Ads” shows whether it has been approved and how long it runs.":
    "“Ad Placements” में जगह चुनें, अपना टेक्स्ट लिखें और भुगतान करें। “My Ads” दिखाता है कि मंज़ूरी मिली या नहीं और वह कब तक चलेगा।",
  "Buyer and seller of an item settle the payment between themselves.":
    "सामान का भुगतान खरीदार और विक्रेता आपस में तय करते हैं।",
  "Somebody bid more than I did. Can I still win?":
    "किसी ने मुझसे ज़्यादा बोली लगाई। क्या मैं अब भी जीत सकता हूँ?",
  "Yes. Until the auction ends you can bid again.": "हाँ। नीलामी खत्म होने तक आप फिर बोली लगा सकते हैं।",
  Support: "सहायता",
  "Questions & Problems": "सवाल और समस्याएँ",
  "Something doesn't work, or you have a wish? Write to the people who run the platform, and read their answers here.":
    "कुछ काम नहीं कर रहा, या कोई सुझाव है? प्लेटफ़ॉर्म चलाने वालों को लिखें और उनके जवाब यहीं पढ़ें।",
  "1. Show what you see": "1. जो दिख रहा है वह दिखाएँ",
  "A picture of the screen says more than words. You can take it from the screen on which the problem is.":
    "स्क्रीन की तस्वीर शब्दों से ज़्यादा बताती है। जिस स्क्रीन पर समस्या है, वहीं से ले सकते हैं।",
  "2. Follow your ticket": "2. अपना टिकट देखें",
  "“My Tickets” shows what has been answered. Open one to write back.":
    "“My Tickets” में दिखता है किसका जवाब आया। जवाब लिखने के लिए उसे खोलें।",
  "3. Say whether it helped": "3. बताएँ कि मदद मिली या नहीं",
  "Close the ticket when all is well. If the problem comes back, open it again.":
    "सब ठीक हो जाए तो टिकट बंद करें। समस्या लौटे तो उसे फिर खोलें।",
  "Never write passwords or card numbers into a ticket.": "टिकट में पासवर्ड या कार्ड नंबर कभी न लिखें।",
  "Who can read my ticket?": "मेरा टिकट कौन पढ़ सकता है?",
  "The platform's support team, and the managers of your restaurant.":
    "प्लेटफ़ॉर्म की सहायता टीम और आपके रेस्टोरेंट के मैनेजर।",
  "Platform Console": "प्लेटफ़ॉर्म कंसोल",
  "For the Platform's Operators": "प्लेटफ़ॉर्म चलाने वालों के लिए",
  "Open Console": "कंसोल खोलें",
  "Everything that concerns all restaurants at once: their accounts, the money they owe and receive, the markets, and the system itself.":
    "वह सब जो एक साथ सभी रेस्टोरेंटों से जुड़ा है: उनके खाते, लेन-देन का पैसा, बाज़ार और खुद सिस्टम।",
  "1. Look after your customers": "1. अपने ग्राहकों का ध्यान रखें",
  "“Customers → Restaurants & Staff” creates restaurants, outlets and their people, and gives out new passwords. “Overview → Audit Trail” tells who changed what.":
    "“Customers → Restaurants & Staff” में रेस्टोरेंट, आउटलेट और उनके लोग बनाएँ और नए पासवर्ड दें। “Overview → Audit Trail” बताता है किसने क्या बदला।",
  "2. Confirm the money": "2. पैसे की पुष्टि करें",
  "Payments by UPI wait under “Money → Payment Confirmations”. Compare the reference number with your bank's before you confirm.":
    "UPI से आए भुगतान “Money → Payment Confirmations” में रुके रहते हैं। पुष्टि से पहले संदर्भ संख्या अपने बैंक से मिलाएँ।",
  "3. Keep the system healthy": "3. सिस्टम को स्वस्थ रखें",
  "“System → Global Modules” switches parts off for everybody. “System → Email, Branding & Database” has the mail server and the backups.":
    "“System → Global Modules” सबके लिए कोई हिस्सा बंद करता है। “System → Email, Branding & Database” में मेल सर्वर और बैकअप हैं।",
  "Make a backup before each update, and keep a copy on another computer.":
    "हर अपडेट से पहले बैकअप लें और एक प्रति दूसरे कंप्यूटर पर रखें।",
  "What happens to a restaurant's data when I switch a module off?":
    "मॉड्यूल बंद करने पर रेस्टोरेंट के डेटा का क्या होता है?",
  "It stays. Switch the module on again, and everything is there.":
    "वह बना रहता है। मॉड्यूल फिर चालू करें और सब कुछ मौजूद मिलेगा।",
  "“New Booking” notes the name, the time and the number of people. Who comes without one is entered on the Register screen.":
    "“New Booking” में नाम, समय और लोगों की संख्या लिखें। जो बिना बुकिंग आए, उसे रजिस्टर स्क्रीन पर दर्ज करें।",
  "A reminder before the visit saves you an empty table. Press “Manage” beside the booking, then “Reminders & Details”: it goes out by SMS or e-mail.":
    "आने से पहले की याद दिलाने से टेबल खाली नहीं रहती। बुकिंग के पास “Manage” दबाएँ, फिर “Reminders & Details”: यह SMS या ई-मेल से जाती है।",
  "Low ratings wait under “Reviews & Recovery” on the Guests screen until somebody has spoken to the guest.":
    "कम रेटिंग मेहमान स्क्रीन के “Reviews & Recovery” में तब तक रहती है जब तक कोई मेहमान से बात न कर ले।",
  "Press “Park car”, type the number plate and choose the bay. The guest gets a tag, on paper or on his phone.":
    "“Park car” दबाएँ, गाड़ी का नंबर लिखें और पार्किंग की जगह चुनें। मेहमान को टैग मिलता है, कागज़ पर या फ़ोन पर।",
  "When the guest calls for the car, the board says so on every device. Press “Dispatch runner”, then “Mark ready at door”, and “Deliver keys” at the end.":
    "मेहमान गाड़ी मँगाए तो बोर्ड हर डिवाइस पर बताता है। “Dispatch runner” दबाएँ, फिर “Mark ready at door” और अंत में “Deliver keys”।",
  "“Business Health” shows how all outlets are doing. Menu, supplies, standards and finance each have an area of their own.":
    "“Business Health” दिखाता है कि सभी आउटलेट कैसे चल रहे हैं। मेन्यू, सप्लाई, मानक और वित्त का अपना-अपना हिस्सा है।",
  "A rule of the chain holds everywhere. An outlet asks for an exception with “Request override”, and the head office decides.":
    "चेन का नियम हर जगह लागू होता है। आउटलेट “Request override” से छूट माँगता है और मुख्यालय फ़ैसला करता है।",
  "Open Guests": "मेहमान खोलें",
  "Open Support": "सहायता खोलें",
  "What your guests see: your menu, your prices, and no app in between.":
    "आपके मेहमान यही देखते हैं: आपका मेन्यू, आपकी कीमतें, और बीच में कोई ऐप नहीं।",
  "Each partner has its own switch and its own keys.":
    "हर पार्टनर का अपना स्विच और अपनी कुंजियाँ होती हैं।",
  "Your tickets, those that wait for an answer first.": "आपके टिकट, जवाब का इंतज़ार करने वाले सबसे पहले।",
  "What the restaurants take, what the platform earns, and what waits for you.":
    "रेस्टोरेंट की बिक्री, प्लेटफ़ॉर्म की कमाई, और आपके लिए क्या बाकी है।",
};
