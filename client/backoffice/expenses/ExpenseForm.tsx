/*
 * Adds an expense, or edits the one given as initial. The inputs write into one form state through
 * change, and each render derives from it the row that save sends. Saving and deleting report
 * through runWithToast and call onDone only on success, so after a failure the form stays open
 * with its contents. While a save or an upload runs, isBusy blocks the submit button, which keeps
 * an expense from being saved before its receipt is attached.
 */
import { useState } from "react";
import { deleteRow } from "../../core/backend/write";
import { ChooseFile } from "../../core/files/ChooseFile";
import { Field } from "../../core/forms/Field";
import { useRowForm } from "../../core/forms/row-form";
import { newId } from "../../core/new-id";
import { useRestaurant } from "../../core/session/app-context";
import { filledWith, isHexColour } from "../../core/theme/colour";
import { runWithToast, showToast } from "../../core/toast";
import { NumberPad } from "../../core/ui/NumberPad";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { submits } from "../../core/ui/submits";
import { useConfirm } from "../../core/ui/use-confirm";
import { ColourDot } from "./ColourDot";
import { type Expense, type ExpenseCategory, PAID_VIA_OPTIONS } from "./figures";
import { addExpense } from "./queries";
import { openReceipt, uploadReceipt } from "./receipts";

type Props = {
  /**
   * Left out for a new expense. Its presence decides between adding and changing, and its source
   * decides which fields are locked.
   */
  initial?: Expense;
  cats: readonly ExpenseCategory[];
  /**
   * The preset date of a new expense and the latest one that the date field offers.
   */
  today: string;
  onDone: () => void;
};

/**
 * The state is filled from initial on the first render only. To show another expense, the parent
 * has to mount the form anew, for example with a different key.
 */
export function ExpenseForm({ initial, cats, today, onDone }: Props) {
  const { id: restaurantId, currency } = useRestaurant();
  const { confirm, dialog } = useConfirm();
  const [isBusy, setIsBusy] = useState(false);
  // newId is passed as a function, so the id is made for the first render and then kept. A second
  // try after a failed save therefore sends the same id and not a new one.
  const [ownId] = useState(newId);
  // The amount stays a string while it is typed, so that unfinished input such as "12." survives;
  // row turns it into a number.
  const [form, setForm] = useState({
    amount: initial ? String(initial.amount) : "",
    category_id: initial?.category_id ?? null,
    paid_via: initial?.paid_via ?? "cash",
    vendor: initial?.vendor ?? "",
    note: initial?.note ?? "",
    spent_on: initial?.spent_on ?? today,
    receipt_path: initial?.receipt_path ?? null,
  });
  // Merges into the latest state and not into that of the render. attach relies on this: what was
  // typed during the upload must still be there when the receipt's path comes in.
  const change = (changes: Partial<typeof form>) => setForm((old) => ({ ...old, ...changes }));
  // The details start open if one of them is filled in or the date isn't today, so that an edit
  // doesn't hide them. Once opened, they stay open.
  const [hasDetails, setHasDetails] = useState(
    Boolean(
      initial &&
        (initial.vendor || initial.note || initial.receipt_path || initial.spent_on !== today),
    ),
  );
  // An invoice and a payslip say what was paid.
  const isAmountFixed = initial?.source === "supplier_invoice" || initial?.source === "payroll";
  // Locks more than a fixed amount does: a wage also keeps its date and can't be deleted here,
  // while an expense from a supplier invoice can.
  const isWage = initial?.source === "payroll";

  async function attach(photo: File) {
    setIsBusy(true);
    try {
      // Only the form learns the path here. The expense itself gets it when the form is saved.
      change({ receipt_path: await uploadReceipt(restaurantId, photo) });
      showToast("Receipt attached");
    } catch (error) {
      showToast((error as Error).message || "Could not upload the photo", "err");
    }
    // Stands after the catch, so the form becomes usable again when the upload fails too.
    setIsBusy(false);
  }

  // What goes to the database: "12.50" becomes 12.5, and a vendor or note made of spaces becomes
  // null. An empty amount would become 0, but the submit button is disabled for it.
  const row = {
    ...form,
    amount: Number(form.amount) || 0,
    vendor: form.vendor.trim() || null,
    note: form.note.trim() || null,
  };
  // A hook has to run on every render, so it is also called for a new expense, although save uses
  // its result only when editing.
  const saveRow = useRowForm("expenses", initial, row);

  async function save() {
    setIsBusy(true);
    // An existing expense goes through saveRow. A new one needs its id and the restaurant added,
    // as row holds neither.
    const { ok } = initial
      ? await runWithToast(() => saveRow(), "Saved")
      : await runWithToast(
          () => addExpense({ ...row, id: ownId, restaurant_id: restaurantId }),
          "Expense added",
        );
    setIsBusy(false);
    if (ok) onDone();
  }

  async function remove({ id }: Expense) {
    // Anything but a yes ends here, before the row is touched.
    if (!(await confirm("Delete this expense?", "Delete"))) return;
    const { ok } = await runWithToast(() => deleteRow("expenses", id), "Deleted");
    if (ok) onDone();
  }

  return (
    <form className="flex flex-col gap-4" onSubmit={submits(save)}>
      <div className="rounded-2xl bg-slate-900 px-4 py-3 text-white">
        <p className="text-sm opacity-80">Amount ({currency})</p>
        <p className="font-extrabold text-4xl">{form.amount || "0"}</p>
      </div>
      {cats.length > 0 && (
        <div className="label">
          Category
          <div className="flex flex-wrap gap-2">
            {cats.map(({ id, name, color }) => {
              const isChosen = id === form.category_id;
              // filledWith is used only for a colour that passes isHexColour; any other value
              // becomes the background as it stands, with white text. The dot of the chosen button
              // takes the text colour, because in the category's own colour it would vanish
              // against the fill.
              const fill = isHexColour(color)
                ? filledWith(color)
                : { backgroundColor: color, color: "#ffffff" };
              return (
                <button
                  key={id}
                  type="button"
                  className="btn btn-sm"
                  aria-pressed={isChosen}
                  style={isChosen ? fill : undefined}
                  onClick={() => change({ category_id: id })}
                >
                  <ColourDot colour={isChosen ? fill.color : color} /> {name}
                </button>
              );
            })}
          </div>
        </div>
      )}
      <div className="label">
        Paid with
        <SegmentedButtons
          label="paid with"
          options={PAID_VIA_OPTIONS}
          value={form.paid_via}
          onChange={(paid_via) => change({ paid_via })}
        />
      </div>
      {!isAmountFixed && (
        <NumberPad
          value={form.amount}
          onChange={(amount) => change({ amount })}
          currency={currency}
        />
      )}
      {hasDetails ? (
        <div className="grid grid-cols-2 gap-3">
          <Field
            label="Vendor"
            value={form.vendor}
            onChange={(event) => change({ vendor: event.target.value })}
          />
          <Field
            label="Date"
            type="date"
            max={today}
            disabled={isWage}
            value={form.spent_on}
            onChange={({ target: { value } }) => value && change({ spent_on: value })}
          />
          <Field
            label="Note"
            className="col-span-2"
            value={form.note}
            onChange={(event) => change({ note: event.target.value })}
          />
          <div className="col-span-2 flex flex-wrap gap-2">
            <ChooseFile
              className="btn-sm"
              accept="image/*"
              takesPhoto
              isBusy={isBusy}
              onChoose={([photo]) => photo && attach(photo)}
            >
              {form.receipt_path ? "📷 Replace receipt" : "📷 Photo of receipt"}
            </ChooseFile>
            {form.receipt_path && (
              <>
                <button
                  type="button"
                  className="btn btn-sm"
                  onClick={() => form.receipt_path && openReceipt(form.receipt_path)}
                >
                  View
                </button>
                <button
                  type="button"
                  className="btn btn-sm btn-ghost"
                  onClick={() => change({ receipt_path: null })}
                >
                  Remove
                </button>
              </>
            )}
          </div>
        </div>
      ) : (
        <button
          type="button"
          className="btn btn-ghost self-start"
          onClick={() => setHasDetails(true)}
        >
          ＋ Vendor, receipt photo, date, note…
        </button>
      )}
      <button
        type="submit"
        className="btn btn-primary btn-op"
        disabled={isBusy || !Number(form.amount)}
        aria-busy={isBusy}
      >
        {initial ? "Save changes" : "Add expense"}
      </button>
      {initial && !isWage && (
        <button type="button" className="btn btn-ghost text-danger" onClick={() => remove(initial)}>
          Delete expense
        </button>
      )}
      {dialog}
    </form>
  );
}
