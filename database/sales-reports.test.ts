/*
 * Checks the database's sales reports against orders whose figures can be worked out by hand: two
 * Curry at 105 make 210, two Tea at 21 make 42. The tests share one back end and one restaurant,
 * and what one of them sells stays there for the next, so they depend on their order and sell on
 * different dates. A test sells at chosen moments, asks for the reports through a signed-in client
 * and compares the answers. Direct SQL arranges the rest, such as orders closed in the past or
 * kept sums that were tampered with.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let curry: string;
let tea: string;
beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  curry = await place.dish("Curry", 105);
  tea = await place.dish("Tea", 21);
});
afterAll(() => back.close());

/** A bill that was paid at this moment. */
async function sell(closed: string, dish = curry, channel = "dine_in") {
  // No total is given, since the database works it out from the items. Item, closing and payment
  // must therefore follow in this order: the payment copies total and closed_at from the order's
  // row.
  const order = await place.insert("orders", { channel, opened_at: closed });
  await place.insert("order_items", { order_id: order, menu_item_id: dish, qty: 2 });
  await back.sql("update orders set status = 'paid', closed_at = $1 where id = $2", [
    closed,
    order,
  ]);
  await back.sql(
    `insert into payments (restaurant_id, order_id, method, amount, created_at)
    select restaurant_id, id, 'cash', total, closed_at from orders where id = $1`,
    [order],
  );
  return order;
}

/**
 * Without p_to the range is a single day, as both ends belong to it. It is a function because
 * place is set only once beforeAll has run.
 */
const range = (p_from: string, p_to = p_from) => ({ p_restaurant: place.id, p_from, p_to });

async function allReports(dates: ReturnType<typeof range>, p_channel?: string) {
  const client = await place.as("manager");
  const names = ["sales_daily", "sales_hourly", "kitchen_hourly", "top_items", "sold_dishes"];
  const answers = await Promise.all(
    names.map((name) => client.rpc(`report_${name}`, { ...dates, p_channel }).throwOnError()),
  );
  // Promise.all keeps the order of names, so an answer's index finds its report. Here place is
  // that index and hides the restaurant.
  return Object.fromEntries(answers.map(({ data }, place) => [names[place], data]));
}

test("business days begin in the restaurant's own time, and all reports agree on them", async () => {
  // Kolkata is 5:30 ahead of UTC; the day starts at 04:00.
  await sell("2026-05-01T22:29Z");
  // This is 04:00 on May 2 in Kolkata, the first moment of the next business day. The sale a
  // minute earlier, at 03:59, still belongs to May 1 and shows up there under hour 3.
  await sell("2026-05-01T22:30Z");
  await sell("2026-05-01T12:00Z");
  // Two orders of 2 × 105 make 420. The price includes 5% tax, so 420 / 1.05 leaves 400 net and 20
  // tax.
  expect(await allReports(range("2026-05-01"))).toEqual({
    sales_daily: [
      {
        business_date: "2026-05-01",
        orders: 2,
        gross: 420,
        net: 400,
        tax: 20,
        discounts: 0,
        tips: 0,
        fees: 0,
      },
    ],
    sales_hourly: [
      { hour: 3, orders: 1, gross: 210 },
      { hour: 17, orders: 1, gross: 210 },
    ],
    kitchen_hourly: [
      { hour: 3, portions: 2 },
      { hour: 17, portions: 2 },
    ],
    top_items: [{ name: "Curry", qty: 4, revenue: 420 }],
    sold_dishes: [{ menu_item_id: curry, name: "Curry", qty: 4 }],
  });
  const client = await place.as("manager");
  const { data } = await client.rpc("report_payments_by_method", range("2026-05-01"));
  expect(data).toEqual([{ method: "cash", payments: 2, amount: 420, tips: 0 }]);
  // toMatchObject compares the lengths of arrays too, so the widest range must give exactly two
  // days, with the 22:30Z sale alone on the second.
  expect(await allReports(range("0001-01-01", "9999-12-31"))).toMatchObject({
    sales_daily: [{ orders: 2 }, { business_date: "2026-05-02", orders: 1 }],
  });
  // An accountant may read reports, and no single payment.
  await back.sql(
    "update memberships set extra_perms = '{reports}' where restaurant_id = $1 and role = 'kitchen'",
    [place.id],
  );
  const accountant = await place.as("kitchen");
  expect((await accountant.rpc("report_payments_by_method", range("2026-05-01"))).data).toEqual(
    data,
  );
  // range still names the first restaurant, so this manager asks for figures of a place where he
  // has no membership and must get an empty list.
  const stranger = await (await sampleRestaurant(back, "Other")).as("manager");
  for (const report of ["report_sales_daily", "report_payments_by_method"] as const) {
    expect((await stranger.rpc(report, range("2026-05-01"))).data).toEqual([]);
  }
});

test("no column of a report is empty on a day that had something of everything", async () => {
  const full = await sell("2026-04-01T12:00Z");
  // The total grows by 30 because a fee of 40 is added and a discount of 10 taken off; the tip
  // stays outside it.
  await back.sql(
    `update orders set delivery_fee = 40, total = total + 30, discount_total = 10, tip_total = 5 where id = $1`,
    [full],
  );
  await back.sql(
    `update order_items set sent_at = '2026-04-01T11:00Z', ready_at = '2026-04-01T11:10Z', status = 'served' where order_id = $1`,
    [full],
  );
  const reports = Object.entries(await allReports(range("2026-04-01"))) as [string, object[]][];
  for (const [report, rows] of reports) {
    const columns = rows.flatMap((row) => Object.entries(row));
    // Zero, null and an empty string all count as unfilled, so a sale in hour 0 would fail here as
    // well.
    const filled = columns.filter(([, value]) => value);
    const names = (some: typeof columns) => new Set(some.map(([name]) => name));
    // One filled row is enough for a column to pass. The report's name is shown when the
    // comparison fails.
    expect(names(filled), report).toEqual(names(columns));
  }
});

test("each channel has figures of its own; partners count as delivery", async () => {
  for (const channel of ["delivery", "swiggy", "magicpin", "takeaway", "direct_online"]) {
    await sell("2026-06-01T12:00Z", tea, channel);
  }
  const day = range("2026-06-01");
  // swiggy and magicpin join delivery, which makes 3 orders, 6 portions and 3 × 42 = 126. The
  // direct_online order is in neither of the other two figures, so they add up to 4 and not to 5.
  for (const [channel, orders] of Object.entries({ all: 5, delivery: 3, takeaway: 1 })) {
    const reports = await allReports(day, channel);
    expect(reports, channel).toMatchObject({
      sales_daily: [{ orders, gross: orders * 42 }],
      top_items: [{ qty: orders * 2, revenue: orders * 42 }],
      sold_dishes: [{ qty: orders * 2 }],
    });
  }
  expect(await allReports(day, "dine_in")).toMatchObject({ sales_daily: [], top_items: [] });
});

test("days that are kept added up say the same as their orders, also after a correction", async () => {
  const everything = range("2026-01-01", "2026-12-31");
  const late = await sell("2026-05-03T12:00Z", tea);
  // Taken before this test calls keep_sales_days, as the measure for the same question afterwards.
  const summed = await allReports(everything);
  // A month at a time, until the first day is reached.
  const [{ months } = { months: 0 }] = await back.sql<{ months: number }>(
    "select (current_date - min(closed_at)::date) / 31 + 1 as months from orders",
  );
  // The division is between whole numbers: if the first order closed 70 days ago, 70 / 31 + 1
  // gives 3 passes.
  for (let month = 0; month < months; month++) {
    await back.sql("select keep_sales_days($1)", [place.id]);
  }
  expect(await allReports(everything)).toEqual(summed);

  // Changed behind the triggers: it shows whether the kept sums are read at all.
  await back.sql("update sales_days set hours = '[]' where business_date = '2026-05-01'");
  expect((await allReports(range("2026-05-01"))).sales_daily).toEqual([]);
  // With a start at 03:00 the sale of 03:59 moves to May 2 and leaves one order on May 1. That a
  // figure comes back at all shows that the emptied row isn't used for another start of day.
  await back.sql("update restaurants set business_day_start = '03:00' where id = $1", [place.id]);
  expect(await allReports(range("2026-05-01"))).toMatchObject({ sales_daily: [{ orders: 1 }] });
  await back.sql("update restaurants set business_day_start = '04:00' where id = $1", [place.id]);

  // This tea was the only sale of May 3, so the whole day has to vanish from the report, although
  // the sums were made before.
  await back.sql("update orders set status = 'cancelled' where id = $1", [late]);
  expect((await allReports(range("2026-05-03"))).sales_daily).toEqual([]);
});

test("the first order of a day doesn't wait for the sums of the days before, which follow at once", async () => {
  const kept = () =>
    back.sql("select business_date from sales_days where restaurant_id = $1", [place.id]);
  await back.sql("delete from sales_days");
  // The day ends now, so the order inserted next is the first of a new one.
  await back.sql("update restaurant_counters set day_ends_at = now()");
  await place.insert("orders", {});
  expect(await kept()).toEqual([]);
  const add = async () => {
    // Without a row the answer is undefined, which ends the loop below just as false does.
    const [{ is_more } = {}] = await back.sql("select keep_due_days($1) as is_more", [place.id]);
    return is_more;
  };
  // The condition does all the work: it calls keep_due_days until that says no more days are
  // waiting.
  while (await add());
  const days = (await kept()).length;
  expect(days).toBeGreaterThan(0);
  expect(await add()).toBe(false);
  expect(await kept()).toHaveLength(days);
});

test("the drawer's report and the sales report agree to the cent", async () => {
  const manager = await place.as("manager");
  const dish = await place.dish("Odd price", 33.33);
  // What the tests above have sold was counted on its days.
  await back.sql("update orders set count_no = 0");
  await back.sql("update payments set count_no = 0");
  await manager.rpc("open_cash_session", { p_restaurant: place.id, p_float: 0 }).throwOnError();
  for (const qty of [1, 2, 3]) {
    const order = await place.insert("orders", {});
    await place.insert("order_items", { order_id: order, menu_item_id: dish, qty });
    // The amount is rounded because a floating-point product can miss the cent. The three payments
    // are 33.33, 66.66 and 99.99, together 199.98.
    const payment = {
      p_order: order,
      p_method: "cash",
      p_amount: Number((33.33 * qty).toFixed(2)),
    };
    await manager.rpc("pay_order", payment).throwOnError();
  }
  const [session] = await back.sql<{ id: string }>("select id from cash_sessions");
  const { data: drawer } = await manager
    .rpc("cash_session_report", { p_session: session?.id })
    .throwOnError();
  // The restaurant's own date is needed, which can differ from the calendar's: its day starts at
  // 04:00 in Kolkata.
  const [{ today } = { today: "" }] = await back.sql<{ today: string }>(
    "select restaurant_today($1)::text as today",
    [place.id],
  );
  const { sales_daily } = await allReports(range(today));
  // The drawer's figures carry no business_date. Their fees must be 0 whatever the sales report
  // says, and the other fields must be equal one by one.
  const { business_date: _, ...sales } = sales_daily[0];
  expect(drawer.sales).toEqual({ ...sales, fees: 0 });
  expect(sales.gross).toBe(199.98);
});
