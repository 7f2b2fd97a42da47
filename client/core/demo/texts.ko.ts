/**
 * Gives the demo's texts in Korean, with the same keys as the Hindi ones: role names, what each
 * role can do, and the messages for a demo that fails or is over. A key is the full English text,
 * so it has to follow any change of wording, punctuation and capitals included. The placeholder
 * {x} must stay unchanged in the translation. A text added for one language needs its entry in the
 * other as well to keep the two alike.
 */
export const TEXTS = {
  "{x} · Table 1": "{x} · 테이블 1",
  "Chef Pass Display": "셰프 주방 화면",
  "Compare outlets, set the master menu and policies, and follow royalties and audits.":
    "매장을 비교하고 마스터 메뉴와 정책을 정하고 로열티와 점검을 확인하세요.",
  "Corporate Franchisor": "프랜차이즈 본사",
  "Counter & Billing": "카운터와 계산",
  "Daily Market Vendor": "데일리 마켓 판매자",
  "Diner Smartphone View": "고객 휴대폰 화면",
  "Floor & Shift Lead": "홀·근무 책임자",
  "Full Owner Access": "대표 전체 권한",
  "Offer fresh goods to restaurants and handle their orders.":
    "식당에 신선한 상품을 팔고 주문을 처리하세요.",
  "Order from the table by phone, call the waiter and pay the bill.":
    "휴대폰으로 주문하고 직원을 부르고 결제하세요.",
  "Run one store of the chain with its shared menu, supplies and training.":
    "공용 메뉴, 공급, 교육으로 체인의 한 매장을 운영하세요.",
  "Run the shift: floor, bookings, voids and discounts, stock and the day's close.":
    "근무를 운영하세요: 홀, 예약, 취소와 할인, 재고, 마감.",
  "Seat guests, take orders at the table and send courses to the kitchen.":
    "고객을 안내하고 테이블에서 주문받아 코스를 주방에 보내세요.",
  "See today's trade, then change the menu, prices, team and every setting.":
    "오늘 매출을 보고 메뉴, 가격, 팀, 모든 설정을 바꿔 보세요.",
  "Store Partner": "가맹점주",
  "Take orders at the counter, split bills, take payments and print receipts.":
    "카운터에서 주문받고, 나눠 계산하고, 결제와 영수증까지.",
  "The demo could not start in this browser": "이 브라우저에서 데모를 시작하지 못했습니다",
  "The demo's data could not be loaded": "데모 데이터를 불러오지 못했습니다",
  "This demo role is not available.": "이 데모 역할은 사용할 수 없습니다.",
  "This demo session has ended": "이 데모는 끝났습니다",
  "Work through the tickets, from new to ready, with times and allergies in sight.":
    "신규부터 완료까지 주문서를 처리하며 시간과 알레르기를 한눈에 보세요.",
};
