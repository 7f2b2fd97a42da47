/*
 * Runs payments, refunds and settings checks against a test backend whose outgoing requests are
 * answered from a table in memory. A test opens a restaurant with the payment settings it needs,
 * fills `answers` by path, calls database functions as a member of staff, and then compares the
 * replies, the rows and the requests collected in `asked`. The helpers share `place`, `asked` and
 * `answers` at module level, so open() has to run before the other helpers, and the tests can't
 * run side by side. Refund tests first book payments through collect(), then send money or hand
 * out cash through moneyDesk().
 */
import { setTimeout } from "node:timers/promises";
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import type { OutsideAnswer, OutsideRequest } from "../backend/outside";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { refundByGateway } from "../client/core/payments/refund-by-gateway";
import { sampleRestaurant } from "./sample-restaurant";

/** The gateways, as far as a request's path tells what they would answer. */
let back: TestBackend;
/**
 * The restaurant of the running test. open() replaces it, and the helpers below read it at the
 * moment they are called.
 */
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
/**
 * One backend serves the whole run, so this number keeps the names of restaurants and users apart
 * from test to test.
 */
let count = 0;
/**
 * Requests in the order they were sent. Tests pick them by index and count them, so an additional
 * request in the backend shifts what they see.
 */
let asked: OutsideRequest[] = [];
/**
 * Keyed by path, or by host and path where the host matters. A function as answer lets a test act
 * while the request is still open. Status 0 stands for a gateway that gave no answer at all.
 */
let answers: Record<string, OutsideAnswer | (() => Promise<OutsideAnswer>)>;

beforeAll(async () => {
  back = await openTestBackend({
    outside: async (request) => {
      // Recorded before the answer is looked up, so requests that end in a refusal or in silence
      // count as well.
      asked.push(request);
      const { host, pathname } = new URL(request.url);
      // The key with the host wins over the bare path, which lets one test answer differently for
      // Cashfree's sandbox and its live host. The query string is no part of either key. A path
      // without an entry gets a 404.
      const answer = answers[host + pathname] ?? answers[pathname] ?? { status: 404, body: "{}" };
      return typeof answer === "function" ? answer() : answer;
    },
  });
});
afterAll(() => back.close());

/**
 * Cashfree's `test_mode` sends its requests to sandbox.cashfree.com, the host that some keys in
 * `answers` name.
 */
const SECRETS = {
  cashfree: { enabled: true, app_id: "app", secret_key: "cfsk_ma_test_1", test_mode: true },
  razorpay: { enabled: true, key_id: "rzp_test_1", key_secret: "hush" },
  stripe: { enabled: true, publishable_key: "pk_test_1", secret_key: "sk_test_1" },
};
/**
 * Makes a new restaurant and saves `payments` through the same database function that the settings
 * use, signed in as the owner. The membership row is written first, because the owner acts on the
 * restaurant right after it.
 */
async function open(payments: object, isDemo = false) {
  place = await sampleRestaurant(back, `Pay ${++count}`);
  const owner = await back.userId(`owner-pay ${count}`);
  await back.sql("insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)", [
    owner,
    place.id,
    "restaurant_admin",
  ]);
  await back.sql("update restaurants set is_demo = $2 where id = $1", [place.id, isDemo]);
  const patch = { p_restaurant_id: place.id, p_settings_patch: { payments } };
  await (await place.as("owner")).rpc("save_restaurant_settings_deep_patch", patch).throwOnError();
}
// Requests left over from an earlier test would shift the indexes that bodyOf() uses and spoil the
// counts.
beforeEach(() => {
  asked = [];
  answers = {};
});

async function openBill() {
  // The half rupee shows whether an amount was turned into the smallest coin properly: 105.5 has
  // to reach Razorpay and Stripe as 10550.
  const dish = await place.dish("Soup", 105.5);
  const order = await place.insert("orders", {});
  await place.insert("order_items", { order_id: order, menu_item_id: dish, qty: 1 });
  return order;
}
const json = (body: unknown, status = 200) => ({ status, body: JSON.stringify(body) });
/**
 * Gives null when there was no such request or it had no body. It reads JSON only; Stripe's bodies
 * are forms, and its tests read them with URLSearchParams.
 */
const bodyOf = (n: number) => JSON.parse(asked[n]?.body ?? "null");
const statusOf = async (order: string) =>
  (await back.sql("select status from orders where id = $1", [order]))[0]?.status;

/** A bill of 105.5 with a gateway's code on it, which guests pay as often as they like. */
async function collect(provider: keyof typeof SECRETS) {
  await open({ [provider]: SECRETS[provider] });
  const order = await openBill();
  // The collection is started directly in the database, so `asked` stays empty and a test can
  // count its refund requests from zero.
  const [code] = await back.sql<{ id: string }>(
    `select (start_collection(o, 'card', 105.5, 0, true, $2)).id from orders o where id = $1`,
    [order, provider],
  );
  // Ties the reference 'the-code' to the collection. Booking a payment under that reference is how
  // the money finds this bill.
  await back.sql(
    "insert into gateway_orders (restaurant_id, provider, reference, transaction_id) values ($1, $2, 'the-code', $3)",
    [place.id, provider, code?.id],
  );
  // Books a payment as if the gateway had reported it. The first one under the default reference
  // settles the bill; a second one has nothing left to settle, so its 105.5 lands on the list of
  // owed money.
  const pay = (gateway_payment_id: string, reference = "the-code") =>
    back.sql("select book_gateway_payment($1, $2, $3, $4)", [
      place.id,
      provider,
      JSON.stringify([reference]),
      JSON.stringify({
        gateway_payment_id,
        utr_number: `utr-${gateway_payment_id}`,
        amount: 105.5,
        currency: "INR",
      }),
    ]);
  return { order, code: code?.id, pay };
}

/** The ways in which money that is owed can go back. */
async function moneyDesk(id: string) {
  const [manager, cashier] = [await place.as("manager"), await place.as("cashier")];
  // Cash is handed out from the drawer, so the cashier needs an open session with money in it. The
  // float of 500 covers the 40.5 and the 105.5 that the tests give back.
  await cashier.rpc("open_cash_session", { p_restaurant: place.id, p_float: 500 }).throwOnError();
  return {
    // `send` and `giveCash` return the error's message, or undefined when they succeeded, so a
    // test can compare refusals as plain text. `owed` throws instead, as reading the list is not
    // expected to fail.
    send: async () => (await refundByGateway(id, manager)).error?.message,
    owed: async () =>
      (await manager.rpc("money_owed", { p_restaurant: place.id }).throwOnError()).data,
    giveCash: async () =>
      (await cashier.rpc("return_owed_money", { p_id: id, p_from_drawer: true })).error?.message,
  };
}

test("Razorpay makes the code, and the till learns from it that the guest has paid", async () => {
  await open({
    upi: { webhook_provider: "razorpay", vpa: "own@bank" },
    razorpay: SECRETS.razorpay,
  });
  const order = await openBill();
  const till = await place.as("cashier");
  answers["/v1/payments/qr_codes"] = json({ id: "qr_1", image_url: "https://rzp.io/qr_1" });
  const start = { p_order_id: order, p_amount: 105.5 };
  const { data: code } = await till.rpc("pos_initiate_upi_payment", start).throwOnError();
  expect(code).toMatchObject({
    provider: "razorpay",
    qr_image: "https://rzp.io/qr_1",
    upi_uri: "",
    fallback_vpa: "own@bank",
  });
  expect(bodyOf(0)).toMatchObject({
    payment_amount: 10550,
    notes: { transaction_id: code.transaction_id },
  });
  expect(asked[0]?.headers?.authorization).toBe(`Basic ${btoa("rzp_test_1:hush")}`);

  const check = () =>
    till.rpc("pos_check_upi_transaction_status", { p_transaction_id: code.transaction_id });
  answers["/v1/payments/qr_codes/qr_1/payments"] = json({ items: [] });
  expect((await check()).data).toMatchObject({ status: "pending" });
  const payment = { id: "pay_1", status: "captured", amount: 10550, currency: "INR" };
  answers["/v1/payments/qr_codes/qr_1/payments"] = json({ items: [payment] });
  // The screen asks every second; the gateway is not.
  expect((await check()).data).toMatchObject({ status: "pending" });
  // One request made the code and one asked for its payments. The second check came too soon after
  // the first and was answered without asking Razorpay, which is why it still said pending.
  expect(asked).toHaveLength(2);
  // Forgets when the gateway was last asked, so that the next check goes out at once and the test
  // needn't wait.
  await back.sql("update gateway_orders set asked_at = null");
  expect((await check()).data).toMatchObject({ status: "confirmed", remaining_balance: 0 });
  expect(await statusOf(order)).toBe("paid");
});

test("a Razorpay account that fetches nothing by itself has its guests' money fetched", async () => {
  await open({ razorpay: SECRETS.razorpay });
  answers["/v1/orders"] = json({ id: "order_1" });
  const order = await openBill();
  const till = await place.as("cashier");
  const start = { p_order_id: order, p_amount: 105.5 };
  const { data } = await till.rpc("pos_initiate_card_gateway_session", start).throwOnError();
  // An authorized payment is only reserved on the guest's card. The money has to be captured
  // before the bill may count as paid.
  const payment = { id: "pay_1", status: "authorized", amount: 10550, currency: "INR" };
  answers["/v1/orders/order_1/payments"] = json({ items: [payment] });
  const check = async () => {
    // Without this the second check would fall within the pause between two requests and would not
    // reach the gateway.
    await back.sql("update gateway_orders set asked_at = null");
    const id = { p_transaction_id: data.transaction_id };
    return (await till.rpc("pos_check_upi_transaction_status", id).throwOnError()).data.status;
  };
  // A refused capture must neither confirm the payment nor give it up: the collection stays
  // pending, and the next check tries the capture again.
  answers["/v1/payments/pay_1/capture"] = json({ error: { description: "Try later" } }, 400);
  expect(await check()).toBe("pending");
  answers["/v1/payments/pay_1/capture"] = json({ ...payment, status: "captured" });
  expect(await check()).toBe("confirmed");
  // The capture is the last request of a check, and it names the full amount in paise: 105.5
  // rupees are 10550.
  expect(bodyOf(asked.length - 1)).toEqual({ amount: 10550, currency: "INR" });
  expect(await statusOf(order)).toBe("paid");
});

test.each(["cashfree", "razorpay", "stripe"] as const)(
  "a sign-in page that answers for %s opens no payment and sends no money back",
  async (provider) => {
    const { order, pay } = await collect(provider);
    const till = await place.as("cashier");
    // Both bodies come with status 200. The first is no JSON, the second is JSON without the id or
    // session that a gateway would give. A good status alone must not pass for a gateway's answer.
    for (const body of ["<html>Welcome to our Wi-Fi</html>", "{}"]) {
      // The paths of all three gateways get the same page, so the loop needs no case for each
      // provider.
      for (const path of ["/pg/orders", "/v1/orders", "/v1/checkout/sessions"]) {
        answers[path] = { status: 200, body };
      }
      const start = { p_order_id: order, p_amount: 105.5, p_return_url: "https://pos.test/" };
      const { error } = await till.rpc("pos_initiate_card_gateway_session", start);
      expect(error?.message).toMatch(/did not answer. Try again, or pay another way/);
    }

    // Books the payment in the database, since the gateway could not open one above. The refund
    // below needs a paid bill.
    await pay("pay_1");
    const manager = await place.as("manager");
    const refund = { p_order: order, p_amount: 40.5, p_reason: "Cold", p_way: "gateway" };
    const { data } = await manager.rpc("refund_bill", refund).throwOnError();
    const { send, owed } = await moneyDesk(data.refunds[0]);
    const page = { status: 200, body: "<html>Welcome to our Wi-Fi</html>" };
    const paths = ["/v1/payments/pay_1/refund", "/v1/refunds", "/pg/orders/the-code/refunds"];
    for (const path of paths) answers[path] = page;
    // An unreadable page proves nothing about the refund, so the 40.5 has to stay on the list of
    // owed money.
    expect(await send()).toContain("did not answer");
    expect(await owed()).toMatchObject([{ amount: 40.5 }]);
  },
);

test("a Razorpay account without codes opens its own page", async () => {
  await open({ upi: { webhook_provider: "razorpay" }, razorpay: SECRETS.razorpay });
  // The refusal of the code must not end the payment. The till gets an order and the public key
  // instead, with which it can open Razorpay's page.
  answers["/v1/payments/qr_codes"] = json({ error: { description: "not found" } }, 400);
  answers["/v1/orders"] = json({ id: "order_1" });
  const till = await place.as("cashier");
  const start = { p_order_id: await openBill(), p_amount: 100 };
  const { data } = await till.rpc("pos_initiate_upi_payment", start).throwOnError();
  expect(data).toMatchObject({ razorpay_key_id: "rzp_test_1", rzp_order_id: "order_1" });
});

test("Cashfree gets each order under our name, and a new one for a code that ran out", async () => {
  await open({ upi: { webhook_provider: "cashfree" }, cashfree: SECRETS.cashfree });
  answers["sandbox.cashfree.com/pg/orders"] = json({ payment_session_id: "session_1" });
  answers["/pg/orders/sessions"] = json({
    data: { payload: { qrcode: "data:image/png;base64,AA" } },
  });
  const till = await place.as("cashier");
  const order = await openBill();
  const start = { p_order_id: order, p_amount: 105.5 };
  const { data } = await till.rpc("pos_initiate_upi_payment", start).throwOnError();
  expect(data).toMatchObject({
    payment_session_id: "session_1",
    cashfree_mode: "sandbox",
    qr_image: "data:image/png;base64,AA",
  });
  // The first order carries the transaction's own id, and Cashfree takes rupees with decimals, so
  // 105.5 is sent as it is.
  expect(bodyOf(0)).toMatchObject({ order_id: data.transaction_id, order_amount: 105.5 });
  const again = { p_transaction_id: data.transaction_id };
  await till.rpc("regenerate_payment_qr_session", again).throwOnError();
  // Each code takes two requests, the order and then its session, which puts the second order at
  // index 2. It needs a name of its own, as the first one is taken.
  expect(bodyOf(2).order_id).not.toBe(bodyOf(0).order_id);

  // The guest paid by the old code all the same; the cashier's check asks about the new one only.
  const known = await back.sql("select reference from gateway_orders where transaction_id = $1", [
    data.transaction_id,
  ]);
  // Both references still lead to the same transaction, so a payment by either code can be booked
  // on the bill.
  expect(known).toHaveLength(2);
});

test("a Cashfree account without UPI says so, where its code was refused", async () => {
  await open({ upi: { webhook_provider: "cashfree" }, cashfree: SECRETS.cashfree });
  answers["sandbox.cashfree.com/pg/orders"] = json({ payment_session_id: "session_1" });
  // The order itself was accepted and only the code is refused. The backend then asks which
  // methods the account has, and the till gets the session together with the reason.
  answers["/pg/orders/sessions"] = json({ code: "payment_method_not_enabled" }, 400);
  answers["/pg/eligibility/payment_methods"] = json([{ entity_value: "upi", eligibility: false }]);
  const till = await place.as("cashier");
  const start = { p_order_id: await openBill(), p_amount: 50 };
  const { data } = await till.rpc("pos_initiate_upi_payment", start).throwOnError();
  expect(data).toMatchObject({
    payment_session_id: "session_1",
    cf_upi_enabled: false,
    s2s_error_code: "payment_method_not_enabled",
  });
});

test("Stripe's page knows the way back and the smallest coin", async () => {
  await open({ stripe: SECRETS.stripe });
  answers["/v1/checkout/sessions"] = json({ id: "cs_1", url: "https://checkout.test/cs_1" });
  const till = await place.as("cashier");
  const order = await openBill();
  // The address already has a query, so the transaction must be joined to it with "&"; a second
  // "?" would break the parameter.
  const start = { p_order_id: order, p_amount: 105.5, p_return_url: "https://pos.test/till?x=1" };
  const { data } = await till.rpc("pos_initiate_card_gateway_session", start).throwOnError();
  expect(data).toMatchObject({ provider: "stripe", checkout_url: "https://checkout.test/cs_1" });
  const form = new URLSearchParams(asked[0]?.body ?? "");
  // The amount is text here because Stripe is sent a form, not JSON. 105.5 becomes "10550".
  expect(form.get("line_items[0][price_data][unit_amount]")).toBe("10550");
  expect(form.get("success_url")).toBe(
    `https://pos.test/till?x=1&stripe_tx=${data.transaction_id}`,
  );
  // Stripe writes currencies in small letters, while the booked payments use "INR". The check has
  // to accept this spelling.
  answers["/v1/checkout/sessions/cs_1"] = json({
    id: "cs_1",
    payment_status: "paid",
    payment_intent: "pi_1",
    amount_total: 10550,
    currency: "inr",
  });
  const check = { p_transaction_id: data.transaction_id };
  const { data: status } = await till.rpc("pos_check_upi_transaction_status", check);
  expect(status).toMatchObject({ status: "confirmed" });
});

// A refusal (400) passes on Stripe's own words. With a 500 the same body is sent, but its text
// must not be shown, because the trouble lies with the gateway and not with the payment.
test.each([
  { status: 400, says: "Stripe refused: Amount too small" },
  { status: 500, says: "Stripe can't be reached now. Try again, or pay another way." },
])("what a gateway doesn't open leaves no collection behind: $says", async ({ status, says }) => {
  await open({ stripe: SECRETS.stripe });
  answers["/v1/checkout/sessions"] = json({ error: { message: "Amount too small" } }, status);
  const till = await place.as("cashier");
  const start = { p_order_id: await openBill(), p_amount: 1, p_return_url: "https://pos.test/" };
  const { error } = await till.rpc("pos_initiate_card_gateway_session", start);
  expect(error?.message).toBe(says);
  // The query selects no columns, yet a remaining row would still appear as an empty object and
  // fail the comparison.
  expect(
    await back.sql("select from payment_transactions where restaurant_id = $1", [place.id]),
  ).toEqual([]);
});

/**
 * Returns the error when there is no data, so a test can match either the reply's `ok` or the
 * database's error code with the same call.
 */
async function verify(p_provider: string, p_credentials: object, role = "owner") {
  const args = { p_restaurant_id: place.id, p_provider, p_credentials };
  const { data, error } = await (await place.as(role)).rpc(
    "verify_payment_gateway_credentials",
    args,
  );
  return data ?? error;
}

test("keys are checked where they belong", async () => {
  await open({});
  const cashfree = { app_id: "a", secret_key: "s", test_mode: true };
  const path = "/pg/eligibility/payment_methods";
  // The keys are marked as test keys, but the sandbox turns them down and the live host knows
  // them. The reply has to say that it switched.
  answers[`sandbox.cashfree.com${path}`] = json({}, 401);
  answers[`api.cashfree.com${path}`] = json([{ entity_value: "upi", eligibility: true }]);
  expect(await verify("cashfree", cashfree)).toMatchObject({
    ok: true,
    upi_enabled: true,
    auto_switched_to_production: true,
  });
  // Now both hosts refuse, so there is nothing left to switch to and the keys count as wrong.
  answers[`api.cashfree.com${path}`] = json({}, 401);
  expect(await verify("cashfree", cashfree)).toMatchObject({ ok: false });

  answers["/v1/payments"] = json({ count: 0 });
  // The prefix of the key tells the environment: `rzp_live_` gives production.
  const razorpay = { key_id: "rzp_live_1", key_secret: "s" };
  expect(await verify("razorpay", razorpay)).toMatchObject({ ok: true, environment: "production" });
  // A live publishable key with a test secret key can't work together, whatever each of them is
  // worth alone.
  const mixed = { publishable_key: "pk_live_1", secret_key: "sk_test_1" };
  expect(await verify("stripe", mixed)).toMatchObject({ ok: false });
  expect(await verify("stripe", {})).toMatchObject({
    ok: false,
    message: "Enter both keys of Stripe",
  });
  // 42501 is PostgreSQL's code for insufficient privilege. A waiter is turned away before the keys
  // are judged.
  expect(await verify("stripe", mixed, "waiter")).toMatchObject({ code: "42501" });
});

// An IFSC has four letters, a zero and six more characters. "BARCGB22" has the form of a SWIFT
// code, for which there is no directory to ask, so it passes with a note. "HDFC123" fits neither
// form. The first code is in small letters to show that case doesn't matter.
test.each([
  { code: "hdfc0000001", answer: json({ BANK: "HDFC Bank", BRANCH: "Fort" }), ok: true },
  { code: "HDFC0000002", answer: json("Not Found", 404), ok: false, says: "does not know" },
  { code: "HDFC0000003", answer: { status: 0 }, ok: false, says: "cannot be reached" },
  { code: "BARCGB22", ok: true, says: "No directory" },
  { code: "HDFC123", ok: false, says: "no IFSC" },
])("the bank code $code", async ({ code, answer, ok, says = "" }) => {
  await open({});
  // The directory is asked with the code in capitals, so the answer has to be filed under that
  // spelling.
  if (answer) answers[`/${code.toUpperCase()}`] = answer;
  const reply = await verify("bank_ifsc", { ifsc_swift: code });
  expect(reply).toMatchObject({ ok, message: expect.stringContaining(says) });
});

test("a demo restaurant asks nobody", async () => {
  await open(
    { stripe: SECRETS.stripe, cashfree: SECRETS.cashfree, upi: { vpa: "demo@upi" } },
    true,
  );
  // Elsewhere missing keys are refused; for a demo they pass, since no gateway will be asked.
  expect(await verify("stripe", {})).toMatchObject({ ok: true });
  const till = await place.as("cashier");
  const order = await openBill();
  const upi = await till.rpc("pos_initiate_upi_payment", { p_order_id: order, p_amount: 5 });
  expect(upi.data).toMatchObject({ provider: "direct_vpa", upi_vpa: "demo@upi" });
  const card = { p_order_id: order, p_amount: 5 };
  const { data } = await till.rpc("pos_initiate_card_gateway_session", card).throwOnError();
  expect(data).toMatchObject({ provider: "stripe", is_demo: true });
  // Saving, checking keys, UPI and card have all run by now, and not one request may have left the
  // backend.
  expect(asked).toEqual([]);
});

// The same 40.5 takes three forms: 4050 for Razorpay, "4050" in Stripe's form, and 40.5 for
// Cashfree. Cashfree's PENDING already counts as taken on, so the money leaves the list of owed
// money.
test.each([
  [
    "razorpay",
    "/v1/payments/pay_1/refund",
    { amount: 4050 },
    { id: "rfnd_1", status: "processed" },
  ],
  [
    "stripe",
    "/v1/refunds",
    { payment_intent: "pay_1", amount: "4050" },
    { id: "re_1", status: "succeeded" },
  ],
  [
    "cashfree",
    "/pg/orders/the-code/refunds",
    { refund_amount: 40.5 },
    { cf_refund_id: "cf_1", refund_status: "PENDING" },
  ],
] as const)("%s gives a guest his money back, once", async (provider, path, request, answer) => {
  const { order, pay } = await collect(provider);
  await pay("pay_1");
  const manager = await place.as("manager");
  const refund = { p_order: order, p_amount: 40.5, p_reason: "Cold", p_way: "gateway" };
  const { data } = await manager.rpc("refund_bill", refund).throwOnError();
  const { send, owed, giveCash } = await moneyDesk(data.refunds[0]);

  // Until the gateway has taken it on, the money is on the list of what is owed. It may be on its way all the same.
  const onItsWay = expect.stringContaining("The gateway was asked to send this money back");
  let meanwhile: unknown;
  // Hands out cash while the refund request is still open, then leaves the request unanswered. The
  // cashier must be stopped at both moments, or the guest could get his money twice.
  answers[path] = async () => {
    meanwhile = await giveCash();
    return { status: 0, body: "" };
  };
  expect(await send()).toContain("did not answer");
  expect([meanwhile, await giveCash()]).toEqual([onItsWay, onItsWay]);
  expect(await owed()).toMatchObject([{ amount: 40.5, gateway: provider }]);
  answers[path] = json(answer);
  expect(await send()).toBeUndefined();
  // A repeated send after success is no error for the caller, but it must not ask the gateway
  // again. The count below proves that.
  expect(await send()).toBeUndefined();
  expect(await giveCash()).toBe("This money was given back already");
  expect(await owed()).toEqual([]);
  // Three sends made two requests: the unanswered one and the one that succeeded.
  expect(asked).toHaveLength(2);
  const body = asked[1]?.body ?? "";
  expect(
    provider === "stripe" ? Object.fromEntries(new URLSearchParams(body)) : bodyOf(1),
  ).toMatchObject(request);
  // The header holds a UUID, 36 characters with its hyphens, by which the gateway recognizes a
  // repeated request.
  expect(JSON.stringify(asked[1]?.headers)).toMatch(/idempotency[^"]*":"[0-9a-f-]{36}/);
  // The retry must equal the first request down to that key. If the unanswered request did go
  // through, the gateway then repeats its answer and doesn't pay a second time.
  expect(asked[1]).toEqual(asked[0]);
});

test("what a gateway refuses can go back in cash, and what it loses on the way is owed again", async () => {
  const { pay } = await collect("razorpay");
  const path = "/v1/payments/pay_2/refund";
  await pay("pay_1");
  // The bill was settled by the first payment, so this one is owed in full.
  await pay("pay_2");
  const manager = await place.as("manager");
  const { data: list } = await manager.rpc("money_owed", { p_restaurant: place.id }).throwOnError();
  expect(list).toMatchObject([{ amount: 105.5, gateway: "razorpay" }]);
  const { send, owed, giveCash } = await moneyDesk(list[0].id);

  // A plain refusal settles the question: nothing was sent, so the next try may start afresh.
  answers[path] = json({ error: { description: "Your balance is too low" } }, 400);
  expect(await send()).toBe("Razorpay refused: Your balance is too low");
  answers[path] = json({ id: "rfnd_1", status: "processed" });
  expect(await send()).toBeUndefined();
  expect(await owed()).toEqual([]);
  // Puts a refund that had succeeded back on the list, found by the gateway's id for it. The entry
  // must look just as it did before the money was sent.
  await back.sql("select owe_again($1, 'rfnd_1')", [place.id]);
  expect(await owed()).toEqual(list);
  // Status 200 isn't enough here either: the refund's own status says that it failed.
  answers[path] = json({ id: "rfnd_2", status: "failed" });
  expect(await send()).toBe("Razorpay could not send the money back");
  // By the same name the gateway would only repeat what it has said.
  const names = asked.map(({ headers }) => headers?.["x-refund-idempotency"]);
  // Each of the three tries had a clear outcome before the next began, so each gets a new name.
  // This is the opposite of an unanswered request, which is repeated under its old name.
  expect(new Set(names).size).toBe(3);

  // The last try failed for certain, so cash may go out, and after that the gateway isn't asked
  // any more.
  expect(await giveCash()).toBeUndefined();
  expect(await send()).toBe("This money was given back already");
  expect(asked).toHaveLength(3);
});

// The first case has no status because the backend finds no keys and the message is its own. In
// the others the gateway answers, but its refusal concerns the keys or the account and says
// nothing about an earlier refund.
test.each([
  { name: "gone", error: "Enter the keys of Razorpay in the payment settings" },
  { name: "refused", status: 401, description: "Authentication failed" },
  { name: "another account's", status: 400, description: "The id provided does not exist" },
])("no cash goes out for what a gateway may have sent while its keys are $name", async (keys) => {
  const { pay } = await collect("razorpay");
  await pay("pay_1");
  await pay("pay_2");
  const manager = await place.as("manager");
  const { data: list } = await manager.rpc("money_owed", { p_restaurant: place.id }).throwOnError();
  const { send, owed, giveCash } = await moneyDesk(list[0].id);
  const path = "/v1/payments/pay_2/refund";
  // Renames the stored paths between "payments." and "gone.", so the keys can't be found but
  // aren't lost. Calling it with true where nothing was renamed changes nothing.
  const setKeys = (isThere: boolean) =>
    back.sql(
      "update restaurant_secrets set path = replace(path, $2, $3) where restaurant_id = $1",
      [place.id, ...(isThere ? ["gone.", "payments."] : ["payments.", "gone."])],
    );
  const lose = async () => {
    if (!keys.status) await setKeys(false);
    answers[path] = json({ error: { description: keys.description } }, keys.status);
  };
  const refusal = keys.error ?? `Razorpay refused: ${keys.description}`;

  // The first try stays unanswered, so the money may have been sent. This doubt is what blocks the
  // cash below.
  answers[path] = { status: 0 };
  expect(await send()).toContain("did not answer");
  await lose();
  // Twice, because a refused retry must not wipe out the doubt left by the first try and so open
  // the drawer for the next person.
  for (const _ of ["a colleague", "another"]) {
    expect(await send()).toBe(refusal);
    expect(await giveCash()).toContain("The gateway was asked to send this money back");
  }
  expect(await owed()).toEqual(list);

  // With the right keys the gateway says what became of it.
  await setKeys(true);
  // The right account now refuses for lack of balance. This is a real answer about this refund, so
  // the doubt is over.
  answers[path] = json({ error: { description: "Your balance is too low" } }, 400);
  expect(await send()).toBe("Razorpay refused: Your balance is too low");
  // A first try with such keys has sent nothing.
  await lose();
  expect(await send()).toBe(refusal);
  // Unlike above, no earlier request is open, so the refusal leaves nothing in doubt and cash may
  // be given.
  expect(await giveCash()).toBeUndefined();
});

// The embedded database takes one request at a time: this needs a server.
test.skipIf(!process.env.TEST_DATABASE_URL)(
  "no gateway is asked for what a cashier gives out at the same moment",
  async () => {
    const { order, pay } = await collect("razorpay");
    await pay("pay_1");
    const manager = await place.as("manager");
    const refund = { p_order: order, p_amount: 40.5, p_reason: "Cold", p_way: "gateway" };
    const { data } = await manager.rpc("refund_bill", refund).throwOnError();
    const { send } = await moneyDesk(data.refunds[0]);
    const cashier = JSON.stringify({ sub: await back.userId(`cashier-pay ${count}`) });
    const sent = await back.database.transaction(async (query) => {
      // Makes the cashier the signed-in user for this transaction only; the last argument, true,
      // drops the setting when the transaction ends.
      await query("select set_config('request.jwt.claims', $1, true)", [cashier]);
      await query("select return_owed_money($1, true)", [data.refunds[0]]);
      const sent = send();
      // Gives the refund time to start while the cash return is not yet committed, which is the
      // moment the test is about.
      await setTimeout(500);
      // The promise is wrapped in an object on purpose. Returned bare, it would be awaited before
      // the transaction could commit, and a refund that waits for this commit would then never
      // finish.
      return { answer: sent };
    });
    expect(await sent.answer).toBe("This money was given back already");
    expect(asked).toEqual([]);
  },
);

test("what a gateway may be sending back pays no bill any more", async () => {
  const { order, code, pay } = await collect("razorpay");
  // Booked under another reference than the code's, so it doesn't settle the bill and its money is
  // owed.
  await pay("pay_sent", "");
  const manager = await place.as("manager");
  const { data: list } = await manager.rpc("money_owed", { p_restaurant: place.id }).throwOnError();
  const { send, owed } = await moneyDesk(list[0].id);
  answers["/v1/payments/pay_sent/refund"] = { status: 0 };
  expect(await send()).toContain("did not answer");

  // The bank's number that pay() gave this payment. Once a refund may be under way, a manager
  // can't use it to settle the bill, and neither can a matching credit from the bank.
  const found = { p_transaction_id: code, p_entered_tx_id: "utr-pay_sent" };
  const settled = await manager.rpc("pos_manager_crosscheck_upi_transaction", found);
  expect(settled.data).toMatchObject({ valid: false, code: "ALREADY_USED" });
  const matched = await back.sql("select match_bank_credit($1, 'utr-pay_sent') as it", [code]);
  expect(matched).toEqual([{ it: false }]);
  // The gateway reports the same payment again, this time with the right reference. Even so the
  // bill stays unpaid and the debt stays as it was, or the money would count twice.
  await pay("pay_sent");
  expect(await statusOf(order)).not.toBe("paid");
  expect(await owed()).toEqual(list);
});

test("Stripe is not asked again for what it sent days ago", async () => {
  const { pay } = await collect("stripe");
  await pay("pay_1");
  await pay("pay_2");
  const manager = await place.as("manager");
  const { data: list } = await manager.rpc("money_owed", { p_restaurant: place.id }).throwOnError();
  const { send, owed } = await moneyDesk(list[0].id);
  answers["/v1/refunds"] = { status: 0, body: "" };
  expect(await send()).toContain("did not answer");
  // Makes the unanswered refund two days old. Stripe may drop an idempotency key after 24 hours,
  // so repeating the request could then pay the guest a second time. The returned `request` is the
  // name the refund was sent under.
  const [{ request } = {}] = await back.sql(
    "update gateway_refunds set created_at = now() - interval '2 days' where owed_id = $1 returning request",
    [list[0].id],
  );
  const sent = (id: string, status: string, name: unknown) => ({
    id,
    status,
    metadata: { request: name },
  });
  // Answers are found by path alone, so this one serves the listing of refunds too. The first
  // entry also succeeded but bears another name; the right one has to be found by its metadata.
  answers["/v1/refunds"] = json({
    data: [sent("re_0", "succeeded", "another"), sent("re_1", "succeeded", request)],
  });
  expect(await send()).toBeUndefined();
  // The second send looked up what had become of the refund and posted nothing new.
  expect(asked.map(({ method }) => method)).toEqual(["POST", "GET"]);
  expect(new URLSearchParams(asked[0]?.body ?? "").get("metadata[request]")).toBe(request);
  expect(await owed()).toEqual([]);
});

// Each string lists the ways to pay as method:collector, and "!" marks a way that still lacks
// something. "upi:direct_vpa!" therefore means that UPI would go to the restaurant's own address,
// but something for it is missing. A method that is switched off is absent altogether.
test.each([
  {
    name: "nothing set up",
    payments: {},
    till: "cash:staff card:staff upi:direct_vpa! magicpin:staff!",
    table: "cash:staff card:staff upi:direct_vpa!",
    store: "card:none! upi:direct_vpa!",
    kiosk: "card:card_terminal! upi:direct_vpa!",
  },
  {
    name: "an own UPI address and a card terminal",
    payments: { upi: { vpa: "own@bank" }, terminal: { enabled: true } },
    till: "cash:staff card:staff upi:direct_vpa magicpin:staff!",
    table: "cash:staff card:staff upi:direct_vpa",
    store: "card:none! upi:direct_vpa",
    kiosk: "card:card_terminal upi:direct_vpa",
  },
  {
    name: "a gateway for everything",
    payments: { upi: { webhook_provider: "razorpay" }, razorpay: SECRETS.razorpay },
    till: "cash:staff card:razorpay upi:razorpay magicpin:staff!",
    table: "cash:staff card:razorpay upi:razorpay",
    store: "card:razorpay upi:razorpay",
    kiosk: "card:razorpay upi:razorpay",
  },
  {
    name: "cards and UPI switched off",
    payments: { upi: { enabled: false }, bank_direct: { instant_card_settlement: false } },
    till: "cash:staff magicpin:staff!",
    table: "cash:staff",
    store: "",
    kiosk: "",
  },
])("with $name, each place knows how it can be paid", async ({ name, payments, ...expected }) => {
  await open(payments);
  const waiter = await place.as("waiter");
  // What remains of a case after its name and payments is keyed by place, so the keys serve as
  // `p_place`.
  for (const [p_place, ways] of Object.entries(expected)) {
    const args = { p_restaurant_id: place.id, p_place };
    const { data } = await waiter.rpc("get_ways_to_pay", args).throwOnError();
    const shown = data.map(
      (way: { method: string; collector: string; missing: string | null }) =>
        `${way.method}:${way.collector}${way.missing ? "!" : ""}`,
    );
    // The place stands on both sides so that a failure tells which one differs.
    expect([p_place, shown.join(" ")]).toEqual([p_place, ways]);
  }
  // A manager of another restaurant gets an empty list, not an error.
  const stranger = await (await sampleRestaurant(back, `Next door ${++count}`)).as("manager");
  expect((await stranger.rpc("get_ways_to_pay", { p_restaurant_id: place.id })).data).toEqual([]);
});

test("no UPI app is asked for as many rupees as a bill has dollars", async () => {
  await open({ upi: { vpa: "own@bank" } });
  // The UPI address is valid, so the currency alone must stop the payment. Otherwise a bill of 10
  // dollars would ask the guest for 10 rupees.
  await back.sql("update restaurants set currency = 'USD' where id = $1", [place.id]);
  const start = { p_order_id: await openBill(), p_amount: 10 };
  const { error } = await (await place.as("cashier")).rpc("pos_initiate_upi_payment", start);
  expect(error?.message).toBe("A UPI ID takes rupees only.");
});
