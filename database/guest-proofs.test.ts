/*
 * Plays the guest pages at two restaurants, the house and the den, and checks that nothing done at
 * the den opens or changes a guest's record at the house. Before each test a new guest with 800
 * points is added to the house and the den's mail goes back to the platform's server. A test signs
 * in with enter, proves contacts with pages.enterCode, and hands the contacts and sessions it
 * gained to loot, which tries them at the house. The last two tests write rows as they stood
 * before a migration and then run its SQL.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { readSchema } from "./files";
import { openGuestPages, type Session, SMS } from "./sample-guests";
import { sampleRestaurant } from "./sample-restaurant";

// The den's owner has an SMS service and a mail server of his own, and reads what they carry. He wants the points that a
// guest has at the house, where he has no business.
type Place = Awaited<ReturnType<typeof sampleRestaurant>>;
let pages: Awaited<ReturnType<typeof openGuestPages>>;
let house: Place;
let den: Place;
let rosa: { phone: string; email: string; record: string };
let guests = 0;
const HIS = "thiefs-own";
const OWN_MAIL = { provider: "custom", host: "mail.thief.test", username: "x", password: "x" };

beforeAll(async () => {
  pages = await openGuestPages();
  house = await sampleRestaurant(pages.back, "House", SMS);
  den = await sampleRestaurant(pages.back, "Den", { ...SMS, smtp: OWN_MAIL });
});
afterAll(() => pages.back.close());
beforeEach(async () => {
  // The database is shared, so rows in guest_tries would otherwise carry over from one test into
  // the next.
  await pages.back.sql("delete from guest_tries");
  await mailBy("platform");
  guests++;
  const contacts = { phone: `98200 1${1000 + guests}`, email: `rosa${guests}@mail.test` };
  const record = await house.insert("customers", { name: "Rosa", ...contacts, points: 800 });
  rosa = { ...contacts, record };
});

/**
 * The || operator replaces the smtp key as a whole and leaves the den's other settings as they
 * are. Tests switch servers between the sending of a code and its use.
 */
const mailBy = (server: "platform" | "own") =>
  pages.back.sql("update restaurants set settings = settings || $2 where id = $1", [
    den.id,
    JSON.stringify({ smtp: server === "own" ? OWN_MAIL : { provider: "platform" } }),
  ]);
/**
 * Without a password the session is not proven yet, so callers go on to enterCode with it.
 */
const enter = async (place: Place, contact: string, password = "") =>
  pages.sessionOf(await pages.logIn(place, contact, password));
const his = (what: string) => `${what}${guests}@thief.test`;
/**
 * Sent along with a code, this sets the account's password in the same step.
 */
const chooses = (p_new_password: string) => ({ p_new_password });

/** What he gets at the house with any contact and his password, and what his phones there show by now. */
async function loot(contacts: string[], sessions: Session[] = []) {
  const found: string[] = [];
  // Her own phone and address are tried on each call, so loot([]) is a real check too.
  for (const contact of [rosa.phone, rosa.email, ...contacts]) {
    for (const password of ["", HIS]) {
      const { customer } = await pages.logIn(house, contact, password);
      if (customer) sessions.push(pages.sessionOf({ customer }));
    }
  }
  for (const session of sessions) {
    const { customer } = await pages.ask("customer_get_session", session);
    // An unproven session may exist, so having one isn't loot. It counts when it is proven and
    // shows at least her 800 points. The names are collected so that a failure tells whose record
    // was opened.
    if (customer?.is_proven && Number(customer.points) >= 800) found.push(String(customer.name));
  }
  // Reading isn't the only harm: her contacts and points must also be as beforeEach wrote them.
  const [kept] = await pages.back.sql("select phone, email, points from customers where id = $1", [
    rosa.record,
  ]);
  expect(kept).toEqual({ phone: rosa.phone, email: rosa.email, points: 800 });
  return found;
}

test("her number beside his address opens nothing elsewhere, whatever he proves afterwards", async () => {
  // insert gives back the new record's id, which is truthy, so the && passes the address on once
  // the row is there.
  const session = await enter(
    den,
    (await den.insert("customers", { name: "I", email: his("a") })) && his("a"),
  );
  await pages.enterCode(session, his("a"), undefined, chooses(HIS));
  // With the contact as third argument too, the account takes it on as a new one. Without it, the
  // code proves the contact that the session was entered with.
  await pages.enterCode(session, rosa.phone, rosa.phone);
  const next = await enter(den, his("a"), HIS);
  await pages.enterCode(next, his("b"), his("b"));
  // Both sessions are handed over, the one from before the second login and the one after, since
  // either could have gained something from the later proof.
  expect(await loot([his("a"), his("b")], [session, next])).toEqual([]);
  // She comes as she always did.
  const own = await enter(house, rosa.phone);
  expect((await pages.enterCode(own, rosa.phone)).customer).toMatchObject({ name: "Rosa" });
});

test("his number beside hers changes no record elsewhere", async () => {
  // Her phone signs in before anything happens at the den, so that the last check can tell whether
  // it stayed signed in.
  const hers = await enter(house, rosa.phone);
  await pages.enterCode(hers, rosa.phone);
  await den.insert("customers", { name: "Rosa", phone: rosa.phone });
  const session = await enter(den, rosa.phone);
  await pages.enterCode(session, rosa.phone);
  const number = `98300 1${1000 + guests}`;
  // At the den the new number does replace hers. Without this check, an unchanged record at the
  // house could just mean that nothing had happened.
  expect((await pages.enterCode(session, number, number)).customer).toMatchObject({
    phone: number,
  });
  expect(await loot([number], [session])).toEqual([]);
  expect((await pages.ask("customer_get_session", hers)).customer).toMatchObject({ name: "Rosa" });
});

test("a number abroad that ends like hers brings him no code, at her house or where her points count, too", async () => {
  // The ten digits after +7 are exactly hers, so a comparison of the last digits alone would take
  // the two numbers for one.
  const abroad = `+7 ${rosa.phone}`;
  // Used with toEqual, so an answer that carried a customer beside the message would fail.
  const refusal = { message: expect.stringContaining("another country's code") };
  const sister = await sampleRestaurant(pages.back, `Sister ${guests}`, SMS);
  const asRosa = await enter(house, abroad);
  expect(await pages.enterCode(asRosa, abroad)).toEqual(refusal);
  // Nor as the second contact of an account of his own.
  await house.insert("customers", { name: "I", email: his("a") });
  const own = await enter(house, his("a"));
  await pages.enterCode(own, his("a"));
  expect(await pages.enterCode(own, abroad, abroad)).toEqual(refusal);

  // The programme makes points of the house count at the sister, so the refusal has to hold there
  // as well.
  await pages.back.sql(
    "insert into platform_reward_programs (name, participating_restaurant_ids) values ('Pass', $1)",
    [[house.id, sister.id]],
  );
  await enter(house, rosa.phone);
  const next = await enter(sister, abroad);
  expect(await pages.enterCode(next, abroad)).toEqual(refusal);
  expect(await loot([abroad], [asRosa, own, next])).toEqual([]);
  // Left in place, the programme would tie the house to this sister in the tests that follow.
  await pages.back.sql("delete from platform_reward_programs");

  // However she writes it, hers comes.
  const typed = `0091 ${rosa.phone}`;
  // 0091 is the same country code as +91, dialled with zeros instead of the plus, so this is her
  // number and not one abroad.
  const { customer } = await pages.enterCode(await enter(house, typed), typed);
  expect(customer).toMatchObject({ name: "Rosa" });
});

test("a friend whose number abroad ends like hers came later, whatever a waiter writes of him", async () => {
  const abroad = `+7 ${rosa.phone}`;
  const customers = (await house.as("waiter")).from("customers");
  // Sorted by these dates, the friend would come before her both as the oldest record and as the
  // latest visitor.
  const times = { created_at: "2001-01-01", last_visit_at: "2099-01-01" };
  const friend = { restaurant_id: house.id, name: "I", phone: abroad, email: rosa.email, ...times };
  const added = await customers.insert(friend).select("id").single().throwOnError();
  // The dates are written once with the insert and once by an update, so it isn't enough for one
  // of the two ways to ignore them.
  await customers.update(times).eq("id", added.data.id).throwOnError();
  // This record is dated 2020 but gets the number abroad only below. Its age must not pass for the
  // age of its claim to that number.
  const older = { name: "Old friend", created_at: "2020-01-01", phone: "98300 11111" };
  const known = await house.insert("customers", older);
  await customers
    .update({ phone: abroad, ...times })
    .eq("id", known)
    .throwOnError();
  const asRosa = await enter(house, abroad);
  expect(await pages.enterCode(asRosa, abroad)).toEqual({ message: expect.any(String) });
  expect(await loot([abroad], [asRosa])).toEqual([]);
  // The friend's record holds her email too, so both contacts are checked, and by record id.
  for (const contact of [rosa.phone, rosa.email]) {
    const { customer } = await pages.enterCode(await enter(house, contact), contact);
    expect(customer).toMatchObject({ id: rosa.record, name: "Rosa" });
  }
});

test("her address beside his own number opens nothing by his password", async () => {
  const waiter = await house.as("waiter");
  const own = `98300 5${1000 + guests}`;
  // The waiter typed both contacts, so neither is proven yet. The code below proves the phone
  // alone, and the address stays a mere claim.
  const p_guest = { id: crypto.randomUUID(), name: "I", phone: own, email: rosa.email };
  await waiter.rpc("register_guest", { p_restaurant_id: house.id, p_guest }).throwOnError();
  const session = await enter(house, own);
  expect((await pages.enterCode(session, own, undefined, chooses(HIS))).customer).toMatchObject({
    is_proven: true,
  });
  expect(await loot([], [])).toEqual([]);
  // Nor does he change hers with it.
  const hers = await enter(house, rosa.email);
  await pages.enterCode(hers, rosa.email, undefined, chooses("monsoon-24"));
  const next = await enter(house, own, HIS);
  const profile = { p_name: "I", p_phone: own, p_email: rosa.email, p_new_password: HIS };
  // The answer isn't looked at. What counts is that her password still opens her own record by
  // both contacts afterwards.
  await pages.ask("customer_update_profile", { ...next, ...profile });
  for (const contact of [rosa.phone, rosa.email]) {
    const { customer } = await pages.logIn(house, contact, "monsoon-24");
    expect(customer, contact).toMatchObject({ id: rosa.record, is_proven: true });
  }
});

test("a code that his server has carried stays his when the platform sends the next", async () => {
  await pages.logIn(house, rosa.email);
  const hers = await enter(house, rosa.email);
  await pages.enterCode(hers, rosa.email, undefined, chooses("monsoon-24"));

  await mailBy("own");
  // The login may not know her address at the den. Then he joins with it, so that he holds a
  // session there either way.
  const session = await enter(den, rosa.email).then(async (known) =>
    known.p_customer_id
      ? known
      : pages.sessionOf(
          await pages.ask("customer_express_join", {
            p_restaurant_id: den.id,
            p_name: "I",
            p_contact: rosa.email,
          }),
        ),
  );
  // The order matters: the code is sent and read while his server carries the mail, and entered
  // once the platform's is back. What it proves must depend on how it travelled, not on the
  // setting at the time of entry.
  await pages.ask("customer_request_code", session);
  const code = await pages.lastCode(rosa.email);
  await mailBy("platform");
  await pages.ask("customer_confirm_code", { ...session, p_code: code, p_new_password: HIS });
  expect(await loot([], [session])).toEqual([]);

  // Nor by the page for a forgotten password.
  await mailBy("own");
  await pages.ask("customer_forgot_password", { p_restaurant_id: den.id, p_email: rosa.email });
  const p_token = await pages.lastCode(rosa.email);
  await mailBy("platform");
  const reset = { p_email: rosa.email, p_token, p_new_password: HIS };
  // The token was sent for the den, and is tried at the house as well as where it belongs.
  await pages.ask("customer_reset_password", { ...reset, p_restaurant_id: house.id });
  await pages.ask("customer_reset_password", { ...reset, p_restaurant_id: den.id });
  expect(await loot([], [session])).toEqual([]);

  // Her password and her phone stay signed in where they were, and his opens his own restaurant alone.
  const { customer } = await pages.ask("customer_get_session", hers);
  expect(customer).toMatchObject({ name: "Rosa", is_proven: true });
  // Her password opens the den too, and so does his below. Two passwords are valid there for one
  // address, and neither may push out the other.
  for (const place of [house, den]) {
    expect((await pages.logIn(place, rosa.email, "monsoon-24")).customer?.is_proven).toBe(true);
  }
  expect((await pages.logIn(den, rosa.email, HIS)).customer?.is_proven).toBe(true);
});

test("a code shows the contact that it was sent to, and no other that has taken its place since", async () => {
  await den.insert("customers", { name: "I", email: his("a") });
  const number = `98300 2${1000 + guests}`;
  // Two phones of one account at his restaurant, where his mail server says that anything is his.
  await mailBy("own");
  const first = await enter(den, his("a"));
  await pages.enterCode(first, his("a"), undefined, chooses(HIS));
  await pages.enterCode(first, number, number);
  const second = await enter(den, his("a"), HIS);
  await mailBy("platform");
  // These reach his address by the platform's mail, and then her address stands where his was.
  await pages.ask("customer_request_code", second);
  // Code and token are kept back unused, while the account's address changes under them.
  const code = await pages.lastCode(his("a"));
  await pages.ask("customer_forgot_password", { p_restaurant_id: den.id, p_email: his("a") });
  const p_token = await pages.lastCode(his("a"));
  await mailBy("own");
  expect((await pages.enterCode(first, rosa.email, rosa.email)).customer).toMatchObject({
    email: rosa.email,
  });
  await mailBy("platform");
  // Without the phone, her address would be the account's one contact, and the waiting code would
  // seem to speak for it.
  const profile = { p_name: "I", p_phone: null, p_email: rosa.email };
  await pages.ask("customer_update_profile", { ...second, ...profile });
  await pages.ask("customer_confirm_code", { ...second, p_code: code, p_new_password: HIS });
  // The token went to his address but is handed in with hers.
  const reset = { p_email: rosa.email, p_token, p_new_password: HIS };
  await pages.ask("customer_reset_password", { ...reset, p_restaurant_id: den.id });
  expect(await loot([his("a"), number], [first, second])).toEqual([]);
});

test("who had an account before the update goes on with what he had proven", async () => {
  const update = readSchema().migrations.find(({ name }) =>
    name.endsWith("_guests_own_accounts.sql"),
  );
  const [mail, phone, older] = [`ana${guests}@mail.test`, "98400 20001", "98400 20002"];
  const records = Object.fromEntries(
    await Promise.all(
      [mail, phone, older].map(async (contact) => {
        const known = contact.includes("@") ? { email: contact } : { phone: contact };
        return [contact, await house.insert("customers", { name: contact, ...known })];
      }),
    ),
  );
  // Writes an account directly, with its password marked as proven. phone_key is the phone without
  // spaces, 9840020001 for "98400 20001". Cost 4 is the lowest that bcrypt takes and keeps the
  // hashing quick.
  const account = async (row: Record<string, unknown>, password = "monsoon-24") => {
    const [made] = await pages.back.sql<{ id: string }>(
      `insert into guest_accounts (phone, phone_key, email, password_restaurant_id, password_hash, is_password_proven)
      values ($1, replace($1, ' ', ''), $2, $3, extensions.crypt($4, extensions.gen_salt('bf', 4)), true) returning id`,
      [row.phone, row.email, row.word, password],
    );
    return made?.id;
  };
  // The table holds only the SHA-256 hash of a token, so the plain token is returned for the page
  // calls. Place and phone are part of it to keep tokens apart.
  const signIn = async (place: Place, id: string | undefined, record: unknown, phone: string) => {
    const p_session_token = `token ${place.id} ${phone}`;
    await place.insert("guest_sessions", {
      token_hash: new Uint8Array(
        await crypto.subtle.digest("SHA-256", new TextEncoder().encode(p_session_token)),
      ),
      account_id: id,
      customer_id: record,
      typed: JSON.stringify({ phone }),
      proven_at: new Date(),
    });
    return { p_customer_id: String(record), p_session_token };
  };
  await account({ email: mail });
  await account({ phone, word: house.id });
  // The first release knew no difference: the oldest phone has chosen the password.
  const first = await account({ phone: older });
  const kept = await signIn(house, first, records[older], older);
  // And the den's owner had been faster: her number stands beside his address.
  const stolen = await account({ phone: rosa.phone, email: his("a") }, HIS);
  const session = await signIn(house, stolen, rosa.record, rosa.phone);

  // Run twice because the update must be repeatable: what is checked below has to hold after the
  // second run too.
  for (const _ of ["first", "second"]) await pages.back.database.exec(update?.sql ?? "");
  // The account with an address keeps its password at the den as well. The two with a phone keep
  // it at the house alone, one by its password_restaurant_id and the other by its session there.
  for (const [contact, isKnownAtDen] of [
    [mail, true],
    [phone, false],
    [older, false],
  ] as const) {
    const { customer } = await pages.logIn(house, contact, "monsoon-24");
    expect(customer, contact).toMatchObject({ id: records[contact], is_proven: true });
    const there = await pages.logIn(den, contact, "monsoon-24");
    // False and not undefined: the den still answers with a customer, but with one who isn't
    // proven.
    expect(there.customer?.is_proven, contact).toBe(isKnownAtDen);
  }
  expect((await pages.ask("customer_get_session", kept)).customer).toMatchObject({
    is_proven: true,
  });
  expect((await pages.logIn(den, his("a"), HIS)).customer).toMatchObject({ is_proven: true });
  expect(await loot([his("a")], [session])).toEqual([]);
  const own = await enter(house, rosa.phone);
  expect((await pages.enterCode(own, rosa.phone)).customer).toMatchObject({ name: "Rosa" });
});

test("what lay under numbers that guests had given up before the update is theirs again", async () => {
  const update = readSchema().migrations.find(({ name }) =>
    name.endsWith("_points_under_old_numbers.sql"),
  );
  const club = await Promise.all(
    ["Old Club", "Old Sister"].map((name) => sampleRestaurant(pages.back, name, SMS)),
  );
  const [one, two] = club as [Place, Place];
  await pages.back.sql(
    "insert into platform_reward_programs (name, participating_restaurant_ids) values ('Old', $1)",
    [club.map(({ id }) => id)],
  );
  for (const place of club) {
    const rules = { p_restaurant: place.id };
    const manager = await place.as("manager");
    await manager.rpc("get_active_restaurant_loyalty", rules).throwOnError();
  }
  const [old, next] = ["98500 30001", "98500 30002"];
  const records = [
    await one.insert("customers", { name: "Ben", phone: next, points: 700 }),
    await two.insert("customers", { name: "Ben", phone: next }),
  ];
  // Puts the balance back under the old number, 9850030001, while the customer row already has the
  // new one. This is the state that the update has to mend.
  await pages.back.sql(
    `update loyalty_balances set guest = $2
    where id = (select balance_id from customers where id = $1)`,
    [records[0], old.replace(" ", "")],
  );
  // No login in this test uses a password, so password_hash needn't be a real hash.
  await pages.back.sql(
    `insert into guest_accounts (kept_by, phone, phone_key, password_hash, is_password_proven)
    values ($1, $2, replace($2, ' ', ''), 'his', true)`,
    [one.id, old],
  );
  for (const _ of ["first", "second"]) await pages.back.database.exec(update?.sql ?? "");
  const kept = await pages.back.sql("select points from customers where id = any ($1)", [records]);
  // Both records show the one balance of 700, though 700 was given to the first alone. The second
  // run must not add it again.
  expect(kept).toEqual([{ points: 700 }, { points: 700 }]);
  // Its next owner is a new guest.
  expect((await pages.logIn(one, old)).message).toMatch(/^We don't know this contact yet/);
  const joining = { p_restaurant_id: one.id, p_name: "Ian", p_contact: old };
  const ian = pages.sessionOf(await pages.ask("customer_express_join", joining));
  const { customer } = await pages.enterCode(ian, old);
  // Whoever takes over the number starts with 50 points and gets nothing of the 700.
  expect(customer).toMatchObject({ name: "Ian", points: 50, is_proven: true });
  await pages.back.sql("delete from platform_reward_programs");
});
