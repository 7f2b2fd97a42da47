/*
 * Draws each parking zone with its cars and free places. The figures in the headers come
 * ready-made in `occupancy`, while the cars are matched to places here, by id or by the name of
 * the spot. A zone with active bays gets one tile per bay; one without is drawn as an open lot
 * with a single button and a list of cars. A click on a car hands its ticket to `onSelect`, and a
 * click on free space hands a `ParkingPlace` to `onPark`.
 */
import { Icon } from "../../core/ui/Icon";
import { occupiesValetBay } from "../../core/valet/statuses";
import { placeKey, type ValetOccupancy, type ZoneOccupancy } from "../occupancy";
import type { ValetTicket } from "../queries";
import { Car, Plate } from "./TicketParts";
import { isCalled } from "./tickets";
import { ValetStatusChip } from "./ValetStatusChip";

/** Where a car that comes now is to stand. */
export type ParkingPlace = { spot: string; zoneId: string | null; bayId: string | null };

type Props = {
  /**
   * Brings the zones and their figures. Which car stands on which tile isn't taken from it but
   * found from `tickets`.
   */
  occupancy: ValetOccupancy;
  /**
   * May hold tickets of any status; `BaysView` drops those that take up no bay.
   */
  tickets: readonly ValetTicket[];
  onSelect: (ticket: ValetTicket) => void;
  /**
   * Gets the place in full, so the caller needn't look up which zone a bay belongs to.
   */
  onPark: (place: ParkingPlace) => void;
  /** Only for who may lay out the parking. */
  onConfigure?: () => void;
};

/** The car park as it is: free places to park in, and who stands where. */
export function BaysView({ occupancy, tickets, onSelect, onPark, onConfigure }: Props) {
  // Done before any matching, because a ticket can still name a spot after its car has left it.
  // Without this step such a ticket would make a free bay look taken.
  const parked = tickets.filter(({ status }) => occupiesValetBay(status));
  // Nothing can be drawn without a zone, so a hint takes its place. Those who may not set up zones
  // read the same hint without the button.
  if (occupancy.zones.length === 0) {
    return (
      <div className="card grid justify-items-center gap-2 p-8 text-center">
        <h3 className="font-bold text-lg">No active parking zones configured</h3>
        <p className="text-muted">
          Add parking zones and bay capacities to track live occupancy by area.
        </p>
        {onConfigure && (
          <button type="button" className="btn btn-primary" onClick={onConfigure}>
            Configure zones & bays
          </button>
        )}
      </div>
    );
  }
  return (
    <div className="grid gap-4">
      {occupancy.zones.map((place) => (
        <ZonePanel
          key={place.zone.id}
          place={place}
          parked={parked}
          onSelect={onSelect}
          onPark={onPark}
        />
      ))}
    </div>
  );
}

/**
 * `parked` holds the cars of the whole car park, not of this zone. Each panel picks out its own.
 */
type PanelProps = Pick<Props, "onSelect" | "onPark"> & {
  place: ZoneOccupancy;
  parked: readonly ValetTicket[];
};

/**
 * Having active bays or not decides the whole shape of the panel. Once a zone has even one, its
 * cars show on bay tiles alone, so a car known just by its zone adds no tile here.
 */
function ZonePanel({ place, parked, onSelect, onPark }: PanelProps) {
  const { zone, activeBays, capacity, occupied, available } = place;
  // Takes the name first and the ticket later, so the result can serve as a test for many tickets.
  // Both sides go through `placeKey`, so names are compared in the form it gives them and not
  // letter by letter.
  const standsAt = (name: string) => (ticket: ValetTicket) =>
    placeKey(ticket.parking_spot) === placeKey(name);
  return (
    <section aria-label={zone.name} className="overflow-hidden rounded-2xl border border-line">
      <header
        className={`flex flex-wrap items-center justify-between gap-2 px-4 py-3 tone-${zone.tone}`}
      >
        <h3 translate="no" className="font-bold">
          {zone.name}
        </h3>
        <span className="badge">
          {occupied} / {capacity} bays occupied ({available} available)
        </span>
      </header>
      {activeBays.length > 0 ? (
        <div className="grid grid-cols-2 gap-3 p-3 sm:grid-cols-3 lg:grid-cols-4 2xl:grid-cols-6">
          {activeBays.map(({ id, label }) => {
            // Made once per bay and then used for each ticket that `find` looks at.
            const isHere = standsAt(label);
            // Either sign is enough. For a bay labelled "A1", a ticket with that bay's id matches,
            // and so does one with no `bay_id` whose `parking_spot` reads "A1". `find` stops at
            // the first match, so a tile shows one car, and the order of the tickets decides which
            // when several match.
            const car = parked.find((ticket) => ticket.bay_id === id || isHere(ticket));
            return car ? (
              <TakenBay key={id} label={label} car={car} onSelect={onSelect} />
            ) : (
              <button
                key={id}
                type="button"
                className="grid content-start gap-1 rounded-xl border-2 border-line border-dashed p-3 text-start hover:bg-sunk"
                onClick={() => onPark({ spot: label, zoneId: zone.id, bayId: id })}
              >
                <span className="flex items-center gap-2">
                  <span className="size-2.5 rounded-full bg-success" />
                  <b translate="no">{label}</b>
                </span>
                <span className="text-muted text-sm">Available bay</span>
                <span className="font-semibold text-brand-text text-sm">+ Park vehicle here</span>
              </button>
            );
          })}
        </div>
      ) : (
        <OpenLot
          place={place}
          cars={parked.filter(
            (ticket) => ticket.zone_id === zone.id || standsAt(zone.name)(ticket),
          )}
          onSelect={onSelect}
          onPark={onPark}
        />
      )}
    </section>
  );
}

/**
 * The label comes from the bay and not from the ticket, whose spot may be written differently or
 * be missing when the match was made by id.
 */
type BayProps = { label: string; car: ValetTicket; onSelect: Props["onSelect"] };

/**
 * The whole tile is one button, so nothing inside it may be a button or link of its own. A car
 * that has been called gets a marked border and ring. Name and phone fall back to a set text when
 * null or empty; a real one is kept from translation, the fallback is not.
 */
function TakenBay({ label, car, onSelect }: BayProps) {
  return (
    <button
      type="button"
      className={`grid min-w-0 content-start gap-1 rounded-xl border-2 p-3 text-start text-sm ${isCalled(car) ? "border-danger bg-danger/10 ring-2 ring-danger" : "border-line bg-surface"}`}
      onClick={() => onSelect(car)}
    >
      <span className="flex flex-wrap items-center justify-between gap-1">
        <b translate="no" className="text-base">
          {label}
        </b>
        <ValetStatusChip status={car.status} />
      </span>
      <span className="flex flex-wrap items-center gap-2">
        <Plate ticket={car} />
        <span translate="no">{car.tag_number}</span>
      </span>
      <Car ticket={car} />
      <span className="truncate" translate={car.customer_name ? "no" : undefined}>
        {car.customer_name || "Walk-in Guest"}
      </span>
      <span className="truncate text-muted" translate={car.customer_phone ? "no" : undefined}>
        {car.customer_phone || "Paper claim tag"}
      </span>
    </button>
  );
}

/**
 * Reuses the handlers of the panel, so their types have a single source in `Props`.
 */
type LotProps = Pick<PanelProps, "place" | "onSelect" | "onPark"> & {
  /**
   * Chosen by `ZonePanel`: cars with this zone's id, or whose spot carries the zone's name.
   */
  cars: readonly ValetTicket[];
};

/**
 * An open lot has no bays, so the zone's own name serves as the spot and `bayId` is null. Parking
 * in a zone called "North" hands over "North" with that zone's id, and `ZonePanel` can later find
 * the car by either of the two.
 */
function OpenLot({ place, cars, onSelect, onPark }: LotProps) {
  // Occupied, available and full come from the occupancy and aren't counted from `cars`. `isFull`
  // both disables the button and changes its text, so the reason for the disabled button can be
  // read on it.
  const { zone, occupied, available, isFull } = place;
  return (
    <div className="grid gap-3 p-3">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <p>
          Open lot capacity: {occupied} parked · {available} spaces open
        </p>
        <button
          type="button"
          className="btn btn-primary"
          disabled={isFull}
          onClick={() => onPark({ spot: zone.name, zoneId: zone.id, bayId: null })}
        >
          <Icon name="plus" size={18} /> {isFull ? "Zone full" : `Park in ${zone.name}`}
        </button>
      </div>
      {cars.length > 0 && (
        <div className="grid gap-2 sm:grid-cols-2 lg:grid-cols-3 2xl:grid-cols-4">
          {cars.map((car) => (
            <button
              key={car.id}
              type="button"
              className="grid gap-1 rounded-xl border border-line bg-surface p-3 text-start text-sm"
              onClick={() => onSelect(car)}
            >
              <span className="flex flex-wrap items-center justify-between gap-2">
                <Plate ticket={car} />
                <ValetStatusChip status={car.status} />
              </span>
              <span translate={car.customer_name ? "no" : undefined}>
                {car.customer_name || "Guest"} · {car.tag_number}
              </span>
            </button>
          ))}
        </div>
      )}
    </div>
  );
}
