/*
 * Checks what happens to an outlet's name, bills, money and terms when its owner, head office or
 * currency changes. The tests share one backend and the platform user ada, but each builds its own
 * chain under its own name, so none needs another's rows. Most follow one pattern: prepare a past
 * with plain SQL, act as a head office, owner or platform user, then read the rows back. Within a
 * test the steps build on one another and cannot be reordered.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";

type Chain = Awaited<ReturnType<typeof sampleChain>>;
type Outlet = Chain["hq"];
let back: TestBackend;
let ada: Awaited<ReturnType<TestBackend["as"]>>;
beforeAll(async () => {
  back = await openTestBackend();
  // Ada gets the platform role before her client is made, and the later tests use her for what
  // neither owner nor head office may do.
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
    await back.userId("ada"),
  ]);
  ada = await back.as("ada");
});
afterAll(() => back.close());

/**
 * The cast only describes the columns used here; an unknown id would give undefined.
 */
const rowOf = async ({ id }: Outlet) =>
  (await back.sql("select * from restaurants where id = $1", [id]))[0] as {
    legal_name: string | null;
    settings: Record<string, Record<string, unknown>>;
    franchise_policies: Record<string, unknown>;
    franchise_contract: Record<string, unknown>;
  };
/**
 * Adds one paid order, opened and closed at the same moment the given number of days ago. With the
 * default of 0 it is sold now.
 */
const pay = (outlet: Outlet, total: number, days = 0) =>
  back.sql(
    `insert into orders (restaurant_id, channel, status, total, opened_at, closed_at)
    select $1, 'takeaway', 'paid', $2, at, at from (select now() - make_interval(days => $3)) sold (at)`,
    [outlet.id, total, days],
  );

test("a sold store sells in its new owner's name, and only the head office says since when", async () => {
  const chain = await sampleChain(back, "Sold", ["Store"]);
  const [store] = chain.outlets as [Outlet];
  const hq = await chain.hq.as("franchise_admin");
  const owner = await store.as("franchisee_owner");
  // The company's tax number stands in a field of its own and also within the footer text, and the
  // layout below repeats it together with the legal name, so clearing a single field would not be
  // enough.
  const seller = {
    receipt: { tax_id: "29COMPANY1", header: "Sold Store", footer: "GST 29COMPANY1" },
  };
  const layout = { elements: [{ content: "Sold Foods Ltd, GST 29COMPANY1" }] };
  // Store and head office get the same legal name and settings, but only the store is made
  // company-owned. The case has no else branch, so the head office's own policies become null.
  await back.sql(
    `update restaurants set legal_name = 'Sold Foods Ltd', settings = settings || $2,
      franchise_policies = case when id = $1 then franchise_policies || '{"ownership_model": "COCO"}' end,
      franchise_contract = '{"owner_name": "Sold HQ Corporate Ops"}' where id in ($1, $3)`,
    [store.id, JSON.stringify({ ...seller, receipt_template: layout }), chain.hq.id],
  );
  // The company has had it for long.
  await back.sql("update franchise_ended_terms set ended_at = '2026-01-01'");
  // Sends the contract back just as it was read and changes only the ownership model. Whatever
  // else differs in the row returned was therefore done by the database.
  const setModel = async (ownership_model: string) => {
    const { franchise_policies, franchise_contract } = await rowOf(store);
    const change = {
      franchise_policies: { ...franchise_policies, ownership_model },
      franchise_contract,
    };
    await hq.from("restaurants").update(change).eq("id", store.id).throwOnError();
    return rowOf(store);
  };
  const sold = await setModel("FOFO");
  // The receipt keeps its header, while the layout keeps its wording with placeholders where the
  // company's name and tax number stood.
  expect(sold).toMatchObject({
    legal_name: null,
    franchise_contract: {},
    settings: {
      receipt: { header: "Sold Store" },
      receipt_template: { elements: [{ content: "{{legal_name}}, GST {{tax_id}}" }] },
    },
  });
  // toMatchObject lets extra keys pass, so a leftover tax number or footer would go unnoticed
  // above. Searching the whole text finds it wherever it sits, and the contract is compared again
  // exactly for the same reason.
  expect(JSON.stringify(sold.settings)).not.toContain("29COMPANY1");
  expect(sold.franchise_contract).toEqual({});

  // Also where the chain has locked everything, he names himself.
  const rules = { modules: { settings: "readonly" }, actions: { "receipt.branding": "readonly" } };
  await hq.rpc("set_hq_policy", { p_hq_id: chain.hq.id, p_policy: rules }).throwOnError();
  await owner
    .rpc("save_restaurant_settings_deep_patch", {
      p_restaurant_id: store.id,
      p_columns: { legal_name: "Partner LLP" },
      p_settings_patch: { receipt: { tax_id: "27PARTNER9" } },
    })
    .throwOnError();
  // The owner may name himself but not date his own terms: 42501 is the PostgreSQL code for
  // insufficient privilege.
  const terms = { franchise_contract: { terms_since: "2020-01-01" } };
  const sly = await owner.from("restaurants").update(terms).eq("id", store.id);
  expect(sly.error?.code).toBe("42501");
  // Going from one franchised model to another is no sale, so the partner's name stays.
  expect(await setModel("FOCO")).toMatchObject({ legal_name: "Partner LLP" });

  // Once the store is company-owned again, the company's name and tax number replace the
  // partner's.
  expect(await setModel("COCO")).toMatchObject({
    legal_name: "Sold Foods Ltd",
    settings: { receipt: { tax_id: "29COMPANY1" } },
  });
});

test("who buys a store pays for no supplies that came before him", async () => {
  const chain = await sampleChain(back, "Supplied", ["Store"]);
  const [store] = chain.outlets as [Outlet];
  const setModel = (model: string) =>
    back.sql(
      `update restaurants set franchise_policies = franchise_policies || jsonb_build_object('ownership_model', $2::text)
      where id = $1`,
      [store.id, model],
    );
  await setModel("COCO");
  // The opening is moved back 30 days so that the order of nine days ago falls within the store's
  // life.
  const opened = "update restaurants set created_at = now() - interval '30 days' where id = $1";
  await back.sql(opened, [store.id]);
  const order = (amount: number, age: string) =>
    back.sql(
      `insert into franchise_supply_orders (po_number, franchisor_id, franchisee_id, subtotal, grand_total, created_at)
      values ('FPO', $1, $2, $3, $3, now() - $4::interval)`,
      [chain.hq.id, store.id, amount, age],
    );
  // The order of steps matters: this one is placed while the company owns the store, and the next
  // one only after the sale.
  await order(7000, "9 days");
  await setModel("FOFO");
  await order(30, "0");
  const hq = await chain.hq.as("franchise_admin");
  const press = { p_franchisor_id: chain.hq.id };
  await hq.rpc("issue_monthly_statements", press).throwOnError();
  const bills = hq.from("franchise_invoices").select("supply_orders_amount");
  const { data } = await bills.eq("franchisee_id", store.id).throwOnError();
  // Of 7030 supplied in all, only the 30 ordered after the sale are billed.
  expect(data).toEqual([{ supply_orders_amount: 30 }]);
});

test("what an outlet owes a former head office is no matter of the next one's credit", async () => {
  const chain = await sampleChain(back, "Before", ["Store"]);
  const next = await sampleChain(back, "Next", []);
  const [store] = chain.outlets as [Outlet];
  // An issued bill whose due date is long past is what puts the outlet on hold.
  await back.sql(
    `insert into franchise_invoices (invoice_number, franchisor_id, franchisee_id, billing_type, period_start, period_end,
      total_amount, status, due_date)
    values ('OLD-1', $1, $2, 'custom', '2020-01-01', '2020-01-31', 9, 'issued', '2020-02-10')`,
    [chain.hq.id, store.id],
  );
  // Passes the whole current row to the function, so the same query gives a new answer after the
  // outlet has moved. The old bill remains unpaid throughout, and only the head office has
  // changed.
  const held = "select credit_hold(r) as held from restaurants r where id = $1";
  expect(await back.sql(held, [store.id])).toEqual([{ held: true }]);
  const move = "update restaurants set parent_franchise_id = $2 where id = $1";
  await back.sql(move, [store.id, next.hq.id]);
  expect(await back.sql(held, [store.id])).toEqual([{ held: false }]);
});

test("an outlet with new money leaves the chain's points and coupons, and may not once it has sold", async () => {
  const chain = await sampleChain(back, "Money", ["Home", "Abroad"]);
  const [home, abroad] = chain.outlets as [Outlet, Outlet];
  const hq = await chain.hq.as("franchise_admin");
  const owner = await abroad.as("franchisee_owner");
  const club = { p_franchisor_id: chain.hq.id, p_program_name: "Club", p_earn_per_100: 10 };
  const rates = { p_redeem_value: 1, p_min_redeem: 1, p_welcome_bonus: 0 };
  await hq.rpc("sync_franchise_loyalty_to_outlets", { ...club, ...rates }).throwOnError();
  // The two kinds behave differently later: 200 off is an amount in the chain's money, while 10
  // percent means the same in any currency.
  const offers = [
    { code: "FLAT", discount_kind: "fixed", discount_value: 200 },
    { code: "TENTH", discount_kind: "percent", discount_value: 10 },
  ].map((offer) => ({ ...offer, franchisor_id: chain.hq.id, title: offer.code }));
  const { data: made } = await hq
    .from("franchise_campaigns")
    .insert(offers)
    .select("id")
    .throwOnError();
  for (const { id } of made) {
    await hq.rpc("push_franchise_campaign_to_outlets", { p_campaign_id: id }).throwOnError();
  }
  // The same phone number is entered at both outlets, and a gift of 250 made at home shows abroad
  // as well, so the two rows share one balance.
  const guest = { name: "Asha", phone: "9820012345", points: 0 };
  const atHome = await home.insert("customers", guest);
  const atAbroad = await abroad.insert("customers", guest);
  const manager = await home.as("manager");
  const gift = { p_customer: atHome, p_delta: 250, p_reason: "Gift" };
  await manager.rpc("adjust_points", gift).throwOnError();

  // Hands back the error instead of throwing, since some callers expect null and others a refusal.
  const setCurrency = async (who: typeof hq, currency: string) => {
    const args = { p_restaurant_id: abroad.id, p_columns: { currency }, p_settings_patch: {} };
    return (await who.rpc("save_restaurant_settings_deep_patch", args)).error;
  };
  const state = async () => {
    const [row] = await back.sql(
      `select array(select code from coupons where restaurant_id = $1 and active order by code) as coupons,
        (select points from customers where id = $2) as home, (select points from customers where id = $3) as abroad,
        (restaurant_loyalty($1) ->> 'redeem_value')::float8 as worth`,
      [abroad.id, atHome, atAbroad],
    );
    return row;
  };
  expect(await state()).toEqual({
    coupons: ["FLAT", "TENTH"],
    home: 250,
    abroad: 250,
    worth: 1,
  });
  // It never sold in rupees, however long ago it opened: its owner has only now set his own.
  const moneyOf = () =>
    back.sql(
      "select t.terms ->> 'currency' as money from restaurants r, terms_over_time(r) t where r.id = $1 order by t.span",
      [abroad.id],
    );
  // Nine days of existence without a sale would show up as an earlier INR span if the opening date
  // alone decided.
  await back.sql("update restaurants set created_at = now() - interval '9 days' where id = $1", [
    abroad.id,
  ]);
  expect(await setCurrency(owner, "AED")).toBeNull();
  expect(await moneyOf()).toEqual([{ money: "AED" }]);
  // The fixed coupon is gone and the percentage stays. The guest has no points abroad but keeps
  // 250 at home, and a point is worth 0.05 instead of the chain's 1.
  expect(await state()).toEqual({ coupons: ["TENTH"], home: 250, abroad: 0, worth: 0.05 });
  const { settings } = await rowOf(abroad);
  expect(settings.loyalty).not.toHaveProperty("managed_by_hq");
  // Before the first sale the step can be undone: back in INR, the outlet has the coupons, points
  // and point value it had before.
  expect(await setCurrency(owner, "INR")).toBeNull();
  expect(await state()).toEqual({
    coupons: ["FLAT", "TENTH"],
    home: 250,
    abroad: 250,
    worth: 1,
  });

  // This one paid order closes the way for owner and head office alike, and from here on only
  // ada's call goes through.
  await pay(abroad, 100);
  for (const who of [owner, hq]) {
    expect((await setCurrency(who, "AED"))?.message).toMatch(
      "only the platform can change its currency",
    );
  }
  expect(await setCurrency(ada, "AED")).toBeNull();
  expect(await state()).toMatchObject({ home: 250, abroad: 0 });
  // With a sale in rupees the earlier money now counts, so there are two spans where the first
  // change left one.
  expect(await moneyOf()).toEqual([{ money: "INR" }, { money: "AED" }]);

  // The numbers on a head office's bills would be other money.
  const charge = { p_custom_items: [{ description: "Training", qty: 1, amount: 80 }] };
  await hq
    .rpc("issue_franchise_statement", { p_outlet_id: home.id, p_billing_type: "custom", ...charge })
    .throwOnError();
  // Once a bill has been issued, even the platform user cannot change the head office's currency.
  const other = ada.from("restaurants").update({ currency: "EUR" }).eq("id", chain.hq.id);
  expect((await other).error?.message).toMatch("keeps this currency");
});

test("an outlet that leaves or is deleted gets its last bill, which is written again once when it was cancelled", async () => {
  const chain = await sampleChain(back, "Closing", ["Gone", "Left", "Own"]);
  const [gone, left, own] = chain.outlets as [Outlet, Outlet, Outlet];
  const hq = await chain.hq.as("franchise_admin");
  await back.sql(
    `update restaurants set franchise_policies = franchise_policies || '{"ownership_model": "COCO"}' where id = $1`,
    [own.id],
  );
  // All three outlets sell the same, so differences between their bills come from ownership and
  // supplies alone.
  for (const outlet of [gone, left, own]) await pay(outlet, 1000, 3);
  await back.sql(
    `insert into franchise_supply_orders (po_number, franchisor_id, franchisee_id, subtotal, grand_total)
    values ('FPO-1', $1, $2, 70, 70)`,
    [chain.hq.id, left.id],
  );
  // Client and name are read first because the call that takes the outlet out of the chain saves
  // them again.
  const [row] = await back.sql("select client_id, name from restaurants where id = $1", [left.id]);
  const alone = { p_client_id: row?.client_id, p_name: row?.name, p_account_type: "restaurant" };
  await ada
    .rpc("platform_save_outlet", { p_restaurant_id: left.id, ...alone, p_currency: "INR" })
    .throwOnError();
  for (const { id } of [gone, own]) {
    await ada.rpc("platform_delete_outlet", { p_restaurant_id: id }).throwOnError();
  }
  const statements = hq.from("franchise_invoices");
  const { data: bills } = await statements
    .select("id, former_outlet, royalty_amount, total_amount, is_renewable")
    .order("former_outlet")
    .throwOnError();
  // The royalty is 6 percent of 1000. Left pays 82.60 more than Gone, which is its supply order of
  // 70 plus 18 percent. The list has to match in length, so the company-owned outlet gets no bill
  // although it was deleted too.
  expect(bills).toMatchObject([
    { former_outlet: "Closing Gone", royalty_amount: 60, total_amount: 94.4 },
    { former_outlet: "Closing Left", royalty_amount: 60, total_amount: 177 },
  ]);

  for (const bill of bills) {
    // The caller chooses the id of the new statement, and that lets a repeated call be told from a
    // second one.
    const renew = (p_id: string) =>
      hq.rpc("renew_franchise_statement", { p_invoice_id: bill.id, p_id });
    expect((await renew(crypto.randomUUID())).error?.message).toMatch("Only a cancelled statement");
    const cancelled = { status: "cancelled" };
    await statements.update(cancelled).eq("id", bill.id).throwOnError();
    const id = crypto.randomUUID();
    const again = await renew(id);
    expect(again.data).toMatchObject({ id, status: "issued", total_amount: bill.total_amount });
    // The same id returns the statement already made, while a fresh id is refused, so one
    // cancelled bill leads to one renewal at most.
    expect((await renew(id)).data).toEqual(again.data);
    expect((await renew(crypto.randomUUID())).error?.message).toMatch("Another statement");
    const stranger = await left.as("franchisee_owner");
    const theirs = { p_invoice_id: bill.id, p_id: id };
    expect((await stranger.rpc("renew_franchise_statement", theirs)).error).not.toBeNull();
  }
  // The supply order has to hang on the renewed bill and not on the cancelled one. An order
  // without a bill would drop out of the join and leave the list empty.
  const supplies = await back.sql(
    `select payment_status, i.status from franchise_supply_orders o join franchise_invoices i on i.id = o.invoice_id
    where o.franchisor_id = $1`,
    [chain.hq.id],
  );
  expect(supplies).toEqual([{ payment_status: "invoiced", status: "issued" }]);
});

test("a database of the first release knows of no other terms than today's", async () => {
  const chain = await sampleChain(back, "Old", ["Paris"]);
  const [paris] = chain.outlets as [Outlet];
  // With the table's own triggers off, the row can be given an old date and lose a key without
  // anything reacting to it. They have to be on again before the next update.
  await back.sql("alter table restaurants disable trigger user");
  await back.sql(
    `update restaurants set currency = 'EUR', created_at = '2025-01-01', franchise_policies = franchise_policies - '_hq_currency'
    where id = $1`,
    [paris.id],
  );
  await back.sql("alter table restaurants enable trigger user");
  // Changes no value; it only makes the update triggers run on the old row.
  await back.sql("update restaurants set hq_policy = hq_policy where id = $1", [paris.id]);
  const held =
    "select terms ->> 'hq_currency' as hq from restaurants r, terms_over_time(r) where id = $1";
  // One span has to come back, with the head office's INR although the outlet itself sells in EUR.
  expect(await back.sql(held, [paris.id])).toEqual([{ hq: "INR" }]);
});
