import { expect, test } from "vitest";
import {
  boughtMeanwhile,
  countDishesSoldForBom,
  parsePackSize,
  suggestSupplies,
  varianceRows,
} from "./consumption";

test.each([
  ["Paneer 5 kg", "block", "kg", 5],
  ["Paneer Block 2.5 kg", "block", "g", 2500],
  ["Oil 1 l", "can", "ml", 1000],
  ["Oil 2 litre", "can", "l", 2],
  ["Oil 5 litres", "can", "l", 1],
  ["Cups, carton of 24", "carton", "pcs", 24],
  ["Cups 5 kg", "KG", "kg", 1],
  ["Chutney, bucket of 5 kg", "kg", "g", 1000],
  ["Saffron, tin of 100", "g", "kg", 0.001],
])("%s by the %s holds in %s: %d", (name, unit, wanted, size) => {
  expect(parsePackSize({ name, unit, pack_size_label: null }, wanted)).toBe(size);
});

test("a sale counts for the dish that names it, and for its known short names", () => {
  const sales = [
    { name: "Tea", qty: 2 },
    { name: "Veg Biryani", qty: 3 },
    { name: null, qty: 9 },
  ];
  expect(countDishesSoldForBom(sales, "Masala Tea", "X")).toBe(2);
  expect(countDishesSoldForBom(sales, "Rice", "BOM-BIR")).toBe(3);
});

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
  supplyOrders: [{ franchisee_id: "o1", status, items: [{ catalog_item_id: "s1", qty }] }],
});
const vendor = (qty: number) => ({
  vendorOrders: [{ outlet_id: "o1", status: "ordered", line_items: [{ item_name: "Sauce", qty }] }],
});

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

test("the next order covers last week's dishes and what must be bought anyway", () => {
  const item = { active: true, category: "ingredient", unit: "tub", transfer_price: 10 };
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
  const now = Date.parse("2026-03-31T12:00:00Z");
  const order = (created_at: string) => ({ franchisee_id: "o1", created_at });
  const outlets = [{ id: "o1", timezone: "America/New_York", business_day_start: "04:00:00" }];
  const supplyOrders = [
    order("2026-03-02T09:30:00Z"),
    order("2026-03-02T08:30:00Z"),
    order("2025-12-01T00:00:00Z"),
  ];
  const found = boughtMeanwhile({ outlets, supplyOrders, vendorOrders: [] } as never, now);
  expect(found.supplyOrders).toEqual([supplyOrders[0]]);
});
