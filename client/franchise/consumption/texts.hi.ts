/**
 * Maps the English texts of the consumption screens to Hindi, with the English wording itself as
 * the key. An object lookup is exact, so a changed word, dash or full stop in a key no longer
 * finds its translation. Placeholders are matched by name and not by position: "{n} base units
 * projected for {n2}d" puts {n2} first in Hindi, so 40 units for 7 days reads as the 7 days and
 * then the 40 units. Each translation must therefore keep the names its key uses. The alert
 * heading has two entries, one with a fixed 1 and one with {n}, because English changes the noun
 * between one alert and several; both stay needed even though the Hindi wording barely differs.
 */
export const TEXTS = {
  "Both cover the last {n} business days.": "दोनों पिछले {n} कारोबारी दिनों के हैं।",
  "7-Day Truck Cycle": "7 दिन पर गाड़ी",
  "10-Day Cycle": "10 दिन पर",
  "14-Day Stock Cover": "14 दिन का स्टॉक",
  "Loaded {n} smart-replenishment SKUs into your HQ Requisition Cart!":
    "{n} सुझाए सामान मुख्यालय के कार्ट में डाले!",
  "POS Velocity × Dish BOM Forecast": "बिक्री × रेसिपी से अंदाज़ा",
  "Smart Auto-Replenishment": "क्या मँगाना है",
  "Suggested HQ Commissary Order ({n} SKUs · Est. {n2})":
    "मुख्यालय से मँगाने का सुझाव ({n} सामान · लगभग {n2})",
  "Calculated automatically from your outlet's recent dish sales, Menu Dish BOM gram weights, HQ pack sizes, and a 20% safety buffer.":
    "हाल की बिक्री, रेसिपी के वज़न और पैक के साइज़ से अपने-आप निकाला, 20% ज़्यादा रखकर।",
  "Load Suggested Order into Cart": "सुझाव कार्ट में डालें",
  "Deficit {n} {x} (Rogue Buy / Unbilled Risk)": "{n} {x} कम (बाहर से ख़रीद का शक)",
  "Excess Stock ({n} {x})": "ज़्यादा स्टॉक ({n} {x})",
  "Compliant Buffer ({n} {x})": "ठीक है ({n} {x})",
  "Sourcing Rule": "ख़रीद का नियम",
  "SKU / BOM Ingredient": "सामान / सामग्री",
  "POS Dishes Sold": "बिकी डिश",
  "Theoretical BOM Need": "रेसिपी से ज़रूरत",
  "Actual HQ / Vendor Ordered": "असल में मँगाया",
  "Compliance Status": "नियम के मुताबिक़?",
  "1 Rogue-Sourcing / Shortage Alert": "1 जगह कम या बाहर से ख़रीद",
  "{n} Rogue-Sourcing / Shortage Alerts": "{n} जगह कम या बाहर से ख़रीद",
  "Theoretical vs. Actual BOM Consumption & Anti-Leakage Engine":
    "रेसिपी की ज़रूरत और असल ख़रीद की तुलना",
  "Compares POS dishes sold × Menu Dish BOM requirements against actual HQ Commissary & Approved-Vendor PO quantities to catch unauthorized side-buying or portioning waste.":
    "बिकी डिश की रेसिपी से जितना चाहिए और मुख्यालय व मंज़ूर विक्रेताओं से जितना मँगाया, उसकी तुलना — ताकि बाहर से ख़रीद या बर्बादी पकड़ में आए।",
  "No dish-to-BOM consumption rows yet": "अभी तुलना के लिए कुछ नहीं",
  "Once outlets ring POS sales on dishes linked to a Menu Dish BOM, live theoretical vs. actual variance appears here.":
    "रेसिपी वाली डिश बिकते ही ज़रूरत और ख़रीद का फ़र्क़ यहाँ दिखेगा।",
  "HQ Mandatory": "मुख्यालय से ज़रूरी",
  "{n} base units projected for {n2}d + 20% safety stock": "{n2} दिन के लिए {n} यूनिट + 20% ज़्यादा",
  "Can't be compared: nothing says what a pack holds in {x}":
    "नहीं पता कि एक पैक में कितना {x} होता है, इसलिए तुलना नहीं हो सकती",
  "Par-level minimum ({n} {x})": "कम से कम स्टॉक ({n} {x})",
  "Cover period": "कितने दिन का स्टॉक",
};
