/*
 * Creates a tenant or edits an existing one in a modal, depending on whether `tenant` is passed.
 * The inputs write to a draft of raw text, from which each render builds the trimmed `p_`
 * arguments. Submitting checks the name and any owner fields, then `save` runs the call to
 * `platform_save_tenant` with a success message and `onSaved`. The architecture choice, first
 * outlet and owner sections appear on creation only, so an edit shows just the name and notes.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { useFormDraft } from "../../core/forms/draft";
import { entryIds } from "../../core/forms/entry-ids";
import { Field } from "../../core/forms/Field";
import { useFunctionForm } from "../../core/forms/row-form";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { submits } from "../../core/ui/submits";
import { browserTimeZone } from "../../core/venue-time";
import { generateLoginPassword } from "../first-passwords";
import { CurrencyField } from "./CurrencyField";
import type { DirectoryTenant } from "./directory";
import { PasswordField } from "./PasswordField";
import { SaveButtons } from "./SaveButtons";
import { useSave } from "./save";
import { TimeZoneField } from "./TimeZoneField";

type Props = { tenant?: DirectoryTenant; onClose: () => void; onSaved: () => void };
/**
 * These values are what the function receives as `p_tenant_kind`. They differ from the directory's
 * own kinds, where a franchise is called `franchise`, so an existing tenant's kind has to be
 * translated for the draft.
 */
type Architecture = "restaurant" | "franchise_company";

const ARCHITECTURES: { value: Architecture; label: string }[] = [
  { value: "restaurant", label: "🍽️ Standalone / Multi-Outlet Restaurant" },
  { value: "franchise_company", label: "🏛️ Franchise Company (HQ + Franchisees)" },
];

export function TenantForm({ tenant, onClose, onSaved }: Props) {
  const isNew = !tenant;
  // `entryIds` is passed uncalled, so React runs it once on mount and the same `idOf` serves each
  // submit for as long as the dialog stays mounted. Calling it during render would produce a new
  // one each time.
  const [idOf] = useState(entryIds);
  // The draft holds all fields in both modes, including those an edit never shows. The
  // architecture selector is hidden on edit, so `kind` then stays as derived here: `franchise`
  // becomes `franchise_company`, and any other kind, such as `multi_outlet`, becomes `restaurant`.
  const { draft, set, text } = useFormDraft(() => ({
    name: tenant?.tenant_name ?? "",
    kind: (tenant?.tenant_kind === "franchise"
      ? "franchise_company"
      : "restaurant") as Architecture,
    notes: tenant?.notes ?? "",
    outletName: "",
    timezone: browserTimeZone(),
    currency: "INR",
    legalName: "",
    taxId: "",
    address: "",
    hasOwner: false,
    ownerName: "",
    ownerLogin: "",
    ownerPassword: generateLoginPassword(),
  }));
  const [isSaving, save] = useSave();
  const name = draft.name.trim();
  // Unticking the box hides the owner inputs but leaves their text in the draft, so this flag, not
  // the text, decides whether owner details are checked and sent.
  const withOwner = isNew && draft.hasOwner;

  // Blank text is trimmed first and then replaced through `||`, so spaces alone count as empty.
  // For the name " Harbour " with the other fields blank, the first outlet becomes "Harbour" and a
  // ticked owner is named "Harbour Owner"; a currency typed as " usd " goes out as "USD". The
  // owner password is deliberately absent from the trimming: it is sent exactly as shown in its
  // field.
  const form = {
    p_tenant_name: name,
    p_tenant_kind: draft.kind,
    p_first_outlet_name: isNew ? draft.outletName.trim() || name : null,
    p_timezone: draft.timezone.trim() || "Asia/Kolkata",
    p_currency: draft.currency.trim().toUpperCase() || "INR",
    p_address: draft.address.trim() || null,
    p_legal_name: draft.legalName.trim() || null,
    p_tax_id: draft.taxId.trim().toUpperCase() || null,
    p_notes: draft.notes.trim() || null,
    p_owner_name: withOwner ? draft.ownerName.trim() || `${name} Owner` : null,
    p_owner_email: withOwner ? draft.ownerLogin.trim() : null,
    p_owner_password: withOwner ? draft.ownerPassword : null,
  };
  // Takes the arguments of the current render. `send` later passes `changes` to its callback, and
  // those, not `form` directly, are spread into the request.
  const send = useFunctionForm(form);

  // Checks run in order and stop at the first failure, so one toast appears at a time and nothing
  // is sent. The login is trimmed before the test because a browser's `required` accepts spaces
  // alone. A password of 7 characters is refused and one of 8 passes.
  function submit() {
    if (!name) return showToast("Tenant name is required", "err");
    if (withOwner && !draft.ownerLogin.trim()) {
      const text = "Owner email or username is required when creating initial owner";
      return showToast(text, "err");
    }
    if (withOwner && draft.ownerPassword.length < 8) {
      return showToast("Initial owner password must be at least 8 characters", "err");
    }
    // The two ids are complementary: an edit sends the tenant's `client_id` with a null
    // `p_new_id`, and a creation sends a null `p_client_id` with an id from `idOf`. They are
    // spread after `changes`, so they win over any key of the same name.
    const target = { p_client_id: tenant?.client_id ?? null, p_new_id: isNew ? idOf(form) : null };
    save(
      () => send((changes) => supabase.rpc("platform_save_tenant", { ...changes, ...target })),
      `${isNew ? "Created" : "Updated"} tenant "${name}"`,
      onSaved,
    );
  }

  return (
    <Modal
      open
      wide
      onClose={onClose}
      title={isNew ? "＋ Create New Tenant" : `Edit Tenant · ${tenant.tenant_name}`}
    >
      <form className="grid gap-4" onSubmit={submits(submit)}>
        <Field
          label="Tenant / Organization Name *"
          id="pt-tenant-name"
          required
          autoFocus
          placeholder="e.g. Harbour Kitchens Group"
          {...text("name")}
        />
        {isNew && (
          <div className="grid gap-1.5">
            <span className="label">Tenant Architecture</span>
            <SegmentedButtons
              label="Tenant Architecture"
              options={ARCHITECTURES}
              value={draft.kind}
              onChange={(kind) => set({ kind })}
            />
          </div>
        )}
        <Field
          label="Internal Notes"
          id="pt-tenant-notes"
          placeholder="Optional account notes…"
          {...text("notes")}
        />
        {isNew && (
          <fieldset className="grid gap-3 rounded-2xl bg-sunk p-4 sm:grid-cols-2">
            <h3 className="font-bold sm:col-span-2">
              {draft.kind === "franchise_company"
                ? "🏛️ Initial Corporate HQ Outlet"
                : "🏪 First Outlet & Billing Profile"}
            </h3>
            <Field
              label="First Outlet Name"
              className="sm:col-span-2"
              id="pt-first-outlet"
              placeholder={draft.name || "Defaults to tenant name"}
              {...text("outletName")}
            />
            <TimeZoneField id="pt-tenant-tz" list="pt-tz-datalist" {...text("timezone")} />
            <CurrencyField id="pt-tenant-curr" {...text("currency")} />
            <Field
              label="Legal Entity Name (for Tax Invoices)"
              id="pt-tenant-legal"
              placeholder="e.g. Harbour Kitchens Private Limited"
              {...text("legalName")}
            />
            <Field
              label="GSTIN / VAT / Tax ID"
              className="[&_input]:font-mono [&_input]:uppercase [&_input]:placeholder:normal-case"
              id="pt-tenant-tax"
              placeholder="e.g. 27ABCDE1234F1Z5"
              {...text("taxId")}
            />
            <Field
              label="Address"
              className="sm:col-span-2"
              id="pt-tenant-addr"
              placeholder="Street, City, State, PIN"
              {...text("address")}
            />
          </fieldset>
        )}
        {isNew && (
          <fieldset className="grid gap-3 rounded-2xl bg-sunk p-4 sm:grid-cols-2">
            <label className="flex min-h-9 items-center gap-3 font-semibold sm:col-span-2">
              <input
                type="checkbox"
                className="checkbox checkbox-primary"
                checked={draft.hasOwner}
                onChange={(event) => set({ hasOwner: event.target.checked })}
              />
              Also create initial Owner / Admin user right now
            </label>
            {draft.hasOwner && (
              <>
                <Field
                  label="Owner Full Name"
                  className="sm:col-span-2"
                  id="pt-owner-name"
                  placeholder="Meera Nair"
                  {...text("ownerName")}
                />
                <Field
                  label="Email or Username *"
                  id="pt-owner-email"
                  required
                  autoCapitalize="none"
                  autoComplete="off"
                  spellCheck={false}
                  placeholder="meera@example.com"
                  {...text("ownerLogin")}
                />
                <PasswordField
                  id="pt-owner-pw"
                  label="Initial Password *"
                  required
                  minLength={8}
                  value={draft.ownerPassword}
                  onChange={(ownerPassword) => set({ ownerPassword })}
                  generate={generateLoginPassword}
                />
              </>
            )}
          </fieldset>
        )}
        <SaveButtons
          testId="pt-save-tenant-submit"
          isSaving={isSaving}
          isReady={Boolean(name)}
          label={isNew ? "Create Tenant & First Outlet" : "Save Tenant Changes"}
          onCancel={onClose}
        />
      </form>
    </Modal>
  );
}
