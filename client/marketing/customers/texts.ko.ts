/**
 * Korean wording under the same English keys as the Hindi table, so a new or reworded key belongs
 * in both. A placeholder may move within the sentence, as {x} does in the delete question, but has
 * to stay.
 */
export const TEXTS = {
  "− Take": "차감",
  "Allergies, favourite table": "알레르기, 선호 테이블",
  "Customer deleted": "고객을 삭제했습니다",
  "Delete {x}? Their points and history are removed.":
    "{x} 님을 삭제할까요? 포인트와 기록도 함께 삭제됩니다.",
  "Delete customer": "고객 삭제",
  "Email, birthday, notes": "이메일, 생일, 메모",
  "Gift / goodwill": "선물 / 사과 보상",
  Give: "지급",
  "Global Match": "통합 고객 일치",
  "Name auto-filled": "이름 자동 입력됨",
  "OK to send offers (they agreed to marketing)": "혜택 알림 가능 (마케팅 동의함)",
  "Points balance: {n}": "포인트 잔액: {n}",
  pts: "포인트",
  "The try before this one went through, with {n} points. Look at the balance":
    "앞선 시도가 {n}포인트로 처리되었습니다. 포인트 잔액을 확인하세요",
  "This guest is gone, or you may not change them": "고객이 삭제됐거나 수정 권한이 없습니다",
  'Use "{x}"': '"{x}" 사용',
};
