/*
 * Checks by which trait isSameDevice recognises a device: first its type, then the hardware
 * address, then the network address with its port, then the cable.
 */
import { expect, test } from "vitest";
import { isSameDevice } from "./same-device";

/**
 * Has neither a hardware address nor settings, so in the table below type, network address and
 * port decide.
 */
const printer = {
  name: "Counter",
  device_type: "bill_printer",
  connection_protocol: "raw_tcp",
  ip_address: "192.168.1.20",
  port: 9100,
};

// Ports 9100 and 631 are two languages of one printer, but 9100 and 9101 both lie in the raw range
// 9100–9109 and count as two sockets.
test.each([
  {
    found: { ...printer, name: "Epson", port: 631, connection_protocol: "ipp_airprint" },
    is: true,
  },
  { found: { ...printer, ip_address: "192.168.1.21" }, is: false },
  // One printer for bills and for the kitchen has a row for each.
  { found: { ...printer, device_type: "kitchen_printer" }, is: false },
  // A print server with two sockets.
  { found: { ...printer, port: 9101 }, is: false },
])("$found.device_type at $found.ip_address:$found.port is the known one: $is", ({ found, is }) => {
  expect(isSameDevice(printer, found)).toBe(is);
});

test("a printer that the router gave a new address is the same, another one at its old address is not", () => {
  // Written in capitals here and in small letters below, so the match also shows that case is
  // ignored.
  const known = { ...printer, mac_address: "00:26:AB:00:00:01" };
  const moved = { ...known, ip_address: "192.168.1.99", mac_address: "00:26:ab:00:00:01" };
  expect(isSameDevice(known, moved)).toBe(true);
  expect(isSameDevice(known, { ...known, mac_address: "00:26:ab:00:00:02" })).toBe(false);
});

test("on a cable, the socket tells two of one model apart", () => {
  // Name, type and protocol are alike in both and there is no address, so only the path can make
  // the difference.
  const onCable = (usb_device_path: string) => ({
    name: "TM-T82",
    device_type: "bill_printer",
    connection_protocol: "direct_usb",
    settings: { usb_device_path },
  });
  expect(isSameDevice(onCable("/dev/usb/lp0"), onCable("/dev/usb/lp0"))).toBe(true);
  expect(isSameDevice(onCable("/dev/usb/lp0"), onCable("/dev/usb/lp1"))).toBe(false);
});
