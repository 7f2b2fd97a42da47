/**
 * Gives the Korean wording under the same English keys as texts.hi.ts, so an entry added to one
 * belongs in the other too. Every placeholder of a key comes back in its value under the same
 * name, though often in another place. The entries for one extra guest and for several hold the
 * same sentence, since Korean doesn't change it with the number, but both keys are needed because
 * the English differs. The message after a move writes the particle in both its forms, as the
 * right one depends on how the table's label ends when spoken.
 */
export const TEXTS = {
  "({n} seated)": "(착석 {n}명)",
  "{n} extra {t} added as temporary over-capacity on Table {x}.":
    "테이블 {x}에 임시로 추가: {t} {n}명.",
  "{n} extra guest added as temporary over-capacity on Table {x}.":
    "테이블 {x}에 임시로 {n}명이 추가됩니다.",
  "{n} extra guests added as temporary over-capacity on Table {x}.":
    "테이블 {x}에 임시로 {n}명이 추가됩니다.",
  "{n} Groups": "{n}그룹",
  "{n} grp": "{n}그룹",
  "{n} seats": "{n}석",
  "{n} Seats": "{n}석",
  "/ {n} Seated": "/ {n} 착석",
  "+ extra people": "+ 추가 인원",
  "+{n} ext": "+추가 {n}",
  "Add Group": "일행 추가",
  Blueprint: "도면",
  "Cancel Move": "이동 취소",
  "Cancel Seating": "착석 취소",
  Fit: "맞춤",
  Group: "일행",
  "Group {n}": "그룹 {n}",
  Groups: "그룹",
  "Interactive 2D Floor Plan Canvas": "배치도 보기",
  "Live Stage": "라이브 무대",
  "Moved to Table {x}: {n} seated, {n2} accommodated as extra people.":
    "테이블 {x}(으)로 이동: 착석 {n}명, 추가 {n2}명.",
  "Moving Table {x} ({n} guests) ➔ Tap an available destination table on the floor plan":
    "테이블 {x} (고객 {n}명) 이동 ➔ 배치도에서 빈 테이블을 누르세요",
  "Next: Tap Destination Table ➔": "다음: 옮길 테이블을 누르세요 ➔",
  "No tables or floor elements on this floor plan yet.":
    "이 배치도에는 아직 테이블이나 요소가 없습니다.",
  "No tables or floor elements on this floor plan yet. Use “Edit layout” to add some.":
    "이 배치도에는 아직 아무것도 없습니다. “배치 편집”으로 추가하세요.",
  "Party Size": "인원수",
  "quoted {x}": "{x} 안내",
  Restrooms: "화장실",
  "Seat Table": "착석시키기",
  "Seating {x} ({n} guests) ➔ Tap an available table on the floor plan":
    "{x} 착석 중 ({n}명) ➔ 배치도에서 빈 테이블을 누르세요",
  "Seating {x} ({n}p) · Tap a free table": "{x} ({n}명) 착석 · 빈 테이블을 누르세요",
  "Table {x} · {n} Groups ({n2}p)": "테이블 {x} · {n}팀 ({n2}명)",
  "Table {x} marked cleaned.": "테이블 {x} 정리 완료.",
  "Tap an available table on the floor plan to seat {x} ({n} guests)":
    "{x} 님({n}명)을 안내할 빈 테이블을 누르세요",
  "Tap to seat": "눌러서 착석",
  "Tap to share / add group": "눌러서 합석 / 일행 추가",
  "Your role doesn't mark tables as cleaned": "테이블 정리 처리 권한이 없습니다",
};
