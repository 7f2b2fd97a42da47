/**
 * Gives the Hindi wording for the seating screens, keyed by the English sentence with its
 * placeholders. Each value repeats the placeholders of its key, spelled the same, but may put them
 * in another order. With {n3} as 2 and {n4} as 6, the English says "2 of 6" while the Hindi names
 * the 6 first. English singular and plural are separate keys, and both must stay even where the
 * Hindi is the same, as for active orders; for extra guests the Hindi noun changes too. The Korean
 * table has the same keys, so a sentence added or reworded here belongs there as well.
 */
export const TEXTS = {
  "({n} seated at table {x})": "({n} टेबल {x} पर)",
  "{n} / {n2} Seated": "{n} / {n2} बैठे",
  "{x} has just opened order #{x2} there, for {x3}.": "{x} ने अभी वहाँ {x3} के लिए ऑर्डर #{x2} खोला है।",
  "+ {n} temp over-capacity": "+ {n} अस्थायी",
  "👥 Shared Table / Split Group Assignment": "👥 साझा टेबल / दूसरा समूह",
  "💡 {n} extra guest added as temporary over-capacity on Table {x}.":
    "💡 टेबल {x} पर {n} अतिरिक्त मेहमान को अस्थायी जगह दी।",
  "💡 {n} extra guests added as temporary over-capacity on Table {x}.":
    "💡 टेबल {x} पर {n} अतिरिक्त मेहमानों को अस्थायी जगह दी।",
  "🪑⚡ Automatic Temporary Over-Capacity": "🪑⚡ अपने-आप अतिरिक्त अस्थायी सीटें",
  "Allows extra people to be accommodated on temporary chairs, stools, or high-chairs.":
    "अतिरिक्त लोगों को अस्थायी कुर्सी, स्टूल या बच्चों की कुर्सी पर बैठाएँ।",
  "Assign Split Group / Additional Guests · Table {x}": "दूसरा समूह / और मेहमान बैठाएँ · टेबल {x}",
  "Could not seat {x}: {x2}": "{x} को नहीं बैठा सके: {x2}",
  "Customer / Party Name (Optional)": "मेहमान का नाम (वैकल्पिक)",
  "e.g. Walk-in, Asha": "जैसे वॉक-इन, आशा",
  "Extra guests": "अतिरिक्त मेहमान",
  "Incoming Group Size": "आने वाले कितने लोग",
  "Open order #{x}": "ऑर्डर #{x} खोलें",
  "Over-Capacity (+{x})": "क्षमता से ज़्यादा (+{x})",
  "Permanent seats ({x}) are not enough for {n} guests. Extra guests are accommodated automatically.":
    "{n} मेहमानों के लिए {x} सीटें कम हैं। बाकी को अपने-आप जगह मिलेगी।",
  "Prior Group ({x})": "पहले का समूह ({x})",
  "Seat {n} & Open POS": "{n} को बैठाएँ और POS खोलें",
  "Seat as a second party": "दूसरे ग्रुप के रूप में बैठाएँ",
  "Seat Table {x}": "टेबल {x} पर बैठाएँ",
  "Split Group / Customer Identifier (Optional)": "समूह / ग्राहक का नाम (वैकल्पिक)",
  "Table {x} · {n} Group ({n2}p)": "टेबल {x} · {n} समूह ({n2} लोग)",
  "Table {x} already has {n} seated guests ({n2} active order). Remaining permanent seats: {n3} of {n4}.":
    "टेबल {x} पर पहले से {n} मेहमान हैं ({n2} ऑर्डर)। खाली सीटें: {n4} में से {n3}।",
  "Table {x} already has {n} seated guests ({n2} active orders). Remaining permanent seats: {n3} of {n4}.":
    "टेबल {x} पर पहले से {n} मेहमान हैं ({n2} ऑर्डर)। खाली सीटें: {n4} में से {n3}।",
  "Table {x} is taken": "टेबल {x} भर गई है",
  "Table {x} needs cleaning before seating guests. Clean it first or select another table.":
    "मेहमान बैठाने से पहले टेबल {x} साफ़ होनी है। साफ़ करें या दूसरी चुनें।",
  "Table Layout & Seat Allocation:": "टेबल और सीटें:",
  "They sit here already": "वे यहीं बैठे हैं",
  "Total Group Allocation:": "पूरे समूह की जगह:",
  "🕒 Booked for {n}:": "🕒 {n} बजे की बुकिंग:",
};
