/*
 * Checks the kitchen's rules in the database by calling it as a manager, a cook, a barman or a
 * cashier, and reading the rows afterwards. Orders are put into the wanted state with plain SQL,
 * then one call is made under a role, and the outcome is compared as a short string or as the
 * message of a refusal. The tests share one backend and one restaurant; those that depend on a
 * restaurant's whole set of stations, devices or orders open another one for themselves.
 */
import type { SupabaseClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
/**
 * Dishes, orders and settings that one test leaves here are still there for the next.
 */
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let manager: SupabaseClient;
let cook: SupabaseClient;

beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  manager = await place.as("manager");
  cook = await place.as("kitchen");
});
afterAll(() => back.close());

/**
 * An empty string means that the call went through, so comparing with "" checks success and any
 * other text is the refusal.
 */
const failure = async (call: PromiseLike<{ error: { message: string } | null }>) =>
  (await call).error?.message ?? "";

/**
 * Lines are inserted first and moved to their status by a second statement, as the database may
 * act on either. They go in one at a time, so their creation times keep the order of `lines`, by
 * which `stateOf` sorts. `more` can add columns to the order or replace its channel.
 */
async function order(channel: string, lines: { dish: string; status: string }[], more = {}) {
  const id = await place.insert("orders", { channel, ...more });
  for (const { dish, status } of lines) {
    const line = await place.insert("order_items", { order_id: id, menu_item_id: dish });
    const moved = "update order_items set status = $2, sent_at = now() where id = $1";
    await back.sql(moved, [line, status]);
  }
  return id;
}
/**
 * Gives the order's status and then station and status of its lines, oldest first, as in "placed
 * Grill:served charcoal:new". An order without lines has no row in the join and gives undefined.
 */
const stateOf = async (id: string) =>
  (
    await back.sql<{ state: string }>(
      `select concat_ws(' ', o.status, string_agg(i.station || ':' || i.status, ' ' order by i.created_at)) as state
      from orders o join order_items i on i.order_id = o.id where o.id = $1 group by o.id`,
      [id],
    )
  )[0]?.state;

test("dishes and open lines follow their station, and go to the kitchen when it is gone", async () => {
  const station = { restaurant_id: place.id, name: "Grill", code: "grill" };
  const { data: grill } = await manager
    .from("kitchen_stations")
    .insert(station)
    .select("id, icon, color, sort_order, is_active")
    .single()
    .throwOnError();
  // The insert named none of these four values, so they are the database's own defaults.
  expect(grill).toMatchObject({ icon: "🍳", color: "#f97316", sort_order: 0, is_active: true });
  expect(await failure(manager.from("kitchen_stations").insert(station))).toBe(
    'Another station already has the routing code "grill"',
  );
  // The code is a free one, so the refusal comes from the cook's role and not from the double
  // code.
  expect(await failure(cook.from("kitchen_stations").insert({ ...station, code: "x" }))).not.toBe(
    "",
  );

  // The dish says "Grill" while the station's code is "grill": the lines must follow although the
  // case differs.
  const steak = await place.dish("Steak", 400, { station: "Grill" });
  const id = await order("takeaway", [
    { dish: steak, status: "served" },
    { dish: steak, status: "new" },
  ]);
  // The renaming reaches the line that is still new. The served one keeps "Grill", as a record of
  // where it was made, through both the new code and the removal.
  const change = manager.from("kitchen_stations").update({ code: "charcoal" }).eq("id", grill.id);
  expect(await failure(change)).toBe("");
  expect(await stateOf(id)).toBe("placed Grill:served charcoal:new");
  expect(await failure(manager.from("kitchen_stations").delete().eq("id", grill.id))).toBe("");
  expect(await stateOf(id)).toBe("placed Grill:served kitchen:new");
  const [dish] = await back.sql("select station from menu_items where id = $1", [steak]);
  expect(dish).toEqual({ station: "kitchen" });
});

test("a dish is made where a screen shows it, whatever station the menu names", async () => {
  const fresh = await sampleRestaurant(back, "Fresh");
  const cake = await fresh.dish("Cake", 90, { station: "Dessert" });
  const order_id = await fresh.insert("orders", {});
  // The station is settled when a line is inserted, so each call adds a fresh line to the same
  // order and reads what it got.
  const madeAt = async () => {
    const id = await fresh.insert("order_items", { order_id, menu_item_id: cake });
    const [line] = await back.sql("select station from order_items where id = $1", [id]);
    return line?.station;
  };
  // Without stations of its own, a restaurant's screens show those that menus usually name.
  expect(await madeAt()).toBe("Dessert");
  // Stations pile up from round to round. Hot stands alone and gets the cake; bar takes it with 2
  // before 3; kitchen takes it although its 4 sorts last. Once the code "dessert" exists, the
  // dish's own station wins, and the line keeps the menu's spelling.
  for (const [code, sort_order, expected] of [
    ["hot", 3, "hot"],
    ["bar", 2, "bar"],
    ["kitchen", 4, "kitchen"],
    ["dessert", 5, "Dessert"],
  ]) {
    await fresh.insert("kitchen_stations", { name: code, code, sort_order });
    expect(await madeAt()).toBe(expected);
  }
  // A station that is switched off counts as absent, so the cake falls back to the kitchen and not
  // to bar, which sorts first.
  await back.sql("update kitchen_stations set is_active = false where code = 'dessert'");
  expect(await madeAt()).toBe("kitchen");
});

test("an order leaves with its last dish, also when one station has done its own", async () => {
  const curry = await place.dish("Curry", 300);
  const lassi = await place.dish("Lassi", 90, { station: "bar" });
  const id = await order("swiggy", [
    { dish: curry, status: "ready" },
    { dish: lassi, status: "new" },
  ]);
  // The curry is ready, and yet the rider cannot take the order. The refusal names just the dish
  // that holds it up.
  const handOver = { p_order_id: id, p_status: "paid", p_rider_status: "picked_up" };
  expect(await failure(cook.rpc("update_aggregator_order_status", handOver))).toBe(
    "Still being made: 1× Lassi",
  );
  // The pattern leaves open which station the lassi went to; what matters is that neither line has
  // moved.
  expect(await stateOf(id)).toMatch(/kitchen:ready \w+:new$/);
});

test("a terminal knows the stations whose screen it is", async () => {
  const pier = await sampleRestaurant(back, "Pier");
  const barman = await pier.as("kitchen");
  const codesOf = async (who: SupabaseClient, p_fingerprint = "bar-tablet") =>
    (await who.rpc("stations_of_device", { p_restaurant: pier.id, p_fingerprint })).data;
  const tablet = { p_restaurant_id: pier.id, p_fingerprint: "bar-tablet", p_name: "Tablet" };
  const { data: device } = await barman.rpc("register_device", tablet).throwOnError();
  expect(await codesOf(barman)).toEqual([]);
  await pier.insert("kitchen_stations", {
    name: "Bar",
    code: "bar",
    assigned_device_ids: [device.id],
  });
  expect(await codesOf(barman)).toEqual(["bar"]);
  expect(await codesOf(barman, "till")).toEqual([]);
  // This cook belongs to the shared restaurant. An error would give null as data, so the empty
  // list shows that the call is answered, with nothing in it.
  expect(await codesOf(cook)).toEqual([]);
});

test("a partner's order goes through the kitchen to the rider", async () => {
  const biryani = await place.dish("Biryani", 300);
  const lines = [
    { dish: biryani, status: "new" },
    { dish: biryani, status: "preparing" },
  ];
  const swiggy = await order("swiggy", lines);
  // Sends the change as the cook unless told otherwise, and gives the refusal or "".
  const move = (p_order_id: string, p_status: string, more = {}, who = cook) =>
    failure(who.rpc("update_aggregator_order_status", { p_order_id, p_status, ...more }));

  // One call for the order carries both lines along, the new one and the one in preparation.
  expect(await move(swiggy, "ready")).toBe("");
  expect(await stateOf(swiggy)).toBe("ready kitchen:ready kitchen:ready");
  expect(await move(swiggy, "paid", { p_rider_status: "picked_up" })).toBe("");
  expect(await stateOf(swiggy)).toBe("paid kitchen:served kitchen:served");
  const [closed] = await back.sql(
    "select closed_at is not null as closed, meta ->> 'rider_status' as rider from orders where id = $1",
    [swiggy],
  );
  expect(closed).toEqual({ closed: true, rider: "picked_up" });

  // Here the guest still owes the money, so handing over is refused and neither order nor lines
  // change.
  const unpaid = await order("direct_online", lines);
  expect(await move(unpaid, "paid", { p_rider_status: "picked_up" })).toMatch(/still a balance/);
  expect(await stateOf(unpaid)).toBe("placed kitchen:new kitchen:preparing");

  const rejected = await order("zomato", lines);
  const reason = { p_cancel_reason: "Rejected at restaurant POS" };
  expect(await move(rejected, "cancelled", reason)).toBe("Rejecting an order requires the till");
  expect(await move(rejected, "cancelled", reason, await place.as("cashier"))).toBe("");
  expect(await stateOf(rejected)).toBe("cancelled kitchen:void kitchen:void");
  const [kept] = await back.sql("select total, meta from orders where id = $1", [rejected]);
  // Voided lines bring the total to zero, so the old sum of 2 × 300 is kept in `meta`. The total
  // is compared as text, the form in which the driver returns it here.
  expect(kept).toMatchObject({
    total: "0.00",
    meta: { cancelled_total: 600, cancel_reason: "Rejected at restaurant POS" },
  });
  expect(await move(rejected, "ready")).toBe("This order was cancelled");
  expect(await move(await order("takeaway", lines), "paid")).toBe("This is not an online order");
});

test("food that was paid in advance stays with the kitchen until it is cooked", async () => {
  const tea = await place.dish("Tea", 50);
  // Billing stands before the kitchen, so a takeaway is paid while its food is still new. This
  // replaces all settings of the shared restaurant.
  const workflow = [{ id: "ordering" }, { id: "billing" }, { id: "kitchen" }];
  await back.sql("update restaurants set settings = $1 where id = $2", [
    JSON.stringify({ workflows: { takeaway: workflow } }),
    place.id,
  ]);
  const id = await order("takeaway", [{ dish: tea, status: "new" }]);
  const cashier = await place.as("cashier");
  const payment = { p_order: id, p_method: "cash", p_amount: 50 };
  expect(await failure(cashier.rpc("pay_order", payment))).toBe("");
  expect(await stateOf(id)).toBe("paid kitchen:new");
  // Upper case must still find the line at "kitchen". With an empty `p_items` nothing moves;
  // without `p_items` the whole station does.
  const bump = { p_order_id: id, p_status: "ready", p_station: "KITCHEN" };
  // What came after the cook looked stays as it is.
  await cook.rpc("set_order_items_status", { ...bump, p_items: [] }).throwOnError();
  expect(await stateOf(id)).toBe("paid kitchen:new");
  expect(await failure(cook.rpc("set_order_items_status", bump))).toBe("");
  expect(await stateOf(id)).toBe("paid kitchen:ready");
});

test("the board holds what is to be cooked today, also of paid orders, and nothing of other restaurants", async () => {
  const bistro = await sampleRestaurant(back, "Bistro");
  const soup = await bistro.dish("Soup", 90);
  // `closed` is an age: "25 hours" closes the order that long ago, and null makes the subtraction
  // null, so the order stays open.
  const send = async (status: string, closed: string | null, lineStatus = "new") => {
    const id = await bistro.insert("orders", { channel: "takeaway" });
    for (const note of ["hot", "mild"]) {
      await bistro.insert("order_items", { order_id: id, menu_item_id: soup, note });
    }
    await back.sql("update order_items set status = $2, sent_at = now() where order_id = $1", [
      id,
      lineStatus,
    ]);
    await back.sql(
      "update orders set status = $2, closed_at = now() - $3::interval where id = $1",
      [id, status, closed],
    );
    return id;
  };
  const open = await send("placed", null);
  const paid = await send("paid", "0 minutes");
  await send("paid", "25 hours");
  await send("cancelled", "0 minutes");
  await send("served", null, "served");

  const read = async (who: SupabaseClient) =>
    (await who.rpc("kitchen_orders", { p_restaurant: bistro.id }).throwOnError()).data;
  // The list must have exactly these two orders in this sequence: the one closed 25 hours ago, the
  // cancelled and the served one are left out. The bare {} asks for a second line without saying
  // what is in it.
  expect(await read(await bistro.as("kitchen"))).toMatchObject([
    { id: open, channel: "takeaway", table: null, lines: [{ note: "hot" }, { note: "mild" }] },
    { id: paid, status: "paid", lines: [{ name: "Soup", qty: 1, status: "new" }, {}] },
  ]);
  expect(await read(cook)).toEqual([]);
});
