/*
 * Checks both directions between the editor's form and the stored row: defaults and blank fields
 * on the way out, and a round trip that must change nothing.
 */
import { expect, test } from "vitest";
import { formOf, rowOf } from "./campaign-form";
import type { Campaign } from "./queries";

/**
 * A fixed day keeps the default dates predictable: it starts on 2026-01-15 and ends 30 days later,
 * on 2026-02-14.
 */
const NEW = formOf(null, new Date("2026-01-15T22:00:00Z"));

test.each([
  [{}, { start_date: "2026-01-15", end_date: "2026-02-14", status: "active", geo_region: "all" }],
  [
    { startTime: "22:00", endTime: "04:00" },
    { start_time: "22:00:00", end_time: "04:00:59" },
  ],
  [{ days: [] }, { active_days: [0, 1, 2, 3, 4, 5, 6] }],
  [
    { button: " ", link: " " },
    { cta_text: "Learn More", target_url: null },
  ],
  [
    { isGeofenced: true, geofence: { ...NEW.geofence, locationName: " " } },
    { radius_km: 25, location_name: null, geo_region: "geofenced" },
  ],
  [{ isGeofenced: false }, { lat: null, lng: null, radius_km: null, location_name: null }],
])("a form with %o is saved as %o", (change, row) => {
  expect(rowOf({ ...NEW, ...change })).toMatchObject(row);
});

test("an edit begins with what is stored, and leaves what was paid alone", () => {
  const stored = {
    ...rowOf({ ...NEW, title: "Ovens", isGeofenced: true }, "paused"),
    payment_status: "paid",
  } as Campaign;
  const form = formOf(stored);
  expect(form).toMatchObject({ title: "Ovens", isGeofenced: true, endTime: "23:59" });
  // The payment status is taken out before comparing, since toEqual would fail if rowOf returned
  // that field.
  const { payment_status, ...row } = stored;
  expect(rowOf(form, "paused")).toEqual(row);
});
