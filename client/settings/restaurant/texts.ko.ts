/**
 * Pairs English interface wording with its Korean text. The keys repeat what the screens say, such
 * as "Choose a valid HH:MM time" in `TimezoneArea`, so a changed wording there needs the same
 * change here, down to punctuation: "Saved branding for {x}." and "✓ Saved branding for {x}" are
 * separate entries. Placeholders in braces stand for inserted values and must keep their names in
 * the translation, though their order may follow Korean grammar. Some keys are only part of a
 * sentence, such as "at {n}% tax.", and their translations have to fit the neighbouring pieces.
 */
export const TEXTS = {
  ", never affecting guests or coworkers.": ", 고객이나 동료에게는 영향이 없습니다.",
  "✓ Saved branding for {x}": "✓ {x}의 브랜딩을 저장했습니다",
  "⭐ Today's specials": "⭐ 오늘의 추천",
  "🎨 Brand accent": "🎨 브랜드 색상",
  "👀 Live preview": "👀 미리보기",
  "💾 Save Branding": "💾 브랜딩 저장",
  "📖 Guest menu colours": "📖 고객 메뉴 색상",
  "🖼️ Restaurant logo": "🖼️ 매장 로고",
  "A miniature of the guest menu with your current (unsaved) choices.":
    "현재(저장 전) 선택으로 본 고객 메뉴입니다.",
  "Add rate": "세율 추가",
  "added on top": "세금 별도",
  "Added tax category “{x}”": "세금 분류 “{x}” 추가됨",
  "Assign on Menu": "메뉴에서 지정",
  "at {n}% tax.": "(세율 {n}%)",
  "Business day starts at": "영업일 시작 시각",
  "Cash Sessions": "현금 마감",
  "Category name (e.g. Alcohol 18%)": "분류 이름 (예: 주류 18%)",
  "Category-specific tax rates": "카테고리별 세율",
  "Changes light/dark theme, compact/comfortable button density and POS top-bar colours":
    "테마, 버튼 간격, 상단 바 색상을 바꿉니다:",
  "Changes your venue logo, brand accent and guest QR menu colours for":
    "매장 로고, 브랜드 색상, 고객 QR 메뉴 색상을 바꿉니다:",
  "Choose a valid HH:MM time": "시간을 HH:MM으로 선택하세요",
  "Colours of the menu your guests see when scanning a table QR code. Reset any colour to return to the default.":
    "테이블 QR을 스캔한 고객이 보는 메뉴 색상입니다. 언제든 기본값으로 되돌릴 수 있습니다.",
  "Controls every clock, order timestamp, kitchen age timer and daily sales boundary for this venue.":
    "매장의 시계, 주문 시각, 주방 타이머, 하루 매출 기준을 정합니다.",
  "Could not add tax rate: {t}": "세율을 추가하지 못했습니다: {t}",
  "Could not delete “{x}”: {t}": "“{x}” 삭제 실패: {t}",
  "Could not read that image. Try a PNG or JPG.":
    "이미지를 읽을 수 없습니다. PNG나 JPG로 시도하세요.",
  "Current local time at venue": "매장 현재 시각",
  "Default tax rate & pricing mode": "기본 세율 및 가격 방식",
  "Default: {x}": "기본값: {x}",
  "Defines how GST / VAT / sales tax is calculated on POS bills, QR orders and financial reports.":
    "POS·QR 주문·보고서의 세금 계산 방식을 정합니다.",
  "Enter a tax percentage between 0 and 100": "0~100 사이의 세율을 입력하세요",
  "Enter a valid tax percentage (0–100)": "올바른 세율을 입력하세요 (0~100)",
  "every guest and printed receipt": "모든 고객과 인쇄 영수증",
  "Failed to save branding: {t}": "브랜딩을 저장하지 못했습니다: {t}",
  "Filter time zones": "시간대 검색",
  "GPS coordinates are pinned; staff clock-in geofence and guest directions use this exact spot.":
    "GPS 위치가 지정되어 출근 구역과 길 안내에 사용됩니다.",
  "Guest Directions": "고객 길 안내",
  "Guest QR Menu": "고객 QR 메뉴",
  "Guest Table QR Menu": "고객 테이블 QR 메뉴",
  "Invalid time zone": "잘못된 시간대",
  "Item card": "메뉴 카드",
  "Itemised Tax Breakdown on Receipts": "영수증의 항목별 세금",
  "Kitchen KDS Timers": "주방 타이머",
  "Late-night sales before {n} count toward the previous trading day.":
    "{n} 이전의 심야 매출은 전날로 계산됩니다.",
  "Live preview: {x}": "미리보기: {x}",
  "Logo & guest QR menu colours": "로고 및 고객 메뉴 색상",
  "Menu background": "메뉴 배경",
  "Menu prices include tax — a 100.00 dish bills the guest 100.00 with tax extracted inside.":
    "메뉴 가격에 세금 포함 — 100.00 메뉴는 100.00을 청구합니다.",
  "Menu text": "메뉴 글자",
  "My Display (personal — only your account)": "내 화면 (개인 — 내 계정에만)",
  "No custom tax categories yet — all dishes use the {n}% default rate.":
    "별도 세금 분류가 없습니다. 모든 메뉴에 기본 세율 {n}%가 적용됩니다.",
  "No map pin is set yet; GPS-verified staff clock-in stays locked until a pin is placed.":
    "지도 핀이 없어 GPS 출근이 잠겨 있습니다.",
  "only for your own login": "내 로그인에만",
  "Open My Display": "내 화면 열기",
  "Optional overrides for dishes taxed differently from your default rate (e.g. Alcohol 18%, Packaged Goods 12%).":
    "기본 세율과 다른 메뉴용입니다 (예: 주류 18%, 포장 상품 12%).",
  "Pins your physical venue on the map for printed receipts, guest directions and GPS staff attendance.":
    "영수증·길 안내·GPS 출근에 쓰는 매장 위치를 지도에 표시합니다.",
  "Please choose an image file (PNG, JPG, WebP…).": "이미지 파일을 선택하세요 (PNG, JPG, WebP…).",
  "PNG or JPG, up to 5 MB.": "PNG 또는 JPG, 최대 5MB.",
  "POS & Bills": "POS 및 계산서",
  "Preview QR Codes": "QR 코드 미리보기",
  "Printed & Digital Receipts": "인쇄·디지털 영수증",
  "Printed on tax invoices & receipts": "세금계산서와 영수증에 인쇄됩니다",
  "Rate %": "세율 %",
  Receipts: "영수증",
  "Receipts & Tax Invoices": "영수증 및 세금계산서",
  "Remove logo": "로고 삭제",
  "Removed “{x}”": "“{x}” 삭제됨",
  "Replace logo": "로고 교체",
  "Restaurant Branding (this page — for everyone)": "매장 브랜딩 (이 페이지 — 모두에게 적용)",
  "Restaurant branding updated": "매장 브랜딩을 변경했습니다",
  "Restaurant name cannot be empty": "매장 이름을 입력하세요",
  "Restaurant profile, currency & locale": "매장 정보·통화·지역",
  "Restaurant time zone": "매장 시간대",
  "Sample money display:": "금액 표시 예:",
  "Saved branding for {x}.": "{x}의 브랜딩을 저장했습니다.",
  "Saved restaurant profile": "매장 정보를 저장했습니다",
  "Saved tax rules": "세금 규칙을 저장했습니다",
  "Saved time zone & business day": "시간대와 영업일을 저장했습니다",
  "Saved venue address & map pin": "매장 주소와 지도 핀을 저장했습니다",
  "Select a valid IANA time zone": "올바른 시간대를 선택하세요",
  "Sets the restaurant logo and colours shown on table QR menus, top navigation badge and receipts.":
    "QR 메뉴, 상단 배지, 영수증의 로고와 색상을 정합니다.",
  "Sets your public venue name, legal invoice entity, currency symbol and number formatting across the app.":
    "매장 이름, 세금계산서 상호, 통화와 숫자 표시를 정합니다.",
  "Shown in the app sidebar & top bar, and at the top of the guest QR menu. Large images are automatically shrunk to 512px.":
    "사이드바·상단 바·고객 메뉴 위에 표시됩니다. 큰 이미지는 512px로 줄입니다.",
  "Staff GPS Clock-in": "직원 GPS 출근",
  "Staff Shifts": "직원 근무",
  "Table QR Checkout": "테이블 QR 계산",
  "Tax is added at checkout": "계산할 때 세금이 추가됩니다",
  "Tax is added at checkout — a 100.00 dish bills 100.00 + tax on top.":
    "세금은 계산 시 추가 — 100.00 메뉴는 100.00 + 세금을 청구합니다.",
  "Tax is included in menu price": "메뉴 가격에 세금이 포함됩니다",
  "Tax Reports": "세금 보고서",
  "That image is larger than 5 MB — please pick a smaller logo.":
    "5MB가 넘는 이미지입니다. 더 작은 로고를 선택하세요.",
  "Time zone & business day cut-off": "시간대 및 영업일 마감 시각",
  "Today & Reports": "오늘 및 보고서",
  "Top Bar Logo": "상단 로고",
  "Upload logo": "로고 올리기",
  "Use this device's zone ({x})": "이 기기의 시간대 사용 ({x})",
  "Used for buttons, prices and highlights on the guest-facing menu.":
    "고객 메뉴의 버튼·가격·강조에 쓰입니다.",
  "Wood-fired · serves 1": "화덕 구이 · 1인분",
  "Worked example: A dish priced at {n} charges the guest": "예: {n} 메뉴의 고객 결제액은",
  "Dishes taxed as “{x}”: {n}. Without it, {n2}% counts for them.":
    "“{x}” 세율의 메뉴: {n}개. 삭제하면 {n2}%가 적용됩니다.",
  "Once this outlet has sold, only the platform can change it.":
    "이 매장에서 판매가 시작되면 플랫폼만 바꿀 수 있습니다.",
  "No dish uses it yet": "아직 쓰는 메뉴 없음",
  "Open each dish on the menu and choose its tax rate under “More options”.":
    "메뉴에서 각 요리를 열고 ‘추가 옵션’에서 세율을 선택하세요.",
};
