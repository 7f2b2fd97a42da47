/*
 * Holds a fixed list of printer makes with the settings that suit each, and a lookup by id. An
 * entry pairs texts for display with defaults for the command language and the paper. The list is
 * plain data that is built once when the module loads, and the lookup hands out the entries
 * themselves, not copies. A change to a returned entry would therefore show up for every other
 * user of the list.
 */
import type { PaperWidth, PrintDialect } from "./document";

export type PrinterBrand = {
  /**
   * The key for the lookup. It has to stay unique, because the search stops at the first match and
   * a second entry with the same id could not be found. Changing an id makes lookups with the old
   * one return undefined.
   */
  id: string;
  /**
   * Text for people, which may join several makes in one entry. One make can also appear in two
   * entries, one for office printers and one for receipts or labels, so the name is no substitute
   * for the id.
   */
  name: string;
  /**
   * A coarse group that doesn't settle the other fields. The two generic entries share a group,
   * yet one defaults to IPP on A4 sheets and the other to ESC/POS on 80mm rolls.
   */
  category: "office_universal" | "pos_thermal" | "label_specialty" | "generic_universal";
  popularRegionNote: string;
  /**
   * Each string is a label that can cover several models or a whole series, so it can't be
   * compared with a single model name as it stands.
   */
  models: string[];
  /**
   * Follows neither from the category nor from the paper. The A4 entries of the named makes have
   * "escpos" here, while the generic A4 entry has "ipp", and the three label entries have three
   * different values.
   */
  defaultDialect: PrintDialect;
  /**
   * A starting value, not a limit: the generic receipt entry defaults to 80mm but lists a 58mm
   * model too.
   */
  defaultPaperWidth: PaperWidth;
  /**
   * Left out instead of set to false, so test it for truth and don't compare it with false. In the
   * list it is set on exactly the entries whose default paper is A4, and a new A4 entry should
   * keep to that.
   */
  isSheetOfficePrinter?: boolean;
};

/** What the set-up of a printer offers to choose from. */
export const PRINTER_BRAND_CATALOGUE: readonly PrinterBrand[] = [
  {
    id: "hp",
    name: "HP (DeskJet / LaserJet / OfficeJet / Smart Tank)",
    category: "office_universal",
    popularRegionNote: "DeskJet 2700/2800, LaserJet Pro, Smart Tank, OfficeJet, Engage POS",
    models: [
      "HP DeskJet 2700 / 2800 / 4100 Series",
      "HP LaserJet Pro / MFP / LaserJet Tank",
      "HP Smart Tank / Ink Tank / OfficeJet / ENVY",
      "HP Engage / RP7 Thermal Receipt Printer",
    ],
    defaultDialect: "escpos",
    defaultPaperWidth: "a4",
    isSheetOfficePrinter: true,
  },
  {
    id: "canon",
    name: "Canon (PIXMA / MegaTank / imageCLASS)",
    category: "office_universal",
    popularRegionNote: "PIXMA G-Series MegaTank, imageCLASS Laser, MAXIFY Wi-Fi & USB",
    models: [
      "Canon PIXMA / MegaTank G2020 / G3020 / G3060",
      "Canon imageCLASS / i-SENSYS Laser",
      "Canon MAXIFY Business Inkjet",
    ],
    defaultDialect: "escpos",
    defaultPaperWidth: "a4",
    isSheetOfficePrinter: true,
  },
  {
    id: "brother",
    name: "Brother (Laser / DCP / MFC / QL Label)",
    category: "office_universal",
    popularRegionNote: "DCP-L2541DW, HL-L2321D, MFC Wi-Fi, QL / RJ Receipt & Label",
    models: [
      "Brother HL / DCP / MFC Laser & Inkjet",
      "Brother QL / TD / RJ Thermal Label & Receipt",
    ],
    defaultDialect: "escpos",
    defaultPaperWidth: "a4",
    isSheetOfficePrinter: true,
  },
  {
    id: "epson_office",
    name: "Epson EcoTank / WorkForce (Inkjet & Office)",
    category: "office_universal",
    popularRegionNote: "EcoTank L3250, L3210, L3150, WorkForce Wi-Fi & USB",
    models: ["Epson EcoTank L3250 / L3210 / L3150 / ET-Series", "Epson WorkForce Pro Wi-Fi / LAN"],
    defaultDialect: "escpos",
    defaultPaperWidth: "a4",
    isSheetOfficePrinter: true,
  },
  {
    id: "epson",
    name: "Epson POS (Thermal Receipt & Kitchen)",
    category: "pos_thermal",
    popularRegionNote: "TM-T82, TM-m30, TM-T88, TM-P20 Series",
    models: [
      "TM-T82III / TM-T82X",
      "TM-m30II / TM-m30III",
      "TM-T88VI / TM-T88VII",
      "TM-P20II / TM-P80II",
    ],
    defaultDialect: "escpos",
    defaultPaperWidth: "80mm",
  },
  {
    id: "tvs",
    name: "TVS Electronics",
    category: "pos_thermal",
    popularRegionNote: "RP-3230, RP-3200, RP-3160, MLP-370",
    models: ["RP-3230 Thermal", "RP-3200 Plus / RP-3220", "RP-3160 Gold", "MLP-370 Portable BT"],
    defaultDialect: "escpos",
    defaultPaperWidth: "80mm",
  },
  {
    id: "star",
    name: "Star Micronics",
    category: "pos_thermal",
    popularRegionNote: "mC-Print3, TSP100IV, TSP143III",
    models: ["mC-Print3 / mC-Print2", "TSP100IV", "TSP143III / TSP100III", "SM-L200 / SM-S230i"],
    defaultDialect: "starprnt",
    defaultPaperWidth: "80mm",
  },
  {
    id: "rugtek",
    name: "Rugtek",
    category: "pos_thermal",
    popularRegionNote: "RP80, RP326 Kitchen, BP02/BP03 BT",
    models: ["RP80 / RP80-USE", "RP326 Kitchen Printer", "BP02 / BP03 Portable BT"],
    defaultDialect: "escpos",
    defaultPaperWidth: "80mm",
  },
  {
    id: "everycom_xprinter",
    name: "Everycom / Xprinter",
    category: "pos_thermal",
    popularRegionNote: "EC-80, XP-N160II, XP-Q200, EC-58",
    models: [
      "Everycom EC-80 / EC-800",
      "Xprinter XP-N160II / XP-Q200",
      "Everycom EC-58 / XP-58IIH",
    ],
    defaultDialect: "escpos",
    defaultPaperWidth: "80mm",
  },
  {
    id: "bixolon",
    name: "Bixolon",
    category: "pos_thermal",
    popularRegionNote: "SRP-350III, SRP-330II, SPP-R200",
    models: ["SRP-350III / SRP-330II", "SRP-Q300 Cube", "SPP-R200III / SPP-R310"],
    defaultDialect: "escpos",
    defaultPaperWidth: "80mm",
  },
  {
    id: "citizen_retsol_sunmi",
    name: "Citizen / Retsol / Sunmi",
    category: "pos_thermal",
    popularRegionNote: "CT-S310II, RTP-80, Sunmi Cloud/V2s",
    models: [
      "Citizen CT-S310II / CT-E351",
      "Retsol RTP-80 / RTP-82UE",
      "Sunmi NT311 / V2s Built-in",
    ],
    defaultDialect: "escpos",
    defaultPaperWidth: "80mm",
  },
  {
    id: "zebra_label",
    name: "Zebra / Honeywell / SATO (ZPL Barcode & Label)",
    category: "label_specialty",
    popularRegionNote: "Zebra ZD220/ZD421/ZT/ZQ, Honeywell PC42t/PM42, SATO (ZPL II)",
    models: [
      "Zebra ZD220 / ZD230 / ZD421 / ZT230 / ZQ Portable (ZPL II)",
      "Honeywell PC42t / PC43d / Intermec / Datamax (ZPL)",
      "SATO / Bixolon SLP / Citizen CL Barcode Printer (ZPL)",
    ],
    defaultDialect: "zpl",
    defaultPaperWidth: "label_50x30",
  },
  {
    id: "tsc_label",
    name: "TSC / Xprinter / Godex / Munbyn (TSPL Barcode & Label)",
    category: "label_specialty",
    popularRegionNote:
      "TSC TE244/TDP-225, Xprinter XP-365B/XP-420B, Godex, Rongta RP410, Munbyn ITPP941",
    models: [
      "TSC TE244 / TDP-225 / TTP-244 Pro (TSPL2)",
      "Xprinter XP-365B / XP-420B / XP-470B Label",
      "Godex G500 / Argox / Rongta RP410 / HPRT N41 / Munbyn ITPP941",
    ],
    defaultDialect: "tspl",
    defaultPaperWidth: "label_50x30",
  },
  {
    id: "brother_dymo_label",
    name: "Brother QL / Dymo (Wi-Fi & USB Label Printers)",
    category: "label_specialty",
    popularRegionNote: "Brother QL-810W / QL-820NWB / TD-Series, Dymo LabelWriter Wireless",
    models: [
      "Brother QL-800 / QL-810W / QL-820NWB / TD Label",
      "Dymo LabelWriter 450 / 550 / Wireless",
    ],
    defaultDialect: "ipp",
    defaultPaperWidth: "label_50x30",
  },
  {
    id: "generic_office",
    name: "Generic Desktop / Laser / Inkjet Printer (Any Brand)",
    category: "generic_universal",
    popularRegionNote:
      "Samsung, Xerox, Kyocera, Lexmark, Ricoh, Pantum, Konica, OKI (IPP :631 / PCL5 :9100 / LPD :515)",
    models: [
      "Universal Wi-Fi / LAN IPP & AirPrint Desktop Printer (A4 / Letter)",
      "Universal JetDirect :9100 / LPD :515 / Direct USB PCL5 Printer (A4 / Letter)",
    ],
    defaultDialect: "ipp",
    defaultPaperWidth: "a4",
    isSheetOfficePrinter: true,
  },
  {
    id: "generic",
    name: "Generic POS Thermal Printer (Any Brand)",
    category: "generic_universal",
    popularRegionNote: "Munbyn, Rongta, HPRT, Posiflex, Sewoo, Any 80mm/58mm ESC/POS Printer",
    models: ["Standard 80mm Thermal Printer", "Compact 58mm Thermal / Portable Printer"],
    defaultDialect: "escpos",
    defaultPaperWidth: "80mm",
  },
];

/**
 * Compares ids exactly, capitals included: "hp" finds an entry, "HP" doesn't. An unknown or
 * undefined id gives undefined and no generic entry in its place, so the caller has to handle a
 * missing brand.
 */
export const findPrinterBrand = (id: string | undefined) =>
  PRINTER_BRAND_CATALOGUE.find((brand) => brand.id === id);
