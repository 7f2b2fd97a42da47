/*
 * Pins down how amounts are rounded and shown, with tables of single cases, a sweep over half
 * cents, and the fallbacks for missing amounts and unknown currencies.
 */
import { expect, test } from "vitest";
import {
  currencySymbol,
  formatMoney,
  formatMoneySmart,
  formatUnitPrice,
  roundMoney,
} from "./money";

// In the last row -0.125 becomes -12.5 cents, and Math.round takes a half upwards, to -12.
test.each([
  [1.005, 1.01],
  [2.675, 2.68],
  [4.015, 4.02],
  [8.345, 8.35],
  [10.075, 10.08],
  [19999.995, 20000],
  [0.1 + 0.2, 0.3],
  [-0.125, -0.12],
])("%d is rounded to %d", (amount, rounded) => {
  expect(roundMoney(amount)).toBe(rounded);
});

test("an amount in yen has no fraction", () => {
  expect([747.67, 747.5, 747.49].map((amount) => roundMoney(amount, "JPY"))).toEqual([
    748, 748, 747,
  ]);
  expect(roundMoney(747.675, "EUR")).toBe(747.68);
});

test("every half cent up to 20,000 is rounded up, as the database does", () => {
  const wrong: number[] = [];
  for (let cents = 0; cents < 2_000_000; cents++) {
    // Built as text so that the number is the double nearest to the written decimal: 401 gives
    // "4.015", which must round to 4.02.
    const half = Number(`${Math.floor(cents / 100)}.${String(cents % 100).padStart(2, "0")}5`);
    if (roundMoney(half) !== (cents + 1) / 100) wrong.push(half);
  }
  expect(wrong).toEqual([]);
});

test.each([
  { amount: 1234567.5, currency: "INR", locale: "en-IN", text: "₹12,34,567.50" },
  { amount: 1500, currency: "JPY", locale: "ja-JP", text: "￥1,500" },
  { amount: 5, currency: "nonsense", locale: "en-IN", text: "$5.00" },
  { amount: null, currency: "INR", locale: "en-IN", text: "₹0.00" },
  { amount: -0, currency: "INR", locale: "en-IN", text: "₹0.00" },
])("$amount $currency in $locale is shown as $text", ({ amount, currency, locale, text }) => {
  expect(formatMoney(amount, currency, locale)).toBe(text);
});

test("editing screens drop the decimals of whole amounts", () => {
  // 12.004 is less than half a cent away from 12, so its decimals go; 12.01 is further away and
  // keeps both.
  expect(formatMoneySmart(12.004)).toBe("₹12");
  expect(formatMoneySmart(12.01)).toBe("₹12.01");
  expect(formatUnitPrice(0.0125)).toBe("₹0.0125");
  expect(formatUnitPrice(12.5)).toBe("₹12.50");
  // Unit prices allow up to four decimals in any currency, so even yen show a fraction here.
  expect(formatUnitPrice(1.25, "JPY", "en")).toBe("¥1.25");
  expect(currencySymbol()).toBe("₹");
  expect(currencySymbol("nonsense")).toBe("nonsense");
});
