/**
 * Maps the English sentences of the guest account dialogs and notices to their Korean wording. The
 * keys are the English text itself, so a key has to match that wording character for character,
 * down to the emoji, the dashes and the curly quotes. Placeholders such as {n}, {n2}, {x} and {x2}
 * are tied to their values by name, not by position, because Korean often reorders them: "({n} pts
 * total across {n2} guests)" becomes "({n2}명, 총 {n}점)". Notices composed in use-guest-account.ts
 * have their pattern here too: "Applied 50 points discount!" corresponds to "Applied {x} points
 * discount!" with 50 for {x}, so rewording one side means rewording the other.
 */
export const TEXTS = {
  "{n} Loyalty Points Applied": "{n}점 사용됨",
  "{n} points to use here": "여기서 쓸 수 있는 포인트 {n}점",
  "{n} pts ({n2})": "{n}점 ({n2})",
  "{x} · {n} pts": "{x} · {n}점",
  "⚡ 2-Field Express Join: Just enter your Name & Email (or Phone) to earn {n} welcome points immediately!":
    "⚡ 간편 가입: 이름과 이메일(또는 전화번호)만 입력하면 환영 포인트 {n}점을 바로 드립니다!",
  "⚡ 2-Field Express Join: Just enter your Name & Email (or Phone)!":
    "⚡ 빠른 가입: 이름과 이메일(또는 전화번호)만 입력하세요!",
  "⭐ {n} points to use here": "⭐ 여기서 쓸 수 있는 {n}점",
  "🌐 Log in at any restaurant: Enter the Email or Phone you registered at any restaurant on the platform. Your benefits follow this restaurant's active loyalty program.":
    "🌐 어느 매장에서든 등록한 이메일이나 전화번호로 로그인하세요. 혜택은 이 매장의 적립 프로그램을 따릅니다.",
  "1 pt": "1점",
  "1. Your Name *": "1. 이름 *",
  "2. Email or Phone Number *": "2. 이메일 또는 전화번호 *",
  "6-Digit Code": "6자리 코드",
  "6-Digit Code (check your email)": "6자리 코드 (이메일 확인)",
  "Additional Phone (optional)": "추가 전화번호 (선택)",
  "Already have an account?": "이미 계정이 있나요?",
  "Applied {x} points discount!": "{x}점 할인을 적용했습니다!",
  "At Table {x}:": "테이블 {x}:",
  "Available to redeem:": "사용 가능:",
  "Bill is already covered.": "이미 모두 결제되었습니다.",
  "Confirm Password": "비밀번호 확인",
  "Create Account": "계정 만들기",
  "Custom pts (1–{n})": "직접 입력 (1–{n})",
  "Don't have an account yet?": "아직 계정이 없나요?",
  "Email Address, Phone Number, or Username": "이메일, 전화번호 또는 아이디",
  "Email Me a Reset Code": "재설정 코드를 이메일로 받기",
  "Enter the email address on your account and we'll email you a 6-digit code to set a new password.":
    "계정 이메일을 입력하면 새 비밀번호용 6자리 코드를 보내 드립니다.",
  "Express Join & Loyalty": "간편 가입과 적립",
  "Failed to clear points": "포인트를 취소하지 못했습니다",
  "Failed to redeem points": "포인트를 사용하지 못했습니다",
  "Failed to request reset": "재설정을 요청하지 못했습니다",
  "Failed to update password": "비밀번호를 바꾸지 못했습니다",
  "First show that this account is yours: enter the code that we send you, or ask your waiter.":
    "먼저 본인 계정임을 확인해 주세요: 보내 드리는 코드를 입력하거나 직원에게 말씀해 주세요.",
  "Global Pass": "글로벌 패스",
  "Global Rewards": "전체 매장 리워드",
  "Group Club": "그룹 클럽",
  "Group Rewards": "그룹 리워드",
  "Guest Account": "고객 계정",
  "Have a password? (Optional for Express accounts)": "비밀번호가 있나요? (간편 계정은 선택)",
  "Have loyalty points or want to earn on this bill?":
    "포인트가 있거나 이번 계산에서 적립하고 싶으신가요?",
  "Hi, {x}!": "안녕하세요, {x} 님!",
  "Hide optional password": "비밀번호 입력 숨기기",
  "Hide password (optional for Express accounts)": "비밀번호 숨기기 (간편 계정은 선택)",
  "If an account exists for this email, a reset code has been sent.":
    "이 이메일의 계정이 있으면 재설정 코드를 보냈습니다.",
  "Is this account yours?": "본인 계정인가요?",
  "Join in 1 Tap": "한 번에 가입",
  Joining: "가입 중",
  "Leave blank if you joined with Name + Email/Phone":
    "이름 + 이메일/전화로 가입했다면 비워 두세요",
  "Logged out of table session": "테이블에서 로그아웃했습니다",
  "Logging in": "로그인 중",
  "Logging in…": "로그인 중…",
  "Login failed": "로그인하지 못했습니다",
  "Loyalty Points Redemption": "적립 포인트 사용",
  "Minimum {n} points required in account to redeem.": "최소 {n}점이 있어야 사용할 수 있습니다.",
  "Or show your waiter this number:": "또는 직원에게 이 번호를 보여 주세요:",
  "Others may know your number or address. A code shows that it is you: then you see your points and past orders, and can use them.":
    "번호나 이메일은 다른 사람도 알 수 있습니다. 코드로 본인임을 확인하면 포인트와 지난 주문을 보고 쓸 수 있습니다.",
  "Password for next time (optional)": "다음에 쓸 비밀번호 (선택)",
  "Password must be at least 8 characters": "비밀번호는 8자 이상이어야 합니다",
  "Passwords do not match": "비밀번호가 일치하지 않습니다",
  "Please enter the 6-digit code we emailed you": "이메일로 받은 6자리 코드를 입력하세요",
  "Please enter your email": "이메일을 입력하세요",
  "Please enter your email address or phone number": "이메일 또는 전화번호를 입력하세요",
  "Please enter your email, phone number, or username": "이메일, 전화번호 또는 아이디를 입력하세요",
  "Please enter your name": "이름을 입력하세요",
  "Please log in at this table first": "먼저 이 테이블에서 로그인해 주세요",
  "Points discount removed": "포인트 할인을 취소했습니다",
  "Points redemption is paused while {x} is active (as per restaurant policy). You will still earn points on your final spend!":
    "{x} 중에는 매장 정책에 따라 포인트를 쓸 수 없습니다. 최종 금액에 대한 적립은 됩니다!",
  "Pool points with table guests ({n} pts total across {n2} guests)":
    "같은 테이블 고객과 포인트 합치기 ({n2}명, 총 {n}점)",
  "Pooling on": "포인트 합산 중",
  "Quick join": "간편 가입",
  "Redeem Loyalty Points": "적립 포인트 사용",
  "Registration failed": "가입하지 못했습니다",
  "Repeat your password": "비밀번호 다시 입력",
  "Return to Login": "로그인으로 돌아가기",
  "Sample sandbox loyalty diners:": "체험용 적립 고객:",
  "Sample sandbox loyalty diners: {x}": "체험용 샘플 고객: {x}",
  "Saving {n} on this bill": "이 계산서에서 {n} 절약",
  "Send another code": "코드 다시 받기",
  "Send me a code": "코드 받기",
  "Send me occasional special offers and birthday treats from this restaurant (optional — you can change this anytime in your account).":
    "이 매장의 특별 혜택과 생일 선물을 받겠습니다 (선택 — 계정에서 언제든 변경할 수 있습니다).",
  "Sending code…": "코드 보내는 중…",
  "Set a password": "비밀번호 설정",
  "Set a password (optional)": "비밀번호 설정 (선택)",
  "Several codes were sent already. Please wait a quarter of an hour, or ask your waiter.":
    "코드를 이미 여러 번 보냈습니다. 15분 뒤에 다시 하거나 직원에게 말씀해 주세요.",
  "Show my account": "내 계정 보기",
  "Show my saved points": "쌓인 포인트 보기",
  "Sign in to redeem your balance, or create an account in 30 seconds to earn points today!":
    "로그인해 포인트를 사용하거나 30초 만에 가입해 오늘 바로 적립하세요!",
  "The code could not be sent": "코드를 보내지 못했습니다",
  "This account has a password: please enter it.": "비밀번호가 있는 계정입니다. 입력해 주세요.",
  "This code is wrong or too old.": "코드가 틀렸거나 만료되었습니다.",
  "This is a demo: no code is sent. Every guest here opens without a password.":
    "데모라서 코드를 보내지 않습니다. 여기서는 비밀번호 없이 열립니다.",
  "This is no e-mail address": "이메일 주소가 아닙니다",
  "This is no phone number": "전화번호가 아닙니다",
  "This password is wrong.": "비밀번호가 틀렸습니다.",
  "This restaurant can't send e-mail yet. Please ask your waiter.":
    "이 매장은 아직 이메일을 보낼 수 없습니다. 직원에게 말씀해 주세요.",
  "This restaurant can't send text messages right now. Please ask your waiter.":
    "이 매장은 지금 문자를 보낼 수 없습니다. 직원에게 말씀해 주세요.",
  "This takes a password: “Forgot password?” sends you a code to set one. Or ask your waiter.":
    "비밀번호가 필요합니다: “Forgot password?”로 코드를 받아 설정하세요. 또는 직원에게 말씀해 주세요.",
  "Too many tries. Please ask for a new code.": "시도가 너무 많았습니다. 새 코드를 요청해 주세요.",
  "Too many tries. Please wait a quarter of an hour.":
    "시도가 너무 많았습니다. 15분 뒤에 다시 해 주세요.",
  "Universal Customer Login": "고객 로그인",
  "Update Password & Return to Login": "비밀번호 변경 후 로그인으로",
  "VIP Club": "VIP 클럽",
  "We don't know this contact yet. Create an account: it takes a moment.":
    "아직 등록되지 않은 연락처입니다. 잠깐이면 가입할 수 있습니다.",
  "We have sent a code to": "코드를 보낸 곳:",
  "We know you already. Please log in; “Forgot password?” sends you a code to set a password.":
    "이미 등록된 고객입니다. 로그인해 주세요. “Forgot password?”로 비밀번호 설정 코드를 받을 수 있습니다.",
  "Welcome back, {x}!": "{x} 님, 다시 오셨네요!",
  "Welcome points can be used from the second bill on":
    "환영 포인트는 두 번째 계산부터 쓸 수 있습니다",
  "Welcome, {x}! {n} points ready to use": "환영합니다, {x} 님! {n}점을 사용할 수 있습니다",
  "Welcome, {x}! {x2} points are yours, to use from your next bill on":
    "{x} 님, 환영합니다! {x2}점은 다음 계산부터 쓸 수 있습니다",
  "Welcome, {x}! {x2} points ready to use": "{x} 님, 환영합니다! {x2}점을 쓸 수 있습니다",
  "Welcome, {x}! You collect points on this bill":
    "{x}님, 환영합니다! 이 계산서로 포인트가 쌓입니다",
  "You can use your {n} welcome points from your next bill on.":
    "환영 포인트 {n}점은 다음 계산부터 쓸 수 있습니다.",
  "You collect points on this bill. To see and use the points that you have saved, show that the account is yours.":
    "이번 계산으로 포인트가 쌓입니다. 쌓인 포인트를 보고 쓰려면 본인 계정임을 확인해 주세요.",
  "You collect points on this bill. Your waiter can take saved points off it. To see and use them here, set a password first.":
    "이 계산서로 포인트가 쌓입니다. 모은 포인트는 직원이 차감해 드립니다. 여기서 보고 쓰려면 먼저 비밀번호를 설정하세요.",
  "You have an account with a password already. Please log in with it.":
    "비밀번호가 있는 계정이 이미 있습니다. 로그인해 주세요.",
  "You have joined a moment ago. Please log in.": "방금 가입하셨습니다. 로그인해 주세요.",
  "Your account": "내 계정",
  "Your password has been updated! You can now log in.":
    "비밀번호를 바꿨습니다! 이제 로그인하세요.",
  "Your points": "내 포인트",
  "Your session expired — please log in again": "세션이 만료되었습니다 — 다시 로그인하세요",
  "Your session has ended. Please log in again.": "세션이 끝났습니다. 다시 로그인해 주세요.",
  "Your waiter can take them off the bill. To do it yourself, set a password first.":
    "직원이 계산에서 빼 드릴 수 있습니다. 직접 쓰려면 먼저 비밀번호를 설정하세요.",
};
