/*
 * Exercises what platform administrators do with people's accounts: creating, changing, moving
 * between restaurants, resetting passwords, deleting and handing out the platform role. Calls run
 * as the administrator unless another name is given, and results are checked through the directory
 * entry, a password sign-in or plain SQL. The backend and its two sample restaurants are opened
 * once, and changes made by one test stay for the next. The last test counts the administrators
 * that remain, so no earlier test may leave a second one behind.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let corner: Awaited<ReturnType<typeof sampleRestaurant>>;
let harbour: typeof corner;
/**
 * These two hold user ids; clients are opened by account name where they are needed.
 */
let admin: string;
let colleague: string;

beforeAll(async () => {
  back = await openTestBackend();
  admin = await back.userId("admin");
  colleague = await back.userId("colleague");
  // Without a name the sample restaurant is called "Corner", which the expected tenant names below
  // rely on.
  corner = await sampleRestaurant(back);
  harbour = await sampleRestaurant(back, "Harbour");
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [admin]);
});
afterAll(() => back.close());

/**
 * Opens a client for the named account on each call and resolves to the error message, or to
 * undefined on success.
 */
const call = async (name: string, args: object, who = "admin") =>
  (await (await back.as(who)).rpc(name, args)).error?.message;
/**
 * Gives the parsed body whatever the outcome: user and access_token after a sign-in, error_code
 * after a refusal.
 */
const signIn = async (email: string, password: string) => {
  const address = "http://backend.test/auth/v1/token?grant_type=password";
  const headers = { apikey: back.backend.tokens.sign({ role: "anon" }, 60) };
  const body = JSON.stringify({ email, password });
  return (await back.backend.fetch(new Request(address, { method: "POST", headers, body }))).json();
};
/**
 * Reads as the administrator and resolves to null for somebody who is no longer in the directory.
 */
const user = async (p_user_id?: string) =>
  (await (await back.as("admin")).rpc("platform_directory_user", { p_user_id })).data;
/**
 * Builds one assignment as the form sends it. The second argument is spread last and so overrides
 * the defaults: at(harbour, { role: "waiter" }) is an active waiter at Harbour.
 */
const at = (place: typeof corner, more: object = {}) => ({
  restaurant_id: place.id,
  role: "manager",
  category: null,
  active: true,
  ...more,
});

test("nobody but the platform's administrators gets an answer", async () => {
  // Platform support is the nearest role below administrator, and it has to be refused as firmly
  // as a restaurant's manager.
  await back.sql("update profiles set platform_role = 'platform_support' where id = $1", [
    colleague,
  ]);
  // Argument names are read from the catalog, so that each call fits the function's signature and
  // fails on the caller's rights, not on a function that can't be found.
  const functions = await back.sql<{ name: string; args: string[] }>(
    `select proname as name, coalesce(proargnames, '{}') as args from pg_proc where proname = any ($1)`,
    [
      `{platform_directory_tree, platform_directory_user, platform_save_tenant, platform_save_outlet,
        platform_delete_tenant, platform_delete_outlet, platform_save_user, platform_reset_user_password,
        platform_delete_user, platform_list_team, platform_set_user_platform_role, platform_create_team_member}`,
    ],
  );
  // A function renamed or dropped would silently fall out of the loop, and a second one of the
  // same name would add to it; either breaks this count.
  expect(functions.length).toBe(12);
  for (const who of ["colleague", "manager-corner"]) {
    const client = await back.as(who);
    for (const { name, args } of functions) {
      // Arguments ending in _id get a real user's id, p_packed gets true and the rest null. Names
      // without p_ are left out, as they are not the caller's to fill.
      const given = Object.fromEntries(
        args
          .filter((arg) => arg.startsWith("p_"))
          .map((arg) => [arg, /_id$/.test(arg) ? colleague : arg === "p_packed" ? true : null]),
      );
      expect((await client.rpc(name, given)).error?.code, name).toBe("42501");
    }
  }
});

test("a user works exactly where the form says, with what he may do beyond his role", async () => {
  // Blanks and capitals are there to be tidied: the name is stored as "Asha Rao", the address in
  // small letters, and the username is the part before the @, "asha.rao".
  const made = {
    p_user_id: null,
    p_full_name: " Asha Rao ",
    p_email: "Asha.Rao@cafe.example",
    p_password: "Mango-4821!",
    p_platform_role: "user",
    p_assignments: [at(corner), at(harbour, { role: "waiter", category: "Bar", active: false })],
    p_new_id: crypto.randomUUID(),
  };
  expect(await call("platform_save_user", made)).toBeUndefined();
  // Sent again with the same p_new_id, the form counts as done already and is not refused for a
  // login in use.
  expect(await call("platform_save_user", made)).toBeUndefined();
  // The id that the caller proposed is the id of the account.
  const id = made.p_new_id;
  expect((await signIn("asha.rao@cafe.example", "Mango-4821!")).user.id).toBe(id);
  // The inactive place at Harbour is still listed, and Harbour still counts among the tenants.
  expect(await user(id)).toMatchObject({
    full_name: "Asha Rao",
    username: "asha.rao",
    email: "asha.rao@cafe.example",
    tenant_names: ["Corner", "Harbour"],
    assignments: [
      { outlet_name: "Corner", role: "manager", active: true },
      { outlet_name: "Harbour", role: "waiter", category: "Bar", active: false },
    ],
  });

  // The form has no field for these extra permissions, so they are set directly, to see that
  // saving a new role leaves them alone.
  await back.sql("update memberships set extra_perms = '{+settings}' where user_id = $1", [id]);
  // A list of assignments replaces the old one: Harbour isn't in it, so that membership goes. No
  // password is sent, and the old one goes on working.
  const removal = {
    p_user_id: id,
    p_full_name: "Asha Rao",
    p_email: "asha.rao@cafe.example",
    p_username: "asha.rao",
    p_assignments: [at(corner, { role: "supervisor" })],
  };
  expect(await call("platform_save_user", removal)).toBeUndefined();
  expect(
    await back.sql("select role, extra_perms from memberships where user_id = $1", [id]),
  ).toEqual([{ role: "supervisor", extra_perms: ["+settings"] }]);

  // From an address to a username: the next sign-in is by that.
  const renamed = { ...removal, p_email: "asha", p_username: null, p_assignments: null };
  // Null for the assignments, unlike a list, leaves them as they are, so the one at Corner
  // remains. The missing username is taken from the new login.
  expect(await call("platform_save_user", renamed)).toBeUndefined();
  expect((await signIn("asha@test.local", "Mango-4821!")).user.id).toBe(id);
  expect(await user(id)).toMatchObject({ username: "asha", assignments: [{}] });
  expect(await call("platform_save_user", { ...renamed, p_email: "waiter-corner" })).toMatch(
    "Somebody else has this login",
  );
});

test("usernames that follow from addresses stay apart, and never pass for the staff's own domain", async () => {
  const make = (p_email: string) =>
    call("platform_save_user", {
      p_user_id: null,
      p_full_name: "Kim",
      p_email,
      p_password: "Mango-4821!",
    });
  // The first address gives the username "kim". The second would give the same and gets "kim2". A
  // bare "kim" is itself the login asked for, so it is refused and not numbered.
  expect(await make("kim@a.example")).toBeUndefined();
  expect(await make("kim@b.example")).toBeUndefined();
  expect(await make("kim")).toBe('An account with the login "kim" exists already');
  const names = await back.sql("select username from profiles where full_name = 'Kim' order by 1");
  // Two rows for three attempts: the refused one left no profile.
  expect(names).toEqual([{ username: "kim" }, { username: "kim2" }]);
  // Accounts at a.example and b.example exist by now, and the domain for staff logins must still
  // be test.local.
  const [domain] = await back.sql("select staff_login_domain() as domain");
  expect(domain?.domain).toBe("test.local");
});

test("no company gets a restaurant, or the platform, through an account whose password it has typed", async () => {
  const boss = await corner.as("manager");
  const typed = { p_username: "typed", p_full_name: "Ty", p_password: "Known-to-boss" };
  // The restaurant's manager creates this account and types its password, so that company could
  // sign in as him.
  const { data: p_user_id } = await boss
    .rpc("create_staff", { ...typed, p_restaurant: corner.id, p_role: "waiter" })
    .throwOnError();
  const form = { p_user_id, p_full_name: "Ty", p_email: "typed", p_username: "typed" };
  const waiter = at(corner, { role: "waiter" });
  // Corner is where he already works; Harbour belongs to another company and is what gets the form
  // refused.
  const given = { ...form, p_assignments: [waiter, at(harbour)] };
  const refusal = /^Another company has set the password of this account/;
  expect(await call("platform_save_user", given)).toMatch(refusal);
  // The platform role would open far more than one restaurant, so it is refused on the same ground
  // and with the same message.
  const role = { p_user_id, p_role: "platform_support" };
  expect(await call("platform_set_user_platform_role", role)).toMatch(refusal);
  // What he has there already is saved with the rest of the form.
  expect(
    await call("platform_save_user", { ...form, p_phone: "1", p_assignments: [waiter] }),
  ).toBeUndefined();

  // The same form passes once it brings a password of its own, because the one the manager knows
  // stops working.
  expect(
    await call("platform_save_user", { ...given, p_password: "Given-by-platform" }),
  ).toBeUndefined();
  expect(await user(p_user_id)).toMatchObject({ assignments: [{}, {}] });
  // The old employer no longer leads everywhere where he works.
  const reset = { p_restaurant: corner.id, p_user: p_user_id, p_password: "Known-to-boss" };
  // Could the manager still reset the password, he would get into Harbour through this account
  // after all.
  expect((await boss.rpc("reset_staff_password", reset)).error?.code).toBe("42501");
});

test("a new password ends the sessions that the old one opened", async () => {
  const waiter = await back.userId("waiter-corner");
  // Supabase Auth can demand a confirmed address before it accepts a password.
  await back.sql("update auth.users set email_confirmed_at = now() where id = $1", [waiter]);
  // The blanks belong to the password: the sign-in below sends them too.
  const reset = { p_user_id: waiter, p_new_password: " Olive-1 " };
  expect(await call("platform_reset_user_password", reset)).toBeUndefined();
  const session = await signIn("waiter-corner@test.local", " Olive-1 ");
  const phone = back.client(session.access_token);
  // Shows that the session works before the second reset, so the refusal afterwards can only come
  // from that reset.
  expect((await phone.from("restaurants").select("name")).data).toHaveLength(1);
  await call("platform_reset_user_password", { ...reset, p_new_password: "Olive-12" });
  // The same access token is used again. It must be refused with an error, not answered with an
  // empty list.
  expect((await phone.from("restaurants").select("name")).error?.message).toMatch("has ended");
});

test("whom the records name can be deleted: he is gone from everywhere else", async () => {
  const cashier = await back.userId("cashier-corner");
  // The order and the time entry both refer to the cashier, so his profile row can't simply
  // vanish.
  const order = await corner.insert("orders", { opened_by: cashier });
  await corner.insert("time_entries", { user_id: cashier, clock_in: new Date().toISOString() });
  await back.sql(
    "insert into grocery_sellers (user_id, business_name, status) values ($1, 'Greens', 'approved')",
    [cashier],
  );
  expect(await call("platform_delete_user", { p_user_id: cashier })).toBeUndefined();
  expect(await user(cashier)).toBeNull();
  // The profile stays with its name, so the order still tells who opened it. The username is
  // emptied, the memberships are gone and the seller's account is suspended.
  expect(
    await back.sql(
      `select full_name, username, (select count(*) from memberships where user_id = $1)::integer as places,
        (select opened_by from orders where id = $2) = id as has_opened,
        (select status from grocery_sellers where user_id = $1) as seller
      from profiles where id = $1`,
      [cashier, order],
    ),
  ).toEqual([
    {
      full_name: "cashier-corner",
      username: null,
      places: 0,
      has_opened: true,
      seller: "suspended",
    },
  ]);
  expect((await signIn("cashier-corner@test.local", "x")).error_code).toBe("invalid_credentials");
  // The login is free again, so whoever comes next can have it.
  const successor = { p_user_id: null, p_full_name: "New", p_email: "cashier-corner" };
  expect(await call("platform_save_user", { ...successor, p_password: "Mango-4821!" })).toBe(
    undefined,
  );
});

test("the last administrator can't lock himself out, whichever way he tries", async () => {
  const self = { p_user_id: admin };
  // One message for both ways of giving up the role: the function made for it and the general user
  // form.
  const kept = "The platform needs an administrator: give somebody else that role first";
  const form = { ...self, p_full_name: "admin", p_email: "admin", p_platform_role: "user" };
  expect(await call("platform_set_user_platform_role", { ...self, p_role: "user" })).toBe(kept);
  expect(await call("platform_save_user", form)).toBe(kept);
  // Deleting oneself is refused for a reason of its own, not by the count of administrators.
  expect(await call("platform_delete_user", self)).toBe("You cannot delete your own account");

  const invited = {
    p_email: "priya@work.example",
    p_username: "priya",
    p_full_name: "Priya",
    p_password: "Cedar-4711",
    p_role: "platform_admin",
  };
  expect(await call("platform_create_team_member", invited)).toBeUndefined();
  // He was given both an address and a username, and the sign-in goes by the username at the staff
  // domain; the address is only shown in the team list.
  const session = await signIn("priya@test.local", "Cedar-4711");
  const priya = back.client(session.access_token);
  const { data: team } = await priya.rpc("platform_list_team");
  expect(team).toContainEqual(
    expect.objectContaining({ username: "priya", email: "priya@work.example", active: true }),
  );

  // Both revoke each other at the same moment.
  const both = await Promise.all([
    call("platform_set_user_platform_role", { p_user_id: session.user.id, p_role: "user" }),
    priya.rpc("platform_set_user_platform_role", { p_user_id: admin, p_role: "user" }),
  ]);
  // Exactly one may succeed. If the first does, the left side is true and the second must carry an
  // error. Two successes give true and false, two refusals false and true, and both fail.
  expect(both[0] === undefined).toBe(both[1].error !== null);
  const left = await back.sql("select from profiles where platform_role = 'platform_admin'");
  // The rows have no columns, as only their number matters.
  expect(left).toHaveLength(1);
});
