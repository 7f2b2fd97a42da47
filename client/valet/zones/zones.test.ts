/*
 * Checks the plain functions behind the parking zones: reading a capacity, putting it into words
 * and working out a new order.
 */
import { expect, test } from "vitest";
import { capacityOf, describeCapacity, moveZone, type ValetZone } from "./zones";

test.each([
  { text: "6.7", capacity: 6 },
  { text: "-3", capacity: 0 },
  { text: "5000", capacity: 2000 },
  { text: "", capacity: 0 },
])("“$text” is a capacity of $capacity", ({ text, capacity }) => {
  expect(capacityOf(text)).toBe(capacity);
});

test.each([
  { capacity: 2, bays: 3, text: "Capacity: 3 bays (3 named)" },
  { capacity: 1, bays: 0, text: "Capacity: 1 bay (open lot)" },
])("$text", ({ capacity, bays, text }) => {
  expect(describeCapacity({ capacity }, bays)).toBe(text);
});

test("a move passes over the zones that are hidden", () => {
  const zones = ["porch", "closed", "cellar"].map((id) => ({ id }) as ValetZone);
  const [porch, , cellar] = zones as [ValetZone, ValetZone, ValetZone];
  const shown = [porch, cellar];
  // Cellar and porch change places, and the hidden zone keeps its place between them.
  expect(moveZone(zones, shown, cellar, -1)).toEqual(["cellar", "closed", "porch"]);
  // Cellar is the last zone shown, so it has no neighbour below and the order stays.
  expect(moveZone(zones, shown, cellar, 1)).toEqual(["porch", "closed", "cellar"]);
});
