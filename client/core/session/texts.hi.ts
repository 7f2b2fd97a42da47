/**
 * Pairs English interface texts with their Hindi wording. The whole English text is the key, so a
 * lookup by that text finds its entry only if wording, punctuation, curly quotes and a trailing "
 * *" match exactly; when the English changes, its key here has to change too. Marks such as {x}
 * and {t} stand for values filled in later and must appear in the Hindi under the same names,
 * though they may move with the word order: "sent to {x} for approval" has {x} near the end in
 * Hindi. Similar sentences, with {x} or with "Franchise HQ" written out, are separate entries.
 */
export const TEXTS = {
  "New password should be different from the old password.": "नया पासवर्ड पुराने से अलग होना चाहिए।",
  "Your new password holds. Other devices are signed out.":
    "नया पासवर्ड लागू है। बाकी डिवाइस साइन आउट हो गए।",
  "Somebody else has set the password of this account. Sign out and choose “Forgot password?”: what is yours here opens with a password of your own.":
    "इस खाते का पासवर्ड किसी और ने रखा है। साइन आउट करके “पासवर्ड भूल गए?” चुनें: यहाँ आपका सब कुछ आपके अपने पासवर्ड से खुलता है।",
  "Another company has set your password, and could use your account. Choose one that only you know.":
    "आपका पासवर्ड किसी दूसरी कंपनी ने रखा है, और वह आपका खाता इस्तेमाल कर सकती है। ऐसा पासवर्ड चुनें जो सिर्फ़ आप जानते हों।",
  "Save new password": "नया पासवर्ड सेव करें",
  "Choose a password of your own": "अपना पासवर्ड चुनें",
  "Another company has set the password of this account, and could work here in your name. Choose a new password first.":
    "इस खाते का पासवर्ड किसी दूसरी कंपनी ने रखा है, और वह यहाँ आपके नाम से काम कर सकती है। पहले नया पासवर्ड चुनें।",
  "Your present password *": "आपका अभी का पासवर्ड *",
  "Enter your present password, too": "अपना अभी का पासवर्ड भी डालें",
  "This is not your present password. A new one may hold already.":
    "यह आपका अभी का पासवर्ड नहीं है। हो सकता है नया पासवर्ड लागू हो चुका हो।",
  "Too many wrong passwords. Please wait {x} and try again.":
    "कई बार ग़लत पासवर्ड डाला गया। कृपया {x} रुककर फिर कोशिश करें।",
  "To change your own password or login, sign in yourself and enter your present password, too":
    "अपना पासवर्ड या लॉगिन बदलने के लिए ख़ुद साइन इन करें और अभी का पासवर्ड भी डालें",
  "{x} has switched this off for outlets. {t}": "{x} ने इसे आउटलेट के लिए बंद किया है। {t}",
  "{x} sets this for every outlet. {t}": "{x} इसे सभी आउटलेट के लिए तय करता है। {t}",
  "Access sales figures, daily summary, item velocity, and tax reports.":
    "बिक्री, दिन का सार, डिश की रफ़्तार और टैक्स रिपोर्ट देखें।",
  "Action centre, shift digest, floor oversight, approvals, reports and team.":
    "काम की सूची, शिफ़्ट का सार, फ़्लोर, मंज़ूरी, रिपोर्ट और टीम।",
  "Ad Market & Auctions": "विज्ञापन मार्केट और नीलामी",
  "Add and edit categories, dishes, prices, extras, photos, and descriptions.":
    "श्रेणी, डिश, कीमत, एक्स्ट्रा, फ़ोटो और विवरण जोड़ें और बदलें।",
  "Add local specials": "अपनी ख़ास डिश जोड़ना",
  "Add outlet-only specials to the menu.": "सिर्फ़ इस आउटलेट की ख़ास डिश जोड़ना।",
  "Add staff members, assign roles, and view staff lists.": "स्टाफ़ जोड़ें, भूमिका दें और सूची देखें।",
  "Adding staff and assigning roles.": "स्टाफ़ जोड़ना और भूमिका देना।",
  "Apply manual bill discounts at the till.": "काउंटर पर बिल में छूट देना।",
  "Apply percentage or fixed manual bill discounts.": "बिल पर प्रतिशत या तय रकम की छूट दें।",
  "Bar / Barista": "बार / बरिस्ता",
  "Beverage prep tickets, drink availability and counter service.":
    "ड्रिंक के टिकट, उपलब्धता और काउंटर।",
  "Bookings & register": "बुकिंग और रजिस्टर",
  "Buy ad placements across the platform and trade equipment (fixed price & auctions).":
    "विज्ञापन की जगह ख़रीदें और उपकरण का लेन-देन करें (तय कीमत और नीलामी)।",
  "Buy from local suppliers": "अपने सप्लायर से ख़रीदना",
  "Campaigns, coupons and offers.": "अभियान, कूपन और ऑफ़र।",
  "Cancel or void line items that were already sent to kitchen.": "किचन को भेजे जा चुके आइटम रद्द करें।",
  "Car intake and retrieval.": "कार लेना और लौटाना।",
  "Cash sessions, floats and payouts.": "दिन का कैश, शुरुआती कैश और निकासी।",
  "Change dish prices at this outlet.": "इस आउटलेट में डिश की कीमत बदलना।",
  "Change loyalty rules": "लॉयल्टी के नियम बदलना",
  "Change pay rules": "वेतन के नियम बदलना",
  "Change payment methods": "पेमेंट के तरीके बदलना",
  "Change prices": "कीमत बदलना",
  "Change receipt branding": "रसीद की ब्रांडिंग बदलना",
  "Change role permissions": "भूमिकाओं की अनुमति बदलना",
  "Change service workflow": "काम का तरीका बदलना",
  "Change tax rates": "टैक्स की दरें बदलना",
  "Changes are sent to {x} for approval before they take effect.":
    "बदलाव लागू होने से पहले मंज़ूरी के लिए {x} को जाते हैं।",
  "Complete navigation across service, guests, menu, reports, staff and settings.":
    "सेवा, मेहमान, मेन्यू, रिपोर्ट, स्टाफ़ और सेटिंग्स — सब कुछ।",
  "Configure hourly/monthly wages, view timesheets, and run payroll disbursements.":
    "मज़दूरी तय करें, समय देखें और वेतन दें।",
  "Counter orders, unpaid bills, UPI/card settlement and cash drawer.":
    "काउंटर के ऑर्डर, बाकी बिल, UPI/कार्ड और कैश ड्रॉअर।",
  "Create and submit dine-in, takeaway, and direct orders.": "टेबल, टेकअवे और सीधे ऑर्डर बनाएँ और भेजें।",
  "Create coupon codes for this outlet only.": "सिर्फ़ इस आउटलेट के कूपन कोड बनाना।",
  "Create local coupons": "अपने कूपन बनाना",
  "Create promotional campaigns, coupon codes, and manage loyalty points.":
    "अभियान और कूपन बनाएँ, पॉइंट संभालें।",
  "Culinary prep: reads kitchen tickets on KDS, bumps prep items, and toggles 86/sold-out.":
    "किचन: KDS पर टिकट पढ़ता है, आइटम पूरा करता है, ख़त्म डिश बताता है।",
  "Daily Market Seller": "डेली मार्केट विक्रेता",
  "Day-to-day leader: oversees operations, voids, refunds, reports, menu, and staff.":
    "रोज़ का मुखिया: काम, रद्द, रिफ़ंड, रिपोर्ट, मेन्यू और स्टाफ़ देखता है।",
  "Default tax rate and inclusive/exclusive pricing.": "टैक्स की दर, और कीमत टैक्स समेत या अलग।",
  "Delivery apps & integrations": "डिलीवरी ऐप और कनेक्शन",
  "Design tables, floor zones, seating capacity, and generate QR codes.":
    "टेबल, एरिया और सीटें बनाएँ, QR कोड निकालें।",
  "Dishes, categories, photos and prices.": "डिश, श्रेणी, फ़ोटो और कीमत।",
  "Drink prep: manages drink tickets on KDS, marks beverage availability.":
    "बार: KDS पर ड्रिंक के टिकट और उपलब्धता संभालता है।",
  "Edit dishes & categories": "डिश और श्रेणी बदलना",
  "Edit Menu & Pricing": "मेन्यू और कीमतें बदलें",
  "Edit what each staff role may do.": "तय करना कि कौन सी भूमिका क्या करे।",
  "Expense Tracking": "ख़र्च का हिसाब",
  "Floor Plan & QR Codes": "फ़्लोर का नक्शा और QR कोड",
  "Floor service: takes orders at tables, attends calls, and assists seated guests.":
    "फ़्लोर: टेबल पर ऑर्डर लेता है और मेहमानों की मदद करता है।",
  "Franchise Commissary & BOM": "फ़्रैंचाइज़ी कमिसरी और BOM",
  "Franchise Company Admin (HQ)": "फ़्रैंचाइज़ कंपनी एडमिन (मुख्यालय)",
  "Franchise HQ & Outlet Billing": "फ़्रैंचाइज़ी HQ और आउटलेट बिलिंग",
  "Franchisee Partner / Outlet Owner": "फ़्रैंचाइज़ पार्टनर / आउटलेट मालिक",
  "Front desk specialist: takes orders, settles bills, and operates the cash drawer.":
    "काउंटर: ऑर्डर लेता है, बिल लेता है, कैश ड्रॉअर चलाता है।",
  "Full access to a franchisee outlet: POS, team, ordering ingredients/packaging from HQ commissary, and settling franchise invoices.":
    "आउटलेट के पूरे अधिकार: POS, टीम, मुख्यालय से सामान मँगाना और उसके बिल चुकाना।",
  "Full access to Franchise Company HQ: manage franchisees, central commissary, BOMs, multi-option billing, and master menus.":
    "फ़्रैंचाइज़ मुख्यालय के पूरे अधिकार: आउटलेट, केंद्रीय रसोई, रेसिपी, बिलिंग और मुख्य मेन्यू।",
  "Full unconstrained access to all restaurant settings, finances, and operations.":
    "रेस्टोरेंट की सभी सेटिंग्स, पैसे और काम पर पूरा अधिकार।",
  "Generate dish photos, videos, descriptions, and allergen extraction via AI.":
    "AI से डिश की फ़ोटो, वीडियो, विवरण और एलर्जन बनाएँ।",
  "Give Discounts": "छूट दें",
  "Give manual discounts": "हाथ से छूट देना",
  "Guest profiles and history.": "मेहमान और उनका इतिहास।",
  "Guest records": "मेहमानों का रिकॉर्ड",
  "Guests, Bookings & Register": "मेहमान, बुकिंग और रजिस्टर",
  "Ingredients, counts and purchase orders.": "सामग्री, गिनती और ख़रीद ऑर्डर।",
  "Issue refunds on closed / paid bills.": "बंद / चुकाए बिल पर रिफ़ंड दें।",
  "Kitchen & bar screens": "किचन और बार की स्क्रीन",
  "Kitchen display and preparation queue.": "किचन की स्क्रीन और बन रहे ऑर्डर।",
  "Kitchen display queue, prep timers and 86 / dish availability.":
    "किचन की कतार, समय और डिश की उपलब्धता।",
  "Kitchen Staff": "किचन स्टाफ़",
  "Kitchen steps and order flow.": "किचन के चरण और ऑर्डर का रास्ता।",
  "Live floor, order assistance, kitchen pass, cash drawer and shift team.":
    "फ़्लोर, ऑर्डर में मदद, किचन पास, कैश ड्रॉअर और टीम।",
  "Local devices, printers, kitchen timing and similar.": "डिवाइस, प्रिंटर, किचन का समय वग़ैरह।",
  "Logo, header and footer text on receipts.": "रसीद का लोगो, ऊपर और नीचे का टेक्स्ट।",
  "Loyalty programme": "लॉयल्टी प्रोग्राम",
  "Manage franchisee outlets, territory contracts, royalty/fee billing, master menu sync, and audits.":
    "फ़्रैंचाइज़ी आउटलेट, क्षेत्र के अनुबंध, रॉयल्टी और फ़ीस के बिल, मुख्य मेन्यू और ऑडिट संभालें।",
  "Manage ingredients, suppliers, stock counts, and purchase orders.":
    "सामग्री, सप्लायर, गिनती और ख़रीद ऑर्डर संभालें।",
  "Manage reservations, guest log, waitlist, and visitor entry register.":
    "बुकिंग, मेहमान सूची, इंतज़ार सूची और रजिस्टर संभालें।",
  "Manage restaurant branding, tax rates, receipts, hardware, and integrations.":
    "ब्रांडिंग, टैक्स, रसीद, डिवाइस और जुड़ी सेवाएँ संभालें।",
  "Mark Dishes Sold Out": "डिश को ख़त्म बताएँ",
  "Marketing & offers": "मार्केटिंग और ऑफ़र",
  "Needs HQ approval": "मुख्यालय की मंज़ूरी चाहिए",
  "No active restaurant": "कोई रेस्टोरेंट चालू नहीं",
  "Not available to outlets": "आउटलेट के लिए नहीं",
  "Open/close cash sessions, accept cash payments, and manage floats.":
    "दिन का कैश खोलें/बंद करें, कैश पेमेंट लें, शुरुआती कैश संभालें।",
  "Operating expenses and vendor bills.": "ख़र्च और विक्रेताओं के बिल।",
  "Order or fulfill commissary ingredients & packaging, manage BOM recipes, and receive HQ stock.":
    "कमिसरी की सामग्री और पैकेजिंग मँगाएँ या भेजें, BOM रेसिपी संभालें और मुख्यालय का स्टॉक लें।",
  "Ordering ingredients and packaging from the HQ commissary.":
    "मुख्यालय की रसोई से सामग्री और पैकिंग मँगाना।",
  "Outlet can change": "आउटलेट बदल सकता है",
  "Outlet settings": "आउटलेट की सेटिंग्स",
  "Payments & Cash Drawer": "पेमेंट और कैश ड्रॉअर",
  "Payroll & Salaries": "वेतन और तनख़्वाह",
  "Placement & Ad Market": "विज्ञापन मार्केट",
  "Points earning and redemption rules.": "पॉइंट कमाने और इस्तेमाल के नियम।",
  "Points per spend, redemption value and bonuses.": "ख़र्च पर पॉइंट, उनकी कीमत और बोनस।",
  "Process Refunds": "रिफ़ंड करें",
  "Purchase stock outside the HQ commissary.": "मुख्यालय के बाहर से सामान ख़रीदना।",
  "Quick 86 / toggle availability of items directly from KDS or menu.":
    "KDS या मेन्यू से डिश तुरंत चालू/बंद करें।",
  "Read-only (HQ decides)": "सिर्फ़ देखें (मुख्यालय तय करता है)",
  "Reception & Host": "रिसेप्शन और होस्ट",
  "Record operating expenses, invoices, and vendor receipts.":
    "ख़र्च, इनवॉइस और विक्रेता की रसीदें दर्ज करें।",
  "Register vehicle arrivals, record condition photos/videos, and manage vehicle retrieval calls.":
    "कार दर्ज करें, हालत की फ़ोटो/वीडियो लें और वापसी संभालें।",
  "Rename, describe, add or remove dishes.": "डिश का नाम और विवरण बदलना, जोड़ना या हटाना।",
  "Reservations, waitlist and visitor register.": "बुकिंग, इंतज़ार सूची और आने वालों का रजिस्टर।",
  "Reservations, waitlist, door register and table seating.": "बुकिंग, इंतज़ार सूची, रजिस्टर और टेबल देना।",
  "Restaurant Admin / Owner": "रेस्टोरेंट एडमिन / मालिक",
  "Restaurant Settings": "रेस्टोरेंट की सेटिंग्स",
  "Run local campaigns": "अपने अभियान चलाना",
  "Sales and performance reports.": "बिक्री और काम की रिपोर्ट।",
  "Sales Reports & Analytics": "बिक्री रिपोर्ट और विश्लेषण",
  "Sell products in the Daily Goods Market: catalog, incoming orders, payouts.":
    "रोज़ के बाज़ार में बेचें: सूची, ऑर्डर, भुगतान।",
  "Sell wholesale goods or supplies on the platform marketplace.": "मार्केट में थोक सामान बेचना।",
  "Send SMS / email campaigns to local guests.": "यहाँ के मेहमानों को SMS / ईमेल भेजना।",
  "Shift leader: handles table service, cash drawer, discounts, voids, and team assistance.":
    "शिफ़्ट प्रमुख: टेबल, कैश, छूट, रद्द और टीम की मदद।",
  "Staff Management": "स्टाफ़ संभालें",
  "Supplies from HQ": "मुख्यालय से सप्लाई",
  "Swiggy, Zomato, SMS and email connections.": "Swiggy, Zomato, SMS और ईमेल के कनेक्शन।",
  "Table layout, zones and QR codes.": "टेबल, एरिया और QR कोड।",
  "Tables & floor plan": "टेबल और फ़्लोर का नक्शा",
  "Tables, guest calls, ready dishes at the pass and table orders.":
    "टेबल, मेहमानों की पुकार, तैयार डिश और ऑर्डर।",
  "Take Orders (POS & Tables)": "ऑर्डर लेना (POS और टेबल)",
  "Taking and editing orders at the till and tables.": "काउंटर और टेबल पर ऑर्डर लेना और बदलना।",
  "Taking payments, UPI and card settlement.": "पेमेंट, UPI और कार्ड।",
  "Trade used restaurant equipment and sponsor promotional placements.":
    "पुराने उपकरण ख़रीदना-बेचना और विज्ञापन देना।",
  "UPI IDs, card terminals and payment gateways.": "UPI ID, कार्ड मशीन और पेमेंट गेटवे।",
  "Use AI Tools": "AI के औज़ार",
  "Valet Parking & Car Intake": "वैले पार्किंग और कार लेना",
  "Vehicle intake, parking bays and guest car retrieval calls.":
    "कार लेना, पार्किंग और वापसी की पुकार।",
  "View active prep tickets, bump items, and mark food ready.":
    "चालू टिकट देखें, आइटम आगे बढ़ाएँ और खाना तैयार बताएँ।",
  "Void Items & Orders": "आइटम और ऑर्डर रद्द करें",
  "Wage rates, overtime and deductions.": "मज़दूरी, ओवरटाइम और कटौती।",
  "Wages, timesheets and salary runs.": "मज़दूरी, हाज़िरी और वेतन।",
  "You can request a local override.": "आप अपने आउटलेट के लिए छूट माँग सकते हैं।",
  "You can request access.": "आप अनुमति माँग सकते हैं।",
  "Your HQ does not accept override requests.": "आपका मुख्यालय छूट के अनुरोध नहीं लेता।",
  "Changes are sent to Franchise HQ for approval before they take effect.":
    "बदलाव लागू होने से पहले मंज़ूरी के लिए फ़्रैंचाइज़ मुख्यालय जाते हैं।",
};
