/*
 * Holds the stock area's row types, its fixed choices and the rules that turn rows into
 * quantities, groups and messages. The functions keep no state and leave the rows they are given
 * unchanged, so screens and tests can call them in any order. Quantities are rounded to
 * thousandths both for display and before an order is rounded up.
 */
import type { Database, Row } from "../../../backend/schema";

type Tables = Database["public"]["Tables"];
export type StockItem = Tables["stock_items"]["Row"];
export type Supplier = Tables["suppliers"]["Row"];
export type PurchaseOrder = Tables["purchase_orders"]["Row"];

export const STOCK_UNITS = ["kg", "g", "l", "ml", "pcs", "pack", "box"];

export const WASTE_REASONS = [
  { value: "Spoiled", label: "🗑 Spoiled", reason: "waste" },
  { value: "Broken", label: "💥 Dropped / broken", reason: "waste" },
  { value: "Staff meal", label: "🍽 Staff meal", reason: "waste" },
  { value: "Count fix", label: "✏️ Count fix", reason: "correction" },
] as const;

/**
 * The Record type demands a colour for each status in the schema, so a new status fails to compile
 * until it has one.
 */
export const PURCHASE_ORDER_STATUS_COLOURS: Record<Row<"purchase_orders">["status"], string> = {
  draft: "tone-neutral",
  sent: "tone-info",
  partial: "tone-warning",
  received: "tone-success",
  cancelled: "bg-sunk text-muted",
};

/** To a thousandth, without zeros at its end. */
export const formatStockQty = (qty: number) =>
  String(Math.round(Number((qty * 1000).toPrecision(15))) / 1000 + 0);

type Level = Pick<StockItem, "qty" | "min_qty">;

/**
 * A min_qty of 0 means that no level is set. Reaching the level exactly already counts as low.
 */
export const isLowStock = ({ qty, min_qty }: Level) => min_qty > 0 && qty <= min_qty;

/** How much brings an item back to its level; the server orders by the same rule. */
export function suggestedOrderQty({ qty, min_qty, par_qty }: Level & Pick<StockItem, "par_qty">) {
  // A par_qty of 0 counts as set, because only null falls back to twice min_qty. Rounding comes
  // before the ceiling: 2.2 - 1.2 gives 1.0000000000000002, which would otherwise be ordered as 2.
  const missing = Math.round(((par_qty ?? 2 * min_qty) - qty) * 1000) / 1000;
  return Math.max(1, Math.ceil(missing));
}

/** The item that is meant by a name on paper: its own, else one that holds it or is held by it. */
export function matchByName<Item extends { name: string }>(
  text: string,
  items: readonly Item[],
): Item | undefined {
  const written = text.trim().toLowerCase();
  // Each name includes the empty string, so a blank text would match the first item.
  if (!written) return undefined;
  const names = items.map((item) => ({ item, name: item.name.trim().toLowerCase() }));
  // The exact match searches the whole list first; otherwise "rice" would stop at an earlier
  // "Basmati rice".
  const found =
    names.find(({ name }) => name === written) ??
    names.find(({ name }) => name.includes(written) || written.includes(name));
  return found?.item;
}

/** Shelves: an item lies under its category, else with its supplier's goods. */
export function groupStock(items: readonly StockItem[], suppliers: readonly Supplier[]) {
  const groups = new Map<string, { id: string; title: string; items: StockItem[] }>();
  for (const item of items) {
    // With || instead of ??, a category of nothing but spaces falls through to the supplier as
    // well.
    const title =
      item.category?.trim() ||
      suppliers.find(({ id }) => id === item.supplier_id)?.name ||
      "General Stock";
    // Groups merge by this id, so "Dry Goods" and "dry  goods" are one shelf, titled as its first
    // item spells it. The Map keeps the groups in the order in which they first appear.
    const id = title.toLowerCase().replace(/\s+/g, "-");
    const group = groups.get(id) ?? { id, title, items: [] };
    group.items.push(item);
    groups.set(id, group);
  }
  return [...groups.values()];
}

type OrderedLine = { qty_ordered: number; item: { name: string; unit: string } };

export const purchaseOrderText = (
  restaurantName: string,
  contactName: string | null | undefined,
  lines: readonly OrderedLine[],
  notes: readonly string[] = [],
) =>
  [
    `Hello${contactName ? ` ${contactName}` : ""}, order from ${restaurantName}:`,
    ...lines.map(
      ({ qty_ordered, item }) => `• ${formatStockQty(qty_ordered)} ${item.unit} ${item.name}`,
    ),
    ...notes,
    "Thank you!",
  ].join("\n");
