/**
 * Hindi wording for interface texts, keyed by the English sentence itself, so a key has to match
 * that sentence to the letter. The marks {x} and {n} hold the place of a value, and each
 * translation carries the same mark as its key.
 */
export const TEXTS = {
  "− Take": "घटाएँ",
  "Allergies, favourite table": "एलर्जी, पसंदीदा टेबल",
  "Customer deleted": "ग्राहक मिटाया",
  "Delete {x}? Their points and history are removed.":
    "{x} को मिटाएँ? पॉइंट और पुराना रिकॉर्ड हट जाएगा।",
  "Delete customer": "ग्राहक मिटाएँ",
  "Email, birthday, notes": "ईमेल, जन्मदिन, नोट",
  "Gift / goodwill": "तोहफ़ा",
  Give: "दें",
  "Global Match": "नेटवर्क में मिला",
  "Name auto-filled": "नाम अपने-आप भरा",
  "OK to send offers (they agreed to marketing)": "ऑफ़र भेज सकते हैं (ग्राहक ने हाँ कहा)",
  "Points balance: {n}": "पॉइंट: {n}",
  pts: "पॉइंट",
  "The try before this one went through, with {n} points. Look at the balance":
    "पिछली कोशिश {n} पॉइंट के साथ सफल रही। पॉइंट बैलेंस देखें",
  "This guest is gone, or you may not change them": "यह मेहमान हट गया या आप इसे बदल नहीं सकते",
  'Use "{x}"': '"{x}" रखें',
};
