import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { SOURCE_FILTERS } from "../client/pos/incoming-money/filter";
import { sampleRestaurant } from "./sample-restaurant";

/**
 * The ways to pay and the partners that bring orders are listed once. The pages' types are made of these lists; what the
 * database itself says of each entry is held against them here.
 */
let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

const sourceOf = async (method: string, reference = "") =>
  (
    await back.sql("select * from classify_payment_source($1, null, $2, null)", [method, reference])
  )[0];

test("each way to pay is offered at the till, taken, and has a name of its own in the list of money", async () => {
  const place = await sampleRestaurant(back, "Lists", {
    aggregators: { magicpin: { enabled: true } },
    payments: { upi: { vpa: "lists@bank" } },
  });
  const till = await place.as("manager");
  const dish = await place.dish("Dosa", 100);
  const methods = await back.sql<{ method: string }>("select unnest(payment_methods()) as method");
  const { data: ways } = await till
    .rpc("get_ways_to_pay", { p_restaurant_id: place.id })
    .throwOnError();
  expect(ways.map(({ method }: { method: string }) => method)).toEqual(
    methods.map(({ method }) => method),
  );
  const names = new Set();
  for (const { method } of methods) {
    const order = await place.insert("orders", {});
    await place.insert("order_items", { order_id: order, menu_item_id: dish });
    const payment = { p_order: order, p_method: method, p_amount: 100, p_reference: "SLIP-1" };
    await till.rpc("pay_order", payment).throwOnError();
    const source = await sourceOf(method);
    names.add(source?.label);
    expect(SOURCE_FILTERS.map(({ id }) => String(id))).toContain(source?.category);
  }
  expect(names.size, [...names].join()).toBe(methods.length);
});

test("each delivery partner has his name, also in the list of money, and a secret place for his keys", async () => {
  const partners = await back.sql<{ id: string; name: string | null }>(
    "select id, partner_name(id) as name from unnest(delivery_partners()) id",
  );
  const secrets = (await back.sql("select secret_settings() as path")).map(({ path }) => path);
  for (const { id, name } of partners) {
    expect(name, id).toBeTruthy();
    const { label } = (await sourceOf("aggregator", `${id.toUpperCase()}-77`)) ?? {};
    expect(label).toBe(`${name} Prepaid Settlement`);
    for (const key of ["api_key", "webhook_secret"]) {
      expect(secrets).toContain(`aggregators.${id}.${key}`);
    }
  }
});
