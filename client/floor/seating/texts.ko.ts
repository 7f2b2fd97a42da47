/**
 * Gives the Korean wording for the same English keys as the Hindi table. Singular and plural keys
 * carry identical Korean text, because the counted noun doesn't change with the number; both keys
 * are still needed, since the English differs. Where a particle depends on the final sound of the
 * inserted value, both forms are written, as in 을(를) after an order number and 은(는) after a table.
 * Placeholders keep their spelling but follow Korean word order: for 2 seats left of 6, {n4} comes
 * before {n3}, which reads "6석 중 2석".
 */
export const TEXTS = {
  "({n} seated at table {x})": "({n}명 테이블 {x} 착석)",
  "{n} / {n2} Seated": "{n} / {n2}명 착석",
  "{x} has just opened order #{x2} there, for {x3}.":
    "{x} 님이 방금 그 테이블에 주문 #{x2}을(를) 열었습니다 ({x3}).",
  "+ {n} temp over-capacity": "+ 임시 {n}명",
  "👥 Shared Table / Split Group Assignment": "👥 합석 / 그룹 배정",
  "💡 {n} extra guest added as temporary over-capacity on Table {x}.":
    "💡 테이블 {x}에 임시 좌석으로 {n}명을 추가했습니다.",
  "💡 {n} extra guests added as temporary over-capacity on Table {x}.":
    "💡 테이블 {x}에 임시 좌석으로 {n}명을 추가했습니다.",
  "🪑⚡ Automatic Temporary Over-Capacity": "🪑⚡ 임시 좌석 자동 추가",
  "Allows extra people to be accommodated on temporary chairs, stools, or high-chairs.":
    "추가 인원을 임시 의자, 스툴, 유아용 의자에 앉힐 수 있습니다.",
  "Assign Split Group / Additional Guests · Table {x}": "합석 그룹 / 추가 고객 배정 · 테이블 {x}",
  "Could not seat {x}: {x2}": "{x} 착석 실패: {x2}",
  "Customer / Party Name (Optional)": "고객 / 일행 이름 (선택)",
  "e.g. Walk-in, Asha": "예: 워크인, 아샤",
  "Extra guests": "추가 인원",
  "Incoming Group Size": "새 그룹 인원",
  "Open order #{x}": "주문 #{x} 열기",
  "Over-Capacity (+{x})": "정원 초과 (+{x})",
  "Permanent seats ({x}) are not enough for {n} guests. Extra guests are accommodated automatically.":
    "{n}명에게 고정 좌석({x})이 부족합니다. 나머지는 자동으로 임시 좌석에 배정됩니다.",
  "Prior Group ({x})": "기존 그룹 ({x})",
  "Seat {n} & Open POS": "{n}명 착석 후 POS 열기",
  "Seat as a second party": "두 번째 일행으로 착석",
  "Seat Table {x}": "테이블 {x} 착석",
  "Split Group / Customer Identifier (Optional)": "그룹 / 고객 이름 (선택)",
  "Table {x} · {n} Group ({n2}p)": "테이블 {x} · {n}팀 ({n2}명)",
  "Table {x} already has {n} seated guests ({n2} active order). Remaining permanent seats: {n3} of {n4}.":
    "테이블 {x}에 이미 {n}명이 있습니다 (주문 {n2}건). 남은 좌석: {n4}석 중 {n3}석.",
  "Table {x} already has {n} seated guests ({n2} active orders). Remaining permanent seats: {n3} of {n4}.":
    "테이블 {x}에 이미 {n}명이 있습니다 (주문 {n2}건). 남은 좌석: {n4}석 중 {n3}석.",
  "Table {x} is taken": "테이블 {x}은(는) 이미 사용 중입니다",
  "Table {x} needs cleaning before seating guests. Clean it first or select another table.":
    "테이블 {x}은(는) 정리가 필요합니다. 먼저 정리하거나 다른 테이블을 고르세요.",
  "Table Layout & Seat Allocation:": "테이블 좌석 배정:",
  "They sit here already": "이미 여기 앉아 계십니다",
  "Total Group Allocation:": "전체 그룹 배정:",
  "🕒 Booked for {n}:": "🕒 {n} 예약:",
};
