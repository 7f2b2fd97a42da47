import { LoadingRows } from "../../core/ui/LoadingRows";
import { ScreenBoundary } from "../../core/ui/ScreenBoundary";
import { HqPolicyBanner } from "../../franchise";
import { areas as advanced } from "../advanced/areas";
import { areas as guestExperience } from "../guest-experience/areas";
import { cardStatusFor } from "../kit/hq-policy";
import { UsualCardStatus } from "../kit/SettingCard";
import { areas as kitchenService } from "../kitchen-service/areas";
import { areas as modulesIntegrations } from "../modules-integrations/areas";
import { areas as receiptsDevices } from "../receipts-devices/areas";
import { areas as restaurant } from "../restaurant/areas";
import { areas as salesPayments } from "../sales-payments/areas";
import { areas as staffAccess } from "../staff-access/areas";
import type { AreaProps, AreaScreens } from "./area";

/** An area joins the settings through the `areas.ts` of its group. */
const SCREENS: AreaScreens = {
  ...restaurant,
  ...salesPayments,
  ...guestExperience,
  ...kitchenService,
  ...staffAccess,
  ...receiptsDevices,
  ...modulesIntegrations,
  ...advanced,
};

/** A head office decides about these by rules of their own, or never: who an outlet is, is the outlet's to say. */
const HAS_OWN_RULE = [
  ...["profile", "location", "history", "account"],
  ...["branding", "receipt", "tax", "payments", "offers", "loyalty", "roles"],
  ...["kitchen", "workflow", "email", "sms", "aggregators"],
];

export function SettingsAreaRegistry({ areaId, ...props }: AreaProps & { areaId: string }) {
  const Area = SCREENS[areaId];
  if (!Area) return null;
  const rule = areaId === "birthday" ? "marketing.campaigns" : "settings";
  return (
    // Another restaurant's settings start afresh: nothing typed for the one before stays.
    <ScreenBoundary key={`${areaId} ${props.restaurant.id}`} loading={<LoadingRows />}>
      {HAS_OWN_RULE.includes(areaId) ? (
        <Area {...props} />
      ) : (
        <UsualCardStatus value={cardStatusFor(props.restaurant, props.restaurants, rule)}>
          <HqPolicyBanner policyKey={rule} restaurant={props.restaurant} />
          <Area {...props} />
        </UsualCardStatus>
      )}
    </ScreenBoundary>
  );
}
