/*
 * Checks that known allergens are named, unknown ones alone give no notice, and an empty list
 * differs from a missing one.
 */
import { expect, test } from "vitest";
import { allergenNotice } from "./dish-facts";

test.each([
  [["milk", "tree_nuts"], "⚠️ Allergens: Milk, Tree Nuts"],
  [["blé", "milk"], "⚠️ Allergens: Milk"],
  [["blé"], undefined],
  [[], "✓ Allergens: No major allergens listed for this dish."],
  [undefined, undefined],
])("with the allergens %j a dish says %s", (allergens, text) => {
  expect(allergenNotice(allergens)?.text).toBe(text);
});
