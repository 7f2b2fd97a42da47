/*
 * Holds the lists that database functions return, such as payment_methods() and
 * delivery_partners(), against the till, the client's SOURCE_FILTERS and other database functions.
 * The tests share one backend, opened before them and closed after them, and read the lists afresh
 * from SQL, so a new entry is covered without a change here. Requests to outside services get a
 * canned answer, and their hosts gather in a set that the gateway test counts. What a payment is
 * called in the list of money is asked through sourceOf.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { SOURCE_FILTERS } from "../client/pos/incoming-money/filter";
import { sampleRestaurant } from "./sample-restaurant";

/**
 * The ways to pay and the partners that bring orders are listed once. The pages' types are made of these lists; what the
 * database itself says of each entry is held against them here.
 */
let back: TestBackend;
/** Which services the database wanted to ask. */
const hosts = new Set<string>();
// The set of hosts isn't emptied between tests. A request that another test sent out earlier would
// therefore count in the gateway test too.
beforeAll(async () => {
  back = await openTestBackend({
    outside: async ({ url }) => {
      hosts.add(new URL(url).host);
      return { status: 200, body: "{}" };
    },
  });
});
afterAll(() => back.close());

/**
 * Gives the first row, or undefined when the function returns none, which is why callers read it
 * with a question mark.
 */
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
  // Compares the order as well as the entries, so the till has to offer the methods in the order
  // of the database's list.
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
    // Two methods with the same label leave one entry in the set, so its size falls below the
    // number of methods and the last check fails.
    names.add(source?.label);
    expect(SOURCE_FILTERS.map(({ id }) => String(id))).toContain(source?.category);
  }
  expect(names.size, [...names].join()).toBe(methods.length);
});

test("each payment gateway is asked by its own address, reports by its own receiver, and keeps its secrets", async () => {
  const gateways = await back.sql<{ id: string }>("select unnest(payment_gateways()) as id");
  const secrets = (await back.sql("select secret_settings() as path")).map(({ path }) => path);
  const place = await sampleRestaurant(back, "Gateways");
  await back.sql("update memberships set extra_perms = '{settings}' where restaurant_id = $1", [
    place.id,
  ]);
  const manager = await place.as("manager");
  for (const { id } of gateways) {
    const [names] = await back.sql("select * from gateway_keys_named() where provider = $1", [id]);
    const { id_name, secret_name } = names as Record<string, string>;
    // Both secrets are stored before signature_fault is asked below, and its answer has to speak
    // of the signature.
    for (const name of [secret_name, "webhook_secret"]) {
      const path = `payments.${id}.${name}`;
      expect(secrets).toContain(path);
      await back.sql("select store_restaurant_secret($1, $2, 'stored')", [place.id, path]);
    }
    const check = { p_restaurant_id: place.id, p_provider: id };
    const p_credentials = { [id_name as string]: "x", [secret_name as string]: "y" };
    await manager
      .rpc("verify_payment_gateway_credentials", { ...check, p_credentials })
      .throwOnError();
    await back.sql("select gateway_event($1, '{}')", [id]);
    const signed = "select signature_fault($1, $2, '{}', 'wrong', '0') as fault";
    expect((await back.sql(signed, [place.id, id]))[0]?.fault).toMatch("signature");
    const receiver = "select from pg_proc where proname = $1";
    expect(await back.sql(receiver, [`receive_${id}_webhook`]), id).toHaveLength(1);
  }
  // Two gateways at one host would make the set too small, and a gateway that asks two hosts would
  // make it too large.
  expect(hosts.size, [...hosts].join()).toBe(gateways.length);
  // With an id that is no gateway both functions have to throw; an empty answer would fail the
  // test.
  const unknown = JSON.stringify({ provider: "paypond", id: "x", secret: "y" });
  for (const [question, value] of [
    ["select ask_gateway($1, 'GET', '/x')", unknown],
    ["select gateway_event($1, '{}')", "paypond"],
  ]) {
    await expect(back.sql(question as string, [value])).rejects.toThrow();
  }
});

test("each state in which an order is open shows at its table, and the index of open orders has no others", async () => {
  const states = await back.sql<{ state: string; shown: string | null }>(
    `select state, table_status_of(state) as shown from unnest(order_states()) state
    where state <> all (ended_states())`,
  );
  // An empty status counts as missing, just as null does.
  const missing = states.filter(({ shown }) => !shown);
  expect(missing).toEqual([]);
  const [index] = await back.sql<{ holds: string }>(
    "select pg_get_expr(indpred, indrelid) as holds from pg_index where indexrelid = 'orders_open_idx'::regclass",
  );
  const ended = await back.sql<{ state: string }>("select unnest(ended_states()) as state");
  // Takes the quoted words out of the index's condition: from <> 'a' and <> 'b' come a and b. They
  // must equal the ended states in the same order, so a state added to the list needs a new index
  // as well.
  expect([...String(index?.holds).matchAll(/'(\w+)'/g)].map(([, state]) => state)).toEqual(
    ended.map(({ state }) => state),
  );
});

test("each delivery partner has his name, also in the list of money, and a secret place for his keys", async () => {
  const partners = await back.sql<{ id: string; name: string | null }>(
    "select id, partner_name(id) as name from unnest(delivery_partners()) id",
  );
  const secrets = (await back.sql("select secret_settings() as path")).map(({ path }) => path);
  for (const { id, name } of partners) {
    expect(name, id).toBeTruthy();
    // The partner is recognised by the reference alone: an id of abc is sent as ABC-77, and the
    // label must carry that partner's name.
    const { label } = (await sourceOf("aggregator", `${id.toUpperCase()}-77`)) ?? {};
    expect(label).toBe(`${name} Prepaid Settlement`);
    for (const key of ["api_key", "webhook_secret"]) {
      expect(secrets).toContain(`aggregators.${id}.${key}`);
    }
  }
});
