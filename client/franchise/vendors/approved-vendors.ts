/*
 * Turns recipe parts into a list of vendors with their goods, and reads phone and mail out of a
 * vendor's contact text.
 */
import type { BomRecipe } from "../console/data";

type VendorItem = { sku: string; name: string; unit: string; price: number };
export type ApprovedVendor = { name: string; contact: string; items: VendorItem[] };

/** Whom the recipes name as suppliers, with what they sell at the chain's price. */
export function collectApprovedVendors(boms: readonly BomRecipe[]): ApprovedVendor[] {
  const vendors = new Map<string, ApprovedVendor>();
  for (const part of boms.flatMap(({ components }) => components)) {
    const name = part.approved_supplier_name;
    if (part.source_type !== "approved_supplier" || !name) continue;
    // The first part that names a vendor also settles the contact.
    const vendor = vendors.get(name) ?? {
      name,
      contact: part.approved_supplier_contact ?? "",
      items: [],
    };
    vendors.set(name, vendor);
    // The vendor's own SKU comes first; the name is the last resort, so goods without any SKU stay
    // distinct.
    const sku = part.approved_supplier_sku || part.sku || part.component_name;
    // The first part with a sku sets its name, unit and price.
    if (vendor.items.some((item) => item.sku === sku)) continue;
    vendor.items.push({
      sku,
      name: part.component_name,
      unit: part.unit,
      price: Number(part.unit_cost),
    });
  }
  return [...vendors.values()];
}

/** Phone and mail as they stand in one field: "Order desk 98200 12345 / orders@dairy.example". */
export function contactsIn(text: string | null) {
  const email = /[^\s,;:()<>/?&]+@[^\s,;:()<>/?&]+/.exec(text ?? "")?.[0];
  // The mail is removed first so its digits are not read as a phone. A match needs at least seven
  // characters.
  const phone = /\+?\d[\d\s().-]{5,}\d/.exec((text ?? "").replace(email ?? "", ""))?.[0];
  return { phone, email };
}
