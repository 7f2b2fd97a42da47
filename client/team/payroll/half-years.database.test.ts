/*
 * Plays half a year of a small team's payroll against a test database and checks that the money
 * adds up. `halfYear` first draws a story from the seed and queues it as dated steps, then sorts
 * them and plays each with the clock set to its moment. While they run, the steps record shifts,
 * broken plates and paid runs in shared lists. At the end the expected pay is worked out from
 * those lists and the people's stays and compared with what the payslips paid. Faults are gathered
 * and shown together with the story.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../../../backend/testing";
import { seededRandom } from "../../../database/expected-totals";
import { readSchema } from "../../../database/files";
import { type SampleRun, samplePaymaster } from "../../../database/sample-paymaster";
import { sampleRestaurant } from "../../../database/sample-restaurant";
import { addDaysToDateKey, venueWallTimeToInstant } from "../../core/venue-time";
import type { Adjustment } from "./adjustments";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
// Just `Date` is faked: if timers were too, whatever waits on a timeout during the database calls
// would hang.
beforeEach(() => vi.useFakeTimers({ toFake: ["Date"] }));
afterEach(() => vi.useRealTimers());
afterAll(() => back.close());

/**
 * Run once more in some stories after `told` was emptied, so this migration has to stand being
 * repeated.
 */
const keepTold = readSchema().migrations.find(({ name }) => name.startsWith("0167"))?.sql as string;

const PAY = { monthly: 30_000, hourly: 100, daily: 700 };
const TRANSPORT = 3000;
type Job = keyof typeof PAY;
type Stay = { from: string; to: string };
type Person = {
  name: string;
  job: Job;
  id: string;
  /**
   * The first two are times on the team. A third may follow, for days after leaving that a salary
   * had already paid, so code that asks who was there has to look at the first two alone.
   */
  stays: Stay[];
  /**
   * The last day of the latest paid regular run he was in, empty before the first one.
   */
  paidTo: string;
  /** By the month, and by its days. */
  transport: number;
};
const FIRST = "2026-06-01";
const LAST = "2026-11-30";
const MONTHS = ["2026-06", "2026-07", "2026-08", "2026-09", "2026-10", "2026-11"];
/**
 * Holds for June to November, the months played here; those not listed have 30 days.
 */
const lengthOf = (month: string) => ({ "2026-07": 31, "2026-08": 31, "2026-10": 31 })[month] ?? 30;
const at = (day: string, time: string) => venueWallTimeToInstant(day, time, "Asia/Kolkata");
/**
 * Both ends count. Date keys sort like dates, so comparing texts is enough, and a stay that begins
 * after its end, such as one from "9999", gives no days.
 */
const datesOf = ({ from, to }: Stay) => {
  const dates: string[] = [];
  for (let day = from; day <= to; day = addDaysToDateKey(day, 1)) dates.push(day);
  return dates;
};
/**
 * Reads the days out of the payslip's own wording, so a change of that sentence has to be made
 * here too. A single day has no "to" and becomes a stretch from itself to itself.
 */
const daysNamed = (hint: string) =>
  [...hint.matchAll(/Doesn't pay the salary (?:of|from) ([\d-]+)(?: to ([\d-]+))?,/g)].map(
    ([, from = "", to = from]) => ({
      from,
      to,
    }),
  );
const sum = (amounts: readonly number[]) => amounts.reduce((total, amount) => total + amount, 0);

type PaidRun = Pick<SampleRun, "start" | "end"> & { people: readonly Person[]; madeAt: Date };

/**
 * The days of earlier runs that no later one pays by itself: whoever was left out of them had his money another way, or was away.
 * A new colleague's first days come with his first payslip, and whoever is paid by the clock gets all hours since his.
 */
function daysLeftOut(person: Person, runs: readonly PaidRun[], worked: ReadonlySet<string>) {
  const lost = new Map<string, PaidRun>();
  /** Of somebody who is paid by the clock and didn't come: he has no allowances for them. */
  const idle = new Set<string>();
  // Paid runs since his last one that didn't include him. Their days are judged once he is in a
  // run again; if that doesn't happen, they are not in the result.
  let open: PaidRun[] = [];
  let last: PaidRun | undefined;
  let paidTo = "";
  for (const run of runs) {
    if (run.people.includes(person)) {
      const began = person.stays.map(({ from }) => from).filter((day) => day < run.start);
      const since = began.sort().at(-1) ?? run.start;
      // He counts as new if he began, or came back, on or after the first day of the previous run
      // and hasn't been paid for that day. Days from then on come with this payslip and aren't
      // lost.
      const isNew = last && since >= last.start && since > paidTo;
      // Hourly and daily people who had a payslip before get the hours since then, so nothing of
      // theirs is lost.
      const hasHours = person.job !== "monthly" && paidTo !== "";
      for (const missed of open) {
        const days = person.stays.slice(0, 2).flatMap(datesOf);
        const within = days.filter((day) => missed.start <= day && day <= missed.end);
        const rest = within.filter((day) => !isNew || day < since);
        const unpaid = rest.filter((day) => day > paidTo);
        if (person.job !== "monthly" && !unpaid.some((day) => worked.has(day))) {
          for (const day of unpaid) idle.add(day);
        } else if (!hasHours) for (const day of unpaid) lost.set(day, missed);
      }
      open = [];
      paidTo = run.end;
    } else open.push(run);
    last = run;
  }
  return { lost, idle };
}

/**
 * A small team whose wages are run some days before a month is over. People begin after the run, are left out of it, once or for
 * months, go and come back, get money in advance and break things. The account knows only who came when, what was agreed, given
 * and broken, and who was in which run.
 */
async function halfYear(seed: number) {
  // The same seed draws the same story. The order of the draws matters: one more call in between
  // changes what follows it for that seed.
  const random = seededRandom(seed * 7919);
  vi.setSystemTime(at("2026-05-20", "12:00"));
  const place = await sampleRestaurant(back, `Half ${seed}`);
  const office = samplePaymaster(back, place);
  const story: string[] = [];
  const note = (what: string) => story.push(`${new Date().toISOString().slice(0, 16)} ${what}`);
  const steps: { at: Date; what: () => Promise<unknown> }[] = [];
  const on = (day: string, time: string, what: () => Promise<unknown>) =>
    steps.push({ at: at(day, time), what });

  const people: Person[] = [];
  const where = ({ id }: Person) => [place.id, id];
  const join = (person: Person) =>
    back.sql(
      "insert into memberships (restaurant_id, user_id, role) values ($1, $2, 'waiter')",
      where(person),
    );
  const setDates = (person: Person, dates: string, day?: string) =>
    back.sql(
      `update staff_payroll_profiles set ${dates} where restaurant_id = $1 and user_id = $2`,
      day ? [...where(person), day] : where(person),
    );

  for (const job of ["monthly", "hourly", "daily", "monthly", "hourly"] as const) {
    const name = `${job} ${people.length}`;
    const id = await back.userId(`${name.replace(" ", "-")}-half-${seed}`);
    // Days from 10 up have two digits, which the comparison of date texts needs.
    const later = `${random.pick(MONTHS.slice(0, 4))}-${random.number(10, 30)}`;
    // The first person begins on the first day, and below he isn't picked as gone for good, left
    // out or paid by hand.
    const from = people.length === 0 || random.chance(0.3) ? FIRST : later;
    // Whoever has a salary has a first day; the clock tells that of others.
    const isDated = job === "monthly" || random.chance(0.6);
    // Without a first day on record there is no allowance, because the sum at the end reckons
    // allowances by days on the team.
    const transport = isDated ? TRANSPORT : 0;
    const person = { name, job, id, stays: [{ from, to: LAST }], paidTo: "", transport };
    people.push(person);
    const position = {
      ...{ title: name, pay_type: job, base_pay: PAY[job] },
      allowances: JSON.stringify([{ name: "Transport", amount: transport }]),
    };
    const position_id = await place.insert("salary_positions", position);
    on(from, "08:00", async () => {
      note(`${name} begins`);
      await join(person);
      await back.sql(
        `insert into staff_payroll_profiles (restaurant_id, user_id, position_id, joining_date, overtime_eligible)
        values ($1, $2, $3, $4, false)`,
        [...where(person), position_id, isDated ? from : null],
      );
    });

    const left = addDaysToDateKey(from, random.number(5, 70));
    const returned = addDaysToDateKey(left, random.number(2, 40));
    // Whoever would come back too late for the last runs, and a share of the others, stays the
    // whole time; the rest of the loop is about leaving.
    if (returned > "2026-11-15" || random.chance(0.4)) continue;
    const isGone = people.length > 1 && random.chance(0.2);
    // Set while the story is drawn, so that the shifts queued below can already ask who will be
    // there. "9999" makes a second stay without days.
    person.stays = [
      { from, to: left },
      { from: isGone ? "9999" : returned, to: LAST },
    ];
    const isResigned = random.chance(0.6);
    // At least one of the two holds, else nothing in the database would show that he left.
    const isTakenOff = !isResigned || random.chance(0.3);
    // Later than the shift that ends at 22:00, because the day of leaving is still worked.
    on(left, "23:30", async () => {
      note(`${name} leaves${isResigned ? ", resigned" : ""}${isTakenOff ? ", taken off" : ""}`);
      // A salary that was paid for the days until the month's end stays with him.
      const paid = { from: addDaysToDateKey(left, 1), to: person.paidTo };
      // `paidTo` is read when the step is played. With July paid and 27 July as the last day, 28
      // to 31 July are added; with nothing paid ahead the stretch is empty.
      if (job === "monthly") person.stays.push(paid);
      if (isResigned) await setDates(person, "resignation_date = $3", left);
      if (isTakenOff) {
        await back.sql(
          "delete from memberships where restaurant_id = $1 and user_id = $2",
          where(person),
        );
      }
    });
    if (isGone) continue;
    const isDatedAnew = !isTakenOff || random.chance(0.5);
    const isInTwoSteps = random.chance(0.3);
    on(returned, "08:00", async () => {
      note(`${name} is back${isDatedAnew ? ", with a new date" : ""}`);
      if (isTakenOff) await join(person);
      if (!isDatedAnew) return;
      // Clearing the date first and setting the new one after it has to lead to the same pay as
      // one update.
      if (isInTwoSteps) await setDates(person, "resignation_date = null");
      await setDates(person, "resignation_date = null, joining_date = $3", returned);
    });
  }
  const isHere = ({ stays: [first, second] }: Person, day: string) =>
    [first, second].some((stay) => stay && stay.from <= day && day <= stay.to);

  // When a run was made, not when it was paid; the two can be days apart.
  const madeAt = new Map<string, Date>();
  async function makeRun(start: string, end: string, isAdHoc = false, payees = people) {
    const run = await office.makeRun(payees, { start, end, isAdHoc });
    if (run) madeAt.set(run.id, new Date());
    if (run) note(`${run.title} for ${start} to ${end}: ${run.payees.map(({ name }) => name)}`);
    return run;
  }

  /** Takes off what a payslip names, as it asks for. */
  async function takeAdvancesOff(run: SampleRun) {
    type Slip = { id: string; user_id: string; hint: string | null; lines: Adjustment[] };
    const slips = await back.sql<Slip>(
      `select id, user_id, overlap_hint as hint, custom_adjustments as lines from payroll_slips
      where payroll_run_id = $1`,
      [run.id],
    );
    const manager = await place.as("manager");
    for (const { id, hint, lines } of slips) {
      const named = (hint ?? "").split("\n").filter((line) => line.includes(" was paid ad hoc"));
      // Drops an advance whose sentence the payslip no longer has, which can happen once it is
      // renewed; other lines stay.
      const rest = lines.filter((line) => line.title !== "Advance" || named.includes(line.comment));
      const taken = rest.map(({ comment }) => comment);
      // The comment is the payslip's sentence itself, by which a second call sees what was taken
      // and doesn't take it twice.
      const more = named
        .filter((line) => !taken.includes(line))
        .map((comment) => ({
          ...{ title: "Advance", type: "deduction", comment },
          amount: Number(comment.split(" was ")[0]?.replace(/[^\d.]/g, "")),
        }));
      if (more.length === 0 && rest.length === lines.length) continue;
      for (const { comment } of more) note(comment);
      const p_adjustments = [...rest, ...more];
      await manager.rpc("adjust_payroll_slip", { p_slip_id: id, p_adjustments }).throwOnError();
    }
  }

  async function takeOff(run: SampleRun, line: Pick<Adjustment, "title" | "amount" | "comment">) {
    const [slip] = await back.sql<{ id: string; net: number; lines: Adjustment[] }>(
      `select id, net_pay::float as net, custom_adjustments as lines from payroll_slips
      where payroll_run_id = $1`,
      [run.id],
    );
    // A deduction beyond the net would be partly forgiven, and for ad hoc runs the reckoning at
    // the end has no room for that: it adds up `over` for regular payslips alone.
    if (!slip || slip.net < line.amount) return;
    const args = {
      p_slip_id: slip.id,
      p_adjustments: [...slip.lines, { ...line, type: "deduction" }],
    };
    await (await place.as("manager")).rpc("adjust_payroll_slip", args).throwOnError();
  }

  /** What a run has left out on purpose, and a payslip names, is paid out of cycle. */
  async function payWhatIsNamed(run: SampleRun) {
    const slips = await back.sql<{ user_id: string; hint: string }>(
      "select user_id, overlap_hint as hint from payroll_slips where payroll_run_id = $1 and left_out <> '{}'",
      [run.id],
    );
    for (const { user_id, hint } of slips) {
      for (const { from, to } of daysNamed(hint)) {
        const payee = people.filter(({ id }) => id === user_id);
        // About half of the named stretches are paid extra; the others stay told but unpaid.
        // `makeRun` may give nothing, and then there is nothing to pay.
        const extra = random.chance(0.5) && (await makeRun(from, to, true, payee));
        if (extra) await pay(extra);
      }
    }
  }

  const runs: PaidRun[] = [];
  async function pay(run: SampleRun) {
    // The second round is for payslips that went out of date between making and paying: they are
    // renewed once, their advances are gone through anew, and then the run has to go through.
    for (const _ of ["first", "made anew"]) {
      if (!run.isAdHoc) await takeAdvancesOff(run);
      const error = await office.record(run.id);
      if (!error) {
        note(`${run.title} is paid`);
        // Ad hoc runs stop here: they don't move `paidTo` or enter `runs`, and the recursion
        // through `payWhatIsNamed` ends after one step.
        if (run.isAdHoc) return;
        for (const person of run.payees as Person[]) person.paidTo = run.end;
        // Runs are kept in the order of payment, which is the order in which `daysLeftOut` walks
        // through them.
        runs.push({ ...run, people: run.payees as Person[], madeAt: madeAt.get(run.id) as Date });
        await payWhatIsNamed(run);
        return;
      }
      expect(error.details, error.message).toBe("payslip_outdated");
      for (const { full_name, reason } of await office.renew(run)) note(`${full_name}: ${reason}`);
    }
    expect.fail(`${run.title} can't be paid`);
  }

  type Shift = { person: Person; day: string; hours: number; id: string };
  const shifts: Shift[] = [];
  const broken: { person: Person; id: string; amount: number }[] = [];
  for (const day of datesOf({ from: FIRST, to: LAST })) {
    for (const person of people) {
      if (random.chance(0.3)) continue;
      const hours = random.number(2, 9);
      // He has to be on the team the next day as well, since that is when the clock-out is put
      // right.
      const isForgotten = random.chance(0.05) && isHere(person, addDaysToDateKey(day, 1));
      const clock_out = at(day, "22:00").toISOString();
      on(day, "22:00", async () => {
        if (!isHere(person, day)) return;
        const clock_in = new Date(Date.parse(clock_out) - hours * 3_600_000).toISOString();
        const entry = { user_id: person.id, clock_in, clock_out: isForgotten ? null : clock_out };
        shifts.push({ person, day, hours, id: await place.insert("time_entries", entry) });
      });
      // The next evening somebody clocks him out.
      on(addDaysToDateKey(day, 1), "21:00", async () => {
        // Until now the shift was open, so a run made at 16:00 of this day met it without an end.
        const shift = isForgotten && shifts.find((one) => one.person === person && one.day === day);
        if (!shift) return;
        const correct = "update time_entries set clock_out = $2 where id = $1";
        await back.sql(correct, [shift.id, clock_out]);
      });
    }
    const person = random.pick(people);
    const amount = random.number(50, 400);
    // Ends early enough for a later run to take the plate off, since the check at the end wants it
    // taken exactly once from whoever stays.
    if (random.chance(0.07) && day < "2026-10-25") {
      on(day, "18:30", async () => {
        if (!isHere(person, day)) return;
        const plate = { user_id: person.id, incident_date: day, item_name: "Plate" };
        const id = await place.insert("staff_breakages", { ...plate, amount_charged: amount });
        broken.push({ person, id, amount });
        note(`${person.name} breaks a plate for ${amount}`);
      });
    }
    // From five weeks back to almost three ahead: the days may be paid already, open or still to
    // come.
    const start = addDaysToDateKey(day, random.number(-35, 20));
    const end = addDaysToDateKey(start, random.number(0, 4));
    const isForApron = random.chance(0.2);
    if (random.chance(0.08) && day < "2026-11-15") {
      on(day, "19:00", async () => {
        const run = isHere(person, day) && (await makeRun(start, end, true, [person]));
        if (run && isForApron) await takeOff(run, { title: "Apron", amount: 60, comment: "New" });
        if (run) await pay(run);
      });
    }
  }
  const isPaidTwice = random.chance(0.3);
  // He has a standing order, or gets his money in cash, until somebody ticks everybody.
  const byHand = random.chance(0.6) ? random.pick(people.slice(1)) : undefined;
  const byHandUntil = random.pick(MONTHS.slice(2));
  for (const month of MONTHS) {
    const end = `${month}-${lengthOf(month)}`;
    // Runs are made no later than the last day of their period, so its last days are often paid
    // ahead and may turn out differently.
    const periods = isPaidTwice
      ? [
          { from: `${month}-01`, to: `${month}-15`, made: random.number(11, 15) },
          { from: `${month}-16`, to: end, made: random.number(25, 30) },
        ]
      : [{ from: `${month}-01`, to: end, made: random.number(24, 30) }];
    for (const { from, to, made } of periods) {
      const leftOut = random.chance(0.3) ? random.pick(people.slice(1)) : undefined;
      const payees = people.filter(
        (one) => one !== leftOut && (one !== byHand || month >= byHandUntil),
      );
      let run: SampleRun | undefined;
      // `run` is shared with the steps below: making it again replaces it, and the payment takes
      // the latest one or does nothing if there is none.
      on(`${month}-${made}`, "16:00", async () => {
        run = await makeRun(from, to, false, payees);
      });
      // Somebody makes it once more, and the first one is forgotten.
      if (random.chance(0.2)) {
        on(`${month}-${made}`, "16:20", async () => {
          run = await makeRun(from, to, false, payees);
        });
      }
      // Up to eight days between making and paying leave room for shifts, leavers and advances
      // that outdate the payslips.
      const days = random.chance(0.6) ? 0 : random.number(1, 8);
      on(addDaysToDateKey(`${month}-${made}`, days), "17:00", async () => run && pay(run));
    }
  }
  // A server of before gets the update: its payslips told without keeping what.
  if (random.chance(0.5)) {
    // 16:30 lies between making a run at 16:00 and paying it at 17:00, so payslips that are still
    // open can be caught by the update too.
    on(`${random.pick(MONTHS)}-27`, "16:30", async () => {
      note("the server is updated");
      await back.sql("update payroll_slips set told = null where restaurant_id = $1", [place.id]);
      await back.sql(keepTold);
    });
  }
  // The last days of November, and the first ones of December for whoever has a salary.
  on("2026-12-20", "12:00", async () => {
    const run = await makeRun("2026-12-01", "2026-12-10");
    if (run) await pay(run);
  });
  // Sorting is stable: steps of the same moment are played in the order in which they were queued.
  for (const step of steps.sort((a, b) => a.at.getTime() - b.at.getTime())) {
    vi.setSystemTime(step.at);
    await step.what();
  }

  type Slip = { user_id: string; run_type: string; net: number; held: number; over: number };
  type Story = { start: string; end: string; made_at: Date; hint: string | null };
  // Reads paid payslips alone, so runs that were made and forgotten don't count. `made_at` is the
  // time of payment here, unlike `madeAt` of a run.
  const slips = await back.sql<
    Slip & Story & { paid_entries: string[] | null; lines: Adjustment[] }
  >(
    `select s.user_id, r.run_type, s.period_start::text as start, s.period_end::text as end, s.paid_at as made_at, s.overlap_hint as hint, s.net_pay::float as net, sum_of_amounts(s.statutory_deductions)::float as held,
      greatest(0, s.total_deductions - s.gross_pay)::float as over, s.paid_entries, s.custom_adjustments as lines
    from payroll_slips s join payroll_runs r on r.id = s.payroll_run_id
    where s.restaurant_id = $1 and s.payment_status = 'paid'`,
    [place.id],
  );
  const faults: string[] = [];
  for (const person of people) {
    const all = slips.filter(({ user_id }) => user_id === person.id);
    const fault = (what: string) => faults.push(`${person.name}: ${what}`);
    const came = shifts.filter((shift) => shift.person === person);
    const { lost, idle } = daysLeftOut(person, runs, new Set(came.map(({ day }) => day)));
    const teamDays = new Set(person.stays.slice(0, 2).flatMap(datesOf));
    // Money for such days is what it says, and no advance.
    const isForLostDays = ({ run_type, start, end, made_at }: Story & Slip) => {
      const days = datesOf({ from: start, to: end }).filter((day) => teamDays.has(day));
      // The run that left the day out has to be made before this payslip was paid. A day that
      // isn't lost compares the moment with itself, which gives false.
      const isLost = (day: string) => (lost.get(day)?.madeAt ?? made_at) < made_at;
      return run_type === "adhoc" && days.length > 0 && days.every(isLost);
    };
    // Whom a run left out before his first payslip had settled with him what he had got until then.
    const began = runs.find((run) => run.people.includes(person));
    const isSettled = ({ run_type, end, made_at }: Story & Slip) =>
      run_type === "adhoc" &&
      began !== undefined &&
      end < began.start &&
      [...lost.values()].some(({ madeAt }) => made_at < madeAt && madeAt < began.madeAt);
    const own = all.filter((slip) => !isForLostDays(slip) && !isSettled(slip));
    const named = all.flatMap(({ hint }) => daysNamed(hint ?? "").flatMap(datesOf));
    if (new Set(named).size < named.length) fault(`days were named twice: ${named}`);
    const extra = new Set(
      all.filter(isForLostDays).flatMap(({ start, end }) => datesOf({ from: start, to: end })),
    );
    // Nobody has lost the days before his first shift when he is paid by the clock.
    const first = person.job === "monthly" ? "" : (came[0]?.day ?? "");
    // A lost day has to be named by a payslip or paid extra. Together with `wrong` below this
    // checks both directions: nothing lost goes untold, and nothing is told that wasn't lost.
    const untold = [...lost.keys()].filter(
      (day) => day >= first && !named.includes(day) && !extra.has(day),
    );
    if (untold.length > 0) fault(`nobody was told of ${untold}`);
    const wrong = named.filter((day) => !lost.has(day));
    if (wrong.length > 0) fault(`needlessly told of ${wrong}`);
    const worked = came.filter(({ day }) => person.job === "monthly" || !lost.has(day));
    for (const { id, day, hours } of worked) {
      // Payslips list the time entries they paid, so hours paid twice and hours not paid at all
      // both show here.
      const times = own.filter(({ paid_entries }) => paid_entries?.includes(id)).length;
      if (times !== 1 && !lost.has(day)) {
        fault(`${hours} hours of ${day} were paid ${times} times`);
      }
    }
    const plates = broken.filter((one) => one.person === person);
    for (const { id, amount } of plates) {
      const taken = all.flatMap(({ lines }) => lines).filter((line) => line.breakage_id === id);
      // What is more than a leaver gets stays open.
      const isFine = taken.length === 1 || (taken.length === 0 && person.stays[1]?.from === "9999");
      if (!isFine) fault(`a plate for ${amount} was taken ${taken.length} times`);
    }

    const [wages, advances] = ["regular", "adhoc"].map((type) =>
      own.filter(({ run_type }) => run_type === type),
    ) as [typeof own, typeof own];
    // An advance counts with what was taken off it. 500 paid out after 60 for an apron is 560
    // given; the wages take 560 back, and so the apron lowers the total by its 60 once.
    const given = advances.flatMap(({ net, lines }) => [net, ...lines.map((line) => line.amount)]);
    const takenBack = wages
      .flatMap(({ lines }) => lines.filter(({ title }) => title === "Advance"))
      .map(({ amount }) => amount);
    if (Math.abs(sum(given) - sum(takenBack)) > 0.5) {
      fault(`${sum(given)} in advance, ${sum(takenBack)} taken back`);
    }
    const days = new Set(person.stays.flatMap(datesOf));
    // A day is worth its share of its own month: 15 days of June are 15/30, or 15,000 of a salary
    // of 30,000.
    const months = sum(
      [...days]
        .filter((day) => !lost.has(day) && !idle.has(day))
        .map((day) => 1 / lengthOf(day.slice(0, 7))),
    );
    const december = isHere(person, LAST) ? 10 / 31 : 0;
    // A person has at most one shift a day here, so the number of shifts is also the number of
    // days worked.
    const earned = {
      hourly: PAY.hourly * sum(worked.map(({ hours }) => hours)),
      daily: PAY.daily * worked.length,
      monthly: PAY.monthly * (months + december),
    }[person.job];
    const kept = own.flatMap(({ lines }) => lines).filter(({ title }) => title !== "Advance");
    const owed =
      earned +
      person.transport * (months + december) -
      sum(kept.map(({ amount }) => amount)) -
      sum(wages.map(({ held }) => held));
    // Nobody pays money back: what is taken off beyond somebody's wages stays with him.
    const got = sum(own.map(({ net }) => net)) - sum(wages.map(({ over }) => over));
    // With 300 earned and 500 taken off, the net is 0 and `over` is 200: `owed` comes to -200, and
    // 0 - 200 matches it. Amounts are rounded on each payslip, so one unit of difference is
    // allowed for each.
    if (Math.abs(got - owed) > own.length) fault(`got ${got} and is owed ${owed.toFixed(2)}`);
  }
  // The story serves as the message of a failure and tells step by step how this seed got there.
  expect(faults, story.join("\n")).toEqual([]);
}

// `SEEDS=1-300` plays more of them.
const [from = 1, to = 3] = (process.env.SEEDS ?? "").split("-").filter(Boolean).map(Number);
// The embedded database asks this process for the time; a server has a clock of its own.
test
  .skipIf(process.env.TEST_DATABASE_URL)
  .each(Array.from({ length: to - from + 1 }, (_, n) => from + n))(
  "what was worked, given and broken in half a year comes to what people got, story %i",
  halfYear,
);
