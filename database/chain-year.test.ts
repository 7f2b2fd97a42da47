/*
 * Lives through one year on a faked clock and checks that the invoices written by the database
 * match sums worked out here. `YEAR` is the script: on its day a change goes to the database
 * through `setTerms` and into `held`, which keeps the terms of each outlet by day. Sales go to
 * `sold` for the later check and into the queue `sales`, which `enterSales` must empty into the
 * database before `press` issues statements. After the year the last loop derives each fee from
 * `held` and `sold` and compares it with the invoices.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";

// The embedded database asks this process for the time; a server has a clock of its own.
const testClock = test.skipIf(process.env.TEST_DATABASE_URL);

let back: TestBackend;
beforeAll(async () => {
  // With only Date replaced, timers keep running, so awaited calls can still finish while the date
  // stands still.
  vi.useFakeTimers({ toFake: ["Date"] });
  back = await openTestBackend();
});
afterAll(async () => {
  vi.useRealTimers();
  await back.close();
});

type Terms = {
  royalty: number;
  fund: number;
  fixed: number;
  perOrder: number;
  minimum: number;
  tax: number;
  model: string;
  currency: string;
};
/**
 * There is no tax here, so spreading it over other terms leaves their tax as it was: Holiday stays
 * at 18 during its free months.
 */
const FREE = { royalty: 0, fund: 0, fixed: 0, perOrder: 0, minimum: 0 };
const USUAL = { royalty: 6, fund: 2, fixed: 500, perOrder: 1, minimum: 900, tax: 18 };
const START: Terms = { ...USUAL, model: "FOFO", currency: "INR" };

/** What changes on which day, and alone goes back to `since`, if the head office names a day; else it holds from the same day. */
const YEAR: Record<string, [day: string, change: Partial<Terms>, since?: string][]> = {
  Holiday: [
    ["2026-01-01", FREE],
    ["2026-04-01", USUAL],
  ],
  Raise: [
    ["2026-03-10", { royalty: 8, fixed: 815.5 }],
    ["2026-09-15", { royalty: 7.5, perOrder: 2.25, minimum: 2000, fund: 3, tax: 12 }],
  ],
  Sold: [
    ["2026-01-01", { model: "COCO" }],
    ["2026-07-11", { model: "FOFO" }],
    ["2026-10-21", { model: "COCO" }],
  ],
  Abroad: [
    ["2026-06-06", { currency: "AED" }],
    // What holds from a day before the other money takes none of it along.
    ["2026-07-02", { fund: 4 }, "2026-05-20"],
    ["2026-08-17", { currency: "INR" }],
  ],
  // Somebody typed 60 for 6 and saw it weeks later, and wrote a raise down when it had begun.
  Mistyped: [
    ["2026-05-02", { royalty: 60, fixed: 5000 }],
    ["2026-05-03", { royalty: 61 }],
    ["2026-05-24", { royalty: 6, fixed: 500 }, "2026-05-02"],
    ["2026-07-25", { royalty: 9 }, "2026-07-20"],
  ],
};
const PLACES = Object.keys(YEAR);
/**
 * The epsilon lifts halves that floating point stores slightly too low: 1.005 becomes 1.01, where
 * plain rounding gives 1.
 */
const round = (amount: number) => Math.round((amount + Number.EPSILON) * 100) / 100;

testClock(
  "a year of holidays, raises, a sold store and an outlet abroad is billed to the cent",
  async () => {
    vi.setSystemTime("2026-01-01T03:00:00Z");
    const chain = await sampleChain(back, "Year", PLACES);
    // Relies on the outlets having the order of `PLACES`, the list they were created from.
    const idOf = (place: string) => chain.outlets[PLACES.indexOf(place)]?.id as string;
    // `held` answers what applied on a past day and is rewritten when a change reaches back; `now`
    // is the latest state, on which the next change builds.
    const held = new Map(PLACES.map((place) => [place, new Map<string, Terms>()]));
    const now = new Map(PLACES.map((place) => [place, START]));
    await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
      await back.userId("ada"),
    ]);

    // Sends the whole set of terms, not just the change. The update replaces the policies as one
    // value, so the present ones are read first and spread in, or their other keys would be lost.
    // The currency is written separately, as ada.
    async function setTerms(place: string, terms: Terms, since?: string) {
      const { model, currency, ...fees } = terms;
      const [row] = await back.sql<{ franchise_policies: object }>(
        "select franchise_policies from restaurants where id = $1",
        [idOf(place)],
      );
      const hq = await chain.hq.as("franchise_admin");
      const outlets = hq.from("restaurants");
      const saved = await outlets
        .update({
          franchise_policies: { ...row?.franchise_policies, ownership_model: model },
          franchise_contract: {
            royalty_percent: fees.royalty,
            marketing_fund_percent: fees.fund,
            fixed_monthly_fee: fees.fixed,
            per_order_fee: fees.perOrder,
            minimum_guarantee: fees.minimum,
            fee_tax_percent: fees.tax,
            ...(since && { terms_since: since }),
          },
        })
        .eq("id", idOf(place))
        .select("franchise_contract")
        .single()
        .throwOnError();
      // `terms_since` travels inside the contract but must not remain there.
      expect(saved.data.franchise_contract).not.toHaveProperty("terms_since");
      const ada = await back.as("ada");
      await ada.from("restaurants").update({ currency }).eq("id", idOf(place)).throwOnError();
    }
    for (const place of PLACES) await setTerms(place, START);

    const press = async () => {
      const hq = await chain.hq.as("franchise_admin");
      const args = { p_franchisor_id: chain.hq.id };
      return (await hq.rpc("issue_monthly_statements", args).throwOnError()).data;
    };
    const sold: { place: string; day: string; total: number }[] = [];
    const sales: { id: string; at: string; total: number }[] = [];
    /** Without the triggers of a till: this is about their sums. */
    async function enterSales() {
      // The replica role keeps ordinary triggers from firing, and `set local` ends with the
      // transaction. `splice(0)` empties the queue while it is being read, so a later call can't
      // insert the same sale twice. The epoch second serves as order number, which differs from
      // day to day within an outlet.
      await back.database.exec(`begin;
      set local session_replication_role = 'replica';
      insert into orders (restaurant_id, order_no, channel, status, total, opened_at, closed_at)
      select id, extract(epoch from at), 'takeaway', 'paid', total, at, at
      from jsonb_to_recordset('${JSON.stringify(sales.splice(0))}') s (id uuid, total numeric, at timestamptz);
      commit`);
    }
    // Steps of 24 hours from noon UTC land on each date once, as UTC has no summer time; n = 364
    // is 2026-12-31.
    for (let at = Date.parse("2026-01-01T12:00:00Z"), n = 0; n < 365; at += 86_400_000, n += 1) {
      vi.setSystemTime(at);
      const day = new Date(at).toISOString().slice(0, 10);
      for (const [place, changes] of Object.entries(YEAR)) {
        const [, change, since] = changes.find(([date]) => date === day) ?? [];
        if (change) {
          const terms = { ...(now.get(place) as Terms), ...change };
          now.set(place, terms);
          await setTerms(place, terms, since);
          for (const [old, were] of held.get(place) ?? []) {
            // Only the changed fields are laid over the earlier days, so each keeps the rest of
            // its own terms. Abroad gets fund 4 from 2026-05-20, yet its days before 2026-06-06
            // stay in INR and those after in AED. ISO dates compare correctly as text.
            if (since && old >= since) held.get(place)?.set(old, { ...were, ...change });
          }
        }
        // Recorded after the change, so new terms already hold on the day they are made.
        held.get(place)?.set(day, now.get(place) as Terms);
      }
      // Totals run from 100 to 900 in a cycle of nine days, shifted by one day per outlet: n = 8
      // gives the first outlet 900 and the second 100.
      const totals = PLACES.map((place, index) => ({
        place,
        day,
        total: 100 * (1 + ((n + index) % 9)),
      }));
      sold.push(...totals);
      const paid = new Date(at).toISOString();
      sales.push(...totals.map(({ place, total }) => ({ id: idOf(place), total, at: paid })));
      // Somebody presses each month, on another day, and forgets a few.
      if (day.endsWith(`-${10 + (n % 17)}`) && !/-0[4567]-/.test(day)) {
        await enterSales();
        await back.sql(
          "select keep_sales_days(id) from restaurants where parent_franchise_id = $1",
          [chain.hq.id],
        );
        await press();
      }
    }
    // Sales since the last press are still queued and must be in before the final one.
    await enterSales();
    vi.setSystemTime("2027-01-01T03:00:00Z");
    await press();
    // Pressing again at the same moment must bill nothing a second time.
    expect(await press()).toMatchObject({ issued: 0 });

    for (const place of PLACES) {
      const days = [...(held.get(place) as Map<string, Terms>)];
      const months = [...new Set(days.map(([day]) => day.slice(0, 7)))];
      const due = { royalty: 0, fund: 0, fixed: 0, per_order: 0 };
      for (const month of months) {
        const own = days.filter(([day]) => day.startsWith(month));
        const each = own.map(([day, terms]) => {
          const total = sold.find((sale) => sale.place === place && sale.day === day)?.total ?? 0;
          // COCO days owe none of these fees. Days in another currency still owe the fixed and
          // per-order fees, but no royalty, minimum or fund share.
          const isPartner = terms.model !== "COCO";
          return { ...terms, total, isPartner, isHome: isPartner && terms.currency === "INR" };
        });
        const sum = (of: (day: (typeof each)[number]) => number) =>
          each.reduce((all, one) => all + of(one), 0);
        const minimum = sum((one) => (one.isHome ? one.minimum : 0)) / own.length;
        const royalty = sum((one) => (one.isHome ? (one.total * one.royalty) / 100 : 0));
        // The minimum is weighed against the royalty month by month, in proportion to the days
        // that count. Abroad has 5 such days of 30 in June: 900 * 5 / 30 = 150 beats 6% of 2000 =
        // 120, so 150 is due.
        due.royalty += Math.max(round(minimum), round(royalty));
        due.fund += sum((one) => (one.isHome ? (one.total * one.fund) / 100 : 0));
        // A change within a month is shared out by days: Raise in March owes (9 * 500 + 22 *
        // 815.5) / 31 = 723.90.
        due.fixed += round(sum((one) => (one.isPartner ? one.fixed : 0)) / own.length);
        // Each outlet has one order a day, so the fee is added once per day.
        due.per_order += sum((one) => (one.isPartner ? one.perOrder : 0));
      }
      const [billed] = await back.sql(
        `select sum(royalty_amount)::float8 as royalty, sum(marketing_fund_amount)::float8 as fund,
        sum(fixed_fee_amount)::float8 as fixed, sum(per_order_fee_amount)::float8 as per_order
      from franchise_invoices where franchisee_id = $1`,
        [idOf(place)],
      );
      // Each bill names the terms of its days, which are the same from its first to its last.
      const bills = await back.sql<{ first: string; last: string }>(
        `select period_start::text as first, period_end::text as last, royalty_rate::float8 as royalty,
        marketing_fund_rate::float8 as fund, per_order_fee_rate::float8 as "perOrder", tax_rate::float8 as tax
      from franchise_invoices where franchisee_id = $1`,
        [idOf(place)],
      );
      // Tax is missing from `due`, so this is where its rate is checked. The terms compared are
      // those after any change that reached back.
      for (const { first, last, ...rates } of bills) {
        expect(held.get(place)?.get(first)).toMatchObject(rates);
        expect(held.get(place)?.get(last)).toMatchObject(rates);
      }
      const rounded = Object.fromEntries(
        Object.entries(due).map(([fee, sum]) => [fee, round(sum)]),
      );
      // `place` stands on both sides so that a failure names the outlet.
      expect({ place, ...billed }).toEqual({ place, ...rounded });
    }
  },
);
