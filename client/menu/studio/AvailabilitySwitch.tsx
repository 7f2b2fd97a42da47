/*
 * Draws the on/off switch for one dish; it holds no state, so the position changes only when the
 * parent passes a new isAvailable.
 */
import { Switch } from "../../core/ui/Switch";

type Props = { name: string; isAvailable: boolean; recall?: string; onToggle: () => void };

/**
 * A recall takes over the tooltip, whichever way the switch stands.
 */
export function AvailabilitySwitch({ name, isAvailable, recall, onToggle }: Props) {
  return (
    <Switch
      checked={isAvailable}
      onChange={onToggle}
      label={`${name} available`}
      caption={isAvailable ? "On" : "Off"}
      title={
        recall
          ? `HQ recall: ${recall}`
          : isAvailable
            ? "Available — tap to switch off"
            : "Not available — tap to switch on"
      }
    />
  );
}
