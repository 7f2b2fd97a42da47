/*
 * Tries the limits that the back end sets on what a restaurant, chain or user may store or ask
 * for, often with one request at the limit and one past it. Requests go through clients signed in
 * by role, which return refusals as `error` values, while `back.sql` prepares states directly. One
 * back end serves all tests, and `place` is shared by several of them, so rows left there can
 * change what a later test reads. The others build a restaurant or chain of their own.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend, workedMs } from "../backend/testing";
import { sampleChain } from "./sample-chain";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back, "Full", { direct_online: {} });
});
afterAll(() => back.close());

test("a menu has an end, far above what anybody cooks, and the neighbour's doesn't count", async () => {
  const manager = await place.as("manager");
  const dishes = (count: number) =>
    Array.from({ length: count }, (_, n) => ({
      restaurant_id: place.id,
      name: `Dish ${n}`,
      price: 1,
    }));
  const add = (count: number) => manager.from("menu_items").insert(dishes(count));
  // Five inserts of 1000 rows fill the menu to exactly 5000, one batch after the other, so the
  // single dish after them is the first over the limit.
  for (let thousand = 0; thousand < 5; thousand++) expect((await add(1000)).error).toBeNull();
  expect((await add(1)).error?.message).toBe("A restaurant has room for 5000 dishes, and no more");
  const neighbour = await sampleRestaurant(back, "Neighbour");
  expect(await neighbour.dish("Soup", 5)).toBeTruthy();
  // This restaurant is shared: the test of the kept menu expects its own dish alone in the answer,
  // which 5000 left here would spoil.
  await back.sql("delete from menu_items where restaurant_id = $1", [place.id]);
});

test("a large restaurant's menu comes in at once, and its banquet goes to the kitchen", async () => {
  const house = await sampleRestaurant(back, "Palace", { inventory_enabled: true });
  const manager = await house.as("manager");
  const menu = (count: number) => ({
    p_restaurant: house.id,
    p_dishes: Array.from({ length: count }, (_, n) => ({
      id: crypto.randomUUID(),
      is_new: true,
      name: `Dish ${n}`,
      price: 5,
      category: `Page ${n % 40}`,
      description: "Slowly cooked, with rice, bread and a salad of the season. ".repeat(3),
    })),
  });
  // One over the limit. The count of 800 further down also shows that this refused import left no
  // dish behind.
  const most = await manager.rpc("import_menu", menu(2001));
  expect(most.error?.message).toBe("Import at most 2000 dishes at a time");
  await manager.rpc("import_menu", menu(800)).throwOnError();
  const { data: dishes } = await manager
    .from("menu_items")
    .select("id")
    .eq("restaurant_id", house.id)
    .throwOnError();
  expect(dishes).toHaveLength(800);

  const shelves = Array.from({ length: 201 }, (_, n) => ({
    restaurant_id: house.id,
    name: `Spice ${n}`,
    unit: "g",
  }));
  const { data: spices } = await manager
    .from("stock_items")
    .insert(shelves)
    .select("id")
    .throwOnError();
  const stew = await house.dish("Stew", 9);
  const cook = (from: number, to: number) =>
    manager.from("recipes").insert(
      (spices ?? []).slice(from, to).map(({ id }) => ({
        restaurant_id: house.id,
        menu_item_id: stew,
        stock_item_id: id,
        qty: 1,
      })),
    );
  await cook(0, 200).throwOnError();
  const longer = await cook(200, 201);
  expect(longer.error?.message).toBe("A dish has room for 200 ingredients, and no more");

  const waiter = await house.as("waiter");
  const [order] = await back.sql<{ id: string }>(
    "insert into orders (restaurant_id, channel) values ($1, 'takeaway') returning id",
    [house.id],
  );
  const add = (count: number) =>
    waiter.from("order_items").insert(
      Array.from({ length: count }, () => ({
        order_id: order?.id,
        restaurant_id: house.id,
        menu_item_id: stew,
        qty: 1,
      })),
    );
  await add(150).throwOnError();
  const sent = await waiter.rpc("send_to_kitchen", { p_order: order?.id }).throwOnError();
  expect(sent.data).toBe(150);
  // The 150 lines already in the kitchen count too: 150 + 351 = 501 is refused as a whole, and 150
  // + 350 = 500 just fits.
  expect((await add(351)).error?.message).toMatch(/^A bill has room for 500 lines/);
  await add(350).throwOnError();
});

test("a menu stays short enough for guests' phones, however few dishes have long texts or many extras", async () => {
  const house = await sampleRestaurant(back, "Long");
  const manager = await house.as("manager");
  const dishes = await Promise.all(
    Array.from({ length: 50 }, (_, n) => house.dish(`Pizza ${n}`, 9)),
  );
  // Changes the dishes one after the other and stops at the first refusal, whose message it
  // returns. Undefined means that all 50 texts were taken.
  const change = async (description: string) => {
    for (const dish of dishes) {
      const { error } = await manager.from("menu_items").update({ description }).eq("id", dish);
      if (error) return error.message;
    }
    return undefined;
  };
  expect(await change("Baked in a stone oven. ".repeat(100))).toBeUndefined();
  expect(await change("x".repeat(200_000))).toMatch(/^This menu is too long/);

  // One long name comes again with each dish that offers it.
  const group = await house.insert("modifier_groups", { name: "Toppings" });
  // All 50 dishes offer the one group, so a name of 200,000 characters would appear 50 times, 10
  // million characters in all, though it is stored once.
  for (const dish of dishes) await house.offerExtras(dish, group);
  const extra = await house.insert("modifiers", { group_id: group, name: "Olives" });
  const rename = (name: string) => manager.from("modifiers").update({ name }).eq("id", extra);
  expect((await rename("Black olives")).error).toBeNull();
  expect((await rename("x".repeat(200_000))).error?.message).toMatch(/^This menu is too long/);
});

test("preferences that grow with each save come to an end, and can shrink again", async () => {
  const waiter = await place.as("waiter");
  const save = async (key: string, value: string) =>
    (await waiter.rpc("save_preferences", { p_patch: { [key]: value } })).error?.message;
  expect(await save("a", "x".repeat(90_000))).toBeUndefined();
  // One value of 90,000 characters fits, but two make 180,000. The limit is on the whole record,
  // as the same value for `b` is taken once `a` is empty.
  expect(await save("b", "x".repeat(90_000))).toBe("There is no more room in these preferences");
  expect(await save("a", "")).toBeUndefined();
  expect(await save("b", "x".repeat(90_000))).toBeUndefined();
});

test("whoever sends a list in one text, or a record of thousands of fields, keeps nobody waiting", async () => {
  const waiter = await place.as("waiter");
  const many = Array.from({ length: 6000 }, (_, n) => `key_${n}`);
  const fields = Object.fromEntries(many.map((key) => [key, 1]));
  // The same keys go in as an array and as one text, `{key_0,key_1,…}`, which PostgreSQL reads as
  // an array. A check that counted only JSON arrays would miss the second.
  for (const [name, args] of [
    ["my_restaurants_with", { p_keys: many }],
    ["my_restaurants_with", { p_keys: `{${many}}` }],
    ["save_preferences", { p_patch: fields }],
  ] as const) {
    const { error } = await waiter.rpc(name, args);
    expect(error?.message, name).toBe("At most 5000 rows are written at once");
  }
  for (const [name, more] of [
    ["my_restaurants_with", {}],
    ["may_change", { p_restaurant: place.id }],
  ] as const) {
    // 4000 keys pass the limit of 5000 rows and meet a second, narrower one, in both functions
    // tried here.
    const { error } = await waiter.rpc(name, { ...more, p_keys: many.slice(0, 4000) });
    expect(error?.message).toBe("There are not so many permissions");
  }
  const few = await waiter.rpc("my_restaurants_with", { p_keys: "{pos,kds}" }).throwOnError();
  expect(few.data).toEqual([place.id]);

  // The work grows with the form, and not with its square.
  const form = `(select jsonb_object_agg(n, 1) from generate_series(1, 20000) n)`;
  const start = workedMs();
  // Merging the form with itself and two empty ones has to give the same form. With 20,000 fields,
  // work by the square would mean 400 million steps.
  const [merged] = await back.sql(
    `select merged_form(form, '{}', '{}', form) = form as is_same from ${form} f (form)`,
  );
  expect(merged).toEqual({ is_same: true });
  expect(workedMs() - start).toBeLessThan(10_000);

  const party = { restaurant_id: place.id, guest_name: "Ann" };
  const at = (count: number) => Array.from({ length: count }, () => crypto.randomUUID());
  const enter = (count: number) =>
    waiter.from("entry_register").insert({ ...party, table_ids: at(count) });
  // 23514 is PostgreSQL's code for a failed check constraint. The ids are random, so the 20 that
  // pass show that the count is what is refused, and not unknown tables.
  expect((await enter(201)).error?.code).toBe("23514");
  await enter(20).throwOnError();
});

test("a chain's menu goes to a few outlets at a time, until all have it", async () => {
  const { hq, outlets } = await sampleChain(back, "Wide", ["A", "B", "C"]);
  await back.sql(
    "insert into menu_items (restaurant_id, name, price) select $1, 'Dish ' || n, 5 from generate_series(1, 240) n",
    [hq.id],
  );
  const office = await hq.as("franchise_admin");
  const push = (more: object) =>
    office.rpc("sync_master_menu_to_franchisees", { p_franchisor_id: hq.id, ...more });
  const first = await push({ p_after: "00000000-0000-0000-0000-000000000000" }).throwOnError();
  // Two outlets at 240 dishes make 480. `next` tells where to go on, and the second call hands it
  // back as `p_after`.
  expect(first.data).toEqual({
    items_synced: 480,
    outlets_synced: 2,
    next: expect.any(String),
  });
  const last = await push({ p_after: first.data.next }).throwOnError();
  expect(last.data).toEqual({ items_synced: 240, outlets_synced: 1 });
  const counts = await back.sql(
    "select count(*)::int as dishes from menu_items where restaurant_id = any ($1) group by restaurant_id",
    [outlets.map(({ id }) => id)],
  );
  // Exactly 240 in each outlet: none was passed over and none got its dishes twice.
  expect(counts).toEqual(Array(3).fill({ dishes: 240 }));

  // A page of the version before wants them all at once.
  await back.sql(
    `insert into restaurants (client_id, name, account_type, parent_franchise_id)
    select client_id, 'Outlet ' || n, 'franchisee', id from restaurants, generate_series(4, 45) n where id = $1`,
    [hq.id],
  );
  // The insert adds 42 outlets to the three, and this call leaves out `p_after`. It gets a message
  // for the user instead of a partial result.
  expect((await push({})).error?.message).toContain("Reload this page");
});

test("nobody writes texts that keep every till from its open orders", async () => {
  const house = await sampleRestaurant(back, "Novel");
  const waiter = await house.as("waiter");
  const restaurant_id = house.id;
  const long = "x".repeat(100_000);
  const order = { restaurant_id, channel: "takeaway" };
  const open = (more: object) =>
    waiter
      .from("orders")
      .insert({ ...order, ...more })
      .select("id, meta")
      .single();
  // A long address in `meta` doesn't stop the order: it is opened, and the field is left out. A
  // long note, further down, is refused instead.
  const { data: opened } = await open({ meta: { customer_name: "Ann", address: long } });
  expect(opened?.meta).toEqual({ customer_name: "Ann" });
  const line = { restaurant_id, order_id: opened?.id, menu_item_id: await house.dish("Tea", 2) };
  const hold = { p_order_id: opened?.id, p_is_held: true, p_note: long };
  const own = await back.userId("waiter-novel");
  for (const { error } of await Promise.all([
    open({ notes: long }),
    waiter.from("order_items").insert({ ...line, note: long }),
    waiter.rpc("hold_order", hold),
    waiter.from("profiles").update({ full_name: long }).eq("id", own),
  ])) {
    expect(error?.message).toBe("This text is too long");
  }
  await waiter
    .from("order_items")
    .insert({ ...line, note: "No onions" })
    .throwOnError();
});

test("guests read a kept menu, which is never older than the last change", async () => {
  const dish = await place.dish("Soup", 5);
  const slug = "full";
  const read = async () =>
    (await back.anon.rpc("online_store_get_state", { p_slug: slug }).throwOnError()).data.items.map(
      ({ name, price, tax_rate }: Record<string, unknown>) => [name, price, tax_rate],
    );
  expect(await read()).toEqual([["Soup", 5, 5]]);
  // A mark in the kept one shows that it is what guests get.
  await back.sql(`update kept_menus set menu = jsonb_set(menu, '{items,0,name}', '"Kept soup"')`);
  // Now and then the minute ends in between, and with it the kept one.
  expect(["Kept soup", "Soup"]).toContain((await read())[0][0]);

  const tax = await place.insert("tax_rates", { name: "Low", rate: 2 });
  // Changes price and tax rate behind the kept copy's back. The name in the next answer is "Soup"
  // again, so the marked copy is gone.
  await back.sql("update menu_items set price = 6, tax_rate_id = $2 where id = $1", [dish, tax]);
  expect(await read()).toEqual([["Soup", 6, 2]]);
  // Touches no row of the menu itself, yet the dish's rate has to follow.
  await back.sql("update tax_rates set rate = 3 where id = $1", [tax]);
  expect(await read()).toEqual([["Soup", 6, 3]]);
  await back.sql("delete from menu_items where id = $1", [dish]);
  expect(await read()).toEqual([]);
});

test("no date keeps the server counting", async () => {
  const { hq, outlets } = await sampleChain(back);
  const office = await hq.as("franchise_admin");
  const [outlet] = outlets;
  const addBill = async (invoice_number: string, period_end: string) => {
    const bill = { franchisor_id: hq.id, franchisee_id: outlet?.id, period_start: "2026-01-01" };
    const row = { ...bill, invoice_number, period_end, billing_type: "combined" };
    return (await office.from("franchise_invoices").insert(row)).error?.message;
  };
  // Neither bill is saved, so both can use the same number. Infinity is a valid date in PostgreSQL
  // and has no year to count digits of.
  for (const end of ["200000-01-01", "infinity"]) {
    expect(await addBill("1", end)).toBe("Check the dates: a year has four digits");
  }
  expect(await addBill("2", "9999-12-31")).toBeUndefined();
  // One of the version before.
  await back.database.transaction(async (query) => {
    // With this role ordinary triggers don't fire, so the row can take a date that the insert
    // above refuses. `set local` ends with the transaction, which is why both statements share
    // one.
    await query("set local session_replication_role = replica");
    await query("update franchise_invoices set period_end = '200000-01-01'");
  });
  const question = { p_outlet_id: outlet?.id, p_billing_type: "combined" };
  const start = workedMs();
  const { data } = await office.rpc("franchise_billing_days", question).throwOnError();
  // The period now spans about 198,000 years, some 72 million days. The bound is there to catch an
  // answer that walks through them one by one.
  expect(workedMs() - start).toBeLessThan(2000);
  expect(data).toContainEqual(expect.objectContaining({ fee: "royalty", is_billed: true }));

  const manager = await place.as("manager");
  // Start and end are equal, so a check of their order alone would let these through.
  for (const end of ["infinity", "-infinity"]) {
    const { error } = await manager.rpc("team_hours", {
      p_restaurant: place.id,
      p_from: end,
      p_to: end,
    });
    expect(error?.message).toBe("Choose a period of a year at most");
  }
});

test("an outlet whose bill can't be written keeps no other from its own, and the head office hears of it", async () => {
  const { hq, outlets } = await sampleChain(back, "Press", ["Sound", "Broken"]);
  const broken = outlets[1]?.id;
  // The setting lasts for this transaction only. PostgreSQL runs a CTE of this kind only if
  // something reads it, hence the condition on `written`.
  await back.sql(
    `with terms as (select set_config('chain.writes_terms', 'yes', true) as written)
    update restaurants set franchise_contract = '{"fixed_monthly_fee": 500}' from terms
    where parent_franchise_id = $1 and written = 'yes'`,
    [hq.id],
  );
  await back.sql(`create function break_bill() returns trigger language plpgsql as $$
    begin raise exception 'Broken'; end $$`);
  // The condition limits the failure to one outlet. The id stands in the text itself because
  // `create trigger` takes no parameters.
  await back.sql(`create trigger break_bill before insert on franchise_invoices
    for each row when (new.franchisee_id = '${broken}') execute function break_bill()`);
  const office = await hq.as("franchise_admin");
  const press = { p_franchisor_id: hq.id };
  // The call as a whole succeeds even though one bill fails, so the failure has to be read from
  // `failed`.
  const { data } = await office.rpc("issue_monthly_statements", press).throwOnError();
  expect(data).toMatchObject({ issued: 1, failed: [{ outlet: "Press Broken", why: "Broken" }] });
});

test("a further restaurant brings its owner no further share of what the operator pays for", async () => {
  const first = await sampleRestaurant(back, "First");
  const lead =
    "update memberships set role = 'restaurant_admin' where restaurant_id = $1 and role = 'manager'";
  await back.sql(lead, [first.id]);
  const owner = await first.as("manager");
  const { data: second } = await owner
    .rpc("create_restaurant", { p_name: "Second" })
    .throwOnError();
  const ask = async (restaurant: string) => {
    const args = [restaurant, await back.userId("manager-first")];
    const [row] = await back.sql<{ answer: { ok: boolean; reason?: string } }>(
      "select spend_ai_units($1, $2, 'menu', 5, 'managed') as answer",
      args,
    );
    return row?.answer;
  };
  expect(await ask(first.id)).toMatchObject({ ok: true });
  await back.sql("update ai_quotas set day_units = 998 where restaurant_id = $1", [first.id]);
  // The second restaurant has asked for nothing yet, but the 998 units of the first count against
  // it: another five are over the limit.
  expect(await ask(second.id)).toMatchObject({ ok: false, reason: "quota" });

  // Adds 100 restaurants to the same company by copying its `client_id`, without going through
  // `create_restaurant`; the next one asked for there is then too many.
  await back.sql(
    "insert into restaurants (client_id, name) select client_id, 'R' || n from restaurants, generate_series(1, 100) n where id = $1",
    [first.id],
  );
  const more = await owner.rpc("create_restaurant", { p_name: "One more" });
  expect(more.error?.message).toBe("A company opens 100 restaurants a day at most");
});
