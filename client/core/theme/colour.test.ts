/*
 * Pins down the colour arithmetic in two ways: exact values for known colours, and contrast limits
 * that have to hold across whole lists of them. The preset lists are part of the input, so a new
 * preset is tested without a change here.
 */
import { expect, test } from "vitest";
import {
  bestTextColour,
  brandScale,
  contrastRatio,
  ensureReadableTextColour,
  filledWith,
  hexToHsl,
  hslToHex,
  isHexColour,
  normaliseHex,
} from "./colour";
import { ACCENT_PRESETS, BAR_COLOUR_PRESETS } from "./presets";

test("the default accent gives these shades", () => {
  // Red 79, green 70 and blue 229 give a lightness of (229 + 70) / 2 / 255, so 59 %. Blue is the
  // greatest, so the hue is (9 / 159 + 4) * 60, rounded to 243.
  expect(hexToHsl("#4f46e5")).toEqual({ h: 243, s: 75, l: 59 });
  expect(brandScale("#4F46E5")).toEqual({
    50: "#eeedfc",
    100: "#d9d7f9",
    500: "#6a63e9",
    600: "#4f46e5",
    700: "#291fdb",
  });
});

test.each([
  ["#021a50", "#ffffff"],
  ["#f9da73", "#0f172a"],
  // Dark blue beats white here but stays below 4.5, so it has to be black.
  ["#0284c7", "#000000"],
])("on %s one writes in %s", (background, text) => {
  expect(bestTextColour(background)).toBe(text);
});

test("what is filled with any colour has text that can be read", () => {
  for (const colour of ["#6366f1", "#6A63E9", "#0284c7", "#f9da73", "#777", "#000000"]) {
    const { backgroundColor, color } = filledWith(colour);
    expect(contrastRatio(backgroundColor, color), colour).toBeGreaterThanOrEqual(4.5);
    // A ratio of 1 means the same colour, so the fill may be shaded only slightly. "#777" has a
    // lightness of 47 % and needs one step, to 46 %.
    expect(contrastRatio(backgroundColor, colour), colour).toBeLessThan(1.1);
  }
});

test("a text colour that cannot be read moves to the nearest lightness that can", () => {
  const onYolk = ensureReadableTextColour("#f9da73", "#fff");
  expect(onYolk.adjusted).toBe(true);
  expect(onYolk.ratio).toBeGreaterThanOrEqual(4.5);
  // White has no hue or saturation, so its candidates are greys, tried from 100 downwards in steps
  // of 2. The one before the answer must still fail, or the search went too far.
  const twoPointsLighter = hslToHex(0, 0, hexToHsl(onYolk.colour).l + 2);
  expect(contrastRatio("#f9da73", twoPointsLighter)).toBeLessThan(4.5);

  // Text in the bar's own colour has a ratio of 1; on a dark ground the search goes lighter first.
  const onNavy = ensureReadableTextColour("#021a50", "#021a50");
  expect(onNavy).toMatchObject({ adjusted: true });
  expect(hexToHsl(onNavy.colour).l).toBeGreaterThan(50);

  expect(ensureReadableTextColour("#f8fafc", "#0f172a")).toMatchObject({
    colour: "#0f172a",
    adjusted: false,
  });
});

test("whatever text colour meets whatever bar, it can be read", () => {
  const colours = [...ACCENT_PRESETS, ...BAR_COLOUR_PRESETS].map(({ colour }) => colour);
  for (const background of colours) {
    // Includes each colour on itself, and `undefined` for no wish at all.
    for (const wanted of [...colours, "#777777", undefined]) {
      expect(ensureReadableTextColour(background, wanted).ratio).toBeGreaterThanOrEqual(4.5);
    }
  }
});

test("hex colours have three or six digits", () => {
  expect(isHexColour(" #ABC ")).toBe(true);
  expect(normaliseHex(" #ABC ")).toBe("#aabbcc");
  // The type is tested before `trim`, so 7 and null are refused without throwing.
  expect(["#abcd", "abc", "#ggg", 7, null].filter(isHexColour)).toEqual([]);
});
