/*
 * Tests how ad placements are sold, shown and paid for, with one backend and one restaurant for
 * the whole file. An administrator creates slots and campaigns, buyers purchase or bid through
 * server functions, and the tests read back campaigns, bids, invoices and transactions to see that
 * their states move together. The fees from the setup enter the expected amounts, so a test that
 * changes them has to restore them. Campaigns stay in the tables from test to test, which is why
 * most queries are narrowed by slot or id.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let corner: Awaited<ReturnType<typeof sampleRestaurant>>;
/**
 * What a buyer submits. Its cta_url comes back as the campaign's target_url. Tests spread it into
 * new objects and don't change it, as they all share it.
 */
const DRAFT = {
  title: "Monsoon Sale",
  image_url: "https://ads.example.com/monsoon.jpg",
  cta_url: "https://ads.example.com",
};

beforeAll(async () => {
  back = await openTestBackend();
  corner = await sampleRestaurant(back);
  const admin = await back.userId("admin");
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [admin]);
  // A price of 500,000 cents therefore costs 50,000 + 2,500 more.
  await back.sql(
    "insert into marketplace_settings (ad_fee_pct, ad_fee_flat_cents) values (10, 2500)",
  );
});
afterAll(() => back.close());

/**
 * Values in more win, as they are spread last. The seven days are the limit that the refusal for a
 * campaign that is too long refers to.
 */
const slot = async (more: Record<string, unknown> = {}) => {
  const row = { name: "Menu", placement: "guest_footer", slot_duration_days: 7, ...more };
  const admin = await back.as("admin");
  const { data } = await admin.from("ad_placement_slots").insert(row).select("id").single();
  return data?.id as string;
};

/**
 * Writes a campaign directly, without a purchase or invoice, so a test can choose its payment
 * status, area and dates freely.
 */
const campaign = async (more: Record<string, unknown> = {}) => {
  const admin = await back.as("admin");
  const row = { title: "Ovens", image_url: "https://x.example", placement: "marketplace", ...more };
  const { data, error } = await admin.from("ad_campaigns").insert(row).select("id").single();
  expect(error).toBeNull();
  return data?.id as string;
};

// Day 0 is Sunday and 5 is Friday. The last second counts in full: 04:00:59.7 still runs, 04:01
// doesn't. Friday at 03:00 belongs to Thursday's window and so is closed. The end date works the
// same way: on June 1 at 03:00 the window opened on Sunday, May 31, is still running, while June 7
// is a Sunday past the end.
test.each([
  // A Friday in May. The late window belongs to the day on which it starts.
  { at: "2026-05-15 23:30", hours: ["22:00:00", "04:00:59"], days: [5], runs: true },
  { at: "2026-05-16 04:00:59.7", hours: ["22:00:00", "04:00:59"], days: [5], runs: true },
  { at: "2026-05-16 04:01", hours: ["22:00:00", "04:00:59"], days: [5], runs: false },
  { at: "2026-05-16 23:30", hours: ["22:00:00", "04:00:59"], days: [5], runs: false },
  { at: "2026-05-15 03:00", hours: ["22:00:00", "04:00:59"], days: [5], runs: false },
  { at: "2026-05-31 23:59:59.9", hours: ["00:00:00", "23:59:59"], days: [0], runs: true },
  { at: "2026-06-01 03:00", hours: ["22:00:00", "04:00:59"], days: [0], runs: true },
  { at: "2026-06-07 12:00", hours: ["00:00:00", "23:59:59"], days: [0], runs: false },
])("at $at, $hours on day $days runs: $runs", async ({ at, hours, days, runs }) => {
  // The record is built from JSON and never stored, so the fields not given here are null when the
  // function sees them.
  const [row] = await back.sql<{ runs: boolean }>(
    `select is_ad_running(jsonb_populate_record(null::ad_campaigns, $1), $2) as runs`,
    [
      JSON.stringify({
        start_date: "2026-05-01",
        end_date: "2026-05-31",
        start_time: hours[0],
        end_time: hours[1],
        active_days: days,
      }),
      at,
    ],
  );
  expect(row?.runs).toBe(runs);
});

test("a place shows who may run there now, and nobody learns what was paid", async () => {
  // The near campaign lies roughly 5 km from this point, inside its radius of 10 km. The far one
  // is thousands of kilometres away with a radius of 20.
  await back.sql("update restaurants set lat = 19.07, lng = 72.87 where id = $1", [corner.id]);
  const place = { placement: "guest_bill", payment_status: "paid", agreed_price_cents: 5000 };
  const near = await campaign({ ...place, lat: 19.1, lng: 72.9, radius_km: 10 });
  const far = await campaign({ ...place, lat: 51.5, lng: -0.1, radius_km: 20 });
  const staff = await campaign({ ...place, target_audience: "staff" });
  const over = await campaign({ ...place, start_date: "2026-01-01", end_date: "2026-01-05" });
  // Each call also checks that no returned row carries a price, whoever asks.
  const shown = async (client = back.anon, p_restaurant?: string) => {
    const args = { p_placement: "guest_bill", p_restaurant };
    const { data } = await client.rpc("get_active_ads", args);
    expect(data?.every((row: Record<string, unknown>) => row.agreed_price_cents === null)).toBe(
      true,
    );
    return data?.map(({ id }: { id: string }) => id).sort();
  };
  expect(await shown(back.anon, corner.id)).toEqual([near]);
  // Without a restaurant there is no position to measure from, so even the near campaign stays
  // hidden.
  expect(await shown()).toEqual([]);
  expect(await shown(await back.as("admin"))).toEqual([staff]);
  // What is over rests, also for those who read the campaigns themselves.
  const { data } = await back.anon
    .from("ad_campaigns")
    .select("id")
    .eq("placement", "guest_bill")
    .in("id", [near, far, over]);
  expect(data?.map(({ id }) => id)).not.toContain(over);
  // Setting the status by hand must not revive a campaign whose end date has passed.
  const again = (await back.as("admin")).from("ad_campaigns").update({ status: "active" });
  expect((await again.eq("id", over)).error?.message).toMatch(/^This campaign has ended/);
  // Guests get an error for naming the price column at all. A waiter may name it but gets no rows.
  expect((await back.anon.from("ad_campaigns").select("agreed_price_cents")).error).not.toBeNull();
  const waiter = await corner.as("waiter");
  expect((await waiter.from("ad_campaigns").select("agreed_price_cents")).data).toEqual([]);
});

test("events are counted, and only they", async () => {
  const id = await campaign();
  const send = (p_event: string) => back.anon.rpc("track_ad_event", { p_campaign_id: id, p_event });
  // The events are sent at the same time, so an increment that read the count first and wrote it
  // later could lose one. The unknown event must change neither counter.
  await Promise.all(["impression", "impression", "click", "sale"].map(send));
  const [row] = await back.sql(
    "select impressions_count::int, clicks_count::int from ad_campaigns where id = $1",
    [id],
  );
  expect(row).toEqual({ impressions_count: 2, clicks_count: 1 });
});

test("a bought placement runs at once, at the server's price, and once", async () => {
  const p_slot_id = await slot({ fixed_price_cents: 500_000 });
  const buyer = await back.as("brand");
  // The price of 1 is there to be ignored, since the server takes the slot's own. The purchase id
  // makes a repeated call recognisable as the same purchase.
  const p_campaign = {
    ...DRAFT,
    purchase_id: "8a7bb9b4-5ac5-4a0a-8f0a-2a54f5f3cd11",
    payment_provider: "stripe",
    agreed_price_cents: 1,
  };
  const buy = () => buyer.rpc("purchase_ad_slot", { p_slot_id, p_campaign });
  const { data } = await buy();
  // 500,000 + 10% (50,000) + the flat 2,500 = 552,500.
  expect(data).toMatchObject({
    payment_status: "paid",
    charged_cents: 552_500,
    currency: "INR",
    transaction_no: expect.any(String),
  });
  // The repeat returns the first answer, transaction number included, and the query below finds a
  // single campaign.
  expect((await buy()).data).toEqual(data);
  const { data: own } = await buyer.from("ad_campaigns").select().eq("slot_id", p_slot_id);
  expect(own).toMatchObject([
    { status: "active", target_url: DRAFT.cta_url, fee_cents: 52_500, pricing_model: "fixed" },
  ]);
  const free = await slot({ fixed_price_cents: 0 });
  // With the flat fee left in place, a free slot would still cost 2,500. At zero there is nothing
  // to charge, so the payment is waived and gets no transaction number.
  await back.sql("update marketplace_settings set ad_fee_flat_cents = 0");
  const { data: gift } = await buyer.rpc("purchase_ad_slot", {
    p_slot_id: free,
    p_campaign: DRAFT,
  });
  expect(gift).toMatchObject({ payment_status: "waived", charged_cents: 0, transaction_no: null });
  // The auction test further down counts on this fee in its invoice.
  await back.sql("update marketplace_settings set ad_fee_flat_cents = 2500");
});

test("a bought placement rests when its money never came, and runs once its invoice is paid", async () => {
  const p_slot_id = await slot({ fixed_price_cents: 500_000 });
  const buyer = await back.as("joker");
  const { data } = await buyer.rpc("purchase_ad_slot", { p_slot_id, p_campaign: DRAFT });
  const admin = await back.as("admin");
  // Earlier purchases are already part of these sums, so the test compares them with a snapshot
  // and not with fixed amounts.
  const income = async () => {
    const { ad_revenue, income_to_confirm } = (await admin.rpc("platform_get_analytics")).data;
    return { ad_revenue, income_to_confirm };
  };
  // Hides the file's helper of the same name: here it reads the state of the bought campaign.
  const campaign = async () => {
    const rows = buyer.from("ad_campaigns").select("status, payment_status");
    return (await rows.eq("id", data.campaign_id).single()).data;
  };
  const before = await income();
  const [noted] = await back.sql(
    "select id from marketplace_transactions where reference_id = $1",
    [data.campaign_id],
  );
  const claim = { p_source: "market_transaction", p_id: noted?.id, p_reason: "Nothing came" };
  await admin.rpc("platform_reject_incoming_payment", claim).throwOnError();
  expect(await campaign()).toEqual({ status: "paused", payment_status: "unpaid" });
  // The sale had only been waiting for confirmation, so rejecting it lowers that sum and leaves
  // revenue alone. The console counts in whole units, hence the division by 100.
  expect(await income()).toEqual({
    ad_revenue: before.ad_revenue,
    income_to_confirm: before.income_to_confirm - data.charged_cents / 100,
  });
  // Marking the invoice as paid is enough to wake the paused campaign. Nothing here touches the
  // campaign itself.
  const invoices = admin.from("platform_invoices").update({ status: "recorded_paid" });
  await invoices.eq("metadata->>reference_id", data.campaign_id).throwOnError();
  expect(await campaign()).toEqual({ status: "active", payment_status: "paid" });
  expect((await income()).ad_revenue).toBe(before.ad_revenue + data.charged_cents / 100);
});

test("nobody leads at a fixed price", async () => {
  const p_slot_id = await slot({ pricing_model: "auction" });
  const bidder = await back.as("brand");
  const bid = { p_slot_id, p_campaign_draft: DRAFT, p_amount_cents: 90_000 };
  await bidder.rpc("place_ad_bid", bid).throwOnError();
  const admin = await back.as("admin");
  const price = { pricing_model: "fixed", fixed_price_cents: 100 };
  // A fixed price leaves no auction to win, so the change itself must close the open bid as lost.
  await admin.from("ad_placement_slots").update(price).eq("id", p_slot_id).throwOnError();
  const { data } = await bidder.from("ad_bids").select("status").eq("slot_id", p_slot_id);
  expect(data).toEqual([{ status: "lost" }]);
});

test("nobody owes for a campaign that was deleted before its time", async () => {
  const p_slot_id = await slot({ fixed_price_cents: 20_000, currency: "EUR" });
  const buyer = await back.as("brand");
  const admin = await back.as("admin");
  // 20,000 + 10% = 22,000.
  const { data } = await buyer.rpc("purchase_ad_slot", { p_slot_id, p_campaign: DRAFT });
  // The flat fee is in rupees.
  expect(data).toMatchObject({ charged_cents: 22_000, currency: "EUR" });
  await admin.from("ad_campaigns").delete().eq("id", data.campaign_id).throwOnError();
  const invoice = () =>
    back.sql("select status from platform_invoices where metadata ->> 'reference_id' = $1", [
      data.campaign_id,
    ]);
  // He may have paid it.
  expect(await invoice()).toEqual([{ status: "recorded_paid" }]);
  // The transaction outlives the campaign and can still be found by the deleted campaign's id.
  const [noted] = await back.sql(
    "select id from marketplace_transactions where reference_id = $1",
    [data.campaign_id],
  );
  const claim = { p_source: "market_transaction", p_id: noted?.id };
  // With the campaign gone there is nothing left to pause or to pay for later, so the rejection
  // voids the invoice.
  await admin.rpc("platform_reject_incoming_payment", claim).throwOnError();
  expect(await invoice()).toEqual([{ status: "void" }]);
});

// Each row spoils one thing in a valid draft, and the message must match exactly. A title of one
// blank counts as missing. Postgres accepts "infinity" as a date, so failing to parse isn't enough
// to catch it.
test.each([
  [{ title: " " }, "Campaign title and image URL are required"],
  [{ cta_url: "javascript:alert(1)" }, "Web addresses of a campaign begin with https://"],
  [{ start_date: "2030-01-01", end_date: "2030-12-31" }, "This placement runs for 7 days at most"],
  [{ start_date: "2030-01-02", end_date: "2030-01-01" }, "A campaign can't end before it starts"],
  [{ start_date: "2020-01-01", end_date: "2020-01-02" }, "This campaign would be over already"],
  [{ start_date: "tomorrow-ish" }, "Check the dates of the campaign"],
  [{ start_date: "infinity" }, "Check the dates of the campaign"],
])("a draft with %o is refused", async (change, refusal) => {
  const buyer = await back.as("brand");
  const p_slot_id = await slot({ fixed_price_cents: 100 });
  const { error } = await buyer.rpc("purchase_ad_slot", {
    p_slot_id,
    p_campaign: { ...DRAFT, ...change },
  });
  expect(error?.message).toBe(refusal);
});

test("days that pass until a payment is confirmed are not lost", async () => {
  // The UTC date that lies this many days from now, negative for the past.
  const day = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10);
  const order = {
    placement: "guest_bill",
    price_cents: 0,
    fee_cents: 0,
    currency: "INR",
    campaign: { ...DRAFT, title: "Late", start_date: day(-3), end_date: day(4) },
  };
  // Completes the order directly, as if its payment were confirmed today for a campaign due three
  // days ago. Both dates move by three days, from -3 and 4 to 0 and 7, so the buyer keeps the full
  // length.
  await back.sql("select complete_market_purchase_ad_placement_fee($1, $2, '{}')", [
    JSON.stringify(order),
    await back.userId("brand"),
  ]);
  // The guest_bill campaigns of the earlier test don't show here: they need a restaurant's
  // position, address staff or are over.
  const { data } = await back.anon.rpc("get_active_ads", { p_placement: "guest_bill" });
  expect(data).toMatchObject([{ title: "Late", start_date: day(0), end_date: day(7) }]);
});

test("the highest bid wins a placement, and whoever settles its invoice settles the campaign", async () => {
  const p_slot_id = await slot({ pricing_model: "auction", min_bid_cents: 100_000 });
  // Resolves to the refusal's text, or to undefined when the bid is accepted.
  const bid = async (who: string, p_amount_cents: number) =>
    (
      await (
        await back.as(who)
      ).rpc("place_ad_bid", {
        p_slot_id,
        p_campaign_draft: { ...DRAFT, title: who },
        p_amount_cents,
      })
    ).error?.message;
  // Amounts are in cents, so the minimum of 100,000 reads ₹1,000.00. The minimum itself is
  // accepted, but a rival has to go above the leading bid, not just equal it.
  expect(await bid("anna", 99_999)).toBe("Bid must be at least ₹1,000.00");
  expect(await bid("anna", 100_000)).toBeUndefined();
  expect(await bid("bela", 100_000)).toBe("The leading bid is ₹1,000.00. Please bid more.");
  expect(await bid("bela", 120_000)).toBeUndefined();
  // The leader repeats his own bid, as after a double click. It isn't refused, and the states
  // below show that it adds no second bid.
  expect(await bid("bela", 120_000)).toBeUndefined();
  expect((await (await back.as("bela")).rpc("close_ad_auction", { p_slot_id })).error).not.toBe(
    null,
  );

  const admin = await back.as("admin");
  const { data } = await admin.rpc("close_ad_auction", { p_slot_id });
  expect(data).toMatchObject({ campaign: { title: "bela" }, bid_amount_cents: 120_000 });
  // Closing again finds no open bid, so a winner can't be invoiced twice.
  expect((await admin.rpc("close_ad_auction", { p_slot_id })).error?.message).toBe(
    "There is no open bid on this placement",
  );
  // Bids come first, ordered by amount, then the campaign: Anna's, Bela's, and what Bela won.
  const states = async () => [
    ...(await back.sql("select status from ad_bids where slot_id = $1 order by amount_cents", [
      p_slot_id,
    ])),
    ...(await back.sql("select status, payment_status from ad_campaigns where slot_id = $1", [
      p_slot_id,
    ])),
  ];
  // The campaign runs as soon as the auction closes, while its invoice is still open.
  expect(await states()).toEqual([
    { status: "lost" },
    { status: "won" },
    { status: "active", payment_status: "invoiced" },
  ]);
  const invoice = admin.from("platform_invoices").update({ status: "recorded_paid" });
  const { data: paid } = await invoice
    .eq("invoice_no", data.invoice.invoice_no)
    .select("amount_cents");
  // The fees come on top of the winning bid: 10% of 120,000 and the flat 2,500.
  expect(paid).toEqual([{ amount_cents: 120_000 + 12_000 + 2500 }]);
  expect(await states()).toEqual([
    { status: "lost" },
    { status: "paid" },
    { status: "active", payment_status: "paid" },
  ]);
});

test("who may not use the ad market neither buys nor bids, whatever he calls", async () => {
  const p_slot_id = await slot({ fixed_price_cents: 100 });
  const waiter = await corner.as("waiter");
  const { error } = await waiter.rpc("purchase_ad_slot", { p_slot_id, p_campaign: DRAFT });
  expect(error?.message).toBe("Your restaurant hasn't opened the ad market to you");
  const own = { title: "Free", image_url: "https://x.example", placement: "guest_bill" };
  // Writing to the table directly must not get past the check that the purchase function makes.
  expect((await waiter.from("ad_campaigns").insert(own)).error).not.toBeNull();
  expect(
    (await back.anon.rpc("purchase_ad_slot", { p_slot_id, p_campaign: DRAFT })).error,
  ).not.toBe(null);
});
