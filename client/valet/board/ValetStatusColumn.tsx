/*
 * Draws one stage of the valet board: a coloured header with a count, and below it a card per
 * ticket or a message that there are none. It neither filters nor sorts, so tickets and count
 * arrive ready from the caller. The ticket actions come in spread among the column's own props,
 * are gathered into one object again and go to each card, which keeps no state and asks them
 * whether its ticket is late or moving.
 */
import { Icon } from "../../core/ui/Icon";
import type { ValetTicket } from "../queries";
import type { TicketActions } from "./actions";
import {
  CallCar,
  Car,
  GuestName,
  NextStep,
  Phone,
  Place,
  Plate,
  Waiting,
  WhatsappLink,
} from "./TicketParts";

/**
 * The keys are the values that theme accepts. The header classes colour the title bar, body the
 * section behind the cards, and card the left edge, whose width TicketCard sets itself. Keep the
 * class names whole, since Tailwind finds them by scanning the source text and would miss names
 * put together at run time.
 */
const VALET_COLUMN_THEMES = {
  blue: { header: "tone-primary-solid", body: "", card: "border-l-indigo-500" },
  rose: {
    header: "tone-danger-solid",
    body: "bg-danger/5",
    card: "border-l-rose-500 ring-1 ring-rose-400",
  },
  amber: { header: "tone-warning-solid", body: "", card: "border-l-amber-500" },
  emerald: { header: "tone-success-solid", body: "", card: "border-l-emerald-500" },
};

/**
 * Includes every ticket action as a prop, so an action added to TicketActions reaches the cards
 * without a change to this type.
 */
type Props = TicketActions & {
  title: string;
  subtitle: string;
  icon: string;
  theme: keyof typeof VALET_COLUMN_THEMES;
  /**
   * Separate from tickets.length, and the two may differ: the badge and the alarm follow count,
   * while the empty message follows tickets.
   */
  count: number;
  tickets: readonly ValetTicket[];
  highlightAlert?: boolean;
  tablesMap: ReadonlyMap<string, string>;
  now: number;
  /**
   * Used only in the empty state; without it the message stands there with no button.
   */
  onQuickPark?: () => void;
};

/** The cars of one stage, as cards one below the other. */
export function ValetStatusColumn(props: Props) {
  const { title, subtitle, icon, theme, count, tickets, highlightAlert, ...rest } = props;
  // What remains after the column's own props are taken out is the set of ticket actions. A new
  // prop for the column has to be named here or in the line above, or it slips into the object
  // handed to the cards.
  const { tablesMap, now, onQuickPark, ...actions } = rest;
  const { header, body, card } = VALET_COLUMN_THEMES[theme];
  // An empty column never bounces, even with highlightAlert set. The bounce itself is also left
  // out for people who ask their system for reduced motion.
  const isAlarming = highlightAlert && count > 0;
  return (
    <section
      aria-label={title}
      className={`min-w-0 overflow-hidden rounded-2xl border border-line ${body}`}
    >
      <header className={`flex items-center gap-3 px-4 py-3 ${header}`}>
        <span className={isAlarming ? "motion-safe:animate-bounce" : undefined}>
          <Icon name={icon} size={22} />
        </span>
        <div className="min-w-0 flex-1">
          <h3 className="truncate font-bold">{title}</h3>
          <p className="truncate text-xs">{subtitle}</p>
        </div>
        <span className="badge">{count}</span>
      </header>
      <div className="grid gap-3 p-3">
        {tickets.length === 0 ? (
          <div className="grid justify-items-center gap-3 py-8 text-center text-muted">
            <Icon name={icon} size={28} />
            <p>No vehicles in {title}</p>
            {onQuickPark && (
              <button type="button" className="btn btn-primary" onClick={onQuickPark}>
                Check in vehicle
              </button>
            )}
          </div>
        ) : (
          tickets.map((ticket) => (
            <TicketCard
              key={ticket.id}
              className={card}
              ticket={ticket}
              tableLabel={tablesMap.get(ticket.table_id ?? "")}
              now={now}
              actions={actions}
            />
          ))
        )}
      </div>
    </section>
  );
}

type CardProps = {
  ticket: ValetTicket;
  now: number;
  actions: TicketActions;
  /**
   * Undefined if the ticket has no table or the map has no label for it; the card then leaves out
   * the table chip.
   */
  tableLabel: string | undefined;
  className: string;
};

/**
 * The button that opens the ticket ends before the phone links, the photos and the action buttons.
 * They have to stay its siblings, because HTML does not allow links or buttons inside a button,
 * and a tap on one of them would also open the ticket.
 */
function TicketCard({ ticket, tableLabel, now, actions, className }: CardProps) {
  const { tag_number, customer_phone, condition_notes } = ticket;
  // Read without a check, so media_urls must be a list even when there are no photos. The notes
  // row appears for notes or for photos; with photos alone the empty text still fills the width
  // and keeps the button at the end.
  const photos = ticket.media_urls.length;
  return (
    <article className={`card grid gap-2 border-l-4 p-3 ${className}`}>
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
            <Waiting ticket={ticket} now={now} isLate={actions.isLate(ticket)} />
          </span>
        </span>
        <span className="flex flex-wrap items-center justify-between gap-2 text-sm">
          <Car ticket={ticket} hasColour />
          <Place ticket={ticket} />
        </span>
        <span className="flex flex-wrap items-center gap-2 text-sm">
          <b>
            <GuestName ticket={ticket} unknown="Walk-in Guest" />
          </b>
          {tableLabel && <span className="chip">Table {tableLabel}</span>}
        </span>
      </button>
      {customer_phone ? (
        <p className="flex flex-wrap items-center gap-x-4 text-sm">
          <Phone phone={customer_phone} />
          <WhatsappLink
            ticket={ticket}
            className="inline-flex min-h-11 items-center font-semibold text-success"
          />
        </p>
      ) : (
        <p className="text-muted text-sm">Paper claim tag issued</p>
      )}
      {(condition_notes || photos > 0) && (
        <p className="flex items-center gap-2 text-muted text-sm">
          <span translate="no" className="min-w-0 flex-1 truncate">
            {condition_notes}
          </span>
          {photos > 0 && (
            <button
              type="button"
              className="btn btn-xs"
              onClick={() => actions.onOpenLightbox(ticket)}
            >
              Photos ({photos})
            </button>
          )}
        </p>
      )}
      <div className="flex flex-wrap items-center gap-2">
        <CallCar ticket={ticket} actions={actions} label="Call" />
        <NextStep ticket={ticket} actions={actions} className="btn-sm flex-1" />
        <button
          type="button"
          className="btn btn-sm"
          title="View QR & Print Claim Tag"
          onClick={() => actions.onOpenPaperTag(ticket)}
        >
          <Icon name="printer" size={18} label={`Print claim tag for ${tag_number}`} />
        </button>
      </div>
    </article>
  );
}
