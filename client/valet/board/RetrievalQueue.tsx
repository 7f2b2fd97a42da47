/*
 * Shows up to three called cars in a red banner, each with one button that opens the ticket and
 * one that moves it to "in_transit". Nothing is filtered or sorted here, so the caller's order
 * decides which three are seen. Both buttons go through TicketActions, and a row leaves the banner
 * only when the caller passes a new list.
 */
import type { ValetTicket } from "../queries";
import type { TicketActions } from "./actions";
import { GuestName, Plate } from "./TicketParts";

/**
 * The heading counts the whole list while the rows stop at three: with 5 called cars it reads
 * "Retrieval queue (5)" above three rows.
 */
type Props = { called: readonly ValetTicket[]; actions: TicketActions; className?: string };

/** Guests who wait for their car. */
export function RetrievalQueue({ called, actions, className = "" }: Props) {
  // Without this an empty red box with a count of 0 would stay on the board.
  if (called.length === 0) return null;
  return (
    <section
      aria-label="Retrieval queue"
      className={`tone-danger grid gap-2 rounded-2xl p-3 ${className}`}
    >
      <h2 className="font-bold">Retrieval queue ({called.length})</h2>
      <ul className="grid gap-2 lg:grid-cols-3">
        {called.slice(0, 3).map((ticket) => (
          <li
            key={ticket.id}
            className="flex items-center gap-2 rounded-xl bg-surface p-2 text-ink"
          >
            <button
              type="button"
              className="min-w-0 flex-1 text-start text-sm"
              onClick={() => actions.onSelectTicket(ticket)}
            >
              <span className="flex flex-wrap items-center gap-x-2">
                <b translate="no">{ticket.tag_number}</b> <Plate ticket={ticket} />
                {(ticket.car_color || ticket.car_make) && (
                  <span className="max-sm:hidden">
                    ({[ticket.car_color, ticket.car_make].filter(Boolean).join(" ")})
                  </span>
                )}
              </span>
              <span className="block truncate">
                <span translate={ticket.parking_spot ? "no" : undefined}>
                  {ticket.parking_spot || "Unassigned"}
                </span>
                {" · "}
                <GuestName ticket={ticket} unknown="Guest" />
              </span>
            </button>
            <button
              type="button"
              className="btn btn-danger btn-sm shrink-0"
              disabled={actions.isMoving(ticket)}
              onClick={() => actions.onUpdateStatus(ticket, "in_transit")}
            >
              Dispatch runner
            </button>
          </li>
        ))}
      </ul>
    </section>
  );
}
