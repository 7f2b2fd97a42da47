export { parseFranchiseTab } from "./console-location";
export { requestHqOverride } from "./override-requests";
