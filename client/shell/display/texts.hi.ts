/**
 * Maps the English phrases of the display settings to Hindi. Sentences with bold words in the
 * middle are split into fragments, and each translation must read on from the piece before it: the
 * text after "Cards" therefore opens with the full stop "।". "Collapsible List" is both a button
 * label and a bold part of such a sentence, so its translation has to fit both places. Names in
 * braces are placeholders and must survive translation, though their order may change. In the
 * adjustment message, {x} and {x2} are the picked colour and its ratio, {x3} and {x4} the
 * replacement, {x5} the minimum.
 */
export const TEXTS = {
  "— they follow your login on every device.": "— और हर डिवाइस पर आपके लॉगिन के साथ चलती हैं।",
  ". {n} screens have a custom List/Cards choice.": ". {n} स्क्रीन पर अपनी सूची/कार्ड पसंद है।",
  "{n} screens have a custom List/Cards choice.": "{n} स्क्रीन की अपनी पसंद है।",
  "1 screen has a custom List/Cards choice.": "1 स्क्रीन की अपनी पसंद है।",
  "A subtle wash behind the whole app.": "पूरे ऐप के पीछे हल्का रंग।",
  "Accent colour": "मुख्य रंग",
  "Adjusted {x} ({x2}:1) to {x3} ({x4}:1) to meet the {x5}:1 readability minimum.":
    "पढ़ने लायक रखने के लिए {x} ({x2}:1) को {x3} ({x4}:1) किया गया; कम से कम {x5}:1 चाहिए।",
  Appearance: "रूप",
  "Apply Cards to all screens": "सभी स्क्रीन पर कार्ड लगाएँ",
  "Apply List to all screens": "सभी स्क्रीन पर सूची लगाएँ",
  "Auto (readable)": "ऑटो (पढ़ने लायक)",
  "Background tint": "पृष्ठभूमि का रंग",
  "Cards View": "कार्ड व्यू",
  "Choose whether lists across the app open in compact": "चुनें कि ऐप की सूचियाँ कैसे खुलें: छोटी",
  "Collapsible List": "समेटने वाली सूची",
  "Collection layout": "सूची का रूप",
  "Compact shrinks buttons, inputs and cards on desktop — touch targets stay at least 44px on phones and tablets.":
    "कॉम्पैक्ट डेस्कटॉप पर बटन और कार्ड छोटे करता है — फ़ोन और टैबलेट पर छूने की जगह बड़ी रहती है।",
  "for you": "आपके लिए",
  "Menu tiles": "मेन्यू टाइल",
  "Order bar colour": "ऑर्डर पट्टी का रंग",
  "Recolours buttons, links and active states.": "बटन, लिंक और चुनी चीज़ों का रंग बदलता है।",
  "Reset default": "डिफ़ॉल्ट पर लौटाएँ",
  "Reset to defaults": "डिफ़ॉल्ट पर लौटाएँ",
  "Shape of the dish boxes on the POS screen. Round gives soft corners and a circular photo.":
    "POS पर डिश के बॉक्स का आकार। गोल में नरम कोने और गोल फ़ोटो।",
  "Switch the interface and dish titles/descriptions between English, Hindi (हिन्दी), and Korean (한국어).":
    "इंटरफ़ेस और डिश के नाम/विवरण की भाषा बदलें: अंग्रेज़ी, हिंदी (हिन्दी), कोरियाई (한국어)।",
  "Text colour": "अक्षरों का रंग",
  "The POS row with + New, the order-type tabs and search.":
    "POS की पट्टी: + नया, ऑर्डर के टैब और खोज।",
  "The very top row of the app (restaurant name, search, workspace and account).":
    "ऐप की सबसे ऊपर की पट्टी (रेस्टोरेंट, खोज, वर्कस्पेस और अकाउंट)।",
  "These settings only affect how the app looks": "ये सेटिंग्स ऐप का रूप बदलती हैं, सिर्फ़",
  "Top bar colour": "ऊपरी पट्टी का रंग",
  "view (recommended) or visual": "(सुझाव) या तस्वीरों वाले",
  "view. You can also switch any individual page anytime using its List / Cards toggle.":
    "। किसी भी पेज पर सूची / कार्ड बटन से कभी भी बदल सकते हैं।",
};
