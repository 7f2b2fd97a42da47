/*
 * Plays random but repeatable stories of two chains from January to April 2026 and checks that the
 * bills in the database add up to an account kept in memory. The loop over days sends sales and
 * events to the database and notes their effect in the matching Store record, so a change to an
 * event has to touch both sides. After a last round of statements, dueOf works out fees, supplies
 * and tax from the record alone. That sum is then compared with the uncancelled bills less any
 * credit, and the story told so far serves as the failure message.
 */
import { afterAll, beforeAll, expect, vi } from "vitest";
import type { TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";
import { openAtTime, testClock } from "./sample-clock";

/**
 * A failing story can be replayed alone by its seed: STORY=12 with STORIES=1 runs only story 12,
 * while the defaults run stories 1 to 5.
 */
const FIRST = Number(process.env.STORY ?? 1);
const STORIES = Array.from({ length: Number(process.env.STORIES ?? 5) }, (_, n) => FIRST + n);
const DAY = 86_400_000;

let back: TestBackend;
beforeAll(async () => {
  back = await openAtTime();
});
afterAll(() => back.close());

/**
 * Royalty and fund are percentages of sales, fixed and minimum are amounts for a calendar month,
 * and perOrder is charged for each order.
 */
type Terms = { royalty: number; fund: number; fixed: number; perOrder: number; minimum: number };
type Chain = Awaited<ReturnType<typeof sampleChain>>;
/**
 * Holds a copy of the terms as they stood that day, so that a later change of terms leaves earlier
 * days as they were.
 */
type Day = Terms & { isOwn: boolean; sold: number; orders: number };
type Store = {
  id: string;
  name: string;
  hq: Chain["hq"];
  joined: string;
  isOwn: boolean;
  terms: Terms;
  /** Somebody typed a zero too much on this day. */
  mistyped?: { on: string; right: Terms };
  /**
   * Keyed by ISO date and filled in date order. Setting a day again keeps its place in the Map, so
   * the first and last keys stay the first and last day with this head office.
   */
  days: Map<string, Day>;
  /**
   * Goods taxed apart bring their own tax into the supplies amount, and the others are taxed at 18
   * percent together with the fees. An order that is not due counts for nothing.
   */
  supplies: { id: string; net: number; tax: number; isTaxedApart: boolean; isDue: boolean }[];
};

/** What an outlet and its head office agreed on, sold and supplied, day by day. */
function dueOf(store: Store, round: (amount: number) => number) {
  let fees = 0;
  const [first, last] = [[...store.days.keys()][0], [...store.days.keys()].at(-1)];
  // Splits the days into runs of unchanged ownership. A run of company-owned days leaves an empty
  // list, which yields no months and so no fees, yet it keeps the franchised runs before and after
  // it apart, even within one month.
  const owners: [string, Day][][] = [];
  let wasOwn: boolean | undefined;
  for (const [day, held] of store.days) {
    if (held.isOwn !== wasOwn) owners.push([]);
    wasOwn = held.isOwn;
    if (!held.isOwn) owners.at(-1)?.push([day, held]);
  }
  for (const days of owners) {
    for (const month of new Set(days.map(([day]) => day.slice(0, 7)))) {
      const own = days.filter(([day]) => day.startsWith(month)).map(([, held]) => held);
      // Day 0 of a month is the last day of the one before, and the month number here counts from
      // 1 where Date counts from 0. So "2026-02" asks for day 0 of March and gives 28.
      const length = new Date(Number(month.slice(0, 4)), Number(month.slice(5)), 0).getDate();
      const sum = (of: (day: (typeof own)[number]) => number) =>
        own.reduce((all, one) => all + of(one), 0);
      // A month in which the outlet joins or leaves is paid as a whole.
      const monthly = (fee: "fixed" | "minimum") => {
        // Adds up the fee of each day held, then fills in the days before joining or after leaving
        // at the rate of the first or last day. Joining on 11 March at 1550 gives 21 days held
        // plus 10 missing, 31 × 1550 / 31 = 1550. A change of ownership inside the month gets no
        // such filling and is paid by the day.
        let whole = sum((one) => one[fee]);
        for (const [day, missing] of [
          [first, Number(first?.slice(8)) - 1],
          [last, length - Number(last?.slice(8))],
        ] as const) {
          // Only the run and month that contain the first or last day find it here; elsewhere the
          // missing days add 0.
          const held = days.find(([one]) => one === day && one.startsWith(month))?.[1];
          whole += missing * (held?.[fee] ?? 0);
        }
        return round(whole / length);
      };
      // The minimum competes with the royalty alone: sales of 15,000 at 4 percent give 600, so a
      // minimum of 900 is charged instead, and fund, fixed fee and order fees come on top. Fund
      // and order fees need no rounding, because sales are multiples of 100 and the rates are
      // whole numbers.
      fees +=
        Math.max(monthly("minimum"), round(sum((one) => (one.sold * one.royalty) / 100))) +
        sum((one) => (one.sold * one.fund) / 100) +
        monthly("fixed") +
        sum((one) => one.orders * one.perOrder);
    }
  }
  const due = store.supplies.filter(({ isDue }) => isDue);
  const apart = due.filter(({ isTaxedApart }) => isTaxedApart);
  const plain = due.filter(({ isTaxedApart }) => !isTaxedApart);
  const net = (some: typeof due) => some.reduce((all, one) => all + one.net, 0);
  // With fees of 1000 and 313 of goods not taxed apart, the tax is 18 percent of 1313, which is
  // 236.34.
  return {
    fees,
    supplies: net(due) + apart.reduce((all, one) => all + one.tax, 0),
    tax: ((fees + net(plain)) * 18) / 100,
  };
}

testClock.each(STORIES)(
  "story %i: head office and outlets owe each other what was sold, supplied, agreed and paid",
  async (seed) => {
    // All chance in a story comes from this one number, so a seed repeats its story exactly. One
    // more or one fewer draw anywhere shifts all that follow, and a known seed then tells another
    // story.
    let state = seed * 2_654_435_761;
    const random = (below: number) => {
      state = (state + 0x6d2b79f5) | 0;
      let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
      mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
      // The unsigned shift keeps the remainder from being negative, so results run from 0 to below
      // - 1. A bound of 0 gives NaN, which makes pick return undefined for an empty list.
      return ((mixed ^ (mixed >>> 14)) >>> 0) % below;
    };
    const pick = <Value>(...some: Value[]) => some[random(some.length)] as Value;
    const currency = pick("EUR", "INR", "JPY");
    // The tiny addition lifts halves that floating point stores slightly too low: 1.005 × 100
    // comes out just under 100.5 and would round to 1.00 instead of 1.01. Yen have no decimals.
    const round = (amount: number) =>
      currency === "JPY" ? Math.round(amount + 1e-9) : Math.round((amount + 1e-9) * 100) / 100;

    vi.setSystemTime("2026-01-01T03:00:00Z");
    // The second chain starts without outlets and only receives those that change chains. The seed
    // in the names tells the stories apart, since they share one backend.
    const chains = [
      await sampleChain(back, `Story ${seed}`, ["A", "B"]),
      await sampleChain(back, `Other ${seed}`, []),
    ] as [Chain, Chain];
    const hqs = chains.map(({ hq }) => hq.id);
    await back.sql("update restaurants set currency = $2 where id = any($1)", [hqs, currency]);
    await back.sql("update restaurants set currency = $2 where parent_franchise_id = any($1)", [
      hqs,
      currency,
    ]);
    const goods = await back.sql<{ id: string; franchisor_id: string; price: number; tax: number }>(
      `insert into franchise_catalog_items (franchisor_id, sku, name, transfer_price, tax_rate)
      select hq, sku, sku, price, tax from unnest($1::uuid[]) hq, (values ('RICE', 313, 0), ('SAUCE', 313, 8), ('BOX', 70, 18)) g (sku, price, tax)
      returning id, franchisor_id, transfer_price::float8 as price, tax_rate::float8 as tax`,
      [hqs],
    );
    const story: string[] = [];
    const tell = (what: string) => story.push(`${new Date().toISOString().slice(0, 16)} ${what}`);

    const setTerms = async (store: Store, since?: string) => {
      const hq = await store.hq.as("franchise_admin");
      // The policies are read first and spread into the update, because the column is written as a
      // whole and its other keys would be lost.
      const [row] = await back.sql<{ franchise_policies: object }>(
        "select franchise_policies from restaurants where id = $1",
        [store.id],
      );
      const { terms } = store;
      await hq
        .from("restaurants")
        .update({
          franchise_policies: {
            ...row?.franchise_policies,
            ownership_model: store.isOwn ? "COCO" : "FOFO",
          },
          franchise_contract: {
            royalty_percent: terms.royalty,
            marketing_fund_percent: terms.fund,
            fixed_monthly_fee: terms.fixed,
            per_order_fee: terms.perOrder,
            minimum_guarantee: terms.minimum,
            fee_tax_percent: 18,
            ...(since && { terms_since: since }),
          },
        })
        .eq("id", store.id)
        .throwOnError();
    };
    // A repeated value is drawn more often: half of all terms have no minimum.
    const newTerms = (): Terms => ({
      royalty: pick(0, 4, 6),
      fund: pick(0, 2),
      fixed: pick(0, 500, 1550, 15_000),
      perOrder: pick(0, 1),
      minimum: pick(0, 0, 900, 4000),
    });
    const stores: Store[] = [];
    // An outlet that changes chains gets a second record under the same id, so days and supplies
    // are settled separately with each head office. The name has to match the stored one, as it
    // also finds the user who orders and the bills of a deleted outlet.
    const join = async (id: string, name: string, hq: Chain["hq"], joined: string) => {
      const store: Store = {
        ...{ id, name, hq, joined, isOwn: false, terms: newTerms() },
        ...{ days: new Map(), supplies: [] },
      };
      stores.push(store);
      await setTerms(store);
      return store;
    };
    // Holds the records still in play, whereas stores also keeps those that left, for the
    // settlement at the end.
    const open: Store[] = [];
    for (const [index, { id }] of chains[0].outlets.entries()) {
      open.push(await join(id, `Story ${seed} ${"AB"[index]}`, chains[0].hq, "2026-01-01"));
    }
    const press = async ({ hq }: Pick<Store, "hq">) => {
      const client = await hq.as("franchise_admin");
      const args = { p_franchisor_id: hq.id };
      const { data } = await client.rpc("issue_monthly_statements", args).throwOnError();
      tell(`press ${JSON.stringify(data)}`);
    };
    const move = async (store: Store, to?: Chain["hq"]) => {
      const [row] = await back.sql("select client_id, name from restaurants where id = $1", [
        store.id,
      ]);
      const ada = await back.as("ada");
      await ada
        .rpc("platform_save_outlet", {
          p_restaurant_id: store.id,
          p_client_id: row?.client_id as string,
          p_name: row?.name as string,
          p_account_type: to ? "franchisee" : "restaurant",
          p_parent_franchise_id: to?.id,
          p_currency: currency,
        })
        .throwOnError();
    };

    const end = Date.parse("2026-05-01T03:00:00Z");
    for (let at = Date.parse("2026-01-01T07:00:00Z"); at < end; at += DAY) {
      const day = new Date(at).toISOString().slice(0, 10);
      vi.setSystemTime(at);
      const sales: { id: string; total: number; at: string }[] = [];
      for (const store of open) {
        if (day < store.joined) continue;
        const total = 100 * random(12);
        sales.push({ id: store.id, total, at: new Date(at).toISOString() });
        // Even a day with a total of 0 counts one order and so costs the order fee.
        store.days.set(day, { ...store.terms, isOwn: store.isOwn, sold: total, orders: 1 });
      }
      // The replica role keeps ordinary triggers from firing on these inserts, and "set local"
      // ends with the transaction, so later statements run with triggers again.
      await back.database.exec(`begin;
        set local session_replication_role = 'replica';
        insert into orders (restaurant_id, order_no, channel, status, total, opened_at, closed_at)
        select id, extract(epoch from at), 'takeaway', 'paid', total, at, at
        from jsonb_to_recordset('${JSON.stringify(sales)}') s (id uuid, total numeric, at timestamptz);
        commit`);
      // Three days in four bring sales and nothing else.
      if (random(4) > 0) continue;

      vi.setSystemTime(at + 3_600_000);
      const store = pick(...open);
      if (!store) continue;
      // A change of terms or ownership counts for the whole day, including the sale made an hour
      // earlier, so the day's copy is rewritten while its sales and order count stay.
      const today = () => {
        const held = store.days.get(day);
        if (held) store.days.set(day, { ...held, ...store.terms, isOwn: store.isOwn });
      };
      // The branches depend on falling through. For a company-owned outlet 11 to 16 all mean a
      // change of ownership, and for a franchised one 13 and 14 do so too from the 20th of a
      // month.
      const event = random(20);
      if (event < 7) {
        await press(store);
      } else if (event < 10) {
        const item = pick(...goods.filter(({ franchisor_id }) => franchisor_id === store.hq.id));
        const qty = 1 + random(40);
        const id = crypto.randomUUID();
        const isTaxedApart = random(4) > 0;
        if (isTaxedApart) {
          const role = store.isOwn ? "manager" : "franchisee_owner";
          const client = await back.as(`${role}-${store.name}`.toLowerCase());
          await client
            .rpc("submit_franchise_supply_order", {
              p_outlet_id: store.id,
              p_order_id: id,
              p_items: [{ catalog_item_id: item.id, qty }],
            })
            .throwOnError();
        } else {
          await back.sql(
            `insert into franchise_supply_orders (id, po_number, franchisor_id, franchisee_id, subtotal, grand_total)
            values ($1, 'OLD', $2, $3, $4, $4)`,
            [id, store.hq.id, store.id, qty * item.price],
          );
        }
        const net = qty * item.price;
        // Three SAUCE make 939 net and 75.12 tax, or 75 in yen.
        const tax = round((net * item.tax) / 100);
        // What is ordered while the company owns the outlet stays undue, even if the outlet is
        // sold later.
        store.supplies.push({ id, net, tax, isTaxedApart, isDue: !store.isOwn });
        tell(`${store.name} orders ${net} + ${isTaxedApart ? tax : "tax"}`);
      } else if (event < 11) {
        const order = store.supplies.at(-1);
        const client = await store.hq.as("franchise_admin");
        const cancelled =
          order &&
          (await client
            .from("franchise_supply_orders")
            .update({ status: "cancelled" })
            .eq("id", order.id));
        // The update may be refused, and then the order is still owed.
        if (order && !cancelled?.error) order.isDue = false;
        tell(`${store.name} cancels: ${cancelled?.error?.message}`);
      } else if (event < 13 && !store.isOwn) {
        store.terms = newTerms();
        // New terms replace the mistake without correcting it, so the days since then stay due as
        // mistyped.
        store.mistyped = undefined;
        await setTerms(store);
        today();
        tell(`${store.name} has ${JSON.stringify(store.terms)}`);
      } else if (event < 15 && !store.isOwn && day.slice(8) < "20") {
        // A zero too much, and seen after a bill.
        const right = store.terms;
        // Adding 900 makes the mistake differ even from a fixed fee of 0. A second mistake before
        // the correction takes the first one's terms as the right ones.
        store.terms = pick(
          { ...right, fixed: right.fixed * 10 + 900 },
          { ...right, royalty: 60, fund: 20, perOrder: 10 },
        );
        await setTerms(store);
        vi.setSystemTime(at + 2 * 3_600_000);
        await back.sql("select 1");
        store.mistyped = { on: day, right };
        today();
        tell(`${store.name} mistypes ${JSON.stringify(store.terms)}`);
      } else if (event < 17) {
        store.isOwn = !store.isOwn;
        store.mistyped = undefined;
        await setTerms(store);
        today();
        tell(`${store.name} ${store.isOwn ? "goes back to the company" : "is sold"}`);
      } else if (event < 18) {
        const client = await store.hq.as("franchise_admin");
        const { data } = await client
          .from("franchise_invoices")
          .select("id, invoice_number, total_amount")
          .eq("status", "issued")
          .eq("franchisee_id", store.id)
          .eq("franchisor_id", store.hq.id)
          .order("created_at")
          .throwOnError();
        // The record is left alone whatever the status becomes. A cancelled bill drops out of the
        // final sum, so what it covered has to turn up on another bill.
        const bill = data?.[random(data.length || 1)];
        const status = pick("paid", "paid", "cancelled");
        if (bill) {
          await client
            .from("franchise_invoices")
            .update({ status })
            .eq("id", bill.id)
            .throwOnError();
          tell(`${store.name}'s bill over ${bill.total_amount} is ${status}`);
        }
      } else if (event === 18 && !store.isOwn) {
        const client = await store.hq.as("franchise_admin");
        const kind = pick("royalty_only", "marketing_fund", "fixed_license", "supply_orders");
        const args = { p_outlet_id: store.id, p_billing_type: kind };
        const { data, error } = await client.rpc("issue_franchise_statement", args);
        tell(`${store.name} gets ${kind}: ${error?.message ?? data.total_amount}`);
      } else if (event === 19) {
        // The record leaves the daily round but is still settled at the end.
        open.splice(open.indexOf(store), 1);
        const other = chains.find(({ hq }) => hq !== store.hq) as Chain;
        // Who comes back has two accounts with one head office: that is another story.
        const way = random(store.joined === "2026-01-01" ? 3 : 2);
        tell(`${store.name} ${["leaves", "is deleted", "joins another chain"][way]}`);
        if (way === 0) await move(store);
        else if (way === 1) {
          const ada = await back.as("ada");
          await ada.rpc("platform_delete_outlet", { p_restaurant_id: store.id }).throwOnError();
        } else {
          await move(store, other.hq);
          // Today's sale already belongs to the former head office, so the new record starts a day
          // later.
          const tomorrow = new Date(at + DAY).toISOString().slice(0, 10);
          open.push(await join(store.id, store.name, other.hq, tomorrow));
        }
      }
      // The correction waits for a later day on which this outlet is drawn again, and comes after
      // that day's event, so a statement may be issued on the wrong terms first.
      if (open.includes(store) && store.mistyped && store.mistyped.on !== day) {
        const { on: since, right } = store.mistyped;
        store.terms = right;
        store.mistyped = undefined;
        await setTerms(store, since);
        for (const [old, held] of store.days) {
          // ISO dates compare correctly as text, and ownership is kept because the terms do not
          // contain it.
          if (old >= since) store.days.set(old, { ...held, ...store.terms });
        }
        tell(`${store.name} has ${JSON.stringify(right)} since ${since}`);
      }
    }
    vi.setSystemTime(end);
    for (const { hq } of chains) await press({ hq });

    for (const store of stores) {
      // A deleted outlet's bills no longer carry its id and are found by its former name.
      const bills = await back.sql<Record<"fees" | "supplies" | "tax" | "total", number>>(
        `select (royalty_amount + marketing_fund_amount + fixed_fee_amount + per_order_fee_amount)::float8 as fees,
          supply_orders_amount::float8 as supplies, tax_amount::float8 as tax, total_amount::float8 as total,
          period_start::text, period_end::text
        from franchise_invoices where franchisor_id = $1 and status <> 'cancelled'
          and (franchisee_id = $2 or franchisee_id is null and former_outlet = $3) order by created_at`,
        [store.hq.id, store.id, store.name],
      );
      const client = await store.hq.as("franchise_admin");
      const hq = { p_restaurant_id: store.hq.id };
      const { data: credits } = await client.rpc("franchise_credits", hq).throwOnError();
      // Compares records, not ids: an outlet that changed chains is here for its new head office
      // but not for its old one.
      const isHere = open.includes(store);
      const credit =
        credits.find((one: { outlet_id: string }) => isHere && one.outlet_id === store.id)
          ?.amount ?? 0;
      // What has been ordered meanwhile goes on the same statement.
      const waiting = await back.sql<{ id: string }>(
        "select id from franchise_supply_orders where franchisee_id = $1 and franchisor_id = $2 and invoice_id is null",
        [store.id, store.hq.id],
      );
      // Orders still without a bill are taken out of the account, which has to happen before dueOf
      // reads them.
      if (credit > 0) {
        for (const order of store.supplies) {
          if (waiting.some(({ id }) => id === order.id)) order.isDue = false;
        }
      }
      const billed = { fees: 0, supplies: 0, tax: 0 };
      for (const bill of bills) {
        billed.fees += bill.fees;
        billed.supplies += bill.supplies;
        billed.tax += bill.tax;
      }
      const due = dueOf(store, round);
      const told = `${seed} ${currency} ${store.name}\n${story.join("\n")}\n${bills.map((bill) => JSON.stringify(bill)).join("\n")}\n${JSON.stringify({ due, billed, credit })}`;
      // The allowance is half a coin for each bill and one half more: three bills in euros may be
      // off by 0.02.
      const coin = currency === "JPY" ? 1 : 0.01;
      // Credit is what was billed too much: 1180 due against 1500 billed with 320 credit leaves no
      // difference.
      const difference =
        due.fees + due.supplies + due.tax - (billed.fees + billed.supplies + billed.tax - credit);
      // Each bill rounds its tax.
      expect(Math.abs(difference), told).toBeLessThanOrEqual(
        (coin * (bills.length + 1)) / 2 + 1e-6,
      );
      // With credit the bills exceed what is due by design, so fees and supplies can be compared
      // singly only without it.
      if (!credit) {
        expect(round(billed.fees - due.fees), told).toBe(0);
        expect(round(billed.supplies - due.supplies), told).toBe(0);
      }
    }
  },
);
