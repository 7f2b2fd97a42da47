/*
 * Lists the recipes of the commissary, lets the user write a new one in a dialog, and copies a
 * recipe's unit cost to the catalog SKU it produces. The form is held as text in one state object;
 * summarizeBom derives the costs from it on each render, and the values are turned into numbers
 * when saving. Saving and syncing both go through the write of useWrite, which is given onRefresh.
 * The list is drawn from the boms passed in, not from the form, so a new recipe appears once those
 * props bring it.
 */
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { changeRow } from "../../core/backend/write";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { formatMoney } from "../../core/money";
import { newId } from "../../core/new-id";
import { notify } from "../../core/toast";
import { EmptyState } from "../../core/ui/EmptyState";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { parsePackSize } from "../../core/units";
import { ACCENTS, ConsoleRecord, ConsoleRecords } from "../console/ConsoleRecord";
import type { BomRecipe } from "../console/data";
import type { HqInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { type BomLine, NEW_LINE, summarizeBom, withUnit } from "../recipes/bom";
import { saveBom } from "../recipes/queries";
import { BOM_SOURCING_TYPES, sourcingOf } from "../supplies";

/**
 * Stands for the first line of a new recipe and for each line added later. Sharing one object is
 * fine because setLine copies a line before changing it.
 */
const FIRST_LINE: BomLine = { ...NEW_LINE, source_type: "hq", qty_required: "1" };
/**
 * Numbers are kept as strings, so a field can be empty or half typed; saveHqBomRecipe converts
 * them. The quantity, unit and labor are just starting values that the user can overwrite.
 */
const NEW_RECIPE = {
  code: "",
  name: "",
  skuId: "",
  qty: "10",
  unit: "kg",
  labor: "150",
  prep: "",
  packaging: "",
  lines: [FIRST_LINE],
};
/**
 * Typed by the component_type column, so a type added to the schema fails the type check until it
 * is named here. The object also feeds the options of the Type select.
 */
const COMPONENTS: Record<Row<"franchise_bom_components">["component_type"], string> = {
  raw_ingredient: "Raw Food",
  sub_recipe: "Base / IQF",
  packaging: "Packaging",
  consumable: "Oil / Consumable",
};

/** What the head office's own kitchen makes, of what, and what a unit costs. */
export function HqBomRecipes({ hq, currency, catalog, boms, onRefresh, viewMode }: HqInputs) {
  // While isBusy is true, the Save button and the Sync buttons are disabled, which keeps a second
  // click from starting another write.
  const { isBusy, write } = useWrite(onRefresh);
  const rows = useRowExpansion();
  // Kept apart from the recipe: Cancel flips this flag alone, so what was typed is still there
  // when the dialog opens again.
  const [isOpen, setIsOpen] = useState(false);
  const [recipe, setRecipe] = useState(NEW_RECIPE);
  // A second try after a lost answer means the same recipe.
  const [id, setId] = useState(newId);
  const money = (amount: number) => formatMoney(amount, currency);
  // Merges into the recipe of the current render. Two calls in one event would both start from
  // that same recipe and the later would undo the earlier, so changes that belong together go into
  // one call.
  const set = (part: Partial<typeof recipe>) => setRecipe({ ...recipe, ...part });
  // Replaces the line at the index with a changed copy and passes the others on as they are. The
  // index is enough to find a line because lines are added at the end and not moved or removed.
  const setLine = (index: number, part: Partial<BomLine>) =>
    set({ lines: recipe.lines.map((line, at) => (at === index ? { ...line, ...part } : line)) });
  // Worked out anew on each render from the typed text, so the footer of the dialog, the saved row
  // and the success message all read the same figures.
  const costs = summarizeBom(recipe.lines, recipe.qty, recipe.labor);
  // Dishes of the outlets' own menus come in the same list and are left out here. A recipe saved
  // below gets the type commissary_product and so passes this filter.
  const ownRecipes = boms.filter(({ bom_type }) => bom_type !== "outlet_menu_dish");

  // Checks the form, sends the recipe with its lines, and resets part of the form after success.
  // The checks come before write, so a form that fails them sends no request.
  async function saveHqBomRecipe() {
    const code = recipe.code.trim();
    const name = recipe.name.trim();
    // A line counts once its component has a name. An untouched blank line is dropped without a
    // message, and a form with nothing but blank lines is refused below.
    const lines = recipe.lines.filter(({ component_name }) => component_name.trim());
    if (!code || !name) return notify("Enter BOM Code and Recipe/Kit Name", "err");
    if (lines.length === 0) return notify("Add at least one component line to the BOM", "err");
    const isSaved = await write(async () => {
      // Text that gives no number falls back here. A yield that is empty or 0 becomes 1 and one of
      // 0.0005 is raised to 0.001, so the stored yield stays above zero. Labor and the figures of
      // a line fall back to 0, and costs are rounded to two decimals. A supplier's name is kept
      // just for approved_supplier lines: one typed before the sourcing was switched is stored as
      // null, and one left empty gets a general name.
      const saving = saveBom(
        hq.id,
        {
          id,
          code,
          name,
          bom_type: "commissary_product",
          catalog_item_id: recipe.skuId || null,
          output_qty: Math.max(0.001, Number(recipe.qty) || 1),
          output_unit: recipe.unit.trim() || "unit",
          labor_overhead_cost: Number(recipe.labor) || 0,
          prep_instructions: recipe.prep.trim() || null,
          packaging_notes: recipe.packaging.trim() || null,
          total_component_cost: Number(costs.compTotal.toFixed(2)),
          unit_production_cost: Number(costs.unitDishCost.toFixed(2)),
        },
        lines.map((line) => ({
          component_type: line.component_type,
          source_type: line.source_type || "hq",
          component_name: line.component_name.trim(),
          approved_supplier_name:
            line.source_type === "approved_supplier"
              ? line.approved_supplier_name.trim() || "Approved Brand Vendor"
              : null,
          qty_required: Number(line.qty_required) || 0,
          unit: line.unit.trim() || "kg",
          unit_cost: Number(line.unit_cost) || 0,
          wastage_percent: Number(line.wastage_percent) || 0,
        })),
      );
      // Awaited before the message is returned, so a failure that throws here does not reach the
      // success text.
      await done(saving);
      return `Created BOM "${name}" (Unit Cost: ${money(costs.unitDishCost)})`;
    }, "Could not save BOM");
    // After a failure the dialog stays open with its entries and the same id, so pressing Save
    // again sends the same recipe.
    if (!isSaved) return;
    setIsOpen(false);
    // The saved recipe has used up the old id. Without a new one, the next recipe would be sent
    // under the id of the one just saved.
    setId(newId());
    // Yield, labor, notes and component lines stay in the form, so a similar recipe needs just a
    // new code and name.
    set({ code: "", name: "" });
  }

  // Copies the recipe's cost to its SKU, converted from the recipe's output unit to the SKU's
  // pack. With a cost of 80 per kg and a parsed pack size of 5, the SKU gets 400. Where
  // parsePackSize finds no size, the factor is 1 and the unit cost goes over unchanged.
  const syncBomCostToSku = (bom: BomRecipe, sku: HqInputs["catalog"][number]) =>
    write(async () => {
      // A kilogram's cost is not that of a tub.
      const cost = bom.unit_production_cost * (parsePackSize(sku, bom.output_unit) ?? 1);
      // toFixed returns a string, hence the Number around it: 12.346 is stored as 12.35. The flag
      // has_bom is what makes HqSupplyCatalog show the BOM chip on this SKU.
      const change = { production_cost: Number(cost.toFixed(2)), has_bom: true };
      await done(changeRow("franchise_catalog_items", sku.id, change));
      return `Synced BOM unit cost (${money(cost)}) to Catalog SKU!`;
    }, "Sync failed");

  // In the component lines below, a typed unit cost also records the unit it was typed for in
  // priced_in. A change of unit goes through withUnit instead of setting the field directly, so
  // both handlers have to stay in step. The components of a listed recipe are copied before
  // sorting, because sort works in place and would reorder the array received in the props.
  return (
    <section className="card grid gap-3 p-4">
      <div className="flex flex-wrap items-center gap-3">
        <h2 className="min-w-0 flex-1 basis-72 font-bold">
          {`🧪 Commissary BOM Recipes (${ownRecipes.length})`}
        </h2>
        <button type="button" className="btn btn-primary" onClick={() => setIsOpen(true)}>
          <PlusSign /> Create BOM Recipe
        </button>
      </div>
      {ownRecipes.length === 0 ? (
        <EmptyState
          icon="🧪"
          title="No BOM recipes yet"
          hint="Write down what your commissary makes, and its unit cost reaches the catalog."
        />
      ) : (
        <ConsoleRecords viewMode={viewMode}>
          {ownRecipes.map((bom) => {
            // Undefined if the recipe names no SKU or one that is not in this catalog. The record
            // then shows neither the SKU line nor the Sync button, as there is nothing to write
            // the cost to.
            const sku = catalog.find(({ id }) => id === bom.catalog_item_id);
            return (
              <ConsoleRecord
                key={bom.id}
                viewMode={viewMode}
                accent={ACCENTS.normal}
                toggleLabel={`Toggle components of ${bom.name}`}
                open={rows.isExpanded(bom.id)}
                onToggle={() => rows.toggleRow(bom.id)}
                actions={
                  sku && (
                    <button
                      type="button"
                      className="btn btn-sm"
                      disabled={isBusy}
                      onClick={() => syncBomCostToSku(bom, sku)}
                    >
                      🔄 Sync Cost to SKU
                    </button>
                  )
                }
                amount={money(bom.unit_production_cost)}
                amountNote={`/ ${bom.output_unit}`}
                summary={
                  <>
                    <span className="flex flex-wrap items-center gap-2">
                      <span className="badge" translate="no">
                        {bom.code}
                      </span>
                      <strong translate="no">{bom.name}</strong>
                    </span>
                    {sku && (
                      <span className="block text-muted text-sm" translate="no">
                        {`→ ${sku.sku} · ${sku.name}`}
                      </span>
                    )}
                  </>
                }
              >
                <p className="flex flex-wrap gap-2" translate="no">
                  {[...bom.components]
                    .sort((a, b) => a.sort_order - b.sort_order)
                    .map((line) => (
                      <span key={line.id} className={`chip ${sourcingOf(line.source_type).tone}`}>
                        {`${sourcingOf(line.source_type).icon} ${line.component_name} ${line.qty_required} ${line.unit}`}
                      </span>
                    ))}
                </p>
                {bom.prep_instructions && <p translate="no">{bom.prep_instructions}</p>}
                {bom.packaging_notes && <p translate="no">{bom.packaging_notes}</p>}
              </ConsoleRecord>
            );
          })}
        </ConsoleRecords>
      )}
      <Modal
        open={isOpen}
        onClose={() => setIsOpen(false)}
        title="🧪 New BOM Recipe"
        wide
        sheet
        footer={
          <>
            <strong className="me-auto">{`Unit Cost: ${money(costs.unitDishCost)}`}</strong>
            <button type="button" className="btn" onClick={() => setIsOpen(false)}>
              Cancel
            </button>
            <button
              type="button"
              className="btn btn-primary"
              disabled={isBusy}
              onClick={saveHqBomRecipe}
            >
              {isBusy ? "Saving…" : "💾 Save BOM Recipe"}
            </button>
          </>
        }
      >
        <div className="grid gap-4">
          <div className="grid gap-3 sm:grid-cols-2">
            <Field
              label="BOM Code *"
              value={recipe.code}
              onChange={(event) => set({ code: event.target.value.toUpperCase() })}
            />
            <Field
              label="Recipe / Kit Name *"
              value={recipe.name}
              onChange={(event) => set({ name: event.target.value })}
            />
            <SelectField
              label="Produces Catalog SKU"
              className="sm:col-span-2"
              value={recipe.skuId}
              onChange={(event) => set({ skuId: event.target.value })}
              options={catalog.map(({ id, sku, name }) => [id, `${sku} · ${name}`])}
            >
              <option value="">None</option>
            </SelectField>
            <NumberField
              label="Yield Qty"
              min={0}
              value={recipe.qty}
              onChange={(qty) => set({ qty })}
            />
            <Field
              label="Yield Unit"
              value={recipe.unit}
              onChange={(event) => set({ unit: event.target.value })}
            />
            <NumberField
              label={`Labor & Overhead per Batch (${currency})`}
              min={0}
              value={recipe.labor}
              onChange={(labor) => set({ labor })}
            />
          </div>
          <ol className="grid gap-3">
            {recipe.lines.map((line, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: lines are only ever added at the end
              <li key={index} className="card grid gap-3 p-3 sm:grid-cols-2 lg:grid-cols-4">
                <Field
                  className="lg:col-span-2"
                  label={`Component #${index + 1}`}
                  value={line.component_name}
                  onChange={(event) => setLine(index, { component_name: event.target.value })}
                />
                <SelectField
                  label="Type"
                  value={line.component_type}
                  onChange={(event) => setLine(index, { component_type: event.target.value })}
                  options={COMPONENTS}
                />
                <SelectField
                  label="Sourcing"
                  value={line.source_type}
                  onChange={(event) => setLine(index, { source_type: event.target.value })}
                  options={BOM_SOURCING_TYPES.map(({ id, short }) => [id, short])}
                />
                {line.source_type === "approved_supplier" && (
                  <Field
                    className="sm:col-span-2 lg:col-span-4"
                    label="Approved Supplier"
                    value={line.approved_supplier_name}
                    onChange={(event) =>
                      setLine(index, { approved_supplier_name: event.target.value })
                    }
                  />
                )}
                <NumberField
                  label="Qty per Batch"
                  min={0}
                  value={line.qty_required}
                  onChange={(qty_required) => setLine(index, { qty_required })}
                />
                <Field
                  label="Unit"
                  value={line.unit}
                  onChange={(event) => setLine(index, withUnit(line, event.target.value))}
                />
                <NumberField
                  label={`Unit Cost (${currency})`}
                  min={0}
                  value={line.unit_cost}
                  onChange={(unit_cost) => setLine(index, { unit_cost, priced_in: line.unit })}
                />
                <NumberField
                  label="Wastage %"
                  min={0}
                  value={line.wastage_percent}
                  onChange={(wastage_percent) => setLine(index, { wastage_percent })}
                />
              </li>
            ))}
          </ol>
          <button
            type="button"
            className="btn justify-self-start"
            onClick={() => set({ lines: [...recipe.lines, FIRST_LINE] })}
          >
            <PlusSign /> Add Component Line
          </button>
          <label className="label">
            Prep SOP
            <textarea
              className="input"
              rows={2}
              value={recipe.prep}
              onChange={(event) => set({ prep: event.target.value })}
            />
          </label>
          <label className="label">
            Packaging Spec
            <textarea
              className="input"
              rows={2}
              value={recipe.packaging}
              onChange={(event) => set({ packaging: event.target.value })}
            />
          </label>
        </div>
      </Modal>
    </section>
  );
}
