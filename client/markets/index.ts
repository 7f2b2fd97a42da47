import { lazyScreen } from "../core/ui/lazy-screen";

export { capitalised, rupees, type SellerWithAccount, withAccount } from "./daily/goods";
export type { Geofence } from "./geofence";
export { useMarketSettings } from "./market-settings";
/** Its map is large, and few who open the screen around it draw on one. */
export const GeofencePicker = lazyScreen(() => import("./GeofencePicker"), "GeofencePicker");

export { centsText } from "./cents";
export { ListingModerationPanel } from "./equipment/ListingModerationPanel";
export { useCopyStatus } from "./payments/copy-status";
export { PLATFORM_INVOICE_KIND_LABELS } from "./payments/invoice-kinds";
export { LinkedPicture } from "./sponsored/LinkedPicture";
export { AD_PLACEMENTS, type AdPlacement } from "./sponsored/places";
export { SponsoredAdSlot } from "./sponsored/SponsoredAdSlot";
export { StaffAd } from "./sponsored/StaffAd";
