/**
 * Supplies Korean wording for the payment settings screens, keyed by the full English sentence, so
 * a key has to stay identical to the text being looked up, down to its symbols. Placeholders keep
 * their names but move to suit Korean grammar: "✓ Copied {t}" becomes "✓ 복사됨: {t}", where the
 * colon avoids a particle that would depend on the value's last sound. The Cashfree signing
 * sentence is split over two entries, the first ending in "키:" and the second opening with "(위)",
 * so they must still read as one around whatever sits between. The disabled-VPA notice quotes “은행
 * 직접 입금”, which must keep matching the direct-bank option's label.
 */
export const TEXTS = {
  "{t} API verified": "{t} API 확인됨",
  "{t} rejected credentials": "{t}에서 키를 거부했습니다",
  "{t} verification error: {t2}": "{t} 확인 오류: {t2}",
  "{x} Per-Location Webhook URL": "{x} 매장 웹훅 주소",
  "↻ Refresh Webhook Logs": "↻ 웹훅 기록 새로고침",
  "▲ Hide Gateways": "▲ 게이트웨이 숨기기",
  "▼ Show Gateways": "▼ 게이트웨이 보기",
  "⚠️ Add Vision AI Key Below (or in Settings → AI)": "⚠️ 아래에 AI 키를 추가하세요 (또는 설정 → AI)",
  "⚠️ Localhost / LAN IPs are not reachable from Cashfree, Razorpay, or Stripe servers — enter a public https:// WAN URL.":
    "⚠️ Cashfree·Razorpay·Stripe는 localhost나 내부 IP에 접근할 수 없습니다. 공개 https:// 주소를 입력하세요.",
  "⚡ Use Active WAN Tunnel": "⚡ 현재 터널 사용",
  "⚡ Verify {x} Keys": "⚡ {x} 키 확인",
  "⚡ Verify {x} Live API": "⚡ {x} 실시간 확인",
  "⚡ Verify IFSC / Bank Live": "⚡ IFSC / 은행 확인",
  "⚡ Verify Live": "⚡ 실시간 확인",
  "🇮🇳 Razorpay {t} API QR Active": "🇮🇳 Razorpay {t} QR 사용 중",
  "🇮🇳 Razorpay Dynamic UPI QR & Online Card Gateway": "🇮🇳 Razorpay UPI QR 및 온라인 카드",
  "🇮🇳 Razorpay Live API QR": "🇮🇳 Razorpay 실시간 QR",
  "🇮🇳 Razorpay Payments": "🇮🇳 Razorpay 결제",
  "✏️ Custom WAN Domain Active": "✏️ 직접 지정한 도메인 사용 중",
  "✓ Copied {t}": "✓ 복사됨: {t}",
  "✓ Dedicated {x} Key Set": "✓ {x} 전용 키 설정됨",
  "✓ Direct NPCI QR mode — requires cashier/manager UTR crosscheck in Live mode.":
    "✓ 은행 직접 QR — 실제 운영에서는 캐셔/매니저가 UTR을 확인해야 합니다.",
  "✓ NPCI UPI QR preview generated for {x}": "✓ {x}의 UPI QR 미리보기를 만들었습니다",
  "✓ Verified & saved {x} to database!": "✓ 확인 후 저장했습니다: {x}",
  "🌍 Deployed Live Website Domain": "🌍 웹사이트 도메인",
  "🌍 Public App Domain (Never localhost)": "🌍 공개 앱 도메인 (localhost 아님)",
  "🌐 Per-Location Public WAN Webhook Endpoint ({x})": "🌐 매장 공개 웹훅 주소 ({x})",
  "🏦 2. Settlement Bank Account & Card Acceptance Routing": "🏦 2. 정산 계좌 및 카드 결제",
  "🏦 Direct Bank VPA (Manual UPI ID)": "🏦 은행 직접 입금 (UPI ID 직접 입력)",
  "🏦 Direct Bank VPA Mode": "🏦 은행 직접 입금 방식",
  "💳 Stripe Card Processing": "💳 Stripe 카드 결제",
  "💾 Save {x}": "💾 {x} 저장",
  "💾 Verify & Save": "💾 확인 후 저장",
  "💾 Verify & Save Payment Settings": "💾 결제 설정 확인 후 저장",
  "📟 Counter Card Terminal (EDC / mPOS) & SoftPOS Service (Tap-to-Pay)":
    "📟 카운터 카드 단말기 (EDC / mPOS) 및 SoftPOS",
  "📡 Recent Payment Gateway Webhook Deliveries ({x})": "📡 최근 결제 웹훅 수신 ({x})",
  "📡 Select UPI Mode: Live Gateway API (Cashfree / Razorpay) vs Direct Bank VPA":
    "📡 UPI 방식 선택: 게이트웨이 (Cashfree / Razorpay) 또는 은행 직접 입금",
  "📱 1. UPI Payments (Cashfree / Razorpay Dynamic API QR or Direct Bank VPA)":
    "📱 1. UPI 결제 (Cashfree / Razorpay QR 또는 은행 직접 입금)",
  "📲 Verify Cashfree SoftPOS": "📲 Cashfree SoftPOS 확인",
  "📶 Probe Terminal Endpoint": "📶 단말기 연결 확인",
  "📸 Manual UPI Payment Picture Upload & AI Vision Verification":
    "📸 UPI 결제 사진 업로드 및 AI 확인",
  "🔌 External Card & Payment Gateways, SoftPOS & Counter EDC Terminals (Cashfree, Stripe, Razorpay, Hardware Machine)":
    "🔌 카드·결제 게이트웨이, SoftPOS 및 카드 단말기 (Cashfree, Stripe, Razorpay, 단말기)",
  "🔑 Cashfree automatically signs webhooks using your":
    "🔑 Cashfree가 웹훅에 자동으로 서명하는 키:",
  "🔑 No extra secret needed — Cashfree signs webhooks automatically with your API Secret Key.":
    "🔑 추가 비밀 키 불필요 — Cashfree가 API 비밀 키로 자동 서명합니다.",
  "🔑 Secret: None required in Cashfree Portal — Cashfree automatically signs webhooks using your API Secret Key above.":
    "🔑 비밀 키: Cashfree 포털에 입력할 필요가 없습니다. 위의 API 비밀 키로 자동 서명합니다.",
  "🔒 Manual VPA is disabled because {x} is active. Guest & POS QR codes are generated live through the {x2} API. Switch to “Direct Bank VPA” below to use a manual UPI ID instead.":
    "🔒 {x} 사용 중이라 직접 입력한 UPI ID는 꺼져 있습니다. QR은 {x2}에서 실시간으로 만듭니다. 직접 쓰려면 아래에서 “은행 직접 입금”을 고르세요.",
  "🔗 Open Live WAN Webhook Page ↗": "🔗 웹훅 페이지 열기 ↗",
  "🔗 Test Page ↗": "🔗 테스트 페이지 ↗",
  "🤖 Vision AI Engine for Screenshot Verification": "🤖 사진 확인용 AI 엔진",
  "🧪 Sandbox / Test": "🧪 샌드박스 / 테스트",
  "🧪 TEST MODE (rzp_test_)": "🧪 테스트 모드 (rzp_test_)",
  "🟢 Active Live WAN Tunnel Detected": "🟢 외부 터널 연결됨",
  "🟢 Live Production": "🟢 실제 운영",
  "🟢 LIVE PRODUCTION (rzp_live_)": "🟢 실제 운영 (rzp_live_)",
  "🟣 Cashfree (UPI, Card & SoftPOS)": "🟣 Cashfree (UPI·카드·SoftPOS)",
  "🟣 Cashfree {t} API QR Active": "🟣 Cashfree {t} QR 사용 중",
  "🟣 Cashfree Live API QR + SoftPOS": "🟣 Cashfree 실시간 QR + SoftPOS",
  "🟣 Cashfree Payment Gateway — Dynamic UPI QR, Online Card & SoftPOS":
    "🟣 Cashfree — UPI QR·온라인 카드·SoftPOS",
  "1. Upload Picture After UPI Payment": "1. UPI 결제 후 사진 업로드",
  "100% LIVE API VERIFIED": "실제 API 확인 완료",
  "2. Auto-Verify Uploaded Picture (AI Vision)": "2. 사진 자동 확인 (AI)",
  "above — no separate webhook secret is needed.": "(위) — 별도 웹훅 비밀 키가 필요 없습니다.",
  "Account Holder / Business Name *": "예금주 / 사업자명 *",
  "Allows snapping or uploading a photo of the customer's paid phone screen to complete manual UPI transactions.":
    "고객의 결제 완료 화면을 찍어 수동 UPI 결제를 마칩니다.",
  "Any Bank QR": "모든 은행 QR",
  "Auto-filled on IFSC verify (e.g. My bank)": "IFSC 확인 시 자동 입력",
  'Auto-generated for you — click "Copy & Use" and paste into Razorpay Dashboard → Developers → Webhooks → Secret.':
    '자동으로 만들어집니다. "복사 후 사용"을 누르고 Razorpay 대시보드 → Developers → Webhooks → Secret에 붙여넣으세요.',
  "Bank Account Number / IBAN *": "계좌 번호 / IBAN *",
  "Bank IFSC / routing verification failed.": "은행 코드를 확인하지 못했습니다.",
  "Bank Name *": "은행명 *",
  "Bank routing verified successfully.": "은행 코드를 확인했습니다.",
  "Bank verification failed: {t}": "은행 확인 실패: {t}",
  "Card Payment Acceptance": "카드 결제",
  "Card terminal: {t}": "카드 단말기: {t}",
  "Cashfree API credentials failed verification — check App ID & Secret Key.":
    "Cashfree 키를 확인하지 못했습니다. App ID와 비밀 키를 확인하세요.",
  "Cashfree Per-Location WAN Webhook URL ({x}):": "Cashfree 매장 웹훅 주소 ({x}):",
  "Cashfree SoftPOS Merchant ID": "Cashfree SoftPOS 가맹점 ID",
  "Cashfree Webhook": "Cashfree 웹훅",
  "Cashfree Webhook URL": "Cashfree 웹훅 주소",
  "Checking {x} Live…": "{x} 확인 중…",
  "Checking RBI Directory…": "RBI 목록 확인 중…",
  "Configure Stripe Checkout, Razorpay Orders, Cashfree PG, or counter swipe/dip card terminals with live API verification.":
    "Stripe·Razorpay·Cashfree 또는 카운터 카드 단말기를 설정하고 실시간으로 확인합니다.",
  "Configure whether staff/guests can upload a photo of the paid UPI phone screen and whether Vision AI automatically verifies the Amount, Receiver & UTR.":
    "직원·고객이 UPI 결제 화면 사진을 올릴 수 있는지, AI가 금액·수취인·UTR을 자동 확인하는지 정합니다.",
  "Configures Cash, UPI QR (Direct VPA, Cashfree or Razorpay), Stripe/card machines and settlement bank verification.":
    "현금, UPI QR(직접·Cashfree·Razorpay), Stripe·카드 단말기와 정산 은행을 설정합니다.",
  "Connect Cashfree SoftPOS or a counter swipe/dip card machine.":
    "Cashfree SoftPOS 또는 카운터 카드 단말기를 연결합니다.",
  "Connection Mode": "연결 방식",
  "Could not reach terminal {x} at {x2} from this browser. Ensure the EDC machine is powered on and on the same local network (or enter the slip Approval Code manually at checkout).":
    "{x2}의 단말기 {x}에 연결할 수 없습니다. 전원과 네트워크를 확인하세요 (또는 계산할 때 승인 번호를 직접 입력하세요).",
  "Creates single-use fixed-amount UPI QR codes & Razorpay Orders via api.razorpay.com.":
    "api.razorpay.com으로 금액이 정해진 일회용 UPI QR을 만듭니다.",
  "Current / Business Account": "기업 당좌 계좌",
  "Direct Bank UPI VPA QR Preview": "은행 직접 UPI QR 미리보기",
  "Displayed on the customer's UPI app and order payment description.":
    "고객의 UPI 앱과 결제 내역에 표시됩니다.",
  "Dynamic UPI QR + Soundbox Voice Alert": "UPI QR + 음성 알림",
  "Enable Cashfree SoftPOS (NFC + UPI)": "Cashfree SoftPOS 켜기 (NFC + UPI)",
  "Enable Cashfree SoftPOS Service": "Cashfree SoftPOS 켜기",
  "Enable Credit / Debit Card checkout (Visa, Mastercard, RuPay, Amex)":
    "신용·체크카드 결제 켜기 (Visa, Mastercard, RuPay, Amex)",
  "Enter IFSC": "IFSC 입력",
  "Enter your EDC Terminal LAN IP / Endpoint before pinging.":
    "먼저 단말기 IP / 주소를 입력하세요.",
  "Environment:": "환경:",
  "Every restaurant & franchise outlet has its own cryptographically isolated webhook URL scoped to {x}. Localhost is automatically replaced with your public WAN domain or active HTTPS tunnel.":
    "매장마다 별도의 웹훅 주소가 있습니다 ({x}). localhost는 공개 도메인이나 HTTPS 터널로 자동 변경됩니다.",
  "Failed to save payment settings: {t}": "결제 설정을 저장하지 못했습니다: {t}",
  "for live dynamic API QR codes and automatic payment settlement — or use a direct bank UPI VPA with manager UTR verification. Every credential and IFSC code is verified live against real upstream servers.":
    "로 실시간 QR과 자동 정산을 쓰거나, 은행 UPI ID로 받고 매니저가 UTR을 확인하세요. 모든 키와 IFSC 코드는 실제 서버에서 확인합니다.",
  "Full account number is kept private; receipts only show masked ••••.":
    "전체 계좌 번호는 비공개이며 영수증에는 ••••만 표시됩니다.",
  "Full account number is kept private; receipts only show masked ••••{x}.":
    "전체 계좌 번호는 비공개이며 영수증에는 ••••{x}만 표시됩니다.",
  "Generates order-locked dynamic QR codes through Cashfree's API and auto-confirms POS & Table QR payments in real time.":
    "Cashfree로 주문별 QR을 만들고 POS·테이블 결제를 실시간으로 확인합니다.",
  "Guest Table QR Checkout": "고객 테이블 QR 계산",
  "IFSC Code / Sort Code / SWIFT *": "IFSC / 지점 코드 / SWIFT *",
  "Live & Historical Incoming Money": "실시간·지난 입금",
  "Live API QR: {x}": "실시간 QR: {x}",
  "Live Dynamic QR, PG & SoftPOS.": "실시간 QR·온라인 결제·SoftPOS.",
  "Live Payment Processing & Gateway Verification (UPI, Card & Cash)":
    "실시간 결제 및 게이트웨이 확인 (UPI·카드·현금)",
  "Live RBI IFSC / SWIFT Directory Check": "IFSC / SWIFT 실시간 확인",
  "Live Verified · {x}": "실시간 확인됨 · {x}",
  "Location ID: {x}…": "매장 ID: {x}…",
  "Managed via {x} Dynamic QR API": "{x} QR로 관리됨",
  "Manual Restaurant UPI ID (VPA) *": "매장 UPI ID (VPA) *",
  "Manual Restaurant UPI ID (VPA) 🔒 Deactivated ({x} API Active)":
    "매장 UPI ID (VPA) 🔒 꺼짐 ({x} 사용 중)",
  "Merchant / Payee Display Name": "받는 사람 표시 이름",
  "Merchant ID (MID)": "가맹점 ID (MID)",
  "NFC Card Tap Only (Visa / Mastercard / RuPay)": "NFC 카드 탭만 (Visa / Mastercard / RuPay)",
  "NFC Tap-to-Pay Card + Dynamic UPI QR": "NFC 카드 탭 + UPI QR",
  "No payment webhook pings recorded yet for {x}. Add your location's WAN URL above in your gateway portal and click “Test Webhook” to verify live delivery!":
    "{x}에 아직 웹훅 기록이 없습니다. 위 주소를 게이트웨이에 추가하고 “Test Webhook”을 눌러 확인하세요!",
  "Only needed when connecting Cashfree, Razorpay or Stripe for automatic payment confirmation. Copy these URLs into your gateway dashboard.":
    "Cashfree·Razorpay·Stripe의 자동 결제 확인에만 필요합니다. 이 주소를 게이트웨이에 붙여넣으세요.",
  "Open Payments Ledger": "결제 장부 열기",
  "Order / Ref": "주문 / 참조",
  "Paste whsec_… from Stripe Dashboard → Webhooks": "Stripe 대시보드 → Webhooks의 whsec_… 붙여넣기",
  "Payee: {x} ({x2})": "받는 사람: {x} ({x2})",
  "Payment methods, UPI & settlement gateways": "결제 수단·UPI·정산 게이트웨이",
  "Payments & Settlement Ledger": "결제 및 정산 장부",
  "Please enter a valid Bank Account Number / IBAN (at least 6 digits).":
    "올바른 계좌 번호 / IBAN을 입력하세요 (6자리 이상).",
  "Please enter a valid UPI ID (e.g. restaurant@bank)":
    "올바른 UPI ID를 입력하세요 (예: restaurant@bank)",
  'Please enter a valid UPI ID containing "@" (e.g. restaurant@bank) or activate Cashfree / Razorpay.':
    '"@"가 있는 UPI ID를 입력하거나 (예: restaurant@bank) Cashfree / Razorpay를 켜세요.',
  "Please enter your Bank Account Number and IFSC/SWIFT code for settlement.":
    "정산용 계좌 번호와 IFSC/SWIFT 코드를 입력하세요.",
  "Please enter your Bank IFSC / Sort Code / SWIFT.": "은행 IFSC / 지점 코드 / SWIFT를 입력하세요.",
  "Preview Direct VPA QR": "직접 입금 QR 미리보기",
  "Public WAN / HTTPS Tunnel Base URL Override (Leave blank in production to use website domain automatically)":
    "공개 HTTPS 기본 주소 (운영 중에는 비워 두면 웹사이트 도메인 사용)",
  "Publishable Key": "공개 키",
  "Razorpay Per-Location WAN Webhook URL ({x}):": "Razorpay 매장 웹훅 주소 ({x}):",
  "Razorpay Webhook": "Razorpay 웹훅",
  "Razorpay Webhook URL": "Razorpay 웹훅 주소",
  "Records your settlement bank account on payment ledgers and verifies your IFSC code live against the Reserve Bank of India directory. Online card checkout runs via Cashfree, Razorpay, or Stripe; counter card payments record EDC approval slips.":
    "정산 계좌를 기록하고 IFSC 코드를 인도 준비은행 목록에서 확인합니다. 온라인 카드는 Cashfree·Razorpay·Stripe로, 카운터 카드는 단말기 승인 전표로 기록합니다.",
  Result: "결과",
  "SANDBOX + LIVE API READY": "샌드박스 + 실제 API 준비됨",
  "Sandbox Mode": "샌드박스 모드",
  "Savings Account": "저축 계좌",
  "Secret Key": "비밀 키",
  "Settlement account: {t}": "정산 계좌: {t}",
  "Settlement Target:": "정산 계좌:",
  "Shows live Cashfree, Razorpay & Stripe portal test pings and signed payment callbacks received for this location.":
    "이 매장이 받은 Cashfree·Razorpay·Stripe 테스트와 결제 알림입니다.",
  "SoftPOS Acceptance Mode": "SoftPOS 결제 방식",
  "SoftPOS App / NFC Tap-to-Pay (Cloud Push)": "SoftPOS 앱 / 탭 결제 (클라우드)",
  "SoftPOS Cloud Endpoint / Device IP": "SoftPOS 클라우드 주소 / 기기 IP",
  "SoftPOS Device / Agent ID": "SoftPOS 기기 ID",
  "Stripe generates a whsec_… secret after you add this URL in Stripe Portal.":
    "Stripe 포털에 이 주소를 추가하면 whsec_… 키가 만들어집니다.",
  "Stripe generates this whsec_… key after you add your location Webhook URL below in Stripe Dashboard → Developers → Webhooks.":
    "Stripe 대시보드 → Developers → Webhooks에 아래 매장 웹훅 주소를 추가하면 whsec_… 키가 만들어집니다.",
  "Stripe Location Webhook URL": "Stripe 매장 웹훅 주소",
  "Stripe Location Webhook URL:": "Stripe 매장 웹훅 주소:",
  "Stripe Webhook": "Stripe 웹훅",
  "Stripe Webhook URL": "Stripe 웹훅 주소",
  "Stripe whsec_ signing secret active ✓": "Stripe whsec_ 서명 키 사용 중 ✓",
  "Supported UPI Apps:": "지원하는 UPI 앱:",
  "Terminal / SoftPOS Provider": "단말기 / SoftPOS 제공업체",
  "Terminal ID (TID)": "단말기 ID (TID)",
  "Terminal IP / Port": "단말기 IP / 포트",
  "Test Mode": "테스트 모드",
  "The fields below are needed as long as the switch above is on. Without an account to enter, switch it off and save again.":
    "위 스위치가 켜져 있는 동안 아래 항목이 필요합니다. 입력할 계좌가 없으면 끄고 다시 저장하세요.",
  "To enable Auto-Verify Uploaded Picture (AI Vision), enter a Vision API Key (e.g. Google Gemini or OpenAI) or configure Settings → AI first.":
    "사진 자동 확인을 켜려면 AI 키를 입력하거나 먼저 설정 → AI를 설정하세요.",
  "UPI payments: {t}": "UPI 결제: {t}",
  "USB Serial": "USB 직렬",
  "Verified & Processed OK": "확인 및 처리 완료",
  "Verifying Live API…": "실시간 확인 중…",
  "Vision AI reads the paid screen of any UPI app, compares the paid amount, the receiver and the 12-digit UTR, blocks replayed screenshots and closes the bill by itself.":
    "AI가 UPI 앱의 결제 화면을 읽고 금액·수취인·12자리 UTR을 비교하며, 재사용된 화면을 막고 계산을 마칩니다.",
  "Vision API Key *": "AI API 키 *",
  "Vision Provider": "AI 제공업체",
  "Webhook URLs & payment delivery logs": "웹훅 주소 및 결제 수신 기록",
  "When Cashfree or Razorpay is activated, manual UPI IDs are automatically disabled so every POS & Table QR bill generates a fresh order-linked QR directly via the provider API.":
    "Cashfree나 Razorpay를 켜면 직접 입력한 UPI ID는 꺼지고, 계산서마다 새 QR이 만들어집니다.",
  "WiFi / Local LAN": "Wi-Fi / 매장 네트워크",
  "Zero-Signup Demo & Live Payment Gateways (UPI, Card & Cash)":
    "가입 없는 데모 및 실제 결제 (UPI·카드·현금)",
  "✓ Using {x} Key from AI Settings": "✓ AI 설정의 {x} 키 사용 중",
  "Vision API Key (Optional — leave blank to use AI Settings)":
    "Vision API 키 (선택 — 비워 두면 AI 설정의 키 사용)",
  "Inherited from Settings → AI ({x})": "설정 → AI에서 가져옴 ({x})",
  "payment settings": "결제 설정",
  "The till doesn't send bills to the machine: staff type the amount there, and take the payment as Card here. These details are kept for your records.":
    "계산대는 단말기로 금액을 보내지 않습니다. 직원이 단말기에 금액을 입력하고 여기서 카드로 결제 처리합니다. 이 정보는 기록용입니다.",
};
