import { readFileSync } from "node:fs";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";

let back: TestBackend;
let chain: Awaited<ReturnType<typeof sampleChain>>;
let hq: Awaited<ReturnType<TestBackend["as"]>>;
type Outlet = (typeof chain)["hq"];
let north: Outlet;
let south: Outlet;
beforeAll(async () => {
  back = await openTestBackend();
  chain = await sampleChain(back);
  [north, south] = chain.outlets as [Outlet, Outlet];
  hq = await chain.hq.as("franchise_admin");
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
    await back.userId("ada"),
  ]);
});
afterAll(() => back.close());

const sync = () =>
  hq
    .rpc("sync_franchise_loyalty_to_outlets", {
      p_franchisor_id: chain.hq.id,
      p_program_name: "Chain Club",
      p_earn_per_100: 10,
      p_redeem_value: 1,
      p_min_redeem: 1,
      p_welcome_bonus: 0,
    })
    .throwOnError();

/** A guest of one place, with exactly these points. */
async function guest(place: Outlet, phone: string, points: number) {
  const id = await place.insert("customers", { name: phone, phone, points: 0 });
  const manager = await place.as("manager");
  const args = { p_customer: id, p_delta: points, p_reason: "Gift" };
  await manager.rpc("adjust_points", args).throwOnError();
  return id;
}
const pointsOf = async (...ids: string[]) =>
  (
    await back.sql<{ points: number }>(
      `select c.points from unnest($1::uuid[]) with ordinality asked (id, place) join customers c on c.id = asked.id
      join loyalty_balances b on b.id = c.balance_id and b.points = c.points order by place`,
      [ids],
    )
  ).map(({ points }) => points);
const inCirculation = async () => {
  const [row] = await back.sql(
    `select sum(points)::int as points, bool_and(points = (
      select coalesce(sum(delta), 0) from loyalty_ledger where balance_id = b.id)) as is_told from loyalty_balances b`,
  );
  return row;
};
async function link(place: Outlet, head: string | null) {
  const [row] = await back.sql("select client_id, name from restaurants where id = $1", [place.id]);
  await (await back.as("ada"))
    .rpc("platform_save_outlet", {
      p_restaurant_id: place.id,
      p_client_id: row?.client_id,
      p_name: row?.name,
      p_account_type: head ? "franchisee" : "restaurant",
      p_parent_franchise_id: head,
      p_currency: "INR",
      p_timezone: "Asia/Kolkata",
    })
    .throwOnError();
}

test("guests keep their points when a chain begins to share them, when an outlet joins, and when it leaves", async () => {
  const regular = await guest(north, "+91 98200 00001", 300);
  const same = await guest(south, "98200 00001", 50);
  const other = await guest(south, "98200 00002", 40);
  expect(await inCirculation()).toEqual({ points: 390, is_told: true });

  await sync();
  expect(await pointsOf(regular, same, other)).toEqual([350, 350, 40]);
  expect(await inCirculation()).toEqual({ points: 390, is_told: true });
  await sync();
  expect(await inCirculation()).toEqual({ points: 390, is_told: true });

  // A place that the chain takes over brings its guests, and its own programme ends.
  const { hq: late } = await sampleChain(back, "Late", []);
  await back.sql("update restaurants set account_type = 'restaurant' where id = $1", [late.id]);
  const third = await guest(late, "9820000001", 10);
  await link(late, chain.hq.id);
  expect(await pointsOf(regular, same, third, other)).toEqual([360, 360, 360, 40]);

  // He spends in the south what he had from the north.
  const south1 = await south.as("manager");
  await south1.rpc("adjust_points", { p_customer: same, p_delta: -100, p_reason: "Spent" });
  expect(await pointsOf(regular, third)).toEqual([260, 260]);

  // Each takes along what he has from there, at most what is left.
  await link(north, null);
  expect(await pointsOf(regular, same, third)).toEqual([260, 0, 0]);
  expect(await inCirculation()).toEqual({ points: 300, is_told: true });
  await link(north, chain.hq.id);
  expect(await pointsOf(regular, same, third)).toEqual([260, 260, 260]);
  await link(late, null);
  expect(await pointsOf(regular, third)).toEqual([250, 10]);

  // The programme ends for all of them, and each outlet notices with its next guest.
  await back.sql("update loyalty_programs set status = 'paused'");
  for (const place of [north, south]) {
    const manager = await place.as("manager");
    await manager.rpc("get_active_restaurant_loyalty", { p_restaurant: place.id }).throwOnError();
  }
  expect(await inCirculation()).toEqual({ points: 300, is_told: true });
  const [atNorth = 0, atSouth = 0] = await pointsOf(regular, same);
  expect(atNorth + atSouth).toBe(250);
  await back.sql("update loyalty_programs set status = 'active'");
  await sync();
  expect(await pointsOf(regular, same, other)).toEqual([250, 250, 40]);
});

test("points that are out on a bill, or earned with one, find their way after the change", async () => {
  const manager = await north.as("manager");
  await back.sql("update loyalty_programs set status = 'paused'");
  const id = await guest(north, "9820000009", 80);
  const dish = await north.dish("Thali", 100);
  const { data: order } = await manager
    .from("orders")
    .insert({ restaurant_id: north.id, channel: "takeaway" })
    .select("id")
    .single()
    .throwOnError();
  await back.sql("update orders set customer_id = $2 where id = $1", [order.id, id]);
  const line = { order_id: order.id, restaurant_id: north.id, menu_item_id: dish, qty: 1 };
  await manager.from("order_items").insert(line).throwOnError();
  await manager.rpc("redeem_points", { p_order: order.id, p_points: 60 }).throwOnError();
  expect(await pointsOf(id)).toEqual([20]);
  await back.sql("update loyalty_programs set status = 'active'");
  await sync();
  await manager.rpc("clear_redeemed_points", { p_order: order.id }).throwOnError();
  expect(await pointsOf(id)).toEqual([80]);
});

test("what a sync of an older version left behind comes back, once", async () => {
  const id = await guest(north, "9820000011", 70);
  // It gave the guests new balances and left the points in the old ones.
  await back.sql(
    `with old as (insert into loyalty_balances (pool, guest, points) values ($2, $1::text, 500) returning id)
    insert into loyalty_ledger (restaurant_id, customer_id, balance_id, kind, delta) select $2, $1::uuid, id, 'earned', 500 from old`,
    [id, north.id],
  );
  const step = readFileSync(new URL("migrations/0100_late_outlets.sql", import.meta.url), "utf8");
  await back.sql("alter table franchise_lot_recalls drop column takes_off_sale");
  for (let run = 0; run < 2; run += 1) {
    await back.database.exec(step);
    expect(await pointsOf(id)).toEqual([570]);
  }
  expect(await inCirculation()).toMatchObject({ is_told: true });

  // Somebody was written down with a regular's number, and corrected. The regular is removed: his points are nobody's.
  await sync();
  const regular = await guest(north, "9820000021", 200);
  const other = await guest(south, "9820000021", 10);
  await back.sql("update customers set phone = '9820000022' where id = $1", [other]);
  await back.sql("delete from customers where id = $1", [regular]);
  await back.database.exec(step);
  expect(await pointsOf(other)).toEqual([0]);
});
