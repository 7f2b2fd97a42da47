/**
 * Gives the Hindi wording under the English text as key, which must match the preset's spelling
 * exactly.
 */
export const TEXTS = {
  Butter: "बटर",
  "Could not process the image": "तस्वीर तैयार नहीं हो सकी",
  "Crisp blue wash": "साफ़ नीला रंग",
  "Enter a valid hex colour, e.g. #4f46e5": "सही हेक्स रंग डालें, जैसे #4f46e5",
  Lavender: "लैवेंडर",
  "Soft colourful mist": "हल्की रंगीन धुंध",
  "Warm coral wash": "गरम कोरल रंग",
  "Warm yellow paper": "गरम पीला काग़ज़",
};
