/**
 * Supplies Hindi text for menu content through two plain lookup objects, one turning a category
 * name into a single label and the other turning a dish name into a translated name with a
 * description. Nothing here runs or normalises input, so a lookup succeeds only when the text
 * equals a key exactly. The keys are written in lower case with their accents, spaces and
 * ampersands kept: "soups" finds "सूप", while "Soups" gives undefined. Synonyms are separate
 * entries, so "mains" and "main courses" repeat one label, and a change to that wording has to be
 * made in both places.
 */
export const CATEGORIES = {
  all: "सभी",
  "all items": "सभी आइटम",
  "all categories": "सभी श्रेणियाँ",
  starters: "स्टार्टर",
  appetizers: "ऐपेटाइज़र",
  "tapas & petiscos": "तपस और पेटिस्कोस",
  petiscos: "पेटिस्कोस (छोटी प्लेटें)",
  soups: "सूप",
  salads: "सलाद",
  mains: "मुख्य भोजन (मेन कोर्स)",
  "main courses": "मुख्य भोजन (मेन कोर्स)",
  "seafood & fish": "सीफ़ूड और मछली",
  seafood: "सीफ़ूड",
  fish: "मछली",
  "meat & grill": "मीट और ग्रिल",
  grill: "ग्रिल",
  "wood-fired pizza": "लकड़ी की आँच का पिज़्ज़ा",
  pizza: "पिज़्ज़ा",
  "pasta & risotto": "पास्ता और रिसोटो",
  sides: "साइड डिश",
  desserts: "मिठाइयाँ (डेज़र्ट)",
  drinks: "ड्रिंक्स",
  beverages: "पेय",
  "wines & cocktails": "वाइन और कॉकटेल",
  wines: "वाइन",
  cocktails: "कॉकटेल",
  "drinks & coffee": "ड्रिंक्स और कॉफ़ी",
  coffee: "कॉफ़ी",
  specials: "आज के विशेष व्यंजन",
  "chef specials": "शेफ़ के ख़ास व्यंजन",
  breakfast: "नाश्ता",
  lunch: "दोपहर का खाना",
  dinner: "रात का खाना",
};

/**
 * Each value carries both name and description, so an entry added with only one of them would
 * leave a reader of the other with undefined. Spelling variants need their own keys because
 * property lookup does not fold accents: "ameijoas à bulhão pato" and "amêijoas à bulhão pato" are
 * different strings and hold the same Hindi text twice. Singular and plural are split the same way
 * for "pastel de nata" and "pastéis de nata", which differ in name but share a description. The
 * same goes for "francesinha" and its longer form, so edits to shared wording must be repeated in
 * each variant.
 */
export const DISHES = {
  "bacalhau à brás": {
    name: "बाकल्याउ आ ब्रास",
    description: "कतरी हुई नमकीन कॉड मछली, पतले तले आलू, प्याज़ और नरम अंडे के साथ।",
  },
  "polvo à lagareiro": {
    name: "पोल्वो आ लगारेरो",
    description: "भुना ऑक्टोपस, लहसुन वाले जैतून के तेल और कुचले आलू के साथ।",
  },
  "francesinha do porto": {
    name: "फ़्रांसेज़िन्या दो पोर्तो",
    description: "मीट और पिघले चीज़ का भरपूर सैंडविच, तीखी बीयर सॉस के साथ।",
  },
  francesinha: {
    name: "फ़्रांसेज़िन्या",
    description: "मीट और पिघले चीज़ का भरपूर सैंडविच, तीखी बीयर सॉस के साथ।",
  },
  "caldo verde": { name: "काल्दो वेर्दे", description: "आलू और बारीक कटे हरे केल का गाढ़ा सूप, सॉसेज के साथ।" },
  "pastel de nata": {
    name: "पास्तेल दे नाता",
    description: "परतदार पेस्ट्री में भुना हुआ मलाईदार अंडा कस्टर्ड।",
  },
  "pastéis de nata": {
    name: "पास्तेइस दे नाता",
    description: "परतदार पेस्ट्री में भुना हुआ मलाईदार अंडा कस्टर्ड।",
  },
  "arroz de marisco": {
    name: "आरोज़ दे मारिस्को",
    description: "टमाटर और धनिये के शोरबे में पका सीफ़ूड चावल।",
  },
  "ameijoas à bulhão pato": {
    name: "अमेजोआस आ बुल्याओ पातो",
    description: "लहसुन, धनिये और व्हाइट वाइन में पकी ताज़ी क्लैम।",
  },
  "amêijoas à bulhão pato": {
    name: "अमेजोआस आ बुल्याओ पातो",
    description: "लहसुन, धनिये और व्हाइट वाइन में पकी ताज़ी क्लैम।",
  },
  "piri-piri chicken": {
    name: "पिरी-पिरी चिकन",
    description: "तीखी पिरी-पिरी मिर्च की चटनी में ग्रिल किया चिकन।",
  },
  "margherita pizza": {
    name: "मार्गेरिटा पिज़्ज़ा",
    description: "टमाटर सॉस, मोत्ज़ारेला और ताज़ी तुलसी वाला पिज़्ज़ा।",
  },
  "truffle mushroom risotto": {
    name: "ट्रफ़ल मशरूम रिसोटो",
    description: "मशरूम, पार्मेज़ान और ट्रफ़ल तेल के साथ मलाईदार रिसोटो।",
  },
  "grilled salmon": {
    name: "ग्रिल्ड अटलांटिक सैल्मन",
    description: "नींबू और जड़ी-बूटियों के साथ ग्रिल की गई सैल्मन मछली।",
  },
  "caesar salad": {
    name: "सीज़र सलाद",
    description: "कुरकुरे रोमेन पत्ते, पार्मेज़ान और क्रूटॉन, सीज़र ड्रेसिंग के साथ।",
  },
  "garlic bread": { name: "गार्लिक ब्रेड", description: "लहसुन और हर्ब बटर के साथ सेंकी गई कुरकुरी ब्रेड।" },
  espresso: { name: "एस्प्रेसो कॉफ़ी", description: "ताज़ी पिसी फलियों की गाढ़ी, छोटी कॉफ़ी।" },
};
