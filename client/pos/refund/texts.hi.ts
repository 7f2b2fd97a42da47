/**
 * Maps the English sentences of the refund screens and messages to Hindi, with the whole English
 * sentence as the key. A key has to match the English wording character for character, including
 * emoji, curly quotes and the final full stop, so rewording the English means changing the key
 * here too. The slots {n} and {x} stay untranslated in each value, but may move to where Hindi
 * grammar wants them: “Only {n} of this bill” becomes “इस बिल के केवल {n}”. What fills {n} differs
 * by sentence: an amount of money, a number of dishes in “Dishes not served yet: {n}”, or a bill
 * number after “#”.
 */
export const TEXTS = {
  "For which dishes (if only for some)": "किन व्यंजनों के लिए (यदि केवल कुछ के लिए)",
  "No money was paid for this bill. Points and coupons go back to the guest.":
    "इस बिल के लिए पैसे नहीं दिए गए थे। पॉइंट और कूपन मेहमान को लौट जाते हैं।",
  "Portions of {x}": "{x} की मात्रा",
  "Take the bill back": "बिल वापस लें",
  "These dishes were given back already, or are not on this bill":
    "ये व्यंजन पहले ही लौटाए जा चुके हैं, या इस बिल में नहीं हैं",
  "{n} of it is a tip, which goes last": "इसमें {n} टिप है, जो सबसे अंत में लौटती है",
  "{n} went back to guests in this time. The figures are without it.":
    "इस अवधि में {n} मेहमानों को लौटाए गए। आँकड़ों में यह शामिल नहीं है।",
  "{x} could not send the money back": "{x} पैसे नहीं लौटा सका",
  "{x} did not answer. The money stays on the list of what is owed: try again from there.":
    "{x} से जवाब नहीं मिला। पैसे बकाया सूची में हैं: वहाँ से फिर कोशिश करें।",
  "↩️ By {x}, to where it came from": "↩️ {x} से, वहीं जहाँ से आया था",
  "↩️ By {x}, to where it came from (up to {n})": "↩️ {x} से, वहीं जहाँ से आया था ({n} तक)",
  "↩️ Refund": "↩️ रिफ़ंड",
  "↩️ Refunded": "↩️ रिफ़ंड हुआ",
  "✓ Bill taken back": "✓ बिल वापस लिया गया",
  "✓ {n} given back": "✓ {n} लौटाए गए",
  "✓ {n} is on the list of what is owed": "✓ {n} बकाया सूची में है",
  "✓ Paid · partly refunded": "✓ भुगतान हुआ · कुछ लौटाया गया",
  "💵 In cash, from the drawer": "💵 दराज़ से नक़द",
  "🕓 Later, by card machine or bank: it stays on the list of what is owed":
    "🕓 बाद में, कार्ड मशीन या बैंक से: यह बकाया सूची में रहेगा",
  "All: {n}": "पूरा: {n}",
  "Charged by mistake": "ग़लती से लिया गया",
  "Dishes not served yet: {n}. Take them off the kitchen's list":
    "अभी नहीं परोसे गए व्यंजन: {n}। इन्हें रसोई की सूची से हटाएँ",
  "Everything that was paid for this bill has gone back.": "इस बिल का पूरा भुगतान लौटा दिया गया है।",
  "Food was not right": "खाना ठीक नहीं था",
  "Give back {n}": "{n} लौटाएँ",
  "Given back so far": "अब तक लौटाया गया",
  "Guest cancelled": "मेहमान ने रद्द किया",
  "How it goes back": "कैसे लौटेगा",
  "How much goes back": "कितना लौटाना है",
  "Let {x} send {n} back to where it came from?": "क्या {x} से {n} वहीं लौटाएँ जहाँ से आए थे?",
  "Never served": "परोसा ही नहीं गया",
  "Only {n} of this bill can be given back": "इस बिल के केवल {n} लौटाए जा सकते हैं",
  "Only {n} of this bill can be given back by the gateway": "इस बिल के केवल {n} गेटवे से लौटाए जा सकते हैं",
  "Or in your own words": "या अपने शब्दों में",
  Owed: "बकाया",
  "Reason in your own words": "अपने शब्दों में कारण",
  "Refund · Bill #{n}": "रिफ़ंड · बिल #{n}",
  "Refund by {x}": "{x} से रिफ़ंड",
  Refunds: "रिफ़ंड",
  "Refunds require manager permission": "रिफ़ंड के लिए मैनेजर की अनुमति चाहिए",
  "Refunds, not in the sales above": "रिफ़ंड, ऊपर की बिक्री में शामिल नहीं",
  "Somebody has given money back meanwhile: {n} of this bill is left":
    "इस बीच किसी ने पैसे लौटा दिए हैं: इस बिल में {n} बचे हैं",
  "The gateway was asked to send this money back, and may have done so. Let it try once more, or look there.":
    "गेटवे से यह पैसा लौटाने को कहा गया था, और हो सकता है वह लौटा चुका हो। उसे एक बार फिर कोशिश करने दें, या वहाँ देख लें।",
  "This bill is still open. “Close bill” puts what was paid too much on the list of what is owed":
    "यह बिल अभी खुला है। “बिल बंद करें” से ज़्यादा ली गई रक़म लौटाने वाली सूची में आ जाती है",
  "Yes, refund": "हाँ, रिफ़ंड करें",
  "The gateway could not bring it to the guest": "गेटवे इसे ग्राहक तक नहीं पहुँचा सका",
};
