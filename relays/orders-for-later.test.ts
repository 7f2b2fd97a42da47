/*
 * Runs the worker for orders given hours ahead against a real test database, and judges it by what
 * the kitchen then has to cook. One back end and one cookDue serve the whole file, so a pass in a
 * later test also sees what earlier tests left; each test therefore makes its own restaurants and
 * ends with its orders sent. A pass first asks which orders are due, then sends them side by side,
 * and notes those that failed.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "../database/sample-restaurant";
import type { CallFunction } from "./back-end";
import { ordersForLater } from "./orders-for-later";

let back: TestBackend;
let cookDue: () => Promise<void>;
beforeAll(async () => {
  back = await openTestBackend();
  // Must be the same word that cookDue hands to ordersForLater, or the back end doesn't take the
  // worker for its own.
  await back.sql("insert into platform_secrets values ('mail_relay', 'secret')");
  const call: CallFunction = async (_, name, args) => {
    const { data, error } = await back.anon.rpc(name, args);
    // A database error comes back as an answer with status 400, not as an exception, as it would
    // over HTTP.
    return Response.json(error ?? data, { status: error ? 400 : 200 });
  };
  cookDue = () => ordersForLater(call, "secret")("live");
});
afterAll(() => back.close());

type Place = Awaited<ReturnType<typeof sampleRestaurant>>;

/** Orders that were given hours ago, for now. */
const orderForNow = (place: Place, dish: string, count = 1) =>
  back.sql<{ id: string }>(
    `with due as (
      insert into orders (restaurant_id, channel, status, meta)
      select $1, 'swiggy', 'placed', jsonb_build_object('cook_at', now() - interval '1 minute') from generate_series(1, $3) returning id)
    insert into order_items (restaurant_id, order_id, menu_item_id, qty) select $1, id, $2, 1 from due returning order_id as id`,
    [place.id, dish, count],
  );
/**
 * The query selects no columns: only the number of rows matters.
 */
const countCooking = async (place: Place) => {
  const sent = "select from order_items where restaurant_id = $1 and status = 'new'";
  return (await back.sql(sent, [place.id])).length;
};

test("a restaurant whose thousands are due at once keeps no other's order from the kitchen", async () => {
  const busy = await sampleRestaurant(back, "Busy");
  const calm = await sampleRestaurant(back, "Calm");
  await orderForNow(busy, await busy.dish("Dal", 5), 15);
  await orderForNow(calm, await calm.dish("Soup", 5));
  await cookDue();
  // Of the fifteen due at Busy one pass takes ten, and Calm's single order goes along in the same
  // pass. The second pass brings the remaining five: 10 + 5 = 15.
  expect([await countCooking(busy), await countCooking(calm)]).toEqual([10, 1]);
  await cookDue();
  expect([await countCooking(busy), await countCooking(calm)]).toEqual([15, 1]);
});

test("an order that can't be sent waits for its own staff, is tried again more seldom, and holds up nobody", async () => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const place = await sampleRestaurant(back, "Broken");
  const neighbour = await sampleRestaurant(back, "Neighbour");
  const dish = await place.dish("Dal", 5);
  const [order] = await orderForNow(place, dish);
  await orderForNow(neighbour, await neighbour.dish("Soup", 5));
  await back.sql(`create function break_dal() returns trigger language plpgsql as $$
    begin raise exception 'The pot is too small'; end $$`);
  // Fires for this one dish, so the neighbour's soup goes through while the dal fails.
  await back.sql(`create trigger break_dal before update of status on order_items
    for each row when (new.menu_item_id = '${dish}') execute function break_dal()`);
  const meta = async () =>
    (await back.sql<{ meta: object }>("select meta from orders where id = $1", [order?.id]))[0]
      ?.meta;
  // Makes the order due again and answers how long it would still have waited. The subquery reads
  // the row as it was before this update, so it sees the old next_at. Only the minute field is
  // taken: a wait of 1:59 gives 1, one of 0:59 gives 0.
  const comeBack = () =>
    back.sql<{ wait: number }>(
      `update begun_work set next_at = now() where subject = $1
      returning (select extract(minute from next_at - now())::float from begun_work where subject = $1) as wait`,
      [order?.id],
    );

  await cookDue();
  expect(await countCooking(neighbour)).toBe(1);
  expect(await meta()).toMatchObject({
    awaiting_acceptance: true,
    partner_faults: [{ reason: "not_cooked", why: "The pot is too small" }],
  });
  expect(log).toHaveBeenCalledTimes(1);
  // The next try lies ahead, so a pass straight away leaves the order alone and logs nothing new.
  await cookDue();
  expect(log).toHaveBeenCalledTimes(1);

  await comeBack();
  await cookDue();
  expect(log).toHaveBeenCalledTimes(2);
  // Serves twice: it reads the wait after the second failure and makes the order due for the third
  // try below.
  const [second] = await comeBack();
  expect(second?.wait).toBeGreaterThanOrEqual(1);

  await back.sql("drop trigger break_dal on order_items");
  await cookDue();
  expect(await countCooking(place)).toBe(1);
  // An exact comparison: cook_at and awaiting_acceptance must be gone too, and the list of faults
  // emptied.
  expect(await meta()).toEqual({ partner_faults: [] });
  expect(await back.sql("select from begun_work")).toEqual([]);
  log.mockRestore();
});

test("a dish goes to the kitchen whatever nonsense stands in its recipe or on the shelf", async () => {
  const place = await sampleRestaurant(back, "Nonsense", { inventory_enabled: true });
  const dish = await place.dish("Curry", 5);
  const shelf = await place.insert("stock_items", { name: "Rice", unit: "g", qty: -99_999_000 });
  const manager = await place.as("manager");
  const recipe = { restaurant_id: place.id, menu_item_id: dish, stock_item_id: shelf };
  const { error } = await manager.from("recipes").insert({ ...recipe, qty: 99_999_999 });
  // The limit for one ingredient lies between the 1,000,000 accepted below and this amount.
  expect(error?.message).toMatch(/^No dish takes so much of one ingredient/);
  await manager
    .from("recipes")
    .insert({ ...recipe, qty: 1_000_000 })
    .throwOnError();
  await orderForNow(place, dish, 3);
  await cookDue();
  // Three portions ask for 3,000,000 g from a shelf that is already at −99,999,000. The kitchen
  // gets them all the same.
  expect(await countCooking(place)).toBe(3);
  const delivery = { p_item: shelf, p_delta: 1e12, p_reason: "purchase" };
  // A person who enters such a number is refused, in words he can read, on the same shelf that
  // didn't stop the kitchen.
  expect((await manager.rpc("adjust_stock", delivery)).error?.message).toBe(
    "One of these numbers is too large, or leads to one that is.",
  );
});
