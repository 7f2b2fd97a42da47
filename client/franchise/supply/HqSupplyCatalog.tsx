/*
 * Shows the head office's catalog as a table and edits one SKU at a time in a dialog. A SKU
 * becomes a draft of text fields through draftOf, the inputs change that draft, and rowOf turns it
 * back into a database row when saving. The draft also carries the SKU as it was opened, which
 * decides between an update and an insert and lets the save tell what the user changed. A null
 * draft means that the dialog is closed.
 */
import { useState } from "react";
import { addRow } from "../../core/backend/write";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { saveForm } from "../../core/forms/row-form";
import { formatMoney } from "../../core/money";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { EmptyState } from "../../core/ui/EmptyState";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import type { HqInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { WideTable } from "../console/WideTable";
import { SUPPLY_CATALOG_CATEGORIES, supplyCategoryOf } from "../supplies";

/**
 * Taken from the type of the catalog prop, so it follows whatever the console loads.
 */
type Sku = HqInputs["catalog"][number];

/**
 * Fills the form from a SKU, or with starting values for a new one. The fallbacks use ??, so a
 * stored 0 survives: a tax rate of 0 opens as "0" and not as "5". Numbers become strings because
 * the inputs hold text.
 */
const draftOf = (sku?: Sku) => ({
  /** The SKU as it was when it was opened; missing for a new one. */
  opened: sku,
  sku: sku?.sku ?? "",
  name: sku?.name ?? "",
  category: sku?.category ?? "ingredient",
  unit: sku?.unit ?? "kg",
  pack: sku?.pack_size_label ?? "",
  price: String(sku?.transfer_price ?? 500),
  cost: String(sku?.production_cost ?? 300),
  tax: String(sku?.tax_rate ?? 5),
  minimum: String(sku?.min_order_qty ?? 1),
  stock: String(sku?.hq_stock_qty ?? 50),
  isMandatory: sku?.is_mandatory_from_hq ?? true,
});
/**
 * Derived from draftOf, so a field added there is at once part of the draft that set and rowOf
 * accept.
 */
type Draft = ReturnType<typeof draftOf>;

/**
 * The way back from text to a row, with code and name trimmed. Prices, tax and stock that are
 * empty or no number become 0, while an empty or zero minimum order becomes 1. An empty pack size
 * is stored as null, and an empty unit as "unit". It does not read opened, so the same function
 * can also convert an untouched draft for comparison.
 */
const rowOf = (form: Draft) => ({
  sku: form.sku.trim().toUpperCase(),
  name: form.name.trim(),
  category: form.category,
  unit: form.unit.trim() || "unit",
  pack_size_label: form.pack.trim() || null,
  transfer_price: Number(form.price) || 0,
  production_cost: Number(form.cost) || 0,
  tax_rate: Number(form.tax) || 0,
  min_order_qty: Number(form.minimum) || 1,
  hq_stock_qty: Number(form.stock) || 0,
  is_mandatory_from_hq: form.isMandatory,
  active: true,
});

/** What the head office sells to its outlets, at which price. */
export function HqSupplyCatalog({ hq, currency, catalog, onRefresh }: HqInputs) {
  const { isBusy, write } = useWrite(onRefresh);
  // Holds both whether the dialog is open and what is in it. Closing sets null and so discards the
  // entries; the next opening starts from the SKU or from the defaults.
  const [draft, setDraft] = useState<Draft | null>(null);
  const money = (amount: number) => formatMoney(amount, currency);
  // Without a SKU this opens an empty form. The Add button calls it through an arrow function,
  // since passing it directly would hand the click event in as the SKU.
  const openCatalogSkuEditor = (sku?: Sku) => setDraft(draftOf(sku));
  // Builds on the latest draft, not on that of the render, so several calls in a row add up. If
  // the dialog was closed in the meantime, now is null and stays null, so a late change cannot
  // open it again.
  const set = (part: Partial<Draft>) => setDraft((now) => now && { ...now, ...part });

  // Saves the draft handed over by the button, as an update if it has an opened SKU and as a new
  // row of this head office if not.
  async function saveCatalogSku({ opened, ...form }: Draft) {
    // The check below runs on the converted row, so a code or name made of spaces alone counts as
    // missing.
    const row = rowOf({ opened, ...form });
    if (!row.sku || !row.name) return notify("SKU code and item name are required", "err");
    // For an edit, shown is the opened SKU sent through the same draftOf and rowOf as the form.
    // Trimming, upper case and fallbacks thus hit both sides alike: a stored code "ab-1" is "AB-1"
    // in row and in shown, and does not look like an edit. Comparing with the raw SKU would lose
    // that. Unit, transfer price and production cost are named as one group because an amount has
    // meaning just for its unit: 500 per kg is not 500 per tub.
    const isSaved = await write(async () => {
      await done(
        opened
          ? saveForm(
              "franchise_catalog_items",
              { id: opened.id },
              {
                row,
                shown: rowOf(draftOf(opened)),
                opened,
                together: [["unit", "transfer_price", "production_cost"]],
              },
            )
          : addRow("franchise_catalog_items", { ...row, franchisor_id: hq.id }),
      );
      return opened ? "Updated HQ catalog SKU" : "Added SKU to HQ Central Catalog";
    }, "Failed to save SKU");
    // After a failed write the draft is kept and the dialog stays open, so nothing has to be typed
    // again.
    if (isSaved) setDraft(null);
  }

  // Inactive SKUs stay in the table and in the count of the heading, set apart by a class of their
  // own. A category that is not in the list gets the box icon. The dialog is mounted just while
  // there is a draft, so its fields can read the draft without checking for null.
  return (
    <section className="card grid gap-3 p-4">
      <div className="flex flex-wrap items-center gap-3">
        <h2 className="min-w-0 flex-1 basis-72 font-bold">
          {`📦 HQ Central Supply Catalog (${catalog.length})`}
        </h2>
        <button type="button" className="btn btn-primary" onClick={() => openCatalogSkuEditor()}>
          <PlusSign /> Add Catalog SKU
        </button>
      </div>
      {catalog.length === 0 ? (
        <EmptyState
          icon="📦"
          title="No catalog SKUs yet"
          hint="Add what your outlets buy from you: sauces, packaging, uniforms, equipment."
        />
      ) : (
        <WideTable
          label={`HQ Central Supply Catalog (${catalog.length})`}
          columns={["SKU", "Transfer price", "HQ cost", "HQ stock", ""]}
          sums={["Transfer price", "HQ cost", "HQ stock"]}
        >
          {catalog.map((sku) => (
            <tr key={sku.id} className={`border-line border-t ${sku.active ? "" : "kv-off"}`}>
              <td className="p-2">
                <strong className="block" translate="no">
                  {`${supplyCategoryOf(sku.category)?.icon ?? "📦"} ${sku.name}`}
                </strong>
                <span className="flex flex-wrap items-center gap-2 text-muted">
                  <span className="badge" translate="no">
                    {sku.sku}
                  </span>
                  <span translate="no">{sku.pack_size_label}</span>
                  {sku.is_mandatory_from_hq && (
                    <span className="chip tone-primary">Mandatory from HQ</span>
                  )}
                  {sku.has_bom && <span className="chip tone-success">BOM</span>}
                </span>
              </td>
              <td className="p-2 text-end">
                {money(sku.transfer_price)}
                <span className="block text-muted">{`/ ${sku.unit}`}</span>
              </td>
              <td className="p-2 text-end">{money(sku.production_cost)}</td>
              <td className="p-2 text-end">{`${sku.hq_stock_qty} ${sku.unit}`}</td>
              <td className="p-2 text-end">
                <button
                  type="button"
                  className="btn btn-sm"
                  aria-label={`Edit ${sku.name}`}
                  onClick={() => openCatalogSkuEditor(sku)}
                >
                  Edit
                </button>
              </td>
            </tr>
          ))}
        </WideTable>
      )}
      {draft && (
        <Modal
          open
          onClose={() => setDraft(null)}
          title={draft.opened ? "Edit Catalog SKU" : "Add Catalog SKU"}
          wide
          footer={
            <CancelOrConfirm
              onCancel={() => setDraft(null)}
              onConfirm={() => saveCatalogSku(draft)}
              disabled={isBusy}
            >
              {isBusy ? "Saving…" : "💾 Save SKU"}
            </CancelOrConfirm>
          }
        >
          <div className="grid gap-3 sm:grid-cols-2">
            <Field
              label="SKU Code *"
              value={draft.sku}
              onChange={(event) => set({ sku: event.target.value.toUpperCase() })}
            />
            <Field
              label="Item Name *"
              value={draft.name}
              onChange={(event) => set({ name: event.target.value })}
            />
            <SelectField
              label="Category"
              className="sm:col-span-2"
              value={draft.category}
              onChange={(event) => set({ category: event.target.value })}
              options={SUPPLY_CATALOG_CATEGORIES.map(({ id, icon, label }) => [
                id,
                `${icon} ${label}`,
              ])}
            />
            <Field
              label="Unit"
              value={draft.unit}
              onChange={(event) => set({ unit: event.target.value })}
            />
            <Field
              label="Pack Size"
              placeholder="Case of 24 × 500 g"
              value={draft.pack}
              onChange={(event) => set({ pack: event.target.value })}
            />
            <NumberField
              label={`Transfer Price (${currency})`}
              min={0}
              value={draft.price}
              onChange={(price) => set({ price })}
            />
            <NumberField
              label={`Production Cost (${currency})`}
              min={0}
              value={draft.cost}
              onChange={(cost) => set({ cost })}
            />
            <NumberField
              label="Tax %"
              min={0}
              max={100}
              value={draft.tax}
              onChange={(tax) => set({ tax })}
            />
            <NumberField
              label="Minimum Order Qty"
              min={0}
              value={draft.minimum}
              onChange={(minimum) => set({ minimum })}
            />
            <NumberField
              label="HQ Stock on Hand"
              min={0}
              value={draft.stock}
              onChange={(stock) => set({ stock })}
            />
            <label className="flex items-center gap-2 self-end py-2">
              <input
                type="checkbox"
                className="checkbox checkbox-primary"
                checked={draft.isMandatory}
                onChange={(event) => set({ isMandatory: event.target.checked })}
              />
              Outlets must buy this from HQ
            </label>
          </div>
        </Modal>
      )}
    </section>
  );
}
