import { expect, test } from "vitest";
import { summariseValetOccupancy } from "./occupancy";

const zone = (id: string, more = {}) => ({
  id,
  name: `Zone ${id}`,
  active: true,
  sort_order: 1,
  capacity: 8,
  tone: "primary",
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
  const zones = [zone("A", { capacity: 2 }), zone("B"), zone("shut", { active: false })];
  const bays = [
    bay("b10", "A", "B10"),
    bay("b2", "A", "B2"),
    bay("off", "A", "X", { active: false }),
    bay("gone", "shut"),
  ];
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
  expect(found[0]?.activeBays.map(({ label }) => label)).toEqual(["B2", "B10"]);
  expect(totals).toEqual({
    totalCapacity: 10,
    totalOccupied: 6,
    totalAvailable: 6,
    unassignedOccupied: 2,
  });
});

test.each([
  { cars: 3, capacity: 8, pct: 38, available: 5, isFull: false },
  { cars: 9, capacity: 8, pct: 100, available: 0, isFull: true },
  { cars: 2, capacity: 0, pct: 0, available: 0, isFull: false },
])("$cars cars where $capacity fit", ({ cars, capacity, pct, available, isFull }) => {
  const tickets = Array.from({ length: cars }, () => car({ zone_id: "A" }));
  const [found] = summariseValetOccupancy([zone("A", { capacity })], [], tickets).zones;
  expect(found).toMatchObject({ occupancyPct: pct, available, isFull });
});
