/*
 * Lets a venue pick its time zone and the hour at which its business day starts, with a running
 * clock as a preview. Stored values enter `useSection`, which hands back a draft; the fields write
 * to that draft through `set`, and the clock and the hint read from it, so both show choices not
 * yet saved. Saving goes through the bar at the bottom, where `toPatch` turns the draft into
 * column values. The zone filter is local state outside the draft, so typing in it changes nothing
 * that would be saved.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import { FieldError } from "../../core/forms/FieldError";
import { UnsavedChangesBar } from "../../core/forms/UnsavedChangesBar";
import { isZoneNamed, listTimeZones } from "../../core/time-zones";
import {
  browserTimeZone,
  formatVenueDateTime,
  isValidTimeZone,
  shortZoneName,
  useNow,
  utcOffsetLabel,
} from "../../core/venue-time";
import type { AreaProps } from "../areas/area";
import { SettingCard } from "../kit/SettingCard";
import { useSection } from "../kit/section";

type Fields = { timezone: string; business_day_start: string };

/**
 * An empty string means the field has no error. A cleared time input delivers "", which fails the
 * pattern and brings up the message.
 */
const validate = ({ timezone, business_day_start }: Fields) => ({
  timezone: isValidTimeZone(timezone) ? "" : "Select a valid IANA time zone",
  business_day_start: /^\d\d:\d\d$/.test(business_day_start) ? "" : "Choose a valid HH:MM time",
});

/** The current choice stays visible whatever the filter says. */
function matchingZones(zones: readonly string[], filter: string, current: string) {
  // Narrows the options only; the chosen zone in the draft is not touched by the filter.
  const kept = zones.filter((zone) => isZoneNamed(zone, filter));
  // A controlled select whose value has no matching option would show another zone as chosen. With
  // Asia/Kolkata in the draft and only Europe/London left by the filter, the result is
  // Asia/Kolkata, Europe/London. A stored zone that the list lacks is put in front in the same
  // way.
  return kept.includes(current) ? kept : [current, ...kept];
}

/** The list opens at the venue's zone, not at its first one. */
function showChosen(list: HTMLSelectElement | null) {
  // React calls this ref with the element on mount and with null on unmount, hence the fallback to
  // an empty list. Being a module-level function it keeps its identity between renders; an inline
  // one would run again on each render and pull the list back while somebody scrolls.
  const [chosen] = list?.selectedOptions ?? [];
  // Puts the top edge of the option halfway down the box: an offset of 600 in a box 100 high gives
  // 550. Near the start the result is negative, which the browser treats as 0.
  if (list && chosen) list.scrollTop = chosen.offsetTop - list.clientHeight / 2;
}

export function TimezoneArea({ restaurant, onSaved }: AreaProps) {
  // The function itself is passed, not its result, so React builds the list for the first render
  // and keeps it while the filter is typed.
  const [zones] = useState(listTimeZones);
  const [filter, setFilter] = useState("");
  // The time input works with HH:MM, so seconds are cut off here: "05:30:00" becomes "05:30". A
  // venue without stored values starts from UTC and 04:00.
  const { draft, set, errors, bar } = useSection<Fields>({
    id: "timezone",
    restaurant,
    stored: {
      timezone: restaurant.timezone || "UTC",
      business_day_start: (restaurant.business_day_start || "04:00").slice(0, 5),
    },
    validate,
    // Puts only edited columns into the patch, since spreading `false` adds nothing; an untouched
    // fallback such as UTC is thus not written along with the other field. The seconds cut off
    // above come back here: "05:30" is sent as "05:30:00".
    toPatch: (draft, dirtyKeys) => ({
      columns: {
        ...(dirtyKeys.includes("timezone") && { timezone: draft.timezone }),
        ...(dirtyKeys.includes("business_day_start") && {
          business_day_start: `${draft.business_day_start}:00`,
        }),
      },
      summary: `Time zone ${draft.timezone}, day start ${draft.business_day_start}`,
    }),
    saved: "Saved time zone & business day",
    onSaved,
  });
  // The button puts this zone into the draft and saves nothing by itself. If the filter hides it,
  // `matchingZones` still lists it first.
  const ownZone = browserTimeZone();

  return (
    <>
      <SettingCard
        id="timezone"
        icon="clock"
        tone="info"
        title="Time zone & business day cut-off"
        impact={{
          what: "Controls every clock, order timestamp, kitchen age timer and daily sales boundary for this venue.",
          affects: ["Today & Reports", "Kitchen KDS Timers", "Cash Sessions", "Staff Shifts"],
          preview: { label: "Open Reports", to: "/reports" },
        }}
      >
        <div className="grid gap-5 lg:grid-cols-2">
          <div className="grid content-start gap-3">
            <Field
              label="Filter time zones"
              placeholder="e.g. Kolkata, London, New_York"
              value={filter}
              onChange={(event) => setFilter(event.target.value)}
            />
            <label className="label">
              Restaurant time zone
              <select
                ref={showChosen}
                className="input h-auto bg-none"
                size={5}
                value={draft.timezone}
                aria-describedby="timezone-error"
                onChange={(event) => set("timezone", event.target.value)}
              >
                {matchingZones(zones, filter, draft.timezone).map((zone) => (
                  <option key={zone}>{zone}</option>
                ))}
              </select>
            </label>
            <FieldError id="timezone-error" message={errors.timezone} />
            <button type="button" className="btn" onClick={() => set("timezone", ownZone)}>
              Use this device's zone ({ownZone})
            </button>
          </div>
          <div className="grid content-start gap-4">
            <VenueClock zone={draft.timezone} />
            <Field
              type="time"
              label="Business day starts at"
              value={draft.business_day_start}
              onChange={(event) => set("business_day_start", event.target.value)}
              error={errors.business_day_start}
              hint={`Late-night sales before ${draft.business_day_start} count toward the previous trading day.`}
            />
          </div>
        </div>
      </SettingCard>
      <UnsavedChangesBar {...bar} />
    </>
  );
}

/**
 * Kept apart from `TimezoneArea` so that the ticking state re-renders this small card and not the
 * long list of zones.
 */
function VenueClock({ zone }: { zone: string }) {
  const now = useNow(1000);
  // Guards the formatters below: they are reached only with a zone that passed, otherwise a dash
  // and a short notice appear.
  const isValid = isValidTimeZone(zone);
  return (
    <div className="rounded-2xl bg-sunk p-4">
      <p className="text-muted text-sm">Current local time at venue</p>
      <p className="font-extrabold text-3xl">
        {isValid ? formatVenueDateTime(now, zone, "HH:mm:ss") : "—"}
      </p>
      <p className="text-sm">
        {isValid
          ? `${formatVenueDateTime(now, zone, "EEEE d MMMM yyyy")} · ${shortZoneName(zone, now)} (${utcOffsetLabel(zone, now)})`
          : "Invalid time zone"}
      </p>
    </div>
  );
}
