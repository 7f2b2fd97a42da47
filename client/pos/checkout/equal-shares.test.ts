/*
 * Checks that equal shares add up to the bill and that a split is picked up again from the
 * payments alone. payAll plays the guests in turn, feeding each share back as a payment.
 */
import { expect, test } from "vitest";
import { roundMoney } from "../../core/money";
import { nextShare } from "./equal-shares";

/** What each guest pays when all of them tap the same share. */
function payAll(bill: number, ways: number, before: number[] = [], currency = "INR") {
  // Copied because the loop appends to it, and the caller's list must stay unchanged.
  const paid = [...before];
  let due = bill;
  while (due > 0) {
    const { amount, place } = nextShare(due, ways, paid, currency);
    expect(place).toBe(paid.length - before.length + 1);
    paid.push(amount);
    // Rounded so that floating-point dust does not keep the loop running.
    due = roundMoney(due - amount);
  }
  return paid.slice(before.length);
}

// For 0.05 between 3, 0.05 / 3 rounds to 0.02, then 0.03 / 2 to 0.02, and 0.01 is left.
test.each([
  { bill: 2360, ways: 4, shares: [590, 590, 590, 590] },
  { bill: 100, ways: 3, shares: [33.33, 33.34, 33.33] },
  { bill: 0.05, ways: 3, shares: [0.02, 0.02, 0.01] },
  { bill: 2243, ways: 3, currency: "JPY", shares: [748, 748, 747] },
  // Somebody put 360 on the table before the others split the rest.
  { bill: 2000, ways: 4, before: [360], shares: [500, 500, 500, 500] },
])("$bill between $ways after $before: $shares", ({ bill, ways, before, currency, shares }) => {
  expect(payAll(bill, ways, before, currency)).toEqual(shares);
});

test("whatever the bill, its shares are equal to the cent and add up to it", () => {
  for (const ways of [2, 3, 4, 5, 6, 7, 8, 10, 99]) {
    for (const bill of [1, 7.77, 99.99, 1234.56, 2360, 98_765.43]) {
      const shares = payAll(bill, ways);
      expect(shares).toHaveLength(ways);
      expect(roundMoney(Math.max(...shares) - Math.min(...shares))).toBeLessThanOrEqual(0.01);
      expect(roundMoney(shares.reduce((sum, share) => sum + share, 0))).toBe(bill);
    }
  }
});

// 33.33 is no half of 100, so it does not count as a share and the 66.67 left is halved from place
// 1.
test("another number of guests splits what is left", () => {
  expect(nextShare(66.67, 2, [33.33])).toEqual({ amount: 33.34, place: 1 });
  expect(nextShare(1770, 3, [590])).toEqual({ amount: 590, place: 1 });
});
