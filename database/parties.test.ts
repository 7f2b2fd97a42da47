/*
 * Drives a restaurant backend the way guests' phones, a waiter and a cashier do, and checks that
 * parties sharing a table stay apart in bills, points, coupons and waiter calls. The tests share
 * one backend but each opens a venue of its own, whose helpers create tables, guests and bills and
 * act on them through remote calls. A guest reaches the backend with the token of a table and the
 * name of his phone, so most scenarios turn on a token that has gone out of date after a move.
 * Scripted scenarios come first; the last test plays random evenings against a small model of who
 * owns which bill.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { seededRandom } from "./expected-totals";
import { sampleRestaurant } from "./sample-restaurant";

/** What several parties at one table have to do with each other: nothing. */

let back: TestBackend;
// One backend serves the whole run, so nothing is reset between tests. Data stays separate because
// each test opens its own venue.
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

/**
 * A point is worth one unit of money and paying earns none. Points therefore only go down from the
 * starting 300, and what is missing at the end is exactly what was spent on bills.
 */
const SETTINGS = {
  loyalty: { redeem_value: 1, min_redeem: 10, earn_per_100: 0, allow_pooling: true },
};
/**
 * The one dish costs a round 100, so a total shows the quantity behind it: 300 is three dishes.
 */
const PRICE = 100;
/**
 * Shared by all venues and never reset, so no two guests in a run get the same phone number.
 */
let numbers = 9_810_000_000;

/**
 * Sets up a restaurant with one dish, a signed-in waiter and a cashier, and returns helpers bound
 * to them. The helpers close over this place, so those of two venues must not be mixed.
 */
async function openVenue(name: string, settings = SETTINGS) {
  const place = await sampleRestaurant(back, name, settings);
  const dish = await place.dish("Thali", PRICE);
  const waiter = await place.as("waiter");
  const till = await place.as("cashier");

  // A refusal comes back as its message, not as an exception, so a test can match the text
  // directly. The price is that reading a field such as order_id from a refused answer gives
  // undefined instead of failing there.
  const ask = async (name: string, args: object) => {
    const { data, error } = await back.anon.rpc(name, args);
    return error ? error.message : data;
  };
  // The token is made here, stored as the table's qr_token and handed back under the name the
  // remote calls use for it, so it can be passed on as it is.
  async function addTable(label: string) {
    const p_token = crypto.randomUUID();
    return { id: await place.table(label, { qr_token: p_token, seats: 8 }), p_token };
  }
  type Table = Awaited<ReturnType<typeof addTable>>;

  /** A phone, its guest with 300 points, and what he has eaten. */
  async function guest(name: string, table: Table) {
    // Taken before the insert, because the same number is then the identifier for the login.
    const phone = String(numbers++);
    const id = await place.insert("customers", { name, phone, points: 300 });
    const login = { p_restaurant_id: place.id, p_identifier: phone, p_table_id: table.id };
    const { customer } = await ask("customer_login", login);
    // Written straight to the database, and after the login, since an update can only reach
    // session rows that exist by then.
    await back.sql("update guest_sessions set proven_at = now() where customer_id = $1", [id]);
    const session = { p_customer_id: id, p_session_token: customer.token };
    const here = { p_phone: `${name}'s phone` };
    // Kept as a changeable object: eaten grows with each order, and a test assigns table when the
    // guest is to use the code of another table.
    const one = {
      id,
      name,
      eaten: 0,
      table,
      // The token is read at the moment of the call, so until one.table is reassigned the guest
      // goes on using the old table's code, like a page left open. Since args are spread last, a
      // test can also replace p_phone for a single call.
      tell: (name: string, args: object = {}) =>
        ask(name, { p_token: one.table.p_token, ...here, ...args }),
      sitDown: () => one.tell("qr_sit_down", session),
      redeem: (p_points: number, p_use_pooling = false) =>
        one.tell("qr_redeem_points", { ...session, p_points, p_use_pooling }),
      clearPoints: () => one.tell("qr_clear_points", session),
      // Adds the price to the guest's own tally, which the evening test later compares with what
      // he really paid. He sits down with his session after ordering, so even his first sign-in at
      // the table finds the order placed.
      async order(qty: number) {
        const placed = await one.tell("qr_place_order", { p_items: [{ menu_item_id: dish, qty }] });
        one.eaten += qty * PRICE;
        await one.sitDown();
        return placed as { order_id: string; sent_to_kitchen: boolean };
      },
      // The bill this phone is shown, which need not be one the guest opened himself; null when
      // the backend shows him none.
      bill: async () => (await one.tell("qr_get_progress")).order,
    };
    return one;
  }
  // Opens an empty bill for a further party at the table. From then on an order from an unknown
  // phone there can be ambiguous, which is what many of these tests need.
  const addGroup = async (table: Table) => {
    const group = { restaurant_id: place.id, table_id: table.id, meta: { is_split_group: true } };
    const { data } = await waiter.from("orders").insert(group).select("id").single().throwOnError();
    return data.id as string;
  };
  // Puts a waiting order on an existing bill, then sends that bill to the kitchen. A refused join
  // throws before anything is sent, and the tests rely on that rejection.
  const joinBill = async (p_order: string, p_bill: string) => {
    await waiter.rpc("join_bill", { p_order, p_bill }).throwOnError();
    await waiter.rpc("send_to_kitchen", { p_order: p_bill }).throwOnError();
  };
  // Pays whatever balance the caller passes, without looking it up. A bill just read is paid in
  // full, while a hand-made object with balance 40 makes a part payment.
  const pay = (bill: { id: string; balance: number }) =>
    till
      .rpc("pay_order", { p_order: bill.id, p_method: "cash", p_amount: bill.balance })
      .throwOnError();
  // Hands back the request itself, so a caller can add throwOnError or read the error from the
  // result. Leaving out p_orders names no party, which is how a page that knows nothing of parties
  // would ask.
  const move = (from: Table, to: Table, seats: number, p_orders?: string[]) =>
    waiter.rpc("move_table_order", {
      p_source_table_id: from.id,
      p_target_table_id: to.id,
      p_moving_seats: seats,
      p_orders,
    });
  return { place, waiter, till, ask, addTable, guest, addGroup, joinBill, pay, move, dish };
}

test("at six shared tables every guest pays his own dishes with his own points", async () => {
  const venue = await openVenue("Evening");
  await venue.place.insert("coupons", { code: "TEN", kind: "percent", value: 10 });
  // The six tables are set up at the same time, and afterwards each plays a different case. Within
  // a table the order matters: Ann orders while she is the only party, then the second bill is
  // opened, and only then does Bob order, so his dishes could belong to either.
  const evening = await Promise.all(
    [0, 1, 2, 3, 4, 5].map(async (n) => {
      const table = await venue.addTable(`${n}`);
      const ann = await venue.guest(`Ann ${n}`, table);
      const { order_id: hers } = await ann.order(1);
      const his = await venue.addGroup(table);
      const bob = await venue.guest(`Bob ${n}`, table);
      const first = await bob.order(2);
      // Nobody knows yet whose dishes these are.
      expect(first.sent_to_kitchen).toBe(false);
      expect(await bob.tell("qr_get_state")).toMatchObject({ order: null, party: "asked" });
      expect(await bob.redeem(50)).toMatch(/^Your waiter comes to ask/);
      // The waiter's answer settles it: Bob's two dishes move to the bill opened for him, which
      // then shows 200 and nothing of Ann's 100.
      await venue.joinBill(first.order_id, his);
      expect(await bob.bill()).toMatchObject({ id: his, total: 200 });
      return { ann, bob, hers, his, table };
    }),
  );
  const at = (n: number) => evening[n] as (typeof evening)[number];

  // Points: his "Remove" leaves hers, and a pool holds the points of one party.
  expect(await at(0).ann.redeem(60)).toMatchObject({ points_redeemed: 60 });
  await at(0).bob.clearPoints();
  // Ann and Bob hold 600 points between them, so 400 would pass if the whole table were pooled.
  // The refusal at 300 shows that only his own party's points count.
  expect(await at(1).bob.redeem(400, true)).toBe("Only 300 points are available");
  expect(await at(1).bob.redeem(150, true)).toMatchObject({ points_redeemed: 150 });
  // The same limit must hold when the cashier redeems for her bill, not just when a guest does it
  // from a phone.
  const pooled = { p_order_id: at(1).hers, p_points: 400, p_use_pooling: true };
  const { error } = await venue.till.rpc("pos_redeem_points", pooled);
  expect(error?.message).toBe("Only 300 points are available");
  const { table_customers: friends } = await at(1).ann.tell("qr_get_state");
  expect(friends).toMatchObject([{ name: "Ann 1", points: 300 }]);

  // She pays early and orders again; his guest stays signed in.
  const early = at(2);
  // Ann settles while Bob's bill is still open. Her phone keeps showing the paid bill until she
  // orders again, and that order must open a third bill rather than reopen hers or land on his.
  await venue.pay(await early.ann.bill());
  expect(await early.ann.bill()).toMatchObject({ id: early.hers, status: "paid", total: 100 });
  const again = await early.ann.order(3);
  expect([early.hers, early.his]).not.toContain(again.order_id);
  expect(again.sent_to_kitchen).toBe(true);
  expect(await early.bob.redeem(20)).toMatchObject({ points_redeemed: 20 });

  // His party moves, and what it asked for goes along; at the fourth table both do.
  const [next, last] = [await venue.addTable("6"), await venue.addTable("7")];
  // Called before the move, so that the call has to travel with his party and must not stay behind
  // with Ann.
  await at(3).bob.tell("qr_call_waiter");
  await venue.move(at(3).table, next, 1, [at(3).his]).throwOnError();
  // Bob's table is deliberately not updated yet. Both guests ask with the same old code, and only
  // their phones tell the backend that he is now at 6 and she is still at 3.
  expect(await at(3).bob.tell("qr_get_progress")).toMatchObject({
    table: { label: "6" },
    calls: [{ reason: "assistance" }],
  });
  expect(await at(3).ann.tell("qr_get_progress")).toMatchObject({
    table: { label: "3" },
    calls: [],
  });
  at(3).bob.table = next;
  await venue.move(at(4).table, last, 2, [at(4).hers, at(4).his]).throwOnError();
  // Here both parties moved, so both guests take up the new table's code before the closing round.
  for (const one of [at(4).ann, at(4).bob]) one.table = last;

  await at(5).ann.tell("qr_apply_coupon", { p_code: "TEN" });
  // Ann has one dish now and orders another in the closing round, so ten percent comes off 200,
  // which makes 20. The coupon must be worked out again when the bill grows.
  const off = new Map([[at(5).ann.id, 20]]);

  // A last dish for everyone, and each bill is paid before the next guest orders, so any dish or
  // point charged to the wrong party ends up in somebody's lifetime spend.
  for (const { ann, bob } of evening) {
    for (const one of [bob, ann]) {
      await one.order(1);
      await venue.pay(await one.bill());
    }
  }
  // For each customer: money spent, points gone from the starting 300, and whether any ledger
  // entry of his is tied to an order of another customer.
  const spent = await back.sql<{ id: string; spend: number; points: number; others: boolean }>(
    `select c.id, c.lifetime_spend::float as spend, 300 - c.points as points, exists (
      select from loyalty_ledger l join orders o on o.id = l.order_id
      where l.customer_id = c.id and o.customer_id <> c.id) as others
    from customers c where restaurant_id = $1`,
    [venue.place.id],
  );
  expect(spent).toHaveLength(12);
  // Money and points together must equal what the guest ate, less his coupon. Ann at table 0 ate
  // 200 and used 60 points, so 140 in money is right. The name is in both arrays so that a failure
  // says whose sum is off.
  for (const one of evening.flatMap(({ ann, bob }) => [ann, bob])) {
    const { spend, points, others } = spent.find(({ id }) => id === one.id) ?? {};
    expect([one.name, (spend ?? 0) + (points ?? 0), others]).toEqual([
      one.name,
      one.eaten - (off.get(one.id) ?? 0),
      false,
    ]);
  }
});

test("an old page works on where one party sits, and is asked to reload where several do", async () => {
  const { ask, addTable, addGroup, dish } = await openVenue("Old pages");
  const table = await addTable("1");
  // Sends the table's token but no phone, so the backend cannot tell which party is asking.
  const old = (name: string, args: object = {}) => ask(name, { p_token: table.p_token, ...args });
  const p_items = [{ menu_item_id: dish }];
  const { order_id } = await old("qr_place_order", { p_items });
  expect(await old("qr_place_order", { p_items })).toMatchObject({ order_id });
  // The second bill is what changes the answers: the same order that was accepted twice before is
  // now refused.
  await addGroup(table);
  for (const [name, args] of [
    ["qr_place_order", { p_items }],
    ["qr_request_bill", {}],
    ["qr_apply_coupon", { p_code: "TEN" }],
    ["qr_initiate_payment_transaction", { p_method: "cash", p_amount: 100 }],
  ] as const) {
    expect(await old(name, args), name).toMatch(/Please reload this page/);
  }
  // Reading is still allowed, but it shows no bill, since any bill shown might belong to the other
  // party.
  expect(await old("qr_get_progress")).toMatchObject({ order: null, party: "new" });
  // Help comes to whoever asks.
  expect(await old("qr_call_waiter")).toMatchObject({ duplicate: false });
});

test("a friend of an early payer orders at nobody's cost, and staff may let him be his own party", async () => {
  const { waiter, addTable, guest, addGroup, pay, joinBill } = await openVenue("Friends");
  const table = await addTable("1");
  const ann = await guest("Ann", table);
  await ann.order(1);
  // The other party's bill must be open when Ann pays, otherwise the friend's order would have no
  // strangers it could wrongly land on.
  const others = await addGroup(table);
  await pay(await ann.bill());

  const friend = await guest("Friend", table);
  const { order_id, sent_to_kitchen } = await friend.order(1);
  expect([order_id === others, sent_to_kitchen]).toEqual([false, false]);
  // What he has paid would be lost with his own bill.
  await pay({ id: order_id, balance: 40 });
  await expect(joinBill(order_id, others)).rejects.toThrow("This order has payments");
  // Sending his order as it stands makes the friend a party of his own. His next dish goes on the
  // same bill and straight to the kitchen, and a later join is refused because the question is
  // already settled.
  await waiter.rpc("send_to_kitchen", { p_order: order_id }).throwOnError();
  expect(await friend.bill()).toMatchObject({ id: order_id, total: 100 });
  expect(await friend.order(1)).toMatchObject({ order_id, sent_to_kitchen: true });
  await expect(joinBill(order_id, others)).rejects.toThrow("Somebody has already said");
});

test("friends who order again after their table was cleaned share one bill, and strangers don't see it", async () => {
  const { waiter, addTable, guest, pay } = await openVenue("Dessert");
  const table = await addTable("1");
  const [ann, bob] = [await guest("Ann", table), await guest("Bob", table)];
  await ann.order(1);
  await bob.order(1);
  await pay(await ann.bill());
  // Setting the table free stands for cleaning it. Ann and Bob must still count as one party
  // afterwards: her one dish and his two make the 300 that both see.
  await waiter.from("dining_tables").update({ status: "free" }).eq("id", table.id).throwOnError();
  const { order_id } = await ann.order(1);
  expect(await bob.order(2)).toMatchObject({ order_id });
  expect([await ann.bill(), await bob.bill()]).toMatchObject([{ total: 300 }, { total: 300 }]);

  await pay(await ann.bill());
  await waiter.from("dining_tables").update({ status: "free" }).eq("id", table.id).throwOnError();
  const next = await guest("Next", table);
  await next.order(1);
  // After a second cleaning the newcomer starts at 100, while Ann's phone still shows her party's
  // paid 300.
  expect([await ann.bill(), await next.bill()]).toMatchObject([{ total: 300 }, { total: 100 }]);
});

test("a friend finds the bill of a party that was moved to where others have just paid", async () => {
  const { waiter, addTable, guest, pay, move } = await openVenue("Moved");
  const [table, next] = [await addTable("1"), await addTable("2")];
  const [ann, early] = [await guest("Ann", table), await guest("Early", next)];
  await ann.order(1);
  await early.order(2);
  await pay(await early.bill());
  // Early's paid party is cleared away before Ann's is moved in, so the friend who arrives next
  // must be matched with Ann.
  await waiter.from("dining_tables").update({ status: "free" }).eq("id", next.id).throwOnError();
  await move(table, next, 1).throwOnError();
  const friend = await guest("Friend", next);
  const { order_id } = await friend.order(1);
  // Ann's dish and the friend's make 200. Early's bill is also 200, which is why the order id and
  // the paid status are checked too.
  expect(await friend.bill()).toMatchObject({ id: order_id, total: 200 });
  expect(await early.bill()).toMatchObject({ total: 200, status: "paid" });
});

test("a new phone that is left alone with strangers still sees no bill of theirs", async () => {
  const { waiter, addTable, addGroup, guest, move } = await openVenue("Left behind");
  const [table, next] = [await addTable("1"), await addTable("2")];
  const ann = await guest("Ann", table);
  await ann.order(1);
  const his = await addGroup(table);
  const bob = await guest("Bob", table);
  // Bob signed in when two parties already sat there, so he belongs to neither.
  expect(await bob.bill()).toBeNull();
  await move(table, next, 1, [his]).throwOnError();
  // With one party moved away, only Ann's is left. Bob must not be counted as hers by elimination,
  // so he still has no bill and his order waits for the staff.
  expect(await bob.tell("qr_get_progress")).toMatchObject({ order: null, party: "new" });
  const { order_id, sent_to_kitchen } = await bob.order(1);
  expect(sent_to_kitchen).toBe(false);
  await waiter.rpc("send_to_kitchen", { p_order: order_id }).throwOnError();
  expect([await ann.bill(), await bob.bill()]).toMatchObject([{ total: 100 }, { id: order_id }]);
});

test("made-up phones show nobody the bill of strangers", async () => {
  const { addTable, addGroup, guest, move } = await openVenue("Made up");
  const [table, next] = [await addTable("1"), await addTable("2")];
  const ann = await guest("Ann", table);
  await ann.order(1);
  const his = await addGroup(table);
  const bob = await guest("Bob", table);
  // Each round overrides p_phone, so the table sees 101 further phone names. Bob's own phone then
  // looks once more, and the flood must not change what he is shown.
  for (let n = 0; n < 101; n++) await bob.tell("qr_get_progress", { p_phone: `Nobody ${n}` });
  await bob.tell("qr_get_progress");
  await move(table, next, 1, [his]).throwOnError();
  expect(await bob.tell("qr_get_progress")).toMatchObject({ order: null, party: "new" });
  expect(await ann.bill()).toMatchObject({ total: 100 });
  // The next party at this table starts afresh.
  const { id } = await ann.bill();
  // Ann's party leaves as well, so the table is empty when a new bill is opened. Bob's phone then
  // has one party it can belong to and is told alone instead of new.
  await move(table, next, 1, [id]).throwOnError();
  await addGroup(table);
  expect(await bob.tell("qr_get_progress")).toMatchObject({ party: "alone" });
});

test("who goes over to a second table stays seated when the empty bill at the first is cancelled", async () => {
  const { place, waiter, addTable, move } = await openVenue("Moving on");
  const [first, second] = [await addTable("1"), await addTable("2")];
  const p_entry = await place.insert("waitlist", { guest_name: "Asha", party_size: 4 });
  const { data: order } = await waiter.rpc("seat_waitlist", { p_entry, p_table: first.id });
  // The move comes before the cancellation. The waitlist entry must follow the guests to the
  // second table, or cancelling the bill at the first would undo their seating.
  await move(first, second, 3).throwOnError();
  await waiter.from("orders").update({ status: "cancelled" }).eq("id", order).throwOnError();
  const { data } = await waiter.from("waitlist").select("status, table_id").eq("id", p_entry);
  expect(data).toEqual([{ status: "seated", table_id: second.id }]);
});

test("parties move with their own numbers", async () => {
  const { place, waiter, addTable, move } = await openVenue("Numbers");
  const [from, to] = [await addTable("1"), await addTable("2")];
  // Inserted one after the other so that the party of two is the older, which the first move
  // depends on.
  const [two, three] = [
    await place.insert("orders", { table_id: from.id, guest_count: 2 }),
    await place.insert("orders", { table_id: from.id, guest_count: 3 }),
  ];
  // Maps each order to its guest count and whether it now stands at the second table, so one
  // comparison covers both numbers and places.
  const seats = async () => {
    const columns = "id, guest_count, table_id";
    const { data } = await waiter.from("orders").select(columns).eq("restaurant_id", place.id);
    return Object.fromEntries(
      (data ?? []).map((row) => [row.id, [row.guest_count, row.table_id === to.id]]),
    );
  };
  // A page of before counts everybody, and moves the oldest party.
  await move(from, to, 5).throwOnError();
  // Five seats were asked for, but only the older party went, and it keeps its count of 2 instead
  // of taking over the 5.
  expect(await seats()).toEqual({ [two]: [2, true], [three]: [3, false] });
  await move(from, to, 3, [three]).throwOnError();
  await move(to, from, 5, [two, three]).throwOnError();
  expect(await seats()).toEqual({ [two]: [2, false], [three]: [3, false] });
  // Both parties are back at the first table, so there is nothing left to move. The error is read
  // from the result, as this call does not throw.
  expect((await move(to, from, 2, [two])).error?.message).toBe("This table has no open order");
});

test("who was moved while her phone slept reads no strangers' bill, and orders nothing at their cost", async () => {
  const { place, waiter, addTable, guest, move, pay, ask } = await openVenue("Asleep");
  await place.insert("coupons", { code: "OURS", value: 10, usage_scope: "per_table" });
  const [first, second] = [await addTable("1"), await addTable("2")];
  const clean = (table: { id: string }) =>
    waiter.from("dining_tables").update({ status: "free" }).eq("id", table.id).throwOnError();
  const ann = await guest("Ann", first);
  const { order_id } = await ann.order(1);
  // Ann's table is left at the first one, so from here on her phone sends a code that is out of
  // date.
  await move(first, second, 1).throwOnError();
  // Her friend, whose phone knows the new table, gets their coupon once, however often they pay.
  const bob = await guest("Bob", second);
  // The coupon counts per table. It is used on the first bill and asked for again on the second,
  // so paying in between must not make it available anew.
  await bob.tell("qr_apply_coupon", { p_code: "OURS" });
  await pay(await bob.bill());
  await bob.order(1);
  expect(await bob.tell("qr_apply_coupon", { p_code: "OURS" })).toBe(
    "This table has used the coupon",
  );
  expect(await ann.tell("qr_get_progress")).toMatchObject({ table: { label: "2" } });
  await pay(await bob.bill());
  await clean(second);

  // Strangers now sit at the table whose code Ann's phone still holds. Her phone must show her own
  // paid bill, not their 900.
  const next = await guest("Next", first);
  const { order_id: theirs } = await next.order(9);
  expect(await ann.bill()).toMatchObject({ id: order_id, status: "paid" });
  const rating = { p_token: first.p_token, p_order: order_id, p_rating: 5 };
  // Null means accepted, as a refusal would be a text. Her order can be rated with the old table's
  // code although it was moved away.
  expect(await ask("qr_submit_feedback", rating)).toBeNull();
  // Ordering with the old code must neither add to the strangers' bill nor reach the kitchen
  // unasked; their total stays at 900.
  const late = await ann.order(1);
  expect([late.order_id === theirs, late.sent_to_kitchen]).toEqual([false, false]);
  expect(await next.bill()).toMatchObject({ id: theirs, total: 900 });
});

test("who sits down at a table that nobody has cleaned has a bill of his own", async () => {
  const { place, waiter, addTable, guest, pay } = await openVenue("Uncleaned");
  const table = await addTable("1");
  const ann = await guest("Ann", table);
  const { order_id } = await ann.order(1);
  await pay(await ann.bill());
  const next = await guest("Next", table);
  const { order_id: theirs, sent_to_kitchen } = await next.order(9);
  // No one set the table free after Ann paid, yet the newcomer gets a new bill, and it goes to the
  // kitchen at once because no other open bill competes for it.
  expect([theirs === order_id, sent_to_kitchen]).toEqual([false, true]);
  expect(await ann.bill()).toMatchObject({ id: order_id, status: "paid" });
  expect(await next.bill()).toMatchObject({ id: theirs, total: 900 });

  // Staff may open it, too: for those who still sit there, unless they have said that these are gone.
  await pay(await next.bill());
  // Opens a bill as staff would and returns its party_id, which tells whether it continues an
  // earlier party or starts a new one.
  const open = async () => {
    const bill = { restaurant_id: place.id, channel: "dine_in", table_id: table.id };
    const opened = waiter.from("orders").insert(bill).select("id, party_id").single();
    return (await opened.throwOnError()).data;
  };
  const more = await open();
  expect(more?.party_id).toBe(theirs);
  // The trial bill is cancelled so that the second opening starts without an open one.
  await waiter.from("orders").update({ status: "cancelled" }).eq("id", more?.id).throwOnError();
  await waiter.rpc("guests_have_left", { p_table: table.id }).throwOnError();
  // The status is put back to uncleaned, so it is the word that the guests have left, and not a
  // free table, that ends the party.
  await back.sql("update dining_tables set status = 'needs_cleaning' where id = $1", [table.id]);
  expect((await open())?.party_id).toBeNull();
});

// Parties sit down, move, pay and leave in any order, while their phones sleep, look and order, from the street too.
test.each([1, 2, 3, 4, 5, 6])("no phone follows strangers: play %i", async (seed) => {
  const random = seededRandom(seed);
  const { waiter, addTable, addGroup, ask, dish, pay, move } = await openVenue(`Play ${seed}`);
  const tables = await Promise.all(["1", "2", "3"].map(addTable));
  const tableAt = (place: number) => tables[place] as (typeof tables)[number];
  // The model to compare with: each phone remembers the table code it last used. Parties that left
  // drop out of sitting but stay in all, so their phones go on asking.
  type Party = { name: string; place: number; phones: Map<string, string> };
  const sitting: Party[] = [];
  const all: Party[] = [];
  const partyOf = new Map<string, Party>();
  // Open bills of a party according to the model, not the backend's own idea of parties. The total
  // can stand for the balance because bills here are paid whole or not at all.
  const billsOf = async (party: Party) => {
    const bills = await back.sql<{ id: string; balance: number; table_id: string }>(
      "select id, total::float as balance, table_id from orders where id = any($1) and status not in ('paid', 'cancelled')",
      [[...partyOf].filter(([, owner]) => owner === party).map(([id]) => id)],
    );
    return bills;
  };

  for (let step = 0; step < 60; step++) {
    // The first table where nobody sits, or undefined when all three are taken; sitting down and
    // moving then do nothing.
    const free = [0, 1, 2].find((place) => !sitting.some((party) => party.place === place));
    // Phones act in about six of ten steps, once there is a party to own one. Otherwise staff act,
    // and only on parties still seated.
    const isPhones = random.chance(0.6) && all.length > 0;
    const party = random.pick(isPhones ? all : sitting);
    const what = random.pick(isPhones ? ["look", "order"] : ["sit", "move", "pay", "leave"]);
    // A table is cleaned only when somebody is about to take it, so between a departure and the
    // next arrival phones meet it uncleaned.
    if (free !== undefined && (what === "sit" || what === "move")) {
      await waiter.from("dining_tables").update({ status: "free" }).eq("id", tableAt(free).id);
    }

    if (what === "sit" && free !== undefined) {
      const next = { name: `Party ${all.length}`, place: free, phones: new Map() };
      partyOf.set(await addGroup(tableAt(free)), next);
      sitting.push(next);
      all.push(next);
    } else if (party && isPhones) {
      const p_phone = `${party.name}, phone ${random.number(1, 2)}`;
      // A known phone keeps its old code even after its party has moved; a new one scans the table
      // where the party sits now.
      const p_token = party.phones.get(p_phone) ?? tableAt(party.place).p_token;
      // A phone that never saw a bill cannot turn up for a party that has gone, so the step is
      // skipped.
      if (!party.phones.has(p_phone) && !sitting.includes(party)) continue;
      const p_items = [{ menu_item_id: dish }];
      const answer = await (what === "look"
        ? ask("qr_get_progress", { p_token, p_phone })
        : ask("qr_place_order", { p_token, p_phone, p_items }));
      const bill = answer.order_id ?? answer.order?.id;
      // One that has shown nothing yet could be anybody's.
      if (bill) party.phones.set(p_phone, answer.token ?? p_token);
      // Only an order may claim an unknown bill for its party. A look that shows an unknown bill
      // finds no owner and fails the check below, as does any bill of another party.
      if (what === "order" && !partyOf.has(bill)) partyOf.set(bill, party);
      if (bill) expect([step, partyOf.get(bill)?.name]).toEqual([step, party.name]);
    } else if (party && what === "move" && free !== undefined) {
      const [from, to] = [tableAt(party.place), tableAt(free)];
      // Only bills still at the party's present table can be moved from it; with none left, the
      // party stays where it is.
      const here = (await billsOf(party)).filter(({ table_id }) => table_id === from.id);
      if (here.length === 0) continue;
      const orders = here.map(({ id }) => id);
      await move(from, to, 8, orders).throwOnError();
      // The model changes only after the move has succeeded. The phones' codes are left alone,
      // which is how they come to be out of date.
      party.place = free;
    } else if (party && what !== "sit" && what !== "move") {
      // Paying skips empty bills. Leaving voids the dishes and cancels each open bill, but the
      // bills stay in partyOf, so a phone that is still shown one is checked against its owner.
      for (const bill of await billsOf(party)) {
        if (what === "pay" && bill.balance > 0) await pay(bill);
        if (what === "leave") {
          await back.sql("update order_items set status = 'void' where order_id = $1", [bill.id]);
          await waiter.from("orders").update({ status: "cancelled" }).eq("id", bill.id);
        }
      }
      if (what === "leave") sitting.splice(sitting.indexOf(party), 1);
    }
  }
  // With fewer than two parties there would be no strangers, and the play would have proved
  // nothing.
  expect(all.length).toBeGreaterThan(1);
});
