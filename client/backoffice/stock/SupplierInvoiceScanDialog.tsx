/*
 * Turns a supplier invoice image or PDF into stock receipts that a person confirms. Reading the
 * file runs an AI task and fills two pieces of state, the header and the draft lines, with each
 * line matched by name to a stock item where possible. The user corrects both in the dialog, and
 * linesToBook then picks the lines to record. Booking takes these one at a time and removes each
 * from the draft once it is recorded, so a failure leaves the rest in place.
 */
import { useState } from "react";
import { AiSetupNotice, fileToAiAttachment, runAiTask, useAiAvailability } from "../../ai";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { NumberInput } from "../../core/forms/NumberInput";
import { newId } from "../../core/new-id";
import { useRestaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { ReadFileButton, useReading } from "../reading-files";
import { useRefreshStock } from "./queries";
import { type InvoiceDraftLine, invoiceNote, linesToBook, matchedTo } from "./scanned-lines";
import { formatStockQty, matchByName, type StockItem, type Supplier } from "./stock";

type Props = {
  open: boolean;
  items: readonly StockItem[];
  suppliers: readonly Supplier[];
  onClose: () => void;
  onReconciled: () => void;
};
type Header = { supplier: string; invoiceNo: string; invoiceDate: string; total: string };

const textOf = (value: number | string | null | undefined) => String(value ?? "");

export function SupplierInvoiceScanDialog(props: Props) {
  const { open, items, suppliers, onClose, onReconciled } = props;
  const restaurant = useRestaurant();
  const { id: restaurantId, currency } = restaurant;
  const ai = useAiAvailability(restaurant);
  const [header, setHeader] = useState<Header | null>(null);
  const [draft, setDraft] = useState<InvoiceDraftLine[]>([]);
  const [isSaving, setIsSaving] = useState(false);
  const refresh = useRefreshStock();
  // The callback returns a message when there is nothing to check, and no value once the draft is
  // filled. The names of the stock items and the currency go along with the file as input for the
  // reading.
  const reading = useReading("Could not read supplier invoice.", async (file) => {
    const input = {
      file: await fileToAiAttachment(file),
      currency,
      expectedItems: items.map(({ name }) => name),
    };
    const result = await runAiTask({ restaurantId, task: "supplier_invoice", input });
    if (!result.ok) return result.message;
    const { supplier, invoice_no, invoice_date, total, lines } = result.output;
    if (lines.length === 0) {
      return "No delivery lines could be clearly read from that invoice. Try a clearer image or PDF.";
    }
    const printed = supplier?.toLowerCase();
    // The printed name has to occur inside a stored one, ignoring case: "fresh" becomes "Fresh
    // Farms", while "Fresh Farms Ltd" is kept as printed if only "Fresh Farms" is stored. A
    // missing name skips the search, since an empty string would be found in every supplier.
    const known = printed && suppliers.find(({ name }) => name.toLowerCase().includes(printed));
    setHeader({
      supplier: known ? known.name : textOf(supplier),
      invoiceNo: textOf(invoice_no),
      invoiceDate: textOf(invoice_date),
      total: textOf(total),
    });
    // Here printed is one line, not the supplier name above. Its new id serves as list key and
    // later as the idempotency key for booking, so it must stay the same for as long as the line
    // is in the draft. The match goes through matchedTo, which runs again when the user picks
    // another item.
    setDraft(
      lines.map((printed) => ({
        id: newId(),
        printed,
        ...matchedTo(printed, matchByName(printed.name, items)),
      })),
    );
  });

  const toBook = linesToBook(draft);
  const change = (id: string, changes: Partial<InvoiceDraftLine>) =>
    setDraft(draft.map((line) => (line.id === id ? { ...line, ...changes } : line)));
  // Drops the draft alone; clear also resets the reading state.
  function discard() {
    setHeader(null);
    setDraft([]);
  }
  function clear() {
    discard();
    reading.clear();
  }

  // Records the lines in sequence and stops at the first error. With three lines and a failure on
  // the second, the first is gone from the draft, while the second and third wait for another try.
  // The loop and the final toast use the toBook list from when the button was pressed, so the
  // toast gives the full number for this run although the draft shrinks meanwhile.
  async function book(note: string) {
    setIsSaving(true);
    reading.setError("");
    for (const { id, stockItemId, qty, unitCost } of toBook) {
      // The line's id goes along as the key, so another try for the same line sends the same key
      // as the first one.
      const { error } = await supabase.rpc("adjust_stock", {
        p_item: stockItemId,
        p_delta: Number(qty),
        p_reason: "purchase",
        p_note: note,
        p_idempotency_key: id,
      });
      if (error) {
        reading.setError(error.message || "Could not record stock delivery.");
        setIsSaving(false);
        return;
      }
      // What is booked leaves the table, so that another try goes on behind it.
      setDraft((lines) => lines.filter((line) => line.id !== id));
      // Comes after the receipt, so a line that failed to book does not get this cost update. An
      // empty or zero cost is skipped.
      if (Number(unitCost) > 0) {
        await changeRow("stock_items", stockItemId, { cost: Number(unitCost) });
      }
    }
    setIsSaving(false);
    showToast(`Recorded ${toBook.length} stock delivery line(s)`);
    // Also drops the lines that linesToBook left out.
    clear();
    onReconciled();
  }

  // Also turns false when the last line leaves the draft, which hides the table and footer.
  // Through this constant TypeScript knows that header is not null in the blocks below.
  const isUnderReview = header !== null && draft.length > 0;
  return (
    <Modal
      open={open}
      wide
      title="Scan supplier invoice (AI)"
      onClose={() => {
        // StockItemsTab keeps this dialog mounted and only switches open, so the draft has to be
        // emptied here or it would be back on the next opening.
        clear();
        onClose();
        // A try whose answer was lost may have been booked.
        refresh();
      }}
      footer={
        isUnderReview && (
          <div className="flex flex-wrap justify-end gap-2">
            <button type="button" className="btn" disabled={isSaving} onClick={discard}>
              Discard draft
            </button>
            <button
              type="button"
              className="btn btn-primary"
              disabled={isSaving || toBook.length === 0}
              onClick={() => book(invoiceNote(header))}
            >
              {isSaving ? "Recording…" : `Confirm & receive (${toBook.length} lines)`}
            </button>
          </div>
        )
      }
    >
      <div className="flex flex-col gap-4">
        <p>
          Upload a supplier delivery invoice photo or PDF. Match each line to your tracked stock
          items and verify quantities and unit costs before recording purchase movements.
        </p>
        <AiSetupNotice availability={ai} label="AI supplier invoice reading is unavailable" />
        {ai.available && (
          <ReadFileButton
            reading={reading}
            icon="receipt"
            label="Select invoice photo or PDF"
            busyLabel="Reading invoice…"
            disabled={isSaving}
          />
        )}
        {isUnderReview && (
          <>
            <p className="tone-warning rounded-xl p-4 text-sm">
              <b>Line-by-line reconciliation required:</b> Check matched stock items, received
              quantities, and unit prices against the physical delivery note before confirming.
            </p>
            <InvoiceHeader header={header} currency={currency} onChange={setHeader} />
            <ul className="divide-y divide-line">
              {draft.map((line) => (
                <InvoiceLine
                  key={line.id}
                  line={line}
                  items={items}
                  currency={currency}
                  onChange={(changes) => change(line.id, changes)}
                />
              ))}
            </ul>
          </>
        )}
      </div>
    </Modal>
  );
}

type HeaderProps = { header: Header; currency: string; onChange: (header: Header) => void };

function InvoiceHeader({ header, currency, onChange }: HeaderProps) {
  // The const assertion keeps the keys literal, so header[key] type-checks and one change handler
  // serves all the inputs.
  const fields = [
    ["supplier", "Supplier", "text"],
    ["invoiceNo", "Invoice no.", "text"],
    ["invoiceDate", "Date", "date"],
    ["total", `Total (${currency})`, "number"],
  ] as const;
  return (
    <div className="grid grid-cols-2 gap-3 md:grid-cols-4">
      {fields.map(([key, label, type]) => (
        <label key={key} className="label">
          {label}
          <input
            className="input"
            type={type}
            step={0.01}
            value={header[key]}
            onChange={(event) => onChange({ ...header, [key]: event.target.value })}
          />
        </label>
      ))}
    </div>
  );
}

type LineProps = {
  line: InvoiceDraftLine;
  items: readonly StockItem[];
  currency: string;
  onChange: (changes: Partial<InvoiceDraftLine>) => void;
};

/**
 * Holds no state: each edit goes up as a partial change that the dialog merges into the draft
 * line.
 */
function InvoiceLine({ line, items, currency, onChange }: LineProps) {
  const { included, printed, stockItemId, qty, unitCost } = line;
  const printedName = printed.name;
  // Undefined while the line is unmatched, and the quantity label then shows no unit.
  const item = items.find(({ id }) => id === stockItemId);
  return (
    <li
      className={`grid grid-cols-[auto_1fr_1fr] items-end gap-x-3 gap-y-2 py-3 md:grid-cols-[auto_1fr_1.3fr_9rem_7rem] ${included ? "" : "kv-off"}`}
    >
      <input
        type="checkbox"
        className="checkbox self-center"
        aria-label={`Include ${printedName}`}
        checked={included}
        onChange={(event) => onChange({ included: event.target.checked })}
      />
      <span className="self-center font-semibold max-md:col-span-2">
        {printedName}
        {printed.qty !== null && printed.unit && (
          <span className="block font-normal text-muted text-sm">{`${printed.qty} ${printed.unit}`}</span>
        )}
      </span>
      <select
        className="input max-md:col-span-2 max-md:col-start-2"
        aria-label={`Match stock item for ${printedName}`}
        value={stockItemId}
        onChange={({ target: { value } }) =>
          onChange(
            matchedTo(
              printed,
              items.find(({ id }) => id === value),
            ),
          )
        }
      >
        <option value="">— Unmatched (skip) —</option>
        {items.map(({ id, name, unit, qty }) => (
          <option key={id} value={id}>
            {name} (have {formatStockQty(qty)} {unit})
          </option>
        ))}
      </select>
      <label className="text-muted text-xs max-md:col-start-2">
        Received {item?.unit}
        <NumberInput
          className="input text-ink"
          min={0}
          aria-label={`Received qty for ${printedName}`}
          value={qty}
          onChange={(text) => onChange({ qty: text })}
        />
      </label>
      <label className="text-muted text-xs">
        Unit cost ({currency})
        <NumberInput
          className="input text-ink"
          min={0}
          aria-label={`Unit cost for ${printedName}`}
          value={unitCost}
          onChange={(text) => onChange({ unitCost: text })}
        />
      </label>
    </li>
  );
}
