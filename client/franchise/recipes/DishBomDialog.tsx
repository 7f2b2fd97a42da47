/*
 * Edits a dish's bill of materials for HQ, or shows an outlet the published one with its own
 * sourcing. DishBomDialog picks between the two by mode; the HQ side turns the recipe into a draft
 * of strings, recomputes costs on every render and converts the draft to a typed form for saving.
 * Line editors hold no state: each edit travels up as a partial line and is merged into the draft.
 * A save checks the form, sends it, waits for the caller's onSaved and only then closes.
 */
import { useState } from "react";
import type { Database, Row } from "../../../backend/schema";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { useOpenedForm } from "../../core/forms/row-form";
import { formatMoney } from "../../core/money";
import { newId } from "../../core/new-id";
import type { Restaurant } from "../../core/session/app-context";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Icon } from "../../core/ui/Icon";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import { StatTile } from "../../core/ui/StatTile";
import type { BomRecipe } from "../console/data";
import { done } from "../console/use-write";
import { BOM_SOURCING_TYPES } from "../supplies";
import {
  type BomLine,
  lineCost,
  lineOf,
  marginAt,
  NEW_LINE,
  summarizeBom,
  tierPrice,
  withUnit,
} from "./bom";
import { OutletBom } from "./OutletBom";
import { saveBom, useOutletSources } from "./queries";

type CatalogItem = Database["public"]["Tables"]["franchise_catalog_items"]["Row"];
type Props = {
  open: boolean;
  onClose: () => void;
  mode: "hq" | "outlet";
  franchisorId: string;
  outlet?: Restaurant;
  outlets?: Restaurant[];
  currency: string;
  menuItem?: { id: string; name: string; price: number; item_number: string | null } | null;
  /**
   * When absent, HQ starts a new draft while an outlet sees the "not published" message.
   */
  existingBom?: BomRecipe | null;
  /**
   * Order matters for a new recipe: the first item fills its first starter line.
   */
  catalog: CatalogItem[];
  onSaved: () => Promise<unknown>;
};

/**
 * Typed by the component_type column, so a new type in the schema must be given a label here
 * before the code compiles.
 */
const TYPES: Record<Row<"franchise_bom_components">["component_type"], string> = {
  raw_ingredient: "Raw Food",
  sub_recipe: "Base / IQF",
  packaging: "Packaging",
  consumable: "Oil / Consumable",
};

/** What a dish is made of, what it costs, and where each part must be bought. */
export function DishBomDialog(props: Props) {
  const { open, onClose, mode, menuItem, existingBom } = props;
  // The linked dish's name wins over the recipe's own title; an empty name falls through to the
  // next choice.
  const name = menuItem?.name || existingBom?.name;
  const title =
    mode === "hq"
      ? `🧪 Menu Dish BOM & Sourcing Rules — ${name || "New Dish BOM"}`
      : `🍔 Dish BOM & Local Supplier Sourcing — ${name || ""}`;
  // Returning null unmounts the editor, so closing throws the draft away and the next opening
  // builds it again from the props.
  if (!open) return null;
  // A change of recipe or dish changes the key, which remounts the child with a fresh draft
  // instead of showing one dish's edits under another. It also means that a recipe id arriving
  // while a new draft is open replaces that draft.
  const key = `${existingBom?.id} ${menuItem?.id}`;
  return mode === "hq" ? (
    <BomEditor key={key} {...props} title={title} />
  ) : (
    <Modal open onClose={onClose} title={title} wide sheet>
      {existingBom ? (
        <OutletBom key={key} {...props} bom={existingBom} />
      ) : (
        <p className="py-8 text-center text-muted">
          Brand HQ has not published a component-level BOM for this dish yet.
        </p>
      )}
    </Modal>
  );
}

/**
 * Quantities and money stay strings while being typed, so a half-finished "0." or an empty box is
 * not forced into a number. They are converted where the form for saving is built.
 */
type Draft = {
  code: string;
  name: string;
  outputQty: string;
  outputUnit: string;
  labor: string;
  prep: string;
  packaging: string;
  lines: BomLine[];
};

/**
 * Builds the starting draft, either from the saved recipe or from a three-line template for a new
 * one.
 */
function draftOf({ existingBom: bom, menuItem, catalog }: Props): Draft {
  if (bom) {
    // A saved yield of 0 opens as 1, whereas a labor cost of 0 is kept. The components are copied
    // before sorting because sort works in place and the array belongs to the caller's props.
    return {
      code: bom.code,
      name: bom.name,
      outputQty: String(bom.output_qty || 1),
      outputUnit: bom.output_unit || "portion",
      labor: String(bom.labor_overhead_cost ?? 0),
      prep: bom.prep_instructions ?? "",
      packaging: bom.packaging_notes ?? "",
      lines: [...bom.components].sort((a, b) => a.sort_order - b.sort_order).map(lineOf),
    };
  }
  // Keeps only letters and digits, so item number "a-12/b" gives the code BOM-DISH-A12B. With no
  // number, or one made up of punctuation alone, a random number from 100 to 998 is used instead.
  const number = menuItem?.item_number?.replace(/[^a-z0-9]/gi, "").toUpperCase();
  const [first] = catalog;
  // The template shows the sourcing rules side by side. The first line is linked to the first
  // catalog item and takes its unit and transfer price, with "kg" and 200 standing in when these
  // are empty or zero; the other two begin unlinked with sample amounts to be overwritten.
  return {
    code: `BOM-DISH-${number || 100 + Math.floor(Math.random() * 899)}`,
    name: menuItem ? `Menu Dish BOM: ${menuItem.name}` : "",
    outputQty: "1",
    outputUnit: "portion",
    labor: "20",
    prep: "",
    packaging: "",
    lines: [
      {
        ...NEW_LINE,
        component_type: "sub_recipe",
        source_type: "hq",
        catalog_item_id: first?.id ?? "",
        sku: first?.sku ?? "",
        component_name: first?.name ?? "",
        qty_required: "0.2",
        unit: first?.unit || "kg",
        unit_cost: String(first?.transfer_price || 200),
        quality_spec: "Mandatory Brand HQ core base",
      },
      {
        ...NEW_LINE,
        source_type: "approved_supplier",
        qty_required: "0.18",
        unit_cost: "250",
        wastage_percent: "3",
        quality_spec: "Delivered chilled at 0–4°C, certified supplier",
      },
      {
        ...NEW_LINE,
        qty_required: "0.05",
        unit_cost: "80",
        wastage_percent: "5",
        quality_spec: "Sanitized fresh local produce",
      },
    ],
  };
}

function BomEditor(props: Props & { title: string }) {
  const { title, onClose, franchisorId, currency, menuItem, existingBom, catalog, onSaved } = props;
  // The function form runs draftOf once per mount. Calling it on every render would be wasted
  // work, and later changes of props do not overwrite what the user has typed.
  const [draft, setDraft] = useState(() => draftOf(props));
  // A second try after a lost answer means the same recipe.
  const [id] = useState(() => existingBom?.id ?? newId());
  const [isSaving, setIsSaving] = useState(false);
  // Outlet supplier choices only feed the notes under local lines, so the editor is usable with an
  // empty list while they load.
  const sources = useOutletSources(franchisorId, undefined, existingBom?.id).data ?? [];
  const money = (amount: number) => formatMoney(amount, currency);
  // Worked out from the draft's strings on every render, so the tiles, the saved totals and the
  // success message all use the same figures.
  const costs = summarizeBom(draft.lines, draft.outputQty, draft.labor);
  // Without a linked dish the price is 0, and the margin tile then shows a hint in place of a
  // percentage.
  const price = Number(menuItem?.price ?? 0);
  const hubPrice = tierPrice(price, 1.15);
  // Spreads the draft of the current render, so a second call in the same handler would undo the
  // first. One event should make one call.
  const set = (part: Partial<Draft>) => setDraft({ ...draft, ...part });
  // Finds the line by position because a line just added may have no id yet. The changed line is a
  // new object, which matters since added lines start out as the shared NEW_LINE constant and must
  // not alter it.
  const setLine = (index: number, part: Partial<BomLine>) =>
    set({ lines: draft.lines.map((line, at) => (at === index ? { ...line, ...part } : line)) });
  // Looks up the short outlet label for the vendor notes; an outlet without a franchise code, or
  // one not in the list, reads "Outlet".
  const outletNames = new Map(
    (props.outlets ?? []).map(({ id, franchise_code }) => [id, franchise_code || "Outlet"]),
  );

  // Optional texts are saved as null when blank, so spaces alone never count as a value.
  const text = (value: string) => value.trim() || null;
  // Lines without a component name are left out of the save, which lets unused template lines stay
  // on screen without blocking it.
  const named = draft.lines.filter(({ component_name }) => component_name.trim());
  // The form as it would be saved now, rebuilt on each render. The yield cannot be zero or
  // negative: "0" and an empty box become 1, and "-2" becomes 0.001. Both costs are rounded to two
  // decimals, with Number turning toFixed's string back into a number.
  const form = {
    recipe: {
      id,
      menu_item_id: menuItem?.id ?? existingBom?.menu_item_id ?? null,
      dish_name_match: menuItem?.name ?? existingBom?.dish_name_match ?? null,
      bom_type: "outlet_menu_dish",
      code: draft.code,
      name: draft.name,
      output_qty: Math.max(0.001, Number(draft.outputQty) || 1),
      output_unit: text(draft.outputUnit) ?? "portion",
      labor_overhead_cost: Number(draft.labor) || 0,
      prep_instructions: text(draft.prep),
      packaging_notes: text(draft.packaging),
      total_component_cost: Number(costs.compTotal.toFixed(2)),
      unit_production_cost: Number(costs.unitDishCost.toFixed(2)),
    },
    lines: named.map((line) => {
      // Supplier fields are kept for this source type only. Switching a line to another source
      // leaves the typed supplier in the draft, so switching back restores it, but saving writes
      // null.
      const isVendor = line.source_type === "approved_supplier";
      // The spread comes first so that the converted fields below replace the draft's strings. A
      // catalog link survives only on an "hq" line: one linked to an item and then switched to
      // "outlet_local" is saved with catalog_item_id null. Numbers that cannot be read become 0.
      return {
        ...line,
        catalog_item_id: line.source_type === "hq" ? line.catalog_item_id || null : null,
        sku: text(line.sku),
        qty_required: Number(line.qty_required) || 0,
        unit_cost: Number(line.unit_cost) || 0,
        wastage_percent: Number(line.wastage_percent) || 0,
        approved_supplier_name: isVendor ? line.approved_supplier_name.trim() : null,
        approved_supplier_contact: isVendor ? text(line.approved_supplier_contact) : null,
        approved_supplier_sku: isVendor ? text(line.approved_supplier_sku) : null,
        quality_spec: text(line.quality_spec),
        notes: text(line.notes),
      };
    }),
  };
  // Receives the current form together with the recipe and components as they came in, or nothing
  // for a new recipe. On sending, its callback gets the row to save, and whatever else it hands
  // over is passed on to saveBom as the earlier state.
  const send = useOpenedForm(
    form,
    existingBom && { recipe: existingBom, lines: existingBom.components },
  );

  // Validates, saves, reports and closes, in that order; any failure on the way leaves the dialog
  // open with the draft intact.
  async function save() {
    // Finds the first named line that must come from a specific supplier but does not say which.
    // Unnamed lines are not looked at, since they are not saved.
    const nameless = named.find(
      (line) => line.source_type === "approved_supplier" && !line.approved_supplier_name.trim(),
    );
    // Only the first problem is reported: missing code or title, then no named line, then a
    // missing supplier. A line "Paneer" set to a designated supplier without a name stops the save
    // and is quoted in the message.
    const problem =
      !draft.code.trim() || !draft.name.trim()
        ? "BOM Code and Dish Recipe Name are required"
        : named.length === 0
          ? "Add at least one ingredient or packaging line"
          : nameless
            ? `Enter the Specific Designated Supplier name for "${nameless.component_name}"`
            : null;
    if (problem) return notify(problem, "err");
    setIsSaving(true);
    try {
      await done(
        send(({ row, ...before }) => saveBom(franchisorId, row.recipe, row.lines, before)),
      );
      notify(
        `Saved Menu Dish BOM (${money(costs.unitDishCost)} / ${draft.outputUnit || "portion"})`,
      );
      // Awaited so that the caller's follow-up work is finished before the dialog goes away; if it
      // rejects, onClose is not reached.
      await onSaved();
      onClose();
    } catch (failure) {
      notify((failure as Error).message || "Could not save Menu Dish BOM", "err");
    } finally {
      // Runs after success and failure alike, so the save button cannot stay disabled after an
      // error.
      setIsSaving(false);
    }
  }

  return (
    <Modal
      open
      onClose={onClose}
      title={title}
      wide
      sheet
      footer={
        <CancelOrConfirm onCancel={onClose} onConfirm={save} disabled={isSaving}>
          {isSaving ? "Saving Dish BOM…" : "💾 Save Menu Dish BOM & Sourcing Rules"}
        </CancelOrConfirm>
      }
    >
      <div className="grid gap-4">
        <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
          <StatTile
            label={`Total Dish Cost / ${draft.outputUnit || "portion"}`}
            value={money(costs.unitDishCost)}
            hint={`Ingredients ${money(costs.compTotal)} + Labor ${money(Number(draft.labor) || 0)}`}
          />
          <StatTile
            label="🏢 HQ + 🚚 Designated"
            value={`${money(costs.hqCost)} · ${money(costs.supCost)}`}
            hint="HQ Catalog vs Specific Vendor"
          />
          <StatTile
            label="🏪 Outlet Local Share"
            value={money(costs.localCost)}
            hint="HQ benchmark local cost"
          />
          <StatTile
            label="Gross Margin Check"
            value={
              price > 0
                ? `Std (${money(price)}): ${marginAt(price, costs.unitDishCost)}%`
                : "Link to a Menu Item to see tier margins"
            }
            hint={
              price > 0 &&
              `Hub +15% (${money(hubPrice)}): ${marginAt(hubPrice, costs.unitDishCost)}%`
            }
          />
        </div>
        <div className="grid gap-3 sm:grid-cols-2 lg:grid-cols-4">
          <Field
            label="BOM Code *"
            value={draft.code}
            onChange={(event) => set({ code: event.target.value.toUpperCase() })}
          />
          <Field
            label="Dish BOM Title *"
            value={draft.name}
            onChange={(event) => set({ name: event.target.value })}
          />
          <NumberField
            label="Yield Qty"
            min={0}
            value={draft.outputQty}
            onChange={(outputQty) => set({ outputQty })}
          />
          <NumberField
            label={`Labor (${currency})`}
            min={0}
            value={draft.labor}
            onChange={(labor) => set({ labor })}
          />
        </div>
        <div className="flex flex-wrap items-center gap-3">
          <div className="min-w-0 flex-1 basis-72">
            <h3 className="font-bold">
              📋 Ingredients &amp; Packaging Components — Define Sourcing Rule per Line
            </h3>
            <p className="text-muted text-sm">
              Choose 🏢 Brand HQ (commissary SKU), 🚚 Specific Supplier (named vendor) or 🏪 Outlet
              Choice (the outlet defines its local supplier).
            </p>
          </div>
          <button
            type="button"
            className="btn"
            onClick={() => set({ lines: [...draft.lines, NEW_LINE] })}
          >
            <PlusSign /> Add Component Line
          </button>
        </div>
        <ol className="grid gap-3">
          {draft.lines.map((line, index) => (
            <BomLineEditor
              key={line.id ?? index}
              line={line}
              number={index + 1}
              catalog={catalog}
              money={money}
              onChange={(part) => setLine(index, part)}
              onRemove={
                draft.lines.length > 1
                  ? () => set({ lines: draft.lines.filter((_, at) => at !== index) })
                  : undefined
              }
              vendors={sources
                .filter(({ bom_component_id }) => bom_component_id === line.id)
                .map(
                  (source) =>
                    `${outletNames.get(source.outlet_id) ?? "Outlet"} → ${source.local_supplier_name} (${money(source.local_unit_cost)}/${line.unit})`,
                )}
            />
          ))}
        </ol>
        <label className="label">
          Kitchen Prep &amp; Cooking SOP Summary
          <textarea
            className="input"
            rows={2}
            placeholder="Step-by-step cooking temperatures & portion scoops…"
            value={draft.prep}
            onChange={(event) => set({ prep: event.target.value })}
          />
        </label>
        <label className="label">
          Branded Packaging &amp; Tamper-Seal Spec
          <textarea
            className="input"
            rows={2}
            placeholder="Container size, dip tubs, cutlery sachet & QR tamper label placement…"
            value={draft.packaging}
            onChange={(event) => set({ packaging: event.target.value })}
          />
        </label>
      </div>
    </Modal>
  );
}

type LineProps = {
  line: BomLine;
  number: number;
  catalog: CatalogItem[];
  money: (amount: number) => string;
  /**
   * Takes just the changed fields; the parent merges them into the line at this position.
   */
  onChange: (part: Partial<BomLine>) => void;
  /**
   * Left out when this is the only line, which hides the remove button and keeps one line on
   * screen.
   */
  onRemove?: () => void;
  /** Who supplies this to the outlets that chose somebody. */
  vendors: string[];
};

/**
 * Partial on purpose: a catalog category not listed here is treated as "raw_ingredient" when an
 * item is linked.
 */
const TYPE_OF_CATEGORY: Partial<Record<Row<"franchise_catalog_items">["category"], string>> = {
  packaging: "packaging",
  semi_finished: "sub_recipe",
};

function BomLineEditor(props: LineProps) {
  const { line, number, catalog, money, onChange, onRemove, vendors } = props;
  // A plain function that returns a field, not a component. Made into a component inside this
  // render it would be a new type each time, and React would remount the input and drop the focus
  // at every keystroke.
  const text = (key: keyof BomLine, label: string, placeholder = "") => (
    <Field
      label={label}
      placeholder={placeholder}
      value={line[key] ?? ""}
      onChange={(event) => onChange({ [key]: event.target.value })}
    />
  );
  // Undefined for an unlinked line. The unit field hands it to withUnit, so a change of unit can
  // take the catalog item into account.
  const linked = catalog.find(({ id }) => id === line.catalog_item_id);
  // Runs when a catalog item is chosen on an "hq" line and copies the item's details into the
  // line.
  function link(id: string) {
    const item = catalog.find((one) => one.id === id);
    // The "custom item" option has the value "", which matches no item. The link and SKU are
    // cleared, while name, unit and cost stay as a starting point for the custom entry.
    if (!item) return onChange({ catalog_item_id: "", sku: "" });
    // Everything goes up in a single call, because separate calls would each merge into the same
    // old draft and only the last would survive. priced_in records the unit the cost refers to, so
    // it is set together with the cost: an item at 240 per kg gives unit "kg", unit_cost "240" and
    // priced_in "kg". Typing a cost by hand likewise sets priced_in to the line's unit.
    onChange({
      catalog_item_id: id,
      sku: item.sku,
      component_name: item.name,
      unit: item.unit,
      unit_cost: String(item.transfer_price ?? 0),
      priced_in: item.unit,
      component_type: TYPE_OF_CATEGORY[item.category] ?? "raw_ingredient",
    });
  }
  // The source type decides what follows the common fields: the catalog select and supply note for
  // "hq", supplier details for "approved_supplier", and a quality standard with the outlets'
  // chosen vendors for "outlet_local". The quality text is one shared field, so it carries over
  // when the type changes between the last two.
  return (
    <li className="card grid gap-3 p-3">
      <div className="flex flex-wrap items-center gap-2">
        <strong>#{number}</strong>
        {BOM_SOURCING_TYPES.map(({ id, short, tone }) => (
          <button
            key={id}
            type="button"
            className={`btn btn-sm ${line.source_type === id ? tone : "btn-ghost"}`}
            aria-pressed={line.source_type === id}
            onClick={() => onChange({ source_type: id })}
          >
            {short}
          </button>
        ))}
        <strong className="ms-auto">{money(lineCost(line))}</strong>
        {onRemove && (
          <button
            type="button"
            className="btn btn-sm btn-ghost"
            aria-label="Remove component"
            title="Remove component"
            onClick={onRemove}
          >
            <Icon name="close" size={18} />
          </button>
        )}
      </div>
      {line.source_type === "hq" && (
        <SelectField
          label="Link HQ Catalog SKU"
          value={line.catalog_item_id}
          onChange={(event) => link(event.target.value)}
          options={catalog.map((item) => [
            item.id,
            `${item.sku} · ${item.name} (${money(item.transfer_price)}/${item.unit})`,
          ])}
        >
          <option value="">— Custom HQ Commissary Item —</option>
        </SelectField>
      )}
      <div className="grid gap-3 sm:grid-cols-2 lg:grid-cols-5">
        <div className="sm:col-span-2 lg:col-span-1">
          {text(
            "component_name",
            "Component / Ingredient Name *",
            "e.g. Boneless Chicken Thigh or Fresh Coriander",
          )}
        </div>
        <SelectField
          label="Type"
          value={line.component_type}
          onChange={(event) => onChange({ component_type: event.target.value })}
          options={TYPES}
        />
        <NumberField
          label="Qty"
          min={0}
          value={line.qty_required}
          onChange={(qty_required) => onChange({ qty_required })}
        />
        <Field
          label="Unit"
          value={line.unit}
          onChange={(event) => onChange(withUnit(line, event.target.value, linked))}
        />
        <NumberField
          label={line.source_type === "outlet_local" ? "Est. Cost" : "Unit Cost"}
          min={0}
          value={line.unit_cost}
          onChange={(unit_cost) => onChange({ unit_cost, priced_in: line.unit })}
        />
      </div>
      {line.source_type === "hq" && (
        <p className="text-muted text-sm">
          🏢 <b>HQ Mandatory Supply:</b> Outlets order this item directly via Brand HQ Supply
          Requisitions.
        </p>
      )}
      {line.source_type === "approved_supplier" && (
        <div className="grid gap-3 sm:grid-cols-3">
          {text("approved_supplier_name", "🚚 Specific Designated Supplier Name *")}
          {text("approved_supplier_contact", "Supplier Order Desk / Phone / Email")}
          {text("quality_spec", "Approved Vendor SKU & Quality Spec")}
        </div>
      )}
      {line.source_type === "outlet_local" && (
        <>
          {text(
            "quality_spec",
            "🏪 Outlet Local Quality & Sanitation Standard (Outlets pick their own local vendor)",
            "e.g. Grade-A fresh red onions; sanitize herbs in 50ppm chlorine bath",
          )}
          {vendors.length > 0 && (
            <p className="text-sm">
              <b>Outlet Local Vendors Configured:</b>{" "}
              <span translate="no">{vendors.join(" · ")}</span>
            </p>
          )}
        </>
      )}
    </li>
  );
}
