/**
 * Holds the palette's texts in Korean under the same English keys as `texts.hi.ts`, so a key added
 * to one belongs in the other. The wording decides what people find as well as what they read,
 * because `readSearch` compares a query with the English text and with its translation. "Lock
 * terminal screen" is "단말기 잠금" here, so typing "단말기" makes that row "named": the translated title
 * begins with it. A title that starts with another word would rank differently.
 */
export const TEXTS = {
  "”. Try plain words like": "”. 이런 쉬운 말로 찾아보세요:",
  "{t} (Requires Settings permission)": "{t} (설정 권한 필요)",
  "Actions & Workspaces": "작업 및 화면",
  "Capture or upload a screenshot, attach system trace and submit a support ticket":
    "화면을 캡처하거나 올려 지원 요청 보내기",
  "Choose between All functions, Waiter, Kitchen, Cashier, Manager…":
    "전체 기능, 서버, 주방, 캐셔, 매니저… 중 선택",
  "Hand terminal to another staff member with a 4-digit PIN":
    "4자리 PIN으로 다른 직원에게 단말기 넘기기",
  "Help & walkthroughs for this page": "이 페이지 도움말",
  "Help: AI Features & API Key Setup Guide": "도움말: AI 기능과 API 키 설정 안내",
  "How to activate AI, create Gemini/OpenAI/Grok keys, and use all AI tools":
    "AI 켜기, Gemini/OpenAI/Grok 키 만들기, AI 도구 사용법",
  "Immediately lock this shared terminal until a staff PIN is entered":
    "직원 PIN을 입력할 때까지 바로 잠급니다",
  "Jump to page, setting or action": "페이지, 설정, 작업으로 이동",
  "Lock terminal screen": "단말기 잠금",
  "My Display (colours, dark mode & density)": "내 화면 (색, 다크 모드, 간격)",
  "No matching pages, settings or actions for “": "다음에 맞는 화면, 설정, 작업이 없습니다: “",
  "No matching pages, settings or actions for “{x}”. Try plain words like":
    "“{x}”에 맞는 결과가 없습니다. 쉬운 말로 찾아보세요. 예:",
  "Open step-by-step guides and FAQs": "단계별 안내와 자주 묻는 질문 열기",
  Pages: "페이지",
  "Personal theme, accent colour, bar contrast and compact density":
    "테마, 강조 색, 막대 대비, 촘촘한 보기",
  "Prioritise layout for {t} (permissions unchanged)": "{t} 중심으로 배치 (권한은 그대로)",
  "Reorder sidebar & mobile bottom bar icons or reset to default":
    "사이드바와 하단 막대 아이콘 순서 변경 또는 초기화",
  "Report an issue / Create support ticket": "문제 신고 / 지원 요청",
  "Requires Settings permission": "설정 권한 필요",
  "Search pages, settings or actions (e.g. taxes, kitchen timing, UPI, bookings, payroll)…":
    "페이지, 설정, 작업 검색 (예: 세금, 주방 시간, UPI, 예약, 급여)…",
  "Settings require Restaurant Admin permission.": "설정에는 매장 관리자 권한이 필요합니다.",
  "Switch workspace view…": "작업 화면 전환…",
  "Switched to All functions": "전체 기능으로 바꿨습니다",
  "View workspace: {t}": "작업 화면: {t}",
  "Viewing {t} workspace": "{t} 작업 화면을 보는 중",
};
