export const TEXTS = {
  "Table {x} has paid": "टेबल {x} का भुगतान हो गया",
  "Still to be served:": "अभी परोसना बाकी:",
  "Guests have left": "मेहमान जा चुके हैं",
  "They order more": "वे और ऑर्डर करेंगे",
  "Paid, to hand over": "भुगतान हो गया, देना बाकी",
  "✓ Order #{n} handed over": "✓ ऑर्डर #{n} दे दिया",
  "Hand over order #{n}": "ऑर्डर #{n} दें",
  "Your role does not free tables": "आपकी भूमिका टेबल खाली नहीं करती",
  "This order isn't paid yet": "इस ऑर्डर का भुगतान अभी नहीं हुआ",
};
