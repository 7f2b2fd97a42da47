/**
 * Maps the English wording of the move dialogs and messages to Hindi. Names in braces are
 * placeholders and recur unchanged in the translations, though their order in the sentence may
 * differ. The singular and plural capacity notes have separate keys but share one Hindi wording.
 * "Select which seats/guests from" and "are moving:" are two halves of one sentence with the table
 * name between them, so the Hindi halves have to be changed together to still read as a sentence.
 */
export const TEXTS = {
  "({n} seated + {n2} extra)": "({n} बैठे + {n2} अतिरिक्त)",
  "{n} / {n2} moving": "{n} / {n2} जा रहे हैं",
  "+ {n} extra": "+ {n} अतिरिक्त",
  "✓ Confirm Move to Table {x}": "✓ टेबल {x} पर ले जाएँ",
  "✓ Destination table has enough permanent seats for the entire party.":
    "✓ नई टेबल पर सबके लिए सीटें हैं।",
  "are moving:": "से:",
  "Cannot move table onto itself": "टेबल को उसी पर नहीं ले जा सकते",
  "Extra Guests Moving (Temporary)": "अतिरिक्त मेहमान भी (अस्थायी)",
  "Extra People (Temporary):": "अतिरिक्त लोग (अस्थायी):",
  "From Source": "यहाँ से",
  "Include extra people without fixed seats.": "बिना तय सीट वाले लोग भी जोड़ें।",
  "Move failed: {x}": "टेबल नहीं बदली: {x}",
  "Move Table {x} ➔ Table {x2}": "टेबल {x} ➔ टेबल {x2}",
  "Move Table {x}: Select Guests": "टेबल {x}: मेहमान चुनें",
  "Seating Accommodation at Table {x}": "टेबल {x} पर बैठने की जगह",
  "Select All Seats": "सभी सीटें चुनें",
  "Select which seats/guests from": "चुनें, कौन-सी सीटें/मेहमान जा रहे हैं —",
  "Table {x} has {n} seats, but {n2} guests are transferring. The remaining {n3} guest is accommodated temporarily.":
    "टेबल {x} पर {n} सीटें हैं, पर {n2} मेहमान आ रहे हैं। बाकी {n3} को अस्थायी जगह मिलेगी।",
  "Table {x} has {n} seats, but {n2} guests are transferring. The remaining {n3} guests are accommodated temporarily.":
    "टेबल {x} पर {n} सीटें हैं, पर {n2} मेहमान आ रहे हैं। बाकी {n3} को अस्थायी जगह मिलेगी।",
  "Table capacity note:": "टेबल की जगह:",
  "Tap the destination table on the floor plan for {x} guests": "{x} मेहमानों के लिए नक्शे पर नई टेबल छुएँ",
  "To Destination": "यहाँ तक",
  "Total Guests Moving:": "कुल जाने वाले मेहमान:",
  "Transfer {x}": "{x} ले जाएँ",
};
