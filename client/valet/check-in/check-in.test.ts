import { expect, test } from "vitest";
import type { ValetBay, ValetZone } from "../zones/zones";
import { photoPath, placeOf } from "./check-in";

const zones = [
  { id: "porch", name: "Porch", active: true },
  { id: "lot", name: "Lot", active: true },
] as ValetZone[];
const bays = [
  { id: "p1", zone_id: "porch", label: "A1", active: true },
  { id: "l1", zone_id: "lot", label: "A1", active: true },
  { id: "off", zone_id: "lot", label: "B1", active: false },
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

test.each([
  ["KA 01  AB", "png", /^r\/KA_01_AB_\d+_\w{4}\.png$/],
  ["../../X", "jp/../g", /^r\/X_\d+_\w{4}\.jpg$/],
  ["부산 12", "", /^r\/_12_\d+_\w{4}\.jpg$/],
])("a photo of %s lies in the restaurant's folder", (plate, extension, path) => {
  expect(photoPath("r", plate, extension)).toMatch(path);
});
