/*
 * Calls the guest procedures of the database through clients signed in as waiter, manager or
 * kitchen, then reads the tables directly with back.sql to see what was left behind. One backend
 * and one sample restaurant are opened before the tests and shared, and whoIs and contactsIn are
 * bound to that restaurant. Tests that count rows open a restaurant of their own and override
 * p_restaurant. The first test leaves rows in the shared one, so a later test there finds its rows
 * by id.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
});
afterAll(() => back.close());

/**
 * One number in three spellings: this one, 98450-12345 on the customer row and 9845012345 in the
 * order's meta. Comparing the raw text would miss the guest.
 */
const CONTACT = "+91 98450 12345";
/**
 * The table name is put into the SQL text because a parameter can't stand for an identifier.
 * Sorting by name fixes the order of the expected arrays: "Asha" comes before "Asha Rao".
 */
const contactsIn = async (table: string) =>
  (await back.sql<{ guest_name: string; phone: string | null }>(
    `select guest_name, phone from ${table} where restaurant_id = $1 order by guest_name`,
    [place.id],
  )) as object[];
/**
 * Points out a guest to change_guest and remove_guest by customer id, contact or order ids. For
 * another restaurant, spread this first and set p_restaurant after it, since the later key wins.
 */
const whoIs = (customer: string | null, contact = CONTACT, traces: string[] = []) => ({
  p_restaurant: place.id,
  p_customer: customer,
  p_contact: contact,
  p_traces: traces,
});

test("a guest is changed and removed everywhere, and only by the restaurant's own staff", async () => {
  const customer = await place.insert("customers", { name: "Asha", phone: "98450-12345" });
  await place.insert("customers", { name: "Bo", phone: "98450 99999" });
  const party = { guest_name: "Asha", phone: CONTACT };
  await place.insert("entry_register", party);
  // Same name but no phone. A name alone must not tie an entry to the guest, so this row has to
  // outlast both the change and the removal.
  await place.insert("entry_register", { guest_name: "Asha" });
  await place.insert("reservations", { ...party, starts_at: new Date().toISOString() });
  const order = await place.insert("orders", {
    meta: JSON.stringify({ phone: "9845012345", customer_name: "Asha", entry_id: "kept" }),
  });
  const other = await sampleRestaurant(back, "Elsewhere");
  const waiter = await place.as("waiter");
  const change = {
    ...whoIs(customer),
    p_guest: { name: "Asha Rao", email: "asha@example.com", more_points: 500 },
  };

  // These refusals come before the real change, while the guest still exists, so an error can't
  // just mean that nobody was found. One caller has a fitting role at the wrong restaurant, the
  // other an unfitting role at the right one. The points list answers them with no rows instead of
  // an error.
  for (const stranger of [await other.as("manager"), await place.as("kitchen")]) {
    expect((await stranger.rpc("change_guest", change)).error).not.toBeNull();
    expect((await stranger.rpc("remove_guest", whoIs(customer))).error).not.toBeNull();
    expect(
      (await stranger.rpc("network_points_of_guests", { p_restaurant: place.id })).data,
    ).toEqual([]);
  }

  // Points are money: a waiter's are not taken.
  const changed = await waiter.rpc("change_guest", change);
  // The 500 points are dropped without an error. The phone is null because p_guest left it out: it
  // is the guest's whole new state, not a patch.
  expect(changed).toMatchObject({
    error: null,
    data: { name: "Asha Rao", phone: null, points: 0 },
  });
  // With the phone gone, the email takes its place in the phone column of bookings and entries.
  // The removal further down is given that address as its contact.
  const reached = { guest_name: "Asha Rao", phone: "asha@example.com" };
  expect(await contactsIn("reservations")).toEqual([reached]);
  expect(await contactsIn("entry_register")).toEqual([
    { guest_name: "Asha", phone: null },
    reached,
  ]);
  const [renamed] = await back.sql("select meta from orders where id = $1", [order]);
  expect(renamed).toMatchObject({
    meta: { customer_name: "Asha Rao", phone: null, entry_id: "kept" },
  });

  const removed = await waiter.rpc("remove_guest", whoIs(customer, "asha@example.com", [order]));
  expect(removed.error).toBeNull();
  expect(await contactsIn("reservations")).toEqual([]);
  expect(await contactsIn("entry_register")).toEqual([{ guest_name: "Asha", phone: null }]);
  expect(await back.sql("select name from customers where restaurant_id = $1", [place.id])).toEqual(
    [{ name: "Bo" }],
  );
  // toEqual, unlike the looser check after the change, so that a leftover name or phone in meta
  // fails the test.
  const [anonymous] = await back.sql("select customer_id, meta from orders where id = $1", [order]);
  expect(anonymous).toEqual({ customer_id: null, meta: { entry_id: "kept", guest_deleted: true } });
});

test("a guest whose row is deleted leaves the same trail as one who is removed", async () => {
  const shop = await sampleRestaurant(back, "Same trail");
  const waiter = await shop.as("waiter");
  const starts_at = new Date().toISOString();
  // Two visits differ in the phone alone, which trailOf doesn't return, so their trails can be
  // compared as a whole.
  const visit = async (phone: string) => {
    const customer = await shop.insert("customers", { name: "Kim", phone, points: 5 });
    await shop.insert("reservations", { guest_name: "Kim", phone, starts_at });
    const meta = JSON.stringify({ customer_name: "Kim", customer_phone: phone });
    const order = await shop.insert("orders", { customer_id: customer, meta });
    return { customer, order, phone };
  };
  // The left join keeps the order's row when no audit entry exists, so a missing entry shows as a
  // null action. Two entries for one guest would show as two rows.
  const trailOf = async ({ customer, order, phone }: Awaited<ReturnType<typeof visit>>) =>
    back.sql(
      `select o.customer_id, o.meta, a.action, a.user_id, (select count(*) from reservations where phone = $3)::int as bookings
      from orders o left join audit_log a on a.entity_id = $1 and a.action like 'guest%' where o.id = $2`,
      [customer, order, phone],
    );
  const [removed, deleted] = [await visit("98450 33333"), await visit("98450 44444")];
  const args = { ...whoIs(removed.customer, removed.phone), p_restaurant: shop.id };
  await waiter.rpc("remove_guest", args).throwOnError();
  await waiter.from("customers").delete().eq("id", deleted.customer).throwOnError();
  const trail = await trailOf(deleted);
  expect(trail).toEqual(await trailOf(removed));
  // Two guests without any trail would be equal as well, so the content is spelled out once.
  expect(trail).toMatchObject([{ action: "guest.removed", bookings: 0, customer_id: null }]);
  // Both earlier guests are gone by now, so these eleven are one more than the limit of ten.
  for (let n = 0; n < 11; n++) await shop.insert("customers", { name: `Guest ${n}` });
  const all = waiter.from("customers").delete().eq("restaurant_id", shop.id);
  expect((await all).error?.message).toBe("At most 10 guests are removed at once");
});

test("a guest's new number reaches his bookings and places in the queue, however they were typed", async () => {
  const shop = await sampleRestaurant(back, "New number");
  const customer = await shop.insert("customers", { name: "Kim", phone: "98450 22222" });
  const starts_at = new Date().toISOString();
  await shop.insert("reservations", { guest_name: "Kim", phone: "+91 9845022222", starts_at });
  // One digit away from the guest's number, so a match that is too loose would rename this
  // booking.
  await shop.insert("reservations", { guest_name: "Bo", phone: "98450 22223", starts_at });
  await shop.insert("waitlist", { guest_name: "K.", phone: "098450-22222" });
  // union all, because a plain union would fold the guest's two equal rows into one. Rows are
  // sorted by phone, then by name.
  const told = async () =>
    await back.sql(
      `select guest_name, phone from reservations where restaurant_id = $1
      union all select guest_name, phone from waitlist where restaurant_id = $1 order by 2, 1`,
      [shop.id],
    );
  const p_guest = { name: "Kim Lee", phone: "98450 11111" };
  const change = { ...whoIs(customer, "9845022222"), p_restaurant: shop.id, p_guest };
  await (await shop.as("waiter")).rpc("change_guest", change).throwOnError();
  const kim = { guest_name: "Kim Lee", phone: "98450 11111" };
  const bo = { guest_name: "Bo", phone: "98450 22223" };
  // The queue had him as "K.", so the number finds a row and the name doesn't matter.
  expect(await told()).toEqual([kim, kim, bo]);
  // He may write it himself.
  await back.sql("update customers set phone = '98450 00000' where id = $1", [customer]);
  // This time the customer row was updated without change_guest, so carrying a number over can't
  // be left to that procedure alone.
  const now = { guest_name: "Kim Lee", phone: "98450 00000" };
  expect(await told()).toEqual([now, now, bo]);
});

test("a guest known from orders alone gets a record with what was spent, and no gift", async () => {
  const order = await place.insert("orders", { meta: JSON.stringify({ customer_name: "Ravi" }) });
  await back.sql("update orders set total = 120, status = 'paid' where id = $1", [order]);
  const { data, error } = await (await place.as("waiter")).rpc("change_guest", {
    ...whoIs(null, "", [order]),
    p_guest: { name: "Ravi", notes: "Nut allergy" },
  });
  expect(error).toBeNull();
  // The order id in p_traces is the one thing that points to this guest. The new record takes over
  // the order's visit and its 120, but neither becomes points.
  expect(data).toMatchObject({ notes: "Nut allergy", visits: 1, lifetime_spend: 120, points: 0 });
  const [linked] = await back.sql("select customer_id from orders where id = $1", [order]);
  expect(linked).toEqual({ customer_id: data.id });
});

test("a change that is sent again after a lost reply makes one record and gives its points once", async () => {
  const shop = await sampleRestaurant(back, "Retry");
  const order = await shop.insert("orders", { meta: JSON.stringify({ customer_name: "Kim" }) });
  const manager = await shop.as("manager");
  // The key stays the same from call to call, whatever the points.
  const save = (more_points: number) =>
    manager.rpc("change_guest", {
      ...{ ...whoIs(null, "", [order]), p_restaurant: shop.id },
      p_guest: { name: "Kim", phone: "98450 11111", more_points, key: order },
    });
  const [first, again] = [await save(40), await save(40)];
  expect(first).toMatchObject({ error: null, data: { name: "Kim", points: 40 } });
  expect(again.data).toEqual(first.data);
  // The same key with 400 instead of 40 is no repeat, so it is refused, and the balance stays 40
  // instead of 440.
  expect((await save(400)).error?.message).toMatch("with 40 points. Look at the balance");
  const known = await manager.from("customers").select("points").eq("restaurant_id", shop.id);
  expect(known.data).toEqual([{ points: 40 }]);
});

test("the directory reads guests and the orders that name them, a row rule's worth and no more", async () => {
  const shop = await sampleRestaurant(back, "Directory");
  const customer = await shop.insert("customers", { name: "Mia", phone: "98450 77777" });
  const told = [
    { phone: "", customer_phone: "98450 77777", kept: "inside" },
    { guest_name: "Ravi" },
  ];
  // The empty meta names nobody, and the last order still has a name but is marked as deleted.
  // Neither may be listed.
  for (const meta of [...told, {}, { guest_name: "Gone", guest_deleted: true }]) {
    await shop.insert("orders", { meta: JSON.stringify(meta) });
  }
  const p_restaurant = shop.id;
  const waiter = await shop.as("waiter");
  const orders = async (more = {}) =>
    (await waiter.rpc("orders_of_guests", { p_restaurant, ...more })).data as {
      order_no: number;
      meta: object;
    }[];

  expect((await waiter.rpc("guests_on_file", { p_restaurant })).data).toMatchObject([
    { id: customer },
  ]);
  const [ravi, mia, ...others] = await orders();
  expect(others).toEqual([]);
  // Newest order first. guest_name comes out as customer_name, the empty phone gives way to
  // customer_phone, and "kept" stays inside.
  expect([ravi?.meta, mia?.meta]).toEqual([{ customer_name: "Ravi" }, { phone: "98450 77777" }]);
  // p_before excludes the order it names, so paging on from the newer order gives the older one
  // alone.
  expect(await orders({ p_before: ravi?.order_no })).toEqual([mia]);

  const sale = { status: "paid", total: 100, meta: '{"guest_name": "Uma", "refunded_amount": 60}' };
  const order_id = await shop.insert("orders", sale);
  const payment_id = await shop.insert("payments", { order_id, method: "card", amount: 100 });
  // The same 60 stands in the order's meta and in this row. The directory must say 60, not 120.
  const refund = { id: order_id, order_id, payment_id, amount: 60, sales: 60, reason: "Cold" };
  await shop.insert("refunds", refund);
  expect((await orders())[0]).toMatchObject({ total: 100, refunded: 60 });

  const stranger = await place.as("manager");
  expect((await stranger.rpc("guests_on_file", { p_restaurant })).data).toEqual([]);
  expect((await stranger.rpc("orders_of_guests", { p_restaurant })).data).toEqual([]);
});
