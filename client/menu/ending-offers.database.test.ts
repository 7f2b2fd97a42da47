/*
 * Runs withEndingOffers against a test backend, signed in as a manager, to see which offers it
 * names before a deletion. The offers differ in what they cover, so that both the ones that end
 * and the ones that stay are seen.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../../backend/testing";
import { sampleRestaurant } from "../../database/sample-restaurant";
import { withEndingOffers } from "./ending-offers";

let back: TestBackend;
let manager: Awaited<ReturnType<TestBackend["as"]>>;
// Vitest moves this above the imports. It works because manager is read only when from() is
// called, and by then the test has set it.
vi.mock("../core/backend/supabase", () => ({
  supabase: { from: (table: string) => manager.from(table) },
}));
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

test("whoever deletes a category or a dish reads which offers end with it", async () => {
  const place = await sampleRestaurant(back);
  manager = await place.as("manager");
  const [category, other] = [
    await place.insert("menu_categories", { name: "Drinks" }),
    await place.insert("menu_categories", { name: "Mains" }),
  ];
  const [dish, second] = [await place.dish("Beer", 5), await place.dish("Wine", 7)];
  const offer = (name: string, covers: object) =>
    place.insert("happy_hours", {
      ...{ name, start_time: "17:00", end_time: "19:00", discount_value: 10 },
      ...covers,
    });
  // Sunset is made before Late but expected after it, as the names are sorted.
  await offer("Sunset", { applies_to: "category", category_id: category });
  await offer("Late", { applies_to: "category", category_id: category });
  await offer("Beer o'clock", { applies_to: "items", item_ids: [dish] });
  // This offer also covers a second dish, so deleting the first doesn't end it and it must not be
  // named.
  await offer("Bar", { applies_to: "items", item_ids: [dish, second] });
  const asked = (covered: object) =>
    withEndingOffers("Delete?", { restaurantId: place.id, ...covered });

  expect(await asked({ category })).toBe("Delete? These offers end with it: Late, Sunset.");
  // With no offer to name, the question comes back unchanged.
  expect(await asked({ category: other })).toBe("Delete?");
  expect(await asked({ dish })).toBe("Delete? These offers end with it: Beer o'clock.");
});
