/**
 * Decides whether a payroll payment may be sent, and turns a refusal that comes back into words
 * for the screen. An ordinary payment is judged by the slip's status and the payments on record,
 * an adjustment only by its amount and note, so a paid slip can still get one. The message
 * function works later, on the error alone, and shares nothing with the check.
 */
type Refusal = "invalid_adjustment_amount" | "missing_adjustment_reason" | "already_paid";
type Answer =
  { allowed: true; code: null; reason: null } | { allowed: false; code: Refusal; reason: string };

const refuse = (code: Refusal, reason: string): Answer => ({ allowed: false, code, reason });

/** Says at once what the server would refuse, before a payment is sent. */
export function checkPayrollPayment(
  slip: { id: string; payment_status: string },
  existingPayments: readonly { payroll_slip_id: string | null; is_adjustment: boolean }[] = [],
  isAdjustment = false,
  adjustmentAmount = 0,
  note?: string | null,
): Answer {
  if (isAdjustment) {
    // NaN and Infinity are refused as well as zero. The amount comes first, so a missing note is
    // told only once the amount is right.
    if (!Number.isFinite(adjustmentAmount) || adjustmentAmount <= 0) {
      return refuse(
        "invalid_adjustment_amount",
        "Enter an adjustment payout amount greater than zero.",
      );
    }
    if (!note?.trim()) {
      return refuse(
        "missing_adjustment_reason",
        "Enter a short reason explaining this post-payment adjustment for the audit trail.",
      );
    }
  } else if (
    slip.payment_status === "paid" ||
    existingPayments.some((paid) => paid.payroll_slip_id === slip.id && !paid.is_adjustment)
  ) {
    return refuse(
      "already_paid",
      "This payslip has already been paid. Add an explicit adjustment to record an additional payout.",
    );
  }
  return { allowed: true, code: null, reason: null };
}

/** What to show when the server refused an approval or a payment. */
export function payrollErrorMessage(error: { message?: string; details?: string | null }): string {
  const message = error.message || "Payroll operation failed";
  // The code in `details` decides even if the wording differs, and the pattern catches "already
  // paid" as well as "already been paid".
  if (error.details === "already_paid" || /already (been )?paid/i.test(message)) {
    return "This payroll run or payslip has already been paid. Use an explicit adjustment to record any additional payout.";
  }
  if (message.toLowerCase().includes("only a restaurant admin or manager")) {
    return "Only a manager or owner can approve runs or record payroll payments.";
  }
  return message;
}
