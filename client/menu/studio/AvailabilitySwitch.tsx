import { Switch } from "../../core/ui/Switch";

type Props = { name: string; isAvailable: boolean; onToggle: () => void };

export function AvailabilitySwitch({ name, isAvailable, onToggle }: Props) {
  return (
    <Switch
      checked={isAvailable}
      onChange={onToggle}
      label={`${name} available`}
      caption={isAvailable ? "On" : "Off"}
      title={isAvailable ? "Available — tap to switch off" : "Not available — tap to switch on"}
    />
  );
}
