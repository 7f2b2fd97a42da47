export const TEXTS = {
  "Order & Pay Here": "यहाँ ऑर्डर करें और चुकाएँ",
  "Tap your favourites, pay in seconds, and pick up when your number is called.":
    "पसंद की डिश छुएँ, तुरंत चुकाएँ, और नंबर आने पर ले लें।",
  "This device forgets that it is an order terminal when the page is reloaded":
    "पेज फिर लोड होने पर यह डिवाइस भूल जाएगा कि यह ऑर्डर टर्मिनल है",
  "Your payment is confirmed — a waiter will bring your receipt. Need help? Show this screen to your server.":
    "आपका पेमेंट हो गया — वेटर रसीद लाएगा। मदद चाहिए? यह स्क्रीन दिखाएँ।",
};
