/*
 * Checks that a phone number identifies a guest however it is typed, using one test backend that
 * the whole file shares. The first tests register people through the guests' and the waiters'
 * entry points, then compare the ids and keys that come back. The last one rebuilds older tables
 * by hand and runs a migration over them twice. Nothing is reset between tests, so each opens
 * restaurants under names of its own.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { readSchema } from "./files";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

/**
 * Currency alone can't tell Lisbon from Berlin, as both use EUR, so the time zone is set with it.
 * The helpers close over this restaurant and give back ids that can be compared directly.
 */
async function venue(name: string, currency: string, timezone: string) {
  const place = await sampleRestaurant(back, name);
  await back.sql("update restaurants set currency = $2, timezone = $3 where id = $1", [
    place.id,
    currency,
    timezone,
  ]);
  const join = async (p_contact: string) => {
    const args = { p_restaurant_id: place.id, p_name: "Guest", p_contact };
    const { data, error } = await back.anon.rpc("customer_express_join", args);
    // A refused join returns its message in place of an id, so a failing comparison shows the
    // reason.
    return error?.message ?? data.customer?.id ?? data.message;
  };
  const add = async (p_phone: string) => {
    const args = { p_restaurant_id: place.id, p_name: "Guest", p_phone };
    const waiter = await place.as("waiter");
    return (await waiter.rpc("provision_global_customer_for_restaurant", args)).data.id;
  };
  return { ...place, join, add };
}

// After city, currency and zone come three spellings: as dialled at home, with the country code,
// and a harder one. Hamburg's last, 17612345678, has neither the leading 0 nor the 49, and must
// still meet 0176 12345678.
test.each([
  ["Lisboa", "EUR", "Europe/Lisbon", "912 345 678", "+351 912345678", "00351 912 345 678"],
  ["København", "DKK", "Europe/Copenhagen", "20 12 34 56", "+45 20123456", "4520123456"],
  ["Berlin", "EUR", "Europe/Berlin", "030 123456", "+49 (0)30 123456", "+49 30 123456"],
  ["Hamburg", "EUR", "Europe/Berlin", "0176 12345678", "+4917612345678", "17612345678"],
  ["Pune", "INR", "Asia/Kolkata", "98450 12345", "+91 98450-12345", "098450 12345"],
])("in %s one phone is one guest, however it is typed", async (city, currency, zone, ...typed) => {
  const [home = "", abroad = "", third = ""] = typed;
  const place = await venue(city, currency, zone);
  const guest = await place.add(home);
  expect(await place.join(abroad)).toBe(guest);
  expect(await place.add(third)).toBe(guest);
  const waiter = await place.as("waiter");
  // Each spelling has to find the guest, including those that weren't used to create the record.
  for (const p_query of typed) {
    const found = await waiter.rpc("search_customers", { p_restaurant: place.id, p_query });
    expect(found.data?.map(({ id }: { id: string }) => id)).toEqual([guest]);
    expect((await waiter.rpc("lookup_global_guest", { p_query })).data).toHaveLength(1);
  }
  // The account holds in another country, where the same digits would be somebody else's.
  const madrid = await venue(`${city} in Madrid`, "EUR", "Europe/Madrid");
  // The spelling with a plus carries its own country code, so Madrid's settings must not change
  // the key.
  await madrid.join(abroad);
  // Joining in both places must leave one account under this key, not one for each restaurant.
  const accounts = "select count(*)::int as accounts from guest_accounts where phone_key = $1";
  const [record] = await back.sql("select phone_key from customers where id = $1", [guest]);
  expect(await back.sql(accounts, [record?.phone_key])).toEqual([{ accounts: 1 }]);
  const [theirs] = await back.sql("select phone_key from customers where restaurant_id = $1", [
    madrid.id,
  ]);
  expect(theirs).toEqual(record);
});

test("who has no number is nobody else's namesake", async () => {
  const place = await venue("Kiel", "EUR", "Europe/Berlin");
  // These three have no digits to make a key from. If that counted as a key, they would all be the
  // same guest.
  const [mia, ...others] = await Promise.all(
    ["", "-", "no phone"].map((phone) => place.insert("customers", { name: "Guest", phone })),
  );
  await place.insert("waitlist", { guest_name: "Ida", party_size: 2, phone: "none" });
  const manager = await place.as("manager");
  // A name has no digits either, so the search must not match the guests whose numbers are
  // missing.
  const search = { p_restaurant: place.id, p_query: "Anna" };
  expect((await manager.rpc("search_customers", search)).data).toEqual([]);
  // Mia goes without contact or traces. Removal by an empty key would take the other two and Ida's
  // place on the waitlist along.
  const leaving = { p_restaurant: place.id, p_customer: mia, p_contact: "", p_traces: [] };
  await manager.rpc("remove_guest", leaving).throwOnError();
  const { data: left } = await manager.from("customers").select("id").order("id");
  // The ids are sorted on both sides, because parallel inserts may finish in any order.
  expect(left).toEqual(others.sort().map((id) => ({ id })));
  expect((await manager.from("waitlist").select("guest_name")).data).toHaveLength(1);
});

test("an update brings guests together who had two keys", async () => {
  const [one, two] = await Promise.all(
    ["Tasca", "Adega"].map((name) => venue(name, "EUR", "Europe/Lisbon")),
  );
  const update = readSchema().migrations.find(({ name }) => name === "0096_phone_keys.sql");
  // As a database of 1.0 has it. The two restaurants share a program, whose pool is the id that ends in 9.
  await back.database.exec(`
    set local session_replication_role = replica;
    delete from guest_sessions; delete from guest_accounts; delete from global_guest_directory;
    drop index customers_phone_idx, guest_accounts_phone_idx;
    create index customers_phone_idx on customers (restaurant_id, phone_key(phone));
    create unique index guest_accounts_phone_idx on guest_accounts (phone_key(phone));
    create function pg_temp.id(n int) returns uuid language sql as $$ select ('00000000-0000-4000-8000-00000000000' || n)::uuid $$;
    insert into loyalty_pools select id, pg_temp.id(9) from restaurants where name in ('Tasca', 'Adega');
    insert into loyalty_balances (id, pool, guest, points) values
      (pg_temp.id(1), pg_temp.id(9), '912345678', 300), (pg_temp.id(2), pg_temp.id(9), '1912345678', 20);
    insert into customers (id, restaurant_id, name, phone, email, points, balance_id, visits, created_at) values
      (pg_temp.id(1), '${one?.id}', 'Ana', '912 345 678', null, 300, pg_temp.id(1), 7, now() - interval '1 year'),
      (pg_temp.id(2), '${one?.id}', 'Ana S.', '+351 912 345 678', 'ana@guest.test', 20, pg_temp.id(2), 1, now()),
      (pg_temp.id(3), '${two?.id}', 'Ana', '+351912345678', null, 20, pg_temp.id(2), 1, now()),
      (pg_temp.id(4), '${two?.id}', 'Rui', '965554433', null, 0, null, 1, now());
    insert into loyalty_ledger (restaurant_id, customer_id, balance_id, kind, delta) values
      ('${one?.id}', pg_temp.id(1), pg_temp.id(1), 'earned', 300), ('${two?.id}', pg_temp.id(3), pg_temp.id(2), 'earned', 20);
    insert into guest_accounts (id, phone, email, created_at) values
      (pg_temp.id(1), '912345678', null, now() - interval '1 year'), (pg_temp.id(2), '+351 912 345 678', null, now()),
      (pg_temp.id(3), '965554433', 'old@guest.test', now() - interval '1 year'), (pg_temp.id(4), '+351 965554433', null, now());
    insert into guest_sessions (id, token_hash, account_id, restaurant_id, customer_id, proven_at) values
      (pg_temp.id(1), 'a', pg_temp.id(1), '${one?.id}', pg_temp.id(1), null),
      (pg_temp.id(2), 'b', pg_temp.id(2), '${one?.id}', pg_temp.id(2), now());
    insert into global_guest_directory (phone_key, display_phone, name, created_at) values
      ('912345678', '912 345 678', 'Ana', now() - interval '1 year'), ('1912345678', '+351 912 345 678', 'Ana S.', now()),
      ('9845012345', '98450 12345', 'Ravi', now());
  `);
  // Puts four tables into one row, with ids cut to their last digit. The inner join on balances
  // leaves out Rui, who has none.
  const look = () =>
    back.sql(`select (select json_agg(json_build_array(c.name, c.email, c.points, c.visits, b.points, b.guest) order by c.created_at)
        from customers c join loyalty_balances b on b.id = c.balance_id where c.id::text like '00000000-%') as guests,
      (select json_agg(json_build_array(phone, email, right(id::text, 1)) order by id) from guest_accounts) as accounts,
      (select json_agg(right(account_id::text, 1)) from guest_sessions) as sessions,
      (select json_agg(json_build_array(phone_key, display_phone, name) order by phone_key) from global_guest_directory) as known`);
  // The second run starts from the result of the first and must change nothing, so points and
  // visits aren't added twice.
  for (const _ of ["first", "second"]) {
    await back.database.exec(update?.sql ?? "");
    // Tasca's two Anas become one: 7 + 1 visits, and the email that only the younger record had.
    // The balances add up to 300 + 20 = 320. Adega's Ana stays a separate customer with 1 visit
    // but reads the same pool balance. Both sessions move to account 2.
    expect(await look()).toEqual([
      {
        guests: [
          ["Ana", "ana@guest.test", 320, 8, 320, "+351912345678"],
          ["Ana", null, 320, 1, 320, "+351912345678"],
        ],
        // Proven by a code, though younger; of the others the older keeps the number.
        accounts: [
          ["+351 912 345 678", null, "2"],
          ["+351965554433", "old@guest.test", "3"],
        ],
        sessions: ["2", "2"],
        known: [
          ["+351912345678", "+351912345678", "Ana"],
          ["9845012345", "98450 12345", "Ravi"],
        ],
      },
    ]);
  }
});
