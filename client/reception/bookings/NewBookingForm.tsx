/*
 * Renders the new-booking dialog and stores what the host enters as one row of reservations. The
 * inputs edit a single draft object, from which each render derives the trimmed name and the start
 * time, so what is shown and what is saved share one source. Submitting checks these two, lets
 * contactFields work out the contact columns, and writes the row through addRowOnce. Only a
 * successful write remembers the guest, shows the confirmation and calls onSuccess; a failed one
 * shows the error and leaves the draft as it was.
 */
import { useId, useState } from "react";
import { addRowOnce } from "../../core/backend/write";
import { entryIds } from "../../core/forms/entry-ids";
import { Field, SelectField } from "../../core/forms/Field";
import type { DiningTable } from "../../core/records/tables";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { formatVenueDateTime, nextTimeSlot } from "../../core/venue-time";
import { KnownGuest, rememberGuest } from "../KnownGuest";
import { BOOKING_CHANNEL_OPTIONS } from "./channels";
import { BOOKING_TAGS, bookingStart, contactFields, DURATIONS } from "./new-booking";

type Props = {
  open: boolean;
  /** The business day that the host looks at. */
  date: string;
  /**
   * Read only for the initial state: it fills the table field and opens the optional details. A
   * different table passed later changes neither while the form stays mounted.
   */
  preselectedTable: DiningTable | undefined;
  preselectedSlot: string | undefined;
  tables: readonly DiningTable[];
  restaurant: Restaurant;
  onClose: () => void;
  onSuccess: () => void;
};

/** Takes a booking while its guest is on the phone: a name, a size and a time are enough. */
export function NewBookingForm(props: Props) {
  const { open, date, preselectedTable, preselectedSlot, tables, restaurant, onClose } = props;
  // The submit button sits in the modal footer, outside the form element, so it needs this id in
  // its form attribute to submit.
  const formId = useId();
  // React calls entryIds on mount and keeps the function it returns, so repeated save attempts
  // from this form go through the same idOf.
  const [idOf] = useState(entryIds);
  const [isSaving, setIsSaving] = useState(false);
  // Starts open when a table was preselected, so that the host sees the choice in the table field.
  const [showsDetails, setShowsDetails] = useState(Boolean(preselectedTable));
  // These values apply at mount only, so a parent that wants a fresh form has to remount it. The
  // size stays a string because the number input and the preset buttons both work on text; it
  // becomes a number on saving.
  const [draft, setDraft] = useState({
    name: "",
    contact: "",
    size: "2",
    time: preselectedSlot ?? nextTimeSlot(restaurant.timezone),
    wantsReminder: true,
    tableId: preselectedTable?.id ?? "",
    duration: 90,
    source: "staff",
    tags: [] as readonly string[],
    secondEmail: "",
    notes: "",
  });
  // Merges into the latest state, not the one of this render, so two changes made before the next
  // render both survive.
  const change = (changed: Partial<typeof draft>) => setDraft((now) => ({ ...now, ...changed }));
  const name = draft.name.trim();
  // Undefined while the time field is cleared. The form then hides the date under the field, and
  // createBooking returns without saving.
  const start = draft.time ? bookingStart(date, draft.time, restaurant) : undefined;

  // Sends the draft as a confirmed reservation. The draft read here is that of the render in which
  // the submit happened, so the row and the toast after the await speak of the same values even if
  // the host types on meanwhile.
  async function createBooking() {
    if (isSaving || !start) return;
    // The required attribute accepts a name of spaces alone; the trimmed name is empty then and is
    // caught here, before the saving state is set.
    if (!name) return showToast("Please enter guest name", "err");
    setIsSaving(true);
    const contact = contactFields(start, draft);
    // The contact columns are spread first, so a key named below wins over the same key from
    // contactFields. A size that converts to 0 or NaN is stored as 1, while "6" is stored as 6.
    // Blank notes and an unassigned table go in as null.
    const { error } = await addRowOnce("reservations", {
      ...contact,
      id: idOf([date, draft]),
      restaurant_id: restaurant.id,
      guest_name: name,
      party_size: Number(draft.size) || 1,
      starts_at: start.toISOString(),
      duration_min: draft.duration,
      table_id: draft.tableId || null,
      source: draft.source,
      status: "confirmed",
      tags: [...draft.tags],
      notes: draft.notes.trim() || null,
    });
    // Cleared before the error is looked at, so that after a failed write the button works again
    // and the host can retry with the same draft.
    setIsSaving(false);
    if (error) return showToast(`Failed to create booking: ${error.message}`, "err");
    // The second email stands in only when the main contact field is empty. A booking that failed
    // to save does not get this far.
    rememberGuest(draft.contact || draft.secondEmail, name);
    showToast(`Table booking confirmed for ${name} at ${draft.time}`);
    props.onSuccess();
  }

  // The preset sizes and the number input share draft.size as text: typing 4 also highlights the
  // button "4", and typing 5 highlights none. Hiding the optional details only removes their
  // fields from the page; their values stay in the draft and are still saved.
  return (
    <Modal
      open={open}
      wide
      onClose={onClose}
      title="New table booking"
      footer={
        <div className="flex justify-end gap-2">
          <button type="button" className="btn btn-op" onClick={onClose}>
            Cancel
          </button>
          <button
            type="submit"
            form={formId}
            className="btn btn-primary btn-op max-sm:flex-1"
            data-testid="confirm-booking-submit"
            disabled={isSaving}
            aria-busy={isSaving}
          >
            {isSaving ? "Saving…" : "Confirm booking"}
          </button>
        </div>
      }
    >
      <form id={formId} className="grid grid-cols-1 gap-4" onSubmit={submits(createBooking)}>
        <div className="grid gap-4 sm:grid-cols-2">
          <Field
            label="Guest Full Name *"
            autoFocus
            required
            autoComplete="off"
            placeholder="e.g. Maya Fernandes"
            value={draft.name}
            onChange={(event) => change({ name: event.target.value })}
          />
          <Field
            label="Email or Phone (for confirmation & reminder)"
            autoComplete="off"
            placeholder="maya@example.com or +91…"
            value={draft.contact}
            onChange={(event) => change({ contact: event.target.value })}
          />
        </div>
        <KnownGuest
          contact={draft.contact}
          name={draft.name}
          onName={(guestName) => change({ name: guestName })}
        />
        <div className="grid gap-4 sm:grid-cols-2">
          <fieldset>
            <legend className="label mb-1.5">Party size (covers)</legend>
            <div className="flex flex-wrap gap-2">
              {["2", "4", "6", "8"].map((size) => (
                <button
                  key={size}
                  type="button"
                  className={`btn min-w-11 px-0 ${size === draft.size ? "btn-primary" : ""}`}
                  aria-pressed={size === draft.size}
                  onClick={() => change({ size })}
                >
                  {size}
                </button>
              ))}
              <input
                type="number"
                required
                min={1}
                max={50}
                className="input w-20"
                aria-label="Custom party size"
                value={draft.size}
                onFocus={(event) => event.target.select()}
                onChange={(event) => change({ size: event.target.value })}
              />
            </div>
          </fieldset>
          <label className="label">
            Time slot
            <input
              type="time"
              required
              className="input"
              value={draft.time}
              onChange={(event) => change({ time: event.target.value })}
            />
            {start && (
              <span className="font-normal text-muted text-sm">
                {formatVenueDateTime(start, restaurant.timezone, "EEE, d MMM")}
              </span>
            )}
          </label>
        </div>
        <label className="flex items-center gap-3">
          <input
            type="checkbox"
            className="checkbox checkbox-primary"
            checked={draft.wantsReminder}
            onChange={(event) => change({ wantsReminder: event.target.checked })}
          />
          Schedule booking reminder 2 hours before arrival (when contact is provided)
        </label>
        <button
          type="button"
          className="btn btn-ghost justify-self-start"
          aria-expanded={showsDetails}
          onClick={() => setShowsDetails(!showsDetails)}
        >
          {showsDetails
            ? "Hide optional details"
            : "+ Optional booking details (Table, Duration, Tags, Notes)"}
        </button>
        {showsDetails && (
          <div className="grid gap-4">
            <div className="grid gap-4 sm:grid-cols-2">
              <SelectField
                label="Assign Table"
                value={draft.tableId}
                onChange={(event) => change({ tableId: event.target.value })}
              >
                <option value="">Assign on arrival</option>
                {tables.map(({ id, label, seats }) => (
                  <option key={id} value={id}>
                    Table {label} ({seats} seats)
                  </option>
                ))}
              </SelectField>
              <SelectField
                label="Duration"
                value={draft.duration}
                onChange={(event) => change({ duration: Number(event.target.value) })}
                options={DURATIONS.map(({ minutes, label }) => [minutes, label])}
              />
            </div>
            <fieldset>
              <legend className="label mb-1.5">Booking channel</legend>
              <div className="flex flex-wrap gap-2">
                {BOOKING_CHANNEL_OPTIONS.map(({ value, label }) => (
                  <button
                    key={value}
                    type="button"
                    className={`btn btn-sm ${value === draft.source ? "btn-primary" : ""}`}
                    aria-pressed={value === draft.source}
                    onClick={() => change({ source: value })}
                  >
                    {label}
                  </button>
                ))}
              </div>
            </fieldset>
            <fieldset>
              <legend className="label mb-1.5">Occasion & seating tags</legend>
              <div className="flex flex-wrap gap-2">
                {BOOKING_TAGS.map((tag) => {
                  // A click replaces the tag list instead of mutating it: a tag that is on is
                  // filtered out, one that is off is appended at the end, so the saved order is
                  // that of clicking.
                  const isOn = draft.tags.includes(tag);
                  return (
                    <button
                      key={tag}
                      type="button"
                      className={`btn btn-sm ${isOn ? "btn-primary" : ""}`}
                      aria-pressed={isOn}
                      onClick={() =>
                        change({
                          tags: isOn
                            ? draft.tags.filter((other) => other !== tag)
                            : [...draft.tags, tag],
                        })
                      }
                    >
                      {tag}
                    </button>
                  );
                })}
              </div>
            </fieldset>
            <Field
              label="Secondary Email (optional)"
              type="email"
              autoComplete="off"
              value={draft.secondEmail}
              onChange={(event) => change({ secondEmail: event.target.value })}
            />
            <label className="label">
              Special instructions & allergies
              <textarea
                rows={2}
                className="input"
                placeholder="Window seat, nut allergy, high chair…"
                value={draft.notes}
                onChange={(event) => change({ notes: event.target.value })}
              />
            </label>
          </div>
        )}
      </form>
    </Modal>
  );
}
