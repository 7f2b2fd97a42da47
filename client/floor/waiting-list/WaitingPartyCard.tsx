/*
 * Draws one waiting party with its size, name, waiting time and contact details, and below them
 * the buttons to seat, call or remove it. It keeps no state: the parent passes in the clock and
 * the flags, and each button only calls back. One button both starts and cancels a seating,
 * depending on `isSeating`.
 */
import { formatMinutesCompact, minutesSince } from "../../core/venue-time";
import { isOverdue, type WaitingParty } from "./parties";

type Props = {
  party: WaitingParty;
  /**
   * Current time in milliseconds, shared by the cards of the list.
   */
  now: number;
  isSeating: boolean;
  /**
   * True while a call or removal of this party is running; its three buttons are disabled then.
   */
  isBusy: boolean;
  /** Valets only read who comes next. */
  maySeat: boolean;
  onStartSeating: () => void;
  onCancelSeating: () => void;
  /**
   * Used with and without a phone number; the parent decides whether a chat opens, and the card
   * only changes the label.
   */
  onNotify: () => void;
  onLeft: () => void;
};

export function WaitingPartyCard({
  party,
  now,
  isSeating,
  isBusy,
  maySeat,
  onStartSeating,
  onCancelSeating,
  onNotify,
  onLeft,
}: Props) {
  // Counted from when the party was entered, so calling it does not restart the time. With a quote
  // of 15 the time is plain at 15 minutes and red at 16. Parties from the door register have no
  // quote, so theirs never turns red.
  const waiting = formatMinutesCompact(minutesSince(party.created_at, now));
  return (
    <article
      className={`grid gap-2 rounded-2xl border p-3 ${isSeating ? "tone-active border-current!" : "border-line bg-surface"}`}
    >
      <div className="flex items-start gap-3">
        <span
          title={`${party.party_size} guests`}
          className="tone-primary grid size-11 shrink-0 place-items-center rounded-xl font-extrabold text-xl"
        >
          {party.party_size}
        </span>
        <div className="min-w-0 flex-1">
          <div className="flex items-center gap-2">
            <strong translate="no" className="truncate text-lg leading-tight">
              {party.guest_name}
            </strong>
            {party.status === "notified" && <span className="chip tone-info">called</span>}
          </div>
          <p className="text-sm">
            waiting{" "}
            <b className={isOverdue(party, now) ? "font-extrabold text-danger" : ""}>{waiting}</b>
            {party.quoted_wait_min !== null && ` · quoted ${party.quoted_wait_min}m`}
          </p>
          {party.phone && <p className="text-muted text-sm">📞 {party.phone}</p>}
          {party.notes && (
            <p translate="no" className="text-muted text-sm">
              📝 {party.notes}
            </p>
          )}
        </div>
      </div>
      <div className="flex gap-1.5 whitespace-nowrap" hidden={!maySeat}>
        <button
          type="button"
          className={`btn btn-sm flex-1 px-2 ${isSeating ? "" : "btn-primary"}`}
          disabled={isBusy}
          onClick={isSeating ? onCancelSeating : onStartSeating}
        >
          {isSeating ? "Cancel Selection" : "🪑 Seat Table"}
        </button>
        <button
          type="button"
          className="btn btn-sm px-2"
          disabled={isBusy}
          title={party.phone ? "Send WhatsApp table-ready message" : "Mark guest as called"}
          onClick={onNotify}
        >
          {party.phone ? "💬 WhatsApp" : "📢 Called"}
        </button>
        <button
          type="button"
          className="btn btn-ghost btn-sm px-2"
          disabled={isBusy}
          title="Remove from waiting list"
          onClick={onLeft}
        >
          Left
        </button>
      </div>
    </article>
  );
}
