/*
 * Runs saveDish and addDishPicture against a test database, with the focus on repeating a write
 * whose answer never arrived. The mocked supabase module is one shared object that beforeAll fills
 * with a manager's client. The tests write through the queries and check the stored rows with
 * plain SQL.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../../../backend/testing";
import { sampleRestaurant } from "../../../database/sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
/**
 * Hoisted because vi.mock moves above the imports and its factory needs this object. The queries
 * load before beforeAll fills it, so the client has to be read from it at call time.
 */
const signedIn = vi.hoisted(() => ({ supabase: {} as unknown }));
vi.mock("../../core/backend/supabase", () => signedIn);
beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  signedIn.supabase = await place.as("manager");
});
afterAll(() => back.close());

const { addDishPicture, saveDish } = await import("./queries");
const { openDishForm } = await import("./dish-form");
/**
 * Reads the row by SQL instead of through the client under test. The cast lets it pass as whatever
 * type the caller needs.
 */
const dishOf = async (id: string) =>
  (await back.sql("select * from menu_items where id = $1", [id]))[0] as never;

test.each([
  ["the first one is the cover", null, null, false, { image_path: "new", images: ["new"] }],
  ["a colleague's stay", "a", ["a", "b"], false, { image_path: "a", images: ["a", "b", "new"] }],
  ["a better cover", "a", ["a"], true, { image_path: "new", images: ["a", "new"] }],
])("a picture that was made is added: %s", async (_, image_path, images, isCover, expected) => {
  const id = await place.dish("Dal", 200, { image_path, images });
  // The second time after a lost answer.
  for (const _try of [1, 2]) {
    // Both rounds must succeed, yet "new" may be listed once only: ["a", "b"] has to end as ["a",
    // "b", "new"], since toMatchObject compares arrays at full length.
    expect((await addDishPicture(id, "new", "images", isCover)).error).toBeNull();
  }
  expect(await dishOf(id)).toMatchObject(expected);
});

test("what was put on a dish and taken off again is gone, though no answer came to the first try", async () => {
  const [group, rice, salt] = await Promise.all([
    place.insert("modifier_groups", { name: "Size" }),
    place.insert("stock_items", { name: "Rice" }),
    place.insert("stock_items", { name: "Salt" }),
  ]);
  const id = await place.dish("Curd rice", 150, { allergens: ["dairy"] });
  const dish = await dishOf(id);
  const form = openDishForm(dish, []);
  const [kept, added] = [rice, salt].map((stockItemId) => ({ stockItemId, qty: "1" }));
  const common = { restaurantId: place.id, dishId: id, dish, openedExtras: [], openedRecipe: [] };
  // The first save raises the price from 150 to 170 and adds nuts, an extra group and salt.
  const tried = {
    form: { ...form, price: "170", allergens: ["dairy", "nuts"], extras: [group] },
    recipe: [kept, added] as never,
  };
  expect(await saveDish({ ...common, ...tried })).toBeNull();
  // Stands for someone else's change between the two tries, which the second save must leave
  // alone.
  await back.sql("update menu_items set prep_minutes = 9 where id = $1", [id]);
  // The form is back to what was opened, so comparing those two shows no difference. Only tried
  // tells what the first save may have left behind.
  expect(await saveDish({ ...common, form, recipe: [kept] as never, tried })).toBeNull();
  expect(await dishOf(id)).toMatchObject({ allergens: ["dairy"], prep_minutes: 9 });
  // The casts turn the price and the count into plain integers, so that toEqual can compare them
  // with 150 and 0.
  const left = `select price::int, (select count(*)::int from item_modifier_groups where item_id = m.id) as extras,
    array(select stock_item_id from recipes where menu_item_id = m.id) as recipe from menu_items m where id = $1`;
  expect(await back.sql(left, [id])).toEqual([{ price: 150, extras: 0, recipe: [rice] }]);
});
