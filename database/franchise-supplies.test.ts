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

const order = async (who: Awaited<ReturnType<typeof north.as>>, items: object[], id: string) =>
  who.rpc("submit_franchise_supply_order", {
    p_outlet_id: north.id,
    p_order_id: id,
    p_items: items,
  });

test("supplies cost what the catalog says, are ordered once, and reach the stock once and in its unit", async () => {
  const owner = await north.as("franchisee_owner");
  const id = crypto.randomUUID();
  const items = [
    { catalog_item_id: sku.SAU, qty: 4, unit_price: 1 },
    { catalog_item_id: sku.BOX, qty: 3 },
    { catalog_item_id: sku.CHU, qty: 10 },
  ];
  const [first, again] = await Promise.all([order(owner, items, id), order(owner, items, id)]);
  expect(first.data).toMatchObject({ subtotal: 6299.99, tax_total: 322, grand_total: 6621.99 });
  expect(again.data).toMatchObject({ id, grand_total: 6621.99 });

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
  expect((await send(leader)).error?.message).toBe("This order is submitted by now");
  await back.sql("update franchise_supply_orders set status = 'approved' where id = $1", [id]);
  expect((await send(owner)).error).not.toBeNull();
  expect((await send(leader)).data).toMatchObject({ status: "dispatched" });
  expect((await send(leader)).error).toBeNull();
  const { data: lots } = await owner
    .from("franchise_supply_order_items")
    .select("lot_number")
    .not("lot_number", "is", null);
  expect(lots).toEqual([{ lot_number: "T-77" }]);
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

test("an outlet that owes too long gets food and no machines, until its head office says so", async () => {
  const owner = await north.as("franchisee_owner");
  const leader = await chain.hq.as("franchise_admin");
  await back.sql(
    `insert into franchise_invoices (franchisor_id, franchisee_id, invoice_number, period_start, period_end, total_amount, due_date)
     values ($1, $2, 'F-1', current_date, current_date, 10, current_date - 2)`,
    [chain.hq.id, north.id],
  );
  const fryer = [{ catalog_item_id: sku.FRY, qty: 1 }];
  const held = await order(owner, fryer, crypto.randomUUID());
  expect(held.error?.message).toMatch(/^🔒 Credit Hold Active/);
  const food = await order(owner, [{ catalog_item_id: sku.SAU, qty: 1 }], crypto.randomUUID());
  expect(food.error).toBeNull();

  const lift = { p_outlet_id: north.id, p_patch: { credit_hold_override: true } };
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
  expect(data).toMatchObject({ net_settlement_amount: 2.7, status: "pending" });
});
