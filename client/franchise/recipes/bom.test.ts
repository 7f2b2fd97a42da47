/*
 * Pins down the recipe rules of `./bom` with plain objects: which recipe belongs to a dish, how a
 * cost follows a changed unit, what a portion costs, and how margins and tier prices are rounded.
 */
import { expect, test } from "vitest";
import type { BomRecipe } from "../console/data";
import {
  type BomLine,
  findDishBom,
  marginAt,
  NEW_LINE,
  summarizeBom,
  tierPrice,
  withUnit,
} from "./bom";

/**
 * An unlinked dish recipe named after its id, so that a test states only the fields it is about.
 * The cast allows the others to be absent.
 */
const bom = (id: string, more: Partial<BomRecipe>) =>
  ({ id, bom_type: "outlet_menu_dish", name: id, menu_item_id: null, ...more }) as BomRecipe;

test("a recipe is found by its link before any name, and never among the commissary's", () => {
  const boms = [
    bom("Menu Dish BOM: Dal Fry", { bom_type: "commissary_product" }),
    bom("Menu Dish BOM: Dal Fry", {}),
    bom("linked", { menu_item_id: "d1" }),
  ];
  // The link decides, although the second recipe has the dish's name.
  expect(findDishBom({ id: "d1", name: "Dal Fry" }, boms)?.id).toBe("linked");
  // Trimmed, lowercased and put behind the title prefix, the name equals that of the first two
  // recipes; the type rules out the first.
  expect(findDishBom({ id: "d2", name: " dal fry " }, boms)).toBe(boms[1]);
  expect(findDishBom({ id: "d3", name: "Naan" }, boms)).toBeUndefined();
  // The recipe is linked to the dish that this one follows, so its new name doesn't matter.
  const renamed = { id: "d4", name: "House lentils", hq_item_id: "d1" };
  expect(findDishBom(renamed, boms)?.id).toBe("linked");
});

test("a dish without a recipe takes no other dish's", () => {
  const of = (dish: object) => ({ id: "new", restaurant_id: "hq", name: "Naan", ...dish });
  const linked = { franchisor_id: "hq", menu_item_id: "d1" };
  const boms = [
    bom("Menu Dish BOM: Garlic Naan", { dish_name_match: "Garlic Naan" }),
    bom("Menu Dish BOM: Chicken 65", {}),
    // The dish was called "Naan" when its recipe was written.
    bom("Butter Naan", { ...linked, dish_name_match: "Naan" }),
  ];
  // "Garlic Naan" is no match, as names are compared whole. "Butter Naan" does carry the name, but
  // it is linked to d1, and the head office's own dishes can't borrow a linked recipe.
  expect(findDishBom(of({}), boms)).toBeUndefined();
  expect(findDishBom(of({ name: "Kulcha", item_number: "5" }), boms)).toBeUndefined();
  // A dish that follows d2 can't take the recipe linked to d1, even under the same name.
  expect(findDishBom(of({ restaurant_id: "outlet", hq_item_id: "d2" }), boms)).toBeUndefined();
  // An outlet's dish that follows none may use the linked recipe by name.
  expect(findDishBom(of({ restaurant_id: "outlet" }), boms)).toBe(boms[2]);
});

const line = (more: Partial<BomLine>): BomLine => ({ ...NEW_LINE, component_name: "x", ...more });

test("the cost follows the unit, letter by letter, and back", () => {
  let typed = line({ unit: "kg", unit_cost: "250" });
  // Plays keystrokes: each result is merged into `typed`, so `priced_in` carries over from one
  // unit to the next.
  const type = (...units: string[]) => {
    for (const unit of units) typed = { ...typed, ...withUnit(typed, unit) };
    return [typed.unit, typed.unit_cost];
  };
  // "k" and "" convert to nothing and leave 250 per kg standing; at "g" it becomes 250 × 0.001 =
  // 0.25.
  expect(type("k", "", "g")).toEqual(["g", "0.25"]);
  expect(type("", "k", "kg")).toEqual(["kg", "250"]);
  // Nobody knows how many pieces a kilogram has: the cost stays until somebody writes another one.
  expect(type("", "p", "pc", "pcs")).toEqual(["pcs", "250"]);
});

test("a portion costs its named lines with their waste, and an outlet's own prices where it has some", () => {
  const lines = [
    line({ source_type: "hq", qty_required: "1", unit_cost: "100", wastage_percent: "2" }),
    line({ id: "l", qty_required: "2", unit_cost: "10", wastage_percent: "0" }),
    line({ component_name: " ", unit_cost: "9999" }),
  ];
  // 1 × 100 × 1.02 = 102 and 2 × 10 = 20 make 122; with labor, 272 / 10 = 27.2. The blank name
  // keeps 9999 out.
  expect(summarizeBom(lines, "10", "150")).toMatchObject({ compTotal: 122, unitDishCost: 27.2 });
  // An output of "0" counts as 1 and empty labor as 0, so 102 + 2 × 30 = 162.
  expect(summarizeBom(lines, "0", "", { l: 30 })).toMatchObject({
    localCost: 60,
    unitDishCost: 162,
  });
  expect(marginAt(200, 230)).toBe(-15);
  expect(marginAt(0, 10)).toBeNull();
});

test.each([
  [250, 1.15, 288],
  [350, 1.15, 402],
  [15, 0.9, 14],
  [99.5, 1, 99.5],
])("%d at %d is shown as %d, as the push will price it", (price, multiplier, shown) => {
  // 350 × 1.15 comes out just below 402.5 in floating point, hence 402, while 250 × 1.15 gives
  // 287.5 and rounds up to 288. A multiplier of 1 leaves 99.5 unrounded.
  expect(tierPrice(price, multiplier)).toBe(shown);
});
