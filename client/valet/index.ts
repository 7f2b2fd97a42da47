export { ValetZonesManager } from "./zones/ValetZonesManager";
