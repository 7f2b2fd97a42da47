/*
 * Feeds typed addresses to `resolvePlatformTab`: aliases match by exact spelling, and `toString`,
 * which plain objects inherit, opens the default tab.
 */
import { expect, test } from "vitest";
import { resolvePlatformTab } from "./platform-tabs";

test.each([
  [null, "overview"],
  ["clients", "restaurants"],
  ["Clients", "overview"],
  [" clients", "overview"],
  ["database", "smtp"],
  ["confirmations", "incoming_payments"],
  ["toString", "overview"],
  ["team", "team"],
])("the address %s opens %s", (typed, tab) => {
  expect(resolvePlatformTab(typed)).toBe(tab);
});
