/*
 * Pins down the exported text of a single payment, character by character, from the form of the
 * time to the quoting of an absent reference.
 */
import { expect, test } from "vitest";
import { incomingMoneyCsv } from "./csv";
import type { IncomingMoneyRow } from "./money-row";

test("the file has one line for each payment, and no end of line after the last", () => {
  const row: IncomingMoneyRow = {
    id: "pay_1",
    order_id: "o",
    order_no: 12,
    table_label: 'The "Bar"',
    source_category: "upi",
    source_label: "Direct UPI QR (VPA)",
    badge_color: "emerald",
    channel: "POS / Order Counter",
    status: "confirmed",
    amount: 50,
    tip: 5.5,
    total_received: 55.5,
    utr_or_ref: null,
    payer_details: "guest@bank",
    received_at: "2026-03-10T04:05:06.123456+00:00",
  };
  // `slice(1)` drops the header. A line end after the last payment would add an empty string to
  // this list and fail the test.
  expect(incomingMoneyCsv([row]).split("\n").slice(1)).toEqual([
    `2026-03-10T04:05:06.123Z,CONFIRMED,#12,"The ""Bar""","Direct UPI QR (VPA)",UPI,"POS / Order Counter",50.00,5.50,55.50,"","guest@bank"`,
  ]);
});
