/**
 * Maps the same English keys as the Hindi table to Korean, under the same export name, so the two
 * are told apart by their module path. A key changed in one table has to change in the other, or
 * one language loses that text. Placeholders keep their names while particles attach to them: {n}
 * becomes "{n}명". Where the particle depends on the last sound of an unknown word, both forms are
 * written, as in "{x}(으)로" and the leading "은(는)" of the manager approval text, which follows a
 * subject shown before it.
 */
export const TEXTS = {
  "(revert to {x})": "({x} 님으로 돌아가기)",
  "{n} Staff Available": "직원 {n}명",
  "{x} runs its tills and kitchen screens on approved devices only. Tell a manager this code:":
    "{x}에서는 승인된 기기만 계산대와 주방 화면을 쓸 수 있습니다. 매니저에게 이 코드를 알려 주세요:",
  "👥 Switch User (Tap Name)": "👥 직원 바꾸기 (이름 선택)",
  "🛡️ Shared Terminal Security · Station automatically locks to prevent unauthorized orders or actions.":
    "🛡️ 공용 단말기 보안 · 무단 주문과 작업을 막기 위해 자동으로 잠깁니다.",
  "Approve it myself": "직접 승인하기",
  "Approved by {x}": "{x} 님이 승인",
  "Authorize Action": "작업 승인",
  "Clear PIN": "PIN 지우기",
  "Currently logged in": "현재 로그인",
  "Demo PINs: {n} (manager) or {n2} (staff)": "데모 PIN: {n} (매니저) 또는 {n2} (직원)",
  "Enter 4-digit PIN": "4자리 PIN 입력",
  "Enter your 4-digit PIN on the number block to resume session or switch user.":
    "계속하거나 사용자를 바꾸려면 4자리 PIN을 입력하세요.",
  "Enter your 4-digit Staff PIN": "직원 PIN 4자리를 입력하세요",
  "Invalid Manager PIN": "매니저 PIN이 올바르지 않습니다",
  "Invalid PIN. Try again.": "PIN이 올바르지 않습니다. 다시 시도하세요.",
  "It is entered under Settings → Receipts & Devices → Paired terminals. This screen opens by itself then.":
    "설정 → 영수증 및 기기 → 연결된 단말기에 입력하면 이 화면이 저절로 열립니다.",
  "Locked by {x}": "{x} 님이 잠금",
  "Manager 4-digit PIN": "매니저 4자리 PIN",
  "Manager PIN Required": "매니저 PIN 필요",
  "Number pad or physical keyboard supported": "숫자판이나 키보드로 입력하세요",
  "requires manager authorization. Ask a manager to enter their 4-digit PIN below.":
    "은(는) 매니저 승인이 필요합니다. 매니저에게 아래에 4자리 PIN을 입력해 달라고 하세요.",
  "Restaurant POS Terminal": "매장 POS 단말기",
  "Shared Station · ID Protection Active": "공용 단말기 · 본인 확인 사용 중",
  "Sign Out Completely": "완전히 로그아웃",
  "Switched station to {x} ({t})": "{x}({t}) 님으로 바꿨습니다",
  "Temporarily hand this shared terminal to another staff member using their 4-digit PIN (this changes the active employee identity and permissions, unlike Workspace layout view).":
    "4자리 PIN으로 이 공용 단말기를 잠시 다른 직원에게 넘깁니다 (화면 배치와 달리 사용 직원과 권한이 바뀝니다).",
  "TERMINAL LOCKED": "단말기 잠김",
  "This device is no longer approved": "이 기기는 더 이상 승인되지 않았습니다",
  "This device waits for approval": "이 기기는 승인을 기다리고 있습니다",
  "Unlocking as {x}": "{x}(으)로 잠금 해제",
  "Verifying PIN...": "PIN 확인 중…",
  "Demo PIN of the signed-in account: {n}": "로그인된 계정의 데모 PIN: {n}",
  "It then offers what both that person and the signed-in account may do. What needs more asks for a manager's PIN.":
    "그러면 그 사람과 로그인된 계정 모두에게 허용된 일만 할 수 있어요. 그 이상은 매니저 PIN이 필요해요.",
  "Wrong password": "비밀번호가 틀렸어요",
  "Back to the signed-in account with its password": "비밀번호로 로그인된 계정으로 돌아가기",
  "Password of {x}": "{x}의 비밀번호",
  "Set your PIN first": "먼저 PIN을 정하세요",
  "Your PIN is saved. The screen opens with it again.":
    "PIN을 저장했어요. 이 PIN으로 화면을 다시 열 수 있어요.",
  "A locked screen opens with a PIN, and you have none yet. Choose four digits that only you know: the screen is locked right after.":
    "잠긴 화면은 PIN으로 열리는데 아직 PIN이 없어요. 본인만 아는 숫자 네 자리를 정하면 바로 화면이 잠겨요.",
};
