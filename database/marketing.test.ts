/*
 * Checks rules that the database itself keeps for offers, customer segments, ratings, loyalty
 * programs and the platform's reward programs. One backend serves all tests, and each creates
 * sample restaurants of its own. Calls made under a role go through that role's client and so meet
 * the permissions too, while plain SQL prepares states and reads results back. Within a test the
 * steps build on each other, so their order matters.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

type Place = Awaited<ReturnType<typeof sampleRestaurant>>;
/**
 * PostgreSQL keeps times to the microsecond, so this ends at the last moment before midnight, and
 * the offers run at whatever hour the tests do.
 */
const ALL_DAY = { start_time: "00:00", end_time: "23:59:59.999999" };

/**
 * Gives the error's message in place of the data, so that a refusal and an answer can be checked
 * in the same way.
 */
async function ask(place: Place, role: string, name: string, args: object) {
  const { data, error } = await (await place.as(role)).rpc(name, args);
  return error ? error.message : data;
}

test("offers that run side by side compound, for the guest as on the bill", async () => {
  const place = await sampleRestaurant(back, "Stack", { offers: { allow_overlap: true } });
  const dish = await place.dish("Thali", 1000);
  await place.insert("happy_hours", { ...ALL_DAY, name: "Happy Hour", discount_value: 20 });
  const perk = { ...ALL_DAY, name: "Member Perk", discount_value: 10, priority: 900 };
  await place.insert("happy_hours", perk);
  const order = await place.insert("orders", {});
  // Orders the dish afresh each time, because the price is set when a line is inserted: none is
  // passed in, and earlier lines are not read again.
  const unitPrice = async () => {
    const line = await place.insert("order_items", { order_id: order, menu_item_id: dish });
    const [row] = await back.sql("select unit_price::text from order_items where id = $1", [line]);
    return row;
  };
  // 20 percent off 1000 leaves 800, and 10 percent off that leaves 720. Adding the percentages
  // would give 700, which is why the menu below must say 28 percent and not 30.
  expect(await unitPrice()).toEqual({ unit_price: "720.00" });
  const [menu] = await back.sql(
    "select qr_menu(r) -> 'items' -> 0 as dish from restaurants r where id = $1",
    [place.id],
  );
  expect(menu).toMatchObject({
    dish: {
      happy_hour_price: 720,
      happy_hour_discount: 28,
      offer_name: "Member Perk + Happy Hour",
    },
  });

  // Alone, the highest discount wins, whatever its rank. The rank decides between equal ones.
  await back.sql("update restaurants set settings = '{}' where id = $1", [place.id]);
  // Ties with Happy Hour at 20 percent, while Member Perk has the highest priority but takes off
  // only 10. If priority were compared first, the line would cost 900 instead of 800.
  await place.insert("happy_hours", {
    ...perk,
    name: "Late Twenty",
    discount_value: 20,
    priority: 0,
  });
  expect(await unitPrice()).toEqual({ unit_price: "800.00" });
  const running = await ask(place, "manager", "current_offers", { p_restaurant: place.id });
  expect(running).toMatchObject([{ name: "Happy Hour" }]);
  await back.sql("update happy_hours set priority = 1 where name = 'Late Twenty'");
  const ranked = await ask(place, "manager", "current_offers", { p_restaurant: place.id });
  expect(ranked).toMatchObject([{ name: "Late Twenty" }]);
});

test("an offer's price is rounded once, also where there are no cents", async () => {
  const place = await sampleRestaurant(back, "Yen");
  await back.sql("update restaurants set currency = 'JPY' where id = $1", [place.id]);
  const dish = await place.dish("Ramen", 1494);
  await place.insert("happy_hours", { ...ALL_DAY, name: "Third", discount_value: 33.3 });
  const order = await place.insert("orders", {});
  const line = await place.insert("order_items", { order_id: order, menu_item_id: dish });
  const [row] = await back.sql("select unit_price::int as price from order_items where id = $1", [
    line,
  ]);
  // 33.3 percent off 1494 leaves 996.498, which is 996 in whole yen. Rounded to cents first it
  // would be 996.50, and a second rounding would make that 997.
  expect(row).toEqual({ price: 996 });
});

test("the customer list knows its segments, also beyond the first page", async () => {
  const place = await sampleRestaurant(back, "Segments");
  const [day] = await back.sql<{ today: string }>("select restaurant_today($1)::text as today", [
    place.id,
  ]);
  const today = day?.today ?? "";
  // Guest n has spent n and was last here n % 60 days ago, so the number in a name also gives the
  // rank by spending.
  await back.sql(
    `insert into customers (restaurant_id, name, phone, lifetime_spend, visits, last_visit_at)
    select $1, 'Guest ' || n, '+91 70000 ' || 10000 + n, n, 1, now() - make_interval(days => n % 60)
    from generate_series(1, 1205) n`,
    [place.id],
  );
  // Only the year is replaced: 2031-05-04 becomes 1990-05-04, a birthday today. Bela differs from
  // Asha only in name and in not having opted in, so just one of the two is greetable below.
  const asha = {
    name: "Asha",
    phone: "98450 12345",
    email: "a@x.test",
    birthday: `1990${today.slice(4)}`,
  };
  await place.insert("customers", { ...asha, marketing_opt_in: true });
  await place.insert("customers", { ...asha, name: "Bela" });

  // Answers with the count of all matches, then the names on a page of at most two. The count must
  // not shrink to the size of the page.
  const find = async (p_segment: string, p_search = "") => {
    const client = await place.as("manager");
    const { data, count } = await client
      .rpc("customer_segment", { p_restaurant: place.id, p_segment, p_search }, { count: "exact" })
      .range(0, 1)
      .throwOnError();
    return [count, ...(data as { name: string }[]).map(({ name }) => name)];
  };
  expect(await find("all")).toEqual([1207, expect.any(String), expect.any(String)]);
  // A tenth of 1207 is 120.7, rounded up to 121. Those are the guests 1085 to 1205, so guest 1084
  // just misses out.
  expect((await find("top"))[0]).toBe(121);
  // Searched among the top tenth, not for a top tenth of what was found.
  expect(await find("top", "guest 1084")).toEqual([0]);
  expect(await find("top", "guest 1085")).toEqual([1, "Guest 1085"]);
  expect((await find("new"))[0]).toBe(2);
  // The stored number is 98450 12345. Part of it, typed without the gap and with spaces around it,
  // still finds both.
  expect(await find("birthday_today", " 9845012 ")).toEqual([
    2,
    expect.any(String),
    expect.any(String),
  ]);
  expect((await find("lapsed"))[0]).toBeGreaterThan(500);
  // Somebody pastes a whole page into the search: every till would wait for minutes.
  const page = "7 dishes ".repeat(30_000);
  expect(await find("all", page)).toEqual([0]);
  const typed = { p_restaurant: place.id, p_query: page };
  expect(await ask(place, "manager", "search_customers", typed)).toEqual([]);
  const figures = { p_restaurant: place.id };
  expect(await ask(place, "manager", "customer_figures", figures)).toEqual([
    {
      total: 1207,
      birthdays_today: 2,
      birthdays_this_month: 2,
      greetable: 1,
      birthday_names: ["Asha", "Bela"],
    },
  ]);
  expect(await ask(place, "kitchen", "customer_segment", figures)).toEqual([]);
});

test("a low rating calls somebody to the table, once", async () => {
  const place = await sampleRestaurant(back, "Ratings");
  const table = await place.table("1", { qr_token: "ratings-1" });
  const dish = await place.dish("Tea", 10);
  const order = await place.insert("orders", { table_id: table });
  await place.insert("order_items", { order_id: order, menu_item_id: dish });
  await ask(place, "cashier", "pay_order", {
    p_order: order,
    p_method: "cash",
    p_amount: 10,
    p_idempotency_key: "tea",
  });
  const rate = "select qr_submit_feedback('ratings-1', $1, 2, 'Cold')";
  // A missing order must be refused in the same words as one that was already rated, and must not
  // call anybody.
  await expect(back.sql(rate, [null])).rejects.toThrow("can no longer be rated");
  await back.sql(rate, [order]);
  await expect(back.sql(rate, [order])).rejects.toThrow("can no longer be rated");
  const calls = await back.sql("select reason, status from service_calls where order_id = $1", [
    order,
  ]);
  expect(calls).toEqual([{ reason: "complaint", status: "open" }]);
});

/** What the editor of programs sends. */
const program = (restaurants: string[], from: string, until: string | null, more = {}) => ({
  p_program_id: null,
  p_name: "Club",
  p_description: null,
  p_status: "active",
  p_earn_per_100: 10,
  p_redeem_value: 1,
  p_min_redeem: 0,
  p_allow_pooling: true,
  p_welcome_bonus_points: 0,
  p_birthday_bonus_points: 0,
  p_max_bill_discount_pct: 25,
  p_valid_from: from,
  p_valid_until: until,
  p_restaurant_ids: restaurants,
  p_auto_fix: false,
  p_fix_strategy: "end_existing",
  p_program_type: restaurants.length > 1 ? "restaurant_group" : "single_restaurant",
  p_group_name: restaurants.length > 1 ? " " : null,
  ...more,
});

/**
 * Reads the programs as the manager sees them and cuts each time to its date. The names used here
 * are short enough to survive the cut, and an open end stays null.
 */
async function windows(place: Place) {
  const { data } = await (await place.as("manager"))
    .from("loyalty_programs")
    .select(
      "name, group_name, valid_from, valid_until, loyalty_program_restaurants(restaurants(name))",
    )
    .order("valid_from")
    .throwOnError();
  return data?.map(({ name, valid_from, valid_until }) =>
    [name, valid_from, valid_until].map((value) => value?.slice(0, 10) ?? null),
  );
}

test("one program at a time: a new one ends the one before and gives way to the next", async () => {
  const place = await sampleRestaurant(back, "Programs");
  const save = (from: string, until: string | null, more = {}) =>
    ask(place, "manager", "save_loyalty_program", program([place.id], from, until, more));
  expect(await save("2030-01-01", null, { p_name: "Standing" })).toMatchObject({ ok: true });
  // They only touch.
  expect(await save("2029-01-01", "2030-01-01", { p_name: "Old" })).toMatchObject({
    ok: true,
    has_overlap: false,
  });
  const summer = { p_name: "Summer" };
  // Summer would cover the last months of Old and the first year of Standing, so both are named.
  // The overlap with Old ends where Old does.
  expect(await save("2029-06-01", "2031-01-01", summer)).toMatchObject({
    ok: false,
    has_overlap: true,
    conflicts: [
      {
        restaurant_name: "Programs",
        conflicting_program_name: "Old",
        overlap_end: expect.stringMatching("^2030-01-01"),
      },
      { conflicting_program_name: "Standing", conflicting_valid_until: null },
    ],
  });
  // A draft is in nobody's way.
  expect(await save("2029-06-01", null, { ...summer, p_status: "draft" })).toMatchObject({
    ok: true,
  });
  // Allowed to fix the dates, the save cuts on both sides: Old now ends when Summer starts, and
  // Summer, sent without an end, stops where Standing begins.
  expect(await save("2029-06-01", null, { ...summer, p_auto_fix: true })).toMatchObject({
    ok: true,
  });
  // The Summer without an end is the draft, which was not cut. The refused attempt up to 2031 left
  // no row.
  expect(await windows(place)).toEqual([
    ["Old", "2029-01-01", "2029-06-01"],
    ["Summer", "2029-06-01", null],
    ["Summer", "2029-06-01", "2030-01-01"],
    ["Standing", "2030-01-01", null],
  ]);
  expect(await save("2029-06-01", "2029-06-01")).toMatch("strictly after");
});

test("a program of several restaurants is changed only by those who run them all", async () => {
  const [one, two] = [await sampleRestaurant(back, "One"), await sampleRestaurant(back, "Two")];
  const both = program([one.id, two.id], "2029-01-01", null, { p_name: "Group" });
  expect(await ask(one, "manager", "save_loyalty_program", both)).toMatch("does not exist");
  await back.sql(
    "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'manager')",
    [await back.userId("both"), one.id],
  );
  await back.sql(
    "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'manager')",
    [await back.userId("both"), two.id],
  );
  const owner = await back.as("both");
  await back.sql("update restaurants set currency = 'JPY' where id = $1", [two.id]);
  const { error } = await owner.rpc("save_loyalty_program", both);
  expect(error?.message).toMatch("different currencies");
  await back.sql("update restaurants set currency = 'INR' where id = $1", [two.id]);
  const { data } = await owner.rpc("save_loyalty_program", both).throwOnError();
  expect(data).toMatchObject({ ok: true });

  // Making room would mean ending Group early, at Two as well. Auto-fix must not reach that far
  // for somebody who manages only One.
  const mine = program([one.id], "2030-01-01", null, { p_auto_fix: true });
  expect(await ask(one, "manager", "save_loyalty_program", mine)).toMatchObject({
    ok: false,
    message: "“Group” also runs at restaurants that you don't manage: choose other dates",
  });
  // Gives the error's code, or else the number of rows changed. Rows that a policy hides from a
  // user are passed over without an error, so a forbidden change can show as 0.
  const change = async (who: typeof owner, row: object) => {
    const { data, error } = await who
      .from("loyalty_programs")
      .update(row)
      .eq("name", "Group")
      .select("id");
    return error?.code ?? data?.length;
  };
  const paused = { status: "paused" };
  expect(await change(await one.as("manager"), paused)).toBe(0);
  expect(await change(owner, paused)).toBe(1);
  // Another pool's points would be theirs to give away.
  expect(await change(owner, { pool_id: one.id })).toBe("42501");
  expect(
    await ask(one, "waiter", "save_loyalty_program", program([one.id], "2040-01-01", null)),
  ).toMatch("Only those who run the marketing");
});

test("a restaurant follows a program of the platform for itself alone", async () => {
  const [one, two] = [await sampleRestaurant(back, "F1"), await sampleRestaurant(back, "F2")];
  const [made] = await back.sql<{ id: string }>(
    "insert into platform_reward_programs (name, participating_restaurant_ids) values ('Pass', $1) returning id",
    [[two.id]],
  );
  // The caller belongs to One in each case, and place says only which restaurant should follow.
  // That lets the test try to act for Two from outside.
  const follow = (place: Place, p_follows: boolean, role = "manager") =>
    ask(one, role, "follow_reward_program", {
      p_program: made?.id,
      p_restaurant: place.id,
      p_follows,
    });
  expect([await follow(one, true), await follow(one, true)]).toEqual([null, null]);
  expect(await follow(two, false)).toMatch("does not exist");
  expect(await follow(one, true, "waiter")).toMatch("Only those who run the marketing");
  const followers = () =>
    back.sql(
      "select participating_restaurant_ids as ids from platform_reward_programs where id = $1",
      [made?.id],
    );
  // One followed twice without an error, yet it is listed a single time.
  expect(await followers()).toEqual([{ ids: [two.id, one.id] }]);
  await follow(one, false);
  expect(await followers()).toEqual([{ ids: [two.id] }]);
  // A group's restaurants would redeem what a stranger gives away.
  await back.sql("update platform_reward_programs set program_scope = 'restaurant_group'");
  expect(await follow(one, true)).toBe("This program is for the restaurants of its group");
});
