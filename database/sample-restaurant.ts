/*
 * Creates a client, a restaurant, its staff and a floor plan, and returns helpers bound to that
 * restaurant. Most helpers go through insert, which adds the restaurant's id to each row. People
 * are named by role and restaurant, so two restaurants in one database need different names to
 * have different staff.
 */
import type { TestBackend } from "../backend/testing";

/** A small restaurant for tests, with one person of each role, some dishes and two tables. */
export async function sampleRestaurant(back: TestBackend, name = "Corner", settings = {}) {
  const [restaurant] = await back.sql<{ id: string }>(
    `with client as (insert into clients (name) values ($1) returning id)
    insert into restaurants (client_id, name, timezone, settings)
    select id, $1, 'Asia/Kolkata', $2 from client returning id`,
    [name, JSON.stringify(settings)],
  );
  const id = restaurant?.id as string;
  const person = (role: string) => `${role}-${name}`.toLowerCase();
  for (const role of ["manager", "supervisor", "cashier", "waiter", "kitchen"]) {
    await back.sql("insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)", [
      await back.userId(person(role)),
      id,
      role,
    ]);
  }

  async function insert(table: string, row: Record<string, unknown>): Promise<string> {
    // restaurant_id comes first and its value likewise, which keeps columns, placeholders and
    // values in step. A name and a price give "restaurant_id,name,price" and "$1,$2,$3"; an empty
    // row still inserts the id alone.
    const columns = ["restaurant_id", ...Object.keys(row)];
    const places = columns.map((_, index) => `$${index + 1}`);
    const [made] = await back.sql<{ id: string }>(
      `insert into ${table} (${columns}) values (${places}) returning id`,
      [id, ...Object.values(row)],
    );
    return made?.id as string;
  }
  // Made at once because dining tables refer to it.
  const plan = await insert("floor_plans", { name: "Main Dining" });

  return {
    id,
    insert,
    /** The ordinary client of this restaurant's manager, waiter and so on. */
    as: (role: string) => back.as(person(role)),
    // more is spread last, so it can also replace the name or the price.
    dish: (dishName: string, price: number, more: Record<string, unknown> = {}) =>
      insert("menu_items", { name: dishName, price, ...more }),
    /** Offers the extras of a group with a dish. */
    offerExtras: (dish: string, group: string) =>
      back.sql(
        "insert into item_modifier_groups (item_id, group_id, restaurant_id) values ($1, $2, $3)",
        [dish, group, id],
      ),
    table: (label: string, more: Record<string, unknown> = {}) =>
      insert("dining_tables", { floor_plan_id: plan, label, ...more }),
  };
}
