/*
 * Checks what a guest who holds nothing but a table's token can do and read through the database
 * functions, and how that meets the staff's side of the same order. The tests share one backend,
 * so tableOf gives a test its own restaurant, table and token. Guest calls go through the
 * anonymous client and come back as data or as the error's message, so a refusal is compared like
 * any other answer. Staff steps use the clients that place.as returns for a role, and plain SQL
 * covers the rest.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
/**
 * Keeps names and tokens distinct in the shared backend. Tests read it again to rebuild the
 * current token, which works because they run one after another and call tableOf once each.
 */
let seats = 0;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

/** A restaurant with one table and what a phone at this table can do. */
async function tableOf(settings = {}) {
  seats += 1;
  const place = await sampleRestaurant(back, `Place ${seats}`, settings);
  const table = await place.table("T1", { qr_token: `token-${seats}` });
  const p_token = `token-${seats}`;
  // The arguments are spread after p_token, so a test can send another table's token instead. An
  // error is returned as its message and not thrown: an unexpected failure shows up later as a
  // string where an object was wanted.
  const guest = async (name: string, args = {}) => {
    const { data, error } = await back.anon.rpc(name, { p_token, ...args });
    return error ? error.message : data;
  };
  return {
    place,
    table,
    guest,
    order: (...lines: unknown[]) => guest("qr_place_order", { p_items: lines }),
  };
}

test("a guest's first order opens the table's bill, the next one joins it", async () => {
  const { place, table, guest, order } = await tableOf();
  // The stock is used up exactly: a line without a qty counts as 1, so the first order takes 2 and
  // the next one takes the last.
  const dish = await place.dish("Dosa", 50, { stock_qty: 3 });
  const line = { menu_item_id: dish, note: "x".repeat(250) };
  const first = await order(line, { ...line, qty: 1 });
  expect(first).toMatchObject({ order_no: 1, items: 2, sent_to_kitchen: true });
  const client = await place.as("waiter");
  // Asking for the bill must not shut it: the next order still joins number 1, and the status
  // reads placed afterwards.
  await client.rpc("request_bill", { p_order: first.order_id }).throwOnError();
  expect(await order(line)).toMatchObject({ order_no: 1, items: 1 });

  const state = await guest("qr_get_state");
  expect(state.order).toMatchObject({ status: "placed", total: 150, balance: 150 });
  expect(state.order.items[0]).toMatchObject({
    status: "new",
    source: "qr",
    note: "x".repeat(200),
  });
  expect(state.menu.items).toMatchObject([{ name: "Dosa", available: false, left: 0 }]);
  expect(await order(line)).toBe("Dosa is currently unavailable");
  expect(await back.sql("select channel, status from orders where table_id = $1", [table])).toEqual(
    [{ channel: "qr", status: "placed" }],
  );
});

test("an order that is sent again after a lost reply is not cooked twice", async () => {
  const { place, guest } = await tableOf();
  const p_items = [{ menu_item_id: await place.dish("Dosa", 50), qty: 2 }];
  // The repeat must carry the same key. The third call below has the same lines under a new key
  // and has to count as a further order.
  const sent = { p_items, p_idempotency_key: crypto.randomUUID() };
  const first = await guest("qr_place_order", sent);
  expect(first).toMatchObject({ order_no: 1, items: 1 });
  expect(await guest("qr_place_order", sent)).toEqual(first);
  await guest("qr_place_order", { p_items, p_idempotency_key: crypto.randomUUID() });

  const { order, calls } = await guest("qr_get_progress");
  // Two accepted orders of 2 at 50 make 200; a repeat taken as new would make it 300 and add a
  // third line.
  expect(order).toMatchObject({ total: 200, items: [{ qty: 2 }, { qty: 2 }] });
  expect(calls).toEqual([]);
});

test("nor is it when the party was moved before the phone sent it again", async () => {
  const { place, guest } = await tableOf();
  const p_items = [{ menu_item_id: await place.dish("Dosa", 50), qty: 2 }];
  const sent = { p_items, p_phone: "ours", p_idempotency_key: crypto.randomUUID() };
  const first = await guest("qr_place_order", sent);
  const next = `next-${seats}`;
  const p_target_table_id = await place.table("T9", { qr_token: next });
  const waiter = await place.as("waiter");
  await waiter.rpc("move_table", { p_order_id: first.order_id, p_target_table_id }).throwOnError();
  // The phone still sends the old table's token, while the order now lives at T9. The key has to
  // lead to the first reply under either token.
  expect(await guest("qr_place_order", sent)).toEqual(first);
  // Its page has followed the party meanwhile.
  expect(await guest("qr_place_order", { ...sent, p_token: next })).toEqual(first);
  expect((await guest("qr_get_progress", { p_phone: "ours" })).order).toMatchObject({ total: 100 });
});

test("with confirmation by a waiter, lines wait and stock stays", async () => {
  const { place, guest, order } = await tableOf({ qr: { require_confirmation: true } });
  const dish = await place.dish("Dosa", 50, { stock_qty: 3 });
  const placed = await order({ menu_item_id: dish, qty: 2 });
  expect(placed).toMatchObject({ sent_to_kitchen: false });
  const client = await place.as("waiter");
  const typed = { order_id: placed.order_id, restaurant_id: place.id, menu_item_id: dish };
  await client.from("order_items").insert(typed).throwOnError();
  const state = await guest("qr_get_state");
  // toMatchObject compares the length of arrays, so the guest sees his own draft alone, and the
  // total of 2 times 50 leaves out the line that the waiter typed.
  expect(state.order).toMatchObject({ status: "open", total: 100, items: [{ status: "draft" }] });
  expect(state.menu.items[0].left).toBe(3);
  // The result counts lines, not portions: the guest's line of 2 and the waiter's one.
  expect((await client.rpc("send_to_kitchen", { p_order: placed.order_id })).data).toBe(2);
});

test("a cart is refused whole, and a refusal leaves nothing behind", async () => {
  const { place, table, order, guest } = await tableOf();
  const dish = await place.dish("Pizza", 100);
  // Makes three options at 10 each, ties their group to the dish and returns their ids. Both
  // groups reuse the labels A, B and C, which matters for the last check.
  const group = async (name: string, min: number, max: number) => {
    const id = await place.insert("modifier_groups", { name, min_select: min, max_select: max });
    await place.offerExtras(dish, id);
    const option = (label: string) =>
      place.insert("modifiers", { group_id: id, name: label, price_delta: 10 });
    return [await option("A"), await option("B"), await option("C")];
  };
  const [small] = await group("Size", 1, 1);
  const [olives, corn, basil] = await group("Extras", 0, 2);
  const plain = await place.dish("Tea", 10);
  const line = (more = {}) => ({ menu_item_id: dish, modifier_ids: [small], ...more });
  const tooMany = Array.from({ length: 31 }, () => line());
  // The case with a qty of 21 has a good line in front, so a cart taken line by line would leave
  // an order behind for the checks below.
  for (const [lines, message] of [
    [[], "Your order must contain between 1 and 30 lines"],
    [tooMany, "Your order must contain between 1 and 30 lines"],
    [[line(), line({ qty: 21 })], "Invalid quantity"],
    [[line({ qty: -1 })], "Invalid quantity"],
    [[line({ menu_item_id: "nothing" })], "An item on your order no longer exists"],
    [[{ menu_item_id: plain, modifier_ids: [olives] }], "Invalid options for Tea"],
    [[line({ modifier_ids: [] })], 'Please choose 1 option(s) for "Size" on Pizza'],
    [
      [line({ modifier_ids: [small, olives, corn, basil] })],
      'Please choose 0–2 option(s) for "Extras" on Pizza',
    ],
  ] as const) {
    expect(await order(...lines)).toBe(message);
  }
  // A select without columns still gives one object for each row, so an empty list means that no
  // row exists.
  expect(await back.sql("select from orders where restaurant_id = $1", [place.id])).toEqual([]);
  expect(await back.sql("select from qr_events where table_id = $1", [table])).toEqual([]);
  // Olives are named twice but count once: 100 for the dish, 10 for the size and 10 for the olives
  // make 120. The two A's come from the two groups, not from the repetition.
  await order(line({ modifier_ids: [small, olives, olives] }));
  expect((await guest("qr_get_state")).order.items[0]).toMatchObject({
    line_total: 120,
    modifiers: ["A", "A"],
  });
});

test("ordering too often, or with an old code, ends at a member of staff", async () => {
  const { place, table, guest, order } = await tableOf();
  const dish = await place.dish("Tea", 10);
  for (let n = 0; n < 8; n++)
    expect(await order({ menu_item_id: dish })).toHaveProperty("order_no");
  expect(await order({ menu_item_id: dish })).toBe(
    "Too many requests — please ask a member of staff.",
  );
  const call = await guest("qr_call_waiter");
  expect(await guest("qr_call_waiter")).toEqual({ call_id: call.call_id, duplicate: true });
  expect(await guest("qr_call_waiter", { p_reason: "party" })).toBe("Invalid reason");
  expect(await guest("qr_request_bill")).toBeNull();
  expect((await guest("qr_get_state")).calls).toMatchObject([
    { reason: "assistance" },
    { reason: "bill" },
  ]);

  const client = await place.as("waiter");
  await client.rpc("set_service_call", { p_call: call.call_id, p_status: "done" }).throwOnError();
  expect((await guest("qr_get_state")).calls).toHaveLength(1);
  // A new token ends the old one at once. Reading with it then yields null, while ordering is
  // refused with a message.
  await back.sql("update dining_tables set qr_token = 'fresh' where id = $1", [table]);
  expect(await guest("qr_get_state")).toBeNull();
  expect(await order({ menu_item_id: dish })).toBe("Invalid table code");
});

test("guests read what shapes their way through the restaurant, and no team notes or other settings", async () => {
  const { guest, order, place } = await tableOf({
    qr: { enabled: false },
    workflows: { dine_in: [{ id: "ordering", description: "Upsell the wine" }] },
    kitchen_flow: { show_served_step: false, warn_minutes: 5 },
    branding: { accent: "#123456" },
    smtp: { host: "mail" },
  });
  // toEqual demands an exact match, so the description, warn_minutes, branding or smtp would make
  // this fail if they came along.
  expect(await guest("qr_get_guest_flow")).toEqual({
    qr: { enabled: false },
    workflows: { dine_in: [{ id: "ordering" }] },
    kitchen_flow: { show_served_step: false },
  });
  expect(await guest("qr_get_branding")).toEqual({ accent: "#123456" });
  expect(JSON.stringify(await guest("qr_get_state"))).not.toContain("smtp");
  expect(await order({ menu_item_id: await place.dish("Tea", 10) })).toMatch(/not enabled/);
});

test("guests see the rewards that apply here: own, then followed, then the plain rates", async () => {
  const { place, guest } = await tableOf({ loyalty: { min_redeem: 10 } });
  const rules = async () => (await guest("qr_get_state")).loyalty;
  expect(await rules()).toMatchObject({ enabled: true, min_redeem: 10, redeem_value: 1 });
  await back.sql(
    `insert into platform_reward_programs (name, earn_points, spend_unit, participating_restaurant_ids)
    values ('City Club', 3, 50, array[$1::uuid])`,
    [place.id],
  );
  // 3 points for every 50 spent are 6 for 100. The restaurant takes part because its id is in the
  // program's list.
  expect(await rules()).toMatchObject({ effective_scope: "global", earn_per_100: 6 });
  await back.sql(
    `with program as (insert into loyalty_programs (name, program_type)
      values ('House Friends', 'single_restaurant') returning id)
    insert into loyalty_program_restaurants select id, $1 from program`,
    [place.id],
  );
  expect(await rules()).toMatchObject({ program_name: "House Friends" });
  // The || operator merges one key into the stored settings and keeps the others. Both programs
  // still exist, so it is reward_mode alone that switches the rewards off.
  await back.sql(
    `update restaurants set settings = settings || '{"reward_mode": "none"}' where id = $1`,
    [place.id],
  );
  expect(await rules()).toMatchObject({ enabled: false, effective_scope: "none" });
});

test("the price that a guest sees in a happy hour is the price on the bill", async () => {
  const { place, guest, order } = await tableOf();
  const drinks = await place.insert("menu_categories", { name: "Drinks" });
  const beer = await place.dish("Beer", 250.5, { category_id: drinks });
  await place.dish("Bread", 40);
  // The offer covers practically the whole day, so the test passes at whatever hour it runs. An
  // end of 23:59 would leave out the last minute.
  const offer = {
    name: "Sunset",
    start_time: "00:00",
    end_time: "23:59:59.999",
    applies_to: "category",
    category_id: drinks,
    discount_value: 15,
  };
  await place.insert("happy_hours", offer);
  await place.insert("happy_hours", {
    ...offer,
    name: "Paused",
    discount_value: 90,
    active: false,
  });
  const { menu, happy_hour } = await guest("qr_get_state");
  expect(happy_hour).toMatchObject({ name: "Sunset", discount_value: 15 });
  // 15 % off 250.50 is 212.925, rounded to 212.93. Bread is outside the category and gets null.
  expect(menu.items).toMatchObject([
    { name: "Beer", happy_hour_price: 212.93, happy_hour_discount: 15, offer_name: "Sunset" },
    { name: "Bread", happy_hour_price: null },
  ]);
  // The price sent along is compared with the current one and doesn't set it, so a page that still
  // shows the menu from before the offer is stopped.
  const stale = { menu_item_id: beer, price: 250.5 };
  expect(await order(stale)).toMatch("Prices have changed");
  await order({ menu_item_id: beer, qty: 2, price: 212.93 });
  // The bill multiplies the rounded price: 2 times 212.93 is 425.86, and the saving is 501 less
  // that.
  expect((await guest("qr_get_state")).order).toMatchObject({
    total: 425.86,
    happy_hour_savings: 75.14,
  });
  const client = await place.as("waiter");
  const { data } = await client.rpc("get_active_happy_hour", { p_restaurant_id: place.id });
  expect(data).toMatchObject({ name: "Sunset", allow_coupons: true });
});

// The start is included and the end is not: 16:30Z is 22:00 in Kolkata and 20:30Z is 02:00. In the
// last case it is 01:30 on Friday, within the hours, but that night began on a Thursday, so
// nothing runs.
test.each([
  // Friday 22:00 to 02:00, in Kolkata (5:30 ahead of UTC); 1 May 2026 is a Friday.
  { at: "2026-05-01T16:29Z", runs: false },
  { at: "2026-05-01T16:30Z", runs: true },
  { at: "2026-05-01T20:29Z", runs: true },
  { at: "2026-05-01T20:30Z", runs: false },
  { at: "2026-04-30T20:00Z", runs: false },
])("an offer past midnight belongs to the day it began: $at", async ({ at, runs }) => {
  const { place } = await tableOf();
  // Day 5 is Friday. At 20:29Z the local date is already 2 May, past end_date, and the offer still
  // runs, because day and end date are both measured by when the night began.
  await place.insert("happy_hours", {
    name: "Late",
    start_time: "22:00",
    end_time: "02:00",
    days: [5],
    discount_value: 10,
    end_date: "2026-05-01",
  });
  const running = await back.sql("select name from running_happy_hours($1, $2)", [place.id, at]);
  expect(running).toHaveLength(runs ? 1 : 0);
});

test("only the party that ate sees its paid bill and is asked for its opinion, once", async () => {
  const { place, table, guest, order } = await tableOf();
  const dish = await place.dish("Tea", 10);
  const { order_id } = await order({ menu_item_id: dish });
  const friend = { p_phone: "friend" };
  // This phone orders nothing. Reading once while the bill is open sets it apart from the phone
  // "next", which first appears after the payment and is shown nothing.
  expect((await guest("qr_get_progress", friend)).feedback).toBeNull();
  await guest("qr_request_bill");
  const cashier = await place.as("cashier");
  await cashier
    .rpc("pay_order", { p_order: order_id, p_method: "cash", p_amount: 10 })
    .throwOnError();
  expect(await guest("qr_get_progress", friend)).toMatchObject({
    order: { status: "paid", paid: 10, balance: 0, items: [{ name: "Tea" }] },
    calls: [],
    feedback: { order_id, items: ["Tea"] },
  });
  // The next guests sit down before anybody has cleaned.
  for (const phone of [{ p_phone: "next" }, {}]) {
    expect(await guest("qr_get_state", phone)).toMatchObject({ order: null, feedback: null });
  }
  const opinion = { p_order: order_id, p_rating: 5, p_items: [{ name: "Tea", up: true }] };
  expect(await guest("qr_submit_feedback", opinion)).toBeNull();
  expect(await guest("qr_submit_feedback", opinion)).toBe("This visit can no longer be rated");
  await cashier.from("dining_tables").update({ status: "free" }).eq("id", table).throwOnError();
  expect(await guest("qr_get_state", friend)).toMatchObject({ order: null, feedback: null });
});

test("phones follow their party to another table, and order, ask and pay there", async () => {
  const { place, guest } = await tableOf();
  const p_items = [{ menu_item_id: await place.dish("Tea", 10) }];
  const next = await place.table("T9", { qr_token: `next-${seats}` });
  const phone = { p_phone: "ours" };
  const { order_id } = await guest("qr_place_order", { p_items, ...phone });
  await guest("qr_call_waiter", { p_reason: "bill" });
  const cash = { p_method: "cash", p_amount: 5, ...phone };
  const payment = await guest("qr_initiate_payment_transaction", cash);

  const waiter = await place.as("waiter");
  const move = { p_order_id: order_id, p_target_table_id: next };
  await waiter.rpc("move_table", move).throwOnError();
  const moved = await waiter.from("orders").select("dining_tables(label)").eq("id", order_id);
  expect(moved.data).toEqual([{ dining_tables: { label: "T9" } }]);
  // Others take their place before the phone wakes up.
  const others = await guest("qr_place_order", { p_items, p_phone: "theirs" });
  expect(others.order_id).not.toBe(order_id);

  // The token is still that of the old table, where others now sit. The phone's name decides, so
  // this tea joins the bill at T9, and 10 and 10 make the 20 below.
  expect(await guest("qr_place_order", { p_items, ...phone })).toMatchObject({ order_id });
  const seen = await guest("qr_get_progress", phone);
  expect(seen).toMatchObject({
    token: `next-${seats}`,
    table: { label: "T9" },
    order: { id: order_id, total: 20 },
    calls: [{ reason: "bill" }],
  });
  // The progress reply carries the new table's token, which replaces the default one that guest
  // would send.
  const there = { p_token: seen.token, ...phone };
  expect((await guest("qr_get_payment_config", there)).started).toMatchObject({
    transaction_id: payment.transaction_id,
  });
  expect((await guest("qr_get_progress", { p_phone: "theirs" })).order.id).toBe(others.order_id);

  // Paid and gone: whoever comes to T9 now is none of theirs.
  const cashier = await place.as("cashier");
  await cashier.rpc("pay_order", { p_order: order_id, p_method: "cash", p_amount: 20 });
  expect((await guest("qr_get_progress", phone)).order).toMatchObject({ status: "paid" });
  await cashier.from("dining_tables").update({ status: "free" }).eq("id", next).throwOnError();
  // Once T9 is free the phone's tie to it is over, and it falls back to the table whose token it
  // sends.
  expect((await guest("qr_get_progress", phone)).token).toBe(`token-${seats}`);
});
