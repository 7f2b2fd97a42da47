/*
 * Asks the database's own catalog which money columns lack a rounding trigger, then stores uneven
 * amounts in a yen restaurant to see the rounding happen. Both tests share one backend, opened
 * before them and closed after. The first goes by how columns are defined, so a new one without
 * the trigger fails by name; the second shows by examples what is rounded and what is left alone.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

/** Columns with two decimals that are no sum of the restaurant's money, or that its functions alone fill. */
const OTHERS = [
  ...["customers.lifetime_spend", "menu_items.stock_qty"],
  ...["order_items", "orders", "salary_positions.overtime_rate_multiplier", "tax_rates.rate"],
  ...["staff_payroll_profiles.daily_working_hours", "staff_payroll_profiles.overtime_multiplier"],
];

// A column passes when a trigger named like zz_settle_% lists it in tgattr, the columns after
// UPDATE OF; a trigger without such a list has an empty tgattr and doesn't count.
test("every sum that people write is whole where the currency has no cents", async () => {
  const columns = await back.sql<{ name: string; table: string }>(
    `select c.table_name || '.' || column_name as name, c.table_name as table
    from information_schema.columns c
    where c.table_schema = 'public' and numeric_scale = 2
      and c.table_name not like 'franchise%'
      and exists (select from information_schema.columns k
        where k.table_name = c.table_name and k.column_name = 'restaurant_id')
      and exists (select from pg_policies p where p.tablename = c.table_name and p.cmd in ('ALL', 'INSERT', 'UPDATE'))
      and not exists (select from pg_trigger t where t.tgrelid = c.table_name::regclass
        and t.tgname like 'zz_settle_%' and c.ordinal_position = any (t.tgattr))
    order by 1`,
  );
  // An entry with a dot excuses one column, an entry without a dot its whole table.
  const open = columns.filter(
    ({ name, table }) => !OTHERS.includes(name) && !OTHERS.includes(table),
  );
  expect(open.map(({ name }) => name)).toEqual([]);
});

test("half a yen is neither a price nor an invoice, and what was stored before stays", async () => {
  const place = await sampleRestaurant(back, "Osaka");
  // Stored before the currency changes, because a price inserted afterwards is rounded, as 780.5
  // is to 781 below.
  const old = await place.dish("Ramen", 890.5);
  await back.sql("update restaurants set currency = 'JPY' where id = $1", [place.id]);
  const manager = await place.as("manager");
  const add = async (table: string, row: object) =>
    (
      await manager
        .from(table)
        .insert({ restaurant_id: place.id, ...row })
        .select("*")
        .single()
        .throwOnError()
    ).data;

  expect(await add("menu_items", { name: "Udon", price: 780.5 })).toMatchObject({ price: 781 });
  const expense = await add("expenses", { amount: 1234.56, spent_on: "2026-06-01" });
  expect(expense).toMatchObject({ amount: 1235 });
  // Whether a coupon's value is rounded depends on its kind: 12.5 stays here while min_order 999.5
  // becomes 1000, and the fixed 99.5 below becomes 100.
  const percent = { code: "RAIN", value: 12.5, min_order: 999.5 };
  expect(await add("coupons", percent)).toMatchObject({ value: 12.5, min_order: 1000 });
  const fixed = { code: "SUN", kind: "fixed", value: 99.5 };
  expect(await add("coupons", fixed)).toMatchObject({ value: 100 });
  const cook = { title: "Cook", base_pay: 1200.4, allowances: [{ name: "Tea", amount: 9.9 }] };
  expect(await add("salary_positions", cook)).toMatchObject({
    ...{ base_pay: 1200, allowances: [{ name: "Tea", amount: 10 }] },
  });

  // The old price is sent along unchanged, so even an update that names the column has to leave
  // 890.5 alone.
  const rename = manager.from("menu_items").update({ name: "Shio ramen", price: 890.5 });
  await rename.eq("id", old).throwOnError();
  const { data } = await manager.from("menu_items").select("price").eq("id", old).single();
  expect(data).toEqual({ price: 890.5 });
});
