/**
 * Maps the English wording of the AI screens and messages to Hindi. The English text itself is the
 * key, so a reworded sentence, or "..." typed for "…", no longer matches its entry. Placeholders
 * such as {x}, {x2} and {t} keep their names in the Hindi but may move: "Could not load live
 * models from {x}." puts {x} first. Some entries are pieces of one sentence, split around other
 * content, which is why a few begin with a comma, a full stop or an arrow; translate such
 * neighbours together. Figures like "6 MB" are part of the key, so changing one means changing
 * both sides.
 */
export const ASSISTANT = {
  "AI assistant is not set up yet": "AI सहायक अभी सेट नहीं है",
  "Configure Simple Managed AI or Advanced Provider mode in Settings.":
    "सेटिंग्स में Simple Managed AI या Advanced Provider मोड चुनें।",
  "AI settings": "AI सेटिंग्स",
  "{x} rejected the API key. Check that it is copied correctly and still active.":
    "{x} ने API कुंजी नहीं मानी। देखें कि वह सही कॉपी हुई और अब भी चालू है।",
  "Your {x} account has no credit or quota left for this. Add credit, then try again.":
    "आपके {x} खाते में इसके लिए क्रेडिट या कोटा नहीं बचा। क्रेडिट जोड़कर फिर कोशिश करें।",
  "{x} is limiting requests right now. Wait a minute and try again.":
    "{x} अभी अनुरोध सीमित कर रहा है। एक मिनट रुककर फिर कोशिश करें।",
  "this model": "यह मॉडल",
  "Your {x} plan does not include {x2}. Upgrade the plan for this key.":
    "आपके {x} प्लान में {x2} नहीं है। इस कुंजी का प्लान बढ़ाएँ।",
  "This {x} key can't use the model. Pick another model in AI settings.":
    "यह {x} कुंजी इस मॉडल पर नहीं चलती। AI सेटिंग्स में दूसरा मॉडल चुनें।",
  "{x} refused the request (safety filter). Try different wording or another photo.":
    "{x} ने मना किया (सुरक्षा फ़िल्टर)। दूसरे शब्द या दूसरी फ़ोटो आज़माएँ।",
  "{x} did not accept the request.": "{x} ने अनुरोध नहीं माना।",
  "{x} took too long to answer. Please try again.": "{x} ने बहुत देर लगाई। फिर कोशिश करें।",
  "{x} finished but returned no result. Please try again.":
    "{x} ने कोई नतीजा नहीं दिया। फिर कोशिश करें।",
  "{x} could not complete the request.": "{x} यह पूरा नहीं कर सका।",
  "A demo keeps no keys": "डेमो में कुंजियाँ सेव नहीं होतीं",
  "Select a restaurant first.": "पहले रेस्टोरेंट चुनें।",
  "Your role does not include AI tools permission.": "आपकी भूमिका में AI की अनुमति नहीं है।",
  "AI assistant is turned off in Settings.": "AI सहायक सेटिंग्स में बंद है।",
  "Checking Managed AI status…": "AI की स्थिति जाँची जा रही है…",
  "Managed AI server relay (/ai-gateway) is not reachable on this host.":
    "इस सर्वर पर Managed AI (/ai-gateway) नहीं मिल रहा।",
  "Managed AI is not configured on this server yet (deploy/ai-managed.env). Switch to Advanced Provider mode or configure the server key.":
    "इस सर्वर पर Managed AI सेट नहीं है (deploy/ai-managed.env)। Advanced Provider मोड चुनें या सर्वर की कुंजी डालें।",
  "No session API key entered yet — add one in Settings → AI assistant.":
    "अभी कोई API कुंजी नहीं — सेटिंग्स → AI सहायक में डालें।",
  "No provider API key saved on the server yet — configure it in Settings → AI assistant.":
    "सर्वर पर अभी कोई API कुंजी नहीं — सेटिंग्स → AI सहायक में डालें।",
  "{x} is currently selected in Settings, and {x2} does not support Dish Photo Generation. Switch your selected provider in Settings → AI assistant to OpenAI, Google Gemini, xAI Grok, or MiniMax.":
    "सेटिंग्स में {x} चुना है, और {x2} डिश की फ़ोटो नहीं बनाता। सेटिंग्स → AI सहायक में OpenAI, Google Gemini, xAI Grok या MiniMax चुनें।",
  "Select a restaurant before generating AI photos.": "AI फ़ोटो बनाने से पहले रेस्टोरेंट चुनें।",
  "Public Instant Demo runs locally — add a session API key in Settings → AI assistant to generate AI dish photos.":
    "डेमो आपके ब्राउज़र में चलता है — AI फ़ोटो के लिए सेटिंग्स → AI सहायक में API कुंजी डालें।",
  "AI assistant is turned off in Settings → AI assistant.": "AI सहायक सेटिंग्स → AI सहायक में बंद है।",
  "Pick a dish photo to animate first.": "पहले वह फ़ोटो चुनें जिसका वीडियो बनाना है।",
  "Enter a {x} API key in Settings → AI assistant to generate dish videos in demo mode.":
    "डेमो में वीडियो बनाने के लिए सेटिंग्स → AI सहायक में {x} की API कुंजी डालें।",
  "Select a restaurant before generating AI videos.": "AI वीडियो बनाने से पहले रेस्टोरेंट चुनें।",
  "Could not start dish video generation. Check your video AI key and billing in Settings → AI assistant.":
    "वीडियो शुरू नहीं हुआ। सेटिंग्स → AI सहायक में वीडियो की कुंजी और बिलिंग देखें।",
  "The AI video service did not return a job ID. Please try again.":
    "AI वीडियो सेवा ने जवाब ठीक नहीं दिया। फिर कोशिश करें।",
  "Could not complete dish video generation. Check your video AI key and billing in Settings → AI assistant.":
    "वीडियो पूरा नहीं हुआ। सेटिंग्स → AI सहायक में वीडियो की कुंजी और बिलिंग देखें।",
  "{x} is animating your dish photo — this usually takes 1–3 minutes.":
    "{x} आपकी फ़ोटो का वीडियो बना रहा है — अक्सर 1–3 मिनट लगते हैं।",
  "{x} is currently selected in Settings, and {x2} does not support video generation. Switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax.":
    "सेटिंग्स में {x} चुना है, और {x2} वीडियो नहीं बनाता। सेटिंग्स → AI सहायक में Google Gemini, xAI Grok या MiniMax चुनें।",
  "Creating this dish photo took too long. Please try again in a moment, or switch to a faster image model in Settings → AI assistant.":
    "फ़ोटो बनने में बहुत देर लगी। थोड़ी देर बाद फिर कोशिश करें, या सेटिंग्स → AI सहायक में तेज़ मॉडल चुनें।",
  "The AI photo service is temporarily busy right now. Please wait a minute and try again.":
    "AI फ़ोटो सेवा अभी व्यस्त है। एक मिनट बाद फिर कोशिश करें।",
  "Could not create the dish photo right now. Check your AI key and balance in Settings → AI assistant, then try again.":
    "अभी फ़ोटो नहीं बन सकी। सेटिंग्स → AI सहायक में कुंजी और बैलेंस देखकर फिर कोशिश करें।",
  "The AI video service took too long to respond. Please try again in a moment.":
    "AI वीडियो सेवा ने बहुत देर लगाई। थोड़ी देर बाद फिर कोशिश करें।",
  "The AI video service is temporarily busy right now. Please wait a minute and try again.":
    "AI वीडियो सेवा अभी व्यस्त है। एक मिनट बाद फिर कोशिश करें।",
  "Could not reach the AI gateway. Check your internet connection.": "AI सेवा तक नहीं पहुँचे। इंटरनेट देखें।",
  "Could not save the {t}: {x}": "{t} सेव नहीं हुई: {x}",
  "Your AI service took too long to respond. Try switching to a faster model {x}":
    "AI ने बहुत देर लगाई। तेज़ मॉडल चुनें {x}",
  "The AI service is temporarily busy right now. Your AI key is fine — please wait a minute and try again.":
    "AI सेवा अभी व्यस्त है। आपकी कुंजी ठीक है — एक मिनट बाद फिर कोशिश करें।",
  "The uploaded menu photo is too large. Please try a smaller photo or scan one page at a time.":
    "मेन्यू की फ़ोटो बहुत बड़ी है। छोटी फ़ोटो लें या एक-एक पन्ना स्कैन करें।",
  "Your session or AI access could not be verified. Please refresh the page or check Settings → AI assistant.":
    "आपका सत्र या AI की अनुमति जाँची नहीं जा सकी। पेज रिफ़्रेश करें या सेटिंग्स → AI सहायक देखें।",
  "Could not get a clear response from the AI service. Please check your internet connection and try again, or verify your AI key in Settings → AI assistant.":
    "AI से साफ़ जवाब नहीं मिला। इंटरनेट देखकर फिर कोशिश करें, या सेटिंग्स → AI सहायक में कुंजी जाँचें।",
  "The AI service could not finish this request. Open Settings → AI assistant to check your AI key and selected model, then try again.":
    "AI यह पूरा नहीं कर सका। सेटिंग्स → AI सहायक में कुंजी और मॉडल देखकर फिर कोशिश करें।",
  "your AI provider": "आपका AI प्रोवाइडर",
  "Your {x} account has no balance left (or billing is not turned on yet). Open {x2} Billing to add a small credit (e.g. $5), wait 1 minute, and try again.":
    "आपके {x} खाते में बैलेंस नहीं है (या बिलिंग चालू नहीं)। {x2} की बिलिंग में थोड़ा क्रेडिट जोड़ें (जैसे $5), 1 मिनट रुकें और फिर कोशिश करें।",
  'Your {x} AI key was not accepted (it may have a typo or was deleted). Open Settings → AI assistant to paste a working key, or click "How to get an AI Key?" for help.':
    "आपकी {x} कुंजी नहीं मानी गई (ग़लत टाइप हुई या हटाई गई)। सेटिंग्स → AI सहायक में सही कुंजी डालें।",
  "Your {x} account hit its temporary speed limit. Please wait 30–60 seconds and try again.":
    "आपके {x} खाते की कुछ देर की सीमा पूरी हुई। 30–60 सेकंड बाद फिर कोशिश करें।",
  "Could not query live models from {x}.": "{x} से मॉडल नहीं मिले।",
  "Could not load live models from {x}.": "{x} से मॉडल लोड नहीं हुए।",
  "Could not reach the server to list {x} models.": "{x} के मॉडल देखने के लिए सर्वर तक नहीं पहुँचे।",
  "Could not reach {x}. Check your internet connection.": "{x} तक नहीं पहुँचे। इंटरनेट देखें।",
  "{x} can't be called directly from the browser, and the AI relay (ai-proxy) is not installed on this server yet.":
    "{x} को ब्राउज़र से सीधे नहीं बुला सकते, और इस सर्वर पर AI रिले (ai-proxy) नहीं लगा।",
  "Photos only: GPT Image 2.6 / GPT Image 1 (can restyle your photo). OpenAI shut down its Sora video API on 24 Sep 2026 — for videos pick Gemini, Grok or MiniMax.":
    "केवल फ़ोटो: GPT Image 2.6 / GPT Image 1 (आपकी फ़ोटो भी बदल सकता है)। वीडियो के लिए Gemini, Grok या MiniMax चुनें।",
  "Photos: Gemini 3 Pro Image / Flash Image / Nano Banana (can restyle your photo). Videos: Gemini Omni 1.1 Flash — needs a key from a project with billing (Tier 1 or higher); the Free Tier has no video quota.":
    "फ़ोटो: Gemini 3 Pro Image / Flash Image / Nano Banana (आपकी फ़ोटो भी बदल सकता है)। वीडियो: Gemini Omni 1.1 Flash — बिलिंग वाले प्रोजेक्ट की कुंजी चाहिए; मुफ़्त स्तर में वीडियो नहीं।",
  "Photos: Grok Imagine (can restyle your photo). Videos: Grok Imagine Video animates your dish photo.":
    "फ़ोटो: Grok Imagine (आपकी फ़ोटो भी बदल सकता है)। वीडियो: Grok Imagine Video।",
  "Photos: image-01 creates a new photo from the description. Videos: Hailuo animates your dish photo.":
    "फ़ोटो: image-01 विवरण से नई फ़ोटो बनाता है। वीडियो: Hailuo।",
  "A restaurant must be selected first.": "पहले रेस्टोरेंट चुनना ज़रूरी है।",
  "Unsupported AI task.": "यह AI काम नहीं चलता।",
  "Invalid AI task input.": "AI को दी गई जानकारी सही नहीं।",
  "Public Instant Demo runs locally in your browser — enter a personal session API key in Settings → AI assistant to test live AI prompts.":
    "डेमो आपके ब्राउज़र में चलता है — AI आज़माने के लिए सेटिंग्स → AI सहायक में अपनी API कुंजी डालें।",
  "Add a session API key in Settings → AI assistant to run AI tasks in demo mode.":
    "डेमो में AI के लिए सेटिंग्स → AI सहायक में API कुंजी डालें।",
  "AI gateway (/ai-gateway) is not deployed on this server yet.":
    "इस सर्वर पर AI सेवा (/ai-gateway) अभी नहीं लगी।",
  "Could not parse AI output.": "AI का जवाब पढ़ा नहीं जा सका।",
  "Answer withheld: the AI draft included figure(s) not present in your report facts ({x}).":
    "जवाब नहीं दिखाया: AI ने ऐसे आँकड़े लिखे जो आपकी रिपोर्ट में नहीं हैं ({x})।",
  "Prep notes withheld: the AI draft included quantities not present in your calculated prep figures ({x}).":
    "नोट नहीं दिखाए: AI ने ऐसी मात्राएँ लिखीं जो आपकी गणना में नहीं हैं ({x})।",
  "No restaurant selected": "कोई रेस्टोरेंट नहीं चुना",
  "Could not save AI settings: {x}": "AI सेटिंग्स सेव नहीं हुईं: {x}",
  "{x} on server ({x2}). Leave blank to keep it, or paste a new key below to replace it.":
    "{x} सर्वर पर है ({x2})। रखने के लिए खाली छोड़ें, या बदलने के लिए नीचे नई कुंजी डालें।",
  "{x} key saved": "{x} कुंजी सेव है",
  "Tentative estimates only — providers set their own rates & free tiers.":
    "केवल अनुमान — असली कीमतें प्रोवाइडर तय करते हैं।",
  "What is an AI API Key?": "AI API कुंजी क्या है?",
  "Think of an": "सोचिए:",
  "like a private password that lets Dizodad talk directly to Google, OpenAI, xAI, or MiniMax on your behalf. You pay the AI company directly only for what you use —":
    "एक निजी पासवर्ड जैसी है, जिससे Dizodad आपकी ओर से सीधे Google, OpenAI, xAI या MiniMax से बात करता है। आप AI कंपनी को केवल इस्तेमाल के पैसे देते हैं —",
  ", and your key is stored securely on our server (never exposed to staff browsers).":
    ", और कुंजी हमारे सर्वर पर सुरक्षित रहती है (स्टाफ़ को कभी नहीं दिखती)।",
  "Dizodad adds 0% markup": "Dizodad कुछ अतिरिक्त नहीं लेता",
  "key works for Paper Menu Scanning, Dish Descriptions, Translations, Receipt OCR, and AI Dish Photos.":
    "कुंजी से मेन्यू स्कैन, विवरण, अनुवाद, रसीद पढ़ना और डिश की फ़ोटो — सब चलता है।",
  "Quick Cost & Capability Comparison (Tentative Estimates)": "कीमत और सुविधाओं की तुलना (अनुमान)",
  "Step-by-Step Setup & Direct Account Links": "क़दम-दर-क़दम सेटअप और सीधे लिंक",
  "Final Step inside Dizodad": "Dizodad में आख़िरी क़दम",
  "→ pick your provider → paste your copied key → click":
    "→ प्रोवाइडर चुनें → कॉपी की हुई कुंजी डालें → दबाएँ",
  "to confirm it works → click": "और जाँचें → फिर दबाएँ",
  ". You are ready to scan paper menus and generate dish photos!":
    "। अब आप मेन्यू स्कैन कर सकते हैं और फ़ोटो बना सकते हैं!",
  "Advanced Provider mode": "Advanced Provider मोड",
  "Save AI settings": "AI सेटिंग्स सेव करें",
  "Starter Cost": "शुरुआती ख़र्च",
  "Scan 5-Page Paper Menu": "5 पन्नों का मेन्यू स्कैन",
  "AI Dish Photo (each)": "AI फ़ोटो (हर एक)",
  Features: "सुविधाएँ",
  "Best Start": "शुरुआत के लिए सबसे अच्छा",
  "📷 Menu Scan": "📷 मेन्यू स्कैन",
  "🖼️ Photos": "🖼️ फ़ोटो",
  "🎬 Videos": "🎬 वीडियो",
  "1. Open {x} Account ↗": "1. {x} खाता खोलें ↗",
  "2. Create API Key ↗": "2. API कुंजी बनाएँ ↗",
  "Billing / Usage ↗": "बिलिंग / इस्तेमाल ↗",
  "Key format:": "कुंजी का रूप:",
  "Choose {x}": "{x} चुनें",
  "Checking your AI key and balance…": "AI कुंजी और बैलेंस जाँचे जा रहे हैं…",
  "💳 Add credit / open billing ↗": "💳 क्रेडिट जोड़ें / बिलिंग खोलें ↗",
  "Technical details (optional)": "तकनीकी जानकारी (वैकल्पिक)",
  "Save for this session": "इस सत्र के लिए सेव करें",
  "See plain-English steps, direct account links, and tentative costs per provider (Google Gemini has a free tier).":
    "हर प्रोवाइडर के आसान क़दम, सीधे लिंक और अनुमानित ख़र्च देखें (Google Gemini में मुफ़्त स्तर है)।",
  "New to AI API keys?": "API कुंजी पहली बार?",
  "🔑 How to get an AI Key?": "🔑 AI कुंजी कैसे लें?",
  "It is stored only in this browser, is never shared with other testers, and is deleted automatically when you log out. Requests are routed with quota checks and secret redaction.":
    "यह केवल इस ब्राउज़र में रहती है, किसी से साझा नहीं होती और लॉग आउट पर मिट जाती है।",
  "Demo account — your key is private to this session.": "डेमो खाता — आपकी कुंजी केवल इस सत्र में है।",
  "Keys saved here for": "यहाँ सेव की गई कुंजियाँ, इसके लिए:",
  "are stored in the server-side vault (never returned to browsers) and shared through the authorized AI gateway for permitted staff.":
    "सर्वर पर सुरक्षित रहती हैं (ब्राउज़र को कभी नहीं मिलतीं) और अनुमति वाले स्टाफ़ के काम आती हैं।",
  "this restaurant": "यह रेस्टोरेंट",
  "AI assistant tools are turned off. Staff can still enter dishes, CSV imports, expenses, stock counts, and reports manually without any AI calls.":
    "AI के औज़ार बंद हैं। स्टाफ़ डिश, CSV, ख़र्च, स्टॉक और रिपोर्ट हाथ से भर सकता है।",
  "⚠️ You have unsaved changes — click": "⚠️ बदलाव सेव नहीं हुए — दबाएँ",
  "below to activate": "नीचे, ताकि चालू हो",
  "Turned off": "बंद है",
  "Default · zero API keys in browser; uses Dizodad server relay & daily quotas.":
    "डिफ़ॉल्ट · ब्राउज़र में कोई कुंजी नहीं; Dizodad का सर्वर और रोज़ की सीमा।",
  "Bring your own provider key (stored server-side with redaction).":
    "अपने प्रोवाइडर की कुंजी लाएँ (सर्वर पर सुरक्षित)।",
  "Bring your own API key in private browser session memory.": "अपनी API कुंजी इस ब्राउज़र के सत्र में रखें।",
  "Hide active AI assistant tools across Menu, Expenses, Stock & Reports.":
    "मेन्यू, ख़र्च, स्टॉक और रिपोर्ट में AI के औज़ार छिपाएँ।",
  "Set up Text AI": "टेक्स्ट AI सेट करें",
  "Set up Image & video AI": "फ़ोटो और वीडियो AI सेट करें",
  "{x} API key": "{x} API कुंजी",
  "Get a key ↗": "कुंजी लें ↗",
  "That looks like a {x} key, but {x2} is selected.": "यह {x} की कुंजी लगती है, पर {x2} चुना है।",
  "Not configured on server": "सर्वर पर सेट नहीं",
  "Managed AI isn't switched on for this server, so AI tools need your own API key from an AI provider.":
    "इस सर्वर पर Managed AI चालू नहीं, इसलिए आपकी अपनी API कुंजी चाहिए।",
  "It takes about 2 minutes: choose Advanced Provider mode, create a key with Google Gemini (free tier), OpenAI, xAI Grok, MiniMax or OpenRouter, paste it, click Test and save. Staff never see AI buttons that don't work in the meantime.":
    "क़रीब 2 मिनट लगते हैं: Advanced Provider मोड चुनें, Google Gemini (मुफ़्त स्तर), OpenAI, xAI Grok, MiniMax या OpenRouter से कुंजी बनाएँ, डालें, जाँचें और सेव करें। तब तक स्टाफ़ को AI के बटन नहीं दिखते।",
  "🔑 How to get an API key": "🔑 API कुंजी कैसे लें",
  "Technical details for the server administrator": "सर्वर एडमिन के लिए तकनीकी जानकारी",
  "Dish Photo & Video Generation AI": "डिश की फ़ोटो और वीडियो का AI",
  "Creates new AI food photos and dish videos (not used for reading paper menus).":
    "डिश की नई फ़ोटो और वीडियो बनाता है (मेन्यू पढ़ने के लिए नहीं)।",
  "Image and video AI provider": "फ़ोटो और वीडियो AI का प्रोवाइडर",
  "Use the same {x} key as Text AI": "टेक्स्ट AI वाली {x} कुंजी ही लें",
  "Click Refresh to query live image/video models from {x}.":
    "{x} के फ़ोटो/वीडियो मॉडल देखने के लिए रिफ़्रेश दबाएँ।",
  "Text / Photo → Image model (creates dish photos)": "टेक्स्ट / फ़ोटो → फ़ोटो मॉडल (डिश की फ़ोटो)",
  "Photo → Video model (animates dish photos)": "फ़ोटो → वीडियो मॉडल",
  "Your AI Provider & Key (Universal Setup)": "आपका AI प्रोवाइडर और कुंजी",
  "Text, Vision & Paper Menu Scan AI": "टेक्स्ट, फ़ोटो पढ़ना और मेन्यू स्कैन AI",
  "Pick one provider and paste one key. Dizodad automatically chooses universal multimodal models that handle menu photo scanning, dish research, descriptions, receipts, and dish photos.":
    "एक प्रोवाइडर चुनें और एक कुंजी डालें। Dizodad मेन्यू स्कैन, विवरण, रसीद और फ़ोटो के लिए मॉडल ख़ुद चुनता है।",
  "Powers paper menu photo scanning, online dish research, descriptions, receipt OCR, and report Q&A.":
    "मेन्यू स्कैन, डिश की खोज, विवरण, रसीद पढ़ना और रिपोर्ट के सवाल।",
  "Text AI provider": "टेक्स्ट AI का प्रोवाइडर",
  "✨ Universal Automatic Models Active — No manual model selection needed":
    "✨ मॉडल अपने-आप चुने जाते हैं",
  "Menu Photo Scanning, OCR & Text:": "मेन्यू स्कैन और टेक्स्ट:",
  "· Dish Photos:": "· डिश की फ़ोटो:",
  "· Dish Videos:": "· डिश के वीडियो:",
  "Not supported on {x}": "{x} पर नहीं चलता",
  "Not offered by {x}": "{x} में उपलब्ध नहीं",
  "{x} handles text, dish photos & videos, but cannot read paper menu photos — pick OpenAI or Google Gemini for Paper Menu Scanning.":
    "{x} टेक्स्ट, फ़ोटो और वीडियो करता है, पर मेन्यू की फ़ोटो नहीं पढ़ता — स्कैन के लिए OpenAI या Google Gemini चुनें।",
  "Note:": "ध्यान दें:",
  "Using 2026 defaults ({x})": "2026 के डिफ़ॉल्ट ({x})",
  "Click Refresh to query all live models available on your {x} account.":
    "अपने {x} खाते के सभी मॉडल देखने के लिए रिफ़्रेश दबाएँ।",
  "✨ Use Automatic Universal Models": "✨ मॉडल अपने-आप चुनें",
  "Text → Text model (descriptions, research, Q&A)": "टेक्स्ट → टेक्स्ट मॉडल (विवरण, खोज, सवाल)",
  "Image & PDF → Text model (Paper Menu Scan & OCR)": "फ़ोटो और PDF → टेक्स्ट मॉडल (मेन्यू स्कैन)",
  "choose OpenAI, Google Gemini, or xAI Grok to scan paper menu photos & receipts.":
    "मेन्यू और रसीद की फ़ोटो पढ़ने के लिए OpenAI, Google Gemini या xAI Grok चुनें।",
  "Image → Text not supported on {x}:": "{x} फ़ोटो से टेक्स्ट नहीं पढ़ता:",
  "The easiest start: an ordinary Google account is enough, and it is good at menu scanning, photos and videos.":
    "सबसे आसान शुरुआत: सामान्य Google खाता काफ़ी है, और मेन्यू स्कैन, फ़ोटो और वीडियो अच्छे होते हैं।",
  "Free tier available (no card needed to start)": "मुफ़्त स्तर है (कार्ड के बिना शुरू करें)",
  "Free tier, or < ₹1 (~$0.01) for a 5-page menu": "मुफ़्त, या 5 पन्नों के < ₹1 (~$0.01)",
  "Create an API key there. It begins with AIza.": "वहाँ API कुंजी बनाएँ। वह AIza से शुरू होती है।",
  "Copy it, come back to Dizodad, switch to Advanced Provider mode and paste it.":
    "कॉपी करें, Dizodad में लौटें, Advanced Provider मोड चुनें और डालें।",
  "High-Accuracy Vision & Photos": "सटीक स्कैन और फ़ोटो",
  "Very accurate menu reading and studio-grade dish photos.":
    "मेन्यू बहुत सही पढ़ता है और बढ़िया फ़ोटो बनाता है।",
  "Create an OpenAI Platform account. Its billing is separate from a chat subscription.":
    "OpenAI Platform खाता बनाएँ। इसका बिल चैट सब्सक्रिप्शन से अलग है।",
  "Add payment details and load $5 of prepaid credit.": "पेमेंट की जानकारी दें और $5 का क्रेडिट जोड़ें।",
  "Create a new secret key. It begins with sk-.": "नई कुंजी बनाएँ। वह sk- से शुरू होती है।",
  "Copy it at once, because OpenAI shows it only once, and paste it into Dizodad.":
    "तुरंत कॉपी करें, क्योंकि OpenAI इसे एक ही बार दिखाता है, और Dizodad में डालें।",
  "Fast Vision, Photos & Videos": "तेज़ स्कैन, फ़ोटो और वीडियो",
  "Fast menu scanning, plus dish photos and short promotional videos.":
    "तेज़ मेन्यू स्कैन, साथ में फ़ोटो और छोटे वीडियो।",
  "Add a small prepaid balance under billing.": "बिलिंग में थोड़ा बैलेंस जोड़ें।",
  "Create an API key. It begins with xai-.": "API कुंजी बनाएँ। वह xai- से शुरू होती है।",
  "Copy it and paste it into Dizodad.": "कॉपी करके Dizodad में डालें।",
  "Budget Photos & Videos": "सस्ती फ़ोटो और वीडियो",
  "Low-cost dish photos and videos. To read menu photos, pair it with Gemini or OpenAI.":
    "कम ख़र्च में फ़ोटो और वीडियो। मेन्यू पढ़ने के लिए साथ में Gemini या OpenAI लें।",
  "Small pay-as-you-go top-up": "थोड़ा प्रीपेड क्रेडिट",
  "Not supported for photo/PDF scanning (text only)": "फ़ोटो/PDF स्कैन नहीं (केवल टेक्स्ट)",
  "Sign up on the MiniMax platform and verify the account.":
    "MiniMax पर साइन अप करें और खाता सत्यापित करें।",
  "Add a small credit balance.": "थोड़ा क्रेडिट जोड़ें।",
  "Create an interface key and copy it.": "कुंजी बनाएँ और कॉपी करें।",
  "Paste it under the image and video AI (or the text AI) in Dizodad.":
    "Dizodad में फ़ोटो और वीडियो AI (या टेक्स्ट AI) में डालें।",
  "1 Key → 100+ AI Models": "1 कुंजी → 100+ AI मॉडल",
  "One account for models of many makers. Text and menu scanning only.":
    "कई कंपनियों के मॉडल एक खाते में। केवल टेक्स्ट और मेन्यू स्कैन।",
  "Free models available, or ~$5 (~₹420) top-up": "मुफ़्त मॉडल हैं, या ~$5 (~₹420) जोड़ें",
  "Free to ~₹2 (~$0.02) depending on chosen model": "मॉडल के हिसाब से मुफ़्त से ~₹2 (~$0.02)",
  "Text & menu scanning only (no photo generation)": "केवल टेक्स्ट और मेन्यू स्कैन (फ़ोटो नहीं)",
  "Create a key. It begins with sk-or-.": "कुंजी बनाएँ। वह sk-or- से शुरू होती है।",
  "Copy it and paste it into Dizodad under the text AI.": "कॉपी करके Dizodad में टेक्स्ट AI में डालें।",
  "That looks like a {x} key, not {x2}. Switch provider or paste the right key.":
    "यह {x} की कुंजी लगती है, {x2} की नहीं। प्रोवाइडर बदलें या सही कुंजी डालें।",
  "Enter your {x} API key before saving, or pick a provider that already has a ✓ saved key.":
    "सेव करने से पहले {x} की API कुंजी डालें, या ✓ वाला प्रोवाइडर चुनें।",
  "Could not save AI settings": "AI सेटिंग्स सेव नहीं हुईं",
  "AI assistant turned off": "AI सहायक बंद हुआ",
  "Text AI": "टेक्स्ट AI",
  "Image & video AI": "फ़ोटो और वीडियो AI",
  "{t} isn't set up yet. Add a key in Settings → AI assistant.":
    "{t} अभी सेट नहीं है। सेटिंग्स → AI सहायक में कुंजी डालें।",
  "{t} isn't set up for this restaurant yet. Ask your admin to add a key in Settings → AI assistant.":
    "इस रेस्टोरेंट में {t} अभी सेट नहीं है। एडमिन से सेटिंग्स → AI सहायक में कुंजी डलवाएँ।",
  "Change the AI keys in Settings → AI assistant.": "AI कुंजियाँ सेटिंग्स → AI सहायक में बदलें।",
  "Ask your admin to change the AI keys in Settings → AI assistant.":
    "एडमिन से सेटिंग्स → AI सहायक में कुंजियाँ बदलवाएँ।",
  "The AI answer could not be read. Please try again.": "AI का जवाब पढ़ा नहीं जा सका। फिर कोशिश करें।",
  "The AI returned an empty reply.": "AI ने खाली जवाब दिया।",
  "At least two comments are needed to group complaints.":
    "शिकायतों को समूह में रखने के लिए कम से कम दो टिप्पणियाँ चाहिए।",
  "Unknown AI task.": "अनजान AI काम।",
  "The AI returned an empty description.": "AI ने खाली विवरण दिया।",
  "The AI returned an empty translation.": "AI ने खाली अनुवाद दिया।",
  "Choose at least one menu photo or PDF.": "कम से कम एक मेन्यू फ़ोटो या PDF चुनें।",
  "Upload at most 6 pages at a time.": "एक बार में ज़्यादा से ज़्यादा 6 पन्ने अपलोड करें।",
  Imported: "इम्पोर्ट किया",
  "No dishes provided to research.": "खोजने के लिए कोई डिश नहीं दी।",
  "Preparation notes need calculated figures first.": "तैयारी के नोट के लिए पहले आँकड़े चाहिए।",
  "There is no approved material to answer from.": "जवाब देने के लिए कोई मंज़ूर सामग्री नहीं है।",
  "Choose a photo or PDF first.": "पहले फ़ोटो या PDF चुनें।",
  "That file is too large. Use a photo under 6 MB.": "फ़ाइल बहुत बड़ी है। 6 MB से छोटी फ़ोटो लें।",
  "OpenAI is currently selected in Settings. OpenAI handles text, menu scanning, and dish photos, but does not offer video generation (OpenAI discontinued its Sora video API on 24 Sep 2026). To create AI videos, switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax.":
    "सेटिंग्स में OpenAI चुना है। OpenAI टेक्स्ट, मेन्यू स्कैन और फ़ोटो करता है, पर वीडियो नहीं बनाता। वीडियो के लिए सेटिंग्स → AI सहायक में Google Gemini, xAI Grok या MiniMax चुनें।",
  "Saved ({x}) — paste new key to replace": "सेव है ({x}) — बदलने के लिए नई कुंजी डालें",
  "💡 Tip: You only need ONE key! A single": "💡 सुझाव: बस एक कुंजी चाहिए! एक ही",
  "Advanced: choose specific model ▾": "उन्नत: ख़ास मॉडल चुनें ▾",
  "Open Google AI Studio and sign in with your Google account.":
    "Google AI Studio खोलें और अपने Google खाते से साइन इन करें।",
  "Optional: add billing in AI Studio when you need more than the free daily limits, or videos.":
    "चाहें तो: मुफ़्त सीमा से ज़्यादा या वीडियो के लिए AI Studio में बिलिंग जोड़ें।",
  "Open the xAI console and sign in.": "xAI कंसोल खोलें और साइन इन करें।",
  "Open OpenRouter and sign in.": "OpenRouter खोलें और साइन इन करें।",
  "Optional: add $5 of credit for paid models.": "चाहें तो: सशुल्क मॉडल के लिए $5 का क्रेडिट जोड़ें।",
};
