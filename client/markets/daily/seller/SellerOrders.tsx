/*
 * Lists a seller's orders as expandable rows or as cards and moves them from confirmed through
 * packed and out_for_delivery to delivered. Packing and delivering are written straight from their
 * buttons, while dispatching first opens a dialog. Both ways end by rereading "my_grocery_orders",
 * so the new status on screen comes from the backend and isn't patched in locally. Rows and cards
 * share the same step buttons and the same small components for status, warnings, items and
 * shipping facts; they differ in wording and layout.
 */
import { type ReactNode, useState } from "react";
import type { Row } from "../../../../backend/schema";
import { showToast } from "../../../core/toast";
import { EmptyState } from "../../../core/ui/EmptyState";
import { ExpandableListRow } from "../../../core/ui/ExpandableListRow";
import { RecordList } from "../../../core/ui/RecordList";
import { useRowExpansion } from "../../../core/ui/row-expansion";
import type { ViewMode } from "../../../core/ui/view-mode";
import { formatVenueDateTime } from "../../../core/venue-time";
import { type GroceryOrder, missingText, rupees } from "../goods";
import { takeOrderOn, useReread, useSellerOrders } from "../queries";
import { DispatchOrderDialog } from "./DispatchOrderDialog";

/**
 * Shared by both views so they show the same time in the same form, such as "Mar 5, 2:30 PM".
 */
const expectedAt = ({ expected_delivery_at }: GroceryOrder) =>
  formatVenueDateTime(expected_delivery_at, "MMM d, h:mm a");
/**
 * The keys are also the statuses that takeOn accepts, so a new entry here allows a new direct step
 * and supplies its message. out_for_delivery isn't among them because that step goes through the
 * dispatch dialog.
 */
const DONE = {
  packed: "Order packed & ready for shipment",
  delivered: "Order marked as delivered",
};

export function SellerOrders({ sellerId, view }: { sellerId: string; view: ViewMode }) {
  // Orders arrive in pages, which are flattened for the list: pages of 20 and 5 orders give 25
  // items. Before the first page is there the list gets an empty array, and the query itself is
  // passed along too.
  const query = useSellerOrders(sellerId);
  const reread = useReread();
  // Open rows are remembered by order id and not by position, so a reread that brings in new
  // orders doesn't open a different one.
  const rows = useRowExpansion();
  // The order being dispatched, or undefined when the dialog is closed. Clearing it unmounts the
  // dialog, so the next opening starts afresh.
  const [dispatched, setDispatched] = useState<GroceryOrder>();
  // Id of the order whose status is being written; the buttons of other orders stay usable
  // meanwhile.
  const [busyId, setBusyId] = useState<string>();

  // Writes a new status for one order. The backend's answer decides what follows: an error is
  // shown and the list is left alone, a success shows the matching text from DONE and rereads the
  // orders.
  async function takeOn(order: GroceryOrder, status: keyof typeof DONE) {
    setBusyId(order.id);
    const { error } = await takeOrderOn(order.id, status);
    // Released before the error is looked at, so that a failed step can be tried again with the
    // same button.
    setBusyId(undefined);
    if (error) return showToast(`Failed: ${error.message}`, "err");
    showToast(DONE[status]);
    reread("my_grocery_orders");
  }
  /** The list has less room for words than a card. */
  const steps = (order: GroceryOrder, words: Record<"pack" | "dispatch" | "deliver", string>) => {
    // Worked out per order, so a step under way disables all buttons of that order, including
    // dispatch.
    const isBusy = busyId === order.id;
    // The colour class is the only styling that differs between the steps; the rest, with the busy
    // state, is kept in one place.
    const step = (text: string, onClick: () => void, look: string) => (
      <button type="button" className={`btn btn-sm ${look}`} disabled={isBusy} onClick={onClick}>
        {text}
      </button>
    );
    // The status picks the buttons. A confirmed order offers both packing and dispatch, so packing
    // can be skipped; a packed one offers dispatch alone; one out for delivery offers only the
    // delivered step. With another status, delivered for instance, there are no buttons.
    return (
      <>
        {order.status === "confirmed" &&
          step(words.pack, () => takeOn(order, "packed"), "tone-info")}
        {(order.status === "confirmed" || order.status === "packed") &&
          step(words.dispatch, () => setDispatched(order), "tone-loyalty")}
        {order.status === "out_for_delivery" &&
          step(words.deliver, () => takeOn(order, "delivered"), "btn-success")}
      </>
    );
  };

  return (
    <section className="grid gap-4">
      <header>
        <h2 className="kv-section-title">Restaurant Orders & Fulfillment</h2>
        <p className="text-muted text-sm">
          Prepare items, pack, and mark out for delivery with courier tracking numbers.
        </p>
      </header>
      <RecordList
        query={query}
        items={query.data?.pages.flat() ?? []}
        empty={
          <EmptyState
            icon="📋"
            title="No orders received yet."
            hint="Once restaurants place orders, they will appear here for fulfillment."
          />
        }
        viewMode={view}
        cardsClass="lg:grid-cols-2"
        row={(order) => (
          <ExpandableListRow
            className="[--row-summary:13rem]"
            open={rows.isExpanded(order.id)}
            onToggle={() => rows.toggleRow(order.id)}
            toggleLabel={`Toggle Order #${order.order_no} details`}
            summary={
              <span className="grid gap-1">
                <span className="flex flex-wrap items-center gap-2">
                  <strong translate="no">#{order.order_no}</strong>
                  <StatusChip status={order.status} />
                  <Warnings order={order} />
                </span>
                <span className="text-muted text-sm">
                  Buyer: <span translate="no">{order.buyer_name}</span>{" "}
                  {`· ${order.items?.length ?? 0} item(s)`}
                </span>
              </span>
            }
            amount={rupees(order.seller_net_cents)}
            amountNote="Net Payout"
            actions={steps(order, {
              pack: "📦 Mark Packed",
              dispatch: "🚚 Dispatch",
              deliver: "✓ Delivered",
            })}
          >
            <div className="grid gap-3 text-sm">
              <ItemsToPack order={order} />
              <Fact name="Delivery Address:">
                <span translate="no">
                  {order.delivery_address}
                  {order.buyer_phone && ` (${order.buyer_phone})`}
                </span>
              </Fact>
              <Fact name="Expected:">{expectedAt(order)}</Fact>
              <Fact name="Carrier / Tracking:">
                <Carrier order={order} /> · <TrackingNumber order={order} />
              </Fact>
              <Fact name="Order Gross:">{rupees(order.total_cents)}</Fact>
            </div>
          </ExpandableListRow>
        )}
        card={(order) => (
          <article className="card grid content-start gap-3 text-sm">
            <header className="flex flex-wrap items-start justify-between gap-2">
              <div className="min-w-0">
                <h3 className="flex flex-wrap items-center gap-2 font-bold text-base">
                  <span translate="no">#{order.order_no}</span>
                  <StatusChip status={order.status} isCard />
                  <Warnings order={order} />
                </h3>
                <p className="text-muted wrap-anywhere">
                  Buyer:{" "}
                  <span translate="no">
                    {order.buyer_name}
                    {order.buyer_phone && ` (${order.buyer_phone})`}
                  </span>{" "}
                  • Delivery: <span translate="no">{order.delivery_address}</span>
                </p>
              </div>
              <div className="text-end">
                <span className="block text-muted">Your Net Payout</span>
                <strong className="text-lg">{rupees(order.seller_net_cents)}</strong>
                <span className="block text-muted">{`Order gross: ${rupees(order.total_cents)}`}</span>
              </div>
            </header>
            <ItemsToPack order={order} />
            <Fact name="Expected Delivery:">{expectedAt(order)}</Fact>
            <Fact name="Carrier / Courier:">
              <Carrier order={order} />
            </Fact>
            <Fact name="Tracking Number:">
              <TrackingNumber order={order} />
            </Fact>
            <footer className="flex flex-wrap gap-2">
              {steps(order, {
                pack: "📦 Mark as Packed",
                dispatch: "🚚 Mark Out for Delivery (Add Tracking)",
                deliver: "✓ Mark Order Delivered",
              })}
            </footer>
          </article>
        )}
      />
      {dispatched && (
        <DispatchOrderDialog
          open
          order={dispatched}
          onClose={() => setDispatched(undefined)}
          onDone={() => {
            // Runs once the dialog reports success, whereas onClose only clears the order without
            // a reread.
            setDispatched(undefined);
            // Must name the same data as the reread in takeOn, or a dispatched order would keep
            // its old status and buttons on screen.
            reread("my_grocery_orders");
          }}
        />
      )}
    </section>
  );
}

/**
 * Partial because not all statuses need a tone of their own: confirmed isn't listed and falls back
 * to tone-warning in the chip. The keys are tied to the schema, so a misspelt status fails to
 * compile.
 */
const STATUS_TONES: Partial<Record<Row<"grocery_orders">["status"], string>> = {
  delivered: "tone-success",
  out_for_delivery: "tone-loyalty",
  packed: "tone-info",
};

/**
 * Shows the raw status as a label. All underscores are replaced, so out_for_delivery reads "OUT
 * FOR DELIVERY"; a plain replace with a string would stop after the first one.
 */
function StatusChip({
  status,
  isCard = false,
}: {
  status: Row<"grocery_orders">["status"];
  isCard?: boolean;
}) {
  // The pulse is kept to cards, and there to orders on the road; the denser list shows the same
  // chip without movement.
  const isOnItsWay = isCard && status === "out_for_delivery";
  return (
    <span
      className={`chip ${STATUS_TONES[status] ?? "tone-warning"} ${isOnItsWay ? "animate-pulse" : ""}`}
    >
      {status.replaceAll("_", " ").toUpperCase()}
    </span>
  );
}

/**
 * The flags are tested one by one and don't exclude each other, so an order can carry several
 * chips, or none.
 */
const Warnings = ({ order }: { order: GroceryOrder }) => (
  <>
    {order.flags.missing && <span className="chip tone-danger">Stock ran out</span>}
    {order.flags.unchecked && <span className="chip tone-warning">Payment not checked yet</span>}
    {order.flags.called_off && <span className="chip tone-danger">Called off</span>}
    {order.flags.unpaid && <span className="chip tone-danger">Not paid</span>}
  </>
);

/**
 * An order without items gives an empty list under the heading. A line joins quantity, unit and
 * name, so 5, kg and Tomatoes read "5 kg × Tomatoes". The product id is the React key and has to
 * be unique within an order.
 */
function ItemsToPack({ order }: { order: GroceryOrder }) {
  // More than a yes or no: the same value that switches the notice on is turned into the text
  // saying what is short.
  const { missing } = order.flags;
  return (
    <div>
      <h4 className="font-semibold">Items to Pack:</h4>
      <ul>
        {order.items?.map((item) => (
          <li key={item.product_id} className="flex justify-between gap-4" translate="no">
            <span className="wrap-anywhere">{`${item.quantity} ${item.unit} × ${item.name}`}</span>
            <span>{rupees(item.line_total_cents)}</span>
          </li>
        ))}
      </ul>
      {missing && (
        <p className="tone-danger mt-2 rounded-lg p-2">
          This was paid after your stock had run out. Missing:{" "}
          <span translate="no">{missingText(missing)}</span>
        </p>
      )}
    </div>
  );
}

/**
 * One labelled line. Children may be text or elements, and long values such as tracking numbers
 * may break anywhere, so they don't push the layout wider.
 */
const Fact = ({ name, children }: { name: string; children: ReactNode }) => (
  <p className="wrap-anywhere">
    <span className="text-muted">{name}</span> {children}
  </p>
);

/**
 * An empty name counts as missing, just like null. Only the real name is marked translate="no", so
 * browser translation can still handle the fallback words.
 */
const Carrier = ({ order }: { order: GroceryOrder }) =>
  order.carrier_name ? <span translate="no">{order.carrier_name}</span> : "Not assigned";
const TrackingNumber = ({ order }: { order: GroceryOrder }) =>
  order.tracking_no ? <span translate="no">{order.tracking_no}</span> : "None";
