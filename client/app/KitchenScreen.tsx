/*
 * Gives the kitchen display the availability manager from `pos` as a prop.
 */
import { KitchenDisplay } from "../kitchen/KitchenDisplay";
import { AvailabilityManager } from "../pos";

export const KitchenScreen = () => <KitchenDisplay AvailabilityManager={AvailabilityManager} />;
