/*
 * Checks that an oversized, misplaced rectangle is pulled in, and that the default one shrinks and
 * moves up in a small window: 400 high leaves 376 for the menu.
 */
import { expect, test } from "vitest";
import { clampFloatingNavRect, DEFAULT_FLOATING_NAV_RECT } from "./layout";

test.each([
  {
    window: [1280, 800],
    rect: { x: 5000, y: -20, w: 900, h: 100 },
    fits: { x: 752, y: 8, w: 520, h: 240 },
  },
  {
    window: [300, 400],
    rect: DEFAULT_FLOATING_NAV_RECT,
    fits: { x: 16, y: 16, w: 264, h: 376 },
  },
])("the floating menu stays within a window of $window", ({ window, rect, fits }) => {
  const [width = 0, height = 0] = window;
  expect(clampFloatingNavRect(rect, { width, height })).toEqual(fits);
});
