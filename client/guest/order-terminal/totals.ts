import { roundMoney } from "../../core/money";
import { type CartLine, countItems, lineTotal } from "../menu/cart";

type Rules = { currency: string; price_includes_tax: boolean };

/** What the order will cost, line by line as the server counts. It has the last word. */
export function kioskTotals(
  lines: readonly CartLine[],
  { currency, price_includes_tax: isIncluded }: Rules,
) {
  let gross = 0;
  let tax = 0;
  for (const line of lines) {
    const amount = lineTotal(line);
    const rate = line.item.tax_rate ?? 0;
    gross += amount;
    tax += roundMoney((amount * rate) / (isIncluded ? 100 + rate : 100), currency);
  }
  return {
    count: countItems(lines),
    subtotal: roundMoney(isIncluded ? gross - tax : gross, currency),
    tax: roundMoney(tax, currency),
    total: roundMoney(isIncluded ? gross : gross + tax, currency),
  };
}
