/**
 * Maps the English wording of the payment settings screens to Hindi, with the English text itself
 * as the key. Property lookup is exact, so emoji, arrows, curly quotes and the "…" character in a
 * key count too, and rewording one leaves its Hindi entry unreachable under the new text. Names in
 * braces stand for run-time values and must survive translation, though their order may change:
 * the unreachable-terminal message puts {x2} before {x}. Some entries are sentence halves, such as
 * the Cashfree signing text ending in "आपकी" and its partner starting "(ऊपर) से", so edit such
 * pairs together. Prefixes like whsec_ and rzp_test_ stay untranslated.
 */
export const TEXTS = {
  "{t} API verified": "{t} API सही है",
  "{t} rejected credentials": "{t} ने की नहीं मानी",
  "{t} verification error: {t2}": "{t} की जाँच में गड़बड़ी: {t2}",
  "{x} Per-Location Webhook URL": "{x} का वेबहुक पता",
  "↻ Refresh Webhook Logs": "↻ सूचनाएँ ताज़ा करें",
  "▲ Hide Gateways": "▲ गेटवे छिपाएँ",
  "▼ Show Gateways": "▼ गेटवे दिखाएँ",
  "⚠️ Add Vision AI Key Below (or in Settings → AI)": "⚠️ नीचे AI की डालें (या सेटिंग्स → AI में)",
  "⚠️ Localhost / LAN IPs are not reachable from Cashfree, Razorpay, or Stripe servers — enter a public https:// WAN URL.":
    "⚠️ Cashfree, Razorpay या Stripe localhost तक नहीं पहुँचते — पब्लिक https:// पता डालें।",
  "⚡ Use Active WAN Tunnel": "⚡ चालू टनल लें",
  "⚡ Verify {x} Keys": "⚡ {x} की जाँचें",
  "⚡ Verify {x} Live API": "⚡ {x} लाइव जाँचें",
  "⚡ Verify IFSC / Bank Live": "⚡ IFSC / बैंक जाँचें",
  "⚡ Verify Live": "⚡ लाइव जाँचें",
  "🇮🇳 Razorpay {t} API QR Active": "🇮🇳 Razorpay {t} QR चालू",
  "🇮🇳 Razorpay Dynamic UPI QR & Online Card Gateway": "🇮🇳 Razorpay UPI QR और ऑनलाइन कार्ड",
  "🇮🇳 Razorpay Live API QR": "🇮🇳 Razorpay लाइव QR",
  "🇮🇳 Razorpay Payments": "🇮🇳 Razorpay पेमेंट",
  "✏️ Custom WAN Domain Active": "✏️ अपना डोमेन चालू",
  "✓ Copied {t}": "✓ कॉपी हुआ: {t}",
  "✓ Dedicated {x} Key Set": "✓ {x} की अलग की लगी है",
  "✓ Direct NPCI QR mode — requires cashier/manager UTR crosscheck in Live mode.":
    "✓ सीधा QR — असली पेमेंट में कैशियर/मैनेजर को UTR मिलाना होगा।",
  "✓ NPCI UPI QR preview generated for {x}": "✓ {x} का UPI QR बना",
  "✓ Verified & saved {x} to database!": "✓ {x} जाँचकर सेव हुआ!",
  "🌍 Deployed Live Website Domain": "🌍 वेबसाइट का डोमेन",
  "🌍 Public App Domain (Never localhost)": "🌍 ऐप का पब्लिक डोमेन (localhost नहीं)",
  "🌐 Per-Location Public WAN Webhook Endpoint ({x})": "🌐 रेस्टोरेंट का वेबहुक पता ({x})",
  "🏦 2. Settlement Bank Account & Card Acceptance Routing": "🏦 2. बैंक खाता और कार्ड पेमेंट",
  "🏦 Direct Bank VPA (Manual UPI ID)": "🏦 सीधे बैंक में (अपनी UPI ID)",
  "🏦 Direct Bank VPA Mode": "🏦 सीधे बैंक वाला तरीका",
  "💳 Stripe Card Processing": "💳 Stripe कार्ड पेमेंट",
  "💾 Save {x}": "💾 {x} सेव करें",
  "💾 Verify & Save": "💾 जाँचें और सेव करें",
  "💾 Verify & Save Payment Settings": "💾 पेमेंट सेटिंग जाँचें और सेव करें",
  "📟 Counter Card Terminal (EDC / mPOS) & SoftPOS Service (Tap-to-Pay)":
    "📟 काउंटर कार्ड मशीन (EDC / mPOS) और SoftPOS",
  "📡 Recent Payment Gateway Webhook Deliveries ({x})": "📡 हाल की पेमेंट सूचनाएँ ({x})",
  "📡 Select UPI Mode: Live Gateway API (Cashfree / Razorpay) vs Direct Bank VPA":
    "📡 UPI का तरीका चुनें: गेटवे (Cashfree / Razorpay) या सीधा बैंक",
  "📱 1. UPI Payments (Cashfree / Razorpay Dynamic API QR or Direct Bank VPA)":
    "📱 1. UPI पेमेंट (Cashfree / Razorpay QR या सीधा बैंक)",
  "📲 Verify Cashfree SoftPOS": "📲 Cashfree SoftPOS जाँचें",
  "📶 Probe Terminal Endpoint": "📶 मशीन का कनेक्शन जाँचें",
  "📸 Manual UPI Payment Picture Upload & AI Vision Verification": "📸 UPI पेमेंट की फ़ोटो और AI जाँच",
  "🔌 External Card & Payment Gateways, SoftPOS & Counter EDC Terminals (Cashfree, Stripe, Razorpay, Hardware Machine)":
    "🔌 कार्ड और पेमेंट गेटवे, SoftPOS और काउंटर मशीन (Cashfree, Stripe, Razorpay, मशीन)",
  "🔑 Cashfree automatically signs webhooks using your": "🔑 Cashfree वेबहुक पर ख़ुद साइन करता है, आपकी",
  "🔑 No extra secret needed — Cashfree signs webhooks automatically with your API Secret Key.":
    "🔑 अलग सीक्रेट नहीं चाहिए — Cashfree API Secret Key से ख़ुद साइन करता है।",
  "🔑 Secret: None required in Cashfree Portal — Cashfree automatically signs webhooks using your API Secret Key above.":
    "🔑 सीक्रेट: Cashfree पोर्टल में नहीं चाहिए — ऊपर की API Secret Key से ख़ुद साइन होता है।",
  "🔒 Manual VPA is disabled because {x} is active. Guest & POS QR codes are generated live through the {x2} API. Switch to “Direct Bank VPA” below to use a manual UPI ID instead.":
    "🔒 {x} चालू है, इसलिए अपनी UPI ID बंद है। QR {x2} से बनते हैं। अपनी ID के लिए नीचे “सीधे बैंक” चुनें।",
  "🔗 Open Live WAN Webhook Page ↗": "🔗 वेबहुक पेज खोलें ↗",
  "🔗 Test Page ↗": "🔗 टेस्ट पेज ↗",
  "🤖 Vision AI Engine for Screenshot Verification": "🤖 फ़ोटो जाँचने वाला AI",
  "🧪 Sandbox / Test": "🧪 सैंडबॉक्स / टेस्ट",
  "🧪 TEST MODE (rzp_test_)": "🧪 टेस्ट मोड (rzp_test_)",
  "🟢 Active Live WAN Tunnel Detected": "🟢 बाहरी टनल चालू है",
  "🟢 Live Production": "🟢 असली पेमेंट",
  "🟢 LIVE PRODUCTION (rzp_live_)": "🟢 असली पेमेंट (rzp_live_)",
  "🟣 Cashfree (UPI, Card & SoftPOS)": "🟣 Cashfree (UPI, कार्ड और SoftPOS)",
  "🟣 Cashfree {t} API QR Active": "🟣 Cashfree {t} QR चालू",
  "🟣 Cashfree Live API QR + SoftPOS": "🟣 Cashfree लाइव QR + SoftPOS",
  "🟣 Cashfree Payment Gateway — Dynamic UPI QR, Online Card & SoftPOS":
    "🟣 Cashfree — UPI QR, ऑनलाइन कार्ड और SoftPOS",
  "1. Upload Picture After UPI Payment": "1. UPI पेमेंट के बाद फ़ोटो डालें",
  "100% LIVE API VERIFIED": "लाइव API से जाँचा",
  "2. Auto-Verify Uploaded Picture (AI Vision)": "2. फ़ोटो की अपने आप जाँच (AI)",
  "above — no separate webhook secret is needed.": "(ऊपर) से — अलग वेबहुक सीक्रेट नहीं चाहिए।",
  "Account Holder / Business Name *": "खाताधारक / कारोबार का नाम *",
  "Allows snapping or uploading a photo of the customer's paid phone screen to complete manual UPI transactions.":
    "ग्राहक की पेमेंट स्क्रीन की फ़ोटो लेकर UPI पेमेंट पूरा करें।",
  "Any Bank QR": "किसी भी बैंक का QR",
  "Auto-filled on IFSC verify (e.g. My bank)": "IFSC जाँचने पर अपने आप भरता है",
  'Auto-generated for you — click "Copy & Use" and paste into Razorpay Dashboard → Developers → Webhooks → Secret.':
    'अपने आप बनता है — "कॉपी करें और लगाएँ" दबाकर Razorpay Dashboard → Developers → Webhooks → Secret में डालें।',
  "Bank Account Number / IBAN *": "खाता नंबर / IBAN *",
  "Bank IFSC / routing verification failed.": "बैंक कोड की जाँच नहीं हुई।",
  "Bank Name *": "बैंक का नाम *",
  "Bank routing verified successfully.": "बैंक कोड सही है।",
  "Bank verification failed: {t}": "बैंक की जाँच नहीं हुई: {t}",
  "Card Payment Acceptance": "कार्ड से पेमेंट",
  "Card terminal: {t}": "कार्ड मशीन: {t}",
  "Cashfree API credentials failed verification — check App ID & Secret Key.":
    "Cashfree की जाँच नहीं हुई — App ID और Secret Key देखें।",
  "Cashfree Per-Location WAN Webhook URL ({x}):": "Cashfree का वेबहुक पता ({x}):",
  "Cashfree SoftPOS Merchant ID": "Cashfree SoftPOS मर्चेंट ID",
  "Cashfree Webhook": "Cashfree वेबहुक",
  "Cashfree Webhook URL": "Cashfree वेबहुक पता",
  "Checking {x} Live…": "{x} जाँच रहे हैं…",
  "Checking RBI Directory…": "RBI सूची देख रहे हैं…",
  "Configure Stripe Checkout, Razorpay Orders, Cashfree PG, or counter swipe/dip card terminals with live API verification.":
    "Stripe, Razorpay, Cashfree या काउंटर की कार्ड मशीन सेट करें और लाइव जाँचें।",
  "Configure whether staff/guests can upload a photo of the paid UPI phone screen and whether Vision AI automatically verifies the Amount, Receiver & UTR.":
    "स्टाफ़/मेहमान पेमेंट स्क्रीन की फ़ोटो डालें या नहीं, और AI रकम, पाने वाला और UTR ख़ुद जाँचे या नहीं।",
  "Configures Cash, UPI QR (Direct VPA, Cashfree or Razorpay), Stripe/card machines and settlement bank verification.":
    "कैश, UPI QR (सीधा, Cashfree या Razorpay), Stripe/कार्ड मशीन और बैंक सेट करता है।",
  "Connect Cashfree SoftPOS or a counter swipe/dip card machine.":
    "Cashfree SoftPOS या काउंटर की कार्ड मशीन जोड़ें।",
  "Connection Mode": "जुड़ने का तरीका",
  "Could not reach terminal {x} at {x2} from this browser. Ensure the EDC machine is powered on and on the same local network (or enter the slip Approval Code manually at checkout).":
    "{x2} पर मशीन {x} नहीं मिली। देखें कि मशीन चालू और उसी नेटवर्क पर है (या पेमेंट पर पर्ची का Approval Code लिखें)।",
  "Creates single-use fixed-amount UPI QR codes & Razorpay Orders via api.razorpay.com.":
    "api.razorpay.com से तय रकम का एक बार वाला UPI QR बनता है।",
  "Current / Business Account": "चालू / कारोबारी खाता",
  "Direct Bank UPI VPA QR Preview": "सीधे बैंक UPI QR की झलक",
  "Displayed on the customer's UPI app and order payment description.":
    "ग्राहक के UPI ऐप और पेमेंट में दिखता है।",
  "Dynamic UPI QR + Soundbox Voice Alert": "UPI QR + आवाज़ से सूचना",
  "Enable Cashfree SoftPOS (NFC + UPI)": "Cashfree SoftPOS चालू करें (NFC + UPI)",
  "Enable Cashfree SoftPOS Service": "Cashfree SoftPOS चालू करें",
  "Enable Credit / Debit Card checkout (Visa, Mastercard, RuPay, Amex)":
    "क्रेडिट / डेबिट कार्ड चालू करें (Visa, Mastercard, RuPay, Amex)",
  "Enter IFSC": "IFSC डालें",
  "Enter your EDC Terminal LAN IP / Endpoint before pinging.": "पहले कार्ड मशीन का IP / पता डालें।",
  "Environment:": "मोड:",
  "Every restaurant & franchise outlet has its own cryptographically isolated webhook URL scoped to {x}. Localhost is automatically replaced with your public WAN domain or active HTTPS tunnel.":
    "हर आउटलेट का अपना अलग वेबहुक पता है ({x})। localhost अपने आप पब्लिक डोमेन से बदलता है।",
  "Failed to save payment settings: {t}": "पेमेंट सेटिंग सेव नहीं हुई: {t}",
  "for live dynamic API QR codes and automatic payment settlement — or use a direct bank UPI VPA with manager UTR verification. Every credential and IFSC code is verified live against real upstream servers.":
    "से लाइव QR और अपने आप सेटलमेंट — या सीधी बैंक UPI ID, जिसमें मैनेजर UTR जाँचता है। हर की और IFSC असली सर्वर से जाँची जाती है।",
  "Full account number is kept private; receipts only show masked ••••.":
    "पूरा खाता नंबर छिपा रहता है; रसीद पर सिर्फ़ ••••।",
  "Full account number is kept private; receipts only show masked ••••{x}.":
    "पूरा खाता नंबर छिपा रहता है; रसीद पर सिर्फ़ ••••{x}।",
  "Generates order-locked dynamic QR codes through Cashfree's API and auto-confirms POS & Table QR payments in real time.":
    "Cashfree से हर ऑर्डर का QR बनता है और पेमेंट तुरंत पक्का होता है।",
  "Guest Table QR Checkout": "टेबल QR चेकआउट",
  "IFSC Code / Sort Code / SWIFT *": "IFSC / सॉर्ट कोड / SWIFT *",
  "Live & Historical Incoming Money": "आने वाला पैसा: अभी और पहले",
  "Live API QR: {x}": "लाइव QR: {x}",
  "Live Dynamic QR, PG & SoftPOS.": "लाइव QR, ऑनलाइन पेमेंट और SoftPOS।",
  "Live Payment Processing & Gateway Verification (UPI, Card & Cash)":
    "लाइव पेमेंट और गेटवे की जाँच (UPI, कार्ड और कैश)",
  "Live RBI IFSC / SWIFT Directory Check": "IFSC / SWIFT की लाइव जाँच",
  "Live Verified · {x}": "लाइव जाँचा · {x}",
  "Location ID: {x}…": "जगह की ID: {x}…",
  "Managed via {x} Dynamic QR API": "{x} QR से चलता है",
  "Manual Restaurant UPI ID (VPA) *": "अपनी UPI ID (VPA) *",
  "Manual Restaurant UPI ID (VPA) 🔒 Deactivated ({x} API Active)":
    "अपनी UPI ID (VPA) 🔒 बंद ({x} चालू)",
  "Merchant / Payee Display Name": "पाने वाले का नाम",
  "Merchant ID (MID)": "मर्चेंट ID (MID)",
  "NFC Card Tap Only (Visa / Mastercard / RuPay)": "सिर्फ़ NFC कार्ड टैप (Visa / Mastercard / RuPay)",
  "NFC Tap-to-Pay Card + Dynamic UPI QR": "NFC कार्ड टैप + UPI QR",
  "No payment webhook pings recorded yet for {x}. Add your location's WAN URL above in your gateway portal and click “Test Webhook” to verify live delivery!":
    "{x} के लिए अभी कोई सूचना नहीं। ऊपर का पता गेटवे में डालें और “Test Webhook” दबाएँ!",
  "Only needed when connecting Cashfree, Razorpay or Stripe for automatic payment confirmation. Copy these URLs into your gateway dashboard.":
    "सिर्फ़ Cashfree, Razorpay या Stripe से अपने आप पुष्टि के लिए। ये पते गेटवे में डालें।",
  "Open Payments Ledger": "पेमेंट बही खोलें",
  "Order / Ref": "ऑर्डर / संदर्भ",
  "Paste whsec_… from Stripe Dashboard → Webhooks": "Stripe Dashboard → Webhooks से whsec_… डालें",
  "Payee: {x} ({x2})": "पाने वाला: {x} ({x2})",
  "Payment methods, UPI & settlement gateways": "पेमेंट के तरीके, UPI और गेटवे",
  "Payments & Settlement Ledger": "पेमेंट और सेटलमेंट बही",
  "Please enter a valid Bank Account Number / IBAN (at least 6 digits).":
    "सही खाता नंबर / IBAN लिखें (कम से कम 6 अंक)।",
  "Please enter a valid UPI ID (e.g. restaurant@bank)": "सही UPI ID लिखें (जैसे restaurant@bank)",
  'Please enter a valid UPI ID containing "@" (e.g. restaurant@bank) or activate Cashfree / Razorpay.':
    '"@" वाली सही UPI ID लिखें (जैसे restaurant@bank) या Cashfree / Razorpay चालू करें।',
  "Please enter your Bank Account Number and IFSC/SWIFT code for settlement.":
    "सेटलमेंट के लिए खाता नंबर और IFSC/SWIFT लिखें।",
  "Please enter your Bank IFSC / Sort Code / SWIFT.": "बैंक का IFSC / सॉर्ट कोड / SWIFT लिखें।",
  "Preview Direct VPA QR": "सीधे VPA का QR देखें",
  "Public WAN / HTTPS Tunnel Base URL Override (Leave blank in production to use website domain automatically)":
    "पब्लिक HTTPS पता (असल में ख़ाली छोड़ें, वेबसाइट का डोमेन लगेगा)",
  "Publishable Key": "पब्लिक की",
  "Razorpay Per-Location WAN Webhook URL ({x}):": "Razorpay का वेबहुक पता ({x}):",
  "Razorpay Webhook": "Razorpay वेबहुक",
  "Razorpay Webhook URL": "Razorpay वेबहुक पता",
  "Records your settlement bank account on payment ledgers and verifies your IFSC code live against the Reserve Bank of India directory. Online card checkout runs via Cashfree, Razorpay, or Stripe; counter card payments record EDC approval slips.":
    "सेटलमेंट का खाता रखता है और IFSC को RBI की सूची से जाँचता है। ऑनलाइन कार्ड Cashfree, Razorpay या Stripe से, काउंटर पर कार्ड मशीन की पर्ची से।",
  Result: "नतीजा",
  "SANDBOX + LIVE API READY": "सैंडबॉक्स + लाइव API तैयार",
  "Sandbox Mode": "सैंडबॉक्स मोड",
  "Savings Account": "बचत खाता",
  "Secret Key": "सीक्रेट की",
  "Settlement account: {t}": "सेटलमेंट खाता: {t}",
  "Settlement Target:": "पैसा यहाँ जाएगा:",
  "Shows live Cashfree, Razorpay & Stripe portal test pings and signed payment callbacks received for this location.":
    "इस जगह को मिले Cashfree, Razorpay और Stripe के टेस्ट और पेमेंट।",
  "SoftPOS Acceptance Mode": "SoftPOS पेमेंट का तरीका",
  "SoftPOS App / NFC Tap-to-Pay (Cloud Push)": "SoftPOS ऐप / टैप पेमेंट (क्लाउड)",
  "SoftPOS Cloud Endpoint / Device IP": "SoftPOS क्लाउड पता / डिवाइस IP",
  "SoftPOS Device / Agent ID": "SoftPOS डिवाइस ID",
  "Stripe generates a whsec_… secret after you add this URL in Stripe Portal.":
    "यह पता Stripe में जोड़ने पर whsec_… सीक्रेट मिलता है।",
  "Stripe generates this whsec_… key after you add your location Webhook URL below in Stripe Dashboard → Developers → Webhooks.":
    "नीचे का वेबहुक पता Stripe Dashboard → Developers → Webhooks में जोड़ने पर whsec_… की मिलती है।",
  "Stripe Location Webhook URL": "Stripe का वेबहुक पता",
  "Stripe Location Webhook URL:": "Stripe का वेबहुक पता:",
  "Stripe Webhook": "Stripe वेबहुक",
  "Stripe Webhook URL": "Stripe वेबहुक पता",
  "Stripe whsec_ signing secret active ✓": "Stripe whsec_ साइनिंग सीक्रेट चालू ✓",
  "Supported UPI Apps:": "चलने वाले UPI ऐप:",
  "Terminal / SoftPOS Provider": "मशीन / SoftPOS प्रोवाइडर",
  "Terminal ID (TID)": "टर्मिनल ID (TID)",
  "Terminal IP / Port": "मशीन का IP / पोर्ट",
  "Test Mode": "टेस्ट मोड",
  "The fields below are needed as long as the switch above is on. Without an account to enter, switch it off and save again.":
    "जब तक ऊपर का स्विच चालू है, नीचे की जानकारी ज़रूरी है। खाता नहीं देना है तो इसे बंद करके फिर सेव करें।",
  "To enable Auto-Verify Uploaded Picture (AI Vision), enter a Vision API Key (e.g. Google Gemini or OpenAI) or configure Settings → AI first.":
    "फ़ोटो की जाँच के लिए AI की डालें या पहले सेटिंग्स → AI सेट करें।",
  "UPI payments: {t}": "UPI पेमेंट: {t}",
  "USB Serial": "USB सीरियल",
  "Verified & Processed OK": "जाँचा और पूरा",
  "Verifying Live API…": "लाइव जाँच रहे हैं…",
  "Vision AI reads the paid screen of any UPI app, compares the paid amount, the receiver and the 12-digit UTR, blocks replayed screenshots and closes the bill by itself.":
    "AI पेमेंट स्क्रीन पढ़कर रकम, पाने वाला और 12 अंकों का UTR मिलाता है, पुरानी फ़ोटो रोकता है और बिल बंद करता है।",
  "Vision API Key *": "AI की API की *",
  "Vision Provider": "AI प्रोवाइडर",
  "Webhook URLs & payment delivery logs": "वेबहुक पते और पेमेंट की सूचनाएँ",
  "When Cashfree or Razorpay is activated, manual UPI IDs are automatically disabled so every POS & Table QR bill generates a fresh order-linked QR directly via the provider API.":
    "Cashfree या Razorpay चालू होने पर अपनी UPI ID बंद रहती है और हर बिल का नया QR बनता है।",
  "WiFi / Local LAN": "वाई-फ़ाई / लोकल नेटवर्क",
  "Zero-Signup Demo & Live Payment Gateways (UPI, Card & Cash)":
    "बिना साइन-अप डेमो और लाइव पेमेंट (UPI, कार्ड और कैश)",
  "✓ Using {x} Key from AI Settings": "✓ AI सेटिंग्स की {x} कुंजी इस्तेमाल हो रही है",
  "Vision API Key (Optional — leave blank to use AI Settings)":
    "Vision API कुंजी (वैकल्पिक — खाली छोड़ें तो AI सेटिंग्स वाली चलेगी)",
  "Inherited from Settings → AI ({x})": "सेटिंग्स → AI से ({x})",
  "payment settings": "भुगतान सेटिंग",
  "The till doesn't send bills to the machine: staff type the amount there, and take the payment as Card here. These details are kept for your records.":
    "टिल मशीन को बिल नहीं भेजता: स्टाफ़ रकम मशीन पर डालता है और यहाँ कार्ड पेमेंट लेता है। ये जानकारी आपके रिकॉर्ड के लिए है।",
};
