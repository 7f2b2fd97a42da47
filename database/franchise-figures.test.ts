/*
 * Checks the figures a head office gets about its outlets: orders, a refund and invoices go in by
 * plain SQL, and the database functions are then called as a signed-in person. One backend and one
 * sample chain serve the file, opened before the test and closed after it. The test adds to its
 * own rows step by step, so the change of currency comes last: it alters totals that the earlier
 * checks count on.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";

type Person = Awaited<ReturnType<TestBackend["as"]>>;

let back: TestBackend;
let chain: Awaited<ReturnType<typeof sampleChain>>;
beforeAll(async () => {
  back = await openTestBackend();
  chain = await sampleChain(back);
});
afterAll(() => back.close());

/**
 * A failing call throws here, so an empty list of outlets is an answer and not a hidden error.
 */
const kpis = async (person: Awaited<ReturnType<typeof chain.hq.as>>, days: number) => {
  const args = { p_hq_restaurant_id: chain.hq.id, p_days: days };
  const { data } = await person.rpc("get_franchise_hq_outlet_kpis", args).throwOnError();
  return data as { totals: Record<string, number>; outlets: Record<string, unknown>[] };
};

test("a head office sees what its outlets sold, owe and wait for; nobody else sees anything", async () => {
  const [north, south] = chain.outlets as [typeof chain.hq, typeof chain.hq];
  // Opening and closing share one moment, so hoursAgo alone decides the window: 2 hours lie within
  // one day, 100 hours only within seven.
  const sell = (outlet: string, total: number, hoursAgo: number) =>
    back.sql(
      `insert into orders (restaurant_id, status, total, opened_at, closed_at)
       values ($1, 'paid', $2, now() - make_interval(hours => $3), now() - make_interval(hours => $3))`,
      [outlet, total, hoursAgo],
    );
  await sell(north.id, 300, 2);
  await sell(north.id, 100, 100);
  await sell(south.id, 50, 1);
  // What goes back before a bill is closed, or of its tip, was never in its sales.
  await back.sql(
    `with paid as (
      insert into payments (restaurant_id, order_id, method, amount, tip)
      select restaurant_id, id, 'cash', 80, 10 from orders where total = 50 returning *
    )
    insert into refunds (id, restaurant_id, order_id, payment_id, amount, tip, sales, net, tax, reason, method, returned_at)
    select gen_random_uuid(), restaurant_id, order_id, id, 45, 10, 5, 5, 0, 'Sold out', 'cash', now() - interval '1 minute' from paid`,
  );
  await back.sql("insert into orders (restaurant_id, status) values ($1, 'served')", [south.id]);
  const invoice = `insert into franchise_invoices (franchisor_id, franchisee_id, invoice_number, period_start, period_end,
    total_amount, status, due_date) values ($1, $2, $3, current_date, current_date, $4, $5, current_date - 3)`;
  await back.sql(invoice, [chain.hq.id, north.id, "A", 80, "issued"]);
  await back.sql(invoice, [chain.hq.id, north.id, "B", 20, "paid"]);

  const leader = await chain.hq.as("franchise_admin");
  const day = await kpis(leader, 1);
  // Of the 45 handed back only the 5 booked as sales count: 300 + 50 - 5 = 345. The served order
  // is open and adds nothing to the paid orders.
  expect(day.totals).toMatchObject({ paid_sales: 345, paid_orders: 2, open_orders: 1 });
  const week = await kpis(leader, 7);
  // Seven days also take in the older 100, so 345 becomes 445. Both invoices are past their due
  // date, but the paid one counts as collected, not as overdue.
  expect(week.totals).toMatchObject({
    paid_sales: 445,
    outlet_count: 2,
    open_receivables: 80,
    overdue_invoices: 1,
    collected_fees: 20,
  });
  expect(week.outlets[0]).toMatchObject({ outlet_id: north.id, paid_sales: 400, avg_ticket: 200 });

  const { data: sales } = await leader.rpc("chain_sales", { p_hq_id: chain.hq.id }).throwOnError();
  expect(sales).toEqual(
    expect.arrayContaining([expect.objectContaining({ restaurant_id: south.id, total: 45 })]),
  );

  // An outlet sees of itself what its head office sees of it, and nothing of the others.
  await back.sql(
    `insert into feedback (restaurant_id, order_id, rating)
     select restaurant_id, id, case when total > 200 then 5 else 2 end from orders
     where restaurant_id = $1 and total in (100, 300)`,
    [north.id],
  );
  const guestsFor = async (who: Person, p_hq_id: string) =>
    (await who.rpc("chain_guests", { p_hq_id }).throwOnError()).data;
  const manager = await north.as("franchisee_owner");
  const own = await guestsFor(manager, north.id);
  // The order of 300 was rated 5 and the one of 100 was rated 2, hence 3.5.
  expect(own).toMatchObject([{ restaurant_id: north.id, reviews: 2, rating: 3.5 }]);
  expect(await guestsFor(leader, chain.hq.id)).toContainEqual(own[0]);
  expect(await guestsFor(manager, south.id)).toEqual([]);
  expect(await guestsFor(manager, chain.hq.id)).toEqual([]);

  // Nobody here knows what another currency is worth.
  await back.sql("update restaurants set currency = 'USD' where id = $1", [north.id]);
  const mixed = await kpis(leader, 7);
  // North's 400 leaves the totals once its currency differs, and south's 50 - 5 = 45 remains.
  // North's own row keeps its figure, marked USD.
  expect(mixed.totals).toMatchObject({ paid_sales: 45, paid_orders: 1 });
  expect(mixed.outlets[0]).toMatchObject({ currency: "USD", paid_sales: 400 });

  const outsider = await kpis(await north.as("franchisee_owner"), 30);
  expect(outsider.outlets).toEqual([]);
});
