/*
 * Pins down the pure helpers behind the change history: masking, restoring, formatting and the
 * choice of keys.
 */
import { expect, test } from "vitest";
import { changedKeys, formatHistoryValue, maskSecretFields, restoringPatch } from "./history";

test("secrets are covered at any depth, and only texts are", () => {
  // The empty token stays empty, so an unset secret can be told from a set one.
  const value = {
    provider: "x",
    auth_token: "abc",
    smtp: [{ smtp_password: "pw", port: 25 }],
    token: "",
  };
  expect(maskSecretFields(value)).toEqual({
    provider: "x",
    auth_token: "••••••••",
    smtp: [{ smtp_password: "••••••••", port: 25 }],
    token: "",
  });
});

test("a restore writes columns as columns and sections as sections", () => {
  expect(restoringPatch({ "settings.qr": { enabled: true }, name: "Old" })).toEqual({
    settings: { qr: { enabled: true } },
    columns: { name: "Old" },
  });
  expect(restoringPatch({})).toEqual({});
  // The unfinished onboarding is dropped, and with it the whole settings part; only the tax column
  // remains to be written.
  const setup = { "settings.onboarding": { status: "in_progress" }, default_tax_rate: 5 };
  expect(restoringPatch(setup)).toEqual({ columns: { default_tax_rate: 5 } });
});

test.each([
  [true, "On"],
  [null, "unset"],
  [12.5, "12.5"],
  [["a"], '[\n  "a"\n]'],
])("%j reads “%s”", (value, text) => {
  expect(formatHistoryValue(value)).toBe(text);
});

// Key a is in both objects but is named once, and b is found though it exists only afterwards.
test("a change that lists no keys names those of its values", () => {
  expect(changedKeys([], { a: 1 }, { a: 2, b: 3 })).toEqual(["a", "b"]);
});
