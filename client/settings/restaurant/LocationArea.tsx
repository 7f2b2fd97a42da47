/*
 * Edits the venue's address, map pin and clock-in radius as one draft. The section hook holds the
 * draft and drives the unsaved-changes bar, the picker reports new places into it, and placePatch
 * splits the result into restaurant columns and a location setting. Nothing is written while the
 * pin is being moved.
 */
import { UnsavedChangesBar } from "../../core/forms/UnsavedChangesBar";
import { attendanceRules } from "../../core/session/settings-sections";
import type { AreaProps } from "../areas/area";
import { SettingCard } from "../kit/SettingCard";
import { useSection } from "../kit/section";
import { LocationPicker } from "../location-picker/LocationPicker";
import { placeOf, placePatch } from "../location-picker/place";

/**
 * The card counts as on when both coordinates are non-null, so a latitude or longitude of 0 is
 * still a pin. The draft is spread after the attendance rules and wins where both have a property
 * of the same name.
 */
export function LocationArea({ restaurant, onSaved }: AreaProps) {
  const { draft, set, bar } = useSection({
    id: "location",
    restaurant,
    stored: placeOf(restaurant),
    // Without an address in the columns, the summary speaks of the coordinates alone.
    toPatch(draft) {
      const { columns, location } = placePatch(draft);
      return {
        columns,
        settings: { location },
        summary: columns.address
          ? `Updated venue address & map pin (${columns.address})`
          : "Updated venue map coordinates",
      };
    },
    saved: "Saved venue address & map pin",
    onSaved,
  });

  return (
    <>
      <SettingCard
        id="location"
        icon="pin"
        tone="primary"
        title="Address & map pin"
        on={draft.lat !== null && draft.lng !== null}
        impact={{
          what: "Pins your physical venue on the map for printed receipts, guest directions and GPS staff attendance.",
          whenOn:
            "GPS coordinates are pinned; staff clock-in geofence and guest directions use this exact spot.",
          whenOff:
            "No map pin is set yet; GPS-verified staff clock-in stays locked until a pin is placed.",
          affects: ["Receipts", "Guest Directions", "Staff GPS Clock-in"],
          preview: { label: "Clock-in location rules", to: "/settings/staff-access/clock-in" },
        }}
      >
        <LocationPicker
          {...attendanceRules(restaurant)}
          {...draft}
          geofenceRadius={draft.radiusMeters}
          showShiftPolicies={false}
          onChange={({ address, lat, lng, geofenceRadius }) => {
            // The picker hands over the whole place at once. Its geofenceRadius is called
            // radiusMeters in the draft, so the name changes in both directions.
            set("address", address);
            set("lat", lat);
            set("lng", lng);
            set("radiusMeters", geofenceRadius);
          }}
        />
      </SettingCard>
      <UnsavedChangesBar {...bar} />
    </>
  );
}
