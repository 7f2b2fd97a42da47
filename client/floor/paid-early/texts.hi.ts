/**
 * Gives the Hindi wording for the texts about paid tables and bags, keyed by the English sentence,
 * with {n} and {x} kept.
 */
export const TEXTS = {
  "✓ Order #{n} handed over": "✓ ऑर्डर #{n} दे दिया",
  "Guests have left": "मेहमान जा चुके हैं",
  "Paid, to hand over": "भुगतान हो गया, देना बाकी",
  "Still to be served:": "अभी परोसना बाकी:",
  "Table {x} has paid": "टेबल {x} का भुगतान हो गया",
  "They order more": "वे और ऑर्डर करेंगे",
  "This order isn't paid yet": "इस ऑर्डर का भुगतान अभी नहीं हुआ",
  "Your role does not free tables": "आपकी भूमिका टेबल खाली नहीं करती",
};
