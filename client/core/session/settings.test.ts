/*
 * Pins down two pure helpers behind saving settings: the merge of a partial patch into stored
 * settings, and the test on an error message that decides whether the older way of saving is
 * tried.
 */
import { expect, test } from "vitest";
import { deepMergeDefined, isMissingRpcError } from "./settings";

// Goes through each rule of the merge in one patch: undefined is skipped, null is stored, a list
// is replaced and nested objects are combined.
test("a patch changes what it names and nothing else", () => {
  const stored = {
    qr: { enabled: true, note: "hi" },
    tips: [5, 10, 15],
    kitchen_flow: { warn_minutes: 8 },
  };
  // The shorter list shows that lists are not merged by index: if they were, the 15 would survive.
  const patch = {
    qr: { enabled: undefined, note: null },
    tips: [5, 10],
    kitchen_flow: { late_minutes: 20 },
  };
  expect(deepMergeDefined(stored, patch)).toEqual({
    qr: { enabled: true, note: null },
    tips: [5, 10],
    kitchen_flow: { warn_minutes: 8, late_minutes: 20 },
  });
  // The merge copies at each level it enters, so the nested object that was passed in keeps its
  // old note.
  expect(stored.qr.note).toBe("hi");
});

// A false positive would send an ordinary failure down the fallback path, so a near miss is
// checked as well.
test("tells a missing function from every other error", () => {
  expect(isMissingRpcError("Could not find the function public.x in the schema cache")).toBe(true);
  expect(isMissingRpcError("function x(uuid) does not exist")).toBe(true);
  // Shares the words "does not exist" with the line above, but nothing before them mentions a
  // function.
  expect(isMissingRpcError('relation "x" does not exist')).toBe(false);
  // A call that succeeded has no error message, and that must not count as a missing function.
  expect(isMissingRpcError(undefined)).toBe(false);
});
