/*
 * Simulates half a year of a three-store chain and checks the billing in the database against a
 * much simpler model kept in memory. Each day writes sales and refunds to both; on about one day
 * in three an event follows, such as a sale of the store, new fees, a supply order or a press.
 * Each event must change the model and the database alike, because dueOf later works out from the
 * model alone what a partner owes. After a last press, that sum must equal what he was billed plus
 * the credit that still waits. A seed drives the choices, and each seed runs in two ways.
 */
import { afterAll, beforeAll, expect, vi } from "vitest";
import type { TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";
import { openAtTime, testClock } from "./sample-clock";

const FIRST = Number(process.env.HALF ?? 1);
/**
 * HALF is the first seed and HALVES how many follow from it, so HALF=7 with HALVES=1 plays the
 * seventh alone. By default seeds 1 and 2 run.
 */
const HALVES = Array.from({ length: Number(process.env.HALVES ?? 2) }, (_, n) => FIRST + n);
const DAY = 86_400_000;
const NAMES = ["A", "B", "C"];
/** With what is kept to save time, and without it: both must come to the same. */
const WAYS = HALVES.flatMap(
  (half) =>
    [
      [half, "a quick press"],
      [half, "a thorough press"],
    ] as const,
);

let back: TestBackend;
beforeAll(async () => {
  back = await openAtTime();
});
afterAll(() => back.close());

/**
 * Royalty and fund are percentages of sales, fixed and minimum are amounts for a full month, and
 * perOrder is charged for each order.
 */
type Fees = { royalty: number; fund: number; fixed: number; perOrder: number; minimum: number };
/**
 * Carries the fees and the owner that count for that day as things are agreed now. Backdated
 * changes rewrite it, so it is no record of what was believed on the day.
 */
type Day = Fees & { owner: string; sold: number; orders: number };
/**
 * The owner is whoever has to pay for it, which can change in goesTo as long as the order is not
 * billed.
 */
type Supply = { id: string; day: string; amount: number; owner: string };
type Store = {
  id: string;
  name: string;
  /** The company, or the account of a partner. */
  owner: string;
  /** All who have had it, with what they paid last. */
  partners: Map<string, Fees>;
  fees: Fees;
  days: Map<string, Day>;
  supplies: Supply[];
};
/**
 * Takes the place of an account id in `owner`. It never enters `partners`, so days run by the
 * company are not checked at the end.
 */
const COMPANY = "the company";

/**
 * The tiny addition lifts halves that binary fractions leave just below: 1.005 * 100 is
 * 100.49999999999999 and would give 1.00 instead of 1.01. Negative halves go up as well, so -1.005
 * becomes -1.00.
 */
const cents = (amount: number) => Math.round((amount + 1e-9) * 100) / 100;

/** What a partner owes for his own days and orders. */
function dueOf({ days, supplies }: Store, owner: string, untilDay: string) {
  let due = 0;
  // ISO dates sort as text, so `<` compares them by time. The day untilDay itself is left out.
  const his = [...days].filter(([day, held]) => day < untilDay && held.owner === owner);
  for (const month of new Set(his.map(([day]) => day.slice(0, 7)))) {
    const held = his.filter(([day]) => day.startsWith(month)).map(([, day]) => day);
    // Months count from 0 in Date.UTC, so the number from the text already means the next month,
    // and its day 0 is the last day of this one: "2026-02" gives 28.
    const length = new Date(Date.UTC(Number(month.slice(0, 4)), Number(month.slice(5)), 0));
    const sum = (of: (day: Day) => number) => held.reduce((all, day) => all + of(day), 0);
    // Adds up the monthly amount in force on each of his days and divides by the length of the
    // month: 15 days at 1,550 in a month of 31 make 750. A change of fees within the month is thus
    // shared out by days.
    const monthly = (fee: "fixed" | "minimum") =>
      cents(sum((day) => day[fee]) / length.getUTCDate());
    const royalty = cents(sum((day) => (day.sold * day.royalty) / 100));
    due +=
      // Without a minimum, what went back to guests takes its royalty along.
      (monthly("minimum") ? Math.max(monthly("minimum"), royalty) : royalty) +
      cents(sum((day) => (day.sold * day.fund) / 100)) +
      monthly("fixed") +
      sum((day) => day.orders * day.perOrder);
  }
  // Supplies are added in full, without looking at untilDay.
  return supplies.reduce((all, one) => all + (one.owner === owner ? one.amount : 0), due);
}

testClock.each(WAYS)(
  "half-year %i with %s: each owner of a store owes for his own days, whenever they are written down",
  async (seed, way) => {
    let state = seed * 2_654_435_761;
    // The numbers follow from the seed alone, so a failing half-year can be played again, though
    // with other UUIDs. The result lies between 0 and below - 1; for 0 it is NaN, which pick turns
    // into undefined.
    const random = (below: number) => {
      state = (state + 0x6d2b79f5) | 0;
      let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
      mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
      return ((mixed ^ (mixed >>> 14)) >>> 0) % below;
    };
    const pick = <Value>(...some: Value[]) => some[random(some.length)] as Value;
    const newFees = (): Fees => ({
      royalty: pick(0, 4, 6),
      fund: pick(0, 2),
      fixed: pick(0, 500, 1550, 15_000),
      perOrder: pick(0, 1),
      minimum: pick(0, 0, 900, 4000),
    });
    vi.setSystemTime("2026-01-01T03:00:00Z");
    const chain = await sampleChain(back, `Half ${seed} ${way}`, NAMES);
    const hq = () => chain.hq.as("franchise_admin");
    const story: string[] = [];
    const tell = (store: Store | undefined, what: string) =>
      story.push(
        `${new Date().toISOString().slice(0, 10)} ${store?.name ?? "Head office"} ${what}`,
      );

    /** As the dialog sends it. */
    const agree = async (store: Store, since?: string, isSale = false) => {
      // Sends the model's current fees and owner, so both must be set before the call. The
      // contract is replaced as a whole, and without `since` it has no terms_since. Tax is 0
      // because dueOf knows none.
      const { fees, owner } = store;
      await back.sql(
        `update restaurants set franchise_contract = $2,
          franchise_policies = franchise_policies || jsonb_build_object('ownership_model', $3::text) where id = $1`,
        [
          store.id,
          JSON.stringify({
            royalty_percent: fees.royalty,
            marketing_fund_percent: fees.fund,
            fixed_monthly_fee: fees.fixed,
            per_order_fee: fees.perOrder,
            minimum_guarantee: fees.minimum,
            fee_tax_percent: 0,
            ...(since && { terms_since: since }),
            ...(isSale && owner !== COMPANY && { store_goes_to: owner }),
          }),
          owner === COMPANY ? "COCO" : "FOFO",
        ],
      );
    };
    // The model names partners by account id, the same id that invoices carry in account_id, so
    // the two can be matched at the end.
    const accounts = await back.sql<{ id: string; outlet_id: string }>(
      "select id, outlet_id from franchise_accounts where franchisor_id = $1",
      [chain.hq.id],
    );
    const stores = chain.outlets.map(({ id }, index): Store => {
      const owner = accounts.find((account) => account.outlet_id === id)?.id as string;
      const fees = newFees();
      return {
        ...{ id, name: NAMES[index] as string, owner, fees, partners: new Map([[owner, fees]]) },
        ...{ days: new Map(), supplies: [] },
      };
    });
    for (const store of stores) {
      await agree(store);
      tell(store, JSON.stringify(store.fees));
    }
    const press = async () => {
      const client = await hq();
      // Clears agreed_until for all accounts before each press, so that no press can lean on what
      // an earlier one kept there.
      if (way === "a thorough press") {
        await back.sql("update franchise_accounts set agreed_until = null");
      }
      const args = { p_franchisor_id: chain.hq.id };
      const { data } = await client.rpc("issue_monthly_statements", args).throwOnError();
      expect(data, story.join("\n")).not.toHaveProperty("failed");
      tell(undefined, `presses ${JSON.stringify(data)}`);
    };
    // Never goes back beyond 1 January, the first day of the model.
    const daysBefore = (at: number, days: number) =>
      new Date(Math.max(Date.parse("2026-01-01"), at - days * DAY)).toISOString().slice(0, 10);

    const end = Date.parse("2026-07-01T03:00:00Z");
    for (let at = Date.parse("2026-01-01T07:00:00Z"); at < end; at += DAY) {
      const day = new Date(at).toISOString().slice(0, 10);
      vi.setSystemTime(at);
      const sales = stores.map((store) => {
        const total = 100 * random(12);
        // After a bad month more goes back to guests than comes in.
        const refund = random(12) ? 0 : 100 * random(90);
        const { fees, owner } = store;
        // `sold` drops below zero when refunds exceed sales. The day goes to the morning's owner
        // first; an event later that day may hand it to another.
        store.days.set(day, { ...fees, owner, sold: total - refund, orders: 1 });
        return { id: store.id, total, refund, at: new Date(at).toISOString() };
      });
      // The replica role switches off ordinary triggers and foreign key checks, which the refunds
      // need because their order and payment ids are made up. `set local` ends with the commit, so
      // later statements run with both again.
      await back.database.exec(`begin;
        set local session_replication_role = 'replica';
        insert into orders (restaurant_id, order_no, channel, status, total, opened_at, closed_at)
        select id, extract(epoch from at), 'takeaway', 'paid', total, at, at
        from jsonb_to_recordset('${JSON.stringify(sales)}') s (id uuid, total numeric, at timestamptz);
        insert into refunds (id, restaurant_id, order_id, payment_id, amount, sales, net, reason, method, returned_at)
        select gen_random_uuid(), id, gen_random_uuid(), gen_random_uuid(), refund, refund, refund, 'Ill', 'cash', at
        from jsonb_to_recordset('${JSON.stringify(sales)}') s (id uuid, refund numeric, at timestamptz) where refund > 0;
        commit`);
      if (random(3) > 0) continue;
      // Events come an hour after the day's sales.
      vi.setSystemTime(at + 3_600_000);
      const store = pick(...stores);
      const event = random(24);
      // Setting a key that exists keeps its place in the Map, so the loop visits each day once and
      // the days stay in order of date, which findLast relies on further down.
      const overlay = (since: string, change: Partial<Day>) => {
        for (const [old, held] of store.days) {
          if (old >= since) store.days.set(old, { ...held, ...change });
        }
      };
      const owner = store.owner;
      const isPartners = owner !== COMPANY;
      const goesTo = async (next: string, since = day) => {
        // Whoever held yesterday, as the model stands before this change. It tells a real sale
        // today from one that is taken back on the same day.
        const had = store.days.get(daysBefore(at, 1))?.owner;
        store.owner = next;
        if (next !== COMPANY) {
          const last = store.partners.get(next);
          store.fees = last && random(2) ? last : newFees();
          // A raise is waived for days that he has paid: another story.
          const his = [...store.days].filter(([one, held]) => one >= since && held.owner === next);
          const isSame = (held: Fees) =>
            Object.entries(store.fees).every(([fee, value]) => held[fee as keyof Fees] === value);
          // A partner who already held some of these days on other fees gets the new ones from
          // today only. A newcomer has no such days, so his date stays as drawn.
          if (!his.every(([, held]) => isSame(held))) since = day;
          store.partners.set(next, store.fees);
        }
        const free = await back.sql<{ id: string }>(
          "select id from franchise_supply_orders where franchisee_id = $1 and invoice_id is null",
          [store.id],
        );
        await agree(store, since === day ? undefined : since, true);
        overlay(since, { owner: next, ...store.fees });
        // Supplies go along, unless he only has the store since noon.
        for (const one of store.supplies) {
          if (one.day < since || !free.some(({ id }) => id === one.id)) continue;
          if (since < day || had === next) one.owner = next;
        }
        tell(
          store,
          `goes from ${owner} to ${next} at ${JSON.stringify(store.fees)} since ${since}`,
        );
      };
      // Half the time a new account, otherwise an earlier partner. If there is none, pick gets an
      // empty list and returns undefined, and a new account is made after all.
      const somebody = () =>
        random(2)
          ? crypto.randomUUID()
          : (pick(...[...store.partners.keys()].filter((one) => one !== store.owner)) ??
            crypto.randomUUID());
      // Branches that need a partner are passed over for a company store: 11 to 15 then end up as
      // a supply order, and 21 does nothing. 22 and 23 are days without an event for any store.
      if (event < 7) await press();
      else if (event < 11) {
        const since = random(3) > 0 ? daysBefore(at, 1 + random(45)) : day;
        await goesTo(isPartners && random(2) ? COMPANY : somebody(), since);
        // Sold on at once, or a slip that is put right.
        const next = random(6);
        // 0 hands the store to the company, or to somebody if the company has it already; 1 always
        // picks somebody. 2 and 3 undo the sale with the same date, and 4 and 5 let it stand.
        if (next < 2) await goesTo(store.owner === COMPANY || next ? somebody() : COMPANY);
        else if (next < 4) await goesTo(owner, since);
      } else if (event < 13 && isPartners) {
        store.fees = newFees();
        await agree(store);
        overlay(day, store.fees);
        tell(store, `has ${JSON.stringify(store.fees)}`);
      } else if (event < 16 && isPartners) {
        // Somebody sees that less was agreed, for longer than the owner has the store.
        const first = [...store.days].findLast(([, held]) => held.owner !== owner)?.[0] ?? "";
        // The date sent may lie before his time. With 30 days back and an owner of ten days, the
        // database is told 30, but only his ten days get cheaper in the model.
        const since = daysBefore(at, 1 + random(40));
        const fee = pick("royalty", "fund", "fixed", "perOrder", "minimum") as keyof Fees;
        const value = pick(0, 0.5) * store.fees[fee];
        const days = [...store.days].filter(([one]) => one >= since && one > first);
        // Skips what would not be a cut: a fee that is 0 already, or a day on which he paid less
        // than the new value.
        if (store.fees[fee] === 0 || days.some(([, held]) => held[fee] < value)) continue;
        store.fees = { ...store.fees, [fee]: value };
        // Lowering the fee from today first and backdating it in a second save must lead to the
        // same result as one save.
        const isTwice = random(2) === 0;
        if (isTwice) await agree(store);
        await agree(store, since);
        for (const [one, held] of days) store.days.set(one, { ...held, [fee]: value });
        tell(store, `has ${fee} ${value} since ${since}${isTwice ? ", in two saves" : ""}`);
      } else if (event < 19) {
        const id = crypto.randomUUID();
        const amount = 10 * (1 + random(90));
        await back.sql(
          `insert into franchise_supply_orders (id, po_number, franchisor_id, franchisee_id, subtotal, grand_total)
          values ($1, 'RICE', $2, $3, $4, $4)`,
          [id, chain.hq.id, store.id, amount],
        );
        store.supplies.push({ id, day, amount, owner });
        tell(store, `orders ${amount} for ${owner}`);
      } else if (event < 21) {
        const client = await hq();
        const bills = await back.sql<{ id: string; total: number }>(
          `select id, total_amount::float8 as total from franchise_invoices where franchisee_id = $1 and status = 'issued' and total_amount > 0 order by created_at`,
          [store.id],
        );
        // Draws a number even without bills, and the status is drawn before the check too, so an
        // empty list uses up as many numbers as a full one.
        const bill = bills[random(bills.length || 1)];
        // A cancelled bill is left out of the final sum, so what it asked for has to be billed
        // again by a later press.
        const status = pick("paid", "cancelled");
        if (!bill) continue;
        await client.from("franchise_invoices").update({ status }).eq("id", bill.id).throwOnError();
        tell(store, `'s bill over ${bill.total} is ${status}`);
      } else if (event < 22 && isPartners) {
        const client = await hq();
        const kind = pick(
          "royalty_only",
          "marketing_fund",
          "fixed_license",
          "supply_orders",
          "per_order_fee",
          "combined",
        );
        const from = daysBefore(at, random(60));
        const args = {
          ...{ p_outlet_id: store.id, p_billing_type: kind },
          ...(random(2) && {
            p_period_start: from,
            p_period_end: new Date(Date.parse(from) + random(40) * DAY).toISOString().slice(0, 10),
          }),
        };
        // Errors are not thrown, since a refusal is a valid answer here; the story keeps its
        // message.
        const { data, error } = await client.rpc("issue_franchise_statement", args);
        tell(store, `gets ${JSON.stringify(args)}: ${error?.message ?? data.total_amount}`);
      }
    }
    vi.setSystemTime(end);
    await press();
    for (const store of stores) {
      const bills = await back.sql<{ owner: string; total: number }>(
        `select account_id as owner, total_amount::float8 as total, royalty_amount, marketing_fund_amount, fixed_fee_amount,
          per_order_fee_amount, supply_orders_amount, period_start, period_end, billing_type, created_at
        from franchise_invoices i where franchisee_id = $1 and status <> 'cancelled' order by created_at`,
        [store.id],
      );
      // What waits because more was asked than is due.
      const waiting = await back.sql<{ owner: string; amount: number }>(
        `select owner, sum(amount)::float8 as amount from (
          select account as owner, asked as amount from restaurants r, franchise_fees_due(r, 'combined', null, null, true, false) where r.id = $1
          union all
          select account_id, grand_total from franchise_supply_orders where franchisee_id = $1 and invoice_id is null
        ) parts group by owner`,
        [store.id],
      );
      for (const owner of store.partners.keys()) {
        const his = bills.filter((bill) => bill.owner === owner);
        const credit = waiting.find((one) => one.owner === owner)?.amount ?? 0;
        const due = dueOf(store, owner, "2026-07-01");
        const billed = his.reduce((sum, { total }) => sum + total, 0);
        const told = `${seed} ${store.name} ${owner}: due ${due}, billed ${billed}, waiting ${credit}\n${story
          .filter((line) => line.includes(` ${store.name} `) || line.includes("Head office"))
          .join("\n")}\n${his.map((bill) => JSON.stringify(bill)).join("\n")}`;
        // After the last press nothing may be left to ask for, so what waits is zero or a credit.
        expect(credit, told).toBeLessThanOrEqual(0);
        const bound = 0.1 + his.length * 0.02;
        // With 1,000 due and 1,200 billed, -200 must be waiting: 1,000 - 1,200 + 200 = 0. Each
        // bill rounds its parts, so the tolerance grows with their number; six bills allow 0.22.
        expect(Math.abs(due - billed - credit), told).toBeLessThanOrEqual(bound);
      }
    }
  },
);
