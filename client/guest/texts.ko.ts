export const TEXTS = {
  "Order & Pay Here": "여기서 주문하고 결제하세요",
  "Tap your favourites, pay in seconds, and pick up when your number is called.":
    "원하는 메뉴를 누르고 바로 결제한 뒤 번호가 불리면 받아 가세요.",
  "This device forgets that it is an order terminal when the page is reloaded":
    "페이지를 새로고침하면 이 기기의 주문 단말기 설정이 사라집니다",
  "Your payment is confirmed — a waiter will bring your receipt. Need help? Show this screen to your server.":
    "결제가 확인되었습니다 — 직원이 영수증을 드립니다. 도움이 필요하면 이 화면을 보여 주세요.",
};
