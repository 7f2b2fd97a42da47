/*
 * Follows supplies from the head office's catalog through ordering, dispatch and receipt into an
 * outlet's stock, along with recipe costs, vendor goods, credit holds and who may do what. Most
 * checks call database functions as an owner, an admin or a waiter and compare the amounts, units
 * and prices that come back. The catalog set up first is shared by the tests and found through the
 * `sku` map. North orders in some tests and south in others, so their stock and debts stay apart.
 */
import { readFileSync } from "node:fs";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";

let back: TestBackend;
let chain: Awaited<ReturnType<typeof sampleChain>>;
let north: typeof chain.hq;
let south: typeof chain.hq;
const sku: Record<string, string> = {};
beforeAll(async () => {
  back = await openTestBackend();
  chain = await sampleChain(back);
  [north, south] = chain.outlets as [typeof chain.hq, typeof chain.hq];
  // The goods differ in what matters later: the sauce is sold by the tub and labelled with its
  // weight, the chutney is sold by the kilogram despite its bucket label, the box has a price that
  // needs rounding, and the fryer is a store asset and not food.
  const rows = await back.sql(
    `insert into franchise_catalog_items (franchisor_id, sku, name, category, unit, pack_size_label, transfer_price, tax_rate)
     values ($1, 'SAU', 'Tamarind base', 'ingredient', 'tub', 'Tub of 5 kg', 1000, 5),
       ($1, 'FRY', 'Fryer', 'store_asset', 'unit', null, 40000, 18),
       ($1, 'BOX', 'Meal box', 'packaging', 'pack', null, 33.33, 12),
       ($1, 'CHU', 'Chutney', 'ingredient', 'kg', 'Bucket of 5 kg', 220, 5) returning id, sku`,
    [chain.hq.id],
  );
  for (const row of rows) sku[row.sku as string] = row.id as string;
});
afterAll(() => back.close());
const PACKS = crypto.randomUUID();

/**
 * The outlet is north whoever asks, so passing south's owner makes it an order for somebody else's
 * outlet. The caller chooses the id, which lets a repeated request be recognised.
 */
const order = async (who: Awaited<ReturnType<typeof north.as>>, items: object[], id: string) =>
  who.rpc("submit_franchise_supply_order", {
    p_outlet_id: north.id,
    p_order_id: id,
    p_items: items,
  });

test("supplies cost what the catalog says, are ordered once, and reach the stock once and in its unit", async () => {
  const owner = await north.as("franchisee_owner");
  const id = crypto.randomUUID();
  // The unit_price of 1 is a false price that the catalog's 1000 must override.
  const items = [
    { catalog_item_id: sku.SAU, qty: 4, unit_price: 1 },
    { catalog_item_id: sku.BOX, qty: 3 },
    { catalog_item_id: sku.CHU, qty: 10 },
  ];
  // Both requests carry the same id and run together, as after a double tap; both must succeed and
  // report the same single order.
  const [first, again] = await Promise.all([order(owner, items, id), order(owner, items, id)]);
  // 4 × 1000 + 3 × 33.33 + 10 × 220 = 6299.99. Tax is 200 + 12 + 110 = 322, where 12% of 99.99 is
  // 11.9988 before rounding.
  expect(first.data).toMatchObject({ subtotal: 6299.99, tax_total: 322, grand_total: 6621.99 });
  expect(again.data).toMatchObject({ id, grand_total: 6621.99 });

  // The shelf makes matching hard: one name differs in case and is counted in kilograms instead of
  // tubs, the other is counted in grams and inactive. Meal box has no row yet.
  await back.sql(
    `insert into stock_items (restaurant_id, name, unit, qty, cost, active)
     values ($1, 'tamarind BASE', 'kg', 2, 150, true), ($1, 'Chutney', 'g', 500, 0.3, false)`,
    [north.id],
  );
  const receive = () => owner.rpc("receive_franchise_supply_order", { p_order_id: id });
  expect((await receive()).error?.message).toBe("This order is not on its way yet");

  // The lot of each line leaves with the order, and is read at the outlet.
  const leader = await chain.hq.as("franchise_admin");
  const lines = await back.sql(
    "select id, item_name from franchise_supply_order_items where supply_order_id = $1",
    [id],
  );
  const sauce = lines.find(({ item_name }) => item_name === "Tamarind base")?.id as string;
  const send = (who: typeof owner) =>
    who.rpc("dispatch_franchise_supply_order", {
      p_order_id: id,
      p_carrier: "Van",
      p_lots: { [sauce]: " T-77 " },
    });
  // Only an approved order can leave, so even the head office is refused while it is still
  // submitted.
  expect((await send(leader)).error?.message).toBe("This order is submitted by now");
  await back.sql("update franchise_supply_orders set status = 'approved' where id = $1", [id]);
  // The order is approved by now, so this refusal is about the role: the outlet can't dispatch its
  // own supplies.
  expect((await send(owner)).error).not.toBeNull();
  expect((await send(leader)).data).toMatchObject({ status: "dispatched" });
  // Dispatching again is accepted quietly, so a repeated click does no harm.
  expect((await send(leader)).error).toBeNull();
  const { data: lots } = await owner
    .from("franchise_supply_order_items")
    .select("lot_number")
    .not("lot_number", "is", null);
  // The lot is stored without the spaces around it, and the two lines sent without a lot stay
  // null.
  expect(lots).toEqual([{ lot_number: "T-77" }]);
  // Two receipts at once must add the goods a single time; a second booking would bring the sauce
  // to 42 kg.
  await Promise.all([receive(), receive()]);
  expect(
    await back.sql(
      `select name, unit, qty::float8, cost::float8 from stock_items
       where restaurant_id = $1 and active order by name`,
      [north.id],
    ),
  ).toEqual([
    { name: "Chutney", unit: "g", qty: 10_500, cost: 0.22 },
    { name: "Meal box", unit: "pack", qty: 3, cost: 33.33 },
    { name: "tamarind BASE", unit: "kg", qty: 22, cost: 200 },
  ]);
});

test("packs are booked by what they hold, and nothing is added to what it can't be measured in", async () => {
  const owner = await south.as("franchisee_owner");
  // Each product costs 600 per sold unit and starts with 1 on the shelf, in the unit given by
  // counted_in. The parcel is inserted as already dispatched, so the test can go straight to
  // receiving it.
  await back.sql(
    `with goods as (
       select * from (values ('Saffron', 'tin', 'Tin of 500 g', 'kg', 1), ('Masala', 'packet', 'Packet of 500 g', 'g', 4),
         ('Cumin', 'case', 'Case of 24 × 500 g', 'kg', 1), ('Eggs', 'kg', null, 'pcs', 3)) g (name, unit, pack, counted_in, qty)
     ), sold as (
       insert into franchise_catalog_items (franchisor_id, sku, name, unit, pack_size_label, transfer_price)
       select $1, 'P-' || name, name, unit, pack, 600 from goods returning id, sku, name, unit
     ), shelf as (
       insert into stock_items (restaurant_id, name, unit, qty) select $2, name, counted_in, 1 from goods
     ), parcel as (
       insert into franchise_supply_orders (id, po_number, franchisor_id, franchisee_id, status)
       values ($3, 'PACKS', $1, $2, 'dispatched')
     )
     insert into franchise_supply_order_items (supply_order_id, catalog_item_id, item_name, unit, qty, unit_price)
     select $3, sold.id, name, sold.unit, goods.qty, 600 from sold join goods using (name)`,
    [chain.hq.id, south.id, PACKS],
  );
  await owner.rpc("receive_franchise_supply_order", { p_order_id: PACKS }).throwOnError();
  const { data } = await owner
    .from("stock_items")
    .select("name, unit, qty, cost")
    .order("name")
    .order("unit");
  // Cumin gains 24 × 500 g = 12 kg at 600 / 12 = 50; Masala gains 4 × 500 g at 600 / 500 = 1.2;
  // Saffron gains half a kilogram at 1200 a kilogram. Eggs sold by weight can't be added to eggs
  // counted in pieces, so they get a row of their own and the old one keeps its quantity and cost.
  expect(data).toEqual([
    { name: "Cumin", unit: "kg", qty: 13, cost: 50 },
    { name: "Eggs", unit: "kg", qty: 3, cost: 600 },
    { name: "Eggs", unit: "pcs", qty: 1, cost: 0 },
    { name: "Masala", unit: "g", qty: 2001, cost: 1.2 },
    { name: "Saffron", unit: "kg", qty: 1.5, cost: 1200 },
  ]);
});

test("a vendor's goods are known by their names, whatever an older page sends, and costs follow the unit", async () => {
  const leader = await chain.hq.as("franchise_admin");
  const owner = await south.as("franchisee_owner");
  const id = crypto.randomUUID();
  const part = {
    source_type: "approved_supplier",
    approved_supplier_name: "Dairy",
    unit_cost: 100,
  };
  const lines = [
    { ...part, component_name: "Paneer", sku: "SUP-PRO-01" },
    { ...part, component_name: "Cream", sku: "SUP-PRO-01" },
    // This line once was the head office's sauce.
    { ...part, component_name: "Butter", sku: "SAU" },
    { ...part, component_name: "Ghee", sku: "GHE-1" },
    { source_type: "outlet_local", component_name: "Onions", unit: "kg", unit_cost: 40 },
  ];
  // The id is fixed here, so the second save further down changes this recipe instead of adding
  // another.
  const recipe = { id, code: "B", name: "Curry", bom_type: "outlet_menu_dish", output_unit: "kg" };
  const save = (p_lines: object[], more = {}) =>
    leader
      .rpc("save_franchise_bom", {
        p_franchisor_id: chain.hq.id,
        p_recipe: { ...recipe, ...more },
        p_lines: p_lines as never,
      })
      .throwOnError();
  // What makes 5 kg tubs costs five times a kilogram.
  await save(lines, { catalog_item_id: sku.SAU, unit_production_cost: 90 });
  const { data: stored } = await leader
    .from("franchise_bom_components")
    .select()
    .eq("bom_id", id)
    .order("sort_order");
  // Paneer and Cream lose the SKU they share, and Butter loses the one that belongs to the head
  // office's own sauce. Ghee keeps its own, and Onions never had one.
  expect(stored?.map((line) => line.sku)).toEqual([null, null, null, "GHE-1", null]);
  const { data: sauce } = await leader
    .from("franchise_catalog_items")
    .select()
    .eq("id", sku.SAU as string)
    .single();
  // The recipe's output is in kilograms and the catalog item is a 5 kg tub: 90 × 5 = 450.
  expect(sauce?.production_cost).toBe(450);

  // The sku field holds names for the two goods that have no SKU and a real SKU for Ghee; the
  // order must find all three.
  const order = {
    ...{ po_number: "V-1", franchisor_id: chain.hq.id, outlet_id: south.id, vendor_name: "Dairy" },
    line_items: ["Paneer", "Cream", "GHE-1"].map((name) => ({ sku: name, qty: 2 })),
  };
  const { data: placed } = await owner
    .from("franchise_vendor_orders")
    .insert(order)
    .select()
    .single();
  expect(placed?.line_items).toMatchObject(
    ["Paneer", "Cream", "Ghee"].map((item_name) => ({ item_name })),
  );

  const onions = stored?.at(-1);
  await owner
    .from("franchise_outlet_bom_sources")
    .insert({
      ...{
        franchisor_id: chain.hq.id,
        outlet_id: south.id,
        bom_component_id: onions?.id as string,
      },
      ...{ local_supplier_name: "Market", local_unit_cost: 50 },
    })
    .throwOnError();
  // The line goes back with its stored id, so the outlet's own source still belongs to it. As the
  // unit turns from kg to g, the outlet's price of 50 must become 50 / 1000 = 0.05.
  await save([{ ...onions, unit: "g", unit_cost: 0.04 }]);
  const { data: source } = await owner.from("franchise_outlet_bom_sources").select().single();
  expect(source?.local_unit_cost).toBe(0.05);
});

test("recipes of before lose the SKU that all shared, and the price of a kilogram for a gram", async () => {
  const step = readFileSync(new URL("migrations/0119_recipe_skus.sql", import.meta.url), "utf8");
  const [recipe] = await back.sql(
    `insert into franchise_bom_recipes (franchisor_id, code, name, output_qty, labor_overhead_cost) values ($1, 'OLD', 'Old', 2, 20)
     returning id`,
    [chain.hq.id],
  );
  await back.sql(
    `insert into franchise_bom_components (bom_id, source_type, catalog_item_id, sku, component_name, qty_required, unit, unit_cost)
     values ($1, 'hq', $2, 'CHU', 'Chutney', 200, 'g', 220), ($1, 'hq', $2, 'CHU', 'Chutney', 0.1, 'kg', 220),
       ($1, 'approved_supplier', null, 'SUP-PRO-01', 'Paneer', 1, 'kg', 100), ($1, 'approved_supplier', null, 'GHE-1', 'Ghee', 1, 'kg', 0)`,
    [recipe?.id, sku.CHU],
  );
  // The migration must give the same result when it runs twice. Dividing the gram line again would
  // turn 0.22 into 0.00022.
  for (const _ of ["once", "again"]) {
    await back.database.exec(step);
    const lines = await back.sql(
      "select sku, unit_cost::float8 as cost from franchise_bom_components where bom_id = $1 order by qty_required desc, sku",
      [recipe?.id],
    );
    // Rows come by falling quantity: 200 g, the two of 1 kg, then 0.1 kg. Postgres sorts null
    // last, which puts Paneer after Ghee. Only the line measured in grams has its cost converted.
    expect(lines).toEqual([
      { sku: "CHU", cost: 0.22 },
      { sku: "GHE-1", cost: 0 },
      { sku: null, cost: 100 },
      { sku: "CHU", cost: 220 },
    ]);
    // 44 and 22 of chutney, 100 of paneer and 20 of work make two.
    const [{ cost } = {}] = await back.sql(
      "select unit_production_cost::float8 as cost from franchise_bom_recipes where id = $1",
      [recipe?.id],
    );
    expect(cost).toBe(93);
  }
});

test("an outlet that owes too long gets food and no machines, until its head office says so", async () => {
  const owner = await north.as("franchisee_owner");
  const leader = await chain.hq.as("franchise_admin");
  // An unpaid invoice, due two days ago, is what puts north on hold.
  await back.sql(
    `insert into franchise_invoices (franchisor_id, franchisee_id, invoice_number, period_start, period_end, total_amount, due_date)
     values ($1, $2, 'F-1', current_date, current_date, 10, current_date - 2)`,
    [chain.hq.id, north.id],
  );
  const fryer = [{ catalog_item_id: sku.FRY, qty: 1 }];
  // Each attempt has a fresh id, so it is judged as a new order and not answered as a repeat of an
  // earlier one.
  const held = await order(owner, fryer, crypto.randomUUID());
  expect(held.error?.message).toMatch(/^🔒 Credit Hold Active/);
  const food = await order(owner, [{ catalog_item_id: sku.SAU, qty: 1 }], crypto.randomUUID());
  expect(food.error).toBeNull();

  const lift = { p_outlet_id: north.id, p_patch: { credit_hold_override: true } };
  // The outlet that is on hold can't lift the hold itself; the very same patch works for the head
  // office below.
  expect((await owner.rpc("patch_franchise_policies", lift)).error?.message).toBe(
    "Only the head office can change this",
  );
  await leader.rpc("patch_franchise_policies", lift).throwOnError();
  expect((await order(owner, fryer, crypto.randomUUID())).error).toBeNull();
});

test("nobody orders for another outlet, at prices of his own, or from a waiter's account", async () => {
  const stranger = await south.as("franchisee_owner");
  const waiter = await north.as("waiter");
  const items = [{ catalog_item_id: sku.SAU, qty: 1 }];
  expect((await order(stranger, items, crypto.randomUUID())).error).not.toBeNull();
  expect((await order(waiter, items, crypto.randomUUID())).error).not.toBeNull();
  const owner = await north.as("franchisee_owner");
  const row = { po_number: "X", franchisor_id: chain.hq.id, franchisee_id: north.id };
  // Writing the order row directly is refused even to north's own owner, which leaves the
  // function, with its catalog prices, as the way to order.
  expect((await owner.from("franchise_supply_orders").insert(row)).error).not.toBeNull();
  const entry = {
    entry_code: "CLR-1",
    franchisor_id: chain.hq.id,
    entry_type: "gift_card_redemption",
    redeeming_outlet_id: north.id,
    reference_code: "GC-1",
    gross_amount: 2.75,
    net_settlement_amount: 999,
    status: "settled",
  };
  const { data } = await owner.from("franchise_clearing_ledger").insert(entry).select().single();
  // The owner may add the entry, but the database sets the amount and status itself: 2.7 net of
  // the 2.75 gross, not the 999 that was sent, and pending, not settled.
  expect(data).toMatchObject({ net_settlement_amount: 2.7, status: "pending" });
});
