import { createHmac, randomUUID } from "node:crypto";
import { afterAll, beforeAll, beforeEach, describe, expect, test } from "vitest";
import type { OutsideAnswer, OutsideRequest } from "../backend/outside";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

/**
 * Stored for the partners of a test restaurant and used again to sign what they deliver, so both
 * sides agree unless a test signs differently on purpose.
 */
const SECRET = "whsec-partner";
/**
 * The key behind the host's proof. The database gets it once, in beforeAll, and tellPartners signs
 * its token with it.
 */
const RELAY = "relay-secret";

let back: TestBackend;
/**
 * The restaurant of the running test. Some tests replace it halfway with one that has other
 * partner settings, and orders() and deliver() then follow the new one because they read this
 * variable at call time.
 */
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let dal: string;
/**
 * Requests the database side made to the outside, in the order they were made. A test may empty it
 * to look at later requests alone.
 */
let told: OutsideRequest[] = [];
/**
 * The reply to any outside request until a test assigns another. The callback reads it when the
 * request comes, so a change takes effect at once, without reopening the backend.
 */
let answer: OutsideAnswer;
/**
 * Numbers the restaurants so that no two made here share a name.
 */
let count = 0;

beforeAll(async () => {
  back = await openTestBackend({
    // Records the request before replying, so an attempt counts as heard even when the reply is a
    // failure.
    outside: async (request) => {
      told.push(request);
      return answer;
    },
  });
  await back.sql("insert into platform_secrets values ('mail_relay', $1)", [RELAY]);
});
afterAll(() => back.close());
beforeEach(async () => {
  told = [];
  answer = { status: 200, body: "{}" };
  // What other tests have left untold.
  await back.sql("update partner_news set due_at = null");
  // A fresh restaurant for each test lets the queries by restaurant id start from nothing, though
  // the database itself is shared by the whole run.
  place = await openPlace();
  dal = await place.dish("Dal", 200);
});

/**
 * Settings for a partner who is addressed directly and not through the hub. The tests change
 * single fields by spreading it.
 */
const direct = { enabled: true, api_base_url: "https://partner.test/status" };
/**
 * Opens a restaurant with five partners switched on. An override replaces the whole entry of a
 * partner, not single fields: passing only enabled for one of them also removes its api_base_url,
 * which is why other callers spread direct first.
 */
async function openPlace(aggregators: object = {}) {
  const settings = {
    urbanpiper: { enabled: true, api_username: "chai", store_ref_id: "s1" },
    swiggy: direct,
    zomato: { ...direct, auto_accept: false },
    magicpin: direct,
    ubereats: direct,
    ...aggregators,
  };
  const made = await sampleRestaurant(back, `Rider ${++count}`, { aggregators: settings });
  // Runs over the merged settings, so a partner added by an override gets its secrets too.
  for (const partner of Object.keys(settings)) {
    // The api key contains the partner's name, which lets a test see from the authorization header
    // whose key was used.
    for (const [name, value] of [
      ["webhook_secret", SECRET],
      ["api_key", `${partner}-key`],
    ]) {
      await back.sql("insert into restaurant_secrets values ($1, $2, $3)", [
        made.id,
        `aggregators.${partner}.${name}`,
        value,
      ]);
    }
  }
  return made;
}

/**
 * The signature is hexadecimal in small letters. The key can be given for the host's proof and for
 * signatures that are meant to fail.
 */
const hmac = (text: string, key = SECRET) => createHmac("sha256", key).update(text).digest("hex");
/**
 * The hub shows the secret itself as a token, whatever the text is; the others sign the text,
 * under a header name that differs for one of them.
 */
const signed = (partner: string, text: string) =>
  partner === "urbanpiper"
    ? { x_api_token: SECRET }
    : { [partner === "ubereats" ? "x-uber-signature" : "x-signature"]: hmac(text) };

/**
 * Sends one webhook without logging in. A refusal comes back as http_status in the data and is not
 * thrown, so callers must look at it. Without headers the text is signed correctly; an empty
 * object stays empty and means an unsigned delivery.
 */
async function deliver(partner: string, body: unknown, headers?: object, restaurant = place.id) {
  // The text is made once and used both for the signature and as the raw body, since the signature
  // covers the exact characters. A string goes through untouched, which is how broken JSON can be
  // sent.
  const text = typeof body === "string" ? body : JSON.stringify(body);
  const args = {
    p_provider: partner,
    p_restaurant_id: restaurant,
    p_raw_body: text,
    p_headers: headers ?? signed(partner, text),
    p_query: {},
  };
  const { data } = await back.anon.rpc("receive_aggregator_webhook", args).throwOnError();
  return data as { ok: boolean; http_status: number; message?: string };
}

/** As the hub sends it. */
const hubOrder = (id: number | string, more: { details?: object; items?: unknown } = {}) => ({
  customer: {
    name: "Asha",
    phone: "+919820012345",
    address: { line_1: "Flat 2", city: "Mumbai", pin: "400076" },
  },
  order: {
    details: {
      id,
      channel: "swiggy",
      ext_platforms: [{ id: `SW-${id}`, name: "swiggy" }],
      order_total: 430,
      order_subtotal: 400,
      total_charges: 30,
      instructions: "No onion",
      ...more.details,
    },
    items: more.items ?? [
      { merchant_id: dal, title: "Dal (from the app)", price: 200, quantity: 2 },
    ],
    payment: [{ option: "prepaid", amount: 430 }],
    store: { merchant_ref_id: "s1" },
  },
});
/**
 * The shape used by partners who send their orders themselves. Fields in more replace whole
 * top-level fields, and one set to undefined disappears when the body is turned into JSON, as if
 * the partner had not sent it.
 */
const plainOrder = (order_id: string, more = {}) => ({
  event: "order_placed",
  order_id,
  customer: { name: "Ravi" },
  items: [{ name: "dal", price: 200, quantity: 1 }],
  total: 200,
  ...more,
});

/**
 * What orders() selects. The total is cast to a float so that it can be compared with plain
 * numbers, and lines is null for an order without dishes, because string_agg over no rows gives
 * null.
 */
type Row = {
  id: string;
  channel: string;
  status: string;
  total: number;
  meta: Record<string, unknown> & { partner_faults?: { reason: string }[] };
  lines: string;
};
/**
 * Orders come by order number, so tests may pick them by position in the order of arrival. A line
 * reads quantity, name, unit price and status, for example "2 Dal 200.00 new", and the lines
 * follow their time of creation.
 */
const orders = () =>
  back.sql<Row>(
    `select o.id, channel, o.status, total::float, meta, (
      select string_agg(qty || ' ' || name || ' ' || unit_price || ' ' || i.status, ', ' order by i.created_at)
      from order_items i where order_id = o.id) as lines
    from orders o where restaurant_id = $1 order by order_no`,
    [place.id],
  );
/**
 * Fails when there is a second order, so each use also proves that nothing was made twice.
 */
const onlyOrder = async () => {
  const [order, ...others] = await orders();
  expect(others).toEqual([]);
  return order as Row;
};
/**
 * An order without faults gives an empty list, whether the field is missing or empty.
 */
const reasons = (order: Row) => (order.meta.partner_faults ?? []).map(({ reason }) => reason);
/**
 * Changes an order's status as a member of staff with the given role. The result is the error's
 * message, so undefined means that the change went through.
 */
const move = async (role: string, order: string, p_status: string, more = {}) => {
  const args = { p_order_id: order, p_status, ...more };
  return (await (await place.as(role)).rpc("update_aggregator_order_status", args)).error?.message;
};

/** What the host does every few seconds. */
async function tellPartners() {
  // The database accepts these calls from the anonymous client only with a token and its signature
  // under the relay key. One pair serves for the whole round.
  const p_relay_token = randomUUID();
  const proof = { p_relay_token, p_relay_hmac: hmac(p_relay_token, RELAY) };
  // Orders whose cooking time has come are released first, before any news is fetched.
  const later = await back.anon.rpc("due_orders_for_later", proof).throwOnError();
  for (const p_order of later.data) {
    await back.anon.rpc("cook_order_for_later", { p_order, ...proof }).throwOnError();
  }
  // News comes in small batches, so it is fetched until a batch is empty. This ends only because
  // an item that was tried is no longer due, even if the partner failed to answer; otherwise the
  // loop would run forever.
  for (;;) {
    const { data } = await back.anon.rpc("due_partner_news", proof).throwOnError();
    if (!data.length) return;
    for (const news of data) {
      await back.anon.rpc("tell_partner", { ...news, ...proof }).throwOnError();
    }
  }
}
/**
 * Reduces the caught requests to the status they carry: new_status is the hub's field, status that
 * of the others. A request without a body gives undefined.
 */
const heard = () =>
  told.map(({ body }) => JSON.parse(body ?? "{}")).map((b) => b.new_status ?? b.status);

// Twelve orders in one text take three calls. Starting after 0 the reply says 5, after 5 it says
// 10, and the last call takes the remaining two and names no further position.
test("of many orders in one delivery a few are taken in at a time", async () => {
  const text = JSON.stringify(Array.from({ length: 12 }, (_, n) => plainOrder(`many ${n}`)));
  const taken = async (p_after: number) => {
    // The whole text is sent again with each call, and p_after alone says how many of its orders
    // to pass over. The signature therefore stays the same.
    const args = { p_provider: "swiggy", p_restaurant_id: place.id, p_raw_body: text, p_after };
    const headers = { p_headers: signed("swiggy", text) };
    const { data } = await back.anon
      .rpc("receive_aggregator_webhook", { ...args, ...headers })
      .throwOnError();
    return [data.after, (await orders()).length];
  };
  // The awaits in the list run from left to right, so each call finds the orders of the one
  // before.
  expect([await taken(0), await taken(5), await taken(10)]).toEqual([
    [5, 5],
    [10, 10],
    [undefined, 12],
  ]);
});

test("an order goes from the hub to the kitchen, to the rider and into the books, and the hub hears each step", async () => {
  // Its menu says "kitchen", as menus do.
  await place.insert("kitchen_stations", { name: "Hot line", code: "hot" });
  expect(await deliver("urbanpiper", hubOrder(7001))).toEqual({ ok: true, http_status: 200 });
  const order = await onlyOrder();
  // The total is the partner's 430, the dishes' 400 with 30 of charges, while the line keeps the
  // price of the dish. The stored order id is that of the partner behind the hub, not the hub's
  // own 7001.
  expect(order).toMatchObject({
    channel: "swiggy",
    status: "placed",
    total: 430,
    lines: "2 Dal 200.00 new",
    meta: {
      aggregator_order_id: "SW-7001",
      customer_name: "Asha",
      delivery_address: "Flat 2, Mumbai, 400076",
      delivery_notes: "No onion",
      payment_mode: "prepaid",
    },
  });
  expect(reasons(order)).toEqual([]);
  // Sent now, so that the acknowledgement goes out before the kitchen moves the order on.
  await tellPartners();

  const rider = {
    current_state: "assigned",
    delivery_person_details: { name: "Irfan", phone: "98" },
  };
  // The rider's details carry the hub's number, which must lead to the order although SW-7001 is
  // the id shown in its meta.
  await deliver("urbanpiper", { order_id: 7001, delivery_info: rider });
  const cook = await place.as("kitchen");
  // The same call is made twice. The first makes the order ready, the second lets it leave, which
  // also closes it as paid because the guest has paid the partner.
  const bump = { p_order_id: order.id, p_status: "served", p_station: "hot" };
  // Whatever the kitchen calls its last step: a rider's food is ready first, then gone.
  await cook.rpc("set_order_items_status", bump).throwOnError();
  expect(await onlyOrder()).toMatchObject({ status: "ready", meta: { rider_name: "Irfan" } });
  await tellPartners();
  await cook.rpc("set_order_items_status", bump).throwOnError();
  await tellPartners();
  expect((await onlyOrder()).status).toBe("paid");

  expect(heard()).toEqual(["Acknowledged", "Food Ready", "Dispatched"]);
  // The address again uses the hub's number, and the authorization joins the user name from the
  // settings with the stored api key.
  expect(told[0]).toMatchObject({
    method: "PUT",
    url: "https://api.urbanpiper.com/external/api/v1/orders/7001/status/",
    headers: { authorization: "apikey chai:urbanpiper-key" },
  });
  const money = await back.sql(
    "select method, status, amount::float, transaction_ref from payment_transactions where order_id = $1",
    [order.id],
  );
  // The partner's money is booked as a payment of its own method, and its reference is built from
  // the channel in capitals and the partner's order id.
  expect(money).toEqual([
    { method: "aggregator", status: "confirmed", amount: 430, transaction_ref: "SWIGGY-SW-7001" },
  ]);
  // The day's sales are all paid by somebody: what a partner has collected stands beside the till's own money.
  const manager = await place.as("manager");
  // A range wide enough to contain the day on which the test runs.
  const day = { p_restaurant: place.id, p_from: "2000-01-01", p_to: "2100-01-01" };
  const { data: methods } = await manager.rpc("report_payments_by_method", day).throwOnError();
  expect(methods).toEqual([{ method: "aggregator", payments: 1, amount: 430, tips: 0 }]);
  // With a float of 0, the expected cash must stay 0 although 430 was sold: what the partner holds
  // is not in the drawer.
  const drawer = { p_restaurant: place.id, p_float: 0 };
  const { data: p_session } = await manager.rpc("open_cash_session", drawer).throwOnError();
  const { data: report } = await manager.rpc("cash_session_report", { p_session }).throwOnError();
  expect(report).toMatchObject({
    sales: { gross: 430 },
    payments: { aggregator: { count: 1, amount: 430 } },
    cash: { expected: 0 },
  });
});

test("an order that waits for staff is no kitchen's until it is accepted", async () => {
  // This partner's settings in openPlace have auto_accept off, so the dish is entered as a draft
  // and not as new.
  await deliver("zomato", plainOrder("Z1"));
  const order = await onlyOrder();
  expect(order).toMatchObject({ status: "placed", lines: "1 Dal 200.00 draft" });
  expect(order.meta.awaiting_acceptance).toBe(true);
  await tellPartners();
  // Acceptance is not announced before somebody has accepted.
  expect(heard()).toEqual([]);
  // Starting to cook accepts the order as well: the mark disappears from its meta and the draft
  // goes straight to preparing.
  expect(await move("kitchen", order.id, "preparing")).toBeUndefined();
  const accepted = await onlyOrder();
  expect(accepted).toMatchObject({ status: "preparing", lines: "1 Dal 200.00 preparing" });
  expect(accepted.meta).not.toHaveProperty("awaiting_acceptance");

  await deliver("zomato", plainOrder("Z2"));
  const [, second] = await orders();
  const till = await place.as("waiter");
  // Sending the drafts to the kitchen is a second way to accept, and the partner hears "accepted"
  // just the same.
  await till.rpc("send_to_kitchen", { p_order: second?.id }).throwOnError();
  await deliver("zomato", plainOrder("Z3"));
  const [, , third] = await orders();
  // The reason for a refusal must travel on to the partner as the message of the request.
  const reject = { p_cancel_reason: "Rejected at restaurant POS" };
  expect(await move("waiter", third?.id ?? "", "cancelled", reject)).toBeUndefined();
  await tellPartners();
  expect(heard()).toEqual(["accepted", "accepted", "cancelled"]);
  expect(JSON.parse(told[2]?.body ?? "")).toMatchObject({
    order_id: "Z3",
    message: reject.p_cancel_reason,
  });
});

// The hub's order 31 names SW-31 as the partner's own id, and that id is what shows the two
// deliveries to be the same order. Both sequences are tried, hub first and partner first.
test("an order that comes from the partner and from his hub is cooked once", async () => {
  await deliver("urbanpiper", hubOrder(31));
  await deliver("swiggy", plainOrder("SW-31"));
  await deliver("swiggy", plainOrder("SW-32"));
  await deliver("urbanpiper", hubOrder(32));
  // Cancelled by the partner directly although the hub brought the order first: either sender can
  // change it.
  await deliver("swiggy", { event: "order_status", order_id: "SW-31", status: "cancelled" });
  expect(await orders()).toMatchObject([{ status: "cancelled" }, { status: "placed" }]);
  await tellPartners();
  // Only order 32 is announced, and in the partner's word "accepted", not the hub's
  // "Acknowledged", because the partner's delivery came first. Order 31 was cancelled by its
  // sender before any news went out.
  expect(heard()).toEqual(["accepted"]);
});

test("200 deliveries at once, a third of them repeated, make each order once", async () => {
  // The remainder runs from 0 to 133, so the ids 8000 to 8133 come once and the first 66 of them a
  // second time.
  const ids = Array.from({ length: 200 }, (_, n) => 8000 + (n % 134));
  // All are started before any is awaited, so repeated ids may meet while the first is still being
  // written.
  const answers = await Promise.all(ids.map((id) => deliver("urbanpiper", hubOrder(id))));
  // A repeated delivery is also answered with 200, since the sender has nothing left to do.
  expect(answers.every(({ http_status }) => http_status === 200)).toBe(true);
  const made = await orders();
  // The count of different ids shows that no order was lost, the length below that none was made
  // twice.
  expect(new Set(made.map(({ meta }) => meta.aggregator_order_id)).size).toBe(134);
  expect(made).toHaveLength(134);
}, 60_000);

// Each row holds a title, the fields that replace those of a plain order, the line expected in the
// result and the expected faults. A null line stands for an order without a dish to cook, and null
// faults are not compared. The common rule is that a paid order is taken in with its oddities
// marked, and not refused.
test.each([
  [
    "a sold-out dish",
    { items: [{ name: "Kulfi", price: 90, quantity: 1 }] },
    "1 Kulfi 90.00 new",
    ["sold_out"],
  ],
  [
    "a dish that isn't ours",
    { items: [{ name: "Pizza", price: 9 }] },
    "1 Pizza 9.00 new",
    ["unknown", "quantity"],
  ],
  [
    "another price",
    { items: [{ name: "Dal", price: 250, quantity: 1 }] },
    "1 Dal 250.00 new",
    ["price"],
  ],
  [
    "numbers as texts",
    { items: [{ name: "Dal", price: "₹ 200.00", quantity: "3" }] },
    "3 Dal 200.00 new",
    [],
  ],
  [
    "a decimal comma",
    { items: [{ name: "Dal", price: "1.200,50", quantity: 1 }] },
    "1 Dal 1200.50 new",
    ["price"],
  ],
  [
    "absurd quantities",
    { items: [{ name: "Dal", price: 200, quantity: -1e9 }] },
    "1 Dal 200.00 new",
    ["quantity"],
  ],
  [
    "dishes that are mere names",
    { items: ["Dal", null, 7, []] },
    "1 Dal 200.00 new, 1 Unnamed dish 0.00 new",
    null,
  ],
  ["no dishes", { items: [] }, null, ["empty"]],
  ["dishes that are no list", { items: { a: 1 }, total: { b: [] } }, null, ["empty"]],
  [
    "more lines than anybody orders",
    { items: Array(501).fill({ name: "Dal", price: 200, quantity: 1 }) },
    null,
    ["unreadable"],
  ],
  [
    "amounts beyond all bounds",
    { items: Array(300).fill({ name: "X", price: 99999999, quantity: 999 }) },
    null,
    ["unreadable"],
  ],
])("a paid order arrives with %s", async (_, more, lines, marks) => {
  // Entered before the delivery, because whether a dish is sold out is judged when the order comes
  // in.
  await place.dish("Kulfi", 90, { available: false });
  expect(await deliver("swiggy", plainOrder("odd", more))).toMatchObject({ http_status: 200 });
  const order = await onlyOrder();
  expect(order.status).toBe("placed");
  expect(order.lines ?? "").toContain(lines ?? "");
  if (marks) expect(reasons(order)).toEqual(marks);
  // What nobody can cook waits for somebody to look it up.
  expect(order.meta.awaiting_acceptance).toBe(lines ? undefined : true);
  // Faults must not block the order: staff can still bring it to ready and, once the rider has it,
  // to paid.
  expect(await move("waiter", order.id, "ready")).toBeUndefined();
  expect(await move("waiter", order.id, "paid", { p_rider_status: "picked_up" })).toBeUndefined();
  expect((await onlyOrder()).status).toBe("paid");
});

// These bodies are written as raw text because JSON.stringify could not produce them. One contains
// characters that a database text can't hold, and the others can't be read as a whole.
test.each([
  [
    "half an emoji and a zero byte",
    '{"order_id":"t","items":[{"name":"Dal","price":200,"quantity":1}],"customer":{"name":"A\\ud83d \\u0000b"}}',
    "1 Dal 200.00 new",
  ],
  ["a torn text", '{"order_id":"t","items":[{"name":"Dal","pri', null],
  ["a depth that no computer reads", `{"items":${"[".repeat(30_000)}`, null],
  [
    "a number that no computer holds",
    '{"items":[{"name":"Dal","price":1e999999,"quantity":1}]}',
    null,
  ],
])("a paid order arrives in spite of %s, once", async (_, text, lines) => {
  expect(await deliver("swiggy", text)).toMatchObject({ http_status: 200 });
  // A sender who gets no usable answer repeats himself. Even a text without a readable order id
  // must lead to the same single order the second time.
  expect(await deliver("swiggy", text)).toMatchObject({ http_status: 200 });
  const order = await onlyOrder();
  expect(order.lines).toBe(lines);
  // The odd characters in a name cost nothing, so no fault is marked; the other texts give an
  // order without dishes that says it was unreadable.
  expect(reasons(order)).toEqual(lines ? [] : ["unreadable"]);
});

test("the bill is what the guest paid, whatever the partner adds and takes off", async () => {
  const extra = await place.insert("modifier_groups", { name: "Size" });
  // A size that costs 50 more on the menu. The hub's item below names it by this id.
  const large = await place.insert("modifiers", {
    group_id: extra,
    name: "Large",
    price_delta: 50,
  });
  // One piece costs 200 and its option 50. Whether the 200 already includes the option shows only
  // in the subtotal that comes with the order.
  const item = {
    merchant_id: dal,
    price: 200,
    quantity: 2,
    options_to_add: [{ merchant_id: large, title: "L", price: 50 }],
  };
  // A subtotal of 500 is 2 × 250, so the option is added to the price. Dishes less discount plus
  // the usual 30 of charges would make 430, yet the stated 421.5 stands.
  await deliver(
    "urbanpiper",
    hubOrder(1, {
      items: [item],
      details: { order_subtotal: 500, discount: 100, order_total: 421.5 },
    }),
  );
  // The subtotal of 400 is 2 × 200, so the option is not added again. The stated total of 300
  // stands although no discount explains it.
  await deliver(
    "urbanpiper",
    hubOrder(2, { items: [item], details: { order_subtotal: 400, order_total: 300 } }),
  );
  // A partner unknown as a channel becomes plain "delivery", with its name kept in small letters
  // in the meta. Without a total the dishes' 400 is used.
  await deliver("urbanpiper", hubOrder(3, { details: { channel: "Dunzo", order_total: null } }));
  expect(await orders()).toMatchObject([
    { total: 421.5, lines: "2 Dal 250.00 new" },
    { total: 300, lines: "2 Dal 200.00 new" },
    { total: 400, channel: "delivery", meta: { aggregator: "dunzo" } },
  ]);
  // Adding it up again changes nothing.
  const [first] = await orders();
  // The partner's total must survive the ordinary recalculation, which would otherwise replace it
  // with a sum of the lines.
  await back.sql("select recalc_order($1)", [first?.id]);
  expect((await orders())[0]?.total).toBe(421.5);
});

describe("who may send", () => {
  // The same text is signed and sent. One row signs it with a space added, which must fail: the
  // signature counts for the exact characters only.
  const body = JSON.stringify(plainOrder("S1"));
  // Each row gives the partner, the headers, the status and a part of the message. A signature may
  // be written in capitals behind "sha256=", and the hub's token is found with hyphens or
  // underscores in its name. A token doesn't replace a signature for those who sign.
  test.each([
    ["swiggy", {}, 401, "not signed"],
    ["swiggy", { "x-signature": hmac(`${body} `) }, 401, "does not match"],
    ["swiggy", { "x-signature": hmac(body, "") }, 401, "does not match"],
    ["swiggy", { x_api_token: SECRET }, 401, "not signed"],
    ["swiggy", { "x-signature": `sha256=${hmac(body).toUpperCase()}` }, 200, undefined],
    ["ubereats", { "x-uber-signature": hmac(body) }, 200, undefined],
    ["urbanpiper", { "x-api-token": SECRET }, 200, undefined],
    ["urbanpiper", { x_api_token: `${SECRET}x` }, 401, "does not match"],
    ["dunzo", { "x-signature": hmac(body) }, 404, "no such partner"],
  ])("%s with %o: %i", async (partner, headers, status, message) => {
    const reply = await deliver(partner, body, headers);
    expect(reply.http_status).toBe(status);
    if (message) expect(reply.message).toContain(message);
    // A refused delivery must leave nothing behind in the orders.
    expect(await orders()).toHaveLength(status === 200 ? 1 : 0);
  });

  test("nobody without a secret, nor one who is switched off; the log tells, and doesn't grow", async () => {
    await back.sql(
      "delete from restaurant_secrets where restaurant_id = $1 and path like '%magicpin%'",
      [place.id],
    );
    // A missing secret is reported by name, so that the restaurant can see what has to be entered.
    expect(await deliver("magicpin", body, { "x-signature": hmac(body, "") })).toMatchObject({
      http_status: 401,
      message: "No signing secret is stored for Magicpin",
    });
    for (let n = 0; n < 60; n++) await deliver("swiggy", "nonsense", {});
    await back.sql(
      `update restaurants set settings = jsonb_set(settings, '{aggregators,ubereats,enabled}', 'false') where id = $1`,
      [place.id],
    );
    // The signature is right here, so 403 shows that the switch alone refuses the delivery.
    expect(await deliver("ubereats", body)).toMatchObject({ http_status: 403 });
    // An unknown restaurant has no log to write to, so this refusal is absent from the counts
    // below.
    expect(await deliver("swiggy", body, undefined, randomUUID())).toMatchObject({
      http_status: 404,
    });
    expect(await orders()).toEqual([]);
    const log = await back.sql(
      "select http_status, count(*)::integer from aggregator_webhook_logs where restaurant_id = $1 group by 1 order by 1",
      [place.id],
    );
    // There were 61 refusals with 401, one without a secret and 60 unsigned, but 50 are kept. The
    // 403 is still there, so the flood has not pushed it out.
    expect(log).toEqual([
      { http_status: 401, count: 50 },
      { http_status: 403, count: 1 },
    ]);
  });

  test("partners are told by this installation alone, and simulated in demos alone", async () => {
    // The token is signed with another key than the relay's. Both the fetching and the telling
    // must refuse it with 42501, the Postgres code for insufficient privilege.
    const proof = { p_relay_token: "x", p_relay_hmac: hmac("x", "guess") };
    expect((await back.anon.rpc("due_partner_news", proof)).error?.code).toBe("42501");
    const news = { p_order: randomUUID(), p_step: "ready", ...proof };
    expect((await back.anon.rpc("tell_partner", news)).error?.code).toBe("42501");

    // A manager of another restaurant is told that the record does not exist, so he can't learn
    // from the answer whether it does.
    const stranger = await sampleRestaurant(back, `Stranger ${count}`);
    const demo = { p_restaurant_id: place.id, p_aggregator: "swiggy" };
    // The default client is created anew at each call and awaited inside. The result is either the
    // error's message or the id of what was simulated.
    const simulate = async (client = place.as("waiter"), args = demo, what = "order") => {
      const { data, error } = await (await client).rpc(`simulate_aggregator_${what}`, args);
      return error?.message ?? data;
    };
    expect(await simulate()).toBe("Partners are simulated in demo restaurants only");
    await back.sql("update restaurants set is_demo = true where id = $1", [place.id]);
    expect(await simulate(stranger.as("manager"))).toBe("This record does not exist");
    const id = await simulate();
    const order = await onlyOrder();
    expect(order).toMatchObject({ id, channel: "swiggy", status: "placed" });
    expect(order.meta).toMatchObject({
      rider_name: expect.any(String),
      pickup_otp: expect.any(String),
    });
    // The simulated order is moved on so that there would be news to tell. None may go out,
    // because no partner knows this order.
    expect(await move("waiter", order.id, "ready")).toBeUndefined();
    await tellPartners();
    expect(told).toEqual([]);

    const table = { ...demo, p_aggregator: "swiggy_dineout", p_offer_text: "Half price" };
    // The party of two is not given in the call but filled in by the simulation.
    const booking = await simulate(place.as("waiter"), table, "booking");
    const found = await back.sql(
      "select id, source, party_size, meta from reservations where restaurant_id = $1",
      [place.id],
    );
    expect(found).toMatchObject([
      { id: booking, source: "swiggy_dineout", party_size: 2, meta: { offer_name: "Half price" } },
    ]);
  });
});

test("the partner has paid what he sent, and not what staff have added for somebody else", async () => {
  await deliver("swiggy", plainOrder("S2"));
  const { id } = await onlyOrder();
  // Two more dishes at 200 make 400 that the partner has not collected. His own 200 must not be
  // used to cover them.
  await place.insert("order_items", { order_id: id, menu_item_id: dal, qty: 2 });
  const refusal = "There is still a balance of 400.00 to pay";
  expect(await move("waiter", id, "paid")).toBe(refusal);
  // Nor does the rider's word close it.
  await deliver("swiggy", { event: "order_status_update", order_id: "S2", status: "picked_up" });
  expect(await move("waiter", id, "paid")).toBe(refusal);

  const cashier = await place.as("cashier");
  const cash = { p_order: id, p_method: "cash", p_amount: 400 };
  await cashier.rpc("pay_order", cash).throwOnError();
  expect(await move("waiter", id, "paid")).toBeUndefined();
  const [collected] = await back.sql(
    "select amount::float from payment_transactions where order_id = $1 and method = 'aggregator'",
    [id],
  );
  // Only the 200 that came with the order is booked to the partner, although the order closed at
  // 600.
  expect(collected).toEqual({ amount: 200 });
});

// What was sent decides what the till asks for: 120 for the drink alone if the guest has prepaid,
// 520 if the 400 is still to be collected in cash. In the last row the partner's dishes come to 2
// × 190 − 30 = 350.
test.each([
  { sent: {}, asked: 120 },
  { sent: { payment_mode: "COD" }, asked: 520 },
  // Who names no sum has collected what the dishes cost.
  { sent: { total: undefined }, asked: 120 },
  // Also where a dish has another price than on our menu.
  {
    sent: { total: undefined, items: [{ name: "Dal", price: 190, quantity: 2 }], discount: 30 },
    asked: 120,
    collected: 350,
  },
])(
  "a drink that staff add to an order sent with $sent is paid at the till, and the rest is the partner's",
  async ({ sent, asked, collected = 400 }) => {
    const items = [{ name: "Dal", price: 200, quantity: 2 }];
    // The row's fields come last, so a total of undefined removes the 400 from the body.
    await deliver("swiggy", plainOrder("D1", { items, total: 400, ...sent }));
    const { id } = await onlyOrder();
    const till = await place.as("cashier");
    const lassi = {
      order_id: id,
      restaurant_id: place.id,
      menu_item_id: await place.dish("L", 120),
    };
    await till.from("order_items").insert(lassi).throwOnError();
    await till.rpc("send_to_kitchen", { p_order: id }).throwOnError();

    // The key is made from the amount and the order, so paying the same amount again counts as a
    // repetition of the first tap and not as new money.
    const pay = (p_amount: number, p_expected_due: number) =>
      till.rpc("pay_order", {
        p_order: id,
        p_method: "cash",
        p_amount,
        p_expected_due,
        p_idempotency_key: `${p_amount} ${id}`,
      });
    // The cashier's screen shows another sum than what is due. The payment is refused, and the
    // details name the right sum.
    const refusal = await pay(1, asked + 1);
    expect(JSON.parse(refusal.error?.details ?? "{}")).toEqual({ due: asked });
    const first = { balance: asked - 50, closed: false };
    // The second round sends the same key. It must report the same balance and call itself a
    // duplicate, so that 50 is booked once.
    for (const again of [{}, { duplicate: true }]) {
      expect((await pay(50, asked)).data).toMatchObject({ ...first, ...again });
    }
    // Also with cash on delivery the refusal names 70, not 470: closing the order leaves the 400
    // to the partner, but the rest of the drink, 120 − 50, must be paid here.
    expect(await move("cashier", id, "paid")).toBe("There is still a balance of 70.00 to pay");
    await back.sql(
      `update restaurants set settings = settings || '{"payments": {"upi": {"vpa": "house@bank"}}}' where id = $1`,
      [place.id],
    );
    // The sum expected as due is already less by the first 50, or the start of this payment would
    // not match.
    const rest = { p_order_id: id, p_amount: 70, p_expected_due: asked - 50 };
    const { data: upi } = await till.rpc("pos_initiate_upi_payment", rest).throwOnError();
    const confirm = { p_transaction_id: upi.transaction_id };
    const { data: reply } = await till.rpc("pos_confirm_payment_transaction", confirm);
    // The drink is now paid in full. What remains is 0, or the 400 that the rider collects in the
    // cash case.
    expect(reply.remaining_balance).toBe(asked - 120);

    expect(await move("cashier", id, "paid")).toBeUndefined();
    expect(await onlyOrder()).toMatchObject({ status: "paid", total: collected + 120 });
    const day = { p_restaurant: place.id, p_from: "2000-01-01", p_to: "2100-01-01" };
    const { data } = await (await place.as("manager")).rpc("report_payments_by_method", day);
    const amounts = data.map(({ method, amount }: Record<string, unknown>) => [method, amount]);
    // Each sum stands under its own method, also in the cash case: nobody paid the 400 at the
    // till, so closing the order booked it to the partner.
    expect(Object.fromEntries(amounts)).toEqual({ aggregator: collected, cash: 50, upi: 70 });
  },
);

// An order can close either when the food leaves or when the last payment comes. The two rows let
// these happen in opposite order; owed is what the guest must get back.
test.each([
  // The rider has left with the food before the drink is paid.
  { steps: ["served", "pay"], owed: 0 },
  // The drink is paid and then sold out.
  { steps: ["pay", "void", "served"], owed: 120 },
])("what staff add to a partner's order is settled whatever comes first: $steps", async (row) => {
  const items = [{ name: "Dal", price: 200, quantity: 2 }];
  await deliver("swiggy", plainOrder("D2", { items, total: 400 }));
  const { id } = await onlyOrder();
  const manager = await place.as("manager");
  const menu_item_id = await place.dish("L", 120);
  const drink = { order_id: id, restaurant_id: place.id, menu_item_id };
  const { data } = await manager.from("order_items").insert(drink).select("id").throwOnError();
  await manager.rpc("send_to_kitchen", { p_order: id }).throwOnError();
  const serve = { p_order_id: id, p_status: "served" };
  // Named actions, so that a row can list them as words. They run one after another, since the
  // sequence is the point of the test.
  const steps: Record<string, () => Promise<unknown>> = {
    pay: async () =>
      manager.rpc("pay_order", { p_order: id, p_method: "cash", p_amount: 120 }).throwOnError(),
    // Voids the added drink only; its id came back from the insert.
    void: async () =>
      manager.rpc("void_item", { p_item: data?.[0]?.id, p_reason: "Sold out" }).throwOnError(),
    // Ready first, then out of the door.
    served: async () => {
      await manager.rpc("set_order_items_status", serve).throwOnError();
      await manager.rpc("set_order_items_status", serve).throwOnError();
    },
  };
  for (const step of row.steps) await steps[step]?.();
  // In the first row the bill is 400 + 120 = 520. In the second the voided drink takes it down to
  // 400 and leaves the 120 already paid as owed.
  expect(await onlyOrder()).toMatchObject({ status: "paid", total: 520 - row.owed });
  // The excess of the till's payments is summed apart from the partner's share, which must be 400
  // in both rows.
  const [money] = await back.sql(
    `select (select sum(excess)::integer from payments where order_id = $1) as owed,
      (select sum(amount)::integer from payment_transactions where order_id = $1 and method = 'aggregator') as partner`,
    [id],
  );
  expect(money).toEqual({ owed: row.owed, partner: 400 });
});

test("a rider's cash for an order with an added drink may come in two sums", async () => {
  const items = [{ name: "Dal", price: 200, quantity: 2 }];
  await deliver("swiggy", plainOrder("D3", { items, total: 400, payment_mode: "COD" }));
  const { id } = await onlyOrder();
  const manager = await place.as("manager");
  const menu_item_id = await place.dish("L", 120);
  const drink = { order_id: id, restaurant_id: place.id, menu_item_id };
  await manager.from("order_items").insert(drink).throwOnError();
  await manager.rpc("send_to_kitchen", { p_order: id }).throwOnError();
  // Ready first, then gone. The order stays open afterwards, because the 520 is not paid.
  for (let step = 0; step < 2; step++) {
    const serve = { p_order_id: id, p_status: "served" };
    await manager.rpc("set_order_items_status", serve).throwOnError();
  }
  // No idempotency key is given, so two equal payments count as two. The first 260 leaves 260 to
  // pay, the second closes the order.
  const pay = () => manager.rpc("pay_order", { p_order: id, p_method: "cash", p_amount: 260 });
  expect((await pay()).data).toMatchObject({ closed: false, balance: 260 });
  expect((await pay()).data).toMatchObject({ closed: true, balance: 0 });
});

test("the till takes nothing off what a guest has paid the partner, and the partner's own offer stays", async () => {
  // A dish of 200 with the partner's 50 off makes 150. The same offer is sent once prepaid and
  // once to be paid in cash, and only the second leaves the till something to reduce.
  const offer = { total: 150, discount: 50 };
  await deliver("swiggy", plainOrder("O1", offer));
  await deliver("swiggy", plainOrder("O2", { ...offer, payment_mode: "COD" }));
  const [prepaid, cash] = (await orders()).map(({ id }) => id);
  const manager = await place.as("manager");
  const discount = async (p_order: string | undefined, p_amount: number) => {
    const args = { p_order, p_amount, p_reason: "Late" };
    return (await manager.rpc("apply_discount", args)).error?.message;
  };
  const refusal = "The guest has paid the partner: discounts are given there";
  expect(await discount(prepaid, 10)).toBe(refusal);
  await place.insert("coupons", { code: "TEN", kind: "percent", value: 10 });
  // A coupon is a discount by another way and must be refused with the same words.
  const coupon = await manager.rpc("apply_coupon", { p_order: prepaid, p_code: "TEN" });
  expect(coupon.error?.message).toBe(refusal);
  expect(await move("waiter", prepaid ?? "", "paid")).toBeUndefined();

  // A new discount replaces the one before and is not added to it: 150 − 30 = 120, then 150 − 10 =
  // 140. With 0 the bill returns to 150 and not to 200, because the partner's offer is kept apart.
  for (const [amount, total] of [
    [30, 120],
    [10, 140],
    [0, 150],
  ] as const) {
    expect(await discount(cash, amount)).toBeUndefined();
    // The first order, already closed, is looked at each time to show that it stays at 150.
    expect(await orders()).toMatchObject([{ status: "paid", total: 150 }, { total }]);
  }
});

test("what was paid at the till on an order that is cancelled afterwards is owed to the guest", async () => {
  await deliver("swiggy", plainOrder("S3"));
  const { id } = await onlyOrder();
  await place.insert("order_items", { order_id: id, menu_item_id: dal, qty: 1 });
  const cashier = await place.as("cashier");
  await cashier.rpc("pay_order", { p_order: id, p_method: "cash", p_amount: 200 }).throwOnError();
  expect(await move("cashier", id, "cancelled")).toBeUndefined();
  const { data: owed } = await cashier.rpc("money_owed", { p_restaurant: place.id });
  // Only the 200 in cash is listed. What the guest paid the partner for his own dish is not the
  // till's to give back.
  expect(owed).toMatchObject([{ amount: 200, method: "cash" }]);
});

test("a partner who doesn't answer undoes no tap, and hears everything later, in order", async () => {
  // Status 0 with an error is how the outside reports that no answer came at all.
  answer = { status: 0, error: "no route" };
  await deliver("swiggy", plainOrder("S1"));
  const order = await onlyOrder();
  expect(await move("kitchen", order.id, "ready")).toBeUndefined();
  await tellPartners();
  expect((await onlyOrder()).status).toBe("ready");
  // The step "ready" was not tried, although it was waiting too: as long as an earlier step has
  // failed, a later one must not overtake it.
  expect(heard()).toEqual(["accepted"]);

  answer = { status: 200, body: "{}" };
  told = [];
  // The partner would answer now, but he is left alone until his waiting time is over.
  await tellPartners();
  expect(heard()).toEqual([]);
  // Both the news and the partner's silence have a time to wait for, so both are moved to now
  // instead of letting the test wait.
  await back.sql("update partner_news set due_at = now() where due_at is not null");
  await back.sql("update silent_partners set silent_until = now()");
  await tellPartners();
  expect(heard()).toEqual(["accepted", "ready"]);
  const log = await back.sql(
    "select event_type, processed from aggregator_webhook_logs where restaurant_id = $1 and direction = 'outbound' order by created_at",
    [place.id],
  );
  // The failed attempt is logged as well, as not processed, and the later success gets a line of
  // its own.
  expect(log).toEqual([
    { event_type: "order accepted", processed: false },
    { event_type: "order accepted", processed: true },
    { event_type: "order ready", processed: true },
  ]);
});

test("an address that doesn't answer holds up nobody else's, and is asked ever more seldom", async () => {
  answer = { status: 0, error: "no route" };
  for (let n = 0; n < 12; n++) await deliver("swiggy", plainOrder(`Q${n}`));
  const neighbour = await openPlace();
  await neighbour.dish("Dal", 200);
  // The neighbour's partner is a different one, and the undefined headers let the delivery be
  // signed as usual.
  await deliver("magicpin", plainOrder("N1"), undefined, neighbour.id);

  const p_relay_token = randomUUID();
  const proof = { p_relay_token, p_relay_hmac: hmac(p_relay_token, RELAY) };
  // One round of the host, not repeated until nothing is left as tellPartners does, so that the
  // size of a batch can be seen.
  const due = async () => {
    const { data } = await back.anon.rpc("due_partner_news", proof).throwOnError();
    for (const news of data) await back.anon.rpc("tell_partner", { ...news, ...proof });
    return data.length;
  };
  // Five of the twelve orders here and the one of the neighbour. One restaurant's long queue
  // therefore can't fill the whole batch.
  expect(await due(), "a few of each restaurant").toBe(6);
  // Seven orders of the silent partner still wait, but none of them is handed out while his
  // silence lasts.
  expect(await due(), "nothing for who is silent").toBe(0);
  // Shows how often the partner has failed and whether the wait that remains is longer than five
  // seconds. Exact times would depend on how fast the test runs.
  const waits = () =>
    back.sql(
      `select times, round(extract(epoch from silent_until - now()))::int > 5 as is_longer from silent_partners
      where restaurant_id = $1`,
      [place.id],
    );
  expect(await waits()).toEqual([{ times: 1, is_longer: false }]);
  // Ends the first silence, so that the next round fails again and the second wait can be compared
  // with the first.
  await back.sql("update silent_partners set silent_until = now()");
  await due();
  expect(await waits()).toEqual([{ times: 2, is_longer: true }]);

  answer = { status: 200, body: "{}" };
  // He fell silent while the clock was two days ahead.
  await back.sql("update silent_partners set silent_until = now() + interval '2 days'");
  await back.sql(
    "update partner_news set due_at = now() + interval '2 days' where due_at is not null",
  );
  await tellPartners();
  expect(await waits()).toEqual([]);
});

test("what a partner says later applies, also before the order itself, and isn't told back to him", async () => {
  const state = (order_id: string, new_state: string, message = "") =>
    deliver("urbanpiper", { order_id, new_state, message });
  // Order 5 does not exist yet. The cancellation must be kept, so that the order is cancelled as
  // soon as it arrives and is not cooked.
  await state("5", "Cancelled", "Guest changed his mind");
  await deliver("urbanpiper", hubOrder(5));
  await deliver("urbanpiper", hubOrder(6));
  await state("6", "Completed");
  await deliver("urbanpiper", hubOrder(7));
  await state("7", "Cancelled", "No rider");
  // A cancelled order stays cancelled, whatever step the partner reports afterwards.
  await state("7", "Food Ready");
  // Order 5 keeps its original sum as cancelled_total. The completed one is paid with its dishes
  // served, although nobody in the restaurant touched it.
  expect(await orders()).toMatchObject([
    {
      status: "cancelled",
      meta: { cancel_reason: "Guest changed his mind", cancelled_total: 430 },
    },
    { status: "paid", lines: "2 Dal 200.00 served" },
    { status: "cancelled", total: 0, meta: { cancel_reason: "No rider" } },
  ]);
  await tellPartners();
  // Not even the acceptance of these orders is sent, as their sender has already told how they
  // went on.
  expect(heard()).toEqual([]);
});

test("a partner who sends the whole order again to cancel it is understood", async () => {
  await deliver("swiggy", plainOrder("W1"));
  // The body has the full shape of an order again, and only its event and status show that it is
  // an ending. It must neither make a second order nor pass for a mere repetition.
  const end = { event: "order_update", status: "CANCELLED", cancel_reason: "No rider" };
  expect(await deliver("swiggy", plainOrder("W1", end))).toEqual({ ok: true, http_status: 200 });
  expect(await onlyOrder()).toMatchObject({
    status: "cancelled",
    meta: { cancel_reason: "No rider" },
  });
});

test("table bookings arrive once, move, and go", async () => {
  // Needs a restaurant with the booking switch on, so the one from beforeEach is replaced.
  place = await openPlace({ zomato: { ...direct, dining_enabled: true } });
  const booking = (more = {}) => ({
    event: "booking_created",
    booking: {
      booking_id: "B1",
      guest_name: "Kabir",
      party_size: "4",
      starts_at: "2031-05-01 20:00",
      ...more,
    },
  });
  await deliver("zomato", booking());
  // The repeated booking has the same booking_id and must not take a second table.
  await deliver("zomato", booking());
  const found = () =>
    back.sql(
      "select guest_name, party_size, starts_at at time zone 'UTC' as at, source, status from reservations where restaurant_id = $1",
      [place.id],
    );
  const expected = {
    guest_name: "Kabir",
    party_size: 4,
    source: "zomato_dining",
    status: "confirmed",
  };
  expect(await found()).toMatchObject([expected]);
  // The event is written after the spread and so replaces "booking_created". The same row changes,
  // from four guests to six.
  await deliver("zomato", { ...booking({ party_size: 6 }), event: "booking_updated" });
  expect(await found()).toMatchObject([{ ...expected, party_size: 6 }]);
  await deliver("zomato", { ...booking(), event: "booking_cancelled" });
  expect(await found()).toMatchObject([{ status: "cancelled" }]);
});

test("table bookings come in where their switch is on, and for this outlet", async () => {
  // Two ids are stored, one for the restaurant and one for its dining outlet. A booking may name
  // either.
  const dining = { ...direct, restaurant_id: "R1", dining_enabled: true, dining_outlet_id: "D1" };
  const other = await openPlace({ zomato: dining, swiggy: { ...direct, dineout_enabled: false } });
  const book = async (partner: string, booking_id: string, more = {}) => {
    const body = {
      event: "booking_created",
      booking: { booking_id, guest_name: "Kabir" },
      ...more,
    };
    return (await deliver(partner, body, undefined, other.id)).http_status;
  };
  expect(await book("swiggy", "B1")).toBe(403);
  // The booking comes through the hub, but the switch of the partner named as its channel decides.
  expect(await book("urbanpiper", "B2", { channel: "swiggy" })).toBe(403);
  // Another outlet's booking is refused. Further down, "d1" passes for "D1", a restaurant id in a
  // nested object counts too, and a booking that names no outlet is accepted.
  expect(await book("zomato", "B3", { outlet_id: "D2" })).toBe(403);
  expect(await book("zomato", "B4", { outlet_id: "d1" })).toBe(200);
  expect(await book("zomato", "B5", { restaurant: { id: "R1" } })).toBe(200);
  expect(await book("zomato", "B6")).toBe(200);
  // Who has booked can still cancel.
  await back.sql(
    `update restaurants set settings = jsonb_set(settings, '{aggregators,zomato,dining_enabled}', 'false') where id = $1`,
    [other.id],
  );
  // The switch stops new bookings only; otherwise the table of a guest who has cancelled would
  // stay reserved.
  expect(await book("zomato", "B6", { event: "booking_cancelled" })).toBe(200);
  const booked = "select status from reservations where restaurant_id = $1 order by status";
  const states = (await back.sql(booked, [other.id])).map(({ status }) => status);
  expect(states).toEqual(["cancelled", "confirmed", "confirmed"]);
});

test("Uber Eats announces an order, and tells what is in it when it is asked", async () => {
  // The notice holds nothing but an id, so the content must be fetched from the partner before
  // there is anything to cook.
  const notice = { event_type: "orders.notification", event_id: "e", meta: { resource_id: "u-1" } };
  // Amounts come in hundredths: 20,000 is 200.00.
  const amount = (cents: number) => ({ unit_price: { amount: cents, currency_code: "INR" } });
  // The dish at 200 and its extra at 30 make 230 a piece, and two of them the 460 of the total.
  const items = [
    {
      title: "Dal",
      quantity: 2,
      price: amount(20_000),
      selected_modifier_groups: [{ selected_items: [{ title: "Ghee", price: amount(3000) }] }],
    },
  ];
  const charges = { total: { amount: 46_000, currency_code: "INR" } };
  // Set before the delivery, because the order is fetched while the notice is being received.
  answer = {
    status: 200,
    body: JSON.stringify({ display_id: "A1B2", cart: { items }, payment: { charges } }),
  };
  place = await openPlace({ ubereats: { enabled: true } });
  // The new restaurant has a menu of its own; the dish from beforeEach belongs to the one before.
  await place.dish("Dal", 200);
  await deliver("ubereats", notice);
  expect(told).toMatchObject([
    {
      url: "https://api.uber.com/v2/eats/order/u-1",
      headers: { authorization: "Bearer ubereats-key" },
    },
  ]);
  // The order goes by the short id shown to people, A1B2, and not by the id in the notice.
  expect(await onlyOrder()).toMatchObject({
    total: 460,
    lines: "2 Dal 230.00 new",
    meta: { aggregator_order_id: "A1B2" },
  });

  // If the content can't be fetched, the notice still becomes an order, marked as empty, so that
  // staff learn of it and can look it up.
  answer = { status: 0, error: "no route" };
  await deliver("ubereats", { ...notice, meta: { resource_id: "u-2" } });
  expect(reasons((await orders())[1] as Row)).toEqual(["empty"]);
});

test("a rider who pays at the till waits for his food all the same, and the partner hears when it is ready", async () => {
  await deliver("swiggy", plainOrder("C1", { payment_mode: "COD" }));
  const { id, meta } = await onlyOrder();
  expect(meta.payment_mode).toBe("cod");
  const payment = { p_order: id, p_method: "cash", p_amount: 200 };
  await (await place.as("cashier")).rpc("pay_order", payment).throwOnError();
  await tellPartners();
  // The bill is paid in full, but the payment alone must neither close the order nor report it as
  // handed over.
  expect(heard()).toEqual(["accepted"]);
  const cook = await place.as("kitchen");
  // The words only label the two rounds. The same call first makes the food ready and then lets it
  // go, and the partner hears of both.
  for (const _ of ["ready", "gone"]) {
    await cook.rpc("set_order_items_status", { p_order_id: id, p_status: "served" }).throwOnError();
    await tellPartners();
  }
  expect(heard()).toEqual(["accepted", "ready", "handed_over"]);
  const collected =
    "select from payment_transactions where order_id = $1 and method = 'aggregator'";
  // The select lists no columns, since only the number of rows matters. There must be none,
  // because the till has the money and the partner collected nothing.
  expect(await back.sql(collected, [id])).toEqual([]);
});

test("money that still comes for an order which the partner has collected is owed to whoever paid it", async () => {
  await back.sql(
    `update restaurants set settings = settings || '{"payments": {"upi": {"vpa": "house@bank"}}}' where id = $1`,
    [place.id],
  );
  await deliver("swiggy", plainOrder("C2"));
  const { id } = await onlyOrder();
  const till = await place.as("waiter");
  // Started before the order is closed and confirmed after it, as when a guest's payment arrives
  // late.
  const { data } = await till
    .rpc("pos_initiate_upi_payment", { p_order_id: id, p_amount: 200 })
    .throwOnError();
  // Closing books the 200 as collected by the partner, though a UPI payment is still under way.
  expect(await move("waiter", id, "paid")).toBeUndefined();
  await till
    .rpc("pos_confirm_payment_transaction", { p_transaction_id: data.transaction_id })
    .throwOnError();
  const { data: owed } = await till.rpc("money_owed", { p_restaurant: place.id }).throwOnError();
  expect(owed).toMatchObject([{ amount: 200, because: "The bill was already paid" }]);
});

test("dishes that staff enter for an order which nobody could read don't change what was paid", async () => {
  // The dishes can't be read but the total can, and it alone fixes the bill.
  await deliver("swiggy", plainOrder("U1", { items: "?", total: 430 }));
  const { id, total } = await onlyOrder();
  expect(total).toBe(430);
  const till = await place.as("waiter");
  const line = { order_id: id, restaurant_id: place.id, menu_item_id: dal };
  await till
    .from("order_items")
    .insert({ ...line, qty: 2 })
    .throwOnError();
  // Two dishes at 200 make 400, less than what was paid, and the third brings them to 600, more
  // than that. The bill stays at 430 in both cases.
  expect((await onlyOrder()).total).toBe(430);
  await till
    .from("order_items")
    .insert({ ...line, qty: 1 })
    .throwOnError();
  await till.rpc("send_to_kitchen", { p_order: id }).throwOnError();
  expect(await onlyOrder()).toMatchObject({ total: 430, status: "placed" });
  // The menu asks 600 for them.
  const { data: taxes } = await till.rpc("order_taxes", { p_order: id }).throwOnError();
  // The tax is taken out of the 430 and not out of the menu's 600: 430 / 1.05 = 409.52, which
  // leaves 20.48.
  expect(taxes).toEqual([{ rate: 5, net: 409.52, tax: 20.48 }]);
  await tellPartners();
  expect(heard()).toEqual(["accepted"]);
  expect(await move("waiter", id, "cancelled")).toBeUndefined();
  expect((await onlyOrder()).total).toBe(0);
});

test("nobody at the till sells at a partner's prices", async () => {
  await deliver("swiggy", plainOrder("P1"));
  const { id } = await onlyOrder();
  // Fields that a till could try to set itself. The database must replace them with the menu's
  // name and price and begin the line as a draft.
  const own = { name: "Free", unit_price: 0, source: "partner", status: "served" };
  const line = { order_id: id, restaurant_id: place.id, menu_item_id: dal, ...own };
  const till = await place.as("waiter");
  await till.from("order_items").insert(line).throwOnError();
  expect((await onlyOrder()).lines).toBe("1 Dal 200.00 new, 1 Dal 200.00 draft");
});

// A partner who doesn't know the order won't know it later either, so 404 ends the matter. A wrong
// key or a failing server can be put right, so that news stays waiting.
test.each([
  { status: 404, isAskedAgain: false },
  { status: 401, isAskedAgain: true },
  { status: 503, isAskedAgain: true },
])(
  "a partner who answers $status is told again: $isAskedAgain",
  async ({ status, isAskedAgain }) => {
    answer = { status, body: "{}" };
    await deliver("swiggy", plainOrder("R1"));
    await tellPartners();
    // News that is waiting for another attempt has a due time; news that is settled or given up
    // has none.
    const [{ waiting }] = (await back.sql(
      "select count(*)::integer as waiting from partner_news where restaurant_id = $1 and due_at is not null",
      [place.id],
    )) as [{ waiting: number }];
    expect(waiting).toBe(isAskedAgain ? 1 : 0);
  },
);

test("an order that was given hours ahead is accepted now and cooked in time", async () => {
  // Five hours ahead, in milliseconds since 1970.
  const delivery_datetime = Date.now() + 5 * 3600_000;
  await deliver("urbanpiper", hubOrder(41, { details: { delivery_datetime } }));
  const { id, meta } = await onlyOrder();
  // The wanted time is put before the guest's own note, so that whoever reads the ticket sees it
  // first.
  expect(meta.delivery_notes).toMatch(/^⏰ \d{4}-\d\d-\d\d \d\d:\d\d · No onion$/);
  const wanted = Date.parse(String(meta.target_ready_at));
  // The food has to be ready 20 minutes before it is due at the guest's. The comparison allows
  // half a minute for rounding.
  expect((delivery_datetime - wanted) / 60_000).toBeCloseTo(20, 0);

  await tellPartners();
  expect(heard()).toEqual(["Acknowledged"]);
  // The hub has its acknowledgement at once, while the dishes stay drafts that the kitchen doesn't
  // get yet.
  expect(await onlyOrder()).toMatchObject({ status: "placed", lines: "2 Dal 200.00 draft" });
  // Moves the stored cooking time relative to the database's clock, which saves waiting for hours.
  const cookAt = (time: string) =>
    back.sql(
      "update orders set meta = meta || jsonb_build_object('cook_at', now() + $2::interval) where id = $1",
      [id, time],
    );
  await cookAt("1 minute");
  await tellPartners();
  expect((await onlyOrder()).lines).toBe("2 Dal 200.00 draft");
  await cookAt("-1 second");
  await tellPartners();
  expect((await onlyOrder()).lines).toBe("2 Dal 200.00 new");
  // The start of cooking is the restaurant's own affair and brings the hub no second message.
  expect(heard()).toEqual(["Acknowledged"]);

  // Staff may begin before.
  await deliver("urbanpiper", hubOrder(42, { details: { delivery_datetime } }));
  const [, early] = await orders();
  expect(await move("kitchen", early?.id ?? "", "preparing")).toBeUndefined();
  expect((await orders())[1]).toMatchObject({
    status: "preparing",
    lines: "2 Dal 200.00 preparing",
  });
  // With the cooking time gone from the meta, the host's next round can't release the order a
  // second time.
  expect((await orders())[1]?.meta).not.toHaveProperty("cook_at");
});

test("a dinner that staff accept at noon is cooked in the evening, with what they have added", async () => {
  const scheduled_at = Date.now() + 5 * 3600_000;
  // Returns the id of the newest order, which is the last by order number. This partner's orders
  // wait for staff to accept them.
  const take = async (id: string) => {
    await deliver("zomato", plainOrder(id, { scheduled_at }));
    return (await orders()).at(-1)?.id as string;
  };
  const states = async () => (await orders()).map(({ status, lines }) => `${status}: ${lines}`);
  // Touches only orders that have a cooking time, and all of these in the restaurant at once.
  const isTime = () =>
    back.sql(
      "update orders set meta = meta || jsonb_build_object('cook_at', now()) where restaurant_id = $1 and meta ? 'cook_at'",
      [place.id],
    );
  const dinner = await take("Z1");
  const forgotten = await take("Z2");
  await tellPartners();
  expect(heard()).toEqual([]);

  // Two colleagues tap "Accept".
  for (const role of ["waiter", "cashier"]) {
    // With p_accepts the order is only accepted and stays placed until its time, although the
    // status asked for is "preparing". The second tap gives no error and leads to no second
    // message.
    expect(await move(role, dinner, "preparing", { p_accepts: true })).toBeUndefined();
  }
  await tellPartners();
  expect(heard()).toEqual(["accepted"]);
  const waiter = await place.as("waiter");
  await place.insert("order_items", { order_id: dinner, menu_item_id: dal, qty: 3 });
  const { data } = await waiter.rpc("send_to_kitchen", { p_order: dinner }).throwOnError();
  // Nothing was sent, because the added dishes wait together with the partner's until the cooking
  // time.
  expect(data).toBe(0);
  const kept = "placed: 1 Dal 200.00 draft";
  expect(await states()).toEqual([`${kept}, 3 Dal 200.00 draft`, kept]);

  await isTime();
  await tellPartners();
  // Nobody has accepted the other one: it is no kitchen's, and waits no longer once somebody does.
  expect(await states()).toEqual(["placed: 1 Dal 200.00 new, 3 Dal 200.00 new", kept]);
  // The cooking time has passed, so the same acceptance starts the cooking at once.
  expect(await move("waiter", forgotten, "preparing", { p_accepts: true })).toBeUndefined();
  expect((await states())[1]).toBe("preparing: 1 Dal 200.00 preparing");

  const early = await take("Z3");
  // The partner's own word that the order is accepted doesn't start it early.
  await deliver("zomato", { event: "order_status_update", order_id: "Z3", status: "accepted" });
  expect((await states())[2]).toBe(kept);
  // Without p_accepts the tap means that cooking begins now, hours before its time.
  expect(await move("waiter", early, "preparing")).toBeUndefined();
  expect((await states())[2]).toBe("preparing: 1 Dal 200.00 preparing");

  // Whoever pays for it already is in no hurry either.
  await deliver("zomato", plainOrder("Z5", { scheduled_at, payment_method: "cod" }));
  // Z5 is the fourth order to arrive, after Z1, Z2 and Z3. Z4 is sent last, so it stands at
  // position 4 further down.
  const paid = (await orders())[3]?.id as string;
  const cash = { p_order: paid, p_method: "cash", p_amount: 200 };
  const cashier = await place.as("cashier");
  await cashier.rpc("pay_order", cash).throwOnError();
  expect(await move("waiter", paid, "preparing", { p_accepts: true })).toBeUndefined();
  // Neither the payment nor the acceptance has brought the dish to the kitchen.
  expect((await states())[3]).toBe(kept);
  await isTime();
  await tellPartners();
  expect((await states())[3]).toBe("placed: 1 Dal 200.00 new");
  expect(await move("waiter", paid, "paid")).toBeUndefined();
  expect((await states())[3]).toBe("paid: 1 Dal 200.00 served");

  const ready = await take("Z4");
  // Staff can report the food as ready without accepting or starting it first; the draft goes
  // straight to ready.
  expect(await move("waiter", ready, "ready")).toBeUndefined();
  expect((await states())[4]).toBe("ready: 1 Dal 200.00 ready");
});
