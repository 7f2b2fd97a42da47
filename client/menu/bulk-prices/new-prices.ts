/*
 * Works out the new price of each dish for a percentage or a fixed amount, without saving
 * anything.
 */
import { roundMoney } from "../../core/money";

export type PriceChange = { id: string; name: string; old: number; new: number; delta: number };

export function newPrices(
  dishes: readonly { id: string; name: string; price: number }[],
  kind: "percent" | "fixed",
  value: number,
  currency?: string,
): PriceChange[] {
  return dishes.map(({ id, name, price }) => {
    const raised = kind === "percent" ? price * (1 + value / 100) : price + value;
    const next = Math.max(0, roundMoney(raised, currency));
    // The delta follows the price after the stop at zero: 3 with a fixed -5 becomes 0, so it is
    // -3.
    return { id, name, old: price, new: next, delta: roundMoney(next - price) };
  });
}
