/*
 * Checks how the payment link is spelt, and that there is none without a payee or an amount.
 */
import { expect, test } from "vitest";
import { upiLink } from "./upi-link";

// An "&" in the name must be escaped, or it would start a new parameter.
test.each([
  { cents: 4999, name: "Market & Sons", link: "pn=Market%20%26%20Sons&am=49.99&cu=INR" },
  { cents: 100, name: "", link: "pn=Dizodad&am=1.00&cu=INR" },
])("$cents to “$name” is $link", ({ cents, name, link }) => {
  expect(upiLink({ vpa: "a@b", merchant_name: name }, cents, "INR")).toBe(
    `upi://pay?pa=a%40b&${link}`,
  );
});

test("nothing is paid to nobody", () => {
  expect(upiLink({ vpa: "", merchant_name: "x" }, 100, "INR")).toBe("");
  expect(upiLink({ vpa: "a@b" }, 0, "INR")).toBe("");
});
