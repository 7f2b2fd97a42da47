export { elementsOf } from "./layout/floor-objects";
export { compareTableLabels } from "./layout/placement";
export {
  confirmOnlineOrder,
  type OnlineOrderAnswer,
  refundOnlineOrder,
} from "./online-orders/queries";
export { OrdersToHandOver } from "./paid-early/OrdersToHandOver";
export { useGuestsLeft } from "./paid-early/use-guests-left";
export {
  type HappyHour,
  useActiveHappyHour,
  useOpenOrders,
  usePaidOrders,
  useRecentlyCancelled,
} from "./queries";
export { groupRows, guestsOf, partyName, partyOf, shortTableName } from "./rows";
export { readTakenTable, type TakenTable, useTakenTable } from "./seating/use-taken-table";
export { useWhoseOrder } from "./service-queues/use-whose-order";
export { TableMap } from "./TableMap";
export { type WaitingParty, waitingSince } from "./waiting-list/parties";
export { useFloorWaitlist } from "./waiting-list/use-floor-waitlist";
