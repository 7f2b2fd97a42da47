import { formatMoney } from "../../core/money";

export type Sum = { currency: string; amount: number };

/** Dollars can't be added to rupees: the first sum stands for itself, what there is in others beside it. */
export function sumsBeside([first, ...others]: readonly Sum[]) {
  return {
    value: formatMoney(first?.amount ?? 0, first?.currency),
    others: others
      .filter(({ amount }) => amount !== 0)
      .map(({ amount, currency }) => ` + ${formatMoney(amount, currency)}`)
      .join(""),
  };
}
