/**
 * Holds the Korean wording of help page phrases, keyed by the full English phrase. Changing a key,
 * even its punctuation, cuts the entry off from whoever asks by the old phrase. Braced names are
 * kept untranslated but placed where Korean grammar wants them, so {n} stands at the start of the
 * English reading time and near the end of the Korean one.
 */
export const TEXTS = {
  "{n} min read": "읽는 데 {n}분",
  "{t}, then save": "{t}. 그다음 저장하세요",
  "Ask a restaurant owner or manager to grant access in Settings → Staff & Access → Role permissions or on your profile in Staff.":
    "대표나 매니저에게 설정 → 직원 및 권한 → 역할 권한이나 직원 프로필에서 권한을 요청하세요.",
  "Choose Managed AI or paste & test your API key":
    "관리형 AI를 고르거나 API 키를 붙여 넣고 테스트하세요",
  "Common questions": "자주 묻는 질문",
  "Create API Key": "API 키 만들기",
  "Features in the App": "앱의 기능",
  "Help & Page Guide": "도움말 및 페이지 안내",
  "How to Activate AI Features (Step-by-Step)": "AI 기능 켜는 방법 (단계별)",
  "Matched to current page: {t}": "현재 페이지 안내: {t}",
  "No guides match “{x}”.": "“{x}”에 맞는 안내가 없습니다.",
  "On this page ·": "이 페이지 ·",
  "Open in Settings": "설정에서 열기",
  "permission needed to open": "이 권한이 있어야 열 수 있습니다:",
  "Permission required": "권한 필요",
  "Practical tips": "실용 팁",
  "Search guides (e.g. AI features, API key, Gemini, valet, happy hour, KDS)…":
    "안내 검색 (예: AI 기능, API 키, 발렛, 해피아워, KDS)…",
  "Search help guides": "도움말 검색",
  "Step-by-step workflow": "단계별 사용법",
  Understood: "알겠습니다",
  "Your current role ({t}) does not include the": "현재 역할({t})에는 다음 권한이 없습니다:",
};
