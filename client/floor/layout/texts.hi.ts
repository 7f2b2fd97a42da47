/**
 * Maps the English labels of floor plan elements and colours to Hindi, with the English text
 * itself as the key.
 */
export const TEXTS = {
  "Architectural Wall": "दीवार",
  "Area Label": "एरिया का नाम",
  "Bar Counter": "बार काउंटर",
  "CAD Blueprint Line": "ब्लूप्रिंट रेखा",
  "Garden / Patio": "बगीचा / आँगन",
  "Glass / Water": "काँच / पानी",
  "Indigo / Host": "नीला / होस्ट",
  "Neutral Slate": "सादा स्लेटी",
  "Purple / Stage": "बैंगनी / स्टेज",
  "Rose / Exit Alert": "गुलाबी / निकास",
  "Warm Wood / Oak": "लकड़ी / ओक",
};
