/*
 * Checks what is printed on the receipt, which printer is chosen, how totals split off the tax,
 * and when a phone number holds the guest up. The cases call the functions directly with small
 * made-up records, so no printer or server is involved.
 */
import { expect, test } from "vitest";
import type { Restaurant } from "../../core/session/app-context";
import { isPhoneMissing } from "./phone";
import { type KioskOrder, kioskReceipt, type Printers, pickPrinter } from "./receipt";
import { kioskTotals } from "./totals";

/**
 * Holds only the fields that the receipt reads, hence the cast.
 */
const restaurant = {
  name: "Corner",
  currency: "INR",
  locale: "en-IN",
  settings: {},
} as unknown as Restaurant;
const dish = (name: string, qty = 1) => ({ qty, name, unitPrice: 50, modifiers: ["Extra hot"] });
/**
 * `more` is spread last, so a test can override any field.
 */
const order = (names: string[], more: Partial<KioskOrder> = {}): KioskOrder => ({
  orderId: "o",
  orderNo: 7,
  diningOption: "takeaway",
  items: names.map((name) => dish(name, 2)),
  subtotal: 95,
  taxTotal: 5,
  taxes: [{ rate: 5.5, net: 95, tax: 5 }],
  total: 100,
  method: "upi",
  reference: "",
  customerPhone: null,
  ...more,
});

test("the paper carries the number, each line's price and the restaurant's own last words", () => {
  const settings = { receipt: { footer: "Come back", tax_id: "PT50" } };
  // Two at 50 make the line's ₹100.00, and order 7 is padded to "07".
  const paper = kioskReceipt(order(["Naan"]), { ...restaurant, settings });
  expect(paper.metaLines).toContain("Tax ID  : PT50");
  expect(paper).toMatchObject({
    subtitle: "TAKEAWAY ORDER RECEIPT",
    orderBadge: "ORDER #07",
    items: [{ qty: 2, name: "Naan", amount: "₹100.00", notes: ["Extra hot"] }],
    footerLines: ["Please watch screen for #07", "Come back"],
  });
});

// Stations count only when there is no network printer at all: with two that are off, N1 is still
// chosen over K1. An assigned id that matches nothing gives no printer instead of another one.
test.each([
  { assigned: null, network: ["off", "online"], stations: [], prints: "N2" },
  { assigned: null, network: ["off", "off"], stations: ["K1"], prints: "N1" },
  { assigned: null, network: [], stations: ["K1", "K2"], prints: "K1" },
  { assigned: "K2", network: ["online"], stations: ["K1", "K2"], prints: "K2" },
  { assigned: "gone", network: ["online"], stations: ["K1"], prints: undefined },
])("assigned $assigned, network $network, stations $stations: $prints prints", (case_) => {
  // Names equal ids, so the expected printer can be given as one short string.
  const printers = {
    network: case_.network.map((status, n) => ({ id: `N${n + 1}`, name: `N${n + 1}`, status })),
    stations: case_.stations.map((id) => ({ id, name: id })),
  } as unknown as Printers;
  expect(pickPrinter(case_.assigned, printers)?.record.name).toBe(case_.prints);
});

// At 5 %, a price of 105 with tax included splits into 100 and 5, while 100 without it grows to
// 105.
test.each([
  { isIncluded: true, price: 105, rate: 5, subtotal: 100, tax: 5, total: 105 },
  { isIncluded: false, price: 100, rate: 5, subtotal: 100, tax: 5, total: 105 },
  { isIncluded: true, price: 100, rate: 0, subtotal: 100, tax: 0, total: 100 },
])("$price at $rate %, included: $isIncluded", ({ isIncluded, price, rate, ...expected }) => {
  const item = { id: "a", price, tax_rate: rate } as never;
  const lines = [{ key: "a", item, qty: 1, mods: [], note: "" }];
  const rules = { currency: "INR", price_includes_tax: isIncluded };
  expect(kioskTotals(lines, rules)).toEqual({ count: 1, ...expected });
});

// An optional number may be left empty, but once begun it must be complete: "12345" has too few
// digits and the last row, with 16, one too many.
test.each([
  ["", true, true],
  ["", false, false],
  ["12345", false, true],
  ["98765 43210", true, false],
  ["1234567890123456", false, true],
])("the number “%s”, required: %s, is missing: %s", (typed, smsPhoneRequired, isMissing) => {
  expect(isPhoneMissing(typed, { smsReceipt: true, smsPhoneRequired })).toBe(isMissing);
  // Without text receipts no number is asked for, so nothing typed can be missing.
  expect(isPhoneMissing(typed, { smsReceipt: false, smsPhoneRequired })).toBe(false);
});
