/**
 * Holds the Hindi wording for the vendor order panel, with the English text as the key. A key has
 * to follow the English wording exactly, so changing a label in the panel means changing it here
 * as well. Leading signs such as the tick or the truck are left out of the keys, while one inside
 * a sentence stays part of it. Marks in braces stand for values filled in at run time; a
 * translation must keep the same marks but may place them elsewhere, as the entry for a recorded
 * order does by putting a word before {x}.
 */
export const TEXTS = {
  "Select an approved vendor": "मंज़ूर विक्रेता चुनें",
  "Enter quantity for at least 1 contract SKU": "कम से कम एक सामान की मात्रा लिखें",
  "Failed to place Direct Vendor PO": "विक्रेता को ऑर्डर नहीं गया",
  "Dock Receive": "सामान मिला",
  "Claim Rebate": "वापसी माँगें",
  "Mark Rebate Settled": "वापसी मिल गई",
  "PO #": "ऑर्डर नंबर",
  "Contract Items": "सामान",
  "PO Total": "कुल रकम",
  "HQ Rebate": "मुख्यालय को वापसी",
  "Approved-Supplier Direct POs & National Vendor Rebate Ledger": "मंज़ूर विक्रेताओं के ऑर्डर और वापसी",
  "Approved-Supplier Direct POs (HQ Contract Pricing)": "मंज़ूर विक्रेताओं को ऑर्डर (मुख्यालय की तय कीमत)",
  'Order "🚚 Specific Supplier" BOM items directly from HQ-contracted vendors at locked national institutional rates.':
    '"🚚 तय सप्लायर" वाली सामग्री मुख्यालय के विक्रेताओं से तय कीमत पर सीधे मँगाएँ।',
  "Outlets order designated BOM ingredients directly from nationally contracted food vendors at contract rates, while HQ earns volume rebates.":
    "आउटलेट तय सामग्री विक्रेताओं से तय कीमत पर सीधे मँगाते हैं और मुख्यालय को वापसी मिलती है।",
  "Place Direct Approved-Vendor PO": "विक्रेता को ऑर्डर दें",
  "Chain Approved-Vendor Spend": "विक्रेताओं से कुल ख़रीद",
  "{n} Direct EDI POs": "{n} सीधे ऑर्डर",
  "HQ National Volume Rebates Earned": "मुख्यालय की कमाई वापसी",
  "3.5% – 5.0% contracted vendor kickback": "तय वापसी 3.5% – 5.0%",
  "Rebates Settled to HQ Treasury": "मुख्यालय को मिली वापसी",
  "{n} pending claim": "{n} मिलना बाकी",
  "No direct approved-supplier POs yet": "विक्रेताओं को अभी कोई ऑर्डर नहीं",
  "Orders placed with HQ-designated cold-chain & dairy partners appear here.":
    "मुख्यालय के तय विक्रेताओं को दिए ऑर्डर यहाँ दिखते हैं।",
  "ETA {x}": "{x} तक आएगा",
  "Place Direct Approved-Supplier Contract PO": "तय विक्रेता को ऑर्डर दें",
  "Sending PO…": "ऑर्डर भेजा जा रहा है…",
  "Transmit Contract PO": "ऑर्डर भेजें",
  "Select HQ-Designated Vendor *": "मुख्यालय का विक्रेता चुनें *",
  "HQ National Contract SKUs": "तय कीमत का सामान",
  "Contract Rate: {n} / {x}": "तय कीमत: {n} / {x}",
  "Delivery dock instructions (e.g. Deliver before 8:00 AM morning prep)":
    "डिलीवरी के निर्देश (जैसे सुबह 8:00 बजे से पहले)",
  "This vendor has no contract for everything on this order":
    "इस विक्रेता से ऑर्डर की हर चीज़ का करार नहीं",
  "Direct Vendor PO {x} sent to {x2}!": "ऑर्डर {x} {x2} को भेजा!",
  "{x} is recorded, but this browser could not copy its text":
    "ऑर्डर {x} दर्ज हो गया, पर यह ब्राउज़र उसे कॉपी नहीं कर सका",
  "Send again": "फिर से भेजें",
};
