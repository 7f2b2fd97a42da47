/*
 * Switches between the expansion pipeline, the opening gates and the document vault. The pipeline
 * is offered and rendered only in "hq" mode; the other two views serve both modes. The chosen
 * store is held here rather than in the gates view, so it survives a change of view and can be set
 * by the pipeline when it opens an outlet.
 */
import { useState } from "react";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import type { HqInputs, OutletInputs } from "../console/inputs";
import { ExpansionCrm } from "./ExpansionCrm";
import { OpeningGates } from "./OpeningGates";
import { VaultDocuments } from "./VaultDocuments";

/** How the chain grows: applicants and territories, the gates of a new store, and every outlet's papers. */
export function FranchiseExpansionNsoAndVault(inputs: HqInputs | OutletInputs) {
  const { mode, leads, vaultDocs } = inputs;
  const isHq = mode === "hq";
  // The mode decides the starting view on the first render only; later changes come from the
  // buttons or from a newly opened outlet.
  const [view, setView] = useState<string>(isHq ? "crm" : "vault");
  /** The store whose gates are shown: a new one right after its opening. */
  const [openedId, setOpenedId] = useState("");
  return (
    <section className="grid grid-cols-1 gap-4">
      <SegmentedButtons
        label="Growth views"
        value={view}
        onChange={setView}
        options={[
          ...(isHq
            ? [
                {
                  value: "crm",
                  label: `🗺️ Expansion CRM & Protected Territories (${leads.length})`,
                },
              ]
            : []),
          { value: "nso", label: "🚀 New Store Opening (NSO) Readiness Gate" },
          {
            value: "vault",
            label: `📜 Franchise Agreement & License Expiry Vault (${vaultDocs.length})`,
          },
        ]}
      />
      {view === "crm" && inputs.mode === "hq" && (
        <ExpansionCrm
          {...inputs}
          onOpened={(outletId) => {
            // Both updates happen in one callback, so the gates view appears with the new store's
            // id already passed to it.
            setOpenedId(outletId);
            setView("nso");
          }}
        />
      )}
      {view === "nso" && <OpeningGates {...inputs} openedId={openedId} onChoose={setOpenedId} />}
      {view === "vault" && <VaultDocuments {...inputs} />}
    </section>
  );
}
