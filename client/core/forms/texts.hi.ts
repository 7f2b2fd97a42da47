/**
 * Hindi for messages of forms, keyed by the English sentence with {n} or {x} where a value goes.
 * When the English wording changes, its key must change too.
 */
export const TEXTS = {
  "Currencies with three decimals can't be used here": "तीन दशमलव वाली मुद्राएँ यहाँ नहीं चलतीं",
  "Please enter {n} or less": "{n} या उससे कम डालें",
  "Please enter {n} or more": "{n} या उससे ज़्यादा डालें",
  "Please enter a number": "कोई संख्या डालें",
  "Please enter a whole number": "पूरी संख्या डालें",
  "Please enter at most {n} decimals": "दशमलव के बाद ज़्यादा से ज़्यादा {n} अंक डालें",
  "There are no decimals in {x}: enter a whole amount": "{x} में दशमलव नहीं होते: पूरी रकम डालें",
  "This form can't be saved": "यह फ़ॉर्म सहेजा नहीं जा सकता",
};
