/*
 * Checks the values and texts that `drawnBill` fills into a receipt template. The `printed` helper
 * builds a restaurant and an order from defaults, runs `readBill` and `drawnBill` over them, and
 * returns the receipt. Most tests then compare `values`, or fill a template's placeholders with
 * them by a small replace and compare the resulting text. Unless a test says otherwise, the order
 * is paid and in euros.
 */
import { expect, test } from "vitest";
import type { Restaurant } from "../../core/session/app-context";
import { BUILTIN_RECEIPT_TEMPLATES, suggestedTips, withWorkedOutTips } from "../../receipts";
import { type BillOrder, readBill } from "./bill";
import { drawnBill } from "./drawn-bill";

/** Two dishes of 105 with 5 % tax in them, or of 100 with the tax on top. */
const lines = Array(2).fill({
  name: "Thali",
  qty: 1,
  unit_price: 105,
  line_net: 100,
  line_tax: 5,
  line_total: 105,
  tax_rate: 5,
  modifiers: [],
  status: "served",
});
const cash = { method: "cash", amount: 100, excess: 0, returned: 0, tip: 0, status: "completed" };

/**
 * Both objects are spread last, so a test can replace any default. A `settings` object replaces
 * the whole default one, including the template looked up by id.
 */
function printed(template: string, bill: object, restaurant: object = {}) {
  const place = {
    name: "House",
    currency: "EUR",
    locale: "en",
    settings: {
      receipt_template: BUILTIN_RECEIPT_TEMPLATES.find(({ id }) => id === template),
    },
    ...restaurant,
  } as unknown as Restaurant;
  const order = {
    order_no: 7,
    status: "paid",
    channel: "dine_in",
    discount_total: 0,
    delivery_fee: 0,
    tip_total: 0,
    order_items: lines,
    payments: [],
    ...bill,
  } as unknown as BillOrder;
  // `drawnBill` may give nothing back. Throwing here makes such a test fail with a clear reason
  // and spares the others a check.
  const receipt = drawnBill(readBill(order, place, { change: 0 }), place);
  if (!receipt) throw new Error("There is no layout");
  return receipt;
}
const plain = { subtotal: 200, tax_total: 10, total: 210 };
/**
 * The plain bill with a tenth off: 200 becomes 180, tax 10 becomes 9, and 210 becomes 189. The
 * discount of 21 is counted with its tax.
 */
const reduced = { subtotal: 180, tax_total: 9, total: 189, discount_total: 21 };

// The subtotal row is the one that has to give way. With tax in the prices, the discount is 21 and
// the subtotal 189 − 9 + 21 = 201; with tax on top, the discount is 20 and the subtotal 200. A
// delivery fee of 5 goes into the subtotal, making 206, and the tip of 11 lifts the final sum from
// 194 to 205.
test.each([
  ["standard_80mm_default", plain, true, "€200.00 + €10.00 − €0.00 + €0.00 = €210.00"],
  ["standard_80mm_default", reduced, true, "€201.00 + €9.00 − €21.00 + €0.00 = €189.00"],
  ["standard_80mm_default", reduced, false, "€200.00 + €9.00 − €20.00 + €0.00 = €189.00"],
  [
    "standard_80mm_default",
    { ...reduced, tip_total: 11, delivery_fee: 5, total: 194 },
    true,
    "€206.00 + €9.00 − €21.00 + €11.00 = €205.00",
  ],
  // Without rows for them, discount and tip have no part in the sum.
  ["compact_58mm_mpos", { ...reduced, tip_total: 11 }, true, "€180.00 + €9.00 = €189.00"],
])("%s adds up: %j, tax included %s", (template, bill, price_includes_tax, sum) => {
  // The unit price alone tells the two kinds apart: 105 matches the line's total with tax, 100 its
  // net amount.
  const order_items = price_includes_tax ? lines : lines.map((l) => ({ ...l, unit_price: 100 }));
  const { values } = printed(template, { ...bill, order_items });
  const rows = `${values.subtotal} + ${values.tax_amount}`;
  const more = sum.includes("−") ? ` − ${values.discount_amount} + ${values.tip_amount}` : "";
  expect(`${rows}${more} = ${values.grand_total}`).toBe(sum);
});

test("the layout names what each guest really paid", () => {
  const payments = [
    { ...cash, tip: 10, tendered: 120 },
    { ...cash, method: "card", amount: 110 },
  ];
  // The cash method shows 100 plus the tip of 10. The amount paid counts the 120 handed over
  // instead, and with 110 by card that makes 230.
  const { values } = printed("standard_80mm_default", { ...plain, tip_total: 10, payments });
  expect(values).toMatchObject({
    payment_method: "CASH €110.00 + CARD €110.00",
    amount_paid: "€230.00",
  });
});

test.each([
  ["Tax: {{tax_amount}}", 5, "Tax: €10.00 (5%)"],
  ["GST 5%: {{tax_amount}}", 5, "GST 5%: €10.00"],
  ["GST 5%: {{tax_amount}}", 18, "GST 5%: €10.00 (18%)"],
])(
  "an owner's own layout names the rate once, also where it has no place for it: %s at %d%%",
  (content, tax_rate, shown) => {
    const elements = [{ id: "tax", type: "text", content }];
    const settings = { receipt_template: { canvasWidthPx: 300, elements } };
    const order_items = lines.map((line) => ({ ...line, tax_rate }));
    // The empty id matches no built-in template, and the owner's own `settings` take its place.
    // Only `tax_rate` differs between the cases, so the tax stays at €10.00 even at 18%.
    const { template, values } = printed("", { ...plain, order_items }, { settings });
    const [tax] = template.elements;
    expect(tax?.content?.replace(/\{\{(\w+)\}\}/g, (_, name) => values[name] ?? "")).toBe(shown);
  },
);

test("amounts in yen have no decimals on any row", () => {
  const { values, formatAmount } = printed("standard_80mm_default", plain, { currency: "JPY" });
  expect([formatAmount?.(1500), values.grand_total]).toEqual(["1,500", "¥210"]);
});

const unpaid = { ...plain, status: "sent", still_due: 210 };
/**
 * 100 of 210 is paid, which leaves 110 due. A refund, in the next case, leaves the bill paid and
 * its total at 210, with the 8 named apart.
 */
const inPart = { ...unpaid, still_due: 110, payments: [cash] };
const refunded = { ...plain, payments: [{ ...cash, amount: 210, returned: 8, tip_returned: 0 }] };
test.each([
  ["fine_dining_80mm", unpaid, "AMOUNT DUE: €210.00"],
  ["fine_dining_80mm", inPart, "TOTAL: €210.00\nSTILL TO PAY: €110.00"],
  ["fine_dining_80mm", refunded, "TOTAL PAID: €210.00\nREFUNDED: €8.00"],
  ["digital_slip_mobile", unpaid, "TOTAL: €210.00"],
  ["digital_slip_mobile", inPart, "TOTAL: €210.00\nSTILL TO PAY: €110.00"],
  ["digital_slip_mobile", refunded, "PAID TOTAL: €210.00 via CASH, REFUNDED €8.00"],
  ["compact_58mm_mpos", inPart, "TOTAL: €210.00\nSTILL TO PAY: €110.00"],
])("%s says what was paid: %j", (layout, bill, shown) => {
  const { template, values } = printed(layout, bill);
  const total = template.elements.find(({ content }) => content?.includes("{{grand_total}}"));
  expect(total?.content?.replace(/\{\{(\w+)\}\}/g, (_, name) => values[name] ?? "")).toBe(shown);
});

test.each([
  ["standard_80mm_default", "el_address", "{{legal_name}}\n{{restaurant_address}}"],
  ["fine_dining_80mm", "el_fd_foot", "{{legal_name}}\n{{receipt_footer}}"],
])("%s names who sells, where that isn't the name over the door", (layout, place, text) => {
  const content = (legal_name: string) =>
    printed(layout, plain, { legal_name }).template.elements.find(({ id }) => id === place)
      ?.content;
  // The name is trimmed before it is compared, and case doesn't count: "house" is the same as
  // "House", so its placeholder stays out of the text.
  expect(content(" House Lda ")).toBe(text);
  expect(content("house")).not.toContain("legal_name");
});

test.each([
  ["Gratuity:  15%: ₹190  |  12.5%: €1,190.50", "Gratuity:  15%: €31.50  |  12.5%: €26.25"],
  ["Tips 10%: 9,50 € for {{server_name}}", "Tips 10%: €21.00 for {{server_name}}"],
  // No tip at all.
  ["Happy hour 20%: 17.30", "Happy hour 20%: 17.30"],
])("%s is worked out from the bill", (content, shown) => {
  // The tips are worked out on the bill's total of 210: 15% is 31.50, 12.5% is 26.25 and 10% is
  // 21.00. The sums written in the template are replaced, whatever their currency or notation.
  const { suggestTip } = printed("fine_dining_80mm", plain);
  const layout = withWorkedOutTips({
    elements: [{ id: "tip", type: "text" as const, x: 0, y: 0, width: 9, content }],
  });
  // Only the placeholders for tips are filled here, which is why `{{server_name}}` is still there
  // in the expected text.
  const filled = Object.entries(suggestedTips(layout, suggestTip)).reduce(
    (text, [name, sum]) => text.replace(`{{${name}}}`, sum),
    layout.elements[0]?.content ?? "",
  );
  expect(filled).toBe(shown);
});
