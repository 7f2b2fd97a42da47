/*
 * Checks both directions of a parking place: how tickets are counted into zones, and which bay and
 * zone a typed or tapped place comes to. The builders give an active zone, an active bay and a
 * parked car without a place, and the cases override what matters to them.
 */
import { expect, test } from "vitest";
import { placeOf, summariseValetOccupancy } from "./occupancy";
import type { ValetBay, ValetZone } from "./zones/zones";

const zone = (id: string, more = {}) => ({
  id,
  name: `Zone ${id}`,
  active: true,
  sort_order: 1,
  capacity: 8,
  tone: "primary" as const,
  ...more,
});
const bay = (id: string, zone_id: string, label = id, more = {}) => ({
  id,
  zone_id,
  label,
  active: true,
  sort_order: 1,
  ...more,
});
const car = (more = {}) => ({
  status: "parked",
  bay_id: null,
  zone_id: null,
  parking_spot: null,
  ...more,
});

test("a car counts where its bay is, else its zone, else what was typed", () => {
  // Zone A has room for 2 and zone B for 8. The closed zone takes no part in the totals, which
  // makes the capacity 10.
  const zones = [zone("A", { capacity: 2 }), zone("B"), zone("shut", { active: false })];
  const bays = [
    bay("b10", "A", "B10"),
    bay("b2", "A", "B2"),
    bay("off", "A", "X", { active: false }),
    bay("gone", "shut"),
  ];
  // Zone A gets the car in b2, although its zone_id says B, and the one typed as b10. Zone B gets
  // the car whose bay is off and the one typed as zone b. The tree and the bay in the closed zone
  // stay unassigned, and the last two statuses hold no place.
  const { zones: found, ...totals } = summariseValetOccupancy(zones, bays, [
    car({ bay_id: "b2", zone_id: "B" }),
    car({ bay_id: "off", zone_id: "B" }),
    car({ parking_spot: " b10 ", status: "called" }),
    car({ parking_spot: "zone b" }),
    car({ parking_spot: "behind the tree" }),
    car({ bay_id: "gone" }),
    car({ bay_id: "b2", status: "completed" }),
    car({ bay_id: "b2", status: "requested" }),
  ]);
  expect(found.map(({ occupied, isFull }) => [occupied, isFull])).toEqual([
    [2, true],
    [2, false],
  ]);
  // The sort_order is equal, so the labels decide, and they are compared by number: 2 comes before
  // 10.
  expect(found[0]?.activeBays.map(({ label }) => label)).toEqual(["B2", "B10"]);
  // Six cars are 4 placed and 2 unassigned. Only the placed ones take up room, so 10 - 4 leaves 6.
  expect(totals).toEqual({
    totalCapacity: 10,
    totalOccupied: 6,
    totalAvailable: 6,
    unassignedOccupied: 2,
  });
});

// 3 of 8 is 37.5 percent and rounds to 38. Overfilling stops at 100 percent and 0 available, and a
// zone without capacity is never full.
test.each([
  { cars: 3, capacity: 8, pct: 38, available: 5, isFull: false },
  { cars: 9, capacity: 8, pct: 100, available: 0, isFull: true },
  { cars: 2, capacity: 0, pct: 0, available: 0, isFull: false },
])("$cars cars where $capacity fit", ({ cars, capacity, pct, available, isFull }) => {
  const tickets = Array.from({ length: cars }, () => car({ zone_id: "A" }));
  const [found] = summariseValetOccupancy([zone("A", { capacity })], [], tickets).zones;
  expect(found).toMatchObject({ occupancyPct: pct, available, isFull });
});

const zones = [zone("porch", { name: "Porch" }), zone("lot", { name: "Lot" })] as ValetZone[];
/**
 * Both zones have a bay A1, so the typed name alone finds the first in the list, p1 on the porch.
 * B1 is inactive: its text is kept, but no bay or zone is found.
 */
const bays = [
  bay("p1", "porch", "A1"),
  bay("l1", "lot", "A1"),
  bay("off", "lot", "B1", { active: false }),
] as ValetBay[];
const nowhere = { zoneId: null, bayId: null };

test.each([
  { typed: { ...nowhere, spot: " a1 " }, parking_spot: "a1", bay_id: "p1", zone_id: "porch" },
  // Of two bays with one name, the one that was tapped.
  {
    typed: { spot: "A1", zoneId: "lot", bayId: "l1" },
    parking_spot: "A1",
    bay_id: "l1",
    zone_id: "lot",
  },
  { typed: { ...nowhere, spot: "LOT" }, parking_spot: "LOT", bay_id: null, zone_id: "lot" },
  { typed: { ...nowhere, spot: "b1" }, parking_spot: "b1", bay_id: null, zone_id: null },
  { typed: { ...nowhere, spot: " " }, parking_spot: null, bay_id: null, zone_id: null },
])("$typed.spot stands in $zone_id, bay $bay_id", ({ typed, ...place }) => {
  expect(placeOf(typed, { zones, bays })).toEqual(place);
});
