/*
 * Runs staff administration against one test backend: accounts, passwords, invitations, roles,
 * pay, papers and pictures. Each test drives the database functions, tables and auth endpoint as a
 * named role and checks either the error that comes back or which rows that person can read. Plain
 * SQL through the backend puts the scene in place, bypassing the calls under test. Two sample
 * restaurants are shared by the tests and their rows are not reset in between, so a test may start
 * from memberships, pay rows or passwords that an earlier one left. Tests therefore depend on
 * their order, and several clear leftovers or undo their own changes at the end.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { readSchema } from "./files";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let other: typeof place;

// The owner is joined by hand with a plain insert. Without it the calls made as "owner" would have
// no restaurant_admin place here to act from. The second restaurant gets no owner at this point;
// the test that needs one inserts it.
beforeAll(async () => {
  back = await openTestBackend();
  // The first account tells under which address staff sign in.
  await back.userId("admin");
  place = await sampleRestaurant(back);
  other = await sampleRestaurant(back, "Elsewhere");
  const join = "insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)";
  await back.sql(join, [await back.userId("owner-corner"), place.id, "restaurant_admin"]);
});
afterAll(() => back.close());

/**
 * Calls a database function as the given role of the first restaurant. The caller's arguments are
 * spread last, so they could replace p_restaurant. The answer is handed back with its data and
 * error instead of throwing, because many tests want to look at the refusal.
 */
const call = async (role: string, name: string, args: Record<string, unknown>) => {
  const client = await place.as(role);
  return client.rpc(name, { p_restaurant: place.id, ...args });
};
/**
 * The password is the same for each account made here, so later tests begin by signing in with it.
 * Username and role are the parts that vary.
 */
const create = (role: string, username: string, asRole = "waiter") =>
  call(role, "create_staff", {
    p_username: username,
    p_full_name: "Asha Rao",
    p_password: "Mango-4821",
    p_role: asRole,
  });
/**
 * Returns the parsed body whether or not the sign-in worked: user and access_token on success,
 * error_code on refusal. Nothing throws, so a test that uses access_token relies on the password
 * being right at that moment.
 */
const signIn = async (username: string, password: string) => {
  const address = "http://backend.test/auth/v1/token?grant_type=password";
  const body = JSON.stringify({ email: `${username}@test.local`, password });
  const headers = { apikey: back.backend.tokens.sign({ role: "anon" }, 60) };
  return (await back.backend.fetch(new Request(address, { method: "POST", headers, body }))).json();
};

/** As the page does it: with the present password beside the new one. */
const choosePassword = async (
  username: string,
  current_password: string,
  password: string,
  status = 200,
) => {
  // Signs in anew for the change, so the present password has to work first; a wrong one would
  // leave access_token undefined and the request without a valid bearer. The expected status is
  // checked here, and callers pass 422 when the change must be refused.
  const { access_token } = await signIn(username, current_password);
  const headers = { apikey: access_token, authorization: `Bearer ${access_token}` };
  const body = JSON.stringify({ current_password, password });
  const request = new Request("http://backend.test/auth/v1/user", { method: "PUT", headers, body });
  expect((await back.backend.fetch(request)).status).toBe(status);
};

test("a new colleague signs in and works at once, and a new password ends what the old one opened", async () => {
  // Created with capitals, repeated and signed in with in small letters: the username has to be
  // treated without regard to case. The repeat must return the same id, not a second account or an
  // error, so that a caller who missed the first answer can simply ask again.
  const { data: user, error } = await create("supervisor", "Asha.Rao");
  expect(error).toBeNull();
  // The reply may have been lost on the way.
  expect((await create("supervisor", "asha.rao")).data).toBe(user);
  const session = await signIn("asha.rao", "Mango-4821");
  expect(session.user.id).toBe(user);
  const [member] = await back.sql("select role, active from memberships where user_id = $1", [
    user,
  ]);
  expect(member).toEqual({ role: "waiter", active: true });

  // The count of sessions below follows from these steps: the first sign-in opened one, the reset
  // removes it, the attempt with the old password opens none, and the sign-in with the new
  // password opens one. A result of 2 would mean that the old session outlived the reset.
  const reset = { p_user: user, p_password: "Olive-1234" };
  expect((await call("supervisor", "reset_staff_password", reset)).error).toBeNull();
  expect((await signIn("asha.rao", "Mango-4821")).error_code).toBe("invalid_credentials");
  expect((await signIn("asha.rao", "Olive-1234")).user.id).toBe(user);
  const sessions = await back.sql("select from auth.sessions where user_id = $1", [user]);
  expect(sessions.length).toBe(1);
});

test("nobody makes accounts without end, and a colleague still can", async () => {
  // Fills the manager's own tally with 100 rows in one statement instead of setting 100 passwords.
  // The key ends in his user id, so the limit counts per person: he is refused while the owner can
  // still create the very same username.
  await back.sql(
    "insert into guest_tries (what) select 'passwords set by ' || $1 from generate_series(1, 100)",
    [await back.userId("manager-corner")],
  );
  expect((await create("manager", "one.more")).error?.message).toMatch(
    /^You have set many passwords/,
  );
  expect((await create("owner", "one.more")).error).toBeNull();
});

test("an account that exists is never taken over", async () => {
  // Unlike the repeated request above, this username belongs to somebody of the other restaurant.
  // Handing back that id would give the caller a hold on a stranger's account, so an error is
  // expected, and the different capitals must not get round it.
  const { error } = await create("owner", "Waiter-Elsewhere");
  expect(error?.message).toMatch("is taken");
});

// 42501 is PostgreSQL's code for insufficient privilege. The first three rows ask for a role the
// caller may not give; in the last an owner makes another owner. An undefined code stands for
// success, since error is null then and error?.code yields undefined.
test.each([
  { caller: "waiter", role: "waiter", code: "42501" },
  { caller: "supervisor", role: "manager", code: "42501" },
  { caller: "manager", role: "restaurant_admin", code: "42501" },
  { caller: "owner", role: "restaurant_admin", code: undefined },
])("$caller adds a $role: $code", async ({ caller, role, code }) => {
  // The username is built from role and caller, so no two rows of the table share one. A shared
  // name could bring back an account made by an earlier row and hide whether this caller was
  // allowed to create it.
  const { error } = await create(caller, `new-${role}-by-${caller}`, role);
  expect(error?.code).toBe(code);
});

test("who leads a shift can't become its owner through the owner's account", async () => {
  const owner = await back.userId("owner-corner");
  const waiter = await back.userId("waiter-corner");
  // These are the different ways up for a supervisor: taking the owner's password, putting the
  // owner out, renaming or demoting him, raising a waiter above the supervisor, and handing a
  // waiter a permission. Each has to fail by itself, which is why the name of the function is
  // passed as the message of the expectation.
  const tries = [
    ["reset_staff_password", { p_user: owner, p_password: "Olive-1234" }],
    ["set_staff_active", { p_user: owner, p_active: false }],
    ["update_staff", { p_user: owner, p_full_name: "Me", p_role: "restaurant_admin" }],
    ["update_staff", { p_user: owner, p_full_name: "owner-corner", p_role: "waiter" }],
    ["update_staff", { p_user: waiter, p_full_name: "waiter-corner", p_role: "manager" }],
    ["update_staff_terms", { p_user: waiter, p_extra_perms: ["+settings"] }],
  ] as const;
  for (const [name, args] of tries) {
    expect((await call("supervisor", name, args)).error?.code, name).toBe("42501");
  }
  // The row's own values come back with every save.
  const unchanged = { p_user: owner, p_full_name: "owner-corner", p_role: "restaurant_admin" };
  // The third attempt above sent the same role for the same owner but a new name, and was refused.
  // Here nothing differs from the stored row, and it passes. The rule therefore looks at what
  // changes, not at whose row is sent.
  expect((await call("supervisor", "update_staff", unchanged)).error).toBeNull();
});

test("name and password of somebody who also works elsewhere are theirs", async () => {
  const user = await back.userId("cashier-corner");
  const join = "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'waiter')";
  // From here on the cashier belongs to two restaurants, which takes name and password out of
  // either employer's hands. The role at the caller's own restaurant stays his to set, as the last
  // call shows by sending the name unchanged. The extra membership stays behind; a later test that
  // needs a cashier with one job deletes it.
  await back.sql(join, [user, other.id]);
  const reset = { p_user: user, p_password: "Olive-1234" };
  expect((await call("owner", "reset_staff_password", reset)).error?.code).toBe("42501");
  const role = { p_user: user, p_full_name: "cashier-corner", p_role: "supervisor" };
  expect((await call("owner", "update_staff", role)).error).toBeNull();
});

test("whoever sets somebody's password can't say yes to another company in his name", async () => {
  // The account starts with a password that the first restaurant typed. What follows shows when an
  // acceptance counts as the person's own: not while an employer elsewhere could have signed in
  // and given it.
  const { data: p_user } = await create("supervisor", "ravi");
  await back.sql("insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)", [
    await back.userId("owner-elsewhere"),
    other.id,
    "restaurant_admin",
  ]);
  const theirs = await back.as("owner-elsewhere");
  const invite = () =>
    theirs
      .rpc("invite_staff", { p_restaurant: other.id, p_username: "ravi", p_role: "manager" })
      .throwOnError();
  // Signs in afresh on each call, because the password changes between the calls. The invitations
  // are counted before the answer is given, so a successful acceptance still reports 1, and
  // undefined in second place means that there was no error.
  const answerAs = async (password: string) => {
    const client = back.client((await signIn("ravi", password)).access_token);
    const { data } = await client.rpc("own_invitations").throwOnError();
    const answer = { p_restaurant: other.id, p_accepts: true };
    return [data.length, (await client.rpc("answer_invitation", answer)).error?.message];
  };
  const shown = async () => {
    const { data } = await theirs.rpc("list_staff", { p_restaurant: other.id }).throwOnError();
    return data.find(({ username }: { username: string }) => username === "ravi");
  };
  // The invitation is sent before the reset on purpose. The reset has to withdraw it, so the
  // person finds 0 invitations and accepting fails, while the inviting restaurant still sees its
  // entry, now marked as over.
  await invite();
  const reset = { p_user, p_password: "Known-to-boss" };
  expect((await call("supervisor", "reset_staff_password", reset)).error).toBeNull();
  expect(await answerAs("Known-to-boss")).toEqual([0, "This invitation was taken back"]);
  expect(await shown()).toMatchObject({ invited: true, is_invitation_over: true });

  // A second invitation, sent after the reset, is open and visible, yet can't be accepted with the
  // employer's password. Sending the same password as a new one gets 422 and must not lift that
  // bar. Choosing a different one does, and the last answer goes through.
  await invite();
  expect(await shown()).toMatchObject({ invited: true, is_invitation_over: false });
  const typed = "Another company has set the password of this account";
  expect(await answerAs("Known-to-boss")).toEqual([1, expect.stringMatching(typed)]);
  await choosePassword("ravi", "Known-to-boss", "Known-to-boss", 422);
  expect(await answerAs("Known-to-boss")).toEqual([1, expect.stringMatching(typed)]);
  await choosePassword("ravi", "Known-to-boss", "Only-mine-1");
  expect(await answerAs("Only-mine-1")).toEqual([1, undefined]);
});

test("a new employer reads nothing of what the last one paid", async () => {
  const { data: user_id } = await create("supervisor", "tarun");
  const row = { restaurant_id: other.id, user_id };
  await back.sql(
    "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'waiter')",
    [user_id, other.id],
  );
  const theirs = await other.as("manager");
  await theirs
    .from("staff_payroll_profiles")
    .insert({ ...row, upi_id: "tarun@bank" })
    .throwOnError();
  await theirs
    .from("staff_pay")
    .insert({ ...row, pay_type: "monthly", monthly_salary: 900 })
    .throwOnError();
  // The job at the other restaurant has ended before the first one resets the password. The rows
  // about his pay stay there, so the new password opens an account that has a past with another
  // employer.
  await back.sql(
    "update memberships set active = false where user_id = $1 and restaurant_id = $2",
    [user_id, other.id],
  );
  const typed = { p_user: user_id, p_password: "Known-to-boss" };
  expect((await call("supervisor", "reset_staff_password", typed)).error).toBeNull();
  // This one client serves the whole test. Its sign-in stays the same while the database rows
  // change around it, so each new count shows that the right to read is decided at the time of the
  // query, not when the session was opened.
  const client = back.client((await signIn("tarun", "Known-to-boss")).access_token);
  await back.sql(
    "insert into support_tickets (restaurant_id, reporter_id, subject) values ($1, $2, 'My pay')",
    [other.id, user_id],
  );
  // Counts the visible rows per table in the order profile, pay, tickets. A row exists in each of
  // them already, so a zero means hidden and not absent; the [1, 1, 1] at the end confirms it.
  const seen = async () => {
    const tables = ["staff_payroll_profiles", "staff_pay", "support_tickets"];
    const reads = tables.map((table) => client.from(table).select("restaurant_id").throwOnError());
    return (await Promise.all(reads)).map(({ data }) => data.length);
  };
  expect(await seen()).toEqual([0, 0, 0]);
  // Whoever knew the old password could have chosen the new one.
  await back.sql("update typed_passwords set changed_at = now() where user_id = $1", [user_id]);
  expect(await seen()).toEqual([0, 0, 0]);
  // And he knows it still when his company is no more.
  await back.sql(
    `with gone as (insert into clients (name) values ('Gone') returning id)
    update typed_passwords set client_id = gone.id from gone where user_id = $1`,
    [user_id],
  );
  // Deleting the client must not be taken for a password that nobody else knows. If the loss of
  // the reference were read that way, the old pay would open here.
  await back.sql("delete from clients where name = 'Gone'");
  expect(await seen()).toEqual([0, 0, 0]);
  // Changing a hidden row has to fail as well as reading it. A refusal leaves data null and an
  // update that matches nothing gives an empty list; the fallback accepts either, as long as no
  // row comes back changed.
  const redirected = client
    .from("staff_payroll_profiles")
    .update({ emergency_contact_phone: "1" })
    .eq("user_id", user_id);
  expect((await redirected.select()).data ?? []).toEqual([]);
  // The only switch that opens the rows: the password is now marked as the person's own. Nothing
  // else was touched since the last count, so the step from 0 to 1 in all three tables comes from
  // this flag.
  await back.sql("update typed_passwords set is_owners = true where user_id = $1", [user_id]);
  expect(await seen()).toEqual([1, 1, 1]);
});

test("at a second job the first employer's password opens the clock, and nothing of what is his own", async () => {
  const { data: user_id } = await create("supervisor", "meera");
  // She changes the password before she has the second job, signing in with the one her employer
  // typed. That doesn't make it hers towards the new employer. The change at the end, made after
  // she joined there, does.
  await choosePassword("meera", "Mango-4821", "Chosen-by-the-boss");
  const row = { restaurant_id: other.id, user_id };
  const join = "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'waiter')";
  await back.sql(join, [user_id, other.id]);
  const shift =
    "insert into time_entries (user_id, restaurant_id, clock_in) values ($1, $2, now())";
  await back.sql(shift, [user_id, other.id]);
  const theirs = await other.as("manager");
  const papers = [
    ["staff_payroll_profiles", { upi_id: "meera@bank" }],
    ["staff_pay", { pay_type: "monthly", monthly_salary: 900 }],
    ["staff_breakages", { item_name: "Plate", incident_date: "2026-01-05" }],
  ] as const;
  for (const [table, more] of papers) {
    await theirs
      .from(table)
      .insert({ ...row, ...more })
      .throwOnError();
  }
  // Also asks for a leave on each call, which has to succeed with either password: the request may
  // be written although its row can't be read back. The second call asks for the same day again
  // and still expects one row in staff_leaves, so a repeated request must not add another.
  const seenWith = async (password: string) => {
    const client = back.client((await signIn("meera", password)).access_token);
    const mine = { p_restaurant: other.id };
    const leave = { ...mine, p_leave_type: "sick", p_start: "2026-01-05", p_end: "2026-01-05" };
    await client.rpc("request_leave", { ...leave, p_reason: "Surgery" }).throwOnError();
    const tables = ["time_entries", ...papers.map(([table]) => table), "staff_leaves"];
    const reads = tables.map((table) =>
      client.from(table).select("restaurant_id").eq("restaurant_id", other.id).throwOnError(),
    );
    return (await Promise.all(reads)).map(({ data }) => data.length);
  };
  // The order is time_entries, the three pay papers, staff_leaves. With the password the first
  // employer may know, the clock entry alone is visible; once she has chosen her own, one row
  // shows in each of the five.
  expect(await seenWith("Chosen-by-the-boss")).toEqual([1, 0, 0, 0, 0]);
  await choosePassword("meera", "Chosen-by-the-boss", "Only-mine-1");
  expect(await seenWith("Only-mine-1")).toEqual([1, 1, 1, 1, 1]);
});

test("what a restaurant has typed goes with it to another client, and stays with a partner who sells it", async () => {
  const moving = await sampleRestaurant(back, "Moving");
  // Somebody of the chain leads there as well, and stays whoever the partner is.
  await back.sql(
    "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'franchise_admin')",
    [await back.userId("chain-leader"), moving.id],
  );
  const account = {
    ...{ p_restaurant: moving.id, p_username: "noor", p_full_name: "Noor", p_role: "waiter" },
    p_password: "Mango-4821",
  };
  const boss = await moving.as("manager");
  const { data: user_id } = await boss.rpc("create_staff", account).throwOnError();
  const pay = { restaurant_id: moving.id, user_id, pay_type: "monthly", monthly_salary: 900 };
  await boss.from("staff_pay").insert(pay).throwOnError();
  const noor = back.client((await signIn("noor", "Mango-4821")).access_token);
  const seen = async () =>
    (await noor.from("staff_pay").select("user_id").throwOnError()).data.length;
  // One statement creates a new client and puts the restaurant under it, so there is no id to
  // carry over. The restaurant that typed the password has moved along with the pay row, so the
  // employee goes on seeing it.
  const move = `with client as (insert into clients (name) values ('Apart') returning id)
    update restaurants set client_id = client.id from client where restaurants.id = $1`;
  await back.sql(move, [moving.id]);
  expect(await seen()).toBe(1);

  // An older version didn't note where a password was typed.
  await back.sql("alter table typed_passwords drop column restaurant_id, drop column typed_at");
  // Dropping the columns and running this migration again takes existing rows through the upgrade.
  // The migration has to work out where the password was typed from what is left, or the pay would
  // vanish for the employee. The columns it brings back are also needed by the tests that follow,
  // since the database is shared.
  for (const { name, sql } of readSchema().migrations) {
    if (name.startsWith("0210_")) await back.database.exec(sql);
  }
  expect(await seen()).toBe(1);

  // Now the restaurant is recorded as an outlet that isn't the franchisor's own and has been taken
  // over. The password was typed before that, under somebody else, so what the new holder pays is
  // hidden. The chain leader's membership, which is still active, must not keep the two sides
  // together.
  await back.sql(
    "insert into franchise_accounts (outlet_id, franchisor_id, is_own, taken_over_at) values ($1, $2, false, now())",
    [moving.id, other.id],
  );
  expect(await seen()).toBe(0);
});

test("two branches of one owner stay one company when the platform parts them, until one is sold", async () => {
  const branches = [await sampleRestaurant(back, "Quay"), await sampleRestaurant(back, "Pier")];
  const [quay, pier] = branches.map(({ id }) => id);
  const lead = "insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)";
  for (const { id } of branches) {
    await back.sql(lead, [await back.userId("olga"), id, "restaurant_admin"]);
  }
  // Puts both branches under one client to begin with, as they would be before the platform
  // separates them.
  await back.sql(
    "update restaurants set client_id = (select client_id from restaurants where id = $1) where id = $2",
    [quay, pier],
  );
  const olga = await back.as("olga");
  const account = { p_restaurant: quay, p_username: "remy", p_full_name: "Remy", p_role: "waiter" };
  const made = await olga
    .rpc("create_staff", { ...account, p_password: "Mango-4821" })
    .throwOnError();
  const invitation = { p_restaurant: pier, p_username: "remy", p_role: "waiter" };
  await olga.rpc("invite_staff", invitation).throwOnError();
  const remy = back.client((await signIn("remy", "Mango-4821")).access_token);
  // Accepted with the password that the first branch typed. For a stranger's invitation that was
  // refused in an earlier test; it goes through here because both branches count as one company.
  await remy.rpc("answer_invitation", { p_restaurant: pier, p_accepts: true }).throwOnError();
  const pay = { restaurant_id: pier, user_id: made.data, pay_type: "monthly", monthly_salary: 900 };
  await olga.from("staff_pay").insert(pay).throwOnError();
  const seen = async () =>
    (await remy.from("staff_pay").select("user_id").throwOnError()).data.length;
  const part = `with client as (insert into clients (name) values ('Pier alone') returning id)
    update restaurants set client_id = client.id from client where restaurants.id = $1`;
  // The clients differ from now on, but the same owner still leads both branches, and that is
  // enough for the pay to stay visible.
  await back.sql(part, [pier]);
  expect(await seen()).toBe(1);

  // The sale, in two steps: the common owner's place at this branch ends and a buyer gets one. No
  // active owner links the branches any more, so the branch that typed the password counts as a
  // stranger and the count falls to 0.
  await back.sql(
    "update memberships set active = false where restaurant_id = $1 and user_id = $2",
    [pier, await back.userId("olga")],
  );
  await back.sql(lead, [await back.userId("buyer"), pier, "restaurant_admin"]);
  expect(await seen()).toBe(0);
});

test("no employer gets into the account by which the platform pays a seller", async () => {
  const p_user = await back.userId("kitchen-corner");
  const reset = { p_user, p_password: "Olive-1234" };
  // The same reset succeeds first and is refused after the seller row exists, so the refusal can't
  // have another cause. The row is deleted at the end because later tests go on using this
  // account.
  expect((await call("owner", "reset_staff_password", reset)).error).toBeNull();
  await back.sql("insert into grocery_sellers (user_id, business_name) values ($1, 'Herbs')", [
    p_user,
  ]);
  expect((await call("owner", "reset_staff_password", reset)).error?.code).toBe("42501");
  await back.sql("delete from grocery_sellers where user_id = $1", [p_user]);
});

test("a restaurant keeps an owner, and nobody ends their own place", async () => {
  const owner = await back.userId("owner-corner");
  const demote = { p_user: owner, p_full_name: "owner-corner", p_role: "manager" };
  // Earlier tests have made further owners here. Putting them all out leaves one, without which
  // the demotion would be allowed and the check for the last owner not reached.
  await back.sql(
    "update memberships set active = false where restaurant_id = $1 and role = 'restaurant_admin' and user_id <> $2",
    [place.id, owner],
  );
  expect((await call("owner", "update_staff", demote)).error?.message).toMatch("needs an owner");
  const leave = { p_user: owner, p_active: false };
  expect((await call("owner", "set_staff_active", leave)).error?.message).toMatch("Somebody else");
});

// The embedded database knows one person at a time: this needs a server.
test.skipIf(!process.env.TEST_DATABASE_URL)(
  "of two owners who put each other out at the same moment one stays",
  async () => {
    const house = await sampleRestaurant(back, "Feud");
    const [anna, ben] = [await back.userId("anna"), await back.userId("ben")];
    await back.sql(
      `insert into memberships (user_id, restaurant_id, role)
      select unnest($1::uuid[]), $2, 'restaurant_admin'`,
      [[anna, ben], house.id],
    );
    const end = { p_restaurant: house.id, p_user: anna, p_active: false };
    // Prepared but not sent: the client's query goes out when it is awaited or its then is called.
    // That happens inside the transaction below, after the first owner has put out the second but
    // before this is committed.
    const bens = (await back.as("ben")).rpc("set_staff_active", end);
    const { answered } = await back.database.transaction(async (query) => {
      // Makes the plain database connection act as the first owner. The third argument keeps the
      // setting local to this transaction, so it is gone once the transaction ends.
      await query("select set_config('request.jwt.claims', $1, true)", [
        JSON.stringify({ role: "authenticated", sub: anna }),
      ]);
      await query("select set_staff_active($1, $2, false)", [house.id, ben]);
      const answered = bens.then(({ error }) => error);
      // Long enough for whoever waits for nobody.
      await new Promise((done) => setTimeout(done, 500));
      // Wrapped in an object on purpose. An async function that returned the bare promise would
      // wait for it inside the transaction, while the other request may be waiting for that same
      // transaction to end, and neither would finish.
      return { answered };
    });
    // Had the second call not waited, it would have seen the first owner's uncommitted change as
    // not made, found two owners and put out the other one. Both would be gone. An error here
    // means that one of them is left.
    expect(await answered).not.toBeNull();
  },
);

test("people change their own address and contact, and nothing that moves money", async () => {
  const waiter = await place.as("waiter");
  const row = { restaurant_id: place.id, user_id: await back.userId("waiter-corner") };
  // Saves the given columns to his own row, whether it exists yet or not, and returns the error
  // code, with undefined for success. Each call sends one kind of column, so a refusal can be put
  // down to that column.
  const save = async (more: object) =>
    (
      await waiter
        .from("staff_payroll_profiles")
        .upsert({ ...row, ...more }, { onConflict: "restaurant_id,user_id" })
    ).error?.code;
  expect(await save({ email: "w@example.com", emergency_contact_name: "Ravi" })).toBeUndefined();
  expect(await save({ residential_address: "Park Street" })).toBeUndefined();
  expect(await save({ bank_account_no: "1" })).toBe("42501");
  expect(await save({ custom_base_pay: 90000 })).toBe("42501");
  expect((await waiter.from("staff_pay").insert(row)).error?.code).toBe("42501");
});

test("nobody takes over or hands out more than he has, whatever the role is called", async () => {
  const cashier = await back.userId("cashier-corner");
  const waiter = await back.userId("waiter-corner");
  // An earlier test gave the cashier a second job. Left in place, it would make the password reset
  // fail for that reason, and the comparison of permissions below would prove nothing.
  await back.sql("delete from memberships where user_id = $1 and restaurant_id <> $2", [
    cashier,
    place.id,
  ]);
  const setCashier = (role: string, extras: string[]) =>
    back.sql("update memberships set role = $2, extra_perms = $3 where user_id = $1", [
      cashier,
      role,
      extras,
    ]);
  // Tries both ways into the cashier's account, a new password and a new PIN, and returns the two
  // codes in that order. With the extra permission the cashier holds more than the supervisor and
  // both fail; without it both work.
  const seize = async () => {
    const reset = { p_user: cashier, p_password: "Olive-1234" };
    const pin = { p_restaurant_id: place.id, p_user_id: cashier, p_pin: "7531" };
    const supervisor = await place.as("supervisor");
    return [
      (await call("supervisor", "reset_staff_password", reset)).error?.code,
      (await supervisor.rpc("set_staff_pin", pin)).error?.code,
    ];
  };
  await setCashier("cashier", ["+settings"]);
  expect(await seize()).toEqual(["42501", "42501"]);
  await setCashier("cashier", []);
  expect(await seize()).toEqual([undefined, undefined]);

  // The owner lets cashiers refund: whoever can't himself makes no cashiers any more, and doesn't become one.
  const template = { p_restaurant_id: place.id, p_role: "cashier" };
  const owner = await place.as("owner");
  await owner
    .rpc("save_restaurant_role_template", { ...template, p_permissions: ["pos", "refund"] })
    .throwOnError();
  const self = await back.userId("supervisor-corner");
  const become = (p_user: string) =>
    call("supervisor", "update_staff", { p_user, p_full_name: "waiter-corner", p_role: "cashier" });
  // The word "cashier" is the same as before, but the template now includes refund, which the
  // supervisor lacks. Creating one, turning a waiter into one and becoming one are each refused,
  // and allowed again once the template is reset. The comparison must go by the permissions behind
  // a role and not by its name.
  expect((await create("supervisor", "refunder", "cashier")).error?.code).toBe("42501");
  expect((await become(waiter)).error?.code).toBe("42501");
  expect((await become(self)).error?.code).toBe("42501");
  await owner.rpc("reset_restaurant_role_template", template).throwOnError();
  expect((await create("supervisor", "no-refunder", "cashier")).error).toBeNull();

  // A manager who may change settings doesn't widen his own role.
  const manager = await place.as("manager");
  await back.sql("update memberships set extra_perms = '{+settings}' where user_id = $1", [
    await back.userId("manager-corner"),
  ]);
  const widen = (p_role: string, p_permissions: string[]) =>
    manager.rpc("save_restaurant_role_template", {
      p_restaurant_id: place.id,
      p_role,
      p_permissions,
    });
  // The right to change settings covers other roles' templates, as the next call shows with the
  // waiter's, but not the manager's own.
  expect((await widen("manager", ["settings", "team", "ad_market"])).error?.code).toBe("42501");
  expect((await widen("waiter", ["pos", "discount"])).error).toBeNull();
  await owner.rpc("reset_restaurant_role_template", { ...template, p_role: "waiter" });
  // Clears the extra permissions of all memberships, so the tests that follow start from what the
  // roles themselves allow.
  await back.sql("update memberships set extra_perms = '{}'");
});

test("nobody sends wages to his own account, and every change of pay goes on record", async () => {
  const [waiter, manager, own] = await Promise.all(
    ["waiter", "manager", "supervisor"].map((role) => back.userId(`${role}-corner`)),
  );
  const supervisor = await place.as("supervisor");
  // Saves a payroll profile as the supervisor unless another client is given. The rules below
  // depend on whose row it is: his own and the manager's money fields are closed to him, the
  // waiter's are open.
  const profile = async (user_id: string | undefined, more: object, who = supervisor) => {
    const row = { restaurant_id: place.id, user_id, ...more };
    const rows = who.from("staff_payroll_profiles");
    return (await rows.upsert(row, { onConflict: "restaurant_id,user_id" })).error?.code;
  };
  const account = { bank_account_no: "99887766" };
  expect(await profile(own, account)).toBe("42501");
  expect(await profile(manager, account)).toBe("42501");
  // Days before he came would be paid, too.
  expect(await profile(own, { joining_date: "2020-01-01" })).toBe("42501");
  expect(await profile(own, { email: "s@example.com", residential_address: "Hill 1" })).toBe(
    undefined,
  );
  expect(await profile(waiter, account)).toBeUndefined();
  // His own record with the account that the owner entered.
  const entered = { ...account, payment_method: "upi", custom_base_pay: 500 };
  expect(await profile(own, entered, await place.as("owner"))).toBeUndefined();
  // The money fields are sent again with the values the owner entered, and just the address is
  // new. This has to pass, so the guard compares values and doesn't refuse because a money field
  // is present.
  expect(await profile(own, { ...entered, email: "new@example.com" })).toBeUndefined();
  // Forms send the whole record back.
  expect(await profile(waiter, { ...account, email: "w@example.com" })).toBeUndefined();
  const pay = async (user_id: string | undefined, monthly_salary: number) =>
    (
      await supervisor
        .from("staff_pay")
        .upsert({ restaurant_id: place.id, user_id, monthly_salary })
    ).error?.code;
  expect([await pay(own, 90_000), await pay(manager, 1), await pay(waiter, 20_000)]).toEqual([
    "42501",
    "42501",
    undefined,
  ]);
  // Nor does he put his name on the manager's.
  for (const table of ["staff_pay", "staff_payroll_profiles"]) {
    // Both rows are removed and just the manager's is put back. With a row of his own still there,
    // taking over the manager's could fail as a duplicate instead of for lack of permission.
    await back.sql(`delete from ${table} where user_id = any ($1)`, [[own, manager]]);
    await back.sql(`insert into ${table} (restaurant_id, user_id) values ($1, $2)`, [
      place.id,
      manager,
    ]);
    const taken = await supervisor.from(table).update({ user_id: own }).eq("user_id", manager);
    expect(taken.error?.code).toBe("42501");
    await back.sql(`delete from ${table} where user_id = $1`, [manager]);
  }
  const record = `select entity_id, payload from audit_log
    where action = 'team.pay' and entity_id = $1 order by id`;
  // Exactly two entries, because matching arrays compares their length too. Saving the same
  // account again with a new address added none. The account 99887766 is recorded by its last four
  // digits, and the salary as changed, without the amount.
  expect(await back.sql(record, [waiter])).toMatchObject([
    { entity_id: waiter, payload: { bank_account_no: { to: "…7766" } } },
    { entity_id: waiter, payload: { monthly_salary: true } },
  ]);

  // A position's pay is the pay of those who hold it.
  const position = await place.insert("salary_positions", { title: "Manager", base_pay: 100 });
  // Gives the manager the position whose base pay he then tries to raise from 100 to 9000. He
  // isn't touching his own profile, so a guard on profiles alone would let the raise through.
  await back.sql(
    "insert into staff_payroll_profiles (restaurant_id, user_id, position_id) values ($1, $2, $3)",
    [place.id, manager, position],
  );
  const raise = (await place.as("manager"))
    .from("salary_positions")
    .update({ base_pay: 9000 })
    .eq("id", position);
  expect((await raise).error?.code).toBe("42501");
});

test("a manager clocks somebody in and out with a reason, which goes on record", async () => {
  const p_user_id = await back.userId("waiter-corner");
  const clock = (role: string, p_action: string, p_reason = "Phone is broken") =>
    call(role, "manager_clock_override", { p_user_id, p_action, p_reason });
  expect((await clock("waiter", "clock_in")).error?.code).toBe("42501");
  // A reason of blanks counts as none, so the text has to be trimmed before it is checked.
  expect((await clock("manager", "clock_in", "  ")).error?.message).toMatch("short reason");
  expect((await clock("manager", "clock_in")).error).toBeNull();
  expect((await clock("manager", "clock_in")).error?.message).toMatch("on the clock already");
  expect((await clock("manager", "clock_out")).error).toBeNull();
  expect((await clock("manager", "clock_out")).error?.message).toMatch("not on the clock");
  // Of the six calls above, four were refused: the waiter's, the one without a reason, the second
  // clock-in and the second clock-out. They must leave no record. The count covers the whole log,
  // so an override in an earlier test would upset it.
  const records = await back.sql("select reason from audit_log where action like 'attendance.%'");
  expect(records.length).toBe(2);
});

test("who is let go during a shift has worked until then", async () => {
  const p_user_id = await back.userId("kitchen-corner");
  const clockIn = { p_user_id, p_action: "clock_in", p_reason: "Phone is broken" };
  expect((await call("manager", "manager_clock_override", clockIn)).error).toBeNull();
  for (const p_active of [false, true]) {
    // This local name holds the arguments and hides the restaurant of the same name inside the
    // loop. The helper still uses the outer one.
    const place = { p_user: p_user_id, p_active };
    expect((await call("manager", "set_staff_active", place)).error).toBeNull();
  }
  const entries = "select clock_out is not null as ended from time_entries where user_id = $1";
  // One entry, and ended: putting him out closes the open shift, and taking him back neither
  // reopens it nor starts another.
  expect(await back.sql(entries, [p_user_id])).toEqual([{ ended: true }]);
});

test("who was asked to come back and doesn't keeps hours and last wages here", async () => {
  const p_user = await back.userId("kitchen-corner");
  // With a job elsewhere, switching somebody back on here doesn't restore the place at once. It
  // becomes an invitation that the person has to answer, which is the state the rest of this test
  // goes through.
  await back.sql("insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'bar')", [
    p_user,
    other.id,
  ]);
  const setActive = async (p_active: boolean) => {
    expect((await call("manager", "set_staff_active", { p_user, p_active })).error).toBeNull();
  };
  const place = async () => {
    const { data: team } = await call("manager", "list_staff", {});
    return team.find(({ user_id }: { user_id: string }) => user_id === p_user);
  };
  await setActive(false);
  await setActive(true);
  expect(await place()).toMatchObject({ invited: true });
  // Switching off while the invitation is open takes it back, and the person is simply inactive
  // again. Declining it further down ends in the same state. In both cases he stays in the staff
  // list, so the place itself isn't deleted.
  await setActive(false);
  expect(await place()).toMatchObject({ invited: false, active: false });
  await setActive(true);
  const no = await call("kitchen", "answer_invitation", { p_accepts: false });
  expect(no.error).toBeNull();
  expect(await place()).toMatchObject({ invited: false, active: false });
  // Restores the account's memberships, because later tests upload and read as this person.
  await back.sql("update memberships set active = true where user_id = $1", [p_user]);
});

test("nobody chooses who decides about his own leave, or makes himself his manager's boss", async () => {
  const id = (role: string) => back.userId(`${role}-corner`);
  // The supervisor makes each change: first he picks his own superior, then puts himself above the
  // manager, both refused. Having a waiter report to him is allowed.
  const report = async (role: string, to: string) => {
    const terms = { p_user: await id(role), p_supervisor: await id(to) };
    return (await call("supervisor", "update_staff_terms", terms)).error?.code;
  };
  expect(await report("supervisor", "waiter")).toBe("42501");
  expect(await report("manager", "supervisor")).toBe("42501");
  expect(await report("waiter", "supervisor")).toBeUndefined();
});

test("papers are for the person and for those who lead them", async () => {
  const user = await back.userId("kitchen-corner");
  const paper = new Blob(["note"], { type: "text/plain" });
  // The path carries restaurant and person, and access follows from these two parts.
  const path = `${place.id}/${user}/note.txt`;
  const files = async (who: string) => (await back.as(who)).storage.from("staff-documents");
  // The stranger's upload comes first, while the path is still free. After the owner's upload it
  // could fail merely because the file exists.
  expect((await (await files("waiter-corner")).upload(path, paper)).error).toBeTruthy();
  expect((await (await files("kitchen-corner")).upload(path, paper)).error).toBeNull();
  const reads = async (who: string) =>
    (await (await files(who)).createSignedUrl(path, 120)).error === null;
  expect(await reads("kitchen-corner")).toBe(true);
  expect(await reads("manager-corner")).toBe(true);
  expect(await reads("waiter-corner")).toBe(false);
  // The person also has a place at the other restaurant since an earlier test. Its manager still
  // can't read the paper, which lies under the first restaurant's folder.
  expect(await reads("manager-elsewhere")).toBe(false);
});

test("charges and warnings say who wrote them, and settled ones stay as they are", async () => {
  const supervisor = await place.as("supervisor");
  const manager = await place.as("manager");
  const owner = await place.as("owner");
  const row = {
    restaurant_id: place.id,
    user_id: await back.userId("waiter-corner"),
    incident_date: "2026-05-01",
  };
  // The sender names the waiter as the one who recorded the charge. The stored row has to name the
  // supervisor, whose sign-in made the request, so the value sent is overridden.
  const broken = { ...row, item_name: "Plate", amount_charged: 50, recorded_by: row.user_id };
  const { data: breakage } = await supervisor
    .from("staff_breakages")
    .insert(broken)
    .select()
    .single();
  expect(breakage.recorded_by).toBe(await back.userId("supervisor-corner"));
  const settle = async (payment_status: string) =>
    (await manager.from("staff_breakages").update({ payment_status }).eq("id", breakage.id)).error;
  expect(await settle("waived")).toBeNull();
  // Waiving settles the charge. Turning it back into a payroll deduction would take money for
  // something already let go, so even the manager who waived it is refused.
  expect((await settle("pending_payroll_deduction"))?.message).toMatch("settled already");
  const ownRow = { ...broken, user_id: await back.userId("supervisor-corner") };
  expect((await supervisor.from("staff_breakages").insert(ownRow)).error?.code).toBe("42501");

  const warning = { ...row, title: "Late", description: "Came at 20:00" };
  const notices = "staff_disciplinary_actions";
  expect((await manager.from(notices).insert(warning)).error?.code).toBe("42501");
  const { data: notice } = await owner.from(notices).insert(warning).select().single();
  // Even the owner who issued the warning can't reword it afterwards.
  const rewrite = await owner.from(notices).update({ title: "Theft" }).eq("id", notice.id);
  expect(rewrite.error?.message).toMatch("as it was issued");
  // People read what they were warned of, and nobody else's.
  const readers = ["waiter", "kitchen"].map(async (role) => {
    const { data } = await (await place.as(role)).from(notices).select("id");
    return data?.length;
  });
  // The waiter sees the one warning about him. The kitchen's query succeeds with no rows, as
  // hidden rows are left out and don't raise an error.
  expect(await Promise.all(readers)).toEqual([1, 0]);
});

test("a profile picture lies in our own storage, and is small enough for a list", async () => {
  const waiter = await place.as("waiter");
  const id = await back.userId("waiter-corner");
  const path = `${place.id}/${id}/avatar_1.png`;
  const bucket = waiter.storage.from("staff-avatars");
  // Builds just the start of a PNG: signature, IHDR header, width and height, with no image behind
  // them. Each side takes four bytes with the highest first, so "\x0f\0" after two zero bytes
  // gives 3840 and "\x02\0" gives 512. The latin1 encoding keeps each character as one byte; UTF-8
  // would break the signature.
  const picture = (side: string) =>
    new Blob([Buffer.from(`\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0${side}\0\0${side}`, "latin1")], {
      type: "image/png",
    });
  // Both uploads use the same path and type, so the size in the header is what tells them apart:
  // 3840 by 3840 is refused, 512 by 512 is stored.
  expect((await bucket.upload(path, picture("\x0f\0"))).error).toMatchObject({ status: 403 });
  expect((await bucket.upload(path, picture("\x02\0"))).error).toBeNull();

  const show = (avatar_url: string | null) =>
    waiter.from("profiles").update({ avatar_url }).eq("id", id);
  // An address outside, an inline picture, and one in the right bucket but in the folder of an
  // unknown person where nothing was uploaded. The last shows that the bucket's address alone
  // isn't enough.
  for (const address of [
    "https://elsewhere.example/me.png",
    "data:image/png;base64,AAAA",
    bucket.getPublicUrl(`${place.id}/${crypto.randomUUID()}/a.png`).data.publicUrl,
  ]) {
    expect((await show(address)).error?.message).toBe("A profile picture has to be uploaded here");
  }
  expect((await show(bucket.getPublicUrl(path).data.publicUrl)).error).toBeNull();
  expect((await show(null)).error).toBeNull();
});
