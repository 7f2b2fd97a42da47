/*
 * Edits the valet desk's phone number and hosts the manager for parking zones. The phone goes
 * through a draft: useSection starts it from the stored value, validate checks it, and toPatch
 * trims it for saving from the bar at the bottom. ValetZonesManager stands apart from that draft
 * and gets onSaved as its own callback.
 */
import { Field } from "../../core/forms/Field";
import { UnsavedChangesBar } from "../../core/forms/UnsavedChangesBar";
import { ValetZonesManager } from "../../valet";
import type { AreaProps } from "../areas/area";
import { SettingCard } from "../kit/SettingCard";
import { useSection } from "../kit/section";

/**
 * The number is optional, so blank text passes. Otherwise one digit anywhere is enough: "ext. 5"
 * passes and "front desk" is refused. The format isn't checked further.
 */
const validate = ({ phone }: { phone: string }) => ({
  phone: phone.trim() && !/\d/.test(phone) ? "Enter a phone number" : "",
});

export function ValetArea({ restaurant, onSaved }: AreaProps) {
  // The phone sits directly in settings and not in a section of its own, and its type isn't
  // certain, so a value that isn't a string starts the draft as empty text.
  const { phone } = restaurant.settings;
  const { draft, set, errors, bar } = useSection({
    id: "valet",
    restaurant,
    stored: { phone: typeof phone === "string" ? phone : "" },
    validate,
    // Text of spaces alone is saved as "", which is how a stored number gets cleared.
    toPatch: ({ phone }) => ({
      settings: { phone: phone.trim() },
      summary: "Updated the valet desk's phone number",
    }),
    saved: "Saved the valet desk's phone number",
    onSaved,
  });

  return (
    <>
      <SettingCard
        id="valet"
        icon="valet"
        tone="info"
        title="Valet parking zones & bay capacity"
        impact={{
          what: "Defines the parking zones, numbered bays and capacity limits that valet attendants use when cars come in and go out.",
          affects: ["Valet Console (/valet)", "Digital Guest Car Claim Link (/v/:token)"],
          preview: { label: "Open Valet Console", to: "/valet" },
        }}
      >
        <Field
          type="tel"
          label="Valet desk phone number"
          hint="Guests find it on their car's page and on the paper tag."
          autoComplete="off"
          maxLength={40}
          value={draft.phone}
          onChange={(event) => set("phone", event.target.value)}
          error={errors.phone}
        />
        <ValetZonesManager restaurant={restaurant} onChanged={onSaved} />
      </SettingCard>
      <UnsavedChangesBar {...bar} />
    </>
  );
}
