import type { HqInputs } from "../console/inputs";
import { HqBomRecipes } from "./HqBomRecipes";
import { HqSupplyCatalog } from "./HqSupplyCatalog";
import { HqSupplyOrders } from "./HqSupplyOrders";

/** The head office's supply desk: what outlets ordered, what it sells them, and what that costs to make. */
export const HqSupplyAndBomTab = (inputs: HqInputs) => (
  <div className="grid gap-4">
    <HqSupplyOrders {...inputs} />
    <HqSupplyCatalog {...inputs} />
    <HqBomRecipes {...inputs} />
  </div>
);
