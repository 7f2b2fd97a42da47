/*
 * Shows the filtered tables as a grid of cards, each with its state, what is going on at the table
 * and the next thing to do there. The state is worked out in TableCards from the view and the two
 * service queues, then handed down to choose the chip, the colours and the step named in
 * OrderFacts. A card is built around the table's first order; without one it tells of paid dishes,
 * a booking or a free table. Buttons call the floor's actions with the order id or the whole view.
 */
import { useCallback } from "react";
import { formatMoney } from "../../core/money";
import { useRestaurant } from "../../core/session/app-context";
import { LongList } from "../../core/ui/LongList";
import { formatMinutesCompact, formatVenueTime, minutesSince } from "../../core/venue-time";
import { currentWorkflowStep, useServiceWorkflows } from "../../core/workflows/journeys";
import type { TableView } from "../room-view";
import type { Floor, TableActions } from "../use-floor";
import { stateOf, TABLE_STATES } from "./table-state";

export function TableCards({ floor }: { floor: Floor }) {
  const { now, actions } = floor;
  const { tablesToApprove, tablesToServe } = floor.queues;
  // Keeps one function for as long as the queues, the clock time and the actions are the same. All
  // four must stay in the dependency list, or cards would go on showing old states and ages.
  const renderCard = useCallback(
    (view: TableView) => (
      <TableCard
        key={view.table.id}
        view={view}
        state={stateOf(view, tablesToApprove, tablesToServe)}
        now={now}
        actions={actions}
      />
    ),
    [tablesToApprove, tablesToServe, now, actions],
  );
  return (
    <LongList
      items={floor.filter.found}
      className="grid shrink-0 grid-cols-[repeat(auto-fill,minmax(min(100%,17rem),1fr))] gap-3"
      itemHeight={70}
    >
      {renderCard}
    </LongList>
  );
}

/**
 * The state is a key of TABLE_STATES, so the type checker ensures that the lookup of chip, tone
 * and card colours finds an entry.
 */
type CardProps = {
  view: TableView;
  state: keyof typeof TABLE_STATES;
  now: number;
  actions: TableActions;
};

function TableCard({ view, state, now, actions }: CardProps) {
  const { table, orders, booking, paid } = view;
  const { chip, tone, card } = TABLE_STATES[state];
  const { timezone } = useRestaurant();
  // Undefined at a table without orders. This one value decides layout, text and buttons, so an
  // open order hides the booking, and a table with several orders shows the facts of the first.
  const [order] = orders;
  // A missing or zero seat count is shown as 4. The buttons follow an order of their own: an open
  // order comes before cleaning, and cleaning before seating, so a dirty table offers no seating
  // here. Where the deciding action is absent, that place stays empty and the next choice is not
  // tried.
  return (
    <article
      className={`card flex gap-2 sm:min-h-48 sm:flex-col ${order ? "flex-col" : "flex-wrap items-center sm:items-stretch"} ${card}`}
    >
      <header className="flex w-full items-start justify-between gap-2">
        <h3 className="font-extrabold text-3xl leading-none">
          <span translate="no">{table.label}</span>{" "}
          <span className="whitespace-nowrap font-semibold text-sm">
            ({table.seats || 4} seats)
          </span>
        </h3>
        <span className={`chip ${tone}`}>{chip}</span>
      </header>
      <div className="flex-1">
        {order ? (
          <OrderFacts view={view} state={state} now={now} />
        ) : state === "paid" ? (
          <p>
            Still to be served:{" "}
            <strong translate="no">{paid.map(({ dishes }) => dishes).join(", ")}</strong>
          </p>
        ) : booking ? (
          <>
            <p className="font-bold">
              Reserved: <span translate="no">{booking.guest_name}</span>
            </p>
            <p>
              Party of {booking.party_size} · Starts {formatVenueTime(booking.starts_at, timezone)}
            </p>
          </>
        ) : (
          <p className="opacity-80">Table ready for seating</p>
        )}
      </div>
      {order
        ? actions.openOrder && (
            <div className="flex gap-2">
              <button
                type="button"
                className="btn btn-primary flex-1"
                onClick={() => actions.openOrder?.(order.id)}
              >
                POS Order ➔
              </button>
              <button
                type="button"
                className="btn px-3"
                aria-label={`Move Table ${table.label}`}
                title="Move Table"
                onClick={() => actions.moveAll?.(view)}
              >
                🔄
              </button>
            </div>
          )
        : table.status === "needs_cleaning"
          ? actions.clean && (
              <button type="button" className="btn" onClick={() => actions.clean?.(view)}>
                🧹 Mark Cleaned
              </button>
            )
          : actions.seat && (
              <button type="button" className="btn" onClick={() => actions.seat?.(view)}>
                👥 Seat Table
              </button>
            )}
    </article>
  );
}

/**
 * Queue states that stand for another order status when the workflow step is looked up. A state
 * without an entry uses the order's own status.
 */
const JOURNEY_STATUS: Record<string, string> = {
  to_approve: "awaiting_confirmation",
  to_serve: "ready",
};

function OrderFacts({ view, state, now }: Omit<CardProps, "actions">) {
  const restaurant = useRestaurant();
  const workflows = useServiceWorkflows(restaurant);
  const [order] = view.orders;
  // Must stay below the hooks, because React needs the same hooks to run on every render, with or
  // without an order.
  if (!order) return null;
  // A requested bill outranks dishes still to be served. With state "to_serve", an order that is
  // "preparing" is looked up as "ready", but one that is "bill_requested" keeps that status, so
  // its step does not fall back to serving.
  const isBilled = state === "to_serve" && order.status === "bill_requested";
  const journey = isBilled ? order.status : (JOURNEY_STATUS[state] ?? order.status);
  // The line with number and name is left out when no step is found for this status.
  const step = currentWorkflowStep(workflows, "dine_in", journey);
  return (
    <>
      <p className="flex justify-between gap-2 font-bold text-lg">
        <span>Order #{order.order_no}</span>
        <span>{formatMoney(order.total, restaurant.currency, restaurant.locale)}</span>
      </p>
      <p className="flex justify-between gap-2">
        <span>Guests: {order.guest_count || 1}</span>
        <span>Seated {formatMinutesCompact(minutesSince(order.opened_at, now))}</span>
      </p>
      {step && (
        <p className="text-sm">
          Step {step.number} · {step.name}
        </p>
      )}
      {view.guests && <p className="truncate text-sm">👤 {view.guests.names.join(", ")}</p>}
    </>
  );
}
