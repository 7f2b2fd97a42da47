/**
 * Maps English interface text on payment, tip, bank and webhook settings to Korean, as plain data
 * with no logic. The English string is itself the key, so punctuation counts: "Stripe Location
 * Webhook URL:" and the same text without its colon are separate entries. Tokens such as {x}, {x2}
 * and {t} must keep their exact spelling but may move, as where the terminal message puts {x2}
 * before {x} to suit Korean word order. Some entries are pieces of one sentence, so edit them
 * together: "Suppose both" continues in "match the same order:", and the value starting with "로"
 * is a particle that needs a noun before it.
 */
export const SETTINGS_PAYMENTS = {
  "Happy Hour 20% off": "해피아워 20% 할인",
  "Member Perk 10% off": "회원 혜택 10% 할인",
  "Best single offer (Off)": "가장 큰 혜택 하나만 (끔)",
  "Stack overlapping offers (On)": "혜택 중복 적용 (켬)",
  "Decides what a guest pays when two scheduled promotions apply to the same bill at the same time.":
    "두 프로모션이 한 계산서에 겹칠 때 고객이 낼 금액을 정합니다.",
  "All percentages that apply are taken off, one after another.":
    "해당하는 할인을 차례로 모두 뺍니다.",
  "Only the highest discount applies. Recommended.": "가장 큰 할인 하나만 적용합니다. 권장.",
  "POS Bill Totals": "POS 합계",
  "Guest QR Checkout": "고객 QR 계산",
  "Scheduled Marketing Deals": "예약된 마케팅 혜택",
  "Manage scheduled offers in Marketing": "마케팅에서 예약 혜택 관리",
  "Allow overlapping offers to stack": "혜택 중복 허용",
  "Worked bill comparison": "계산 비교 예시",
  "Suppose both": "다음 두 혜택이",
  "match the same order:": "한 주문에 모두 해당한다면:",
  "Member Perk (10%)": "회원 혜택 (10%)",
  "Sample bill:": "예시 계산서:",
  "Create and schedule happy hours, coupons and date-bound promotions in Marketing.":
    "해피아워·쿠폰·기간 한정 혜택은 마케팅에서 만드세요.",
  "Open Marketing Offers": "마케팅 혜택 열기",
  "Active rule": "적용 중인 규칙",
  "Guest pays": "고객 결제액",
  "Enter comma-separated percentages between 0 and 100 (e.g. 5, 10, 15)":
    "0~100 사이의 비율을 쉼표로 구분해 입력하세요 (예: 5, 10, 15)",
  "Cleared tip suggestions": "팁 제안을 지웠습니다",
  "Saved tip suggestions": "팁 제안을 저장했습니다",
  "Percentages that guests and cashiers can tap when the bill is settled.":
    "계산할 때 고객과 캐셔가 누를 수 있는 비율입니다.",
  "They stand beside the choices of another amount and no tip.":
    "다른 금액과 팁 없음 옆에 표시됩니다.",
  "An empty field leaves the ready-made percentages out.": "비워 두면 비율 버튼이 없습니다.",
  "POS Payment Dialog": "POS 결제 창",
  "Guest Table QR Payment": "고객 테이블 QR 결제",
  "Suggested tip percentages (%)": "팁 제안 비율 (%)",
  "Separate percentages with commas, or leave empty if your venue does not prompt for tips.":
    "쉼표로 구분하세요. 팁을 받지 않으면 비워 두세요.",
  "Live checkout button preview on a {n} bill:": "{n} 계산서의 버튼 미리보기:",
  "No preset tip buttons shown": "팁 버튼 없음",
  "🏦 2. Settlement Bank Account & Card Acceptance Routing": "🏦 2. 정산 계좌 및 카드 결제",
  "Live RBI IFSC / SWIFT Directory Check": "IFSC / SWIFT 실시간 확인",
  "Records your settlement bank account on payment ledgers and verifies your IFSC code live against the Reserve Bank of India directory. Online card checkout runs via Cashfree, Razorpay, or Stripe; counter card payments record EDC approval slips.":
    "정산 계좌를 기록하고 IFSC 코드를 인도 준비은행 목록에서 확인합니다. 온라인 카드는 Cashfree·Razorpay·Stripe로, 카운터 카드는 단말기 승인 전표로 기록합니다.",
  "Account Holder / Business Name *": "예금주 / 사업자명 *",
  "Bank Name *": "은행명 *",
  "Auto-filled on IFSC verify (e.g. My bank)": "IFSC 확인 시 자동 입력",
  "Bank Account Number / IBAN *": "계좌 번호 / IBAN *",
  "Full account number is kept private; receipts only show masked ••••{x}.":
    "전체 계좌 번호는 비공개이며 영수증에는 ••••{x}만 표시됩니다.",
  "IFSC Code / Sort Code / SWIFT *": "IFSC / 지점 코드 / SWIFT *",
  "Account Type": "계좌 종류",
  "Current / Business Account": "기업 당좌 계좌",
  "Savings Account": "저축 계좌",
  "Card Payment Acceptance": "카드 결제",
  "Enable Credit / Debit Card checkout (Visa, Mastercard, RuPay, Amex)":
    "신용·체크카드 결제 켜기 (Visa, Mastercard, RuPay, Amex)",
  "Enter IFSC": "IFSC 입력",
  "Live Verified · {x}": "실시간 확인됨 · {x}",
  "Checking RBI Directory…": "RBI 목록 확인 중…",
  "⚡ Verify IFSC / Bank Live": "⚡ IFSC / 은행 확인",
  "🔌 External Card & Payment Gateways, SoftPOS & Counter EDC Terminals (Cashfree, Stripe, Razorpay, Hardware Machine)":
    "🔌 카드·결제 게이트웨이, SoftPOS 및 카드 단말기 (Cashfree, Stripe, Razorpay, 단말기)",
  "Configure Stripe Checkout, Razorpay Orders, Cashfree PG, or counter swipe/dip card terminals with live API verification.":
    "Stripe·Razorpay·Cashfree 또는 카운터 카드 단말기를 설정하고 실시간으로 확인합니다.",
  "▲ Hide Gateways": "▲ 게이트웨이 숨기기",
  "▼ Show Gateways": "▼ 게이트웨이 보기",
  "🟣 Cashfree (UPI, Card & SoftPOS)": "🟣 Cashfree (UPI·카드·SoftPOS)",
  "Live Dynamic QR, PG & SoftPOS.": "실시간 QR·온라인 결제·SoftPOS.",
  "🔑 Cashfree automatically signs webhooks using your":
    "🔑 Cashfree가 웹훅에 자동으로 서명하는 키:",
  "above — no separate webhook secret is needed.": "(위) — 별도 웹훅 비밀 키가 필요 없습니다.",
  "Secret Key": "비밀 키",
  "Enable Cashfree SoftPOS (NFC + UPI)": "Cashfree SoftPOS 켜기 (NFC + UPI)",
  "Sandbox Mode": "샌드박스 모드",
  "💳 Stripe Card Processing": "💳 Stripe 카드 결제",
  "Test Mode": "테스트 모드",
  "Stripe Location Webhook URL:": "Stripe 매장 웹훅 주소:",
  "Stripe Location Webhook URL": "Stripe 매장 웹훅 주소",
  "🇮🇳 Razorpay Payments": "🇮🇳 Razorpay 결제",
  "⚡ Verify Live": "⚡ 실시간 확인",
  'Auto-generated for you — click "Copy & Use" and paste into Razorpay Dashboard → Developers → Webhooks → Secret.':
    '자동으로 만들어집니다. "복사 후 사용"을 누르고 Razorpay 대시보드 → Developers → Webhooks → Secret에 붙여넣으세요.',
  "Publishable Key": "공개 키",
  "Paste whsec_… from Stripe Dashboard → Webhooks": "Stripe 대시보드 → Webhooks의 whsec_… 붙여넣기",
  "Stripe generates this whsec_… key after you add your location Webhook URL below in Stripe Dashboard → Developers → Webhooks.":
    "Stripe 대시보드 → Developers → Webhooks에 아래 매장 웹훅 주소를 추가하면 whsec_… 키가 만들어집니다.",
  "Zero-Signup Demo & Live Payment Gateways (UPI, Card & Cash)":
    "가입 없는 데모 및 실제 결제 (UPI·카드·현금)",
  "Live Payment Processing & Gateway Verification (UPI, Card & Cash)":
    "실시간 결제 및 게이트웨이 확인 (UPI·카드·현금)",
  "SANDBOX + LIVE API READY": "샌드박스 + 실제 API 준비됨",
  "100% LIVE API VERIFIED": "실제 API 확인 완료",
  "for live dynamic API QR codes and automatic payment settlement — or use a direct bank UPI VPA with manager UTR verification. Every credential and IFSC code is verified live against real upstream servers.":
    "로 실시간 QR과 자동 정산을 쓰거나, 은행 UPI ID로 받고 매니저가 UTR을 확인하세요. 모든 키와 IFSC 코드는 실제 서버에서 확인합니다.",
  "Verifying & Saving…": "확인 후 저장 중…",
  "💾 Verify & Save Payment Settings": "💾 결제 설정 확인 후 저장",
  "📸 Manual UPI Payment Picture Upload & AI Vision Verification":
    "📸 UPI 결제 사진 업로드 및 AI 확인",
  "Configure whether staff/guests can upload a photo of the paid UPI phone screen and whether Vision AI automatically verifies the Amount, Receiver & UTR.":
    "직원·고객이 UPI 결제 화면 사진을 올릴 수 있는지, AI가 금액·수취인·UTR을 자동 확인하는지 정합니다.",
  "1. Upload Picture After UPI Payment": "1. UPI 결제 후 사진 업로드",
  "Allows snapping or uploading a photo of the customer's paid phone screen to complete manual UPI transactions.":
    "고객의 결제 완료 화면을 찍어 수동 UPI 결제를 마칩니다.",
  "2. Auto-Verify Uploaded Picture (AI Vision)": "2. 사진 자동 확인 (AI)",
  "Vision AI reads the paid screen of any UPI app, compares the paid amount, the receiver and the 12-digit UTR, blocks replayed screenshots and closes the bill by itself.":
    "AI가 UPI 앱의 결제 화면을 읽고 금액·수취인·12자리 UTR을 비교하며, 재사용된 화면을 막고 계산을 마칩니다.",
  "🤖 Vision AI Engine for Screenshot Verification": "🤖 사진 확인용 AI 엔진",
  "✓ Dedicated {x} Key Set": "✓ {x} 전용 키 설정됨",
  "⚠️ Add Vision AI Key Below (or in Settings → AI)": "⚠️ 아래에 AI 키를 추가하세요 (또는 설정 → AI)",
  "Vision Provider": "AI 제공업체",
  "Vision API Key *": "AI API 키 *",
  "Configures Cash, UPI QR (Direct VPA, Cashfree or Razorpay), Stripe/card machines and settlement bank verification.":
    "현금, UPI QR(직접·Cashfree·Razorpay), Stripe·카드 단말기와 정산 은행을 설정합니다.",
  "Guest Table QR Checkout": "고객 테이블 QR 계산",
  "Payments & Settlement Ledger": "결제 및 정산 장부",
  "Open Payments Ledger": "결제 장부 열기",
  "SoftPOS App / NFC Tap-to-Pay (Cloud Push)": "SoftPOS 앱 / 탭 결제 (클라우드)",
  "WiFi / Local LAN": "Wi-Fi / 매장 네트워크",
  Bluetooth: "블루투스",
  "USB Serial": "USB 직렬",
  "📟 Counter Card Terminal (EDC / mPOS) & SoftPOS Service (Tap-to-Pay)":
    "📟 카운터 카드 단말기 (EDC / mPOS) 및 SoftPOS",
  "Connect Cashfree SoftPOS or a counter swipe/dip card machine.":
    "Cashfree SoftPOS 또는 카운터 카드 단말기를 연결합니다.",
  "Terminal / SoftPOS Provider": "단말기 / SoftPOS 제공업체",
  "SoftPOS Device / Agent ID": "SoftPOS 기기 ID",
  "Terminal ID (TID)": "단말기 ID (TID)",
  "Merchant ID (MID)": "가맹점 ID (MID)",
  "Connection Mode": "연결 방식",
  "SoftPOS Cloud Endpoint / Device IP": "SoftPOS 클라우드 주소 / 기기 IP",
  "Terminal IP / Port": "단말기 IP / 포트",
  "📲 Verify Cashfree SoftPOS": "📲 Cashfree SoftPOS 확인",
  "📶 Probe Terminal Endpoint": "📶 단말기 연결 확인",
  "🟣 Cashfree Payment Gateway — Dynamic UPI QR, Online Card & SoftPOS":
    "🟣 Cashfree — UPI QR·온라인 카드·SoftPOS",
  "Generates order-locked dynamic QR codes through Cashfree's API and auto-confirms POS & Table QR payments in real time.":
    "Cashfree로 주문별 QR을 만들고 POS·테이블 결제를 실시간으로 확인합니다.",
  "Environment:": "환경:",
  "🧪 Sandbox / Test": "🧪 샌드박스 / 테스트",
  "🟢 Live Production": "🟢 실제 운영",
  "Enable Cashfree SoftPOS Service": "Cashfree SoftPOS 켜기",
  "Cashfree SoftPOS Merchant ID": "Cashfree SoftPOS 가맹점 ID",
  "SoftPOS Acceptance Mode": "SoftPOS 결제 방식",
  "NFC Tap-to-Pay Card + Dynamic UPI QR": "NFC 카드 탭 + UPI QR",
  "NFC Card Tap Only (Visa / Mastercard / RuPay)": "NFC 카드 탭만 (Visa / Mastercard / RuPay)",
  "Dynamic UPI QR + Soundbox Voice Alert": "UPI QR + 음성 알림",
  "Cashfree Per-Location WAN Webhook URL ({x}):": "Cashfree 매장 웹훅 주소 ({x}):",
  "🔑 Secret: None required in Cashfree Portal — Cashfree automatically signs webhooks using your API Secret Key above.":
    "🔑 비밀 키: Cashfree 포털에 입력할 필요가 없습니다. 위의 API 비밀 키로 자동 서명합니다.",
  "🇮🇳 Razorpay Dynamic UPI QR & Online Card Gateway": "🇮🇳 Razorpay UPI QR 및 온라인 카드",
  "🧪 TEST MODE (rzp_test_)": "🧪 테스트 모드 (rzp_test_)",
  "🟢 LIVE PRODUCTION (rzp_live_)": "🟢 실제 운영 (rzp_live_)",
  "Creates single-use fixed-amount UPI QR codes & Razorpay Orders via api.razorpay.com.":
    "api.razorpay.com으로 금액이 정해진 일회용 UPI QR을 만듭니다.",
  "Razorpay Per-Location WAN Webhook URL ({x}):": "Razorpay 매장 웹훅 주소 ({x}):",
  "Checking {x} Live…": "{x} 확인 중…",
  "⚡ Verify {x} Keys": "⚡ {x} 키 확인",
  "💾 Save {x}": "💾 {x} 저장",
  "Any Bank QR": "모든 은행 QR",
  "Please enter a valid UPI ID (e.g. restaurant@bank)":
    "올바른 UPI ID를 입력하세요 (예: restaurant@bank)",
  "✓ NPCI UPI QR preview generated for {x}": "✓ {x}의 UPI QR 미리보기를 만들었습니다",
  "🏦 Direct Bank VPA (Manual UPI ID)": "🏦 은행 직접 입금 (UPI ID 직접 입력)",
  "🟣 Cashfree Live API QR + SoftPOS": "🟣 Cashfree 실시간 QR + SoftPOS",
  "🇮🇳 Razorpay Live API QR": "🇮🇳 Razorpay 실시간 QR",
  "📱 1. UPI Payments (Cashfree / Razorpay Dynamic API QR or Direct Bank VPA)":
    "📱 1. UPI 결제 (Cashfree / Razorpay QR 또는 은행 직접 입금)",
  "🟣 Cashfree {t} API QR Active": "🟣 Cashfree {t} QR 사용 중",
  Sandbox: "샌드박스",
  "🇮🇳 Razorpay {t} API QR Active": "🇮🇳 Razorpay {t} QR 사용 중",
  Test: "테스트",
  "🏦 Direct Bank VPA Mode": "🏦 은행 직접 입금 방식",
  "When Cashfree or Razorpay is activated, manual UPI IDs are automatically disabled so every POS & Table QR bill generates a fresh order-linked QR directly via the provider API.":
    "Cashfree나 Razorpay를 켜면 직접 입력한 UPI ID는 꺼지고, 계산서마다 새 QR이 만들어집니다.",
  "Manual Restaurant UPI ID (VPA) 🔒 Deactivated ({x} API Active)":
    "매장 UPI ID (VPA) 🔒 꺼짐 ({x} 사용 중)",
  "Manual Restaurant UPI ID (VPA) *": "매장 UPI ID (VPA) *",
  "Managed via {x} Dynamic QR API": "{x} QR로 관리됨",
  "🔒 Manual VPA is disabled because {x} is active. Guest & POS QR codes are generated live through the {x2} API. Switch to “Direct Bank VPA” below to use a manual UPI ID instead.":
    "🔒 {x} 사용 중이라 직접 입력한 UPI ID는 꺼져 있습니다. QR은 {x2}에서 실시간으로 만듭니다. 직접 쓰려면 아래에서 “은행 직접 입금”을 고르세요.",
  "✓ Direct NPCI QR mode — requires cashier/manager UTR crosscheck in Live mode.":
    "✓ 은행 직접 QR — 실제 운영에서는 캐셔/매니저가 UTR을 확인해야 합니다.",
  "Merchant / Payee Display Name": "받는 사람 표시 이름",
  "Displayed on the customer's UPI app and order payment description.":
    "고객의 UPI 앱과 결제 내역에 표시됩니다.",
  "Verifying Live API…": "실시간 확인 중…",
  "⚡ Verify {x} Live API": "⚡ {x} 실시간 확인",
  "💾 Verify & Save": "💾 확인 후 저장",
  "📡 Select UPI Mode: Live Gateway API (Cashfree / Razorpay) vs Direct Bank VPA":
    "📡 UPI 방식 선택: 게이트웨이 (Cashfree / Razorpay) 또는 은행 직접 입금",
  "Live API QR: {x}": "실시간 QR: {x}",
  "Direct Bank UPI VPA QR Preview": "은행 직접 UPI QR 미리보기",
  "Payee: {x} ({x2})": "받는 사람: {x} ({x2})",
  "✓ Copied {t}": "✓ 복사됨: {t}",
  "{x} Per-Location Webhook URL": "{x} 매장 웹훅 주소",
  "This browser doesn't let pages copy. Select the address instead.":
    "이 브라우저에서는 복사할 수 없습니다. 주소를 직접 선택하세요.",
  "📋 Copy URL": "📋 주소 복사",
  "🔗 Test Page ↗": "🔗 테스트 페이지 ↗",
  "🟢 Active Live WAN Tunnel Detected": "🟢 외부 터널 연결됨",
  "✏️ Custom WAN Domain Active": "✏️ 직접 지정한 도메인 사용 중",
  "🌍 Deployed Live Website Domain": "🌍 웹사이트 도메인",
  "🌍 Public App Domain (Never localhost)": "🌍 공개 앱 도메인 (localhost 아님)",
  "Webhook URLs & payment delivery logs": "웹훅 주소 및 결제 수신 기록",
  "Only needed when connecting Cashfree, Razorpay or Stripe for automatic payment confirmation. Copy these URLs into your gateway dashboard.":
    "Cashfree·Razorpay·Stripe의 자동 결제 확인에만 필요합니다. 이 주소를 게이트웨이에 붙여넣으세요.",
  "🌐 Per-Location Public WAN Webhook Endpoint ({x})": "🌐 매장 공개 웹훅 주소 ({x})",
  "Location ID: {x}…": "매장 ID: {x}…",
  "Every restaurant & franchise outlet has its own cryptographically isolated webhook URL scoped to {x}. Localhost is automatically replaced with your public WAN domain or active HTTPS tunnel.":
    "매장마다 별도의 웹훅 주소가 있습니다 ({x}). localhost는 공개 도메인이나 HTTPS 터널로 자동 변경됩니다.",
  "🔗 Open Live WAN Webhook Page ↗": "🔗 웹훅 페이지 열기 ↗",
  "Public WAN / HTTPS Tunnel Base URL Override (Leave blank in production to use website domain automatically)":
    "공개 HTTPS 기본 주소 (운영 중에는 비워 두면 웹사이트 도메인 사용)",
  "⚠️ Localhost / LAN IPs are not reachable from Cashfree, Razorpay, or Stripe servers — enter a public https:// WAN URL.":
    "⚠️ Cashfree·Razorpay·Stripe는 localhost나 내부 IP에 접근할 수 없습니다. 공개 https:// 주소를 입력하세요.",
  "⚡ Use Active WAN Tunnel": "⚡ 현재 터널 사용",
  "Cashfree Webhook": "Cashfree 웹훅",
  "Cashfree Webhook URL": "Cashfree 웹훅 주소",
  "🔑 No extra secret needed — Cashfree signs webhooks automatically with your API Secret Key.":
    "🔑 추가 비밀 키 불필요 — Cashfree가 API 비밀 키로 자동 서명합니다.",
  "Razorpay Webhook": "Razorpay 웹훅",
  "Razorpay Webhook URL": "Razorpay 웹훅 주소",
  "Stripe Webhook": "Stripe 웹훅",
  "Stripe Webhook URL": "Stripe 웹훅 주소",
  "Stripe whsec_ signing secret active ✓": "Stripe whsec_ 서명 키 사용 중 ✓",
  "Stripe generates a whsec_… secret after you add this URL in Stripe Portal.":
    "Stripe 포털에 이 주소를 추가하면 whsec_… 키가 만들어집니다.",
  "📡 Recent Payment Gateway Webhook Deliveries ({x})": "📡 최근 결제 웹훅 수신 ({x})",
  "Shows live Cashfree, Razorpay & Stripe portal test pings and signed payment callbacks received for this location.":
    "이 매장이 받은 Cashfree·Razorpay·Stripe 테스트와 결제 알림입니다.",
  "↻ Refresh Webhook Logs": "↻ 웹훅 기록 새로고침",
  "No payment webhook pings recorded yet for {x}. Add your location's WAN URL above in your gateway portal and click “Test Webhook” to verify live delivery!":
    "{x}에 아직 웹훅 기록이 없습니다. 위 주소를 게이트웨이에 추가하고 “Test Webhook”을 눌러 확인하세요!",
  Provider: "제공업체",
  Event: "이벤트",
  "Order / Ref": "주문 / 참조",
  Result: "결과",
  "Verified & Processed OK": "확인 및 처리 완료",
  "{t} verification error: {t2}": "{t} 확인 오류: {t2}",
  "{t} API verified": "{t} API 확인됨",
  "{t} rejected credentials": "{t}에서 키를 거부했습니다",
  "Please enter a valid Bank Account Number / IBAN (at least 6 digits).":
    "올바른 계좌 번호 / IBAN을 입력하세요 (6자리 이상).",
  "Please enter your Bank IFSC / Sort Code / SWIFT.": "은행 IFSC / 지점 코드 / SWIFT를 입력하세요.",
  "Bank IFSC / routing verification failed.": "은행 코드를 확인하지 못했습니다.",
  "Bank routing verified successfully.": "은행 코드를 확인했습니다.",
  "Enter your EDC Terminal LAN IP / Endpoint before pinging.":
    "먼저 단말기 IP / 주소를 입력하세요.",
  "Could not reach terminal {x} at {x2} from this browser. Ensure the EDC machine is powered on and on the same local network (or enter the slip Approval Code manually at checkout).":
    "{x2}의 단말기 {x}에 연결할 수 없습니다. 전원과 네트워크를 확인하세요 (또는 계산할 때 승인 번호를 직접 입력하세요).",
  'Please enter a valid UPI ID containing "@" (e.g. restaurant@bank) or activate Cashfree / Razorpay.':
    '"@"가 있는 UPI ID를 입력하거나 (예: restaurant@bank) Cashfree / Razorpay를 켜세요.',
  "To enable Auto-Verify Uploaded Picture (AI Vision), enter a Vision API Key (e.g. Google Gemini or OpenAI) or configure Settings → AI first.":
    "사진 자동 확인을 켜려면 AI 키를 입력하거나 먼저 설정 → AI를 설정하세요.",
  "Please enter your Bank Account Number and IFSC/SWIFT code for settlement.":
    "정산용 계좌 번호와 IFSC/SWIFT 코드를 입력하세요.",
  "Bank verification failed: {t}": "은행 확인 실패: {t}",
  "Cashfree API credentials failed verification — check App ID & Secret Key.":
    "Cashfree 키를 확인하지 못했습니다. App ID와 비밀 키를 확인하세요.",
  "Failed to save payment settings: {t}": "결제 설정을 저장하지 못했습니다: {t}",
  "✓ Verified & saved {x} to database!": "✓ 확인 후 저장했습니다: {x}",
  "The webhook secret was not saved: {t}": "웹훅 비밀 키를 저장하지 못했습니다: {t}",
  "Copy & Use": "복사 후 사용",
  "Active Secret (Paste in Portal):": "사용 중인 비밀 키 (포털에 붙여넣기):",
  "Generated Secret (Click Copy & Use):": "생성된 비밀 키 (복사 후 사용 클릭):",
  "Webhook Signing Secret": "웹훅 서명 키",
  "✓ Active in Dizodad": "✓ Dizodad에서 사용 중",
  "✨ Ready — Click Copy & Use": "✨ 준비됨 — 복사 후 사용을 누르세요",
  "✓ Generated, saved & copied new {x} Webhook Secret — paste it into {x2}!":
    "✓ 새 {x} 웹훅 키를 만들어 저장하고 복사했습니다. {x2}에 붙여넣으세요!",
  "✓ Copied & activated {x} Webhook Secret — paste it into {x2}!":
    "✓ {x} 웹훅 키를 복사하고 켰습니다. {x2}에 붙여넣으세요!",
  "Auto-generated for you — click \"Copy & Use\" and paste this exact secret into {x}'s portal (or paste {x2}'s own secret here).":
    '자동으로 만들어집니다. "복사 후 사용"을 누르고 {x} 포털에 그대로 붙여넣으세요 (또는 {x2}의 키를 여기에 붙여넣으세요).',
  "Settlement Target:": "정산 계좌:",
  "Preview Direct VPA QR": "직접 입금 QR 미리보기",
};
