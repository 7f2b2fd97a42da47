import { ValetZonesManager } from "../../valet";
import type { AreaProps } from "../areas/area";
import { SettingCard } from "../kit/SettingCard";

export function ValetArea({ restaurant, onSaved }: AreaProps) {
  return (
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
      <ValetZonesManager restaurant={restaurant} onChanged={onSaved} />
    </SettingCard>
  );
}
