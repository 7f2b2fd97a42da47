import { roundMoney } from "../../core/money";

/** Bills that equal guests pay one after the other: their shares add up to the bill, and differ by a cent at most. */

const shareOf = (rest: number, guests: number, currency?: string) =>
  roundMoney(rest / guests, currency);

/**
 * The share of the next guest. Guests who have paid theirs are found among the bill's payments so far, so that a
 * split goes on after a reload and on another till.
 */
export function nextShare(due: number, ways: number, paid: readonly number[], currency?: string) {
  for (let guests = Math.min(ways - 1, paid.length); guests > 0; guests -= 1) {
    if (areShares(paid.slice(-guests), due, ways, currency)) {
      return { amount: shareOf(due, ways - guests, currency), place: guests + 1 };
    }
  }
  return { amount: shareOf(due, ways, currency), place: 1 };
}

function areShares(amounts: readonly number[], due: number, ways: number, currency?: string) {
  let rest = roundMoney(amounts.reduce((sum, amount) => sum + amount, due));
  return amounts.every((amount, guestsBefore) => {
    const isShare = amount === shareOf(rest, ways - guestsBefore, currency);
    rest = roundMoney(rest - amount);
    return isShare;
  });
}
