/**
 * Maps the English wording of the workflow screens to Hindi, with the English sentence itself as
 * the key and the Hindi text as the value. The entries cover step names, what staff do at each
 * step, problem warnings with their reasons and remedies, kitchen screen settings, and the status
 * lines guests read. It is plain data: nothing is computed here, and slots such as {t} or {n} stay
 * in the value for whoever reads it to fill. A lookup succeeds only when the English text matches
 * a key character for character.
 */
export const TEXTS = {
  '"{t}" is listed more than once, so staff would see it twice.':
    '"{t}" एक से ज़्यादा बार है, स्टाफ़ को दो बार दिखेगा।',
  '"{t}" is the last step — the order is complete.': '"{t}" आख़िरी चरण है — ऑर्डर पूरा।',
  '"Late" after': "“देर”",
  '{t} finishes "{t2}", then the order moves to "{t3}".':
    '{t} "{t2}" पूरा करता है, फिर ऑर्डर "{t3}" पर जाता है।',
  "{t} reminder now after {n} min.": "{t} की याद अब {n} मिनट बाद।",
  '{t}: "{t2}" happens after ordering': '{t}: "{t2}" ऑर्डर के बाद है',
  '{t}: "{t2}" happens before the food is cooked': '{t}: "{t2}" खाना बनने से पहले है',
  '{t}: "{t2}" is missing': '{t}: "{t2}" नहीं है',
  '{t}: "{t2}" reminder now after {x} min.': '{t}: "{t2}" की याद अब {x} मिनट बाद।',
  '{t}: "{t2}" turned OFF — {t3}': '{t}: "{t2}" बंद — {t3}',
  '{t}: "{t2}" turned ON — {t3}': '{t}: "{t2}" चालू — {t3}',
  "{t}: a step appears twice": "{t}: एक चरण दो बार है",
  "{t}: delivered before the rider picks up": "{t}: राइडर के लेने से पहले डिलीवरी",
  "{t}: kitchen starts before the order is taken": "{t}: ऑर्डर से पहले किचन शुरू होता है",
  '{t}: payment changes to "{t2}".': '{t}: पेमेंट अब "{t2}"।',
  '{t}: payment comes after "{t2}"': '{t}: पेमेंट "{t2}" के बाद है',
  "{t}: the waiter check is in the wrong place": "{t}: वेटर की जाँच ग़लत जगह है",
  "A waiter will confirm your order before it goes to the kitchen.":
    "किचन में जाने से पहले वेटर आपका ऑर्डर पक्का करेंगे।",
  "Adds dishes on the POS (or the guest orders from the table QR).":
    "POS पर डिश जोड़ता है (या मेहमान टेबल QR से ऑर्डर करता है)।",
  "After paying, when the guest leaves and the table is cleared.":
    "पेमेंट के बाद, मेहमान के जाने और टेबल साफ़ होने पर।",
  "An approval queue shows QR orders waiting for a waiter.":
    "वेटर के इंतज़ार वाले QR ऑर्डर एक कतार में दिखते हैं।",
  "An order cannot be delivered before the rider has collected it.":
    "राइडर के लेने से पहले ऑर्डर डिलीवर नहीं हो सकता।",
  "As soon as the order is sent to the kitchen.": "ऑर्डर किचन को भेजते ही।",
  "As the guest drives up, before they come in.": "मेहमान के गाड़ी से आते ही, अंदर आने से पहले।",
  "Bill is paid": "बिल चुकाया जाता है",
  "bump level": "टिकट या डिश पर बटन",
  "Call my car": "मेरी गाड़ी मँगाएँ",
  "Carries the food to the table and taps Served.": "खाना टेबल तक ले जाता है और “परोसा” छूता है।",
  "Casual dining": "सामान्य रेस्टोरेंट",
  'Collected by the rider on delivery (choose "Paid online before cooking" for prepaid).':
    'राइडर डिलीवरी पर लेता है (पहले पेमेंट के लिए "बनने से पहले ऑनलाइन पेमेंट" चुनें)।',
  "Cook, package, quality check, and stage at delivery dispatch shelf.":
    "बनाना, पैक करना, जाँचना और शेल्फ़ पर रखना।",
  "Counter service: payment is taken when the order is sent to the kitchen.":
    "काउंटर: ऑर्डर किचन को भेजते समय पेमेंट होता है।",
  'Customer taps "Call My Car" from receipt or portal; attendant brings car to door for key handover.':
    'ग्राहक "मेरी कार बुलाएँ" छूता है; कार दरवाज़े पर आती है।',
  "Decides whether the POS takes payment before sending to the kitchen.":
    "तय करता है कि POS किचन को भेजने से पहले पेमेंट ले या नहीं।",
  "Delivered — enjoy your meal": "डिलीवर हुआ — खाने का आनंद लें",
  "Delivery order comes in": "डिलीवरी ऑर्डर आता है",
  "Dine-in: car is returned before it is parked": "टेबल पर: पार्क होने से पहले कार लौटती है",
  "Dine-in: car return is on but valet parking is off": "टेबल पर: कार लौटाना चालू है पर वैले पार्किंग बंद",
  "Dine-in: payment before the order is taken": "टेबल पर: ऑर्डर से पहले पेमेंट",
  "Dine-in: QR orders skip the pay-first step": "टेबल पर: QR ऑर्डर में पहले पेमेंट नहीं होता",
  "direct Ready": "सीधे तैयार",
  "Direct website delivery or aggregator webhook (Zomato/Swiggy/UberEats).":
    "वेबसाइट या डिलीवरी ऐप (Zomato/Swiggy/UberEats) से ऑर्डर।",
  "Enters the order on the POS.": "POS पर ऑर्डर डालता है।",
  "Every order has to be taken, cooked and paid, so this step cannot be switched off.":
    "हर ऑर्डर लेना, पकाना और उसका पेमेंट ज़रूरी है, इसलिए यह चरण बंद नहीं हो सकता।",
  "Express / counter": "एक्सप्रेस / काउंटर",
  "Fine dining": "फ़ाइन डाइनिंग",
  "Food can only be served or handed over after the kitchen has prepared it.":
    "खाना बनने के बाद ही परोसा या दिया जा सकता है।",
  "Food is served": "खाना परोसा जाता है",
  "Food prep, eco-packaging, packing slip print, bag seal.":
    "बनाना, पैक करना, पर्ची लगाना, बैग सील करना।",
  "Front counter POS or scheduled online pickup order intake.": "काउंटर पर या ऑनलाइन पिकअप ऑर्डर।",
  "GPS arrival confirmation, digital proof of delivery.": "पहुँचने की पुष्टि और सबूत।",
  "Greet guests at front door, verify reservations or waitlist queue, check in party.":
    "दरवाज़े पर स्वागत, बुकिंग या इंतज़ार सूची देखना।",
  "Guest arrives": "मेहमान आते हैं",
  "Guest collects": "मेहमान ले जाते हैं",
  "Guest is seated": "मेहमान बैठते हैं",
  "Guest leaves": "मेहमान जाते हैं",
  "Guest orders": "मेहमान ऑर्डर करते हैं",
  "Guest QR page": "मेहमान का QR पेज",
  "Guests are told a waiter will confirm their order.":
    "मेहमानों को बताया जाता है कि वेटर ऑर्डर पक्का करेंगे।",
  "Guests can call their car and valet sees the retrieval queue.":
    "मेहमान कार बुला सकते हैं और वैले को कतार दिखती है।",
  "Guests can order from the table QR.": "मेहमान टेबल QR से ऑर्डर कर सकते हैं।",
  "Guests cannot pay for an order that does not exist yet.":
    "जो ऑर्डर अभी है ही नहीं, उसका पेमेंट नहीं हो सकता।",
  'Guests could be offered "Call my car" even though valet never parked it.':
    'वैले ने कार पार्क नहीं की, फिर भी मेहमान को "मेरी कार बुलाएँ" दिख सकता है।',
  "Guests eat first and pay before leaving (table service).": "मेहमान पहले खाते हैं और जाते समय चुकाते हैं।",
  "Guests normally arrive and sit down before they order.": "मेहमान आमतौर पर ऑर्डर से पहले आकर बैठते हैं।",
  "Hands the packed order over at the counter.": "पैक ऑर्डर काउंटर पर देता है।",
  "Host checks the party in at the door register or waitlist.":
    "होस्ट मेहमानों को रजिस्टर या इंतज़ार सूची में दर्ज करता है।",
  "Kitchen display bump bar, station routing, course firing, and cooking timers.":
    "किचन स्क्रीन, स्टेशन, कोर्स और समय।",
  "Kitchen prepares": "किचन बनाता है",
  "Kitchen prepares & packs": "किचन बनाता और पैक करता है",
  "Kitchen screen: {t} → {n} min.": "किचन की स्क्रीन: {t} → {n} मिनट।",
  "Kitchen screen: {t} → off.": "किचन की स्क्रीन: {t} → बंद।",
  "Kitchen screen: {t} → on.": "किचन की स्क्रीन: {t} → चालू।",
  'Move "{t}" after the kitchen': '"{t}" को किचन के बाद रखें',
  'Move "{t}" before ordering': '"{t}" को ऑर्डर से पहले रखें',
  'Move "{t}" to the end': '"{t}" को आख़िर में रखें',
  'Move "Kitchen" after "Order"': '"किचन" को "ऑर्डर" के बाद रखें',
  "Move car return to the end": "कार लौटाना आख़िर में रखें",
  'Move it right after "Order"': 'इसे "ऑर्डर" के ठीक बाद रखें',
  "Move payment right before the kitchen": "पेमेंट को किचन के ठीक पहले रखें",
  "No valet. Seat, order, serve, pay at the end.": "वैले नहीं। बैठाएँ, ऑर्डर लें, परोसें, आख़िर में पेमेंट।",
  "Nothing yet — the kitchen only sees the order after approval.":
    "अभी कुछ नहीं — किचन को ऑर्डर मंज़ूरी के बाद दिखता है।",
  "Online / phone orders are paid when they are sent to the kitchen.":
    "ऑनलाइन / फ़ोन ऑर्डर किचन को भेजते समय चुकाए जाते हैं।",
  "Order and pay at the counter first; no valet or host.":
    "पहले काउंटर पर ऑर्डर और पेमेंट; वैले या स्वागत नहीं।",
  "Order delivered": "ऑर्डर पहुँचा",
  "Order is paid": "ऑर्डर चुकाया जाता है",
  "Order placed": "ऑर्डर हो गया",
  "Order ready notification screen / SMS, counter collection.": "तैयार होने की सूचना, काउंटर से लेना।",
  "Order taking via mobile waiter POS tablet or guest contactless table QR ordering.":
    "वेटर के टैबलेट या मेहमान के QR से ऑर्डर।",
  "Orders are entered on the POS.": "ऑर्डर POS पर डाले जाते हैं।",
  "Orders placed from the table QR wait for a waiter to approve them before the kitchen sees them.":
    "टेबल QR के ऑर्डर किचन को दिखने से पहले वेटर मंज़ूर करता है।",
  'Orders the guest places from the table QR go straight to the kitchen, so they are paid at the end. Turn on "Waiter checks QR orders" so a waiter can take payment first.':
    'टेबल QR के ऑर्डर सीधे किचन जाते हैं, इसलिए पेमेंट आख़िर में होता है। पहले पेमेंट के लिए "वेटर QR ऑर्डर जाँचता है" चालू करें।',
  'Paid at the counter when the guest collects (choose "Pay when ordering" for pay-first).':
    'मेहमान लेते समय काउंटर पर चुकाता है (पहले पेमेंट के लिए "ऑर्डर के साथ पेमेंट" चुनें)।',
  "Paid before cooking": "बनने से पहले पेमेंट",
  "Paid online before cooking": "पकने से पहले ऑनलाइन भुगतान",
  "Pass runner food delivery, meal delivery confirmation to table seats.":
    "खाना टेबल तक ले जाना और पुष्टि।",
  "pay on delivery": "डिलीवरी पर पे करें",
  "pay when collecting": "लेते समय पे करें",
  "Pay when ordering": "ऑर्डर के साथ पेमेंट",
  "Payment is taken when the order is sent to the kitchen.": "ऑर्डर किचन को भेजते समय पेमेंट होता है।",
  "POS / Billing": "POS / बिलिंग",
  'POS shows "Pay" when the guest asks for the bill.': 'मेहमान के बिल माँगने पर POS पर "पेमेंट" आता है।',
  'POS shows "Take payment & send" — the kitchen gets the order when payment starts.':
    'POS पर "पेमेंट लें और भेजें" आता है — पेमेंट शुरू होते ही ऑर्डर किचन जाता है।',
  'POS shows the dishes as "In kitchen".': 'POS पर डिश "किचन में" दिखती हैं।',
  "Print consolidated bill, accept cash/card/UPI, or instant guest QR self-checkout.":
    "बिल, कैश/कार्ड/UPI, या मेहमान ख़ुद QR से चुकाता है।",
  'Put "Rider picks up" first': 'पहले "राइडर लेता है" रखें',
  'QR items wait on the order as "Needs approval" until sent.':
    'QR के आइटम भेजे जाने तक "मंज़ूरी चाहिए" दिखते हैं।',
  'QR orders appear in the approval queue on Tables; tap "Approve & send".':
    'QR ऑर्डर टेबल पेज पर मंज़ूरी के लिए आते हैं; "मंज़ूर करें और भेजें" छुएँ।',
  "Ready completes the ticket (no Served step).": "“तैयार” पर टिकट पूरा हो जाता है (“परोसा” नहीं)।",
  "Ready ticket waits on the dispatch shelf for the rider.":
    "तैयार ऑर्डर शेल्फ़ पर राइडर का इंतज़ार करता है।",
  'Ready tickets get a "Served" button; when off, Ready completes the ticket.':
    'तैयार टिकट पर "परोसा" बटन आता है; बंद हो तो “तैयार” से टिकट पूरा होता है।',
  'Ready tickets show a "Served" button.': 'तैयार टिकट पर "परोसा" बटन आता है।',
  "recall buttons": "वापस बुलाने के बटन",
  "Reception bar": "रिसेप्शन बार",
  "Records the car, photos and parking spot; the guest gets a ticket.":
    "कार, फ़ोटो और जगह दर्ज करता है; मेहमान को टिकट मिलता है।",
  "Remove the duplicate": "दोहराव हटाएँ",
  "Retrieval request appears; bring the car to the door.": "कार की माँग आती है; कार दरवाज़े पर लाएँ।",
  Rider: "राइडर",
  "Rider arrives, scans order bag, verifies items, departs.": "राइडर आता है, बैग जाँचता है, निकलता है।",
  "Rider picks up": "राइडर ले जाता है",
  "Right after a guest orders from the table QR, before the kitchen sees it.":
    "मेहमान के QR ऑर्डर के ठीक बाद, किचन को दिखने से पहले।",
  "Seat party at assigned dining table, present menus or direct to table QR code.":
    "मेहमानों को टेबल पर बैठाना, मेन्यू या QR कोड देना।",
  "sound alerts": "आवाज़",
  "Start step": "शुरू का चरण",
  "Table is cleared and marked for cleaning.": "टेबल ख़ाली होकर सफ़ाई में जाती है।",
  "Tables with food waiting to be served are highlighted.":
    "जिन टेबल का खाना तैयार है, वे अलग दिखती हैं।",
  'Take payment before "{t}"': '"{t}" से पहले पेमेंट लें',
  "Takes the order details at the counter / phone.": "काउंटर / फ़ोन पर ऑर्डर लेता है।",
  'Tap "Call my car" and we will bring it to the door.':
    '"मेरी कार बुलाएँ" छुएँ, हम कार दरवाज़े पर ले आएँगे।',
  "The car can only be brought back after valet has parked it.":
    "वैले के पार्क करने के बाद ही कार लौट सकती है।",
  "The car would be handed back before the bill is paid.": "बिल चुकने से पहले ही कार लौट जाएगी।",
  "The Door register tab is shown in the reception bar.": "रिसेप्शन बार में रजिस्टर टैब दिखता है।",
  "The guest would already have left with the food before paying.":
    "मेहमान बिना चुकाए खाना लेकर जा चुका होगा।",
  "The kitchen cannot cook something nobody has ordered yet.":
    "जो ऑर्डर हुआ ही नहीं, किचन उसे नहीं बना सकता।",
  "The kitchen starts straight away; the guest pays at the counter on collection.":
    "किचन तुरंत शुरू होता है; मेहमान लेते समय काउंटर पर चुकाता है।",
  "The kitchen starts straight away; the rider collects cash/UPI at the door.":
    "किचन तुरंत शुरू होता है; राइडर दरवाज़े पर कैश/UPI लेता है।",
  'The table turns "Occupied" on the floor plan.': 'नक्शे पर टेबल "भरी हुई" हो जाती है।',
  "The Valet tab is shown in the reception bar.": "रिसेप्शन बार में वैले टैब दिखता है।",
  "The waiter must check a QR order after the guest orders and before the kitchen sees it.":
    "QR ऑर्डर की जाँच वेटर मेहमान के ऑर्डर के बाद और किचन से पहले करता है।",
  "Ticket appears → tap Ready.": "टिकट आता है → “तैयार” छुएँ।",
  'Ticket appears → tap Ready. It turns amber, then red "Late", when it takes too long.':
    "टिकट आता है → तैयार दबाएँ। ज़्यादा समय लगे तो पीला, फिर लाल “देर” हो जाता है।",
  'Ticket appears → tap Ready. It turns amber, then red "Late", when it takes too long. Ready completes the ticket (no Served step).':
    "टिकट आता है → तैयार दबाएँ। ज़्यादा समय लगे तो पीला, फिर लाल “देर” हो जाता है। “तैयार” पर टिकट पूरा हो जाता है।",
  "Ticket appears as New → tap Start → tap Ready.": "टिकट “नया” आता है → “शुरू” छुएँ → “तैयार” छुएँ।",
  'Ticket appears as New → tap Start → tap Ready. It turns amber, then red "Late", when it takes too long.':
    "टिकट “नया” आता है → शुरू दबाएँ → तैयार दबाएँ। ज़्यादा समय लगे तो पीला, फिर लाल “देर” हो जाता है।",
  'Ticket appears as New → tap Start → tap Ready. It turns amber, then red "Late", when it takes too long. Ready completes the ticket (no Served step).':
    "टिकट “नया” आता है → शुरू दबाएँ → तैयार दबाएँ। ज़्यादा समय लगे तो पीला, फिर लाल “देर” हो जाता है। “तैयार” पर टिकट पूरा हो जाता है।",
  "Tickets appear on the kitchen screen with Start / Ready buttons and late warnings.":
    "किचन स्क्रीन पर टिकट “शुरू” / “तैयार” बटन और देरी की चेतावनी के साथ आते हैं।",
  "Turn it back on": "फिर चालू करें",
  'Turn off "Valet returns the car"': '"वैले कार लौटाता है" बंद करें',
  "Turn on the waiter check": "वेटर की जाँच चालू करें",
  "Valet intake, registration and SMS rules follow this step.":
    "कार लेना, पंजीकरण और SMS के नियम इसी चरण से चलते हैं।",
  "Valet returns the car": "वैले गाड़ी लौटाता है",
  "Valet takes the car": "वैले गाड़ी लेता है",
  "Valet, host greeting, table service, pay at the end.": "वैले, स्वागत, टेबल पर सेवा, आख़िर में पेमेंट।",
  "Vehicle greeting, condition walkaround photos/videos, parking spot assignment, digital/paper tag issuance.":
    "कार लेना, हालत की फ़ोटो/वीडियो, पार्किंग और टैग।",
  "Waiter checks QR orders": "वेटर QR ऑर्डर जाँचता है",
  "Warm farewell, automatic points credit, post-visit review prompt, table marked for bussing.":
    "विदाई, पॉइंट, समीक्षा की याद, टेबल की सफ़ाई।",
  "warning after": "चेतावनी",
  "When ready food is carried to the table.": "तैयार खाना टेबल पर ले जाते समय।",
  "When the guest asks for their car on the way out.": "जाते समय मेहमान के कार माँगने पर।",
  "When the guest pays — before cooking (pay first) or at the end.":
    "मेहमान के चुकाते समय — बनने से पहले या आख़िर में।",
  "When the guest walks in and is greeted at the door.": "मेहमान के अंदर आने और स्वागत पर।",
  "When the packed order is handed over at the counter.": "पैक ऑर्डर काउंटर पर देते समय।",
  "When the party is shown to a table.": "मेहमानों को टेबल दिखाते समय।",
  "When the rider collects the packed order.": "राइडर के पैक ऑर्डर लेते समय।",
  "When the rider hands the order to the guest.": "राइडर के मेहमान को ऑर्डर देते समय।",
  "When the waiter enters the order on the POS or the guest orders from the table QR.":
    "जब वेटर POS पर ऑर्डर डालता है या मेहमान QR से ऑर्डर करता है।",
  "Your car is parked safely. Use your valet ticket to call it back.":
    "आपकी कार सुरक्षित पार्क है। वापस बुलाने के लिए वैले टिकट लें।",
  "Your food is being prepared": "आपका खाना बन रहा है",
  "Your food is on its way to the table": "आपका खाना टेबल पर आ रहा है",
  "Your order is on the way": "आपका ऑर्डर रास्ते में है",
  "Your order is ready to collect": "आपका ऑर्डर तैयार है, ले जाएँ",
};
