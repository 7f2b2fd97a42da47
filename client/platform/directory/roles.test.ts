/*
 * Covers a role with a label, an empty one and one without a label.
 */
import { expect, test } from "vitest";
import { roleShortLabel } from "./roles";

test("a role reads as its label, or as words where it has none", () => {
  expect(["kitchen", "", "head_chef"].map(roleShortLabel)).toEqual([
    "Kitchen",
    "Staff",
    "Head Chef",
  ]);
});
