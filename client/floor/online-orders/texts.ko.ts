/**
 * Gives the Korean wording for the online orders' texts, keyed by the English sentence; {t} stays
 * as it is in both.
 */
export const TEXTS = {
  "Could not confirm Direct Online order: {t}": "온라인 주문을 확인하지 못했습니다: {t}",
  "✓ Direct Online order confirmed & sent to Kitchen!":
    "✓ 온라인 주문을 확인하고 주방에 보냈습니다!",
  "Says it is paid by UPI: has it arrived?": "UPI로 결제했다고 합니다. 입금되었나요?",
  "UPI arrived?": "UPI 입금됐나요?",
  "✓ Accepted: the kitchen has it": "✓ 수락됨: 주방에 전달되었습니다",
  "✓ Accept": "✓ 수락",
  "Delivery partners' orders to accept": "수락할 파트너 주문",
};
