/**
 * Maps the English texts of the marketplace screens to Korean. A key has to match the text as the
 * screen builds it, with placeholders for the values, so rewording a text in a component means
 * changing its key here too. Placeholders keep their names in the translation: {n} and {n2} tell
 * two numbers apart. Singular and plural, as in "Showing {n} supplier" and "Showing {n}
 * suppliers", need a key each although the Korean is the same.
 */
export const TEXTS = {
  "Catalog Products · {x}": "카탈로그 상품 · {x}",
  "Catalog Products ·": "카탈로그 상품 ·",
  "Equipment & Auctions": "장비·경매",
  "Grocery Sellers": "식자재 판매자",
  "Inspect Catalog Products": "카탈로그 상품 보기",
  "Lead Time": "준비 시간",
  "Marketplaces & Supplier Network": "마켓플레이스·공급업체 네트워크",
  "Merchant VPAs, API keys and escrow bank details live under Money → Seller Payouts & Fees → Payment Gateways.":
    "가맹점 VPA, API 키, 에스크로 계좌 정보는 자금 → 판매자 지급·수수료 → 결제 게이트웨이에 있습니다.",
  "Monthly fee: Platform default • serves {n} km": "월 수수료: 플랫폼 기본값 • 반경 {n} km",
  "Monthly fee: {n} / month • serves {n2} km": "월 수수료: 월 {n} • 반경 {n2} km",
  'No grocery suppliers match the selected "{t}" filter.': '"{t}" 필터에 맞는 공급업체가 없습니다.',
  "Onboard wholesale grocery sellers and moderate commercial restaurant equipment listings and auctions.":
    "도매 식자재 판매자를 받아들이고 레스토랑 장비 등록과 경매를 관리합니다.",
  "Payment gateways are configured in one canonical screen.":
    "결제 게이트웨이는 한 화면에서 설정합니다.",
  "Payout Target: {t}": "지급 계좌: {t}",
  Product: "상품",
  "Reinstate & Approve": "복원 및 승인",
  "Showing {n} suppliers": "공급업체 {n}곳 표시 중",
  "Showing {n} supplier": "공급업체 {n}곳 표시 중",
  "Supplier ID:": "공급업체 ID:",
  "Suspend Supplier": "공급업체 정지",
  "This vendor has not published any catalog products yet.":
    "이 판매자는 아직 상품을 등록하지 않았습니다.",
  "Unit & MOQ": "단위·최소 주문량",
  "Wholesale Price": "도매가",
  "{t} Supplier • ⭐ {n} ({n2} reviews)": "{t} 공급업체 • ⭐ {n} (리뷰 {n2}개)",
  "{n} catalog items": "카탈로그 상품 {n}개",
  "{x} marked as {t}": "{x}: 상태를 {t}(으)로 변경함",
  "✓ Approve Vendor": "✓ 판매자 승인",
  "{t} Supplier • No ratings yet": "{t} 공급업체 • 아직 평점 없음",
};
