/**
 * Korean wording for the guest's side of a table visit, together with the texts for printing table
 * codes and for deals. Each entry maps the English sentence, used as the key, to the sentence
 * shown in its place, so the table holds data and runs no logic. It covers login, joining, loyalty
 * points, card, UPI and cash payment, receipts, QR codes and offers. Marks in braces such as {n}
 * or {x} stay in both languages and stand where a value goes in.
 */
export const GUEST_PAGE = {
  "⭐ {n} points to use here": "⭐ 여기서 쓸 수 있는 {n}점",
  "🌐 Log in at any restaurant: Enter the Email or Phone you registered at any restaurant on the platform. Your benefits follow this restaurant's active loyalty program.":
    "🌐 어느 매장에서든 등록한 이메일이나 전화번호로 로그인하세요. 혜택은 이 매장의 적립 프로그램을 따릅니다.",
  "Sample sandbox loyalty diners:": "체험용 적립 고객:",
  "Failed to update password": "비밀번호를 바꾸지 못했습니다",
  "Please enter your email": "이메일을 입력하세요",
  "Please enter the 6-digit code we emailed you": "이메일로 받은 6자리 코드를 입력하세요",
  "Password must be at least 8 characters": "비밀번호는 8자 이상이어야 합니다",
  "Your password has been updated! You can now log in.":
    "비밀번호를 바꿨습니다! 이제 로그인하세요.",
  "6-Digit Code (check your email)": "6자리 코드 (이메일 확인)",
  "Enter the email address on your account and we'll email you a 6-digit code to set a new password.":
    "계정 이메일을 입력하면 새 비밀번호용 6자리 코드를 보내 드립니다.",
  "Update Password & Return to Login": "비밀번호 변경 후 로그인으로",
  "Sending code…": "코드 보내는 중…",
  "Email Me a Reset Code": "재설정 코드를 이메일로 받기",
  "Registration failed": "가입하지 못했습니다",
  "⚡ 2-Field Express Join: Just enter your Name & Email (or Phone)!":
    "⚡ 빠른 가입: 이름과 이메일(또는 전화번호)만 입력하세요!",
  "Additional Phone (optional)": "추가 전화번호 (선택)",
  "Repeat your password": "비밀번호 다시 입력",
  "At Table {x}:": "테이블 {x}:",
  "{x} · {n} pts": "{x} · {n}점",
  "Pooling on": "포인트 합산 중",
  "{n} Loyalty Points Applied": "{n}점 사용됨",
  "Saving {n} on this bill": "이 계산서에서 {n} 절약",
  "Points redemption is paused while {x} is active (as per restaurant policy). You will still earn points on your final spend!":
    "{x} 중에는 매장 정책에 따라 포인트를 쓸 수 없습니다. 최종 금액에 대한 적립은 됩니다!",
  "1 pt = {n}": "1점 = {n}",
  "Pool points with table guests ({n} pts total across {n2} guests)":
    "같은 테이블 고객과 포인트 합치기 ({n2}명, 총 {n}점)",
  "{n} pts ({n2})": "{n}점 ({n2})",
  "Minimum {n} points required in account to redeem.": "최소 {n}점이 있어야 사용할 수 있습니다.",
  "1 pt": "1점",
  "Custom pts (1–{n})": "직접 입력 (1–{n})",
  "Failed to request reset": "재설정을 요청하지 못했습니다",
  "If an account exists for this email, a reset code has been sent.":
    "이 이메일의 계정이 있으면 재설정 코드를 보냈습니다.",
  "Failed to redeem points": "포인트를 사용하지 못했습니다",
  "Failed to clear points": "포인트를 취소하지 못했습니다",
  "Welcome, {x}! {x2} points ready to use": "{x} 님, 환영합니다! {x2}점을 쓸 수 있습니다",
  "Logged out of table session": "테이블에서 로그아웃했습니다",
  "Applied {x} points discount!": "{x}점 할인을 적용했습니다!",
  "Points discount removed": "포인트 할인을 취소했습니다",
  "Order & Pay Here": "여기서 주문하고 결제하세요",
  "Tap your favourites, pay in seconds, and pick up when your number is called.":
    "원하는 메뉴를 누르고 바로 결제한 뒤 번호가 불리면 받아 가세요.",
  "This device forgets that it is an order terminal when the page is reloaded":
    "페이지를 새로고침하면 이 기기의 주문 단말기 설정이 사라집니다",
  "Order #{x} balance": "주문 #{x} 잔액",
  "Please enter a valid 16-digit card number": "올바른 16자리 카드 번호를 입력하세요",
  "Please enter card expiry (MM/YY) and CVV": "유효 기간(MM/YY)과 CVV를 입력하세요",
  "Card payment (Demo)": "카드 결제 (데모)",
  "Use the pre-filled test card to try the checkout flow":
    "미리 채워진 시험 카드로 결제를 체험하세요",
  "Fill test card": "시험 카드 채우기",
  "Name on card": "카드 소유자 이름",
  "Tap Pay below to enter your card details in the secure bank checkout window. Visa, Mastercard, RuPay and Amex are accepted.":
    "아래 결제를 누르면 안전한 은행 창에서 카드 정보를 입력합니다. Visa, Mastercard, RuPay, Amex를 쓸 수 있습니다.",
  "Payment details": "결제 정보",
  "Coupon codes cannot be used while {x} is active.": "{x} 중에는 쿠폰을 쓸 수 없습니다.",
  "Order #{x} · {x2} · {x3}": "주문 #{x} · {x2} · {x3}",
  "The bill was already paid when your money came. Show this screen to your server.":
    "입금되기 전에 이미 결제된 계산서입니다. 직원에게 이 화면을 보여 주세요.",
  "You get {n} back": "{n}을 돌려받습니다",
  "Cash handed / change": "낸 현금 / 거스름돈",
  "Recipient UPI ID": "받는 UPI ID",
  "Receipt emailed to {x}!": "{x}(으)로 영수증을 보냈습니다!",
  "Payment not confirmed yet — if you have already paid, wait a moment or show this screen to your server.":
    "아직 결제가 확인되지 않았습니다 — 이미 결제했다면 잠시 기다리거나 직원에게 이 화면을 보여 주세요.",
  "Payment not confirmed yet — your waiter has been told and looks whether the money has arrived.":
    "아직 결제가 확인되지 않았습니다 — 직원에게 알렸고 입금을 확인하고 있습니다.",
  "EDC Terminal": "카드 단말기",
  "Ask for card reader ({n})": "카드 단말기 요청 ({n})",
  "by card": "카드로",
  "Checking status…": "상태 확인 중…",
  "Payment received — confirming your receipt…": "결제되었습니다 — 영수증 확인 중…",
  "Could not prepare QR code": "QR 코드를 준비하지 못했습니다",
  "Try again below, switch to Card or Cash, or show this screen to your server.":
    "아래에서 다시 시도하거나 카드·현금으로 바꾸거나 직원에게 이 화면을 보여 주세요.",
  "Use restaurant UPI ID": "매장 UPI ID 사용",
  "UPI app": "UPI 앱",
  "Scan with another phone or open your UPI app": "다른 휴대폰으로 스캔하거나 UPI 앱을 여세요",
  "Auto-complete demo payment": "데모 결제 자동 완료",
  "Confirm cash payment": "현금 결제 확인",
  "Complete payment": "결제 완료하기",
  "Check confirmation": "확인 여부 보기",
  "Your waiter will bring {n} in change along with your receipt.":
    "직원이 영수증과 함께 거스름돈 {n}을 가져다드립니다.",
  "Waiter bringing card reader": "직원이 카드 단말기를 가져오는 중",
  "Your waiter is bringing the card reader for {n}":
    "직원이 {n} 결제를 위해 카드 단말기를 가져옵니다",
  "Pay contactless or chip & PIN when your waiter arrives.":
    "직원이 오면 카드를 대거나 꽂아 결제하세요.",
  "Complete {n} in {x}": "{x}에서 {n} 결제를 마치세요",
  "your UPI app": "UPI 앱",
  "Confirming your {n} card payment…": "{n} 카드 결제를 확인하는 중…",
  "Card checkout cancelled": "카드 결제를 취소했습니다",
  "Confirming your card payment…": "카드 결제를 확인하는 중…",
  "Could not send receipt email right now": "지금은 영수증을 이메일로 보낼 수 없습니다",
  "Scan QR / Any App": "QR 스캔 / 모든 앱",
  "QR Scan": "QR 스캔",
  "Link for table {x} copied": "테이블 {x} 링크를 복사했습니다",
  "Copy this link: {x}": "이 링크를 복사하세요: {x}",
  "Generate a new code for table {x}? This immediately invalidates every printed QR code for this table — guests who scan the old code will see an error until you print and place the new code.":
    "테이블 {x}의 새 코드를 만들까요? 이 테이블의 인쇄된 QR 코드는 바로 무효가 되며, 새 코드를 인쇄해 놓을 때까지 고객에게 오류가 보입니다.",
  "New code created for table {x} — reprint it before guests scan the old one.":
    "테이블 {x}의 새 코드를 만들었습니다 — 고객이 예전 코드를 스캔하기 전에 인쇄하세요.",
  "{n} of {n2} selected": "{n2}개 중 {n}개 선택",
  "🖨 Print Now": "🖨 지금 인쇄",
  "🖨 Print Now ({n})": "🖨 지금 인쇄 ({n})",
  "Tap tables to print, then tap Print Now.": "인쇄할 테이블을 누른 뒤 지금 인쇄를 누르세요.",
  "Select the tables you wish to print, or click All to select every table. Clicking Print Now opens your device's printer dialog.":
    "인쇄할 테이블을 고르거나 전체를 누르세요. 지금 인쇄를 누르면 프린터 창이 열립니다.",
  "These links point to localhost, which phones can't open. Deploy the app and set the public app URL deployment setting to the app's public address before printing.":
    "링크가 localhost라 휴대폰에서 열리지 않습니다. 인쇄하기 전에 앱을 배포하고 공개 주소를 설정하세요.",
  "No tables yet — add some on the Floor page.":
    "아직 테이블이 없습니다 — 배치도 페이지에서 추가하세요.",
  "You may not change the code of this table.": "이 테이블의 코드를 바꿀 권한이 없습니다.",
  "🔔 {t} · {n} min ago": "🔔 {t} · {n}분 전",
  "Discover all active and upcoming discount offers available at {x}.":
    "{x}의 진행 중·예정 할인을 모두 확인하세요.",
  "📅 {x} to {x2}": "📅 {x} ~ {x2}",
  "“{x}” is required — pick {n} option to add this dish.":
    "“{x}”은(는) 필수입니다 — {n}개를 골라 주세요.",
  "“{x}” is required — pick {n} options to add this dish.":
    "“{x}”은(는) 필수입니다 — {n}개를 골라 주세요.",
  "⚠ Contains: {t}": "⚠ 포함: {t}",
  "Active Special Deals ({n})": "진행 중인 특별 할인 ({n})",
  "All Weekly Deals ({n})": "이번 주 전체 할인 ({n})",
  "🏷️ Filtered by “{x}” ({n} dishes)": "🏷️ “{x}” 적용 메뉴 ({n}개)",
  "everything on the menu": "모든 메뉴",
  "selected items": "일부 메뉴",
  "{n} off {t}!": "{t} {n} 할인!",
  "1 item in your order is no longer available and was removed":
    "주문한 항목 1개가 판매 종료되어 뺐습니다",
  "Prices in your order were updated (Happy Hour)": "주문 가격이 바뀌었습니다 (해피아워)",
};
