/*
 * Lets staff find a known guest and shows the one that was chosen. GuestPicker filters the
 * directory by the search text and passes a clicked entry to onChoose; while its list is closed it
 * offers the first six guests as shortcuts. ChosenGuest is the card for the entry after that, with
 * buttons to reuse the last car or change the guest. Neither stores the choice: the parent holds
 * it and decides which of the two is on screen.
 */
import { useState } from "react";
import { filterValetGuests, type ValetGuestEntry } from "./guest-directory";

/**
 * Typed as a Record over the badge colours, so a colour added to ValetGuestEntry without a class
 * here fails the type check instead of rendering a chip without a tone.
 */
const TONES: Record<ValetGuestEntry["badgeColor"], string> = {
  amber: "tone-warning",
  slate: "tone-neutral",
  rose: "tone-danger",
  teal: "tone-info",
  emerald: "tone-success",
  blue: "tone-primary",
};

type Props = {
  /**
   * The full directory. The count on the button and the quick picks come from this list and not
   * from the filtered one, so they do not depend on the search text.
   */
  guests: readonly ValetGuestEntry[];
  /**
   * Gets the entry itself. The picker neither closes its list nor clears the search after a
   * choice; in the check-in form it is unmounted at that point, so it starts closed and empty when
   * the guest is changed.
   */
  onChoose: (guest: ValetGuestEntry) => void;
};

/** Finds whoever is getting out of the car among those that the restaurant knows. */
export function GuestPicker({ guests, onChoose }: Props) {
  // Kept when the list is closed, so opening it again shows the same results.
  const [search, setSearch] = useState("");
  // Opens on focus or typing, and closes only through the two buttons. Losing focus does not close
  // it: moving from the input to a guest in the list must leave that guest there to be clicked.
  const [isOpen, setIsOpen] = useState(false);
  // Derived on each render rather than stored, so it cannot fall out of step when the directory
  // loads or changes while the list is open.
  const found = filterValetGuests(guests, search);

  return (
    <div className="grid gap-2">
      <div className="flex gap-2">
        <input
          type="search"
          className="input min-w-0 flex-1"
          aria-label="Search guests"
          placeholder="🔍 Click to browse or search guest by Name, Phone Number (+91...), Table, or License Plate..."
          value={search}
          onFocus={() => setIsOpen(true)}
          onChange={(event) => {
            setSearch(event.target.value);
            // Needed besides onFocus: if the list was hidden while the input still had focus,
            // typing brings no new focus event, and the results would stay out of sight.
            setIsOpen(true);
          }}
        />
        <button
          type="button"
          className="btn shrink-0"
          aria-expanded={isOpen}
          onClick={() => setIsOpen(!isOpen)}
        >
          {isOpen ? "▲ Hide List" : `▼ Guests (${guests.length})`}
        </button>
      </div>
      {isOpen && (
        <div className="grid gap-1 rounded-xl border border-line p-2">
          <div className="flex items-center justify-between gap-2">
            <p className="font-semibold text-sm">Select Guest (Shows Name & Phone Number)</p>
            <button type="button" className="btn btn-ghost btn-sm" onClick={() => setIsOpen(false)}>
              ✕ Close
            </button>
          </div>
          <ul className="scroll-y max-h-72">
            {found.map((guest) => (
              <li key={guest.key}>
                <button
                  type="button"
                  className="flex w-full items-center gap-3 rounded-lg p-2 text-start hover:bg-sunk"
                  onClick={() => onChoose(guest)}
                >
                  <Initial name={guest.name} />
                  <span className="min-w-0 flex-1">
                    <span className="flex flex-wrap items-center gap-x-2">
                      <b translate="no">{guest.name}</b>
                      <GuestBadge guest={guest} />
                    </span>
                    <span className="block text-muted text-sm [overflow-wrap:anywhere]">
                      {guest.phone ? (
                        <span translate="no">📞 {guest.phone}</span>
                      ) : (
                        "📞 No phone number"
                      )}
                      {guest.email && <span translate="no"> · {guest.email}</span>}
                    </span>
                    {guest.lastCar && (
                      <span translate="no" className="block text-sm">
                        🚗 {guest.lastCar.plate}
                        {guest.lastCar.make && ` (${guest.lastCar.make})`}
                      </span>
                    )}
                  </span>
                  <span className="shrink-0 font-semibold text-brand-text text-sm">Choose →</span>
                </button>
              </li>
            ))}
          </ul>
          {found.length === 0 && (
            <p className="p-2 text-muted text-sm">
              No matching guest found. Enter their name & phone below to register directly.
            </p>
          )}
        </div>
      )}
      {guests.length > 0 && !isOpen && (
        <div className="kv-pill-rail items-center">
          <span className="shrink-0 text-muted text-sm">Quick Pick:</span>
          {guests.slice(0, 6).map((guest) => (
            <button
              key={guest.key}
              type="button"
              className="btn btn-sm shrink-0"
              onClick={() => onChoose(guest)}
            >
              <span translate="no">{guest.name}</span>{" "}
              <span className="text-muted" translate={guest.phone ? "no" : undefined}>
                {guest.phone || "No phone"}
              </span>
            </button>
          ))}
        </div>
      )}
    </div>
  );
}

/**
 * Takes the first character of the name in upper case, so "asha" gives "A". An empty name leaves
 * an empty circle and does not fail.
 */
const Initial = ({ name }: { name: string }) => (
  <span
    translate="no"
    className="grid size-10 shrink-0 place-items-center rounded-full bg-brand-soft font-bold text-brand-text"
  >
    {name.slice(0, 1).toUpperCase()}
  </span>
);

/**
 * The entry brings its own badge text; only the colour is translated here, through TONES, so the
 * list and the card look alike.
 */
const GuestBadge = ({ guest }: { guest: ValetGuestEntry }) => (
  <span className={`chip ${TONES[guest.badgeColor]}`}>{guest.badge}</span>
);

/**
 * The callbacks take no arguments because the parent already holds the guest, and with it the last
 * car.
 */
type CardProps = { guest: ValetGuestEntry; onUseCar: () => void; onChange: () => void };

/**
 * Missing details shrink the card: without an email or a table their lines are left out, and
 * without a last car there is no button to use it. A missing phone is stated instead, since it
 * bears on whether a claim message can be sent.
 */
export function ChosenGuest({ guest, onUseCar, onChange }: CardProps) {
  const { name, phone, email, tableLabel, lastCar } = guest;
  return (
    <div className="flex flex-wrap items-center gap-3 rounded-xl bg-brand-soft p-3">
      <Initial name={name} />
      <div className="min-w-0 flex-1 basis-40 text-sm">
        <p className="flex flex-wrap items-center gap-x-2">
          <b translate="no" className="text-base">
            {name}
          </b>
          <GuestBadge guest={guest} />
        </p>
        <p translate={phone ? "no" : undefined}>{phone ? `📞 ${phone}` : "📞 No phone on file"}</p>
        {email && <p translate="no">✉️ {email}</p>}
        {tableLabel && <p>🪑 Table {tableLabel}</p>}
      </div>
      <div className="flex flex-wrap gap-2">
        {lastCar && (
          <button type="button" className="btn btn-sm" onClick={onUseCar}>
            🚗 Use {lastCar.plate}
          </button>
        )}
        <button type="button" className="btn btn-sm" onClick={onChange}>
          ✕ Change
        </button>
      </div>
    </div>
  );
}
