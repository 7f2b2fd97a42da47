/*
 * Shows the role template editor inside a settings card, under a banner for the franchise policy
 * on roles. The policy status is worked out once and used twice: as the card's status and to
 * decide whether the editor accepts changes.
 */
import { HqPolicyBanner } from "../../franchise";
import type { AreaProps } from "../areas/area";
import { cardStatusFor } from "../kit/hq-policy";
import { SettingCard } from "../kit/SettingCard";
import { RoleTemplatesEditor } from "./RoleTemplatesEditor";

export function RolesArea({ restaurant, restaurants, isAdmin }: AreaProps) {
  // Editing takes both an admin and the status "live". With any other status even an admin gets
  // disabled checkboxes and no Save or Reset button, while the templates can still be read.
  const status = cardStatusFor(restaurant, restaurants, "team.roles", true);
  return (
    <>
      <HqPolicyBanner policyKey="team.roles" restaurant={restaurant} />
      <SettingCard
        id="roles"
        icon="shield"
        tone="active"
        title="Role permission templates"
        status={status}
        impact={{
          what: "Decides which screens and sensitive actions managers, supervisors, cashiers, waiters, kitchen and bar staff may use.",
          whenOn:
            "A change applies at once to everybody who holds the role. Viewing the app as another role never gives more than these permissions.",
          affects: ["Navigation & Page Access", "POS Discounts & Voids", "Reports & Cash Access"],
          preview: { label: "Manage individual staff in Team", to: "/team?tab=staff" },
        }}
      >
        <RoleTemplatesEditor restaurant={restaurant} isAdmin={isAdmin && status === "live"} />
      </SettingCard>
    </>
  );
}
