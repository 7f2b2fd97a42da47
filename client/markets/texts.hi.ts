/**
 * Hindi wording for messages about campaigns, products and orders, keyed by the full English
 * sentence, so a changed English text needs its key changed here too.
 */
export const TEXTS = {
  "A campaign can't end before it starts": "अभियान शुरू होने से पहले ख़त्म नहीं हो सकता",
  "A campaign needs a picture": "अभियान की फ़ोटो चाहिए",
  "A product needs a name": "उत्पाद का नाम चाहिए",
  "Enter a title first": "पहले शीर्षक लिखें",
  "Enter the name of your business": "अपने कारोबार का नाम लिखें",
  "Stock cannot be below zero": "स्टॉक शून्य से कम नहीं हो सकता",
  "The smallest order is at least something": "कम से कम ऑर्डर शून्य से ज़्यादा हो",
};
