/**
 * Gives the Korean wording for the recall screens, keyed by the same English strings, in the same
 * order, as the Hindi table. A new or reworded key therefore belongs in both tables. Placeholders
 * keep their names but move to suit Korean order: {x2}, the person, comes before {n} {x}, the
 * quantity and unit. Counters are written right against the number, as in {n}개 for menu items and
 * {n}곳 for outlets, so {n} has to be a bare number; with 3 the text reads 메뉴 3개. The trailing
 * asterisk on required field labels is part of both key and translation.
 */
export const TEXTS = {
  "Critical Food Safety Hazard": "심각한 식품 안전 위험",
  "Quality / Cold-Chain Excursion": "품질·냉장 유통 이상",
  "Packaging / Seal Defect": "포장·밀봉 불량",
  "Immediately pull affected lot from kitchen line & walk-in chiller, seal in red quarantine bag, and confirm count.":
    "해당 로트를 주방과 냉장실에서 즉시 빼 빨간 격리 봉투에 밀봉하고 수량을 확인하세요.",
  "Enter Lot Number and Recall Reason": "로트 번호와 리콜 사유를 입력하세요",
  "HQ Commissary Batch": "본사 중앙 주방 배치",
  "Recall broadcast to outlets! Auto-86'd {n} outlet menu item(s) on POS/KDS.":
    "매장에 리콜을 알렸습니다! POS/KDS에서 메뉴 {n}개를 품절 처리했습니다.",
  "Recall broadcast to outlets!": "매장에 리콜을 알렸습니다!",
  "Failed to trigger recall": "리콜을 시작하지 못했습니다",
  "Recall resolved & lifted! Restored {n} menu item(s) on outlet POS.":
    "리콜을 해제했습니다! 매장 POS에서 메뉴 {n}개를 다시 판매합니다.",
  "Could not resolve recall": "리콜을 해제하지 못했습니다",
  "Batch / Lot Traceability & 1-Click Food-Safety Recall (HQ → Outlet POS & KDS)":
    "로트 추적 및 원클릭 식품 리콜 (본사 → 매장 POS·KDS)",
  "Triggering a lot recall flashes an immediate red quarantine alert on affected outlets' POS, Kitchen KDS, and Floor screens and auto-86s impacted Menu Dish BOM items.":
    "리콜하면 해당 매장의 POS, 주방, 홀 화면에 즉시 빨간 격리 경고가 뜨고 관련 메뉴가 자동으로 품절됩니다.",
  "Trigger 1-Click Lot Recall": "로트 리콜 시작",
  "All commissary lots are clear.": "모든 로트가 정상입니다.",
  "Zero batch recalls": "리콜이 없습니다",
  "RESOLVED & LIFTED": "해제됨",
  "Lot: {x}": "로트: {x}",
  "Impacted Menu Dishes (Auto-86): {x}": "품절 처리된 메뉴: {x}",
  "Action Required in Top Alert Bar": "위 경고에서 조치가 필요합니다",
  "Quarantined ({n} {x}) by {x2}": "{x2} 격리 완료 ({n} {x})",
  "Quarantine Confirmed: {n} / {n2} Outlets": "격리 확인: 매장 {n} / {n2}곳",
  "Lift Recall & Restore Menu": "리콜 해제 및 메뉴 복원",
  "Outlet Quarantine Log:": "매장 격리 기록:",
  "Broadcast 1-Click Batch / Lot Recall to Outlets": "매장에 로트 리콜 알리기",
  "Broadcast Recall & Auto-86 Now": "리콜 알리고 품절 처리",
  "HQ Commissary / Packaging SKU *": "본사 식재료·포장재 *",
  "Affected Batch / Lot Number *": "해당 배치 / 로트 번호 *",
  "Recall Reason (Shown on Outlet POS & KDS) *": "리콜 사유 (매장 POS·KDS에 표시) *",
  "Quarantine & Disposal Instructions": "격리 및 폐기 안내",
  'Automatically mark impacted Menu Dish BOM items "86 / Sold-Out" on Outlet POS & QR Menu':
    '관련 메뉴를 매장 POS와 QR 메뉴에서 자동으로 "품절" 처리',
  "Target Outlets (All Chain Outlets)": "대상 매장 (전체)",
  "Target Outlets ({n} Selected)": "대상 매장 ({n}곳 선택)",
  "These outlets do not exist": "없는 매장입니다",
  "This recall does not exist": "없는 리콜입니다",
  "🚨 ACTIVE RECALL": "🚨 회수 진행 중",
};
