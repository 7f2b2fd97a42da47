/*
 * Dialog for adding an outlet to a tenant or editing an existing one; the presence of `outlet`
 * decides which. The draft holds the raw text of the inputs, and each render derives from it
 * `form`, the cleaned arguments of the database function. On submit two checks run, then `send`
 * supplies the changes for the call and `save` reports the outcome and leads to `onSaved`.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { useFormDraft } from "../../core/forms/draft";
import { entryIds } from "../../core/forms/entry-ids";
import { Field } from "../../core/forms/Field";
import { useFunctionForm } from "../../core/forms/row-form";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { browserTimeZone } from "../../core/venue-time";
import { CurrencyField } from "./CurrencyField";
import type { DirectoryOutlet, DirectoryTenant } from "./directory";
import { SaveButtons } from "./SaveButtons";
import { useSave } from "./save";
import { TimeZoneField } from "./TimeZoneField";

type Props = {
  tenants: readonly DirectoryTenant[];
  /**
   * Preselects the tenant. If it is missing or matches none, the first tenant in the list is
   * taken.
   */
  initialTenantId?: string;
  /**
   * The headquarters a new outlet is to hang under. Giving it makes the type start as
   * "franchisee", whatever the tenant's kind.
   */
  initialParentId?: string;
  outlet?: DirectoryOutlet;
  onClose: () => void;
  onSaved: () => void;
};

export function OutletForm(props: Props) {
  const { tenants, initialTenantId, initialParentId, outlet, onClose, onSaved } = props;
  // `useState` calls `entryIds` once and keeps the function it returns, so the ids for new outlets
  // come from one source for as long as the form is mounted.
  const [idOf] = useState(entryIds);
  // Collected across all tenants and not just the selected one, which is why each option shows the
  // tenant's name beside the office's.
  const offices = tenants.flatMap(({ client_id, tenant_name, outlets }) =>
    outlets
      .filter(({ account_type }) => account_type === "franchise_company")
      .map(({ id, name }) => ({ id, name, client_id, tenant_name })),
  );
  // Starting values come from the outlet being edited, then from the surroundings, then from fixed
  // defaults. For example, a new outlet in a franchise tenant whose first outlet uses "Asia/Dubai"
  // and "AED" starts as a franchisee with that zone and currency, under the tenant's first
  // headquarters if no parent was given.
  const { draft, text } = useFormDraft(() => {
    // With an empty tenant list this is undefined, `tenantId` becomes an empty string and `submit`
    // refuses to go on.
    const tenant = tenants.find(({ client_id }) => client_id === initialTenantId) ?? tenants[0];
    const first = tenant?.outlets[0];
    const isInChain = Boolean(initialParentId) || tenant?.tenant_kind === "franchise";
    return {
      tenantId: tenant?.client_id ?? "",
      name: outlet?.name ?? "",
      type: outlet ? outlet.account_type || "restaurant" : isInChain ? "franchisee" : "restaurant",
      parentId:
        outlet?.parent_franchise_id ??
        initialParentId ??
        offices.find(({ client_id }) => client_id === tenant?.client_id)?.id ??
        "",
      timezone: outlet?.timezone ?? first?.timezone ?? browserTimeZone(),
      currency: outlet?.currency ?? first?.currency ?? "INR",
      address: outlet?.address ?? "",
      legalName: outlet?.legal_name ?? "",
      territory: outlet?.territory_name ?? "",
      code: outlet?.franchise_code ?? "",
      taxId: outlet?.tax_id ?? "",
    };
  });
  const [isSaving, save] = useSave();
  const name = draft.name.trim();

  // Text is trimmed, and a blank optional field becomes null instead of an empty string. Currency
  // and tax id are uppercased: " aed " is sent as "AED". The parent is sent for a franchisee
  // alone, so switching the type to "restaurant" sends null although the draft still remembers the
  // choice.
  const form = {
    p_client_id: draft.tenantId,
    p_name: name,
    p_account_type: draft.type,
    p_parent_franchise_id: (draft.type === "franchisee" && draft.parentId) || null,
    p_timezone: draft.timezone.trim() || "Asia/Kolkata",
    p_currency: draft.currency.trim().toUpperCase() || "INR",
    p_address: draft.address.trim() || null,
    p_legal_name: draft.legalName.trim() || null,
    p_territory_name: draft.territory.trim() || null,
    p_franchise_code: draft.code.trim() || null,
    p_tax_id: draft.taxId.trim().toUpperCase() || null,
  };
  // An existing outlet without a parent may start with a suggested one in the draft, so the first
  // `form` can differ from what is stored. The stored parent is therefore handed over separately.
  const send = useFunctionForm(
    form,
    outlet && { p_parent_franchise_id: outlet.parent_franchise_id },
  );

  function submit() {
    // Checks the trimmed name, so a name of spaces is refused here even though it satisfies the
    // input's `required`.
    if (!name) return showToast("Outlet name is required", "err");
    if (!draft.tenantId) return showToast("Please select a Tenant", "err");
    // Exactly one of the two carries an id: an edit names the existing outlet, an addition brings
    // the new outlet's id. They are spread after the changes, so they are part of the call
    // whatever was changed.
    const target = { p_restaurant_id: outlet?.id ?? null, p_new_id: outlet ? null : idOf(form) };
    save(
      () => send((changes) => supabase.rpc("platform_save_outlet", { ...changes, ...target })),
      `${outlet ? "Updated" : "Added"} outlet "${name}"`,
      onSaved,
    );
  }

  return (
    <Modal
      open
      wide
      onClose={onClose}
      title={outlet ? `Edit Outlet · ${outlet.name}` : "＋ Add Outlet to Tenant"}
    >
      <form className="grid gap-4 sm:grid-cols-2" onSubmit={submits(submit)}>
        <label className="label sm:col-span-2" htmlFor="pt-outlet-tenant">
          Tenant *
          <select id="pt-outlet-tenant" className="input" required {...text("tenantId")}>
            {tenants.map(({ client_id, tenant_name }) => (
              <option key={client_id} value={client_id} translate="no">
                {tenant_name}
              </option>
            ))}
          </select>
        </label>
        <Field
          label="Outlet / Venue Name *"
          id="pt-outlet-name"
          required
          autoFocus
          placeholder="e.g. Harbour Kitchen — Old Town"
          {...text("name")}
        />
        <label className="label" htmlFor="pt-outlet-type">
          Outlet Type
          <select id="pt-outlet-type" className="input" {...text("type")}>
            <option value="restaurant">🍽️ Restaurant / Branch</option>
            <option value="franchise_company">🏛️ Franchise Company (HQ)</option>
            <option value="franchisee">🏪 Franchisee Outlet</option>
          </select>
        </label>
        {draft.type === "franchisee" && (
          <fieldset className="grid gap-4 rounded-2xl bg-sunk p-4 sm:col-span-2 sm:grid-cols-2">
            <label className="label sm:col-span-2" htmlFor="pt-outlet-hq">
              Parent Franchise HQ
              <select id="pt-outlet-hq" className="input" {...text("parentId")}>
                <option value="">— None / Unlinked —</option>
                {offices.map((office) => (
                  <option key={office.id} value={office.id} translate="no">
                    {`${office.name} (${office.tenant_name})`}
                  </option>
                ))}
              </select>
            </label>
            <Field
              label="Territory / Region"
              id="pt-outlet-territory"
              placeholder="e.g. West Coast"
              {...text("territory")}
            />
            <Field
              label="Franchise Code"
              className="[&_input]:font-mono [&_input]:uppercase [&_input]:placeholder:normal-case"
              id="pt-outlet-code"
              placeholder="Auto-generated if blank"
              {...text("code")}
            />
          </fieldset>
        )}
        <TimeZoneField id="pt-outlet-tz" list="pt-outlet-tz-list" {...text("timezone")} />
        <CurrencyField id="pt-outlet-curr" {...text("currency")} />
        <Field
          label="Legal Name (Billing)"
          id="pt-outlet-legal"
          placeholder="Registered business entity"
          {...text("legalName")}
        />
        <Field
          label="GSTIN / VAT / Tax ID"
          className="[&_input]:font-mono [&_input]:uppercase [&_input]:placeholder:normal-case"
          id="pt-outlet-tax"
          placeholder="Optional Tax ID"
          {...text("taxId")}
        />
        <Field
          label="Address"
          className="sm:col-span-2"
          id="pt-outlet-addr"
          placeholder="Street, City, State, PIN"
          {...text("address")}
        />
        <SaveButtons
          testId="pt-save-outlet-submit"
          isSaving={isSaving}
          isReady={Boolean(name)}
          label={outlet ? "Save Outlet Changes" : "Create Outlet"}
          onCancel={onClose}
        />
      </form>
    </Modal>
  );
}
