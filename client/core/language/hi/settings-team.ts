/**
 * Holds Hindi wording for settings on attendance, role permissions, AI, email, stock and SMS,
 * keyed by the exact English sentence, emoji and asterisks included. Limits quoted in messages,
 * such as 25 to 2000 metres, are only text here, so editing them changes no check. Tokens must
 * survive translation: with n as 30, "3. {n} मिनट से ज़्यादा जल्दी आए" reads "3. 30 मिनट से
 * ज़्यादा जल्दी आए". Some advice exists both whole, with {t} inside, and as fragments like
 * "Publish the shift in", whose Hindi ends in a colon so that a name can follow it. Reword both
 * forms together.
 */
export const SETTINGS_TEAM = {
  "Radius must be between 25m and 2000m": "दायरा 25 से 2000 मीटर हो",
  "Early grace buffer must be between 0 and 240 minutes": "जल्दी की छूट 0 से 240 मिनट हो",
  "Saved clock-in location & shift rules": "ड्यूटी की जगह और नियम सेव हुए",
  "Checks where staff are, and whether they have a shift, when they clock in or out on their phones.":
    "फ़ोन से ड्यूटी लगाते समय जगह और शिफ़्ट जाँचता है।",
  "Staff clock in from anywhere, for example while catering at a guest's place.":
    "स्टाफ़ कहीं से भी ड्यूटी लगा सकता है, जैसे बाहर केटरिंग में।",
  "Clock-in (/myself)": "ड्यूटी (/myself)",
  "Team Attendance & Timesheets (/team)": "टीम की हाज़िरी और टाइमशीट (/team)",
  "Payroll Hours": "वेतन के घंटे",
  "Venue GPS pin placed on map": "GPS पिन लगा है",
  "Pin map location": "नक्शे पर पिन लगाएँ",
  "What staff see when blocked & how to fix it": "रुकने पर स्टाफ़ को क्या दिखता है और हल",
  "Manage shifts on Team": "शिफ़्ट टीम में सँभालें",
  "Step inside, widen the radius to 150–250 m for a large mall or patio, or let a manager record the attendance in {t}.":
    "अंदर आएँ, बड़ी जगह के लिए दायरा 150–250 मीटर करें, या मैनेजर {t} में हाज़िरी लगाए।",
  "1. Outside {n}m perimeter": "1. {n} मीटर के दायरे से बाहर",
  "For example, the phone reports 240 m away, in the car park.": "जैसे फ़ोन 240 मीटर दूर पार्किंग में है।",
  "Publish the shift in {t}, or don't require shifts if you work with casual staff.":
    "{t} में शिफ़्ट लगाएँ, या कैज़ुअल स्टाफ़ हो तो शिफ़्ट ज़रूरी न रखें।",
  "2. No scheduled shift today": "2. आज कोई शिफ़्ट नहीं",
  "Blocked when an employee visits off-duty without a roster entry.":
    "छुट्टी पर आए, बिना रोस्टर के कर्मचारी रुकते हैं।",
  "Currently allowed (Require Scheduled Shift is off).": "अभी छूट है (शिफ़्ट ज़रूरी नहीं)।",
  "Team → Roster": "टीम → रोस्टर",
  "Allow more minutes, such as 60 for prep cooks, or move the start of the shift.":
    "ज़्यादा मिनट दें, जैसे तैयारी वालों को 60, या शिफ़्ट का समय बदलें।",
  "3. Arrived > {n}m early": "3. {n} मिनट से ज़्यादा जल्दी आए",
  "Clock-in opens {n} minutes before shift start.": "शिफ़्ट से {n} मिनट पहले ड्यूटी खुलती है।",
  "Marketplace & Ad Market role access": "मार्केट और विज्ञापन मार्केट की अनुमति",
  "Lets whole staff roles open the seller portal or the placement and ad market.":
    "पूरी भूमिका को सेलर पोर्टल या विज्ञापन मार्केट खोलता है।",
  "Seller Portal": "सेलर पोर्टल",
  "Ad Market": "विज्ञापन मार्केट",
  "Navigation Menu": "नेविगेशन मेन्यू",
  "Open Daily Market": "डेली मार्केट खोलें",
  "Market access grants updated": "मार्केट की अनुमति बदली",
  "Failed to save market access: {t}": "मार्केट की अनुमति सेव नहीं हुई: {t}",
  "✓ Market access saved for {x}": "✓ {x} की मार्केट अनुमति सेव हुई",
  "Open a market area to whole roles here, or to single employees in Team → staff profile → Market access.":
    "यहाँ पूरी भूमिका को, या टीम → प्रोफ़ाइल → मार्केट में किसी एक को अनुमति दें।",
  "Restaurant admins, platform admins and seller accounts always have access.":
    "रेस्टोरेंट एडमिन, प्लेटफ़ॉर्म एडमिन और सेलर को हमेशा अनुमति है।",
  "Save market access": "मार्केट अनुमति सेव करें",
  "No changes to save": "सेव करने को कुछ नहीं",
  "Service & POS": "सर्विस और POS",
  "Menu & Floor": "मेन्यू और फ़्लोर",
  "Business & Operations": "कारोबार और संचालन",
  "Markets & Integrations": "मार्केट और इंटीग्रेशन",
  "Failed to save template": "टेम्पलेट सेव नहीं हुआ",
  "Failed to reset": "रीसेट नहीं हुआ",
  "✓ Reset {t} template to system defaults": "✓ {t} का टेम्पलेट डिफ़ॉल्ट पर लौटा",
  "Select Role Template to Configure": "भूमिका चुनें",
  "Define default capabilities for staff accounts assigned to this role in your restaurant.":
    "इस भूमिका वाले स्टाफ़ के डिफ़ॉल्ट हक़ तय करें।",
  "System Default": "सिस्टम डिफ़ॉल्ट",
  "Save Template": "टेम्पलेट सेव करें",
  "Decides which screens and sensitive actions managers, supervisors, cashiers, waiters, kitchen and bar staff may use.":
    "मैनेजर, सुपरवाइज़र, कैशियर, वेटर, किचन और बार कौन सी स्क्रीन और काम कर सकते हैं।",
  "A change applies at once to everybody who holds the role. Viewing the app as another role never gives more than these permissions.":
    "बदलाव उस भूमिका के सभी पर तुरंत लागू। दूसरी भूमिका से देखने पर भी इससे ज़्यादा हक़ नहीं मिलते।",
  "Navigation & Page Access": "पेज की अनुमति",
  "POS Discounts & Voids": "POS छूट और रद्द",
  "Reports & Cash Access": "रिपोर्ट और कैश की अनुमति",
  "Manage individual staff in Team": "एक-एक स्टाफ़ टीम में सँभालें",
  "Powers plain-language Settings help, paper menu scanning, menu descriptions & allergen hints, report explanations and prep forecasts.":
    "सेटिंग्स में मदद, काग़ज़ के मेन्यू की स्कैनिंग, डिश का विवरण और एलर्जी, रिपोर्ट और तैयारी का अनुमान।",
  "AI features are available through the secure server gateway; every suggestion requires human review before saving.":
    "AI चालू है; हर सुझाव सेव से पहले इंसान देखता है।",
  "Manual controls work normally; AI buttons explain how to enable managed or custom provider mode here.":
    "सब कुछ हाथ से चलता है; AI बटन बताते हैं कि इसे कैसे चालू करें।",
  "Paper Menu Scanner": "मेन्यू स्कैनर",
  "Settings Assistant": "सेटिंग्स सहायक",
  "Menu Admin": "मेन्यू एडमिन",
  "Reports Ask AI": "रिपोर्ट में AI से पूछें",
  "Today Prep Forecast": "आज की तैयारी का अनुमान",
  "AI is not set up yet — add an API key from an AI provider below to turn it on.":
    "AI अभी सेट नहीं — नीचे API की डालकर चालू करें।",
  "AI assistant is not configured yet": "AI सहायक अभी सेट नहीं है",
  "Dizodad managed email (default)": "Dizodad ईमेल (डिफ़ॉल्ट)",
  Managed: "हमारी ओर से",
  "Zero server setup — uses Dizodad's managed mail relay with your restaurant name as the sender display name.":
    "कोई सर्वर सेटअप नहीं — Dizodad आपके रेस्टोरेंट के नाम से ईमेल भेजता है।",
  "Your own mail server (custom SMTP)": "अपना मेल सर्वर (SMTP)",
  Custom: "अपना",
  "Send from your own domain through your mail provider's SMTP service.":
    "अपने डोमेन से SMTP के ज़रिए भेजें।",
  "Saved email settings ({t})": "ईमेल सेटिंग सेव हुई ({t})",
  "Delivers digital customer receipts, table booking confirmations, password resets and birthday greetings.":
    "रसीद, बुकिंग की पुष्टि, पासवर्ड रीसेट और जन्मदिन की बधाई भेजता है।",
  "Emailed Receipts": "ईमेल रसीदें",
  "Booking Confirmations": "बुकिंग की पुष्टि",
  "Guest Password Resets": "मेहमान का पासवर्ड रीसेट",
  "Sender display name": "भेजने वाले का नाम",
  "e.g. Your Restaurant": "जैसे आपका रेस्टोरेंट",
  "SMTP host *": "SMTP होस्ट *",
  "Port *": "पोर्ट *",
  Encryption: "एन्क्रिप्शन",
  "Plain (Port 25)": "बिना एन्क्रिप्शन (पोर्ट 25)",
  "SMTP username *": "SMTP यूज़रनेम *",
  "SMTP password": "SMTP पासवर्ड",
  "From email address *": "भेजने वाला ईमेल *",
  "Enter a valid recipient email address for the test message.": "टेस्ट के लिए सही ईमेल पता लिखें।",
  "Email test failed: {t}": "ईमेल टेस्ट नहीं हुआ: {t}",
  "Sending test…": "टेस्ट भेज रहे हैं…",
  "Send verification email": "जाँच का ईमेल भेजें",
  "Unable to verify mail settings.": "मेल सेटिंग की जाँच नहीं हुई।",
  "Mail server rejected connection.": "मेल सर्वर ने कनेक्शन नहीं माना।",
  "Test email delivered via {t} ({n}ms)": "टेस्ट ईमेल पहुँचा: {t} ({n}ms)",
  "Controls whether Dizodad tracks raw ingredients, recipes (Bill of Materials) and dish portion counts.":
    "कच्चा माल, रेसिपी और डिश की गिनती रखनी है या नहीं।",
  "Shows Stock in navigation, deducts recipe ingredients automatically when dishes sell, and shows low-stock badges on POS & Guest QR.":
    "स्टॉक मेन्यू दिखता है, बिक्री पर सामान अपने आप घटता है, और कम स्टॉक POS व मेहमान मेन्यू पर दिखता है।",
  "Hides the Stock navigation item and all stock fields so daily service stays simple.":
    "स्टॉक का मेन्यू और खाने छिप जाते हैं, काम आसान रहता है।",
  "Navigation Bar": "नेविगेशन पट्टी",
  "Stock & Purchase Orders (/stock)": "स्टॉक और ख़रीद ऑर्डर (/stock)",
  "Menu Recipes": "डिश की रेसिपी",
  "POS & Guest QR Availability": "POS और मेहमान मेन्यू पर उपलब्धता",
  "Open Stock & Inventory": "स्टॉक और इन्वेंटरी खोलें",
  "Track stock and inventory": "स्टॉक का हिसाब रखें",
  "Stock tracking is active. Manage ingredients, suppliers, stock counts and dish recipes on Stock.":
    "स्टॉक चालू है। सामान, सप्लायर, गिनती और रेसिपी स्टॉक में सँभालें।",
  "Open Stock": "स्टॉक खोलें",
  "Turn on the switch above whenever you are ready to track portion limits or ingredient recipes.":
    "पोर्शन या रेसिपी का हिसाब रखना हो तो ऊपर का स्विच चालू करें।",
  "Sends digital car-claim links and vehicle-ready texts; falls back cleanly to printable QR paper tags when off.":
    "गाड़ी का लिंक और 'तैयार' SMS भेजता है; बंद हो तो QR वाली पर्ची छपती है।",
  "Guests receive SMS claim links and ready notifications via Twilio, Vonage, MessageBird or your webhook.":
    "मेहमानों को Twilio, Vonage, MessageBird या आपके वेबहुक से SMS मिलते हैं।",
  "Valet attendants hand guests a printable QR paper claim ticket instead.":
    "वैले मेहमान को QR वाली पर्ची देता है।",
  "Valet Car Intake (/valet)": "वैले में गाड़ी लेना (/valet)",
  "Vehicle Ready Alerts": "गाड़ी तैयार की सूचना",
  "Simulation / Demo": "डेमो",
  "🔴 Twilio SMS Configuration": "🔴 Twilio SMS सेटिंग",
  "Auth Token": "ऑथ टोकन",
  "From Number / Sender ID": "भेजने वाला नंबर / ID",
  "🟣 Vonage (Nexmo) SMS Configuration": "🟣 Vonage (Nexmo) SMS सेटिंग",
  "Vonage API Key": "Vonage API की",
  "API Secret": "API सीक्रेट",
  "From Name / Brand": "भेजने वाले का नाम / ब्रांड",
  "🐦 MessageBird (Sinch) SMS Configuration": "🐦 MessageBird (Sinch) SMS सेटिंग",
  "Live API Access Key": "लाइव API की",
  "Originator (From)": "भेजने वाला",
  "🌐 Custom HTTP REST / Webhook Gateway": "🌐 अपना HTTP / वेबहुक गेटवे",
  "Endpoint URL": "पता (URL)",
  "Authorization Header (Optional)": "ऑथराइज़ेशन हेडर (वैकल्पिक)",
  "Failed to save SMS settings: {t}": "SMS सेटिंग सेव नहीं हुई: {t}",
  "SMS gateway settings saved successfully!": "SMS सेटिंग सेव हुई!",
  "SMS & Text Messaging Provider": "SMS प्रोवाइडर",
  "Deliver digital valet tickets, vehicle ready alerts, and reservation confirmations to guests via SMS.":
    "वैले टिकट, गाड़ी तैयार और बुकिंग की पुष्टि SMS से भेजें।",
  "SMS Service Provider": "SMS प्रोवाइडर",
  "When SMS is not configured or disabled, the app automatically generates high-contrast, printable paper claim receipts with scannable QR codes for customers.":
    "SMS बंद हो तो ऐप QR कोड वाली साफ़ पर्ची बनाता है।",
  "Paper Tag Mode Active:": "पर्ची वाला मोड:",
  "HTTP Method": "HTTP मेथड",
  "📝 SMS Templates": "📝 SMS टेम्पलेट",
  "Digital Valet Claim Ticket SMS": "वैले टिकट का SMS",
  "Vehicle Ready at Entrance SMS": "गाड़ी गेट पर आने का SMS",
  "Unsaved SMS changes": "SMS के बदलाव सेव नहीं",
  "Save SMS Settings": "SMS सेटिंग सेव करें",
  "Please enter a destination phone number for testing.": "टेस्ट के लिए फ़ोन नंबर लिखें।",
  "SMS test failed: {t}": "SMS टेस्ट नहीं हुआ: {t}",
  "Demo SMS simulated! (Provider: {t})": "डेमो SMS! (प्रोवाइडर: {t})",
  "Test phone number": "टेस्ट का फ़ोन नंबर",
  "Send Test SMS": "टेस्ट SMS भेजें",
  "Enter your SMTP server hostname (e.g. smtp.example.com)":
    "SMTP सर्वर का नाम लिखें (जैसे smtp.example.com)",
  "Enter a valid TCP port (e.g. 587 or 465)": "सही पोर्ट लिखें (जैसे 587 या 465)",
  "SMTP username is required": "SMTP यूज़रनेम ज़रूरी है",
  "Enter a valid sender email address (e.g. hello@example.com)":
    "सही ईमेल पता लिखें (जैसे hello@example.com)",
  "Enter the password again: the stored one is for another server or user":
    "पासवर्ड फिर डालें: सेव वाला किसी और सर्वर या यूज़र का है",
  "Floor service: takes orders at tables, attends calls, and assists seated guests.":
    "फ़्लोर सर्विस: टेबल पर ऑर्डर, बुलावे और मेहमानों की मदद।",
  "Create and submit dine-in, takeaway, and direct orders.":
    "डाइन-इन, टेकअवे और सीधे ऑर्डर बनाना और भेजना।",
  "Give Discounts": "छूट देना",
  "Apply percentage or fixed manual bill discounts.": "बिल पर प्रतिशत या तय रकम की छूट।",
  "Void Items & Orders": "डिश और ऑर्डर रद्द करना",
  "Cancel or void line items that were already sent to kitchen.": "किचन भेजी जा चुकी डिश रद्द करना।",
  "Process Refunds": "रिफ़ंड करना",
  "Issue refunds and reopen closed / paid bills.": "रिफ़ंड देना और बंद बिल फिर खोलना।",
  "Payments & Cash Drawer": "पेमेंट और कैश ड्रॉअर",
  "Open/close cash sessions, accept cash payments, and manage floats.":
    "कैश खोलना/बंद करना, नकद लेना और छुट्टे सँभालना।",
  "Kitchen & Bar Display (KDS)": "किचन और बार स्क्रीन (KDS)",
  "View active prep tickets, bump items, and mark food ready.":
    "टिकट देखना, डिश पूरी करना और तैयार बताना।",
  "Valet Parking & Car Intake": "वैले और गाड़ी लेना",
  "Register vehicle arrivals, record condition photos/videos, and manage vehicle retrieval calls.":
    "गाड़ी दर्ज करना, फ़ोटो/वीडियो लेना और वापसी सँभालना।",
  "Mark Dishes Sold Out": "डिश ख़त्म बताना",
  "Quick 86 / toggle availability of items directly from KDS or menu.":
    "किचन या मेन्यू से डिश तुरंत बंद/चालू करना।",
  "Guests, Bookings & Register": "मेहमान, बुकिंग और रजिस्टर",
  "Manage reservations, guest log, waitlist, and visitor entry register.":
    "बुकिंग, मेहमान, वेटलिस्ट और आगंतुक रजिस्टर।",
  "Edit Menu & Pricing": "मेन्यू और कीमत बदलना",
  "Add and edit categories, dishes, prices, extras, photos, and descriptions.":
    "श्रेणी, डिश, कीमत, एक्स्ट्रा, फ़ोटो और विवरण बदलना।",
  "Floor Plan & QR Codes": "फ़्लोर प्लान और QR कोड",
  "Design tables, floor zones, seating capacity, and generate QR codes.":
    "टेबल, ज़ोन, सीटें और QR कोड बनाना।",
  "Manage ingredients, suppliers, stock counts, and purchase orders.":
    "सामान, सप्लायर, गिनती और ख़रीद सँभालना।",
  "Use AI Tools": "AI टूल इस्तेमाल करना",
  "Generate dish photos, videos, descriptions, and allergen extraction via AI.":
    "AI से डिश की फ़ोटो, वीडियो, विवरण और एलर्जी।",
  "Sales Reports & Analytics": "बिक्री रिपोर्ट",
  "Access sales figures, daily summary, item velocity, and tax reports.":
    "बिक्री, दिन का सार, डिश की बिक्री और टैक्स रिपोर्ट।",
  "Expense Tracking": "ख़र्च का हिसाब",
  "Record operating expenses, invoices, and vendor receipts.":
    "ख़र्च, इनवॉइस और विक्रेता की रसीदें दर्ज करना।",
  "Create promotional campaigns, coupon codes, and manage loyalty points.":
    "ऑफ़र, कूपन और लॉयल्टी पॉइंट सँभालना।",
  "Staff Management": "स्टाफ़ सँभालना",
  "Add staff members, assign roles, and view staff lists.": "स्टाफ़ जोड़ना, भूमिका देना और सूची देखना।",
  "Payroll & Salaries": "वेतन",
  "Configure hourly/monthly wages, view timesheets, and run payroll disbursements.":
    "वेतन तय करना, टाइमशीट देखना और भुगतान करना।",
  "Restaurant Settings": "रेस्टोरेंट सेटिंग्स",
  "Manage restaurant branding, tax rates, receipts, hardware, and integrations.":
    "ब्रांडिंग, टैक्स, रसीद, डिवाइस और इंटीग्रेशन।",
  "Franchise HQ & Outlet Billing": "फ़्रैंचाइज़ी HQ और आउटलेट बिलिंग",
  "Daily Market Seller": "डेली मार्केट विक्रेता",
  "Sell wholesale goods or supplies on the platform marketplace.": "मार्केट में थोक सामान बेचना।",
  "Ad Market & Auctions": "विज्ञापन मार्केट और नीलामी",
  "Trade used restaurant equipment and sponsor promotional placements.":
    "पुराने उपकरण ख़रीदना-बेचना और विज्ञापन देना।",
  "Sell products in the Daily Goods Market: catalog, incoming orders, payouts.":
    "डेली मार्केट में बेचना: सामान, ऑर्डर, भुगतान।",
  "Placement & Ad Market": "विज्ञापन मार्केट",
  "Buy ad placements across the platform and trade equipment (fixed price & auctions).":
    "विज्ञापन की जगह ख़रीदना और उपकरण का लेन-देन (तय कीमत और नीलामी)।",
  "Step inside, widen the radius to 150–250 m for a large mall or patio, or let a manager record the attendance in":
    "अंदर आएँ, बड़ी जगह के लिए दायरा 150–250 मीटर करें, या मैनेजर हाज़िरी लगाए:",
  "Publish the shift in": "शिफ़्ट यहाँ लगाएँ:",
  ", or don't require shifts if you work with casual staff.":
    ", या कैज़ुअल स्टाफ़ हो तो शिफ़्ट ज़रूरी न रखें।",
  "New to AI API keys?": "AI की पहली बार?",
  "How to get an AI Key?": "AI की कैसे लें?",
  "How to get an API key": "API की कैसे लें",
  "See plain-English steps, direct account links, and tentative costs per provider (Google Gemini has a free tier).":
    "आसान क़दम, लिंक और अंदाज़न ख़र्च (Google Gemini मुफ़्त भी है)।",
  "Simple Managed AI": "आसान AI",
  "Default · zero API keys in browser; uses Dizodad server relay & daily quotas.":
    "डिफ़ॉल्ट · बिना API की, Dizodad सर्वर से, रोज़ की सीमा के साथ।",
  "Advanced Provider mode": "अपनी की वाला मोड",
  "Bring your own API key in private browser session memory.": "अपनी API की, सिर्फ़ इस ब्राउज़र में।",
  "Turned off": "बंद",
  "Hide active AI assistant tools across Menu, Expenses, Stock & Reports.":
    "मेन्यू, ख़र्च, स्टॉक और रिपोर्ट में AI छिपाएँ।",
  "Simple Managed AI status": "आसान AI की स्थिति",
  "Not configured on server": "सर्वर पर सेट नहीं",
  "Managed AI isn't switched on for this server, so AI tools need your own API key from an AI provider.":
    "इस सर्वर पर आसान AI बंद है, इसलिए अपनी API की चाहिए।",
  "Switch to Advanced Provider mode": "अपनी की वाले मोड पर जाएँ",
  "Technical details for the server administrator": "सर्वर एडमिन के लिए जानकारी",
  "Save AI settings": "AI सेटिंग सेव करें",
  "Manage franchisee outlets, territory contracts, royalty/fee billing, master menu sync, and audits.":
    "फ़्रैंचाइज़ी आउटलेट, क्षेत्र के अनुबंध, रॉयल्टी और फ़ीस के बिल, मुख्य मेन्यू और ऑडिट संभालें।",
  "Franchise Commissary & BOM": "फ़्रैंचाइज़ी कमिसरी और BOM",
  "Order or fulfill commissary ingredients & packaging, manage BOM recipes, and receive HQ stock.":
    "कमिसरी की सामग्री और पैकेजिंग मँगाएँ या भेजें, BOM रेसिपी संभालें और मुख्यालय का स्टॉक लें।",
};
