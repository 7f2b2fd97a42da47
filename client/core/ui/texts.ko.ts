/**
 * Maps an English interface text, used as the key, to Korean.
 */
export const TEXTS = {
  "Nothing here is like this.": "조건에 맞는 항목이 없습니다.",
};
