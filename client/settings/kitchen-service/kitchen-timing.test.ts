/*
 * Checks the typed minutes twice over, once for the error texts and once for the pair the preview
 * shows, since the two treat bad input differently.
 */
import { expect, test } from "vitest";
import { previewTimes, timingErrors } from "./kitchen-timing";

/**
 * The fallback pair: an 8 or 15 in a row's "shown" that was not typed comes from here.
 */
const stored = { warn_minutes: 8, late_minutes: 15 };

// Row two: 2.6 and 2.9 both round to 3, so late is refused and the preview moves it to 4. Row
// three: the empty warning falls back to 8, which pushes the typed 5 up to 9. Row four: zero and a
// blank both fall back, giving 8 and 15.
test.each([
  { warn: "8", late: "9", errors: ["", ""], shown: [8, 9] },
  { warn: "2.6", late: "2.9", errors: ["", "(> 3 min)"], shown: [3, 4] },
  { warn: "", late: "5", errors: ["at least 1 minute", ""], shown: [8, 9] },
  { warn: "0", late: " ", errors: ["at least 1 minute", "Enter a valid"], shown: [8, 15] },
])("$warn and $late minutes", ({ warn, late, errors, shown }) => {
  const typed = { warn_minutes: warn, late_minutes: late };
  const found = timingErrors(typed);
  expect(found.warn_minutes).toContain(errors[0]);
  expect(found.late_minutes).toContain(errors[1]);
  // Object.values follows the order in which previewTimes lists its properties, so the warning has
  // to stay first there.
  expect(Object.values(previewTimes(typed, stored))).toEqual(shown);
});
