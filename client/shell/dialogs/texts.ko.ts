/**
 * Korean wording for the workspace dialog, with the same keys as the Hindi table. The placeholders
 * {x} and {t} must survive translation, but they may move within the sentence, as {t} does to the
 * front in the "Viewing" entry.
 */
export const TEXTS = {
  "Currently switched via PIN to {x} ({t}).": "지금 PIN으로 {x}({t}) 님이 사용 중입니다.",
  "Handing this device to another employee?": "다른 직원에게 기기를 넘기나요?",
  "Layout only — your permissions never shrink or expand here.":
    "화면 배치만 바뀌며 권한은 그대로입니다.",
  "Open screen": "화면 열기",
  "Picking a focused workspace brings that role's tools to the top of your sidebar, bottom bar and Today screen while keeping every area you have access to available.":
    "작업 화면을 고르면 그 역할의 도구가 사이드바, 하단 막대, 오늘 화면 위쪽에 놓입니다. 다른 기능도 그대로 쓸 수 있습니다.",
  "Switched to All functions layout": "전체 기능 화면으로 바꿨습니다",
  "Use a 4-digit staff PIN to change the active staff member and their permissions.":
    "4자리 직원 PIN으로 사용 직원과 권한을 바꾸세요.",
  "Viewing {t} workspace layout": "{t} 작업 화면을 보는 중",
  "Workspace view": "작업 공간 보기",
};
