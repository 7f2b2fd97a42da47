/**
 * Hindi for the dialog about sold-out dishes, keyed by its English wording.
 */
export const TEXTS = {
  "Sold out meanwhile": "इस बीच ख़त्म हो गया",
  "Take off and send the rest": "हटाकर बाकी भेजें",
  "Send all the same": "फिर भी भेजें",
};
