/*
 * Runs AI tasks from the outside: raw answer text and the task's input go into
 * `parseAiTaskOutput`, and the cleaned result is compared. The answers are deliberately untidy or
 * untrue, to show what is repaired, what is dropped and what falls back to a default. Input that
 * has to be refused goes through `buildAiTaskRequest`, and `findUncitedFigures` is called
 * directly. No request is sent, so the tests need no network or key.
 */
import { expect, test } from "vitest";
import { buildAiTaskRequest, parseAiTaskOutput } from ".";
import { findUncitedFigures } from "./questions";
import type { AiAttachment } from "./reading";

/**
 * The data only has to be non-empty to count as a file; nothing here decodes it.
 */
const photo: AiAttachment = { mime: "image/jpeg", data: "AAAA", name: "menu.jpg" };
/**
 * The same photo object stands for every page, so a test that needs another one spreads it into a
 * copy.
 */
const pages = (count: number) => ({ files: Array.from({ length: count }, () => photo) });

// The first answer has an unfinished object inside the think block, a code fence and a comma
// before the closing brace. The reader has to pass over the first brace and forgive the comma. The
// blanks around "Good" are trimmed as well.
test.each([
  ["wrapped", '<think>{"a"</think>\n```json\n{"description": " Good ",}\n```', "Good"],
  ["with words around it", 'Here you are: {"description": "Good"} Enjoy!', "Good"],
])("an answer %s reads normally", (_, answer, description) => {
  expect(parseAiTaskOutput("menu_description", answer, { name: "Dal" })).toEqual({ description });
});

test("a page that was cut off keeps the dishes before the cut", () => {
  const dishes = Array.from(
    { length: 11 },
    (_, n) => `{"name":"Dish \\u0000[${n}]","price":"₹1,250"}`,
  );
  // The last five characters are 250"} and their loss leaves the eleventh dish inside an open
  // string. The list and the outer object are never closed either.
  const answer = `{"has_photos_on_menu":false,"items":[${dishes.join(",")}`.slice(0, -5);
  const { items } = parseAiTaskOutput("menu_import", answer, pages(1));
  // The ten whole dishes stay, and the broken one is dropped rather than kept with half a price.
  expect(items).toHaveLength(10);
  // "₹1,250" is read as the number 1250, and a dish without a category gets "Imported".
  expect(items[0]).toMatchObject({ name: "Dish [0]", price: 1250, category: "Imported" });
});

test("what doesn't fit the words of the house is dropped", () => {
  // The three allergens leave a single "gluten". The diet is found regardless of capitals. The
  // spice of 4.6 lies above 4 and becomes null, not the nearest allowed value.
  const answer = { allergens: ["Gluten", "gluten", "wheat"], diet: "Eggetarian", spice: 4.6 };
  expect(parseAiTaskOutput("allergen_suggest", JSON.stringify(answer), { name: "Cake" })).toEqual({
    allergens: ["gluten"],
    diet: "egg",
    spice: null,
  });
});

test("a printed diet beats research, and a dish that nobody asked about is no dish", () => {
  // Index 9 is not among the items asked about. Index 1 calls an egg dish "veg", against what was
  // printed.
  const answer = {
    items: [
      { index: 1, diet: "veg", station: "BAR" },
      { index: 9, diet: "veg" },
    ],
  };
  // `dietPrinted` is what lets "egg" win over the answer. `as const` keeps the word from widening
  // to string, which the type of a diet wouldn't take.
  const items = [{ index: 1, name: "Egg roll", diet: "egg" as const, dietPrinted: true }];
  // Compares whole objects, so the defaults are fixed too: "Mains" for the category, an empty
  // description, no spice and no allergens. The station comes back in small letters.
  expect(parseAiTaskOutput("menu_enrich", JSON.stringify(answer), { items }).items).toEqual([
    {
      index: 1,
      name: "Egg roll",
      category: "Mains",
      description: "",
      diet: "egg",
      dietEstimated: false,
      spice: null,
      allergens: [],
      station: "bar",
    },
  ]);
});

// In order: a number as text is rounded, 75 exceeds the limit of 60, a real boolean passes, the
// word "false" is no boolean, and "price" is not a listed key.
test.each([
  ["minutes", "12.6", { value: 13 }],
  ["minutes", 75, null],
  ["sound", false, { value: false }],
  ["sound", "false", null],
  ["price", 1, null],
])("a proposal of %s = %s is %o", (key, value, expected) => {
  // "moon" is no listed area, so each row also checks that an invented id is dropped whatever
  // becomes of the proposal.
  const answer = JSON.stringify({ area_ids: ["qr", "moon"], proposal: { key, value } });
  const { areaIds, proposal } = parseAiTaskOutput("settings_help", answer, {
    question: "?",
    areas: [{ id: "qr", title: "QR", summary: "" }],
    proposable: [
      { key: "minutes", type: "number", min: 1, max: 60, label: "Warn", current: 8 },
      { key: "sound", type: "boolean", label: "Sound", current: true },
    ],
  });
  expect(areaIds).toEqual(["qr"]);
  // The expected part holds no `reason`, and `toMatchObject` lets further properties be. Null
  // needs a check of its own, as it is no object to match.
  if (expected) expect(proposal).toMatchObject(expected);
  else expect(proposal).toBeNull();
});

test("an answer without a source is none", () => {
  // The only passage is "a", so the citation "x" is dropped and the list is empty. That alone
  // makes the answer not found; the reply doesn't contain not_found at all.
  const answer = JSON.stringify({ answer: "42", citations: ["x"], insufficient: false });
  const input = { question: "?", passages: [{ id: "a", title: "", text: "" }] };
  expect(parseAiTaskOutput("sop_answer", answer, input)).toMatchObject({
    answer: "",
    notFound: true,
  });
});

test("a guest's complaint belongs to one theme", () => {
  const comments = [1, 2, 3].map((n) => ({ id: `c${n}`, text: "Cold" }));
  // c9 is no comment that was given. c2 already belongs to the first theme, which leaves "Again"
  // without comments, and the theme without a label goes too. So c3 ends up in no theme.
  const answer = JSON.stringify({
    clusters: [
      { label: "Cold food", ids: ["c1", "c2", "c9"] },
      { label: "Again", ids: ["c2"] },
      { label: "", ids: ["c3"] },
    ],
  });
  expect(parseAiTaskOutput("complaint_cluster", answer, { comments }).clusters).toEqual([
    { label: "Cold food", ids: ["c1", "c2"], summary: "" },
  ]);
});

test("figures that no fact holds are found, dates aside", () => {
  // The one known figure is 45612.50. In the text, 45612 passes as the same number without its
  // decimals, 2024 as the year of a date and 3 as a single digit.
  const facts = [{ id: "1", label: "Sales", value: "₹45,612.50" }];
  const text = "On 2024-05-01 sales rose 12% to 45,612, by 12 or 3.";
  // 12 stands twice in the text and is named once. Month and day are listed, because the exception
  // for dates covers the year alone.
  expect(findUncitedFigures(text, facts)).toEqual(["05", "01", "12"]);
});

// Each row holds a function and not its result, so that the error is thrown inside `expect`. Seven
// pages are one too many, a blank name counts as missing, and the file is one character over the
// limit of 9,000,000.
test.each([
  [() => buildAiTaskRequest("menu_import", pages(7)), "Upload at most 6 pages at a time."],
  [() => buildAiTaskRequest("menu_description", { name: " " }), "Dish name is required."],
  [
    () => buildAiTaskRequest("receipt_ocr", { file: { ...photo, data: "A".repeat(9_000_001) } }),
    "That file is too large. Use a photo under 6 MB.",
  ],
])("bad input is refused before anything is sent", (ask, message) => {
  expect(ask).toThrow(message);
});
