/*
 * Holds the rules for what a printer is, how it is spoken to and which paper it takes, as plain
 * functions without state. A candidate comes about by one of two ways: a discovery is converted as
 * a whole, while a typed address only yields protocol, port and paper. Role and paper are worked
 * out separately, and paperForCandidate relies on the device_type already settled in the
 * candidate. Where wish and finding disagree, the order of the checks decides, so moving a line
 * can change the outcome.
 */
import {
  type DiscoveredPrinter,
  findPrinterBrand,
  hasNetworkAddress,
  isOfficePrinterName,
  type PaperWidth,
  type PrinterBrand,
  type PrintServiceStatus,
} from "../../../printing";
import type { DeviceSettings } from "../hardware/device-settings";
import type { Hardware } from "../hardware/queries";

export type PrinterRole =
  "bill_printer" | "kitchen_printer" | "barcode_printer" | "desktop_printer";
export type SearchMedium = "all" | "wifi" | "lan" | "bluetooth" | "usb";
/**
 * A search may cover all media, but a candidate has one, so "all" is ruled out here.
 */
export type Medium = Exclude<SearchMedium, "all">;

/** The printer that is being connected. */
export type PrinterCandidate = {
  name: string;
  brand: string;
  model: string;
  protocol: Hardware["connection_protocol"];
  /**
   * Null when there is no network address to reach the printer at.
   */
  ip_address: string | null;
  port: number | null;
  mac_address?: string;
  /**
   * A plain string rather than a PrinterRole, so the compiler doesn't check comparisons with role
   * names.
   */
  device_type: string;
  medium: Medium;
  settings?: DeviceSettings;
};

export const isRollPaper = (paper: PaperWidth) => paper === "80mm" || paper === "58mm";
export const isLabelPaper = (paper: PaperWidth) => paper.startsWith("label_");

/** "HP" of "HP (DeskJet / LaserJet / OfficeJet / Smart Tank)". */
export const brandShortName = (brand: PrinterBrand | undefined) =>
  brand?.name.split("(")[0]?.trim();

/** What choosing a brand says about the printer. */
export function choiceOfBrand(brand: PrinterBrand, role: PrinterRole) {
  const isLabel = brand.category === "label_specialty";
  // The brand outweighs the wish: label brands come first, then sheet printers. For the rest just
  // the kitchen role survives, so "desktop_printer" with a receipt brand becomes "bill_printer".
  const nextRole = isLabel
    ? "barcode_printer"
    : brand.isSheetOfficePrinter
      ? "desktop_printer"
      : role === "kitchen_printer"
        ? role
        : "bill_printer";
  // Cuts at the bracket and then at the slash: a name like "A / B (C)" gives "A".
  const prefix = brand.name.split("(")[0]?.split("/")[0]?.trim();
  // Roles without an entry get the plain form below, as in "HP Printer".
  const names: Partial<Record<PrinterRole, string>> = {
    kitchen_printer: `Kitchen ${prefix} Printer`,
    barcode_printer: `${prefix} Barcode Label Printer`,
  };
  return {
    role: nextRole as PrinterRole,
    model: brand.models[0] ?? "Printer",
    paper: brand.defaultPaperWidth,
    name: names[nextRole] ?? `${prefix} Printer`,
    canHaveDrawer: !isLabel && !brand.isSheetOfficePrinter,
  };
}

export function isIpForm(text: string): boolean {
  return /^\d{1,3}(\.\d{1,3}){3}$/.test(text.trim());
}

/** How to talk to a printer of which only the address is known. */
export function protocolForTypedIp(
  brand: PrinterBrand | undefined,
  status: PrintServiceStatus | undefined,
  paper: PaperWidth,
): { protocol: Hardware["connection_protocol"]; port: number; paper: PaperWidth } {
  // The brand is asked before the services, so a label, office or Star printer gets its protocol
  // whatever is running. For labels the given paper is replaced as well.
  if (brand?.category === "label_specialty") {
    const label = { paper: "label_50x30" } as const;
    if (brand.defaultDialect === "ipp") return { protocol: "ipp_airprint", port: 631, ...label };
    // Any dialect other than "ipp" and "tspl" ends up as ZPL.
    const protocol = brand.defaultDialect === "tspl" ? "tspl_raw" : "zpl_raw";
    return { protocol, port: 9100, ...label };
  }
  if (brand?.isSheetOfficePrinter) return { protocol: "ipp_airprint", port: 631, paper: "a4" };
  if (brand?.id === "star") return { protocol: "star_webprnt", port: 80, paper: "80mm" };
  // With both kinds of service online, QZ Tray wins over the bridge.
  if (status?.qzTrayOnline) return { protocol: "qz_tray", port: 9100, paper };
  if (status?.standaloneHelperOnline || status?.devServerBridgeOnline) {
    return { protocol: "local_bridge", port: 9100, paper };
  }
  // Also reached while the status is still undefined.
  return { protocol: "ipp_airprint", port: 631, paper };
}

type Wishes = {
  role: PrinterRole;
  name: string;
  brandId: string;
  isFromList: boolean;
  medium: SearchMedium;
};

export function candidateFromDiscovery(
  found: DiscoveredPrinter,
  { role, name, brandId, isFromList, medium }: Wishes,
): PrinterCandidate {
  const chosen = brandShortName(findPrinterBrand(brandId));
  // The typed name counts only on the list route and only if more than spaces; otherwise the found
  // name is used. A brand reported as "system printer" gives way to the chosen one, if there is
  // one. A missing or zero port becomes 631 for IPP and 9100 for the others.
  return {
    name: (isFromList && name.trim()) || found.name,
    brand: /system printer/i.test(found.brand) && chosen ? chosen : found.brand,
    model: found.model,
    protocol: found.connection_protocol,
    ip_address: hasNetworkAddress(found.ip_address) ? found.ip_address : null,
    port: found.port || (found.connection_protocol === "ipp_airprint" ? 631 : 9100),
    mac_address: found.mac_address,
    device_type: roleOf(found, role, isFromList),
    medium: found.source === "usb_serial" ? "usb" : medium === "wifi" ? "wifi" : "lan",
    settings: found.settings,
  };
}

/** A receipt printer that turns up in a search for an office printer would print its pages as garbage. */
function roleOf({ device_type: type }: DiscoveredPrinter, role: PrinterRole, isFromList: boolean) {
  if (type === "barcode_printer") return type;
  // On the list route the person has said what the printer is for, so the wish wins; in a plain
  // search the finding stands.
  if (type === "desktop_printer") return isFromList ? role : type;
  if (type !== "bill_printer") return role;
  // Bills and kitchen tickets may be swapped, but an office or label wish leaves a receipt printer
  // a "bill_printer".
  return role === "kitchen_printer" ? role : type;
}

export function paperForCandidate(
  { device_type, brand, model }: PrinterCandidate,
  chosenBrand: PrinterBrand | undefined,
  paper: PaperWidth,
): PaperWidth {
  // Comes first, so a label printer never gets the roll or office paper of the chosen brand.
  if (device_type === "barcode_printer") return "label_50x30";
  // Judged by the brand and model of the candidate itself, and so ahead of the brand chosen in the
  // list.
  if (isOfficePrinterName(brand, model)) return "a4";
  // The paper passed in is kept only if no brand was chosen.
  return chosenBrand?.defaultPaperWidth ?? paper;
}
