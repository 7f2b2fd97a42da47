export const TEXTS = {
  "Auto-detecting your local network IP & Wi-Fi/LAN subnet…": "आपका नेटवर्क पहचाना जा रहा है…",
  "Checking direct physical USB & system print queues…": "USB और सिस्टम के प्रिंटर जाँचे जा रहे हैं…",
  "Checking network interfaces, Wi-Fi/LAN printers, unconfigured USB & local queues…":
    "नेटवर्क, Wi-Fi/LAN प्रिंटर, USB और सिस्टम की कतारें जाँची जा रही हैं…",
  "Desktop / Network Printer": "डेस्कटॉप / नेटवर्क प्रिंटर",
  "Desktop All-in-One Printer": "डेस्कटॉप ऑल-इन-वन प्रिंटर",
  "Direct USB Printer": "सीधा USB प्रिंटर",
  "Epson Smart ePOS Printer ({x})": "Epson ePOS प्रिंटर ({x})",
  "Generic / Universal Printer": "सामान्य प्रिंटर",
  "Generic Network Receipt / Label / Office Printer": "सामान्य नेटवर्क रसीद / लेबल / ऑफ़िस प्रिंटर",
  "IPP / AirPrint / Desktop Printer": "IPP / AirPrint / डेस्कटॉप प्रिंटर",
  "JetDirect / Network Printer": "JetDirect / नेटवर्क प्रिंटर",
  "LAN Print Server (:9100 / :9101)": "LAN प्रिंट सर्वर (:9100 / :9101)",
  "Network {t} Printer ({x})": "नेटवर्क {t} प्रिंटर ({x})",
  "PAX Smart POS Terminal ({x})": "PAX POS टर्मिनल ({x})",
  "POSLink Card Terminal (Port 10009)": "कार्ड टर्मिनल (पोर्ट 10009)",
  "Probing printer ports (631, 80, 443, 8080, 8008, 8043, 9101, 10009) on {x}…":
    "{x} पर प्रिंटर के पोर्ट जाँचे जा रहे हैं (631, 80, 443, 8080, 8008, 8043, 9101, 10009)…",
  "Scan complete ({n} device found)": "खोज पूरी ({n} डिवाइस मिला)",
  "Scan complete ({n} devices found)": "खोज पूरी ({n} डिवाइस मिले)",
  "Scan complete ({n} printer found)": "खोज पूरी ({n} प्रिंटर मिला)",
  "Scan complete ({n} printers found)": "खोज पूरी ({n} प्रिंटर मिले)",
  "Scanning {x} ({x2}/254 IPs)…": "{x} खोज रहे हैं ({x2}/254 पते)…",
  "Scanning all 254 IPs on {x}.1–254 across desktop & POS printer ports…":
    "{x}.1–254 पर प्रिंटर खोजे जा रहे हैं…",
  "Scanning all 254 IPs on {x}.1–254 across ports 631, 9100–9102, 6101, 515, 80, 443, 8008, 8043, 8080, 10009 + USB…":
    "{x}.1–254 के सभी पते और USB जाँचे जा रहे हैं (पोर्ट 631, 9100–9102, 6101, 515, 80, 443, 8008, 8043, 8080, 10009)…",
  "System Printer": "सिस्टम प्रिंटर",
  "Universal LAN / Wi-Fi Printer (:9100 / :631 / :515)":
    "सामान्य LAN / Wi-Fi प्रिंटर (:9100 / :631 / :515)",
  "USB Printer ({x})": "USB प्रिंटर ({x})",
  "Wi-Fi / LAN {t} Printer ({x})": "Wi-Fi / LAN {t} प्रिंटर ({x})",
  "Zebra Link-OS Barcode Printer ({x})": "Zebra बारकोड प्रिंटर ({x})",
};
