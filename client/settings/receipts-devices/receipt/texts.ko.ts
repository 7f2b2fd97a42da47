/**
 * Korean wording under the same English keys as the Hindi table. Word order is free in a
 * translation, but the names in braces must stay as they are in the key: "프린터 {n}대 설정됨" puts the
 * number after the noun and reads "프린터 2대 설정됨" for 2. Where a template name is filled in, "을(를)"
 * gives both forms of the object particle, since the right one depends on the last sound of a name
 * that isn't known beforehand. Keys that contain double quotes are written in single quotes, and
 * those quotes are part of the key.
 */
export const TEXTS = {
  "{n} printer(s) configured": "프린터 {n}대 설정됨",
  "✨ Connect Printer (Wizard)": "✨ 프린터 연결 (도우미)",
  "Active paper layout preset": "사용 중인 용지 모양",
  "Automatic receipt & coupon print on payment": "결제 시 영수증·식권 자동 인쇄",
  "Bill + Tear-Off Food Coupon": "계산서 + 절취식 식권",
  "Bills are printed as plain text until you choose a layout here or save one in the designer.":
    "여기서 다른 모양을 고르거나 편집기에서 저장하기 전에는 글자만 인쇄됩니다.",
  "Confirmed cash, card, SoftPOS and UPI payments print without a click.":
    "현금·카드·SoftPOS·UPI 결제가 확인되면 자동으로 인쇄됩니다.",
  "Counter Receipt Printer": "카운터 영수증 프린터",
  "Custom Template": "직접 만든 양식",
  "Emailed Digital Receipts": "이메일 영수증",
  "Error saving template: {t}": "양식을 저장하지 못했습니다: {t}",
  "Food counter banner line": "식권 안내 문구",
  "Food Counter Tokens": "식권",
  "Food coupon split mode": "식권 나누기 방식",
  "Hardware Hub": "기기 관리",
  "No dedicated thermal printer paired yet (uses browser print dialog)":
    "연결된 영수증 프린터 없음 (브라우저 인쇄 창 사용)",
  "No network thermal printer paired yet.": "연결된 네트워크 영수증 프린터가 없습니다.",
  "Open WYSIWYG Receipt Designer": "영수증 편집기 열기",
  "Pair printer": "프린터 연결",
  "Plain text, no layout chosen": "글자만, 선택한 모양 없음",
  "Print via Browser": "브라우저로 인쇄",
  "Printed Customer Bills": "인쇄된 고객 계산서",
  "Printer signal failed: {t}": "프린터 신호 실패: {t}",
  "Prints 1 customer tax bill. Best for classic table service.":
    "고객 계산서 1장을 인쇄합니다. 테이블 서비스에 알맞습니다.",
  "Prints the customer bill plus a tear-off food token for the pickup counter.":
    "고객 계산서와 픽업 카운터용 식권을 인쇄합니다.",
  "Prints the customer's bill, and the food counter coupon where it is enabled, as soon as the money is in.":
    "결제가 끝나면 고객 계산서와 (켜져 있으면) 식권을 바로 인쇄합니다.",
  "Receipt footer message": "영수증 아래쪽 문구",
  "Receipt header greeting": "영수증 위쪽 인사말",
  "Receipt text, counter food coupons & template": "영수증 문구·식권·양식",
  "Receipts open the browser's print dialog until an ESC/POS LAN or Wi-Fi printer is paired in Hardware.":
    "기기에서 네트워크 프린터를 연결하기 전에는 브라우저 인쇄 창이 열립니다.",
  "sample receipt": "영수증 예시",
  "Sample Receipt Print Preview": "영수증 인쇄 미리보기",
  'Saved custom receipt template "{x}"': '영수증 양식 "{x}"을(를) 저장했습니다',
  'Saved receipt template "{x}"': '영수증 양식 "{x}"을(를) 저장했습니다',
  "Saved receipt text & print format": "영수증 문구와 인쇄 방식을 저장했습니다",
  "Send test chit": "테스트 인쇄 보내기",
  "Separate tear-off coupon per dish": "메뉴마다 식권 따로",
  "Single combined bill-cum-token with large order number (saves paper).":
    "큰 주문 번호가 있는 계산서 겸 식권 1장 (종이 절약).",
  "Single combined food coupon": "식권 1장으로 묶기",
  "Staff print a bill when a guest asks for it.": "고객이 요청하면 직원이 인쇄합니다.",
  "Tax ID / GSTIN / VAT number": "사업자 / GSTIN / VAT 번호",
  "Tax ID: {x}": "사업자 번호: {x}",
  "Test print preview": "테스트 인쇄 미리보기",
  "Tax registration": "세금 등록 번호",
  "The number under which this restaurant sells. It stands on every bill and is its own, also in a chain.":
    "이 식당이 판매할 때 쓰는 번호입니다. 모든 영수증에 표시되며, 체인에서도 식당 고유의 번호입니다.",
  "The words at the head and foot of a bill, the tokens for a food counter and the layout on paper.":
    "영수증 머리말과 꼬리말, 푸드 카운터 토큰, 종이 레이아웃입니다.",
};
