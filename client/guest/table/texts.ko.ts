/**
 * Korean wording for the phrases a guest meets at a table, keyed by the English text itself. A key
 * has to match its phrase to the character: "Ordering from the table is turned off — please order
 * with your waiter" stands here with and without its full stop, and the lost-connection error of
 * sendOrder is a key word for word. Names in braces must survive in the translation, though they
 * may change places: "Required — pick {n} of {n2}" with 2 and 5 reads "필수 — 5개 중 2개 선택". Singular
 * and plural are separate keys even where the Korean is the same, as in "{n}개 옵션".
 */
export const TEXTS = {
  "“{x}” is required — pick {n} option to add this dish.":
    "“{x}”은(는) 필수입니다 — {n}개를 골라 주세요.",
  "“{x}” is required — pick {n} options to add this dish.":
    "“{x}”은(는) 필수입니다 — {n}개를 골라 주세요.",
  "“{x}” is required — pick {t} to add this dish.":
    "“{x}” 선택이 필요합니다. {t}를 골라야 담을 수 있습니다.",
  "{n} items in your order are no longer available and were removed":
    "주문하신 {n}개 항목은 더 이상 판매하지 않아 제외되었습니다",
  "{n} min": "{n}분",
  "{n} off {t}!": "{t} {n} 할인!",
  "{n} option": "{n}개 옵션",
  "{n} options": "{n}개 옵션",
  "{x} is LIVE!": "{x} 진행 중!",
  "⚠ Contains: {t}": "⚠ 포함: {t}",
  "🏷️ Filtered by “{x}” ({n} dishes)": "🏷️ “{x}” 적용 메뉴 ({n}개)",
  "📅 {x} to {x2}": "📅 {x} ~ {x2}",
  "🔔 {t} · {n} min ago": "🔔 {t} · {n}분 전",
  "1 item in your order is no longer available and was removed":
    "주문한 항목 1개가 판매 종료되어 뺐습니다",
  "A waiter has been notified": "직원에게 알렸습니다",
  "A waiter will confirm your items shortly before sending them to the kitchen.":
    "직원이 곧 확인한 뒤 주방으로 보냅니다.",
  "Active Special Deals ({n})": "진행 중인 특별 할인 ({n})",
  "All days": "매일",
  "All Weekly Deals ({n})": "이번 주 전체 할인 ({n})",
  "Ask for the bill": "계산서 요청",
  "Asked for the bill — your waiter is on the way": "계산을 요청했습니다 — 직원이 가고 있습니다",
  Assistance: "도움",
  "Being prepared": "조리 중",
  "Bill requested — waiter notified": "계산 요청 — 직원에게 알렸습니다",
  "Call a waiter": "직원 호출",
  "Clear Filter": "필터 지우기",
  "Clear Filter ✕": "필터 해제 ✕",
  "Contains: {x}": "포함: {x}",
  "Coupons & loyalty points redemption are paused during this offer.":
    "이 혜택 기간에는 쿠폰과 포인트를 사용할 수 없습니다.",
  Customisable: "옵션 선택 가능",
  Deals: "특가",
  "Dietary Classification": "식단 분류",
  "Discover all active and upcoming discount offers available at {x}.":
    "{x}의 진행 중·예정 할인을 모두 확인하세요.",
  "e.g. no onion, extra spicy": "예: 양파 빼고, 더 맵게",
  "everything on the menu": "모든 메뉴",
  "Happy Hour Savings": "해피아워 할인",
  "Hide dishes containing": "다음 성분이 든 메뉴 숨기기",
  "Left to pay": "남은 금액",
  "Menu unavailable": "메뉴를 볼 수 없습니다",
  "More Dishes": "다른 메뉴",
  "My bill": "내 계산서",
  "Need assistance": "도움이 필요해요",
  "No dishes match your search or filters.": "검색이나 필터에 맞는 메뉴가 없습니다.",
  "Note for the kitchen (optional)": "주방 메모 (선택)",
  "Nothing ordered yet. Your running bill will appear here.":
    "아직 주문이 없습니다. 계산서가 여기에 표시됩니다.",
  "on the way": "가는 중",
  "Only {n} left": "{n}개 남음",
  "Order · {n}": "주문 · {n}",
  "Order progress": "주문 진행 상황",
  "Order sent to kitchen": "주문을 주방으로 보냈습니다",
  "Order with your waiter": "직원에게 주문하세요",
  "Ordering from the table is not enabled — please ask a waiter.":
    "테이블 주문이 꺼져 있습니다 — 직원에게 말씀해 주세요.",
  "Ordering from the table is turned off — please order with your waiter":
    "테이블 주문이 꺼져 있습니다 — 직원에게 주문해 주세요",
  "Ordering from the table is turned off — please order with your waiter.":
    "테이블 주문이 꺼져 있습니다. 직원에게 주문하세요.",
  "Pay by UPI, card, or cash at your table — or tap “Ask for the bill” and your waiter will come over.":
    "테이블에서 UPI, 카드, 현금으로 결제하거나 “계산서 요청”을 누르면 직원이 갑니다.",
  "Please ask a member of staff for help.": "직원에게 도움을 요청하세요.",
  "Please choose one to five stars": "별 1~5개를 골라 주세요",
  "Points Discount ({n} pts)": "포인트 할인 ({n}점)",
  "Prices have changed — please look at your order and send it again":
    "가격이 바뀌었습니다 — 주문을 확인하고 다시 보내 주세요",
  "Prices in your order were updated (Happy Hour)": "주문 가격이 바뀌었습니다 (해피아워)",
  "Prices include tax.": "세금이 포함된 가격입니다.",
  "Prices include tax. Sent to your waiter for confirmation before it goes to the kitchen.":
    "가격에 세금이 포함됩니다. 직원이 확인한 뒤 주방으로 보냅니다.",
  "Prices include tax. Your order goes straight to the kitchen.":
    "가격에 세금이 포함됩니다. 주문은 바로 주방으로 갑니다.",
  "Ready — on its way": "준비 완료 — 가져다드리는 중",
  "Required — pick {n} of {n2}": "필수 — {n2}개 중 {n}개 선택",
  "Search the menu": "메뉴 검색",
  "Search the menu…": "메뉴 검색…",
  "selected items": "일부 메뉴",
  "Send order": "주문 보내기",
  "Sent to your waiter for confirmation": "직원 확인 대기 중",
  "Sent to your waiter for confirmation — once your waiter approves it, preparation begins.":
    "직원에게 전달했습니다 — 승인되면 조리를 시작합니다.",
  "Sent to your waiter for confirmation before it goes to the kitchen.":
    "주방에 가기 전에 직원이 확인합니다.",
  "Show {n} dishes": "{n}개 메뉴 보기",
  "Show the whole menu": "전체 메뉴 보기",
  "Something else": "기타",
  "Something is wrong": "문제가 있어요",
  "Special active offer": "진행 중인 특별 혜택",
  "Special Offer": "특별 혜택",
  "Special offer active now!": "특별 혜택 진행 중!",
  "Switch Role": "역할 바꾸기",
  "Tax is added to your final bill.": "세금은 최종 계산서에 추가됩니다.",
  "Tax is added to your final bill. Sent to your waiter for confirmation before it goes to the kitchen.":
    "세금은 최종 계산서에 추가됩니다. 직원이 확인한 뒤 주방으로 보냅니다.",
  "Tax is added to your final bill. Your order goes straight to the kitchen.":
    "세금은 최종 계산서에 추가됩니다. 주문은 바로 주방으로 갑니다.",
  "The connection was lost. Your order is still here — please send it again.":
    "연결이 끊겼습니다. 주문은 그대로 있으니 다시 보내 주세요.",
  "The kitchen begins as soon as you have paid.": "결제하시면 바로 조리를 시작합니다.",
  "There is no open order at this table": "이 테이블에 열린 주문이 없습니다",
  "This table code isn't valid": "유효하지 않은 테이블 코드입니다",
  "This visit can no longer be rated": "이 방문은 더 이상 평가할 수 없습니다",
  "View all deals": "특가 모두 보기",
  "View Dishes": "메뉴 보기",
  "View Dishes →": "메뉴 보기 →",
  "Waiter called": "직원을 호출했습니다",
  "We couldn't load the menu. Please ask a member of staff, or try again.":
    "메뉴를 불러오지 못했습니다. 직원에게 문의하거나 다시 시도하세요.",
  "Weekly Deals & Special Offers": "주간 행사와 특별 할인",
  "What a guest wrote stays as it is": "고객이 쓴 글은 바꿀 수 없습니다",
  "You are at table {x} now": "이제 {x}번 테이블입니다",
  "Your order #{x}": "내 주문 #{x}",
  "Your order goes straight to the kitchen.": "주문이 바로 주방으로 전달됩니다.",
  "Your order is empty. Add something from the menu.": "주문이 비어 있습니다. 메뉴에서 추가하세요.",
  "Your order is with the kitchen now. Follow its progress under “My bill”.":
    "주문이 주방에 전달되었습니다. “내 계산서”에서 진행 상황을 확인하세요.",
  "Your order must contain between 1 and 30 lines": "주문은 1~30개 항목이어야 합니다",
  "Your payment is confirmed": "결제가 확인되었습니다",
  "{x} to Ongoing": "{x}부터 계속",
};
