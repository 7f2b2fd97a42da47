/*
 * Runs guest-portal functions on a real test backend and compares what a guest sees or may change
 * before and after a contact is proven. A typical test inserts records as staff, logs a guest in
 * at a restaurant, turns the answer into a session, types the code that was sent, and then reads
 * or saves with that session. One backend and two restaurants are opened once and shared by the
 * tests, so rows stay from test to test and the tests use different phone numbers. Refusals by
 * guest functions come back as a message in the answer, while staff calls and plain SQL throw.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import type { TestBackend } from "../backend/testing";
import { openGuestPages, type Session, SMS } from "./sample-guests";
import { sampleRestaurant } from "./sample-restaurant";

/**
 * Taken from what the helpers resolve to, so a change in a helper shows up here as a type error
 * instead of a stale copy.
 */
type Place = Awaited<ReturnType<typeof sampleRestaurant>>;
type Pages = Awaited<ReturnType<typeof openGuestPages>>;
/**
 * Rows stay loosely typed because the tests match only parts of them. The message is optional: it
 * is there when the call was refused, and the lists can't be relied on then.
 */
type Portal = Record<"orders" | "ledger" | "coupons" | "offers", Record<string, unknown>[]> & {
  customer: object;
  loyalty: object;
  message?: string;
};

/**
 * Filled before the first test and shared by all of them. Nothing may read these while the file is
 * still loading, only inside a test or a function that a test calls.
 */
let back: TestBackend;
let ask: Pages["ask"];
let logIn: Pages["logIn"];
let sessionOf: Pages["sessionOf"];
let lastCode: Pages["lastCode"];
let enterCode: Pages["enterCode"];
let house: Place;
/**
 * The second restaurant, for checking what a step at the first one does or doesn't change
 * elsewhere.
 */
let far: Place;

beforeAll(async () => {
  // The outer parentheses are needed: a statement that starts with a brace would be read as a
  // block, not as an assignment to the variables above. This has to finish before the restaurants
  // are made, since both are created in this backend.
  ({ back, ask, logIn, sessionOf, lastCode, enterCode } = await openGuestPages());
  house = await sampleRestaurant(back, "Corner House", SMS);
  far = await sampleRestaurant(back, "Far House", SMS);
});
// The backend outlives each test, so without this the rows that one test leaves in this table
// would still be there for the next.
beforeEach(() => back.sql("delete from guest_tries"));
afterAll(() => back.close());

/**
 * A refused session doesn't throw here; its answer carries a message, which the tests compare.
 */
const portal = (session: Session) => ask<Portal>("customer_get_portal_data", session);
/**
 * The name comes before the profile, so a profile may replace it; otherwise an accepted save
 * renames the guest to Mira. A contact that the profile leaves out counts as taken out: saving
 * only a confirmed address sets the phone to null.
 */
const save = (session: Session, profile: object) =>
  ask("customer_update_profile", { ...session, p_name: "Mira", ...profile });
/**
 * Brings an order to the state in which it earns points: order, dish, item, then payment by a
 * cashier. One Thali at 300 earns 15 points, a number that several tests add up. It returns the
 * order's id.
 */
async function paidOrder(place: Place, customer_id: string) {
  const order = await place.insert("orders", { customer_id });
  const menu_item_id = await place.dish("Thali", 300);
  await place.insert("order_items", { order_id: order, menu_item_id });
  // The item is inserted without a quantity and counts as one, so 300 pays the whole bill. A
  // changed dish price has to be changed here too.
  const payment = { p_order: order, p_method: "cash", p_amount: 300 };
  // The client reports a refused call in its result. Without throwOnError an unpaid order would
  // pass unnoticed and the points would be missing much later.
  await (await place.as("cashier")).rpc("pay_order", payment).throwOnError();
  return order;
}

test("a code by mail opens what is on file, and nothing before it does", async () => {
  const email = "mira@mail.test";
  const id = await house.insert("customers", { name: "Mira", email, birthday: "1990-02-03" });
  const order = await paidOrder(house, id);
  // The coupon belongs to the restaurant, not to a guest, which is why it shows even before the
  // code is typed.
  await house.insert("coupons", { code: "TEN", value: 10 });
  const session = sessionOf(await logIn(house, email));
  // The session already points at Mira's record, and her paid order has earned points, yet the
  // answer holds a neutral name, zero points, an empty birthday and empty lists.
  expect(await portal(session)).toMatchObject({
    customer: { name: "Guest", points: 0, birthday: "" },
    orders: [],
    ledger: [],
    coupons: [{ code: "TEN" }],
  });
  // Even an address equal to the one on file is refused, so the answer doesn't turn into a way of
  // changing an unproven record.
  expect((await save(session, { p_email: email })).message).toMatch(/^First show that/);

  expect((await enterCode(session, email)).customer).toMatchObject({ is_proven: true });
  // The same session now shows the record; no second login is needed. The bill of 300 gave 15
  // points, and the ledger holds exactly that one entry.
  expect(await portal(session)).toMatchObject({
    customer: { name: "Mira", points: 15, birthday: "1990-02-03" },
    loyalty: { enabled: true, worth: 15 },
    orders: [{ id: order, status: "paid", total: 300, items: [{ qty: 1, name: "Thali" }] }],
    ledger: [{ delta: 15 }],
  });
  // Ordered at the store, and not confirmed yet; what a waiter types at a table is nobody's order until he sends it.
  const menu_item_id = await house.dish("Kulfi", 90);
  for (const channel of ["direct_online", "dine_in"]) {
    const waiting = await house.insert("orders", { customer_id: id, channel });
    await house.insert("order_items", { order_id: waiting, menu_item_id });
  }
  // An array given to toMatchObject has to have the same length, so these two entries also show
  // that the dine-in order is left out. The waiting order comes before the older, paid one.
  expect(await portal(session)).toMatchObject({
    orders: [{ total: 90, items: [{ qty: 1, name: "Kulfi" }] }, { id: order }],
  });
  // The spread keeps the right customer id and only the token is replaced, so this shows that
  // knowing an id is not enough for reading or for saving.
  const stranger = { ...session, p_session_token: "guessed" };
  expect((await portal(stranger)).message).toMatch("log in");
  expect((await save(stranger, { p_email: email })).message).toMatch("log in");
});

test("a new number counts once its code was typed, at the restaurant that has sent it", async () => {
  const [old, next] = ["98200 00001", "98200 00002"];
  // Omar is on file only at the far restaurant. Logging in with the same number at the other one
  // gives him a separate record there, and the test follows both.
  const elsewhere = await far.insert("customers", { name: "Omar", phone: old });
  const there = sessionOf(await logIn(far, old));
  await enterCode(there, old);
  const here = sessionOf(await logIn(house, old));
  await enterCode(here, old);

  const profile = { p_phone: next, p_gender: "male", p_dob: "1980-05-06" };
  // The gender is stored at once, but the number waits: the answer names the new one as
  // unconfirmed while the record keeps the old one.
  const saved = await save(here, profile);
  expect(saved).toMatchObject({ unconfirmed: next, customer: { phone: old, gender: "male" } });
  const wrong = await ask("customer_confirm_code", { ...here, p_code: "000000" });
  expect(wrong.message).toBe("This code is wrong or too old.");
  // The third argument is given where the contact isn't on the session's record yet. Confirming it
  // replaces the old number.
  expect((await enterCode(here, next, next)).customer).toMatchObject({ phone: next });
  // The same profile as before: now that the number is on the record, nothing is left to confirm.
  expect(await save(here, profile)).not.toHaveProperty("unconfirmed");
  // The new number leads to the same record here, while the far restaurant still finds Omar's own
  // record under the old one. A code sent by one restaurant moves the number only there.
  expect((await logIn(house, next)).customer?.id).toBe(here.p_customer_id);
  expect((await logIn(far, old)).customer?.id).toBe(elsewhere);

  // Nobody takes out the contact by which he is found.
  expect((await save(here, { p_phone: null })).message).toMatch(/^Keep a phone number/);
  const mail = "omar@mail.test";
  // Leaving out the phone doesn't remove it yet, as the address still waits for its code. Only the
  // second save, after the code, takes the number out, so some proven contact remains at each
  // step.
  expect((await save(here, { p_email: mail })).unconfirmed).toBe(mail);
  await enterCode(here, mail, mail);
  expect((await save(here, { p_email: mail })).customer).toMatchObject({
    phone: null,
    email: mail,
  });
  expect((await logIn(house, mail)).customer?.id).toBe(here.p_customer_id);
});

test("a new address that the platform has written to counts at every restaurant", async () => {
  const [old, next] = ["ines@mail.test", "ines@new.test"];
  const elsewhere = await far.insert("customers", { name: "Ines", email: old });
  const there = sessionOf(await logIn(far, old));
  // A password can be chosen in the same step in which the code is typed.
  const chosen = { p_new_password: "monsoon-24" };
  expect((await enterCode(there, old, undefined, chosen)).customer).toMatchObject({ name: "Ines" });
  // The password chosen at the far restaurant is taken here too, though Ines has no record of her
  // own here yet. She can therefore add the new address without first typing a code for the old
  // one.
  const here = sessionOf(await logIn(house, old, "monsoon-24"));
  expect((await enterCode(here, next, next)).customer).toMatchObject({ email: next });
  // The change was made at one restaurant only. Both records have to answer to the new address
  // with the old password, each under its own id.
  for (const [place, id] of [
    [house, here.p_customer_id],
    [far, elsewhere],
  ] as const) {
    const { customer } = await logIn(place, next, "monsoon-24");
    expect(customer).toMatchObject({ id, is_proven: true });
  }
  // Whoever gets the old address some day finds nothing under it.
  const later = await logIn(far, old, "monsoon-24");
  expect(later.customer?.id).not.toBe(elsewhere);
});

test("restaurants learn from each other only what a guest has proven", async () => {
  const [phone, own, thief] = ["98200 00011", "lea@mail.test", "thief@mail.test"];
  const elsewhere = await (await sampleRestaurant(back, "Thief's House")).as("waiter");
  const till = await house.as("waiter");
  // Staff of one restaurant look up a guest whom another restaurant has told about. An unknown
  // guest gives an empty list, while a refused call throws.
  const find = async (p_query: string) =>
    (await till.rpc("lookup_global_guest", { p_query }).throwOnError()).data;
  // The same number is told twice with different addresses, first a wrong one and then her own.
  // Neither telling proves anything, so neither address may come back.
  for (const p_email of [thief, own]) {
    const told = { p_name: "Lea", p_phone: phone, p_email };
    await elsewhere.rpc("sync_global_guest_identity", told).throwOnError();
  }
  // All four come down to the same ten digits: spaces, dashes and brackets don't count, and +91,
  // 0091 or a leading 0 is dropped.
  const spellings = [phone, "+91 98200-00011", "0091 9820000011", "(098200) 00011"];
  for (const query of spellings) {
    // toEqual on a list of one demands exactly one row, so the two tellings haven't made two
    // guests.
    expect(await find(query)).toEqual([expect.objectContaining({ name: "Lea", email: null })]);
  }
  // Nor does an address lead to somebody's number.
  for (const query of [thief, thief.toUpperCase(), own]) expect(await find(query)).toEqual([]);

  // Now she proves the number and adds her address herself. The expectations below are the same as
  // before, since the number was proven only by a code from the restaurant's own service.
  const session = sessionOf(await logIn(far, phone));
  await enterCode(session, phone);
  await enterCode(session, own, own);
  // The code for her phone went out by that restaurant's own service, where its people can read it.
  expect(await find(phone)).toMatchObject([{ name: "Lea", email: null }]);
  for (const query of [own, thief]) expect(await find(query)).toEqual([]);
  const other = "leo@mail.test";
  const told = { p_name: "Leo", p_phone: null, p_email: other };
  await elsewhere.rpc("sync_global_guest_identity", told).throwOnError();
  // An address that was told without a number can be found by itself, whatever its case and the
  // spaces around it. The answer gives only a name beyond what the person asking has typed.
  expect(await find(` ${other.toUpperCase()} `)).toMatchObject([{ name: "Leo", email: other }]);
});

test("a restaurant that reads the codes it sends opens no guest's record elsewhere", async () => {
  const mail = { provider: "custom", host: "mail.thief.test", username: "x", password: "x" };
  // The settings for text messages are kept and a mail server of its own is added, so this
  // restaurant sends both kinds of code itself.
  const den = await sampleRestaurant(back, "Den", { ...SMS, smtp: mail });
  const [phone, email, own] = ["98200 00021", "rosa@mail.test", "den@mail.test"];
  // The record to protect, with 900 points, is at the other restaurant. The two records at Den
  // have the same contacts but are separate rows.
  const hers = await house.insert("customers", { name: "Rosa", phone, email, points: 900 });
  await den.insert("customers", { name: "Rosa", phone });
  await den.insert("customers", { name: "Rosa", email });
  const p_new_password = "thiefs-own";
  // Gives "hers" only if the login reaches her record and counts as proven. A refusal gives its
  // message and everything else "nothing", so expecting "nothing" also says that the password
  // wasn't turned down as a wrong one: the login went through and proved nothing.
  const opens = async (contact: string) => {
    const { customer, message } = await logIn(house, contact, p_new_password);
    return customer?.id === hers && customer.is_proven ? "hers" : (message ?? "nothing");
  };
  // Logs in at Den, asks for a code, reads it as the sender can, and sets a password with it. The
  // session comes back too, because the next step goes on with it.
  const stolen = async (contact: string) => {
    const session = sessionOf(await logIn(den, contact));
    await ask("customer_request_code", session);
    const p_code = await lastCode(contact);
    return [
      session,
      await ask("customer_confirm_code", { ...session, p_code, p_new_password }),
    ] as const;
  };
  // He sets a password with the code for her number,
  const [session, seen] = await stolen(phone);
  // At Den itself the code does count; what is tested is how far that reaches.
  expect(seen.customer).toMatchObject({ is_proven: true });
  expect(await opens(phone)).toBe("nothing");
  // and adds his own address to it, by which he asks for a code at her restaurant.
  expect((await enterCode(session, own, own)).customer).toMatchObject({ email: own });
  expect(await opens(phone)).toBe("nothing");
  // His own address may open something at her restaurant, but it has to be a different record from
  // hers.
  const there = await logIn(house, own, p_new_password);
  expect(there.customer?.id).not.toBe(hers);
  // He joins under her number with a password of his, and types the code.
  await back.sql("delete from guest_accounts");
  // The accounts are emptied just before, so registering starts without the one that the earlier
  // steps left under her number.
  const joining = { p_restaurant_id: den.id, p_name: "Rosa", p_phone: phone };
  const joined = sessionOf(
    await ask("customer_register", { ...joining, p_password: p_new_password }),
  );
  expect((await enterCode(joined, phone)).customer).toMatchObject({ is_proven: true });
  expect(await opens(phone)).toBe("nothing");
  // Or he has forgotten "her" password.
  await ask("customer_forgot_password", { p_restaurant_id: den.id, p_email: email });
  const reset = { p_email: email, p_token: await lastCode(email), p_new_password };
  // The order matters: the code is refused at the other restaurant first and accepted at Den
  // afterwards. So the refusal is about the place, not about a code that was wrong, old or used
  // up.
  expect(await ask("customer_reset_password", { ...reset, p_restaurant_id: house.id })).toEqual({
    message: "This code is wrong or too old.",
  });
  expect(await ask("customer_reset_password", { ...reset, p_restaurant_id: den.id })).toEqual({
    ok: true,
  });
  expect(await opens(email)).toBe("nothing");

  // A code that the platform was to send doesn't go out by his server after all.
  const use = (smtp: object) =>
    back.sql("update restaurants set settings = settings || $2 where id = $1", [
      den.id,
      JSON.stringify({ smtp }),
    ]);
  // The code has to be asked for while the platform is the sender, since the relay token comes
  // with that answer. The settings change back before anyone claims the job.
  await use({ provider: "platform" });
  const { relay_token } = await ask<{ relay_token: string }>("customer_forgot_password", {
    p_restaurant_id: den.id,
    p_email: email,
  });
  await use(mail);
  // The key has to match the one with which the query below signs the token. Otherwise the claim
  // could fail over its signature and never show the check of the settings.
  await back.sql("insert into platform_secrets values ('mail_relay', 'secret')");
  await expect(
    back.sql(
      "select claim_outbound_email_relay_job($1, encode(extensions.hmac($1, 'secret', 'sha256'), 'hex'))",
      [relay_token],
    ),
  ).rejects.toThrow("The e-mail settings have changed meanwhile");
});

test("two records of one guest become one, unless staff wrote the number into somebody's", async () => {
  const phone = "98600 00001";
  const email = "dev@mail.test";
  // One guest, two rows: this one is known by the address, the other by the phone. The first is
  // the one that has to survive.
  const mine = await house.insert("customers", { name: "Dev", email });
  const twin = await house.insert("customers", { name: "Dev K.", phone, gender: "male" });
  // A later version knows more about guests.
  await back.sql("alter table customers add column if not exists favourite_seat text");
  // The column is one that was added only in this test, so its value can survive only if the
  // merger carries over columns that it doesn't name.
  await back.sql("update customers set favourite_seat = 'window' where id = $1", [twin]);
  const order = await paidOrder(house, twin);
  await paidOrder(house, mine);
  const session = sessionOf(await logIn(house, email));
  await enterCode(session, email);
  // The number is on the twin's record, and saving alone merges nothing; it is the code sent to
  // that number that joins the two.
  expect((await save(session, { p_email: email, p_phone: phone })).unconfirmed).toBe(phone);
  // Each record had one paid order of 300, so 15 and 15 become 30, and the ledger below keeps both
  // entries.
  expect((await enterCode(session, phone, phone)).customer).toMatchObject({ phone, points: 30 });
  const { orders, ledger } = await portal(session);
  expect(orders.map(({ id }) => id)).toContain(order);
  expect(ledger.map(({ delta }) => delta)).toEqual([15, 15]);
  // A select without columns still returns one row for each match, so the empty list means that
  // the twin is gone.
  expect(await back.sql("select from customers where id = $1", [twin])).toEqual([]);
  // The survivor keeps its address and takes over from the twin what it lacked itself.
  const kept = "select email, gender, favourite_seat from customers where id = $1";
  expect(await back.sql(kept, [mine])).toEqual([
    { email, gender: "male", favourite_seat: "window" },
  ]);
  // Lists each table with a foreign key to customers for which the source of merge_guests has no
  // "update" followed by the table's name. A new table that refers to guests makes this fail with
  // its name until the merger moves its rows. The search is for that exact lower-case text, so the
  // function has to spell it the same way.
  const left = await back.sql(`select conrelid::regclass::text as name from pg_constraint, pg_proc
    where confrelid = 'customers'::regclass and proname = 'merge_guests' and position('update ' || conrelid::regclass in prosrc) = 0`);
  expect(left, "records of a guest that a merger would delete").toEqual([]);

  const regular = await house.insert("customers", { name: "Noor", phone: "98600 00002" });
  const waiters = "98600 00003";
  const waiter = await house.as("waiter");
  // Here a waiter, not the guest, writes the number into Noor's record. Dev then proves that he
  // holds it, yet the two records must not be merged, or he would get hers.
  await waiter.from("customers").update({ phone: waiters }).eq("id", regular).throwOnError();
  expect((await enterCode(session, waiters, waiters)).message).toMatch(/^This contact was written/);
});

test("of two records of one guest one welcome stays", async () => {
  // Sets the state of a welcome directly on the balance to which the guest's record points: when
  // it was given, and how many points are still waiting.
  const welcomed = (guest: string, waiting: number) =>
    back.sql(
      `update loyalty_balances set welcomed_at = now(), waiting = $2
      where id = (select balance_id from customers where id = $1)`,
      [guest, waiting],
    );
  // If the kept record was already welcomed, the other's 100 waiting points are a second welcome
  // and go: 0 stay. If it wasn't, they are the first and only one, and 100 stay and go on waiting.
  for (const isKnown of [true, false]) {
    const phone = isKnown ? "98650 00001" : "98650 00002";
    const kept = await house.insert("customers", { name: "Isa", phone });
    if (isKnown) await welcomed(kept, 0);
    const other = await house.insert("customers", { name: "Isa", phone: `${phone}9`, points: 100 });
    await welcomed(other, 100);
    // The first id is the record that stays, the second the one that is merged into it.
    await back.sql("select merge_guests($1, $2, null, null)", [kept, other]);
    // The points are kept on the guest's row and on the balance, and the two have to agree after a
    // merger.
    const balance = await back.sql(
      `select c.points, b.points as held, waiting, welcomed_at is not null as is_welcomed
      from customers c join loyalty_balances b on b.id = balance_id where c.id = $1`,
      [kept],
    );
    const points = isKnown ? 0 : 100;
    expect(balance).toEqual([{ points, held: points, waiting: points, is_welcomed: true }]);
  }
});

test("a number that a waiter has changed brings him no code, and a manager settles it for the guest", async () => {
  const [own, waiters] = ["98700 00001", "98700 00002"];
  const id = await house.insert("customers", { name: "Noor", phone: own, points: 900 });
  const noor = sessionOf(await logIn(house, own));
  await enterCode(noor, own);

  const waiter = await house.as("waiter");
  // Writes to the table as a waiter, without any code from the guest; such a change is what takes
  // the proof away.
  const write = (phone: string) =>
    waiter.from("customers").update({ phone }).eq("id", id).throwOnError();
  await write(waiters);
  const thief = sessionOf(await logIn(house, waiters));
  // The new number does lead to Noor's record, so it is the refused code alone that keeps her data
  // closed.
  expect(thief.p_customer_id).toBe(id);
  const refusal = { message: expect.stringMatching(/^Our staff have changed your phone/) };
  expect(await ask("customer_request_code", thief)).toEqual(refusal);
  // Writing the old number back doesn't undo it: the record remembers that staff have touched the
  // contact, not just which number it holds now.
  await write(own);
  expect(await ask("customer_request_code", thief)).toEqual(refusal);

  // Her phone was known here: it shows a number again, and a manager needs to type it once.
  const { customer } = await ask("customer_get_session", noor);
  expect(customer).toMatchObject({ name: "Guest", is_proven: false });
  // Her own device, proven before the change, has lost its proof as well and gets the same
  // refusal. All that it shows is a number for the desk.
  expect(await ask("customer_request_code", noor)).toEqual(refusal);
  const vouch = { p_restaurant_id: house.id, p_number: customer?.desk_number };
  // A waiter can vouch for a guest in other cases, but not after staff have changed the contact,
  // or one waiter could do both steps alone.
  expect((await waiter.rpc("vouch_for_guest", vouch)).error?.message).toMatch("a manager has to");
  await (await house.as("manager")).rpc("vouch_for_guest", vouch).throwOnError();
  const seen = await ask("customer_get_session", noor);
  expect(seen.customer).toMatchObject({ name: "Noor", points: 900, is_proven: true });
  // The manager vouched for the session whose desk number was typed. The other session on the same
  // record stays refused.
  expect(await ask("customer_request_code", thief)).toEqual(refusal);
  const next = sessionOf(await logIn(house, own));
  expect((await enterCode(next, own)).customer).toMatchObject({ name: "Noor", is_proven: true });
});

test("a guest whose number a manager has corrected logs in with it, and the old one's next owner reads nothing of her", async () => {
  const [old, now] = ["98700 00011", "98700 00012"];
  const id = await house.insert("customers", { name: "Lena", phone: old, points: 900 });
  const before = sessionOf(await logIn(house, old));
  await enterCode(before, old);
  // A second session under the old number that has not typed a code. It must end up like the
  // proven one once the number is corrected.
  const early = sessionOf(await logIn(house, old));
  const manager = await house.as("manager");
  await manager.from("customers").update({ phone: now }).eq("id", id).throwOnError();

  // Both sessions get the neutral view and see the number with which they logged in, not the new
  // one that the manager wrote.
  const strangers = { name: "Guest", points: 0, phone: old, is_proven: false };
  for (const phone of [before, early]) {
    const { customer } = await ask("customer_get_session", phone);
    expect(customer).toMatchObject({ ...strangers, has_old_contact: true });
    const { message } = await ask("customer_request_code", phone);
    expect(message).toMatch("Please log in again, with the one that you have now.");
  }
  // A manager's change, unlike a waiter's, lets the guest log in with the new number and get a
  // code for it; her 900 points are still there.
  const again = await logIn(house, now);
  expect(again.customer).toMatchObject({ is_proven: false, has_old_contact: false });
  const hers = await enterCode(sessionOf(again), now);
  expect(hers.customer).toMatchObject({ id, name: "Lena", points: 900, is_proven: true });

  const next = await ask("customer_express_join", {
    ...{ p_restaurant_id: house.id, p_name: "Tom", p_contact: old },
  });
  expect(next.customer).toMatchObject({ name: "Tom", has_old_contact: false });
  // The old number is free again: whoever joins with it gets a new record, and proving it doesn't
  // open Lena's.
  expect(next.customer?.id).not.toBe(id);
  const his = await enterCode(sessionOf(next), old);
  expect(his.customer).toMatchObject({ name: "Tom", is_proven: true });
  expect(his.customer?.points).not.toBe(900);
});

test("restaurants that share a program keep all points of a guest whose two records become one", async () => {
  const one = await sampleRestaurant(back, "Club One", SMS);
  const two = await sampleRestaurant(back, "Club Two");
  // One statement makes the program and enters both restaurants in it: the new id comes from the
  // first part and is paired with each element of the array. The welcome bonus is 0, so the points
  // below come only from what the test inserts.
  await back.sql(
    `with program as (insert into loyalty_programs (name, program_type, welcome_bonus_points)
      values ('Club', 'restaurant_group', 0) returning id)
    insert into loyalty_program_restaurants select id, r from program, unnest($1::uuid[]) r`,
    [[one.id, two.id]],
  );
  for (const place of [one, two]) {
    const rules = { p_restaurant: place.id };
    const manager = await place.as("manager");
    await manager.rpc("get_active_restaurant_loyalty", rules).throwOnError();
  }
  for (const [n, [known, adds, isKnownElsewhere]] of (
    [
      ["phone", "email", false],
      ["email", "phone", false],
      // What the other restaurant knows of her old contact stays there; the new one's points are hers.
      ["email", "phone", true],
    ] as const
  ).entries()) {
    const contact = { phone: `98800 0000${n}`, email: `uma${n}@mail.test` };
    await one.insert("customers", { name: "Uma", [known]: contact[known] });
    await one.insert("customers", { name: "Uma K.", [adds]: contact[adds], points: 300 });
    if (isKnownElsewhere) await two.insert("customers", { name: "U", [known]: contact[known] });
    const session = sessionOf(await logIn(one, contact[known]));
    await enterCode(session, contact[known]);
    const { customer } = await enterCode(session, contact[adds], contact[adds]);
    // The first record had no points, so 0 and 300 make 300. The ledger has to show them too, not
    // only the total.
    expect(customer).toMatchObject({ ...contact, points: 300 });
    expect((await portal(session)).ledger.map(({ delta }) => delta)).toContain(300);
  }
});

test("a new number leaves a guest the points of all restaurants that share a program", async () => {
  const one = await sampleRestaurant(back, "Ring One", SMS);
  const two = await sampleRestaurant(back, "Ring Two");
  // Points may be redeemed from 1 upwards and may cover the whole bill, so redeeming 100 on a bill
  // of 300 below meets neither limit.
  await back.sql(
    `with program as (insert into loyalty_programs (name, program_type, welcome_bonus_points, min_redeem, max_bill_discount_pct)
      values ('Ring', 'restaurant_group', 0, 1, 100) returning id)
    insert into loyalty_program_restaurants select id, r from program, unnest($1::uuid[]) r`,
    [[one.id, two.id]],
  );
  for (const place of [one, two]) {
    const rules = { p_restaurant: place.id };
    const manager = await place.as("manager");
    await manager.rpc("get_active_restaurant_loyalty", rules).throwOnError();
  }
  const [old, next, mail] = ["98900 00001", "98900 00002", "kim@mail.test"];
  const here = await one.insert("customers", { name: "Kim", phone: old, points: 800 });
  const there = await two.insert("customers", { name: "Kim", phone: old });
  // False sorts before true, so the record at the first restaurant comes first and the one at the
  // second comes last, whatever their ids are.
  const points = async () => {
    const rows = await back.sql(
      "select points from customers where id = any ($1) order by id = $2",
      [[here, there], there],
    );
    return rows.map((row) => row.points);
  };
  const session = sessionOf(await logIn(one, old));
  await enterCode(session, old);
  expect((await enterCode(session, next, next)).customer).toMatchObject({ points: 800 });
  await save(session, { p_phone: next });
  await enterCode(session, mail, mail);
  expect((await save(session, { p_email: mail })).customer).toMatchObject({ phone: null });
  // The second record was inserted without points, but within the program both show the same 800.
  // They still do, although the two records now have no contact in common.
  expect(await points()).toEqual([800, 800]);

  const order = await two.insert("orders", { customer_id: there });
  const menu_item_id = await two.dish("Thali", 300);
  await two.insert("order_items", { order_id: order, menu_item_id });
  const till = await two.as("cashier");
  await till.rpc("redeem_points", { p_order: order, p_points: 100 }).throwOnError();
  // Spending 100 at one restaurant leaves 800 - 100 = 700 at both, so there is one balance and not
  // two copies.
  expect(await points()).toEqual([700, 700]);
  // What somebody else has under the new number elsewhere is another matter.
  expect((await logIn(two, next)).customer?.id).not.toBe(there);
});

test("restaurants that share a program keep each guest's points with him, whatever becomes of his number", async () => {
  const one = await sampleRestaurant(back, "Pact One", SMS);
  const two = await sampleRestaurant(back, "Pact Two", SMS);
  await back.sql(
    `with program as (insert into loyalty_programs (name, program_type, welcome_bonus_points)
      values ('Pact', 'restaurant_group', 0) returning id)
    insert into loyalty_program_restaurants select id, r from program, unnest($1::uuid[]) r`,
    [[one.id, two.id]],
  );
  const managers = [await one.as("manager"), await two.as("manager")] as const;
  for (const [n, place] of [one, two].entries()) {
    const rules = { p_restaurant: place.id };
    await managers[n]?.rpc("get_active_restaurant_loyalty", rules).throwOnError();
  }
  const pointsOf = async (id: string) => {
    const [row] = await back.sql("select points from customers where id = $1", [id]);
    return row?.points;
  };
  const [old, next, mail] = ["98950 00001", "98950 00002", "ben@pact.test"];
  // He shows his new number at one of them, and tells the other's manager.
  const here = await one.insert("customers", { name: "Ben", phone: old, points: 800 });
  const there = await two.insert("customers", { name: "Ben", phone: old });
  const ben = sessionOf(await logIn(one, old));
  await enterCode(ben, old);
  // From here on the two restaurants know Ben by different numbers, which must not split his
  // points.
  await enterCode(ben, next, next);
  // Meanwhile the other one's code still reaches whom it knows by the old number.
  const known = sessionOf(await logIn(two, old));
  expect((await enterCode(known, old)).customer).toMatchObject({ id: there, points: 800 });
  await managers[1].from("customers").update({ phone: next }).eq("id", there).throwOnError();
  expect([await pointsOf(here), await pointsOf(there)]).toEqual([800, 800]);
  // The old number now belongs to somebody else. Proving it gives him a record with 0 points, not
  // the 800 that were once found under it.
  const ian = sessionOf(await logIn(two, old));
  expect((await enterCode(ian, old)).customer).toMatchObject({ points: 0, is_proven: true });

  // By a name of his own choice somebody gets no waiter to open another's points at the next restaurant.
  const posing = { p_restaurant_id: two.id, p_name: "Tom", p_contact: "98950 00003" };
  await one.insert("customers", { name: "Eva", phone: posing.p_contact, points: 500 });
  const { customer: tom } = await ask("customer_express_join", posing);
  const desk = { p_restaurant_id: two.id, p_number: tom?.desk_number };
  const { data: shown } = await (await two.as("waiter")).rpc("guest_at_desk", desk);
  // The waiter sees the name that was typed and the one that the program already has for this
  // number, so a chosen name can't hide whose points they are.
  expect(shown).toMatchObject([{ name: "Tom / Eva" }]);

  // A number beside the address by which both know a guest, and a second record under it, cost no points.
  const byMail = await one.insert("customers", { name: "Uma", email: mail, points: 300 });
  await two.insert("customers", { name: "Uma", email: mail });
  await one.insert("customers", { name: "Uma", phone: "98950 00004", points: 200 });
  const uma = sessionOf(await logIn(one, mail));
  await enterCode(uma, mail);
  await enterCode(uma, "98950 00004", "98950 00004");
  // Her 300 and the 200 of the record under the number make 500, even though the address is also
  // known at the other restaurant.
  expect(await pointsOf(byMail)).toBe(500);
});

test("a couple with one letter box stay two guests", async () => {
  const [hers, his, both] = ["98960 00001", "98960 00002", "both@mail.test"];
  const waiter = await house.as("waiter");
  // A waiter enters a guest with what he was told, and nothing is proven by that. The id that
  // comes back is compared later to see which record a contact opens.
  const tell = async (p_name: string, p_phone: string, p_email?: string) => {
    const guest = { p_restaurant_id: house.id, p_name, p_phone, p_email };
    const { data } = await waiter.rpc("provision_global_customer_for_restaurant", guest);
    return (data as { id: string }).id;
  };
  // What the guest does: logs in, types the code, may choose a password, and may then prove a
  // second contact.
  const show = async (contact: string, added?: string, p_new_password?: string) => {
    const session = sessionOf(await logIn(house, contact));
    await enterCode(session, contact, undefined, { p_new_password });
    if (added) await enterCode(session, added, added);
  };
  const cleo = await tell("Cleo", hers, both);
  await show(both, undefined, "chosen-by-cleo");
  const dan = await tell("Dan", his, both);
  // The shared address alone must not make one guest of two who gave different numbers.
  expect(dan).not.toBe(cleo);
  // Cleo gets two orders, the latest among them, and Dan one in between.
  for (const guest of [cleo, dan, cleo]) await paidOrder(house, guest);
  await show(his, both);
  expect((await logIn(house, hers, "chosen-by-cleo")).customer?.id).toBe(cleo);
  // Dan has proven the address as well by now, yet with Cleo's password it still opens her record.
  const { customer } = await logIn(house, both, "chosen-by-cleo");
  expect(customer).toMatchObject({ id: cleo, is_proven: true });

  // Tom has only told a waiter that it is his.
  const [toms, kims, mail] = ["98960 00003", "98960 00004", "kim@mail.test"];
  const tom = await tell("Tom", toms, mail);
  const kim = await tell("Kim", kims);
  for (const guest of [tom, kim, tom]) await paidOrder(house, guest);
  await show(kims, mail);
  // Tom has more orders and was entered with the address first, but Kim has proven it, and that
  // decides. Tom keeps his record under his number.
  expect((await logIn(house, mail)).customer?.id).toBe(kim);
  expect((await logIn(house, toms)).customer?.id).toBe(tom);
});

test("what one of a couple chooses by their letter box is no password for the other's number", async () => {
  const smtp = { provider: "custom", host: "mail.inn.test", username: "x", password: "x" };
  const inn = await sampleRestaurant(back, "Inn", { ...SMS, smtp });
  const [his, hers, both] = ["98970 00001", "98970 00002", "two@mail.test"];
  const dan = await inn.insert("customers", { name: "Dan", phone: his, email: both });
  await inn.insert("customers", { name: "Cleo", phone: hers, email: both });
  // Logs in without a password, so it also fails if the contact already asks for one.
  const choose = async (contact: string, p_new_password: string) => {
    const session = sessionOf(await logIn(inn, contact));
    const { customer } = await enterCode(session, contact, undefined, { p_new_password });
    expect(customer).toMatchObject({ is_proven: true });
  };
  await choose(both, "chosen-by-cleo");
  // He is asked for none, and the one that he chooses is no new one for the letter box.
  await choose(his, "chosen-by-dan");
  // Dan's choice was made after Cleo's and on a record with the same address, but hers still opens
  // the letter box.
  expect((await logIn(inn, both, "chosen-by-cleo")).customer).toMatchObject({ is_proven: true });

  // Nor is the next one for the letter box his.
  const joining = { p_restaurant_id: inn.id, p_name: "Cleo", p_contact: both };
  const cleos = sessionOf(await ask("customer_express_join", joining));
  await enterCode(cleos, both, undefined, { p_new_password: "chosen-again" });
  expect((await logIn(inn, both, "chosen-again")).customer).toMatchObject({ is_proven: true });
  // The password for the address was replaced, while Dan's number keeps the one he chose and opens
  // his own record.
  expect((await logIn(inn, his, "chosen-by-dan")).customer).toMatchObject({
    id: dan,
    is_proven: true,
  });
});

test("the word of one restaurant's staff changes nothing that counts elsewhere", async () => {
  const phone = "98300 00001";
  // The insert gives an id, which is truthy, so the expression yields the phone, and the login
  // starts only after the record exists.
  const owner = sessionOf(
    await logIn(far, (await far.insert("customers", { name: "Lata", phone })) && phone),
  );
  await enterCode(owner, phone);
  await save(owner, { p_phone: phone, p_new_password: "monsoon-24" });

  await house.insert("customers", { name: "Lata", phone });
  // The thief knows her number, and a waiter.
  const thief = await logIn(house, phone);
  const vouch = { p_restaurant_id: house.id, p_number: thief.customer?.desk_number };
  // No staff member has changed this number, so a waiter's word is enough here. It proves the
  // guest at this restaurant only.
  await (await house.as("waiter")).rpc("vouch_for_guest", vouch).throwOnError();
  const session = sessionOf(thief);
  expect((await save(session, { p_phone: phone })).customer).toMatchObject({ is_proven: true });
  const password = { p_phone: phone, p_new_password: "thiefs-own" };
  expect((await save(session, password)).customer).toMatchObject({ is_proven: true });
  // The save here was accepted, but the password at the other restaurant is still the one that the
  // owner chose after typing a code.
  expect((await logIn(far, phone, "thiefs-own")).message).toBe("This password is wrong.");
  expect((await logIn(far, phone, "monsoon-24")).customer).toMatchObject({ is_proven: true });
  expect((await portal(owner)).customer).toMatchObject({ name: "Mira" });
  const staffsWord = /^Please ask our staff to change/;
  // A session opened by staff's word can't move the record to another number, neither by saving
  // nor by asking for a code.
  expect((await save(session, { p_phone: "98300 00009" })).message).toMatch(staffsWord);
  const code = { ...session, p_contact: "98300 00009" };
  expect((await ask("customer_request_code", code)).message).toMatch(staffsWord);
});

test("who has only a phone sets a password, and needs no code next time", async () => {
  const phone = "98400 00001";
  await house.insert("customers", { name: "Ravi", phone });
  const session = sessionOf(await logIn(house, phone));
  // A second login with the same number, open before there is a password. Setting one ends this
  // session, while the session that set it goes on.
  const second = sessionOf(await logIn(house, phone));
  await enterCode(session, phone);
  const saved = await save(session, { p_phone: phone, p_new_password: "monsoon-24" });
  expect(saved.customer).toMatchObject({ is_proven: true });
  expect((await portal(second)).message).toMatch("log in");
  expect((await logIn(house, phone)).message).toMatch("has a password");
  for (const place of [house, far]) {
    const { customer } = await logIn(place, phone, "monsoon-24");
    // It opens the restaurant that knows him by a code of its own.
    expect(customer).toMatchObject({ is_proven: place === house });
  }
});

test("a wish for offers holds, also before anybody knows who it is", async () => {
  const id = await house.insert("customers", { name: "Uma", phone: "98500 00001" });
  const session = sessionOf(await logIn(house, "98500 00001"));
  // Reads the wish as this session sees it. Before the code it can differ from what the customer's
  // row holds.
  const wish = () => ask<object>("customer_get_marketing_consent", session);
  expect(await wish()).toEqual({ marketing_opt_in: false });
  await ask("customer_set_marketing_consent", { ...session, p_opt_in: true });
  expect(await wish()).toEqual({ marketing_opt_in: true });
  const stored = "select marketing_opt_in from customers where id = $1";
  // The session has said yes, but the row still says no: someone who only typed a number can't
  // change the choice of its owner. The code below carries the wish over to the row.
  expect(await back.sql(stored, [id])).toEqual([{ marketing_opt_in: false }]);
  await enterCode(session, "98500 00001");
  expect(await back.sql(stored, [id])).toEqual([{ marketing_opt_in: true }]);
});
