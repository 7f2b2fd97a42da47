/**
 * Gives the Korean wording for the texts of the onboarding steps, keyed by the complete English
 * sentence. A key has to match the English text to the letter, including curly quotes, dashes and
 * emoji, so a reworded English sentence needs its key changed too. Placeholders such as {x}, {n}
 * and {t} keep their names in the value but may move: "{n}% tax ({t})" puts the word for tax
 * first. Particles after {x} are written in both forms, as in 을(를), because the right one depends
 * on the inserted word's last sound. Labels quoted inside other sentences, such as “메뉴는 나중에”,
 * repeat the button's own translation.
 */
export const TEXTS = {
  "“{x}” is already on your menu": "“{x}”은(는) 이미 메뉴에 있습니다",
  "{n}% tax ({t})": "세금 {n}% ({t})",
  "🌐 Enable my own 0%-commission Online Ordering link (Pickup & Delivery)":
    "🌐 수수료 0% 온라인 주문 링크 사용 (픽업·배달)",
  "🌿 Add Patio / Terrace zone (+4 tables)": "🌿 테라스 구역 추가 (+4 테이블)",
  "🍸 Add Bar Counter seats (+3 seats)": "🍸 바 좌석 추가 (+3석)",
  "📱 Yes — Waiter confirms QR orders first (Recommended)": "📱 예 — 직원이 먼저 확인 (추천)",
  "1-tap sample pack or add a few dishes in seconds":
    "한 번에 기본 묶음을, 또는 몇 초 만에 메뉴 몇 개를 추가",
  "1-Tap Sample Starter Menu (editable anytime):": "한 번에 넣는 기본 메뉴 (언제든 수정 가능):",
  "Add tax on top of menu prices": "메뉴 가격에 세금 별도",
  'Added "{x}"': '"{x}"을(를) 추가했습니다',
  "Added {n} starter dishes — you can edit or rename them anytime!":
    "기본 메뉴 {n}개를 추가했습니다. 언제든 수정할 수 있습니다!",
  "added on bill": "계산서에 추가",
  "Adding dish": "메뉴 추가 중",
  "AI is connected and ready to read your menu photo or PDF!":
    "AI가 메뉴 사진이나 PDF를 읽을 준비가 됐습니다!",
  "Applying your setup": "설정 적용 중",
  "Bakery / Desserts Counter": "베이커리 / 디저트 카운터",
  "Bar / Coffee & Drinks Counter": "바 / 커피·음료 카운터",
  "Based on your choice, Dizodad automatically sets up your order screen, kitchen timers, receipt style, and service flow. You can tweak anything later in Settings.":
    "선택에 맞춰 주문 화면, 주방 타이머, 영수증, 서비스 흐름이 자동 설정됩니다. 나중에 설정에서 바꿀 수 있습니다.",
  "Café, Bakery or Counter Service": "카페, 베이커리, 카운터 서비스",
  "Can seated guests scan a Table QR code to order from their phone?":
    "손님이 테이블 QR로 휴대폰 주문을 할 수 있나요?",
  "Cash payments & change calculator": "현금 결제·거스름돈 계산",
  "Cloud Kitchen / Delivery & Pickup": "클라우드 키친 / 배달·픽업",
  "Confirm your name, currency & local clock so every bill and report matches your region.":
    "계산서와 보고서가 지역에 맞도록 이름, 통화, 시간대를 확인하세요.",
  "Could not add starter dishes: {x}": "기본 메뉴를 추가하지 못했습니다: {x}",
  "Counter / Delivery mode (0 tables)": "카운터 / 배달 (테이블 0개)",
  "Current Menu Preview": "현재 메뉴 미리보기",
  "Default Tax / GST / VAT Rate (%)": "기본 세율 / GST / VAT (%)",
  "Dining Space & Ordering": "테이블·주문",
  "Dish name (e.g. Greek Salad)": "메뉴 이름 (예: 그릭 샐러드)",
  "Do Menu Later": "메뉴는 나중에",
  "Enter your AI key once to unlock Paper Menu Scanning (or choose “Do Menu Later”). This assistant waits for you right here.":
    "종이 메뉴 스캔을 쓰려면 AI 키를 한 번 입력하세요 (또는 “메뉴는 나중에” 선택). 도우미는 여기서 기다립니다.",
  "Everything is ready for {x}!": "{x} 준비가 모두 끝났습니다!",
  "Exact table count:": "정확한 테이블 수:",
  "Fast counter or table orders for coffee, pastries & meals with quick prep timers.":
    "커피, 빵, 식사를 빠르게 주문받고 짧은 타이머로 준비합니다.",
  "Fastest table turnaround — guest phone orders appear immediately on the kitchen screen.":
    "회전이 가장 빠릅니다. 손님 주문이 주방 화면에 바로 뜹니다.",
  "Final Step": "마지막 단계",
  "Finish & Go to Menu": "완료하고 메뉴로 이동",
  "Finish & Open {x}": "완료하고 {x} 열기",
  "First, tell us about your place": "먼저 매장을 알려 주세요",
  "Franchise Brand Name": "프랜차이즈 브랜드 이름",
  "Guest pays the exact price printed on your menu.": "손님은 메뉴에 적힌 가격 그대로 냅니다.",
  "Guest table ordering mode": "손님 테이블 주문 방식",
  "Guests scan QR to browse & order; your staff approve with 1 tap before kitchen starts.":
    "손님이 QR로 주문하면 직원이 한 번 눌러 승인한 뒤 주방이 시작합니다.",
  "Guests sit at tables, waiters or QR take orders, kitchen prepares, and guests pay at the end.":
    "손님이 테이블에 앉아 직원이나 QR로 주문하고 마지막에 계산합니다.",
  "How do guests enjoy your food & drinks?": "손님은 음식을 어떻게 이용하나요?",
  "How does your team track orders in the kitchen?": "주방에서 주문을 어떻게 확인하나요?",
  "How many dining tables should we place to start?": "테이블을 몇 개로 시작할까요?",
  "included in menu prices": "메뉴 가격에 포함",
  "included in price": "가격에 포함",
  "Kitchen display style": "주방 표시 방식",
  "Live digital tickets with sound chime & colour timers.":
    "알림음과 색상 타이머가 있는 실시간 디지털 주문서.",
  "Local Time Zone": "현지 시간대",
  "Main / Hot Kitchen": "메인 주방",
  "Main dishes, starters & hot food (always active)": "메인, 전채, 더운 음식 (항상 사용)",
  "Menu prices ALREADY include tax": "메뉴 가격에 세금이 포함됨",
  "Menu setup choice": "메뉴 추가 방법",
  "Most popular": "가장 많이 선택",
  "Need to re-run this assistant later?": "나중에 다시 실행하려면?",
  "No complicated jargon": "어려운 용어 없음",
  "No dining room needed — run pickup & delivery orders from your online link and apps.":
    "홀 없이 온라인 링크와 앱으로 픽업·배달 주문을 받습니다.",
  "No dishes added yet — pick a starter pack, scan a menu, or choose “Do Menu Later”.":
    "아직 메뉴가 없습니다. 기본 묶음, 메뉴 스캔, “메뉴는 나중에” 중에서 고르세요.",
  "No tables (Counter/Delivery)": "테이블 없음 (카운터/배달)",
  "Once finished, this assistant won't pop up again automatically — and you can restart it anytime with one click in Settings → Restart Onboarding Assistant.":
    "완료하면 자동으로 다시 뜨지 않습니다. 설정 → 온보딩 도우미 다시 시작에서 언제든 실행하세요.",
  "Open Paper Menu Scanner": "종이 메뉴 스캐너 열기",
  "Or type a dish of your own:": "또는 직접 메뉴 입력:",
  "Pick a starter table count — you can drag, rename, or redesign your exact floor layout anytime.":
    "시작할 테이블 수를 고르세요. 배치와 이름은 언제든 바꿀 수 있습니다.",
  "Printed Slips + Screen": "인쇄 주문서 + 화면",
  "Quick Add Now": "지금 빠르게 추가",
  "Quick Takeaway / Food Counter": "테이크아웃 / 푸드 카운터",
  "Remove “{x}” from your menu? This can't be undone.":
    "메뉴에서 “{x}”을(를) 삭제할까요? 되돌릴 수 없습니다.",
  "Restaurant / Café Name": "레스토랑 / 카페 이름",
  "Review your setup summary below. You can change any of these settings later, or restart this assistant anytime in Settings.":
    "아래 요약을 확인하세요. 나중에 설정에서 언제든 바꾸거나 도우미를 다시 실행할 수 있습니다.",
  "Scan a printed menu photo, tap a quick starter pack, or skip and add dishes later.":
    "인쇄 메뉴를 스캔하거나, 기본 메뉴 묶음을 고르거나, 나중에 추가하세요.",
  "Scan Paper Menu": "종이 메뉴 스캔",
  "Scheduled for later — add or scan dishes anytime in Menu":
    "나중에 — 메뉴에서 언제든 추가하거나 스캔하세요",
  "Select your preparation counters so drinks go to the bar and food goes to the kitchen automatically.":
    "준비 장소를 고르면 음료는 바로, 음식은 주방으로 자동 전달됩니다.",
  "Separates cakes, pastries, waffles & ice cream onto a Desserts view.":
    "케이크, 페이스트리, 아이스크림을 디저트 화면으로 나눕니다.",
  "Separates coffees, cocktails, mocktails & cold drinks onto a Bar view.":
    "커피, 칵테일, 찬 음료를 바 화면으로 나눕니다.",
  "Sounds great — we'll leave the menu for later!": "좋습니다. 메뉴는 나중에 추가하세요!",
  "Staff take all orders on phone/tablet POS (table QR acts as a view-only digital menu).":
    "직원이 휴대폰/태블릿 POS로 모든 주문을 받습니다 (QR은 메뉴 보기 전용).",
  "Street Address / City (printed on guest receipts — optional)":
    "주소 / 도시 (영수증에 인쇄 — 선택)",
  "Table Service Restaurant / Bistro": "테이블 서비스 레스토랑 / 비스트로",
  "Take a photo or PDF — AI extracts dishes & prices":
    "사진이나 PDF에서 AI가 메뉴와 가격을 읽습니다",
  "Tax is added separately on the final bill.": "세금이 최종 계산서에 따로 더해집니다.",
  "Tax pricing mode": "세금 표시 방식",
  "Taxes & how customers pay": "세금과 결제 방법",
  "Taxes & Payments": "세금·결제",
  "Tell us about your Franchise Brand": "프랜차이즈 브랜드를 알려 주세요",
  "Those starter dishes are already on your menu!": "이미 메뉴에 있는 항목입니다!",
  "UPI QR Code on POS & Bills": "POS·계산서의 UPI QR 코드",
  "Venue & Style": "매장·스타일",
  "Venue service style": "매장 서비스 방식",
  "Waiter / Staff POS ordering only": "직원 POS 주문만",
  "Watch the sample bill update live as you pick your tax rule and payment options.":
    "세금과 결제 방법을 고르면 예시 계산서가 바로 바뀝니다.",
  "Where are food & drinks prepared?": "음식과 음료는 어디서 준비하나요?",
  "Which payment methods do you accept at the counter/table?":
    "카운터/테이블에서 어떤 결제를 받나요?",
  "Would you like to add your menu now or later?": "메뉴를 지금 추가할까요, 나중에 할까요?",
  "Yes — Send QR orders straight to Kitchen": "예 — QR 주문을 바로 주방으로",
  "You get a menu link of your own to share on social media, in messages and on maps.":
    "소셜 미디어, 메시지, 지도에 공유할 나만의 메뉴 링크를 드립니다.",
  "Your Business UPI ID (optional — you can also add this later)":
    "사업용 UPI ID (선택 — 나중에 추가 가능)",
  "Your dining space & how guests order": "홀 구성과 주문 방식",
  "Your tables, POS billing, kitchen stations, tax rules, and payment methods will all be ready now. Whenever you're ready, open Menu in the sidebar to scan a paper menu or add dishes.":
    "테이블, POS 계산, 주방, 세금, 결제는 지금 준비됩니다. 준비되면 왼쪽의 메뉴에서 스캔하거나 추가하세요.",
};
