/**
 * Gives the Hindi wording for the guide dialog and the sign in its drawing, keyed by the English
 * text itself. A key has to equal the English character for character, including a leading comma,
 * a dash or an emoji, so rewording the dialog means renaming the key here and in the Korean file.
 * The desktop and printer emoji carry an invisible variation selector, so copying such a key is
 * surer than retyping it.
 */
export const TEXTS = {
  "— plus printed on your assigned printer and/or texted via SMS!": "— साथ में प्रिंटर और/या SMS से भी!",
  ", browses big dish photos, and picks extras. Zero account sign-up!":
    ", बड़ी तस्वीरें देखकर एक्स्ट्रा चुनता है। साइन-अप नहीं!",
  ". Only if SMS receipt is enabled does it ask for a mobile number.":
    ". मोबाइल नंबर तभी पूछते हैं जब SMS रसीद चालू हो।",
  "📱 SMS Receipt": "📱 SMS रसीद",
  "🖥️ On-Screen Number": "🖥️ स्क्रीन पर नंबर",
  "🖨️ Assigned Printer": "🖨️ तय किया प्रिंटर",
  "1. Tap & Customize": "1. चुनें और बदलें",
  "2. Instant Payment": "2. तुरंत पेमेंट",
  "3. Pickup Number #42": "3. पिकअप नंबर #42",
  "4-Step Guest & Staff Journey": "मेहमान और स्टाफ़ के 4 क़दम",
  "4. Staff PIN Lock 🔒": "4. स्टाफ़ PIN का ताला 🔒",
  "About the order terminal": "ऑर्डर टर्मिनल के बारे में",
  "Always On": "हमेशा चालू",
  "always shown on screen": "हमेशा स्क्रीन पर दिखता है",
  "and enter": "और डाले",
  "any active staff PIN": "किसी भी स्टाफ़ का PIN",
  "Automatically prints a paper number token & thermal receipt on the LAN/Wi-Fi or USB printer assigned to this terminal.":
    "इस टर्मिनल के प्रिंटर पर नंबर और रसीद अपने आप छपती है।",
  "Average checkout under 35 seconds": "औसतन 35 सेकंड से कम",
  "Eliminate the ordering counter — let guests order, pay & pick up themselves":
    "ऑर्डर काउंटर की ज़रूरत नहीं — मेहमान ख़ुद ऑर्डर करें, पे करें और लें",
  "Every paid order displays a giant pickup number & itemized summary before auto-resetting for the next guest.":
    "हर पेड ऑर्डर का बड़ा नंबर और ब्योरा दिखता है, फिर अगले मेहमान के लिए रीसेट।",
  "Guest chooses": "मेहमान चुनता है",
  "Guest pays right on the screen via": "मेहमान स्क्रीन पर ही पे करता है",
  "Guests cannot leave Kiosk Mode. Staff tap the small": "मेहमान कियोस्क से नहीं निकल सकते। स्टाफ़ दबाए",
  "How Guests Receive Their Order Number & Receipt": "मेहमान को नंबर और रसीद कैसे मिलती है",
  "How Self-Service Order Terminal Mode Works": "ऑर्डर टर्मिनल कैसे चलता है",
  "Instant KDS Ticket": "टिकट तुरंत किचन में",
  "Like the self-order kiosks of quick-service chains: any iPad, Android tablet, or touchscreen PC converts into a dedicated fullscreen guest terminal. No cashier line, no order-taking mistakes, and 100% upfront payment before the kitchen cooks.":
    "फ़ास्ट-फ़ूड कियोस्क की तरह: कोई भी iPad, Android टैबलेट या टचस्क्रीन PC मेहमानों का टर्मिनल बनता है। न लाइन, न ग़लती, और पकने से पहले पूरा पेमेंट।",
  "No Guest Login Needed": "मेहमान का लॉगिन नहीं चाहिए",
  "PICK UP HERE": "यहाँ से लें",
  "Texts the guest's pickup number and paid total via your configured SMS gateway so they can step away while waiting.":
    "नंबर और रकम SMS से जाती है, मेहमान आराम से इंतज़ार करे।",
  "The big order number is": "बड़ा ऑर्डर नंबर",
  "to exit.": ", तब बाहर।",
  "top-left 🔒 lock": "ऊपर बाईं ओर 🔒 ताला",
  "Visual Guide": "चित्र गाइड",
};
