/*
 * Asks how many guests to seat at a table and hands the answer to the caller, writing nothing
 * itself. The dialog picks the wording and shows the next booking; the form inside holds the name,
 * the party size and the extra guests. seatParty splits a party into those on the table's own
 * chairs and those beyond them, from the size, the seats and the guests already there. The same
 * numbers feed the preview, its legend and the warning, so these agree while the size is changed.
 * Submitting passes them on through onConfirm.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import { Modal } from "../../core/ui/Modal";
import { ExtraGuests } from "../ExtraGuests";
import { PartySizeField } from "../PartySizeField";
import type { DiningTable, OpenOrder } from "../rows";
import { guests, MAX_PARTY, people, proposedPartySize, seatParty } from "./seating";
import { TablePreview } from "./TablePreview";

type Props = {
  table: DiningTable | undefined;
  open: boolean;
  existingGuestsCount?: number;
  /**
   * Only their number is used, in the note about a shared table.
   */
  existingOrders?: readonly OpenOrder[];
  /** Who has booked this table next, and when. */
  booking?: { guest_name: string; party_size: number; time: string };
  onClose: () => void;
  /**
   * `partySize` is the whole incoming group, `seated` its part on permanent chairs. Three numbers
   * follow each other, so the compiler won't notice if two are swapped.
   */
  onConfirm: (
    partySize: number,
    seated: number,
    extraGuests: number,
    name: string | undefined,
  ) => void;
};

export function SeatTableDialog({
  table,
  open,
  existingGuestsCount = 0,
  existingOrders = [],
  booking,
  onClose,
  onConfirm,
}: Props) {
  // Without a table nothing is drawn, even if `open` is true. No hook is called in this component,
  // so returning early can't upset their order.
  if (!table) return null;
  // Guests decide this, not orders: with a count of 0 the table is treated as empty even if orders
  // are passed.
  const isSplit = existingGuestsCount > 0;
  return (
    <Modal
      open={open}
      onClose={onClose}
      title={
        isSplit
          ? `Assign Split Group / Additional Guests · Table ${table.label}`
          : `Seat Table ${table.label}`
      }
    >
      {booking && (
        <p className="tone-warning mb-4 rounded-xl p-3">
          🕒 Booked for {booking.time}: <strong translate="no">{booking.guest_name}</strong> ·{" "}
          {guests(booking.party_size)}
        </p>
      )}
      {/* Begins anew when another till seats somebody here meanwhile. */}
      <SeatTableForm
        key={`${table.id} ${table.seats} ${existingGuestsCount}`}
        table={table}
        present={existingGuestsCount}
        orderCount={existingOrders.length}
        onClose={onClose}
        onConfirm={onConfirm}
      />
    </Modal>
  );
}

/**
 * `present` is the number of guests already at the table, without the incoming group.
 */
type FormProps = {
  table: DiningTable;
  present: number;
  orderCount: number;
  onClose: () => void;
  onConfirm: Props["onConfirm"];
};

function SeatTableForm({ table, present, orderCount, onClose, onConfirm }: FormProps) {
  const { seats, label } = table;
  const isSplit = present > 0;
  // Held at 0 for a table that is already over-full: 4 seats with 6 present would otherwise read
  // as -2 remaining.
  const remaining = Math.max(0, seats - present);
  const [name, setName] = useState("");
  // Initial values are worked out once per mount. If `seats` or `present` changed later, size and
  // extras would stay at the old proposal; the key set by SeatTableDialog prevents this by
  // mounting a new form, which also clears a typed name.
  const [partySize, setPartySize] = useState(() => proposedPartySize(seats, present));
  // State and not a derived value, because staff can change it by hand. It starts from the size
  // proposed just above, so the order of these two hooks matters.
  const [extraGuests, setExtraGuests] = useState(
    () => seatParty(partySize, seats, present).extraGuests,
  );
  // Worked out anew on each render from the size, so changing the extra guests by hand leaves it
  // as it is.
  const { seated } = seatParty(partySize, seats, present);
  // True as soon as extra guests are entered, even where chairs would do, or when the group
  // doesn't fit: 3 present and 2 coming at 4 seats give 5 > 4.
  const isOver = extraGuests > 0 || present + partySize > seats;

  // Both states are set together, so a new size replaces extra guests that were set by hand. The
  // split is computed from `size`, as `partySize` still holds the old value during this call.
  function choosePartySize(size: number) {
    setPartySize(size);
    setExtraGuests(seatParty(size, seats, present).extraGuests);
  }

  return (
    <form
      className="grid gap-4"
      onSubmit={(event) => {
        // Otherwise the browser would submit the form itself and load the page again.
        event.preventDefault();
        // A name of nothing but spaces is passed as undefined, not as an empty string.
        onConfirm(partySize, seated, extraGuests, name.trim() || undefined);
      }}
    >
      {isSplit && (
        <div className="tone-info rounded-xl p-3">
          <strong>👥 Shared Table / Split Group Assignment</strong>
          <p className="text-sm">
            Table {label} already has {present} seated guests ({orderCount} active order
            {orderCount === 1 ? "" : "s"}). Remaining permanent seats: {remaining} of {seats}.
          </p>
        </div>
      )}
      <PartySizeField
        label={isSplit ? "Incoming Group Size" : "Party Size"}
        value={partySize}
        most={MAX_PARTY}
        onChange={choosePartySize}
        choices={[1, 2, 3, 4, 5, 6, 8, 10]}
        choiceLabel={guests}
      />
      <Field
        label={
          isSplit
            ? "Split Group / Customer Identifier (Optional)"
            : "Customer / Party Name (Optional)"
        }
        placeholder={isSplit ? "e.g. Group B, Rao family, Asha" : "e.g. Walk-in, Asha"}
        value={name}
        onChange={(event) => setName(event.target.value)}
      />

      <section className="grid gap-2">
        <h3 className="font-semibold">Table Layout &amp; Seat Allocation:</h3>
        <TablePreview
          table={table}
          tone={
            isSplit
              ? "border-indigo-400 bg-indigo-100 text-indigo-950 dark:bg-indigo-950 dark:text-indigo-100"
              : "border-emerald-500 bg-emerald-100 text-emerald-950 dark:bg-emerald-950 dark:text-emerald-100"
          }
          lines={[
            `${present + seated} / ${seats} Seated`,
            extraGuests > 0 && `+${extraGuests} ext`,
          ]}
          describeSeat={(seat, index) => {
            // Seats are filled by their place in the list, those already present first. With 1
            // present and 2 seated at a table for four, index 0 is taken, 1 and 2 are incoming and
            // 3 is free. This is a picture of the numbers: nothing here knows who sits on which
            // chair.
            if (index < present)
              return {
                title: `Seat ${seat.label}: Occupied by existing group`,
                colours: TAKEN,
              };
            // The first check has already dealt with the lower indexes, so only the upper end is
            // compared here.
            return index < present + seated
              ? { title: `Seat ${seat.label}: Seated (Incoming group)`, colours: INCOMING }
              : { title: `Seat ${seat.label}: Free seat`, colours: FREE };
          }}
        />
        <p className="flex flex-wrap justify-center gap-x-4 gap-y-1 text-sm">
          {isSplit && <Swatch colours={TAKEN} text={`Prior Group (${present})`} />}
          <Swatch colours={INCOMING} text={`Seated (${seated})`} />
          {extraGuests > 0 && (
            <Swatch
              colours="border-amber-600 bg-amber-400"
              text={`Over-Capacity (+${extraGuests})`}
            />
          )}
        </p>
      </section>

      <section
        className={`flex flex-wrap items-center gap-3 rounded-xl p-3 ${isOver ? "tone-warning" : "bg-sunk"}`}
      >
        <div className="min-w-52 flex-1">
          <strong>🪑⚡ Automatic Temporary Over-Capacity</strong>
          <p className="text-sm">
            {isOver
              ? `Permanent seats (${remaining}) are not enough for ${partySize} guests. Extra guests are accommodated automatically.`
              : "Allows extra people to be accommodated on temporary chairs, stools, or high-chairs."}
          </p>
        </div>
        <ExtraGuests value={extraGuests} onChange={setExtraGuests} label="Extra guests" />
        {extraGuests > 0 && (
          <p className="w-full text-sm">
            💡 {extraGuests} extra {people(extraGuests)} added as temporary over-capacity on Table{" "}
            {label}.
          </p>
        )}
      </section>

      <p className="text-center">
        Total Group Allocation: <strong>{guests(partySize)}</strong>
        <br />
        <span className="text-muted text-sm">
          ({seated} seated at table {extraGuests > 0 && `+ ${extraGuests} temp over-capacity`})
        </span>
      </p>
      <div className="kv-action-bar sticky -bottom-4 z-10 -mx-5 -mb-4 flex gap-2 border-line border-t bg-surface px-5 pt-3 pb-4">
        <button type="button" className="btn btn-op" onClick={onClose}>
          Cancel
        </button>
        <button type="submit" className="btn btn-primary btn-op flex-1 px-3">
          🍽️ Seat {guests(partySize)} &amp; Open POS
        </button>
      </div>
    </form>
  );
}

/**
 * The preview's chairs and the legend share these constants, so a colour changed here changes in
 * both. FREE has no entry in the legend; its chairs are explained by their titles.
 */
const TAKEN = "border-slate-500 bg-slate-400 text-slate-950";
const INCOMING = "border-emerald-800 bg-emerald-600 text-white ring-2 ring-emerald-300";
const FREE = "border-slate-400 bg-white text-slate-700";

/**
 * The coloured square has no text of its own, so `text` has to say what it means.
 */
function Swatch({ colours, text }: { colours: string; text: string }) {
  return (
    <span className="inline-flex items-center gap-1.5">
      <span className={`size-4 rounded border ${colours}`} /> {text}
    </span>
  );
}
