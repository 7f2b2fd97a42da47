/*
 * Follows a chain's loyalty programme, campaigns and invoices when one outlet leaves, and when
 * another sells in a different currency. The head office acts through `hq`, the platform through
 * `ada`, and the outlets through their owners. Both tests work on the same chain and need their
 * order: the first takes the north outlet out and leaves the FEAST campaign with the south one,
 * where the second expects to find it.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";

let back: TestBackend;
let chain: Awaited<ReturnType<typeof sampleChain>>;
let hq: Awaited<ReturnType<TestBackend["as"]>>;
let ada: typeof hq;
beforeAll(async () => {
  back = await openTestBackend();
  chain = await sampleChain(back);
  hq = await chain.hq.as("franchise_admin");
  // The profile gets its platform role before the client for ada is made, and she is the one who
  // moves the outlet.
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
    await back.userId("ada"),
  ]);
  ada = await back.as("ada");
});
afterAll(() => back.close());

test("an outlet that leaves its chain decides for itself, and the chain for the others", async () => {
  // The cast tells the compiler that both outlets exist; the count of 2 that the first sync
  // returns bears it out.
  const [north, south] = chain.outlets as [(typeof chain)["hq"], (typeof chain)["hq"]];
  // Called before and after the move with another rate, 10 and then 12, so the number of updated
  // outlets shows whom the chain still reaches: 2, then 1.
  const club = (p_earn_per_100: number) =>
    hq.rpc("sync_franchise_loyalty_to_outlets", {
      p_franchisor_id: chain.hq.id,
      p_program_name: "Chain Club",
      p_earn_per_100,
      p_redeem_value: 1,
      p_min_redeem: 50,
      p_welcome_bonus: 100,
    });
  expect((await club(10)).data).toEqual({ outlets_updated: 2 });
  const { data: campaign } = await hq
    .from("franchise_campaigns")
    .insert({ franchisor_id: chain.hq.id, code: "FEAST", title: "Feast", discount_value: 20 })
    .select("id")
    .single()
    .throwOnError();
  await hq.rpc("push_franchise_campaign_to_outlets", { p_campaign_id: campaign.id }).throwOnError();
  // The outlet leaves with one bill already written and a monthly fee agreed, so there is both an
  // old debt to keep and a rest to charge.
  await back.sql(
    `insert into franchise_invoices (invoice_number, franchisor_id, franchisee_id, period_start, period_end, total_amount)
    values ('I-1', $1, $2, '2026-11-01', '2026-11-30', 100)`,
    [chain.hq.id, north.id],
  );
  await back.sql(
    `update restaurants set franchise_contract = '{"fixed_monthly_fee": 50}' where id = $1`,
    [north.id],
  );

  // Client and name are read and handed back as they are, so that the save changes what the outlet
  // is and not whose it is or what it is called.
  const [row] = await back.sql("select client_id, name from restaurants where id = $1", [north.id]);
  const outlet = { p_restaurant_id: north.id, p_client_id: row?.client_id, p_name: row?.name };
  await ada
    .rpc("platform_save_outlet", { ...outlet, p_account_type: "restaurant", p_currency: "INR" })
    .throwOnError();

  // Nobody at the chain pays for its campaign here any more, and the owner can do with it what he likes.
  const owner = await north.as("franchisee_owner");
  const { data: coupons } = await owner.from("coupons").select("code, active");
  expect(coupons).toEqual([{ code: "FEAST", active: false }]);
  // A delete that row policies block reports no error and no rows. Selecting the code shows that
  // the coupon was really deleted.
  const gone = await owner.from("coupons").delete().eq("restaurant_id", north.id).select("code");
  expect(gone).toMatchObject({ error: null, data: [{ code: "FEAST" }] });

  // Each of them runs a programme of its own from now on.
  expect(await club(12)).toMatchObject({ error: null, data: { outlets_updated: 1 } });
  // Without a program id this makes a new programme, which must be accepted although the outlet
  // was in the chain's club before.
  const own = await owner.rpc("save_loyalty_program", {
    p_program_id: null,
    p_name: "North Club",
    p_description: null,
    p_status: "active",
    p_earn_per_100: 5,
    p_redeem_value: 1,
    p_min_redeem: 50,
    p_allow_pooling: true,
    p_welcome_bonus_points: 0,
    p_birthday_bonus_points: 0,
    p_max_bill_discount_pct: 100,
    p_valid_from: new Date().toISOString(),
    p_valid_until: null,
    p_restaurant_ids: [north.id],
    p_auto_fix: true,
  });
  expect(own).toMatchObject({ error: null, data: { ok: true } });
  // Each programme has to list exactly one place, so this would also show the north outlet if it
  // were still in the chain's club.
  const programs = await back.sql(
    `select p.name, array_agg(l.restaurant_id) as places from loyalty_programs p
    join loyalty_program_restaurants l on l.program_id = p.id group by p.id order by p.name`,
  );
  expect(programs).toEqual([
    { name: "Chain Club", places: [south.id] },
    { name: "North Club", places: [north.id] },
  ]);

  // What it owes stands in the chain's books under its name, with the days that no bill had yet.
  const statements = hq.from("franchise_invoices").select("former_outlet, billing_type, notes");
  // Read as the head office: both bills must still be visible to it after the outlet has gone. The
  // first is the one inserted above, the second was written by the move.
  const { data: bills } = await statements.order("created_at");
  expect(bills).toMatchObject([
    { former_outlet: row?.name, notes: null },
    { former_outlet: row?.name, notes: expect.stringMatching("Closing statement") },
  ]);
});

test("an outlet with another currency is charged in its head office's, and only what needs no rate", async () => {
  const south = chain.outlets[1] as (typeof chain)["hq"];
  await back.sql(
    `update restaurants set currency = 'AED', franchise_contract = '{"fixed_monthly_fee": 50}' where id = $1`,
    [south.id],
  );
  const manager = await south.as("franchisee_owner");
  const summary = await manager.rpc("get_parent_franchisor_summary", { p_outlet_id: south.id });
  expect(summary.data).toMatchObject({ currency: "INR" });

  const campaigns = hq.from("franchise_campaigns");
  // FLAT takes off a sum of money and BIG asks for a minimum order, so both hold an amount in the
  // head office's currency. TENTH is a bare share and means the same in any currency.
  const offers = [
    { code: "FLAT", discount_kind: "fixed", discount_value: 200, min_order: 0 },
    { code: "BIG", discount_kind: "percent", discount_value: 10, min_order: 1000 },
    { code: "TENTH", discount_kind: "percent", discount_value: 10, min_order: 0 },
  ].map((offer) => ({ ...offer, franchisor_id: chain.hq.id, title: offer.code }));
  const { data: made } = await campaigns.insert(offers).select("id").throwOnError();
  for (const { id } of made) {
    await hq.rpc("push_franchise_campaign_to_outlets", { p_campaign_id: id }).throwOnError();
  }
  const { data: coupons } = await manager.from("coupons").select("code").eq("active", true);
  // FEAST comes from the test before. The query asks for no order, hence the sort.
  expect(coupons?.map(({ code }: { code: string }) => code).sort()).toEqual(["FEAST", "TENTH"]);

  // Both bills are for the same May. The combined one needs a share of sales made in AED and is
  // refused; the fixed fee needs no rate and goes through.
  const bill = (p_billing_type: string) =>
    hq.rpc("issue_franchise_statement", {
      p_outlet_id: south.id,
      p_billing_type,
      p_period_start: "2026-05-01",
      p_period_end: "2026-05-31",
    });
  expect((await bill("combined")).error?.message).toMatch("sells in AED: bill its share of sales");
  expect((await bill("fixed_license")).error).toBeNull();
});
