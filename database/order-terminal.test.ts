/*
 * Plays a self-service terminal against the test backend: it places orders, asks again and again
 * whether they are paid, and checks what reaches the kitchen, the till and the list of money owed.
 * Before each test a new restaurant is opened, and place, burger and kiosk are pointed at it, so
 * the helpers below work on whichever restaurant was opened last. Requests to the outside world
 * end in a stub that answers from a table which a test fills in. Time is not waited for but
 * written into the payment's row.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import type { OutsideAnswer } from "../backend/outside";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

type Client = Awaited<ReturnType<TestBackend["as"]>>;
type Payment = { order_id: string; transaction_id: string };

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let burger: string;
let kiosk: Client;
/**
 * Goes into the restaurant's name, which keeps the restaurants of this run apart. Tests also use
 * it to rebuild names that contain it.
 */
let count = 0;
/**
 * Answers of the outside world by the path of the URL, without its host. A path that is not listed
 * gets a 404.
 */
let answers: Record<string, OutsideAnswer> = {};
let texts: { to: string; message: string }[] = [];

beforeAll(async () => {
  back = await openTestBackend({
    outside: async ({ url, body }) => {
      // A text is recorded before its answer is looked up, so it counts as sent whatever the
      // answer is.
      if (url === "https://sms.test/") texts.push(JSON.parse(body ?? ""));
      return answers[new URL(url).pathname] ?? { status: 404, body: "{}" };
    },
  });
});
afterAll(() => back.close());
beforeEach(async () => {
  // Both are replaced before the restaurant opens, so that no answer or text from the test before
  // can satisfy this one.
  [answers, texts] = [{}, []];
  await open({ upi: { vpa: "house@bank" }, terminal: { enabled: true } });
});

/**
 * A test may call this again to go on with other payment settings. Orders placed earlier belong to
 * the previous restaurant, which the helpers no longer reach.
 */
async function open(payments: object) {
  place = await sampleRestaurant(back, `Kiosk ${++count}`, { payments });
  burger = await place.dish("Burger", 105);
  // The terminal runs under whatever account stands signed in on it.
  kiosk = await place.as("kitchen");
}
/**
 * Returns the data, or the error's message as plain text. One expectation can thus match a refusal
 * with a pattern and a result with an object, and null means success without data.
 */
async function call(who: Client, name: string, args: object) {
  const { data, error } = await who.rpc(name, args);
  return error ? error.message : data;
}
/**
 * The default items are worked out at each call, so they name the current burger. What is passed
 * in more comes last and overrides the arguments above it.
 */
const order = (more: object = {}, items: object[] = [{ menu_item_id: burger, qty: 2 }]) =>
  call(kiosk, "kiosk_create_order_and_initiate_payment", {
    p_restaurant_id: place.id,
    p_items: items,
    p_dining_option: "eat_in",
    p_payment_method: "upi",
    ...more,
  });
const idsOf = ({ order_id, transaction_id }: Payment) => ({
  p_order_id: order_id,
  p_transaction_id: transaction_id,
});
const confirm = (payment: Payment, more: object = {}) =>
  call(kiosk, "kiosk_confirm_order_payment", { ...idsOf(payment), ...more });
const approve = (payment: Payment, p_pin: string) =>
  call(kiosk, "kiosk_approve_payment", { ...idsOf(payment), p_pin });
const inKitchen = async () => {
  const { data } = await kiosk.rpc("kitchen_orders", { p_restaurant: place.id }).throwOnError();
  return data as { order_no: number; meta: object; lines: { qty: number; name: string }[] }[];
};
/**
 * Makes a payment older by moving both of its times back by the same amount, which keeps the span
 * between them. Repeated calls add up: 4 minutes and then 2 make 6.
 */
const letPass = ({ transaction_id }: Payment, time: string) =>
  back.sql(
    "update payment_transactions set expires_at = expires_at - $2::interval, created_at = created_at - $2::interval where id = $1",
    [transaction_id, time],
  );
const stateOf = async ({ order_id }: Payment) => {
  const [row] = await back.sql<{ status: string }>("select status from orders where id = $1", [
    order_id,
  ]);
  return row?.status;
};

test("only money sends an order to the kitchen, and the guest's word is no money", async () => {
  const waiter = await place.as("waiter");
  const payment = await order();
  // Two burgers at 105 make 210, and the tax of 10 is contained in that, not added to it.
  expect(payment).toMatchObject({ order_no: 1, total: 210, tax_total: 10, provider: "direct_vpa" });
  expect(await confirm(payment)).toMatchObject({ paid: false, ended: false });
  expect(await confirm(payment, { p_card_terminal_approved: true })).toMatchObject({ paid: false });
  // A reference of 11 digits is not taken and the payment stays pending. With 12 digits it moves
  // on to processing, which means that staff should look for the money, not that it has come.
  expect(await confirm(payment, { p_utr_number: "12345678901" })).toMatchObject({
    status: "pending",
  });
  expect(await confirm(payment, { p_utr_number: "123456789012" })).toMatchObject({
    paid: false,
    status: "processing",
  });
  // Staff can't get round the payment either by sending the dishes by hand.
  expect(await call(waiter, "send_to_kitchen", { p_order: payment.order_id })).toMatch(/waits for/);
  expect(await inKitchen()).toEqual([]);

  await waiter
    .rpc("pos_confirm_payment_transaction", { p_transaction_id: payment.transaction_id })
    .throwOnError();
  const paid = { paid: true, order_no: 1, total: 210, method: "upi", reference: "123456789012" };
  // Two questions at the same moment must both hear that the order is paid, while the kitchen
  // below still gets a single ticket with a single line.
  expect(await Promise.all([confirm(payment), confirm(payment)])).toEqual([
    expect.objectContaining(paid),
    expect.objectContaining(paid),
  ]);
  expect(await inKitchen()).toMatchObject([
    {
      order_no: 1,
      meta: { order_terminal: true, dining_option: "eat_in" },
      lines: [{ qty: 2, name: "Burger" }],
    },
  ]);
});

test("a card on the reader counts when somebody of the till gives their PIN", async () => {
  // Both PINs are valid for their owners. The kitchen's is set so that the test can tell a wrong
  // PIN from a right one whose owner's role may not take money.
  for (const [role, pin] of [
    ["cashier", "4821"],
    ["kitchen", "7777"],
  ]) {
    await (await place.as(role as string)).rpc("set_staff_pin", { p_pin: pin }).throwOnError();
  }
  const payment = await order({ p_payment_method: "card", p_dining_option: "takeaway" });
  expect(payment).toMatchObject({ provider: "card_terminal", method: "card" });
  expect(await confirm(payment, { p_card_terminal_approved: true })).toMatchObject({ paid: false });
  // Whoever comes with the PIN may take a while.
  await letPass(payment, "10 minutes");
  // Placing an order clears up payments that have run out. This one must survive that, since the
  // guest says that his card was charged.
  await order();
  expect(await confirm(payment, { p_is_waiting: true })).toMatchObject({
    status: "processing",
    ended: false,
  });
  await letPass(payment, "10 minutes");
  // 20 minutes have now been taken off in all. The terminal stops waiting and tells the guest to
  // ask before paying a second time, as his money may already be gone.
  expect(await confirm(payment, { p_is_waiting: true })).toMatchObject({
    ended: true,
    message: expect.stringContaining("before you pay again"),
  });
  expect(await approve(payment, "0000")).toMatchObject({ paid: false, message: "Wrong PIN" });
  expect(await approve(payment, "7777")).toMatchObject({ paid: false });
  expect(await inKitchen()).toEqual([]);
  // The approval still counts after the terminal was told that the wait has ended.
  expect(await approve(payment, "4821")).toMatchObject({ paid: true, method: "card" });
  // A second tap on the same approval reports paid again and sends nothing twice, as the one
  // ticket below shows.
  expect(await approve(payment, "4821")).toMatchObject({ paid: true });
  expect(await inKitchen()).toHaveLength(1);
  const [tx] = await back.sql(
    "select verified_by_name from payment_transactions where order_id = $1",
    [payment.order_id],
  );
  expect(tx?.verified_by_name).toMatch(/^cashier/);
});

test("what nobody pays ends by itself, and money that still comes is owed back", async () => {
  const left = await order();
  // After 4 minutes the payment is still open, and after 6 it has ended, so the limit lies between
  // the two.
  await letPass(left, "4 minutes");
  expect(await confirm(left)).toMatchObject({ ended: false });
  await letPass(left, "2 minutes");
  expect(await confirm(left)).toMatchObject({ paid: false, ended: true });

  // A terminal that was switched off says nothing: the next order clears up, but not where a guest says he has paid.
  const forgotten = await order();
  // This guest typed in a payment reference. That alone keeps his order open through the clean-up
  // that cancels the forgotten one.
  const claimed = await order();
  await confirm(claimed, { p_utr_number: "123456789012" });
  for (const payment of [forgotten, claimed]) await letPass(payment, "10 minutes");
  await order();
  expect(await Promise.all([left, forgotten, claimed].map(stateOf))).toEqual([
    "cancelled",
    "cancelled",
    "open",
  ]);

  const cashier = await place.as("cashier");
  await cashier
    .rpc("pos_confirm_payment_transaction", { p_transaction_id: left.transaction_id })
    .throwOnError();
  // The till confirms money for an order that is already cancelled. The order is not brought back
  // and nothing is cooked; the 210 goes on the list of what is owed.
  expect(await confirm(left)).toMatchObject({ paid: false, ended: true });
  expect(await inKitchen()).toEqual([]);
  expect(await call(cashier, "money_owed", { p_restaurant: place.id })).toMatchObject([
    { amount: 210, order_no: 1 },
  ]);
});

test("a guest whose money staff don't find hears of it", async () => {
  const payment = await order();
  await confirm(payment, { p_utr_number: "123456789012" });
  const waiter = await place.as("waiter");
  await waiter
    .rpc("dismiss_guests_payment", { p_transaction_id: payment.transaction_id })
    .throwOnError();
  // The terminal learns of the dismissal through its next question, which also carries the message
  // for the guest.
  expect(await confirm(payment, { p_is_waiting: true })).toMatchObject({
    paid: false,
    ended: true,
    message: expect.stringContaining("not found your payment"),
  });
  expect(await stateOf(payment)).toBe("cancelled");
});

test("a cancelled order stays paid when the money was faster", async () => {
  const [given, kept] = [await order(), await order()];
  const waiter = await place.as("waiter");
  await waiter
    .rpc("pos_confirm_payment_transaction", { p_transaction_id: kept.transaction_id })
    .throwOnError();
  for (const { order_id } of [given, kept]) {
    // Cancelling an order that was paid in the meantime is not an error for the terminal. The call
    // succeeds and changes nothing.
    await kiosk.rpc("kiosk_cancel_unpaid_order", { p_order_id: order_id }).throwOnError();
  }
  expect([await stateOf(given), await stateOf(kept)]).toEqual(["cancelled", "paid"]);
});

test("a gateway's answer confirms the payment, and money that it takes too late is owed back", async () => {
  await open({
    upi: { webhook_provider: "razorpay" },
    razorpay: { enabled: true, key_id: "rzp_live_1", has_key_secret: true },
  });
  // The settings hold just a mark that there is a key secret. The secret itself has its own table
  // and must be put there separately.
  await back.sql(
    "insert into restaurant_secrets (restaurant_id, path, value) values ($1, 'payments.razorpay.key_secret', 'x')",
    [place.id],
  );
  const answer = (path: string, body: object) => {
    answers[`/v1/payments/${path}`] = { status: 200, body: JSON.stringify(body) };
  };
  // The gateway's answer has to be in place before the order, because placing the order is what
  // asks for the QR code.
  const start = (id: string) => {
    answer("qr_codes", { id, image_url: "https://rzp.test/1.png" });
    return order();
  };
  // The gateway counts in hundredths: 21000 is the 210.00 of the bill.
  const pay = (id: string) =>
    answer(`qr_codes/${id}/payments`, {
      items: [{ id: `pay_${id}`, status: "captured", amount: 21000, currency: "INR" }],
    });
  const payment = await start("qr_1");
  expect(payment).toMatchObject({ provider: "razorpay", qr_image: "https://rzp.test/1.png" });
  pay("qr_1");
  expect(await confirm(payment)).toMatchObject({ paid: true, total: 210 });

  const late = await start("qr_2");
  await letPass(late, "6 minutes");
  // No payments were listed for qr_2 so far, so the stub says 404 and the order ends unpaid.
  expect(await confirm(late)).toMatchObject({ paid: false, ended: true });
  pay("qr_2");
  // With asked_at emptied the next call asks the gateway again and now finds the money. The order
  // stays ended, and the amount is owed to the guest.
  await back.sql("update gateway_orders set asked_at = null");
  expect(await confirm(late, { p_is_waiting: true })).toMatchObject({ paid: false, ended: true });
  const cashier = await place.as("cashier");
  expect(await call(cashier, "money_owed", { p_restaurant: place.id })).toMatchObject([
    { amount: 210, order_no: 2 },
  ]);
});

test("a locked terminal texts each guest his number, once, and nobody anything else", async () => {
  // The text gateway's URL has no path beyond the slash, so its answer is filed under that.
  answers = { "/": { status: 200, body: "{}" } };
  const sms_gateway = {
    ...{ enabled: true, provider: "generic_webhook" },
    generic_webhook: { endpoint_url: "https://sms.test/" },
  };
  await back.sql("update restaurants set settings = settings || $2::jsonb where id = $1", [
    place.id,
    JSON.stringify({ sms_gateway }),
  ]);
  // The lock needs a session to hold on to. One is therefore inserted for the terminal's user, and
  // a token that names it is signed by hand.
  const session_id = crypto.randomUUID();
  const sub = await back.userId(`kitchen-kiosk ${count}`);
  await back.sql("insert into auth.sessions (id, user_id) values ($1, $2)", [session_id, sub]);
  kiosk = back.client(back.backend.tokens.sign({ role: "authenticated", sub, session_id }, 3600));
  const lock = { restaurant_id: place.id, takes_orders: true };
  await kiosk.rpc("lock_terminal", { p_locked_user: lock }).throwOnError();

  const dishes = ["Naan", "Dal", "Raita", "Lassi"];
  const more = await Promise.all(dishes.map((name) => place.dish(name, 10)));
  const items = [burger, ...more].map((menu_item_id) => ({ menu_item_id, qty: 2 }));
  const payment = await order({ p_customer_phone: "98000 00001" }, items);
  const send = () => call(kiosk, "kiosk_text_order_number", { p_order_id: payment.order_id });
  // As long as the order is unpaid, the terminal gets the same reply as for an order that does not
  // exist.
  expect(await send()).toBe("Order not found");
  const paid = { p_transaction_id: payment.transaction_id, p_utr_number: "123456789012" };
  await call(await place.as("cashier"), "pos_confirm_payment_transaction", paid);
  expect(await confirm(payment)).toMatchObject({ paid: true, is_texted: false });

  // Three requests at once and a fourth afterwards must leave one text. The comparison with texts
  // below checks this too, since an array has to match in length.
  await Promise.all([send(), send(), send()]);
  expect(await send()).toBeNull();
  expect(await confirm(payment)).toMatchObject({ is_texted: true });
  // Four dishes are named and the rest are counted: of five, the Lassi becomes "+1 more".
  const list = "2x Burger, 2x Naan, 2x Dal, 2x Raita +1 more";
  // The amount is 2 × 105 for the burgers and 4 × 2 × 10 for the other dishes, 290 together.
  const message = `Kiosk ${count}: Your Order Number is #01 (Eat In). Items: ${list}. Paid: ₹290.00. Ref: 123456789012. Please watch for #01 at the counter!`;
  expect(texts).toMatchObject([{ to: "+919800000001", message }]);
  // The terminal must not be able to choose the number or the wording of a text itself.
  const own = { p_restaurant_id: place.id, p_to_phone: "98000 00002", p_message: "Buy gold" };
  expect(await call(kiosk, "dispatch_live_sms", own)).toMatch(/does not exist/);
});

test("a terminal that only waits plays no bank in a demo", async () => {
  await back.sql("update restaurants set is_demo = true where id = $1", [place.id]);
  const payment = await order();
  // In a demo a plain question counts as the payment. The question that a terminal repeats while
  // it waits must not, or orders would pay themselves.
  expect(await confirm(payment, { p_is_waiting: true })).toMatchObject({ paid: false });
  expect(await confirm(payment)).toMatchObject({ paid: true });
});

test("orders that can't be are refused, and strangers reach nothing", async () => {
  const payment = await order();
  expect(await order({}, [])).toMatch(/between 1 and 100/);
  // The terminal showed 99 for a dish that costs 105. It is refused, so that the guest never pays
  // another amount than he saw.
  expect(await order({}, [{ menu_item_id: burger, qty: 1, price: 99 }])).toMatch(
    /Prices have changed/,
  );
  expect(await order({ p_dining_option: "car" })).toMatch(/eat in or to take away/);

  const stranger = await (await sampleRestaurant(back, `Other ${count}`)).as("manager");
  // Each function is tried twice: by a manager of another restaurant, who is told that there is no
  // such thing, and by a client that is not signed in, who may not call it at all.
  for (const [name, args] of Object.entries({
    kiosk_get_menu: { p_restaurant_id: place.id },
    kiosk_create_order_and_initiate_payment: {
      p_restaurant_id: place.id,
      p_items: [{ menu_item_id: burger }],
      p_dining_option: "eat_in",
      p_payment_method: "upi",
    },
    kiosk_confirm_order_payment: idsOf(payment),
    kiosk_approve_payment: { ...idsOf(payment), p_pin: "4821" },
    kiosk_cancel_unpaid_order: { p_order_id: payment.order_id },
    kiosk_text_order_number: { p_order_id: payment.order_id },
  })) {
    expect(await call(stranger, name, args), name).toMatch(/does not exist|not found/);
    expect(await call(back.anon as Client, name, args), name).toMatch(/permission denied/);
  }
  // The cancelling function was among those tried, so the order being open shows that the refusals
  // also changed nothing.
  expect(await stateOf(payment)).toBe("open");
});

// The guest claims that his card was charged, and then the till takes the full 210. Paid by card,
// that is the money he meant and the claim is closed. Paid in cash, the card may have been charged
// as well, so the claim stays for staff to look into.
test.each([
  { till: "card", isLookedFor: false },
  { till: "cash", isLookedFor: true },
])("a guest says that the card machine took his money, and the till takes $till", async (story) => {
  const payment = await order({ p_payment_method: "card" });
  await confirm(payment, { p_card_terminal_approved: true });
  const till = await place.as("cashier");
  const slip = { p_order: payment.order_id, p_method: story.till, p_amount: 210 };
  await till.rpc("pay_order", slip).throwOnError();
  const [row] = await back.sql("select status from payment_transactions where id = $1", [
    payment.transaction_id,
  ]);
  expect(row?.status).toBe(story.isLookedFor ? "processing" : "expired");
});
