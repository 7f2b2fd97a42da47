/**
 * Maps English interface wording to Korean for the clock-in rules, role permission templates and
 * market access settings. Each key is the English text itself, so rewording either side means
 * changing the key as well. Placeholders such as {n}, {n2}, {t} and {x} must survive in the Korean
 * value, though their position may move: with {n} as 100 and {n2} as 15, the pin sentence reads
 * 100m and 15분. The letter m after {n} means metres in the perimeter and pin texts, but minutes in
 * "Arrived > {n}m early", hence 분 there. Fragments ending in a colon, such as "Publish the shift
 * in", have separate full-sentence forms with {t}.
 */
export const TEXTS = {
  ", or don't require shifts if you work with casual staff.":
    ", 또는 단기 직원이면 근무표 필수를 끄세요.",
  "✓ Market access saved for {x}": "✓ {x}의 마켓 권한을 저장했습니다",
  "✓ Reset {t} template to system defaults": "✓ {t} 권한을 기본값으로 되돌렸습니다",
  "1. Outside {n}m perimeter": "1. 반경 {n}m 밖",
  "2. No scheduled shift today": "2. 오늘 근무가 없음",
  "3. Arrived > {n}m early": "3. {n}분보다 일찍 도착",
  "A change applies at once to everybody who holds the role. Viewing the app as another role never gives more than these permissions.":
    "변경은 해당 역할의 모든 직원에게 바로 적용됩니다. 다른 역할로 보기를 해도 이 권한을 넘지 않습니다.",
  "Allow more minutes, such as 60 for prep cooks, or move the start of the shift.":
    "준비 직원은 60분처럼 허용 시간을 늘리거나 근무 시작을 옮기세요.",
  "Blocked when an employee visits off-duty without a roster entry.":
    "근무표 없이 비번에 온 직원은 출근할 수 없습니다.",
  "Checks where staff are, and whether they have a shift, when they clock in or out on their phones.":
    "휴대폰으로 출퇴근할 때 위치와 근무표를 확인합니다.",
  "Clock-in (/myself)": "출근 (/myself)",
  "Clock-in geofence & shift rules": "출근 구역 및 근무 규칙",
  "Clock-in opens {n} minutes before shift start.": "근무 시작 {n}분 전부터 출근할 수 있습니다.",
  "Currently allowed (Require Scheduled Shift is off).": "현재 허용됨 (근무표 필수 꺼짐).",
  "Customized for this restaurant": "이 매장에 맞게 변경됨",
  "Decides which screens and sensitive actions managers, supervisors, cashiers, waiters, kitchen and bar staff may use.":
    "매니저·캐셔·홀·주방·바 직원이 쓸 수 있는 화면과 민감한 작업을 정합니다.",
  "Define default capabilities for staff accounts assigned to this role in your restaurant.":
    "이 매장에서 해당 역할을 가진 직원의 기본 권한을 정합니다.",
  "Early grace buffer must be between 0 and 240 minutes": "조기 출근 허용은 0~240분이어야 합니다",
  "Failed to reset": "초기화하지 못했습니다",
  "Failed to save market access: {t}": "마켓 권한을 저장하지 못했습니다: {t}",
  "Failed to save template": "양식을 저장하지 못했습니다",
  "For example, the phone reports 240 m away, in the car park.":
    "예: 휴대폰이 240m 떨어진 주차장에 있습니다.",
  "Lets whole staff roles open the seller portal or the placement and ad market.":
    "역할 전체에 판매자 포털이나 광고 마켓을 열어 줍니다.",
  "Manage individual staff in Team": "개별 직원은 직원 화면에서 관리",
  "Manage shifts on Team": "직원 화면에서 근무 관리",
  "Market access grants updated": "마켓 권한을 변경했습니다",
  "Marketplace & Ad Market role access": "역할별 마켓·광고 마켓 접근",
  "Navigation & Page Access": "메뉴 및 페이지 접근",
  "Navigation Menu": "이동 메뉴",
  "No changes to save": "저장할 변경이 없습니다",
  "Open a market area to whole roles here, or to single employees in Team → staff profile → Market access.":
    "여기서 역할 전체에, 또는 직원 → 프로필 → 마켓 접근에서 개인에게 열어 주세요.",
  "Open Daily Market": "데일리 마켓 열기",
  "Payroll Hours": "급여 시간",
  "Pin map location": "지도 위치 지정",
  "POS Discounts & Voids": "POS 할인 및 취소",
  "Publish the shift in": "근무를 게시하세요:",
  "Publish the shift in {t}, or don't require shifts if you work with casual staff.":
    "{t}에서 근무를 게시하거나, 단기 직원은 근무표 필수를 끄세요.",
  "Radius must be between 25m and 2000m": "반경은 25~2000m여야 합니다",
  "Reports & Cash Access": "보고서 및 현금 접근",
  "Restaurant admins, platform admins and seller accounts always have access.":
    "매장 관리자·플랫폼 관리자·판매자 계정은 항상 사용할 수 있습니다.",
  "Role permission templates": "역할 권한 양식",
  "Save market access": "마켓 권한 저장",
  "Save Template": "양식 저장",
  "Saved clock-in location & shift rules": "출근 위치 및 근무 규칙을 저장했습니다",
  "Select Role Template to Configure": "설정할 역할 선택",
  "Staff clock in from anywhere, for example while catering at a guest's place.":
    "외부 행사 등 어디서나 출근할 수 있습니다.",
  "Staff must be within {n}m of the pin, and no earlier than {n2} minutes before a scheduled shift.":
    "직원이 핀에서 {n}m 안에 있어야 하고, 근무 시작 {n2}분 전부터 출근할 수 있습니다.",
  "Staff must be within {n}m of the pin.": "직원이 핀에서 {n}m 안에 있어야 합니다.",
  "Step inside, widen the radius to 150–250 m for a large mall or patio, or let a manager record the attendance in":
    "매장 안으로 들어오거나, 반경을 150~250m로 늘리거나, 매니저가 출근을 기록하세요:",
  "Step inside, widen the radius to 150–250 m for a large mall or patio, or let a manager record the attendance in {t}.":
    "매장 안으로 들어오거나, 넓은 매장은 반경을 150~250m로 늘리거나, 매니저가 {t}에서 출근을 기록하세요.",
  "System Default": "시스템 기본값",
  "Team → Roster": "직원 → 근무표",
  "Team Attendance & Timesheets (/team)": "직원 출근 및 근무 시간표 (/team)",
  "Unsaved changes": "저장하지 않은 변경",
  "Venue GPS pin placed on map": "매장 GPS 핀 지정됨",
  "What staff see when blocked & how to fix it": "출근이 막힐 때 표시 내용과 해결 방법",
  "Which roles may sell and buy there is set on a page of its own.":
    "어떤 역할이 사고팔 수 있는지는 별도 화면에서 정합니다.",
  "Open Market access": "마켓 권한 열기",
};
