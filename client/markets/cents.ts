import { formatMoney } from "../core/money";

/** An amount as `NumberInput` gives it, in minor units; what can't be read is nothing. */
export function centsOf(amount: string): number {
  const value = Number(amount);
  return amount.trim() === "" || !Number.isFinite(value) ? 0 : Math.round(value * 100);
}

export const centsText = (cents: number | null | undefined, currency: string | null | undefined) =>
  formatMoney((cents ?? 0) / 100, currency || "INR");
