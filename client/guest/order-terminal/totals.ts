/*
 * Sums up a cart for the order terminal: the tax split comes from taxedTotals and the number of
 * items from countItems, so no arithmetic of its own can drift from the menu's cart.
 */
import type { TaxRules } from "../../core/taxes";
import { type CartLine, countItems, taxedTotals } from "../menu/cart";

/**
 * Both helpers get the same lines, so the count and the money describe one state of the cart.
 */
export function kioskTotals(lines: readonly CartLine[], rules: TaxRules) {
  // What taxedTotals calls net goes out as subtotal.
  const { net: subtotal, tax, total } = taxedTotals(lines, rules);
  return { count: countItems(lines), subtotal, tax, total };
}
