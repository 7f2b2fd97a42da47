import { expect, test } from "vitest";
import { matchedTo } from "./scanned-lines";

test.each([
  { printed: ["Masala 500 g", 4, "packet", 60], unit: "kg", qty: "2", unitCost: "120" },
  { printed: ["Rice", 3, "kg", 80], unit: "g", qty: "3000", unitCost: "0.08" },
  { printed: ["Rice", 3, null, 80], unit: "g", qty: "3", unitCost: "80" },
  // Nobody knows how much a crate is: the item keeps its cost until somebody has weighed it.
  { printed: ["Tomatoes", 2, "crate", 300], unit: "kg", qty: "", unitCost: "7" },
])("$printed in $unit: $qty at $unitCost", ({ printed, unit, qty, unitCost }) => {
  const [name, count, by, price] = printed as [string, number, string | null, number];
  const line = { name, qty: count, unit: by, unit_price: price };
  const found = matchedTo(line, { id: "1", unit, cost: 7 });
  expect(found).toEqual({ stockItemId: "1", qty, unitCost, included: qty !== "" });
});
