import type { Database } from "../../../backend/schema";
import { roundMoney } from "../../core/money";

export type CashSession = Database["public"]["Tables"]["cash_sessions"]["Row"];

/** The figures of a drawer session: live while it runs, frozen when its day is closed. */
export type SessionReport = {
  from: string;
  to: string;
  sales: {
    orders: number;
    gross: number;
    net: number;
    tax: number;
    /** What guests paid for delivery: the rest of the gross. */
    fees?: number;
    discounts: number;
    tips: number;
  };
  voids: { count: number; amount: number };
  /** What went back to guests, whichever way; the sales above are without it. */
  refunds?: number;
  taxes?: { rate: number; net: number; tax: number }[];
  payments: Record<string, { count: number; amount: number }>;
  /** Why payments and sales differ: paid before the bill closed, on a day before this one, and beyond what a bill needed. */
  shifted?: { ahead: number; earlier: number; beyond: number };
  opening_float: number;
  cash: {
    sales: number;
    tips: number;
    pay_in: number;
    pay_out: number;
    safe_drop: number;
    refunds?: number;
    expected: number;
  };
  movements: {
    at: string;
    kind: MovementKind | "refund";
    amount: number;
    reason: string | null;
  }[];
};

export const CASH_MOVEMENT_KINDS = {
  pay_in: {
    label: "Pay in",
    icon: "＋",
    sign: "+",
    reasons: ["Extra change", "Owner top-up", "Other"],
  },
  pay_out: {
    label: "Pay out",
    icon: "−",
    sign: "−",
    reasons: ["Ice / supplies", "Delivery", "Tips payout", "Repairs", "Other"],
  },
  safe_drop: {
    label: "Safe drop",
    icon: "⬇",
    sign: "−",
    reasons: ["Moved to safe", "Bank deposit"],
  },
} as const;
export type MovementKind = keyof typeof CASH_MOVEMENT_KINDS;
export const MOVEMENT_KINDS = Object.keys(CASH_MOVEMENT_KINDS) as MovementKind[];

export function describeDifference(
  counted: number,
  expected: number,
  money: (amount: number) => string,
) {
  const difference = roundMoney(counted - expected);
  if (difference === 0) return { tone: "tone-success", text: "✓ Balanced" };
  return difference < 0
    ? { tone: "tone-danger", text: `Short by ${money(-difference)}` }
    : { tone: "tone-warning", text: `Over by ${money(difference)}` };
}

/** A stored difference with its sign, in the colour of its meaning. */
export function describeVariance(variance: number, money: (amount: number) => string) {
  if (variance === 0) return { tone: "tone-success", ink: "text-success", text: money(0) };
  return variance < 0
    ? { tone: "tone-danger", ink: "text-danger", text: money(variance) }
    : { tone: "tone-warning", ink: "text-warning", text: `+${money(variance)}` };
}
