export const TEXTS = {
  "Min Points": "कम से कम पॉइंट",
};
