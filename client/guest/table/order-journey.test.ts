import { expect, test } from "vitest";
import { journeyStatus } from "./order-journey";
import type { TableOrder } from "./queries";

test.each([
  ["placed", 100, ["new", "served"], "preparing"],
  ["placed", 100, ["preparing", "draft"], "awaiting_confirmation"],
  ["placed", 100, ["ready", "new"], "ready"],
  ["placed", 100, ["served", "served"], "served"],
  ["bill_requested", 100, ["served", "draft"], "bill_requested"],
  ["placed", 0, ["new"], "paid"],
])("an order that is %s with %d to pay and lines %j is %s", (status, balance, lines, journey) => {
  const items = lines.map((status) => ({ status }));
  expect(journeyStatus({ status, balance, items } as TableOrder)).toBe(journey);
});
