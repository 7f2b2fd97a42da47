/*
 * Drives the host made by `unheardPayments` through a test backend, with `outside` answering for
 * both the payment gateway and the SMS webhook. A test starts a payment by RPC, marks its page in
 * `paid`, ages the stored rows with `letPass`, calls `look`, and then reads what guests and staff
 * are told. The backend lasts for the whole run, while `beforeEach` opens a new restaurant and
 * empties the logs of questions and texts. `paid`, `pages` and `count` carry on from test to test,
 * so page ids and restaurant names don't repeat.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import type { AskOutside } from "../backend/outside";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "../database/sample-restaurant";
import type { CallFunction } from "./back-end";
import { unheardPayments } from "./unheard-payments";

type Place = Awaited<ReturnType<typeof sampleRestaurant>>;

let back: TestBackend;
/**
 * The helpers below read this and `dish` when they are called, so a test that assigns a second
 * restaurant sends later orders there.
 */
let place: Place;
let dish: string;
let count = 0;
/**
 * Number of the newest page: `cs_${pages}` is the last one opened, and `pages - 1` the one before
 * it.
 */
let pages = 0;
/** Pages of the gateway that somebody has paid, with the sum. */
const paid = new Map<string, number>();
/**
 * Page ids in the order in which the gateway was asked. Opening a page, a silent gateway and a
 * lost network leave no entry here.
 */
let asked: string[] = [];
let texts: string[] = [];
let isSilent = (_key: string) => false;
let isOnline = true;

/**
 * The SMS host is dealt with first, so texts still go through while the gateway is silent or the
 * network is off.
 */
const outside: AskOutside = async ({ url, headers, body }) => {
  const { host, pathname } = new URL(url);
  const reply = (answer: object) => ({ status: 200, body: JSON.stringify(answer) });
  if (host === "sms.test") {
    texts.push(JSON.parse(body ?? "").message);
    return reply({});
  }
  // This promise never settles, so whoever asked has to give up by himself.
  if (isSilent(headers?.authorization ?? "")) await new Promise(() => {});
  if (!isOnline) return { status: 0 };
  // A path such as /v1/checkout/sessions/cs_7 splits into an empty string, v1, checkout, sessions
  // and cs_7, so index 4 is the page's id. Without one, the request is for a new page.
  const id = pathname.split("/")[4];
  if (!id) return reply({ id: `cs_${++pages}`, url: `https://checkout.test/cs_${pages}` });
  asked.push(id);
  // Sums are in hundredths: 10500 here is 105 on the bill. For an unpaid page this is undefined,
  // and JSON.stringify drops the field.
  const amount_total = paid.get(id);
  return reply({
    id,
    status: amount_total ? "complete" : "open",
    payment_status: amount_total ? "paid" : "unpaid",
    payment_intent: `pi_${id}`,
    amount_total,
    currency: "inr",
  });
};

beforeAll(async () => {
  back = await openTestBackend({ outside });
  await back.sql("insert into platform_secrets values ('mail_relay', 'secret')");
});
afterAll(() => back.close());
// The switches are set back here and not at the end of a test, so one that fails halfway can't
// leave the next one offline.
beforeEach(async () => {
  isOnline = true;
  isSilent = () => false;
  [asked, texts] = [[], []];
  place = await openRestaurant();
  dish = await place.dish("Burger", 105);
});

async function openRestaurant() {
  const made = await sampleRestaurant(back, `Far ${++count}`, {
    payments: { stripe: { enabled: true, publishable_key: "pk_test_1", has_secret_key: true } },
    sms_gateway: {
      enabled: true,
      provider: "generic_webhook",
      generic_webhook: { endpoint_url: "https://sms.test/" },
    },
  });
  // The restaurant's id is part of its key. That is how `isSilent` can tell from the authorization
  // header whose question it is.
  await back.sql(
    "insert into restaurant_secrets (restaurant_id, path, value) values ($1, 'payments.stripe.secret_key', $2)",
    [made.id, `key of ${made.id}`],
  );
  return made;
}

/**
 * Requests go straight into the backend's fetch under an anonymous token, as a stranger's would.
 * The response is handed back as it is, failed or not.
 */
const call: CallFunction = async (_, name, args) => {
  const key = back.backend.tokens.sign({ role: "anon" });
  return back.backend.fetch(
    new Request(`http://backend/rest/v1/rpc/${name}`, {
      method: "POST",
      headers: { "content-type": "application/json", apikey: key, authorization: `Bearer ${key}` },
      body: JSON.stringify(args),
    }),
  );
};
const host = unheardPayments(call, "secret");
const look = () => host("live");
/** So much time has gone by since the payments began. */
const letPass = async (time: string) => {
  await back.sql(
    `update gateway_orders set ask_at = ask_at - $1::interval, created_at = created_at - $1::interval,
      asked_at = asked_at - $1::interval, unanswered_since = unanswered_since - $1::interval`,
    [time],
  );
  await back.sql(
    "update payment_transactions set created_at = created_at - $1::interval, expires_at = expires_at - $1::interval",
    [time],
  );
  await back.sql("update orders set closed_at = closed_at - $1::interval", [time]);
};
const guest = async (name: string, args: object) =>
  (await back.anon.rpc(name, args).throwOnError()).data;
const pageOf = ({ checkout_url }: { checkout_url: string }) => checkout_url.split("/").at(-1) ?? "";

/**
 * Two burgers at 105 make 210, so a test pays such a page with 21000. `more` is spread last and
 * can replace any argument above it.
 */
async function orderAtTerminal(more: object = {}) {
  const kiosk = await place.as("kitchen");
  const { data } = await kiosk
    .rpc("kiosk_create_order_and_initiate_payment", {
      p_restaurant_id: place.id,
      p_items: [{ menu_item_id: dish, qty: 2 }],
      p_dining_option: "takeaway",
      p_payment_method: "card",
      p_return_url: "https://house.example/order/far",
      ...more,
    })
    .throwOnError();
  return data;
}
const phoneOf = ({ transaction_id }: { transaction_id: string }) =>
  guest("get_phone_payment", { p_transaction_id: transaction_id });
const owed = async () =>
  (await (await place.as("cashier")).rpc("money_owed", { p_restaurant: place.id }).throwOnError())
    .data;

test("a store's guest pays, his phone dies, and the restaurant has his order within minutes", async () => {
  const checkout = await guest("online_store_create_checkout", {
    p_slug: `far-${count}`,
    p_items: [{ menu_item_id: dish, qty: 1 }],
    p_fulfillment_type: "pickup",
    p_customer_phone: "+91 98000 00001",
    p_payment_method: "card",
    p_return_url: "https://house.example/order/far",
  });
  // He came back once and went to a new page. The money comes by the old one.
  await guest("regenerate_payment_qr_session", {
    p_transaction_id: checkout.transaction_id,
    p_table_token: checkout.tracking_token,
    p_return_url: "https://house.example/order/far",
  });
  // `checkout` still holds the address of the first page, although a second one has been opened
  // since.
  paid.set(pageOf(checkout), 10500);
  // Right after the start no page is due yet, so this look asks nothing.
  await look();
  expect(asked).toEqual([]);
  await letPass("1 minute");
  // Two looks at the same time must share the work: both pages are asked about, but neither twice.
  // The order isn't fixed, hence the sorting.
  await Promise.all([look(), look()]);
  expect(asked.toSorted()).toEqual([`cs_${pages - 1}`, `cs_${pages}`]);
  const status = await guest("online_store_get_order_status", {
    p_tracking_token: checkout.tracking_token,
  });
  expect(status.order).toMatchObject({ awaiting_staff_confirmation: true, net_paid_amount: 105 });

  // What comes by the other page as well is his.
  paid.set(`cs_${pages}`, 10500);
  // Now 210 has come for a bill of 105, so the second 105 is owed back.
  await letPass("3 minutes");
  await look();
  expect(await owed()).toMatchObject([
    { amount: 105, because: "More was paid than the bill needed" },
  ]);
  // With both pages paid there is nothing left to ask, however much time goes by.
  asked = [];
  await letPass("2 days");
  await look();
  expect(asked).toEqual([]);
});

test("nobody is asked without end about what isn't paid", async () => {
  await orderAtTerminal();
  // Sixty looks may lead to 7 to 13 questions, so a look must often pass without one.
  for (let minute = 0; minute < 60; minute++) {
    await letPass("1 minute");
    await look();
  }
  expect(asked.length).toBeGreaterThan(6);
  expect(asked.length).toBeLessThan(14);
  for (const time of ["1 day", "1 day"]) {
    await letPass(time);
    await look();
  }
  asked = [];
  await letPass("30 days");
  await look();
  expect(asked).toEqual([]);
});

/** As the host does through some days. */
async function lookFor(days: number) {
  // The look comes before the hour passes. Six days are 144 looks, the last of them 143 hours
  // after the first.
  for (let hour = 0; hour < days * 24; hour++) {
    await look();
    await letPass("1 hour");
  }
}

test("a computer that was off for a day and starts before its network still finds the money", async () => {
  const order = await orderAtTerminal();
  paid.set(pageOf(order), 21000);
  // No look happens in these 30 hours, so the first one afterwards finds a payment more than a day
  // old.
  await letPass("30 hours");
  isOnline = false;
  // Both looks get status 0. That must not count as "unpaid", or the payment would be given up
  // before the network is there.
  for (const _ of ["at its start", "a minute later"]) {
    await look();
    await letPass("1 minute");
  }
  // Nor does the next guest at the terminal end it.
  isOnline = true;
  await look();
  expect(await phoneOf(order)).toMatchObject({ state: "paid", total: 210 });
});

test("what a gateway never answers is asked about for a week, and then by the staff", async () => {
  const till = await place.as("cashier");
  const bill = await place.insert("orders", {});
  await place.insert("order_items", { order_id: bill, menu_item_id: dish, qty: 1 });
  const start = { p_order_id: bill, p_amount: 105, p_return_url: "https://pos.test/" };
  const open = async () =>
    (await till.rpc("pos_initiate_card_gateway_session", start).throwOnError()).data;
  // The awaits run one after the other, so `first` is the older one, as in the sorting by
  // `created_at` below.
  const [first, second] = [await open(), await open()];
  const unconfirmed = async () =>
    (
      await back.sql(
        "select id from payment_transactions where restaurant_id = $1 and status = 'processing' order by created_at",
        [place.id],
      )
    ).map(({ id }) => id);
  await letPass("30 hours");
  // Nobody is asked without keys: that is no answer either.
  const setKeys = (from: string, to: string) =>
    back.sql(
      "update restaurant_secrets set path = replace(path, $2, $3) where restaurant_id = $1",
      [place.id, from, to],
    );
  // Renames payments.stripe.secret_key to gone.stripe.secret_key, so the key is no longer found
  // under its path.
  await setKeys("payments.", "gone.");
  // The last of these looks comes 173 hours after the start, which is more than a week's 168. The
  // list is still empty, so the week can't be counted from the start of the payment: the 30 hours
  // without a look don't belong to it.
  await lookFor(6);
  expect(await unconfirmed()).toEqual([]);
  await lookFor(2);
  expect(await unconfirmed()).toEqual([first.transaction_id, second.transaction_id]);

  // Whoever has looked there says so once. What the gateway says in the end holds, too.
  await till.rpc("dismiss_guests_payment", { p_transaction_id: first.transaction_id });
  // A further day of looks must not bring back what the staff has dismissed.
  await lookFor(1);
  expect(await unconfirmed()).toEqual([second.transaction_id]);
  await setKeys("gone.", "payments.");
  const check = { p_transaction_id: second.transaction_id };
  // This page isn't in `paid`, so the gateway calls it open and unpaid. That is an answer, and it
  // takes the payment off the list.
  await till.rpc("pos_check_upi_transaction_status", check).throwOnError();
  expect(await unconfirmed()).toEqual([]);
});

test("a gateway that is silent for one restaurant keeps no other waiting", async () => {
  const silent = place;
  // These have to be made before the gateway goes silent, because opening a page asks it too.
  for (let n = 0; n < 12; n++) await orderAtTerminal();
  isSilent = (key) => key.includes(silent.id);
  place = await openRestaurant();
  dish = await place.dish("Burger", 105);
  const order = await orderAtTerminal();
  paid.set(pageOf(order), 21000);
  await letPass("1 minute");
  // Not awaited yet: the payment has to show up while the silent restaurant's questions are still
  // hanging.
  const looking = look();
  await expect.poll(() => phoneOf(order)).toMatchObject({ state: "paid", total: 210 });
  // The look must also come to an end by itself, within the 30 seconds this test is given.
  await looking;
}, 30_000);

test("whoever paid on his phone learns his number, also when the terminal knows nothing of it", async () => {
  const [order, other] = [
    await orderAtTerminal({ p_customer_phone: "98000 00001" }),
    await orderAtTerminal({ p_customer_phone: "98000 00002" }),
  ];
  expect(await phoneOf(order)).toMatchObject({ state: "waiting" });
  for (const { checkout_url } of [order, other]) paid.set(pageOf({ checkout_url }), 21000);
  await letPass("1 minute");
  await look();
  expect(await phoneOf(order)).toMatchObject({ state: "paid", order_no: 1 });

  // The second one's terminal shows him his number, and sends the text itself.
  const terminal = await place.as("kitchen");
  const confirm = async ({ order_id, transaction_id }: typeof order) => {
    const ids = { p_order_id: order_id, p_transaction_id: transaction_id };
    return (await terminal.rpc("kiosk_confirm_order_payment", ids).throwOnError()).data;
  };
  expect(await confirm(other)).toMatchObject({ paid: true, is_texted: false });
  // The number is known by now, but its text isn't sent at once: the terminal gets time to confirm
  // first, as it did for `other`.
  await look();
  expect(texts).toEqual([]);
  await letPass("1 minute");
  // Looks that overlap, and one more after them, must still send a single text.
  await Promise.all([look(), look()]);
  await look();
  expect(texts).toEqual([
    `Far ${count}: Your Order Number is #01 (Takeaway). Items: 2x Burger. Paid: ₹210.00. Ref: pi_${pageOf(order)}. Please watch for #01 at the counter!`,
  ]);
  // `is_texted` is true now, where it was false for `other`, so a late terminal learns that the
  // text has gone out.
  expect(await confirm(order)).toMatchObject({ paid: true, is_texted: true });
});

test("money for an order that had ended is owed for the true reason, and its guest hears so", async () => {
  const order = await orderAtTerminal();
  const terminal = await place.as("kitchen");
  // The order ends before its page is paid, so the money finds nothing to settle.
  await terminal.rpc("kiosk_cancel_unpaid_order", { p_order_id: order.order_id }).throwOnError();
  expect(await phoneOf(order)).toMatchObject({ state: "ended" });
  paid.set(pageOf(order), 21000);
  await letPass("1 minute");
  await look();
  expect(await phoneOf(order)).toMatchObject({ state: "owed", total: 210, order_no: 1 });
  expect(await owed()).toMatchObject([
    { amount: 210, because: "The order had ended before the money came: nothing was cooked" },
  ]);
});

test("another terminal's order ends none whose phone may have paid at the last moment", async () => {
  const order = await orderAtTerminal();
  await letPass("4 minutes");
  await look();
  // The look at four minutes found the page unpaid. The money comes after it, and the next order
  // starts before anyone has asked again.
  paid.set(pageOf(order), 21000);
  await letPass("3 minutes");
  await orderAtTerminal();
  await look();
  expect(await phoneOf(order)).toMatchObject({ state: "paid" });
});

test("a till's guest learns on his phone that he has paid, and strangers start no questions", async () => {
  const proof = { p_relay_token: "x", p_relay_hmac: "y" };
  for (const name of ["due_payment_questions", "due_number_texts"]) {
    // 42501 is PostgreSQL's code for insufficient privilege: a false proof is refused, not
    // answered with an empty list.
    expect((await back.anon.rpc(name, proof)).error?.code).toBe("42501");
  }
  const bill = await place.insert("orders", {});
  await place.insert("order_items", { order_id: bill, menu_item_id: dish, qty: 1 });
  const till = await place.as("cashier");
  const { data } = await till
    .rpc("pos_initiate_card_gateway_session", {
      p_order_id: bill,
      p_amount: 105,
      p_return_url: "https://pos.test/",
    })
    .throwOnError();
  expect(await phoneOf(data)).toMatchObject({ state: "waiting", is_from_terminal: false });
  paid.set(pageOf(data), 10500);
  await letPass("1 minute");
  await look();
  expect(await phoneOf(data)).toMatchObject({ state: "paid", total: 105 });
  // An unknown id gives null and no error, since `guest` would throw on one.
  expect(await phoneOf({ transaction_id: crypto.randomUUID() })).toBeNull();
});
