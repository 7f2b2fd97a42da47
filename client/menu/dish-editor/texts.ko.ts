/**
 * Maps the dish editor's English texts to Korean, keyed by the exact English wording, so an edited
 * source text needs its key edited too. Placeholders keep their names while word order follows
 * Korean: “{n} photos” becomes “사진 {n}장”, with the counter after the number. Because {x} can end
 * in a vowel or a consonant, the particles after it are written in both forms, 은(는) and 을(를). Both
 * delete questions quote “메뉴 저장”, the entry for “Save dish”, and must follow it when it changes.
 * The iPhone setting names are translated here, including the path to them.
 */
export const TEXTS = {
  "“{x}” is {n} MB — videos can be at most {x2} MB. Trim it on your phone first.":
    "“{x}”은(는) {n} MB입니다 — 영상은 최대 {x2} MB입니다. 먼저 휴대폰에서 줄이세요.",
  "{n} photos": "사진 {n}장",
  "🌐 Hindi (हिन्दी) & Korean (한국어) Title & Description": "🌐 힌디어·한국어 이름과 설명",
  "A recipe can't use less than nothing.": "조리법의 사용량은 0보다 작을 수 없습니다.",
  "Add photos": "사진 추가",
  "Add to menu": "메뉴에 추가",
  "Add video": "동영상 추가",
  "AI dish assistant is unavailable": "AI 메뉴 도우미를 사용할 수 없습니다",
  "Allergen suggestion applied to form — verify ingredients before saving":
    "알레르기 제안을 적용했습니다 — 저장 전에 재료를 확인하세요",
  "Automatically displayed when a user selects Hindi or Korean in the language selector.":
    "언어를 힌디어나 한국어로 고르면 자동으로 표시됩니다.",
  "Available to order": "주문 가능",
  "Choose stock item…": "재고 품목 선택…",
  Cover: "대표",
  "Delete “{x}” from the menu? This can't be undone.":
    "메뉴에서 “{x}”을(를) 삭제할까요? 되돌릴 수 없습니다.",
  "Delete this photo? It is removed from the menu when you press “Save dish”.":
    "이 사진을 삭제할까요? “메뉴 저장”을 누르면 메뉴에서 사라집니다.",
  "Delete this video? It is removed from the menu when you press “Save dish”.":
    "이 영상을 삭제할까요? “메뉴 저장”을 누르면 메뉴에서 사라집니다.",
  "Describe key ingredients and preparation style.": "주재료와 조리 방식을 적어 주세요.",
  "Diet & spice": "식단 및 맵기",
  "Dish added to the menu": "메뉴에 추가했습니다",
  "Dish deleted": "메뉴를 삭제했습니다",
  "Dish details": "메뉴 정보",
  "Dish saved": "메뉴를 저장했습니다",
  "File too large for storage ({x}).": "파일이 너무 큽니다 ({x}).",
  "Guests and staff can order it.": "고객과 직원이 주문할 수 있습니다.",
  "Kitchen station": "주방 스테이션",
  "Make cover": "대표로 지정",
  "More options & recipe ingredients": "추가 설정 및 레시피",
  "No photo yet — take one, upload one, or let AI create it.":
    "아직 사진이 없습니다 — 찍거나 올리거나 AI로 만드세요.",
  "Not chosen: guests see no mark, and no diet filter finds this dish.":
    "선택 안 함: 고객에게 표시가 없고 식단 필터에도 나오지 않습니다.",
  "not counted": "집계 안 함",
  "Photos & videos": "사진 및 동영상",
  "Photos: JPG, PNG, WebP, HEIC, GIF · Videos: MP4, MOV, WebM, 3GP (max {x} MB)":
    "사진: JPG, PNG, WebP, HEIC, GIF · 영상: MP4, MOV, WebM, 3GP (최대 {x} MB)",
  "Portions in stock": "남은 분량",
  "Portions in stock are counted in whole numbers from 0.":
    "재고 수량은 0 이상의 정수로 입력하세요.",
  "Restaurant default": "매장 기본값",
  "Save dish": "메뉴 저장",
  "Select every allergen present in the kitchen recipe.":
    "조리법에 들어가는 알레르기 성분을 모두 고르세요.",
  "Shown as “Not available” and can’t be ordered.": "“판매 안 함”으로 표시되며 주문할 수 없습니다.",
  "Size, toppings, sides… — tap to add": "크기, 토핑, 사이드… — 눌러서 추가",
  "Stock & recipe ingredients": "재고 및 레시피",
  "Stock used per portion": "1인분당 재고 사용량",
  "Suggest allergens": "알레르기 성분 제안",
  "Suggesting…": "제안하는 중…",
  "The prep time is a whole number of minutes.": "조리 시간은 분 단위 정수로 입력하세요.",
  "The price can't be below 0.": "가격은 0보다 작을 수 없습니다.",
  "The starred cover photo or video is shown on the menu (cover videos play after 2s in Card view).":
    "별표한 대표 사진이나 영상이 메뉴에 표시됩니다 (카드 보기에서 영상은 2초 뒤 재생).",
  "This browser can’t read HEIC photos. On iPhone choose “Most Compatible” (Settings → Camera → Formats), or upload from Safari.":
    "이 브라우저는 HEIC 사진을 읽지 못합니다. iPhone에서 “높은 호환성”을 고르거나 (설정 → 카메라 → 포맷) Safari로 올리세요.",
  "Upload failed": "올리지 못했습니다",
  "Uploading {x}…": "{x} 올리는 중…",
  "Uploading video…": "영상 올리는 중…",
  Photo: "사진",
  "No photo yet — take one, or upload one.": "아직 사진이 없습니다. 사진을 찍거나 업로드하세요.",
  "Guests are told to ask about each ⚠️ word. Choose the allergens that it stands for, then take it off.":
    "손님에게는 ⚠️ 단어마다 문의하라고 표시됩니다. 그 단어가 뜻하는 알레르기 성분을 고른 다음 단어를 빼세요.",
};
