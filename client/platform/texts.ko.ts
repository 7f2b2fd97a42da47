export const TEXTS = {
  "Min Points": "최소 포인트",
};
