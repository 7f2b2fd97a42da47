/*
 * Plays months of work and wages against a test database and holds the regular payslips against
 * wages reckoned here on their own. A story first draws shifts, raises, changed terms and paydays
 * from a seed and puts them into a list of timed steps. Only then is the list sorted and run, one
 * step after another, under a faked clock. Steps leave entry ids, Sue's terms, advances and paid
 * slips in variables of the story that later steps read, so they must run in the order of time. At
 * the end the shifts are looked up among the entries that the slips paid.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../../../backend/testing";
import { seededRandom } from "../../../database/expected-totals";
import { sampleRestaurant } from "../../../database/sample-restaurant";
import { addDaysToDateKey, venueWallTimeToInstant } from "../../core/venue-time";
import { fetchOverlaps } from "./queries";
import type { PayrollSlip } from "./records";
import { createRun, type PayFacts } from "./run";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
// Only Date is faked. Real timers keep running, so waiting for the database still works.
beforeEach(() => vi.useFakeTimers({ toFake: ["Date"] }));
afterEach(() => vi.useRealTimers());
afterAll(() => back.close());

/**
 * `months` is the share of a monthly wage that the period earns: 15 / 30 = 0.5 for the first half
 * of September, 15 / 31 for that of October.
 */
type Payday = { start: string; end: string; months: number };
const months = ["2026-09", "2026-10", "2026-11", "2026-12"];
/**
 * Right only for the four months above, since a month that is not listed here counts 31 days.
 */
const lastOf = (month: string) => ({ "2026-09": 30, "2026-11": 30 })[month] ?? 31;

/** Three countries, each paid on the last day of the period that is paid. */
const COUNTRIES = [
  {
    ...{ name: "Berlin", timezone: "Europe/Berlin", currency: "EUR", unit: 1 },
    paydays: months.map((month) => ({
      ...{ start: `${month}-01`, end: `${month}-${lastOf(month)}`, months: 1 },
    })),
  },
  {
    ...{ name: "Pune", timezone: "Asia/Kolkata", currency: "INR", unit: 10 },
    paydays: months.flatMap((month) => [
      { start: `${month}-01`, end: `${month}-15`, months: 15 / lastOf(month) },
      {
        ...{ start: `${month}-16`, end: `${month}-${lastOf(month)}` },
        months: 1 - 15 / lastOf(month),
      },
    ]),
  },
  {
    ...{ name: "Osaka", timezone: "Asia/Tokyo", currency: "JPY", unit: 100 },
    paydays: months.slice(1).map((month, place) => ({
      ...{ start: `${months[place]}-26`, end: `${month}-25`, months: 1 },
    })),
  },
];
/** Sue's pay is agreed anew in the middle: by the hour where it was by the month, or the other way round. */
const JOBS = { Mia: "monthly", Hari: "hourly", Dai: "daily", Sue: "monthly" };
type Name = keyof typeof JOBS;
const NAMES = Object.keys(JOBS) as Name[];
const ROLES = { Mia: "kitchen", Hari: "waiter", Dai: "cashier", Sue: "supervisor" };
/**
 * `entry` is set when the clock-in step runs. Until then the shift is only planned, and no slip
 * can have paid it.
 */
type Shift = { name: Name; day: string; hours: number; from: Date; to: Date; entry?: string };

/**
 * Both ends are included, and keys compare as text in the order of the calendar. A start equal to
 * the end gives that one day.
 */
const datesOf = ({ start, end }: Pick<Payday, "start" | "end">) => {
  const dates = [start];
  while ((dates.at(-1) as string) < end) dates.push(addDaysToDateKey(dates.at(-1) as string, 1));
  return dates;
};

/**
 * Somebody pays wages for months and reads each dialog once. What he pays is held against an account that knows only
 * who came when, and what was agreed on that day. He adjusts a payslip only where it gives him a reason.
 */
async function payWagesFor(country: (typeof COUNTRIES)[number], seed: number) {
  // Planning and paying draw from this one sequence, so a draw added anywhere changes what the
  // rest of the story does for the same seed.
  const random = seededRandom(seed);
  const { timezone, currency, unit } = country;
  const at = (day: string, time: string) => venueWallTimeToInstant(day, time, timezone);
  const first = country.paydays[0]?.start as string;
  vi.setSystemTime(at(addDaysToDateKey(first, -20), "12:00"));
  const place = await sampleRestaurant(back, `${country.name} ${seed}`);
  await back.sql(
    "update restaurants set timezone = $2, currency = $3, business_day_start = '04:00' where id = $1",
    [place.id, timezone, currency],
  );

  const agreed = { Mia: 3000 * unit, Hari: 15 * unit, Dai: 100 * unit, Sue: 3000 * unit };
  const sue = random.pick([
    { from: "monthly", to: "hourly", pay: 15 * unit },
    { from: "hourly", to: "monthly", pay: 3000 * unit },
  ]);
  // Must come before the positions are inserted below, or Sue would start with a month's pay for
  // each hour.
  if (sue.from === "hourly") agreed.Sue = 15 * unit;
  // The terms in force at the story's present time: the step that changes her position switches
  // this too.
  let sues = sue.from;
  let suesChange = "";
  const people = {} as Record<Name, string>;
  for (const name of NAMES) {
    people[name] = await back.userId(`${ROLES[name]}-${country.name} ${seed}`.toLowerCase());
    const pay_type = name === "Sue" ? sue.from : JOBS[name];
    const job = { title: name, pay_type, base_pay: agreed[name] };
    // Each person has a position of their own, titled with their name, so a later update by title
    // changes the pay of one person only.
    const position_id = await place.insert("salary_positions", job);
    await back.sql(
      "insert into staff_payroll_profiles (restaurant_id, user_id, position_id) values ($1, $2, $3)",
      [place.id, people[name], position_id],
    );
  }

  const raises: { name: Name; day: string; pay: number }[] = [];
  // The plan adds raises in the order of days, so the last match is the latest one. With 3000
  // agreed and 3300 from 5 October, the 4th gives 3000 and the 5th gives 3300.
  const payOn = (name: Name, day: string) =>
    raises.filter((raise) => raise.name === name && raise.day <= day).at(-1)?.pay ?? agreed[name];
  const shifts: Shift[] = [];
  const steps: { at: Date; what: () => Promise<unknown> }[] = [];
  // Holds the slips of regular paydays only, each with the pay type at that time. Slips of ad hoc
  // runs are not added.
  const paid: { slip: PayrollSlip; name: Name; start: string; end: string; type: string }[] = [];
  // Ad hoc payments to Mia that no regular slip has mentioned yet.
  let advance = 0;

  // Read afresh for each run, because steps in between change pay, terms and the start of the
  // business day.
  async function facts() {
    const rows = (table: string) =>
      back.sql<{ user_id: string }>(`select * from ${table} where restaurant_id = $1`, [place.id]);
    const [venue] = await back.sql("select * from restaurants where id = $1", [place.id]);
    const byPerson = (list: { user_id: string }[]) =>
      new Map(list.map((row) => [row.user_id, row]));
    return {
      ...{ venue, country: "OTHER", positions: await rows("salary_positions") },
      profiles: byPerson(await rows("staff_payroll_profiles")),
      pay: byPerson(await rows("staff_pay")),
    } as unknown as Omit<PayFacts, "overlaps">;
  }

  /** Makes a run as the dialog does, and pays it. */
  async function pay(start: string, end: string, isAdHoc = false, names = NAMES) {
    const manager = await place.as("manager");
    const overlaps = await fetchOverlaps(place.id, start, end, manager);
    // Somebody was forgotten; the first and the last time he is there.
    const isSure = start === first || end === country.paydays.at(-1)?.end;
    // No shift of his may stay unpaid after the last run, so he cannot be left out of that one.
    // The chance is not drawn at all when the run is sure.
    const forgotten = !isSure && random.chance(0.15) ? "Hari" : "";
    const payees = names
      .filter((name) => name !== forgotten)
      .map((name) => ({ user_id: people[name], full_name: name, phone: null }))
      .filter(({ user_id }) => isAdHoc || !overlaps.get(user_id)?.already_fully_paid);
    const id = crypto.randomUUID();
    const plan = { id, restaurantId: place.id, title: `${start} to ${end}`, isAdHoc, start, end };
    const known = { ...(await facts()), overlaps };
    await createRun(plan, payees, known, manager);
    // Pressed twice; and a colleague has made the same one.
    if (random.chance(0.3)) await createRun(plan, payees, known, manager);
    // Same period and same facts under another id, with overlaps fetched before the first run
    // existed. Both runs can be made, but once the first is paid, payment of the second must be
    // refused.
    const again = { ...plan, id: crypto.randomUUID() };
    const isDoubled = !isAdHoc && random.chance(0.3);
    if (isDoubled) await createRun(again, payees, known, manager);
    // Without throwOnError a refusal would only sit in the result and the story would go on
    // unpaid. The second payment below leaves it out because there the error is expected.
    await manager.rpc("record_unified_payroll_payment", { p_run_id: id }).throwOnError();
    if (isDoubled) {
      const twice = await manager.rpc("record_unified_payroll_payment", { p_run_id: again.id });
      expect(twice.error?.details).toBe("duplicate_period_payment");
    }
    const { data } = await manager.from("payroll_slips").select("*").eq("payroll_run_id", id);
    return data as unknown as (PayrollSlip & { paid_entries: string[] | null })[];
  }

  /** All at her present terms; but what a salary has paid is paid, and a day without one is worth its part of it. */
  function owedToSue(own: readonly Shift[], { start, months }: Payday) {
    // Her earlier slips in the order they were paid. `period_end` comes from the slip and `end`
    // from the run, and the two can differ.
    const before = paid
      .filter(({ name }) => name === "Sue")
      .map(({ slip, ...run }) => ({ ...slip, ...run }));
    const rate = sues === sue.from ? agreed.Sue : sue.pay;
    let owed = 0;
    for (const { day, hours } of own) {
      const overtime = 1.5 * Math.max(0, hours - 8);
      // A salary already covered the first 8 hours of such a day, so only overtime is left. Ten
      // hours at 15 then bring 3 * 15 = 45 instead of 11 * 15 = 165.
      const hadSalary = before.some(
        (run) => run.type === "monthly" && run.start <= day && day <= run.end,
      );
      // The divisor comes to 207.84. Ten hours at a salary of 3000 add 3 * 3000 / 207.84, about
      // 43.30.
      if (sues === "monthly") owed += (overtime * rate) / (6 * 4.33 * 8);
      else owed += rate * (overtime + (hadSalary ? 0 : Math.min(hours, 8)));
    }
    if (sues === "hourly") return owed;
    const last = before.at(-1);
    // Days that her last hourly slip did not reach although its run did. A slip up to 29 October
    // in a run up to the 31st leaves two days, worth 2/31 of a salary. If both ends agree, slice
    // leaves nothing.
    const open =
      last?.type === "hourly" ? datesOf({ start: last.period_end, end: last.end }).slice(1) : [];
    // An open day inside the new period would be counted twice, once as a part and once within
    // `months`.
    expect(open.every((day) => day < start)).toBe(true);
    const parts = open.map((day) => 1 / lastOf(day.slice(0, 7)));
    return owed + rate * parts.reduce((sum, part) => sum + part, months);
  }

  async function payday({ start, end, months }: Payday) {
    for (const slip of await pay(start, end)) {
      const name = NAMES.find((one) => people[one] === slip.user_id) as Name;
      const own = shifts.filter(({ entry }) => entry && slip.paid_entries?.includes(entry));
      // An id that belongs to no known shift makes the counts differ. A slip without a list fails
      // too, as no length is -1.
      expect(own).toHaveLength(slip.paid_entries?.length ?? -1);
      if (name === "Sue") {
        const told = `${country.name} ${seed}: Sue, ${start} to ${end}, ${sues}: ${slip.overlap_hint}`;
        const owed = owedToSue(own, { start, end, months });
        expect(Math.abs(slip.gross_pay - owed), `${told} ${slip.gross_pay} ${owed}`).toBeLessThan(
          2,
        );
        // Asked only when the change fell on or after the start of the run. For a change on 20
        // October the run from the 1st must tell it, while a run from 1 November may or may not.
        if (suesChange >= start) expect(slip.overlap_hint, told).toMatch(/Pay changed on/);
        paid.push({ slip, name, start, end, type: sues });
        continue;
      }
      let owed = 0;
      for (const { day, hours } of own) {
        const rate = payOn(name, day);
        const overtime = 1.5 * Math.max(0, hours - 8);
        // Ten hours give Hari 11 hours' pay and Dai 1 + 3/8 days' pay. A short shift still earns
        // Dai the whole day.
        if (name === "Hari") owed += rate * (Math.min(hours, 8) + overtime);
        else if (name === "Dai") owed += rate * (1 + overtime / 8);
        else owed += (overtime * rate) / (6 * 4.33 * 8);
      }
      const days = datesOf({ start, end });
      if (name === "Mia") {
        // A raise within the period counts from its day on: 15 days at 3000 and 15 at 3300 average
        // 3150.
        const rates = days.map((day) => payOn(name, day));
        owed += (months * rates.reduce((sum, rate) => sum + rate, 0)) / days.length;
      }
      const hint = slip.overlap_hint ?? "";
      const story = `${country.name} ${seed}: ${name}, ${start} to ${end}: ${hint}`;
      if (name === "Mia" && advance) {
        expect(hint, story).toContain("paid ad hoc");
        advance = 0;
      }
      // A slip may differ from the wage reckoned day by day only if its hint gives the changed pay
      // as the reason.
      if (Math.abs(slip.gross_pay - owed) > 2) expect(hint, story).toMatch(/Pay changed on/);
      // The earliest day the slip touches, which lies before `start` when it pays for a shift left
      // over from earlier. Without a raise from that day on, the hint must not speak of one.
      const [since = start] = [start, ...own.map(({ day }) => day)].sort();
      if (!raises.some((raise) => raise.name === name && raise.day >= since)) {
        expect(hint, story).not.toMatch(/Pay changed on/);
      }
      if (own.some(({ day }) => day < start) && name !== "Mia") {
        expect(hint, story).toMatch(/which an earlier run left out/);
      }
      paid.push({ slip, name, start, end, type: JOBS[name] });
    }
  }

  for (const day of datesOf({ start: first, end: "2026-12-31" })) {
    for (const name of NAMES) {
      if (random.chance(0.3)) continue;
      // Bakers come before the day of others begins; the evening before they sleep.
      const isEarly = name === "Hari" && day > first && random.chance(0.15);
      const yesterday = addDaysToDateKey(day, -1);
      // A shift of ten hours from 19:30 lasts until 05:30 and would overlap one that begins at
      // 05:00.
      if (isEarly && shifts.some((shift) => shift.name === name && shift.day === yesterday))
        continue;
      const from = at(day, isEarly ? "05:00" : `${random.number(10, 19)}:30`);
      const hours = isEarly ? 4 : random.number(3, 10);
      // Counted in elapsed time, not wall time, so the hours stay true on the night when Berlin
      // sets its clocks back.
      const to = new Date(from.getTime() + hours * 3_600_000);
      const shift: Shift = { name, day, hours, from, to };
      shifts.push(shift);
      steps.push({
        at: from,
        what: async () => {
          const entry = { user_id: people[name], clock_in: from.toISOString() };
          shift.entry = await place.insert("time_entries", entry);
        },
      });
      // `shift.entry` is read when this step runs, which is after the clock-in step has set it.
      steps.push({
        at: to,
        what: () =>
          back.sql("update time_entries set clock_out = $2 where id = $1", [
            shift.entry,
            to.toISOString(),
          ]),
      });
    }
    if (random.chance(0.03)) {
      const start = random.pick(["04:00", "06:00"]);
      // Terms change between 09:40 and 09:50, after an early shift has ended at 09:00 and before
      // the others begin at 10:30, so no change falls inside a shift.
      steps.push({
        at: at(day, "09:40"),
        what: () =>
          back.sql("update restaurants set business_day_start = $2 where id = $1", [
            place.id,
            start,
          ]),
      });
    }
    if (random.chance(0.03)) {
      const name = random.pick(["Mia", "Hari", "Dai"] as const);
      // Builds on earlier raises and rounds to whole units: 15 becomes 17, and 17 becomes 19.
      const raise = { name, day, pay: Math.round(payOn(name, day) * 1.1) };
      raises.push(raise);
      steps.push({
        at: at(day, "09:50"),
        what: () =>
          back.sql(
            "update salary_positions set base_pay = $3 where restaurant_id = $1 and title = $2",
            [...[place.id, name, raise.pay]],
          ),
      });
    }
  }
  const change = addDaysToDateKey("2026-10-10", random.number(0, 50));
  steps.push({
    at: at(change, "09:45"),
    what: () => {
      sues = sue.to;
      suesChange = change;
      return back.sql(
        "update salary_positions set pay_type = $2, base_pay = $3 where restaurant_id = $1 and title = 'Sue'",
        [place.id, sue.to, sue.pay],
      );
    },
  });
  let waiting: Payday | undefined;
  // `place` is the index of the period here and hides the restaurant of that name inside the loop.
  for (const [place, period] of country.paydays.entries()) {
    // Once in a while nobody finds the time, and the next one pays for both.
    const both = waiting
      ? { ...period, start: waiting.start, months: waiting.months + period.months }
      : period;
    const isLast = place === country.paydays.length - 1;
    // The last payday is never put off, or its wages would stay unpaid. If Berlin skips September,
    // October runs from 1 September with `months` at 2, and it can be put off in turn.
    waiting = !isLast && country.unit !== 10 && random.chance(0.25) ? both : undefined;
    if (waiting) continue;
    // Some shifts are still open at 17:10, so a later run has to pick them up.
    steps.push({ at: at(period.end, "17:10"), what: () => payday(both) });
    if (random.chance(0.3)) {
      const day = addDaysToDateKey(period.start, random.number(2, 9));
      steps.push({
        at: at(day, "12:10"),
        what: async () => {
          await pay(period.start, day, true, ["Mia"]);
          advance += 1;
        },
      });
    }
  }

  // Steps at the same instant keep the order in which they were planned, as the sort is stable.
  for (const step of steps.sort((a, b) => a.at.getTime() - b.at.getTime())) {
    vi.setSystemTime(step.at);
    await step.what();
  }
  const lastPayday = country.paydays.at(-1)?.end as string;
  const settled = paid.flatMap(
    ({ slip }) => (slip as { paid_entries?: string[] }).paid_entries ?? [],
  );
  for (const { name, day, hours, entry } of shifts) {
    // For Osaka, last paid on 25 December, shifts up to the 23rd must be found exactly once. Later
    // ones may be missing but never double.
    const times = settled.filter((id) => id === entry).length;
    // The last days before the last payday come with the next one.
    if (day < addDaysToDateKey(lastPayday, -1)) {
      expect(times, `${country.name} ${seed}: ${name}, ${hours} hours on ${day}`).toBe(1);
    } else expect(times).toBeLessThanOrEqual(1);
  }
}

// The embedded database asks this process for the time; a server has a clock of its own.
test
  .skipIf(process.env.TEST_DATABASE_URL)
  .each(COUNTRIES.flatMap((country) => [4, 7].map((seed) => ({ country, seed }))))(
  "what was worked is paid once, in $country.name, story $seed",
  ({ country, seed }) => payWagesFor(country, seed),
);
