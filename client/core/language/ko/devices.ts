/**
 * Pairs the English wording of printer discovery, connection and print results with Korean, using
 * the English sentence as the key. Brace names must match between key and value, but their order
 * may change: the "via {x4}" message puts {x4} first in Korean. Singular and plural keys share one
 * wording, so n=1 gives "기기 1대" and n=3 "기기 3대". Forms such as 을(를) and (으)로 cover both particle
 * spellings, since the inserted name's last sound is unknown. Some entries are sentence pieces:
 * "{x}에 프린터를 설치하거나 설정할 필요가" only makes sense when "없습니다!" follows, so edit such neighbours
 * together.
 */
export const DEVICES = {
  "QZ Tray timed out": "QZ Tray 응답 시간이 지났습니다",
  "Could not connect to QZ Tray": "QZ Tray에 연결하지 못했습니다",
  "QZ Tray error": "QZ Tray 오류",
  "Android Tablet / Phone": "Android 태블릿 / 휴대폰",
  "Windows PC / POS Terminal": "Windows PC / POS 단말기",
  "Linux Terminal": "Linux 단말기",
  "This Device": "이 기기",
  "On iPad/iPhone, use LAN/Wi-Fi (Epson ePOS, Star WebPRNT, or AirPrint) — Apple iOS blocks direct browser USB/WebBluetooth.":
    "iPad/iPhone에서는 LAN/Wi-Fi(Epson ePOS, Star WebPRNT, AirPrint)를 쓰세요 — iOS는 브라우저의 USB/블루투스를 막습니다.",
  "On Android tablets, USB (OTG), Bluetooth BLE, RawBT 1-tap print service, and LAN/Wi-Fi are all supported!":
    "Android 태블릿은 USB(OTG), 블루투스, RawBT, LAN/Wi-Fi를 모두 지원합니다!",
  "On Windows POS PCs, Dizodad Print Helper (or QZ Tray) auto-detects LAN :9100 & USB printers reliably.":
    "Windows POS에서는 Dizodad Print Helper(또는 QZ Tray)가 LAN·USB 프린터를 자동으로 찾습니다.",
  "LAN/Wi-Fi printers work great across all devices. USB & Bluetooth connect directly from Chrome/Edge.":
    "LAN/Wi-Fi 프린터는 모든 기기에서 됩니다. USB와 블루투스는 Chrome/Edge에서 바로 연결됩니다.",
  "Direct Bluetooth pairing requires Chrome or Edge (or RawBT / System Print on mobile).":
    "블루투스 직접 연결은 Chrome이나 Edge가 필요합니다 (모바일은 RawBT / 시스템 인쇄).",
  'Found Bluetooth printer, and it uses Classic Bluetooth / OS Driver rather than BLE. Tap "Use System / RawBT Bluetooth Print" below to print to it!':
    '블루투스 프린터를 찾았지만 클래식 블루투스를 씁니다. 인쇄하려면 아래 "Use System / RawBT Bluetooth Print"를 누르세요!',
  "Bluetooth Printer": "블루투스 프린터",
  "Bluetooth scan was cancelled before selecting a printer.":
    "프린터를 고르기 전에 블루투스 검색을 취소했습니다.",
  "Serial/SPP port connection requires desktop Chrome or Edge.":
    "직렬 포트 연결은 데스크톱 Chrome이나 Edge가 필요합니다.",
  "USB-Serial POS Printer ({x})": "USB 직렬 POS 프린터 ({x})",
  "Serial / Bluetooth SPP Thermal Printer": "직렬 / 블루투스 SPP 감열 프린터",
  "No serial / Bluetooth COM port was selected.": "직렬 / 블루투스 COM 포트를 고르지 않았습니다.",
  "Could not open serial printer port.": "직렬 프린터 포트를 열지 못했습니다.",
  'The USB printer answered "{x}"': 'USB 프린터 응답: "{x}"',
  "The serial port is closed": "직렬 포트가 닫혀 있습니다",
  "Generic Network Receipt / Label / Office Printer": "일반 네트워크 영수증 / 라벨 / 사무용 프린터",
  "Generic / Universal Printer": "일반 프린터",
  "Universal LAN / Wi-Fi Printer (:9100 / :631 / :515)":
    "일반 LAN / Wi-Fi 프린터 (:9100 / :631 / :515)",
  "USB Printer ({x})": "USB 프린터 ({x})",
  "Direct USB Printer": "USB 직접 연결 프린터",
  "Auto-detecting your local network IP & Wi-Fi/LAN subnet…": "로컬 네트워크를 확인하는 중…",
  "Scanning all 254 IPs on {x}.1–254 across desktop & POS printer ports…":
    "{x}.1–254에서 프린터를 찾는 중…",
  "Scanning {x} ({x2}/254 IPs)…": "{x} 검색 중 ({x2}/254)…",
  "Probing printer ports (631, 80, 443, 8080, 8008, 8043, 9101, 10009) on {x}…":
    "{x}에서 프린터 포트 확인 중 (631, 80, 443, 8080, 8008, 8043, 9101, 10009)…",
  "Zebra Link-OS Barcode Printer ({x})": "Zebra 바코드 프린터 ({x})",
  "Epson Smart ePOS Printer ({x})": "Epson ePOS 프린터 ({x})",
  "Desktop All-in-One Printer": "데스크톱 복합기",
  "Desktop / Network Printer": "데스크톱 / 네트워크 프린터",
  "IPP / AirPrint / Desktop Printer": "IPP / AirPrint / 데스크톱 프린터",
  "Wi-Fi / LAN {t} Printer ({x})": "Wi-Fi / LAN {t} 프린터 ({x})",
  Desktop: "데스크톱",
  "Network {t} Printer ({x})": "네트워크 {t} 프린터 ({x})",
  "JetDirect / Network Printer": "JetDirect / 네트워크 프린터",
  "LAN Print Server (:9100 / :9101)": "LAN 프린트 서버 (:9100 / :9101)",
  "PAX Smart POS Terminal ({x})": "PAX POS 단말기 ({x})",
  "POSLink Card Terminal (Port 10009)": "카드 단말기 (포트 10009)",
  "Checking network interfaces, Wi-Fi/LAN printers, unconfigured USB & local queues…":
    "네트워크, Wi-Fi/LAN 프린터, USB, 로컬 대기열을 확인하는 중…",
  "Scanning all 254 IPs on {x}.1–254 across ports 631, 9100–9102, 6101, 515, 80, 443, 8008, 8043, 8080, 10009 + USB…":
    "{x}.1–254 전체와 USB를 검색하는 중 (포트 631, 9100–9102, 6101, 515, 80, 443, 8008, 8043, 8080, 10009)…",
  "Checking direct physical USB & system print queues…": "USB와 시스템 프린터를 확인하는 중…",
  "Scan complete ({n} device found)": "검색 완료 (기기 {n}대)",
  "Scan complete ({n} devices found)": "검색 완료 (기기 {n}대)",
  "Scan complete ({n} printer found)": "검색 완료 (프린터 {n}대)",
  "Scan complete ({n} printers found)": "검색 완료 (프린터 {n}대)",
  "Network Printer": "네트워크 프린터",
  "Wi-Fi / LAN Printer": "Wi-Fi / LAN 프린터",
  "USB Printer": "USB 프린터",
  "System Printer": "시스템 프린터",
  "Epson ePOS-Print XML delivered to {x}": "Epson ePOS로 {x}에 보냈습니다",
  "Star WebPRNT XML delivered to {x}": "Star WebPRNT로 {x}에 보냈습니다",
  "Could not reach {x}:{x2}. Verify the printer is powered ON and connected.":
    "{x}:{x2}에 연결하지 못했습니다. 프린터가 켜져 있고 연결되어 있는지 확인하세요.",
  "Printed {x} via QZ Tray ({x2})": "QZ Tray로 {x} 인쇄함 ({x2})",
  "LPD printer {x}:{x2} did not accept job.": "LPD 프린터 {x}:{x2}에서 작업을 받지 않았습니다.",
  "Could not write to USB printer {x}. Check USB cable and power.":
    "USB 프린터 {x}에 보내지 못했습니다. 케이블과 전원을 확인하세요.",
  "Printed directly to USB printer {x} ({x2}) via {x3} — zero OS printer configuration required":
    "USB 프린터 {x} ({x2})에 {x3}(으)로 바로 인쇄했습니다",
  "USB write failed": "USB 전송 실패",
  "Bluetooth write failed": "블루투스 전송 실패",
  "Serial write failed": "직렬 전송 실패",
  "Printed {x} directly to USB printer {x2} via {x3}":
    "{x}을(를) USB 프린터 {x2}에 {x3}(으)로 바로 인쇄했습니다",
  "Could not print to {x}:{x2}. Make sure the printer is powered ON and has paper.":
    "{x}:{x2}에 인쇄하지 못했습니다. 전원과 용지를 확인하세요.",
  "Direct Network Print Service is not running on this {x} yet. Use the 1-Click Direct Print Setup window to print to {x2}:{x3} without configuring host OS printers.":
    "이 {x}에서 직접 인쇄 서비스가 아직 실행되지 않았습니다. 원클릭 설정 창을 쓰면 {x2}:{x3}에 바로 인쇄할 수 있습니다.",
  "Direct Print Service is not running on this device yet. Use the 1-Click Direct Print Setup window to print {x} directly to {x2} with zero OS printer setup.":
    "직접 인쇄 서비스가 아직 실행되지 않았습니다. 원클릭 설정 창을 쓰면 {x}을(를) {x2}에 바로 인쇄할 수 있습니다.",
  "Printer {x} did not respond on {x2}. Check power, paper, and Wi-Fi/cable.":
    "{x2}의 프린터 {x}이(가) 응답하지 않습니다. 전원, 용지, Wi-Fi/케이블을 확인하세요.",
  "{x} refuses print jobs at {x2}, port {x3}. Restart the printer, and if that doesn't help, correct its address in Settings → Printers.":
    "{x} ({x2}, 포트 {x3})이(가) 인쇄를 거부합니다. 프린터를 다시 켜고, 그래도 안 되면 설정 → 프린터에서 주소를 고치세요.",
  "{x} does not answer. Switch it on, check its cable or Wi-Fi, and print again.":
    "{x}이(가) 응답하지 않습니다. 전원을 켜고 케이블이나 Wi-Fi를 확인한 뒤 다시 인쇄하세요.",
  "{x} does not answer at {x2}. Switch it on, check its cable or Wi-Fi, and print again.":
    "{x} ({x2})이(가) 응답하지 않습니다. 전원을 켜고 케이블이나 Wi-Fi를 확인한 뒤 다시 인쇄하세요.",
  "{x} stopped in the middle. Check its paper and cover, and print again only if nothing comes out.":
    "{x}이(가) 도중에 멈췄습니다. 용지와 덮개를 확인하고, 아무것도 나오지 않을 때만 다시 인쇄하세요.",
  "The print service did not answer in time. Look at the printer before you print again.":
    "인쇄 서비스가 제때 응답하지 않았습니다. 다시 인쇄하기 전에 프린터를 확인하세요.",
  "No local TCP print bridge responded": "로컬 인쇄 서비스가 응답하지 않습니다",
  "Printer {x}:{x2} did not accept TCP job": "프린터 {x}:{x2}에서 작업을 받지 않았습니다",
  "Local Print Service needs a 1-click update for Direct IPP :631 printing.":
    "IPP :631 인쇄를 하려면 로컬 인쇄 서비스를 업데이트하세요 (클릭 한 번).",
  "Printer {x}:{x2} rejected IPP job.": "프린터 {x}:{x2}에서 IPP 작업을 거부했습니다.",
  "Printer {x}:{x2} did not accept IPP job.": "프린터 {x}:{x2}에서 IPP 작업을 받지 않았습니다.",
  "Direct Network Print Service is not running on this device yet.":
    "이 기기에서 네트워크 인쇄 서비스가 아직 실행되지 않았습니다.",
  "Local Print Service needs a 1-click update for Direct LPD :515 printing.":
    "LPD :515 인쇄를 하려면 로컬 인쇄 서비스를 업데이트하세요 (클릭 한 번).",
  "LPD printer {x} rejected job.": "LPD 프린터 {x}에서 작업을 거부했습니다.",
  "LPD print failed.": "LPD 인쇄에 실패했습니다.",
  "Local Print Service needs a 1-click update for Direct Unconfigured USB printing.":
    "USB 직접 인쇄를 하려면 로컬 인쇄 서비스를 업데이트하세요 (클릭 한 번).",
  "Direct USB print failed.": "USB 직접 인쇄에 실패했습니다.",
  "Direct Print Service is not running on this device yet.":
    "이 기기에서 직접 인쇄 서비스가 아직 실행되지 않았습니다.",
  "Direct Print Service must be running to auto-register an OS print queue.":
    "시스템에 프린터를 등록하려면 직접 인쇄 서비스가 실행 중이어야 합니다.",
  "Generic Desktop / Laser / Inkjet Printer (Any Brand)":
    "일반 데스크톱 / 레이저 / 잉크젯 프린터 (모든 브랜드)",
  "Generic POS Thermal Printer (Any Brand)": "일반 POS 감열 프린터 (모든 브랜드)",
  "Standard 80mm Thermal Printer": "일반 80mm 감열 프린터",
  "Compact 58mm Thermal / Portable Printer": "소형 58mm 감열 / 휴대용 프린터",
  "Direct Print Service is not running yet — run Step 1 below first.":
    "직접 인쇄 서비스가 아직 실행되지 않았습니다 — 먼저 아래 1단계를 하세요.",
  "POS Printer": "POS 프린터",
  "Downloaded {x} — {x2}": "{x} 다운로드함 — {x2}",
  "Downloaded {x}": "{x} 다운로드함",
  "✓ Direct Host-Independent Printing is ACTIVE!": "✓ 직접 인쇄가 켜져 있습니다!",
  "⚡ Enable Direct Network Printing on {x} (Zero Host OS Printer Config Needed)":
    "⚡ {x}에서 네트워크 직접 인쇄 켜기 (시스템 프린터 설정 불필요)",
  "Direct Print Service": "직접 인쇄 서비스",
  "zero OS printer configuration": "시스템 프린터 설정 없이",
  "Select Device Platform (auto-detected:": "기기 종류 선택 (자동 감지:",
  "📲 Install iOS AirPrint Profile (.mobileconfig)":
    "📲 iOS AirPrint 프로파일 설치 (.mobileconfig)",
  "Desktop Inkjet / Laser Printers (HP, Canon, Brother, Epson on Wi-Fi :631):":
    "데스크톱 잉크젯 / 레이저 프린터 (HP, Canon, Brother, Epson, Wi-Fi :631):",
  "for instant silent ESC/POS printing without OS setup.":
    "— 시스템 설정 없이 바로 조용히 인쇄합니다.",
  "POS Thermal Printers (:9100 / Bluetooth / USB OTG):":
    "POS 감열 프린터 (:9100 / 블루투스 / USB OTG):",
  "Print via RawBT": "RawBT로 인쇄",
  "⚡ Print via RawBT (Direct ESC/POS)": "⚡ RawBT로 인쇄 (ESC/POS 직접)",
  "📥 Download 1-Click Installer": "📥 원클릭 설치 파일 받기",
  "Ubuntu / Linux Direct Print Setup (No CUPS / HPLIP Config Needed)":
    "Ubuntu / Linux 직접 인쇄 설정",
  "Windows Desktop & Tablet Direct Print Setup": "Windows PC·태블릿 직접 인쇄 설정",
  "Select and copy the command shown below": "아래 명령을 선택해 복사하세요",
  "Copied 1-line setup command to clipboard": "설정 명령을 복사했습니다",
  "Or paste in Windows PowerShell (takes 3 seconds, no admin required):":
    "또는 Windows PowerShell에 붙여 넣으세요 (3초, 관리자 권한 불필요):",
  "Or run this 1-line command in Terminal (takes 2 seconds, no sudo required):":
    "또는 터미널에서 이 명령을 실행하세요 (2초, sudo 불필요):",
  "Registered printer in OS print queue.": "시스템 인쇄 대기열에 프린터를 등록했습니다.",
  "Installed printer in OS queue": "시스템에 프린터를 설치했습니다",
  "Could not add OS queue automatically.": "시스템 대기열을 자동으로 추가하지 못했습니다.",
  "Installing…": "설치 중…",
  "Also Add to Host OS Printers": "시스템 프린터에도 추가",
  "Double-click the downloaded .bat file to start Direct Network Printing on Windows.":
    "받은 .bat 파일을 두 번 클릭하면 Windows에서 네트워크 직접 인쇄가 시작됩니다.",
  "Run the 1-line command below (or bash ~/Downloads/install-dizodad-printer-ubuntu.sh) to print directly without Ubuntu printer configuration.":
    "아래 명령(또는 bash ~/Downloads/install-dizodad-printer-ubuntu.sh)을 실행하면 프린터 설정 없이 바로 인쇄됩니다.",
  "This page has no web address": "이 페이지에는 웹 주소가 없습니다",
  "Direct WebUSB is not supported in this browser. Use Chrome or Edge, or use Direct Print Service / AirPrint.":
    "이 브라우저는 USB 직접 연결을 지원하지 않습니다. Chrome이나 Edge, 또는 직접 인쇄 서비스 / AirPrint를 쓰세요.",
  "USB Printer ({x}:{x2})": "USB 프린터 ({x}:{x2})",
  "No USB printer was selected in the browser prompt.":
    "브라우저 창에서 USB 프린터를 고르지 않았습니다.",
  "Could not open USB printer.": "USB 프린터를 열지 못했습니다.",
  "Dizodad talks directly to": "Dizodad가 바로 통신합니다:",
  "over network IPP 2.0 / TCP —": ", 네트워크 IPP 2.0 / TCP —",
  "no printer installation or configuration in {x}": "{x}에 프린터를 설치하거나 설정할 필요가",
  "is required!": "없습니다!",
  "Web browsers block HTTPS websites from sending raw IPP/TCP print packets directly to":
    "웹 브라우저는 HTTPS 사이트의 프린터 직접 전송을 막습니다 —",
  "unless either (1) our tiny": "에 인쇄하려면 (1)",
  "runs on this device (prints directly to the printer IP with": "를 이 기기에서 실행하거나 (",
  "), or (2) the printer is installed on your device.": "), (2) 프린터를 이 기기에 설치하세요.",
  "iPhones and iPads natively speak IPP AirPrint (": "iPhone과 iPad는 IPP AirPrint를 지원합니다 (",
  ") over Wi-Fi. If your Wi-Fi router blocks Bonjour discovery across subnets, tap below to install a native Apple AirPrint Profile pinned directly to":
    "), Wi-Fi 사용. 공유기가 프린터 검색을 막으면 아래를 눌러 이 주소로 고정된 AirPrint 프로파일을 설치하세요 —",
  Tap: "누르기:",
  "below (if not listed automatically, tap All printers → + Add printer → Enter IP":
    "(아래; 목록에 없으면 모든 프린터 → + 프린터 추가 → IP 입력:",
  "once).": "한 번만).",
  "Starts the background Dizodad Direct Print Service (": "Dizodad 직접 인쇄 서비스를 시작합니다 (",
  ") so Dizodad sends PWG-Raster / ESC-POS directly to": "). Dizodad가 바로 인쇄를 보내는 곳:",
  "without needing OS drivers.": "— 시스템 드라이버가 필요 없습니다.",
  "⏳ Waiting automatically — this window checks": "⏳ 자동으로 기다리는 중 — 이 창이 확인합니다:",
  "every second and prints immediately as soon as the service starts!":
    "1초마다 확인하고 서비스가 시작되면 바로 인쇄합니다!",
  "Optional: Want to also add": "선택 사항 — 추가:",
  "to your {t} list for other apps?": "을(를) 다른 앱에서도 쓰도록 {t} 목록에 넣을까요?",
  "Windows Printers": "Windows 프린터",
  "OS CUPS Printers": "시스템 CUPS 프린터",
  "Sent {n} {x} bytes directly to {x2}:{x3} via {x4} — zero host OS setup required":
    "{x4}(으)로 {x2}:{x3}에 {n} {x} 바이트를 바로 보냈습니다",
  "Sent {n} {x} bytes to {x2}:{x3} via QZ Tray":
    "QZ Tray로 {x2}:{x3}에 {n} {x} 바이트를 보냈습니다",
  "Sent {n} {x} bytes directly to {x2}:{x3} via Direct LPD (:515) — zero host OS setup required":
    "LPD (:515)로 {x2}:{x3}에 {n} {x} 바이트를 바로 보냈습니다",
  "Sent {x} payload to Android RawBT Print App": "Android RawBT 앱으로 {x}을(를) 보냈습니다",
  "Opened {x} AirPrint / Mopria / System print sheet for {x2}": "{x2}용 {x} 인쇄 창을 열었습니다",
  'Open Settings on your iPhone/iPad -> tap "Profile Downloaded" -> tap Install.':
    'iPhone/iPad에서 설정 열기 -> "프로파일이 다운로드됨" -> 설치를 누르세요.',
  "Open the downloaded .command file (or run the 1-line Terminal command) on your Mac.":
    "Mac에서 받은 .command 파일을 열거나 터미널 명령을 실행하세요.",
  "Open Browser System Print Dialog Instead": "대신 브라우저 인쇄 창 열기",
};
