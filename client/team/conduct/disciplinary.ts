/*
 * Gives the disciplinary codes their labels and tones, and defines the groups of status and
 * severity that the conduct report counts by. The label tables are keyed by the column types of
 * the database schema, so a code added to the schema fails type checking until it has a label. The
 * predicates ask for just the field they read, which lets them serve as filters on full rows.
 */
import type { Database } from "../../../backend/schema";
import type { StaffDocument } from "../documents/staff-documents";

type Row = Database["public"]["Tables"]["staff_disciplinary_actions"]["Row"];

export const DISCIPLINARY_ACTION_TYPES: Readonly<Record<Row["action_type"], string>> = {
  verbal_warning: "Verbal Warning",
  written_warning: "Written Warning",
  pip: "Performance Improvement Plan (PIP)",
  suspension: "Disciplinary Suspension",
  final_warning: "Final Written Warning",
  show_cause_notice: "Show Cause Notice",
  termination_notice: "Termination Notice",
  counseling: "Coaching & Counseling Session",
};
export const INFRACTION_CATEGORIES: Readonly<Record<Row["infraction_category"], string>> = {
  attendance: "Attendance & Punctuality",
  conduct_behavior: "Conduct & Professionalism",
  job_performance: "Job Performance & Quality",
  hygiene_safety: "Hygiene & Food Safety",
  cash_financial: "Cash Handling & Registers",
  policy_violation: "Company Policy Violation",
  other: "General Infraction",
};
export const SEVERITIES: Readonly<Record<Row["severity"], string>> = {
  low: "Low (First reminder / informal)",
  medium: "Medium (Official warning)",
  high: "High (Severe misconduct / PIP)",
  critical: "Critical (Gross misconduct / Suspension)",
};
export const SEVERITY_STYLES: Readonly<Record<Row["severity"], string>> = {
  low: "tone-neutral",
  medium: "tone-warning",
  high: "tone-orders",
  critical: "tone-danger",
};
export const DISCIPLINARY_STATUSES: Readonly<Record<Row["status"], string>> = {
  active: "Active (Ongoing)",
  review_pending: "Review Pending",
  resolved_satisfactory: "Resolved Satisfactorily",
  escalated: "Escalated",
  dismissed: "Dismissed / Rescinded",
};
/**
 * Partial on purpose: statuses left out, `active` and `review_pending`, take the warning tone from
 * `disciplinaryTone`.
 */
const STATUS_TONES: Readonly<Partial<Record<Row["status"], string>>> = {
  resolved_satisfactory: "tone-success",
  escalated: "tone-danger",
  dismissed: "tone-neutral",
};

export const severityTone = (severity: Row["severity"]) => SEVERITY_STYLES[severity];
export const disciplinaryTone = (status: Row["status"]) => STATUS_TONES[status] ?? "tone-warning";

type Person = { id: string; full_name: string | null } | null;
/**
 * The row type's `documents` column is replaced by a typed list. That is a claim about the stored
 * JSON, which nothing here checks at run time.
 */
export type DisciplinaryAction = Omit<Row, "documents"> & {
  documents: StaffDocument[];
  staff: Person;
  issuer: Person;
};

/**
 * An escalated action is neither open here nor settled below, so `!isOpenAction` doesn't mean
 * settled.
 */
export const isOpenAction = ({ status }: Pick<DisciplinaryAction, "status">) =>
  status === "active" || status === "review_pending";
/**
 * Looks at severity alone, so a dismissed action of high severity still counts.
 */
export const isSevereAction = ({ severity }: Pick<DisciplinaryAction, "severity">) =>
  severity === "high" || severity === "critical";
export const isSettledAction = ({ status }: Pick<DisciplinaryAction, "status">) =>
  status === "resolved_satisfactory" || status === "dismissed";
