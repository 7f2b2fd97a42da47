/*
 * Plays guests and staff against the ordering functions of one test database that is opened for
 * the whole run. Before a test begins, `open` makes a new restaurant and points `place`, `slug`,
 * `thali` and `naan` at it; the helpers read these when they are called, so a test that opens
 * another restaurant moves all of them at once. Guests speak through the anonymous client, staff
 * through clients that `place` hands out. What the backend asks of payment services is kept in
 * `asked` and answered from `answers`. An order typically goes from checkout to money seen, to
 * confirmation by staff, and then to hand-over or refund.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import type { OutsideAnswer, OutsideRequest } from "../backend/outside";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { refundByGateway } from "../client/core/payments/refund-by-gateway";
import { sampleRestaurant } from "./sample-restaurant";

type Sample = Awaited<ReturnType<typeof sampleRestaurant>>;
type Client = Awaited<ReturnType<TestBackend["as"]>>;

let back: TestBackend;
let place: Sample;
let slug: string;
let thali: string;
let naan: string;
/**
 * Never set back, because the restaurants of earlier tests stay in the same database: each gets a
 * name and a slug of its own.
 */
let count = 0;
let asked: OutsideRequest[] = [];
/**
 * Keyed by the path of the address alone. Host, query and method play no part, so two services
 * with the same path would get the same answer.
 */
let answers: Record<string, OutsideAnswer> = {};

beforeAll(async () => {
  back = await openTestBackend({
    outside: async (request) => {
      asked.push(request);
      // A path without an answer gets a 404 and no exception. A test therefore has to put its
      // answers in place before the call that makes the backend ask.
      return answers[new URL(request.url).pathname] ?? { status: 404, body: "{}" };
    },
  });
});
afterAll(() => back.close());
// The restaurant made here takes payments to a plain UPI address. A test that needs a gateway
// calls `open` again and leaves this one behind unused.
beforeEach(async () => {
  asked = [];
  answers = {};
  await open({ upi: { vpa: "house@bank" } });
});

/**
 * `rules` are spread last, so they win over the fee of 40 and the threshold of 500. The sums in
 * the tests rest on these two and on the dish prices of 120 and 30.
 */
async function open(payments: object, rules: object = {}) {
  place = await sampleRestaurant(back, `Store ${++count}`, {
    payments,
    direct_online: { delivery_fee: 40, free_delivery_above: 500, ...rules },
  });
  // The slug is not read back but built to match the name: "Store 3" is expected under "store-3".
  slug = `store-${count}`;
  thali = await place.dish("Thali", 120);
  naan = await place.dish("Naan", 30);
}
/**
 * A refusal comes back as its message, a plain string, where success gives the data. Nothing
 * throws, so a test must look at the answer to notice a refusal; steps that only prepare something
 * use `throwOnError` instead.
 */
async function call(who: Client, name: string, args: object) {
  const { data, error } = await who.rpc(name, args);
  return error ? error.message : data;
}
const guest = (name: string, args: object) => call(back.anon as Client, name, args);
const line = (menu_item_id: string, qty: number, more: object = {}) => ({
  menu_item_id,
  qty,
  ...more,
});
/**
 * A delivery that the store accepts as it stands. `more` goes last, so a test names only the
 * argument that it wants to be different.
 */
const checkOut = (items: object[], more: object = {}) =>
  guest("online_store_create_checkout", {
    p_slug: slug,
    p_items: items,
    p_fulfillment_type: "delivery",
    p_customer_name: "Asha",
    p_customer_phone: "+91 98000 00001",
    p_delivery_address: "12 Lake Road",
    ...more,
  });
/**
 * The token is what the guest follows his order with, and the transaction is what staff confirm.
 * The guest needs both to say that he has paid.
 */
type Checkout = { tracking_token: string; transaction_id: string };
const follow = ({ tracking_token }: Checkout) =>
  guest("online_store_get_order_status", { p_tracking_token: tracking_token });
const sayPaid = ({ tracking_token, transaction_id }: Checkout, p_utr_number?: string) =>
  guest("online_store_confirm_payment", {
    p_tracking_token: tracking_token,
    p_transaction_id: transaction_id,
    p_utr_number,
  });
/**
 * The checkout is not asked for the order's id; it is looked up by token with plain SQL. An
 * unknown token gives undefined in spite of the cast.
 */
async function idOf({ tracking_token }: Checkout) {
  const [found] = await back.sql<{ order_id: string }>(
    "select order_id from store_orders where tracking_token = $1",
    [tracking_token],
  );
  return found?.order_id as string;
}
/**
 * Sorted by creation, so that tests can pick a line by its place, as with `[, bread]` for the
 * second dish.
 */
const linesOf = (order: string) =>
  back.sql<{ id: string; name: string; status: string }>(
    "select id, name, status from order_items where order_id = $1 order by created_at",
    [order],
  );
/** An order whose money staff have seen at the bank. */
async function paidOrder(items: object[], waiter: Client) {
  const checkout = await checkOut(items);
  // Throws if the confirmation is refused, so a test that builds on a paid order stops here and
  // not at some later, puzzling expectation.
  await waiter
    .rpc("pos_confirm_payment_transaction", { p_transaction_id: checkout.transaction_id })
    .throwOnError();
  return { checkout, order: await idOf(checkout) };
}

test("a guest pays to the restaurant's own address, staff see the money, trim the order and hand it over", async () => {
  const waiter = await place.as("waiter");
  const checkout = await checkOut([line(thali, 2), line(naan, 2, { note: "crisp" })]);
  // 2 × 120 and 2 × 30 make 300. That is below the free delivery threshold of 500, so the fee of
  // 40 comes on top: 340.
  expect(checkout).toMatchObject({ total: 340, provider: "direct_vpa", order_no: 1 });
  const order = await idOf(checkout);
  // Both ways into the kitchen are tried, the general one and the one for online orders. Neither
  // may open before the money is there.
  expect(await call(waiter, "send_to_kitchen", { p_order: order })).toMatch(
    /waits for its payment/,
  );
  expect(await call(waiter, "confirm_direct_online_order", { p_order_id: order })).toBe(
    "This order is not paid yet",
  );

  // His word is kept for the staff and settles nothing.
  expect(await sayPaid(checkout, "4123 5678 9012")).toMatchObject({
    order: { awaiting_online_payment: true },
    payment: { status: "processing" },
  });
  const seen = { p_transaction_id: checkout.transaction_id };
  await waiter.rpc("pos_confirm_payment_transaction", seen).throwOnError();
  expect(await follow(checkout)).toMatchObject({
    order: {
      awaiting_online_payment: false,
      awaiting_staff_confirmation: true,
      net_paid_amount: 340,
    },
  });
  // Being paid is not enough: the kitchen's list stays empty until staff have confirmed the order.
  expect(await call(waiter, "kitchen_orders", { p_restaurant: place.id })).toEqual([]);
  expect(await call(waiter, "send_to_kitchen", { p_order: order })).toMatch(/your confirmation/);

  // One naan less, two less, and one again: what counts is what is there in the end.
  const [, bread] = await linesOf(order);
  // Adding up each step down would count two naans removed. Only the difference between the 2
  // ordered and the 1 left counts: one naan, 30 less, and a total of 310.
  for (const qty of [1, 2, 1]) {
    await waiter.from("order_items").update({ qty }).eq("id", bread?.id).throwOnError();
  }
  expect(await follow(checkout)).toMatchObject({
    order: { total: 310, removed_items: [{ qty: 1, name: "Naan", line_total: 30 }] },
  });
  // The money went straight to the restaurant's address, with no gateway to send it back through.
  // The 30 is therefore marked as owed, and staff find it in `money_owed`.
  expect(await call(waiter, "confirm_direct_online_order", { p_order_id: order })).toMatchObject({
    refund: { refunded_amount: 30, is_owed: true },
  });
  // A colleague's tap, a moment later.
  expect(await call(waiter, "confirm_direct_online_order", { p_order_id: order })).toMatchObject({
    refund: { refunded_amount: 0 },
  });
  expect((await linesOf(order)).map(({ status }) => status)).toEqual(["new", "new"]);
  // One entry of 30 after two confirmations: the second has not written the debt down again.
  const owed = await call(waiter, "money_owed", { p_restaurant: place.id });
  expect(owed).toMatchObject([{ amount: 30, order_no: 1 }]);

  for (const p_status of ["ready", "paid"]) {
    const step = { p_order_id: order, p_status };
    await waiter.rpc("update_aggregator_order_status", step).throwOnError();
  }
  // The sums have to agree at the end: 340 paid less 30 given back is the total of 310.
  expect(await follow(checkout)).toMatchObject({
    order: { status: "paid", total: 310, refunded_amount: 30, original_paid_amount: 340 },
  });
});

test("the gateway's word is enough, it comes once, and it sends back what a waiter took off", async () => {
  // Replaces the restaurant from `beforeEach`. The settings only say that a key secret exists; the
  // secret itself goes into `restaurant_secrets` in the next step.
  await open({
    upi: { webhook_provider: "razorpay" },
    razorpay: { enabled: true, key_id: "rzp_test_1", has_key_secret: true },
  });
  await back.sql(
    "insert into restaurant_secrets (restaurant_id, path, value) values ($1, 'payments.razorpay.key_secret', 'hush')",
    [place.id],
  );
  const reply = (body: unknown) => ({ status: 200, body: JSON.stringify(body) });
  // The checkout asks for a QR code and for an order at the gateway, so both answers must be ready
  // before it. 2 × 120 plus the fee of 40 is 280.
  answers["/v1/payments/qr_codes"] = reply({ id: "qr_1", image_url: "https://rzp.io/qr_1" });
  answers["/v1/orders"] = reply({ id: "order_1" });
  const checkout = await checkOut([line(thali, 2)]);
  expect(checkout).toMatchObject({
    total: 280,
    provider: "razorpay",
    qr_image: "https://rzp.io/qr_1",
  });
  // Nobody scans the phone on which he orders: it opens the gateway's window instead.
  expect(checkout.rzp_order_id).toBe("order_1");
  // The guest can pay by the code or in the window, and each has its own list of payments. While
  // both are empty, his word alone does not settle the order.
  for (const way of ["/v1/payments/qr_codes/qr_1", "/v1/orders/order_1"]) {
    answers[`${way}/payments`] = reply({ items: [] });
  }
  expect(await sayPaid(checkout)).toMatch(/^Payment not confirmed yet/);

  // The gateway counts in paise: 280 rupees are 28000.
  const paid = { id: "pay_1", status: "captured", amount: 28000, currency: "INR" };
  answers["/v1/orders/order_1/payments"] = reply({ items: [paid] });
  // Two rounds of three calls at once all find the same payment. It may be booked only once: the
  // net paid amount must be 280 afterwards, not a multiple of it.
  for (const _turn of ["code", "window"]) {
    // Phones that ask at the same moment.
    await Promise.all([follow(checkout), sayPaid(checkout), follow(checkout)]);
    // Makes the last question to the gateway look seven seconds older, without the test having to
    // wait.
    await back.sql("update gateway_orders set asked_at = asked_at - interval '7 seconds'");
  }
  expect(await follow(checkout)).toMatchObject({
    order: { awaiting_staff_confirmation: true, net_paid_amount: 280 },
  });

  const [order, waiter] = [await idOf(checkout), await place.as("waiter")];
  const [dish] = await linesOf(order);
  // One thali of two goes, so 120 is to be sent back. Unlike money paid to a plain address it is
  // not owed by hand, because the gateway can return it.
  await waiter.from("order_items").update({ qty: 1 }).eq("id", dish?.id).throwOnError();
  const { refund } = await call(waiter, "confirm_direct_online_order", { p_order_id: order });
  expect(refund).toMatchObject({ refunded_amount: 120, is_owed: false });
  expect(await follow(checkout)).toMatchObject({ order: { refund_on_its_way: true } });
  // Confirming only prepares the refund, which stays on its way until `refundByGateway` has
  // carried it out with the waiter's client. The answer is therefore needed only from here on.
  answers["/v1/payments/pay_1/refund"] = reply({ id: "rfnd_1", status: "processed" });
  expect((await refundByGateway(refund.gateway[0], waiter)).error).toBeNull();
  // The last request recorded must be the refund, so this is read before any further call can add
  // another. 120 rupees are 12000 paise.
  expect(JSON.parse(asked.at(-1)?.body ?? "")).toEqual({ amount: 12000 });
  expect(await follow(checkout)).toMatchObject({ order: { refund_on_its_way: false } });
});

test("the card's own page leads back to the order that it was opened for", async () => {
  await open({ stripe: { enabled: true, publishable_key: "pk_test_1", has_secret_key: true } });
  await back.sql(
    "insert into restaurant_secrets (restaurant_id, path, value) values ($1, 'payments.stripe.secret_key', 'sk_test_1')",
    [place.id],
  );
  const body = JSON.stringify({ id: "cs_1", url: "https://checkout.stripe.com/cs_1" });
  answers["/v1/checkout/sessions"] = { status: 200, body };
  const here = { p_payment_method: "card", p_return_url: "https://house.example/order/store" };
  const checkout = await checkOut([line(thali, 1)], here);
  // `asked` was emptied before the test, so its first entry is the request that opened the card
  // page. Its body is form-encoded, which is why it is read as search parameters.
  const back_to = new URLSearchParams(asked[0]?.body ?? "").get("success_url");
  expect(back_to).toBe(
    `https://house.example/order/store?track=${checkout.tracking_token}&stripe_tx=${checkout.transaction_id}`,
  );
  expect(checkout.checkout_url).toBe("https://checkout.stripe.com/cs_1");
  // The path of the store page stands only in the query here, while the page itself is another.
  // That must not pass for a return to the store.
  const elsewhere = { ...here, p_return_url: "https://evil.example/?x=/order/store" };
  expect(await checkOut([line(thali, 1)], elsewhere)).toMatch(/which page the guest comes back to/);
});

// A row has either a `total` or a `refusal`. 5 × 120 is 600 and reaches a threshold of 600
// exactly, so delivery is free; a threshold of 0 means none, and 600 plus 40 is 640. A pickup has
// no fee. The minimum is held against the dishes without the fee: 240 passes for 240.01 but not
// for 240.02, although the guest would pay 280.
test.each([
  { name: "two dishes and a fee", qty: 2, total: 280 },
  {
    name: "free delivery from exactly its threshold",
    qty: 5,
    rules: { free_delivery_above: 600 },
    total: 600,
  },
  { name: "no threshold", qty: 5, rules: { free_delivery_above: 0 }, total: 640 },
  { name: "a pickup", qty: 1, more: { p_fulfillment_type: "pickup" }, total: 120 },
  { name: "no phone", qty: 1, more: { p_customer_phone: "12 34" }, refusal: /valid phone number/ },
  {
    name: "no address",
    qty: 1,
    more: { p_delivery_address: " 12 " },
    refusal: /full delivery address/,
  },
  { name: "a cent under the minimum", qty: 2, rules: { min_order: 240.01 }, total: 280 },
  {
    name: "two cents under it",
    qty: 2,
    rules: { min_order: 240.02 },
    refusal: /^Minimum order amount/,
  },
  {
    name: "no delivery here",
    qty: 1,
    rules: { allow_delivery: false },
    refusal: /doesn't deliver/,
  },
  {
    name: "a paused store",
    qty: 1,
    rules: { enabled: false },
    refusal: /not accepting online orders/,
  },
  {
    name: "no gateway for cards",
    qty: 1,
    more: { p_payment_method: "card" },
    refusal: /choose another one/,
  },
  { name: "an old price", qty: 1, price: 99, refusal: /^Prices have changed/ },
  { name: "a hundred and one", qty: 101, refusal: "Invalid quantity" },
])("what the store says to $name", async ({ qty, rules, more, price, total, refusal }) => {
  // Opens a second restaurant for the row, since the one from `beforeEach` has no special rules.
  await open({ upi: { vpa: "house@bank" } }, rules);
  // `price` is what the guest believes the dish costs. It stays undefined in all rows but the one
  // that sends 99 for a dish of 120.
  const answer = await checkOut([line(thali, qty, { price })], more);
  if (refusal) expect(answer).toMatch(refusal);
  else expect(answer).toMatchObject({ total });
  // What was refused has left no order.
  const orders = await back.sql("select from orders where restaurant_id = $1", [place.id]);
  // The restaurant is new, so the count is exact: a refusal that came after the order was written
  // would leave one here.
  expect(orders).toHaveLength(refusal ? 0 : 1);
});

test("an order that nobody paid expires, and late money brings it back", async () => {
  const [checkout, other] = [await checkOut([line(thali, 1)]), await checkOut([line(thali, 1)])];
  // The only difference between the two orders: this guest has said that he paid, the first has
  // not.
  await sayPaid(other);
  const waiter = await place.as("waiter");
  // With the order end the discounts on it: the guest has his points back.
  const regular = { p_customer: await place.insert("customers", { name: "Ravi", points: 500 }) };
  const order = { p_order: await idOf(checkout) };
  await waiter.rpc("set_order_customer", { ...order, ...regular }).throwOnError();
  await waiter.rpc("redeem_points", { ...order, p_points: 100 }).throwOnError();
  await place.insert("coupons", { code: "TENTH", kind: "percent", value: 10 });
  await waiter.rpc("apply_coupon", { ...order, p_code: "tenth" }).throwOnError();
  // Ages both orders alike, so the clean-up can tell them apart only by what the guest has said.
  await back.sql(
    "update orders set opened_at = now() - interval '2 hours' where restaurant_id = $1",
    [place.id],
  );
  await waiter.rpc("cleanup_empty_orders", { p_restaurant: place.id }).throwOnError();
  expect(await follow(checkout)).toMatchObject({ order: { status: "cancelled" } });
  // Somebody has to look for this money first.
  expect(await follow(other)).toMatchObject({ order: { status: "open" } });

  // The money arrives after the order was cancelled. The order opens again and waits for staff
  // with the full 160, which is 120 and the fee, without the points or the coupon taken off.
  const seen = { p_transaction_id: checkout.transaction_id };
  await waiter.rpc("pos_confirm_payment_transaction", seen).throwOnError();
  expect(await follow(checkout)).toMatchObject({
    order: { status: "open", awaiting_staff_confirmation: true, net_paid_amount: 160 },
  });
});

test("waiters cancel and refund before the kitchen begins, managers afterwards, and nobody twice", async () => {
  const [waiter, manager] = [await place.as("waiter"), await place.as("manager")];
  const refund = (who: Client, p_order_id: string, more: object) =>
    call(who, "refund_direct_online_order", { p_order_id, p_reason: "Closed early", ...more });
  const whole = { p_cancel_entire_order: true };

  const first = await paidOrder([line(thali, 1)], waiter);
  // The guest paid 160 for an order that still costs 160. Without something taken off, no part of
  // it is due back.
  expect(await refund(waiter, first.order, { p_refund_amount: 100 })).toBe(
    "There is nothing to give back on this order",
  );
  // Neither an amount nor a cancellation is named here, and that is beyond a waiter. Cancelling
  // the whole order, one line below, is not.
  expect(await refund(waiter, first.order, {})).toMatch(/manager permission/);
  expect(await refund(waiter, first.order, whole)).toMatchObject({ refunded_amount: 160 });
  // Asking again gives the same answer and not an error, but no second debt: `money_owed` still
  // has a single entry.
  expect(await refund(waiter, first.order, whole)).toMatchObject({ refunded_amount: 160 });
  expect(await call(waiter, "money_owed", { p_restaurant: place.id })).toHaveLength(1);
  expect(await follow(first.checkout)).toMatchObject({
    order: { status: "cancelled", refunded_amount: 160, cancel_reason: "Closed early" },
  });

  const second = await paidOrder([line(thali, 1)], waiter);
  const confirm = { p_order_id: second.order };
  // From this confirmation on the kitchen has the order, and the same cancellation that the waiter
  // could make above now takes a manager.
  await waiter.rpc("confirm_direct_online_order", confirm).throwOnError();
  expect(await refund(waiter, second.order, whole)).toMatch(/manager permission/);
  expect(await refund(manager, second.order, whole)).toMatchObject({ refunded_amount: 160 });
  expect((await linesOf(second.order)).map(({ status }) => status)).toEqual(["void"]);
});

test("a dish that staff add to a paid order is paid before the bag goes", async () => {
  const waiter = await place.as("waiter");
  const { order } = await paidOrder([line(thali, 1)], waiter);
  // The guest has sent his money twice. He gets it back, so it pays for nothing.
  await back.sql("select settle_payment($1, 'upi', 160, 0, null, null, 'again', 'again')", [order]);
  // Raises the total from 160 to 190. Had the doubled payment counted, 320 would cover that; the
  // balance of 30 below shows that it does not.
  await place.insert("order_items", { order_id: order, menu_item_id: naan, qty: 1 });
  await waiter.rpc("confirm_direct_online_order", { p_order_id: order }).throwOnError();
  const hand_over = { p_order_id: order, p_status: "paid" };
  expect(await call(waiter, "update_aggregator_order_status", hand_over)).toMatch(/balance of 30/);
  // Writing the status straight into the table, past the function, must meet the same rule.
  const directly = waiter.from("orders").update({ status: "paid" }).eq("id", order);
  expect((await directly).error?.message).toBe("This order is not paid yet");
  const pay = { p_order: order, p_method: "cash", p_amount: 30 };
  // Paying off the balance does not close the order, as `closed: false` shows. That is left to the
  // hand-over, which now goes through.
  expect(await call(waiter, "pay_order", pay)).toMatchObject({ closed: false, balance: 0 });
  await waiter.rpc("update_aggregator_order_status", hand_over).throwOnError();
});

test("a stranger learns and changes nothing", async () => {
  const checkout = await checkOut([line(thali, 1)]);
  const order = await idOf(checkout);
  const neighbour = await (await sampleRestaurant(back, `Next door ${count}`)).as("manager");
  const theirs = await sampleRestaurant(back, `Elsewhere ${count}`);
  for (const name of ["confirm_direct_online_order", "refund_direct_online_order"]) {
    // A manager from elsewhere may call the function, but hears that there is no such order. A
    // guest may not call it at all.
    expect(await call(neighbour, name, { p_order_id: order })).toBe("Order not found");
    expect(await guest(name, { p_order_id: order })).toMatch(/permission denied/);
  }
  // Even the order's real id is no token. The transaction id sent along below is the right one and
  // does not help either.
  for (const p_tracking_token of ["", "x", order, "' or true --"]) {
    expect(await guest("online_store_get_order_status", { p_tracking_token })).toBeNull();
    expect(await sayPaid({ ...checkout, tracking_token: p_tracking_token })).toBe(
      "Payment not found",
    );
  }
  const foreign = await theirs.dish("Secret", 1);
  // A dish of another restaurant is answered like one that was deleted, so the guest can't tell
  // that it exists.
  expect(await checkOut([line(foreign, 1)])).toBe("An item on your order no longer exists");
  expect(await guest("online_store_get_state", { p_slug: "nowhere" })).toBeNull();
});

test("an address is shown to whoever has proven that the account is his, and to nobody else", async () => {
  const join = { p_restaurant_id: place.id, p_name: "Ravi", p_phone: "9800000002" };
  const { customer } = await guest("customer_express_join", join);
  const session = { p_customer_id: customer.id, p_session_token: customer.token };
  const home = { ...session, p_delivery_address: "12 Lake Road", p_phone: "9800000002" };
  const saved = [{ label: "Home", address: "12 Lake Road", phone: "9800000002" }];
  expect(await guest("online_customer_save_profile", home)).toMatchObject({
    customer: { saved_addresses: saved, delivery_address: "12 Lake Road" },
  });

  const login = { p_restaurant_id: place.id, p_identifier: "9800000002" };
  // Knowing the phone number is enough to log in, but such a session is not proven, so it gets an
  // empty list and no hint of what was saved.
  const { customer: stranger } = await guest("customer_login", login);
  const asStranger = { p_customer_id: stranger.id, p_session_token: stranger.token };
  expect(await guest("online_customer_get_profile", asStranger)).toMatchObject({
    customer: { saved_addresses: [], is_proven: false },
  });
  const trap = { ...asStranger, p_delivery_address: "1 Thief Street" };
  // The answer is not looked at here. What counts is that the address is missing from the profile
  // read further down.
  await guest("online_customer_save_profile", trap);

  const waiter = await place.as("waiter");
  // The desk number comes from the session that joined first. Once a waiter has vouched for it,
  // that session is proven and still finds its one address.
  const vouch = { p_restaurant_id: place.id, p_number: customer.desk_number };
  await waiter.rpc("vouch_for_guest", vouch).throwOnError();
  expect(await guest("online_customer_get_profile", session)).toMatchObject({
    ok: true,
    customer: { saved_addresses: saved, is_proven: true },
  });
  // The order is the guest's own, and an ended session stops no hungry guest.
  const checkout = await checkOut([line(thali, 1)], session);
  const [row] = await back.sql("select customer_id from orders where id = $1", [
    await idOf(checkout),
  ]);
  expect(row).toEqual({ customer_id: customer.id });
  // With a token that doesn't hold the order still goes through, for the usual 120 and 40.
  const ended = { ...session, p_session_token: "over" };
  expect(await checkOut([line(thali, 1)], ended)).toMatchObject({ total: 160 });
});

test("whoever begins orders without end closes the store to his own address alone", async () => {
  const order = (address: string, phone: string) =>
    call(back.guestAt(address), "online_store_create_checkout", {
      p_slug: slug,
      p_items: [line(naan, 1)],
      p_fulfillment_type: "pickup",
      p_customer_phone: phone,
    });
  // `call` gives an object for a checkout and a string for a refusal, so the type alone tells
  // whether the store was open.
  const isOpenFor = async (address: string, phone: string) =>
    typeof (await order(address, phone)) === "object";
  expect(await isOpenFor("198.51.100.7", "9800000001")).toBe(true);
  // An evening of a whole hotel, within a quarter of an hour.
  await back.sql(
    "insert into guest_tries (what) select what from guest_tries, generate_series(1, 298) where what like 'store %'",
  );
  // The insert above adds 298 copies of what the first order left. One row thus becomes 299, this
  // order makes it 300, and the next is turned away.
  expect(await isOpenFor("198.51.100.7", "9800000002")).toBe(true);
  expect(await order("198.51.100.7", "9800000003")).toMatch(/begun and not paid/);
  // The same phone number was refused a moment ago from the other address, so the limit hangs on
  // the address and not on the phone.
  expect(await isOpenFor("198.51.100.8", "9800000003")).toBe(true);
});

test.each(["the first", "the second"])(
  "of an order and the one that replaced it %s is cooked once it is paid, and money for the other goes back",
  async (paidFirst) => {
    const before: Checkout = await checkOut([line(thali, 1)]);
    // Naming the old token ties the two orders together. The stranger's order names none and must
    // come through untouched whichever is paid first.
    const p_instead_of = before.tracking_token;
    const after: Checkout = await checkOut([line(thali, 1), line(naan, 1)], { p_instead_of });
    const stranger: Checkout = await checkOut([line(naan, 2)]);
    const till = await place.as("cashier");
    const [first, second] = paidFirst === "the first" ? [before, after] : [after, before];
    // One after the other on purpose: the payment that arrives first decides which of the two
    // orders lives.
    for (const { transaction_id } of [first, second, stranger]) {
      const arrived = { p_transaction_id: transaction_id };
      await till.rpc("pos_confirm_payment_transaction", arrived).throwOnError();
    }
    for (const one of [first, stranger]) {
      expect((await follow(one)).order).toMatchObject({ awaiting_staff_confirmation: true });
    }
    // The late payment is confirmed, since the money did come, but its order stays cancelled.
    expect(await follow(second)).toMatchObject({
      order: { status: "cancelled", awaiting_staff_confirmation: false },
      payment: { status: "confirmed" },
    });
    const { data: owed } = await till.rpc("money_owed", { p_restaurant: place.id }).throwOnError();
    // Exactly one entry: neither the order that is cooked nor the stranger's may turn up here.
    expect(owed).toMatchObject([{ because: "The order was cancelled before the money came" }]);
  },
);

test("a payment of which a store's guest and the till both tell counts once", async () => {
  const checkout = await checkOut([line(thali, 1)]);
  await sayPaid(checkout);
  const till = await place.as("cashier");
  // The till books the same 160 that the guest has announced, as a payment of its own.
  const slip = { p_order: await idOf(checkout), p_method: "upi", p_amount: 160 };
  await till.rpc("pay_order", slip).throwOnError();
  // A waiter's list may still show it.
  const seen = { p_transaction_id: checkout.transaction_id };
  await till.rpc("pos_confirm_payment_transaction", seen).throwOnError();
  const { data: owed } = await till.rpc("money_owed", { p_restaurant: place.id }).throwOnError();
  // Had the confirmation counted as a second payment, the guest would have 160 too much on the
  // order, and it would be listed here.
  expect(owed).toEqual([]);
});
