/*
 * Plays through corrections to what a franchise chain bills its outlets: a fee lowered after
 * payment, supply orders around a change of ownership, and the credit of a partner whose store is
 * sold on. The tests share one backend, opened once and closed at the end, and each builds its own
 * chain in it. A test sets the clock, changes terms or places orders, calls
 * issue_monthly_statements and compares the franchise_invoices rows with amounts worked out by
 * hand. Steps must keep their order, since it matters whether an order or a bill came before or
 * after a change.
 */
import { afterAll, beforeAll, expect, vi } from "vitest";
import type { TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";
import { openAtTime, testClock } from "./sample-clock";

let back: TestBackend;
beforeAll(async () => {
  back = await openAtTime("2026-07-01T03:00:00Z");
});
afterAll(() => back.close());

testClock("a fee with a zero too much comes back with its tax, whatever else is due", async () => {
  const chain = await sampleChain(back, "Zero", ["Gone", "Stays"]);
  const [gone, stays] = chain.outlets.map(({ id }) => id) as [string, string];
  // The setting and the update share one statement because set_config with true as its third
  // argument lasts only until the transaction ends. Reading `written` in the where clause makes
  // Postgres evaluate the CTE; a plain select in a CTE is skipped when nothing refers to it.
  await back.sql(
    `with terms as (select set_config('chain.writes_terms', 'yes', true) as written)
    update restaurants set franchise_policies = franchise_policies || '{"_joined_on": "2026-07-01"}' from terms
    where parent_franchise_id = $1 and written = 'yes'`,
    [chain.hq.id],
  );
  vi.setSystemTime("2026-07-03T06:00:00Z");
  const hq = await chain.hq.as("franchise_admin");
  // Replaces the whole contract of both outlets. With terms_since on 1 July, a later call changes
  // the fee for the entire month and not just from the day of the call.
  const setFee = (fixed_monthly_fee: number) =>
    hq
      .from("restaurants")
      .update({
        franchise_contract: { fixed_monthly_fee, royalty_percent: 0, terms_since: "2026-07-01" },
      })
      .eq("parent_franchise_id", chain.hq.id)
      .throwOnError();
  const press = () =>
    hq.rpc("issue_monthly_statements", { p_franchisor_id: chain.hq.id }).throwOnError();
  const creditsOf = async (who: typeof hq, id: string) =>
    (await who.rpc("franchise_credits", { p_restaurant_id: id }).throwOnError()).data;

  // The bills must be issued and paid at 150,000 before the fee falls, or there is nothing to give
  // back. Each outlet then has 150,000 - 15,000 = 135,000 too much in fees, plus 18 % tax on that,
  // 24,300: together 159,300.
  await setFee(150_000);
  await press();
  const bills = hq.from("franchise_invoices");
  await bills.update({ status: "paid" }).eq("franchisor_id", chain.hq.id).throwOnError();
  await setFee(15_000);

  // Both sides see it at once, and nobody else does.
  expect(await creditsOf(hq, chain.hq.id)).toHaveLength(2);
  const owner = await chain.outlets[0]?.as("franchisee_owner");
  const credit = { outlet_id: gone, amount: 159_300 };
  // toMatchObject also compares the length of arrays, so a second row, such as the other outlet's
  // credit, would fail here.
  expect(await creditsOf(owner as typeof hq, gone)).toMatchObject([credit]);
  const args = { p_restaurant_id: stays };
  expect((await owner?.rpc("franchise_credits", args))?.error).not.toBeNull();

  // Flour has no tax of its own, and takes none from the fee's.
  await back.sql(
    `with placed as (
      insert into franchise_supply_orders (po_number, franchisor_id, franchisee_id, subtotal, grand_total)
      values ('FLOUR', $1, $2, 200000, 200000) returning id
    ) insert into franchise_supply_order_items (supply_order_id, item_name, qty, unit_price, line_total)
    select id, 'Flour', 1, 200000, 200000 from placed`,
    [chain.hq.id, stays],
  );
  vi.setSystemTime("2026-07-03T06:20:00Z");
  await press();
  const last = async (id: string) => {
    const own = hq.from("franchise_invoices").select().eq("franchisee_id", id);
    return (await own.order("created_at", { ascending: false }).limit(1).single()).data;
  };
  // The credit is set off against the flour: 200,000 - 135,000 - 24,300 = 40,700. A tax of exactly
  // -24,300 shows that the flour added none.
  expect(await last(stays)).toMatchObject({
    fixed_fee_amount: -135_000,
    tax_amount: -24_300,
    total_amount: 40_700,
  });

  // Who leaves gets no next statement.
  const ada = await back.as("ada");
  // Client and name are read back so that saving the outlet as a plain restaurant passes on the
  // values it already has.
  const [row] = await back.sql("select client_id, name from restaurants where id = $1", [gone]);
  const outlet = { p_restaurant_id: gone, p_client_id: row?.client_id, p_name: row?.name };
  await ada
    .rpc("platform_save_outlet", { ...outlet, p_account_type: "restaurant", p_currency: "INR" })
    .throwOnError();
  // With no later statement to set it off against, the full 159,300 must stand on a note of its
  // own, which has no due date because the outlet owes nothing.
  const note = await last(gone);
  expect(note).toMatchObject({ total_amount: -159_300, status: "issued", due_date: null });
  // Errors are not thrown here: a refused update can come back as null data or as no changed rows,
  // and `?? []` lets the check for the owner accept both.
  const pay = (who: typeof hq) =>
    who.from("franchise_invoices").update({ status: "paid" }).eq("id", note?.id).select("status");
  expect((await pay(owner as typeof hq)).data ?? []).toEqual([]);
  expect((await pay(hq)).data).toEqual([{ status: "paid" }]);
});

testClock(
  "what a partner ordered is his, also when he was the last one, and can be taken back",
  async () => {
    vi.setSystemTime("2026-07-10T06:00:00Z");
    const chain = await sampleChain(back, "Ordered", ["Store"]);
    const store = chain.outlets[0]?.id as string;
    const hq = await chain.hq.as("franchise_admin");
    await back.sql("update restaurants set currency = 'JPY' where id = any($1)", [
      [chain.hq.id, store],
    ]);
    const { data: sku } = await hq
      .from("franchise_catalog_items")
      .insert({
        franchisor_id: chain.hq.id,
        sku: "R",
        name: "Rice",
        transfer_price: 313,
        tax_rate: 8,
      })
      .select("id")
      .single()
      .throwOnError();
    const owner = await chain.outlets[0]?.as("franchisee_owner");
    // A new order id for each call keeps the second order from being taken for a repeat of the
    // first.
    const order = async (qty: number) => {
      const items = [{ catalog_item_id: sku.id, qty }];
      const args = { p_outlet_id: store, p_order_id: crypto.randomUUID(), p_items: items };
      return (await owner?.rpc("submit_franchise_supply_order", args).throwOnError())?.data;
    };
    const cancel = async (id: string) =>
      (await hq.from("franchise_supply_orders").update({ status: "cancelled" }).eq("id", id)).error
        ?.message;
    // Yen have no decimals: 3 x 313 = 939, and 8 % of that is 75.12, which becomes 75, so the
    // total is 1,014.
    const right = await order(3);
    expect(right).toMatchObject({ subtotal: 939, tax_total: 75, grand_total: 1014 });
    expect(await cancel((await order(3000)).id)).toBeUndefined();

    // From here the company runs the store, so the order over 70 is its own. The press must still
    // bill the 1,014 from the partner's time, and a second press must find nothing left.
    const own = { franchise_policies: { ownership_model: "COCO" } };
    await hq.from("restaurants").update(own).eq("id", store).throwOnError();
    await back.sql(
      `insert into franchise_supply_orders (po_number, franchisor_id, franchisee_id, grand_total) values ('OWN', $1, $2, 70)`,
      [chain.hq.id, store],
    );
    const press = () => hq.rpc("issue_monthly_statements", { p_franchisor_id: chain.hq.id });
    expect((await press()).data).toMatchObject({ issued: 1 });
    expect((await press()).data).toMatchObject({ issued: 0 });
    // Just one amount may appear: neither the cancelled 3,000 units nor the company's 70 were
    // billed.
    const { data: bills } = await hq
      .from("franchise_invoices")
      .select("supply_orders_amount")
      .gt("supply_orders_amount", 0);
    expect(bills).toEqual([{ supply_orders_amount: 1014 }]);
    expect(await cancel(right.id)).toBe("This order was billed already");
  },
);

testClock(
  "who buys a store at noon gets no bill for what the company ordered there at ten",
  async () => {
    vi.setSystemTime("2026-07-14T06:00:00Z");
    const chain = await sampleChain(back, "Noon", ["Store"]);
    const store = chain.outlets[0]?.id as string;
    const own = async (ownership_model: string) =>
      (await chain.hq.as("franchise_admin"))
        .from("restaurants")
        .update({ franchise_policies: { ownership_model } })
        .eq("id", store)
        .throwOnError();
    const order = (amount: number) =>
      back.sql(
        `insert into franchise_supply_orders (po_number, franchisor_id, franchisee_id, grand_total) values ('N', $1, $2, $3)`,
        [chain.hq.id, store, amount],
      );
    await own("COCO");
    // The clock is not set again between the two orders and the sale, so all three fall on one
    // day. The date alone cannot tell whose order it was; the sequence must.
    vi.setSystemTime("2026-07-16T06:00:00Z");
    await order(1455);
    await own("FOFO");
    await order(70);
    const hq = await chain.hq.as("franchise_admin");
    await hq.rpc("issue_monthly_statements", { p_franchisor_id: chain.hq.id }).throwOnError();
    const { data } = await hq.from("franchise_invoices").select("supply_orders_amount");
    expect(data).toEqual([{ supply_orders_amount: 70 }]);
  },
);

testClock("a partner's credit is his, also when his store is sold on within a minute", async () => {
  vi.setSystemTime("2026-07-20T06:00:00Z");
  const chain = await sampleChain(back, "Minute", ["Store"]);
  const store = chain.outlets[0]?.id as string;
  const set = async (contract: object, ownership_model = "FOFO") => {
    const outlet = (await chain.hq.as("franchise_admin")).from("restaurants");
    const change = { franchise_contract: contract, franchise_policies: { ownership_model } };
    await outlet.update(change).eq("id", store).throwOnError();
  };
  const bills = async () => {
    const hq = await chain.hq.as("franchise_admin");
    await hq.rpc("issue_monthly_statements", { p_franchisor_id: chain.hq.id }).throwOnError();
    const all = hq.from("franchise_invoices").select("fixed_fee_amount");
    return (await all.order("created_at").throwOnError()).data?.map((one) => one.fixed_fee_amount);
  };
  // 3,100 over the 31 days of July makes 100 a day.
  const fees = { royalty_percent: 0, fixed_monthly_fee: 3100 };
  await set({ ...fees, owner_name: "Ravi", terms_since: "2026-07-01" });
  const [first = 0] = (await bills()) ?? [];
  vi.setSystemTime("2026-07-22T06:00:00Z");
  // The company holds the store only between these two saves. Mina's contract has no terms_since,
  // so she starts on 22 July and has ten days of the month, 1,000. Ravi, billed before, gets the
  // same 1,000 back, and the two must not cancel out into one line.
  await set({}, "COCO");
  await set({ ...fees, owner_name: "Mina" });
  vi.setSystemTime("2026-07-24T06:00:00Z");
  // Both pay their days of July.
  expect(await bills()).toEqual([first, -1000, 1000]);
});
