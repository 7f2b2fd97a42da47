export const TEXTS = {
  "{x} has switched this off for outlets. {t}": "{x}에서 매장 사용을 꺼 두었습니다. {t}",
  "{x} sets this for every outlet. {t}": "{x}에서 모든 매장에 정한 값입니다. {t}",
  "Access sales figures, daily summary, item velocity, and tax reports.":
    "매출, 일일 요약, 메뉴별 판매, 세금 보고서를 봅니다.",
  "Action centre, shift digest, floor oversight, approvals, reports and team.":
    "할 일, 근무 요약, 홀 현황, 승인, 보고서, 팀.",
  "Ad Market & Auctions": "광고 마켓 및 경매",
  "Add and edit categories, dishes, prices, extras, photos, and descriptions.":
    "카테고리, 메뉴, 가격, 추가 옵션, 사진, 설명을 편집합니다.",
  "Add staff members, assign roles, and view staff lists.":
    "직원을 추가하고 역할을 정하고 목록을 봅니다.",
  "Apply percentage or fixed manual bill discounts.": "계산서에 비율이나 정액 할인을 적용합니다.",
  "Bar / Barista": "바 / 바리스타",
  "Beverage prep tickets, drink availability and counter service.":
    "음료 주문서, 판매 상태, 카운터 서비스.",
  "Buy ad placements across the platform and trade equipment (fixed price & auctions).":
    "광고 자리를 사고 장비를 거래합니다 (정가·경매).",
  "Cancel or void line items that were already sent to kitchen.":
    "이미 주방에 보낸 항목을 취소합니다.",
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
  "Create promotional campaigns, coupon codes, and manage loyalty points.":
    "행사와 쿠폰을 만들고 적립을 관리합니다.",
  "Culinary prep: reads kitchen tickets on KDS, bumps prep items, and toggles 86/sold-out.":
    "주방 담당: KDS 주문서를 처리하고 품절을 표시합니다.",
  "Daily Market Seller": "데일리 마켓 판매자",
  "Day-to-day leader: oversees operations, voids, refunds, reports, menu, and staff.":
    "일일 책임자: 운영, 취소, 환불, 보고서, 메뉴, 직원을 관리합니다.",
  "Delivery apps & integrations": "배달앱 및 연동",
  "Design tables, floor zones, seating capacity, and generate QR codes.":
    "테이블, 구역, 좌석을 배치하고 QR 코드를 만듭니다.",
  "Drink prep: manages drink tickets on KDS, marks beverage availability.":
    "바 담당: KDS 음료 주문서와 판매 상태를 관리합니다.",
  "Edit Menu & Pricing": "메뉴 및 가격 편집",
  "Expense Tracking": "지출 관리",
  "Floor Plan & QR Codes": "배치도 및 QR 코드",
  "Floor service: takes orders at tables, attends calls, and assists seated guests.":
    "홀 담당: 테이블 주문을 받고 호출과 고객을 응대합니다.",
  "Franchise Commissary & BOM": "프랜차이즈 중앙 주방 및 BOM",
  "Franchise HQ & Outlet Billing": "프랜차이즈 본사 및 가맹점 청구",
  "Front desk specialist: takes orders, settles bills, and operates the cash drawer.":
    "카운터 담당: 주문, 계산, 현금함을 맡습니다.",
  "Full unconstrained access to all restaurant settings, finances, and operations.":
    "매장의 모든 설정, 재무, 운영에 대한 전체 권한.",
  "Generate dish photos, videos, descriptions, and allergen extraction via AI.":
    "AI로 메뉴 사진, 영상, 설명, 알레르기 정보를 만듭니다.",
  "Give Discounts": "할인 적용",
  "Guests, Bookings & Register": "고객, 예약, 출입 명부",
  "Issue refunds and reopen closed / paid bills.": "환불하고 마감된 계산서를 다시 엽니다.",
  "Kitchen display queue, prep timers and 86 / dish availability.":
    "주방 대기열, 조리 시간, 품절 관리.",
  "Kitchen Staff": "주방 직원",
  "Live floor, order assistance, kitchen pass, cash drawer and shift team.":
    "실시간 홀, 주문 지원, 주방, 현금함, 근무 팀.",
  "Manage franchisee outlets, territory contracts, royalty/fee billing, master menu sync, and audits.":
    "가맹점, 지역 계약, 로열티·수수료 청구, 본사 메뉴 동기화와 점검을 관리합니다.",
  "Manage ingredients, suppliers, stock counts, and purchase orders.":
    "재료, 공급처, 재고 실사, 발주를 관리합니다.",
  "Manage reservations, guest log, waitlist, and visitor entry register.":
    "예약, 고객 기록, 대기 명단, 출입 명부를 관리합니다.",
  "Manage restaurant branding, tax rates, receipts, hardware, and integrations.":
    "브랜딩, 세율, 영수증, 기기, 연동을 관리합니다.",
  "Mark Dishes Sold Out": "메뉴 품절 처리",
  "No active restaurant": "선택된 매장이 없습니다",
  "Open/close cash sessions, accept cash payments, and manage floats.":
    "현금함을 열고 닫고, 현금 결제를 받고, 준비금을 관리합니다.",
  "Order or fulfill commissary ingredients & packaging, manage BOM recipes, and receive HQ stock.":
    "중앙 주방의 재료와 포장재를 주문·공급하고, BOM 레시피를 관리하며, 본사 재고를 받습니다.",
  "Payments & Cash Drawer": "결제 및 현금함",
  "Payroll & Salaries": "급여",
  "Placement & Ad Market": "광고 마켓",
  "Process Refunds": "환불 처리",
  "Quick 86 / toggle availability of items directly from KDS or menu.":
    "KDS나 메뉴에서 바로 품절 처리합니다.",
  "Reception & Host": "리셉션",
  "Record operating expenses, invoices, and vendor receipts.":
    "운영 지출, 청구서, 거래처 영수증을 기록합니다.",
  "Register vehicle arrivals, record condition photos/videos, and manage vehicle retrieval calls.":
    "차량을 접수하고 상태 사진·영상을 남기고 출차 요청을 처리합니다.",
  "Reservations, waitlist, door register and table seating.":
    "예약, 대기 명단, 출입 명부, 테이블 안내.",
  "Restaurant Admin / Owner": "매장 관리자 / 오너",
  "Restaurant Settings": "매장 설정",
  "Sales Reports & Analytics": "매출 보고서 및 분석",
  "Sell products in the Daily Goods Market: catalog, incoming orders, payouts.":
    "데일리 마켓 판매: 상품, 주문, 정산.",
  "Sell wholesale goods or supplies on the platform marketplace.":
    "마켓에서 도매 상품을 판매합니다.",
  "Shift leader: handles table service, cash drawer, discounts, voids, and team assistance.":
    "근무 책임자: 테이블, 현금함, 할인, 취소, 팀 지원을 맡습니다.",
  "Staff Management": "직원 관리",
  "Tables, guest calls, ready dishes at the pass and table orders.":
    "테이블, 고객 호출, 완성된 메뉴, 테이블 주문.",
  "Trade used restaurant equipment and sponsor promotional placements.":
    "중고 장비를 거래하고 광고를 냅니다.",
  "Use AI Tools": "AI 도구 사용",
  "Valet Parking & Car Intake": "발렛 주차 및 차량 접수",
  "Vehicle intake, parking bays and guest car retrieval calls.": "차량 접수, 주차 구역, 출차 요청.",
  "View active prep tickets, bump items, and mark food ready.":
    "진행 중인 주문서를 보고 항목을 처리하고 완성으로 표시합니다.",
  "Void Items & Orders": "항목 및 주문 취소",
  "You can request a local override.": "이 매장만의 예외를 요청할 수 있습니다.",
  "You can request access.": "사용을 요청할 수 있습니다.",
  "Your HQ does not accept override requests.": "본사에서 예외 요청을 받지 않습니다.",
};
