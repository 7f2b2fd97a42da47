/**
 * Maps the same English sentences to Korean, keyed by the full source text, so both languages need
 * the same keys whenever a sentence changes. Particles after {x} are written in both forms, as in
 * 은(는), 을(를) and 이(가), because the right one depends on the last sound of a name known only at run
 * time. Counts carry their counter directly after the placeholder, 곳 for outlets and 건 for orders:
 * with 3 outlets, {n}곳 reads 3곳. Placeholders may move within the sentence to suit Korean word
 * order, but their names must stay as they are.
 */
export const TEXTS = {
  "An outlet can't become a head office of its own": "가맹 매장은 본사가 될 수 없습니다",
  "Converted to a franchise head office": "프랜차이즈 본사로 전환했습니다",
  "Reverted to a single restaurant": "단일 매장으로 되돌렸습니다",
  "Unlink the {n} outlets of this head office first": "먼저 이 본사의 매장 {n}곳을 분리하세요",
  "{x} is a head office already": "{x}은(는) 이미 본사입니다",
  "{x} is no head office": "{x}은(는) 본사가 아닙니다",
  "Business Health and Outlets: chain figures, policy rules, override approvals. Menu, Supplies, Standards and Finance: master menu sync, commissary bills of materials, SOPs, the academy, royalty billing.":
    "경영 현황과 매장: 체인 지표, 정책, 예외 승인. 메뉴·공급·표준·재무: 마스터 메뉴, 중앙 주방 레시피, SOP, 교육, 로열티 청구.",
  "Confirm conversion to Corporate Franchise HQ": "프랜차이즈 본사 전환 확인",
  "Confirm revert to standalone": "단일 매장 전환 확인",
  "Convert to Corporate Franchise HQ": "프랜차이즈 본사로 전환",
  'Converted "{x}" to Corporate Franchise HQ': '"{x}"을(를) 프랜차이즈 본사로 전환했습니다',
  "Converting account…": "계정 전환 중…",
  "Corporate Brand Code": "브랜드 코드",
  "Could not convert restaurant to Franchise HQ": "본사로 전환하지 못했습니다",
  "Could not revert Franchise HQ": "본사를 되돌리지 못했습니다",
  "Heads up — {n} unpaid open order(s) exist on this venue right now.":
    "주의 — 결제되지 않은 주문이 {n}건 있습니다.",
  "How to undo: while 0 outlets are linked, open HQ Settings → Account & franchise conversion and click “Revert to standalone”.":
    "되돌리기: 연결된 매장이 없을 때 본사 설정 → 계정에서 “Revert to standalone”을 누르세요.",
  "I understand that floor POS, Tables and Kitchen screens will move to child outlets and this account will operate as Corporate Franchise HQ.":
    "POS, 테이블, 주방 화면은 하위 매장으로 옮겨지고 이 계정은 본사로 운영됨을 이해했습니다.",
  "Linked to your parent Franchise HQ (Outlet). Child outlets cannot be converted into a separate Franchise HQ.":
    "상위 본사에 연결된 매장입니다. 하위 매장은 별도 본사가 될 수 없습니다.",
  "Linked to your parent Franchise HQ ({x}). Child outlets cannot be converted into a separate Franchise HQ.":
    "상위 본사({x})에 연결된 매장입니다. 하위 매장은 별도 본사가 될 수 없습니다.",
  "Only the restaurant owner/admin can convert": "점주나 관리자만 전환할 수 있습니다",
  "Please review before confirming:": "확인하기 전에 읽어 주세요:",
  "Recovery guarantee:": "되돌리기 보장:",
  "Recovery rule:": "되돌리기 규칙:",
  "Revert Franchise HQ to Standalone Restaurant": "본사를 단일 매장으로 되돌리기",
  "Revert to standalone…": "단일 매장으로 되돌리기…",
  'Reverted "{x}" back to a standalone restaurant': '"{x}"을(를) 단일 매장으로 되돌렸습니다',
  "Reverting restores store-floor navigation (Tables, POS Orders, Kitchen, Cash) on {x} and records an audit entry in Settings → Change history.":
    "되돌리면 {x}에 테이블, POS, 주방, 현금 메뉴가 돌아오고 설정의 변경 기록에 남습니다.",
  "Reverting…": "되돌리는 중…",
  "Review & convert to Franchise HQ…": "확인 후 프랜차이즈 본사로 전환…",
  "Settle or close active floor orders before converting so your daily till stays clean.":
    "전환 전에 열린 주문을 정리해야 하루 정산이 맞습니다.",
  "Shown on HQ badges, bulletins and outlet contracts.": "본사 배지, 공지, 매장 계약에 표시됩니다.",
  "Store-floor navigation (Tables, POS, Kitchen, Cash, Valet) is replaced by HQ sections (Business Health, Outlets, Menu & Products, Supplies, Training & Standards, Finance, Growth).":
    "테이블, POS, 주방, 현금, 발레 메뉴 대신 본사 메뉴(경영, 매장, 메뉴, 공급, 교육, 재무, 성장)가 나옵니다.",
  "The conversion is recorded in Settings → Change history and can be reverted to a standalone restaurant while 0 child outlets are linked.":
    "전환은 설정의 변경 기록에 남고, 연결된 매장이 없는 동안 되돌릴 수 있습니다.",
  "The daily store-floor screens (tables, POS orders, kitchen display, cash drawer, valet) are hidden on the head office. Live dining and billing happen inside the child outlet accounts linked under it.":
    "본사에서는 테이블, POS, 주방, 현금함, 발레 화면이 숨겨집니다. 영업과 계산은 연결된 매장에서 합니다.",
  "This account operates as a chain headquarters governing child outlets, master menus, commissary BOMs, SOPs and royalties.":
    "이 계정은 매장, 마스터 메뉴, 레시피, SOP, 로열티를 관리하는 체인 본사입니다.",
  "What is unlocked for your chain": "체인에 새로 열리는 기능",
  "What moves off this account": "이 계정에서 빠지는 기능",
  "Your owner membership upgrades to Franchise Company Admin.":
    "점주 권한이 프랜차이즈 본사 관리자로 올라갑니다.",
  "Zero child outlets are linked right now — you may safely revert this account back to a standalone restaurant if converted by mistake.":
    "연결된 매장이 없습니다 — 잘못 전환했다면 안전하게 단일 매장으로 되돌릴 수 있습니다.",
  "{x} becomes a Corporate Franchise HQ Console.": "{x}이(가) 프랜차이즈 본사가 됩니다.",
  "{n} franchise outlet(s) are currently linked under this HQ. Reverting to a standalone restaurant is locked while child outlets exist.":
    "이 본사에 매장 {n}곳이 연결되어 있습니다. 매장이 있는 동안은 단일 매장으로 되돌릴 수 없습니다.",
  "{x} is an independent single-venue restaurant. If you are expanding into a brand with several company-owned (COCO) and franchisee-owned (FOFO) stores, this account can become its head office.":
    "{x}은(는) 단일 매장입니다. 직영(COCO)과 가맹(FOFO) 매장을 가진 브랜드로 키운다면 이 계정이 본사가 될 수 있습니다.",
  "Unlink {n} child outlet(s) before reverting to standalone":
    "단독 매장으로 되돌리기 전에 하위 매장 {n}곳의 연결을 끊으세요",
  "Revert back to standalone restaurant": "단독 매장으로 되돌리기",
  "Franchise Outlet Account ({x})": "프랜차이즈 매장 계정 ({x})",
};
