/*
 * Collects the details of one bill for one outlet and hands them to the server, which writes the
 * statement. While the dialog is open, it also asks which days are billed already and shows which
 * ones this bill would take, given the chosen fee model and period. The form stays in state when
 * the dialog closes, because the billing tab keeps this component mounted and just switches its
 * open flag. The write helper and its busy flag come from that tab, so both lock together.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { entryIds } from "../../core/forms/entry-ids";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import type { HqInputs } from "../console/inputs";
import { done, type useWrite } from "../console/use-write";
import { contractDraft, outletLabel, ownershipOf } from "../outlets/terms";
import { describeBillingDays, FRANCHISE_FEE_MODELS } from "./fees";
import { useBillingDays } from "./queries";

/**
 * Takes the result of the tab's useWrite as props instead of calling the hook itself, which keeps
 * a single busy flag for both.
 */
type Props = Pick<HqInputs, "outlets" | "currency"> &
  ReturnType<typeof useWrite> & { open: boolean; onClose: () => void };

export function IssueStatementDialog(props: Props) {
  const { outlets, currency, open, onClose, isBusy, write } = props;
  const [form, setForm] = useState(() => ({
    outletId: "",
    model: "combined",
    start: "",
    end: "",
    // Until somebody types another one, the tax is what the outlet's terms say.
    tax: null as string | null,
    rebate: "0",
    description: "",
    amount: "0",
    notes: "",
  }));
  // Kept in state so that retries after a failure go through the same function.
  const [idOf, setIdOf] = useState(entryIds);
  // Merges into the form of the current render, so an event handler should call it once with all
  // its changes; a second call would drop the first.
  const set = (part: Partial<typeof form>) => setForm({ ...form, ...part });
  // Until a choice is made, the first outlet is the chosen one, as it also is when the chosen
  // outlet disappears from the list. Use outletId below rather than form.outletId, which may still
  // be empty while the dialog shows an outlet.
  const outlet = outlets.find(({ id }) => id === form.outletId) ?? outlets[0];
  const outletId = outlet?.id;
  // Passing undefined while the dialog is closed leaves the query without an outlet to ask for.
  // The typed period isn't part of the query; describeBillingDays applies it to the result when
  // rendering.
  const { data: days = [] } = useBillingDays(open ? outletId : undefined, form.model);

  async function issueFranchiseBill() {
    if (!outletId) return notify("Select an outlet to bill", "err");
    // The amount and description matter for the custom model alone. Other models send no items, so
    // leftovers from an earlier choice of custom do no harm.
    const amount = Number(form.amount) || 0;
    const description = form.description.trim() || "Franchise Training / Store Launch / Audit Fee";
    const isCustom = form.model === "custom";
    if (isCustom && amount <= 0) return notify("Enter the amount of this charge", "err");
    const isIssued = await write(async () => {
      // Fields left undefined drop out of the JSON request, so the server function falls back on
      // its own defaults for them. An untouched tax is left out even though the dialog shows the
      // rate from the outlet's terms, whereas an emptied field is sent as 0 and "12" as 12. The id
      // is asked for by outlet and form together, so changing either asks with a different key.
      await done(
        supabase.rpc("issue_franchise_statement", {
          p_outlet_id: outletId,
          p_billing_type: form.model,
          p_period_start: form.start || undefined,
          p_period_end: form.end || undefined,
          p_tax_rate: form.tax === null ? undefined : Number(form.tax) || 0,
          p_rebate: Number(form.rebate) || 0,
          p_custom_items: isCustom ? [{ description, qty: 1, unit_price: amount, amount }] : [],
          p_notes: form.notes.trim() || undefined,
          p_id: idOf([outletId, form]),
        }),
      );
      return "Franchise statement generated!";
    }, "Failed to generate statement");
    // On failure the dialog stays open, with the form and the id function unchanged for another
    // try.
    if (!isIssued) return;
    // React treats a function given to a setter as an updater, so this stores what entryIds
    // returns, not entryIds itself. The fresh function keeps a later bill with identical entries
    // apart from the one just issued.
    setIdOf(entryIds);
    onClose();
  }

  return (
    <Modal
      open={open}
      onClose={onClose}
      title="🧾 Generate Franchise Fee / Supply Invoice"
      wide
      footer={
        <CancelOrConfirm onCancel={onClose} onConfirm={issueFranchiseBill} disabled={isBusy}>
          {isBusy ? "Calculating…" : "🧾 Issue Statement"}
        </CancelOrConfirm>
      }
    >
      <div className="grid gap-3 sm:grid-cols-2">
        <SelectField
          label="Select Outlet *"
          className="sm:col-span-2"
          value={outletId ?? ""}
          onChange={(event) => set({ outletId: event.target.value })}
          options={outlets.map((outlet) => [
            outlet.id,
            `${outletLabel(outlet)} (${ownershipOf(outlet).short})`,
          ])}
        />
        <fieldset className="grid gap-2 sm:col-span-2 sm:grid-cols-2">
          <legend className="label mb-1">Fee Model</legend>
          {FRANCHISE_FEE_MODELS.map(({ id, icon, label, description }) => (
            <button
              key={id}
              type="button"
              aria-pressed={form.model === id}
              className={`card p-3 text-start ${form.model === id ? "tone-primary" : ""}`}
              onClick={() => set({ model: id })}
            >
              <strong className="block">{`${icon} ${label}`}</strong>
              <span className="text-muted text-sm">{description}</span>
            </button>
          ))}
        </fieldset>
        <Field
          label="Period Start"
          type="date"
          value={form.start}
          onChange={(event) => set({ start: event.target.value })}
        />
        <Field
          label="Period End"
          type="date"
          value={form.end}
          onChange={(event) => set({ end: event.target.value })}
        />
        {days.length > 0 && (
          <div className="grid gap-1 text-sm sm:col-span-2" role="status">
            {describeBillingDays(days, form.start, form.end).map(
              ({ fees, billed, taken }, _, all) => (
                <p key={fees.join()} className="flex flex-wrap gap-x-3">
                  {all.length > 1 && <strong>{fees.join(", ")}</strong>}
                  {billed.length > 0 && (
                    <span className="text-muted">{`Billed already: ${billed.join(", ")}`}</span>
                  )}
                  <span>
                    {taken.length > 0
                      ? `This bill takes: ${taken.join(", ")}`
                      : "No day is left for this bill"}
                  </span>
                </p>
              ),
            )}
          </div>
        )}
        <NumberField
          label="GST / Tax %"
          min={0}
          max={100}
          value={form.tax ?? (outlet ? contractDraft(outlet).fee_tax_percent : 18)}
          onChange={(tax) => set({ tax })}
        />
        <NumberField
          label={`Co-Op Rebate (${currency})`}
          min={0}
          value={form.rebate}
          onChange={(rebate) => set({ rebate })}
        />
        {form.model === "custom" && (
          <>
            <Field
              label="Charge"
              placeholder="Charge description (e.g. Store Opening Equipment Kit)"
              value={form.description}
              onChange={(event) => set({ description: event.target.value })}
            />
            <NumberField
              label={`Amount (${currency})`}
              min={0}
              value={form.amount}
              onChange={(amount) => set({ amount })}
            />
          </>
        )}
        <Field
          className="sm:col-span-2"
          label="Notes"
          placeholder="Statement notes (optional)"
          value={form.notes}
          onChange={(event) => set({ notes: event.target.value })}
        />
      </div>
    </Modal>
  );
}
