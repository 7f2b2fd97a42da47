/*
 * Renders the switch for device pairing and, below it, the registered terminals, which show
 * whichever way the switch stands. The switch holds no state here: its position comes from the
 * restaurant's settings, and a change goes out as a patch with that single setting, after which
 * the parent hears of it through onSaved.
 */
import type { AreaProps } from "../areas/area";
import { AutoSaveToggle } from "../kit/AutoSaveToggle";
import { SettingCard } from "../kit/SettingCard";
import { RegisteredTerminals } from "./terminals/RegisteredTerminals";

export function TerminalsArea({ restaurant, onSaved }: AreaProps) {
  // Only a stored true counts as on; a setting that is missing or null shows as off, both on the
  // card and in the toggle.
  const isRequired = restaurant.settings.require_device_pairing === true;
  return (
    <>
      <SettingCard
        id="terminals-toggle"
        icon="device"
        tone="info"
        title="Require device pairing before running POS or KDS"
        on={isRequired}
        impact={{
          what: "Limits tills, floor and kitchen display to approved tablets and wall screens, even when a staff password is known.",
          whenOn:
            "A browser that isn't approved shows a 6-character pairing code until a manager approves it.",
          whenOff: "Any signed-in staff browser opens POS, floor and kitchen display at once.",
          affects: ["Tablets & Counter Screens", "Kitchen KDS Monitors"],
        }}
        control={
          <AutoSaveToggle
            restaurantId={restaurant.id}
            section="terminals"
            label="Require device authorization"
            checked={isRequired}
            buildPatch={(require_device_pairing) => ({ require_device_pairing })}
            onSaved={onSaved}
          />
        }
      />
      <RegisteredTerminals restaurant={restaurant} />
    </>
  );
}
