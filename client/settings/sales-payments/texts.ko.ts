/**
 * Pairs English interface texts on taxes, tips and overlapping offers with their Korean wording.
 * The English text itself is the key, so a change to it, even to a full stop or a middle dot, has
 * to be made here too. Placeholders must keep their names on both sides: with {n} as 5% and {n2}
 * as 3, the plural tax line reads "기본 5% (포함) · 세율 3개". Singular and plural keys share one
 * translation because the Korean counter does not change. "Suppose both" and "match the same
 * order:" are two halves of one sentence, so their translations must also read on from each other.
 */
export const TEXTS = {
  "{n} default (excl.)": "기본 {n} (별도)",
  "{n} default (incl.)": "기본 {n} (포함)",
  "{n} default (incl.) · {n2} rate": "기본 {n} (포함) · 세율 {n2}개",
  "{n} default (incl.) · {n2} rates": "기본 {n} (포함) · 세율 {n2}개",
  "Active rule": "적용 중인 규칙",
  "All percentages that apply are taken off, one after another.":
    "해당하는 할인을 차례로 모두 뺍니다.",
  "Allow overlapping offers to stack": "혜택 중복 허용",
  "An empty field leaves the ready-made percentages out.": "비워 두면 비율 버튼이 없습니다.",
  "Best single offer (Off)": "가장 큰 혜택 하나만 (끔)",
  "Cleared tip suggestions": "팁 제안을 지웠습니다",
  "Create and schedule happy hours, coupons and date-bound promotions in Marketing.":
    "해피아워·쿠폰·기간 한정 혜택은 마케팅에서 만드세요.",
  "Decides what a guest pays when two scheduled promotions apply to the same bill at the same time.":
    "두 프로모션이 한 계산서에 겹칠 때 고객이 낼 금액을 정합니다.",
  "Enter comma-separated percentages between 0 and 100 (e.g. 5, 10, 15)":
    "0~100 사이의 비율을 쉼표로 구분해 입력하세요 (예: 5, 10, 15)",
  "Guest QR Checkout": "고객 QR 계산",
  "Guest Table QR Payment": "고객 테이블 QR 결제",
  "Happy Hour 20% off": "해피아워 20% 할인",
  "Live checkout button preview on a {n} bill:": "{n} 계산서의 버튼 미리보기:",
  "Manage scheduled offers in Marketing": "마케팅에서 예약 혜택 관리",
  "match the same order:": "한 주문에 모두 해당한다면:",
  "Member Perk (10%)": "회원 혜택 (10%)",
  "Member Perk 10% off": "회원 혜택 10% 할인",
  "No preset tip buttons shown": "팁 버튼 없음",
  "Only the highest discount applies. Recommended.": "가장 큰 할인 하나만 적용합니다. 권장.",
  "Open Marketing Offers": "마케팅 혜택 열기",
  "Overlapping offers & discount stacking": "중복 혜택 및 할인",
  "Percentages that guests and cashiers can tap when the bill is settled.":
    "계산할 때 고객과 캐셔가 누를 수 있는 비율입니다.",
  "POS Bill Totals": "POS 합계",
  "POS Payment Dialog": "POS 결제 창",
  "Sample bill:": "예시 계산서:",
  "Saved tip suggestions": "팁 제안을 저장했습니다",
  "Scheduled Marketing Deals": "예약된 마케팅 혜택",
  "Separate percentages with commas, or leave empty if your venue does not prompt for tips.":
    "쉼표로 구분하세요. 팁을 받지 않으면 비워 두세요.",
  "Stack overlapping offers (On)": "혜택 중복 적용 (켬)",
  "Suggested tip percentages (%)": "팁 제안 비율 (%)",
  "Suppose both": "다음 두 혜택이",
  "They stand beside the choices of another amount and no tip.":
    "다른 금액과 팁 없음 옆에 표시됩니다.",
  "Tip suggestions at payment": "결제 시 팁 제안",
  "Worked bill comparison": "계산 비교 예시",
};
