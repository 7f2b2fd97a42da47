/*
 * Lets a restaurant decide where and when its staff may clock in: a pin on the map, a radius
 * around it, and rules about scheduled shifts. The stored values go into useSection, which hands
 * back one draft that the picker, the card's texts and the help section below it share. Picks on
 * the map flow back into that draft through set, messages from validate show under the picker, and
 * toPatch reshapes the draft into what is stored.
 */
import type { ReactNode } from "react";
import { Link } from "react-router";
import { FieldError } from "../../core/forms/FieldError";
import { UnsavedChangesBar } from "../../core/forms/UnsavedChangesBar";
import { attendanceRules } from "../../core/session/settings-sections";
import type { AreaProps } from "../areas/area";
import { SettingCard } from "../kit/SettingCard";
import { useSection } from "../kit/section";
import { LocationPicker } from "../location-picker/LocationPicker";
import { type Place, placeOf, placePatch } from "../location-picker/place";

/**
 * One flat draft holds the place and the three attendance rules side by side. validate, set and
 * the help section use these camelCase names, while the stored settings use snake_case, so a new
 * rule needs an entry here, in stored, in toPatch and in the picker's onChange.
 */
type Fields = Place & {
  enforceGeofence: boolean;
  requireShift: boolean;
  shiftBufferMinutes: number;
};

/**
 * An empty string means the field is fine. Both ends of each range are allowed: a radius of 25 or
 * 2000 passes and 24 does not, and a buffer of 0 passes. NaN fails every comparison, so it gets
 * the message too. The radius is checked even while the geofence is off.
 */
const validate = ({ radiusMeters, shiftBufferMinutes }: Fields) => ({
  radiusMeters:
    radiusMeters >= 25 && radiusMeters <= 2000 ? "" : "Radius must be between 25m and 2000m",
  shiftBufferMinutes:
    shiftBufferMinutes >= 0 && shiftBufferMinutes <= 240
      ? ""
      : "Early grace buffer must be between 0 and 240 minutes",
});

export function ClockInArea({ restaurant, onSaved }: AreaProps) {
  const { enforceGeofence, requireShift, shiftBufferMinutes } = attendanceRules(restaurant);
  // The starting values come from two readers: placeOf for the place, attendanceRules for the
  // other three fields. Together they must fill every key of Fields, since the draft is rendered
  // straight away.
  const { draft, set, errors, bar } = useSection<Fields>({
    id: "clock-in",
    hasDefaults: true,
    restaurant,
    stored: { ...placeOf(restaurant), enforceGeofence, requireShift, shiftBufferMinutes },
    validate,
    // placePatch splits the place into columns and a location object. The three rules are spread
    // in after that object's own keys, so they win if a name occurs in both.
    toPatch(draft) {
      const { columns, location } = placePatch(draft);
      // The radius is named only while the geofence is enforced. With radius 150 and buffer 15 the
      // summary reads "Clock-in rules: 150m geofence, buffer 15m"; the first m is metres, the
      // second minutes. With enforcement off it starts "Clock-in rules: geofence off".
      const geofence = draft.enforceGeofence ? `${draft.radiusMeters}m geofence` : "geofence off";
      return {
        columns,
        settings: {
          location: {
            ...location,
            enforce_geofence: draft.enforceGeofence,
            require_shift_to_clock_in: draft.requireShift,
            shift_buffer_minutes: draft.shiftBufferMinutes,
          },
        },
        summary: `Clock-in rules: ${geofence}, buffer ${draft.shiftBufferMinutes}m`,
      };
    },
    saved: "Saved clock-in location & shift rules",
    onSaved,
  });
  // Compared with null rather than tested for truth, because 0 is a valid latitude or longitude.
  // The card counts as on only when there is a pin and the geofence is enforced.
  const isPinned = draft.lat !== null && draft.lng !== null;

  return (
    <>
      <SettingCard
        id="clock-in"
        icon="pin"
        tone="active"
        title="Clock-in geofence & shift rules"
        on={isPinned && draft.enforceGeofence}
        impact={{
          what: "Checks where staff are, and whether they have a shift, when they clock in or out on their phones.",
          whenOn: `Staff must be within ${draft.radiusMeters}m of the pin${draft.requireShift ? `, and no earlier than ${draft.shiftBufferMinutes} minutes before a scheduled shift` : ""}.`,
          whenOff: "Staff clock in from anywhere, for example while catering at a guest's place.",
          affects: ["Clock-in (/myself)", "Team Attendance & Timesheets (/team)", "Payroll Hours"],
          requires: [
            {
              text: "Venue GPS pin placed on map",
              met: isPinned,
              to: "/settings/restaurant/location",
              linkLabel: "Pin map location",
            },
          ],
          preview: { label: "Open Team & Shifts", to: "/team" },
        }}
      >
        <LocationPicker
          {...draft}
          geofenceRadius={draft.radiusMeters}
          onChange={(picked) => {
            // The picker hands over its whole state at once, so each field is copied whichever one
            // was touched.
            set("address", picked.address);
            set("lat", picked.lat);
            set("lng", picked.lng);
            // The picker calls this value geofenceRadius and the draft calls it radiusMeters. The
            // rename here mirrors the geofenceRadius prop passed in above; both must stay, or the
            // picker and the draft drift apart.
            set("radiusMeters", picked.geofenceRadius);
            set("enforceGeofence", picked.enforceGeofence);
            set("requireShift", picked.requireShift);
            set("shiftBufferMinutes", picked.shiftBufferMinutes);
          }}
        />
        <FieldError id="radius-error" message={errors.radiusMeters} />
        <FieldError id="buffer-error" message={errors.shiftBufferMinutes} />
      </SettingCard>
      <WhenBlocked {...draft} />
      <UnsavedChangesBar {...bar} />
    </>
  );
}

/**
 * Takes the label as a parameter so that different sentences can carry their own wording, "Team"
 * or "Team → Roster", and still lead to the same page.
 */
const teamLink = (text: string) => (
  <Link className="font-semibold text-brand-text underline" to="/team">
    {text}
  </Link>
);

/**
 * Receives the draft, not the stored values, so the numbers in these explanations follow edits
 * before they are saved. With a draft radius of 80 the first title reads "1. Outside 80m
 * perimeter".
 */
function WhenBlocked({ radiusMeters, requireShift, shiftBufferMinutes }: Fields) {
  return (
    <section className="card grid gap-4 p-4 sm:p-5">
      <header className="flex flex-wrap items-center justify-between gap-2">
        <h3 className="font-bold">What staff see when blocked & how to fix it</h3>
        <Link className="btn btn-sm" to="/team">
          Manage shifts on Team
        </Link>
      </header>
      <div className="grid gap-3 xl:grid-cols-3">
        <Case
          title={`1. Outside ${radiusMeters}m perimeter`}
          reason="For example, the phone reports 240 m away, in the car park."
        >
          Step inside, widen the radius to 150–250 m for a large mall or patio, or let a manager
          record the attendance in {teamLink("Team")}.
        </Case>
        <Case
          title="2. No scheduled shift today"
          reason={
            requireShift
              ? "Blocked when an employee visits off-duty without a roster entry."
              : "Currently allowed (Require Scheduled Shift is off)."
          }
        >
          Publish the shift in {teamLink("Team → Roster")}, or don't require shifts if you work with
          casual staff.
        </Case>
        <Case
          title={`3. Arrived > ${shiftBufferMinutes}m early`}
          reason={`Clock-in opens ${shiftBufferMinutes} minutes before shift start.`}
        >
          Allow more minutes, such as 60 for prep cooks, or move the start of the shift.
        </Case>
      </div>
    </section>
  );
}

/**
 * The children end up inside a paragraph, so pass text and inline elements such as links; a block
 * element there would be invalid HTML.
 */
function Case(props: { title: string; reason: string; children: ReactNode }) {
  return (
    <div className="grid content-start gap-1 rounded-xl bg-sunk p-3 text-sm">
      <h4 className="font-semibold">{props.title}</h4>
      <p>{props.reason}</p>
      <p className="text-muted">{props.children}</p>
    </div>
  );
}
