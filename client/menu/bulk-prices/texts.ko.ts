/**
 * Korean wording under the same English keys as the Hindi table, so a key added or reworded in one
 * needs the same change in the other. {n} and {x} keep their spelling but may move to where Korean
 * grammar wants them.
 */
export const TEXTS = {
  "Adjustment Type": "조정 방식",
  "All Categories ({n} dishes)": "모든 카테고리 (메뉴 {n}개)",
  "Apply price adjustment to {n} items? This will update their selling price.":
    "메뉴 {n}개의 판매가를 바꿀까요?",
  "Apply Price Changes to {n} Dishes": "메뉴 {n}개 가격 적용",
  "Category Bulk Price Adjuster": "카테고리 가격 일괄 조정",
  "Error updating some items": "일부 메뉴를 바꾸지 못했습니다",
  "Fixed +/-": "금액 +/-",
  "Increase or decrease selling prices across an entire category or all dishes at once.":
    "카테고리 전체나 모든 메뉴의 판매가를 한 번에 올리거나 내립니다.",
  "New Price": "새 가격",
  "Target Category": "대상 카테고리",
  "Updating prices…": "가격을 바꾸는 중…",
  "Value ({x})": "값 ({x})",
  "Value (e.g. +10 or -5)": "값 (예: +10 또는 -5)",
  "Save price": "가격 저장",
  "Your outlet sets this price. Everything else about the dish comes from Brand HQ.":
    "이 가격은 매장에서 정합니다. 나머지는 브랜드 본사가 정합니다.",
};
