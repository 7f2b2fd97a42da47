import type { Database } from "../../../backend/schema";
import { convertUnit, type Pack } from "../../core/units";
import type { BomRecipe } from "../console/data";

type Component = Database["public"]["Tables"]["franchise_bom_components"]["Row"];
type Dish = {
  id: string;
  name: string;
  restaurant_id?: string;
  hq_item_id?: string | null;
};

const TITLE = "menu dish bom: ";
const keyOf = (name: string | null) => name?.trim().toLowerCase() || undefined;

/**
 * The recipe of a dish: linked to it or to the one that it follows, or else to its name. Another dish's is no help:
 * whoever saves it writes it over.
 */
export function findDishBom<Bom extends Omit<BomRecipe, "components">>(
  dish: Dish,
  boms: readonly Bom[],
): Bom | undefined {
  const recipes = boms.filter(({ bom_type }) => bom_type === "outlet_menu_dish");
  const key = keyOf(dish.name);
  // An outlet's own dish may be made like the head office's of the same name.
  const isFree = ({ menu_item_id: id, franchisor_id }: Bom) =>
    !id || !(dish.hq_item_id || dish.restaurant_id === franchisor_id);
  const isTitled = ({ menu_item_id: id, dish_name_match: match, name }: Bom) =>
    !id && !keyOf(match) && [key, TITLE + key].includes(keyOf(name));
  return (
    recipes.find(({ menu_item_id: id }) => id && [dish.id, dish.hq_item_id].includes(id)) ??
    recipes.find((bom) => isFree(bom) && keyOf(bom.dish_name_match) === key) ??
    recipes.find(isTitled)
  );
}

/** A line while somebody writes it: numbers are texts, and nothing is missing. */
export type BomLine = {
  id?: string;
  component_type: string;
  source_type: string;
  catalog_item_id: string;
  sku: string;
  component_name: string;
  qty_required: string;
  unit: string;
  unit_cost: string;
  /** What the cost is for, while the unit is being typed. */
  priced_in?: string;
  wastage_percent: string;
  approved_supplier_name: string;
  approved_supplier_contact: string;
  approved_supplier_sku: string;
  quality_spec: string;
  notes: string;
};

export const NEW_LINE: BomLine = {
  component_type: "raw_ingredient",
  source_type: "outlet_local",
  catalog_item_id: "",
  sku: "",
  component_name: "",
  qty_required: "0.1",
  unit: "kg",
  unit_cost: "100",
  wastage_percent: "2",
  approved_supplier_name: "",
  approved_supplier_contact: "",
  approved_supplier_sku: "",
  quality_spec: "",
  notes: "",
};

export const lineOf = (component: Component): BomLine => ({
  id: component.id,
  component_type: component.component_type || "raw_ingredient",
  source_type: component.source_type || "hq",
  catalog_item_id: component.catalog_item_id ?? "",
  sku: component.sku ?? "",
  component_name: component.component_name ?? "",
  qty_required: String(component.qty_required || 1),
  unit: component.unit || "kg",
  unit_cost: String(component.unit_cost ?? 0),
  wastage_percent: String(component.wastage_percent ?? 0),
  approved_supplier_name: component.approved_supplier_name ?? "",
  approved_supplier_contact: component.approved_supplier_contact ?? "",
  approved_supplier_sku: component.approved_supplier_sku ?? "",
  quality_spec: component.quality_spec ?? "",
  notes: component.notes ?? "",
});

/** The cost follows the unit: 200 g cost what 0.2 kg do. `item` is what the head office sells. */
export function withUnit(line: BomLine, unit: string, item?: Pack): Partial<BomLine> {
  const pricedIn = line.priced_in ?? line.unit;
  const size = convertUnit(unit, pricedIn, item);
  if (!size) return { unit, priced_in: pricedIn };
  const cost = Number((Number(line.unit_cost) * size).toFixed(4));
  return { unit, priced_in: unit, unit_cost: String(cost) };
}

export const lineCost = (line: BomLine, unitCost = Number(line.unit_cost) || 0) =>
  (Number(line.qty_required) || 0) * unitCost * (1 + (Number(line.wastage_percent) || 0) / 100);

/** What a portion costs; lines without a name don't count yet. `localCosts` are an outlet's own, by the line's id. */
export function summarizeBom(
  lines: readonly BomLine[],
  outputQty: string,
  labor: string,
  localCosts: Record<string, number> = {},
) {
  const sums = { hq: 0, approved_supplier: 0, outlet_local: 0 };
  for (const line of lines) {
    if (!line.component_name.trim()) continue;
    const own = line.source_type === "outlet_local" && line.id ? localCosts[line.id] : undefined;
    const kind =
      line.source_type in sums ? (line.source_type as keyof typeof sums) : "outlet_local";
    sums[kind] += lineCost(line, own || undefined);
  }
  const compTotal = sums.hq + sums.approved_supplier + sums.outlet_local;
  const yielded = Math.max(0.001, Number(outputQty) || 1);
  return {
    compTotal,
    hqCost: sums.hq,
    supCost: sums.approved_supplier,
    localCost: sums.outlet_local,
    unitDishCost: (compTotal + (Number(labor) || 0)) / yielded,
  };
}

/** In whole percent, or nothing where there is no price. */
export const marginAt = (price: number, cost: number) =>
  price > 0 ? Math.round(((price - cost) / price) * 100) : null;

/** As the database works it out when the menu is pushed. */
export const tierPrice = (price: number, multiplier: number) =>
  multiplier === 1 ? price : Math.floor(price * multiplier + 0.5) || price * multiplier;
