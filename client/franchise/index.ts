export { parseFranchiseTab } from "./console-location";
