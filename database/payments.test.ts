/*
 * Exercises the payment functions of the database: tenders, UPI collections, offers, amounts owed,
 * bill printing and the cash drawer. One backend serves the whole run, while a hook gives each
 * test a new restaurant, a cashier's client and a soup at 100.00, so the sums below are multiples
 * of that price. Calls under test go through the client of a role, so that permissions count.
 * Direct SQL reads what was stored, or sets up states such as an elapsed day.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

type Sample = Awaited<ReturnType<typeof sampleRestaurant>>;
type Client = Awaited<ReturnType<Sample["as"]>>;

/**
 * The backend is opened once, and the other three are replaced before each test. Helpers read them
 * when they are called, so the tests of this file must not run concurrently: one would pay at
 * another's till.
 */
let back: TestBackend;
let place: Sample;
let till: Client;
let soup: string;

beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

let count = 0;
// Nothing is cleared between tests. They stay apart because each has its own restaurant, with the
// counter in its name. The merchant name holds spaces and an ampersand, and the address an at
// sign, so that the test of the UPI link can see them escaped.
beforeEach(async () => {
  count += 1;
  place = await sampleRestaurant(back, `House ${count}`, {
    payments: { upi: { vpa: "house@bank", merchant_name: "Chai & Co" } },
  });
  till = await place.as("cashier");
  soup = await place.dish("Soup", 100);
});

/**
 * Makes a bill of qty × 100.00 in three steps: the order, one line of soup, and the sending to the
 * kitchen. Extra columns such as table_id come in through the second argument. Each step throws on
 * an error, so a broken setup isn't taken for the refusal that a test expects.
 */
async function orderOf(qty: number, more: Record<string, unknown> = {}) {
  const order = await till
    .from("orders")
    .insert({ restaurant_id: place.id, ...more })
    .select()
    .single()
    .throwOnError();
  await till
    .from("order_items")
    .insert({ order_id: order.data.id, restaurant_id: place.id, menu_item_id: soup, qty })
    .throwOnError();
  await till.rpc("send_to_kitchen", { p_order: order.data.id }).throwOnError();
  return order.data.id as string;
}
/**
 * Reads past the client's permissions. The cast to float gives plain numbers to compare, and an
 * unknown order gives undefined.
 */
const stateOf = async (order: string) =>
  (await back.sql("select status, tip_total::float as tips from orders where id = $1", [order]))[0];
/**
 * Rows come in the order in which they were paid. The excess is the part of a payment that the
 * bill had no use for.
 */
const paid = (order: string) =>
  back.sql(
    "select method, amount::float, excess::float from payments where order_id = $1 order by created_at",
    [order],
  );

test("two tenders close a bill; a repeated one changes nothing", async () => {
  const table = await place.table("T1");
  const order = await orderOf(1, { table_id: table });
  // Of 60 in cash, 50 go to the bill and 5 to the tip, which leaves 5 in change and 50 due. The
  // card payment sends the same tendered 60 but gets no change.
  const half = { p_order: order, p_method: "cash", p_amount: 50, p_tip: 5, p_tendered: 60 };

  const first = await till.rpc("pay_order", { ...half, p_idempotency_key: "a" });
  expect(first.data).toMatchObject({ change: 5, balance: 50, closed: false });
  const second = await till.rpc("pay_order", { ...half, p_method: "card", p_idempotency_key: "b" });
  expect(second.data).toMatchObject({ change: 0, balance: 0, closed: true });
  // The key decides, not the content: this call says cash, yet the reply describes the card
  // payment stored under "b". The tips below stay at 5 + 5 = 10, where a third booking would make
  // 15.
  const again = await till.rpc("pay_order", { ...half, p_idempotency_key: "b" });
  expect(again.data).toMatchObject({ ...second.data, duplicate: true, method: "card", amount: 50 });

  expect(await stateOf(order)).toEqual({ status: "paid", tips: 10 });
  expect(await paid(order)).toHaveLength(2);
  // The empty default lets a missing row fail at the expectation instead of throwing while it is
  // taken apart.
  const [{ status } = {}] = await back.sql("select status from dining_tables where id = $1", [
    table,
  ]);
  expect(status).toBe("needs_cleaning");
});

// Each case spoils a tender of 100.00 that would otherwise pass. The tip counts towards what must
// be handed over: 100 + 5 = 105 is more than 104.99. "NaN" needs its own refusal because
// PostgreSQL's numeric type accepts it and sorts it above every number, so a test for negative
// values lets it through.
test.each([
  { change: { p_amount: 100.01 }, error: "Amount exceeds balance due (100.00)" },
  { change: { p_amount: 0 }, error: "Amount must be positive" },
  { change: { p_method: "cheque" }, error: "Invalid payment method" },
  {
    change: { p_tip: 5, p_tendered: 104.99 },
    error: "Tendered amount is less than the amount due",
  },
  { change: { p_tip: -5 }, error: "A tip cannot be negative" },
  { change: { p_tip: "NaN" }, error: '"p_tip" must be a number' },
])("a tender is refused: $error", async ({ change, error }) => {
  const order = await orderOf(1);
  const tender = { p_order: order, p_method: "cash", p_amount: 100, ...change };
  expect((await till.rpc("pay_order", tender)).error?.message).toBe(error);
  expect(await paid(order)).toEqual([]);
});

test("a bill that grew under an open checkout is not charged unseen", async () => {
  const order = await orderOf(1);
  const shown = { p_amount: 100, p_expected_due: 100 };
  // Two more soups raise the bill from 100 to 300 after the checkout read it. A payment of 100
  // would still fit the balance, so only the expected amount sent along can reveal the change.
  await till
    .from("order_items")
    .insert({ order_id: order, restaurant_id: place.id, menu_item_id: soup, qty: 2 })
    .throwOnError();

  const cash = { p_order: order, p_method: "cash", p_idempotency_key: "grown" };
  const charges = [
    await till.rpc("pay_order", { ...cash, ...shown }),
    await till.rpc("pos_initiate_upi_payment", { p_order_id: order, ...shown }),
  ];
  for (const { error } of charges) {
    expect(error).toMatchObject({
      code: "PT409",
      message: "The bill has changed: 300.00 is due now, not 100.00",
    });
    // The new amount also comes as JSON, so that a client needn't read it out of the message.
    // Without details the parser throws on the empty text, and the test fails.
    expect(JSON.parse(error?.details ?? "")).toEqual({ due: 300 });
  }
  expect(await paid(order)).toEqual([]);

  // The refused try above used the same key and didn't use it up. On the repeat nothing is due any
  // more, so the key has to be looked up before the expected amount and the state of the order are
  // checked.
  const charge = { ...cash, p_amount: 300, p_expected_due: 300 };
  expect((await till.rpc("pay_order", charge)).data).toMatchObject({ closed: true });
  // The reply was lost: the bill is no longer what the screen shows, yet the payment is found.
  expect((await till.rpc("pay_order", charge)).data).toMatchObject({ duplicate: true });
});

test("only the till of the same restaurant takes money, and nobody writes a payment by hand", async () => {
  const order = await orderOf(1);
  const tender = { p_order: order, p_method: "cash", p_amount: 100 };
  const kitchen = await place.as("kitchen");
  // 42501 is PostgreSQL's code for insufficient privilege: the kitchen's role is refused as such.
  expect((await kitchen.rpc("pay_order", tender)).error?.code).toBe("42501");
  // A manager has the role but the wrong restaurant. The answer is that there is no such order,
  // which doesn't tell him that it exists elsewhere.
  const neighbour = await (await sampleRestaurant(back, `Next ${count}`)).as("manager");
  expect((await neighbour.rpc("pay_order", tender)).error?.message).toBe("Order not found");
  const row = { order_id: order, restaurant_id: place.id, method: "cash", amount: 100 };
  // Even the cashier, who may pay through the function, can't insert the row directly. Otherwise
  // the checks of amount, key and balance could be skipped.
  expect((await till.from("payments").insert(row)).error?.code).toBe("42501");
});

/** Pays an order in one of the ways that there are. */
const WAYS_TO_PAY: Record<string, (order: string) => Promise<unknown>> = {
  "in cash": async (p_order) =>
    till.rpc("pay_order", { p_order, p_method: "cash", p_amount: 500 }).throwOnError(),
  "in two shares": async (p_order) => {
    // The shares go one after the other: 150 leaves 350 due, and the second one closes the bill.
    for (const p_amount of [150, 350])
      await till.rpc("pay_order", { p_order, p_method: "card", p_amount }).throwOnError();
  },
  "by UPI": async (p_order_id) => {
    const start = await till.rpc("pos_initiate_upi_payment", { p_order_id, p_amount: 500 });
    const id = { p_transaction_id: start.data.transaction_id };
    await till.rpc("pos_confirm_payment_transaction", id).throwOnError();
  },
  "with nothing to pay": async (p_order) => {
    // The discount takes the whole 500 off, so no payment will ever come to close the bill. That
    // is why closing it is a call of its own here.
    const free = { p_order, p_amount: 500, p_reason: "Anniversary" };
    await (await place.as("manager")).rpc("apply_discount", free).throwOnError();
    await till.rpc("close_zero_balance_order", { p_order }).throwOnError();
  },
};

// Each way expects a bill of exactly 500: the soup from orderOf and the four lines added below.
// Changing the number of lines means changing the amounts in WAYS_TO_PAY too.
test.each(Object.keys(WAYS_TO_PAY))("a bill paid %s leaves the kitchen its work", async (way) => {
  const order = await orderOf(1, { table_id: await place.table("T1") });
  // Adds one soup and brings it to the given status. A draft stops before the sending, so the
  // kitchen hasn't heard of it when the bill is paid. It has to be added last, since each later
  // call would send it along.
  const add = async (status: string) => {
    const line = { order_id: order, restaurant_id: place.id, menu_item_id: soup };
    const { data } = await till.from("order_items").insert(line).select("id").single();
    if (status === "draft") return;
    await till.rpc("send_to_kitchen", { p_order: order }).throwOnError();
    await till.rpc("set_item_status", { p_item: data?.id, p_status: status }).throwOnError();
  };
  for (const status of ["preparing", "ready", "ready", "draft"]) await add(status);
  // One has stood at the pass for a while: somebody carried it out and didn't tap it.
  await back.sql(
    `update order_items set ready_at = ready_at - interval '16 minutes' where id = (
      select id from order_items where order_id = $1 and status = 'ready' order by created_at limit 1)`,
    [order],
  );

  await WAYS_TO_PAY[way]?.(order);
  expect(await stateOf(order)).toMatchObject({ status: "paid" });
  const lines = await back.sql(
    "select status, sent_at is not null as sent from order_items where order_id = $1 order by created_at",
    [order],
  );
  // In order of creation: the soup from orderOf, the one in preparation, the one long at the pass,
  // the one just ready, and the draft. Payment changes just the third to served. The draft is sent
  // by the payment, which the check of sent_at below proves, as its status alone wouldn't.
  expect(lines.map(({ status }) => status)).toEqual(["new", "preparing", "served", "ready", "new"]);
  expect(lines.every(({ sent }) => sent)).toBe(true);
});

test("dishes that nobody tapped are done when the next business day begins", async () => {
  // The three differ in one respect each: paid a day ago, paid just now, and not paid. Waiting for
  // one before making the next fixes the order of the states below.
  const [eaten, late, open] = [await orderOf(1), await orderOf(1), await orderOf(1)];
  for (const p_order of [eaten, late])
    await till.rpc("pay_order", { p_order, p_method: "cash", p_amount: 100 }).throwOnError();
  await back.sql(
    "update orders set closed_at = closed_at - interval '1 day' where id = $1 returning id",
    [eaten],
  );
  const states = async () =>
    (
      await back.sql(
        "select status from order_items where order_id = any ($1) order by created_at",
        [[eaten, late, open]],
      )
    ).map(({ status }) => status);
  // A new order sets off the tidying, but the business day hasn't ended yet, so even the bill
  // closed a day ago keeps its dish.
  await orderOf(1);
  expect(await states()).toEqual(["new", "new", "new"]);
  // Ends the business day at once, so that the next order is the first of a new one. Then only the
  // old bill's dish becomes served: the one just paid may still be cooking, and the open one isn't
  // paid.
  await back.sql("update restaurant_counters set day_ends_at = now() where restaurant_id = $1", [
    place.id,
  ]);
  await orderOf(1);
  expect(await states()).toEqual(["served", "new", "new"]);
});

test("a UPI collection is shown, confirmed by staff and counted once", async () => {
  const order = await orderOf(1);
  const start = await till.rpc("pos_initiate_upi_payment", {
    p_order_id: order,
    p_amount: 40,
    p_tip: 2.5,
  });
  // The guest is charged 40 + 2.5 = 42.5, while the payment stored later has an amount of 40: the
  // tip isn't part of what settles the bill.
  expect(start.data).toMatchObject({ total_charged: 42.5, expires_in_sec: 300, is_demo: false });
  expect(start.data).not.toHaveProperty("expected_bank_utr");
  // The address and the name must arrive escaped: a bare ampersand in the name would end that
  // parameter and spoil the link. The bill can be expected to be number 1 because the restaurant
  // is new.
  expect(start.data.upi_uri).toMatch(
    /^upi:\/\/pay\?pa=house%40bank&pn=Chai%20%26%20Co&mc=5812&am=42\.5&cu=INR&tr=UPI-\w{8}-1&tn=Bill%201$/,
  );
  const id = { p_transaction_id: start.data.transaction_id };
  expect((await till.rpc("pos_check_upi_transaction_status", id)).data.status).toBe("pending");
  const fake = await till.rpc("pos_simulate_customer_upi_webhook", {
    ...id,
    p_provider_app: "GPay",
  });
  expect(fake.error?.message).toBe("Payments are simulated in demo restaurants only");

  const confirm = { ...id, p_utr_number: "412345678901" };
  // Both confirmations go out together, as from two taps. Each must get the same balance, 100 - 40
  // = 60, and only one payment may be stored.
  const [one, two] = await Promise.all([
    till.rpc("pos_confirm_payment_transaction", confirm),
    till.rpc("pos_confirm_payment_transaction", confirm),
  ]);
  expect([one.data.remaining_balance, two.data.remaining_balance]).toEqual([60, 60]);
  expect(await paid(order)).toEqual([{ method: "upi", amount: 40, excess: 0 }]);

  const next = await till.rpc("pos_initiate_upi_payment", { p_order_id: order, p_amount: 60 });
  // A bank reference stands for one transfer, so it can't settle a second collection, even on the
  // same order.
  const reused = { p_transaction_id: next.data.transaction_id, p_utr_number: "412345678901" };
  expect((await till.rpc("pos_confirm_payment_transaction", reused)).error?.message).toBe(
    "The reference 412345678901 has already settled another payment",
  );
});

test("the till that took a payment prints its bill; of a guest's own payment, the first till to ask", async () => {
  const order = await orderOf(1);
  // Lets three tills ask at the same moment and counts those that may print. More than one would
  // mean that the bill is printed twice.
  const claims = async (p_took_payment: boolean) => {
    const tills = [till, await place.as("manager"), await place.as("waiter")];
    const args = { p_order_id: order, p_took_payment };
    const answers = tills.map((each) => each.rpc("claim_bill_print", args));
    return (await Promise.all(answers)).filter(({ data }) => data === true).length;
  };
  const pay = { p_order: order, p_method: "cash", p_amount: 40 };
  await till.rpc("pay_order", pay).throwOnError();
  // For money taken at a till, asking without having taken it gets nothing. The first claim by a
  // till that took it wins, and the next one finds it gone. The calls run in the order of the
  // list, which matters because a claim uses up the right.
  expect([await claims(false), await claims(true), await claims(true)]).toEqual([0, 1, 0]);

  // Starts a collection at the till, then marks who started it and confirms it in the database
  // without staff. With 40 in cash and twice 20 by phone the bill of 100 stays open, and each
  // payment brings one new claim.
  const payByPhone = async (isStartedByGuest: boolean) => {
    const start = { p_order_id: order, p_amount: 20 };
    const { data } = await till.rpc("pos_initiate_upi_payment", start);
    const tx = [data.transaction_id, isStartedByGuest];
    await back.sql("update payment_transactions set started_by_guest = $2 where id = $1", tx);
    await back.sql("select confirm_collection($1, null, 'auto_webhook')", [data.transaction_id]);
  };
  await payByPhone(false);
  expect([await claims(false), await claims(true)]).toEqual([0, 1]);
  // For the guest's own payment no till can say that it took the money, so the first to ask
  // without that gets the claim. Nothing is left for the round after it.
  await payByPhone(true);
  expect([await claims(false), await claims(true)]).toEqual([1, 0]);
});

test("money for a bill that was closed meanwhile is kept and marked as owed to the guest", async () => {
  const order = await orderOf(1);
  // The collection starts while 100 is due, and cash closes the bill before it is confirmed. The
  // guest's transfer can't be refused by then, so the whole 100 is stored as excess.
  const start = await till.rpc("pos_initiate_upi_payment", { p_order_id: order, p_amount: 100 });
  await till.rpc("pay_order", { p_order: order, p_method: "cash", p_amount: 100 }).throwOnError();
  const id = { p_transaction_id: start.data.transaction_id };
  await till.rpc("pos_confirm_payment_transaction", id).throwOnError();
  expect(await paid(order)).toEqual([
    { method: "cash", amount: 100, excess: 0 },
    { method: "upi", amount: 100, excess: 100 },
  ]);
});

test("no code asks for money that is no longer due, and no tender hides a collection", async () => {
  const order = await orderOf(1);
  const start = { p_order_id: order, p_amount: 100 };
  const { data } = await till.rpc("pos_initiate_upi_payment", start);
  const id = { p_transaction_id: data.transaction_id };
  const tender = { p_order: order, p_method: "cash", p_amount: 30 };
  // Keys of this form belong to collections. If a tender could take one, the collection confirmed
  // later might pass for a repeat of it.
  const squat = { ...tender, p_idempotency_key: `collection:${data.transaction_id}` };
  expect((await till.rpc("pay_order", squat)).error?.message).toBe("Invalid payment key");

  await till.rpc("pay_order", tender).throwOnError();
  // A fresh code is checked against the balance of that moment: 100 no longer fits once 30 is
  // paid, and after 70 more the order is closed.
  const again = async () => (await till.rpc("regenerate_payment_qr_session", id)).error?.message;
  expect(await again()).toBe("Amount exceeds balance due (70.00)");
  await till.rpc("pay_order", { ...tender, p_amount: 70 }).throwOnError();
  expect(await again()).toBe("Order is already closed");
});

test("a bill whose dishes were all voided after a part payment can still be closed", async () => {
  const order = await orderOf(1);
  await till.rpc("pay_order", { p_order: order, p_method: "cash", p_amount: 50 }).throwOnError();
  const [line] = await back.sql<{ id: string }>("select id from order_items where order_id = $1", [
    order,
  ]);
  const manager = await place.as("manager");
  // The void brings the bill to 0 with 50 already paid. Closing reports neither change nor a
  // negative balance, and the 50 appears among the money owed instead.
  await manager.rpc("void_item", { p_item: line?.id, p_reason: "Burnt" }).throwOnError();
  const { data } = await till.rpc("close_zero_balance_order", { p_order: order });
  expect(data).toEqual({ closed: true, change: 0, balance: 0 });
  // The guest has paid for nothing.
  const { data: owed } = await till.rpc("money_owed", { p_restaurant: place.id }).throwOnError();
  expect(owed).toContainEqual(
    expect.objectContaining({ amount: 50, because: "More was paid than the bill needed" }),
  );

  // He has left, and gets it by the bank. The cash that he paid is still in the drawer.
  const { data: session } = await till
    .rpc("open_cash_session", { p_restaurant: place.id, p_float: 0 })
    .throwOnError();
  const expected = async () =>
    (await till.rpc("cash_session_report", { p_session: session }).throwOnError()).data.cash
      .expected;
  const before = await expected();
  // Makes sure that the drawer expects some cash. With nothing in it, an unchanged sum after the
  // return would prove little.
  expect(before).toBeGreaterThan(0);
  const [{ id }] = owed.filter(({ amount }: { amount: number }) => amount === 50);
  await till.rpc("return_owed_money", { p_id: id, p_from_drawer: false }).throwOnError();
  expect(await expected()).toBe(before);
});

test.each(["discount", "coupon"])(
  "a dish that is voided after a part payment takes no %s along",
  async (offer) => {
    const order = await orderOf(1);
    const manager = await place.as("manager");
    const addSoup = async () => {
      const row = { order_id: order, restaurant_id: place.id, menu_item_id: soup };
      return (await till.from("order_items").insert(row).select("id").single().throwOnError()).data;
    };
    const voided = async (line: { id: string }) =>
      manager.rpc("void_item", { p_item: line.id, p_reason: "Sold out" }).throwOnError();
    const pay = async (p_amount: number) =>
      till.rpc("pay_order", { p_order: order, p_method: "cash", p_amount }).throwOnError();
    const bill = async () =>
      (
        await back.sql(
          "select total::float, discount_total::float as off from orders where id = $1",
          [order],
        )
      )[0];

    // Two soups make 200. The coupon halves that to 100, of which 90 is paid; the discount leaves
    // 150, of which 100 is paid. Something stays due in both cases, because full payment would
    // close the bill before the voids.
    const second = await addSoup();
    if (offer === "coupon") {
      await place.insert("coupons", { code: "HALF", kind: "percent", value: 50 });
      await till.rpc("apply_coupon", { p_order: order, p_code: "HALF" }).throwOnError();
      await pay(90);
    } else {
      const discount = { p_order: order, p_amount: 50, p_reason: "Regular" };
      await manager.rpc("apply_discount", discount).throwOnError();
      await pay(100);
    }
    // A dish that comes and goes leaves no trace.
    await voided(await addSoup());
    await voided(second);
    // One soup of 100 remains with 50 off, whether by half or by the fixed sum. The guest is owed
    // what he paid beyond 50: 90 - 50 = 40 with the coupon, 100 - 50 = 50 with the discount.
    expect(await bill()).toEqual({ total: 50, off: 50 });
    await till.rpc("close_zero_balance_order", { p_order: order }).throwOnError();
    const { data: owed } = await till.rpc("money_owed", { p_restaurant: place.id }).throwOnError();
    expect(owed).toMatchObject([{ amount: offer === "coupon" ? 40 : 50 }]);
  },
);

test("an offer takes off what is left to pay, and what is ordered later", async () => {
  const order = await orderOf(2);
  const manager = await place.as("manager");
  const total = async () =>
    (await back.sql("select total::float from orders where id = $1", [order]))[0]?.total;
  const discount = (p_amount: number) =>
    manager.rpc("apply_discount", { p_order: order, p_amount, p_reason: "Late" }).throwOnError();
  await till.rpc("pay_order", { p_order: order, p_method: "card", p_amount: 120 }).throwOnError();
  // With 120 of 200 paid, only 80 of the 150 can come off, so the total stops at 120. The rest
  // isn't lost: with another soup it is 300 - 150 = 150.
  await discount(150);
  expect(await total()).toBe(120);
  const row = { order_id: order, restaurant_id: place.id, menu_item_id: soup };
  await till.from("order_items").insert(row).throwOnError();
  expect(await total()).toBe(150);
  // Who changes a discount later takes nothing back that the guest has by then.
  await discount(0);
  expect(await total()).toBe(300);
  // Again the total can't fall below the 120 that was paid, so 180 of the 300 is used.
  await discount(300);
  expect(await total()).toBe(120);
});

test("without an address UPI is not configured; a demo restaurant simulates it", async () => {
  const order = await orderOf(1);
  const start = { p_order_id: order, p_amount: 100 };
  // Removes the UPI address that the hook had set up.
  await back.sql("update restaurants set settings = '{}' where id = $1", [place.id]);
  expect((await till.rpc("pos_initiate_upi_payment", start)).error?.message).toMatch(
    /^UPI is not configured/,
  );
  await back.sql("update restaurants set is_demo = true where id = $1", [place.id]);
  const { data } = await till.rpc("pos_initiate_upi_payment", start);
  const id = { p_transaction_id: data.transaction_id };

  const manager = await place.as("manager");
  const check = (utr: string) =>
    manager.rpc("pos_manager_crosscheck_upi_transaction", { ...id, p_entered_tx_id: utr });
  expect((await check(data.mismatch_test_utr)).data).toMatchObject({
    valid: false,
    code: "VALUE_MISMATCH",
  });
  // The cashier isn't refused with an error but gets a normal reply with a code, so a caller has
  // to look at its valid field.
  expect(
    (
      await till.rpc("pos_manager_crosscheck_upi_transaction", {
        ...id,
        p_entered_tx_id: "412345678901",
      })
    ).data,
  ).toMatchObject({ valid: false, code: "NOT_A_MANAGER" });
  expect((await check(data.expected_bank_utr)).data).toMatchObject({
    valid: true,
    remaining_balance: 0,
  });
  expect(await stateOf(order)).toMatchObject({ status: "paid" });
});

test("the drawer's day: one session, movements, a count that stands", async () => {
  const open = () => till.rpc("open_cash_session", { p_restaurant: place.id, p_float: 500 });
  const { data: session } = await open();
  expect((await open()).error?.message).toBe("The drawer is already open");
  const order = await orderOf(2);
  await till
    .rpc("pay_order", { p_order: order, p_method: "cash", p_amount: 150, p_tip: 10 })
    .throwOnError();
  await till.rpc("pay_order", { p_order: order, p_method: "card", p_amount: 50 }).throwOnError();
  // The kind doubles as the key, so all pay outs here count as tries of one movement. The refused
  // one without a reason leaves the key free, the same amount again returns the first result, and
  // another amount is refused rather than dropped silently.
  const move = (p_kind: string, p_amount: number, p_reason: string | null) =>
    till.rpc("add_cash_movement", {
      p_restaurant: place.id,
      p_kind,
      p_amount,
      p_reason,
      p_idempotency_key: p_kind,
    });
  await move("pay_in", 20, null).throwOnError();
  await move("safe_drop", 100, "Moved to safe").throwOnError();
  expect((await move("pay_out", 5, " ")).error?.message).toBe("A pay out needs a reason");
  const paidOut = await move("pay_out", 30.5, "Repairs").throwOnError();
  expect((await move("pay_out", 30.5, "Repairs")).data).toBe(paidOut.data);
  expect((await move("pay_out", 3.5, "Repairs")).error?.message).toBe(
    "The try before this one was recorded, with 30.50. Look at the drawer's movements",
  );

  // One broken entry of the log must not keep the day open.
  await place.insert("audit_log", { action: "order_item.void", payload: '{"amount": "?"}' });

  const { data: report } = await till.rpc("cash_session_report", { p_session: session });
  // Expected cash is the float plus sales, tips and pay ins, less pay outs and drops: 500 + 150 +
  // 10 + 20 - 30.5 - 100 = 549.5. The card's 50 never reaches the drawer.
  expect(report).toMatchObject({
    sales: { orders: 1, gross: 200, tips: 10 },
    payments: { cash: { count: 1, amount: 150 }, card: { count: 1, amount: 50 } },
    cash: { sales: 150, tips: 10, pay_in: 20, pay_out: 30.5, safe_drop: 100, expected: 549.5 },
  });

  const close = { p_session: session, p_counted: 549, p_notes: "one coin fell" };
  expect((await till.rpc("close_cash_session", close)).error?.message).toBe(
    "A manager signs off the day",
  );
  const manager = await place.as("manager");
  await manager.rpc("close_cash_session", close).throwOnError();
  // Closing again with the same count passes, so a lost reply can be retried. A different count is
  // refused, and the variance stays at 549 - 549.5 = -0.5.
  await manager.rpc("close_cash_session", close).throwOnError();
  expect((await manager.rpc("close_cash_session", { ...close, p_counted: 0 })).error?.message).toBe(
    "This day is closed already, with 549.00 counted",
  );
  const { data: day } = await till
    .from("cash_sessions")
    .select("status, variance, counted_cash")
    .single();
  expect(day).toEqual({ status: "closed", variance: -0.5, counted_cash: 549 });
});

test("what is sold while the drawer is closed is in the report of the day opened next, and only there", async () => {
  const sell = async () => {
    const p_order = await orderOf(1);
    await till.rpc("pay_order", { p_order, p_method: "cash", p_amount: 100 }).throwOnError();
  };
  const open = async () => {
    const args = { p_restaurant: place.id, p_float: 500 };
    return (await till.rpc("open_cash_session", args).throwOnError()).data;
  };
  const report = async (session: string) =>
    (await till.rpc("cash_session_report", { p_session: session }).throwOnError()).data;
  const stateFor = async (role: string) => {
    const client = await place.as(role);
    return client.rpc("cash_drawer_state", { p_restaurant: place.id }).single();
  };

  await sell();
  // Used twice: after the first day is counted, the next sale must again give 100 and not 300.
  const closed = { is_open: false, uncounted_cash: 100, uncounted_since: expect.any(String) };
  expect((await stateFor("waiter")).data).toEqual(closed);
  expect((await stateFor("kitchen")).error?.code).toBe("42501");

  const first = await open();
  await sell();
  // The sale made before the opening belongs to this day too: 500 + 2 × 100 = 700. The same is
  // expected after the close and one more sale, so a closed day's report stands still.
  const busy = { sales: { orders: 2 }, cash: { sales: 200, expected: 700 } };
  expect(await report(first)).toMatchObject(busy);
  const manager = await place.as("manager");
  await manager.rpc("close_cash_session", { p_session: first, p_counted: 700 }).throwOnError();
  await sell();
  expect((await stateFor("waiter")).data).toEqual(closed);
  expect(await report(first)).toMatchObject(busy);
  const quiet = { sales: { orders: 1 }, cash: { sales: 100, expected: 600 } };
  expect(await report(await open())).toMatchObject(quiet);
});

test("each day's report explains what was paid on another day than the sale", async () => {
  const manager = await place.as("manager");
  const pay = (p_order: string, p_method: string, p_amount: number) =>
    till.rpc("pay_order", { p_order, p_method, p_amount }).throwOnError();
  // Runs one business day: opens the drawer, does the work, takes the report and closes with the
  // expected cash. The work may return any thenable, since the client's calls are not real
  // promises until they are awaited.
  const day = async (work: () => PromiseLike<unknown>) => {
    const args = { p_restaurant: place.id, p_float: 500 };
    const { data: p_session } = await till.rpc("open_cash_session", args).throwOnError();
    await work();
    const { data } = await till.rpc("cash_session_report", { p_session }).throwOnError();
    const { expected } = data.cash;
    const close = { p_session, p_counted: expected };
    // A phone has paid since the cashier looked.
    expect(
      (await manager.rpc("close_cash_session", { ...close, p_expected: expected + 4.5 })).error,
    ).toMatchObject({ message: expect.stringMatching("since you counted") });
    await manager.rpc("close_cash_session", { ...close, p_expected: expected }).throwOnError();
    const paid = Object.values(data.payments as Record<string, { amount: number }>);
    const { ahead, beyond, earlier } = data.shifted;
    const money = paid.reduce((sum, { amount }) => sum + amount, 0);
    // Money taken and sales differ by what was paid ahead of a sale, beyond a bill, or on an
    // earlier day. With these put right the two must agree on each day.
    expect(money - ahead - beyond + earlier).toBeCloseTo(data.sales.gross, 2);
    return { gross: data.sales.gross, ahead, earlier };
  };

  // This bill of 300 spans the days. Its 120 by card comes before the sale and counts as ahead;
  // the next day 180 closes it, and the sale is 300 - 80 = 220 after the refund, with 120 paid
  // earlier. A day with nothing but a refund has negative sales.
  const late = await orderOf(3);
  expect(
    await day(async () => {
      await pay(await orderOf(1), "cash", 100);
      await pay(late, "card", 120);
    }),
  ).toEqual({ gross: 100, ahead: 120, earlier: 0 });
  const refund = { p_amount: 80, p_reason: "Cold", p_way: "drawer" };
  expect(
    await day(async () => {
      await pay(late, "cash", 180);
      await manager.rpc("refund_bill", { ...refund, p_order: late }).throwOnError();
    }),
  ).toEqual({ gross: 220, ahead: 0, earlier: 120 });
  expect(
    await day(() => manager.rpc("refund_bill", { ...refund, p_order: late }).throwOnError()),
  ).toEqual({ gross: -80, ahead: 0, earlier: 0 });
});

test("a yen isn't split, wherever somebody enters money", async () => {
  await back.sql("update restaurants set currency = 'JPY' where id = $1", [place.id]);
  const order = await orderOf(1);
  const pay = { p_order: order, p_method: "cash", p_amount: 50 };
  const manager = await place.as("manager");
  const drawer = { p_restaurant: place.id };
  await manager.rpc("open_cash_session", { ...drawer, p_float: 1000 }).throwOnError();
  // Each call has one broken amount in a different field, so every entry point is seen to check
  // for itself. The whole payment afterwards leaves 100 - 50 = 50, so the refused ones took
  // nothing.
  const refused = await Promise.all([
    till.rpc("pay_order", { ...pay, p_amount: 33.5 }),
    till.rpc("pay_order", { ...pay, p_tip: 0.5 }),
    till.rpc("pay_order", { ...pay, p_tendered: 60.5 }),
    manager.rpc("add_cash_movement", { ...drawer, p_kind: "pay_in", p_amount: 10.5 }),
  ]);
  for (const { error } of refused) expect(error?.message).toMatch(/no decimals in JPY/);
  const whole = await till.rpc("pay_order", pay);
  expect(whole.data).toMatchObject({ balance: 50 });
});

test("a currency with three decimals is refused", async () => {
  // The promise isn't awaited here, because the expectation has to receive the rejection. The
  // update itself fails, so the currency can't get in even past the client.
  const change = back.sql("update restaurants set currency = 'KWD' where id = $1", [place.id]);
  await expect(change).rejects.toThrow(/three decimals/);
});
