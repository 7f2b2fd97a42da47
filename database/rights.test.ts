/*
 * Proves, for each right listed in WORK, that the server refuses the work without it and does it
 * with it. WORK pairs a right with one request sent as the waiter; the test first gives the
 * waiter's role another right, then only this one, and runs the same request both times. The
 * restaurant, the login and the paid order are made once and shared, so the requests make afresh
 * whatever they would use up.
 */
import type { SupabaseClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let waiter: SupabaseClient;
let paid = "";
beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  waiter = await place.as("waiter");
  const dish = await place.dish("Dosa", 100);
  // The paid order gives the refund something to pay back and the sales report a day to show. The
  // salary position below does the same for payroll, where an empty list would count as a refusal.
  paid = await place.insert("orders", {});
  await place.insert("order_items", { order_id: paid, menu_item_id: dish });
  await (await place.as("manager"))
    .rpc("pay_order", { p_order: paid, p_method: "cash", p_amount: 100 })
    .throwOnError();
  await place.insert("salary_positions", { title: "Waiter" });
});
afterAll(() => back.close());

/**
 * Supabase's requests can be awaited but are not real promises, hence PromiseLike.
 */
type Answer = PromiseLike<{ data: unknown; error: { code: string; message: string } | null }>;
const add = (table: string, row: object): Answer =>
  waiter.from(table).insert({ restaurant_id: place.id, ...row });
const call = (name: string, args: object): Answer => waiter.rpc(name, args);
const order = () => place.insert("orders", {});
/**
 * Makes a new order with one item each time, because a request runs twice per test and the second
 * run should not meet an item already voided or moved on.
 */
const line = async (status: string) => {
  const order_id = await order();
  const id = await place.insert("order_items", {
    order_id,
    menu_item_id: await place.dish("Idli", 50),
  });
  await back.sql("update order_items set status = $1 where id = $2", [status, id]);
  return { id, order_id };
};

/** What each tick of the role editor opens on the server. */
const WORK: Record<string, () => Answer | Promise<Awaited<Answer>>> = {
  pos: () => add("orders", {}),
  discount: async () => {
    const { order_id } = await line("new");
    return call("apply_discount", { p_order: order_id, p_amount: 5, p_reason: "Promotion" });
  },
  void_order: async () => call("void_item", { p_item: (await line("new")).id, p_reason: "Cold" }),
  refund: () =>
    call("refund_bill", { p_order: paid, p_amount: 1, p_reason: "Cold", p_way: "owed" }),
  cash: () => call("cash_drawer_state", { p_restaurant: place.id }),
  kds: async () =>
    call("set_item_status", { p_item: (await line("new")).id, p_status: "preparing" }),
  valet: () => add("valet_tickets", { license_plate: "KA 01" }),
  dish_availability: async () => {
    const p_item_id = await place.dish("Vada", 20);
    return call("set_menu_item_availability", { p_item_id, p_available: false });
  },
  guests: () => add("entry_register", { guest_name: "Asha" }),
  // A random name keeps a second run, or another test, from failing on a duplicate instead of on
  // the right.
  menu: () => add("menu_categories", { name: crypto.randomUUID() }),
  floor_edit: () => add("floor_plans", { name: crypto.randomUUID() }),
  stock: () => add("suppliers", { name: crypto.randomUUID() }),
  ai_tools: () =>
    call("ai_consume_quota", {
      p_restaurant_id: place.id,
      p_task: "dish_description",
      p_units: 1,
      p_mode: "managed",
    }),
  // The wide range takes in the paid order whatever the day of the run.
  reports: () =>
    call("report_sales_daily", {
      p_restaurant: place.id,
      p_from: "2020-01-01",
      p_to: "9999-12-31",
    }),
  expenses: () => add("expense_categories", { name: crypto.randomUUID() }),
  marketing: () => add("coupons", { code: crypto.randomUUID().toUpperCase(), value: 5 }),
  team: async () => {
    const user_id = await back.userId("kitchen-corner");
    const [starts_at, ends_at] = ["2026-05-01T10:00Z", "2026-05-01T12:00Z"];
    return add("shifts", { starts_at, ends_at, user_id });
  },
  payroll: () => waiter.from("salary_positions").select("id").eq("restaurant_id", place.id),
  settings: () => add("tax_rates", { name: crypto.randomUUID(), rate: 5 }),
};

test.each(Object.keys(WORK))(
  "the right %s opens its work to a waiter, and closes it",
  async (key) => {
    // The role has one row per restaurant, so a second call replaces the list and doesn't add to
    // it.
    const give = (permissions: string[]) =>
      back.sql(
        `insert into restaurant_role_templates (restaurant_id, role, permissions) values ($1, 'waiter', $2)
      on conflict (restaurant_id, role) do update set permissions = excluded.permissions`,
        [place.id, permissions],
      );
    // 42501 is PostgreSQL's code for insufficient privilege. Reading without the right may raise
    // no error and just find no rows, so an empty list counts as refused too. Any other error
    // comes back as its message and fails both expectations, so a broken request can't pass for a
    // refusal.
    const outcome = async () => {
      const { data, error } = await (WORK[key] as () => Answer)();
      if (error) return error.code === "42501" ? "refused" : error.message;
      return Array.isArray(data) && data.length === 0 ? "refused" : "done";
    };
    // Nearly nothing: a list without a key would mean the role's defaults.
    await give(["franchise_supply"]);
    expect(await outcome()).toBe("refused");
    await give([key]);
    expect(await outcome()).toBe("done");
  },
);
