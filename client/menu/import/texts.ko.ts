/**
 * Pairs the import dialog's English wording with Korean, for both the CSV and the paper menu way
 * in. Several keys are pieces of one sentence: "Verify dish names, categories," is continued by ",
 * prices ({x}), and descriptions below…", so their Korean halves have to be changed together. That
 * second half ends in a colon because the name of the button follows it, where Korean would
 * otherwise want its verb. "Name" and "Price" stay English inside the CSV message, since they are
 * the column headings the file must contain.
 */
export const TEXTS = {
  "— Unset": "— 미지정",
  ", prices ({x}), and descriptions below. Nothing is saved until you click":
    ", 가격({x}), 설명을 확인하세요. 다음을 눌러야 저장됩니다:",
  "{n} new": "신규 {n}개",
  "{n} of {n2} selected:": "{n2}개 중 {n}개 선택:",
  "{n} update": "수정 {n}개",
  "✨ AI researched": "✨ AI 조사",
  "💳 Add Credit ({x}) ↗": "💳 크레딧 충전 ({x}) ↗",
  "📄 Select CSV file": "📄 CSV 파일 선택",
  "Confirm Import": "가져오기 확정",
  "Confirm Import ({n} Dishes)": "가져오기 확정 (메뉴 {n}개)",
  'CSV must contain at least "Name" and "Price" columns':
    'CSV에는 "Name"과 "Price" 열이 있어야 합니다',
  "CSV must have a header row and at least one item":
    "CSV에는 제목 줄과 메뉴가 하나 이상 있어야 합니다",
  "CSV Spreadsheet": "CSV 스프레드시트",
  "dietary symbols (🟢 Veg / 🔴 Non-Veg / 🟡 Egg)": "식단 표시 (🟢 채식 / 🔴 육류 / 🟡 달걀)",
  "Dish name & description": "메뉴 이름과 설명",
  "Failed to parse CSV file": "CSV 파일을 읽지 못했습니다",
  "Failed to save imported items": "가져온 메뉴를 저장하지 못했습니다",
  "File is empty": "파일이 비어 있습니다",
  "Generate AI Dish Photos?": "AI로 메뉴 사진을 만들까요?",
  "Import at most {n} dishes at a time": "한 번에 메뉴를 {n}개까지만 가져오세요",
  "Import source": "가져올 곳",
  "Imported {n} items ({n2} added, {n3} updated)":
    "메뉴 {n}개를 가져왔습니다 (추가 {n2}, 수정 {n3})",
  "Importing…": "가져오는 중…",
  "No valid menu rows found in CSV": "CSV에 올바른 메뉴 줄이 없습니다",
  "Review before saving:": "저장 전 확인:",
  "Scan Paper Menu / Import Dishes": "종이 메뉴 스캔 / 메뉴 가져오기",
  "Upload a CSV file containing menu items. Supported columns:":
    "메뉴가 담긴 CSV 파일을 올리세요. 사용할 수 있는 열:",
  "Verify dish names, categories,": "아래 메뉴 이름, 카테고리,",
  "None named": "적힌 것 없음",
  "Import Dishes": "메뉴 가져오기",
  "Unknown allergens": "알 수 없는 알레르기 성분",
  "Which allergens are these?": "어떤 알레르기 성분인가요?",
  "Until you choose, guests read “Ask us” on their dishes.":
    "고르기 전까지 손님은 이 메뉴에서 “직원에게 문의”를 봅니다.",
  "Guests ask us": "손님이 문의",
  "Not an allergen": "알레르기 성분 아님",
  "Allergen for {x}": "{x}의 알레르기 성분",
};
