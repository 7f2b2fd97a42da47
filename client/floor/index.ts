export { compareTableLabels, floorCanvasBounds } from "./layout/placement";
export { TableTile } from "./TableTile";
export { type WaitingParty, whatsappMessageLink } from "./waiting-list/parties";
export { useFloorWaitlist } from "./waiting-list/use-floor-waitlist";
