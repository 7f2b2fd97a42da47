/**
 * Maps the English sentences of the refund screens and messages to Korean, keyed by the full
 * English sentence, which has to stay identical to the wording used as the key elsewhere. The
 * slots {n} and {x} are kept as they are in each value. Korean particles depend on the last sound
 * of the word before them, which is unknown for a name put into {x}, so those sentences carry both
 * forms, as in “{x}이(가)” and “{x}(으)로”. After {n} the particle is fixed to the form that follows a
 * consonant, as in “{n}을”. A new sentence with a slot needs the same choice.
 */
export const TEXTS = {
  "For which dishes (if only for some)": "환불할 메뉴 (일부만 환불할 때)",
  "No money was paid for this bill. Points and coupons go back to the guest.":
    "이 계산서에는 결제된 돈이 없습니다. 포인트와 쿠폰은 고객에게 돌아갑니다.",
  "Portions of {x}": "{x} 수량",
  "Take the bill back": "계산서 취소하기",
  "These dishes were given back already, or are not on this bill":
    "이미 환불했거나 이 계산서에 없는 메뉴입니다",
  "{n} of it is a tip, which goes last": "이 중 {n}은 팁이며 마지막에 환불됩니다",
  "{n} went back to guests in this time. The figures are without it.":
    "이 기간에 {n}을 고객에게 돌려주었습니다. 위 금액에는 포함되지 않습니다.",
  "{x} could not send the money back": "{x}이(가) 돈을 돌려보내지 못했습니다",
  "{x} did not answer. The money stays on the list of what is owed: try again from there.":
    "{x}이(가) 응답하지 않습니다. 돌려줄 돈 목록에 남아 있으니 거기서 다시 시도하세요.",
  "↩️ By {x}, to where it came from": "↩️ {x}(으)로, 결제한 수단에",
  "↩️ By {x}, to where it came from (up to {n})": "↩️ {x}(으)로, 결제한 수단에 (최대 {n})",
  "↩️ Refund": "↩️ 환불",
  "↩️ Refunded": "↩️ 환불됨",
  "✓ Bill taken back": "✓ 계산서를 취소했습니다",
  "✓ {n} given back": "✓ {n}을 돌려주었습니다",
  "✓ {n} is on the list of what is owed": "✓ {n}을 돌려줄 돈 목록에 적었습니다",
  "✓ Paid · partly refunded": "✓ 결제됨 · 일부 환불",
  "💵 In cash, from the drawer": "💵 현금함에서 현금으로",
  "🕓 Later, by card machine or bank: it stays on the list of what is owed":
    "🕓 나중에 카드 단말기나 은행으로: 돌려줄 돈 목록에 남습니다",
  "All: {n}": "전액: {n}",
  "Charged by mistake": "잘못 청구됨",
  "Dishes not served yet: {n}. Take them off the kitchen's list":
    "아직 나가지 않은 메뉴: {n}. 주방 목록에서 빼기",
  "Everything that was paid for this bill has gone back.":
    "이 계산서의 결제 금액을 모두 돌려주었습니다.",
  "Food was not right": "음식에 문제가 있음",
  "Give back {n}": "{n} 돌려주기",
  "Given back so far": "지금까지 돌려준 금액",
  "Guest cancelled": "고객이 취소함",
  "How it goes back": "환불 방법",
  "How much goes back": "돌려줄 금액",
  "Let {x} send {n} back to where it came from?": "{x}(으)로 {n}을 결제한 수단에 돌려보낼까요?",
  "Never served": "음식이 나오지 않음",
  "Only {n} of this bill can be given back": "이 계산서에서는 {n}까지만 돌려줄 수 있습니다",
  "Only {n} of this bill can be given back by the gateway":
    "이 계산서에서는 결제 대행사로 {n}까지만 돌려줄 수 있습니다",
  "Or in your own words": "또는 직접 입력",
  Owed: "미지급",
  "Reason in your own words": "직접 입력한 사유",
  "Refund · Bill #{n}": "환불 · 계산서 #{n}",
  "Refund by {x}": "{x}(으)로 환불",
  Refunds: "환불",
  "Refunds require manager permission": "환불하려면 매니저 권한이 필요합니다",
  "Refunds, not in the sales above": "환불 (위 매출에 포함되지 않음)",
  "Somebody has given money back meanwhile: {n} of this bill is left":
    "그 사이에 다른 직원이 돈을 돌려주었습니다. 이 계산서에 {n}이 남았습니다",
  "The gateway was asked to send this money back, and may have done so. Let it try once more, or look there.":
    "결제 대행사에 환불을 요청했으며 이미 돌려보냈을 수 있습니다. 한 번 더 시도하게 하거나 대행사에서 확인하세요.",
  "This bill is still open. “Close bill” puts what was paid too much on the list of what is owed":
    "아직 열려 있는 계산서입니다. “계산 마감”을 누르면 더 받은 금액이 환불할 금액 목록에 올라갑니다",
  "Yes, refund": "예, 환불합니다",
  "The gateway could not bring it to the guest": "게이트웨이가 고객에게 환불하지 못했습니다",
};
