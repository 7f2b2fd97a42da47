import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";

// The embedded database asks this process for the time; a server has a clock of its own.
const testClock = test.skipIf(process.env.TEST_DATABASE_URL);

let back: TestBackend;
beforeAll(async () => {
  vi.useFakeTimers({ toFake: ["Date"] });
  back = await openTestBackend();
});
afterAll(async () => {
  vi.useRealTimers();
  await back.close();
});

const CONTRACT = {
  royalty_percent: 6,
  marketing_fund_percent: 2,
  fixed_monthly_fee: 500,
  per_order_fee: 1,
  minimum_guarantee: 900,
};

testClock(
  "in three months every sale is billed once, whoever presses when",
  { timeout: 60_000 },
  async () => {
    vi.setSystemTime("2026-08-20T12:00:00Z");
    const chain = await sampleChain(back, "Play", ["Brooklyn", "Kolkata", "Lisbon", "Dubai"]);
    const signIn = () => chain.hq.as("franchise_admin");
    const places = Object.fromEntries(
      chain.outlets.map((outlet, n) => [["Brooklyn", "Kolkata", "Lisbon", "Dubai"][n], outlet.id]),
    ) as Record<"Brooklyn" | "Kolkata" | "Lisbon" | "Dubai", string>;
    await back.sql(
      `update restaurants set business_day_start = '05:00', franchise_contract = $2,
        timezone = case id when $3 then 'America/New_York' when $4 then 'Europe/Lisbon' else 'Asia/Kolkata' end,
        currency = case id when $5 then 'AED' else 'INR' end
      where parent_franchise_id = $1`,
      [chain.hq.id, JSON.stringify(CONTRACT), places.Brooklyn, places.Lisbon, places.Dubai],
    );
    await back.sql("select set_config('chain.writes_terms', 'yes', false)");
    await back.sql(
      `update restaurants set franchise_policies = franchise_policies || '{"_joined_on": "2026-09-01"}'
      where parent_franchise_id = $1 and id <> $2`,
      [chain.hq.id, places.Lisbon],
    );
    // Lisbon opens in the middle of a month.
    await back.sql(
      `update restaurants set franchise_policies = franchise_policies || '{"_joined_on": "2026-09-17"}' where id = $1`,
      [places.Lisbon],
    );
    await back.sql("select set_config('chain.writes_terms', '', false)");

    const sold: Record<string, { outlet: string; month: string; total: number }[]> = {};
    let number = 0;
    async function sell(outlet: keyof typeof places, total: number) {
      number += 1;
      // Opened hours ago: a sale counts when it is paid.
      const [row] = await back.sql<{ id: string; month: string }>(
        `with opened as (
          insert into orders (restaurant_id, order_no, channel, opened_at) values ($1, $2, 'takeaway', now() - interval '9 hours')
          returning id
        ) select opened.id, to_char((now() at time zone timezone) - business_day_start, 'YYYY-MM') as month from restaurants, opened
        where restaurants.id = $1`,
        [places[outlet], number],
      );
      await back.sql(
        "update orders set status = 'paid', total = $2, closed_at = clock_timestamp() where id = $1",
        [row?.id, total],
      );
      sold[outlet] = [...(sold[outlet] ?? []), { outlet, month: row?.month as string, total }];
    }
    const press = async () => {
      const { data } = await (await signIn())
        .rpc("issue_monthly_statements", { p_franchisor_id: chain.hq.id })
        .throwOnError();
      return data as { issued: number; up_to_date: number; abroad: number };
    };
    const byHand = async (outlet: keyof typeof places, p_billing_type: string, more = {}) =>
      (await signIn()).rpc("issue_franchise_statement", {
        p_outlet_id: places[outlet],
        p_billing_type,
        ...more,
      });

    const end = Date.parse("2026-11-30T13:00:00Z");
    for (let at = Date.parse("2026-09-01T14:20:00Z"), step = 0; at < end; step += 1) {
      vi.setSystemTime(at);
      await sell("Brooklyn", 100 * (1 + (step % 7)));
      await sell("Kolkata", 50 * (1 + (step % 3)));
      await sell("Dubai", 1000);
      if (at > Date.parse("2026-09-17T05:00:00Z")) await sell("Lisbon", 250);
      // The last evening of September in New York, pressed on two devices at once, and by an older page on a third.
      if (step === 63) {
        vi.setSystemTime("2026-10-01T01:00:00Z");
        await Promise.all([
          press(),
          press(),
          byHand("Brooklyn", "combined", { p_period_start: "2026-10-01" }),
        ]);
      }
      if (step === 80) {
        expect(
          (
            await byHand("Kolkata", "royalty_only", {
              p_period_start: "2026-10-03",
              p_period_end: "2026-10-06",
            })
          ).error,
        ).toBeNull();
        expect((await byHand("Brooklyn", "marketing_fund")).error).toBeNull();
      }
      if (step === 90) {
        // An owner who moves his clock moves no sale past the bill.
        await back.sql(
          "update restaurants set timezone = 'Pacific/Auckland', business_day_start = '03:00' where id = $1",
          [places.Kolkata],
        );
        await press();
      }
      if (step === 120) await press();
      if (step === 140) {
        // A bill is taken back, and its days go on the next.
        const hq = await signIn();
        const { data } = await hq
          .from("franchise_invoices")
          .select("id")
          .eq("franchisee_id", places.Brooklyn)
          .eq("billing_type", "combined")
          .order("created_at", { ascending: false })
          .limit(1)
          .single()
          .throwOnError();
        await hq
          .from("franchise_invoices")
          .update({ status: "cancelled" })
          .eq("id", data.id)
          .throwOnError();
      }
      at += 11 * 3600_000 + 17 * 60_000;
    }
    vi.setSystemTime("2026-12-01T10:30:00Z");
    expect(await press()).toEqual({ issued: 3, up_to_date: 0, abroad: 1 });
    expect(await press()).toEqual({ issued: 0, up_to_date: 3, abroad: 1 });
    expect((await byHand("Lisbon", "royalty_only")).error?.message).toMatch("billed already");

    for (const outlet of ["Brooklyn", "Kolkata", "Lisbon"] as const) {
      const [billed] = await back.sql(
        `select sum(royalty_amount)::float8 as royalty, sum(marketing_fund_amount)::float8 as fund, sum(fixed_fee_amount)::float8 as fixed,
          sum(per_order_fee_amount)::float8 as per_order
        from franchise_invoices where franchisee_id = $1 and status <> 'cancelled'`,
        [places[outlet]],
      );
      const sales = sold[outlet] ?? [];
      const sum = (rows: typeof sales) => rows.reduce((all, { total }) => all + total, 0);
      const months = [...new Set(sales.map(({ month }) => month))];
      const royalties = months.map((month) =>
        Math.max(900, sum(sales.filter((sale) => sale.month === month)) * 0.06),
      );
      expect({ outlet, ...billed }).toEqual({
        outlet,
        royalty: royalties.reduce((all, one) => all + one, 0),
        fund: sum(sales) * 0.02,
        fixed: months.length * 500,
        per_order: sales.length,
      });
    }
  },
);
