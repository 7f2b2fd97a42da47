/*
 * Turns a receipt file into an expense in two steps: an AI task fills a review form, and only
 * submitting that form saves anything. The callback given to `useReading` puts the extracted
 * fields into `review`, `ReviewFields` edits them there, and `save` turns them into the row to
 * insert. The form exists only while `review` is set, so discarding, closing and a successful save
 * all go through `clear`.
 */
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { AiSetupNotice, fileToAiAttachment, runAiTask, useAiAvailability } from "../../ai";
import { Field, SelectField } from "../../core/forms/Field";
import { formatMoney } from "../../core/money";
import { newId } from "../../core/new-id";
import { useRestaurant } from "../../core/session/app-context";
import { runWithToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { submits } from "../../core/ui/submits";
import { ReadFileButton, useReading } from "../reading-files";
import { type ExpenseCategory, PAID_VIA_OPTIONS } from "./figures";
import { addExpense } from "./queries";
import { uploadReceipt } from "./receipts";

type Props = {
  open: boolean;
  cats: readonly ExpenseCategory[];
  today: string;
  onClose: () => void;
  onSaved: () => void;
};
/**
 * Amounts stay as the text of their inputs, so an empty or half-typed number can be held; `save`
 * does the conversion.
 */
type Review = {
  /** The expense's. */
  id: string;
  vendor: string;
  date: string;
  amount: string;
  tax: string;
  category: string;
  paidVia: Row<"expenses">["paid_via"];
  note: string;
};

/**
 * Lets names match regardless of case and outer spaces: " Food " and "food" give the same key. A
 * missing name gives undefined, which equals no category's key.
 */
const keyOf = (name: string | null | undefined) => name?.trim().toLowerCase();

export function ReceiptScanDialog({ open, cats, today, onClose, onSaved }: Props) {
  const restaurant = useRestaurant();
  const { id: restaurantId, currency, locale } = restaurant;
  const ai = useAiAvailability(restaurant);
  const [review, setReview] = useState<Review | null>(null);
  const [isSaving, setIsSaving] = useState(false);
  // Runs for a picked file. The category names go along with it so that the answer can be matched
  // to one of them.
  const reading = useReading("Could not read receipt file.", async (file) => {
    const input = {
      file: await fileToAiAttachment(file),
      currency,
      categories: cats.map(({ name }) => name),
    };
    const result = await runAiTask({ restaurantId, task: "receipt_ocr", input });
    // Leaves before `setReview`, so a failed reading does not overwrite the review already on
    // screen.
    if (!result.ok) return result.message;
    const { vendor, date, amount, tax, category, paid_via } = result.output;
    // An unknown or absent category falls back to the first one in the list. With no categories at
    // all `known` is undefined, and the empty id is saved as null.
    const known = cats.find(({ name }) => keyOf(name) === keyOf(category)) ?? cats[0];
    // The id is made once per reading, not per save, so confirming again after a failure sends the
    // same expense and not a second one. Fields the AI left out get editable defaults: today,
    // cash, or empty text. An empty amount counts as 0 and keeps the confirm button disabled.
    setReview({
      id: newId(),
      vendor: vendor ?? "",
      date: date ?? today,
      amount: String(amount ?? ""),
      tax: String(tax ?? ""),
      category: known?.id ?? "",
      paidVia: paid_via ?? "cash",
      note: "",
    });
  });

  // Drops the file and its message together with the review, since `save` takes the picture from
  // `reading.file`.
  function clear() {
    setReview(null);
    reading.clear();
  }

  async function save({ id, vendor, date, amount, tax, category, paidVia, note }: Review) {
    // Written as a negated comparison so that text which is no number is refused too: NaN > 0 is
    // false, but NaN <= 0 would be false as well and let it through.
    if (!(Number(amount) > 0)) {
      return reading.setError("Enter a valid total amount greater than 0 before confirming.");
    }
    setIsSaving(true);
    reading.setError("");
    // Only images are uploaded with the expense. A PDF is read for its fields, but the row is
    // saved with a null `receipt_path`.
    const photo = reading.file?.type.startsWith("image/") ? reading.file : null;
    // An expense without its picture is better than none.
    const receipt_path = photo && (await uploadReceipt(restaurantId, photo).catch(() => null));
    // Tax is stored as text at the end of the note: the note "Lunch" with tax 2.5 becomes "Lunch ·
    // Tax: …" with the formatted sum. A tax of "0" is kept, because the text is not empty; empty,
    // negative or unreadable tax yields a falsy value that the filter below removes.
    const taxNote = tax && Number(tax) >= 0 && `Tax: ${formatMoney(tax, currency, locale)}`;
    const { ok } = await runWithToast(
      () =>
        addExpense({
          id,
          restaurant_id: restaurantId,
          category_id: category || null,
          amount: Number(amount),
          paid_via: paidVia,
          vendor: vendor.trim() || null,
          note: [note.trim(), taxNote].filter(Boolean).join(" · ") || null,
          spent_on: date || today,
          receipt_path,
        }),
      "Receipt confirmed & expense saved",
    );
    setIsSaving(false);
    // On failure the review stays as typed, ready to be confirmed again under the same id.
    if (!ok) return;
    clear();
    onSaved();
  }

  return (
    <Modal
      open={open}
      title="Scan receipt for review (AI)"
      onClose={() => {
        // The component stays mounted while closed, so without this the old review would be back
        // at the next opening.
        clear();
        onClose();
      }}
    >
      <div className="flex flex-col gap-4">
        <p>
          Upload a receipt photo or PDF. AI extracts vendor, date, total, tax, and category into a
          review form — <b>nothing is saved until you confirm</b>.
        </p>
        <AiSetupNotice availability={ai} label="AI receipt reading is unavailable" />
        {ai.available && (
          <ReadFileButton
            reading={reading}
            icon="receipt"
            label={reading.file ? "Choose another photo / PDF" : "Select receipt photo or PDF"}
            busyLabel="Reading receipt…"
            disabled={isSaving}
          />
        )}
        {review && (
          <form className="grid grid-cols-2 gap-3" onSubmit={submits(() => save(review))}>
            <ReviewFields
              review={review}
              cats={cats}
              today={today}
              currency={currency}
              onChange={(changes) => setReview({ ...review, ...changes })}
            />
            <button type="button" className="btn" disabled={isSaving} onClick={clear}>
              Discard
            </button>
            <button
              type="submit"
              className="btn btn-primary"
              disabled={isSaving || !(Number(review.amount) > 0)}
            >
              {isSaving ? "Saving…" : "Confirm & save expense"}
            </button>
          </form>
        )}
      </div>
    </Modal>
  );
}

type FieldsProps = {
  review: Review;
  cats: readonly ExpenseCategory[];
  today: string;
  currency: string;
  /**
   * Receives only the changed fields; the dialog merges them over the current review.
   */
  onChange: (changes: Partial<Review>) => void;
};

function ReviewFields({ review, cats, today, currency, onChange }: FieldsProps) {
  // Shared by total and tax. It accepts 0, which is fine for tax, while a total of 0 is stopped by
  // the confirm button and by `save`.
  const number = { type: "number", min: 0, step: 0.01, className: "input" };
  return (
    <>
      <p className="tone-warning col-span-2 rounded-xl p-4 text-sm">
        <b>Verify extracted receipt details:</b> Check vendor, date, grand total, and tax against
        the physical bill before saving.
      </p>
      <Field
        label="Vendor"
        placeholder="Shop or supplier name"
        value={review.vendor}
        onChange={(event) => onChange({ vendor: event.target.value })}
      />
      <Field
        label="Receipt date"
        type="date"
        max={today}
        value={review.date}
        onChange={(event) => onChange({ date: event.target.value })}
      />
      <label className="label">
        Total amount ({currency})
        <input
          {...number}
          placeholder="0.00"
          value={review.amount}
          onChange={(event) => onChange({ amount: event.target.value })}
        />
      </label>
      <label className="label">
        Tax / VAT / GST ({currency})
        <input
          {...number}
          placeholder="Optional"
          value={review.tax}
          onChange={(event) => onChange({ tax: event.target.value })}
        />
      </label>
      {cats.length > 0 && (
        <SelectField
          label="Category"
          className="col-span-2"
          value={review.category}
          onChange={(event) => onChange({ category: event.target.value })}
          options={cats}
        >
          <option value="">Uncategorised</option>
        </SelectField>
      )}
      <div className="label col-span-2">
        Paid via
        <SegmentedButtons
          label="paid via"
          options={PAID_VIA_OPTIONS}
          value={review.paidVia}
          onChange={(paidVia) => onChange({ paidVia })}
        />
      </div>
      <Field
        label="Note (optional)"
        className="col-span-2"
        value={review.note}
        onChange={(event) => onChange({ note: event.target.value })}
      />
    </>
  );
}
