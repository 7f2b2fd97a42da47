/**
 * Gives the Korean wording for the credit screens, keyed by the English text without the leading
 * emoji or tick that the panel shows. Parts the panel joins with " · " have entries of their own.
 * Korean names the limit first, so placeholders must be filled by name: 100 used of 250 at 40%
 * becomes "한도 250 중 100 사용 (40%)", although {n} is the 100.
 */
export const TEXTS = {
  "HQ Revolving Credit Line & Standing": "본사 외상 한도 및 상태",
  "Good Standing": "양호",
  "HQ Override Active": "본사 예외 적용 중",
  "Credit Hold (Non-Essential Assets Locked)": "외상 보류 (비필수 설비 주문 잠김)",
  "Used {n} of {n2} limit ({n3}%)": "한도 {n2} 중 {n} 사용 ({n3}%)",
  "Available Credit: {n}": "사용 가능 한도: {n}",
  "{n} Overdue ({n2})": "연체 {n}건 ({n2})",
  "Updated credit guardrail for {x}": "{x}의 외상 규칙을 바꿨습니다",
  "Failed to update credit policy": "외상 규칙을 바꾸지 못했습니다",
  "Franchisee Credit Limits & Overdue Asset-Order Guardrails":
    "가맹점 외상 한도 및 연체 시 주문 제한",
  "Configure credit limits per partner. When open receivables exceed the credit limit or statements go past due, non-essential Store Asset/Equipment requisitions auto-hold until settled or overridden by HQ.":
    "가맹점별 외상 한도를 정하세요. 미수금이 한도를 넘거나 청구서가 연체되면 납부하거나 본사가 허용할 때까지 비필수 설비 주문이 자동으로 보류됩니다.",
  "{n}% Used": "{n}% 사용",
  HOLD: "보류",
  "Limit {n}": "한도 {n}",
  "Credit Rules": "외상 규칙",
  "Credit Limit & Overdue Guardrail — {x}": "외상 한도 및 연체 제한 — {x}",
  "Save Credit Policy": "외상 규칙 저장",
  "Credit Limit ({x})": "외상 한도 ({x})",
  "Net Payment Terms (Days)": "결제 기한 (일)",
  "HQ Executive Credit Override (Allow store requisitions even if balance exceeds credit limit)":
    "본사 예외 허용 (미수금이 한도를 넘어도 주문 가능)",
  "Only credit rules are set here": "여기서는 외상 규칙만 설정합니다",
  "Check the limit and the days": "한도와 일수를 확인하세요",
  "Credit rules of {x}": "{x} 신용 규칙",
};
