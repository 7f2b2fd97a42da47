/*
 * Checks which station openedStation picks. Each case gives only what differs from a cook with the
 * default stations, no stations of the device's own and nothing asked for.
 */
import { expect, test } from "vitest";
import { DEFAULT_KITCHEN_STATIONS, openedStation, type Station } from "./stations";

/**
 * map makes a new array, which openedStation doesn't take for the default list, so the code
 * "kitchen" counts as gone here.
 */
const renamed = DEFAULT_KITCHEN_STATIONS.map((station) =>
  station.code === "kitchen" ? { ...station, code: "hot_line" } : station,
);
/**
 * The codes still exist, but an inactive station can't be anyone's home.
 */
const closed = DEFAULT_KITCHEN_STATIONS.map((station) => ({ ...station, is_active: false }));

type Case = { role?: string; stations?: readonly Station[]; own?: string[]; asked?: string };

test.each<Case & { opens: string; what: string }>([
  { what: "a cook", role: "kitchen", opens: "kitchen" },
  { what: "a manager", role: "manager", opens: "all" },
  { what: "a cook whose station has another code now", stations: renamed, opens: "all" },
  { what: "who asks for a code that is gone", stations: renamed, asked: "kitchen", opens: "all" },
  { what: "a barman whose bar is closed", role: "bar", stations: closed, opens: "all" },
  { what: "who asks for a station", asked: "BAR", opens: "BAR" },
  { what: "a tablet of one station", own: ["dessert"], asked: "all", opens: "dessert" },
  { what: "a tablet of two stations", own: ["dessert", "bar"], asked: "Bar", opens: "bar" },
])("$what sees $opens", (given) => {
  const { role = "kitchen", stations = DEFAULT_KITCHEN_STATIONS, own = [], asked = null } = given;
  expect(openedStation({ role, stations, ownCodes: own, asked }).station).toBe(given.opens);
});
