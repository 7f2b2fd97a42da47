/**
 * Korean wording under the same English keys as the Hindi table, so a key added or reworded in one
 * belongs in the other as well. Many Korean particles depend on the last sound of the word before
 * them, which is unknown for a filled-in {x}. Here {x} is therefore followed by 의, which never
 * changes, by a space or by nothing, and {n} by the counter 개, by a bracket or by nothing. The
 * hints name the button as 지금 인쇄, so keep them equal to the translation of "Print Now".
 */
export const TEXTS = {
  "🖨 Print Now": "🖨 지금 인쇄",
  "🖨 Print Now ({n})": "🖨 지금 인쇄 ({n})",
  "Copy this link: {x}": "이 링크를 복사하세요: {x}",
  "Deselect All": "모두 해제",
  "Generate a new code for table {x}? This immediately invalidates every printed QR code for this table — guests who scan the old code will see an error until you print and place the new code.":
    "테이블 {x}의 새 코드를 만들까요? 이 테이블의 인쇄된 QR 코드는 바로 무효가 되며, 새 코드를 인쇄해 놓을 때까지 고객에게 오류가 보입니다.",
  "Guests scan to browse the menu, order and call a waiter.":
    "고객이 스캔하여 메뉴를 보고 주문하고 직원을 부릅니다.",
  "Guests scan to browse the menu, order and call a waiter. Links open {x}":
    "고객이 스캔해 메뉴를 보고 주문하고 직원을 부릅니다. 링크: {x}",
  "Link for table {x} copied": "테이블 {x} 링크를 복사했습니다",
  "New code": "새 코드",
  "New code created for table {x} — reprint it before guests scan the old one.":
    "테이블 {x}의 새 코드를 만들었습니다 — 고객이 예전 코드를 스캔하기 전에 인쇄하세요.",
  "No tables yet — add some on the Floor page.":
    "아직 테이블이 없습니다 — 배치도 페이지에서 추가하세요.",
  "Other Tables": "기타 테이블",
  "Print Codes": "코드 인쇄",
  "Print Now": "지금 인쇄",
  "QR ordering is off — guests scan to browse the menu only.":
    "QR 주문이 꺼져 있습니다 — 고객은 메뉴만 볼 수 있습니다.",
  "QR ordering is off — guests scan to browse the menu only. Links open {x}":
    "QR 주문이 꺼져 있어 메뉴만 볼 수 있습니다. 링크: {x}",
  "Scan to order & pay": "스캔하여 주문·결제",
  "Scan to view the menu": "스캔하여 메뉴 보기",
  "Select the tables you wish to print, or click All to select every table. Clicking Print Now opens your device's printer dialog.":
    "인쇄할 테이블을 고르거나 전체를 누르세요. 지금 인쇄를 누르면 프린터 창이 열립니다.",
  "Tap tables to print, then tap Print Now.": "인쇄할 테이블을 누른 뒤 지금 인쇄를 누르세요.",
  "These links point to localhost, which phones can't open. Deploy the app and set the public app URL deployment setting to the app's public address before printing.":
    "링크가 localhost라 휴대폰에서 열리지 않습니다. 인쇄하기 전에 앱을 배포하고 공개 주소를 설정하세요.",
  "You may not change the code of this table.": "이 테이블의 코드를 바꿀 권한이 없습니다.",
  "floor plans": "홀 배치도",
  "Select all table QR codes": "모든 테이블 QR 코드 선택",
  "Clear selected tables": "선택한 테이블 해제",
  "Exit selection mode": "선택 모드 끝내기",
  "Select at least one table code to print": "인쇄할 테이블 코드를 하나 이상 선택하세요",
  "Print {n} selected codes with device printer": "선택한 코드 {n}개를 이 기기의 프린터로 인쇄",
  "Select which QR codes to print": "인쇄할 QR 코드 고르기",
  "Select table {x}|name": "테이블 {x} 선택",
  "🌐 Direct Online Ordering Link (Delivery & Pickup — Outside Restaurant)":
    "🌐 직접 온라인 주문 링크 (배달·포장 — 매장 밖에서)",
  "Separate from table standees below: share":
    "아래 테이블 QR과는 별개입니다. 이 링크를 공유하세요:",
  "so customers can order & pay directly online without Zomato/Swiggy.":
    "고객이 Zomato/Swiggy 없이 바로 온라인으로 주문하고 결제할 수 있습니다.",
  "The store is paused now: guests see the menu there, but can't order.":
    "스토어가 지금 일시 중지되어 고객은 메뉴만 볼 수 있고 주문할 수 없습니다.",
  "Open Direct Store ↗": "온라인 스토어 열기 ↗",
  "Copy Direct Link": "직접 링크 복사",
  "Copied Direct Online Ordering link to clipboard.": "온라인 주문 링크를 복사했습니다.",
};
