/*
 * Drives the marketplace through its database calls with a seeded random play and books the
 * expected effect of each act in plain arrays and counters. Acts such as buyGoods, sellOven and
 * settle make a call and then change payments, parcels, open invoices and running totals. Money
 * that nobody has looked for yet is a shared Paid object, whose callbacks correct the books when
 * checkBank later confirms or refuses it. At regular steps compare sets the books against the
 * ledger, payouts, invoices, analytics and the feed of payments. Acts run one after another, since
 * they share these books and one stream of random numbers.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";

/*
 * Plays months of the markets by chance and keeps its own account of them, in whole paise and without a look at the
 * database's sums. Whatever the order of purchases, payments, refusals, payouts and bills was, every screen's figure
 * has to agree with it.
 */

const SEEDS = [1, 2, 3];
/**
 * The books are compared after each 15th step, so 90 steps give six comparisons, the last one
 * after the final step. A number that 15 doesn't divide would leave the last steps uncompared.
 */
const STEPS = 90;

/** In tenths of a percent, so that no fraction comes into the sums. */
const RATES = { final_value: 75, grocery: 53, card: 21, upi: 4, ad: 125 };
/**
 * In paise. The keys fixed and auction are also the listing types, by which sellOven looks up its
 * fee.
 */
const FLAT = { ad: 1999, fixed: 9900, auction: 14950, month: 49950 };
/**
 * Rounds halves up in whole numbers. For 333 paise at 53 tenths: 333 * 53 = 17649, plus 500 is
 * 18149, and a thousandth of that rounded down is 18.
 */
const percent = (cents: number, tenths: number) => Math.floor((cents * tenths + 500) / 1000);

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

type Row = Record<string, number>;
/** `paid` says whether its money was found; without it, it was. */
type Payment = { type: string; gross: number; fee: number; currency?: string; paid?: Paid };
/**
 * The net is what the seller gets: goods and delivery less the commission. The buyer's payment fee
 * is in neither figure.
 */
type Parcel = {
  seller: string;
  fee: number;
  net: number;
  paid: Paid;
  isPaidOut: boolean;
};
/**
 * The listing is set only on the final fee of an auction, so that sellOven can find that invoice
 * again among the open ones.
 */
type Invoice = {
  id: string;
  payer: string;
  cents: number;
  kind: string;
  type?: string;
  listing?: string;
  /** What was bought with it. */
  reference?: string;
  currency?: string;
};
/**
 * One object is held by payments, parcels and the lists of unchecked money together. Setting
 * isChecked on it changes them all at once, so it must not be copied.
 */
type Paid = {
  isChecked: boolean;
  /** What follows when an operator has found the money, and when he hasn't. */
  onFound?: () => void;
  onMissing?: () => void | Promise<void>;
};
type Request = { request_id: string; amount_cents: number };

const sum = <Thing>(things: readonly Thing[], cents: (thing: Thing) => number) =>
  things.reduce((total, thing) => total + cents(thing), 0);

test.each(SEEDS)(
  "every figure of the money desk agrees with play %i",
  { timeout: 120_000 },
  async (seed) => {
    // The seeds share one backend, so what the play before left behind has to go first, or its
    // sums would enter this one's figures.
    await back.sql(
      "truncate marketplace_transactions, platform_invoices, platform_invoice_numbers, manual_upi_payment_requests, seller_payouts, grocery_sellers, marketplace_listings, ad_placement_slots, ad_campaigns cascade",
    );
    // The seed settles the whole play, so a failure can be repeated. The state never becomes 0, as
    // the modulus is prime and the start isn't a multiple of it, and the products stay far below
    // 2^53, so they are exact. One more call of chance anywhere changes all that follows it.
    let state = seed * 7919;
    const chance = (below: number) => {
      state = (state * 48271) % 2147483647;
      return state % below;
    };
    const pick = <Thing>(things: readonly Thing[]) => things[chance(things.length)] as Thing;

    // Turns an error of the database into an exception, so a refused call ends the test and the
    // books never run ahead of it.
    async function call<Answer = Row>(person: string, name: string, args = {}) {
      const { data, error } = await (await back.as(person)).rpc(name, args);
      if (error) throw new Error(`${name}: ${error.message}`);
      return data as Answer;
    }
    const rows = <Found>(text: string, values: unknown[] = []) => back.sql<Found>(text, values);

    // The markets open.
    const operator = await back.userId("operator");
    await rows("update profiles set platform_role = 'platform_admin' where id = $1", [operator]);
    await call("operator", "platform_save_manual_upi_settings", {
      p_enabled: true,
      p_vpa: "platform@bank",
      p_merchant_name: "Platform",
    });
    const desk = await back.as("operator");
    // The settings are in percent while RATES are in tenths of it: 75 is saved as 7.5.
    await desk
      .from("marketplace_settings")
      .upsert({
        id: "default",
        final_value_fee_pct: RATES.final_value / 10,
        grocery_platform_fee_pct: RATES.grocery / 10,
        card_processing_fee_pct: RATES.card / 10,
        upi_processing_fee_pct: RATES.upi / 10,
        ad_fee_pct: RATES.ad / 10,
        ad_fee_flat_cents: FLAT.ad,
        listing_fee_fixed_cents: FLAT.fixed,
        listing_fee_auction_cents: FLAT.auction,
        monthly_seller_fee_cents: FLAT.month,
      })
      .throwOnError();
    const sellers = ["asha", "bina", "chand"];
    const buyers = ["dev", "esha", "farid", "gita"];
    const goods: Record<string, { seller: string; product: string; cents: number }> = {};
    for (const [place, name] of sellers.entries()) {
      // The last one hasn't said yet where he wants his money.
      const account = name === "chand" ? null : `${name}@bank`;
      const [seller] = await rows<{ id: string }>(
        "insert into grocery_sellers (user_id, business_name, status, payout_upi_id) values ($1, $2, 'approved', $3) returning id",
        [await back.userId(name), name, account],
      );
      // Gives 333, 1550 and 2767 paise. With half units allowed, the odd prices lead to half paise
      // that have to be rounded.
      const cents = 333 + 1217 * place;
      const [product] = await rows<{ id: string }>(
        "insert into grocery_products (seller_id, name, price_cents, min_order_qty) values ($1, 'Rice', $2, 0.5) returning id",
        [seller?.id, cents],
      );
      goods[name] = { seller: seller?.id ?? "", product: product?.id ?? "", cents };
    }
    // One slot is priced in dollars, so that sums which mix the currencies show up in compare.
    const slots: { id: string; cents: number; currency: string }[] = [];
    for (const [cents, currency] of [
      [150_033, "INR"],
      [4999, "USD"],
    ] as const) {
      const [slot] = await rows<{ id: string }>(
        "insert into ad_placement_slots (name, placement, fixed_price_cents, currency) values ('Footer', 'guest_footer', $1, $2) returning id",
        [cents, currency],
      );
      slots.push({ id: slot?.id ?? "", cents, currency });
    }
    const [auctionSlot] = await rows<{ id: string }>(
      "insert into ad_placement_slots (name, placement, pricing_model) values ('Bill', 'guest_bill', 'auction') returning id",
    );

    // Our own account.
    const payments: Payment[] = [];
    // Holds goods that were paid for or said to be; a refusal takes them out again.
    const parcels: Parcel[] = [];
    const open: Invoice[] = [];
    let paidInvoices = 0;
    // Numbers carts and ads alike, so each gets a name of its own in the list of codes.
    let carts = 0;
    /** Codes that nobody has paid, by what they are for. */
    let codes: { thing: string; cents: number }[] = [];
    /** Paid with a typed number that no operator has looked for. */
    const unchecked: (Paid & { id: string; cents: number })[] = [];
    /** Recorded at a buyer's word, without a request. */
    let notedCents = 0;
    // The key is the type of the payment, a space and its reference, which checkBank builds again
    // from the ledger's row.
    const noted = new Map<string, Paid>();
    // Starts at twelve digits for the seeds used and grows by one with each use, so no number is
    // typed twice in a play.
    let utr = 100_000_000_000 * seed;
    let month = 0;

    /** Pays by UPI in one of the ways that there are; answers whether it went through. */
    async function payByUpi(
      person: string,
      kind: string,
      payload: object,
      cents: number,
      thing: string,
    ): Promise<Paid | null> {
      const request = await call<Request>(person, "create_manual_upi_payment_request", {
        p_kind: kind,
        p_payload: payload,
      });
      // The amount of the request is set by the database from the payload. It must equal our own
      // sum before anything is paid.
      expect(request.amount_cents, kind).toBe(cents);
      const desk = { p_source: "manual_request", p_id: request.request_id };
      // Of eight ways, 0 leaves the code unpaid, 1 is refused, 2 and 3 are confirmed by the
      // operator, and 4 to 7 type a number. The first two give null, and then the caller must book
      // nothing as paid.
      const way = chance(8);
      if (way === 0) {
        codes.push({ thing, cents });
        return null;
      }
      if (way === 1) {
        await call("operator", "platform_reject_incoming_payment", { ...desk, p_reason: "No" });
        return null;
      }
      // Whoever pays needs his other codes no more.
      codes = codes.filter((code) => code.thing !== thing);
      if (way < 4) {
        await call("operator", "platform_confirm_incoming_payment", desk);
        return { isChecked: true };
      }
      const answer = await call<{ status: string }>(person, "verify_manual_upi_payment_request", {
        p_request_id: request.request_id,
        p_utr_number: String(utr++),
      });
      // Who has too much unchecked has to wait for the operator.
      if (answer.status !== "confirmed") {
        await call("operator", "platform_confirm_incoming_payment", desk);
        return { isChecked: true };
      }
      // The same object goes into the list and back to the caller. The callbacks that the caller
      // adds afterwards are thus there when checkBank takes it out.
      const paid = { id: request.request_id, cents, isChecked: false };
      unchecked.push(paid);
      return paid;
    }

    /** Nobody sends what wasn't paid for. */
    function cancel({ parcel, payment }: { parcel: Parcel; payment: Payment }) {
      // The parcel has to be in the list still: for a missing one indexOf gives -1, and splice
      // would then drop the last parcel instead.
      parcels.splice(parcels.indexOf(parcel), 1);
      payments.splice(payments.indexOf(payment), 1);
    }
    /** A fee that was paid with an invoice is due again when its money never came. */
    function addFee(payment: Payment, paid: Paid, invoice: () => Promise<Invoice>) {
      // The payment is booked at once, checked or not; compare tells the two apart by this object.
      // Rupee fees also count as paid invoices from now on, even while the money is unchecked.
      payment.paid = paid;
      payments.push(payment);
      const isInRupees = (payment.currency ?? "INR") === "INR";
      if (isInRupees) paidInvoices += payment.gross;
      // Undoes the three steps of booking. The invoice comes from a function because some callers
      // can look it up only after the refusal has made it due again.
      paid.onMissing = async () => {
        payments.splice(payments.indexOf(payment), 1);
        if (isInRupees) paidInvoices -= payment.gross;
        open.push(await invoice());
      };
    }
    // Finds the issued invoice for a listing or campaign and throws if there is none. It carries
    // the payment's own type along, so that settle books the fee under the same type again.
    async function invoiceOf(reference: string, payer: string, payment: Payment) {
      const [found] = await rows<{ id: string; kind: string }>(
        "select id, kind from platform_invoices where metadata ->> 'reference_id' = $1 and status = 'issued'",
        [reference],
      );
      if (!found) throw new Error(`${payment.type} isn't owed`);
      const { gross: cents, type, currency } = payment;
      return { ...found, reference, payer, cents, type, currency };
    }

    async function buyGoods() {
      const buyer = pick(buyers);
      // Each seller is in the cart with a chance of one half. When none is, a single one is
      // picked, as the cart needs a group.
      const chosen = sellers.filter(() => chance(2) === 0);
      const from = chosen.length > 0 ? chosen : [pick(sellers)];
      const method = pick(["upi", "card", "bank_escrow"]);
      const isByQr = chance(2) === 0;
      // Only a card paid without the QR code costs the card rate; bank_escrow is reckoned at the
      // rate of UPI.
      const rate = !isByQr && method === "card" ? RATES.card : RATES.upi;
      const made = from.map((name) => {
        const halves = 1 + chance(40);
        const { seller, product, cents } = goods[name] as (typeof goods)[string];
        const isExpress = chance(3) === 0;
        // Half a paisa is rounded up: three halves at 333 make 999, and (999 + 1) / 2 is 500.
        const subtotal = Math.floor((cents * halves + 1) / 2);
        const delivered = subtotal + (isExpress ? 20_000 : 0);
        // The commission is taken from the goods alone, the payment fee also from the delivery.
        // Ten halves at 333 sent by express by UPI: the goods are 1665, with delivery 21665, the
        // commission is 88 and the payment fee 87. The seller nets 21577, the buyer pays 21752,
        // and the platform keeps 175.
        const fee = percent(subtotal, RATES.grocery);
        const paymentFee = percent(delivered, rate);
        return {
          group: {
            seller_id: seller,
            delivery_mode: isExpress ? "express" : "standard",
            items: [{ product_id: product, qty: halves / 2 }],
          },
          parcel: {
            seller: name,
            fee,
            net: delivered - fee,
            paid: { isChecked: true },
            isPaidOut: false,
          } as Parcel,
          payment: {
            type: "grocery_order",
            gross: delivered + paymentFee,
            fee: fee + paymentFee,
          } as Payment,
        };
      });
      // The fees were rounded per seller before they are added up. Rounding once over the whole
      // cart could differ by some paise.
      const total = sum(made, ({ payment }) => payment.gross);
      const cart = {
        delivery_address: "12 MG Road",
        payment_method: isByQr ? "upi" : method,
        groups: made.map(({ group }) => group),
      };
      if (isByQr) {
        // One request pays for the whole cart, so all its parcels share one Paid and are confirmed
        // or cancelled together.
        const paid = await payByUpi(buyer, "grocery_cart", cart, total, `cart ${++carts}`);
        if (!paid) return;
        for (const { parcel, payment } of made) {
          parcel.paid = paid;
          payment.paid = paid;
        }
        paid.onMissing = () => made.forEach(cancel);
      } else {
        const answer = await call<{ grand_total_cents: number; orders: { order_no: string }[] }>(
          buyer,
          "place_grocery_cart",
          { p_checkout: cart },
        );
        expect(answer.grand_total_cents).toBe(total);
        // Nobody has seen this money yet.
        notedCents += total;
        // Without a request each order is a payment of its own and is decided alone. The orders
        // have to come back in the order of the groups, since they are matched by position.
        for (const [place, one] of made.entries()) {
          const paid = { isChecked: false, onMissing: () => cancel(one) };
          one.parcel.paid = paid;
          one.payment.paid = paid;
          noted.set(`grocery_order ${answer.orders[place]?.order_no}`, paid);
        }
      }
      payments.push(...made.map(({ payment }) => payment));
      parcels.push(...made.map(({ parcel }) => parcel));
    }

    async function advertise() {
      const buyer = pick(buyers);
      const slot = pick(slots);
      // The flat part is set in rupees.
      const flat = slot.currency === "INR" ? FLAT.ad : 0;
      // In rupees 150033 + 18754 + 1999 = 170786; in dollars 4999 + 625 = 5624, without the flat
      // part.
      const cents = slot.cents + percent(slot.cents, RATES.ad) + flat;
      const campaign = { title: "Taste this", image_url: "https://example.com/a.png" };
      const payment = {
        type: "ad_placement_fee",
        gross: cents,
        fee: cents,
        currency: slot.currency,
      };
      let paid: Paid | null = { isChecked: false };
      if (slot.currency === "INR" && chance(2) === 0) {
        const payload = { slot_id: slot.id, campaign };
        paid = await payByUpi(buyer, "ad_placement_fee", payload, cents, `ad ${++carts}`);
        if (!paid) return;
      } else {
        const args = { p_slot_id: slot.id, p_campaign: campaign };
        expect((await call(buyer, "purchase_ad_slot", args)).charged_cents).toBe(cents);
        // Dollars stay out, and checkBank likewise takes off 0 for them.
        if (slot.currency === "INR") notedCents += cents;
      }
      // The newest campaign is the one just bought, which holds because acts never overlap.
      const [ad] = await rows<{ id: string }>(
        "select id from ad_campaigns order by created_at desc limit 1",
      );
      const campaignId = ad?.id ?? "";
      noted.set(`ad_placement_fee ${campaignId}`, paid);
      addFee(payment, paid, () => invoiceOf(campaignId, buyer, payment));
    }

    async function auctionAd() {
      const cents = 100_000 + chance(99_999);
      const buyer = pick(buyers);
      await call(buyer, "place_ad_bid", {
        p_slot_id: auctionSlot?.id,
        p_campaign_draft: { title: "Won", image_url: "https://example.com/b.png" },
        p_amount_cents: cents,
      });
      await call("operator", "close_ad_auction", { p_slot_id: auctionSlot?.id });
      // The auction is closed right after its bid, so its invoice is the latest; the invoice
      // number decides between equal times.
      const [invoice] = await rows<{ id: string }>(
        "select id from platform_invoices where kind = 'ad_placement_fee' and metadata ? 'bid_id' and status = 'issued' order by created_at desc, invoice_no desc limit 1",
      );
      // It has neither a type nor a reference, so settle falls back on the kind and the id.
      open.push({
        id: invoice?.id ?? "",
        payer: buyer,
        cents: cents + percent(cents, RATES.ad) + FLAT.ad,
        kind: "ad_placement_fee",
      });
    }

    // Lists an oven, pays or owes the listing fee, and for an auction also plays the bid, the
    // closing and the winner's payment. The closing comes before or after that payment, and the
    // seller may settle his final fee in between.
    async function sellOven() {
      const seller = pick(sellers);
      const type = pick(["fixed", "auction"] as const);
      const start = 500_000 + chance(99_999);
      const { data } = await (await back.as(seller))
        .from("marketplace_listings")
        .insert({
          seller_id: await back.userId(seller),
          title: "Oven",
          listing_type: type,
          price_cents: start,
          duration_days: 7,
        })
        .select("id")
        .single()
        .throwOnError();
      const listing = data.id as string;
      const fee = { type: `listing_fee_${type}`, gross: FLAT[type], fee: FLAT[type] };
      const pay = async (person: string, payment: Payment): Promise<Paid | null> => {
        if (chance(2) === 0) {
          // The fee's code bears the listing's id, the same name that settle uses for the invoice.
          // Paying either way thus clears the unpaid codes for it.
          const thing = payment === fee ? listing : `sale of ${listing}`;
          return payByUpi(person, payment.type, { listing_id: listing }, payment.gross, thing);
        }
        notedCents += payment.gross;
        // The one paisa sent here must not reach the ledger, for compare expects the full gross of
        // the payment there.
        await call(person, "record_participant_payment", {
          p_type: payment.type,
          p_reference_id: listing,
          p_provider: "upi",
          p_gross_cents: 1,
        });
        const paid = { isChecked: false };
        noted.set(`${payment.type} ${listing}`, paid);
        return paid;
      };
      const feePaid = await pay(seller, fee);
      if (feePaid) addFee(fee, feePaid, () => invoiceOf(listing, seller, fee));
      else open.push(await invoiceOf(listing, seller, fee));
      if (type === "fixed") return;

      const winner = pick(buyers);
      const bid = start + 100_000 + chance(99_999);
      await call(winner, "place_marketplace_bid", {
        p_listing_id: listing,
        p_bid_amount_cents: bid,
      });
      // Puts the end into the past, so that the auction is over when it is closed.
      await rows(
        "update marketplace_listings set auction_ends_at = now() - interval '1 minute' where id = $1",
        [listing],
      );
      const kept = percent(bid, RATES.final_value);
      let isClosed = false;
      // An issued invoice is still owed by the seller. With another status his fee has been kept
      // from the price already, so it counts as paid straight away.
      const close = async () => {
        isClosed = true;
        await call("operator", "close_marketplace_auction", { p_listing_id: listing });
        const [invoice] = await rows<{ id: string; status: string }>(
          "select id, status from platform_invoices where metadata ->> 'listing_id' = $1 and kind = 'auction_final_value'",
          [listing],
        );
        if (invoice?.status === "issued") {
          open.push({
            id: invoice.id,
            payer: seller,
            cents: kept,
            kind: "auction_final_value",
            listing,
          });
        } else paidInvoices += kept;
      };
      if (chance(2) === 0) await close();
      // Looked up anew at each use, because settle and a refusal move the invoice out of the open
      // ones and back.
      const due = () => open.find((one) => one.listing === listing);
      const invoice = due();
      if (invoice && chance(2) === 0) await settle(invoice);
      // The fee is kept from the price, unless the seller has paid it or owes it no longer.
      const feeNow = () => (!isClosed || due() ? kept : 0);
      // The fee is the final fee while the auction is open or its invoice is owed, and 0 once the
      // seller has paid that invoice himself. Otherwise he would be charged twice.
      const settlement: Payment = { type: "auction_settlement", gross: bid, fee: feeNow() };
      const paid = await pay(winner, settlement);
      if (paid) {
        settlement.paid = paid;
        payments.push(settlement);
        // The fee has to be read before the invoice leaves the open ones; after that feeNow would
        // give 0. Keeping the fee from the price settles the invoice, hence the addition to the
        // paid ones.
        paid.onFound = () => {
          settlement.fee = feeNow();
          const settled = due();
          if (!settled) return;
          open.splice(open.indexOf(settled), 1);
          paidInvoices += kept;
        };
        // Only the winner's payment goes. An invoice for the seller's fee that is still open stays
        // so.
        paid.onMissing = () => {
          payments.splice(payments.indexOf(settlement), 1);
        };
        // Money that the operator has confirmed already never passes through decide, so its
        // consequences are drawn here.
        if (paid.isChecked) paid.onFound();
      }
      if (!isClosed) await close();
    }

    async function billMonth() {
      // Each call bills the next month from January 2020 on: month 0 gives 2020-01 and month 13
      // gives 2021-02. The period ends on the 28th, a day that no month lacks.
      const day = `20${20 + Math.floor(month / 12)}-${String(1 + (month % 12)).padStart(2, "0")}`;
      const period = { p_period_start: `${day}-01`, p_period_end: `${day}-28` };
      month++;
      const run = await call("operator", "bill_seller_monthly_fees", period);
      expect(run).toEqual({
        invoices_created: 3,
        sellers_skipped: 0,
        total_billed_cents: 3 * FLAT.month,
      });
      // Billing the same period again must create nothing and skip all three sellers.
      expect(await call("operator", "bill_seller_monthly_fees", period)).toMatchObject({
        invoices_created: 0,
        sellers_skipped: 3,
      });
      for (const name of sellers) {
        const mine = await call<{ id: string; period_start: string }[]>(name, "get_my_invoices");
        const id =
          mine.find(({ period_start }) => period_start === period.p_period_start)?.id ?? "";
        open.push({ id, payer: name, cents: FLAT.month, kind: "seller_monthly_fee" });
      }
    }

    async function settle(invoice: Invoice) {
      // UPI has no dollars.
      const way = invoice.currency === "USD" ? 3 + chance(2) : chance(5);
      let paid: Paid | null = null;
      if (way > 2) {
        const status = way === 3 ? "recorded_paid" : "void";
        await desk.from("platform_invoices").update({ status }).eq("id", invoice.id).throwOnError();
        open.splice(open.indexOf(invoice), 1);
        if (status === "void") return;
      } else {
        const payload = { invoice_id: invoice.id };
        paid = await payByUpi(
          invoice.payer,
          "seller_invoice",
          payload,
          invoice.cents,
          invoice.reference ?? invoice.id,
        );
        // An unpaid or refused request leaves the invoice among the open ones, to be tried again
        // later.
        if (!paid) return;
        open.splice(open.indexOf(invoice), 1);
      }
      const types: Record<string, string> = {
        seller_monthly_fee: "subscription_fee",
        auction_final_value: "auction_settlement",
      };
      // The type of the first payment goes before the kind, whose name differs from the ledger's
      // for monthly and final fees.
      const type = invoice.type ?? types[invoice.kind] ?? invoice.kind;
      const { cents, currency } = invoice;
      // A refusal later puts back the very same invoice, with its listing, so that sellOven's
      // callbacks can still find it.
      addFee(
        { type, gross: cents, fee: cents, currency },
        paid ?? { isChecked: true },
        async () => invoice,
      );
    }

    // The third seller has no account to pay to, so his parcels wait however well they were paid.
    const isPayable = ({ seller, paid, isPaidOut }: Parcel) =>
      paid.isChecked && !isPaidOut && seller !== "chand";

    async function payOut() {
      // Read before the call and marked after it, so the expected sums are those of the parcels
      // that this run pays. A seller with several parcels gets a single payout.
      const due = parcels.filter(isPayable);
      expect(await call("operator", "trigger_seller_payouts", { p_interval: "all" })).toEqual({
        payouts_created: new Set(due.map(({ seller }) => seller)).size,
        total_disbursed_cents: sum(due, ({ net }) => net),
      });
      for (const parcel of due) parcel.isPaidOut = true;
      // The commission was kept from them, and they get a receipt for it.
      paidInvoices += sum(due, ({ fee }) => fee);
    }

    async function checkBank() {
      // Which of the unchecked rows comes first isn't fixed by the query, so the books are found
      // by the row's type and reference and not by their order.
      const [note] = await rows<{ id: string; type: string; order: string; cents: number }>(
        `select id, transaction_type as type, reference_id as order, case currency when 'INR' then gross_amount_cents else 0 end::int as cents
        from marketplace_transactions where request_id is null and not is_checked and rejected_at is null limit 1`,
      );
      if (note && chance(2) === 0) {
        const args = { p_source: "market_transaction", p_id: note.id };
        const said = noted.get(`${note.type} ${note.order}`);
        if (!said) throw new Error(`Nobody said that ${note.type} was paid`);
        // Taken off before the decision, as the money stops pending whether it is found or
        // refused.
        notedCents -= note.cents;
        return decide(said, args);
      }
      // Taken out of the list for good, so each typed number is decided only once.
      const found = unchecked.pop();
      if (!found) return;
      await decide(found, { p_source: "manual_request", p_id: found.id });
    }
    // The books change only after the database has accepted the decision. isChecked is set before
    // onFound runs, and the promise of onMissing is returned so that a new invoice is in the books
    // before the next step.
    async function decide(paid: Paid, args: { p_source: string; p_id: string }) {
      if (chance(2) === 0) {
        await call("operator", "platform_reject_incoming_payment", args);
        return paid.onMissing?.();
      }
      await call("operator", "platform_confirm_incoming_payment", args);
      paid.isChecked = true;
      paid.onFound?.();
    }

    async function compare() {
      const figures = await call<{ ledger: Row[]; payouts: Row; open_invoices_cents: number }>(
        "operator",
        "market_money_figures",
      );
      const saidIn = (currency: string) =>
        payments.filter((payment) => (payment.currency ?? "INR") === currency);
      // A payment without a Paid counts as found.
      const isFound = ({ paid }: Payment) => paid?.isChecked ?? true;
      const inCurrency = (currency: string) => saidIn(currency).filter(isFound);
      for (const currency of ["INR", "USD"]) {
        const own = inCurrency(currency);
        // A currency without payments may have no row at all, which is read as zeros.
        const shown = figures.ledger.find((row) => String(row.currency) === currency);
        expect([shown?.count ?? 0, shown?.gross_cents ?? 0, shown?.fee_cents ?? 0]).toEqual([
          own.length,
          sum(own, ({ gross }) => gross),
          sum(own, ({ fee }) => fee),
        ]);
        const said = saidIn(currency).filter((payment) => !isFound(payment));
        expect(shown?.unchecked_cents ?? 0).toBe(sum(said, ({ gross }) => gross));
      }
      // A parcel is in exactly one of the three groups: payable, paid out, or waiting for its
      // money to be found or for an account.
      const due = parcels.filter(isPayable);
      const done = parcels.filter(({ isPaidOut }) => isPaidOut);
      const waiting = parcels.filter((parcel) => !parcel.isPaidOut && !isPayable(parcel));
      const net = (some: Parcel[]) => sum(some, (parcel) => parcel.net);
      expect(figures.payouts).toMatchObject({
        pending_count: due.length,
        pending_net_cents: net(due),
        pending_fee_cents: sum(due, ({ fee }) => fee),
        waiting_net_cents: net(waiting),
        disbursed_cents: net(done),
      });
      const owed = open.filter(({ currency = "INR" }) => currency === "INR");
      expect(figures.open_invoices_cents).toBe(sum(owed, ({ cents }) => cents));
      const [recorded] = await rows<{ cents: string }>(
        "select coalesce(sum(amount_cents), 0)::text as cents from platform_invoices where status = 'recorded_paid' and currency = 'INR'",
      );
      // The database gives the sum as text, so it is made a number before it is compared.
      expect(Number(recorded?.cents)).toBe(paidInvoices);

      const analytics = await call("operator", "platform_get_analytics");
      // Adds up what the platform kept, not what was paid, and turns paise into rupees. Only found
      // money counts; the rest is expected under income_to_confirm.
      const stream = (...types: string[]) =>
        sum(
          inCurrency("INR").filter(({ type }) => types.includes(type)),
          ({ fee }) => fee,
        ) / 100;
      const streams = {
        grocery_platform_fees: stream("grocery_order"),
        listing_fees: stream("listing_fee_fixed", "listing_fee_auction", "auction_settlement"),
        ad_revenue: stream("ad_placement_fee"),
        seller_subscription_fees: stream("subscription_fee"),
      };
      expect(analytics).toMatchObject({
        ...streams,
        total_platform_income: sum(inCurrency("INR"), ({ fee }) => fee) / 100,
        income_to_confirm:
          sum(
            saidIn("INR").filter((payment) => !isFound(payment)),
            ({ fee }) => fee,
          ) / 100,
        payouts_completed: net(done) / 100,
        payouts_pending: (net(due) + net(waiting)) / 100,
      });

      for (const { currency, total_platform_income } of analytics.incomes as unknown as Row[]) {
        const kept = inCurrency(String(currency));
        expect(total_platform_income).toBe(sum(kept, ({ fee }) => fee) / 100);
      }
      // Pending money has three sources here: codes that nobody paid, payments noted without a
      // request, and typed numbers still unchecked. Both amounts are gross, unlike the income
      // above.
      const feed = await call<{ summary: Row }>("operator", "platform_list_incoming_payments");
      expect(feed.summary).toMatchObject({
        confirmed_30d_amount: sum(inCurrency("INR"), ({ gross }) => gross) / 100,
        pending_amount:
          (sum(codes, (code) => code.cents) + notedCents + sum(unchecked, ({ cents }) => cents)) /
          100,
      });
      for (const name of sellers) {
        // The query names no seller, so the sum fits only if each one is shown his own payouts and
        // nobody else's.
        const { data } = await (await back.as(name))
          .from("seller_payouts")
          .select("net_payout_cents");
        const own = done.filter(({ seller }) => seller === name);
        expect(sum(data ?? [], (payout) => payout.net_payout_cents)).toBe(net(own));
      }
    }

    // Repeated entries come up more often: of eleven, three buy goods, two sell an oven and two
    // check the bank.
    const acts = [
      buyGoods,
      buyGoods,
      buyGoods,
      advertise,
      auctionAd,
      sellOven,
      sellOven,
      billMonth,
      payOut,
      checkBank,
      checkBank,
    ];
    for (let step = 1; step <= STEPS; step++) {
      // With invoices open, about a quarter of the steps settle one of them, so that debts don't
      // only pile up.
      const invoice = open.length > 0 && chance(4) === 0 ? pick(open) : undefined;
      if (invoice) await settle(invoice);
      else await pick(acts)();
      if (step % 15 === 0) await compare();
    }
    // Makes sure that the play had enough trade to prove something; cancelled parcels aren't
    // counted.
    expect(parcels.length).toBeGreaterThan(10);
  },
);
