/*
 * Checks what becomes of an outlet's contract, policies, settings and bills when it changes its
 * head office or its owner, or when terms are typed late. The helpers write as a user of the
 * platform or the head office would, then read rows or summed statements with plain SQL. The tests
 * share one backend, but each sets the clock first and builds chains under names of its own, so
 * their sums stay apart. Inside a test the order of clock, write and press() matters, since the
 * day of a write decides from when it counts. The last test compares random years with a small
 * model kept in arrays.
 */
import { afterAll, beforeAll, expect, vi } from "vitest";
import type { TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";
import { openAtTime, testClock } from "./sample-clock";

type Chain = Awaited<ReturnType<typeof sampleChain>>;
type Outlet = Chain["hq"];

let back: TestBackend;
beforeAll(async () => {
  back = await openAtTime("2026-03-12T06:00:00Z");
});
afterAll(() => back.close());

/**
 * Only the id is used, so an Outlet taken when the chain was built still finds its row after the
 * store has moved. An id without a row would give undefined in spite of the cast.
 */
const rowOf = async ({ id }: Outlet) =>
  (await back.sql("select * from restaurants where id = $1", [id]))[0] as {
    name: string;
    client_id: string;
    legal_name: string | null;
    settings: { receipt?: Record<string, unknown> };
    franchise_policies: Record<string, unknown>;
    franchise_contract: Record<string, unknown> | null;
  };
/**
 * The order opens and closes at the database's now(), so the clock has to stand on the wanted day
 * before this is called.
 */
const pay = (outlet: Outlet, total: number) =>
  back.sql(
    `insert into orders (restaurant_id, channel, status, total, opened_at, closed_at)
    values ($1, 'takeaway', 'paid', $2, now(), now())`,
    [outlet.id, total],
  );

/** As the platform's form does it. */
async function putUnder(outlet: Outlet, hq: Outlet | null) {
  const ada = await back.as("ada");
  // The save takes the client and the name as well. Reading them back first means that only the
  // account type and the parent change.
  const { name, client_id } = await rowOf(outlet);
  await ada
    .rpc("platform_save_outlet", {
      p_restaurant_id: outlet.id,
      p_client_id: client_id,
      p_name: name,
      p_account_type: hq ? "franchisee" : "restaurant",
      p_parent_franchise_id: hq?.id,
    })
    .throwOnError();
}
/**
 * Lays the given fields over the stored contract, so what isn't named stays as it was, and a null
 * contract counts as empty. Keys such as terms_since and store_goes_to travel inside the contract
 * too. The result is read again after the update, because the tests look at what the database made
 * of the change, not at what was sent.
 */
async function setTerms(chain: Chain, outlet: Outlet, contract: object, ownership_model?: string) {
  const hq = await chain.hq.as("franchise_admin");
  const { franchise_policies, franchise_contract } = await rowOf(outlet);
  // Without an ownership_model the spread adds nothing, and the stored one is written back
  // unchanged.
  const change = {
    franchise_policies: { ...franchise_policies, ...(ownership_model && { ownership_model }) },
    franchise_contract: { ...franchise_contract, ...contract },
  };
  await hq.from("restaurants").update(change).eq("id", outlet.id).throwOnError();
  return rowOf(outlet);
}
/** Whom the dialog offers under this name, or who has the store now. */
async function ownerOf(chain: Chain, { id }: Outlet, name?: string) {
  const hq = await chain.hq.as("franchise_admin");
  const { data } = await hq.rpc("owners_of_outlet", { p_outlet_id: id }).throwOnError();
  // If nobody matches, the result is undefined, and a store_goes_to made of it would drop out of
  // the JSON that setTerms sends.
  const isMeant = (owner: (typeof data)[number]) => (name ? owner.name === name : owner.is_holder);
  return data.find(isMeant)?.account_id;
}
/**
 * Sums all bills the chain has had so far, not just those of this run. A fee that a second press
 * asked for again would therefore show as a doubled sum, and a credit lowers it.
 */
async function press(chain: Chain) {
  const hq = await chain.hq.as("franchise_admin");
  await hq.rpc("issue_monthly_statements", { p_franchisor_id: chain.hq.id }).throwOnError();
  return back.sql(
    `select franchisee_id as outlet, sum(royalty_amount)::float8 as royalty, sum(fixed_fee_amount)::float8 as fixed
    from franchise_invoices where franchisor_id = $1 group by 1`,
    [chain.hq.id],
  );
}

testClock("a new head office begins with terms of its own, and a slip costs none", async () => {
  vi.setSystemTime("2026-03-12T06:00:00Z");
  const first = await sampleChain(back, "First", ["Store"]);
  const second = await sampleChain(back, "Second", []);
  const [store] = first.outlets as [Outlet];
  // Far from what an outlet starts with, so that any of these fees would stand out in the second
  // chain's statement.
  const fees = { royalty_percent: 30, fixed_monthly_fee: 70_000, minimum_guarantee: 9000 };
  await setTerms(first, store, fees, "FOCO");
  const boss = await first.hq.as("franchise_admin");
  const credit = { credit_limit: 12, payment_terms_days: 3, credit_hold_override: true };
  await boss
    .rpc("patch_franchise_policies", { p_outlet_id: store.id, p_patch: credit })
    .throwOnError();
  // Taken after both writes, so it holds the fees as well as the credit rules, which go into the
  // policies by a call of their own.
  const agreed = await rowOf(store);

  await putUnder(store, second.hq);
  const fresh = await rowOf(store);
  expect(fresh.franchise_contract).toBeNull();
  expect(fresh.franchise_policies).toMatchObject({
    ownership_model: "FOFO",
    can_modify_menu: false,
  });
  // toMatchObject above lets extra keys pass, so the absence of each credit rule needs its own
  // check.
  for (const key of Object.keys(credit)) expect(fresh.franchise_policies).not.toHaveProperty(key);

  // The platform had chosen the wrong one.
  await putUnder(store, first.hq);
  const back1 = await rowOf(store);
  // The return happens at the very moment of the departure and brings everything back. The return
  // at the end of this test comes days later and finds no contract.
  expect(back1.franchise_contract).toEqual(agreed.franchise_contract);
  expect(back1.franchise_policies).toEqual(agreed.franchise_policies);

  await putUnder(store, null);
  expect((await rowOf(store)).franchise_contract).toBeNull();
  // Two days without a head office lie between leaving and joining, so this is no slip any more.
  vi.setSystemTime("2026-03-14T06:00:00Z");
  await putUnder(store, second.hq);
  await pay(store, 1000);
  vi.setSystemTime("2026-03-16T06:00:00Z");
  // 60 is 6 percent of the sale of 1000. At the first chain's terms it would be 300 before the
  // guarantee of 9000, and the fixed fee would not be 0.
  expect(await press(second)).toEqual([{ outlet: store.id, royalty: 60, fixed: 0 }]);
  await putUnder(store, first.hq);
  expect((await rowOf(store)).franchise_contract).toBeNull();
});

testClock("who has left by mistake and is back on the same day pays nothing twice", async () => {
  vi.setSystemTime("2026-04-01T06:00:00Z");
  const chain = await sampleChain(back, "Returned", ["Store"]);
  const [store] = chain.outlets as [Outlet];
  await setTerms(chain, store, { fixed_monthly_fee: 300, minimum_guarantee: 0 });
  vi.setSystemTime("2026-04-11T06:00:00Z");
  await setTerms(chain, store, { fixed_monthly_fee: 900 });
  vi.setSystemTime("2026-04-20T06:00:00Z");
  // Both moves happen at the same moment, with two different fixed fees already on record for
  // April. The return has to bring back that history, not just the latest fee.
  await putUnder(store, null);
  await putUnder(store, chain.hq);
  vi.setSystemTime("2026-05-01T06:00:00Z");
  // The sample's outlets are in their chain since January.
  const fixed = 3 * 300 + (300 * 10 + 900 * 20) / 30;
  // The royalty is left unchecked here, but the array must still have exactly one row.
  expect(await press(chain)).toMatchObject([{ outlet: store.id, fixed }]);
});

testClock(
  "who comes back later gets nothing of his first time, and pays a month once",
  async () => {
    vi.setSystemTime("2026-04-01T06:00:00Z");
    const chain = await sampleChain(back, "Again", ["Cheaper", "Dearer"]);
    const stores = chain.outlets as [Outlet, Outlet];
    const fees = { royalty_percent: 10, fixed_monthly_fee: 1000, minimum_guarantee: 500 };
    await back.sql("delete from franchise_past_terms where outlet_id = any($1)", [
      stores.map(({ id }) => id),
    ]);
    for (const store of stores) {
      // The 12 percent is the mistake that is put right below. The press on April 5 still bills at
      // this rate, so the correction has something to give back.
      await setTerms(chain, store, { ...fees, royalty_percent: 12, terms_since: "2026-01-01" });
      await pay(store, 10_000);
    }
    vi.setSystemTime("2026-04-05T06:00:00Z");
    await press(chain);
    // What was corrected then is settled as they leave.
    for (const store of stores) {
      await setTerms(chain, store, { royalty_percent: 10, terms_since: "2026-04-01" });
      await putUnder(store, null);
    }
    // January to March have no sales and cost the guarantee of 500 each. In April 10 percent of
    // 10,000 is 1000, which is above it. April's fixed fee is due in full although the stores
    // leave on the 5th.
    const paid = { royalty: 3 * 500 + 1000, fixed: 4 * 1000 };
    const [cheaper, dearer] = stores.map(({ id }) => id);
    // The sums come without an order by, so the two rows may stand in either order.
    expect(await press(chain)).toEqual(
      expect.arrayContaining([
        { outlet: cheaper, ...paid },
        { outlet: dearer, ...paid },
      ]),
    );

    vi.setSystemTime("2026-04-15T06:00:00Z");
    // Whoever comes back cheaper gets nothing back for the month he has already paid, and whoever
    // comes back dearer pays only what is missing.
    const free = { royalty_percent: 0, fixed_monthly_fee: 0, marketing_fund_percent: 0 };
    const more = { royalty_percent: 10, fixed_monthly_fee: 1600, minimum_guarantee: 1300 };
    for (const [index, terms] of [free, more].entries()) {
      await putUnder(stores[index] as Outlet, chain.hq);
      await setTerms(chain, stores[index] as Outlet, terms);
    }
    vi.setSystemTime("2026-05-01T06:00:00Z");
    await press(chain);
    // The second press in a row must add nothing. For the dearer store April rises from 1000 to
    // the guarantee of 1300 and from 1000 to 1600 fixed, hence 300 and 600 more.
    expect(await press(chain)).toEqual(
      expect.arrayContaining([
        { outlet: cheaper, ...paid },
        { outlet: dearer, royalty: paid.royalty + 300, fixed: paid.fixed + 600 },
      ]),
    );
  },
);

testClock("a restaurant that joins pays its first month as a new outlet does", async () => {
  vi.setSystemTime("2026-03-20T06:00:00Z");
  const chain = await sampleChain(back, "Joined", []);
  const other = await sampleChain(back, "Elsewhere", ["Old", "Slow"]);
  const [old, slow] = other.outlets as [Outlet, Outlet];
  // May has 31 days, so these are 100 and 200 a day. Charged from the 11th on, they would come to
  // 2100 and 4200 and not to the whole amounts expected below.
  const fees = { fixed_monthly_fee: 3100, minimum_guarantee: 6200 };
  vi.setSystemTime("2026-05-11T06:00:00Z");
  await putUnder(old, chain.hq);
  await putUnder(slow, chain.hq);
  await setTerms(chain, old, fees);
  const hq = await chain.hq.as("franchise_admin");
  const made = await hq.rpc("provision_franchise_outlet", {
    p_payload: { franchisor_id: chain.hq.id, outlet_name: "New", franchise_code: "N-1", ...fees },
  });
  // Somebody writes down two days later what was agreed when it joined.
  vi.setSystemTime("2026-05-13T06:00:00Z");
  await setTerms(chain, slow, { ...fees, terms_since: "2026-05-11" });
  // Nobody has sold anything, so the royalty is the bare guarantee.
  const whole = { royalty: 6200, fixed: 3100 };
  expect(await press(chain)).toEqual(
    expect.arrayContaining([
      { outlet: old.id, ...whole },
      { outlet: slow.id, ...whole },
      { outlet: made.data?.restaurant_id, ...whole },
    ]),
  );
});

testClock("a wrong owner, put right on the same day, takes nothing", async () => {
  vi.setSystemTime("2026-06-01T06:00:00Z");
  const chain = await sampleChain(back, "Slip", ["Store"]);
  const [store] = chain.outlets as [Outlet];
  await back.sql(
    `update restaurants set legal_name = 'Slip Foods Ltd', settings = settings || '{"receipt": {"tax_id": "29COMPANY1"}}' where id = $1`,
    [chain.hq.id],
  );
  // The partner's number stands in three places, so a search through the whole settings finds it
  // wherever it is left behind. The printing switch says nothing about the owner and serves as the
  // counterpart.
  const partner = {
    receipt: { tax_id: "27PARTNER9", footer: "Thanks, 27PARTNER9", auto_print_on_payment: false },
    receipt_template: { elements: [{ content: "Partner LLP 27PARTNER9" }] },
  };
  await back.sql(
    "update restaurants set legal_name = 'Partner LLP', settings = settings || $2 where id = $1",
    [store.id, JSON.stringify(partner)],
  );
  const fees = { royalty_percent: 7, fixed_monthly_fee: 100, minimum_guarantee: 50 };
  // Kept as the state that the correction must bring back.
  const right = await setTerms(chain, store, { ...fees, owner_name: "Ravi" });

  vi.setSystemTime("2026-06-02T06:00:00Z");
  // The form writes a company's store without fees, and shows them as zeros afterwards.
  const none = { royalty_percent: 0, fixed_monthly_fee: 0, minimum_guarantee: 0 };
  const wrong = await setTerms(chain, store, none, "COCO");
  expect(wrong).toMatchObject({ legal_name: "Slip Foods Ltd" });
  expect(JSON.stringify(wrong.settings)).not.toContain("PARTNER9");
  // Changed while the company has the store. It must survive when the partner's own details
  // return, so those can't simply be an old copy of all settings.
  await back.sql(
    `update restaurants set settings = jsonb_set(settings, '{receipt,auto_print_on_payment}', 'true') where id = $1`,
    [store.id],
  );
  // Has to be asked by name, because at this moment the holder is the company and not Ravi.
  const ravi = await ownerOf(chain, store, "Ravi");
  const again = await setTerms(chain, store, { ...fees, store_goes_to: ravi }, "FOFO");
  expect(again).toMatchObject({
    legal_name: "Partner LLP",
    franchise_contract: right.franchise_contract,
    settings: { ...partner, receipt: { ...partner.receipt, auto_print_on_payment: true } },
  });

  // Somebody else gets nothing of his, on the same day, too.
  await setTerms(chain, store, none, "COCO");
  // No store_goes_to is sent, only another owner's name, so this counts as a sale to somebody new
  // and the legal name starts empty.
  const sold = await setTerms(chain, store, { owner_name: "Mina" }, "FOFO");
  expect(sold).toMatchObject({ legal_name: null, franchise_contract: { owner_name: "Mina" } });
  expect(JSON.stringify(sold)).not.toContain("PARTNER9");
  await setTerms(chain, store, none, "COCO");
  vi.setSystemTime("2026-06-03T06:00:00Z");
  const later = await setTerms(chain, store, {}, "FOFO");
  expect(later.legal_name).toBeNull();
  expect(JSON.stringify(later)).not.toMatch("PARTNER9|COMPANY1|Ravi|Mina");
});

testClock("only what was typed goes back to the day that it holds from", async () => {
  vi.setSystemTime("2026-08-01T06:00:00Z");
  const chain = await sampleChain(back, "Typed", ["Store"]);
  const [store] = chain.outlets as [Outlet];
  const set = (day: string, contract: object, model?: string) => {
    vi.setSystemTime(`2026-08-${day}T06:00:00Z`);
    return setTerms(chain, store, contract, model);
  };
  await set("01", { royalty_percent: 5, fixed_monthly_fee: 0 }, "COCO");
  await set("05", {}, "FOFO");
  // The sale has to come before the change of currency. An outlet that has sold nothing is taken
  // to have only now chosen its money, and then the days before the 10th would be in AED as well.
  await pay(store, 100);
  vi.setSystemTime("2026-08-10T06:00:00Z");
  const ada = await back.as("ada");
  await ada.from("restaurants").update({ currency: "AED" }).eq("id", store.id).throwOnError();
  await set("12", { marketing_fund_percent: 3 });
  await set("15", { royalty_percent: 9, terms_since: "2026-08-03" });
  // Reads the history as one row for each span of equal terms. The first span has no lower end, so
  // its date is null, and order by puts it first.
  const held = async () =>
    back.sql(
      `select (lower(span) at time zone r.timezone)::date::text as since, terms ->> 'currency' as money, (terms -> 'royalty_percent')::float8 as royalty,
        (terms -> 'marketing_fund_percent')::float8 as fund, (terms -> 'is_own')::boolean as own
      from restaurants r, terms_over_time(r) where r.id = $1 order by span`,
      [store.id],
    );
  // The 9 percent were typed for the 3rd but start on the 5th, since the company had the store
  // until then. They don't touch the fund, which stays at 2 until the 12th. The company's days
  // show a royalty of 0 although 5 was typed for them.
  expect(await held()).toEqual([
    { since: null, money: "INR", royalty: 0, fund: 2, own: true },
    { since: "2026-08-05", money: "INR", royalty: 9, fund: 2, own: false },
    { since: "2026-08-10", money: "AED", royalty: 9, fund: 2, own: false },
    { since: "2026-08-12", money: "AED", royalty: 9, fund: 3, own: false },
  ]);
  // Nothing but the day: what was typed last has held since then, as long as he has the store.
  await set("16", { terms_since: "2026-08-04" });
  // With the fund at 3 from the start, the 10th and the 12th no longer differ and become one row.
  const later = { since: "2026-08-10", money: "AED", royalty: 9, fund: 3, own: false };
  expect(await held()).toEqual([
    { since: null, money: "INR", royalty: 0, fund: 2, own: true },
    { since: "2026-08-05", money: "INR", royalty: 9, fund: 3, own: false },
    later,
  ]);
  // He has had it for longer.
  const partner = await ownerOf(chain, store);
  // Naming the present holder together with a day moves the start of his ownership itself, so now
  // the 4th counts and the company's time ends a day earlier.
  await set("17", { terms_since: "2026-08-04", store_goes_to: partner });
  expect(await held()).toEqual([
    { since: null, money: "INR", royalty: 0, fund: 2, own: true },
    { since: "2026-08-04", money: "INR", royalty: 9, fund: 3, own: false },
    later,
  ]);
});

type Day = { own: boolean; money: string; royalty: number; fund: number; fixed: number };
/**
 * The owner exists only in the model. 0 is the company, 1 the first partner, and a later buyer
 * gets the number of his day plus one, so no two partners share a number.
 */
type OwnedDay = Day & { owner: number };
/**
 * The database reports no royalty and no fixed fee for the company's days but still shows the
 * fund, so the model is brought to the same form before comparing.
 */
const asCharged = ({ owner: _, ...day }: OwnedDay): Day =>
  day.own ? { ...day, royalty: 0, fixed: 0 } : day;

testClock("through random years, each day keeps the terms that were typed for it", async () => {
  // Each seed tells another year. What is typed late is typed for a day of the last seven weeks.
  let seed = 20_260_101;
  // The seed is fixed and runs on from store to store, so each run tells the same eight stories.
  // An extra call anywhere changes everything after it. The product stays below 2 ** 53, so no
  // digits are lost.
  const random = (below: number) => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % below;
  };
  // Day 0 is January 1. Date.UTC carries over, so 31 gives February 1.
  const dayOf = (n: number) => new Date(Date.UTC(2026, 0, 1 + n)).toISOString().slice(0, 10);
  vi.setSystemTime("2026-01-01T06:00:00Z");
  const names = Array.from({ length: 8 }, (_, n) => `Store ${n}`);
  const chain = await sampleChain(back, "Random", names);
  for (const outlet of chain.outlets) {
    // With a sale on record, a change of currency counts from its own day and not for the time
    // before.
    await pay(outlet, 10);
    let now: OwnedDay = {
      ...{ own: false, owner: 1, money: "INR" },
      ...{ royalty: 6, fund: 2, fixed: 0 },
    };
    const days: OwnedDay[] = [];
    const story: string[] = [];
    for (let n = 0; n < 360; n += 1 + random(30)) {
      // Fills the days since the last event with the terms that held until now. Days that are
      // already there stay, as late entries may have rewritten them.
      while (days.length < n) days.push(now);
      const kind = random(6);
      const change: Partial<OwnedDay> =
        kind === 0
          ? // The company is always the same owner.
            { own: !now.own, owner: now.own ? n + 1 : 0 }
          : kind === 1
            ? { money: now.money === "INR" ? "AED" : "INR" }
            : kind === 2
              ? { fund: now.fund + 1 }
              : { royalty: now.royalty + 1, ...(kind === 3 && { fixed: now.fixed + 100 }) };
      // Currency always changes today. Of the other changes about half hold from today, the rest
      // from up to 49 days back, but not from before January 1.
      const since = change.money || random(2) ? n : Math.max(0, n - random(50));
      vi.setSystemTime(`${dayOf(n)}T06:00:00Z`);
      const next = { ...now, ...change };
      await back.sql(
        `update restaurants set currency = $2, franchise_contract = $3,
          franchise_policies = franchise_policies || jsonb_build_object('ownership_model', $4::text) where id = $1`,
        [
          outlet.id,
          next.money,
          JSON.stringify({
            royalty_percent: next.royalty,
            marketing_fund_percent: next.fund,
            fixed_monthly_fee: next.fixed,
            ...(since < n && { terms_since: dayOf(since) }),
          }),
          next.own ? "COCO" : "FOFO",
        ],
      );
      // Who has had it for longer than was known has done so at his own fees. A fee alone changes nobody else's days.
      const first = days.findLastIndex(({ owner }) => owner !== next.owner) + 1;
      for (let d = change.owner === undefined ? Math.max(since, first) : since; d < n; d += 1) {
        const { money } = days[d] as OwnedDay;
        days[d] =
          change.owner === undefined ? { ...(days[d] as OwnedDay), ...change } : { ...next, money };
      }
      now = next;
      story.push(`${dayOf(n)} ${JSON.stringify(change)} since ${dayOf(since)}`);
    }
    // 2026 has 365 days, one for each noon that the query asks about. Noon keeps clear of the
    // edges of a day.
    while (days.length < 365) days.push(now);
    const held = await back.sql<Day>(
      `select (t.terms -> 'is_own')::boolean as own, t.terms ->> 'currency' as money,
        (t.terms -> 'royalty_percent')::float8 as royalty, (t.terms -> 'marketing_fund_percent')::float8 as fund,
        (t.terms -> 'fixed_monthly_fee')::float8 as fixed
      from restaurants r, generate_series('2026-01-01 12:00+00'::timestamptz, '2026-12-31 12:00+00', '1 day') noon,
        lateral terms_over_time(r) t where r.id = $1 and t.span @> noon order by noon`,
      [outlet.id],
    );
    // The story stands on both sides, so it never causes a difference but is printed with one.
    expect({ story, held }).toEqual({ story, held: days.map(asCharged) });
  }
});
