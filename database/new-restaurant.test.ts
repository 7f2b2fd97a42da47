/*
 * Opens restaurants through `create_restaurant` and checks who may do so, which company they join
 * and what they start with. The tests share one database and build on it: the last one looks up
 * the restaurant `First` that the first one made. Roles are set by SQL, after which each call runs
 * as the signed-in person.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

test("an owner opens another restaurant of the same company and can work there at once", async () => {
  const first = await sampleRestaurant(back, "First");
  await back.sql("insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)", [
    await back.userId("olga"),
    first.id,
    "restaurant_admin",
  ]);
  const olga = await back.as("olga");
  // The spaces must be trimmed, and a tax rate of 0 must be kept, not taken for a missing value.
  const wish = { p_name: " Second ", p_timezone: "Europe/Paris", p_default_tax_rate: 0 };

  const { data: second, error } = await olga.rpc("create_restaurant", wish);
  expect(error).toBeNull();
  expect(second).toMatchObject({ name: "Second", timezone: "Europe/Paris", default_tax_rate: 0 });
  const { data: seen } = await olga.from("restaurants").select("name, client_id").order("name");
  expect(seen?.map(({ name }) => name)).toEqual(["First", "Second"]);
  // Both restaurants carry the same `client_id`, so the set shrinks to one.
  expect(new Set(seen?.map(({ client_id }) => client_id)).size).toBe(1);
  const { data: stats } = await olga.rpc("restaurant_card_stats");
  expect(stats).toHaveLength(2);
  // The one in the team is the owner, who can work there without an invitation; two stations come
  // with the restaurant.
  expect(stats).toContainEqual({
    restaurant_id: second.id,
    tables: 0,
    menu_items: 0,
    team: 1,
    stations: 2,
  });

  const zone = await olga.rpc("create_restaurant", { p_name: "Third", p_timezone: "Mars/Base" });
  expect(zone.error?.message).toBe("Invalid time zone: Mars/Base");
  const waiter = await first.as("waiter");
  const refused = await waiter.rpc("create_restaurant", { p_name: "Mine" });
  expect(refused.error?.code).toBe("42501");
});

test.each([
  { currency: "INR", welcome: 100 },
  { currency: "JPY", welcome: 100 },
  { currency: "EUR", welcome: 5 },
])(
  "whoever joins gets $welcome $currency and no fortune, however the currency was set",
  async (given) => {
    const id = await back.userId("ella");
    await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [id]);
    const ella = await back.as("ella");
    const name = `Points in ${given.currency}`;
    const opened = { p_name: name, p_currency: given.currency };
    // One restaurant gets its currency on opening, the other by a later change of settings. Both
    // must end with the same rules for points.
    const { data: asked } = await ella.rpc("create_restaurant", opened).throwOnError();
    // As the assistant does it on the first day.
    const { data: changed } = await ella.rpc("create_restaurant", { p_name: name }).throwOnError();
    await ella
      .rpc("save_restaurant_settings_deep_patch", {
        p_restaurant_id: changed.id,
        p_columns: { currency: given.currency },
        p_settings_patch: {},
      })
      .throwOnError();
    for (const { id: p_restaurant } of [asked, changed]) {
      const { data: rules } = await ella.rpc("get_active_restaurant_loyalty", { p_restaurant });
      // For INR and JPY a point is worth 1, for EUR 0.05, so 100 points make 100 or 5.
      expect(100 * rules.redeem_value).toBe(given.welcome);
      // Spending 100 earns points worth 5 in any currency: 5 points at 1 each, or 100 points at
      // 0.05.
      expect(rules.earn_per_100 * rules.redeem_value).toBe(5);
    }
  },
);

test("the platform's administrator founds a company of its own, or adds to the one that was opened last", async () => {
  const admin = await back.as("ada");
  const id = await back.userId("ada");
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [id]);
  const open = async (p_name: string) => (await admin.rpc("create_restaurant", { p_name })).data;

  // No restaurant was opened last, so a new company is founded.
  const own = await open("Own");
  const [first] = await back.sql<{ id: string; client_id: string }>(
    "select id, client_id from restaurants where name = 'First'",
  );
  expect(own.client_id).not.toBe(first?.client_id);
  // From here on `First` counts as the last one opened, and the next restaurant joins its company.
  await back.sql(
    "update profiles set preferences = jsonb_build_object('last_restaurant', $1::text) where id = $2",
    [first?.id, id],
  );
  expect((await open("Added")).client_id).toBe(first?.client_id);
});
