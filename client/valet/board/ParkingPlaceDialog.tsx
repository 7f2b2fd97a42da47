/*
 * Offers two ways to name a place for a ticket: a chip from PlaceChips or typed words. Both end in
 * the same onPark callback with a ParkingPlace. The dialog neither saves the place nor closes
 * itself afterwards, so the caller has to do both.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { PlaceChips } from "../check-in/PlaceChips";
import type { ValetTicket } from "../queries";
import type { ValetBay, ValetZone } from "../zones/zones";
import type { ParkingPlace } from "./BaysView";

type Props = {
  ticket: ValetTicket;
  zones: readonly ValetZone[];
  bays: readonly ValetBay[];
  tickets: readonly ValetTicket[];
  onPark: (place: ParkingPlace) => void;
  onClose: () => void;
};

/** Asks where a car is parked that has no place yet: one tap on a free bay, or a few words. */
export function ParkingPlaceDialog({ ticket, zones, bays, tickets, onPark, onClose }: Props) {
  // Kept exactly as typed, because trimming on every keystroke would swallow the space between two
  // words.
  const [spot, setSpot] = useState("");
  return (
    <Modal open onClose={onClose} title="Where is this car parked?">
      <div className="grid gap-4">
        <p translate="no">
          <b>{ticket.tag_number}</b> <b className="font-mono">{ticket.license_plate}</b>
        </p>
        <PlaceChips
          place={{ spot: "", zoneId: null, bayId: null }}
          zones={zones}
          bays={bays}
          tickets={tickets}
          onChoose={onPark}
        />
        <form
          className="flex flex-wrap items-end gap-2"
          onSubmit={submits(() => {
            // Blank text is checked here as well as on the button, so a submit never passes on an
            // empty spot. Typed places carry no ids: " Gate 3 " becomes spot "Gate 3" with zoneId
            // and bayId null.
            if (spot.trim()) onPark({ spot: spot.trim(), zoneId: null, bayId: null });
          })}
        >
          <div className="min-w-0 flex-1 basis-48">
            <Field
              label="Another place"
              maxLength={80}
              value={spot}
              onChange={({ target }) => setSpot(target.value)}
            />
          </div>
          <button type="submit" className="btn btn-primary" disabled={!spot.trim()}>
            Park here
          </button>
        </form>
      </div>
    </Modal>
  );
}
