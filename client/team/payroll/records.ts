/*
 * Gives the payroll rows their types, built from the generated database schema. Where a column
 * holds JSON, its loose type is swapped for the shape the wage code works with. These are promises
 * to the type checker alone: rows read from the database are cast to them, not checked.
 */
import type { Database } from "../../../backend/schema";
import type { Adjustment } from "./adjustments";
import type { Amount } from "./payslip";

type Tables<Name extends keyof Database["public"]["Tables"]> =
  Database["public"]["Tables"][Name]["Row"];
/**
 * Omits the named columns before adding the new types. A plain intersection would keep the loose
 * JSON type beside the narrow one.
 */
type Typed<Row, Fields> = Omit<Row, keyof Fields> & Fields;
type Lists<Key extends string> = Record<Key, Amount[] | null>;

export type Member = Database["public"]["Functions"]["list_staff"]["Returns"][number];
/** Somebody on the team, or who has left it without all of his money. */
export type PaidPerson = Pick<Member, "user_id" | "full_name" | "role" | "active"> & {
  /**
   * Null for those who have left, as useMembers fills it in.
   */
  phone: string | null;
  left_on?: string;
};
export type StaffPay = Tables<"staff_pay">;
export type SalaryPosition = Typed<
  Tables<"salary_positions">,
  Lists<"allowances" | "custom_deductions">
>;
export type PayrollProfile = Typed<
  Tables<"staff_payroll_profiles">,
  Lists<"custom_allowances" | "custom_deductions">
>;
export type PayrollRun = Tables<"payroll_runs">;
export type AuditEvent = Tables<"payroll_audit_log">;
export type PayrollSlip = Typed<
  Tables<"payroll_slips">,
  {
    statutory_deductions: Record<string, number>;
    employer_contributions: Record<string, number>;
    custom_adjustments: Adjustment[];
    /**
     * A copy made with the payslip, so later changes to a profile do not show in it.
     */
    slip_meta: PayeeDetails;
  }
>;

/** Whom a payslip was for and how they were paid then. */
export type PayeeDetails = Partial<
  Record<
    | "employee_name"
    | "phone"
    | "email"
    | "payment_method"
    | "bank_name"
    | "bank_account"
    | "routing_or_ifsc"
    | "iban"
    | "upi_id"
    | "national_id"
    | "tax_id"
    | "social_security",
    string | null
  > &
    Lists<"allowances_breakdown" | "custom_deductions_breakdown"> & { remarks: string[] }
>;

/**
 * A null or empty title gives way to the month.
 */
export const runTitle = (run: PayrollRun) => run.title || run.period_month;
