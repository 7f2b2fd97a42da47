import { expect, test } from "vitest";
import { incomingMoneyCsv } from "./csv";
import type { IncomingMoneyRow } from "./feed";
import { filterIncomingMoney, type MoneyFilter } from "./filter";
import { classifyPaymentSource } from "./sources";

const now = new Date(2026, 2, 10, 12);
const at = (day: number, hour: number) => new Date(2026, 2, day, hour).toISOString();
const row = (id: string, more: Partial<IncomingMoneyRow>): IncomingMoneyRow => ({
  id,
  order_id: "o",
  order_no: 12,
  table_label: 'The "Bar"',
  source: classifyPaymentSource("upi", null, null, null),
  channel: "POS / Order Counter",
  status: "confirmed",
  amount: 50,
  tip: 5.5,
  total_received: 55.5,
  utr_or_ref: null,
  payer_details: "guest@bank",
  created_at: at(10, 9),
  confirmed_at: null,
  ...more,
});
const rows = [
  row("this morning", {}),
  row("midnight", { created_at: at(10, 0) }),
  row("yesterday", { created_at: at(9, 23) }),
  row("awaited since yesterday", { created_at: at(9, 20), status: "processing" }),
  row("tapped", {
    created_at: at(5, 9),
    source: classifyPaymentSource("card", "softpos", "CFSP-1", ""),
  }),
  row("expired", { created_at: at(1, 9), status: "expired" }),
];
const everything: MoneyFilter = {
  range: "all",
  from: "",
  to: "",
  source: "all",
  status: "all",
  search: "",
};

test.each<{ filter: Partial<MoneyFilter>; found: string[] }>([
  { filter: { range: "today" }, found: ["this morning", "midnight", "awaited since yesterday"] },
  { filter: { range: "yesterday" }, found: ["yesterday", "awaited since yesterday"] },
  { filter: { range: "custom", to: "2026-03-05" }, found: ["tapped", "expired"] },
  { filter: { source: "cashfree" }, found: ["tapped"] },
  { filter: { status: "pending" }, found: ["awaited since yesterday"] },
  { filter: { status: "failed" }, found: ["expired"] },
  { filter: { search: " SOFTPOS " }, found: ["tapped"] },
  {
    filter: { range: "7d", status: "confirmed", search: "#12" },
    found: ["this morning", "midnight", "yesterday", "tapped"],
  },
])("$filter finds $found", ({ filter, found }) => {
  const kept = filterIncomingMoney(rows, { ...everything, ...filter }, now);
  expect(kept.map(({ id }) => id)).toEqual(found);
});

test("the file has one line for each payment, and no end of line after the last", () => {
  const paidAt = "2026-03-10T04:05:06Z";
  expect(
    incomingMoneyCsv([row("a", { confirmed_at: paidAt })])
      .split("\n")
      .slice(1),
  ).toEqual([
    `2026-03-10T04:05:06.000Z,CONFIRMED,#12,"The ""Bar""","Direct UPI QR (VPA)",UPI,"POS / Order Counter",50.00,5.50,55.50,"","guest@bank"`,
  ]);
});
