/*
 * Exercises the server functions around staff PINs (setting, checking, slowing down guesses,
 * approving actions, handing a terminal over) and those for invitations, roles, payroll approval
 * and the audit log. One backend and two sample restaurants are opened before the tests and shared
 * by them, so rows, failed guesses and changed PINs outlive the test that made them. Tests
 * therefore run in order: some put back what they changed, others begin by clearing old failures.
 * Requests go either through a client per role, which reports refusals in `error`, or through
 * `terminalOf`, where each terminal has a session of its own and a refusal is simply the answer.
 * Plain SQL sets up states that the functions don't offer, such as time that has passed.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend, workedMs } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
/**
 * The restaurant that most tests work in. Its people have usernames made of role and place, such
 * as "cashier-corner", and `as` gives a client for one of its roles.
 */
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
/**
 * A second team, for showing that PINs and rights end at the border of a restaurant. Nobody here
 * has a PIN until a test sets one.
 */
let other: typeof place;

beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  other = await sampleRestaurant(back, "Elsewhere");
  // Each role sets the PIN through its own account, because without `p_user_id` the function sets
  // the caller's. The tests below refer to these people by the bare numbers: 4711 is the manager,
  // 2580 the cashier, 1379 the waiter.
  for (const [role, pin] of Object.entries({ manager: "4711", cashier: "2580", waiter: "1379" })) {
    await (await place.as(role)).rpc("set_staff_pin", { p_pin: pin }).throwOnError();
  }
});
afterAll(() => back.close());

/**
 * Enters a PIN on the account of `role`, which needn't be the owner of the PIN. A wrong PIN is an
 * ordinary answer with `ok: false` and an `error` text; `throwOnError` throws only if the call
 * itself fails. `more` is spread last, so it can add `p_user_id` or replace an argument.
 */
const verify = async (role: string, pin: string, more = {}) => {
  const args = { p_restaurant_id: place.id, p_pin: pin, ...more };
  return (await (await place.as(role)).rpc("verify_staff_pin", args).throwOnError()).data;
};

/** Calls server functions from one device on which somebody is signed in. */
async function terminalOf(sub: string, session_id: string = crypto.randomUUID()) {
  // The session row has to exist for the token below to refer to it. As the id is random unless
  // given, two calls for the same person make two terminals; with a given id, a second call finds
  // the row and leaves it alone.
  await back.sql(
    "insert into auth.sessions (id, user_id) values ($1, $2) on conflict (id) do nothing",
    [session_id, sub],
  );
  // The token carries the person as well as the session, so the server can tell two devices of one
  // account apart.
  const apikey = back.backend.tokens.sign({ role: "authenticated", sub, session_id }, 60);
  return async (name: string, args: object = {}) => {
    const request = new Request(`http://backend.test/rest/v1/rpc/${name}`, {
      method: "POST",
      headers: { apikey },
      body: JSON.stringify(args),
    });
    // A function without a result answers with an empty body, which becomes null here. Nothing is
    // thrown on a refusal: the caller gets the error object with its `code` and `message`. Hence
    // `toBeNull()` means success for such functions.
    return JSON.parse((await (await back.backend.fetch(request)).text()) || "null");
  };
}

test("a PIN names its owner, or proves a named person", async () => {
  expect(await verify("waiter", "2580")).toMatchObject({
    ok: true,
    full_name: "cashier-corner",
    role: "cashier",
  });
  // With `p_user_id` the question changes from "whose PIN is this?" to "is it this person's?". So
  // 2580, valid a moment ago as the cashier's, fails when the manager is named.
  const p_user_id = await back.userId("manager-corner");
  expect((await verify("waiter", "4711", { p_user_id })).ok).toBe(true);
  expect((await verify("waiter", "2580", { p_user_id })).ok).toBe(false);

  // The PIN is right and the restaurant exists, but the caller belongs to another one. This goes
  // past `verify`, which uses only accounts of `place`.
  const stranger = await other.as("manager");
  const args = { p_restaurant_id: place.id, p_pin: "2580" };
  expect((await stranger.rpc("verify_staff_pin", args)).data.ok).toBe(false);
});

test("somebody of the head office unlocks a terminal at an outlet with their own PIN", async () => {
  const chain = await sampleRestaurant(back, "Chain");
  const outlet = await sampleRestaurant(back, "Outlet");
  await back.sql("update restaurants set account_type = 'franchise_company' where id = $1", [
    chain.id,
  ]);
  // The outlet points to the chain as its parent. That link is what lets a member of the chain be
  // recognised at the outlet, where the manager has no membership.
  await back.sql(
    "update restaurants set account_type = 'franchisee', parent_franchise_id = $2 where id = $1",
    [outlet.id, chain.id],
  );
  const manager = await chain.as("manager");
  await manager.rpc("set_staff_pin", { p_pin: "9731" }).throwOnError();
  const args = { p_restaurant_id: outlet.id, p_pin: "9731" };
  expect((await manager.rpc("verify_staff_pin", args)).data).toMatchObject({ role: "manager" });
  // The same PIN at the same outlet, but on the account of the outlet's waiter. People of the head
  // office count only where they are signed in themselves; otherwise their PINs would open
  // terminals in each outlet.
  expect((await (await outlet.as("waiter")).rpc("verify_staff_pin", args)).data.ok).toBe(false);
});

test("who has left can't unlock anything", async () => {
  const cashier = await back.userId("cashier-corner");
  const setActive = "update memberships set active = $2 where user_id = $1";
  await back.sql(setActive, [cashier, false]);
  expect((await verify("manager", "2580")).ok).toBe(false);
  // Put back, because later tests enter 2580 again and expect it to work.
  await back.sql(setActive, [cashier, true]);
});

test("PINs have four digits, are unique in the team, and looking for a colleague's takes too long", async () => {
  const kitchen = await place.as("kitchen");
  // Gives the message of the refusal, or undefined if the PIN was set.
  const set = async (p_pin: string) =>
    (await kitchen.rpc("set_staff_pin", { p_pin })).error?.message;
  expect(await set("123")).toBe("A PIN has exactly 4 digits");
  expect(await set("12345")).toBe("A PIN has exactly 4 digits");
  // 4711 is the manager's. The answer doesn't say that somebody has it, yet a refusal can still be
  // read as a hint, which is why the number of changes is limited below.
  expect(await set("4711")).toBe("Choose a different PIN");
  const tries = [];
  // One after the other, since the order decides: 1004, the last but one, is still accepted, and
  // 1005 meets the hourly limit.
  for (const pin of ["1000", "1001", "1002", "1003", "1004", "1005"]) tries.push(await set(pin));
  expect(tries.at(-2)).toBeUndefined();
  expect(tries.at(-1)).toMatch("Wait an hour");
  // Nor does patience help.
  const wait = "update staff_pins set changes_since = now() - interval '2 hours'";
  // Each round moves the start of the counted period two hours back, so the hourly limit no longer
  // applies. The tries from 2000 to 2005 still add up, and the last of them meets the daily limit.
  for (let n = 0; n < 6; n++) {
    await back.sql(wait);
    tries.push(await set(`200${n}`));
  }
  expect(tries.at(-1)).toMatch("Wait until tomorrow");
  // Another restaurant's people may have the same.
  const elsewhere = await other.as("waiter");
  expect((await elsewhere.rpc("set_staff_pin", { p_pin: "4711" })).error).toBeNull();
});

test("a PIN is compared with the team's alone, however many people the server knows", async () => {
  const stranger = await back.userId("stranger");
  // Whoever compares this one stumbles over it.
  await back.sql("insert into staff_pins (user_id, pin_hash) values ($1, 'no hash')", [stranger]);
  // Both calls have to compare hashes: `verify_staff_pin` to find the owner, `set_staff_pin` to
  // see whether the PIN is taken. They succeed only if the stranger's row, who isn't in this team,
  // is left out before comparing.
  expect(await verify("waiter", "4711")).toMatchObject({ ok: true });
  const manager = await place.as("manager");
  // The manager chooses the PIN he already has. That is no duplicate, as his own row doesn't count
  // against him.
  expect((await manager.rpc("set_staff_pin", { p_pin: "4711" })).error).toBeNull();
  await back.sql("delete from staff_pins where user_id = $1", [stranger]);
});

test("a terminal of thousands takes a PIN at once, also one from before they lay in heaps", async () => {
  const crowd = await sampleRestaurant(back, "Crowd");
  const waiter = await crowd.as("waiter");
  await waiter.rpc("set_staff_pin", { p_pin: "2580" }).throwOnError();
  const enter = async () => {
    const args = { p_restaurant_id: crowd.id, p_pin: "2580" };
    return (await waiter.rpc("verify_staff_pin", args).throwOnError()).data.ok;
  };
  // Adds 3000 waiters straight to the tables. They have no PINs yet, and the statement below finds
  // them by just that.
  await back.sql(
    `with people as (
      insert into auth.users (id, email) select gen_random_uuid(), 'crowd-' || n || '@test.local' from generate_series(1, 3000) n returning id
    )
    insert into memberships (user_id, restaurant_id, role) select id, $1, 'waiter' from people`,
    [crowd.id],
  );
  // Spreads the crowd over 64 heaps, about 47 people in each (3000 / 64). The hash comes from a
  // subquery of one row that is joined to everybody, so preparing the rows doesn't take thousands
  // of slow hashes. Its text, 'none', isn't four digits, so no PIN entered here can match it.
  // Whoever has a PIN already, the waiter, is left out and keeps it.
  await back.sql(
    `insert into staff_pins (user_id, heap, pin_hash)
    select user_id, row_number() over () % 64, hash from memberships, (select extensions.crypt('none', extensions.gen_salt('bf', 5)) as hash) one
    where restaurant_id = $1 and user_id not in (select user_id from staff_pins)`,
    [crowd.id],
  );
  // Read only after the rows are in, so that the limit of 3000 covers the one call and not the
  // preparation.
  const start = workedMs();
  expect(await enter()).toBe(true);
  expect(workedMs() - start).toBeLessThan(3000);

  const own = [await back.userId("waiter-crowd")];
  // A PIN without a heap must still be found. Entering it correctly is the moment when the server
  // knows the digits, and the row has a heap afterwards.
  await back.sql("update staff_pins set heap = null where user_id = $1", own);
  expect(await enter()).toBe(true);
  const [known] = await back.sql("select heap from staff_pins where user_id = $1", own);
  expect(known?.heap).not.toBeNull();
});

test("only those who lead the team set a colleague's PIN, and nobody but an owner an owner's", async () => {
  const owner = await back.userId("owner-corner");
  // The account needs the role of an owner in this restaurant for the refusal below. The
  // membership stays, and a later test that inserts it again allows for that.
  await back.sql(
    "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')",
    [owner, place.id],
  );
  // Gives the error code, or undefined if the colleague's PIN was set.
  const setFor = async (role: string, username: string) => {
    const p_user_id = await back.userId(username);
    const args = { p_pin: "8642", p_restaurant_id: place.id, p_user_id };
    return (await (await place.as(role)).rpc("set_staff_pin", args)).error?.code;
  };
  expect(await setFor("waiter", "cashier-corner")).toBe("42501");
  expect(await setFor("manager", "owner-corner")).toBe("42501");
  // Another code than above: the manager does lead a team, but this person isn't in it.
  expect(await setFor("manager", "waiter-elsewhere")).toBe("P0001");
  // From here on the supervisor has the PIN 8642.
  expect(await setFor("manager", "supervisor-corner")).toBeUndefined();
});

test("guessing is slowed, and a right PIN in between doesn't help", async () => {
  // Four wrong tries are still free. If the right PIN after them set the count back to zero, 0004
  // would be the first again; instead it is the fifth, and the account has to wait 30 seconds. The
  // pattern also allows 29, as a second may pass before the next call.
  for (const pin of ["0000", "0001", "0002", "0003"]) await verify("supervisor", pin);
  expect((await verify("supervisor", "4711")).ok).toBe(true);
  expect((await verify("supervisor", "0004")).error).toBe("Wrong PIN");
  expect((await verify("supervisor", "4711")).error).toMatch(/Try again in (30|29) seconds/);
  // Only that account waits, and only until its time is up.
  expect((await verify("waiter", "4711")).ok).toBe(true);
  // Ends the waiting time at once but leaves the failures themselves in the table.
  await back.sql("update staff_pin_failures set blocked_until = now()");
  expect((await verify("supervisor", "4711")).ok).toBe(true);
});

test("a guess every few minutes is counted by the day, and goes on record", async () => {
  const guess = async () => {
    // As if three minutes had passed since the last one.
    await back.sql(
      "update staff_pin_failures set failed_at = now() - interval '3 minutes', blocked_until = null",
    );
    return (await verify("kitchen", "0000")).error;
  };
  // Each guess first clears the block and ages the last failure, so the short wait never stops it.
  // After the 31st nothing is cleared, and the longer wait shows: between 3000 and 3999 seconds,
  // thus about an hour.
  for (let n = 0; n < 31; n++) expect(await guess()).toBe("Wrong PIN");
  expect((await verify("kitchen", "4711")).error).toMatch(/Try again in 3\d{3} seconds/);
  // The exact number holds because the kitchen's account has entered no wrong PIN in the tests
  // before. New ones above that guess from this account would change it.
  const [record] = await back.sql(
    "select count(*)::int from audit_log where action = 'pin.wrong' and user_id = $1",
    [await back.userId("kitchen-corner")],
  );
  expect(record).toEqual({ count: 31 });
});

test("many terminals and accounts guess no more than one, and keep nobody out who is known where he stands", async () => {
  // The tests before leave failures behind, among them the kitchen's long wait, which would mix
  // with the counts here.
  await back.sql("delete from staff_pin_failures");
  type Terminal = Awaited<ReturnType<typeof terminalOf>>;
  const signIn = async (role: string) => terminalOf(await back.userId(`${role}-corner`));
  const enter = async (terminal: Terminal, p_pin: string, more = {}) =>
    (await terminal("verify_staff_pin", { p_restaurant_id: place.id, p_pin, ...more })).error;
  const till = await signIn("cashier");
  // Entering the PIN here while all is quiet makes the manager known at this till. Further down
  // that decides who may come back.
  expect(await enter(till, "4711")).toBeNull();

  let guesses = 0;
  // Twelve fresh terminals on two accounts in turn make 60 tries. Only 25 of them are answered as
  // wrong guesses; the others are turned away by the limit for the whole restaurant.
  for (let n = 0; n < 12; n++) {
    const next = await signIn(n % 2 ? "supervisor" : "kitchen");
    for (let i = 0; i < 5; i++) {
      // The number moves on only with a guess that was really judged, so the PINs run from 9100 to
      // 9124, none of which anybody here has.
      if ((await enter(next, `9${100 + guesses}`)) === "Wrong PIN") guesses++;
    }
    // Nor does her next terminal tell whether one is right.
    if (guesses === 25) expect(await enter(next, "4711")).toMatch("Too many wrong PINs");
  }
  expect(guesses).toBe(25);

  // At the till all goes on: who has been there before comes back, and who hasn't waits or signs in.
  expect(await enter(till, "4711")).toBeNull();
  // 2580 hasn't been entered at this till before, but it belongs to the cashier whose account is
  // signed in here. The waiter's 1379 is just as right and yet refused, as he is new to this
  // terminal.
  expect(await enter(till, "2580")).toBeNull();
  expect(await enter(till, "1379")).toMatch(/^Too many wrong PINs. Who is new at this terminal/);
  // Together with the refused 1379 these make five tries in a row that unlocked nothing. After
  // them the till itself has to wait, and being known there no longer helps the manager.
  for (let n = 0; n < 4; n++) await enter(till, "0000");
  expect(await enter(till, "4711")).toMatch(/^Too many wrong PINs. Try again in/);
});

test("whoever guesses one person's PIN at many terminals keeps only that person waiting, and not at his till", async () => {
  await back.sql("delete from staff_pin_failures");
  const p_user_id = await back.userId("manager-corner");
  const enter = async (
    terminal: Awaited<ReturnType<typeof terminalOf>>,
    p_pin: string,
    more = {},
  ) => (await terminal("verify_staff_pin", { p_restaurant_id: place.id, p_pin, ...more })).error;
  const till = await terminalOf(await back.userId("cashier-corner"));
  // Makes the manager known at this till before the guessing starts; the last check depends on it.
  await enter(till, "4711");
  // One guess at each of ten terminals, so no single terminal has more than one failure. What adds
  // up is the count for the person named in `p_user_id`.
  for (let n = 0; n < 10; n++) {
    const next = await terminalOf(await back.userId("supervisor-corner"));
    expect(await enter(next, `990${n}`, { p_user_id })).toBe("Wrong PIN");
  }
  const next = await terminalOf(await back.userId("supervisor-corner"));
  // Three sides of the same limit: the manager's right PIN is refused at a new terminal if he is
  // named, the waiter's is accepted at that very terminal, and the manager still gets in at the
  // till that knows him.
  expect(await enter(next, "4711", { p_user_id })).toMatch("Too many wrong PINs");
  expect(await enter(next, "1379")).toBeNull();
  expect(await enter(till, "4711", { p_user_id })).toBeNull();
  // Clears the ten guesses, so that the manager's PIN works at new terminals in the tests that
  // follow.
  await back.sql("delete from staff_pin_failures");
});

test("a manager's PIN approves one named action, and goes on record", async () => {
  const waiter = await place.as("waiter");
  const approve = async (p_pin: string, p_action: string) => {
    const args = { p_restaurant_id: place.id, p_pin, p_action };
    return (await waiter.rpc("authorize_action_with_pin", args).throwOnError()).data;
  };
  // The cashier's PIN is right but gives no authority. That is an answer with `authorized: false`,
  // not an error.
  expect(await approve("2580", "Void item: Lassi")).toMatchObject({ authorized: false });
  expect(await approve("4711", "Void item: Lassi")).toMatchObject({
    authorized: true,
    manager_name: "manager-corner",
  });
  // One approval for two requests: the refused one leaves no row. The count covers the entire
  // table, so it relies on no earlier test having approved anything.
  const [open] = await back.sql("select count(*)::int as count from action_approvals");
  expect(open).toEqual({ count: 1 });
  const audit = "select user_id, reason, payload ->> 'approver' as approver from audit_log";
  // The record belongs to the waiter, who asked, and the manager stands in the payload as
  // approver.
  expect(await back.sql(`${audit} where action = 'approval.granted'`)).toEqual([
    {
      user_id: await back.userId("waiter-corner"),
      reason: "Void item: Lassi",
      approver: "manager-corner",
    },
  ]);
});

test("a terminal knows to whom it was handed, and the records name him", async () => {
  const [manager, waiter] = [
    await back.userId("manager-corner"),
    await back.userId("waiter-corner"),
  ];
  // Two sessions of the same account. The second is never handed over and shows that a hand-over
  // changes one terminal, not the account.
  const [till, other] = [await terminalOf(manager), await terminalOf(manager)];
  const hand = (p_pin: string) =>
    till("verify_staff_pin", { p_restaurant_id: place.id, p_pin, p_takes_over: true });
  const person = async (terminal = till) => (await terminal("terminal_state")).person;
  const say = async (terminal = till) => {
    // `channel` is declared further down. That works because it is read only when `say` is called,
    // so the insert has to come before the first call.
    const p_channel_id = channel?.id;
    return (await terminal("send_chat_message", { p_channel_id, p_content: "Hello" })).sender_name;
  };
  const [channel] = await back.sql<{ id: string }>(
    "insert into chat_channels (restaurant_id, name, type) values ($1, 'Till', 'general') returning id",
    [place.id],
  );

  await till("verify_staff_pin", { p_restaurant_id: place.id, p_pin: "1379" });
  // Without `p_takes_over` a PIN only answers whose it is; the terminal stays with the account
  // that is signed in.
  expect(await person(), "asked whose PIN it is").toBeNull();
  await hand("1379");
  expect(await person()).toMatchObject({ user_id: waiter, role: "waiter", extra_perms: [] });
  expect([await say(), await say(other)]).toEqual(["waiter-corner", "manager-corner"]);
  const p_call = await place.insert("service_calls", {
    table_id: await place.table("9"),
    reason: "bill",
  });
  // Sent from the manager's account, but the terminal is in the waiter's hands, so the waiter is
  // recorded as the one who answered.
  await till("set_service_call", { p_call, p_status: "ack" });
  const answered = "select handled_by from service_calls where id = $1";
  expect(await back.sql(answered, [p_call])).toEqual([{ handled_by: waiter }]);

  await back.sql("update memberships set active = false where user_id = $1", [waiter]);
  // The terminal doesn't fall back to the manager's account when the waiter leaves the team, which
  // would give whoever stands there more rights. The person stays, with the role "none".
  expect(await person(), "who has left the team").toMatchObject({ role: "none" });
  await back.sql("update memberships set active = true where user_id = $1", [waiter]);
  await hand("4711");
  // The manager's PIN on the manager's own account ends the hand-over: nobody else is named, and
  // messages carry the name of the account again.
  expect([await person(), await say()]).toEqual([null, "manager-corner"]);
});

test("at an owner's terminal a manager gets neither at the owner's account nor at his own pay", async () => {
  const [owner, manager, waiter] = [
    await back.userId("boss-corner"),
    await back.userId("manager-corner"),
    await back.userId("waiter-corner"),
  ];
  await back.sql(
    "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')",
    [owner, place.id],
  );
  const till = await terminalOf(owner);
  const setPin = (p_user_id: string | null, p_pin: string) =>
    till("set_staff_pin", { p_restaurant_id: place.id, p_user_id, p_pin });
  // Has to happen before the hand-over: now null still means the owner, who needs this PIN at the
  // end to take the till back. After the hand-over the same call is among those refused.
  expect(await setPin(null, "6420")).toBeNull();
  const hand = { p_restaurant_id: place.id, p_pin: "4711", p_takes_over: true };
  expect((await till("verify_staff_pin", hand)).ok).toBe(true);

  const who = { p_restaurant: place.id, p_user: owner };
  // The account has an owner's rights, but the manager holds the terminal, so the lesser rights
  // count. The last entry would make him an owner himself.
  for (const refused of [
    await setPin(null, "6421"),
    await setPin(owner, "6421"),
    await till("reset_staff_password", { ...who, p_password: "mine-from-now-on" }),
    // Somebody may have seen his PIN.
    await till("reset_staff_password", { ...who, p_user: manager, p_password: "seen-a-PIN" }),
    await till("update_staff", { ...who, p_full_name: "Me", p_role: "waiter" }),
    await till("update_staff", {
      ...who,
      ...{ p_user: manager, p_full_name: "manager-corner", p_role: "restaurant_admin" },
    }),
  ]) {
    expect(refused).toMatchObject({ code: "42501" });
  }
  // Whom he leads elsewhere, he leads here.
  expect(await setPin(waiter, "1379")).toBeNull();

  // Figures that agree with each other: a base of 900,000 without allowances, overtime or
  // deductions gives the same gross and net, for the 30 days from 1 to 30 June.
  const slip = { user_id: manager, gross_pay: 900_000, base_salary: 900_000, net_pay: 900_000 };
  const p_run_id = crypto.randomUUID();
  const run = { p_id: p_run_id, p_restaurant_id: place.id, p_title: "June", p_run_type: "adhoc" };
  const june = { p_start: "2026-06-01", p_end: "2026-06-30", p_country: "IN" };
  const worked = { days_compensated: 30, period_end: "2026-06-30", total_employer_cost: 900_000 };
  const figures = {
    ...{ is_partial_period: false, prior_compensated_days: 0, punch_in_days: 0, hours_worked: 0 },
    ...{ regular_hours: 0, overtime_hours: 0, allowances: 0, overtime_pay: 0, slip_meta: {} },
    ...{ statutory_deductions: {}, custom_deductions: 0, total_deductions: 0 },
    employer_contributions: {},
  };
  const p_slips = [{ ...slip, ...worked, ...figures }];
  // The manager may prepare a run that contains his own pay; what he can't do is approve it. The
  // same run goes through once the owner's PIN has taken the till back.
  expect(await till("create_payroll_run", { ...run, ...june, p_slips })).toBe(p_run_id);
  const approve = () => till("approve_unified_payroll_run", { p_run_id });
  expect(await approve()).toMatchObject({ code: "42501" });
  await till("verify_staff_pin", { ...hand, p_pin: "6420" });
  expect(await approve()).toBeNull();
});

test("a manager's PIN closes the day at a cashier's till, once", async () => {
  const till = await terminalOf(await back.userId("cashier-corner"));
  // Opened and counted with the same 100, so no difference in the drawer plays a part in the
  // refusals below.
  const p_session = await till("open_cash_session", { p_restaurant: place.id, p_float: 100 });
  const close = () => till("close_cash_session", { p_session, p_counted: 100 });
  const approve = async (p_pin: string, p_action = "Close the day") =>
    (await till("authorize_action_with_pin", { p_restaurant_id: place.id, p_pin, p_action }))
      .authorized;
  const refusal = { code: "42501", message: "A manager signs off the day" };

  expect(await approve("1379")).toBe(false);
  // An approval is good only for the action it names. This one is granted, yet closing is still
  // refused, as it looks for "Close the day".
  expect(await approve("4711", "Anything else")).toBe(true);
  expect(await close()).toMatchObject(refusal);
  expect(await approve("4711")).toBe(true);
  expect(await close()).toBeNull();
  // The reply was lost.
  expect(await close()).toBeNull();
  // If there is no record, the empty default makes `approver` undefined, and the comparison below
  // fails with a clear message. The cashier closed the day, but the manager who entered the PIN is
  // the one named.
  const [{ approver } = {}] = await back.sql(
    "select payload ->> 'approved_by' as approver from audit_log where action = 'cash.close'",
  );
  expect(approver).toBe(await back.userId("manager-corner"));
});

test("everybody sees who works here, but only leaders their private side", async () => {
  await back.sql("update profiles set phone = '555' where username = 'cashier-corner'");
  const list = async (role: string) => {
    // Not awaited here: the request is still being built and is sent with `throwOnError` on the
    // next line.
    const rows = (await place.as(role)).rpc("list_staff", { p_restaurant: place.id });
    const { data } = await rows.throwOnError();
    return data.find(({ username }: { username: string }) => username === "cashier-corner");
  };
  expect(await list("manager")).toMatchObject({ role: "cashier", active: true, phone: "555" });
  expect(await list("waiter")).toMatchObject({ role: "cashier", active: true, phone: null });
});

test("who has an account joins by saying yes, and a boss elsewhere can't set their PIN", async () => {
  const owner = await back.userId("owner-elsewhere");
  await back.sql(
    "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')",
    [owner, other.id],
  );
  const boss = await back.as("owner-elsewhere");
  const user_id = await back.userId("manager-corner");
  const row = { user_id, restaurant_id: other.id, role: "waiter" };
  // Adding somebody who already has an account doesn't make a member yet, only an invitation.
  // Until it is accepted, the boss can't switch the row to active, can't set a PIN and doesn't see
  // the person's full name.
  await boss.from("memberships").insert(row).throwOnError();
  const seize = boss.from("memberships").update({ active: true, invited_at: null });
  expect((await seize.eq("user_id", user_id)).error?.message).toMatch("not accepted");
  const args = { p_pin: "1212", p_restaurant_id: other.id, p_user_id: user_id };
  const setPin = async () => (await boss.rpc("set_staff_pin", args)).error?.message;
  expect(await setPin()).toBe("This person is not on the team");
  const names = await boss.from("profiles").select("full_name").eq("id", user_id).throwOnError();
  expect(names.data).toEqual([]);

  const person = await place.as("manager");
  expect((await person.rpc("own_invitations")).data).toMatchObject([
    { restaurant_name: "Elsewhere", role: "waiter" },
  ]);
  const accept = { p_restaurant: other.id, p_accepts: true };
  // Saying yes twice gives no error, so a repeated answer does no harm.
  for (const _ of ["first", "again"]) {
    expect((await person.rpc("answer_invitation", accept)).error).toBeNull();
  }
  const { data: team } = await boss.rpc("list_staff", { p_restaurant: other.id });
  const joined = team.find((one: { user_id: string }) => one.user_id === user_id);
  expect(joined).toMatchObject({ active: true, invited: false, full_name: "manager-corner" });
  // Now that she is on the team the reason is a different one. A PIN belongs to the person and not
  // to one restaurant, so a new PIN from this boss would also replace 4711 at the first
  // restaurant.
  expect(await setPin()).toMatch("sets the PIN themselves");
  expect((await verify("waiter", "4711")).ok).toBe(true);

  // Who has left and works elsewhere is asked again, and keeps the PIN meanwhile.
  const places = (active: boolean) =>
    boss
      .from("memberships")
      .update({ active })
      .eq("user_id", user_id)
      .eq("restaurant_id", other.id);
  await places(false).throwOnError();
  // Setting the row active again brings back an invitation, not the membership.
  await places(true).throwOnError();
  expect((await person.rpc("own_invitations")).data).toHaveLength(1);
  expect((await verify("waiter", "4711")).ok).toBe(true);

  // Nor does a row change hands.
  const takeOver = boss.from("memberships").update({ user_id: await back.userId("waiter-corner") });
  expect((await takeOver.eq("user_id", user_id)).error?.code).toBe("42501");
});

test("people of one owner move between the restaurants, and a PIN chosen by a boss stays with that boss", async () => {
  const [first, second, third] = [
    await sampleRestaurant(back, "One"),
    await sampleRestaurant(back, "Two"),
    await sampleRestaurant(back, "Three"),
  ];
  // One account owns the first two restaurants but not the third. All that follows turns on this
  // difference.
  for (const { id } of [first, second]) {
    await back.sql(
      "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')",
      [await back.userId("both"), id],
    );
  }
  const boss = await back.as("both");
  const invite = (p_username: string) =>
    boss.rpc("invite_staff", { p_restaurant: second.id, p_username, p_role: "waiter" });
  expect((await invite("nobody")).error?.message).toBe('Nobody has the username "nobody"');
  expect((await invite("waiter-one")).error).toBeNull();
  const user_id = await back.userId("waiter-one");
  const places = await boss.from("memberships").select("active").eq("user_id", user_id);
  // Active in both places without having been asked, because the same owner already leads this
  // person in the first.
  expect(places.data).toEqual([{ active: true }, { active: true }]);

  const pin = { p_pin: "3434", p_restaurant_id: second.id, p_user_id: user_id };
  await boss.rpc("set_staff_pin", pin).throwOnError();
  // An empty column list is valid in PostgreSQL and still returns a row for each match, so the
  // length tells whether there is a PIN.
  const hasPin = async () =>
    (await back.sql("select from staff_pins where user_id = $1", [user_id])).length > 0;
  await boss.from("memberships").update({ active: false }).eq("user_id", user_id).throwOnError();
  await boss.from("memberships").update({ active: true }).eq("user_id", user_id).throwOnError();
  expect(await hasPin()).toBe(true);
  const elsewhere = "insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)";
  // Nothing but this insert happens between the two checks. Joining a restaurant of somebody else
  // removes the PIN, since the boss who chose it knows it and could use it there.
  await back.sql(elsewhere, [user_id, third.id, "waiter"]);
  expect(await hasPin()).toBe(false);
});

test("a supervisor invites waiters, and nobody but an owner makes an owner", async () => {
  // The account has to exist before it can be invited; an unknown username is refused.
  await back.userId("free");
  const invite = async (role: string, p_role: string) => {
    const args = { p_restaurant: place.id, p_username: "free", p_role };
    return (await (await place.as(role)).rpc("invite_staff", args)).error?.message;
  };
  expect(await invite("waiter", "waiter")).toBe("Only those who lead the team can change it");
  expect(await invite("manager", "restaurant_admin")).toBe(
    "Only an owner can decide about this role",
  );
  expect(await invite("supervisor", "waiter")).toBeUndefined();
  const free = await back.as("free");
  const roles = async () =>
    (await free.rpc("own_invitations")).data.map((one: { role: string }) => one.role);
  // An earlier test may have made this owner already, in which case the insert does nothing.
  await back.sql(
    `insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')
    on conflict do nothing`,
    [await back.userId("owner-corner"), place.id],
  );
  // Invited again, because the first role was a mistake.
  expect(await invite("owner", "manager")).toBeUndefined();
  // One entry, not two: a second invitation replaces the role of the first.
  expect(await roles()).toEqual(["manager"]);
  // The same request as the supervisor's first, but the open invitation is now for a manager, and
  // changing that is beyond a supervisor. The owner can lower it to waiter again.
  expect(await invite("supervisor", "waiter")).toBe("Only an owner can decide about this role");
  expect(await invite("owner", "waiter")).toBeUndefined();
  expect(await roles()).toEqual(["waiter"]);
  await free.rpc("answer_invitation", { p_restaurant: place.id, p_accepts: false }).throwOnError();
  expect((await free.rpc("own_invitations")).data).toEqual([]);
});

test("whoever may not discount makes nobody who may, and whoever was dismissed reads of nobody who reported to him", async () => {
  const chief = await back.userId("supervisor-corner");
  const supervisor = await place.as("supervisor");
  const make = async (p_role: string) => {
    const account = { p_username: `new.${p_role}`, p_full_name: "New", p_password: "Olive-1234" };
    const args = { p_restaurant: place.id, ...account, p_role };
    return (await supervisor.rpc("create_staff", args)).error?.code;
  };
  const set = (change: string) =>
    back.sql(`update memberships set ${change} where user_id = $1`, [chief]);
  // An entry with a minus takes a right away from those that come with the role. A new supervisor
  // would have the right that this one lacks, a waiter wouldn't.
  await set("extra_perms = '{-discount}'");
  // He would sign in with the password that he has typed.
  expect([await make("supervisor"), await make("waiter")]).toEqual(["42501", undefined]);
  await set("extra_perms = '{}'");
  // With the right restored, the same username is accepted, so the refused attempt left no account
  // behind.
  expect(await make("supervisor")).toBeUndefined();

  const reports = "update memberships set supervisor_id = $1 where user_id = $2";
  await back.sql(reports, [chief, await back.userId("waiter-corner")]);
  await set("active = false");
  // The client was signed in before the dismissal and keeps working, but it now reads only its own
  // membership. The waiter who still names him as supervisor doesn't appear.
  const { data } = await supervisor.from("memberships").select("user_id").throwOnError();
  expect(data).toEqual([{ user_id: chief }]);
  await set("active = true");
});

test("the log tells who could act in a colleague's name, and who called himself by it", async () => {
  const [waiter, chief] = [await back.userId("waiter-corner"), await back.userId("manager-corner")];
  const pin = { p_restaurant_id: place.id, p_user_id: waiter, p_pin: "6427" };
  await (await place.as("manager")).rpc("set_staff_pin", pin).throwOnError();
  const own = (await place.as("waiter")).from("profiles");
  // Takes the manager's name and then goes back to the old one, which leaves a record for each
  // step and the name as later tests expect it.
  for (const full_name of ["manager-corner", "waiter-corner"])
    await own.update({ full_name }).eq("id", waiter).throwOnError();
  const names = ["manager-corner", "waiter-corner"];
  // The newest three, turned round below into the order in which they happened. From here on the
  // waiter's PIN is 6427.
  const log = await back.sql(
    "select user_id, action, payload from audit_log where entity_id = $1 order by id desc limit 3",
    [waiter],
  );
  expect(log.reverse()).toMatchObject([
    { user_id: chief, action: "team.pin" },
    { user_id: waiter, action: "team.name", payload: { to: names[0] } },
    { user_id: waiter, action: "team.name", payload: { from: names[0], to: names[1] } },
  ]);
});

test("whoever lacks a right of theirs still hires waiters and cooks, and takes back and pays the leaders there are", async () => {
  const chief = await back.userId("manager-corner");
  const p_user = await back.userId("supervisor-corner");
  const manager = await place.as("manager");
  const set = (change: string, user: string) =>
    back.sql(`update memberships set ${change} where user_id = $1`, [user]);
  // Takes two rights from the manager. That mustn't stop him from hiring a waiter or a cook.
  await set("extra_perms = '{-valet,-kds}'", chief);
  await back.userId("known.cook");

  const p_restaurant = place.id;
  const hire = { p_restaurant, p_full_name: "New", p_password: "Olive-1234" };
  for (const p_role of ["waiter", "kitchen"]) {
    const account = { p_username: `hired.${p_role}`, p_role };
    await manager.rpc("create_staff", { ...hire, ...account }).throwOnError();
  }
  const invitation = { p_restaurant, p_username: "known.cook", p_role: "kitchen" };
  await manager.rpc("invite_staff", invitation).throwOnError();

  // The supervisor is already on the team and is only taken back, so no new leader comes into
  // being. That is why the manager may do it, and may set the pay, though a new supervisor is
  // refused below.
  await set("active = false", p_user);
  await manager.rpc("set_staff_active", { p_restaurant, p_user, p_active: true }).throwOnError();
  const pay = { restaurant_id: p_restaurant, user_id: p_user, custom_base_pay: 900 };
  await manager.from("staff_payroll_profiles").insert(pay).throwOnError();
  // To make one more who may do it all, he has to ask an owner.
  const leader = { ...hire, p_username: "hired.supervisor", p_role: "supervisor" };
  expect((await manager.rpc("create_staff", leader)).error?.code).toBe("42501");
  await set("extra_perms = '{}'", chief);
});
