/**
 * Maps English interface texts to their Korean wording, with the whole English sentence as the
 * key. A key has to equal the text used elsewhere character for character, including curly quotes,
 * a closing full stop or the " *" after a field name. The workspace descriptions in workspaces.ts
 * stand here word for word, so a reworded description there needs the same change to its key here.
 * Placeholders such as {x} and {t} are kept by name in the Korean, though their place in the
 * sentence may move. Near twins, such as the two approval notices with "{x}" and "Franchise HQ",
 * are separate entries.
 */
export const TEXTS = {
  "New password should be different from the old password.":
    "새 비밀번호는 이전 비밀번호와 달라야 합니다.",
  "Your new password holds. Other devices are signed out.":
    "새 비밀번호가 적용되었습니다. 다른 기기는 로그아웃되었습니다.",
  "Somebody else has set the password of this account. Sign out and choose “Forgot password?”: what is yours here opens with a password of your own.":
    "이 계정의 비밀번호는 다른 사람이 정했습니다. 로그아웃한 뒤 “비밀번호를 잊으셨나요?”를 선택하세요. 여기 있는 본인 정보는 직접 정한 비밀번호로 열립니다.",
  "Another company has set your password, and could use your account. Choose one that only you know.":
    "다른 회사가 정한 비밀번호라서 그 회사가 이 계정을 쓸 수 있습니다. 본인만 아는 비밀번호를 정하세요.",
  "Save new password": "새 비밀번호 저장",
  "Choose a password of your own": "본인 비밀번호 정하기",
  "Another company has set the password of this account, and could work here in your name. Choose a new password first.":
    "이 계정의 비밀번호는 다른 회사가 정했으므로 그 회사가 여기에서 본인 이름으로 일할 수 있습니다. 먼저 새 비밀번호를 정하세요.",
  "Your present password *": "현재 비밀번호 *",
  "Enter your present password, too": "현재 비밀번호도 입력하세요",
  "This is not your present password. A new one may hold already.":
    "현재 비밀번호가 아닙니다. 새 비밀번호가 이미 적용되었을 수 있습니다.",
  "Too many wrong passwords. Please wait {x} and try again.":
    "잘못된 비밀번호를 너무 많이 입력했습니다. {x} 후에 다시 시도하세요.",
  "To change your own password or login, sign in yourself and enter your present password, too":
    "본인의 비밀번호나 로그인을 바꾸려면 직접 로그인하고 현재 비밀번호도 입력하세요",
  "{x} has switched this off for outlets. {t}": "{x}에서 매장 사용을 꺼 두었습니다. {t}",
  "{x} sets this for every outlet. {t}": "{x}에서 모든 매장에 정한 값입니다. {t}",
  "Access sales figures, daily summary, item velocity, and tax reports.":
    "매출, 일일 요약, 메뉴별 판매, 세금 보고서를 봅니다.",
  "Action centre, shift digest, floor oversight, approvals, reports and team.":
    "할 일, 근무 요약, 홀 현황, 승인, 보고서, 팀.",
  "Ad Market & Auctions": "광고 마켓 및 경매",
  "Add and edit categories, dishes, prices, extras, photos, and descriptions.":
    "카테고리, 메뉴, 가격, 추가 옵션, 사진, 설명을 편집합니다.",
  "Add local specials": "매장 특선 추가",
  "Add outlet-only specials to the menu.": "이 매장만의 특선 메뉴를 추가합니다.",
  "Add staff members, assign roles, and view staff lists.":
    "직원을 추가하고 역할을 정하고 목록을 봅니다.",
  "Adding staff and assigning roles.": "직원 추가와 역할 지정.",
  "Apply manual bill discounts at the till.": "카운터에서 계산서 할인을 적용합니다.",
  "Apply percentage or fixed manual bill discounts.": "계산서에 비율이나 정액 할인을 적용합니다.",
  "Bar / Barista": "바 / 바리스타",
  "Beverage prep tickets, drink availability and counter service.":
    "음료 주문서, 판매 상태, 카운터 서비스.",
  "Bookings & register": "예약 및 방문 명부",
  "Buy ad placements across the platform and trade equipment (fixed price & auctions).":
    "광고 자리를 사고 장비를 거래합니다 (정가·경매).",
  "Buy from local suppliers": "지역 공급처에서 구매",
  "Campaigns, coupons and offers.": "행사, 쿠폰, 혜택.",
  "Cancel or void line items that were already sent to kitchen.":
    "이미 주방에 보낸 항목을 취소합니다.",
  "Car intake and retrieval.": "차량 접수와 출차.",
  "Cash sessions, floats and payouts.": "현금 세션, 준비금, 출금.",
  "Change dish prices at this outlet.": "이 매장의 메뉴 가격을 바꿉니다.",
  "Change loyalty rules": "적립 규칙 변경",
  "Change pay rules": "급여 규칙 변경",
  "Change payment methods": "결제 수단 변경",
  "Change prices": "가격 변경",
  "Change receipt branding": "영수증 디자인 변경",
  "Change role permissions": "역할 권한 변경",
  "Change service workflow": "서비스 흐름 변경",
  "Change tax rates": "세율 변경",
  "Changes are sent to {x} for approval before they take effect.":
    "변경 사항은 {x}의 승인을 받아야 적용됩니다.",
  "Complete navigation across service, guests, menu, reports, staff and settings.":
    "서비스, 고객, 메뉴, 보고서, 직원, 설정까지 전체 메뉴.",
  "Configure hourly/monthly wages, view timesheets, and run payroll disbursements.":
    "시급·월급을 정하고 근무 시간을 보고 급여를 지급합니다.",
  "Counter orders, unpaid bills, UPI/card settlement and cash drawer.":
    "카운터 주문, 미결제 계산서, UPI/카드, 현금함.",
  "Create and submit dine-in, takeaway, and direct orders.":
    "매장, 포장, 직접 주문을 만들고 보냅니다.",
  "Create coupon codes for this outlet only.": "이 매장 전용 쿠폰 코드를 만듭니다.",
  "Create local coupons": "매장 쿠폰 만들기",
  "Create promotional campaigns, coupon codes, and manage loyalty points.":
    "행사와 쿠폰을 만들고 적립을 관리합니다.",
  "Culinary prep: reads kitchen tickets on KDS, bumps prep items, and toggles 86/sold-out.":
    "주방 담당: KDS 주문서를 처리하고 품절을 표시합니다.",
  "Daily Market Seller": "데일리 마켓 판매자",
  "Day-to-day leader: oversees operations, voids, refunds, reports, menu, and staff.":
    "일일 책임자: 운영, 취소, 환불, 보고서, 메뉴, 직원을 관리합니다.",
  "Default tax rate and inclusive/exclusive pricing.": "기본 세율과 세금 포함/별도 가격.",
  "Delivery apps & integrations": "배달앱 및 연동",
  "Design tables, floor zones, seating capacity, and generate QR codes.":
    "테이블, 구역, 좌석을 배치하고 QR 코드를 만듭니다.",
  "Dishes, categories, photos and prices.": "메뉴, 카테고리, 사진, 가격.",
  "Drink prep: manages drink tickets on KDS, marks beverage availability.":
    "바 담당: KDS 음료 주문서와 판매 상태를 관리합니다.",
  "Edit dishes & categories": "메뉴·카테고리 수정",
  "Edit Menu & Pricing": "메뉴 및 가격 편집",
  "Edit what each staff role may do.": "각 역할이 할 수 있는 일을 정합니다.",
  "Expense Tracking": "지출 관리",
  "Floor Plan & QR Codes": "배치도 및 QR 코드",
  "Floor service: takes orders at tables, attends calls, and assists seated guests.":
    "홀 담당: 테이블 주문을 받고 호출과 고객을 응대합니다.",
  "Franchise Commissary & BOM": "프랜차이즈 중앙 주방 및 BOM",
  "Franchise Company Admin (HQ)": "프랜차이즈 본사 관리자",
  "Franchise HQ & Outlet Billing": "프랜차이즈 본사 및 가맹점 청구",
  "Franchisee Partner / Outlet Owner": "가맹점주 / 매장 소유자",
  "Front desk specialist: takes orders, settles bills, and operates the cash drawer.":
    "카운터 담당: 주문, 계산, 현금함을 맡습니다.",
  "Full access to a franchisee outlet: POS, team, ordering ingredients/packaging from HQ commissary, and settling franchise invoices.":
    "가맹 매장 전체 권한: POS, 직원, 본사 발주, 프랜차이즈 청구서 정산.",
  "Full access to Franchise Company HQ: manage franchisees, central commissary, BOMs, multi-option billing, and master menus.":
    "프랜차이즈 본사 전체 권한: 가맹점, 중앙 주방, 레시피, 청구, 마스터 메뉴 관리.",
  "Full unconstrained access to all restaurant settings, finances, and operations.":
    "매장의 모든 설정, 재무, 운영에 대한 전체 권한.",
  "Generate dish photos, videos, descriptions, and allergen extraction via AI.":
    "AI로 메뉴 사진, 영상, 설명, 알레르기 정보를 만듭니다.",
  "Give Discounts": "할인 적용",
  "Give manual discounts": "수동 할인",
  "Guest profiles and history.": "고객 정보와 이용 내역.",
  "Guest records": "고객 기록",
  "Guests, Bookings & Register": "고객, 예약, 출입 명부",
  "Ingredients, counts and purchase orders.": "식재료, 재고 실사, 발주.",
  "Issue refunds on closed / paid bills.": "마감·결제된 계산서를 환불합니다.",
  "Kitchen & bar screens": "주방·바 화면",
  "Kitchen display and preparation queue.": "주방 화면과 조리 대기.",
  "Kitchen display queue, prep timers and 86 / dish availability.":
    "주방 대기열, 조리 시간, 품절 관리.",
  "Kitchen Staff": "주방 직원",
  "Kitchen steps and order flow.": "주방 단계와 주문 흐름.",
  "Live floor, order assistance, kitchen pass, cash drawer and shift team.":
    "실시간 홀, 주문 지원, 주방, 현금함, 근무 팀.",
  "Local devices, printers, kitchen timing and similar.": "매장 기기, 프린터, 주방 시간 등.",
  "Logo, header and footer text on receipts.": "영수증 로고와 머리말·꼬리말.",
  "Loyalty programme": "적립 프로그램",
  "Manage franchisee outlets, territory contracts, royalty/fee billing, master menu sync, and audits.":
    "가맹점, 지역 계약, 로열티·수수료 청구, 본사 메뉴 동기화와 점검을 관리합니다.",
  "Manage ingredients, suppliers, stock counts, and purchase orders.":
    "재료, 공급처, 재고 실사, 발주를 관리합니다.",
  "Manage reservations, guest log, waitlist, and visitor entry register.":
    "예약, 고객 기록, 대기 명단, 출입 명부를 관리합니다.",
  "Manage restaurant branding, tax rates, receipts, hardware, and integrations.":
    "브랜딩, 세율, 영수증, 기기, 연동을 관리합니다.",
  "Mark Dishes Sold Out": "메뉴 품절 처리",
  "Marketing & offers": "마케팅 및 혜택",
  "Needs HQ approval": "본사 승인 필요",
  "No active restaurant": "선택된 매장이 없습니다",
  "Not available to outlets": "매장에서 사용 불가",
  "Open/close cash sessions, accept cash payments, and manage floats.":
    "현금함을 열고 닫고, 현금 결제를 받고, 준비금을 관리합니다.",
  "Operating expenses and vendor bills.": "운영비와 거래처 청구서.",
  "Order or fulfill commissary ingredients & packaging, manage BOM recipes, and receive HQ stock.":
    "중앙 주방의 재료와 포장재를 주문·공급하고, BOM 레시피를 관리하며, 본사 재고를 받습니다.",
  "Ordering ingredients and packaging from the HQ commissary.":
    "본사 중앙 주방에 식재료와 포장재 발주.",
  "Outlet can change": "매장에서 변경 가능",
  "Outlet settings": "매장 설정",
  "Payments & Cash Drawer": "결제 및 현금함",
  "Payroll & Salaries": "급여",
  "Placement & Ad Market": "광고 마켓",
  "Points earning and redemption rules.": "포인트 적립과 사용 규칙.",
  "Points per spend, redemption value and bonuses.": "구매당 포인트, 사용 가치, 보너스.",
  "Process Refunds": "환불 처리",
  "Purchase stock outside the HQ commissary.": "본사 중앙 주방 밖에서 재고를 구매합니다.",
  "Quick 86 / toggle availability of items directly from KDS or menu.":
    "KDS나 메뉴에서 바로 품절 처리합니다.",
  "Read-only (HQ decides)": "보기 전용 (본사 결정)",
  "Reception & Host": "리셉션",
  "Record operating expenses, invoices, and vendor receipts.":
    "운영 지출, 청구서, 거래처 영수증을 기록합니다.",
  "Register vehicle arrivals, record condition photos/videos, and manage vehicle retrieval calls.":
    "차량을 접수하고 상태 사진·영상을 남기고 출차 요청을 처리합니다.",
  "Rename, describe, add or remove dishes.": "메뉴 이름·설명 수정, 추가, 삭제.",
  "Reservations, waitlist and visitor register.": "예약, 대기, 방문 명부.",
  "Reservations, waitlist, door register and table seating.":
    "예약, 대기 명단, 출입 명부, 테이블 안내.",
  "Restaurant Admin / Owner": "매장 관리자 / 오너",
  "Restaurant Settings": "매장 설정",
  "Run local campaigns": "매장 행사 진행",
  "Sales and performance reports.": "매출·실적 보고서.",
  "Sales Reports & Analytics": "매출 보고서 및 분석",
  "Sell products in the Daily Goods Market: catalog, incoming orders, payouts.":
    "데일리 마켓 판매: 상품, 주문, 정산.",
  "Sell wholesale goods or supplies on the platform marketplace.":
    "마켓에서 도매 상품을 판매합니다.",
  "Send SMS / email campaigns to local guests.": "이 매장 고객에게 SMS / 이메일을 보냅니다.",
  "Shift leader: handles table service, cash drawer, discounts, voids, and team assistance.":
    "근무 책임자: 테이블, 현금함, 할인, 취소, 팀 지원을 맡습니다.",
  "Staff Management": "직원 관리",
  "Supplies from HQ": "본사 공급",
  "Swiggy, Zomato, SMS and email connections.": "Swiggy, Zomato, SMS, 이메일 연동.",
  "Table layout, zones and QR codes.": "테이블 배치, 구역, QR 코드.",
  "Tables & floor plan": "테이블 및 배치도",
  "Tables, guest calls, ready dishes at the pass and table orders.":
    "테이블, 고객 호출, 완성된 메뉴, 테이블 주문.",
  "Take Orders (POS & Tables)": "주문 받기 (POS·테이블)",
  "Taking and editing orders at the till and tables.":
    "카운터와 테이블에서 주문을 받고 수정합니다.",
  "Taking payments, UPI and card settlement.": "결제, UPI, 카드 정산.",
  "Trade used restaurant equipment and sponsor promotional placements.":
    "중고 장비를 거래하고 광고를 냅니다.",
  "UPI IDs, card terminals and payment gateways.": "UPI ID, 카드 단말기, 결제 게이트웨이.",
  "Use AI Tools": "AI 도구 사용",
  "Valet Parking & Car Intake": "발렛 주차 및 차량 접수",
  "Vehicle intake, parking bays and guest car retrieval calls.": "차량 접수, 주차 구역, 출차 요청.",
  "View active prep tickets, bump items, and mark food ready.":
    "진행 중인 주문서를 보고 항목을 처리하고 완성으로 표시합니다.",
  "Void Items & Orders": "항목 및 주문 취소",
  "Wage rates, overtime and deductions.": "시급, 초과 근무, 공제.",
  "Wages, timesheets and salary runs.": "임금, 근무 시간, 급여 지급.",
  "You can request a local override.": "이 매장만의 예외를 요청할 수 있습니다.",
  "You can request access.": "사용을 요청할 수 있습니다.",
  "Your HQ does not accept override requests.": "본사에서 예외 요청을 받지 않습니다.",
  "Changes are sent to Franchise HQ for approval before they take effect.":
    "변경 사항은 적용 전에 프랜차이즈 본사 승인을 받습니다.",
};
