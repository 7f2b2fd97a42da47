/*
 * Checks the two halves of the passage code on small hand-made data: which material becomes a
 * citable source, under which id and text, and in which order sources come back for a question.
 * The factories fill in the few fields the code reads, and each test overrides what it is about.
 */
import { expect, test } from "vitest";
import { buildSopPassages, rankSopPassages } from "./passages";

/**
 * Cast to never so that a partial row passes for a full one; the null version is what brings out
 * the v1.0 in the expected title.
 */
const sop = (part: object) =>
  ({ id: "s1", code: "FS-01", title: "Cold chain", version: null, active: true, ...part }) as never;
const course = (part: object) =>
  ({ code: null, title: "Fryer", active: true, lessons: [], ...part }) as never;

test("SOPs, lessons and a restaurant's own passages become sources that can be cited", () => {
  const passages = buildSopPassages(
    [
      sop({
        summary: "Keep it cold.",
        critical_limits: "0–4°C",
        steps: [
          {
            step_no: 1,
            title: "Check",
            instruction: "Read the probe",
            target_temp_or_metric: "4°C",
          },
        ],
      }),
      sop({ code: "OLD", active: false, summary: "No longer so" }),
      sop({ code: "EMPTY" }),
    ],
    [
      course({
        lessons: [{ title: "Oil", sort_order: 2, key_takeaways: ["Filter daily", "Test TPM"] }],
      }),
    ],
    [{ title: "Allergens", text: "x".repeat(2000) }, { title: 5, text: "no" }, "no"],
  );
  // The inactive SOP and the one without text are gone, as are the extras whose title is a number
  // or that are no object. Allergens has neither id nor code, so it is numbered as the third
  // passage.
  expect(passages.map(({ id, title }) => [id, title])).toEqual([
    ["FS-01", "FS-01 · Cold chain (v1.0)"],
    ["COURSE-2", "Fryer — Oil"],
    ["SOP-3", "Allergens"],
  ]);
  expect(passages[0]?.text).toBe(
    "Keep it cold.\nCritical limits: 0–4°C\n1. Check: Read the probe [4°C]",
  );
  expect(passages[1]?.text).toBe("Key takeaways: Filter daily; Test TPM");
  // The 2000 characters given are cut to the limit for one passage.
  expect(passages[2]?.text).toHaveLength(1800);
});

test("the passages that speak of the question come first, in any script", () => {
  const passages = [
    { id: "a", title: "Opening", text: "Unlock the doors" },
    { id: "b", title: "Closing", text: "Check the fryer oil" },
    { id: "c", title: "Fryer oil", text: "तेल रोज़ छानें" },
  ];
  const idsFor = (question: string, limit?: number) =>
    rankSopPassages(question, passages, limit).map(({ id }) => id);
  // Passage c has fryer and oil in its title, 6 + 6 = 12; b has both in its text, 2 + 2 = 4; a
  // scores 0.
  expect(idsFor("How often is fryer oil changed?")).toEqual(["c", "b", "a"]);
  expect(idsFor("छानें", 1)).toEqual(["c"]);
  // Punctuation alone leaves no words, so all scores tie at 0 and the given order is cut at two.
  expect(idsFor("?!", 2)).toEqual(["a", "b"]);
});
