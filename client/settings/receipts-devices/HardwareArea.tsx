/*
 * Puts the hardware manager inside one settings card. The card's texts and its link to the station
 * settings are fixed. The restaurant is only handed on, so the device list, the scan results and
 * the running commands are all held below this component, and none of them here.
 */
import type { AreaProps } from "../areas/area";
import { SettingCard } from "../kit/SettingCard";
import { HardwareManager } from "./hardware/HardwareManager";

export function HardwareArea({ restaurant }: AreaProps) {
  return (
    <SettingCard
      id="hardware"
      icon="printer"
      tone="info"
      title="Network printers, cash drawers & card machines"
      impact={{
        what: "Finds, pairs and tests LAN and Wi-Fi printers, cash drawers on a printer's cable and the counter's card terminals.",
        affects: ["POS Bill Printing", "Cash Drawer Kick", "Counter Card Charges"],
        preview: { label: "Assign station printers", to: "/settings/kitchen-service/stations" },
      }}
    >
      <HardwareManager restaurant={restaurant} />
    </SettingCard>
  );
}
