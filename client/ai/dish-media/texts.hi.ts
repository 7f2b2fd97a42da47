/**
 * Maps English messages about AI dish photos and videos to Hindi. The whole English sentence is
 * the key, so changing even one dash or full stop there makes it a different key. Placeholders
 * such as {x}, {x2} and {t} stand unchanged in the Hindi, though the words around them may move.
 * For instance, the error thrown when storing fails, "Could not save the video: …", has the shape
 * of the key with {t} for the kind and {x} for the cause. The wording is freer than a literal
 * translation: the OpenAI video text leaves out the bracketed remark, and the job ID text speaks
 * only of a faulty answer.
 */
export const TEXTS = {
  "{x} is animating your dish photo — this usually takes 1–3 minutes.":
    "{x} आपकी फ़ोटो का वीडियो बना रहा है — अक्सर 1–3 मिनट लगते हैं।",
  "{x} is currently selected in Settings, and {x2} does not support Dish Photo Generation. Switch your selected provider in Settings → AI assistant to OpenAI, Google Gemini, xAI Grok, or MiniMax.":
    "सेटिंग्स में {x} चुना है, और {x2} डिश की फ़ोटो नहीं बनाता। सेटिंग्स → AI सहायक में OpenAI, Google Gemini, xAI Grok या MiniMax चुनें।",
  "{x} is currently selected in Settings, and {x2} does not support video generation. Switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax.":
    "सेटिंग्स में {x} चुना है, और {x2} वीडियो नहीं बनाता। सेटिंग्स → AI सहायक में Google Gemini, xAI Grok या MiniMax चुनें।",
  "AI assistant is turned off in Settings → AI assistant.": "AI सहायक सेटिंग्स → AI सहायक में बंद है।",
  "Could not complete dish video generation. Check your video AI key and billing in Settings → AI assistant.":
    "वीडियो पूरा नहीं हुआ। सेटिंग्स → AI सहायक में वीडियो की कुंजी और बिलिंग देखें।",
  "Could not create the dish photo right now. Check your AI key and balance in Settings → AI assistant, then try again.":
    "अभी फ़ोटो नहीं बन सकी। सेटिंग्स → AI सहायक में कुंजी और बैलेंस देखकर फिर कोशिश करें।",
  "Could not save the {t}: {x}": "{t} सेव नहीं हुई: {x}",
  "Could not start dish video generation. Check your video AI key and billing in Settings → AI assistant.":
    "वीडियो शुरू नहीं हुआ। सेटिंग्स → AI सहायक में वीडियो की कुंजी और बिलिंग देखें।",
  "Creating this dish photo took too long. Please try again in a moment, or switch to a faster image model in Settings → AI assistant.":
    "फ़ोटो बनने में बहुत देर लगी। थोड़ी देर बाद फिर कोशिश करें, या सेटिंग्स → AI सहायक में तेज़ मॉडल चुनें।",
  "Enter a {x} API key in Settings → AI assistant to generate dish videos in demo mode.":
    "डेमो में वीडियो बनाने के लिए सेटिंग्स → AI सहायक में {x} की API कुंजी डालें।",
  "OpenAI is currently selected in Settings. OpenAI handles text, menu scanning, and dish photos, but does not offer video generation (OpenAI discontinued its Sora video API on 24 Sep 2026). To create AI videos, switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax.":
    "सेटिंग्स में OpenAI चुना है। OpenAI टेक्स्ट, मेन्यू स्कैन और फ़ोटो करता है, पर वीडियो नहीं बनाता। वीडियो के लिए सेटिंग्स → AI सहायक में Google Gemini, xAI Grok या MiniMax चुनें।",
  "Pick a dish photo to animate first.": "पहले वह फ़ोटो चुनें जिसका वीडियो बनाना है।",
  "Public Instant Demo runs locally — add a session API key in Settings → AI assistant to generate AI dish photos.":
    "डेमो आपके ब्राउज़र में चलता है — AI फ़ोटो के लिए सेटिंग्स → AI सहायक में API कुंजी डालें।",
  "Select a restaurant before generating AI photos.": "AI फ़ोटो बनाने से पहले रेस्टोरेंट चुनें।",
  "Select a restaurant before generating AI videos.": "AI वीडियो बनाने से पहले रेस्टोरेंट चुनें।",
  "The AI photo service is temporarily busy right now. Please wait a minute and try again.":
    "AI फ़ोटो सेवा अभी व्यस्त है। एक मिनट बाद फिर कोशिश करें।",
  "The AI video service did not return a job ID. Please try again.":
    "AI वीडियो सेवा ने जवाब ठीक नहीं दिया। फिर कोशिश करें।",
  "The AI video service is temporarily busy right now. Please wait a minute and try again.":
    "AI वीडियो सेवा अभी व्यस्त है। एक मिनट बाद फिर कोशिश करें।",
  "The AI video service took too long to respond. Please try again in a moment.":
    "AI वीडियो सेवा ने बहुत देर लगाई। थोड़ी देर बाद फिर कोशिश करें।",
};
