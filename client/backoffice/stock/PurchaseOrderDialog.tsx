/*
 * Shows one purchase order and takes it from draft to sending, receiving, cancelling or deletion.
 * The order and its lines come from `usePurchaseOrder`, and after each write the parent is told
 * through `onChanged`. `OrderLine` and `AddItem` save through the `write` they are handed, except
 * for quantities, which go through `changeQty` so that no button is disabled meanwhile. While a
 * delivery is being entered, `ReceiveDelivery` takes the place of the lines and buttons.
 */
import { useState } from "react";
import { addRow, changeRow, deleteRow } from "../../core/backend/write";
import { NumberInput } from "../../core/forms/NumberInput";
import { formatMoney, roundMoney } from "../../core/money";
import { useRestaurant } from "../../core/session/app-context";
import { runWithToast, showToast } from "../../core/toast";
import { ErrorState } from "../../core/ui/ErrorState";
import { useConfirm } from "../../core/ui/use-confirm";
import { formatVenueDayTime } from "../../core/venue-time";
import { handOverOrder } from "./hand-over";
import { type PurchaseOrderLine, useChangeOrderedQty, usePurchaseOrder } from "./queries";
import { ReceiveDelivery } from "./ReceiveDelivery";
import { StatusChip } from "./StatusChip";
import {
  formatStockQty,
  type PurchaseOrder,
  purchaseOrderText,
  type StockItem,
  type Supplier,
  suggestedOrderQty,
} from "./stock";

type Props = {
  id: string;
  items: readonly StockItem[];
  suppliers: readonly Supplier[];
  onChanged: () => void;
  onClose: () => void;
};

export function PurchaseOrderDialog({ id, items, suppliers, onChanged, onClose }: Props) {
  const restaurant = useRestaurant();
  const { order, lines } = usePurchaseOrder(id);
  const [isReceiving, setIsReceiving] = useState(false);
  const [isBusy, setIsBusy] = useState(false);
  const changeOrderedQty = useChangeOrderedQty(id);
  const { confirm, dialog } = useConfirm();

  // Either query failing is enough to show the error, since the dialog needs both the order and
  // its lines.
  const error = order.error ?? lines.error;
  if (error) return <ErrorState error={error} onRetry={onChanged} />;
  // Null means the answer came and held no order, while undefined means there is no answer yet.
  // This test has to come before the next one, which would show a deleted order as loading for
  // ever.
  if (order.data === null) return <p>This order was deleted.</p>;
  if (!order.data || !lines.data) return <p>Loading…</p>;

  // The status decides what is offered. A draft can be edited, sent, received or deleted; a sent
  // or partly received order can be received or cancelled; any other is only shown.
  const { status, invoice_no, invoice_total } = order.data;
  const ordered = lines.data;
  // Stays undefined if the supplier isn't in the list, so the title and `send` have to manage
  // without one.
  const supplier = suppliers.find((known) => known.id === order.data?.supplier_id);
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  // Counts what was ordered, not what has arrived, at the cost stored in each line: 10 × 2.5 and 4
  // × 5 make 45.
  const estimate = roundMoney(
    ordered.reduce((sum, { qty_ordered, unit_cost }) => sum + qty_ordered * unit_cost, 0),
  );

  /** Also after a refusal: a colleague may have changed the order meanwhile. */
  async function write(call: Parameters<typeof runWithToast>[0], success?: string) {
    // While the call runs, sending, deleting the draft and adding an item are disabled, so that a
    // second press doesn't repeat the write.
    setIsBusy(true);
    const { ok } = await runWithToast(call, success);
    setIsBusy(false);
    onChanged();
    // Callers close the dialog only on true, so after a refusal it stays open with the order in
    // view.
    return ok;
  }

  /** Leaves the buttons open: the field is left by pressing one of them. */
  async function changeQty(lineId: number, qty: number) {
    // Leaving the field fires its blur before the click on the button. A button disabled in
    // between would lose that click, and the user would have to press it again.
    await runWithToast(() => changeOrderedQty(lineId, qty));
    onChanged();
  }

  async function send() {
    if (ordered.length === 0) return showToast("Add at least one item first", "err");
    const text = purchaseOrderText(restaurant.name, supplier?.contact_name, ordered);
    const message = { subject: `Order from ${restaurant.name}`, text };
    // The order is marked as sent only after the text has been handed over, so a failed hand-over
    // leaves it a draft that can be tried again.
    const way = await handOverOrder(supplier ?? {}, message, restaurant);
    if (!way) return showToast("This browser could not copy the order text", "err");
    // Any other way than "sent" is reported as copied, which tells the user that the text still
    // has to be passed on.
    const success = way === "sent" ? "Order sent" : "Order text copied — paste it to your supplier";
    const sent = { status: "sent" as const, sent_at: new Date().toISOString() };
    await write(() => changeRow("purchase_orders", id, sent), success);
  }

  async function cancel() {
    // Unlike deleting a draft, cancelling asks first and keeps the order, with only its status
    // changed.
    if (!(await confirm("Cancel this order?", "Cancel order"))) return;
    const isDone = await write(
      () => changeRow("purchase_orders", id, { status: "cancelled" }),
      "Order cancelled",
    );
    if (isDone) onClose();
  }

  return (
    <div className="flex flex-col gap-4">
      <header className="flex flex-wrap items-center gap-3">
        <h3 className="font-bold text-lg">{supplier?.name ?? "Supplier"}</h3>
        <StatusChip status={status} />
        <span className="ms-auto text-muted text-sm">
          {formatVenueDayTime(order.data.created_at, restaurant.timezone)}
        </span>
      </header>
      {isReceiving ? (
        <ReceiveDelivery
          orderId={id}
          lines={ordered}
          onBack={() => setIsReceiving(false)}
          onDone={() => {
            // Leaves the receiving view before the parent is told, so the dialog is back at the
            // order's lines and buttons.
            setIsReceiving(false);
            onChanged();
          }}
        />
      ) : (
        <>
          <ul className="divide-y divide-line">
            {ordered.map((line) => (
              <OrderLine
                key={line.id}
                line={line}
                stocked={items.find((item) => item.id === line.stock_item_id)}
                isDraft={status === "draft"}
                write={write}
                onQty={changeQty}
              />
            ))}
          </ul>
          {status === "draft" && (
            <AddItem
              order={order.data}
              items={items.filter(
                (item) => !ordered.some(({ stock_item_id }) => stock_item_id === item.id),
              )}
              isBusy={isBusy}
              write={write}
            />
          )}
          {estimate > 0 && (
            <p className="flex justify-between font-bold">
              <span>Estimated total</span> <span>{money(estimate)}</span>
            </p>
          )}
          {invoice_no && (
            <p className="text-sm">
              Invoice {invoice_no}
              {invoice_total !== null && ` · ${money(invoice_total)}`}
            </p>
          )}
          <div className="flex flex-wrap gap-2">
            {status === "draft" && (
              <button type="button" className="btn btn-primary" disabled={isBusy} onClick={send}>
                {supplier?.phone
                  ? "📤 Send via WhatsApp"
                  : supplier?.email
                    ? "📤 Send by email"
                    : "📤 Mark sent & copy text"}
              </button>
            )}
            {["draft", "sent", "partial"].includes(status) && (
              <button
                type="button"
                className="btn btn-success"
                disabled={ordered.length === 0}
                onClick={() => setIsReceiving(true)}
              >
                📥 Receive delivery
              </button>
            )}
            {status === "draft" && (
              <button
                type="button"
                className="btn btn-ghost text-danger"
                disabled={isBusy}
                onClick={async () => {
                  // `write` has already called `onChanged` by the time it returns, so the parent
                  // hears of the deletion before the dialog closes.
                  if (await write(() => deleteRow("purchase_orders", id), "Draft deleted"))
                    onClose();
                }}
              >
                Delete
              </button>
            )}
            {["sent", "partial"].includes(status) && (
              <button type="button" className="btn btn-ghost text-danger" onClick={cancel}>
                Cancel order
              </button>
            )}
          </div>
        </>
      )}
      {dialog}
    </div>
  );
}

/**
 * The shape of the dialog's own `write`, for the components below. It resolves to true only if the
 * call went through.
 */
type Write = (call: Parameters<typeof runWithToast>[0], success?: string) => Promise<boolean>;
type LineProps = {
  line: PurchaseOrderLine;
  /** The item as it lies on the shelf, while it is on the stock list. */
  stocked: StockItem | undefined;
  /**
   * Only a draft line has a quantity field and a remove button; later the quantity is plain text.
   */
  isDraft: boolean;
  write: Write;
  onQty: (lineId: number, qty: number) => void;
};

function OrderLine({ line, stocked, isDraft, write, onQty }: LineProps) {
  const { name, unit } = line.item;
  // Undefined means that nobody is typing, and the field shows the saved quantity. Typed text is
  // kept as it is, so that half-finished input isn't reformatted under the user's hands.
  const [typed, setTyped] = useState<string>();

  function saveQty() {
    // Leaving the field untouched gives NaN and clearing it gives 0. Both fail the test below, so
    // neither saves anything, and a line is removed by its own button only. Typing 12 over 10
    // saves 12, and typing 10 again saves nothing.
    const qty = Number(typed);
    if (qty > 0 && qty !== line.qty_ordered) onQty(line.id, qty);
    // Drops the text in every case, so after invalid input the field goes back to the quantity in
    // `line`.
    setTyped(undefined);
  }
  return (
    <li className="flex flex-wrap items-center gap-x-3 gap-y-1 py-2">
      <div className="min-w-0 flex-1 basis-36">
        <p className="font-semibold">{name}</p>
        <p className="text-muted text-sm">
          {[
            stocked && `have ${formatStockQty(stocked.qty)} ${unit}`,
            line.qty_received > 0 && `received ${formatStockQty(line.qty_received)}`,
          ]
            .filter(Boolean)
            .join(" · ")}
        </p>
      </div>
      {isDraft ? (
        <>
          <NumberInput
            min={0}
            className="input w-24 text-right"
            aria-label={`Quantity ${name}`}
            value={typed ?? formatStockQty(line.qty_ordered)}
            onFocus={(event) => event.target.select()}
            onChange={setTyped}
            onBlur={saveQty}
          />
          <span className="w-10 text-muted text-sm">{unit}</span>
          <button
            type="button"
            className="btn btn-ghost btn-sm"
            aria-label="Remove line"
            onClick={() => write(() => deleteRow("purchase_order_lines", line.id))}
          >
            ✕
          </button>
        </>
      ) : (
        <span className="font-semibold">
          {formatStockQty(line.qty_ordered)} {unit}
        </span>
      )}
    </li>
  );
}

type AddItemProps = {
  order: PurchaseOrder;
  items: readonly StockItem[];
  isBusy: boolean;
  write: Write;
};

/**
 * The select's value is fixed, so it returns to its prompt after each choice and the next item can
 * be added at once. Items already ordered are filtered out by the dialog, which keeps an item from
 * being offered twice. A star marks those of the order's own supplier.
 */
function AddItem({ order, items, isBusy, write }: AddItemProps) {
  function add(itemId: string) {
    const item = items.find(({ id }) => id === itemId);
    // The prompt itself matches no item, so choosing it writes nothing.
    if (!item) return;
    // The line takes the item's cost as it is now, and the estimated total reads it from there,
    // not from the stock list. The suggested quantity is only a start and can be changed in the
    // line's field.
    write(() =>
      addRow("purchase_order_lines", {
        po_id: order.id,
        restaurant_id: order.restaurant_id,
        stock_item_id: item.id,
        qty_ordered: suggestedOrderQty(item),
        unit_cost: item.cost,
      }),
    );
  }
  return (
    <select
      className="input"
      aria-label="Add item"
      value=""
      disabled={isBusy}
      onChange={(event) => add(event.target.value)}
    >
      <option value="">＋ Add an item…</option>
      {items.map(({ id, name, supplier_id }) => (
        <option key={id} value={id}>
          {name}
          {supplier_id === order.supplier_id && " ★"}
        </option>
      ))}
    </select>
  );
}
