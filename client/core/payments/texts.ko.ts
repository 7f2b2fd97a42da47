export const TEXTS = {
  "✕ Exit Fullscreen": "✕ 전체 화면 닫기",
  "🖼️ Upload Picture": "🖼️ 사진 올리기",
  "A UPI ID takes rupees only.": "UPI ID로는 루피만 받을 수 있습니다.",
  "AI Auto-Verify ON": "AI 자동 확인 켜짐",
  "Card payments are not configured. Connect a card terminal or a gateway in Settings → Sales & Payments.":
    "카드 결제가 설정되지 않았습니다. 설정 → 매출 및 결제에서 카드 단말기나 게이트웨이를 연결하세요.",
  "Card payments are not configured. Connect a payment gateway in Settings → Sales & Payments.":
    "카드 결제가 설정되지 않았습니다. 설정 → 매출 및 결제에서 결제 게이트웨이를 연결하세요.",
  'Cashfree did not return a live UPI QR within 10s. Check that "UPI" is enabled in Cashfree Payment Methods and your domain is whitelisted under Developers → Whitelisting.':
    "Cashfree가 10초 안에 UPI QR을 보내지 않았습니다. Cashfree에서 UPI가 켜져 있고 도메인이 허용 목록에 있는지 확인하세요.",
  "Cashfree rejected UPI QR generation": "Cashfree가 UPI QR 생성을 거절했습니다",
  "Cashfree Sandbox mode does not generate real bank-scannable UPI QR codes (it only serves Cashfree sample docs QRs). Switch Cashfree to Live Production in Settings → Payments.":
    "Cashfree 테스트 모드는 실제 UPI QR을 만들지 않습니다. 설정 → 결제에서 실서비스로 바꾸세요.",
  "Cashfree UPI QR component failed to load": "Cashfree UPI QR을 불러오지 못했습니다",
  "Cashfree UPI QR Unavailable": "Cashfree UPI QR을 사용할 수 없음",
  "Checking screenshot (amount, receiver & reference)…": "화면 확인 중 (금액, 받는 곳, 참조 번호)…",
  "Checking your payment screenshot…": "결제 화면을 확인하는 중…",
  "Completing transaction…": "거래를 마무리하는 중…",
  "Compressing photo…": "사진 압축 중…",
  "Could not load gateway SDK from {x}": "{x}에서 결제 게이트웨이를 불러오지 못했습니다",
  "Could not verify this payment photo. Ensure the completed Paid screen, Amount, and 12-digit UTR are clearly visible.":
    "사진을 확인하지 못했습니다. 결제 완료 화면, 금액, 12자리 UTR이 잘 보여야 합니다.",
  "Customer Paid? Snap or Upload Phone Screen": "고객이 결제했나요? 휴대폰 화면을 찍거나 올리세요",
  "Demo mode: tap to simulate customer scan": "데모: 눌러서 고객 스캔을 흉내 내기",
  "Enlarge QR": "QR 크게 보기",
  "Failed to process payment screenshot.": "결제 화면 사진을 처리하지 못했습니다.",
  "Fullscreen Scan": "전체 화면 스캔",
  "Hold steady for guest phone to scan — closes automatically when paid":
    "고객이 스캔하도록 들고 계세요 — 결제되면 자동으로 닫힙니다",
  "Magicpin is not connected. Connect it in Settings → Modules & Integrations.":
    "Magicpin이 연결되지 않았습니다. 설정 → 모듈 및 연동에서 연결하세요.",
  "Not confirmed yet": "아직 확인되지 않음",
  "Paid on your UPI app? Upload screenshot": "UPI 앱으로 결제했나요? 화면을 올려 주세요",
  "Payment failed": "결제 실패",
  "Payment failed in Cashfree Checkout": "Cashfree 결제가 실패했습니다",
  "Payment failed in Razorpay Checkout": "Razorpay 결제가 실패했습니다",
  "Photo Proof": "사진 증빙",
  "Please choose another payment method or show this screen to your server.":
    "다른 결제 방법을 고르거나 직원에게 이 화면을 보여 주세요.",
  "Razorpay Checkout SDK could not be initialized": "Razorpay를 시작하지 못했습니다",
  "Requesting Live UPI QR from Cashfree…": "Cashfree에서 UPI QR을 받는 중…",
  "Restaurant Order Payment": "음식점 주문 결제",
  "Scan with customer phone camera or UPI app": "고객 휴대폰 카메라나 UPI 앱으로 스캔",
  "Take a photo or upload a screenshot showing the reference number, amount & receiver to complete this payment.":
    "참조 번호, 금액, 받는 곳이 보이는 사진을 찍거나 올려 결제를 마치세요.",
  "Tap to enlarge fullscreen for easy phone-to-phone scan": "눌러서 크게 보면 스캔이 쉬워집니다",
  "This way to pay is switched off in Settings → Sales & Payments":
    "이 결제 방법은 설정 → 매출 및 결제에서 꺼져 있습니다",
  "This way to pay isn't available here. Please choose another one.":
    "여기서는 이 방법으로 결제할 수 없습니다. 다른 방법을 선택하세요.",
  "Unable to initialize Cashfree UPI QR": "Cashfree UPI QR을 시작하지 못했습니다",
  "UPI is not configured. Add your UPI ID or a gateway in Settings → Sales & Payments.":
    "UPI가 설정되지 않았습니다. 설정 → 매출 및 결제에서 UPI ID나 게이트웨이를 추가하세요.",
  "UPI QR code unavailable": "UPI QR 코드를 사용할 수 없음",
  "Upload a photo of the paid UPI screen (GPay, PhonePe, Paytm, BHIM, etc.) to verify the amount, receiver & reference.":
    "UPI 결제 화면(GPay, PhonePe, Paytm, BHIM 등)을 올리면 금액, 받는 곳, 참조 번호를 확인합니다.",
  "Upload a photo or screenshot of your completed UPI payment screen showing the amount and reference number.":
    "금액과 참조 번호가 보이는 UPI 결제 완료 화면을 올리세요.",
  "Uploading payment photo…": "결제 사진 올리는 중…",
  "Verification Check Failed": "확인 실패",
  "{t}. Your waiter has been told and looks whether the money has arrived.":
    "{t}. 직원에게 알렸습니다. 입금됐는지 확인하고 있습니다.",
  "{t}. Take another one, or look whether the money has arrived and confirm the payment by its reference.":
    "{t}. 다시 찍거나, 입금됐는지 보고 참조 번호로 결제를 확인하세요.",
  "The picture shows no completed payment": "사진에 완료된 결제가 보이지 않습니다",
  "The amount can't be read": "금액을 읽을 수 없습니다",
  "The picture shows {n}, but {n2} is due": "사진에는 {n}인데 낼 금액은 {n2}입니다",
  "The picture shows a payment to {x}": "사진에는 {x}에게 보낸 결제가 보입니다",
  "The reference with 12 digits can't be read": "12자리 참조 번호를 읽을 수 없습니다",
  "The reference {x} has settled a payment before":
    "참조 번호 {x}은(는) 이미 다른 결제에 쓰였습니다",
  "The time of the payment can't be read": "결제 시간을 읽을 수 없습니다",
  "The picture shows an older payment": "사진에는 이전 결제가 보입니다",
  "The picture did not arrive. Please send it again":
    "사진이 도착하지 않았습니다. 다시 보내 주세요",
  "This picture is too large": "사진이 너무 큽니다",
  "The picture could not be checked": "사진을 확인할 수 없었습니다",
  "Delivery partners": "배달 파트너",
  'Standard Bank UPI QR ("upi") is not yet activated on your Cashfree Merchant Account. Enable "UPI" under Cashfree Dashboard → Payment Gateway → Payment Methods (or complete KYC approval).':
    'Cashfree 계정에서 UPI QR("upi")이 아직 활성화되지 않았습니다. Cashfree Dashboard → Payment Gateway → Payment Methods에서 "UPI"를 켜거나 KYC 승인을 마치세요.',
  "Zoom QR only": "QR만 보기",
  "Full poster": "포스터 전체",
  'Cashfree blocked embedded UPI QR on {x} ({t}). Whitelist {x2} in Cashfree Dashboard → Developers → Whitelisting, and ensure "UPI" is enabled under Payment Methods.':
    'Cashfree가 {x}에서 UPI QR을 차단했습니다({t}). Cashfree Dashboard → Developers → Whitelisting에 {x2}을(를) 등록하고 Payment Methods에서 "UPI"가 켜져 있는지 확인하세요.',
  'Standard Bank UPI QR ("upi") is not enabled on your Cashfree Merchant Account yet. Enable "UPI" in Cashfree Dashboard → Payment Gateway → Payment Methods.':
    'Cashfree 계정에서 UPI QR("upi")이 켜져 있지 않습니다. Cashfree Dashboard → Payment Gateway → Payment Methods에서 "UPI"를 켜세요.',
  "Cashfree could not generate a live UPI QR for this account.":
    "Cashfree가 이 계정의 UPI QR을 만들지 못했습니다.",
  "your domain": "내 도메인",
  "domain not whitelisted": "허용되지 않은 도메인",
};
