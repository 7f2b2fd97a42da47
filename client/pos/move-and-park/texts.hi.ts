/**
 * Maps the English wording of the move and park dialogs to Hindi. A key repeats the English text
 * without its leading emoji, so "Park Order" belongs to the button "⏸️ Park Order", and a changed
 * wording there needs the same change here. Braces mark the varying parts: "+{n} extra people"
 * covers "+2 extra people". A translation may move a placeholder but has to keep its name.
 */
export const TEXTS = {
  "+{n} extra people": "+{n} अतिरिक्त लोग",
  "All other tables are currently occupied.": "बाकी सभी टेबल भरी हैं।",
  "No free tables": "कोई टेबल खाली नहीं",
  "No parked orders": "कोई रुका हुआ ऑर्डर नहीं",
  "Note or Guest Name (optional)": "नोट या मेहमान का नाम (वैकल्पिक)",
  "Order #{x} moved to Table {x2}": "ऑर्डर #{x} टेबल {x2} पर गया",
  "Order parked": "ऑर्डर रोक दिया गया",
  "Order resumed": "ऑर्डर फिर शुरू हुआ",
  "Park / Hold Order": "ऑर्डर रोककर रखें",
  "Park Order": "ऑर्डर रोककर रखें",
  "Park this ticket to free the station or wait for a table. You can resume it anytime from the Parked Orders list.":
    "काउंटर खाली करने या टेबल के इंतज़ार में ऑर्डर रोकें। रोके गए ऑर्डर की सूची से कभी भी फिर शुरू करें।",
  Parked: "रोके गए",
  "Parked {x} ago": "{x} पहले रोका गया",
  "Parking…": "रोक रहे हैं…",
  "Transfer this open ticket to another free table. The previous table will be automatically freed.":
    "यह ऑर्डर किसी खाली टेबल पर ले जाएँ। पिछली टेबल अपने-आप खाली हो जाएगी।",
  "Use 'Park' on any open ticket to hold it here.":
    "किसी भी खुले ऑर्डर को यहाँ रखने के लिए 'रोककर रखें' दबाएँ।",
  "Walk-in tickets and held orders parked for later seating or checkout.":
    "बाद में बैठाने या बिल के लिए रोके गए ऑर्डर।",
};
