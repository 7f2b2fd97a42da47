import { LoadingRows } from "../../core/ui/LoadingRows";
import { ScreenBoundary } from "../../core/ui/ScreenBoundary";
import { areas as advanced } from "../advanced/areas";
import { areas as guestExperience } from "../guest-experience/areas";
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

export function SettingsAreaRegistry({ areaId, ...props }: AreaProps & { areaId: string }) {
  const Area = SCREENS[areaId];
  if (!Area) return null;
  return (
    // Another restaurant's settings start afresh: nothing typed for the one before stays.
    <ScreenBoundary key={`${areaId} ${props.restaurant.id}`} loading={<LoadingRows />}>
      <Area {...props} />
    </ScreenBoundary>
  );
}
