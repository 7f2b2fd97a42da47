/*
 * Plays random but repeatable stories in which a store changes hands while guests pay, and
 * compares the back end's books with a simple account kept beside them. Each step acts on the back
 * end and notes what should follow; `look` then finds which payments have become known. At the end
 * late news is delivered, the gateways are asked for the rest, and payments, visible ledger
 * entries and fees per owner must agree. A second test walks through one sale in a fixed order.
 * The tests share one back end, one set of gateways and a clock set by hand.
 */
import { createHmac } from "node:crypto";
import { afterAll, beforeAll, expect, vi } from "vitest";
import type { AskOutside } from "../backend/outside";
import type { TestBackend } from "../backend/testing";
import { seededRandom } from "../database/expected-totals";
import { sampleChain } from "../database/sample-chain";
import { openAtTime, testClock } from "../database/sample-clock";
import type { CallFunction } from "./back-end";
import { partnerNews } from "./partner-news";
import {
  type Code as AnyCode,
  deliver,
  gatewaySettings,
  news,
  type Provider,
  SUM,
  sampleGateways,
} from "./sample-gateways";
import { unheardPayments } from "./unheard-payments";

/** More of them find rarer faults. */
const FIRST = Number(process.env.SOLD_STORY ?? 1);
/**
 * SOLD_STORY=12 with SOLD_STORIES=3 plays the seeds 12, 13 and 14. The default seeds 1 to 6 take
 * each provider twice, by the remainder of seed / 3.
 */
const STORIES = Array.from({ length: Number(process.env.SOLD_STORIES ?? 6) }, (_, n) => FIRST + n);
const PROVIDERS: Provider[] = ["razorpay", "cashfree", "stripe"];
const DAY = 86_400_000;
/**
 * Days are counted from this moment, 11:30 in India, and each one begins at the same hour.
 */
const BEGIN = Date.parse("2026-01-05T06:00:00Z");

const gateways = sampleGateways();
/** By which key a delivery partner was told something. */
const reports: (string | undefined)[] = [];
/**
 * Only the delivery partner's address is answered here; everything else goes to the payment
 * gateways.
 */
const outside: AskOutside = async (request) => {
  if (!request.url.startsWith("https://swiggy.test/")) return gateways.outside(request);
  reports.push(request.headers?.authorization);
  return { status: 200, body: "{}" };
};
let back: TestBackend;
beforeAll(async () => {
  back = await openAtTime("2026-01-01T06:00:00Z", { outside });
  // `unheardPayments` and `partnerNews` are given the same word below, so the two sides change
  // together.
  await back.sql("insert into platform_secrets values ('mail_relay', 'secret')");
});
afterAll(() => back.close());

/**
 * Goes straight to the back end's handler. The token is signed for each call, because the clock
 * jumps by days and a kept one would have expired.
 */
const call: CallFunction = async (_, name, args) => {
  const key = back.backend.tokens.sign({ role: "anon" });
  const headers = { "content-type": "application/json", apikey: key };
  return back.backend.fetch(
    new Request(`http://backend/rest/v1/rpc/${name}`, {
      method: "POST",
      headers: { ...headers, authorization: `Bearer ${key}` },
      body: JSON.stringify(args),
    }),
  );
};
const host = unheardPayments(call, "secret");

/**
 * Stores the secrets by their paths and replaces the whole `payments` part of the settings. `||`
 * merges at the top level, so other parts, such as `aggregators`, stay as they are.
 */
async function connectGateway(id: string, provider: Provider, secret: string, vpa?: string) {
  const { payments, secrets } = gatewaySettings(provider, secret);
  for (const { path, value } of secrets) {
    await back.sql("select store_restaurant_secret($1, $2, $3)", [id, path, value]);
  }
  const upi = { ...payments.upi, ...(vpa && { vpa }) };
  await back.sql("update restaurants set settings = settings || $2 where id = $1", [
    id,
    JSON.stringify({ payments: { ...payments, upi } }),
  ]);
}

/**
 * Days count from BEGIN. `soldOn` is absent while the bill is open, and `payments` counts what the
 * back end is known to have booked.
 */
type Bill = { id: string; openedOn: number; soldOn?: number; payments: number; hasRefund?: true };
/**
 * The gateway's own object with the story's notes on it. `isKnown` is set once the back end has
 * booked its payment.
 */
type Code = AnyCode & { bill: Bill; transaction: string; madeAt: number; isKnown?: true };
/**
 * Once settled, an entry stays with the owner it had then, even if a later sale is dated back.
 */
type Entry = { reference: string; owner: string; at: number; isSettled?: true };

/**
 * Guests pay by codes while their restaurant is sold, back and forth, and the news of it comes late or never. The account beside it
 * knows who had the store on which day, and whose gateway took which payment.
 */
testClock.each(STORIES)(
  "story %i: what was paid to a seller is confirmed with his keys, and counts on his days",
  async (seed) => {
    // The steps are drawn from this generator, so a seed that failed plays the same way again,
    // though new owners get fresh ids.
    const random = seededRandom(seed * 7_919 + 17);
    const provider = PROVIDERS[seed % 3] as Provider;
    vi.setSystemTime(BEGIN);
    const chain = await sampleChain(back, `Sold ${seed}`, ["Store", "Sister"]);
    const [store, sister] = chain.outlets as [(typeof chain)["hq"], (typeof chain)["hq"]];
    const { id } = store;
    /** Tokens last for an hour. */
    const signIn = () =>
      Promise.all([
        chain.hq.as("franchise_admin"),
        store.as("cashier"),
        store.as("manager"),
        store.as("franchisee_owner"),
      ]);
    // Reassigned by `waitUntil`. The steps read these variables when they run, and so get clients
    // whose tokens are still good.
    let [hq, till, manager, partner] = await signIn();
    async function waitUntil(time: number | string) {
      // The clock moves first: tokens signed before the jump would be too old after it.
      vi.setSystemTime(time);
      [hq, till, manager, partner] = await signIn();
    }
    // Without tax the bill is exactly SUM, so a single payment settles it.
    const soup = await store.dish("Soup", SUM, { tax_rate_id: null });
    const diary: string[] = [];
    const tell = (what: string) => diary.push(`${new Date().toISOString().slice(0, 16)} ${what}`);
    // Changes at 06:00 UTC, the hour of BEGIN, and starts at 0.
    const today = () => Math.floor((Date.now() - BEGIN) / DAY);

    // Ten percent and no other fees, so that a sale of 100 costs its owner 10. The terms of a sale
    // are laid over these.
    const agree = (terms: object) =>
      hq
        .from("restaurants")
        .update({
          franchise_contract: {
            ...{ royalty_percent: 10, marketing_fund_percent: 0, fee_tax_percent: 0 },
            ...terms,
          },
        })
        .eq("id", id)
        .throwOnError();
    await agree({});
    await till.rpc("open_cash_session", { p_restaurant: id, p_float: 5000 }).throwOnError();
    const owners = async () =>
      (await hq.rpc("owners_of_outlet", { p_outlet_id: id }).throwOnError()).data as {
        account_id: string;
        is_holder: boolean;
      }[];
    let owner = (await owners())[0]?.account_id as string;
    // Whoever has had the store at some time; `sell` may give it back to one of them.
    const known = new Set([owner]);
    /** Who has the store by the head office's word, day by day. */
    const had: string[] = Array(400).fill(owner);
    // An owner who comes back isn't connected a second time. The back end must have kept his keys,
    // which `code` proves by the key that the gateway sees.
    const connected = new Set<string>();
    async function connect() {
      if (connected.has(owner)) return;
      connected.add(owner);
      // The key spells out its owner, so each code shows whose gateway opened it.
      await connectGateway(id, provider, `key of ${owner}`);
    }
    await connect();

    const bills: Bill[] = [];
    const codes: Code[] = [];
    const entries: Entry[] = [];
    // News that a gateway has sent and that hasn't arrived yet.
    let waiting: { event: object; code: Code }[] = [];
    const keyOf = (account: string) => `key of ${account}`;
    // Compared with undefined, because day 0 is a day like the others.
    const isOpen = ({ soldOn }: Bill) => soldOn === undefined;
    // True while a guest's money for this bill is still unbooked. Steps that would bring in more
    // money leave such bills alone, so a bill has at most one unheard code, and `look` can tell
    // whose payment a higher count means.
    const unheard = (bill: Bill) =>
      codes.some((code) => code.bill === bill && code.payments.length > 0 && !code.isKnown);

    /** Some news may have come: a bill is sold with its first money. */
    async function look() {
      for (const code of codes) {
        if (code.isKnown || code.payments.length === 0) continue;
        const [{ count } = { count: 0 }] = await back.sql<{ count: number }>(
          "select count(*)::integer from payments where order_id = $1",
          [code.bill.id],
        );
        // As many as were noted before, so this code's money hasn't been booked yet.
        if (count === code.bill.payments) continue;
        code.isKnown = true;
        // Raised at once; otherwise the next code of this bill would take the same payment for its
        // own.
        code.bill.payments++;
        tell(`${code.id} is known`);
        if (!isOpen(code.bill)) continue;
        // Money by the present owner's key, or by one who didn't have the store when the bill was
        // opened, counts today. A seller's counts on the last day of his run. A bill opened on day
        // 3 by an owner who had days 3 to 5, and heard of on day 8, is sold on day 5.
        let day = code.bill.openedOn;
        if (code.key === keyOf(owner) || code.key !== keyOf(had[day] as string)) day = today();
        else while (had[day + 1] === had[day]) day++;
        code.bill.soldOn = day;
      }
    }

    // The keys of this object are what the loop draws from, so an added step joins the stories and
    // changes what each seed plays. A step that finds nothing to do returns.
    const steps = {
      async open() {
        const order = await store.insert("orders", { channel: "takeaway" });
        await store.insert("order_items", { order_id: order, menu_item_id: soup, qty: 1 });
        await till.rpc("send_to_kitchen", { p_order: order }).throwOnError();
        bills.push({ id: order, openedOn: today(), payments: 0 });
        // Draws among the open bills, so the code may be for an older one.
        await steps.code();
      },
      async code() {
        const bill = random.pick(bills.filter((one) => isOpen(one) && !unheard(one)));
        if (!bill || !connected.has(owner)) return;
        const ask = { p_order_id: bill.id, p_amount: SUM };
        const { data } = await (provider === "stripe"
          ? till.rpc("pos_initiate_card_gateway_session", {
              ...ask,
              p_return_url: "https://house.example/",
            })
          : till.rpc("pos_initiate_upi_payment", ask)
        ).throwOnError();
        // The gateways push to the end of their list, which also holds the codes of earlier
        // stories.
        const code = gateways.codes.at(-1) as AnyCode;
        expect(code.key).toBe(keyOf(owner));
        // Extends the gateway's object instead of copying it: a payment that `scan` pushes has to
        // be seen when the back end asks the gateway.
        codes.push(
          Object.assign(code, { bill, transaction: data.transaction_id, madeAt: Date.now() }),
        );
        tell(`${code.id} for bill ${bills.indexOf(bill)}`);
      },
      /** Also by a code of yesterday, and for a bill that somebody has paid meanwhile. */
      async scan() {
        const code = random.pick(
          codes.filter(({ payments, bill }) => payments.length === 0 && !unheard(bill)),
        );
        if (!code) return;
        // Twelve digits that differ between stories while each has fewer than 1000 codes: seed 2
        // and code 5 give 400000002005.
        const number = String(400_000_000_000 + seed * 1000 + codes.indexOf(code));
        const paid = { id: `pay_${number}`, reference: provider === "stripe" ? null : number };
        code.payments.push(paid);
        // Nobody asks about a code for longer than a day.
        if (random.chance(0.6) || Date.now() - code.madeAt > DAY / 2) {
          // Each event waits by itself, so they arrive in any order and mixed with those of other
          // codes. Where none are sent, the payment has to be found by asking.
          for (const event of news[provider](code.id, paid)) waiting.push({ event, code });
        }
        tell(`${code.id} is paid`);
      },
      async hear() {
        // With nothing waiting the range is 0 to 0 and the splice yields undefined.
        const [one] = waiting.splice(random.number(0, Math.max(waiting.length - 1, 0)), 1);
        if (!one) return;
        // Signed with the key that opened the code, whoever has the store by now.
        const answer = await deliver(back, provider, id, one.event, one.code.key);
        // Events that book nothing, such as a failed refund of unknown id, must be accepted too.
        expect(answer, diary.join("\n")).toMatchObject({ http_status: 200 });
      },
      async check() {
        const code = random.pick(codes);
        if (!code) return;
        const args = { p_transaction_id: code.transaction };
        // The code may be unpaid, booked already or a seller's; in none of these cases may the
        // question fail.
        await till.rpc("pos_check_upi_transaction_status", args).throwOnError();
      },
      async cash() {
        const bill = random.pick(bills.filter((one) => isOpen(one) && !unheard(one)));
        if (!bill) return;
        const tender = { p_order: bill.id, p_method: "cash", p_amount: SUM };
        await till.rpc("pay_order", tender).throwOnError();
        // Counted here, so that `look` doesn't take the cash for a code's payment.
        bill.payments++;
        bill.soldOn = today();
        tell(`cash for bill ${bills.indexOf(bill)}`);
      },
      /** The gateway is offered to whom it belongs, and to nobody else. */
      async refund() {
        const code = random.pick(codes.filter(({ isKnown, bill }) => isKnown && !bill.hasRefund));
        // With a single payment it is clear whose key the refund depends on.
        if (!code || code.bill.payments > 1) return;
        const { data } = await manager
          .rpc("bill_refunds", { p_order: code.bill.id })
          .throwOnError();
        const isHis = code.key === keyOf(owner);
        expect(Object.keys(data.gateways), diary.join("\n")).toEqual(isHis ? [provider] : []);
        const ask = { p_order: code.bill.id, p_amount: 10, p_reason: "Cold" };
        // Tried even where the gateway wasn't offered: the back end has to refuse it by itself,
        // and the money then comes from the drawer.
        const stolen = await manager.rpc("refund_bill", { ...ask, p_way: "gateway" });
        if (!isHis) {
          expect(stolen.error?.message).toMatch("by the gateway");
          await manager.rpc("refund_bill", { ...ask, p_way: "drawer" }).throwOnError();
        } else {
          for (const refund of stolen.data.refunds) {
            // Both calls are needed, in this order: first to announce the refund, then to send it.
            for (const p_is_announced of [false, true]) {
              await manager
                .rpc("refund_by_gateway", { p_id: refund, p_is_announced })
                .throwOnError();
            }
          }
          expect(gateways.refunds.at(-1)?.key).toBe(keyOf(owner));
        }
        code.bill.hasRefund = true;
        // A refund lowers the fees of the day on which it is given, not of the day of the sale.
        refunds.push(today());
        tell(`refund of ${code.id}, ${isHis ? "by the gateway" : "in cash"}`);
      },
      async sell() {
        // Somebody who had the store before, or a new account.
        const next = random.pick([...known, crypto.randomUUID()].filter((one) => one !== owner));
        if (!next) return;
        // Half of the sales hold from today, the others are dated back by one or three days,
        // though not before day 0.
        const since = Math.max(0, today() - random.pick([0, 0, 1, 3]));
        const day = new Date(BEGIN + since * DAY).toISOString().slice(0, 10);
        // Read before `had` is filled below, which may overwrite yesterday. On day 0 there is no
        // yesterday and this is false.
        const wasHisYesterday = had[today() - 1] === next;
        await agree({ store_goes_to: next, terms_since: since === today() ? undefined : day });
        // Open entries move when the sale is dated back, or when yesterday's owner gets the store
        // again. In a sale from today to somebody else, what the seller has earned so far today
        // stays his.
        if (since < today() || wasHisYesterday) {
          for (const entry of entries) {
            // BEGIN is at 06:00 UTC, so six hours less is the midnight that starts the day
            // `since`.
            if (!entry.isSettled && entry.at >= BEGIN - 6 * 3_600_000 + since * DAY) {
              entry.owner = next;
            }
          }
        }
        known.add(next);
        owner = next;
        // Fills to the end, so this rewrites days already past as well as those to come: since 4
        // means day 4 and all after it.
        had.fill(next, since);
        tell(`sold to ${next.slice(0, 4)} since ${day}`);
        // Back at once where it was a slip.
        if (random.chance(0.7)) await connect();
      },
      async card() {
        // The card goes either way, so the store is now the issuer and now the redeemer.
        const [issuer, redeemer] = random.chance(0.5) ? [store, sister] : [sister, store];
        const reference = `GC-${entries.length}`;
        const entry = {
          ...{ entry_code: reference, reference_code: reference, gross_amount: 50 },
          ...{ franchisor_id: chain.hq.id, entry_type: "gift_card_redemption" as const },
          ...{ issuing_outlet_id: issuer.id, redeeming_outlet_id: redeemer.id },
        };
        await hq.from("franchise_clearing_ledger").insert(entry).throwOnError();
        entries.push({ reference, owner, at: Date.now() });
        // May be the entry just made or one of a former owner.
        const settled = random.pick(entries);
        if (!settled || random.chance(0.7)) return;
        settled.isSettled = true;
        const ledger = hq.from("franchise_clearing_ledger").update({ status: "settled" });
        // References begin again at GC-0 in each story, hence the second condition.
        await ledger
          .eq("reference_code", settled.reference)
          .eq("franchisor_id", chain.hq.id)
          .throwOnError();
      },
      async ask() {
        // After a week without an answer staff have to look.
        gateways.isOnline = random.chance(0.7) || Date.now() - answeredAt > 3 * DAY;
        // Also asked while the gateways are silent: such a round must not lose or settle anything.
        await host("live");
        if (gateways.isOnline) answeredAt = Date.now();
        // Back on, because the other steps expect an answer.
        gateways.isOnline = true;
      },
      async press() {
        const args = { p_franchisor_id: chain.hq.id };
        // Comes at any moment, so a sale dated back may change fees that a statement has already
        // asked for.
        await hq.rpc("issue_monthly_statements", args).throwOnError();
        tell("press");
      },
    };
    // The steps above use these two, which works because the first step runs after both are set.
    const refunds: number[] = [];
    let answeredAt = Date.now();
    const names = Object.keys(steps) as (keyof typeof steps)[];
    await steps.open();
    let sales = 0;
    for (let step = 0; step < 45; step++) {
      // A morning or an afternoon, so that each day is the same one in India.
      const pause = random.pick([1, 1, 5, 20, 24 * 60]) * 60_000;
      // Later than 14:00 UTC, or 19:30 in India, the story goes on at 06:00 UTC of the next day.
      // Thus the Indian date and the days counted from BEGIN change together.
      const isLate = (Date.now() + pause - BEGIN) % DAY > 8 * 3_600_000;
      await waitUntil(isLate ? BEGIN + (today() + 1) * DAY : Date.now() + pause);
      // Also opens the way in `ask`, which keeps the gateways online after the same three days.
      const isQuiet = Date.now() - answeredAt > 3 * DAY;
      const name = isQuiet ? "ask" : (random.pick(names) as keyof typeof steps);
      // Four sales at most; a further draw of this step passes without doing anything.
      if (name === "sell" && ++sales > 4) continue;
      await steps[name]();
      // After each step, so that `today` and `owner` are still those under which the payment was
      // booked.
      await look();
    }
    for (const { event, code } of waiting) {
      const answer = await deliver(back, provider, id, event, code.key);
      expect(answer).toMatchObject({ http_status: 200 });
      await look();
    }
    waiting = [];
    // Ten more days with a round of asking on each, for payments of which no news was sent.
    for (let round = 0; round < 10; round++) {
      await waitUntil(BEGIN + (today() + 1) * DAY);
      await host("live");
      await look();
    }
    const story = `seed ${seed}\n${diary.join("\n")}`;
    // No guest's money is in limbo.
    expect(
      codes.filter(({ isKnown, payments }) => payments.length > 0 && !isKnown),
      story,
    ).toEqual([]);

    // The query names no owner. It is the back end that has to hide the entries of former ones.
    const visible = await partner
      .from("franchise_clearing_ledger")
      .select("reference_code")
      .or(`issuing_outlet_id.eq.${id},redeeming_outlet_id.eq.${id}`)
      .order("created_at")
      .throwOnError();
    expect(visible.data.map(({ reference_code }) => reference_code).sort(), story).toEqual(
      entries
        .filter((entry) => entry.owner === owner)
        .map(({ reference }) => reference)
        .sort(),
    );

    // Beyond the story's reach: 45 steps and 10 rounds move the clock by a day each at most, from
    // 5 January to 1 March.
    await waitUntil("2026-03-05T06:00:00Z");
    await steps.press();
    const expected: Record<string, number> = {};
    // Charged to whoever had the day once all sales are in: 100 sold adds 10, and 10 refunded
    // takes 1 away.
    const count = (day: number, amount: number) => {
      const account = had[day] as string;
      expected[account] = (expected[account] ?? 0) + amount / 10;
    };
    for (const { soldOn } of bills) if (soldOn !== undefined) count(soldOn, SUM);
    for (const day of refunds) count(day, -10);
    // What uncancelled invoices have asked, less what is still to be given back. If 30 was asked
    // and 10 of it is no longer due, the account stands at 20.
    const asked = await back.sql<{ account: string; asked: number }>(
      `select account, sum(asked)::float8 as asked from (
        select i.account_id as account, b.asked from franchise_billed b
        join franchise_invoices i on i.id = b.invoice_id and i.status <> 'cancelled' where i.franchisee_id = $1
        union all
        -- What a statement has asked too much waits for the next one.
        select d.account, least(sum(d.asked), 0) from restaurants o, franchise_fees_due(o, 'combined', null, null, true, false) d
        where o.id = $1 group by 1
      ) fees group by 1`,
      [id],
    );
    // An account whose fees cancel out may be 0 on one side and absent on the other.
    const isOwed = ([, amount]: [string, number]) => amount !== 0;
    expect(
      Object.fromEntries(
        asked.map((one) => [one.account, one.asked] as const).filter(isOwed as never),
      ),
      story,
    ).toEqual(Object.fromEntries(Object.entries(expected).filter(isOwed)));
  },
  60_000,
);

// On the first day the seller leaves a refund, two transfers and a delivery order unfinished.
// After the sale each is brought to its end, and then his keys are tried on what is new.
testClock(
  "a seller's refunds and delivery orders end with his keys, which do nothing else",
  async () => {
    // Back to the beginning, whatever day the stories have reached.
    vi.setSystemTime(BEGIN);
    const chain = await sampleChain(back, "Under way", ["Store"]);
    const [store] = chain.outlets as [(typeof chain)["hq"]];
    const { id } = store;
    const signIn = () => Promise.all([store.as("cashier"), store.as("manager")]);
    let [till, manager] = await signIn();
    const soup = await store.dish("Soup", SUM);
    // With Stripe, `gatewaySettings` sets the UPI webhook to none, so transfers to this address
    // are confirmed by staff.
    await connectGateway(id, "stripe", "ravis", "ravi@bank");
    const swiggy = {
      enabled: true,
      auto_accept: true,
      status_callback_url: "https://swiggy.test/",
    };
    await back.sql(`update restaurants set settings = settings || $2 where id = $1`, [
      id,
      JSON.stringify({ aggregators: { swiggy } }),
    ]);
    // The same word serves twice: as `api_key` it goes out with reports to the partner, as
    // `webhook_secret` it signs what the partner sends.
    await back.sql(
      `select store_restaurant_secret($1, 'aggregators.swiggy.' || name, 'ravis') from unnest(array['api_key', 'webhook_secret']) name`,
      [id],
    );

    const openBill = async () => {
      const bill = await store.insert("orders", { channel: "takeaway" });
      await store.insert("order_items", { order_id: bill, menu_item_id: soup, qty: 1 });
      return bill;
    };
    const openPage = async () => {
      const bill = await openBill();
      const ask = { p_order_id: bill, p_amount: SUM, p_return_url: "https://house.example/" };
      await till.rpc("pos_initiate_card_gateway_session", ask).throwOnError();
      return { bill, code: gateways.codes.at(-1) as AnyCode };
    };
    const statusOf = async (bill: string) =>
      (await back.sql("select status from orders where id = $1", [bill]))[0]?.status;
    const tellPaid = async ({ code }: { code: AnyCode }, secret: string) => {
      // Where no payment was pushed, the id is made from the code's. The first of the events is
      // the one that says paid.
      const paid = code.payments[0] ?? { id: `pi_${code.id}`, reference: null };
      return deliver(back, "stripe", id, news.stripe(code.id, paid)[0] as object, secret);
    };
    const swiggySays = async (event: object) => {
      const p_raw_body = JSON.stringify(event);
      // Signed with the seller's secret throughout, also after the sale.
      const signature = createHmac("sha256", "ravis").update(p_raw_body).digest("hex");
      const args = { p_provider: "swiggy", p_restaurant_id: id, p_raw_body };
      const headers = { "x-signature": signature };
      return (
        await back.anon
          .rpc("receive_aggregator_webhook", { ...args, p_headers: headers })
          .throwOnError()
      ).data;
    };
    const order = (order_id: string) => ({
      ...{ event: "order_placed", order_id, total: SUM },
      items: [{ name: "Soup", quantity: 1, price: SUM }],
    });

    // He has promised a guest some money, and the gateway hasn't answered yet.
    const sold = await openPage();
    // The gateway finds the code by this id when the refund is asked for, so it has to be pushed
    // and not just told.
    sold.code.payments.push({ id: "pi_sold", reference: null });
    await tellPaid(sold, "ravis");
    const back10 = { p_order: sold.bill, p_amount: 10, p_reason: "Cold", p_way: "gateway" };
    const refund = (await manager.rpc("refund_bill", back10).throwOnError()).data.refunds[0];
    // Doesn't throw, so that refusals can be looked at too.
    const send = async (p_is_announced: boolean) =>
      manager.rpc("refund_by_gateway", { p_id: refund, p_is_announced });
    await send(false);
    gateways.isOnline = false;
    // The promise is made but the money hasn't gone, and in this state the refund outlasts the
    // sale.
    expect((await send(true)).error?.message).toMatch("did not answer");
    gateways.isOnline = true;
    // `to` is the address that the guest was shown, and `code` has the form in which later calls
    // take the transaction.
    const transfer = async () => {
      const ask = { p_order_id: await openBill(), p_amount: SUM };
      const { data } = await till.rpc("pos_initiate_upi_payment", ask).throwOnError();
      const code = { p_transaction_id: data.transaction_id };
      return { bill: ask.p_order_id, to: data.upi_vpa, code };
    };
    const [paid, unpaid] = [await transfer(), await transfer()];
    expect(paid.to).toBe("ravi@bank");
    expect(await swiggySays(order("SW-1"))).toMatchObject({ http_status: 200 });

    vi.setSystemTime(BEGIN + DAY);
    // A day has passed, and with it the tokens.
    [till, manager] = await signIn();
    await (await chain.hq.as("franchise_admin"))
      .from("restaurants")
      .update({ franchise_contract: { store_goes_to: crypto.randomUUID() } })
      .eq("id", id)
      .throwOnError();
    // Refused while the buyer has no address of her own; afterwards the same transaction shows
    // hers instead of the seller's.
    const renew = () => till.rpc("regenerate_payment_qr_session", unpaid.code);
    expect((await renew()).error?.message).toMatch("Start a new one");
    await connectGateway(id, "stripe", "minas", "mina@bank");
    expect((await renew()).data.upi_vpa).toBe("mina@bank");
    // What a guest has sent to the seller's bank, staff know from him.
    const isYesterdays = async ({ bill, code }: typeof paid) => {
      await till.rpc("pos_confirm_payment_transaction", code).throwOnError();
      // The clock stands a day after the transfers were begun, so a bill closed over an hour ago
      // was booked on the seller's day.
      const ask = "select closed_at < now() - interval '1 hour' as it from orders where id = $1";
      return (await back.sql(ask, [bill]))[0]?.it;
    };
    // The first went to the seller's bank. The second was renewed to the buyer's, so it closes
    // now.
    expect([await isYesterdays(paid), await isYesterdays(unpaid)]).toEqual([true, false]);

    // The partner hears of his order by his key, and cancels it. New ones come to nobody.
    reports.length = 0;
    await partnerNews(call, "secret")("live");
    expect(reports).toEqual(["Bearer ravis"]);
    // A new order under the seller's signature is turned away, while the change to his old one
    // below is accepted.
    expect(await swiggySays(order("SW-2"))).toMatchObject({ http_status: 401 });
    const cancelled = { event: "order_status", order_id: "SW-1", status: "cancelled" };
    expect(await swiggySays(cancelled)).toMatchObject({ http_status: 200 });
    // A single row also shows that the refused order left nothing behind.
    expect(
      await back.sql("select status from orders where restaurant_id = $1 and channel = 'swiggy'", [
        id,
      ]),
    ).toEqual([{ status: "cancelled" }]);

    // The promised money goes, comes back, and is owed by whoever has it.
    await send(false);
    expect((await send(true)).error).toBeNull();
    // The buyer has connected her own gateway by now, yet the refund goes out with the key that
    // took the payment.
    expect(gateways.refunds.at(-1)).toEqual({ payment: sold.code.id, key: "ravis" });
    // The news of the failure names the refund by the gateway's id alone, so that has to be looked
    // up.
    const [gone] = await back.sql<{ gateway_refund_id: string }>(
      "select gateway_refund_id from refunds where id = $1",
      [refund],
    );
    const lost = {
      type: "refund.failed",
      data: { object: { id: gone?.gateway_refund_id, status: "failed" } },
    };
    await deliver(back, "stripe", id, lost, "ravis");
    const owed = await till.rpc("money_owed", { p_restaurant: id }).throwOnError();
    // No gateway is left for it: the money is owed as the seller's, and the next line shows that
    // it can't be sent that way again.
    expect(owed.data).toMatchObject([{ id: refund, gateway: null, is_sellers: true, amount: 10 }]);
    expect((await send(false)).error?.message).toMatch("No gateway of yours");

    // Mina's guests can't pay her with Ravi's word.
    const hers = await openPage();
    // His signature is still recognised, hence 200, but the page was opened with the buyer's key
    // and the bill stays unpaid. A key that belongs to neither gets 401.
    expect(await tellPaid(hers, "ravis")).toEqual({ ok: true, http_status: 200 });
    expect(await statusOf(hers.bill)).not.toBe("paid");
    expect(await tellPaid(hers, "nobodys")).toMatchObject({ http_status: 401 });
    // The same event, now signed with the key that the page was opened by, settles the bill.
    await tellPaid(hers, "minas");
    expect(await statusOf(hers.bill)).toBe("paid");
  },
);
