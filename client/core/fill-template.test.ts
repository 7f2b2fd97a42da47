/*
 * Checks that inserted values aren't searched again, 0 becomes empty, and unknown names keep their
 * braces.
 */
import { expect, test } from "vitest";
import { fillTemplate } from "./fill-template";

test("fills what the record names and leaves the rest as written", () => {
  const values = { guest: "{code}", code: "4411", bay: 0 };
  expect(fillTemplate("{guest}: {code} at {bay}, {unknown}", values)).toBe(
    "{code}: 4411 at , {unknown}",
  );
});
