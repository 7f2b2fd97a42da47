/**
 * Gives the Hindi wording for the online orders' texts, keyed by the English sentence itself; {t}
 * stands in both so a value can be put in.
 */
export const TEXTS = {
  "Could not confirm Direct Online order: {t}": "ऑनलाइन ऑर्डर की पुष्टि नहीं हो सकी: {t}",
  "✓ Direct Online order confirmed & sent to Kitchen!": "✓ ऑनलाइन ऑर्डर की पुष्टि हुई और किचन को भेजा!",
  "Says it is paid by UPI: has it arrived?": "कहता है UPI से भुगतान किया: पैसा आया?",
  "UPI arrived?": "UPI मिला?",
  "✓ Accepted: the kitchen has it": "✓ स्वीकार हुआ: किचन को मिल गया",
  "✓ Accept": "✓ स्वीकार करें",
  "Delivery partners' orders to accept": "स्वीकार करने के लिए पार्टनर ऑर्डर",
};
