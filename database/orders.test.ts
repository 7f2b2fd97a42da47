/*
 * Checks the rules for orders that the database itself keeps: numbering, prices from the menu,
 * totals, discounts, states, stock, loyalty points and who may do what. Writes go through the
 * clients of a waiter, a manager, the kitchen or a stranger, so that their rights apply; results
 * are mostly read with SQL, which sees the rows as they are stored. The tests share one backend
 * and, for the most part, the restaurant corner, with other as the neighbour whose data must stay
 * out of reach. What one test leaves in corner is still there for the next, so counts over the
 * whole restaurant depend on the tests before.
 */
import type { SupabaseClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

type Restaurant = Awaited<ReturnType<typeof sampleRestaurant>>;
let back: TestBackend;
let corner: Restaurant;
let other: Restaurant;
let waiter: SupabaseClient;
let manager: SupabaseClient;

beforeAll(async () => {
  back = await openTestBackend();
  corner = await sampleRestaurant(back, "Corner");
  other = await sampleRestaurant(back, "Other");
  waiter = await corner.as("waiter");
  manager = await corner.as("manager");
});
afterAll(() => back.close());

/**
 * Sends the request and returns the message of its error, or an empty text if it went through.
 * Expecting "" below therefore means that the write was accepted.
 */
const failure = async (call: PromiseLike<{ error: { message: string } | null }>) =>
  (await call).error?.message ?? "";

async function openOrder(row: Record<string, unknown> = {}) {
  const { data } = await waiter
    .from("orders")
    .insert({ restaurant_id: corner.id, ...row })
    .select()
    .single()
    .throwOnError();
  return data;
}
/**
 * The extra fields come last, so a test can try to pass a price, a state or a name of its own
 * along with the line.
 */
async function addLine(order: string, dish: string, qty = 1, row: Record<string, unknown> = {}) {
  const line = { order_id: order, restaurant_id: corner.id, menu_item_id: dish, qty, ...row };
  const { data } = await waiter.from("order_items").insert(line).select().single().throwOnError();
  return data;
}
/**
 * Amounts come back as text with two decimals, "200.00", while the clients' answers hold numbers.
 * Expectations differ accordingly. A row that does not exist gives an empty object.
 */
async function read(table: string, id: string) {
  const [row] = await back.sql<Record<string, unknown>>(`select * from ${table} where id = $1`, [
    id,
  ]);
  return row ?? {};
}

test("numbers run from 1 in each restaurant, and an order takes its table", async () => {
  const place = await sampleRestaurant(back, "Fresh");
  const table = await place.table("T1");
  const client = await place.as("waiter");
  // The client sends a number, a total and a state of its own. None is kept and none is refused:
  // the order starts open, at 0, with the next number. Only the first order gets the table.
  for (const number of [1, 2]) {
    const { data } = await client
      .from("orders")
      .insert({
        restaurant_id: place.id,
        table_id: number === 1 ? table : null,
        order_no: 99,
        total: 5,
        status: "paid",
      })
      .select("order_no, status, total, opened_by")
      .single()
      .throwOnError();
    expect(data).toEqual({
      order_no: number,
      status: "open",
      total: 0,
      opened_by: await back.userId("waiter-fresh"),
    });
  }
  expect(await read("dining_tables", table)).toMatchObject({ status: "occupied" });
});

test("a line takes everything but its quantity from the menu", async () => {
  const rate = await corner.insert("tax_rates", { name: "GST 18", rate: 18 });
  const dish = await corner.dish("Paneer", 90, { tax_rate_id: rate, station: "tandoor" });
  const group = await corner.insert("modifier_groups", { name: "Size" });
  const large = await corner.insert("modifiers", {
    group_id: group,
    name: "Large",
    price_delta: 9,
  });
  // Only the Size group is offered with the dish. Portion belongs to the same restaurant but not
  // to this dish, and the foreign group to another restaurant.
  await corner.offerExtras(dish, group);
  const portion = await corner.insert("modifier_groups", { name: "Portion" });
  const half = await corner.insert("modifiers", {
    group_id: portion,
    name: "Half, of another dish",
    price_delta: -50,
  });
  const foreignGroup = await other.insert("modifier_groups", { name: "Size" });
  const foreign = await other.insert("modifiers", {
    group_id: foreignGroup,
    name: "Gold",
    price_delta: 500,
  });
  const order = await openOrder();
  // The same option is sent twice but counts once: 90 + 9 = 99, not 108.
  const line = await addLine(order.id, dish, 1, {
    modifier_ids: [large, large],
    name: "Free lunch",
    unit_price: 1,
    status: "served",
    source: "qr",
  });
  // The price contains the tax: 99 × 18 / 118 is 15.10, which leaves 83.90 net.
  expect(line).toMatchObject({
    name: "Paneer",
    station: "tandoor",
    unit_price: 99,
    line_total: 99,
    line_tax: 15.1,
    line_net: 83.9,
    status: "draft",
    source: "staff",
    modifiers: [{ id: large, name: "Large", price_delta: 9 }],
  });

  // The kitchen would never hear of an option that was left out: it may be "No nuts".
  const order_item = { order_id: order.id, restaurant_id: corner.id, menu_item_id: dish };
  const choose = (...modifier_ids: string[]) =>
    failure(waiter.from("order_items").insert({ ...order_item, modifier_ids }));
  const refusal = "The options of Paneer have changed. Please choose them again.";
  // One option that does not fit refuses the whole line, even though the other one is valid.
  expect(await choose(large, foreign)).toBe(refusal);
  expect(await choose(large, half)).toBe(refusal);
  await back.sql("delete from modifiers where id = $1", [large]);
  expect(await choose(large)).toBe(refusal);
  // Without any option the dish goes through, so the refusals above were due to the options and
  // not to the dish.
  expect(await choose()).toBe("");
});

test("a dish that is sold out, out of hours or somebody else's is refused", async () => {
  const order = await openOrder();
  const soldOut = await corner.dish("Halibut", 20, { available: false });
  // A window that starts and ends at the same minute is empty, so this dish is refused at whatever
  // hour the test runs.
  const never = await corner.dish("Brunch", 20, {
    available_from: "09:00",
    available_to: "09:00",
  });
  const foreign = await other.dish("Pho", 20);
  const insert = (dish: string) =>
    failure(
      waiter
        .from("order_items")
        .insert({ order_id: order.id, restaurant_id: corner.id, menu_item_id: dish }),
    );
  expect(await insert(soldOut)).toBe("Halibut is currently unavailable");
  expect(await insert(never)).toBe("Brunch is not available at this time");
  expect(await insert(foreign)).toBe("Menu item not found for this restaurant");
});

// In the first case 10.36 holds 8.78 net and 1.58 tax, and a quarter of the bill, 2.59, is left. A
// quarter of each is 2.195 and 0.395, rounded to 2.20 and 0.40. Together they make 2.60, a cent
// more than the total, and that is accepted. In the second case a tenth goes off both 200 and 10.
test.each([
  // 10.36 at 18 % with 7.77 off: net and tax are each scaled and rounded on their own.
  {
    price: 10.36,
    rate: 18,
    qty: 1,
    off: 7.77,
    expected: { subtotal: "2.20", tax_total: "0.40", total: "2.59" },
  },
  {
    price: 105,
    rate: 5,
    qty: 2,
    off: 21,
    expected: { subtotal: "180.00", tax_total: "9.00", total: "189.00" },
  },
  {
    price: 105,
    rate: 5,
    qty: 2,
    off: 210,
    expected: { subtotal: "0.00", tax_total: "0.00", total: "0.00" },
  },
])("$qty × $price at $rate % with $off off", async ({ price, rate, qty, off, expected }) => {
  const tax = await corner.insert("tax_rates", { name: "Tax", rate });
  const dish = await corner.dish("Dish", price, { tax_rate_id: tax });
  const order = await openOrder();
  await addLine(order.id, dish, qty);
  const discount = { p_order: order.id, p_amount: off, p_reason: "Regular" };
  expect(await failure(waiter.rpc("apply_discount", discount))).toBe(
    "Discounts require manager permission",
  );
  // 211 is more than the bill in each of the three cases, the largest of which is 210.
  expect(await failure(manager.rpc("apply_discount", { ...discount, p_amount: 211 }))).toBe(
    "Invalid discount amount",
  );
  await manager.rpc("apply_discount", discount).throwOnError();
  expect(await read("orders", order.id)).toMatchObject(expected);
});

test("a discount shrinks with the order and does not grow back", async () => {
  const dish = await corner.dish("Tea", 10);
  const order = await openOrder();
  const first = await addLine(order.id, dish, 3);
  await manager
    .rpc("apply_discount", { p_order: order.id, p_amount: 25, p_reason: "Late" })
    .throwOnError();
  // One tea at 10 is left under a discount of 25, so the discount is cut to 10 and the total stops
  // at 0. With two more teas the bill is 30, less the 10 that remain.
  await waiter.from("order_items").update({ qty: 1 }).eq("id", first.id).throwOnError();
  expect(await read("orders", order.id)).toMatchObject({ discount_total: "10.00", total: "0.00" });
  await addLine(order.id, dish, 2);
  expect(await read("orders", order.id)).toMatchObject({ discount_total: "10.00", total: "20.00" });
});

test("the order and its table follow the lines through the kitchen", async () => {
  const table = await corner.table("K1");
  // Two portions are in stock and three are ordered below. The stock then stops at 0 and does not
  // go negative, and the dish is taken off the menu.
  const dish = await corner.dish("Dal", 10, { stock_qty: 2 });
  const order = await openOrder({ table_id: table });
  // Order and table are read together as one text, so that a state of the one which does not fit
  // the other shows up.
  const state = async () => {
    const [row] = await back.sql(
      "select o.status, t.status as table from orders o join dining_tables t on t.id = o.table_id where o.id = $1",
      [order.id],
    );
    return Object.values(row ?? {}).join(" / ");
  };
  const kitchen = await corner.as("kitchen");
  const line = await addLine(order.id, dish, 3);
  // The line is still a draft. The kitchen can't work on what was not sent to it, nor send it
  // itself.
  expect(
    await failure(kitchen.rpc("set_item_status", { p_item: line.id, p_status: "ready" })),
  ).toBe("Item cannot change status");
  expect(await failure(kitchen.rpc("send_to_kitchen", { p_order: order.id }))).toBe(
    "Your role does not change orders",
  );
  expect((await waiter.rpc("send_to_kitchen", { p_order: order.id })).data).toBe(1);
  expect(await state()).toBe("placed / food_pending");
  expect(await read("menu_items", dish)).toMatchObject({ stock_qty: "0.00", available: false });

  // The station is given in capitals and still finds the line.
  await kitchen
    .rpc("set_order_items_status", {
      p_order_id: order.id,
      p_status: "ready",
      p_station: "KITCHEN",
    })
    .throwOnError();
  // The table keeps waiting for its food while the dishes are ready. It changes when they are
  // served.
  expect(await state()).toBe("ready / food_pending");
  await waiter.rpc("set_item_status", { p_item: line.id, p_status: "served" }).throwOnError();
  expect(await state()).toBe("served / served");
  // Taking a dish back from served must also empty its time of serving, or it would count as ready
  // and served at once.
  await kitchen.rpc("set_item_status", { p_item: line.id, p_status: "ready" }).throwOnError();
  expect(await read("order_items", line.id)).toMatchObject({ served_at: null, status: "ready" });

  await waiter.rpc("request_bill", { p_order: order.id }).throwOnError();
  const tea = await corner.dish("Chai", 5);
  await addLine(order.id, tea);
  // A dish sent after the bill was asked for goes to the kitchen, but neither the order nor the
  // table falls back to an earlier state.
  expect((await waiter.rpc("send_to_kitchen", { p_order: order.id })).data).toBe(1);
  expect(await state()).toBe("bill_requested / bill_requested");
});

test("who approves guests' dishes sends those that he has read, and none that a colleague is typing", async () => {
  const order = await openOrder();
  const dish = await corner.dish("Idli", 40);
  const known = await addLine(order.id, dish);
  const typed = await addLine(order.id, dish);
  // Only the lines named here are sent. The other draft came in beside them and may not be
  // finished yet.
  const approval = { p_order: order.id, p_lines: [known.id] };
  expect((await waiter.rpc("send_to_kitchen", approval)).data).toBe(1);
  expect(await read("order_items", known.id)).toMatchObject({ status: "new" });
  expect(await read("order_items", typed.id)).toMatchObject({ status: "draft" });
});

test("clients write neither amounts nor states nor sent lines", async () => {
  const dish = await corner.dish("Thali", 100);
  const order = await openOrder();
  const line = await addLine(order.id, dish, 2);
  // Both helpers write straight to the tables, as any client could, and not through the functions
  // made for these actions.
  const orders = (patch: Record<string, unknown>) =>
    failure(waiter.from("orders").update(patch).eq("id", order.id));
  const lines = (patch: Record<string, unknown>) =>
    failure(waiter.from("order_items").update(patch).eq("id", line.id));

  expect(await lines({ unit_price: 1 })).toBe("The price of an item comes from the menu");
  expect(await lines({ status: "void" })).toMatch(/own actions/);
  expect(await orders({ total: 1 })).toMatch(/own actions/);
  expect(await orders({ status: "paid" })).toBe(
    "The state of an order follows from its lines and payments",
  );
  await waiter.rpc("send_to_kitchen", { p_order: order.id }).throwOnError();
  // Once sent, the quantity is fixed, since the kitchen may be cooking it. Note, seat and course
  // may still change.
  expect(await lines({ qty: 1 })).toMatch(/keep their quantity/);
  expect(await lines({ note: "No onions", seat: 2, course: 2 })).toBe("");
  expect(await failure(waiter.from("order_items").delete().eq("id", line.id))).toBe(
    "Sent items are voided, not deleted",
  );
  expect(await orders({ status: "cancelled" })).toMatch(/void them first/);
  expect(await failure(waiter.from("orders").delete().eq("id", order.id))).toBe(
    "Orders are cancelled, not deleted",
  );
  // None of the refused writes left a trace: two dishes at 100, sent to the kitchen.
  expect(await read("orders", order.id)).toMatchObject({ total: "200.00", status: "placed" });
});

test("of an order's meta clients write its guests, beside what others have written there", async () => {
  // These fields say how an order was paid or where its rider is. Other parts of the program rely
  // on them, so they are dropped from what a client writes, both on insert and on update.
  const kiosk = { order_terminal: "kiosk-1", payment_status: "paid_online", rider_status: "here" };
  const order = await openOrder({
    meta: { ...kiosk, customer_name: "Asha", address: "Lake Road" },
  });
  expect(order.meta).toEqual({ customer_name: "Asha", address: "Lake Road" });
  const arriving = { rider_status: "arriving", pickup_otp: "4471", fired_courses: [1] };
  // Written with SQL, as the server would. The client's next write must leave these fields as they
  // are.
  await back.sql("update orders set meta = meta || $2 where id = $1", [
    order.id,
    JSON.stringify(arriving),
  ]);
  const write = (meta: unknown) => waiter.from("orders").update({ meta }).eq("id", order.id);
  // A client's meta is merged field by field: the new name replaces the old, null removes the
  // address, and a phone that is a list and not text is left out. The rider stays "arriving"
  // although the client says "here".
  await write({ customer_name: "Ravi", address: null, phone: ["1"], ...kiosk }).throwOnError();
  // Something that is not an object is ignored without an error.
  await write("nonsense").throwOnError();
  expect((await read("orders", order.id)).meta).toEqual({ ...arriving, customer_name: "Ravi" });
});

test("an order from the online store can be readied and handed over by plain writes", async () => {
  const dish = await corner.dish("Biryani", 120);
  // Inserted past the clients' rules, because a waiter can't open an order in the online channel.
  const order = await corner.insert("orders", {
    channel: "direct_online",
    meta: { payment_status: "paid_online", awaiting_staff_confirmation: true },
  });
  const kept = await addLine(order, dish);
  const move = (status: string) =>
    failure(waiter.from("orders").update({ status }).eq("id", order));
  expect(await move("paid")).toMatch(/follows from its lines and payments/);

  // Stands for staff accepting the order. Before that it could not be moved on by a plain write.
  await back.sql("update orders set meta = meta - 'awaiting_staff_confirmation' where id = $1", [
    order,
  ]);
  await waiter.rpc("send_to_kitchen", { p_order: order }).throwOnError();
  const lines = waiter.from("order_items").update({ status: "ready" }).eq("order_id", order);
  // Only lines that the kitchen has not finished are touched. Such a plain write must stamp the
  // time of readiness too, just as the function for it would.
  await lines.in("status", ["new", "preparing"]).throwOnError();
  expect((await read("order_items", kept.id)).ready_at).not.toBeNull();
  expect(await move("ready")).toBe("");
  // The mark paid_online in meta is not enough to close the order. It takes a row in payments.
  expect(await move("paid")).toBe("This order is not paid yet");
  // A dish that he paid for ran out.
  const payment = await corner.insert("payments", { order_id: order, method: "upi", amount: 150 });
  expect(await move("paid")).toBe("");
  const { data: owed } = await waiter.rpc("money_owed", { p_restaurant: corner.id }).throwOnError();
  expect(owed).toMatchObject([{ id: payment, amount: 30 }]);
  expect(await read("orders", order)).toMatchObject({ status: "paid", total: "120.00" });
  expect((await read("orders", order)).closed_at).not.toBeNull();
  // A closed order can't be opened again by a plain write.
  expect(await move("open")).toMatch(/follows from its lines and payments/);
});

test("an order typed in at the till can't pass for one that was paid elsewhere", async () => {
  const dish = await corner.dish("Lobster", 900);
  const insert = { restaurant_id: corner.id, channel: "swiggy" };
  expect(await failure(waiter.from("orders").insert(insert))).toMatch(/^Online orders come from/);

  // The waiter's meta describes an order from a delivery platform that is already paid. Such words
  // must not make it one: the channel decides, and that is refused above.
  const order = await openOrder({ meta: { aggregator: "swiggy", payment_mode: "prepaid" } });
  await addLine(order.id, dish);
  const meta = { aggregator: "swiggy" };
  await waiter.from("orders").update({ meta }).eq("id", order.id).throwOnError();
  const hand_over = { p_order_id: order.id, p_status: "paid" };
  expect(await failure(waiter.rpc("update_aggregator_order_status", hand_over))).toBe(
    "This is not an online order",
  );
});

test("an order that was paid online is neither dropped without a refund nor closed uncooked", async () => {
  const order = await corner.insert("orders", {
    channel: "direct_online",
    meta: {
      payment_status: "paid_online",
      original_paid_amount: 100,
      awaiting_staff_confirmation: true,
    },
  });
  // 100 was paid for this order, so it can't simply be cancelled; the money has to reach the list
  // of what is owed first.
  const cancel = waiter.from("orders").update({ status: "cancelled" }).eq("id", order);
  expect(await failure(cancel)).toBe(
    "This order has payments. Once its dishes are voided, “Close bill” puts the money on the list of what is owed",
  );
  const hand_over = { p_order_id: order, p_status: "paid" };
  // The order still waits for staff to accept it, so the platform's function can't hand it over
  // either.
  expect(await failure(waiter.rpc("update_aggregator_order_status", hand_over))).toMatch(
    /waits for its payment or for your confirmation/,
  );
});

test("no extra makes a dish cheaper than nothing, and a paid bill keeps its dishes", async () => {
  const dish = await corner.dish("Toast", 40);
  const group_id = await corner.insert("modifier_groups", { name: "Portion" });
  const half = await corner.insert("modifiers", { group_id, name: "Half", price_delta: -60 });
  await corner.offerExtras(dish, group_id);
  const order = await openOrder();
  const line = await addLine(order.id, dish);
  // 40 less 60 would be -20. The price stops at 0, or the line would take money off the other
  // dishes.
  expect(await addLine(order.id, dish, 1, { modifier_ids: [half] })).toMatchObject({
    unit_price: 0,
  });
  const tender = { p_order: order.id, p_method: "cash", p_amount: 40 };
  // The bill is 40 + 0, so this pays it in full and closes it.
  await waiter.rpc("pay_order", tender).throwOnError();
  // Also sent dishes, and also for a manager.
  const manager = await corner.as("manager");
  expect(await failure(manager.rpc("void_item", { p_item: line.id, p_reason: "Cold" }))).toBe(
    "Order is closed",
  );
  expect(await read("orders", order.id)).toMatchObject({ total: "40.00" });
});

test("a sent item is voided by a manager, or once on a manager's approval", async () => {
  const dish = await corner.dish("Lassi", 40);
  const order = await openOrder();
  const [draft, first, second] = [
    await addLine(order.id, dish),
    await addLine(order.id, dish),
    await addLine(order.id, dish),
  ];
  const void_ = (client: SupabaseClient, line: { id: string }, reason = "") =>
    failure(client.rpc("void_item", { p_item: line.id, p_reason: reason }));
  // A draft may be removed by a waiter without a reason, because the kitchen has not seen it. Once
  // sent, it takes a manager and a reason.
  expect(await void_(waiter, draft)).toBe("");
  await waiter.rpc("send_to_kitchen", { p_order: order.id }).throwOnError();
  expect(await void_(waiter, first, "Spilt")).toBe(
    "Voiding a sent item requires manager permission",
  );
  expect(await void_(manager, first)).toBe("A reason is required");
  expect(await void_(manager, first, "Spilt")).toBe("");
  // Voiding the same line again is accepted and does nothing: the audit log below has one entry
  // for it.
  expect(await void_(manager, first)).toBe("");

  const [waiterId, managerId] = [
    await back.userId("waiter-corner"),
    await back.userId("manager-corner"),
  ];
  // Writes an approval as if the manager had just given it to this waiter. It is tied to the order
  // and to the wording of the action.
  const approve = (action: string, bill = order.id) =>
    back.sql(
      `insert into action_approvals (restaurant_id, user_id, manager_id, action, order_id)
      values ($1, $2, $3, $4, $5)`,
      [corner.id, waiterId, managerId, action, bill],
    );
  // Neither of these two may count: one names another dish whose name merely ends in the same
  // word, the other belongs to another order.
  await approve("Void item: Mango Lassi");
  await approve("Void item: Lassi", (await openOrder()).id);
  expect(await void_(waiter, second, "Cold")).toMatch(/manager permission/);
  await approve("Void item: Lassi");
  // The third line has to be sent first. As a draft the waiter could void it without any approval,
  // and the refusal below would prove nothing.
  const third = await addLine(order.id, dish);
  await waiter.rpc("send_to_kitchen", { p_order: order.id }).throwOnError();
  expect(await void_(waiter, second, "Cold")).toBe("");
  // The approval was used up by the second line. One approval is good for one void.
  expect(await void_(waiter, third, "Cold")).toMatch(/manager permission/);
  expect(await read("orders", order.id)).toMatchObject({ total: "40.00" });
  // This reads the whole restaurant's log, so an earlier test that voids a sent dish in corner
  // would add entries here. The draft left none, and the second entry names the manager who
  // approved.
  const audit = await back.sql(
    "select payload from audit_log where action = 'order_item.void' and restaurant_id = $1 order by id",
    [corner.id],
  );
  expect(audit).toEqual([
    { payload: { name: "Lassi", qty: 1, amount: 40 } },
    { payload: { name: "Lassi", qty: 1, amount: 40, approved_by: managerId } },
  ]);
});

test("deleting a dish leaves the bills it stands on alone", async () => {
  const dish = await corner.dish("Special", 75);
  const order = await openOrder();
  await addLine(order.id, dish, 2);
  const before = await read("orders", order.id);
  await manager.from("menu_items").delete().eq("id", dish).throwOnError();
  // Not even touched: a popular dish stands on ten thousands of bills.
  expect(await read("orders", order.id)).toEqual(before);
  const lines = await back.sql("select name, menu_item_id from order_items where order_id = $1", [
    order.id,
  ]);
  expect(lines).toEqual([{ name: "Special", menu_item_id: null }]);
});

test("another restaurant's orders, lines and dishes do not exist", async () => {
  const dish = await corner.dish("Idli", 10, { stock_qty: 5 });
  const table = await corner.table("X1");
  const order = await openOrder();
  const line = await addLine(order.id, dish);
  const stranger = await other.as("manager");
  // The stranger is a manager, so his role would allow these actions at home. He is told that the
  // records do not exist, which gives away nothing about them.
  for (const [name, args, message] of [
    ["send_to_kitchen", { p_order: order.id }, "Order not found"],
    ["void_item", { p_item: line.id, p_reason: "x" }, "Item not found"],
    ["apply_discount", { p_order: order.id, p_amount: 1, p_reason: "x" }, "Order not found"],
    ["consume_stock", { p_item: dish, p_qty: 5 }, "This record does not exist"],
    [
      "set_menu_item_availability",
      { p_item_id: dish, p_available: false },
      "This record does not exist",
    ],
  ] as const) {
    expect(await failure(stranger.rpc(name, args)), name).toBe(message);
  }
  // A stranger's own restaurant with a foreign table or order fails at the foreign key, as both
  // have to belong to the same restaurant.
  expect(
    await failure(stranger.from("orders").insert({ restaurant_id: other.id, table_id: table })),
  ).toMatch(/foreign key/);
  expect(
    await failure(
      stranger.from("order_items").insert({
        order_id: order.id,
        restaurant_id: other.id,
        menu_item_id: await other.dish("Pho", 1),
      }),
    ),
  ).toMatch(/foreign key/);
});

test("courses fire one by one, and a round can be repeated at today's price", async () => {
  const dish = await corner.dish("Momos", 10);
  const order = await openOrder();
  await addLine(order.id, dish, 1);
  await addLine(order.id, dish, 2, { course: 2, note: "Steamed" });
  // Firing course 2 sends its one line and leaves the line of the first course a draft.
  expect((await waiter.rpc("fire_course", { p_order_id: order.id, p_course: 2 })).data).toBe(1);
  await back.sql("update menu_items set price = 12 where id = $1", [dish]);
  // The id of the first new line is chosen by the client. Sending the same request twice, as after
  // a lost answer, finds that id taken and adds nothing the second time.
  const again = { p_order_id: order.id, p_first_line: crypto.randomUUID() };
  expect((await waiter.rpc("repeat_round", again)).data).toBe(1);
  expect((await waiter.rpc("repeat_round", again)).data).toBe(0);
  const lines = await back.sql(
    "select qty, status, unit_price::float as price, note from order_items where order_id = $1 order by created_at, price",
    [order.id],
  );
  // The repeated line copies the quantity and note of the round that was sent, but costs 12. The
  // line from before the price change stays at 10.
  expect(lines).toEqual([
    { qty: 1, status: "draft", price: 10, note: null },
    { qty: 2, status: "new", price: 10, note: "Steamed" },
    { qty: 2, status: "draft", price: 12, note: "Steamed" },
  ]);
});

test("a bill and the kitchen list dishes in the order in which they were chosen", async () => {
  const names = Array.from({ length: 25 }, (_, place) => `Dish ${place + 1}`);
  const lines: { menu_item_id: string; qty: number }[] = [];
  for (const name of names) lines.push({ menu_item_id: await corner.dish(name, 10), qty: 1 });
  const order = await openOrder();
  const place = { order_id: order.id, restaurant_id: corner.id };
  // All lines go in with one statement. Postgres's now() stands still within a transaction, so
  // times taken from it would be equal and could not keep the order.
  const entered = waiter.from("order_items").insert(lines.map((line) => ({ ...line, ...place })));
  await entered.throwOnError();
  await waiter.rpc("send_to_kitchen", { p_order: order.id }).throwOnError();
  const board = { p_restaurant: corner.id };
  const { data: tickets } = await manager.rpc("kitchen_orders", board).throwOnError();
  const ticket = tickets.find(({ id }: { id: string }) => id === order.id);
  expect(ticket.lines.map(({ name }: { name: string }) => name)).toEqual(names);

  await waiter.rpc("repeat_round", { p_order_id: order.id }).throwOnError();
  // Read as text, the times keep their microseconds. As JavaScript dates they would be cut to
  // milliseconds and could look the same.
  const times =
    "select name, created_at::text as at from order_items where order_id = $1 order by created_at";
  const bill = await back.sql<{ name: string; at: string }>(times, [order.id]);
  expect(bill.map(({ name }) => name)).toEqual([...names, ...names]);
  // 25 lines and their 25 repeats need 50 different times, or sorting by time could swap two of
  // them.
  expect(new Set(bill.map(({ at }) => at)).size).toBe(bill.length);
});

test("opening the till clears stray orders and spares those in use", async () => {
  const table = await corner.table("C1");
  // Moves the opening of an order into the past. The clean-up goes by age, and the test does not
  // wait.
  const aged = (interval: string, id: string) =>
    back.sql(`update orders set opened_at = now() - $1::interval where id = $2`, [interval, id]);
  const stray = await openOrder({ channel: "takeaway" });
  const fresh = await openOrder({ channel: "takeaway" });
  const seated = await openOrder({ table_id: table });
  const parked = await openOrder({ channel: "takeaway" });
  await waiter.rpc("hold_order", { p_order_id: parked.id, p_is_held: true, p_note: "Asha" });
  // Holding the order again without a note must not wipe the first note, which is checked below.
  await waiter.rpc("hold_order", { p_order_id: parked.id, p_is_held: true });
  // fresh is left out here: it is as empty as stray, and only its age spares it.
  for (const order of [stray, seated, parked]) await aged("1 hour", order.id);
  await waiter.rpc("cleanup_empty_orders", { p_restaurant: corner.id }).throwOnError();
  const status = async (order: { id: string }) => (await read("orders", order.id)).status;
  expect(await Promise.all([stray, fresh, seated, parked].map(status))).toEqual([
    "cancelled",
    "open",
    "open",
    "open",
  ]);
  expect(await read("orders", parked.id)).toMatchObject({ notes: "Asha", is_held: true });
  // After an hour the table saved its empty order. After 4 hours it no longer does, and the table
  // is free again.
  await aged("4 hours", seated.id);
  await waiter.rpc("cleanup_empty_orders", { p_restaurant: corner.id }).throwOnError();
  expect(await read("dining_tables", table)).toMatchObject({ status: "free" });
});

test("points spent on a bill go back to the guest who leaves it", async () => {
  const dish = await corner.dish("Platter", 100);
  const order = await openOrder();
  await addLine(order.id, dish);
  const asha = await corner.insert("customers", { name: "Asha", points: 60 });
  const ravi = await corner.insert("customers", { name: "Ravi", points: 70 });
  const attach = (p_customer: string) =>
    failure(waiter.rpc("set_order_customer", { p_order: order.id, p_customer }));
  expect(await attach(asha)).toBe("");
  expect(await attach(await other.insert("customers", { name: "Stranger" }))).toBe(
    "This guest does not exist",
  );
  const spend = () =>
    waiter.rpc("redeem_points", { p_order: order.id, p_points: 30 }).throwOnError();
  await spend();
  expect(await read("customers", asha)).toMatchObject({ points: 30 });
  // 30 points take 30 off the bill of 100.
  expect(await read("orders", order.id)).toMatchObject({ total: "70.00" });
  // Putting another guest on the order gives Asha her 30 points back and takes the discount off
  // again. Otherwise Ravi would enjoy what she paid for.
  expect(await attach(ravi)).toBe("");
  expect(await read("customers", asha)).toMatchObject({ points: 60 });
  expect(await read("orders", order.id)).toMatchObject({
    customer_id: ravi,
    total: "100.00",
    loyalty_points_used: 0,
  });
  await spend();
  // Cancelling returns points as well: Ravi has spent 30 of his 70 and ends with 70 again.
  await waiter.from("orders").update({ status: "cancelled" }).eq("id", order.id).throwOnError();
  expect(await read("customers", ravi)).toMatchObject({ points: 70 });
});
