/**
 * Korean for the dialog about sold-out dishes, keyed by its English wording.
 */
export const TEXTS = {
  "Sold out meanwhile": "그사이 품절됨",
  "Take off and send the rest": "빼고 나머지 보내기",
  "Send all the same": "그대로 보내기",
};
