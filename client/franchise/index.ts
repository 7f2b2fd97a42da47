export { parseFranchiseTab } from "./console-location";
export { HqPolicyBanner } from "./HqPolicyBanner";
