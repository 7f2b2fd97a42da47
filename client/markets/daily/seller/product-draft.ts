import type { Product } from "../goods";

/** A product as it is typed: amounts in rupees, and texts throughout. */
export type ProductDraft = {
  name: string;
  category: string;
  unit: string;
  price: string;
  minOrder: string;
  stock: string;
  imageUrl: string;
  description: string;
  organic: boolean;
  active: boolean;
};

export const draftOf = (product?: Product): ProductDraft => ({
  name: product?.name ?? "",
  category: product?.category ?? "vegetables",
  unit: product?.unit ?? "kg",
  price: product ? String(product.price_cents / 100) : "",
  minOrder: String(product?.min_order_qty ?? 1),
  // Nothing stands for a product without a limit.
  stock: product ? String(product.stock_qty ?? "") : "100",
  imageUrl: product?.image_url ?? "",
  description: product?.description ?? "",
  organic: product?.organic ?? false,
  active: product?.active ?? true,
});

/** What is stored, or nothing where the name or price won't do. */
export function rowOf(draft: ProductDraft, before?: Product) {
  const price = Math.round(Number((Number(draft.price) * 100).toPrecision(15)));
  const name = draft.name.trim();
  if (!name || draft.price.trim() === "" || Number.isNaN(price) || price < 0) return null;
  const stock = draft.stock.trim() === "" ? null : Math.trunc(Number(draft.stock));
  return {
    name,
    category: draft.category,
    description: draft.description.trim() || null,
    price_cents: price,
    unit: draft.unit.trim(),
    min_order_qty: Number(draft.minOrder) || 1,
    image_url: draft.imageUrl.trim() || null,
    organic: draft.organic,
    active: draft.active,
    updated_at: new Date().toISOString(),
    // Buyers take from it while the form is open: only a count of the seller's own replaces it.
    ...(before && draft.stock === draftOf(before).stock ? {} : { stock_qty: stock }),
  };
}
