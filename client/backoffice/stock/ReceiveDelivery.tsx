import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { newId } from "../../core/new-id";
import { readNumber } from "../../core/read-number";
import { runWithToast, showToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";
import type { PurchaseOrderLine } from "./queries";
import { formatStockQty } from "./stock";

type Props = {
  orderId: string;
  lines: readonly PurchaseOrderLine[];
  onBack: () => void;
  onDone: () => void;
};
type Entry = { qty: string; price: string };

/** Filled in from the order, so that only what differs has to be typed. */
const expected = ({ qty_ordered, qty_received, unit_cost }: PurchaseOrderLine): Entry => ({
  qty: formatStockQty(Math.max(0, qty_ordered - qty_received)),
  price: unit_cost ? String(unit_cost) : "",
});

export function ReceiveDelivery({ orderId, lines: current, onBack, onDone }: Props) {
  // As they were when counting began: what a colleague books meanwhile must not pass for known.
  const [lines] = useState(current);
  const [entries, setEntries] = useState(
    () => new Map(lines.map((line) => [line.id, expected(line)])),
  );
  const [invoiceNo, setInvoiceNo] = useState("");
  const [invoiceTotal, setInvoiceTotal] = useState("");
  const [isSaving, setIsSaving] = useState(false);
  /** A delivery is booked once, also when it is sent again after a lost reply. */
  const [key] = useState(newId);

  const entryOf = (line: PurchaseOrderLine) => entries.get(line.id) ?? expected(line);
  const change = (line: PurchaseOrderLine, changes: Partial<Entry>) =>
    setEntries(new Map(entries).set(line.id, { ...entryOf(line), ...changes }));

  async function receive() {
    const total = invoiceTotal.trim() ? readNumber(invoiceTotal) : null;
    if (invoiceTotal.trim() && total === null) {
      return showToast("The invoice total is not a number", "err");
    }
    const unread = lines.find((line) => {
      const { price } = entryOf(line);
      return price.trim() && readNumber(price) === null;
    });
    if (unread) return showToast(`The price of ${unread.item.name} is not a number`, "err");
    setIsSaving(true);
    let isOvertaken = false;
    const { ok } = await runWithToast(async () => {
      const answer = await supabase.rpc("receive_purchase_order", {
        p_po: orderId,
        p_invoice_no: invoiceNo.trim() || null,
        p_invoice_total: total,
        p_lines: lines.map((line) => ({
          line_id: line.id,
          received_before: line.qty_received,
          // Nothing typed is nothing received; what is no number is refused.
          qty_received: entryOf(line).qty.trim() ? readNumber(entryOf(line).qty) : 0,
          unit_cost: readNumber(entryOf(line).price),
        })),
        p_idempotency_key: key,
      });
      isOvertaken = answer.error?.details === "received_meanwhile";
      return answer;
    }, "Stock updated");
    setIsSaving(false);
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
              <input
                className="input w-24 text-right"
                inputMode="decimal"
                autoComplete="off"
                aria-label={`Received ${name}`}
                value={qty}
                onFocus={(event) => event.target.select()}
                onChange={(event) => change(line, { qty: event.target.value })}
              />
              <span className="w-8 text-muted text-sm">{unit}</span>
              <input
                className="input w-24 text-right"
                inputMode="decimal"
                autoComplete="off"
                aria-label={`Price ${name}`}
                placeholder="price"
                value={price}
                onChange={(event) => change(line, { price: event.target.value })}
              />
            </li>
          );
        })}
      </ul>
      <div className="grid gap-3 sm:grid-cols-2">
        <label className="label">
          Invoice no. (optional)
          <input
            className="input"
            autoComplete="off"
            value={invoiceNo}
            onChange={(event) => setInvoiceNo(event.target.value)}
          />
        </label>
        <label className="label">
          Invoice total (optional)
          <input
            className="input"
            inputMode="decimal"
            autoComplete="off"
            value={invoiceTotal}
            onChange={(event) => setInvoiceTotal(event.target.value)}
          />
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
