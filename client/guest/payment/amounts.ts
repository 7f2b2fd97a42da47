import { decimalsOf, roundMoney } from "../../core/money";
import { likelyCash } from "../../core/payments/cash-notes";

/** What one guest pays of a bill. The server checks that it is due. */

export const SPLITS = [
  { value: 1, label: "Full" },
  { value: 2, label: "1/2" },
  { value: 3, label: "1/3" },
  { value: 4, label: "1/4" },
  { value: 0, label: "My part" },
] as const;

export type Share = {
  /** 0 for a sum of one's own. */
  ways: number;
  own: number;
  /** What had been paid when the guest chose. */
  paidBefore: number;
};
type Bill = { balance: number; paid: number };

/**
 * Equal shares are of what was open when the guest chose: while two pay their halves at once, the first payment
 * must not halve the second. New dishes and coupons still count.
 */
export function shareOf(bill: Bill, { ways, own, paidBefore }: Share, currency?: string): number {
  const open = bill.balance + Math.max(0, bill.paid - paidBefore);
  const exact = ways === 1 ? bill.balance : ways === 0 ? own : open / ways;
  const share = Math.max(0, Math.min(roundMoney(exact, currency), bill.balance));
  // The last one also pays the cent that can't be shared, or the bill would stay open for it.
  const rest = roundMoney(bill.balance - share, currency);
  const cent = currency && decimalsOf(currency) === 0 ? 1 : 0.01;
  const isLast =
    ways === 0 ? share > cent * 10 && rest <= cent * 2 : roundMoney(rest / ways, currency) === 0;
  return isLast ? bill.balance : share;
}

export function toPay(share: number, tipPercent: number, currency?: string) {
  const tip = roundMoney((share * tipPercent) / 100, currency);
  return { share, tip, total: roundMoney(share + tip) };
}

type Line = { line_total: number };

/** What the chosen dishes cost after everything that was taken off the bill. */
export function priceOfDishes(lines: readonly Line[], chosen: ReadonlySet<number>, total: number) {
  const sum = (some: readonly Line[]) => some.reduce((all, line) => all + line.line_total, 0);
  const gross = sum(lines);
  return gross > 0 ? roundMoney((sum(lines.filter((_, n) => chosen.has(n))) * total) / gross) : 0;
}

/** The notes that a guest is likely to hand over. */
export const cashTenderOptions = (amount: number, currency: string) =>
  likelyCash(amount, currency === "INR" ? [100, 200, 500, 1000, 2000] : undefined);

const digitsOf = (text: string) => text.replace(/\D/g, "");

export const formatCardNumber = (text: string) =>
  digitsOf(text)
    .slice(0, 16)
    .replace(/(\d{4})(?=\d)/g, "$1 ");

export function cardBrandFromNumber(text: string): string {
  const digits = digitsOf(text);
  if (digits.startsWith("4")) return "Visa";
  if (/^(5[1-5]|2[2-7])/.test(digits)) return "Mastercard";
  if (/^(60|65|81|82|508)/.test(digits)) return "RuPay";
  if (/^3[47]/.test(digits)) return "Amex";
  return "Visa";
}
