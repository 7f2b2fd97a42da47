/**
 * Holds the Korean wording under the same English keys as the Hindi table, so a key added or
 * reworded in one belongs in the other. Sentence pieces lean on their neighbours: "no printer
 * installation or configuration in {x}" stops at "필요가", and "is required!" completes it with
 * "없습니다!". Some values open with a particle for the word before them, as "를 이 기기에서" does; "을(를)"
 * covers names ending in either a consonant or a vowel. Leading commas and open brackets also join
 * pieces, so read the whole sentence before editing one.
 */
export const TEXTS = {
  ") over Wi-Fi. If your Wi-Fi router blocks Bonjour discovery across subnets, tap below to install a native Apple AirPrint Profile pinned directly to":
    "), Wi-Fi 사용. 공유기가 프린터 검색을 막으면 아래를 눌러 이 주소로 고정된 AirPrint 프로파일을 설치하세요 —",
  ") so Dizodad sends PWG-Raster / ESC-POS directly to": "). Dizodad가 바로 인쇄를 보내는 곳:",
  "), or (2) the printer is installed on your device.": "), (2) 프린터를 이 기기에 설치하세요.",
  "⏳ Waiting automatically — this window checks": "⏳ 자동으로 기다리는 중 — 이 창이 확인합니다:",
  "⚡ Enable Direct Network Printing on {x} (Zero Host OS Printer Config Needed)":
    "⚡ {x}에서 네트워크 직접 인쇄 켜기 (시스템 프린터 설정 불필요)",
  "⚡ Print via RawBT (Direct ESC/POS)": "⚡ RawBT로 인쇄 (ESC/POS 직접)",
  "✓ Direct Host-Independent Printing is ACTIVE!": "✓ 직접 인쇄가 켜져 있습니다!",
  "📥 Download 1-Click Installer": "📥 원클릭 설치 파일 받기",
  "📲 Install iOS AirPrint Profile (.mobileconfig)":
    "📲 iOS AirPrint 프로파일 설치 (.mobileconfig)",
  "Also Add to Host OS Printers": "시스템 프린터에도 추가",
  "below (if not listed automatically, tap All printers → + Add printer → Enter IP":
    "(아래; 목록에 없으면 모든 프린터 → + 프린터 추가 → IP 입력:",
  "Copied 1-line setup command to clipboard": "설정 명령을 복사했습니다",
  "Could not add OS queue automatically.": "시스템 대기열을 자동으로 추가하지 못했습니다.",
  "Desktop Inkjet / Laser Printers (HP, Canon, Brother, Epson on Wi-Fi :631):":
    "데스크톱 잉크젯 / 레이저 프린터 (HP, Canon, Brother, Epson, Wi-Fi :631):",
  "Direct Print Service": "직접 인쇄 서비스",
  "Direct Print Service is not running yet — run Step 1 below first.":
    "직접 인쇄 서비스가 아직 실행되지 않았습니다 — 먼저 아래 1단계를 하세요.",
  "Dizodad talks directly to": "Dizodad가 바로 통신합니다:",
  "Double-click the downloaded .bat file to start Direct Network Printing on Windows.":
    "받은 .bat 파일을 두 번 클릭하면 Windows에서 네트워크 직접 인쇄가 시작됩니다.",
  "Downloaded {x}": "{x} 다운로드함",
  "Downloaded {x} — {x2}": "{x} 다운로드함 — {x2}",
  "every second and prints immediately as soon as the service starts!":
    "1초마다 확인하고 서비스가 시작되면 바로 인쇄합니다!",
  "for instant silent ESC/POS printing without OS setup.":
    "— 시스템 설정 없이 바로 조용히 인쇄합니다.",
  "Installed printer in OS queue": "시스템에 프린터를 설치했습니다",
  "Installing…": "설치 중…",
  "iPhones and iPads natively speak IPP AirPrint (": "iPhone과 iPad는 IPP AirPrint를 지원합니다 (",
  "is required!": "없습니다!",
  "no printer installation or configuration in {x}": "{x}에 프린터를 설치하거나 설정할 필요가",
  "once).": "한 번만).",
  "Open Browser System Print Dialog Instead": "대신 브라우저 인쇄 창 열기",
  'Open Settings on your iPhone/iPad -> tap "Profile Downloaded" -> tap Install.':
    'iPhone/iPad에서 설정 열기 -> "프로파일이 다운로드됨" -> 설치를 누르세요.',
  "Open the downloaded .command file (or run the 1-line Terminal command) on your Mac.":
    "Mac에서 받은 .command 파일을 열거나 터미널 명령을 실행하세요.",
  "Optional: Want to also add": "선택 사항 — 추가:",
  "Or paste in Windows PowerShell (takes 3 seconds, no admin required):":
    "또는 Windows PowerShell에 붙여 넣으세요 (3초, 관리자 권한 불필요):",
  "Or run this 1-line command in Terminal (takes 2 seconds, no sudo required):":
    "또는 터미널에서 이 명령을 실행하세요 (2초, sudo 불필요):",
  "OS CUPS Printers": "시스템 CUPS 프린터",
  "over network IPP 2.0 / TCP —": ", 네트워크 IPP 2.0 / TCP —",
  "POS Printer": "POS 프린터",
  "POS Thermal Printers (:9100 / Bluetooth / USB OTG):":
    "POS 감열 프린터 (:9100 / 블루투스 / USB OTG):",
  "Print via RawBT": "RawBT로 인쇄",
  "Registered printer in OS print queue.": "시스템 인쇄 대기열에 프린터를 등록했습니다.",
  "Run the 1-line command below (or bash ~/Downloads/install-dizodad-printer-ubuntu.sh) to print directly without Ubuntu printer configuration.":
    "아래 명령(또는 bash ~/Downloads/install-dizodad-printer-ubuntu.sh)을 실행하면 프린터 설정 없이 바로 인쇄됩니다.",
  "runs on this device (prints directly to the printer IP with": "를 이 기기에서 실행하거나 (",
  "Select and copy the command shown below": "아래 명령을 선택해 복사하세요",
  "Select Device Platform (auto-detected:": "기기 종류 선택 (자동 감지:",
  "Starts the background Dizodad Direct Print Service (": "Dizodad 직접 인쇄 서비스를 시작합니다 (",
  Tap: "누르기:",
  "This page has no web address": "이 페이지에는 웹 주소가 없습니다",
  "to your {t} list for other apps?": "을(를) 다른 앱에서도 쓰도록 {t} 목록에 넣을까요?",
  "Ubuntu / Linux Direct Print Setup (No CUPS / HPLIP Config Needed)":
    "Ubuntu / Linux 직접 인쇄 설정",
  "unless either (1) our tiny": "에 인쇄하려면 (1)",
  "Web browsers block HTTPS websites from sending raw IPP/TCP print packets directly to":
    "웹 브라우저는 HTTPS 사이트의 프린터 직접 전송을 막습니다 —",
  "Windows Desktop & Tablet Direct Print Setup": "Windows PC·태블릿 직접 인쇄 설정",
  "Windows Printers": "Windows 프린터",
  "without needing OS drivers.": "— 시스템 드라이버가 필요 없습니다.",
  "zero OS printer configuration": "시스템 프린터 설정 없이",
  "Close printer setup dialog": "프린터 설정 닫기",
  "Device platform setup": "기기별 설정",
};
