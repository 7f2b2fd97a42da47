/*
 * Records what arrived for one purchase order. Each order line starts with its outstanding
 * quantity and known price, the user corrects what differs, and submitting sends the lines
 * together with the optional invoice details in one server call. The lines are frozen at first
 * render and each carries the quantity received until then, which lets the server notice a booking
 * made in between. The entries are kept as text while typing and become numbers just before
 * sending.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { entryIds } from "../../core/forms/entry-ids";
import { Field } from "../../core/forms/Field";
import { NumberInput } from "../../core/forms/NumberInput";
import { runWithToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";
import type { PurchaseOrderLine } from "./queries";
import { formatStockQty } from "./stock";

type Props = {
  orderId: string;
  lines: readonly PurchaseOrderLine[];
  onBack: () => void;
  onDone: () => void;
};
/**
 * Both fields hold what stands in the inputs, so an empty price stays distinguishable from 0. With
 * 10 ordered and 4 received the quantity starts from 6; with 12 received of 10 the difference of
 * -2 is raised to 0.
 */
type Entry = { qty: string; price: string };

/** Filled in from the order, so that only what differs has to be typed. */
const expected = ({ qty_ordered, qty_received, unit_cost }: PurchaseOrderLine): Entry => ({
  qty: formatStockQty(Math.max(0, qty_ordered - qty_received)),
  price: unit_cost ? String(unit_cost) : "",
});

/**
 * Number("") would give 0, so empty text is caught first and becomes null: "" gives null, "0"
 * gives 0.
 */
const numberOf = (text: string) => (text === "" ? null : Number(text));

export function ReceiveDelivery({ orderId, lines: current, onBack, onDone }: Props) {
  // As they were when counting began: what a colleague books meanwhile must not pass for known.
  const [lines] = useState(current);
  // Keyed by line id and built once through the initialiser function; later renders keep what was
  // typed.
  const [entries, setEntries] = useState(
    () => new Map(lines.map((line) => [line.id, expected(line)])),
  );
  const [invoiceNo, setInvoiceNo] = useState("");
  const [invoiceTotal, setInvoiceTotal] = useState("");
  const [isSaving, setIsSaving] = useState(false);
  // React calls entryIds on the first render and keeps its result, so each submit of this form
  // asks the same keyOf for its key.
  const [keyOf] = useState(entryIds);

  const entryOf = (line: PurchaseOrderLine) => entries.get(line.id) ?? expected(line);
  // Copies the map, because React would skip the render if it got the same object back. Merging
  // into the present entry lets a new price leave the typed quantity alone.
  const change = (line: PurchaseOrderLine, changes: Partial<Entry>) =>
    setEntries(new Map(entries).set(line.id, { ...entryOf(line), ...changes }));

  async function receive() {
    setIsSaving(true);
    // Set from inside the callback, since only ok is taken from the toast result.
    let isOvertaken = false;
    const { ok } = await runWithToast(async () => {
      // Built once as a value of its own, because it is both the request body and what the
      // idempotency key is asked for.
      const delivery = {
        p_po: orderId,
        p_invoice_no: invoiceNo.trim() || null,
        p_invoice_total: numberOf(invoiceTotal),
        p_lines: lines.map((line) => ({
          line_id: line.id,
          received_before: line.qty_received,
          // Nothing typed is nothing received.
          qty_received: numberOf(entryOf(line).qty) ?? 0,
          unit_cost: numberOf(entryOf(line).price),
        })),
      };
      const answer = await supabase.rpc("receive_purchase_order", {
        ...delivery,
        p_idempotency_key: keyOf(delivery),
      });
      isOvertaken = answer.error?.details === "received_meanwhile";
      return answer;
    }, "Stock updated");
    setIsSaving(false);
    // An overtaken delivery also leaves the form: its frozen quantities are out of date, so
    // sending them again could not succeed. Other failures keep the form open with all entries in
    // place.
    if (ok || isOvertaken) onDone();
  }

  return (
    <form className="flex flex-col gap-4" onSubmit={submits(receive)}>
      <p className="text-muted text-sm">
        Check what actually arrived. Quantities are filled in from your order — change only what's
        different.
      </p>
      <ul className="divide-y divide-line">
        {lines.map((line) => {
          const { name, unit } = line.item;
          const { qty, price } = entryOf(line);
          return (
            <li key={line.id} className="flex flex-wrap items-center gap-x-3 gap-y-1 py-2">
              <div className="min-w-0 flex-1 basis-full sm:basis-36">
                <p className="font-semibold">{name}</p>
                <p className="text-muted text-sm">
                  ordered {formatStockQty(line.qty_ordered)}
                  {line.qty_received > 0 &&
                    `, already received ${formatStockQty(line.qty_received)}`}
                </p>
              </div>
              <NumberInput
                min={0}
                className="input w-24 text-right"
                aria-label={`Received ${name}`}
                value={qty}
                onFocus={(event) => event.target.select()}
                onChange={(text) => change(line, { qty: text })}
              />
              <span className="w-8 text-muted text-sm">{unit}</span>
              <NumberInput
                min={0}
                className="input w-24 text-right"
                aria-label={`Price ${name}`}
                placeholder="price"
                value={price}
                onChange={(text) => change(line, { price: text })}
              />
            </li>
          );
        })}
      </ul>
      <div className="grid gap-3 sm:grid-cols-2">
        <Field
          label="Invoice no. (optional)"
          autoComplete="off"
          value={invoiceNo}
          onChange={(event) => setInvoiceNo(event.target.value)}
        />
        <label className="label">
          Invoice total (optional)
          <NumberInput min={0} value={invoiceTotal} onChange={setInvoiceTotal} />
        </label>
      </div>
      <div className="flex gap-2">
        <button type="button" className="btn" onClick={onBack}>
          Back
        </button>
        <button
          type="submit"
          className="btn btn-success flex-1"
          disabled={isSaving}
          aria-busy={isSaving}
        >
          ✓ Add to stock
        </button>
      </div>
    </form>
  );
}
