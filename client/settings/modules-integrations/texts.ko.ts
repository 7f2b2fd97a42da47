/**
 * Maps English interface texts to their Korean wording for the settings on AI, delivery partners,
 * email, SMS and stock. The key is the full English text, so it has to match that text character
 * for character, with its dashes, ellipses and arrows. {t} and {n} must stay unchanged in the
 * value. In these translations {t} stands after a colon or inside brackets, never with a particle
 * attached: Korean particles change with the last sound of the word before them, which isn't known
 * until the value is filled in. New entries with a placeholder do best to keep to that pattern.
 */
export const TEXTS = {
  "🌐 Custom HTTP REST / Webhook Gateway": "🌐 HTTP / 웹훅 직접 설정",
  "🐦 MessageBird (Sinch) SMS Configuration": "🐦 MessageBird (Sinch) 문자 설정",
  "📝 SMS Templates": "📝 문자 양식",
  "🔴 Twilio SMS Configuration": "🔴 Twilio 문자 설정",
  "🟣 Vonage (Nexmo) SMS Configuration": "🟣 Vonage (Nexmo) 문자 설정",
  "AI assistant & gateway": "AI 도우미 및 게이트웨이",
  "AI assistant is not configured yet": "AI 도우미가 아직 설정되지 않았습니다",
  "AI features are available through the secure server gateway; every suggestion requires human review before saving.":
    "AI 기능을 사용할 수 있습니다. 모든 제안은 저장 전에 사람이 확인합니다.",
  "AI is not set up yet — add an API key from an AI provider below to turn it on.":
    "AI가 아직 설정되지 않았습니다. 아래에 API 키를 추가하면 켜집니다.",
  "API Secret": "API 비밀 키",
  "Auth Token": "인증 토큰",
  "Authorization Header (Optional)": "인증 헤더 (선택)",
  "Booking Confirmations": "예약 확인",
  "Connects UrbanPiper, Swiggy, Zomato, Magicpin and Uber Eats webhooks directly into POS and Kitchen KDS.":
    "UrbanPiper, Swiggy, Zomato, Magicpin, Uber Eats를 POS와 주방 화면에 바로 연결합니다.",
  "Controls whether Dizodad tracks raw ingredients, recipes (Bill of Materials) and dish portion counts.":
    "재료·레시피·메뉴 수량을 관리할지 정합니다.",
  "Deliver digital valet tickets, vehicle ready alerts, and reservation confirmations to guests via SMS.":
    "발레 티켓·차량 준비·예약 확인을 문자로 보냅니다.",
  "Delivers digital customer receipts, table booking confirmations, password resets and birthday greetings.":
    "디지털 영수증, 예약 확인, 비밀번호 재설정, 생일 축하를 보냅니다.",
  "Delivery & table-booking integrations": "배달 및 테이블 예약 연동",
  "Demo SMS simulated! (Provider: {t})": "데모 문자를 보낸 것으로 처리했습니다! (제공업체: {t})",
  "Digital Valet Claim Ticket SMS": "발레 티켓 문자",
  "Direct Online Link →": "직접 주문 링크 →",
  "Dizodad managed email (default)": "Dizodad 이메일 (기본)",
  "e.g. Your Restaurant": "예: 우리 매장",
  "Email test failed: {t}": "이메일 테스트 실패: {t}",
  "Emailed Receipts": "이메일 영수증",
  Encryption: "암호화",
  "Endpoint URL": "주소 URL",
  "Enter a valid recipient email address for the test message.":
    "테스트를 받을 올바른 이메일 주소를 입력하세요.",
  "Enter a valid sender email address (e.g. hello@example.com)":
    "올바른 발신 이메일을 입력하세요 (예: hello@example.com)",
  "Enter a valid TCP port (e.g. 587 or 465)": "올바른 포트를 입력하세요 (예: 587 또는 465)",
  "Enter it again: the stored one is for another address":
    "다시 입력하세요: 저장된 값은 다른 주소용입니다",
  "Enter the password again: the stored one is for another server or user":
    "비밀번호를 다시 입력하세요. 저장된 것은 다른 서버나 사용자용입니다",
  "Enter your SMTP server hostname (e.g. smtp.example.com)":
    "SMTP 서버 주소를 입력하세요 (예: smtp.example.com)",
  "Failed to save SMS settings: {t}": "문자 설정을 저장하지 못했습니다: {t}",
  "From email address *": "보내는 이메일 주소 *",
  "From Name / Brand": "발신자 이름 / 브랜드",
  "From Number / Sender ID": "발신 번호 / 발신자 ID",
  "Guest Password Resets": "고객 비밀번호 재설정",
  "Guests receive SMS claim links and ready notifications via Twilio, Vonage, MessageBird or your webhook.":
    "고객이 Twilio·Vonage·MessageBird 또는 웹훅으로 문자를 받습니다.",
  "Hides the Stock navigation item and all stock fields so daily service stays simple.":
    "재고 메뉴와 항목을 숨겨 화면이 단순해집니다.",
  "HTTP Method": "HTTP 방식",
  "Kitchen KDS Delivery Dock (/kds)": "주방 배달 영역 (/kds)",
  "Live API Access Key": "실제 API 키",
  "Live test SMS dispatched!": "테스트 문자를 보냈습니다!",
  "Mail server rejected connection.": "메일 서버가 연결을 거부했습니다.",
  "Manual controls work normally; AI buttons explain how to enable managed or custom provider mode here.":
    "직접 조작은 그대로 됩니다. AI 버튼은 켜는 방법을 안내합니다.",
  "Menu Admin": "메뉴 관리",
  "Menu Recipes": "메뉴 레시피",
  "Navigation Bar": "이동 메뉴",
  "Open Stock & Inventory": "재고 열기",
  "Originator (From)": "발신자",
  "Outgoing email delivery": "이메일 발송",
  "Paper Menu Scanner": "종이 메뉴 스캔",
  "Paper Tag Mode Active:": "종이 표 모드:",
  "Plain (Port 25)": "암호화 없음 (포트 25)",
  "Please enter a destination phone number for testing.": "테스트를 받을 전화번호를 입력하세요.",
  "Port *": "포트 *",
  "POS & Guest QR Availability": "POS·고객 메뉴 품절 표시",
  "POS Online Orders": "POS 온라인 주문",
  "Powers plain-language Settings help, paper menu scanning, menu descriptions & allergen hints, report explanations and prep forecasts.":
    "설정 도움말, 종이 메뉴 스캔, 메뉴 설명·알레르기 안내, 보고서 설명, 준비량 예측에 쓰입니다.",
  "Reports Ask AI": "보고서 AI 질문",
  "Save SMS Settings": "문자 설정 저장",
  "Saved email settings ({t})": "이메일 설정을 저장했습니다 ({t})",
  "Send a test email": "테스트 이메일 보내기",
  "Send from your own domain through your mail provider's SMTP service.":
    "내 도메인에서 SMTP로 보냅니다.",
  "Send Test SMS": "테스트 문자 보내기",
  "Send verification email": "확인 이메일 보내기",
  "Sender display name": "보내는 사람 이름",
  "Sending test…": "테스트 보내는 중…",
  "Sends digital car-claim links and vehicle-ready texts; falls back cleanly to printable QR paper tags when off.":
    "차량 확인 링크와 준비 완료 문자를 보냅니다. 꺼져 있으면 QR 종이 표를 씁니다.",
  "Settings Assistant": "설정 도우미",
  "Share your own unique Direct Online Ordering link where customers pay directly through your configured payment providers.":
    "매장 전용 주문 링크를 공유하세요. 고객은 연결된 결제사로 바로 결제합니다.",
  "Shows Stock in navigation, deducts recipe ingredients automatically when dishes sell, and shows low-stock badges on POS & Guest QR.":
    "재고 메뉴가 나타나고, 판매 시 재료가 자동 차감되며, POS와 고객 메뉴에 재고 부족이 표시됩니다.",
  "Simulation / Demo": "시뮬레이션 / 데모",
  "SMS & Text Messaging Provider": "문자 발송 서비스",
  "SMS gateway for valet & arrival alerts": "발레·도착 알림 문자",
  "SMS gateway settings saved successfully!": "문자 설정을 저장했습니다!",
  "SMS Service Provider": "문자 제공업체",
  "SMS test failed: {t}": "문자 테스트 실패: {t}",
  "SMTP host *": "SMTP 서버 *",
  "SMTP password": "SMTP 비밀번호",
  "SMTP username *": "SMTP 사용자 이름 *",
  "SMTP username is required": "SMTP 사용자 이름을 입력하세요",
  "Stock & Purchase Orders (/stock)": "재고 및 발주 (/stock)",
  "Stock tracking is active. Manage ingredients, suppliers, stock counts and dish recipes on Stock.":
    "재고 관리가 켜져 있습니다. 재료·공급처·재고 조사·레시피는 재고 화면에서 관리하세요.",
  "Stock, recipes (BOM) & portion tracking": "재고·레시피·분량 관리",
  "Test email delivered via {t} ({n}ms)": "테스트 이메일을 보냈습니다: {t} ({n}ms)",
  "Test phone number": "테스트 전화번호",
  "Today Prep Forecast": "오늘의 준비량 예측",
  "Track stock and inventory": "재고 관리 켜기",
  "Turn on the switch above whenever you are ready to track portion limits or ingredient recipes.":
    "수량이나 레시피를 관리하려면 위 스위치를 켜세요.",
  "Unable to verify mail settings.": "메일 설정을 확인할 수 없습니다.",
  "Unsaved SMS changes": "저장하지 않은 문자 설정",
  "Valet attendants hand guests a printable QR paper claim ticket instead.":
    "발레 직원이 QR 종이 표를 건넵니다.",
  "Valet Car Intake (/valet)": "발레 입차 (/valet)",
  "Vehicle Ready Alerts": "차량 준비 알림",
  "Vehicle Ready at Entrance SMS": "차량 도착 문자",
  "Vonage API Key": "Vonage API 키",
  "Want to sell directly online without Zomato or Swiggy commissions?":
    "Zomato나 Swiggy 수수료 없이 온라인으로 직접 판매하고 싶으신가요?",
  "When SMS is not configured or disabled, the app automatically generates high-contrast, printable paper claim receipts with scannable QR codes for customers.":
    "문자가 꺼져 있으면 QR 코드가 있는 종이 표를 자동으로 만듭니다.",
  "Your head office decides about delivery apps, SMS and email":
    "배달앱, SMS, 이메일은 본사에서 관리합니다",
  "Your own mail server (custom SMTP)": "자체 메일 서버 (SMTP)",
  "Zero server setup — uses Dizodad's managed mail relay with your restaurant name as the sender display name.":
    "서버 설정 없이 매장 이름으로 Dizodad가 이메일을 보냅니다.",
  "No email can leave yet. This installation has no mail server: enter your own here, or ask whoever looks after it.":
    "아직 이메일을 보낼 수 없습니다. 이 설치에는 메일 서버가 없습니다. 여기에 직접 입력하거나 관리자에게 문의하세요.",
  "No email can leave yet. Enter your mail server.":
    "아직 이메일을 보낼 수 없습니다. 메일 서버를 입력하세요.",
  "No text message can leave yet: enter the keys of your SMS service.":
    "아직 문자를 보낼 수 없습니다. SMS 서비스의 키를 입력하세요.",
};
