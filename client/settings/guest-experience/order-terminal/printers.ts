/*
 * Builds the list of printers from which a terminal's ticket printer can be chosen, by joining two
 * record lists of the restaurant and a fixed browser entry.
 */
import { useNetworkPrinters, usePrinters } from "../../../core/records/stations";
import { BROWSER_PRINT, type PrinterOption } from "./fields";

/** What can print a terminal's tickets: network printers, then the stations', then the browser. */
export function useTerminalPrinters(restaurantId: string) {
  // Both hooks run unconditionally and in this order on each render, as React requires; an early
  // return must not be put between them.
  const network = useNetworkPrinters(restaurantId);
  const stationPrinters = usePrinters(restaurantId);

  // The browser entry is added outside both maps, so the list has one choice even when a
  // restaurant has no printers. Ids from the two lists are not compared, so a printer present in
  // both would appear twice.
  const options: PrinterOption[] = [
    ...network.map(({ id, name, ip_address, port, connection_protocol, status }) => {
      // A printer with an IP address is shown by its address, and an empty or zero port is
      // displayed as 9100. Without an address the protocol name stands in, for example "usb" as
      // "USB", so it must then be a string.
      const place = ip_address
        ? `LAN ${ip_address}:${port || 9100}`
        : connection_protocol.toUpperCase();
      // Only "online" gets a capital; any other status appears as stored.
      return { id, label: `${name} — ${place} · ${status === "online" ? "Online" : status}` };
    }),
    ...stationPrinters.map(({ id, name }) => ({ id, label: `${name} — Station Printer` })),
    { id: BROWSER_PRINT, label: "Browser / USB Connected 80mm Thermal Printer" },
  ];
  // Network records are returned next to the options, because an option keeps just id and label
  // and loses fields such as status.
  return { network, options };
}
