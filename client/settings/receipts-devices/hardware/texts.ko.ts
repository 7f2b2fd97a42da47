/**
 * Maps the same English sentences as the Hindi table to Korean, so a key added or reworded in one
 * belongs in the other as well. Placeholders must survive translation with their exact names.
 * Where a particle depends on the last sound of an inserted name, some entries write both forms,
 * as in "{x}은(는)" and "{x}이(가)", because the name is unknown here. Button names quoted inside a
 * sentence, such as "+ IP 직접 입력", have to match the button's own entry. Unlike the Hindi table,
 * this one also translates the browser's permission prompt. Different keys may share a value, as
 * the two "Detecting" texts do.
 */
export const TEXTS = {
  "{x} can't be asked whether it is open. Look at it.":
    "{x}은(는) 열림 여부를 알 수 없습니다. 직접 확인하세요.",
  "{x} has no network address to ask. Print a test page instead.":
    "{x}에는 네트워크 주소가 없습니다. 대신 테스트 페이지를 인쇄하세요.",
  "{x} is not connected: nothing was sent. Type the amount into the machine and record the payment at the till.":
    "{x}이(가) 연결되어 있지 않아 보내지 않았습니다. 단말기에 금액을 직접 입력하고 POS에 결제를 기록하세요.",
  "↻ Auto-Detect Network IP": "↻ 네트워크 IP 자동 찾기",
  "+ Connect & Pair": "+ 연결하기",
  "+ Manual IP Setup": "+ IP 직접 입력",
  "⚡ Direct Setup": "⚡ 직접 연결 설정",
  "⚡ Test Chit (ESC/POS)": "⚡ 테스트 인쇄 (ESC/POS)",
  "✂️ Cut Paper": "✂️ 용지 자르기",
  "✓ {x} connected": "✓ {x} 연결됨",
  "✓ {x} ready for Direct Printing (zero host OS printer configuration required)!":
    "✓ {x} 바로 인쇄 준비 완료! (PC 프린터 설정 불필요)",
  "✓ Added {x}": "✓ {x} 추가됨",
  "✨ Connect New Printer (Easy Wizard)": "✨ 새 프린터 연결 (간편 도우미)",
  "⬇️ Download Print Helper": "⬇️ 인쇄 도우미 내려받기",
  "🍳 Kitchen Ticket Printer (KOT)": "🍳 주방 주문표 프린터",
  "🏷️ Barcode & Label Printer (Zebra ZPL, TSC TSPL, Honeywell, Xprinter, Brother QL)":
    "🏷️ 바코드·라벨 프린터 (Zebra ZPL, TSC TSPL, Honeywell, Xprinter, Brother QL)",
  "🏷️ Print Test Barcode Label": "🏷️ 테스트 바코드 라벨 인쇄",
  "💳 Card Payment Terminal (EDC)": "💳 카드 단말기 (EDC)",
  "💳 Push Test Charge": "💳 테스트 결제 보내기",
  "💵 Electronic Cash Drawer": "💵 현금함",
  "📡 Ping": "📡 응답 확인",
  "🔌 Choose serial port on this device": "🔌 이 기기의 시리얼 포트 선택",
  "🔌 Connect Bluetooth on this device": "🔌 이 기기에 블루투스 연결",
  "🔌 Connect USB on this device": "🔌 이 기기에 USB 연결",
  "🔓 Kick / Open Drawer (24V Pulse)": "🔓 현금함 열기 (24V)",
  "🔔 Buzzer": "🔔 벨 울리기",
  "🔔 Check Sensor": "🔔 센서 확인",
  "🖨️ Connect Any Desktop, Barcode, or Receipt Printer — Zero OS Config Needed":
    "🖨️ 사무용·바코드·영수증 프린터 연결 — PC 설정 불필요",
  "🖨️ Print Test Page": "🖨️ 테스트 페이지 인쇄",
  "🖨️ Regular Desktop / Office Printer (HP, Canon, Brother, Epson, Xerox, Kyocera)":
    "🖨️ 사무용 프린터 (HP, Canon, Brother, Epson, Xerox, Kyocera)",
  "🤝 Handshake": "🤝 연결 확인",
  "🧾 POS Thermal Receipt / Bill Printer (80mm / 58mm ESC/POS & Star)":
    "🧾 영수증 프린터 (80mm / 58mm ESC/POS·Star)",
  "A drawer has no network chip. Its RJ11/RJ12 cable goes into the receipt printer's drawer-kick port, and the printer fires a 24 V pulse (ESC p 0 25 250).":
    "현금함에는 네트워크 기능이 없습니다. RJ11/RJ12 케이블을 영수증 프린터의 현금함 단자에 꽂으면 프린터가 24V 신호로 엽니다.",
  "Add Device": "기기 추가",
  "Add Network / USB Hardware Device": "네트워크 / USB 기기 추가",
  "and start it with": "그리고 다음으로 시작하세요:",
  "Audible chime alarm triggered on {x}": "{x}의 벨을 울렸습니다",
  "barcode / label printer": "바코드 / 라벨 프린터",
  "Card Payment Machines (EDC)": "카드 단말기 (EDC)",
  "Charge Amount ({x})": "결제 금액 ({x})",
  "Clear Logs": "기록 지우기",
  "Connection Endpoint:": "연결 주소:",
  "Connection Protocol (Zero Host OS Setup)": "연결 방식 (PC 설정 불필요)",
  "Could not print to {x}.": "{x}에서 인쇄하지 못했습니다.",
  "Could not reach {x}": "{x}에 연결할 수 없습니다",
  "Current IP: {n}": "현재 IP: {n}",
  "desktop / office printer": "사무용 프린터",
  "Desktop & Thermal Printers": "사무용 및 영수증 프린터",
  "Desktop A4 • Barcode ZPL/TSPL • Receipt ESC/POS & Star • LAN • Wi-Fi • Direct USB • BT":
    "A4 사무용 • 바코드 ZPL/TSPL • 영수증 ESC/POS·Star • LAN • Wi-Fi • USB • 블루투스",
  "Desktop printers take IPP / AirPrint / Mopria on port 631, LPD on 515 and JetDirect on 9100, and show their web page on 80, 443 or 8080. POS thermal printers take ESC/POS on 9100, Epson ePOS on 8008 or 8043, or Star WebPRNT on 80 or 443.":
    "사무용 프린터는 IPP / AirPrint / Mopria(631), LPD(515), JetDirect(9100)로 연결됩니다. 영수증 프린터는 ESC/POS(9100), Epson ePOS(8008, 8043), Star WebPRNT(80, 443)를 씁니다.",
  "Detected local network range {n}": "네트워크 범위 {n}을 찾았습니다",
  "Detected your network IP {n} ({n2})": "네트워크 IP {n}을 찾았습니다 ({n2})",
  "Detecting network IP…": "네트워크 IP 찾는 중…",
  "Detecting your network IP…": "네트워크 IP 찾는 중…",
  "Device Name *": "기기 이름 *",
  "Device Type *": "기기 종류 *",
  "Direct USB / Local": "USB 직접 / 이 기기",
  "Disconnected {x}": "{x} 연결을 끊었습니다",
  "Discovered Hardware Visible on Network ({n})": "네트워크에서 찾은 기기 ({n})",
  "Drawer Sensor Status: Micro-switch reports CLOSED": "현금함 센서: 닫혀 있습니다",
  "e.g. HP DeskJet, Zebra ZD421 Barcode, or Counter Receipt Printer": "예: 카운터 영수증 프린터",
  "Electronic Cash Drawers": "현금함",
  "Failed to add device: {t}": "기기를 추가하지 못했습니다: {t}",
  "Finds your network's range, then looks for printers and other devices on hosts .1 to .254.":
    "네트워크 범위를 찾아 .1부터 .254까지 프린터와 기기를 검색합니다.",
  'For a printer with a USB cable only, or one that stays silent, use "+ Manual IP Setup" or start the print service on this computer.':
    'USB 전용이거나 응답이 없는 프린터는 "+ IP 직접 입력"을 쓰거나 이 컴퓨터에서 인쇄 서비스를 시작하세요.',
  "Hardware MAC:": "MAC 주소:",
  "Hide Protocol Guide": "안내 숨기기",
  "How Printers & POS Hardware Connect: Desktop Printers, Thermal Printers, Drawers & EDC":
    "프린터와 POS 기기 연결 방법: 사무용·영수증 프린터, 현금함, 카드 단말기",
  "IP Address (or /dev/usb/lp0)": "IP 주소 (또는 /dev/usb/lp0)",
  "Live Hardware Socket & Protocol Signal Log": "기기 신호 기록",
  "Local Network Hardware Scanner (All 254 IPs • All Printer Ports)":
    "네트워크 기기 검색 (IP 254개 • 모든 프린터 포트)",
  "Manufacturer / Brand": "제조사 / 브랜드",
  "Network IP / Range:": "네트워크 IP / 범위:",
  "No hardware devices paired yet": "연결된 기기가 없습니다",
  "No network printers responded on {n} yet.": "{n}에서 응답한 프린터가 아직 없습니다.",
  "No print service can ask {x} from here. Open “Direct Setup” to start one.":
    "여기서는 {x}에 연결할 인쇄 서비스가 없습니다. “직접 연결 설정”에서 시작하세요.",
  "Office printers by IPP (631), PCL5 (9100) and LPD (515), barcode and label printers by ZPL II and TSPL2, and the receipt and kitchen printers of a restaurant.":
    "사무용 프린터(IPP 631, PCL5 9100, LPD 515), 바코드·라벨 프린터(ZPL II, TSPL2), 매장의 영수증·주방 프린터를 지원합니다.",
  "Paired Network Devices & Peripherals ({n})": "연결된 기기 ({n})",
  "PAX POSLink on port 10009, Pine Labs Plutus on port 8080, Stripe Terminal. The bill amount is pushed to the terminal, where the customer taps or inserts a card.":
    "PAX POSLink(10009), Pine Labs Plutus(8080), Stripe Terminal. 금액이 단말기로 가고 고객이 카드를 대거나 꽂습니다.",
  "Please enter a device name": "기기 이름을 입력하세요",
  'Press "Search Local Network" above, or connect a printer with the wizard.':
    '위의 "로컬 네트워크 검색"을 누르거나 도우미로 프린터를 연결하세요.',
  "Printer Solenoid Kick Pin 2": "프린터 현금함 단자 2번",
  "Push to Terminal Screen →": "단말기로 보내기 →",
  "Read Hardware & Protocol Guide ▾": "기기 연결 안내 보기 ▾",
  "Ready to exchange signals. Press a test button on one of the paired devices above.":
    "준비됐습니다. 위의 연결된 기기에서 테스트 버튼을 누르세요.",
  "Ready to Pair & Connect": "연결할 수 있음",
  "RJ11 Trigger Relay:": "현금함 연결:",
  "Scan failed: {t}": "검색 실패: {t}",
  "Scanning {n}/254 IPs across ports 631, 9100–9102, 515, 80, 443, 8080, 8008, 8043, 10009…":
    "IP {n} 검색 중, 포트 631, 9100–9102, 515, 80, 443, 8080, 8008, 8043, 10009…",
  "Scanning All 254 IPs...": "254개 IP 검색 중...",
  "Send test pages, barcode labels, chits, kick cash drawers, or push terminal transactions":
    "테스트 인쇄, 라벨, 현금함 열기, 단말기 결제를 보내 보세요",
  "Signal error: {t}": "신호 오류: {t}",
  "Signals & Data Exchange": "신호 및 테스트",
  "Switch the printer on, and connect it to the same Wi-Fi or router.":
    "프린터를 켜고 같은 Wi-Fi나 공유기에 연결하세요.",
  "Test Charge: {x}": "테스트 결제: {x}",
  "Transmit a test purchase request to the card payment terminal at {x}.":
    "{x}의 카드 단말기로 테스트 결제를 보냅니다.",
  Unpair: "연결 끊기",
  "Unpair and disconnect {x}?": "{x}의 연결을 끊을까요?",
  "Unpair Device": "기기 연결 끊기",
  'When the browser asks to "Allow local network access", click "Allow".':
    '브라우저가 "로컬 네트워크 접근"을 물으면 "허용"을 누르세요.',
  "You may not change this restaurant's devices": "이 매장의 기기를 변경할 권한이 없습니다",
  "You may not remove this device, or it is gone":
    "기기를 삭제할 권한이 없거나 이미 삭제되었습니다",
  "Choose stations": "스테이션 선택",
  "No order comes out here.": "여기서는 주문이 인쇄되지 않습니다.",
  "Prints for {x}": "{x} 주문을 인쇄합니다",
  "Prints for {x} and {x2}": "{x}, {x2} 주문을 인쇄합니다",
  "Prints for no station yet": "아직 인쇄할 스테이션이 없습니다",
};
