/**
 * Maps the English texts of the onboarding sketches to Hindi. The keys are the full English
 * wording, emoji and punctuation included, so a lookup by text succeeds only if it matches
 * character for character.
 */
export const TEXTS = {
  "+ more tables": "+ और टेबल",
  "⚡ Guests scan QR · Goes straight to Kitchen": "⚡ मेहमान QR स्कैन करें · सीधे किचन में",
  "📱 Guests can scan QR · Waiter approves with 1 tap": "📱 मेहमान QR स्कैन करें · वेटर 1 टैप में मंज़ूर करे",
  "1× Signature Dish": "1× ख़ास डिश",
  "Counter / Delivery Only": "सिर्फ़ काउंटर / डिलीवरी",
  "Live Floor Plan Sketch": "आपका फ़्लोर प्लान",
  "Live Guest Bill Preview": "बिल ऐसा दिखेगा",
  "Live Kitchen Display Screen with sound chime & timers": "किचन स्क्रीन: आवाज़ और टाइमर के साथ",
  "Live Order Routing Sketch": "ऑर्डर कहाँ जाते हैं",
  "Net before tax": "टैक्स से पहले",
  "Sample Table #T1": "नमूना टेबल #T1",
  "Waiters take orders on phone/tablet POS": "वेटर फ़ोन/टैबलेट पर ऑर्डर लेते हैं",
};
