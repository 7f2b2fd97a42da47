/*
 * Runs the payroll functions against a test back end with its database, and checks what is paid,
 * what is refused and who sees which rows. One back end serves the whole file, so a test works in
 * a restaurant of its own, whose name is also part of its users' names. payrollAt gives most tests
 * a manager who reads the overlaps, works out payslips with the client's code and hands them to
 * create_payroll_run. Calls report a refusal as a value unless throwOnError is added, which is how
 * the tests read the expected errors.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../../../backend/testing";
import { type SampleRun, samplePaymaster } from "../../../database/sample-paymaster";
import { sampleRestaurant } from "../../../database/sample-restaurant";
import { payWithAdjustments } from "./adjustments";
import type { Overlap } from "./payslip";
import { fetchOverlaps } from "./queries";
import { createRun, fetchClockIns, type PayFacts, payslipsFor } from "./run";

let back: TestBackend;
// Opened once for the file. The tests share its tables, so a new test needs a restaurant name that
// no other uses, or their users and sums would mix.
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

test("whoever keeps the expenses without seeing wages gets their sum, and no name", async () => {
  // The user names follow from the role and the name in lower case: the cashier here is
  // cashier-book.
  const place = await sampleRestaurant(back, "Book");
  for (const [amount, spent_on] of [
    [20_000, "2026-05-03"],
    [30_000, "2026-05-28"],
    [999, "2026-06-01"],
  ]) {
    // The 999 is dated on the day that is passed as p_to. It must stay out of the sum, as the end
    // of the period doesn't belong to it.
    await place.insert("expenses", { amount, spent_on, vendor: "Asha", source: "payroll" });
  }
  // A single extra permission on the membership, so the cashier keeps expenses but still may not
  // see wages.
  await back.sql("update memberships set extra_perms = '{+expenses}' where user_id = $1", [
    await back.userId("cashier-book"),
  ]);
  const wages = async (role: string) => {
    const month = { p_restaurant: place.id, p_from: "2026-05-01", p_to: "2026-06-01" };
    return (await (await place.as(role)).rpc("hidden_wages", month).throwOnError()).data;
  };
  // 20,000 and 30,000 come as one row of 50,000, dated on the last day before p_to. As toEqual
  // compares the whole row, a vendor or any other extra field would make this fail.
  expect(await wages("cashier")).toEqual([
    { category_id: null, spent_on: "2026-05-31", amount: 50_000 },
  ]);
  // The manager reads the entries themselves; a waiter keeps no expenses.
  expect([await wages("manager"), await wages("waiter")]).toEqual([[], []]);
});

test("who pays wages before he opens the expenses finds the usual categories there", async () => {
  const place = await payrollAt("First");
  const { data: runId } = await place.run(
    [await place.person("waiter")],
    "2026-06-01",
    "2026-06-30",
  );
  // The payment comes before anything has asked for the expense categories, so it is what has to
  // bring the usual ones along.
  await place.pay(runId).throwOnError();
  const names = async () => {
    const { data } = await place.manager
      .from("expense_categories")
      .select("name")
      .eq("active", true);
    return data?.map(({ name }) => name);
  };
  const usual = await names();
  expect(usual).toEqual(expect.arrayContaining(["Ingredients", "Rent", "Salaries & Wages"]));
  // A set drops duplicates, so equal sizes mean that no category was made twice.
  expect(new Set(usual).size).toBe(usual?.length);
  // Those whom he removes stay away.
  await back.sql(
    "update expense_categories set active = false where restaurant_id = $1 and name <> 'Rent'",
    [place.id],
  );
  const { data: july } = await place.run(
    [await place.person("waiter")],
    "2026-07-01",
    "2026-07-31",
  );
  // The second payment needs the wages category, which was switched off above. It alone comes
  // back; the other removed ones stay inactive, and Rent was never off.
  await place.pay(july).throwOnError();
  expect((await names())?.sort()).toEqual(["Rent", "Salaries & Wages"]);
});

/**
 * The position behind most amounts below: someone without a profile of his own gets this 30,000 a
 * month. In the runs for IN 2,000 goes off it, which leaves a net pay of 28,000.
 */
const cook = { id: "1", title: "Cook", pay_type: "monthly", base_pay: 30_000 };

/** A restaurant whose manager makes payroll runs as the dialog does. */
async function payrollAt(name: string) {
  const place = await sampleRestaurant(back, name);
  const manager = await place.as("manager");
  const restaurant = { p_restaurant_id: place.id };
  const person = (role: string) => back.userId(`${role}-${name.toLowerCase()}`);

  async function run(people: string[], start: string, end: string, more: Partial<PayFacts> = {}) {
    // Read before the payslips are worked out, because they leave out days that are already paid.
    // A user without a row here has nothing paid in the period.
    const known = await manager
      .rpc("payroll_overlaps", { ...restaurant, p_start: start, p_end: end })
      .throwOnError();
    const overlaps = new Map<string, Overlap>(
      known.data.map((row: { user_id: string; overlap: Overlap }) => [row.user_id, row.overlap]),
    );
    // The caller's facts come last and replace the defaults. One test passes an empty map of
    // overlaps that way, to act on knowledge that is out of date.
    const facts = {
      venue: { timezone: "Asia/Kolkata", business_day_start: "04:00:00" },
      country: "IN",
      positions: [cook],
      profiles: new Map(),
      pay: new Map(),
      overlaps,
      ...more,
    } as unknown as PayFacts;
    const payees = people.map((user_id) => ({ user_id, full_name: "Asha", phone: null }));
    const period = { restaurantId: place.id, isAdHoc: false, start, end };
    const clockIns = await fetchClockIns(period, manager);
    // Returned without throwOnError: a test can expect an error, and on success data is the id of
    // the run.
    return manager.rpc("create_payroll_run", {
      ...restaurant,
      p_id: crypto.randomUUID(),
      p_title: `${start} to ${end}`,
      p_run_type: "regular",
      p_start: start,
      p_end: end,
      p_country: "IN",
      p_slips: payslipsFor({ isAdHoc: false, start, end }, payees, facts, clockIns),
    });
  }
  /** Somebody who may change the settings, and so his own pay. */
  async function owner() {
    const username = `owner-${name.toLowerCase()}`;
    await back.sql(
      "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')",
      [await back.userId(username), place.id],
    );
    return back.as(username);
  }
  // Hands back the request without waiting for it, so the caller chooses between throwOnError and
  // reading the error. Fields in more replace the defaults, which is how a try with cash is made.
  const pay = (p_run_id: string, more = {}) =>
    manager.rpc("record_unified_payroll_payment", { p_run_id, p_paid_via: "bank", ...more });
  // Ordered by id, so that two readings can be compared as whole lists. The order says nothing
  // about the people: with several in a run, look for the user_id.
  const slips = async (runId: string) => {
    const found = manager.from("payroll_slips").select("*").eq("payroll_run_id", runId).order("id");
    return (await found.throwOnError()).data as { id: string }[];
  };
  return { ...place, manager, owner, person, run, pay, slips };
}

test("what 200 people earn is what the run says, what is paid and what is booked", async () => {
  const place = await payrollAt("Crowd");
  // The users are made straight in the auth table, in one statement, as making 200 of them one by
  // one would take 200 calls.
  const people = await back.sql<{ id: string }>(
    `with made as (
      insert into auth.users (id, email, raw_user_meta_data)
      select gen_random_uuid(), n || '@crowd.local', jsonb_build_object('username', 'crowd-' || n)
      from generate_series(1, 200) n returning id)
    select id from made`,
  );
  // The ids travel as a single JSON parameter and are turned back into uuids within the query.
  await back.sql(
    `insert into memberships (user_id, restaurant_id, role)
    select id, $1, 'waiter' from jsonb_array_elements_text($2) id (text), lateral (select text::uuid) as ids (id)`,
    [place.id, JSON.stringify(people.map(({ id }) => id))],
  );
  // A month of clock-ins, more than one answer of the back end holds; nine hours a day, one of them overtime.
  await back.sql(
    `insert into time_entries (restaurant_id, user_id, clock_in, clock_out)
    select $1, user_id, day + interval '4 hours', day + interval '13 hours'
    from memberships, generate_series(timestamptz '2026-06-01Z', '2026-06-26Z', '1 day') day
    where restaurant_id = $1 and role = 'waiter' and user_id <> $2`,
    [place.id, await place.person("waiter")],
  );
  // 200 people with 26 days each make 5,200 clock-ins. If reading stopped after the first portion,
  // somebody's overtime would be missing and the total below would be too low.
  const { data: runId, error } = await place.run(
    people.map(({ id }) => id),
    "2026-06-01",
    "2026-06-30",
  );
  expect(error).toBeNull();
  // One of them first, then everybody else.
  const [first] = await place.slips(runId);
  // Paying one payslip and then the whole run checks that the second call skips what is paid. If
  // it didn't, the payments would exceed the payslips by 33,629.
  await place.pay(runId, { p_slip_id: first?.id }).throwOnError();
  await place.pay(runId).throwOnError();

  // The same money is read from four places: the run's own total, its payslips, its payments and
  // the restaurant's expenses. The casts to float let them be compared as numbers.
  const [sums] = await back.sql(
    `select r.status, r.employee_count, r.total_net_pay::float as run,
      (select sum(net_pay)::float from payroll_slips where payroll_run_id = r.id) as slips,
      (select sum(amount)::float from payroll_payments where payroll_run_id = r.id) as payments,
      (select sum(amount)::float from expenses where restaurant_id = r.restaurant_id) as expenses
    from payroll_runs r where id = $1`,
    [runId],
  );
  // Everybody has worked the same hours, so one net pay times 200 must come out, 6,725,800,
  // without a rounding difference in any of the four sums.
  const all = 200 * 33_629;
  expect(sums).toEqual({
    ...{ status: "paid", employee_count: 200 },
    ...{ run: all, slips: all, payments: all, expenses: all },
  });
});

test("the history of a run ends with its last payslip, and then the run", async () => {
  const place = await payrollAt("Steps");
  const people = [await place.person("kitchen"), await place.person("waiter")];
  const { data: runId } = await place.run(people, "2026-06-01", "2026-06-30");
  // Paid one at a time, so that it is the second payment which completes the run.
  for (const { id } of await place.slips(runId)) {
    await place.pay(runId, { p_slip_id: id }).throwOnError();
  }
  const log = place.manager.from("payroll_audit_log").select("action").eq("payroll_run_id", runId);
  // Newest first. The last payment logs both its payslip and the run within one call, so their
  // times have to differ: with Postgres's now(), which stands still during a transaction, the
  // order of the two would be open.
  const { data } = await log.order("created_at", { ascending: false }).throwOnError();
  const steps = data.map(({ action }) => action);
  expect(steps).toEqual(["run.paid", "slip.paid", "slip.paid", "run.created"]);
});

test("a day of work is the restaurant's day, wherever midnight is elsewhere", async () => {
  const place = await payrollAt("Penang");
  await back.sql("update restaurants set timezone = 'Asia/Kuala_Lumpur' where id = $1", [place.id]);
  const user_id = await place.person("kitchen");
  // Eight hours each, from about eight in the morning: that is midnight in UTC.
  for (const from of ["05-31T23:55", "06-02T00:05", "06-02T23:55", "06-30T23:55"]) {
    await back.sql(
      `insert into time_entries (restaurant_id, user_id, clock_in, clock_out)
      values ($1, $2, $3::timestamptz, $3::timestamptz + interval '8 hours')`,
      [place.id, user_id, `2026-${from}:00Z`],
    );
  }
  const venue = { timezone: "Asia/Kuala_Lumpur", business_day_start: "04:00:00" };
  const position = { ...cook, pay_type: "daily", base_pay: 100 };
  const facts = { venue, positions: [position] } as unknown as PayFacts;
  const { data: runId } = await place.run([user_id], "2026-06-01", "2026-06-30", facts);
  // Three days at 100 make 300. Sixteen hours on one day would show up as overtime, so the 0
  // confirms that the two shifts of 2 June in UTC were kept apart.
  expect((await place.slips(runId))[0]).toMatchObject({
    ...{ days_worked: 3, overtime_hours: 0, base_salary: 300 },
  });
  // From here on the pay is stored in the tables, because team_hours reads it there, while the run
  // above got it from the facts. The position says daily, and the personal 100 is then the rate
  // for a day.
  const id = await place.insert("salary_positions", { title: "Cook", pay_type: "daily" });
  await back.sql(
    `with pay as (
      insert into staff_pay (restaurant_id, user_id, monthly_salary) values ($1, $2, 100))
    insert into staff_payroll_profiles (restaurant_id, user_id, position_id) values ($1, $2, $3)`,
    [place.id, user_id, id],
  );
  const { data: hours } = await place.manager
    .rpc("team_hours", {
      ...{ p_restaurant: place.id, p_from: "2026-06-01T00:00+08", p_to: "2026-07-01T00:00+08" },
    })
    .throwOnError();
  // The estimate in the database has to agree with the payslip worked out by the client: again
  // three days, again 300.
  expect(hours).toContainEqual(expect.objectContaining({ user_id, estimated_pay: 300 }));
});

test("whoever is paid by the hour gets the hours that come after an early payday, too", async () => {
  const place = await payrollAt("Early");
  const [cookId, waiter, bar] = [
    await place.person("kitchen"),
    await place.person("waiter"),
    await place.person("cashier"),
  ];
  // Times are given in the restaurant's own zone. Without an end the entry stays open, as for
  // somebody who is still at work.
  const work = (user_id: string, from: string, to: string | null) =>
    place.insert("time_entries", {
      ...{ user_id, clock_in: `2026-06-${from}:00+05:30` },
      clock_out: to && `2026-06-${to}:00+05:30`,
    });
  const byTheHour = { position_id: "2", custom_base_pay: 100 };
  // Two are paid 100 an hour through their profiles. The cook has no profile and so gets the
  // monthly position. With OTHER as the country, the figures below need no thought of deductions.
  const facts = {
    venue: { timezone: "Asia/Kolkata", business_day_start: "04:00:00" },
    country: "OTHER",
    positions: [cook, { ...cook, id: "2", pay_type: "hourly" }],
    profiles: new Map([waiter, bar].map((id) => [id, byTheHour])),
    pay: new Map(),
  } as unknown as PayFacts;
  /** Of everybody: basic pay, overtime, and the last day that the payslip is for. */
  async function payday(day: string, start: string, end: string) {
    // Read anew for every payday, since the one before has paid some of the days. Whoever is fully
    // paid is left out, which is why the cook is missing from the second result.
    const overlaps = await fetchOverlaps(place.id, start, end, place.manager);
    const payees = [cookId, waiter, bar]
      .filter((id) => !overlaps.get(id)?.already_fully_paid)
      .map((user_id) => ({ user_id, full_name: "Asha", phone: null }));
    const id = crypto.randomUUID();
    const plan = { id, restaurantId: place.id, title: day, isAdHoc: false, start, end };
    // The moment at which the run is made is passed in, five in the afternoon on the payday. The
    // hours that count as finished depend on it, and not on the clock of the machine.
    const evening = Date.parse(`${day}T17:00:00+05:30`);
    await createRun(plan, payees, { ...facts, overlaps }, place.manager, evening);
    await place.pay(id).throwOnError();
    const slips = (await place.slips(id)) as unknown as Record<string, string>[];
    return Object.fromEntries(
      slips.map((slip) => [
        { [cookId]: "cook", [waiter]: "waiter", [bar]: "bar" }[slip.user_id ?? ""],
        [slip.base_salary, slip.overtime_pay, slip.period_end],
      ]),
    );
  }

  await work(waiter, "24T10:00", "24T18:00");
  await work(waiter, "25T11:00", "25T15:00");
  // Ends at one in the morning, but the business day begins at four, so the whole shift belongs to
  // the 23rd.
  await work(bar, "23T18:00", "24T01:00");
  // Whoever came last evening and is still here.
  const night = await work(bar, "24T20:00", null);
  // The waiter gets 8 hours of the 24th, and the payday itself stays open though he has already
  // worked 4 hours. The open shift of the 24th stops the bar a day earlier: 7 hours, until the
  // 23rd. A monthly salary runs to the end of June.
  expect(await payday("2026-06-25", "2026-06-01", "2026-06-30")).toEqual({
    cook: [30_000, 0, "2026-06-30"],
    waiter: [800, 0, "2026-06-24"],
    bar: [700, 0, "2026-06-23"],
  });

  // A second shift on the day of the first payday. With the 4 hours from before it makes 9, which
  // shows whether that day is counted as a whole.
  await work(waiter, "25T18:00", "25T23:00");
  await work(waiter, "30T18:00", "30T23:00");
  await back.sql(
    "update time_entries set clock_out = clock_in + interval '6 hours' where id = $1",
    [night],
  );
  // The 25th gives 8 regular hours and one of overtime at 150, the 30th another 5: 13 hours make
  // 1,300. The bar gets the 6 hours of the night that was still open last time.
  expect(await payday("2026-07-01", "2026-06-01", "2026-06-30")).toEqual({
    waiter: [1300, 150, "2026-06-30"],
    bar: [600, 0, "2026-06-30"],
  });
  // On a month's first day there is nothing to pay by the hour yet, and nothing is settled.
  const july = ["2026-07-01", "2026-07-31"] as const;
  expect((await payday("2026-07-01", ...july)).waiter).toEqual([0, 0, "2026-07-01"]);
  const left = await fetchOverlaps(place.id, ...july, place.manager);
  // The cook's July salary is paid and so overlaps. The waiter's payslip of 0 must not, or his
  // July hours could no longer be paid.
  expect([left.has(cookId), left.has(waiter)]).toEqual([true, false]);
});

test("no day is paid twice, whatever runs there are", async () => {
  const place = await payrollAt("Twice");
  const cookId = await place.person("kitchen");
  const waiter = await place.person("waiter");
  const overlap = async (p_start: string, p_end: string) => {
    const args = { p_restaurant_id: place.id, p_user_id: cookId, p_start, p_end };
    return (await place.manager.rpc("check_employee_payroll_overlap", args).throwOnError()).data;
  };
  expect(await overlap("2026-06-01", "2026-06-30")).toBeNull();

  // Two drafts for the same person and overlapping days may stand side by side; the payment
  // decides between them.
  const whole = await place.run([cookId, waiter], "2026-06-01", "2026-06-30");
  const half = await place.run([cookId], "2026-06-16", "2026-06-30");
  // Drafts keep nobody from being paid.
  expect(await overlap("2026-06-01", "2026-06-30")).toBeNull();
  // Pays the second half of June, so the draft for the whole month now contains 15 days too many
  // for the cook.
  await place.pay(half.data).throwOnError();
  expect((await place.pay(half.data)).error?.details).toBe("already_paid");

  // The whole run is refused because of one person in it, although nothing has been paid to the
  // waiter.
  const { error } = await place.pay(whole.data);
  expect(error).toMatchObject({ details: "duplicate_period_payment" });
  expect(error?.message).toContain("overlapping regular period");
  const args = { p_run_id: whole.data };
  const { data: outdated } = await place.manager.rpc("outdated_payslips", args).throwOnError();
  // Names just the cook, whose days are taken. The waiter's payslip in the same run still holds.
  expect(outdated).toMatchObject([
    { user_id: cookId, reason: "Another run has paid some of these days." },
  ]);

  expect(await overlap("2026-06-01", "2026-06-30")).toMatchObject({
    already_fully_paid: false,
    already_paid_days: 15,
    remaining_days: 15,
    remaining_start: "2026-06-01",
    paid_periods: [{ start: "2026-06-16", end: "2026-06-30" }],
  });
  // An empty map makes the client believe that nothing is paid, so it offers a payslip for the
  // full month. The database compares the days again when the run is created and turns it down.
  const stale = await place.run([cookId], "2026-06-01", "2026-06-30", { overlaps: new Map() });
  expect(stale.error?.message).toContain("paid meanwhile");

  const rest = await place.run([cookId], "2026-06-01", "2026-06-30");
  // With the true overlaps the payslip shrinks to 1 to 15 June: 15 of 30 days, half of 30,000.
  expect((await place.slips(rest.data))[0]).toMatchObject({ gross_pay: 15_000 });
  await place.pay(rest.data).throwOnError();
  // This span crosses the border between two payments: 10 to 15 June is paid by the last run, 16
  // to 20 June by the one before. Together they leave no day over.
  expect(await overlap("2026-06-10", "2026-06-20")).toMatchObject({ already_fully_paid: true });
});

test("a lost reply pays nobody twice, and an adjustment needs a reason", async () => {
  const place = await payrollAt("Retry");
  const { data: runId } = await place.run(
    [await place.person("waiter")],
    "2026-06-01",
    "2026-06-30",
  );
  const [slip] = await place.slips(runId);
  const bonus = { p_slip_id: slip?.id, p_is_adjustment: true, p_adjustment_amount: 500 };
  // An adjustment goes on top of a payslip that is paid, so before the regular payment it is
  // refused even with a reason.
  expect((await place.pay(runId, { ...bonus, p_note: "Early" })).error?.message).toContain("first");
  await place.pay(runId).throwOnError();

  const keyed = { ...bonus, p_note: "Festival", p_idempotency_key: "a" };
  expect((await place.pay(runId, bonus)).error?.message).toContain("reason");
  expect((await place.pay(runId, keyed)).data).toEqual({ total_paid: 500 });
  // The same key with the same details gets the first answer again, as if the reply had been lost,
  // and records nothing new.
  expect((await place.pay(runId, keyed)).data).toEqual({ total_paid: 500 });
  // Under a key that is already used, another amount or method must not pass for a repeat. The
  // answer tells what was recorded, instead of paying once more or dropping the change silently.
  for (const corrected of [{ p_adjustment_amount: 5000 }, { p_paid_via: "cash" }]) {
    expect((await place.pay(runId, { ...keyed, ...corrected })).error?.message).toBe(
      "The try before this one was recorded, with 500.00. Look at what was paid",
    );
  }
  const [{ sum } = {}] = await back.sql(
    "select sum(amount)::float from payroll_payments where payroll_run_id = $1",
    [runId],
  );
  // 28,000 net pay and a single bonus of 500. If the repeated call had been recorded, it would be
  // 29,000.
  expect(sum).toBe(28_500);
});

test("the first positions are paid as people are where the currency is from", async () => {
  const place = await payrollAt("Levels");
  const waiterIn = async (currency: string) => {
    // Starts again without positions, so that those found afterwards come from the seeding for
    // this currency.
    await back.sql("delete from salary_positions where restaurant_id = $1", [place.id]);
    await back.sql("update restaurants set currency = $2 where id = $1", [place.id, currency]);
    const seed = { p_restaurant_id: place.id };
    await place.manager.rpc("seed_default_salary_positions", seed).throwOnError();
    const positions = await back.sql<{ title: string; pay: number }>(
      "select title, base_pay::float as pay from salary_positions where restaurant_id = $1",
      [place.id],
    );
    expect(positions).toHaveLength(10);
    return positions.find(({ title }) => title === "Waiter / Server")?.pay;
  };
  const pays = [];
  // One after the other, as they share one restaurant: side by side they would delete each other's
  // positions and change the currency in between.
  for (const currency of ["INR", "LKR", "JPY", "USD", "CHF"]) pays.push(await waiterIn(currency));
  // In the order of the currencies above. CHF gets its ten positions as well, but with a pay of 0.
  expect(pays).toEqual([20_000, 60_000, 225_000, 2900, 0]);
});

test("breakage charges are taken once, and wait again when their line goes", async () => {
  const place = await payrollAt("Crash");
  const user_id = await place.person("waiter");
  const plate = await place.insert("staff_breakages", {
    ...{ user_id, incident_date: "2026-06-02", item_name: "Plate", amount_charged: 300 },
  });
  // More than a month's pay: it can't be taken at once.
  await place.insert("staff_breakages", {
    ...{ user_id, incident_date: "2026-06-01", item_name: "Oven", amount_charged: 90_000 },
  });
  const { data: runId } = await place.run([user_id], "2026-06-01", "2026-06-30");
  // A fresh request each time, because the point is what a second call does with a charge that is
  // already on a payslip.
  const apply = () => place.manager.rpc("apply_breakage_deductions", { p_payroll_run_id: runId });
  // The plate is taken and the oven left waiting, though the oven's date is earlier: a charge that
  // doesn't fit holds up none that does.
  expect((await apply()).data).toMatchObject({ applied_count: 1, applied_total: 300 });
  expect((await apply()).data).toMatchObject({ applied_count: 0 });

  const [slip] = await place.slips(runId);
  // The deductions are the 2,000 that go off anyway and 300 for the plate, so 30,000 becomes
  // 27,700.
  expect(slip).toMatchObject({ gross_pay: 30_000, total_deductions: 2300, net_pay: 27_700 });
  const other = await place.run([user_id], "2026-06-01", "2026-06-30");
  const [otherSlip] = await place.slips(other.data);
  const line = { title: "Plate", amount: 1, type: "deduction", comment: "x", breakage_id: plate };
  const adjust = (p_slip_id: string | undefined, p_adjustments: object[]) =>
    place.manager.rpc("adjust_payroll_slip", { p_slip_id, p_adjustments });
  // The line refers to a breakage that stands on the first run's payslip. Taking it here too would
  // charge the same plate twice, so even an amount of 1 is turned down.
  expect((await adjust(otherSlip?.id, [line])).error?.message).toContain("settled meanwhile");

  const bonus = { title: "Bonus", amount: 1000.4, type: "earning", comment: "Diwali" } as const;
  // The list replaces the lines that were there. The plate isn't in it, so its charge is given
  // free, which the 1 in released reports below.
  const saved = await adjust(slip?.id, [bonus]).throwOnError();
  // Works out the same payslip with the code that the client shows it with. Both sides have to
  // round alike, which the odd 0.4 puts to the test.
  const shown = payWithAdjustments(
    {
      ...{ base_salary: 30_000, overtime_pay: 0, allowances: 0, custom_deductions: 0 },
      statutory_deductions: { all: 2000 },
    },
    [bonus],
  );
  expect(saved.data).toEqual({ released: 1, net_pay: shown.net });
  const [run] = await back.sql("select total_net_pay::float from payroll_runs where id = $1", [
    runId,
  ]);
  // 30,000 and 1,000.4 less 2,000 would be 29,000.4. The run's total follows the change of its one
  // payslip, in whole units.
  expect(run?.total_net_pay).toBe(29_000);

  await place.pay(runId).throwOnError();
  // After the payment the lines are fixed; even an empty list, which would remove the bonus, is
  // refused.
  expect((await adjust(slip?.id, [])).error?.details).toBe("already_paid");
});

test("who makes the payroll adds nothing to his own wages", async () => {
  const place = await payrollAt("Own");
  const { data: runId } = await place.run(
    [await place.person("manager")],
    "2026-06-01",
    "2026-06-30",
  );
  const [slip] = await place.slips(runId);
  // Gives the message of the refusal, or undefined if the change went through.
  const adjust = async (type: string) => {
    const p_adjustments = [{ title: "June", amount: 1000, type, comment: "Agreed" }];
    const { error } = await place.manager.rpc("adjust_payroll_slip", {
      p_slip_id: slip?.id,
      p_adjustments,
    });
    return error?.message;
  };
  expect(await adjust("earning")).toBe("Somebody else has to add to your own wages");
  // He may lower his own pay. The deduction stays on the payslip for the next step, where an
  // earning would replace it.
  expect(await adjust("deduction")).toBeUndefined();
  // Nor does he take back what he was charged.
  expect(await adjust("earning")).toBe("Somebody else has to add to your own wages");

  const owner = await place.owner();
  // The owner pays, as the manager may not pay a run that he is in himself. Only then is the
  // payslip ready for a payment on top.
  await owner.rpc("record_unified_payroll_payment", { p_run_id: runId }).throwOnError();
  const onTop = {
    p_slip_id: slip?.id,
    p_is_adjustment: true,
    p_adjustment_amount: 500,
    p_note: "More",
  };
  // The second way to more money, an extra payment instead of a line on the payslip, is closed to
  // him as well.
  expect((await place.pay(runId, onTop)).error?.message).toContain("in it, or an owner");
});

test("who is in a payroll run doesn't approve or pay it, whatever way he tries", async () => {
  const place = await payrollAt("Sly");
  const [manager, waiter] = [await place.person("manager"), await place.person("waiter")];
  const owner = await place.owner();
  const { data: runId } = await place.run([manager, waiter], "2026-06-01", "2026-06-30");
  const slips = (await place.slips(runId)) as { id: string; user_id: string }[];
  const slipOf = (user: string) => slips.find(({ user_id }) => user_id === user)?.id;
  const status = async () =>
    (await back.sql("select status from payroll_runs where id = $1", [runId]))[0]?.status;
  // The manager unless another client is given, so that the same call can be tried by both.
  const approve = (client = place.manager) =>
    client.rpc("approve_unified_payroll_run", { p_run_id: runId });

  // 42501 is the Postgres code for a missing privilege. The part of the message makes sure that it
  // is refused for his own payslip and not for another reason.
  const refused = { code: "42501", message: expect.stringContaining("payslip of this run") };
  expect((await approve()).error).toMatchObject(refused);
  // The whole run, his own payslip and the colleague's: splitting the run up doesn't help him,
  // since it is enough that he is in it.
  for (const p_slip_id of [undefined, slipOf(manager), slipOf(waiter)]) {
    expect((await place.pay(runId, { p_slip_id })).error).toMatchObject(refused);
  }
  // Nor does he take his payslip out for the moment, or raise it behind the approval.
  const table = place.manager.from("payroll_slips");
  // The results of these writes are not looked at, because a write that row rules keep from any
  // row can come back without an error. What counts is that the payslips read afterwards are
  // unchanged.
  await table.delete().eq("user_id", manager);
  await table.update({ net_pay: 900_000 }).eq("user_id", manager);
  await place.manager.from("payroll_runs").update({ status: "paid" }).eq("id", runId);
  expect(await place.slips(runId)).toEqual(slips);

  // What somebody has approved are these amounts: a colleague's raise has to be approved anew.
  await approve(owner).throwOnError();
  const raise = { title: "Bonus", amount: 1000, type: "earning", comment: "June" };
  const adjust = (p_adjustments: object[]) =>
    place.manager
      .rpc("adjust_payroll_slip", { p_slip_id: slipOf(waiter), p_adjustments })
      .throwOnError();
  // Less pay needs no new approval, so the run stays approved. The raise that follows replaces
  // this line and sends the run back to draft.
  await adjust([{ ...raise, type: "deduction" }]);
  expect(await status()).toBe("approved");
  await adjust([raise]);
  expect(await status()).toBe("draft");
  expect((await approve()).error).toMatchObject(refused);
  // The owner pays the draft directly; his payment needs no separate approval before it.
  await owner.rpc("record_unified_payroll_payment", { p_run_id: runId }).throwOnError();
  expect(await status()).toBe("paid");
});

test("a run made anew takes the charges along from the draft in whose place it comes", async () => {
  const place = await payrollAt("Anew");
  const user_id = await place.person("waiter");
  await place.insert("staff_breakages", {
    ...{ user_id, incident_date: "2026-06-02", item_name: "Plate", amount_charged: 300 },
  });
  // Makes the run and then applies the charges, two calls in this order, as the second one needs
  // the payslips of the first.
  const june = async () => {
    const { data: runId } = await place.run([user_id], "2026-06-01", "2026-06-30");
    const apply = { p_payroll_run_id: runId };
    await place.manager.rpc("apply_breakage_deductions", apply).throwOnError();
    return runId;
  };
  const netPay = async (runId: string) => (await place.slips(runId))[0];
  const draft = await june();
  expect(await netPay(draft)).toMatchObject({ net_pay: 27_700 });
  // The same person and month again. The charge moves over: the new payslip drops to 27,700 and
  // the old draft goes back to 28,000 with no line left, so that the plate is never on both.
  const corrected = await june();
  expect(await netPay(corrected)).toMatchObject({ net_pay: 27_700 });
  expect(await netPay(draft)).toMatchObject({ net_pay: 28_000, custom_adjustments: [] });

  // The draft is paid after all: the charge is free for the next month.
  await place.pay(draft).throwOnError();
  const { data: july } = await place.run([user_id], "2026-07-01", "2026-07-31");
  const apply = place.manager.rpc("apply_breakage_deductions", { p_payroll_run_id: july });
  expect((await apply).data).toMatchObject({ applied_count: 1, applied_total: 300 });
  // The corrected run can't be paid any more for these days. July takes the charge from it, and
  // its payslip rises by the 300.
  expect(await netPay(corrected)).toMatchObject({ net_pay: 28_000 });
});

test("a charge that is deleted is not taken off the wages that wait to be paid", async () => {
  const place = await payrollAt("Mistake");
  const user_id = await place.person("waiter");
  const broken = { user_id, incident_date: "2026-06-02", item_name: "Glass" };
  const charges = [
    await place.insert("staff_breakages", { ...broken, amount_charged: 300 }),
    await place.insert("staff_breakages", { ...broken, amount_charged: 50 }),
  ];
  const { data: runId } = await place.run([user_id], "2026-06-01", "2026-06-30");
  // Both charges are on the payslip now: 30,000 less 2,000 and 350 is 27,650.
  await place.manager.rpc("apply_breakage_deductions", { p_payroll_run_id: runId }).throwOnError();
  const forget = (id: string | undefined) =>
    place.manager.from("staff_breakages").delete().eq("id", id).throwOnError();

  await forget(charges[0]);
  // The 300 is given back and the 50 remains: 27,650 and 300 make 27,950.
  expect((await place.slips(runId))[0]).toMatchObject({ net_pay: 27_950 });
  await place.pay(runId).throwOnError();
  await forget(charges[1]);
  const [slip] = await place.slips(runId);
  // After the payment the payslip is a record of what was paid. Deleting the charge leaves its
  // line and the net pay as they are.
  expect(slip).toMatchObject({ net_pay: 27_950, custom_adjustments: [{ amount: 50 }] });
});

test("wages are for those who may see them, also among the expenses", async () => {
  const place = await payrollAt("Quiet");
  const elsewhere = await payrollAt("Nosy");
  const waiterId = await place.person("waiter");
  const { data: runId } = await place.run(
    [waiterId, await place.person("kitchen")],
    "2026-06-01",
    "2026-06-30",
  );
  await place.pay(runId).throwOnError();
  // Lets the supervisor keep expenses without seeing wages, so that an empty list of expenses
  // below comes from the wage entry being hidden, and not from a lack of access to the table.
  await back.sql("update memberships set extra_perms = '{+expenses}' where user_id = $1", [
    await place.person("supervisor"),
  ]);

  // Counts what the row rules let this role see. Rows that it may not see are missing from the
  // answer; a real error would throw.
  const count = async (role: string, table: string, at = place) => {
    const rows = await (await at.as(role)).from(table).select("*").throwOnError();
    return rows.data?.length;
  };
  const tables = [
    "payroll_runs",
    "payroll_slips",
    "payroll_payments",
    "payroll_audit_log",
    "expenses",
  ];
  const seenBy = (role: string, at = place) =>
    Promise.all(tables.map((table) => count(role, table, at)));
  // In the order of the tables: one run, two payslips, two payments, two log entries, and a single
  // expense for both people together.
  expect(await seenBy("manager")).toEqual([1, 2, 2, 2, 1]);
  // Everybody their own payslip and payment.
  expect(await seenBy("waiter")).toEqual([0, 1, 1, 0, 0]);
  // The extra permission for expenses doesn't open the salary entry, and a manager of another
  // restaurant sees nothing of this one.
  expect(await seenBy("supervisor")).toEqual([0, 0, 0, 0, 0]);
  expect(await seenBy("manager", elsewhere)).toEqual([0, 0, 0, 0, 0]);

  const [slip] = await place.slips(runId);
  // Three kinds of outsiders: one of the staff without a right to payroll, a manager of a
  // different restaurant, and somebody who isn't signed in.
  for (const client of [await place.as("waiter"), elsewhere.manager, back.anon]) {
    for (const [name, args] of [
      ["record_unified_payroll_payment", { p_run_id: runId }],
      ["approve_unified_payroll_run", { p_run_id: runId }],
      ["apply_breakage_deductions", { p_payroll_run_id: runId }],
      ["adjust_payroll_slip", { p_slip_id: slip?.id, p_adjustments: [] }],
      [
        "create_payroll_run",
        {
          ...{ p_id: crypto.randomUUID(), p_restaurant_id: place.id, p_title: "", p_country: "IN" },
          ...{ p_run_type: "adhoc", p_start: "2026-06-01", p_end: "2026-06-30", p_slips: [{}] },
        },
      ],
      [
        "payroll_overlaps",
        { p_restaurant_id: place.id, p_start: "2026-06-01", p_end: "2026-06-30" },
      ],
      [
        "payroll_clock_ins",
        { p_restaurant_id: place.id, p_start: "2026-06-01", p_end: "2026-06-30" },
      ],
      ["renew_payslips", { p_run_id: runId, p_slips: [{ user_id: waiterId }] }],
      ["outdated_payslips", { p_run_id: runId }],
      ["payroll_leavers", { p_restaurant_id: place.id }],
      ["seed_default_salary_positions", { p_restaurant_id: place.id }],
      ["team_hours", { p_restaurant: place.id, p_from: "2026-06-01", p_to: "2026-07-01" }],
    ] as const) {
      // Refused either as a missing privilege or, with P0002, as data not found. The function's
      // name is passed along so that a failure tells which one let the call through.
      expect((await client.rpc(name, args)).error?.code, name).toMatch(/42501|P0002/);
    }
  }
  // Figures change through the functions alone, whoever asks.
  for (const table of tables.slice(0, 4)) {
    await place.manager.from(table).delete().eq("restaurant_id", place.id);
  }
  expect(await seenBy("manager")).toEqual([1, 2, 2, 2, 1]);
  const gone = await place.manager.from("expenses").delete().eq("source", "payroll");
  // Here the manager does see the row and may keep expenses, so the refusal has to come with a
  // reason.
  expect(gone.error?.message).toContain("Payroll has booked this salary");
});

test("hours of a month come to the salary of a month, and to the hours of an hourly rate", async () => {
  const place = await payrollAt("Clock");
  const [waiter, kitchen] = [await place.person("waiter"), await place.person("kitchen")];
  // The amount is 200 for both, but it sits in a different column depending on the way of paying.
  // A column's name can't be a query parameter, so it is put into the text from this fixed list.
  for (const [user, type, column] of [
    [waiter, "hourly", "hourly_rate"],
    [kitchen, "monthly", "monthly_salary"],
  ]) {
    await back.sql(
      `insert into staff_pay (restaurant_id, user_id, pay_type, ${column}) values ($1, $2, $3, 200)`,
      [place.id, user, type],
    );
  }
  await place.insert("time_entries", {
    ...{ user_id: waiter, clock_in: "2026-06-01T10:00:00Z", clock_out: "2026-06-01T17:30:00Z" },
  });
  const cashier = await place.person("cashier");
  // The position says daily while the personal pay below says monthly. The expected row shows that
  // the position decides the type and the personal pay gives the amount.
  const position_id = await place.insert("salary_positions", { title: "Temp", pay_type: "daily" });
  await back.sql(
    `with pay as (insert into staff_pay (restaurant_id, user_id, pay_type, monthly_salary) values ($1, $2, 'monthly', 85.5))
    insert into staff_payroll_profiles (restaurant_id, user_id, position_id) values ($1, $2, $3)`,
    [place.id, cashier, position_id],
  );
  for (const day of ["02", "03"]) {
    const [clock_in, clock_out] = [`2026-06-${day}T10:00:00Z`, `2026-06-${day}T18:00:00Z`];
    await place.insert("time_entries", { user_id: cashier, clock_in, clock_out });
  }
  // Midnight in India in UTC, from the start of 1 June to the start of 1 July.
  const period = { p_from: "2026-05-31T18:30:00Z", p_to: "2026-06-30T18:30:00Z" };
  const { data } = await place.manager
    .rpc("team_hours", { p_restaurant: place.id, ...period })
    .throwOnError();
  const rowOf = (id: string) => data.find((row: { user_id: string }) => row.user_id === id);
  // By the hour: 7.5 times 200 is 1,500.
  expect(rowOf(waiter)).toMatchObject({ hours: 7.5, estimated_pay: 1500 });
  // A monthly salary is due without any clock-in.
  expect(rowOf(kitchen)).toMatchObject({ hours: 0, estimated_pay: 200 });
  // Two days at 85.5 make 171. The 16 hours are shown but don't enter into the pay.
  expect(rowOf(cashier)).toMatchObject({ pay_type: "daily", hours: 16, estimated_pay: 171 });
  // Without any pay on record the estimate is null and not 0, so that unknown pay doesn't look
  // like none.
  expect(rowOf(await place.person("supervisor"))).toMatchObject({ estimated_pay: null });
});

test("an advance is named by one payslip, with the breakage that it has paid for", async () => {
  const place = await payrollAt("Advance");
  // Makes, pays and renews runs the way the sample data does. Its record gives null on success and
  // the error otherwise.
  const office = samplePaymaster(back, place);
  const waiter = { id: await place.person("waiter"), name: "Asha" };
  const run = async (start: string, end: string, isAdHoc = false) =>
    (await office.makeRun([waiter], { start, end, isAdHoc })) as SampleRun;
  await place.insert("salary_positions", {
    title: "Waiter",
    pay_type: "monthly",
    base_pay: 30_000,
  });
  const broken = { user_id: waiter.id, incident_date: "2026-05-02", item_name: "Oven" };
  await place.insert("staff_breakages", { ...broken, amount_charged: 2000 });

  const june = await run("2026-06-01", "2026-06-30");
  // The dates are of days long past, and the oven is already on June's payslip.
  const advance = await run("2026-02-01", "2026-02-10", true);
  const { id } = (await place.slips(june.id))[0] ?? {};
  const adjust = (p_slip_id: string | undefined, p_adjustments: object[]) =>
    place.manager.rpc("adjust_payroll_slip", { p_slip_id, p_adjustments }).throwOnError();
  // An empty list takes the oven off June's payslip and sets it free, so that the next call can
  // put it on the advance.
  await adjust(id, []);
  await place.manager.rpc("apply_breakage_deductions", { p_payroll_run_id: advance.id });
  const [paid] = (await place.slips(advance.id)) as unknown as { net_pay: number }[];
  expect(await office.record(advance.id)).toBeNull();
  // The waiter got the net pay in hand, but the advance has also settled 2,000 for the oven. The
  // hint has to name both together, as the later payslip sets that sum against the wages.
  const worth = `₹${((paid?.net_pay ?? 0) + 2000).toLocaleString("en")}.00 was paid ad hoc`;

  // June's payslip lacks it; July's names it, and is paid first.
  const july = await run("2026-07-01", "2026-07-31");
  const hints = async (of: SampleRun) =>
    ((await place.slips(of.id)) as unknown as { overlap_hint: string }[])[0]?.overlap_hint;
  expect(await hints(july)).toContain(worth);
  // June was made before the advance was paid and says nothing of it. Paying it as it stands would
  // leave the advance out, so it is refused until the payslip is renewed.
  expect(await office.record(june.id)).toMatchObject({ details: "payslip_outdated" });
  expect(await office.renew(june)).toMatchObject([{ reason: expect.stringContaining(worth) }]);
  // For a moment both June and July name the advance. The first one paid, July, uses it up.
  expect(await office.record(july.id)).toBeNull();
  expect(await office.record(june.id)).toMatchObject({ details: "payslip_outdated" });
  // June's hint now speaks of money that July has already accounted for, so a second renewal has
  // to take it off again.
  expect(await office.renew(june)).toMatchObject([
    { reason: expect.stringContaining("no longer holds: look at its adjustments") },
  ]);
  // Without the hint June is an ordinary payslip and can be paid.
  expect(await hints(june)).toBeNull();
  expect(await office.record(june.id)).toBeNull();
});

test("who has left is listed while allowances of his last days are due, though he has no hours", async () => {
  const place = await sampleRestaurant(back, "Pier");
  // The two differ in their allowance alone. Both are paid by the hour and have no clock-ins, so
  // the allowance is the one thing that can still be due.
  for (const [role, allowance] of [
    ["waiter", 300],
    ["cashier", 0],
  ] as const) {
    const allowances = JSON.stringify([{ name: "Food", amount: allowance }]);
    const job = { title: role, pay_type: "hourly", base_pay: 100, allowances };
    const position = await place.insert("salary_positions", job);
    const user = await back.userId(`${role}-pier`);
    // Joined three days before today, whatever day the test runs on, so that a few recent days are
    // unpaid.
    await back.sql(
      `insert into staff_payroll_profiles (restaurant_id, user_id, position_id, joining_date)
      values ($1, $2, $3, current_date - 3)`,
      [place.id, user, position],
    );
    // Leaving means that the membership is gone, while the payroll profile stays and still tells
    // what is due.
    await back.sql("delete from memberships where user_id = $1", [user]);
  }
  const manager = await place.as("manager");
  const args = { p_restaurant_id: place.id };
  const { data } = await manager.rpc("payroll_leavers", args).throwOnError();
  expect(data.map(({ role }: { role: string }) => role)).toEqual(["waiter"]);
});
