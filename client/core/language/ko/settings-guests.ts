/**
 * Korean wording for the settings that concern guests: birthday emails, direct online ordering,
 * loyalty rates and programmes, valet parking zones and the self-service order terminal. As in the
 * neighbouring tables, the English sentence is the key and marks in braces receive values. Besides
 * labels, it holds validation messages, confirmation dialogs and the terminal's illustrated guide.
 * Many sentences describe rules that other code carries out, so a translation has to state the
 * same rule, with the same numbers and the same order of events.
 */
export const SETTINGS_GUESTS = {
  "Subject line is required": "제목을 입력하세요",
  "Email body is required": "본문을 입력하세요",
  "Saved birthday greeting template": "생일 축하 양식을 저장했습니다",
  "Opted-in Guests": "수신 동의 고객",
  "Outgoing Email Server": "이메일 발송 서버",
  "View Guest Directory": "고객 목록 보기",
  "Check Email Sending Setup": "이메일 발송 설정 확인",
  "Check Email sending settings.": "이메일 발송 설정을 확인하세요.",
  "Delivered {n} birthday email(s) via {t}": "생일 이메일 {n}통을 보냈습니다 ({t})",
  "Everybody whose birthday it is has been greeted today.":
    "오늘 생일인 고객에게 모두 축하를 보냈습니다.",
  "Opted-in birthdays today: {n}": "오늘 생일인 동의 고객: {n}",
  "The greetings go out when you press the button.": "버튼을 누르면 축하가 발송됩니다.",
  "Saved Direct Online Ordering rules": "온라인 직접 주문 규칙을 저장했습니다",
  "Guests browse without an account, or sign in to fill in their saved phone and address. They pay first, and the paid order waits for your staff's confirmation before the kitchen sees it.":
    "고객은 계정 없이 보거나 로그인해 저장된 정보를 씁니다. 먼저 결제하고, 직원이 확인해야 주방으로 갑니다.",
  "New orders on this link pause. Ordering from the tables goes on as it is.":
    "이 링크의 새 주문이 멈춥니다. 테이블 주문은 그대로입니다.",
  "Public Storefront (/order/:slug)": "공개 매장 페이지 (/order/:slug)",
  "Waiter & POS Confirmation Queue": "직원·POS 확인 대기열",
  "Kitchen KDS (after confirmation)": "주방 화면 (확인 후)",
  "Configured Payment Providers": "설정된 결제 제공업체",
  "Configure Payment Providers": "결제 제공업체 설정",
  "Checkout Address & Phone Validation": "결제 시 주소·전화번호 확인",
  "Waiter Confirmation & Missing-Item Partial Refunds": "직원 확인 및 품절 메뉴 부분 환불",
  "Storefront banner note (optional)": "매장 페이지 안내 문구 (선택)",
  "e.g. 10% off your first order": "예: 첫 주문 10% 할인",
  "An order paid on this link shows as “Paid Online · Needs Confirmation” to waiters and at the till. They press “Confirm & Send to Kitchen”. If a dish is out of stock, they delete its line and that part is refunded, or they cancel the order and refund all of it.":
    "이 링크로 결제한 주문은 “온라인 결제 · 확인 필요”로 표시됩니다. 직원이 “확인 후 주방 전송”을 누릅니다. 품절이면 해당 메뉴를 삭제해 그만큼 환불하거나, 주문을 취소해 전액 환불합니다.",
  "How Waiter Confirmation & Refunds work:": "직원 확인 및 환불 방식:",
  "Points per 100 spent must be between 1 and 100": "100당 포인트는 1~100 사이여야 합니다",
  "Point redemption value must be greater than 0": "포인트 가치는 0보다 커야 합니다",
  "Minimum redeem points must be 0 or higher": "최소 사용 포인트는 0 이상이어야 합니다",
  "Saved loyalty fallback defaults": "적립 기본값을 저장했습니다",
  "POS Checkout": "POS 계산",
  "Guest QR Account": "고객 QR 계정",
  "Marketing Hub": "마케팅",
  "Customer Profiles": "고객 정보",
  "Manage campaigns & day-to-day rewards in Marketing": "캠페인과 일상 혜택은 마케팅에서 관리",
  "Marketing holds seasonal campaigns, bonus multipliers and messages to guests. This page sets the store's default rates.":
    "시즌 캠페인·보너스·고객 메시지는 마케팅에 있습니다. 여기서는 매장 기본 비율을 정합니다.",
  "Where to manage day-to-day rewards:": "일상 혜택 관리 위치:",
  "Open Marketing": "마케팅 열기",
  "Points Earned per Bill": "계산서당 적립 포인트",
  "Point Discount Value": "포인트 할인 가치",
  "Shared Table Point Pooling": "테이블 포인트 합산",
  "Spending {n} earns {n2} points worth {n3}.": "{n}을 쓰면 {n3} 상당의 {n2}포인트가 적립됩니다.",
  "{n}% effective return": "실제 적립률 {n}%",
  "Multi-tier & group loyalty programmes": "등급별·그룹 적립 프로그램",
  "Programmes with dates of their own, shared ones too. While one is active, it takes the place of the rates above.":
    "기간이 정해진 프로그램입니다 (공동 운영 포함). 진행 중에는 위 비율 대신 적용됩니다.",
  "Guest Balances at Sister Restaurants": "자매 매장의 고객 포인트",
  "Guest Table QR Page (/t/:token)": "고객 테이블 QR 페이지 (/t/:token)",
  "Floor Table Alerts": "홀 테이블 알림",
  "Kitchen KDS": "주방 화면",
  "Print & test table QR codes": "테이블 QR 코드 인쇄 및 테스트",
  "Turn on QR table ordering above to configure waiter confirmation.":
    "직원 확인을 설정하려면 위에서 QR 주문을 켜세요.",
  "Could not update link slug": "링크 주소를 바꾸지 못했습니다",
  "Copied Direct Online Ordering link!": "온라인 주문 링크를 복사했습니다!",
  "Your Unique Direct Online Storefront Link": "내 매장 온라인 주문 링크",
  "The store's page opens with a coming update. Your link stays the same.":
    "매장 페이지는 다음 업데이트에서 열립니다. 링크는 그대로입니다.",
  "Flyer / Takeaway Bag QR": "전단지·포장 봉투용 QR",
  "Customize URL slug": "주소 직접 정하기",
  "Leave the field empty for a random link. Older links go on leading to your store.":
    "비워 두면 임의 링크가 만들어집니다. 이전 링크도 계속 연결됩니다.",
  "serve guests who sit in the house. This link is for social media, chats, map listings and flyers: for orders from outside.":
    "은 매장 안 고객용입니다. 이 링크는 SNS·채팅·지도·전단지에서 오는 외부 주문용입니다.",
  "Separate from Table QR:": "테이블 QR과 별개:",
  "QR codes on your tables": "테이블 위 QR 코드",
  "Defines the parking zones, numbered bays and capacity limits that valet attendants use when cars come in and go out.":
    "발레 직원이 입출차 때 쓰는 주차 구역·번호·수용 대수를 정합니다.",
  "Valet Console (/valet)": "발레 화면 (/valet)",
  "Digital Guest Car Claim Link (/v/:token)": "고객 차량 확인 링크 (/v/:token)",
  "Open Valet Console": "발레 화면 열기",
  "Enable at least Home Delivery or Self Pickup.": "배달이나 픽업 중 하나는 켜야 합니다.",
  "Enter 0 or a positive delivery fee.": "배달비는 0 이상으로 입력하세요.",
  "Enter 0 or a positive minimum order.": "최소 주문은 0 이상으로 입력하세요.",
  "Prep time must be between 5 and 180 minutes.": "조리 시간은 5~180분이어야 합니다.",
  "Please fix validation errors before starting Order Terminal Mode.":
    "단말기 모드를 시작하기 전에 오류를 고치세요.",
  "Could not verify staff PIN setup.": "직원 PIN을 확인하지 못했습니다.",
  "Activated Self-Service Order Terminal mode on device":
    "이 기기에서 셀프 주문 단말기를 시작했습니다",
  "Could not launch Order Terminal mode.": "단말기 모드를 시작하지 못했습니다.",
  "🔒 Staff PIN Protected": "🔒 직원 PIN으로 잠금",
  "Convert This Device into an Order Terminal": "이 기기를 주문 단말기로 사용",
  "The screen switches to fullscreen guest self-ordering. To leave it, tap the small lock at the top left and enter the PIN of anybody on your active staff.":
    "화면이 전체 화면 셀프 주문으로 바뀝니다. 나가려면 왼쪽 위 자물쇠를 누르고 직원 PIN을 입력하세요.",
  "Checking PIN…": "PIN 확인 중…",
  "Convert Device to Order Terminal": "주문 단말기로 전환",
  "Switch Device to Fullscreen Order Terminal?": "이 기기를 전체 화면 주문 단말기로 바꿀까요?",
  "Starting Terminal…": "시작하는 중…",
  "Enter Fullscreen & Start Terminal": "전체 화면으로 시작",
  "This device switches to fullscreen and becomes a Self-Service Order Terminal for the guests of":
    "이 기기가 전체 화면 셀프 주문 단말기가 됩니다. 매장:",
  "Staff navigation, POS controls and reports are hidden from guests.":
    "직원 메뉴·POS·보고서는 고객에게 보이지 않습니다.",
  "To leave, tap the small lock icon in the top-left corner and enter any active staff member's PIN.":
    "나가려면 왼쪽 위 자물쇠를 누르고 직원 PIN을 입력하세요.",
  "The guests' screen isn't part of the installed version yet. Your settings are kept for it.":
    "고객 화면은 설치된 버전에 아직 없습니다. 설정은 보관됩니다.",
  "Please enter a 4-digit staff PIN.": "4자리 직원 PIN을 입력하세요.",
  "Staff PIN saved! You can use this PIN anytime to unlock the Order Terminal.":
    "직원 PIN을 저장했습니다! 이 PIN으로 언제든 단말기를 풀 수 있습니다.",
  "Your PIN is saved, but you are not on the team of {x}. Somebody who is needs a PIN to unlock the terminal.":
    "PIN은 저장했지만 {x} 직원이 아닙니다. 단말기를 풀려면 그 매장 직원의 PIN이 필요합니다.",
  "Could not save staff PIN.": "직원 PIN을 저장하지 못했습니다.",
  "Set a 4-Digit Staff Exit PIN First": "먼저 4자리 직원 PIN을 만드세요",
  "No staff member at {x} has a PIN yet. Create a 4-digit PIN now so your team can unlock and exit Order Terminal Mode anytime.":
    "{x}에 PIN이 있는 직원이 없습니다. 단말기 모드를 끝낼 수 있도록 4자리 PIN을 만드세요.",
  "Saving PIN…": "PIN 저장 중…",
  "Save PIN & Continue": "PIN 저장 후 계속",
  "Terminal Welcome, Dining Options & Checkout": "시작 화면·식사 방식·결제",
  "The start screen's headline, eating in or taking away, the cashless payments and the pause before the next guest.":
    "시작 화면 문구, 매장·포장, 비현금 결제, 다음 고객까지의 대기 시간입니다.",
  "Start Screen Headline": "시작 화면 제목",
  "Start Screen Subtitle": "시작 화면 부제목",
  "Terminal Start Screen": "단말기 시작 화면",
  "Kiosk Checkout": "키오스크 계산",
  "Auto-reset for next guest (seconds)": "다음 고객용 자동 초기화 (초)",
  "Dining Choices": "식사 방식",
  "Kiosk Payment Methods": "키오스크 결제 수단",
  "📲 UPI Scan & Pay QR": "📲 UPI QR 결제",
  "Gateways →": "게이트웨이 →",
  "Saved Self-Service Order Terminal settings": "셀프 주문 단말기 설정을 저장했습니다",
  "Your own self-service kiosk": "우리 매장 셀프 키오스크",
  "Guests choose their dishes, pay and pick up by number, without a queue at the counter.":
    "고객이 줄 서지 않고 메뉴를 고르고 결제한 뒤 번호로 받아 갑니다.",
  "How it works": "사용 방법",
  "Lets any signed-in tablet or touchscreen PC become a terminal at which guests order and pay.":
    "로그인된 태블릿이나 터치 PC를 고객 주문·결제 단말기로 씁니다.",
  "Staff can start the fullscreen terminal on a device. Paid orders go straight to the kitchen screen and into payments and reports.":
    "직원이 기기에서 전체 화면 단말기를 시작할 수 있습니다. 결제된 주문은 바로 주방 화면과 보고서로 갑니다.",
  "Order Terminal Mode is disabled for this location.":
    "이 매장의 주문 단말기 모드가 꺼져 있습니다.",
  "Guest Kiosk Screen": "고객 키오스크 화면",
  "Payments & Reports": "결제 및 보고서",
  "See cartoon walkthrough": "그림으로 사용법 보기",
  "Selected printer will use system/station print routing during Kiosk checkout.":
    "키오스크 계산 시 스테이션 프린터 설정을 따릅니다.",
  "Printer test failed: {t}": "프린터 테스트 실패: {t}",
  "✨ Connect Printer": "✨ 프린터 연결",
  "Testing…": "테스트 중…",
  "Test printer": "프린터 테스트",
  "Manage printers": "프린터 관리",
  "Demo simulated SMS active": "데모 문자 사용 중",
  "Configure provider in SMS settings": "문자 설정에서 제공업체를 정하세요",
  "Order Number & Receipt Delivery": "주문 번호 및 영수증 전달",
  "How guests get their pickup number and itemised receipt after paying.":
    "결제 후 고객이 픽업 번호와 영수증을 받는 방법입니다.",
  "The large order number always shows on screen. Printer and SMS, where switched on, follow by themselves when the payment is confirmed.":
    "큰 주문 번호는 항상 화면에 표시됩니다. 프린터와 문자는 켜져 있으면 결제 후 자동으로 나갑니다.",
  "Order Confirmation Screen": "주문 확인 화면",
  "Assigned Thermal Printer": "지정된 프린터",
  "Guest SMS": "고객 문자",
  "🖥️ Show Giant Order Number on Screen": "🖥️ 화면에 큰 주문 번호 표시",
  "The number, such as #42, always shows after payment.":
    "결제 후 #42 같은 번호가 항상 표시됩니다.",
  "Always Active": "항상 켜짐",
  "🖨️ Print pickup number & receipt on assigned printer": "🖨️ 지정된 프린터로 번호와 영수증 인쇄",
  "Assigned Terminal Receipt Printer": "지정된 영수증 프린터",
  "A printer that was removed": "삭제된 프린터",
  "📱 Send pickup number & receipt by SMS": "📱 번호와 영수증을 문자로 보내기",
  "While this is off, guests never enter a name or phone number.":
    "꺼져 있으면 고객이 이름이나 전화번호를 입력하지 않습니다.",
  "SMS Gateway status:": "문자 게이트웨이 상태:",
  "Open SMS Settings →": "문자 설정 열기 →",
  "Enable at least Eat In or Take Away for kiosk guests.": "매장이나 포장 중 하나는 켜야 합니다.",
  "Enable at least UPI QR or Card payment for kiosk checkout.":
    "UPI QR이나 카드 중 하나는 켜야 합니다.",
  "Auto-reset timer must be between 8 and 120 seconds.": "자동 초기화는 8~120초여야 합니다.",
  "About the order terminal": "주문 단말기 안내",
  "1. Tap & Customize": "1. 누르고 고르기",
  "Guest chooses": "고객이 선택:",
  or: "또는",
  ", browses big dish photos, and picks extras. Zero account sign-up!":
    ", 큰 사진을 보며 옵션을 고릅니다. 가입이 필요 없습니다!",
  "2. Instant Payment": "2. 바로 결제",
  "Guest pays right on the screen via": "고객이 화면에서 바로 결제:",
  ". Only if SMS receipt is enabled does it ask for a mobile number.":
    ". 문자 영수증이 켜져 있을 때만 휴대폰 번호를 묻습니다.",
  "3. Pickup Number #42": "3. 픽업 번호 #42",
  "The big order number is": "큰 주문 번호는",
  "— plus printed on your assigned printer and/or texted via SMS!":
    "— 지정된 프린터나 문자로도 받을 수 있습니다!",
  "always shown on screen": "항상 화면에 표시",
  "4. Staff PIN Lock 🔒": "4. 직원 PIN 잠금 🔒",
  "Guests cannot leave Kiosk Mode. Staff tap the small":
    "고객은 키오스크 모드를 나갈 수 없습니다. 직원이",
  "and enter": "를 누르고",
  "to exit.": "을 입력하면 끝납니다.",
  "top-left 🔒 lock": "왼쪽 위 🔒 자물쇠",
  "any active staff PIN": "직원 PIN",
  "🖥️ On-Screen Number": "🖥️ 화면 번호",
  "Always On": "항상 켜짐",
  "Every paid order displays a giant pickup number & itemized summary before auto-resetting for the next guest.":
    "결제된 주문마다 큰 번호와 내역을 보여 준 뒤 다음 고객을 위해 초기화됩니다.",
  "🖨️ Assigned Printer": "🖨️ 지정된 프린터",
  "Automatically prints a paper number token & thermal receipt on the LAN/Wi-Fi or USB printer assigned to this terminal.":
    "이 단말기에 지정된 프린터로 번호표와 영수증을 자동 인쇄합니다.",
  "📱 SMS Receipt": "📱 문자 영수증",
  "Texts the guest's pickup number and paid total via your configured SMS gateway so they can step away while waiting.":
    "픽업 번호와 금액을 문자로 보내 고객이 편하게 기다립니다.",
  "How Self-Service Order Terminal Mode Works": "셀프 주문 단말기 사용 방법",
  "Visual Guide": "그림 안내",
  "Eliminate the ordering counter — let guests order, pay & pick up themselves":
    "주문 카운터 없이 — 고객이 직접 주문·결제·픽업",
  "Like the self-order kiosks of quick-service chains: any iPad, Android tablet, or touchscreen PC converts into a dedicated fullscreen guest terminal. No cashier line, no order-taking mistakes, and 100% upfront payment before the kitchen cooks.":
    "패스트푸드점의 키오스크처럼 iPad·Android 태블릿·터치 PC를 고객용 단말기로 씁니다. 줄도, 주문 실수도 없고 조리 전에 결제가 끝납니다.",
  "No Guest Login Needed": "고객 로그인 불필요",
  "Instant KDS Ticket": "바로 주방으로",
  "Staff PIN Protected": "직원 PIN 보호",
  "4-Step Guest & Staff Journey": "4단계 고객·직원 흐름",
  "Average checkout under 35 seconds": "평균 주문 시간 35초 이내",
  "How Guests Receive Their Order Number & Receipt": "고객이 주문 번호와 영수증을 받는 방법",
  "PICK UP HERE": "픽업 장소",
  "Add parking zone": "주차 구역 추가",
  "Create named parking areas (e.g. Front Porch, Basement B1, Overflow Lot) and set bay capacity.":
    "주차 구역(예: 정문, 지하 1층)을 만들고 수용 대수를 정하세요.",
  "Zone name": "구역 이름",
  "Bay capacity": "수용 대수",
  "Auto-create bay labels (optional)": "주차면 번호 자동 생성 (선택)",
  "Colour badge": "색상 표시",
  Indigo: "남색",
  Amber: "주황",
  Green: "초록",
  Violet: "보라",
  Rose: "분홍",
  Slate: "회색",
  "Add zone": "구역 추가",
  "No active parking zones configured yet. Add your first zone above.":
    "주차 구역이 없습니다. 위에서 첫 구역을 추가하세요.",
  "⭐ Loyalty Program Choice & Benefit Priority ({x})": "⭐ 적립 프로그램 선택 및 우선순위 ({x})",
  "Universal Global Login + Local Priority": "공통 로그인 + 매장 우선",
  "Any customer can log in or be searched from the":
    "모든 고객은 어느 매장에서나 로그인하거나 검색할 수 있습니다:",
  "Global Customer Database": "공통 고객 목록",
  "Local Restaurant Only": "이 매장만",
  "Restaurant Group Only": "매장 그룹만",
  "Global Program Only": "글로벌 프로그램만",
  "Local + Global (Local Priority)": "매장 + 글로벌 (매장 우선)",
  "No Loyalty Program (Off)": "적립 없음 (끔)",
  "Participate in both: {x}'s Local/Group benefits ALWAYS apply first; Global applies if no local program is active.":
    "둘 다 참여: {x}의 매장/그룹 혜택이 항상 먼저이며, 없을 때만 글로벌 혜택을 씁니다.",
  "Strictly apply {x}'s own Single-Restaurant loyalty benefits.":
    "{x}의 자체 적립 혜택만 적용합니다.",
  "Apply your shared Multi-Restaurant Hospitality Group loyalty benefits across sister venues.":
    "자매 매장이 함께 쓰는 그룹 혜택을 적용합니다.",
  "Participate only in the Platform Global Loyalty Program — Global benefits & points apply.":
    "글로벌 프로그램에만 참여하며 글로벌 혜택과 포인트를 씁니다.",
  "Customers can still log in & be searched via Global DB, but no loyalty benefits apply.":
    "고객은 로그인·검색되지만 적립 혜택은 없습니다.",
  "Effective Customer Benefits Applied at": "지금 적용되는 고객 혜택:",
  "Local / Group Program priority is active — customers logging in at this restaurant always receive your Local / Group benefits.":
    "매장/그룹 우선 적용 중 — 이 매장 고객은 항상 매장/그룹 혜택을 받습니다.",
  pts: "포인트",
  "Follow Program": "참여하기",
  "One card for every restaurant that takes part.": "참여하는 모든 매장에서 쓰는 카드 하나.",
  "Single-Restaurant & Restaurant Group Programs": "매장 및 그룹 프로그램",
  "Create or schedule store-specific programs (1 restaurant) or restaurant-group programs (multiple restaurants) with automatic overlap resolution.":
    "매장 하나 또는 여러 매장의 프로그램을 만들고 예약합니다. 겹치면 자동으로 정리됩니다.",
  "Single-Restaurant Program": "매장 프로그램",
  "Restaurant Group Program": "그룹 프로그램",
  "Single Restaurant": "한 매장",
  "Restaurant Group": "매장 그룹",
  "All Tiers": "전체 단계",
  "All Locations": "전체 매장",
  "No loyalty programs match your filter.": "맞는 적립 프로그램이 없습니다.",
  "Create a Single-Restaurant program or a Multi-Restaurant Group program.":
    "매장 또는 그룹 프로그램을 만드세요.",
  "Create Program": "프로그램 만들기",
  "The markets open with a coming update. Who may use them is kept until then.":
    "마켓은 다음 업데이트에서 열립니다. 그때까지 사용 권한은 보관됩니다.",
  "The valet console opens with a coming update. Your zones are kept until then.":
    "발레 화면은 다음 업데이트에서 열립니다. 그때까지 구역은 보관됩니다.",
  "Guests get these texts once the valet console opens with a coming update. A test message works already.":
    "다음 업데이트에서 발레 화면이 열리면 고객에게 문자가 갑니다. 시험 문자는 지금도 보낼 수 있습니다.",
};
