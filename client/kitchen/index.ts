export { StationsAndPrintersManager } from "./station-admin/StationsAndPrintersManager";
