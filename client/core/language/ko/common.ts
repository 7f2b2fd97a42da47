/**
 * Holds the Korean for wording shared across the application: demo roles, navigation hints,
 * permissions, role summaries, chain policy notices and parking zones. Some entries are built from
 * others: with "You can request access." as {t}, "{x} has switched this off for outlets. {t}"
 * needs both sentences here, or part of the notice has no Korean. Numbered places keep two names
 * apart when Korean swaps them, as in 'Bay "{x}" added to {x2}', where the zone {x2} comes first.
 * Arriving texts of a language are spread into one flat record, so a key repeated in another
 * Korean table takes whichever value is learned last.
 */
export const COMMON = {
  "Restaurant Operations Area": "매장 운영 화면",
  "This operational section is reserved for restaurant staff. As a market seller or customer, you can manage your products, incoming orders, and catalog in the markets.":
    "매장 직원 전용 화면입니다. 판매자나 고객은 마켓에서 상품과 주문을 관리할 수 있습니다.",
  "Daily Goods Market": "데일리 마켓",
  "Stock tracking is turned off": "재고 관리가 꺼져 있습니다",
  "Your restaurant admin can turn on stock & inventory tracking in Settings.":
    "매장 관리자가 설정에서 재고 관리를 켤 수 있습니다.",
  "Turn on “Stock & inventory tracking” in Settings to count portions and deduct ingredients when dishes are sold.":
    "수량을 세고 판매 시 재료를 차감하려면 “재고 관리”를 켜세요.",
  "Timeout (6s)": "시간 초과 (6초)",
  Unreachable: "연결할 수 없음",
  "The demo could not start in this browser": "이 브라우저에서 데모를 시작하지 못했습니다",
  "This demo session has ended": "이 데모는 끝났습니다",
  "This demo role is not available.": "이 데모 역할은 사용할 수 없습니다.",
  "The demo's data could not be loaded": "데모 데이터를 불러오지 못했습니다",
  "Full Owner Access": "대표 전체 권한",
  "See today's trade, then change the menu, prices, team and every setting.":
    "오늘 매출을 보고 메뉴, 가격, 팀, 모든 설정을 바꿔 보세요.",
  "Floor & Shift Lead": "홀·근무 책임자",
  "Run the shift: floor, bookings, voids and discounts, stock and the day's close.":
    "근무를 운영하세요: 홀, 예약, 취소와 할인, 재고, 마감.",
  "Counter & Billing": "카운터와 계산",
  "Take orders at the counter, split bills, take payments and print receipts.":
    "카운터에서 주문받고, 나눠 계산하고, 결제와 영수증까지.",
  "Seat guests, take orders at the table and send courses to the kitchen.":
    "고객을 안내하고 테이블에서 주문받아 코스를 주방에 보내세요.",
  "Chef Pass Display": "셰프 주방 화면",
  "Work through the tickets, from new to ready, with times and allergies in sight.":
    "신규부터 완료까지 주문서를 처리하며 시간과 알레르기를 한눈에 보세요.",
  "Corporate Franchisor": "프랜차이즈 본사",
  "Compare outlets, set the master menu and policies, and follow royalties and audits.":
    "매장을 비교하고 마스터 메뉴와 정책을 정하고 로열티와 점검을 확인하세요.",
  "Store Partner": "가맹점주",
  "Run one store of the chain with its shared menu, supplies and training.":
    "공용 메뉴, 공급, 교육으로 체인의 한 매장을 운영하세요.",
  "Diner Smartphone View": "고객 휴대폰 화면",
  "{x} · Table 1": "{x} · 테이블 1",
  "Order from the table by phone, call the waiter and pay the bill.":
    "휴대폰으로 주문하고 직원을 부르고 결제하세요.",
  "Daily Market Vendor": "데일리 마켓 판매자",
  "Offer fresh goods to restaurants and handle their orders.":
    "식당에 신선한 상품을 팔고 주문을 처리하세요.",
  Mobile: "모바일",
  Tablet: "태블릿",
  Terminal: "단말기",
  Device: "기기",
  "Local Restaurant Rewards": "매장 자체 적립",
  "Email relay returned HTTP {x}. Ensure public/smtp-relay is deployed on your web host.":
    "메일 중계가 HTTP {x}을(를) 돌려보냈습니다. 서버에 smtp-relay가 있는지 확인하세요.",
  "Custom SMTP": "직접 설정한 SMTP",
  "Dizodad managed email": "Dizodad 관리 이메일",
  "No phone number provided": "전화번호가 없습니다",
  "SMS gateway not configured or disabled (fallback to paper tag)":
    "SMS가 설정되지 않았거나 꺼져 있습니다 (종이 표 사용)",
  "Simulation SMS mode is only available in Demo mode. Select Twilio, Vonage, MessageBird, or Webhook for live SMS delivery.":
    "모의 SMS는 데모에서만 됩니다. 실제 발송은 Twilio, Vonage, MessageBird, Webhook 중에서 고르세요.",
  "Chain & outlets": "체인 및 매장",
  "Menu, supplies & standards": "메뉴, 공급, 표준",
  "Finance, growth & admin": "재무, 성장, 관리",
  "Live shift overview, alerts and next actions": "실시간 근무 현황, 알림, 다음 할 일",
  "Floor plan, seating and table status": "배치도, 착석, 테이블 상태",
  "Take dine-in, takeaway and delivery orders": "매장, 포장, 배달 주문 받기",
  "Settle bills, UPI QR and card transactions": "계산서, UPI QR, 카드 결제",
  "Kitchen & bar prep tickets and 86 toggles": "주방·바 주문서와 품절 처리",
  "Cash drawer float, payouts and Z-report": "준비금, 출금, Z 보고서",
  "Walk-in visitor and door arrival book": "방문자 출입 명부",
  "Table reservations, reminders and waitlist": "테이블 예약, 알림, 대기 명단",
  "Guest directory, loyalty points and reviews": "고객 목록, 적립, 리뷰",
  "Car intake, parking bays and retrieval calls": "차량 접수, 주차 구역, 출차 요청",
  "Categories, dishes, prices, modifiers and photos": "카테고리, 메뉴, 가격, 옵션, 사진",
  "Coupons, happy hours and loyalty campaigns": "쿠폰, 해피아워, 적립 행사",
  "Print table QR codes for guest self-ordering": "고객 셀프 주문용 테이블 QR 인쇄",
  "Sales, taxes, item velocity and performance": "매출, 세금, 메뉴별 판매, 실적",
  "Staff accounts, PINs, shifts and attendance": "직원 계정, PIN, 근무표, 출퇴근",
  "Wages, salary structures, payslips and runs": "임금, 급여 체계, 명세서, 지급",
  "Operating expenses, vendor bills and receipts": "운영 지출, 거래처 청구서, 영수증",
  "Ingredients, stock counts and purchase orders": "재료, 재고 실사, 발주",
  "Daily wholesale goods marketplace and seller portal": "도매 상품 데일리 마켓과 판매자 화면",
  "Promotional placements and equipment exchange": "광고 자리와 장비 거래",
  "Order supplies from HQ, SOPs, audits and invoices": "본사 발주, SOP, 점검, 청구서",
  "Training courses and standard operating manuals": "교육 과정과 운영 매뉴얼",
  "Your profile, attendance, shifts and payslips": "내 프로필, 출퇴근, 근무표, 급여 명세서",
  "Report issues, capture screenshots, track tickets and share feedback":
    "문제 신고, 화면 캡처, 처리 확인, 의견 보내기",
  "Restaurant profile, taxes, printers, kitchen & roles": "매장 정보, 세금, 프린터, 주방, 역할",
  "HQ exceptions, pending override requests and recalls": "본사 예외, 대기 중 요청, 리콜",
  "Business Health": "사업 현황",
  "Chain KPIs, outlet leaderboard and broadcasts": "체인 지표, 매장 순위, 공지",
  Outlets: "매장",
  "Outlets, chain policy rules and override requests": "매장, 체인 정책, 예외 요청",
  "Menu & Products": "메뉴 및 상품",
  "Master menu, dish recipes, pilots and promotions": "마스터 메뉴, 레시피, 시범 판매, 행사",
  Supplies: "공급",
  "Commissary catalog, BOMs, lot recalls and equipment": "공급 품목, 레시피, 리콜, 장비",
  "Training & Standards": "교육 및 표준",
  "Quality audits, CAPAs, SOP manuals and Academy LMS": "품질 점검, 시정 조치, 매뉴얼, 아카데미",
  Finance: "재무",
  "Royalties, invoices, credit limits and clearing": "로열티, 청구서, 신용 한도, 정산",
  Growth: "성장",
  "Franchise leads, territories, NSO gates and agreements": "가맹 문의, 지역, 개점 단계, 계약",
  "HQ Staff": "본사 직원",
  "Corporate HQ team members and roles": "본사 팀원과 역할",
  "Wholesale marketplace and seller portal": "도매 마켓과 판매자 화면",
  "Promotional placements and auctions": "광고 자리와 경매",
  "Your profile and personal settings": "내 프로필과 개인 설정",
  "HQ Settings": "본사 설정",
  "Corporate profile, branding, roles and history": "회사 정보, 브랜딩, 역할, 기록",
  Console: "콘솔",
  "Incoming Payments & Confirmations — Manual UPI QR, UTR verification and gateway payments":
    "입금 확인 — 수동 UPI QR, UTR 확인, 게이트웨이 결제",
  "Support Desk — triage user tickets, screenshots, traces, replies and feedback":
    "지원 데스크 — 요청, 화면 캡처, 답변, 의견",
  Tenants: "입점사",
  Markets: "마켓",
  Audit: "감사",
  "Market View": "마켓 화면",
  Void: "취소",
  'Cashfree did not return a live UPI QR within 10s. Check that "UPI" is enabled in Cashfree Payment Methods and your domain is whitelisted under Developers → Whitelisting.':
    "Cashfree가 10초 안에 UPI QR을 보내지 않았습니다. Cashfree에서 UPI가 켜져 있고 도메인이 허용 목록에 있는지 확인하세요.",
  "No active restaurant": "선택된 매장이 없습니다",
  "Your HQ does not accept override requests.": "본사에서 예외 요청을 받지 않습니다.",
  "Your restaurant": "내 매장",
  "Changes are sent to {x} for approval before they take effect.":
    "변경 사항은 {x}의 승인을 받아야 적용됩니다.",
  "You can request a local override.": "이 매장만의 예외를 요청할 수 있습니다.",
  "{x} sets this for every outlet. {t}": "{x}에서 모든 매장에 정한 값입니다. {t}",
  "You can request access.": "사용을 요청할 수 있습니다.",
  "{x} has switched this off for outlets. {t}": "{x}에서 매장 사용을 꺼 두었습니다. {t}",
  "Create and submit dine-in, takeaway, and direct orders.":
    "매장, 포장, 직접 주문을 만들고 보냅니다.",
  "Give Discounts": "할인 적용",
  "Apply percentage or fixed manual bill discounts.": "계산서에 비율이나 정액 할인을 적용합니다.",
  "Void Items & Orders": "항목 및 주문 취소",
  "Cancel or void line items that were already sent to kitchen.":
    "이미 주방에 보낸 항목을 취소합니다.",
  "Process Refunds": "환불 처리",
  "Issue refunds and reopen closed / paid bills.": "환불하고 마감된 계산서를 다시 엽니다.",
  "Payments & Cash Drawer": "결제 및 현금함",
  "Open/close cash sessions, accept cash payments, and manage floats.":
    "현금함을 열고 닫고, 현금 결제를 받고, 준비금을 관리합니다.",
  "Kitchen & Bar Display (KDS)": "주방·바 화면 (KDS)",
  "Valet Parking & Car Intake": "발렛 주차 및 차량 접수",
  "Register vehicle arrivals, record condition photos/videos, and manage vehicle retrieval calls.":
    "차량을 접수하고 상태 사진·영상을 남기고 출차 요청을 처리합니다.",
  "Mark Dishes Sold Out": "메뉴 품절 처리",
  "Quick 86 / toggle availability of items directly from KDS or menu.":
    "KDS나 메뉴에서 바로 품절 처리합니다.",
  "Guests, Bookings & Register": "고객, 예약, 출입 명부",
  "Manage reservations, guest log, waitlist, and visitor entry register.":
    "예약, 고객 기록, 대기 명단, 출입 명부를 관리합니다.",
  "Edit Menu & Pricing": "메뉴 및 가격 편집",
  "Add and edit categories, dishes, prices, extras, photos, and descriptions.":
    "카테고리, 메뉴, 가격, 추가 옵션, 사진, 설명을 편집합니다.",
  "Floor Plan & QR Codes": "배치도 및 QR 코드",
  "Design tables, floor zones, seating capacity, and generate QR codes.":
    "테이블, 구역, 좌석을 배치하고 QR 코드를 만듭니다.",
  "Manage ingredients, suppliers, stock counts, and purchase orders.":
    "재료, 공급처, 재고 실사, 발주를 관리합니다.",
  "Use AI Tools": "AI 도구 사용",
  "Generate dish photos, videos, descriptions, and allergen extraction via AI.":
    "AI로 메뉴 사진, 영상, 설명, 알레르기 정보를 만듭니다.",
  "Sales Reports & Analytics": "매출 보고서 및 분석",
  "Access sales figures, daily summary, item velocity, and tax reports.":
    "매출, 일일 요약, 메뉴별 판매, 세금 보고서를 봅니다.",
  "Expense Tracking": "지출 관리",
  "Create promotional campaigns, coupon codes, and manage loyalty points.":
    "행사와 쿠폰을 만들고 적립을 관리합니다.",
  "Staff Management": "직원 관리",
  "Add staff members, assign roles, and view staff lists.":
    "직원을 추가하고 역할을 정하고 목록을 봅니다.",
  "Payroll & Salaries": "급여",
  "Configure hourly/monthly wages, view timesheets, and run payroll disbursements.":
    "시급·월급을 정하고 근무 시간을 보고 급여를 지급합니다.",
  "Restaurant Settings": "매장 설정",
  "Manage restaurant branding, tax rates, receipts, hardware, and integrations.":
    "브랜딩, 세율, 영수증, 기기, 연동을 관리합니다.",
  "Full unconstrained access to all restaurant settings, finances, and operations.":
    "매장의 모든 설정, 재무, 운영에 대한 전체 권한.",
  "Day-to-day leader: oversees operations, voids, refunds, reports, menu, and staff.":
    "일일 책임자: 운영, 취소, 환불, 보고서, 메뉴, 직원을 관리합니다.",
  "Shift leader: handles table service, cash drawer, discounts, voids, and team assistance.":
    "근무 책임자: 테이블, 현금함, 할인, 취소, 팀 지원을 맡습니다.",
  "Front desk specialist: takes orders, settles bills, and operates the cash drawer.":
    "카운터 담당: 주문, 계산, 현금함을 맡습니다.",
  "Floor service: takes orders at tables, attends calls, and assists seated guests.":
    "홀 담당: 테이블 주문을 받고 호출과 고객을 응대합니다.",
  "Culinary prep: reads kitchen tickets on KDS, bumps prep items, and toggles 86/sold-out.":
    "주방 담당: KDS 주문서를 처리하고 품절을 표시합니다.",
  "Drink prep: manages drink tickets on KDS, marks beverage availability.":
    "바 담당: KDS 음료 주문서와 판매 상태를 관리합니다.",
  "Sell products in the Daily Goods Market: catalog, incoming orders, payouts.":
    "데일리 마켓 판매: 상품, 주문, 정산.",
  "Buy ad placements across the platform and trade equipment (fixed price & auctions).":
    "광고 자리를 사고 장비를 거래합니다 (정가·경매).",
  "Complete navigation across service, guests, menu, reports, staff and settings.":
    "서비스, 고객, 메뉴, 보고서, 직원, 설정까지 전체 메뉴.",
  "Action centre, shift digest, floor oversight, approvals, reports and team.":
    "할 일, 근무 요약, 홀 현황, 승인, 보고서, 팀.",
  "Live floor, order assistance, kitchen pass, cash drawer and shift team.":
    "실시간 홀, 주문 지원, 주방, 현금함, 근무 팀.",
  "Tables, guest calls, ready dishes at the pass and table orders.":
    "테이블, 고객 호출, 완성된 메뉴, 테이블 주문.",
  "Counter orders, unpaid bills, UPI/card settlement and cash drawer.":
    "카운터 주문, 미결제 계산서, UPI/카드, 현금함.",
  "Kitchen display queue, prep timers and 86 / dish availability.":
    "주방 대기열, 조리 시간, 품절 관리.",
  "Beverage prep tickets, drink availability and counter service.":
    "음료 주문서, 판매 상태, 카운터 서비스.",
  "Reservations, waitlist, door register and table seating.":
    "예약, 대기 명단, 출입 명부, 테이블 안내.",
  "Vehicle intake, parking bays and guest car retrieval calls.": "차량 접수, 주차 구역, 출차 요청.",
  "Could not process the image": "이미지를 처리하지 못했습니다",
  "Online payment is being set up — contact sales: {x}":
    "온라인 결제를 준비 중입니다 — 영업팀에 문의: {x}",
  "Add parking zone": "주차 구역 추가",
  "Create named parking areas (e.g. Front Porch, Basement B1, Overflow Lot) and set bay capacity.":
    "주차 구역(예: 정문 앞, 지하 B1)을 만들고 주차 면수를 정하세요.",
  "Zone name": "구역 이름",
  "Bay capacity": "주차 면수",
  "Auto-create bay labels (optional)": "주차면 이름 자동 생성 (선택)",
  "Colour badge": "색상",
  "Adding zone…": "구역 추가 중…",
  "Add zone": "구역 추가",
  'Bay renamed to "{x}"': '주차면 이름을 "{x}"(으)로 바꿨습니다',
  "Hide inactive zones": "사용 안 하는 구역 숨기기",
  "Show inactive ({x})": "사용 안 함 보기 ({x})",
  "Loading parking zones…": "주차 구역을 불러오는 중…",
  "No active parking zones configured yet. Add your first zone above.":
    "아직 주차 구역이 없습니다. 위에서 추가하세요.",
  'Bay "{x}" added to {x2}': '{x2}에 주차면 "{x}"을(를) 추가했습니다',
  "Named parking bays ({x} active)": "이름 있는 주차면 (사용 중 {x})",
  "Add bay (e.g. VIP-05)": "주차면 추가 (예: VIP-05)",
  "Add bay": "주차면 추가",
  'Bay "{x}" already exists': '주차면 "{x}"이(가) 이미 있습니다',
  Green: "초록",
  "Capacity: {n} {t} ({x})": "면수: {n} {t} ({x})",
  "Customer has no phone number recorded": "고객 전화번호가 없습니다",
  "View active prep tickets, bump items, and mark food ready.":
    "진행 중인 주문서를 보고 항목을 처리하고 완성으로 표시합니다.",
  "Record operating expenses, invoices, and vendor receipts.":
    "운영 지출, 청구서, 거래처 영수증을 기록합니다.",
  "Updated total customer points balance": "갱신된 고객 총 포인트",
  "Number of covers at table": "테이블 인원수",
};
