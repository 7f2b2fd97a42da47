/*
 * Offers parking places as chips and reports a tap as a complete place: spot text, zone and bay.
 * What is offered depends on the data: preset spots when no zone is active, the zone itself when
 * it has no active bays, and otherwise its bays. Tickets whose status occupies a bay decide which
 * bays are shown as full. The choice lives in the parent's draft and comes back as place.
 */
import { occupiesValetBay } from "../../core/valet/statuses";
import { placeKey } from "../occupancy";
import type { ValetTicket } from "../queries";
import type { ValetBay, ValetZone } from "../zones/zones";
import type { CheckInDraft } from "./draft";
import { PARKING_SPOT_PRESETS } from "./vocabulary";

/**
 * The three fields are replaced together on each tap, so a new spot is never left beside the zone
 * or bay of an earlier choice.
 */
type Place = Pick<CheckInDraft, "spot" | "zoneId" | "bayId">;
type Props = {
  place: Place;
  /** Undefined until they are read. */
  zones: readonly ValetZone[] | undefined;
  /**
   * May cover several zones and include inactive bays; both are filtered below.
   */
  bays: readonly ValetBay[];
  tickets: readonly ValetTicket[];
  onChoose: (place: Place) => void;
};

/** Where the car can go, one tap each. */
export function PlaceChips({ place, zones, bays, tickets, onChoose }: Props) {
  const { spot, zoneId, bayId } = place;
  // Undefined means still loading, while an empty list means there are no zones and falls through
  // to the presets. Mixing them up would flash presets at a restaurant that has zones.
  if (!zones) return <p className="text-muted text-sm">Loading parking zones…</p>;
  const activeZones = zones.filter(({ active }) => active);
  if (activeZones.length === 0) {
    return (
      <div className="flex flex-wrap gap-2">
        {PARKING_SPOT_PRESETS.map((preset) => (
          <Chip
            key={preset}
            isChosen={spot === preset}
            onClick={() => onChoose({ spot: preset, zoneId: null, bayId: null })}
          >
            {preset}
          </Chip>
        ))}
      </div>
    );
  }

  const parked = tickets.filter(({ status }) => occupiesValetBay(status));
  // A bay can be taken by id or by its written name, because a ticket with a typed spot may have
  // no bay id. Labels and spots both pass through placeKey, so they are compared in the same form.
  const takenBays = new Set(parked.map(({ bay_id }) => bay_id));
  const takenSpots = new Set(parked.map(({ parking_spot }) => placeKey(parking_spot)));
  return (
    <div className="grid gap-3">
      {activeZones.map((zone) => {
        // If this is empty, the zone gets one chip for the whole area, which stores the zone's
        // name as the spot and no bay.
        const ownBays = bays.filter(({ active, zone_id }) => active && zone_id === zone.id);
        return (
          // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
          <div key={zone.id} role="group" aria-label={zone.name} className="grid gap-1.5">
            <p translate="no" className="font-semibold text-sm">
              {ownBays.length > 0 ? zone.name : `${zone.name}:`}
            </p>
            <div className="flex flex-wrap gap-2">
              {ownBays.length === 0 && (
                <Chip
                  isChosen={(zoneId === zone.id && !bayId) || spot === zone.name}
                  onClick={() => onChoose({ spot: zone.name, zoneId: zone.id, bayId: null })}
                >
                  Park in {zone.name} (capacity {zone.capacity})
                </Chip>
              )}
              {ownBays.map(({ id, label }) => {
                // Matching by text too lights up the chip when its label was typed by hand, which
                // clears the ids.
                const isChosen = bayId === id || spot === label;
                // For example, a parked ticket with bay_id null and a spot equal to this label
                // still marks the bay. The chosen bay is exempt from the mark below, so it stays
                // enabled.
                const isTaken = takenBays.has(id) || takenSpots.has(placeKey(label));
                return (
                  <Chip
                    key={id}
                    isChosen={isChosen}
                    isTaken={isTaken && !isChosen}
                    onClick={() => onChoose({ spot: label, zoneId: zone.id, bayId: id })}
                  >
                    {isTaken && !isChosen ? `${label} · Full` : label}
                  </Chip>
                );
              })}
            </div>
          </div>
        );
      })}
    </div>
  );
}

type ChipProps = {
  isChosen: boolean;
  isTaken?: boolean;
  onClick: () => void;
  children: React.ReactNode;
};

/**
 * A taken chip is disabled, so its onClick does not fire. Leaving isTaken out, as the preset and
 * zone chips do, keeps the button enabled.
 */
const Chip = ({ isChosen, isTaken, onClick, children }: ChipProps) => (
  <button
    type="button"
    className={`btn min-h-11 min-w-16 ${isChosen ? "btn-primary" : ""} ${isTaken ? "line-through" : ""}`}
    aria-pressed={isChosen}
    disabled={isTaken}
    onClick={onClick}
  >
    {children}
  </button>
);
