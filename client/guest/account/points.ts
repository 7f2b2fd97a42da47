/*
 * Works out how many points a bill can take, which amounts to suggest and what points are worth.
 */
import { roundMoney } from "../../core/money";

/** What points can do on a bill. The server has the last word. */

type Loyalty = { redeem_value?: number; min_redeem?: number };

export function pointsOffer(
  { redeem_value, min_redeem }: Loyalty,
  available: number,
  bill: { total: number; loyalty_discount: number },
) {
  // A missing or zero value counts as 1, which also avoids dividing by zero.
  const value = redeem_value || 1;
  const before = Math.max(0, bill.total + bill.loyalty_discount);
  const most = Math.min(available, Math.floor(before / value));
  // At a cap of 50 the pick of 100 is dropped, and the Set keeps 50 from appearing twice.
  const quick = most >= 50 ? [50, 100] : [10, 25];
  const choices = new Set(quick.filter((points) => points <= most));
  if (most > 0) choices.add(most);
  return {
    most,
    minimum: min_redeem ?? 50,
    choices: [...choices].sort((a, b) => a - b),
    worth: (points: number) => roundMoney(points * value),
  };
}
