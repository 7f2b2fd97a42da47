/*
 * Draws one kitchen ticket as a row of a list, with its dishes readable while it is folded and its
 * courses below once it is unfolded. The row holds no open state: the parent passes isOpen and
 * hears of a tap through onToggle. ticketActions supplies the choices, of which the primary one
 * sits on the row itself and the overflow ones among the unfolded details. All of them run through
 * the one function from useTicketBump.
 */
import { memo } from "react";
import { firedCourses } from "../core/orders/order-meta";
import { ExpandableListRow } from "../core/ui/ExpandableListRow";
import { Icon } from "../core/ui/Icon";
import { formatVenueTime } from "../core/venue-time";
import { BumpButton } from "./BumpButton";
import { useKitchenBoard } from "./board";
import { type TicketActions, ticketActions } from "./bump-actions";
import { CourseList } from "./CourseList";
import { GuestsWishes, PaidBadges, TicketAge, TicketHeading } from "./TicketFacts";
import { earliestSentAt, type KitchenLine, optionNames, type TimedTicket } from "./tickets";
import { UrgencyChip } from "./UrgencyChip";
import { useTicketBump } from "./use-ticket-bump";

type Props = {
  ticket: TimedTicket;
  accent: string;
  isOpen: boolean;
  /**
   * It takes the order's id, so a parent can hand the same function to all its rows. A new
   * function on each render would defeat the memo below.
   */
  onToggle: (orderId: string) => void;
};

export const TicketRow = memo(function TicketRow({ ticket, accent, isOpen, onToggle }: Props) {
  const { flow, workflows, openChit } = useKitchenBoard();
  const { orderId, order, lines } = ticket;
  // Worked out once for the row and its details, so the primary button, the overflow buttons and
  // the dish list start from the same answer.
  const actions = ticketActions(ticket, flow, workflows);
  const { primary } = actions;
  const bump = useTicketBump(ticket);
  // Counts portions and not lines: two soups on one line and one steak on another make 3 items.
  const dishes = lines.reduce((sum, { qty }) => sum + qty, 0);
  // These are the courses fired for the whole order. The chip below appears only if a line on this
  // ticket belongs to one of them, so a fired course with no dish here raises no warning.
  const fired = firedCourses(order);

  // Where bumping is set to item_only, the row leaves out its primary button, but the chit can
  // still be printed.
  return (
    // Rows out of sight cost nothing, and the buttons go below the dishes before these become a column of words.
    <ExpandableListRow
      className="[contain-intrinsic-height:auto_6.5rem] [content-visibility:auto] [&>div>:first-child]:basis-96"
      accentColor={accent}
      open={isOpen}
      onToggle={() => onToggle(orderId)}
      toggleLabel={`Toggle ticket #${order.order_no} items`}
      detailClassName="grid gap-3"
      summary={
        <span className="grid items-center gap-x-5 gap-y-1 @5xl:grid-cols-[19.5rem_1fr] @min-[90rem]:grid-cols-[22rem_1fr]">
          <span className="block">
            <span className="flex flex-wrap items-center gap-x-3">
              <TicketHeading order={order} /> <TicketAge ticket={ticket} />
            </span>
            <span className="mt-0.5 flex flex-wrap items-center gap-x-2 gap-y-1">
              <span className="font-bold text-lg text-muted">#{order.order_no}</span>
              <UrgencyChip urgency={ticket.urgency} waiting={ticket.isWaiting} />
              <PaidBadges order={order} />
              {lines.some(({ course }) => fired.includes(course)) && (
                <span className="chip tone-danger-solid">
                  <Icon name="warning" size={14} /> Fired
                </span>
              )}
              <span className="chip">
                {dishes} {dishes === 1 ? "item" : "items"}
              </span>
            </span>
            <GuestsWishes order={order} />
          </span>
          <DishLine lines={lines} />
        </span>
      }
      actions={
        <>
          {flow.action_level !== "item_only" && (
            <BumpButton
              {...primary}
              className="btn-op max-sm:px-4 sm:min-w-46"
              onBump={() => bump(primary)}
            />
          )}
          <button
            type="button"
            className="btn min-h-14 min-w-14 px-0"
            title="Print physical kitchen chit"
            aria-label={`Print chit for order #${order.order_no}`}
            onClick={() => openChit(lines)}
          >
            <Icon name="printer" size={20} />
          </button>
        </>
      }
    >
      <TicketDetails ticket={ticket} actions={actions} onBump={bump} />
    </ExpandableListRow>
  );
});

/** All that must not be overlooked, before anybody unfolds the ticket: an allergy is a note. */
function DishLine({ lines }: { lines: readonly KitchenLine[] }) {
  // The dishes run on as one text, parted by commas. A line of two soups reads "2× Soup", followed
  // by its options in brackets and its note as a highlighted mark.
  return (
    <span className="block font-bold text-(length:--dish) leading-tight">
      {lines.map((line, place) => {
        // An empty result leaves out the brackets as well.
        const options = optionNames(line);
        // Unfolded, it has the same colour.
        const isCooked = line.status === "ready";
        // The no-break spaces keep the tick, the quantity and the start of the name together when
        // the text wraps. translate="no" keeps a browser's translation away from dish names and
        // notes.
        return (
          <span key={line.id} translate="no">
            {place > 0 && ", "}
            <span
              className={
                isCooked ? "tone-success box-decoration-clone rounded-lg px-2 font-semibold" : ""
              }
            >
              {isCooked && "✓\u00a0"}
              {`${line.qty}×\u00a0${line.name}`}
            </span>
            {options && <span className="font-medium text-muted"> ({options})</span>}
            {line.note && (
              <>
                {" "}
                <mark className="tone-danger-solid box-decoration-clone rounded-lg px-2">
                  {line.note}
                </mark>
              </>
            )}
          </span>
        );
      })}
    </span>
  );
}

type DetailsProps = {
  ticket: TimedTicket;
  actions: TicketActions;
  /**
   * Taken from the hook's own return type, so the two can't drift apart.
   */
  onBump: ReturnType<typeof useTicketBump>;
};

/**
 * Shows the overflow actions as full buttons, since an unfolded row has the room that a card
 * lacks. Each button passes its own action to onBump.
 */
function TicketDetails({ ticket, actions, onBump }: DetailsProps) {
  const { restaurant } = useKitchenBoard();
  // The earliest time among the lines stands for the ticket, written in the restaurant's time zone
  // and not in that of the device.
  const sentAt = formatVenueTime(earliestSentAt(ticket.lines), restaurant.timezone);
  return (
    <>
      <CourseList ticket={ticket} actions={actions} sentAt={sentAt} />
      {actions.overflow.map((action) => (
        <BumpButton
          key={action.label}
          {...action}
          className="justify-self-start"
          onBump={() => onBump(action)}
        />
      ))}
    </>
  );
}
