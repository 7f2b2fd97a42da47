/**
 * Maps the English wording of the move dialogs and messages to Korean, keeping the placeholders in
 * braces. Particles after a table label are written in both forms, as in 은(는) and (으)로, because
 * the right one depends on the label's final sound: 3 takes 은, 2 takes 는. Numbers carry counters,
 * 명 for people and 석 for seats. The piece 에서: attaches to the table name that stands before it, so
 * it makes no sense alone.
 */
export const TEXTS = {
  "({n} seated + {n2} extra)": "(착석 {n}명 + 추가 {n2}명)",
  "{n} / {n2} moving": "{n} / {n2} 이동",
  "+ {n} extra": "+ 추가 {n}명",
  "✓ Confirm Move to Table {x}": "✓ 테이블 {x}(으)로 이동 확정",
  "✓ Destination table has enough permanent seats for the entire party.":
    "✓ 옮길 테이블에 모두 앉을 수 있습니다.",
  "are moving:": "에서:",
  "Cannot move table onto itself": "같은 테이블로는 옮길 수 없습니다",
  "Extra Guests Moving (Temporary)": "함께 옮길 추가 고객 (임시)",
  "Extra People (Temporary):": "추가 인원 (임시):",
  "From Source": "출발",
  "Include extra people without fixed seats.": "고정 좌석이 없는 고객도 포함합니다.",
  "Move failed: {x}": "이동 실패: {x}",
  "Move Table {x} ➔ Table {x2}": "테이블 {x} ➔ 테이블 {x2} 이동",
  "Move Table {x}: Select Guests": "테이블 {x} 이동: 고객 선택",
  "Seating Accommodation at Table {x}": "테이블 {x} 좌석 배정",
  "Select All Seats": "모든 좌석 선택",
  "Select which seats/guests from": "옮길 좌석/고객 선택 —",
  "Table {x} has {n} seats, but {n2} guests are transferring. The remaining {n3} guest is accommodated temporarily.":
    "테이블 {x}은(는) {n}석인데 {n2}명이 옮깁니다. 남은 {n3}명은 임시 좌석에 앉습니다.",
  "Table {x} has {n} seats, but {n2} guests are transferring. The remaining {n3} guests are accommodated temporarily.":
    "테이블 {x}은(는) {n}석인데 {n2}명이 옮깁니다. 남은 {n3}명은 임시 좌석에 앉습니다.",
  "Table capacity note:": "테이블 정원 안내:",
  "Tap the destination table on the floor plan for {x} guests":
    "{x}명이 옮길 테이블을 배치도에서 누르세요",
  "To Destination": "도착",
  "Total Guests Moving:": "이동할 총 고객:",
  "Transfer {x}": "{x} 이동",
  "Extra guests moving": "함께 옮기는 추가 인원",
  "Several parties sit here. Who moves?": "여러 일행이 앉아 있습니다. 누가 옮기나요?",
  "How many of them": "옮기는 인원",
  "These guests have left the table meanwhile": "이 손님들은 그사이 자리를 떠났습니다",
};
