/*
 * Shows one booking in a modal, with its details, its table, its reminder and, after a missed
 * visit, the follow-up. The sections keep no copy of the booking: they read it from the props,
 * write table and follow-up changes to the reservations row themselves, and call onRefresh so that
 * the new values come back as props. Seating, arrival and status changes are handed to callbacks
 * of the parent instead. Local state is limited to whether the table picker is open and to the
 * unsaved follow-up draft.
 */
import { useState } from "react";
import { changeRow } from "../../core/backend/write";
import { useRowForm } from "../../core/forms/row-form";
import type { DiningTable } from "../../core/records/tables";
import type { Restaurant } from "../../core/session/app-context";
import { runWithToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { SettingsLink } from "../../core/ui/SettingsLink";
import { formatVenueDateTime } from "../../core/venue-time";
import { BookingStateChip } from "./BookingStateText";
import {
  type Booking,
  hasArrived,
  REMINDER_LEAD_MS,
  reservationEmail,
  reservationPhone,
} from "./booking";
import { ReminderStatusChip } from "./ReminderStatusChip";
import type { BookingStatus } from "./use-booking-actions";
import { useReminders } from "./use-reminders";

type Props = {
  reservation: Booking;
  tables: readonly DiningTable[];
  /**
   * Tables in use at this moment, whatever day the booking is for. The set can hold null, which
   * does no harm here because it is only asked about ids of real tables.
   */
  occupiedTableIds: ReadonlySet<string | null>;
  restaurant: Restaurant;
  /**
   * Blocks the seat button while a seating is under way, so a second tap cannot start another one.
   */
  isSeating: boolean;
  onClose: () => void;
  onSeat: (table: DiningTable) => void;
  onMarkArrived: () => void;
  /**
   * The dialog does not wait for the outcome and does not close itself. Whether it stays open
   * after a change is the parent's decision.
   */
  onStatusChange: (status: BookingStatus) => void;
  /**
   * Has to be called after a successful write made here, since the dialog goes on showing the old
   * row until new props arrive.
   */
  onRefresh: () => void;
};

/** Everything about one booking: its table, its reminder, and what follows when nobody came. */
export function BookingDetailDialog(props: Props) {
  const { reservation, restaurant, onClose, onStatusChange } = props;
  const { guest_name, status, follow_up_status } = reservation;
  // Times are shown in the restaurant's zone, so a device set to another zone still reads the hour
  // the guest was promised. The default pattern gives the hour alone, without the day.
  const time = (moment: string, pattern = "h:mm a") =>
    formatVenueDateTime(moment, restaurant.timezone, pattern);
  // Gates both No-Show and Cancel in the footer. A no_show booking gets Reinstate instead, and
  // booked, seated or cancelled ones are left with Close alone.
  const isExpected = status === "confirmed";
  // A follow-up outlives the no-show itself: a booking reinstated as confirmed with
  // follow_up_status "contacted" still shows the section, while a confirmed one with null or
  // "none" does not.
  const needsFollowUp =
    status === "no_show" || (follow_up_status !== null && follow_up_status !== "none");

  // The state chip is given arrived_at as null on purpose, so that it names the stored status
  // while the arrival has its own chip with the time beside it. A duration of null or 0 is shown
  // as 90 minutes.
  return (
    <Modal
      open
      wide
      onClose={onClose}
      title={`Booking: ${guest_name}`}
      footer={
        <div className="flex flex-wrap justify-end gap-2">
          {isExpected && (
            <>
              <button
                type="button"
                className="btn"
                data-testid="mark-noshow-btn"
                onClick={() => onStatusChange("no_show")}
              >
                Mark No-Show
              </button>
              <button
                type="button"
                className="btn btn-ghost text-danger"
                onClick={() => onStatusChange("cancelled")}
              >
                Cancel Booking
              </button>
            </>
          )}
          {status === "no_show" && (
            <button type="button" className="btn" onClick={() => onStatusChange("confirmed")}>
              Reinstate as Confirmed
            </button>
          )}
          <button type="button" className="btn" onClick={onClose}>
            Close
          </button>
        </div>
      }
    >
      <div className="grid grid-cols-1 gap-4">
        <section className="grid gap-2 rounded-2xl bg-sunk p-4">
          <div className="flex flex-wrap items-center gap-2">
            <strong translate="no" className="flex-1 text-xl">
              {guest_name}
            </strong>
            {hasArrived(reservation) && (
              <span className="chip tone-active">Arrived {time(reservation.arrived_at ?? "")}</span>
            )}
            <BookingStateChip booking={{ status, arrived_at: null }} />
          </div>
          <p className="flex flex-wrap gap-x-2">
            <span translate="no">{reservationPhone(reservation)}</span>
            {!reservationPhone(reservation) && <span>No phone</span>}
            <span>·</span>
            <span translate="no">{reservationEmail(reservation)}</span>
            {!reservationEmail(reservation) && <span>No email</span>}
          </p>
          <p className="flex flex-wrap gap-x-6">
            <span>
              Time: <strong>{time(reservation.starts_at)}</strong>
            </span>
            <span>
              Party: <strong>{reservation.party_size} guests</strong>
            </span>
            <span>
              Duration: <strong>{reservation.duration_min || 90}m</strong>
            </span>
          </p>
          {reservation.notes && (
            <p>
              Request: <span translate="no">{reservation.notes}</span>
            </p>
          )}
        </section>
        <Placement {...props} />
        <Reminder {...props} />
        {needsFollowUp && (
          <FollowUp
            // What the host has typed stays until somebody stores something else.
            key={`${follow_up_status} ${reservation.follow_up_note}`}
            {...props}
          />
        )}
      </div>
    </Modal>
  );
}

/**
 * Decides between two layouts by whether a table is found. With one, a confirmed booking can be
 * seated there or moved; without one, the picker is open from the start. Seating goes through
 * onSeat, while moving is written here by assign.
 */
function Placement(props: Props) {
  const { reservation, tables, occupiedTableIds, isSeating, onSeat, onRefresh } = props;
  // Matters only once a table is known, because without one the picker shows regardless of this
  // flag.
  const [isChoosing, setIsChoosing] = useState(false);
  const isExpected = reservation.status === "confirmed";
  // Undefined when the booking has no table and also when its table_id is not in the given list;
  // both cases open the picker.
  const table = tables.find(({ id }) => id === reservation.table_id);

  // Changes nothing but table_id, so the booking keeps its status and the guests are not seated by
  // it. Picking the table that is already assigned simply writes the same id again.
  async function assign({ id, label }: DiningTable) {
    const { ok } = await runWithToast(
      () => changeRow("reservations", reservation.id, { table_id: id }),
      `Assigned to Table ${label}`,
    );
    // After a failure the picker stays open, so the host can try again or take another table.
    if (!ok) return;
    setIsChoosing(false);
    // The chip above the picker is found through reservation.table_id, so the new table appears
    // only when the refreshed booking comes in.
    onRefresh();
  }

  // The picker offers all tables and only tints the doubtful ones. For a party of 6, a free table
  // with 4 seats is dimmed; if that table is also occupied, the warning tone wins, because
  // occupation is tested first. Neither tint disables the button.
  return (
    <section className="grid gap-3">
      <h3 className="kv-section-title">Arrival & Table Placement</h3>
      <div className="flex flex-wrap items-center gap-2">
        {isExpected && !reservation.arrived_at && (
          <button
            type="button"
            className="btn"
            data-testid="modal-mark-arrived-btn"
            onClick={props.onMarkArrived}
          >
            Mark Arrived at Stand
          </button>
        )}
        {table && (
          <>
            <span className="chip tone-neutral">
              Table {table.label} ({table.seats} seats)
            </span>
            {isExpected && (
              <>
                {occupiedTableIds.has(table.id) && (
                  <span className="chip tone-warning">Still occupied</span>
                )}
                <button
                  type="button"
                  className="btn btn-success"
                  disabled={isSeating}
                  aria-busy={isSeating}
                  onClick={() => onSeat(table)}
                >
                  Seat Guest Now
                </button>
                <button
                  type="button"
                  className="btn btn-ghost"
                  aria-expanded={isChoosing}
                  onClick={() => setIsChoosing(!isChoosing)}
                >
                  Another table
                </button>
              </>
            )}
          </>
        )}
      </div>
      {(!table || isChoosing) && (
        <>
          {!table && <p>No table assigned yet — pick a table:</p>}
          <div className="flex flex-wrap gap-2">
            {tables.map((choice) => (
              <button
                key={choice.id}
                type="button"
                className={`btn btn-sm ${occupiedTableIds.has(choice.id) ? "tone-warning" : choice.seats < reservation.party_size ? "opacity-70" : ""}`}
                aria-pressed={choice.id === reservation.table_id}
                onClick={() => assign(choice)}
              >
                Table {choice.label} ({choice.seats}s)
              </button>
            ))}
          </div>
        </>
      )}
    </section>
  );
}

/**
 * Joins what the booking row says about its reminder with what useReminders reports about the
 * channels. The row supplies the status and times, the hook says what can be sent now and does the
 * sending, scheduling and skipping.
 */
function Reminder({ reservation, restaurant, onRefresh }: Props) {
  const reminders = useReminders(reservation, restaurant, onRefresh);
  const { email, phone, isSmsReady, isMailIncomplete, canMail, sending } = reminders;
  const { reminder_status, reminder_sent_at, reminder_due_at, reminder_channel } = reservation;
  // Unlike the times in the header this one carries the date, since a reminder may be sent or due
  // on another day than the visit.
  const day = (moment: string) => formatVenueDateTime(moment, restaurant.timezone, "d MMM h:mm a");
  // The error from the hook comes before the one stored on the booking, which shows only when the
  // hook has none.
  const error = reminders.error ?? reservation.reminder_error;

  // A sent time outranks a due time in the status line, so a booking with both reads "Last sent".
  // While either channel is sending, both send buttons are off. Scheduling counts back from the
  // start: with the two hours named on the button, a 19:00 booking is due at 17:00. Skipping
  // passes the due time on unchanged, and a skipped reminder offers Schedule again, whereas a
  // scheduled or sent one does not.
  return (
    <section className="grid gap-3" data-testid="booking-reminders-section">
      <div className="flex flex-wrap items-center gap-2">
        <h3 className="kv-section-title">Booking Reminder</h3>
        <ReminderStatusChip res={reservation} />
      </div>
      <p className="text-muted">
        {reminder_sent_at
          ? `Last sent ${day(reminder_sent_at)} via ${reminder_channel || "email"}`
          : reminder_due_at
            ? `Scheduled for ${day(reminder_due_at)}`
            : "Send a confirmation or arrival reminder via configured Email or SMS."}
      </p>
      {error && (
        <p role="alert" className="tone-danger flex flex-wrap gap-x-3 rounded-xl px-4 py-3">
          <span className="flex-1">{error}</span>
          <SettingsLink className="underline" to="/settings/modules-integrations/email">
            Email settings
          </SettingsLink>
        </p>
      )}
      <div className="flex flex-wrap gap-2">
        <button
          type="button"
          className="btn"
          data-testid="send-email-reminder-btn"
          disabled={!email || !canMail || sending !== undefined}
          onClick={reminders.sendEmailReminder}
        >
          {sending === "email" ? "Sending email…" : "Send Email reminder"}
        </button>
        <button
          type="button"
          className="btn"
          data-testid="send-sms-reminder-btn"
          disabled={!isSmsReady || !phone || sending !== undefined}
          onClick={reminders.sendSmsReminder}
        >
          {sending === "sms" ? "Sending SMS…" : "Send SMS reminder"}
        </button>
        {reminder_status !== "scheduled" && reminder_status !== "sent" && (
          <button
            type="button"
            className="btn btn-ghost"
            onClick={() =>
              reminders.setReminderState(
                "scheduled",
                new Date(Date.parse(reservation.starts_at) - REMINDER_LEAD_MS).toISOString(),
              )
            }
          >
            Schedule (2h prior)
          </button>
        )}
        {reminder_status === "scheduled" && (
          <button
            type="button"
            className="btn btn-ghost"
            onClick={() => reminders.setReminderState("skipped", reminder_due_at)}
          >
            Skip reminder
          </button>
        )}
      </div>
      {(!isSmsReady || !canMail || (!email && !phone)) && (
        <div className="grid gap-1 rounded-xl bg-sunk px-4 py-3 text-sm">
          {!email && <p>Email reminder unavailable: this booking has no email address.</p>}
          {!canMail && (
            <p>
              {isMailIncomplete
                ? "Custom SMTP server is incomplete, so email reminders are disabled."
                : "No email can leave yet, so email reminders are disabled."}{" "}
              <SettingsLink className="underline" to="/settings/modules-integrations/email">
                Configure Email in Settings
              </SettingsLink>
            </p>
          )}
          {isSmsReady && !phone && (
            <p>SMS reminder unavailable: this booking has no phone number.</p>
          )}
          {!isSmsReady && (
            <p>
              SMS gateway is not configured yet, so SMS reminders are disabled.{" "}
              <SettingsLink className="underline" to="/settings/modules-integrations/sms">
                Configure SMS in Settings
              </SettingsLink>
            </p>
          )}
        </div>
      )}
    </section>
  );
}

/**
 * The const assertion keeps the ids as exact literals, so setStatus accepts them without a cast.
 * Saving "none" on a booking that is not a no-show makes the whole section disappear after the
 * refresh.
 */
const FOLLOW_UP_STATUSES = [
  { id: "none", label: "None" },
  { id: "pending", label: "Pending" },
  { id: "contacted", label: "Contacted" },
  { id: "resolved", label: "Resolved" },
] as const;

/**
 * Edits a draft of the follow-up and stores status and note together. The draft is read from the
 * booking only on mount; later props do not reach it, and the key set by the dialog remounts it
 * when the stored values change.
 */
function FollowUp({ reservation, restaurant, onRefresh }: Props) {
  const [status, setStatus] = useState(reservation.follow_up_status ?? "none");
  const [note, setNote] = useState(reservation.follow_up_note ?? "");
  const [isSaving, setIsSaving] = useState(false);

  // A note of nothing but spaces is stored as null, so an empty note has one form in the row.
  // Around other text, only the outer spaces are dropped.
  const saveRow = useRowForm("reservations", reservation, {
    follow_up_status: status,
    follow_up_note: note.trim() || null,
    follow_up_at: new Date().toISOString(),
  });

  async function saveFollowUp() {
    setIsSaving(true);
    const { ok } = await runWithToast(() => saveRow(), "Follow-up saved");
    // Released for success and failure alike, so the button works again after a failed save.
    setIsSaving(false);
    // On failure nothing is refreshed and the draft remains as typed. On success the refreshed row
    // brings the stored values and the new follow_up_at for the "Updated" line.
    if (ok) onRefresh();
  }

  // The status buttons change the draft alone. Nothing reaches the row until Save, so closing the
  // dialog before that drops the choice and the note.
  return (
    <section className="grid gap-3" data-testid="noshow-followup-section">
      <div>
        <h3 className="kv-section-title">No-Show Recovery & Follow-up</h3>
        <p className="text-muted text-sm">
          Track outreach to reschedule the guest or release held deposits.
        </p>
        {reservation.follow_up_at && (
          <p className="text-muted text-sm">
            Updated{" "}
            {formatVenueDateTime(reservation.follow_up_at, restaurant.timezone, "d MMM h:mm a")}
          </p>
        )}
      </div>
      <div className="flex flex-wrap gap-2">
        {FOLLOW_UP_STATUSES.map(({ id, label }) => (
          <button
            key={id}
            type="button"
            data-testid={`followup-status-${id}`}
            className={`btn btn-sm ${id === status ? "btn-primary" : ""}`}
            aria-pressed={id === status}
            onClick={() => setStatus(id)}
          >
            {label}
          </button>
        ))}
      </div>
      <label className="label">
        Follow-up note
        <textarea
          rows={2}
          className="input"
          placeholder="e.g. Called twice, offered Friday at 8 pm"
          value={note}
          onChange={(event) => setNote(event.target.value)}
        />
      </label>
      <button
        type="button"
        className="btn btn-primary justify-self-start"
        data-testid="save-followup-btn"
        disabled={isSaving}
        aria-busy={isSaving}
        onClick={saveFollowUp}
      >
        {isSaving ? "Saving…" : "Save follow-up"}
      </button>
    </section>
  );
}
