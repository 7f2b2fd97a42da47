/*
 * Shows one payslip in two layouts, SlipRow as an expandable row and SlipCard as a card. Both
 * display the totals stored on the slip and take their chips and buttons from SlipChips and
 * SlipButtons, so status and permissions read the same in either. They hold no state: the caller
 * decides whether a row is open and acts on the callbacks.
 */
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { workedDays } from "./payslip-lines";
import type { PayrollSlip } from "./records";

type Props = {
  slip: PayrollSlip;
  name: string;
  money: (amount: number) => string;
  /**
   * Controls the adjust button alone. A paid slip keeps that button, labelled "Inspect".
   */
  mayChange: boolean;
  mayPay: boolean;
  onAdjust: () => void;
  onView: () => void;
  onPay: () => void;
};

/**
 * A stored 0 counts as 0 hours; only null or undefined leads to hours_worked.
 */
const hoursOf = (slip: PayrollSlip) => slip.regular_hours ?? slip.hours_worked;

/**
 * Every status other than "paid" shows as Unpaid. The way of payment is added in brackets when the
 * slip has one.
 */
function SlipChips({ slip }: { slip: PayrollSlip }) {
  const isPaid = slip.payment_status === "paid";
  return (
    <>
      <span className="chip tone-neutral">{slip.position_title}</span>
      <span className={`chip ${isPaid ? "tone-success" : "tone-warning"}`}>
        {isPaid ? `Paid${slip.paid_via ? ` (${slip.paid_via})` : ""}` : "Unpaid"}
      </span>
    </>
  );
}

/**
 * Payment status changes wording and colour, not which buttons appear; that is up to mayChange and
 * mayPay, while Payslip is always offered. payLabel lets each layout name the first payment in its
 * own words.
 */
function SlipButtons({
  slip,
  mayChange,
  mayPay,
  onAdjust,
  onView,
  onPay,
  payLabel,
}: Props & { payLabel: string }) {
  const isPaid = slip.payment_status === "paid";
  return (
    <>
      {mayChange && (
        <button type="button" className="btn btn-sm" onClick={onAdjust}>
          {isPaid ? "Inspect" : "Verify & adjust"}
        </button>
      )}
      <button type="button" className="btn btn-sm" onClick={onView}>
        Payslip
      </button>
      {mayPay && (
        <button
          type="button"
          className={`btn btn-sm ${isPaid ? "" : "tone-success"}`}
          title={
            isPaid
              ? "Primary payout is complete. Record an explicit post-payment adjustment if needed."
              : undefined
          }
          onClick={onPay}
        >
          {isPaid ? "Adjust payout" : payLabel}
        </button>
      )}
    </>
  );
}

/**
 * Splits off open and onToggle for the row itself and passes the remaining props on to
 * SlipButtons.
 */
export function SlipRow({
  open,
  onToggle,
  ...props
}: Props & { open: boolean; onToggle: () => void }) {
  const { slip, name, money } = props;
  // Parts that don't apply are false, which React renders as nothing. 26 days, 208 hours, 5.5
  // overtime hours and 2 adjustments read "26d · 208.0h +5.5h OT · 2 adj".
  const worked = [
    `${workedDays(slip)}d · ${hoursOf(slip).toFixed(1)}h`,
    slip.overtime_hours > 0 && ` +${slip.overtime_hours.toFixed(1)}h OT`,
    slip.custom_adjustments.length > 0 && ` · ${slip.custom_adjustments.length} adj`,
  ];
  // The minus is left out when deductions are 0, so that no negative zero appears.
  const details = [
    ["Base + Allow.", `${money(slip.base_salary)} + ${money(slip.allowances)}`],
    ["Overtime Pay", money(slip.overtime_pay)],
    ["Deductions", `${slip.total_deductions > 0 ? "-" : ""}${money(slip.total_deductions)}`],
    ["Employer CTC", money(slip.total_employer_cost)],
  ];
  // The || operator also skips an empty email and takes the phone; if both are empty, the chip is
  // left out.
  const contact = slip.slip_meta.email || slip.slip_meta.phone;

  return (
    <ExpandableListRow
      open={open}
      onToggle={onToggle}
      toggleLabel={`Toggle payslip breakdown for ${name}`}
      summary={
        <span className="grid gap-1">
          <span className="flex flex-wrap items-center gap-2">
            <b>{name}</b>
            <SlipChips slip={slip} />
          </span>
          <span className="flex flex-wrap gap-x-3 text-muted text-sm">
            <span>Gross {money(slip.gross_pay)}</span>
            <span>{worked}</span>
          </span>
        </span>
      }
      amount={money(slip.net_pay)}
      actions={<SlipButtons {...props} payLabel="Pay slip" />}
    >
      <dl className="grid gap-x-6 gap-y-2 sm:grid-cols-4">
        {details.map(([label, value]) => (
          <div key={label}>
            <dt className="text-muted text-sm">{label}</dt>
            <dd className="font-semibold">{value}</dd>
          </div>
        ))}
      </dl>
      <p className="mt-2 flex flex-wrap gap-2 empty:hidden">
        {slip.overlap_hint?.split("\n").map((hint) => (
          <span key={hint} className="chip tone-warning max-w-full whitespace-normal">
            {hint}
          </span>
        ))}
        {contact && <span className="chip tone-neutral">{contact}</span>}
      </p>
    </ExpandableListRow>
  );
}

export function SlipCard(props: Props) {
  const { slip, name, money } = props;
  // Hours are rounded to whole ones here: 207.6 reads "208h", where the row shows "207.6h".
  const facts = [
    ["Days / Hrs", `${workedDays(slip)}d / ${hoursOf(slip).toFixed(0)}h`],
    ["Gross / Ded", `${money(slip.gross_pay)} / -${money(slip.total_deductions)}`],
    ["Net Pay", money(slip.net_pay)],
  ];
  const adjustments = slip.custom_adjustments.length;
  return (
    <article className="card flex flex-col gap-3">
      <h3 className="font-bold text-lg">{name}</h3>
      <div className="flex flex-wrap gap-2">
        <SlipChips slip={slip} />
      </div>
      <dl className="grid flex-1 content-start gap-1">
        {facts.map(([label, value]) => (
          <div key={label} className="flex justify-between gap-3">
            <dt className="text-muted">{label}</dt>
            <dd className="text-end font-semibold">{value}</dd>
          </div>
        ))}
      </dl>
      {slip.overlap_hint?.split("\n").map((hint) => (
        <p key={hint} className="text-sm text-warning">
          {hint}
        </p>
      ))}
      {adjustments > 0 && (
        <p className="text-muted text-sm">{adjustments} itemized adjustment(s) applied</p>
      )}
      <div className="flex flex-wrap gap-2">
        <SlipButtons {...props} payLabel="Record payment" />
      </div>
    </article>
  );
}
