/*
 * Shows headquarters the pipeline of franchise applicants next to the protected territories, and
 * turns an applicant into an outlet. Leads and territories arrive as props; changes go to the
 * backend through the write hook, which is given onRefresh. One map of protected pincodes is
 * derived from territories and outlets and serves both the conflict marks on the cards and the
 * dialog for a new lead. Provisioning builds a request, runs one remote procedure, asks for a
 * password mail and then reports the new outlet's id to the parent.
 */
import { useMemo, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { formatMoney } from "../../core/money";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { PlusSign } from "../../core/ui/PlusSign";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { StatRow } from "../../core/ui/StatRow";
import { StatTile } from "../../core/ui/StatTile";
import { ConsoleRecord } from "../console/ConsoleRecord";
import type { HqInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { WideTable } from "../console/WideTable";
import {
  buildOutletProvisioningRequest,
  canBeProvisioned,
  conflictOf,
  FRANCHISE_LEAD_STAGES,
  type Lead,
  protectedPincodes,
} from "./growth";
import { LeadDialog } from "./LeadDialog";
import { TerritoryDialog } from "./TerritoryDialog";

export function ExpansionCrm(inputs: HqInputs & { onOpened: (outletId: string) => void }) {
  const { hq, franchisorId, currency, outlets, leads, territories, viewMode, onOpened } = inputs;
  const { isBusy, write } = useWrite(inputs.onRefresh);
  const rows = useRowExpansion();
  // One value holds which dialog is open, so the two can't be open together; null means neither.
  const [dialog, setDialog] = useState<"lead" | "territory" | null>(null);
  // Every card and the lead dialog read this map, so it is rebuilt only when territories or
  // outlets change, not when a row is folded or a dialog opens.
  const zones = useMemo(() => protectedPincodes(territories, outlets), [territories, outlets]);
  // Groups follow the order of FRANCHISE_LEAD_STAGES, and stages without leads are dropped. Three
  // leads spread over two stages therefore give two groups.
  const groups = FRANCHISE_LEAD_STAGES.map((stage) => ({
    ...stage,
    leads: leads.filter((lead) => lead.stage === stage.id),
  })).filter((group) => group.leads.length > 0);
  // Folding is given the ids of the groups on screen only, so expanding or collapsing all concerns
  // just the stages that hold leads.
  const folding = useCollapsibleGroups(groups.map(({ id }) => id));

  // Called by the stage selector on a card. The selector shows lead.stage from the props rather
  // than a local copy, so the new stage appears once the leads themselves have been updated.
  const moveLeadStage = (lead: Lead, stage: Lead["stage"]) =>
    write(async () => {
      // The time is taken from the browser's clock, as an ISO string in UTC, and is written
      // together with the stage in a single change.
      const change = { stage, updated_at: new Date().toISOString() };
      await done(changeRow("franchise_leads", lead.id, change));
      // The stored stage is an id; the message uses the label that users know from the selector.
      const label = FRANCHISE_LEAD_STAGES.find(({ id }) => id === stage)?.label;
      return `${lead.application_code} moved to ${label}`;
    }, "Stage update failed");

  // Order matters here: the outlet is created first, the mail is requested next, and the parent is
  // told last. A failure while creating the outlet ends the callback, so neither of the later
  // steps runs.
  const provision = (lead: Lead) =>
    write(async () => {
      // The request is kept in a variable because the success message reads the franchise code and
      // outlet name from the same object that was sent.
      const request = buildOutletProvisioningRequest(lead, franchisorId, hq.name);
      const args = { p_lead_id: lead.id, p_payload: request };
      // Opening the outlet is one procedure call that gets both the lead's id and the payload, so
      // the browser doesn't have to carry out and order several separate writes.
      const { data } = await done(supabase.rpc("open_outlet_from_lead", args));
      // The cast only informs the type checker and checks nothing at run time. Both fields are
      // optional in it, which is why each is tested before use.
      const made = data as { restaurant_id?: string; owner_login_email?: string | null };
      // An answer without an id counts as a failure: throwing here keeps onOpened from receiving
      // undefined and keeps the success message from being returned.
      if (!made.restaurant_id) throw new Error("Lead conversion failed");
      // The partner chooses his own password.
      if (made.owner_login_email) {
        // The outlet exists by now, so a rejected mail request is swallowed. Without the catch it
        // would reject the whole callback, and onOpened would not be reached for an outlet that
        // was in fact made. An outlet without a login email skips this step.
        await supabase.auth.resetPasswordForEmail(made.owner_login_email).catch(() => undefined);
      }
      // The parent reacts by switching to the opening gates, which takes this component off the
      // screen. It therefore comes after all other work, with only the message left to return.
      onOpened(made.restaurant_id);
      return `🚀 provisioned ${request.franchise_code} (${request.outlet_name}) with Master Menu & 60-Day NSO Launch Gate!`;
    }, "Lead conversion failed");

  // Renders a lead for both layouts: inside the stage groups in list view and in the plain grid
  // otherwise. The conflict is worked out once, and it decides the accent colour, the chip, the
  // warning paragraph and, through canBeProvisioned, whether the provision button appears.
  const card = (lead: Lead) => {
    const conflict = conflictOf(lead, zones);
    // The lookup may find nothing, so the chip tests for a stage first. List view leaves the chip
    // out because the group heading already names the stage.
    const stage = FRANCHISE_LEAD_STAGES.find(({ id }) => id === lead.stage);
    return (
      <ConsoleRecord
        key={lead.id}
        viewMode={viewMode}
        accent={conflict ? "#e11d48" : "#4f46e5"}
        toggleLabel={`Toggle details for ${lead.application_code}`}
        open={rows.isExpanded(lead.id)}
        onToggle={() => rows.toggleRow(lead.id)}
        summary={
          <>
            <span className="flex flex-wrap items-center gap-2">
              <span className="badge" translate="no">
                {lead.application_code}
              </span>
              <strong translate="no">
                {lead.company_name
                  ? `${lead.applicant_name} · ${lead.company_name}`
                  : lead.applicant_name}
              </strong>
              <span className="chip tone-neutral">{lead.proposed_ownership}</span>
              {viewMode !== "list" && stage && (
                <span className={`chip ${stage.tone}`}>{stage.label}</span>
              )}
              {conflict && <span className="chip tone-danger">⚠️ Conflict</span>}
            </span>
            <span className="block text-muted text-sm" translate="no">
              {`📍 ${lead.proposed_area}, ${lead.city} — Pincode ${lead.proposed_pincode}`}
            </span>
          </>
        }
        amount={`Cap: ${formatMoney(lead.liquid_capital, currency)}`}
        actions={
          <>
            <select
              className="input w-auto"
              aria-label={`Stage for ${lead.application_code}`}
              value={lead.stage}
              onChange={(event) => moveLeadStage(lead, event.target.value as Lead["stage"])}
            >
              {FRANCHISE_LEAD_STAGES.map(({ id, label }) => (
                <option key={id} value={id}>
                  {label}
                </option>
              ))}
            </select>
            {canBeProvisioned(lead, conflict) && (
              <button
                type="button"
                className="btn btn-sm btn-success"
                disabled={isBusy}
                onClick={() => provision(lead)}
              >
                {viewMode === "list" ? "🚀 Provision Outlet" : "🚀 Provision Outlet & NSO Gate"}
              </button>
            )}
          </>
        }
      >
        <p className="text-sm">
          {`Property: ${lead.property_sqft} sq.ft · Vetting Score: ${lead.vetting_score}/100`}
        </p>
        {conflict && (
          <p className="tone-danger rounded-xl p-3 text-sm">
            {`⚠️ CANNIBALIZATION BLOCK: Pincode ${lead.proposed_pincode} is protected under ${conflict}!`}
          </p>
        )}
        {lead.notes && <p translate="no">{lead.notes}</p>}
      </ConsoleRecord>
    );
  };

  // The figures come from the full props, not from the groups: with ten leads of which two are
  // rejected, the pipeline tile shows 8. The ready tile counts signed agreements that have no
  // converted outlet yet. The pincode count is the size of the map, so a pincode listed in two
  // territories counts once. In the registry below, a zone whose outlet_id matches no outlet reads
  // "LOI Reserved".
  return (
    <>
      <StatRow label="Growth" className="sm:grid-cols-3">
        <StatTile
          label="Active Franchise Pipeline"
          value={String(leads.filter(({ stage }) => stage !== "rejected").length)}
          hint="Vetting, site QA & signed LOIs"
        />
        <StatTile
          label="Protected Territory Zones"
          value={String(territories.length)}
          hint={`${zones.size} exclusive pincodes locked`}
        />
        <StatTile
          label="Ready for Store Provisioning"
          value={String(
            leads.filter(
              ({ stage, converted_outlet_id }) =>
                stage === "agreement_signed" && !converted_outlet_id,
            ).length,
          )}
          hint="1-click convert to Outlet + NSO Gate"
        />
      </StatRow>
      <div className="flex flex-wrap items-center gap-2">
        {viewMode === "list" && groups.length > 0 && (
          <ExpandCollapseAllButtons
            allExpanded={folding.allExpanded}
            allCollapsed={folding.allCollapsed}
            onExpandAll={folding.expandAll}
            onCollapseAll={folding.collapseAll}
            label="pipeline stages"
          />
        )}
        <button type="button" className="btn ms-auto" onClick={() => setDialog("territory")}>
          🛡️ Add Protected Territory
        </button>
        <button type="button" className="btn btn-primary" onClick={() => setDialog("lead")}>
          <PlusSign /> New Franchise Applicant
        </button>
      </div>
      {leads.length === 0 && (
        <EmptyState
          icon="🗺️"
          title="No applicants yet"
          hint="Whoever wants to open one of your stores is kept here, from the first call to the opening."
        />
      )}
      {viewMode === "list" ? (
        groups.map(({ id, label, leads: inStage }) => (
          <CollapsibleSection
            key={id}
            title={label}
            count={inStage.length}
            accentColor={id === "rejected" ? "#e11d48" : "#4f46e5"}
            open={folding.isOpen(id)}
            onToggle={() => folding.toggle(id)}
            bodyClassName="kv-list grid-cols-1 px-3 pb-3"
          >
            {inStage.map(card)}
          </CollapsibleSection>
        ))
      ) : (
        <div className="grid gap-3 lg:grid-cols-2">{leads.map(card)}</div>
      )}
      {territories.length > 0 && (
        <section className="card grid grid-cols-1 gap-3 p-4">
          <h2 className="font-bold">
            🛡️ Protected Franchise Territory &amp; Exclusivity Radius Registry
          </h2>
          <WideTable
            label="Protected Territory Zones"
            columns={[
              "Territory Code",
              "Zone / Cluster",
              "Protected Pincodes",
              "Radius",
              "Assigned Partner",
              "Status",
            ]}
          >
            {territories.map((zone) => (
              <tr key={zone.id} className="border-line border-t" translate="no">
                <td className="p-2">{zone.territory_code}</td>
                <td className="p-2">{`${zone.territory_name} (${zone.city})`}</td>
                <td className="p-2">{zone.protected_pincodes.join(", ")}</td>
                <td className="p-2">{`${zone.radius_km} km`}</td>
                <td className="p-2">
                  {outlets.find(({ id }) => id === zone.outlet_id)?.name ?? "LOI Reserved"}
                </td>
                <td className="p-2">
                  <span className="chip tone-success">
                    {zone.exclusivity_status.replaceAll("_", " ")}
                  </span>
                </td>
              </tr>
            ))}
          </WideTable>
        </section>
      )}
      {dialog === "lead" && (
        <LeadDialog {...inputs} zones={zones} onClose={() => setDialog(null)} />
      )}
      {dialog === "territory" && <TerritoryDialog {...inputs} onClose={() => setDialog(null)} />}
    </>
  );
}
