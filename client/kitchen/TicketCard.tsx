/*
 * Draws one kitchen ticket as a card with its destination, age, courses and a footer of bump
 * buttons. ticketActions turns the ticket and the board's settings into one primary action and a
 * list of overflow actions. The card shows the first as a large button and puts the rest behind a
 * small menu, and both run through the same function from useTicketBump. It has to be rendered
 * under a KitchenBoardContext, because useKitchenBoard throws without one.
 */
import { memo, useState } from "react";
import { useClosesOutside } from "../core/ui/closes-outside";
import { Icon } from "../core/ui/Icon";
import { formatVenueTime } from "../core/venue-time";
import { BumpButton } from "./BumpButton";
import { useKitchenBoard } from "./board";
import { type TicketAction, ticketActions } from "./bump-actions";
import { CourseList } from "./CourseList";
import { GuestsWishes, PaidBadges, TicketAge, TicketHeading } from "./TicketFacts";
import { earliestSentAt, type TimedTicket } from "./tickets";
import { UrgencyChip } from "./UrgencyChip";
import { useTicketBump } from "./use-ticket-bump";

/**
 * The class names are written out in full because Tailwind finds classes by scanning the source
 * text, so a name put together from parts at run time would get no styles.
 */
const EDGES = {
  late: "border-t-[var(--danger-solid)]",
  warn: "border-t-[var(--warning-solid)]",
  ok: "border-t-[var(--info-solid)]",
} as const;

/**
 * memo skips a card while its ticket is the same object, so a ticket changed in place would not
 * show. A new board value in the context still renders it again.
 */
export const TicketCard = memo(function TicketCard({ ticket }: { ticket: TimedTicket }) {
  const { restaurant, flow, workflows, openChit } = useKitchenBoard();
  const { order, lines } = ticket;
  const actions = ticketActions(ticket, flow, workflows);
  const { primary, overflow } = actions;
  const bump = useTicketBump(ticket);
  // Urgency colours the edge only while the ticket is waiting. A late ticket that no longer waits
  // gets the success colour, although its urgency still says late.
  const edge = ticket.isWaiting ? EDGES[ticket.urgency] : "border-t-[var(--success-solid)]";

  // content-visibility lets the browser skip the contents of cards that are off screen. The
  // intrinsic height of 28rem holds their place until they have been rendered once, which keeps
  // the scroll bar from jumping.
  return (
    <article
      className={`card flex flex-col gap-2 border-t-8 p-2.5 [contain-intrinsic-height:auto_28rem] [content-visibility:auto] ${edge}`}
      aria-label={`Order #${order.order_no}`}
    >
      <header>
        <div className="flex items-center gap-x-3">
          <h3 className="min-w-0 flex-1">
            <TicketHeading order={order} />
          </h3>{" "}
          <TicketAge ticket={ticket} />
        </div>
        <div className="flex items-center gap-2">
          <p className="flex min-w-0 flex-1 flex-wrap items-center gap-x-2 gap-y-1 font-semibold text-muted">
            #{order.order_no} · {formatVenueTime(earliestSentAt(lines), restaurant.timezone)}
            <UrgencyChip urgency={ticket.urgency} waiting={ticket.isWaiting} />
            <PaidBadges order={order} />
          </p>
          <button
            type="button"
            className="btn btn-sm px-3"
            title="Print physical kitchen chit"
            aria-label={`Print chit for order #${order.order_no}`}
            onClick={() => openChit(lines)}
          >
            <Icon name="printer" size={20} />
          </button>
        </div>
        <GuestsWishes order={order} />
      </header>
      <div className="grid flex-1 content-start gap-2">
        <CourseList ticket={ticket} actions={actions} />
      </div>
      <footer className="flex items-center gap-2">
        {flow.action_level === "item_only" ? (
          <p className="flex-1 text-muted">
            Dish-level bumping active — tap buttons on each dish above
          </p>
        ) : (
          <BumpButton {...primary} className="btn-op flex-1" onBump={() => bump(primary)} />
        )}
        {flow.action_level !== "item_only" && overflow.length > 0 && (
          <MoreActions actions={overflow} onChoose={bump} />
        )}
      </footer>
    </article>
  );
});

type MoreProps = { actions: TicketAction[]; onChoose: (action: TicketAction) => Promise<void> };

/**
 * The open state lives here, so it is lost when the card drops the menu, as it does once a ticket
 * has no overflow actions.
 */
function MoreActions({ actions, onChoose }: MoreProps) {
  const [isOpen, setIsOpen] = useState(false);
  const rootRef = useClosesOutside<HTMLDivElement>(isOpen, () => setIsOpen(false));

  return (
    <div ref={rootRef} className="relative">
      <button
        type="button"
        className="btn min-h-14 px-4"
        aria-expanded={isOpen}
        aria-label="More ticket actions"
        title="More ticket actions (recall / direct finish)"
        onClick={() => setIsOpen(!isOpen)}
      >
        <Icon name="more" size={20} />
      </button>
      {isOpen && (
        <div className="kv-floating-menu absolute end-0 bottom-full z-10 mb-2 grid w-60 gap-2 rounded-2xl p-2">
          {actions.map((action) => (
            <button
              key={action.label}
              type="button"
              className="btn btn-op"
              title={action.hint}
              onClick={() => {
                // The menu closes before the action starts and does not wait for its promise, so a
                // slow request can't keep it open.
                setIsOpen(false);
                onChoose(action);
              }}
            >
              <Icon name={action.icon} size={20} />
              {action.label}
            </button>
          ))}
        </div>
      )}
    </div>
  );
}
