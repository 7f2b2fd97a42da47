/*
 * Checks that reserved signs inside a value are percent-encoded, so `&` in a name can't start
 * another parameter.
 */
import { expect, test } from "vitest";
import { upiLink } from "./upi-link";

test("a name with signs of its own stays one name", () => {
  const payment = { pa: "a@b", pn: "Chai & Co", mc: "", am: 42.5, cu: "INR", tn: "Order #7" };
  expect(upiLink(payment)).toBe(
    "upi://pay?pa=a%40b&pn=Chai%20%26%20Co&mc=&am=42.5&cu=INR&tn=Order%20%237",
  );
});
