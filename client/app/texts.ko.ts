/**
 * Gives the Korean wording under the same English keys as texts.hi.ts. It is loaded on demand and
 * merged with the tables of other folders, so a text that stands in several of them needs one
 * wording throughout. The search for untranslated texts works with the Korean tables alone: a key
 * that is absent here makes a shown text count as missing, even if Hindi has it. The comparison of
 * keys in texts.test.ts then carries the result over to Hindi, which is why both files have to be
 * changed together.
 */
export const TEXTS = {
  "Ask a manager to adjust your role.": "매니저에게 역할 변경을 요청하세요.",
  "Daily Goods Market": "데일리 마켓",
  "Restaurant Operations Area": "매장 운영 화면",
  "Stock & inventory tracking": "재고 추적",
  "Stock tracking is turned off": "재고 관리가 꺼져 있습니다",
  "This operational section is reserved for restaurant staff. As a market seller or customer, you can manage your products, incoming orders, and catalog in the markets.":
    "매장 직원 전용 화면입니다. 판매자나 고객은 마켓에서 상품과 주문을 관리할 수 있습니다.",
  "This page belongs to a restaurant. Open one with “Support View” to see it.":
    "매장에 속한 화면입니다. 보려면 “지원 모드”로 매장을 여세요.",
  "Choose a Restaurant": "매장 선택",
  "Turn on “Stock & inventory tracking” in Settings to count portions and deduct ingredients when dishes are sold.":
    "수량을 세고 판매 시 재료를 차감하려면 “재고 관리”를 켜세요.",
  "You don't have access to this area": "이 영역에 접근할 권한이 없습니다",
  "Your restaurant admin can turn on stock & inventory tracking in Settings.":
    "매장 관리자가 설정에서 재고 관리를 켤 수 있습니다.",
  "We are maintaining the system": "시스템을 점검하고 있습니다",
  "Your data is safe. This page opens again by itself as soon as we are done.":
    "데이터는 안전합니다. 점검이 끝나면 이 화면이 저절로 열립니다.",
  "The system is being maintained and opens again soon. Nothing is lost.":
    "시스템을 점검 중이며 곧 다시 열립니다. 잃어버린 것은 없습니다.",
  "This area is switched off": "이 기능은 꺼져 있습니다",
  "The platform has switched it off for everybody. What you have stored here stays as it is.":
    "플랫폼에서 모두에게 꺼 두었습니다. 여기에 저장한 내용은 그대로 남아 있습니다.",
  "This part of the system is switched off for everybody at the moment":
    "이 기능은 지금 모두에게 꺼져 있습니다",
  "Your employee account is switched off": "직원 계정이 꺼져 있습니다",
  "Ask your manager to switch it on again. Until then you can't work here.":
    "매니저에게 다시 켜 달라고 하세요. 그때까지는 여기서 일할 수 없습니다.",
  "You belong to the platform's team": "플랫폼 팀의 일원입니다",
  "Your role opens the markets and your own support tickets today. Customers' tickets and the Platform Console are for Platform Admins: ask one of them if your work needs more.":
    "현재 역할로는 마켓과 본인의 지원 티켓을 이용할 수 있습니다. 고객 티켓과 플랫폼 콘솔은 플랫폼 관리자용이니 업무에 더 필요하면 관리자에게 요청하세요.",
  "Support tickets": "지원 티켓",
  "This page opens with your password": "이 페이지는 본인 비밀번호로 열려요",
  "This device is signed in as somebody else. Sign in on your own to see your orders, offers and tickets.":
    "이 기기에는 다른 사람이 로그인돼 있어요. 내 주문·제안·문의는 본인 기기에서 로그인해 확인하세요.",
};
