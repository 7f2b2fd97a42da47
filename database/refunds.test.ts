/*
 * Checks that money given back is counted alike wherever it shows: in the day's reports, the taxes
 * per rate, the drawer and the list of what is owed. Tests build venues of their own, so their
 * sums start from nothing. Typically a bill is paid at the cashier's and given back by the
 * manager, then the reports are compared with one another and their figures handed to the test. A
 * refund either leaves at once or is first put down as owed, and counts when it has left. The last
 * test plays five random days and asks for the past ones again after each.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { seededRandom } from "./expected-totals";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

type Client = Awaited<ReturnType<TestBackend["as"]>>;

type Taxes = { rate: number; net: number; tax: number }[];

/** A restaurant with an open drawer, whose dish costs 100 with 5 % tax in it. */
async function venue(name: string, settings = {}) {
  const place = await sampleRestaurant(back, name, settings);
  const thali = await place.dish("Thali", 100, { stock_qty: 10 });
  const [cashier, manager] = [await place.as("cashier"), await place.as("manager")];
  // Gives back the error's message in place of the data instead of throwing, so that a refusal can
  // be compared like any other answer. A failed step therefore doesn't stop a test by itself;
  // steps that must work use throwOnError or are checked by their outcome.
  const call = async (who: Client, rpc: string, args: object) => {
    const { data, error } = await who.rpc(rpc, args);
    return error ? error.message : data;
  };
  const float = { p_restaurant: place.id, p_float: 50 };
  const session = await call(cashier, "open_cash_session", float);
  return {
    ...place,
    thali,
    cashier,
    manager,
    call,
    /** A bill that was sent and paid, by one tender or several. */
    async paidBill(qty: number, tenders: object[] = [{}], more = {}) {
      const order = await place.insert("orders", more);
      await place.insert("order_items", { order_id: order, menu_item_id: thali, qty });
      await call(cashier, "send_to_kitchen", { p_order: order });
      // A tender starts as the full price in cash and overrides what it needs, so a bill of three
      // dishes is paid with 300 at once. The default leaves out a delivery fee: for one dish and a
      // fee of 40 the test has to pass 140 itself.
      for (const tender of tenders) {
        const paid = { p_order: order, p_method: "cash", p_amount: qty * 100, ...tender };
        await cashier.rpc("pay_order", paid).throwOnError();
      }
      return order;
    },
    // Unless told otherwise, the manager gives the money from the drawer. The answer is either the
    // result of the call or the text of its refusal, and tests tell the two apart by that.
    refund: (order: string, p_amount: number, more: object = {}, who = manager) =>
      call(who, "refund_bill", {
        p_order: order,
        p_amount,
        p_reason: "Cold soup",
        p_way: "drawer",
        ...more,
      }),
    /** What the day's reports and the drawer say of the same money. */
    async books() {
      // Takes the UTC date of one and a half hours from now as the business day: at 22:45 UTC that
      // is 00:15, so already the next date. The daily reports below are asked for this single day.
      const day = new Date(Date.now() + 1.5 * 3_600_000).toISOString().slice(0, 10);
      const days = { p_restaurant: place.id, p_from: day, p_to: day };
      const [daily] = await call(manager, "report_sales_daily", days);
      const methods = await call(manager, "report_payments_by_method", days);
      const refunds = await call(manager, "report_refunds", days);
      const report = await call(manager, "cash_session_report", { p_session: session });
      const taxes: Taxes = await call(manager, "report_taxes", days);
      expect(report.taxes).toEqual(taxes);
      // The rows per rate have to add up to the net and the tax of the day, to within half a cent.
      const sumOf = (part: "net" | "tax") => taxes.reduce((sum, row) => sum + row[part], 0);
      expect(sumOf("net")).toBeCloseTo(daily.net, 2);
      expect(sumOf("tax")).toBeCloseTo(daily.tax, 2);
      const digest = await call(manager, "today_digest", { p_restaurant: place.id });
      const received: Record<string, number> = {};
      // Tips count as received but aren't part of the gross, which is why the sum is compared with
      // gross and tips together.
      for (const { method, amount, tips } of methods) received[method] = amount + tips;
      const taken = Object.values(received).reduce((sum, amount) => sum + amount, 0);
      // Whoever looks at one of them finds the same in the others.
      expect(taken).toBeCloseTo(daily.gross + daily.tips, 2);
      const { fees } = report.sales;
      // Gross consists of net, tax and delivery fees. For a dish of 100 with a fee of 40 that is
      // 95.24 + 4.76 + 40 = 140.
      expect(daily.net + daily.tax + fees).toBeCloseTo(daily.gross, 2);
      expect(daily.fees).toBe(fees);
      expect(report.sales).toMatchObject({
        gross: daily.gross,
        net: daily.net,
        tax: daily.tax,
        tips: daily.tips,
      });
      expect(report.refunds).toBe(refunds);
      // The drawer should hold the float of 50 and the cash that came in, less what went back in
      // cash. This fits as long as cash moves by bills and refunds alone; a test with another
      // pay-in can't use this check.
      expect(report.cash.expected).toBeCloseTo(50 + (received.cash ?? 0), 2);
      expect(digest.paid.total).toBe(daily.gross);
      return { ...daily, fees, taxes, refunds, received, movements: report.movements };
    },
  };
}

test("a paid bill is given back in parts, and every book of the day agrees", async () => {
  const place = await venue("Books");
  // A bill of 300 with 30 in tips, which makes 220 by upi and 110 in cash.
  const order = await place.paidBill(3, [
    { p_amount: 200, p_method: "upi", p_reference: "UTR1", p_tip: 20 },
    { p_amount: 100, p_tip: 10 },
  ]);
  expect(await place.books()).toMatchObject({ gross: 300, tips: 30, refunds: 0 });

  await place.refund(order, 33.33);
  // The 33.33 come out of the drawer, so cash drops from 110 to 76.67 while upi stays at 220.
  // Gross falls by the whole sum, as the tips aren't touched yet.
  expect(await place.books()).toMatchObject({
    gross: 266.67,
    refunds: 33.33,
    received: { upi: 220, cash: 76.67 },
    movements: [{ kind: "refund", amount: 33.33, reason: expect.stringContaining("Cold soup") }],
  });
  // What is owed is still in the house. It leaves the books when it leaves the house.
  await place.refund(order, 50, { p_way: "owed" });
  expect(await place.books()).toMatchObject({ gross: 266.67 });
  const owed = await place.call(place.cashier, "money_owed", { p_restaurant: place.id });
  expect(owed).toMatchObject([{ amount: 50, because: "Cold soup" }]);
  // Returning the same debt twice in the same way counts once: upi falls from 220 to 170 and no
  // further. Asking for it from the drawer afterwards is a different wish and is refused.
  const back50 = { p_id: owed[0].id, p_from_drawer: false };
  await place.call(place.cashier, "return_owed_money", back50);
  await place.call(place.cashier, "return_owed_money", back50);
  expect(
    await place.call(place.cashier, "return_owed_money", { ...back50, p_from_drawer: true }),
  ).toBe("This money was given back already");
  expect(await place.books()).toMatchObject({ gross: 216.67, received: { upi: 170 } });

  // Tips can be given back as well: 330 were paid, 33.33 and 50 are gone, so 246.67 is the limit.
  expect(await place.refund(order, 300)).toBe("Only 246.67 of this bill can be given back");
  expect(await place.refund(order, 246.67)).toMatchObject({ left: 0 });
  expect(await place.books()).toMatchObject({ orders: 1, gross: 0, net: 0, tax: 0, tips: 0 });
  // The order keeps its status and total even when all the money is gone. What went back stands
  // beside the bill, not in it.
  const [closed] = await back.sql("select status, total from orders where id = $1", [order]);
  expect(closed).toEqual({ status: "paid", total: "300.00" });
});

test("what a delivery cost is in the books beside the food, and goes back with it", async () => {
  const place = await venue("Fees");
  const order = await place.paidBill(1, [{ p_amount: 140 }], { delivery_fee: 40 });
  expect(await place.books()).toMatchObject({ gross: 140, fees: 40 });
  // Half of the 140 goes back, and half of the fee with it: 20 of the 40.
  await place.refund(order, 70);
  expect(await place.books()).toMatchObject({ gross: 70, fees: 20 });
});

test("whoever sells at several rates knows the tax of each, on the bill and in the books", async () => {
  const place = await venue("Brauhaus");
  const dish = async (name: string, price: number, rate: number) => {
    const tax_rate_id = await place.insert("tax_rates", { name, rate });
    return place.dish(name, price, { tax_rate_id });
  };
  // Both prices contain 10 net: 10.70 at 7 % and 11.90 at 19 %. The discount of 2.26 is a tenth of
  // 22.60. That leaves 9 net at each rate with 0.63 and 1.71 tax, and 20.34 to pay.
  const order = await place.insert("orders", {});
  for (const id of [await dish("Brezel", 10.7, 7), await dish("Bier", 11.9, 19)]) {
    await place.insert("order_items", { order_id: order, menu_item_id: id, qty: 1 });
  }
  const tenth = { p_order: order, p_amount: 2.26, p_reason: "Regular" };
  await place.call(place.manager, "apply_discount", tenth);
  const pay = { p_order: order, p_method: "cash", p_amount: 20.34 };
  await place.cashier.rpc("pay_order", pay).throwOnError();
  const taxes = [
    { rate: 7, net: 9, tax: 0.63 },
    { rate: 19, net: 9, tax: 1.71 },
  ];
  expect(await place.call(place.cashier, "order_taxes", { p_order: order })).toEqual(taxes);
  const [mail] = await back.sql("select receipt_html($1) as html", [order]);
  expect(mail?.html).toContain("(7% on ₹9.00: ₹0.63, 19% on ₹9.00: ₹1.71)");
  expect(await place.books()).toMatchObject({ taxes });
  // Half of 20.34 without naming a dish, so both rates shrink alike and the tax goes from 2.34 to
  // 1.17.
  await place.refund(order, 10.17);
  expect(await place.books()).toMatchObject({ gross: 10.17, tax: 1.17 });
  const [later] = await back.sql("select receipt_html($1) as html", [order]);
  expect(later?.html).toMatch(/Refunded<\/td><td[^>]*>₹-10.17/);
});

test("a dish that goes back takes the tax of its own rate along", async () => {
  const place = await venue("Octopus");
  const dish = async (name: string, price: number, rate: number) => {
    const tax_rate_id = await place.insert("tax_rates", { name, rate });
    return place.dish(name, price, { tax_rate_id });
  };
  const order = await place.insert("orders", { delivery_fee: 7.3 });
  const lines: string[] = [];
  for (const [id, qty] of [
    [await dish("Octopus", 22.6, 13), 2],
    [await dish("Wine", 36.9, 23), 1],
  ]) {
    lines.push(await place.insert("order_items", { order_id: order, menu_item_id: id, qty }));
  }
  const [octopus, wine] = lines;
  // Two octopus for 45.20 and a wine for 36.90 make 82.10. A tenth off leaves 40.68 for the
  // octopus and 33.21 for the wine. The fee of 7.30 isn't discounted, so 81.19 is to pay.
  const tenth = { p_order: order, p_amount: 8.21, p_reason: "Regular" };
  await place.call(place.manager, "apply_discount", tenth);
  await place.cashier.rpc("send_to_kitchen", { p_order: order }).throwOnError();
  const pay = { p_order: order, p_method: "cash", p_amount: 81.19 };
  await place.cashier.rpc("pay_order", { ...pay, p_amount: 10 }).throwOnError();
  await place.cashier.rpc("pay_order", { ...pay, p_amount: 71.19 }).throwOnError();
  expect(await place.books()).toMatchObject({
    taxes: [
      { rate: 13, net: 36, tax: 4.68 },
      { rate: 23, net: 27, tax: 6.21 },
    ],
  });

  // One of two octopus is half of 40.68. Just the row at 13 % may shrink, by 18 net and 2.34 tax,
  // while wine and fee stay as they were.
  const one = { p_dishes: [{ id: octopus, qty: 1 }], p_cancel_dishes: true };
  await place.refund(order, 20.34, one);
  const wineAlone = { rate: 23, net: 27, tax: 6.21 };
  expect(await place.books()).toMatchObject({
    fees: 7.3,
    taxes: [{ rate: 13, net: 18, tax: 2.34 }, wineAlone],
  });
  expect(await place.call(place.manager, "bill_refunds", { p_order: order })).toMatchObject({
    dishes: [
      { id: octopus, qty: 2, qty_left: 1, worth: 40.68, is_waiting: true },
      { id: wine, qty_left: 1, worth: 33.21, is_waiting: true },
    ],
    refunds: [{ dishes: "1 × Octopus" }],
  });
  // Two are asked for but one is left. The whole wish is refused, rather than giving back the one
  // that would be possible.
  const twice = { p_dishes: [{ id: octopus, qty: 2 }] };
  const refusal = "These dishes were given back already, or are not on this bill";
  expect(await place.refund(order, 40, twice)).toBe(refusal);
  for (const qty of [0, -1, null]) {
    expect(await place.refund(order, 1, { p_dishes: [{ id: wine, qty }] })).toBe(refusal);
  }
  // More than the dish had cost: the rest comes off the whole bill.
  await place.refund(order, 30.34, { ...one, p_cancel_dishes: true });
  // Of the 30.34 the second octopus takes 20.34. The other 10 come off the remaining 40.51 in
  // proportion: the fee falls from 7.30 to 5.50 and the wine from 33.21 to 25.01, which is 20.33
  // net and 4.68 tax.
  const { taxes, fees } = await place.books();
  expect(taxes).toEqual([
    { rate: 13, net: 0, tax: 0 },
    { rate: 23, net: 20.33, tax: 4.68 },
  ]);
  expect(fees).toBe(5.5);
  // Cancelling concerns the dishes named in the refund: the octopus is void, while the wine still
  // waits in the kitchen although some of its price went back.
  const board = await back.sql(
    "select status from order_items where order_id = $1 order by created_at, name",
    [order],
  );
  expect(board).toEqual([{ status: "void" }, { status: "new" }]);
  await place.refund(order, 30.51);
  expect(await place.books()).toMatchObject({ gross: 0, fees: 0, net: 0, tax: 0 });
});

test("a free dish takes no cent of a refund with it", async () => {
  const place = await venue("Tap Water");
  const taxFree = await place.insert("tax_rates", { name: "None", rate: 0 });
  const water = await place.dish("Water", 0, { tax_rate_id: taxFree });
  const order = await place.insert("orders", { delivery_fee: 40 });
  await place.insert("order_items", { order_id: order, menu_item_id: water });
  const line = { order_id: order, menu_item_id: place.thali, qty: 1 };
  const thali = await place.insert("order_items", line);
  const pay = { p_order: order, p_method: "cash", p_amount: 140 };
  await place.cashier.rpc("pay_order", pay).throwOnError();
  await place.refund(order, 10.11, { p_dishes: [{ id: thali, qty: 1 }] });
  // Small sums leave a cent over when they are split among the rates. Together with the 10.11
  // these make 11.22, so 128.78 of 140 is left, and the free dish at 0 % must still show exactly
  // zero.
  for (const cents of [0.1, 0.11, 0.12, 0.31, 0.47]) await place.refund(order, cents);
  const { taxes, gross } = await place.books();
  expect(gross).toBe(128.78);
  expect(taxes[0]).toEqual({ rate: 0, net: 0, tax: 0 });
});

test("a bill that points have covered is taken back whole, and stands in the payments", async () => {
  const place = await venue("Covered", { loyalty: { min_redeem: 1, redeem_value: 1 } });
  const guest = await place.insert("customers", { name: "Asha", points: 250 });
  const order = await place.insert("orders", { customer_id: guest });
  await place.insert("order_items", { order_id: order, menu_item_id: place.thali, qty: 2 });
  // One point is worth 1 here, so 200 points pay for both dishes and 50 remain. No payment comes
  // in that could close the bill, hence the separate call after this one.
  await place.call(place.cashier, "redeem_points", { p_order: order, p_points: 200 });
  await place.call(place.cashier, "close_zero_balance_order", { p_order: order });

  const listed = async () =>
    (await place.call(place.cashier, "incoming_money", { p_restaurant: place.id })).rows;
  expect(await listed()).toMatchObject([{ order_id: order, status: "covered", amount: 0 }]);
  // A tip that came with money too late for the bill goes back without the points.
  const late = { amount: 100, excess: 100, tip: 20, method: "card" };
  // The 100 are marked as excess and don't count for a refund. Just the tip of 20 does, so 15 is
  // left after 5 went back, and the points stay spent.
  const payment = await place.insert("payments", { order_id: order, ...late });
  expect(await place.refund(order, 5)).toMatchObject({ left: 15 });
  const spent = await back.sql("select points from customers where id = $1", [guest]);
  expect(spent).toEqual([{ points: 50 }]);
  // Takes the refund and the late payment out again, so that the rest of the test deals with a
  // bill covered by points alone.
  await back.sql("delete from refunds where order_id = $1", [order]);
  await back.sql("delete from payments where id = $1", [payment]);
  expect(await place.refund(order, 0, { p_reason: "" })).toBe("A reason is required");
  expect(await place.refund(order, 0, {}, place.cashier)).toMatch("manager");
  const all = { p_cancel_dishes: true };
  // With points instead of money the amount is 0 and the whole bill is taken back. The second call
  // gives the same answer, and the 250 points checked below show that the 200 didn't return twice.
  expect(await place.refund(order, 0, all)).toEqual({ refunds: [], left: 0 });
  expect(await place.refund(order, 0, all)).toEqual({ refunds: [], left: 0 });
  const [after] = await back.sql(
    `select (select points from customers where id = $1) as points,
      (select stock_qty::int from menu_items where id = $2) as portions,
      (select status from order_items where order_id = $3) as dish`,
    [guest, place.thali, order],
  );
  expect(after).toEqual({ points: 250, portions: 10, dish: "void" });
  expect(await listed()).toMatchObject([{ status: "taken_back" }]);
});

test("a bill that points cover in the end is taken back, though money was paid on it before", async () => {
  const place = await venue("Covered late", { loyalty: { min_redeem: 1, redeem_value: 1 } });
  const guest = await place.insert("customers", { name: "Asha", points: 250 });
  const order = await place.insert("orders", { customer_id: guest });
  const line = { order_id: order, menu_item_id: place.thali };
  await place.insert("order_items", line);
  const second = await place.insert("order_items", line);
  await place.call(place.cashier, "send_to_kitchen", { p_order: order });
  const pay = { p_order: order, p_method: "cash", p_amount: 60 };
  await place.cashier.rpc("pay_order", pay).throwOnError();
  await place.call(place.cashier, "redeem_points", { p_order: order, p_points: 140 });
  // That has paid it. A colleague's dish was never served, nor the first one.
  const state = async () => {
    const [row] = await back.sql(
      `select status, total::float, covered_state, (select points from customers where id = $2) as points
      from orders where id = $1`,
      [order, guest],
    );
    return row;
  };
  // 60 in cash and 140 points had paid the 200 for both dishes. Without the second one the bill is
  // 100 and points cover all of it: 40 points return, which makes 150, and the cash is no longer
  // needed.
  await place.call(place.manager, "void_item", { p_item: second, p_reason: "Never served" });
  await place.call(place.cashier, "close_zero_balance_order", { p_order: order });
  expect(await state()).toEqual({
    status: "paid",
    total: 0,
    covered_state: "covered",
    points: 150,
  });
  expect(await place.refund(order, 0)).toEqual({ refunds: [], left: 0 });
  expect(await state()).toMatchObject({ covered_state: "taken_back", points: 250 });
  // Taking the bill back returned the other 100 points. The 60 in cash don't go out with them but
  // stand on the list of what is owed.
  const owed = await place.call(place.cashier, "money_owed", { p_restaurant: place.id });
  expect(owed).toMatchObject([{ amount: 60 }]);
});

test("what goes back in odd sums leaves net, tax and fee that make the gross", async () => {
  const place = await venue("Odd sums");
  const order = await place.paidBill(3, [{ p_amount: 340 }], { delivery_fee: 40 });
  const random = seededRandom(5);
  // Counts in whole cents, since subtracting fractions would drift and might miss zero. The 34000
  // are 300 for the food and 40 for the fee, and min cuts the last sum down to what is left.
  for (let left = 34000; left > 0; ) {
    const cents = Math.min(left, random.number(1, 3000));
    await place.refund(order, cents / 100);
    left -= cents;
    const { gross, net, tax, fees } = await place.books();
    // Compared as whole cents: whatever odd sum went back, the three parts have to make the gross
    // exactly after rounding.
    expect(Math.round((net + tax + fees) * 100)).toBe(Math.round(gross * 100));
  }
  expect(await place.books()).toMatchObject({ gross: 0, net: 0, tax: 0, fees: 0 });
});

test("payments, drawer and reports count a refund for the way by which it went", async () => {
  const place = await venue("Ways");
  const order = await place.paidBill(1, [{ p_method: "card", p_tip: 20 }]);
  const received = async () => {
    const args = { p_restaurant: place.id };
    const { totals } = await place.call(place.cashier, "incoming_money", args);
    return totals.received;
  };
  await place.refund(order, 60);
  // Paid by card but given back from the drawer: the card keeps its 120, and the 60 count against
  // cash. This list shows them under other, with a count of 0 because no payment came in that way.
  expect(await received()).toEqual({
    card: { sum: 120, count: 1 },
    other: { sum: -60, count: 0 },
  });
  expect((await place.books()).received).toEqual({ card: 120, cash: -60 });
  await place.refund(order, 40, { p_way: "owed" });
  const [owed] = await place.call(place.cashier, "money_owed", { p_restaurant: place.id });
  // This time the money doesn't come from the drawer, so it is taken off the card: 120 less 40 is
  // 80.
  await place.call(place.cashier, "return_owed_money", { p_id: owed.id, p_from_drawer: false });
  // The tip stays on the card machine.
  expect(await received()).toMatchObject({ card: { sum: 80 }, other: { sum: -60 } });
  expect((await place.books()).received).toEqual({ card: 80, cash: -60 });
});

test("the money goes once, however many tap", async () => {
  const place = await venue("Taps");
  const order = await place.paidBill(1);
  // The key marks the taps that belong to one try, and p_expected_left says how much the host saw
  // on the bill before he tapped.
  const tap = (key: string, p_way = "drawer") =>
    place.refund(order, 40, { p_idempotency_key: key, p_expected_left: 100, p_way });
  // The double tap with key a makes one refund of 40 and gets the same answer twice. The colleague
  // still expected 100 when 60 was left, so he is refused instead of giving out another 40.
  const [first, again, colleague] = await Promise.all([tap("a"), tap("a"), tap("b", "owed")]);
  expect(first).toMatchObject({ left: 60 });
  expect(again).toEqual(first);
  // The same key with another way isn't a mere repetition. Giving the old answer would hide that
  // the money went by the drawer, so the host is told to look.
  expect(await tap("a", "owed")).toBe(
    "The try before this one went through. Look at what was given back so far",
  );
  expect(colleague).toBe("Somebody has given money back meanwhile: 60.00 of this bill is left");
  expect(await place.books()).toMatchObject({ gross: 60 });

  // Nobody says what he saw: still no more goes back than was paid.
  const answers = await Promise.all(
    Array.from({ length: 10 }, (_, n) =>
      place.refund(order, 10, { p_way: n % 2 ? "owed" : "drawer" }),
    ),
  );
  // 60 is left, so six of the ten refunds of 10 fit, however they overlap. A success is an object
  // and a refusal a text, which is how they are counted.
  expect(answers.filter((answer) => typeof answer === "object")).toHaveLength(6);
});

test("only who may refund does, with a reason, and only what was paid", async () => {
  const place = await venue("Rights");
  const stranger = await (await venue("Next door")).as("manager");
  const order = await place.paidBill(1);
  const open = await place.insert("orders", {});
  const refusal = "Refunds require manager permission";
  expect(await place.refund(order, 10, {}, place.cashier)).toBe(refusal);
  // The cashier is told which right is missing, but the manager of another venue doesn't even
  // learn that the order exists.
  expect(await place.refund(order, 10, {}, stranger)).toBe("Order not found");
  expect(await place.refund(order, 10, { p_reason: " " })).toBe("A reason is required");
  expect(await place.refund(order, -10)).toBe("Amount must be positive");
  expect(await place.refund(order, 10, { p_way: "gateway" })).toBe(
    "Only 0.00 of this bill can be given back by the gateway",
  );
  expect(await place.refund(open, 10)).toBe(
    "This bill is still open. “Close bill” puts what was paid too much on the list of what is owed",
  );
  expect(await place.books()).toMatchObject({ gross: 100 });
});

test("with all the money go the points, the coupon, and the dishes that nobody has cooked", async () => {
  const settings = { inventory_enabled: true, loyalty: { min_redeem: 1, redeem_value: 1 } };
  const place = await venue("Follow", settings);
  const flour = await place.insert("stock_items", { name: "Flour", qty: 10 });
  // Each portion takes 1 of the flour, so selling two brings flour and portions alike from 10 to
  // 8.
  await back.sql(
    "insert into recipes (restaurant_id, menu_item_id, stock_item_id, qty) values ($1, $2, $3, 1)",
    [place.id, place.thali, flour],
  );
  const coupon = await place.insert("coupons", {
    code: "ONCE",
    kind: "fixed",
    value: 50,
    max_uses: 1,
  });
  const guest = await place.insert("customers", { name: "Asha", points: 30 });
  const order = await place.insert("orders", { customer_id: guest });
  await place.insert("order_items", { order_id: order, menu_item_id: place.thali, qty: 2 });
  await place.call(place.cashier, "apply_coupon", { p_order: order, p_code: "ONCE" });
  await place.call(place.cashier, "redeem_points", { p_order: order, p_points: 30 });
  // Two dishes for 200, less 50 by the coupon and 30 by points, leave 120 to pay.
  const pay = { p_order: order, p_method: "cash", p_amount: 120 };
  await place.cashier.rpc("pay_order", pay).throwOnError();

  const follows = async () => {
    const [row] = await back.sql(
      `select (select points from customers where id = $1) as points, (select qty::int from stock_items where id = $2) as flour,
        (select stock_qty::int from menu_items where id = $3) as portions,
        (select count(*)::int from coupon_redemptions where coupon_id = $4) as coupon`,
      [guest, flour, place.thali, coupon],
    );
    return row;
  };
  // All 30 points were spent, so the 6 are what the payment of 120 has earned.
  expect(await follows()).toEqual({ points: 6, flour: 8, portions: 8, coupon: 1 });
  await place.refund(order, 60);
  // Half of the money takes half of the earned points with it. The spent points, the coupon and
  // the dishes stay as they are until the rest has gone back.
  expect(await follows()).toEqual({ points: 3, flour: 8, portions: 8, coupon: 1 });
  await place.refund(order, 60, { p_cancel_dishes: true });
  // With the last of the money the 30 spent points return, the other 3 earned ones go, and the
  // coupon's use is cleared. Flour and portions are back because this refund also cancels the
  // dishes.
  expect(await follows()).toEqual({ points: 30, flour: 10, portions: 10, coupon: 0 });
});

// The outermost list holds the cases and the next one the arguments of a case, so refunds is [120]
// in one run and [60, 60] in the other.
test.each([[[120]], [[60, 60]]])(
  "whoever has spent what a bill earned has it taken off the points that come back with %s",
  async (refunds) => {
    const loyalty = { min_redeem: 1, redeem_value: 1 };
    const place = await venue(`Spent ${refunds.length}`, { loyalty });
    const guest = await place.insert("customers", { name: "Asha", points: 80 });
    const payWithPoints = async (points: number, money: number) => {
      const order = await place.insert("orders", { customer_id: guest });
      await place.insert("order_items", { order_id: order, menu_item_id: place.thali, qty: 2 });
      await place.call(place.cashier, "redeem_points", { p_order: order, p_points: points });
      const pay = { p_order: order, p_method: "cash", p_amount: money };
      await place.cashier.rpc("pay_order", pay).throwOnError();
      return order;
    };
    const points = async () =>
      (await back.sql("select points from customers where id = $1", [guest]))[0]?.points;
    const bill = await payWithPoints(80, 120);
    expect(await points()).toBe(6);
    // Brings the balance to 0, so there is nothing left from which the 6 earned points could be
    // taken when the bill is refunded.
    const spent = { p_customer: guest, p_delta: -6, p_reason: "A mug" };
    await place.manager.rpc("adjust_points", spent).throwOnError();
    for (const amount of refunds) await place.refund(bill, amount);
    // The 80 come back less the 6 that were earned and spent. Two halves have to end at the same
    // balance as one refund.
    expect(await points()).toBe(74);
  },
);

test("dishes that leave the kitchen's board after their bill was paid stay in its taxes", async () => {
  const place = await venue("Two Rates");
  const wine = await place.dish("Wine", 119, {
    tax_rate_id: await place.insert("tax_rates", { name: "Drinks", rate: 19 }),
  });
  const order = await place.insert("orders", {});
  await place.insert("order_items", { order_id: order, menu_item_id: place.thali });
  await place.cashier.rpc("send_to_kitchen", { p_order: order }).throwOnError();
  await place.call(place.cashier, "set_order_items_status", {
    p_order_id: order,
    p_status: "served",
  });
  // The wine is added after the first dish was served, so when the refund comes, one dish is done
  // and the other isn't.
  await place.insert("order_items", { order_id: order, menu_item_id: wine });
  const pay = { p_order: order, p_method: "cash", p_amount: 219 };
  await place.cashier.rpc("pay_order", pay).throwOnError();
  const taxes = () => place.call(place.manager, "order_taxes", { p_order: order });
  const onPaper = await taxes();
  expect(onPaper).toEqual([
    { rate: 5, net: 95.24, tax: 4.76 },
    { rate: 19, net: 100, tax: 19 },
  ]);

  // Cancelling may take a dish off the kitchen's board, but order_taxes has to go on showing the
  // bill as it was paid. The call of books at the end is there for the comparisons it makes
  // itself.
  await place.refund(order, 19, { p_cancel_dishes: true });
  expect(await taxes()).toEqual(onPaper);
  await place.books();
});

test("what is taken off a bill after its excess went back is owed as well", async () => {
  const place = await venue("Twice too much");
  const order = await place.insert("orders", { channel: "direct_online" });
  await place.insert("order_items", { order_id: order, menu_item_id: place.thali, qty: 1 });
  const paid = { order_id: order, method: "card", amount: 150, excess: 50 };
  const payment = await place.insert("payments", paid);
  const owed = () => place.call(place.manager, "money_owed", { p_restaurant: place.id });
  const p_from_drawer = false;
  await place.call(place.manager, "return_owed_money", { p_id: payment, p_from_drawer });
  expect(await owed()).toEqual([]);
  // The dish is voided in the table itself, so the test then has the total and the excess reckoned
  // anew by hand.
  await back.sql("update order_items set status = 'void' where order_id = $1", [order]);
  await back.sql("select recalc_order($1), set_excess_aside($1)", [order]);
  // Of the 150 paid 50 went back, and the bill is now worth nothing. So another 100 is owed, not
  // the whole 150.
  expect(await owed()).toMatchObject([{ amount: 100 }]);
});

test("a dish taken off overnight is owed, and yesterday's figures stay", async () => {
  const place = await venue("Overnight");
  const order = await place.insert("orders", {});
  const dishes = [1, 2].map(() =>
    place.insert("order_items", { order_id: order, menu_item_id: place.thali, qty: 1 }),
  );
  const [p_item] = await Promise.all(dishes);
  await place.call(place.manager, "send_to_kitchen", { p_order: order });
  // 150 are paid ahead on a bill of 200, and the payment is then moved to yesterday. Voiding one
  // dish today brings the bill to 100, which makes 50 too much.
  const ahead = { p_order: order, p_method: "card", p_amount: 150 };
  await place.call(place.cashier, "pay_order", ahead);
  await back.sql(
    "update payments set created_at = created_at - interval '1 day' where order_id = $1",
    [order],
  );
  await place.call(place.manager, "void_item", { p_item, p_reason: "Sold out" });
  await place.call(place.cashier, "close_zero_balance_order", { p_order: order });
  // The window from two days to twelve hours ago holds the payment. The 50 became too much just
  // today, so yesterday has to show nothing of it.
  const beyond = await back.sql(
    "select paid_beyond($1, now() - interval '2 days', now() - interval '12 hours')::float as sum",
    [place.id],
  );
  expect(beyond).toEqual([{ sum: 0 }]);
  const owed = await place.call(place.manager, "money_owed", { p_restaurant: place.id });
  expect(owed).toMatchObject([{ amount: 50 }]);
  await place.call(place.manager, "return_owed_money", { p_id: owed[0].id, p_from_drawer: true });
  expect(await place.call(place.manager, "money_owed", { p_restaurant: place.id })).toEqual([]);
});

// Money goes back days later: from the drawer, by the bank, and by gateways that couldn't bring it.
test.each([3, 7, 11])("a day that is over keeps its figures: week %i", async (seed) => {
  // The seed fixes the whole course of a week, so a failing one can be played again.
  const random = seededRandom(seed);
  const place = await venue(`Week ${seed}`);
  // Takes the number in stock away: 60 steps with up to three portions each could need far more
  // than the ten that a venue starts with.
  await back.sql("update menu_items set stock_qty = null where id = $1", [place.thali]);
  const ask = (rpc: string, args: object) => place.call(place.manager, rpc, args);
  // Adds 2000 to the float, because the random refunds and returns also take cash from the drawer.
  const change = { p_restaurant: place.id, p_kind: "pay_in", p_amount: 2000 };
  await ask("add_cash_movement", change);
  const today = async (ago: number) => {
    const [day] = await back.sql<{ date: string }>(
      "select (restaurant_today($1) - $2::int)::text as date",
      [place.id, ago],
    );
    return { p_restaurant: place.id, p_from: day?.date, p_to: day?.date };
  };
  // Asks all the reports compared here for one day, counted back from today. incoming_money takes
  // moments instead of dates, so report_window first turns the day into its start and end.
  const booksOf = async (ago: number) => {
    const day = await today(ago);
    const [span] = await back.sql(
      "select starts as p_since, ends as p_until from report_window($1, $2, $2)",
      [place.id, day.p_from],
    );
    const { totals } = await ask("incoming_money", { p_restaurant: place.id, ...span });
    const parts: { sum: number }[] = Object.values(totals.received);
    return {
      daily: await ask("report_sales_daily", day),
      methods: (await ask("report_payments_by_method", day)) as {
        method: string;
        amount: number;
      }[],
      beyond: await ask("report_paid_beyond", day),
      taxes: await ask("report_taxes", day),
      refunds: await ask("report_refunds", day),
      dishes: await ask("report_top_items", day),
      hours: [await ask("report_sales_hourly", day), await ask("report_kitchen_hourly", day)],
      received: Math.round(parts.reduce((all, { sum }) => all + sum, 0) * 100) / 100,
    };
  };
  // The books of the days that are over, latest first: index 0 is yesterday once the night has
  // moved the data back.
  const over: Awaited<ReturnType<typeof booksOf>>[] = [];
  const bills: string[] = [];
  let lost = 0;

  for (let night = 0; night < 5; night++) {
    for (let step = 0; step < 12; step++) {
      const p_method = random.pick(["cash", "card", "upi"]);
      const what = random.pick(["sell", "late", "refund", "return", "return", "lose"]);
      const bill = random.pick(bills);
      // As long as there is no bill to work on, whatever was drawn becomes a sale.
      if (what === "sell" || !bill) {
        bills.push(await place.paidBill(random.number(1, 3), [{ p_method, p_tip: 5 }]));
      } else if (what === "late") {
        const amount = random.number(10, 50);
        // Money that arrives for a bill already paid, perhaps one of an earlier day. It is excess
        // from the first to the last cent, so it may raise what is owed but not the sales.
        await place.insert("payments", {
          order_id: bill,
          method: p_method,
          amount,
          excess: amount,
        });
      } else if (what === "refund") {
        // This may ask for more than is left. The refusal then comes back as a text that nobody
        // looks at, and the step leaves the books alone.
        await place.refund(bill, random.number(1, 90), {
          p_way: random.pick(["drawer", "owed"]),
          p_cancel_dishes: random.chance(0.5),
        });
      } else if (what === "return") {
        const owed = random.pick(await ask("money_owed", { p_restaurant: place.id })) as {
          id: string;
        };
        const p_from_drawer = random.chance(0.4);
        if (owed) await ask("return_owed_money", { p_id: owed.id, p_from_drawer });
      } else {
        // Plays a gateway that reports afterwards that it couldn't bring the money. Either a
        // refund that wasn't in cash or a payment with money returned is picked, and owe_again
        // then deals with it as lost.
        const [sent] = await back.sql(
          `select id from refunds where restaurant_id = $1 and method <> 'cash'
          union all select id from payments where restaurant_id = $1 and refunded > 0 order by id limit 1`,
          [place.id],
        );
        if (!sent) continue;
        // Touches no row if the id found is that of a payment. The entry in gateway_refunds is
        // written in both cases, as it names the id without saying which kind it is.
        await back.sql("update refunds set gateway_refund_id = 'lost' where id = $1", [sent.id]);
        await back.sql(
          "insert into gateway_refunds (owed_id, restaurant_id, gateway_refund_id) values ($1, $2, 'lost')",
          [sent.id, place.id],
        );
        await back.sql("select owe_again($1, 'lost')", [place.id]);
        lost += 1;
      }
    }

    const books = await booksOf(0);
    const [session] = await back.sql<{ id: string }>(
      "select id from cash_sessions where restaurant_id = $1 and status = 'open'",
      [place.id],
    );
    const p_session = session?.id;
    const { cash } = await ask("cash_session_report", { p_session });
    // Counting exactly what is expected closes the drawer without a difference. The report of the
    // closed session has to agree with the books taken just before.
    await ask("close_cash_session", { p_session, p_counted: cash.expected });
    const count = await ask("cash_session_report", { p_session });
    const byMethod = books.methods.map(({ method, amount }) => [method, amount]);
    const counted: [string, { amount: number }][] = Object.entries(count.payments);
    expect(Object.fromEntries(counted.map(([method, { amount }]) => [method, amount]))).toEqual(
      Object.fromEntries(byMethod),
    );
    expect(count.shifted.beyond).toBe(books.beyond);
    expect([count.refunds, count.taxes]).toEqual([books.refunds, books.taxes]);
    const paid = books.methods.reduce((all, { amount }) => all + amount, 0);
    // Money beyond the bills is received but not sold, so it comes off the payments before they
    // are compared with the gross.
    expect(paid - books.beyond).toBeCloseTo(count.sales.gross, 2);

    over.unshift(books);
    // Instead of the clock, the data moves: each night shifts these times back by one day. A table
    // or column with a time that the reports use has to be listed here, or its rows would slip out
    // of their day.
    for (const [table, ...columns] of [
      ["orders", "opened_at", "closed_at"],
      ["order_items", "sent_at", "voided_at"],
      ["payments", "created_at", "excess_returned_at"],
      ["refunds", "created_at", "returned_at"],
      ["lost_refunds", "went_at", "came_back_at"],
      ["cash_sessions", "opened_at", "closed_at"],
      ["cash_movements", "created_at"],
    ]) {
      // An array in a template is joined with commas, which is the form that set needs. A null
      // less one day stays null, so what hasn't been closed or returned remains so.
      const earlier = columns.map((column) => `${column} = ${column} - interval '1 day'`);
      await back.sql(`update ${table} set ${earlier} where restaurant_id = $1`, [place.id]);
    }
    // The days kept so far carry the dates from before the shift, so they are deleted and built
    // again from the moved rows.
    await back.sql("delete from sales_days where restaurant_id = $1", [place.id]);
    await back.sql("select keep_sales_days($1)", [place.id]);
    // Goes through all past days and not just the last, since a refund or late payment of today
    // may belong to an older bill whose day must not change. The entry at index 0 is now one day
    // ago.
    for (const [ago, then] of over.entries()) {
      const now = await booksOf(ago + 1);
      // The business date is bound to differ after the shift, so both sides get the same number in
      // its place. Everything else has to be identical.
      const undated = (books: typeof now) => ({
        ...books,
        daily: books.daily.map((row: object) => ({ ...row, business_date: ago })),
      });
      expect(undated(now), `${ago + 1} days ago`).toEqual(undated(then));
    }
    // The new day begins with the cash of the old one. It is opened after the shift, as its own
    // opening time would otherwise be moved back as well.
    await ask("open_cash_session", { p_restaurant: place.id, p_float: cash.expected });
  }
  // The money still in the house, straight from the tables: payments with tips, less refunds and
  // excess that have left. What is merely owed isn't deducted.
  const [house] = await back.sql(
    `select (select sum(amount + tip) from payments where restaurant_id = $1)
      - (select coalesce(sum(amount), 0) from refunds where restaurant_id = $1 and returned_at is not null)
      - (select coalesce(sum(excess), 0) from payments where restaurant_id = $1 and excess_returned_at is not null) as money`,
    [place.id],
  );
  // The five days together have to make that sum, so money that went out, got lost and came back
  // can't be counted twice or vanish between two days.
  expect(over.reduce((all, { received }) => all + received, 0)).toBeCloseTo(
    Number(house?.money),
    2,
  );
  // Makes sure that a lost refund has come up at all; a week without one would show nothing about
  // that case.
  expect(lost).toBeGreaterThan(0);
});
