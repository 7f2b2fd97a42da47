/*
 * Shows a buyer the market orders they have placed, gathered by checkout, either as collapsible
 * rows or as cards. Orders are loaded in pages, flattened and grouped, and then each one goes to a
 * row or a card. Both views are built from the same small parts for payment, goods that ran out,
 * tracking, delivery progress and items, so a change to one of those parts shows in both. The cart
 * is opened here as well, because a checkout that was sent but not yet answered can still have a
 * payment open.
 */
import { copyText } from "../../core/device/copy-text";
import { whatsappChatLink } from "../../core/guests/contact";
import { useApp } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { formatVenueDateTime } from "../../core/venue-time";
import { OpenPaymentNotice } from "../payments/OpenPaymentNotice";
import { useGroceryCart } from "./cart";
import { missingText, rupees } from "./goods";
import { deliveryStep, GROCERY_DELIVERY_STEPS, groupByCheckout } from "./my-orders";
import { type BoughtOrder, useArrival, useMyOrders } from "./queries";

/**
 * Placing times use the 24-hour clock (14:05), while delivery times below use the 12-hour one with
 * the weekday (2:05 PM). Both go through the venue formatter instead of the browser's own date
 * formatting.
 */
const placedAt = (at: string) => formatVenueDateTime(at, "MMM d, yyyy HH:mm");
const expectedAt = ({ expected_delivery_at }: BoughtOrder) =>
  formatVenueDateTime(expected_delivery_at, "EEEE, MMM d, yyyy • h:mm a");

/**
 * The hooks stand above the early returns because React needs the same hooks in the same order on
 * each render. A new hook belongs up there too, before the pending check.
 */
export function MyMarketOrders() {
  const query = useMyOrders();
  // Without a session the user id is undefined and the guest cart is opened. The sent id is set
  // only while a cart has been sent and its orders haven't yet been matched by the store's
  // hasArrived; at other times it is undefined.
  const { store, sentId } = useGroceryCart(useApp().session?.user.id);
  // An open payment does two things below: it puts a notice above the list, and it holds back the
  // empty state, so that a buyer whose first payment is still under way isn't told there are no
  // orders.
  const openPayment = useArrival(store, sentId);
  // The toggle in the header is given the same key as its preference key, so change the two
  // together.
  const [view, setView] = useViewMode("grocery-orders");
  const rows = useRowExpansion();
  // Flattening comes before grouping, so that orders of one checkout can be brought together even
  // when they were loaded on different pages. Before there is data, the list is simply empty.
  const checkouts = groupByCheckout(query.data?.pages.flat() ?? []);
  // The group state works on checkout ids, in the order shown. It is also what the expand and
  // collapse buttons act on, and these appear only in the list view with more than one checkout.
  const groups = useCollapsibleGroups(checkouts.map(({ id }) => id));

  if (query.isPending) {
    return <p className="py-8 text-center text-muted">Loading your orders…</p>;
  }
  // The error takes over the page only when there is nothing to show. If a later load fails, the
  // orders already loaded stay on screen.
  if (query.error && checkouts.length === 0) {
    return (
      <div role="alert" className="card grid justify-items-center gap-3 py-8 text-center">
        <h2 className="font-bold text-lg">Could not load your orders</h2>
        <p>{query.error.message}</p>
        <button type="button" className="btn" onClick={() => query.refetch()}>
          Try again
        </button>
      </div>
    );
  }

  // Used by both list layouts below. Whether a row is open is looked up by order id up here, so it
  // doesn't depend on where in the layout the row is drawn.
  const row = (order: BoughtOrder) => (
    <OrderRow
      key={order.id}
      order={order}
      isOpen={rows.isExpanded(order.id)}
      onToggle={() => rows.toggleRow(order.id)}
    />
  );
  // True for exactly one checkout holding exactly one order, where a collapsible heading would
  // only hide the single row. One checkout with two sellers' orders gives false, and so do two
  // checkouts with one order each.
  const isSingle = checkouts.length === 1 && checkouts[0]?.orders.length === 1;
  return (
    <div className="grid gap-4">
      <header className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-60">
          <h2 className="kv-section-title">My Market Orders</h2>
          <p className="text-muted text-sm">
            Track your orders, delivery windows, and carrier tracking numbers. One checkout can
            contain orders from several sellers.
          </p>
        </div>
        {view === "list" && checkouts.length > 1 && (
          <ExpandCollapseAllButtons
            label="checkouts"
            allExpanded={groups.allExpanded}
            allCollapsed={groups.allCollapsed}
            onExpandAll={groups.expandAll}
            onCollapseAll={groups.collapseAll}
          />
        )}
        <ViewModeToggle
          value={view}
          onChange={setView}
          preferenceKey="grocery-orders"
          label="Orders"
        />
      </header>

      {openPayment && <OpenPaymentNotice payment={openPayment} isCart />}
      {checkouts.length === 0 && !openPayment && (
        <EmptyState
          icon="📦"
          title="No orders yet"
          hint="Browse the daily goods market to order from approved local sellers."
        />
      )}
      {checkouts.map(({ id, createdAt, orders }) => {
        const placed = placedAt(createdAt);
        // Cards name their own placing time, so the line above them is needed only to tell that
        // several orders belong to one checkout. Cards have nothing to fold, so the group state is
        // left unused here.
        if (view === "cards") {
          return (
            <section key={id} className="grid gap-2">
              {orders.length > 1 && (
                <p className="flex flex-wrap items-center gap-2 text-muted text-sm">
                  <span className="chip tone-info">One checkout</span>
                  {`${orders.length} seller orders placed together on ${placed}`}
                </p>
              )}
              <div className="grid gap-3 lg:grid-cols-2">
                {orders.map((order) => (
                  <OrderCard key={order.id} order={order} />
                ))}
              </div>
            </section>
          );
        }
        // The lone order is drawn as a bare row; otherwise each checkout becomes a section that
        // carries the placing time and the number of its orders.
        return isSingle ? (
          <div key={id} className="kv-list">
            {orders.map(row)}
          </div>
        ) : (
          <CollapsibleSection
            key={id}
            title={`Checkout · ${placed}`}
            count={orders.length}
            open={groups.isOpen(id)}
            onToggle={() => groups.toggle(id)}
            bodyClassName="px-2 pb-2"
          >
            <div className="kv-list">{orders.map(row)}</div>
          </CollapsibleSection>
        );
      })}
      {query.hasNextPage && (
        <button
          type="button"
          className="btn justify-self-center"
          disabled={query.isFetchingNextPage}
          onClick={() => query.fetchNextPage()}
        >
          Show more
        </button>
      )}
    </div>
  );
}

/**
 * The seller comes joined to the order and can be absent; the general name then stands in, so the
 * row still reads as a sentence.
 */
const sellerOf = ({ grocery_sellers: seller }: BoughtOrder) =>
  seller?.business_name ?? "Market seller";

/**
 * A method that isn't listed here is shown as it is stored: "upi" reads "UPI", while an unlisted
 * "cash" would read "cash".
 */
const PAID_BY: Record<string, string> = { upi: "UPI", card: "Card", bank_escrow: "Bank transfer" };

const PaymentChip = ({ order }: { order: BoughtOrder }) => (
  <>
    <span className="chip first-letter:uppercase">
      {`${order.payment_status} • ${PAID_BY[order.payment_method] ?? order.payment_method}`}
    </span>
    {order.flags.called_off && <span className="chip tone-danger">Called off</span>}
  </>
);

/** What had run out before the payment came. */
const MissingGoods = ({ order }: { order: BoughtOrder }) =>
  order.flags.missing ? (
    <span className="chip tone-danger h-auto whitespace-normal font-normal">
      Ran out: <span translate="no">{missingText(order.flags.missing)}</span>
    </span>
  ) : null;

/**
 * The link appears only if the phone holds at least one digit. A missing seller, a missing phone
 * or a text such as "-" all give no button, instead of a chat link that leads nowhere.
 */
function ContactLink({ order }: { order: BoughtOrder }) {
  const phone = order.grocery_sellers?.phone ?? "";
  return /\d/.test(phone) ? (
    <a
      className="btn btn-sm"
      href={whatsappChatLink(phone)}
      target="_blank"
      rel="noreferrer"
      title="Message the seller on WhatsApp"
    >
      Contact Seller
    </a>
  ) : null;
}

/**
 * The row's open state belongs to the parent, which passes it in with its toggle. The summary
 * stays visible when closed; delivery, tracking and items are in the body.
 */
function OrderRow(props: { order: BoughtOrder; isOpen: boolean; onToggle: () => void }) {
  const { order, isOpen, onToggle } = props;
  const items = order.items ?? [];
  // deliveryStep gives an index into the steps, not a step. The label is left out for a cancelled
  // order, whose progress would mean nothing; DeliveryTracker explains the cancellation in the
  // body instead.
  const step = GROCERY_DELIVERY_STEPS[deliveryStep(order.status)];
  return (
    <ExpandableListRow
      className="[--row-summary:13rem]"
      open={isOpen}
      onToggle={onToggle}
      toggleLabel={`Toggle Order #${order.order_no} details`}
      summary={
        <span className="grid gap-1">
          <span className="flex flex-wrap items-center gap-2">
            <strong translate="no">#{order.order_no}</strong>
            {order.status !== "cancelled" && <span className="chip tone-info">{step?.label}</span>}
            <PaymentChip order={order} />
            <MissingGoods order={order} />
          </span>
          <span className="text-muted text-sm">
            {`Seller: ${sellerOf(order)} · ${items.length} ${items.length === 1 ? "item" : "items"}`}
          </span>
        </span>
      }
      amount={rupees(order.total_cents)}
      actions={<ContactLink order={order} />}
    >
      <div className="grid gap-3 text-sm">
        <p>
          <span className="text-muted">Expected Delivery:</span>{" "}
          <strong>{expectedAt(order)}</strong> <span className="chip">{order.delivery_mode}</span>
        </p>
        <div className="flex flex-wrap items-center gap-2">
          <span className="text-muted">Carrier & Tracking:</span>
          <Tracking order={order}>Copy</Tracking>
        </div>
        <DeliveryTracker order={order} />
        {items.length > 0 && <OrderedItems order={order} />}
      </div>
    </ExpandableListRow>
  );
}

/**
 * The same facts as in the row, but with nothing to open. Here the item heading is shown even for
 * an order without items, where the row leaves it out.
 */
function OrderCard({ order }: { order: BoughtOrder }) {
  return (
    <article className="card grid content-start gap-3 text-sm">
      <header className="flex flex-wrap items-center justify-between gap-2">
        <h3 className="flex flex-wrap items-center gap-2 font-bold text-base">
          <span translate="no">#{order.order_no}</span>
          <PaymentChip order={order} />
          <MissingGoods order={order} />
        </h3>
        <span className="text-end">
          <span className="block text-muted">Total</span>
          <strong className="text-lg">{rupees(order.total_cents)}</strong>
        </span>
      </header>
      <p className="text-muted">
        {`Seller: ${sellerOf(order)} • Placed ${placedAt(order.created_at)}`}
      </p>
      <div className="grid gap-3 rounded-xl bg-sunk p-3 sm:grid-cols-2">
        <div>
          <h4 className="text-muted">Expected Delivery Window</h4>
          <strong>{expectedAt(order)}</strong> <span className="chip">{order.delivery_mode}</span>
        </div>
        <div>
          <h4 className="text-muted">Carrier & Tracking</h4>
          <div className="flex flex-wrap items-center gap-2">
            <Tracking order={order}>📋</Tracking>
          </div>
        </div>
      </div>
      <DeliveryTracker order={order} />
      <OrderedItems order={order} />
      <ContactLink order={order} />
    </article>
  );
}

/**
 * The children are only the face of the copy button, a word in the row and a symbol in the card.
 * The button's aria-label names it for screen readers in both cases.
 */
function Tracking({ order, children }: { order: BoughtOrder; children: string }) {
  const number = order.tracking_no;
  if (!number) return <span>Tracking number will appear once the order is dispatched</span>;
  // The number is handed in as an argument because a function declaration is hoisted, so
  // TypeScript doesn't carry the check above into its body and would still see a possibly missing
  // value.
  async function copy(number: string) {
    // Where copying is refused, the number can still be read here.
    if (await copyText(number)) showToast(`Copied tracking #${number} to clipboard`);
  }
  // Only a real carrier name is kept from being translated; the fallback is ordinary interface
  // text. An empty name counts as missing too.
  return (
    <>
      <span translate={order.carrier_name ? "no" : undefined}>
        {order.carrier_name || "Direct Courier"}
      </span>
      <code className="font-bold wrap-anywhere" translate="no">
        {number}
      </code>
      <button
        type="button"
        className="btn btn-sm"
        title="Copy tracking number"
        aria-label="Copy tracking number"
        onClick={() => copy(number)}
      >
        {children}
      </button>
    </>
  );
}

/**
 * Names, units and line totals come from the order itself, not from today's catalogue, so they
 * don't follow later price changes. The product id is the React key, which relies on a product
 * standing in an order only once.
 */
function OrderedItems({ order }: { order: BoughtOrder }) {
  const items = order.items ?? [];
  return (
    <div>
      <h4 className="text-muted">{`Ordered items (${items.length}):`}</h4>
      <ul>
        {items.map((item) => (
          <li key={item.product_id} className="flex justify-between gap-4" translate="no">
            <span className="wrap-anywhere">{item.name}</span>
            <span className="whitespace-nowrap">
              {`${item.quantity} ${item.unit} • ${rupees(item.line_total_cents)}`}
            </span>
          </li>
        ))}
      </ul>
    </div>
  );
}

/**
 * A cancelled order gets a sentence in place of the steps, and the called_off flag decides which:
 * the shop has closed, or no payment was found.
 */
function DeliveryTracker({ order: { status, flags } }: { order: BoughtOrder }) {
  if (status === "cancelled") {
    return (
      <p className="tone-danger rounded-lg p-2">
        {flags.called_off
          ? "This shop has closed before it sent your order. Your money goes back to you."
          : "The platform found no payment for this order, so it isn't sent."}
      </p>
    );
  }
  // A zero-based index, while the circles count from 1. With 1 here, circles 1 and 2 are filled,
  // circle 2 also has the ring and is announced as the current step, and the later ones stay grey.
  // The grid has four fixed columns, so a fifth step would wrap onto a second row.
  const current = deliveryStep(status);
  return (
    <ol className="grid grid-cols-4 gap-2 text-center text-xs">
      {GROCERY_DELIVERY_STEPS.map(({ id, label }, index) => (
        <li
          key={id}
          aria-current={index === current ? "step" : undefined}
          className="grid justify-items-center gap-1"
        >
          <span
            className={`grid size-8 place-items-center rounded-full font-bold ${index <= current ? "tone-success-solid" : "bg-sunk text-muted"} ${index === current ? "ring-4 ring-success/30" : ""}`}
          >
            {index + 1}
          </span>
          <span className={index <= current ? "font-semibold" : "text-muted"}>{label}</span>
        </li>
      ))}
    </ol>
  );
}
