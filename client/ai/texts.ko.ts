/**
 * Maps English interface messages about AI features to their Korean wording, with the full English
 * sentence as the key. A lookup needs that exact text, including dashes, curly quotes and
 * placeholders, so rewording a key on one side alone leaves the message without a match.
 * Placeholders such as {x}, {x2} and {n} go by name, not position, because Korean word order
 * differs: "looks like a {x} key, not {x2}" puts {x2} first in Korean. Paired particles such as
 * 이(가), 은(는) and (으)로 stay in both forms, since the right one depends on the final sound of the
 * inserted word.
 */
export const TEXTS = {
  "(Until you save, {x} is still active.)": "(저장할 때까지 {x}이(가) 사용됩니다.)",
  "{x} can't be called directly from the browser, and the AI relay (ai-proxy) is not installed on this server yet.":
    "{x}은(는) 브라우저에서 직접 부를 수 없고, 이 서버에 AI 중계(ai-proxy)가 없습니다.",
  "{x} could not complete the request.": "{x}에서 요청을 완료하지 못했습니다.",
  "{x} could not create the video.": "{x}이(가) 영상을 만들지 못했습니다.",
  "{x} could not finish this request. Open Settings → AI assistant to check your AI key and selected model ({x2}), or try switching to {x3}.":
    "{x}이(가) 요청을 끝내지 못했습니다. 설정 → AI 도우미에서 키와 모델({x2})을 확인하거나 {x3}(으)로 바꿔 보세요.",
  "{x} did not accept the request.": "{x}에서 요청을 받지 않았습니다.",
  "{x} did not return a video job ID. Please try again.":
    "{x}이(가) 영상 작업을 시작하지 않았습니다. 다시 해 보세요.",
  "{x} did not return a video task ID. Please try again.":
    "{x}이(가) 영상 작업을 시작하지 않았습니다. 다시 해 보세요.",
  "{x} finished but returned no result. Please try again.":
    "{x}에서 결과를 주지 않았습니다. 다시 시도하세요.",
  "{x} is currently selected in Settings, and {x2} does not offer video generation. Switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax.":
    "설정에서 {x}이(가) 선택되어 있는데, {x2}은(는) 영상을 만들지 않습니다. 설정 → AI 도우미에서 Google Gemini, xAI Grok, MiniMax로 바꾸세요.",
  "{x} is limiting requests right now. Wait a minute and try again.":
    "{x}에서 요청을 제한하고 있습니다. 1분 뒤 다시 시도하세요.",
  "{x} refused the request (safety filter). Try different wording or another photo.":
    "{x}에서 거절했습니다 (안전 필터). 다른 표현이나 사진으로 시도하세요.",
  "{x} rejected the API key. Check that it is copied correctly and still active.":
    "{x}에서 API 키를 거절했습니다. 바르게 복사했는지, 아직 유효한지 확인하세요.",
  "{x} request failed.": "{x} 요청이 실패했습니다.",
  "{x} took too long to answer. Please try again.": "{x}의 응답이 너무 늦습니다. 다시 시도하세요.",
  "{x} video generation failed.": "{x} 영상 생성에 실패했습니다.",
  "{x}'s safety filter blocked this request. Try a clearer photo or different wording and try again.":
    "{x}의 안전 필터가 요청을 막았습니다. 더 선명한 사진이나 다른 문구로 다시 해 보세요.",
  "{x}'s servers are temporarily busy right now. Your AI key is fine — please wait a minute and try again.":
    "{x} 서버가 잠시 바쁩니다. AI 키는 정상이니 1분 뒤 다시 해 보세요.",
  "A demo keeps no keys": "데모에서는 키를 저장하지 않습니다",
  "A restaurant must be selected first.": "먼저 매장을 선택해야 합니다.",
  "Add a session API key in Settings → AI assistant to run AI tasks in demo mode.":
    "데모에서 AI를 쓰려면 설정 → AI 도우미에 API 키를 추가하세요.",
  "Add a session API key in Settings → AI assistant to use Advanced Provider mode in demo.":
    "데모에서 직접 키 모드를 쓰려면 설정 → AI 도우미에 API 키를 넣으세요.",
  "Add an image-capable AI key (Gemini, OpenAI, Grok, or MiniMax) in Settings → AI assistant.":
    "설정 → AI 도우미에 이미지용 AI 키(Gemini, OpenAI, Grok, MiniMax)를 추가하세요.",
  "AI assistant is turned off for this restaurant in Settings → AI assistant.":
    "이 매장의 AI 도우미는 설정 → AI 도우미에서 꺼져 있습니다.",
  "AI assistant is turned off in Settings.": "설정에서 AI 도우미가 꺼져 있습니다.",
  "AI gateway (/ai-gateway) is not deployed on this server yet.":
    "이 서버에는 아직 AI 서비스(/ai-gateway)가 없습니다.",
  "AI limit reached.": "AI 한도에 도달했습니다.",
  "AI settings": "AI 설정",
  "An AI task takes 1 to 10 units": "AI 작업 하나는 1~10단위입니다",
  "Answer withheld: the AI draft included figure(s) not present in your report facts ({x}).":
    "답변을 보류했습니다: 보고서에 없는 숫자가 있습니다 ({x}).",
  "Changing the AI settings requires the settings permission":
    "AI 설정을 바꾸려면 설정 권한이 필요합니다",
  "Checking Managed AI status…": "관리형 AI 상태 확인 중…",
  "Configure Simple Managed AI or Advanced Provider mode in Settings.":
    "설정에서 Simple Managed AI나 Advanced Provider 모드를 고르세요.",
  "Connected to {x}.": "{x}에 연결했습니다.",
  "Connected to {x}. Key is valid.": "{x}에 연결했습니다. 키가 올바릅니다.",
  "Could not connect to {x} right now. Your AI key is fine — please wait a moment and try again.":
    "지금 {x}에 연결할 수 없습니다. AI 키는 정상이니 잠시 뒤 다시 해 보세요.",
  "Could not download finished {x} video. Please try again.":
    "완성된 {x} 영상을 내려받지 못했습니다. 다시 해 보세요.",
  "Could not get a clear response from the AI service. Please check your internet connection and try again, or verify your AI key in Settings → AI assistant.":
    "AI에서 제대로 된 응답을 받지 못했습니다. 인터넷을 확인하고 다시 시도하거나 설정 → AI 도우미에서 키를 확인하세요.",
  "Could not load live models from {x}.": "{x}에서 모델 목록을 불러오지 못했습니다.",
  "Could not parse AI output.": "AI 응답을 읽지 못했습니다.",
  "Could not query live models from {x}.": "{x}에서 모델 목록을 받지 못했습니다.",
  "Could not reach {x}. Check your internet connection.":
    "{x}에 연결하지 못했습니다. 인터넷을 확인하세요.",
  "Could not reach the AI gateway. Check your internet connection.":
    "AI 서비스에 연결하지 못했습니다. 인터넷을 확인하세요.",
  "Could not reach the server to list {x} models.":
    "{x} 모델 목록을 위해 서버에 연결하지 못했습니다.",
  "Could not save AI settings: {x}": "AI 설정을 저장하지 못했습니다: {x}",
  "Could not test the {x} key.": "{x} 키를 확인하지 못했습니다.",
  "Enter an API key first.": "API 키를 먼저 입력하세요.",
  "Invalid AI task input.": "AI 작업 입력이 올바르지 않습니다.",
  "Managed AI is not configured on this server yet (deploy/ai-managed.env). Switch to Advanced Provider mode or configure the server key.":
    "이 서버에 관리형 AI가 설정되지 않았습니다 (deploy/ai-managed.env). Advanced Provider 모드로 바꾸거나 서버 키를 설정하세요.",
  "Managed AI server relay (/ai-gateway) is not reachable on this host.":
    "이 서버에서 관리형 AI(/ai-gateway)에 연결할 수 없습니다.",
  "MiniMax cannot read menu photos or PDFs. Open Settings → AI assistant and choose Google Gemini, OpenAI, or xAI Grok instead.":
    "MiniMax는 메뉴 사진이나 PDF를 읽지 못합니다. 설정 → AI 도우미에서 Google Gemini, OpenAI, xAI Grok 중에서 고르세요.",
  "No API key is saved for the currently selected photo AI provider. Check Settings → AI assistant.":
    "선택한 사진 AI 제공업체의 키가 없습니다. 설정 → AI 도우미를 확인하세요.",
  "No API key is saved for the currently selected video AI provider. Check Settings → AI assistant.":
    "선택한 영상 AI 제공업체의 키가 없습니다. 설정 → AI 도우미를 확인하세요.",
  "No provider API key is saved on the server for this restaurant yet. Configure it in Settings → AI assistant.":
    "이 매장의 API 키가 서버에 없습니다. 설정 → AI 도우미에서 설정하세요.",
  "No provider API key saved on the server yet — configure it in Settings → AI assistant.":
    "서버에 저장된 API 키가 없습니다 — 설정 → AI 도우미에서 설정하세요.",
  "No restaurant selected": "선택된 매장이 없습니다",
  "No saved key found for this provider yet.": "이 제공업체의 저장된 키가 없습니다.",
  "No session API key entered yet — add one in Settings → AI assistant.":
    "아직 API 키가 없습니다 — 설정 → AI 도우미에서 추가하세요.",
  "No video output returned.": "영상 결과가 없습니다.",
  "Only this installation's AI gateway reads keys": "이 서버의 AI 서비스만 키를 읽을 수 있습니다",
  "OpenAI is currently selected in Settings. OpenAI handles text, menu photo scanning, and dish photos, but does not offer video generation (OpenAI discontinued its Sora video API on 24 Sep 2026). To generate AI videos, switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax.":
    "설정에서 OpenAI가 선택되어 있습니다. 텍스트, 메뉴 스캔, 음식 사진은 되지만 영상은 만들지 않습니다(Sora API는 2026년 9월 24일 종료). 영상을 만들려면 설정 → AI 도우미에서 Google Gemini, xAI Grok, MiniMax로 바꾸세요.",
  "Photos only: GPT Image 2.6 / GPT Image 1 (can restyle your photo). OpenAI shut down its Sora video API on 24 Sep 2026 — for videos pick Gemini, Grok or MiniMax.":
    "사진만: GPT Image 2.6 / GPT Image 1 (내 사진 보정 가능). 영상은 Gemini, Grok, MiniMax 중에서 고르세요.",
  "Photos: Gemini 3 Pro Image / Flash Image / Nano Banana (can restyle your photo). Videos: Gemini Omni 1.1 Flash — needs a key from a project with billing (Tier 1 or higher); the Free Tier has no video quota.":
    "사진: Gemini 3 Pro Image / Flash Image / Nano Banana (내 사진 보정 가능). 영상: Gemini Omni 1.1 Flash — 결제가 켜진 프로젝트의 키가 필요하며 무료 등급에는 영상이 없습니다.",
  "Photos: Grok Imagine (can restyle your photo). Videos: Grok Imagine Video animates your dish photo.":
    "사진: Grok Imagine (내 사진 보정 가능). 영상: Grok Imagine Video로 메뉴 사진을 움직입니다.",
  "Photos: image-01 creates a new photo from the description. Videos: Hailuo animates your dish photo.":
    "사진: image-01이 설명으로 새 사진을 만듭니다. 영상: Hailuo가 메뉴 사진을 움직입니다.",
  "Prep notes withheld: the AI draft included quantities not present in your calculated prep figures ({x}).":
    "준비 메모를 보류했습니다: 계산에 없는 수량이 있습니다 ({x}).",
  "Preparation notes need calculated figures first.":
    "준비 메모에는 먼저 계산된 수치가 필요합니다.",
  "Public Instant Demo runs locally in your browser — enter a personal session API key in Settings → AI assistant to test live AI prompts.":
    "데모는 브라우저에서 실행됩니다 — AI를 써 보려면 설정 → AI 도우미에 API 키를 입력하세요.",
  "Relay {x} answered HTTP {n} without the relay header.":
    "{x}이(가) HTTP {n}(으)로 응답했지만 AI 서비스의 응답이 아닙니다.",
  "Relay /ai-proxy answered HTTP {n} without the relay header.":
    "/ai-proxy가 HTTP {n}(으)로 응답했지만 AI 서비스의 응답이 아닙니다.",
  "Select a restaurant first.": "먼저 매장을 선택하세요.",
  "Sign in is required to use AI tools.": "AI 도구를 쓰려면 로그인하세요.",
  "That file is too large. Use a photo under 6 MB.": "파일이 너무 큽니다. 6 MB 미만 사진을 쓰세요.",
  "The AI answer could not be read. Please try again.":
    "AI 응답을 읽지 못했습니다. 다시 시도하세요.",
  "The AI provider did not return an image. Please try again.":
    "AI가 이미지를 보내지 않았습니다. 다시 해 보세요.",
  "The AI provider returned an empty response. Please try again.":
    "AI가 빈 답을 보냈습니다. 다시 해 보세요.",
  "The AI returned an empty description.": "AI가 빈 설명을 보냈습니다.",
  "The AI returned an empty reply.": "AI가 빈 답변을 보냈습니다.",
  "The AI returned an empty translation.": "AI가 빈 번역을 보냈습니다.",
  "The AI service could not finish this request. Open Settings → AI assistant to check your AI key and selected model, then try again.":
    "AI가 요청을 마치지 못했습니다. 설정 → AI 도우미에서 키와 모델을 확인하고 다시 시도하세요.",
  "The AI service is temporarily busy right now. Your AI key is fine — please wait a minute and try again.":
    "AI 서비스가 잠시 바쁩니다. 키는 정상입니다 — 1분 뒤 다시 시도하세요.",
  "The saved key looks like a {x} key, not {x2}.": "저장된 키는 {x2}이(가) 아니라 {x} 키 같습니다.",
  "The selected model ({x}) is an Image/Video generator and cannot read menu text or photos. Open Settings → AI assistant and choose a Vision (Image → Text) model like {x2}.":
    "선택한 모델({x})은 이미지·영상 생성용이라 메뉴를 읽지 못합니다. 설정 → AI 도우미에서 {x2} 같은 인식 모델을 고르세요.",
  "The selected model ({x}) on {x2} cannot read menu photos. Open Settings → AI assistant and change the model to {x3}.":
    "{x2}에서 선택한 모델({x})은 메뉴 사진을 읽지 못합니다. 설정 → AI 도우미에서 모델을 {x3}(으)로 바꾸세요.",
  "The selected model ({x}) on {x2} cannot read menu photos. Open Settings → AI assistant and change the model to gemini-3.5-flash-lite (Google Gemini) or gpt-6.1-terra (OpenAI).":
    "{x2}에서 선택한 모델({x})은 메뉴 사진을 읽지 못합니다. 설정 → AI 도우미에서 gemini-3.5-flash-lite(Google Gemini)나 gpt-6.1-terra(OpenAI)로 바꾸세요.",
  "The selected model {x} cannot read menu photos. Open Settings → AI assistant and switch to gemini-3.5-flash-lite (Google Gemini) or gpt-6.1-terra (OpenAI).":
    "선택한 모델 {x}은(는) 메뉴 사진을 읽지 못합니다. 설정 → AI 도우미에서 gemini-3.5-flash-lite(Google Gemini)나 gpt-6.1-terra(OpenAI)로 바꾸세요.",
  "The selected model cannot read menu photos. Open Settings → AI assistant and switch to gemini-3.5-flash-lite (Google Gemini) or gpt-6.1-terra (OpenAI).":
    "선택한 모델은 메뉴 사진을 읽지 못합니다. 설정 → AI 도우미에서 gemini-3.5-flash-lite(Google Gemini)나 gpt-6.1-terra(OpenAI)로 바꾸세요.",
  "The uploaded menu photo is too large. Please try a smaller photo or scan one page at a time.":
    "메뉴 사진이 너무 큽니다. 더 작은 사진으로 하거나 한 쪽씩 스캔하세요.",
  'There is no AI mode "{x}"': '"{x}" AI 모드가 없습니다',
  'There is no AI provider "{x}"': '"{x}" AI 제공업체가 없습니다',
  "There is no approved material to answer from.": "답변에 쓸 승인된 자료가 없습니다.",
  'This {x} key can\'t use the model "{x2}". Pick another model in AI settings.':
    '이 {x} 키로는 "{x2}" 모델을 쓸 수 없습니다. AI 설정에서 다른 모델을 고르세요.',
  "This {x} key can't use the model. Pick another model in AI settings.":
    "이 {x} 키로는 이 모델을 쓸 수 없습니다. AI 설정에서 다른 모델을 고르세요.",
  "This Gemini key belongs to a Google Cloud project on the Free Tier, which does not include {x}. Open AI Studio → API keys, check the plan shown next to this key and click “Set up billing” for that project — or create a new key inside the project that already has billing.":
    "이 Gemini 키는 무료 등급 Google Cloud 프로젝트의 키라서 {x}을(를) 쓸 수 없습니다. AI Studio → API keys에서 키 옆의 요금제를 확인하고 “Set up billing”을 누르거나, 결제가 설정된 프로젝트에서 새 키를 만드세요.",
  "This Gemini key belongs to a Google Cloud project on the Free Tier, which does not include this model. Open AI Studio → API keys, check the plan shown next to this key and click “Set up billing” for that project — or create a new key inside the project that already has billing.":
    "이 Gemini 키는 무료 등급 Google Cloud 프로젝트의 키라서 이 모델을 쓸 수 없습니다. AI Studio → API keys에서 키 옆의 요금제를 확인하고 “Set up billing”을 누르거나, 결제가 설정된 프로젝트에서 새 키를 만드세요.",
  "This is no AI key: it holds blanks or other characters":
    "AI 키가 아닙니다: 공백이나 다른 문자가 있습니다",
  "this model": "이 모델",
  "This provider makes no videos": "이 제공업체는 영상을 만들지 않습니다",
  "This restaurant has used up its AI requests for today. Tomorrow there are new ones.":
    "오늘 AI 요청을 모두 썼습니다. 내일 다시 쓸 수 있습니다.",
  "Too many AI requests at once. Wait a minute and try again.":
    "AI 요청이 한꺼번에 너무 많습니다. 1분 뒤에 다시 하세요.",
  "Too many AI requests from one place": "한 곳에서 AI 요청이 너무 많습니다",
  "Unknown AI task.": "알 수 없는 AI 작업입니다.",
  "Unsupported AI task.": "지원하지 않는 AI 작업입니다.",
  "Upload at most 6 pages at a time.": "한 번에 최대 6쪽까지 올리세요.",
  "Uploaded file is too large (max 25 MB).": "파일이 너무 큽니다 (최대 25MB).",
  "You do not have permission to generate AI dish videos.": "AI 메뉴 영상을 만들 권한이 없습니다.",
  "You do not have permission to run AI tools for this restaurant.":
    "이 매장에서 AI 도구를 쓸 권한이 없습니다.",
  "Your {x} account has no balance left (or billing is not turned on yet). Open {x2} Billing to add a small credit (e.g. $5), wait 1 minute, and try again.":
    "{x} 계정에 잔액이 없거나 결제가 켜져 있지 않습니다. {x2} 결제 화면에서 조금 충전하고(예: $5) 1분 뒤 다시 시도하세요.",
  "Your {x} account has no credit or quota left for this. Add credit, then try again.":
    "{x} 계정에 크레딧이나 할당량이 없습니다. 충전하고 다시 시도하세요.",
  "Your {x} account hit its temporary speed limit (too many requests at once). Please wait 30–60 seconds and try again, or add credit on {x2} for faster limits.":
    "{x}에 요청이 한꺼번에 몰렸습니다. 30~60초 뒤에 다시 하거나 {x2}에 크레딧을 충전하세요.",
  "Your {x} account hit its temporary speed limit. Please wait 30–60 seconds and try again.":
    "{x} 계정의 속도 제한에 걸렸습니다. 30–60초 뒤 다시 시도하세요.",
  "Your {x} account is on a Free plan that has reached its limit or does not allow the selected model ({x2}). Add a small balance (e.g. $5) on {x3} Billing, or open Settings → AI assistant and switch the model to {x4}.":
    "{x} 무료 요금제의 한도가 찼거나 선택한 모델({x2})을 쓸 수 없습니다. {x3} Billing에 소액(예: $5)을 충전하거나, 설정 → AI 도우미에서 모델을 {x4}(으)로 바꾸세요.",
  'Your {x} AI key was not accepted (it may have a typo or was deleted). Open Settings → AI assistant to paste a working key, or click "How to get an AI Key?" for help.':
    "{x} AI 키가 거절되었습니다 (오타이거나 삭제됨). 설정 → AI 도우미에 올바른 키를 붙여 넣으세요.",
  "Your {x} key is not compatible with the selected model ({x2}). Open Settings → AI assistant and change the model to {x3}.":
    "{x} 키가 선택한 모델({x2})과 맞지 않습니다. 설정 → AI 도우미에서 모델을 {x3}(으)로 바꾸세요.",
  "Your {x} key is not compatible with the selected model {x2}. Open Settings → AI assistant and pick a universal model like gemini-3.5-flash-lite or gpt-6.1-terra.":
    "{x} 키가 선택한 모델 {x2}와(과) 맞지 않습니다. 설정 → AI 도우미에서 gemini-3.5-flash-lite나 gpt-6.1-terra 같은 범용 모델을 고르세요.",
  "Your {x} key is not compatible with the selected model. Open Settings → AI assistant and pick a universal model like gemini-3.5-flash-lite or gpt-6.1-terra.":
    "{x} 키가 선택한 모델과 맞지 않습니다. 설정 → AI 도우미에서 gemini-3.5-flash-lite나 gpt-6.1-terra 같은 범용 모델을 고르세요.",
  "Your {x} plan does not include {x2}. Upgrade the plan for this key.":
    "{x} 요금제에 {x2}이(가) 없습니다. 이 키의 요금제를 올리세요.",
  "Your active AI provider in Settings is {x}. Refresh the page or verify your selected provider in Settings → AI assistant.":
    "설정에서 선택된 AI 제공업체는 {x}입니다. 새로고침하거나 설정 → AI 도우미를 확인하세요.",
  "your AI provider": "AI 제공업체",
  "Your AI service ({x}) took too long to finish this request. Please try switching to a faster model like {x2} in Settings → AI assistant, or upload one clear photo at a time.":
    "AI 서비스({x})의 응답이 너무 오래 걸렸습니다. 설정 → AI 도우미에서 {x2} 같은 더 빠른 모델로 바꾸거나, 선명한 사진을 한 장씩 올리세요.",
  "Your AI service ({x}) took too long to finish this request. Try switching to a faster model (like gemini-3.5-flash-lite or gpt-6.1-terra) in Settings → AI assistant, or scan one clear photo at a time.":
    "AI 서비스({x})의 응답이 너무 오래 걸렸습니다. 설정 → AI 도우미에서 더 빠른 모델(예: gemini-3.5-flash-lite, gpt-6.1-terra)로 바꾸거나, 선명한 사진을 한 장씩 스캔하세요.",
  "Your AI service took too long to respond. Try switching to a faster model (like gemini-3.5-flash-lite or gpt-6.1-terra) in Settings → AI assistant, or scan one clear photo at a time.":
    "AI 서비스의 응답이 너무 오래 걸렸습니다. 설정 → AI 도우미에서 더 빠른 모델(예: gemini-3.5-flash-lite, gpt-6.1-terra)로 바꾸거나, 선명한 사진을 한 장씩 스캔하세요.",
  "Your AI service took too long to respond. Try switching to a faster model {x}":
    "AI 응답이 너무 늦습니다. 더 빠른 모델로 바꿔 보세요 {x}",
  "Your currently selected AI provider in Settings is {x}. Refresh the page or check Settings → AI assistant.":
    "설정에서 선택된 AI 제공업체는 {x}입니다. 새로고침하거나 설정 → AI 도우미를 확인하세요.",
  "Your Google Gemini key belongs to a Free-Tier project, which has 0 quota for AI video generation. Open Google Gemini Billing to turn on Paid Tier 1 billing for that project (a small $5 balance unlocks video), or add an xAI Grok / MiniMax key in Settings → AI assistant.":
    "Google Gemini 키가 무료 프로젝트의 키라서 AI 영상을 만들 수 없습니다. Google Gemini Billing에서 결제를 켜거나($5면 됩니다), 설정 → AI 도우미에 xAI Grok / MiniMax 키를 추가하세요.",
  "Your role does not include AI tools permission.": "내 역할에는 AI 도구 권한이 없습니다.",
  "Your saved {x} key looks like a {x2} key. Open Settings → AI assistant and paste a valid {x3} key.":
    "저장된 {x} 키는 {x2} 키 같습니다. 설정 → AI 도우미에 올바른 {x3} 키를 붙여넣으세요.",
  "Your saved AI key looks like a {x} key, but {x2} is currently selected. Open Settings → AI assistant and paste your {x3} key (or switch to {x4} and click Save).":
    "저장된 AI 키는 {x} 키 같은데 {x2}이(가) 선택되어 있습니다. 설정 → AI 도우미에 {x3} 키를 붙여넣거나, {x4}(으)로 바꾸고 저장하세요.",
  "Your saved photo AI key looks like a {x} key, but {x2} is currently selected. Open Settings → AI assistant and paste your {x3} key (or switch to {x4} and click Save).":
    "저장된 사진 AI 키는 {x} 키 같은데 {x2}이(가) 선택되어 있습니다. 설정 → AI 도우미에 {x3} 키를 붙여넣거나, {x4}(으)로 바꾸고 저장하세요.",
  "Your session or AI access could not be verified. Please refresh the page or check Settings → AI assistant.":
    "로그인이나 AI 권한을 확인하지 못했습니다. 새로고침하거나 설정 → AI 도우미를 확인하세요.",
  "Your {x} plan does not include this model. Upgrade the plan for this key.":
    "{x} 요금제에 이 모델이 없습니다. 이 키의 요금제를 올리세요.",
  "Only this installation's AI gateway reads pictures":
    "이 서버의 AI 서비스만 사진을 읽을 수 있습니다",
  "This picture was checked already": "이미 확인한 사진입니다",
  "Managed AI is not configured on this server yet. Your own provider key works, too.":
    "이 서버에 관리형 AI가 설정되지 않았습니다. 직접 발급받은 제공업체 키도 사용할 수 있습니다.",
};
