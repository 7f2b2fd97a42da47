/**
 * Maps the English phrases of the display settings to Korean, under the same keys as the Hindi
 * table. Split sentences are translated as a chain: "for you" becomes "나에게만", and its verb "적용되며"
 * opens the next fragment, so neither can be reworded alone. Placeholders in braces must stay
 * spelled as in the key. Korean needs no plural, yet the sentence for one screen and the one for
 * {n} screens keep separate entries because their English keys differ. In the adjustment message
 * the particle "을" follows a ratio, which ends in ":1", so it fits whatever number is filled in.
 */
export const TEXTS = {
  "— they follow your login on every device.": "적용되며, 로그인하는 모든 기기에 따라갑니다.",
  ". {n} screens have a custom List/Cards choice.":
    ". 화면 {n}개에 목록/카드 보기가 따로 지정되어 있습니다.",
  "{n} screens have a custom List/Cards choice.": "{n}개 화면이 별도 설정을 사용합니다.",
  "1 screen has a custom List/Cards choice.": "1개 화면이 별도 설정을 사용합니다.",
  "A subtle wash behind the whole app.": "앱 전체 배경의 은은한 색입니다.",
  "Accent colour": "강조색",
  "Adjusted {x} ({x2}:1) to {x3} ({x4}:1) to meet the {x5}:1 readability minimum.":
    "읽기 쉽도록 {x} ({x2}:1)을 {x3} ({x4}:1)(으)로 조정했습니다. 최소 {x5}:1이 필요합니다.",
  Appearance: "화면 모드",
  "Apply Cards to all screens": "모든 화면에 카드 적용",
  "Apply List to all screens": "모든 화면에 목록 적용",
  "Auto (readable)": "자동 (읽기 쉽게)",
  "Background tint": "배경 색조",
  "Cards View": "카드 보기",
  "Choose whether lists across the app open in compact":
    "앱의 목록을 어떻게 열지 선택하세요: 간결한",
  "Collapsible List": "접이식 목록",
  "Collection layout": "목록 배치",
  "Compact shrinks buttons, inputs and cards on desktop — touch targets stay at least 44px on phones and tablets.":
    "촘촘하게는 데스크톱에서 버튼과 카드를 줄입니다. 휴대폰과 태블릿에서는 터치 영역이 유지됩니다.",
  "for you": "나에게만",
  "Menu tiles": "메뉴 타일",
  "Order bar colour": "주문 바 색상",
  "Recolours buttons, links and active states.": "버튼, 링크, 선택 상태의 색을 바꿉니다.",
  "Reset default": "기본값으로",
  "Reset to defaults": "기본값으로 초기화",
  "Shape of the dish boxes on the POS screen. Round gives soft corners and a circular photo.":
    "POS 메뉴 상자의 모양. 둥글게는 부드러운 모서리와 원형 사진입니다.",
  "Switch the interface and dish titles/descriptions between English, Hindi (हिन्दी), and Korean (한국어).":
    "화면과 메뉴 이름·설명을 영어, 힌디어(हिन्दी), 한국어로 바꿉니다.",
  "Text colour": "글자색",
  "The POS row with + New, the order-type tabs and search.":
    "+ 신규, 주문 유형 탭, 검색이 있는 POS 줄.",
  "The very top row of the app (restaurant name, search, workspace and account).":
    "앱 맨 윗줄 (매장 이름, 검색, 작업 공간, 계정).",
  "These settings only affect how the app looks": "이 설정은 앱의 모습만 바꿉니다:",
  "Top bar colour": "상단 바 색상",
  "view (recommended) or visual": "(권장) 또는 시각적인",
  "view. You can also switch any individual page anytime using its List / Cards toggle.":
    "보기. 각 페이지의 목록 / 카드 버튼으로 언제든 바꿀 수 있습니다.",
};
