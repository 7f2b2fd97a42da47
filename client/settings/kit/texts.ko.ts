/**
 * Gives the Korean wording for the same English keys as the Hindi table beside it, so a key added
 * or reworded in one belongs in the other too. The counter after {n} suits any number, which lets
 * the singular and plural keys share a text. In the text for "Request sent to {t}" the particle
 * follows the marker without a space, as Korean spelling wants it; a space put there would show on
 * screen.
 */
export const TEXTS = {
  "{n} unsaved change — fix the highlighted fields first":
    "저장하지 않은 변경 {n}개 — 표시된 항목을 먼저 고치세요",
  "{n} unsaved changes — fix the highlighted fields first":
    "저장하지 않은 변경 {n}개 — 표시된 항목을 먼저 고치세요",
  Affects: "영향 범위",
  "Affects:": "영향 범위:",
  "All changes saved": "모두 저장됨",
  "Ask HQ to approve": "본사에 승인 요청",
  "Controlled by HQ": "본사 관리",
  "Discard & leave": "버리고 나가기",
  "Discard unsaved changes?": "저장하지 않은 변경을 버릴까요?",
  "Fix this": "해결하기",
  "For technical staff": "기술 담당자용",
  "Keep editing": "계속 수정",
  "Needs attention:": "확인 필요:",
  "Not saved": "저장 안 됨",
  "Not saved: {x}. Your edits are kept — try again.":
    "저장 안 됨: {x}. 입력한 내용은 남아 있으니 다시 시도하세요.",
  "Please explain why the outlet needs this (at least 5 characters).":
    "필요한 이유를 적어 주세요 (5자 이상).",
  "Read-only": "읽기 전용",
  "Request from HQ": "본사에 요청",
  "Request override": "예외 요청",
  "Request sent to {t}": "{t}에 요청을 보냈습니다",
  "Send request": "요청 보내기",
  "What changes & who is affected": "변경 내용과 영향받는 사람",
  "What this changes": "변경되는 내용",
  "When off": "끄면",
  "When on": "켜면",
  "Why does the outlet need this?": "왜 필요한가요?",
  "You are asking": "요청 대상:",
  "You have unsaved edits on this page. Leaving now will discard your changes unless you save them first.":
    "저장하지 않은 변경이 있습니다. 저장하지 않고 나가면 사라집니다.",
};
