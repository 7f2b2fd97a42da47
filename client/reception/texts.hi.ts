/**
 * Hindi wordings for the waitlist and its messages, keyed by English text.
 */
export const TEXTS = {
  "Walk-in Waitlist": "बिना बुकिंग वालों की वेटलिस्ट",
  "Party size must be between 1 and 200": "ग्रुप में 1 से 200 मेहमान हों",
  "Choose a table for the party": "ग्रुप के लिए टेबल चुनें",
};
