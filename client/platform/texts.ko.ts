/**
 * Maps English interface texts of the platform area to Korean, keyed by the full English text. A
 * key must match its source character for character: "🍽️ Single Venue" includes the emoji and "👑
 * Platform Owner:" the colon. An edit to an English label therefore needs the same edit to the key
 * here and in the Hindi table, which lists the same keys in the same order.
 */
export const TEXTS = {
  "Min Points": "최소 포인트",
  "Restaurant Admin (Owner / Full Control)": "레스토랑 관리자 (소유자 / 전체 권한)",
  "Franchise HQ Admin": "프랜차이즈 본사 관리자",
  "Franchise Admin": "프랜차이즈 관리자",
  "Franchisee Owner": "가맹점주",
  "Manager (POS, Menu, Floor, Shifts)": "매니저 (POS, 메뉴, 매장, 근무)",
  "Cashier (Billing & Cash)": "계산원 (계산서 및 현금)",
  "Waiter (Tables & Orders)": "웨이터 (테이블 및 주문)",
  "Bar (Drinks KDS)": "바 (음료 KDS)",
  "Platform Superadmin": "플랫폼 최고 관리자",
  "Unrestricted control over all tenants, finances, marketplace settings, team members, and global system configuration.":
    "모든 고객, 재무, 마켓 설정, 팀원, 전체 시스템 설정을 제한 없이 관리합니다.",
  "Platform Support Specialist": "플랫폼 지원 담당자",
  "Enter Support Mode for restaurants, assist tenants with password resets & staff configuration, moderate listings & products.":
    "레스토랑 지원 모드로 들어가 비밀번호 재설정과 직원 설정을 돕고, 게시물과 상품을 검토합니다.",
  "Platform Financial Officer": "플랫폼 재무 담당자",
  "Manage seller disbursements, trigger payout batches, monitor platform revenue streams, and configure payment gateways.":
    "판매자 지급을 관리하고, 일괄 지급을 실행하고, 플랫폼 수익을 확인하고, 결제 게이트웨이를 설정합니다.",
  "No Platform Access": "플랫폼 접근 권한 없음",
  "Standard restaurant operator or guest without platform-wide command center permissions.":
    "플랫폼 전체 권한이 없는 일반 레스토랑 운영자 또는 손님입니다.",
  "Platform Admin": "플랫폼 관리자",
  "Platform Support": "플랫폼 지원",
  "Platform Finance": "플랫폼 재무",
  "Standard User": "일반 사용자",
  "🏛️ Franchise Brand": "🏛️ 프랜차이즈 브랜드",
  "🏢 Multi-Outlet Group": "🏢 다점포 그룹",
  "🍽️ Single Venue": "🍽️ 단일 매장",
  "🟢 LIVE PRODUCTION SERVER": "🟢 실제 운영 서버",
  "🧪 DEMO SANDBOX SERVER": "🧪 데모 서버",
  "👑 Platform Owner:": "👑 플랫폼 소유자:",
  "🧪 Switch to Demo Server": "🧪 데모 서버로 전환",
  "🟢 Switch to Live Server": "🟢 운영 서버로 전환",
  "Switch to Demo Database with sample records": "샘플 기록이 있는 데모 데이터베이스로 전환",
  "Switch to Live Production Database": "실제 운영 데이터베이스로 전환",
  "Platform admin areas": "플랫폼 관리 영역",
  "Dashboard, reports & audit history": "대시보드, 보고서, 감사 기록",
  "Platform-wide numbers, pending work and system health at a glance.":
    "플랫폼 전체 수치, 대기 중인 작업, 시스템 상태를 한눈에 봅니다.",
  "Analytics & Reports": "분석 및 보고서",
  "Revenue, growth and usage reports across all restaurants.":
    "모든 레스토랑의 매출, 성장, 사용 보고서입니다.",
  "Who changed what, and when — across every tenant.":
    "모든 고객에서 누가, 무엇을, 언제 바꾸었는지 봅니다.",
  "Restaurants, staff, support & rewards": "레스토랑, 직원, 지원, 리워드",
  "Restaurants & Staff": "레스토랑 및 직원",
  "Create, edit and support restaurant accounts, outlets and their users.":
    "레스토랑 계정, 매장, 사용자를 만들고, 수정하고, 지원합니다.",
  "Support Desk": "지원 데스크",
  "Answer support tickets raised by restaurants.": "레스토랑이 올린 지원 티켓에 답합니다.",
  "Network-wide diner rewards shared across participating restaurants.":
    "참여 레스토랑이 함께 쓰는 네트워크 전체 손님 리워드입니다.",
  Money: "자금",
  "Incoming payments & seller payouts": "들어오는 결제 및 판매자 지급",
  "Payment Confirmations": "결제 확인",
  "Approve manual UPI payments (UTR numbers) and watch incoming money live.":
    "수동 UPI 결제(UTR 번호)를 승인하고 들어오는 돈을 실시간으로 봅니다.",
  "Seller Payouts & Fees": "판매자 지급 및 수수료",
  "Marketplace escrow, seller payouts, and ad and listing fees.":
    "마켓 에스크로, 판매자 지급, 광고 및 등록 수수료입니다.",
  "Marketplace & Ads": "마켓 및 광고",
  "Suppliers, auctions & ad placements": "공급업체, 경매, 광고 위치",
  Marketplaces: "마켓",
  "Wholesale suppliers, equipment listings and auctions.": "도매 공급업체, 장비 등록, 경매입니다.",
  "Placements & Ads": "광고 위치 및 광고",
  "Ad slots shown on guest menus, bills, POS and staff screens.":
    "손님 메뉴, 계산서, POS, 직원 화면에 표시되는 광고입니다.",
  "Features, team, AI, email & database": "기능, 팀, AI, 이메일, 데이터베이스",
  "Global Modules": "전체 모듈",
  "Turn platform features on or off for every restaurant.": "모든 레스토랑의 기능을 켜거나 끕니다.",
  "Platform Team": "플랫폼 팀",
  "People who can access this admin console and what they may do.":
    "이 콘솔에 들어올 수 있는 사람과 그 권한입니다.",
  "AI Prompts": "AI 프롬프트",
  "Shared AI prompt templates used by restaurant AI tools.":
    "레스토랑 AI 도구가 함께 쓰는 프롬프트입니다.",
  "Email, Branding & Database": "이메일, 브랜드, 데이터베이스",
  "Outgoing email server, platform branding, database status and backups.":
    "발신 메일 서버, 플랫폼 브랜드, 데이터베이스 상태와 백업입니다.",
  "System Map": "시스템 지도",
  "Visual map of how restaurants, franchises, marketplaces and data connect.":
    "레스토랑, 프랜차이즈, 마켓, 데이터가 어떻게 연결되는지 보여 주는 지도입니다.",
};
