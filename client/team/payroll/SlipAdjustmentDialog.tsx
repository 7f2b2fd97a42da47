/*
 * Presents one payslip for checking: it shows how the pay came about and lets a manager add or
 * remove adjustments and write notes. The adjustment lines are local state shared by the earnings
 * and deductions lists, the pending breakage charges and the manual list, so a change in one shows
 * in the others at once. payWithAdjustments works out the totals from the slip and those lines on
 * each render. Nothing is stored until save sends the lines, a finished draft and the notes
 * together.
 */
import { type ReactNode, useState } from "react";
import { Field } from "../../core/forms/Field";
import { useOpenedForm } from "../../core/forms/row-form";
import { formatMoney } from "../../core/money";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { SideScroll } from "../../core/ui/SideScroll";
import { AddAdjustmentForm, adjustmentOf, NO_DRAFT } from "./AddAdjustmentForm";
import { type Adjustment, payWithAdjustments } from "./adjustments";
import { workedDays } from "./payslip-lines";
import { savePayslip, usePendingBreakages } from "./queries";
import type { PayrollSlip } from "./records";
import { payoutName } from "./run";

type Props = {
  open: boolean;
  onClose: () => void;
  slip: PayrollSlip;
  restaurant: Restaurant;
  /**
   * Hides saving, adding, removing and importing, and disables the notes; reading and closing
   * still work.
   */
  isLocked: boolean;
  onSaved: () => void;
};

/** How a payslip came about, and what a manager adds to it before it is paid. */
export function SlipAdjustmentDialog({
  open,
  onClose,
  slip,
  restaurant,
  isLocked,
  onSaved,
}: Props) {
  // A working copy seeded from the slip on mount. The list is replaced, not changed in place, so
  // the array in slip is left untouched.
  const [lines, setLines] = useState<readonly Adjustment[]>(slip.custom_adjustments);
  const [notes, setNotes] = useState(slip.admin_notes ?? "");
  // Held here instead of in AddAdjustmentForm, so that save can include a line which was typed but
  // not added.
  const [draft, setDraft] = useState(NO_DRAFT);
  const [isAdding, setIsAdding] = useState(false);
  const [isSaving, setIsSaving] = useState(false);
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  const person = slip.slip_meta;
  // Totals follow the unsaved lines, which is why the view shows pay.net and pay.gross, not
  // figures stored on the slip. The typed draft isn't part of them until it is added.
  const pay = payWithAdjustments(slip, lines);
  const days = workedDays(slip);
  // Falls back on hours_worked only when regular_hours is null or undefined; a stored 0 stays 0.
  const regularHours = slip.regular_hours ?? slip.hours_worked;

  // What is still typed counts, too.
  const typed = adjustmentOf(draft);
  // When adjustmentOf yields nothing for the draft, lines goes out unchanged; otherwise the draft
  // becomes the last line. With two lines and a finished draft, three are sent. Notes made of
  // spaces are sent as null.
  const send = useOpenedForm({
    custom_adjustments: typed ? [...lines, typed] : lines,
    admin_notes: notes.trim() || null,
  });

  // On an error this returns early, so the dialog stays open with the edits and the manager can
  // try again. On success onSaved runs before onClose.
  async function save() {
    setIsSaving(true);
    // The callback receives the row to write and shown, and passes both on with the slip's id. The
    // released count picks the message below: 0 gives the plain confirmation, 2 the one that names
    // two released charges.
    const { error, released } = await send(({ row, shown }) => savePayslip(slip.id, row, shown));
    setIsSaving(false);
    if (error) return showToast(`Failed to save: ${error.message}`, "err");
    showToast(
      released > 0
        ? `↩️ Released ${released} removed breakage charge(s) back to pending payroll deduction`
        : "✓ Employee payroll slip verified & updated",
    );
    onSaved();
    onClose();
  }

  // Several parts appear only when there is something to show. overlap_hint holds one hint per
  // line of text, and filter(Boolean) drops missing bank details so that no empty separators
  // remain. A missing payment method reads as bank_transfer. Total hours are regular plus
  // overtime: 160 and 8.5 give "168.5 hrs". In the manual list, removing compares object identity,
  // so of two equal bonuses only the clicked one goes.
  return (
    <Modal
      open={open}
      onClose={onClose}
      wide
      title={`Verify & Adjust: ${person.employee_name || "Staff"}`}
      footer={
        <div className="flex justify-end gap-2">
          <button type="button" className="btn" disabled={isSaving} onClick={onClose}>
            Close
          </button>
          {!isLocked && (
            <button type="button" className="btn btn-primary" disabled={isSaving} onClick={save}>
              {isSaving ? "Saving..." : "✓ Save & Update Slip"}
            </button>
          )}
        </div>
      }
    >
      <div className="grid gap-4 py-2">
        {slip.overlap_hint && (
          <section className="card tone-warning">
            <h3 className="font-bold">Proration & Overlap Notice</h3>
            {slip.overlap_hint.split("\n").map((hint) => (
              <p key={hint}>{hint}</p>
            ))}
            <p>
              Period Window: {slip.period_start} to {slip.period_end} · Compensating: {days} day(s)
              {slip.prior_compensated_days > 0 &&
                ` · Prior paid: ${slip.prior_compensated_days} day(s)`}
            </p>
          </section>
        )}

        <section className="card flex flex-wrap justify-between gap-4">
          <div className="min-w-0 flex-1 basis-64 [overflow-wrap:anywhere]">
            <h3 className="font-bold text-lg">{person.employee_name || "Staff"}</h3>
            <p className="text-muted">
              Role: {slip.position_title}
              {person.phone && ` • 📞 ${person.phone}`}
              {person.email && ` • ✉️ ${person.email}`}
            </p>
            <p className="text-muted text-sm">
              {[
                `Payout via: ${payoutName(person.payment_method || "bank_transfer")}`,
                person.bank_name && `Bank: ${person.bank_name}`,
                person.bank_account && `A/C: ${person.bank_account}`,
                person.upi_id && `UPI: ${person.upi_id}`,
              ]
                .filter(Boolean)
                .join(" · ")}
            </p>
          </div>
          <p className="sm:text-end">
            <span className="block text-muted">Net Payout</span>
            <output className="font-extrabold text-2xl">{money(pay.net)}</output>
          </p>
        </section>

        <section className="card grid gap-3">
          <h3 className="flex flex-wrap items-center gap-2 font-bold">
            ⏱ Timesheet & Punch-In Verification
            <span className="chip tone-info">{slip.punch_in_days} Worked Days</span>
          </h3>
          <dl className="grid grid-cols-2 gap-3 sm:grid-cols-4">
            {[
              ["Worked Days", `${slip.punch_in_days} d`],
              ["Regular Hours", `${regularHours.toFixed(1)} hrs`],
              ["Overtime Hours", `${slip.overtime_hours.toFixed(1)} hrs`],
              ["Total Hours", `${(regularHours + slip.overtime_hours).toFixed(1)} hrs`],
            ].map(([label, value]) => (
              <div key={label}>
                <dt className="text-muted text-sm">{label}</dt>
                <dd className="font-bold">{value}</dd>
              </div>
            ))}
          </dl>
          <ShiftDetails slip={slip} regularHours={regularHours} money={money} />
        </section>

        <section className="card grid gap-4">
          <h3 className="font-bold">💵 Remuneration & Statutory Breakdown</h3>
          <div className="grid gap-5 sm:grid-cols-2">
            <Breakdown title="Earnings & Additions" total={money(pay.gross)}>
              <Line label={`Base Salary (${days} days)`} amount={money(slip.base_salary)} />
              {slip.overtime_pay > 0 && (
                <Line
                  label={`Overtime Pay (${slip.overtime_hours.toFixed(1)} hrs)`}
                  amount={`+${money(slip.overtime_pay)}`}
                />
              )}
              {slip.allowances > 0 && (
                <Line label="Standard Allowances" amount={`+${money(slip.allowances)}`} />
              )}
              <AddedLines lines={lines} type="earning" sign="+" money={money} />
            </Breakdown>
            <Breakdown title="Deductions & Statutory" total={`-${money(pay.deductions)}`}>
              {Object.entries(slip.statutory_deductions).map(([label, amount]) => (
                <Line key={label} label={label} amount={`-${money(amount)}`} />
              ))}
              {slip.custom_deductions > 0 && (
                <Line
                  label="Position Custom Deductions"
                  amount={`-${money(slip.custom_deductions)}`}
                />
              )}
              <AddedLines lines={lines} type="deduction" sign="-" money={money} />
            </Breakdown>
          </div>
        </section>

        <PendingBreakages
          slip={slip}
          restaurantId={restaurant.id}
          money={money}
          taken={lines}
          onTake={isLocked ? undefined : (line) => setLines((known) => [...known, line])}
        />

        <section className="card grid gap-3">
          <div>
            <h3 className="font-bold">✍️ Manual Positions & Adjustments</h3>
            <p className="text-muted text-sm">
              Add one-off allowances, festival bonuses, or custom deductions. A mandatory comment is
              required for compliance audit trails.
            </p>
          </div>
          {lines.length === 0 && <p className="text-muted">No manual adjustments on this slip.</p>}
          {lines.map((line, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same bonus may be given twice
            <div key={place} className="flex flex-wrap items-center gap-3">
              <span className={`chip ${line.type === "earning" ? "tone-success" : "tone-danger"}`}>
                {line.type}
              </span>
              <p className="min-w-0 flex-1 basis-48">
                <b>{line.title}</b>
                <span className="block text-muted text-sm">Reason: "{line.comment}"</span>
              </p>
              <b>
                {line.type === "earning" ? "+" : "-"}
                {money(line.amount)}
              </b>
              {!isLocked && (
                <button
                  type="button"
                  className="btn btn-sm"
                  onClick={() => setLines((known) => known.filter((other) => other !== line))}
                >
                  ✕ Remove
                </button>
              )}
            </div>
          ))}
          {!isLocked && !isAdding && (
            <button
              type="button"
              className="btn justify-self-start"
              onClick={() => setIsAdding(true)}
            >
              ＋ Add Custom Position
            </button>
          )}
          {isAdding && (
            <AddAdjustmentForm
              draft={draft}
              onChange={setDraft}
              currency={restaurant.currency}
              onCancel={() => {
                // A cancelled draft must be emptied, not just hidden, because save counts whatever
                // the draft still holds.
                setDraft(NO_DRAFT);
                setIsAdding(false);
              }}
              onAdd={(line) => {
                setLines((known) => [...known, line]);
                // Empties the draft so that save doesn't send the same line twice, but keeps the
                // chosen type: after a deduction the form opens on deduction again.
                setDraft({ ...NO_DRAFT, type: draft.type });
                setIsAdding(false);
                showToast("Adjustment item added");
              }}
            />
          )}
        </section>

        <Field
          label="Verification Notes / Remarks"
          disabled={isLocked}
          placeholder="e.g. Cross-verified timesheet with CCTV and manager attendance log"
          value={notes}
          onChange={({ target }) => setNotes(target.value)}
        />
      </div>
    </Modal>
  );
}

/**
 * The dialog builds one such formatter from the restaurant's currency and locale and hands it
 * down, so the parts below needn't know either.
 */
type Money = (amount: number) => string;

/**
 * Folds out a table with a single row, the slip's own totals for the whole period. It fetches
 * nothing; regularHours comes from the dialog so that the fallback for missing hours applies here
 * too.
 */
function ShiftDetails({
  slip,
  regularHours,
  money,
}: {
  slip: PayrollSlip;
  regularHours: number;
  money: Money;
}) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <button
        type="button"
        className="btn btn-sm btn-ghost justify-self-start"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
      >
        {isOpen ? "Hide Daily Shifts ▲" : "View Shift Details ▼"}
      </button>
      {isOpen && (
        <SideScroll label="Hours">
          <p className="text-muted text-sm">
            Shift punch-in logs queried from POS terminal and mobile clock-in records within the
            active period:
          </p>
          <table className="w-full text-start [&_td]:py-2 [&_td]:pe-4 [&_th]:pe-4 [&_th]:text-start">
            <thead>
              <tr>
                {["Period Range", "Regular Hours", "OT Hours", "OT Pay"].map((title) => (
                  <th key={title}>{title}</th>
                ))}
              </tr>
            </thead>
            <tbody>
              <tr>
                <td>
                  {slip.period_start} to {slip.period_end}
                </td>
                <td>{regularHours.toFixed(1)}</td>
                <td>{slip.overtime_hours.toFixed(1)}</td>
                <td>{money(slip.overtime_pay)}</td>
              </tr>
            </tbody>
          </table>
        </SideScroll>
      )}
    </>
  );
}

/**
 * Frames one column of the pay breakdown. The children go straight into a ul and must therefore
 * render li elements, as Line does.
 */
function Breakdown({
  title,
  total,
  children,
}: {
  title: string;
  /**
   * Already formatted, sign included: the deductions column passes a minus in front.
   */
  total: string;
  children: ReactNode;
}) {
  return (
    <div>
      <h4 className="mb-2 flex justify-between gap-3 border-line border-b pb-1 font-semibold">
        {title} <output>{total}</output>
      </h4>
      <ul className="grid gap-1">{children}</ul>
    </div>
  );
}

/**
 * Takes ready text for both parts; signs and currency are the caller's job.
 */
const Line = ({ label, amount }: { label: string; amount: string }) => (
  <li className="flex justify-between gap-3">
    <span className="min-w-0">{label}</span>
    <span className="whitespace-nowrap">{amount}</span>
  </li>
);

type AddedProps = {
  lines: readonly Adjustment[];
  type: Adjustment["type"];
  /**
   * Put in front of both the label and the amount. It has to suit type, since nothing here derives
   * one from the other.
   */
  sign: string;
  money: Money;
};

/**
 * Picks the lines of one kind in their existing order. An earning titled Bonus with the comment
 * Festival and the amount 500 gives the label "+ Bonus (Festival)" and, as amount, a plus followed
 * by the formatted 500.
 */
const AddedLines = ({ lines, type, sign, money }: AddedProps) =>
  lines
    .filter((line) => line.type === type)
    .map((line, place) => (
      <Line
        // biome-ignore lint/suspicious/noArrayIndexKey: the same bonus may be given twice
        key={place}
        label={`${sign} ${line.title} (${line.comment})`}
        amount={sign + money(line.amount)}
      />
    ));

type BreakagesProps = {
  slip: PayrollSlip;
  restaurantId: string;
  money: Money;
  /**
   * The dialog's current lines, unsaved ones included, so a charge just imported is recognised.
   */
  taken: readonly Adjustment[];
  /** Missing where the payslip can't change any more. */
  onTake?: (line: Adjustment) => void;
};

/**
 * Lists the staff member's pending breakage charges and offers each as a deduction. It keeps no
 * list of its own choices: onTake hands a line to the dialog, and taken brings it back on the next
 * render.
 */
function PendingBreakages({ slip, restaurantId, money, taken, onTake }: BreakagesProps) {
  // Until data arrives the list is empty, so the whole section stays out of sight instead of
  // showing a heading with nothing under it.
  const { data: charges = [] } = usePendingBreakages(restaurantId, slip.user_id);
  if (charges.length === 0) return null;
  return (
    <section className="card grid gap-3">
      <div>
        <h3 className="font-bold">Pending Breakage Recovery Charges ({charges.length})</h3>
        <p className="text-muted text-sm">
          Unrecovered breakage & damage charges recorded for this staff member. You can import them
          directly into this payroll slip as deductions.
        </p>
        <p className="font-semibold">
          Total Unrecovered:{" "}
          {money(charges.reduce((sum, { amount_charged }) => sum + amount_charged, 0))}
        </p>
      </div>
      {charges.map((charge) => {
        // Matches by charge id, not by title, so two broken items with the same name stay apart.
        // Removing the line from the slip makes the button usable again.
        const isTaken = taken.some(({ breakage_id }) => breakage_id === charge.id);
        return (
          <div key={charge.id} className="flex flex-wrap items-center gap-3">
            <div className="min-w-0 flex-1 basis-56">
              <b>{charge.item_name}</b>{" "}
              <span className="text-muted text-sm">
                {charge.category} · {charge.incident_date}
              </span>
              <p className="text-sm">
                Replacement Cost: {money(charge.total_cost)} • Amount Charged to Staff:{" "}
                {money(charge.amount_charged)}
              </p>
              {charge.notes && (
                <p translate="no" className="text-muted text-sm">
                  "{charge.notes}"
                </p>
              )}
            </div>
            {onTake && (
              <button
                type="button"
                className="btn btn-sm"
                disabled={isTaken}
                onClick={() => {
                  // Only adds to the unsaved lines. The deduction takes amount_charged, not
                  // total_cost: for an item costing 800 of which 300 is charged, 300 is deducted.
                  // breakage_id links the line to its charge; without it isTaken would stay false
                  // and the same charge could be added twice.
                  onTake({
                    title: `Breakage: ${charge.item_name}`,
                    amount: charge.amount_charged,
                    type: "deduction",
                    comment: `Breakage charge for ${charge.item_name} on ${charge.incident_date}`,
                    breakage_id: charge.id,
                  });
                  showToast(
                    `Added breakage deduction: ${charge.item_name} (${money(charge.amount_charged)})`,
                  );
                }}
              >
                {isTaken ? "✓ Added to Slip" : "➕ Deduct in this Payroll"}
              </button>
            )}
          </div>
        );
      })}
    </section>
  );
}
