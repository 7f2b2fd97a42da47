/*
 * Checks the sums that compare an outlet's purchases with its sold dishes and that suggest its
 * next order. Small builders make recipes, orders and chains with only the fields that the sums
 * read, and are cast to never because they lack the rest. Most cases sell 100 of one dish called
 * Chaat at the outlet o1, so that the expected amounts can be worked out by hand.
 */
import { expect, test } from "vitest";
import {
  boughtMeanwhile,
  countDishesSoldForBom,
  suggestSupplies,
  varianceRows,
} from "./consumption";

test("a sale counts for the dish that names it, and for its known short names", () => {
  // The sale without a name must be skipped, or its 9 would show up in both counts.
  const sales = [
    { name: "Tea", qty: 2 },
    { name: "Veg Biryani", qty: 3 },
    { name: null, qty: 9 },
  ];
  // "masala tea" contains "tea", which gives 2. The biryani isn't counted, as the code X lacks the
  // letters that its alias asks for.
  expect(countDishesSoldForBom(sales, "Masala Tea", "X")).toBe(2);
  // Neither sold name is part of "rice", so the 3 come from the alias alone: "biryani" in the sold
  // name, and BIR in the code.
  expect(countDishesSoldForBom(sales, "Rice", "BOM-BIR")).toBe(3);
});

/**
 * By default a batch of 10 dishes takes 1.5 kg with 2% wastage. For 100 dishes that is 10 × 1.5 ×
 * 1.02 = 15.3 kg, the need in the table of cases below.
 */
const bom = (component: object, more = {}) => ({
  bom_type: "outlet_menu_dish",
  code: "B",
  name: "Chaat",
  output_qty: 10,
  components: [
    {
      source_type: "hq",
      catalog_item_id: "s1",
      component_name: "Sauce",
      unit: "kg",
      qty_required: 1.5,
      wastage_percent: 2,
      ...component,
    },
  ],
  ...more,
});
const data = (component: object, bought: object) =>
  ({
    boms: [bom(component)],
    catalog: [{ id: "s1", name: "Sauce", unit: "kg", pack_size_label: null }],
    items: [],
    dishSales: [{ restaurant_id: "o1", name: "Chaat", qty: 100 }],
    supplyOrders: [],
    vendorOrders: [],
    ...bought,
  }) as never;
const supplies = (qty: number, status = "delivered") => ({
  supplyOrders: [
    { franchisee_id: "o1", status, items: [{ catalog_item_id: "s1", unit: "kg", qty }] },
  ],
});
/**
 * Its line names no unit, so the quantity is taken in the unit of the recipe.
 */
const vendor = (qty: number) => ({
  vendorOrders: [{ outlet_id: "o1", status: "ordered", line_items: [{ item_name: "Sauce", qty }] }],
});

// With a need of 15.3 the limits are 13.005, below which it is a deficit, and 68.85, above which a
// vendor's goods are waste. So 12 and 13.8 fall on either side of the first, 80 is beyond the
// second, and 500 from the head office still passes. A cancelled order counts as nothing bought.
test.each([
  { why: "too little", component: {}, bought: supplies(12), status: "rogue_sourcing", gap: -3.3 },
  { why: "nearly enough", component: {}, bought: supplies(13.8), status: "healthy", gap: -1.5 },
  { why: "plenty", component: {}, bought: supplies(500), status: "healthy", gap: 484.7 },
  {
    why: "cancelled",
    component: {},
    bought: supplies(20, "cancelled"),
    status: "rogue_sourcing",
    gap: -15.3,
  },
  {
    why: "five times a vendor's",
    component: { source_type: "approved_supplier" },
    bought: vendor(80),
    status: "waste_alert",
    gap: 64.7,
  },
])("$why: $status", ({ component, bought, status, gap }) => {
  const [row] = varianceRows([{ id: "o1", name: "North" }], data(component, bought));
  expect(row).toMatchObject({ theoretical: 15.3, status, gap });
});

/**
 * No wastage here, so that amounts stay round. What is given in more comes last and wins over the
 * defaults.
 */
const part = (qty_required: number, unit: string, more = {}) => ({
  ...{ source_type: "hq", catalog_item_id: "s1", component_name: "Sauce", wastage_percent: 0 },
  ...{ qty_required, unit, ...more },
});
/**
 * Makes a recipe of its own for each component. They share the dish's name, so the 100 sales count
 * for each of them.
 */
const dishes = (...components: object[]) =>
  components.map((component) => bom({}, { output_qty: 1, components: [component] }));

test("recipes in kilograms, grams and tubs are one need, and pieces another", () => {
  const item = { id: "s1", name: "Sauce", unit: "tub", pack_size_label: "Tub of 5 kg" };
  // The order has no status, and counts because only cancelled ones are left out.
  const kitchen = {
    ...(data({}, {}) as object),
    boms: dishes(part(0.2, "kg"), part(200, "g"), part(0.02, "tub"), part(2, "pcs")),
    catalog: [item],
    supplyOrders: [
      {
        franchisee_id: "o1",
        items: [{ catalog_item_id: "s1", item_name: "Sauce", unit: "tub", qty: 10 }],
      },
    ],
  } as never;
  // The kilograms are 20 from the first recipe, 20 from the grams and 10 from two tubs of 5 kg,
  // against ten tubs bought. A tub doesn't tell its pieces, so these are unknown, and move ahead
  // of the healthy row.
  expect(varianceRows([{ id: "o1", name: "North" }], kitchen)).toMatchObject([
    { unit: "pcs", theoretical: 200, actual: null, status: "unknown" },
    { unit: "kg", theoretical: 50, actual: 50, status: "healthy" },
  ]);
});

test("a vendor's grams are counted with the recipes' kilograms", () => {
  const vendor = { source_type: "approved_supplier", catalog_item_id: null };
  const kitchen = {
    ...(data({}, {}) as object),
    boms: dishes(part(0.2, "kg", vendor), part(200, "g", vendor)),
    vendorOrders: [
      { outlet_id: "o1", line_items: [{ item_name: "Sauce", qty: 30_000, unit: "g" }] },
      { outlet_id: "o1", line_items: [{ item_name: "Sauce", qty: 10, unit: "kg" }] },
    ],
  } as never;
  // Both recipes need 20 kg, and 30,000 g with 10 kg make the same 40. Without a catalogue id, the
  // two lines are joined by the component's name.
  expect(varianceRows([{ id: "o1", name: "North" }], kitchen)).toMatchObject([
    { unit: "kg", theoretical: 40, actual: 40, status: "healthy" },
  ]);
});

test.each([
  // 70 dishes and a fifth of 200 g each need 16.8 kg.
  { recipe: part(0.2, "kg"), sold: "Sauce 5 kg", unit: "tub", packs: 4, need: "16.8" },
  { recipe: part(200, "g"), sold: "Sauce 5 kg", unit: "tub", packs: 4, need: "16.8" },
  { recipe: part(200, "g"), sold: "Sauce", unit: "kg", packs: 17, need: "16.8" },
  { recipe: part(200, "g"), sold: "Sauce, tin of 500 g", unit: "tin", packs: 34, need: "33.6" },
  {
    recipe: part(200, "g"),
    sold: "Sauce, case of 24 × 500 g",
    unit: "case",
    packs: 2,
    need: "16.8",
  },
  { recipe: part(0.04, "tub"), sold: "Sauce 5 kg", unit: "tub", packs: 4, need: "16.8" },
  { recipe: part(1, "pcs"), sold: "Boxes, carton of 42", unit: "carton", packs: 2, need: "84.0" },
  { recipe: part(1, "pcs"), sold: "Sauce", unit: "kg", packs: undefined },
  { recipe: part(0.2, "kg"), sold: "Sauce", unit: "tub", packs: undefined },
])(
  "$recipe.qty_required $recipe.unit of $sold by the $unit: $packs",
  ({ recipe, sold, unit, packs, need }) => {
    const item = {
      ...{ id: "s1", active: true, category: "ingredient", min_order_qty: 1 },
      transfer_price: 10,
    };
    // 70 dishes with a fifth on top are 84. At 200 g each that is 3.36 tubs of 5 kg, 33.6 tins or
    // 1.4 cases of 12 kg, each rounded up to whole packs.
    const chain = {
      boms: dishes(recipe),
      catalog: [{ ...item, name: sold, unit }],
      dishSales: [{ restaurant_id: "o1", name: "Chaat", qty: 70 }],
    } as never;
    const [found] = suggestSupplies("o1", chain, 7);
    expect(found?.packs).toBe(packs);
    // Given a string, toMatch looks for it anywhere in the reason. Cases without a suggestion have
    // no need to check.
    if (need) expect(found?.reason).toMatch(`${need} base units`);
  },
);

test("the next order covers last week's dishes and what must be bought anyway", () => {
  const item = { active: true, category: "ingredient", unit: "tub", transfer_price: 10 };
  // Three ways to go: s1 is in the recipe, s2 isn't but must come from the head office, and s3 is
  // neither and has to stay out.
  const catalog = [
    { ...item, id: "s1", name: "Sauce 5 kg", min_order_qty: 1 },
    { ...item, id: "s2", name: "Boxes", min_order_qty: 3, is_mandatory_from_hq: true },
    { ...item, id: "s3", name: "Salt", min_order_qty: 3 },
  ];
  const dishSales = [{ restaurant_id: "o1", name: "Chaat", qty: 100 }];
  const found = suggestSupplies("o1", { boms: [bom({})], catalog, dishSales } as never, 7);
  // 100 dishes and a fifth need 18 kg, that is four tubs of five.
  expect(found.map(({ item: { id }, packs, cost }) => [id, packs, cost])).toEqual([
    ["s1", 4, 40],
    ["s2", 3, 30],
  ]);
});

test("what is compared with a month's dishes was ordered in that month", () => {
  // This moment falls in New York's summer time, but the first day of the window still in winter
  // time, so the offset has to be that of the day itself.
  const now = Date.parse("2026-03-31T12:00:00Z");
  const order = (created_at: string) => ({ franchisee_id: "o1", created_at });
  const outlets = [{ id: "o1", timezone: "America/New_York", business_day_start: "04:00:00" }];
  // 04:00 in New York's winter is 09:00 UTC. The order at 09:30 is thus in the first business day,
  // while the one an hour earlier still belongs to the day before.
  const supplyOrders = [
    order("2026-03-02T09:30:00Z"),
    order("2026-03-02T08:30:00Z"),
    order("2025-12-01T00:00:00Z"),
  ];
  const found = boughtMeanwhile({ outlets, supplyOrders, vendorOrders: [] } as never, now);
  expect(found.supplyOrders).toEqual([supplyOrders[0]]);
});
