/*
 * Checks that translations kept inside a description survive being written and read, and that a
 * reader gets them in the right language. Parsing and composing are tested against each other,
 * because a difference between them would change a dish each time it is saved.
 */
import { expect, test } from "vitest";
import { collectTexts } from "../../app/texts";
import { loadLanguage, textsComeFrom } from "../../core/language/interface-language";
import {
  composeDishDescription,
  localizeDish,
  parseDishTranslations,
  translateUiText,
} from "./text";

textsComeFrom(collectTexts);

test("translations are written after the description, Hindi and Korean first, and read back", () => {
  // Given as es, ko, hi and written as hi, ko, es. Spanish has both texts, Korean only a
  // description and Hindi only a name, which are the three shapes a line can have.
  const translations = {
    es: { name: "Pollo", description: "Con mantequilla" },
    ko: { name: "", description: "부드러운 치킨" },
    hi: { name: "बटर चिकन", description: "" },
  };
  const stored = composeDishDescription("Slow-cooked.\nSmoky.", translations);
  expect(stored).toBe(
    "Slow-cooked.\nSmoky.\n\n[Hindi] बटर चिकन: बटर चिकन\n[Korean] 부드러운 치킨\n[Spanish] Pollo: Con mantequilla",
  );
  expect(parseDishTranslations(stored)).toEqual({
    base: "Slow-cooked.\nSmoky.",
    translations,
  });
  // Storing again without changes must leave the text as it was.
  expect(composeDishDescription(stored)).toBe(stored);
});

// The first row has the wide colon. In the second, a later line without a name keeps the name read
// before and replaces the description. In the third, English and unknown labels stay in the
// description.
test.each([
  ["[हिंदी] नान： रोटी", { hi: { name: "नान", description: "रोटी" } }, ""],
  ["[HI] a: b\n[hindi] c", { hi: { name: "a", description: "c" } }, ""],
  ["[English] a: b\n[Chef] his own", {}, "[English] a: b\n[Chef] his own"],
])("%j is read as lines of a language or as description", (stored, translations, base) => {
  expect(parseDishTranslations(stored)).toEqual({ base, translations });
});

test("a name that only begins like a text of the interface stays whole", async () => {
  // Loaded first, since the last expectation needs a Korean text.
  await loadLanguage("ko");
  expect(localizeDish({ name: "Table Wine", description: null }, "ko").name).toBe("Table Wine");
  expect(translateUiText("Start Here", "ko")).toBe("Start Here");
  expect(translateUiText("Table", "ko")).toBe("테이블");
});

test("a dish is shown in the reader's language, or else as it is stored", () => {
  const dish = { name: "Naan", description: "Bread\n\n[Hindi] नान: रोटी" };
  expect(localizeDish(dish)).toEqual({ name: "Naan", description: "Bread" });
  expect(localizeDish(dish, "hi")).toEqual({ name: "नान", description: "रोटी" });
  expect(localizeDish(dish, "ko")).toEqual({ name: "Naan", description: "Bread" });
});
