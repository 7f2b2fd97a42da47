/*
 * Tests that loyalty points are neither lost nor made when restaurants begin or stop sharing them.
 * Guests get points through the same calls that a manager uses, then the chain syncs, outlets join
 * or leave, or a programme is paused, and two queries compare the balances with the ledger. The
 * backend and the chain are shared and the tests build on one another's state. The first test has
 * to start on a database without points, as it checks totals over all balances. At the end, random
 * but repeatable stories play the same rules on groups of three restaurants.
 */
import { readFileSync } from "node:fs";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { seededRandom } from "./expected-totals";
import { sampleChain } from "./sample-chain";
import { sampleRestaurant } from "./sample-restaurant";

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
  // The helper that links outlets saves them as ada, so she gets the platform role here.
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
    await back.userId("ada"),
  ]);
});
afterAll(() => back.close());

/**
 * There is no welcome bonus, so a sync adds no points of its own and the totals before and after
 * can be compared exactly.
 */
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
  // The guest starts at 0 and gets the points through adjust_points, so that the ledger explains
  // the balance. Points written straight into the row would have no entry there.
  const id = await place.insert("customers", { name: phone, phone, points: 0 });
  const manager = await place.as("manager");
  const args = { p_customer: id, p_delta: points, p_reason: "Gift" };
  await manager.rpc("adjust_points", args).throwOnError();
  return id;
}
/**
 * Returns the points in the order of the ids. A guest whose own figure differs from that of his
 * balance is dropped by the join, so a mismatch shows as a list that is too short. Guests who
 * share a balance each show its full amount.
 */
const pointsOf = async (...ids: string[]) =>
  (
    await back.sql<{ points: number }>(
      `select c.points from unnest($1::uuid[]) with ordinality asked (id, place) join customers c on c.id = asked.id
      join loyalty_balances b on b.id = c.balance_id and b.points = c.points order by place`,
      [ids],
    )
  ).map(({ points }) => points);
/**
 * Sums balances and not guests, so a shared balance counts once. The flag is true only if the
 * ledger entries of each balance add up to its points.
 */
const inCirculation = async () => {
  const [row] = await back.sql(
    `select sum(points)::int as points, bool_and(points = (
      select coalesce(sum(delta), 0) from loyalty_ledger where balance_id = b.id)) as is_told from loyalty_balances b`,
  );
  return row;
};
/**
 * Puts a place under the given head, or takes it out of its chain when the head is null.
 */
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
  // This is the same number as above without the country code, so both records must come to share
  // one balance: 300 + 50 = 350.
  const same = await guest(south, "98200 00001", 50);
  const other = await guest(south, "98200 00002", 40);
  expect(await inCirculation()).toEqual({ points: 390, is_told: true });

  await sync();
  expect(await pointsOf(regular, same, other)).toEqual([350, 350, 40]);
  expect(await inCirculation()).toEqual({ points: 390, is_told: true });
  // A second sync must not add up the same points again.
  await sync();
  expect(await inCirculation()).toEqual({ points: 390, is_told: true });

  // A place that the chain takes over brings its guests, and its own programme ends.
  const { hq: late } = await sampleChain(back, "Late", []);
  // It was made as the head of a chain, and becomes a plain restaurant before it can join another
  // one as an outlet.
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
  // He had 300 from the north but only 260 are left, so the north takes all of them and the other
  // two records stand at 0. With the 40 of the other guest that makes 300.
  expect(await pointsOf(regular, same, third)).toEqual([260, 0, 0]);
  expect(await inCirculation()).toEqual({ points: 300, is_told: true });
  await link(north, chain.hq.id);
  expect(await pointsOf(regular, same, third)).toEqual([260, 260, 260]);
  await link(late, null);
  // The late place brought 10 and takes 10, and the other 250 stay with the chain.
  expect(await pointsOf(regular, third)).toEqual([250, 10]);

  // The programme ends for all of them, and each outlet notices with its next guest.
  await back.sql("update loyalty_programs set status = 'paused'");
  for (const place of [north, south]) {
    const manager = await place.as("manager");
    await manager.rpc("get_active_restaurant_loyalty", { p_restaurant: place.id }).throwOnError();
  }
  // 250 and 10 of the regular and 40 of the other guest: the split moves points but doesn't change
  // the sum.
  expect(await inCirculation()).toEqual({ points: 300, is_told: true });
  const [atNorth = 0, atSouth = 0] = await pointsOf(regular, same);
  // How the 250 are divided isn't fixed here, only that nothing is missing or counted twice.
  expect(atNorth + atSouth).toBe(250);
  await back.sql("update loyalty_programs set status = 'active'");
  await sync();
  expect(await pointsOf(regular, same, other)).toEqual([250, 250, 40]);
});

test("points that are out on a bill, or earned with one, find their way after the change", async () => {
  const manager = await north.as("manager");
  await back.sql("update loyalty_programs set status = 'paused'");
  // While the programmes are paused, this guest's points lie outside the chain's shared ones, and
  // the sync below has to take them in.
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
  // The points must be out on the bill before the sync, because the test is about the balance
  // changing while they are away.
  await manager.rpc("redeem_points", { p_order: order.id, p_points: 60 }).throwOnError();
  expect(await pointsOf(id)).toEqual([20]);
  await back.sql("update loyalty_programs set status = 'active'");
  await sync();
  await manager.rpc("clear_redeemed_points", { p_order: order.id }).throwOnError();
  // 20 that stayed and 60 from the bill, all on the balance the guest has now. Had the 60 gone to
  // the old one, this would show 20.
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
  // The column goes once, before the loop, so the second run meets the database just as the first
  // has left it.
  await back.sql("alter table franchise_lot_recalls drop column takes_off_sale");
  // The first run brings the 500 back, 70 + 500 = 570. The second must find nothing more to move,
  // or there would be 1070.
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
  // The corrected guest once had the regular's number, but the migration mustn't take that as a
  // claim to the points left behind.
  expect(await pointsOf(other)).toEqual([0]);
});

const sum = (all: readonly number[]) => all.reduce((one, other) => one + other, 0);

/** Three restaurants share points, and correct their guests' numbers each for itself. */
async function playGroup(seed: number) {
  // All choices come from the seed, so a story that fails can be played again step by step.
  const { pick, chance, number } = seededRandom(seed);
  const places: Outlet[] = [];
  for (const name of ["A", "B", "C"]) places.push(await sampleRestaurant(back, `${name}${seed}`));
  const restaurants = places.map(({ id }) => id);
  // The welcome bonus is 0 here too, so gifts are the only source of points in a story.
  const [program] = await back.sql<{ id: string }>(
    `with program as (insert into loyalty_programs (name, program_type, welcome_bonus_points)
      values ('Group', 'restaurant_group', 0) returning id)
    insert into loyalty_program_restaurants select id, r from program, unnest($1::uuid[]) r returning program_id as id`,
    [restaurants],
  );
  // Four numbers for three restaurants make it likely that guests meet under the same one. The
  // seed is part of the number, so stories don't mix: seed 3 gives +91 9800003 001 to 004.
  const anyPhone = () => `+91 98${String(seed).padStart(5, "0")} 00${number(1, 4)}`;
  // A restaurant takes in a change of the group when it next asks for its programme. The order is
  // drawn anew, since the result mustn't depend on who asks first. Sorting a copy keeps the places
  // in line with the indexes in the log.
  const notice = async () => {
    for (const place of [...places].sort(() => number(-1, 1) || 1)) {
      const manager = await place.as("manager");
      await manager.rpc("get_active_restaurant_loyalty", { p_restaurant: place.id }).throwOnError();
    }
  };
  await notice();
  // The field given holds what a record got at its own place. It stays with the record when the
  // phone changes, and is what the guest should have there once the group ends.
  const records: { id: string; place: Outlet; phone: string; given: number }[] = [];
  const log: string[] = [];
  const isTaken = (place: Outlet, phone: string) =>
    records.some((record) => record.place === place && record.phone === phone);
  // Other tests and stories have left points in the database, so the totals are counted from here.
  const before = Number((await inCirculation())?.points);
  let spent = 0;
  for (let step = 0; step < 24; step++) {
    const record = pick(records);
    // Up to step 12 the last entry is false, which falls through to the final branch and acts like
    // another "end". Spending starts at step 13, so a story has time to end its group while the
    // exact shares are still known.
    const what = pick(["new", "gift", "gift", "number", "number", "end", step > 12 && "spend"]);
    if (what === "new" || !record) {
      // The first gifts are 1, 10, 100 and so on, up to 100000 for the sixth record, so a wrong
      // sum hints at whose points went astray.
      const [place, phone, given] = [pick(places), anyPhone(), 10 ** records.length];
      // One restaurant can't have two records with the same number. The step is used up without a
      // change.
      if (records.length === 6 || isTaken(place, phone)) continue;
      log.push(`${records.length} is new at ${places.indexOf(place)} with ${phone}: ${given}`);
      records.push({ id: await guest(place, phone, given), place, phone, given });
    } else if (what === "gift") {
      const gift = { p_customer: record.id, p_delta: record.given, p_reason: "Gift" };
      await (await record.place.as("manager")).rpc("adjust_points", gift).throwOnError();
      // The gift equals what he had been given so far, so the amount doubles: 100, then 200, then
      // 400.
      record.given *= 2;
      log.push(`${records.indexOf(record)} gets ${gift.p_delta}`);
    } else if (what === "number") {
      const phone = anyPhone();
      if (isTaken(record.place, phone)) continue;
      record.phone = phone;
      const manager = await record.place.as("manager");
      await manager.from("customers").update({ phone }).eq("id", record.id).throwOnError();
      log.push(`${records.indexOf(record)} has ${phone}`);
    } else if (what === "spend") {
      // This is the whole shared balance, so a guest may spend points that another restaurant
      // gave.
      const [held = 0] = await pointsOf(record.id);
      if (held === 0) continue;
      const spending = { p_customer: record.id, p_delta: -number(1, held), p_reason: "Spent" };
      await (await record.place.as("manager")).rpc("adjust_points", spending).throwOnError();
      // The change is negative, so subtracting it makes the amount spent grow.
      spent -= spending.p_delta;
      log.push(`${records.indexOf(record)} spends ${-spending.p_delta}`);
    } else if (chance(0.5)) {
      await back.sql("update loyalty_programs set status = 'paused' where id = $1", [program?.id]);
      await notice();
      log.push("the group ends");
      const parts = records.map(({ given }) => given);
      const story = `story ${seed}\n${log.join("\n")}`;
      const found = await pointsOf(...records.map(({ id }) => id));
      // Once something is spent, the share of each record depends on how the rest is divided, and
      // only the sum below can be foretold.
      if (spent === 0) expect(found, story).toEqual(parts);
      expect(sum(found), story).toBe(sum(parts) - spent);
      await back.sql("update loyalty_programs set status = 'active' where id = $1", [program?.id]);
      await notice();
      log.push("and begins again");
    }
    // This holds after each step that changed something, whether the group is sharing or not: what
    // was there before, plus all gifts, minus what was spent.
    const points = before + sum(records.map(({ given }) => given)) - spent;
    const story = `story ${seed}\n${log.join("\n")}`;
    expect(await inCirculation(), story).toEqual({ points, is_told: true });
  }
}

test("when a group ends, each restaurant's guest has what he got there, under whatever number", async () => {
  // By default the seeds 1 to 6 are played. With FIRST_STORY=17 and STORIES=1 only story 17 runs,
  // the number that a failure prints.
  const first = Number(process.env.FIRST_STORY ?? 1);
  for (let n = 0; n < Number(process.env.STORIES ?? 6); n++) await playGroup(first + n);
}, 600_000);
