/**
 * Pairs the English wording of the offers screens with its Hindi text. The keys repeat what the
 * components show, so rewording a sentence there means changing its key here too. Braces mark the
 * changing parts: in the line about points in use, {n} is the number of points, {n2} the money and
 * {x} the program name. A translation may move them to suit Hindi word order, as "of {n}" does by
 * putting the amount first, but has to keep their names. Some keys are pieces of a longer
 * sentence: the one ending in "Loyalty in" is followed on screen by "Settings → Loyalty", so its
 * Hindi ends with a colon.
 */
export const TEXTS = {
  "· each worth {n}": "· हर एक {n} का",
  "{x} has": "{x} के पास",
  "⭐ Using {n} points = −{n2} ({x})": "⭐ {n} पॉइंट लगे = −{n2} ({x})",
  "🎟 A coupon is applied: −{n}": "🎟 कूपन लगा है: −{n}",
  "🚫 No Loyalty Program Active for This Restaurant": "🚫 इस रेस्टोरेंट में पॉइंट प्रोग्राम नहीं है",
  "Add the customer to this bill first (👤 button on the ticket) to use their points.":
    "पॉइंट इस्तेमाल करने के लिए पहले ग्राहक को बिल से जोड़ें (टिकट पर 👤 बटन)।",
  "Apply Manager Discount": "मैनेजर की छूट लगाएँ",
  "Available Coupons ({n}):": "उपलब्ध कूपन ({n}):",
  "Coupon removed": "कूपन हटाया गया",
  "Coupons cannot be applied while Happy Hour is active as per restaurant policy.":
    "रेस्टोरेंट के नियम से हैप्पी आवर में कूपन नहीं लगते।",
  "Discount applied": "छूट लग गई",
  "Enter coupon code": "कूपन कोड डालें",
  "Give the points back": "पॉइंट लौटाएँ",
  Kind: "प्रकार",
  "Loyalty / regular guest": "पुराने मेहमान",
  "Loyalty points redemption is paused while Happy Hour is active as per restaurant policy.":
    "रेस्टोरेंट के नियम से हैप्पी आवर में पॉइंट नहीं चलते।",
  "Manager discount": "मैनेजर की छूट",
  "Manager discretion": "मैनेजर की मर्ज़ी",
  "Manager PIN": "मैनेजर PIN",
  "Max ·": "अधिकतम ·",
  "Max order {n}": "ज़्यादा से ज़्यादा {n} का ऑर्डर",
  "Min order {n}": "कम से कम {n} का ऑर्डर",
  "Needs at least {n} points to qualify for redemption.": "इस्तेमाल के लिए कम से कम {n} पॉइंट चाहिए।",
  "of {n}": "{n} में से",
  "Offers & discounts": "ऑफ़र और छूट",
  "Percent %": "प्रतिशत %",
  "Points pay up to {n}% of a bill.": "पॉइंट से बिल का ज़्यादा से ज़्यादा {n}% चुका सकते हैं।",
  "Points returned": "पॉइंट लौटाए गए",
  "Remove coupon": "कूपन हटाएँ",
  "Select a customer to redeem points on this bill:": "इस बिल पर किसके पॉइंट लगाने हैं, चुनें:",
  "Service recovery": "सर्विस की भरपाई",
  "Settings → Loyalty": "सेटिंग्स → लॉयल्टी",
  "The bill is already fully covered.": "बिल पूरा चुक चुका है।",
  "The code will be verified for qualifying spend limits, period, and customer/table usage rules.":
    "कोड की जाँच होगी: न्यूनतम ख़र्च, अवधि और ग्राहक/टेबल के नियम।",
  "The guest has paid the partner: discounts are given there":
    "मेहमान ने पैसे पार्टनर को दिए हैं: छूट वहीं से मिलती है",
  "This restaurant currently has loyalty benefits turned off. An admin can choose Local, Group, or Global Loyalty in":
    "यहाँ पॉइंट बंद हैं। एडमिन इन्हें चालू कर सकते हैं:",
};
