/**
 * Maps English count and label phrases to Korean, keeping the brace names because word order can
 * flip: with n=2 and n2=5, "Step 2 of 5" becomes "5단계 중 2단계".
 */
export const COUNTS = {
  "Table {x}": "테이블 {x}",
  "{n} items": "{n}개 항목",
  "{n} dishes": "{n}개 메뉴",
  "{n} guests": "고객 {n}명",
  "Order #{x}": "주문 #{x}",
  "Step {n} of {n2}": "{n2}단계 중 {n}단계",
  "{n} min": "{n}분",
  "Search {t}": "{t} 검색…",
};
