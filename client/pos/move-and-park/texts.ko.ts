/**
 * Maps the same English keys as the Hindi table to Korean, so a key added to one is needed in the
 * other. The moved-order text writes its particles in both forms, 을(를) and (으)로, because the right
 * one depends on the final sound of the number or label that is filled in.
 */
export const TEXTS = {
  "+{n} extra people": "+추가 {n}명",
  "All other tables are currently occupied.": "다른 테이블이 모두 사용 중입니다.",
  "No free tables": "빈 테이블이 없습니다",
  "No parked orders": "보류된 주문이 없습니다",
  "Note or Guest Name (optional)": "메모 또는 고객 이름 (선택)",
  "Order #{x} moved to Table {x2}": "주문 #{x}을(를) 테이블 {x2}(으)로 옮겼습니다",
  "Order parked": "주문을 보류했습니다",
  "Order resumed": "주문을 다시 열었습니다",
  "Park / Hold Order": "주문 보류",
  "Park Order": "주문 보류",
  "Park this ticket to free the station or wait for a table. You can resume it anytime from the Parked Orders list.":
    "자리를 비우거나 테이블을 기다릴 때 주문을 보류하세요. 보류 목록에서 언제든 다시 열 수 있습니다.",
  Parked: "보류",
  "Parked {x} ago": "{x} 전 보류",
  "Parking…": "보류 중…",
  "Transfer this open ticket to another free table. The previous table will be automatically freed.":
    "이 주문을 빈 테이블로 옮기세요. 이전 테이블은 자동으로 비워집니다.",
  "Use 'Park' on any open ticket to hold it here.":
    "열린 주문에서 '보류'를 누르면 여기에 보관됩니다.",
  "Walk-in tickets and held orders parked for later seating or checkout.":
    "나중에 착석하거나 계산할 보류 주문입니다.",
};
