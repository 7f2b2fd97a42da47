/**
 * Maps the English wording of the outlet screens to Korean, with the whole English sentence as the
 * key, so a changed comma or dash in a key makes it a different entry. The marks {x} and {x2}
 * carry the same names on both sides but may change places in the sentence to suit Korean word
 * order. Particles that depend on the sound before them are written in both forms, as in 은(는),
 * since the inserted word isn't known here. Different keys may share one translation, as
 * "Franchisee" and "Partner" do, so the map can't be turned round to find the English.
 */
export const TEXTS = {
  "This menu goes to many outlets, and leaves in turns now. Reload this page, and push it again.":
    "이 메뉴는 여러 지점으로 나누어 차례로 전송됩니다. 페이지를 새로고침하고 다시 전송하세요.",
  "Enter Outlet Name and Store Code (e.g. SR-DEL-01)":
    "매장 이름과 코드를 입력하세요 (예: SR-DEL-01)",
  "Franchisee initial password must be at least 6 characters":
    "가맹점주 첫 비밀번호는 6자 이상이어야 합니다",
  "No such ownership model: {x}": "없는 소유 방식입니다: {x}",
  "Pushing the menu requires a manager of the head office":
    "메뉴 배포는 본사 매니저만 할 수 있습니다",
  "The store code {x} belongs to another outlet": "매장 코드 {x}은(는) 다른 매장의 것입니다",
  "{x} sells in {x2}: set its prices there":
    "{x}은(는) {x2}(으)로 판매합니다: 가격은 그곳에서 정하세요",
  "0% (Corporate)": "0% (직영)",
  "Ad-Fund: {x}": "광고 기금: {x}",
  "Airport / Mall / Metro Hub (+15%)": "공항 / 쇼핑몰 / 역세권 (+15%)",
  "Allow outlet to create local store coupons (in addition to HQ campaigns)":
    "매장 자체 쿠폰 허용 (본사 행사 외에)",
  "COCO (Company-Owned)": "COCO (직영)",
  "Company-Owned Outlet": "직영 매장",
  "Creates Franchisee Login Account": "가맹점주 로그인 계정 생성",
  "Enforce mandatory HQ purchasing for proprietary sauces, premixes & branded packaging":
    "전용 소스·믹스·브랜드 포장재는 본사에서만 구매",
  "Enforce standard Brand HQ receipt header, footer & food-counter coupon format":
    "영수증과 식권은 브랜드 본사 양식 사용",
  "Enter the Franchisee Partner Email so their portal login account can be created":
    "로그인 계정을 만들 가맹점주 이메일을 입력하세요",
  "FOCO (Company-Operated)": "FOCO (위탁 운영)",
  "Franchise-Owned Company-Operated": "가맹점 소유, 본사 운영",
  "Franchisee-Owned & Operated": "가맹점주 소유·운영",
  "Failed to refresh outlets": "매장 목록을 새로 고치지 못했습니다",
  "Failed to update outlet policies": "매장 정책을 바꾸지 못했습니다",
  "Fixed Monthly": "월 고정액",
  "Fixed Monthly ({x})": "월 고정액 ({x})",
  "Franchise Partner": "가맹 파트너",
  Franchisee: "가맹점주",
  "HQ Corporate Ops": "본사 운영팀",
  "HQ Governance & Outlet Permissions": "본사 관리 및 매장 권한",
  "Immediately sync HQ Master Menu & {x} prices to this outlet":
    "마스터 메뉴와 {x} 가격을 이 매장에 바로 적용",
  "Independent franchise partner pays Royalty %, Ad-Fund %, and buys HQ supplies/assets.":
    "가맹점주가 로열티와 광고 기금을 내고 본사 물품을 구매합니다.",
  Internal: "내부",
  "Investor funds capex/store assets while HQ manages daily store operations.":
    "투자자가 비용을 대고 본사가 매장을 운영합니다.",
  "Launch New Outlet (COCO / FOFO)": "새 매장 열기 (COCO / FOFO)",
  "Launch a Company-Owned (COCO) or Franchisee-Owned (FOFO) store to start governing menus, supplies, and royalties.":
    "메뉴, 공급, 로열티를 관리하려면 매장을 여세요 (COCO 또는 FOFO).",
  "Metro Zone": "도심 지역",
  "Min Guarantee ({x})": "최소 보장액 ({x})",
  "No matching outlets": "맞는 매장이 없습니다",
  "Note: Outlets can ALWAYS toggle individual dishes Sold-Out (86) in real time if they run out of stock.":
    "참고: 재료가 떨어지면 매장은 언제든 품절 처리할 수 있습니다.",
  "Operator:": "운영자:",
  'Outlet "{x}" & Franchisee login ({x2}) provisioned!':
    '매장 "{x}"과(와) 가맹점주 로그인({x2})을 만들었습니다!',
  'Outlet "{x}" ({x2}) launched with standard tables, POS & menu!':
    '매장 "{x}"({x2})을(를) 기본 테이블, POS, 메뉴와 함께 열었습니다!',
  "Owned & operated directly by the Franchise Company (0% external royalty).":
    "본사가 소유하고 직접 운영합니다 (외부 로열티 0%).",
  "Ownership Model": "소유 방식",
  "Price Tier": "가격 등급",
  "Provisioning Store…": "매장 만드는 중…",
  "Regional Price Tier (Applied on Master Menu Sync)": "지역 가격 등급 (마스터 메뉴 적용 시)",
  Royalty: "로열티",
  "Royalty %": "로열티 %",
  "Royalty: {x}": "로열티: {x}",
  "Saved HQ governance policies & synced tier prices for {x}":
    "{x}의 정책을 저장하고 등급 가격을 적용했습니다",
  "Saved HQ governance policies for {x}": "{x}의 정책을 저장했습니다",
  "Standard High-Street (1.00×)": "일반 상권 (1.00×)",
  "Standard Territory": "일반 지역",
  "Store Code": "매장 코드",
  "Store Format": "매장 형태",
  Territory: "지역",
  "Tier-2 / Value Market (-10%)": "2급 상권 (-10%)",
  "{x} Corporate Ops": "{x} 본사 운영팀",
  "Valid till {x}": "{x}까지 유효",
  "Open Store POS": "매장 POS 열기",
  "Outlet Governance & Terms — {x}": "매장 관리 및 조건 — {x}",
  "Settings & Locks": "설정 및 잠금",
  "Express Kiosk": "익스프레스 키오스크",
  Generate: "생성",
  "Menu Editable by Outlet": "매장이 메뉴 수정 가능",
  "QSR Order Counter": "퀵서비스 주문 카운터",
  "Flagship Dine-In": "플래그십 매장",
  "Local Coupons Allowed": "매장 쿠폰 허용",
  "FOCO (Managed)": "FOCO (위탁)",
  "Launch New Brand Outlet (Company-Owned COCO or Franchisee FOFO)":
    "새 브랜드 매장 열기 (직영 COCO 또는 가맹 FOFO)",
  "Mall Food Court": "쇼핑몰 푸드코트",
  "Outlet Can Edit Prices": "매장이 가격 수정 가능",
  "Mandatory HQ Commissary": "본사 구매 필수",
  "Core Menu Locked (+Local Specials)": "기본 메뉴 잠금 (+매장 특선)",
  "Initial Outlet Governance Locks (Controlled by HQ)": "초기 매장 잠금 (본사 관리)",
  "Menu Locked by HQ": "본사가 메뉴 잠금",
  "National HQ Coupons Only": "본사 쿠폰만",
  "Tier Prices Enforced": "등급 가격 적용",
  "What is this outlet allowed to customize locally?": "이 매장이 직접 바꿀 수 있는 것은?",
  "Launch Outlet": "매장 열기",
  "Drive-Thru": "드라이브스루",
  "Delivery Cloud Kitchen": "배달 전문 주방",
  "Franchisee Partner Registration & Fee Terms": "가맹점주 등록 및 수수료 조건",
  "Commercial & Royalty Agreement": "계약 및 로열티",
  "Ownership models": "소유 형태",
  "Open this outlet's full restaurant POS, Tables, KDS & Settings":
    "이 매장의 POS, 테이블, 주방, 설정 열기",
  "Allow outlet to modify standard menu items & categories":
    "매장이 표준 메뉴와 카테고리를 수정하도록 허용",
  "Allow outlet to add regional / local specials while keeping core menu locked":
    "기본 메뉴는 잠근 채 매장이 지역 특선을 추가하도록 허용",
  "Allow outlet to change menu item selling prices locally": "매장이 판매 가격을 바꾸도록 허용",
  "✓ Save Outlet Settings": "✓ 매장 설정 저장",
  "COCO · Company-Owned Outlet": "COCO · 본사 직영점",
  "FOFO · Franchisee-Owned & Operated": "FOFO · 가맹점주 소유·운영",
  "FOCO · Franchise-Owned Company-Operated": "FOCO · 가맹점주 소유, 본사 운영",
  "Who leaves the team with this sale?": "이 매각으로 누가 팀을 떠나나요?",
  "Whoever stays sees this store's guests and sales, and leads it as before.":
    "남는 사람은 이 매장의 손님과 매출을 계속 보고, 전처럼 매장을 이끕니다.",
  "Who has this store?": "이 매장은 누구의 것인가요?",
  "The present partner": "현재 가맹점주",
  "A former partner": "이전 가맹점주",
  "The partner until {x}": "{x}까지의 가맹점주",
  "{x}, as before": "{x}, 이전과 같음",
  "Somebody else": "다른 사람",
  "Choose…": "선택…",
  Partner: "가맹점주",
  "Name of the new partner": "새 가맹점주 이름",
  "Enter the name of the new partner": "새 가맹점주의 이름을 입력하세요",
  "Choose who has this store from now on": "이제부터 누가 이 매장을 맡는지 선택하세요",
  "Has the store since": "매장을 맡은 날",
  "Fees hold from": "수수료 적용 시작일",
  "Empty: from today. The days before are the seller's.":
    "비워 두면 오늘부터입니다. 그 전 날들은 판 사람의 몫입니다.",
  "Empty: from today. Earlier days are billed at the old fees. To correct a wrong entry, choose the day from which it held.":
    "비워 두면 오늘부터입니다. 이전 날은 옛 수수료로 청구됩니다. 잘못 입력했다면 실제로 적용된 날을 고르세요.",
  "The seller's accounts for payments, delivery partners, SMS, mail and AI leave with them. Connect new ones in this store's settings: until then guests can't pay on their phones, and delivery partners can't send orders.":
    "판 사람의 결제, 배달 업체, SMS, 메일, AI 계정은 그 사람과 함께 빠집니다. 이 매장의 설정에서 새 계정을 연결하세요. 그때까지 손님은 휴대전화로 결제할 수 없고 배달 업체 주문도 들어오지 않습니다.",
  "Account, contract and receipts begin anew. To let the new partner sign in, add them under Team at this store.":
    "계정, 계약, 영수증이 새로 시작됩니다. 새 가맹점주가 로그인하려면 이 매장의 팀에 추가하세요.",
  "Legal name, tax number, contract and accounts come back. To let them sign in, reactivate them under Team at this store.":
    "상호, 사업자 번호, 계약, 계정이 다시 돌아옵니다. 로그인할 수 있게 하려면 이 매장의 팀에서 다시 활성화하세요.",
  "Holds for statements to come. One that is written keeps its rate: choose below from which day the right one held, cancel the statement, and press again.":
    "앞으로의 청구서에 적용됩니다. 이미 발행된 청구서는 세율이 그대로입니다. 아래에서 올바른 세율의 적용일을 고르고, 청구서를 취소한 뒤 다시 발행하세요.",
  "This partner has never had {x}": "이 가맹점주는 {x}을(를) 맡은 적이 없습니다",
  "Those who lead the chain launch outlets and set their terms.":
    "체인을 이끄는 사람이 매장을 열고 조건을 정합니다.",
};
