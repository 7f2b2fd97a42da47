/*
 * Shows one ticket in a modal where staff move it to another status, edit its details and share
 * the guest link. Status and details take separate ways: a status button reports at once through
 * onUpdateStatus, while typed values wait in local state until the form is submitted and its write
 * is handed to onSave. The header, the status chip and the status buttons follow the ticket prop,
 * so they change while the dialog is open without touching what was typed.
 */
import { useState } from "react";
import { Field, SelectField } from "../../core/forms/Field";
import { type Saved, useRowForm } from "../../core/forms/row-form";
import { Icon } from "../../core/ui/Icon";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { carLink } from "../../core/valet/car-link";
import {
  isValidValetTransition,
  VALET_STATUSES,
  type ValetStatus,
} from "../../core/valet/statuses";
import { type Places, placeOf } from "../occupancy";
import type { ValetTable, ValetTicket } from "../queries";
import type { ValetBay } from "../zones/zones";
import { ValetStatusChip } from "./ValetStatusChip";
import { CancelTicket, copyGuestLink } from "./ValetTicketRow";

/**
 * In the order of a car's journey, which is also the order of the buttons. "cancelled" is left out
 * because it has its own button in the footer, with its own conditions.
 */
const STATUS_BUTTONS: readonly ValetStatus[] = [
  "requested",
  "parked",
  "retrieval_requested",
  "in_transit",
  "ready_at_door",
  "completed",
];
/**
 * Ties the Save button to the form. The button sits in the modal's footer, outside the form
 * element, and submits it only as long as both carry this same id.
 */
const FORM = "valet-details";

type Props = {
  ticket: ValetTicket;
  tables: readonly ValetTable[];
  /** Those that are in use, area by area. */
  bays: readonly Pick<ValetBay, "id" | "label">[];
  onClose: () => void;
  /**
   * Takes no ticket, as the dialog deals with a single one; the parent knows which.
   */
  onUpdateStatus: (status: ValetStatus) => void;
  places: Places;
  /**
   * Gets the write as a function, not the values, so the parent decides when it runs, how the
   * result is reported and what is read again. It should resolve even when the write fails,
   * because the Save button is released only after that.
   */
  onSave: (write: () => Promise<Saved>) => Promise<unknown>;
  onOpenPaperTag: () => void;
  /**
   * Blocks the status and cancel buttons while a move is under way. Typing and saving details
   * remain possible.
   */
  isMoving: boolean;
};

/** All that can be changed on a ticket. What was typed stays while the car moves on. */
export function VehicleCommandDialog({ ticket, tables, bays, places, onClose, ...on }: Props) {
  // Until somebody types another place, the car is where the team has left it.
  const [newSpot, setSpot] = useState<string>();
  // Undefined means untouched, and an empty string means cleared by hand. With `??` a cleared
  // field stays empty instead of jumping back to the ticket's place. Untouched, the field follows
  // the ticket: if a colleague moves the car from "VIP-01" to "VIP-02", "VIP-02" appears here. The
  // bay buttons below set the same state with their label.
  const spot = newSpot ?? ticket.parking_spot ?? "";
  // React reads these starting values on the first render only, so a fresher ticket does not
  // overwrite what is being typed. For the same reason, showing a different ticket needs a new
  // mount, for example through a key.
  const [name, setName] = useState(ticket.customer_name ?? "");
  const [phone, setPhone] = useState(ticket.customer_phone ?? "");
  // A select works with strings, so no table is "" here, the value of the "Unassigned" option, and
  // turns back into null when saved.
  const [table, setTable] = useState(ticket.table_id ?? "");
  const [notes, setNotes] = useState(ticket.condition_notes ?? "");
  const [isSaving, setIsSaving] = useState(false);
  const { car_color, car_make, car_model, customer_name, customer_phone, tag_number } = ticket;
  // Missing parts are dropped before joining, so "White" and "X5" without a make give "White X5"
  // with no double blank. With nothing known the result is empty and the header leaves out the
  // separator too.
  const car = [car_color, car_make, car_model].filter(Boolean).join(" ");

  // The place goes in only if somebody changed it: spreading `false` adds no fields, so saving a
  // phone number does not send an old place along after a colleague has moved the car. Texts are
  // trimmed and blank ones become null, so " Asha " is stored as "Asha" and "  " as null.
  const saveRow = useRowForm("valet_tickets", ticket, {
    ...(newSpot !== undefined && placeOf({ spot: newSpot }, places)),
    customer_name: name.trim() || null,
    customer_phone: phone.trim() || null,
    table_id: table || null,
    condition_notes: notes.trim() || null,
  });

  async function save() {
    setIsSaving(true);
    // The dialog stays open after saving; closing is left to the user.
    await on.onSave(() => saveRow());
    setIsSaving(false);
  }

  return (
    <Modal
      open
      onClose={onClose}
      wide
      title={`Vehicle Command — ${tag_number} (${ticket.license_plate})`}
      footer={
        <div className="flex flex-wrap justify-end gap-2">
          <CancelTicket
            ticket={ticket}
            actions={{
              // CancelTicket calls back with ticket and status, as the board's rows need it. The
              // ticket is dropped here because the parent's callback takes the status alone.
              onUpdateStatus: (_, status) => on.onUpdateStatus(status),
              isMoving: () => on.isMoving,
            }}
            className="me-auto"
          />
          <button type="button" className="btn" onClick={onClose}>
            Close
          </button>
          <button type="submit" form={FORM} className="btn btn-primary" disabled={isSaving}>
            {isSaving ? "Saving…" : "Save vehicle details"}
          </button>
        </div>
      }
    >
      <div className="grid gap-5">
        <div className="flex flex-wrap items-center gap-x-3 gap-y-1 rounded-xl bg-sunk p-3">
          <p className="min-w-0 flex-1 basis-56" translate="no">
            <b>{tag_number}</b> <b className="font-mono">{ticket.license_plate}</b>
            {car && ` · ${car}`}
            <span className="block text-muted text-sm">
              {customer_name || <span translate="yes">Walk-in Guest</span>}
              {customer_phone && ` · ${customer_phone}`}
            </span>
          </p>
          <ValetStatusChip status={ticket.status} />
        </div>

        <fieldset className="grid gap-2">
          <legend className="mb-2 font-bold">Operational Status</legend>
          <div className="grid grid-cols-2 gap-2 md:grid-cols-3">
            {STATUS_BUTTONS.map((status) => {
              const { icon, label } = VALET_STATUSES[status];
              // Marks the present status as pressed. Whether a button can be tapped is decided
              // separately, by the transition rules and by isMoving.
              const isOwn = ticket.status === status;
              return (
                <button
                  key={status}
                  type="button"
                  className={`btn btn-op ${isOwn ? "btn-primary" : ""}`}
                  aria-pressed={isOwn}
                  disabled={on.isMoving || !isValidValetTransition(ticket.status, status)}
                  onClick={() => on.onUpdateStatus(status)}
                >
                  <Icon name={icon} size={18} /> {label}
                </button>
              );
            })}
          </div>
        </fieldset>

        <form id={FORM} className="grid gap-4 md:grid-cols-2" onSubmit={submits(save)}>
          <div className="grid content-start gap-2">
            <Field
              label="Parking Bay / Location"
              maxLength={80}
              value={spot}
              onChange={(event) => setSpot(event.target.value)}
            />
            <div className="flex flex-wrap gap-2">
              {bays.slice(0, 8).map(({ id, label }) => (
                <button
                  key={id}
                  type="button"
                  translate="no"
                  className={`btn btn-xs ${label === spot ? "btn-primary" : ""}`}
                  aria-pressed={label === spot}
                  onClick={() => setSpot(label)}
                >
                  {label}
                </button>
              ))}
            </div>
          </div>
          <SelectField
            label="Assigned Dining Table"
            value={table}
            onChange={(event) => setTable(event.target.value)}
          >
            <option value="">-- Unassigned --</option>
            {tables.map(({ id, label, seats }) => (
              <option key={id} value={id}>
                Table {label} ({seats} seats)
              </option>
            ))}
          </SelectField>
          <Field
            label="Guest Name"
            maxLength={120}
            value={name}
            onChange={(event) => setName(event.target.value)}
          />
          <Field
            label="Guest Phone Number"
            type="tel"
            maxLength={40}
            value={phone}
            onChange={(event) => setPhone(event.target.value)}
          />
          <label className="label md:col-span-2">
            Vehicle Condition & Inspection Notes
            <textarea
              className="input"
              rows={2}
              maxLength={1000}
              value={notes}
              onChange={(event) => setNotes(event.target.value)}
            />
          </label>
        </form>

        <section className="grid gap-2 rounded-xl border border-line p-3">
          <h3 className="font-bold">Guest Digital Claim & “Call my car” Link</h3>
          <p translate="no" className="break-all text-muted text-sm">
            {carLink(ticket)}
          </p>
          <div className="flex flex-wrap gap-2">
            <button type="button" className="btn btn-sm" onClick={() => copyGuestLink(ticket)}>
              Copy link
            </button>
            <a className="btn btn-sm" href={carLink(ticket)} target="_blank" rel="noreferrer">
              Open guest view
            </a>
            <button type="button" className="btn btn-sm" onClick={on.onOpenPaperTag}>
              <Icon name="printer" size={16} /> Print tag
            </button>
          </div>
        </section>
      </div>
    </Modal>
  );
}
