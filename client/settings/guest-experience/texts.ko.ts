/**
 * Maps English interface sentences to their Korean wording, with the English text itself as the
 * key. A key has to keep its exact characters, including curly quotes, arrows and tick marks,
 * because one changed character makes it a different key. Placeholders in braces are matched by
 * name, so Korean may reorder them: with n=500, n2=25 and n3=5 the spending sentence reads "500을
 * 쓰면 5 상당의 25포인트가 적립됩니다.", naming n3 before n2. Route patterns such as /order/:slug stay
 * untranslated. The value starting with "은" opens with a particle, so it reads correctly only
 * directly after the noun it belongs to.
 */
export const TEXTS = {
  "Add your UPI ID or a payment gateway": "UPI ID 또는 결제 게이트웨이 추가",
  "Guests see your store as paused, because they have no way to pay there yet.":
    "결제 방법이 없어 손님에게는 스토어가 일시 중지로 보입니다.",
  "Open Store ↗": "스토어 열기 ↗",
  "{n} dish on menu": "메뉴 {n}개",
  "{n}% effective return": "실제 적립률 {n}%",
  "✓ An active coupon has this code.": "✓ 사용 중인 쿠폰의 코드입니다.",
  "A greeting with a gift code for guests who told you their birthday and agreed to marketing emails.":
    "생일을 알려 주고 이메일에 동의한 고객에게 축하와 선물 코드를 보냅니다.",
  "Allow guests to order from table QR": "테이블 QR 주문 허용",
  "Allow Home Delivery": "배달 허용",
  "Allow Self Pickup": "방문 픽업 허용",
  "Allow table point pooling": "테이블 포인트 합산 허용",
  "An order paid on this link shows as “Paid Online · Needs Confirmation” to waiters and at the till. They press “Confirm & Send to Kitchen”. If a dish is out of stock, they delete its line and that part is refunded, or they cancel the order and refund all of it.":
    "이 링크로 결제한 주문은 “온라인 결제 · 확인 필요”로 표시됩니다. 직원이 “확인 후 주방 전송”을 누릅니다. 품절이면 해당 메뉴를 삭제해 그만큼 환불하거나, 주문을 취소해 전액 환불합니다.",
  "Automatic birthday emails": "생일 이메일 자동 발송",
  "Birthday message & gift code": "생일 메시지 및 선물 코드",
  "Check Email Sending Setup": "이메일 발송 설정 확인",
  "Checkout Address & Phone Validation": "결제 시 주소·전화번호 확인",
  "Commission-free direct online ordering link": "수수료 없는 온라인 주문 링크",
  "Configure Payment Providers": "결제 제공업체 설정",
  "Configured Payment Providers": "설정된 결제 제공업체",
  "Copied Direct Online Ordering link!": "온라인 주문 링크를 복사했습니다!",
  "Copy Link": "링크 복사",
  "Could not update link slug": "링크 주소를 바꾸지 못했습니다",
  "Customer loyalty programme": "고객 적립 프로그램",
  "Customer Profiles": "고객 정보",
  "Customize URL slug": "주소 직접 정하기",
  "Decides whether guests earn points on settled bills and redeem them at the till and at the table.":
    "고객이 계산 시 포인트를 적립하고 사용할지 정합니다.",
  "Decides whether guests who scan the code on their table can order from their phone.":
    "테이블 코드를 스캔한 고객이 휴대폰으로 주문할 수 있는지 정합니다.",
  "Default store earning & redemption rates": "기본 적립·사용 비율",
  "Defines the parking zones, numbered bays and capacity limits that valet attendants use when cars come in and go out.":
    "발레 직원이 입출차 때 쓰는 주차 구역·번호·수용 대수를 정합니다.",
  "Delivery fee ({x})": "배달비 ({x})",
  "Delivery, pickup & confirmation rules": "배달·픽업·확인 규칙",
  "Digital Guest Car Claim Link (/v/:token)": "고객 차량 확인 링크 (/v/:token)",
  "e.g. 10% off your first order": "예: 첫 주문 10% 할인",
  "Email body is required": "본문을 입력하세요",
  "Email subject": "이메일 제목",
  "Enable at least Home Delivery or Self Pickup.": "배달이나 픽업 중 하나는 켜야 합니다.",
  "Enable automatic birthday emails": "생일 이메일 자동 발송 켜기",
  "Enable customer loyalty programme": "고객 적립 프로그램 켜기",
  "Enable direct online ordering link": "온라인 직접 주문 링크 켜기",
  "Enter 0 or a positive delivery fee.": "배달비는 0 이상으로 입력하세요.",
  "Enter 0 or a positive minimum order.": "최소 주문은 0 이상으로 입력하세요.",
  "Est. prep time (mins)": "예상 조리 시간 (분)",
  "Everybody whose birthday it is has been greeted today.":
    "오늘 생일인 고객에게 모두 축하를 보냈습니다.",
  "Floor Table Alerts": "홀 테이블 알림",
  "Flyer / Takeaway Bag QR": "전단지·포장 봉투용 QR",
  "Free delivery above ({x})": "무료 배달 기준 ({x})",
  "Guest Balances at Sister Restaurants": "자매 매장의 고객 포인트",
  "Guest Order Tracker": "고객 주문 현황",
  "Guest QR Account": "고객 QR 계정",
  "Guest Table QR Page (/t/:token)": "고객 테이블 QR 페이지 (/t/:token)",
  "Guests browse without an account, or sign in to fill in their saved phone and address. They pay first, and the paid order waits for your staff's confirmation before the kitchen sees it.":
    "고객은 계정 없이 보거나 로그인해 저장된 정보를 씁니다. 먼저 결제하고, 직원이 확인해야 주방으로 갑니다.",
  "Guests give a phone number and a delivery address at checkout.":
    "고객이 전화번호와 배달 주소를 입력합니다.",
  "Guests give a phone number and collect the order at the counter.":
    "고객이 전화번호를 입력하고 카운터에서 받습니다.",
  "Guests see live menu availability, fill a cart for their table and send the order from their phone.":
    "고객이 실시간 메뉴를 보고 장바구니를 채워 휴대폰으로 주문합니다.",
  "Guests' orders alert the floor first and reach the kitchen once staff approve them.":
    "주문이 먼저 홀에 알려지고 승인 후 주방으로 갑니다.",
  "Holds what guests order for a waiter's look before tickets reach the kitchen screen.":
    "주방에 가기 전에 직원이 고객 주문을 확인합니다.",
  "How guests get their order, what delivery costs, the smallest order, and how missing dishes are refunded.":
    "수령 방법, 배달비, 최소 주문, 품절 메뉴 환불을 정합니다.",
  "How Waiter Confirmation & Refunds work:": "직원 확인 및 환불 방식:",
  "Kitchen KDS (after confirmation)": "주방 화면 (확인 후)",
  "Leave the field empty for a random link. Older links go on leading to your store.":
    "비워 두면 임의 링크가 만들어집니다. 이전 링크도 계속 연결됩니다.",
  "Loyalty prompts are hidden. The points that guests hold stay stored.":
    "적립 안내가 숨겨집니다. 보유 포인트는 유지됩니다.",
  "Manage campaigns & day-to-day rewards in Marketing": "캠페인과 일상 혜택은 마케팅에서 관리",
  "Marketing holds seasonal campaigns, bonus multipliers and messages to guests. This page sets the store's default rates.":
    "시즌 캠페인·보너스·고객 메시지는 마케팅에 있습니다. 여기서는 매장 기본 비율을 정합니다.",
  "Marketing Hub": "마케팅",
  "Message body": "본문",
  "Minimum order ({x})": "최소 주문 ({x})",
  "Minimum points to redeem": "최소 사용 포인트",
  "Minimum redeem points must be 0 or higher": "최소 사용 포인트는 0 이상이어야 합니다",
  "Multi-tier & group loyalty programmes": "등급별·그룹 적립 프로그램",
  "New orders on this link pause. Ordering from the tables goes on as it is.":
    "이 링크의 새 주문이 멈춥니다. 테이블 주문은 그대로입니다.",
  "No active coupon has this code: the mail leaves it out. Add the coupon under Marketing.":
    "이 코드의 쿠폰이 없어 이메일에 넣지 않습니다. 마케팅에서 쿠폰을 추가하세요.",
  "No birthday emails are sent.": "생일 이메일을 보내지 않습니다.",
  "Open Marketing": "마케팅 열기",
  "Open QR Codes": "QR 코드 열기",
  "Opted-in birthdays today: {n}": "오늘 생일인 동의 고객: {n}",
  "Opted-in Guests": "수신 동의 고객",
  "Optional gift / coupon code": "선물 / 쿠폰 코드 (선택)",
  "Orders go to the kitchen screen and the station printers as soon as guests place them.":
    "주문이 바로 주방 화면과 프린터로 갑니다.",
  "Outgoing Email Server": "이메일 발송 서버",
  "Point Discount Value": "포인트 할인 가치",
  "Point redemption value must be greater than 0": "포인트 가치는 0보다 커야 합니다",
  "Points Earned per Bill": "계산서당 적립 포인트",
  "Points per 100 {x} spent": "100 {x}당 포인트",
  "Points per 100 spent must be between 1 and 100": "100당 포인트는 1~100 사이여야 합니다",
  "Prep time must be between 5 and 180 minutes.": "조리 시간은 5~180분이어야 합니다.",
  "Print & test table QR codes": "테이블 QR 코드 인쇄 및 테스트",
  "Programmes with dates of their own, shared ones too. While one is active, it takes the place of the rates above.":
    "기간이 정해진 프로그램입니다 (공동 운영 포함). 진행 중에는 위 비율 대신 적용됩니다.",
  "Public Storefront (/order/:slug)": "공개 매장 페이지 (/order/:slug)",
  "QR codes on your tables": "테이블 위 QR 코드",
  "Require waiter confirmation on QR orders": "QR 주문에 직원 확인 필수",
  "Saved birthday greeting template": "생일 축하 양식을 저장했습니다",
  "Saved Direct Online Ordering rules": "온라인 직접 주문 규칙을 저장했습니다",
  "Saved loyalty fallback defaults": "적립 기본값을 저장했습니다",
  "Send today’s emails": "오늘 이메일 보내기",
  "Separate from Table QR:": "테이블 QR과 별개:",
  "serve guests who sit in the house. This link is for social media, chats, map listings and flyers: for orders from outside.":
    "은 매장 안 고객용입니다. 이 링크는 SNS·채팅·지도·전단지에서 오는 외부 주문용입니다.",
  "Several signed-in diners at one table can combine their points towards a shared bill.":
    "같은 테이블의 로그인한 고객이 포인트를 합쳐 계산할 수 있습니다.",
  "Shared Table Point Pooling": "테이블 포인트 합산",
  "Spending {n} earns {n2} points worth {n3}.": "{n}을 쓰면 {n3} 상당의 {n2}포인트가 적립됩니다.",
  "Storefront banner note (optional)": "매장 페이지 안내 문구 (선택)",
  "Subject line is required": "제목을 입력하세요",
  "The code opens a menu to browse. Guests can still call a waiter.":
    "코드로 메뉴만 볼 수 있습니다. 직원 호출은 가능합니다.",
  "The greetings go out when you press the button.": "버튼을 누르면 축하가 발송됩니다.",
  "The rates that count whenever no scheduled campaign sets its own.":
    "예약된 캠페인이 없을 때 적용되는 비율입니다.",
  "The till and the guest pages show the guest's balance, add points by themselves and take them as payment.":
    "POS와 고객 페이지에 잔액이 표시되고 자동 적립·결제됩니다.",
  "These guests can receive it on their birthday, by your business day.":
    "생일에 해당 고객이 받습니다.",
  "Turn on QR table ordering above to configure waiter confirmation.":
    "직원 확인을 설정하려면 위에서 QR 주문을 켜세요.",
  "Update Link": "링크 변경",
  "Valet Console (/valet)": "발레 화면 (/valet)",
  "Valet parking zones & bay capacity": "발레 구역 및 수용 대수",
  "View Guest Directory": "고객 목록 보기",
  "Waiter & POS Confirmation Queue": "직원·POS 확인 대기열",
  "Waiter Confirmation & Missing-Item Partial Refunds": "직원 확인 및 품절 메뉴 부분 환불",
  "Waiters & Floor Screen": "홀 직원 및 홀 화면",
  "Where to manage day-to-day rewards:": "일상 혜택 관리 위치:",
  "Without a code the mail is a greeting alone.": "코드가 없으면 축하 인사만 보냅니다.",
  "Worth of 1 point ({x})": "1포인트 가치 ({x})",
  "Your own public menu (/order/:slug) for delivery and pickup. Guests pay online through your payment providers, and no aggregator takes a commission.":
    "배달·픽업용 공개 메뉴(/order/:slug)입니다. 고객이 온라인으로 결제하며 수수료가 없습니다.",
  "Your Unique Direct Online Storefront Link": "내 매장 온라인 주문 링크",
  "Valet desk phone number": "발렛 데스크 전화번호",
  "Guests find it on their car's page and on the paper tag.":
    "손님의 차량 페이지와 종이 태그에 표시됩니다.",
  "Enter a phone number": "전화번호를 입력하세요",
  "Saved the valet desk's phone number": "발렛 데스크 전화번호를 저장했습니다",
  "Updated the valet desk's phone number": "발렛 데스크 전화번호를 변경했습니다",
  "Connect a payment gateway": "결제 게이트웨이 연결",
  "No email can leave yet.": "아직 이메일을 보낼 수 없습니다.",
};
