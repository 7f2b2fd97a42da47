/*
 * Checks that repeating one copy result alternates its wording, while a different result starts
 * plain again.
 */
import { expect, test } from "vitest";
import { nextCopyStatusText } from "./copy-status";

test("copying again and again changes the text each time", () => {
  const last = { current: "" };
  const said = [true, true, true, false].map((ok) => nextCopyStatusText(last, ok));
  expect(said).toEqual(["Copied", "Copied\u00a0", "Copied", "Copy failed"]);
});
