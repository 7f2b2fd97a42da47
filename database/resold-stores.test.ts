/*
 * Checks what a franchise outlet keeps, loses and owes when it is sold, leaves its chain or comes
 * back, and which owner each bill and paper then belongs to. The tests go through openStore, which
 * builds a chain with one outlet and returns functions bound to it: some change it (save, move,
 * cancel), press issues the monthly statements, and the others read the outcome. The date is part
 * of the input, so on() comes before the steps it applies to, and the order of the steps matters.
 * One backend serves all the tests, which is why each store is opened under a name of its own.
 */
import { afterAll, beforeAll, expect, vi } from "vitest";
import type { TestBackend } from "../backend/testing";
import { readSchema } from "./files";
import { sampleChain } from "./sample-chain";
import { openAtTime, testClock } from "./sample-clock";

let back: TestBackend;
beforeAll(async () => {
  back = await openAtTime("2026-01-05T06:00:00Z");
});
afterAll(() => back.close());

/**
 * Takes a month and a day of 2026: "02-11" sets the clock to 2026-02-11T06:00:00Z. It holds for
 * the steps up to the next call.
 */
const on = (day: string) => vi.setSystemTime(`2026-${day}T06:00:00Z`);

/**
 * Puts the clock back to 5 January before it builds anything, so whoever opens a second store
 * midway has to set the date again. `fees` is the base of each later save, and the save at the end
 * writes it for the first time.
 */
async function openStore(name: string, fees: object) {
  on("01-05");
  const chain = await sampleChain(back, name, ["Store"]);
  const [store] = chain.outlets as [(typeof chain)["hq"]];
  const { id } = store;
  const hq = () => chain.hq.as("franchise_admin");
  // The rates are zero unless a test names them, so a store with a fixed_monthly_fee of 2800 is
  // asked for exactly 2800, without a royalty or tax on top.
  const none = { royalty_percent: 0, marketing_fund_percent: 0, fee_tax_percent: 0 };
  // The policies are read first and sent back along with the model, so a key such as
  // credit_hold_override is kept unless the database drops it. The contract is replaced as a
  // whole: `contract` wins over `fees`, and an owner_name from an earlier save is not sent again.
  // The answer is returned without throwing, so that a test can expect a refusal.
  const save = async (contract: object, ownership_model = "FOFO") => {
    const [row] = await back.sql("select franchise_policies from restaurants where id = $1", [id]);
    const change = {
      franchise_policies: { ...(row?.franchise_policies as object), ownership_model },
      franchise_contract: { ...none, ...fees, ...contract },
    };
    return (await hq()).from("restaurants").update(change).eq("id", id);
  };
  const owners = async () =>
    (await (await hq()).rpc("owners_of_outlet", { p_outlet_id: id }).throwOnError()).data;
  // Bills of the same moment are sorted by amount, which puts a credit before the charges written
  // with it. The cast to float8 makes the totals plain numbers that can be compared directly.
  const bills = () =>
    back.sql<{ id: string; total: number; partner: string | null }>(
      `select id, total_amount::float8 as total, former_partner as partner from franchise_invoices
      where franchisee_id = $1 and status <> 'cancelled' order by created_at, total_amount`,
      [id],
    );
  /** What the press writes. */
  const press = async () => {
    const before = await bills();
    const args = { p_franchisor_id: chain.hq.id };
    await (await hq()).rpc("issue_monthly_statements", args).throwOnError();
    // New bills are told by id and not by amount, as two months can well ask for the same sum.
    const isNew = ({ id }: { id: string }) => !before.some((old) => old.id === id);
    return (await bills()).filter(isNew).map(({ total }) => total);
  };
  // With a parent the outlet joins that chain as a franchisee; without one it becomes a restaurant
  // on its own. The client and the name are read first and sent back unchanged.
  const move = async (parent?: string) => {
    const [row] = await back.sql("select client_id, name from restaurants where id = $1", [id]);
    const args = {
      ...{ p_restaurant_id: id, p_client_id: row?.client_id, p_name: row?.name },
      ...{ p_account_type: parent ? "franchisee" : "restaurant", p_parent_franchise_id: parent },
      p_currency: "INR",
    };
    await (await back.as("ada")).rpc("platform_save_outlet", args).throwOnError();
  };
  const cancel = async (bill?: { id: string }) => {
    const statements = (await hq()).from("franchise_invoices");
    await statements.update({ status: "cancelled" }).eq("id", bill?.id).throwOnError();
  };
  await save({});
  return { chain, store, id, hq, save, owners, bills, press, move, cancel };
}

testClock(
  "whoever buys a store gets nothing of the seller's, and only he gets it back",
  async () => {
    const { store, id, hq, save, owners, bills, press } = await openStore("Hands", {
      fixed_monthly_fee: 3100,
    });
    await save({ owner_name: "Ravi" });
    // On jsonb, || replaces whole top-level keys and keeps the others, so the second update below
    // adds the services beside payments and receipt.
    await back.sql(
      `update restaurants set legal_name = 'Ravi Foods', settings = settings || '{"payments": {"upi": {"vpa": "ravi@bank"}},
      "receipt": {"tax_id": "27RAVI"}}', franchise_policies = franchise_policies || '{"credit_hold_override": true}' where id = $1`,
      [id],
    );
    const key = "payments.stripe.secret_key";
    await back.sql("select store_restaurant_secret($1, $2, 'sk_live_ravi')", [id, key]);
    // Services that he pays for, and a delivery partner that pays him.
    await back.sql(
      `update restaurants set settings = settings || '{"sms_gateway": {"provider": "messagebird"}, "smtp": {"host": "mail.ravi"},
      "aggregators": {"swiggy": {"store_id": "R-7"}}, "ai": {"mode": "advanced"}}' where id = $1`,
      [id],
    );
    // The three paths make three rows, so three secrets are stored and store_ai_key runs three
    // times for the same provider. With the Stripe key above, that makes the 4 secrets and the 1
    // AI key expected below.
    await back.sql(
      `select store_restaurant_secret($1, path, 'ravis'), store_ai_key($1, 'openai', 'sk-ravi')
      from unnest(array['sms_gateway.messagebird.api_key', 'smtp.password', 'aggregators.swiggy.api_key']) path`,
      [id],
    );
    // Gathers in one row what belongs to the owner and not to the store. `services` is null only
    // when all four groups of settings are gone, because coalesce takes the first that is there.
    const sells = async () => {
      const [row] = await back.sql(
        `select legal_name as name, upi_address(id) as upi, settings #>> '{receipt,tax_id}' as tax, restaurant_secret(id, $2) as key,
        franchise_policies -> 'credit_hold_override' as free, franchise_contract ->> 'owner_name' as owner,
        coalesce(settings ->> 'sms_gateway', settings ->> 'smtp', settings ->> 'aggregators', settings ->> 'ai') as services,
        (select count(*)::integer from restaurant_secrets where restaurant_id = id and path in (select secret_settings())) as secrets,
        (select count(*)::integer from ai_keys where restaurant_id = id) as ai
      from restaurants where id = $1`,
        [id, key],
      );
      return row;
    };
    const ravis = await sells();
    const remember = (key: string) =>
      back.sql(
        "insert into restaurant_settings_history (restaurant_id, changed_keys) values ($1, array[$2])",
        [id, key],
      );
    await remember("settings.payments");
    await remember("default_tax_rate");
    /** What the buyer could put back with one tap. */
    const history = async () => {
      const changes = (await store.as("franchisee_owner")).from("restaurant_settings_history");
      const { data } = await changes.select("changed_keys").order("id").throwOnError();
      return data.flatMap(({ changed_keys }) => changed_keys);
    };
    expect(await history()).toEqual(["settings.payments", "default_tax_rate"]);
    expect(ravis).toMatchObject({
      name: "Ravi Foods",
      upi: "ravi@bank",
      key: "sk_live_ravi",
      secrets: 4,
      ai: 1,
    });
    const [sold] = await back.sql<{ id: string }>(
      `insert into orders (restaurant_id, channel, status, total, opened_at, closed_at)
      values ($1, 'takeaway', 'paid', 0, now(), now()) returning id`,
      [id],
    );
    /** Who stands on a copy of that bill, where it isn't the present owner. */
    const seller = async (of = store, role = "waiter") => {
      const args = { p_order: sold?.id as string };
      return (await (await of.as(role)).rpc("seller_of_bill", args).throwOnError()).data;
    };
    // Ravi still has the store, so there is nobody else to name. The same order names him after
    // the sale, and nobody again once he has bought the store back.
    expect(await seller()).toEqual([]);
    on("02-11");
    // On 11 February this asks for January and February in full, 2 × 3100 = 6200, so Ravi is
    // charged for days on which he will no longer have the store.
    await press();

    // Back to the company, and on to Mina, on the same day.
    const mina = crypto.randomUUID();
    await save({}, "COCO");
    const nobodys = {
      ...{ name: null, upi: null, tax: null, key: null, free: null },
      ...{ services: null, secrets: 0, ai: 0 },
    };
    // The id of the new owner's account comes with the request. Sending the same id again
    // therefore means the same buyer, and the owners below list Mina once.
    const sale = { owner_name: "Mina", store_goes_to: mina };
    expect((await save(sale)).error).toBeNull();
    expect(await sells()).toEqual({ ...nobodys, owner: "Mina" });
    // The change of payments is hidden from the buyer, since undoing it would bring back the
    // seller's details. The tax rate belongs to the store, so its entry stays.
    expect(await history()).toEqual(["default_tax_rate"]);
    expect(await seller()).toEqual([{ legal_name: "Ravi Foods", tax_id: "27RAVI" }]);
    // The answer was lost, and the page sends it again.
    await save(sale);
    expect((await owners()).map(({ name }: { name: string }) => name)).toEqual([
      "Mina",
      "Ravi",
      null,
    ]);

    // From Mina to Tom, without the company.
    on("02-21");
    // The model is FOFO before and after, so here it is the new id alone that tells a sale from a
    // change of the owner's name.
    await save({ owner_name: "Tom", store_goes_to: crypto.randomUUID() });
    expect(await sells()).toEqual({ ...nobodys, owner: "Tom" });
    // The sellers' people can go before the buyer is there.
    const client = await hq();
    const sellers = await client.rpc("partners_of_outlet", { p_outlet_id: id }).throwOnError();
    // With an empty list the loop below would pass without having tried anything.
    expect(sellers.data.length).toBeGreaterThan(0);
    for (const { user_id } of sellers.data) {
      const args = { p_restaurant: id, p_user: user_id, p_active: false };
      await client.rpc("set_staff_active", args).throwOnError();
    }
    on("03-01");
    await press();
    // February has 28 days. Ravi gets back the 18 from the 11th on, 3100 × 18 / 28 = 1992.86. Mina
    // pays for the 10 days up to the 21st, 1107.14, and Tom for the last 8, 885.71. Tom's bill
    // shows no former partner, because he has the store at this moment.
    expect(await bills()).toMatchObject([
      { total: 6200, partner: "Ravi · Ravi Foods" },
      { total: -1992.86, partner: "Ravi · Ravi Foods" },
      { total: 885.71, partner: null },
      { total: 1107.14, partner: "Mina" },
    ]);

    // Ravi buys it back.
    const ravi = (await owners()).find(({ name }: { name: string }) => name === "Ravi")?.account_id;
    // No owner_name is sent, yet the whole row has to equal the one taken before the sale, so his
    // name, keys and services come back with his account.
    await save({ store_goes_to: ravi });
    expect(await sells()).toEqual(ravis);
    expect(await seller()).toEqual([]);
    // These are the same four bills in the same order. The label depends on who has the store now:
    // Ravi's two lose theirs, and Tom's gets one.
    expect((await bills()).map(({ partner }) => partner)).toEqual([null, null, "Tom", "Mina"]);

    // Nobody else says who has it, and nobody else's account takes it.
    for (const role of ["franchisee_owner", "waiter"]) {
      const client = await store.as(role);
      // A refusal leaves data null and a filtered answer is an empty list; either will do here.
      expect((await client.rpc("owners_of_outlet", { p_outlet_id: id })).data ?? []).toEqual([]);
    }
    const other = await openStore("Elsewhere", {});
    expect(await seller(other.store, "franchisee_owner")).toEqual([]);
    // Opening the other store has put the clock back to 5 January.
    on("03-01");
    const theirs = (await other.owners())[0]?.account_id;
    expect((await save({ store_goes_to: theirs })).error?.message).toMatch("has never had");
    const stranger = { p_outlet_id: other.id };
    expect((await (await hq()).rpc("owners_of_outlet", stranger)).data).toEqual([]);
  },
);

testClock("a buyer reads no paper of the seller's but what is still on its way", async () => {
  const { chain, store, id, save, owners, move } = await openStore("Papers", {});
  const partner = () => store.as("franchisee_owner");
  // Puts one title into four tables with one statement; PostgreSQL completes the inserts in the
  // WITH part even though the main query doesn't read them. Supply orders get two rows, so "Ravi"
  // is delivered and "Ravi on its way" is dispatched.
  const write = (title: string) =>
    back.sql(
      `with paper as (insert into franchise_agreements_vault (franchisor_id, outlet_id, doc_type, doc_number, title)
          values ($1, $2, 'franchise_agreement', '1', $3)),
        bought as (insert into franchise_vendor_orders (po_number, franchisor_id, outlet_id, vendor_name, status)
          values ($3, $1, $2, 'Mill', 'delivered')),
        billed as (insert into franchise_invoices (invoice_number, franchisor_id, franchisee_id, billing_type, period_start, period_end)
          values ($3, $1, $2, 'custom', now(), now()))
      insert into franchise_supply_orders (po_number, franchisor_id, franchisee_id, status)
      select $3 || mark, $1, $2, status from (values ('', 'delivered'), (' on its way', 'dispatched')) o (mark, status)`,
      [chain.hq.id, id, title],
    );
  // Answers with four lists in the order of the requests, each sorted, so the expected names have
  // to be in alphabetical order too. The first three tables hold the same titles, which is what
  // all() is for.
  const reads = async () => {
    const client = await partner();
    const lists = await Promise.all([
      client.from("franchise_agreements_vault").select("name:title"),
      client.from("franchise_vendor_orders").select("name:po_number"),
      client.from("franchise_invoices").select("name:invoice_number"),
      client.from("franchise_supply_orders").select("name:po_number"),
    ]);
    return lists.map(({ data }) => (data ?? []).map(({ name }) => name).sort());
  };
  const all = (...names: string[]) => [names, names, names];

  await write("Before");
  on("02-10");
  await move();
  on("03-10");
  await move(chain.hq.id);
  await write("Ravi");
  const everything = [
    ...all("Before", "Ravi"),
    ["Before", "Before on its way", "Ravi", "Ravi on its way"],
  ];
  // The outlet was out of the chain for a month but kept its owner, who reads the papers from
  // before and after.
  expect(await reads()).toEqual(everything);
  const ravi = (await owners())[0]?.account_id;
  on("03-20");
  await save({ store_goes_to: crypto.randomUUID() });
  const onTheirWay = ["Before on its way", "Ravi on its way"];
  // The login is the same as before the sale; what has changed is who has the store. The delivered
  // orders are gone from the list and the dispatched ones remain.
  expect(await reads()).toEqual([[], [], [], onTheirWay]);
  // The head office reads whose each one is.
  const formerPartners = async (who: Awaited<ReturnType<typeof partner>>) =>
    (await who.rpc("former_partners", { p_franchisor_id: chain.hq.id }).throwOnError()).data;
  expect(await formerPartners(await partner())).toEqual([]);
  expect(await formerPartners(await chain.hq.as("franchise_admin"))).toEqual([
    { account_id: ravi, name: "franchisee_owner-papers store" },
  ]);
  await write("Mina");
  expect(await reads()).toEqual([
    ...all("Mina"),
    [...onTheirWay.slice(0, 1), "Mina", "Mina on its way", "Ravi on its way"],
  ]);
  on("04-01");
  expect((await save({ store_goes_to: ravi })).error).toBeNull();
  // Ravi has his own papers again. Of Mina's he sees just the order on its way, by the rule that
  // showed her his.
  expect(await reads()).toEqual([
    ...everything.slice(0, 3),
    ["Before", "Before on its way", "Mina on its way", "Ravi", "Ravi on its way"],
  ]);
});

// `more` is what the raise adds to one month: 6000 - 3000 = 3000 for the fixed fee, and two points
// on a sale of 100000 = 2000 for the royalty.
testClock.each([
  { was: { fixed_monthly_fee: 3000 }, is: { fixed_monthly_fee: 6000 }, more: 3000 },
  { was: { royalty_percent: 6 }, is: { royalty_percent: 8 }, more: 2000 },
])("a raise to $is asks for the same in one save or two", async ({ was, is, more }) => {
  const asked = [];
  for (const isTwice of [false, true]) {
    const { id, save, press } = await openStore(`${Object.keys(is)[0]} ${isTwice}`, was);
    const sell = () =>
      back.sql(
        `insert into orders (restaurant_id, channel, status, total, opened_at, closed_at)
        values ($1, 'takeaway', 'paid', 100000, now(), now())`,
        [id],
      );
    on("02-10");
    await sell();
    on("03-01");
    await press();
    on("03-10");
    await sell();
    on("03-20");
    // When the new fees are saved beforehand, the save after it changes nothing but terms_since.
    // That must not alter what is asked.
    if (isTwice) await save(is);
    await save({ ...is, terms_since: "2026-02-01" });
    on("04-01");
    asked.push(await press());
  }
  // A first value of 6 marks the royalty case: 6 % of 100000 is 6000, and 2000 more makes 8000.
  // The fixed fee comes to 3000 + 3000 = 6000. Each inner list has one amount, so each way ends in
  // a single statement.
  const due = Object.values(was)[0] === 6 ? 6000 + more : 3000 + more;
  expect(asked).toEqual([[due], [due]]);
});

testClock("a month in which an outlet was away is asked for once", async () => {
  const { chain, hq, bills, press, move, cancel } = await openStore("Away", {
    fixed_monthly_fee: 2800,
  });
  on("02-01");
  expect(await press()).toEqual([2800]);
  on("02-10");
  await move();
  const last = (await bills()).at(-1);
  expect(last?.total).toBe(2800);
  on("02-20");
  await move(chain.hq.id);
  const [outlet] = chain.outlets;
  const terms = {
    franchise_contract: { fixed_monthly_fee: 2800, royalty_percent: 0, fee_tax_percent: 0 },
  };
  // Unlike save(), this sends the contract alone and leaves the policies as they are after the
  // return.
  await (await hq()).from("restaurants").update(terms).eq("id", outlet?.id).throwOnError();
  await cancel(last);
  on("03-01");
  expect(await press()).toEqual([2800]);
  // Tries to bring the cancelled bill back. That is refused while the bill of 1 March asks for the
  // same month, and works once that one is cancelled; the next press then finds nothing left to
  // ask for.
  const again = async () => {
    const args = { p_invoice_id: last?.id as string };
    return (await hq()).rpc("renew_franchise_statement", args);
  };
  expect((await again()).error?.message).toMatch("has asked for the same month");
  await cancel((await bills()).at(-1));
  expect((await again()).error).toBeNull();
  expect(await press()).toEqual([]);
});

testClock(
  "who has left by mistake still owes the month whose statement was cancelled",
  async () => {
    const { chain, hq, bills, press, move, cancel } = await openStore("Slip", {
      fixed_monthly_fee: 2800,
    });
    on("02-10");
    await press();
    const first = await bills();
    // By 10 February two months have begun, hence 2 × 2800. On the 1st, in the test above, it was
    // 2800.
    expect(first.map(({ total }) => total)).toEqual([5600]);
    await cancel(first[0]);
    await move();
    const last = (await bills()).at(-1);
    await cancel(last);
    await move(chain.hq.id);
    const args = { p_invoice_id: last?.id as string };
    // The old bill can't be renewed, so the debt has to return through press: both months in one
    // sum, and nothing the second time.
    expect((await (await hq()).rpc("renew_franchise_statement", args)).error).not.toBeNull();
    expect(await press()).toEqual([5600]);
    expect(await press()).toEqual([]);
  },
);

testClock("an older database gives each paper to whoever had the store then", async () => {
  const { chain, id, save } = await openStore("Older", { fixed_monthly_fee: 100 });
  const other = await openStore("Returned", { fixed_monthly_fee: 100 });
  const order = (hq: string, outlet: string, total: number) =>
    back.sql(
      `insert into franchise_supply_orders (po_number, franchisor_id, franchisee_id, grand_total, subtotal)
      values ('RICE', $1, $2, $3, $3)`,
      [hq, outlet, total],
    );
  on("02-01");
  await other.save({}, "COCO");
  on("02-03");
  // The order falls in the days when the company ran the outlet, before it left and came back. It
  // must not end up with the account that has the store now.
  await order(other.chain.hq.id, other.id, 700);
  on("02-10");
  await other.move();
  on("03-05");
  await other.move(other.chain.hq.id);
  on("03-10");
  await save({}, "COCO");
  on("03-11");
  await save({ store_goes_to: crypto.randomUUID() });
  on("03-20");
  await order(chain.hq.id, id, 55);
  // Both bills run from 1 to 20 March, across the sale on the 11th, but are written on the 20th,
  // when the buyer has the store. One is tied to the supply order and the other stands alone; both
  // should go to the buyer.
  await back.sql(
    `with bills as (insert into franchise_invoices (invoice_number, franchisor_id, franchisee_id, billing_type, period_start, period_end, total_amount)
      select type, $1, $2, type, '2026-03-01', '2026-03-20', 55 from unnest(array['supply_orders', 'custom']) type returning id, billing_type)
    update franchise_supply_orders s set invoice_id = bills.id from bills
    where s.franchisee_id = $2 and billing_type = 'supply_orders'`,
    [chain.hq.id, id],
  );

  // As it was before there were accounts.
  await back.sql("update franchise_invoices set account_id = null");
  await back.sql("update franchise_supply_orders set account_id = null");
  await back.sql("delete from franchise_accounts");
  const step = readSchema().migrations.find(({ name }) => name.startsWith("0145"))?.sql;
  // The step runs on tables that are already there, and in one transaction, so it takes effect as
  // a whole or not at all.
  await back.database.exec(`begin; ${step}; commit`);
  // The inner joins leave out a paper without an account, so one that the step passed over would
  // be absent from the list and fail the comparison.
  const owners = await back.sql(
    `select billing_type as paper, is_holder and closed_at is null as "isBuyers" from franchise_invoices i
    join franchise_accounts a on a.id = account_id where franchisee_id = $1 and total_amount = 55
    union all
    select 'order', is_holder and closed_at is null from franchise_supply_orders join franchise_accounts a on a.id = account_id
    where grand_total = 700 order by 1`,
    [id],
  );
  expect(owners).toEqual([
    { paper: "custom", isBuyers: true },
    { paper: "order", isBuyers: false },
    { paper: "supply_orders", isBuyers: true },
  ]);
});
