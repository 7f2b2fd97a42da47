/*
 * Pins down how contacts are read from free text and how recipe parts become a vendor's list of
 * goods.
 */
import { expect, test } from "vitest";
import { collectApprovedVendors, contactsIn } from "./approved-vendors";

// The mail with digits must not yield a phone number, and "gate 12" is too short to be one.
test.each([
  ["Order desk 98200 12345 / orders@dairy.example", "98200 12345", "orders@dairy.example"],
  ["+49 (0)170 123-4567", "+49 (0)170 123-4567", undefined],
  ["desk24@dairy.example", undefined, "desk24@dairy.example"],
  ["Ask for Ravi, gate 12", undefined, undefined],
  [null, undefined, undefined],
])("%s: phone %s, mail %s", (text, phone, email) => {
  expect(contactsIn(text)).toEqual({ phone, email });
});

test("a vendor sells each of his goods, by name where it has no SKU", () => {
  // Without a second argument the part has no SKU, which forces the fallback to its name.
  const part = (component_name: string, sku: string | null = null) => ({
    ...{ source_type: "approved_supplier", approved_supplier_name: "Dairy", unit: "kg" },
    ...{ component_name, sku, unit_cost: 100 },
  });
  // Paneer appears in both recipes but may be listed only once.
  const recipes = [
    { components: [part("Paneer"), part("Cream"), part("Ghee", "GHE-1")] },
    { components: [part("Paneer")] },
  ];
  const [vendor] = collectApprovedVendors(recipes as never);
  expect(vendor?.items.map(({ sku, name }) => [sku, name])).toEqual([
    ["Paneer", "Paneer"],
    ["Cream", "Cream"],
    ["GHE-1", "Ghee"],
  ]);
});
