/*
 * Drives an auction market through its client API as various signed-in people and checks which
 * rules the database enforces on listings, bids, fees, payments and the board. Most tests follow
 * one path: offer something, bid, move its end to now, then close or pay, after which an admin
 * confirms or rejects the claimed payment. Direct SQL stands in for passing time and reads the
 * books that the API doesn't return. One backend serves the whole run and rows pile up in it, so
 * checks look up their own listing by id, title or search word. Order matters in places: the first
 * test expects the table of transactions to hold its own payment and nothing else.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let corner: Awaited<ReturnType<typeof sampleRestaurant>>;
/**
 * The base of the offers below. Amounts are hundredths of the currency, so 50_000 is ₹500.00. For
 * an auction the price is also the starting price and the first current bid, from which the
 * smallest allowed bid is reckoned.
 */
const OVEN = {
  title: "Combi oven",
  listing_type: "auction",
  price_cents: 50_000,
  duration_days: 3,
};

// Both rows at the end are preconditions of later tests: the admin role for confirming, rejecting
// and moderating, and the fee of 9900 that the first test expects on its listing. They are written
// by SQL once the backend is open and its sample restaurant exists.
beforeAll(async () => {
  back = await openTestBackend();
  corner = await sampleRestaurant(back);
  const admin = await back.userId("admin");
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [admin]);
  await back.sql("insert into marketplace_settings (listing_fee_auction_cents) values (9900)");
});
afterAll(() => back.close());

/**
 * The overrides are spread last, so a test can replace any column, even the seller. Nothing is
 * thrown on refusal: callers read either the error or the data, and the data is the row as stored,
 * with whatever the server changed in it.
 */
async function offer(more: Record<string, unknown> = {}, seller = "seller") {
  const client = await back.as(seller);
  const row = { ...OVEN, seller_id: await back.userId(seller), ...more };
  return client.from("marketplace_listings").insert(row).select().single();
}
/**
 * Gives undefined for an accepted bid and the refusal's text otherwise, so one call can be
 * compared with either. The name "visitor" picks the client that isn't signed in.
 */
async function bid(who: string, p_listing_id: string, p_bid_amount_cents: number) {
  const client = who === "visitor" ? back.anon : await back.as(who);
  const { error } = await client.rpc("place_marketplace_bid", { p_listing_id, p_bid_amount_cents });
  return error?.message;
}
/**
 * Moves only the auction's end and leaves expires_at alone. A later statement has a later now(),
 * so the next call finds the auction over without any waiting.
 */
const end = (id: string) =>
  back.sql("update marketplace_listings set auction_ends_at = now() where id = $1", [id]);
const close = async (who: string, p_listing_id: string) =>
  (await back.as(who)).rpc("close_marketplace_auction", { p_listing_id });
/**
 * Counts the rows this person may read: 1 if the listing is visible to him, 0 if it is hidden. A
 * hidden row is no error, merely an empty answer.
 */
const seenBy = async (who: string, id: string) =>
  (await (await back.as(who)).from("marketplace_listings").select("id").eq("id", id)).data?.length;
/**
 * Sends a gross amount of 1 on purpose or not, the tests expect 9900 or 100_000 in the books
 * afterwards: what is owed comes from the listing and its bids, not from the payer's figure.
 */
const pay = async (who: string, p_reference_id: string, p_type = "auction_settlement") =>
  (await back.as(who)).rpc("record_participant_payment", {
    p_type,
    p_reference_id,
    p_provider: "upi",
    p_gross_cents: 1,
    p_platform_fee_cents: 0,
    p_gateway_reference: "",
    p_metadata: {},
  });

test("a seller describes, and the server sets fee, dates and bids", async () => {
  // Apart from the reserve, these values belong to the server. The insert isn't refused for
  // carrying them; they are overwritten, which the stored row shows.
  const { data } = await offer({
    reserve_price_cents: 60_000,
    listing_fee_cents: 0,
    listing_fee_paid: true,
    is_payment_checked: false,
    current_bid_cents: 9_000_000,
    bid_count: 40,
    highest_bidder_name: "The Ritz",
    restaurant_name: "The Ritz",
    auction_ends_at: "2040-01-01",
    status: "sold",
  });
  // The reserve of 60_000 was accepted, yet the row says null and "hidden": bidders can learn that
  // there may be a reserve, but not how high it is. The next test finds the price itself in
  // marketplace_reserves.
  expect(data).toMatchObject({
    status: "active",
    starting_price_cents: 50_000,
    current_bid_cents: 50_000,
    bid_count: 0,
    highest_bidder_name: null,
    restaurant_name: "seller",
    listing_fee_cents: 9900,
    listing_fee_paid: false,
    is_payment_checked: true,
    reserve_price_cents: null,
    reserve_state: "hidden",
  });
  expect(data.auction_ends_at).toBe(data.expires_at);
  // One hundredth below the starting price of 50_000 is already too low for a reserve.
  expect((await offer({ reserve_price_cents: 49_999 })).error?.message).toBe(
    "Reserve price cannot be less than starting price",
  );
  expect((await offer({ duration_days: 14 })).error).not.toBeNull();
  expect((await offer({ restaurant_id: corner.id })).error?.message).toBe(
    "This restaurant does not exist",
  );
  expect((await offer({}, "waiter-corner")).error).not.toBeNull();

  // Paying the same fee again must answer with the first transaction's number instead of booking a
  // second one, and somebody else can't pay it. The ledger query has no filter, so this has to
  // stay the first test that records a payment.
  const fee = await pay("seller", data.id, "listing_fee_auction");
  const again = await pay("seller", data.id, "listing_fee_auction");
  expect(again.data.transaction_no).toBe(fee.data.transaction_no);
  expect((await pay("anna", data.id, "listing_fee_auction")).error).not.toBeNull();
  const ledger = await back.sql("select gross_amount_cents::int from marketplace_transactions");
  expect(ledger).toEqual([{ gross_amount_cents: 9900 }]);
});

// Upserting with ignoreDuplicates skips a row whose id exists, without an error. In Postgres a
// before-insert trigger still runs for such a skipped row, so a reserve stored at that moment
// could be slipped in or replaced. Hence the look into the table afterwards: the first listing
// keeps 60_000, the second still has none.
test("a reserve comes with its listing, and nobody sets another", async () => {
  const listings = [await offer({ reserve_price_cents: 60_000 }), await offer()];
  for (const who of ["rival", "seller"]) {
    const seller_id = await back.userId(who);
    const copies = listings.map(({ data }) => ({
      ...OVEN,
      id: data.id,
      seller_id,
      reserve_price_cents: 9_000_000,
    }));
    const rows = (await back.as(who)).from("marketplace_listings");
    await rows.upsert(copies, { ignoreDuplicates: true }).throwOnError();
  }
  const kept = await back.sql(
    "select price_cents::int from marketplace_reserves where listing_id = any ($1)",
    [listings.map(({ data }) => data.id)],
  );
  expect(kept).toEqual([{ price_cents: 60_000 }]);
});

test("each bid is a step above the last, and who may not bid reads why", async () => {
  const { data } = await offer({ restaurant_id: null });
  expect(await bid("visitor", data.id, 60_000)).toBe("Please sign in to place a bid");
  expect(await bid("seller", data.id, 60_000)).toBe("You can't bid on what you sell yourself");
  // The step is 5 % of the current bid: 50_000 + 2_500 = 52_500, so 52_499 is one too few. After
  // that bid the next one needs 52_500 + 2_625 = 55_125, which is the ₹551.25 asked of bela below.
  expect(await bid("anna", data.id, 52_499)).toBe("Bid must be at least ₹525.00");
  expect(await bid("anna", data.id, 52_500)).toBeUndefined();
  // The highest bidder sends the same bid again, as after a lost answer. It succeeds although it
  // is below the next step, and it adds no second row, as the count at the end shows.
  expect(await bid("anna", data.id, 52_500)).toBeUndefined();
  expect(await bid("bela", data.id, 52_500)).toBe("Bid must be at least ₹551.25");
  // An amount whose step isn't whole: 5 % of 2010 is 100.5, which makes 2110.5. The minimum is
  // rounded up to 2111, so 2110 is refused.
  await back.sql("update marketplace_listings set current_bid_cents = 2010 where id = $1", [
    data.id,
  ]);
  expect(await bid("bela", data.id, 2110)).toBe("Bid must be at least ₹21.11");
  await end(data.id);
  expect(await bid("bela", data.id, 90_000)).toBe("This auction has ended");
  const { data: bids } = await back.anon
    .from("marketplace_bids")
    .select()
    .eq("listing_id", data.id);
  expect(bids).toHaveLength(1);
});

// The fee is 5 % of the winning 100_000, so 5000. In the third case the seller settles his invoice
// himself before the payment is confirmed, so nothing is held back from the sale: the fee in its
// transaction is 0 and the net is the full 100_000.
test.each([
  { name: "the winner pays first", steps: ["pay", "close"], fee: 5000 },
  { name: "the auction is closed first", steps: ["close", "pay"], fee: 5000 },
  { name: "its seller pays it himself", steps: ["pay", "close"], isPaidBySeller: true, fee: 0 },
])("the fee for a sale is taken once: $name", async ({ steps, isPaidBySeller, fee }) => {
  const { data } = await offer({ reserve_price_cents: 90_000 });
  await bid("anna", data.id, 60_000);
  await bid("bela", data.id, 100_000);
  // Before the end neither closing nor paying works, whoever asks. After it, paying is for the
  // highest bidder, and bela, who isn't the seller, is told that the listing doesn't exist when
  // she tries to close it.
  expect((await close("seller", data.id)).error?.message).toBe("This auction hasn't ended yet");
  expect((await pay("bela", data.id)).error?.message).toBe("This auction hasn't ended yet");
  await end(data.id);
  expect((await pay("anna", data.id)).error?.message).toBe("Somebody else won this auction");
  expect((await close("bela", data.id)).error?.message).toBe("This listing does not exist");
  // The steps run twice over, for example pay, close, pay, close. Repeats must succeed with the
  // same outcome, and the books below must still show a single payment.
  for (const step of [...steps, ...steps]) {
    const { data: answer, error } = await (step === "pay"
      ? pay("bela", data.id)
      : close("seller", data.id));
    expect(error).toBeNull();
    if (step === "close") {
      expect(answer).toMatchObject({ outcome: "sold", winner_name: "bela", fee_cents: 5000 });
      // Who won finds it where he can pay for it; for all others it is gone.
      expect(await seenBy("bela", data.id)).toBe(1);
      expect(await seenBy("anna", data.id)).toBe(0);
    }
  }
  // The join pairs payments with invoices, so a second row of either kind would raise the count
  // and the sums above what is expected. The min() calls merely pick the one id and status out of
  // an aggregate. Without a match there is still one row, with a count of 0 and nulls.
  const books = async () => {
    const [found] = await back.sql<{ payment: string; invoice: string }>(
      `select min(t.id::text) as payment, count(*)::int as payments, sum(gross_amount_cents)::int as gross,
        sum(platform_fee_cents)::int as fee, sum(seller_net_cents)::int as net, min(i.id::text) as invoice, min(i.status) as status,
        (select is_payment_checked from marketplace_listings where id::text = $1) as is_checked
      from marketplace_transactions t join platform_invoices i on i.metadata ->> 'listing_id' = $1
      where t.reference_id = $1 and t.transaction_type = 'auction_settlement'`,
      [data.id],
    );
    return found;
  };
  // So far there is only the winner's word.
  const said = await books();
  expect(said).toMatchObject({ payments: 1, status: "issued", is_checked: false });
  // This has to come before the confirmation, since confirming is what settles the invoice
  // otherwise: it turns from "issued" into "recorded_paid" in all three cases, but the fee is
  // taken from the sale only if the seller hasn't paid it.
  if (isPaidBySeller) {
    const own = { p_invoice_id: said?.invoice };
    await (await back.as("seller")).rpc("seller_pay_invoice", own).throwOnError();
  }
  const found = { p_source: "market_transaction", p_id: said?.payment };
  await (await back.as("admin")).rpc("platform_confirm_incoming_payment", found).throwOnError();
  expect(await books()).toMatchObject({
    payments: 1,
    gross: 100_000,
    fee,
    net: 100_000 - fee,
    status: "recorded_paid",
    is_checked: true,
  });
});

test.each([
  { name: "with a number that no bank knows", isTyped: true },
  { name: "by his word alone", isTyped: false },
])("a winner who has paid $name pays again", async ({ isTyped }) => {
  // Paying by number needs these settings to be enabled. The row is removed again at the end of
  // the test, because the open-invoice test after it calls seller_pay_invoice without them.
  await back.sql(
    "insert into platform_manual_upi (enabled, vpa) values (true, 'market@bank') on conflict do nothing",
  );
  const call = async (who: string, name: string, args: object) =>
    (await (await back.as(who)).rpc(name, args).throwOnError()).data;
  const { data } = await offer();
  await bid("bela", data.id, 100_000);
  await end(data.id);
  // Both ways of paying return the claim in the form that confirming and rejecting take: a source
  // and an id. Here it is the request; for payment by word it is the transaction. The number is
  // answered with "confirmed", yet the listing stays unchecked until an operator decides.
  const payByNumber = async (p_utr_number: string) => {
    const asked = { p_kind: "auction_settlement", p_payload: { listing_id: data.id } };
    const { request_id } = await call("bela", "create_manual_upi_payment_request", asked);
    const typed = { p_request_id: request_id, p_utr_number };
    expect(await call("bela", "verify_manual_upi_payment_request", typed)).toMatchObject({
      status: "confirmed",
    });
    return { p_source: "manual_request", p_id: request_id };
  };
  const payByWord = async () => {
    expect((await pay("bela", data.id)).error).toBeNull();
    const [noted] = await back.sql(
      "select id from marketplace_transactions where reference_id = $1",
      [data.id],
    );
    return { p_source: "market_transaction", p_id: noted?.id };
  };
  const books = async () =>
    (
      await back.sql(
        `select (paid_at is not null) as is_paid, is_payment_checked as is_checked, (
            select count(*)::int from marketplace_transactions where reference_id = l.id::text) as payments,
          (select status from platform_invoices where metadata ->> 'listing_id' = l.id::text) as fee
        from marketplace_listings l where id = $1`,
        [data.id],
      )
    )[0];

  const said = isTyped ? await payByNumber("123456789012") : await payByWord();
  await close("seller", data.id);
  expect(await books()).toEqual({ is_paid: true, is_checked: false, payments: 1, fee: "issued" });
  const rejection = { ...said, p_reason: "Nothing came" };
  await expect(call("seller", "platform_reject_incoming_payment", rejection)).rejects.toThrow();
  // Twice, as after a lost answer.
  for (const _ of [1, 2]) await call("admin", "platform_reject_incoming_payment", rejection);
  // A rejection undoes the payment altogether: paid_at is empty again and the transaction is gone.
  // is_checked returns to true because no claim is waiting any more, not because money came. The
  // seller's fee stays open, as the sale itself still stands.
  expect(await books()).toEqual({ is_paid: false, is_checked: true, payments: 0, fee: "issued" });

  // The two cases run against the same database, so each gets a number of its own here.
  const found = await payByNumber(isTyped ? "432618904001" : "432618904002");
  // The second tap comes late.
  await call("admin", "platform_reject_incoming_payment", rejection);
  // The late rejection names the old claim and must leave the new payment alone, or there would be
  // nothing left to confirm. Once confirmed, a payment can't be rejected any more, and the
  // seller's fee counts as paid along with it.
  await call("admin", "platform_confirm_incoming_payment", found);
  await expect(call("admin", "platform_reject_incoming_payment", found)).rejects.toThrow(
    "was decided about meanwhile",
  );
  expect(await books()).toEqual({
    is_paid: true,
    is_checked: true,
    payments: 1,
    fee: "recorded_paid",
  });
  await back.sql("delete from platform_manual_upi");
});

test("a fee that wasn't paid at once is an open invoice, and paid once", async () => {
  const { data } = await offer();
  const seller = await back.as("seller");
  const admin = await back.as("admin");
  // The invoice's id is set apart from its other columns, so that the same expected value fits
  // before and after a payment. An invoice for a listing fee is found by reference_id in its
  // metadata, whereas the one for a sale is found by listing_id.
  const state = async () => {
    const invoices = admin.from("platform_invoices").select("id, status, is_payment_checked");
    const { data: found } = await invoices.eq("metadata->>reference_id", data.id);
    const [listing] = await back.sql(
      "select listing_fee_paid from marketplace_listings where id = $1",
      [data.id],
    );
    return { ...listing, invoices: found?.map(({ id, ...rest }) => rest), id: found?.[0]?.id };
  };
  // is_payment_checked is true even though nothing was paid: it turns false only while a claimed
  // payment waits for an operator. Rejecting the claim must lead back to exactly this state.
  const owed = {
    listing_fee_paid: false,
    invoices: [{ status: "issued", is_payment_checked: true }],
  };
  const posted = await state();
  expect(posted).toMatchObject(owed);
  await seller.rpc("seller_pay_invoice", { p_invoice_id: posted.id }).throwOnError();
  // The seller's word: it isn't income yet, and an operator can take it back.
  expect(await state()).toMatchObject({
    listing_fee_paid: true,
    invoices: [{ status: "recorded_paid", is_payment_checked: false }],
  });
  // The fee was just paid through its invoice. Paying it through the listing as well is accepted,
  // but books nothing more: the list below holds a single transaction.
  expect((await pay("seller", data.id, "listing_fee_auction")).error).toBeNull();
  const noted = async () => {
    const rows = admin.from("marketplace_transactions").select("id, transaction_type");
    return (await rows.eq("reference_id", data.id)).data ?? [];
  };
  const [payment, ...more] = await noted();
  expect([payment?.transaction_type, more]).toEqual(["listing_fee_auction", []]);
  const claim = { p_source: "market_transaction", p_id: payment?.id };
  await admin.rpc("platform_reject_incoming_payment", claim).throwOnError();
  expect(await state()).toMatchObject(owed);
  expect(await noted()).toEqual([]);
  // An operator waives it.
  await admin
    .from("platform_invoices")
    .update({ status: "void" })
    .eq("id", posted.id)
    .throwOnError();
  expect(await state()).toMatchObject({ listing_fee_paid: true });
});

test("a joke bid is refused, and a sale without a payment costs its seller nothing", async () => {
  const { data } = await offer({ price_cents: 1_000_000 });
  // The limit here is 5_000_000, five times the starting price. Joker may bid exactly that, but
  // can't raise his own bid past it. Once another person bids, more is possible: anna gets
  // 6_000_000 through.
  expect(await bid("joker", data.id, 100_000_000_000)).toBe(
    "Check the amount: for now, nobody can bid more than ₹50,000.00",
  );
  expect(await bid("joker", data.id, 5_000_000)).toBeUndefined();
  // Nor step by step, alone.
  expect(await bid("joker", data.id, 6_000_000)).toMatch(/nobody can bid more than ₹50,000.00/);
  expect(await bid("anna", data.id, 6_000_000)).toBeUndefined();
  // For a cheap item the limit isn't just five times the price: at a start of 100 that would be
  // 500, yet 400_000 is accepted.
  const cheap = (await offer({ price_cents: 100 })).data;
  expect(await bid("anna", cheap.id, 400_000)).toBeUndefined();

  await end(data.id);
  expect((await close("seller", data.id)).data).toMatchObject({
    outcome: "sold",
    fee_cents: 300_000,
  });
  const admin = await back.as("admin");
  // Closing a sold listing by moderation calls its sale off. The seller may not do it, and while a
  // payment is claimed the operator can't either: he has to reject that claim first, or a buyer's
  // money might be left without a sale.
  const lapse = (who = admin) =>
    who.rpc("moderate_marketplace_listing", { p_listing_id: data.id, p_status: "closed" });
  expect((await lapse(await back.as("seller"))).error).not.toBeNull();
  expect((await pay("anna", data.id)).error).toBeNull();
  expect((await lapse()).error?.message).toMatch(/Reject that payment first/);
  const [said] = await back.sql(
    "select id from marketplace_transactions where reference_id = $1 and transaction_type = 'auction_settlement'",
    [data.id],
  );
  const claim = { p_source: "market_transaction", p_id: said?.id };
  await admin.rpc("platform_reject_incoming_payment", claim).throwOnError();
  const payee = { p_enabled: true, p_vpa: "platform@bank", p_merchant_name: "Market" };
  await admin.rpc("platform_save_manual_upi_settings", payee).throwOnError();
  const anna = await back.as("anna");
  // Anna opens this request while the sale still stands, and it is confirmed only after the sale
  // was called off. The confirmation must fail then, and the seller's fee of 300_000, 5 % of
  // 6_000_000, is void.
  const late = { p_kind: "auction_settlement", p_payload: { listing_id: data.id } };
  const { request_id } = (await anna.rpc("create_manual_upi_payment_request", late).throwOnError())
    .data;
  await lapse().throwOnError();
  // The oven may be somebody else's by now.
  const found = { p_source: "manual_request", p_id: request_id };
  expect((await admin.rpc("platform_confirm_incoming_payment", found)).error?.message).toBe(
    "The sale of Combi oven was called off: this money belongs to its payer",
  );
  const fees = await back.sql(
    "select status from platform_invoices where metadata ->> 'listing_id' = $1",
    [data.id],
  );
  expect(fees).toEqual([{ status: "void" }]);
  expect((await pay("anna", data.id)).error?.message).toBe("This item is no longer on sale");
});

test.each([
  { name: "was found", isFound: true },
  { name: "is still looked for", isFound: false },
])("a seller whose fee $name gets it back when the winner never pays", async ({ isFound }) => {
  const { data } = await offer({ title: "Grill" });
  await bid("anna", data.id, 100_000);
  await end(data.id);
  await close("seller", data.id);
  const admin = await back.as("admin");
  const [fee] = await back.sql(
    "select id from platform_invoices where metadata ->> 'listing_id' = $1",
    [data.id],
  );
  // The row was left enabled by the test before. It is switched off just for the seller's payment
  // of his invoice and on again right after it, so the order of these three steps matters.
  await back.sql("update platform_manual_upi set enabled = false");
  const seller = await back.as("seller");
  await seller.rpc("seller_pay_invoice", { p_invoice_id: fee?.id }).throwOnError();
  await back.sql("update platform_manual_upi set enabled = true");
  const [paid] = await back.sql(
    "select t.id from marketplace_transactions t join platform_invoices i on i.transaction_id = t.id where i.id = $1",
    [fee?.id],
  );
  const money = { p_source: "market_transaction", p_id: paid?.id };
  const confirm = () => admin.rpc("platform_confirm_incoming_payment", money);
  // Two orders with one result. If the fee was confirmed first, calling the sale off turns it into
  // a debt to the seller by itself. If it was still unchecked, confirming afterwards gives PT409,
  // and the operator has to record the debt with platform_owe_back_payment.
  if (isFound) await confirm().throwOnError();
  const off = { p_listing_id: data.id, p_status: "closed" };
  await admin.rpc("moderate_marketplace_listing", off).throwOnError();
  if (!isFound) {
    expect((await confirm()).error).toMatchObject({ code: "PT409" });
    await admin.rpc("platform_owe_back_payment", money).throwOnError();
  }
  // The debt is a payment request under the same id as the former transaction, which is why $2 is
  // looked up in both tables. Expected are 5000 owed, 5 % of the 100_000 bid, not yet returned,
  // and no transaction left that would count as income.
  const books = await back.sql(
    `select i.status, r.amount_cents::int as owed, r.returned_at,
      (select count(*)::int from marketplace_transactions where id = $2) as income
    from platform_invoices i, manual_upi_payment_requests r where i.id = $1 and r.id = $2 and r.owed_back_at is not null`,
    [fee?.id, paid?.id],
  );
  expect(books).toEqual([{ status: "void", owed: 5000, returned_at: null, income: 0 }]);
});

test("seller and winner learn how to reach each other once the payment is recorded", async () => {
  const { data } = await offer({ contact_phone: "+91 98", title: "Mixer" });
  await bid("anna", data.id, 60_000);
  await end(data.id);
  // Filtered by title, since anna and the seller have other sales from earlier tests in the same
  // database.
  const handovers = async (who: string) =>
    (await (await back.as(who)).rpc("my_auction_handovers").throwOnError()).data.filter(
      ({ title }: { title: string }) => title === "Mixer",
    );
  expect(await handovers("anna")).toEqual([]);
  // The phones come from different places: the winner's from her profile, the seller's from the
  // listing's contact_phone. Both sides get them as soon as the payment is recorded, while
  // is_payment_checked is still false.
  await back.sql("update profiles set phone = '+91 77' where id = $1", [await back.userId("anna")]);
  expect((await pay("anna", data.id)).error).toBeNull();
  expect(await handovers("anna")).toMatchObject([
    { is_seller: false, name: "seller", phone: "+91 98" },
  ]);
  expect(await handovers("seller")).toMatchObject([
    { is_seller: true, name: "anna", phone: "+91 77", is_payment_checked: false },
  ]);
  expect(await handovers("bela")).toEqual([]);
});

test("the seller's mails say of the payment what the page says, and the winner hears that none was found", async () => {
  await back.sql(`insert into platform_secrets values ('mail_server', '{"host": "mail.test"}')`);
  await back.sql(
    `update auth.users set raw_user_meta_data = '{"contact_email": "anna@example.com"}' where id = $1`,
    [await back.userId("anna")],
  );
  const { data } = await offer({ contact_email: "seller@example.com" });
  await bid("anna", data.id, 60_000);
  await end(data.id);
  await close("seller", data.id);
  const admin = await back.as("admin");
  // Pays, finds the new claim and decides about it twice. The payment has to be made anew each
  // time, because a rejection deletes the former transaction. Only the first answer carries
  // seller_relay_token, so a repeated call doesn't set off the mails again.
  const decide = async (decision: "confirm" | "reject") => {
    await pay("anna", data.id).then(({ error }) => expect(error).toBeNull());
    const [said] = await back.sql(
      "select id from marketplace_transactions where reference_id = $1 and transaction_type = 'auction_settlement'",
      [data.id],
    );
    const claim = { p_source: "market_transaction", p_id: said?.id };
    // Twice, as after a lost answer.
    for (const isFirst of [true, false]) {
      const { data: mails } = await admin
        .rpc(`platform_${decision}_incoming_payment`, claim)
        .throwOnError();
      expect("seller_relay_token" in mails).toBe(isFirst);
    }
  };
  await decide("reject");
  await decide("confirm");
  const mailsTo = (address: string) =>
    back.sql<{ html_body: string }>(
      "select html_body from outbound_emails where to_email = $1 order by created_at",
      [address],
    );
  const mails = await mailsTo("seller@example.com");
  const recorded = "has recorded the payment, and the platform is still looking for it";
  // One rejected and one confirmed payment make four mails to the seller, in this order. Each mail
  // is replaced by the text it contains; a mail with none of them becomes undefined, and a missing
  // or extra one changes the length, so the comparison fails either way.
  const told = [recorded, "found none", recorded, "The payment has arrived"];
  expect(mails.map(({ html_body }) => told.find((text) => html_body.includes(text)))).toEqual(told);
  expect(await mailsTo("anna@example.com")).toMatchObject([
    { html_body: expect.stringContaining("found none") },
  ]);
  await back.sql("delete from platform_secrets where name = 'mail_server'");
});

test("nobody bids half a yen", async () => {
  const id = (await offer()).data?.id;
  await back.sql("update marketplace_listings set currency = 'JPY' where id = $1", [id]);
  // Amounts stay in hundredths even for a currency without decimals: 60_050 would be 600.5 yen,
  // 60_000 is 600. Both are above the minimum of 52_500, so the fraction is the only reason to
  // refuse.
  expect(await bid("asha", id, 60_050)).toBe("This currency has no decimals");
  expect(await bid("asha", id, 60_000)).toBeUndefined();
});

test("below the reserve nothing is sold, and nobody pays", async () => {
  const { data } = await offer({ reserve_price_cents: 90_000 });
  await bid("anna", data.id, 60_000);
  await end(data.id);
  // The highest bid of 60_000 stays below the reserve of 90_000, and paying is refused even before
  // anybody has closed the auction. Closing then names the reserve, which the listing itself keeps
  // hidden.
  expect((await pay("anna", data.id)).error?.message).toMatch(/reserve price/);
  expect((await close("admin", data.id)).data).toEqual({
    outcome: "reserve_not_met",
    highest_bid_cents: 60_000,
    reserve_price_cents: 90_000,
  });
  const { data: quiet } = await offer();
  await end(quiet.id);
  expect((await close("seller", quiet.id)).data).toEqual({ outcome: "no_bids" });
});

test("a seller marks his own listing as sold, and changes nothing else", async () => {
  const { data } = await offer();
  // Counts the changed rows. An error also gives 0, so a forbidden column and a row out of reach
  // look alike here.
  const change = async (who: string, values: Record<string, unknown>) => {
    const rows = (await back.as(who)).from("marketplace_listings").update(values);
    return (await rows.eq("id", data.id).select("id")).data?.length ?? 0;
  };
  expect(await change("seller", { listing_fee_paid: true })).toBe(0);
  expect(await change("seller", { status: "sold", current_bid_cents: 1 })).toBe(0);
  expect(await change("anna", { status: "sold" })).toBe(0);
  const admin = await back.as("admin");
  const moderate = async (client: typeof admin, p_status: string) =>
    (await client.rpc("moderate_marketplace_listing", { p_listing_id: data.id, p_status })).error;
  expect(await moderate(await back.as("seller"), "closed")).not.toBeNull();
  expect(await moderate(admin, "suspended")).toBeNull();
  expect(
    (await back.anon.from("marketplace_listings").select("id").eq("id", data.id)).data,
  ).toEqual([]);
  // While the listing is suspended its seller can't mark it as sold. The same call works once the
  // admin has made it active again, which shows that the status was the obstacle.
  expect(await change("seller", { status: "sold" })).toBe(0);
  expect(await moderate(admin, "active")).toBeNull();
  expect(await change("seller", { status: "sold" })).toBe(1);
});

test("what somebody has won is neither marked as sold nor deleted before he can pay", async () => {
  // Gives the error's text if the database objects, otherwise the number of rows written, so 1
  // means that the change went through.
  const write = async (who: string, id: string, change: "sell" | "delete") => {
    const rows = (await back.as(who)).from("marketplace_listings");
    const written = change === "sell" ? rows.update({ status: "sold" }) : rows.delete();
    const { data, error } = await written.eq("id", id).select("id");
    return error?.message ?? data?.length;
  };
  const bidOn = async (seller: string, more = {}) => {
    const { data } = await offer(more, seller);
    expect(await bid("anna", data.id, 60_000)).toBeUndefined();
    return data.id as string;
  };
  const won = await bidOn("seller");
  for (const change of ["sell", "delete"] as const) {
    expect(await write("seller", won, change)).toMatch(/^There are bids on this item/);
  }
  await end(won);
  expect(await write("seller", won, "delete")).toMatch(/^There are bids on this item/);
  expect((await close("seller", won)).data.outcome).toBe("sold");

  // Nobody has won what stayed below its reserve, and the platform decides about everything.
  expect(
    await write("seller", await bidOn("seller", { reserve_price_cents: 90_000 }), "delete"),
  ).toBe(1);
  expect(await write("admin", await bidOn("seller"), "delete")).toBe(1);
  // Deleting a user must not take along a listing with a bid on it: the row stays and is closed.
  const left = await bidOn("leaver");
  const leaver = { p_user_id: await back.userId("leaver") };
  await (await back.as("admin")).rpc("platform_delete_user", leaver).throwOnError();
  expect(await back.sql("select status from marketplace_listings where id = $1", [left])).toEqual([
    { status: "closed" },
  ]);
  await back.sql("delete from auth.users where id = $1", [leaver.p_user_id]);
});

test("what somebody has paid for is his, whoever tidies up, until the platform calls the sale off", async () => {
  const { data } = await offer();
  const id = data.id as string;
  expect(await bid("anna", id, 60_000)).toBeUndefined();
  await end(id);
  const admin = await back.as("admin");
  const moderate = (p_status: string) =>
    admin.rpc("moderate_marketplace_listing", { p_listing_id: id, p_status });
  // Nobody has settled this auction yet, so closing it takes it off the board but doesn't call the
  // sale off: anna can still pay, and the seller can still close it for a fee of 3000, 5 % of
  // 60_000.
  await moderate("closed").throwOnError();
  // Off the board for others; its winner pays, and its seller settles.
  const isOffered = async (who: string) => {
    const board = (await back.as(who)).rpc("equipment_on_sale", { p_limit: 100 });
    return (await board).data.some((listing: { id: string }) => listing.id === id);
  };
  expect([await isOffered("anna"), await isOffered("bela")]).toEqual([true, false]);
  expect((await pay("anna", id)).error).toBeNull();
  for (const who of ["seller", "admin"]) {
    const rows = (await back.as(who)).from("marketplace_listings").delete();
    expect((await rows.eq("id", id)).error?.message).toMatch(/^Combi oven is paid: it stays/);
  }
  expect((await close("seller", id)).data).toMatchObject({ outcome: "sold", fee_cents: 3000 });

  const [said] = await back.sql<{ id: string }>(
    "select id from marketplace_transactions where metadata ->> 'listing_id' = $1",
    [id],
  );
  const found = { p_source: "market_transaction", p_id: said?.id };
  await admin.rpc("platform_confirm_incoming_payment", found).throwOnError();
  // The same call as before, but now the sale is settled and its payment confirmed, so it is
  // called off: the 60_000 are owed back, the seller's fee is void and paid_at is emptied.
  await moderate("closed").throwOnError();
  expect(
    await back.sql(
      `select r.amount_cents::int as owed, i.status, l.paid_at from manual_upi_payment_requests r, platform_invoices i, marketplace_listings l
      where r.id = $1 and r.owed_back_at is not null and l.id::text = i.metadata ->> 'listing_id' and l.id = $2`,
      [said?.id, id],
    ),
  ).toEqual([{ owed: 60_000, status: "void", paid_at: null }]);
});

test("the fee for a listing that is gone by then pays its bill", async () => {
  const { data } = await offer();
  const payee = { p_enabled: true, p_vpa: "platform@bank", p_merchant_name: "Market" };
  const admin = await back.as("admin");
  await admin.rpc("platform_save_manual_upi_settings", payee).throwOnError();
  const seller = await back.as("seller");
  const fee = { p_kind: "listing_fee_auction", p_payload: { listing_id: data.id } };
  const code = (await seller.rpc("create_manual_upi_payment_request", fee).throwOnError()).data;
  // The listing goes between the request and its confirmation. The bill must therefore be found
  // without it, through the reference_id that the invoice keeps in its metadata.
  await seller.from("marketplace_listings").delete().eq("id", data.id).throwOnError();
  const found = { p_source: "manual_request", p_id: code.request_id };
  await admin.rpc("platform_confirm_incoming_payment", found).throwOnError();
  const bill = "select status from platform_invoices where metadata ->> 'reference_id' = $1";
  expect(await back.sql(bill, [data.id])).toEqual([{ status: "recorded_paid" }]);
});

test("what isn't auctioned leaves the board when its time is up, except for its seller", async () => {
  const { data } = await offer({ listing_type: "fixed", duration_days: 7 });
  const isSeenBy = async (client = back.anon) =>
    (await client.from("marketplace_listings").select("id").eq("id", data.id)).data?.length === 1;
  expect(await isSeenBy()).toBe(true);
  // For a fixed price expires_at counts, so the helper that ends auctions wouldn't do here.
  await back.sql("update marketplace_listings set expires_at = now() where id = $1", [data.id]);
  expect(await isSeenBy()).toBe(false);
  expect(await isSeenBy(await back.as("anna"))).toBe(false);
  expect(await isSeenBy(await back.as("seller"))).toBe(true);
});

test("the board shows what is on sale, and more to a seller, a winner and the platform", async () => {
  const day = "interval '1 day'";
  const people = await Promise.all(
    ["boards-seller", "boards-winner"].map((who) => back.userId(who)),
  );
  // Written by SQL to set up states directly, such as a suspended item or one that is over. The
  // odd word in the description marks these five rows, so the search below leaves out what other
  // tests have put on the board. Bidder is true for "won" and "lost", but "lost" never met its
  // reserve.
  await back.sql(
    `insert into marketplace_listings (seller_id, highest_bidder_id, title, description, category, listing_type, price_cents,
      status, reserve_state, auction_ends_at, expires_at, settled_at)
    select $1, case when bidder then $2::uuid end, title, 'From a BOARDtest', category, type, 100, status, reserve, now() + ends,
      now() + ends, case status when 'sold' then now() end
    from (values
      ('open', '', 'fixed', 'active', 'none', ${day}, false),
      ('over', 'tableware', 'fixed', 'active', 'none', -${day}, false),
      ('shut', 'tableware', 'fixed', 'suspended', 'none', ${day}, false),
      ('won', 'equipment', 'auction', 'sold', 'met', -${day}, true),
      ('lost', 'equipment', 'auction', 'closed', 'hidden', -${day}, true)
    ) item (title, category, type, status, reserve, ends, bidder)`,
    people,
  );
  const seen = async (client = back.anon, more = {}) => {
    // The spaces and the different case are deliberate: the search has to ignore both. The figures
    // are asked with the same choice, and their counts must add up to the number of rows on the
    // board.
    const choice = { p_search: " boardTEST ", ...more };
    const { data } = await client.rpc("equipment_on_sale", choice).throwOnError();
    const counts = await client.rpc("equipment_on_sale_figures", choice).throwOnError();
    const sum = (counts.data as { count: number }[]).reduce((all, { count }) => all + count, 0);
    expect(sum).toBe(data.length);
    return data
      .map(({ title }: { title: string }) => title)
      .sort()
      .join();
  };
  expect(await seen()).toBe("open");
  // "open" was stored with an empty category and is found under "other".
  expect(await seen(back.anon, { p_category: "other", p_type: "fixed" })).toBe("open");
  expect(await seen(back.anon, { p_type: "auction" })).toBe("");
  expect(await seen(await back.as("anna"))).toBe("open");
  // The winner sees "won" but not "lost", though she is the highest bidder on both: a bid below
  // the reserve wins nothing. The seller and the admin see all five.
  expect(await seen(await back.as("boards-winner"))).toBe("open,won");
  expect(await seen(await back.as("boards-seller"))).toBe("lost,open,over,shut,won");
  expect(await seen(await back.as("admin"))).toBe("lost,open,over,shut,won");
});

test("a seller fills the board with no more than he can have for sale", async () => {
  // All rows go in as one insert, so the limit has to count the rows of the same statement too,
  // not just those stored earlier.
  const crowd = async (who: string, rows: number) => {
    const client = await back.as(who);
    const listing = { ...OVEN, listing_type: "fixed", duration_days: 7 };
    const seller_id = await back.userId(who);
    const offers = Array.from({ length: rows }, () => ({ ...listing, seller_id }));
    return (await client.from("marketplace_listings").insert(offers)).error?.message;
  };
  expect(await crowd("crowd", 500)).toBeUndefined();
  expect(await crowd("crowd", 1)).toBe("A seller has room for 500 listings at a time, and no more");
  // Nor do a company's accounts together.
  const answers = [];
  for (const who of ["crowd-1", "crowd-2", "crowd-3", "crowd-4", "crowd-5"]) {
    const job =
      "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')";
    await back.sql(job, [await back.userId(who), corner.id]);
    answers.push(await crowd(who, 499));
  }
  // Each account stays below its own 500, but all belong to one restaurant and are counted
  // together. Four times 499 makes 1996 and is accepted; the fifth would bring it to 2495 and is
  // refused.
  expect(answers.map(Boolean)).toEqual([false, false, false, false, true]);
});
