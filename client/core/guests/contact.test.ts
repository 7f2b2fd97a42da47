import { expect, test } from "vitest";
import { normalizePhone, phoneKey, splitEmailOrPhone } from "./contact";

test("a number has one key however it was typed", () => {
  for (const typed of ["+91 98450-12345", "0091 98450 12345", "9845012345"]) {
    expect(phoneKey(typed)).toBe("9845012345");
    expect(phoneKey(normalizePhone(typed))).toBe("9845012345");
  }
  expect(normalizePhone(" 0091 98450-12345 ")).toBe("+919845012345");
  expect([phoneKey("12 345"), phoneKey("")]).toEqual(["12345", ""]);
});

test("one field takes an address or a number", () => {
  expect(splitEmailOrPhone(" Asha@Example.com ")).toEqual({
    email: "asha@example.com",
    phone: null,
  });
  expect(splitEmailOrPhone(" 98450 12345 ")).toEqual({ email: null, phone: "98450 12345" });
  expect(splitEmailOrPhone("  ")).toEqual({ email: null, phone: null });
});
