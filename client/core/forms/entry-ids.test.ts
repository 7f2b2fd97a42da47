/*
 * Checks that an id follows an entry's content, not its object: equal copies get their earlier id
 * again, even after another entry, and a new `entryIds()` starts afresh.
 */
import { expect, test } from "vitest";
import { entryIds } from "./entry-ids";

test("a corrected entry is another one than the try before it, and the same one again is a retry", () => {
  const idOf = entryIds();
  const party = { name: "Asha", size: 2, tags: ["VIP"] };
  const first = idOf(party);
  const corrected = idOf({ ...party, size: 4 });
  expect(corrected).not.toBe(first);
  expect([idOf({ ...party }), idOf({ ...party, size: 4 })]).toEqual([first, corrected]);
  expect(entryIds()(party)).not.toBe(first);
});
