/**
 * Maps English floor plan labels to Korean, under the same set of keys as the Hindi table.
 */
export const TEXTS = {
  "Architectural Wall": "건축 벽",
  "Area Label": "구역 이름",
  "Bar Counter": "바 카운터",
  "CAD Blueprint Line": "도면 선",
  "Garden / Patio": "정원 / 테라스",
  "Glass / Water": "유리 / 물",
  "Indigo / Host": "남색 / 안내",
  "Neutral Slate": "회색",
  "Purple / Stage": "보라 / 무대",
  "Rose / Exit Alert": "분홍 / 비상구",
  "Warm Wood / Oak": "따뜻한 원목",
};
