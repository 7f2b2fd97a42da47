/**
 * Supplies Korean for the demo entry, sign-in, navigation, terminal locking and help screens,
 * keyed by the English sentence. Several entries are fragments that lean on text placed beside
 * them: "에서 {t}(으)로 팀에 초대했습니다." opens with a particle that must attach to a name before it, and
 * the {n} screens entry opens with a full stop that closes the preceding sentence. Others, such as
 * the role permission text, end in a colon so the following name needs no particle. Different
 * English keys may share one Korean wording, as both "Viewing {t} workspace" forms do, so a value
 * cannot be traced back to one key.
 */
export const FRAME = {
  "This could not be opened. Reload the page and try again.":
    "열 수 없습니다. 페이지를 새로고침하고 다시 시도하세요.",
  "Switched to All functions layout": "전체 기능 화면으로 바꿨습니다",
  "Viewing {t} workspace layout": "{t} 작업 화면을 보는 중",
  "Picking a focused workspace brings that role's tools to the top of your sidebar, bottom bar and Today screen while keeping every area you have access to available.":
    "작업 화면을 고르면 그 역할의 도구가 사이드바, 하단 막대, 오늘 화면 위쪽에 놓입니다. 다른 기능도 그대로 쓸 수 있습니다.",
  "Handing this device to another employee?": "다른 직원에게 기기를 넘기나요?",
  "Currently switched via PIN to {x} ({t}).": "지금 PIN으로 {x}({t}) 님이 사용 중입니다.",
  "Use a 4-digit staff PIN to change the active staff member and their permissions.":
    "4자리 직원 PIN으로 사용 직원과 권한을 바꾸세요.",
  "Adjusted {x} ({x2}:1) to {x3} ({x4}:1) to meet the {x5}:1 readability minimum.":
    "읽기 쉽도록 {x} ({x2}:1)을 {x3} ({x4}:1)(으)로 조정했습니다. 최소 {x5}:1이 필요합니다.",
  ". {n} screens have a custom List/Cards choice.":
    ". 화면 {n}개에 목록/카드 보기가 따로 지정되어 있습니다.",
  "6 Interactive Views": "6가지 체험 화면",
  "Single or Multi-Venue · Bistro, Fine Dining, Café or QSR":
    "단일·다점포 · 비스트로, 파인다이닝, 카페, 패스트푸드",
  "Try Owner, Manager, Cashier, Waiter, Kitchen KDS, and Diner Table QR ordering — complete with Valet, Stock, Payroll & Settings.":
    "대표, 매니저, 캐셔, 서버, 주방, 고객 QR 주문을 체험해 보세요 — 발렛, 재고, 급여, 설정까지.",
  "Explore Restaurant Roles": "매장 역할 체험",
  "HQ + Outlet Views": "본사 + 매장 화면",
  "Food Franchise Company": "외식 프랜차이즈 회사",
  "Food Franchise": "외식 프랜차이즈",
  "Corporate Chain HQ & Connected Franchisee Store": "체인 본사와 가맹점",
  "Explore Network KPIs, Master Menu & BOM Recipes, HQ Policy Controls, Commissary Supply, Academy LMS, Audits & Royalties.":
    "네트워크 지표, 마스터 메뉴와 레시피, 본사 정책, 공급, 교육, 점검, 로열티를 둘러보세요.",
  "Explore Franchise Roles": "프랜차이즈 역할 체험",
  "Instant Demo could not be initialized in this browser. Shared demo accounts are never used as a fallback.":
    "이 브라우저에서 데모를 시작하지 못했습니다. 공용 데모 계정으로 대신하지 않습니다.",
  "Unable to reset local sandbox.": "데모를 초기화하지 못했습니다.",
  "Live Sign In": "실제 로그인",
  "Resume Demo": "데모 계속하기",
  "Instant Local Sandbox": "즉시 로컬 데모",
  "Dizodad Instant Demo": "Dizodad 즉시 데모",
  "Pick any role below to open its workspace immediately in your private browser sandbox.":
    "아래에서 역할을 고르면 브라우저에서 바로 열립니다.",
  "Explore a private sandbox directly in your browser — no account, no password, and changes affect only your browser.":
    "계정도 비밀번호도 없이 브라우저에서 바로 체험하세요. 변경은 이 브라우저에만 남습니다.",
  "Your Instant Demo session has ended and all temporary sandbox data was cleared. Select any role below to start a fresh demo.":
    "데모가 끝나 임시 데이터가 삭제되었습니다. 아래에서 역할을 골라 새로 시작하세요.",
  "Your browser sandbox has been reset to the clean demonstration baseline.":
    "데모를 처음 상태로 되돌렸습니다.",
  "All Business Types": "모든 업종",
  "Demo data is deleted when your session ends (sign-out, 20 min without an open demo tab, or after 3 hours). Runs 100% locally in this browser.":
    "데모 데이터는 세션이 끝나면 삭제됩니다 (로그아웃, 탭 없이 20분, 또는 3시간 뒤). 모두 이 브라우저에서만 실행됩니다.",
  "Your test orders and edits stay private to your device.":
    "시험 주문과 수정은 이 기기에만 남습니다.",
  "Resetting…": "초기화 중…",
  "Reset Local Demo": "데모 초기화",
  "Open Demo": "데모 열기",
  "Invalid internal demo username or password.": "사용자 이름이나 비밀번호가 틀렸습니다.",
  "Live Login →": "실제 로그인 →",
  "Internal Demo Sign-In": "내부 데모 로그인",
  "Authenticated internal QA & staging verification against the shared demo Supabase database. Public visitors should use the":
    "공용 데모 데이터베이스로 하는 내부 점검용입니다. 일반 방문자는 여기로:",
  "Instant Browser Demo": "브라우저 즉시 데모",
  "Internal demo Supabase endpoint is not configured in this build.":
    "이 버전에는 내부 데모가 설정되지 않았습니다.",
  "Internal Demo Username or Email": "사용자 이름 또는 이메일",
  "Authenticating…": "확인 중…",
  "Sign In to Internal Demo DB": "내부 데모에 로그인",
  "📱 Download Android App (APK)": "📱 Android 앱 받기 (APK)",
  "Connect the {x} database": "{x} 데이터베이스 연결",
  "The back-end URL of the {x} environment is empty in its deployment configuration. Set it to the back end's API URL, which is the address of its API gateway and not that of the hosting panel's dashboard, then restart the server.":
    "{x} 환경의 백엔드 URL이 비어 있습니다. 호스팅 관리 화면이 아닌 백엔드 API 주소를 넣고 서버를 다시 시작하세요.",
  "{t}. Ask for a new one here.": "{t}. 여기서 새로 요청하세요.",
  "Enter a valid email address.": "올바른 이메일 주소를 입력하세요.",
  "If an account exists for {x}, a password reset link has been sent.":
    "{x} 계정이 있으면 비밀번호 재설정 링크를 보냈습니다.",
  "Could not request password reset.": "비밀번호 재설정을 요청하지 못했습니다.",
  "Enter your account email to receive a password reset link. Staff accounts using a PIN/username without an email should ask their Restaurant Admin or Manager to reset their password in":
    "재설정 링크를 받을 이메일을 입력하세요. 이메일 없이 PIN이나 사용자 이름을 쓰는 직원은 관리자나 매니저에게 요청하세요:",
  "Reset window size": "창 크기 초기화",
  "Move {t} to the top": "{t} 맨 위로",
  "Move {t} up": "{t} 위로",
  "Move {t} down": "{t} 아래로",
  "Float menu window": "메뉴를 창으로 띄우기",
  "Float menu — move & resize freely anywhere on screen":
    "메뉴 띄우기 — 원하는 곳으로 옮기고 크기 조절",
  "Hide sidebar": "사이드바 숨기기",
  "Franchise HQ": "프랜차이즈 본사",
  "Outlet · {x}": "매장 · {x}",
  "Dock to left sidebar": "왼쪽에 고정",
  "Dock to right sidebar": "오른쪽에 고정",
  "Minimize to moveable pill": "작게 접기",
  "Float menu": "메뉴 띄우기",
  "Jump to page, setting or action": "페이지, 설정, 작업으로 이동",
  "No matching pages, settings or actions for “{x}”. Try plain words like":
    "“{x}”에 맞는 결과가 없습니다. 쉬운 말로 찾아보세요. 예:",
  printer: "프린터",
  "late orders": "늦은 주문",
  "Settings require Restaurant Admin permission.": "설정에는 매장 관리자 권한이 필요합니다.",
  "Switched to All functions": "전체 기능으로 바꿨습니다",
  "Viewing {t} workspace": "{t} 작업 화면을 보는 중",
  "Reorder sidebar & mobile bottom bar icons or reset to default":
    "사이드바와 하단 막대 아이콘 순서 변경 또는 초기화",
  "Personal theme, accent colour, bar contrast and compact density":
    "테마, 강조 색, 막대 대비, 촘촘한 보기",
  "Help & walkthroughs for this page": "이 페이지 도움말",
  "Open step-by-step guides and FAQs": "단계별 안내와 자주 묻는 질문 열기",
  "How to activate AI, create Gemini/OpenAI/Grok keys, and use all AI tools":
    "AI 켜기, Gemini/OpenAI/Grok 키 만들기, AI 도구 사용법",
  "Report an issue / Create support ticket": "문제 신고 / 지원 요청",
  "Capture or upload a screenshot, attach system trace and submit a support ticket":
    "화면을 캡처하거나 올려 지원 요청 보내기",
  "Hand terminal to another staff member with a 4-digit PIN":
    "4자리 PIN으로 다른 직원에게 단말기 넘기기",
  "Switch workspace view…": "작업 화면 전환…",
  "Choose between All functions, Waiter, Kitchen, Cashier, Manager…":
    "전체 기능, 서버, 주방, 캐셔, 매니저… 중 선택",
  "Lock terminal screen": "단말기 잠금",
  "Immediately lock this shared terminal until a staff PIN is entered":
    "직원 PIN을 입력할 때까지 바로 잠급니다",
  Pages: "페이지",
  "{t} (Requires Settings permission)": "{t} (설정 권한 필요)",
  "Actions & Workspaces": "작업 및 화면",
  "View workspace: {t}": "작업 화면: {t}",
  "Prioritise layout for {t} (permissions unchanged)": "{t} 중심으로 배치 (권한은 그대로)",
  "This device is no longer approved": "이 기기는 더 이상 승인되지 않았습니다",
  "This device waits for approval": "이 기기는 승인을 기다리고 있습니다",
  "{x} runs its tills and kitchen screens on approved devices only. Tell a manager this code:":
    "{x}에서는 승인된 기기만 계산대와 주방 화면을 쓸 수 있습니다. 매니저에게 이 코드를 알려 주세요:",
  "It is entered under Settings → Receipts & Devices → Paired terminals. This screen opens by itself then.":
    "설정 → 영수증 및 기기 → 연결된 단말기에 입력하면 이 화면이 저절로 열립니다.",
  "Approve it myself": "직접 승인하기",
  "Switched station to {x} ({t})": "{x}({t}) 님으로 바꿨습니다",
  "Temporarily hand this shared terminal to another staff member using their 4-digit PIN (this changes the active employee identity and permissions, unlike Workspace layout view).":
    "4자리 PIN으로 이 공용 단말기를 잠시 다른 직원에게 넘깁니다 (화면 배치와 달리 사용 직원과 권한이 바뀝니다).",
  "Shared Station · ID Protection Active": "공용 단말기 · 본인 확인 사용 중",
  "(revert to {x})": "({x} 님으로 돌아가기)",
  "Verifying PIN...": "PIN 확인 중…",
  "Number pad or physical keyboard supported": "숫자판이나 키보드로 입력하세요",
  "Demo PINs: {n} (manager) or {n2} (staff)": "데모 PIN: {n} (매니저) 또는 {n2} (직원)",
  "👥 Switch User (Tap Name)": "👥 직원 바꾸기 (이름 선택)",
  "{n} Staff Available": "직원 {n}명",
  "🛡️ Shared Terminal Security · Station automatically locks to prevent unauthorized orders or actions.":
    "🛡️ 공용 단말기 보안 · 무단 주문과 작업을 막기 위해 자동으로 잠깁니다.",
  "Set a PIN in your profile first: nobody here could unlock the screen.":
    "먼저 프로필에서 PIN을 설정하세요. 아니면 아무도 잠금을 풀 수 없습니다.",
  "Jump to page, setting or action (Ctrl+K)": "페이지, 설정, 작업으로 이동 (Ctrl+K)",
  "My Display preferences": "내 화면 설정",
  "My Display — theme, colours and density": "내 화면 — 테마, 색, 간격",
  "Help and walkthroughs": "도움말과 안내",
  "Help & module guides": "도움말과 기능 안내",
  "Help & guides": "도움말과 안내",
  "Connecting to server…": "서버에 연결 중…",
  Assisting: "지원 중",
  "SUPPORT MODE:": "지원 모드:",
  "Exit Support →": "지원 종료 →",
  "Viewing Outlet": "보고 있는 매장",
  "Company-Owned COCO": "직영점 COCO",
  "Franchisee FOFO": "가맹점 FOFO",
  "← Return to {t}": "← {t}(으)로 돌아가기",
  "Instant Demo — runs 100% locally in your browser": "즉시 데모 — 이 브라우저에서만 실행됩니다",
  "Internal QA Demo Database": "내부 데모 데이터베이스",
  "You are on the team of {x}": "{x} 팀에 들어왔습니다",
  "Invitation declined": "초대를 거절했습니다",
  "invites you to its team as {t}.": "에서 {t}(으)로 팀에 초대했습니다.",
  "Franchisee Outlet": "가맹 매장",
  "Wholesale Seller": "도매 판매자",
  "This role could not be opened.": "이 역할을 열지 못했습니다.",
  "Local browser sandbox reset to clean baseline": "데모를 처음 상태로 되돌렸습니다",
  "The sandbox could not be reset.": "데모를 초기화하지 못했습니다.",
  "Reset Sandbox": "데모 초기화",
  "No guides match “{x}”.": "“{x}”에 맞는 안내가 없습니다.",
  Locked: "잠김",
  "On this page ·": "이 페이지 ·",
  "{n} min read": "읽는 데 {n}분",
  "This screen is not part of the installed version yet. The guide tells what it is for.":
    "이 화면은 아직 설치된 버전에 없습니다. 안내에서 용도를 볼 수 있습니다.",
  "Open in Settings": "설정에서 열기",
  "How to Activate AI Features (Step-by-Step)": "AI 기능 켜는 방법 (단계별)",
  "Step-by-step workflow": "단계별 사용법",
  "Features in the App": "앱의 기능",
  "Practical tips": "실용 팁",
  "Common questions": "자주 묻는 질문",
  "Help & Page Guide": "도움말 및 페이지 안내",
  "Matched to current page: {t}": "현재 페이지 안내: {t}",
  "Permission required": "권한 필요",
  Understood: "알겠습니다",
  "Your current role ({t}) does not include the": "현재 역할({t})에는 다음 권한이 없습니다:",
  "permission needed to open": "이 권한이 있어야 열 수 있습니다:",
  "Ask a restaurant owner or manager to grant access in Settings → Staff & Access → Role permissions or on your profile in Staff.":
    "대표나 매니저에게 설정 → 직원 및 권한 → 역할 권한이나 직원 프로필에서 권한을 요청하세요.",
  "Search guides (e.g. AI features, API key, Gemini, valet, happy hour, KDS)…":
    "안내 검색 (예: AI 기능, API 키, 발렛, 해피아워, KDS)…",
  "Search help guides": "도움말 검색",
  "Search pages, settings or actions (e.g. taxes, kitchen timing, UPI, bookings, payroll)…":
    "페이지, 설정, 작업 검색 (예: 세금, 주방 시간, UPI, 예약, 급여)…",
  "Search pages, settings and actions": "페이지, 설정, 작업 검색",
  "My Display (colours, dark mode & density)": "내 화면 (색, 다크 모드, 간격)",
  "Choose Managed AI or paste & test your API key":
    "관리형 AI를 고르거나 API 키를 붙여 넣고 테스트하세요",
};
