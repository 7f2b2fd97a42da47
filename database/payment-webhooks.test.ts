/*
 * Sends signed webhook calls in the style of three payment gateways to the backend and checks what
 * becomes of bills, payments, owed money and logs. A typical test opens a bill, which ties a
 * gateway reference to a pending transaction, then builds a signed body, delivers it as an
 * anonymous caller and reads the tables or the list of money owed. The backend is opened once,
 * while the restaurant and its dish are replaced before each test, and the helpers read whichever
 * is current. A body must be sent exactly as it was signed, so builders return body and signature
 * together.
 */
import { createHmac, randomUUID } from "node:crypto";
import { afterAll, beforeAll, beforeEach, describe, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { refundByGateway } from "../client/core/payments/refund-by-gateway";
import { sampleRestaurant } from "./sample-restaurant";
import { statementsOf } from "./statements";

type Sample = Awaited<ReturnType<typeof sampleRestaurant>>;
/**
 * The same values are stored for a restaurant by openPlace and used by the signers below. If the
 * two sides differed, valid deliveries would be refused with 401.
 */
const SECRET = { cashfree: "cfsk_ma_test_1", razorpay: "rzp-hook", stripe: "whsec_1" };

let back: TestBackend;
let place: Sample;
let soup: string;
/**
 * Numbers the restaurants, so that names stay distinct across tests and within a test that opens a
 * second one.
 */
let count = 0;

beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());
// A new restaurant for each test keeps the lists of owed money empty at the start and lets tests
// reuse references such as "qr_1" and payment ids such as "pay_1".
beforeEach(async () => {
  place = await openPlace(`Gate ${++count}`);
  soup = await place.dish("Soup", 100);
});

/**
 * Secrets are written straight into the table after the restaurant exists, because their rows need
 * its id. A test can delete them again to see a gateway without a key.
 */
async function openPlace(name: string) {
  const made = await sampleRestaurant(back, name, { payments: { upi: { vpa: "house@bank" } } });
  await back.sql(
    `insert into restaurant_secrets values ($1, 'payments.cashfree.secret_key', $2),
      ($1, 'payments.razorpay.webhook_secret', $3), ($1, 'payments.stripe.webhook_secret', $4)`,
    [made.id, SECRET.cashfree, SECRET.razorpay, SECRET.stripe],
  );
  return made;
}

/** A bill of 100 with a code of the gateway on it. */
async function openBill(provider: string, reference: string, tip = 0) {
  // One soup at 100 makes the total that the tests count on. A tip comes on top of it, so a bill
  // opened with a tip of 10 is settled by a delivery of 110.
  const order = await place.insert("orders", {});
  await place.insert("order_items", { order_id: order, menu_item_id: soup, qty: 1 });
  const till = await place.as("cashier");
  const { data } = await till
    .rpc("pos_initiate_upi_payment", { p_order_id: order, p_amount: 100, p_tip: tip })
    .throwOnError();
  // Without this row a delivery has no way from the gateway's reference to the transaction, and
  // its money would be kept as owed instead of paying the bill.
  await refer(provider, reference, data.transaction_id);
  return { order, transaction: data.transaction_id as string };
}
/**
 * Kept apart from openBill so that a test can put a second reference on the same transaction, as
 * when a guest has two codes for one bill.
 */
const refer = (provider: string, reference: string, transaction: string) =>
  back.sql("insert into gateway_orders values ($1, $2, $3, $4)", [
    place.id,
    provider,
    reference,
    transaction,
  ]);

/**
 * Returns the unfinished hash, since the callers need different encodings: hex for razorpay and
 * stripe, base64 for cashfree.
 */
const hmac = (text: string, key: string) => createHmac("sha256", key).update(text);

/** How each gateway signs what it sends. */
const sign = {
  razorpay: (p_raw_body: string) => ({
    p_raw_body,
    p_signature: hmac(p_raw_body, SECRET.razorpay).digest("hex"),
  }),
  cashfree: (p_raw_body: string) => {
    // The timestamp is part of the signed text and is also sent beside it, so both must come from
    // this one reading of the clock.
    const p_timestamp = String(Date.now());
    const p_signature = hmac(p_timestamp + p_raw_body, SECRET.cashfree).digest("base64");
    return { p_raw_body, p_timestamp, p_signature };
  },
  stripe: (p_raw_body: string, age = 0) => {
    // Stripe's time is in whole seconds, and age moves it into the past: an age of 301 signs the
    // body as if it had been sent 301 seconds ago.
    const time = Math.floor(Date.now() / 1000) - age;
    const by = (key: string) => hmac(`${time}.${p_raw_body}`, key).digest("hex");
    // Two v1 signatures are sent, as while a key is being changed, and the one made with the
    // stored secret comes second. A receiver that looked at the first alone would refuse every
    // stripe delivery here.
    return { p_raw_body, p_signature: `t=${time},v1=${by("old")},v1=${by(SECRET.stripe)}` };
  },
};

/**
 * Plain objects, not yet signed: the caller turns them into text and passes that to the signer.
 * The id must be the number recorded when the refund was made, or the notice can't be matched to
 * it.
 */
const failedRefund = {
  razorpay: (id: string) => ({ event: "refund.failed", payload: { refund: { entity: { id } } } }),
  cashfree: (cf_refund_id: string) => ({
    type: "REFUND_STATUS_WEBHOOK",
    data: { refund: { cf_refund_id, refund_status: "FAILED" } },
  }),
  // Stripe reports the failure as a status within a general update, so the event's type alone
  // doesn't tell that the refund failed.
  stripe: (id: string) => ({ type: "refund.updated", data: { object: { id, status: "failed" } } }),
};

/** What each gateway sends when a payment has come. */
const gateways = {
  // The amount goes out in hundredths, so 100 becomes 10000. The bank reference is derived from
  // the payment id, "pay_b1" giving "rrn-pay_b1", and later tests type that text by hand.
  razorpay: (reference: string, payment: string, amount = 100, currency = "INR") => {
    const entity = {
      id: payment,
      order_id: reference,
      amount: amount * 100,
      currency,
      acquirer_data: { rrn: `rrn-${payment}` },
    };
    const p_raw_body = JSON.stringify({
      event: "order.paid",
      payload: { payment: { entity } },
    });
    return sign.razorpay(p_raw_body);
  },
  // The payment amount is deliberately higher than the order amount: 100 gives 100.00 for the
  // order and 102.50 for the payment. The tests expect 100 to be counted with no excess, so the
  // order amount must be the one that is used.
  cashfree: (reference: string, payment: string, amount = 100, currency = "INR") => {
    // Slashes and decimals as no JSON library of ours would print them.
    const p_raw_body = `{"data":{"order":{"order_id":"${reference}","order_amount":${amount}.00},
      "payment":{"cf_payment_id":"${payment}","payment_amount":${amount + 2}.50,"payment_currency":"${currency}",
      "payment_group":"upi\\/qr"}},"type":"PAYMENT_SUCCESS_WEBHOOK"}`;
    // The text is signed as it stands. Parsing and printing it again would turn 100.00 into 100
    // and drop the escaped slash, and the signature would no longer match.
    return sign.cashfree(p_raw_body);
  },
  // The currency is in small letters by default, yet the tests expect INR in the list of owed
  // money, so the receiver has to bring it to capitals.
  stripe: (reference: string, payment: string, amount = 100, currency = "inr", age = 0) => {
    const p_raw_body = JSON.stringify({
      type: "checkout.session.completed",
      data: {
        object: {
          id: reference,
          payment_intent: payment,
          payment_status: "paid",
          amount_total: amount * 100,
          currency,
        },
      },
    });
    return sign.stripe(p_raw_body, age);
  },
};
type Gateway = keyof typeof gateways;

/**
 * The default is read at each call, so it follows the current restaurant. It replaces undefined
 * but not null, which lets a test send a delivery without a restaurant. A refusal comes back as an
 * http_status in the reply, while throwOnError catches failures of the call itself.
 */
async function deliver(gateway: Gateway, delivery: object, restaurant: string | null = place.id) {
  const args = { ...delivery, p_restaurant_id: restaurant };
  const { data } = await back.anon.rpc(`receive_${gateway}_webhook`, args).throwOnError();
  return data as { ok: boolean; http_status: number; message?: string };
}
/**
 * Ordered by time of creation, so a test can expect the payment that came first in the first row.
 * The casts let amounts be compared with plain numbers.
 */
const paid = (order: string) =>
  back.sql(
    "select amount::float, excess::float, tip::float from payments where order_id = $1 order by created_at",
    [order],
  );
const statusOf = async (order: string) =>
  (await back.sql("select status from orders where id = $1", [order]))[0]?.status;
/**
 * Reads the reasons from the feed table directly. Several tests define their own function of this
 * name, which asks money_owed as a manager instead and hides this one.
 */
const owed = () =>
  back.sql(
    "select amount::float, currency, owed_because from upi_bank_webhook_feed where restaurant_id = $1 and owed_because is not null order by created_at",
    [place.id],
  );

// Runs the tests in this block once for each gateway, so an expectation here must hold for all
// three formats.
describe.each(Object.keys(gateways) as Gateway[])("%s", (gateway) => {
  test("closes the bill once, whatever is repeated", async () => {
    const reference = `${gateway}-${randomUUID()}`;
    const { order, transaction } = await openBill(gateway, reference, 10);
    // 110 is the bill of 100 and the tip of 10; the payment row below must split it that way
    // again.
    const delivery = gateways[gateway](reference, "pay_1", 110);
    expect(await deliver(gateway, delivery)).toEqual({ ok: true, http_status: 200 });
    // The repeat must be answered just like the first, but leave a single payment row.
    expect(await deliver(gateway, delivery)).toEqual({ ok: true, http_status: 200 });
    expect(await statusOf(order)).toBe("paid");
    expect(await paid(order)).toEqual([{ amount: 100, excess: 0, tip: 10 }]);
    const [code] = await back.sql(
      "select status, verification_mode from payment_transactions where id = $1",
      [transaction],
    );
    expect(code).toEqual({ status: "confirmed", verification_mode: "auto_webhook" });
  });

  test("puts a refund that never reached the guest back on the list of what is owed", async () => {
    const reference = `${gateway}-${randomUUID()}`;
    const { order } = await openBill(gateway, reference);
    await deliver(gateway, gateways[gateway](reference, "pay_1"));
    const manager = await place.as("manager");
    const refund = { p_order: order, p_amount: 100, p_reason: "Cold", p_way: "gateway" };
    const { data } = await manager.rpc("refund_bill", refund).throwOnError();
    const owed = async () =>
      (await manager.rpc("money_owed", { p_restaurant: place.id }).throwOnError()).data.length;
    const number = `refund-${gateway}`;
    // Records the refund under the number that the failure notice will name. From here the guest
    // counts as repaid and the list is empty, until the notice brings the entry back.
    await back.sql("select return_refund($1, false, $2)", [data.refunds[0], number]);
    expect(await owed()).toBe(0);
    const news = sign[gateway](JSON.stringify(failedRefund[gateway](number)));
    expect(await deliver(gateway, news)).toMatchObject({ http_status: 200 });
    expect(await owed()).toBe(1);
  });

  test("does the same with money that no bill needed", async () => {
    await back.sql("update restaurants set is_demo = true where id = $1", [place.id]);
    const reference = `${gateway}-${randomUUID()}`;
    await openBill(gateway, reference);
    // The first payment closes the bill, so the second is left over in full. With the 70 for an
    // unknown reference, two entries are owed.
    for (const payment of ["pay_1", "pay_2"]) {
      await deliver(gateway, gateways[gateway](reference, payment));
    }
    await deliver(gateway, gateways[gateway]("website-sale", "pay_3", 70));
    const manager = await place.as("manager");
    const owed = async () =>
      (await manager.rpc("money_owed", { p_restaurant: place.id }).throwOnError()).data;
    const list = await owed();
    expect(list).toMatchObject([{ amount: 70 }, { amount: 100 }]);
    for (const { id } of list) expect((await refundByGateway(id, manager)).error).toBeNull();
    expect(await owed()).toEqual([]);
    for (const { id } of list) {
      // The notice names the refund as "demo-" and the id of the owed entry, so each entry can be
      // matched to its own failure.
      const news = sign[gateway](JSON.stringify(failedRefund[gateway](`demo-${id}`)));
      expect(await deliver(gateway, news)).toMatchObject({ http_status: 200 });
    }
    // Compares whole entries, so the same ids and amounts must return in the same order, not
    // merely two of them.
    expect(await owed()).toEqual(list);
  });

  test("confirms nothing that isn't signed", async () => {
    const reference = `${gateway}-${randomUUID()}`;
    const { order } = await openBill(gateway, reference);
    const delivery = gateways[gateway](reference, "pay_1");
    // A changed body under the old signature, an empty signature and a missing one. The null
    // matters because a comparison with null in SQL is neither true nor false.
    const forged = [
      { ...delivery, p_raw_body: delivery.p_raw_body.replace("pay_1", "pay_2") },
      { ...delivery, p_signature: "" },
      { ...delivery, p_signature: null },
    ];
    for (const forgery of forged) {
      expect(await deliver(gateway, forgery)).toMatchObject({ ok: false, http_status: 401 });
    }
    // The delivery itself is correctly signed, so this shows that a missing secret means refusal
    // and not a skipped check.
    await back.sql("delete from restaurant_secrets where restaurant_id = $1", [place.id]);
    expect(await deliver(gateway, delivery)).toMatchObject({ ok: false, http_status: 401 });
    expect(await deliver(gateway, delivery, null)).toMatchObject({ http_status: 404 });
    expect(await paid(order)).toEqual([]);

    const logs = "select provider, http_status, processed, error_message from payment_webhook_logs";
    const seen = await back.sql(`${logs} where restaurant_id = $1`, [place.id]);
    // Three forgeries and the delivery without a stored secret. The one sent without a restaurant
    // isn't found under this id.
    expect(seen).toHaveLength(4);
    // The query has no filter of its own, so the empty result has to come from the limits on what
    // this manager may read.
    const stranger = await (await openPlace(`Other ${++count}`)).as("manager");
    expect((await stranger.from("payment_webhook_logs").select()).data).toEqual([]);
  });

  test("keeps money that no bill waits for", async () => {
    const reference = `${gateway}-${randomUUID()}`;
    const { order } = await openBill(gateway, reference);
    // Money for an unknown reference still gets a 200, with a message, and is kept as owed.
    const unknown = await deliver(gateway, gateways[gateway]("website-sale", "pay_0", 70));
    expect(unknown).toMatchObject({ ok: true, http_status: 200, message: expect.any(String) });
    // The reference is right but the currency isn't, so the 100 must not be counted against the
    // bill.
    await deliver(gateway, gateways[gateway](reference, "pay_1", 100, "USD"));
    expect(await owed()).toEqual([
      { amount: 70, currency: "INR", owed_because: "No bill here asked for this payment" },
      { amount: 100, currency: "USD", owed_because: expect.stringContaining("Paid in USD") },
    ]);
    expect(await paid(order)).toEqual([]);
  });
});

test("too little leaves the rest due, too much and too late is owed to the guest", async () => {
  const short = await openBill("razorpay", "order_1", 10);
  // 60 of the expected 110 goes to the bill before the tip: 40 of the bill stays due and the tip
  // is recorded as 0.
  await deliver("razorpay", gateways.razorpay("order_1", "pay_1", 60));
  expect(await paid(short.order)).toEqual([{ amount: 60, excess: 0, tip: 0 }]);
  expect(await statusOf(short.order)).not.toBe("paid");

  const late = await openBill("razorpay", "order_2", 10);
  const till = await place.as("cashier");
  await till
    .rpc("pay_order", { p_order: late.order, p_method: "cash", p_amount: 100 })
    .throwOnError();
  // Cash has already closed the bill, so the whole 110 is excess, including the 10 that was meant
  // as a tip.
  await deliver("razorpay", gateways.razorpay("order_2", "pay_2", 110));
  expect(await paid(late.order)).toEqual([
    { amount: 100, excess: 0, tip: 0 },
    { amount: 110, excess: 110, tip: 0 },
  ]);

  // The guest paid by the old code and by the new one.
  const twice = await openBill("razorpay", "order_3");
  await refer("razorpay", "order_4", twice.transaction);
  await deliver("razorpay", gateways.razorpay("order_3", "pay_3"));
  await deliver("razorpay", gateways.razorpay("order_4", "pay_4"));
  expect(await paid(twice.order)).toEqual([
    { amount: 100, excess: 0, tip: 0 },
    { amount: 100, excess: 100, tip: 0 },
  ]);
});

test("what the cashier has confirmed by hand is the same money", async () => {
  const { order, transaction } = await openBill("stripe", "cs_1");
  const till = await place.as("cashier");
  await till
    .rpc("pos_confirm_payment_transaction", { p_transaction_id: transaction })
    .throwOnError();
  // The hand confirmation has already made the payment row, so this delivery must add neither a
  // second row nor an owed entry.
  await deliver("stripe", gateways.stripe("cs_1", "pi_1"));
  expect(await paid(order)).toHaveLength(1);
  expect(await owed()).toEqual([]);
});

test("a first delivery that doesn't name the code waits for the one that does", async () => {
  const { order } = await openBill("razorpay", "qr_1");
  // An empty reference leads to no bill, so the money is first listed as owed. The second delivery
  // carries the same payment id, which must move that entry to the bill instead of counting it
  // twice.
  await deliver("razorpay", gateways.razorpay("", "pay_unnamed"));
  expect(await owed()).toHaveLength(1);
  await deliver("razorpay", gateways.razorpay("qr_1", "pay_unnamed"));
  expect(await owed()).toEqual([]);
  expect(await statusOf(order)).toBe("paid");
});

test("a reference that a manager types for the wrong bill pays one of them, and both are seen", async () => {
  const [wrong, right] = [await openBill("razorpay", "qr_a"), await openBill("razorpay", "qr_b")];
  const manager = await place.as("manager");
  // This is the bank reference of pay_b1, the payment made for the other bill, so the manager
  // settles the wrong one with it before the delivery arrives.
  const typed = { p_transaction_id: wrong.transaction, p_entered_tx_id: "rrn-pay_b1" };
  await manager.rpc("pos_manager_crosscheck_upi_transaction", typed).throwOnError();
  await deliver("razorpay", gateways.razorpay("qr_b", "pay_b1"));
  expect([await statusOf(wrong.order), await statusOf(right.order)]).toEqual(["paid", "open"]);
  // Staff are asked to look, and can't count it once more.
  const tap = { p_transaction_id: right.transaction };
  expect((await manager.rpc("pos_confirm_payment_transaction", tap)).error?.message).toBe(
    "The reference rrn-pay_b1 has already settled another payment",
  );

  // The true payment of the wrongly settled bill arrives last. It is owed to the guest, and
  // paid_by names the reference that took its place.
  await deliver("razorpay", gateways.razorpay("qr_a", "pay_a1"));
  const { data: owed } = await manager.rpc("money_owed", { p_restaurant: place.id });
  expect(owed).toMatchObject([{ amount: 100, reference: "rrn-pay_a1", paid_by: "rrn-pay_b1" }]);
});

test("the receipt of a payment that was counted pays no second bill at the till", async () => {
  const first = await openBill("razorpay", "qr_1");
  await deliver("razorpay", gateways.razorpay("qr_1", "pay_1old"));
  expect(await statusOf(first.order)).toBe("paid");
  const { order } = await openBill("razorpay", "qr_2");
  // The reference belongs to the payment that closed the first bill, so the till must refuse it
  // for this one.
  const slip = { p_order: order, p_method: "upi", p_amount: 100, p_reference: "rrn-pay_1old" };
  const { error } = await (await place.as("cashier")).rpc("pay_order", slip);
  expect(error?.message).toBe("The reference rrn-pay_1old has already settled another payment");
});

test("money that nobody expected pays the bill that a manager finds for it, or goes back, never both", async () => {
  const manager = await place.as("manager");
  const settle = async (transaction: string, p_entered_tx_id: string) =>
    (
      await manager
        .rpc("pos_manager_crosscheck_upi_transaction", {
          p_transaction_id: transaction,
          p_entered_tx_id,
        })
        .throwOnError()
    ).data;
  // Returns the error text instead of throwing, because a refusal is one of the expected results;
  // undefined means that the money went back.
  const giveBack = async (id: string) => {
    const args = { p_id: id, p_from_drawer: false };
    return (await manager.rpc("return_owed_money", args)).error?.message;
  };
  const listed = async () =>
    (await manager.rpc("money_owed", { p_restaurant: place.id }).throwOnError()).data ?? [];

  const found = await openBill("razorpay", "qr_1");
  await deliver("razorpay", gateways.razorpay("", "pay_found"));
  const [credit] = await listed();
  // Matching the money to a bill takes it off the list, so the attempt to return it afterwards
  // must fail, even with an id read earlier.
  expect(await settle(found.transaction, "rrn-pay_found")).toMatchObject({ valid: true });
  expect(await listed()).toEqual([]);
  expect(await giveBack(credit?.id as string)).toBe("This money is not owed any more");

  const open = await openBill("razorpay", "qr_2");
  await deliver("razorpay", gateways.razorpay("", "pay_back"));
  expect(await giveBack((await listed())[0]?.id as string)).toBeUndefined();
  // The reverse order: once returned, the money can't settle a bill by its reference, nor by a
  // later delivery that does name the bill.
  expect(await settle(open.transaction, "rrn-pay_back")).toMatchObject({ code: "ALREADY_USED" });
  await deliver("razorpay", gateways.razorpay("qr_2", "pay_back"));
  expect(await paid(open.order)).toEqual([]);
});

test("money that the till has taken by its bank reference is owed to nobody", async () => {
  const [cashier, manager] = [await place.as("cashier"), await place.as("manager")];
  const take = async (p_amount: number, p_reference: string) => {
    const order = await place.insert("orders", {});
    await place.insert("order_items", { order_id: order, menu_item_id: soup, qty: 1 });
    const slip = { p_order: order, p_method: "card", p_amount, p_reference };
    await cashier.rpc("pay_order", slip).throwOnError();
  };
  // Sends no reference, so the bank reference is the one link between this news and what the till
  // took.
  const hear = (payment: string, amount: number) =>
    deliver("razorpay", gateways.razorpay("", payment, amount));
  const owed = async () => {
    const { data } = await manager.rpc("money_owed", { p_restaurant: place.id }).throwOnError();
    return (data as { id: string; amount: number }[]).map(({ amount }) => amount);
  };
  const { data: before } = await manager.rpc("money_owed", { p_restaurant: place.id });
  expect(before).toEqual([]);

  // One slip for two bills, and the gateway's news between them.
  await take(100, "rrn-slip");
  // The gateway reports 160 and the till has so far taken 100 on that slip, which leaves 60 owed.
  // The second bill of 60 then uses up the rest.
  await hear("slip", 160);
  expect(await owed()).toEqual([60]);
  const [credit] = (await manager.rpc("money_owed", { p_restaurant: place.id })).data ?? [];
  await take(60, "rrn-slip");
  expect(await owed()).toEqual([]);
  // A colleague's screen still shows it.
  const giveBack = { p_id: credit?.id, p_from_drawer: false };
  expect((await manager.rpc("return_owed_money", giveBack)).error?.message).toBe(
    "This money is not owed any more",
  );

  // Where a bank gives no reference but a word, another guest's money stays on the list.
  await hear("one", 100);
  await hear("two", 100);
  // Both payments get the same word in place of a reference. If the till's 100 were matched by it,
  // one guest's money would vanish from the list.
  await back.sql(
    "update upi_bank_webhook_feed set utr_number = 'NA' where gateway_payment_id in ('one', 'two')",
  );
  await take(100, "NA");
  expect(await owed()).toEqual([100, 100]);
});

test("a recorded delivery can't be played again later", async () => {
  await openBill("stripe", "cs_2");
  // The signature is correct for its time, so age is the one reason left to refuse it.
  const old = gateways.stripe("cs_2", "pi_2", 100, "inr", 301);
  expect(await deliver("stripe", old)).toMatchObject({ http_status: 401 });
});

// The embedded database takes one request at a time: this needs a server.
test.skipIf(!process.env.TEST_DATABASE_URL)(
  "1,000 deliveries at once, a third of them repeated, close 300 bills once",
  async () => {
    // Deliveries go out as SQL statements under the anonymous role instead of through deliver, and
    // their replies are therefore plain text such as "200".
    const as = statementsOf(back);
    const bills = await Promise.all(
      Array.from({ length: 300 }, async (_, n) => ({
        ...(await openBill("razorpay", `order_${n}`)),
        reference: `order_${n}`,
        payment: `pay_${n}`,
      })),
    );
    const first = bills.map(({ reference, payment }) => gateways.razorpay(reference, payment));
    // Money for other sales, a second payment of some bills, and everything again.
    const others = Array.from({ length: 267 }, (_, n) => gateways.razorpay("shop", `shop_${n}`));
    const second = bills
      .slice(0, 100)
      .map(({ reference }, n) => gateways.razorpay(reference, `twice_${n}`));
    // The 300 first payments and 33 of the second ones. Together with 300, 267 and 100 distinct
    // deliveries this makes 1,000.
    const repeated = [...first, ...second].slice(0, 333);
    // Shuffled anew on each run, so a bill's extra payment may arrive before its first one and
    // copies may meet. The totals below must not depend on the order.
    const all = [...first, ...others, ...second, ...repeated].sort(() => Math.random() - 0.5);
    expect(all).toHaveLength(1000);
    const replies = await Promise.all(
      all.map(({ p_raw_body, p_signature }) =>
        as({ role: "anon" }, "select receive_razorpay_webhook($1, $2, $3) ->> 'http_status'", [
          p_raw_body,
          p_signature,
          place.id,
        ]),
      ),
    );
    expect(new Set(replies)).toEqual(new Set(["200"]));

    const [sum] = await back.sql(
      `select count(distinct o.id)::int as closed, sum(p.amount)::float as received, sum(p.excess)::float as excess
      from orders o join payments p on p.order_id = o.id where o.restaurant_id = $1 and o.status = 'paid'`,
      [place.id],
    );
    // 300 bills of 100 and 100 second payments of 100 make 40,000 received, of which the second
    // payments are 10,000 in excess. A repeat counted twice would raise both sums.
    expect(sum).toEqual({ closed: 300, received: 40_000, excess: 10_000 });
    // One entry for each shop payment. The second payments aren't among them, as they are held as
    // excess on their bills.
    expect(await owed()).toHaveLength(267);
  },
  120_000,
);
