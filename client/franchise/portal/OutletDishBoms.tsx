/*
 * Shows an outlet two collapsible lists: the dish recipes set by head office with their
 * components, and the coupon campaigns now running. Both are drawn from the inputs object, and the
 * view mode is passed down to the record components. Pressing a recipe's button stores that recipe
 * in state, which opens the recipe dialog in outlet mode. Saving there calls the refresh callback,
 * and closing it clears the stored recipe.
 */
import { useState } from "react";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { ACCENTS, ConsoleRecord, ConsoleRecords } from "../console/ConsoleRecord";
import type { BomRecipe } from "../console/data";
import type { OutletInputs } from "../console/inputs";
import { costSplitOf } from "../marketing/campaigns";
import { DishBomDialog } from "../recipes/DishBomDialog";
import { sourcingOf } from "../supplies";

/** How the head office wants its dishes made, and which of its offers run. */
export function OutletDishBoms(inputs: OutletInputs) {
  const { outlet, franchisorId, currency, boms, catalog, campaigns, onRefresh, viewMode } = inputs;
  // One expansion state serves both lists, keyed by row id. Recipes and campaigns therefore need
  // ids that differ from one another, or opening a row in one list would open its namesake in the
  // other.
  const rows = useRowExpansion();
  // These two names are the same strings that the sections below pass to isOpen and toggle, so a
  // renamed or added section has to change in both places.
  const groups = useCollapsibleGroups(["boms", "campaigns"]);
  // Holds the recipe object rather than its id, and null means that no dialog is open. A refresh
  // that replaces the recipe list does not change what an open dialog was given; picking the row
  // again after closing does.
  const [chosen, setChosen] = useState<BomRecipe | null>(null);
  // Both the section's count and its rows come from this filtered list, so the number in the
  // heading matches what is drawn below it. Campaigns that are switched off appear in neither.
  const active = campaigns.filter((campaign) => campaign.active);
  // Affects the wording of the recipe button alone, which is shorter in the list view.
  const isList = viewMode === "list";

  // The dialog needs a head office id as well as a chosen recipe, and the check on franchisorId
  // also narrows its type for the prop. Because the dialog is unmounted on close, choosing another
  // recipe starts it with fresh state.
  return (
    <>
      <CollapsibleSection
        title="🧪 Menu Dish BOMs & Approved Sourcing Rules"
        count={boms.length}
        open={groups.isOpen("boms")}
        onToggle={() => groups.toggle("boms")}
        bodyClassName="px-3 pb-3"
      >
        <ConsoleRecords viewMode={viewMode}>
          {boms.map((bom) => {
            // True as soon as one component is left to the outlet to source. A recipe with two
            // approved_supplier components and one outlet_local component gives true, while one
            // without components gives false. The result changes just the button's text: both
            // wordings open the same dialog.
            const hasChoice = bom.components.some(
              ({ source_type }) => source_type === "outlet_local",
            );
            return (
              <ConsoleRecord
                key={bom.id}
                viewMode={viewMode}
                accent={ACCENTS.normal}
                toggleLabel={`Toggle BOM components for ${bom.code}`}
                open={rows.isExpanded(bom.id)}
                onToggle={() => rows.toggleRow(bom.id)}
                summary={
                  <span className="flex flex-wrap items-center gap-2">
                    <span className="badge" translate="no">
                      {bom.code}
                    </span>
                    <strong translate="no">{bom.name}</strong>
                    <span className="text-muted text-sm">
                      {`${bom.components.length} component(s)`}
                    </span>
                  </span>
                }
                actions={
                  <button type="button" className="btn btn-sm" onClick={() => setChosen(bom)}>
                    {hasChoice
                      ? isList
                        ? "🏪 Local Suppliers"
                        : "🏪 View BOM & Set My Local Suppliers"
                      : isList
                        ? "🧪 Inspect BOM"
                        : "🧪 Inspect Dish BOM"}
                  </button>
                }
              >
                {bom.prep_instructions && <p>{`Prep SOP: ${bom.prep_instructions}`}</p>}
                {bom.packaging_notes && <p>{`Packaging Spec: ${bom.packaging_notes}`}</p>}
                {bom.components.map((component) => {
                  // The supplier's name is shown in brackets for approved_supplier components that
                  // have one. For any other source type it stays hidden even when the field is
                  // filled.
                  const { source_type, component_name, approved_supplier_name: vendor } = component;
                  // Supplies both the colour and the short text of the chip, so the two cannot
                  // drift apart between rows.
                  const sourcing = sourcingOf(source_type);
                  return (
                    <p key={component.id} className="flex flex-wrap items-center gap-2 text-sm">
                      <span className={`chip ${sourcing.tone}`}>{sourcing.short}</span>
                      <span translate="no">
                        {component_name}
                        {source_type === "approved_supplier" && vendor && ` (${vendor})`}
                      </span>
                      <span className="ms-auto">{`${component.qty_required} ${component.unit}`}</span>
                    </p>
                  );
                })}
              </ConsoleRecord>
            );
          })}
        </ConsoleRecords>
      </CollapsibleSection>
      <CollapsibleSection
        title="🎁 Active Brand HQ Coupons & Co-Op Subsidies"
        count={active.length}
        open={groups.isOpen("campaigns")}
        onToggle={() => groups.toggle("campaigns")}
        bodyClassName="px-3 pb-3"
      >
        <ConsoleRecords viewMode={viewMode}>
          {active.map((campaign) => {
            // Turns the stored cost split into the label and colour of the chip in the row's
            // summary, which stays readable while the row is closed. The details hold the
            // description, or a general sentence when there is none.
            const split = costSplitOf(campaign.cost_split);
            return (
              <ConsoleRecord
                key={campaign.id}
                viewMode={viewMode}
                accent={ACCENTS.bad}
                toggleLabel={`Toggle coupon details for ${campaign.code}`}
                open={rows.isExpanded(campaign.id)}
                onToggle={() => rows.toggleRow(campaign.id)}
                summary={
                  <span className="flex flex-wrap items-center gap-2">
                    <span className="badge" translate="no">
                      {campaign.code}
                    </span>
                    <strong translate="no">{campaign.title}</strong>
                    <span className={`chip ${split.tone}`}>{split.label}</span>
                  </span>
                }
              >
                {campaign.description ? (
                  <p translate="no">{campaign.description}</p>
                ) : (
                  <p>National Brand HQ Coupon active on your POS &amp; QR.</p>
                )}
              </ConsoleRecord>
            );
          })}
        </ConsoleRecords>
      </CollapsibleSection>
      {chosen && franchisorId && (
        <DishBomDialog
          open
          onClose={() => setChosen(null)}
          mode="outlet"
          franchisorId={franchisorId}
          outlet={outlet}
          currency={currency}
          existingBom={chosen}
          catalog={catalog}
          onSaved={onRefresh}
        />
      )}
    </>
  );
}
