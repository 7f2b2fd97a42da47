/*
 * Tests what a franchise outlet is billed, and what it gets back, when its contract, its owner or
 * its place in the chain changes, also for days gone by. One backend serves all the tests, so each
 * opens a store of its own, then moves the clock by hand, saves terms or adds orders, and presses
 * statements. The opening helper has already pressed January's fee, so later expectations hold
 * only what is new since then. The last tests turn to who may lead a store, where guests' payments
 * go and how the edits of two people come together.
 */
import { afterAll, beforeAll, expect, vi } from "vitest";
import type { TestBackend } from "../backend/testing";
import { contractDraft, policiesOf, termsToStore } from "../client/franchise/outlets/terms";
import { sampleChain } from "./sample-chain";
import { openAtTime, testClock } from "./sample-clock";

type Outlet = Parameters<typeof policiesOf>[0];

let back: TestBackend;
beforeAll(async () => {
  back = await openAtTime("2026-01-05T06:00:00Z");
});
afterAll(() => back.close());

/** A store that joined in January, at a fixed fee alone. */
async function openStore(name: string, fixed_monthly_fee = 2800) {
  // The clock may stand where an earlier test left it, so it goes back to January before the chain
  // is made.
  vi.setSystemTime("2026-01-05T06:00:00Z");
  const chain = await sampleChain(back, name, ["Store"]);
  const id = chain.outlets[0]?.id as string;
  // With these rates at 0, a bill is the fixed fee plus supplies, unless a test names a rate
  // itself.
  const free = { royalty_percent: 0, marketing_fund_percent: 0, fee_tax_percent: 0 };
  const hq = () => chain.hq.as("franchise_admin");
  const on = (day: string) => vi.setSystemTime(`2026-${day}T06:00:00Z`);
  // A save sends the whole contract: the zero rates first, then the given fields, which win.
  // Nothing is carried over from the save before, so save({}) sends no fixed fee. An error comes
  // back in the result and isn't thrown, because some tests expect a refusal.
  const save = async (contract: object, ownership_model = "FOFO") => {
    const change = {
      franchise_policies: { ownership_model },
      franchise_contract: { ...free, ...contract },
    };
    return (await hq()).from("restaurants").update(change).eq("id", id);
  };
  const order = async (grand_total: number) =>
    back.sql(
      `insert into franchise_supply_orders (po_number, franchisor_id, franchisee_id, grand_total) values ('RICE', $1, $2, $3)`,
      [chain.hq.id, id, grand_total],
    );
  /** What the press writes, one bill after the other. */
  const press = async () => {
    const before = await bills();
    await (await hq())
      .rpc("issue_monthly_statements", { p_franchisor_id: chain.hq.id })
      .throwOnError();
    // Bills are told apart by id, so a changed total on an old bill wouldn't show here. Money that
    // is given back shows as a new bill with a negative total.
    const isNew = ({ id }: { id: string }) => !before.some((old) => old.id === id);
    return (await bills()).filter(isNew).map(({ total }) => total);
  };
  // Cancelled bills are listed too, as the query doesn't look at the status. The cast lets the
  // totals compare as JavaScript numbers.
  const bills = () =>
    back.sql<{ id: string; total: number }>(
      "select id, total_amount::float8 as total from franchise_invoices where franchisee_id = $1 order by created_at",
      [id],
    );
  await save({ fixed_monthly_fee });
  on("02-01");
  // On the first of February only January is due. This also catches a failure of the save above,
  // whose error nobody reads.
  expect(await press()).toEqual([fixed_monthly_fee]);
  return { chain, id, hq, on, save, order, press, bills, free };
}

testClock(
  "a sale that is typed late gives back what was paid for its days, with the supplies",
  async () => {
    const { on, save, order, press } = await openStore("Late");
    on("02-02");
    expect(await press()).toEqual([2800]);
    on("02-05");
    await order(70);
    on("02-07");
    expect((await save({}, "COCO")).error).toBeNull();
    expect((await save({ terms_since: "2026-02-01" }, "COCO")).error).toBeNull();
    // The company now has the store from the first, so February's 2800 comes back in full. The
    // supplies of 70 fall in its days as well and aren't set against it, or this would be -2730.
    expect(await press()).toEqual([-2800]);
    expect(await press()).toEqual([]);

    // And who has bought it pays for his own rice, and his days from the first.
    on("02-20");
    await order(55);
    on("02-21");
    await save({ fixed_monthly_fee: 1400, terms_since: "2026-02-15" });
    on("03-01");
    // The buyer has 14 of February's 28 days, which is half of 1400. The 55 was ordered on the
    // 20th, before his terms were typed but after the day they hold from.
    expect(await press()).toEqual([700 + 55]);
  },
);

testClock("a raise that is typed late is waived for the months that are billed", async () => {
  const { on, save, press } = await openStore("Raised");
  on("02-20");
  expect(await press()).toEqual([2800]);
  await save({ fixed_monthly_fee: 5600, terms_since: "2026-01-10" });
  // February isn't over, and its days pay the new fee.
  on("02-21");
  // February rises from 2800 to 5600, and only the difference is asked for. January adds nothing,
  // though the new fee reaches back to the 10th.
  expect(await press()).toEqual([2800]);
  // Seen as a mistake, it goes back to what was agreed before, and asks for nothing else.
  await save({ fixed_monthly_fee: 2800, terms_since: "2026-01-10" });
  on("03-02");
  // February was billed 5600 in two parts and costs 2800 again, so the 2800 left over pays for
  // March.
  expect(await press()).toEqual([]);
  on("04-02");
  // The credit is used up, so April costs the full fee.
  expect(await press()).toEqual([2800]);
});

testClock(
  "a wrong tax rate is put right where its statement is cancelled and pressed again",
  async () => {
    const { id, hq, on, save, press, bills } = await openStore("Taxed", 1000);
    await save({ fixed_monthly_fee: 1000, fee_tax_percent: 28 });
    on("03-01");
    expect(await press()).toEqual([1280]);
    await save({ fixed_monthly_fee: 1000, fee_tax_percent: 18, terms_since: "2026-02-01" });
    // The new rate reaches back to February, but as long as the old statement stands, the press
    // writes nothing.
    expect(await press()).toEqual([]);
    const wrong = (await bills()).at(-1)?.id;
    // The request isn't sent before it is awaited, so the filters on the next line still narrow it
    // to the one wrong statement.
    const statements = (await hq()).from("franchise_invoices").update({ status: "cancelled" });
    await statements.eq("id", wrong).eq("franchisee_id", id).throwOnError();
    // The month is written anew as a whole, 1000 and 18 percent, not as a difference of 100 to the
    // cancelled 1280.
    expect(await press()).toEqual([1180]);
  },
);

testClock("nothing holds from a day to come, nor from one before the outlet joined", async () => {
  const { on, save } = await openStore("Typed");
  on("02-21");
  // Today is the 21st, so the first case is off by a single day, the second has a mistyped year,
  // and the third is the day before the outlet joined.
  for (const [day, why] of [
    ["2026-02-22", "a day to come"],
    ["0026-02-01", "joined on 2026-01-01"],
    ["2025-12-31", "joined on 2026-01-01"],
  ] as const) {
    const { error } = await save({ fixed_monthly_fee: 50_000, terms_since: day }, "COCO");
    expect(error?.message).toMatch(why);
  }
  // Today itself is allowed, which fixes the upper limit as inclusive.
  expect((await save({ terms_since: "2026-02-21" }, "COCO")).error).toBeNull();
});

testClock("a day that is billed stays billed, whatever its hours are called", async () => {
  const { id, on, save, press } = await openStore("Hours", 3100);
  on("03-01");
  expect(await press()).toEqual([3100]);
  on("03-21");
  await save({}, "COCO");
  on("03-22");
  // The partner had the first 20 of March's 31 days: 3100 * 20 / 31 = 2000. The 21st, when the
  // company took over, isn't his.
  expect(await press()).toEqual([2000]);
  // Moving the start of the business day could shift a moment into the day before. The two presses
  // that follow show that no billed day is billed or paid back a second time.
  await back.sql("update restaurants set business_day_start = '06:00' where id = $1", [id]);
  on("03-24");
  expect(await press()).toEqual([]);
  on("04-02");
  expect(await press()).toEqual([]);
});

testClock(
  "who buys a store has nothing to do with the former partner's debts and credits",
  async () => {
    const { chain, id, hq, on, save, press } = await openStore("Sold on");
    on("02-20");
    await press();
    // The first partner owes for long, and has paid too much for the days that he hasn't had.
    on("02-22");
    // February was billed in full on the 20th. The partner leaves after 21 of 28 days, so 7 days
    // at 100 make the credit of 700 below.
    await save({}, "COCO");
    on("02-23");
    await save({ fixed_monthly_fee: 280, owner_name: "Mina" });
    const owner = await chain.outlets[0]?.as("franchisee_owner");
    const creditsOf = async (who: typeof owner, p_restaurant_id: string) =>
      (await who?.rpc("franchise_credits", { p_restaurant_id }).throwOnError())?.data;
    expect(await creditsOf(owner, id)).toEqual([]);
    expect(await creditsOf(await hq(), chain.hq.id)).toMatchObject([
      { outlet_id: id, amount: 700, of_former_partner: true },
    ]);
    // The former partner's statements are unpaid, yet the store under its new owner isn't held for
    // them.
    const held = "select credit_hold(r) as held from restaurants r where id = $1";
    expect(await back.sql(held, [id])).toEqual([{ held: false }]);

    // The same query runs for both, so the different results come from who is asking, not from a
    // filter.
    const read = async (who: typeof owner) => {
      const statements = who?.from("franchise_invoices").select("id").eq("franchisee_id", id);
      return (await statements?.throwOnError())?.data;
    };
    expect(await read(owner)).toEqual([]);
    expect(await read(await hq())).toHaveLength(2);
  },
);

testClock("nobody exempts an order from billing by writing whose it is", async () => {
  const { id, hq, on, save, order, press } = await openStore("Sly");
  on("02-02");
  await press();
  await save({}, "COCO");
  on("02-03");
  await save({ fixed_monthly_fee: 0 });
  on("02-04");
  // This settles what the changes of hands left open, so that the last press can only show the
  // order that follows.
  await press();
  const [company] = await back.sql<{ id: string }>(
    "select id from franchise_accounts where outlet_id = $1 and is_own",
    [id],
  );
  await order(90);
  const mine = (await hq()).from("franchise_supply_orders");
  // The write itself raises no error. What counts is the next press, which still bills the 90 to
  // the partner.
  await mine.update({ account_id: company?.id }).eq("franchisee_id", id).throwOnError();
  expect(await press()).toEqual([90]);
});

testClock("a sale that is written down late in an old month is asked for", async () => {
  const { id, on, save, press } = await openStore("Paper");
  await save({ fixed_monthly_fee: 0, royalty_percent: 10 });
  on("03-02");
  await press();
  on("04-02");
  // Nothing is open any more, so the bill after the insert can only come from the late sale.
  expect(await press()).toEqual([]);
  await back.sql(
    `insert into orders (restaurant_id, channel, status, total, opened_at, closed_at)
    values ($1, 'takeaway', 'paid', 500, '2026-02-14 12:00Z', '2026-02-14 12:00Z')`,
    [id],
  );
  // Ten percent of the 500 that was sold on 14 February, although the months since then have been
  // pressed. The second press finds it billed already.
  expect(await press()).toEqual([50]);
  expect(await press()).toEqual([]);
});

testClock(
  "a statement of an earlier stay that is written again stands for the old one",
  async () => {
    const { chain, id, hq, on, press, bills } = await openStore("Stay");
    const [row] = await back.sql("select client_id, name from restaurants where id = $1", [id]);
    // With a parent the outlet belongs to that chain. Without one it becomes a restaurant on its
    // own, which ends its stay.
    const move = async (parent?: string) =>
      (await back.as("ada"))
        .rpc("platform_save_outlet", {
          ...{ p_restaurant_id: id, p_client_id: row?.client_id, p_name: row?.name },
          ...{
            p_account_type: parent ? "franchisee" : "restaurant",
            p_parent_franchise_id: parent,
          },
          p_currency: "INR",
        })
        .throwOnError();
    on("02-10");
    await move();
    const last = (await bills()).at(-1);
    expect(last?.total).toBe(2800);
    on("03-10");
    await move(chain.hq.id);
    const client = await hq();
    await client
      .from("franchise_invoices")
      .update({ status: "cancelled" })
      .eq("id", last?.id)
      .throwOnError();
    const again = { p_invoice_id: last?.id as string };
    const { data } = await client.rpc("renew_franchise_statement", again).throwOnError();
    // The outlet is in its second stay by now, but the renewed statement keeps the amount of the
    // first. The empty credits and the empty press below show that the old and the new one aren't
    // both counted.
    expect(data.total_amount).toBe(2800);
    const credits = { p_restaurant_id: chain.hq.id };
    expect((await client.rpc("franchise_credits", credits).throwOnError()).data).toEqual([]);
    on("03-12");
    expect(await press()).toEqual([]);
  },
);

testClock(
  "who has sold his store back can go, and guests no longer pay into his account",
  async () => {
    const { chain, id, hq, on, save } = await openStore("Gone");
    await back.sql(
      `update restaurants set settings = settings || '{"payments": {"upi": {"vpa": "ravi@bank"}}}' where id = $1`,
      [id],
    );
    const address = async () => (await back.sql("select upi_address($1) as upi", [id]))[0]?.upi;
    const partners = async () => {
      const client = await hq();
      return (await client.rpc("partners_of_outlet", { p_outlet_id: id }).throwOnError()).data;
    };
    const owners = await partners();
    // Without an owner the loops below would run over nothing and prove nothing.
    expect(owners.length).toBeGreaterThan(0);
    const stranger = await chain.outlets[0]?.as("franchisee_owner");
    // A refusal and an empty list both pass here, because only the data is looked at.
    const theirs = await stranger?.rpc("partners_of_outlet", { p_outlet_id: id });
    expect(theirs?.data ?? []).toEqual([]);
    const end = async (p_user: string) => {
      const args = { p_restaurant: id, p_user, p_active: false };
      return (await (await hq()).rpc("set_staff_active", args)).error?.message;
    };
    // As long as the store is a partner's, somebody leads it.
    const refusals = [];
    // They are ended one after the other, and only the last has to be refused, since the others
    // still leave somebody behind.
    for (const { user_id } of owners) refusals.push(await end(user_id));
    expect(refusals.at(-1)).toMatch("needs an owner");

    on("02-10");
    await save({}, "COCO");
    expect(await address()).toBeNull();
    // A page of the version before doesn't say who has it.
    await save({});
    expect(await address()).toBeNull();
    const client = await hq();
    const known = await client.rpc("owners_of_outlet", { p_outlet_id: id }).throwOnError();
    // The account wanted is neither the company's own nor the present holder's, which leaves the
    // former partner's.
    const ravi = known.data.find(
      (one: { is_own: boolean; is_holder: boolean }) => !one.is_own && !one.is_holder,
    )?.account_id;
    expect((await save({ store_goes_to: ravi })).error).toBeNull();
    expect(await address()).toBe("ravi@bank");
    await save({}, "COCO");
    // The company has the store again, so the same call that was refused above goes through for
    // all who are left, the last one included.
    for (const { user_id } of await partners()) expect(await end(user_id)).toBeUndefined();
    expect(await partners()).toEqual([]);
  },
);

testClock("an outlet's form takes back nothing that a colleague has saved meanwhile", async () => {
  const { id, hq } = await openStore("Form");
  const read = async () =>
    (await back.sql<Outlet>("select * from restaurants where id = $1", [id]))[0] as Outlet;
  // This is the row as the form first showed it. It has to be read before the colleague's two
  // changes, or there would be nothing to overwrite.
  const opened = await read();
  const policies = policiesOf(opened);
  const contract = contractDraft(opened);
  const client = await hq();
  const colleague = { credit_limit: 9000 };
  await client
    .rpc("patch_franchise_policies", { p_outlet_id: id, p_patch: colleague })
    .throwOnError();
  const fees = { ...opened.franchise_contract, fixed_monthly_fee: 4000 };
  const outlets = client.from("restaurants");
  await outlets.update({ franchise_contract: fees }).eq("id", id).throwOnError();

  // Shown and new values are both built from the opened row, so they differ only in the tier and
  // the royalty. The fee of 4000 and the credit limit must survive, though the form still holds
  // the older values.
  await client
    .rpc("save_form", {
      ...{ p_table: "restaurants", p_key: { id }, p_opened: opened },
      p_shown: termsToStore(opened, policies, contract),
      p_new: termsToStore(
        opened,
        { ...policies, price_tier: "premium_hub" },
        { ...contract, royalty_percent: 5 },
      ),
    })
    .throwOnError();
  expect(await read()).toMatchObject({
    franchise_policies: { ...colleague, price_tier: "premium_hub", price_multiplier: 1.15 },
    // Missing keys get their defaults.
    franchise_contract: { fixed_monthly_fee: 4000, royalty_percent: 5, minimum_guarantee: 20_000 },
  });
});
