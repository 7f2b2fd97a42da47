/*
 * Measures how many restaurant services a second a database carries and how long the steps take.
 * benchService creates one restaurant, copies its tables into a second schema and plays two lists
 * of steps, one through the real functions and one in bare SQL. In run, several tills draw
 * services from one shared counter; a service takes a fresh Till through the steps in order, and
 * the first step stores the order's id that later ones need. Finally the real tables are filled
 * with old orders and the real way is measured again.
 */
import { openTestBackend, type TestBackend } from "../backend/testing";
import { statementsOf } from "../database/statements";

// One for each service: the bills of one evening at one table are looked through when it is cleaned.
const TABLES = 1500;
const DISHES = 60;
const LINES = 4;

type Step = [name: string, work: (till: Till) => Promise<unknown>];
type Till = { table: string; order: string; dishes: string[]; total: number };
type Place = {
  restaurant: string;
  tables: string[];
  dishes: string[];
  waiter: string;
  session: string;
};

/**
 * A whole service, from opening the order until its table is clean, by several tills of one restaurant while a screen follows:
 * through the real functions, and as the same writes in plain SQL on tables without rules or triggers.
 */
export async function benchService(services = 1500): Promise<void> {
  const db = await openTestBackend();
  try {
    // The restaurant comes first because copyTables copies its dining tables and dishes with their
    // ids, which lets both ways work with the same Place.
    const place = await openRestaurant(db);
    await copyTables(db);
    const ways = { service: ours(db, place), "plain SQL": plain(db, place) };
    // A first pass with its result thrown away, so that the costs of first use do not count in the
    // measured runs.
    for (const steps of Object.values(ways)) await run(place, steps, 4, 200);

    for (const tills of [1, 8, 32]) {
      for (const [way, steps] of Object.entries(ways)) {
        report(`${way}, ${tills} till(s)`, await run(place, steps, tills, services));
      }
    }
    // Nothing is deleted between runs, so by default 200 + 3 * 1500 = 4700 orders already stand in
    // the real tables here. The last run repeats this one after fill, and the difference shows
    // what large tables cost.
    report("one till, few orders", await run(place, ways.service, 1, 500));
    await fill(db, place, 200_000);
    report("one till, 200,000 orders more", await run(place, ways.service, 1, 500));
  } finally {
    await db.close();
  }
}

async function run({ tables, dishes }: Place, steps: Step[], tills: number, services: number) {
  const times = new Map<string, number[]>(steps.map(([name]) => [name, []]));
  const start = performance.now();
  let next = 0;
  await Promise.all(
    Array.from({ length: tills }, async () => {
      while (next < services) {
        // No await stands between the check and the increment, so two tills cannot take the same
        // number.
        const number = next++;
        const first = number * LINES;
        // Service 0 takes dishes 0 to 3, service 1 takes 4 to 7, and service 15 starts again at 0.
        // With 32 tills, services that share dishes can therefore run at once.
        const chosen = Array.from({ length: LINES }, (_, n) => dishes[(first + n) % DISHES] ?? "");
        const till = { table: tables[number % TABLES] ?? "", order: "", dishes: chosen, total: 0 };
        for (const [name, work] of steps) {
          const before = performance.now();
          await work(till);
          times.get(name)?.push(performance.now() - before);
        }
      }
    }),
  );
  return { perSecond: (services * 1000) / (performance.now() - start), times };
}

function report(title: string, { perSecond, times }: Awaited<ReturnType<typeof run>>) {
  // Sorts the list in place. With an even count it takes the upper of the two middle values, index
  // 2 of 4, and an empty list gives 0.
  const middle = (list: number[]) => list.sort((a, b) => a - b)[Math.floor(list.length / 2)] ?? 0;
  const steps = [...times].map(([name, list]) => `${name} ${middle(list).toFixed(2)}`);
  console.log(
    `${title.padEnd(32)}${perSecond.toFixed(0).padStart(5)} services/s   ms: ${steps.join(", ")}`,
  );
}

function ours(db: TestBackend, { restaurant, waiter, session }: Place): Step[] {
  const as = statementsOf(db);
  const person = { role: "authenticated" as const, sub: waiter, session_id: session };
  // Reads till.order when the step runs, not when the list is built, because the id exists only
  // after the first step.
  const call = (sql: string) => (till: Till) => as(person, sql, [till.order]);
  return [
    [
      "open",
      async (till) => {
        till.order = `${await as(
          person,
          "insert into orders (restaurant_id, table_id) values ($1, $2) returning id",
          [restaurant, till.table],
        )}`;
      },
    ],
    [
      "4 lines",
      async (till) => {
        for (const dish of till.dishes) {
          await as(
            person,
            "insert into order_items (restaurant_id, order_id, menu_item_id, qty) values ($1, $2, $3, 2)",
            [restaurant, till.order, dish],
          );
        }
      },
    ],
    ["send", call("select send_to_kitchen($1)")],
    ["preparing", call("select set_order_items_status($1, 'preparing')")],
    ["ready", call("select set_order_items_status($1, 'ready')")],
    ["served", call("select set_order_items_status($1, 'served')")],
    ["pay", call("select pay_order(id, 'card', total) from orders where id = $1")],
    [
      "clean",
      ({ table }) => as(person, "update dining_tables set status = 'free' where id = $1", [table]),
    ],
  ];
}

function plain(db: TestBackend, { restaurant, waiter }: Place): Step[] {
  const as = statementsOf(db);
  // The owner of the database, whom no row rule concerns.
  const owner = { role: "none" as const };
  // The last condition spares a write where the table already has the status: after send it is
  // food_pending, so preparing and ready leave it alone and served changes it. Both statuses
  // become part of the SQL text, so they must stay constants of this code.
  const move = (status: string, table: string) => (till: Till) =>
    as(
      owner,
      `with lines as (update plain.order_items set status = '${status}' where order_id = $1),
        bill as (update plain.orders set status = '${status}', updated_at = now() where id = $1)
      update plain.dining_tables set status = '${table}' where id = $2 and status <> '${table}'`,
      [till.order, till.table],
    );
  // Names and order match those in ours, so the printed times can be compared step by step.
  // PostgreSQL completes the writes in the with clauses even where nothing reads them, and a
  // statement's writes succeed or fail together.
  return [
    [
      "open",
      async (till) => {
        // The update hands the raised number to the insert. It also locks the counter's row, so
        // tills that open orders at the same moment wait for one another here. Without a counter
        // row nothing would be inserted.
        till.order = `${await as(
          owner,
          `with counter as (update plain.restaurant_counters set last_order_no = last_order_no + 1
              where restaurant_id = $1 returning last_order_no),
            taken as (update plain.dining_tables set status = 'occupied' where id = $2)
          insert into plain.orders (restaurant_id, table_id, order_no, opened_by)
          select $1, $2, last_order_no, $3 from counter returning id`,
          [restaurant, till.table, waiter],
        )}`;
      },
    ],
    [
      "4 lines",
      async (till) => {
        // Two dishes at 105 make 210, split into 200 net and 10 tax. Each statement adds these to
        // the order, so four lines bring its total to the 840 that pay records; another value of
        // LINES would need another amount there.
        for (const dish of till.dishes) {
          await as(
            owner,
            `with line as (
              insert into plain.order_items (restaurant_id, order_id, menu_item_id, name, unit_price, qty,
                line_net, line_tax, line_total)
              values ($1, $2, $3, 'Dish', 105, 2, 200, 10, 210))
            update plain.orders set subtotal = subtotal + 200, tax_total = tax_total + 10, total = total + 210,
              updated_at = now() where id = $2`,
            [restaurant, till.order, dish],
          );
        }
      },
    ],
    [
      "send",
      async (till) => {
        // A dish occurs once in a service, so taking 2 off its stock matches the line's quantity.
        // Dishes with a null stock are left alone.
        await as(
          owner,
          `with lines as (update plain.order_items set status = 'new', sent_at = now() where order_id = $1),
            bill as (update plain.orders set status = 'placed', updated_at = now() where id = $1),
            taken as (update plain.dining_tables set status = 'food_pending' where id = $2),
            stock as (update plain.menu_items set stock_qty = stock_qty - 2 where id = any ($3) and stock_qty is not null)
          insert into plain.audit_log (restaurant_id, user_id, action) values ($4, $5, 'order.send_to_kitchen')`,
          [till.order, till.table, till.dishes, restaurant, waiter],
        );
      },
    ],
    ["preparing", move("preparing", "food_pending")],
    ["ready", move("ready", "food_pending")],
    ["served", move("served", "served")],
    [
      "pay",
      (till) =>
        as(
          owner,
          `with money as (insert into plain.payments (restaurant_id, order_id, method, amount) values ($1, $2, 'card', 840)),
            bill as (update plain.orders set status = 'paid', closed_at = now() where id = $2),
            taken as (update plain.dining_tables set status = 'needs_cleaning' where id = $3)
          insert into plain.audit_log (restaurant_id, user_id, action) values ($1, $4, 'payment.create')`,
          [restaurant, till.order, till.table, waiter],
        ),
    ],
    [
      "clean",
      ({ table }) =>
        as(owner, "update plain.dining_tables set status = 'free' where id = $1", [table]),
    ],
  ];
}

async function openRestaurant(db: TestBackend): Promise<Place> {
  // The parts of one statement cannot see each other's new rows in the tables, so the ids travel
  // through returning. The case has no else: 54 of the 60 dishes get a null stock, and the other
  // six start so high that the runs do not use them up.
  const [made] = await db.sql<Place>(
    `with client as (insert into clients (name) values ('Busy') returning id),
      place as (insert into restaurants (client_id, name) select id, 'Busy' from client returning id),
      person as (insert into auth.users (email) values ('waiter@test.local') returning id),
      session as (insert into auth.sessions (id, user_id) select gen_random_uuid(), id from person returning id),
      member as (insert into memberships (user_id, restaurant_id, role)
        select person.id, place.id, 'waiter' from person, place),
      plan as (insert into floor_plans (restaurant_id, name) select id, 'Main' from place returning *),
      tables as (insert into dining_tables (restaurant_id, floor_plan_id, label)
        select restaurant_id, id, 'T' || n from plan, generate_series(1, ${TABLES}) n returning id),
      -- Every tenth dish is counted.
      dishes as (insert into menu_items (restaurant_id, name, price, stock_qty)
        select id, 'Dish ' || n, 105, case when n % 10 = 0 then 1e8 end
        from place, generate_series(1, ${DISHES}) n returning id)
    select place.id as restaurant, person.id as waiter, session.id as session, array(select id from tables) as tables,
      array(select id from dishes) as dishes from place, person, session`,
  );
  if (!made) throw new Error("The restaurant was not created");
  // What a screen that follows makes the database write down.
  await db.sql("select realtime.watch_published_tables()");
  await db.sql(
    "insert into realtime.audience values (gen_random_uuid(), pg_current_snapshot(), now() + interval '1 day', true)",
  );
  return made;
}

/** The same tables with the same indexes and checks, and nothing else that watches over them. */
async function copyTables(db: TestBackend) {
  await db.sql("create schema plain");
  // Copying with "including all" brings over defaults, indexes and checks, but no foreign keys,
  // triggers or row rules.
  for (const table of ["restaurant_counters", "menu_items", "audit_log"]) {
    await db.sql(`create table plain.${table} (like public.${table} including all)`);
  }
  // Ours ask a function of their own.
  const checked = {
    dining_tables: `check (status in ('free', 'occupied', 'food_pending', 'served', 'bill_requested', 'needs_cleaning')),
      add check (shape in ('round', 'square', 'rectangle')), add check (seats between 1 and 100),
      add check (w > 0 and h > 0)`,
    orders: `check (status in ('open', 'placed', 'preparing', 'ready', 'served', 'bill_requested', 'paid', 'cancelled')),
      add check (channel in ('dine_in', 'takeaway', 'qr', 'delivery', 'direct_online')), add check (guest_count > 0),
      add check (manual_discount >= 0), add check (coupon_discount >= 0), add check (loyalty_discount >= 0),
      add check (loyalty_points_used >= 0), add check (delivery_fee >= 0)`,
    order_items: `check (status in ('draft', 'new', 'preparing', 'ready', 'served', 'void')),
      add check (source in ('staff', 'qr', 'partner')), add check (qty > 0)`,
    payments: `check (method in ('cash', 'card', 'upi', 'magicpin')),
      add check (status in ('completed', 'failed', 'refunded')), add check (amount > 0), add check (tip >= 0)`,
  };
  // Excluding constraints leaves out the checks; primary keys and other indexes still come over.
  // The add below serves the first check of each text, and the further ones bring their own.
  for (const [table, checks] of Object.entries(checked)) {
    await db.sql(
      `create table plain.${table} (like public.${table} including all excluding constraints)`,
    );
    await db.sql(`alter table plain.${table} add ${checks}`);
  }
  await db.sql("insert into plain.restaurant_counters select id from restaurants");
  await db.sql("insert into plain.dining_tables select * from dining_tables");
  await db.sql("insert into plain.menu_items select * from menu_items");
}

/** Years of closed orders, past the triggers. */
async function fill(db: TestBackend, { restaurant, tables, dishes }: Place, orders: number) {
  const params = [restaurant, tables, dishes, orders];
  // Joining quiet silences the triggers before the first row is inserted, and its last argument,
  // true, ends that with the transaction. The statement gives number and total itself; 630 is six
  // lines at 105. SQL arrays start at 1, so with 1500 tables n = 1499 takes the last and n = 1500
  // the first. At 5 minutes apart, 200,000 orders reach back about 694 days.
  await db.sql(
    `with quiet as (select set_config('session_replication_role', 'replica', true)),
      counter as (select last_order_no as last from restaurant_counters where restaurant_id = $1),
      old as (
        insert into orders (restaurant_id, table_id, order_no, status, opened_at, closed_at, total)
        select $1, ($2::uuid[])[1 + n % cardinality($2::uuid[])], last + n, 'paid', now() - n * interval '5 minutes',
          now() - n * interval '5 minutes', 630
        from quiet, counter, generate_series(1, $4::int) n returning id)
    insert into order_items (restaurant_id, order_id, menu_item_id, name, qty, unit_price, line_total, status)
    select $1, old.id, ($3::uuid[])[1 + line], 'Dish', 1, 105, 105, 'served' from old, generate_series(1, 6) line`,
    params,
  );
  // The orders above took the numbers after last without moving the counter, so it must catch up
  // or numbers drawn from it would repeat.
  await db.sql("update restaurant_counters set last_order_no = last_order_no + $1", [orders]);
  await db.sql("analyze");
}
