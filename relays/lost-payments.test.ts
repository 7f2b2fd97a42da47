/*
 * Checks that a payment made at a gateway reaches the bill although the guest's device never
 * reports it. A test opens a restaurant, starts a payment in one of the ways in `begin`, marks it
 * as paid with `payAtGateway`, lets `letMinutePass` run the search once and compares what `found`
 * reads from the database. `place`, `dish` and `count` belong to the restaurant opened last, so
 * `openRestaurant` has to come first. `opened` grows through all tests, which therefore take their
 * entries from its end.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { AskOutside } from "../backend/outside";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "../database/sample-restaurant";
import type { CallFunction } from "./back-end";
import { unheardPayments } from "./unheard-payments";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let dish: string;
let count = 0;

type Opened = { id: string; amount: number; payments: object[] };
/** What stands open at the gateways, which answer each in its own way. */
const opened: Opened[] = [];
const reply = (answer: object) => ({ status: 200, body: JSON.stringify(answer) });
/**
 * Takes the place of the network for the back end. One host is told by its name, and whatever goes
 * elsewhere is answered in the manner of the other gateway.
 */
const outside: AskOutside = async ({ url, method, body }) => {
  const { host, pathname } = new URL(url);
  const sent = body ? JSON.parse(body) : {};
  // The id is the last segment but one, as "order_3" in a path that ends in "/order_3/payments".
  // Where no entry has that id, the list of payments is empty.
  const id = pathname.split("/").at(-2);
  const payments = opened.find((one) => one.id === id)?.payments ?? [];
  const open = (id: string, amount: number) => opened.push({ id, amount, payments: [] });
  if (host === "api.razorpay.com") {
    if (method === "GET") return reply({ items: payments });
    if (pathname.endsWith("/capture")) return reply({ id, status: "captured", ...sent });
    // The number of entries so far makes the id unique, and its prefix later tells `payAtGateway`
    // in which form to record the payment.
    const made = `${pathname.endsWith("/qr_codes") ? "qr" : "order"}_${opened.length}`;
    open(made, sent.payment_amount ?? sent.amount);
    return reply({ id: made, image_url: "https://rzp.io/code.png" });
  }
  if (method === "GET") return reply(payments);
  // A session adds no entry, because its order was added when it was created, under the id the
  // caller chose.
  if (pathname.endsWith("/sessions")) return reply({ data: { payload: { qrcode: "data:," } } });
  open(sent.order_id, sent.order_amount);
  return reply({ payment_session_id: `session_${sent.order_id}` });
};

let payments = 0;
/**
 * Adds to the entry's own list, which the next GET for that id returns. `status` matters only for
 * ids that begin with "qr_" or "order_"; the other form is always a success. There the amount paid
 * is 2 above the order's, so a bill booked by the wrong field would show 107 instead of 105.
 */
function payAtGateway({ id, amount, payments: paid }: Opened, status: string) {
  const number = `pay_${++payments}`;
  paid.push(
    /^(qr|order)_/.test(id)
      ? { id: number, status, amount, currency: "INR" }
      : {
          cf_payment_id: number,
          payment_status: "SUCCESS",
          order_amount: amount,
          // With the gateway's fee.
          payment_amount: amount + 2,
          payment_currency: "INR",
        },
  );
}

beforeAll(async () => {
  back = await openTestBackend({ outside });
  // Has to be the secret that `letMinutePass` gives to `unheardPayments`, which proves itself with
  // it.
  await back.sql("insert into platform_secrets values ('mail_relay', 'secret')");
});
afterAll(() => back.close());

async function openRestaurant(provider: string) {
  const [id, secret] =
    provider === "razorpay" ? ["key_id", "key_secret"] : ["app_id", "secret_key"];
  // The number in the name returns in the slug `lost-${count}`, by which the store's checkout
  // finds this restaurant. The settings say only that a secret exists; its value is stored in
  // `restaurant_secrets` under the matching path.
  place = await sampleRestaurant(back, `Lost ${++count}`, {
    payments: {
      upi: { webhook_provider: provider },
      [provider]: { enabled: true, [id as string]: "key", [`has_${secret}`]: true },
    },
  });
  await back.sql(
    "insert into restaurant_secrets (restaurant_id, path, value) values ($1, $2, 'hush')",
    [place.id, `payments.${provider}.${secret}`],
  );
  dish = await place.dish("Burger", 105);
}

/**
 * Hands the request straight to the test back end, with the rights of an anonymous visitor. The
 * environment and the options play no part here.
 */
const call: CallFunction = async (_, name, args) => {
  const key = back.backend.tokens.sign({ role: "anon" });
  const headers = { "content-type": "application/json", apikey: key };
  return back.backend.fetch(
    new Request(`http://backend/rest/v1/rpc/${name}`, {
      method: "POST",
      headers: { ...headers, authorization: `Bearer ${key}` },
      body: JSON.stringify(args),
    }),
  );
};
/**
 * Moves the time of asking back instead of waiting, so that orders due within the next minute are
 * due now.
 */
async function letMinutePass() {
  await back.sql("update gateway_orders set ask_at = ask_at - interval '1 minute'");
  await unheardPayments(call, "secret")("live");
}

async function openBill(table?: string) {
  const order = await place.insert("orders", table ? { table_id: table, channel: "dine_in" } : {});
  await place.insert("order_items", { order_id: order, menu_item_id: dish, qty: 1 });
  return order;
}
/**
 * Sends the bill to the kitchen before anybody pays and returns a function that starts a payment
 * for it. Called twice with different phones, it lets two guests pay the same bill.
 */
async function openTable() {
  const id = await place.table("Window");
  const [table] = await back.sql<{ qr_token: string }>(
    "select qr_token from dining_tables where id = $1",
    [id],
  );
  const order = await openBill(id);
  await (await place.as("cashier")).rpc("send_to_kitchen", { p_order: order }).throwOnError();
  const p_token = table?.qr_token as string;
  return (method: string, p_phone = "asha") => {
    const start = { p_token, p_amount: 105, p_phone };
    return method === "upi"
      ? back.anon.rpc("qr_initiate_payment_transaction", { ...start, p_method: "upi" })
      : back.anon.rpc("qr_initiate_card_gateway_session", start);
  };
}

/**
 * Each way only starts a payment and never reports how it ended, which is how a phone that died
 * looks to the back end.
 */
const begin: Record<string, (method: string) => Promise<unknown>> = {
  store: async (p_payment_method) =>
    back.anon
      .rpc("online_store_create_checkout", {
        p_slug: `lost-${count}`,
        p_items: [{ menu_item_id: dish, qty: 1 }],
        p_fulfillment_type: "pickup",
        p_customer_phone: "+91 98000 00001",
        p_payment_method,
        p_return_url: "https://house.example/order/lost",
      })
      .throwOnError(),
  terminal: async (p_payment_method) =>
    (await place.as("kitchen"))
      .rpc("kiosk_create_order_and_initiate_payment", {
        p_restaurant_id: place.id,
        p_items: [{ menu_item_id: dish, qty: 1 }],
        p_dining_option: "takeaway",
        p_payment_method,
      })
      .throwOnError(),
  table: async (method) => (await openTable())(method).throwOnError(),
  till: async (method) => {
    const name =
      method === "upi" ? "pos_initiate_upi_payment" : "pos_initiate_card_gateway_session";
    const start = { p_order_id: await openBill(), p_amount: 105 };
    await (await place.as("cashier")).rpc(name, start).throwOnError();
  },
};
/**
 * Gives a row for each dish, which here means one for each bill. `excess` is taken off, so `paid`
 * is what counts towards the bill, while money to be returned appears in `owed`.
 */
const found = async () => {
  const rows = await back.sql(
    `select o.status, i.status as dish, (select sum(amount - excess)::float8 from payments where order_id = o.id) as paid
    from orders o join order_items i on i.order_id = o.id where o.restaurant_id = $1`,
    [place.id],
  );
  const till = await place.as("cashier");
  const { data } = await till.rpc("money_owed", { p_restaurant: place.id }).throwOnError();
  return { rows, owed: data };
};

/**
 * Two gateways, four places and two methods make 16 cases.
 */
const cases = ["razorpay", "cashfree"].flatMap((provider) =>
  Object.keys(begin).flatMap((at) => ["upi", "card"].map((method) => ({ provider, at, method }))),
);
test.each(cases)("$provider: a phone dies at the $at after it paid by $method", async (one) => {
  await openRestaurant(one.provider);
  await begin[one.at]?.(one.method);
  // A card payment begins as authorized and the others as captured, yet both must end with 105
  // paid.
  payAtGateway(opened.at(-1) as Opened, one.method === "card" ? "authorized" : "captured");
  await letMinutePass();
  // The store's staff look first whether everything is there.
  const state = one.at === "store" ? ["open", "draft"] : ["paid", "new"];
  expect(await found()).toEqual({
    rows: [{ status: state[0], dish: state[1], paid: 105 }],
    owed: [],
  });
});

test.each(["razorpay", "cashfree"])(
  "%s: two guests pay one bill at once, and one gets his money back",
  async (provider) => {
    await openRestaurant(provider);
    const start = await openTable();
    // Both pages are opened before either is paid, so 210 arrives for a bill of 105: one half
    // settles it and the other is owed back.
    for (const phone of ["asha", "ravi"]) await start("card", phone).throwOnError();
    for (const page of opened.slice(-2)) payAtGateway(page, "captured");
    await letMinutePass();
    expect(await found()).toMatchObject({
      rows: [{ status: "paid", dish: "new", paid: 105 }],
      owed: [{ amount: 105, because: "The bill was already paid", gateway: provider }],
    });
  },
);

// The search runs only once for all 25 bills, so a run that left some of them for later would fail
// here.
test("a full house is found within the minute", async () => {
  await openRestaurant("razorpay");
  for (let guest = 0; guest < 25; guest++) await begin.till?.("upi");
  for (const code of opened.slice(-25)) payAtGateway(code, "captured");
  await letMinutePass();
  const { rows } = await found();
  expect(rows.filter(({ status }) => status === "paid")).toHaveLength(25);
});
