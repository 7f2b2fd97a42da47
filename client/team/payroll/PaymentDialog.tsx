/*
 * Records a payout for one payslip, for an adjustment to a payslip already paid, or for everybody
 * in the run who is still unpaid. Which of these it is follows from `slip` and `isAdjustment`, and
 * the two steer the title, the fields and the request alike. Submitting the form checks a single
 * payslip against the payments loaded for the run, then sends the request with a key that stays
 * the same while the dialog is mounted. Success and giving up both go through `close`, which also
 * makes the caller load its data again.
 */
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { Field, SelectField } from "../../core/forms/Field";
import { NumberInput } from "../../core/forms/NumberInput";
import { newId } from "../../core/new-id";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { checkPayrollPayment, payrollErrorMessage } from "./payment-check";
import { recordPayrollPayment, usePaymentsOfRun } from "./queries";
import { type PayrollRun, type PayrollSlip, runTitle } from "./records";

/**
 * Typed by the column's own values, so a mode added to or dropped from the row type fails to
 * compile until this list agrees. The keys are what is sent as `paidVia`; the texts are just what
 * the select shows.
 */
const PAYOUT_MODES: Record<Row<"expenses">["paid_via"], string> = {
  bank: "Bank Account Transfer",
  upi: "UPI / Instant Digital Payment",
  cash: "Cash Counter / Envelope",
  card: "Company Debit Card",
};

type Props = {
  run: PayrollRun;
  /** Missing for everybody in the run who is unpaid. */
  slip?: PayrollSlip;
  isAdjustment: boolean;
  /**
   * Read when `slip` is missing: the sum and the number of payslips that the opening sentence
   * names.
   */
  unpaid: { count: number; total: number };
  restaurant: Restaurant;
  money: (amount: number) => string;
  onClose: () => void;
  refresh: () => unknown;
};

export function PaymentDialog(props: Props) {
  const { run, slip, isAdjustment, unpaid, restaurant, money, onClose, refresh } = props;
  // Needed for the check in `record`. Until the answer is there this is undefined, and the check
  // is handed it in that state.
  const { data: payments } = usePaymentsOfRun(restaurant.id, run.id);
  const [paidVia, setPaidVia] = useState("bank");
  const [reference, setReference] = useState("");
  const [note, setNote] = useState("");
  // Kept as text while it is typed and turned into a number in `record`. The field for it is shown
  // for adjustments alone; otherwise it stays empty.
  const [amount, setAmount] = useState("");
  const [isRecording, setIsRecording] = useState(false);
  // A second try after a lost reply must not pay again.
  const [key] = useState(newId);

  const name = slip?.slip_meta.employee_name;
  const title = !slip
    ? "Record Payroll Run Disbursement"
    : `Record ${isAdjustment ? "Post-Payment Adjustment" : "Salary Payment"}: ${name || "Staff"}`;

  // Also when it is given up: a try whose answer was lost may have been recorded.
  function close() {
    onClose();
    refresh();
  }

  // A refused check or a failed request leaves the dialog open with what was typed, so the user
  // can correct it and submit again. The exception is an outdated payslip, which closes it.
  async function record() {
    if (slip) {
      // An empty amount arrives here as 0, since `Number("")` is 0. A refusal returns before
      // `isRecording` is set, so the buttons stay usable.
      const check = checkPayrollPayment(slip, payments, isAdjustment, Number(amount), note);
      if (!check.allowed) return showToast(check.reason, "err");
    }
    setIsRecording(true);
    // A null `slipId` stands for the whole run. The adjustment amount is left undefined for
    // ordinary payments, so that no 0 from the empty field goes along as if it had been entered.
    const { error, totalPaid } = await recordPayrollPayment({
      runId: run.id,
      slipId: slip?.id ?? null,
      paidVia,
      reference,
      note,
      isAdjustment,
      adjustmentAmount: isAdjustment ? Number(amount) : undefined,
      key,
    });
    // Comes before the error branch, because a dialog that stays open after an error needs its
    // buttons back.
    setIsRecording(false);
    if (error) {
      showToast(payrollErrorMessage(error), "err");
      // The run itself shows whom it concerns, and makes those payslips anew.
      if ("details" in error && error.details === "payslip_outdated") close();
      return;
    }
    // The toast takes its sum from `totalPaid` in the reply, not from the typed amount or the
    // props.
    close();
    showToast(
      isAdjustment
        ? `Recorded adjustment payout of ${money(totalPaid)}`
        : `Recorded salary payment of ${money(totalPaid)} and logged in Expenses`,
    );
  }

  return (
    <Modal open onClose={close} title={title}>
      <form className="grid gap-4 py-2" onSubmit={submits(record)}>
        {isAdjustment ? (
          <div className="card tone-warning">
            <p className="font-bold">Primary payslip is already paid</p>
            <p>
              To prevent duplicate compensation, additional payouts require an explicit adjustment
              amount and audit reason.
            </p>
          </div>
        ) : (
          <p>
            Record disbursement of <b>{money(slip ? slip.net_pay : unpaid.total)}</b>{" "}
            {slip
              ? `for ${name || "this employee"}`
              : `across ${unpaid.count} unpaid payslip(s) in ${runTitle(run)}`}
            .
          </p>
        )}
        {isAdjustment && (
          <label className="label">
            Adjustment Payout Amount ({restaurant.currency}) *
            <NumberInput
              currency={restaurant.currency}
              min={0.01}
              required
              placeholder="0.00"
              value={amount}
              onChange={setAmount}
            />
          </label>
        )}
        <SelectField
          label="Disbursement Account / Mode"
          value={paidVia}
          onChange={({ target }) => setPaidVia(target.value)}
          options={PAYOUT_MODES}
        />
        <Field
          label="Bank UTR / Transaction Reference (Optional)"
          placeholder="e.g. UTR892341002"
          value={reference}
          onChange={({ target }) => setReference(target.value)}
        />
        <Field
          label={
            isAdjustment ? "Adjustment Reason (Mandatory for Audit) *" : "Audit Note (Optional)"
          }
          required={isAdjustment}
          placeholder={
            isAdjustment
              ? "e.g. Approved overtime correction after shift review"
              : "e.g. November salary batch transfer"
          }
          value={note}
          onChange={({ target }) => setNote(target.value)}
        />
        <p className="text-muted text-sm">
          Automatically posts to Expenses ('Salaries & Wages'), updates{" "}
          <code>payroll_payments</code>, locks paid slips against double payment, and writes to{" "}
          <code>payroll_audit_log</code>.
        </p>
        <div className="flex justify-end gap-2">
          <button type="button" className="btn" disabled={isRecording} onClick={close}>
            Cancel
          </button>
          <button type="submit" className="btn btn-success" disabled={isRecording}>
            {isRecording ? "Recording…" : "Record payment"}
          </button>
        </div>
      </form>
    </Modal>
  );
}
