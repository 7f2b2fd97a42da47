/*
 * Plays four months of a small restaurant from a random seed and checks that the wages paid in the
 * end match what happened. `story` first plans all events as timed steps, then sorts them and runs
 * each with the clock set to its moment. While they run, the steps write down shifts, breakages,
 * advances, bonuses and departures in lists of their own. After a closing run in October, the paid
 * payslips are compared with these lists. The planning order matters, because all choices come
 * from one seeded sequence.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../../../backend/testing";
import { seededRandom } from "../../../database/expected-totals";
import { type SampleRun, samplePaymaster } from "../../../database/sample-paymaster";
import { sampleRestaurant } from "../../../database/sample-restaurant";
import { addDaysToDateKey, venueWallTimeToInstant } from "../../core/venue-time";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
beforeEach(() => vi.useFakeTimers({ toFake: ["Date"] }));
afterEach(() => vi.useRealTimers());
afterAll(() => back.close());

const ROLES = { Mia: "kitchen", Hari: "waiter", Dai: "cashier" };
type Name = keyof typeof ROLES;
const NAMES = Object.keys(ROLES) as Name[];
/**
 * One person for each way of paying, as each is checked differently at the end: Mia by days
 * employed, Hari by hours, Dai by days worked.
 */
const JOBS = {
  Mia: { pay_type: "monthly", base_pay: 30_000 },
  Hari: { pay_type: "hourly", base_pay: 100 },
  Dai: { pay_type: "daily", base_pay: 700 },
};
const MONTHS = ["2026-06", "2026-07", "2026-08", "2026-09"];
/**
 * Right for the four months above only; another month in `MONTHS` may need its length added here.
 */
const lengthOf = (month: string) => (["2026-06", "2026-09"].includes(month) ? 30 : 31);

/**
 * Each month's run is made some days before it is paid, and something happens meanwhile. The account knows who came when,
 * what was agreed, broken and given in advance, and when somebody went.
 */
async function story(seed: number) {
  // The same seed gives the same story, so a failure can be repeated. One more or one fewer draw
  // anywhere changes all that follow, and with it what the chosen seeds cover.
  const random = seededRandom(seed);
  const at = (day: string, time: string) => venueWallTimeToInstant(day, time, "Asia/Kolkata");
  vi.setSystemTime(at("2026-05-20", "12:00"));
  const place = await sampleRestaurant(back, `Story ${seed}`);
  // He signs in each time: months pass.
  let manager = await place.as("manager");
  const people = {} as Record<Name, string>;
  for (const name of NAMES) {
    people[name] = await back.userId(`${ROLES[name]}-story ${seed}`);
    const position_id = await place.insert("salary_positions", { title: name, ...JOBS[name] });
    await back.sql(
      "insert into staff_payroll_profiles (restaurant_id, user_id, position_id, joining_date) values ($1, $2, $3, '2026-06-01')",
      [place.id, people[name], position_id],
    );
  }

  // A name that is missing here is still employed. Like most of the lists below, this is filled
  // when a step runs and not when it is planned, so the checks see only what took place.
  const lastDay: Partial<Record<Name, string>> = {};
  const shifts: { name: Name; at: Date; hours: number; id: string }[] = [];
  const charges: { name: Name; id: string; amount: number }[] = [];
  const advances: { name: Name; title: string; day: string }[] = [];
  const bonuses: { run: string; name: Name }[] = [];
  // Filled during planning, unlike the others, and therefore already in order of time. The lookup
  // of the start in force at a moment relies on that order.
  const dayStarts: { at: Date; hour: number }[] = [];

  const office = samplePaymaster(back, place);
  const makeRun = (start: string, end: string, isAdHoc: boolean, names = NAMES) =>
    office.makeRun(
      names.map((name) => ({ id: people[name], name })),
      { start, end, isAdHoc },
    );

  // A run may be refused once, because something happened since it was made. Everyone whose
  // payslip `renew` changes must have been named in the refusal, and the second try has to
  // succeed, as the clock stands still in between.
  async function pay(run: SampleRun) {
    const first = await office.record(run.id);
    if (!first) return;
    expect(first.details, first.message).toBe("payslip_outdated");
    for (const { full_name } of await office.renew(run)) expect(first.message).toContain(full_name);
    const again = await office.record(run.id);
    expect(again, `${seed}: ${again?.message}`).toBeNull();
  }

  const steps: { at: Date; what: () => Promise<unknown> }[] = [];
  const on = (day: string, time: string, what: () => Promise<unknown>) =>
    steps.push({ at: at(day, time), what });
  // Dates compare as text, and "9999" sorts after all of them. The last day itself still counts as
  // worked.
  const isHere = (name: Name, day: string) => day <= (lastDay[name] ?? "9999");

  for (const month of MONTHS) {
    const end = `${month}-${lengthOf(month)}`;
    for (let date = 1; date <= lengthOf(month); date++) {
      const day = `${month}-${String(date).padStart(2, "0")}`;
      for (const name of NAMES) {
        // Gives no, one or two shifts a day. The one at 05:00 lies between the two possible starts
        // of a business day, so it belongs to this day or to the one before.
        for (const time of random.pick([["12:00"], ["05:00"], ["05:00", "12:00"], ["12:00"], []])) {
          // The night before the first day was nobody's.
          if (day === "2026-06-01" && time === "05:00") continue;
          // At most five hours, so a shift from 05:00 ends by 10:00 and can't overlap the one at
          // noon.
          const hours = random.number(2, 5);
          on(day, time, async () => {
            // Has to be asked when the step runs: during planning nobody has left yet.
            if (!isHere(name, day)) return;
            const begin = at(day, time);
            const clock_out = new Date(begin.getTime() + hours * 3_600_000).toISOString();
            const entry = { user_id: people[name], clock_in: begin.toISOString(), clock_out };
            shifts.push({ name, at: begin, hours, id: await place.insert("time_entries", entry) });
          });
        }
      }
      if (random.chance(0.04)) {
        const start = random.pick(["04:00", "06:00"]);
        // At 03:50 the change comes before either start and before the day's first shift, so it
        // holds for the whole day.
        dayStarts.push({ at: at(day, "03:50"), hour: Number(start.slice(0, 2)) });
        on(day, "03:50", () =>
          back.sql("update restaurants set business_day_start = $2 where id = $1", [
            ...[place.id, start],
          ]),
        );
      }
      if (random.chance(0.06)) {
        const name = random.pick(NAMES);
        const amount = random.number(50, 900);
        on(day, "18:30", async () => {
          // No breakages in the last month, so each one has at least the September run after its
          // own month to be charged in.
          if (!isHere(name, day) || month === MONTHS.at(-1)) return;
          const broken = { user_id: people[name], incident_date: day, item_name: "Plate" };
          const id = await place.insert("staff_breakages", { ...broken, amount_charged: amount });
          charges.push({ name, id, amount });
        });
      }
      // An advance that is prepared and forgotten, or paid.
      if (random.chance(0.06) && date > 3) {
        // A run that isn't paid stays behind as it was made. Only paid ones go into `advances`, so
        // the regular payslip is expected to mention just these.
        const isPaid = random.chance(0.6);
        on(day, "19:00", async () => {
          if (!isHere("Mia", day)) return;
          const run = await makeRun(`${month}-01`, day, true, ["Mia"]);
          if (!run || !isPaid) return;
          await pay(run);
          advances.push({ name: "Mia", title: run.title, day });
        });
      }
    }
    if (random.chance(0.25)) {
      const name = random.pick(NAMES);
      const day = `${month}-${random.number(10, 29)}`;
      const isDeleted = random.chance(0.5);
      // At 22:00 the day's shifts and any run made at 20:00 are already there, so a waiting
      // payslip may cover days after the departure. Somebody who has left doesn't leave again.
      on(day, "22:00", async () => {
        if (lastDay[name]) return;
        lastDay[name] = day;
        const where = [place.id, people[name]];
        if (isDeleted) {
          await back.sql(
            "delete from memberships where restaurant_id = $1 and user_id = $2",
            where,
          );
        } else {
          await back.sql(
            "update staff_payroll_profiles set resignation_date = $3 where restaurant_id = $1 and user_id = $2",
            [...where, day],
          );
        }
      });
    }
    // Shared by the two steps below: one makes the month's run up to six days before its end, the
    // other pays it one to four days after. What falls between them is what these stories are
    // about.
    let run: Awaited<ReturnType<typeof makeRun>>;
    on(addDaysToDateKey(end, -random.number(0, 6)), "20:00", async () => {
      run = await makeRun(`${month}-01`, end, false);
      const name = run?.payees[0]?.name as Name | undefined;
      if (!run || !name || !random.chance(0.5)) return;
      const [slip] = await back.sql<{ id: string; lines: object[] }>(
        "select id, custom_adjustments as lines from payroll_slips where payroll_run_id = $1 and user_id = $2",
        [run.id, people[name]],
      );
      const bonus = { title: "Bonus", amount: 111, type: "earning", comment: "June" };
      // The payslip's present lines are sent along with the bonus, so that a breakage already on
      // it is kept.
      const p_adjustments = [...(slip?.lines ?? []), bonus];
      await manager
        .rpc("adjust_payroll_slip", { p_slip_id: slip?.id, p_adjustments })
        .throwOnError();
      bonuses.push({ run: run.id, name });
    });
    on(addDaysToDateKey(end, random.number(1, 4)), "21:00", async () => {
      if (run) await pay(run);
    });
  }
  // Paydays fall into the next month and were planned before its shifts, so the steps need
  // sorting. Those at the same moment keep their planned order.
  for (const step of steps.sort((a, b) => a.at.getTime() - b.at.getTime())) {
    vi.setSystemTime(step.at);
    manager = await place.as("manager");
    await step.what();
  }
  // The last days, and what people who left still get.
  vi.setSystemTime(at("2026-10-20", "12:00"));
  manager = await place.as("manager");
  // Picks up what came after September's run was made or paid. Without it, late shifts might be on
  // no payslip yet.
  const rest = await makeRun("2026-10-01", "2026-10-15", false);
  if (rest) await pay(rest);

  type Slip = Record<string, unknown> & {
    user_id: string;
    run_type: string;
    paid_entries: string[];
  };
  const slips = await back.sql<Slip>(
    `select s.*, s.base_salary::float as base, r.run_type, r.period_start::text as start from payroll_slips s
    join payroll_runs r on r.id = s.payroll_run_id where s.restaurant_id = $1 and s.payment_status = 'paid'`,
    [place.id],
  );
  const lines = slips.flatMap((slip) =>
    (slip.custom_adjustments as { breakage_id?: string; amount: number; title: string }[]).map(
      (line) => ({ ...line, slip }),
    ),
  );
  const tell = (what: string) => `story ${seed}: ${what}`;
  // Somebody still employed pays for each breakage exactly once. For those who left it may be
  // missing, but must not be charged twice.
  for (const { id, name } of charges) {
    const times = lines.filter((line) => line.breakage_id === id).length;
    // Whoever had left may have had too little to come.
    if (!lastDay[name]) expect(times, tell(`${name}'s breakage ${id}`)).toBe(1);
    else expect(times, tell(`${name}'s breakage`)).toBeLessThanOrEqual(1);
  }
  for (const { run, name } of bonuses) {
    const own = lines.filter(
      ({ slip, title }) =>
        slip.payroll_run_id === run && slip.user_id === people[name] && title === "Bonus",
    );
    // The bonus was added by hand before payday. It must survive a renewal of the payslip, and not
    // be doubled by it.
    expect(own, tell(`${name}'s bonus`)).toHaveLength(1);
  }
  const regular = slips.filter(({ run_type }) => run_type === "regular");
  for (const { title, name, day } of advances) {
    // An advance has to be named in the hint of exactly one regular payslip: none would mean it
    // was forgotten, two that it was counted again.
    const named = regular.filter(
      (slip) => slip.user_id === people[name] && String(slip.overlap_hint).includes(title),
    );
    expect(named.length, tell(`the advance "${title}" of ${day}`)).toBe(1);
  }
  for (const { name, id, hours, at: begin } of shifts) {
    const times = regular.filter((slip) => slip.paid_entries?.includes(id)).length;
    // Mia's salary doesn't depend on shifts. For the other two each shift must be on one regular
    // payslip, neither lost nor paid twice.
    if (name !== "Mia") {
      expect(times, tell(`${name}, ${hours} hours at ${begin.toISOString()}`)).toBe(1);
    }
  }
  const basePaid = (name: Name, month?: string) =>
    regular
      .filter(
        ({ user_id, start }) =>
          user_id === people[name] && (!month || String(start).startsWith(month)),
      )
      .reduce((sum, slip) => sum + Number(slip.base), 0);
  // A month counts in full if she left later, not at all if she left earlier, and otherwise up to
  // her last day. Leaving on 15 July gives 30,000 × 15 / 31, about 14,516, and nothing for August.
  // The difference of less than 1 allows for rounding.
  for (const month of MONTHS) {
    const last = lastDay.Mia ?? "9999";
    const days = last > `${month}-99` ? lengthOf(month) : last < month ? 0 : Number(last.slice(8));
    const owed = (30_000 * days) / lengthOf(month);
    expect(Math.abs(basePaid("Mia", month) - owed), tell(`Mia in ${month}`)).toBeLessThan(1);
  }
  const hours = shifts
    .filter(({ name }) => name === "Hari")
    .reduce((sum, one) => sum + one.hours, 0);
  // Only an upper limit: his base pay may not exceed 100 for each hour worked.
  expect(basePaid("Hari"), tell("Hari")).toBeLessThanOrEqual(hours * 100);
  // However the days are counted, each has one wage.
  const dais = shifts.filter(({ name }) => name === "Dai");
  const startAt = (moment: Date) => dayStarts.filter((one) => one.at <= moment).at(-1)?.hour ?? 4;
  const runOf = (id: string) => regular.find((slip) => slip.paid_entries?.includes(id))?.created_at;
  // The start of the business day can change between a shift and its payslip, so the days are
  // counted four ways: from 4, from 6, by the start in force at the shift, and by the one when its
  // payslip was created.
  const counts = [
    () => 4,
    () => 6,
    (shift: (typeof dais)[number]) => startAt(shift.at),
    (shift: (typeof dais)[number]) => startAt(runOf(shift.id) as Date),
  ].map((startOf) => {
    // Adding 5.5 hours turns UTC into Kolkata time, and taking off the start makes the date change
    // at that hour. A shift at 05:00 on the 10th stays on the 10th with a start of 4, and falls on
    // the 9th with 6.
    const dayOf = (shift: (typeof dais)[number]) =>
      new Date(shift.at.getTime() + (5.5 - startOf(shift)) * 3_600_000).toISOString().slice(0, 10);
    return new Set(dais.map(dayOf)).size;
  });
  // At 700 a day this is the number of days paid. It must lie between the lowest and the highest
  // of the four counts, as no single one is right throughout a story in which the start changes.
  const wages = basePaid("Dai") / 700;
  expect(wages, tell(`Dai's days ${counts}`)).toBeLessThanOrEqual(Math.max(...counts));
  expect(wages, tell(`Dai's days ${counts}`)).toBeGreaterThanOrEqual(Math.min(...counts));
}

// The embedded database asks this process for the time; a server has a clock of its own.
test.skipIf(process.env.TEST_DATABASE_URL).each([5, 24, 39])(
  "what happens between a run and its payday is in the wages, story %i",
  story,
);
