/**
 * Gives the same English sentences as texts.hi.ts their Korean wording, under identical property
 * names, so an entry added to one table belongs in the other too. Each value keeps the {n} and {x}
 * of its key, while the words around them follow Korean grammar. Counting words stand right behind
 * the number: with 3 for {n}, "{n} videos" reads "동영상 3개" and "~{n} mins" reads "약 3분". One photo
 * and one video have entries of their own with the 1 written out. The value may move a mark, as in
 * "Order Terminal unlocked by {x}", where the name comes first.
 */
export const TEXTS = {
  "This device may be an order terminal again after a reload":
    "페이지를 새로 고치면 이 기기가 다시 주문 단말기가 될 수 있습니다",
  "Fast Self-Service Ordering · No Queue": "빠른 셀프 주문 · 줄 서지 않기",
  "Dine inside — pick up tray when called": "매장에서 식사 — 번호가 불리면 받아 가세요",
  "Freshly packed to take with you": "가져가시도록 갓 포장해 드립니다",
  "Choose Eat In or Take Away": "매장 식사 또는 포장 선택",
  "Return to Fullscreen": "전체 화면으로 돌아가기",
  Fullscreen: "전체 화면",
  "Staff PIN lock — exit Order Terminal": "직원 PIN 잠금 — 주문 단말기 나가기",
  "Staff only: enter PIN to exit Order Terminal":
    "직원 전용: 주문 단말기를 나가려면 PIN을 입력하세요",
  "What would you like?": "무엇을 드시겠어요?",
  "Search menu items": "메뉴 검색",
  "Loading freshly prepared menu…": "메뉴를 불러오는 중…",
  "No dishes match this filter. Tap “All Menu” to see everything.":
    "조건에 맞는 요리가 없습니다. “전체 메뉴”를 누르면 모두 보입니다.",
  "Details, photos and videos for {x}": "{x} 상세 정보, 사진, 동영상",
  "View full description, photos, videos & attributes for {x}":
    "{x}의 전체 설명, 사진, 동영상, 특징 보기",
  "Freshly prepared to order — tap info for details.":
    "주문 즉시 조리합니다 — 자세한 내용은 정보를 누르세요.",
  "My Order ({n})": "내 주문 ({n})",
  "Start Over": "처음부터",
  "Tap any dish on the left to add it to your tray.": "왼쪽에서 요리를 누르면 쟁반에 담깁니다.",
  "Checkout & Pay": "결제하기",
  "Back to payment": "결제로 돌아가기",
  "Your payment is open. Cancel it first to change your order.":
    "결제가 진행 중입니다. 주문을 바꾸려면 먼저 결제를 취소하세요.",
  "Customize {x}": "{x} 맞춤 선택",
  "Close customization": "맞춤 선택 닫기",
  "Kitchen Note (Optional)": "주방 메모 (선택)",
  "e.g. No onions, extra spicy…": "예: 양파 빼고, 더 맵게…",
  "Add to Order · {n}": "주문에 담기 · {n}",
  "Customize & Add ({n})": "선택 후 담기 ({n})",
  "Please choose at least {n} option for {x}": "{x}에서 최소 {n}개를 선택하세요",
  "Close dish details": "요리 정보 닫기",
  "Freshly prepared to order with quality seasonal ingredients.":
    "좋은 제철 재료로 주문 즉시 조리합니다.",
  "Dish Details & Attributes": "요리 정보와 특징",
  "Prep Time": "조리 시간",
  "~{n} mins": "약 {n}분",
  "Prepared At": "조리 장소",
  "Spice Level": "맵기",
  "Not Spicy": "맵지 않음",
  "Allergens: {x}": "알레르기 유발 성분: {x}",
  "Allergens: No major allergens listed for this dish.":
    "알레르기: 이 요리에 등록된 주요 알레르기 성분이 없습니다.",
  "Available Customizations & Add-ons:": "선택 가능한 옵션과 추가 메뉴:",
  "(Required · min {n})": "(필수 · 최소 {n}개)",
  "1 photo": "사진 1장",
  "1 video": "동영상 1개",
  "{n} videos": "동영상 {n}개",
  "Back to Menu": "메뉴로 돌아가기",
  "Review Your Order": "주문 확인",
  "Mobile Number for SMS Order Number & Receipt": "주문 번호와 영수증을 받을 휴대폰 번호",
  "We'll text your pickup number and paid receipt right away — no account registration needed.":
    "번호와 영수증을 바로 문자로 보내 드립니다 — 회원 가입은 필요 없습니다.",
  "Enter a valid 7–15 digit mobile number to receive your SMS receipt.":
    "문자 영수증을 받으려면 7–15자리 휴대폰 번호를 입력하세요.",
  "Please enter a valid mobile number so we can send your order number by SMS.":
    "주문 번호를 문자로 보내 드릴 수 있도록 올바른 휴대폰 번호를 입력하세요.",
  "Tap How You Want to Pay": "결제 방법을 누르세요",
  "Nothing can be paid here yet. Please order at the counter.":
    "아직 여기서는 결제할 수 없습니다. 카운터에서 주문해 주세요.",
  "Pay with UPI QR": "UPI QR로 결제",
  "Starting UPI QR…": "UPI QR 준비 중…",
  "GPay · PhonePe · Paytm · Any UPI": "GPay · PhonePe · Paytm · 모든 UPI",
  "Pay by Card": "카드로 결제",
  "Starting Card…": "카드 결제 준비 중…",
  "Tap · Chip · Credit or Debit Card": "터치 · 칩 · 신용 또는 체크 카드",
  "Could not start payment on this terminal.": "이 단말기에서 결제를 시작할 수 없습니다.",
  "Scan UPI QR to Pay": "UPI QR을 스캔해 결제하세요",
  "Enter 12-digit UPI Ref / UTR after paying:": "결제 후 12자리 UPI 참조 / UTR 번호를 입력하세요:",
  "12-digit UTR number": "12자리 UTR 번호",
  "Confirm UPI Payment": "UPI 결제 확인",
  "Verifying…": "확인 중…",
  "Scan or open secure card payment link below:":
    "아래의 안전한 카드 결제 링크를 스캔하거나 여세요:",
  "Open card payment": "카드 결제 열기",
  "Tap, insert, or swipe your card on the payment reader attached to this terminal.":
    "이 단말기의 카드 리더기에 카드를 대거나 꽂거나 긁으세요.",
  "Simulate Instant UPI Scan & Pay": "UPI 스캔 결제 시뮬레이션",
  "Simulate Tap Card Payment": "카드 터치 결제 시뮬레이션",
  "Staff: payment received": "직원: 입금 확인",
  "Card Approved on Reader": "리더기에서 카드 승인됨",
  "Cancel & Change Payment Method": "취소하고 결제 방법 바꾸기",
  "A member of staff confirms this payment": "직원이 이 결제를 확인합니다",
  "Enter 4-digit staff PIN": "4자리 직원 PIN을 입력하세요",
  "Payment Confirmed · Sent to Kitchen": "결제 완료 · 주방으로 전송됨",
  "Your Order Number": "주문 번호",
  "Please watch for #{n} at the pickup counter!": "픽업 카운터에서 #{n} 번호를 확인하세요!",
  "Order #{n} displayed on screen & sent to Kitchen Display":
    "주문 #{n}이 화면에 표시되고 주방 화면으로 전송되었습니다",
  "Receipt & Order #{n} printed on {x}": "영수증과 주문 #{n}을 {x}에서 인쇄했습니다",
  "Printer offline — please note your number on screen":
    "프린터가 꺼져 있습니다 — 화면의 번호를 기억해 주세요",
  "Assigned receipt printer is offline or not configured yet.":
    "지정된 영수증 프린터가 꺼져 있거나 아직 설정되지 않았습니다.",
  "Order #{n} & receipt sent by SMS to {x}": "주문 #{n}과 영수증을 {x}로 문자 전송했습니다",
  "SMS could not be sent — please note your number above":
    "문자를 보낼 수 없습니다 — 위의 번호를 기억해 주세요",
  "PAID RECEIPT": "결제 영수증",
  "Total Paid ({x})": "결제 금액 ({x})",
  "Done — Next Customer ({n}s)": "완료 — 다음 손님 ({n}초)",
  "Staff Exit Lock": "직원 잠금 해제",
  "Keep Order Terminal active": "주문 단말기 계속 사용",
  "Enter any active staff member's PIN to unlock and exit Order Terminal Mode.":
    "주문 단말기를 나가려면 근무 중인 직원의 PIN을 입력하세요.",
  "Demo Mode PIN:": "데모 PIN:",
  "(or {n} — never shown in Live mode)": "(또는 {n} — 실제 모드에는 표시되지 않음)",
  "Fill {n}": "{n} 입력",
  "Staff PIN": "직원 PIN",
  "Stay in Kiosk": "키오스크 유지",
  "Unlock & Exit": "잠금 해제 후 나가기",
  "Order Terminal unlocked by {x}": "{x}님이 주문 단말기를 해제했습니다",
  "Please choose to eat in or to take away": "매장 식사 또는 포장을 선택하세요",
  "This order costs nothing. Please order it at the counter.":
    "결제할 금액이 없는 주문입니다. 카운터에서 주문해 주세요.",
  "Your money has come, but your order had ended or costs more. Please show this at the counter.":
    "입금은 되었지만 주문이 이미 종료되었거나 금액이 부족합니다. 카운터에 이 화면을 보여 주세요.",
  "This payment has ended. Please choose how you want to pay.":
    "이 결제는 종료되었습니다. 결제 방법을 다시 선택하세요.",
  "Not confirmed yet. Our staff look whether your money has arrived.":
    "아직 확인되지 않았습니다. 직원이 입금을 확인하고 있습니다.",
  "A member of staff confirms card payments with their PIN.":
    "카드 결제는 직원이 PIN으로 확인합니다.",
  "Payment not confirmed yet. If you have already paid, wait a moment.":
    "아직 결제가 확인되지 않았습니다. 이미 결제하셨다면 잠시 기다려 주세요.",
  "The gateway confirms this payment": "이 결제는 결제 대행사가 확인합니다",
  "Confirming payments requires the till": "결제를 확인하려면 계산대 권한이 필요합니다",
  "Our staff have not found your payment. Please show it at the counter, or pay another way.":
    "직원이 입금을 찾지 못했습니다. 카운터에 보여 주시거나 다른 방법으로 결제해 주세요.",
  "Our staff still look for your payment. Please ask at the counter before you pay again.":
    "직원이 아직 입금을 확인하고 있습니다. 다시 결제하기 전에 카운터에 문의해 주세요.",
  "This payment has ended. If your phone says that you have paid, please ask at the counter before you pay again.":
    "이 결제는 종료되었습니다. 휴대폰에 결제 완료로 표시되면 다시 결제하기 전에 카운터에 문의해 주세요.",
};
