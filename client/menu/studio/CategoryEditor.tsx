/*
 * Edits the name and colour of one category, or creates one, in a modal form. The fields start
 * from the category and live in local state until save() writes the row and tells the parent its
 * id. Closing after a save is left to the parent, since save() does not call onClose.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import { useRowForm } from "../../core/forms/row-form";
import { newId } from "../../core/new-id";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import type { MenuCategory } from "../menu-data";

type Props = {
  restaurantId: string;
  /** Null for a new one. */
  category: MenuCategory | null;
  /**
   * Serves as the position of a new category: places count from 0, so with four present the fifth
   * gets 4.
   */
  categoryCount: number;
  onClose: () => void;
  onSaved: (id: string) => Promise<void>;
};

/**
 * The props fill the fields on the first draw only, so showing another category needs a fresh
 * mount, for instance through a key.
 */
export function CategoryEditor({ restaurantId, category, categoryCount, onClose, onSaved }: Props) {
  // Made once per mount, so that a second try after a failed save uses the same id.
  const [id] = useState(() => category?.id ?? newId());
  const [name, setName] = useState(category?.name ?? "");
  const [color, setColor] = useState(category?.color ?? "#6366f1");
  const [error, setError] = useState<string | null>(null);
  const [isSaving, setIsSaving] = useState(false);

  // The name is saved trimmed; the button below stays disabled while nothing but spaces is typed.
  const saveRow = useRowForm("menu_categories", category, { name: name.trim(), color });

  async function save() {
    setIsSaving(true);
    // A new one comes last.
    const { error } = await saveRow({ id, restaurant_id: restaurantId, sort_order: categoryCount });
    // Also clears the message of an earlier failed try.
    setError(error?.message ?? null);
    // Awaited before the button is released, so the form stays busy until the parent has finished.
    if (!error) await onSaved(id);
    setIsSaving(false);
  }

  return (
    <Modal open onClose={onClose} title={category ? "Edit category" : "New category"}>
      <form onSubmit={submits(save)} className="grid gap-4 pb-2">
        <Field
          label="Name"
          autoFocus={!category}
          value={name}
          onChange={(event) => setName(event.target.value)}
        />
        <label className="label">
          Colour
          <input
            type="color"
            className="input p-1"
            value={color}
            onChange={(event) => setColor(event.target.value)}
          />
        </label>
        {error && (
          <p role="alert" className="font-semibold text-danger">
            {error}
          </p>
        )}
        <button
          type="submit"
          className="btn btn-primary"
          disabled={!name.trim() || isSaving}
          aria-busy={isSaving}
        >
          Save
        </button>
      </form>
    </Modal>
  );
}
