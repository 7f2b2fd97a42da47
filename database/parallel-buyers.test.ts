/*
 * Sends a crowd of grocery carts at the same moment, then checks that stock and money still add
 * up. The setup seeds the fee settings, the sellers and three products apiece with equal, scarce
 * stock. The test then compares the answers the buyers got with the stored orders, and those with
 * the books after a payout run. The totals cover whole tables, so other orders or products in the
 * database would upset them.
 */
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { seededRandom } from "./expected-totals";

/** `MARKET_BUYERS=1000` for the whole market. */
const BUYERS = Number(process.env.MARKET_BUYERS ?? 150);
const SELLERS = 50;
/**
 * Scarce on purpose: 150 buyers give 37.5, rounded up to 38, so the first three products hold 114
 * units together. Each cart asks for at least one of those, 150 or more in all, so some must be
 * refused.
 */
const STOCK = Math.ceil(BUYERS / 4);

// The embedded database knows one person at a time: this needs a server.
describe.skipIf(!process.env.TEST_DATABASE_URL)("a crowded market", () => {
  let back: TestBackend;
  let products: { id: string; seller_id: string }[];

  beforeAll(async () => {
    back = await openTestBackend();
    const admin = await back.userId("admin");
    await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [admin]);
    // A rate that seldom gives whole cents: 7.125 % of 1333 is about 94.98. Shares rounded
    // separately could miss the total by a cent.
    await back.sql("insert into marketplace_settings (grocery_platform_fee_pct) values (7.125)");
    await back.sql(
      `with person as (insert into auth.users (email) select 'seller' || n || '@test.local' from generate_series(1, $1) n returning id)
      insert into grocery_sellers (user_id, business_name, status, delivery_fee_cents, free_delivery_above_cents, payout_upi_id)
      select id, 'Seller', 'approved', 4999, 30000, 'seller@bank' from person`,
      [SELLERS],
    );
    products = await back.sql(
      `insert into grocery_products (seller_id, name, price_cents, stock_qty)
      select id, 'Goods ' || n, 1000 + n * 333, $1 from grocery_sellers, generate_series(1, 3) n returning id, seller_id`,
      [STOCK],
    );
  }, 120_000);
  // If opening the backend fails, nothing was assigned and there is nothing to close.
  afterAll(() => back?.close());

  test("nothing is sold twice, and every paisa is accounted for", {
    timeout: 300_000,
  }, async () => {
    // The fixed seed repeats the same choices of goods, quantities and payment on each run; the
    // checkout ids and the timing still differ.
    const random = seededRandom(43);
    const people = await Promise.all(
      Array.from({ length: BUYERS }, (_, n) => back.as(`buyer${n}`)),
    );
    // Everybody wants some of the first seller's goods, and names them in an order of his own.
    const carts = people.map(() => {
      // The same product may be picked more than once, so a cart can name it on several lines.
      const wanted = [
        random.pick(products.slice(0, 3)),
        ...[1, 2, 3].map(() => random.pick(products)),
      ];
      // Half of the carts get this list reversed. If stock rows were locked in the order named,
      // two carts could wait for each other, and the deadlock message would not pass as a refusal
      // below.
      const goods = wanted.map(({ id }) => ({ product_id: id, qty: random.number(1, 3) }));
      return {
        checkout_id: crypto.randomUUID(),
        delivery_address: "12 Mill Lane",
        payment_method: random.pick(["card", "upi"]),
        groups: [{ items: random.chance(0.5) ? goods : goods.reverse() }],
      };
    });
    const begun = performance.now();
    const answers = await Promise.all(
      people.map((person, n) => person.rpc("place_grocery_cart", { p_checkout: carts[n] })),
    );
    const seconds = (performance.now() - begun) / 1000;
    // A refusal comes back as a value, not an exception, so one refused cart doesn't end the wait
    // for the others. Carts without an error add nothing here.
    const refusals = answers.flatMap(({ error }) => error?.message ?? []);
    const placed = answers.flatMap(({ data }) => data ?? []);
    console.info(`${placed.length} of ${BUYERS} carts placed in ${seconds.toFixed(1)} s`);
    expect(refusals.filter((reason) => !/ (is sold out|are left)$/.test(reason))).toEqual([]);
    expect(placed.length).toBeGreaterThan(BUYERS / 5);

    // Whoever was told "placed" has his orders, and nobody else has any.
    const told = placed.reduce((sum, { grand_total_cents }) => sum + grand_total_cents, 0);
    const [sold] = await back.sql<Record<string, number>>(
      `with item as (select (item ->> 'product_id')::uuid as id, (item ->> 'quantity')::numeric as quantity
         from grocery_orders, jsonb_array_elements(items) item),
       sold as (select id, sum(quantity) as quantity from item group by id)
      select count(*)::int as products, count(*) filter (where p.stock_qty + coalesce(sold.quantity, 0) <> $1)::int as wrong,
        min(p.stock_qty)::int as least from grocery_products p left join sold using (id)`,
      [STOCK],
    );
    // A least stock of 0 says two things: something sold out, and nothing fell below zero.
    expect(sold).toEqual({ products: SELLERS * 3, wrong: 0, least: 0 });

    const admin = await back.as("admin");
    const owed = await back.sql<Record<string, number>>(
      `select sum(total_cents)::float as paid, sum(platform_fee_cents)::float as cut, sum(payment_fee_cents)::float as fees,
        sum(seller_net_cents)::float as net from grocery_orders`,
    );
    const { paid = 0, cut = 0, fees = 0, net = 0 } = owed[0] ?? {};
    expect(paid).toBe(told);
    expect(cut + fees + net).toBe(paid);
    // An operator has found all of it in the bank's statement.
    await back.sql("update marketplace_transactions set is_checked = true");
    const payouts = await admin.rpc("trigger_seller_payouts", { p_interval: "all" });
    expect(payouts.error).toBeNull();
    expect(payouts.data.total_disbursed_cents).toBe(net);
    const [books] = await back.sql(
      `select (select sum(gross_amount_cents)::float from marketplace_transactions) as paid,
        (select sum(platform_fee_cents)::float from marketplace_transactions) as kept,
        (select sum(net_payout_cents)::float from seller_payouts) as disbursed,
        (select sum(amount_cents)::float from platform_invoices where kind = 'grocery_commission') as invoiced`,
    );
    // The transactions keep commission and payment fees in one sum, while only the commission is
    // invoiced.
    expect(books).toEqual({ paid, kept: cut + fees, disbursed: net, invoiced: cut });
  });
});
