/*
 * Plays stories of randomly drawn acts against one test database and checks after each that the
 * money adds up. A story empties the market's tables, sets up people, shops and an ad slot, plays
 * four fixed acts and seventy drawn ones, then settles what is open and compares. Two lists carry
 * it: wishes holds what people want to pay for, with the codes they were shown, and transfers
 * holds what the bank knows. The acts fill both, the operator's side matches the desk against
 * transfers, and the comparison uses transfers as the truth. It is valid only after the settling.
 */
import { randomUUID } from "node:crypto";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";

/*
 * People buy on the markets, pay too late, twice, for nothing or not at all, and say what isn't so, while an honest operator
 * compares his desk with the bank's statement. The bank alone knows who has sent what. When the dust has settled, each of them
 * has got something for his money, or gets it back, to the paisa.
 */

const STORIES = Number(process.env.MARKET_STORIES ?? 7);
/**
 * A failed story names its seed in the error: with MARKET_STORY=12 and MARKET_STORIES=1 only story
 * 12 is played. Without them the seeds 1 to 7 run.
 */
const FIRST = Number(process.env.MARKET_STORY ?? 1);

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
  const operator = await back.userId("operator");
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [operator]);
  // Payee and fees are set once for all stories; the truncate at the start of a story doesn't name
  // these tables.
  await back.sql("insert into platform_manual_upi (enabled, vpa) values (true, 'platform@bank')");
  await back.sql(
    "insert into marketplace_settings (listing_fee_auction_cents, ad_fee_pct) values (9900, 10)",
  );
});
afterAll(() => back.close());

type Row = Record<string, unknown>;
type Item = Row & { source: string; id: string; status: string; utr_number: string | null };
/** Something that somebody wants to pay for. */
type Wish = { person: string; kind: string; payload: Row; codes: string[]; cents: number };
/**
 * What the bank knows of one payment. The code is absent when somebody paid without one, and
 * isSeen turns true once the operator has booked the transfer, so that none is booked twice.
 */
type Transfer = { payer: string; cents: number; utr: string; code?: string; isSeen: boolean };

const sum = <Thing>(things: readonly Thing[], cents: (thing: Thing) => number) =>
  things.reduce((total, thing) => total + cents(thing), 0);

async function tell(seed: number) {
  // The comparison at the end sums whole tables, so rows of an earlier story would upset its
  // balance.
  await back.sql(
    "truncate marketplace_transactions, platform_invoices, manual_upi_payment_requests, seller_payouts, grocery_sellers, marketplace_listings, ad_placement_slots, ad_campaigns cascade",
  );
  // A small seeded generator in place of Math.random, so that a seed draws the same numbers again.
  // The state stays below 2^31, and its product with the multiplier below 2^53, so the arithmetic
  // is exact. With seed 1 it starts at 7930 and the first draw gives 382789030; the first product
  // then costs 1000 + 382789030 % 9000 = 2030.
  let state = seed * 7919 + 11;
  const chance = (below: number) => {
    state = (state * 48271) % 2147483647;
    return state % below;
  };
  // An empty list gives undefined, despite the cast, because a remainder by 0 is NaN. Callers
  // whose list may be empty have to check for it.
  const pick = <Thing>(things: readonly Thing[]) => things[chance(things.length)] as Thing;

  /** A refusal is an answer; anything else that goes wrong is a fault. */
  async function ask<Answer = Row>(person: string, name: string, args: object) {
    const { data, error } = await (await back.as(person)).rpc(name, args);
    // These codes are how the database functions say no: a raised exception, nothing found, a
    // conflict, or a missing right. Anything else, such as a violated constraint, ends the story
    // even where an act ignores refusals.
    if (error && !["P0001", "P0002", "PT409", "42501"].includes(error.code)) {
      throw new Error(`${name}: ${error.code} ${error.message}`);
    }
    return { data: data as Answer, error };
  }
  // For steps of the operator that have to succeed at that point: here even an ordinary refusal
  // ends the story.
  async function must<Answer = Row>(name: string, args: object) {
    const { data, error } = await ask<Answer>("operator", name, args);
    if (error) throw new Error(`${name}: ${error.message}`);
    return data;
  }

  // The seed in the names gives each story people of its own, who bring nothing along from the one
  // before.
  const buyers = ["ann", "ben", "cem"].map((name) => `${name}-${seed}`);
  const sellers = ["sam", "tia", "uma"].map((name) => `${name}-${seed}`);
  const products = new Map<string, { seller: string; product: string; cents: number }>();
  for (const name of sellers) {
    // The shop bears its owner's user name, so an act that reads a business name from the database
    // can call as that person.
    const [shop] = await back.sql<{ id: string }>(
      "insert into grocery_sellers (user_id, business_name, status, payout_upi_id, delivery_fee_cents) values ($1, $2, 'approved', 'x@bank', 4000) returning id",
      [await back.userId(name), name],
    );
    const cents = 1000 + chance(9000);
    // The stock of 12 is repeated in the comparison, which counts what has left the shelf from it.
    const [product] = await back.sql<{ id: string }>(
      "insert into grocery_products (seller_id, name, price_cents, stock_qty) values ($1, $2, $3, 12) returning id",
      [shop?.id, `Rice of ${name}`, cents],
    );
    products.set(name, { seller: shop?.id ?? "", product: product?.id ?? "", cents });
  }
  const [slot] = await back.sql<{ id: string }>(
    "insert into ad_placement_slots (name, placement, fixed_price_cents, active) values ('Footer', 'guest_footer', 70033, true) returning id",
  );

  const wishes: Wish[] = [];
  const transfers: Transfer[] = [];
  // Each story has a range of 10,000 numbers with twelve digits: seed 1 starts at 100000010000,
  // seed 2 at 100000020000. Made-up numbers start at 900000000000, well away from these.
  let utr = 100_000_000_000 + seed * 10_000;
  // The price is unknown until the server names it with the first code.
  const wish = (person: string, kind: string, payload: Row) =>
    wishes.push({ person, kind, payload, codes: [], cents: 0 });
  const send = (payer: string, cents: number, code?: string) => {
    const transfer = { payer, cents, code, utr: String(utr++), isSeen: false };
    transfers.push(transfer);
    return transfer;
  };
  // The limit is far above what one story brings about, so that no payment is overlooked.
  const deskItems = async () =>
    (await must<{ items: Item[] }>("platform_list_incoming_payments", { p_limit: 1000 })).items;

  /** Finds where a transfer belongs, as its number or the code's reference in the statement tell. */
  async function book(transfer: Transfer) {
    const items = await deskItems();
    // Whoever typed another transfer's number with this code has used it up: then there is his other code.
    const codes = wishes.find((one) => one.codes.includes(transfer.code ?? ""))?.codes ?? [];
    // The number typed by the payer is the best evidence and goes first. Then comes the code that
    // was paid, then the other codes of the same wish. A row that is owed back, or confirmed and
    // checked, already belongs to another transfer and is passed over. A transfer without a code
    // can be found by its number only.
    const item =
      items.find(({ utr_number }) => utr_number === transfer.utr) ??
      [transfer.code, ...codes]
        .map((code) => items.find(({ id }) => id === code))
        .find((one) => one && !one.owed_back_at && !(one.status === "confirmed" && one.is_checked));
    if (!item) throw new Error(`Nobody knows what ${transfer.utr} is for`);
    const found = { p_source: item.source, p_id: item.id, p_utr_number: transfer.utr };
    const { error } = await ask("operator", "platform_confirm_incoming_payment", found);
    // A conflict means that this money has nothing left to buy, for instance because the goods are
    // gone or paid already. Then it is owed back. Any other refusal would leave real money without
    // a place, so it ends the story.
    if (error && error.code !== "PT409") throw new Error(`${item.status}: ${error.message}`);
    if (error) await must("platform_owe_back_payment", found);
    // Set only after one of the two calls has succeeded.
    transfer.isSeen = true;
  }
  // The answer is ignored on purpose: the desk may rightly refuse to refuse.
  async function refuse(item: Item) {
    const { source: p_source, id: p_id } = item;
    await ask("operator", "platform_reject_incoming_payment", { p_source, p_id });
  }
  /** A payment of which somebody says that it was made, and the bank knows nothing. */
  const isInvented = (item: Item) =>
    (item.status === "pending" || (item.status === "confirmed" && !item.is_checked)) &&
    !transfers.some((one) => !one.isSeen && (one.utr === item.utr_number || one.code === item.id));

  async function openCode(wanted?: Wish) {
    if (!wanted) return;
    const args = { p_kind: wanted.kind, p_payload: wanted.payload };
    // A refusal leaves the wish without a new code. That is no fault, for the goods may be sold
    // out or the shop closed by now.
    const { data } = await ask(wanted.person, "create_manual_upi_payment_request", args);
    if (!data) return;
    wanted.codes.push(String(data.request_id));
    // The price is the server's and is kept for the wish as a whole, so a later payment sends this
    // amount whichever of its codes it uses.
    wanted.cents = Number(data.amount_cents);
  }

  // The keys are drawn by name further down. Adding, removing or reordering an act therefore
  // changes what each seed plays.
  const acts: Record<string, () => Promise<unknown>> = {
    async fillCart() {
      const { seller, product } = products.get(pick(sellers)) as {
        seller: string;
        product: string;
      };
      // One to six pieces from a stock of twelve: a few carts are enough to run out.
      const items = [{ product_id: product, qty: 1 + chance(6) }];
      // The id belongs to the wish, so each code opened for this cart, and an order placed without
      // a code, carry the same one.
      const checkout = { checkout_id: randomUUID(), delivery_address: "1 Mill Lane" };
      wish(pick(buyers), "grocery_cart", { ...checkout, groups: [{ seller_id: seller, items }] });
    },
    async wantAd() {
      const campaign = { title: "Taste", image_url: "https://a.example/a.png" };
      const payload = { slot_id: slot?.id, campaign: { ...campaign, purchase_id: randomUUID() } };
      wish(pick(buyers), "ad_placement_fee", payload);
    },
    async sellOven() {
      const seller = pick(sellers);
      const row = { title: "Oven", listing_type: "auction", price_cents: 50_000, duration_days: 3 };
      const { data } = await (await back.as(seller))
        .from("marketplace_listings")
        .insert({ ...row, seller_id: await back.userId(seller) })
        .select("id")
        .single();
      // No row means that the insert was refused, and without a listing there is nothing to bid
      // for.
      if (!data) return;
      const winner = pick(buyers);
      // Bids lie between 60000 and 69998, above the starting price of 50000.
      const bid = { p_listing_id: data.id, p_bid_amount_cents: 60_000 + chance(9999) };
      await ask(winner, "place_marketplace_bid", bid);
      // Moves the end of the auction to now, since the story can't wait three days.
      await back.sql("update marketplace_listings set auction_ends_at = now() where id = $1", [
        data.id,
      ]);
      // Both sides want to pay, the seller his listing fee and the winner his bid, even if the bid
      // was refused. The server has to cope with that.
      wish(seller, "listing_fee_auction", { listing_id: data.id });
      wish(winner, "auction_settlement", { listing_id: data.id });
      // Closed in two cases out of three; in the others the winner may try to pay for an auction
      // that nobody has closed.
      if (chance(3) > 0) await must("close_marketplace_auction", { p_listing_id: data.id });
      // Takes up the invoices that no wish covers yet, and the check keeps a later call from
      // adding them again.
      for (const { id } of await back.sql<{ id: string }>("select id from platform_invoices")) {
        if (!wishes.some(({ payload }) => payload.invoice_id === id)) {
          wish(seller, "seller_invoice", { invoice_id: id });
        }
      }
    },
    openCode: () => openCode(pick(wishes)),
    /** The money may leave long after the code was shown, and again. */
    async pay() {
      // Before the first code is opened the filtered list is empty and nothing is drawn, hence the
      // checks that follow.
      const wanted = pick(wishes.filter(({ codes }) => codes.length > 0));
      const code = wanted && pick(wanted.codes);
      // Whoever pays the same code twice is told so by his bank.
      if (!code || transfers.some((one) => one.code === code)) return;
      send(wanted.person, wanted.cents, code);
    },
    async typeNumber() {
      const wanted = pick(wishes.filter(({ codes }) => codes.length > 0));
      if (!wanted) return;
      const own = transfers.filter(({ code }) => code && wanted.codes.includes(code));
      // With a transfer of his own the payer types a real number three times out of four,
      // otherwise one that the bank has never seen.
      const number = own.length > 0 && chance(4) > 0 ? pick(own).utr : String(9e11 + chance(9999));
      // The code is drawn separately from the number, so a transfer made with one code may be
      // typed in beside another of the same wish. That is the mix-up which book has to untangle.
      const typed = { p_request_id: pick(wanted.codes), p_utr_number: number };
      await ask(wanted.person, "verify_manual_upi_payment_request", typed);
    },
    async announce() {
      const wanted = pick(wishes.filter(({ codes }) => codes.length > 0));
      if (!wanted) return;
      const said = { p_request_id: pick(wanted.codes), p_mark_paid_notify: true };
      await ask(wanted.person, "verify_manual_upi_payment_request", said);
    },
    async buyAtHisWord() {
      const wanted = pick(wishes);
      if (!wanted) return;
      const { person, kind, payload } = wanted;
      if (kind === "grocery_cart") await ask(person, "place_grocery_cart", { p_checkout: payload });
      if (kind === "ad_placement_fee") {
        const args = { p_slot_id: payload.slot_id, p_campaign: payload.campaign };
        await ask(person, "purchase_ad_slot", args);
      }
      // The first two kinds are done by now, and a plain invoice can't be paid this way. What
      // follows is for auctions and their fees.
      if (kind !== "auction_settlement" && kind !== "listing_fee_auction") return;
      const number = String(utr++);
      // Read before the payment is recorded: it is the amount that the person would send.
      const cents = await back.sql<{ cents: number }>(
        `select ${kind === "auction_settlement" ? "current_bid_cents" : "listing_fee_cents"}::int as cents from marketplace_listings where id = $1`,
        [payload.listing_id],
      );
      const { error } = await ask(person, "record_participant_payment", {
        ...{ p_type: kind, p_reference_id: payload.listing_id, p_provider: "bank_escrow" },
        p_gateway_reference: number,
      });
      // Without an error the server may still not have noted the number, and money sent under it
      // could then never be matched.
      const isKnown = await back.sql(
        "select from marketplace_transactions where gateway_reference = $1",
        [number],
      );
      // In half of the remaining cases no money follows. The claim then stands without a transfer,
      // and the settling has to refuse it.
      if (error || isKnown.length === 0 || !cents[0] || chance(2) === 0) return;
      // Added by hand and not through send, because the number is already recorded with the claim
      // and send would draw a new one. There is no code either.
      transfers.push({ payer: person, cents: cents[0].cents, utr: number, isSeen: false });
    },
    async readStatement() {
      // Takes the oldest transfer not yet booked, one for each call, so money can lie unread while
      // other acts go on.
      const transfer = transfers.find(({ isSeen }) => !isSeen);
      if (transfer) await book(transfer);
    },
    async losePatience() {
      // The statement may be a day old: what comes tomorrow is refused today.
      const waiting = (await deskItems()).filter(
        ({ status, is_checked }) => status === "pending" || (status === "confirmed" && !is_checked),
      );
      if (waiting.length > 0) await refuse(pick(waiting));
    },
    async ship() {
      // Drawn without regard to what the order has been through, so many of these steps are
      // refused.
      const step = pick(["packed", "out_for_delivery", "delivered"]);
      const orders = await back.sql<{ id: string; name: string }>(
        "select o.id, s.business_name as name from grocery_orders o join grocery_sellers s on s.id = o.seller_id order by o.created_at",
      );
      const order = pick(orders);
      if (!order) return;
      const args = { p_order_id: order.id, p_status: step };
      await ask(order.name, "seller_update_order_status", args);
      await ask("operator", "platform_mark_order_delivered", { p_order_id: order.id });
    },
    async closeShop() {
      const seller = pick(sellers);
      // Once in four times the seller's whole account goes, and otherwise the shop is suspended or
      // opened again.
      if (chance(4) === 0) {
        await ask("operator", "platform_delete_user", { p_user_id: await back.userId(seller) });
        return;
      }
      const status = pick(["suspended", "approved"]);
      await back.sql("update grocery_sellers set status = $1 where business_name = $2", [
        status,
        seller,
      ]);
    },
    /** Sellers are paid before they deliver. */
    async closePaidShop() {
      // The payout has to come first: only then are there orders that are paid out but not
      // delivered. The oldest of them loses its shop, and calling it off then leaves the seller
      // owing money that he already has.
      await must("trigger_seller_payouts", { p_interval: "all" });
      await back.sql(
        "update grocery_sellers set status = 'suspended' where id = (select seller_id from grocery_orders where payout_status = 'paid' and status not in ('delivered', 'cancelled') order by created_at limit 1)",
      );
      await acts.callOffOrder?.();
    },
    /** Sellers and operators tidy up, whatever is still open. */
    async tidyUp() {
      // The drawn number salts the hash, so the choice among the listings changes from call to
      // call and isn't tied to their age.
      const [listing] = await back.sql<{ id: string; seller: string }>(
        "select l.id, coalesce(p.username, 'operator') as seller from marketplace_listings l join profiles p on p.id = l.seller_id order by md5(l.created_at::text || $1) limit 1",
        [String(chance(99))],
      );
      if (!listing) return;
      const p_listing_id = listing.id;
      const step = pick(["suspended", "closed", "active", "settle", "delete", "delete"]);
      const who = step === "delete" && chance(2) === 0 ? listing.seller : "operator";
      if (step === "delete") {
        // The outcome isn't looked at: the database may refuse to delete a listing that money
        // hangs on.
        await (await back.as(who)).from("marketplace_listings").delete().eq("id", p_listing_id);
      } else if (step === "settle") {
        await ask("operator", "close_marketplace_auction", { p_listing_id });
      } else {
        await ask("operator", "moderate_marketplace_listing", { p_listing_id, p_status: step });
      }
    },
    async emptyShelf() {
      const { product } = products.get(pick(sellers)) as { product: string };
      const step = pick(["delete", "hide", "show"]);
      if (step === "delete" && products.size > 1 && chance(3) === 0) {
        await back.sql("delete from grocery_products where id = $1", [product]);
      } else {
        // A drawn "delete" that wasn't carried out ends here as well and hides the product, since
        // only "show" makes it active.
        await back.sql("update grocery_products set active = $2 where id = $1", [
          product,
          step === "show",
        ]);
      }
    },
    async callOffOrder() {
      const orders = await back.sql<{ id: string }>(
        "select o.id from grocery_orders o join grocery_sellers s on s.id = o.seller_id where s.status <> 'approved' order by o.created_at",
      );
      // Only orders of shops that aren't approved are candidates, so often there is none.
      const order = pick(orders);
      if (order) await ask("operator", "platform_call_off_order", { p_order_id: order.id });
      // A seller who was paid for it already owes that, and may pay it like any invoice.
      for (const { id, seller } of await back.sql<{ id: string; seller: string }>(
        "select i.id, s.business_name as seller from platform_invoices i join grocery_sellers s on s.id = i.seller_id where i.kind = 'payout_return'",
      )) {
        if (wishes.some(({ payload }) => payload.invoice_id === id)) continue;
        wish(seller, "seller_invoice", { invoice_id: id });
        // The wish was added a line earlier and is therefore the last. Its code is opened at once,
        // and in half of the cases the seller pays it at once.
        const owed = wishes.at(-1);
        await openCode(owed);
        if (owed?.codes[0] && chance(2) === 0) send(seller, owed.cents, owed.codes[0]);
      }
    },
    async callOff() {
      const [listing] = await back.sql<{ id: string }>(
        "select id from marketplace_listings where status = 'sold' and paid_at is null order by created_at limit 1",
      );
      const desk = await back.as("operator");
      if (listing && chance(3) === 0) {
        // Here a refused deletion is a fault: nobody has paid for this listing, so the operator
        // must be able to remove it.
        await desk.from("marketplace_listings").delete().eq("id", listing.id).throwOnError();
      } else if (listing) {
        const closed = { p_listing_id: listing.id, p_status: "closed" };
        await ask("operator", "moderate_marketplace_listing", closed);
      } else {
        const [ad] = await back.sql<{ id: string }>("select id from ad_campaigns limit 1");
        if (ad) await desk.from("ad_campaigns").delete().eq("id", ad.id).throwOnError();
      }
    },
    payOut: () => must("trigger_seller_payouts", { p_interval: "all" }),
    async giveBack() {
      // Returns one payment for each call, so some are still owed at the end. The comparison
      // counts both kinds alike.
      const owed = (await deskItems()).find((item) => item.owed_back_at && !item.returned_at);
      if (owed) await must("platform_return_payment", { p_id: owed.id });
    },
  };
  const often = ["fillCart", "openCode", "openCode", "pay", "pay", "typeNumber", "announce"];
  // A name is drawn as often as it is listed. There are 19 acts, and 11 more entries make 30; pay
  // is there three times, so about one step in ten is a payment attempt.
  const names = [
    ...Object.keys(acts),
    ...often,
    "readStatement",
    "buyAtHisWord",
    "ship",
    "closePaidShop",
  ];
  const log: string[] = [];
  try {
    // These come first so that there are wishes to draw from before the seventy steps begin.
    for (const name of ["fillCart", "sellOven", "fillCart", "wantAd"]) await acts[name]?.();
    for (let step = 0; step < 70; step++) {
      const name = pick(names);
      log.push(name);
      await acts[name]?.();
    }
    log.push("settle");
    // Booking must be finished before anything is refused. Afterwards no transfer is unseen, so
    // whatever still claims a payment has no money behind it.
    for (const transfer of transfers) if (!transfer.isSeen) await book(transfer);
    for (const item of await deskItems()) if (isInvented(item)) await refuse(item);
    await compare();
  } catch (problem) {
    // The seed and the list of acts are what is needed to play the story again, and the last name
    // is the act that failed.
    throw new Error(`Story ${seed}, ${log.join(" ")}: ${(problem as Error).message}`);
  }

  async function compare() {
    const items = await deskItems();
    const owed = items.filter(({ owed_back_at }) => owed_back_at);
    // The desk gives rupees with decimals, and the product can miss the whole number: 19.99 * 100
    // is 1998.9999999999998. Rounding brings it back to 1999.
    const inPaise = (item: Item) => Math.round(Number(item.amount) * 100);
    for (const person of [...buyers, ...sellers]) {
      const id = await back.userId(person);
      // Adds up what this person has to show for the money: orders paid and not cancelled,
      // auctions won and paid, and invoices settled. An invoice counts only if the same person
      // made the payment behind it; a fee kept out of somebody else's payment is not the debtor's
      // own expense.
      const [had] = await back.sql<Record<string, number>>(
        `select (select coalesce(sum(total_cents), 0)::int from grocery_orders
            where buyer_user_id = $1 and status <> 'cancelled' and payment_status = 'paid') as goods,
          (select coalesce(sum(current_bid_cents), 0)::int from marketplace_listings
            where highest_bidder_id = $1 and paid_at is not null) as ovens,
          (select coalesce(sum(i.amount_cents), 0)::int from platform_invoices i join marketplace_transactions t on t.id = i.transaction_id
            where i.payer_user_id = $1 and t.payer_user_id = $1 and i.status = 'recorded_paid') as fees`,
        [id],
      );
      const gets = {
        ...had,
        back: sum(
          owed.filter(({ payer_name }) => payer_name === person),
          inPaise,
        ),
      };
      const paid = sum(
        transfers.filter(({ payer }) => payer === person),
        ({ cents }) => cents,
      );
      // Too little means that money was lost, too much that something was had for nothing. The
      // message shows which part is off.
      expect(
        sum(Object.values(gets), (cents) => cents ?? 0),
        `${person} ${JSON.stringify(gets)}`,
      ).toBe(paid);
    }

    // The platform's books know the same money, and no other.
    const figures = await must<{ ledger: Row[]; payouts: Record<string, number> }>(
      "market_money_figures",
      {},
    );
    // What the platform may call its turnover is all that was sent, less what it owes back or has
    // returned.
    const kept = sum(transfers, ({ cents }) => cents) - sum(owed, inPaise);
    expect(Number(figures.ledger[0]?.gross_cents ?? 0), "ledger").toBe(kept);
    // A cancelled order drops out of the first sum, though its payout may have left already. The
    // invoices for returned payouts make up for that, so the two together match what the figures
    // call pending, waiting and disbursed.
    const [net] = await back.sql<{ cents: number; returns: number }>(
      `select coalesce(sum(seller_net_cents), 0)::int as cents,
        (select coalesce(sum(amount_cents), 0)::int from platform_invoices where kind = 'payout_return') as returns
      from grocery_orders where payment_status = 'paid' and status <> 'cancelled'`,
    );
    const { pending_net_cents, waiting_net_cents, disbursed_cents } = figures.payouts;
    expect(
      Number(pending_net_cents) + Number(waiting_net_cents) + Number(disbursed_cents),
      "sellers",
    ).toBe((net?.cents ?? 0) + (net?.returns ?? 0));

    // Whoever has paid for an oven gets it: its sale can be settled, and brings the platform its fee.
    for (const { id } of await back.sql<{ id: string }>(
      "select id from marketplace_listings where paid_at is not null",
    )) {
      // Has to happen before the next query, because settling the sale is what brings the invoice
      // for the fee.
      await must("close_marketplace_auction", { p_listing_id: id });
    }
    const [kept_fees] = await back.sql<{ unbilled: number }>(
      `select count(*)::int as unbilled from marketplace_transactions t where transaction_type = 'auction_settlement' and metadata ? 'listing_id'
        and platform_fee_cents > 0 and is_checked and not exists (select from platform_invoices i where i.transaction_id = t.id)`,
    );
    expect(kept_fees?.unbilled, "fees without an invoice").toBe(0);

    // What has left the shelf is what was ordered, but for what is said to be missing.
    for (const { product } of products.values()) {
      // For example, if 5 were ordered and 1 of them is marked as missing, 4 count as ordered, and
      // the stock must be 12 - 4 = 8. Cancelled orders don't count, so their goods must be back on
      // the shelf.
      const [shelf] = await back.sql<{ taken: number; ordered: number }>(
        `select (12 - stock_qty)::int as taken, (
          select coalesce(sum((item ->> 'quantity')::numeric - coalesce((select sum((short ->> 'quantity')::numeric)
            from jsonb_array_elements(o.flags -> 'missing') short), 0)), 0)::int
          from grocery_orders o, jsonb_array_elements(o.items) item
          where item ->> 'product_id' = p.id::text and o.status <> 'cancelled') as ordered
        from grocery_products p where id = $1`,
        [product],
      );
      // A product that was deleted has no row and nothing left to compare.
      if (shelf) expect(shelf.taken, "shelf").toBe(shelf.ordered);
    }
  }
}

test("whoever pays has goods for it, or gets his money back", { timeout: 600_000 }, async () => {
  // One after another, never at once: the stories share the same tables, and each empties them at
  // its start.
  for (let seed = FIRST; seed < FIRST + STORIES; seed++) await tell(seed);
});
