/**
 * Maps English messages about AI dish photos and videos to Korean, with the full English sentence
 * as the key, so both must be edited together. Placeholders keep their names in the translation,
 * because {x} and {x2} can stand in one sentence. Korean particles change with the last sound of
 * the word before them, which is unknown for a placeholder; hence the double forms 이(가), 은(는) and
 * 을(를), while 에서 fits after either kind of ending. The menu path is written 설정 → AI 도우미
 * throughout, so a new label has to be changed in many entries. The OpenAI video text leaves out
 * the bracketed remark of its key.
 */
export const TEXTS = {
  "{x} is animating your dish photo — this usually takes 1–3 minutes.":
    "{x}에서 메뉴 사진을 영상으로 만드는 중입니다 — 보통 1–3분 걸립니다.",
  "{x} is currently selected in Settings, and {x2} does not support Dish Photo Generation. Switch your selected provider in Settings → AI assistant to OpenAI, Google Gemini, xAI Grok, or MiniMax.":
    "설정에 {x}이(가) 선택되어 있는데 {x2}은(는) 메뉴 사진을 만들 수 없습니다. 설정 → AI 도우미에서 OpenAI, Google Gemini, xAI Grok, MiniMax 중 하나로 바꾸세요.",
  "{x} is currently selected in Settings, and {x2} does not support video generation. Switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax.":
    "설정에 {x}이(가) 선택되어 있는데 {x2}은(는) 영상을 만들 수 없습니다. 설정 → AI 도우미에서 Google Gemini, xAI Grok, MiniMax 중 하나로 바꾸세요.",
  "AI assistant is turned off in Settings → AI assistant.":
    "설정 → AI 도우미에서 AI가 꺼져 있습니다.",
  "Could not complete dish video generation. Check your video AI key and billing in Settings → AI assistant.":
    "영상을 완성하지 못했습니다. 설정 → AI 도우미에서 영상 AI 키와 결제를 확인하세요.",
  "Could not create the dish photo right now. Check your AI key and balance in Settings → AI assistant, then try again.":
    "지금은 사진을 만들 수 없습니다. 설정 → AI 도우미에서 키와 잔액을 확인하고 다시 시도하세요.",
  "Could not save the {t}: {x}": "{t}을(를) 저장하지 못했습니다: {x}",
  "Could not start dish video generation. Check your video AI key and billing in Settings → AI assistant.":
    "영상 생성을 시작하지 못했습니다. 설정 → AI 도우미에서 영상 AI 키와 결제를 확인하세요.",
  "Creating this dish photo took too long. Please try again in a moment, or switch to a faster image model in Settings → AI assistant.":
    "사진을 만드는 데 너무 오래 걸렸습니다. 잠시 뒤 다시 시도하거나 설정 → AI 도우미에서 더 빠른 모델을 고르세요.",
  "Enter a {x} API key in Settings → AI assistant to generate dish videos in demo mode.":
    "데모에서 영상을 만들려면 설정 → AI 도우미에 {x} API 키를 입력하세요.",
  "OpenAI is currently selected in Settings. OpenAI handles text, menu scanning, and dish photos, but does not offer video generation (OpenAI discontinued its Sora video API on 24 Sep 2026). To create AI videos, switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax.":
    "설정에 OpenAI가 선택되어 있습니다. OpenAI는 텍스트, 메뉴 스캔, 메뉴 사진은 되지만 영상은 만들 수 없습니다. 설정 → AI 도우미에서 Google Gemini, xAI Grok, MiniMax 중 하나로 바꾸세요.",
  "Pick a dish photo to animate first.": "먼저 영상으로 만들 메뉴 사진을 고르세요.",
  "Public Instant Demo runs locally — add a session API key in Settings → AI assistant to generate AI dish photos.":
    "데모는 브라우저에서 실행됩니다 — AI 메뉴 사진을 만들려면 설정 → AI 도우미에 API 키를 추가하세요.",
  "Select a restaurant before generating AI photos.": "AI 사진을 만들려면 먼저 매장을 선택하세요.",
  "Select a restaurant before generating AI videos.": "AI 영상을 만들려면 먼저 매장을 선택하세요.",
  "The AI photo service is temporarily busy right now. Please wait a minute and try again.":
    "AI 사진 서비스가 바쁩니다. 1분 뒤 다시 시도하세요.",
  "The AI video service did not return a job ID. Please try again.":
    "AI 영상 서비스가 작업 번호를 보내지 않았습니다. 다시 시도하세요.",
  "The AI video service is temporarily busy right now. Please wait a minute and try again.":
    "AI 영상 서비스가 바쁩니다. 1분 뒤 다시 시도하세요.",
  "The AI video service took too long to respond. Please try again in a moment.":
    "AI 영상 서비스의 응답이 너무 늦습니다. 잠시 뒤 다시 시도하세요.",
};
