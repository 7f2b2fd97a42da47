import { wholeUnits } from "./whole-units";

/** A line that was added to a payslip by hand. */
export type Adjustment = {
  title: string;
  amount: number;
  type: "earning" | "deduction";
  comment: string;
  breakage_id?: string;
};

type Slip = {
  base_salary: number;
  overtime_pay: number;
  allowances: number;
  custom_deductions: number;
  statutory_deductions: Record<string, number>;
};

const sumOf = (amounts: readonly number[]) => amounts.reduce((sum, amount) => sum + amount, 0);
const amountsOf = (lines: readonly Adjustment[], wanted: Adjustment["type"]) =>
  lines.filter(({ type }) => type === wanted).map(({ amount }) => amount);

/** What a payslip will come to; the server adds it up again when it is saved. */
export function payWithAdjustments(slip: Slip, lines: readonly Adjustment[]) {
  const earned = [slip.base_salary, slip.overtime_pay, slip.allowances];
  const taken = [...Object.values(slip.statutory_deductions), slip.custom_deductions];
  const gross = wholeUnits(sumOf([...earned, ...amountsOf(lines, "earning")]));
  const deductions = wholeUnits(sumOf([...taken, ...amountsOf(lines, "deduction")]));
  return { gross, deductions, net: Math.max(0, gross - deductions) };
}
