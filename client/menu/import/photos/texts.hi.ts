/**
 * Maps the English texts of the photo step and its toast to Hindi. The keys have to equal the
 * English to the letter, with the curly apostrophe, the ellipsis and the comma that opens the
 * first one. The sentence around the bold words is split into separate entries. Placeholders keep
 * their names but may change places: "Finished" puts {n2} before {n}. One photo and several differ
 * in the verb.
 */
export const TEXTS = {
  ", your dishes are already saved cleanly and you can upload or generate photos individually any time in Menu Admin.":
    ", तो डिश पहले से सेव हैं; फ़ोटो बाद में मेन्यू में एक-एक करके जोड़ सकते हैं।",
  "✓ Menu imported! ({n} added, {n2} updated)": "✓ मेन्यू इम्पोर्ट हुआ! ({n} नए, {n2} अपडेट)",
  "Could not generate image": "तस्वीर नहीं बन सकी",
  "Done — View Menu": "हो गया — मेन्यू देखें",
  "Finished: {n} of {n2} dish photos created": "पूरा हुआ: {n2} में से {n} फ़ोटो बनीं",
  "Generated {n} AI food photo": "AI ने {n} फ़ोटो बनाई",
  "Generated {n} AI food photos": "AI ने {n} फ़ोटो बनाईं",
  "Generating photos ({x} / {n})…": "फ़ोटो बन रही हैं ({x} / {n})…",
  "If you choose": "अगर आप चुनते हैं",
  "Matched from dish title": "डिश के नाम से बनी",
  "No, leave pictures blank": "नहीं, फ़ोटो खाली रखें",
  "No, Leave Pictures Blank": "नहीं, फ़ोटो खाली रखें",
  "Stop remaining": "बाकी रोकें",
  "We noticed pictures on your printed paper menu. Would you like AI to generate matching dish photos based on each dish’s title and description?":
    "आपके छपे मेन्यू पर तस्वीरें दिखीं। क्या AI हर डिश के नाम और विवरण से फ़ोटो बनाए?",
  "Would you like AI to generate appetizing dish photos matching each newly imported dish’s title and description?":
    "क्या AI हर नई डिश के नाम और विवरण से फ़ोटो बनाए?",
  "Yes, Generate AI Photos ({n} dishes)": "हाँ, AI से फ़ोटो बनाएँ ({n} डिश)",
};
