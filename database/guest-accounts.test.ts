/*
 * Tests how guests get into their accounts at a restaurant and what they may see and spend there.
 * Guests call database functions without signing in to the backend, and staff call them under
 * their roles. A guest's answer carries an id and a token, which later calls send back as his
 * session; a code, a password or the staff can then prove that the account is his. Codes are read
 * from the stored mails or from the caught SMS requests. The tests share one backend, one
 * restaurant and one table and run in order, so guests, points, settings and counted tries carry
 * over from one to the next.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

type Place = Awaited<ReturnType<typeof sampleRestaurant>>;
/**
 * An account on file can be opened by its number alone, but until the session is proven it shows
 * zero points, and a name that was typed or just "Guest". Zero here therefore doesn't mean that
 * the account is empty.
 */
type Guest = {
  id: string;
  token: string;
  name: string;
  points: number;
  email?: string;
  is_proven: boolean;
};
/**
 * Everything is optional because refusals arrive in the same shape as successes, with the text in
 * the message.
 */
type Answer = { customer?: Guest; message?: string; relay_token?: string };

let back: TestBackend;
let place: Place;
let dish: string;
let table: string;
let token: string;
/** What the SMS service was asked to send. */
const texts: string[] = [];

beforeAll(async () => {
  back = await openTestBackend({
    // Requests to the outside end here: the body is kept for reading the code, and the sender is
    // told that all went well.
    outside: async (request) => {
      texts.push(String(request.body));
      return { status: 200, body: "{}" };
    },
  });
  // Gives the house a mail server on file. The tests read the mails from their table and not from
  // a mailbox.
  await back.sql("insert into platform_secrets values ('mail_server', $1)", [
    JSON.stringify({ host: "mail.test", port: 25, from_email: "house@mail.test" }),
  ]);
  place = await sampleRestaurant(back, "Corner House");
  dish = await place.dish("Thali", 300);
  table = await place.table("T1");
  token = await tokenOf(table);
});
afterAll(() => back.close());

async function tokenOf(id: string) {
  const rows = await back.sql<{ qr_token: string }>(
    "select qr_token from dining_tables where id = $1",
    [id],
  );
  return rows[0]?.qr_token as string;
}
/**
 * Calls as a guest and never throws for a database error, but returns its text as the message. The
 * reply type is a plain cast, so a wrong one shows up only in the expectations.
 */
async function ask<Reply = Answer>(name: string, args: object) {
  const { data, error } = await back.anon.rpc(name, args);
  return (error ? { message: error.message } : data) as Reply;
}
/**
 * The extra values come last and so replace the defaults, such as the name or the table. Where a
 * test expects "Mira" for somebody else's account, it is this default that comes back.
 */
const join = (p_contact: string, more: object = {}) =>
  ask("customer_express_join", {
    p_restaurant_id: place.id,
    p_name: "Mira",
    p_contact,
    p_table_id: table,
    ...more,
  });
/**
 * Without a password it sends an empty one, which is how a guest tries to get in by his contact
 * alone.
 */
const logIn = (p_identifier: string, p_password = "") =>
  ask("customer_login", {
    p_restaurant_id: place.id,
    p_identifier,
    p_password,
    p_table_id: table,
  });
/**
 * Always spends at the first table, whichever table the guest joined at.
 */
const spend = (guest: Guest | undefined, p_points: number, more: object = {}) =>
  ask("qr_redeem_points", {
    p_token: token,
    p_customer_id: guest?.id,
    p_session_token: guest?.token,
    p_points,
    ...more,
  });
/**
 * Puts one dish of 300 on the shared table, without a guest. Whoever joins there afterwards is
 * attached to the bill.
 */
async function openBill() {
  const order = await place.insert("orders", { table_id: table });
  await place.insert("order_items", { order_id: order, menu_item_id: dish, qty: 1 });
  return order;
}
/**
 * The cast to float makes the total arrive as a number, so that it can be compared with 190 or 300
 * directly.
 */
async function bill(id: string) {
  const [row] = await back.sql(
    "select customer_id, total::float, loyalty_points_used as points from orders where id = $1",
    [id],
  );
  return row;
}

/** As if he had set a password after a code. */
const prove = (guest: Guest | undefined) =>
  back.sql("update guest_sessions set proven_at = now() where customer_id = $1", [guest?.id]);
/**
 * The code is the last six characters of the subject. The query has no order, so it relies on
 * there being one mail to the address.
 */
async function codeTo(address: string) {
  const [mail] = await back.sql<{ subject: string }>(
    "select subject from outbound_emails where to_email = $1",
    [address],
  );
  return mail?.subject.slice(-6) as string;
}
/**
 * Reads the customer's row itself, since the answers hide the points from a session that isn't
 * proven.
 */
const pointsOnFile = async (guest: Guest | undefined) => {
  const [row] = await back.sql("select points from customers where id = $1", [guest?.id]);
  return row?.points;
};

test("who joins at the table gets his welcome once, collects for the bill, and spends on the next", async () => {
  // The bill has to be there before she joins, because joining is what puts her name on it.
  const order = await openBill();
  const { customer: mira } = await join("98100 00001");
  expect(mira).toMatchObject({ name: "Mira", phone: "98100 00001", points: 100, waiting: 100 });
  expect(await bill(order)).toMatchObject({ customer_id: mira?.id });

  // Otherwise everybody had a new address for every bill.
  await prove(mira);
  // She counts as proven by now, so the refusal comes from the waiting welcome and from nothing
  // else.
  expect((await spend(mira, 60)).message).toBe(
    "Welcome points can be used from the second bill on",
  );
  const till = await place.as("cashier");
  await till.rpc("pay_order", { p_order: order, p_method: "cash", p_amount: 300 }).throwOnError();

  // She comes back: her number alone opens the account, and brings no second welcome.
  const next = await openBill();
  const { customer: again } = await join("+91 98100-00001");
  expect(again).toMatchObject({ id: mira?.id, points: 0, is_proven: false });
  // The welcome of 100 and 15 for the paid bill of 300, which is 5 points per 100.
  expect(await pointsOnFile(mira)).toBe(115);
  // The cashier may spend her points although her new session isn't proven. A point is worth 1
  // here, so 110 of the 115 bring the bill from 300 to 190.
  await till.rpc("redeem_points", { p_order: next, p_points: 110 }).throwOnError();
  expect(await bill(next)).toMatchObject({ total: 190, points: 110 });
  const session = { p_token: token, p_customer_id: mira?.id };
  expect(await ask("qr_clear_points", { ...session, p_session_token: "guessed" })).toEqual({
    message: "Your session has ended. Please log in again.",
  });
  // Taking points off the bill again needs her real token but no proof, as she only gets back what
  // was hers.
  await ask("qr_clear_points", { ...session, p_session_token: again?.token });
  expect(await bill(next)).toMatchObject({ total: 300, points: 0 });
  await till.rpc("pay_order", { p_order: next, p_method: "cash", p_amount: 300 }).throwOnError();
});

test("who pays each round and orders the next has points for all of them, without another sign-in", async () => {
  // A table of its own keeps these rounds apart from the bills at the shared one.
  const p_token = crypto.randomUUID();
  const table = await place.table("Bar", { qr_token: p_token });
  const { customer: ida } = await join("+91 98100-00055", { p_table_id: table });
  const seat = { p_token, p_customer_id: ida?.id, p_session_token: ida?.token };
  const till = await place.as("cashier");
  // The points expected after each round: 100 + 15 = 115, then 115 + 15 = 130.
  for (const points of [115, 130]) {
    const round = { p_token, p_items: [{ menu_item_id: dish }], p_phone: "ida" };
    const { data: placed } = await back.anon.rpc("qr_place_order", round).throwOnError();
    // The same session is used after both orders. It has to come between ordering and paying, so
    // that the new bill knows whose points it earns.
    await back.anon.rpc("qr_sit_down", { ...seat, p_phone: "ida" }).throwOnError();
    const cash = { p_order: placed.order_id, p_method: "cash", p_amount: 300 };
    await till.rpc("pay_order", cash).throwOnError();
    expect(await pointsOnFile(ida)).toBe(points);
  }
  // Called directly and not through the helper above, which would drop the details and keep just
  // the message.
  const stranger = await back.anon.rpc("qr_sit_down", { ...seat, p_session_token: "guessed" });
  // By the detail his page knows that he has to log in.
  expect(stranger.error).toMatchObject({
    message: "Your session has ended. Please log in again.",
    details: "signed_out",
  });
});

test("knowing somebody's number shows nothing of him, and spends none of his points", async () => {
  // Another table, so that what its page shows comes from this login alone.
  const elsewhere = await place.table("T9");
  const far = { p_restaurant_id: place.id, p_table_id: elsewhere, p_password: "" };
  const thief = await ask("customer_login", { ...far, p_identifier: "9810000001" });
  expect(thief.customer).toMatchObject({ name: "Guest", points: 0, phone: "9810000001" });
  const seen = await ask<object>("qr_get_state", { p_token: await tokenOf(elsewhere) });
  expect(seen).toMatchObject({ table_customers: [{ name: "Guest", points: 0, waiting: 0 }] });
  await ask("customer_set_marketing_consent", {
    p_customer_id: thief.customer?.id,
    p_session_token: thief.customer?.token,
    p_opt_in: true,
  });
  // The empty select list still returns a row for each match, so an empty array means that
  // nobody's consent was set.
  expect(await back.sql("select from customers where marketing_opt_in")).toEqual([]);

  // There has to be a bill to spend on, or the refusal could have another cause than the missing
  // proof.
  await openBill();
  expect((await spend((await logIn("9810000001")).customer, 50)).message).toMatch(
    /^First show that this account is yours/,
  );
  // Nor does somebody else's password at the same table.
  const ravi = await ask("customer_register", {
    p_restaurant_id: place.id,
    p_name: "Ravi",
    p_email: "Ravi@Mail.test",
    p_password: "chai-at-five",
    p_table_id: table,
  });
  // The address was typed with capitals and is kept in small letters, which is why the code is
  // looked up that way below.
  expect(ravi.customer).toMatchObject({ points: 100, email: "ravi@mail.test" });
  // With no welcome waiting any more, that rule can't be what stops the spending below.
  await back.sql("update loyalty_balances set waiting = 0");
  // Only Ravi's place at the table is proven, so the points of the others there must stay out of
  // the pool.
  await back.sql("update table_customer_sessions set is_proven = customer_id = $1", [
    ravi.customer?.id,
  ]);
  const own = { p_customer_id: ravi.customer?.id, p_session_token: ravi.customer?.token };
  await ask("customer_request_code", own);
  const p_code = await codeTo("ravi@mail.test");
  expect(await ask("customer_confirm_code", { ...own, p_code })).toHaveProperty("customer");
  // He asks for 150 with pooling, but his own 100 are all that count.
  expect((await spend(ravi.customer, 150, { p_use_pooling: true })).message).toBe(
    "Only 100 points are available",
  );
  const stolen = { p_name: "Me", p_email: "ravi@mail.test", p_password: "my-own-word" };
  expect(
    (await ask("customer_register", { p_restaurant_id: place.id, ...stolen })).customer,
  ).toBeUndefined();
  expect((await logIn("ravi@mail.test")).message).toBe(
    "This account has a password: please enter it.",
  );
  // Eight wrong guesses use up the tries, and after that even the right password is refused. The
  // count outlasts this test, so the following ones clear it before they log in.
  for (let n = 0; n < 8; n++)
    expect((await logIn("ravi@mail.test", `guess ${n}`)).customer).toBeUndefined();
  expect((await logIn("ravi@mail.test", "chai-at-five")).message).toMatch(/^Too many tries/);
});

test("a password that a stranger has set elsewhere opens nobody's points here", async () => {
  await back.sql("delete from guest_tries");
  const far = await sampleRestaurant(back, "Far House");
  // Entered as staff would have her on file, with points but without an account or a password.
  const regular = await place.insert("customers", {
    name: "Noor",
    phone: "98100 00077",
    email: "noor@mail.test",
    points: 900,
  });
  const secret = { p_password: "strangers-own" };
  for (const contact of [
    { p_phone: "9810000077" },
    // What is shown of the second contact says nothing of the first.
    { p_phone: "9810000077", p_email: "thief@mail.test" },
  ]) {
    const there = { p_restaurant_id: far.id, p_name: "Thief", ...contact, ...secret };
    expect((await ask("customer_register", there)).customer).toMatchObject({ is_proven: false });
  }
  // The password set at the other house does let him in, but as an unproven guest, who sees
  // neither her name nor her 900 points.
  const { customer } = await logIn("9810000077", secret.p_password);
  expect(customer).toMatchObject({ id: regular, name: "Guest", points: 0, is_proven: false });
  // Even when the password counts as proven for the mail address, it proves nothing about the
  // number registered beside it. The login by mail leads to another customer with no points.
  await back.sql("update guest_accounts set is_password_proven = true where email is not null");
  const own = await logIn("thief@mail.test", secret.p_password);
  expect(own.customer).toMatchObject({ is_proven: true, points: 0 });
  expect(own.customer?.id).not.toBe(regular);
  // Nor does the stranger keep the guest from ordering under her own number.
  expect((await join("98100 00077")).customer).toMatchObject({ id: regular, name: "Mira" });
});

test("a code by mail sets the first password, and tells strangers nothing", async () => {
  await back.sql("delete from guest_tries");
  await place.insert("customers", { name: "Asha", email: "asha@mail.test" });
  const forgot = (p_email: string) =>
    ask("customer_forgot_password", { p_restaurant_id: place.id, p_email });
  // One address is on file and the other isn't. The replies must have the same fields and the same
  // message, or they would tell a stranger who is a guest here.
  const [known, unknown] = [await forgot("Asha@mail.test"), await forgot("nobody@mail.test")];
  expect(Object.keys(known)).toEqual(Object.keys(unknown));
  expect(known.message).toBe(unknown.message);

  const code = await codeTo("asha@mail.test");
  const reset = (p_token: string) =>
    ask("customer_reset_password", {
      p_restaurant_id: place.id,
      p_email: "asha@mail.test",
      p_token,
      p_new_password: "monsoon-24",
    });
  // Five digits can't be the right code, which has six characters. The wrong try leaves the real
  // code usable, and that one then works a single time.
  expect(await reset("12345")).toEqual({ message: "This code is wrong or too old." });
  expect(await reset(code)).toEqual({ ok: true });
  expect(await reset(code)).toEqual({ message: "This code is wrong or too old." });
  expect((await logIn("asha@mail.test", "monsoon-24")).customer).toMatchObject({
    name: "Asha",
    is_proven: true,
  });
});

test("a code to the guest's phone shows what is on file, and ends a stranger's password", async () => {
  await back.sql("delete from guest_tries");
  // Replaces the shared restaurant's settings and switches SMS on. Later tests that read codes
  // from the texts depend on this having run.
  await back.sql("update restaurants set settings = $2 where id = $1", [
    place.id,
    JSON.stringify({
      sms_gateway: {
        enabled: true,
        provider: "generic_webhook",
        generic_webhook: { endpoint_url: "https://sms.test/send" },
      },
    }),
  ]);
  const phone = "98100 00088";
  await place.insert("customers", { name: "Omar", phone, points: 700 });
  const stranger = { p_restaurant_id: place.id, p_name: "X", p_phone: phone };
  // The stranger is first at the number and sets a password before the guest herself has an
  // account.
  await ask("customer_register", { ...stranger, p_password: "strangers-own" });

  const { customer } = await join(phone, { p_name: "Omi" });
  const session = { p_customer_id: customer?.id, p_session_token: customer?.token };
  expect(await ask("customer_request_code", session)).toEqual({ sent_to: phone });
  // Takes the first run of exactly six digits from the latest request. The phone number is written
  // in groups of five and can't be mistaken for it.
  const code = /\b\d{6}\b/.exec(texts.at(-1) ?? "")?.[0];
  const confirm = (p_code: string | undefined) =>
    ask("customer_confirm_code", { ...session, p_code });
  expect(await confirm("12345")).toEqual({ message: "This code is wrong or too old." });
  // The 700 points on file and the welcome of 100 make 800. The token stays the same, so the code
  // proves the session she already has and she needn't log in again.
  expect((await confirm(code)).customer).toMatchObject({
    name: "Omar",
    // With the welcome of his new account.
    points: 800,
    is_proven: true,
    token: customer?.token,
  });
  // The stranger's password still gets an answer, but no longer one that proves anything.
  expect((await logIn(phone, "strangers-own")).customer).toMatchObject({ is_proven: false });
  // With the request above these make three codes, and the fourth is refused.
  for (let n = 0; n < 2; n++) await ask("customer_request_code", session);
  expect((await ask("customer_request_code", session)).message).toMatch(/^Several codes were sent/);
});

test("staff vouch for the phone that shows the number, at their restaurant alone", async () => {
  await back.sql("delete from guest_tries");
  const phone = "98100 00099";
  const far = await sampleRestaurant(back, "Other House");
  await place.insert("customers", { name: "Lata", phone, points: 300 });
  const { customer } = await join(phone);
  // The number that she shows to the staff is in the answer but not in the guest's type, hence the
  // cast.
  const number = (customer as unknown as { desk_number: string }).desk_number;
  // Looks the guest up first and then vouches for her. It returns the refusal or the name, so that
  // both outcomes can be compared in one line.
  const vouch = async (client: Awaited<ReturnType<Place["as"]>>, p_number = number) => {
    const desk = { p_restaurant_id: place.id, p_number };
    const { data: account } = await client.rpc("guest_at_desk", desk, { get: true });
    const { data, error } = await client.rpc("vouch_for_guest", desk);
    // They see before whose account it opens.
    if (data) expect(account).toEqual([{ name: data, contacts: phone }]);
    return error?.message ?? data;
  };
  // The refusals come first, since the waiter's success changes the account. Staff of another
  // house are told that there is no such record, and not that they may not see it.
  expect(await vouch(await far.as("manager"))).toBe("This record does not exist");
  expect(await vouch(await place.as("kitchen"))).toBe("This is for the service staff");
  expect(await vouch(await place.as("waiter"))).toBe("Lata");
  const session = { p_customer_id: customer?.id, p_session_token: customer?.token };
  const seen = await ask("customer_get_session", session);
  // Her open session has become proven without a new login: 300 on file and the welcome of 100.
  expect(seen.customer).toMatchObject({ name: "Lata", points: 400, is_proven: true });

  // Whoever changes a guest's number doesn't vouch for himself with it.
  const waiter = await place.as("waiter");
  const own = "98100 11199";
  await waiter.from("customers").update({ phone: own }).eq("id", customer?.id).throwOnError();
  // A new number takes the proof away from sessions opened under the old one.
  expect((await ask("customer_get_session", session)).customer).toMatchObject({ is_proven: false });
  const thief = (await join(own)).customer as unknown as { desk_number: string };
  // This waiter wrote the number himself, so his word for it isn't enough.
  expect(await vouch(waiter, thief.desk_number)).toMatch("a manager has to do this");
});

test("the password that she chose at the table stays hers when staff vouch for her", async () => {
  await back.sql("delete from guest_tries");
  const phone = "98100 55001";
  const { customer } = await ask("customer_register", {
    p_restaurant_id: place.id,
    p_name: "Nila",
    p_phone: phone,
    p_password: "chosen-by-nila",
    p_table_id: table,
  });
  const p_number = (customer as unknown as { desk_number: string }).desk_number;
  const waiter = await place.as("waiter");
  await waiter.rpc("vouch_for_guest", { p_restaurant_id: place.id, p_number }).throwOnError();

  // Once staff have vouched for her, her password guards the account, and the number alone no
  // longer opens it.
  expect((await logIn(phone)).message).toMatch("has a password");
  expect((await logIn(phone, "somebody-else")).message).toBe("This password is wrong.");
  const { customer: later } = await logIn(phone, "chosen-by-nila");
  expect(later).toMatchObject({ name: "Nila", points: 100, is_proven: true });
});

test("who registers with both contacts uses either once staff vouch for her, with one password", async () => {
  await back.sql("delete from guest_tries");
  const contacts = { p_phone: "98100 55002", p_email: "tara@mail.test" };
  const known = { p_phone: "98100 55003", p_email: "uma@mail.test" };
  // Uma is on file with both contacts, while nobody has the first pair yet. The loop below has to
  // come out the same for a new guest and for a known one.
  await place.insert("customers", { name: "Uma", phone: known.p_phone, email: known.p_email });
  // Rani's number is used further down by somebody else, beside an address of her own.
  const regular = await place.insert("customers", { name: "Rani", phone: "98100 55004" });
  const waiter = await place.as("waiter");
  for (const { p_phone, p_email } of [contacts, known]) {
    const { customer } = await ask("customer_register", {
      ...{ p_restaurant_id: place.id, p_name: "Tara", p_table_id: table },
      ...{ p_phone, p_email, p_password: "chosen-by-her" },
    });
    const p_number = (customer as unknown as { desk_number: string }).desk_number;
    await waiter.rpc("vouch_for_guest", { p_restaurant_id: place.id, p_number }).throwOnError();
    for (const contact of [p_phone, p_email]) {
      expect((await logIn(contact)).message).toMatch("has a password");
      expect((await logIn(contact, "somebody-else")).message).toBe("This password is wrong.");
      const { customer: later } = await logIn(contact, "chosen-by-her");
      // Both contacts must lead to the same customer, not to one account for the number and
      // another for the address.
      expect(later).toMatchObject({ id: customer?.id, is_proven: true });
    }
  }
  // A new one, chosen with a code to the number, holds for the address as well.
  const { customer: uma } = await join(known.p_phone);
  const session = { p_customer_id: uma?.id, p_session_token: uma?.token };
  await ask("customer_request_code", session);
  const p_code = /\b\d{6}\b/.exec(texts.at(-1) ?? "")?.[0];
  // The code reached the phone alone, yet the new password has to replace the old one for the mail
  // address too.
  await ask("customer_confirm_code", { ...session, p_code, p_new_password: "chosen-again" });
  for (const contact of Object.values(known)) {
    expect((await logIn(contact, "chosen-by-her")).message).toBe("This password is wrong.");
    expect((await logIn(contact, "chosen-again")).customer).toMatchObject({ is_proven: true });
  }
  await back.sql("delete from guest_tries");
  // Another guest's number beside her own address brings her nothing of his.
  const { customer } = await ask("customer_register", {
    ...{ p_restaurant_id: place.id, p_name: "Zoe", p_table_id: table, p_password: "chosen-by-zoe" },
    ...{ p_phone: "98100 55004", p_email: "zoe@mail.test" },
  });
  const p_number = (customer as unknown as { desk_number: string }).desk_number;
  await waiter.rpc("vouch_for_guest", { p_restaurant_id: place.id, p_number }).throwOnError();
  // The password she chose opens his number, but unproven, so she gets none of what is his.
  const { customer: his } = await logIn("98100 55004", "chosen-by-zoe");
  expect(his).toMatchObject({ id: regular, is_proven: false });
});

test("whoever reads what is sent to a number outranks the guest whom staff know by it", async () => {
  await back.sql("delete from guest_tries");
  const phone = "98100 55010";
  const waiter = await place.as("waiter");
  // In this test the helper just looks up whose account staff would see. The vouching itself is
  // called separately below.
  const vouch = (guest: Guest | undefined) =>
    waiter.rpc("guest_at_desk", {
      p_restaurant_id: place.id,
      p_number: (guest as unknown as { desk_number: string }).desk_number,
    });
  // Tom has told them a wrong number, and chosen a password.
  const { customer: tom } = await ask("customer_register", {
    ...{ p_restaurant_id: place.id, p_name: "Tom", p_phone: phone, p_password: "chosen-by-tom" },
  });
  const p_number = (tom as unknown as { desk_number: string }).desk_number;
  await waiter.rpc("vouch_for_guest", { p_restaurant_id: place.id, p_number }).throwOnError();
  const toms = { p_customer_id: tom?.id, p_session_token: tom?.token };
  expect((await ask("customer_get_session", toms)).customer).toMatchObject({ is_proven: true });

  // Ada joins by the number that staff have already vouched for as Tom's.
  const { customer: ada } = await join(phone, { p_name: "Ada" });
  const adas = { p_customer_id: ada?.id, p_session_token: ada?.token };
  await ask("customer_request_code", adas);
  const p_code = /\b\d{6}\b/.exec(texts.at(-1) ?? "")?.[0];
  // Receiving the code shows that the phone is in her hands, which outweighs the staff's word. The
  // same step ends the proof of Tom's session.
  const { customer } = await ask("customer_confirm_code", { ...adas, p_code });
  expect(customer).toMatchObject({ name: "Ada", is_proven: true });
  const { customer: seen } = await ask("customer_get_session", toms);
  expect(seen).toMatchObject({ name: "Tom", is_proven: false });
  // They know him, and read that it is hers.
  expect((await vouch(seen)).data).toMatchObject([{ name: "Ada" }]);
  // Tom's password goes the same way: it still answers at this number but proves nothing there.
  expect((await logIn(phone, "chosen-by-tom")).customer).toMatchObject({ is_proven: false });
});

test("a guest's password goes along to his new number, and the old one's next owner is asked for none", async () => {
  await back.sql("delete from guest_tries");
  const [old, next] = ["98100 55020", "98100 55021"];
  const id = await place.insert("customers", { name: "Ben", phone: old });
  const { customer } = await join(old);
  const session = { p_customer_id: id, p_session_token: customer?.token };
  // Asks for a code, reads it from the latest text and confirms it. With a password given, the
  // confirmation sets that as well.
  const typeCode = async (p_new_password?: string) => {
    await ask("customer_request_code", session);
    const p_code = /\b\d{6}\b/.exec(texts.at(-1) ?? "")?.[0];
    await ask("customer_confirm_code", { ...session, p_code, p_new_password });
  };
  await typeCode("chosen-by-ben");
  // The role matters: a number written by a manager takes the password along, one written by a
  // waiter doesn't.
  const write = async (role: string, phone: string) =>
    (await place.as(role)).from("customers").update({ phone }).eq("id", id).throwOnError();
  await write("manager", next);
  // Who came in by the old number may be its next owner.
  expect((await ask("customer_get_session", session)).customer).toMatchObject({ is_proven: false });
  expect((await logIn(next, "chosen-by-ben")).customer).toMatchObject({ id, is_proven: true });
  const { customer: ian } = await join(old, { p_name: "Ian" });
  // The old number is free again, so it leads to a new customer and not to Ben.
  expect(ian?.id).not.toBe(id);
  expect((await logIn(old)).customer).toMatchObject({ id: ian?.id });
  // It never lies under a number that a waiter has written.
  await write("waiter", "98100 55022");
  // The login without a password is let in, but unproven, so the waiter's number opens nothing of
  // Ben's.
  expect((await logIn("98100 55022")).customer).toMatchObject({ id, is_proven: false });
});

test("a program's gifts come once: the welcome with the first bill, the birthday on the day", async () => {
  const manager = await place.as("manager");
  // Earns 10 points per 100 and gives 80 as a welcome and 25 for a birthday. It starts a minute in
  // the past, so it is already running when the first bill is opened.
  const { data } = await manager.rpc("save_loyalty_program", {
    p_program_id: null,
    p_name: "Regulars",
    p_description: null,
    p_status: "active",
    p_earn_per_100: 10,
    p_redeem_value: 1,
    p_min_redeem: 10,
    p_allow_pooling: false,
    p_welcome_bonus_points: 80,
    p_birthday_bonus_points: 25,
    p_max_bill_discount_pct: 100,
    p_valid_from: new Date(Date.now() - 60_000).toISOString(),
    p_valid_until: null,
    p_restaurant_ids: [place.id],
  });
  expect(data).toMatchObject({ ok: true });
  // The day is the restaurant's own, which may differ from that of the machine running the test.
  // Cutting off the year turns 2031-05-17 into 1990-05-17, a birthday today.
  const [today] = await back.sql<{ day: string }>("select restaurant_today($1)::text as day", [
    place.id,
  ]);
  const guest = await place.insert("customers", {
    name: "Leela",
    birthday: `1990${today?.day.slice(4)}`,
  });
  const points = async () => {
    const [row] = await back.sql("select points from customers where id = $1", [guest]);
    return row?.points;
  };
  const till = await place.as("cashier");
  // Holds two readings per bill, one after the guest is put on it and one after it is paid.
  const seen: unknown[] = [];
  for (let n = 0; n < 3; n++) {
    // Under a new number he is no new guest.
    if (n === 2)
      await back.sql("update customers set phone = '98100 00078' where id = $1", [guest]);
    const order = await place.insert("orders", {});
    await place.insert("order_items", { order_id: order, menu_item_id: dish, qty: 1 });
    await till.rpc("set_order_customer", { p_order: order, p_customer: guest }).throwOnError();
    seen.push(await points());
    await till.rpc("pay_order", { p_order: order, p_method: "cash", p_amount: 300 }).throwOnError();
    seen.push(await points());
  }
  // The birthday's 25 come as soon as he is put on the first bill. Paying it adds the welcome of
  // 80 and 30 for the 300 spent, which makes 135. The later bills add 30 each when paid and
  // nothing before, so neither gift comes twice.
  expect(seen).toEqual([25, 25 + 80 + 30, 135, 165, 165, 195]);
});

test("a welcome is worth a few coins in every currency, and rates stay as their owner saves them", async () => {
  const house = await sampleRestaurant(back, "Rates");
  // Saves currency and rates together and returns the rates as they were really stored, beside the
  // welcome worked out from them.
  const save = async (currency: string, loyalty: object) => {
    const [row] = await back.sql(
      `update restaurants set currency = $2, settings = jsonb_build_object('loyalty', $3::jsonb) where id = $1
       returning settings -> 'loyalty' as rates`,
      [house.id, currency, JSON.stringify(loyalty)],
    );
    const [welcome] = await back.sql("select usual_welcome($1, 100) as points", [house.id]);
    // That is what the pages promise.
    const { data: store } = await back.anon.rpc("online_store_get_state", { p_slug: "rates" });
    expect(store.loyalty.welcome_points).toBe(welcome?.points);
    return [row?.rates, welcome?.points];
  };
  const small = { earn_per_100: 100, redeem_value: 0.05 };
  expect(await save("INR", small)).toEqual([small, 100]);
  // Without a value for the point, the 4 isn't kept: the stored rates are 100 per 100 and 0.05 a
  // point.
  expect(await save("EUR", { earn_per_100: 4 })).toEqual([small, 100]);
  const whole = { earn_per_100: 5, redeem_value: 1 };
  // Complete rates are stored as given. The welcome shrinks to 5 points because each is worth 1,
  // which is as much as 100 points at 0.05.
  expect(await save("EUR", whole)).toEqual([whole, 5]);
});
