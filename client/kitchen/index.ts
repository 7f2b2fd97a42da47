export { AggregatorOrderDetail } from "./online-orders/AggregatorOrderDetail";
export { PartnerFaults } from "./online-orders/PartnerFaults";
export { useRejection } from "./online-orders/use-rejection";
export { useDisplayedStations } from "./queries";
export { StationsAndPrintersManager } from "./station-admin/StationsAndPrintersManager";
export { findStation, type Station } from "./stations";
