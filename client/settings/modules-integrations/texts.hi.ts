/**
 * Maps English interface texts to their Hindi wording for the settings on AI, delivery partners,
 * email, SMS and stock. The key is the whole English sentence, punctuation, emoji and trailing "
 * *" included, so a change to the English wording needs the same change here. The placeholders {t}
 * and {n} must appear in the translation exactly as in the key: "Email test failed: {t}" keeps its
 * {t} after the colon. Routes such as (/kds) and example values such as 587 also stay as they are.
 * Many translations are deliberately shorter than the English and give only its gist.
 */
export const TEXTS = {
  "🌐 Custom HTTP REST / Webhook Gateway": "🌐 अपना HTTP / वेबहुक गेटवे",
  "🐦 MessageBird (Sinch) SMS Configuration": "🐦 MessageBird (Sinch) SMS सेटिंग",
  "📝 SMS Templates": "📝 SMS टेम्पलेट",
  "🔴 Twilio SMS Configuration": "🔴 Twilio SMS सेटिंग",
  "🟣 Vonage (Nexmo) SMS Configuration": "🟣 Vonage (Nexmo) SMS सेटिंग",
  "AI assistant & gateway": "AI सहायक और गेटवे",
  "AI assistant is not configured yet": "AI सहायक अभी सेट नहीं है",
  "AI features are available through the secure server gateway; every suggestion requires human review before saving.":
    "AI चालू है; हर सुझाव सेव से पहले इंसान देखता है।",
  "AI is not set up yet — add an API key from an AI provider below to turn it on.":
    "AI अभी सेट नहीं — नीचे API की डालकर चालू करें।",
  "API Secret": "API सीक्रेट",
  "Auth Token": "ऑथ टोकन",
  "Authorization Header (Optional)": "ऑथराइज़ेशन हेडर (वैकल्पिक)",
  "Booking Confirmations": "बुकिंग की पुष्टि",
  "Connects UrbanPiper, Swiggy, Zomato, Magicpin and Uber Eats webhooks directly into POS and Kitchen KDS.":
    "UrbanPiper, Swiggy, Zomato, Magicpin और Uber Eats को सीधे POS और किचन से जोड़ता है।",
  "Controls whether Dizodad tracks raw ingredients, recipes (Bill of Materials) and dish portion counts.":
    "कच्चा माल, रेसिपी और डिश की गिनती रखनी है या नहीं।",
  "Deliver digital valet tickets, vehicle ready alerts, and reservation confirmations to guests via SMS.":
    "वैले टिकट, गाड़ी तैयार और बुकिंग की पुष्टि SMS से भेजें।",
  "Delivers digital customer receipts, table booking confirmations, password resets and birthday greetings.":
    "रसीद, बुकिंग की पुष्टि, पासवर्ड रीसेट और जन्मदिन की बधाई भेजता है।",
  "Delivery & table-booking integrations": "डिलीवरी और टेबल बुकिंग के कनेक्शन",
  "Demo SMS simulated! (Provider: {t})": "डेमो SMS! (प्रोवाइडर: {t})",
  "Digital Valet Claim Ticket SMS": "वैले टिकट का SMS",
  "Direct Online Link →": "सीधा ऑनलाइन लिंक →",
  "Dizodad managed email (default)": "Dizodad ईमेल (डिफ़ॉल्ट)",
  "e.g. Your Restaurant": "जैसे आपका रेस्टोरेंट",
  "Email test failed: {t}": "ईमेल टेस्ट नहीं हुआ: {t}",
  "Emailed Receipts": "ईमेल रसीदें",
  Encryption: "एन्क्रिप्शन",
  "Endpoint URL": "पता (URL)",
  "Enter a valid recipient email address for the test message.": "टेस्ट के लिए सही ईमेल पता लिखें।",
  "Enter a valid sender email address (e.g. hello@example.com)":
    "सही ईमेल पता लिखें (जैसे hello@example.com)",
  "Enter a valid TCP port (e.g. 587 or 465)": "सही पोर्ट लिखें (जैसे 587 या 465)",
  "Enter it again: the stored one is for another address":
    "इसे फिर से दर्ज करें: सहेजा हुआ किसी दूसरे पते के लिए है",
  "Enter the password again: the stored one is for another server or user":
    "पासवर्ड फिर डालें: सेव वाला किसी और सर्वर या यूज़र का है",
  "Enter your SMTP server hostname (e.g. smtp.example.com)":
    "SMTP सर्वर का नाम लिखें (जैसे smtp.example.com)",
  "Failed to save SMS settings: {t}": "SMS सेटिंग सेव नहीं हुई: {t}",
  "From email address *": "भेजने वाला ईमेल *",
  "From Name / Brand": "भेजने वाले का नाम / ब्रांड",
  "From Number / Sender ID": "भेजने वाला नंबर / ID",
  "Guest Password Resets": "मेहमान का पासवर्ड रीसेट",
  "Guests receive SMS claim links and ready notifications via Twilio, Vonage, MessageBird or your webhook.":
    "मेहमानों को Twilio, Vonage, MessageBird या आपके वेबहुक से SMS मिलते हैं।",
  "Hides the Stock navigation item and all stock fields so daily service stays simple.":
    "स्टॉक का मेन्यू और खाने छिप जाते हैं, काम आसान रहता है।",
  "HTTP Method": "HTTP मेथड",
  "Kitchen KDS Delivery Dock (/kds)": "किचन का डिलीवरी हिस्सा (/kds)",
  "Live API Access Key": "लाइव API की",
  "Live test SMS dispatched!": "टेस्ट SMS भेजा!",
  "Mail server rejected connection.": "मेल सर्वर ने कनेक्शन नहीं माना।",
  "Manual controls work normally; AI buttons explain how to enable managed or custom provider mode here.":
    "सब कुछ हाथ से चलता है; AI बटन बताते हैं कि इसे कैसे चालू करें।",
  "Menu Admin": "मेन्यू एडमिन",
  "Menu Recipes": "डिश की रेसिपी",
  "Navigation Bar": "नेविगेशन पट्टी",
  "Open Stock & Inventory": "स्टॉक और इन्वेंटरी खोलें",
  "Originator (From)": "भेजने वाला",
  "Outgoing email delivery": "ईमेल भेजना",
  "Paper Menu Scanner": "मेन्यू स्कैनर",
  "Paper Tag Mode Active:": "पर्ची वाला मोड:",
  "Plain (Port 25)": "बिना एन्क्रिप्शन (पोर्ट 25)",
  "Please enter a destination phone number for testing.": "टेस्ट के लिए फ़ोन नंबर लिखें।",
  "Port *": "पोर्ट *",
  "POS & Guest QR Availability": "POS और मेहमान मेन्यू पर उपलब्धता",
  "POS Online Orders": "POS ऑनलाइन ऑर्डर",
  "Powers plain-language Settings help, paper menu scanning, menu descriptions & allergen hints, report explanations and prep forecasts.":
    "सेटिंग्स में मदद, काग़ज़ के मेन्यू की स्कैनिंग, डिश का विवरण और एलर्जी, रिपोर्ट और तैयारी का अनुमान।",
  "Reports Ask AI": "रिपोर्ट में AI से पूछें",
  "Save SMS Settings": "SMS सेटिंग सेव करें",
  "Saved email settings ({t})": "ईमेल सेटिंग सेव हुई ({t})",
  "Send a test email": "टेस्ट ईमेल भेजें",
  "Send from your own domain through your mail provider's SMTP service.":
    "अपने डोमेन से SMTP के ज़रिए भेजें।",
  "Send Test SMS": "टेस्ट SMS भेजें",
  "Send verification email": "जाँच का ईमेल भेजें",
  "Sender display name": "भेजने वाले का नाम",
  "Sending test…": "टेस्ट भेज रहे हैं…",
  "Sends digital car-claim links and vehicle-ready texts; falls back cleanly to printable QR paper tags when off.":
    "गाड़ी का लिंक और 'तैयार' SMS भेजता है; बंद हो तो QR वाली पर्ची छपती है।",
  "Settings Assistant": "सेटिंग्स सहायक",
  "Share your own unique Direct Online Ordering link where customers pay directly through your configured payment providers.":
    "अपना सीधा ऑर्डर लिंक भेजें। ग्राहक आपके पेमेंट गेटवे से सीधे पैसे देते हैं।",
  "Shows Stock in navigation, deducts recipe ingredients automatically when dishes sell, and shows low-stock badges on POS & Guest QR.":
    "स्टॉक मेन्यू दिखता है, बिक्री पर सामान अपने आप घटता है, और कम स्टॉक POS व मेहमान मेन्यू पर दिखता है।",
  "Simulation / Demo": "डेमो",
  "SMS & Text Messaging Provider": "SMS प्रोवाइडर",
  "SMS gateway for valet & arrival alerts": "वैले और आगमन के SMS",
  "SMS gateway settings saved successfully!": "SMS सेटिंग सेव हुई!",
  "SMS Service Provider": "SMS प्रोवाइडर",
  "SMS test failed: {t}": "SMS टेस्ट नहीं हुआ: {t}",
  "SMTP host *": "SMTP होस्ट *",
  "SMTP password": "SMTP पासवर्ड",
  "SMTP username *": "SMTP यूज़रनेम *",
  "SMTP username is required": "SMTP यूज़रनेम ज़रूरी है",
  "Stock & Purchase Orders (/stock)": "स्टॉक और ख़रीद ऑर्डर (/stock)",
  "Stock tracking is active. Manage ingredients, suppliers, stock counts and dish recipes on Stock.":
    "स्टॉक चालू है। सामान, सप्लायर, गिनती और रेसिपी स्टॉक में सँभालें।",
  "Stock, recipes (BOM) & portion tracking": "स्टॉक, रेसिपी और पोर्शन",
  "Test email delivered via {t} ({n}ms)": "टेस्ट ईमेल पहुँचा: {t} ({n}ms)",
  "Test phone number": "टेस्ट का फ़ोन नंबर",
  "Today Prep Forecast": "आज की तैयारी का अनुमान",
  "Track stock and inventory": "स्टॉक का हिसाब रखें",
  "Turn on the switch above whenever you are ready to track portion limits or ingredient recipes.":
    "पोर्शन या रेसिपी का हिसाब रखना हो तो ऊपर का स्विच चालू करें।",
  "Unable to verify mail settings.": "मेल सेटिंग की जाँच नहीं हुई।",
  "Unsaved SMS changes": "SMS के बदलाव सेव नहीं",
  "Valet attendants hand guests a printable QR paper claim ticket instead.":
    "वैले मेहमान को QR वाली पर्ची देता है।",
  "Valet Car Intake (/valet)": "वैले में गाड़ी लेना (/valet)",
  "Vehicle Ready Alerts": "गाड़ी तैयार की सूचना",
  "Vehicle Ready at Entrance SMS": "गाड़ी गेट पर आने का SMS",
  "Vonage API Key": "Vonage API की",
  "Want to sell directly online without Zomato or Swiggy commissions?":
    "Zomato या Swiggy को कमीशन दिए बिना ऑनलाइन बेचना चाहते हैं?",
  "When SMS is not configured or disabled, the app automatically generates high-contrast, printable paper claim receipts with scannable QR codes for customers.":
    "SMS बंद हो तो ऐप QR कोड वाली साफ़ पर्ची बनाता है।",
  "Your head office decides about delivery apps, SMS and email":
    "डिलीवरी ऐप, SMS और ईमेल आपका हेड ऑफ़िस तय करता है",
  "Your own mail server (custom SMTP)": "अपना मेल सर्वर (SMTP)",
  "Zero server setup — uses Dizodad's managed mail relay with your restaurant name as the sender display name.":
    "कोई सर्वर सेटअप नहीं — Dizodad आपके रेस्टोरेंट के नाम से ईमेल भेजता है।",
  "No email can leave yet. This installation has no mail server: enter your own here, or ask whoever looks after it.":
    "अभी कोई ई-मेल नहीं जा सकता। इस इंस्टॉलेशन में मेल सर्वर नहीं है: यहाँ अपना डालें, या इसकी देखभाल करने वाले से पूछें।",
  "No email can leave yet. Enter your mail server.": "अभी कोई ई-मेल नहीं जा सकता। अपना मेल सर्वर डालें।",
  "No text message can leave yet: enter the keys of your SMS service.":
    "अभी कोई SMS नहीं जा सकता: अपनी SMS सेवा की कुंजियाँ डालें।",
};
