/*
 * Puts the stations and printers manager into a settings card. Only the restaurant is taken from
 * the area's props, and the manager receives just its id. No draft is held here, so there is no
 * unsaved-changes bar as in the kitchen area.
 */
import { StationsAndPrintersManager } from "../../kitchen";
import type { AreaProps } from "../areas/area";
import { SettingCard } from "../kit/SettingCard";

export function StationsArea({ restaurant }: AreaProps) {
  return (
    <SettingCard
      id="stations"
      icon="bar"
      tone="warning"
      title="Kitchen stations, cook lines & printer routing"
      impact={{
        what: "Routes each dish to the right preparation screen and ticket printer.",
        affects: ["Kitchen Display Station Tabs", "Menu Dish Routing", "Station Ticket Printers"],
        preview: { label: "Open Kitchen Screen", to: "/kds" },
      }}
    >
      <StationsAndPrintersManager restaurantId={restaurant.id} />
    </SettingCard>
  );
}
