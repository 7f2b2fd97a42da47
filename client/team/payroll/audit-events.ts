/**
 * Gives payroll audit events a label and a tone to show them with; an action that isn't listed
 * keeps its raw name.
 */
export const PAYROLL_AUDIT_EVENTS: Readonly<Record<string, { label: string; tone: string }>> = {
  "run.created": { label: "Run Created", tone: "tone-info" },
  "slip.adjusted": { label: "Slip Verified / Adjusted", tone: "tone-warning" },
  "run.approved": { label: "Run Approved", tone: "tone-active" },
  "slip.paid": { label: "Slip Paid", tone: "tone-success" },
  "run.paid": { label: "Run Disbursed & Paid", tone: "tone-success" },
  "payment.adjustment_recorded": { label: "Adjustment Payout", tone: "tone-loyalty" },
  "legacy.migrated": { label: "Historical Payment Linked", tone: "tone-neutral" },
};

/**
 * Falls back to the action itself, so that a new kind of event still shows up.
 */
export const payrollAuditEventLabel = (action: string) =>
  PAYROLL_AUDIT_EVENTS[action] ?? { label: action, tone: "tone-neutral" };
