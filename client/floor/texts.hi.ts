/**
 * Gives the Hindi wording for the floor's English texts, with the English text itself as the key.
 * Placeholders in braces keep their names in the translation but may move: the message about extra
 * guests starts with {n} in English and names the table first in Hindi. Keys differ even by a
 * capital, as in "{n} seats" and "{n} Seats", and one guest and several have separate entries
 * because the Hindi verb changes. Some keys repeat wordings from use-floor.ts, such as the one for
 * a cleaned table, so a change to the English there needs the same change here.
 */
export const TEXTS = {
  "({n} seated)": "({n} बैठे)",
  "{n} extra {t} added as temporary over-capacity on Table {x}.": "टेबल {x} पर {n} अतिरिक्त {t} बैठेंगे।",
  "{n} extra guest added as temporary over-capacity on Table {x}.":
    "टेबल {x} पर {n} अतिरिक्त मेहमान बैठेगा।",
  "{n} extra guests added as temporary over-capacity on Table {x}.":
    "टेबल {x} पर {n} अतिरिक्त मेहमान बैठेंगे।",
  "{n} Groups": "{n} समूह",
  "{n} grp": "{n} समूह",
  "{n} seats": "{n} सीटें",
  "{n} Seats": "{n} सीट",
  "/ {n} Seated": "/ {n} बैठे",
  "+ extra people": "+ अतिरिक्त लोग",
  "+{n} ext": "+{n} अतिरिक्त",
  "Add Group": "ग्रुप जोड़ें",
  Blueprint: "ब्लूप्रिंट",
  "Cancel Move": "ले जाना रद्द करें",
  "Cancel Seating": "बैठाना रद्द करें",
  Fit: "फ़िट",
  Group: "ग्रुप",
  "Group {n}": "समूह {n}",
  Groups: "समूह",
  "Interactive 2D Floor Plan Canvas": "फ़्लोर का नक्शा",
  "Live Stage": "लाइव स्टेज",
  "Moved to Table {x}: {n} seated, {n2} accommodated as extra people.":
    "टेबल {x} पर गए: {n} बैठे, {n2} अतिरिक्त।",
  "Moving Table {x} ({n} guests) ➔ Tap an available destination table on the floor plan":
    "टेबल {x} ({n} मेहमान) बदल रहे हैं ➔ फ़्लोर प्लान पर खाली टेबल छुएँ",
  "Next: Tap Destination Table ➔": "आगे: नई टेबल चुनें ➔",
  "No tables or floor elements on this floor plan yet.": "इस नक्शे पर अभी कोई टेबल या वस्तु नहीं।",
  "No tables or floor elements on this floor plan yet. Use “Edit layout” to add some.":
    "इस नक्शे पर अभी कुछ नहीं। “नक्शा बदलें” से टेबल जोड़ें।",
  "Party Size": "लोगों की संख्या",
  "quoted {x}": "{x} बताया",
  Restrooms: "टॉयलेट",
  "Seat Table": "टेबल पर बैठाएँ",
  "Seating {x} ({n} guests) ➔ Tap an available table on the floor plan":
    "{x} ({n} मेहमान) को बैठा रहे हैं ➔ नक्शे पर खाली टेबल छुएँ",
  "Seating {x} ({n}p) · Tap a free table": "{x} ({n}) को बैठाएँ · खाली टेबल छुएँ",
  "Table {x} · {n} Groups ({n2}p)": "टेबल {x} · {n} समूह ({n2} लोग)",
  "Table {x} marked cleaned.": "टेबल {x} साफ़ हो गई।",
  "Tap an available table on the floor plan to seat {x} ({n} guests)":
    "{x} ({n} मेहमान) के लिए नक्शे पर खाली टेबल छुएँ",
  "Tap to seat": "बैठाने के लिए छुएँ",
  "Tap to share / add group": "दूसरा ग्रुप जोड़ने के लिए छुएँ",
  "Your role doesn't mark tables as cleaned": "आपकी भूमिका में टेबल साफ़ दर्ज करना नहीं है",
};
