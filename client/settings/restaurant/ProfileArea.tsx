/*
 * Edits the restaurant's name, legal name, currency and number format. The section hook holds the
 * draft, runs the validation and drives the unsaved-changes bar; on saving, the draft is tidied
 * and cut down to the columns that were changed. The sample amount is formatted from the draft, so
 * a new currency or locale can be judged before it is saved.
 */
import { Field, SelectField } from "../../core/forms/Field";
import { UnsavedChangesBar } from "../../core/forms/UnsavedChangesBar";
import { formatMoney } from "../../core/money";
import type { AreaProps } from "../areas/area";
import { SettingCard } from "../kit/SettingCard";
import { useSection } from "../kit/section";
import { currencyChoices, isValidLocale } from "./currencies";

/**
 * Plain strings throughout, because they are bound to inputs: a missing legal name is "" here and
 * becomes null again on the way out.
 */
type Fields = { name: string; legal_name: string; currency: string; locale: string };

/**
 * An empty text means no error. A name of nothing but spaces is refused, since trimming would
 * leave it empty. The legal name is optional, and the currency comes from a list, so neither is
 * checked.
 */
const validate = ({ name, locale }: Fields) => ({
  name: name.trim() ? "" : "Restaurant name cannot be empty",
  locale: isValidLocale(locale) ? "" : "Enter a valid locale (e.g. en-IN, en-GB)",
});

export function ProfileArea({ restaurant, onSaved }: AreaProps) {
  // INR and en-IN fill in for a missing currency or locale on screen. Because the patch holds
  // dirty fields alone, showing such a default doesn't write it to the restaurant.
  const { draft, set, errors, bar } = useSection<Fields>({
    id: "profile",
    restaurant,
    stored: {
      name: restaurant.name,
      legal_name: restaurant.legal_name ?? "",
      currency: restaurant.currency || "INR",
      locale: restaurant.locale || "en-IN",
    },
    validate,
    toPatch(draft, dirtyKeys) {
      // Tidies all fields first, so that the summary has the trimmed name even when the name isn't
      // among the changes.
      const columns = {
        ...draft,
        name: draft.name.trim(),
        legal_name: draft.legal_name.trim() || null,
        locale: draft.locale.trim(),
      };
      // With the locale alone changed to " en-GB ", the columns are { locale: "en-GB" }. Leaving
      // out the untouched fields keeps this save from writing back older values for them.
      return {
        columns: Object.fromEntries(dirtyKeys.map((key) => [key, columns[key]])),
        summary: `Updated restaurant profile (${columns.name})`,
      };
    },
    saved: "Saved restaurant profile",
    onSaved,
  });

  return (
    <>
      <SettingCard
        id="profile"
        icon="home"
        tone="primary"
        title="Restaurant profile, currency & locale"
        impact={{
          what: "Sets your public venue name, legal invoice entity, currency symbol and number formatting across the app.",
          affects: ["POS & Bills", "Guest QR Menu", "Receipts & Tax Invoices", "Reports"],
          preview: { label: "Preview on POS", to: "/pos" },
        }}
      >
        <div className="grid gap-4 sm:grid-cols-2">
          <Field
            label="Restaurant name *"
            value={draft.name}
            onChange={(event) => set("name", event.target.value)}
            error={errors.name}
          />
          <Field
            label="Legal entity name"
            placeholder="Printed on tax invoices & receipts"
            value={draft.legal_name}
            onChange={(event) => set("legal_name", event.target.value)}
          />
          <SelectField
            label="Currency"
            value={draft.currency}
            onChange={(event) => set("currency", event.target.value)}
            options={currencyChoices(draft.currency)}
            hint={
              restaurant.parent_franchise_id &&
              "Once this outlet has sold, only the platform can change it."
            }
          />
          <Field
            label="Number format locale"
            placeholder="en-IN, en-GB, en-US…"
            value={draft.locale}
            onChange={(event) => set("locale", event.target.value)}
            error={errors.locale}
          />
        </div>
        <p>
          Sample money display:{" "}
          <strong>{formatMoney(1249.5, draft.currency, draft.locale || "en-IN")}</strong>
        </p>
      </SettingCard>
      <UnsavedChangesBar {...bar} />
    </>
  );
}
