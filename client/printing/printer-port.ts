import type { PrinterRecord } from "./document";

export const DEFAULT_PORTS: Record<string, number> = { lpd_515: 515, ipp_airprint: 631 };

export function portOf({ connection_protocol: protocol, port }: PrinterRecord): number {
  // Printers found on the raw port speak IPP on the port made for it.
  if (protocol === "ipp_airprint" && port === 9100) return 631;
  return port || DEFAULT_PORTS[protocol] || 9100;
}
