/*
 * Shows one guest's contacts, points, figures, notes, activities and orders from the profile
 * passed in. Editing and deleting are handed to the parent through callbacks; only `Notes` saves
 * something itself and then reports it through `onNotes`. The orders are already in the profile,
 * so showing more of them moves a limit and needs no request. At most one order is open at a time.
 */
import { useState } from "react";
import { whatsappChatLink } from "../../core/guests/contact";
import { formatMoney } from "../../core/money";
import { useDiningTables } from "../../core/records/tables";
import { useRestaurant } from "../../core/session/app-context";
import { runWithToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { ShowMore } from "../../core/ui/ShowMore";
import { StatTile } from "../../core/ui/StatTile";
import { submits } from "../../core/ui/submits";
import { formatVenueDateTime } from "../../core/venue-time";
import { rewardModeOf } from "../../marketing";
import { type GuestProfile, WALK_IN } from "../profiles/profile";
import { saveGuestNotes } from "../profiles/queries";
import { GuestOrderHistoryRow } from "./GuestOrderHistoryRow";

type Props = {
  guest: GuestProfile;
  onClose: () => void;
  onEdit: () => void;
  onDelete: () => void;
  /**
   * Called once a save has gone through. The dialog shows `guest.notes` and keeps no copy, so the
   * new notes appear only when the parent passes in a guest that carries them.
   */
  onNotes: (notes: string) => void;
};
/**
 * Both the number of orders shown at first and the step by which more are added.
 */
const ORDERS_AT_ONCE = 30;

/** One guest in full, as they were when the dialog was opened. */
export function GuestProfileDialog({ guest, onClose, onEdit, onDelete, onNotes }: Props) {
  const restaurant = useRestaurant();
  const { id, name: venue, currency, locale, timezone, settings } = restaurant;
  // Empty until the tables are loaded. The order rows then find no label and show the channel.
  const { data: tables = [] } = useDiningTables(id);
  // Id of the open order, or null when all are closed. Opening another replaces the id, which
  // closes the one before.
  const [openOrder, setOpenOrder] = useState<string | null>(null);
  const [limit, setLimit] = useState(ORDERS_AT_ONCE);
  // Decides which points are shown: "platform_only" hides the restaurant's own, "parallel" shows
  // both kinds, and other modes show only the restaurant's own.
  const mode = rewardModeOf(settings);
  // `phone` can hold an email address, because `buildGuestProfiles` keeps a contact with "@" as it
  // stands. Calling and WhatsApp need a number, so such a guest gets neither link.
  const hasPhone = guest.phone !== "" && !guest.phone.includes("@");

  // First and most recent visit depend on `hasVisitedVenue`, since a profile without any dated
  // visit carries the time it was built in both fields, and that would read as a visit today. The
  // heading of the activities counts them all, but the list stops at 6; as they come newest first,
  // those are the latest. The same order makes the first orders shown the most recent ones.
  return (
    <Modal open wide onClose={onClose} title={`👤 ${guest.name}`}>
      <div className="grid gap-5">
        <header className="grid gap-3">
          <div className="flex flex-wrap gap-2">
            {guest.isVip && <span className="chip tone-warning">🌟 VIP Guest</span>}
            {mode !== "platform_only" && (
              <span className="chip tone-loyalty">
                🏪 {guest.loyaltyPoints.toLocaleString()} {venue} Pts
              </span>
            )}
            {(mode === "parallel" || mode === "platform_only") && (
              <span className="chip tone-info">
                🌐 {guest.globalPoints.toLocaleString()} Global Network Pts
              </span>
            )}
          </div>
          <div className="flex flex-wrap gap-x-4 gap-y-1 text-muted" translate="no">
            {guest.displayPhone !== WALK_IN && <span>📞 {guest.displayPhone}</span>}
            {guest.email && <span>✉️ {guest.email}</span>}
            {guest.birthday && <span>🎂 {guest.birthday}</span>}
          </div>
          <div className="flex flex-wrap gap-2">
            {hasPhone && (
              <>
                <a className="btn btn-sm" href={`tel:${guest.phone}`}>
                  📞 Call
                </a>
                <a
                  className="btn btn-sm"
                  href={whatsappChatLink(guest.phone, `Hi ${guest.name}!`, restaurant)}
                  target="_blank"
                  rel="noreferrer"
                >
                  💬 WhatsApp
                </a>
              </>
            )}
            <button type="button" className="btn btn-sm" onClick={onEdit}>
              ✏️ Modify Guest
            </button>
            <button type="button" className="btn btn-sm btn-ghost text-danger" onClick={onDelete}>
              🗑️ Delete Guest
            </button>
          </div>
        </header>
        <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
          <StatTile label="Visits" value={String(guest.totalVisits)} />
          <StatTile label="Spend" value={formatMoney(guest.lifetimeSpend, currency, locale)} />
          <StatTile
            label="First Visit"
            value={
              guest.hasVisitedVenue
                ? formatVenueDateTime(guest.firstVisitAt, timezone, "dd MMM yyyy")
                : "—"
            }
          />
          <StatTile
            label="Most Recent Visit"
            value={guest.hasVisitedVenue ? formatVenueDateTime(guest.lastVisitAt, timezone) : "—"}
          />
        </div>
        <Notes guest={guest} onSaved={onNotes} />
        {guest.activities.length > 0 && (
          <section className="grid gap-2">
            <h3 className="kv-section-title">
              🚪 Host Stand, Bookings & Valet ({guest.activities.length})
            </h3>
            <ul className="kv-list">
              {guest.activities.slice(0, 6).map((activity) => (
                <li key={activity.id} className="kv-list-row flex flex-wrap gap-x-3 px-4 py-2">
                  <span className="flex-1 basis-52">
                    <strong>{activity.summary}</strong>
                    <span className="block text-muted text-sm">{activity.detail}</span>
                  </span>
                  <span className="text-muted text-sm">
                    {formatVenueDateTime(activity.timestamp, timezone, "dd MMM HH:mm")}
                  </span>
                </li>
              ))}
            </ul>
          </section>
        )}
        <section className="grid gap-2">
          <h3 className="kv-section-title">📜 All Historical Orders ({guest.orders.length})</h3>
          {guest.orders.length === 0 && (
            <p className="text-muted">No order tickets linked to this guest yet.</p>
          )}
          <div className="kv-list">
            {guest.orders.slice(0, limit).map((order) => (
              <GuestOrderHistoryRow
                key={order.id}
                order={order}
                table={tables.find((table) => table.id === order.table_id)?.label}
                isOpen={order.id === openOrder}
                onToggle={() => setOpenOrder(order.id === openOrder ? null : order.id)}
              />
            ))}
          </div>
          <ShowMore
            query={{
              hasNextPage: guest.orders.length > limit,
              // Gives `ShowMore` the two members of a paged query, with the array in memory as the
              // source. With 70 orders the limit goes from 30 to 60 to 90; at 90 nothing is left
              // and `hasNextPage` is false. A limit beyond the end is harmless to `slice`.
              fetchNextPage: () => setLimit(limit + ORDERS_AT_ONCE),
            }}
          />
        </section>
      </div>
    </Modal>
  );
}

/**
 * Switches between reading and editing by `text` alone: null means reading, and a string, even an
 * empty one, means that the editor is open. Cancel sets it back to null, which drops the draft.
 */
function Notes({ guest, onSaved }: { guest: GuestProfile; onSaved: (notes: string) => void }) {
  const restaurant = useRestaurant();
  const [text, setText] = useState<string | null>(null);
  const [isSaving, setIsSaving] = useState(false);

  async function save() {
    // Narrows `text` to a string for the calls below; there is nothing to save while the editor is
    // closed.
    if (text === null) return;
    setIsSaving(true);
    // The async arrow turns an error that `saveGuestNotes` throws at once into a rejected promise,
    // the same form in which a failed request arrives.
    const { ok } = await runWithToast(
      async () => saveGuestNotes(restaurant.id, guest, text.trim()),
      "Guest notes updated successfully.",
    );
    setIsSaving(false);
    // On failure `text` is left alone, so the editor stays open with what was typed.
    if (!ok) return;
    // Closes the editor. `text` still holds the string of this render, because setting state does
    // not change the variable, so the next line can pass it on.
    setText(null);
    onSaved(text);
  }
  // Editing begins with the stored notes, or with an empty string where there are none; passing
  // null on would leave the editor closed.
  return (
    <section className="card grid gap-3">
      <h3 className="kv-section-title">📝 Private Guest Notes, Allergies & Preferences</h3>
      {text === null ? (
        <>
          {guest.notes ? (
            <p translate="no" className="whitespace-pre-wrap">
              {guest.notes}
            </p>
          ) : (
            <p className="text-muted">No special preferences or notes recorded for this guest.</p>
          )}
          <button
            type="button"
            className="btn btn-sm justify-self-start"
            onClick={() => setText(guest.notes ?? "")}
          >
            Edit Notes
          </button>
        </>
      ) : (
        <form className="grid gap-3" onSubmit={submits(save)}>
          <textarea
            // biome-ignore lint/a11y/noAutofocus: it was just asked for
            autoFocus
            className="input"
            rows={2}
            aria-label="Notes"
            placeholder="Enter seating preferences, allergies, VIP notes..."
            value={text}
            onChange={(event) => setText(event.target.value)}
          />
          <div className="flex gap-2">
            <button type="submit" className="btn btn-sm btn-primary" disabled={isSaving}>
              Save Notes
            </button>
            <button type="button" className="btn btn-sm" onClick={() => setText(null)}>
              Cancel
            </button>
          </div>
        </form>
      )}
    </section>
  );
}
