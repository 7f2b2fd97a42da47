/**
 * Gives the demo's texts in Hindi: the names and descriptions of its roles, the label of the first
 * table and the messages for a demo that can't start, can't load or has ended. Each key is the
 * English text itself, so a change to the wording in the code needs the same change here, down to
 * the full stop: "This demo role is not available." has one, "This demo session has ended" has
 * none. The mark {x} is a placeholder and stays as it is in the translation. The Korean texts have
 * the same keys in the same order.
 */
export const TEXTS = {
  "{x} · Table 1": "{x} · टेबल 1",
  "Chef Pass Display": "शेफ़ की पास स्क्रीन",
  "Compare outlets, set the master menu and policies, and follow royalties and audits.":
    "आउटलेट की तुलना करें, मुख्य मेन्यू और नियम तय करें, रॉयल्टी और ऑडिट देखें।",
  "Corporate Franchisor": "फ़्रैंचाइज़ मुख्यालय",
  "Counter & Billing": "काउंटर और बिलिंग",
  "Daily Market Vendor": "रोज़ के बाज़ार का विक्रेता",
  "Diner Smartphone View": "मेहमान के फ़ोन का नज़ारा",
  "Floor & Shift Lead": "फ़्लोर और शिफ़्ट प्रमुख",
  "Full Owner Access": "मालिक के पूरे अधिकार",
  "Offer fresh goods to restaurants and handle their orders.":
    "रेस्टोरेंट को ताज़ा सामान बेचें और उनके ऑर्डर संभालें।",
  "Order from the table by phone, call the waiter and pay the bill.":
    "फ़ोन से टेबल पर ऑर्डर करें, वेटर बुलाएँ और बिल चुकाएँ।",
  "Run one store of the chain with its shared menu, supplies and training.":
    "साझा मेन्यू, सप्लाई और ट्रेनिंग के साथ चेन का एक आउटलेट चलाएँ।",
  "Run the shift: floor, bookings, voids and discounts, stock and the day's close.":
    "शिफ़्ट चलाएँ: फ़्लोर, बुकिंग, रद्द और छूट, स्टॉक और दिन का हिसाब।",
  "Seat guests, take orders at the table and send courses to the kitchen.":
    "मेहमान बैठाएँ, टेबल पर ऑर्डर लें और कोर्स किचन को भेजें।",
  "See today's trade, then change the menu, prices, team and every setting.":
    "आज का कारोबार देखें, फिर मेन्यू, कीमतें, टीम और हर सेटिंग बदलें।",
  "Store Partner": "आउटलेट पार्टनर",
  "Take orders at the counter, split bills, take payments and print receipts.":
    "काउंटर पर ऑर्डर लें, बिल बाँटें, पेमेंट लें और रसीद दें।",
  "The demo could not start in this browser": "इस ब्राउज़र में डेमो शुरू नहीं हो सका",
  "The demo's data could not be loaded": "डेमो का डेटा लोड नहीं हुआ",
  "This demo role is not available.": "यह डेमो भूमिका उपलब्ध नहीं है।",
  "This demo session has ended": "यह डेमो ख़त्म हो चुका है",
  "Work through the tickets, from new to ready, with times and allergies in sight.":
    "नए से तैयार तक टिकट निपटाएँ, समय और एलर्जी सामने रखते हुए।",
};
