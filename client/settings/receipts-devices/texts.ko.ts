/**
 * Gives the Korean wording for the settings texts on printers, cash drawers, card terminals and
 * device approval. Keys are whole English sentences and must keep their exact spelling, because
 * the text is all that ties a translation to its source. The Hindi table holds the same keys, so
 * add, reword or drop a sentence in both.
 */
export const TEXTS = {
  "A browser that isn't approved shows a 6-character pairing code until a manager approves it.":
    "승인되지 않은 브라우저는 매니저가 승인할 때까지 6자리 연결 코드를 표시합니다.",
  "Any signed-in staff browser opens POS, floor and kitchen display at once.":
    "로그인한 직원은 어느 브라우저에서나 POS·홀·주방 화면을 바로 엽니다.",
  "Assign station printers": "스테이션 프린터 지정",
  "Cash Drawer Kick": "현금함 열기",
  "Counter Card Charges": "카운터 카드 결제",
  "Finds, pairs and tests LAN and Wi-Fi printers, cash drawers on a printer's cable and the counter's card terminals.":
    "매장 네트워크의 프린터, 프린터에 연결된 현금함, 카드 단말기를 찾아 연결하고 테스트합니다.",
  "Kitchen KDS Monitors": "주방 모니터",
  "Limits tills, floor and kitchen display to approved tablets and wall screens, even when a staff password is known.":
    "직원 비밀번호를 알아도 승인된 태블릿과 화면에서만 POS·홀·주방 화면을 쓸 수 있습니다.",
  "Network printers, cash drawers & card machines": "네트워크 프린터·현금함·카드 단말기",
  "POS Bill Printing": "POS 계산서 인쇄",
  "Print Test Barcode Label": "테스트 바코드 라벨 인쇄",
  "Print Test Page": "테스트 페이지 인쇄",
  "Require device authorization": "기기 승인 필수",
  "Require device pairing before running POS or KDS": "POS·KDS 사용 전 기기 연결 필수",
  "Tablets & Counter Screens": "태블릿 및 카운터 화면",
};
