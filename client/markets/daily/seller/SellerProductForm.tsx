/*
 * Edits a product or adds a new one in a modal. The fields work on a draft, which is turned into a
 * database row on each render; when that gives no row, the draft isn't fit to save and submitting
 * only shows a message. A valid row is written together with the seller's id, and the parent hears
 * of it through onDone.
 */
import { useState } from "react";
import { Field, NumberField, SelectField } from "../../../core/forms/Field";
import { useRowForm } from "../../../core/forms/row-form";
import { showToast } from "../../../core/toast";
import { CancelOrConfirm } from "../../../core/ui/CancelOrConfirm";
import { Modal } from "../../../core/ui/Modal";
import { submits } from "../../../core/ui/submits";
import { capitalised, type Product } from "../goods";
import { draftOf, type ProductDraft, rowOf } from "./product-draft";

/** What a seller can choose for a product. */
const GROCERY_CATEGORIES = [
  "vegetables",
  "fruits",
  "dairy",
  "meat",
  "seafood",
  "spices",
  "grains",
  "bakery",
  "packaging",
  "beverages",
  "other",
] as const;

type Props = {
  open: boolean;
  /**
   * Used for cancelling and dismissing; a successful save doesn't call it.
   */
  onClose: () => void;
  sellerId: string;
  /** To edit; without one a new product is added. */
  product?: Product;
  /**
   * Called after a successful save. The form doesn't close itself then, so the parent has to do it
   * here.
   */
  onDone: () => void;
};

export function SellerProductForm({ open, onClose, sellerId, product, onDone }: Props) {
  // Passed as a function so the draft is built once, on mount. A different product given later
  // doesn't refill the fields; the parent has to mount a new form for it, for instance with
  // another key.
  const [draft, setDraft] = useState(() => draftOf(product));
  const [isSaving, setIsSaving] = useState(false);
  // Builds on the draft of this render, so fields that change together belong in one call. The
  // minimum quantity also uses it on blur: "" and "0" both become 0 as numbers, which is falsy,
  // and are reset to "1".
  const set = (change: Partial<ProductDraft>) => setDraft({ ...draft, ...change });

  // Computed on each render and not just on save, because the hook below needs the current values.
  // It is falsy while the draft can't make a valid row.
  const row = rowOf(draft, product);
  // A hook can't be skipped, so an empty object stands in when there is no row. The check at the
  // start of save keeps that object from being written.
  const saveRow = useRowForm("grocery_products", product, row ?? {}, [["unit", "price_cents"]]);

  // Submits the row from the latest render. A failure leaves the modal and the draft as they are,
  // so the seller can correct the input and try again.
  async function save() {
    // Also catches what the browser's required check lets through, and narrows row to a real value
    // before anything is sent.
    if (!row) return showToast("Please enter valid product name and price", "err");
    setIsSaving(true);
    // The seller's id is added at this point because the draft doesn't hold it.
    const { error } = await saveRow({ seller_id: sellerId });
    // Comes before the error check, so the confirm button is usable again after a failure.
    setIsSaving(false);
    if (error) return showToast(`Failed: ${error.message}`, "err");
    showToast(product ? "Product updated" : "Product added to catalog");
    onDone();
  }

  // The confirm button sits in the modal's footer, outside the form element, and reaches it
  // through the id "seller-product". Both places must keep the same id or the button no longer
  // submits.
  return (
    <Modal
      open={open}
      onClose={onClose}
      title={product ? "Edit Product" : "Add Product"}
      wide
      footer={
        <CancelOrConfirm onCancel={onClose} form="seller-product" disabled={isSaving}>
          {isSaving ? "Saving…" : product ? "Update Product" : "Add to Catalog"}
        </CancelOrConfirm>
      }
    >
      <form id="seller-product" className="grid gap-3 sm:grid-cols-2" onSubmit={submits(save)}>
        <Field
          label="Product Name *"
          placeholder="e.g. Vine tomatoes, grade A"
          required
          maxLength={200}
          value={draft.name}
          onChange={(event) => set({ name: event.target.value })}
        />
        <SelectField
          label="Category"
          value={draft.category}
          onChange={(event) => set({ category: event.target.value })}
          options={GROCERY_CATEGORIES.map((id) => [id, capitalised(id)])}
        />
        <Field
          label="Measurement Unit"
          placeholder="e.g. kg, crate, litre, bundle"
          required
          maxLength={40}
          value={draft.unit}
          onChange={(event) => set({ unit: event.target.value })}
        />
        <NumberField
          label="Price (₹) *"
          placeholder="0.00"
          currency="INR"
          min={0}
          required
          value={draft.price}
          onChange={(price) => set({ price })}
        />
        <NumberField
          label="Min Order Qty"
          min={1}
          decimals={0}
          value={draft.minOrder}
          onChange={(minOrder) => set({ minOrder })}
          onBlur={() => Number(draft.minOrder) || set({ minOrder: "1" })}
        />
        <NumberField
          label="Available Stock"
          placeholder="e.g. 500"
          hint="Leave it empty if there is always enough."
          min={0}
          value={draft.stock}
          onChange={(stock) => set({ stock })}
        />
        <Field
          className="sm:col-span-2"
          label="Image URL"
          inputMode="url"
          placeholder="https://…"
          maxLength={1000}
          value={draft.imageUrl}
          onChange={(event) => set({ imageUrl: event.target.value })}
        />
        <label className="label sm:col-span-2">
          Description & Origin
          <textarea
            className="input"
            rows={2}
            placeholder="Harvest origin, shelf life, specifications…"
            maxLength={2000}
            value={draft.description}
            onChange={(event) => set({ description: event.target.value })}
          />
        </label>
        <label className="flex items-center gap-2">
          <input
            type="checkbox"
            className="checkbox checkbox-primary"
            checked={draft.organic}
            onChange={(event) => set({ organic: event.target.checked })}
          />
          🌱 100% Certified Organic
        </label>
        <label className="flex items-center gap-2">
          <input
            type="checkbox"
            className="checkbox checkbox-primary"
            checked={draft.active}
            onChange={(event) => set({ active: event.target.checked })}
          />
          Available for Sale (Active)
        </label>
      </form>
    </Modal>
  );
}
