import { expect, test } from "vitest";
import { type SalaryPosition, withPosition } from "./draft";

test("a position brings its rule for overtime along", () => {
  const position = { id: "1", overtime_eligible: false, overtime_rate_multiplier: 2 };
  expect(withPosition(position as SalaryPosition)).toMatchObject({
    overtime_eligible: false,
    overtime_multiplier: "2",
  });
});
