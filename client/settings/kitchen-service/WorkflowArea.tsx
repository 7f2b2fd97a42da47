/*
 * Frames the workflow editor with the policy banner and a settings card. The editor gets the
 * restaurant alone; the list of restaurants serves only to work out the card's status.
 */
import { HqPolicyBanner } from "../../franchise";
import type { AreaProps } from "../areas/area";
import { cardStatusFor } from "../kit/hq-policy";
import { SettingCard } from "../kit/SettingCard";
import { WorkflowEditor } from "./workflow/WorkflowEditor";

/**
 * The banner and the status have to name the same policy key, or the card could report a different
 * policy from the one the banner above it explains.
 */
export function WorkflowArea({ restaurant, restaurants }: AreaProps) {
  return (
    <>
      <HqPolicyBanner policyKey="settings.service_workflow" restaurant={restaurant} />
      <SettingCard
        id="workflow"
        icon="workflow"
        tone="warning"
        title="Service workflow (Dine-in, Takeaway & Delivery)"
        status={cardStatusFor(restaurant, restaurants, "settings.service_workflow")}
        impact={{
          what: "Defines the order of steps from guest arrival to payment for dine-in, takeaway and delivery.",
          affects: [
            "POS & Billing",
            "Floor Plan",
            "Kitchen Display",
            "Guest QR Tracker",
            "Valet Parking",
          ],
        }}
      >
        <WorkflowEditor restaurant={restaurant} />
      </SettingCard>
    </>
  );
}
