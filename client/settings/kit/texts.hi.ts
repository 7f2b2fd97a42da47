/**
 * Maps the English wording of the shared settings controls to Hindi, with the whole English
 * sentence as the key. A key has to equal that wording to the character, punctuation included,
 * which is why "Affects" and "Affects:" are separate entries. The markers {n}, {x} and {t} hold
 * places for values, so each translation keeps the marker of its key, though it may stand
 * elsewhere in the sentence. The singular and plural "unsaved change" keys share one text, because
 * the Hindi reads the same for one and for many.
 */
export const TEXTS = {
  "{n} unsaved change — fix the highlighted fields first":
    "{n} बदलाव सेव नहीं — पहले निशान वाले खाने ठीक करें",
  "{n} unsaved changes — fix the highlighted fields first":
    "{n} बदलाव सेव नहीं — पहले निशान वाले खाने ठीक करें",
  Affects: "असर",
  "Affects:": "असर:",
  "All changes saved": "सब सेव है",
  "Ask HQ to approve": "HQ से मंज़ूरी माँगें",
  "Controlled by HQ": "HQ के पास",
  "Discard & leave": "छोड़कर जाएँ",
  "Discard unsaved changes?": "बिना सेव किए बदलाव छोड़ें?",
  "Fix this": "ठीक करें",
  "For technical staff": "तकनीकी स्टाफ़ के लिए",
  "Keep editing": "बदलते रहें",
  "Needs attention:": "ध्यान दें:",
  "Not saved": "सेव नहीं हुआ",
  "Not saved: {x}. Your edits are kept — try again.":
    "सेव नहीं हुआ: {x}. आपके बदलाव सुरक्षित हैं — फिर कोशिश करें।",
  "Please explain why the outlet needs this (at least 5 characters).": "वजह लिखें (कम से कम 5 अक्षर)।",
  "Read-only": "सिर्फ़ देखें",
  "Request from HQ": "HQ से माँगें",
  "Request override": "छूट माँगें",
  "Request sent to {t}": "{t} को अनुरोध भेजा",
  "Send request": "अनुरोध भेजें",
  "What changes & who is affected": "क्या बदलेगा और किस पर असर",
  "What this changes": "इससे क्या बदलता है",
  "When off": "बंद होने पर",
  "When on": "चालू होने पर",
  "Why does the outlet need this?": "आउटलेट को यह क्यों चाहिए?",
  "You are asking": "आप माँग रहे हैं:",
  "You have unsaved edits on this page. Leaving now will discard your changes unless you save them first.":
    "इस पेज पर बिना सेव बदलाव हैं। सेव किए बिना जाने पर वे मिट जाएँगे।",
};
