/*
 * Checks the wording of couponLimits for the combinations of lower and upper limit, and for an end
 * date.
 */
import { expect, test } from "vitest";
import { couponLimits } from "./portal";

test.each([
  { min_order: 0, max_order: null, text: "Any order amount" },
  { min_order: 200, max_order: null, text: "Min. order ₹200 (unlimited)" },
  { min_order: 0, max_order: 900, text: "Orders up to ₹900" },
  { min_order: 200, max_order: 900, text: "Orders ₹200 – ₹900" },
  {
    min_order: 0,
    max_order: null,
    // It is tomorrow already where the restaurant stands.
    valid_to: "2026-03-01T20:00:00Z",
    text: "Any order amount · Valid until 2 Mar 2026",
  },
])("$text", ({ text, valid_to = null, ...limits }) => {
  // 20:00 UTC is 01:30 on the next day in Kolkata, hence 2 March.
  expect(couponLimits({ ...limits, valid_to }, (n) => `₹${n}`, "Asia/Kolkata")).toBe(text);
});
