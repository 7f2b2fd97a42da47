/*
 * Runs translateDishes against a pretend AI and an in-memory store, to check which languages are
 * asked for and how a run that was cut short is resumed.
 */
import { expect, test } from "vitest";
import type { AiTaskResult } from "../../ai";
import type { Dish } from "../menu-data";
import { isUntranslated, translateDishes } from "./translate-dishes";

const dish = (name: string, description: string | null = null) =>
  ({ id: name, name, description, attributes: {} }) as Dish;

/** Answers so many questions, then refuses. */
async function translate(dishes: Dish[], answers = Number.POSITIVE_INFINITY) {
  const stored = new Map<string, string>();
  let asked = 0;
  const result = await translateDishes({
    dishes: dishes.filter(isUntranslated),
    async ask({ name, targetLanguage }) {
      asked++;
      // The question over the limit is counted too, so asked ends one above answers after a
      // refusal.
      if (asked > answers) return { ok: false, reason: "quota", message: "Enough for today" };
      // The leading space checks the trimming: the stored text has none.
      const output = { name: ` ${name} in ${targetLanguage}`, description: "" };
      return { ok: true, output } as AiTaskResult<"menu_translation">;
    },
    // Map.set returns the map, so this is true and each save counts.
    save: async ({ id }, description) => Boolean(stored.set(id, description)),
    onDish: () => undefined,
    isStopped: () => false,
  });
  return { ...result, stored, asked };
}

test("only the missing language is asked for, and the other one stays", async () => {
  const { stored, asked } = await translate([
    dish("Dal", "Lentils\n\n[Hindi] दाल: मसूर"),
    dish("Naan", "[Hindi] नान: रोटी\n[Korean] 난: 빵"),
  ]);
  // Naan has both languages and is filtered out; Dal lacks only Korean.
  expect(asked).toBe(1);
  expect([...stored.values()]).toEqual([
    "Lentils\n\n[Hindi] दाल: मसूर\n[Korean] Dal in Korean: Dal in Korean",
  ]);
});

test("a refusal ends the run, and the next one goes on where it ended", async () => {
  const menu = Array.from({ length: 40 }, (_, at) => dish(`Dish ${at}`));
  const { saved, problem, stored } = await translate(menu, 11);
  // Ten answers finish five dishes at two languages each. The eleventh goes to the sixth dish,
  // whose second question is refused, so that dish isn't saved.
  expect([saved, problem]).toEqual([5, "Enough for today"]);
  const rest = menu.map((one) => ({ ...one, description: stored.get(one.id) ?? null }));
  // The 35 unsaved dishes need two questions each, including the sixth, whose one answer was lost.
  expect((await translate(rest)).asked).toBe(70);
});
