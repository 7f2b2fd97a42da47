/**
 * Pairs English interface sentences about ordering from approved vendors and claiming rebates with
 * their Korean wording. The English sentence is itself the key, so a lookup works only while both
 * sides agree to the character, emoji, dashes and the "…" included; rewording a key means changing
 * it wherever it is used. Marks such as {n}, {x} and {x2} are slots for values and must keep their
 * names in the translation, though they may move: "{n} Direct EDI POs" becomes "직접 발주 {n}건", with
 * the number near the end. Paired endings such as "을(를)" stand where the value's last sound, which
 * decides the Korean particle, can't be known beforehand.
 */
export const TEXTS = {
  "Select an approved vendor": "승인 업체를 선택하세요",
  "Enter quantity for at least 1 contract SKU": "품목 하나 이상의 수량을 입력하세요",
  "Failed to place Direct Vendor PO": "업체에 발주하지 못했습니다",
  "Dock Receive": "입고",
  "Claim Rebate": "환급 청구",
  "Mark Rebate Settled": "환급 완료로 표시",
  "PO #": "발주 번호",
  "Contract Items": "계약 품목",
  "PO Total": "발주 금액",
  "HQ Rebate": "본사 환급",
  "Approved-Supplier Direct POs & National Vendor Rebate Ledger":
    "승인 업체 직접 발주 및 환급 내역",
  "Approved-Supplier Direct POs (HQ Contract Pricing)": "승인 업체 직접 발주 (본사 계약가)",
  'Order "🚚 Specific Supplier" BOM items directly from HQ-contracted vendors at locked national institutional rates.':
    '"🚚 지정 공급처" 재료를 본사 계약 업체에서 계약가로 직접 주문하세요.',
  "Outlets order designated BOM ingredients directly from nationally contracted food vendors at contract rates, while HQ earns volume rebates.":
    "매장은 지정 재료를 계약 업체에서 계약가로 직접 주문하고 본사는 물량 환급을 받습니다.",
  "Place Direct Approved-Vendor PO": "승인 업체에 발주",
  "Chain Approved-Vendor Spend": "체인 승인 업체 구매액",
  "{n} Direct EDI POs": "직접 발주 {n}건",
  "HQ National Volume Rebates Earned": "본사 누적 환급금",
  "3.5% – 5.0% contracted vendor kickback": "계약 환급률 3.5% – 5.0%",
  "Rebates Settled to HQ Treasury": "본사에 입금된 환급금",
  "{n} pending claim": "{n} 청구 대기",
  "No direct approved-supplier POs yet": "아직 승인 업체 발주가 없습니다",
  "Orders placed with HQ-designated cold-chain & dairy partners appear here.":
    "본사가 지정한 냉장·유제품 업체 주문이 여기에 표시됩니다.",
  "ETA {x}": "도착 예정 {x}",
  "Place Direct Approved-Supplier Contract PO": "승인 업체 계약 발주",
  "Sending PO…": "발주 전송 중…",
  "Transmit Contract PO": "발주 보내기",
  "Select HQ-Designated Vendor *": "본사 지정 업체 선택 *",
  "HQ National Contract SKUs": "본사 계약 품목",
  "Contract Rate: {n} / {x}": "계약가: {n} / {x}",
  "Delivery dock instructions (e.g. Deliver before 8:00 AM morning prep)":
    "배송 안내 (예: 오전 8시 준비 전까지 배송)",
  "This vendor has no contract for everything on this order":
    "이 업체와 계약하지 않은 품목이 주문에 있습니다",
  "Direct Vendor PO {x} sent to {x2}!": "발주 {x}을(를) {x2}에 보냈습니다!",
  "{x} is recorded, but this browser could not copy its text":
    "발주 {x}은(는) 저장되었지만 이 브라우저에서 내용을 복사하지 못했습니다",
  "Send again": "다시 보내기",
};
