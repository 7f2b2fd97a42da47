/*
 * Seeds menus with allergen letters, runs the two migrations named in `READING` and `REPAIR` over
 * them and compares the words stored afterwards. `menu` returns a function that reads its dishes
 * later, so a test seeds its menus first, calls `update` once and only then reads. The database is
 * shared by the tests, so menus are told apart by restaurant.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { readSchema } from "./files";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

const READING = "0162_letters_for_allergens.sql";
const REPAIR = "0225_letters_read_as_austrian.sql";
const READ_AT = "2026-01-02T03:04:05Z";

/** The two steps on a database that has had the named ones, once more when all is done. */
async function update(...applied: string[]) {
  // The second round below leaves both names in the ledger, so the next call has to begin by
  // removing them.
  await back.sql("delete from _migrations where name in ($1, $2)", [READING, REPAIR]);
  // The first round runs both scripts with only the given names in the ledger, the second with
  // both there. The second must change nothing, or the expected words would differ.
  for (const done of [applied, [READING, REPAIR]]) {
    for (const name of done) {
      await back.sql("insert into _migrations values ($1, $2) on conflict do nothing", [
        name,
        READ_AT,
      ]);
    }
    for (const { name, sql } of readSchema().migrations) {
      if (name === READING || name === REPAIR) await back.sql(sql);
    }
  }
}

async function menu(currency: string, dishes: string[], more = {}) {
  const place = await sampleRestaurant(back);
  await back.sql("update restaurants set currency = $2 where id = $1", [place.id, currency]);
  for (const words of dishes) {
    // One string is both name and letters: "a l" becomes a dish of that name with ["a", "l"]. The
    // name keeps its letters after the update, so sorting by it keeps the results in a known
    // order.
    await place.dish(words, 5, { allergens: words.split(" "), updated_at: READ_AT, ...more });
  }
  return async () => {
    const found = await back.sql(
      "select array_to_string(allergens, ' ') as words from menu_items where restaurant_id = $1 order by name",
      [place.id],
    );
    return found.map(({ words }) => words);
  };
}

test("letters that a file brought mean what they mean in the country that the menu shows, else guests ask", async () => {
  const unproven = await menu("EUR", ["a l", "m", "n"]);
  // Here `o` decides: `l` becomes celery and `m` mustard. In the next menu `i` decides, and the
  // same letters become sulphites and lupin.
  const austrian = await menu("EUR", ["a l", "m", "o"]);
  const german = await menu("EUR", ["(a1 i)", "a l", "m"]);
  // With `i` and `o` in one menu the two readings contradict each other, so even `a` stays a
  // letter.
  const both = await menu("EUR", ["a l", "i", "o"]);
  const other = await menu("EUR", ["a l", "s"]);
  await update();
  expect(await unproven()).toEqual(["gluten l", "m", "n"]);
  expect(await austrian()).toEqual(["celery gluten", "mustard", "sulphites"]);
  expect(await german()).toEqual(["(a1 i)", "gluten sulphites", "lupin"]);
  expect(await both()).toEqual(["a l", "i", "o"]);
  expect(await other()).toEqual(["a l", "s"]);
});

test("an outlet's dishes from its head office are read as they are there", async () => {
  const hq = await sampleRestaurant(back, "Vienna");
  const outlet = await sampleRestaurant(back, "Munich");
  const soup = await hq.dish("Soup", 5, { allergens: ["l"] });
  await hq.dish("Wine", 5, { allergens: ["o"] });
  // Beer's `i` would make this `l` sulphites, but the linked dish follows its head office, where
  // `o` makes it celery.
  await outlet.dish("Soup", 5, { allergens: ["l"], hq_item_id: soup });
  await outlet.dish("Beer", 5, { allergens: ["i", "l"] });
  await update();
  const found = await back.sql(
    "select name, allergens from menu_items where restaurant_id = $1 order by name",
    [outlet.id],
  );
  expect(found).toEqual([
    { name: "Beer", allergens: ["celery", "sulphites"] },
    { name: "Soup", allergens: ["celery"] },
  ]);
});

test("what was read as Austrian without a proof names its letter again, once", async () => {
  const unproven = await menu("EUR", ["celery gluten", "dairy", "mustard sesame"]);
  const austrian = await menu("EUR", ["celery gluten", "sulphites"]);
  // Its time differs from the ledger's `READ_AT`, so these words don't count as the migration's
  // work.
  const chosen = await menu("EUR", ["celery gluten"], { updated_at: "2025-12-01" });
  const indian = await menu("INR", ["dairy mustard"]);
  const german = await menu("EUR", ["a l", "i"]);
  const own = await menu("EUR", ["a l"]);
  await update(READING);
  expect(await unproven()).toEqual(["celery gluten l", "dairy", "mustard sesame m n"]);
  expect(await austrian()).toEqual(["celery gluten", "sulphites"]);
  expect(await chosen()).toEqual(["celery gluten"]);
  expect(await indian()).toEqual(["dairy mustard"]);
  expect(await german()).toEqual(["gluten sulphites", "celery"]);
  // Somebody may have left them so since.
  expect(await own()).toEqual(["a l"]);
});
