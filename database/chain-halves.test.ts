import { afterAll, beforeAll, expect, vi } from "vitest";
import type { TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";
import { openAtTime, testClock } from "./sample-clock";

const FIRST = Number(process.env.HALF ?? 1);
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

type Fees = { royalty: number; fund: number; fixed: number; perOrder: number; minimum: number };
type Day = Fees & { isOwn: boolean; owner: number; sold: number; orders: number };
type Supply = { id: string; day: string; amount: number; isDue: boolean };
type Store = {
  id: string;
  name: string;
  isOwn: boolean;
  /** Each sale brings another one. */
  owner: number;
  fees: Fees;
  days: Map<string, Day>;
  supplies: Supply[];
};

const cents = (amount: number) => Math.round((amount + 1e-9) * 100) / 100;

/** What a store's partners owe, one after the other, each for his own days. */
function dueOf({ days, supplies }: Store, untilDay: string) {
  let due = 0;
  const past = [...days].filter(([day, { isOwn }]) => day < untilDay && !isOwn);
  for (const owner of new Set(past.map(([, day]) => day.owner))) {
    const run = past.filter(([, day]) => day.owner === owner);
    for (const month of new Set(run.map(([day]) => day.slice(0, 7)))) {
      const held = run.filter(([day]) => day.startsWith(month)).map(([, day]) => day);
      const length = new Date(Date.UTC(Number(month.slice(0, 4)), Number(month.slice(5)), 0));
      const sum = (of: (day: Day) => number) => held.reduce((all, day) => all + of(day), 0);
      const monthly = (fee: "fixed" | "minimum") =>
        cents(sum((day) => day[fee]) / length.getUTCDate());
      due +=
        Math.max(monthly("minimum"), cents(sum((day) => (day.sold * day.royalty) / 100))) +
        cents(sum((day) => (day.sold * day.fund) / 100)) +
        monthly("fixed") +
        sum((day) => day.orders * day.perOrder);
    }
  }
  return due + supplies.reduce((all, { amount, isDue }) => all + (isDue ? amount : 0), 0);
}

testClock.each(WAYS)(
  "half-year %i with %s: what is typed late holds from the day that was agreed",
  async (seed, way) => {
    let state = seed * 2_654_435_761;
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

    const agree = async (store: Store, since?: string) => {
      const { fees } = store;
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
          }),
          store.isOwn ? "COCO" : "FOFO",
        ],
      );
    };
    const stores = chain.outlets.map(
      ({ id }, index): Store => ({
        ...{ id, name: NAMES[index] as string, isOwn: false, owner: 0, fees: newFees() },
        ...{ days: new Map(), supplies: [] },
      }),
    );
    for (const store of stores) {
      await agree(store);
      tell(store, JSON.stringify(store.fees));
    }
    const press = async () => {
      const client = await hq();
      if (way === "a thorough press") {
        await back.sql("update franchise_accounts set agreed_until = null");
      }
      const args = { p_franchisor_id: chain.hq.id };
      const { data } = await client.rpc("issue_monthly_statements", args).throwOnError();
      expect(data, story.join("\n")).not.toHaveProperty("failed");
      tell(undefined, `presses ${JSON.stringify(data)}`);
    };
    const daysBefore = (at: number, days: number) =>
      new Date(Math.max(Date.parse("2026-01-01"), at - days * DAY)).toISOString().slice(0, 10);

    const end = Date.parse("2026-07-01T03:00:00Z");
    for (let at = Date.parse("2026-01-01T07:00:00Z"); at < end; at += DAY) {
      const day = new Date(at).toISOString().slice(0, 10);
      vi.setSystemTime(at);
      const sales = stores.map((store) => {
        const total = 100 * random(12);
        store.days.set(day, {
          ...store.fees,
          isOwn: store.isOwn,
          owner: store.owner,
          sold: total,
          orders: 1,
        });
        return { id: store.id, total, at: new Date(at).toISOString() };
      });
      await back.database.exec(`begin;
        set local session_replication_role = 'replica';
        insert into orders (restaurant_id, order_no, channel, status, total, opened_at, closed_at)
        select id, extract(epoch from at), 'takeaway', 'paid', total, at, at
        from jsonb_to_recordset('${JSON.stringify(sales)}') s (id uuid, total numeric, at timestamptz);
        commit`);
      if (random(3) > 0) continue;
      vi.setSystemTime(at + 3_600_000);
      const store = pick(...stores);
      const event = random(24);
      const overlay = (since: string, change: Partial<Day>) => {
        for (const [old, held] of store.days) {
          if (old >= since) store.days.set(old, { ...held, ...change });
        }
      };
      if (event < 8) await press();
      else if (event < 11) {
        const isLate = random(3) > 0;
        const since = isLate ? daysBefore(at, 1 + random(45)) : day;
        store.isOwn = !store.isOwn;
        store.owner += 1;
        if (!store.isOwn && random(2)) store.fees = newFees();
        const free = await back.sql<{ id: string }>(
          "select id from franchise_supply_orders where franchisee_id = $1 and invoice_id is null",
          [store.id],
        );
        await agree(store, isLate ? since : undefined);
        overlay(since, { isOwn: store.isOwn, owner: store.owner, ...(!store.isOwn && store.fees) });
        if (isLate) {
          for (const one of store.supplies) {
            if (one.day >= since && free.some(({ id }) => id === one.id)) one.isDue = !store.isOwn;
          }
        }
        tell(
          store,
          `${store.isOwn ? "goes to the company" : `is sold at ${JSON.stringify(store.fees)}`} since ${since}`,
        );
      } else if (event < 13 && !store.isOwn) {
        store.fees = newFees();
        await agree(store);
        overlay(day, store.fees);
        tell(store, `has ${JSON.stringify(store.fees)}`);
      } else if (event < 16 && !store.isOwn) {
        // Somebody sees that less was agreed, since a day of the same owner.
        const since = daysBefore(at, 1 + random(40));
        const fee = pick("royalty", "fund", "fixed", "perOrder", "minimum") as keyof Fees;
        const value = pick(0, 0.5) * store.fees[fee];
        const days = [...store.days].filter(([one]) => one >= since);
        if (store.fees[fee] === 0 || days.some(([, held]) => held.isOwn || held[fee] < value))
          continue;
        store.fees = { ...store.fees, [fee]: value };
        await agree(store, since);
        overlay(since, { [fee]: value });
        tell(store, `has ${fee} ${value} since ${since}`);
      } else if (event < 19) {
        const id = crypto.randomUUID();
        const amount = 10 * (1 + random(90));
        await back.sql(
          `insert into franchise_supply_orders (id, po_number, franchisor_id, franchisee_id, subtotal, grand_total)
          values ($1, 'RICE', $2, $3, $4, $4)`,
          [id, chain.hq.id, store.id, amount],
        );
        store.supplies.push({ id, day, amount, isDue: !store.isOwn });
        tell(store, `orders ${amount}${store.isOwn ? " for the company" : ""}`);
      } else if (event < 21) {
        const client = await hq();
        const bills = await back.sql<{ id: string; total: number }>(
          `select id, total_amount::float8 as total from franchise_invoices where franchisee_id = $1 and status = 'issued' and total_amount > 0 order by created_at`,
          [store.id],
        );
        const bill = bills[random(bills.length || 1)];
        const status = pick("paid", "cancelled");
        if (!bill) continue;
        await client.from("franchise_invoices").update({ status }).eq("id", bill.id).throwOnError();
        tell(store, `'s bill over ${bill.total} is ${status}`);
      } else if (event < 22 && !store.isOwn) {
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
        const { data, error } = await client.rpc("issue_franchise_statement", args);
        tell(store, `gets ${JSON.stringify(args)}: ${error?.message ?? data.total_amount}`);
      }
    }
    vi.setSystemTime(end);
    await press();
    for (const store of stores) {
      const bills = await back.sql<{ total: number }>(
        `select to_jsonb(i) - array['franchisor_id', 'notes', 'custom_items', 'invoice_number', 'former_outlet'] as bill, total_amount::float8 as total
        from franchise_invoices i where franchisee_id = $1 and status <> 'cancelled' order by created_at`,
        [store.id],
      );
      const client = await hq();
      const args = { p_restaurant_id: chain.hq.id };
      const { data: credits } = await client.rpc("franchise_credits", args).throwOnError();
      const credit = credits
        .filter(({ outlet_id }: { outlet_id: string }) => outlet_id === store.id)
        .reduce((sum: number, { amount }: { amount: number }) => sum + amount, 0);
      const free = await back.sql<{ id: string }>(
        "select id from franchise_supply_orders where franchisee_id = $1 and invoice_id is null",
        [store.id],
      );
      const waiting = credit
        ? store.supplies.filter(({ id }) => free.some((one) => one.id === id))
        : [];
      const due = dueOf(
        { ...store, supplies: store.supplies.filter((one) => !waiting.includes(one)) },
        "2026-07-01",
      );
      const billed = bills.reduce((sum, { total }) => sum + total, 0) - credit;
      const told = `${seed} ${store.name}: due ${due}, billed ${billed}, credit ${credit}\n${story
        .filter((line) => line.includes(` ${store.name} `) || line.includes("Head office"))
        .join("\n")}\n${bills.map((bill) => JSON.stringify(bill)).join("\n")}`;
      expect(Math.abs(due - billed), told).toBeLessThanOrEqual(0.1 + bills.length * 0.02);
    }
  },
);
