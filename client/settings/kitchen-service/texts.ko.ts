/**
 * Korean counterpart of the Hindi table in this folder, with the same keys. A switch's title and
 * its label are separate keys even where the Korean is identical, as with the two "Sound alerts"
 * entries, since their English differs by "&" and "and". The error about the late time has "> {n}"
 * in its key, while the Korean says "longer than" in words, so only the marker has to survive and
 * not the sign. In "Elapsed: {n}m ({t})" the {t} stands for the note in brackets, itself a text
 * such as "At 8m", which has its own entry.
 */
export const TEXTS = {
  "Allow 1-tap direct “Finish”": "한 번에 “완료” 허용",
  "Allow 1-tap Recall / Undo": "한 번에 되돌리기 허용",
  "At {n}m": "{n}분",
  "At {n}m+": "{n}분 이상",
  "Bar View (/kds?station=bar)": "바 화면 (/kds?station=bar)",
  "Both — item buttons & whole-order bump": "둘 다 — 메뉴별 버튼과 전체 완료",
  "Decides when kitchen tickets turn amber and red, whether the kitchen hears a chime, and which bump steps cooks take.":
    "주문표가 노랑·빨강이 되는 시간, 주방 알림음, 조리 버튼 단계를 정합니다.",
  "Defines the order of steps from guest arrival to payment for dine-in, takeaway and delivery.":
    "매장·포장·배달의 고객 도착부터 결제까지 단계 순서를 정합니다.",
  "Elapsed: {n}m ({t})": "경과 {n}분 ({t})",
  "Enter a valid late alert time in minutes": "지연 알림 시간을 분으로 입력하세요",
  "Every station view on the kitchen screen highlights ageing orders and chimes by these times.":
    "모든 주방 화면이 이 시간에 맞춰 늦은 주문을 강조하고 알립니다.",
  "Full order ticket buttons only": "전체 주문표 버튼만",
  "Guest QR Tracker": "고객 QR 주문 현황",
  "Include “Mark Served” in kitchen": "주방에 “서빙 완료” 포함",
  "Individual dish buttons only": "메뉴별 버튼만",
  "Items advance New → Preparing → Ready.": "메뉴가 신규 → 조리 중 → 준비 완료로 진행됩니다.",
  "Keep Ready tickets visible until marked Served.":
    "서빙 완료로 표시할 때까지 준비된 주문표를 남겨 둡니다.",
  "Kitchen Display Station Tabs": "주방 화면 스테이션 탭",
  "Kitchen screen timing, chimes & bump controls": "주방 화면 시간·알림음·버튼",
  "Kitchen stations, cook lines & printer routing": "주방 스테이션 및 프린터 연결",
  "Late alert must be greater than warning time (> {n} min)":
    "지연 시간은 경고 시간({n}분)보다 길어야 합니다",
  "Late alert threshold (minutes)": "지연 알림 시간 (분)",
  "Lets cooks recall accidentally bumped tickets back to active prep.":
    "실수로 넘긴 주문표를 다시 조리로 되돌립니다.",
  "Live sample-ticket progression (Warn: {n}m · Late: {n2}m)":
    "주문표 진행 예시 (경고 {n}분 · 지연 {n2}분)",
  "Menu Dish Routing": "메뉴별 조리 위치",
  "Plays a kitchen bell chime when orders arrive or cross Late.":
    "주문이 들어오거나 늦어지면 주방 벨이 울립니다.",
  "POS & Billing": "POS 및 계산",
  "Require “Start / Preparing” step": "“조리 시작” 단계 필수",
  "Routes each dish to the right preparation screen and ticket printer.":
    "메뉴마다 알맞은 조리 화면과 프린터로 보냅니다.",
  "Saved kitchen timing (Warn: {n}m · Late: {n2}m)":
    "주방 시간을 저장했습니다 (경고 {n}분 · 지연 {n2}분)",
  "Service workflow (Dine-in, Takeaway & Delivery)": "서비스 흐름 (매장·포장·배달)",
  "Shows Finish alongside Start for fast drinks or sides.":
    "음료나 사이드처럼 빠른 메뉴에 시작 옆에 완료 버튼을 표시합니다.",
  "Sound alerts on new & late tickets": "새 주문·지연 주문 알림음",
  "Sound alerts on new and late tickets": "새 주문·지연 주문 알림음",
  "Station Ticket Printers": "스테이션 프린터",
  "Ticket button granularity": "주문표 버튼 단위",
  "Tickets turn amber (“Due soon”) once waiting {n} min.":
    "{n}분을 기다리면 노랑(“곧 마감”)이 됩니다.",
  "Tickets turn red (“Late”) and pulse once waiting {n} min.":
    "{n}분을 기다리면 빨강(“지연”)으로 깜박입니다.",
  "Today's Late-Ticket Alerts": "오늘의 지연 주문 알림",
  "Warning threshold (minutes)": "경고 시간 (분)",
  "Warning time must be at least 1 minute": "경고 시간은 1분 이상이어야 합니다",
};
