/**
 * Gives the Korean wording for the printer search, under the same English sentences as the Hindi
 * table, so a key changed in one has to change in the other. The marks in braces must survive
 * translation, because the values hold them unfilled. Korean does not change the noun for number,
 * so the singular and plural keys carry the same text: {n} as 1 or 3 gives 기기 1대 or 기기 3대. Both
 * keys are still needed, as the English sentence picks the entry. Where {x} is followed by 에서,
 * that ending fits after any final sound, so any address can be put in.
 */
export const TEXTS = {
  "Auto-detecting your local network IP & Wi-Fi/LAN subnet…": "로컬 네트워크를 확인하는 중…",
  "Checking direct physical USB & system print queues…": "USB와 시스템 프린터를 확인하는 중…",
  "Checking network interfaces, Wi-Fi/LAN printers, unconfigured USB & local queues…":
    "네트워크, Wi-Fi/LAN 프린터, USB, 로컬 대기열을 확인하는 중…",
  "Desktop / Network Printer": "데스크톱 / 네트워크 프린터",
  "Desktop All-in-One Printer": "데스크톱 복합기",
  "Direct USB Printer": "USB 직접 연결 프린터",
  "Epson Smart ePOS Printer ({x})": "Epson ePOS 프린터 ({x})",
  "Generic / Universal Printer": "일반 프린터",
  "Generic Network Receipt / Label / Office Printer": "일반 네트워크 영수증 / 라벨 / 사무용 프린터",
  "IPP / AirPrint / Desktop Printer": "IPP / AirPrint / 데스크톱 프린터",
  "JetDirect / Network Printer": "JetDirect / 네트워크 프린터",
  "LAN Print Server (:9100 / :9101)": "LAN 프린트 서버 (:9100 / :9101)",
  "Network {t} Printer ({x})": "네트워크 {t} 프린터 ({x})",
  "PAX Smart POS Terminal ({x})": "PAX POS 단말기 ({x})",
  "POSLink Card Terminal (Port 10009)": "카드 단말기 (포트 10009)",
  "Probing printer ports (631, 80, 443, 8080, 8008, 8043, 9101, 10009) on {x}…":
    "{x}에서 프린터 포트 확인 중 (631, 80, 443, 8080, 8008, 8043, 9101, 10009)…",
  "Scan complete ({n} device found)": "검색 완료 (기기 {n}대)",
  "Scan complete ({n} devices found)": "검색 완료 (기기 {n}대)",
  "Scan complete ({n} printer found)": "검색 완료 (프린터 {n}대)",
  "Scan complete ({n} printers found)": "검색 완료 (프린터 {n}대)",
  "Scanning {x} ({x2}/254 IPs)…": "{x} 검색 중 ({x2}/254)…",
  "Scanning all 254 IPs on {x}.1–254 across desktop & POS printer ports…":
    "{x}.1–254에서 프린터를 찾는 중…",
  "Scanning all 254 IPs on {x}.1–254 across ports 631, 9100–9102, 6101, 515, 80, 443, 8008, 8043, 8080, 10009 + USB…":
    "{x}.1–254 전체와 USB를 검색하는 중 (포트 631, 9100–9102, 6101, 515, 80, 443, 8008, 8043, 8080, 10009)…",
  "System Printer": "시스템 프린터",
  "Universal LAN / Wi-Fi Printer (:9100 / :631 / :515)":
    "일반 LAN / Wi-Fi 프린터 (:9100 / :631 / :515)",
  "USB Printer ({x})": "USB 프린터 ({x})",
  "Wi-Fi / LAN {t} Printer ({x})": "Wi-Fi / LAN {t} 프린터 ({x})",
  "Zebra Link-OS Barcode Printer ({x})": "Zebra 바코드 프린터 ({x})",
};
