/**
 * Korean texts for the navigation's menus, keyed by the English text they replace. A key must
 * match the English wording exactly, dashes and ellipses included, and placeholders such as {t}
 * and {x} must stay unchanged in the translation.
 */
export const TEXTS = {
  "All modules": "전체 모듈",
  "All modules & navigation": "전체 모듈 및 메뉴",
  "Dock Left": "왼쪽 고정",
  "Dock Right": "오른쪽 고정",
  "Dock to left sidebar": "왼쪽에 고정",
  "Dock to right sidebar": "오른쪽에 고정",
  "Float menu": "메뉴 띄우기",
  "Float menu — move & resize freely anywhere on screen":
    "메뉴 띄우기 — 원하는 곳으로 옮기고 크기 조절",
  "Float menu window": "메뉴를 창으로 띄우기",
  "Float Window": "떠 있는 창",
  "Hide sidebar": "사이드바 숨기기",
  "Icon Rail": "아이콘만",
  "Menu width": "메뉴 너비",
  "Minimize to moveable pill": "작게 접기",
  "Move {t} to the top": "{t} 맨 위로",
  "Outlet · {x}": "매장 · {x}",
  "Pinned bar (1–4)": "하단 바 (1–4)",
  "Reset window size": "창 크기 초기화",
  "The first four are the bottom bar on phones. Drag them, or use the arrows.":
    "처음 네 개는 휴대폰 하단 바에 표시됩니다. 끌거나 화살표로 옮기세요.",
  "Where the menu lives": "메뉴 위치",
};
