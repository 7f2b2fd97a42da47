/**
 * Maps the same kind of English keys to Korean. Word order may differ as long as the marks stay:
 * "Connect the {x} database" begins with {x} here. Numbers are part of both key and text, so a
 * changed rule touches both; the 8 in "At least 8 characters." repeats the minLength of the new
 * password field. Fragments such as "For the account" end in a colon, since the screen puts the
 * account's address right after them.
 */
export const TEXTS = {
  "For the account": "계정:",
  "{t}. Ask for a new one here.": "{t}. 여기서 새로 요청하세요.",
  "📱 Download Android App (APK)": "📱 Android 앱 받기 (APK)",
  "6 Interactive Views": "6가지 체험 화면",
  "All Business Types": "모든 업종",
  "At least 8 characters.": "8자 이상이어야 합니다.",
  "Authenticated internal QA & staging verification against the shared demo Supabase database. Public visitors should use the":
    "공용 데모 데이터베이스로 하는 내부 점검용입니다. 일반 방문자는 여기로:",
  "Authenticating…": "확인 중…",
  "Back to sign in": "로그인으로 돌아가기",
  "Choose a new password": "새 비밀번호를 정하세요",
  "Connect the {x} database": "{x} 데이터베이스 연결",
  "Corporate Chain HQ & Connected Franchisee Store": "체인 본사와 가맹점",
  "Could not request password reset.": "비밀번호 재설정을 요청하지 못했습니다.",
  "Demo data is deleted when your session ends (sign-out, 20 min without an open demo tab, or after 3 hours). Runs 100% locally in this browser.":
    "데모 데이터는 세션이 끝나면 삭제됩니다 (로그아웃, 탭 없이 20분, 또는 3시간 뒤). 모두 이 브라우저에서만 실행됩니다.",
  Dismiss: "닫기",
  "Dizodad Instant Demo": "Dizodad 즉시 데모",
  "Download Android App (APK)": "Android 앱 다운로드 (APK)",
  "Enter a valid email address.": "올바른 이메일 주소를 입력하세요.",
  "Enter your account email to receive a password reset link. Staff accounts using a PIN/username without an email should ask their Restaurant Admin or Manager to reset their password in":
    "재설정 링크를 받을 이메일을 입력하세요. 이메일 없이 PIN이나 사용자 이름을 쓰는 직원은 관리자나 매니저에게 요청하세요:",
  "Explore a private sandbox directly in your browser — no account, no password, and changes affect only your browser.":
    "계정도 비밀번호도 없이 브라우저에서 바로 체험하세요. 변경은 이 브라우저에만 남습니다.",
  "Explore Franchise Roles": "프랜차이즈 역할 체험",
  "Explore Network KPIs, Master Menu & BOM Recipes, HQ Policy Controls, Commissary Supply, Academy LMS, Audits & Royalties.":
    "네트워크 지표, 마스터 메뉴와 레시피, 본사 정책, 공급, 교육, 점검, 로열티를 둘러보세요.",
  "Explore Restaurant Roles": "매장 역할 체험",
  "Food Franchise": "외식 프랜차이즈",
  "Food Franchise Company": "외식 프랜차이즈 회사",
  "HQ + Outlet Views": "본사 + 매장 화면",
  "If an account exists for {x}, a password reset link has been sent.":
    "{x} 계정이 있으면 비밀번호 재설정 링크를 보냈습니다.",
  "Instant Browser Demo": "브라우저 즉시 데모",
  "Instant Demo could not be initialized in this browser. Shared demo accounts are never used as a fallback.":
    "이 브라우저에서 데모를 시작하지 못했습니다. 공용 데모 계정으로 대신하지 않습니다.",
  "Instant Local Sandbox": "즉시 로컬 데모",
  "Internal Demo Sign-In": "내부 데모 로그인",
  "Internal demo Supabase endpoint is not configured in this build.":
    "이 버전에는 내부 데모가 설정되지 않았습니다.",
  "Internal Demo Username or Email": "사용자 이름 또는 이메일",
  "Invalid internal demo username or password.": "사용자 이름이나 비밀번호가 틀렸습니다.",
  "Live Login →": "실제 로그인 →",
  "Open Demo": "데모 열기",
  "Operating System for Modern Restaurants": "현대적인 레스토랑을 위한 운영 시스템",
  "Pick any role below to open its workspace immediately in your private browser sandbox.":
    "아래에서 역할을 고르면 브라우저에서 바로 열립니다.",
  "Reset Local Demo": "데모 초기화",
  "Resetting…": "초기화 중…",
  "Resume Demo": "데모 계속하기",
  "Save and continue": "저장하고 계속",
  "Send link": "링크 보내기",
  "Sign In to Internal Demo DB": "내부 데모에 로그인",
  "Signing in": "로그인 중",
  "Single or Multi-Venue · Bistro, Fine Dining, Café or QSR":
    "단일·다점포 · 비스트로, 파인다이닝, 카페, 패스트푸드",
  "The back-end URL of the {x} environment is empty in its deployment configuration. Set it to the back end's API URL, which is the address of its API gateway and not that of the hosting panel's dashboard, then restart the server.":
    "{x} 환경의 백엔드 URL이 비어 있습니다. 호스팅 관리 화면이 아닌 백엔드 API 주소를 넣고 서버를 다시 시작하세요.",
  "Try Owner, Manager, Cashier, Waiter, Kitchen KDS, and Diner Table QR ordering — complete with Valet, Stock, Payroll & Settings.":
    "대표, 매니저, 캐셔, 서버, 주방, 고객 QR 주문을 체험해 보세요 — 발렛, 재고, 급여, 설정까지.",
  "Unable to reset local sandbox.": "데모를 초기화하지 못했습니다.",
  "Username or Email": "아이디 또는 이메일",
  "This terminal is locked, or a colleague has taken it over. Sign in with your password to change your account.":
    "단말기가 잠겨 있거나 동료가 쓰고 있습니다. 계정을 바꾸려면 비밀번호로 로그인하세요.",
  "Wrong username or password.": "아이디 또는 비밀번호가 올바르지 않습니다.",
  "you@restaurant.com or staff id": "you@restaurant.com 또는 직원 ID",
  "Your browser sandbox has been reset to the clean demonstration baseline.":
    "데모를 처음 상태로 되돌렸습니다.",
  "Your Instant Demo session has ended and all temporary sandbox data was cleared. Select any role below to start a fresh demo.":
    "데모가 끝나 임시 데이터가 삭제되었습니다. 아래에서 역할을 골라 새로 시작하세요.",
  "Your test orders and edits stay private to your device.":
    "시험 주문과 수정은 이 기기에만 남습니다.",
};
