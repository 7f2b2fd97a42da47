import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";

type Place = Awaited<ReturnType<typeof sampleChain>>["hq"];
type Client = Awaited<ReturnType<TestBackend["as"]>>;

let back: TestBackend;
let hq: Place;
let north: Place;
let abroad: Place;
let leader: Client;
let owner: Client;

beforeAll(async () => {
  back = await openTestBackend();
  const chain = await sampleChain(back, "Chain", ["North", "Abroad"]);
  hq = chain.hq;
  [north, abroad] = chain.outlets as [Place, Place];
  await back.sql("update restaurants set currency = 'USD' where id = $1", [abroad.id]);
  leader = await hq.as("franchise_admin");
  owner = await north.as("franchisee_owner");
});
afterAll(() => back.close());

const setRules = (rules: object) =>
  leader.rpc("set_hq_policy", { p_hq_id: hq.id, p_policy: rules as never }).throwOnError();
const save = (who: Client, place: Place, columns: object, settings: object = {}) =>
  who.rpc("save_restaurant_settings_deep_patch", {
    p_restaurant_id: place.id,
    p_columns: columns as never,
    p_settings_patch: settings as never,
  });
async function settingsOf({ id }: Place) {
  const [row] = await back.sql<{
    default_tax_rate: number;
    legal_name: string | null;
    settings: Record<string, unknown>;
  }>(
    `select default_tax_rate::float8, price_includes_tax, legal_name, settings,
      (select json_object_agg(name, rate) from tax_rates where restaurant_id = r.id) as rates,
      (select json_object_agg(role, permissions) from restaurant_role_templates where restaurant_id = r.id) as roles
    from restaurants r where id = $1`,
    [id],
  );
  return row;
}

test("what a head office sets is in force where it is closed, at once and after each change", async () => {
  await save(
    leader,
    hq,
    { default_tax_rate: 18, price_includes_tax: false, legal_name: "Chain Ltd" },
    {
      branding: { accent: "#aa0000", logo_data_url: "data:chain" },
      receipt: { tax_id: "CHAIN1" },
      payments: { upi: { vpa: "chain@bank" } },
      offers: { allow_overlap: true },
      loyalty: { earn_per_100: 7 },
    },
  ).throwOnError();
  await hq.insert("tax_rates", { name: "Alcohol", rate: 28 });
  const waiters = { p_restaurant_id: hq.id, p_role: "waiter" };
  await leader
    .rpc("save_restaurant_role_template", { ...waiters, p_permissions: ["pos"] })
    .throwOnError();

  const own = {
    receipt: { tax_id: "NORTH1" },
    branding: { menu_bg: "#ffffff", accent: "#00aa00" },
  };
  // Branding is closed by an outlet's first terms.
  await back.sql(
    `update restaurants set settings = settings || $2, legal_name = 'North Ltd',
      franchise_policies = franchise_policies || '{"enforce_brand_receipt": false}' where id = $1`,
    [north.id, JSON.stringify(own)],
  );
  const alcohol = await north.insert("tax_rates", { name: "alcohol", rate: 10 });
  const wine = await north.dish("Wine", 500, { tax_rate_id: alcohol });
  expect(await settingsOf(north)).toMatchObject({ default_tax_rate: 5, settings: own });

  const keys = [
    "settings.tax",
    "receipt.branding",
    "pricing.discounts",
    "loyalty.rules",
    "team.roles",
  ];
  await setRules({ actions: Object.fromEntries(keys.map((key) => [key, "readonly"])) });
  expect(await settingsOf(north)).toMatchObject({
    default_tax_rate: 18,
    price_includes_tax: false,
    legal_name: "North Ltd",
    settings: {
      receipt: own.receipt,
      branding: { accent: "#aa0000", menu_bg: "#ffffff", logo_data_url: "data:chain" },
      offers: { allow_overlap: true },
      loyalty: { earn_per_100: 7 },
    },
    rates: { alcohol: 28 },
    roles: { waiter: ["pos"] },
  });
  expect((await settingsOf(north))?.settings).not.toHaveProperty("payments");
  const [dish] = await back.sql("select tax_rate_id from menu_items where id = $1", [wine]);
  expect(dish).toEqual({ tax_rate_id: alcohol });

  // Other money, other country: taxes and points stay with the outlet, which may set them.
  expect(await settingsOf(abroad)).toMatchObject({
    default_tax_rate: 5,
    settings: { branding: { accent: "#aa0000" } },
    rates: null,
  });
  const abroadOwner = await abroad.as("franchisee_owner");
  expect((await save(abroadOwner, abroad, { default_tax_rate: 9 })).error).toBeNull();
  expect((await save(owner, north, { default_tax_rate: 9 })).error?.code).toBe("42501");

  await save(
    leader,
    hq,
    { default_tax_rate: 12 },
    { branding: { logo_data_url: null } },
  ).throwOnError();
  await leader.rpc("reset_restaurant_role_template", waiters).throwOnError();
  await leader.from("tax_rates").delete().eq("restaurant_id", hq.id).throwOnError();
  const later = await settingsOf(north);
  expect(later).toMatchObject({ default_tax_rate: 12, rates: null, roles: null });
  expect(later?.settings.branding).toEqual({ accent: "#aa0000", menu_bg: "#ffffff" });
  expect((await settingsOf(abroad))?.default_tax_rate).toBe(9);

  // Opened again, the outlet goes on from there, and the head office's next change is not for it.
  await setRules({ actions: {} });
  expect(await settingsOf(north)).toMatchObject({ default_tax_rate: 12 });
  expect((await save(owner, north, { default_tax_rate: 9 })).error).toBeNull();
  await save(leader, hq, { default_tax_rate: 20 }).throwOnError();
  expect((await settingsOf(north))?.default_tax_rate).toBe(9);

  // An exception for one outlet that closes, and an outlet that moves to the chain's currency.
  const close = { p_policy_key: "settings.tax", p_state: "readonly" };
  for (const place of [north, abroad]) {
    await leader
      .rpc("set_outlet_policy_override", { p_outlet_id: place.id, ...close })
      .throwOnError();
  }
  expect((await settingsOf(north))?.default_tax_rate).toBe(20);
  expect((await settingsOf(abroad))?.default_tax_rate).toBe(9);
  expect((await save(abroadOwner, abroad, { currency: "INR" })).error).toBeNull();
  expect((await settingsOf(abroad))?.default_tax_rate).toBe(20);
});
