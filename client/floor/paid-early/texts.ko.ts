/**
 * Gives the Korean wording for the same kind of texts, keyed by the English sentence, with {n} and
 * {x} kept.
 */
export const TEXTS = {
  "✓ Order #{n} handed over": "✓ 주문 #{n} 전달 완료",
  "Guests have left": "손님이 떠났어요",
  "Paid, to hand over": "결제 완료, 전달 대기",
  "Still to be served:": "아직 나가지 않은 음식:",
  "Table {x} has paid": "테이블 {x} 결제 완료",
  "They order more": "더 주문해요",
  "This order isn't paid yet": "아직 결제되지 않은 주문입니다",
  "Your role does not free tables": "테이블을 비울 권한이 없습니다",
};
