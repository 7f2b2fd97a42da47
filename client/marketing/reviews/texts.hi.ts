/**
 * Maps the English wording about guest reviews to Hindi. The English text itself is the key, so a
 * reworded key no longer finds its entry, and {n} stays in the value to be filled in.
 */
export const TEXTS = {
  "⚠ Needs a reply ({n})": "⚠ जवाब चाहिए ({n})",
  "5★ only": "सिर्फ़ 5★",
  "After a guest pays through the QR menu, they're invited to rate their visit. Ratings land here, and low ones alert the floor straight away.":
    "QR मेन्यू से पेमेंट के बाद मेहमानों से रेटिंग माँगी जाती है। रेटिंग यहाँ आती है; कम हो तो स्टाफ़ को तुरंत पता चलता है।",
  "Guest favourites": "मेहमानों की पसंद",
  handled: "संभाला",
  "Mark handled": "संभाल लिया",
  "Marked as handled": "संभाला हुआ माना",
  "No review is like this.": "ऐसा कोई रिव्यू नहीं।",
  "No reviews yet": "अभी कोई रिव्यू नहीं",
  "No written comment": "कुछ लिखा नहीं",
  "Nothing flagged": "कोई शिकायत नहीं",
};
