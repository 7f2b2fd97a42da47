import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

/** A restaurant whose dish costs 100, and what its till does with a bill. */
async function venue(name: string, settings = {}) {
  const place = await sampleRestaurant(back, name, settings);
  const dish = await place.dish("Thali", 100);
  const [waiter, manager] = [await place.as("waiter"), await place.as("manager")];
  const call = async (name: string, args: object, who = waiter) => {
    const { data, error } = await who.rpc(name, args);
    return error ? error.message : data;
  };
  return {
    ...place,
    waiter,
    manager,
    call,
    async bill(qty: number, more: object = {}) {
      const order = await place.insert("orders", { ...more });
      await place.insert("order_items", { order_id: order, menu_item_id: dish, qty });
      return order;
    },
    pay: async (order: string, key = "") =>
      call("pay_order", {
        p_order: order,
        p_method: "cash",
        p_amount: (await rowOf("orders", order)).total,
        p_idempotency_key: key || order,
      }),
  };
}

async function rowOf(table: string, id: string) {
  const [row] = await back.sql<Record<string, unknown>>(
    `select to_jsonb(t) as row from ${table} t where id = $1`,
    [id],
  );
  return row?.row as Record<string, unknown>;
}
const pointsOf = async (customer: string) => (await rowOf("customers", customer)).points;

/** No balance may ever leave the sum of its ledger, nor what its restaurants show. */
async function expectSoundBalances() {
  const wrong = await back.sql(
    `select b.guest from loyalty_balances b where points <> (
      select coalesce(sum(delta), 0) from loyalty_ledger where balance_id = b.id)
    union all select c.name from customers c left join loyalty_balances b on b.id = c.balance_id
      where c.points is distinct from b.points`,
  );
  expect(wrong).toEqual([]);
}

test("a paid bill credits its guest once, and a refund takes its share back", async () => {
  const place = await venue("Credit");
  const asha = await place.insert("customers", { name: "Asha" });
  const order = await place.bill(5, { customer_id: asha });
  await place.pay(order);
  await place.pay(order);
  const credited = { points: 25, visits: 1, lifetime_spend: 500 };
  expect(await rowOf("customers", asha)).toMatchObject(credited);
  expect(await rowOf("orders", order)).toMatchObject({ loyalty_points_earned: 25 });

  // A bill that is opened again and paid once more is still one visit.
  await back.sql("update orders set status = 'served' where id = $1", [order]);
  await back.sql("update orders set status = 'paid' where id = $1", [order]);
  expect(await rowOf("customers", asha)).toMatchObject(credited);

  const refund = (p_amount: number) => {
    const args = { p_order: order, p_amount, p_reason: "Cold", p_way: "owed" };
    return place.call("refund_bill", args, place.manager);
  };
  await refund(200);
  expect(await rowOf("customers", asha)).toMatchObject({ points: 15, lifetime_spend: 300 });
  await refund(300);
  expect(await rowOf("customers", asha)).toMatchObject({ points: 0, lifetime_spend: 0 });
  await expectSoundBalances();
});

test("points pay what is left of a bill, and come back when it shrinks or ends", async () => {
  const place = await venue("Points", { loyalty: { redeem_value: 0.5, min_redeem: 40 } });
  const asha = await place.insert("customers", { name: "Asha", points: 300 });
  const poor = await place.insert("customers", { name: "Poor", points: 39 });
  const order = await place.bill(2);
  const redeem = (p_points: number) => place.call("redeem_points", { p_order: order, p_points });
  const attach = (p_customer: string) =>
    place.call("set_order_customer", { p_order: order, p_customer });

  expect(await redeem(50)).toBe("Add the guest to this bill first");
  await attach(poor);
  expect(await redeem(10)).toBe("At least 40 points are needed");
  await attach(asha);
  expect(await redeem(301)).toBe("Only 300 points are available");
  expect(await redeem(-5)).toBe("Say how many points");
  await place.call(
    "apply_discount",
    { p_order: order, p_amount: 80, p_reason: "x" },
    place.manager,
  );
  expect(await redeem(300)).toEqual({ discount_value: 120, points_redeemed: 240 });
  expect(await redeem(10)).toBe("Points are already used on this bill: give them back first");
  expect(await rowOf("orders", order)).toMatchObject({ total: 0, discount_total: 200 });

  await place.call("clear_redeemed_points", { p_order: order });
  expect(await pointsOf(asha)).toBe(300);
  await place.call("apply_discount", { p_order: order, p_amount: 0, p_reason: "x" }, place.manager);
  await redeem(300);
  // A dish goes back to the kitchen: the bill is 100, for which 200 points are enough.
  const [line] = await back.sql<{ id: string }>("select id from order_items where order_id = $1", [
    order,
  ]);
  await place.waiter.from("order_items").update({ qty: 1 }).eq("id", line?.id).throwOnError();
  expect(await rowOf("orders", order)).toMatchObject({ total: 0, loyalty_discount: 100 });
  await place.call("close_zero_balance_order", { p_order: order });
  expect(await pointsOf(asha)).toBe(100);
  expect(await rowOf("orders", order)).toMatchObject({ loyalty_points_used: 200 });

  const cancelled = await place.bill(1, { customer_id: asha });
  await place.call("redeem_points", { p_order: cancelled, p_points: 100 });
  await place.waiter
    .from("orders")
    .update({ status: "cancelled" })
    .eq("id", cancelled)
    .throwOnError();
  expect(await pointsOf(asha)).toBe(100);
  await expectSoundBalances();
});

test("guests at a table put their points together and get them back apart", async () => {
  const place = await venue("Pool");
  const table = await place.table("1");
  const [asha, ravi, away] = await Promise.all(
    [40, 60, 500].map((points, n) => place.insert("customers", { name: `Guest ${n}`, points })),
  );
  const order = await place.bill(1, { table_id: table, customer_id: asha });
  await place.insert("table_customer_sessions", { table_id: table, customer_id: ravi });
  const redeem = (p_points: number, more: object) =>
    place.call("pos_redeem_points", { p_order_id: order, p_points, ...more });
  expect(await redeem(50, { p_customer_id: away })).toBe("This guest is not at the table");
  expect(await redeem(90, { p_use_pooling: true })).toMatchObject({ points_redeemed: 90 });
  expect([await pointsOf(asha as string), await pointsOf(ravi as string)]).toEqual([0, 10]);
  await place.call("clear_redeemed_points", { p_order: order });
  expect([await pointsOf(asha as string), await pointsOf(ravi as string)]).toEqual([40, 60]);
});

test("guests whom a waiter invents pay no bill of his, and a number that he changes opens no points", async () => {
  const place = await venue("Friends");
  const table = await place.table("1");
  const add = (name: string, phone: string) =>
    place.waiter
      .from("customers")
      .insert({ restaurant_id: place.id, name, phone, points: 50, visits: 1 })
      .select("id")
      .single()
      .throwOnError();
  for (let n = 0; n < 20; n++) {
    const { data } = await add(`Friend ${n}`, `98000 000${10 + n}`);
    await place.insert("table_customer_sessions", { table_id: table, customer_id: data?.id });
  }
  const order = await place.bill(10, { table_id: table });
  const pooled = { p_order_id: order, p_points: 1000, p_use_pooling: true };
  expect(await place.call("pos_redeem_points", pooled)).toBe(
    "Welcome points can be used from the second bill on",
  );

  const regular = await place.insert("customers", { name: "Asha", phone: "1234567", points: 500 });
  const bill = await place.bill(3, { customer_id: regular });
  const use = () => place.call("redeem_points", { p_order: bill, p_points: 100 });
  const change = (phone: string) =>
    place.waiter.from("customers").update({ phone }).eq("id", regular).throwOnError();
  await change("123 45 67");
  expect(await use()).toMatchObject({ points_redeemed: 100 });
  await place.call("clear_redeemed_points", { p_order: bill });
  await change("7654321");
  expect(await use()).toMatch("a manager has to allow the points");

  await place.manager.rpc("set_staff_pin", { p_pin: "4711" }).throwOnError();
  const approve = (p_order_id: string, p_action = "Use points: Asha, 7654321") =>
    place.call("authorize_action_with_pin", {
      p_restaurant_id: place.id,
      p_pin: "4711",
      p_action,
      p_order_id,
    });
  await approve(order);
  expect(await use()).toMatch("a manager has to allow the points");
  // From then on the guest's codes go to the new number: that isn't what a manager allows with a discount.
  await approve(bill, "Apply Manager Discount");
  expect(await use()).toMatch("a manager has to allow the points");
  // Nor does he allow the number that is written down after he has looked.
  await approve(bill);
  await change("7000001");
  expect(await use()).toMatch("a manager has to allow the points");
  await approve(bill, "Use points: Asha, 7000001");
  expect(await use()).toMatchObject({ points_redeemed: 100 });
  const trail = await back.sql(
    "select action from audit_log where restaurant_id = $1 and action like 'guest.%' order by id",
    [place.id],
  );
  expect(trail).toEqual([
    { action: "guest.contact" },
    { action: "guest.contact" },
    { action: "guest.contact_allowed" },
  ]);
  await expectSoundBalances();
});

test("a manager's PIN opens the points of those whom he has read, whoever of the party it is", async () => {
  const place = await venue("Party");
  await place.manager.rpc("set_staff_pin", { p_pin: "4711" }).throwOnError();
  const table = await place.table("1");
  const phones = ["98470 00001", "98470 00002", "98470 00003"];
  const [host, friend, third] = (await Promise.all(
    phones.map((phone, n) => place.insert("customers", { name: `Guest ${n}`, phone, points: 100 })),
  )) as [string, string, string];
  const order = await place.bill(5, { table_id: table, customer_id: host });
  for (const customer_id of [friend, third]) {
    await place.insert("table_customer_sessions", { table_id: table, customer_id });
  }
  const retype = (id: string, phone: string) =>
    place.waiter.from("customers").update({ phone }).eq("id", id).throwOnError();
  const use = async (source: object) => {
    const spending = { p_order_id: order, p_points: 60, ...source };
    const { data, error } = await place.waiter.rpc("pos_redeem_points", spending);
    if (error) return error.details;
    await place.call("clear_redeemed_points", { p_order: order });
    return (data as { points_redeemed: number }).points_redeemed;
  };
  const approve = (p_action: string | number) =>
    place.call("authorize_action_with_pin", {
      ...{ p_restaurant_id: place.id, p_pin: "4711" },
      ...{ p_action, p_order_id: order },
    });

  await retype(friend, "98470 00012");
  expect(await use({ p_customer_id: host })).toBe(60);
  const asked = await use({ p_customer_id: friend });
  expect(asked).toBe("Use points: Guest 1, 98470 00012");
  await approve(asked);
  // What he has read says nothing of the next guest, nor of one whose number begins alike.
  await retype(third, "98470 0001");
  const pooled = { p_use_pooling: true };
  expect(await use({ p_customer_id: third })).toBe("Use points: Guest 2, 98470 0001");
  expect(await use(pooled)).toBe("Use points: Guest 1, 98470 00012; Guest 2, 98470 0001");
  expect(await use({ p_customer_id: friend })).toBe(60);

  await retype(friend, "98470 00022");
  await approve("Use points: Guest 1, 98470 00022; Guest 2, 98470 00019");
  expect(await use(pooled)).toBe("Use points: Guest 1, 98470 00022; Guest 2, 98470 0001");
  await approve(await use(pooled));
  expect(await use(pooled)).toBe(60);
  expect(await use({ p_customer_id: third })).toBe(60);
  await expectSoundBalances();
});

test("a manager's PIN takes one discount off the bill that it was given for", async () => {
  const place = await venue("Approval");
  await place.manager.rpc("set_staff_pin", { p_pin: "4711" }).throwOnError();
  const [small, large] = [await place.bill(1), await place.bill(20)];
  const approval = {
    p_restaurant_id: place.id,
    p_pin: "4711",
    p_action: "Apply Manager Discount",
    p_order_id: small,
  };
  expect(await place.call("authorize_action_with_pin", approval)).toMatchObject({
    authorized: true,
  });
  const discount = (p_order: string, p_amount: number) =>
    place.call("apply_discount", { p_order, p_amount, p_reason: "Promotion" });
  const refusal = "Discounts require manager permission";
  expect(await discount(large, 1000)).toBe(refusal);
  expect(await discount(small, 5)).toBeNull();
  expect(await discount(small, 50)).toBe(refusal);
  const audit = await back.sql(
    "select payload -> 'amount' as amount from audit_log where action = 'order.discount' and entity_id = $1",
    [small],
  );
  expect(audit).toEqual([{ amount: 5 }]);
});

test("restaurants of one program share a guest's points, and keep them when it is renewed", async () => {
  const [one, two] = [await venue("One"), await venue("Two")];
  const phone = "+91 98450 12345";
  const here = await one.insert("customers", { name: "Asha", phone, points: 7 });
  const there = await two.insert("customers", { name: "Asha K.", phone: "09845012345" });
  const program = (name: string, status = "active") =>
    back.sql(
      `with program as (insert into loyalty_programs (name, program_type, status, earn_per_100, min_redeem, welcome_bonus_points, created_at)
        values ($1, 'restaurant_group', $2, 10, 10, 0, clock_timestamp()) returning id)
      insert into loyalty_program_restaurants select program.id, r from program, unnest($3::uuid[]) r`,
      [name, status, [one.id, two.id]],
    );
  await program("Club");
  await one.pay(await one.bill(5, { customer_id: here }));
  expect(await pointsOf(here)).toBe(57);
  const order = await two.bill(1, { customer_id: there });
  expect(await two.call("redeem_points", { p_order: order, p_points: 20 })).toMatchObject({
    points_redeemed: 20,
  });
  expect([await pointsOf(here), await pointsOf(there)]).toEqual([37, 37]);
  await expectSoundBalances();

  await back.sql("update loyalty_programs set status = 'paused'");
  await one.call("get_active_restaurant_loyalty", { p_restaurant: one.id });
  expect(await pointsOf(here)).toBe(37);
  await program("Club, second year");
  await one.call("get_active_restaurant_loyalty", { p_restaurant: one.id });
  expect(await pointsOf(here)).toBe(37);

  // A corrected number takes no points away from whom the other restaurant knows.
  await two.waiter
    .from("customers")
    .update({ phone: "98450 99999" })
    .eq("id", there)
    .throwOnError();
  expect([await pointsOf(here), await pointsOf(there)]).toEqual([37, 0]);
  await one.waiter.from("customers").update({ phone: "98450 99999" }).eq("id", here).throwOnError();
  expect([await pointsOf(here), await pointsOf(there)]).toEqual([37, 37]);
  await one.waiter.from("customers").delete().eq("id", here).throwOnError();
  expect(await pointsOf(there)).toBe(37);
  await expectSoundBalances();
});

test("in a shared program a waiter carries no regular's points to his own number", async () => {
  const [one, two] = [await venue("Uno"), await venue("Due")];
  await back.sql(
    `with program as (insert into loyalty_programs (name, program_type, min_redeem, welcome_bonus_points)
      values ('Circle', 'restaurant_group', 10, 0) returning id)
    insert into loyalty_program_restaurants select id, r from program, unnest($1::uuid[]) r`,
    [[one.id, two.id]],
  );
  for (const place of [one, two]) {
    await place.call("get_active_restaurant_loyalty", { p_restaurant: place.id });
  }
  const [regulars, waiters] = ["98460 00001", "98460 00002"];
  const regular = await one.insert("customers", { name: "Asha", phone: regulars, points: 300 });
  const own = await one.insert("customers", { name: "Me", phone: waiters, points: 20 });
  const write = (phone: string) =>
    one.waiter.from("customers").update({ phone }).eq("id", regular).throwOnError();
  const use = async (place: typeof one, customer_id: string) =>
    place.call("redeem_points", { p_order: await place.bill(1, { customer_id }), p_points: 50 });

  const add = async (contact: object) => {
    const guest = { restaurant_id: two.id, name: "Guest", ...contact };
    const row = two.waiter.from("customers").insert(guest).select("id, points").single();
    return (await row.throwOnError()).data as { id: string; points: number };
  };

  // His address beside her number, in a record of its own, waits for a manager. Her number alone doesn't.
  const beside = await add({ phone: regulars, email: "me@mail.test" });
  expect(await use(two, beside.id)).toMatch("a manager has to allow the points");
  const known = await add({ phone: regulars });
  expect(await use(two, known.id)).toMatchObject({ points_redeemed: 25 });
  for (const { id } of [beside, known]) await back.sql("delete from customers where id = $1", [id]);

  // Nor does he read the points of all numbers, one after the other, in records that he makes up.
  await back.sql(
    `insert into customers (restaurant_id, name, phone, points)
    select $1, 'Guest', '98460 100' || n, 60 from generate_series(10, 55) n`,
    [one.id],
  );
  const numbers = Array.from({ length: 46 }, (_, n) => `98460 100${n + 10}`);
  const guesses = two.waiter.from("customers");
  const all = numbers.map((phone) => ({ restaurant_id: two.id, name: "x", phone }));
  const isTooMany = /^Many guests of other restaurants were added/;
  expect((await guesses.insert(all)).error?.message).toMatch(isTooMany);
  const record = await two.insert("customers", { name: "x", phone: "98460 20000" });
  let seen = 0;
  for (const phone of numbers) {
    if (!(await guesses.update({ phone }).eq("id", record)).error) seen++;
  }
  expect(seen).toBeLessThanOrEqual(40);
  await back.sql("delete from customers where phone like '98460 100%'");
  await back.sql("delete from guest_tries");

  await write(waiters);
  expect(await pointsOf(own)).toBe(295);
  const fresh = await add({ phone: waiters });
  expect(fresh.points).toBe(295);
  for (const [place, guest] of [
    [one, regular],
    [one, own],
    [two, fresh.id],
  ] as const) {
    expect(await use(place, guest)).toMatch("a manager has to allow the points");
  }
  // A manager allows them for the regular alone, and what she has spent by then stays spent.
  const bill = { p_order: await one.bill(2, { customer_id: regular }), p_points: 50 };
  expect(await one.call("redeem_points", bill, one.manager)).toMatchObject({ points_redeemed: 50 });
  expect(await use(one, own)).toMatch("a manager has to allow the points");
  await write(regulars);
  expect([await pointsOf(regular), await pointsOf(own)]).toEqual([225, 20]);
  await expectSoundBalances();
});

test("a program of the platform goes by its own rules", async () => {
  const place = await venue("Platform");
  await back.sql(
    `insert into platform_reward_programs (name, earn_points, spend_unit, min_bill_amount, tiers, participating_restaurant_ids)
    values ('Pass', 15, 100, 200, '[{"min_points": 0, "multiplier": 1}, {"min_points": 100, "multiplier": 1.5}]', array[$1::uuid])`,
    [place.id],
  );
  const asha = await place.insert("customers", { name: "Asha" });
  const earned = async (qty: number) => {
    const order = await place.bill(qty, { customer_id: asha });
    await place.pay(order);
    return (await rowOf("orders", order)).loyalty_points_earned;
  };
  expect([await earned(1), await earned(7), await earned(7)]).toEqual([0, 105, 158]);
  await expectSoundBalances();
});

test("the narrowest program of the platform counts, within the restaurant's reward mode", async () => {
  const place = await venue("Scopes");
  const tokyo = await venue("Scopes in Tokyo");
  await back.sql("update restaurants set currency = 'JPY' where id = $1", [tokyo.id]);
  for (const scope of ["global", "restaurant_group", "single_restaurant"]) {
    await back.sql(
      `insert into platform_reward_programs (name, program_scope, participating_restaurant_ids)
      values ($1, $1, $2)`,
      [scope, scope === "global" ? [place.id, tokyo.id] : [place.id]],
    );
  }
  type Rules = { effective_scope: string; program_name: string; pool: string };
  const rules = (at: typeof place): Promise<Rules> =>
    at.call("get_active_restaurant_loyalty", { p_restaurant: at.id });
  for (const [mode, scope] of [
    ["parallel", "single_restaurant"],
    ["own_only", "single_restaurant"],
    ["group_only", "restaurant_group"],
    ["platform_only", "global"],
  ]) {
    await back.sql("update restaurants set settings = $2 where id = $1", [
      place.id,
      JSON.stringify({ reward_mode: mode }),
    ]);
    expect(await rules(place)).toMatchObject({ effective_scope: scope, program_name: scope });
  }
  // Points of a hundred yen don't pay a hundred rupees.
  expect((await rules(tokyo)).pool).not.toBe((await rules(place)).pool);
  await back.sql("delete from platform_reward_programs");
});

const DAY = 86_400_000;
test("points expire as the program says, the oldest first", async () => {
  const place = await venue("Expiry");
  await back.sql(
    `insert into platform_reward_programs (name, program_scope, points_expiry_days, min_redeem_points, max_bill_discount_pct,
      participating_restaurant_ids) values ('Club', 'single_restaurant', 90, 1, 100, array[$1::uuid])`,
    [place.id],
  );
  const asha = await place.insert("customers", { name: "Asha", points: 100 });
  const age = (days: number) =>
    back.sql(
      "update loyalty_ledger set created_at = created_at - $2 * interval '1 day' where customer_id = $1",
      [asha, days],
    );
  const today = async () => {
    await place.call("get_active_restaurant_loyalty", { p_restaurant: place.id });
    return pointsOf(asha);
  };
  expect(await today()).toBe(100);
  await age(60);
  await place.call("redeem_points", {
    p_order: await place.bill(1, { customer_id: asha }),
    p_points: 30,
  });
  await place.call("adjust_points", { p_customer: asha, p_delta: 20, p_reason: "" }, place.manager);
  expect(await today()).toBe(90);
  await age(40);
  await back.sql("update expired_pools set until = until - interval '40 days'");
  expect(await today(), "the clock was set to another season a moment ago").toBe(90);
  await place.insert("audit_log", { action: "cash.open", created_at: new Date(Date.now() - DAY) });
  // Of the first hundred seventy are left, and they have had their time.
  expect([await today(), await today()]).toEqual([20, 20]);
  await expectSoundBalances();
});

test("a coupon for each guest once asks a guest to log in", async () => {
  const place = await venue("Once");
  await place.insert("coupons", { code: "ONCE", value: 10, usage_scope: "per_customer" });
  const list = async (more = {}) => {
    const args = { p_restaurant_id: place.id, ...more };
    const { data } = await back.anon.rpc("get_available_coupons", args).throwOnError();
    return data[0];
  };
  expect(await list()).toMatchObject({
    is_eligible: false,
    reason_ineligible: expect.stringMatching(/^Log in/),
  });
  const { data } = await back.anon.rpc("customer_express_join", {
    p_restaurant_id: place.id,
    p_name: "Asha",
    p_contact: "98000 55555",
  });
  const { id, token } = data.customer;
  const guest = { p_customer_id: id, p_session_token: token };
  expect(await list(guest)).toMatchObject({ is_eligible: true });
  expect(await list({ ...guest, p_session_token: "guessed" })).toMatchObject({
    is_eligible: false,
  });
});

test("coupons keep to their terms and limits", async () => {
  const place = await venue("Coupons");
  const [tableA, tableB] = [await place.table("A"), await place.table("B")];
  const [asha, ravi] = await Promise.all(
    ["Asha", "Ravi"].map((name) => place.insert("customers", { name })),
  );
  const coupon = (code: string, more: object) =>
    place.insert("coupons", { code, value: 10, ...more });
  await coupon("TEN", {});
  await coupon("FIXED", { kind: "fixed", value: 150 });
  await coupon("BIG", { min_order: 300, max_order: 400 });
  await coupon("PAUSED", { active: false });
  await coupon("LATER", { valid_from: "2099-01-01" });
  await coupon("OVER", { valid_to: "2020-01-01" });
  await coupon("ONCE", { max_uses: 1 });
  await coupon("MINE", { usage_scope: "per_customer", max_uses_per_customer: 1 });
  await coupon("OURS", { usage_scope: "per_table", max_uses_per_table: 1 });
  const apply = async (order: string, p_code: string) => {
    const refusal = await place.call("apply_coupon", { p_order: order, p_code });
    return refusal || (await rowOf("orders", order)).total;
  };

  const order = await place.bill(2, { table_id: tableA, customer_id: asha });
  for (const [code, outcome] of [
    [" ten ", 180],
    ["FIXED", 50],
    ["BIG", "For bills from ₹300.00"],
    ["PAUSED", "This coupon is paused"],
    ["LATER", "This coupon isn't valid yet"],
    ["OVER", "This coupon has expired"],
    ["NOPE", "There is no coupon “NOPE”"],
    ["ONCE", 180],
  ] as const) {
    expect(await apply(order, code), code).toBe(outcome);
  }
  const second = await place.bill(2, { table_id: tableA, customer_id: asha });
  expect(await apply(second, "ONCE")).toBe("This coupon is used up");
  await place.call("remove_coupon", { p_order: order });
  expect(await apply(second, "ONCE")).toBe(180);

  expect(await apply(order, "MINE")).toBe(180);
  expect(await apply(second, "MINE")).toBe("This guest has used the coupon");
  // Another guest's name on the bill takes that guest's coupon off it.
  await place.call("set_order_customer", { p_order: order, p_customer: ravi });
  expect(await rowOf("orders", order)).toMatchObject({ total: 200, coupon_id: null });
  expect(await apply(second, "MINE")).toBe(180);

  expect(await apply(order, "OURS")).toBe(180);
  const dessert = await place.bill(1, {
    table_id: tableA,
    party_id: order,
    customer_id: asha,
  });
  expect(await apply(dessert, "OURS")).toBe("This table has used the coupon");
  // Who sits beside them is a party of its own.
  expect(await apply(second, "OURS")).toBe(180);
  expect(await apply(await place.bill(1, { table_id: tableB }), "OURS")).toBe(90);

  // It goes by the whole bill, and never below what is paid.
  const growing = await place.bill(2);
  await apply(growing, "TEN");
  const [line] = await back.sql<{ id: string }>("select id from order_items where order_id = $1", [
    growing,
  ]);
  const setQty = (qty: number) =>
    place.waiter.from("order_items").update({ qty }).eq("id", line?.id).throwOnError();
  await setQty(4);
  expect(await rowOf("orders", growing)).toMatchObject({ total: 360, coupon_discount: 40 });
  const part = { p_order: growing, p_method: "cash", p_amount: 300 };
  await place.call("pay_order", part);
  expect(await apply(growing, "FIXED")).toBe(300);

  const list = (await place.call("get_available_coupons", {
    p_restaurant_id: place.id,
    p_order_id: dessert,
    p_table_id: tableA,
  })) as { code: string; reason_ineligible: string }[];
  expect(list.map(({ code }) => code)).toEqual(["FIXED", "MINE", "ONCE", "TEN", "OURS", "BIG"]);
  const seenByGuest = await back.anon.rpc("get_available_coupons", {
    p_restaurant_id: place.id,
    p_order_id: second,
  });
  expect(seenByGuest.data).toHaveLength(6);
});

test("a manager's discount survives the coupons and points that come and go beside it", async () => {
  const place = await venue("Ninety off");
  await place.insert("coupons", { code: "FIFTEEN", kind: "percent", value: 15 });
  const guest = await place.insert("customers", { name: "Asha", points: 50 });
  const order = await place.bill(1, { customer_id: guest });
  const total = async () => (await rowOf("orders", order)).total;
  await place.call("redeem_points", { p_order: order, p_points: 50 });
  const discount = { p_order: order, p_amount: 90, p_reason: "Late" };
  await place.call("apply_discount", discount, place.manager);
  expect(await total()).toBe(0);
  await place.call("clear_redeemed_points", { p_order: order });
  expect(await total()).toBe(10);
  await place.call("apply_coupon", { p_order: order, p_code: "FIFTEEN" });
  expect(await total()).toBe(0);
  await place.call("remove_coupon", { p_order: order });
  expect(await rowOf("orders", order)).toMatchObject({ total: 10, discount_total: 90 });
});

test("an offer can keep coupons and points away", async () => {
  const place = await venue("Happy");
  await place.insert("coupons", { code: "TEN", value: 10 });
  const offer = {
    name: "Sundowner",
    start_time: "00:00",
    end_time: "23:59:59.999999",
    discount_value: 1,
  };
  await place.insert("happy_hours", {
    ...offer,
    allow_coupons: false,
    allow_loyalty_points: false,
  });
  const order = await place.bill(1, {
    customer_id: await place.insert("customers", { name: "Asha", points: 99 }),
  });
  expect(await place.call("apply_coupon", { p_order: order, p_code: "TEN" })).toBe(
    "Coupons aren't taken during Sundowner",
  );
  expect(await place.call("redeem_points", { p_order: order, p_points: 60 })).toBe(
    "Points can't be used during Sundowner",
  );
});

test("strangers are found by their number, not by their name", async () => {
  const [one, two] = [await venue("Near"), await venue("Far")];
  const guest = { p_name: "Meera Nair", p_phone: "+91 90000-11111", p_email: null };
  await one.call("sync_global_guest_identity", guest);
  await one.insert("customers", { name: "Meera Nair", phone: guest.p_phone });
  // What the directory knows of a guest stays: guest accounts rest on it.
  await two.call("sync_global_guest_identity", {
    ...guest,
    p_name: "Mallory",
    p_email: "m@x.test",
  });
  const find = async (place: Pick<typeof one, "call">, p_query: string) =>
    ((await place.call("lookup_global_guest", { p_query })) as { name: string }[]).map(
      ({ name }) => name,
    );
  for (const [query, near, far] of [
    ["meera", 1, 0],
    ["*", 1, 0],
    ["90000", 0, 0],
    ["+91 90000 11111", 1, 1],
    // Part of a number finds our own guests, and nobody else's.
    ["90000111", 1, 0],
    ["%", 0, 0],
  ] as const) {
    expect([await find(one, query), await find(two, query)], query).toEqual(
      [near, far].map((count) => Array(count).fill("Meera Nair")),
    );
  }
  const add = () =>
    two.call("provision_global_customer_for_restaurant", {
      p_restaurant_id: two.id,
      p_name: null,
      p_phone: guest.p_phone,
      p_email: null,
      p_identifier: guest.p_phone,
    });
  const [first, second] = (await Promise.all([add(), add()])) as { id: string; name: string }[];
  expect(first).toMatchObject({ name: "Meera Nair", restaurant_id: two.id });
  expect(second?.id).toBe(first?.id);
  const kitchen = await one.as("kitchen");
  expect((await kitchen.rpc("lookup_global_guest", { p_query: "*" })).data).toEqual([]);

  // Nobody copies the directory number by number.
  await back.sql(`insert into global_guest_directory (phone_key, name, global_points)
    select '98111000' || n, 'Guest ' || n, 70 from generate_series(10, 60) n`);
  // Made-up records of all numbers bring no more than was written into them.
  const waiter = await two.as("waiter");
  const made = Array.from({ length: 51 }, (_, n) => ({
    restaurant_id: two.id,
    name: "x",
    phone: `+91 98111 000${n + 10}`,
  }));
  const { data: ids } = await waiter.from("customers").insert(made).select("id").throwOnError();
  const listed = { p_query: "98111000" };
  expect(await two.call("lookup_global_guest", listed)).toHaveLength(15);
  expect(await two.call("lookup_global_guest", { p_query: "9811100010" })).toMatchObject([
    { name: "x", global_points: 0 },
  ]);
  expect(await two.call("network_points_of_guests", { p_restaurant: two.id })).toEqual([]);
  await back.sql("delete from customers where id = any ($1)", [ids?.map(({ id }) => id)]);

  let found = 0;
  for (let n = 10; n <= 60; n++) found += (await find(two, `98111000${n}`)).length;
  expect(found).toBeLessThanOrEqual(40);
  const copy = { p_restaurant_id: two.id, p_phone: "9811100060" };
  expect(await two.call("provision_global_customer_for_restaurant", copy)).toMatch(
    "Many guests were looked up",
  );
  // Nor by colleagues' accounts, one after the other, nor by signing in as one guest after the other.
  await back.sql(
    `insert into guest_tries (what)
    select 'strangers found at ' || $1 from generate_series(1, 120)`,
    [two.id],
  );
  const colleague = await two.as("cashier");
  const last = { p_query: "9811100060" };
  expect((await colleague.rpc("lookup_global_guest", last)).data).toEqual([]);
  const guest60 = { p_restaurant_id: two.id, p_identifier: "9811100060" };
  await back.anon.rpc("customer_login", guest60).throwOnError();
  expect(await find(two, "9811100060")).toEqual(["Guest"]);
});

test("where there are no cents, every amount on a bill can be handed over", async () => {
  const place = await venue("Tokyo", { loyalty: { redeem_value: 0.3, min_redeem: 10 } });
  await back.sql(
    "update restaurants set currency = 'JPY', price_includes_tax = false, default_tax_rate = 10 where id = $1",
    [place.id],
  );
  const soba = await place.dish("Soba", 985);
  await place.insert("happy_hours", {
    name: "Noon",
    start_time: "00:00",
    end_time: "23:59:59.999999",
    discount_value: 15,
    allow_coupons: true,
    allow_loyalty_points: true,
  });
  await place.insert("coupons", { code: "TEN", kind: "percent", value: 7.5 });
  const guest = await place.insert("customers", { name: "Yuki", points: 55 });
  const order = await place.insert("orders", { customer_id: guest });
  await place.insert("order_items", { order_id: order, menu_item_id: soba, qty: 3 });
  // 985 less 15 % is 837.25, and three of 837 cost 2511 and 251 tax.
  expect(await rowOf("orders", order)).toMatchObject({
    subtotal: 2511,
    tax_total: 251,
    total: 2762,
  });

  await place.call("apply_coupon", { p_order: order, p_code: "TEN" });
  await place.call("redeem_points", { p_order: order, p_points: 55 });
  const late = { p_order: order, p_amount: 138.1, p_reason: "Late" };
  await place.call("apply_discount", late, place.manager);
  const bill = await rowOf("orders", order);
  expect(bill).toMatchObject({ coupon_discount: 207, loyalty_discount: 17, manual_discount: 138 });
  expect(bill).toMatchObject({ subtotal: 2182, tax_total: 218, total: 2400 });
});
