/*
 * Adds a stock item or edits an existing one, depending on whether an initial item is given.
 * Inputs are held as text in one form state, from which the database row is derived on each
 * render. Saving hands that row to the row form helper, and removing only marks the item as
 * inactive. After either succeeds, onDone is called; a failure leaves the form open.
 */
import { useState } from "react";
import { changeRow } from "../../core/backend/write";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { useRowForm } from "../../core/forms/row-form";
import { useRestaurant } from "../../core/session/app-context";
import { runWithToast } from "../../core/toast";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { submits } from "../../core/ui/submits";
import { useConfirm } from "../../core/ui/use-confirm";
import { STOCK_UNITS, type StockItem, type Supplier } from "./stock";

type Props = { initial?: StockItem; suppliers: readonly Supplier[]; onDone: () => void };

/**
 * Shows 0 like a missing number, as an empty field, so "no level" and "no price" do not appear as
 * a typed 0.
 */
const textOf = (number: number | null | undefined) => (number ? String(number) : "");

export function StockItemForm({ initial, suppliers, onDone }: Props) {
  const { id: restaurantId } = useRestaurant();
  const { confirm, dialog } = useConfirm();
  const [isSaving, setIsSaving] = useState(false);
  // The extra fields start open if one of them already has a value, so existing settings are not
  // hidden. Nothing folds them again.
  const [isUnfolded, setIsUnfolded] = useState(
    Boolean(initial?.cost || initial?.par_qty || initial?.supplier_id),
  );
  // The quantity starts empty even when editing, as its field is offered only for a new item. The
  // order-up-to level tests for null rather than using textOf, because 0 is a value of its own
  // there and has to stay visible.
  const [form, setForm] = useState({
    name: initial?.name ?? "",
    unit: initial?.unit ?? "kg",
    qty: "",
    min: textOf(initial?.min_qty),
    par: initial?.par_qty == null ? "" : String(initial.par_qty),
    cost: textOf(initial?.cost),
    supplier: initial?.supplier_id ?? "",
  });
  const change = (changes: Partial<typeof form>) => setForm({ ...form, ...changes });
  const name = form.name.trim();
  // An item may have a unit that is not among the standard ones. It is then put in front of them,
  // so that the current choice is visible and kept on saving.
  const units = STOCK_UNITS.includes(form.unit)
    ? STOCK_UNITS
    : [initial?.unit ?? "", ...STOCK_UNITS];
  // A supplier missing from the list is shown as "None", but its id stays in the form and is saved
  // unchanged unless the user picks something else.
  const isKnownSupplier = suppliers.some(({ id }) => id === form.supplier);
  const labels = {
    qty: `Have now (${form.unit})`,
    min: "Reorder when below",
    cost: `Price per ${form.unit}`,
    par: "Order up to",
  };

  // Empty text means different things per column: the minimum and the cost become 0, whereas the
  // order-up-to level becomes null, the "auto" of its placeholder. An empty supplier has to become
  // null too, as it is no id.
  const row = {
    name,
    unit: form.unit,
    min_qty: Number(form.min),
    par_qty: form.par === "" ? null : Number(form.par),
    cost: Number(form.cost),
    supplier_id: form.supplier || null,
  };
  // All of them count in the unit.
  const saveRow = useRowForm("stock_items", initial, row, [["unit", "min_qty", "par_qty", "cost"]]);

  async function save() {
    // The trimmed name is tested, so a name of spaces is refused here as well as by the disabled
    // button.
    if (!name) return;
    setIsSaving(true);
    // Kept apart from the row, which holds just the editable settings; the opening quantity is not
    // among them. Left empty, it is 0.
    const first = { restaurant_id: restaurantId, qty: Number(form.qty) };
    const { ok } = await runWithToast(() => saveRow(first), initial ? "Saved" : `${name} added`);
    setIsSaving(false);
    if (ok) onDone();
  }

  // Asks first and stops if the user declines. The row is kept with active set to false, which is
  // why the question can promise that the history remains.
  async function remove({ id }: StockItem) {
    const question = `Remove ${initial?.name} from your stock list? Its history is kept.`;
    if (!(await confirm(question, "Remove"))) return;
    const { ok } = await runWithToast(
      () => changeRow("stock_items", id, { active: false }),
      "Removed",
    );
    if (ok) onDone();
  }

  return (
    <form className="flex flex-col gap-4" onSubmit={submits(save)}>
      <Field
        label="Name"
        autoFocus
        placeholder="e.g. Basmati rice"
        value={form.name}
        onChange={(event) => change({ name: event.target.value })}
      />
      <div className="label">
        Counted in
        <SegmentedButtons
          label="unit"
          options={units.map((unit) => ({ value: unit, label: unit }))}
          value={form.unit}
          onChange={(unit) => change({ unit })}
        />
      </div>
      <div className="grid grid-cols-2 gap-3">
        {!initial && (
          <NumberField
            min={0}
            label={labels.qty}
            placeholder="0"
            value={form.qty}
            onChange={(qty) => change({ qty })}
          />
        )}
        <NumberField
          min={0}
          label={labels.min}
          placeholder="optional"
          value={form.min}
          onChange={(min) => change({ min })}
        />
      </div>
      {isUnfolded ? (
        <div className="grid grid-cols-2 gap-3">
          <SelectField
            label="Supplier"
            className="col-span-2"
            value={isKnownSupplier ? form.supplier : ""}
            onChange={(event) => change({ supplier: event.target.value })}
            options={suppliers}
          >
            <option value="">None</option>
          </SelectField>
          <NumberField
            min={0}
            label={labels.cost}
            value={form.cost}
            onChange={(cost) => change({ cost })}
          />
          <NumberField
            min={0}
            label={labels.par}
            placeholder="auto: 2× reorder level"
            value={form.par}
            onChange={(par) => change({ par })}
          />
        </div>
      ) : (
        <button
          type="button"
          className="btn btn-ghost self-start"
          onClick={() => setIsUnfolded(true)}
        >
          ＋ Supplier, price, order-up-to…
        </button>
      )}
      <button type="submit" className="btn btn-primary btn-op" disabled={!name || isSaving}>
        {initial ? "Save" : "Add item"}
      </button>
      {initial && (
        <button type="button" className="btn btn-ghost text-danger" onClick={() => remove(initial)}>
          Remove from list
        </button>
      )}
      {dialog}
    </form>
  );
}
