/*
 * Small stateless pieces that the board's views put together, each showing one fact about a ticket
 * or offering one action on it. Values such as plates and guest names are marked translate="no",
 * while fallback words stay open to a browser's translator. The buttons do not change a ticket
 * themselves: they call onUpdateStatus and are disabled while isMoving reports that ticket.
 */
import { whatsappChatLink } from "../../core/guests/contact";
import { useRestaurant } from "../../core/session/app-context";
import { Icon } from "../../core/ui/Icon";
import { valetStatusMeta } from "../../core/valet/statuses";
import { formatMinutesCompact } from "../../core/venue-time";
import { carColourHex } from "../car-colours";
import type { ValetTicket } from "../queries";
import type { TicketActions } from "./actions";
import { carName, isCalled, waitingMinutes, whatsappText } from "./tickets";

type Props = { ticket: ValetTicket };

export const Plate = ({ ticket }: Props) => (
  <b
    translate="no"
    className="rounded-md border-2 border-line bg-surface px-1.5 font-mono text-ink [overflow-wrap:anywhere]"
  >
    {ticket.license_plate}
  </b>
);

/**
 * The title puts the colour into words, for whoever cannot tell it from the dot; a missing or
 * empty colour reads "Unknown".
 */
export const ColourDot = ({ ticket }: Props) => (
  <span
    className="inline-block size-3 shrink-0 rounded-full border border-line"
    title={`Color: ${ticket.car_color || "Unknown"}`}
    style={{ backgroundColor: carColourHex(ticket.car_color) }}
  />
);

/**
 * With hasColour the colour is also written after the car's name, but only if the ticket has one.
 */
export const Car = ({ ticket, hasColour }: Props & { hasColour?: boolean }) => (
  <span className="inline-flex min-w-0 items-center gap-1.5">
    <ColourDot ticket={ticket} />
    <span className="truncate">
      {carName(ticket)}
      {hasColour && ticket.car_color && ` · ${ticket.car_color}`}
    </span>
  </span>
);

/**
 * A null or empty parking_spot reads "At curb".
 */
export const Place = ({ ticket: { parking_spot } }: Props) => (
  <span className="chip">
    <Icon name="pin" size={14} />{" "}
    {parking_spot ? <span translate="no">{parking_spot}</span> : "At curb"}
  </span>
);

/** Who left no name is still somebody. */
export const GuestName = ({ ticket, unknown }: Props & { unknown: string }) => (
  <span translate={ticket.customer_name ? "no" : undefined}>{ticket.customer_name || unknown}</span>
);

/**
 * The caller supplies both the clock and the lateness, so no reminder limits are known here and
 * tickets drawn together can share one time.
 */
type WaitingProps = Props & { now: number; isLate: boolean };

export function Waiting({ ticket, now, isLate }: WaitingProps) {
  // Lateness is tested first: a called car that is also late gets the solid tone and no pulse.
  const tone = isLate ? "tone-danger-solid" : isCalled(ticket) ? "tone-danger pulse-soft" : "";
  return (
    <span className={`chip ${tone}`}>
      {isLate && <b>Late</b>} {formatMinutesCompact(waitingMinutes(ticket, now))}
    </span>
  );
}

/**
 * The link keeps only digits and plus signs, so "+00 (12) 34-56" dials "+00123456", while the text
 * shows the number as it was given.
 */
export const Phone = ({ phone }: { phone: string }) => (
  <a
    translate="no"
    href={`tel:${phone.replace(/[^\d+]/g, "")}`}
    className="inline-flex min-h-11 items-center gap-1 font-semibold text-brand-text"
  >
    <Icon name="phone" size={16} /> {phone}
  </a>
);

export function WhatsappLink({ ticket, className = "btn btn-sm" }: Props & { className?: string }) {
  // This hook has to stay above the early return, because React needs the same hooks in the same
  // order on every render.
  const restaurant = useRestaurant();
  if (!ticket.customer_phone) return null;
  return (
    <a
      className={className}
      href={whatsappChatLink(ticket.customer_phone, whatsappText(ticket), restaurant)}
      target="_blank"
      rel="noreferrer"
    >
      WhatsApp
    </a>
  );
}

/**
 * Only two of the ticket actions are asked for, so these buttons also work where the caller has no
 * dialogs to open.
 */
type ActionProps = Props & {
  actions: Pick<TicketActions, "onUpdateStatus" | "isMoving">;
  className?: string;
};

/** The guest says to the valet himself that he is leaving. */
export const CallCar = ({ ticket, actions, label }: ActionProps & { label: string }) =>
  ticket.status === "parked" && (
    <button
      type="button"
      className="btn btn-sm tone-danger"
      disabled={actions.isMoving(ticket)}
      onClick={() => actions.onUpdateStatus(ticket, "retrieval_requested")}
    >
      {label}
    </button>
  );

/** The one step that comes next for this car. */
export function NextStep({ ticket, actions, className = "btn-sm" }: ActionProps) {
  const { next, actionLabel, status } = valetStatusMeta(ticket.status);
  // A status with no following step, or with no label for it, gets no button at all.
  if (!next || !actionLabel) return null;
  // Red is kept for a car that has been asked for; the other steps use the primary tone.
  const tone = status === "retrieval_requested" ? "btn-danger" : "btn-primary";
  return (
    <button
      type="button"
      className={`btn ${tone} ${className}`}
      disabled={actions.isMoving(ticket)}
      onClick={() => actions.onUpdateStatus(ticket, next)}
    >
      {actionLabel}
    </button>
  );
}
