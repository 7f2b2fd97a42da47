/**
 * Gives the Korean wording for the account and history screens, looked up by the English text. The
 * keys are the same as in the Hindi table, so a reworded screen text has to be changed in both.
 * Each {x} or {t} of a key must appear in its translation, though its place is free: “Could not
 * restore: {t}” keeps it last, while “Restored previous value for {t}” moves it to the front.
 */
export const TEXTS = {
  "Account type & Franchise HQ conversion": "계정 유형 및 프랜차이즈 본사 전환",
  "After ({x})": "변경 후 ({x})",
  "Audit Trail": "변경 추적",
  "Before ({x})": "변경 전 ({x})",
  "Corporate Franchise HQ": "프랜차이즈 본사",
  "Could not restore: {t}": "되돌리지 못했습니다: {t}",
  "Current account type:": "현재 계정 유형:",
  "Franchise Console (/franchise)": "프랜차이즈 콘솔 (/franchise)",
  "Franchise Partner Outlet": "프랜차이즈 가맹점",
  "Hide diff": "변경 내용 숨기기",
  "Navigation Mode": "메뉴 표시 방식",
  "No settings changes recorded yet for {x}. Any setting you change from now on will appear here with before/after values and a Restore button.":
    "{x}의 설정 변경 기록이 아직 없습니다. 앞으로 바꾸는 설정이 전후 값과 복원 버튼과 함께 여기에 표시됩니다.",
  "Nothing to restore on this entry": "되돌릴 내용이 없습니다",
  "Outlet Governance": "가맹점 관리",
  "Records for every change of a setting when it happened, what changed and how it was before, so that you can take it back.":
    "설정이 언제, 무엇이, 어떻게 바뀌었는지 기록하여 되돌릴 수 있습니다.",
  "Restore previous value": "이전 값 복원",
  "Restored previous value for {t}": "{t}의 이전 값을 복원했습니다",
  "Safe Configuration Rollback": "안전한 되돌리기",
  "Settings change history & one-click restore": "설정 변경 기록 및 복원",
  "Shows what kind of account this is. The conversion of a brand into a Franchise HQ comes with the franchise console.":
    "계정 유형을 보여 줍니다. 프랜차이즈 본사 전환은 프랜차이즈 콘솔과 함께 제공됩니다.",
  "Standalone Restaurant": "단독 매장",
  "View diff": "변경 내용 보기",
};
