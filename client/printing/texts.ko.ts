/**
 * Maps the English printing messages to Korean, keyed by the exact English sentence like the Hindi
 * table, so a new or reworded message needs its entry in both. Placeholder names must survive
 * translation, while their order follows Korean grammar: "Printed {x} via QZ Tray ({x2})" puts QZ
 * Tray first. Korean particles depend on the last sound of the word before them, and an inserted
 * name is not known in advance. That is why forms such as 이(가), 을(를) and (으)로 follow placeholders,
 * and new entries need the same double forms.
 */
export const TEXTS = {
  "{x} does not answer at {x2}. Switch it on, check its cable or Wi-Fi, and print again.":
    "{x}({x2})이(가) 응답하지 않습니다. 전원, 케이블, Wi-Fi를 확인하고 다시 인쇄하세요.",
  "{x} does not answer. Switch it on, check its cable or Wi-Fi, and print again.":
    "{x}이(가) 응답하지 않습니다. 전원, 케이블, Wi-Fi를 확인하고 다시 인쇄하세요.",
  "{x} refuses print jobs at {x2}, port {n}. Restart the printer, and if that doesn't help, correct its address in Settings → Printers.":
    "{x}({x2}, 포트 {n})이(가) 인쇄를 거부합니다. 프린터를 껐다 켜 보고, 안 되면 설정 → 프린터에서 주소를 고치세요.",
  "{x} refuses print jobs at {x2}, port {x3}. Restart the printer, and if that doesn't help, correct its address in Settings → Printers.":
    "{x} ({x2}, 포트 {x3})이(가) 인쇄를 거부합니다. 프린터를 다시 켜고, 그래도 안 되면 설정 → 프린터에서 주소를 고치세요.",
  "{x} refuses print jobs, port {n}. Restart the printer, and if that doesn't help, correct its address in Settings → Printers.":
    "{x}(포트 {n})이(가) 인쇄를 거부합니다. 프린터를 껐다 켜 보고, 안 되면 설정 → 프린터에서 주소를 고치세요.",
  "{x} stopped in the middle. Check its paper and cover, and print again only if nothing comes out.":
    "{x}이(가) 도중에 멈췄습니다. 용지와 덮개를 확인하고, 아무것도 나오지 않을 때만 다시 인쇄하세요.",
  "Android / Tablet": "Android / 태블릿",
  "Android Phone & Tablet Direct Printing": "Android 휴대폰·태블릿 직접 인쇄",
  "Android Tablet / Phone": "Android 태블릿 / 휴대폰",
  "Bluetooth scan was cancelled before selecting a printer.":
    "프린터를 고르기 전에 블루투스 검색을 취소했습니다.",
  "Bluetooth write failed": "블루투스 전송 실패",
  "Compact 58mm Thermal / Portable Printer": "소형 58mm 감열 / 휴대용 프린터",
  "Copy Command": "명령 복사",
  "Could not connect to QZ Tray": "QZ Tray에 연결하지 못했습니다",
  "Could not open serial printer port.": "직렬 프린터 포트를 열지 못했습니다.",
  "Could not open USB printer.": "USB 프린터를 열지 못했습니다.",
  "Could not print to {x}:{x2}. Make sure the printer is powered ON and has paper.":
    "{x}:{x2}에 인쇄하지 못했습니다. 전원과 용지를 확인하세요.",
  "Could not reach {x}:{x2}. Verify the printer is powered ON and connected.":
    "{x}:{x2}에 연결하지 못했습니다. 프린터가 켜져 있고 연결되어 있는지 확인하세요.",
  "Could not write to USB printer {x}. Check USB cable and power.":
    "USB 프린터 {x}에 보내지 못했습니다. 케이블과 전원을 확인하세요.",
  Desktop: "데스크톱",
  "Direct Bluetooth pairing requires Chrome or Edge (or RawBT / System Print on mobile).":
    "블루투스 직접 연결은 Chrome이나 Edge가 필요합니다 (모바일은 RawBT / 시스템 인쇄).",
  "Direct Network Print Service is not running on this {x} yet. Use the 1-Click Direct Print Setup window to print to {x2}:{x3} without configuring host OS printers.":
    "이 {x}에서 직접 인쇄 서비스가 아직 실행되지 않았습니다. 원클릭 설정 창을 쓰면 {x2}:{x3}에 바로 인쇄할 수 있습니다.",
  "Direct Network Print Service is not running on this device yet.":
    "이 기기에서 네트워크 인쇄 서비스가 아직 실행되지 않았습니다.",
  "Direct Network Printing & 1-Click Device Setup": "네트워크 직접 인쇄 및 원클릭 설정",
  "Direct Print Service is not running on this device yet.":
    "이 기기에서 직접 인쇄 서비스가 아직 실행되지 않았습니다.",
  "Direct Print Service is not running on this device yet. Use the 1-Click Direct Print Setup window to print {x} directly to {x2} with zero OS printer setup.":
    "직접 인쇄 서비스가 아직 실행되지 않았습니다. 원클릭 설정 창을 쓰면 {x}을(를) {x2}에 바로 인쇄할 수 있습니다.",
  "Direct Print Service must be running to auto-register an OS print queue.":
    "시스템에 프린터를 등록하려면 직접 인쇄 서비스가 실행 중이어야 합니다.",
  "Direct USB print failed.": "USB 직접 인쇄에 실패했습니다.",
  "Direct WebUSB is not supported in this browser. Use Chrome or Edge, or use Direct Print Service / AirPrint.":
    "이 브라우저는 USB 직접 연결을 지원하지 않습니다. Chrome이나 Edge, 또는 직접 인쇄 서비스 / AirPrint를 쓰세요.",
  "Epson ePOS-Print XML delivered to {x}": "Epson ePOS로 {x}에 보냈습니다",
  'Found Bluetooth printer, and it uses Classic Bluetooth / OS Driver rather than BLE. Tap "Use System / RawBT Bluetooth Print" below to print to it!':
    '블루투스 프린터를 찾았지만 클래식 블루투스를 씁니다. 인쇄하려면 아래 "Use System / RawBT Bluetooth Print"를 누르세요!',
  "Generic Desktop / Laser / Inkjet Printer (Any Brand)":
    "일반 데스크톱 / 레이저 / 잉크젯 프린터 (모든 브랜드)",
  "Generic POS Thermal Printer (Any Brand)": "일반 POS 감열 프린터 (모든 브랜드)",
  "iPhone & iPad (iOS / iPadOS) 1-Tap AirPrint Provisioning": "iPhone·iPad: 한 번에 AirPrint 연결",
  "LAN/Wi-Fi printers work great across all devices. USB & Bluetooth connect directly from Chrome/Edge.":
    "LAN/Wi-Fi 프린터는 모든 기기에서 됩니다. USB와 블루투스는 Chrome/Edge에서 바로 연결됩니다.",
  "Linux Terminal": "Linux 단말기",
  "Local Print Service needs a 1-click update for Direct IPP :631 printing.":
    "IPP :631 인쇄를 하려면 로컬 인쇄 서비스를 업데이트하세요 (클릭 한 번).",
  "Local Print Service needs a 1-click update for Direct LPD :515 printing.":
    "LPD :515 인쇄를 하려면 로컬 인쇄 서비스를 업데이트하세요 (클릭 한 번).",
  "Local Print Service needs a 1-click update for Direct Unconfigured USB printing.":
    "USB 직접 인쇄를 하려면 로컬 인쇄 서비스를 업데이트하세요 (클릭 한 번).",
  "LPD print failed.": "LPD 인쇄에 실패했습니다.",
  "LPD printer {x} rejected job.": "LPD 프린터 {x}에서 작업을 거부했습니다.",
  "LPD printer {x}:{x2} did not accept job.": "LPD 프린터 {x}:{x2}에서 작업을 받지 않았습니다.",
  "macOS Direct Print Setup": "macOS 직접 인쇄 설정",
  "No local TCP print bridge responded": "로컬 인쇄 서비스가 응답하지 않습니다",
  "No serial / Bluetooth COM port was selected.": "직렬 / 블루투스 COM 포트를 고르지 않았습니다.",
  "No USB printer was selected in the browser prompt.":
    "브라우저 창에서 USB 프린터를 고르지 않았습니다.",
  "On Android tablets, USB (OTG), Bluetooth BLE, RawBT 1-tap print service, and LAN/Wi-Fi are all supported!":
    "Android 태블릿은 USB(OTG), 블루투스, RawBT, LAN/Wi-Fi를 모두 지원합니다!",
  "On iPad/iPhone, use LAN/Wi-Fi (Epson ePOS, Star WebPRNT, or AirPrint) — Apple iOS blocks direct browser USB/WebBluetooth.":
    "iPad/iPhone에서는 LAN/Wi-Fi(Epson ePOS, Star WebPRNT, AirPrint)를 쓰세요 — iOS는 브라우저의 USB/블루투스를 막습니다.",
  "On Windows POS PCs, Dizodad Print Helper (or QZ Tray) auto-detects LAN :9100 & USB printers reliably.":
    "Windows POS에서는 Dizodad Print Helper(또는 QZ Tray)가 LAN·USB 프린터를 자동으로 찾습니다.",
  "Open Android Mopria Print Sheet": "Android 인쇄 화면 열기",
  "Open iOS AirPrint Sheet Now": "iOS AirPrint 화면 열기",
  "Opened {x} AirPrint / Mopria / System print sheet for {x2}": "{x2}용 {x} 인쇄 창을 열었습니다",
  "Print Directly Now": "지금 바로 인쇄",
  "Printed {x} directly to USB printer {x2} via {x3}":
    "{x}을(를) USB 프린터 {x2}에 {x3}(으)로 바로 인쇄했습니다",
  "Printed {x} via QZ Tray ({x2})": "QZ Tray로 {x} 인쇄함 ({x2})",
  "Printed directly to USB printer {x} ({x2}) via {x3} — zero OS printer configuration required":
    "USB 프린터 {x} ({x2})에 {x3}(으)로 바로 인쇄했습니다",
  "Printer {x} did not respond on {x2}. Check power, paper, and Wi-Fi/cable.":
    "{x2}의 프린터 {x}이(가) 응답하지 않습니다. 전원, 용지, Wi-Fi/케이블을 확인하세요.",
  "Printer {x}:{x2} did not accept IPP job.": "프린터 {x}:{x2}에서 IPP 작업을 받지 않았습니다.",
  "Printer {x}:{x2} did not accept TCP job": "프린터 {x}:{x2}에서 작업을 받지 않았습니다",
  "Printer {x}:{x2} rejected IPP job.": "프린터 {x}:{x2}에서 IPP 작업을 거부했습니다.",
  "printer IP: {x}": "프린터 IP: {x}",
  "QZ Tray error": "QZ Tray 오류",
  "QZ Tray timed out": "QZ Tray 응답 시간이 지났습니다",
  "Sent {n} {x} bytes directly to {x2}:{x3} via {x4} — zero host OS setup required":
    "{x4}(으)로 {x2}:{x3}에 {n} {x} 바이트를 바로 보냈습니다",
  "Sent {n} {x} bytes directly to {x2}:{x3} via Direct LPD (:515) — zero host OS setup required":
    "LPD (:515)로 {x2}:{x3}에 {n} {x} 바이트를 바로 보냈습니다",
  "Sent {n} {x} bytes to {x2}:{x3} via QZ Tray":
    "QZ Tray로 {x2}:{x3}에 {n} {x} 바이트를 보냈습니다",
  "Sent {x} payload to Android RawBT Print App": "Android RawBT 앱으로 {x}을(를) 보냈습니다",
  "Serial / Bluetooth SPP Thermal Printer": "직렬 / 블루투스 SPP 감열 프린터",
  "Serial write failed": "직렬 전송 실패",
  "Serial/SPP port connection requires desktop Chrome or Edge.":
    "직렬 포트 연결은 데스크톱 Chrome이나 Edge가 필요합니다.",
  "Standard 80mm Thermal Printer": "일반 80mm 감열 프린터",
  "Star WebPRNT XML delivered to {x}": "Star WebPRNT로 {x}에 보냈습니다",
  "The print service did not answer in time. Look at the printer before you print again.":
    "인쇄 서비스가 제때 응답하지 않았습니다. 다시 인쇄하기 전에 프린터를 확인하세요.",
  "The serial port is closed": "직렬 포트가 닫혀 있습니다",
  'The USB printer answered "{x}"': 'USB 프린터 응답: "{x}"',
  "This Device": "이 기기",
  "USB Printer ({x}:{x2})": "USB 프린터 ({x}:{x2})",
  "USB write failed": "USB 전송 실패",
  "USB-Serial POS Printer ({x})": "USB 직렬 POS 프린터 ({x})",
  "Windows PC / POS Terminal": "Windows PC / POS 단말기",
  "your printer: {x}": "내 프린터: {x}",
  "This browser reaches printers by USB, Bluetooth or serial cable only over https, and this address has none. Print over the network, with Direct Print Service or with AirPrint.":
    "이 브라우저는 https에서만 USB, 블루투스, 시리얼 케이블 프린터에 연결할 수 있는데, 이 주소는 https가 아닙니다. 네트워크, Direct Print Service 또는 AirPrint로 인쇄하세요.",
};
