/*
 * Holds the whole check-in in one draft and sends it as a ticket. The guest picker, the place
 * chips and the car details all change that draft through set, and an effect keeps it for this
 * restaurant so that it can return when the form mounts again. Submitting passes the draft, the
 * files and a map of finished uploads to checkIn. Success drops the kept draft and hands the
 * ticket to onSuccess; failure leaves draft and files in place, so the same car can be sent again.
 */
import { type ReactNode, useEffect, useRef, useState } from "react";
import { Field, SelectField } from "../../core/forms/Field";
import { useGlobalGuestMatch } from "../../core/guests/directory";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { useServiceWorkflows, valetWorkflowSummary } from "../../core/workflows/journeys";
import { useValetTables, useValetTickets, type ValetTicket } from "../queries";
import { useValetBays, useValetZones } from "../zones/queries";
import { CarDetails } from "./CarDetails";
import { checkIn, NoConnection } from "./check-in";
import { type CheckInDraft, changeDraft, keepDraft, newDraft, readKeptDraft } from "./draft";
import { ChosenGuest, GuestPicker } from "./GuestPicker";
import { type LastCar, useValetGuestDirectory, type ValetGuestEntry } from "./guest-directory";
import { PlaceChips } from "./PlaceChips";

/**
 * The submit button sits in the modal's footer, outside the form element. It names the form by
 * this id, and without that link a click would submit nothing.
 */
const FORM = "valet-check-in";

type Props = {
  open: boolean;
  restaurant: Restaurant;
  /**
   * The place the form was opened from. It is read into the draft when the component mounts and
   * again on starting over; a later change of these props alone does not move the car.
   */
  initialSpot?: string;
  initialZoneId?: string | null;
  initialBayId?: string | null;
  onClose: () => void;
  /**
   * Called after the ticket is stored. The flag is true when no claim message was sent, so the
   * guest needs the paper tag.
   */
  onSuccess: (ticket: ValetTicket, printPaperTag: boolean) => void;
};

/** A car at the kerb becomes a ticket. Its plate is enough. */
export function ValetCheckInForm({ open, restaurant, onClose, onSuccess, ...initial }: Props) {
  const { initialSpot = "", initialZoneId = null, initialBayId = null } = initial;
  /** Where the form was opened from. */
  const place = { spot: initialSpot, zoneId: initialZoneId, bayId: initialBayId };
  // The function runs once per mount. A kept draft comes back with its own place unless the form
  // was opened from a spot: kept at "A1" and opened from "B2", it moves to "B2"; opened without a
  // spot, it stays at "A1". With nothing kept, a new draft takes the opening place. When the
  // condition is false, spreading it adds nothing.
  const [{ draft, isKept }, setForm] = useState(() => {
    const kept = readKeptDraft(restaurant.id);
    const draft = { ...(kept ?? newDraft()), ...((initialSpot || !kept) && place) };
    return { draft, isKept: kept !== null };
  });
  const [files, setFiles] = useState<File[]>([]);
  const [showsDetails, setShowsDetails] = useState(false);
  const [isBusy, setIsBusy] = useState(false);
  const [isOffline, setIsOffline] = useState(false);
  // Stored addresses by File object. A ref survives the renders between two attempts, so a retry
  // skips the files that already went up, and filling it causes no render.
  const uploaded = useRef(new Map<File, string>());

  // A failed read is handed to PlaceChips as an empty list. Left undefined, it would show the
  // loading text with no end, and the preset spots would not appear.
  const { data: zones, error: hasNoZones } = useValetZones(restaurant.id);
  const { data: bays = [] } = useValetBays(restaurant.id);
  const { data: tickets = [] } = useValetTickets(restaurant.id);
  const tables = useValetTables(restaurant.id);
  const guests = useValetGuestDirectory(restaurant, tables);
  const workflow = valetWorkflowSummary(useServiceWorkflows(restaurant));
  const { allowCustomerRegistration } = workflow;
  const { name, contact, plate, guest } = draft;
  // Without customer registration, the name and contact fields stay disabled until the draft has a
  // customerId. The plate is not affected.
  const isLocked = !allowCustomerRegistration && !draft.customerId;

  // Works on the latest state, not on the draft of this render, so two changes made before the
  // next render both count. isKept is carried along, so the notice about a kept car stays while
  // typing.
  function set(change: Partial<CheckInDraft>) {
    setForm((form) => ({ ...form, draft: changeDraft(form.draft, change) }));
  }
  // Typed anew, it is somebody else than the record that was chosen.
  const typeGuest = (change: Partial<CheckInDraft>) => set({ ...change, customerId: null });
  // The found name goes through set and not typeGuest: filling in a name for the same contact must
  // not drop the customerId.
  const { match, autoFilledName } = useGlobalGuestMatch(contact, name, (found) =>
    set({ name: found }),
  );

  // Runs after each change of the draft. A place, table or make alone is not enough to keep it:
  // one of plate, name, contact or notes must hold something, so just opening the form and closing
  // it leaves no unfinished car behind.
  useEffect(() => {
    const hasTyped = Boolean(draft.plate || draft.name || draft.contact || draft.notes);
    if (hasTyped) keepDraft(restaurant.id, draft);
  }, [restaurant.id, draft]);

  // Resets storage, draft and files together, and returns to the place the form was opened from.
  // The upload map may keep entries for dropped files; they do no harm, since checkIn looks up
  // only the files it is given.
  function startOver() {
    keepDraft(restaurant.id, null);
    setForm({ draft: { ...newDraft(), ...place }, isKept: false });
    setFiles([]);
  }

  // Copies the record into the editable fields, so the details can still be corrected. A guest
  // without a table leaves the chosen table alone. The last car is filled in only while the plate
  // is empty: the car at the kerb may be another one, and a typed plate must not be overwritten.
  function choose(entry: ValetGuestEntry) {
    set({
      guest: entry,
      customerId: entry.customerId,
      name: entry.name,
      contact: entry.phone,
      keptEmail: entry.email ?? "",
      ...(entry.tableId && { tableId: entry.tableId }),
      ...(!plate && entry.lastCar && carFields(entry.lastCar)),
    });
  }

  async function submit() {
    // Keeps a second submit from creating work while the first is still waiting for its answer.
    if (isBusy) return;
    // The input's required attribute accepts a plate made of spaces; the trim catches it.
    if (!plate.trim()) {
      showToast("Please enter the vehicle license plate.", "err");
      return;
    }
    setIsBusy(true);
    setIsOffline(false);
    try {
      // Zones may still be loading, and the check-in does not wait for them. The workflow summary
      // supplies the registration and SMS settings that checkIn reads.
      const desk = { restaurant, zones: zones ?? [], bays, ...workflow };
      const { ticket, printPaperTag } = await checkIn(desk, draft, files, uploaded.current);
      // Reached only when checkIn did not throw, so a failed attempt keeps the draft. It comes
      // before onSuccess, so the stored car is no longer offered as unfinished.
      keepDraft(restaurant.id, null);
      onSuccess(ticket, printPaperTag);
    } catch (error) {
      // A lost connection gets a lasting notice in the footer, because the answer is to try again;
      // other errors are shown as a toast with their message.
      if (error instanceof NoConnection) setIsOffline(true);
      else showToast(`Error registering vehicle: ${(error as Error).message}`, "err");
    }
    // The catch above handles failures too, so the button is released after either outcome.
    setIsBusy(false);
  }

  return (
    <Modal
      open={open}
      onClose={onClose}
      wide
      title="🚗 Check-In & Park Guest Vehicle"
      footer={
        <div className="grid gap-2">
          {isOffline ? (
            <p role="alert" className="tone-warning rounded-xl p-3 font-semibold">
              No connection: this car is not checked in yet. Everything you typed stays here. Try
              again in a moment.
            </p>
          ) : (
            <p className="text-muted text-sm max-sm:hidden">
              {contact.trim()
                ? `📲 SMS Claim Link will be sent to ${contact.trim()}`
                : "🖨️ Paper Claim Tag will be generated"}
            </p>
          )}
          <div className="flex gap-2">
            <button
              type="button"
              className="btn btn-op"
              onClick={() => {
                // Cancel discards the kept draft. The modal's own onClose does not, so a form
                // closed that way brings the car back next time.
                keepDraft(restaurant.id, null);
                onClose();
              }}
            >
              Cancel
            </button>
            <button
              type="submit"
              form={FORM}
              className="btn btn-primary btn-op flex-1"
              disabled={isBusy}
              aria-busy={isBusy}
            >
              {isBusy ? "Checking In..." : "🚗 Issue Valet Ticket & Park"}
            </button>
          </div>
        </div>
      }
    >
      <form id={FORM} className="grid gap-6" onSubmit={submits(submit)}>
        {isKept && (
          <p className="tone-info flex flex-wrap items-center justify-between gap-2 rounded-xl p-3 max-sm:order-first">
            This car was typed before and is not checked in yet.
            <button type="button" className="btn btn-sm" onClick={startOver}>
              Start over
            </button>
          </p>
        )}
        <Section
          title="1. Guest & Owner Identification"
          hint="Choose an existing guest to auto-fill Name, Phone Number & Vehicle, or enter details below"
          aside={
            <span className="chip">
              {allowCustomerRegistration ? "✓ New & Existing Guests" : "🔒 Registered Guests Only"}
            </span>
          }
        >
          {guest ? (
            <ChosenGuest
              guest={guest}
              onUseCar={() => {
                // The button is shown only for a guest with a last car; the check also narrows the
                // type for the lines below.
                if (!guest.lastCar) return;
                // An explicit tap, so unlike choosing a guest it replaces a plate that was already
                // typed.
                set(carFields(guest.lastCar));
                showToast(`Filled vehicle ${guest.lastCar.plate}`);
              }}
              onChange={() =>
                set({ guest: null, customerId: null, name: "", contact: "", keptEmail: "" })
              }
            />
          ) : (
            <GuestPicker guests={guests} onChoose={choose} />
          )}
          {match && (
            <div className="tone-info flex flex-wrap items-center gap-x-3 gap-y-1 rounded-xl p-3 text-sm">
              <p className="min-w-0 flex-1 basis-48">
                <b>🌐 Global Directory Match</b>{" "}
                <span translate="no">
                  {match.name} ({match.email || match.display_phone})
                </span>
                {autoFilledName && (
                  <span className="block">✓ Name auto-populated from network</span>
                )}
              </p>
              {match.name && name.trim() !== match.name && (
                <button
                  type="button"
                  className="btn btn-sm"
                  onClick={() => set({ name: match.name ?? "" })}
                >
                  Use "{match.name}"
                </button>
              )}
            </div>
          )}
          <div className="grid gap-3 sm:grid-cols-3">
            <Field
              label="1. Guest Full Name"
              placeholder="e.g. Asha Rao"
              autoComplete="off"
              maxLength={120}
              disabled={isLocked}
              value={name}
              onChange={(event) => typeGuest({ name: event.target.value })}
            />
            <Field
              label="2. Email or Phone (auto-fills Name)"
              placeholder="asha@example.com / +91 98450 12345"
              autoComplete="off"
              maxLength={120}
              disabled={isLocked}
              value={contact}
              onChange={(event) => typeGuest({ contact: event.target.value })}
            />
            <SelectField
              label="Dining Table (Optional)"
              value={draft.tableId}
              onChange={(event) => set({ tableId: event.target.value })}
            >
              <option value="">-- No table assigned --</option>
              {tables?.map(({ id, label, seats }) => (
                <option key={id} value={id}>
                  Table {label} ({seats} seats)
                </option>
              ))}
            </SelectField>
          </div>
        </Section>

        <Section
          isFirstOnPhones
          title="2. License Plate & Parking Bay (Express Check-In)"
          hint="Only License Plate is required — Make/Model/Photos are optional below"
        >
          <div className="grid gap-3 sm:grid-cols-2">
            <label className="label">
              License Plate *
              <span className="flex items-stretch">
                {restaurant.currency === "INR" && (
                  <span
                    translate="no"
                    className="grid place-items-center rounded-s-xl bg-blue-800 px-2 font-bold text-white text-xs"
                  >
                    IND
                  </span>
                )}
                <input
                  className={`input min-h-14 min-w-0 flex-1 font-bold font-mono text-xl ${restaurant.currency === "INR" ? "rounded-s-none" : ""}`}
                  required
                  // biome-ignore lint/a11y/noAutofocus: the car waits at the kerb, and this is all that it needs
                  autoFocus
                  autoCapitalize="characters"
                  autoComplete="off"
                  autoCorrect="off"
                  spellCheck={false}
                  enterKeyHint="done"
                  maxLength={20}
                  placeholder="KA 01 AB 1234"
                  value={plate}
                  onChange={(event) => set({ plate: event.target.value.toUpperCase() })}
                />
              </span>
            </label>
            <label className="label">
              Assigned Parking Bay / Slot
              <input
                className="input min-h-14"
                autoComplete="off"
                maxLength={80}
                placeholder="Select or type bay (e.g. VIP-01, Lot A - 03)"
                value={draft.spot}
                // What is typed is somewhere else than the bay that was tapped.
                onChange={(event) => set({ spot: event.target.value, zoneId: null, bayId: null })}
              />
            </label>
          </div>
          <PlaceChips
            place={draft}
            zones={zones ?? (hasNoZones ? [] : undefined)}
            bays={bays}
            tickets={tickets}
            onChoose={set}
          />
          <button
            type="button"
            className="btn btn-ghost justify-self-start text-brand-text"
            aria-expanded={showsDetails}
            onClick={() => setShowsDetails(!showsDetails)}
          >
            {showsDetails ? "▼ Hide Car Details & Photos" : "＋ Add Make, Color & Condition Photos"}
          </button>
          {showsDetails && <CarDetails draft={draft} set={set} files={files} onFiles={setFiles} />}
        </Section>
      </form>
    </Modal>
  );
}

/**
 * Leaves out empty details instead of setting them, so a record with just a plate changes the
 * plate and keeps a typed make, model or colour. The car record says color where the draft says
 * colour, hence the renaming.
 */
const carFields = ({ plate, make, model, color }: LastCar): Partial<CheckInDraft> => ({
  plate,
  ...(make && { make }),
  ...(model && { model }),
  ...(color && { colour: color }),
});

/**
 * The order on phones is purely visual: it changes the grid position on narrow screens, while the
 * document and tab order stay as written.
 */
type SectionProps = {
  title: string;
  hint: string;
  aside?: ReactNode;
  /** A thumb reaches what stands near the top of the keyboard. */
  isFirstOnPhones?: boolean;
  children: ReactNode;
};

/**
 * The notice about a kept car is also ordered first on phones. It comes earlier in the form, so it
 * still stands above the section that is moved up.
 */
const Section = ({ title, hint, aside, isFirstOnPhones, children }: SectionProps) => (
  <section className={`grid min-w-0 gap-3 ${isFirstOnPhones ? "max-sm:order-first" : ""}`}>
    <header>
      <div className="flex flex-wrap items-center justify-between gap-2">
        <h3 className="font-bold">{title}</h3>
        {aside}
      </div>
      <p className="text-muted text-sm">{hint}</p>
    </header>
    {children}
  </section>
);
