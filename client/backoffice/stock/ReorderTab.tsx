/*
 * Shows which items have to be reordered, grouped by supplier, and below them the purchase orders
 * as rows or cards. Stock, suppliers and orders come from queries; everything listed is derived
 * from them on each render. Creating an order, from the low items or blank, runs through one
 * helper that blocks further ordering, opens the new order in a dialog and refreshes the data.
 * Opening an existing order sets the same state, so a single dialog serves both. Scanning a
 * supplier invoice is a separate dialog that also ends in a refresh.
 */
import { useState } from "react";
import { AiTools } from "../../ai";
import { supabase } from "../../core/backend/supabase";
import { addRow } from "../../core/backend/write";
import { formatMoney } from "../../core/money";
import { useRestaurant } from "../../core/session/app-context";
import { runWithToast } from "../../core/toast";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { Icon } from "../../core/ui/Icon";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { useRowExpansion } from "../../core/ui/row-expansion";
import type { ViewMode } from "../../core/ui/view-mode";
import { formatVenueDayTime } from "../../core/venue-time";
import { PurchaseOrderDialog } from "./PurchaseOrderDialog";
import { usePurchaseOrders, useRefreshStock, useStockData } from "./queries";
import { StatusChip } from "./StatusChip";
import { SupplierInvoiceScanDialog } from "./SupplierInvoiceScanDialog";
import {
  formatStockQty,
  isLowStock,
  type PurchaseOrder,
  type StockItem,
  suggestedOrderQty,
} from "./stock";

/**
 * One shared empty list, so the fallback keeps the same identity between renders. As never[] it
 * fits the item list as well as the supplier list.
 */
const NOTHING: never[] = [];

export function ReorderTab({ viewMode }: { viewMode: ViewMode }) {
  const { id: restaurantId } = useRestaurant();
  const stock = useStockData();
  const items = stock.items.data ?? NOTHING;
  const suppliers = stock.suppliers.data ?? NOTHING;
  const orders = usePurchaseOrders(restaurantId);
  const refresh = useRefreshStock();
  // Id of the order shown in the dialog, or null when none is open. An empty string is falsy as
  // well and opens nothing.
  const [openOrder, setOpenOrder] = useState<string | null>(null);
  const [isScanning, setIsScanning] = useState(false);
  // Shared by both ways of ordering: while one order is being made, each supplier's button and the
  // blank-order select are disabled, so a second tap cannot start another.
  const [isOrdering, setIsOrdering] = useState(false);

  // Checked before the loading state, because a failed query may have no data and would otherwise
  // show loading rows instead of the error. If several fail, the first in this order is shown, and
  // retrying refreshes them through the one shared function.
  const error = stock.items.error ?? stock.suppliers.error ?? orders.error;
  if (error) return <ErrorState error={error} onRetry={refresh} />;
  // Suppliers are not waited for. Until they arrive the list is empty, so names read "No supplier"
  // and the blank-order select is absent, while items and orders can already be used.
  if (!stock.items.data || !orders.data) return <LoadingRows />;

  // Falls back for a null id and also for an id that is not in the loaded list.
  const supplierName = (id: string | null) =>
    suppliers.find((supplier) => supplier.id === id)?.name ?? "No supplier";
  const low = items.filter(isLowStock);
  // Items without a supplier share the null key. A Map keeps insertion order, so groups appear in
  // the order of their first low item: low items of suppliers A, none, A give A with two items,
  // then the null group with one.
  const groups = new Map<string | null, StockItem[]>();
  for (const item of low) {
    groups.set(item.supplier_id, [...(groups.get(item.supplier_id) ?? []), item]);
  }

  // Takes a request that is already running and waits for it. The flag is lowered before the
  // result is looked at, so ordering becomes possible again after a failure too. Only a success
  // opens the dialog and refreshes, which brings the new order into the list below.
  async function open(order: Promise<{ ok: true; data: string } | { ok: false }>) {
    setIsOrdering(true);
    const made = await order;
    setIsOrdering(false);
    if (!made.ok) return;
    setOpenOrder(made.data);
    refresh();
  }
  // Sends just the supplier id; the items and suggested quantities shown in the group are not part
  // of the call. The group without a supplier has no button, so the id is never null here.
  const orderLowItems = (supplier: string) =>
    open(
      runWithToast(
        () => supabase.rpc("create_po_for_supplier", { p_supplier: supplier }),
        "Draft order created",
      ),
    );
  // Inserts an order row and reshapes the result to what open expects: the id of the first
  // returned row. If no row comes back the id is empty, so no dialog opens but the data is still
  // refreshed. No success text is passed here.
  const orderBlank = (supplier: string) =>
    open(
      runWithToast(() =>
        addRow("purchase_orders", { restaurant_id: restaurantId, supplier_id: supplier }),
      ).then((made) => (made.ok ? { ok: true, data: made.data[0]?.id ?? "" } : { ok: false })),
    );

  // The blank-order select has a fixed empty value, so it returns to its prompt after each choice
  // and the same supplier can be picked again. The order dialog is mounted only while an order is
  // open, whereas the scan dialog stays mounted and is controlled by its open flag.
  return (
    <div className="flex flex-col gap-6">
      <section className="flex flex-col gap-3">
        <header className="flex flex-wrap items-center justify-between gap-2">
          <h2 className="kv-section-title">Needs reordering ({low.length})</h2>
          <AiTools>
            <button
              type="button"
              className="btn btn-sm"
              disabled={items.length === 0}
              onClick={() => setIsScanning(true)}
            >
              <Icon name="receipt" size={16} /> Scan supplier invoice (AI)
            </button>
          </AiTools>
        </header>
        {low.length === 0 && (
          <EmptyState
            icon="✅"
            title="Everything is stocked"
            hint="Items show up here automatically when they fall to their reorder level."
          />
        )}
        <div className="grid items-start gap-3 lg:grid-cols-2">
          {[...groups].map(([supplier, wanted]) => (
            <div key={supplier} className="card flex flex-col gap-2">
              <div className="flex flex-wrap items-center justify-between gap-2">
                <h3 className="font-bold">{supplierName(supplier)}</h3>
                {supplier ? (
                  <button
                    type="button"
                    className="btn btn-primary btn-sm"
                    disabled={isOrdering}
                    onClick={() => orderLowItems(supplier)}
                  >
                    Create order ({wanted.length})
                  </button>
                ) : (
                  <p className="text-muted text-sm">
                    Assign a supplier to these items to order in one tap
                  </p>
                )}
              </div>
              <ul className="divide-y divide-line">
                {wanted.map((item) => (
                  <li key={item.id} className="flex flex-wrap justify-between gap-x-3 py-2">
                    <span translate="no" className="font-semibold">
                      {item.name}
                    </span>
                    <span className="text-sm">
                      {formatStockQty(item.qty)} left → order <b>{suggestedOrderQty(item)}</b>{" "}
                      {item.unit}
                    </span>
                  </li>
                ))}
              </ul>
            </div>
          ))}
        </div>
      </section>

      <section className="flex flex-col gap-3">
        <header className="flex flex-wrap items-center justify-between gap-2">
          <h2 className="kv-section-title">Purchase orders</h2>
          {suppliers.length > 0 && (
            <select
              className="input w-auto"
              aria-label="New blank order for supplier"
              value=""
              disabled={isOrdering}
              onChange={(event) => orderBlank(event.target.value)}
            >
              <option value="">＋ New order for…</option>
              {suppliers.map(({ id, name }) => (
                <option key={id} value={id}>
                  {name}
                </option>
              ))}
            </select>
          )}
        </header>
        {orders.data.length === 0 && <p className="text-muted">No orders yet.</p>}
        {viewMode === "list" ? (
          <OrderRows orders={orders.data} supplierName={supplierName} onOpen={setOpenOrder} />
        ) : (
          <OrderCards orders={orders.data} supplierName={supplierName} onOpen={setOpenOrder} />
        )}
      </section>

      {openOrder && (
        <Modal open wide onClose={() => setOpenOrder(null)} title="Purchase order">
          <PurchaseOrderDialog
            id={openOrder}
            items={items}
            suppliers={suppliers}
            onChanged={refresh}
            onClose={() => setOpenOrder(null)}
          />
        </Modal>
      )}
      <SupplierInvoiceScanDialog
        open={isScanning}
        items={items}
        suppliers={suppliers}
        onClose={() => setIsScanning(false)}
        onReconciled={() => {
          // Closes the scan first, then refreshes so that the lists behind it reflect what was
          // reconciled.
          setIsScanning(false);
          refresh();
        }}
      />
    </div>
  );
}

/**
 * Shared by the row and card views, so they can be swapped by view mode without changing the
 * caller. Both report an order id upwards and hold no open order themselves.
 */
type OrdersProps = {
  orders: readonly PurchaseOrder[];
  supplierName: (id: string) => string;
  onOpen: (id: string) => void;
};

/**
 * Expanding a row shows its details in place; only the action button opens the order dialog. Which
 * rows are expanded is kept here, so it is lost when the view switches to cards.
 */
function OrderRows({ orders, supplierName, onOpen }: OrdersProps) {
  const { timezone, currency, locale } = useRestaurant();
  const rows = useRowExpansion();
  // Times are shown in the restaurant's time zone rather than that of the browser.
  const time = (moment: string) => formatVenueDayTime(moment, timezone);
  return (
    <div className="kv-list">
      {orders.map((order) => {
        const name = supplierName(order.supplier_id);
        // The total is compared with null so that an invoice of 0 is still shown, while the other
        // fields appear only when filled. The draft hint needs the invoice number, sent time and
        // received time all to be missing; it does not look at the status.
        const { invoice_no, invoice_total, sent_at, received_at } = order;
        return (
          <ExpandableListRow
            key={order.id}
            open={rows.isExpanded(order.id)}
            onToggle={() => rows.toggleRow(order.id)}
            toggleLabel={`Toggle details for ${name} order`}
            summary={
              <span className="flex flex-wrap items-center gap-x-3">
                <span className="min-w-0 flex-1">
                  <span className="block font-bold">{name}</span>
                  <span className="block text-muted text-sm">{time(order.created_at)}</span>
                </span>
                <StatusChip status={order.status} />
              </span>
            }
            actions={
              <button type="button" className="btn btn-sm" onClick={() => onOpen(order.id)}>
                Open PO
              </button>
            }
          >
            <div className="flex flex-wrap gap-x-4 gap-y-1 text-sm">
              {invoice_no && <span>Invoice #{invoice_no}</span>}
              {invoice_total !== null && (
                <span>Total: {formatMoney(invoice_total, currency, locale)}</span>
              )}
              {sent_at && <span>Sent {time(sent_at)}</span>}
              {received_at && <span>Received {time(received_at)}</span>}
              {!invoice_no && !sent_at && !received_at && (
                <span>Draft purchase order — open to edit lines or send</span>
              )}
            </div>
          </ExpandableListRow>
        );
      })}
    </div>
  );
}

/**
 * The whole card is one button, so nothing inside it may be interactive. It leaves out the total
 * and the sent and received times, which the row view shows.
 */
function OrderCards({ orders, supplierName, onOpen }: OrdersProps) {
  const { timezone } = useRestaurant();
  return (
    <div className="grid grid-cols-[repeat(auto-fill,minmax(14rem,1fr))] gap-3">
      {orders.map(({ id, supplier_id, created_at, invoice_no, status }) => (
        <button
          key={id}
          type="button"
          className="card flex flex-col items-start gap-1 text-start"
          onClick={() => onOpen(id)}
        >
          <span className="font-bold">{supplierName(supplier_id)}</span>
          <span className="text-muted text-sm">
            {formatVenueDayTime(created_at, timezone)}
            {invoice_no && ` · invoice ${invoice_no}`}
          </span>
          <StatusChip status={status} />
        </button>
      ))}
    </div>
  );
}
