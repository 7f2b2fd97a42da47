/*
 * Tests paying at the table from both sides: guests' phones, which show the table's token, and the
 * staff's till. Each test gets a fresh restaurant with one sent order of 400, kept with its token
 * in variables that the helpers read when they are called. A guest's payment begins with start and
 * waits as pending or processing until, for example, staff confirm or dismiss it, or the till's
 * own payment accounts for it. Money that no bill needed ends in money_owed, where many tests look
 * to see that nothing was counted twice.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

type Sample = Awaited<ReturnType<typeof sampleRestaurant>>;

let back: TestBackend;
let place: Sample;
let soup: string;
let order: string;
/**
 * ask reads this at the moment of the call, so a test that assigns another token goes on as a
 * guest of another table.
 */
let token: string;
let count = 0;

beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());
// The database is shared by all tests, but each has its own restaurant, so lists such as
// money_owed start empty. The bill is 4 × 100 = 400, the number from which the sums in the tests
// follow.
beforeEach(async () => {
  count += 1;
  place = await sampleRestaurant(back, `Table ${count}`, {
    payments: { upi: { vpa: "house@bank" } },
  });
  soup = await place.dish("Soup", 100);
  const table = await place.table("T1");
  order = await place.insert("orders", { table_id: table });
  await place.insert("order_items", { order_id: order, menu_item_id: soup, qty: 4 });
  // The dishes are marked as sent by hand. What is typed but not yet sent isn't due, as the test
  // with the wine shows.
  await back.sql("update order_items set status = 'new', sent_at = now() where order_id = $1", [
    order,
  ]);
  token = await tokenOf(table);
});

async function tokenOf(table: string) {
  const [row] = await back.sql<{ qr_token: string }>(
    "select qr_token from dining_tables where id = $1",
    [table],
  );
  return row?.qr_token as string;
}
/**
 * A refusal comes back as { error } and isn't thrown, so a test must look at the answer to notice
 * it. A function that returns nothing gives null here.
 */
async function ask(name: string, args: object) {
  const { data, error } = await back.anon.rpc(name, { p_token: token, ...args });
  return error ? { error: error.message } : data;
}
/**
 * The amount is the part of the bill without the tip: 200 with p_tip 10 is charged as 210.
 */
const start = (p_method: string, p_amount: number, more: object = {}) =>
  ask("qr_initiate_payment_transaction", { p_method, p_amount, ...more });
const statusOf = (tx: { transaction_id: string }, more: object = {}) =>
  ask("qr_get_payment_transaction_status", { p_transaction_id: tx.transaction_id, ...more });
/**
 * Pending means started, processing means that the guest says he has paid. The list covers this
 * one order, oldest first, and the cast lets the totals be compared with plain numbers.
 */
const waiting = () =>
  back.sql(
    `select method, status, total_charged::float as total from payment_transactions
    where order_id = $1 and status in ('pending', 'processing') order by created_at`,
    [order],
  );
const openCalls = async () =>
  (await back.sql("select id from service_calls where order_id = $1 and status = 'open'", [order]))
    .length;

// The till's 200 settles the two oldest announcements, 150 + 50, although the third one of 200
// would fit as well. That one goes on waiting, since 200 of the 400 is still due.
test("the cash that guests announced is what the till charges", async () => {
  const first = await start("cash", 150, { p_tip: 10, p_phone: "a" });
  const second = await start("cash", 50, { p_phone: "b" });
  const late = await start("cash", 200, { p_phone: "c" });
  const till = await place.as("cashier");
  const charge = { p_order: order, p_method: "cash", p_amount: 200, p_idempotency_key: "till" };
  await till.rpc("pay_order", charge).throwOnError();
  const paid = { status: "confirmed", order_no: 1, remaining_balance: 200 };
  // The announced tip of 10 isn't in total_paid: the till charged 200 without a tip, and the guest
  // reads what was really taken.
  expect(await statusOf(first)).toMatchObject({ ...paid, total_paid: 150 });
  expect(await statusOf(second)).toMatchObject({ ...paid, total_paid: 50 });
  expect(await statusOf(late)).toMatchObject({ status: "pending" });
  expect(await waiting()).toHaveLength(1);
  // The till's payment stands alone. Confirming the two phones must not write payments of their
  // own beside it.
  expect(await back.sql("select amount::float from payments where order_id = $1", [order])).toEqual(
    [{ amount: 200 }],
  );
});

test.each(["cash", "card"])(
  "%s that the till has taken is not taken again by a waiter's phone",
  async (method) => {
    // Bill and tip are 400 + 20, and the till takes the same 420. The waiter's later tap must go
    // through without an error and without a second payment, so excess stays 0 and nothing is
    // owed.
    const tx = await start(method, 400, { p_tip: 20, p_phone: "a" });
    const till = await place.as("cashier");
    await till
      .rpc("pay_order", { p_order: order, p_method: method, p_amount: 400, p_tip: 20 })
      .throwOnError();
    const late = await place.as("waiter");
    const tap = { p_transaction_id: tx.transaction_id };
    await late.rpc("pos_confirm_payment_transaction", tap).throwOnError();
    expect(await statusOf(tx)).toMatchObject({ status: "confirmed", total_paid: 420, excess: 0 });
    expect((await till.rpc("money_owed", { p_restaurant: place.id })).data).toEqual([]);
  },
);

// Shares are rounded up: 3 × 66.67 = 200.01 against 200 at the till, and 3 × 67 = 201 in a
// currency without decimals. That small surplus must leave no phone waiting. When the till takes
// another method than the guests announced, their payments expire.
test.each([
  { says: "cash", till: "cash", share: 66.67, hears: "confirmed" },
  { says: "card", till: "card", share: 66.67, hears: "confirmed" },
  { says: "upi", till: "upi", share: 66.67, hears: "confirmed" },
  { says: "cash", till: "cash", share: 67, hears: "confirmed", currency: "JPY" },
  { says: "cash", till: "card", share: 66.67, hears: "expired" },
  { says: "upi", till: "cash", share: 66.67, hears: "expired" },
  { says: "cash", till: "card", share: 66.67, hears: "expired", isTyping: true },
])("three friends share 200, and nobody comes again once the till has it: %j", async (story) => {
  const { says, till: p_method, share, hears, currency = "INR", isTyping } = story;
  await back.sql("update restaurants set currency = $1 where id = $2", [currency, place.id]);
  // Two soups instead of four bring the bill down to 200.
  await back.sql("update order_items set qty = 2 where order_id = $1", [order]);
  const phones = [];
  for (const p_phone of ["a", "b", "c"]) {
    const tx = await start(says, share, { p_phone });
    // Whoever has only looked at the code, owes nothing once his friend has paid.
    if (says === "upi" && p_method === "upi") await statusOf(tx, { p_says_paid: true });
    phones.push(tx);
  }
  const till = await place.as("cashier");
  const coffee = { order_id: order, restaurant_id: place.id, menu_item_id: soup };
  // A dish that is still being typed is on the order but not on the bill, so it must not keep the
  // phones waiting.
  if (isTyping) await till.from("order_items").insert(coffee).throwOnError();
  await till.rpc("pay_order", { p_order: order, p_method, p_amount: 200 }).throwOnError();
  for (const tx of phones) expect(await statusOf(tx)).toMatchObject({ status: hears });
  expect(await waiting()).toEqual([]);
  expect(await openCalls()).toBe(0);
  expect((await till.rpc("money_owed", { p_restaurant: place.id })).data).toEqual([]);
});

/**
 * The two references differ in their last two digits only. Written in groups, as in one case
 * below, the first must still be recognised.
 */
const ONE = "412356789012";
const OTHER = "412356789099";
/**
 * One payment taken at the till. Without a method it is UPI; isByCode means that the till shows a
 * code of its own and confirms it, instead of entering the payment with pay_order.
 */
type Taken = { amount: number; method?: string; reference?: string; isByCode?: boolean };
// The column owed is what money_owed holds at the end, after a waiter has confirmed whatever still
// waits. 0 means that the till's money was recognised as the guest's. Two quarters of 100 by UPI
// and 200 in cash don't make up his 200, but 200 by UPI and 200 in cash do.
test.each<{ name: string; says: number; utr?: string; till: Taken[]; owed: number }>([
  { name: "the whole bill", says: 400, till: [{ amount: 400 }], owed: 0 },
  { name: "it by its reference", says: 400, utr: ONE, till: [{ amount: 400 }], owed: 0 },
  { name: "it by a code", says: 400, utr: ONE, till: [{ amount: 400, isByCode: true }], owed: 0 },
  { name: "it in parts", says: 400, till: [{ amount: 100 }, { amount: 300 }], owed: 0 },
  { name: "both halves", says: 200, till: [{ amount: 200 }, { amount: 200 }], owed: 0 },
  {
    name: "his half before his friend's cash",
    says: 200,
    till: [{ amount: 200 }, { amount: 200, method: "cash" }],
    owed: 0,
  },
  {
    name: "his friends' quarters before the rest in cash",
    says: 200,
    till: [{ amount: 100 }, { amount: 100 }, { amount: 200, method: "cash" }],
    owed: 200,
  },
  { name: "his friend's card", says: 400, till: [{ amount: 400, method: "card" }], owed: 400 },
  {
    name: "his half in cash, after his friend's",
    says: 200,
    till: [
      { amount: 200, method: "cash" },
      { amount: 200, method: "cash" },
    ],
    owed: 200,
  },
  {
    name: "a half with the reference that the guest gave",
    says: 200,
    utr: ONE,
    till: [{ amount: 200, reference: "4123 5678 9012" }],
    owed: 0,
  },
  {
    name: "another payment",
    says: 400,
    utr: ONE,
    till: [{ amount: 400, reference: OTHER }],
    owed: 400,
  },
])("the guest says he has paid by UPI, and the till takes $name", async (story) => {
  const { says, utr, owed } = story;
  const till = await place.as("cashier");
  const begin = () => start("upi", says, { p_phone: "a" });
  // With a reference the guest names his payment; without one he only says that he has paid. Both
  // must leave it waiting for the staff.
  const say = (p_transaction_id: string) =>
    utr
      ? ask("qr_confirm_payment_transaction", { p_transaction_id, p_utr_number: utr })
      : ask("qr_get_payment_transaction_status", { p_transaction_id, p_says_paid: true });
  const take = async ({ amount, method = "upi", reference, isByCode }: Taken) => {
    if (!isByCode) {
      const slip = { p_order: order, p_method: method, p_amount: amount, p_reference: reference };
      return till.rpc("pay_order", slip).throwOnError();
    }
    // Within this function ask is the set of arguments for the till's code, not the helper that
    // calls as a guest.
    const ask = { p_order_id: order, p_amount: amount };
    const { data } = await till.rpc("pos_initiate_upi_payment", ask).throwOnError();
    const { transaction_id: p_transaction_id } = data;
    return till.rpc("pos_confirm_payment_transaction", { p_transaction_id }).throwOnError();
  };
  // Adds up the open sums, so that an empty list counts as 0.
  const money = async () => {
    const { data } = await till.rpc("money_owed", { p_restaurant: place.id }).throwOnError();
    return data.reduce((sum: number, row: { amount: number }) => sum + row.amount, 0);
  };

  const tx = await begin();
  await say(tx.transaction_id);
  for (const [n, part] of story.till.entries()) {
    // One part of several isn't enough to settle his claim: with 100 and then 300, he must still
    // be waiting after the 100.
    if (n > 0) expect(await waiting()).toHaveLength(1);
    await take(part);
  }
  // What is still unexplained once the till is done must stay visible to the staff.
  expect(await waiting()).toHaveLength(owed ? 1 : 0);
  if (!owed) expect(await statusOf(tx)).toMatchObject({ status: "confirmed", total_paid: says });
  // A waiter's phone may still show it.
  const tap = { p_transaction_id: tx.transaction_id };
  await till.rpc("pos_confirm_payment_transaction", tap).throwOnError();
  // Confirming a payment that the till has accounted for adds nothing. Confirming one that still
  // waits books it as real money, which the paid bill no longer needs, so the whole sum is owed:
  // 400 for the friend's card, for instance.
  expect(await money()).toBe(owed);
});

// The bill is 400 + 100 = 500 and the guest pays 450. Without the dessert 400 is left, so 50 goes
// back. If his payment were taken for a second one, 450 more would be owed.
test("a dish that is taken off after the till has taken a guest's UPI payment makes no second one of it", async () => {
  const till = await place.as("cashier");
  const dessert = await place.insert("order_items", {
    order_id: order,
    menu_item_id: await place.dish("Kulfi", 100),
    qty: 1,
  });
  const tx = await start("upi", 450, { p_phone: "a" });
  await statusOf(tx, { p_says_paid: true });
  const slip = { p_order: order, p_method: "upi", p_amount: 450 };
  await till.rpc("pay_order", slip).throwOnError();
  await till.rpc("void_item", { p_item: dessert, p_reason: "Sold out" }).throwOnError();
  await till.rpc("close_zero_balance_order", { p_order: order }).throwOnError();
  expect(await waiting()).toEqual([]);
  const { data: owed } = await till.rpc("money_owed", { p_restaurant: place.id }).throwOnError();
  expect(owed).toMatchObject([{ amount: 50 }]);
});

test("a guest who says so only after the till has taken his payment makes no second one of it", async () => {
  // The awaits in the list run one after the other, so the payment of phone a is the older one.
  const [tx, friends] = [
    await start("upi", 400, { p_phone: "a" }),
    await start("upi", 400, { p_phone: "b" }),
  ];
  const till = await place.as("cashier");
  await till.rpc("pay_order", { p_order: order, p_method: "upi", p_amount: 400 }).throwOnError();
  // The till took 400 once, so it can stand for one guest only. The first to say so gets it, and
  // the other's word has to be looked into.
  expect(await statusOf(tx, { p_says_paid: true })).toMatchObject({ status: "confirmed" });
  // The friend has paid as well.
  expect(await statusOf(friends, { p_says_paid: true })).toMatchObject({ status: "processing" });
});

test("two guests pay their parts from two phones, and the waiter settles both", async () => {
  const first = await start("cash", 200, { p_tip: 10, p_cash_tendered: 500, p_phone: "a" });
  // The change is reckoned with the tip: 500 − 210 = 290.
  expect(first).toMatchObject({ status: "pending", total_charged: 210, cash_change_due: 290 });
  const second = await start("card", 200, { p_provider_app: "card_at_table", p_phone: "b" });
  expect(await waiting()).toHaveLength(2);
  // One call to the waiter serves both phones. It must stay open after the first is settled and
  // close with the second.
  expect(await openCalls()).toBe(1);

  // The first phone's battery dies; back at the table it finds its waiter still on the way.
  const config = await ask("qr_get_payment_config", { p_phone: "a" });
  // The phone is known by its p_phone, so it finds its own payment and not that of the other guest
  // at the table.
  expect(config.started).toMatchObject({ transaction_id: first.transaction_id, method: "cash" });

  const till = await place.as("waiter");
  const confirm = (tx: { transaction_id: string }) =>
    till
      .rpc("pos_confirm_payment_transaction", { p_transaction_id: tx.transaction_id })
      .throwOnError();
  await confirm(first);
  expect(await openCalls()).toBe(1);
  // The tip of 10 is in total_paid but pays nothing off the bill: 400 − 200 leaves 200.
  expect(await statusOf(first)).toMatchObject({
    status: "confirmed",
    amount: 200,
    tip: 10,
    total_paid: 210,
    remaining_balance: 200,
    table_name: "Table T1",
  });
  await confirm(second);
  expect(await statusOf(second)).toMatchObject({ remaining_balance: 0, excess: 0 });
  expect(await openCalls()).toBe(0);
});

test("a phone that waits for its payment hears of it at once, and sooner or later in any case", async () => {
  const { transaction_id: p_transaction_id } = await start("upi", 400);
  // Calls the function directly and not through ask, because the request needs a header. The
  // prefer header asks the server to hold its answer for up to that many seconds while nothing
  // changes.
  const wait = async (seconds: number) => {
    const begun = performance.now();
    const { data } = await back.anon
      .rpc("qr_get_payment_transaction_status", { p_token: token, p_transaction_id })
      .setHeader("prefer", `wait=${seconds}`);
    return { status: data.status, seconds: (performance.now() - begun) / 1000 };
  };
  const silence = await wait(1);
  expect(silence.status).toBe("pending");
  // Slightly less than the second asked for, so that small differences in timing don't fail the
  // test.
  expect(silence.seconds).toBeGreaterThan(0.9);

  // Not awaited yet: the request must be under way when the till confirms. wait is an async
  // function whose body starts at once, so calling it is enough.
  const heard = wait(20);
  const till = await place.as("cashier");
  await till.rpc("pos_confirm_payment_transaction", { p_transaction_id }).throwOnError();
  // The first answer was held when the news came, the second is asked for afterwards. Both must
  // arrive well before the 20 seconds are over, which shows that neither just ran out of time.
  for (const news of [await heard, await wait(20)]) {
    expect(news.status).toBe("confirmed");
    expect(news.seconds).toBeLessThan(10);
  }
});

test("a phone that changes its mind leaves one payment waiting, not five", async () => {
  // Each new start from the same phone replaces the one before, so of the four only the last is
  // left, 400 + 20 = 420. The other phone's payment isn't touched.
  for (const p_tip of [0, 5, 10, 20]) await start("upi", 400, { p_tip, p_phone: "a" });
  await start("upi", 400, { p_phone: "b" });
  expect(await waiting()).toEqual([
    { method: "upi", status: "pending", total: 420 },
    { method: "upi", status: "pending", total: 400 },
  ]);
  // Beginning to pay by UPI calls nobody to the table; cash and card do.
  expect(await openCalls()).toBe(0);
});

test("both guests pay everything: the second is owed his money", async () => {
  const [first, second] = [
    await start("upi", 400, { p_phone: "a" }),
    await start("upi", 400, { p_tip: 40, p_phone: "b" }),
  ];
  const till = await place.as("cashier");
  for (const { transaction_id } of [first, second])
    await till
      .rpc("pos_confirm_payment_transaction", { p_transaction_id: transaction_id })
      .throwOnError();
  expect(await statusOf(first)).toMatchObject({ remaining_balance: 0, excess: 0 });
  // The first 400 has closed the bill, so nothing of the second payment is needed. The tip goes
  // back with it: 400 + 40 = 440.
  expect(await statusOf(second)).toMatchObject({ total_paid: 440, excess: 440 });
});

test("who pays for an order that staff have cancelled reads why his money comes back", async () => {
  const tx = await start("upi", 400, { p_tip: 40 });
  const till = await place.as("manager");
  const [line] = await back.sql("select id from order_items where order_id = $1", [order]);
  // With its only dish voided and the order cancelled, nothing is due when the money is confirmed,
  // so all 440 comes back. The guest's phone and the staff's list must give the same reason.
  await till.rpc("void_item", { p_item: line?.id, p_reason: "Sold out" }).throwOnError();
  await till.from("orders").update({ status: "cancelled" }).eq("id", order).throwOnError();
  await till
    .rpc("pos_confirm_payment_transaction", { p_transaction_id: tx.transaction_id })
    .throwOnError();
  const because = "The order was cancelled before the money came";
  expect(await statusOf(tx)).toMatchObject({
    total_paid: 440,
    excess: 440,
    owed_because: because,
  });
  const { data: owed } = await till.rpc("money_owed", { p_restaurant: place.id }).throwOnError();
  expect(owed).toMatchObject([{ amount: 440, because }]);
});

test("a guest's word confirms nothing, but staff see it", async () => {
  const tx = await start("upi", 400);
  const say = (p_verification_mode: string, p_utr_number?: string) =>
    ask("qr_confirm_payment_transaction", {
      p_transaction_id: tx.transaction_id,
      p_verification_mode,
      p_utr_number,
    });
  // A guest's phone can send any mode it likes, so those that would stand for a confirmation by
  // bank or staff are refused.
  for (const mode of ["upi_live_callback", "cash_confirmed", "card_verified"])
    expect((await say(mode)).error).toBe("Your waiter confirms this payment");
  // toMatch with a string asks only that the message contains it.
  expect((await say("upi_verified", "paid!")).error).toMatch("This is no bank reference");

  expect(await say("upi_verified", "4123 5678 9012")).toMatchObject({ status: "processing" });
  // The reference is kept without its spaces, so that it can be compared with others however it
  // was typed.
  const [row] = await back.sql(
    "select status, meta ->> 'guest_submitted_utr' as utr from payment_transactions where id = $1",
    [tx.transaction_id],
  );
  expect(row).toEqual({ status: "processing", utr: "412356789012" });
  expect(await openCalls()).toBe(1);

  // Taken in cash as well, the bill is closed; what the guest says is still to be looked into.
  const till = await place.as("cashier");
  // A payment that was merely started would expire here. This one has a reference, so it outlasts
  // the paid bill until staff dismiss it.
  await till.rpc("pay_order", { p_order: order, p_method: "cash", p_amount: 400 }).throwOnError();
  expect(await waiting()).toHaveLength(1);
  await till.rpc("dismiss_guests_payment", { p_transaction_id: tx.transaction_id }).throwOnError();
  expect(await waiting()).toEqual([]);
});

test("what a guest has named stays with the staff, whatever he taps then, until they have looked", async () => {
  const tx = await start("upi", 400, { p_phone: "his" });
  const id = { p_transaction_id: tx.transaction_id };
  const say = (p_utr_number: string) =>
    ask("qr_confirm_payment_transaction", {
      ...id,
      p_verification_mode: "upi_verified",
      p_utr_number,
    });
  await say("412356789012");
  const renewed = { p_transaction_id: tx.transaction_id, p_table_token: token };
  // This function takes the table's code as p_table_token, so ask, which sends p_token, doesn't
  // fit.
  await back.anon.rpc("regenerate_payment_qr_session", renewed).throwOnError();
  expect(await waiting()).toHaveLength(1);
  // The guest's cancelling must not remove a payment with a reference: his money may be on its
  // way, and only the staff can find out.
  await ask("qr_cancel_payment_transaction", id);
  expect(await waiting()).toHaveLength(1);
  // His phone doesn't lead him back there.
  const config = await ask("qr_get_payment_config", { p_phone: "his" });
  expect(config).toMatchObject({ started: null });

  // They found nothing: he had mistyped it.
  const till = await place.as("cashier");
  // After the dismissal the same reference doesn't open the payment again, or a guest could send
  // the staff looking without end. Another one, here with the last two digits exchanged, does.
  await till.rpc("dismiss_guests_payment", id).throwOnError();
  await say("412356789012");
  expect(await waiting()).toEqual([]);
  expect(await say("412356789021")).toMatchObject({ status: "processing" });
  expect(await waiting()).toHaveLength(1);

  // Who has only said so, and then pays in cash, keeps nobody looking.
  await till.rpc("dismiss_guests_payment", id).throwOnError();
  const other = await start("upi", 400);
  const status = { p_transaction_id: other.transaction_id };
  await ask("qr_get_payment_transaction_status", { ...status, p_says_paid: true });
  expect(await waiting()).toHaveLength(1);
  // Without a reference there is nothing to look up, so here cancelling does take the payment
  // away.
  await ask("qr_cancel_payment_transaction", status);
  expect(await waiting()).toEqual([]);
});

test.each([undefined, "412356789012"])(
  "who has said that he has paid isn't asked for that bill any more once it is paid (reference %s)",
  async (p_utr_number) => {
    const tx = await start("upi", 400, { p_phone: "his" });
    const id = { p_transaction_id: tx.transaction_id };
    if (p_utr_number) await ask("qr_confirm_payment_transaction", { ...id, p_utr_number });
    else await statusOf(tx, { p_says_paid: true });
    const till = await place.as("cashier");
    // Cash of 150 and 250 closes the bill of 400 in two steps. After the first, 250 is still due
    // and the phone must be led back to its payment; after the second it must not.
    const pay = (p_amount: number) =>
      till.rpc("pay_order", { p_order: order, p_method: "cash", p_amount }).throwOnError();
    const started = async () =>
      (await ask("qr_get_payment_config", { p_phone: "his" })).started?.transaction_id ?? null;

    await pay(150);
    expect(await started()).toBe(tx.transaction_id);
    await pay(250);
    expect(await started()).toBeNull();

    const p_items = [{ menu_item_id: soup, qty: 1 }];
    // The new dish makes a new bill of 100. It must not bring the old claim back to the phone, nor
    // add the old sum to what is charged.
    await ask("qr_place_order", { p_phone: "his", p_items });
    expect(await started()).toBeNull();
    const coffee = await start("upi", 100, { p_phone: "his" });
    expect(coffee).toMatchObject({ total_charged: 100 });
    // The phone is led to the payment of the unpaid bill. waiting looks at the first order alone,
    // so the new payment doesn't show up in the list below.
    await statusOf(coffee, { p_says_paid: true });
    expect(await started()).toBe(coffee.transaction_id);
    // Somebody still looks for the first one's money.
    expect(await waiting()).toMatchObject([{ method: "upi", status: "processing", total: 400 }]);
  },
);

test("a reference that the bank knows settles by itself, if the amount is right", async () => {
  const tx = await start("upi", 400);
  const say = (p_verification_mode: string, p_utr_number?: string) =>
    ask("qr_confirm_payment_transaction", {
      p_transaction_id: tx.transaction_id,
      p_verification_mode,
      p_utr_number,
    });
  // Stands in for the bank's message that money with this reference has arrived.
  const credit = (amount: number) =>
    place.insert("upi_bank_webhook_feed", { utr_number: "412356789012", amount });
  // The right reference with 399 instead of 400 isn't enough and leaves the payment for the staff.
  // Once 400 has come in, the same words from the guest settle it.
  await credit(399);
  expect(await say("upi_verified", "412356789012")).toMatchObject({ status: "processing" });
  await credit(400);
  expect(await say("upi_verified", "412356789012")).toMatchObject({
    status: "confirmed",
    total_paid: 400,
  });
});

test("a demo restaurant's guest plays the bank", async () => {
  // Only the demo mark lets a guest's phone confirm a card by itself. The bill is 400, so 300
  // remains after his 100.
  await back.sql("update restaurants set is_demo = true where id = $1", [place.id]);
  const tx = await start("card", 100, { p_provider_app: "direct_bank_card", p_card_last4: "1111" });
  const args = {
    p_transaction_id: tx.transaction_id,
    p_verification_mode: "direct_bank_card_verified",
  };
  expect(await ask("qr_confirm_payment_transaction", args)).toMatchObject({
    status: "confirmed",
    card_last4: "1111",
    remaining_balance: 300,
  });
});

test("another table's code opens nothing, and what is asked for must be due", async () => {
  const tx = await start("upi", 400);
  const args = { p_transaction_id: tx.transaction_id };
  // The first table's code is kept to go back to it, because the following calls go out with
  // whatever token holds.
  const right = token;
  token = await tokenOf(await place.table("T2"));
  // The second table has a valid code, but the payment belongs to the first. The answer is that it
  // isn't found, which doesn't reveal that it exists.
  for (const name of ["status", "confirm", "cancel"]) {
    const call =
      name === "status" ? "qr_get_payment_transaction_status" : `qr_${name}_payment_transaction`;
    expect((await ask(call, args)).error).toBe("Payment not found");
  }
  expect((await start("upi", 10)).error).toBe("There is nothing to pay at this table any more");
  token = "nonsense";
  expect((await start("upi", 10)).error).toBe("Invalid table code");
  token = right;
  // One hundredth too much is refused already. The message names the sum that is due, so the guest
  // can begin again with it.
  expect((await start("upi", 400.01)).error).toBe("This bill has changed: 400.00 is due now");
  expect((await start("cash", 100, { p_cash_tendered: 50 })).error).toMatch(
    "Tendered amount is less",
  );
  expect((await start("cheque", 100)).error).toBe("Invalid payment method");
});

test("what a waiter is still typing costs the guests nothing yet", async () => {
  const waiter = await place.as("waiter");
  const tax_rate_id = await place.insert("tax_rates", { name: "Wine", rate: 18 });
  // The coupon takes 10% off everything: 400 becomes 360, and the wine's 90.50 becomes 81.45 once
  // it is sent.
  const wine = await place.dish("Wine", 90.5, { tax_rate_id });
  await place.insert("coupons", { code: "TENTH", kind: "percent", value: 10 });
  await ask("qr_apply_coupon", { p_code: "TENTH" });
  const typed = { order_id: order, restaurant_id: place.id, menu_item_id: wine };
  await waiter.from("order_items").insert(typed).throwOnError();

  const bill = async () => (await ask("qr_get_progress", {})).order;
  expect(await bill()).toMatchObject({
    items: [{ name: "Soup" }],
    discount_total: 40,
    total: 360,
    balance: 360,
  });
  // 441.45 is the bill with the wine. While that is only typed, the sum is too high.
  expect((await start("upi", 441.45)).error).toBe("This bill has changed: 360.00 is due now");
  const share = { p_order: order, p_method: "cash", p_amount: 360 };
  await (await place.as("cashier")).rpc("pay_order", share).throwOnError();
  // The balance is 0, yet the order stays placed and isn't closed, because the wine has still to
  // go to the kitchen.
  expect(await bill()).toMatchObject({ status: "placed", paid: 360, balance: 0 });
  await back.sql("update restaurants set legal_name = 'Casa & Filhos Lda'");
  const [mail] = await back.sql("select receipt_html($1) as html", [order]);
  expect(mail?.html).toContain("₹360.00");
  expect(mail?.html).toContain("<p>Casa &amp; Filhos Lda</p>");
  // With one tax rate on the bill there is no breakdown by rate. The wine brings a second rate,
  // and the later receipt must show it.
  expect(mail?.html).not.toMatch(/Wine|Still to pay|% on/);
  expect(mail?.html).toMatch(/Tax included: ₹[\d.]+ \(5%\)/);
  await waiter.rpc("send_to_kitchen", { p_order: order }).throwOnError();
  // 360 + 81.45 = 441.45, and the 360 already paid leaves 81.45.
  expect(await bill()).toMatchObject({
    items: [{ name: "Soup" }, { name: "Wine" }],
    total: 441.45,
    balance: 81.45,
  });
  const [next] = await back.sql("select receipt_html($1) as html", [order]);
  expect(next?.html).toMatch(/Still to pay<\/td><td[^>]*>₹81.45/);
  expect(next?.html).toContain("18% on ₹");
});

test("a coupon takes its part off the bill", async () => {
  await place.insert("coupons", { code: "WELCOME10", kind: "percent", value: 10 });
  expect((await ask("qr_apply_coupon", { p_code: "X" })).error).toBe("There is no coupon “X”");
  // The code is found whatever its case, and null is the answer of a success. From then on 360 is
  // due, so the old sum of 400 is refused.
  expect(await ask("qr_apply_coupon", { p_code: "welcome10" })).toBeNull();
  expect((await start("upi", 400)).error).toBe("This bill has changed: 360.00 is due now");
});

test("a guest has the receipt sent to him, but nobody floods a mailbox with it", async () => {
  // The renamed dish has markup in its name, which the letter must show as text. The line ordered
  // before keeps its old name: "4 × Soup<" finds the tag right behind it.
  await back.sql("update menu_items set name = 'Soup <b>' where id = $1", [soup]);
  await place.insert("order_items", { order_id: order, menu_item_id: soup, qty: 1 });
  const send = (p_order_id = order) =>
    back.anon.rpc("send_receipt_email", { p_order_id, p_email: "guest@example.com" });
  // Nothing has been paid yet, and until then the receipt can't be had.
  expect((await send()).error?.message).toBe("Order not found");

  const till = await place.as("cashier");
  const tender = { p_order: order, p_method: "cash", p_amount: 500, p_tip: 20 };
  await till.rpc("pay_order", tender).throwOnError();
  expect((await send()).error?.message).toMatch("Please ask a member of staff");
  // Before this row exists, sending fails with a hint to ask the staff. The row is enough here, as
  // the answer only says that a letter is to be sent.
  await back.sql(
    "insert into platform_secrets values ('mail_server', '{}') on conflict do nothing",
  );
  expect((await send()).data).toMatchObject({
    requires_relay_dispatch: true,
    recipient: "guest@example.com",
  });
  const [mail] = await back.sql<{ html_body: string }>(
    "select html_body from outbound_emails where restaurant_id = $1",
    [place.id],
  );
  for (const text of ["4 × Soup<", "₹400.00", "Soup &lt;b&gt;", "Total", "₹520.00", "Table T1"])
    expect(mail?.html_body).toContain(text);
  // One letter has gone out above and four follow. The sixth request is refused; the two that
  // failed earlier don't count.
  for (let n = 0; n < 4; n++) await send().throwOnError();
  expect((await send()).error?.message).toMatch("sent several times already");
});

test("money that no bill needed stays on a list until it was given back, once", async () => {
  const till = await place.as("cashier");
  const tx = await start("upi", 400, { p_payer_name: "Asha" });
  // Cash closes the bill first, so the UPI payment confirmed after it has nothing left to pay.
  await till.rpc("pay_order", { p_order: order, p_method: "cash", p_amount: 400 }).throwOnError();
  await till
    .rpc("pos_confirm_payment_transaction", { p_transaction_id: tx.transaction_id })
    .throwOnError();
  const owed = async () =>
    (await till.rpc("money_owed", { p_restaurant: place.id }).throwOnError()).data;
  const list = await owed();
  expect(list).toMatchObject([{ amount: 400, payer: "Asha", table_label: "T1" }]);

  // Gives the message of a refusal, or undefined if it went through. The id comes from the list
  // read at the start, so later calls act like a screen that hasn't been refreshed.
  const giveBack = async (role: string, p_from_drawer = true) => {
    const args = { p_id: list[0].id, p_from_drawer };
    return (await (await place.as(role)).rpc("return_owed_money", args)).error?.message;
  };
  expect(await giveBack("waiter")).toBe("Giving money back requires the cash permission");
  expect(await giveBack("cashier")).toBe("The drawer is closed. Start the day first.");
  await till.rpc("open_cash_session", { p_restaurant: place.id, p_float: 1000 }).throwOnError();
  // The same return sent twice is accepted twice but moves money once, as the single pay_out at
  // the end shows. A repeat that names another source of the money is refused.
  expect([await giveBack("cashier"), await giveBack("cashier")]).toEqual([undefined, undefined]);
  // A colleague's screen still shows it.
  expect(await giveBack("cashier", false)).toBe("This money was given back already");
  expect(await owed()).toEqual([]);
  const moved = "select kind, amount::float from cash_movements where restaurant_id = $1";
  expect(await back.sql(moved, [place.id])).toEqual([{ kind: "pay_out", amount: 400 }]);
});

test("money that went back by the gateway is in no report any more", async () => {
  const till = await place.as("cashier");
  const tx = await start("upi", 400);
  await till.rpc("pay_order", { p_order: order, p_method: "cash", p_amount: 400 }).throwOnError();
  await till
    .rpc("pos_confirm_payment_transaction", { p_transaction_id: tx.transaction_id })
    .throwOnError();
  const paidBy = async () => {
    // The day comes from the database's own reckoning for this restaurant, so the report fits
    // whatever time zone the test runs in.
    const [today] = await back.sql("select restaurant_today($1)::text as date", [place.id]);
    const days = { p_restaurant: place.id, p_from: today?.date, p_to: today?.date };
    return (await till.rpc("report_payments_by_method", days).throwOnError()).data;
  };
  const before = await paidBy();
  const { data: owed } = await till.rpc("money_owed", { p_restaurant: place.id }).throwOnError();
  // p_from_drawer false means that the money didn't leave through the drawer, so no cash session
  // has to be open.
  await till.rpc("return_owed_money", { p_id: owed[0].id, p_from_drawer: false }).throwOnError();
  const sum = (rows: { amount: number }[]) => rows.reduce((all, { amount }) => all + amount, 0);
  expect(sum(before) - sum(await paidBy())).toBe(400);
  const { data: list } = await till
    .rpc("incoming_money", { p_restaurant: place.id, p_source: "upi" })
    .throwOnError();
  // The return is a row of its own with −400, above the payment it undoes. The payment itself
  // stays as it was, and together they come to 0.
  expect(list.rows.slice(0, 2)).toMatchObject([
    { status: "returned", total_received: -400 },
    { status: "confirmed", total_received: 400 },
  ]);
});

test("a picture from a guest goes to the staff; one that staff take settles", async () => {
  const tx = await start("upi", 400);
  // The file's name carries the restaurant and the payment. An upload whose name holds no
  // payment's id is refused, as the strange one shows.
  const path = `${place.id}/${tx.transaction_id}_1.jpg`;
  const bucket = (client: typeof back.anon) => client.storage.from("upi-payment-proofs");
  const photo = new Blob(["jpeg"], { type: "image/jpeg" });
  expect((await bucket(back.anon).upload(path, photo)).error).toBeNull();
  const strange = `${place.id}/${place.id}_1.jpg`;
  expect((await bucket(back.anon).upload(strange, photo)).error).not.toBeNull();
  // A guest may hand in a picture but not fetch one, not even his own; the cashier can.
  expect((await bucket(back.anon).download(path)).error).not.toBeNull();

  const proof = { p_transaction_id: tx.transaction_id, p_proof_image_url: path };
  const said = await back.anon.rpc("submit_upi_payment_proof_photo", {
    ...proof,
    p_table_token: token,
  });
  // Sent with the table's code, the picture counts as a guest's word: the payment stays unverified
  // and a waiter is called.
  expect(said.data).toMatchObject({ ok: true, verified: false });
  expect(await openCalls()).toBe(1);

  const till = await place.as("cashier");
  expect((await bucket(till).download(path)).error).toBeNull();
  // The same picture handed in by a member of staff needs no table code and settles the payment.
  const seen = await till.rpc("submit_upi_payment_proof_photo", proof);
  expect(seen.data).toMatchObject({ verified: true, verification_mode: "screenshot_uploaded" });
  const stranger = await back.anon.rpc("submit_upi_payment_proof_photo", proof);
  expect(stranger.error?.message).toBe("Payment not found");
});

test("a table's guests can't fill the disk with pictures", async () => {
  const bucket = back.anon.storage.from("upi-payment-proofs");
  // Each picture needs a payment of its own, since the name must carry its id. The answer tells
  // whether the upload was accepted.
  const send = async (size: number) => {
    const { transaction_id } = await start("upi", 10);
    const photo = new Blob([new Uint8Array(size)], { type: "image/jpeg" });
    const { error } = await bucket.upload(`${place.id}/${transaction_id}_1.jpg`, photo);
    return error === null;
  };
  const megabyte = 1024 * 1024;
  // Exactly one megabyte is the largest picture that is accepted; one byte more is too much.
  expect(await send(megabyte + 1)).toBe(false);
  expect(await send(megabyte)).toBe(true);
  // As if there were nineteen more.
  await back.sql(
    `update storage.objects set metadata = metadata || jsonb_build_object('size', 20 * (metadata ->> 'size')::integer)
    where starts_with(name, $1)`,
    [place.id],
  );
  // The stored picture now counts as 20 megabytes, and even 100 bytes more are refused. The limit
  // belongs to the table, so the guests of another one can still send theirs.
  expect(await send(100)).toBe(false);
  const elsewhere = await place.table("T2");
  const other = await place.insert("orders", { table_id: elsewhere });
  await place.insert("order_items", { order_id: other, menu_item_id: soup, source: "qr", qty: 1 });
  token = await tokenOf(elsewhere);
  expect(await send(100)).toBe(true);
});

test("a partner's voucher is played in a demo only, and a manager's discount comes on top", async () => {
  const till = await place.as("manager");
  // An unfit voucher is no error but an answer with valid false, so throwOnError lets it pass and
  // the test reads the data.
  const redeem = async (p_voucher_code: string) => {
    const args = { p_restaurant_id: place.id, p_order_id: order, p_voucher_code };
    return (await till.rpc("redeem_magicpin_voucher", args).throwOnError()).data;
  };
  expect((await redeem("MAGICPIN50")).valid).toBe(false);
  await back.sql("update restaurants set is_demo = true where id = $1", [place.id]);
  expect((await redeem("FREE")).valid).toBe(false);
  expect(await redeem("magicpin50")).toMatchObject({ valid: true, discount_value: 50 });
  expect((await redeem("MAGICPIN60")).message).toBe("This bill has a voucher already");
  const discount = { p_order: order, p_amount: 30, p_reason: "Long wait" };
  // The manager's 30 is added to the voucher's 50 and doesn't replace it: 400 − 50 − 30 = 320.
  await till.rpc("apply_discount", discount).throwOnError();
  const [bill] = await back.sql("select total::float from orders where id = $1", [order]);
  expect(bill).toEqual({ total: 320 });
});

test("phones learn what the owner takes, and which tips he suggests", async () => {
  // Replaces all settings at once, so the UPI address from the setup is gone after save({}).
  const save = (settings: object) =>
    back.sql("update restaurants set settings = $1 where id = $2", [
      JSON.stringify(settings),
      place.id,
    ]);
  const config = () => ask("qr_get_payment_config", {});
  const byStaff = { collector: "staff", is_ready: true };
  // Without an address UPI is still listed, but as not ready, and starting it is refused. Switched
  // off by the owner, it is missing from the list altogether.
  await save({});
  expect(await config()).toMatchObject({
    ways: { cash: byStaff, card: byStaff, upi: { collector: "direct_vpa", is_ready: false } },
    tip_suggestions: null,
  });
  expect((await start("upi", 10)).error).toMatch(/isn't available here/);
  // An empty list of tips means that none are suggested, and must arrive as such. null means that
  // the owner has chosen nothing.
  await save({ payments: { upi: { enabled: false } }, tip_suggestions: [] });
  const { ways, tip_suggestions } = await config();
  expect([Object.keys(ways).sort(), tip_suggestions]).toEqual([["card", "cash"], []]);
});
