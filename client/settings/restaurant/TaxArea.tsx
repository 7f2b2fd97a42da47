/*
 * Edits the default tax rate and whether menu prices include tax, with a worked example that
 * follows the draft. The section hook keeps the draft and saves it through the unsaved-changes
 * bar. The tax categories below have their own form and writes, so they are not part of this
 * draft. Both cards take their status from the same policy key, but with different arguments.
 */
import { NumberField } from "../../core/forms/Field";
import { UnsavedChangesBar } from "../../core/forms/UnsavedChangesBar";
import { formatMoney } from "../../core/money";
import { withTax } from "../../core/taxes";
import { HqPolicyBanner } from "../../franchise";
import type { AreaProps } from "../areas/area";
import { cardStatusFor } from "../kit/hq-policy";
import { SettingCard } from "../kit/SettingCard";
import { SettingSwitch } from "../kit/SettingSwitch";
import { useSection } from "../kit/section";
import { TaxCategories } from "./TaxCategories";
import { isTaxRate } from "./tax-rate";

/**
 * The rate is kept as text so that an empty or half-typed number can stand in the box; it becomes
 * a number in toPatch and for the example.
 */
type Fields = { default_tax_rate: string; price_includes_tax: boolean };

/**
 * Checks the text itself, before it is turned into a number: Number("") is 0, which would make an
 * empty box look like a rate of zero.
 */
const validate = ({ default_tax_rate }: Fields) => ({
  default_tax_rate: isTaxRate(default_tax_rate) ? "" : "Enter a tax percentage between 0 and 100",
});

export function TaxArea({ restaurant, restaurants, onSaved }: AreaProps) {
  const status = cardStatusFor(restaurant, restaurants, "settings.tax", true);
  // A missing rate is shown as 5, while a stored 0 stays 0, because ?? replaces null and undefined
  // but not zero.
  const { draft, set, errors, bar } = useSection<Fields>({
    id: "tax",
    restaurant,
    stored: {
      default_tax_rate: String(restaurant.default_tax_rate ?? 5),
      price_includes_tax: restaurant.price_includes_tax,
    },
    validate,
    // Both columns are sent together, even if one of them changed. A rate of "5.50" with the
    // switch off is stored as 5.5 and summed up as "Tax 5.5% (added on top)".
    toPatch({ price_includes_tax, ...draft }) {
      const default_tax_rate = Number(draft.default_tax_rate);
      const mode = price_includes_tax ? "prices include tax" : "added on top";
      return {
        columns: { default_tax_rate, price_includes_tax },
        summary: `Tax ${default_tax_rate}% (${mode})`,
      };
    },
    saved: "Saved tax rules",
    onSaved,
  });
  // An empty or unreadable rate counts as 0 here, so the example shows 0% instead of NaN while
  // somebody is typing.
  const rate = Number(draft.default_tax_rate) || 0;
  // Formats with the saved currency and locale, which this page doesn't edit. For the example the
  // draft is laid over the restaurant, so the unsaved pricing mode counts; the rate goes in
  // separately as a number because the draft holds text. At 5%, a dish of 100.00 bills 100.00 with
  // tax included and 105.00 with tax on top.
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);

  return (
    <>
      <HqPolicyBanner policyKey="settings.tax" restaurant={restaurant} />
      <SettingCard
        id="tax"
        icon="receipt"
        tone="primary"
        title="Default tax rate & pricing mode"
        status={status}
        impact={{
          what: "Defines how GST / VAT / sales tax is calculated on POS bills, QR orders and financial reports.",
          whenOn:
            "Menu prices include tax — a 100.00 dish bills the guest 100.00 with tax extracted inside.",
          whenOff: "Tax is added at checkout — a 100.00 dish bills 100.00 + tax on top.",
          affects: ["POS Checkout", "Table QR Checkout", "Receipts", "Tax Reports"],
          preview: { label: "Open POS", to: "/pos" },
        }}
      >
        <NumberField
          min={0}
          max={100}
          label="Default tax rate (%)"
          className="max-w-60"
          value={draft.default_tax_rate}
          onChange={(text) => set("default_tax_rate", text)}
          error={errors.default_tax_rate}
        />
        <div className="flex items-center gap-3">
          <div className="min-w-0 flex-1">
            <p className="font-semibold">Menu prices include tax</p>
            <p className="text-muted text-sm">
              {draft.price_includes_tax
                ? "Tax is included in menu price"
                : "Tax is added at checkout"}
            </p>
          </div>
          <SettingSwitch
            label="Menu prices include tax"
            checked={draft.price_includes_tax}
            onChange={(includes) => set("price_includes_tax", includes)}
          />
        </div>
        <p className="rounded-xl bg-sunk p-3 text-sm">
          Worked example: A dish priced at {money(100)} charges the guest{" "}
          <strong>{money(withTax(100, rate, { ...restaurant, ...draft }).total)}</strong> at {rate}%
          tax.
        </p>
      </SettingCard>
      <UnsavedChangesBar {...bar} />
      {/* Categories that only the outlet has are left to it, so its head office changes them here. */}
      <TaxCategories
        restaurant={restaurant}
        status={cardStatusFor(restaurant, restaurants, "settings.tax")}
      />
    </>
  );
}
