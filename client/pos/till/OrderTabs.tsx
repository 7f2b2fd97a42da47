/*
 * Draws the open orders as a row of tabs on wider screens and as a single strip on phones. The
 * facts of each order, such as label, amount and flags, are worked out once at the top and passed
 * down by position, while memoised rows and tabs avoid drawing again what has not changed. Taps go
 * back to the till, which opens the order, and a pointer entering a tab lets the till read ahead.
 * Two warning buttons before the row jump to the first order that awaits approval or confirmation.
 */
import { memo, useEffect, useMemo, useRef } from "react";
import { orderStatusDot } from "../../core/orders/order-statuses";
import { Icon } from "../../core/ui/Icon";
import { useOneTabStop } from "../../core/ui/one-tab-stop";
import { HandOverButton } from "../hand-over/HandOverDialog";
import { CHANNEL_GROUPS, type ChannelGroup } from "../order/channel-groups";
import type { Order } from "../order/names";
import { orderFacts } from "./order-facts";
import type { Till } from "./use-till";

type Props = { till: Till; orders: readonly Order[] };

/** One tab for each order, to jump between tables. Phones show the current one and a way to the rest. */
export function OrderTabs({ till, orders }: Props) {
  const { restaurant, tableLabels, openOrders, qrOrderIds, ordersToConfirm } = till;
  // Only the four lists are handed over, not the whole till, so that the dependencies name all
  // that the facts are built from. With the till itself among them, each change of the till would
  // build all facts anew and defeat the memo of the row.
  const facts = useMemo(() => {
    const lists = { restaurant, tableLabels, openOrders, qrOrderIds };
    // The result keeps the order of the input: the row below finds the facts of orders[3] at
    // facts[3], so neither list may be sorted or filtered alone.
    return orders.map((order) => orderFacts(order, lists));
  }, [orders, restaurant, tableLabels, openOrders, qrOrderIds]);
  // An empty list gives undefined here, and the button for it is not drawn. The first list holds
  // ids, the second whole orders.
  const [firstWaiting] = qrOrderIds;
  const [firstToConfirm] = ordersToConfirm;
  return (
    <>
      <div className="flex items-center gap-2 px-3 pt-2 max-md:hidden">
        {firstWaiting && (
          <button
            type="button"
            className="btn btn-sm tone-warning shrink-0"
            data-testid="pos-qr-queue-pill"
            onClick={() => till.goTo(firstWaiting)}
          >
            <Icon name="check-circle" size={16} /> {qrOrderIds.length} QR awaiting approval
          </button>
        )}
        {firstToConfirm && (
          <button
            type="button"
            className="btn btn-sm tone-warning shrink-0"
            onClick={() => till.goTo(firstToConfirm.id)}
          >
            🛎️ {ordersToConfirm.length} online to confirm
          </button>
        )}
        <HandOverButton restaurant={till.restaurant} className="btn-sm" onOpen={till.open} />
        {orders.length > 0 ? (
          <TabRow
            orders={orders}
            facts={facts}
            currentId={till.orderId}
            group={till.group}
            onAim={till.readAhead}
            onOpen={till.goTo}
          />
        ) : (
          <div className="kv-pill-rail min-w-0 flex-1">
            <NoOrders till={till} />
          </div>
        )}
      </div>
      <SmallStrip till={till} orders={orders} />
    </>
  );
}

type OrderFacts = ReturnType<typeof orderFacts>;
/**
 * Both functions reach the memoised row and tabs as props, so they have to keep their identity
 * between renders; a new function each time would draw every tab again.
 */
type TabActions = { onAim: (id: string) => void; onOpen: (id: string) => void };
type RowProps = TabActions & {
  orders: readonly Order[];
  facts: readonly OrderFacts[];
  currentId?: string;
  group: ChannelGroup;
};

/** In a full house it has hundreds of tabs, and a tap on a dish changes none of them. */
const TabRow = memo(function TabRow({ orders, facts, currentId, group, ...on }: RowProps) {
  // The group goes to the current tab alone. The others get undefined, so a change of group does
  // not by itself make them draw again.
  return (
    <div
      {...useOneTabStop()}
      role="tablist"
      aria-label="Open orders"
      className="kv-pill-rail min-w-0 flex-1"
    >
      {orders.map((order, place) => (
        <OrderTab
          key={order.id}
          order={order}
          isCurrent={order.id === currentId}
          group={order.id === currentId ? group : undefined}
          {...on}
          {...(facts[place] as OrderFacts)}
        />
      ))}
    </div>
  );
});

/**
 * The facts arrive as single props and not as one object. The memo then compares them field by
 * field, and a tab whose values are the same can stay as it is even after its facts object was
 * rebuilt.
 */
type TabProps = OrderFacts &
  TabActions & {
    order: Order;
    isCurrent: boolean;
    /** Of the current one. */
    group?: ChannelGroup;
  };

const OrderTab = memo(function OrderTab({
  order,
  isCurrent,
  group,
  onAim,
  onOpen,
  ...facts
}: TabProps) {
  // A tab is dimmed when nothing has happened on its order: a total of 0, no table, not cancelled
  // and not in hand. An order with a total of 0 at a table keeps its full strength.
  const isIdle = !facts.isCancelled && order.total === 0 && !order.table_id && !isCurrent;
  const isWaiting = facts.needsConfirmation || facts.needsApproval;
  // The first match wins. A cancelled order in hand therefore looks like the current tab, and only
  // the struck label and the chip tell that it is cancelled.
  const tone = isCurrent
    ? "btn-primary"
    : facts.isCancelled
      ? "tone-danger"
      : isWaiting
        ? "tone-warning"
        : "";
  const ref = useRef<HTMLButtonElement>(null);
  // Brings the current tab into view when it becomes current or its group changes. With “nearest”,
  // a tab that is already visible does not move.
  useEffect(() => {
    // Also when the others in the row have changed with the group.
    if (isCurrent && group) ref.current?.scrollIntoView({ block: "nearest", inline: "nearest" });
  }, [isCurrent, group]);
  return (
    <button
      ref={ref}
      type="button"
      role="tab"
      aria-selected={isCurrent}
      className={`btn btn-sm gap-1.5 ${tone} ${isIdle ? "opacity-60" : ""}`}
      onPointerEnter={() => onAim(order.id)}
      onClick={() => onOpen(order.id)}
    >
      <Dot order={order} />
      <span className={facts.isCancelled ? "line-through" : ""}>
        {facts.isAtTable ? "" : `${facts.icon ?? "🧾"} `}
        {facts.label}
      </span>
      <TabChip facts={facts} approval="QR" />
      <span className="font-medium">{facts.amount}</span>
    </button>
  );
});

type TabChipProps = { facts: OrderFacts; approval: string };

/**
 * Shows one chip at most, the most pressing first: cancelled, to confirm, paid, to approve. An
 * order that is paid and still needs confirmation shows “Confirm”. The wording for approval comes
 * from the caller, because the phone strip uses a longer one than the tabs.
 */
function TabChip({ facts, approval }: TabChipProps) {
  const small = "chip min-h-0 px-1.5 text-xs";
  if (facts.isCancelled) return <span className={`${small} tone-danger-solid`}>✕ Cancelled</span>;
  if (facts.needsConfirmation) {
    return <span className={`${small} tone-warning-solid`}>🛎️ Confirm</span>;
  }
  if (facts.isPaid) return <span className={`${small} tone-success`}>✓ Paid</span>;
  return facts.needsApproval && <span className={`${small} tone-warning-solid`}>{approval}</span>;
}

export function Dot({ order }: { order: Order }) {
  return <span className={`size-2.5 shrink-0 rounded-full ${orderStatusDot(order.status)}`} />;
}

function NoOrders({ till }: { till: Till }) {
  // While the till is still listing, an empty box holds the height, so that nobody reads “No open
  // orders” too early and the row does not jump.
  if (till.isListing) return <span className="min-h-11" />;
  // A group without words of its own gets the general sentence.
  const words = CHANNEL_GROUPS.find(({ id }) => id === till.group)?.words;
  return (
    <span className="py-2 text-muted text-sm">
      {words ? `No open ${words} orders` : "No open orders"}
    </span>
  );
}

/** With an order in hand, the bar below the menu names it, and the dishes get this place. */
function SmallStrip({ till, orders }: Props) {
  // This is the counterpart of the cart bar, which needs an order id to appear.
  if (till.orderId) return null;
  const [shown] = orders;
  // Only the first order is shown, so its facts are worked out directly and without a memo. With
  // no orders, both values are undefined and the strip says that there are none.
  const facts = shown && orderFacts(shown, till);
  return (
    <div className="flex items-center gap-2 px-3 pt-2 md:hidden">
      {facts ? (
        <button
          type="button"
          className="btn btn-sm min-w-0 flex-1 justify-start"
          onClick={() => till.goTo(shown.id)}
        >
          <Dot order={shown} />
          <span className={`truncate ${facts.isCancelled ? "line-through" : ""}`}>
            {facts.label}
          </span>
          <TabChip facts={facts} approval="QR check" />
          <span className="ms-auto font-medium">{facts.amount}</span>
        </button>
      ) : (
        <span className="min-w-0 flex-1">
          <NoOrders till={till} />
        </span>
      )}
      <button type="button" className="btn btn-sm shrink-0" onClick={() => till.open("orders")}>
        All Open ({orders.length}) ▾
      </button>
    </div>
  );
}
