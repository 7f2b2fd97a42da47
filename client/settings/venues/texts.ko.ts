/**
 * Maps the English wording of the venue list and the new restaurant dialog to Korean. Keys have to
 * equal the English text character for character, and {x} must be kept in the value, though it may
 * move: the success message starts with the name in Korean. Venue is a single 매장, while Venues is
 * worded as a list, 매장 목록.
 */
export const TEXTS = {
  "＋ Create New Restaurant": "＋ 새 매장 만들기",
  '✓ Restaurant "{x}" created successfully!': '✓ "{x}" 매장을 만들었습니다!',
  "Business Day Start Time": "영업일 시작 시각",
  "Choose which venue to configure or switch your active session.":
    "설정할 매장을 고르거나 현재 매장을 바꾸세요.",
  Configure: "설정",
  "Corporate HQ": "본사",
  "Create restaurant": "매장 만들기",
  "Franchise Outlet": "가맹점",
  "Legal Entity / Registered Business Name": "법인 / 사업자 등록명",
  "Legal: {x}": "법인명: {x}",
  "Menu prices include tax (VAT / GST gross pricing)": "메뉴 가격에 세금 포함 (VAT / GST)",
  "Operating Currency": "사용 통화",
  "Order times, shift reporting, and kitchen timers will be formatted in this zone.":
    "주문 시각·근무·주방 타이머가 이 시간대로 표시됩니다.",
  "Please enter a restaurant name": "매장 이름을 입력하세요",
  "Please enter the restaurant address": "매장 주소를 입력하세요",
  "Restaurant / Branch Name *": "매장 / 지점 이름 *",
  "Restaurant Street Address *": "매장 주소 *",
  "Restaurants & Locations": "매장 및 위치",
  "Set up a new restaurant location or branch. Floor plans, initial kitchen stations, and default workflow settings will be automatically initialized.":
    "새 매장이나 지점을 만듭니다. 배치도·주방 스테이션·기본 흐름이 자동으로 준비됩니다.",
  "Switch session": "매장 전환",
  Venue: "매장",
  Venues: "매장 목록",
};
