import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { expectedTotals, seededRandom } from "./expected-totals";
import { statementsOf } from "./statements";

const TILLS = 24;
const STEPS = 250;

// The embedded database knows one person at a time: this needs a server.
describe.skipIf(!process.env.TEST_DATABASE_URL)("many tills at once", () => {
  let back: TestBackend;
  let as: ReturnType<typeof statementsOf>;
  let restaurant: string;
  const staff = { role: "authenticated" as const, sub: "" };
  let tables: string[];
  let dishes: string[];

  beforeAll(async () => {
    back = await openTestBackend();
    as = statementsOf(back);
    const [made] = await back.sql<{ id: string; user_id: string }>(
      `with client as (insert into clients (name) values ('Busy') returning id),
        place as (insert into restaurants (client_id, name, settings)
          select id, 'Busy', '{"payments": {"upi": {"vpa": "busy@bank"}}}' from client returning id),
        person as (insert into auth.users (email) values ('manager@test.local') returning id),
        member as (insert into memberships (user_id, restaurant_id, role)
          select person.id, place.id, 'manager' from person, place)
      select place.id, person.id as user_id from place, person`,
    );
    restaurant = made?.id as string;
    staff.sub = made?.user_id as string;
    const rows = await back.sql<{ id: string }>(
      `with plan as (insert into floor_plans (restaurant_id, name) values ($1, 'Main') returning id)
      insert into dining_tables (restaurant_id, floor_plan_id, label, qr_token)
      select $1, plan.id, 'T' || n, 'token' || n from plan, generate_series(1, 8) n returning id`,
      [restaurant],
    );
    tables = rows.map((row) => row.id);
    const menu = await back.sql<{ id: string }>(
      `insert into menu_items (restaurant_id, name, price, stock_qty)
      select $1, 'Dish ' || n, n * 33.33, case when n <= 3 then 10 ^ n end from generate_series(1, 8) n returning id`,
      [restaurant],
    );
    dishes = menu.map((row) => row.id);
    await back.sql(
      "insert into kitchen_stations (restaurant_id, name, code) values ($1, 'Grill', 'grill')",
      [restaurant],
    );
  });
  afterAll(() => back?.close());

  test("guests who order together at a free table share one bill", async () => {
    const [line] = [{ menu_item_id: dishes[7], qty: 1 }];
    for (const token of ["token1", "token2", "token3"]) {
      const placed = await Promise.all(
        Array.from({ length: 8 }, () =>
          as({ role: "anon" }, "select qr_place_order($1, $2) ->> 'order_no' as no", [
            token,
            JSON.stringify([line]),
          ]),
        ),
      );
      expect(new Set(placed).size).toBe(1);
    }
    const [sum] = await back.sql("select sum(total)::float as total from orders");
    expect(sum).toEqual({ total: 24 * 266.64 });
  });

  test("of all who seat a free table at once, one does", async () => {
    const taken = await Promise.allSettled(
      Array.from({ length: 10 }, () =>
        as(staff, "insert into orders (restaurant_id, table_id) values ($1, $2)", [
          restaurant,
          tables[3],
        ]),
      ),
    );
    expect(taken.filter(({ status }) => status === "fulfilled")).toHaveLength(1);
  });

  test("a double tap sends a round, and counts its stock, once", async () => {
    const order = await as(staff, "insert into orders (restaurant_id) values ($1) returning id", [
      restaurant,
    ]);
    await as(
      staff,
      "insert into order_items (restaurant_id, order_id, menu_item_id, qty) values ($1, $2, $3, 5)",
      [restaurant, order, dishes[2]],
    );
    const before = await back.sql("select stock_qty::int as n from menu_items where id = $1", [
      dishes[2],
    ]);
    const sent = await Promise.all(
      Array.from({ length: 10 }, () => as(staff, "select send_to_kitchen($1) as n", [order])),
    );
    expect(sent.map(Number).sort()).toEqual([0, 0, 0, 0, 0, 0, 0, 0, 0, 1]);
    const after = await back.sql("select stock_qty::int as n from menu_items where id = $1", [
      dishes[2],
    ]);
    expect(Number(before[0]?.n) - Number(after[0]?.n)).toBe(5);
  });

  test("what arrives twice at the same moment is done once, and answered twice", async () => {
    await as(staff, "select open_cash_session($1, 100)", [restaurant]);
    for (const [person, request] of [
      [staff, `select add_cash_movement('${restaurant}', 'pay_in', 50, null, 'one request')`],
      [{ role: "anon" }, "select qr_call_waiter('token8') ->> 'call_id'"],
    ] as const) {
      const answers = await Promise.all(Array.from({ length: 10 }, () => as(person, request)));
      expect(new Set(answers).size).toBe(1);
    }
  });

  test("thousands of mixed actions lose nothing and never lock each other out", async () => {
    const refusals = new Map<string, number>();
    const faults: string[] = [];
    const id = async (text: string, params: unknown[] = []) =>
      (await back.sql<{ id: string }>(`${text} order by random() limit 1`, params))[0]?.id;
    // All crowd around the few newest orders.
    const openOrder = () =>
      id(`select id from (select id from orders where status not in ('paid', 'cancelled')
        order by order_no desc limit 6) newest`);
    const line = (status: string) => id("select id from order_items where status = $1", [status]);

    const actions: ((random: ReturnType<typeof seededRandom>) => Promise<unknown>)[] = [
      (random) =>
        as(staff, "insert into orders (restaurant_id, table_id) values ($1, $2)", [
          restaurant,
          random.chance(0.7) ? random.pick(tables) : null,
        ]),
      // A large party takes several tables, named in any order.
      (random) =>
        as(staff, "insert into orders (restaurant_id, table_id) select $1, unnest($2::uuid[])", [
          restaurant,
          [random.pick(tables), random.pick(tables), random.pick(tables)],
        ]),
      ...Array.from(
        { length: 5 },
        () => async (random: ReturnType<typeof seededRandom>) =>
          as(
            staff,
            "insert into order_items (restaurant_id, order_id, menu_item_id, qty) select $1, $2, unnest($3::uuid[]), $4",
            [
              restaurant,
              await openOrder(),
              random.chance(0.5)
                ? [random.pick(dishes)]
                : [random.pick(dishes), random.pick(dishes)],
              random.number(1, 4),
            ],
          ),
      ),
      async (random) =>
        as(staff, "update order_items set qty = $1 where id = $2", [
          random.number(1, 5),
          await line("draft"),
        ]),
      async () => as(staff, "delete from order_items where id = $1", [await line("draft")]),
      async () => as(staff, "select send_to_kitchen($1)", [await openOrder()]),
      async () => as(staff, "select send_to_kitchen($1)", [await openOrder()]),
      async () => as(staff, "select set_order_items_status($1, 'ready')", [await openOrder()]),
      async () => as(staff, "select set_item_status($1, 'preparing')", [await line("new")]),
      async () => as(staff, "select set_item_status($1, 'served')", [await line("ready")]),
      async () => as(staff, "select void_item($1, 'Cold')", [await line("new")]),
      async (random) =>
        as(staff, "select apply_discount($1, $2, 'Regular')", [
          await openOrder(),
          random.number(0, 50),
        ]),
      async () => as(staff, "select request_bill($1)", [await openOrder()]),
      async () => {
        const order = await openOrder();
        const [bill] = await back.sql("select total from orders where id = $1", [order]);
        return as(staff, "select pay_order($1, 'cash', $2)", [order, bill?.total]);
      },
      async (random) =>
        as(staff, "select move_table($1, $2)", [await openOrder(), random.pick(tables)]),
      (random) =>
        as(staff, "select move_table_order($1, $2, 1)", [random.pick(tables), random.pick(tables)]),
      (random) =>
        as({ role: "anon" }, "select qr_place_order($1, $2)", [
          `token${random.number(4, 8)}`,
          JSON.stringify([
            { menu_item_id: random.pick(dishes) },
            { menu_item_id: random.pick(dishes) },
          ]),
        ]),
      // A guest pays by code while the cashier takes cash: whoever confirms, the money counts once.
      async (random) =>
        as(staff, "select pos_initiate_upi_payment($1, $2)", [
          await openOrder(),
          random.number(1, 300),
        ]),
      async () => {
        const code = await id("select id from payment_transactions where status = 'pending'");
        await Promise.all([
          as(staff, "select pos_confirm_payment_transaction($1)", [code]),
          as(staff, "select pos_confirm_payment_transaction($1)", [code]),
          as(staff, "select regenerate_payment_qr_session($1)", [code]),
        ]);
      },
      // The day ends in the middle of it all.
      async () => as(staff, "select open_cash_session($1, 100)", [restaurant]),
      async () =>
        as(staff, "select close_cash_session($1, 100)", [
          await id("select id from cash_sessions where status = 'open'"),
        ]),
      async (random) =>
        as(staff, "select set_menu_item_availability($1, true)", [random.pick(dishes.slice(3))]),
      async () => as(staff, "select close_zero_balance_order($1)", [await openOrder()]),
      // A station changes its code in the middle of the evening: its dishes and open lines follow.
      async (random) =>
        as(staff, "update menu_items set station = 'grill' where id = $1", [random.pick(dishes)]),
      async () =>
        as(
          staff,
          "update kitchen_stations set code = case code when 'grill' then 'tandoor' else 'grill' end",
        ),
      async (random) =>
        as(staff, "select arrange_dishes($1)", [
          [...dishes].sort(() => (random.chance(0.5) ? 1 : -1)),
        ]),
      async (random) =>
        as(staff, "select save_dish($1, $2, false, $3)", [
          restaurant,
          random.pick(dishes),
          JSON.stringify({ description: String(random.number(1, 9)) }),
        ]),
      async () => as(staff, "select repeat_round($1)", [await openOrder()]),
      async (random) =>
        as(staff, "select fire_course($1, $2)", [await openOrder(), random.number(1, 2)]),
      async () => as(staff, "select hold_order($1, true)", [await openOrder()]),
      async (random) =>
        as({ role: "anon" }, "select qr_request_bill($1)", [`token${random.number(4, 8)}`]),
      async () =>
        as(staff, "update orders set status = 'cancelled' where id = $1", [await openOrder()]),
      async () => {
        await back.sql(
          "update orders set opened_at = opened_at - interval '1 hour' where id = $1",
          [await openOrder()],
        );
        return as(staff, "select cleanup_empty_orders($1)", [restaurant]);
      },
      (random) =>
        as(staff, "update dining_tables set status = 'free' where id = $1", [random.pick(tables)]),
    ];

    await Promise.all(
      Array.from({ length: TILLS }, async (_, till) => {
        const random = seededRandom(till + 1);
        for (let step = 0; step < STEPS; step++) {
          try {
            await random.pick(actions)(random);
          } catch (error) {
            const { code = "", message } = error as { code?: string; message: string };
            // These are sentences for the person at the till.
            if (["P0001", "P0002", "42501", "PT409"].includes(code)) {
              refusals.set(message, (refusals.get(message) ?? 0) + 1);
            } else faults.push(`${code} ${message}`);
          }
        }
      }),
    );
    if (process.env.DEBUG) console.log(refusals);
    expect(faults).toEqual([]);

    const [numbers] = await back.sql(
      `select count(*)::int as orders, max(order_no)::int as last, count(distinct order_no)::int as different,
        (select last_order_no::int from restaurant_counters) as counter from orders`,
    );
    const { orders } = numbers as { orders: number };
    expect(numbers).toEqual({ orders, last: orders, different: orders, counter: orders });

    const bills = await back.sql<{ order_no: string; lines: unknown[] } & Record<string, unknown>>(
      `select order_no, (subtotal * 100)::int as subtotal, (tax_total * 100)::int as tax_total,
        (discount_total * 100)::int as discount_total, (total * 100)::int as total,
        (select coalesce(jsonb_agg(jsonb_build_object('price', (unit_price * 100)::int, 'qty', qty,
          'rate', (tax_rate * 100)::int, 'isVoid', status = 'void')), '[]') from order_items where order_id = o.id) as lines
      from orders o`,
    );
    for (const { order_no, lines, ...totals } of bills) {
      expect(totals, `order ${order_no}`).toEqual(
        expectedTotals(lines as never, true, Number(totals.discount_total)),
      );
    }

    // Each dish was counted down by exactly what its lines took, and is on sale while some are left. The third never runs
    // out: its lines took all that was ordered and not taken back.
    const stock = await back.sql(
      `select (stock_qty + sum(p.taken))::int as portions, m.available = (stock_qty > 0) as is_right,
        count(*) filter (where p.taken > i.qty
          or (m.name = 'Dish 3' and i.status <> 'void' and p.taken is distinct from i.qty))::int as wrong
      from menu_items m join order_items i on i.menu_item_id = m.id and i.sent_at is not null
      left join line_portions p on p.order_item_id = i.id
      where stock_qty is not null group by m.id order by m.name`,
    );
    if (process.env.DEBUG) console.log(await back.sql("select name, stock_qty from menu_items"));
    expect(stock).toEqual(
      [10, 100, 1000].map((portions) => ({ portions, is_right: true, wrong: 0 })),
    );
    // Every code that was confirmed brought its money once, and each bill and cash payment until the last
    // count is in one report.
    const [money] = await back.sql<Record<string, number>>(
      `select (select count(*)::int from payment_transactions where status = 'confirmed') as confirmed,
        (select count(*)::int from payments where method = 'upi') as received,
        (select coalesce(sum(amount), 0)::float from payments
          where method = 'cash' and created_at < (select max(closed_at) from cash_sessions)) as cash,
        (select coalesce(sum((z_report #>> '{cash,sales}')::numeric), 0)::float from cash_sessions) as reported,
        (select count(*)::int from orders
          where status = 'paid' and closed_at < (select max(closed_at) from cash_sessions)) as closed,
        (select coalesce(sum((z_report #>> '{sales,orders}')::int), 0)::int from cash_sessions) as counted`,
    );
    expect(money?.received).toBe(money?.confirmed);
    expect(money?.reported).toBe(money?.cash);
    expect(money?.counted).toBe(money?.closed);
    // No dish slipped onto a bill after its guests had paid.
    const unpaid = await back.sql(
      `select order_no from orders o where status = 'paid' and total > 0.001 + (
        select coalesce(sum(amount), 0) from payments where order_id = o.id)`,
    );
    expect(unpaid).toEqual([]);
    // And none was paid for that the kitchen never saw.
    const unsent = await back.sql(
      `select order_no from orders o join order_items i on i.order_id = o.id and i.status = 'draft'
      where o.status = 'paid'`,
    );
    expect(unsent).toEqual([]);
  }, 300_000);
});
