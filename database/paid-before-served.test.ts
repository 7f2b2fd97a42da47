/*
 * Checks against a test backend which paid orders a waiter still has to serve, and what takes an
 * order off that list. Both tests use one backend and one restaurant, set up once, so orders of
 * the first are still in the database during the second. They make their orders through paidOrder,
 * then shift closing times by SQL instead of waiting, and compare what the waiter's list and the
 * kitchen's board return.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let soup: string;

beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  soup = await place.dish("Soup", 100);
});
afterAll(() => back.close());

/**
 * Orders one soup per status and pays for them all by card: three statuses give three soups and a
 * payment of 300. Fields in more override the takeaway default.
 */
async function paidOrder(statuses: string[], more: Record<string, unknown>) {
  const till = await place.as("cashier");
  const order = await place.insert("orders", { channel: "takeaway", ...more });
  const lines: string[] = [];
  for (const _ of statuses)
    lines.push(await place.insert("order_items", { order_id: order, menu_item_id: soup }));
  await till.rpc("send_to_kitchen", { p_order: order }).throwOnError();
  // The item ids were pushed in the order of statuses, so index n means the same dish in both.
  for (const [n, p_status] of statuses.entries())
    await till.rpc("set_item_status", { p_item: lines[n], p_status }).throwOnError();
  const p_amount = 100 * statuses.length;
  await till.rpc("pay_order", { p_order: order, p_method: "card", p_amount }).throwOnError();
  return order;
}

test("who paid early still waits for food, until it is served or they have left", async () => {
  const [waiter, cook] = [await place.as("waiter"), await place.as("kitchen")];
  const waiting = async () =>
    (await waiter.rpc("paid_orders_to_serve", { p_restaurant: place.id }).throwOnError()).data;
  const table = await place.table("T1");
  const [dinner, bag, yesterday] = [
    await paidOrder(["served", "ready", "preparing"], { channel: "dine_in", table_id: table }),
    await paidOrder(["ready"], {}),
    await paidOrder(["new"], {}),
  ];
  await paidOrder(["served"], {});
  await back.sql("update orders set closed_at = closed_at - interval '1 day' where id = $1", [
    yesterday,
  ]);
  // The arrays must match in length, so this also proves that the served and the day-old order are
  // absent. The bag comes first though dinner was paid earlier. Dinner names two of its three
  // soups, as one is served.
  expect(await waiting()).toMatchObject([
    { id: bag, table_id: null, dishes: "1× Soup", is_ready: true },
    { id: dinner, table_id: table, dishes: "1× Soup, 1× Soup", is_ready: false },
  ]);

  await waiter.rpc("hand_over_order", { p_order: bag }).throwOnError();
  expect(await waiting()).toMatchObject([{ id: dinner }]);

  expect((await cook.rpc("guests_have_left", { p_table: table })).error?.message).toBe(
    "Your role does not free tables",
  );
  await waiter.rpc("guests_have_left", { p_table: table }).throwOnError();
  expect(await waiting()).toEqual([]);
  // The cook decides about the dish that is on the fire.
  const { data: board } = await cook.rpc("kitchen_orders", { p_restaurant: place.id });
  // The soup that was ready has left the board with the guests; only the one in preparation stays.
  expect(board).toMatchObject([
    { id: dinner, meta: { guests_left: true }, lines: [{ status: "preparing" }] },
  ]);

  const stranger = await back.as("stranger");
  expect((await stranger.rpc("guests_have_left", { p_table: table })).error?.code).toBe("P0002");
  expect((await stranger.rpc("hand_over_order", { p_order: bag })).error?.message).toBe(
    "Order not found",
  );
  expect((await stranger.rpc("paid_orders_to_serve", { p_restaurant: place.id })).data).toEqual([]);
});

test("who pays minutes before the business day ends still gets his food", async () => {
  const [waiter, cook] = [await place.as("waiter"), await place.as("kitchen")];
  const order = await paidOrder(["new"], {});
  await back.sql("update orders set closed_at = closed_at - interval '10 minutes' where id = $1", [
    order,
  ]);
  // The day began five minutes ago and the order was closed ten minutes ago, so it belongs to the
  // day before.
  await back.sql(
    `update restaurants set business_day_start = ((now() - interval '5 minutes') at time zone timezone)::time
    where id = $1`,
    [place.id],
  );
  await back.sql("update restaurant_counters set day_ends_at = now() where restaurant_id = $1", [
    place.id,
  ]);
  const call = { table_id: await place.table("C1"), reason: "bill" };
  // PostgreSQL reads both words as timestamps: midnight of the day before, and the present moment.
  for (const created_at of ["yesterday", "now"]) {
    await place.insert("service_calls", { ...call, created_at });
  }
  // The new day's first order.
  await place.insert("orders", { channel: "takeaway" });
  const calls = "select status from service_calls where restaurant_id = $1 order by created_at";
  expect(await back.sql(calls, [place.id])).toEqual([{ status: "done" }, { status: "open" }]);
  const board = await cook.rpc("kitchen_orders", { p_restaurant: place.id }).throwOnError();
  // The first test's dinner may still be on this board, so the check looks for one order and not
  // for the whole list.
  expect(board.data).toContainEqual(expect.objectContaining({ id: order }));
  const bags = await waiter.rpc("paid_orders_to_serve", { p_restaurant: place.id }).throwOnError();
  expect(bags.data).toContainEqual(expect.objectContaining({ id: order }));
});
