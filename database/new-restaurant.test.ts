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
  const wish = { p_name: " Second ", p_timezone: "Europe/Paris", p_default_tax_rate: 0 };

  const { data: second, error } = await olga.rpc("create_restaurant", wish);
  expect(error).toBeNull();
  expect(second).toMatchObject({ name: "Second", timezone: "Europe/Paris", default_tax_rate: 0 });
  const { data: seen } = await olga.from("restaurants").select("name, client_id").order("name");
  expect(seen?.map(({ name }) => name)).toEqual(["First", "Second"]);
  expect(new Set(seen?.map(({ client_id }) => client_id)).size).toBe(1);
  const { data: stats } = await olga.rpc("restaurant_card_stats");
  expect(stats).toHaveLength(2);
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
