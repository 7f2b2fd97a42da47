/*
 * Makes and pays payroll runs on a test database under a faked clock, and compares what payslips
 * pay and what their hints say about days that earlier runs left out. Where the date matters, a
 * test sets it with `isNow`, builds a restaurant through `wagesAt`, and then hires, clocks shifts
 * and pays in turn. That order is part of the test, since the database takes its time from the
 * same clock. `pay` is `make` followed by `settle`; a test that has to change something between a
 * run and its payment calls the two separately. The last test fills ten years of runs by SQL and
 * measures the lookup instead.
 */
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend, workedMs } from "../../../backend/testing";
import { readSchema } from "../../../database/files";
import {
  type SamplePayee,
  type SampleRun,
  samplePaymaster,
} from "../../../database/sample-paymaster";
import { sampleRestaurant } from "../../../database/sample-restaurant";
import { venueWallTimeToInstant } from "../../core/venue-time";
import { fetchOverlaps } from "./queries";

/**
 * One database serves all tests here. They stay apart because each gives `wagesAt` a name of its
 * own, which ends up in the restaurant and in the user ids; a name used twice would mix up their
 * people.
 */
let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
// Just `Date` is faked. Timers stay real, so that awaited database work which relies on them can
// still finish.
beforeEach(() => vi.useFakeTimers({ toFake: ["Date"] }));
afterEach(() => vi.useRealTimers());
afterAll(() => back.close());

/**
 * Shifts and the clock are given in the restaurant's wall time: 10:00 in Kolkata is 04:30 UTC.
 */
const at = (day: string, time: string) => venueWallTimeToInstant(day, time, "Asia/Kolkata");
/**
 * Noon in Kolkata is 06:30 UTC, so the date is the same in both zones and no test depends on which
 * of them is read.
 */
const isNow = (day: string) => vi.setSystemTime(at(day, "12:00"));

/**
 * Builds a restaurant and returns helpers bound to it. Set the clock first: people hired without a
 * joining date are judged by when they were entered or first clocked in.
 */
async function wagesAt(name: string) {
  const place = await sampleRestaurant(back, name);
  const office = samplePaymaster(back, place);

  // Gives everyone a position of his own, at 30,000 a month or at 100 per hour or day. Passing
  // null leaves the joining date open, while leaving the argument out means 2024-01-01, long
  // before the runs that the tests expect hints about.
  async function hire(person: string, pay_type: string, joined: string | null = "2024-01-01") {
    const id = await back.userId(`${person}-${name}-x`.toLowerCase());
    const base_pay = pay_type === "monthly" ? 30_000 : 100;
    const job = await place.insert("salary_positions", { title: person, pay_type, base_pay });
    await back.sql(
      "insert into memberships (restaurant_id, user_id, role) values ($1, $2, 'waiter')",
      [place.id, id],
    );
    await back.sql(
      "insert into staff_payroll_profiles (restaurant_id, user_id, position_id, joining_date) values ($1, $2, $3, $4)",
      [place.id, id, job, joined],
    );
    return { id, name: person };
  }
  // `makeRun` may come back without a run. The cast rules that out here, so a test that got none
  // stops in `settle` when it reads the run's id.
  async function make(people: SamplePayee[], start: string, end: string, isAdHoc = false) {
    return (await office.makeRun(people, { start, end, isAdHoc })) as SampleRun;
  }
  /** Of everybody: what he earns, and what his payslip says. */
  async function settle(run: SampleRun) {
    // `record` answers null once the run is paid, and otherwise the reason for refusing. A payslip
    // that has gone out of date therefore fails the test here, before any amounts are compared.
    expect(await office.record(run.id)).toBeNull();
    const slips = await back.sql<{ name: string; gross: number; hint: string | null }>(
      `select slip_meta ->> 'employee_name' as name, gross_pay::float as gross, overlap_hint as hint
      from payroll_slips where payroll_run_id = $1`,
      [run.id],
    );
    // Keyed by name, so the people of one run need different names. Each value is the pair of
    // gross pay and hint that the tests compare.
    return Object.fromEntries(slips.map(({ name, gross, hint }) => [name, [gross, hint]]));
  }
  return {
    ...{ id: place.id, office, hire, make, settle },
    // A shift starts at 10:00. Up to the default 18:00 it has 8 hours, which is 800 at 100 an
    // hour; up to 20:00 it has 10, two of them overtime in the test about that.
    work: ({ id }: SamplePayee, day: string, until = "18:00") =>
      place.insert("time_entries", {
        ...{ user_id: id, clock_in: at(day, "10:00").toISOString() },
        clock_out: at(day, until).toISOString(),
      }),
    pay: async (...run: Parameters<typeof make>) => settle(await make(...run)),
  };
}
/**
 * The hint for days that are reported but not paid along. Tests compare it word for word, so a
 * change to the wording of payslips has to be made here too.
 */
const leftOut = (days: string) =>
  `Doesn't pay the salary from ${days}, which an earlier run left out. What is still owed for these days can be paid out of cycle.`;

// The embedded database asks this process for the time; a server has a clock of its own.
describe.skipIf(process.env.TEST_DATABASE_URL)("whoever earlier runs left out", () => {
  test("gets his month, and reads once which days were left out", async () => {
    isNow("2026-08-01");
    const { hire, work, pay } = await wagesAt("Cash");
    const waiter = await hire("waiter", "hourly");
    const head = await hire("standing order", "monthly", null);
    const cook = await hire("cash in hand", "hourly");
    const away = await hire("month off", "monthly");
    const fresh = await hire("new by the month", "monthly", "2026-11-29");
    const young = await hire("new by the hour", "hourly", null);
    // Six ways to be missing from runs: paid each month, without a joining date, hourly but never
    // in a regular run, absent for one month, and two newcomers at the end of November.
    const everybody = [waiter, head, cook, away, fresh, young];

    for (const [month, last] of [
      ["2026-08", 31],
      ["2026-09", 30],
      ["2026-10", 31],
      ["2026-11", 30],
    ] as const) {
      // All three work each month, but the regular runs pay just the waiter. The shifts of the
      // other two stay unpaid until December.
      for (const person of [waiter, head, cook]) await work(person, `${month}-10`);
      isNow(`${month}-27`);
      // A bonus for everybody: whoever the run leaves out settles his money elsewhere.
      if (month === "2026-10") await pay([head, cook], "2026-10-20", "2026-10-21", true);
      // Months written as YYYY-MM sort as text like dates. "month off" is paid up to October, so
      // November alone is missing for him.
      const people = month < "2026-11" ? [waiter, away] : [waiter];
      const slips = await pay(people, `${month}-01`, `${month}-${last}`);
      expect(slips.waiter).toEqual([800, null]);
    }
    // This is the first trace of somebody without a joining date, so his unpaid time begins on
    // this day and not when he was hired in August.
    await work(young, "2026-11-29");
    for (const person of [waiter, head, cook, young]) await work(person, "2026-12-10");

    isNow("2026-12-27");
    const unknown = await hire("new without a date", "monthly", null);
    // Short gaps of newcomers are paid along: two of November's 30 days add 2,000 to 30,000, and 8
    // hours add 800 to 800. Longer absences are only reported. "standing order" has no joining
    // date and is counted from his first shift on 10 August, "cash in hand" from the first run's
    // start. The bonus of 20 and 21 October doesn't split either range. Whoever was entered on the
    // day of the run without a date is told nothing.
    expect(await pay([...everybody, unknown], "2026-12-01", "2026-12-31")).toEqual({
      waiter: [800, null],
      "standing order": [30_000, leftOut("2026-08-10 to 2026-11-30")],
      "cash in hand": [800, leftOut("2026-08-01 to 2026-11-30")],
      "month off": [30_000, leftOut("2026-11-01 to 2026-11-30")],
      "new by the month": [
        32_000,
        "Also pays the salary from 2026-11-29 to 2026-11-30, which an earlier run left out.",
      ],
      "new by the hour": [1600, "Also pays 8 hours of 2026-11-29, which an earlier run left out."],
      "new without a date": [30_000, null],
    });

    // What he has earned is no advance, and an advance isn't forgotten.
    const november = await pay([away, cook], "2026-11-01", "2026-11-30", true);
    // The days reported in December can still be paid out of cycle: a full salary for one, and the
    // 8 hours of 10 November for the other, with no hint.
    expect(november).toEqual({ "month off": [30_000, null], "cash in hand": [800, null] });
    await pay([away], "2027-01-01", "2027-01-02", true);
    isNow("2027-01-27");
    const january = await pay(everybody, "2027-01-01", "2027-01-31");
    // Takes the one with the advance out of the result. The five others must have no hint, which
    // shows that December's notes aren't repeated.
    const { "month off": [, hint] = [], ...others } = january;
    // The pattern allows no line break, so a second note, such as one about November, would fail
    // it. The amount itself is left open.
    expect(hint).toMatch(/^₹[\d,.]+ was paid ad hoc for 2027-01-01 to 2027-01-02 in [^\n]+$/);
    expect(Object.values(others).map(([, told]) => told)).toEqual([null, null, null, null, null]);
  });

  test("gets the overtime of these days once, whichever way they are paid first", async () => {
    isNow("2026-08-27");
    const { hire, work, pay } = await wagesAt("Overtime");
    const [early, late] = [await hire("early", "monthly"), await hire("late", "monthly")];
    const waiter = await hire("waiter", "hourly");
    // August is paid for all three, so that whatever is left out later begins on 1 September.
    await pay([early, late, waiter], "2026-08-01", "2026-08-31");
    for (const person of [early, late]) await work(person, "2026-09-10", "20:00");
    isNow("2026-09-27");
    await pay([waiter], "2026-09-01", "2026-09-30");

    isNow("2026-10-27");
    const september = ["2026-09-01", "2026-09-30", true] as const;
    const overtime = 433;
    // Paid out of cycle first, September brings salary and overtime together, and October then has
    // nothing to add.
    expect(await pay([early], ...september)).toEqual({ early: [30_000 + overtime, null] });
    const work2Hours = "Also pays 2 hours of 2026-09-10, which an earlier run left out.";
    // In the other order, October pays the two extra hours along but merely reports September's
    // salary.
    expect(await pay([early, late], "2026-10-01", "2026-10-31")).toEqual({
      early: [30_000, null],
      late: [30_000 + overtime, `${work2Hours}\n${leftOut("2026-09-01 to 2026-09-30")}`],
    });
    // The salary now comes without the overtime, which October has paid. Both people end up with
    // 60,433 for the two months, whichever came first.
    expect(await pay([late], ...september)).toEqual({ late: [30_000, null] });
  });
});

// Each row gives another clue to when the cook began: the end of the last month paid, his first
// shift, the day he was entered, or his joining date. In the last row the joining date of 3 March
// wins over the shift of the 12th.
test.skipIf(process.env.TEST_DATABASE_URL).each<{
  name: string;
  joined: string | null;
  isPaidInMarch?: boolean;
  hasClockedIn?: boolean;
  named: string;
}>([
  { name: "Paid", joined: null, isPaidInMarch: true, named: "2025-04-01 to 2025-04-20" },
  { name: "Clocked", joined: null, hasClockedIn: true, named: "2025-03-12 to 2025-04-20" },
  { name: "Entered", joined: null, named: "2025-03-10 to 2025-04-20" },
  { name: "Dated", joined: "2025-03-03", hasClockedIn: true, named: "2025-03-03 to 2025-04-20" },
])(
  "whoever comes back reads of no days before he had begun the first time: $name",
  async ({ name, joined, isPaidInMarch, hasClockedIn, named }) => {
    isNow("2025-02-27");
    const { id, hire, work, pay } = await wagesAt(name);
    const head = await hire("head", "monthly");
    // This run covers a time before the cook was there. His hint in May must not reach back into
    // it.
    await pay([head], "2025-02-01", "2025-02-28");
    isNow("2025-03-10");
    const cook = await hire("cook", "monthly", joined);
    if (hasClockedIn) await work(cook, "2025-03-12");
    isNow("2025-03-27");
    await pay(isPaidInMarch ? [head, cook] : [head], "2025-03-01", "2025-03-31");
    const setDates = (dates: string) =>
      back.sql(
        `update staff_payroll_profiles set ${dates} where restaurant_id = $1 and user_id = $2`,
        [id, cook.id],
      );
    // He leaves on 20 April, which is why each expected range ends there and not with the April
    // run on the 30th.
    await setDates("resignation_date = '2025-04-20'");
    isNow("2025-04-27");
    await pay([head], "2025-04-01", "2025-04-30");
    isNow("2025-05-27");
    // Coming back overwrites the joining date in the same row. The hint still has to begin with
    // his first time, 3 March for "Dated", although the profile no longer says so.
    await setDates("joining_date = '2025-05-01', resignation_date = null");
    const may = await pay([head, cook], "2025-05-01", "2025-05-31");
    expect(may).toEqual({ head: [30_000, null], cook: [30_000, leftOut(named)] });
  },
);

test.skipIf(process.env.TEST_DATABASE_URL)(
  "a first payslip pays all days since somebody came back, also those before his first shift",
  async () => {
    isNow("2026-07-01");
    const { id, hire, work, pay } = await wagesAt("Back");
    const [cook, waiter] = [await hire("cook", "hourly"), await hire("waiter", "hourly", null)];
    const member = [id, waiter.id];
    await back.sql("delete from memberships where restaurant_id = $1 and user_id = $2", member);
    isNow("2026-08-05");
    // The clock has moved on to 5 August, so this membership begins on that day. The shift on the
    // 20th must not be taken for the start.
    await back.sql(
      "insert into memberships (restaurant_id, user_id, role) values ($1, $2, 'waiter')",
      member,
    );
    await work(waiter, "2026-08-20");
    isNow("2026-09-01");
    await pay([cook], "2026-08-01", "2026-08-31");
    isNow("2026-10-01");
    await pay([waiter], "2026-09-01", "2026-09-30");
    const [slip] = await back.sql(
      "select days_compensated as days from payroll_slips where restaurant_id = $1 and user_id = $2",
      member,
    );
    // From 5 to 31 August are 27 days, and September has 30. Counted from the first shift, August
    // would give only 12.
    expect(slip).toEqual({ days: 27 + 30 });
  },
);

/**
 * `wage` is what one shift earns: 8 hours at 100, or one day at 100. The expected gross covers
 * July and August, so for "Hourly" it is two wages and two allowances: 1,600 + 4,000 = 5,600.
 * "Payday" gets 30 June as well, a thirtieth of 2,000 and of 500, hence 5,667 and 1,017.
 */
type Forgotten = { name: string; joined?: string; pay_type: string; wage: number };
test
  .skipIf(process.env.TEST_DATABASE_URL)
  .each<Forgotten & { gross: number; room: number; days: number }>([
    { name: "Hourly", pay_type: "hourly", wage: 800, gross: 5600, room: 1000, days: 62 },
    { name: "Daily", pay_type: "daily", wage: 100, gross: 4200, room: 1000, days: 62 },
    // His first payslip has paid no day yet.
    {
      ...{ name: "Payday", joined: "2026-06-30", pay_type: "hourly", wage: 800 },
      ...{ gross: 5667, room: 1017, days: 63 },
    },
  ])(
  "whom one run forgot gets the allowances of its days with his wages, and pays for his room: $name",
  async ({ name, joined, pay_type, wage, ...august }) => {
    isNow(joined ?? "2026-07-01");
    const { id, office, hire, work, make, pay } = await wagesAt(name);
    const waiter = await hire("waiter", pay_type, joined);
    const cook = await hire("cook", pay_type);
    // Applies to both positions and has to come before the first run, so that June is paid on the
    // same terms as the later months.
    await back.sql(
      `update salary_positions set allowances = '[{"name": "Transport", "amount": 2000}]',
        custom_deductions = '[{"name": "Room", "amount": 500}]' where restaurant_id = $1`,
      [id],
    );
    await work(waiter, "2026-06-10");
    await pay([waiter, cook], "2026-06-01", "2026-06-30");
    // All three shifts are entered ahead of the clock. The one in July falls into the month whose
    // run has only the cook.
    for (const day of ["2026-07-10", "2026-08-10", "2026-09-10"]) await work(waiter, day);
    isNow("2026-08-01");
    await pay([cook], "2026-07-01", "2026-07-31");
    isNow("2026-09-01");
    // Made but not yet paid, so that the payslip can be changed before `record` sees it.
    const run = await make([waiter], "2026-08-01", "2026-08-31");
    // As a payslip from before the update, it doesn't say what earlier runs had left out.
    await back.sql("update payroll_slips set left_out = null where payroll_run_id = $1", [run.id]);
    expect(await office.record(run.id)).toBeNull();
    const [slip] = await back.sql(
      `select gross_pay::float as gross, custom_deductions::float as room, days_compensated as days
      from payroll_slips where payroll_run_id = $1`,
      [run.id],
    );
    // `august` holds what the parameters above don't name: gross, room and days. The aliases in
    // the query have to match these names.
    expect(slip).toEqual(august);

    const july = await fetchOverlaps(
      id,
      "2026-07-01",
      "2026-07-31",
      await back.as(`manager-${name.toLowerCase()}`),
    );
    // July counts as paid by the August run, although that run's own period doesn't include it.
    // Otherwise July could be paid to the waiter a second time.
    expect(july.get(waiter.id)).toMatchObject({
      already_fully_paid: true,
      prior_run_title: run.title,
    });
    // A month in which he never came is none that he was forgotten in.
    expect(july.get(cook.id)?.prior_run_title).not.toBe(run.title);
    isNow("2026-10-01");
    // September is back to one month's pay. The cook has no shift and gets his allowance once,
    // with nothing for August, when he wasn't in the run.
    expect(await pay([waiter, cook], "2026-09-01", "2026-09-30")).toMatchObject({
      waiter: [wage + 2000, null],
      cook: [2000, null],
    });
  },
);

test.skipIf(process.env.TEST_DATABASE_URL)(
  "a run from before the update is paid as it stands, unless an advance has come since",
  async () => {
    isNow("2026-08-27");
    const { id, office, hire, pay, make, settle } = await wagesAt("Update");
    const [old, fresh] = [await hire("old", "monthly"), await hire("fresh", "monthly")];
    const lent = await hire("lent", "monthly");
    // Bonuses of other years, before and after a payslip.
    await pay([old, fresh], "2025-02-01", "2025-02-02", true);
    // "fresh" is missing from this run on purpose: his September payslip is still expected to
    // carry no hint.
    await pay([old, lent], "2026-08-01", "2026-08-31");
    isNow("2026-09-10");
    await pay([old], "2025-03-01", "2025-03-02", true);
    isNow("2026-09-27");
    const runs = [];
    // One run for each person, so that one can be refused while the others are paid.
    for (const person of [old, fresh, lent]) {
      runs.push(await make([person], "2026-09-01", "2026-09-30"));
    }
    isNow("2026-09-28");
    // This advance is paid after the September run was made, so the payslip waiting in that run
    // doesn't know of it.
    await pay([lent], "2026-09-01", "2026-09-02", true);

    // Empties what the payslips recorded about hints and left-out days, which puts them in the
    // state of payslips from before these columns were filled.
    await back.sql(
      "update payroll_slips set told = null, left_out = null, overlap_hint = null where restaurant_id = $1",
      [id],
    );
    // Runs only the migrations whose names begin with 0167 or 0200, in their listed order, now
    // that there are payslips for them to work on.
    for (const { name, sql } of readSchema().migrations) {
      if (/^(0167|0200)/.test(name)) await back.sql(sql);
    }
    const [olds, freshs, lents] = runs as [SampleRun, SampleRun, SampleRun];
    expect(await settle(olds)).toEqual({ old: [30_000, null] });
    expect(await settle(freshs)).toEqual({ fresh: [30_000, null] });
    // The waiting payslip is refused as outdated. `renew` rebuilds it and gives the advance as the
    // reason, and only then can the run be settled.
    expect(await office.record(lents.id)).toMatchObject({ details: "payslip_outdated" });
    expect(await office.renew(lents)).toMatchObject([
      { reason: expect.stringMatching(/^₹[\d,.]+ was paid ad hoc for 2026-09-01 [^\n]+$/) },
    ]);
    await settle(lents);
    // By October each note has had its chance: neither the advance nor the month missing for
    // "fresh" may turn up now.
    const told = await pay([old, fresh, lent], "2026-10-01", "2026-10-31");
    expect(Object.values(told).map(([, hint]) => hint)).toEqual([null, null, null]);
  },
);

// Depends on no particular present day, so unlike the other tests it also runs against a database
// server.
test("ten years of advances are looked through at once", async () => {
  const { id, hire } = await wagesAt("Old");
  const hireTen = async (who: string) => {
    for (let n = 0; n < 10; n++) await hire(`${who} ${n}`, "monthly", "2014-01-01");
  };
  await hireTen("in each run");
  await hireTen("out of cycle");
  // Writes 120 months with a regular and an ad hoc run each, 240 runs in all. Twenty people have
  // an ad hoc payslip each month and ten of them a regular one too, which makes 3,600 payslips.
  // Regular ones end on the 28th but mark the whole month as paid, since the range stops before
  // the first of the next month; ad hoc ones mark no days.
  await back.sql(
    `with runs as (
      insert into payroll_runs (restaurant_id, title, run_type, period_month, period_start, period_end, country)
      select $1, 'Wages', type, month, month, month + 27, 'IN'
      from generate_series('2016-01-01'::timestamp, '2025-12-01', '1 month') first
      cross join date(first) month cross join unnest(array['regular', 'adhoc']) type
      returning *
    )
    insert into payroll_slips (payroll_run_id, restaurant_id, user_id, period_start, period_end, payment_status, paid_at, days_paid_for, left_out)
    select r.id, $1, f.user_id, period_start, period_end, 'paid', period_end,
      case run_type when 'regular' then datemultirange(daterange(period_start, (period_start + interval '1 month')::date)) else '{}' end, '{}'
    from runs r join staff_payroll_profiles f on f.restaurant_id = $1
    join salary_positions p on p.id = f.position_id and (run_type = 'adhoc' or p.title like 'in each run%')`,
    [id],
  );
  const start = workedMs();
  const found = await fetchOverlaps(id, "2026-01-01", "2026-01-31", await back.as("manager-old"));
  // Only the lookup is measured, not the filling above. The limit is wide enough for slow machines
  // and still catches a search that grows out of hand.
  expect(workedMs() - start).toBeLessThan(10_000);
  expect(found.size).toBe(10);
});
