import { isPlainObject } from "../../core/plain-object";
import { addDaysToDateKey, businessDayWindow, venueBusinessDate } from "../../core/venue-time";
import { type DishSale, type FranchiseConsoleData, SALES_DAYS } from "../console/data";

type Data = FranchiseConsoleData;
type Pack = Pick<Data["catalog"][number], "name" | "unit" | "pack_size_label">;
type Sale = Pick<DishSale, "restaurant_id" | "name" | "qty">;

const SMALLER: Record<string, string> = { kg: "g", l: "ml" };

/** How many of a unit one pack of a catalogue item holds, as its name tells; 1 where nothing tells. */
export function parsePackSize(item: Pack | undefined, unit: string): number {
  if (!item) return 1;
  const text = `${item.name} ${item.pack_size_label ?? ""}`.toLowerCase();
  const wanted = unit.toLowerCase();
  const own = item.unit.toLowerCase();
  if (own === wanted) return 1;
  // What is bought by weight or volume is that much, whatever a pack holds.
  if (SMALLER[own] === wanted) return 1000;
  if (SMALLER[wanted] === own) return 0.001;
  const found = (pattern: RegExp) => Number(pattern.exec(text)?.[1]);
  if (wanted === "kg" || wanted === "g") {
    const kilos = found(/(\d+(?:\.\d+)?)\s*kg/);
    if (kilos) return wanted === "g" ? kilos * 1000 : kilos;
  }
  if (wanted === "l" || wanted === "ml") {
    const litres = found(/(\d+(?:\.\d+)?)\s*(?:l|litre|liter)\b/);
    if (litres) return wanted === "ml" ? litres * 1000 : litres;
  }
  return Math.max(1, found(/of\s*(\d+)/) || 1);
}

/** Words by which some dishes are known on bills, and the letters in their recipes' codes. */
const DISH_SALES_ALIASES = [
  ["butter chicken", "BC"],
  ["biryani", "BIR"],
  ["spring roll", "SPR"],
] as const;

export function countDishesSoldForBom(
  sales: readonly Pick<Sale, "name" | "qty">[],
  dishName: string,
  code: string,
) {
  const dish = dishName.toLowerCase();
  return sales.reduce((sum, { name, qty }) => {
    const sold = name?.toLowerCase();
    if (!sold) return sum;
    const counts =
      dish.includes(sold) ||
      DISH_SALES_ALIASES.some(([word, letters]) => sold.includes(word) && code.includes(letters));
    return counts ? sum + Number(qty ?? 0) : sum;
  }, 0);
}

export type VarianceRow = {
  outletId: string;
  outletName: string;
  sourcing: "hq" | "approved_supplier";
  sku: string;
  name: string;
  unit: string;
  dishes: number;
  theoretical: number;
  actual: number;
  gap: number;
  status: "rogue_sourcing" | "waste_alert" | "healthy";
};
const ORDER = ["rogue_sourcing", "waste_alert", "healthy"];
const cents = (amount: number) => Number(amount.toFixed(2));

type Bought = Pick<Data, "supplyOrders" | "vendorOrders"> & { outlets: readonly Venue[] };
type Venue = Pick<Data["outlets"][number], "id" | "timezone" | "business_day_start">;

/** The orders of the business days whose dishes are counted: all that were ever placed would hide every leak. */
export function boughtMeanwhile({ outlets, supplyOrders, vendorOrders }: Bought, now = Date.now()) {
  const since = new Map(
    outlets.map(({ id, timezone, business_day_start }) => {
      const today = venueBusinessDate(timezone, business_day_start, now);
      const first = addDaysToDateKey(today, 1 - SALES_DAYS);
      return [id, businessDayWindow(first, timezone, business_day_start).from.getTime()];
    }),
  );
  const isMeanwhile = (outletId: string, moment: string) =>
    Date.parse(moment) >= (since.get(outletId) ?? Number.POSITIVE_INFINITY);
  return {
    supplyOrders: supplyOrders.filter((order) =>
      isMeanwhile(order.franchisee_id, order.created_at),
    ),
    vendorOrders: vendorOrders.filter((order) => isMeanwhile(order.outlet_id, order.created_at)),
  };
}

/** What outlets should have bought for the dishes that they sold, and what they did buy. */
export function varianceRows(
  outlets: readonly { id: string; name: string }[],
  {
    boms,
    catalog,
    items,
    dishSales,
    supplyOrders,
    vendorOrders,
  }: Pick<Data, "boms" | "catalog" | "items" | "dishSales" | "supplyOrders" | "vendorOrders">,
): VarianceRow[] {
  const skus = new Map(catalog.map((item) => [item.id, item]));
  const dishes = new Map(items.map(({ id, name }) => [id, name]));
  const recipes = boms.filter(
    ({ bom_type, components }) => bom_type === "outlet_menu_dish" && components.length > 0,
  );
  const rows: VarianceRow[] = [];
  for (const outlet of outlets) {
    const sales = dishSales.filter(({ restaurant_id }) => restaurant_id === outlet.id);
    const needs = new Map<string, VarianceRow & { catalogId: string | null }>();
    for (const bom of recipes) {
      const dish = dishes.get(bom.menu_item_id ?? "") || bom.dish_name_match || bom.name;
      const sold = countDishesSoldForBom(sales, dish, bom.code);
      if (sold <= 0) continue;
      for (const part of bom.components) {
        if (part.source_type === "outlet_local") continue;
        const key =
          part.catalog_item_id || part.approved_supplier_sku || part.sku || part.component_name;
        const need = needs.get(key) ?? {
          outletId: outlet.id,
          outletName: outlet.name,
          sourcing: part.source_type === "approved_supplier" ? "approved_supplier" : "hq",
          catalogId: part.catalog_item_id,
          sku: part.approved_supplier_sku || part.sku || "SKU",
          name: part.component_name,
          unit: part.unit,
          dishes: 0,
          theoretical: 0,
          actual: 0,
          gap: 0,
          status: "healthy" as const,
        };
        needs.set(key, need);
        need.dishes += sold;
        need.theoretical +=
          (sold / Math.max(bom.output_qty || 1, 1)) *
          part.qty_required *
          (1 + part.wastage_percent / 100);
      }
    }
    for (const { catalogId, ...need } of needs.values()) {
      if (need.sourcing === "hq") {
        const pack = parsePackSize(skus.get(catalogId ?? ""), need.unit);
        need.actual = supplyOrders
          .filter(
            ({ franchisee_id, status }) => franchisee_id === outlet.id && status !== "cancelled",
          )
          .flatMap((order) => order.items)
          .filter(
            (item) => (catalogId && item.catalog_item_id === catalogId) || item.sku === need.sku,
          )
          .reduce((sum, { qty }) => sum + qty * pack, 0);
      } else {
        need.actual = vendorOrders
          .filter(({ outlet_id, status }) => outlet_id === outlet.id && status !== "cancelled")
          .flatMap(({ line_items }) =>
            Array.isArray(line_items) ? (line_items as unknown[]).filter(isPlainObject) : [],
          )
          .filter(({ sku, item_name }) => sku === need.sku || item_name === need.name)
          .reduce((sum, { qty }) => sum + Number(qty ?? 0), 0);
      }
      const theoretical = cents(need.theoretical);
      const actual = cents(need.actual);
      const status =
        actual < 0.85 * theoretical
          ? "rogue_sourcing"
          : actual > 4.5 * theoretical && need.sourcing === "approved_supplier"
            ? "waste_alert"
            : "healthy";
      rows.push({ ...need, theoretical, actual, gap: cents(actual - theoretical), status });
    }
  }
  return rows.sort((a, b) => ORDER.indexOf(a.status) - ORDER.indexOf(b.status));
}

export type Suggestion = {
  item: Data["catalog"][number];
  packs: number;
  cost: number;
  reason: string;
};
const NEVER_SUGGESTED = ["equipment", "store_asset", "signage_it"];

/** The outlet's next order: its last week's dishes, for so many days, with a fifth on top, in whole packs. */
export function suggestSupplies(
  outletId: string,
  { boms, catalog, dishSales }: Pick<Data, "boms" | "catalog" | "dishSales">,
  coverDays: number,
): Suggestion[] {
  const sales = dishSales.filter(({ restaurant_id }) => restaurant_id === outletId);
  const needs = new Map<string, number>();
  for (const bom of boms) {
    if (bom.bom_type !== "outlet_menu_dish") continue;
    const sold = countDishesSoldForBom(sales, bom.dish_name_match || bom.name, bom.code);
    const projected = ((sold > 0 ? sold : 35) / 7) * coverDays * 1.2;
    for (const { source_type, catalog_item_id: id, qty_required } of bom.components) {
      if (source_type !== "hq" || !id) continue;
      const need = (projected / Math.max(bom.output_qty || 1, 1)) * qty_required;
      needs.set(id, (needs.get(id) ?? 0) + need);
    }
  }
  return catalog.flatMap((item) => {
    const need = needs.get(item.id) ?? 0;
    if (!item.active || NEVER_SUGGESTED.includes(item.category)) return [];
    if (need <= 0 && !item.is_mandatory_from_hq) return [];
    const pack = Math.max(1, parsePackSize(item, "kg"));
    const wanted = need > 0 ? Math.ceil(need / pack) : item.min_order_qty || 2;
    const packs = Math.ceil(Math.max(wanted, item.min_order_qty || 1));
    const reason =
      need > 0
        ? `${need.toFixed(1)} base units projected for ${coverDays}d + 20% safety stock`
        : `Par-level minimum (${item.min_order_qty} ${item.unit})`;
    return [{ item, packs, cost: cents(packs * item.transfer_price), reason }];
  });
}
