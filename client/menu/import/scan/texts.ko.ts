/**
 * Pairs the scanner's English wording with Korean. The key is the whole English text, so rewording
 * a message on screen without changing its key here leaves it unpaired. Placeholders such as {n},
 * {n2} and {x} keep their names but may change places, since Korean puts the total first: page {n}
 * of {n2} becomes {n2}쪽 중 {n}쪽. Singular and plural keys, such as those for one and several pages,
 * share one Korean text because the noun does not change. Some keys are halves of a sentence, one
 * ending in an open bracket and another starting with the closing one, and must still read as one
 * sentence when joined.
 */
export const TEXTS = {
  ") reads dishes, categories, prices, and colour-coded dietary symbols automatically:":
    ")이 메뉴, 카테고리, 가격, 색깔 식단 표시를 자동으로 읽습니다:",
  "{n} dishes across {n2} categories": "{n2}개 카테고리, 메뉴 {n}개",
  "{n} dishes across {n2} categories.": "{n2}개 카테고리, 메뉴 {n}개.",
  "{t} dishes {n}–{n2} of {n3} online (ingredients & Veg/Non-Veg/Egg)…":
    "{t}: 메뉴 {n3}개 중 {n}–{n2} (재료와 식단)…",
  "✨ Optional AI food photos after import": "✨ 가져온 뒤 AI 음식 사진 (선택)",
  "AI Menu Builder — {n}%": "AI 메뉴 만들기 — {n}%",
  "AI paper menu scanner is not configured yet": "AI 메뉴 스캐너가 아직 설정되지 않았습니다",
  "Analyze {n} Page, Research & Build Menu": "{n}쪽 분석하고 메뉴 만들기",
  "Analyze {n} Pages, Research & Build Menu": "{n}쪽 분석하고 메뉴 만들기",
  "Analyzing & researching menu ({n}%)…": "메뉴를 분석하는 중 ({n}%)…",
  "Checking green Veg, red Non-Veg & yellow Egg symbols on page {n} of {n2}…":
    "{n2}쪽 중 {n}쪽의 채식·육류·달걀 표시를 확인하는 중…",
  "Checking standard allergens, spice levels & stations for dishes {n}–{n2}…":
    "메뉴 {n}–{n2}의 알레르기, 맵기, 스테이션을 확인하는 중…",
  "Could not read the menu file.": "메뉴 파일을 읽지 못했습니다.",
  "Done! Structured {n} dishes across {n2} categories.":
    "완료! 메뉴 {n}개를 카테고리 {n2}개로 정리했습니다.",
  "Done! Structured {n} dishes across {n2} category.":
    "완료! 메뉴 {n}개를 카테고리 {n2}개로 정리했습니다.",
  "Est. ~{x} left": "약 {x} 남음",
  "Extracting remaining items & sections on page {n}…": "{n}쪽의 나머지 메뉴를 읽는 중…",
  "Finalizing with AI…": "AI가 마무리하는 중…",
  "Finished reading page {n} of {n2} — found {n3} dish so far…":
    "{n2}쪽 중 {n}쪽 완료 — 지금까지 메뉴 {n3}개…",
  "Finished reading page {n} of {n2} — found {n3} dishes so far…":
    "{n2}쪽 중 {n}쪽 완료 — 지금까지 메뉴 {n3}개…",
  "HD Prep": "준비",
  Imported: "가져옴",
  "Menu scan cancelled.": "메뉴 스캔을 취소했습니다.",
  "No dishes could be clearly read from those menu photos. Try taking closer, well-lit photos (one page per photo) or switching to a fast vision model like gemini-3.5-flash-lite or gpt-6.1-terra in Settings → AI assistant.":
    "사진에서 메뉴를 읽지 못했습니다. 밝은 곳에서 가까이 한 쪽씩 찍거나, 설정 → AI 도우미에서 gemini-3.5-flash-lite나 gpt-6.1-terra로 바꿔 보세요.",
  "Organizing {n} dishes into structured menu categories…": "메뉴 {n}개를 카테고리로 정리하는 중…",
  "Page {n}": "{n}쪽",
  "Page {n} was heavy — automatically retrying in fast compact mode…":
    "{n}쪽이 커서 간단 모드로 다시 시도하는 중…",
  "Pages: {n}/{n2} · Dishes: {n3}": "쪽: {n}/{n2} · 메뉴: {n3}",
  "Pages: {n}/{n2} · Dishes: {n3} · Researched: {x}": "쪽: {n}/{n2} · 메뉴: {n3} · 조사: {x}",
  "Preparing {n} high-resolution menu page for sharp AI vision reading…":
    "메뉴 {n}쪽을 준비하는 중…",
  "Preparing {n} high-resolution menu pages for sharp AI vision reading…":
    "메뉴 {n}쪽을 준비하는 중…",
  "Preparing high-resolution page {n} of {n2} ({x})…": "{n2}쪽 중 {n}쪽 준비 중 ({x})…",
  "Read Menu": "읽기",
  "Reading all columns, dish titles & prices on page {n} of {n2}…":
    "{n2}쪽 중 {n}쪽의 메뉴 이름과 가격을 읽는 중…",
  Research: "조사",
  "Researched {n} of {n2} dishes (dietary tags, descriptions, allergens & categories)…":
    "메뉴 {n2}개 중 {n}개 조사 완료…",
  "Settings → AI assistant": "설정 → AI 도우미",
  "Snap Another Page": "다음 쪽 찍기",
  "Snap photos of your printed paper menu (up to {x} pages)": "종이 메뉴를 찍으세요 (최대 {x}쪽)",
  "Take Photo of Menu": "메뉴 사진 찍기",
  "Up to {n} menu pages can be scanned in one batch": "한 번에 최대 {n}쪽까지 스캔할 수 있습니다",
  "Uploading page {n} of {n2} to Vision AI…": "{n2}쪽 중 {n}쪽을 AI로 보내는 중…",
  "We read {n} dishes from your menu, but paused extra online research: {x}":
    "메뉴 {n}개를 읽었지만 추가 온라인 조사는 멈췄습니다: {x}",
  "Writing customer descriptions & grouping categories for dishes {n}–{n2}…":
    "메뉴 {n}–{n2}의 설명과 카테고리를 작성하는 중…",
  "Your configured online AI Vision model (from": "설정한 AI 비전 모델(",
};
