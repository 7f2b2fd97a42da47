/**
 * Maps English interface texts of the platform area to Hindi. The key is the whole English text,
 * including emoji, punctuation and capitals, so the wording in the code and the key here have to
 * change together. Many keys are labels and descriptions declared elsewhere, such as those in
 * `PLATFORM_ROLES`, `STAFF_ROLE_OPTIONS` and `TENANT_KIND_BADGES`. The Korean table has the same
 * keys in the same order, which makes the two easy to compare.
 */
export const TEXTS = {
  "Min Points": "कम से कम पॉइंट",
  "Restaurant Admin (Owner / Full Control)": "रेस्टोरेंट एडमिन (मालिक / पूरा नियंत्रण)",
  "Franchise HQ Admin": "फ़्रैंचाइज़ी मुख्यालय एडमिन",
  "Franchise Admin": "फ़्रैंचाइज़ी एडमिन",
  "Franchisee Owner": "फ़्रैंचाइज़ी मालिक",
  "Manager (POS, Menu, Floor, Shifts)": "मैनेजर (POS, मेन्यू, फ़्लोर, शिफ़्ट)",
  "Cashier (Billing & Cash)": "कैशियर (बिल और नकद)",
  "Waiter (Tables & Orders)": "वेटर (टेबल और ऑर्डर)",
  "Bar (Drinks KDS)": "बार (पेय KDS)",
  "Platform Superadmin": "प्लेटफ़ॉर्म सुपर एडमिन",
  "Unrestricted control over all tenants, finances, marketplace settings, team members, and global system configuration.":
    "सभी ग्राहकों, वित्त, बाज़ार सेटिंग, टीम और पूरे सिस्टम की सेटिंग पर पूरा नियंत्रण।",
  "Platform Support Specialist": "प्लेटफ़ॉर्म सहायता विशेषज्ञ",
  "Enter Support Mode for restaurants, assist tenants with password resets & staff configuration, moderate listings & products.":
    "रेस्टोरेंट के लिए सहायता मोड खोलें, पासवर्ड रीसेट और स्टाफ़ सेटिंग में मदद करें, लिस्टिंग और उत्पाद जाँचें।",
  "Platform Financial Officer": "प्लेटफ़ॉर्म वित्त अधिकारी",
  "Manage seller disbursements, trigger payout batches, monitor platform revenue streams, and configure payment gateways.":
    "विक्रेताओं के भुगतान सँभालें, भुगतान बैच चलाएँ, प्लेटफ़ॉर्म की आय देखें और पेमेंट गेटवे सेट करें।",
  "No Platform Access": "प्लेटफ़ॉर्म की पहुँच नहीं",
  "Standard restaurant operator or guest without platform-wide command center permissions.":
    "सामान्य रेस्टोरेंट उपयोगकर्ता या मेहमान, प्लेटफ़ॉर्म के अधिकारों के बिना।",
  "Platform Admin": "प्लेटफ़ॉर्म एडमिन",
  "Platform Support": "प्लेटफ़ॉर्म सहायता",
  "Platform Finance": "प्लेटफ़ॉर्म वित्त",
  "Standard User": "सामान्य उपयोगकर्ता",
  "🏛️ Franchise Brand": "🏛️ फ़्रैंचाइज़ी ब्रांड",
  "🏢 Multi-Outlet Group": "🏢 कई आउटलेट वाला समूह",
  "🍽️ Single Venue": "🍽️ एक आउटलेट",
  "🟢 LIVE PRODUCTION SERVER": "🟢 लाइव सर्वर",
  "🧪 DEMO SANDBOX SERVER": "🧪 डेमो सर्वर",
  "👑 Platform Owner:": "👑 प्लेटफ़ॉर्म मालिक:",
  "🧪 Switch to Demo Server": "🧪 डेमो सर्वर पर जाएँ",
  "🟢 Switch to Live Server": "🟢 लाइव सर्वर पर जाएँ",
  "Switch to Demo Database with sample records": "नमूना रिकॉर्ड वाले डेमो डेटाबेस पर जाएँ",
  "Switch to Live Production Database": "लाइव डेटाबेस पर जाएँ",
  "Platform admin areas": "प्लेटफ़ॉर्म एडमिन के क्षेत्र",
  "Dashboard, reports & audit history": "डैशबोर्ड, रिपोर्ट और बदलावों का इतिहास",
  "Platform-wide numbers, pending work and system health at a glance.":
    "पूरे प्लेटफ़ॉर्म के आँकड़े, बाकी काम और सिस्टम की हालत एक नज़र में।",
  "Analytics & Reports": "विश्लेषण और रिपोर्ट",
  "Revenue, growth and usage reports across all restaurants.":
    "सभी रेस्टोरेंट की आय, बढ़त और उपयोग की रिपोर्ट।",
  "Who changed what, and when — across every tenant.": "किसने क्या और कब बदला — हर ग्राहक के लिए।",
  "Restaurants, staff, support & rewards": "रेस्टोरेंट, स्टाफ़, सहायता और रिवॉर्ड",
  "Restaurants & Staff": "रेस्टोरेंट और स्टाफ़",
  "Create, edit and support restaurant accounts, outlets and their users.":
    "रेस्टोरेंट खाते, आउटलेट और उनके उपयोगकर्ता बनाएँ, बदलें और उनकी मदद करें।",
  "Support Desk": "सहायता डेस्क",
  "Answer support tickets raised by restaurants.": "रेस्टोरेंट के सहायता टिकटों का जवाब दें।",
  "Network-wide diner rewards shared across participating restaurants.":
    "भाग लेने वाले सभी रेस्टोरेंट में साझा मेहमान रिवॉर्ड।",
  Money: "पैसा",
  "Incoming payments & seller payouts": "आने वाले भुगतान और विक्रेताओं के भुगतान",
  "Payment Confirmations": "भुगतान की पुष्टि",
  "Approve manual UPI payments (UTR numbers) and watch incoming money live.":
    "मैन्युअल UPI भुगतान (UTR नंबर) मंज़ूर करें और आता हुआ पैसा लाइव देखें।",
  "Seller Payouts & Fees": "विक्रेता भुगतान और शुल्क",
  "Marketplace escrow, seller payouts, and ad and listing fees.":
    "बाज़ार का एस्क्रो, विक्रेताओं के भुगतान, विज्ञापन और लिस्टिंग शुल्क।",
  "Marketplace & Ads": "बाज़ार और विज्ञापन",
  "Suppliers, auctions & ad placements": "सप्लायर, नीलामी और विज्ञापन की जगहें",
  Marketplaces: "बाज़ार",
  "Wholesale suppliers, equipment listings and auctions.": "थोक सप्लायर, उपकरण लिस्टिंग और नीलामी।",
  "Placements & Ads": "विज्ञापन और उनकी जगहें",
  "Ad slots shown on guest menus, bills, POS and staff screens.":
    "मेहमान मेन्यू, बिल, POS और स्टाफ़ स्क्रीन पर दिखने वाले विज्ञापन।",
  "Features, team, AI, email & database": "सुविधाएँ, टीम, AI, ईमेल और डेटाबेस",
  "Global Modules": "सभी के मॉड्यूल",
  "Turn platform features on or off for every restaurant.": "हर रेस्टोरेंट के लिए सुविधाएँ चालू या बंद करें।",
  "Platform Team": "प्लेटफ़ॉर्म टीम",
  "People who can access this admin console and what they may do.":
    "इस कंसोल को खोल सकने वाले लोग और उनके अधिकार।",
  "AI Prompts": "AI प्रॉम्प्ट",
  "Shared AI prompt templates used by restaurant AI tools.": "रेस्टोरेंट के AI टूल के साझा प्रॉम्प्ट।",
  "Email, Branding & Database": "ईमेल, ब्रांड और डेटाबेस",
  "Outgoing email server, platform branding, database status and backups.":
    "ईमेल सर्वर, प्लेटफ़ॉर्म ब्रांड, डेटाबेस की स्थिति और बैकअप।",
  "System Map": "सिस्टम का नक्शा",
  "Visual map of how restaurants, franchises, marketplaces and data connect.":
    "रेस्टोरेंट, फ़्रैंचाइज़ी, बाज़ार और डेटा कैसे जुड़े हैं, इसका नक्शा।",
};
