/*
 * Adds or edits one supplier, and can remove an existing one. The name and the detail texts are
 * kept in local state, tidied on each render and handed to the row form, whose save function runs
 * on submit. Saving and removing both report through a toast and call onDone only when they
 * succeed, so a failure leaves the form open with its input.
 */
import { useState } from "react";
import { changeRow } from "../../core/backend/write";
import { Field } from "../../core/forms/Field";
import { useRowForm } from "../../core/forms/row-form";
import { runWithToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";
import { useConfirm } from "../../core/ui/use-confirm";
import type { Supplier } from "./stock";

type Props = { initial?: Supplier; restaurantId: string; onDone: () => void };

/**
 * The phone has to stay first, because the folded form renders just FIELDS.slice(0, 1).
 */
const FIELDS = [
  { key: "phone", label: "Phone / WhatsApp", type: "tel", placeholder: "+91 …" },
  { key: "contact_name", label: "Contact person" },
  { key: "email", label: "Email", type: "email" },
  { key: "delivery_days", label: "Delivery days", placeholder: "Mon, Thu" },
  { key: "payment_terms", label: "Payment terms", placeholder: "Net 15" },
  { key: "notes", label: "Notes" },
] as const;
type Key = (typeof FIELDS)[number]["key"];

export function SupplierForm({ initial, restaurantId, onDone }: Props) {
  const { confirm, dialog } = useConfirm();
  const [isSaving, setIsSaving] = useState(false);
  const [name, setName] = useState(initial?.name ?? "");
  const [texts, setTexts] = useState<Partial<Record<Key, string | null>>>(initial ?? {});
  // Starts open if the supplier already has a detail besides the phone, so that stored values are
  // not hidden.
  const [isUnfolded, setIsUnfolded] = useState(
    FIELDS.some(({ key }) => key !== "phone" && initial?.[key]),
  );

  // Runs over all fields, folded or not. Text is trimmed and blank becomes null: " Net 15 " is
  // saved as "Net 15" and "  " as null.
  const details = Object.fromEntries(
    FIELDS.map(({ key }) => [key, texts[key]?.trim() || null]),
  ) as Record<Key, string | null>;
  const saveRow = useRowForm("suppliers", initial, { name: name.trim(), ...details });

  async function save() {
    if (!name.trim()) return;
    setIsSaving(true);
    const { ok } = await runWithToast(() => saveRow({ restaurant_id: restaurantId }), "Saved");
    setIsSaving(false);
    if (ok) onDone();
  }

  // Marks the row inactive instead of deleting it. The name comes from the stored supplier, so the
  // question shows that one even if the field above has been edited.
  async function remove({ id, name }: Supplier) {
    if (!(await confirm(`Remove ${name}?`, "Remove"))) return;
    const { ok } = await runWithToast(
      () => changeRow("suppliers", id, { active: false }),
      "Removed",
    );
    if (ok) onDone();
  }

  return (
    <form className="flex flex-col gap-4" onSubmit={submits(save)}>
      <Field
        label="Name"
        autoFocus
        value={name}
        onChange={(event) => setName(event.target.value)}
      />
      {(isUnfolded ? FIELDS : FIELDS.slice(0, 1)).map(({ key, label, ...input }) => (
        <label key={key} className="label">
          {label}
          <input
            className="input"
            {...input}
            value={texts[key] ?? ""}
            onChange={(event) => setTexts({ ...texts, [key]: event.target.value })}
          />
        </label>
      ))}
      {!isUnfolded && (
        <button
          type="button"
          className="btn btn-ghost self-start"
          onClick={() => setIsUnfolded(true)}
        >
          ＋ Contact, email, delivery days…
        </button>
      )}
      <button type="submit" className="btn btn-primary btn-op" disabled={!name.trim() || isSaving}>
        Save supplier
      </button>
      {initial && (
        <button type="button" className="btn btn-ghost text-danger" onClick={() => remove(initial)}>
          Remove supplier
        </button>
      )}
      {dialog}
    </form>
  );
}
