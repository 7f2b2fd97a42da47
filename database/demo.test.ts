/*
 * Checks two things against a real test backend: resetting a demo restaurant to its kept baseline,
 * and turning the ready-made demo into a copy with its own sign-ins. One backend, filled before
 * the tests, serves the reset tests, which share the venues map and compare snapshots taken with
 * content. The refusals compare before and after, so they don't depend on what the first test
 * leaves behind. The last test opens and closes a backend of its own.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { DEMO_PINS } from "../client/core/demo/pins";
import { READY_MADE, seedDemo } from "./seed";

let backend: TestBackend;
/**
 * Restaurant ids by the short names the tests use: demo, other and real.
 */
const venues: Record<string, string> = {};

beforeAll(async () => {
  backend = await openTestBackend();
  await backend.sql("insert into clients (name) values ('C')");
  // Two demo restaurants and a real one get the same staff, dish and order, so a reset that
  // reaches too far shows up in a neighbour of either kind.
  for (const [name, isDemo] of Object.entries({ demo: true, other: true, real: false })) {
    // The select yields a row per client, and the one client inserted above makes it exactly one
    // restaurant.
    const venue =
      "insert into restaurants (client_id, name, is_demo) select id, $1, $2 from clients returning id";
    const [row] = await backend.sql<{ id: string }>(venue, [name, isDemo]);
    venues[name] = row?.id ?? "";
    for (const [person, role] of Object.entries({ olga: "restaurant_admin", walt: "waiter" })) {
      const member = "insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)";
      await backend.sql(member, [await backend.userId(person), venues[name], role]);
    }
    await backend.sql("insert into menu_categories (restaurant_id, name) values ($1, 'Soups')", [
      venues[name],
    ]);
    // Restaurant and category both come from the category row, so the dish can't end up under
    // another restaurant's category.
    const dish =
      "insert into menu_items (restaurant_id, category_id, name, price) select restaurant_id, id, 'Dal', 120 from menu_categories where restaurant_id = $1";
    await backend.sql(dish, [venues[name]]);
    await backend.sql("insert into orders (restaurant_id, notes) values ($1, 'first')", [
      venues[name],
    ]);
  }
});
afterAll(() => backend.close());

/**
 * Name, menu and orders of one restaurant as a single row. Text and number are joined, so the
 * delivered state reads Dal120 and first1. With no dishes left, string_agg gives null, which tells
 * a lost menu from a kept one.
 */
const content = (venue: string) =>
  backend.sql(
    `select r.name, (select string_agg(i.name || i.price, ',') from menu_items i where i.restaurant_id = r.id) as menu,
       (select string_agg(o.notes || o.order_no, ',') from orders o where o.restaurant_id = r.id) as orders
     from restaurants r where r.id = $1`,
    [venues[venue]],
  );

test("a demo restaurant goes back to how it was delivered, and its evening is as fresh as then", async () => {
  await backend.sql("select keep_demo_baseline($1)", [venues.demo]);
  const delivered = await content("demo");
  // Delivered three days ago, with an order a quarter of an hour old.
  await backend.sql("update demo_baselines set taken_at = taken_at - interval '3 days'");
  // The merge overwrites opened_at in each kept order record. As taken_at was already moved back,
  // the order now lies one minute before the aged baseline.
  await backend.sql(`update demo_baselines set records = (select jsonb_agg(record || jsonb_build_object(
    'opened_at', taken_at - interval '1 minute')) from jsonb_array_elements(records) record) where table_name = 'orders'`);

  // These three statements name no restaurant, so all three are altered alike.
  await backend.sql("update restaurants set name = 'Mine now'");
  await backend.sql("delete from menu_items");
  await backend.sql(
    "insert into orders (restaurant_id, notes) select id, 'second' from restaurants",
  );
  // Read after the damage: the reset must leave even the altered state of the others alone.
  const others = [await content("other"), await content("real")];

  const olga = await backend.as("olga");
  const begun = Date.now();
  await olga.rpc("reset_demo_restaurant", { p_restaurant_id: venues.demo }).throwOnError();
  expect(await content("demo")).toEqual(delivered);
  expect([await content("other"), await content("real")]).toEqual(others);
  const [order] = await backend.sql<{ age: number }>(
    "select extract(epoch from now() - opened_at)::int as age from orders where restaurant_id = $1",
    [venues.demo],
  );
  // The order was 60 seconds old at delivery and must be that old again after the reset, not three
  // days older. The upper bound adds the time spent here, rounded up: after 1.2 seconds, 62 is
  // still allowed.
  expect(order?.age).toBeGreaterThanOrEqual(60);
  expect(order?.age).toBeLessThanOrEqual(60 + Math.ceil((Date.now() - begun) / 1000));

  // The next order is numbered on from there, by triggers that work again.
  await backend.sql("insert into orders (restaurant_id, notes) values ($1, 'third')", [
    venues.demo,
  ]);
  // The order called second went with the reset, so the new one gets number 2, not 3.
  expect((await content("demo"))[0]?.orders).toBe("first1,third2");
});

// Each case lacks one condition: olga is an admin but the restaurant is no demo, walt works at the
// demo as a waiter, and stranger was given no membership.
test.each([
  { who: "olga", venue: "real" },
  { who: "walt", venue: "demo" },
  { who: "stranger", venue: "demo" },
])("$who may not reset the $venue restaurant", async ({ who, venue }) => {
  const before = await content(venue);
  const { error } = await (await backend.as(who)).rpc("reset_demo_restaurant", {
    p_restaurant_id: venues[venue],
  });
  // 42501 is PostgreSQL's code for insufficient privilege.
  expect(error?.code).toBe("42501");
  expect(await content(venue)).toEqual(before);
});

test("a copy of the ready-made demo shows this evening, and its people sign in with the password given", async () => {
  const copy = await openTestBackend();
  const begun = Date.now();
  await seedDemo(copy.database, { domain: READY_MADE });
  // Counts the orders and finds the newest one, beside the earliest baseline. The inner query has
  // a single row, so the join doesn't multiply the count.
  const look = `select count(*)::int as orders, max(opened_at) as last, min(taken_at) as delivered
    from orders, (select min(taken_at) as taken_at from demo_baselines) baseline`;
  const [fresh] = await copy.sql(look);
  // It was made three days ago.
  await copy.sql("select shift_demo_instants(now() + interval '3 days')");
  await copy.sql("update demo_baselines set taken_at = taken_at - interval '3 days'");
  const [old] = await copy.sql<{ last: Date; delivered: Date }>(look);

  const own = {
    domain: "corner.example",
    password: "only-for-tests",
    adminPassword: "only-for-admin",
  };
  // The first call does the work and answers true; the same call again answers false.
  expect(await seedDemo(copy.database, own)).toBe(true);
  expect(await seedDemo(copy.database, own)).toBe(false);
  const [moved] = await copy.sql<{ last: Date; delivered: Date }>(look);
  // No order is added or lost, and the baseline keeps its aged date: moving the evening doesn't
  // count as a new delivery.
  expect(moved).toMatchObject({ orders: fresh?.orders, delivered: old?.delivered });
  // Dates become milliseconds here. The newest order may differ from the fresh one by no more than
  // the time this test has run.
  const later = Number(moved?.last) - Number(fresh?.last);
  expect(Math.abs(later), "no more than has passed here").toBeLessThanOrEqual(Date.now() - begun);
  // Hashing a password with the stored hash as salt gives that hash again if the password is
  // right. Distinct folds all users into their combinations, so two rows prove that every user has
  // the new domain and the password of the role.
  const signIns =
    await copy.sql(`select distinct split_part(u.email, '@', 2) as domain, p.platform_role as role,
      u.encrypted_password = extensions.crypt('only-for-tests', u.encrypted_password) as everybodys,
      u.encrypted_password = extensions.crypt('only-for-admin', u.encrypted_password) as admins
    from auth.users u join profiles p using (id) order by role`);
  expect(signIns).toEqual([
    { domain: "corner.example", role: "platform_admin", everybodys: false, admins: true },
    { domain: "corner.example", role: "user", everybodys: true, admins: false },
  ]);
  // Order terminal and lock screen name these two, at whichever restaurant somebody tries them.
  const closed = await copy.sql(
    `select r.name, pin from restaurants r, unnest($1::text[]) pin where account_type <> 'franchise_company'
      and not exists (select from memberships m join staff_pins s using (user_id)
        where m.restaurant_id = r.id and s.pin_hash = extensions.crypt(pin, s.pin_hash))`,
    [Object.values(DEMO_PINS)],
  );
  // The query lists pairs of restaurant and PIN where no member has that PIN. An empty answer
  // means each PIN works at each restaurant it looks at.
  expect(closed).toEqual([]);
  await copy.close();
});
