/*
 * Text with an @ becomes a lower-case address, other text a phone with its inner spaces kept, and
 * blanks give null twice.
 */
import { expect, test } from "vitest";
import { splitEmailOrPhone } from "./contact";

test("one field takes an address or a number", () => {
  expect(splitEmailOrPhone(" Asha@Example.com ")).toEqual({
    email: "asha@example.com",
    phone: null,
  });
  expect(splitEmailOrPhone(" 98450 12345 ")).toEqual({ email: null, phone: "98450 12345" });
  expect(splitEmailOrPhone("  ")).toEqual({ email: null, phone: null });
});
