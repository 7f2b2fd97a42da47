/**
 * Korean wording for the order terminal and the valet screens, under the same English keys as the
 * Hindi table, so a phrase that changes in a component has to change in both. The particle after a
 * tag depends on the sound before it, which isn't known in advance, hence both forms in "태그
 * #{x}을(를)". Counts take a counter word: "({n} media)" with 4 reads "(4개)", and "{n} of {n2}" with
 * 1 and 3 reads "3개 중 1". Emoji at the start of a phrase belong to the key and are repeated in the
 * translation.
 */
export const TEXTS = {
  "Order & Pay Here": "여기서 주문하고 결제하세요",
  "Tap your favourites, pay in seconds, and pick up when your number is called.":
    "원하는 메뉴를 누르고 바로 결제한 뒤 번호가 불리면 받아 가세요.",
  "This device forgets that it is an order terminal when the page is reloaded":
    "페이지를 새로고침하면 이 기기의 주문 단말기 설정이 사라집니다",
  "Your payment is confirmed — a waiter will bring your receipt. Need help? Show this screen to your server.":
    "결제가 확인되었습니다 — 직원이 영수증을 드립니다. 도움이 필요하면 이 화면을 보여 주세요.",
  "🚗 My Car ({x})": "🚗 내 차 ({x})",
  "🚗 My Valet Car": "🚗 맡긴 차",
  "🅿️ Parked": "🅿️ 주차됨",
  "🔔 Called": "🔔 요청됨",
  "🏎️ On Way": "🏎️ 오는 중",
  "✨ Ready": "✨ 준비됨",
  "🔔 Vehicle requested! Attendants have been alerted and are on their way.":
    "🔔 차를 요청했습니다! 직원이 가지러 가고 있습니다.",
  "🏎️ Vehicle is currently being retrieved to the entrance!": "🏎️ 차를 입구로 가져오고 있습니다!",
  "✨ Your car is waiting at the main entrance! Please present tag #{x}.":
    "✨ 차가 정문에 있습니다! 태그 #{x}을(를) 보여 주세요.",
  "Valet Ticket": "발레 티켓",
  "Bay Location:": "주차 위치:",
  "Vehicle Status": "차량 상태",
  "Requesting...": "요청 중…",
  "Call My Car / Request Vehicle": "내 차 부르기",
  "📷 Vehicle Condition Inspection ({n} media)": "📷 차량 상태 ({n}개)",
  "Vehicle inspection proof": "차량 상태 사진",
  "Valet {x} · {x2}": "발레 {x} · {x2}",
  "Loading your valet ticket…": "발레 티켓을 불러오는 중…",
  "Ticket Not Found": "티켓을 찾을 수 없습니다",
  "This valet claim link is invalid or expired. Please check your SMS link or show your paper ticket to the valet attendant.":
    "발레 링크가 잘못되었거나 만료되었습니다. 문자 링크를 확인하거나 직원에게 종이 티켓을 보여 주세요.",
  "Valet Parking Service": "발레파킹 서비스",
  "Claim Ticket": "차량 티켓",
  "Live Vehicle Status": "실시간 차량 상태",
  "Car retrieval requested! Valet attendants have been alerted.":
    "차를 요청했습니다! 발레 직원에게 알렸습니다.",
  "Could not call car: {t}": "차를 부르지 못했습니다: {t}",
  "Requesting…": "요청 중…",
  "Parking Bay:": "주차 자리:",
  "Check-in Time:": "입차 시간:",
  "Guest Name:": "손님 이름:",
  "Need assistance? Call Valet Desk: {x}": "도움이 필요하세요? 발레 데스크: {x}",
  "Vehicle Intake Inspection Proof": "입차 시 차량 상태",
  "{n} of {n2}": "{n2}개 중 {n}",
  "Condition Notes:": "상태 메모:",
  "Valet ticket not found": "발레 티켓을 찾을 수 없습니다",
  "Failed to call car": "차를 부르지 못했습니다",
  "Your car is not parked yet. Please ask the valet at the entrance.":
    "아직 주차되지 않았습니다. 입구의 직원에게 문의하세요.",
  "Your car is already on its way.": "차가 이미 오고 있습니다.",
  "Your car is already at the entrance.": "차가 이미 입구에 있습니다.",
  "Your car was already handed over.": "차가 이미 전달되었습니다.",
};
