/*
 * Passes the inputs of the console or the portal on to the academy module under the prop names
 * that it expects.
 */
import type { HqInputs, OutletInputs } from "../console/inputs";
import { FranchiseAcademyModule } from "./FranchiseAcademyModule";

/** The academy within the console or the portal. */
export function ConsoleAcademy(inputs: HqInputs | OutletInputs) {
  const { mode, franchisorId, outlets, courses, courseProgress, sops, items, catalog } = inputs;
  // The test reads inputs.mode, because that narrows the union; in HQ mode no outlet is passed.
  return (
    <FranchiseAcademyModule
      {...{ mode, franchisorId, outlets, courses, sops, catalog }}
      outlet={inputs.mode === "outlet" ? inputs.outlet : undefined}
      progressRows={courseProgress}
      menuItems={items}
      defaultStaffName={inputs.staffName}
      defaultStaffRole={inputs.staffRole}
      userId={inputs.userId}
      onRefresh={inputs.onRefresh}
      viewMode={inputs.viewMode}
    />
  );
}
