/**
 * Maps the same English wording about guest reviews to Korean. The keys are those of the Hindi
 * table, so a text added or reworded there needs the same change here.
 */
export const TEXTS = {
  "⚠ Needs a reply ({n})": "⚠ 답변 필요 ({n})",
  "5★ only": "5★만",
  "After a guest pays through the QR menu, they're invited to rate their visit. Ratings land here, and low ones alert the floor straight away.":
    "손님이 QR 메뉴로 결제하면 평가를 요청합니다. 평점은 여기에 모이고, 낮은 평점은 홀에 바로 알립니다.",
  "Guest favourites": "손님이 좋아하는 메뉴",
  handled: "처리됨",
  "Mark handled": "처리 완료",
  "Marked as handled": "처리됨으로 표시했습니다",
  "No review is like this.": "해당하는 리뷰가 없습니다.",
  "No reviews yet": "아직 리뷰가 없습니다",
  "No written comment": "작성된 의견 없음",
  "Nothing flagged": "지적된 메뉴 없음",
};
