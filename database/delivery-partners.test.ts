/*
 * Tests the calls by which a restaurant connects its delivery partners, with every outside request
 * answered from memory. The function given to the backend notes each request in asked and looks up
 * its address in answers; a test fills answers, calls an RPC in some role and then reads asked to
 * see what left the server. Both are reset and a new restaurant is made before each test, while
 * one backend serves them all. Settings go in through save, and the keys among them are looked up
 * with stored in a table of their own.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import type { OutsideAnswer, OutsideRequest } from "../backend/outside";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { DEMO_AGGREGATOR_SAMPLE_KEYS } from "../client/settings/modules-integrations/partners/partner-form";
import { sampleRestaurant } from "./sample-restaurant";

/** The partners, as far as a request's address tells what they would answer. */
let back: TestBackend;
/**
 * Replaced before each test. The helpers below read it when they are called, so they always work
 * on the current restaurant.
 */
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let asked: OutsideRequest[] = [];
let answers: Record<string, OutsideAnswer>;
/**
 * Goes into the names of restaurants and people, which share one database and have to stay apart.
 */
let count = 0;

const HUB = "https://api.urbanpiper.com";
const WEBHOOKS = "/external/api/v1/webhooks/";
/**
 * The space in the store reference is there on purpose: it shows whether the reference is encoded
 * when it becomes part of an address.
 */
const hub = { enabled: true, api_username: "chai", api_key: "hub-key-1234", store_ref_id: "s 1" };
const swiggy = {
  enabled: true,
  store_id: "77",
  api_key: "swiggy-key-9999",
  api_base_url: "https://partner.test/v1",
};
const json = (body: unknown, status = 200) => ({ status, body: JSON.stringify(body) });

beforeAll(async () => {
  back = await openTestBackend({
    outside: async (request) => {
      asked.push(request);
      // An address without an entry behaves like a dead line: status 0 and no body. Tests of a
      // silent partner simply leave the entry out.
      return answers[request.url] ?? { status: 0, error: "no route" };
    },
  });
});
afterAll(() => back.close());
beforeEach(async () => {
  answers = { [HUB + WEBHOOKS]: json({ objects: [] }), "https://partner.test/v1": json({}) };
  place = await sampleRestaurant(back, `Partner ${++count}`);
  await join(`owner-partner ${count}`, place.id, "restaurant_admin");
  // Emptied last, so that nothing the preparation may have asked counts in a test, and asked[0] is
  // the test's own first request.
  asked = [];
});

const join = async (name: string, restaurant: string, role: string) =>
  back.sql("insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)", [
    await back.userId(name),
    restaurant,
    role,
  ]);
/**
 * The patch is merged into what is there: fields it doesn't name keep their values, so a test can
 * change a single one.
 */
const save = async (aggregators: object) => {
  const patch = { p_restaurant_id: place.id, p_settings_patch: { aggregators } };
  return (await place.as("owner")).rpc("save_restaurant_settings_deep_patch", patch).throwOnError();
};
/**
 * Gives back the error where there is no data, so a test can match a refusal by its code just like
 * an answer. The restaurant is this test's own unless args names another.
 */
async function call(name: string, args: object = {}, role = "owner") {
  const client = await place.as(role);
  const { data, error } = await client.rpc(name, { p_restaurant_id: place.id, ...args });
  return data ?? error;
}
const verify = (p_provider: string, p_credentials: object, role?: string) =>
  call("verify_aggregator_credentials", { p_provider, p_credentials }, role);
/**
 * Undefined means that no key is kept under this path. The table is read with SQL, since the
 * settings that the owner gets back only tell that there is a key.
 */
const stored = async (path: string) =>
  (
    await back.sql("select value from restaurant_secrets where restaurant_id = $1 and path = $2", [
      place.id,
      path,
    ])
  )[0]?.value;

test("a stored key goes to its own address, whatever a request or a save names", async () => {
  await save({ urbanpiper: hub, swiggy });
  // The key is left out of the request, so the header checked below can only have got it from what
  // was saved.
  const { api_key: _, ...known } = swiggy;
  expect(await verify("swiggy", known)).toMatchObject({ ok: true, mode: "direct" });
  expect(asked[0]?.headers?.authorization).toBe("Bearer swiggy-key-9999");

  const { api_key: _hub, ...knownHub } = hub;
  asked = [];
  const elsewhere = "https://thief.test/";
  // Each attempt names another address without typing a key: by the current field, by its older
  // name, for the hub itself, and for the hub nested in Zomato's credentials. All must fail before
  // a request goes out, which the empty list proves.
  const attempts = [
    verify("swiggy", { ...known, api_base_url: elsewhere }),
    verify("swiggy", { store_id: "77", status_callback_url: elsewhere }),
    verify("urbanpiper", { ...knownHub, base_url: elsewhere }),
    verify("zomato", { restaurant_id: "1", urbanpiper: { ...knownHub, base_url: elsewhere } }),
  ];
  for (const attempt of attempts) expect(await attempt).toMatchObject({ ok: false });
  expect(asked).toEqual([]);

  // A key belongs to the address it was saved with. Saving a new address without a new key drops
  // the old one, so the menu has nothing to be sent with.
  await save({ swiggy: { api_base_url: elsewhere }, urbanpiper: { base_url: elsewhere } });
  expect(await stored("aggregators.swiggy.api_key")).toBeUndefined();
  expect(await call("sync_aggregator_menu_catalogue")).toMatchObject({ ok: false });
  expect(asked).toEqual([]);
});

test("a key survives what doesn't move it: other fields, and the older name of its address", async () => {
  // Renames the field: the first save knows the address only as status_callback_url. The second
  // gives the same address under both names, which is no move, so the key stays.
  const { api_base_url: status_callback_url, ...older } = swiggy;
  await save({ urbanpiper: hub, swiggy: { ...older, status_callback_url } });
  await save({
    swiggy: { store_id: "78", api_base_url: status_callback_url, status_callback_url },
    urbanpiper: { base_url: null, sandbox: true },
  });
  expect(await stored("aggregators.swiggy.api_key")).toBe(swiggy.api_key);
  expect(await stored("aggregators.urbanpiper.api_key")).toBe(hub.api_key);
  const { data } = await save({ swiggy: { api_key: "" } });
  // The reply tells of a key only by has_api_key, which goes away with the key. The hub's key is
  // still stored, yet its text must not appear in the reply.
  expect(data.settings.aggregators.swiggy).not.toHaveProperty("has_api_key");
  expect(JSON.stringify(data)).not.toContain("hub-key");
});

// Nothing is saved beforehand, so each check sees only what is typed. The answers follow from what
// is missing first: with an id alone Swiggy points to UrbanPiper, with a key as well it asks for
// the address. Zomato passes because the hub's list of webhooks is answered by default, and the
// dead address has no entry in answers.
test.each([
  { provider: "swiggy", typed: { store_id: "" }, says: "Enter the id" },
  { provider: "swiggy", typed: { store_id: "1" }, says: "Connect UrbanPiper" },
  { provider: "swiggy", typed: { store_id: "1", api_key: "k" }, says: "Enter the address" },
  {
    provider: "zomato",
    typed: { restaurant_id: "1", urbanpiper: hub },
    says: "through UrbanPiper",
    ok: true,
  },
  {
    provider: "magicpin",
    typed: { merchant_id: "1", api_key: "k", api_base_url: "https://dead.test/" },
    says: "Magicpin did not answer",
  },
  {
    provider: "magicpin",
    typed: { merchant_id: "1", api_key: "k", api_base_url: "file:///etc/passwd" },
    says: "starts with https://",
  },
  { provider: "ubereats", typed: { store_id: "a/b", api_key: "k" }, says: "does not know" },
  { provider: "urbanpiper", typed: { ...hub, store_ref_id: " " }, says: "store reference" },
])("the check of $provider with $typed: $says", async ({ provider, typed, says, ok = false }) => {
  // The slash of "a/b" must arrive as %2F. Sent unencoded, the address would have no entry, and
  // the reply would tell of silence and not of an unknown store.
  answers["https://api.uber.com/v1/eats/stores/a%2Fb"] = json({}, 401);
  const reply = await verify(provider, typed);
  expect(reply).toMatchObject({ ok, message: expect.stringContaining(says) });
});

test("the keys that a demo shows count nowhere else, and a demo asks nobody", async () => {
  // These keys count as if none had been typed, although the other credentials are complete. The
  // message is therefore the one for a missing key.
  for (const api_key of DEMO_AGGREGATOR_SAMPLE_KEYS) {
    const { ok, message } = await verify("swiggy", { ...swiggy, api_key });
    expect({ ok, message }).toMatchObject({
      ok: false,
      message: expect.stringMatching(/Enter the API key/),
    });
  }
  // From here on even empty credentials succeed, because the answer is simulated. The empty list
  // at the end covers both halves of the test.
  await back.sql("update restaurants set is_demo = true where id = $1", [place.id]);
  expect(await verify("swiggy", {})).toMatchObject({
    ok: true,
    message: expect.stringMatching(/simulated/),
  });
  expect(await call("sync_aggregator_menu_catalogue")).toMatchObject({
    message: expect.stringMatching(/simulated/),
  });
  expect(asked).toEqual([]);
});

test("the whole menu goes to UrbanPiper, its taxes added only where prices lack them", async () => {
  await save({ urbanpiper: { ...hub, biz_id: "b1", sandbox: true } });
  const tea = await place.dish("Tea", 105.5);
  await place.dish("Cake", 80, { stock_qty: 0 });
  // Two things show in this address: sandbox chooses the other host, and the reference "s 1"
  // becomes "s%201". If either were off, the push would find no answer.
  const address = "https://pos-int.urbanpiper.com/external/api/v1/inventory/locations/s%201/";
  answers[address] = json({ status: "success", reference: "ref-1" });
  const push = () => call("sync_aggregator_menu_catalogue");
  expect(await push()).toMatchObject({ ok: true, message: expect.stringMatching(/2 dishes/) });
  expect(asked[0]?.headers).toMatchObject({
    authorization: "apikey chai:hub-key-1234",
    "x-upr-biz-id": "b1",
  });
  const menu = JSON.parse(asked[0]?.body ?? "");
  const items = menu.items.map((item: Record<string, unknown>) => [
    item.title,
    item.price,
    item.available,
  ]);
  // The default sort compares each triple as text, so Cake stands before Tea whatever order the
  // dishes were sent in. A stock of 0 makes a dish unavailable but doesn't leave it out.
  expect(items.sort()).toEqual([
    ["Cake", 80, false],
    ["Tea", 105.5, true],
  ]);
  expect(menu.taxes).toEqual([]);

  // Prices now lack the tax, so it must be sent along. Tea gets its own rate of 12, naming the
  // dish, and the 5 stands beside it for what has no rate of its own.
  await back.sql("update restaurants set price_includes_tax = false where id = $1", [place.id]);
  const rate = await place.insert("tax_rates", { name: "GST", rate: 12 });
  await back.sql("update menu_items set tax_rate_id = $1 where id = $2", [rate, tea]);
  // The HTTP status stays 200 and only the body tells of the refusal. The log below has to keep
  // both: http_status 200 and processed false.
  answers[address] = json({ status: "error", message: "Unknown store" });
  expect(await push()).toMatchObject({ ok: false, message: "UrbanPiper refused: Unknown store" });
  expect(JSON.parse(asked[1]?.body ?? "").taxes).toMatchObject([
    { structure: { value: 5 } },
    { structure: { value: 12 }, item_ref_ids: [tea] },
  ]);

  const { data } = await (await place.as("owner"))
    .from("aggregator_webhook_logs")
    .select("direction, event_type, external_id, http_status, processed, error_message")
    .order("created_at");
  const row = { direction: "outbound", event_type: "menu_push", http_status: 200 };
  expect(data).toEqual([
    { ...row, external_id: "ref-1", processed: true, error_message: null },
    {
      ...row,
      external_id: null,
      processed: false,
      error_message: "UrbanPiper refused: Unknown store",
    },
  ]);
});

test("UrbanPiper learns the restaurant's own address and secret, each event once", async () => {
  const url = `https://pos.test/api/webhooks/aggregators/urbanpiper/${place.id}`;
  const register = (p_webhook_url: string) =>
    call("register_urbanpiper_webhooks", { p_webhook_url });
  // The address alone isn't enough: without a signing secret nothing is registered. Once that is
  // saved, an address other than the saved one is still refused, and until then no request has
  // gone out.
  await save({ urbanpiper: { ...hub, webhook_url: url } });
  expect(await register(url)).toMatchObject({
    ok: false,
    message: expect.stringMatching(/signing secret/),
  });
  await save({ urbanpiper: { webhook_secret: "whsec-1" } });
  expect(await register("https://thief.test/")).toMatchObject({ ok: false });
  expect(asked).toEqual([]);

  // One event is already registered with this address under id 5. It is updated by PUT while the
  // two others are created by POST, so registering again makes no second entry for an event.
  answers[HUB + WEBHOOKS] = json({ objects: [{ id: 5, event_type: "order_placed", url }] });
  answers[`${HUB + WEBHOOKS}5/`] = json({});
  expect(await register(url)).toMatchObject({ ok: true });
  expect(asked.map(({ method, url }) => [method, url.replace(HUB + WEBHOOKS, "")])).toEqual([
    ["GET", ""],
    ["PUT", "5/"],
    ["POST", ""],
    ["POST", ""],
  ]);
  // Index 2 is the first POST, after the GET and the PUT. The secret travels as a header that
  // UrbanPiper is to send back with its calls.
  expect(JSON.parse(asked[2]?.body ?? "")).toMatchObject({
    ...{ event_type: "order_status_update", url },
    headers: { x_api_token: "whsec-1" },
  });
});

test("online orders are paused and resumed; without an answer nothing is claimed", async () => {
  await save({ urbanpiper: hub });
  const toggle = (p_action: string, p_platforms: string[]) =>
    call("toggle_aggregator_store_status", { p_action, p_platforms });
  // The location address has no answer yet, so the request fails and the reply must not say that
  // orders are paused. That request still counts in asked, which is why the next one is read at
  // index 1.
  expect(await toggle("disable", ["swiggy"])).toMatchObject({
    ok: false,
    message: expect.stringMatching(/did not/),
  });
  answers[`${HUB}/hub/api/v1/location/`] = json({ status: "success" });
  expect(await toggle("disable", ["swiggy", "zomato"])).toMatchObject({
    ok: true,
    message: "Online orders are paused at Swiggy, Zomato",
  });
  expect(JSON.parse(asked[1]?.body ?? "")).toEqual({
    location_ref_id: "s 1",
    platforms: ["swiggy", "zomato"],
    action: "disable",
  });
  // An unsupported platform is an error of the call and not a reply with ok false. 22023 is
  // PostgreSQL's code for an invalid parameter value.
  expect(await toggle("disable", ["ubereats"])).toMatchObject({ code: "22023" });
});

test("nobody but those who hold the settings asks partners or reads the log", async () => {
  await save({ urbanpiper: hub });
  await call("toggle_aggregator_store_status", { p_action: "enable", p_platforms: ["swiggy"] });
  // The owner has just asked a partner. Emptying the list makes any request found at the end one
  // that the people below caused.
  asked = [];
  const other = await sampleRestaurant(back, `Other ${count}`);
  await join(`stranger ${count}`, other.id, "restaurant_admin");
  // Three ways of having no right: a waiter of this very restaurant, an administrator of another
  // one, and somebody who isn't signed in.
  const people = [await place.as("waiter"), await back.as(`stranger ${count}`), back.anon];
  for (const person of people) {
    const p_restaurant_id = place.id;
    const calls = [
      person.rpc("verify_aggregator_credentials", {
        ...{ p_restaurant_id, p_provider: "urbanpiper", p_credentials: {} },
      }),
      person.rpc("sync_aggregator_menu_catalogue", { p_restaurant_id }),
      person.rpc("register_urbanpiper_webhooks", { p_restaurant_id, p_webhook_url: "x" }),
      person.rpc("toggle_aggregator_store_status", {
        ...{ p_restaurant_id, p_action: "disable", p_platforms: ["swiggy"] },
      }),
      person.from("aggregator_webhook_logs").insert({ restaurant_id: place.id }),
    ];
    // These queries are sent only when awaited, which Promise.all does, and a refusal comes back
    // as a value. One call that goes through is enough to fail the test.
    for (const { error } of await Promise.all(calls)) expect(error).not.toBeNull();
    const { data } = await person.from("aggregator_webhook_logs").select();
    // Reading may end in an error, with null as data, or in an empty list where row security hides
    // the rows. Either is right, as long as no row is seen.
    expect(data ?? []).toEqual([]);
  }
  expect(asked).toEqual([]);
});

test("an outlet whose head office holds the connections changes none, not even a key alone", async () => {
  // Saved while the restaurant still stands alone. Once the head office is set, this save would
  // itself be refused.
  await save({ urbanpiper: hub });
  const hq = await sampleRestaurant(back, `HQ ${count}`);
  await back.sql(
    `update restaurants set account_type = 'franchise_company',
      hq_policy = '{"modules": {"integrations": "readonly"}}' where id = $1`,
    [hq.id],
  );
  await back.sql("update restaurants set parent_franchise_id = $1 where id = $2", [
    hq.id,
    place.id,
  ]);
  // The policy names only integrations, yet it covers partners, the SMS gateway and mail alike.
  // Each is tried in a patch of its own, so that none is refused merely because of another.
  for (const settings of [
    // The same end: all that one sees of the key stays.
    { aggregators: { urbanpiper: { api_key: "mine-1234" } } },
    { sms_gateway: { enabled: true } },
    { smtp: { host: "mine" } },
  ]) {
    const patch = { p_settings_patch: settings };
    expect(await call("save_restaurant_settings_deep_patch", patch)).toMatchObject({
      message: expect.stringMatching(/Your head office decides/),
    });
  }
  expect(await stored("aggregators.urbanpiper.api_key")).toBe(hub.api_key);
  // Not only changing but also using the connection is closed to the outlet, even for its owner.
  // 42501 is PostgreSQL's code for a missing privilege.
  expect(await call("sync_aggregator_menu_catalogue")).toMatchObject({ code: "42501" });
});
