import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../../../backend/testing";
import { type SampleRun, samplePaymaster } from "../../../database/sample-paymaster";
import { sampleRestaurant } from "../../../database/sample-restaurant";
import { venueWallTimeToInstant } from "../../core/venue-time";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
beforeEach(() => vi.useFakeTimers({ toFake: ["Date"] }));
afterEach(() => vi.useRealTimers());
afterAll(() => back.close());

const at = (day: string, time: string) => venueWallTimeToInstant(day, time, "Asia/Kolkata");

// The embedded database asks this process for the time; a server has a clock of its own.
test.skipIf(process.env.TEST_DATABASE_URL)(
  "whoever earlier runs left out gets his month, and reads once which days were left out",
  async () => {
    vi.setSystemTime(at("2026-08-01", "09:00"));
    const place = await sampleRestaurant(back, "Cash");
    const office = samplePaymaster(back, place);
    const hire = async (name: string, pay_type: string, joined: string | null) => {
      const id = await back.userId(`${name}-cash-x`);
      const base_pay = pay_type === "monthly" ? 30_000 : 100;
      const job = await place.insert("salary_positions", { title: name, pay_type, base_pay });
      await back.sql(
        "insert into memberships (restaurant_id, user_id, role) values ($1, $2, 'waiter')",
        [place.id, id],
      );
      await back.sql(
        "insert into staff_payroll_profiles (restaurant_id, user_id, position_id, joining_date) values ($1, $2, $3, $4)",
        [place.id, id, job, joined],
      );
      return { id, name };
    };
    const work = async ({ id }: { id: string }, day: string) =>
      place.insert("time_entries", {
        ...{ user_id: id, clock_in: at(day, "10:00").toISOString() },
        clock_out: at(day, "18:00").toISOString(),
      });
    const waiter = await hire("waiter", "hourly", "2024-01-01");
    const head = await hire("standing order", "monthly", null);
    const cook = await hire("cash in hand", "hourly", "2024-01-01");
    const away = await hire("month off", "monthly", "2024-01-01");
    const fresh = await hire("new by the month", "monthly", "2026-11-29");
    const young = await hire("new by the hour", "hourly", null);
    const everybody = [waiter, head, cook, away, fresh, young];

    const slipsOf = async ({ id }: SampleRun) => {
      const slips = await back.sql<{ name: string; gross: number; hint: string | null }>(
        `select slip_meta ->> 'employee_name' as name, gross_pay::float as gross, overlap_hint as hint
        from payroll_slips where payroll_run_id = $1`,
        [id],
      );
      return Object.fromEntries(slips.map(({ name, gross, hint }) => [name, [gross, hint]]));
    };
    const pay = async (people: typeof everybody, start: string, end: string, isAdHoc = false) => {
      const run = (await office.makeRun(people, { start, end, isAdHoc })) as SampleRun;
      expect(await office.record(run.id)).toBeNull();
      return slipsOf(run);
    };

    for (const [month, last] of [
      ["2026-08", 31],
      ["2026-09", 30],
      ["2026-10", 31],
      ["2026-11", 30],
    ] as const) {
      for (const person of [waiter, head, cook]) await work(person, `${month}-10`);
      vi.setSystemTime(at(`${month}-27`, "12:00"));
      const people = month < "2026-11" ? [waiter, away] : [waiter];
      const slips = await pay(people, `${month}-01`, `${month}-${last}`);
      expect(slips.waiter).toEqual([800, null]);
    }
    await work(young, "2026-11-29");
    for (const person of [waiter, head, cook, young]) await work(person, "2026-12-10");

    vi.setSystemTime(at("2026-12-27", "12:00"));
    const left = (days: string) =>
      `Doesn't pay ${days}, which an earlier run left out. What is still owed for these days can be paid out of cycle.`;
    expect(await pay(everybody, "2026-12-01", "2026-12-31")).toEqual({
      waiter: [800, null],
      "standing order": [30_000, left("2026-08-10 to 2026-11-30")],
      "cash in hand": [800, left("2026-08-01 to 2026-11-30")],
      "month off": [30_000, left("2026-11-01 to 2026-11-30")],
      "new by the month": [
        32_000,
        "Also pays the salary from 2026-11-29 to 2026-11-30, which an earlier run left out.",
      ],
      "new by the hour": [1600, "Also pays 8 hours of 2026-11-29, which an earlier run left out."],
    });

    // What he has earned is no advance, and an advance isn't forgotten.
    const november = await pay([away, cook], "2026-11-01", "2026-11-30", true);
    expect(november).toEqual({ "month off": [30_000, null], "cash in hand": [800, null] });
    await pay([away], "2027-01-01", "2027-01-02", true);
    vi.setSystemTime(at("2027-01-27", "12:00"));
    const january = await pay(everybody, "2027-01-01", "2027-01-31");
    const { "month off": [, hint] = [], ...others } = january;
    expect(hint).toMatch(/^₹[\d,.]+ was paid ad hoc for 2027-01-01 to 2027-01-02 in [^\n]+$/);
    expect(Object.values(others).map(([, told]) => told)).toEqual([null, null, null, null, null]);
  },
);
