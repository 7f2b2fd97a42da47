/**
 * Gives Korean wording for settings screens, from clock-in rules and market access to email, SMS,
 * stock, role permissions and AI, keyed by the screens' exact English. A key must change together
 * with its screen's text, or the English shows through. Places in braces must recur in the
 * translation but may move: "Clock-in opens 15 minutes before shift start." becomes "근무 시작 15분 전부터
 * 출근할 수 있습니다." Some sentences stand here whole with {t} and again in pieces, such as "Publish the
 * shift in", because only neighbouring text nodes are joined before lookup. Such a Korean piece
 * ends in a colon, since the name follows it.
 */
export const SETTINGS_TEAM = {
  "Radius must be between 25m and 2000m": "반경은 25~2000m여야 합니다",
  "Early grace buffer must be between 0 and 240 minutes": "조기 출근 허용은 0~240분이어야 합니다",
  "Saved clock-in location & shift rules": "출근 위치 및 근무 규칙을 저장했습니다",
  "Checks where staff are, and whether they have a shift, when they clock in or out on their phones.":
    "휴대폰으로 출퇴근할 때 위치와 근무표를 확인합니다.",
  "Staff clock in from anywhere, for example while catering at a guest's place.":
    "외부 행사 등 어디서나 출근할 수 있습니다.",
  "Clock-in (/myself)": "출근 (/myself)",
  "Team Attendance & Timesheets (/team)": "직원 출근 및 근무 시간표 (/team)",
  "Payroll Hours": "급여 시간",
  "Venue GPS pin placed on map": "매장 GPS 핀 지정됨",
  "Pin map location": "지도 위치 지정",
  "What staff see when blocked & how to fix it": "출근이 막힐 때 표시 내용과 해결 방법",
  "Manage shifts on Team": "직원 화면에서 근무 관리",
  "Step inside, widen the radius to 150–250 m for a large mall or patio, or let a manager record the attendance in {t}.":
    "매장 안으로 들어오거나, 넓은 매장은 반경을 150~250m로 늘리거나, 매니저가 {t}에서 출근을 기록하세요.",
  "1. Outside {n}m perimeter": "1. 반경 {n}m 밖",
  "For example, the phone reports 240 m away, in the car park.":
    "예: 휴대폰이 240m 떨어진 주차장에 있습니다.",
  "Publish the shift in {t}, or don't require shifts if you work with casual staff.":
    "{t}에서 근무를 게시하거나, 단기 직원은 근무표 필수를 끄세요.",
  "2. No scheduled shift today": "2. 오늘 근무가 없음",
  "Blocked when an employee visits off-duty without a roster entry.":
    "근무표 없이 비번에 온 직원은 출근할 수 없습니다.",
  "Currently allowed (Require Scheduled Shift is off).": "현재 허용됨 (근무표 필수 꺼짐).",
  "Team → Roster": "직원 → 근무표",
  "Allow more minutes, such as 60 for prep cooks, or move the start of the shift.":
    "준비 직원은 60분처럼 허용 시간을 늘리거나 근무 시작을 옮기세요.",
  "3. Arrived > {n}m early": "3. {n}분보다 일찍 도착",
  "Clock-in opens {n} minutes before shift start.": "근무 시작 {n}분 전부터 출근할 수 있습니다.",
  "Marketplace & Ad Market role access": "역할별 마켓·광고 마켓 접근",
  "Lets whole staff roles open the seller portal or the placement and ad market.":
    "역할 전체에 판매자 포털이나 광고 마켓을 열어 줍니다.",
  "Seller Portal": "판매자 포털",
  "Ad Market": "광고 마켓",
  "Navigation Menu": "이동 메뉴",
  "Open Daily Market": "데일리 마켓 열기",
  "Market access grants updated": "마켓 권한을 변경했습니다",
  "Failed to save market access: {t}": "마켓 권한을 저장하지 못했습니다: {t}",
  "✓ Market access saved for {x}": "✓ {x}의 마켓 권한을 저장했습니다",
  "Open a market area to whole roles here, or to single employees in Team → staff profile → Market access.":
    "여기서 역할 전체에, 또는 직원 → 프로필 → 마켓 접근에서 개인에게 열어 주세요.",
  "Restaurant admins, platform admins and seller accounts always have access.":
    "매장 관리자·플랫폼 관리자·판매자 계정은 항상 사용할 수 있습니다.",
  "Save market access": "마켓 권한 저장",
  "No changes to save": "저장할 변경이 없습니다",
  "Service & POS": "서비스 및 POS",
  "Menu & Floor": "메뉴 및 홀",
  "Business & Operations": "경영 및 운영",
  "Markets & Integrations": "마켓 및 연동",
  "Failed to save template": "양식을 저장하지 못했습니다",
  "Failed to reset": "초기화하지 못했습니다",
  "✓ Reset {t} template to system defaults": "✓ {t} 권한을 기본값으로 되돌렸습니다",
  "Select Role Template to Configure": "설정할 역할 선택",
  "Define default capabilities for staff accounts assigned to this role in your restaurant.":
    "이 매장에서 해당 역할을 가진 직원의 기본 권한을 정합니다.",
  "System Default": "시스템 기본값",
  "Save Template": "양식 저장",
  "Decides which screens and sensitive actions managers, supervisors, cashiers, waiters, kitchen and bar staff may use.":
    "매니저·캐셔·홀·주방·바 직원이 쓸 수 있는 화면과 민감한 작업을 정합니다.",
  "A change applies at once to everybody who holds the role. Viewing the app as another role never gives more than these permissions.":
    "변경은 해당 역할의 모든 직원에게 바로 적용됩니다. 다른 역할로 보기를 해도 이 권한을 넘지 않습니다.",
  "Navigation & Page Access": "메뉴 및 페이지 접근",
  "POS Discounts & Voids": "POS 할인 및 취소",
  "Reports & Cash Access": "보고서 및 현금 접근",
  "Manage individual staff in Team": "개별 직원은 직원 화면에서 관리",
  "Powers plain-language Settings help, paper menu scanning, menu descriptions & allergen hints, report explanations and prep forecasts.":
    "설정 도움말, 종이 메뉴 스캔, 메뉴 설명·알레르기 안내, 보고서 설명, 준비량 예측에 쓰입니다.",
  "AI features are available through the secure server gateway; every suggestion requires human review before saving.":
    "AI 기능을 사용할 수 있습니다. 모든 제안은 저장 전에 사람이 확인합니다.",
  "Manual controls work normally; AI buttons explain how to enable managed or custom provider mode here.":
    "직접 조작은 그대로 됩니다. AI 버튼은 켜는 방법을 안내합니다.",
  "Paper Menu Scanner": "종이 메뉴 스캔",
  "Settings Assistant": "설정 도우미",
  "Menu Admin": "메뉴 관리",
  "Reports Ask AI": "보고서 AI 질문",
  "Today Prep Forecast": "오늘의 준비량 예측",
  "AI is not set up yet — add an API key from an AI provider below to turn it on.":
    "AI가 아직 설정되지 않았습니다. 아래에 API 키를 추가하면 켜집니다.",
  "AI assistant is not configured yet": "AI 도우미가 아직 설정되지 않았습니다",
  "Dizodad managed email (default)": "Dizodad 이메일 (기본)",
  Managed: "관리형",
  "Zero server setup — uses Dizodad's managed mail relay with your restaurant name as the sender display name.":
    "서버 설정 없이 매장 이름으로 Dizodad가 이메일을 보냅니다.",
  "Your own mail server (custom SMTP)": "자체 메일 서버 (SMTP)",
  Custom: "직접 설정",
  "Send from your own domain through your mail provider's SMTP service.":
    "내 도메인에서 SMTP로 보냅니다.",
  "Saved email settings ({t})": "이메일 설정을 저장했습니다 ({t})",
  "Delivers digital customer receipts, table booking confirmations, password resets and birthday greetings.":
    "디지털 영수증, 예약 확인, 비밀번호 재설정, 생일 축하를 보냅니다.",
  "Emailed Receipts": "이메일 영수증",
  "Booking Confirmations": "예약 확인",
  "Guest Password Resets": "고객 비밀번호 재설정",
  "Sender display name": "보내는 사람 이름",
  "e.g. Your Restaurant": "예: 우리 매장",
  "SMTP host *": "SMTP 서버 *",
  "Port *": "포트 *",
  Encryption: "암호화",
  "Plain (Port 25)": "암호화 없음 (포트 25)",
  "SMTP username *": "SMTP 사용자 이름 *",
  "SMTP password": "SMTP 비밀번호",
  "From email address *": "보내는 이메일 주소 *",
  "Enter a valid recipient email address for the test message.":
    "테스트를 받을 올바른 이메일 주소를 입력하세요.",
  "Email test failed: {t}": "이메일 테스트 실패: {t}",
  "Sending test…": "테스트 보내는 중…",
  "Send verification email": "확인 이메일 보내기",
  "Unable to verify mail settings.": "메일 설정을 확인할 수 없습니다.",
  "Mail server rejected connection.": "메일 서버가 연결을 거부했습니다.",
  "Test email delivered via {t} ({n}ms)": "테스트 이메일을 보냈습니다: {t} ({n}ms)",
  "Controls whether Dizodad tracks raw ingredients, recipes (Bill of Materials) and dish portion counts.":
    "재료·레시피·메뉴 수량을 관리할지 정합니다.",
  "Shows Stock in navigation, deducts recipe ingredients automatically when dishes sell, and shows low-stock badges on POS & Guest QR.":
    "재고 메뉴가 나타나고, 판매 시 재료가 자동 차감되며, POS와 고객 메뉴에 재고 부족이 표시됩니다.",
  "Hides the Stock navigation item and all stock fields so daily service stays simple.":
    "재고 메뉴와 항목을 숨겨 화면이 단순해집니다.",
  "Navigation Bar": "이동 메뉴",
  "Stock & Purchase Orders (/stock)": "재고 및 발주 (/stock)",
  "Menu Recipes": "메뉴 레시피",
  "POS & Guest QR Availability": "POS·고객 메뉴 품절 표시",
  "Open Stock & Inventory": "재고 열기",
  "Track stock and inventory": "재고 관리 켜기",
  "Stock tracking is active. Manage ingredients, suppliers, stock counts and dish recipes on Stock.":
    "재고 관리가 켜져 있습니다. 재료·공급처·재고 조사·레시피는 재고 화면에서 관리하세요.",
  "Open Stock": "재고 열기",
  "Turn on the switch above whenever you are ready to track portion limits or ingredient recipes.":
    "수량이나 레시피를 관리하려면 위 스위치를 켜세요.",
  "Sends digital car-claim links and vehicle-ready texts; falls back cleanly to printable QR paper tags when off.":
    "차량 확인 링크와 준비 완료 문자를 보냅니다. 꺼져 있으면 QR 종이 표를 씁니다.",
  "Guests receive SMS claim links and ready notifications via Twilio, Vonage, MessageBird or your webhook.":
    "고객이 Twilio·Vonage·MessageBird 또는 웹훅으로 문자를 받습니다.",
  "Valet attendants hand guests a printable QR paper claim ticket instead.":
    "발레 직원이 QR 종이 표를 건넵니다.",
  "Valet Car Intake (/valet)": "발레 입차 (/valet)",
  "Vehicle Ready Alerts": "차량 준비 알림",
  "Simulation / Demo": "시뮬레이션 / 데모",
  "🔴 Twilio SMS Configuration": "🔴 Twilio 문자 설정",
  "Auth Token": "인증 토큰",
  "From Number / Sender ID": "발신 번호 / 발신자 ID",
  "🟣 Vonage (Nexmo) SMS Configuration": "🟣 Vonage (Nexmo) 문자 설정",
  "Vonage API Key": "Vonage API 키",
  "API Secret": "API 비밀 키",
  "From Name / Brand": "발신자 이름 / 브랜드",
  "🐦 MessageBird (Sinch) SMS Configuration": "🐦 MessageBird (Sinch) 문자 설정",
  "Live API Access Key": "실제 API 키",
  "Originator (From)": "발신자",
  "🌐 Custom HTTP REST / Webhook Gateway": "🌐 HTTP / 웹훅 직접 설정",
  "Endpoint URL": "주소 URL",
  "Authorization Header (Optional)": "인증 헤더 (선택)",
  "Failed to save SMS settings: {t}": "문자 설정을 저장하지 못했습니다: {t}",
  "SMS gateway settings saved successfully!": "문자 설정을 저장했습니다!",
  "SMS & Text Messaging Provider": "문자 발송 서비스",
  "Deliver digital valet tickets, vehicle ready alerts, and reservation confirmations to guests via SMS.":
    "발레 티켓·차량 준비·예약 확인을 문자로 보냅니다.",
  "SMS Service Provider": "문자 제공업체",
  "When SMS is not configured or disabled, the app automatically generates high-contrast, printable paper claim receipts with scannable QR codes for customers.":
    "문자가 꺼져 있으면 QR 코드가 있는 종이 표를 자동으로 만듭니다.",
  "Paper Tag Mode Active:": "종이 표 모드:",
  "HTTP Method": "HTTP 방식",
  "📝 SMS Templates": "📝 문자 양식",
  "Digital Valet Claim Ticket SMS": "발레 티켓 문자",
  "Vehicle Ready at Entrance SMS": "차량 도착 문자",
  "Unsaved SMS changes": "저장하지 않은 문자 설정",
  "Save SMS Settings": "문자 설정 저장",
  "Please enter a destination phone number for testing.": "테스트를 받을 전화번호를 입력하세요.",
  "SMS test failed: {t}": "문자 테스트 실패: {t}",
  "Demo SMS simulated! (Provider: {t})": "데모 문자를 보낸 것으로 처리했습니다! (제공업체: {t})",
  "Test phone number": "테스트 전화번호",
  "Send Test SMS": "테스트 문자 보내기",
  "Enter your SMTP server hostname (e.g. smtp.example.com)":
    "SMTP 서버 주소를 입력하세요 (예: smtp.example.com)",
  "Enter a valid TCP port (e.g. 587 or 465)": "올바른 포트를 입력하세요 (예: 587 또는 465)",
  "SMTP username is required": "SMTP 사용자 이름을 입력하세요",
  "Enter a valid sender email address (e.g. hello@example.com)":
    "올바른 발신 이메일을 입력하세요 (예: hello@example.com)",
  "Enter the password again: the stored one is for another server or user":
    "비밀번호를 다시 입력하세요. 저장된 것은 다른 서버나 사용자용입니다",
  "Floor service: takes orders at tables, attends calls, and assists seated guests.":
    "홀 서비스: 테이블 주문, 호출 응대, 고객 안내.",
  "Create and submit dine-in, takeaway, and direct orders.":
    "매장·포장·직접 주문을 만들고 보냅니다.",
  "Give Discounts": "할인 적용",
  "Apply percentage or fixed manual bill discounts.": "계산서에 비율 또는 금액 할인을 적용합니다.",
  "Void Items & Orders": "메뉴·주문 취소",
  "Cancel or void line items that were already sent to kitchen.":
    "이미 주방에 보낸 메뉴를 취소합니다.",
  "Process Refunds": "환불 처리",
  "Issue refunds and reopen closed / paid bills.": "환불하고 마감된 계산서를 다시 엽니다.",
  "Payments & Cash Drawer": "결제 및 현금함",
  "Open/close cash sessions, accept cash payments, and manage floats.":
    "현금 업무를 열고 마감하며 현금을 받고 잔돈을 관리합니다.",
  "Kitchen & Bar Display (KDS)": "주방·바 화면 (KDS)",
  "View active prep tickets, bump items, and mark food ready.":
    "주문표를 보고 완료 처리하며 준비 완료로 표시합니다.",
  "Valet Parking & Car Intake": "발레 주차 및 입차",
  "Register vehicle arrivals, record condition photos/videos, and manage vehicle retrieval calls.":
    "입차를 등록하고 차량 상태를 찍고 출차 요청을 처리합니다.",
  "Mark Dishes Sold Out": "품절 표시",
  "Quick 86 / toggle availability of items directly from KDS or menu.":
    "주방 화면이나 메뉴에서 바로 품절로 바꿉니다.",
  "Guests, Bookings & Register": "고객·예약·방문 기록",
  "Manage reservations, guest log, waitlist, and visitor entry register.":
    "예약·고객 기록·대기·방문 기록을 관리합니다.",
  "Edit Menu & Pricing": "메뉴 및 가격 수정",
  "Add and edit categories, dishes, prices, extras, photos, and descriptions.":
    "카테고리·메뉴·가격·옵션·사진·설명을 추가하고 수정합니다.",
  "Floor Plan & QR Codes": "배치도 및 QR 코드",
  "Design tables, floor zones, seating capacity, and generate QR codes.":
    "테이블·구역·좌석을 정하고 QR 코드를 만듭니다.",
  "Manage ingredients, suppliers, stock counts, and purchase orders.":
    "재료·공급처·재고 조사·발주를 관리합니다.",
  "Use AI Tools": "AI 도구 사용",
  "Generate dish photos, videos, descriptions, and allergen extraction via AI.":
    "AI로 메뉴 사진·영상·설명·알레르기 정보를 만듭니다.",
  "Sales Reports & Analytics": "매출 보고서 및 분석",
  "Access sales figures, daily summary, item velocity, and tax reports.":
    "매출·일일 요약·메뉴별 판매·세금 보고서를 봅니다.",
  "Expense Tracking": "지출 관리",
  "Record operating expenses, invoices, and vendor receipts.":
    "운영비·청구서·거래처 영수증을 기록합니다.",
  "Create promotional campaigns, coupon codes, and manage loyalty points.":
    "프로모션·쿠폰을 만들고 포인트를 관리합니다.",
  "Staff Management": "직원 관리",
  "Add staff members, assign roles, and view staff lists.": "직원을 추가하고 역할을 정합니다.",
  "Payroll & Salaries": "급여",
  "Configure hourly/monthly wages, view timesheets, and run payroll disbursements.":
    "시급·월급을 정하고 근무 시간을 보고 급여를 지급합니다.",
  "Restaurant Settings": "매장 설정",
  "Manage restaurant branding, tax rates, receipts, hardware, and integrations.":
    "브랜딩·세율·영수증·기기·연동을 관리합니다.",
  "Franchise HQ & Outlet Billing": "프랜차이즈 본사 및 가맹점 청구",
  "Daily Market Seller": "데일리 마켓 판매자",
  "Sell wholesale goods or supplies on the platform marketplace.":
    "마켓에서 도매 상품을 판매합니다.",
  "Ad Market & Auctions": "광고 마켓 및 경매",
  "Trade used restaurant equipment and sponsor promotional placements.":
    "중고 장비를 거래하고 광고를 냅니다.",
  "Sell products in the Daily Goods Market: catalog, incoming orders, payouts.":
    "데일리 마켓에서 판매: 상품·주문·정산.",
  "Placement & Ad Market": "광고 마켓",
  "Buy ad placements across the platform and trade equipment (fixed price & auctions).":
    "광고 자리를 사고 장비를 거래합니다 (정가·경매).",
  "Step inside, widen the radius to 150–250 m for a large mall or patio, or let a manager record the attendance in":
    "매장 안으로 들어오거나, 반경을 150~250m로 늘리거나, 매니저가 출근을 기록하세요:",
  "Publish the shift in": "근무를 게시하세요:",
  ", or don't require shifts if you work with casual staff.":
    ", 또는 단기 직원이면 근무표 필수를 끄세요.",
  "New to AI API keys?": "AI API 키가 처음이신가요?",
  "How to get an AI Key?": "AI 키 받는 방법",
  "How to get an API key": "API 키 받는 방법",
  "See plain-English steps, direct account links, and tentative costs per provider (Google Gemini has a free tier).":
    "제공업체별 쉬운 안내·가입 링크·예상 비용 (Google Gemini는 무료 등급 있음).",
  "Simple Managed AI": "간편 AI",
  "Default · zero API keys in browser; uses Dizodad server relay & daily quotas.":
    "기본 · API 키 없이 Dizodad 서버로 사용, 하루 한도 있음.",
  "Advanced Provider mode": "직접 키 사용",
  "Bring your own API key in private browser session memory.":
    "내 API 키를 이 브라우저에서만 사용합니다.",
  "Turned off": "꺼짐",
  "Hide active AI assistant tools across Menu, Expenses, Stock & Reports.":
    "메뉴·지출·재고·보고서의 AI 도구를 숨깁니다.",
  "Simple Managed AI status": "간편 AI 상태",
  "Not configured on server": "서버에 설정 안 됨",
  "Managed AI isn't switched on for this server, so AI tools need your own API key from an AI provider.":
    "이 서버에는 간편 AI가 꺼져 있어 내 API 키가 필요합니다.",
  "Switch to Advanced Provider mode": "직접 키 사용으로 전환",
  "Technical details for the server administrator": "서버 관리자용 기술 정보",
  "Save AI settings": "AI 설정 저장",
  "Manage franchisee outlets, territory contracts, royalty/fee billing, master menu sync, and audits.":
    "가맹점, 지역 계약, 로열티·수수료 청구, 본사 메뉴 동기화와 점검을 관리합니다.",
  "Franchise Commissary & BOM": "프랜차이즈 중앙 주방 및 BOM",
  "Order or fulfill commissary ingredients & packaging, manage BOM recipes, and receive HQ stock.":
    "중앙 주방의 재료와 포장재를 주문·공급하고, BOM 레시피를 관리하며, 본사 재고를 받습니다.",
};
