/*
 * Fills a test database with a year of paid orders and times the daily totals and the reports on
 * it. The rows are written in bulk by SQL, then the missing days are added up until the year is
 * covered, and only then are the reports run, so that they meet the state of a house in daily use.
 * Each timing becomes a row of the table printed at the end.
 */
import { openTestBackend } from "../backend/testing";
import { sampleRestaurant } from "../database/sample-restaurant";

/**
 * Over 365 days this makes 182,500 orders, spaced evenly through each day.
 */
const ORDERS_A_DAY = 500;
/**
 * Lines of an order lie 31 dishes apart, so order 1 has dishes 8, 39 and 70. The orders' fixed
 * total of 315 fits three lines of 105; change them together.
 */
const LINES = 3;

/** A year of a busy house: how long does the owner wait for a report, and the first guest of a day for his order? */
export async function benchReports(): Promise<void> {
  const back = await openTestBackend();
  const place = await sampleRestaurant(back);
  // Binds the restaurant as `$1`, which each statement run through it has to use.
  const run = (sql: string) => back.sql(sql, [place.id]);
  await run(
    "insert into menu_items (restaurant_id, name, price) select $1, 'Dish ' || n, 100 + n from generate_series(1, 200) n",
  );
  // History is written behind the triggers: a year of tills takes a year.
  await back.database.exec(`
    set session_replication_role = replica;
    insert into orders (id, restaurant_id, order_no, channel, status, opened_at, closed_at, subtotal, tax_total, total)
    select gen_random_uuid(), r.id, n, (array['dine_in', 'takeaway', 'qr', 'swiggy'])[1 + n % 4], 'paid', paid - interval '1 hour', paid,
      300, 15, 315
    from restaurants r, generate_series(1, 365 * ${ORDERS_A_DAY}) n,
      lateral (select now() - interval '1 hour' - n * interval '1 day' / ${ORDERS_A_DAY} as paid) moment;
    insert into order_items (restaurant_id, order_id, menu_item_id, name, qty, unit_price, line_total, status, sent_at)
    select o.restaurant_id, o.id, m.id, m.name, 1, 105, 105, 'served', o.opened_at
    from orders o, generate_series(0, ${LINES - 1}) line
    join menu_items m on true
    where m.name = 'Dish ' || (1 + (o.order_no * 7 + line * 31) % 200);
    insert into payments (restaurant_id, order_id, method, amount, created_at)
    select restaurant_id, id, (array['upi', 'card', 'cash'])[1 + order_no % 3], total, closed_at from orders;
    set session_replication_role = origin;
    analyze;`);

  const rows: Record<string, unknown>[] = [];
  // A task that fails adds no row: its error goes on to the caller and ends the run.
  const measure = async (work: string, task: () => PromiseLike<unknown>) => {
    const start = performance.now();
    await task();
    rows.push({ work, ms: Math.round(performance.now() - start) });
  };
  await measure("add up 31 days that are missing", () => run("select keep_sales_days($1)"));
  // Eleven more calls after the measured one. Twelve times 31 days are 372, enough for the whole
  // year.
  for (let month = 1; month < 12; month++) await run("select keep_sales_days($1)");

  // Leaves a gap of one day, so the next measurement has a single finished day to add up.
  await run(
    "delete from sales_days where restaurant_id = $1 and business_date = restaurant_today($1) - 2",
  );
  await measure("open a business day", () => run("select keep_sales_days($1)"));
  const manager = await place.as("manager");
  // The day is asked of the database, as the restaurant's date can differ from this machine's.
  const [{ today } = { today: "" }] = await back.sql<{ today: string }>(
    "select restaurant_today($1)::text as today",
    [place.id],
  );
  for (const days of [1, 7, 30, 365]) {
    // Both ends count, hence one day less: 7 days up to 10 May start on 4 May. A bare date is
    // parsed as UTC and written as UTC, so no time zone shifts it.
    const from = new Date(Date.parse(today) - (days - 1) * 86_400_000).toISOString().slice(0, 10);
    const range = { p_restaurant: place.id, p_from: from, p_to: today };
    await measure(`the reports of ${days} days, at once`, () =>
      Promise.all([
        manager.rpc("report_sales_daily", range).throwOnError(),
        manager.rpc("report_sales_hourly", range).throwOnError(),
        manager.rpc("report_kitchen_hourly", range).throwOnError(),
        manager.rpc("report_payments_by_method", range).throwOnError(),
        manager.rpc("report_top_items", { ...range, p_limit: 12 }).throwOnError(),
        manager.rpc("report_sold_dishes", range).throwOnError(),
      ]),
    );
  }
  console.log(`A year of ${ORDERS_A_DAY} orders a day`);
  console.table(rows);
  await back.close();
}
