/**
 * Maps the English wording of the AI help, settings, key setup and error messages to Korean, as
 * plain data with no logic. A key has to equal the English text character for character, including
 * dashes, arrows, emoji and places, so rewording an English sentence means changing its key too.
 * Each place in a key must return in its value under the same name, though the order may differ:
 * "{x} key, not {x2}" puts {x2} first in Korean. Forms such as 이(가) fit names ending in a vowel or
 * a consonant. Fragments like "Think of an" are parts of one sentence, so translate neighbouring
 * pieces together.
 */
export const ASSISTANT = {
  "AI assistant is not set up yet": "AI 도우미가 아직 설정되지 않았습니다",
  "Configure Simple Managed AI or Advanced Provider mode in Settings.":
    "설정에서 Simple Managed AI나 Advanced Provider 모드를 고르세요.",
  "AI settings": "AI 설정",
  "{x} rejected the API key. Check that it is copied correctly and still active.":
    "{x}에서 API 키를 거절했습니다. 바르게 복사했는지, 아직 유효한지 확인하세요.",
  "Your {x} account has no credit or quota left for this. Add credit, then try again.":
    "{x} 계정에 크레딧이나 할당량이 없습니다. 충전하고 다시 시도하세요.",
  "{x} is limiting requests right now. Wait a minute and try again.":
    "{x}에서 요청을 제한하고 있습니다. 1분 뒤 다시 시도하세요.",
  "this model": "이 모델",
  "Your {x} plan does not include {x2}. Upgrade the plan for this key.":
    "{x} 요금제에 {x2}이(가) 없습니다. 이 키의 요금제를 올리세요.",
  "This {x} key can't use the model. Pick another model in AI settings.":
    "이 {x} 키로는 이 모델을 쓸 수 없습니다. AI 설정에서 다른 모델을 고르세요.",
  "{x} refused the request (safety filter). Try different wording or another photo.":
    "{x}에서 거절했습니다 (안전 필터). 다른 표현이나 사진으로 시도하세요.",
  "{x} did not accept the request.": "{x}에서 요청을 받지 않았습니다.",
  "{x} took too long to answer. Please try again.": "{x}의 응답이 너무 늦습니다. 다시 시도하세요.",
  "{x} finished but returned no result. Please try again.":
    "{x}에서 결과를 주지 않았습니다. 다시 시도하세요.",
  "{x} could not complete the request.": "{x}에서 요청을 완료하지 못했습니다.",
  "A demo keeps no keys": "데모에서는 키를 저장하지 않습니다",
  "Select a restaurant first.": "먼저 매장을 선택하세요.",
  "Your role does not include AI tools permission.": "내 역할에는 AI 도구 권한이 없습니다.",
  "AI assistant is turned off in Settings.": "설정에서 AI 도우미가 꺼져 있습니다.",
  "Checking Managed AI status…": "관리형 AI 상태 확인 중…",
  "Managed AI server relay (/ai-gateway) is not reachable on this host.":
    "이 서버에서 관리형 AI(/ai-gateway)에 연결할 수 없습니다.",
  "Managed AI is not configured on this server yet (deploy/ai-managed.env). Switch to Advanced Provider mode or configure the server key.":
    "이 서버에 관리형 AI가 설정되지 않았습니다 (deploy/ai-managed.env). Advanced Provider 모드로 바꾸거나 서버 키를 설정하세요.",
  "No session API key entered yet — add one in Settings → AI assistant.":
    "아직 API 키가 없습니다 — 설정 → AI 도우미에서 추가하세요.",
  "No provider API key saved on the server yet — configure it in Settings → AI assistant.":
    "서버에 저장된 API 키가 없습니다 — 설정 → AI 도우미에서 설정하세요.",
  "{x} is currently selected in Settings, and {x2} does not support Dish Photo Generation. Switch your selected provider in Settings → AI assistant to OpenAI, Google Gemini, xAI Grok, or MiniMax.":
    "설정에 {x}이(가) 선택되어 있는데 {x2}은(는) 메뉴 사진을 만들 수 없습니다. 설정 → AI 도우미에서 OpenAI, Google Gemini, xAI Grok, MiniMax 중 하나로 바꾸세요.",
  "Select a restaurant before generating AI photos.": "AI 사진을 만들려면 먼저 매장을 선택하세요.",
  "Public Instant Demo runs locally — add a session API key in Settings → AI assistant to generate AI dish photos.":
    "데모는 브라우저에서 실행됩니다 — AI 메뉴 사진을 만들려면 설정 → AI 도우미에 API 키를 추가하세요.",
  "AI assistant is turned off in Settings → AI assistant.":
    "설정 → AI 도우미에서 AI가 꺼져 있습니다.",
  "Pick a dish photo to animate first.": "먼저 영상으로 만들 메뉴 사진을 고르세요.",
  "Enter a {x} API key in Settings → AI assistant to generate dish videos in demo mode.":
    "데모에서 영상을 만들려면 설정 → AI 도우미에 {x} API 키를 입력하세요.",
  "Select a restaurant before generating AI videos.": "AI 영상을 만들려면 먼저 매장을 선택하세요.",
  "Could not start dish video generation. Check your video AI key and billing in Settings → AI assistant.":
    "영상 생성을 시작하지 못했습니다. 설정 → AI 도우미에서 영상 AI 키와 결제를 확인하세요.",
  "The AI video service did not return a job ID. Please try again.":
    "AI 영상 서비스가 작업 번호를 보내지 않았습니다. 다시 시도하세요.",
  "Could not complete dish video generation. Check your video AI key and billing in Settings → AI assistant.":
    "영상을 완성하지 못했습니다. 설정 → AI 도우미에서 영상 AI 키와 결제를 확인하세요.",
  "{x} is animating your dish photo — this usually takes 1–3 minutes.":
    "{x}에서 메뉴 사진을 영상으로 만드는 중입니다 — 보통 1–3분 걸립니다.",
  "{x} is currently selected in Settings, and {x2} does not support video generation. Switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax.":
    "설정에 {x}이(가) 선택되어 있는데 {x2}은(는) 영상을 만들 수 없습니다. 설정 → AI 도우미에서 Google Gemini, xAI Grok, MiniMax 중 하나로 바꾸세요.",
  "Creating this dish photo took too long. Please try again in a moment, or switch to a faster image model in Settings → AI assistant.":
    "사진을 만드는 데 너무 오래 걸렸습니다. 잠시 뒤 다시 시도하거나 설정 → AI 도우미에서 더 빠른 모델을 고르세요.",
  "The AI photo service is temporarily busy right now. Please wait a minute and try again.":
    "AI 사진 서비스가 바쁩니다. 1분 뒤 다시 시도하세요.",
  "Could not create the dish photo right now. Check your AI key and balance in Settings → AI assistant, then try again.":
    "지금은 사진을 만들 수 없습니다. 설정 → AI 도우미에서 키와 잔액을 확인하고 다시 시도하세요.",
  "The AI video service took too long to respond. Please try again in a moment.":
    "AI 영상 서비스의 응답이 너무 늦습니다. 잠시 뒤 다시 시도하세요.",
  "The AI video service is temporarily busy right now. Please wait a minute and try again.":
    "AI 영상 서비스가 바쁩니다. 1분 뒤 다시 시도하세요.",
  "Could not reach the AI gateway. Check your internet connection.":
    "AI 서비스에 연결하지 못했습니다. 인터넷을 확인하세요.",
  "Could not save the {t}: {x}": "{t}을(를) 저장하지 못했습니다: {x}",
  "Your AI service took too long to respond. Try switching to a faster model {x}":
    "AI 응답이 너무 늦습니다. 더 빠른 모델로 바꿔 보세요 {x}",
  "The AI service is temporarily busy right now. Your AI key is fine — please wait a minute and try again.":
    "AI 서비스가 잠시 바쁩니다. 키는 정상입니다 — 1분 뒤 다시 시도하세요.",
  "The uploaded menu photo is too large. Please try a smaller photo or scan one page at a time.":
    "메뉴 사진이 너무 큽니다. 더 작은 사진으로 하거나 한 쪽씩 스캔하세요.",
  "Your session or AI access could not be verified. Please refresh the page or check Settings → AI assistant.":
    "로그인이나 AI 권한을 확인하지 못했습니다. 새로고침하거나 설정 → AI 도우미를 확인하세요.",
  "Could not get a clear response from the AI service. Please check your internet connection and try again, or verify your AI key in Settings → AI assistant.":
    "AI에서 제대로 된 응답을 받지 못했습니다. 인터넷을 확인하고 다시 시도하거나 설정 → AI 도우미에서 키를 확인하세요.",
  "The AI service could not finish this request. Open Settings → AI assistant to check your AI key and selected model, then try again.":
    "AI가 요청을 마치지 못했습니다. 설정 → AI 도우미에서 키와 모델을 확인하고 다시 시도하세요.",
  "your AI provider": "AI 제공업체",
  "Your {x} account has no balance left (or billing is not turned on yet). Open {x2} Billing to add a small credit (e.g. $5), wait 1 minute, and try again.":
    "{x} 계정에 잔액이 없거나 결제가 켜져 있지 않습니다. {x2} 결제 화면에서 조금 충전하고(예: $5) 1분 뒤 다시 시도하세요.",
  'Your {x} AI key was not accepted (it may have a typo or was deleted). Open Settings → AI assistant to paste a working key, or click "How to get an AI Key?" for help.':
    "{x} AI 키가 거절되었습니다 (오타이거나 삭제됨). 설정 → AI 도우미에 올바른 키를 붙여 넣으세요.",
  "Your {x} account hit its temporary speed limit. Please wait 30–60 seconds and try again.":
    "{x} 계정의 속도 제한에 걸렸습니다. 30–60초 뒤 다시 시도하세요.",
  "Could not query live models from {x}.": "{x}에서 모델 목록을 받지 못했습니다.",
  "Could not load live models from {x}.": "{x}에서 모델 목록을 불러오지 못했습니다.",
  "Could not reach the server to list {x} models.":
    "{x} 모델 목록을 위해 서버에 연결하지 못했습니다.",
  "Could not reach {x}. Check your internet connection.":
    "{x}에 연결하지 못했습니다. 인터넷을 확인하세요.",
  "{x} can't be called directly from the browser, and the AI relay (ai-proxy) is not installed on this server yet.":
    "{x}은(는) 브라우저에서 직접 부를 수 없고, 이 서버에 AI 중계(ai-proxy)가 없습니다.",
  "Photos only: GPT Image 2.6 / GPT Image 1 (can restyle your photo). OpenAI shut down its Sora video API on 24 Sep 2026 — for videos pick Gemini, Grok or MiniMax.":
    "사진만: GPT Image 2.6 / GPT Image 1 (내 사진 보정 가능). 영상은 Gemini, Grok, MiniMax 중에서 고르세요.",
  "Photos: Gemini 3 Pro Image / Flash Image / Nano Banana (can restyle your photo). Videos: Gemini Omni 1.1 Flash — needs a key from a project with billing (Tier 1 or higher); the Free Tier has no video quota.":
    "사진: Gemini 3 Pro Image / Flash Image / Nano Banana (내 사진 보정 가능). 영상: Gemini Omni 1.1 Flash — 결제가 켜진 프로젝트의 키가 필요하며 무료 등급에는 영상이 없습니다.",
  "Photos: Grok Imagine (can restyle your photo). Videos: Grok Imagine Video animates your dish photo.":
    "사진: Grok Imagine (내 사진 보정 가능). 영상: Grok Imagine Video로 메뉴 사진을 움직입니다.",
  "Photos: image-01 creates a new photo from the description. Videos: Hailuo animates your dish photo.":
    "사진: image-01이 설명으로 새 사진을 만듭니다. 영상: Hailuo가 메뉴 사진을 움직입니다.",
  "A restaurant must be selected first.": "먼저 매장을 선택해야 합니다.",
  "Unsupported AI task.": "지원하지 않는 AI 작업입니다.",
  "Invalid AI task input.": "AI 작업 입력이 올바르지 않습니다.",
  "Public Instant Demo runs locally in your browser — enter a personal session API key in Settings → AI assistant to test live AI prompts.":
    "데모는 브라우저에서 실행됩니다 — AI를 써 보려면 설정 → AI 도우미에 API 키를 입력하세요.",
  "Add a session API key in Settings → AI assistant to run AI tasks in demo mode.":
    "데모에서 AI를 쓰려면 설정 → AI 도우미에 API 키를 추가하세요.",
  "AI gateway (/ai-gateway) is not deployed on this server yet.":
    "이 서버에는 아직 AI 서비스(/ai-gateway)가 없습니다.",
  "Could not parse AI output.": "AI 응답을 읽지 못했습니다.",
  "Answer withheld: the AI draft included figure(s) not present in your report facts ({x}).":
    "답변을 보류했습니다: 보고서에 없는 숫자가 있습니다 ({x}).",
  "Prep notes withheld: the AI draft included quantities not present in your calculated prep figures ({x}).":
    "준비 메모를 보류했습니다: 계산에 없는 수량이 있습니다 ({x}).",
  "No restaurant selected": "선택된 매장이 없습니다",
  "Could not save AI settings: {x}": "AI 설정을 저장하지 못했습니다: {x}",
  "{x} on server ({x2}). Leave blank to keep it, or paste a new key below to replace it.":
    "{x}이(가) 서버에 있습니다 ({x2}). 그대로 두려면 비워 두고, 바꾸려면 아래에 새 키를 붙여 넣으세요.",
  "{x} key saved": "{x} 키 저장됨",
  "Tentative estimates only — providers set their own rates & free tiers.":
    "대략적인 금액입니다 — 요금과 무료 등급은 제공업체가 정합니다.",
  "What is an AI API Key?": "AI API 키란?",
  "Think of an": "이렇게 생각하세요:",
  "like a private password that lets Dizodad talk directly to Google, OpenAI, xAI, or MiniMax on your behalf. You pay the AI company directly only for what you use —":
    "는 Dizodad가 Google, OpenAI, xAI, MiniMax와 직접 통신하게 해 주는 개인 비밀번호입니다. 쓴 만큼만 AI 회사에 직접 냅니다 —",
  ", and your key is stored securely on our server (never exposed to staff browsers).":
    ", 키는 서버에 안전하게 보관되며 직원 브라우저에는 보이지 않습니다.",
  "Dizodad adds 0% markup": "Dizodad 추가 요금 0%",
  "key works for Paper Menu Scanning, Dish Descriptions, Translations, Receipt OCR, and AI Dish Photos.":
    "키 하나로 메뉴 스캔, 설명, 번역, 영수증 인식, 메뉴 사진이 됩니다.",
  "Quick Cost & Capability Comparison (Tentative Estimates)": "비용·기능 비교 (추정)",
  "Step-by-Step Setup & Direct Account Links": "단계별 설정과 바로가기",
  "Final Step inside Dizodad": "Dizodad에서 마지막 단계",
  "→ pick your provider → paste your copied key → click":
    "→ 제공업체 선택 → 복사한 키 붙여넣기 → 누르기:",
  "to confirm it works → click": "작동 확인 → 누르기:",
  ". You are ready to scan paper menus and generate dish photos!":
    ". 이제 메뉴를 스캔하고 사진을 만들 수 있습니다!",
  "Advanced Provider mode": "Advanced Provider 모드",
  "Save AI settings": "AI 설정 저장",
  "Starter Cost": "시작 비용",
  "Scan 5-Page Paper Menu": "종이 메뉴 5쪽 스캔",
  "AI Dish Photo (each)": "AI 메뉴 사진 (장당)",
  Features: "기능",
  "Best Start": "첫 시작 추천",
  "📷 Menu Scan": "📷 메뉴 스캔",
  "🖼️ Photos": "🖼️ 사진",
  "🎬 Videos": "🎬 영상",
  "1. Open {x} Account ↗": "1. {x} 계정 열기 ↗",
  "2. Create API Key ↗": "2. API 키 만들기 ↗",
  "Billing / Usage ↗": "결제 / 사용량 ↗",
  "Key format:": "키 형식:",
  "Choose {x}": "{x} 선택",
  "Checking your AI key and balance…": "AI 키와 잔액 확인 중…",
  "💳 Add credit / open billing ↗": "💳 충전 / 결제 화면 열기 ↗",
  "Technical details (optional)": "기술 정보 (선택)",
  "Save for this session": "이번 세션에만 저장",
  "See plain-English steps, direct account links, and tentative costs per provider (Google Gemini has a free tier).":
    "제공업체별로 쉬운 단계, 바로가기, 예상 비용을 보세요 (Google Gemini는 무료 등급 있음).",
  "New to AI API keys?": "API 키가 처음인가요?",
  "🔑 How to get an AI Key?": "🔑 AI 키 받는 방법",
  "It is stored only in this browser, is never shared with other testers, and is deleted automatically when you log out. Requests are routed with quota checks and secret redaction.":
    "이 브라우저에만 저장되고 다른 체험자와 공유되지 않으며 로그아웃하면 삭제됩니다.",
  "Demo account — your key is private to this session.": "데모 계정 — 키는 이 세션에만 있습니다.",
  "Keys saved here for": "여기 저장한 키의 대상:",
  "are stored in the server-side vault (never returned to browsers) and shared through the authorized AI gateway for permitted staff.":
    "— 서버에 안전하게 보관되며(브라우저로 보내지 않음) 권한 있는 직원이 함께 씁니다.",
  "this restaurant": "이 매장",
  "AI assistant tools are turned off. Staff can still enter dishes, CSV imports, expenses, stock counts, and reports manually without any AI calls.":
    "AI 도구가 꺼져 있습니다. 메뉴, CSV, 지출, 재고, 보고서는 AI 없이 직접 입력할 수 있습니다.",
  "⚠️ You have unsaved changes — click": "⚠️ 저장하지 않은 변경이 있습니다 — 누르세요:",
  "below to activate": "아래에서 적용",
  "Turned off": "꺼짐",
  "Default · zero API keys in browser; uses Dizodad server relay & daily quotas.":
    "기본값 · 브라우저에 키 없음, Dizodad 서버와 일일 한도 사용.",
  "Bring your own provider key (stored server-side with redaction).":
    "직접 받은 제공업체 키 사용 (서버에 보관).",
  "Bring your own API key in private browser session memory.":
    "직접 받은 API 키를 이 브라우저 세션에만 보관.",
  "Hide active AI assistant tools across Menu, Expenses, Stock & Reports.":
    "메뉴, 지출, 재고, 보고서에서 AI 도구를 숨깁니다.",
  "Set up Text AI": "텍스트 AI 설정",
  "Set up Image & video AI": "이미지·영상 AI 설정",
  "{x} API key": "{x} API 키",
  "Get a key ↗": "키 받기 ↗",
  "That looks like a {x} key, but {x2} is selected.":
    "{x} 키로 보이는데 {x2}이(가) 선택되어 있습니다.",
  "Not configured on server": "서버에 설정되지 않음",
  "Managed AI isn't switched on for this server, so AI tools need your own API key from an AI provider.":
    "이 서버는 관리형 AI가 꺼져 있어 직접 받은 API 키가 필요합니다.",
  "It takes about 2 minutes: choose Advanced Provider mode, create a key with Google Gemini (free tier), OpenAI, xAI Grok, MiniMax or OpenRouter, paste it, click Test and save. Staff never see AI buttons that don't work in the meantime.":
    "2분이면 됩니다: Advanced Provider 모드를 고르고 Google Gemini(무료 등급), OpenAI, xAI Grok, MiniMax, OpenRouter 중 한 곳에서 키를 만들어 붙여 넣고 테스트한 뒤 저장하세요. 그때까지 직원에게는 AI 버튼이 보이지 않습니다.",
  "🔑 How to get an API key": "🔑 API 키 받는 방법",
  "Technical details for the server administrator": "서버 관리자를 위한 기술 정보",
  "Dish Photo & Video Generation AI": "메뉴 사진·영상 생성 AI",
  "Creates new AI food photos and dish videos (not used for reading paper menus).":
    "새 음식 사진과 영상을 만듭니다 (종이 메뉴 읽기에는 쓰지 않음).",
  "Image and video AI provider": "이미지·영상 AI 제공업체",
  "Use the same {x} key as Text AI": "텍스트 AI와 같은 {x} 키 사용",
  "Click Refresh to query live image/video models from {x}.":
    "새로고침을 누르면 {x}의 이미지/영상 모델을 불러옵니다.",
  "Text / Photo → Image model (creates dish photos)": "텍스트 / 사진 → 이미지 모델 (메뉴 사진)",
  "Photo → Video model (animates dish photos)": "사진 → 영상 모델",
  "Your AI Provider & Key (Universal Setup)": "AI 제공업체와 키",
  "Text, Vision & Paper Menu Scan AI": "텍스트·사진 인식·메뉴 스캔 AI",
  "Pick one provider and paste one key. Dizodad automatically chooses universal multimodal models that handle menu photo scanning, dish research, descriptions, receipts, and dish photos.":
    "제공업체 하나를 고르고 키 하나만 넣으세요. 메뉴 스캔, 설명, 영수증, 메뉴 사진에 맞는 모델을 Dizodad가 자동으로 고릅니다.",
  "Powers paper menu photo scanning, online dish research, descriptions, receipt OCR, and report Q&A.":
    "종이 메뉴 스캔, 메뉴 조사, 설명, 영수증 인식, 보고서 질문에 쓰입니다.",
  "Text AI provider": "텍스트 AI 제공업체",
  "✨ Universal Automatic Models Active — No manual model selection needed":
    "✨ 모델 자동 선택 사용 중",
  "Menu Photo Scanning, OCR & Text:": "메뉴 사진 스캔·텍스트:",
  "· Dish Photos:": "· 메뉴 사진:",
  "· Dish Videos:": "· 메뉴 영상:",
  "Not supported on {x}": "{x} 미지원",
  "Not offered by {x}": "{x}에서 제공하지 않음",
  "{x} handles text, dish photos & videos, but cannot read paper menu photos — pick OpenAI or Google Gemini for Paper Menu Scanning.":
    "{x}은(는) 텍스트, 메뉴 사진, 영상은 되지만 종이 메뉴 사진은 읽지 못합니다 — 스캔에는 OpenAI나 Google Gemini를 고르세요.",
  "Note:": "참고:",
  "Using 2026 defaults ({x})": "2026 기본값 사용 ({x})",
  "Click Refresh to query all live models available on your {x} account.":
    "새로고침을 누르면 {x} 계정에서 쓸 수 있는 모델을 모두 불러옵니다.",
  "✨ Use Automatic Universal Models": "✨ 모델 자동 선택 사용",
  "Text → Text model (descriptions, research, Q&A)": "텍스트 → 텍스트 모델 (설명, 조사, 질문)",
  "Image & PDF → Text model (Paper Menu Scan & OCR)": "이미지·PDF → 텍스트 모델 (메뉴 스캔)",
  "choose OpenAI, Google Gemini, or xAI Grok to scan paper menu photos & receipts.":
    "메뉴 사진과 영수증을 스캔하려면 OpenAI, Google Gemini, xAI Grok 중에서 고르세요.",
  "Image → Text not supported on {x}:": "{x}은(는) 이미지 → 텍스트 미지원:",
  "The easiest start: an ordinary Google account is enough, and it is good at menu scanning, photos and videos.":
    "가장 쉬운 시작: 일반 Google 계정이면 되고 메뉴 스캔, 사진, 영상에 좋습니다.",
  "Free tier available (no card needed to start)": "무료 등급 있음 (카드 없이 시작)",
  "Free tier, or < ₹1 (~$0.01) for a 5-page menu": "무료, 또는 5쪽에 < ₹1 (~$0.01)",
  "Create an API key there. It begins with AIza.": "거기서 API 키를 만드세요. AIza로 시작합니다.",
  "Copy it, come back to Dizodad, switch to Advanced Provider mode and paste it.":
    "복사해서 Dizodad로 돌아와 Advanced Provider 모드로 바꾸고 붙여 넣으세요.",
  "High-Accuracy Vision & Photos": "정확한 인식과 사진",
  "Very accurate menu reading and studio-grade dish photos.":
    "메뉴를 매우 정확하게 읽고 스튜디오급 사진을 만듭니다.",
  "Create an OpenAI Platform account. Its billing is separate from a chat subscription.":
    "OpenAI Platform 계정을 만드세요. 채팅 구독과 요금이 따로입니다.",
  "Add payment details and load $5 of prepaid credit.": "결제 수단을 등록하고 $5를 충전하세요.",
  "Create a new secret key. It begins with sk-.": "새 비밀 키를 만드세요. sk-로 시작합니다.",
  "Copy it at once, because OpenAI shows it only once, and paste it into Dizodad.":
    "한 번만 보여 주므로 바로 복사해 Dizodad에 붙여 넣으세요.",
  "Fast Vision, Photos & Videos": "빠른 인식, 사진, 영상",
  "Fast menu scanning, plus dish photos and short promotional videos.":
    "빠른 메뉴 스캔에 메뉴 사진과 짧은 홍보 영상까지.",
  "Add a small prepaid balance under billing.": "결제 화면에서 조금 충전하세요.",
  "Create an API key. It begins with xai-.": "API 키를 만드세요. xai-로 시작합니다.",
  "Copy it and paste it into Dizodad.": "복사해서 Dizodad에 붙여 넣으세요.",
  "Budget Photos & Videos": "저렴한 사진과 영상",
  "Low-cost dish photos and videos. To read menu photos, pair it with Gemini or OpenAI.":
    "저렴한 메뉴 사진과 영상. 메뉴 사진을 읽으려면 Gemini나 OpenAI와 함께 쓰세요.",
  "Small pay-as-you-go top-up": "소액 충전식",
  "Not supported for photo/PDF scanning (text only)": "사진/PDF 스캔 미지원 (텍스트만)",
  "Sign up on the MiniMax platform and verify the account.":
    "MiniMax에 가입하고 계정을 인증하세요.",
  "Add a small credit balance.": "조금 충전하세요.",
  "Create an interface key and copy it.": "인터페이스 키를 만들어 복사하세요.",
  "Paste it under the image and video AI (or the text AI) in Dizodad.":
    "Dizodad의 이미지·영상 AI(또는 텍스트 AI)에 붙여 넣으세요.",
  "1 Key → 100+ AI Models": "키 1개 → AI 모델 100개 이상",
  "One account for models of many makers. Text and menu scanning only.":
    "여러 회사의 모델을 한 계정으로. 텍스트와 메뉴 스캔만 됩니다.",
  "Free models available, or ~$5 (~₹420) top-up": "무료 모델 있음, 또는 ~$5 (~₹420) 충전",
  "Free to ~₹2 (~$0.02) depending on chosen model": "모델에 따라 무료 ~ ₹2 (~$0.02)",
  "Text & menu scanning only (no photo generation)": "텍스트·메뉴 스캔만 (사진 생성 안 됨)",
  "Create a key. It begins with sk-or-.": "키를 만드세요. sk-or-로 시작합니다.",
  "Copy it and paste it into Dizodad under the text AI.":
    "복사해서 Dizodad의 텍스트 AI에 붙여 넣으세요.",
  "That looks like a {x} key, not {x2}. Switch provider or paste the right key.":
    "{x2} 키가 아니라 {x} 키로 보입니다. 제공업체를 바꾸거나 맞는 키를 붙여 넣으세요.",
  "Enter your {x} API key before saving, or pick a provider that already has a ✓ saved key.":
    "저장하기 전에 {x} API 키를 입력하거나 ✓ 저장된 키가 있는 제공업체를 고르세요.",
  "Could not save AI settings": "AI 설정을 저장하지 못했습니다",
  "AI assistant turned off": "AI 도우미를 껐습니다",
  "Text AI": "텍스트 AI",
  "Image & video AI": "이미지·영상 AI",
  "{t} isn't set up yet. Add a key in Settings → AI assistant.":
    "{t}이(가) 아직 설정되지 않았습니다. 설정 → AI 도우미에서 키를 추가하세요.",
  "{t} isn't set up for this restaurant yet. Ask your admin to add a key in Settings → AI assistant.":
    "이 매장에 {t}이(가) 아직 설정되지 않았습니다. 관리자에게 설정 → AI 도우미에서 키를 추가해 달라고 하세요.",
  "Change the AI keys in Settings → AI assistant.": "AI 키는 설정 → AI 도우미에서 바꾸세요.",
  "Ask your admin to change the AI keys in Settings → AI assistant.":
    "관리자에게 설정 → AI 도우미에서 AI 키를 바꿔 달라고 하세요.",
  "The AI answer could not be read. Please try again.":
    "AI 응답을 읽지 못했습니다. 다시 시도하세요.",
  "The AI returned an empty reply.": "AI가 빈 답변을 보냈습니다.",
  "At least two comments are needed to group complaints.":
    "불만을 묶으려면 의견이 두 개 이상 필요합니다.",
  "Unknown AI task.": "알 수 없는 AI 작업입니다.",
  "The AI returned an empty description.": "AI가 빈 설명을 보냈습니다.",
  "The AI returned an empty translation.": "AI가 빈 번역을 보냈습니다.",
  "Choose at least one menu photo or PDF.": "메뉴 사진이나 PDF를 하나 이상 고르세요.",
  "Upload at most 6 pages at a time.": "한 번에 최대 6쪽까지 올리세요.",
  Imported: "가져옴",
  "No dishes provided to research.": "조사할 메뉴가 없습니다.",
  "Preparation notes need calculated figures first.":
    "준비 메모에는 먼저 계산된 수치가 필요합니다.",
  "There is no approved material to answer from.": "답변에 쓸 승인된 자료가 없습니다.",
  "Choose a photo or PDF first.": "먼저 사진이나 PDF를 고르세요.",
  "That file is too large. Use a photo under 6 MB.": "파일이 너무 큽니다. 6 MB 미만 사진을 쓰세요.",
  "OpenAI is currently selected in Settings. OpenAI handles text, menu scanning, and dish photos, but does not offer video generation (OpenAI discontinued its Sora video API on 24 Sep 2026). To create AI videos, switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax.":
    "설정에 OpenAI가 선택되어 있습니다. OpenAI는 텍스트, 메뉴 스캔, 메뉴 사진은 되지만 영상은 만들 수 없습니다. 설정 → AI 도우미에서 Google Gemini, xAI Grok, MiniMax 중 하나로 바꾸세요.",
  "Saved ({x}) — paste new key to replace": "저장됨 ({x}) — 바꾸려면 새 키를 붙여 넣으세요",
  "💡 Tip: You only need ONE key! A single": "💡 팁: 키는 하나면 됩니다!",
  "Advanced: choose specific model ▾": "고급: 모델 직접 선택 ▾",
  "Open Google AI Studio and sign in with your Google account.":
    "Google AI Studio를 열고 Google 계정으로 로그인하세요.",
  "Optional: add billing in AI Studio when you need more than the free daily limits, or videos.":
    "선택: 무료 일일 한도를 넘거나 영상이 필요하면 AI Studio에서 결제를 추가하세요.",
  "Open the xAI console and sign in.": "xAI 콘솔을 열고 로그인하세요.",
  "Open OpenRouter and sign in.": "OpenRouter를 열고 로그인하세요.",
  "Optional: add $5 of credit for paid models.": "선택: 유료 모델용으로 $5를 충전하세요.",
};
