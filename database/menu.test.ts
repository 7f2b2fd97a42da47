/*
 * Checks how the menu is saved and guarded in the database: dishes with their extras and recipes,
 * prices, imports, translations, pictures and the terms between a head office and its outlets. All
 * tests share one restaurant that is not emptied between them, so they mostly look up rows by the
 * ids they made. A typical test saves through a role's client, where permissions apply, and then
 * reads the stored rows by plain SQL. Several send the same request twice or let two people save
 * in turn, because repeats and stale forms must do no harm.
 */
import { randomUUID } from "node:crypto";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let ours: Awaited<ReturnType<typeof sampleRestaurant>>;
beforeAll(async () => {
  back = await openTestBackend();
  ours = await sampleRestaurant(back);
});
afterAll(() => back.close());

type Changes = Record<string, unknown>;
/**
 * Sends only the columns named in changes. What more holds is spread last, so it can replace a
 * default such as p_is_new. The response is returned whole, since some tests want its error and
 * others want none.
 */
async function save(role: string, dish: string, changes: Changes, more: Changes = {}) {
  const client = await ours.as(role);
  const args = { p_restaurant: ours.id, p_dish: dish, p_is_new: false, p_changes: changes };
  return client.rpc("save_dish", { ...args, ...more });
}
/**
 * Numeric columns arrive as text here, so a price of 320 has to be compared with "320.00".
 */
const stored = async (table: string, id: string) =>
  (await back.sql(`select * from ${table} where id = $1`, [id]))[0];

test("a new dish comes with its extras and recipe, and a save that is sent twice makes one dish", async () => {
  // The id is chosen before the first save, so the repeated request names the same dish and can be
  // recognised as a repeat.
  const dish = randomUUID();
  const group = await ours.insert("modifier_groups", { name: "Size" });
  const rice = await ours.insert("stock_items", { name: "Rice" });
  const form = { name: "Biryani", price: 320, diet_labels: ["veg"], images: ["a", "b"] };
  // The two amounts of rice are added up to one row of 0.15. The row with no amount and the row
  // with no stock item are dropped. Were the second save to add to the first, the row would hold
  // 0.3.
  const recipe = [
    { stock_item_id: rice, qty: 0.1 },
    { stock_item_id: rice, qty: 0.05 },
    { stock_item_id: rice, qty: 0 },
    { stock_item_id: null, qty: 4 },
  ];
  const more = { p_is_new: true, p_linked: [group], p_recipe: recipe };
  for (const _ of ["first", "again"]) {
    expect((await save("manager", dish, form, more)).error).toBeNull();
  }
  expect(await stored("menu_items", dish)).toMatchObject({
    ...form,
    price: "320.00",
    available: true,
  });
  expect(await back.sql("select qty::float from recipes where menu_item_id = $1", [dish])).toEqual([
    { qty: 0.15 },
  ]);
  const links = () =>
    back.sql("select group_id from item_modifier_groups where item_id = $1", [dish]);
  expect(await links()).toEqual([{ group_id: group }]);
  await save("manager", dish, {}, { p_unlinked: [group] });
  expect(await links()).toEqual([]);
});

test("every column of a dish is saved by its form, or known to be written elsewhere", async () => {
  // A column in none of these lists goes into the form below. One that is added to the table
  // therefore fails this test until save_dish stores it or it is listed here.
  const elsewhere = {
    "the server itself": ["id", "restaurant_id", "sold_out", "created_at", "updated_at"],
    "the head office's menu": ["hq_item_id", "hq_price"],
    "the order of the menu": ["sort_order"],
    "nobody yet": [
      "available_from",
      "available_to",
      "available_days",
      "cost_price",
      "attributes",
      "layout",
    ],
  };
  const columns = await back.sql<{ name: string; type: string }>(
    `select attname as name, format_type(atttypid, null) as type from pg_attribute
    where attrelid = 'menu_items'::regclass and attnum > 0 and not attisdropped and attname <> all ($1)`,
    [Object.values(elsewhere).flat()],
  );
  const category = await ours.insert("menu_categories", { name: "Mains" });
  const tax = await ours.insert("tax_rates", { name: "Reduced", rate: 7 });
  const sample: Record<string, unknown> = {
    text: "bar",
    numeric: 3,
    integer: 2,
    smallint: 1,
    boolean: false,
  };
  // Columns that point to another table need the id of a real row, so the name is looked up before
  // the type. A type without a sample gives undefined, which matches no stored value, so the test
  // fails and asks for one.
  const sampleOf = ({ name, type }: { name: string; type: string }) =>
    ({ category_id: category, tax_rate_id: tax })[name] ??
    (type === "text[]" ? ["x"] : sample[type]);
  const form = Object.fromEntries(columns.map((column) => [column.name, sampleOf(column)]));

  const old = await ours.dish("Plain", 1);
  // The same form goes once to a dish that exists and once to a new id, because a column could be
  // stored on one path and forgotten on the other.
  const dishes = { [old]: {}, [randomUUID()]: { p_is_new: true } };
  for (const [dish, more] of Object.entries(dishes)) {
    expect((await save("manager", dish, form, more)).error).toBeNull();
    // Through to_jsonb the numbers come back as numbers, so the form's 3 can be compared directly,
    // without the "3.00" of a numeric column read as text.
    const [kept] = await back.sql<{ dish: Changes }>(
      "select to_jsonb(m) as dish from menu_items m where id = $1",
      [dish],
    );
    expect(kept?.dish).toMatchObject(form);
  }
});

test("saving a dish leaves alone what others changed while the form was open", async () => {
  const dish = await ours.dish("Fish Curry", 400, { stock_qty: 2, prep_minutes: 9 });
  // Both portions are sold while the form is open, which leaves 0 and makes the dish unavailable.
  // The form doesn't send these columns, so they must stay as they are. The null it does send for
  // prep_minutes clears that value.
  await back.sql("select take_stock(array[$1::uuid], array[2])", [dish]);
  await save("manager", dish, { price: 450, prep_minutes: null }).then(({ error }) =>
    expect(error).toBeNull(),
  );
  expect(await stored("menu_items", dish)).toMatchObject({
    price: "450.00",
    prep_minutes: null,
    stock_qty: "0.00",
    available: false,
  });
});

test("who may not change the menu is told so, and a deleted dish does not come back", async () => {
  const dish = await ours.dish("Dal", 200);
  expect((await save("waiter", dish, { price: 1 })).error?.message).toBe(
    "Changing the menu requires a manager",
  );
  // The id belongs to no dish and p_is_new is false, so the save must fail and not insert a dish
  // in its place.
  const gone = await save("manager", randomUUID(), { price: 1 });
  expect(gone.error?.message).toBe("Somebody has deleted this dish meanwhile");
});

test("options keep their ids when their group is saved, so that open carts find them", async () => {
  const manager = await ours.as("manager");
  const group = randomUUID();
  const [cheese, basil, olives] = [randomUUID(), randomUUID(), randomUUID()];
  const chilli = randomUUID();
  // The place in the list becomes the sort order. An option goes only if it is named in p_removed:
  // being absent from p_options is not enough.
  const saveGroup = (options: Changes[], removed: string[] = []) =>
    manager
      .rpc("save_extras_group", {
        p_restaurant: ours.id,
        p_group: group,
        p_name: "Toppings",
        p_min_select: 0,
        p_max_select: 3,
        p_options: options,
        p_removed: removed,
      })
      .throwOnError();
  await saveGroup([
    { id: cheese, name: "Cheese", price_delta: 40 },
    { id: basil, name: "Basil", price_delta: 0 },
  ]);
  // Somebody else adds chilli while the form is open: it stays, because this form never had it.
  await ours.insert("modifiers", { id: chilli, group_id: group, name: "Chilli", sort_order: 9 });
  // Cheese keeps its id under a new name and moves from place 0 to 1, behind the new olives. Basil
  // is named as removed and goes, while chilli keeps its place 9.
  await saveGroup(
    [
      { id: olives, name: "Olives", price_delta: 30 },
      { id: cheese, name: "More cheese", price_delta: 50 },
    ],
    [basil],
  );
  expect(
    await back.sql(
      "select id, name, price_delta::int, sort_order from modifiers where group_id = $1 order by sort_order",
      [group],
    ),
  ).toEqual([
    { id: olives, name: "Olives", price_delta: 30, sort_order: 0 },
    { id: cheese, name: "More cheese", price_delta: 50, sort_order: 1 },
    { id: chilli, name: "Chilli", price_delta: 0, sort_order: 9 },
  ]);
});

test("dishes and categories take the places they are given", async () => {
  const manager = await ours.as("manager");
  const dishes = [
    await ours.dish("One", 1),
    await ours.dish("Two", 1),
    await ours.dish("Three", 1),
  ];
  // Only the list's order says where each dish goes, so the reversed list must read back as Three,
  // Two, One.
  await manager.rpc("arrange_dishes", { p_dishes: dishes.toReversed() }).throwOnError();
  const places = await back.sql<{ id: string }>(
    "select id from menu_items where id = any ($1) order by sort_order",
    [dishes],
  );
  expect(places.map(({ id }) => id)).toEqual(dishes.toReversed());
  const waiter = await ours.as("waiter");
  expect((await waiter.rpc("arrange_dishes", { p_dishes: dishes })).error?.code).toBe("42501");
});

test("an import is saved whole, once, and leaves alone what it doesn't name", async () => {
  const manager = await ours.as("manager");
  const soup = await ours.dish("Soup", 90, { available: false, allergens: ["milk"] });
  const tea = randomUUID();
  // For the soup, which exists, neither the null allergens nor the available flag replaces what is
  // stored: it stays sold out with its milk. "hot" and "Hot" must lead to one category, shared by
  // both dishes.
  const dishes = [
    { id: soup, is_new: false, price: 95, available: true, allergens: null, category: "hot" },
    { id: tea, is_new: true, name: "Tea", price: 20, category: "Hot" },
  ];
  const send = (client: typeof manager, p_dishes: Changes[]) =>
    client.rpc("import_menu", { p_restaurant: ours.id, p_dishes });
  for (const _ of ["first", "again"]) expect((await send(manager, dishes)).error).toBeNull();
  const hot = await back.sql<{ id: string }>(
    "select id from menu_categories where restaurant_id = $1 and name = 'Hot'",
    [ours.id],
  );
  expect(hot).toHaveLength(1);
  const category_id = hot[0]?.id;
  const kept = { available: false, allergens: ["milk"] };
  expect(await stored("menu_items", soup)).toMatchObject({ ...kept, price: "95.00", category_id });
  expect(await stored("menu_items", tea)).toMatchObject({ available: true, category_id });

  // The soup's new price is valid and comes first, but the tea's is not. The soup must still cost
  // 95 afterwards, because one bad row undoes the whole import.
  const broken = [
    { id: soup, is_new: false, price: 1 },
    { id: tea, is_new: false, price: -1 },
  ];
  expect((await send(manager, broken)).error?.message).toBe("A price cannot be below zero");
  expect(await stored("menu_items", soup)).toMatchObject({ price: "95.00" });
  expect((await send(await ours.as("waiter"), dishes)).error?.code).toBe("42501");
});

test("many prices change together, and none is raised twice", async () => {
  const manager = await ours.as("manager");
  const [rice, bread] = [await ours.dish("Rice", 100), await ours.dish("Bread", 40)];
  // Each change carries the price it started from. On the second sending rice already costs 110,
  // which is the new price asked for, so it counts as done and is not raised again.
  const raise = (changes: [string, number, number][]) =>
    manager.rpc("change_dish_prices", {
      p_restaurant: ours.id,
      p_prices: changes.map(([id, old, next]) => ({ id, old, new: next })),
    });
  const prices = () =>
    back.sql("select price::int from menu_items where id = any ($1) order by name", [
      [rice, bread],
    ]);
  for (const _ of ["first", "again"]) {
    expect(
      (
        await raise([
          [rice, 100, 110],
          [bread, 40, 44],
        ])
      ).error,
    ).toBeNull();
  }
  expect(await prices()).toEqual([{ price: 44 }, { price: 110 }]);
  // Rice costs 110, which is neither the 100 this change started from nor the 120 it wants, so
  // somebody else set it. The bread's change would fit, but it is held back too and bread stays at
  // 44.
  const late = await raise([
    [bread, 44, 50],
    [rice, 100, 120],
  ]);
  expect(late.error?.message).toMatch("changed the price of Rice meanwhile");
  expect(await prices()).toEqual([{ price: 44 }, { price: 110 }]);
});

test("a translation is not written over what somebody changed meanwhile", async () => {
  const dish = await ours.dish("Roti", 20);
  const args = { p_dish: dish, p_name: "Roti", p_description: "[Hindi] रोटी: रोटी" };
  // p_was is the text the translation started from. Null fits a dish that has none yet. After the
  // first save "Bread" no longer matches what is stored, so the answer is false and nothing is
  // overwritten.
  const save = async (role: string, p_was: string | null) =>
    (await (await ours.as(role)).rpc("save_dish_translations", { ...args, p_was })).data;
  expect(await save("waiter", null)).not.toBe(true);
  expect(await save("manager", null)).toBe(true);
  expect(await save("manager", "Bread")).toBe(false);
});

test("files go only when no dish shows them any more", async () => {
  // One file for each way of being used: among a dish's images, among its videos, as the main
  // picture of another restaurant's dish, and not at all. Only the last may go, and only its own
  // restaurant's manager is told of it.
  const [naan, oven, shared, old] = ["naan.jpg", "oven.mp4", "shared.jpg", "old.jpg"].map(
    (file) => `${ours.id}/${file}`,
  );
  await ours.dish("Naan", 50, { images: [naan], videos: [oven] });
  const outlet = await sampleRestaurant(back, "With its head office's pictures");
  await outlet.dish("Naan", 50, { image_path: shared });
  const unused = async (manager: Awaited<ReturnType<typeof ours.as>>) => {
    const asked = { p_restaurant: ours.id, p_paths: [naan, oven, shared, old] as string[] };
    return (await manager.rpc("unused_menu_files", asked).throwOnError()).data;
  };
  expect(await unused(await ours.as("manager"))).toEqual([old]);
  expect(await unused(await outlet.as("manager"))).toEqual([]);
});

test("the photos that lack a small copy are named to who keeps the menu", async () => {
  const kept = { mimetype: "image/jpeg", size: 400_000 };
  // Only the first two qualify. The others each miss on one point: a small copy exists, the file
  // is small already, it is a GIF, or no dish shows it. The slice below leaves out the last one
  // for that reason.
  const files = {
    "cover.jpg": kept,
    "second.jpg": kept,
    "done.jpg": { ...kept, small: {} },
    "logo.jpg": { ...kept, size: 9_000 },
    "dancing.gif": { ...kept, mimetype: "image/gif" },
    "nobody.jpg": kept,
  };
  const paths = Object.keys(files).map((name) => `${ours.id}/${name}`);
  await ours.dish("Idli", 50, { image_path: paths[0], images: paths.slice(1, -1) });
  await back.sql(
    `insert into storage.objects (bucket_id, name, version, metadata)
    select 'menu-images', $1 || '/' || key, 'v', value from jsonb_each($2)`,
    [ours.id, JSON.stringify(files)],
  );
  const asked = async (role: string) => {
    const answer = await (await ours.as(role)).rpc("photos_without_small_copy", {
      p_restaurant: ours.id,
    });
    return answer.data?.map(({ path }: { path: string }) => path);
  };
  expect(await asked("manager")).toEqual(paths.slice(0, 2));
  expect(await asked("waiter")).toEqual([]);
});

test("an outlet changes what its head office leaves to it", async () => {
  const hq = await sampleRestaurant(back, "Chain");
  const outlet = await sampleRestaurant(back, "Outlet");
  // PostgreSQL skips a WITH query that nothing reads, so the update takes its row from head_office
  // to make sure the setting is made. The true limits that setting to this transaction. Each call
  // replaces the policies as a whole, so permissions from an earlier call are gone.
  const terms = (policies: Changes) =>
    back.sql(
      `with head_office as materialized (select set_config('chain.writes_terms', 'yes', true))
      update restaurants set account_type = 'franchisee', parent_franchise_id = $2, franchise_policies = $3
      from head_office where id = $1`,
      [outlet.id, hq.id, JSON.stringify(policies)],
    );
  const dish = await outlet.dish("Roll", 150);
  const manager = await outlet.as("manager");
  const attempt = async (changes: Changes) =>
    (await manager.from("menu_items").update(changes).eq("id", dish)).error?.message ?? "done";
  const add = async () =>
    (
      await manager
        .from("menu_items")
        .insert({ restaurant_id: outlet.id, name: "Special", price: 90 })
    ).error?.message ?? "done";

  const locked = "Your head office decides what is on this menu";
  await terms({});
  // Without any permission an outlet still decides what is available and how many portions are
  // left.
  expect(await attempt({ available: false, stock_qty: 4 })).toBe("done");
  expect(await attempt({ name: "My roll" })).toBe(locked);
  expect(await attempt({ price: 10 })).toBe("Your head office sets the price of Roll");
  expect((await manager.from("menu_items").delete().eq("id", dish)).error?.message).toBe(locked);
  expect(await add()).toBe(locked);

  await terms({ can_modify_prices: true });
  expect(await attempt({ price: 160 })).toBe("done");
  await terms({ allow_local_specials: true });
  expect([await add(), await attempt({ name: "My roll" })]).toEqual(["done", "done"]);
  // The single override outweighs the general permission to change the menu.
  await terms({ can_modify_menu: true, policy_overrides: { "menu.edit_items": "readonly" } });
  expect(await add()).toBe(locked);

  // A lock on the whole module holds for every part of it, but not for the head office itself.
  await terms({ can_modify_menu: true, can_modify_prices: true });
  const extras = () =>
    manager.from("modifier_groups").insert({ restaurant_id: outlet.id, name: "Sauces" });
  expect([await add(), (await extras()).error]).toEqual(["done", null]);
  // This lock is stored with the head office and not the outlet, whose own terms still allow
  // everything tried here. It also covers the extras, which could be added a moment ago.
  await back.sql("update restaurants set hq_policy = $2 where id = $1", [
    hq.id,
    JSON.stringify({ modules: { menu: "readonly" } }),
  ]);
  expect([await add(), (await extras()).error?.message]).toEqual([locked, locked]);
  expect(await attempt({ price: 10 })).toBe("Your head office sets the price of My roll");
  expect(await attempt({ available: true })).toBe("done");
  // The query is sent only when it is awaited, so the filter can still be added on the next line.
  // Asking for the single row back proves that the outlet's dish was really reached.
  const chief = (await hq.as("manager")).from("menu_items").update({ price: 170 });
  expect((await chief.eq("id", dish).select("price").single()).data).toEqual({ price: 170 });
});

// Each row breaks one rule and is inserted straight into its table, so the sentence must come from
// the database and not from a save function. Portions appear twice, once as a fraction and once
// below zero.
test.each([
  ["menu_items", { name: "Tea", price: -1 }, "A price cannot be below zero"],
  [
    "menu_items",
    { name: "Tea", price: 1, stock_qty: 2.5 },
    "Portions left are a whole number, zero or more",
  ],
  [
    "menu_items",
    { name: "Tea", price: 1, stock_qty: -2 },
    "Portions left are a whole number, zero or more",
  ],
  [
    "modifier_groups",
    { name: "Sauces", min_select: 3, max_select: 2 },
    "Guests cannot be asked to choose more options than they may",
  ],
  ["coupons", { code: "ALL", value: 120 }, "A coupon takes off 100 percent at most"],
  [
    "happy_hours",
    {
      name: "Tea time",
      start_time: "16:00",
      end_time: "18:00",
      start_date: "2026-05-02",
      end_date: "2026-05-01",
      discount_value: 10,
    },
    "An offer cannot end before it begins",
  ],
])("the table %s refuses %j in words", async (table, row, sentence) => {
  const manager = await ours.as("manager");
  const { error } = await manager.from(table).insert({ restaurant_id: ours.id, ...row });
  expect(error?.message).toBe(sentence);
});

test("whatever changes on the menu is told as a change of a dish, which open tills follow", async () => {
  const item_id = await ours.insert("menu_items", { name: "Dosa", price: 80 });
  const group_id = await ours.insert("modifier_groups", { name: "Toppings" });
  // Read as text, the time keeps its microseconds. A JavaScript date would cut it to milliseconds,
  // and two quick changes could look the same.
  const told = async () =>
    (
      await back.sql(
        "select max(updated_at)::text as at from menu_items where restaurant_id = $1",
        [ours.id],
      )
    )[0]?.at;
  const parts = {
    menu_categories: { name: "Soups" },
    modifier_groups: { name: "Sizes" },
    modifiers: { name: "Cheese", group_id },
    item_modifier_groups: { item_id, group_id },
    tax_rates: { name: "Reduced", rate: 5 },
  };
  for (const [table, row] of Object.entries(parts)) {
    const columns = Object.keys(row);
    // $1 is the restaurant, so a row's own columns start at $2. For modifiers this gives "name =
    // $2 and group_id = $3".
    const isRow = columns.map((column, place) => `${column} = $${place + 2}`).join(" and ");
    const values = [ours.id, ...Object.values(row)];
    // The order matters, since the update and the delete need the row that was inserted. The
    // update changes no value, and even that has to be told.
    for (const change of [
      `insert into ${table} (restaurant_id, ${columns}) select $1, ${columns.map((_, place) => `$${place + 2}`)}`,
      `update ${table} set restaurant_id = restaurant_id where restaurant_id = $1 and ${isRow}`,
      `delete from ${table} where restaurant_id = $1 and ${isRow}`,
    ]) {
      const before = await told();
      await back.sql(change, values);
      expect(await told(), change).not.toBe(before);
    }
  }
});

test("two people have a dish open, and each one's language, allergen and amount stays", async () => {
  const [rice, salt] = [
    await ours.insert("stock_items", { name: "Rice" }),
    await ours.insert("stock_items", { name: "Salt" }),
  ];
  const texts = (base: string, hindi: string, korean: string) =>
    `${base}\n\n[Hindi] ${hindi}\n[Korean] ${korean}`;
  const recipe = (of: string[]) => of.map((id, place) => ({ stock_item_id: id, qty: place + 1 }));
  const opened = { description: texts("Cool", "ठंडा", "시원한"), allergens: ["milk"] };
  const dish = await ours.dish("Curd rice", 150, opened);
  // Both forms were opened on this same state, and each save is compared with it. Only what
  // differs from it counts as that person's change.
  const p_shown = { ...opened, recipe: [] };
  const one = { description: texts("Cool", "ताज़ा", "시원한"), allergens: ["milk", "nuts"] };
  const other = { description: texts("Cold", "ठंडा", "차가운"), allergens: [] };
  await save("manager", dish, one, { p_recipe: recipe([rice]), p_shown });
  await save("manager", dish, other, { p_recipe: recipe([salt]), p_shown });
  // The first save changed the Hindi and added nuts. The second changed the base text and the
  // Korean and took away milk. Its old Hindi and its missing nuts equal what it was shown, so they
  // undo nothing.
  expect(await stored("menu_items", dish)).toMatchObject({
    description: texts("Cold", "ताज़ा", "차가운"),
    allergens: ["nuts"],
  });
  const items = "select stock_item_id from recipes where menu_item_id = $1";
  expect(await back.sql(items, [dish])).toHaveLength(2);
  // An older page means all that it says.
  await save("manager", dish, other, { p_recipe: recipe([rice]) });
  // Without p_shown there is nothing to compare with, so the form replaces everything: the earlier
  // Hindi returns, nuts go, and the recipe is rice alone.
  expect(await stored("menu_items", dish)).toMatchObject(other);
  expect(await back.sql(items, [dish])).toEqual([{ stock_item_id: rice }]);
});
