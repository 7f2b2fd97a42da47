/*
 * Shows one flat run of tickets in one of three layouts: a table on wide screens, and cards or
 * unfolding rows below that, as the mode says. The tickets are drawn in the order given, without
 * sorting or filtering. Since they aren't grouped by stage, each layout shows the status on the
 * ticket itself. Opening a ticket, moving it on and printing its tag are all left to the caller's
 * `actions`.
 */
import type { useRowExpansion } from "../../core/ui/row-expansion";
import { SideScroll } from "../../core/ui/SideScroll";
import { useMediaQuery } from "../../core/ui/use-media-query";
import type { ViewMode } from "../../core/ui/view-mode";
import { valetStatusMeta } from "../../core/valet/statuses";
import { formatMinutesCompact } from "../../core/venue-time";
import type { ValetTicket } from "../queries";
import type { TicketActions } from "./actions";
import { Car, GuestName, NextStep, Plate } from "./TicketParts";
import { isCalled, waitingMinutes } from "./tickets";
import { ValetStatusChip } from "./ValetStatusChip";
import { ValetTicketRow } from "./ValetTicketRow";

/**
 * The props of all three layouts together. The table ignores `mode` and `rows`, and the cards need
 * neither `now` nor `rows`.
 */
type Props = {
  shown: readonly ValetTicket[];
  mode: ViewMode;
  /**
   * From table id to label. An id that isn't in it gives undefined, and the layouts then leave the
   * table out.
   */
  tablesMap: ReadonlyMap<string, string>;
  now: number;
  /**
   * Used by the narrow list alone; neither the table nor the cards unfold.
   */
  rows: ReturnType<typeof useRowExpansion>;
  actions: TicketActions;
};

/** Every ticket, those that left included. */
export function AllTicketsView(props: Props) {
  // Read before the early returns below, since a hook must run on each render.
  const isLarge = useMediaQuery("(min-width: 64rem)");
  const { shown, mode, tablesMap, now, rows, actions } = props;
  // Comes before the choice of layout, so no layout has to deal with an empty list and the table
  // never shows headings over nothing.
  if (shown.length === 0) {
    return <p className="py-8 text-center text-muted">No valet tickets here.</p>;
  }
  // The width is asked before the mode, so on a wide screen the table appears even when cards are
  // chosen. The mode counts again once the window is narrower.
  if (isLarge) return <TicketTable {...props} />;
  // A card gets no `now` and so shows no duration.
  if (mode === "cards") {
    return (
      <div className="grid gap-3 sm:grid-cols-2">
        {shown.map((ticket) => (
          <TicketCard
            key={ticket.id}
            ticket={ticket}
            tableLabel={tablesMap.get(ticket.table_id ?? "")}
            actions={actions}
          />
        ))}
      </div>
    );
  }
  // `showStatusBadge` is set here because no stage heading tells the status. It stands after the
  // spread, so nothing in `actions` can override it.
  return (
    <div className="kv-list">
      {shown.map((ticket) => (
        <ValetTicketRow
          key={ticket.id}
          ticket={ticket}
          tableLabel={tablesMap.get(ticket.table_id ?? "") ?? null}
          now={now}
          open={rows.isExpanded(ticket.id)}
          onToggle={() => rows.toggleRow(ticket.id)}
          {...actions}
          showStatusBadge
        />
      ))}
    </div>
  );
}

/**
 * `tableLabel` may be undefined but not left out, which lets the result of `Map.get` go straight
 * in while a forgotten label is still a type error.
 */
type CardProps = { ticket: ValetTicket; tableLabel: string | undefined; actions: TicketActions };

/**
 * The upper part is one large button that opens the ticket. The other buttons sit beside it and
 * not inside, because HTML allows no button within a button; their clicks therefore don't open the
 * ticket as well. A status without a `next` step has no lower part, so the tag button goes with
 * it.
 */
function TicketCard({ ticket, tableLabel, actions }: CardProps) {
  // `parking_spot` is tested with `||` below, so an empty text counts as unassigned just like
  // null. The fallback word may be translated, while a real spot is marked as not to be.
  const { tag_number, parking_spot, status } = ticket;
  return (
    <article className="card grid gap-3 p-3">
      <button
        type="button"
        className="grid gap-2 text-start"
        aria-label={`Open ticket ${tag_number}`}
        onClick={() => actions.onSelectTicket(ticket)}
      >
        <span className="flex flex-wrap items-center gap-2">
          <b translate="no">{tag_number}</b>
          <Plate ticket={ticket} />
          <span className="ms-auto">
            <ValetStatusChip status={status} />
          </span>
        </span>
        <span className="flex flex-wrap justify-between gap-2 text-sm">
          <span>
            <GuestName ticket={ticket} unknown="Guest" />
            {tableLabel && ` · Table ${tableLabel}`}
          </span>
          <span translate={parking_spot ? "no" : undefined}>{parking_spot || "Unassigned"}</span>
        </span>
      </button>
      {valetStatusMeta(status).next && (
        <div className="flex gap-2">
          <NextStep ticket={ticket} actions={actions} className="btn-sm flex-1" />
          <button
            type="button"
            className="btn btn-sm"
            aria-label={`Print tag ${tag_number}`}
            onClick={() => actions.onOpenPaperTag(ticket)}
          >
            Tag
          </button>
        </div>
      )}
    </article>
  );
}

/**
 * The order must follow the cells in `TicketTable`, since nothing else ties a heading to its
 * column. Each text is also the React key, so no two may be alike.
 */
const HEADINGS = [
  "Tag #",
  "License Plate & Vehicle",
  "Bay Location",
  "Guest & Table",
  "Status",
  "Duration",
  "Actions",
];

/**
 * A click anywhere on a row opens its ticket, except in the last cell, which stops the event so
 * that its buttons do their own work alone. The button around the tag number has no handler: its
 * click, from the keyboard too, bubbles up to the row. It is what makes a row reachable without a
 * mouse, so it must stay a button.
 */
function TicketTable({ shown, tablesMap, now, actions }: Props) {
  return (
    <SideScroll label="Valet Parking" className="rounded-2xl border border-line bg-surface">
      <table className="w-full text-start text-sm">
        <thead className="bg-sunk text-muted">
          <tr>
            {HEADINGS.map((heading) => (
              <th key={heading} className="px-3 py-2 text-start font-semibold">
                {heading}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {shown.map((ticket) => {
            const { id, tag_number, parking_spot, customer_phone } = ticket;
            // Undefined when the map has no such table; the chip beside the guest's name is then
            // left out.
            const tableLabel = tablesMap.get(ticket.table_id ?? "");
            // Already formatted text, not a number, so it can be shown but not compared.
            const minutes = formatMinutesCompact(waitingMinutes(ticket, now));
            // Asks for both the status and a recorded time, because the cell says how long ago the
            // guest called. A called ticket with no time still gets the tinted row, which looks at
            // `isCalled` alone, but its cell shows the bare duration. The value is the time itself
            // or something falsy, and is used just as a condition.
            const isWaiting = isCalled(ticket) && ticket.retrieval_requested_at;
            return (
              <tr
                key={id}
                className={`cursor-pointer border-line border-t hover:bg-sunk ${isCalled(ticket) ? "bg-danger/10" : ""}`}
                onClick={() => actions.onSelectTicket(ticket)}
              >
                <td className="px-3 py-2">
                  <button type="button" translate="no" className="min-h-9 font-bold">
                    {tag_number}
                  </button>
                </td>
                <td className="px-3 py-2">
                  <span className="flex flex-wrap items-center gap-2">
                    <Plate ticket={ticket} /> <Car ticket={ticket} />
                  </span>
                </td>
                <td className="px-3 py-2" translate={parking_spot ? "no" : undefined}>
                  {parking_spot || "Unassigned"}
                </td>
                <td className="px-3 py-2">
                  <GuestName ticket={ticket} unknown="Guest" />{" "}
                  {tableLabel && <span className="chip">Table {tableLabel}</span>}
                  {customer_phone && (
                    <span translate="no" className="block text-muted">
                      {customer_phone}
                    </span>
                  )}
                </td>
                <td className="px-3 py-2">
                  <ValetStatusChip status={ticket.status} />
                </td>
                <td className={`px-3 py-2 ${isWaiting ? "font-bold text-danger" : ""}`}>
                  {isWaiting ? `Called ${minutes} ago` : minutes}
                </td>
                {/* biome-ignore lint/a11y/useKeyWithClickEvents: only keeps the row from opening */}
                <td className="px-3 py-2" onClick={(event) => event.stopPropagation()}>
                  <span className="flex gap-2">
                    <NextStep ticket={ticket} actions={actions} />
                    <button
                      type="button"
                      className="btn btn-sm"
                      aria-label={`Print claim tag for ${tag_number}`}
                      onClick={() => actions.onOpenPaperTag(ticket)}
                    >
                      Tag
                    </button>
                  </span>
                </td>
              </tr>
            );
          })}
        </tbody>
      </table>
    </SideScroll>
  );
}
