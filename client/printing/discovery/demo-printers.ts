/*
 * Builds a fixed list of made-up printers for a demo, placed in the subnet that the caller names.
 * A small helper fills in what they share, namely id, address, source and the unpaired state, and
 * each entry adds its own model, port and protocol. No network is touched, so the response times
 * are plain constants.
 */
import type { DiscoveredPrinter } from "./discovered-printer";

/** What a demo finds, where no real printer is likely to stand. */
export function demoPrinters(prefix: string, medium: "wifi" | "lan" | "all"): DiscoveredPrinter[] {
  // Both "lan" and "all" give the cabled variant; the medium changes just the Epson entry and
  // filters nothing out.
  const isWifi = medium === "wifi";
  const at = (
    host: number,
    kind: string,
    printer: Omit<DiscoveredPrinter, "id" | "ip_address" | "source" | "is_paired">,
  ): DiscoveredPrinter => ({
    id: `demo-${kind}-${prefix}.${host}`,
    ip_address: `${prefix}.${host}`,
    source: "demo_network",
    is_paired: false,
    ...printer,
  });
  // Spread into the bill printers below. The "as const" keeps the literal types, without which the
  // values would widen to string and no longer fit the printer type.
  const receipt = { paper_width: "80mm", device_type: "bill_printer" } as const;

  return [
    at(106, "hp", {
      name: "HP LaserJet / DeskJet Wireless",
      brand: "HP",
      model: "HP DeskJet / LaserJet Wi-Fi & AirPrint (IPP :631)",
      port: 631,
      mac_address: "28:c5:c8:41:20:99",
      paper_width: "a4",
      connection_protocol: "ipp_airprint",
      device_type: "desktop_printer",
      response_time_ms: 4,
    }),
    at(118, "zebra", {
      name: "Zebra ZD421 Barcode & Label Printer",
      brand: "Zebra",
      model: "ZD421 Link-OS Label Printer (ZPL II :9100 / :6101)",
      port: 9100,
      mac_address: "00:07:4d:82:19:4c",
      paper_width: "label_50x30",
      connection_protocol: "zpl_raw",
      device_type: "barcode_printer",
      settings: { dialect: "zpl", paper_width: "label_50x30" },
      response_time_ms: 3,
    }),
    at(108, "epson", {
      name: isWifi ? "Epson TM-m30III Wi-Fi Counter" : "Epson TM-T82III Counter LAN",
      brand: "Epson",
      model: isWifi ? "TM-m30III (Smart ePOS Wi-Fi)" : "TM-T82III (Ethernet :9100)",
      port: isWifi ? 80 : 9100,
      mac_address: "f8:d0:27:41:8a:12",
      connection_protocol: isWifi ? "epos_http" : "local_bridge",
      response_time_ms: 3,
      ...receipt,
    }),
    at(114, "tvs", {
      name: "TVS RP-3230 Bill Printer",
      brand: "TVS Electronics",
      model: "RP-3230 80mm Thermal",
      port: 9100,
      mac_address: "00:1a:2b:77:32:30",
      connection_protocol: "local_bridge",
      response_time_ms: 4,
      ...receipt,
    }),
    at(121, "star", {
      name: "Star mC-Print3 WebPRNT",
      brand: "Star Micronics",
      model: "mC-Print3 (WebPRNT HTTP)",
      port: 80,
      mac_address: "00:11:62:9c:44:09",
      connection_protocol: "star_webprnt",
      response_time_ms: 5,
      ...receipt,
    }),
    at(130, "generic", {
      name: "Generic Network Receipt / Label / Office Printer",
      brand: "Generic / Universal Printer",
      model: "Universal LAN / Wi-Fi Printer (:9100 / :631 / :515)",
      port: 9100,
      mac_address: "04:83:19:55:26:aa",
      connection_protocol: "local_bridge",
      response_time_ms: 4,
      ...receipt,
    }),
  ];
}
