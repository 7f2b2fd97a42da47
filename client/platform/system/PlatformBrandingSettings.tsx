/*
 * Edits the name, support address and two switches of the platform. The stored settings pass
 * through `read` into a draft, the inputs change only that draft, and a trimmed copy of it is what
 * the submit saves. The form is mounted by `WhenRead` with the stored row, or with null where
 * there is none yet.
 */
import { useState } from "react";
import { deployment } from "../../core/backend/deployment";
import { useFormDraft } from "../../core/forms/draft";
import { Field } from "../../core/forms/Field";
import { submits } from "../../core/ui/submits";
import { WhenRead } from "../../core/ui/WhenRead";
import { type PlatformSettings, usePlatformForm, usePlatformSettings } from "./queries";

const DEFAULT_NAME = "Restaurant & Solvenne";
/**
 * The sales contact is taken over only if it contains an @, since anything else can't serve as a
 * mail address.
 */
const DEFAULT_EMAIL = deployment.salesContact.includes("@") ? deployment.salesContact : "";

/**
 * Texts use `||`, so a blank stored name gives way to the default. The switches use `??`, because
 * a stored false is a real choice: with `||`, a registration that was turned off would show as on
 * again and be saved that way. Without a row, registration is open and maintenance is off.
 */
const read = (row: PlatformSettings | null) => ({
  platform_name: row?.platform_name || DEFAULT_NAME,
  support_email: row?.support_email || DEFAULT_EMAIL,
  allow_public_seller_registration: row?.allow_public_seller_registration ?? true,
  maintenance_mode: row?.maintenance_mode ?? false,
});

/** Name and support address of the platform, and its two great switches. */
export const PlatformBrandingSettings = () => (
  <WhenRead query={usePlatformSettings()}>{(stored) => <BrandingForm stored={stored} />}</WhenRead>
);

function BrandingForm({ stored }: { stored: PlatformSettings | null }) {
  // Passed as a function, so the hook decides when the starting values are read from the stored
  // row.
  const { draft: form, set, text } = useFormDraft(() => read(stored));
  const [isSaving, setIsSaving] = useState(false);
  // The keys are the column names to be saved, and the spread carries the two switches along.
  // Trimming works on a copy, so " Bistro " is saved as "Bistro" while the input keeps what was
  // typed.
  const columns = {
    ...form,
    platform_name: form.platform_name.trim(),
    support_email: form.support_email.trim(),
  };
  // Called on every render with the columns of that render, so a submit saves the draft as it is
  // then on screen.
  const save = usePlatformForm(stored, columns, "Platform branding & security policies saved");

  async function submit() {
    // Disables the submit button while the save is under way, so a second click can't start
    // another.
    setIsSaving(true);
    await save();
    setIsSaving(false);
  }

  return (
    <form className="card grid max-w-3xl grid-cols-1 gap-4" onSubmit={submits(submit)}>
      <header>
        <h2 className="kv-section-title">🏷️ Global Branding & Access Controls</h2>
        <p className="mt-1 text-muted text-sm">
          White-label naming, customer support routing, and emergency maintenance controls.
        </p>
      </header>
      <Field
        label="Platform Brand Name"
        required
        placeholder={DEFAULT_NAME}
        {...text("platform_name")}
      />
      <Field
        label="Support Inquiries Email"
        type="email"
        required
        placeholder={DEFAULT_EMAIL || "support@example.com"}
        {...text("support_email")}
      />
      <label className="flex items-start gap-3 rounded-xl border border-line p-3">
        <input
          type="checkbox"
          className="checkbox checkbox-primary mt-0.5"
          checked={form.allow_public_seller_registration}
          onChange={(event) => set({ allow_public_seller_registration: event.target.checked })}
        />
        <span>
          <span className="font-semibold">Allow Public Wholesale Supplier Onboarding</span>
          <span className="block text-muted text-sm">
            When enabled, suppliers can register self-service before admin review.
          </span>
        </span>
      </label>
      <label className="tone-danger flex items-start gap-3 rounded-xl p-3">
        <input
          type="checkbox"
          className="checkbox checkbox-primary mt-0.5"
          checked={form.maintenance_mode}
          onChange={(event) => set({ maintenance_mode: event.target.checked })}
        />
        <span>
          <span className="font-semibold">Activate Emergency Maintenance Mode</span>
          <span className="block text-sm">
            Restricts non-admin access and displays a service maintenance advisory.
          </span>
        </span>
      </label>
      <button type="submit" className="btn btn-primary justify-self-start" disabled={isSaving}>
        {isSaving ? "Saving..." : "Save Branding & Policy"}
      </button>
    </form>
  );
}
