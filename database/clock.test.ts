import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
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
  place = await sampleRestaurant(back, crypto.randomUUID());
  soup = await place.dish("Soup", 100);
  token = crypto.randomUUID();
  await place.table("T1", { qr_token: token });
});
afterEach(() => vi.useRealTimers());
afterAll(() => back.close());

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
  await till
    .rpc("pay_order", { p_order: order, p_method: "cash", p_amount: 100, p_idempotency_key: order })
    .throwOnError();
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
  expect(data).toMatchObject([{ orders: 2, gross: 200 }]);
});

testClock("what was refused while the clock was ahead is not refused for days", async () => {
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
    for (let i = 0; i < 30 && last === first; i++) last = await step();
    expect(last, name).toMatch(/too many/i);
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
    const yesterday = { p_session: await open(), p_counted: 50 };
    await ahead.rpc("close_cash_session", yesterday).throwOnError();
    const today = { p_session: await open() };
    turnClock(-2 * DAY);
    await sell();
    turnClock(MINUTE);
    const manager = await place.as("manager");
    const { data: report } = await manager.rpc("cash_session_report", today).throwOnError();
    expect(report.cash.expected).toBe(150);
  },
);
