/*
 * Shows a head office the supply orders of its outlets and moves each one through its life, from
 * submitted to delivered or cancelled. Nothing is changed in the list itself: a button starts a
 * write against the backend, built from the order as it was last read, and useWrite is given
 * onRefresh so that the list can be read anew. Plain status steps go through changeRow, while
 * dispatching and billing call database functions, because they carry more than a status.
 * Dispatching first passes through a dialog whose fields live in this component's state. One
 * isBusy flag is shared by these writes, so a running write disables the other write buttons too.
 */
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { Field } from "../../core/forms/Field";
import { formatMoney } from "../../core/money";
import { useApp } from "../../core/session/app-context";
import { formatShortDate } from "../../core/short-date";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { EmptyState } from "../../core/ui/EmptyState";
import { Modal } from "../../core/ui/Modal";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { useConfirm } from "../../core/ui/use-confirm";
import { ACCENTS, ConsoleRecord, ConsoleRecords } from "../console/ConsoleRecord";
import type { SupplyOrder } from "../console/data";
import { FormerPartnerChip } from "../console/FormerPartnerChip";
import type { HqInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { type SupplyOrderStatus, supplyCategoryOf, supplyStatusOf } from "../supplies";

/**
 * Payment states without an entry here, such as unbilled, fall back to the warning tone where the
 * chip is drawn.
 */
const PAYMENT_TONES: Partial<Record<Row<"franchise_supply_orders">["payment_status"], string>> = {
  paid: "tone-success",
  invoiced: "tone-info",
};
/**
 * States without an entry take ACCENTS.normal, so a cancelled order has the same accent as a
 * submitted one.
 */
const ORDER_ACCENTS: Partial<Record<Row<"franchise_supply_orders">["status"], string>> = {
  delivered: ACCENTS.good,
  dispatched: ACCENTS.moving,
};

export function HqSupplyOrders(inputs: HqInputs) {
  const { currency, outlets, supplyOrders, formerPartners, onRefresh, onJumpTab, viewMode } =
    inputs;
  const { isBusy, write } = useWrite(onRefresh);
  // Governs the invoice button alone; approving, packing, dispatching and cancelling do not ask
  // for this right.
  const mayBill = useApp().can("franchise_hq");
  const { confirm, dialog } = useConfirm();
  const rows = useRowExpansion();
  // The order whose dispatch dialog is open, or null while it is closed. One value serves as both
  // switch and subject, so the dialog cannot be open without an order to send.
  const [dispatching, setDispatching] = useState<SupplyOrder | null>(null);
  // Kept from one dispatch to the next, since startDispatch does not reset it: a desk that sends
  // several orders with the same carrier types it once.
  const [carrier, setCarrier] = useState("HQ Cold-Chain Fleet");
  const [reference, setReference] = useState("");
  // Lot numbers typed in the dialog, keyed by the id of the order's item. A field that was never
  // touched has no key, while one that was filled and cleared again holds an empty text.
  const [lots, setLots] = useState<Record<string, string>>({});
  // A missing amount is shown as zero in the outlet's currency format rather than left blank.
  const money = (amount: number | null) => formatMoney(amount ?? 0, currency);

  // Shared by the step buttons and by cancelOrder. The status the list showed is sent along as a
  // condition, so an order that was approved here but has meanwhile been cancelled elsewhere is
  // not overwritten.
  const setSupplyOrderStatus = (order: SupplyOrder, status: SupplyOrderStatus) =>
    write(async () => {
      // Only the step to delivered carries a time, taken from the browser's clock and written in
      // UTC. Approving writes just { status: "approved" }, so an existing delivered_at is not
      // touched by other steps.
      const stamps = status === "delivered" ? { delivered_at: new Date().toISOString() } : {};
      // Another desk may have moved it on since this list was read.
      await done(
        changeRow(
          "franchise_supply_orders",
          order.id,
          { status, ...stamps },
          { where: { status: order.status } },
        ),
      );
      return `Order ${order.po_number} → ${supplyStatusOf(status).label}`;
    }, "Failed to update order status");

  // Asks before writing, then takes the same path as any other status change. If the order moves
  // on while the question stands open, the condition in setSupplyOrderStatus still compares with
  // the status from when the button was pressed.
  const cancelOrder = async (order: SupplyOrder) => {
    const question = `Cancel order ${order.po_number}? Nothing is sent, and nothing is billed.`;
    if (await confirm(question, "Cancel Order")) await setSupplyOrderStatus(order, "cancelled");
  };

  // Sends nothing but the order's id, so the amounts on the invoice cannot come from what this
  // screen holds. The invoice number in the message is the one the database function returns.
  const billSupplyOrder = async (order: SupplyOrder) => {
    const isBilled = await write(async () => {
      const args = { p_order_id: order.id };
      const { data } = await done(supabase.rpc("bill_franchise_supply_order", args));
      return `Generated Supply/Asset Invoice ${data?.invoice_number} for ${order.po_number}!`;
    }, "Could not bill supply order");
    // The tab changes only after a successful write; on failure the user stays with the order and
    // can try again.
    if (isBilled) onJumpTab("billing");
  };

  // Goes through a database function instead of changeRow because carrier, reference and the lots
  // of the separate items travel with the status in one call. The new status is not sent: the
  // function is told only which order to dispatch.
  const dispatch = (order: SupplyOrder) =>
    write(async () => {
      await done(
        supabase.rpc("dispatch_franchise_supply_order", {
          p_order_id: order.id,
          p_carrier: carrier,
          p_reference: reference,
          p_lots: lots,
        }),
      );
      // Stands after the awaited call on purpose. If that call fails, this line is not reached and
      // the dialog stays open with everything that was typed.
      setDispatching(null);
      return `Order ${order.po_number} → ${supplyStatusOf("dispatched").label}`;
    }, "Failed to update order status");

  // Prepares the dialog's state before opening it. The lots must be emptied, because their keys
  // are item ids of the order that was opened before and would otherwise be sent along with this
  // one.
  function startDispatch(order: SupplyOrder) {
    setLots({});
    // Suggests a reference with six digits, from 100000 to 999999, which the user may overwrite. A
    // random value of 0.5 gives 100000 + 450000, so AWB-550000. Opening the dialog again draws a
    // new one.
    setReference(`AWB-${100_000 + Math.floor(Math.random() * 900_000)}`);
    setDispatching(order);
  }

  // Picks the buttons from the order's status: submitted, approved, preparing, dispatched,
  // delivered. Packing may be skipped, as dispatch is offered from approved as well as from
  // preparing. Cancelling is not among them; it sits in the expanded part of the record.
  function actionsOf(order: SupplyOrder) {
    const isList = viewMode === "list";
    // Builds a button for a step that needs no further input. The short wording is for the list
    // view, the long one for the other view.
    const move = (status: SupplyOrderStatus, short: string, long: string) => (
      <button
        key={status}
        type="button"
        className="btn btn-sm"
        disabled={isBusy}
        onClick={() => setSupplyOrderStatus(order, status)}
      >
        {isList ? short : long}
      </button>
    );
    // The conditions are independent, so several buttons can stand side by side: an approved,
    // unbilled order offers packing, dispatch and, with the right to bill, the invoice. Billing
    // does not wait for delivery; it only excludes cancelled orders and those no longer unbilled.
    return (
      <>
        {order.status === "submitted" && move("approved", "✓ Approve", "✓ Approve Order")}
        {order.status === "approved" && move("preparing", "📦 Pack", "📦 Start Staging / Packing")}
        {["approved", "preparing"].includes(order.status) && (
          <button type="button" className="btn btn-sm" onClick={() => startDispatch(order)}>
            {isList ? "🚚 Dispatch" : "🚚 Dispatch Shipment"}
          </button>
        )}
        {order.status === "dispatched" && move("delivered", "✅ Delivered", "✅ Confirm Delivered")}
        {mayBill && order.payment_status === "unbilled" && order.status !== "cancelled" && (
          <button
            type="button"
            className="btn btn-sm"
            disabled={isBusy}
            onClick={() => billSupplyOrder(order)}
          >
            {isList ? "🧾 Invoice" : "🧾 Generate Supply/Asset Invoice"}
          </button>
        )}
      </>
    );
  }

  return (
    <section className="card grid gap-3 p-4">
      <h2 className="font-bold">{`🚚 Outlet Supply Orders (${supplyOrders.length})`}</h2>
      {supplyOrders.length === 0 ? (
        <EmptyState
          icon="📦"
          title="No supply orders yet"
          hint="What outlets order from your catalog arrives here."
        />
      ) : (
        <ConsoleRecords viewMode={viewMode}>
          {supplyOrders.map((order) => {
            // May find nothing, for instance when the order's outlet is not in the list handed in;
            // the heading then reads "Outlet (OUT)" and the order stays usable.
            const outlet = outlets.find(({ id }) => id === order.franchisee_id);
            const status = supplyStatusOf(order.status);
            // The cancel button in the body needs two things: the order has not been dispatched
            // yet, and no invoice is tied to it. An order in preparation that already has an
            // invoice_id therefore cannot be cancelled here, which keeps the promise in
            // cancelOrder's question that nothing is billed.
            return (
              <ConsoleRecord
                key={order.id}
                viewMode={viewMode}
                accent={ORDER_ACCENTS[order.status] ?? ACCENTS.normal}
                toggleLabel={`Toggle items for ${order.po_number}`}
                open={rows.isExpanded(order.id)}
                onToggle={() => rows.toggleRow(order.id)}
                actions={actionsOf(order)}
                amount={money(order.grand_total)}
                summary={
                  <>
                    <span className="flex flex-wrap items-center gap-2">
                      <span className="badge" translate="no">
                        {order.po_number}
                      </span>
                      <strong translate="no">
                        {`${outlet?.name ?? "Outlet"} (${outlet?.franchise_code ?? "OUT"})`}
                      </strong>
                      <span className={`chip ${status.tone}`}>{status.label}</span>
                      <span
                        className={`chip ${PAYMENT_TONES[order.payment_status] ?? "tone-warning"}`}
                      >
                        {order.payment_status.toUpperCase()}
                      </span>
                      <FormerPartnerChip partners={formerPartners} accountId={order.account_id} />
                    </span>
                    <span className="block text-muted text-sm">
                      {`Ordered ${formatShortDate(order.created_at)} · ${order.items.length} line(s)`}
                    </span>
                  </>
                }
              >
                <p className="flex flex-wrap gap-x-4 text-muted text-sm">
                  <span>{`Tax included: ${money(order.tax_total)}`}</span>
                  {order.requested_delivery_date && (
                    <span>{`Requested delivery: ${formatShortDate(order.requested_delivery_date)}`}</span>
                  )}
                  {order.tracking_reference && (
                    <span>{`AWB: ${order.tracking_reference} (${order.vehicle_or_courier || "Fleet"})`}</span>
                  )}
                </p>
                {order.notes && <p translate="no">{order.notes}</p>}
                <p className="flex flex-wrap gap-2" translate="no">
                  {order.items.map((item) => (
                    <span key={item.id} className="chip tone-neutral max-w-full whitespace-normal">
                      {`${supplyCategoryOf(item.category)?.icon ?? "📦"} ${item.item_name} × ${item.qty} ${item.unit} (${money(item.line_total)})`}
                      {item.lot_number && ` Lot: ${item.lot_number}`}
                    </span>
                  ))}
                </p>
                {["submitted", "approved", "preparing"].includes(order.status) &&
                  !order.invoice_id && (
                    <button
                      type="button"
                      className="btn btn-sm justify-self-start"
                      disabled={isBusy}
                      onClick={() => cancelOrder(order)}
                    >
                      Cancel Order
                    </button>
                  )}
              </ConsoleRecord>
            );
          })}
        </ConsoleRecords>
      )}
      {dialog}
      <Modal
        open={dispatching !== null}
        onClose={() => setDispatching(null)}
        title={`🚚 Dispatch Shipment — ${dispatching?.po_number ?? ""}`}
        footer={
          <CancelOrConfirm
            onCancel={() => setDispatching(null)}
            onConfirm={() => dispatching && dispatch(dispatching)}
            disabled={isBusy}
          >
            🚚 Confirm Dispatch
          </CancelOrConfirm>
        }
      >
        <div className="grid gap-3">
          <Field
            label="Carrier / Vehicle"
            value={carrier}
            onChange={(event) => setCarrier(event.target.value)}
          />
          <Field
            label="AWB / Tracking Reference"
            value={reference}
            onChange={(event) => setReference(event.target.value)}
          />
          {dispatching?.items.map((item) => (
            <Field
              key={item.id}
              label={`Lot of ${item.item_name}`}
              maxLength={60}
              value={lots[item.id] ?? ""}
              onChange={(event) => setLots({ ...lots, [item.id]: event.target.value })}
            />
          ))}
        </div>
      </Modal>
    </section>
  );
}
