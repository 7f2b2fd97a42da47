import { expect, test } from "vitest";
import { findPrinterBrand, type PrinterBrand, type PrintServiceStatus } from "../../../printing";
import { choiceOfBrand, isIpForm, type PrinterRole, protocolForTypedIp } from "./candidate";

const brand = (id: string) => findPrinterBrand(id) as PrinterBrand;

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
  expect(choiceOfBrand(brand(id), role)).toMatchObject(choice);
});

test("an address alone is spoken to as the brand, else as the services there allow", () => {
  const withService = { standaloneHelperOnline: true } as PrintServiceStatus;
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
