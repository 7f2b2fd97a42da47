/**
 * Maps English wording to Hindi for text from many areas: navigation hints, permissions, role
 * descriptions, demo roles, parking zones and email or SMS notices. Keys are whole English
 * strings, matched character for character, including curly quotes, dashes and the "·" sign. Keys
 * that contain straight double quotes are written in single quotes, as in 'Add bay "{x}"' style
 * messages, and their Hindi keeps those quotes around the value. Placeholders must survive
 * translation under the same name: "Capacity: {n} {t} ({x})" needs all three. The object is plain
 * data with no fallback of its own, so handling a missing key is up to its user.
 */
export const COMMON = {
  "Restaurant Operations Area": "रेस्टोरेंट का अंदरूनी हिस्सा",
  "This operational section is reserved for restaurant staff. As a market seller or customer, you can manage your products, incoming orders, and catalog in the markets.":
    "यह हिस्सा रेस्टोरेंट के स्टाफ़ के लिए है। विक्रेता या ग्राहक के तौर पर आप अपने उत्पाद और ऑर्डर बाज़ार में संभाल सकते हैं।",
  "Daily Goods Market": "रोज़ का बाज़ार",
  "Stock tracking is turned off": "स्टॉक का हिसाब बंद है",
  "Your restaurant admin can turn on stock & inventory tracking in Settings.":
    "एडमिन इसे सेटिंग्स में चालू कर सकते हैं।",
  "Turn on “Stock & inventory tracking” in Settings to count portions and deduct ingredients when dishes are sold.":
    "पोर्शन गिनने और बिक्री पर सामग्री घटाने के लिए “स्टॉक और इन्वेंटरी” चालू करें।",
  "Timeout (6s)": "समय पूरा हुआ (6 सेकंड)",
  Unreachable: "नहीं पहुँचे",
  "The demo could not start in this browser": "इस ब्राउज़र में डेमो शुरू नहीं हो सका",
  "This demo session has ended": "यह डेमो ख़त्म हो चुका है",
  "This demo role is not available.": "यह डेमो भूमिका उपलब्ध नहीं है।",
  "The demo's data could not be loaded": "डेमो का डेटा लोड नहीं हुआ",
  "Full Owner Access": "मालिक के पूरे अधिकार",
  "See today's trade, then change the menu, prices, team and every setting.":
    "आज का कारोबार देखें, फिर मेन्यू, कीमतें, टीम और हर सेटिंग बदलें।",
  "Floor & Shift Lead": "फ़्लोर और शिफ़्ट प्रमुख",
  "Run the shift: floor, bookings, voids and discounts, stock and the day's close.":
    "शिफ़्ट चलाएँ: फ़्लोर, बुकिंग, रद्द और छूट, स्टॉक और दिन का हिसाब।",
  "Counter & Billing": "काउंटर और बिलिंग",
  "Take orders at the counter, split bills, take payments and print receipts.":
    "काउंटर पर ऑर्डर लें, बिल बाँटें, पेमेंट लें और रसीद दें।",
  "Seat guests, take orders at the table and send courses to the kitchen.":
    "मेहमान बैठाएँ, टेबल पर ऑर्डर लें और कोर्स किचन को भेजें।",
  "Chef Pass Display": "शेफ़ की पास स्क्रीन",
  "Work through the tickets, from new to ready, with times and allergies in sight.":
    "नए से तैयार तक टिकट निपटाएँ, समय और एलर्जी सामने रखते हुए।",
  "Corporate Franchisor": "फ़्रैंचाइज़ मुख्यालय",
  "Compare outlets, set the master menu and policies, and follow royalties and audits.":
    "आउटलेट की तुलना करें, मुख्य मेन्यू और नियम तय करें, रॉयल्टी और ऑडिट देखें।",
  "Store Partner": "आउटलेट पार्टनर",
  "Run one store of the chain with its shared menu, supplies and training.":
    "साझा मेन्यू, सप्लाई और ट्रेनिंग के साथ चेन का एक आउटलेट चलाएँ।",
  "Diner Smartphone View": "मेहमान के फ़ोन का नज़ारा",
  "{x} · Table 1": "{x} · टेबल 1",
  "Order from the table by phone, call the waiter and pay the bill.":
    "फ़ोन से टेबल पर ऑर्डर करें, वेटर बुलाएँ और बिल चुकाएँ।",
  "Daily Market Vendor": "रोज़ के बाज़ार का विक्रेता",
  "Offer fresh goods to restaurants and handle their orders.":
    "रेस्टोरेंट को ताज़ा सामान बेचें और उनके ऑर्डर संभालें।",
  Mobile: "मोबाइल",
  Tablet: "टैबलेट",
  Terminal: "टर्मिनल",
  Device: "डिवाइस",
  "Local Restaurant Rewards": "रेस्टोरेंट के अपने पॉइंट",
  "Email relay returned HTTP {x}. Ensure public/smtp-relay is deployed on your web host.":
    "ईमेल सेवा ने HTTP {x} लौटाया। जाँचें कि सर्वर पर smtp-relay लगा है।",
  "Custom SMTP": "अपना SMTP",
  "Dizodad managed email": "Dizodad की ईमेल सेवा",
  "No phone number provided": "फ़ोन नंबर नहीं दिया",
  "SMS gateway not configured or disabled (fallback to paper tag)":
    "SMS सेवा सेट नहीं या बंद है (काग़ज़ का टैग दें)",
  "Simulation SMS mode is only available in Demo mode. Select Twilio, Vonage, MessageBird, or Webhook for live SMS delivery.":
    "नक़ली SMS केवल डेमो में चलता है। असली SMS के लिए Twilio, Vonage, MessageBird या Webhook चुनें।",
  "Chain & outlets": "चेन और आउटलेट",
  "Menu, supplies & standards": "मेन्यू, सप्लाई और मानक",
  "Finance, growth & admin": "वित्त, विकास और प्रशासन",
  "Live shift overview, alerts and next actions": "शिफ़्ट का हाल, चेतावनियाँ और अगले काम",
  "Floor plan, seating and table status": "फ़्लोर का नक्शा, बैठाना और टेबल की हालत",
  "Take dine-in, takeaway and delivery orders": "टेबल, टेकअवे और डिलीवरी के ऑर्डर लें",
  "Settle bills, UPI QR and card transactions": "बिल, UPI QR और कार्ड के पेमेंट",
  "Kitchen & bar prep tickets and 86 toggles": "किचन और बार के टिकट, और 86",
  "Cash drawer float, payouts and Z-report": "शुरुआती कैश, निकासी और Z-रिपोर्ट",
  "Walk-in visitor and door arrival book": "आने वालों का रजिस्टर",
  "Table reservations, reminders and waitlist": "टेबल बुकिंग, याद दिलाना और इंतज़ार सूची",
  "Guest directory, loyalty points and reviews": "मेहमान सूची, पॉइंट और समीक्षाएँ",
  "Car intake, parking bays and retrieval calls": "कार लेना, पार्किंग और वापसी",
  "Categories, dishes, prices, modifiers and photos": "श्रेणी, डिश, कीमत, विकल्प और फ़ोटो",
  "Coupons, happy hours and loyalty campaigns": "कूपन, हैप्पी आवर और पॉइंट अभियान",
  "Print table QR codes for guest self-ordering": "टेबल के QR कोड प्रिंट करें, मेहमान ख़ुद ऑर्डर करें",
  "Sales, taxes, item velocity and performance": "बिक्री, टैक्स, डिश की रफ़्तार और नतीजे",
  "Staff accounts, PINs, shifts and attendance": "स्टाफ़ खाते, PIN, शिफ़्ट और हाज़िरी",
  "Wages, salary structures, payslips and runs": "मज़दूरी, वेतन, पर्चियाँ और भुगतान",
  "Operating expenses, vendor bills and receipts": "ख़र्च, विक्रेता के बिल और रसीदें",
  "Ingredients, stock counts and purchase orders": "सामग्री, स्टॉक गिनती और ख़रीद ऑर्डर",
  "Daily wholesale goods marketplace and seller portal": "थोक सामान का रोज़ का बाज़ार",
  "Promotional placements and equipment exchange": "विज्ञापन की जगह और उपकरण की अदला-बदली",
  "Order supplies from HQ, SOPs, audits and invoices": "मुख्यालय से सप्लाई, SOP, ऑडिट और इनवॉइस",
  "Training courses and standard operating manuals": "ट्रेनिंग और काम के मैनुअल",
  "Your profile, attendance, shifts and payslips": "आपकी प्रोफ़ाइल, हाज़िरी, शिफ़्ट और वेतन पर्ची",
  "Report issues, capture screenshots, track tickets and share feedback":
    "समस्या बताएँ, स्क्रीनशॉट दें, टिकट देखें, राय दें",
  "Restaurant profile, taxes, printers, kitchen & roles":
    "रेस्टोरेंट की प्रोफ़ाइल, टैक्स, प्रिंटर, किचन और भूमिकाएँ",
  "HQ exceptions, pending override requests and recalls": "मुख्यालय के अपवाद, बाकी अनुरोध और रिकॉल",
  "Business Health": "कारोबार का हाल",
  "Chain KPIs, outlet leaderboard and broadcasts": "चेन के आँकड़े, आउटलेट की रैंकिंग और संदेश",
  Outlets: "आउटलेट",
  "Outlets, chain policy rules and override requests": "आउटलेट, चेन के नियम और छूट के अनुरोध",
  "Menu & Products": "मेन्यू और उत्पाद",
  "Master menu, dish recipes, pilots and promotions": "मुख्य मेन्यू, रेसिपी, ट्रायल और प्रमोशन",
  Supplies: "सप्लाई",
  "Commissary catalog, BOMs, lot recalls and equipment": "सप्लाई सूची, रेसिपी, रिकॉल और उपकरण",
  "Training & Standards": "ट्रेनिंग और मानक",
  "Quality audits, CAPAs, SOP manuals and Academy LMS": "गुणवत्ता ऑडिट, सुधार, मैनुअल और अकादमी",
  Finance: "वित्त",
  "Royalties, invoices, credit limits and clearing": "रॉयल्टी, इनवॉइस, उधार सीमा और निपटान",
  Growth: "विकास",
  "Franchise leads, territories, NSO gates and agreements": "नए फ़्रैंचाइज़ी, इलाक़े, नए आउटलेट और समझौते",
  "HQ Staff": "मुख्यालय का स्टाफ़",
  "Corporate HQ team members and roles": "मुख्यालय की टीम और भूमिकाएँ",
  "Wholesale marketplace and seller portal": "थोक बाज़ार और विक्रेता पोर्टल",
  "Promotional placements and auctions": "विज्ञापन की जगह और नीलामी",
  "Your profile and personal settings": "आपकी प्रोफ़ाइल और निजी सेटिंग्स",
  "HQ Settings": "मुख्यालय की सेटिंग्स",
  "Corporate profile, branding, roles and history": "कंपनी की प्रोफ़ाइल, ब्रांडिंग, भूमिकाएँ और इतिहास",
  Console: "कंसोल",
  "Incoming Payments & Confirmations — Manual UPI QR, UTR verification and gateway payments":
    "आने वाले पेमेंट — UPI QR, UTR की जाँच और गेटवे",
  "Support Desk — triage user tickets, screenshots, traces, replies and feedback":
    "सहायता डेस्क — टिकट, स्क्रीनशॉट, जवाब और राय",
  Tenants: "ग्राहक कंपनियाँ",
  Markets: "बाज़ार",
  Audit: "ऑडिट",
  "Market View": "बाज़ार का व्यू",
  Void: "रद्द",
  'Cashfree did not return a live UPI QR within 10s. Check that "UPI" is enabled in Cashfree Payment Methods and your domain is whitelisted under Developers → Whitelisting.':
    "Cashfree ने 10 सेकंड में UPI QR नहीं दिया। जाँचें कि Cashfree में UPI चालू है और आपका डोमेन मंज़ूर सूची में है।",
  "No active restaurant": "कोई रेस्टोरेंट चालू नहीं",
  "Your HQ does not accept override requests.": "आपका मुख्यालय छूट के अनुरोध नहीं लेता।",
  "Your restaurant": "आपका रेस्टोरेंट",
  "Changes are sent to {x} for approval before they take effect.":
    "बदलाव लागू होने से पहले मंज़ूरी के लिए {x} को जाते हैं।",
  "You can request a local override.": "आप अपने आउटलेट के लिए छूट माँग सकते हैं।",
  "{x} sets this for every outlet. {t}": "{x} इसे सभी आउटलेट के लिए तय करता है। {t}",
  "You can request access.": "आप अनुमति माँग सकते हैं।",
  "{x} has switched this off for outlets. {t}": "{x} ने इसे आउटलेट के लिए बंद किया है। {t}",
  "Create and submit dine-in, takeaway, and direct orders.": "टेबल, टेकअवे और सीधे ऑर्डर बनाएँ और भेजें।",
  "Give Discounts": "छूट दें",
  "Apply percentage or fixed manual bill discounts.": "बिल पर प्रतिशत या तय रकम की छूट दें।",
  "Void Items & Orders": "आइटम और ऑर्डर रद्द करें",
  "Cancel or void line items that were already sent to kitchen.": "किचन को भेजे जा चुके आइटम रद्द करें।",
  "Process Refunds": "रिफ़ंड करें",
  "Issue refunds and reopen closed / paid bills.": "रिफ़ंड दें और बंद / चुकाए बिल फिर खोलें।",
  "Payments & Cash Drawer": "पेमेंट और कैश ड्रॉअर",
  "Open/close cash sessions, accept cash payments, and manage floats.":
    "दिन का कैश खोलें/बंद करें, कैश पेमेंट लें, शुरुआती कैश संभालें।",
  "Kitchen & Bar Display (KDS)": "किचन और बार डिस्प्ले (KDS)",
  "Valet Parking & Car Intake": "वैले पार्किंग और कार लेना",
  "Register vehicle arrivals, record condition photos/videos, and manage vehicle retrieval calls.":
    "कार दर्ज करें, हालत की फ़ोटो/वीडियो लें और वापसी संभालें।",
  "Mark Dishes Sold Out": "डिश को ख़त्म बताएँ",
  "Quick 86 / toggle availability of items directly from KDS or menu.":
    "KDS या मेन्यू से डिश तुरंत चालू/बंद करें।",
  "Guests, Bookings & Register": "मेहमान, बुकिंग और रजिस्टर",
  "Manage reservations, guest log, waitlist, and visitor entry register.":
    "बुकिंग, मेहमान सूची, इंतज़ार सूची और रजिस्टर संभालें।",
  "Edit Menu & Pricing": "मेन्यू और कीमतें बदलें",
  "Add and edit categories, dishes, prices, extras, photos, and descriptions.":
    "श्रेणी, डिश, कीमत, एक्स्ट्रा, फ़ोटो और विवरण जोड़ें और बदलें।",
  "Floor Plan & QR Codes": "फ़्लोर का नक्शा और QR कोड",
  "Design tables, floor zones, seating capacity, and generate QR codes.":
    "टेबल, एरिया और सीटें बनाएँ, QR कोड निकालें।",
  "Manage ingredients, suppliers, stock counts, and purchase orders.":
    "सामग्री, सप्लायर, गिनती और ख़रीद ऑर्डर संभालें।",
  "Use AI Tools": "AI के औज़ार",
  "Generate dish photos, videos, descriptions, and allergen extraction via AI.":
    "AI से डिश की फ़ोटो, वीडियो, विवरण और एलर्जन बनाएँ।",
  "Sales Reports & Analytics": "बिक्री रिपोर्ट और विश्लेषण",
  "Access sales figures, daily summary, item velocity, and tax reports.":
    "बिक्री, दिन का सार, डिश की रफ़्तार और टैक्स रिपोर्ट देखें।",
  "Expense Tracking": "ख़र्च का हिसाब",
  "Create promotional campaigns, coupon codes, and manage loyalty points.":
    "अभियान और कूपन बनाएँ, पॉइंट संभालें।",
  "Staff Management": "स्टाफ़ संभालें",
  "Add staff members, assign roles, and view staff lists.": "स्टाफ़ जोड़ें, भूमिका दें और सूची देखें।",
  "Payroll & Salaries": "वेतन और तनख़्वाह",
  "Configure hourly/monthly wages, view timesheets, and run payroll disbursements.":
    "मज़दूरी तय करें, समय देखें और वेतन दें।",
  "Restaurant Settings": "रेस्टोरेंट की सेटिंग्स",
  "Manage restaurant branding, tax rates, receipts, hardware, and integrations.":
    "ब्रांडिंग, टैक्स, रसीद, डिवाइस और जुड़ी सेवाएँ संभालें।",
  "Full unconstrained access to all restaurant settings, finances, and operations.":
    "रेस्टोरेंट की सभी सेटिंग्स, पैसे और काम पर पूरा अधिकार।",
  "Day-to-day leader: oversees operations, voids, refunds, reports, menu, and staff.":
    "रोज़ का मुखिया: काम, रद्द, रिफ़ंड, रिपोर्ट, मेन्यू और स्टाफ़ देखता है।",
  "Shift leader: handles table service, cash drawer, discounts, voids, and team assistance.":
    "शिफ़्ट प्रमुख: टेबल, कैश, छूट, रद्द और टीम की मदद।",
  "Front desk specialist: takes orders, settles bills, and operates the cash drawer.":
    "काउंटर: ऑर्डर लेता है, बिल लेता है, कैश ड्रॉअर चलाता है।",
  "Floor service: takes orders at tables, attends calls, and assists seated guests.":
    "फ़्लोर: टेबल पर ऑर्डर लेता है और मेहमानों की मदद करता है।",
  "Culinary prep: reads kitchen tickets on KDS, bumps prep items, and toggles 86/sold-out.":
    "किचन: KDS पर टिकट पढ़ता है, आइटम पूरा करता है, ख़त्म डिश बताता है।",
  "Drink prep: manages drink tickets on KDS, marks beverage availability.":
    "बार: KDS पर ड्रिंक के टिकट और उपलब्धता संभालता है।",
  "Sell products in the Daily Goods Market: catalog, incoming orders, payouts.":
    "रोज़ के बाज़ार में बेचें: सूची, ऑर्डर, भुगतान।",
  "Buy ad placements across the platform and trade equipment (fixed price & auctions).":
    "विज्ञापन की जगह ख़रीदें और उपकरण का लेन-देन करें (तय कीमत और नीलामी)।",
  "Complete navigation across service, guests, menu, reports, staff and settings.":
    "सेवा, मेहमान, मेन्यू, रिपोर्ट, स्टाफ़ और सेटिंग्स — सब कुछ।",
  "Action centre, shift digest, floor oversight, approvals, reports and team.":
    "काम की सूची, शिफ़्ट का सार, फ़्लोर, मंज़ूरी, रिपोर्ट और टीम।",
  "Live floor, order assistance, kitchen pass, cash drawer and shift team.":
    "फ़्लोर, ऑर्डर में मदद, किचन पास, कैश ड्रॉअर और टीम।",
  "Tables, guest calls, ready dishes at the pass and table orders.":
    "टेबल, मेहमानों की पुकार, तैयार डिश और ऑर्डर।",
  "Counter orders, unpaid bills, UPI/card settlement and cash drawer.":
    "काउंटर के ऑर्डर, बाकी बिल, UPI/कार्ड और कैश ड्रॉअर।",
  "Kitchen display queue, prep timers and 86 / dish availability.":
    "किचन की कतार, समय और डिश की उपलब्धता।",
  "Beverage prep tickets, drink availability and counter service.":
    "ड्रिंक के टिकट, उपलब्धता और काउंटर।",
  "Reservations, waitlist, door register and table seating.": "बुकिंग, इंतज़ार सूची, रजिस्टर और टेबल देना।",
  "Vehicle intake, parking bays and guest car retrieval calls.":
    "कार लेना, पार्किंग और वापसी की पुकार।",
  "Could not process the image": "तस्वीर तैयार नहीं हो सकी",
  "Online payment is being set up — contact sales: {x}":
    "ऑनलाइन पेमेंट सेट हो रहा है — सेल्स से संपर्क करें: {x}",
  "Add parking zone": "पार्किंग एरिया जोड़ें",
  "Create named parking areas (e.g. Front Porch, Basement B1, Overflow Lot) and set bay capacity.":
    "पार्किंग के एरिया बनाएँ (जैसे सामने, बेसमेंट B1) और कितनी कारें आएँगी, लिखें।",
  "Zone name": "एरिया का नाम",
  "Bay capacity": "कितनी कारें",
  "Auto-create bay labels (optional)": "जगहों के नाम अपने-आप (वैकल्पिक)",
  "Colour badge": "रंग",
  "Adding zone…": "एरिया जुड़ रहा है…",
  "Add zone": "एरिया जोड़ें",
  'Bay renamed to "{x}"': 'जगह का नाम "{x}" हुआ',
  "Hide inactive zones": "बंद एरिया छिपाएँ",
  "Show inactive ({x})": "बंद दिखाएँ ({x})",
  "Loading parking zones…": "पार्किंग एरिया लोड हो रहे हैं…",
  "No active parking zones configured yet. Add your first zone above.":
    "अभी कोई पार्किंग एरिया नहीं। ऊपर पहला जोड़ें।",
  'Bay "{x}" added to {x2}': 'जगह "{x}" {x2} में जुड़ी',
  "Named parking bays ({x} active)": "नाम वाली जगहें ({x} चालू)",
  "Add bay (e.g. VIP-05)": "जगह जोड़ें (जैसे VIP-05)",
  "Add bay": "जगह जोड़ें",
  'Bay "{x}" already exists': 'जगह "{x}" पहले से है',
  Green: "हरा",
  "Capacity: {n} {t} ({x})": "क्षमता: {n} {t} ({x})",
  "Customer has no phone number recorded": "ग्राहक का फ़ोन नंबर दर्ज नहीं है",
  "View active prep tickets, bump items, and mark food ready.":
    "चालू टिकट देखें, आइटम आगे बढ़ाएँ और खाना तैयार बताएँ।",
  "Record operating expenses, invoices, and vendor receipts.":
    "ख़र्च, इनवॉइस और विक्रेता की रसीदें दर्ज करें।",
  "Updated total customer points balance": "ग्राहक के कुल पॉइंट, अपडेट के बाद",
  "Number of covers at table": "टेबल पर मेहमानों की संख्या",
};
