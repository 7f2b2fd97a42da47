/*
 * Passes the inputs of the console or the portal on to `FranchiseSopsModule` under the names that
 * it expects.
 */
import type { HqInputs, OutletInputs } from "../console/inputs";
import { FranchiseSopsModule } from "./FranchiseSopsModule";

/** The procedures within the console or the portal. */
export function ConsoleSops(inputs: HqInputs | OutletInputs) {
  // `outlet` isn't taken out here: only the outlet inputs are sure to have it, and the check on
  // `inputs.mode` below narrows the type.
  const { mode, franchisorId, outlets, sops, sopAcknowledgments, items, catalog } = inputs;
  return (
    <FranchiseSopsModule
      {...{ mode, franchisorId, outlets, sops, sopAcknowledgments, catalog }}
      outlet={inputs.mode === "outlet" ? inputs.outlet : undefined}
      menuItems={items}
      defaultStaffName={inputs.staffName}
      defaultStaffRole={inputs.staffRole}
      userId={inputs.userId}
      onRefresh={inputs.onRefresh}
      viewMode={inputs.viewMode}
    />
  );
}
