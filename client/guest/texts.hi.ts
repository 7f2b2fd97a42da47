/**
 * Hindi wording for the order terminal and the valet screens, keyed by the English phrase. The
 * keys are exact, down to the punctuation: "Requesting..." with three dots is what MyCar shows and
 * "Requesting…" with one ellipsis character is what GuestCar shows, so both stay although their
 * Hindi is the same. Text that a component assembles has braces where the value goes: the tab
 * title "Valet {x} · {x2}" takes the tag and then the restaurant. Hindi puts the total first, so
 * "{n} of {n2}" with 1 and 3 becomes "3 में से 1"; the names in braces, not their order, say which
 * number is which.
 */
export const TEXTS = {
  "Order & Pay Here": "यहाँ ऑर्डर करें और चुकाएँ",
  "Tap your favourites, pay in seconds, and pick up when your number is called.":
    "पसंद की डिश छुएँ, तुरंत चुकाएँ, और नंबर आने पर ले लें।",
  "This device forgets that it is an order terminal when the page is reloaded":
    "पेज फिर लोड होने पर यह डिवाइस भूल जाएगा कि यह ऑर्डर टर्मिनल है",
  "Your payment is confirmed — a waiter will bring your receipt. Need help? Show this screen to your server.":
    "आपका पेमेंट हो गया — वेटर रसीद लाएगा। मदद चाहिए? यह स्क्रीन दिखाएँ।",
  "🚗 My Car ({x})": "🚗 मेरी कार ({x})",
  "🚗 My Valet Car": "🚗 मेरी वैले कार",
  "🅿️ Parked": "🅿️ खड़ी है",
  "🔔 Called": "🔔 मँगाई",
  "🏎️ On Way": "🏎️ रास्ते में",
  "✨ Ready": "✨ तैयार",
  "🔔 Vehicle requested! Attendants have been alerted and are on their way.":
    "🔔 कार मँगा ली गई! कर्मचारी कार लेने जा रहे हैं।",
  "🏎️ Vehicle is currently being retrieved to the entrance!": "🏎️ आपकी कार द्वार पर लाई जा रही है!",
  "✨ Your car is waiting at the main entrance! Please present tag #{x}.":
    "✨ आपकी कार मुख्य द्वार पर है! टैग #{x} दिखाएँ।",
  "Valet Ticket": "वैले टिकट",
  "Bay Location:": "कहाँ खड़ी है:",
  "Vehicle Status": "कार का हाल",
  "Requesting...": "बुला रहे हैं…",
  "Call My Car / Request Vehicle": "मेरी कार बुलाएँ",
  "📷 Vehicle Condition Inspection ({n} media)": "📷 कार की हालत ({n} फ़ोटो/वीडियो)",
  "Vehicle inspection proof": "कार की हालत का सबूत",
  "Valet {x} · {x2}": "वैले {x} · {x2}",
  "Loading your valet ticket…": "आपका वैले टिकट खुल रहा है…",
  "Ticket Not Found": "टिकट नहीं मिला",
  "This valet claim link is invalid or expired. Please check your SMS link or show your paper ticket to the valet attendant.":
    "यह वैले लिंक ग़लत है या पुराना हो गया। SMS का लिंक देखें या वैले को काग़ज़ी टिकट दिखाएँ।",
  "Valet Parking Service": "वैले पार्किंग सेवा",
  "Claim Ticket": "कार का टिकट",
  "Live Vehicle Status": "कार अभी कहाँ है",
  "Car retrieval requested! Valet attendants have been alerted.":
    "कार मँगा ली गई! वैले को ख़बर कर दी गई है।",
  "Could not call car: {t}": "कार नहीं बुलाई जा सकी: {t}",
  "Requesting…": "बुला रहे हैं…",
  "Parking Bay:": "पार्किंग की जगह:",
  "Check-in Time:": "कार देने का समय:",
  "Guest Name:": "मेहमान का नाम:",
  "Need assistance? Call Valet Desk: {x}": "मदद चाहिए? वैले डेस्क को फ़ोन करें: {x}",
  "Vehicle Intake Inspection Proof": "कार लेते समय की हालत",
  "{n} of {n2}": "{n2} में से {n}",
  "Condition Notes:": "हालत के नोट:",
  "Valet ticket not found": "वैले टिकट नहीं मिला",
  "Failed to call car": "कार नहीं बुलाई जा सकी",
  "Your car is not parked yet. Please ask the valet at the entrance.":
    "आपकी कार अभी खड़ी नहीं हुई। द्वार पर वैले से पूछें।",
  "Your car is already on its way.": "आपकी कार रास्ते में है।",
  "Your car is already at the entrance.": "आपकी कार द्वार पर है।",
  "Your car was already handed over.": "आपकी कार सौंपी जा चुकी है।",
};
