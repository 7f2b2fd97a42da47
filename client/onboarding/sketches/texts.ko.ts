/**
 * Korean wording for the onboarding sketches, keyed by the full English text. It carries the same
 * keys as the Hindi table, so a reworded English text affects both.
 */
export const TEXTS = {
  "+ more tables": "+ 테이블 더",
  "⚡ Guests scan QR · Goes straight to Kitchen": "⚡ 손님이 QR 주문 · 바로 주방으로",
  "📱 Guests can scan QR · Waiter approves with 1 tap": "📱 손님이 QR 주문 · 직원이 한 번에 승인",
  "1× Signature Dish": "1× 대표 메뉴",
  "Counter / Delivery Only": "카운터 / 배달만",
  "Live Floor Plan Sketch": "실시간 홀 배치도",
  "Live Guest Bill Preview": "손님 계산서 미리보기",
  "Live Kitchen Display Screen with sound chime & timers": "알림음과 타이머가 있는 주방 화면",
  "Live Order Routing Sketch": "실시간 주문 흐름도",
  "Net before tax": "세전 금액",
  "Sample Table #T1": "예시 테이블 #T1",
  "Waiters take orders on phone/tablet POS": "직원이 휴대폰/태블릿 POS로 주문받기",
};
