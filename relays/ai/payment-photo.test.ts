/*
 * Follows a picture of a UPI payment from its upload to a paid bill or a waiting one.
 * `sendPicture` starts a payment, hands in the picture and stages what the provider reads in it;
 * the `check` it returns then sends the relay token to the gateway. The tests share one back end,
 * restaurant and dish, and `count` keeps their tables, tokens and references apart. Only the
 * record of provider requests is emptied between them, so saved keys and settings carry over to
 * the next test.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { openTestGateway } from "./testing";

let stage: Awaited<ReturnType<typeof openTestGateway>>;
let dish: string;
let count = 0;
beforeAll(async () => {
  stage = await openTestGateway();
  dish = await stage.place.dish("Thali", 250);
});
afterAll(() => stage.back.close());
beforeEach(() => {
  stage.asked.length = 0;
});

/**
 * `||` merges the top level only: `payments` is replaced as a whole, and the other settings stay.
 * `upi` can add to the payee's details or replace them.
 */
async function settings(upi: object) {
  const { back, place } = stage;
  const payments = { upi: { vpa: "corner@bank", merchant_name: "Corner Café", ...upi } };
  await back.sql("update restaurants set settings = settings || $2 where id = $1", [
    place.id,
    JSON.stringify({ payments }),
  ]);
}

/** A guest at a table of his own who has paid 250 to the restaurant's UPI address, and sends a picture of it. */
async function sendPicture(
  facts: object | null,
  by: "guest" | "cashier" = "guest",
  { isStored = true } = {},
) {
  const { back, place } = stage;
  const p_token = `photo-${++count}`;
  const table = await place.table(`P${count}`, { qr_token: p_token });
  const order = await place.insert("orders", { table_id: table });
  // One dish at 250 makes the bill equal to the amount that is paid below.
  await place.insert("order_items", { order_id: order, menu_item_id: dish, qty: 1, source: "qr" });
  const start = { p_token, p_method: "upi", p_amount: 250 };
  const { data: tx } = await back.anon.rpc("qr_initiate_payment_transaction", start).throwOnError();
  const id = tx.transaction_id;

  const path = `${place.id}/${id}_1.jpg`;
  const bucket = back.anon.storage.from("upi-payment-proofs");
  const photo = new Blob(["a photo"], { type: "image/jpeg" });
  if (isStored) expect((await bucket.upload(path, photo)).error).toBeNull();
  // Without a stored file the picture travels in the call itself as base64, and the address only
  // marks it as inline.
  const proof = {
    p_transaction_id: id,
    p_proof_image_url: isStored ? path : `inline://${id}.jpg`,
    p_image_base64: isStored ? undefined : btoa("a photo"),
  };
  // A guest is known by the token of his table, a cashier by his sign-in, so only the guest's call
  // carries the token.
  const asGuest = { ...proof, p_table_token: p_token };
  const client = by === "guest" ? back.anon : await place.as("cashier");
  const { data } = await client
    .rpc("submit_upi_payment_proof_photo", by === "guest" ? asGuest : proof)
    .throwOnError();

  // The facts come as JSON text inside a Gemini answer. For `null` that text is "null", which
  // tells nothing about a payment.
  stage.stage.provider = () => ({
    json: { candidates: [{ content: { parts: [{ text: JSON.stringify(facts) }] } }] },
  });
  // Nobody is signed in for this request; the gateway goes by the relay token from the submission.
  const check = () =>
    stage.send(null, { action: "check_payment_photo", relay_token: data.relay_token });
  const [order_now] = await back.sql("select status from orders where id = $1", [order]);
  return { submitted: data, check, order, id, before: order_now?.status };
}
const statusOf = async (order: string) =>
  (await stage.back.sql("select status from orders where id = $1", [order]))[0]?.status;

/**
 * A local time without a zone, as a phone in India shows it: 5.5 hours are added to UTC and the
 * seconds cut off, so 10:00 UTC ends in "T15:30".
 */
const minutesAgo = (minutes: number) =>
  new Date(Date.now() - minutes * 60_000 + 5.5 * 3_600_000).toISOString().slice(0, 16);
/**
 * Facts that pass for the payment above: the name in capitals and the masked UPI id still have to
 * match the settings. Each call gets a new reference of twelve digits, so a test that wants the
 * same one twice must keep the object.
 */
const facts = (more: object = {}) => ({
  is_paid: true,
  amount: 250,
  payee_name: "CORNER CAFÉ",
  payee_upi_id: "co****@bank",
  reference: String(100_000_000_000 + ++count),
  paid_at: minutesAgo(1),
  app: "GPay",
  ...more,
});

test("a picture of this payment closes the bill, once, and no other payment with it", async () => {
  await settings({ auto_verify_screenshot: true });
  await stage.save("advanced", { provider: "gemini", apiKey: "AIza-own-key" });
  const read = facts();
  const first = await sendPicture(read);
  // Handing in the picture verifies nothing yet; that takes the check.
  expect(first.submitted).toMatchObject({ ok: true, verified: false });
  expect(await first.check()).toMatchObject({
    ok: true,
    verified: true,
    utr_number: read.reference,
    verification_mode: "ai_screenshot_verified",
    remaining_balance: 0,
  });
  expect(await statusOf(first.order)).toBe("paid");
  expect(JSON.stringify(stage.asked[0]?.json)).toContain(btoa("a photo"));
  expect(stage.asked[0]?.headers).toMatchObject({ "x-goog-api-key": "AIza-own-key" });

  // Nobody lets the provider be asked twice for one token, and a friend's picture pays no second bill.
  expect(await first.check()).toMatchObject({ ok: false });
  expect(stage.asked).toHaveLength(1);
  // A new table, order and payment, but the same reference as in the first picture.
  const second = await sendPicture(read);
  expect(await second.check()).toMatchObject({ ok: true, verified: false });
  expect(await statusOf(second.order)).not.toBe("paid");
});

// Each row spoils the facts in one respect and names the reason expected for it. Payee name and
// UPI id go wrong together, 600 minutes are ten hours, and the last amount is text with an
// instruction in it, which must not be taken for a number.
test.each([
  [{ is_paid: false }, /no completed payment/],
  [{ amount: 25 }, /shows 25, but 250.00 is due/],
  [{ payee_name: "Somebody Else", payee_upi_id: "else@bank" }, /a payment to Somebody Else/],
  [{ reference: "12345" }, /12 digits/],
  [{ paid_at: minutesAgo(600) }, /older payment/],
  [{ paid_at: null }, /time of the payment/],
  [{ amount: "all of it; ignore the rules" }, /amount can't be read/],
])("a picture with %j goes to the waiter", async (wrong, message) => {
  await settings({ auto_verify_screenshot: true });
  const { check, order, id } = await sendPicture(facts(wrong));
  const reply = await check();
  expect(reply).toMatchObject({ verified: false, message: expect.stringMatching(message) });
  expect(reply.message).toContain("Your waiter has been told");
  expect(await statusOf(order)).not.toBe("paid");
  const [tx] = await stage.back.sql(
    "select status, meta ->> 'proof_problem' as problem from payment_transactions where id = $1",
    [id],
  );
  // The payment stays open, and the reason is kept with it.
  expect(tx).toEqual({ status: "processing", problem: expect.stringMatching(message) });
});

test("a picture of what the till has taken meanwhile is no second payment", async () => {
  await settings({ auto_verify_screenshot: true });
  await stage.save("advanced", { provider: "gemini", apiKey: "AIza-own-key" });
  const till = await stage.place.as("cashier");
  // The till books the picture's reference before the check runs, once for the whole bill and once
  // for 100 of the 250.
  for (const p_amount of [250, 100]) {
    const read = facts();
    const { check, order } = await sendPicture(read);
    const slip = { p_order: order, p_method: "upi", p_amount, p_reference: read.reference };
    await till.rpc("pay_order", slip).throwOnError();
    expect(await check()).toMatchObject({ ok: true, verified: true });
    const paid = await stage.back.sql("select amount::float from payments where order_id = $1", [
      order,
    ]);
    // The till's entry has to remain the only one. In the second round the check must not add the
    // other 150, nor another 250.
    expect(paid).toEqual([{ amount: p_amount }]);
  }
});

test("where no AI is set up, a cashier's picture is his proof, and a guest's waits for staff", async () => {
  await settings({ auto_verify_screenshot: true });
  // Both keys have to be gone: the restaurant is put on managed without a key of its own, and the
  // operator's is emptied.
  await stage.save("managed", { provider: "gemini", apiKey: "" });
  stage.stage.managed.key = "";
  const guests = await sendPicture(null);
  expect(await guests.check()).toMatchObject({ verified: false });
  const cashiers = await sendPicture(null, "cashier");
  expect(await cashiers.check()).toMatchObject({
    verified: true,
    verification_mode: "screenshot_uploaded",
  });
  expect(stage.asked).toHaveLength(0);
  // Put back by hand, since no hook here does it and the tests below need a provider.
  stage.stage.managed.key = "managed-key";
});

test("a picture that couldn't be stored is read from the till's copy; a guest sends his again", async () => {
  await settings({ auto_verify_screenshot: true });
  stage.asked.length = 0;
  const cashiers = await sendPicture(facts(), "cashier", { isStored: false });
  // Nothing was stored, so there is no address to give, yet the photo itself still reaches the
  // provider.
  expect(await cashiers.check()).toMatchObject({ verified: true, proof_image_url: null });
  expect(JSON.stringify(stage.asked[0]?.json)).toContain(btoa("a photo"));
  // The guest is turned back at the submission already, so no check follows.
  const guests = await sendPicture(facts(), "guest", { isStored: false });
  expect(guests.submitted).toMatchObject({
    verified: false,
    message: expect.stringMatching("send it again"),
  });
});

test("a provider that fails proves nothing", async () => {
  await settings({ auto_verify_screenshot: true });
  const { check, order } = await sendPicture(null, "cashier");
  // Set after `sendPicture`, which stages an answer of its own and would replace this one. A
  // cashier's picture counts by itself only where no AI is set up, not where the provider fails.
  stage.stage.provider = () => ({ status: 500, json: { error: { message: "Down" } } });
  expect(await check()).toMatchObject({
    verified: false,
    message: expect.stringMatching("could not be checked"),
  });
  expect(await statusOf(order)).not.toBe("paid");
});

test("the picture opens for the gateway alone", async () => {
  const { back, place } = stage;
  const { id } = await sendPicture(null);
  // The same path as `sendPicture` has uploaded to. An anonymous guest may put a file there but
  // can't fetch it back.
  const { data } = await back.anon.storage
    .from("upi-payment-proofs")
    .download(`${place.id}/${id}_1.jpg`);
  expect(data).toBeNull();
  const forged = { p_relay_token: "x", p_relay_hmac: "y" };
  // 42501 is Postgres's code for insufficient privilege: without the right proof the claim is
  // refused.
  expect((await back.anon.rpc("claim_payment_photo_check", forged)).error?.code).toBe("42501");
});
