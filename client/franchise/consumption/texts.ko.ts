/**
 * Gives the Korean wording for the consumption screens, looked up by the full English text.
 * Placeholders may change places but must keep their names: "Suggested HQ Commissary Order ({n}
 * SKUs · Est. {n2})" holds a count in {n} and an estimate in {n2}, and swapping them would show
 * one as the other. Counting words such as 개, 건 and 일 are attached straight to the number, so the
 * value put in should not bring a unit of its own there. Where {x} is a unit whose last sound
 * isn't known beforehand, the particle is written (으)로, which suits either ending.
 */
export const TEXTS = {
  "Both cover the last {n} business days.": "둘 다 최근 {n} 영업일 기준입니다.",
  "7-Day Truck Cycle": "7일 배송 주기",
  "10-Day Cycle": "10일 주기",
  "14-Day Stock Cover": "14일치 재고",
  "Loaded {n} smart-replenishment SKUs into your HQ Requisition Cart!":
    "추천 품목 {n}개를 본사 주문 장바구니에 담았습니다!",
  "POS Velocity × Dish BOM Forecast": "판매량 × 레시피 예측",
  "Smart Auto-Replenishment": "자동 발주 추천",
  "Suggested HQ Commissary Order ({n} SKUs · Est. {n2})": "본사 추천 발주 ({n}개 품목 · 약 {n2})",
  "Calculated automatically from your outlet's recent dish sales, Menu Dish BOM gram weights, HQ pack sizes, and a 20% safety buffer.":
    "최근 메뉴 판매량, 레시피 중량, 본사 포장 단위로 자동 계산하고 20% 여유를 더했습니다.",
  "Load Suggested Order into Cart": "추천 발주를 장바구니에 담기",
  "Deficit {n} {x} (Rogue Buy / Unbilled Risk)": "{n} {x} 부족 (외부 구매·미청구 의심)",
  "Excess Stock ({n} {x})": "재고 과다 ({n} {x})",
  "Compliant Buffer ({n} {x})": "정상 범위 ({n} {x})",
  "Sourcing Rule": "구매 규칙",
  "SKU / BOM Ingredient": "품목 / 레시피 재료",
  "POS Dishes Sold": "판매된 메뉴",
  "Theoretical BOM Need": "레시피상 필요량",
  "Actual HQ / Vendor Ordered": "실제 주문량",
  "Compliance Status": "준수 상태",
  "1 Rogue-Sourcing / Shortage Alert": "외부 구매·부족 알림 1건",
  "{n} Rogue-Sourcing / Shortage Alerts": "외부 구매·부족 알림 {n}건",
  "Theoretical vs. Actual BOM Consumption & Anti-Leakage Engine":
    "레시피 필요량과 실제 구매량 비교",
  "Compares POS dishes sold × Menu Dish BOM requirements against actual HQ Commissary & Approved-Vendor PO quantities to catch unauthorized side-buying or portioning waste.":
    "판매된 메뉴의 레시피 필요량을 본사·승인 업체 발주량과 비교해 무단 외부 구매나 정량 낭비를 찾아냅니다.",
  "No dish-to-BOM consumption rows yet": "아직 비교할 내역이 없습니다",
  "Once outlets ring POS sales on dishes linked to a Menu Dish BOM, live theoretical vs. actual variance appears here.":
    "레시피가 연결된 메뉴가 팔리면 필요량과 구매량의 차이가 여기에 표시됩니다.",
  "HQ Mandatory": "본사 필수",
  "{n} base units projected for {n2}d + 20% safety stock": "{n2}일 예상 {n}단위 + 여유분 20%",
  "Can't be compared: nothing says what a pack holds in {x}":
    "포장 하나에 {x}(으)로 얼마나 들었는지 알 수 없어 비교할 수 없습니다",
  "Par-level minimum ({n} {x})": "최소 보유량 ({n} {x})",
  "Cover period": "확보 기간",
};
