/*
 * Shows one recipe to an outlet: cost tiles, preparation and packaging notes, and a card for each
 * component, with a supplier form on the `outlet_local` ones. Stored rows come from
 * `useOutletSources`, and `typed` holds the edits not yet saved. `localOf` lays those edits over
 * the stored row, and its result feeds the fields, the cost sums and `save`, so the tiles move
 * while somebody types. Saving writes one component's row, reloads the stored rows and the
 * caller's data, and only then forgets the edits.
 */
import { useState } from "react";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { saveForm } from "../../core/forms/row-form";
import { formatMoney } from "../../core/money";
import type { Restaurant } from "../../core/session/app-context";
import { notify } from "../../core/toast";
import { StatTile } from "../../core/ui/StatTile";
import type { BomRecipe } from "../console/data";
import { sourcingOf } from "../supplies";
import { lineCost, lineOf, marginAt, summarizeBom } from "./bom";
import { useLocalSuppliers, useOutletSources } from "./queries";

/**
 * Without `outlet` the recipe can be read but the supplier forms stay hidden and `save` returns at
 * once. Without `menuItem`, or with a price of zero, the margin tile shows a hint in place of a
 * percentage. `onSaved` is awaited as part of a save, so the button stays busy until it settles.
 */
type Props = {
  bom: BomRecipe;
  franchisorId: string;
  outlet?: Restaurant;
  currency: string;
  menuItem?: { price: number } | null;
  onSaved: () => Promise<unknown>;
};

/** A price is one supplier's. */
const SUPPLIER = [
  ["local_supplier_name", "local_supplier_id", "local_supplier_contact", "local_unit_cost"],
];
/**
 * Fields as the form holds them, all text. The cost stays text so that a half-typed or emptied
 * number can be shown as it is; an empty `supplierId` means a supplier typed by hand and is stored
 * as null.
 */
type Local = { supplierId: string; name: string; contact: string; cost: string; notes: string };

/** The recipe as an outlet sees it, with the suppliers that it chooses itself. */
export function OutletBom({ bom, franchisorId, outlet, currency, menuItem, onSaved }: Props) {
  // The outlet's id narrows the rows to that outlet. They aren't narrowed to this recipe, so
  // `sourceOf` has to match them by component.
  const stored = useOutletSources(franchisorId, outlet?.id, bom.id);
  const suppliers = useLocalSuppliers(outlet?.id).data ?? [];
  // Keyed by component id, and only with the fields that were changed. An untouched field
  // therefore keeps following the stored row when that is read again.
  const [typed, setTyped] = useState<Record<string, Partial<Local>>>({});
  // The id of the component being saved, or empty when none is. Only that component's button is
  // disabled.
  const [busyId, setBusyId] = useState("");
  const money = (amount: number) => formatMoney(amount, currency);
  // `sort` reorders an array in place, so it works on a copy and leaves the caller's
  // `bom.components` as it was. `lineOf` then turns nulls and numbers into the texts that the cost
  // functions take.
  const lines = [...bom.components].sort((a, b) => a.sort_order - b.sort_order).map(lineOf);

  // Undefined while the rows are loading and for a component that has no stored row; `localOf`
  // then falls back to empty texts and the recipe's cost.
  const sourceOf = (id: string) =>
    stored.data?.find(({ bom_component_id }) => bom_component_id === id);
  // The last spread wins: edits over the stored row, and the stored row over the defaults. With a
  // stored cost of 40 and `{ cost: "45" }` typed, the cost is "45" while name and contact stay as
  // stored. Passing `{}` for `changes` leaves the edits out, which is how `save` gets the values
  // from before them.
  const localOf = (id: string, usualCost: string, changes = typed[id]): Local => {
    const source = sourceOf(id);
    return {
      supplierId: source?.local_supplier_id ?? "",
      name: source?.local_supplier_name ?? "",
      contact: source?.local_supplier_contact ?? "",
      cost: String(source?.local_unit_cost ?? usualCost),
      notes: source?.notes ?? "",
      ...changes,
    };
  };
  // The cost to calculate with, by component id. An empty, zero or unreadable text falls back to
  // the recipe's cost: with 100 in the recipe, "80" counts as 80 and "" as 100. Lines from other
  // sources get an entry too, but `summarizeBom` reads it for `outlet_local` lines only.
  const localCosts = Object.fromEntries(
    lines.map((line) => [
      line.id,
      Number(localOf(line.id as string, line.unit_cost).cost) || Number(line.unit_cost),
    ]),
  );
  // The component sums are for the whole batch, and only `unitDishCost` is divided by the output.
  // Components of 300 with labor of 60 and an output of 4 give 90 a portion.
  const costs = summarizeBom(
    lines,
    String(bom.output_qty),
    String(bom.labor_overhead_cost),
    localCosts,
  );
  // Zero stands for no price. The tile asks for more than zero before it calls `marginAt`, which
  // gives null otherwise.
  const price = Number(menuItem?.price ?? 0);

  // Turns form texts into columns. `save` uses it for the new values and for those shown before
  // the edits, so both are trimmed and emptied to null in the same way and stray spaces alone make
  // no difference between them. An unreadable cost becomes 0.
  const rowOf = (local: Local) => ({
    franchisor_id: franchisorId,
    local_supplier_id: local.supplierId || null,
    local_supplier_name: local.name.trim(),
    local_supplier_contact: local.contact.trim() || null,
    local_unit_cost: Number(local.cost) || 0,
    notes: local.notes.trim() || null,
  });

  // `usualCost` is the recipe's cost. It is what gets stored when the outlet has no row yet and
  // leaves the cost field alone.
  async function save(id: string, usualCost: string) {
    if (!outlet) return;
    const local = localOf(id, usualCost);
    // A name of spaces only counts as missing. The check comes before `setBusyId`, so a refused
    // save leaves nothing to reset.
    if (!local.name.trim()) {
      return notify("Select or enter your local supplier name first", "err");
    }
    setBusyId(id);
    try {
      const key = { outlet_id: outlet.id, bom_component_id: id };
      // `row` is what to write and `shown` is the same columns without the edits; `opened` is the
      // stored row, undefined on a first save. `SUPPLIER` names the columns that belong together,
      // because a cost means little beside another supplier's name. `updated_at` is in `row`
      // alone, as nobody edits it.
      const form = {
        row: { ...rowOf(local), updated_at: new Date().toISOString() },
        shown: rowOf(localOf(id, usualCost, {})),
        opened: sourceOf(id),
        together: SUPPLIER,
        adds: true,
      };
      const { error } = await saveForm("franchise_outlet_bom_sources", key, form);
      // `saveForm` hands its error back as a value. Throwing it brings it to the same `catch` as a
      // rejected promise and skips the success message and the reload.
      if (error) throw new Error(error.message);
      notify(`Saved local supplier "${local.name}" for your outlet!`);
      // Both reloads finish before the edits are dropped. The other way round, the fields would
      // jump back to the old stored values until the new rows arrived.
      await Promise.all([stored.refetch(), onSaved()]);
      // Takes out this component's edits and keeps the rest. The function form works on the latest
      // state, so what was typed into other cards during the save isn't lost.
      setTyped(({ [id]: _, ...others }) => others);
    } catch (failure) {
      notify((failure as Error).message || "Failed to save local supplier", "err");
    } finally {
      // Runs after a failure too; otherwise the button would stay on "Saving…" and the save
      // couldn't be tried again.
      setBusyId("");
    }
  }

  return (
    <div className="grid gap-4">
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        <StatTile
          label={`Total Dish Cost / ${bom.output_unit || "portion"}`}
          value={money(costs.unitDishCost)}
          hint={`Ingredients ${money(costs.compTotal)} + Labor ${money(bom.labor_overhead_cost)}`}
        />
        <StatTile
          label="🏢 HQ + 🚚 Designated"
          value={`${money(costs.hqCost)} · ${money(costs.supCost)}`}
          hint="HQ Catalog vs Specific Vendor"
        />
        <StatTile
          label="🏪 Outlet Local Share"
          value={money(costs.localCost)}
          hint="Using your local vendor rates"
        />
        <StatTile
          label="Gross Margin Check"
          value={
            price > 0
              ? `${marginAt(price, costs.unitDishCost)}% Margin`
              : "Link to a Menu Item to see tier margins"
          }
          hint={price > 0 && `Menu Price ${money(price)}`}
        />
      </div>
      {bom.prep_instructions && (
        <section className="card grid gap-1 p-3">
          <h3 className="font-bold">🍳 Kitchen Build Card</h3>
          <p className="whitespace-pre-wrap" translate="no">
            {bom.prep_instructions}
          </p>
        </section>
      )}
      {bom.packaging_notes && (
        <section className="card grid gap-1 p-3">
          <h3 className="font-bold">📦 Mandatory Packaging Spec</h3>
          <p className="whitespace-pre-wrap" translate="no">
            {bom.packaging_notes}
          </p>
        </section>
      )}
      <ul className="grid gap-3">
        {lines.map((line) => {
          // `BomLine` allows a missing id for lines not stored yet. These come from stored
          // components through `lineOf`, which fills it.
          const id = line.id as string;
          const local = localOf(id, line.unit_cost);
          const isLocal = line.source_type === "outlet_local";
          // The same figure as in the sums, so the card agrees with the tiles. Lines from other
          // sources keep the recipe's cost.
          const unitCost = isLocal ? (localCosts[id] ?? 0) : Number(line.unit_cost);
          const rule = sourcingOf(line.source_type);
          // Merges the changed fields into this component's edits and leaves the other components'
          // alone.
          const change = (part: Partial<Local>) =>
            setTyped({ ...typed, [id]: { ...typed[id], ...part } });
          return (
            <li key={id} className="card grid gap-2 p-3">
              <div className="flex flex-wrap items-center gap-2">
                <span className={`chip ${rule.tone}`}>{rule.short}</span>
                {line.sku && (
                  <span className="badge" translate="no">
                    {line.sku}
                  </span>
                )}
                <strong translate="no">{line.component_name}</strong>
                <span className="ms-auto text-end">
                  <strong className="block">{money(lineCost(line, unitCost))}</strong>
                  <span className="text-muted text-sm">
                    {`${line.qty_required} ${line.unit} × ${money(unitCost)}/${line.unit}`}
                  </span>
                </span>
              </div>
              {line.quality_spec && (
                <p className="text-muted text-sm">{`Quality Spec: ${line.quality_spec}`}</p>
              )}
              {line.source_type === "hq" && (
                <p className="text-sm">
                  🏢 <b>Order from Brand HQ:</b>{" "}
                  <span>
                    {`Requisition via Brand HQ → Supply & Asset Orders (${line.sku || "HQ Catalog"}).`}
                  </span>
                </p>
              )}
              {line.source_type === "approved_supplier" && (
                <p className="text-sm">
                  🚚 <b>Designated Vendor Mandatory:</b>{" "}
                  <span translate="no">
                    {line.approved_supplier_name || "Approved Brand Vendor"}
                    {line.approved_supplier_contact && ` (${line.approved_supplier_contact})`}
                    {line.approved_supplier_sku && ` · Vendor SKU: ${line.approved_supplier_sku}`}
                  </span>
                </p>
              )}
              {isLocal && outlet && (
                <div className="grid gap-3 rounded-xl bg-sunk p-3">
                  <p className="font-semibold text-sm">
                    🏪 Your Outlet Defines This Supplier Locally:
                  </p>
                  <div className="grid items-end gap-3 sm:grid-cols-2 lg:grid-cols-4">
                    {suppliers.length > 0 && (
                      <SelectField
                        label="Pick from Outlet Suppliers"
                        value={local.supplierId}
                        onChange={({ target }) => {
                          // A picked supplier replaces id, name and contact in one change. The
                          // manual option has an empty value and finds nobody, so only the id is
                          // cleared and the name and contact stay for editing. `filter(Boolean)`
                          // drops missing parts: a supplier with only a phone gets just the phone,
                          // without a separator.
                          const found = suppliers.find((one) => one.id === target.value);
                          change(
                            found
                              ? {
                                  supplierId: found.id,
                                  name: found.name,
                                  contact: [found.contact_name, found.phone]
                                    .filter(Boolean)
                                    .join(" · "),
                                }
                              : { supplierId: "" },
                          );
                        }}
                        options={suppliers}
                      >
                        <option value="">— Custom / Manual Vendor —</option>
                      </SelectField>
                    )}
                    <Field
                      label="Local Supplier Name *"
                      value={local.name}
                      onChange={(event) => change({ name: event.target.value })}
                    />
                    <Field
                      label="Phone / Contact"
                      value={local.contact}
                      onChange={(event) => change({ contact: event.target.value })}
                    />
                    <NumberField
                      label={`Cost / ${line.unit}`}
                      min={0}
                      value={local.cost}
                      onChange={(cost) => change({ cost })}
                    />
                  </div>
                  <button
                    type="button"
                    className="btn justify-self-start"
                    disabled={busyId === id}
                    onClick={() => save(id, line.unit_cost)}
                  >
                    {busyId === id ? "Saving…" : "✓ Save My Outlet Local Supplier"}
                  </button>
                </div>
              )}
            </li>
          );
        })}
      </ul>
    </div>
  );
}
