/*
 * Turns the products and the stored cart into what the market's pages show: titled categories,
 * delivery estimates, cart lines, totals and groups by seller. The cart holds only ids and
 * quantities, so cartLines has to join it with the products first; the totals and the grouping
 * work on its result. Nothing here changes the cart.
 */
import { formatVenueDateTime } from "../../core/venue-time";
import type { GroceryCart } from "./cart";
import { type CartLine, capitalised, type ProductOnSale, type Seller } from "./goods";
import { lineTotal } from "./pricing";

export const GROCERY_CATEGORY_FILTERS = [
  { id: "all", label: "All Items" },
  { id: "vegetables", label: "Vegetables" },
  { id: "fruits", label: "Fruits" },
  { id: "dairy", label: "Dairy & Cheese" },
  { id: "meat", label: "Meat & Poultry" },
  { id: "seafood", label: "Seafood" },
  { id: "spices", label: "Spices & Herbs" },
  { id: "grains", label: "Grains & Flour" },
  { id: "bakery", label: "Bakery & Dough" },
  { id: "packaging", label: "Eco Packaging" },
  { id: "beverages", label: "Beverages" },
] as const;

const HOUR_MS = 3_600_000;

export const deliveryTime = (at: string | number) => formatVenueDateTime(at, "EEE, MMM d • h:mm a");

export function estimatedDelivery(
  { lead_time_hours }: Pick<Seller, "lead_time_hours">,
  now = Date.now(),
) {
  // No lead time counts as 24 hours, and a shorter one than 2 is raised to 2: null gives 24, 0
  // gives 2, 48 stays 48.
  const hours = Math.max(2, lead_time_hours ?? 24);
  return deliveryTime(now + hours * HOUR_MS);
}

export type Filters = { category: string; sellerId: string; search: string };
export const NO_FILTERS: Filters = { category: "all", sellerId: "all", search: "" };

/** Those that have a filter in its order, then the others as they come. */
export function titledCategories<Category extends { id: string }>(categories: Category[]) {
  // Walking the filters, not the categories, is what sets the order: fruits, tea, vegetables come
  // out as Vegetables, Fruits, Tea.
  const known = GROCERY_CATEGORY_FILTERS.flatMap(({ id, label }) =>
    categories.filter((category) => category.id === id).map((it) => ({ ...it, title: label })),
  );
  const others = categories.filter(({ id }) => !known.some((one) => one.id === id));
  return [...known, ...others.map((it) => ({ ...it, title: capitalised(it.id) }))];
}

/** What of the cart is on sale now. The rest stays in the cart, in case it comes back. */
export function cartLines(cart: GroceryCart, products: ProductOnSale[]): CartLine[] {
  const byId = new Map(products.map((product) => [product.id, product]));
  return Object.entries(cart).flatMap(([id, quantity]) => {
    const product = byId.get(id);
    return product ? [{ product, quantity }] : [];
  });
}

export const cartTotal = (lines: CartLine[]) =>
  lines.reduce((sum, line) => sum + lineTotal(line), 0);
/**
 * Adds up quantities, not lines: 2 of one product and 0.5 of another count as 2.5.
 */
export const cartCount = (lines: CartLine[]) =>
  lines.reduce((sum, { quantity }) => sum + quantity, 0);

/** One group for each seller, in the order in which the cart names them. */
export function groupBySeller(lines: CartLine[]) {
  const groups = new Map<string, { seller: Seller; lines: CartLine[] }>();
  for (const line of lines) {
    const { seller } = line.product;
    const group = groups.get(seller.id);
    // The array inside the map is extended in place, so a seller keeps the position of their first
    // line.
    if (group) group.lines.push(line);
    else groups.set(seller.id, { seller, lines: [line] });
  }
  return [...groups.values()];
}
