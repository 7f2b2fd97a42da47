/*
 * Draws one party on the door register in four ways: waiting or seated, each as an expandable row
 * or as a card. The pieces hold no state and write nothing. The parent passes in the entry, the
 * callbacks and, for rows, whether the row is open. Who lays out the avatar and name for all four,
 * while SeatedAt and SeatedButtons serve both seated layouts, so a change there shows in rows and
 * cards alike.
 */
import type { ReactNode } from "react";
import { Link } from "react-router";
import { useApp } from "../../core/session/app-context";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { type DoorEntry, minutesWaiting, partyLabel } from "../parties";

/**
 * Each callback takes the whole entry and not just its id, because the screen also needs the name,
 * size and last seen status. tablesOf is a lookup among the actions: it returns display text and
 * changes nothing.
 */
export type DoorActions = {
  seat: (entry: DoorEntry) => void;
  leave: (entry: DoorEntry) => void;
  cancel: (entry: DoorEntry) => void;
  tablesOf: (entry: DoorEntry) => string;
};
type Props = { entry: DoorEntry; actions: DoorActions };
/**
 * The open state belongs to the list, which can then keep it by entry id while polling replaces
 * the entry objects.
 */
type RowProps = Props & { isOpen: boolean; onToggle: () => void };

/**
 * The empty locale list picks the browser's own locale, and with no timeZone option the hour is
 * that of the device.
 */
const since = (moment: string) =>
  new Date(moment).toLocaleTimeString([], { hour: "2-digit", minute: "2-digit" });

/**
 * minutesWaiting rounds down and stops at 0, so the first 59 seconds read "just now" and 60
 * seconds read "1 min".
 */
function Waited({ entry }: { entry: DoorEntry }) {
  const minutes = minutesWaiting(entry);
  return <>⏱ {minutes < 1 ? "just now" : `${minutes} min`}</>;
}

/**
 * The initial comes from spreading the trimmed name, which splits by code point, so an emoji or
 * other surrogate pair stays whole. A blank name has no first element, and the optional call then
 * leaves the circle empty. The circle is hidden from screen readers because the label beside it
 * already says the name.
 */
function Who({ entry, children }: { entry: DoorEntry; children: ReactNode }) {
  return (
    <span className="flex items-center gap-3">
      <span
        translate="no"
        aria-hidden="true"
        className="tone-primary grid size-10 shrink-0 place-items-center rounded-full font-extrabold"
      >
        {[...entry.guest_name.trim()][0]?.toUpperCase()}
      </span>
      <span className="min-w-0">
        <strong
          translate="no"
          className="line-clamp-2 text-lg leading-tight [overflow-wrap:anywhere]"
        >
          {partyLabel(entry)}
        </strong>
        <span className="flex flex-wrap gap-x-2 text-muted text-sm">{children}</span>
      </span>
    </span>
  );
}

/**
 * Seat sits in the row's actions slot, while Mark Left and Cancel are in the expandable details.
 * Notes appear in both places: the summary gives them at a glance, the details label them.
 */
export function WaitingRow({ entry, actions, isOpen, onToggle }: RowProps) {
  const { guest_name, phone, notes, party_size } = entry;
  return (
    <ExpandableListRow
      testId="entry-waiting-card"
      accentColor="#f59e0b"
      toggleLabel={`Toggle details for ${guest_name}`}
      open={isOpen}
      onToggle={onToggle}
      summary={
        <Who entry={entry}>
          <span>👥 {party_size}</span>
          <span>
            <Waited entry={entry} />
          </span>
          {notes && <span translate="no">· {notes}</span>}
        </Who>
      }
      actions={
        <button type="button" className="btn btn-success" onClick={() => actions.seat(entry)}>
          Seat
        </button>
      }
    >
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
        <Contact phone={phone} />
        {notes && (
          <span>
            Note: <span translate="no">{notes}</span>
          </span>
        )}
        <span className="ms-auto flex gap-2">
          <button type="button" className="btn btn-sm" onClick={() => actions.leave(entry)}>
            Mark Left
          </button>
          <button
            type="button"
            className="btn btn-ghost btn-sm"
            aria-label={`Cancel ${guest_name}`}
            onClick={() => actions.cancel(entry)}
          >
            Cancel
          </button>
        </span>
      </div>
    </ExpandableListRow>
  );
}

/**
 * A missing or empty phone is read as a walk-in guest. Here the contact is plain text, not a link
 * as in WaitingRow.
 */
export function SeatedRow({ entry, actions, isOpen, onToggle }: RowProps) {
  const { guest_name, phone, notes, party_size } = entry;
  return (
    <ExpandableListRow
      accentColor="#10b981"
      toggleLabel={`Toggle details for seated party ${guest_name}`}
      open={isOpen}
      onToggle={onToggle}
      summary={
        <Who entry={entry}>
          <SeatedAt entry={entry} actions={actions} />
        </Who>
      }
      actions={<SeatedButtons entry={entry} actions={actions} />}
    >
      <div className="flex flex-wrap gap-x-4 gap-y-2">
        <span>{party_size} guests</span>
        {phone ? (
          <span>
            Contact: <span translate="no">{phone}</span>
          </span>
        ) : (
          <span>Walk-in guest</span>
        )}
        {notes && (
          <span>
            Note: <span translate="no">{notes}</span>
          </span>
        )}
      </div>
    </ExpandableListRow>
  );
}

/**
 * Nothing unfolds on a card, so contact and notes stand in the summary line, and an "@" in phone
 * picks the envelope icon.
 */
export function WaitingCard({ entry, actions }: Props) {
  const { guest_name, phone, notes, party_size } = entry;
  return (
    <article className="card grid gap-3 p-4" data-testid="entry-waiting-card">
      <Who entry={entry}>
        <span>👥 {party_size}</span>
        <span>
          · <Waited entry={entry} />
        </span>
        {phone && (
          <span translate="no">
            · {phone.includes("@") ? "✉️" : "📞"} {phone}
          </span>
        )}
        {notes && <span translate="no">· {notes}</span>}
      </Who>
      <div className="flex gap-2">
        <button
          type="button"
          className="btn btn-success flex-1"
          onClick={() => actions.seat(entry)}
        >
          Seat
        </button>
        <button
          type="button"
          className="btn btn-ghost"
          aria-label={`Cancel ${guest_name}`}
          onClick={() => actions.cancel(entry)}
        >
          Cancel
        </button>
      </div>
    </article>
  );
}

export function SeatedCard({ entry, actions }: Props) {
  return (
    <article className="card grid gap-3 p-4">
      <Who entry={entry}>
        <SeatedAt entry={entry} actions={actions} />
      </Who>
      <div className="flex gap-2">
        <SeatedButtons entry={entry} actions={actions} />
      </div>
    </article>
  );
}

/**
 * tablesOf supplies its own placeholder for unknown tables. Without a seated_at the time is left
 * out, since there is nothing to format.
 */
function SeatedAt({ entry, actions }: Props) {
  return (
    <>
      <span>Table {actions.tablesOf(entry)}</span>
      {entry.seated_at && <span>· since {since(entry.seated_at)}</span>}
    </>
  );
}

/**
 * The Order link needs both an order on the entry and the "pos" permission; Left is offered
 * regardless. A fragment is returned so that the row or card around it decides the layout.
 */
function SeatedButtons({ entry, actions }: Props) {
  const { can } = useApp();
  return (
    <>
      {entry.order_id && can("pos") && (
        <Link className="btn" to={`/pos/${entry.order_id}`}>
          Order
        </Link>
      )}
      <button type="button" className="btn btn-ghost" onClick={() => actions.leave(entry)}>
        Left
      </button>
    </>
  );
}

function Contact({ phone }: { phone: string | null }) {
  if (!phone) return <span className="text-muted">No contact provided</span>;
  const isEmail = phone.includes("@");
  return (
    <a translate="no" className="link" href={`${isEmail ? "mailto" : "tel"}:${phone}`}>
      {isEmail ? "✉️" : "📞"} {phone}
    </a>
  );
}
