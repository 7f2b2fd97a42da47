/*
 * Plays random months in the life of two franchise chains and keeps its own books beside the
 * database. Each event is carried out through the backend and entered in plain objects: stays with
 * a head office, terms by day, sales, supplies and money transferred. At the end feesOf() works
 * out from these what each store owes, and the result must match open bills, credit notes and
 * waiting credits. An event has to change both sides or neither, or the books drift apart. The
 * story depends on the seed alone, so a book that fails can be played again.
 */
import { afterAll, beforeAll, expect, vi } from "vitest";
import type { TestBackend } from "../backend/testing";
import { balanceOf, isCreditNote, type Statement } from "../client/franchise/billing/fees";
import { sampleChain } from "./sample-chain";
import { openAtTime, testClock } from "./sample-clock";

/**
 * BOOK=7 with BOOKS=1 plays just the seventh book. Without them books 1 and 2 run.
 */
const FIRST = Number(process.env.BOOK ?? 1);
const BOOKS = Array.from({ length: Number(process.env.BOOKS ?? 2) }, (_, n) => FIRST + n);
/**
 * The length isn't used in any draw, so a shorter run tells the beginning of the same story. That
 * helps to find the day on which a book goes wrong.
 */
const DAYS = Number(process.env.DAYS ?? 120);
const HOUR = 3_600_000;
const DAY = 24 * HOUR;

let back: TestBackend;
beforeAll(async () => {
  back = await openAtTime();
});
afterAll(() => back.close());

type Chain = Awaited<ReturnType<typeof sampleChain>>;
/**
 * Royalty and fund are percentages of sales, fixed and minimum are amounts for a whole month, and
 * perOrder is an amount for each sale.
 */
type Fees = { royalty: number; fund: number; fixed: number; perOrder: number; minimum: number };
/** Each sale brings another `owner`. */
type Held = Fees & { isOwn: boolean; owner: number; isAbroad: boolean };
/** An outlet's time with one head office, and what was agreed from which day on. */
type Stay = { hq: Chain["hq"]; first: string; left?: number; agreed: Map<string, Held> };
/**
 * Taxed already includes the tax of its own order. Untaxed is net, and gets the statement's tax
 * only in the final sum.
 */
type Supply = { id: string; hq: string; taxed: number; untaxed: number };
type Store = {
  id: string;
  name: string;
  /**
   * Oldest first. The last one is the present stay, or the one that ended last if the store is
   * with nobody.
   */
  stays: Stay[];
  /**
   * The terms as last sent. Their history is kept in the stay, which gets copies by write().
   */
  now: Held;
  sales: { at: number; day: string; amount: number; orders: number }[];
  supplies: Supply[];
  /** What has gone to each head office, less what came back. */
  paid: Map<string, number>;
  /**
   * What was asked for by hand beyond the agreed fees, before tax, by head office.
   */
  charges: Map<string, number>;
  isDeleted?: boolean;
};

const PLACES = {
  EUR: { zone: "Europe/Berlin", opens: 4 },
  INR: { zone: "Asia/Kolkata", opens: 4 },
  JPY: { zone: "Asia/Tokyo", opens: 5 },
  AED: { zone: "Asia/Dubai", opens: 0 },
};
/**
 * Has to agree with the fee_tax_percent of 18 that agree() sends.
 */
const TAX = 1.18;

/** The date on the wall, as long as the day that began there hasn't ended at the till. */
function dayBook(zone: string, opens: number) {
  const wall = new Intl.DateTimeFormat("en-CA", {
    timeZone: zone,
    hourCycle: "h23",
    ...{ year: "numeric", month: "2-digit", day: "2-digit", hour: "2-digit" },
  });
  return (at: number) => {
    const { year, month, day, hour } = Object.fromEntries(
      wall.formatToParts(at).map(({ type, value }) => [type, value]),
    );
    const date = `${year}-${month}-${day}`;
    // With a day that opens at 4, a sale at 02:30 on January 2 still belongs to January 1. If it
    // opens at 0, the date on the wall is kept.
    return Number(hour) >= opens ? date : dayAfter(date, -1);
  };
}
/**
 * A bare date is read as UTC, so adding whole days never meets a change to summer time. The
 * results sort and compare as strings in the order of time.
 */
const dayAfter = (day: string, days = 1) =>
  new Date(Date.parse(day) + days * DAY).toISOString().slice(0, 10);
/**
 * Takes a month or any day in it. Day 0 of the following month is the last of this one, so
 * "2026-02-14" gives 28.
 */
const lengthOf = (month: string) =>
  new Date(Date.UTC(Number(month.slice(0, 4)), Number(month.slice(5, 7)), 0)).getUTCDate();

/**
 * Finds the last entry that starts on or before the day. For a day before all entries the first
 * one counts. Late corrections add older days at the end of the map, so it must be sorted here. A
 * stay is always created with one entry, which the cast relies on.
 */
const heldOn = ({ agreed }: Stay, day: string) => {
  let held: Held | undefined;
  for (const [from, terms] of [...agreed].sort(([a], [b]) => (a < b ? -1 : 1))) {
    if (from <= day || !held) held = terms;
  }
  return held as Held;
};

/** The fees of one stay, without tax: month by month, for each partner who had the store. */
function feesOf(store: Store, stay: Stay, yesterday: string, dayOf: (at: number) => string) {
  // Whoever has left pays up to the day he left, everybody else up to yesterday, because today's
  // sales aren't complete.
  const last = stay.left ? dayOf(stay.left) : yesterday;
  if (last < stay.first) return 0;
  const sold = new Map<string, { amount: number; orders: number }>();
  for (const { at, day, amount, orders } of store.sales) {
    // On the last day only the sales up to the moment of leaving count.
    if (day < stay.first || day > last || (stay.left && at > stay.left)) continue;
    const sum = sold.get(day) ?? { amount: 0, orders: 0 };
    sold.set(day, { amount: sum.amount + amount, orders: sum.orders + orders });
  }
  let fees = 0;
  // Both are gathered over a month, and only the larger one is charged. With a guarantee of 900 in
  // a month of 30 days, a partner who has the store for ten of them is held to 300. If his royalty
  // comes to 200, he pays 300.
  let [royalty, minimum] = [0, 0];
  const closeMonth = () => {
    fees += Math.max(royalty, minimum);
    [royalty, minimum] = [0, 0];
  };
  // The month of the first day, and that of the last, is paid from its beginning to its end.
  const start = `${stay.first.slice(0, 7)}-01`;
  // A stay from May 11 to June 3 is thus counted from May 1 to June 30. Sales outside the stay
  // were left out above, so the added days bring only the fixed fee and the guarantee.
  const end = `${last.slice(0, 7)}-${lengthOf(last)}`;
  let before: Held | undefined;
  for (let day = start; day <= end; day = dayAfter(day)) {
    // Added days before the stay take the terms of its first day, those after a departure the
    // terms of its last. If the store is still here, the rest of the month runs at the latest
    // terms.
    const held = heldOn(stay, day < stay.first ? stay.first : day > last && stay.left ? last : day);
    // Closing at a change of owner too keeps one partner's good sales from making up for another's
    // guarantee.
    if (day.endsWith("-01") || before?.owner !== held.owner) closeMonth();
    before = held;
    // The company pays itself nothing. The owner was noted before this line, so the next partner
    // still starts a new account.
    if (held.isOwn) continue;
    const { amount = 0, orders = 0 } = sold.get(day) ?? {};
    fees += held.fixed / lengthOf(day) + orders * held.perOrder;
    // Sales in other money can't be put against amounts in the head office's, so royalty, fund and
    // guarantee are left out. The fixed fee and the fee per order stay.
    if (held.isAbroad) continue;
    fees += (amount * held.fund) / 100;
    royalty += (amount * held.royalty) / 100;
    minimum += held.minimum / lengthOf(day);
  }
  // The loop closes a month only when the next one begins, so the last one is still open here.
  closeMonth();
  return fees;
}

testClock.each(BOOKS)(
  "book %i: whoever counts bills, supplies and transfers himself finds what both sides' screens say",
  async (seed) => {
    let state = seed * 7_919 + 17;
    const random = (below: number) => {
      // Numerical Recipes' generator: its high bits are good enough for a story.
      state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
      // Gives 0 up to below - 1. Every choice in the book comes from this one row of numbers, so a
      // call added or removed changes all that follows.
      return Math.floor((state / 2 ** 32) * below);
    };
    // A value named twice is twice as likely. An empty list gives undefined in spite of the cast,
    // so callers with lists that may be empty check for it.
    const pick = <Value>(...some: readonly Value[]) => some[random(some.length)] as Value;
    // Book 1 is in INR, 2 in JPY, 3 in AED, 4 in EUR, and then it starts over.
    const currency = (["EUR", "INR", "JPY", "AED"] as const)[seed % 4] as keyof typeof PLACES;
    const { zone, opens } = PLACES[currency];
    const dayOf = dayBook(zone, opens);
    const coin = currency === "JPY" ? 1 : 0.01;
    // The small addition lifts halves that floating point leaves a hair too low: 1.005 / 0.01 is
    // just under 100.5 and would otherwise become 1.00 and not 1.01.
    const round = (amount: number) => Math.round(amount / coin + 1e-7) * coin;

    const begin = Date.parse("2026-01-01T06:00:00Z");
    vi.setSystemTime(begin);
    const chains = [
      await sampleChain(back, `Book${seed}`, ["A", "B", "C"]),
      await sampleChain(back, `Rival${seed}`, ["D"]),
    ] as [Chain, Chain];
    const hqs = chains.map(({ hq }) => hq.id);
    // Head offices and outlets get the same money, zone and opening hour, so one dayOf serves both
    // chains. The leading zero in the time fits only hours below ten.
    await back.sql(
      `update restaurants set currency = $2, timezone = $3, business_day_start = $4
      where id = any($1)`,
      [hqs, currency, zone, `0${opens}:00`],
    );
    await back.sql(
      `update restaurants set currency = $2, timezone = $3, business_day_start = $4
      where parent_franchise_id = any($1)`,
      [hqs, currency, zone, `0${opens}:00`],
    );
    const goods = await back.sql<{ id: string; franchisor_id: string; price: number; tax: number }>(
      `insert into franchise_catalog_items (franchisor_id, sku, name, transfer_price, tax_rate)
      select hq, sku, sku, price, tax from unnest($1::uuid[]) hq, (values ('RICE', 313, 0), ('SAUCE', 97, 8), ('BOX', 71, 18)) g (sku, price, tax)
      returning id, franchisor_id, transfer_price::float8 as price, tax_rate::float8 as tax`,
      [hqs],
    );

    const diary: string[] = [];
    // The report at the end picks diary lines by the store's name or the word "presses", so both
    // have to stay in the text.
    const note = (store: Store | undefined, what: string) =>
      diary.push(
        `${new Date().toISOString().slice(0, 16)} [${dayOf(Date.now())}] ${store?.name ?? ""} ${what}`,
      );
    const newFees = (): Fees => ({
      royalty: pick(0, 4, 6, 7.5),
      fund: pick(0, 2),
      fixed: pick(0, 500, 1550, 15_000),
      perOrder: pick(0, 1, 3),
      minimum: pick(0, 0, 900, 4000),
    });
    /** As the head office's form sends it. */
    async function agree(store: Store, since?: string, buyer?: string) {
      const stay = store.stays.at(-1) as Stay;
      const [row] = await back.sql<{ franchise_policies: object }>(
        "select franchise_policies from restaurants where id = $1",
        [store.id],
      );
      // Sends the terms in store.now, so these must be set before the call. The policies were read
      // above because the update replaces the whole object.
      const { now } = store;
      const client = await stay.hq.as("franchise_admin");
      await client
        .from("restaurants")
        .update({
          franchise_policies: {
            ...row?.franchise_policies,
            ownership_model: now.isOwn ? "COCO" : "FOFO",
          },
          franchise_contract: {
            ...{ royalty_percent: now.royalty, marketing_fund_percent: now.fund },
            ...{ fixed_monthly_fee: now.fixed, per_order_fee: now.perOrder },
            ...{ minimum_guarantee: now.minimum, fee_tax_percent: 18 },
            ...(since && { terms_since: since }),
            ...(buyer && { store_goes_to: buyer }),
          },
        })
        .eq("id", store.id)
        .throwOnError();
    }
    const today = () => dayOf(Date.now());
    const write = (store: Store) => {
      const stay = store.stays.at(-1) as Stay;
      // Takes the later of the two days. After a change of chain the stay begins only tomorrow,
      // and what is agreed today is entered under its first day. A second entry on the same day
      // replaces the first.
      const [, day = ""] = [stay.first, today()].sort();
      stay.agreed.set(day, { ...store.now });
    };
    const stores: Store[] = [];
    for (const [index, { hq, outlets }] of chains.entries()) {
      for (const [place, { id }] of outlets.entries()) {
        // More than a label: the users' logins are built from this name, and the bills of a
        // deleted store are found by it.
        const name = index ? `Rival${seed} D` : `Book${seed} ${"ABC"[place]}`;
        const now = { ...newFees(), isOwn: false, owner: 0, isAbroad: false };
        const store: Store = {
          ...{ id, name, now, sales: [], supplies: [], paid: new Map(), charges: new Map() },
          stays: [{ hq, first: "2026-01-01", agreed: new Map([["2026-01-01", now]]) }],
        };
        stores.push(store);
        await agree(store);
        note(store, JSON.stringify(now));
      }
    }

    async function press(hq: Chain["hq"]) {
      const client = await hq.as("franchise_admin");
      const args = { p_franchisor_id: hq.id };
      const { data } = await client.rpc("issue_monthly_statements", args).throwOnError();
      // A statement that fails for one outlet is reported in the data and not as an error, so it
      // is looked for here, with the diary as the message.
      expect(data, diary.join("\n")).not.toHaveProperty("failed");
      note(undefined, `${hq === chains[0].hq ? "Book" : "Rival"} presses ${JSON.stringify(data)}`);
    }
    // Client and currency are read back and sent again, so the save changes nothing but the head
    // office. Without a target the store becomes a restaurant of its own.
    async function move(store: Store, to?: Chain["hq"]) {
      const [row] = await back.sql("select client_id, currency from restaurants where id = $1", [
        store.id,
      ]);
      const ada = await back.as("ada");
      await ada
        .rpc("platform_save_outlet", {
          p_restaurant_id: store.id,
          p_client_id: row?.client_id as string,
          p_name: store.name,
          p_account_type: to ? "franchisee" : "restaurant",
          p_parent_franchise_id: to?.id,
          p_currency: row?.currency as string,
          p_timezone: zone,
        })
        .throwOnError();
    }
    // A deleted store's bills have no franchisee any more. They are found by the name that was
    // kept with them.
    const billsOf = (store: Store, hq: { id: string }) =>
      back.sql<Statement>(
        `select id, invoice_number, total_amount::float8 as total_amount, royalty_amount::float8 as royalty,
          marketing_fund_amount::float8 as fund, fixed_fee_amount::float8 as fixed, per_order_fee_amount::float8 as "perOrder",
          supply_orders_amount::float8 as supplies, tax_amount::float8 as tax, status, billing_type, due_date::text,
          period_start::text, period_end::text, created_at::text
        from franchise_invoices where franchisor_id = $1 and (franchisee_id = $2 or franchisee_id is null and former_outlet = $3)
        order by created_at, total_amount`,
        [hq.id, store.id, store.name],
      );
    // Positive amounts go to the head office, negative ones come back. A credit note has a
    // negative total, so paying it lowers the sum by itself.
    const transfer = (store: Store, hq: { id: string }, amount: number) =>
      store.paid.set(hq.id, (store.paid.get(hq.id) ?? 0) + amount);

    const ring = async (from: number, to: number) => {
      const rows: { id: string; no: number; total: number; at: string }[] = [];
      for (const store of stores) {
        // Stores without a head office go on selling. feesOf() leaves those sales out, and the
        // backend has to do so too.
        if (store.isDeleted) continue;
        for (let n = random(3); n > 0; n -= 1) {
          // Strictly between both ends, so no sale shares the moment of an event there.
          const at = from + Math.floor(((to - from) * (1 + random(998))) / 1000);
          const amount = currency === "JPY" ? random(90_000) : random(900_000) / 100;
          store.sales.push({ at, day: dayOf(at), amount, orders: 1 });
          rows.push({
            id: store.id,
            no: store.sales.length,
            total: amount,
            at: new Date(at).toISOString(),
          });
        }
      }
      // As replica, PostgreSQL skips ordinary triggers, so sales can be written with times of
      // their own. That is why the order number is given by hand. With set local this ends at the
      // commit.
      await back.database.exec(`begin;
        set local session_replication_role = 'replica';
        insert into orders (restaurant_id, order_no, channel, status, total, opened_at, closed_at)
        select id, no, 'takeaway', 'paid', total, at, at
        from jsonb_to_recordset('${JSON.stringify(rows)}') s (id uuid, no int, total numeric, at timestamptz);
        commit`);
    };

    // Returns the line for the diary, or undefined if nothing was done.
    type Story = (store: Store, stay: Stay) => Promise<string | undefined>;
    // Taxed apart, the order goes through the store's own user and has lines with their tax.
    // Otherwise a bare row without lines is inserted, and the tax comes with the statement.
    const order =
      (isTaxedApart: boolean): Story =>
      async (store, { hq }) => {
        const item = pick(...goods.filter(({ franchisor_id }) => franchisor_id === hq.id));
        const qty = 1 + random(30);
        // Chosen here, so the model can recognise the order later among the unbilled ones.
        const id = crypto.randomUUID();
        const net = qty * item.price;
        const tax = isTaxedApart ? round((net * item.tax) / 100) : 0;
        if (isTaxedApart) {
          const client = await back.as(
            `${store.now.isOwn ? "manager" : "franchisee_owner"}-${store.name}`.toLowerCase(),
          );
          await client
            .rpc("submit_franchise_supply_order", {
              ...{ p_outlet_id: store.id, p_order_id: id },
              p_items: [{ catalog_item_id: item.id, qty }],
            })
            .throwOnError();
        } else {
          await back.sql(
            `insert into franchise_supply_orders (id, po_number, franchisor_id, franchisee_id, subtotal, grand_total)
            values ($1, 'BARE', $2, $3, $4, $4)`,
            [id, hq.id, store.id, net],
          );
        }
        // What the company sends to its own store is no bill.
        if (!store.now.isOwn) {
          // Ten SAUCE are 970 net. Taxed apart they count as 970 + 77.60 = 1047.60. As a bare
          // order they stay 970 and become 1144.60 at the end.
          const supply = isTaxedApart
            ? { taxed: net + tax, untaxed: 0 }
            : { taxed: 0, untaxed: net };
          store.supplies.push({ id, hq: hq.id, ...supply });
        }
        return `orders ${net} + ${isTaxedApart ? tax : "statement's tax"}${store.now.isOwn ? " for the company" : ""}`;
      };
    // The weights add up to 40, so the first story is told in about a fifth of all events.
    const STORIES: [weight: number, tell: Story][] = [
      [
        8,
        async (_, { hq }) => {
          await press(hq);
          // Pressing again at once must leave everything as it is.
          if (random(3) === 0) await press(hq);
          return undefined;
        },
      ],
      [4, order(true)],
      [2, order(false)],
      [
        2,
        async (store, { hq }) => {
          const client = await hq.as("franchise_admin");
          const one = pick(...store.supplies);
          // The list holds supplies of former head offices too, and this one may not touch them.
          if (!one || one.hq !== hq.id) return undefined;
          const change = { status: "cancelled" };
          const { error } = await client
            .from("franchise_supply_orders")
            .update(change)
            .eq("id", one.id);
          // A refusal is a valid outcome, so the error isn't thrown. The order leaves the books
          // only if the cancellation went through.
          if (!error) store.supplies.splice(store.supplies.indexOf(one), 1);
          return `cancels an order over ${one.taxed + one.untaxed}: ${error?.message ?? "yes"}`;
        },
      ],
      [
        1,
        async (store, { hq }) => {
          const client = await hq.as("franchise_admin");
          const one = pick(...store.supplies);
          // Alone, an old order without lines has no tax.
          if (!one || one.hq !== hq.id || one.untaxed) return undefined;
          // Nothing is entered in the books, whatever the answer. One bill for a single order only
          // changes where the amount is asked for, not how much is due.
          const { data, error } = await client.rpc("bill_franchise_supply_order", {
            p_order_id: one.id,
          });
          return `gets a bill for one order: ${error?.message ?? data.total_amount}`;
        },
      ],
      [
        4,
        async (store) => {
          if (store.now.isOwn) return undefined;
          store.now = { ...store.now, ...newFees() };
          await agree(store);
          write(store);
          return `agrees on ${JSON.stringify(store.now)}`;
        },
      ],
      [
        // Somebody sees what he mistyped, and since when.
        4,
        async (store, stay) => {
          const fee = pick("royalty", "fund", "fixed", "perOrder", "minimum") as keyof Fees;
          // From one day back to 45 days back.
          const typed = dayAfter(today(), -1 - random(45));
          if (store.now.isOwn || typed < stay.first || store.now[fee] === 0) return undefined;
          // Only for as long as he has the store.
          const held = [...stay.agreed].sort(([a], [b]) => (a < b ? -1 : 1));
          // The first entry of the present owner's time. If it isn't the very first and lies after
          // the typed day, the correction starts there, so an earlier owner's fees stay as they
          // were.
          const his = held.findLastIndex(([, { owner }]) => owner !== store.now.owner) + 1;
          const first = held[his]?.[0] ?? typed;
          const since = his && first > typed ? first : typed;
          const right = pick(0, 0.5) * store.now[fee];
          // Amounts in yen have no fraction. A royalty is a percentage and may have one.
          const value = fee === "royalty" || currency !== "JPY" ? right : Math.floor(right);
          // The correction runs through every later entry as well. If terms changed on February 10
          // and the fee is put right from February 1, both days get the new value, and their other
          // fields stay.
          const days = [...stay.agreed.keys(), since].filter((day) => day >= since).sort();
          // Down only: what bills asked too little they don't ask for afterwards.
          if (days.some((day) => heldOn(stay, day)[fee] < value)) return undefined;
          const were = days.map((day) => [day, heldOn(stay, day)] as const);
          for (const [day, held] of were) stay.agreed.set(day, { ...held, [fee]: value });
          store.now = { ...store.now, [fee]: value };
          write(store);
          // Sends the day as typed, even if it lies before the present owner's time. The backend
          // has to find the limit by itself, and the books compare its answer with ours.
          await agree(store, typed);
          return `has had ${fee} ${value} since ${typed}`;
        },
      ],
      [
        3,
        async (store) => {
          const isPartners = !store.now.isOwn;
          // From one partner to the next, too.
          const isOwn = isPartners && random(2) === 0;
          store.now = { ...store.now, isOwn, owner: store.now.owner + 1 };
          // From partner to partner the ownership model stays FOFO, so only the buyer's id says
          // that the store has a new owner. The fees stay the same, but a new account for the
          // guarantee begins.
          await agree(store, undefined, isOwn ? undefined : crypto.randomUUID());
          write(store);
          return store.now.isOwn ? "goes back to the company" : "is sold to a partner";
        },
      ],
      [
        6,
        async (store, stay) => {
          const { hq } = stay;
          const client = await hq.as("franchise_admin");
          const bill = pick(...(await billsOf(store, hq)));
          // Custom bills are paid as soon as they are issued, in the story below.
          if (!bill || bill.total_amount === 0 || bill.billing_type === "custom") return undefined;
          // In other money an outlet pays its monthly fee in parts, by hand.
          const wasAbroad = [...stay.agreed.values()].some(({ isAbroad }) => isAbroad);
          // An open credit note can only be paid out. Another open bill is paid, or cancelled in
          // one of three cases, unless the store ever sold in other money. A paid bill is reopened
          // now and then, and any other status is left alone.
          const status =
            bill.status === "issued"
              ? isCreditNote(bill)
                ? "paid"
                : pick("paid", "paid", wasAbroad ? "paid" : "cancelled")
              : bill.status === "paid" && random(3) === 0
                ? "issued"
                : undefined;
          if (!status) return undefined;
          const { data: after } = await client
            .from("franchise_invoices")
            .update({ status })
            .eq("id", bill.id)
            .select("is_renewable")
            .single()
            .throwOnError();
          // Of a time before the outlet left and came back: no next statement takes it.
          if (after.is_renewable) {
            // A cancelled or reopened bill doesn't change what is due, so its fees have to be
            // asked for again. Here that needs a call of its own.
            const args = { p_invoice_id: bill.id };
            await client.rpc("renew_franchise_statement", args).throwOnError();
          }
          // Reopening takes the money back out of the books. A cancellation moves none.
          if (status === "paid") transfer(store, hq, bill.total_amount);
          if (status === "issued") transfer(store, hq, -bill.total_amount);
          return `'s ${bill.invoice_number} over ${bill.total_amount} is ${status}`;
        },
      ],
      [
        3,
        async (store, { hq }) => {
          if (store.now.isOwn) return undefined;
          const client = await hq.as("franchise_admin");
          const kind = pick(
            ...["combined", "royalty_only", "marketing_fund", "fixed_license"],
            ...["supply_orders", "per_order_fee", "custom"],
          );
          // Only a custom bill has an amount of its own. The 0 of the other kinds also leaves out
          // the custom items.
          const amount = kind === "custom" ? 100 + random(900) : 0;
          const from = dayAfter(today(), -random(60));
          const { data, error } = await client.rpc("issue_franchise_statement", {
            ...{ p_outlet_id: store.id, p_billing_type: kind },
            ...(amount && {
              p_custom_items: [{ description: "Training", qty: 1, unit_price: amount, amount }],
            }),
            ...(random(2) && {
              p_period_start: from,
              p_period_end: dayAfter(from, random(40)),
            }),
          });
          // The other kinds ask only for fees that feesOf() counts anyway, so they leave no trace
          // in the books. A custom charge of 500 is entered net, and with its tax 590 is
          // transferred at once.
          if (!error && amount) {
            store.charges.set(hq.id, (store.charges.get(hq.id) ?? 0) + amount);
            // Nothing else would ask for it again.
            await client
              .from("franchise_invoices")
              .update({ status: "paid" })
              .eq("id", data.id)
              .throwOnError();
            transfer(store, hq, data.total_amount);
          }
          return `gets ${kind} by hand: ${error?.message ?? `${data.total_amount} ${data.period_start}–${data.period_end}`}`;
        },
      ],
      [
        1,
        async (store, stay) => {
          store.now = { ...store.now, isAbroad: !store.now.isAbroad };
          const ada = await back.as("ada");
          const change = { currency: store.now.isAbroad ? "USD" : currency };
          await ada.from("restaurants").update(change).eq("id", store.id).throwOnError();
          // Who has sold nothing yet has only now chosen his money.
          if (store.sales.length === 0) {
            // Setting a key that is already in the map adds no entry, so changing it inside the
            // loop is fine.
            for (const [day, held] of stay.agreed) {
              stay.agreed.set(day, { ...held, isAbroad: store.now.isAbroad });
            }
          }
          write(store);
          return `sells in ${change.currency}`;
        },
      ],
      [
        2,
        async (store, stay) => {
          const { hq } = stay;
          const other = chains.find((chain) => chain.hq !== hq) as Chain;
          // Who comes back within a month pays it once: another story.
          const isBack = store.stays.some(
            (one) =>
              one.hq === other.hq &&
              dayOf(one.left ?? 0).slice(0, 7) === dayAfter(today()).slice(0, 7),
          );
          const way = pick(
            "leaves",
            "is deleted",
            isBack ? "leaves" : "changes",
            "comes back at once",
          );
          if (way === "is deleted") {
            const ada = await back.as("ada");
            await ada.rpc("platform_delete_outlet", { p_restaurant_id: store.id }).throwOnError();
            store.isDeleted = true;
          } else if (way === "changes") {
            await move(store, other.hq);
          } else await move(store);
          const now = Date.now();
          if (way === "comes back at once") {
            // A minute later the old agreement is back, so the stay simply goes on and the books
            // aren't touched.
            vi.setSystemTime(now + 60_000);
            await move(store, hq);
            return way;
          }
          // Kept as a moment and not as a day, since sales later on the same day are no longer the
          // head office's.
          stay.left = now;
          if (way === "changes") {
            store.now = { ...newFees(), isOwn: false, owner: 0, isAbroad: store.now.isAbroad };
            // The day of the change still belongs to the former head office, so the new stay
            // begins a day later. What is sold between the move and the next day is charged by
            // neither.
            const first = dayAfter(today());
            store.stays.push({ hq: other.hq, first, agreed: new Map([[first, store.now]]) });
            await agree(store);
            return `joins another chain at ${JSON.stringify(store.now)}`;
          }
          return way;
        },
      ],
    ];
    const whole = STORIES.reduce((sum, [weight]) => sum + weight, 0);

    for (let at = begin, n = 0; n < DAYS; at += DAY, n += 1) {
      const moment = at + random(DAY / 60_000) * 60_000;
      // Sales are rung before and after the day's events, so changes of terms and departures fall
      // between sales of the same day.
      await ring(at, moment);
      vi.setSystemTime(moment);
      if (random(40) === 0) {
        // Now and then the sales days are kept in between. No figure may change by that, so the
        // books take no note of it.
        await back.sql("select keep_sales_days(id) from restaurants where id = any($1)", [
          stores.map(({ id }) => id),
        ]);
      }
      for (let events = random(3); events > 0; events -= 1) {
        const store = pick(...stores.filter(({ isDeleted }) => !isDeleted));
        const stay = store?.stays.at(-1);
        if (!store || !stay) break;
        // Each event gets a minute of its own, so two of them never share a moment.
        vi.setSystemTime(Date.now() + 60_000);
        if (stay.left) {
          const isOver = dayOf(stay.left).slice(0, 7) < today().slice(0, 7);
          // A store that left comes back only in a later month, and then in one of six cases.
          if (!isOver || random(6)) continue;
          // Back again after all, or with somebody else.
          const { hq } = pick(...chains);
          await move(store, hq);
          store.now = { ...newFees(), isOwn: false, owner: 0, isAbroad: store.now.isAbroad };
          // Nobody else has a claim on today, so this stay begins at once and not tomorrow as
          // after a direct change.
          store.stays.push({ hq, first: today(), agreed: new Map([[today(), store.now]]) });
          await agree(store);
          note(
            store,
            `is back with ${hq === chains[0].hq ? "Book" : "Rival"} at ${JSON.stringify(store.now)}`,
          );
          continue;
        }
        // Takes the weights off one by one until the number falls below zero. A 10 becomes 2 after
        // the first story and -2 after the second, which is therefore told.
        let place = random(whole);
        const [, tell] = STORIES.find(([weight]) => {
          place -= weight;
          return place < 0;
        }) as (typeof STORIES)[number];
        const told = await tell(store, stay);
        if (told) note(store, told);
      }
      // Events move the clock on and may pass the end of the day. The limits follow it, so the
      // time to sell in is never empty.
      await ring(Math.max(moment, Date.now()), Math.max(at + DAY, Date.now() + 1000));
    }
    // Later than the sales rung above, so both last presses see finished days up to yesterday.
    vi.setSystemTime(begin + DAYS * DAY + 5 * HOUR);
    for (const { hq } of chains) await press(hq);

    const wrong: string[] = [];
    for (const store of stores) {
      for (const { hq } of chains) {
        const stays = store.stays.filter((stay) => stay.hq === hq);
        if (stays.length === 0) continue;
        // Credits wait for a next statement only while the store is still with this head office.
        const isHere = !store.isDeleted && stays.some(({ left }) => !left);
        const client = await hq.as("franchise_admin");
        if (isHere && store.now.isAbroad && !store.now.isOwn) {
          // The monthly run doesn't bill a store in other money, so its parts are asked for by
          // hand. Errors aren't thrown, as a kind may have nothing left to bill.
          for (const kind of ["combined", "fixed_license", "per_order_fee", "supply_orders"]) {
            const args = { p_outlet_id: store.id, p_billing_type: kind };
            await client.rpc("issue_franchise_statement", args);
          }
        }
        const { data: credits } = await client
          .rpc("franchise_credits", { p_restaurant_id: hq.id })
          .throwOnError();
        const waits: number = credits
          .filter(({ outlet_id }: { outlet_id: string }) => isHere && outlet_id === store.id)
          .reduce((sum: number, { amount }: { amount: number }) => sum + amount, 0);
        const bills = await billsOf(store, hq);
        const open = bills.reduce((sum, bill) => sum + balanceOf(bill), 0);
        // Totals of credit notes are negative, so subtracting them gives what the head office
        // still has to pay out.
        const owed = bills
          .filter((bill) => isCreditNote(bill) && bill.status === "issued")
          .reduce((sum, bill) => sum - bill.total_amount, 0);
        const unbilled = await back.sql<{ id: string }>(
          "select id from franchise_supply_orders where franchisee_id = $1 and franchisor_id = $2 and invoice_id is null",
          [store.id, hq.id],
        );
        // While a credit is waiting, supplies without a bill wait with it and aren't due yet.
        const isWaiting = ({ id }: Supply) => waits > 0 && unbilled.some((one) => one.id === id);
        const supplies = store.supplies.filter((one) => one.hq === hq.id && !isWaiting(one));
        const yesterday = dayOf(Date.now() - DAY);
        const fees = stays.reduce((sum, stay) => sum + feesOf(store, stay, yesterday, dayOf), 0);
        // With fees of 1000 and one taxed supply over 1047.60, this is 1180 + 1047.60 = 2227.60.
        const due =
          (fees + (store.charges.get(hq.id) ?? 0)) * TAX +
          supplies.reduce((sum, { taxed, untaxed }) => sum + taxed + untaxed * TAX, 0);
        const paid = store.paid.get(hq.id) ?? 0;
        // What is due and not yet paid must equal what the screens show: open bills less credits.
        // If 1180 are due, 590 paid and 590 open, nothing remains. A positive difference means
        // that the bills ask too little.
        const difference = due - paid - (open - owed - waits);
        const [parts] = await back.sql<{ count: number }>(
          `select count(*)::int from franchise_billed where invoice_id = any($1)`,
          [bills.map(({ id }) => id)],
        );
        // Each billed part and each bill is rounded for itself, so each may be off by a coin.
        // Three bills with ten parts in EUR may differ by 0.14.
        if (Math.abs(difference) > coin * ((parts?.count ?? 0) + bills.length + 1)) {
          wrong.push(
            `${seed} ${currency} ${store.name} with ${hq === chains[0].hq ? "Book" : "Rival"}: ${difference.toFixed(2)} more due; ${JSON.stringify({ due, fees, paid, open, owed, waits, isHere })}`,
            ...bills.map((bill) => JSON.stringify(bill)),
            ...diary.filter((line) => line.includes(store.name) || line.includes("presses")),
          );
        }
      }
    }
    // Differences are gathered over all stores first, so one failure shows each of them with its
    // bills and its part of the diary.
    expect(wrong.join("\n")).toBe("");
  },
);
