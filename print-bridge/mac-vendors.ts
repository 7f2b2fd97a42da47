/*
 * Names printers found on the network by the maker of their network card, when they gave no
 * telling brand themselves. The first three bytes of the MAC address are looked up in a table, and
 * the row supplies the brand, model, paper and protocol. The port on which the printer was found
 * can then change the protocol.
 */
import type { NetworkPrinterEntry } from "./scan";

/**
 * The prefixes are one string of lowercase, colon-separated groups with single spaces between
 * them; the lookup splits at those spaces.
 */
type Vendor = {
  prefixes: string;
  brand: string;
  model: string;
  paper: string;
  proto: string;
  device_type: string;
};

/**
 * These presets are spread into the rows, so a change here reaches each maker that uses one. A
 * maker of two kinds of printer has two rows with different prefixes, as Epson does.
 */
const office = { paper: "a4", proto: "ipp_airprint", device_type: "desktop_printer" };
const receipt = { paper: "80mm", proto: "local_bridge", device_type: "bill_printer" };
const zpl = { paper: "label_50x30", proto: "zpl_raw", device_type: "barcode_printer" };
const tspl = { ...zpl, proto: "tspl_raw" };

/** Makers by the first three bytes of their devices' network addresses. */
export const MAC_VENDORS: readonly Vendor[] = [
  {
    prefixes:
      "28:c5:c8 3c:d9:2b a0:b3:cc fc:15:b4 dc:4a:3e ec:b1:d7 48:ba:4e b0:5a:da c8:cb:b8 10:62:e5 70:5a:0f d8:9d:67",
    brand: "HP",
    model: "HP DeskJet / LaserJet / Smart Tank",
    ...office,
  },
  {
    prefixes: "00:1e:8f 18:0c:ac 60:12:8b f8:0d:60",
    brand: "Canon",
    model: "Canon PIXMA / imageCLASS",
    ...office,
  },
  {
    prefixes: "00:1b:a9 00:80:77 30:05:5c b4:22:00",
    brand: "Brother",
    model: "Brother HL / DCP / MFC",
    ...office,
  },
  {
    prefixes: "00:c0:ee 00:17:c8",
    brand: "Kyocera",
    model: "Kyocera ECOSYS / TASKalfa",
    ...office,
  },
  { prefixes: "00:00:aa 9c:93:4e", brand: "Xerox", model: "Xerox Phaser / VersaLink", ...office },
  { prefixes: "00:20:00 78:8c:77", brand: "Lexmark", model: "Lexmark Laser Printer", ...office },
  { prefixes: "00:00:74 58:38:79", brand: "Ricoh", model: "Ricoh Aficio / SP", ...office },
  { prefixes: "00:20:6b", brand: "Konica Minolta", model: "Konica Minolta bizhub", ...office },
  { prefixes: "00:80:87", brand: "OKI", model: "OKI Laser / LED Printer", ...office },
  {
    prefixes: "00:26:ab f8:d0:27 64:eb:8c 00:00:48",
    brand: "Epson",
    model: "Epson TM / Network Printer",
    ...receipt,
  },
  { prefixes: "a4:d7:3c", brand: "Epson", model: "Epson EcoTank / WorkForce Wi-Fi", ...office },
  {
    prefixes: "00:11:62",
    brand: "Star Micronics",
    model: "TSP100 / mC-Print Thermal Printer",
    ...receipt,
  },
  { prefixes: "00:15:94", brand: "Bixolon", model: "Bixolon SRP Thermal Printer", ...receipt },
  { prefixes: "00:07:25", brand: "Citizen", model: "Citizen CT-S Thermal Printer", ...receipt },
  {
    prefixes: "00:07:4d 48:a4:93 ac:3f:a4 d4:f5:47 00:a0:f8",
    brand: "Zebra",
    model: "Zebra ZD / ZT Barcode Label Printer (ZPL II)",
    ...zpl,
  },
  {
    prefixes: "00:1b:82",
    brand: "TSC",
    model: "TSC TE244 / TDP Barcode Label Printer (TSPL2)",
    ...tspl,
  },
  {
    prefixes: "00:10:40 00:17:61",
    brand: "Honeywell",
    model: "Honeywell PC / PM Label Printer (ZPL II)",
    ...zpl,
  },
  { prefixes: "00:80:92", brand: "SATO", model: "SATO Barcode Label Printer (ZPL II)", ...zpl },
  { prefixes: "00:0d:70", brand: "Godex", model: "Godex Barcode Label Printer (TSPL2)", ...tspl },
  {
    prefixes: "ac:bc:32",
    brand: "PAX",
    model: "Smart POS Card Terminal",
    paper: "80mm",
    proto: "pax_poslink",
    device_type: "card_terminal",
  },
];

/** A find that told nothing of itself is named by its maker; one that did keeps its word. */
export function nameByMaker(entry: NetworkPrinterEntry): NetworkPrinterEntry {
  // Eight characters hold three bytes: "28:c5:c8:01:02:03" gives "28:c5:c8". The comparison is
  // exact, so the address must be lowercase with colons. An empty address finds no maker.
  const prefix = entry.mac_address.slice(0, 8);
  const vendor = prefix && MAC_VENDORS.find(({ prefixes }) => prefixes.split(" ").includes(prefix));
  // Replaces the brand only if it contains one of these general words, in any letter case.
  // Otherwise the entry goes back untouched.
  if (!vendor || !/generic|network|desktop|esc\/pos/i.test(entry.brand)) return entry;
  const { brand, model, paper, proto, device_type } = vendor;
  // Office printers are listed as IPP, which holds for port 631. On port 515 they become LPD, and
  // on any other port raw PCL: an HP found on 9100 gets pcl_jetdirect. Receipt, label and card
  // devices keep the protocol of their row.
  const withoutIpp = entry.port === 515 ? "lpd_515" : "pcl_jetdirect";
  return {
    ...entry,
    brand,
    model,
    device_type,
    paper_width: paper,
    connection_protocol: proto === "ipp_airprint" && entry.port !== 631 ? withoutIpp : proto,
    name: `${brand} (${entry.ip_address})`,
  };
}
