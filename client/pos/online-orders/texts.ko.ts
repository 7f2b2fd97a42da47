/**
 * Korean for the texts that staff see around online orders, keyed by the English text itself. A
 * key has to match its English text to the character, emoji and punctuation included, so a text
 * that is reworded needs its key changed along with it. Braces mark what is filled in: {n} and
 * {n2} an amount or an order number, {t} the message after a failure. A translation may move them
 * but must keep their names, as "Only {n} of this order" does with {n} later in the sentence.
 * Particles are written in both forms, 을(를), because the right one depends on how the filled-in
 * word ends.
 */
export const TEXTS = {
  "Cancel order #{n} and give {n2} back to the guest?":
    "주문 #{n}을(를) 취소하고 손님에게 {n2}을(를) 환불할까요?",
  "Cancel & refund": "취소 및 환불",
  "✓ Confirm Order & Send to Kitchen": "✓ 주문 확인 후 주방으로 보내기",
  "✕ Cannot Confirm · Cancel & Full Refund": "✕ 확인 불가 · 취소 및 전액 환불",
  "✕ All Items Missing · Cancel & Refund {n}": "✕ 모든 항목 품절 · 취소 및 {n} 환불",
  "💸 Refund {n} & Confirm Remaining to Kitchen": "💸 {n} 환불하고 나머지를 주방으로",
  "Issue Partial Refund Only ({n})": "부분 환불만 하기 ({n})",
  "💸 Issue Partial Refund ({n})": "💸 부분 환불하기 ({n})",
  "✓ Mark Order Ready": "✓ 주문 준비 완료",
  "🛍️ Complete Pickup": "🛍️ 수령 완료",
  "🛵 Complete Delivery": "🛵 배달 완료",
  "✓ Mark Ready for Rider": "✓ 라이더 픽업 준비 완료",
  "🛵 Hand over to Rider": "🛵 라이더에게 전달",
  "✕ Missing": "✕ 품절",
  "🛍️ Self Pickup at Restaurant": "🛍️ 식당에서 직접 수령",
  "Address not provided": "주소 없음",
  "📍 Delivery:": "📍 배달:",
  "💸 Refunded so far: {n} (Originally paid {n2})": "💸 지금까지 환불: {n} (원래 결제 {n2})",
  "🛎️ Needs Waiter Confirmation:": "🛎️ 직원 확인 필요:",
  "Customer already paid online. Verify items below — if any dish is missing, remove it to refund the difference before sending to Kitchen.":
    "고객이 이미 온라인으로 결제했습니다. 항목을 확인하고, 품절된 요리는 빼서 차액을 환불한 뒤 주방으로 보내세요.",
  "💸 Missing item removed — Refund due to customer: {n}":
    "💸 품절 항목 제외 — 고객 환불 예정: {n}",
  "(removed — missing)": "(제외됨 — 품절)",
  "Could not confirm order: {t}": "주문을 확인하지 못했습니다: {t}",
  "Refund failed: {t}": "환불 실패: {t}",
  "✓ Refunded {n} for missing item(s) & sent remaining order to Kitchen!":
    "✓ 품절 항목 {n}을(를) 환불하고 나머지를 주방으로 보냈습니다!",
  "💸 Partial refund of {n} issued to customer": "💸 고객에게 {n} 부분 환불했습니다",
  "✕ Order cancelled & full refund of {n} issued": "✕ 주문을 취소하고 {n} 전액 환불했습니다",
  "✓ Sent to the kitchen. {n} still has to go back to the guest: see Incoming Money.":
    "✓ 주방으로 보냈습니다. 손님에게 {n}을(를) 돌려줘야 합니다. 입금 내역을 확인하세요.",
  "✕ Order cancelled. {n} still has to go back to the guest: see Incoming Money.":
    "✕ 주문을 취소했습니다. 손님에게 {n}을(를) 돌려줘야 합니다. 입금 내역을 확인하세요.",
  "{n} still has to go back to the guest: see Incoming Money.":
    "손님에게 {n}을(를) 돌려줘야 합니다. 입금 내역을 확인하세요.",
  "✓ Direct Online order marked Ready": "✓ 온라인 주문이 준비되었습니다",
  "✓ Direct Online order completed!": "✓ 온라인 주문이 완료되었습니다!",
  "Failed to update Direct Online order: {t}": "온라인 주문을 변경하지 못했습니다: {t}",
  "Failed to complete Direct Online order: {t}": "온라인 주문을 완료하지 못했습니다: {t}",
  "✓ Marked ready for rider pickup": "✓ 라이더 픽업 준비로 표시했습니다",
  "✓ Handed over to delivery partner — order completed": "✓ 배달 파트너에게 전달 — 주문 완료",
  "Failed to update online order: {t}": "온라인 주문을 변경하지 못했습니다: {t}",
  "Only {n} of this order is to be given back": "이 주문은 {n}만 환불할 수 있습니다",
};
