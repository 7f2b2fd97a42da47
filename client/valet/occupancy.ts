/*
 * Works out where cars stand, in two directions. One function turns what was typed or tapped into
 * the place fields of a ticket; the other reads such fields back and counts the cars for each
 * active zone. Names are compared through the same normalised key in both, so a place typed in
 * another case still matches. Neither changes its input.
 */
import { occupiesValetBay } from "../core/valet/statuses";
import type { ValetBay, ValetZone } from "./zones/zones";

type Zone = Pick<ValetZone, "id" | "name" | "active" | "sort_order" | "capacity" | "tone">;
type Bay = Pick<ValetBay, "id" | "zone_id" | "label" | "active" | "sort_order">;
type Car = {
  status: string;
  bay_id: string | null;
  zone_id: string | null;
  parking_spot: string | null;
};

export type ZoneOccupancy = {
  zone: Zone;
  activeBays: Bay[];
  capacity: number;
  /**
   * Can be more than the capacity, while available stops at 0 and the percentage at 100.
   */
  occupied: number;
  available: number;
  occupancyPct: number;
  isFull: boolean;
};

/** Places are matched as people write them. */
export const placeKey = (text: string | null | undefined) => (text ?? "").trim().toLowerCase();

type Place = { spot: string | null; bayId?: string | null; zoneId?: string | null };
export type Places = { zones: readonly ValetZone[]; bays: readonly ValetBay[] };

/** What a ticket says of its place. A bay that was tapped counts before what was typed, and a bay before an area. */
export function placeOf({ spot, bayId, zoneId }: Place, { zones, bays }: Places) {
  const text = placeKey(spot);
  // Without the check for empty text, a blank spot would match a bay or zone with a blank name.
  const isMeant = (name: string) => text !== "" && placeKey(name) === text;
  const active = bays.filter((bay) => bay.active);
  // A tapped bay that is inactive or unknown falls through to the typed label.
  const bay = active.find(({ id }) => id === bayId) ?? active.find(({ label }) => isMeant(label));
  const zone = zones.find(({ active, name }) => active && isMeant(name));
  // A bay that was found brings its own zone, even over a tapped one, so the two ids agree. The
  // text keeps its case and loses only the outer blanks.
  return {
    parking_spot: spot?.trim() || null,
    bay_id: bay?.id ?? null,
    zone_id: bay?.zone_id ?? zoneId ?? zone?.id ?? null,
  };
}

/**
 * Compares digits as numbers, so B2 comes before B10.
 */
const byLabel = new Intl.Collator(undefined, { numeric: true });

/** Who stands where, counted for each parking zone. */
export function summariseValetOccupancy(
  zones: readonly Zone[],
  bays: readonly Bay[],
  tickets: readonly Car[],
) {
  const active = zones
    .filter((zone) => zone.active)
    .sort((a, b) => a.sort_order - b.sort_order || a.name.localeCompare(b.name));
  const activeBays = bays.filter((bay) => bay.active);
  // Only active zones have a list here, so bays of a closed zone are dropped.
  const baysOf = new Map<string, Bay[]>(active.map(({ id }) => [id, []]));
  for (const bay of activeBays) baysOf.get(bay.zone_id)?.push(bay);

  const zoneOfBay = new Map(activeBays.map((bay) => [bay.id, bay.zone_id]));
  const zoneOfLabel = new Map(activeBays.map((bay) => [placeKey(bay.label), bay.zone_id]));
  const zoneOfName = new Map(active.map((zone) => [placeKey(zone.name), zone.id]));
  const counts = new Map(active.map((zone) => [zone.id, 0]));

  const zoneOf = ({ bay_id, zone_id, parking_spot }: Car) => {
    const bayZone = bay_id && zoneOfBay.get(bay_id);
    // This may be a closed zone, in which case the loop below counts the car as unassigned.
    if (bayZone) return bayZone;
    if (zone_id && counts.has(zone_id)) return zone_id;
    const spot = placeKey(parking_spot);
    return spot ? (zoneOfLabel.get(spot) ?? zoneOfName.get(spot)) : undefined;
  };

  let unassignedOccupied = 0;
  for (const ticket of tickets) {
    if (!occupiesValetBay(ticket.status)) continue;
    const zone = zoneOf(ticket);
    if (zone && counts.has(zone)) counts.set(zone, (counts.get(zone) ?? 0) + 1);
    else unassignedOccupied++;
  }

  const summary = active.map((zone): ZoneOccupancy => {
    const own = (baysOf.get(zone.id) ?? []).toSorted(
      (a, b) => a.sort_order - b.sort_order || byLabel.compare(a.label, b.label),
    );
    // The larger number wins: 3 active bays in a zone set to 2 give 3, and a null capacity counts
    // as 0.
    const capacity = Math.max(own.length, zone.capacity ?? 0, 0);
    const occupied = counts.get(zone.id) ?? 0;
    return {
      zone,
      activeBays: own,
      capacity,
      occupied,
      available: Math.max(0, capacity - occupied),
      occupancyPct: capacity > 0 ? Math.min(100, Math.round((occupied / capacity) * 100)) : 0,
      isFull: capacity > 0 && occupied >= capacity,
    };
  });

  const placed = sum(summary.map(({ occupied }) => occupied));
  const totalCapacity = sum(summary.map(({ capacity }) => capacity));
  // Unassigned cars count as occupied but take no room from a zone, so occupied and available can
  // add up to more than the capacity.
  return {
    zones: summary,
    totalCapacity,
    totalOccupied: placed + unassignedOccupied,
    totalAvailable: Math.max(0, totalCapacity - placed),
    unassignedOccupied,
  };
}

export type ValetOccupancy = ReturnType<typeof summariseValetOccupancy>;

/**
 * Starting from 0 lets an empty list give 0; without it, reduce would throw.
 */
const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0);
