/*
 * Plays random stories of guests, staff and payment gateways against a test back end, and checks
 * that each payment is booked once and that what is paid beyond the bill is owed back. A story
 * opens one bill, takes random steps, then delivers all outstanding news and lets the host ask
 * until nothing can be left unheard. Beside the back end the test keeps its own account of which
 * payments somebody has told of; at the end the two must agree. Choices come from a seed, and each
 * story's log is shown when it fails.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { seededRandom } from "../database/expected-totals";
import { sampleRestaurant } from "../database/sample-restaurant";
import type { CallFunction } from "./back-end";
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
const STORIES = Number(process.env.PAYMENT_STORIES ?? 12);
/**
 * The same seed makes the same choices, so a failed run can be repeated. Against a database
 * server, steps that run at once may still finish in another order.
 */
const SEED = Number(process.env.PAYMENT_SEED ?? 1);

type Place = Awaited<ReturnType<typeof sampleRestaurant>>;
/**
 * The gateway's code, together with the back end's transaction for it and who asked for it.
 */
type Code = AnyCode & { transaction: string; isGuests: boolean; hasRunOut?: boolean };

const SECRET = "hush";
let back: TestBackend;
let count = 0;
/**
 * Twelve digits, the first being 400000000001. The counter is shared with the payment IDs, so no
 * number comes twice in a run.
 */
const number = () => String(400_000_000_000 + ++count);

const gateways = sampleGateways();

async function hear(provider: Provider, restaurant: string, event: object) {
  const answer = await deliver(back, provider, restaurant, event, SECRET);
  expect(answer).toMatchObject({ http_status: 200 });
}

beforeAll(async () => {
  back = await openTestBackend({ outside: gateways.outside });
  await back.sql("insert into platform_secrets values ('mail_relay', 'secret')");
});
afterAll(() => back.close());

/**
 * Goes through the back end's HTTP entrance with a signed anonymous token, so the host is treated
 * as any caller from outside would be.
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
 * Time passes by moving the stored times back. All four move by the same amount, so the distances
 * between them stay; an empty one stays empty.
 */
async function letPass(time: string) {
  await back.sql(
    `update gateway_orders set ask_at = ask_at - $1::interval, created_at = created_at - $1::interval,
      asked_at = asked_at - $1::interval, unanswered_since = unanswered_since - $1::interval`,
    [time],
  );
}

async function openOutlet(provider: Provider, name: string): Promise<Place> {
  const { payments, secrets } = gatewaySettings(provider, SECRET);
  const place = await sampleRestaurant(back, `${name} ${provider} ${SEED}`, { payments });
  for (const { path, value } of secrets) {
    await back.sql(
      "insert into restaurant_secrets (restaurant_id, path, value) values ($1, $2, $3)",
      [place.id, path, value],
    );
  }
  return place;
}

/**
 * Guests pay one bill by codes and to the restaurant's own UPI ID, staff type references, and the gateway tells two outlets of
 * everything, late, twice and in any order. The account beside it knows only which payments there were.
 */
test.each(["razorpay", "cashfree", "stripe"] as const)(
  "%s: whoever tells of a payment first, it counts once, and only where it was asked for",
  async (provider) => {
    // Each provider starts from the same seed, so one can be run without the others.
    const random = seededRandom(SEED);
    const [place, neighbour] = [
      await openOutlet(provider, "House"),
      await openOutlet(provider, "Next door"),
    ];
    const [till, manager] = [await place.as("cashier"), await place.as("manager")];
    // A bill is one soup and so exactly SUM, as is each payment. The first payment settles the
    // bill, and every further one is owed back in full.
    const soup = await place.dish("Soup", SUM);

    // What came in, over all ways of paying, and what is still owed to guests, as a cashier sees
    // both.
    const moneyOf = async (outlet: Place) => {
      const cashier = await outlet.as("cashier");
      const args = { p_restaurant: outlet.id };
      const { data } = await cashier.rpc("incoming_money", args).throwOnError();
      const rows = (await cashier.rpc("money_owed", args).throwOnError()).data;
      const received = Object.values(data.totals.received as Record<string, { sum: number }>);
      return {
        came: received.reduce((sum, part) => sum + part.sum, 0),
        owed: rows.reduce((sum: number, row: { amount: number }) => sum + row.amount, 0),
      };
    };

    /** The receipt of a guest who has paid another bill. */
    let old: string[] = [];

    async function story(n: number) {
      const log: string[] = [];
      const table = await place.table(`T${n}`);
      const [seat] = await back.sql<{ qr_token: string }>(
        "select qr_token from dining_tables where id = $1",
        [table],
      );
      const token = seat?.qr_token as string;
      const order = await place.insert("orders", { table_id: table });
      await place.insert("order_items", { order_id: order, menu_item_id: soup, qty: 1 });
      await till.rpc("send_to_kitchen", { p_order: order }).throwOnError();
      const opened: Code[] = [];
      /** References of payments that somebody has told of. A gateway that knows none tells of its codes. */
      const told = new Set<string>();
      // For each code, the references typed for it and how many payments came through it. Needed
      // for Stripe, whose payments carry no reference here and so can't be counted in told.
      const toldOf = new Map<string, { typed: Set<string>; came: number }>();
      // References of transfers to the restaurant's own UPI ID. They count only once staff accept
      // them.
      const unseen: string[] = [];
      let waiting: { to: string; event: object; what: string }[] = [];
      // Asks the database each time, since any step may have settled the bill.
      const isOpen = async () =>
        (await back.sql("select status from orders where id = $1", [order]))[0]?.status !== "paid";
      const typed = (code: Code, reference: string) => {
        told.add(reference);
        toldOf.get(code.id)?.typed.add(reference);
      };

      // The steps share the variables above and don't use "this", so they can be picked by name
      // and called on their own.
      const steps = {
        async open() {
          // At most three codes for a bill, and none once it is paid.
          if (opened.length === 3 || !(await isOpen())) return;
          const isGuests = random.chance(0.5);
          const ask = isGuests
            ? { p_token: token, p_amount: SUM, p_phone: `phone ${opened.length}` }
            : { p_order_id: order, p_amount: SUM };
          const page = { p_return_url: "https://house.example/" };
          const { data } = await (provider === "stripe"
            ? isGuests
              ? back.anon.rpc("qr_initiate_card_gateway_session", { ...ask, ...page })
              : till.rpc("pos_initiate_card_gateway_session", { ...ask, ...page })
            : isGuests
              ? back.anon.rpc("qr_initiate_payment_transaction", { ...ask, p_method: "upi" })
              : till.rpc("pos_initiate_upi_payment", ask)
          ).throwOnError();
          // The newest code is taken for the one just asked for. That holds only while nobody else
          // opens one, which is why "open" runs alone below.
          const code = gateways.codes.at(-1) as Code;
          // Adds to the gateway's own object and makes no copy, so a payment pushed in scan is
          // also there when the host asks the gateway.
          opened.push(Object.assign(code, { transaction: data.transaction_id, isGuests }));
          toldOf.set(code.id, { typed: new Set(), came: 0 });
        },
        /** By the gateway's code, which takes one payment. */
        async scan() {
          // A code that has run out or was paid already takes nothing more.
          const code = random.pick(
            opened.filter((code) => !code.hasRunOut && code.payments.length === 0),
          );
          if (!code) return;
          const paid = { id: `pay_${++count}`, reference: provider === "stripe" ? null : number() };
          code.payments.push(paid);
          if (paid.reference) told.add(paid.reference);
          (toldOf.get(code.id) as { came: number }).came += 1;
          const events = news[provider](code.id, paid);
          // In about one of five cases our restaurant isn't told, and only the host's own question
          // can bring the payment to light. The neighbour is told regardless.
          const isHeard = random.chance(0.8);
          for (const event of events) {
            for (const to of [place.id, neighbour.id]) {
              if (to === place.id && !isHeard) continue;
              const what = `${paid.id} to ${to === place.id ? "us" : "them"}`;
              // One or two copies, since a gateway may send the same news again.
              for (let copy = random.number(1, 2); copy > 0; copy--)
                waiting.push({ to, event, what });
            }
          }
          log.push(`${code.id} paid by ${paid.id} ${paid.reference}`);
        },
        /** To the restaurant's own UPI ID. Only the guest and the bank know of it. */
        async transfer() {
          unseen.push(number());
        },
        async hear() {
          if (waiting.length === 0) return;
          // A random place in the list makes the order random. The event is taken out before the
          // first await, so two hearings at once can't get the same copy.
          const [one] = waiting.splice(random.number(0, waiting.length - 1), 1);
          if (one) await hear(provider, one.to, one.event);
          log.push(`heard ${one?.what}`);
          // The neighbour asked for none of these payments, so nothing may be booked there,
          // whatever it hears.
          expect(await moneyOf(neighbour), log.join("\n")).toEqual({ came: 0, owed: 0 });
        },
        /** A manager settles a code by a reference, of whichever payment, or by a wrong one. */
        async type() {
          const code = random.pick(opened);
          if (!code) return;
          const scanned = opened.flatMap(({ payments }) =>
            payments.flatMap(({ reference }) => reference ?? []),
          );
          // May be a transfer, a payment made by one of the codes, one from the story before, or a
          // number nobody has heard of.
          const reference = random.pick([...unseen, ...scanned, ...old, number()]);
          const args = { p_transaction_id: code.transaction, p_entered_tx_id: reference };
          const { data, error } = await manager.rpc("pos_manager_crosscheck_upi_transaction", args);
          // A colleague was faster.
          if (error) return expect(error.message).toMatch(/has already settled another payment$/);
          // Whatever the back end accepts from a manager counts as a payment, even an invented
          // number. The set in told keeps a reference from counting twice.
          if (data.valid) typed(code, reference);
          if (old.includes(reference)) expect(data.code).toBe("ALREADY_USED");
          log.push(`typed ${reference} for ${code.id}: ${data.code}`);
        },
        /** The guest paid to the UPI ID because his code seemed not to work, and says so. */
        async say() {
          const code = random.pick(opened.filter(({ isGuests }) => isGuests));
          const reference = random.pick(unseen);
          // Only a guest's own code and an existing transfer will do, and card payments have no
          // UPI ID to change to.
          if (!code || !reference || provider === "stripe") return;
          const names = { p_transaction_id: code.transaction };
          // The code is switched to the restaurant's UPI ID first; only then does the guest hand
          // in his reference.
          await back.anon.rpc("pos_switch_upi_tx_to_direct_vpa", {
            ...names,
            p_table_token: token,
          });
          const word = { ...names, p_token: token, p_utr_number: reference };
          // Not counted yet: a guest's word becomes a payment only when staff confirm it at the
          // end of the story.
          const { error } = await back.anon.rpc("qr_confirm_payment_transaction", word);
          log.push(`says ${reference} for ${code.id}: ${error?.message}`);
        },
        async take() {
          // Skipped half the time, as it settles the bill and would end many stories early.
          if (!(await isOpen()) || random.chance(0.5)) return;
          const scanned = opened.flatMap(({ payments }) =>
            payments.flatMap(({ reference }) => reference ?? []),
          );
          const reference = random.pick([...unseen, ...scanned, ...old, number()]);
          const slip = { p_order: order, p_method: "upi", p_amount: SUM, p_reference: reference };
          const { error } = await till.rpc("pay_order", slip);
          if (error)
            return expect(error.message).toMatch(/already (closed|settled another payment)/);
          // A reference that settled an earlier bill must have been refused above.
          expect(old).not.toContain(reference);
          told.add(reference);
          // No code belongs to this payment, so it gets an entry under its own reference, with one
          // typed and none come.
          toldOf.set(reference, { typed: new Set([reference]), came: 0 });
          log.push(`took ${reference}`);
        },
        async ask() {
          gateways.isOnline = random.chance(0.5);
          const time = random.pick(["1 minute", "10 minutes", "1 day"]);
          await letPass(time);
          // After a day the codes no longer take payments, and scan must leave them out.
          if (time === "1 day") for (const code of opened) code.hasRunOut = true;
          // The host may find the gateway offline. It must bear that and ask again later.
          await host("live");
          log.push(`host asked, ${gateways.isOnline ? "online" : "offline"}`);
          // Back online, so that the gateway answers the steps that follow.
          gateways.isOnline = true;
        },
      };
      const names = Object.keys(steps) as (keyof typeof steps)[];
      // Begins with a code, as most other steps have nothing to work on without one.
      await steps.open();
      for (let step = random.number(4, 14); step > 0; step--) {
        const name = random.pick(names);
        // Opening needs the newest code for itself, and asking moves the clock and the gateway's
        // state for everyone. Without a database server the steps go one by one.
        const isAlone = name === "open" || name === "ask" || !process.env.TEST_DATABASE_URL;
        // A server takes the others in the same moment.
        const others = isAlone ? [] : [steps.hear, steps.hear, steps.type, steps.take];
        // All are started before any is awaited, so that their requests meet in the back end.
        await Promise.all([steps[name], ...others].map((take) => take()));
      }
      // Late news must arrive too, even after the bill is paid.
      while (waiting.length > 0) await steps.hear();
      waiting = [];
      // Twelve days with the gateway online give the host time to find payments no news has told
      // of, also those it missed while offline.
      for (let round = 0; round < 12; round++) {
        await letPass("1 day");
        await host("live");
      }
      // Staff look for what guests have said.
      const said = await back.sql<{ id: string; utr: string; status: string }>(
        `select id, meta ->> 'guest_submitted_utr' as utr from payment_transactions
        where order_id = $1 and status = 'processing'`,
        [order],
      );
      // An error is allowed: the reference may have been typed by staff already, and then it is in
      // told.
      for (const { id, utr } of said) {
        const args = { p_transaction_id: id };
        const { error } = await till.rpc("pos_confirm_payment_transaction", args);
        if (!error) told.add(utr);
        log.push(`received ${utr}: ${error?.message}`);
      }

      // A typed reference and a card payment on the same code can't be told apart, so they count
      // as one: one typed and one come make 1, two typed and one come make 2. Elsewhere each
      // different reference is one payment.
      const payments =
        provider === "stripe"
          ? [...toldOf.values()].reduce(
              (sum, { typed, came }) => sum + Math.max(typed.size, came),
              0,
            )
          : told.size;
      const [booked] = await back.sql(
        `select coalesce(sum(amount + tip), 0)::float as came, coalesce(sum(excess), 0)::float as owed
        from payments where order_id = $1 and status = 'completed'`,
        [order],
      );
      // Three payments give 3 × SUM come and 2 × SUM owed. With none, Math.max keeps the debt at 0
      // instead of −SUM.
      const expected = { came: payments * SUM, owed: Math.max(payments - 1, 0) * SUM };
      expect(booked, `story ${n}\n${log.join("\n")}`).toEqual(expected);
      // One payment covers the whole bill, so it is open only if none was made.
      expect(await isOpen()).toBe(payments === 0);
      // The next story tries these again, and they must be refused there. With Stripe the list
      // stays empty.
      old = opened.flatMap(({ payments }) => payments.flatMap(({ reference }) => reference ?? []));
      return expected;
    }

    // Added up over the stories, to compare with what the restaurant's own lists show at the end.
    const sums = { came: 0, owed: 0 };
    for (let n = 1; n <= STORIES; n++) {
      const { came, owed } = await story(n);
      sums.came += came;
      sums.owed += owed;
    }

    // The list ends after a hundred.
    expect(await moneyOf(place)).toEqual({ ...sums, owed: Math.min(sums.owed, 100 * SUM) });
  },
  60_000 + STORIES * 3_000,
);
