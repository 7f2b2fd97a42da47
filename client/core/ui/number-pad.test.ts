/*
 * Runs strings of keys through the number pad's plain functions, so it needs no browser.
 */
import { expect, test } from "vitest";
import { keyOfPad, pressKey } from "./number-pad";

// Keys act one after another on the growing text: "12.3" takes the 4 and drops the 5, since two
// decimals are the limit.
test.each([
  { text: "", keys: ".5", becomes: "0.5" },
  { text: "0", keys: "07", becomes: "7" },
  { text: "12.3", keys: "45", becomes: "12.34" },
  { text: "1.2", keys: ".", becomes: "1.2" },
  { text: "0.", keys: "⌫⌫⌫", becomes: "" },
  { text: "12", keys: "C", becomes: "" },
])("$text, then $keys: $becomes", ({ text, keys, becomes }) => {
  expect([...keys].reduce((value, key) => pressKey(value, key), text)).toBe(becomes);
});

test("a count takes no point", () => {
  expect(pressKey("12", ".", false)).toBe("12");
});

test("the keyboard's keys are the pad's, and shortcuts stay the browser's", () => {
  // With no modifier held, undefined still marks keys the pad doesn't know, such as F5.
  const held = { ctrlKey: false, metaKey: false, altKey: false };
  const pressed = ["7", ",", "Backspace", "Enter", "F5"].map((key) => keyOfPad({ ...held, key }));
  expect(pressed).toEqual(["7", ".", "⌫", undefined, undefined]);
  expect(keyOfPad({ ...held, ctrlKey: true, key: "1" })).toBeUndefined();
});
