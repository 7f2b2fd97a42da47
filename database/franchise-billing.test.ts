/*
 * Plays three months of sales in four outlets on a faked clock and compares the bills with the
 * test's own sums. The loop moves the clock, sells, notes each sale with its business month, and
 * then runs the event planned for that step, such as two presses at once or a cancelled bill. At
 * the end the statements that stand must add up to what the noted sales owe, with nothing billed
 * twice or left out. The clock has to be faked before the backend opens.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";

// The embedded database asks this process for the time; a server has a clock of its own.
const testClock = test.skipIf(process.env.TEST_DATABASE_URL);
const HOUR = 3_600_000;
const PLACES = ["Brooklyn", "Kolkata", "Lisbon", "Dubai"] as const;
type Place = (typeof PLACES)[number];

let back: TestBackend;
beforeAll(async () => {
  // Only Date is replaced: real timers keep running, so waiting for the database still works while
  // the date stands still between steps.
  vi.useFakeTimers({ toFake: ["Date"] });
  back = await openTestBackend();
});
afterAll(async () => {
  vi.useRealTimers();
  await back.close();
});

testClock("in three months every sale is billed once, whoever presses when", async () => {
  vi.setSystemTime("2026-09-01T14:20:00Z");
  const chain = await sampleChain(back, "Play", [...PLACES]);
  const idOf = (place: Place) => chain.outlets[PLACES.indexOf(place)]?.id as string;
  const rows = PLACES.map((place) => ({
    id: idOf(place),
    timezone: { Brooklyn: "America/New_York", Lisbon: "Europe/Lisbon" }[place as string],
    currency: place === "Dubai" ? "AED" : "INR",
    // Lisbon opens in the middle of a month.
    joined: place === "Lisbon" ? "2026-09-17" : "2026-09-01",
  }));
  // The setting lasts for this transaction alone. Postgres doesn't run a plain select in a WITH
  // that nothing reads, so the update joins terms and tests its value.
  await back.sql(
    `with terms as (select set_config('chain.writes_terms', 'yes', true) as written)
    update restaurants r set business_day_start = '05:00', timezone = coalesce(o.timezone, r.timezone), currency = o.currency,
      franchise_policies = franchise_policies || jsonb_build_object('_joined_on', o.joined),
      franchise_contract = '{"royalty_percent": 6, "marketing_fund_percent": 2, "fixed_monthly_fee": 500,
        "per_order_fee": 1, "minimum_guarantee": 900}'
    from terms, jsonb_to_recordset($1) o (id uuid, timezone text, currency text, joined text)
    where r.id = o.id and written = 'yes'`,
    [JSON.stringify(rows)],
  );

  const sales: { place: Place; month: string; total: number }[] = [];
  // Sells at the present moment and lets the database name the month, by the outlet's clock as it
  // is then. A later change of clock leaves the months noted here as they were.
  async function sell(totals: Partial<Record<Place, number>>) {
    const sold = Object.entries(totals).map(([place, total]) => ({
      id: idOf(place as Place),
      total,
    }));
    // Opened hours ago: a sale counts when it is paid.
    const paid = await back.sql<{ restaurant_id: string; month: string; total: number }>(
      `insert into orders (restaurant_id, channel, status, total, opened_at, closed_at)
      select id, 'takeaway', 'paid', total, now() - interval '9 hours', now() from jsonb_to_recordset($1) s (id uuid, total numeric)
      returning restaurant_id, total::float8, (
        select to_char((now() at time zone timezone) - business_day_start, 'YYYY-MM') from restaurants where id = restaurant_id) as month`,
      [JSON.stringify(sold)],
    );
    for (const { restaurant_id, month, total } of paid) {
      const place = PLACES.find((one) => idOf(one) === restaurant_id) as Place;
      sales.push({ place, month, total });
    }
  }
  const signIn = () => chain.hq.as("franchise_admin");
  const press = async () => {
    const chainOf = { p_franchisor_id: chain.hq.id };
    return (await (await signIn()).rpc("issue_monthly_statements", chainOf).throwOnError()).data;
  };
  const byHand = async (place: Place, p_billing_type: string, more = {}) => {
    const args = { p_outlet_id: idOf(place), p_billing_type, ...more };
    return (await signIn()).rpc("issue_franchise_statement", args);
  };
  // The keys are steps of the loop, 11.3 hours apart. Step 63 is 06:14 UTC on 1 October, or 02:14
  // in New York; less the five hours before a business day starts, that is still 30 September.
  const events: Record<number, () => Promise<unknown>> = {
    // The last evening of September in New York: on two devices at once, and by an older page on a third.
    63: () =>
      Promise.all([
        press(),
        press(),
        byHand("Brooklyn", "combined", { p_period_start: "2026-10-01" }),
      ]),
    // Bills for part of a month, or for one fee alone, which the later monthly bills have to leave
    // out.
    80: async () => {
      const days = { p_period_start: "2026-10-03", p_period_end: "2026-10-06" };
      expect((await byHand("Kolkata", "royalty_only", days)).error).toBeNull();
      expect((await byHand("Brooklyn", "marketing_fund")).error).toBeNull();
    },
    // An owner who moves his clock moves no sale past the bill.
    90: async () => {
      const clock = "timezone = 'Pacific/Auckland', business_day_start = '03:00'";
      await back.sql(`update restaurants set ${clock} where id = $1`, [idOf("Kolkata")]);
      await press();
    },
    120: press,
    // A bill is taken back, and its days go on the next.
    140: async () => {
      const statements = (await signIn()).from("franchise_invoices");
      const { data } = await statements
        .select("id")
        .eq("franchisee_id", idOf("Brooklyn"))
        .eq("billing_type", "combined")
        .order("created_at", { ascending: false })
        .limit(1)
        .single()
        .throwOnError();
      await statements.update({ status: "cancelled" }).eq("id", data.id).throwOnError();
    },
  };

  // The last sale must fall in November everywhere: 13:00 UTC is 02:00 on 1 December in Auckland,
  // still before Kolkata's new start at 03:00.
  const end = Date.parse("2026-11-30T13:00:00Z");
  for (let at = Date.now(), step = 0; at < end; at += 11.3 * HOUR, step += 1) {
    vi.setSystemTime(at);
    const isLisbonOpen = at > Date.parse("2026-09-17T05:00:00Z");
    await sell({
      Brooklyn: 100 * (1 + (step % 7)),
      Kolkata: 50 * (1 + (step % 3)),
      Dubai: 1000,
      ...(isLisbonOpen && { Lisbon: 250 }),
    });
    await events[step]?.();
  }
  // This is 05:30 in New York, half an hour into the business day of 1 December, so November is
  // over there too.
  vi.setSystemTime("2026-12-01T10:30:00Z");
  expect(await press()).toEqual({ issued: 3, up_to_date: 0, abroad: 1 });
  expect(await press()).toEqual({ issued: 0, up_to_date: 3, abroad: 1 });
  expect((await byHand("Lisbon", "royalty_only")).error?.message).toMatch("billed already");

  for (const place of ["Brooklyn", "Kolkata", "Lisbon"] as const) {
    const [billed] = await back.sql(
      `select sum(royalty_amount)::float8 as royalty, sum(marketing_fund_amount)::float8 as fund,
        sum(fixed_fee_amount)::float8 as fixed, sum(per_order_fee_amount)::float8 as per_order
      from franchise_invoices where franchisee_id = $1 and status <> 'cancelled'`,
      [idOf(place)],
    );
    const own = sales.filter((sale) => sale.place === place);
    const sumOf = (some: typeof own) => some.reduce((sum, { total }) => sum + total, 0);
    const months = ["2026-09", "2026-10", "2026-11"].map((month) =>
      sumOf(own.filter((sale) => sale.month === month)),
    );
    // The minimum holds for a month, so the months can't be summed first. Kolkata sells for less
    // than 10,000 a month, and 6 percent of that is under 900, so it owes 900. Lisbon owes the
    // whole minimum and the whole 500 for September, though it opened on the 17th.
    expect({ place, ...billed }).toEqual({
      place,
      royalty: months.reduce((sum, sold) => sum + Math.max(900, sold * 0.06), 0),
      fund: sumOf(own) * 0.02,
      fixed: 1500,
      per_order: own.length,
    });
  }
});
