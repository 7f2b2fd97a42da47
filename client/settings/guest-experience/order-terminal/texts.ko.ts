/**
 * Gives the Korean wording for the terminal's settings and messages, under the same English keys
 * as the Hindi file in this folder. A phrase that is added or reworded in the interface therefore
 * touches both files. Emoji, arrows as in "Gateways →" and closing full stops belong to the key,
 * and leaving one out makes a different key.
 */
export const TEXTS = {
  "✨ Connect Printer": "✨ 프린터 연결",
  "📱 Send pickup number & receipt by SMS": "📱 번호와 영수증을 문자로 보내기",
  "📲 UPI Scan & Pay QR": "📲 UPI QR 결제",
  "🔒 Staff PIN Protected": "🔒 직원 PIN으로 잠금",
  "🖥️ Show Giant Order Number on Screen": "🖥️ 화면에 큰 주문 번호 표시",
  "🖨️ Print pickup number & receipt on assigned printer": "🖨️ 지정된 프린터로 번호와 영수증 인쇄",
  "A printer that was removed": "삭제된 프린터",
  "Activated Self-Service Order Terminal mode on device":
    "이 기기에서 셀프 주문 단말기를 시작했습니다",
  "Always Active": "항상 켜짐",
  "Assigned Terminal Receipt Printer": "지정된 영수증 프린터",
  "Assigned Thermal Printer": "지정된 프린터",
  "Auto-reset for next guest (seconds)": "다음 고객용 자동 초기화 (초)",
  "Auto-reset timer must be between 8 and 120 seconds.": "자동 초기화는 8~120초여야 합니다.",
  "Checking PIN…": "PIN 확인 중…",
  "Configure provider in SMS settings": "문자 설정에서 제공업체를 정하세요",
  "Convert Device to Order Terminal": "주문 단말기로 전환",
  "Convert This Device into an Order Terminal": "이 기기를 주문 단말기로 사용",
  "Could not launch Order Terminal mode.": "단말기 모드를 시작하지 못했습니다.",
  "Could not save staff PIN.": "직원 PIN을 저장하지 못했습니다.",
  "Could not verify staff PIN setup.": "직원 PIN을 확인하지 못했습니다.",
  "Demo simulated SMS active": "데모 문자 사용 중",
  "Dining Choices": "식사 방식",
  "Enable at least Eat In or Take Away for kiosk guests.": "매장이나 포장 중 하나는 켜야 합니다.",
  "Enable at least UPI QR or Card payment for kiosk checkout.":
    "UPI QR이나 카드 중 하나는 켜야 합니다.",
  "Enable Self-Service Order Terminal": "셀프 주문 단말기 사용",
  "Enter Fullscreen & Start Terminal": "전체 화면으로 시작",
  "Gateways →": "게이트웨이 →",
  "Guest Kiosk Screen": "고객 키오스크 화면",
  "Guest SMS": "고객 문자",
  "Guests choose their dishes, pay and pick up by number, without a queue at the counter.":
    "고객이 줄 서지 않고 메뉴를 고르고 결제한 뒤 번호로 받아 갑니다.",
  "How guests get their pickup number and itemised receipt after paying.":
    "결제 후 고객이 픽업 번호와 영수증을 받는 방법입니다.",
  "How it works": "사용 방법",
  "Kiosk Checkout": "키오스크 계산",
  "Kiosk Payment Methods": "키오스크 결제 수단",
  "Lets any signed-in tablet or touchscreen PC become a terminal at which guests order and pay.":
    "로그인된 태블릿이나 터치 PC를 고객 주문·결제 단말기로 씁니다.",
  "Manage printers": "프린터 관리",
  "Open SMS Settings →": "문자 설정 열기 →",
  "Order Confirmation Screen": "주문 확인 화면",
  "Order Number & Receipt Delivery": "주문 번호 및 영수증 전달",
  "Order Terminal Mode is disabled for this location.":
    "이 매장의 주문 단말기 모드가 꺼져 있습니다.",
  "Payments & Reports": "결제 및 보고서",
  "Please enter a 4-digit staff PIN.": "4자리 직원 PIN을 입력하세요.",
  "Please fix validation errors before starting Order Terminal Mode.":
    "단말기 모드를 시작하기 전에 오류를 고치세요.",
  "Printer test failed: {t}": "프린터 테스트 실패: {t}",
  "Require mobile number at checkout": "결제 시 휴대폰 번호 필수",
  "Save PIN & Continue": "PIN 저장 후 계속",
  "Saved Self-Service Order Terminal settings": "셀프 주문 단말기 설정을 저장했습니다",
  "Saving PIN…": "PIN 저장 중…",
  "See cartoon walkthrough": "그림으로 사용법 보기",
  "Selected printer will use system/station print routing during Kiosk checkout.":
    "키오스크 계산 시 스테이션 프린터 설정을 따릅니다.",
  "Set a 4-Digit Staff Exit PIN First": "먼저 4자리 직원 PIN을 만드세요",
  "SMS Gateway status:": "문자 게이트웨이 상태:",
  "Staff can start the fullscreen terminal on a device. Paid orders go straight to the kitchen screen and into payments and reports.":
    "직원이 기기에서 전체 화면 단말기를 시작할 수 있습니다. 결제된 주문은 바로 주방 화면과 보고서로 갑니다.",
  "Staff navigation, POS controls and reports are hidden from guests.":
    "직원 메뉴·POS·보고서는 고객에게 보이지 않습니다.",
  "Staff PIN Protected": "직원 PIN 보호",
  "Staff PIN saved! You can use this PIN anytime to unlock the Order Terminal.":
    "직원 PIN을 저장했습니다! 이 PIN으로 언제든 단말기를 풀 수 있습니다.",
  "Start Screen Headline": "시작 화면 제목",
  "Start Screen Subtitle": "시작 화면 부제목",
  "Starting Terminal…": "시작하는 중…",
  "Switch Device to Fullscreen Order Terminal?": "이 기기를 전체 화면 주문 단말기로 바꿀까요?",
  "Take Away": "포장",
  "Terminal Start Screen": "단말기 시작 화면",
  "Terminal Welcome, Dining Options & Checkout": "시작 화면·식사 방식·결제",
  "Test printer": "프린터 테스트",
  "The large order number always shows on screen. Printer and SMS, where switched on, follow by themselves when the payment is confirmed.":
    "큰 주문 번호는 항상 화면에 표시됩니다. 프린터와 문자는 켜져 있으면 결제 후 자동으로 나갑니다.",
  "The number, such as #42, always shows after payment.":
    "결제 후 #42 같은 번호가 항상 표시됩니다.",
  "The screen switches to fullscreen guest self-ordering. To leave it, tap the small lock at the top left and enter the PIN of anybody on your active staff.":
    "화면이 전체 화면 셀프 주문으로 바뀝니다. 나가려면 왼쪽 위 자물쇠를 누르고 직원 PIN을 입력하세요.",
  "The start screen's headline, eating in or taking away, the cashless payments and the pause before the next guest.":
    "시작 화면 문구, 매장·포장, 비현금 결제, 다음 고객까지의 대기 시간입니다.",
  "This device switches to fullscreen and becomes a Self-Service Order Terminal for the guests of":
    "이 기기가 전체 화면 셀프 주문 단말기가 됩니다. 매장:",
  "To leave, tap the small lock icon in the top-left corner and enter any active staff member's PIN.":
    "나가려면 왼쪽 위 자물쇠를 누르고 직원 PIN을 입력하세요.",
  "While this is off, guests never enter a name or phone number.":
    "꺼져 있으면 고객이 이름이나 전화번호를 입력하지 않습니다.",
  "Your own self-service kiosk": "우리 매장 셀프 키오스크",
  "Your PIN is saved, but you are not on the team of {x}. Somebody who is needs a PIN to unlock the terminal.":
    "PIN은 저장했지만 {x} 직원이 아닙니다. 단말기를 풀려면 그 매장 직원의 PIN이 필요합니다.",
  "Guests don't see it: it isn't set up under Payment methods.":
    "고객에게 보이지 않습니다. 결제 방법에 설정되어 있지 않습니다.",
  "You have no PIN yet. Create one now: with it you take this device back from the guests.":
    "아직 PIN이 없어요. 지금 만들면 그 PIN으로 손님용 화면을 끝낼 수 있어요.",
};
