/*
 * Exercises one real test backend through the eyes of a shared terminal: a token belongs to one
 * account while somebody else may be standing there. terminalOf signs an account in, handTo and
 * lock change who is at that terminal without changing its token, and the tests then send requests
 * with the same token and look at what comes back. The table THEFTS holds deeds that are tried
 * from several such situations, with isRefused judging their answers. Backend, restaurant and user
 * ids are made once and shared by the tests, so one that changes a role, a right or an activity
 * flag for its own purpose sets it back for those below.
 */
import type { Session, SupabaseClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

/* What somebody gets done with the token of a terminal at which somebody else is signed in. */

const PASSWORD = "the owner's own";
/**
 * The PINs differ because verify_staff_pin is told only the restaurant and the PIN, and has to
 * find the person by them. The keys double as the first half of the account names, as in
 * "waiter-corner".
 */
const PINS = { owner: "4821", manager: "4711", waiter: "1379" };
type Colleague = keyof typeof PINS;

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
/**
 * Maps a role to its user id. THEFTS reads it inside its functions, when a deed is tried, since
 * the table itself is built before beforeAll has filled anything in.
 */
const ids: Record<string, string> = {};
let seller = "";

beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  // Fetched ahead of the loop because the membership row needs it; the loop asks for the same
  // account again under the key "owner".
  ids.owner = await back.userId("owner-corner");
  await back.sql(
    "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')",
    [ids.owner, place.id],
  );
  for (const [role, pin] of Object.entries(PINS)) {
    ids[role] = await back.userId(`${role}-corner`);
    // Each person sets the PIN with his own client and names no user, so it lands on whoever is
    // signed in. A boss who sets one for somebody else passes p_user_id as well.
    await (await place.as(role)).rpc("set_staff_pin", { p_pin: pin }).throwOnError();
    await back.sql(
      "insert into staff_payroll_profiles (restaurant_id, user_id, upi_id) values ($1, $2, 'own@bank')",
      [place.id, ids[role]],
    );
  }
  // The deeds in THEFTS need rows to aim at. An update that matches nothing returns an empty list,
  // which isRefused takes for a refusal, so a missing row would look just like a protected one.
  await place.insert("salary_positions", { title: "Waiter" });
  await place.insert("kitchen_stations", { code: "main", name: "Main" });
  const sellers = back.sql<{ id: string }>(
    `insert into grocery_sellers (user_id, business_name, status, payout_upi_id)
    values ($1, 'Farm', 'approved', 'own@bank') returning id`,
    [ids.owner],
  );
  seller = (await sellers)[0]?.id ?? "";
});
afterAll(() => back.close());

/** A terminal at which an account is signed in, with the token that anybody there can read. */
async function terminalOf(role: string) {
  // A new session on every call: calling this twice for "owner" gives two terminals of one
  // account, of which one can be handed over while the other stays as it was.
  const session_id = crypto.randomUUID();
  const sub = await back.userId(`${role}-corner`);
  // The token is signed directly, without a password, so the session that its session_id names has
  // to be entered by hand.
  await back.sql("insert into auth.sessions (id, user_id) values ($1, $2)", [session_id, sub]);
  return withToken(back.backend.tokens.sign({ role: "authenticated", sub, session_id }, 3600));
}
/**
 * Gives one token two ways in: client for tables, functions and storage, account for requests to
 * the sign-in service. A test can thus check that both treat the same terminal alike.
 */
function withToken(token: string) {
  const client = back.client(token);
  // Without a body JSON.stringify returns undefined, and the request goes out with none, as for
  // the logout.
  const account = (path: string, method: string, body?: object) =>
    back.backend.fetch(
      new Request(`http://backend.test/auth/v1/${path}`, {
        method,
        headers: { authorization: `Bearer ${token}` },
        body: JSON.stringify(body),
      }),
    );
  return { client, account };
}
/**
 * Enters a colleague's PIN at the terminal. The client and its token stay the same, so later
 * requests through them show what the server makes of the new person. What is in asks comes last
 * and wins, which is how a test turns p_takes_over off. A wrong PIN arrives as ok: false and not
 * as an error, hence the check besides throwOnError.
 */
async function handTo({ client }: { client: SupabaseClient }, colleague: Colleague, asks = {}) {
  const args = { p_restaurant_id: place.id, p_pin: PINS[colleague], p_takes_over: true, ...asks };
  expect((await client.rpc("verify_staff_pin", args).throwOnError()).data.ok).toBe(true);
}
/**
 * Locks with a name alone and no restaurant. The test about older pages depends on that, and
 * passes a restaurant_id itself where it wants the other case.
 */
const lock = ({ client }: { client: SupabaseClient }) =>
  client.rpc("lock_terminal", { p_locked_user: { full_name: "Owner" } }).throwOnError();

/**
 * The part that answers from tables, functions and storage have in common. The updates and deletes
 * in THEFTS end in select() for its sake: without it a successful change returns data: null, and
 * nobody could tell one changed row from none.
 */
type Answer = { data: unknown; error: unknown };
/** Each of these acts as somebody else, or takes what is somebody else's. */
const THEFTS: Record<string, (client: SupabaseClient) => PromiseLike<Answer>> = {
  "makes himself owner": (client) =>
    client
      .from("memberships")
      .update({ role: "restaurant_admin" })
      .eq("user_id", ids.waiter ?? "")
      .select(),
  "removes the manager": (client) =>
    client
      .from("memberships")
      .delete()
      .eq("user_id", ids.manager ?? "")
      .select(),
  "redirects a colleague's pay": (client) =>
    client
      .from("staff_payroll_profiles")
      .update({ upi_id: "mine@bank" })
      .eq("user_id", ids.manager ?? "")
      .select(),
  "changes the contact of the account's person": (client) =>
    client
      .from("staff_payroll_profiles")
      .update({ emergency_contact_phone: "1" })
      .eq("user_id", ids.owner ?? "")
      .select(),
  "calls himself by the account's name": (client) =>
    client
      .from("profiles")
      .update({ full_name: "Me" })
      .eq("id", ids.owner ?? "")
      .select("id"),
  "deletes what a position pays": (client) =>
    client.from("salary_positions").delete().eq("restaurant_id", place.id).select(),
  "closes a station": (client) =>
    client
      .from("kitchen_stations")
      .update({ is_active: false })
      .eq("restaurant_id", place.id)
      .select(),
  "sends the account's sales on the market elsewhere": (client) =>
    client.from("grocery_sellers").update({ payout_upi_id: "mine@bank" }).eq("id", seller).select(),
  "buys on the account's name": (client) =>
    client.rpc("place_grocery_cart", { p_items: [], p_checkout_group_id: crypto.randomUUID() }),
  "asks for leave in the account's name": (client) =>
    client.rpc("request_leave", {
      ...{ p_restaurant: place.id, p_leave_type: "casual", p_reason: "Tired" },
      ...{ p_start: "2026-07-01", p_end: "2026-07-02" },
    }),
  "turns the restaurant into a head office": (client) =>
    client.rpc("convert_standalone_to_franchise_hq", {
      ...{ p_restaurant_id: place.id, p_confirm_name: "Corner" },
    }),
  "sets a PIN for the account": (client) => client.rpc("set_staff_pin", { p_pin: "9990" }),
  "puts up a picture in the menu's folder": (client) =>
    client.storage.from("menu-images").upload(`${place.id}/x.png`, new Blob(["x"])),
};
/**
 * A refusal has two shapes. Functions and uploads report an error, while row level security merely
 * hides rows: an update then gives { data: [], error: null }, which counts as refused. A function
 * that returns null without an error counts as done.
 */
const isRefused = ({ data, error }: Answer) =>
  error !== null || (Array.isArray(data) && data.length === 0);

// Each case brings the terminal out of its owner's hands in another way; the test awaits what
// leave returns, so the promise has to be passed on.
test.each<{ hands: string; leave: (till: Awaited<ReturnType<typeof terminalOf>>) => unknown }>([
  { hands: "a waiter's", leave: (till) => handTo(till, "waiter") },
  { hands: "anybody's, behind a lock", leave: lock },
  {
    hands: "a waiter's, who has opened the lock and said that he takes nothing over,",
    // The order matters: the PIN opens a terminal that is already locked. Even with p_takes_over
    // false, the account's own rights must not come back with it.
    leave: (till) => lock(till).then(() => handTo(till, "waiter", { p_takes_over: false })),
  },
])("an owner's till in $hands hands is no owner's", async ({ leave }) => {
  // Two sign-ins of the same owner: the till is given away, the phone stays with him and shows at
  // the end whether his other sessions were touched.
  const [till, phone] = [await terminalOf("owner"), await terminalOf("owner")];
  await leave(till);
  // Collects the names of the deeds that got through, so that a failing run shows all of them and
  // not just the first.
  const done: string[] = [];
  for (const [what, attempt] of Object.entries(THEFTS)) {
    if (!isRefused(await attempt(till.client))) done.push(what);
  }
  expect(done).toEqual([]);

  // 403 means that the terminal is turned away altogether. The owner at his own till gets 400 for
  // the same request without his current password, and 200 once he gives it.
  const changed = await till.account("user", "PUT", { password: "mine from now on" });
  expect(changed.status).toBe(403);
  // Signing out there leaves the owner's phone alone.
  await till.account("logout?scope=global", "POST");
  // Only the error counts here, as an empty list would also do. After a sign-out that reached the
  // phone, this read would fail, as it does at the end of the next test.
  expect((await phone.client.from("orders").select()).error).toBeNull();
});

// The counterpart to the refusals above: without it, deeds that fail for everybody would pass for
// well protected. The till goes to the waiter, behind a lock and back to the owner, so nothing of
// the two earlier states may stick.
test("the owner himself does all of it, also when he comes back to his till", async () => {
  const phone = await terminalOf("owner");
  const till = await terminalOf("owner");
  await handTo(till, "waiter");
  await lock(till);
  await handTo(till, "owner");
  // Whoever has seen his PIN comes as far as he, and not into his account.
  const reset = { p_restaurant: place.id, p_user: ids.owner, p_password: "seen-a-PIN" };
  // 42501 is PostgreSQL's code for insufficient privilege. The same call succeeds further down,
  // once the password has been shown at this till.
  expect((await till.client.rpc("reset_staff_password", reset)).error?.code).toBe("42501");
  expect((await till.account("user", "PUT", { password: "seen-a-PIN" })).status).toBe(400);
  // Gives the account a password that the test knows, hashed as the sign-in service compares it. 4
  // is the lowest cost that bcrypt takes, which keeps the hashing quick.
  await back.sql(
    `update auth.users set encrypted_password = extensions.crypt($2, extensions.gen_salt('bf', 4)),
      email_confirmed_at = now() where id = $1`,
    [ids.owner, PASSWORD],
  );
  // Sends the current password and no new one. That changes nothing about the account, but from
  // here on this session may do what was refused with 42501 before.
  const shown = await till.account("user", "PUT", { current_password: PASSWORD });
  expect(shown.status).toBe(200);
  // The text is the same as before, yet it counts as a new password: the phone's session ends by
  // it, while the till goes on working for the deeds below.
  await till.client.rpc("reset_staff_password", { ...reset, p_password: PASSWORD }).throwOnError();
  // These take effect in the shared restaurant and are not undone.
  const own = [
    "changes the contact of the account's person",
    "closes a station",
    "sends the account's sales on the market elsewhere",
    "redirects a colleague's pay",
    "deletes what a position pays",
  ];
  const refused: string[] = [];
  for (const what of own) {
    // A name that THEFTS doesn't have gives undefined, and isRefused throws on taking that apart.
    // A deed renamed in one place only thus fails the test instead of being skipped.
    if (isRefused((await THEFTS[what]?.(till.client)) as Answer)) refused.push(what);
  }
  expect(refused).toEqual([]);
  // A new password signed the others out.
  expect((await phone.client.from("orders").select()).error).not.toBeNull();
});

/** How many rows of each table somebody reads. */
async function readsAll(client: SupabaseClient) {
  // The names come from the database's own catalogue, so a table added later is counted without a
  // change here.
  const tables = await back.sql<{ name: string }>(
    "select tablename as name from pg_tables where schemaname = 'public' order by 1",
  );
  const found: Record<string, number> = {};
  for (const { name } of tables) {
    // Asks for the number alone, with no rows sent. It counts what the policies let this client
    // see, not what the table holds.
    const { count } = await client.from(name).select("*", { count: "exact", head: true });
    // A refused table gives null and an empty one 0, and both are left out. A missing name
    // therefore means that nothing can be read there, for whichever reason.
    if (count) found[name] = count;
  }
  return found;
}

test("an owner's till shows a waiter what a waiter sees, at this restaurant, and nobody's own", async () => {
  // Owner and waiter are both admins at this second restaurant. The waiter at the till could see
  // two restaurants by his own memberships, so the 1 expected below shows that the hand-over holds
  // for one place only.
  const other = await sampleRestaurant(back, "other");
  for (const id of [ids.owner, ids.waiter]) {
    await back.sql(
      "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')",
      [id, other.id],
    );
  }
  await place.insert("expenses", { amount: 5, spent_on: "2026-07-01" });
  const till = await terminalOf("owner");
  const owners = await readsAll(till.client);
  // One expense from just above, three payroll profiles from beforeAll, one for each entry in
  // PINS, and the two restaurants. These numbers show that the later absences are not due to empty
  // tables.
  expect(owners).toMatchObject({ expenses: 1, staff_payroll_profiles: 3, restaurants: 2 });
  await handTo(till, "waiter");
  const seen = await readsAll(till.client);
  expect(seen).not.toHaveProperty("expenses");
  expect(seen).not.toHaveProperty("staff_payroll_profiles");
  expect(seen.restaurants).toBe(1);

  // No PIN is entered after this: the next read has to notice by itself that the person at the
  // till is no longer active.
  await back.sql("update memberships set active = false where user_id = $1", [ids.waiter]);
  expect(await readsAll(till.client)).not.toHaveProperty("orders");
  await handTo(till, "owner");
  // Compares all the counts with those from before the hand-over, so that a table still hidden
  // from the owner, or one too many, shows up.
  expect(await readsAll(till.client)).toEqual(owners);
  await back.sql("update memberships set active = true where user_id = $1", [ids.waiter]);
});

test("whoever has copied a till's sign-in gets nothing by it when its owner is back", async () => {
  const till = await terminalOf("owner");
  // Enters a PIN through the sign-in service, which answers with a new session, where handTo keeps
  // the old token. Each call brings a fresh next_id unless one is passed; passing the same one
  // again plays a repeated attempt. The status isn't checked, since the tests look at reply,
  // session or error_code in the body.
  const enter = async (by: typeof till.account, pin: string, next_id = crypto.randomUUID()) => {
    const entry = { restaurant_id: place.id, pin, next_id };
    const answer = await by("token?grant_type=staff_pin", "POST", entry);
    return (await answer.json()) as { reply?: object; session?: Session };
  };
  const wrong = await enter(till.account, "0001");
  expect(wrong).toEqual({ reply: { ok: false, error: "Wrong PIN" } });
  // One id for three attempts: the manager's, whose answer is treated as lost, then the waiter's,
  // made twice.
  const next = crypto.randomUUID();
  const lost = await enter(till.account, PINS.manager, next);
  // That answer got lost, and somebody else tries. Nobody makes a second sign-in that way, to keep it.
  const waiters = await enter(till.account, PINS.waiter, next);
  const again = await enter(till.account, PINS.waiter, next);
  // Compares the part of the refresh token before the first dot. It has to be equal for both of
  // the waiter's attempts, which makes the second a repetition and not another sign-in.
  const [theirs, same] = [waiters, again].map(
    ({ session }) => session?.refresh_token.split(".")[0],
  );
  expect(same).toBe(theirs);
  // The manager's session came from the first attempt under that id. The waiter's has taken its
  // place, so the manager's token must read nothing.
  const read = await withToken(lost.session?.access_token ?? "")
    .client.from("orders")
    .select();
  expect(read.error).not.toBeNull();
  // This goes out with a fresh id and the right PIN, and still fails: the till's first sign-in is
  // over once another has followed it.
  expect(await enter(till.account, PINS.waiter)).toMatchObject({ error_code: "session_not_found" });
  expect(waiters.reply).toMatchObject({ ok: true, user_id: ids.waiter });
  const copied = withToken(waiters.session?.access_token ?? "");
  const terminal = await copied.client.rpc("terminal_state").throwOnError();
  expect(terminal.data).toMatchObject({ locked_user: null, person: { user_id: ids.waiter } });

  // The owner comes back through the waiter's session, which ends that one in turn. From here on
  // till and copied are both old sign-ins, and owners is the one that runs.
  const owners = await enter(copied.account, PINS.owner);
  expect(await enter(copied.account, PINS.waiter)).not.toHaveProperty("session");
  // At home he has his own PIN, too, and five wrong ones with which he would close the till.
  const args = { p_restaurant_id: place.id, p_pin: PINS.waiter, p_takes_over: true };
  // The right PIN and five wrong ones get the same answer, so an ended sign-in can't be used to
  // find out which PIN is right.
  for (const p_pin of [PINS.waiter, "0002", "0003", "0004", "0005", "0006"]) {
    const { data } = await copied.client.rpc("verify_staff_pin", { ...args, p_pin }).throwOnError();
    expect(data).toEqual({ ok: false, error: "This sign-in has ended. Sign in again." });
  }
  const own = withToken(owners.session?.access_token ?? "");
  expect((await own.client.rpc("is_own_terminal").throwOnError()).data).toBe(true);
  // Both ended tokens go through every deed and the password change, since each was left behind by
  // a different hand-over.
  for (const old of [till, copied]) {
    for (const [what, attempt] of Object.entries(THEFTS)) {
      expect(isRefused(await attempt(old.client)), what).toBe(true);
    }
    expect((await old.account("user", "PUT", { password: "mine from now on" })).status).toBe(403);
  }
  // An access token runs out, but a refresh token could fetch another; so that way has to be shut
  // as well.
  const { refresh_token } = waiters.session ?? {};
  const renewed = await copied.account("token?grant_type=refresh_token", "POST", { refresh_token });
  expect(renewed.status).toBe(400);
  // Asked a second time because all the attempts in between, the wrong PINs included, must have
  // left the owner's session alone.
  expect((await own.client.rpc("is_own_terminal").throwOnError()).data).toBe(true);
});

test("a till that an older page has locked opens to its team, in whichever of its owner's restaurants it stands", async () => {
  const cafe = await sampleRestaurant(back, "Cafe");
  const joins = "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'manager')";
  await back.sql(joins, [ids.owner, cafe.id]);
  // Belongs to the waiter of the cafe and to nobody in PINS, so whichever restaurant the answer
  // names, it was found by this PIN.
  const p_pin = "2580";
  await (await cafe.as("waiter")).rpc("set_staff_pin", { p_pin }).throwOnError();
  const enter = async (till: Awaited<ReturnType<typeof terminalOf>>, p_restaurant_id: string) =>
    (await till.client.rpc("verify_staff_pin", { p_restaurant_id, p_pin }).throwOnError()).data;

  // A page that was opened anew meanwhile asks for where its owner usually is.
  for (const asked of [cafe.id, place.id]) {
    // This lock names no restaurant, so the PIN may be looked for wherever the owner belongs.
    // Asked at the first restaurant, the second round still has to end up at the cafe, as the
    // waiter there.
    const till = await terminalOf("owner");
    await lock(till);
    expect(await enter(till, asked)).toMatchObject({ ok: true, restaurant_id: cafe.id });
    const { data } = await till.client.rpc("terminal_state").throwOnError();
    expect(data.person).toMatchObject({ restaurant_id: cafe.id, role: "waiter" });
  }
  // Two terminals whose restaurant is settled: one by the restaurant_id in its lock, one because a
  // waiter of the first restaurant had it before the lock. The cafe's PIN opens neither, even if
  // the request names the cafe.
  const known = await terminalOf("owner");
  const here = { p_locked_user: { restaurant_id: place.id } };
  await known.client.rpc("lock_terminal", here).throwOnError();
  const waiters = await terminalOf("owner");
  await handTo(waiters, "waiter");
  await lock(waiters);
  for (const till of [known, waiters]) {
    expect(await enter(till, place.id)).toMatchObject({ ok: false });
    expect(await enter(till, cafe.id)).toMatchObject({ ok: false });
  }
  // Takes the owner out of the cafe again, so that his later terminals have no second team there.
  await back.sql("delete from memberships where restaurant_id = $1", [cafe.id]);
});

test("the kitchen's paper comes out at a till in whosever hands, and locked", async () => {
  const printer = await place.insert("printers", {
    ...{ name: "Kitchen", ip_address: "10.0.0.9", connection_type: "network_ip" },
  });
  // The way to the printer: the dish belongs to the station "hot", and the station names the
  // printer. Without that link, sending the order would leave nothing for the till to claim.
  const station = await place.insert("kitchen_stations", {
    ...{ code: "hot", name: "Hot", assigned_printer_ids: [printer] },
  });
  expect(station).toBeTruthy();
  const till = await terminalOf("waiter");
  const dish = await place.dish("Soup", 5, { station: "hot" });
  // One round from order to paper. The waiter sends the order from his own client, and the till
  // claims the slip and reports it, so only these last two steps depend on who stands there.
  const print = async () => {
    const order_id = await place.insert("orders", {});
    await place.insert("order_items", { order_id, menu_item_id: dish });
    await (await place.as("waiter")).rpc("send_to_kitchen", { p_order: order_id }).throwOnError();
    const { data } = await till.client
      .rpc("claim_kitchen_chit", { p_printer: printer })
      .throwOnError();
    // The attempt number comes from the claim and goes back with the report, which ties the report
    // to this very try at printing.
    const report = { p_chit: data.id, p_attempt: data.attempt, p_state: "printed" };
    await till.client.rpc("report_kitchen_chit", report).throwOnError();
  };
  // The manager becomes kitchen staff for this test, so the first slip is printed with the kitchen
  // role at a waiter's till, and the second with nobody there.
  await back.sql("update memberships set role = 'kitchen' where user_id = $1", [ids.manager]);
  await handTo(till, "manager");
  await print();
  await lock(till);
  await print();
  await back.sql("update memberships set role = 'manager' where user_id = $1", [ids.manager]);
});

test("who is dismissed gives nothing back from the drawer any more", async () => {
  const till = await terminalOf("owner");
  await handTo(till, "manager");
  // Asks anew each time with the same token. The answer has to turn from true to false on the
  // membership alone, with no new PIN and no new sign-in.
  const mayRefund = async () => {
    const args = { p_restaurant: place.id, p_key: "refund" };
    return (await till.client.rpc("has_restaurant_permission", args).throwOnError()).data;
  };
  expect(await mayRefund()).toBe(true);
  await back.sql("update memberships set active = false where user_id = $1", [ids.manager]);
  expect(await mayRefund()).toBe(false);
  await back.sql("update memberships set active = true where user_id = $1", [ids.manager]);
});

// Each how is the beginning of a statement; the test adds "where id = $1" to it. Deleting comes
// last because the row is gone afterwards, while the other two states can be cleared.
test.each([
  { gone: "banned", how: "update auth.users set banned_until = now() + interval '1 day'" },
  {
    gone: "kept as a deleted one",
    how: "update auth.users set deleted_at = now(), banned_until = null",
  },
  { gone: "deleted", how: "delete from auth.users" },
])(
  "whose account is $gone is nobody at the owner's till, and doesn't become the owner",
  async ({ how }) => {
    const cook = await back.userId("kitchen-corner");
    // Clears what the case before has left on the account, as a banned or deleted cook couldn't
    // take over the till to begin with.
    await back.sql("update auth.users set banned_until = null, deleted_at = null where id = $1", [
      cook,
    ]);
    const till = await terminalOf("owner");
    const args = { p_restaurant_id: place.id, p_pin: "2468", p_takes_over: true };
    await (await place.as("kitchen")).rpc("set_staff_pin", { p_pin: args.p_pin }).throwOnError();
    const enter = async () => (await till.client.rpc("verify_staff_pin", args).throwOnError()).data;
    expect(await enter()).toMatchObject({ ok: true });
    // The cook does see orders at first. Otherwise the empty list after the account is gone would
    // prove nothing.
    expect((await till.client.from("orders").select("id").throwOnError()).data).not.toEqual([]);
    await back.sql(`${how} where id = $1`, [cook]);
    expect((await till.client.from("orders").select("id").throwOnError()).data).toEqual([]);
    for (const [what, attempt] of Object.entries(THEFTS)) {
      expect(isRefused(await attempt(till.client)), what).toBe(true);
    }
    // The terminal still names the cook, with the role "none". Were the person simply dropped, the
    // session would look like the owner's own again.
    const state = await till.client.rpc("terminal_state").throwOnError();
    // The page locks a terminal whose person has no role any more.
    expect(state.data).toMatchObject({ person: { user_id: cook, role: "none" } });
    expect(await enter()).toMatchObject({ ok: false });
    await handTo(till, "owner");
    expect((await till.client.rpc("is_own_terminal").throwOnError()).data).toBe(true);
  },
);

test("what either of two rights opens is open where the account has the one and its colleague the other", async () => {
  const extras = "update memberships set extra_perms = $2 where user_id = $1";
  // Splits the rights: the manager goes without team, the waiter gets team and floor_edit and goes
  // without pos. Whatever the till may do then comes from one of the two and not from both.
  await back.sql(extras, [ids.manager, ["-team"]]);
  await back.sql(extras, [ids.waiter, ["team", "-pos", "floor_edit"]]);
  const table = await place.table("T1");
  await back.sql("insert into staff_pay (restaurant_id, user_id) values ($1, $2)", [
    place.id,
    ids.owner,
  ]);
  const till = await terminalOf("manager");
  await handTo(till, "waiter");
  // Only builds the request; it is sent when the next line awaits it.
  const pay = till.client.from("staff_pay").select("user_id");
  expect((await pay.throwOnError()).data).toEqual([{ user_id: ids.owner }]);
  const moves = till.client
    .from("dining_tables")
    .update({ label: "T2" })
    .eq("id", table)
    .select("id");
  expect((await moves.throwOnError()).data).toHaveLength(1);
  // Neither alone has both.
  const raise = till.client
    .from("staff_pay")
    .update({ hourly_rate: 99 })
    .eq("restaurant_id", place.id);
  expect(isRefused(await raise.select())).toBe(true);
  // Behind the lock the waiter's right is gone, and the manager's account has none of its own for
  // this, so the same read comes back empty.
  await lock(till);
  expect((await till.client.from("staff_pay").select("user_id").throwOnError()).data).toEqual([]);
  for (const id of [ids.manager, ids.waiter]) await back.sql(extras, [id, []]);
});

test("a supervisor decides about himself at the owner's till as little as at his own", async () => {
  await back.sql("update memberships set role = 'supervisor' where user_id = $1", [ids.waiter]);
  const till = await terminalOf("owner");
  await handTo(till, "waiter");
  const me = { p_restaurant: place.id, p_user: ids.waiter };
  // He is his own target in both: once to be set inactive, once to get another supervisor. The
  // owner's account could do either, which is why the refusal must look at the person.
  const deeds = [
    till.client.rpc("set_staff_active", { ...me, p_active: false }),
    till.client.rpc("update_staff_terms", { ...me, p_supervisor: ids.manager }),
  ];
  for (const { error } of await Promise.all(deeds)) expect(error?.message).toMatch("Somebody else");
  await back.sql("update memberships set role = 'waiter' where user_id = $1", [ids.waiter]);
});

test("a boss opens no restaurant in a colleague's name, and chooses PINs in his own", async () => {
  const extras = "update memberships set extra_perms = $2 where user_id = $1";
  await back.sql(extras, [ids.manager, ["settings"]]);
  const till = await terminalOf("owner");
  await handTo(till, "manager");
  // The token is the owner's and the manager has the extra right to settings, yet neither lets him
  // found a restaurant here.
  const { error } = await till.client.rpc("create_restaurant", { p_name: "Second" });
  expect(error?.code).toBe("42501");
  const p_user_id = await back.userId("cashier-corner");
  const pin = { p_restaurant_id: place.id, p_user_id, p_pin: "8642" };
  await till.client.rpc("set_staff_pin", pin).throwOnError();
  const chosen = await back.sql("select set_by from staff_pins where user_id = $1", [p_user_id]);
  // The signature is the manager's, though the request came with the owner's token.
  expect(chosen).toEqual([{ set_by: ids.manager }]);
  await back.sql(extras, [ids.manager, []]);
});

test("a sign-in that has ended becomes nobody's own while its token still runs, as a Supabase's does", async () => {
  // The first two are bare ids for which no session is entered, as if those sign-ins had ended.
  // What they left behind is written into the two tables below.
  const [handed, locked, next] = [
    crypto.randomUUID(),
    crypto.randomUUID(),
    await terminalOf("owner"),
  ];
  const left = { handed, locked };
  await back.sql(
    "insert into terminal_people (session_id, user_id, person_id, restaurant_id) values ($1, $2, $3, $4)",
    [handed, ids.owner, ids.waiter, place.id],
  );
  await back.sql(
    "insert into terminal_locks (session_id, user_id, locked_user, restaurant_id) values ($1, $2, '{}', $3)",
    [locked, ids.owner, place.id],
  );
  // Another till of the account is locked and handed on meanwhile.
  await lock(next);
  await handTo(next, "waiter");
  for (const [how, session_id] of Object.entries(left)) {
    // Sets the claims by hand, as the API does for a request with a token. The last argument,
    // true, keeps them to this one statement, so the second round doesn't start with the first
    // one's claims.
    const claims = JSON.stringify({ sub: ids.owner, session_id });
    const [till] = await back.sql(
      "select is_own_terminal() as own from set_config('request.jwt.claims', $1, true)",
      [claims],
    );
    expect(till, how).toEqual({ own: false });
  }
});

test("behind a lock nobody changes how the account's screens look", async () => {
  const till = await terminalOf("owner");
  // Leaves errors in the answer instead of throwing, since the same call has to succeed before the
  // lock and fail behind it.
  const save = () => till.client.rpc("save_preferences", { p_patch: { theme: "dark" } });
  expect((await save()).error).toBeNull();
  await lock(till);
  expect((await save()).error?.code).toBe("42501");
});

test("points that a manager gives at the owner's till stand in the ledger as his", async () => {
  // A new customer has no other entries in the ledger, so the query at the end finds exactly the
  // one from this test.
  const guest = await place.insert("customers", { name: "Ann", phone: "9820012345" });
  const till = await terminalOf("owner");
  await handTo(till, "manager");
  await till.client
    .rpc("adjust_points", { p_customer: guest, p_delta: 5, p_reason: "Sorry" })
    .throwOnError();
  const given = await back.sql("select created_by from loyalty_ledger where customer_id = $1", [
    guest,
  ]);
  expect(given).toEqual([{ created_by: ids.manager }]);
});

test("what is written down at the owner's till is signed by whoever stands there, whatever the page sends", async () => {
  const till = await terminalOf("owner");
  await handTo(till, "waiter");
  const party = { restaurant_id: place.id, guest_name: "Ann", party_size: 2 };
  const register = till.client.from("entry_register");
  // The page claims that the owner wrote this. The row is accepted, but the database puts the
  // waiter's id in place of the one sent.
  const { data } = await register
    .insert({ ...party, created_by: ids.owner })
    .select()
    .single();
  expect(data).toMatchObject({ created_by: ids.waiter });
  // The update goes through as well, and still the name stays: a signature can't be passed on to a
  // colleague afterwards.
  const blame = await register.update({ created_by: ids.manager }).eq("id", data.id).select();
  expect(blame.data).toMatchObject([{ created_by: ids.waiter }]);

  const table_id = await place.table("Window");
  const call = await place.insert("service_calls", { table_id, reason: "bill" });
  // The same rule for a column that is filled on an update: the manager is sent, the waiter is
  // stored.
  const answer = { status: "done", handled_by: ids.manager };
  const rows = till.client.from("service_calls").update(answer).eq("id", call).select();
  expect((await rows).data).toMatchObject([{ handled_by: ids.waiter }]);
});

test("a waiter reports an issue at a colleague's till, in his own name and with his own role", async () => {
  const till = await terminalOf("cashier");
  await handTo(till, "waiter");
  const restaurant_id = place.id;
  // Here user_id is the waiter's own and is kept as sent, although the token belongs to the
  // cashier.
  const lamp = { restaurant_id, user_id: ids.waiter, report_type: "maintenance", title: "Lamp" };
  const { data } = await till.client.from("staff_incident_reports").insert(lamp).select();
  expect(data).toMatchObject([lamp]);

  const owners = await terminalOf("owner");
  await handTo(owners, "waiter");
  // Sent with the owner's id, name and address, this request would read as if he had asked for the
  // password. The stored name, address and role are those of the waiter at the till.
  const wish = { restaurant_id, reporter_id: ids.owner, subject: "Send me a new password" };
  const named = { reporter_name: "owner-corner", reporter_email: "owner-corner@test.local" };
  const rows = owners.client.from("support_tickets").insert({ ...wish, ...named });
  expect((await rows.select().single()).data).toMatchObject({
    reporter_role: "waiter",
    reporter_name: "waiter-corner",
    reporter_email: "waiter-corner@test.local",
  });
});
