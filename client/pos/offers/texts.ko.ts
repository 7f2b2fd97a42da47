/**
 * Pairs the English wording of the offers screens with its Korean text, under the same keys as the
 * Hindi table. A key added or reworded for one language therefore needs the same change in the
 * other. The placeholders {n}, {n2} and {x} must survive in the translation, though their
 * surroundings may differ: "of {n}" becomes a slash before the amount, and "{x} has" puts an
 * honorific after the guest's name. Fragments such as "· each worth {n}" are shown right after
 * other text, so they have to read well as a continuation and keep their leading dot.
 */
export const TEXTS = {
  "· each worth {n}": "· 1점당 {n}",
  "{x} has": "{x} 님 보유",
  "⭐ Using {n} points = −{n2} ({x})": "⭐ {n}점 사용 = −{n2} ({x})",
  "🎟 A coupon is applied: −{n}": "🎟 쿠폰 적용됨: −{n}",
  "🚫 No Loyalty Program Active for This Restaurant": "🚫 이 매장은 적립 프로그램이 없습니다",
  "Add the customer to this bill first (👤 button on the ticket) to use their points.":
    "포인트를 쓰려면 먼저 고객을 계산서에 연결하세요 (주문서의 👤 버튼).",
  "Apply Manager Discount": "매니저 할인 적용",
  "Available Coupons ({n}):": "사용 가능한 쿠폰 ({n}):",
  "Coupon removed": "쿠폰을 제거했습니다",
  "Coupons cannot be applied while Happy Hour is active as per restaurant policy.":
    "매장 정책에 따라 해피아워에는 쿠폰을 쓸 수 없습니다.",
  "Discount applied": "할인을 적용했습니다",
  "Enter coupon code": "쿠폰 코드 입력",
  "Give the points back": "포인트 돌려주기",
  Kind: "종류",
  "Loyalty / regular guest": "단골 고객",
  "Loyalty points redemption is paused while Happy Hour is active as per restaurant policy.":
    "매장 정책에 따라 해피아워에는 포인트를 쓸 수 없습니다.",
  "Manager discount": "매니저 할인",
  "Manager discretion": "매니저 재량",
  "Manager PIN": "매니저 PIN",
  "Max ·": "최대 ·",
  "Max order {n}": "최대 주문 {n}",
  "Min order {n}": "최소 주문 {n}",
  "Needs at least {n} points to qualify for redemption.": "최소 {n}점부터 사용할 수 있습니다.",
  "of {n}": "/ {n}",
  "Offers & discounts": "혜택 및 할인",
  "Percent %": "퍼센트 %",
  "Points pay up to {n}% of a bill.": "포인트로 계산의 {n}%까지 낼 수 있습니다.",
  "Points returned": "포인트를 돌려주었습니다",
  "Remove coupon": "쿠폰 제거",
  "Select a customer to redeem points on this bill:": "포인트를 사용할 고객을 선택하세요:",
  "Service recovery": "서비스 보상",
  "Settings → Loyalty": "설정 → 적립",
  "The bill is already fully covered.": "계산서가 이미 전액 충당되었습니다.",
  "The code will be verified for qualifying spend limits, period, and customer/table usage rules.":
    "최소 금액, 기간, 고객/테이블 사용 조건을 확인합니다.",
  "The guest has paid the partner: discounts are given there":
    "손님이 파트너에 결제했습니다. 할인도 파트너 쪽에서 적용됩니다",
  "This restaurant currently has loyalty benefits turned off. An admin can choose Local, Group, or Global Loyalty in":
    "현재 적립이 꺼져 있습니다. 관리자가 여기서 켤 수 있습니다:",
};
