/*
 * Shows a banner to an outlet that still lacks a legal name and opens a small form to fill it in.
 * The early returns decide whether the banner appears at all; the button then puts an empty draft
 * in state, the fields edit it, and save writes it to the restaurant's columns and receipt
 * settings together. After a successful write it announces the change, so that the session's copy
 * of the restaurant can catch up and the banner goes away.
 */
import { useState } from "react";
import { Link } from "react-router";
import { Field } from "../../core/forms/Field";
import { useRecordsChanged } from "../../core/records/changes";
import { useApp } from "../../core/session/app-context";
import { leadsOutlet } from "../../core/session/hq-policy";
import { saveRestaurantSettings } from "../../core/session/settings";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import { ownershipOf } from "../outlets/terms";

/** Asks the owner of a store that he runs himself who sells there: his head office's name and tax number are not his. */
export function SellerDetails() {
  const { restaurant, restaurants, can } = useApp();
  const changed = useRecordsChanged();
  // Holds the draft and the dialog's visibility in one value: null means closed, an object means
  // open.
  const [form, setForm] = useState<{ name: string; taxId: string } | null>(null);
  const [isSaving, setIsSaving] = useState(false);
  // These checks must stay below the hooks, because React needs the same hooks to run on every
  // render.
  if (!restaurant || restaurant.legal_name || !can("settings")) return null;
  if (ownershipOf(restaurant).id === "COCO" || leadsOutlet(restaurant, restaurants)) return null;
  // Taken out after the check above: TypeScript doesn't carry the narrowing of restaurant into the
  // function declaration below.
  const { id } = restaurant;

  async function save() {
    const name = form?.name.trim();
    if (!name) return notify("Enter the name under which your business is registered", "err");
    setIsSaving(true);
    // The name must not be blank, but the tax number may be. The field's uppercase class changes
    // just the look of the input, so the value is converted here: " 27abc " is saved as "27ABC".
    const { error } = await saveRestaurantSettings({
      restaurantId: id,
      columns: { legal_name: name },
      settings: { receipt: { tax_id: form?.taxId.trim().toUpperCase() } },
      section: "profile",
      summary: "Named who sells here",
    });
    // Released before the error check, so a failed save leaves the dialog open with its draft and
    // a working button.
    setIsSaving(false);
    if (error) return notify(error.message, "err");
    notify("Receipts name your business from now on");
    setForm(null);
    changed("restaurants");
  }

  return (
    <>
      <div
        role="status"
        className="tone-warning flex flex-wrap items-center gap-x-3 gap-y-1 px-4 py-2 print:hidden"
      >
        <p className="min-w-0 flex-1 basis-60">
          <strong>Who sells here?</strong> Your receipts have no legal name or tax number yet.
        </p>
        <button
          type="button"
          className="btn btn-sm btn-primary"
          onClick={() => setForm({ name: "", taxId: "" })}
        >
          Enter Yours
        </button>
      </div>
      {form && (
        <Modal
          open
          onClose={() => setForm(null)}
          title="Who sells here?"
          footer={
            <CancelOrConfirm onCancel={() => setForm(null)} onConfirm={save} disabled={isSaving}>
              {isSaving ? "Saving…" : "Save"}
            </CancelOrConfirm>
          }
        >
          <div className="grid gap-3">
            <p>
              Guests buy from your business, not from the brand. Receipts and tax invoices say so.
            </p>
            <Field
              label="Legal entity name"
              value={form.name}
              onChange={({ target }) => setForm({ ...form, name: target.value })}
            />
            <Field
              label="GSTIN / VAT / Tax ID"
              className="[&_input]:uppercase"
              hint="Leave it empty if you have none."
              value={form.taxId}
              onChange={({ target }) => setForm({ ...form, taxId: target.value })}
            />
            <p className="text-muted text-sm">
              Also see to whose account your guests pay:{" "}
              <Link
                className="underline"
                to="/settings/sales-payments/payments"
                onClick={() => setForm(null)}
              >
                Payment methods
              </Link>
            </p>
          </div>
        </Modal>
      )}
    </>
  );
}
