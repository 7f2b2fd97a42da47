/*
 * Checks the setup's pure rules: which steps count as done, which service model is offered, and
 * how tables are labelled, seated and placed. Each case starts from one plain restaurant and
 * changes only what it is about, so no database or rendering is needed.
 */
import { expect, test } from "vitest";
import type { Restaurant } from "../../../core/session/app-context";
import { EMPTY_SETUP_COUNTS } from "../setup-health";
import { setupDraft } from "./draft";
import { singleTable, starterTables } from "./starter-tables";
import { type SetupStepId, setupStepCompletion } from "./steps";

/**
 * The rate of 0 is deliberate data here: it must still count as a finished tax step.
 */
const fresh = {
  name: "Marigold",
  currency: "INR",
  timezone: "Asia/Kolkata",
  default_tax_rate: 0,
  settings: {},
} as Restaurant;

/**
 * Reduces the completion record to the ids that are true, in the order of its keys. Counts that
 * aren't given come from `EMPTY_SETUP_COUNTS`.
 */
const doneSteps = (restaurant: Restaurant, counts = {}) => {
  const done = setupStepCompletion(restaurant, { ...EMPTY_SETUP_COUNTS, ...counts });
  return (Object.keys(done) as SetupStepId[]).filter((id) => done[id]);
};

/**
 * These steps are done for `fresh` without any counts. The arrays are compared in order, so
 * expected ids must follow the order of the record.
 */
const ALWAYS = ["restaurant", "service", "taxes"];
test.each<[string, Partial<Restaurant>, object, string[]]>([
  ["a new restaurant", {}, {}, ALWAYS],
  ["a name of blanks", { name: "  " }, {}, ["service", "taxes"]],
  ["tables", {}, { tables: 1 }, [...ALWAYS, "tables", "qr"]],
  [
    "a head office has none",
    { account_type: "franchise_company" },
    {},
    [...ALWAYS, "tables", "qr"],
  ],
  ["cash alone", { settings: { setup: { payments_reviewed: true } } }, {}, [...ALWAYS, "payments"]],
  ["an empty UPI ID", { settings: { payments: { upi: { vpa: " " } } } }, {}, ALWAYS],
  [
    "a gateway",
    { settings: { payments: { razorpay: { enabled: true } } } },
    {},
    [...ALWAYS, "payments"],
  ],
])("done with %s", (_, change, counts, steps) => {
  expect(doneSteps({ ...fresh, ...change }, counts)).toEqual(steps);
});

test.each([
  [{}, "fine_dining"],
  [{ workflows: { active_preset: "express" } }, "express"],
  [{ workflows: { active_preset: "custom" } }, "casual"],
])("the service model offered for %j", (settings, preset) => {
  // Empty settings give "fine_dining", while an unlisted preset ends as "casual".
  expect(setupDraft({ ...fresh, settings }).preset).toBe(preset);
});

test("starter tables stand apart, and a table always has a label and a seat", () => {
  expect(starterTables(0).map(({ label, x, y }) => [label, x, y])).toEqual([
    ["T1", 60, 60],
    ["T2", 200, 60],
    ["T3", 60, 200],
    ["T4", 200, 200],
  ]);
  // With 4 tables present the next label is "T5". "-3" survives the `|| 4` because it isn't 0, and
  // is then raised to 1.
  const seats = ["", "0", "-3", "8"].map((seats) => singleTable({ tableLabel: null, seats }, 4));
  expect(seats.map((table) => table.seats)).toEqual([4, 4, 1, 8]);
  expect(seats[0]?.label).toBe("T5");
});
