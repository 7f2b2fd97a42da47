/*
 * Gathers what the rest of the client may import from the franchise feature. Small pieces are
 * exported directly, while two larger screens go through lazyScreen.
 */
import { lazyScreen } from "../core/ui/lazy-screen";

export { UnreadNote } from "./console/unread";
export { parseFranchiseTab } from "./console-location";
export { HeadOfficeNote } from "./HeadOfficeNote";
export { HqPolicyBanner } from "./HqPolicyBanner";
export { pushMasterMenu } from "./outlets/queries";
export { decideHqOverrideRequest, listHqOverrideRequests } from "./policy/queries";
export { findDishBom } from "./recipes/bom";
export { useDishBoms } from "./recipes/queries";

/** Loaded when it is first drawn: most restaurants have no head office. */
export const DishBomDialog = lazyScreen(() => import("./recipes/DishBomDialog"), "DishBomDialog");
/**
 * The string must match the export's name in the imported module, so rename both together.
 */
export const FranchiseAccountCard = lazyScreen(
  () => import("./account/FranchiseAccountCard"),
  "FranchiseAccountCard",
);
