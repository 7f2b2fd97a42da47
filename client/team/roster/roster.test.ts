/*
 * Takes one shift through weekPlan and copiedShift and checks that its clock hours move to the
 * next day, while id, note, person and the added day stay behind.
 */
import { expect, test } from "vitest";
import { copiedShift, weekPlan } from "./roster";

test("a shift taken from the week's plan is copied without what only the screen knows of it", () => {
  const shift = {
    id: "s1",
    user_id: "u1",
    starts_at: "2026-03-02T12:30:00.000Z",
    ends_at: "2026-03-02T20:30:00.000Z",
    label: "Bar",
    note: "Bring the keys",
    person: { full_name: "Asha" },
  };
  // 12:30 UTC is 18:00 in India, still 2 March.
  const [placed = shift] = weekPlan([shift], "Asia/Kolkata").ofDay("2026-03-02");
  expect(copiedShift(placed, "2026-03-03", "Asia/Kolkata")).toEqual({
    user_id: "u1",
    label: "Bar",
    starts_at: "2026-03-03T12:30:00.000Z",
    ends_at: "2026-03-03T20:30:00.000Z",
  });
});
