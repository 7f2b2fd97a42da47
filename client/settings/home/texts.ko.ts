/**
 * Pairs the English texts of the settings home with their Korean wording. The English text is
 * itself the key, so a changed letter, quotation mark or full stop makes it a different key: the
 * two long search hints differ only in the final stop and have separate translations. Placeholders
 * keep their names but may change places: with n = 3 and n2 = 8, "{n} of {n2} ready" becomes "8개 중
 * 3개 준비됨". Some entries are only parts of a sentence, such as "Items marked" and "are mainly for
 * technical setup", so their translations have to read on from one another.
 */
export const TEXTS = {
  "{n} of {n2} ready": "{n2}개 중 {n}개 준비됨",
  "{n} settings in {n2} categories. Items marked":
    "{n2}개 카테고리, 설정 {n}개. 이 표시가 있는 항목은",
  "✓ Applied: {t} → {t2}": "✓ 적용됨: {t} → {t2}",
  "✨ Interactive Onboarding Assistant": "✨ 대화형 시작 도우미",
  "Active session": "현재 매장",
  "All settings": "전체 설정",
  "All venues": "전체 매장",
  "Allow guests to place orders from table QR code": "테이블 QR 주문 허용",
  "Allow overlapping offers to stack on the same bill": "한 계산서에 여러 혜택 중복 허용",
  "are mainly for technical setup — you can usually skip them.":
    "주로 기술 설정용이라 보통 건너뛰어도 됩니다.",
  "Ask AI helper": "AI 도우미에게 묻기",
  Checklist: "체크리스트",
  "Configure AI assistant": "AI 도우미 설정",
  "Confirm & apply": "확인 후 적용",
  "Corporate Franchise HQ Settings:": "프랜차이즈 본사 설정:",
  "Enable loyalty points earning & redemption": "포인트 적립 및 사용 켜기",
  "Find or adjust a setting": "설정 찾기",
  "Franchise Partner Outlet ({x}):": "프랜차이즈 가맹점 ({x}):",
  "Guided Setup Wizard": "설정 도우미",
  "Hide checklist": "체크리스트 숨기기",
  "Kitchen late warnings": "주방 지연 경고",
  "Kitchen screen sound alerts on new tickets": "새 주문 시 주방 화면 알림음",
  "Kitchen ticket amber warning threshold (minutes)": "주문표 노랑 경고 시간 (분)",
  "Kitchen ticket red late threshold (minutes)": "주문표 빨강 지연 시간 (분)",
  "Make active session": "현재 매장으로",
  "No matching settings area found for “{x}”.": "“{x}”에 맞는 설정이 없습니다.",
  "Open Franchise Portal": "프랜차이즈 포털 열기",
  "Outlets & Policies": "매장 및 정책",
  "Pick a coloured category below, or type what you want to change in the search box.":
    "아래 카테고리를 고르거나 바꿀 내용을 검색하세요.",
  "Popular settings": "자주 쓰는 설정",
  "Prefer a friendly question-and-answer setup? The Onboarding Assistant walks you through it step by step.":
    "질문에 답하며 설정하고 싶으신가요? 시작 도우미가 하나씩 안내합니다.",
  "Proposed change — review before applying": "변경 제안 — 적용 전에 확인하세요",
  "Re-run the illustrated Q&A setup assistant with your saved answers.":
    "저장된 답변으로 그림 설정 도우미를 다시 실행합니다.",
  "Recently used": "최근 사용",
  "Require staff to be within restaurant geofence to clock in": "매장 구역 안에서만 출근 가능",
  "Require waiter confirmation on table QR orders": "테이블 QR 주문에 직원 확인 필수",
  "Restaurant name & currency": "매장 이름 및 통화",
  "Search in plain language (for example: “kitchen late warning”, “waiter confirm QR orders”, or “auto print receipt”)":
    "평소 말로 검색하세요 (예: “kitchen late warning”, “auto print receipt”)",
  "Search in plain language (for example: “kitchen late warning”, “waiter confirm QR orders”, or “auto print receipt”).":
    "평소 말로 검색하세요 (예: “주방 지연 경고”, “영수증 자동 인쇄”).",
  "Set up AI helper": "AI 도우미 설정",
  "Settings controlled by your brand show a lock badge and let you request a local change. Printers, stations and clock-in area are yours to set below.":
    "본사가 관리하는 설정에는 자물쇠가 표시되며 변경을 요청할 수 있습니다. 프린터·스테이션·출근 구역은 아래에서 직접 정하세요.",
  "Store-floor sections (tables, kitchen stations, QR ordering, valet and store hardware) only appear on outlets. Manage chain-wide policies in":
    "테이블·스테이션·QR 주문·발레·장비 같은 매장 설정은 각 매장에만 표시됩니다. 체인 전체 정책은 여기서 관리하세요:",
  "UPI & card payments": "UPI 및 카드 결제",
  "Venue setup health": "매장 설정 상태",
  "What would you like to configure?": "무엇을 설정할까요?",
};
