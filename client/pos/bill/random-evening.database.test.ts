/*
 * Plays a random evening in a restaurant of its own on a test backend, once for each of four
 * currencies. An action calls the backend as staff would and makes the same change to plain
 * objects in memory, which hold what every sum must be. After a step one open or just closed bill
 * is compared with the order, its paper and the guest's phone, and at intervals the reports are
 * compared with running totals of money. The objects must follow the backend step by step, since
 * later expectations build on earlier ones. At the end all owed money is returned, so that what
 * came in can be set against what the bills kept.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../../../backend/testing";
import { expectedTotals, seededRandom } from "../../../database/expected-totals";
import { sampleRestaurant } from "../../../database/sample-restaurant";
import type { Restaurant } from "../../core/session/app-context";
import { type BillOrder, LAYOUTS, readBill } from "./bill";
import { thermalPapers } from "./thermal-papers";

/**
 * One backend serves all four runs; they stay apart because each creates its own restaurant.
 */
let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

/** More of them find rarer faults. */
const STEPS = Number(process.env.EVENING_STEPS ?? 150);
const SEED = Number(process.env.EVENING_SEED ?? 1);

/**
 * A dish on a bill. The price is for one portion in the smallest coin, the rate is in percent, and
 * a voided line stays in the list with its mark.
 */
type Line = {
  id: string;
  price: number;
  qty: number;
  rate: number;
  isVoid: boolean;
  isSent: boolean;
  /** Portions whose money went back. */
  back: number;
};
/**
 * The expected state of an order, with its sums in the smallest coin. After add has run, total is
 * the dishes less off plus fee; tips are counted apart and never pay for dishes.
 */
type Bill = {
  id: string;
  token: string | null;
  lines: Line[];
  fee: number;
  manual: number;
  points: number;
  coupon: { percent: number; fixed: number; least: number } | null;
  /** What offers may take off, and what the dishes cost when that was settled. */
  limit: number;
  limitGross: number;
  off: number;
  total: number;
  paid: number;
  tips: number;
  /** What is left of a closed bill at each rate, with the tax in it, after all that went back. */
  left: Map<number, { gross: number; tax: number }>;
  /** What guests paid and haven't got back. */
  kept: number;
  tipsKept: number;
  refunds: number;
};

/**
 * Guests order, pay in parts and bring dishes back, while the kitchen runs out of things and offers come and go. All sums are
 * kept here once more, in the smallest coin, by simple arithmetic.
 */
test.each([
  { currency: "EUR", digits: 2, includesTax: true, rates: [0, 13, 23] },
  { currency: "INR", digits: 2, includesTax: false, rates: [0, 5, 18] },
  { currency: "JPY", digits: 0, includesTax: true, rates: [0, 8, 10] },
  { currency: "USD", digits: 2, includesTax: false, rates: [0, 8.875, 9.975] },
])(
  "through a random evening bill, paper, phone, drawer, reports and guest agree ($currency)",
  async ({ currency, digits, includesTax, rates }) => {
    // The seed fixes the course of the evening, so a failing run can be repeated. With SEED 1 it
    // is 3 for EUR, 1 for JPY and 10 for both INR and USD.
    const random = seededRandom(SEED + digits + (includesTax ? 0 : 7));
    const coin = 10 ** digits;
    // Turns an amount from the backend into whole coins: 12.34 becomes 1234 with two digits, while
    // 500 yen stay 500. Rounding removes what floating point adds, so sums can be compared
    // exactly.
    const coins = (amount: unknown) => Math.round(Number(amount) * coin);
    const settings = { loyalty: { earn_per_100: 1, redeem_value: 0.5, min_redeem: 1 } };
    const place = await sampleRestaurant(back, `Evening ${currency} ${SEED}`, settings);
    await back.sql("update restaurants set currency = $1, price_includes_tax = $2 where id = $3", [
      currency,
      includesTax,
      place.id,
    ]);
    // Read after the update, because readBill takes the restaurant from this row and must see the
    // new currency and tax setting.
    const [restaurant] = await back.sql("select * from restaurants where id = $1", [place.id]);
    const [manager, cashier] = [await place.as("manager"), await place.as("cashier")];
    const dishes: { id: string; price: number; rate: number }[] = [];
    for (const rate of rates) {
      const tax_rate_id = await place.insert("tax_rates", { name: `${rate} %`, rate });
      for (let n = 0; n < 3; n++) {
        // Dishes at rate 0 cost nothing, which lets a bill reach a total of 0 without any offer
        // and be closed without a payment.
        const price = rate ? random.number(1, 5000) : 0;
        const id = await place.dish(`Dish ${rate}/${n}`, price / coin, { tax_rate_id });
        dishes.push({ id, price, rate });
      }
    }
    const coupons = [
      { code: "HALF", percent: 50, fixed: 0, least: 0 },
      { code: "BIG", percent: 0, fixed: 700, least: 3000 },
    ];
    // A percent of 0 marks a coupon with a fixed worth. BIG takes off 700 coins from 3000 coins
    // upwards, so it is stored as 7 and 30 in EUR but as 700 and 3000 in JPY.
    for (const { code, percent, fixed, least } of coupons) {
      const worth = percent
        ? { kind: "percent", value: percent }
        : { kind: "fixed", value: fixed / coin };
      await place.insert("coupons", { code, ...worth, min_order: least / coin });
    }
    // One redemption takes at most 60 points, so a million keeps the guest from running short,
    // whatever the evening brings.
    const guest = await place.insert("customers", { name: "Asha", points: 1_000_000 });
    // The float is in whole units of the currency, unlike the sums below; checkBooks multiplies it
    // by coin.
    const float = { p_restaurant: place.id, p_float: 100_000 };
    const session = (await cashier.rpc("open_cash_session", float).throwOnError()).data;

    const open: Bill[] = [];
    const closed: Bill[] = [];
    // Money that has moved, tips included. Refunds lower cash or others, while paidOut holds owed
    // money that left the drawer without being a refund, because the reports treat the two
    // differently.
    const sums = { cash: 0, others: 0, paidOut: 0 };

    // What the dishes cost before any offer and without the delivery fee.
    const gross = (bill: Bill) => expectedTotals(hundredths(bill.lines), includesTax, 0).total;
    // Voiding a dish after a part payment can bring the total below what was paid; nothing is due
    // then, rather than a negative sum.
    const balance = (bill: Bill) => Math.max(bill.total - bill.paid, 0);
    // Half a coin rounds up: 50 percent of 333 is floor(16700 / 100) = 167. Below the least order
    // the coupon stays on the bill but is worth 0, and it counts again once the dishes reach that
    // sum.
    const worthOf = (bill: Bill, sum: number) =>
      bill.coupon && sum >= bill.coupon.least
        ? bill.coupon.percent
          ? Math.floor((sum * bill.coupon.percent + 50) / 100)
          : Math.min(bill.coupon.fixed, sum)
        : 0;
    /** What the bill must be, after its lines have changed or an offer was given or taken off. */
    function add(bill: Bill, hasNewOffer = false) {
      const sum = gross(bill);
      // A new offer can take off no more than is still to pay, though never less room than is
      // already used. With dishes for 2000, no fee, no earlier offer and 1500 paid, the limit is
      // 500.
      if (hasNewOffer) {
        bill.limit = Math.min(sum, Math.max(bill.off, sum + bill.fee - bill.paid));
        bill.limitGross = sum;
      }
      const worth = bill.manual + worthOf(bill, sum) + bill.points;
      // Dishes ordered after the offer widen the room by their price: if the 2000 grow to 2600, a
      // limit of 500 becomes 1100.
      const room = bill.limit + Math.max(sum - bill.limitGross, 0);
      bill.off = worth > 0 ? Math.min(worth, sum, room) : 0;
      // These cuts last. A discount or points reduced because a dish was voided don't grow back
      // when new dishes arrive.
      bill.manual = Math.min(bill.manual, sum);
      bill.points = Math.min(bill.points, bill.off);
      bill.total = sum - bill.off + bill.fee;
    }

    // The client hands errors back as values; throwing them here stops the evening at the call
    // that failed, with its name in the message.
    async function call(who: typeof manager, name: string, args: object) {
      const { data, error } = await who.rpc(name, args);
      if (error) throw new Error(`${name}: ${error.message}`);
      return data;
    }

    async function newBill(): Promise<Bill> {
      const table = random.chance(0.6)
        ? await place.table(`T${open.length + closed.length}`)
        : null;
      // Only bills without a table can carry a delivery fee. checkBill relies on this when it
      // compares the phone's total with the dishes alone.
      const fee = table ? 0 : random.pick([0, random.number(1, 500)]);
      const id = await place.insert("orders", {
        table_id: table,
        delivery_fee: fee / coin,
        customer_id: random.chance(0.7) ? guest : null,
      });
      // Without a table no row matches, so the token stays null and the phone check is skipped for
      // this bill.
      const [seat] = await back.sql<{ token: string }>(
        "select qr_token as token from dining_tables where id = $1",
        [table],
      );
      const offers = { manual: 0, points: 0, coupon: null, limit: 0, limitGross: 0, off: 0 };
      const money = { total: fee, paid: 0, tips: 0, kept: 0, tipsKept: 0, refunds: 0 };
      return {
        id,
        token: seat?.token ?? null,
        lines: [],
        fee,
        ...offers,
        ...money,
        left: new Map(),
      };
    }

    /** Whoever pays last closes the bill, and what it no longer needed is the guest's. */
    function close(bill: Bill) {
      open.splice(open.indexOf(bill), 1);
      closed.push(bill);
      for (const line of bill.lines) line.isSent = true;
      // Paid money beyond the total isn't income. It is left out of kept and turns up among the
      // money owed that returnOwed hands back.
      bill.kept = Math.min(bill.paid, bill.total);
      bill.tipsKept = bill.tips;
      // Spreads the offers evenly over all dishes: with dishes for 2000 and 500 off, each line
      // counts for 0.75 of its price and tax. The 1 avoids a division by zero when everything is
      // void or free.
      const share = (gross(bill) - bill.off) / (gross(bill) || 1);
      for (const line of bill.lines) {
        const { total, tax_total } = expectedTotals(hundredths([line]), includesTax, 0);
        const { gross, tax } = bill.left.get(line.rate) ?? { gross: 0, tax: 0 };
        bill.left.set(line.rate, { gross: gross + total * share, tax: tax + tax_total * share });
      }
    }

    const actions = {
      async order(bill: Bill) {
        const dish = random.pick(dishes);
        const qty = random.number(1, 4);
        const row = { order_id: bill.id, restaurant_id: place.id, menu_item_id: dish.id, qty };
        const { data } = await cashier
          .from("order_items")
          .insert(row)
          .select("id")
          .single()
          .throwOnError();
        // The id has to come after the spread, since it replaces the dish's id with that of the
        // order line, which voiding and refunds refer to.
        bill.lines.push({ ...dish, id: data.id, qty, isVoid: false, isSent: false, back: 0 });
        add(bill);
      },
      async send(bill: Bill) {
        await call(cashier, "send_to_kitchen", { p_order: bill.id });
        for (const line of bill.lines) line.isSent = true;
      },
      async void(bill: Bill) {
        // When every dish is void already there is nothing to pick, and the step passes without a
        // change.
        const line = random.pick(bill.lines.filter(({ isVoid }) => !isVoid));
        if (!line) return;
        await call(manager, "void_item", { p_item: line.id, p_reason: "Sold out" });
        line.isVoid = true;
        add(bill);
      },
      async discount(bill: Bill) {
        // In three of ten cases the amount is 0, which takes an earlier discount away again.
        const manual = random.chance(0.3) ? 0 : random.number(0, gross(bill));
        const args = { p_order: bill.id, p_amount: manual / coin, p_reason: "Regular" };
        await call(manager, "apply_discount", args);
        bill.manual = manual;
        add(bill, true);
      },
      async coupon(bill: Bill) {
        if (bill.coupon) {
          await call(cashier, "remove_coupon", { p_order: bill.id });
          bill.coupon = null;
          add(bill, true);
          return;
        }
        const coupon = random.pick(coupons);
        // The coupon is tried on the expected bill first, to foretell whether the backend will
        // accept it. A shallow copy is enough to go back, because add replaces plain numbers and
        // leaves lines and left alone.
        const before = { ...bill };
        bill.coupon = coupon;
        add(bill, true);
        // What the coupon can really take off, after the points have had their part. If that is
        // nothing, the backend must refuse it; hence the direct rpc, as call would throw.
        const takes = Math.min(worthOf(bill, gross(bill)), bill.off - bill.points);
        const args = { p_order: bill.id, p_code: coupon.code };
        const { error } = await cashier.rpc("apply_coupon", args);
        expect(Boolean(error), `${error?.message} ${takes}`).toBe(takes <= 0);
        if (error) Object.assign(bill, before);
      },
      async points(bill: Bill) {
        if (bill.points > 0) {
          await call(cashier, "clear_redeemed_points", { p_order: bill.id });
          bill.points = 0;
          add(bill, true);
          return;
        }
        const [row] = await back.sql(
          "select customer_id, loyalty_points_used as used from orders where id = $1",
          [bill.id],
        );
        // Points can't take off more than is still to pay, nor more than the dishes cost, so they
        // never pay for delivery.
        const room = Math.min(balance(bill), gross(bill));
        if (!row?.customer_id || Number(row.used) > 0 || room <= 0) return;
        const points = random.number(1, 60);
        const answer = await call(cashier, "redeem_points", { p_order: bill.id, p_points: points });
        // A point is worth half a unit of the currency: 7 points make 350 cents, or 3.5 yen, which
        // round to 4.
        bill.points = Math.min(Math.round((points * coin) / 2), room);
        expect(coins(answer.discount_value)).toBe(bill.points);
        add(bill, true);
      },
      async pay(bill: Bill) {
        const due = balance(bill);
        if (due === 0) {
          // A bill with nothing paid and no dish left standing stays open; it may still get new
          // dishes later.
          if (bill.paid === 0 && bill.lines.every(({ isVoid }) => isVoid)) return;
          await call(cashier, "close_zero_balance_order", { p_order: bill.id });
          close(bill);
          return;
        }
        // About half of the payments settle the bill, the others pay any part of it, so several
        // payments on one bill are common.
        const amount = random.chance(0.5) ? due : random.number(1, due);
        const tip = random.pick([0, 0, random.number(1, 300)]);
        const p_method = random.pick(["cash", "card"]);
        const args = { p_order: bill.id, p_method, p_amount: amount / coin, p_tip: tip / coin };
        const answer = await call(cashier, "pay_order", args);
        bill.paid += amount;
        bill.tips += tip;
        sums[p_method === "cash" ? "cash" : "others"] += amount + tip;
        // The backend must close the bill exactly when the whole balance is paid; the tip has no
        // say in it.
        expect(answer.closed).toBe(amount === due);
        if (amount === due) close(bill);
      },
    };

    async function refund() {
      const bill = random.pick(closed);
      if (!bill) return;
      // The most that can go back: what remains of the sales and of the tips.
      const can = bill.kept + bill.tipsKept;
      // A bill closed at 0 without a payment can only have its dishes cancelled. No money moves,
      // so nothing changes here and the next check ends the function.
      if (bill.total === 0 && bill.paid === 0) {
        const all = { p_order: bill.id, p_amount: 0, p_reason: "Cancelled", p_way: "drawer" };
        await call(manager, "refund_bill", { ...all, p_cancel_dishes: true });
      }
      if (can === 0) return;
      const lines = bill.lines.filter(
        (line) => line.price > 0 && !line.isVoid && line.back < line.qty,
      );
      // What the chosen portions cost after their share of the offers. A line of 3 for 1500, on a
      // bill of 3000 with 600 off, is worth 1200, so 2 portions come to 800. The whole line is
      // rounded before it is divided.
      const worth = (some: { line: Line; qty: number }[]) => {
        const sum = gross(bill);
        return some.reduce((total, { line, qty }) => {
          const whole = expectedTotals(hundredths([line]), includesTax, 0).total;
          return total + (Math.round((whole * (sum - bill.off)) / (sum || 1)) * qty) / line.qty;
        }, 0);
      };
      const ticked = random.chance(0.6)
        ? lines
            .filter(() => random.chance(0.4))
            .map((line) => ({ line, qty: random.number(1, line.qty - line.back) }))
        : [];
      const onDishes = Math.round(worth(ticked));
      // One time in five everything goes back, whatever is ticked. Otherwise the ticked dishes set
      // the amount, up to what is left, and without any of worth it is random.
      const amount = random.chance(0.2)
        ? can
        : Math.min(can, ticked.length > 0 && onDishes > 0 ? onDishes : random.number(1, can));
      const p_way = random.pick(["drawer", "drawer", "owed"]);
      await call(manager, "refund_bill", {
        p_order: bill.id,
        p_amount: amount / coin,
        p_reason: "Cold",
        p_way,
        p_dishes: ticked.map(({ line, qty }) => ({ id: line.id, qty })),
      });
      for (const { line, qty } of ticked) line.back += qty;
      // An owed refund leaves the money where it is for now; returnOwed books it when it is handed
      // over.
      if (p_way === "drawer") sums.cash -= amount;

      // Sales go back before tips: with 1000 kept and 200 in tips, a refund of 1100 takes all 1000
      // and 100 of the tips.
      const sales = Math.min(amount, bill.kept);
      const before = bill.kept;
      bill.kept -= sales;
      bill.tipsKept -= amount - sales;
      // Dishes first, the rest off what is left of all.
      const forDishes = Math.min(sales, onDishes);
      // Lowers price and tax by the same fraction, so the tax keeps its proportion at this rate.
      const takeOff = (rate: number, part: number) => {
        const { gross, tax } = bill.left.get(rate) ?? { gross: 0, tax: 0 };
        bill.left.set(rate, { gross: gross * (1 - part), tax: tax * (1 - part) });
      };
      let rest = sales;
      // Each rate bears the dishes' money according to its part of the ticked worth, but no more
      // than it has left. What can't be placed stays in rest.
      for (const [rate, { gross }] of bill.left) {
        const part = worth(ticked.filter(({ line }) => line.rate === rate));
        const off = Math.min(gross, part ? (forDishes * part) / worth(ticked) : 0);
        if (off > 0) takeOff(rate, off / gross);
        rest -= off;
      }
      // The rest comes off all rates by one fraction. If 2000 were kept and 300 of a refund of 500
      // went to dishes, every rate loses 200 / 1700 of what remains.
      const left = before - (sales - rest);
      for (const rate of rates) takeOff(rate, left > 0 ? Math.min(rest / left, 1) : 0);
      // The final tax check allows one more coin of rounding for each refund.
      bill.refunds += 1;
    }

    async function returnOwed() {
      const owed = await call(cashier, "money_owed", { p_restaurant: place.id });
      const one = random.pick(owed as { id: string; amount: number; method: string }[]);
      if (!one) return false;
      const p_from_drawer = random.chance(0.5);
      await call(cashier, "return_owed_money", { p_id: one.id, p_from_drawer });
      // The list of owed money mixes refunds with other sums, such as what guests overpaid.
      // Finding the id among the refunds tells which it is, and the row needs no columns for that.
      const [isRefund] = await back.sql("select from refunds where id = $1", [one.id]);
      if (isRefund) sums[p_from_drawer ? "cash" : "others"] -= coins(one.amount);
      else if (p_from_drawer) sums.paidOut += coins(one.amount);
      else sums.others -= coins(one.amount);
      // True means that something was handed back and there may be more, which the loop at the end
      // of the evening relies on.
      return true;
    }

    async function checkBill(bill: Bill, what: string) {
      const { data } = await cashier
        .from("orders")
        .select("*, dining_tables(label), order_items(*), payments(*)")
        .eq("id", bill.id)
        .single()
        .throwOnError();
      const taxes = await call(cashier, "order_taxes", { p_order: bill.id });
      // These totals know nothing of the delivery fee, so the comparison below puts the bill's own
      // total in their place.
      const expected = expectedTotals(hundredths(bill.lines), includesTax, bill.off);
      expect(
        {
          total: coins(data.total),
          discount_total: coins(data.discount_total),
          tax_total: coins(data.tax_total),
          subtotal: coins(data.subtotal),
        },
        what,
      ).toEqual({ ...expected, total: bill.total });

      const order = { ...data, taxes } as BillOrder;
      const paper = readBill(order, restaurant as unknown as Restaurant, { change: 0 });
      // The first paper is the bill itself; food coupons would follow it.
      const [{ totals = [] }] = thermalPapers(paper, {
        layout: LAYOUTS[0],
        split: "single_coupon",
      });
      // Reads a sum as the guest sees it: "Tax 8.875%" is found as "Tax", and "1,234.50" with any
      // currency sign becomes 1234.50. A row that isn't printed counts as 0.
      const row = (name: string) =>
        coins(
          totals
            .find(({ label }) => label.replace(/ [\d.]+%$/, "") === name)
            ?.value?.replace(/[^\d.]/g, "") ?? 0,
        );
      // The discount is missing from this sum because the printed subtotal already has it taken
      // off.
      expect(row("Subtotal") + row("Tax") + row("Delivery"), what).toBe(row("TOTAL"));
      expect(row("TOTAL")).toBe(bill.total);
      const isOpen = open.includes(bill);
      // A closed bill owes nothing, even after refunds have lowered what was kept.
      expect(coins(data.still_due), what).toBe(isOpen ? balance(bill) : 0);
      if (isOpen) expect(coins(data.received), what).toBe(bill.paid);

      if (!bill.token || !open.includes(bill)) return;
      const { data: phone } = await back.anon.rpc("qr_get_progress", { p_token: bill.token });
      const seen = phone.order.items.reduce(
        (sum: number, line: { line_total: number }) => sum + coins(line.line_total),
        0,
      );
      // The phone lists dishes before offers, so the discount is added back to its total.
      expect(coins(phone.order.total) + coins(phone.order.discount_total), what).toBe(seen);
      const isAllSent = bill.lines.every(({ isSent, isVoid }) => isSent || isVoid);
      // Until all standing dishes have gone to the kitchen, the phone may show less to pay than
      // the till, but never more.
      if (isAllSent) expect(coins(phone.order.balance), what).toBe(balance(bill));
      else expect(coins(phone.order.balance), what).toBeLessThanOrEqual(balance(bill));
    }

    async function checkBooks(what: string) {
      const day = new Date(Date.now() + 1.5 * 3_600_000).toISOString().slice(0, 10);
      const days = { p_restaurant: place.id, p_from: day, p_to: day };
      const [methods, incoming, report, taxes, digest, [daily]] = await Promise.all([
        call(manager, "report_payments_by_method", days),
        call(cashier, "incoming_money", { p_restaurant: place.id }),
        call(manager, "cash_session_report", { p_session: session }),
        call(manager, "report_taxes", days),
        call(manager, "today_digest", { p_restaurant: place.id }),
        call(manager, "report_sales_daily", days),
      ]);
      // Adds the amounts first and rounds once, so the rounding can't pile up over the rows.
      const sumOf = (rows: Record<string, number>[], name: string) =>
        coins(rows.reduce((sum, row) => sum + (row[name] ?? 0), 0));
      const received = { cash: 0, others: 0 };
      for (const { method, amount, tips } of methods) {
        received[method === "cash" ? "cash" : "others"] += coins(amount + tips);
      }
      expect(received, what).toEqual({ cash: sums.cash, others: sums.others });
      // Incoming money is already less what was paid out of the drawer, whereas the report by
      // method above leaves that out.
      expect(sumOf(Object.values(incoming.totals.received), "sum"), what).toBe(
        sums.cash + sums.others - sums.paidOut,
      );
      const { ahead, earlier, beyond } = report.shifted;
      const paidBy = sumOf(Object.values(report.payments), "amount");
      expect(paidBy - coins(ahead) - coins(beyond) + coins(earlier), what).toBe(
        coins(report.sales.gross),
      );
      // The drawer should hold the float and the cash received, less cash refunds and other money
      // paid out.
      expect(coins(report.cash.expected), what).toBe(100_000 * coin + sums.cash - sums.paidOut);

      // A refund that nobody has carried out yet is still in the books.
      const [waiting] = await back.sql(
        `select coalesce(sum(sales), 0) as sales, coalesce(sum(tip), 0) as tips, coalesce(sum(tax), 0) as tax from refunds
        where restaurant_id = $1 and returned_at is null`,
        [place.id],
      );
      // Sales are counted from closed bills alone; part payments on open ones appear in the money
      // received but not here.
      const all = (part: (bill: Bill) => number) =>
        closed.reduce((sum, bill) => sum + part(bill), 0);
      // Kept falls as soon as a refund is agreed, the report's sum when it is carried out. After
      // an owed refund of 500 on a bill of 2000, the report still has 2000 and kept is 1500.
      expect(coins(daily?.gross ?? 0) - coins(waiting?.sales), what).toBe(all(({ kept }) => kept));
      expect(coins(daily?.tips ?? 0) - coins(waiting?.tips), what).toBe(
        all(({ tipsKept }) => tipsKept),
      );
      expect(coins(report.sales.gross), what).toBe(coins(daily?.gross ?? 0));
      expect(coins(digest.paid.total), what).toBe(coins(daily?.gross ?? 0));
      // Unlimited dates do no harm, as the restaurant has existed for this evening only.
      const [platform] = await back.sql(
        "select total from turnover_between($1, '-infinity', 'infinity')",
        [place.id],
      );
      expect(coins(platform?.total), what).toBe(coins(daily?.gross ?? 0));
      expect(report.taxes, what).toEqual(taxes);
      expect(sumOf(taxes, "tax"), what).toBe(coins(daily?.tax ?? 0));
      expect(sumOf(taxes, "net"), what).toBe(coins(daily?.net ?? 0));
      // The guest's points must equal the sum of all movements, and the lifetime spend must equal
      // the paid orders less the sales refunded on them.
      const [person] = await back.sql(
        `select lifetime_spend, points, (select sum(delta) from loyalty_ledger where customer_id = c.id) as moved,
          (select sum(o.total - (select coalesce(sum(sales), 0) from refunds where order_id = o.id)) from orders o
          where o.customer_id = c.id and o.status = 'paid') as spent from customers c where id = $1`,
        [guest],
      );
      expect(Number(person?.points), what).toBe(Number(person?.moved));
      expect(coins(person?.lifetime_spend), what).toBe(coins(person?.spent ?? 0));
      return taxes as { rate: number; tax: number }[];
    }

    for (let step = 1; step <= STEPS; step++) {
      const what = `step ${step}`;
      // At least one bill is open at every step and at most three are, so actions on different
      // bills interleave.
      if (open.length === 0 || (open.length < 3 && random.chance(0.1))) open.push(await newBill());
      const bill = random.pick(open);
      // A new bill starts with a dish, so that the other actions have something to work on.
      const isNew = bill.lines.length === 0;
      const name = isNew
        ? "order"
        : random.pick([
            "order",
            "order",
            "send",
            "void",
            "discount",
            "coupon",
            "points",
            "pay",
            "pay",
            "refund",
            "return",
          ] as const);
      // These two choose their own bill or sum, not the one picked above, which is still checked
      // afterwards and must not have changed.
      if (name === "refund") await refund();
      else if (name === "return") await returnOwed();
      else await actions[name](bill);
      await checkBill(bill, `${what}: ${name}`);
      // The books take many more queries than a bill, so they are compared every 25 steps: 6 times
      // in 150, and once more at the end.
      if (step % 25 === 0) await checkBooks(`${what}: ${name}`);
    }
    // Has to come before the last comparison: owed refunds are already off kept but not yet off
    // the money in sums, and the two sides meet only when all is returned.
    while (await returnOwed());
    const taxes = await checkBooks("at the end");
    const sumOf = (bills: Bill[], part: (bill: Bill) => number) =>
      bills.reduce((sum, bill) => sum + part(bill), 0);
    // Everything received and not handed back must belong to some bill: what closed ones kept, and
    // all that was paid on open ones.
    expect(sums.cash + sums.others - sums.paidOut, "what is in the house").toBe(
      sumOf(closed, ({ kept, tipsKept }) => kept + tipsKept) +
        sumOf(open, ({ paid, tips }) => paid + tips),
    );
    const found = new Map<number, number>();
    for (const bill of closed) {
      // The backend's tax at each rate less what refunds took from it; a rate without refunds has
      // no partner in the join and loses 0.
      const left = await back.sql(
        `select rate::float, t.tax - coalesce(b.tax, 0) as tax
        from order_taxes($1) t left join refunded_by_rate($1) b using (rate)`,
        [bill.id],
      );
      for (const { rate, tax } of left as { rate: number; tax: string }[]) {
        found.set(rate, (found.get(rate) ?? 0) + coins(tax));
        // Each step rounds to a whole coin.
        const difference = Math.abs(coins(tax) - (bill.left.get(rate)?.tax ?? 0));
        // Expected tax is kept in fractions of a coin while the backend rounds. A bill with two
        // refunds may therefore differ by anything under 3.01 coins.
        expect(difference, `tax of bill ${bill.id} at ${rate} %`).toBeLessThan(1.01 + bill.refunds);
      }
    }
    // Between the bills and the tax report no tolerance is given: both come from the backend and
    // must agree to the coin at every rate.
    expect(new Map(taxes.map(({ rate, tax }) => [rate, coins(tax)]))).toEqual(found);
  },
);

/**
 * Gives expectedTotals the rate in hundredths of a percent, so 23 becomes 2300 and 8.875 becomes
 * 887.5. Prices stay in coins.
 */
const hundredths = (lines: readonly Line[]) =>
  lines.map(({ price, qty, rate, isVoid }) => ({ price, qty, rate: rate * 100, isVoid }));
