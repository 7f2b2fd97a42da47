/**
 * Pairs the English phrases of the help pages with their Hindi wording. The English phrase is
 * itself the key, so a lookup finds its entry only if it matches to the character, curly quotes,
 * arrows and the ellipsis included. Names in braces such as {n}, {t} and {x} must stay as they are
 * in the Hindi, though they may move: {x} comes after "match" in English but opens the Hindi
 * sentence.
 */
export const TEXTS = {
  "{n} min read": "{n} मिनट में पढ़ें",
  "{t}, then save": "{t}, फिर सेव करें",
  "Ask a restaurant owner or manager to grant access in Settings → Staff & Access → Role permissions or on your profile in Staff.":
    "मालिक या मैनेजर से सेटिंग्स → स्टाफ़ और अधिकार → भूमिका के अधिकार में, या स्टाफ़ में आपकी प्रोफ़ाइल पर अनुमति माँगें।",
  "Choose Managed AI or paste & test your API key": "Managed AI चुनें या अपनी API कुंजी डालकर जाँचें",
  "Common questions": "आम सवाल",
  "Create API Key": "API की बनाएँ",
  "Features in the App": "ऐप की सुविधाएँ",
  "Help & Page Guide": "मदद और पेज गाइड",
  "How to Activate AI Features (Step-by-Step)": "AI कैसे चालू करें (क़दम-दर-क़दम)",
  "Matched to current page: {t}": "इस पेज की गाइड: {t}",
  "No guides match “{x}”.": "“{x}” से कोई गाइड नहीं मिली।",
  "On this page ·": "इस पेज पर ·",
  "Open in Settings": "सेटिंग्स में खोलें",
  "permission needed to open": "यह खोलने के लिए ज़रूरी:",
  "Permission required": "अनुमति चाहिए",
  "Practical tips": "काम के सुझाव",
  "Search guides (e.g. AI features, API key, Gemini, valet, happy hour, KDS)…":
    "गाइड खोजें (जैसे AI, API कुंजी, वैले, हैप्पी आवर, KDS)…",
  "Search help guides": "मदद की गाइड खोजें",
  "Step-by-step workflow": "क़दम-दर-क़दम",
  "This screen is not part of the installed version yet. The guide tells what it is for.":
    "यह स्क्रीन अभी इस संस्करण में नहीं है। गाइड बताती है कि यह किस काम की है।",
  Understood: "समझ गए",
  "Your current role ({t}) does not include the": "आपकी भूमिका ({t}) में यह अनुमति नहीं है:",
};
