/*
 * Pins down the rules that turn a brand, a typed address or a found printer into settings. The
 * brands come from the real catalogue, so a change to an entry there can fail these tests as well.
 */
import { expect, test } from "vitest";
import {
  type DiscoveredPrinter,
  findPrinterBrand,
  type PrinterBrand,
  type PrintServiceStatus,
} from "../../../printing";
import {
  candidateFromDiscovery,
  choiceOfBrand,
  isIpForm,
  type PrinterRole,
  protocolForTypedIp,
} from "./candidate";

/**
 * The cast only satisfies the type checker; an id used below has to be in the catalogue.
 */
const brand = (id: string) => findPrinterBrand(id) as PrinterBrand;

// The third row shows that an office role gives way when a receipt brand is chosen, the second
// that the kitchen role is kept.
test.each<[string, PrinterRole, object]>([
  ["hp", "bill_printer", { role: "desktop_printer", paper: "a4", name: "HP Printer" }],
  ["epson", "kitchen_printer", { role: "kitchen_printer", name: "Kitchen Epson POS Printer" }],
  ["everycom_xprinter", "desktop_printer", { role: "bill_printer", name: "Everycom Printer" }],
  [
    "zebra_label",
    "bill_printer",
    { role: "barcode_printer", name: "Zebra Barcode Label Printer", canHaveDrawer: false },
  ],
])("choosing %s for a %s", (id, role, choice) => {
  // Compares the listed fields only, so paper goes unchecked where a row doesn't name it.
  expect(choiceOfBrand(brand(id), role)).toMatchObject(choice);
});

test("an address alone is spoken to as the brand, else as the services there allow", () => {
  const withService = { standaloneHelperOnline: true } as PrintServiceStatus;
  // The label brand swaps 80mm for its label size, while 58mm is passed through when there is no
  // brand.
  const protocols = [
    protocolForTypedIp(brand("star"), withService, "80mm"),
    protocolForTypedIp(brand("tsc_label"), withService, "80mm"),
    protocolForTypedIp(undefined, withService, "58mm"),
    protocolForTypedIp(undefined, undefined, "58mm"),
  ];
  expect(protocols).toEqual([
    { protocol: "star_webprnt", port: 80, paper: "80mm" },
    { protocol: "tspl_raw", port: 9100, paper: "label_50x30" },
    { protocol: "local_bridge", port: 9100, paper: "58mm" },
    { protocol: "ipp_airprint", port: 631, paper: "58mm" },
  ]);
});

test("an address has four numbers", () => {
  expect(["192.168.1", "192.168.1.1.5", " 192.168.10.166 "].map(isIpForm)).toEqual([
    false,
    false,
    true,
  ]);
});

test.each<[string, PrinterRole, boolean, string]>([
  ["bill_printer", "kitchen_printer", true, "kitchen_printer"],
  ["bill_printer", "desktop_printer", true, "bill_printer"],
  ["desktop_printer", "bill_printer", false, "desktop_printer"],
  ["desktop_printer", "kitchen_printer", true, "kitchen_printer"],
])("a found %s, wanted as %s, from the list: %s", (device_type, role, isFromList, expected) => {
  const found = { device_type, brand: "Epson", ip_address: "192.168.1.9" } as DiscoveredPrinter;
  // The name is empty and the brand differs from the found one, but neither has a say in
  // device_type.
  const wishes = { role, name: "", brandId: "hp", isFromList, medium: "all" } as const;
  expect(candidateFromDiscovery(found, wishes).device_type).toBe(expected);
});
