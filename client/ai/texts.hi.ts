/**
 * Maps English sentences for the user to their Hindi wording. The key is the whole English
 * sentence, letter for letter, so one that is reworded where it is thrown or returned no longer
 * equals its key here. "There is no approved material to answer from.", for example, comes from
 * `sopAnswer`. Marks such as {x}, {x2} and {n} stand for changing parts: "Connected to {x}."
 * covers the message that `testOpenRouterKey` builds with the provider's name. The Hindi may put
 * the marks in another order but has to keep their names. Names of models, paths and some modes
 * stay in Latin letters.
 */
export const TEXTS = {
  "(Until you save, {x} is still active.)": "(सेव करने तक {x} ही चालू है।)",
  "{x} can't be called directly from the browser, and the AI relay (ai-proxy) is not installed on this server yet.":
    "{x} को ब्राउज़र से सीधे नहीं बुला सकते, और इस सर्वर पर AI रिले (ai-proxy) नहीं लगा।",
  "{x} could not complete the request.": "{x} यह पूरा नहीं कर सका।",
  "{x} could not create the video.": "{x} वीडियो नहीं बना सका।",
  "{x} could not finish this request. Open Settings → AI assistant to check your AI key and selected model ({x2}), or try switching to {x3}.":
    "{x} यह काम पूरा नहीं कर सका। सेटिंग्स → AI सहायक में कुंजी और मॉडल ({x2}) देखें, या {x3} चुनें।",
  "{x} did not accept the request.": "{x} ने अनुरोध नहीं माना।",
  "{x} did not return a video job ID. Please try again.": "{x} ने वीडियो शुरू नहीं किया। फिर कोशिश करें।",
  "{x} did not return a video task ID. Please try again.":
    "{x} ने वीडियो शुरू नहीं किया। फिर कोशिश करें।",
  "{x} finished but returned no result. Please try again.":
    "{x} ने कोई नतीजा नहीं दिया। फिर कोशिश करें।",
  "{x} is currently selected in Settings, and {x2} does not offer video generation. Switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax.":
    "सेटिंग्स में {x} चुना है, और {x2} वीडियो नहीं बनाता। सेटिंग्स → AI सहायक में Google Gemini, xAI Grok या MiniMax चुनें।",
  "{x} is limiting requests right now. Wait a minute and try again.":
    "{x} अभी अनुरोध सीमित कर रहा है। एक मिनट रुककर फिर कोशिश करें।",
  "{x} refused the request (safety filter). Try different wording or another photo.":
    "{x} ने मना किया (सुरक्षा फ़िल्टर)। दूसरे शब्द या दूसरी फ़ोटो आज़माएँ।",
  "{x} rejected the API key. Check that it is copied correctly and still active.":
    "{x} ने API कुंजी नहीं मानी। देखें कि वह सही कॉपी हुई और अब भी चालू है।",
  "{x} request failed.": "{x} का अनुरोध पूरा नहीं हुआ।",
  "{x} took too long to answer. Please try again.": "{x} ने बहुत देर लगाई। फिर कोशिश करें।",
  "{x} video generation failed.": "{x} वीडियो नहीं बना सका।",
  "{x}'s safety filter blocked this request. Try a clearer photo or different wording and try again.":
    "{x} ने इसे रोक दिया। साफ़ फ़ोटो या दूसरे शब्दों से फिर कोशिश करें।",
  "{x}'s servers are temporarily busy right now. Your AI key is fine — please wait a minute and try again.":
    "{x} के सर्वर अभी व्यस्त हैं। आपकी AI कुंजी ठीक है — एक मिनट बाद फिर कोशिश करें।",
  "A demo keeps no keys": "डेमो में कुंजियाँ सेव नहीं होतीं",
  "A restaurant must be selected first.": "पहले रेस्टोरेंट चुनना ज़रूरी है।",
  "Add a session API key in Settings → AI assistant to run AI tasks in demo mode.":
    "डेमो में AI के लिए सेटिंग्स → AI सहायक में API कुंजी डालें।",
  "Add a session API key in Settings → AI assistant to use Advanced Provider mode in demo.":
    "डेमो में यह मोड चलाने के लिए सेटिंग्स → AI सहायक में API कुंजी डालें।",
  "Add an image-capable AI key (Gemini, OpenAI, Grok, or MiniMax) in Settings → AI assistant.":
    "सेटिंग्स → AI सहायक में फ़ोटो बनाने वाली कुंजी डालें (Gemini, OpenAI, Grok या MiniMax)।",
  "AI assistant is turned off for this restaurant in Settings → AI assistant.":
    "इस रेस्टोरेंट का AI सहायक सेटिंग्स → AI सहायक में बंद है।",
  "AI assistant is turned off in Settings.": "AI सहायक सेटिंग्स में बंद है।",
  "AI gateway (/ai-gateway) is not deployed on this server yet.":
    "इस सर्वर पर AI सेवा (/ai-gateway) अभी नहीं लगी।",
  "AI limit reached.": "AI की सीमा पूरी हो गई।",
  "AI settings": "AI सेटिंग्स",
  "An AI task takes 1 to 10 units": "AI का एक काम 1 से 10 इकाई का होता है",
  "Answer withheld: the AI draft included figure(s) not present in your report facts ({x}).":
    "जवाब नहीं दिखाया: AI ने ऐसे आँकड़े लिखे जो आपकी रिपोर्ट में नहीं हैं ({x})।",
  "Changing the AI settings requires the settings permission":
    "AI सेटिंग्स बदलने के लिए सेटिंग्स की अनुमति चाहिए",
  "Checking Managed AI status…": "AI की स्थिति जाँची जा रही है…",
  "Configure Simple Managed AI or Advanced Provider mode in Settings.":
    "सेटिंग्स में Simple Managed AI या Advanced Provider मोड चुनें।",
  "Connected to {x}.": "{x} से जुड़ गए।",
  "Connected to {x}. Key is valid.": "{x} से जुड़ गए। कुंजी सही है।",
  "Could not connect to {x} right now. Your AI key is fine — please wait a moment and try again.":
    "अभी {x} से नहीं जुड़ सके। आपकी AI कुंजी ठीक है — थोड़ी देर बाद फिर कोशिश करें।",
  "Could not download finished {x} video. Please try again.":
    "{x} का बना वीडियो डाउनलोड नहीं हुआ। फिर कोशिश करें।",
  "Could not get a clear response from the AI service. Please check your internet connection and try again, or verify your AI key in Settings → AI assistant.":
    "AI से साफ़ जवाब नहीं मिला। इंटरनेट देखकर फिर कोशिश करें, या सेटिंग्स → AI सहायक में कुंजी जाँचें।",
  "Could not load live models from {x}.": "{x} से मॉडल लोड नहीं हुए।",
  "Could not parse AI output.": "AI का जवाब पढ़ा नहीं जा सका।",
  "Could not query live models from {x}.": "{x} से मॉडल नहीं मिले।",
  "Could not reach {x}. Check your internet connection.": "{x} तक नहीं पहुँचे। इंटरनेट देखें।",
  "Could not reach the AI gateway. Check your internet connection.": "AI सेवा तक नहीं पहुँचे। इंटरनेट देखें।",
  "Could not reach the server to list {x} models.": "{x} के मॉडल देखने के लिए सर्वर तक नहीं पहुँचे।",
  "Could not save AI settings: {x}": "AI सेटिंग्स सेव नहीं हुईं: {x}",
  "Could not test the {x} key.": "{x} कुंजी की जाँच नहीं हो सकी।",
  "Enter an API key first.": "पहले API कुंजी डालें।",
  "Invalid AI task input.": "AI को दी गई जानकारी सही नहीं।",
  "Managed AI is not configured on this server yet (deploy/ai-managed.env). Switch to Advanced Provider mode or configure the server key.":
    "इस सर्वर पर Managed AI सेट नहीं है (deploy/ai-managed.env)। Advanced Provider मोड चुनें या सर्वर की कुंजी डालें।",
  "Managed AI server relay (/ai-gateway) is not reachable on this host.":
    "इस सर्वर पर Managed AI (/ai-gateway) नहीं मिल रहा।",
  "MiniMax cannot read menu photos or PDFs. Open Settings → AI assistant and choose Google Gemini, OpenAI, or xAI Grok instead.":
    "MiniMax मेन्यू की फ़ोटो या PDF नहीं पढ़ता। सेटिंग्स → AI सहायक में Google Gemini, OpenAI या xAI Grok चुनें।",
  "No API key is saved for the currently selected photo AI provider. Check Settings → AI assistant.":
    "फ़ोटो AI की चुनी कंपनी की कुंजी सेव नहीं। सेटिंग्स → AI सहायक देखें।",
  "No API key is saved for the currently selected video AI provider. Check Settings → AI assistant.":
    "वीडियो AI की चुनी कंपनी की कुंजी सेव नहीं। सेटिंग्स → AI सहायक देखें।",
  "No provider API key is saved on the server for this restaurant yet. Configure it in Settings → AI assistant.":
    "इस रेस्टोरेंट की कोई API कुंजी सर्वर पर सेव नहीं। सेटिंग्स → AI सहायक में डालें।",
  "No provider API key saved on the server yet — configure it in Settings → AI assistant.":
    "सर्वर पर अभी कोई API कुंजी नहीं — सेटिंग्स → AI सहायक में डालें।",
  "No restaurant selected": "कोई रेस्टोरेंट नहीं चुना",
  "No saved key found for this provider yet.": "इस कंपनी की कोई कुंजी सेव नहीं है।",
  "No session API key entered yet — add one in Settings → AI assistant.":
    "अभी कोई API कुंजी नहीं — सेटिंग्स → AI सहायक में डालें।",
  "No video output returned.": "कोई वीडियो नहीं मिला।",
  "Only this installation's AI gateway reads keys": "कुंजियाँ केवल इस सर्वर की AI सेवा पढ़ती है",
  "OpenAI is currently selected in Settings. OpenAI handles text, menu photo scanning, and dish photos, but does not offer video generation (OpenAI discontinued its Sora video API on 24 Sep 2026). To generate AI videos, switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax.":
    "सेटिंग्स में OpenAI चुना है। वह टेक्स्ट, मेन्यू स्कैन और फ़ोटो करता है, पर वीडियो नहीं बनाता (Sora API 24 सितंबर 2026 को बंद हुई)। वीडियो के लिए सेटिंग्स → AI सहायक में Google Gemini, xAI Grok या MiniMax चुनें।",
  "Photos only: GPT Image 2.6 / GPT Image 1 (can restyle your photo). OpenAI shut down its Sora video API on 24 Sep 2026 — for videos pick Gemini, Grok or MiniMax.":
    "केवल फ़ोटो: GPT Image 2.6 / GPT Image 1 (आपकी फ़ोटो भी बदल सकता है)। वीडियो के लिए Gemini, Grok या MiniMax चुनें।",
  "Photos: Gemini 3 Pro Image / Flash Image / Nano Banana (can restyle your photo). Videos: Gemini Omni 1.1 Flash — needs a key from a project with billing (Tier 1 or higher); the Free Tier has no video quota.":
    "फ़ोटो: Gemini 3 Pro Image / Flash Image / Nano Banana (आपकी फ़ोटो भी बदल सकता है)। वीडियो: Gemini Omni 1.1 Flash — बिलिंग वाले प्रोजेक्ट की कुंजी चाहिए; मुफ़्त स्तर में वीडियो नहीं।",
  "Photos: Grok Imagine (can restyle your photo). Videos: Grok Imagine Video animates your dish photo.":
    "फ़ोटो: Grok Imagine (आपकी फ़ोटो भी बदल सकता है)। वीडियो: Grok Imagine Video।",
  "Photos: image-01 creates a new photo from the description. Videos: Hailuo animates your dish photo.":
    "फ़ोटो: image-01 विवरण से नई फ़ोटो बनाता है। वीडियो: Hailuo।",
  "Prep notes withheld: the AI draft included quantities not present in your calculated prep figures ({x}).":
    "नोट नहीं दिखाए: AI ने ऐसी मात्राएँ लिखीं जो आपकी गणना में नहीं हैं ({x})।",
  "Preparation notes need calculated figures first.": "तैयारी के नोट के लिए पहले आँकड़े चाहिए।",
  "Public Instant Demo runs locally in your browser — enter a personal session API key in Settings → AI assistant to test live AI prompts.":
    "डेमो आपके ब्राउज़र में चलता है — AI आज़माने के लिए सेटिंग्स → AI सहायक में अपनी API कुंजी डालें।",
  "Relay {x} answered HTTP {n} without the relay header.":
    "{x} ने HTTP {n} जवाब दिया, पर वह AI सेवा का नहीं है।",
  "Relay /ai-proxy answered HTTP {n} without the relay header.":
    "/ai-proxy ने HTTP {n} जवाब दिया, पर वह AI सेवा का नहीं है।",
  "Select a restaurant first.": "पहले रेस्टोरेंट चुनें।",
  "Sign in is required to use AI tools.": "AI के औज़ारों के लिए साइन इन करें।",
  "That file is too large. Use a photo under 6 MB.": "फ़ाइल बहुत बड़ी है। 6 MB से छोटी फ़ोटो लें।",
  "The AI answer could not be read. Please try again.": "AI का जवाब पढ़ा नहीं जा सका। फिर कोशिश करें।",
  "The AI provider did not return an image. Please try again.": "AI ने फ़ोटो नहीं भेजी। फिर कोशिश करें।",
  "The AI provider returned an empty response. Please try again.":
    "AI ने ख़ाली जवाब दिया। फिर कोशिश करें।",
  "The AI returned an empty description.": "AI ने खाली विवरण दिया।",
  "The AI returned an empty reply.": "AI ने खाली जवाब दिया।",
  "The AI returned an empty translation.": "AI ने खाली अनुवाद दिया।",
  "The AI service could not finish this request. Open Settings → AI assistant to check your AI key and selected model, then try again.":
    "AI यह पूरा नहीं कर सका। सेटिंग्स → AI सहायक में कुंजी और मॉडल देखकर फिर कोशिश करें।",
  "The AI service is temporarily busy right now. Your AI key is fine — please wait a minute and try again.":
    "AI सेवा अभी व्यस्त है। आपकी कुंजी ठीक है — एक मिनट बाद फिर कोशिश करें।",
  "The saved key looks like a {x} key, not {x2}.": "सेव की हुई कुंजी {x} की लगती है, {x2} की नहीं।",
  "The selected model ({x}) is an Image/Video generator and cannot read menu text or photos. Open Settings → AI assistant and choose a Vision (Image → Text) model like {x2}.":
    "चुना मॉडल ({x}) फ़ोटो/वीडियो बनाता है, मेन्यू नहीं पढ़ सकता। सेटिंग्स → AI सहायक में {x2} जैसा पढ़ने वाला मॉडल चुनें।",
  "The selected model ({x}) on {x2} cannot read menu photos. Open Settings → AI assistant and change the model to {x3}.":
    "{x2} का चुना मॉडल ({x}) मेन्यू की फ़ोटो नहीं पढ़ सकता। सेटिंग्स → AI सहायक में {x3} चुनें।",
  "The selected model ({x}) on {x2} cannot read menu photos. Open Settings → AI assistant and change the model to gemini-3.5-flash-lite (Google Gemini) or gpt-6.1-terra (OpenAI).":
    "{x2} का चुना मॉडल ({x}) मेन्यू की फ़ोटो नहीं पढ़ सकता। सेटिंग्स → AI सहायक में gemini-3.5-flash-lite (Google Gemini) या gpt-6.1-terra (OpenAI) चुनें।",
  "The selected model {x} cannot read menu photos. Open Settings → AI assistant and switch to gemini-3.5-flash-lite (Google Gemini) or gpt-6.1-terra (OpenAI).":
    "चुना हुआ मॉडल {x} मेन्यू की फ़ोटो नहीं पढ़ सकता। सेटिंग्स → AI सहायक में gemini-3.5-flash-lite (Google Gemini) या gpt-6.1-terra (OpenAI) चुनें।",
  "The selected model cannot read menu photos. Open Settings → AI assistant and switch to gemini-3.5-flash-lite (Google Gemini) or gpt-6.1-terra (OpenAI).":
    "चुना हुआ मॉडल मेन्यू की फ़ोटो नहीं पढ़ सकता। सेटिंग्स → AI सहायक में gemini-3.5-flash-lite (Google Gemini) या gpt-6.1-terra (OpenAI) चुनें।",
  "The uploaded menu photo is too large. Please try a smaller photo or scan one page at a time.":
    "मेन्यू की फ़ोटो बहुत बड़ी है। छोटी फ़ोटो लें या एक-एक पन्ना स्कैन करें।",
  'There is no AI mode "{x}"': '"{x}" नाम का कोई AI मोड नहीं',
  'There is no AI provider "{x}"': '"{x}" नाम की कोई AI कंपनी नहीं',
  "There is no approved material to answer from.": "जवाब देने के लिए कोई मंज़ूर सामग्री नहीं है।",
  'This {x} key can\'t use the model "{x2}". Pick another model in AI settings.':
    'यह {x} कुंजी "{x2}" मॉडल नहीं चला सकती। AI सेटिंग्स में दूसरा मॉडल चुनें।',
  "This {x} key can't use the model. Pick another model in AI settings.":
    "यह {x} कुंजी यह मॉडल नहीं चला सकती। AI सेटिंग्स में दूसरा मॉडल चुनें।",
  "This Gemini key belongs to a Google Cloud project on the Free Tier, which does not include {x}. Open AI Studio → API keys, check the plan shown next to this key and click “Set up billing” for that project — or create a new key inside the project that already has billing.":
    "यह Gemini कुंजी मुफ़्त Google Cloud प्रोजेक्ट की है, जिसमें {x} शामिल नहीं। AI Studio → API keys खोलें, इस कुंजी के पास का प्लान देखें और उस प्रोजेक्ट के लिए “Set up billing” दबाएँ — या बिलिंग वाले प्रोजेक्ट में नई कुंजी बनाएँ।",
  "This Gemini key belongs to a Google Cloud project on the Free Tier, which does not include this model. Open AI Studio → API keys, check the plan shown next to this key and click “Set up billing” for that project — or create a new key inside the project that already has billing.":
    "यह Gemini कुंजी मुफ़्त Google Cloud प्रोजेक्ट की है, जिसमें यह मॉडल शामिल नहीं। AI Studio → API keys खोलें, इस कुंजी के पास का प्लान देखें और उस प्रोजेक्ट के लिए “Set up billing” दबाएँ — या बिलिंग वाले प्रोजेक्ट में नई कुंजी बनाएँ।",
  "This is no AI key: it holds blanks or other characters":
    "यह AI कुंजी नहीं है: इसमें ख़ाली जगह या दूसरे अक्षर हैं",
  "this model": "यह मॉडल",
  "This provider makes no videos": "यह कंपनी वीडियो नहीं बनाती",
  "This restaurant has used up its AI requests for today. Tomorrow there are new ones.":
    "इस रेस्टोरेंट के आज के AI अनुरोध ख़त्म। कल नए मिलेंगे।",
  "Too many AI requests at once. Wait a minute and try again.":
    "एक साथ बहुत सारे AI अनुरोध। एक मिनट बाद फिर कोशिश करें।",
  "Too many AI requests from one place": "एक ही जगह से बहुत सारे AI अनुरोध",
  "Unknown AI task.": "अनजान AI काम।",
  "Unsupported AI task.": "यह AI काम नहीं चलता।",
  "Upload at most 6 pages at a time.": "एक बार में ज़्यादा से ज़्यादा 6 पन्ने अपलोड करें।",
  "Uploaded file is too large (max 25 MB).": "फ़ाइल बहुत बड़ी है (ज़्यादा से ज़्यादा 25 MB)।",
  "You do not have permission to generate AI dish videos.": "AI वीडियो बनाने की आपको अनुमति नहीं।",
  "You do not have permission to run AI tools for this restaurant.":
    "इस रेस्टोरेंट में AI चलाने की आपको अनुमति नहीं।",
  "Your {x} account has no balance left (or billing is not turned on yet). Open {x2} Billing to add a small credit (e.g. $5), wait 1 minute, and try again.":
    "आपके {x} खाते में बैलेंस नहीं है (या बिलिंग चालू नहीं)। {x2} की बिलिंग में थोड़ा क्रेडिट जोड़ें (जैसे $5), 1 मिनट रुकें और फिर कोशिश करें।",
  "Your {x} account has no credit or quota left for this. Add credit, then try again.":
    "आपके {x} खाते में इसके लिए क्रेडिट या कोटा नहीं बचा। क्रेडिट जोड़कर फिर कोशिश करें।",
  "Your {x} account hit its temporary speed limit (too many requests at once). Please wait 30–60 seconds and try again, or add credit on {x2} for faster limits.":
    "{x} पर एक साथ बहुत सारे अनुरोध हुए। 30–60 सेकंड बाद फिर कोशिश करें, या {x2} पर क्रेडिट डालें।",
  "Your {x} account hit its temporary speed limit. Please wait 30–60 seconds and try again.":
    "आपके {x} खाते की कुछ देर की सीमा पूरी हुई। 30–60 सेकंड बाद फिर कोशिश करें।",
  "Your {x} account is on a Free plan that has reached its limit or does not allow the selected model ({x2}). Add a small balance (e.g. $5) on {x3} Billing, or open Settings → AI assistant and switch the model to {x4}.":
    "आपके {x} के मुफ़्त प्लान की सीमा पूरी हो गई या उसमें यह मॉडल ({x2}) नहीं चलता। {x3} Billing में थोड़ा पैसा डालें (जैसे $5), या सेटिंग्स → AI सहायक में {x4} चुनें।",
  'Your {x} AI key was not accepted (it may have a typo or was deleted). Open Settings → AI assistant to paste a working key, or click "How to get an AI Key?" for help.':
    "आपकी {x} कुंजी नहीं मानी गई (ग़लत टाइप हुई या हटाई गई)। सेटिंग्स → AI सहायक में सही कुंजी डालें।",
  "Your {x} key is not compatible with the selected model ({x2}). Open Settings → AI assistant and change the model to {x3}.":
    "आपकी {x} कुंजी चुने मॉडल ({x2}) के साथ नहीं चलती। सेटिंग्स → AI सहायक में {x3} चुनें।",
  "Your {x} key is not compatible with the selected model {x2}. Open Settings → AI assistant and pick a universal model like gemini-3.5-flash-lite or gpt-6.1-terra.":
    "आपकी {x} कुंजी चुने हुए मॉडल {x2} के साथ नहीं चलती। सेटिंग्स → AI सहायक में gemini-3.5-flash-lite या gpt-6.1-terra जैसा मॉडल चुनें।",
  "Your {x} key is not compatible with the selected model. Open Settings → AI assistant and pick a universal model like gemini-3.5-flash-lite or gpt-6.1-terra.":
    "आपकी {x} कुंजी चुने हुए मॉडल के साथ नहीं चलती। सेटिंग्स → AI सहायक में gemini-3.5-flash-lite या gpt-6.1-terra जैसा मॉडल चुनें।",
  "Your {x} plan does not include {x2}. Upgrade the plan for this key.":
    "आपके {x} प्लान में {x2} नहीं है। इस कुंजी का प्लान बढ़ाएँ।",
  "Your active AI provider in Settings is {x}. Refresh the page or verify your selected provider in Settings → AI assistant.":
    "सेटिंग्स में चुनी AI कंपनी {x} है। पेज ताज़ा करें या सेटिंग्स → AI सहायक देखें।",
  "your AI provider": "आपका AI प्रोवाइडर",
  "Your AI service ({x}) took too long to finish this request. Please try switching to a faster model like {x2} in Settings → AI assistant, or upload one clear photo at a time.":
    "आपकी AI सेवा ({x}) को बहुत समय लगा। सेटिंग्स → AI सहायक में {x2} जैसा तेज़ मॉडल चुनें, या एक बार में एक साफ़ फ़ोटो दें।",
  "Your AI service ({x}) took too long to finish this request. Try switching to a faster model (like gemini-3.5-flash-lite or gpt-6.1-terra) in Settings → AI assistant, or scan one clear photo at a time.":
    "आपकी AI सेवा ({x}) को बहुत समय लगा। सेटिंग्स → AI सहायक में तेज़ मॉडल चुनें (जैसे gemini-3.5-flash-lite या gpt-6.1-terra), या एक बार में एक साफ़ फ़ोटो स्कैन करें।",
  "Your AI service took too long to respond. Try switching to a faster model (like gemini-3.5-flash-lite or gpt-6.1-terra) in Settings → AI assistant, or scan one clear photo at a time.":
    "आपकी AI सेवा को बहुत समय लगा। सेटिंग्स → AI सहायक में तेज़ मॉडल चुनें (जैसे gemini-3.5-flash-lite या gpt-6.1-terra), या एक बार में एक साफ़ फ़ोटो स्कैन करें।",
  "Your AI service took too long to respond. Try switching to a faster model {x}":
    "AI ने बहुत देर लगाई। तेज़ मॉडल चुनें {x}",
  "Your currently selected AI provider in Settings is {x}. Refresh the page or check Settings → AI assistant.":
    "सेटिंग्स में चुनी AI कंपनी {x} है। पेज ताज़ा करें या सेटिंग्स → AI सहायक देखें।",
  "Your Google Gemini key belongs to a Free-Tier project, which has 0 quota for AI video generation. Open Google Gemini Billing to turn on Paid Tier 1 billing for that project (a small $5 balance unlocks video), or add an xAI Grok / MiniMax key in Settings → AI assistant.":
    "आपकी Google Gemini कुंजी मुफ़्त प्रोजेक्ट की है, जिसमें AI वीडियो नहीं बनते। Google Gemini Billing में उस प्रोजेक्ट की बिलिंग चालू करें ($5 काफ़ी है), या सेटिंग्स → AI सहायक में xAI Grok / MiniMax की कुंजी डालें।",
  "Your role does not include AI tools permission.": "आपकी भूमिका में AI की अनुमति नहीं है।",
  "Your saved {x} key looks like a {x2} key. Open Settings → AI assistant and paste a valid {x3} key.":
    "सेव की हुई {x} कुंजी {x2} की लगती है। सेटिंग्स → AI सहायक में {x3} की सही कुंजी डालें।",
  "Your saved AI key looks like a {x} key, but {x2} is currently selected. Open Settings → AI assistant and paste your {x3} key (or switch to {x4} and click Save).":
    "सेव की हुई AI कुंजी {x} की लगती है, पर {x2} चुना है। सेटिंग्स → AI सहायक में {x3} की कुंजी डालें (या {x4} चुनकर सेव करें)।",
  "Your saved photo AI key looks like a {x} key, but {x2} is currently selected. Open Settings → AI assistant and paste your {x3} key (or switch to {x4} and click Save).":
    "सेव की हुई फ़ोटो AI कुंजी {x} की लगती है, पर {x2} चुना है। सेटिंग्स → AI सहायक में {x3} की कुंजी डालें (या {x4} चुनकर सेव करें)।",
  "Your session or AI access could not be verified. Please refresh the page or check Settings → AI assistant.":
    "आपका सत्र या AI की अनुमति जाँची नहीं जा सकी। पेज रिफ़्रेश करें या सेटिंग्स → AI सहायक देखें।",
  "Your {x} plan does not include this model. Upgrade the plan for this key.":
    "आपके {x} प्लान में यह मॉडल नहीं। इस कुंजी का प्लान बढ़ाएँ।",
  "Only this installation's AI gateway reads pictures": "फ़ोटो केवल इस सर्वर की AI सेवा पढ़ती है",
  "This picture was checked already": "इस फ़ोटो की जाँच हो चुकी है",
  "Managed AI is not configured on this server yet. Your own provider key works, too.":
    "इस सर्वर पर Managed AI सेट नहीं है। आपकी अपनी प्रोवाइडर कुंजी भी काम करती है।",
};
