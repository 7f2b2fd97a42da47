/*
 * Runs a small stylesheet and one line of code through the filter and compares the minified
 * result.
 */
import { expect, test } from "vitest";
import { stylesFor } from "./guest-styles";

test("guests get the styles that their code names, and none of the staff's", () => {
  const styles = `@layer utilities {
    .p-2 { padding: 8px } .sm\\:p-4 { padding: 16px } .till, .dish { color: red } .till-only .dish { color: blue }
    @media print { .report { color: black } }
  }
  body { margin: 0 }`;
  const code = `className: "dish sm:p-4"`;
  const kept = new TextDecoder().decode(stylesFor(new TextEncoder().encode(styles), code));
  // `.till` stays because it shares a rule with `.dish`; the print block, emptied, goes.
  expect(kept).toBe(
    "@layer utilities{.sm\\:p-4{padding:16px}.till,.dish{color:red}}body{margin:0}",
  );
});
