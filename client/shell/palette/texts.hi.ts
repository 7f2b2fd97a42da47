/**
 * Maps English texts of the palette to Hindi. A key is the exact English string, so rewording a
 * title in `actions.ts` or `rows.ts` needs the same change here. Keys with a placeholder stand for
 * built texts: "View workspace: {t}" has the shape of the title in `viewRow`, with the label as
 * {t}. The placeholder keeps its name in the Hindi text but may move, as it does to the front for
 * "Prioritise layout for {t}". Two keys are the halves of a sentence around a quoted word, so
 * their quotation marks have to stay a pair.
 */
export const TEXTS = {
  "”. Try plain words like": "”. ऐसे आसान शब्द आज़माएँ:",
  "{t} (Requires Settings permission)": "{t} (सेटिंग्स की अनुमति चाहिए)",
  "Actions & Workspaces": "काम और व्यू",
  "Capture or upload a screenshot, attach system trace and submit a support ticket":
    "स्क्रीनशॉट के साथ सहायता टिकट भेजें",
  "Choose between All functions, Waiter, Kitchen, Cashier, Manager…":
    "सभी काम, वेटर, किचन, कैशियर, मैनेजर… में से चुनें",
  "Hand terminal to another staff member with a 4-digit PIN": "4 अंकों के PIN से टर्मिनल किसी और को दें",
  "Help & walkthroughs for this page": "इस पेज की मदद",
  "Help: AI Features & API Key Setup Guide": "मदद: AI सुविधाएँ और API की की गाइड",
  "How to activate AI, create Gemini/OpenAI/Grok keys, and use all AI tools":
    "AI चालू करें, Gemini/OpenAI/Grok की कुंजी बनाएँ और AI के औज़ार इस्तेमाल करें",
  "Immediately lock this shared terminal until a staff PIN is entered":
    "PIN डालने तक यह साझा टर्मिनल तुरंत लॉक करें",
  "Jump to page, setting or action": "पेज, सेटिंग या काम खोजें",
  "Lock terminal screen": "टर्मिनल लॉक करें",
  "My Display (colours, dark mode & density)": "मेरी स्क्रीन (रंग, डार्क मोड और घनापन)",
  "No matching pages, settings or actions for “": "इससे मेल खाता कोई पेज, सेटिंग या काम नहीं मिला: “",
  "No matching pages, settings or actions for “{x}”. Try plain words like":
    "“{x}” के लिए कुछ नहीं मिला। आसान शब्द लिखें, जैसे",
  "Open step-by-step guides and FAQs": "क़दम-दर-क़दम गाइड और सवाल-जवाब",
  Pages: "पेज",
  "Personal theme, accent colour, bar contrast and compact density": "थीम, रंग, कंट्रास्ट और घना लेआउट",
  "Prioritise layout for {t} (permissions unchanged)": "{t} के औज़ार ऊपर (अधिकार वही)",
  "Reorder sidebar & mobile bottom bar icons or reset to default":
    "साइडबार और नीचे की पट्टी के आइकन का क्रम बदलें या पहले जैसा करें",
  "Report an issue / Create support ticket": "समस्या बताएँ / सहायता टिकट बनाएँ",
  "Requires Settings permission": "सेटिंग का अधिकार चाहिए",
  "Search pages, settings or actions (e.g. taxes, kitchen timing, UPI, bookings, payroll)…":
    "पेज, सेटिंग या काम खोजें (जैसे टैक्स, किचन का समय, UPI, बुकिंग, वेतन)…",
  "Settings require Restaurant Admin permission.": "सेटिंग्स के लिए एडमिन की अनुमति चाहिए।",
  "Switch workspace view…": "काम का व्यू बदलें…",
  "Switched to All functions": "“सभी काम” चुना",
  "View workspace: {t}": "व्यू: {t}",
  "Viewing {t} workspace": "{t} का व्यू",
};
