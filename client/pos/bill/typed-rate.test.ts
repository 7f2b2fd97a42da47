/*
 * Checks hasTypedRate with small receipt layouts built from text boxes. The first table asks
 * whether any tax rate is typed at all, the second whether the typed one agrees with the rate of
 * the bill. Both lead each row with the expected answer and end it with the boxes or their
 * contents.
 */
import { expect, test } from "vitest";
import type { ReceiptElement } from "../../receipts";
import { hasTypedRate } from "./typed-rate";

/**
 * The defaults put a box at the left edge on line height 100; more overrides them, even the type.
 */
const text = (content: string, more: object = {}) =>
  ({ id: content, type: "text", x: 20, y: 100, width: 250, content, ...more }) as ReceiptElement;
/**
 * A box in a right-hand column at the same height as text() boxes. With nothing but the
 * placeholder in it, its label has to be found in the box to its left.
 */
const sum = (content = "{{tax_amount}}", more: object = {}) => text(content, { x: 280, ...more });

test.each<[boolean, ...ReceiptElement[]]>([
  [true, text("GST 5%: {{tax_amount}}")],
  [true, text("5 % MwSt {{tax_amount}}")],
  [true, text("VAT (5%)\t{{tax_amount}}")],
  [true, text("CGST 2.5% + SGST 2.5%: {{tax_amount}}")],
  [true, text("incl. 19% gesetzl. MwSt.: {{tax_amount}}")],
  [true, text("जीएसटी ५%: {{tax_amount}}")],
  [true, text("부가세 １０％: {{tax_amount}}")],
  [true, text("부가세 10퍼센트 {{tax_amount}}")],
  [true, text("KDV %20: {{tax_amount}}")],
  // In other boxes of the layout.
  [true, text("ALV 14 %:"), sum()],
  [true, text("Net\nALV 14 %", { y: 104 }), sum("{{subtotal}}\n{{tax_amount}}")],
  [true, text("GST 5%", { y: 60 }), text("Amount: {{tax_amount}}")],
  [true, text("Net      GST 5%\n{{subtotal}}   {{tax_amount}}")],
  [true, text("Tax: {{tax_amount}}"), text("All prices include 5% GST", { y: 600 })],
  // No tax rates.
  [false, text("Tax: {{tax_amount}}")],
  [false, text("10% off on Mondays\nTax: {{tax_amount}}\nTips: 10%, 15%")],
  [false, text("Discount 10%: -{{discount_amount}}  Tax: {{tax_amount}}")],
  [false, text("10% off on Mondays", { y: 80 }), text("Tax:"), sum()],
  [false, text("Discount 10%\nTax"), sum("-{{discount_amount}}\n{{tax_amount}}")],
  [false, text("Service charge (without tax) 10%"), text("Tax: {{tax_amount}}", { y: 120 })],
  [false, text("Tax: {{tax_amount}}"), text("5% GST", { type: "image" })],
])("a rate is typed: %s, in %j", (isTyped, ...elements) => {
  // Without a rate, finding one typed rate is enough, whatever its number.
  expect(hasTypedRate({ elements })).toBe(isTyped);
});

// The number is the bill's rate. For 14.98, the parts 5 and 9.975 add up to 14.975, which is
// within the tolerance of 0.01. For "GST 18% (CGST 9%, SGST 9%)", the 18 matches and is set aside,
// and 9 + 9 gives 18 again.
test.each<[boolean, number, ...string[]]>([
  [true, 5, "GST 5%: {{tax_amount}}"],
  [false, 18, "GST 5%: {{tax_amount}}"],
  [true, 5.5, "TVA 5,5 % : {{tax_amount}}"],
  [false, 5, "TVA 5,5 % : {{tax_amount}}"],
  [true, 5, "जीएसटी ५%: {{tax_amount}}"],
  [true, 20, "KDV %20: {{tax_amount}}"],
  [false, 10, "KDV %20: {{tax_amount}}"],
  // In parts.
  [true, 5, "CGST 2.5% + SGST 2.5%: {{tax_amount}}"],
  [false, 18, "CGST 2.5% + SGST 2.5%: {{tax_amount}}"],
  [true, 5, "CGST 2.5% + UTGST 2.5%: {{tax_amount}}"],
  [true, 5, "GST (2.5% + 2.5%): {{tax_amount}}"],
  [true, 14.98, "TPS 5 % + TVQ 9,975 % : {{tax_amount}}"],
  [true, 18, "GST 18% (CGST 9%, SGST 9%): {{tax_amount}}"],
  [true, 5, "CGST 2.5%", "SGST 2.5%", "GST: {{tax_amount}}", "incl. 2.5% CGST"],
  // One of several.
  [false, 5, "GST 5%/18%: {{tax_amount}}"],
  [false, 18, "GST: {{tax_amount}}", "Food 5% GST, drinks 18% GST"],
  // The same one twice, and no tax rate.
  [true, 5, "GST 5%: {{tax_amount}}", "All prices include 5% GST"],
  [false, 10, "GST 5%: {{tax_amount}}", "All prices include 5% GST"],
  [true, 5, "GST 5%: {{tax_amount}}", "18% off on Mondays"],
])("is the typed rate that of the bill: %s, at %d%%, in %j", (isTyped, rate, ...contents) => {
  // Boxes are 20 apart, more than the default font size of 12, so none is taken for the label
  // beside another.
  const elements = contents.map((content, line) => text(content, { y: 100 + line * 20 }));
  expect(hasTypedRate({ elements }, rate)).toBe(isTyped);
});
