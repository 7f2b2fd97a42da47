/*
 * Runs seven comments through the grouping and pins which theme takes them, the order of the
 * groups and the wording for one and for several reviews.
 */
import { expect, test } from "vitest";
import { summariseReviewThemes } from "./themes";

test("each complaint joins one theme, the largest first and the rest last", () => {
  // Comment 4 lands in the rest because "unclean", "items" and "hours" are not whole-word matches,
  // and the blank comment 6 appears in no group.
  const comments = [
    "the staff were rude and the food was cold",
    "Cold and slow",
    "we waited two hours",
    "great place",
    "unclean, and the items came in two hours",
    "lovely",
    "  ",
  ].map((text, index) => ({ id: String(index), text }));
  expect(summariseReviewThemes(comments)).toEqual([
    {
      label: "Wait time & slow service",
      ids: ["1", "2"],
      summary: "2 reviews mention service speed or waiting times.",
    },
    {
      label: "Food temperature & quality",
      ids: ["0"],
      summary: "1 review mentions dish temperature, freshness or preparation.",
    },
    {
      label: "Other guest concerns",
      ids: ["3", "4", "5"],
      summary: "3 reviews with general feedback.",
    },
  ]);
});
