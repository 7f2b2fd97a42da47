/*
 * Pins down the arithmetic of a guest's payment: shares, tip, suggested notes and the price of
 * chosen dishes, along with two helpers for card numbers. Expected sums are written out as
 * literals, so a change in rounding shows up as a changed cent.
 */
import { expect, test } from "vitest";
import { roundMoney } from "../../core/money";
import {
  cardBrandFromNumber,
  cashTenderOptions,
  formatCardNumber,
  priceOfDishes,
  shareOf,
  toPay,
} from "./amounts";

/**
 * With `paidBefore` at 0, whatever a case gives as `paid` counts as paid after the guest chose.
 */
const choose = (ways: number, own = 0) => ({ ways, own, paidBefore: 0 });

test.each([
  {
    balance: 1000,
    ways: 3,
    tip: 10,
    pays: [333.33, 33.33, 366.66],
    notes: [366.66, 400, 500, 1000],
  },
  { balance: 999.99, ways: 2, tip: 0, pays: [500, 0, 500], notes: [500, 600, 1000, 2000] },
  { balance: 1250, ways: 4, tip: 5, pays: [312.5, 15.63, 328.13], notes: [328.13, 400, 500, 1000] },
  { balance: 971.75, ways: 1, tip: 0, pays: [971.75, 0, 971.75], notes: [971.75, 1000, 2000] },
  { balance: 2000, ways: 1, tip: 0, pays: [2000, 0, 2000], notes: [2000] },
])("1/$ways of $balance with a tip of $tip%", ({ balance, ways, tip, pays, notes }) => {
  // 1000 / 3 is rounded to 333.33 first, and the tip is taken from that: 33.33, together 366.66.
  const { share, tip: tipped, total } = toPay(shareOf({ balance, paid: 0 }, choose(ways)), tip);
  expect([share, tipped, total]).toEqual(pays);
  expect(cashTenderOptions(total, "INR")).toEqual(notes);
});

test.each([
  { what: "a friend paid his half meanwhile", balance: 250, paid: 250, ways: 2, share: 250 },
  { what: "a dessert was ordered", balance: 600, paid: 0, ways: 2, share: 300 },
  { what: "a friend paid everything but a little", balance: 40, paid: 460, ways: 2, share: 40 },
  { what: "a friend paid his half meanwhile", balance: 250, paid: 250, ways: 1, share: 250 },
])("of a bill of 500, 1/$ways after $what: $share", ({ balance, paid, ways, share }) => {
  // 250 still due and 250 paid since make 500 open, so half is 250, not 125. With 40 due and 460
  // paid, half would again be 250, but the balance caps it at 40.
  expect(shareOf({ balance, paid }, choose(ways))).toBe(share);
});

test.each([
  { total: 1000, ways: 3, currency: "INR", shares: [333.33, 333.33, 333.34] },
  { total: 1000, ways: 3, currency: "JPY", shares: [333, 333, 334] },
  { total: 1001.01, ways: 4, currency: "INR", shares: [250.25, 250.25, 250.25, 250.26] },
])("$ways shares of $total $currency leave nothing open", ({ total, ways, currency, shares }) => {
  const paid: number[] = [];
  // Each round pays one share until nothing is due. In the first case the third share is 333.33 of
  // 333.34; the remaining 0.01 split by three rounds to 0, so that payer takes it too.
  for (let balance = total; balance > 0; ) {
    const bill = { balance, paid: total - balance };
    paid.push(shareOf(bill, choose(ways), currency));
    balance = roundMoney(balance - (paid.at(-1) ?? 0));
  }
  expect(paid).toEqual(shares);
});

test("whoever pays the last part of a bill takes the cent that his friends' parts left over", () => {
  const last = { balance: 6.72, paid: 13.42 };
  // 6.71 leaves 0.01, within the two cents that are added to the payment; 6.5 leaves 0.22 and
  // stays as chosen. For JPY the unit is 1, so a rest of 2 is still taken along.
  expect(shareOf(last, choose(0, 6.71))).toBe(6.72);
  expect(shareOf(last, choose(0, 6.5))).toBe(6.5);
  expect(shareOf({ balance: 671, paid: 0 }, choose(0, 669), "JPY")).toBe(671);
});

test("own dishes bear their part of the discount, and nobody pays more than is due", () => {
  const lines = [{ line_total: 300 }, { line_total: 100 }, { line_total: 100 }];
  // The set holds positions in `lines`, not prices: 300 + 100 of 500 is 80%, and 80% of 450 is
  // 360.
  expect(priceOfDishes(lines, new Set([0, 2]), 450)).toBe(360);
  expect(shareOf({ balance: 450, paid: 0 }, choose(0, 5000))).toBe(450);
});

test.each([
  ["", "Visa"],
  ["4111", "Visa"],
  ["2221", "Mastercard"],
  ["508", "RuPay"],
  ["37", "Amex"],
])("a card that begins with %s is a %s", (number, brand) => {
  expect(cardBrandFromNumber(number)).toBe(brand);
});

test("a card number stands in groups of four", () => {
  // Separators go first, then everything past 16 digits, here the final 2.
  expect(formatCardNumber("4111-1111 1111 11112")).toBe("4111 1111 1111 1111");
  expect(formatCardNumber("4111")).toBe("4111");
});
