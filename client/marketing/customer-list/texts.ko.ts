/**
 * Korean wording for the customer list, keyed by the English phrase. Placeholders such as {n}, {x}
 * and {t} must appear in the translation under the same names, though their order may change: the
 * date phrase puts {t} before {n}. Both visit keys share one text, as Korean needs no separate
 * plural here. Keys leave out most leading icons.
 */
export const TEXTS = {
  "{n} Birthdays Today!": "오늘 생일 고객 {n}명!",
  "{n} visit": "방문 {n}회",
  "{n} visits": "방문 {n}회",
  "{x} · Send celebratory greetings and an exclusive dining treat.":
    "{x} · 축하 인사와 특별 혜택을 보내세요.",
  "Add a customer from the POS with just a name and phone, or here. They earn points on every bill.":
    "POS에서 이름과 전화번호로, 또는 여기서 고객을 추가하세요. 결제할 때마다 포인트가 쌓입니다.",
  "Birthday email delivery failed: {x}": "생일 이메일 전송 실패: {x}",
  "BIRTHDAY TODAY": "오늘 생일",
  "Dispatched {n} birthday email(s) via {x}! 🎉": "생일 이메일 {n}통을 {x}(으)로 보냈습니다!",
  "last {n} {t}": "최근 {t} {n}일",
  "last {x}": "최근 {x}",
  "Last visit": "마지막 방문",
  "Marketing OK": "마케팅 동의",
  "Never visited": "방문 없음",
  "No customers yet": "고객이 없습니다",
  "No eligible customers with email address found for today.":
    "오늘 보낼 수 있는 이메일 고객이 없습니다.",
  "no marketing": "마케팅 거부",
  "Nobody is like this.": "해당하는 고객이 없습니다.",
  "Not seen in 30 days": "30일간 방문 없음",
  "Search name or phone": "이름 또는 전화 검색",
  "Segments & export": "고객군 및 내보내기",
  Spend: "사용 금액",
  "Tap Edit to manage loyalty points or contact preferences.":
    "수정을 눌러 포인트나 연락 설정을 관리하세요.",
  "Today is {x}'s Birthday!": "오늘은 {x} 님의 생일입니다!",
  "Today's Birthday": "오늘 생일",
  "Top spenders": "많이 쓴 고객",
  Visits: "방문",
};
