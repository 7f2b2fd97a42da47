/*
 * Checks how a voucher typed at the till becomes a discount on a bill. Calls to the partner end in
 * a function of the test, which records the request and returns whatever answer the test has set.
 * Before each test the record, the answer, the restaurant and the order are made anew, so nothing
 * redeemed in one test counts in another. The tests then compare the reply to the cashier, the
 * total in the database and the requests that went out.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import type { OutsideAnswer, OutsideRequest } from "../backend/outside";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let order: string;
let soup: string;
let asked: OutsideRequest[];
let answer: () => OutsideAnswer;
let count = 0;

beforeAll(async () => {
  // Both variables are read at the time of the call. That is why a test can change the answer
  // after the backend has been opened.
  const outside = async (request: OutsideRequest) => {
    asked.push(request);
    return answer();
  };
  back = await openTestBackend({ outside });
});
afterAll(() => back.close());

/**
 * Without an address there is nobody to ask, and each test starts this way until it sets one.
 */
const magicpin = { enabled: true, voucher_redemption_enabled: true, merchant_id: "M1" };
const withAddress = { ...magicpin, voucher_verify_url: "https://partner.test/vouchers" };
beforeEach(async () => {
  asked = [];
  answer = () => ({ status: 200, body: '{"valid": true, "amount": 50}' });
  place = await sampleRestaurant(back, `Voucher ${++count}`, { aggregators: { magicpin } });
  // The dish has to exist before the order, because newOrder reads both the place and the soup
  // from the shared variables.
  soup = await place.dish("Soup", 120);
  order = await newOrder();
});

async function newOrder() {
  const id = await place.insert("orders", {});
  await place.insert("order_items", { order_id: id, menu_item_id: soup, qty: 1 });
  return id;
}
/**
 * The merge works on the top level only, so the whole aggregators entry is replaced. Callers
 * therefore pass the full Magicpin settings, not just the one they change.
 */
const set = (settings: object) =>
  back.sql("update restaurants set settings = settings || $1 where id = $2", [
    JSON.stringify({ aggregators: { magicpin: settings } }),
    place.id,
  ]);
/**
 * The default order is read at each call, so it is the current test's. A refused voucher comes
 * back as valid false with a message; an error from the database itself would throw.
 */
async function redeem(p_voucher_code: string, p_order_id = order) {
  const args = { p_restaurant_id: place.id, p_order_id, p_voucher_code };
  const till = await place.as("cashier");
  const { data } = await till.rpc("redeem_magicpin_voucher", args).throwOnError();
  return data as { valid: boolean; discount_value?: number; message: string };
}
async function total(id = order) {
  const [bill] = await back.sql("select total::float8 as total from orders where id = $1", [id]);
  return bill?.total;
}

test("the partner is asked, and a lost answer redeems nothing twice", async () => {
  await set(withAddress);
  // No answer arrives, so it is not known whether the partner has redeemed the voucher. The
  // cashier is told to book it as a payment instead.
  answer = () => ({ status: 0, error: "timeout" });
  expect((await redeem("fest50")).message).toContain("Take the voucher as a Magicpin payment");
  answer = () => ({ status: 200, body: '{"valid": true, "amount": 50, "currency": "INR"}' });
  const before = await total();
  expect(await redeem("FEST50")).toMatchObject({ valid: true, discount_value: 50 });
  expect(await total()).toBe(Number(before) - 50);
  const sent = asked.map(({ body }) => JSON.parse(body ?? ""));
  expect(sent[0]).toMatchObject({ voucher_code: "FEST50", merchant_id: "M1" });
  // The second try carries the same reference as the lost one, by which the partner can tell that
  // it is the same redemption. The code was typed in small letters the first time and was still
  // sent in capitals.
  expect(sent[1].reference).toBe(sent[0].reference);

  const second = await newOrder();
  await redeem("FEST50", second);
  // The same code on another bill is a new redemption and needs a new reference.
  expect(JSON.parse(asked.at(-1)?.body ?? "").reference).not.toBe(sent[0].reference);
  expect((await redeem("OTHER", second)).message).toBe("This bill has a voucher already");
});

// Answers that are cut short, of the wrong type, without a usable amount, in another currency or
// with a server error. The last row says no quite clearly, but with status 502 it is not taken as
// the partner's decision.
test.each([
  [{ status: 200, body: '{"valid": true, "amo' }],
  [{ status: 200, body: "<html>OK</html>" }],
  [{ status: 200, body: '{"valid": true}' }],
  [{ status: 200, body: '{"valid": "true", "amount": 50}' }],
  [{ status: 200, body: '{"valid": true, "amount": -50}' }],
  [{ status: 200, body: '{"valid": true, "amount": 0}' }],
  [{ status: 200, body: '{"valid": true, "amount": 50, "currency": "USD"}' }],
  [{ status: 200, body: '[{"valid": true, "amount": 50}]' }],
  [{ status: 500, body: '{"valid": true, "amount": 50}' }],
  [{ status: 502, body: '{"valid": false}' }],
])("%j takes nothing off", async (sent) => {
  await set(withAddress);
  answer = () => sent;
  const before = await total();
  const { valid, message } = await redeem("FEST50");
  expect([valid, message]).toEqual([false, expect.stringContaining("as a Magicpin payment")]);
  expect(await total()).toBe(before);
});

test("a voucher takes off what is due at most, and a clear no is passed on", async () => {
  await set(withAddress);
  // Here the refusal comes with status 404 and a readable body, and the partner's own words reach
  // the cashier.
  answer = () => ({ status: 404, body: '{"valid": false, "message": "Redeemed yesterday"}' });
  expect(await redeem("FEST50")).toEqual({ valid: false, message: "Redeemed yesterday" });
  // An amount written as text is accepted. It is more than the bill, so the discount stops at what
  // was due and the total becomes 0, not negative.
  answer = () => ({ status: 200, body: '{"valid": true, "amount": "5000.00"}' });
  const before = await total();
  expect(await redeem("FEST50")).toMatchObject({ valid: true, discount_value: before });
  expect(await total()).toBe(0);
});

test("without an address, a booking's voucher counts once, and so do the restaurant's coupons", async () => {
  expect((await redeem("DINE30")).message).toContain("as a Magicpin payment");
  await set({ ...magicpin, dining_enabled: true });
  await back.sql(
    `select take_partner_booking($1, 'magicpin', '{"reference": "B1", "voucher": "Dine30", "voucher_amount": 30}')`,
    [place.id],
  );
  // The booking brought the voucher in mixed capitals and it is still found. Before the booking
  // was stored, the same code was refused.
  expect(await redeem("DINE30")).toMatchObject({ valid: true, discount_value: 30 });
  const second = await newOrder();
  expect((await redeem("DINE30", second)).message).toBe("This voucher was used already");

  await place.insert("coupons", { code: "HAPPY", kind: "fixed", value: 20 });
  const before = Number(await total(second));
  // A coupon of the restaurant goes through the same call, again whatever the capitals.
  expect(await redeem("happy", second)).toMatchObject({ valid: true, discount_value: 20 });
  expect(await total(second)).toBe(before - 20);
  // Bookings and coupons are settled in the database, so the partner has received no request up to
  // here.
  expect(asked).toEqual([]);
  // Now there is an address but redemption is switched off. The voucher is refused and still no
  // request goes out.
  await set({ ...withAddress, voucher_redemption_enabled: false });
  expect((await redeem("FEST50", await newOrder())).valid).toBe(false);
  expect(asked).toEqual([]);
});
