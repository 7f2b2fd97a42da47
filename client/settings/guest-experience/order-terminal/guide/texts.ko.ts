/**
 * Gives the Korean wording for the same English keys as the Hindi file beside it, so a new phrase
 * in the guide needs an entry in both. Entries that begin with a comma, a full stop or a dash
 * continue a sentence after a bold word, and their values keep that mark.
 */
export const TEXTS = {
  "— plus printed on your assigned printer and/or texted via SMS!":
    "— 지정된 프린터나 문자로도 받을 수 있습니다!",
  ", browses big dish photos, and picks extras. Zero account sign-up!":
    ", 큰 사진을 보며 옵션을 고릅니다. 가입이 필요 없습니다!",
  ". Only if SMS receipt is enabled does it ask for a mobile number.":
    ". 문자 영수증이 켜져 있을 때만 휴대폰 번호를 묻습니다.",
  "📱 SMS Receipt": "📱 문자 영수증",
  "🖥️ On-Screen Number": "🖥️ 화면 번호",
  "🖨️ Assigned Printer": "🖨️ 지정된 프린터",
  "1. Tap & Customize": "1. 누르고 고르기",
  "2. Instant Payment": "2. 바로 결제",
  "3. Pickup Number #42": "3. 픽업 번호 #42",
  "4-Step Guest & Staff Journey": "4단계 고객·직원 흐름",
  "4. Staff PIN Lock 🔒": "4. 직원 PIN 잠금 🔒",
  "About the order terminal": "주문 단말기 안내",
  "Always On": "항상 켜짐",
  "always shown on screen": "항상 화면에 표시",
  "and enter": "를 누르고",
  "any active staff PIN": "직원 PIN",
  "Automatically prints a paper number token & thermal receipt on the LAN/Wi-Fi or USB printer assigned to this terminal.":
    "이 단말기에 지정된 프린터로 번호표와 영수증을 자동 인쇄합니다.",
  "Average checkout under 35 seconds": "평균 주문 시간 35초 이내",
  "Eliminate the ordering counter — let guests order, pay & pick up themselves":
    "주문 카운터 없이 — 고객이 직접 주문·결제·픽업",
  "Every paid order displays a giant pickup number & itemized summary before auto-resetting for the next guest.":
    "결제된 주문마다 큰 번호와 내역을 보여 준 뒤 다음 고객을 위해 초기화됩니다.",
  "Guest chooses": "고객이 선택:",
  "Guest pays right on the screen via": "고객이 화면에서 바로 결제:",
  "Guests cannot leave Kiosk Mode. Staff tap the small":
    "고객은 키오스크 모드를 나갈 수 없습니다. 직원이",
  "How Guests Receive Their Order Number & Receipt": "고객이 주문 번호와 영수증을 받는 방법",
  "How Self-Service Order Terminal Mode Works": "셀프 주문 단말기 사용 방법",
  "Instant KDS Ticket": "바로 주방으로",
  "Like the self-order kiosks of quick-service chains: any iPad, Android tablet, or touchscreen PC converts into a dedicated fullscreen guest terminal. No cashier line, no order-taking mistakes, and 100% upfront payment before the kitchen cooks.":
    "패스트푸드점의 키오스크처럼 iPad·Android 태블릿·터치 PC를 고객용 단말기로 씁니다. 줄도, 주문 실수도 없고 조리 전에 결제가 끝납니다.",
  "No Guest Login Needed": "고객 로그인 불필요",
  "PICK UP HERE": "픽업 장소",
  "Texts the guest's pickup number and paid total via your configured SMS gateway so they can step away while waiting.":
    "픽업 번호와 금액을 문자로 보내 고객이 편하게 기다립니다.",
  "The big order number is": "큰 주문 번호는",
  "to exit.": "을 입력하면 끝납니다.",
  "top-left 🔒 lock": "왼쪽 위 🔒 자물쇠",
  "Visual Guide": "그림 안내",
};
