/*
 * Checks which payments are left when the same money was recorded in more than one place. Each
 * test passes records through `buildIncomingMoney` and compares only the ids, whose prefixes tell
 * where a row came from.
 */
import { expect, test } from "vitest";
import { buildIncomingMoney, type MoneyRecords } from "./feed";

const table = { id: "o1", order_no: 7, table_id: "t", dining_tables: { label: "T4" } };
const upi = {
  id: "a",
  method: "upi",
  status: "confirmed",
  amount: 50,
  tip: 5,
  total_charged: 55,
  transaction_ref: "UPI-1",
  utr_number: "111",
  created_at: "2026-03-01T10:00:00Z",
  confirmed_at: "2026-03-01T10:05:00Z",
  orders: table,
};
const tender = { id: "p", method: "upi", amount: 50, tip: 5, created_at: "2026-03-01T10:05:00Z" };
const notice = { id: "n", amount: 20, utr_number: "222", created_at: "2026-03-01T11:00:00Z" };

/**
 * Kinds of records that a test doesn't name are empty lists, and `String` serves as the money
 * formatter.
 */
const idsOf = (records: object) =>
  buildIncomingMoney(
    { transactions: [], orders: [], notices: [], ...records } as MoneyRecords,
    String,
  ).map(({ id }) => id);

test("a confirmed collection hides the tender that it created, and no other", () => {
  // Both tenders have the same amount and tip, so only the key `collection:a` can tell which one
  // belongs to the collection.
  const payments = [
    { ...tender, id: "same money", idempotency_key: "collection:a" },
    { ...tender, id: "by the other half of the table", created_at: "2026-03-01T10:01:00Z" },
  ];
  const orders = [{ ...table, payments }];
  expect(idsOf({ transactions: [upi], orders })).toEqual([
    "tx_a",
    "pay_by the other half of the table",
  ]);
  // A pending collection settles nothing, so it is listed beside both tenders.
  expect(idsOf({ transactions: [{ ...upi, status: "pending" }], orders })).toHaveLength(3);
});

test("a bank notice shows until its money is known from elsewhere", () => {
  // The second notice has the same UTR as the first and is dropped as a repeat.
  expect(idsOf({ notices: [notice, { ...notice, id: "again" }] })).toEqual(["wh_n"]);
  expect(idsOf({ notices: [{ ...notice, claimed_by_tx_id: "a" }] })).toEqual([]);
  expect(idsOf({ transactions: [upi], notices: [{ ...notice, utr_number: "111" }] })).toEqual([
    "tx_a",
  ]);
});
