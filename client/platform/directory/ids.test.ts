/*
 * Pins the short id: eight characters in capitals, dashes dropped wherever they stand, and zeros
 * without an id.
 */
import { expect, test } from "vitest";
import { formatDisplayId } from "./ids";

test("an id reads as on the phone with a customer", () => {
  expect(formatDisplayId("LOC", "3f2a9c1e-77b0-4000-8000-000000000000")).toBe("LOC-3F2A9C1E");
  expect(formatDisplayId("TNT", "3f2a-9c1e-77b0")).toBe("TNT-3F2A9C1E");
  expect(formatDisplayId("USR")).toBe("USR-00000000");
});
