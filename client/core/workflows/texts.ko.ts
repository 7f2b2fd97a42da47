/**
 * Holds the Korean wording for the same workflow screens, keyed by the English sentence just as
 * the Hindi table is. Step names, staff instructions, order problems and their remedies, kitchen
 * settings and guest status lines sit together in one flat object. The values are templates where
 * the English has slots, and those slots are left for the reader of the table to fill. Because the
 * English text is the shared key, rewording a sentence means changing its key in both language
 * tables together.
 */
export const TEXTS = {
  '"{t}" is listed more than once, so staff would see it twice.':
    '"{t}"이(가) 여러 번 있어 직원에게 두 번 보입니다.',
  '"{t}" is the last step — the order is complete.': '"{t}"이(가) 마지막 단계입니다 — 주문 완료.',
  '"Late" after': "“지연” 시간",
  '{t} finishes "{t2}", then the order moves to "{t3}".':
    '{t}이(가) "{t2}"을(를) 마치면 주문이 "{t3}"(으)로 넘어갑니다.',
  "{t} reminder now after {n} min.": "{t} 알림이 이제 {n}분 뒤에 울립니다.",
  '{t}: "{t2}" happens after ordering': '{t}: "{t2}"이(가) 주문 뒤에 있습니다',
  '{t}: "{t2}" happens before the food is cooked': '{t}: "{t2}"이(가) 조리 전에 있습니다',
  '{t}: "{t2}" is missing': '{t}: "{t2}"이(가) 없습니다',
  '{t}: "{t2}" reminder now after {x} min.': '{t}: "{t2}" 알림이 이제 {x}분 뒤.',
  '{t}: "{t2}" turned OFF — {t3}': '{t}: "{t2}" 꺼짐 — {t3}',
  '{t}: "{t2}" turned ON — {t3}': '{t}: "{t2}" 켜짐 — {t3}',
  "{t}: a step appears twice": "{t}: 같은 단계가 두 번 있습니다",
  "{t}: delivered before the rider picks up": "{t}: 라이더가 받기 전에 배달됩니다",
  "{t}: kitchen starts before the order is taken": "{t}: 주문을 받기 전에 주방이 시작됩니다",
  '{t}: payment changes to "{t2}".': '{t}: 결제가 "{t2}"(으)로 바뀝니다.',
  '{t}: payment comes after "{t2}"': '{t}: 결제가 "{t2}" 뒤에 있습니다',
  "{t}: the waiter check is in the wrong place": "{t}: 직원 확인 위치가 잘못되었습니다",
  "A waiter will confirm your order before it goes to the kitchen.":
    "직원이 주문을 확인한 뒤 주방으로 보냅니다.",
  "Adds dishes on the POS (or the guest orders from the table QR).":
    "POS에서 메뉴를 추가합니다 (또는 고객이 테이블 QR로 주문).",
  "After paying, when the guest leaves and the table is cleared.":
    "결제 후 고객이 떠나고 테이블을 치울 때.",
  "An approval queue shows QR orders waiting for a waiter.":
    "직원 확인을 기다리는 QR 주문이 승인 대기에 표시됩니다.",
  "An order cannot be delivered before the rider has collected it.":
    "라이더가 받아 가기 전에는 배달할 수 없습니다.",
  "As soon as the order is sent to the kitchen.": "주문을 주방으로 보내는 즉시.",
  "As the guest drives up, before they come in.": "고객이 차로 도착해 들어오기 전.",
  "Bill is paid": "계산",
  "bump level": "버튼 단위",
  "Call my car": "내 차 부르기",
  "Carries the food to the table and taps Served.": "음식을 테이블로 나르고 서빙 완료를 누릅니다.",
  "Casual dining": "캐주얼 레스토랑",
  'Collected by the rider on delivery (choose "Paid online before cooking" for prepaid).':
    '배달할 때 라이더가 받습니다 (선결제는 "조리 전 온라인 결제" 선택).',
  "Cook, package, quality check, and stage at delivery dispatch shelf.":
    "조리, 포장, 품질 확인 후 배달 선반에 놓습니다.",
  "Counter service: payment is taken when the order is sent to the kitchen.":
    "카운터 서비스: 주방으로 보낼 때 결제받습니다.",
  'Customer taps "Call My Car" from receipt or portal; attendant brings car to door for key handover.':
    '고객이 "내 차 부르기"를 누르면 차를 문 앞으로 가져와 열쇠를 건넵니다.',
  "Decides whether the POS takes payment before sending to the kitchen.":
    "POS가 주방으로 보내기 전에 결제받을지 정합니다.",
  "Delivered — enjoy your meal": "배달 완료 — 맛있게 드세요",
  "Delivery order comes in": "배달 주문 접수",
  "Dine-in: car is returned before it is parked": "매장 식사: 주차하기 전에 차를 돌려줍니다",
  "Dine-in: car return is on but valet parking is off":
    "매장 식사: 출차는 켜져 있는데 발렛 주차가 꺼져 있습니다",
  "Dine-in: payment before the order is taken": "매장 식사: 주문받기 전에 결제가 있습니다",
  "Dine-in: QR orders skip the pay-first step": "매장 식사: QR 주문은 선결제 단계를 건너뜁니다",
  "direct Ready": "바로 준비 완료",
  "Direct website delivery or aggregator webhook (Zomato/Swiggy/UberEats).":
    "웹사이트 직접 주문 또는 배달 앱 (Zomato/Swiggy/UberEats).",
  "Enters the order on the POS.": "POS에 주문을 입력합니다.",
  "Every order has to be taken, cooked and paid, so this step cannot be switched off.":
    "모든 주문은 받고, 조리하고, 결제해야 하므로 이 단계는 끌 수 없습니다.",
  "Express / counter": "간편 / 카운터",
  "Fine dining": "파인다이닝",
  "Food can only be served or handed over after the kitchen has prepared it.":
    "음식은 주방에서 만든 뒤에야 서빙하거나 건넬 수 있습니다.",
  "Food is served": "음식 서빙",
  "Food prep, eco-packaging, packing slip print, bag seal.": "조리, 포장, 포장 전표 인쇄, 봉인.",
  "Front counter POS or scheduled online pickup order intake.":
    "카운터 POS 또는 온라인 예약 포장 주문.",
  "GPS arrival confirmation, digital proof of delivery.": "도착 확인과 배달 증빙.",
  "Greet guests at front door, verify reservations or waitlist queue, check in party.":
    "문 앞에서 맞이하고 예약이나 대기를 확인합니다.",
  "Guest arrives": "고객 도착",
  "Guest collects": "고객 수령",
  "Guest is seated": "고객 착석",
  "Guest leaves": "고객 퇴장",
  "Guest orders": "고객 주문",
  "Guest QR page": "고객 QR 페이지",
  "Guests are told a waiter will confirm their order.":
    "고객에게 직원이 주문을 확인한다고 알립니다.",
  "Guests can call their car and valet sees the retrieval queue.":
    "고객은 차를 부를 수 있고 발렛은 출차 대기를 봅니다.",
  "Guests can order from the table QR.": "고객이 테이블 QR로 주문할 수 있습니다.",
  "Guests cannot pay for an order that does not exist yet.": "아직 없는 주문은 결제할 수 없습니다.",
  'Guests could be offered "Call my car" even though valet never parked it.':
    '발렛이 주차하지 않았는데도 고객에게 "내 차 부르기"가 보일 수 있습니다.',
  "Guests eat first and pay before leaving (table service).":
    "먼저 식사하고 나갈 때 계산합니다 (테이블 서비스).",
  "Guests normally arrive and sit down before they order.":
    "고객은 보통 주문하기 전에 도착해서 앉습니다.",
  "Hands the packed order over at the counter.": "포장한 주문을 카운터에서 건넵니다.",
  "Host checks the party in at the door register or waitlist.":
    "안내 직원이 출입 명부나 대기 명단에 등록합니다.",
  "Kitchen display bump bar, station routing, course firing, and cooking timers.":
    "주방 화면, 스테이션 배정, 코스 지시, 조리 시간.",
  "Kitchen prepares": "주방 조리",
  "Kitchen prepares & packs": "주방 조리·포장",
  "Kitchen screen: {t} → {n} min.": "주방 화면: {t} → {n}분.",
  "Kitchen screen: {t} → off.": "주방 화면: {t} → 꺼짐.",
  "Kitchen screen: {t} → on.": "주방 화면: {t} → 켜짐.",
  'Move "{t}" after the kitchen': '"{t}"을(를) 주방 뒤로 옮기기',
  'Move "{t}" before ordering': '"{t}"을(를) 주문 앞으로 옮기기',
  'Move "{t}" to the end': '"{t}"을(를) 맨 끝으로 옮기기',
  'Move "Kitchen" after "Order"': '"주방"을 "주문" 뒤로 옮기기',
  "Move car return to the end": "출차를 맨 끝으로 옮기기",
  'Move it right after "Order"': '"주문" 바로 뒤로 옮기기',
  "Move payment right before the kitchen": "결제를 주방 바로 앞으로 옮기기",
  "No valet. Seat, order, serve, pay at the end.": "발렛 없음. 착석, 주문, 서빙, 마지막에 결제.",
  "Nothing yet — the kitchen only sees the order after approval.":
    "아직 없음 — 승인 후에야 주방에 보입니다.",
  "Online / phone orders are paid when they are sent to the kitchen.":
    "온라인 / 전화 주문은 주방으로 보낼 때 결제됩니다.",
  "Order and pay at the counter first; no valet or host.":
    "카운터에서 먼저 주문·결제. 발렛과 안내 없음.",
  "Order delivered": "배달 완료",
  "Order is paid": "주문 결제",
  "Order placed": "주문 완료",
  "Order ready notification screen / SMS, counter collection.":
    "완성 알림 화면 / SMS, 카운터 수령.",
  "Order taking via mobile waiter POS tablet or guest contactless table QR ordering.":
    "직원 태블릿이나 고객 QR로 주문을 받습니다.",
  "Orders are entered on the POS.": "주문을 POS에 입력합니다.",
  "Orders placed from the table QR wait for a waiter to approve them before the kitchen sees them.":
    "테이블 QR 주문은 직원이 승인해야 주방에 보입니다.",
  'Orders the guest places from the table QR go straight to the kitchen, so they are paid at the end. Turn on "Waiter checks QR orders" so a waiter can take payment first.':
    '테이블 QR 주문은 바로 주방으로 가서 마지막에 결제됩니다. 먼저 결제받으려면 "직원이 QR 주문 확인"을 켜세요.',
  'Paid at the counter when the guest collects (choose "Pay when ordering" for pay-first).':
    '찾아갈 때 카운터에서 결제 (선결제는 "주문할 때 결제" 선택).',
  "Paid before cooking": "조리 전 결제",
  "Paid online before cooking": "조리 전 온라인 결제 완료",
  "Pass runner food delivery, meal delivery confirmation to table seats.":
    "음식을 테이블로 나르고 전달을 확인합니다.",
  "pay on delivery": "배달 시 결제",
  "pay when collecting": "찾아갈 때 결제",
  "Pay when ordering": "주문할 때 결제",
  "Payment is taken when the order is sent to the kitchen.":
    "주문을 주방으로 보낼 때 결제받습니다.",
  "POS / Billing": "POS / 계산",
  'POS shows "Pay" when the guest asks for the bill.':
    '고객이 계산을 요청하면 POS에 "결제"가 보입니다.',
  'POS shows "Take payment & send" — the kitchen gets the order when payment starts.':
    'POS에 "결제 후 전송"이 보입니다 — 결제를 시작하면 주방으로 갑니다.',
  'POS shows the dishes as "In kitchen".': 'POS에 메뉴가 "조리 중"으로 표시됩니다.',
  "Print consolidated bill, accept cash/card/UPI, or instant guest QR self-checkout.":
    "계산서를 인쇄하고 현금/카드/UPI를 받거나 고객이 QR로 직접 결제합니다.",
  'Put "Rider picks up" first': '"라이더 픽업"을 앞에 두기',
  'QR items wait on the order as "Needs approval" until sent.':
    'QR 항목은 보낼 때까지 "승인 필요"로 표시됩니다.',
  'QR orders appear in the approval queue on Tables; tap "Approve & send".':
    'QR 주문이 테이블 화면의 승인 대기에 뜹니다. "승인 후 전송"을 누르세요.',
  "Ready completes the ticket (no Served step).":
    "“준비 완료”로 주문표가 끝납니다 (서빙 단계 없음).",
  "Ready ticket waits on the dispatch shelf for the rider.":
    "완성된 주문이 선반에서 라이더를 기다립니다.",
  'Ready tickets get a "Served" button; when off, Ready completes the ticket.':
    '완성된 주문서에 "서빙 완료" 버튼이 생깁니다. 끄면 완성으로 주문서가 끝납니다.',
  'Ready tickets show a "Served" button.': '완성된 주문서에 "서빙 완료" 버튼이 보입니다.',
  "recall buttons": "되돌리기 버튼",
  "Reception bar": "리셉션 바",
  "Records the car, photos and parking spot; the guest gets a ticket.":
    "차량, 사진, 주차 위치를 기록하고 고객에게 표를 줍니다.",
  "Remove the duplicate": "중복 제거",
  "Retrieval request appears; bring the car to the door.":
    "출차 요청이 뜨면 차를 문 앞으로 가져오세요.",
  Rider: "라이더",
  "Rider arrives, scans order bag, verifies items, departs.":
    "라이더가 와서 봉투를 확인하고 출발합니다.",
  "Rider picks up": "라이더 픽업",
  "Right after a guest orders from the table QR, before the kitchen sees it.":
    "고객이 QR로 주문한 직후, 주방에 보이기 전.",
  "Seat party at assigned dining table, present menus or direct to table QR code.":
    "테이블로 안내하고 메뉴판이나 QR 코드를 안내합니다.",
  "sound alerts": "소리 알림",
  "Start step": "시작 단계",
  "Table is cleared and marked for cleaning.": "테이블이 비고 정리 대상으로 표시됩니다.",
  "Tables with food waiting to be served are highlighted.": "서빙을 기다리는 테이블이 강조됩니다.",
  'Take payment before "{t}"': '"{t}" 전에 결제 받기',
  "Takes the order details at the counter / phone.": "카운터 / 전화로 주문을 받습니다.",
  'Tap "Call my car" and we will bring it to the door.':
    '"내 차 부르기"를 누르면 문 앞으로 가져다드립니다.',
  "The car can only be brought back after valet has parked it.":
    "발렛이 주차한 뒤에야 차를 돌려줄 수 있습니다.",
  "The car would be handed back before the bill is paid.": "계산하기 전에 차를 돌려주게 됩니다.",
  "The Door register tab is shown in the reception bar.": "리셉션 바에 출입 명부 탭이 보입니다.",
  "The guest would already have left with the food before paying.":
    "고객이 계산 전에 음식을 가지고 떠나게 됩니다.",
  "The kitchen cannot cook something nobody has ordered yet.":
    "주문이 없으면 주방이 조리할 수 없습니다.",
  "The kitchen starts straight away; the guest pays at the counter on collection.":
    "주방이 바로 시작하고, 고객은 찾아갈 때 카운터에서 계산합니다.",
  "The kitchen starts straight away; the rider collects cash/UPI at the door.":
    "주방이 바로 시작하고, 라이더가 문 앞에서 현금/UPI를 받습니다.",
  'The table turns "Occupied" on the floor plan.': '배치도에서 테이블이 "사용 중"이 됩니다.',
  "The Valet tab is shown in the reception bar.": "리셉션 바에 발렛 탭이 보입니다.",
  "The waiter must check a QR order after the guest orders and before the kitchen sees it.":
    "직원은 고객이 QR로 주문한 뒤, 주방에 보이기 전에 확인해야 합니다.",
  "Ticket appears → tap Ready.": "주문서가 뜸 → 완성.",
  'Ticket appears → tap Ready. It turns amber, then red "Late", when it takes too long.':
    "주문표가 뜸 → 준비 완료. 오래 걸리면 주황색, 그다음 빨간색 “지연”이 됩니다.",
  'Ticket appears → tap Ready. It turns amber, then red "Late", when it takes too long. Ready completes the ticket (no Served step).':
    "주문표가 뜸 → 준비 완료. 오래 걸리면 주황색, 그다음 빨간색 “지연”이 됩니다. “준비 완료”로 주문표가 끝납니다.",
  "Ticket appears as New → tap Start → tap Ready.": "주문서가 신규로 뜸 → 시작 → 완성.",
  'Ticket appears as New → tap Start → tap Ready. It turns amber, then red "Late", when it takes too long.':
    "주문표가 “새 주문”으로 뜸 → 시작 → 준비 완료. 오래 걸리면 주황색, 그다음 빨간색 “지연”이 됩니다.",
  'Ticket appears as New → tap Start → tap Ready. It turns amber, then red "Late", when it takes too long. Ready completes the ticket (no Served step).':
    "주문표가 “새 주문”으로 뜸 → 시작 → 준비 완료. 오래 걸리면 주황색, 그다음 빨간색 “지연”이 됩니다. “준비 완료”로 주문표가 끝납니다.",
  "Tickets appear on the kitchen screen with Start / Ready buttons and late warnings.":
    "주방 화면에 시작 / 완성 버튼과 지연 경고가 있는 주문서가 뜹니다.",
  "Turn it back on": "다시 켜기",
  'Turn off "Valet returns the car"': '"발렛 출차" 끄기',
  "Turn on the waiter check": "직원 확인 켜기",
  "Valet intake, registration and SMS rules follow this step.":
    "차량 접수, 등록, SMS 규칙은 이 단계를 따릅니다.",
  "Valet returns the car": "발레가 차를 가져옴",
  "Valet takes the car": "발레가 차를 맡음",
  "Valet, host greeting, table service, pay at the end.":
    "발렛, 안내, 테이블 서비스, 마지막에 결제.",
  "Vehicle greeting, condition walkaround photos/videos, parking spot assignment, digital/paper tag issuance.":
    "차량 맞이, 상태 사진·영상, 주차 위치 지정, 표 발급.",
  "Waiter checks QR orders": "직원이 QR 주문 확인",
  "Warm farewell, automatic points credit, post-visit review prompt, table marked for bussing.":
    "배웅, 포인트 적립, 리뷰 요청, 테이블 정리 표시.",
  "warning after": "경고 시간",
  "When ready food is carried to the table.": "완성된 음식을 테이블로 나를 때.",
  "When the guest asks for their car on the way out.": "고객이 나가면서 차를 부를 때.",
  "When the guest pays — before cooking (pay first) or at the end.":
    "고객이 결제할 때 — 조리 전(선결제) 또는 마지막.",
  "When the guest walks in and is greeted at the door.": "고객이 들어와 문 앞에서 맞이할 때.",
  "When the packed order is handed over at the counter.": "포장한 주문을 카운터에서 건넬 때.",
  "When the party is shown to a table.": "고객을 테이블로 안내할 때.",
  "When the rider collects the packed order.": "라이더가 포장한 주문을 받을 때.",
  "When the rider hands the order to the guest.": "라이더가 고객에게 주문을 건넬 때.",
  "When the waiter enters the order on the POS or the guest orders from the table QR.":
    "직원이 POS에 입력하거나 고객이 테이블 QR로 주문할 때.",
  "Your car is parked safely. Use your valet ticket to call it back.":
    "차를 안전하게 주차했습니다. 발렛 표로 다시 부르세요.",
  "Your food is being prepared": "음식을 준비하고 있습니다",
  "Your food is on its way to the table": "음식이 테이블로 가고 있습니다",
  "Your order is on the way": "주문이 가는 중입니다",
  "Your order is ready to collect": "주문이 준비되었습니다. 찾아가세요",
};
