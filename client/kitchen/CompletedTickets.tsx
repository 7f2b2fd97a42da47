/*
 * Shows completed tickets as expandable rows or as cards in columns, with the same heading, lines
 * and recall button in both layouts. Tickets and expansion state come from the caller, while the
 * workflow settings, the restaurant and the bump action come from the board context. Recalling
 * goes through the board's bumpTicket, and nothing is removed from the list here: a recalled
 * ticket leaves when the caller passes a new list.
 */
import type { ReactNode } from "react";
import { ExpandableListRow } from "../core/ui/ExpandableListRow";
import type { ViewMode } from "../core/ui/view-mode";
import { formatVenueTime } from "../core/venue-time";
import { BumpButton } from "./BumpButton";
import { useKitchenBoard } from "./board";
import { CardColumns } from "./CardColumns";
import { completedHeading, linesSummary, optionNames, type Ticket } from "./tickets";

type Props = {
  tickets: Ticket[];
  layout: ViewMode;
  isExpanded: (id: string) => boolean;
  onToggle: (id: string) => void;
};

/**
 * Row state is asked for and toggled under "done-" plus the order id, so a completed row does not
 * share its state with a row kept under the bare id. Both calls must use the same key, or a tap
 * would open nothing.
 */
export function CompletedTickets({ tickets, layout, isExpanded, onToggle }: Props) {
  const { flow, bumpTicket } = useKitchenBoard();
  const canRecall = flow.auto_recall_enabled;
  // Yields false when recall is switched off, which React renders as nothing, so both layouts can
  // place the result without a check.
  const recall = (ticket: Ticket): ReactNode =>
    canRecall && (
      <BumpButton
        label="Recall"
        icon="undo"
        hint="Recall this ticket back to kitchen line"
        className="min-h-14"
        onBump={() => bumpTicket(ticket, "preparing", "served")}
      />
    );

  // CardColumns maps the render function directly over its tickets, so the key has to sit on the
  // article that function returns.
  return (
    <section className="grid gap-3">
      <header>
        <h2 className="kv-section-title">Recently completed tickets ({tickets.length})</h2>
        <p className="text-muted">
          Showing last 60 items ·{" "}
          {canRecall
            ? "Tap Recall to pull back to kitchen"
            : "Recall is disabled in workflow settings"}
        </p>
      </header>
      {tickets.length === 0 && (
        <p className="py-10 text-center text-lg">
          No tickets marked completed yet during this shift.
        </p>
      )}
      {layout === "list" ? (
        tickets.map((ticket) => (
          <ExpandableListRow
            key={ticket.orderId}
            accentColor="#10b981"
            open={isExpanded(`done-${ticket.orderId}`)}
            onToggle={() => onToggle(`done-${ticket.orderId}`)}
            toggleLabel={`Toggle completed ticket #${ticket.order.order_no}`}
            summary={
              <>
                <CompletedHeading ticket={ticket} />
                <span className="block text-lg">{linesSummary(ticket.lines)}</span>
              </>
            }
            actions={recall(ticket)}
          >
            <CompletedLines ticket={ticket} />
          </ExpandableListRow>
        ))
      ) : (
        <CardColumns tickets={tickets}>
          {(ticket) => (
            <article
              key={ticket.orderId}
              className="card grid gap-3 border-t-8 border-t-[var(--success-solid)]"
            >
              <CompletedHeading ticket={ticket} />
              <CompletedLines ticket={ticket} />
              {recall(ticket)}
            </article>
          )}
        </CardColumns>
      )}
    </section>
  );
}

function CompletedHeading({ ticket: { order, lines } }: { ticket: Ticket }) {
  const { restaurant } = useKitchenBoard();
  // The first line's times stand for the whole ticket, so the sequence of ticket.lines decides
  // what the heading says. An empty ticket gives undefined, hence the optional access below.
  const last = lines[0];
  return (
    <span className="flex flex-wrap items-baseline gap-x-3">
      <strong className="text-2xl">{completedHeading(order)}</strong>
      <span className="font-bold text-lg text-muted">#{order.order_no}</span>
      <span>Completed {formatVenueTime(last?.served_at, restaurant.timezone)}</span>
      {last?.sent_at && last.served_at && (
        <span className="text-muted">(Prep: {prepMinutes(last.sent_at, last.served_at)}m)</span>
      )}
    </span>
  );
}

/**
 * Whole minutes from sending to serving, at least 1. Sent 12:00:00 and served 12:07:40 gives 7.67,
 * shown as 8, while 20 seconds round to 0 and are lifted to 1. Both times must be parseable, as
 * NaN would pass through Math.max.
 */
export function prepMinutes(sentAt: string, servedAt: string): number {
  return Math.max(1, Math.round((Date.parse(servedAt) - Date.parse(sentAt)) / 60_000));
}

function CompletedLines({ ticket }: { ticket: Ticket }) {
  return (
    <ul className="flex flex-wrap gap-2">
      {ticket.lines.map((line) => {
        // An empty result drops the brackets as well.
        const options = optionNames(line);
        return (
          <li key={line.id} className="chip whitespace-normal text-base">
            <span translate="no">
              <strong>{line.qty}×</strong> {line.name}
              {options && ` (${options})`}
              {line.note && ` · ${line.note}`}
            </span>
          </li>
        );
      })}
    </ul>
  );
}
