/*
 * Checks the money and the paperwork between a head office and its outlets: statements, supply
 * orders, audits, campaigns, loyalty and pilots. The tests call database functions or update
 * tables as the head office or as the owner of the north outlet, and use plain SQL to set up rows
 * and to look at results. They share one chain and run in order, and what one leaves behind stays
 * for the next: fees, policies and orders of the north outlet carry over. A test that is moved or
 * run alone can therefore fail.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { USUAL_FEES } from "../client/franchise/outlets/terms";
import { sampleChain } from "./sample-chain";

let back: TestBackend;
let chain: Awaited<ReturnType<typeof sampleChain>>;
let hq: Awaited<ReturnType<TestBackend["as"]>>;
let owner: typeof hq;
let north: (typeof chain)["hq"];

beforeAll(async () => {
  back = await openTestBackend();
  chain = await sampleChain(back);
  hq = await chain.hq.as("franchise_admin");
  north = chain.outlets[0] as typeof north;
  owner = await north.as("franchisee_owner");
});
afterAll(() => back.close());

/**
 * Opens an order and pays it in a second statement, as a sale goes in use. It is closed at the
 * moment it was opened, so one date decides which period it belongs to.
 */
async function paidOrder(total: number, opened_at: string) {
  const [order] = await back.sql<{ id: string }>(
    `insert into orders (restaurant_id, order_no, channel, opened_at)
    values ($1, (select coalesce(max(order_no), 0) + 1 from orders), 'takeaway', $2) returning id`,
    [north.id, opened_at],
  );
  await back.sql("update orders set status = 'paid', total = $2, closed_at = $3 where id = $1", [
    order?.id,
    total,
    opened_at,
  ]);
}

// The binary value decides, not the decimal that is written. 1.005 is stored as slightly less and
// becomes 1, while -20.125 is stored exactly and its tie goes away from zero, to -20.13.
test.each([
  [8.25 * 0.06, 0.49],
  [1.005, 1],
  [2.5, 2.5],
  [-20.125, -20.13],
  [1234567.895, 1234567.9],
])("%d is %d in two decimals, as browsers write it", async (amount, text) => {
  const [row] = await back.sql("select two_decimals($1)::float8 as amount", [amount]);
  expect(row).toEqual({ amount: text });
});

test("a contract that says nothing has the fees that its form begins with, and a company asks itself for none", async () => {
  // The second call gets a copy of the row with other policies laid over it, so the outlet itself
  // isn't changed. The first is compared with the constant that the client's form uses, and fails
  // if the two drift apart.
  const [terms] = await back.sql(
    `select franchise_terms(r) as usual, franchise_terms(jsonb_populate_record(r, '{"franchise_policies": {"ownership_model": "COCO"}}')) as own
    from restaurants r where id = $1`,
    [north.id],
  );
  expect(terms).toMatchObject({ usual: USUAL_FEES, own: { royalty_percent: 0 } });
});

/**
 * Adds a supply order without tax, so subtotal and grand total are the same amount.
 */
async function orderSupplies(total: number) {
  const [order] = await back.sql(
    `insert into franchise_supply_orders (po_number, franchisor_id, franchisee_id, subtotal, grand_total)
     values ('FPO-1', $1, $2, $3, $3) returning id`,
    [chain.hq.id, north.id, total],
  );
  return order?.id as string;
}

test("a statement bills a period to its last second, and supplies once", async () => {
  await back.sql(
    `update restaurants set franchise_contract = '{"royalty_percent": 6, "marketing_fund_percent": 2,
      "fixed_monthly_fee": 50, "per_order_fee": 0.5, "minimum_guarantee": 100}' where id = $1`,
    [north.id],
  );
  // May ends when the outlet's last business day of it does, at four in the morning.
  for (let n = 0; n < 9; n++) await paidOrder(90, "2026-05-10T12:00:00Z");
  // At the outlet, five and a half hours ahead of UTC, this is 03:59:59.5 on 1 June and still
  // belongs to May. The next sale is at 04:00 sharp and belongs to June.
  await paidOrder(90, "2026-05-31T22:29:59.5Z");
  await paidOrder(500, "2026-05-31T22:30:00Z");
  const supplies = await orderSupplies(123.45);
  const may = { p_period_start: "2026-05-01", p_period_end: "2026-05-31" };
  const june = { p_period_start: "2026-06-01", p_period_end: "2026-06-30" };
  const bill = (p_billing_type: string, who = hq, period = may) =>
    who.rpc("issue_franchise_statement", {
      p_outlet_id: north.id,
      p_billing_type,
      ...period,
      p_rebate: 20,
    });
  expect((await bill("combined", owner)).error?.message).toBe(
    "Only the head office can change this",
  );
  const { data: first } = await bill("combined");
  // Ten sales of 90 make 900. Six percent is 54, so the minimum of 100 is taken instead. With 18
  // for marketing, 50 fixed, 5 for ten orders and 123.45 of supplies that is 296.45, less the
  // rebate of 20. The tax is 18 percent of the 276.45 that remain.
  expect(first).toMatchObject({
    outlet_gross_sales: 900,
    outlet_order_count: 10,
    royalty_amount: 100,
    minimum_guarantee_applied: true,
    marketing_fund_amount: 18,
    supply_orders_amount: 123.45,
    subtotal: 276.45,
    tax_amount: 49.76,
    total_amount: 326.21,
  });
  // What went back to a guest is no sale: nobody owes a share of it.
  await back.sql(
    `with paid as (
      insert into payments (restaurant_id, order_id, method, amount)
      select restaurant_id, id, 'cash', 90 from orders where total = 90 limit 1 returning *
    )
    insert into refunds (id, restaurant_id, order_id, payment_id, amount, sales, net, tax, reason, method, returned_at)
    select gen_random_uuid(), restaurant_id, order_id, id, 90, 90, 90, 0, 'Mistyped', 'cash', '2026-06-02T12:00:00Z' from paid`,
  );
  expect((await bill("combined")).error?.message).toMatch("billed already");
  // Sent again after a lost answer, a statement is the same one.
  const p_id = crypto.randomUUID();
  const fixed = {
    p_outlet_id: north.id,
    p_billing_type: "fixed_license",
    ...june,
    p_id,
  };
  const sent = () => hq.rpc("issue_franchise_statement", fixed).throwOnError();
  // Both calls carry the same id, so the second has to return the first statement and not fail as
  // billed already. The count below shows that one row was written.
  expect((await sent()).data).toEqual((await sent()).data);
  expect(
    await back.sql("select from franchise_invoices where billing_type = 'fixed_license'"),
  ).toHaveLength(1);
  // June has the sale of 500 less the 90 given back on 2 June, though that guest had paid in May.
  // The fixed fee is 0 because the licence statement has taken it, and the supplies went on May's
  // bill.
  expect((await bill("combined", hq, june)).data).toMatchObject({
    outlet_gross_sales: 410,
    fixed_fee_amount: 0,
    supply_orders_amount: 0,
  });
  // The other way to bill supplies has to see the combined statement too, or the outlet would pay
  // for them twice.
  const twice = await hq.rpc("bill_franchise_supply_order", { p_order_id: supplies });
  expect(twice.error?.message).toBe("This order was billed already");

  // Nothing is sent until the filter is added and the call awaited. An owner may mark a statement
  // as paid, but not cancel it.
  const statement = () => owner.from("franchise_invoices").update({ status: "cancelled" });
  expect((await statement().eq("id", first.id)).error).not.toBeNull();
  const paid = { status: "paid", payment_reference: "UTR-7" };
  await owner.from("franchise_invoices").update(paid).eq("id", first.id).throwOnError();
  // Reads the supply order's state, which the test never sets itself: it has to follow the
  // statement that bills it.
  const supplyState = async () =>
    (await back.sql("select payment_status from franchise_supply_orders"))[0]?.payment_status;
  expect(await supplyState()).toBe("paid");
  // The outlet said so, and nothing came: only the head office opens the statement again.
  const change = async (who: typeof hq, status: string) =>
    (await who.from("franchise_invoices").update({ status }).eq("id", first.id)).error?.message;
  // A paid statement can't be cancelled at once, even by the head office, which has to open it
  // again first. No message means that the change went through.
  expect(await change(owner, "issued")).toBe("This statement is settled already");
  expect(await change(hq, "cancelled")).toBe("This statement is settled already");
  expect(await change(hq, "issued")).toBeUndefined();
  expect(await supplyState()).toBe("invoiced");
  expect(await change(owner, "paid")).toBeUndefined();
  expect(await supplyState()).toBe("paid");

  // With its tax, an order costs the same in a statement as by itself.
  await back.sql(
    "update franchise_supply_orders set subtotal = 100, tax_total = 12, grand_total = 112 where id = $1",
    [await orderSupplies(0)],
  );
  // The order's 112 includes its 12 of tax. Less the rebate of 20 that leaves 92, and no tax is
  // put on top.
  expect((await bill("supply_orders")).data).toMatchObject({ subtotal: 92, tax_amount: 0 });
});

test("a bill over nothing isn't written, and a cancelled one leaves its days and supplies to the next", async () => {
  await back.sql(
    `update restaurants set franchise_policies = franchise_policies || '{"payment_terms_days": 45}' where id = $1`,
    [north.id],
  );
  const bill = (p_billing_type: string, more = {}) =>
    hq.rpc("issue_franchise_statement", { p_outlet_id: north.id, p_billing_type, ...more });
  // One line of a charge, with quantity 1, so that unit price and amount agree.
  const line = (amount: number) => ({
    p_custom_items: [{ description: "Training", qty: 1, unit_price: amount, amount }],
  });
  expect((await bill("custom", line(0))).error?.message).toBe("Enter the amount of this charge");
  const training = await bill("custom", line(80));
  const due = Date.parse(training.data.due_date) - Date.parse(training.data.created_at);
  // Rounded up, because the time of day at which the statement was made can take part of a day off
  // the difference.
  expect(Math.ceil(due / 86_400_000)).toBe(45);
  // More is given than was asked for: nobody can pay nothing, so it is settled, and can still be taken back.
  const gift = await bill("custom", { ...line(80), p_rebate: 100 });
  // A rebate of 100 on a charge of 80 gives a total of 0, not -20.
  expect(gift.data).toMatchObject({ total_amount: 0, status: "paid" });

  const order = await orderSupplies(70);
  const { data: first } = await bill("combined");
  expect(first).toMatchObject({ supply_orders_amount: 70 });
  expect((await bill("royalty_only")).error?.message).toMatch("billed already");
  // The gift counts as paid, yet it can be cancelled, unlike the paid statement of the test
  // before, where money was owed.
  for (const { id } of [first, gift.data]) {
    const cancelled = { status: "cancelled" };
    await hq.from("franchise_invoices").update(cancelled).eq("id", id).throwOnError();
  }
  const open = "select payment_status, invoice_id from franchise_supply_orders where id = $1";
  // The order must lose its link to the cancelled statement as well as its state, so that the next
  // one can pick it up.
  expect(await back.sql(open, [order])).toEqual([{ payment_status: "unbilled", invoice_id: null }]);
  const { data: again } = await bill("combined");
  // The same total as before shows that the cancelled days were billed again in full.
  expect(again).toMatchObject({ total_amount: first.total_amount, supply_orders_amount: 70 });
});

test("a parcel moves on and never back, whoever looks at an old screen", async () => {
  const id = await orderSupplies(10);
  // Gives the refusal's message, or undefined when the parcel moved.
  const move = async (who: typeof hq, status: string) =>
    (await who.from("franchise_supply_orders").update({ status }).eq("id", id)).error?.message;
  // An outlet can't approve its own order. The message names the state that the order is in, which
  // helps someone whose screen is out of date.
  expect(await move(owner, "approved")).toMatch("submitted already");
  for (const status of ["approved", "preparing", "dispatched"]) {
    expect(await move(hq, status)).toBeUndefined();
  }
  expect(await move(hq, "approved")).toBe("This order is dispatched already. Look at it again.");
  // Delivery is the step that the outlet itself may report.
  expect(await move(owner, "delivered")).toBeUndefined();
});

test("an audit follows its findings, and a complaint becomes one of them once", async () => {
  // The second finding has a blank title and the first a blank due date, as a form may send them;
  // neither may stop the audit from being written.
  const audit = (more = {}) =>
    hq.rpc("record_franchise_audit", {
      p_outlet_id: north.id,
      p_audit_type: "qscv_scheduled",
      p_auditor_name: " ",
      p_scores: [85, 88, 90, 84],
      p_findings: null,
      p_next_reaudit_date: null,
      p_parent_audit_id: null,
      p_actions: [
        { category: "cleanliness", severity: "minor", title: "Dusty shelf", due_date: "" },
        { category: "cleanliness", severity: "minor", title: " " },
      ],
      ...more,
    });
  const { data: first } = await audit();
  // The scores average 86.75, which is rounded to 87. An audit can pass and still have findings to
  // put right, so its resolution is a state of its own.
  expect(first).toMatchObject({
    overall_score: 87,
    status: "passed",
    resolution_status: "open_capa",
  });
  const actions = (who: typeof hq) => who.from("franchise_audit_actions");
  const verify = { status: "hq_verified" };
  // Verifying belongs to the head office. The outlet answers first, then the head office confirms,
  // and the audit's own state follows without being written here.
  expect((await actions(owner).update(verify).eq("audit_id", first.id)).error).not.toBeNull();
  const answer = { status: "outlet_resolved", outlet_resolution_notes: "Wiped" };
  await actions(owner).update(answer).eq("audit_id", first.id).throwOnError();
  await actions(hq).update(verify).eq("audit_id", first.id).throwOnError();
  const stateOf = async (id: string) =>
    (await back.sql("select resolution_status from franchise_audits where id = $1", [id]))[0];
  expect(await stateOf(first.id)).toEqual({ resolution_status: "ready_for_reaudit" });
  // The follow-up counts as round 2 and closes the audit before it. One audit can have one
  // follow-up, so a second call with the same parent is refused.
  expect((await audit({ p_parent_audit_id: first.id })).data).toMatchObject({ audit_round: 2 });
  expect((await audit({ p_parent_audit_id: first.id })).error?.message).toMatch(
    "followed up already",
  );
  expect(await stateOf(first.id)).toEqual({ resolution_status: "reaudited_closed" });

  // Takes an order that an earlier test left behind; without one there is nothing to review.
  const [{ id: order }] = (await back.sql("select id from orders limit 1")) as [{ id: string }];
  const review = await north.insert("feedback", { order_id: order, rating: 2, comment: "Cold" });
  // The outlet's former chain has looked at it later than this one.
  const former = await back.sql<{ id: string }>(
    `with chain as (insert into restaurants (client_id, name, account_type)
      select client_id, 'Former chain', 'franchise_company' from restaurants where id = $1 returning id)
    select id from chain`,
    [chain.hq.id],
  );
  // The replica role keeps ordinary triggers from firing, and the setting ends with the
  // transaction. A DO block takes no parameters, so the ids are written into its text. The date in
  // 2031 makes this the outlet's latest audit.
  await back.sql(`do $$ begin set local session_replication_role = replica;
    insert into franchise_audits (franchisor_id, franchisee_id, audit_date)
      values ('${former[0]?.id}', '${north.id}', '2031-01-01'); end $$`);
  const escalate = () => hq.rpc("escalate_franchise_review", { p_review_id: review });
  const { data: action } = await escalate().throwOnError();
  const asked = await back.sql(
    "select u.franchisor_id from franchise_audit_actions a join franchise_audits u on u.id = audit_id where a.id = $1",
    [action],
  );
  // The complaint has to land on an audit of the chain that escalates it, not on the outlet's
  // latest one.
  expect(asked).toEqual([{ franchisor_id: chain.hq.id }]);
  expect((await escalate()).error?.message).toBe("This review was escalated already");
});

test("a campaign lasts to the end of its last day and takes no outlet's own coupon", async () => {
  await north.insert("coupons", { code: "FEAST", value: 5 });
  const campaign = {
    franchisor_id: chain.hq.id,
    code: "FEAST",
    title: "Feast",
    discount_value: 20,
    valid_to: "2030-12-31T00:00:00Z",
  };
  const campaigns = hq.from("franchise_campaigns");
  const { data } = await campaigns.insert(campaign).select("id").single().throwOnError();
  const push = await hq.rpc("push_franchise_campaign_to_outlets", { p_campaign_id: data.id });
  // The north outlet has a FEAST of its own, so the campaign reaches the south one alone.
  expect(push.data).toEqual({ outlets_pushed: 1 });
  const coupons = await back.sql(
    "select value::int, (valid_to at time zone 'Asia/Kolkata')::text as ends from coupons order by value",
  );
  // The outlet's own coupon keeps its 5 and has no end. The campaign's end was given as midnight
  // UTC, and becomes the last second of 31 December in Indian time.
  expect(coupons).toEqual([
    { value: 5, ends: null },
    { value: 20, ends: "2030-12-31 23:59:59" },
  ]);
});

test("a paused campaign leaves the coupon to another one with its code", async () => {
  const create = async (more: object) => {
    const campaign = { franchisor_id: chain.hq.id, title: "Bucket", discount_value: 20, ...more };
    const campaigns = hq.from("franchise_campaigns");
    const { data } = await campaigns.insert(campaign).select("id").single().throwOnError();
    await push(data.id);
    return data.id as string;
  };
  const push = (p_campaign_id: string) =>
    hq.rpc("push_franchise_campaign_to_outlets", { p_campaign_id }).throwOnError();
  // Pausing marks the campaign, and the push that follows carries this to the coupons in the
  // outlets.
  const pause = async (id: string) => {
    await hq.from("franchise_campaigns").update({ active: false }).eq("id", id).throwOnError();
    await push(id);
  };
  const coupons = () =>
    back.sql(
      `select r.name, c.value::int, c.active from coupons c join restaurants r on r.id = c.restaurant_id
      where c.code = 'BUCKET' order by 1`,
    );
  // Only the north outlet becomes company-owned, so a campaign for such outlets reaches it and not
  // the south one. The policy stays for the tests after this.
  await back.sql(
    `update restaurants set franchise_policies = franchise_policies || '{"ownership_model": "COCO"}' where id = $1`,
    [north.id],
  );
  const own = await create({ code: "BUCKET", target_scope: "coco_only" });
  // The code has a space and small letters, but has to meet the first campaign's as BUCKET.
  const everywhere = await create({ code: " bucket", discount_value: 30 });
  await pause(everywhere);
  // Pausing the wider campaign switches off its own coupon in the south. The north one belongs to
  // the other campaign and stays on at 20.
  expect(await coupons()).toEqual([
    { name: "Chain North", value: 20, active: true },
    { name: "Chain South", value: 30, active: false },
  ]);
  await pause(own);
  expect((await coupons()).map(({ active }) => active)).toEqual([false, false]);
});

test("the chain's guests earn and redeem in every outlet", async () => {
  const sync = (p_earn_per_100: number) =>
    hq.rpc("sync_franchise_loyalty_to_outlets", {
      p_franchisor_id: chain.hq.id,
      p_program_name: "Chain Club",
      p_earn_per_100,
      p_redeem_value: 1,
      p_min_redeem: 50,
      p_welcome_bonus: 100,
    });
  // The number counts outlets, so it is 2 for the first call and for the repeated one. The query
  // below shows that the second call changed the program from 10 to 12 and added no other.
  expect((await sync(10)).data).toEqual({ outlets_updated: 2 });
  expect((await sync(12)).data).toEqual({ outlets_updated: 2 });
  const programs = await back.sql(
    `select p.earn_per_100::int as earn, count(*)::int as outlets from loyalty_programs p
    join loyalty_program_restaurants l on l.program_id = p.id group by p.id`,
  );
  expect(programs).toEqual([{ earn: 12, outlets: 2 }]);
});

test("a pilot sells at its stores alone, until it is promoted", async () => {
  const pilot = {
    franchisor_id: chain.hq.id,
    pilot_code: "PILOT-1",
    dish_name: "Naan Bombs",
    pilot_price: 279,
    pilot_outlet_ids: [north.id],
  };
  const pilots = hq.from("franchise_pilot_rollouts");
  const { data } = await pilots.insert(pilot).select("id").single().throwOnError();
  // False keeps the dish to the stores listed in the pilot, true takes it to the whole chain.
  const deploy = async (p_promote_all: boolean) =>
    (await hq.rpc("deploy_franchise_pilot_rollout", { p_pilot_id: data.id, p_promote_all })).data;
  const sold = () =>
    back.sql(
      `select r.name, count(*)::int as dishes, max(allergens[1]) as contains
      from menu_items m join restaurants r on r.id = m.restaurant_id where m.name = 'Naan Bombs' group by 1 order by 1`,
    );
  expect(await deploy(false)).toEqual({ outlets_synced: 1 });
  // Deploying again must not add the dish a second time, which the count of dishes below would
  // show.
  expect(await deploy(false)).toEqual({ outlets_synced: 1 });
  // Set after the pilot began, on the north outlet's dish, the one there is. The others can get it
  // only through the promotion.
  await back.sql("update menu_items set allergens = '{gluten}' where name = 'Naan Bombs'");
  const contains = "gluten";
  expect(await sold()).toEqual([{ name: "Chain North", dishes: 1, contains }]);
  // Two outlets are counted, though the dish is then on three menus: the head office's own menu
  // has it too.
  expect(await deploy(true)).toEqual({ outlets_synced: 2 });
  expect(await sold()).toEqual([
    { name: "Chain HQ", dishes: 1, contains },
    { name: "Chain North", dishes: 1, contains },
    { name: "Chain South", dishes: 1, contains },
  ]);
});
