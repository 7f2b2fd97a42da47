/**
 * Holds the Korean wording for kitchen timing, service workflow and valet settings, keyed by the
 * exact English text. Numbered tokens take their meaning from each entry: {n} is the warning time
 * and {n2} the late time in "Warn: {n}m · Late: {n2}m", but the message that "Late" must exceed
 * "Due soon" has them the other way round, so never copy tokens between entries. The draft notice
 * ends in a colon because the name of the control to click follows it. Where inserted text
 * precedes a Korean particle, "을(를)" covers both consonant and vowel endings; keep that form when
 * rewording.
 */
export const SETTINGS_SERVICE = {
  "Sound alerts on new & late tickets": "새 주문·지연 주문 알림음",
  "Plays a kitchen bell chime when orders arrive or cross Late.":
    "주문이 들어오거나 늦어지면 주방 벨이 울립니다.",
  "Sound alerts on new and late tickets": "새 주문·지연 주문 알림음",
  "Require “Start / Preparing” step": "“조리 시작” 단계 필수",
  "Items advance New → Preparing → Ready.": "메뉴가 신규 → 조리 중 → 준비 완료로 진행됩니다.",
  "Allow 1-tap direct “Finish”": "한 번에 “완료” 허용",
  "Shows Finish alongside Start for fast drinks or sides.":
    "음료나 사이드처럼 빠른 메뉴에 시작 옆에 완료 버튼을 표시합니다.",
  "Include “Mark Served” in kitchen": "주방에 “서빙 완료” 포함",
  "Keep Ready tickets visible until marked Served.":
    "서빙 완료로 표시할 때까지 준비된 주문표를 남겨 둡니다.",
  "Allow 1-tap Recall / Undo": "한 번에 되돌리기 허용",
  "Lets cooks recall accidentally bumped tickets back to active prep.":
    "실수로 넘긴 주문표를 다시 조리로 되돌립니다.",
  "Saved kitchen timing (Warn: {n}m · Late: {n2}m)":
    "주방 시간을 저장했습니다 (경고 {n}분 · 지연 {n2}분)",
  "Decides when kitchen tickets turn amber and red, whether the kitchen hears a chime, and which bump steps cooks take.":
    "주문표가 노랑·빨강이 되는 시간, 주방 알림음, 조리 버튼 단계를 정합니다.",
  "Every station view on the kitchen screen highlights ageing orders and chimes by these times.":
    "모든 주방 화면이 이 시간에 맞춰 늦은 주문을 강조하고 알립니다.",
  "Bar View (/kds?station=bar)": "바 화면 (/kds?station=bar)",
  "Today's Late-Ticket Alerts": "오늘의 지연 주문 알림",
  "Warning threshold (minutes)": "경고 시간 (분)",
  "Tickets turn amber (“Due soon”) once waiting {n} min.":
    "{n}분을 기다리면 노랑(“곧 마감”)이 됩니다.",
  "Late alert threshold (minutes)": "지연 알림 시간 (분)",
  "Tickets turn red (“Late”) and pulse once waiting {n} min.":
    "{n}분을 기다리면 빨강(“지연”)으로 깜박입니다.",
  "Ticket button granularity": "주문표 버튼 단위",
  "Both — item buttons & whole-order bump": "둘 다 — 메뉴별 버튼과 전체 완료",
  "Full order ticket buttons only": "전체 주문표 버튼만",
  "Individual dish buttons only": "메뉴별 버튼만",
  "At {n}m": "{n}분",
  "At {n}m+": "{n}분 이상",
  "Live sample-ticket progression (Warn: {n}m · Late: {n2}m)":
    "주문표 진행 예시 (경고 {n}분 · 지연 {n2}분)",
  "Elapsed: {n}m ({t})": "경과 {n}분 ({t})",
  "Routes each dish to the right preparation screen and ticket printer.":
    "메뉴마다 알맞은 조리 화면과 프린터로 보냅니다.",
  "Kitchen Display Station Tabs": "주방 화면 스테이션 탭",
  "Menu Dish Routing": "메뉴별 조리 위치",
  "Station Ticket Printers": "스테이션 프린터",
  "Defines the order of steps from guest arrival to payment for dine-in, takeaway and delivery.":
    "매장·포장·배달의 고객 도착부터 결제까지 단계 순서를 정합니다.",
  "POS & Billing": "POS 및 계산",
  "Guest QR Tracker": "고객 QR 주문 현황",
  "Warning time must be at least 1 minute": "경고 시간은 1분 이상이어야 합니다",
  "Enter a valid late alert time in minutes": "지연 알림 시간을 분으로 입력하세요",
  "Late alert must be greater than warning time (> {n} min)":
    "지연 시간은 경고 시간({n}분)보다 길어야 합니다",
  'Apply "{t}" preset?': '"{t}" 프리셋을 적용할까요?',
  "Keep current draft": "현재 초안 유지",
  "Apply preset to draft": "초안에 프리셋 적용",
  "{t} This updates your draft only — nothing goes live until you click":
    "{t} 초안만 바뀌며, 다음을 누르기 전까지 적용되지 않습니다:",
  "Publish workflow": "흐름 게시",
  "Changes to your current draft ({n})": "현재 초안의 변경 ({n})",
  "Your draft already matches the operational settings of this preset.":
    "초안이 이미 이 프리셋과 같습니다.",
  "Could not publish: {x}. Your draft is safe — try again.":
    "게시하지 못했습니다: {x}. 초안은 남아 있으니 다시 시도하세요.",
  "— fix the red sequence issue above to publish": "— 빨간색 순서 문제를 먼저 고쳐야 게시됩니다",
  "Optional version note (e.g. Weekend rush thresholds)": "버전 메모 (선택, 예: 주말 혼잡 시간)",
  "Discard draft": "초안 버리기",
  "Publishing…": "게시 중…",
  "Fix all automatically": "모두 자동으로 고치기",
  "Must fix": "꼭 고치기",
  "Heads-up": "참고",
  "Guest sees:": "고객 화면:",
  "Hidden on guest QR progress tracker": "고객 QR 현황에는 숨김",
  "Drag card to reorder": "끌어서 순서 바꾸기",
  "Edit step": "단계 수정",
  "{n}m reminder": "{n}분 후 알림",
  "Skipped (Off)": "건너뜀 (꺼짐)",
  "Informational — reminder only, no screen changes": "안내용 — 알림만, 화면 변경 없음",
  "Workflow published (v{n})": "흐름을 게시했습니다 (v{n})",
  "Workflow published": "흐름을 게시했습니다",
  "Service journey & workflow": "서비스 단계 및 흐름",
  "Preset: {t}": "프리셋: {t}",
  "Decide the steps from arrival to payment for Dine-in, Takeaway and Delivery. Changes stay in a safe draft until you publish.":
    "매장·포장·배달의 도착부터 결제까지 단계를 정하세요. 게시하기 전까지는 초안으로만 남습니다.",
  "Hide simulator": "시뮬레이터 숨기기",
  "Simulate order": "주문 시뮬레이션",
  "When do {t} guests pay?": "{t} 고객은 언제 계산하나요?",
  'Moves the "Bill is paid" step automatically for {t} without changing your other service types.':
    '{t}의 "계산 완료" 단계만 자동으로 옮기고 다른 서비스는 그대로 둡니다.',
  "What will change when you publish": "게시하면 바뀌는 내용",
  "Step names, reminders, guest wording or informational step order changed — operational buttons on POS and KDS stay the same.":
    "단계 이름·알림·고객 문구·순서만 바뀌며 POS와 주방 버튼은 그대로입니다.",
  "{n} steps": "{n}단계",
  "Sample-order simulator · {t}": "주문 시뮬레이터 · {t}",
  "Walk a sample order from start to finish and see what each person sees on their screen.":
    "예시 주문을 처음부터 끝까지 따라가며 각자의 화면을 확인하세요.",
  Previous: "이전",
  "Sees update": "새 내용을 봄",
  "No screen change during this step.": "이 단계에서는 화면이 바뀌지 않습니다.",
  "Edit step · {t}": "단계 수정 · {t}",
  "Apply to draft": "초안에 적용",
  "1. What should this step be called?": "1. 이 단계의 이름은?",
  "When does this happen? {t}": "언제인가요? {t}",
  "2. Who needs to act?": "2. 누가 해야 하나요?",
  "The team member responsible for completing this step.": "이 단계를 맡는 직원입니다.",
  "3. What happens next?": "3. 다음은 무엇인가요?",
  "Informational step — keeps your team aligned and powers reminders, without adding extra buttons on POS or KDS.":
    "안내용 단계 — 팀이 흐름을 맞추고 알림을 받으며, POS나 주방에 버튼이 늘지 않습니다.",
  "Payment timing for {t}": "{t} 결제 시점",
  "4. What does the guest see?": "4. 고객에게 무엇이 보이나요?",
  "Shown on the guest's live QR order tracker. Leave empty if guests should not see this step.":
    "고객의 QR 주문 현황에 표시됩니다. 숨기려면 비워 두세요.",
  "Hidden from guest tracker": "고객 현황에서 숨김",
  "Use default wording": "기본 문구 사용",
  "5. When should staff be reminded or the order marked late?":
    "5. 언제 직원에게 알리거나 지연으로 표시할까요?",
  "Remind staff if this step takes longer than (minutes, optional)":
    "이 시간보다 오래 걸리면 직원에게 알림 (분, 선택)",
  "No timer": "타이머 없음",
  "More options": "옵션 더 보기",
  "Team note / SOP instructions (optional)": "팀 메모 / 업무 지침 (선택)",
  "Optional internal note for staff training": "직원 교육용 내부 메모 (선택)",
  "This step is turned off, so orders skip straight past it.":
    "꺼진 단계라 주문이 바로 다음으로 넘어갑니다.",
  'Once finished, the order moves to "{t}".': '끝나면 "{t}" 단계로 넘어갑니다.',
  "This is the final step — completing it finishes the journey.": "마지막 단계입니다.",
  "{t} step": "{t} 단계",
  'Cooks tap "Start" before "Ready"': "“준비 완료” 전에 “시작”을 누름",
  "Shows when cooking started (New → Preparing → Ready). When off, one tap marks Ready.":
    "조리 시작 시간을 표시합니다. 끄면 한 번에 준비 완료가 됩니다.",
  'Keep ready tickets until marked "Served"': '"서빙 완료"까지 준비된 주문표 유지',
  'Adds the "Food is served" step for Dine-in. When off, tapping Ready completes the ticket.':
    '매장 식사에 "음식 서빙" 단계를 추가합니다. 끄면 준비 완료로 주문표가 끝납니다.',
  "Applies to all kitchen stations across Dine-in, Takeaway and Delivery.":
    "매장·포장·배달의 모든 스테이션에 적용됩니다.",
  'Warn "Due soon" after (minutes)': '"곧 마감" 경고 시간 (분)',
  'Mark "Late" after (minutes)': '"지연" 표시 시간 (분)',
  "Plays an alert chime when a new order arrives or a ticket becomes late.":
    "새 주문이 오거나 늦어지면 알림음이 울립니다.",
  "Lets cooks finish quick items (like drinks or sides) without tapping Start first.":
    "음료나 사이드는 시작을 누르지 않고 바로 완료할 수 있습니다.",
  "Lets kitchen staff pull a ticket back if it was bumped too early.":
    "너무 일찍 넘긴 주문표를 되돌릴 수 있습니다.",
  "Show Recall buttons on kitchen tickets": "주문표에 되돌리기 버튼 표시",
  "How cooks bump items on the kitchen screen": "주방 화면에서 완료 처리하는 방식",
  "Whole ticket button + individual dish buttons (Recommended)": "전체 버튼 + 메뉴별 버튼 (권장)",
  "Whole ticket button only": "전체 주문표 버튼만",
  "Valet can register new guests at the door": "발레 직원이 입구에서 새 고객 등록 가능",
  "When off, valet can only attach cars to already-registered guests.":
    "끄면 이미 등록된 고객에게만 차량을 연결합니다.",
  "Send digital valet ticket by SMS on intake": "입차 시 발레 티켓 문자 발송",
  "Falls back to a printed paper tag automatically when SMS is off.":
    "문자가 꺼져 있으면 종이 표를 인쇄합니다.",
  'Send "Your car is ready" SMS': '"차량 준비 완료" 문자 발송',
  "Texts the guest as soon as their vehicle arrives at the entrance.":
    "차량이 입구에 도착하면 바로 고객에게 문자를 보냅니다.",
  "Restored workflow to v{n}": "흐름을 v{n}로 복원했습니다",
  "Workflow version history & rollback": "흐름 버전 기록 및 되돌리기",
  "Every published workflow is saved as a version. Restore any earlier version in one click if you want to undo a change.":
    "게시할 때마다 버전이 저장됩니다. 언제든 한 번에 이전 버전으로 되돌리세요.",
  "Could not restore version: {t}": "버전을 복원하지 못했습니다: {t}",
  "Loading published versions…": "버전을 불러오는 중…",
  "No published versions recorded yet. Publish a workflow change to create a snapshot.":
    "게시된 버전이 아직 없습니다. 변경을 게시하면 저장됩니다.",
  "Current published": "현재 게시본",
  "Published workflow v{n}": "게시된 흐름 v{n}",
  "Restore v{n}": "v{n} 복원",
  "Published service workflow": "서비스 흐름을 게시했습니다",
  "Host / Front door": "입구 안내",
  "Kitchen cooks": "주방 조리사",
  "Bar / Drinks line": "바 / 음료",
  "Cashier / Counter": "캐셔 / 카운터",
  "Valet attendant": "발레 직원",
  '"Late" minutes ({n}) must be greater than "Due soon" warning minutes ({n2}).':
    '"지연" 시간({n}분)은 "곧 마감" 시간({n2}분)보다 길어야 합니다.',
  "Fine dining": "고급 레스토랑",
  "Casual dining": "일반 레스토랑",
  "Express / counter": "빠른 식사 / 카운터",
  "Guests eat first and pay before leaving (table service).":
    "식사 후 나가기 전에 계산합니다 (테이블 서비스).",
  "Pay when ordering": "주문할 때 계산",
  "Counter service: payment is taken when the order is sent to the kitchen.":
    "카운터 서비스: 주방으로 보낼 때 계산합니다.",
  "As the guest drives up, before they come in.": "고객이 차로 도착해 들어오기 전.",
  "Reception bar": "입구 안내",
  "When the guest walks in and is greeted at the door.": "고객이 들어와 인사를 받을 때.",
  "When the party is shown to a table.": "고객을 테이블로 안내할 때.",
  "When the waiter enters the order on the POS or the guest orders from the table QR.":
    "직원이 POS에 입력하거나 고객이 QR로 주문할 때.",
  "POS / Billing": "POS / 계산",
  "Guest QR page": "고객 QR 페이지",
  "Right after a guest orders from the table QR, before the kitchen sees it.":
    "고객이 QR로 주문한 직후, 주방에 가기 전.",
  "As soon as the order is sent to the kitchen.": "주문이 주방으로 가자마자.",
  "When ready food is carried to the table.": "완성된 음식을 테이블로 가져갈 때.",
  "When the guest pays — before cooking (pay first) or at the end.":
    "고객이 계산할 때 — 조리 전(선불) 또는 마지막.",
  "When the guest asks for their car on the way out.": "나가며 차량을 요청할 때.",
  "After paying, when the guest leaves and the table is cleared.":
    "계산 후 고객이 나가고 테이블을 치울 때.",
  '{t} finishes "{t2}", then the order moves to "{t3}".':
    '{t}에서 "{t2}"을(를) 끝내면 "{t3}" 단계로 넘어갑니다.',
  "Records the car, photos and parking spot; the guest gets a ticket.":
    "차량·사진·주차 위치를 기록하고 고객에게 티켓을 줍니다.",
  "Routed Menu Items": "여기서 만드는 메뉴",
  "Assigned Printers": "지정된 프린터",
  "Paired Displays": "연결된 화면",
};
