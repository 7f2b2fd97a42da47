/*
 * Checks that money, bills, limits and working hours stay right when the clock jumps ahead or
 * back. Each test gets its own restaurant with a soup at 100, moves the faked date with
 * `turnClock` and compares what the database reports. `sell` is the common way to bring in 100 in
 * cash. Most tests follow one fixed course, while the seeded evenings mix sales, refunds, voids
 * and clock jumps at random and keep their own tally for comparison.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { seededRandom } from "./expected-totals";
import { readSchema } from "./files";
import { sampleRestaurant } from "./sample-restaurant";

// The embedded database asks this process for the time; a server has a clock of its own.
const testClock = test.skipIf(process.env.TEST_DATABASE_URL);
const MINUTE = 60_000;
const DAY = 1440 * MINUTE;
let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let soup: string;
let token: string;
beforeAll(async () => {
  back = await openTestBackend();
});
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ["Date"] });
  // The tests share one database, so a fresh name and token keep each one's restaurant apart.
  place = await sampleRestaurant(back, crypto.randomUUID());
  soup = await place.dish("Soup", 100);
  token = crypto.randomUUID();
  await place.table("T1", { qr_token: token });
});
afterEach(() => vi.useRealTimers());
afterAll(() => back.close());

/**
 * Moves relative to the faked date, which stands still between calls; time passes only where a
 * test says so.
 */
const turnClock = (by: number) => vi.setSystemTime(Date.now() + by);

/** Somebody orders a soup and pays it in cash. */
async function sell() {
  const till = await place.as("manager");
  const { data } = await till
    .from("orders")
    .insert({ restaurant_id: place.id, channel: "takeaway" })
    .select("id")
    .single()
    .throwOnError();
  const order = data?.id as string;
  await till
    .from("order_items")
    .insert({ order_id: order, restaurant_id: place.id, menu_item_id: soup, qty: 1 })
    .throwOnError();
  // The order's id doubles as idempotency key, which gives each sale a key of its own.
  await till
    .rpc("pay_order", { p_order: order, p_method: "cash", p_amount: 100, p_idempotency_key: order })
    .throwOnError();
  return order;
}

testClock("sales stand in the reports, whatever the clock did on the way", async () => {
  await sell();
  turnClock(4 * DAY);
  // The first order of a day sums up the days that seem to be over.
  await sell();
  turnClock(-4 * DAY);
  await sell();
  const manager = await place.as("manager");
  const [today] = await back.sql<{ date: string }>("select restaurant_today($1)::text as date", [
    place.id,
  ]);
  const dates = { p_restaurant: place.id, p_from: today?.date, p_to: today?.date };
  const { data } = await manager.rpc("report_sales_daily", dates);
  // The first and third sale fall on today. The second is dated four days ahead and must neither
  // count here nor freeze today's sum at one order.
  expect(data).toMatchObject([{ orders: 2, gross: 200 }]);
});

testClock("what was refused while the clock was ahead is not refused for days", async () => {
  // Each step returns its answer as text, so the loop below can tell an ordinary answer from a
  // refusal for too many tries.
  const steps = {
    async "sign in"() {
      const body = { email: "anna@test.local", password: "wrong" };
      const { error } = await back.anon.auth.signInWithPassword(body);
      return error?.message;
    },
    async "enter a PIN"() {
      const entry = { p_restaurant_id: place.id, p_pin: "0000" };
      const manager = await place.as("manager");
      const { data } = await manager.rpc("verify_staff_pin", entry).throwOnError();
      return data.error;
    },
    async "order as a guest"() {
      const order = { p_token: token, p_items: [{ menu_item_id: soup, qty: 1 }] };
      const { error } = await back.anon.rpc("qr_place_order", order);
      return error?.message ?? "ordered";
    },
  };
  for (const [name, step] of Object.entries(steps)) {
    turnClock(3 * DAY);
    const first = await step();
    let last = first;
    // Repeats until the answer changes, at most 30 more times, so the test needn't know where each
    // limit lies.
    for (let i = 0; i < 30 && last === first; i++) last = await step();
    expect(last, name).toMatch(/too many/i);
    // A block reckoned from the time ahead would now last three more days. The next attempt's
    // answer isn't checked; 20 minutes later the very first answer must be back.
    turnClock(-3 * DAY);
    await step();
    turnClock(20 * MINUTE);
    expect(await step(), name).toBe(first);
  }
});

testClock(
  "a drawer that was opened while the clock was ahead knows the money that came in",
  async () => {
    turnClock(2 * DAY);
    const ahead = await place.as("manager");
    const open = async () => {
      turnClock(MINUTE);
      const day = { p_restaurant: place.id, p_float: 50 };
      return (await ahead.rpc("open_cash_session", day).throwOnError()).data;
    };
    // The first drawer is opened and closed with its float of 50 and no sales, so the second has a
    // predecessor that was also dated ahead.
    const yesterday = { p_session: await open(), p_counted: 50 };
    await ahead.rpc("close_cash_session", yesterday).throwOnError();
    const today = { p_session: await open() };
    turnClock(-2 * DAY);
    await sell();
    turnClock(MINUTE);
    const manager = await place.as("manager");
    const { data: report } = await manager.rpc("cash_session_report", today).throwOnError();
    // By the clock the sale came almost two days before the drawer was opened, yet it belongs to
    // it: float 50 + 100 = 150.
    expect(report.cash.expected).toBe(150);
  },
);

testClock("what was paid just before the clock was set right is still cooked", async () => {
  const bill = await sell();
  const board = async () => {
    const kitchen = await place.as("kitchen");
    const { data } = await kitchen.rpc("kitchen_orders", { p_restaurant: place.id }).throwOnError();
    return data.map(({ id }: { id: string }) => id);
  };
  expect(await board()).toEqual([bill]);
  turnClock(2 * DAY);
  // Tells the database that the clock was moved by two days, so the bill paid before the jump
  // still counts as recent.
  await back.sql("insert into clock_steps (forward) values ('2 days')");
  const next = await sell();
  expect(await board()).toEqual([bill, next]);
  // This day passes without an entry in `clock_steps`, so the two earlier bills leave the board.
  turnClock(DAY);
  const tomorrow = await sell();
  expect(await board()).toEqual([tomorrow]);
  // The entry names no restaurant, so it must not remain for the tests that follow.
  await back.sql("delete from clock_steps");
});

testClock("an update finds what wasn't counted yet, and no clock adds what was", async () => {
  const call = async (name: string, args: object) =>
    (await (await place.as("manager")).rpc(name, args).throwOnError()).data;
  const day = { p_restaurant: place.id, p_float: 0 };
  // Two drawers are counted and closed, with 300 and 200; the sale after the loop belongs to
  // neither.
  for (const sales of [3, 2]) {
    const p_session = await call("open_cash_session", day);
    for (let n = 0; n < sales; n++) await sell();
    turnClock(MINUTE);
    await call("close_cash_session", { p_session, p_counted: sales * 100 });
    turnClock(DAY);
  }
  await sell();
  turnClock(MINUTE);
  // Takes the count numbers away, so that the migration run next finds rows without any and has to
  // work out which were counted.
  for (const table of ["cash_sessions", "orders", "payments"]) {
    await back.sql(`update ${table} set count_no = null where restaurant_id = $1`, [place.id]);
  }
  const update = readSchema().migrations.find(({ name }) => name.includes("numbered_counts"));
  await back.database.exec(update?.sql ?? "");

  // The clock now reads three minutes after the start, which is before the second drawer was even
  // opened.
  turnClock(-2 * DAY);
  const p_session = await call("open_cash_session", day);
  await sell();
  const { cash, sales } = await call("cash_session_report", { p_session });
  // The sale left over and the new one make 200 and 2 orders. The five from the closed drawers
  // stay out, although some carry later times than this drawer.
  expect([cash.expected, sales.orders]).toEqual([200, 2]);
});

// Small computers start with an empty battery, and somebody sets their clock while guests are paying.
testClock.for([1, 2, 3])(
  "each drawer knows its own money and bills, however the clock jumps: evening %i",
  async (seed) => {
    const random = seededRandom(seed);
    const call = async (name: string, args: object) => {
      const { data, error } = await (await place.as("manager")).rpc(name, args);
      if (error) throw new Error(`${name}: ${error.message}`);
      return data;
    };
    const none = { cash: 0, card: 0, orders: 0, gross: 0, refunds: 0, voids: 0 };
    // Runs from one closing to the next, not from the opening, so what happens while no drawer is
    // open falls to the drawer opened next.
    let counted = { ...none };
    let session: string | undefined;
    let moved = 0;
    const bills: { id: string; left: number }[] = [];
    const state = async () => (await call("cash_drawer_state", { p_restaurant: place.id }))[0];

    const steps = {
      async sell() {
        const p_method = random.pick(["cash", "card"] as const);
        const qty = random.number(1, 4);
        const id = await place.insert("orders", { channel: "takeaway" });
        await place.insert("order_items", { order_id: id, menu_item_id: soup, qty });
        await call("pay_order", { p_order: id, p_method, p_amount: 100 * qty });
        bills.push({ id, left: 100 * qty });
        counted[p_method] += 100 * qty;
        counted.orders += 1;
        counted.gross += 100 * qty;
      },
      async refund() {
        // Bills from earlier drawers can be picked too, and the refund then counts for the present
        // one. `left` keeps refunds from exceeding what was paid.
        const bill = random.pick(bills.filter(({ left }) => left > 0));
        if (!bill) return;
        const p_amount = random.number(1, bill.left);
        const refund = { p_order: bill.id, p_amount, p_reason: "Cold", p_way: "drawer" };
        await call("refund_bill", refund);
        bill.left -= p_amount;
        // The money leaves the drawer even if the bill was paid by card, so cash can fall below
        // zero while card stays.
        counted.cash -= p_amount;
        counted.gross -= p_amount;
        counted.refunds += p_amount;
      },
      async void() {
        const order_id = await place.insert("orders", { channel: "takeaway" });
        const p_item = await place.insert("order_items", { order_id, menu_item_id: soup, qty: 1 });
        // The item goes to the kitchen before it is voided. Its order is never paid, so only
        // `voids` grows.
        await call("send_to_kitchen", { p_order: order_id });
        await call("void_item", { p_item, p_reason: "Dropped" });
        counted.voids += 100;
      },
      async move() {
        if (!session) return;
        const p_amount = random.number(1, 50);
        await call("add_cash_movement", { p_restaurant: place.id, p_kind: "pay_in", p_amount });
        moved += p_amount;
      },
      async "open or close"() {
        if (!session) {
          // Before opening, the database must already know the cash that came in since the last
          // closing.
          expect(await state()).toMatchObject({ is_open: false, uncounted_cash: counted.cash });
          session = await call("open_cash_session", { p_restaurant: place.id, p_float: 1000 });
          return;
        }
        // Money paid in belongs in the drawer but is no sale, hence the separate sum: 300 sold in
        // cash, 50 refunded and 20 paid in make 1000 + 250 + 20 = 1270.
        const expected = 1000 + counted.cash + moved;
        const day = { p_session: session, p_counted: expected, p_expected: expected };
        await call("close_cash_session", day);
        const report = await call("cash_session_report", { p_session: session });
        const { sales, payments, refunds, voids } = report;
        // A way of paying that wasn't used may be absent from the report and counts as 0.
        expect({
          cash: payments.cash?.amount ?? 0,
          card: payments.card?.amount ?? 0,
          orders: sales.orders,
          gross: sales.gross,
          refunds,
          voids: voids.amount,
        }).toEqual(counted);
        counted = { ...none };
        session = undefined;
        moved = 0;
      },
      async "turn the clock"() {
        // Up to three days either way, in whole minutes, on top of the up to 90 minutes that pass
        // before every step.
        turnClock(random.number(-3 * 1440, 3 * 1440) * MINUTE);
      },
    };
    for (let step = 0; step < 80; step++) {
      turnClock(random.number(0, 90) * MINUTE);
      await steps[random.pick(Object.keys(steps) as (keyof typeof steps)[])]();
    }
    // Closes a drawer still open at the end, so that its figures are compared as well.
    if (session) await steps["open or close"]();
  },
);

testClock("who came while the clock was ahead can go home, whoever clocks him out", async () => {
  const p_restaurant = place.id;
  const position = { p_restaurant, p_lat: 1, p_lng: 1 };
  const override = { p_restaurant, p_reason: "No signal" };
  // Puts the restaurant where `position` says the waiter stands.
  await back.sql("update restaurants set lat = 1, lng = 1 where id = $1", [place.id]);
  const [{ p_user_id } = {}] = await back.sql(
    "select user_id as p_user_id from memberships where restaurant_id = $1 and role = 'waiter'",
    [place.id],
  );
  // The last way must stay last: it makes the waiter inactive, and every round begins with his
  // clocking in.
  const ways = {
    himself: async () =>
      (await (await place.as("waiter")).rpc("clock_out_gps", position).throwOnError()).data,
    "his manager": async () =>
      (await place.as("manager"))
        .rpc("manager_clock_override", { ...override, p_user_id, p_action: "clock_out" })
        .throwOnError(),
    "who takes him off the team": async () =>
      (await place.as("manager"))
        .rpc("set_staff_active", { p_restaurant, p_user: p_user_id, p_active: false })
        .throwOnError(),
  };
  for (const [who, clockOut] of Object.entries(ways)) {
    turnClock(3 * DAY);
    await (await place.as("waiter")).rpc("clock_in_gps", position).throwOnError();
    // He now leaves almost three days before he came by the clock, which has to give 0 hours and
    // not a negative number.
    turnClock(-3 * DAY);
    const answer = await clockOut();
    if (who === "himself") {
      expect(answer).toEqual({ hours: 0 });
      // A second tap, after a lost reply.
      expect(await clockOut()).toEqual({ hours: 0 });
    }
    const open = "select from time_entries where user_id = $1 and clock_out is null";
    // The query selects no columns but would still return a row for each open entry, so an empty
    // list means he is clocked out.
    expect(await back.sql(open, [p_user_id]), who).toEqual([]);
  }
});
