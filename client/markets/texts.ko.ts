/**
 * Korean wording for the same English sentences as the Hindi table, which have to match letter for
 * letter as keys.
 */
export const TEXTS = {
  "A campaign can't end before it starts": "캠페인 종료일은 시작일보다 빠를 수 없습니다",
  "A campaign needs a picture": "캠페인에 사진이 필요합니다",
  "A product needs a name": "상품 이름이 필요합니다",
  "Enter a title first": "먼저 제목을 입력하세요",
  "Enter the name of your business": "상호를 입력하세요",
  "Stock cannot be below zero": "재고는 0보다 작을 수 없습니다",
  "The smallest order is at least something": "최소 주문은 0보다 커야 합니다",
};
