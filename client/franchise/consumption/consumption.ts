/*
 * Works out from dish sales and recipes what an outlet should have bought and what it should buy
 * next. Both sums count dishes with countDishesSoldForBom and bring amounts to one unit with the
 * help of pack sizes. For the comparison, boughtMeanwhile has to cut the orders to the days of the
 * sales first, as varianceRows doesn't look at dates. The suggestion takes one week of sales and
 * projects it over the days to cover. Nothing here keeps state or changes the lists that it is
 * given.
 */
import { isPlainObject } from "../../core/plain-object";
import { convertUnit, type Pack, parsePackSize } from "../../core/units";
import { addDaysToDateKey, businessDayWindow, venueBusinessDate } from "../../core/venue-time";
import { type DishSale, type FranchiseConsoleData, SALES_DAYS } from "../console/data";

type Data = FranchiseConsoleData;
type Sale = Pick<DishSale, "restaurant_id" | "name" | "qty">;

/** Words by which some dishes are known on bills, and the letters in their recipes' codes. */
const DISH_SALES_ALIASES = [
  ["butter chicken", "BC"],
  ["biryani", "BIR"],
  ["spring roll", "SPR"],
] as const;

/**
 * Adds up the sales that belong to a recipe's dish. The sold name has to be contained in the
 * dish's name, not the other way round: "Tea" counts for "Masala Tea", but "Large Masala Tea"
 * doesn't. An alias needs both its word in the sold name and its letters, in capitals, in the
 * code.
 */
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
  /**
   * Sales added up over the recipe lines that share this need.
   */
  dishes: number;
  theoretical: number;
  /** Nothing where what was bought can't be told in the unit of the recipes. */
  actual: number | null;
  /**
   * Bought less needed: below 0 when too little was bought, and 0 where that can't be told.
   */
  gap: number;
  status: "rogue_sourcing" | "waste_alert" | "unknown" | "healthy";
};
/**
 * The worst comes first. A status missing from this list would be sorted ahead of them all, as
 * indexOf gives -1.
 */
const ORDER = ["rogue_sourcing", "waste_alert", "unknown", "healthy"];
const cents = (amount: number) => Number(amount.toFixed(2));

type Bought = Pick<Data, "supplyOrders" | "vendorOrders"> & { outlets: readonly Venue[] };
type Venue = Pick<Data["outlets"][number], "id" | "timezone" | "business_day_start">;

/** The orders of the business days whose dishes are counted: all that were ever placed would hide every leak. */
export function boughtMeanwhile({ outlets, supplyOrders, vendorOrders }: Bought, now = Date.now()) {
  const since = new Map(
    outlets.map(({ id, timezone, business_day_start }) => {
      const today = venueBusinessDate(timezone, business_day_start, now);
      // Today is one of the days, hence the 1: a span of 7 would start 6 days ago.
      const first = addDaysToDateKey(today, 1 - SALES_DAYS);
      return [id, businessDayWindow(first, timezone, business_day_start).from.getTime()];
    }),
  );
  // An order of an outlet that isn't in the list is left out, because nothing reaches infinity. So
  // is one with an unreadable date, since a comparison with NaN is false.
  const isMeanwhile = (outletId: string, moment: string) =>
    Date.parse(moment) >= (since.get(outletId) ?? Number.POSITIVE_INFINITY);
  return {
    supplyOrders: supplyOrders.filter((order) =>
      isMeanwhile(order.franchisee_id, order.created_at),
    ),
    vendorOrders: vendorOrders.filter((order) => isMeanwhile(order.outlet_id, order.created_at)),
  };
}

type Need = Omit<VarianceRow, "actual" | "gap" | "status"> & {
  key: string;
  item: Data["catalog"][number] | undefined;
};

/**
 * Adds purchases up in the given unit. A single pack of unknown size makes the sum null, as a
 * partial sum would pass for a shortage. An empty list gives 0, so buying nothing is a deficit and
 * not an unknown.
 */
function sumIn(unit: string, bought: readonly { qty: number; pack: Pack }[]) {
  const sizes = bought.map(({ pack }) => parsePackSize(pack, unit));
  if (sizes.includes(null)) return null;
  return bought.reduce((sum, { qty }, place) => sum + qty * (sizes[place] ?? 0), 0);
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
    const needs: Need[] = [];
    for (const bom of recipes) {
      // The menu's present name goes first, so a renamed dish is still found. Empty names fall
      // through to the next.
      const dish = dishes.get(bom.menu_item_id ?? "") || bom.dish_name_match || bom.name;
      const sold = countDishesSoldForBom(sales, dish, bom.code);
      if (sold <= 0) continue;
      for (const part of bom.components) {
        if (part.source_type === "outlet_local") continue;
        // The most exact name for the ingredient that there is. Parts of different recipes become
        // one need only if they give the same key.
        const key =
          part.catalog_item_id || part.approved_supplier_sku || part.sku || part.component_name;
        const item = skus.get(part.catalog_item_id ?? "");
        // How many of the other unit one unit of this part is, such as 0.001 from grams to
        // kilograms, or nothing if they can't be converted.
        const sizeIn = (unit: string) => convertUnit(part.unit, unit, item);
        // Pieces and kilograms of one ingredient are two needs.
        let need = needs.find((known) => known.key === key && sizeIn(known.unit));
        if (!need) {
          // The first part that is met sets the unit, the name and the sourcing for those that
          // join later.
          need = {
            key,
            item,
            outletId: outlet.id,
            outletName: outlet.name,
            sourcing: part.source_type === "approved_supplier" ? "approved_supplier" : "hq",
            sku: part.approved_supplier_sku || part.sku || "SKU",
            name: part.component_name,
            unit: part.unit,
            dishes: 0,
            theoretical: 0,
          };
          needs.push(need);
        }
        need.dishes += sold;
        // For 40 dishes from batches of 8, with 600 g a batch, 5% wastage and a need kept in
        // kilograms: 5 × 600 × 0.001 × 1.05 = 3.15. A batch size that is missing or below 1 counts
        // as 1, which also avoids a division by zero.
        need.theoretical +=
          (sold / Math.max(bom.output_qty || 1, 1)) *
          part.qty_required *
          (sizeIn(need.unit) ?? 1) *
          (1 + part.wastage_percent / 100);
      }
    }
    const supplied = supplyOrders
      .filter(({ franchisee_id, status }) => franchisee_id === outlet.id && status !== "cancelled")
      .flatMap((order) => order.items);
    // The lines of a vendor's order have no fixed shape, so whatever isn't a list of plain objects
    // is passed over.
    const delivered = vendorOrders
      .filter(({ outlet_id, status }) => outlet_id === outlet.id && status !== "cancelled")
      .flatMap(({ line_items }) =>
        Array.isArray(line_items) ? (line_items as unknown[]).filter(isPlainObject) : [],
      );
    for (const { key: _, item, ...need } of needs) {
      // Sourcing decides which orders count: a head office item bought from a vendor doesn't cover
      // its need. Head office lines match by catalogue id or SKU, a vendor's by SKU or name.
      const bought =
        need.sourcing === "hq"
          ? supplied
              .filter((line) => (item && line.catalog_item_id === item.id) || line.sku === need.sku)
              .map(({ qty, unit, item_name: name }) => ({
                qty,
                pack: { name, unit, pack_size_label: item?.pack_size_label },
              }))
          : delivered
              .filter(({ sku, item_name }) => sku === need.sku || item_name === need.name)
              .map(({ qty, unit }) => ({
                qty: Number(qty ?? 0),
                pack: { name: need.name, unit: String(unit ?? need.unit) },
              }));
      // Rounded before the comparison, so that the status fits the figures on show.
      const theoretical = cents(need.theoretical);
      const sum = sumIn(need.unit, bought);
      const actual = sum === null ? null : cents(sum);
      // The unknown has to be tested first, since null would compare as 0. With a need of 20, less
      // than 17 is a deficit, and more than 90 is waste, but only from a vendor: stock from the
      // head office is never reported as too much.
      const status =
        actual === null
          ? "unknown"
          : actual < 0.85 * theoretical
            ? "rogue_sourcing"
            : actual > 4.5 * theoretical && need.sourcing === "approved_supplier"
              ? "waste_alert"
              : "healthy";
      const gap = cents((actual ?? theoretical) - theoretical);
      rows.push({ ...need, theoretical, actual, gap, status });
    }
  }
  // Sorting is stable, so rows of one status keep the order of outlets and recipes.
  return rows.sort((a, b) => ORDER.indexOf(a.status) - ORDER.indexOf(b.status));
}

export type Suggestion = {
  item: Data["catalog"][number];
  packs: number;
  cost: number;
  reason: string;
};
/**
 * Tested before the mandatory flag, so items of these categories are left out even if the head
 * office requires them.
 */
const NEVER_SUGGESTED = ["equipment", "store_asset", "signage_it"];

/** The outlet's next order: its last week's dishes, for so many days, with a fifth on top, in whole packs. */
export function suggestSupplies(
  outletId: string,
  { boms, catalog, dishSales }: Pick<Data, "boms" | "catalog" | "dishSales">,
  coverDays: number,
): Suggestion[] {
  const sales = dishSales.filter(({ restaurant_id }) => restaurant_id === outletId);
  const items = new Map(catalog.map((item) => [item.id, item]));
  /** In what the item is sold by. */
  const needs = new Map<string, number>();
  for (const bom of boms) {
    if (bom.bom_type !== "outlet_menu_dish") continue;
    const sold = countDishesSoldForBom(sales, bom.dish_name_match || bom.name, bom.code);
    // Sales are taken for one week. A dish without any is planned at 35 a week: for 10 days that
    // is 35 / 7 × 10 × 1.2 = 60.
    const projected = ((sold > 0 ? sold : 35) / 7) * coverDays * 1.2;
    for (const { source_type, catalog_item_id, qty_required, unit } of bom.components) {
      const item = items.get(catalog_item_id ?? "");
      // Nothing if the recipe's unit can't be told in the unit of sale, and then the part is
      // skipped rather than guessed.
      const size = item && convertUnit(unit, item.unit, item);
      if (source_type !== "hq" || !size) continue;
      const need = (projected / Math.max(bom.output_qty || 1, 1)) * qty_required * size;
      needs.set(item.id, (needs.get(item.id) ?? 0) + need);
    }
  }
  return catalog.flatMap((item) => {
    const need = needs.get(item.id) ?? 0;
    if (!item.active || NEVER_SUGGESTED.includes(item.category)) return [];
    if (need <= 0 && !item.is_mandatory_from_hq) return [];
    // 18 kg in tubs of 4.5 kg are four, and no hair more.
    const wanted = need > 0 ? Math.ceil(Number(need.toFixed(6))) : item.min_order_qty || 2;
    // Raises a small need to the minimum order: 1.2 packs with a minimum of 5 become 2, then 5.
    // Rounding again keeps packs whole if the minimum isn't.
    const packs = Math.ceil(Math.max(wanted, item.min_order_qty || 1));
    const contents = ["kg", "l", "pcs"].map((unit) => parsePackSize(item, unit));
    // Tells the need in kilograms, litres or pieces, whichever first gives a pack at least 1. So
    // 3.36 tubs of 5 kg read 16.8, while tins of 500 g stay a count of tins.
    const base = need * (contents.find((size) => size && size >= 1) ?? 1);
    const reason =
      need > 0
        ? `${base.toFixed(1)} base units projected for ${coverDays}d + 20% safety stock`
        : `Par-level minimum (${item.min_order_qty} ${item.unit})`;
    return [{ item, packs, cost: cents(packs * item.transfer_price), reason }];
  });
}
