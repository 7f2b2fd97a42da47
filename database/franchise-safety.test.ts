/*
 * Runs the database functions for lot recalls and vendor orders on one test backend, signed in as
 * different roles of a sample chain. The setup gives the head office a Chaat made with a sauce and
 * a Tea without it, then syncs both to two outlets; the recall tests trigger and lift recalls of
 * that sauce and read what each outlet still sells. The tests share one database and depend on
 * their order: the Chaat switched off in the second stays off at north, and the pilot dish of the
 * third turns up in the fourth.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";

let back: TestBackend;
let chain: Awaited<ReturnType<typeof sampleChain>>;
let north: typeof chain.hq;
let south: typeof chain.hq;
let leader: Awaited<ReturnType<typeof north.as>>;
const sauce = crypto.randomUUID();

beforeAll(async () => {
  back = await openTestBackend();
  chain = await sampleChain(back);
  [north, south] = chain.outlets as [typeof chain.hq, typeof chain.hq];
  leader = await chain.hq.as("franchise_admin");
  await back.sql(
    `insert into franchise_catalog_items (id, franchisor_id, sku, name) values ($1, $2, 'SAU', 'Sauce')`,
    [sauce, chain.hq.id],
  );
  const [chaat] = await back.sql(
    "insert into menu_items (restaurant_id, name, price) values ($1, 'Chaat', 10), ($1, 'Tea', 2) returning id",
    [chain.hq.id],
  );
  // The recipe serves two groups of tests. Its hq line ties Chaat to the sauce by catalog id,
  // which the recalls follow; its Paneer line, 80 from Lakeside Dairy under SKU PAN, is the
  // contract that prices the vendor order in the last test.
  await back.sql(
    `with r as (insert into franchise_bom_recipes (franchisor_id, menu_item_id, code, name, bom_type)
       values ($1, $2, 'B', 'Chaat', 'outlet_menu_dish') returning id)
     insert into franchise_bom_components (bom_id, source_type, catalog_item_id, component_name, unit_cost, approved_supplier_name, sku)
     select id, 'hq', $3::uuid, 'Sauce', 1, null, null from r
     union all select id, 'approved_supplier', null, 'Paneer', 80, 'Lakeside Dairy', 'PAN' from r`,
    [chain.hq.id, chaat?.id, sauce],
  );
  await leader
    .rpc("sync_master_menu_to_franchisees", { p_franchisor_id: chain.hq.id, p_franchisee_id: null })
    .throwOnError();
  // South renames its copy after the sync, so a recall that searched for dishes by name would miss
  // it.
  await back.sql(
    "update menu_items set name = 'Harbour chaat' where restaurant_id = $1 and name = 'Chaat'",
    [south.id],
  );
});
afterAll(() => back.close());

/**
 * With no outlets named, the recall reaches both north and south. Since `more` is spread last, a
 * test can narrow it with p_affected_outlet_ids.
 */
const recall = (lot: string, more = {}) =>
  leader.rpc("trigger_franchise_lot_recall", {
    p_franchisor_id: chain.hq.id,
    p_catalog_item_id: sauce,
    p_item_name: "Sauce",
    p_sku: "SAU",
    p_lot_number: lot,
    p_severity: "critical_food_safety",
    p_reason: "Too warm",
    ...more,
  });
const lift = (id: string) => leader.rpc("resolve_franchise_lot_recall", { p_recall_id: id });
const onSale = async (outlet: string) =>
  (
    await back.sql(
      "select name from menu_items where restaurant_id = $1 and available order by name",
      [outlet],
    )
  ).map(({ name }) => name);

test("a recalled batch takes its dishes off sale, under any name, until the last recall of them is lifted", async () => {
  const first = await recall("L1");
  // One Chaat at north and one at south; the head office's own Chaat isn't counted.
  expect(first.data).toMatchObject({ auto_86_dishes_count: 2 });
  expect([await onSale(north.id), await onSale(south.id)]).toEqual([["Tea"], ["Tea"]]);
  // North's Chaat is off already, so L2 switches nothing off and counts 0. It must still hold the
  // dish: lifting L1 then restores south's alone.
  const second = await recall("L2", { p_affected_outlet_ids: [north.id] });
  expect(second.data).toMatchObject({ auto_86_dishes_count: 0 });

  expect((await lift(first.data.recall_id)).data).toEqual({ restored_dishes_count: 1 });
  expect([await onSale(north.id), await onSale(south.id)]).toEqual([
    ["Tea"],
    ["Harbour chaat", "Tea"],
  ]);
  expect((await lift(second.data.recall_id)).data).toEqual({ restored_dishes_count: 1 });
  // Lifting the same recall again raises no error and restores nothing.
  expect((await lift(second.data.recall_id)).data).toEqual({ restored_dishes_count: 0 });
});

test("a dish that the cook took off himself stays off", async () => {
  // The dish is off before the recall starts, so lifting must give back only what a recall took
  // off, not every dish with the sauce in it.
  await back.sql(
    "update menu_items set available = false where restaurant_id = $1 and name = 'Chaat'",
    [north.id],
  );
  const { data } = await recall("L3");
  await lift(data.recall_id);
  expect(await onSale(north.id)).toEqual(["Tea"]);
});

test("an outlet that opens during a recall doesn't sell the dish, nor does one that gets it meanwhile", async () => {
  // The two recalls overlap but differ in reach: L4 names no outlets, L5 only south. West, opened
  // below, is therefore held by L4 alone and south by both.
  const { data: one } = await recall("L4");
  const { data: two } = await recall("L5", { p_affected_outlet_ids: [south.id] });
  const launch = (outlet_name: string) =>
    leader.rpc("provision_franchise_outlet", {
      p_payload: { franchisor_id: chain.hq.id, outlet_name, franchise_code: outlet_name },
    });
  const west = (await launch("West").throwOnError()).data.restaurant_id;
  expect(await onSale(west)).toEqual(["Tea"]);

  // A pilot that only its stores sell, made with the same sauce.
  const [bom] = await back.sql(
    `with r as (insert into franchise_bom_recipes (franchisor_id, code, name, bom_type)
       values ($1, 'P', 'Bombs', 'outlet_menu_dish') returning id)
     insert into franchise_bom_components (bom_id, source_type, catalog_item_id, component_name) select id, 'hq', $2, 'Sauce' from r
     returning bom_id as id`,
    [chain.hq.id, sauce],
  );
  const pilot = {
    franchisor_id: chain.hq.id,
    pilot_code: "P",
    dish_name: "Naan Bombs",
    pilot_price: 9,
    pilot_outlet_ids: [west],
    bom_recipe_id: bom?.id,
  };
  const pilots = leader.from("franchise_pilot_rollouts");
  const { data: made } = await pilots.insert(pilot).select("id").single().throwOnError();
  // West is the pilot's only store and L4 still runs, so the new dish must arrive there off sale
  // although it did not exist when the recall began.
  await leader.rpc("deploy_franchise_pilot_rollout", { p_pilot_id: made.id }).throwOnError();
  expect(await onSale(west)).toEqual(["Tea"]);

  await lift(one.recall_id);
  expect(await onSale(west)).toEqual(["Chaat", "Naan Bombs", "Tea"]);
  expect(await onSale(south.id)).toEqual(["Tea"]);
  await lift(two.recall_id);
  expect(await onSale(south.id)).toEqual(["Harbour chaat", "Tea"]);
});

test("a recipe that gets a recalled ingredient takes its dish off sale, until the outlet knows and decides", async () => {
  const { data: running } = await recall("L6");
  expect(await onSale(north.id)).toEqual(["Tea"]);
  const [tea] = await back.sql(
    `insert into franchise_bom_recipes (franchisor_id, menu_item_id, code, name, bom_type)
    select $1, id, 'T', 'Tea', 'outlet_menu_dish' from menu_items where restaurant_id = $1 and name = 'Tea' returning id`,
    [chain.hq.id],
  );
  // The line has no catalog_item_id, so only the SKU can connect it to the recalled sauce.
  const line = { bom_id: tea?.id, source_type: "hq", component_name: "Sauce", sku: "SAU" };
  await leader
    .from("franchise_bom_components")
    .insert(line as never)
    .throwOnError();
  expect([await onSale(north.id), await onSale(south.id)]).toEqual([[], []]);
  const { data: told } = await leader
    .from("franchise_lot_recalls")
    .select("affected_menu_item_names")
    .eq("id", running.recall_id)
    .single()
    .throwOnError();
  // The running recall's list has grown by Tea, and it uses the head office's names: south's
  // Harbour chaat stands here as Chaat. Naan Bombs comes from the test before.
  expect(told.affected_menu_item_names).toEqual(["Chaat", "Naan Bombs", "Tea"]);

  const cook = await north.as("kitchen");
  const why = async (who = cook) =>
    (await who.rpc("get_recalled_dishes", { p_restaurant: north.id }).throwOnError()).data;
  const reasons = await why();
  // Tea is the one dish the recall itself took off at north. Chaat, off since the cook's own
  // decision in the second test, isn't explained by a recall.
  expect(reasons).toHaveLength(1);
  expect(reasons[0]).toMatchObject({ item_name: "Sauce", lot_number: "L6", reason: "Too warm" });
  // South's manager asks about north and gets an empty list, not an error.
  expect(await why(await south.as("manager"))).toEqual([]);
  const dish = { p_item_id: reasons[0]?.menu_item_id as string, p_available: true };
  // Putting the dish back on sale counts as the outlet's decision, which also clears the reason
  // shown to the kitchen.
  await cook.rpc("set_menu_item_availability", dish).throwOnError();
  expect(await why()).toEqual([]);
  // Another change of the recipe doesn't decide anew.
  await leader.from("franchise_bom_recipes").update({ name: "Tea with sauce" }).eq("id", tea?.id);
  expect(await onSale(north.id)).toEqual(["Tea"]);
  // Without this recipe Tea no longer depends on the sauce.
  await back.sql("delete from franchise_bom_recipes where id = $1", [tea?.id]);
  await lift(running.recall_id);
});

test("only the head office recalls, and only its own", async () => {
  const owner = await north.as("franchisee_owner");
  // These are the arguments that work for the head office's admin in `recall`, apart from lot and
  // reason, so the refusal comes from who is asking.
  const args = {
    p_franchisor_id: chain.hq.id,
    p_catalog_item_id: sauce,
    p_item_name: "Sauce",
    p_sku: "SAU",
    p_lot_number: "X",
    p_severity: "critical_food_safety",
    p_reason: "X",
  };
  expect((await owner.rpc("trigger_franchise_lot_recall", args)).error).not.toBeNull();
});

test("vendors are paid their contract price, whatever an order says", async () => {
  const owner = await north.as("franchisee_owner");
  // The prices, total and rebate rate sent here are all false, so any of them that got through
  // would show in the stored row.
  const order = (sku: string) => ({
    po_number: "VPO-1",
    franchisor_id: chain.hq.id,
    outlet_id: north.id,
    vendor_name: "Lakeside Dairy",
    line_items: [{ sku, qty: 20, contract_unit_price: 1, line_total: 1 }],
    hq_rebate_pct: 50,
    total_amount: 1,
  });
  const orders = owner.from("franchise_vendor_orders");
  const { data } = await orders.insert(order("PAN")).select().single().throwOnError();
  // 20 × 80 from the recipe's contract makes 1600, tax of 80 makes 1680, and the rebate is 4% of
  // 1600, which is 64. The 50% that was sent would have given 800.
  expect(data).toMatchObject({
    subtotal: 1600,
    total_amount: 1680,
    hq_rebate_amount: 64,
    line_items: [{ item_name: "Paneer", contract_unit_price: 80, line_total: 1600 }],
  });
  expect((await orders.insert(order("GOLD"))).error?.message).toMatch("no contract");
  // The outlet may place the order but can't declare its rebate settled.
  const rebate = await orders.update({ rebate_status: "settled" }).eq("id", data.id).select();
  expect(rebate.error).not.toBeNull();
});
