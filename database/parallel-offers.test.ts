import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { expectedTotals, seededRandom } from "./expected-totals";
import { statementsOf } from "./statements";

const TILLS = 16;
const BILLS = 25;

/** What a point is worth, in cents, and how much of a bill points may pay, in percent. */
const [POINT, CAP] = [50, 40];
const COUPONS = [
  { code: "TENTH", kind: "percent", value: 12.5, scope: "unlimited", min: 0 },
  { code: "FIXED", kind: "fixed", value: 77.77, scope: "unlimited", min: 150 },
  { code: "FIRST", kind: "percent", value: 30, scope: "per_customer", min: 0 },
  { code: "SCARCE", kind: "fixed", value: 20, scope: "per_order", min: 0, max_uses: 9 },
];
type Coupon = (typeof COUPONS)[number];

// The embedded database knows one person at a time: this needs a server.
describe.skipIf(!process.env.TEST_DATABASE_URL)("offers at many tills at once", () => {
  let back: TestBackend;
  let as: ReturnType<typeof statementsOf>;
  const staff = { role: "authenticated" as const, sub: "" };
  const houses: { id: string; dishes: { id: string; price: number; rate: number }[] }[] = [];

  beforeAll(async () => {
    back = await openTestBackend();
    as = statementsOf(back);
    staff.sub = await back.userId("manager");
    for (const name of ["North", "South"]) {
      const [house] = await back.sql<{ id: string }>(
        `with client as (insert into clients (name) values ($1) returning id)
        insert into restaurants (client_id, name, price_includes_tax) select id, $1, $1 = 'North' from client returning id`,
        [name],
      );
      const id = house?.id as string;
      await back.sql(
        "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'manager')",
        [staff.sub, id],
      );
      const dishes = await back.sql<{ id: string; price: number; rate: number }>(
        `with rates as (insert into tax_rates (restaurant_id, name, rate) select $1, rate::text, rate
          from unnest(array[0, 5, 12.5, 18]) rate returning id, rate)
        insert into menu_items (restaurant_id, name, price, tax_rate_id)
        select $1, 'Dish ' || n, n * 17.35, (select id from rates order by rate offset n % 4 limit 1) from generate_series(1, 12) n
        returning id, (price * 100)::int as price, (select (rate * 100)::int from rates where rates.id = tax_rate_id) as rate`,
        [id],
      );
      // A third off on every third dish.
      await back.sql(
        `insert into happy_hours (restaurant_id, name, start_time, end_time, discount_value, applies_to, item_ids)
        values ($1, 'All day', '00:00', '23:59:59.999999', 33.33, 'items', $2)`,
        [id, `{${dishes.filter((_, n) => n % 3 === 0).map((dish) => dish.id)}}`],
      );
      for (const { code, kind, value, scope, min, max_uses = null } of COUPONS) {
        await back.sql(
          `insert into coupons (restaurant_id, code, kind, value, usage_scope, min_order, max_uses) values ($1, $2, $3, $4, $5, $6, $7)`,
          [id, code, kind, value, scope, min, max_uses],
        );
      }
      await back.sql(
        `insert into customers (restaurant_id, name, phone, points) select $1, 'Guest ' || n, '98000 0000' || n, 50
        from generate_series(1, 8) n`,
        [id],
      );
      houses.push({
        id,
        dishes: dishes.map(({ price, ...dish }, n) => ({
          ...dish,
          price: n % 3 === 0 ? Math.round((price * 6667) / 10_000) : price,
        })),
      });
    }
    await back.sql(
      `with program as (insert into loyalty_programs (name, program_type, earn_per_100, redeem_value, min_redeem, max_bill_discount_pct, welcome_bonus_points)
        values ('Club', 'restaurant_group', 15, $1, 20, $2, 0) returning id)
      insert into loyalty_program_restaurants select program.id, r.id from program, restaurants r`,
      [POINT / 100, CAP],
    );
    await Promise.all(
      houses.map(({ id }) => as(staff, "select get_active_restaurant_loyalty($1)", [id])),
    );
  });
  afterAll(() => back?.close());

  test("every bill agrees to the cent, every limit holds, and no point is lost or made", async () => {
    const faults: string[] = [];
    let refusals = 0;
    let done = 0;
    /** Whether the till let it happen. */
    const attempt = async (text: string, params: unknown[]) => {
      try {
        return { answer: await as(staff, text, params) };
      } catch (error) {
        const { code, message } = error as { code?: string; message: string };
        if (code !== "P0001") faults.push(`${code} ${message}`);
        refusals++;
      }
    };

    async function serve(random: ReturnType<typeof seededRandom>) {
      const includesTax = random.chance(0.5);
      const house = houses[includesTax ? 0 : 1] as (typeof houses)[number];
      const order = await as(staff, "insert into orders (restaurant_id) values ($1) returning id", [
        house.id,
      ]);
      const [guest] = await back.sql<{ id: string }>(
        "select id from customers where restaurant_id = $1 and name = $2",
        [house.id, `Guest ${random.number(1, 8)}`],
      );
      await attempt("select set_order_customer($1, $2)", [order, guest?.id]);

      const lines: { price: number; qty: number; rate: number; isVoid: boolean }[] = [];
      let coupon: Coupon | undefined;
      let [manual, loyalty] = [0, 0];
      const offers = () => {
        const gross = expectedTotals(lines, includesTax, 0).total;
        const worth = coupon && gross >= coupon.min * 100 ? worthOf(coupon, gross) : 0;
        const off = Math.min(manual + worth + loyalty, gross);
        loyalty = Math.min(loyalty, off);
        const byCoupon = Math.min(worth, off - loyalty);
        manual = Math.min(manual, gross);
        return { gross, byCoupon, off };
      };
      const actions = [
        async () => {
          const dish = random.pick(house.dishes);
          const qty = random.number(1, 3);
          await attempt(
            "insert into order_items (restaurant_id, order_id, menu_item_id, qty) values ($1, $2, $3, $4)",
            [house.id, order, dish.id, qty],
          );
          lines.push({ price: dish.price, rate: dish.rate, qty, isVoid: false });
        },
        async () => {
          const tried = random.pick(COUPONS);
          if (await attempt("select apply_coupon($1, $2)", [order, tried.code])) coupon = tried;
        },
        async () => {
          const amount = random.number(0, offers().gross);
          if (await attempt("select apply_discount($1, $2, 'Regular')", [order, amount / 100]))
            manual = amount;
        },
        async () => {
          const { gross, off } = offers();
          const room = Math.min(gross - off, Math.round((gross * CAP) / 100));
          const used = await attempt("select redeem_points($1, $2)", [order, random.number(1, 60)]);
          if (used) {
            const { points_redeemed } = JSON.parse(used.answer as string);
            loyalty = Math.min(points_redeemed * POINT, room);
          }
        },
        async () => {
          if (await attempt("select clear_redeemed_points($1)", [order])) loyalty = 0;
        },
      ];
      await actions[0]?.();
      for (let step = 0; step < 8; step++) {
        await random.pick(actions)();
        offers();
      }

      const { byCoupon, off } = offers();
      const expected = { ...expectedTotals(lines, includesTax, off), byCoupon, manual, loyalty };
      const read = async () =>
        (
          await back.sql(
            `select (subtotal * 100)::int as subtotal, (tax_total * 100)::int as tax_total, (total * 100)::int as total,
              (discount_total * 100)::int as discount_total, (coupon_discount * 100)::int as "byCoupon",
              (manual_discount * 100)::int as manual, (loyalty_discount * 100)::int as loyalty from orders where id = $1`,
            [order],
          )
        )[0];
      expect(await read(), JSON.stringify({ order, lines, coupon })).toEqual(expected);

      if (random.chance(0.1)) {
        await attempt("update orders set status = 'cancelled' where id = $1", [order]);
        return;
      }
      // Two cashiers take the money at the same moment.
      const pay =
        expected.total > 0
          ? () => attempt("select pay_order($1, 'cash', $2)", [order, expected.total / 100])
          : () => attempt("select close_zero_balance_order($1)", [order]);
      await Promise.all([pay(), pay()]);
      expect(await read()).toEqual(expected);
      const [paid] = await back.sql(
        "select status, loyalty_points_earned as earned from orders where id = $1",
        [order],
      );
      expect(paid).toEqual({ status: "paid", earned: Math.floor((expected.total * 15) / 10_000) });
      done++;
    }

    await Promise.all(
      Array.from({ length: TILLS }, async (_, till) => {
        const random = seededRandom(till + 1);
        for (let bill = 0; bill < BILLS; bill++) await serve(random);
      }),
    );
    if (process.env.DEBUG) console.log({ done, refusals });
    expect(faults).toEqual([]);
    expect(done).toBeGreaterThan(TILLS * BILLS * 0.8);

    const unsound = await back.sql(
      `select b.guest from loyalty_balances b where points <> (
        select coalesce(sum(delta), 0) from loyalty_ledger where balance_id = b.id)
      union all select name from customers c join loyalty_balances b on b.id = c.balance_id where c.points <> b.points
      union all select name from customers c cross join lateral (
        select count(*) as bills, coalesce(sum(total), 0) as spend from orders where customer_id = c.id and status = 'paid') paid
        where visits <> bills or lifetime_spend <> spend
      -- What is out on each bill is what the bill says.
      union all select order_no::text from orders o where status = 'paid' and loyalty_points_used <> (
        select coalesce(-sum(delta), 0) from loyalty_ledger where order_id = o.id and kind = 'redeemed')
      union all select order_no::text from orders o where status = 'cancelled' and exists (
        select from loyalty_ledger where order_id = o.id having sum(delta) <> 0)`,
    );
    expect(unsound).toEqual([]);
    const uses = await back.sql<{ code: string; uses: number; most: number }>(
      `select code, sum(uses)::int as uses, max(uses)::int as most from (
        select c.id, code, customer_id, count(*) as uses from coupon_redemptions r join coupons c on c.id = r.coupon_id
        group by c.id, code, customer_id) by_guest group by code order by code`,
    );
    expect(uses.find(({ code }) => code === "FIRST")?.most).toBe(1);
    expect(uses.find(({ code }) => code === "SCARCE")?.uses).toBeLessThanOrEqual(18);
  }, 300_000);

  test("a newcomer who pays two bills at the same moment has come twice", async () => {
    const { id } = houses[0] as (typeof houses)[number];
    // Too cheap for a point: nothing else makes one bill wait for the other.
    const [sweet] = await back.sql<{ id: string }>(
      "insert into menu_items (restaurant_id, name, price) values ($1, 'Sweet', 5) returning id",
      [id],
    );
    const [guest] = await back.sql<{ id: string }>(
      "insert into customers (restaurant_id, name, phone) values ($1, 'Newcomer', '98111 11111') returning id",
      [id],
    );
    const openBill = async () => {
      const [order] = await back.sql<{ id: string }>(
        "insert into orders (restaurant_id, customer_id) values ($1, $2) returning id",
        [id, guest?.id],
      );
      const line =
        "insert into order_items (restaurant_id, order_id, menu_item_id) values ($1, $2, $3)";
      await back.sql(line, [id, order?.id, sweet?.id]);
      return order?.id;
    };
    const [first, second] = [await openBill(), await openBill()];
    const pay = "select pay_order(id, 'cash', total) from orders where id = $1";

    let other: Promise<unknown> | undefined;
    await back.database.transaction(async (query) => {
      await query("select set_config('request.jwt.claims', $1, true)", [JSON.stringify(staff)]);
      await query(pay, [first]);
      other = as(staff, pay, [second]);
      await new Promise((resolve) => setTimeout(resolve, 500));
    });
    await other;
    expect(await back.sql("select visits from customers where id = $1", [guest?.id])).toEqual([
      { visits: 2 },
    ]);
  });
});

function worthOf({ kind, value }: Coupon, gross: number) {
  if (kind === "fixed") return Math.min(Math.round(value * 100), gross);
  // In thousandths of the whole, so that no half cent gets lost.
  return Math.floor((gross * value * 10 + 500) / 1000);
}
