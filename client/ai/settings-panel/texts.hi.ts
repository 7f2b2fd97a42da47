/**
 * Maps English interface text to Hindi, with the full English wording as the key, so a changed
 * comma or arrow there makes a different key. Names in braces are slots and must survive
 * translation, though they may move: "{n} ({n2}) for a {n3}-page menu" starts with {n3} in Hindi.
 * Some keys are pieces of a longer sentence, such as "Think of an" or "below to activate", so
 * their values must read well beside their neighbours. Model names, key prefixes and /ai-gateway
 * stay untranslated because readers must recognise them exactly. Features needs no quotes, being a
 * valid identifier.
 */
export const TEXTS = {
  ", and your key is stored securely on our server (never exposed to staff browsers).":
    ", और कुंजी हमारे सर्वर पर सुरक्षित रहती है (स्टाफ़ को कभी नहीं दिखती)।",
  ". You are ready to scan paper menus and generate dish photos!":
    "। अब आप मेन्यू स्कैन कर सकते हैं और फ़ोटो बना सकते हैं!",
  "· Dish Photos:": "· डिश की फ़ोटो:",
  "· Dish Videos:": "· डिश के वीडियो:",
  "{n} ({n2}) for a {n3}-page menu": "{n3} पन्नों के मेन्यू के {n} ({n2})",
  "{n} ({n2}) per AI dish photo": "हर AI डिश फ़ोटो {n} ({n2})",
  "{n} ({n2}) prepaid credit": "{n} ({n2}) पहले जमा करें",
  "{n} ({n2}) prepaid starter credit": "शुरू में {n} ({n2}) जमा करें",
  "{t} isn't set up for this restaurant yet. Ask your admin to add a key in Settings → AI assistant.":
    "इस रेस्टोरेंट में {t} अभी सेट नहीं है। एडमिन से सेटिंग्स → AI सहायक में कुंजी डलवाएँ।",
  "{t} isn't set up yet. Add a key in Settings → AI assistant.":
    "{t} अभी सेट नहीं है। सेटिंग्स → AI सहायक में कुंजी डालें।",
  "{x} API key": "{x} API कुंजी",
  "{x} handles text, dish photos & videos, but cannot read paper menu photos — pick OpenAI or Google Gemini for Paper Menu Scanning.":
    "{x} टेक्स्ट, फ़ोटो और वीडियो करता है, पर मेन्यू की फ़ोटो नहीं पढ़ता — स्कैन के लिए OpenAI या Google Gemini चुनें।",
  "{x} key saved": "{x} कुंजी सेव है",
  "{x} key saved on server ({x2}). Leave blank to keep it, or paste a new key below to replace it.":
    "{x} कुंजी सर्वर पर सेव है ({x2})। रखनी हो तो ख़ाली छोड़ें, बदलनी हो तो नीचे नई डालें।",
  "{x} on server ({x2}). Leave blank to keep it, or paste a new key below to replace it.":
    "{x} सर्वर पर है ({x2})। रखने के लिए खाली छोड़ें, या बदलने के लिए नीचे नई कुंजी डालें।",
  "→ pick your provider → paste your copied key → click":
    "→ प्रोवाइडर चुनें → कॉपी की हुई कुंजी डालें → दबाएँ",
  "⚠️ You have unsaved changes — click": "⚠️ बदलाव सेव नहीं हुए — दबाएँ",
  "✨ Universal Automatic Models Active — No manual model selection needed":
    "✨ मॉडल अपने-आप चुने जाते हैं",
  "✨ Use Automatic Universal Models": "✨ मॉडल अपने-आप चुनें",
  "🎬 Videos": "🎬 वीडियो",
  "💡 Tip: You only need ONE key! A single": "💡 सुझाव: बस एक कुंजी चाहिए! एक ही",
  "💳 Add credit / open billing ↗": "💳 क्रेडिट जोड़ें / बिलिंग खोलें ↗",
  "📷 Menu Scan": "📷 मेन्यू स्कैन",
  "🔑 How to get an AI Key?": "🔑 AI कुंजी कैसे लें?",
  "🔑 How to get an API key": "🔑 API कुंजी कैसे लें",
  "🖼️ Photos": "🖼️ फ़ोटो",
  "1 Key → 100+ AI Models": "1 कुंजी → 100+ AI मॉडल",
  "1. Open {x} Account ↗": "1. {x} खाता खोलें ↗",
  "2. Create API Key ↗": "2. API कुंजी बनाएँ ↗",
  "Add a small credit balance.": "थोड़ा क्रेडिट जोड़ें।",
  "Add a small prepaid balance under billing.": "बिलिंग में थोड़ा बैलेंस जोड़ें।",
  "Add payment details and load $5 of prepaid credit.": "पेमेंट की जानकारी दें और $5 का क्रेडिट जोड़ें।",
  "Advanced Provider mode": "Advanced Provider मोड",
  "Advanced: choose specific model ▾": "उन्नत: ख़ास मॉडल चुनें ▾",
  "AI assistant tools are turned off. Staff can still enter dishes, CSV imports, expenses, stock counts, and reports manually without any AI calls.":
    "AI के औज़ार बंद हैं। स्टाफ़ डिश, CSV, ख़र्च, स्टॉक और रिपोर्ट हाथ से भर सकता है।",
  "AI assistant turned off": "AI सहायक बंद हुआ",
  "AI Dish Photo (each)": "AI फ़ोटो (हर एक)",
  "All structured AI tasks (menu import, descriptions, translations, allergen suggestions, receipt OCR, invoice/count reconciliation, and grounded report Q&A) run through /ai-gateway using your login session. No API keys ever enter the browser, and per-minute rate limits & daily quotas apply automatically.":
    "AI के सारे काम (मेन्यू पढ़ना, विवरण, अनुवाद, एलर्जी, रसीद, इनवॉइस और गिनती, रिपोर्ट के सवाल) आपके लॉगिन से /ai-gateway पर चलते हैं। ब्राउज़र में कोई API कुंजी नहीं आती; प्रति मिनट और रोज़ की सीमा अपने-आप लगती है।",
  "are stored in the server-side vault (never returned to browsers) and shared through the authorized AI gateway for permitted staff.":
    "सर्वर पर सुरक्षित रहती हैं (ब्राउज़र को कभी नहीं मिलतीं) और अनुमति वाले स्टाफ़ के काम आती हैं।",
  "Ask your admin to change the AI keys in Settings → AI assistant.":
    "एडमिन से सेटिंग्स → AI सहायक में कुंजियाँ बदलवाएँ।",
  "below to activate": "नीचे, ताकि चालू हो",
  "Best Start": "शुरुआत के लिए सबसे अच्छा",
  "Billing / Usage ↗": "बिलिंग / इस्तेमाल ↗",
  "Bring your own API key in private browser session memory.": "अपनी API कुंजी इस ब्राउज़र के सत्र में रखें।",
  "Bring your own provider key (stored server-side with redaction).":
    "अपने प्रोवाइडर की कुंजी लाएँ (सर्वर पर सुरक्षित)।",
  "Budget Photos & Videos": "सस्ती फ़ोटो और वीडियो",
  "Change the AI keys in Settings → AI assistant.": "AI कुंजियाँ सेटिंग्स → AI सहायक में बदलें।",
  "Checking your AI key and balance…": "AI कुंजी और बैलेंस जाँचे जा रहे हैं…",
  "Choose {x}": "{x} चुनें",
  "Choose a photo or PDF first.": "पहले फ़ोटो या PDF चुनें।",
  "Choose at least one menu photo or PDF.": "कम से कम एक मेन्यू फ़ोटो या PDF चुनें।",
  "choose OpenAI, Google Gemini, or xAI Grok to scan paper menu photos & receipts.":
    "मेन्यू और रसीद की फ़ोटो पढ़ने के लिए OpenAI, Google Gemini या xAI Grok चुनें।",
  "Click Refresh to query all live models available on your {x} account.":
    "अपने {x} खाते के सभी मॉडल देखने के लिए रिफ़्रेश दबाएँ।",
  "Click Refresh to query live image/video models from {x}.":
    "{x} के फ़ोटो/वीडियो मॉडल देखने के लिए रिफ़्रेश दबाएँ।",
  "Copy it and paste it into Dizodad under the text AI.": "कॉपी करके Dizodad में टेक्स्ट AI में डालें।",
  "Copy it and paste it into Dizodad.": "कॉपी करके Dizodad में डालें।",
  "Copy it at once, because OpenAI shows it only once, and paste it into Dizodad.":
    "तुरंत कॉपी करें, क्योंकि OpenAI इसे एक ही बार दिखाता है, और Dizodad में डालें।",
  "Copy it, come back to Dizodad, switch to Advanced Provider mode and paste it.":
    "कॉपी करें, Dizodad में लौटें, Advanced Provider मोड चुनें और डालें।",
  "Could not save AI settings": "AI सेटिंग्स सेव नहीं हुईं",
  "Create a key. It begins with sk-or-.": "कुंजी बनाएँ। वह sk-or- से शुरू होती है।",
  "Create a new secret key. It begins with sk-.": "नई कुंजी बनाएँ। वह sk- से शुरू होती है।",
  "Create an API key there. It begins with AIza.": "वहाँ API कुंजी बनाएँ। वह AIza से शुरू होती है।",
  "Create an API key. It begins with xai-.": "API कुंजी बनाएँ। वह xai- से शुरू होती है।",
  "Create an interface key and copy it.": "कुंजी बनाएँ और कॉपी करें।",
  "Create an OpenAI Platform account. Its billing is separate from a chat subscription.":
    "OpenAI Platform खाता बनाएँ। इसका बिल चैट सब्सक्रिप्शन से अलग है।",
  "Creates new AI food photos and dish videos (not used for reading paper menus).":
    "डिश की नई फ़ोटो और वीडियो बनाता है (मेन्यू पढ़ने के लिए नहीं)।",
  "Default · zero API keys in browser; uses Dizodad server relay & daily quotas.":
    "डिफ़ॉल्ट · ब्राउज़र में कोई कुंजी नहीं; Dizodad का सर्वर और रोज़ की सीमा।",
  "Demo account — your key is private to this session.": "डेमो खाता — आपकी कुंजी केवल इस सत्र में है।",
  "Dish Photo & Video Generation AI": "डिश की फ़ोटो और वीडियो का AI",
  "Dizodad adds 0% markup": "Dizodad कुछ अतिरिक्त नहीं लेता",
  "Enter your {x} API key before saving, or pick a provider that already has a ✓ saved key.":
    "सेव करने से पहले {x} की API कुंजी डालें, या ✓ वाला प्रोवाइडर चुनें।",
  "Fast menu scanning, plus dish photos and short promotional videos.":
    "तेज़ मेन्यू स्कैन, साथ में फ़ोटो और छोटे वीडियो।",
  "Fast Vision, Photos & Videos": "तेज़ स्कैन, फ़ोटो और वीडियो",
  Features: "सुविधाएँ",
  "Final Step inside Dizodad": "Dizodad में आख़िरी क़दम",
  "Free models available, or ~$5 (~₹420) top-up": "मुफ़्त मॉडल हैं, या ~$5 (~₹420) जोड़ें",
  "Free tier available (no card needed to start)": "मुफ़्त स्तर है (कार्ड के बिना शुरू करें)",
  "Free tier, or < ₹1 (~$0.01) for a 5-page menu": "मुफ़्त, या 5 पन्नों के < ₹1 (~$0.01)",
  "Free to ~₹2 (~$0.02) depending on chosen model": "मॉडल के हिसाब से मुफ़्त से ~₹2 (~$0.02)",
  "Get a key ↗": "कुंजी लें ↗",
  "Hide active AI assistant tools across Menu, Expenses, Stock & Reports.":
    "मेन्यू, ख़र्च, स्टॉक और रिपोर्ट में AI के औज़ार छिपाएँ।",
  "High-Accuracy Vision & Photos": "सटीक स्कैन और फ़ोटो",
  "How to Get an AI Key (Step-by-Step Guide)": "AI कुंजी कैसे लें (क़दम-दर-क़दम)",
  "How to get an AI Key?": "AI की कैसे लें?",
  "How to get an API key": "API की कैसे लें",
  "Image & PDF → Text model (Paper Menu Scan & OCR)": "फ़ोटो और PDF → टेक्स्ट मॉडल (मेन्यू स्कैन)",
  "Image & video AI": "फ़ोटो और वीडियो AI",
  "Image → Text not supported on {x}:": "{x} फ़ोटो से टेक्स्ट नहीं पढ़ता:",
  "Image and video AI provider": "फ़ोटो और वीडियो AI का प्रोवाइडर",
  "in the gitignored": "इस फ़ाइल में (git से बाहर):",
  "It is stored only in this browser, is never shared with other testers, and is deleted automatically when you log out. Requests are routed with quota checks and secret redaction.":
    "यह केवल इस ब्राउज़र में रहती है, किसी से साझा नहीं होती और लॉग आउट पर मिट जाती है।",
  "It takes about 2 minutes: choose Advanced Provider mode, create a key with Google Gemini (free tier), OpenAI, xAI Grok, MiniMax or OpenRouter, paste it, click Test and save. Staff never see AI buttons that don't work in the meantime.":
    "क़रीब 2 मिनट लगते हैं: Advanced Provider मोड चुनें, Google Gemini (मुफ़्त स्तर), OpenAI, xAI Grok, MiniMax या OpenRouter से कुंजी बनाएँ, डालें, जाँचें और सेव करें। तब तक स्टाफ़ को AI के बटन नहीं दिखते।",
  "Key format:": "कुंजी का रूप:",
  "key works for Paper Menu Scanning, Dish Descriptions, Translations, Receipt OCR, and AI Dish Photos.":
    "कुंजी से मेन्यू स्कैन, विवरण, अनुवाद, रसीद पढ़ना और डिश की फ़ोटो — सब चलता है।",
  "Keys saved here for": "यहाँ सेव की गई कुंजियाँ, इसके लिए:",
  "like a private password that lets Dizodad talk directly to Google, OpenAI, xAI, or MiniMax on your behalf. You pay the AI company directly only for what you use —":
    "एक निजी पासवर्ड जैसी है, जिससे Dizodad आपकी ओर से सीधे Google, OpenAI, xAI या MiniMax से बात करता है। आप AI कंपनी को केवल इस्तेमाल के पैसे देते हैं —",
  "Loaded {n} live media models from {x} server": "{x} से {n} फ़ोटो/वीडियो मॉडल मिले",
  "Loaded {n} live models from {x} server (newest first)": "{x} से {n} मॉडल मिले (नए पहले)",
  "Low-cost dish photos and videos. To read menu photos, pair it with Gemini or OpenAI.":
    "कम ख़र्च में फ़ोटो और वीडियो। मेन्यू पढ़ने के लिए साथ में Gemini या OpenAI लें।",
  "Managed AI is enabled by placing": "Managed AI चालू करने के लिए रखें:",
  "Managed AI isn't switched on for this server, so AI tools need your own API key from an AI provider.":
    "इस सर्वर पर Managed AI चालू नहीं, इसलिए आपकी अपनी API कुंजी चाहिए।",
  "Menu Photo Scanning, OCR & Text:": "मेन्यू स्कैन और टेक्स्ट:",
  "model id": "मॉडल का नाम",
  "New to AI API keys?": "API कुंजी पहली बार?",
  "Not configured on server": "सर्वर पर सेट नहीं",
  "Not offered by {x}": "{x} में उपलब्ध नहीं",
  "Not supported for photo/PDF scanning (text only)": "फ़ोटो/PDF स्कैन नहीं (केवल टेक्स्ट)",
  "Not supported on {x}": "{x} पर नहीं चलता",
  "One account for models of many makers. Text and menu scanning only.":
    "कई कंपनियों के मॉडल एक खाते में। केवल टेक्स्ट और मेन्यू स्कैन।",
  "Open Google AI Studio and sign in with your Google account.":
    "Google AI Studio खोलें और अपने Google खाते से साइन इन करें।",
  "Open OpenRouter and sign in.": "OpenRouter खोलें और साइन इन करें।",
  "Open the xAI console and sign in.": "xAI कंसोल खोलें और साइन इन करें।",
  "Optional: add $5 of credit for paid models.": "चाहें तो: सशुल्क मॉडल के लिए $5 का क्रेडिट जोड़ें।",
  "Optional: add billing in AI Studio when you need more than the free daily limits, or videos.":
    "चाहें तो: मुफ़्त सीमा से ज़्यादा या वीडियो के लिए AI Studio में बिलिंग जोड़ें।",
  "Paste it under the image and video AI (or the text AI) in Dizodad.":
    "Dizodad में फ़ोटो और वीडियो AI (या टेक्स्ट AI) में डालें।",
  "Photo → Video model (animates dish photos)": "फ़ोटो → वीडियो मॉडल",
  "Pick one provider and paste one key. Dizodad automatically chooses universal multimodal models that handle menu photo scanning, dish research, descriptions, receipts, and dish photos.":
    "एक प्रोवाइडर चुनें और एक कुंजी डालें। Dizodad मेन्यू स्कैन, विवरण, रसीद और फ़ोटो के लिए मॉडल ख़ुद चुनता है।",
  "Powers paper menu photo scanning, online dish research, descriptions, receipt OCR, and report Q&A.":
    "मेन्यू स्कैन, डिश की खोज, विवरण, रसीद पढ़ना और रिपोर्ट के सवाल।",
  "Querying live image/video models from {x} server…": "{x} से फ़ोटो/वीडियो मॉडल पूछे जा रहे हैं…",
  "Querying live models from {x} server…": "{x} से मॉडल पूछे जा रहे हैं…",
  "Quick Cost & Capability Comparison (Tentative Estimates)": "कीमत और सुविधाओं की तुलना (अनुमान)",
  "Recommended for Beginners · Free Tier": "शुरुआत के लिए बढ़िया · मुफ़्त",
  "Refresh models": "मॉडल फिर से देखें",
  "Refresh models from server": "सर्वर से मॉडल फिर से देखें",
  "Save AI settings": "AI सेटिंग्स सेव करें",
  "Save for this session": "इस सत्र के लिए सेव करें",
  "Saved — now using {x} ({x2})": "सेव हुआ — अब {x} ({x2})",
  "Saved — now using {x} for this session": "सेव हुआ — इस सत्र में अब {x}",
  "Saved ({x}) — paste new key to replace": "सेव है ({x}) — बदलने के लिए नई कुंजी डालें",
  "Saved on server ({x}). Leave blank to keep it, or paste a new key below to replace it.":
    "सर्वर पर सेव है ({x})। रखनी हो तो ख़ाली छोड़ें, बदलनी हो तो नीचे नई डालें।",
  "Scan 5-Page Paper Menu": "5 पन्नों का मेन्यू स्कैन",
  "See plain-English steps, direct account links, and tentative costs per provider (Google Gemini has a free tier).":
    "हर प्रोवाइडर के आसान क़दम, सीधे लिंक और अनुमानित ख़र्च देखें (Google Gemini में मुफ़्त स्तर है)।",
  "Set up Image & video AI": "फ़ोटो और वीडियो AI सेट करें",
  "Set up Text AI": "टेक्स्ट AI सेट करें",
  "Sign up on the MiniMax platform and verify the account.":
    "MiniMax पर साइन अप करें और खाता सत्यापित करें।",
  "Simple Managed AI": "आसान AI",
  "Simple Managed AI mode saved": "आसान AI मोड सेव हुआ",
  "Simple Managed AI status": "आसान AI की स्थिति",
  "Small pay-as-you-go top-up": "थोड़ा प्रीपेड क्रेडिट",
  "Starter Cost": "शुरुआती ख़र्च",
  "Step-by-Step Setup & Direct Account Links": "क़दम-दर-क़दम सेटअप और सीधे लिंक",
  "Switch to {t}": "{t} पर जाएँ",
  "Switch to Advanced Provider mode": "अपनी की वाले मोड पर जाएँ",
  "Technical details for the server administrator": "सर्वर एडमिन के लिए तकनीकी जानकारी",
  "Tentative estimates only — providers set their own rates & free tiers.":
    "केवल अनुमान — असली कीमतें प्रोवाइडर तय करते हैं।",
  "Text / Photo → Image model (creates dish photos)": "टेक्स्ट / फ़ोटो → फ़ोटो मॉडल (डिश की फ़ोटो)",
  "Text & menu scanning only (no photo generation)": "केवल टेक्स्ट और मेन्यू स्कैन (फ़ोटो नहीं)",
  "Text → Text model (descriptions, research, Q&A)": "टेक्स्ट → टेक्स्ट मॉडल (विवरण, खोज, सवाल)",
  "Text AI": "टेक्स्ट AI",
  "Text AI provider": "टेक्स्ट AI का प्रोवाइडर",
  "Text, Vision & Paper Menu Scan AI": "टेक्स्ट, फ़ोटो पढ़ना और मेन्यू स्कैन AI",
  "That looks like a {x} key, but {x2} is selected.": "यह {x} की कुंजी लगती है, पर {x2} चुना है।",
  "That looks like a {x} key, not {x2}. Switch provider or paste the right key.":
    "यह {x} की कुंजी लगती है, {x2} की नहीं। प्रोवाइडर बदलें या सही कुंजी डालें।",
  "The easiest start: an ordinary Google account is enough, and it is good at menu scanning, photos and videos.":
    "सबसे आसान शुरुआत: सामान्य Google खाता काफ़ी है, और मेन्यू स्कैन, फ़ोटो और वीडियो अच्छे होते हैं।",
  "Think of an": "सोचिए:",
  "this restaurant": "यह रेस्टोरेंट",
  "to confirm it works → click": "और जाँचें → फिर दबाएँ",
  "Turned off": "बंद है",
  "Use the same {x} key as Text AI": "टेक्स्ट AI वाली {x} कुंजी ही लें",
  "Using 2026 defaults ({x})": "2026 के डिफ़ॉल्ट ({x})",
  "Very accurate menu reading and studio-grade dish photos.":
    "मेन्यू बहुत सही पढ़ता है और बढ़िया फ़ोटो बनाता है।",
  "What is an AI API Key?": "AI API कुंजी क्या है?",
  "Your AI Provider & Key (Universal Setup)": "आपका AI प्रोवाइडर और कुंजी",
  "AI operating mode": "AI चलाने का तरीका",
  "The selected model ({x}) cannot read menu photos. Open Settings → AI assistant and switch to gemini-3.5-flash-lite (Google Gemini) or gpt-6.1-terra (OpenAI).":
    "चुना हुआ मॉडल ({x}) मेन्यू की फ़ोटो नहीं पढ़ सकता। सेटिंग्स → AI में जाकर gemini-3.5-flash-lite (Google Gemini) या gpt-6.1-terra (OpenAI) चुनें।",
  "Your {x} key is not compatible with the selected model ({x2}). Open Settings → AI assistant and pick a universal model like gemini-3.5-flash-lite or gpt-6.1-terra.":
    "आपकी {x} key चुने हुए मॉडल ({x2}) के साथ नहीं चलती। सेटिंग्स → AI में gemini-3.5-flash-lite या gpt-6.1-terra जैसा मॉडल चुनें।",
  "Your AI provider key is not compatible with the selected model ({x}). Open Settings → AI assistant and pick a universal model like gemini-3.5-flash-lite or gpt-6.1-terra.":
    "आपकी AI key चुने हुए मॉडल ({x}) के साथ नहीं चलती। सेटिंग्स → AI में gemini-3.5-flash-lite या gpt-6.1-terra जैसा मॉडल चुनें।",
  ". (Until you save, {x} is still active.)": "। (सेव करने तक {x} ही चालू है।)",
};
