/**
 * Korean wordings for the waitlist and its messages, keyed by English text.
 */
export const TEXTS = {
  "Walk-in Waitlist": "현장 대기",
  "Party size must be between 1 and 200": "인원은 1~200명이어야 합니다",
  "Choose a table for the party": "일행이 앉을 테이블을 고르세요",
};
