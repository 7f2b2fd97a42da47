/**
 * Maps the English wording to Korean, using the exact English text as the key. Korean particles
 * depend on the sound before them, which is unknown for a slot, so values carry both forms, as in
 * "{x}은(는)" or "{t}이(가)". Slots are told apart by name, not position: "not {x2}" comes before {x}
 * in the wrong-key message. Fragments need care: one value begins with the particle "는" and must
 * directly follow the preceding words, and others end in a colon to lead into what comes next. An
 * entry added here does not reach the Hindi table, which is a separate object.
 */
export const TEXTS = {
  ", and your key is stored securely on our server (never exposed to staff browsers).":
    ", 키는 서버에 안전하게 보관되며 직원 브라우저에는 보이지 않습니다.",
  ". You are ready to scan paper menus and generate dish photos!":
    ". 이제 메뉴를 스캔하고 사진을 만들 수 있습니다!",
  "· Dish Photos:": "· 메뉴 사진:",
  "· Dish Videos:": "· 메뉴 영상:",
  "{n} ({n2}) for a {n3}-page menu": "{n3}쪽 메뉴에 {n} ({n2})",
  "{n} ({n2}) per AI dish photo": "AI 메뉴 사진 1장당 {n} ({n2})",
  "{n} ({n2}) prepaid credit": "{n} ({n2}) 선불 충전",
  "{n} ({n2}) prepaid starter credit": "처음에 {n} ({n2}) 선불 충전",
  "{t} isn't set up for this restaurant yet. Ask your admin to add a key in Settings → AI assistant.":
    "이 매장에 {t}이(가) 아직 설정되지 않았습니다. 관리자에게 설정 → AI 도우미에서 키를 추가해 달라고 하세요.",
  "{t} isn't set up yet. Add a key in Settings → AI assistant.":
    "{t}이(가) 아직 설정되지 않았습니다. 설정 → AI 도우미에서 키를 추가하세요.",
  "{x} API key": "{x} API 키",
  "{x} handles text, dish photos & videos, but cannot read paper menu photos — pick OpenAI or Google Gemini for Paper Menu Scanning.":
    "{x}은(는) 텍스트, 메뉴 사진, 영상은 되지만 종이 메뉴 사진은 읽지 못합니다 — 스캔에는 OpenAI나 Google Gemini를 고르세요.",
  "{x} key saved": "{x} 키 저장됨",
  "{x} key saved on server ({x2}). Leave blank to keep it, or paste a new key below to replace it.":
    "{x} 키가 서버에 저장되어 있습니다({x2}). 그대로 두려면 비워 두고, 바꾸려면 아래에 새 키를 붙여넣으세요.",
  "{x} on server ({x2}). Leave blank to keep it, or paste a new key below to replace it.":
    "{x}이(가) 서버에 있습니다 ({x2}). 그대로 두려면 비워 두고, 바꾸려면 아래에 새 키를 붙여 넣으세요.",
  "→ pick your provider → paste your copied key → click":
    "→ 제공업체 선택 → 복사한 키 붙여넣기 → 누르기:",
  "⚠️ You have unsaved changes — click": "⚠️ 저장하지 않은 변경이 있습니다 — 누르세요:",
  "✨ Universal Automatic Models Active — No manual model selection needed":
    "✨ 모델 자동 선택 사용 중",
  "✨ Use Automatic Universal Models": "✨ 모델 자동 선택 사용",
  "🎬 Videos": "🎬 영상",
  "💡 Tip: You only need ONE key! A single": "💡 팁: 키는 하나면 됩니다!",
  "💳 Add credit / open billing ↗": "💳 충전 / 결제 화면 열기 ↗",
  "📷 Menu Scan": "📷 메뉴 스캔",
  "🔑 How to get an AI Key?": "🔑 AI 키 받는 방법",
  "🔑 How to get an API key": "🔑 API 키 받는 방법",
  "🖼️ Photos": "🖼️ 사진",
  "1 Key → 100+ AI Models": "키 1개 → AI 모델 100개 이상",
  "1. Open {x} Account ↗": "1. {x} 계정 열기 ↗",
  "2. Create API Key ↗": "2. API 키 만들기 ↗",
  "Add a small credit balance.": "조금 충전하세요.",
  "Add a small prepaid balance under billing.": "결제 화면에서 조금 충전하세요.",
  "Add payment details and load $5 of prepaid credit.": "결제 수단을 등록하고 $5를 충전하세요.",
  "Advanced Provider mode": "Advanced Provider 모드",
  "Advanced: choose specific model ▾": "고급: 모델 직접 선택 ▾",
  "AI assistant tools are turned off. Staff can still enter dishes, CSV imports, expenses, stock counts, and reports manually without any AI calls.":
    "AI 도구가 꺼져 있습니다. 메뉴, CSV, 지출, 재고, 보고서는 AI 없이 직접 입력할 수 있습니다.",
  "AI assistant turned off": "AI 도우미를 껐습니다",
  "AI Dish Photo (each)": "AI 메뉴 사진 (장당)",
  "All structured AI tasks (menu import, descriptions, translations, allergen suggestions, receipt OCR, invoice/count reconciliation, and grounded report Q&A) run through /ai-gateway using your login session. No API keys ever enter the browser, and per-minute rate limits & daily quotas apply automatically.":
    "모든 AI 작업(메뉴 가져오기, 설명, 번역, 알레르기 정보, 영수증 인식, 청구서·재고 대조, 보고서 질문)은 로그인 상태로 /ai-gateway에서 처리됩니다. API 키는 브라우저에 들어오지 않으며 분당·일일 한도가 자동으로 적용됩니다.",
  "are stored in the server-side vault (never returned to browsers) and shared through the authorized AI gateway for permitted staff.":
    "— 서버에 안전하게 보관되며(브라우저로 보내지 않음) 권한 있는 직원이 함께 씁니다.",
  "Ask your admin to change the AI keys in Settings → AI assistant.":
    "관리자에게 설정 → AI 도우미에서 AI 키를 바꿔 달라고 하세요.",
  "below to activate": "아래에서 적용",
  "Best Start": "첫 시작 추천",
  "Billing / Usage ↗": "결제 / 사용량 ↗",
  "Bring your own API key in private browser session memory.":
    "직접 받은 API 키를 이 브라우저 세션에만 보관.",
  "Bring your own provider key (stored server-side with redaction).":
    "직접 받은 제공업체 키 사용 (서버에 보관).",
  "Budget Photos & Videos": "저렴한 사진과 영상",
  "Change the AI keys in Settings → AI assistant.": "AI 키는 설정 → AI 도우미에서 바꾸세요.",
  "Checking your AI key and balance…": "AI 키와 잔액 확인 중…",
  "Choose {x}": "{x} 선택",
  "Choose a photo or PDF first.": "먼저 사진이나 PDF를 고르세요.",
  "Choose at least one menu photo or PDF.": "메뉴 사진이나 PDF를 하나 이상 고르세요.",
  "choose OpenAI, Google Gemini, or xAI Grok to scan paper menu photos & receipts.":
    "메뉴 사진과 영수증을 스캔하려면 OpenAI, Google Gemini, xAI Grok 중에서 고르세요.",
  "Click Refresh to query all live models available on your {x} account.":
    "새로고침을 누르면 {x} 계정에서 쓸 수 있는 모델을 모두 불러옵니다.",
  "Click Refresh to query live image/video models from {x}.":
    "새로고침을 누르면 {x}의 이미지/영상 모델을 불러옵니다.",
  "Copy it and paste it into Dizodad under the text AI.":
    "복사해서 Dizodad의 텍스트 AI에 붙여 넣으세요.",
  "Copy it and paste it into Dizodad.": "복사해서 Dizodad에 붙여 넣으세요.",
  "Copy it at once, because OpenAI shows it only once, and paste it into Dizodad.":
    "한 번만 보여 주므로 바로 복사해 Dizodad에 붙여 넣으세요.",
  "Copy it, come back to Dizodad, switch to Advanced Provider mode and paste it.":
    "복사해서 Dizodad로 돌아와 Advanced Provider 모드로 바꾸고 붙여 넣으세요.",
  "Could not save AI settings": "AI 설정을 저장하지 못했습니다",
  "Create a key. It begins with sk-or-.": "키를 만드세요. sk-or-로 시작합니다.",
  "Create a new secret key. It begins with sk-.": "새 비밀 키를 만드세요. sk-로 시작합니다.",
  "Create an API key there. It begins with AIza.": "거기서 API 키를 만드세요. AIza로 시작합니다.",
  "Create an API key. It begins with xai-.": "API 키를 만드세요. xai-로 시작합니다.",
  "Create an interface key and copy it.": "인터페이스 키를 만들어 복사하세요.",
  "Create an OpenAI Platform account. Its billing is separate from a chat subscription.":
    "OpenAI Platform 계정을 만드세요. 채팅 구독과 요금이 따로입니다.",
  "Creates new AI food photos and dish videos (not used for reading paper menus).":
    "새 음식 사진과 영상을 만듭니다 (종이 메뉴 읽기에는 쓰지 않음).",
  "Default · zero API keys in browser; uses Dizodad server relay & daily quotas.":
    "기본값 · 브라우저에 키 없음, Dizodad 서버와 일일 한도 사용.",
  "Demo account — your key is private to this session.": "데모 계정 — 키는 이 세션에만 있습니다.",
  "Dish Photo & Video Generation AI": "메뉴 사진·영상 생성 AI",
  "Dizodad adds 0% markup": "Dizodad 추가 요금 0%",
  "Enter your {x} API key before saving, or pick a provider that already has a ✓ saved key.":
    "저장하기 전에 {x} API 키를 입력하거나 ✓ 저장된 키가 있는 제공업체를 고르세요.",
  "Fast menu scanning, plus dish photos and short promotional videos.":
    "빠른 메뉴 스캔에 메뉴 사진과 짧은 홍보 영상까지.",
  "Fast Vision, Photos & Videos": "빠른 인식, 사진, 영상",
  Features: "기능",
  "Final Step inside Dizodad": "Dizodad에서 마지막 단계",
  "Free models available, or ~$5 (~₹420) top-up": "무료 모델 있음, 또는 ~$5 (~₹420) 충전",
  "Free tier available (no card needed to start)": "무료 등급 있음 (카드 없이 시작)",
  "Free tier, or < ₹1 (~$0.01) for a 5-page menu": "무료, 또는 5쪽에 < ₹1 (~$0.01)",
  "Free to ~₹2 (~$0.02) depending on chosen model": "모델에 따라 무료 ~ ₹2 (~$0.02)",
  "Get a key ↗": "키 받기 ↗",
  "Hide active AI assistant tools across Menu, Expenses, Stock & Reports.":
    "메뉴, 지출, 재고, 보고서에서 AI 도구를 숨깁니다.",
  "High-Accuracy Vision & Photos": "정확한 인식과 사진",
  "How to Get an AI Key (Step-by-Step Guide)": "AI 키 받는 방법 (단계별 안내)",
  "How to get an AI Key?": "AI 키 받는 방법",
  "How to get an API key": "API 키 받는 방법",
  "Image & PDF → Text model (Paper Menu Scan & OCR)": "이미지·PDF → 텍스트 모델 (메뉴 스캔)",
  "Image & video AI": "이미지·영상 AI",
  "Image → Text not supported on {x}:": "{x}은(는) 이미지 → 텍스트 미지원:",
  "Image and video AI provider": "이미지·영상 AI 제공업체",
  "in the gitignored": "git에서 제외된 이 파일에:",
  "It is stored only in this browser, is never shared with other testers, and is deleted automatically when you log out. Requests are routed with quota checks and secret redaction.":
    "이 브라우저에만 저장되고 다른 체험자와 공유되지 않으며 로그아웃하면 삭제됩니다.",
  "It takes about 2 minutes: choose Advanced Provider mode, create a key with Google Gemini (free tier), OpenAI, xAI Grok, MiniMax or OpenRouter, paste it, click Test and save. Staff never see AI buttons that don't work in the meantime.":
    "2분이면 됩니다: Advanced Provider 모드를 고르고 Google Gemini(무료 등급), OpenAI, xAI Grok, MiniMax, OpenRouter 중 한 곳에서 키를 만들어 붙여 넣고 테스트한 뒤 저장하세요. 그때까지 직원에게는 AI 버튼이 보이지 않습니다.",
  "Key format:": "키 형식:",
  "key works for Paper Menu Scanning, Dish Descriptions, Translations, Receipt OCR, and AI Dish Photos.":
    "키 하나로 메뉴 스캔, 설명, 번역, 영수증 인식, 메뉴 사진이 됩니다.",
  "Keys saved here for": "여기 저장한 키의 대상:",
  "like a private password that lets Dizodad talk directly to Google, OpenAI, xAI, or MiniMax on your behalf. You pay the AI company directly only for what you use —":
    "는 Dizodad가 Google, OpenAI, xAI, MiniMax와 직접 통신하게 해 주는 개인 비밀번호입니다. 쓴 만큼만 AI 회사에 직접 냅니다 —",
  "Loaded {n} live media models from {x} server":
    "{x} 서버에서 이미지·영상 모델 {n}개를 불러왔습니다",
  "Loaded {n} live models from {x} server (newest first)":
    "{x} 서버에서 모델 {n}개를 불러왔습니다 (최신순)",
  "Low-cost dish photos and videos. To read menu photos, pair it with Gemini or OpenAI.":
    "저렴한 메뉴 사진과 영상. 메뉴 사진을 읽으려면 Gemini나 OpenAI와 함께 쓰세요.",
  "Managed AI is enabled by placing": "관리형 AI를 켜려면 넣으세요:",
  "Managed AI isn't switched on for this server, so AI tools need your own API key from an AI provider.":
    "이 서버는 관리형 AI가 꺼져 있어 직접 받은 API 키가 필요합니다.",
  "Menu Photo Scanning, OCR & Text:": "메뉴 사진 스캔·텍스트:",
  "model id": "모델 ID",
  "New to AI API keys?": "API 키가 처음인가요?",
  "Not configured on server": "서버에 설정되지 않음",
  "Not offered by {x}": "{x}에서 제공하지 않음",
  "Not supported for photo/PDF scanning (text only)": "사진/PDF 스캔 미지원 (텍스트만)",
  "Not supported on {x}": "{x} 미지원",
  "One account for models of many makers. Text and menu scanning only.":
    "여러 회사의 모델을 한 계정으로. 텍스트와 메뉴 스캔만 됩니다.",
  "Open Google AI Studio and sign in with your Google account.":
    "Google AI Studio를 열고 Google 계정으로 로그인하세요.",
  "Open OpenRouter and sign in.": "OpenRouter를 열고 로그인하세요.",
  "Open the xAI console and sign in.": "xAI 콘솔을 열고 로그인하세요.",
  "Optional: add $5 of credit for paid models.": "선택: 유료 모델용으로 $5를 충전하세요.",
  "Optional: add billing in AI Studio when you need more than the free daily limits, or videos.":
    "선택: 무료 일일 한도를 넘거나 영상이 필요하면 AI Studio에서 결제를 추가하세요.",
  "Paste it under the image and video AI (or the text AI) in Dizodad.":
    "Dizodad의 이미지·영상 AI(또는 텍스트 AI)에 붙여 넣으세요.",
  "Photo → Video model (animates dish photos)": "사진 → 영상 모델",
  "Pick one provider and paste one key. Dizodad automatically chooses universal multimodal models that handle menu photo scanning, dish research, descriptions, receipts, and dish photos.":
    "제공업체 하나를 고르고 키 하나만 넣으세요. 메뉴 스캔, 설명, 영수증, 메뉴 사진에 맞는 모델을 Dizodad가 자동으로 고릅니다.",
  "Powers paper menu photo scanning, online dish research, descriptions, receipt OCR, and report Q&A.":
    "종이 메뉴 스캔, 메뉴 조사, 설명, 영수증 인식, 보고서 질문에 쓰입니다.",
  "Querying live image/video models from {x} server…":
    "{x} 서버에서 이미지·영상 모델을 확인하는 중…",
  "Querying live models from {x} server…": "{x} 서버에서 모델을 확인하는 중…",
  "Quick Cost & Capability Comparison (Tentative Estimates)": "비용·기능 비교 (추정)",
  "Recommended for Beginners · Free Tier": "처음이라면 추천 · 무료 등급",
  "Refresh models": "모델 새로고침",
  "Refresh models from server": "서버에서 모델 새로고침",
  "Save AI settings": "AI 설정 저장",
  "Save for this session": "이번 세션에만 저장",
  "Saved — now using {x} ({x2})": "저장했습니다 — 이제 {x} ({x2})을(를) 사용합니다",
  "Saved — now using {x} for this session": "저장했습니다 — 이 세션에서 {x}을(를) 사용합니다",
  "Saved ({x}) — paste new key to replace": "저장됨 ({x}) — 바꾸려면 새 키를 붙여 넣으세요",
  "Saved on server ({x}). Leave blank to keep it, or paste a new key below to replace it.":
    "서버에 저장되어 있습니다({x}). 그대로 두려면 비워 두고, 바꾸려면 아래에 새 키를 붙여넣으세요.",
  "Scan 5-Page Paper Menu": "종이 메뉴 5쪽 스캔",
  "See plain-English steps, direct account links, and tentative costs per provider (Google Gemini has a free tier).":
    "제공업체별로 쉬운 단계, 바로가기, 예상 비용을 보세요 (Google Gemini는 무료 등급 있음).",
  "Set up Image & video AI": "이미지·영상 AI 설정",
  "Set up Text AI": "텍스트 AI 설정",
  "Sign up on the MiniMax platform and verify the account.":
    "MiniMax에 가입하고 계정을 인증하세요.",
  "Simple Managed AI": "간편 AI",
  "Simple Managed AI mode saved": "간편 AI 모드를 저장했습니다",
  "Simple Managed AI status": "간편 AI 상태",
  "Small pay-as-you-go top-up": "소액 충전식",
  "Starter Cost": "시작 비용",
  "Step-by-Step Setup & Direct Account Links": "단계별 설정과 바로가기",
  "Switch to {t}": "{t}(으)로 전환",
  "Switch to Advanced Provider mode": "직접 키 사용으로 전환",
  "Technical details for the server administrator": "서버 관리자를 위한 기술 정보",
  "Tentative estimates only — providers set their own rates & free tiers.":
    "대략적인 금액입니다 — 요금과 무료 등급은 제공업체가 정합니다.",
  "Text / Photo → Image model (creates dish photos)": "텍스트 / 사진 → 이미지 모델 (메뉴 사진)",
  "Text & menu scanning only (no photo generation)": "텍스트·메뉴 스캔만 (사진 생성 안 됨)",
  "Text → Text model (descriptions, research, Q&A)": "텍스트 → 텍스트 모델 (설명, 조사, 질문)",
  "Text AI": "텍스트 AI",
  "Text AI provider": "텍스트 AI 제공업체",
  "Text, Vision & Paper Menu Scan AI": "텍스트·사진 인식·메뉴 스캔 AI",
  "That looks like a {x} key, but {x2} is selected.":
    "{x} 키로 보이는데 {x2}이(가) 선택되어 있습니다.",
  "That looks like a {x} key, not {x2}. Switch provider or paste the right key.":
    "{x2} 키가 아니라 {x} 키로 보입니다. 제공업체를 바꾸거나 맞는 키를 붙여 넣으세요.",
  "The easiest start: an ordinary Google account is enough, and it is good at menu scanning, photos and videos.":
    "가장 쉬운 시작: 일반 Google 계정이면 되고 메뉴 스캔, 사진, 영상에 좋습니다.",
  "Think of an": "이렇게 생각하세요:",
  "this restaurant": "이 매장",
  "to confirm it works → click": "작동 확인 → 누르기:",
  "Turned off": "꺼짐",
  "Use the same {x} key as Text AI": "텍스트 AI와 같은 {x} 키 사용",
  "Using 2026 defaults ({x})": "2026 기본값 사용 ({x})",
  "Very accurate menu reading and studio-grade dish photos.":
    "메뉴를 매우 정확하게 읽고 스튜디오급 사진을 만듭니다.",
  "What is an AI API Key?": "AI API 키란?",
  "Your AI Provider & Key (Universal Setup)": "AI 제공업체와 키",
  "AI operating mode": "AI 운영 방식",
  "The selected model ({x}) cannot read menu photos. Open Settings → AI assistant and switch to gemini-3.5-flash-lite (Google Gemini) or gpt-6.1-terra (OpenAI).":
    "선택한 모델({x})은 메뉴 사진을 읽지 못합니다. 설정 → AI에서 gemini-3.5-flash-lite(Google Gemini)나 gpt-6.1-terra(OpenAI)로 바꾸세요.",
  "Your {x} key is not compatible with the selected model ({x2}). Open Settings → AI assistant and pick a universal model like gemini-3.5-flash-lite or gpt-6.1-terra.":
    "{x} 키는 선택한 모델({x2})에서 쓸 수 없습니다. 설정 → AI에서 gemini-3.5-flash-lite나 gpt-6.1-terra 같은 모델을 고르세요.",
  "Your AI provider key is not compatible with the selected model ({x}). Open Settings → AI assistant and pick a universal model like gemini-3.5-flash-lite or gpt-6.1-terra.":
    "AI 키는 선택한 모델({x})에서 쓸 수 없습니다. 설정 → AI에서 gemini-3.5-flash-lite나 gpt-6.1-terra 같은 모델을 고르세요.",
  ". (Until you save, {x} is still active.)": ". (저장하기 전까지는 {x}이(가) 사용됩니다.)",
};
