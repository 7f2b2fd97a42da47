/*
 * Shows the marketplace's fee rates and payout interval in a form and saves them to the settings
 * row. Two constant tables describe the fee fields, and the same column name links a field's
 * input, its typed text and the saved value. Stored values become text once, when the form mounts,
 * and are turned back into numbers on each render for saving. Amounts are typed in whole currency
 * units but stored in hundredths, while percentages go through unscaled. A successful save
 * invalidates the cached settings.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Database, Row } from "../../../backend/schema";
import { NumberField, SelectField } from "../../core/forms/Field";
import { runWithToast } from "../../core/toast";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { submits } from "../../core/ui/submits";
import { useMarketSettings } from "../../markets";
import { useMarketForm } from "./queries";

/**
 * The column is at once the database column, the key in the form's state and the React key, so it
 * must be unique across both tables. A field without "initial" starts at 0 when nothing is stored,
 * and one without "max" has no upper limit.
 */
const LISTING_FEES = [
  {
    column: "listing_fee_fixed_cents",
    label: "Fixed Price Listing Fee (₹)",
    hint: "Charged when listing item",
  },
  {
    column: "listing_fee_auction_cents",
    label: "Auction Listing Fee (₹)",
    hint: "Charged when starting auction",
  },
  {
    column: "final_value_fee_pct",
    label: "Final Value Fee (%)",
    initial: "5.0",
    max: 100,
    hint: "% on final sold price",
  },
  {
    column: "grocery_platform_fee_pct",
    label: "Wholesale Grocery Take-Rate (%)",
    initial: "5.0",
    max: 100,
    hint: "Platform cut on grocery orders",
  },
  {
    column: "ad_fee_pct",
    label: "Ad Placement Fee (%)",
    initial: "0",
    max: 100,
    hint: "Platform cut on ad slot purchases",
  },
  {
    column: "ad_fee_flat_cents",
    label: "Ad Placement Flat Fee (₹)",
    hint: "Added to every ad slot purchase",
  },
] as const;
const PROCESSING_FEES = [
  {
    column: "card_processing_fee_pct",
    label: "Credit/Debit Card Fee (%)",
    initial: "2.0",
    max: 20,
    hint: "Added or deducted on card checkout",
  },
  {
    column: "upi_processing_fee_pct",
    label: "UPI Processing Fee (%)",
    initial: "0.0",
    max: 20,
    hint: "0% standard for Indian UPI",
  },
] as const;
/**
 * State and saved values are built from this joined list, so a fee added to either table is loaded
 * and saved without further code.
 */
const FIELDS = [...LISTING_FEES, ...PROCESSING_FEES];
/**
 * A union of the literal entries, some of which lack "initial" or "max". That is why the code
 * below asks with "in" before it reads them.
 */
type FeeField = (typeof FIELDS)[number];

/**
 * Keyed by the column's own type, so an interval added to the schema fails to compile until it has
 * a label here.
 */
const CADENCES: Record<Row<"marketplace_settings">["payout_interval"], string> = {
  daily: "Daily Settlement",
  weekly: "Weekly (Every Monday)",
  biweekly: "Bi-weekly (1st & 15th)",
  monthly: "Monthly",
  manual: "Manual Execution Only",
};

type Settings = Database["public"]["Tables"]["marketplace_settings"]["Row"];
/**
 * The name's ending decides the unit. A new amount column must end in "_cents", or it would be
 * saved without the factor of 100 and shown with one decimal.
 */
const isMoney = (column: string) => column.endsWith("_cents");

/** What the platform charges in its markets, and how often it settles with sellers. */
export function FeeRatesForm({ onSwitchToProviders }: { onSwitchToProviders?: () => void }) {
  const { data: settings, isPending, error, refetch } = useMarketSettings();
  if (isPending) return <LoadingRows />;
  // An error takes over the screen only when there are no settings to show. If a later refetch
  // fails, the form stays, together with what has been typed.
  if (error && !settings) return <ErrorState error={error} onRetry={refetch} />;
  return (
    <div className="grid grid-cols-1 gap-4">
      {onSwitchToProviders && (
        <section className="card flex flex-wrap items-center justify-between gap-3">
          <div className="min-w-0 flex-1 basis-72">
            <h3 className="font-semibold">
              Payment gateway credentials (UPI, Stripe, Razorpay, escrow bank)
            </h3>
            <p className="text-muted text-sm">
              Merchant VPAs, API keys and connection checks are managed in one canonical screen:
              Payment Gateways.
            </p>
          </div>
          <button type="button" className="btn" onClick={onSwitchToProviders}>
            Open Payment Gateways →
          </button>
        </section>
      )}
      <FeeFields stored={settings ?? null} />
    </div>
  );
}

/** Filled once: what others save meanwhile doesn't change what somebody is typing. */
function FeeFields({ stored }: { stored: Settings | null }) {
  const cache = useQueryClient();
  // The texts are kept as typed, not as numbers, so that half-finished input such as "2." isn't
  // rewritten under the cursor.
  const [fees, setFees] = useState(() =>
    Object.fromEntries(FIELDS.map((field) => [field.column, textOf(field, stored)])),
  );
  const [cadence, setCadence] = useState(stored?.payout_interval ?? "weekly");
  const [isSaving, setIsSaving] = useState(false);

  // Blank or unreadable text counts as 0. Amounts are rounded after scaling because floating point
  // misses whole numbers: "19.99" times 100 gives 1998.9999999999998, which is saved as 1999. A
  // percentage such as "2.5" stays 2.5.
  const rates = FIELDS.map(({ column }) => {
    const typed = Number(fees[column]) || 0;
    return [column, isMoney(column) ? Math.round(typed * 100) : typed];
  });
  const saveRow = useMarketForm(stored, {
    ...Object.fromEntries(rates),
    payout_interval: cadence,
  });

  async function save() {
    setIsSaving(true);
    const { ok } = await runWithToast(saveRow, "Marketplace fee rates saved");
    setIsSaving(false);
    // Only a successful save makes the cached settings stale; after a failure the typed values
    // simply stay in the form.
    if (ok) cache.invalidateQueries({ queryKey: ["marketplace_settings"] });
  }

  // One renderer serves both tables. Amounts get two decimals and percentages one, and the updater
  // form of setFees keeps the other fields' latest texts.
  const field = (fee: FeeField) => (
    <NumberField
      key={fee.column}
      label={fee.label}
      hint={fee.hint}
      min={0}
      max={"max" in fee ? fee.max : undefined}
      decimals={isMoney(fee.column) ? 2 : 1}
      placeholder={"initial" in fee ? Number(fee.initial).toFixed(1) : "0.00"}
      value={fees[fee.column]}
      onChange={(value) => setFees((now) => ({ ...now, [fee.column]: value }))}
    />
  );
  return (
    <form className="grid gap-4" onSubmit={submits(save)}>
      <section className="card grid gap-4">
        <h3 className="kv-section-title">Listing & Commission Rates</h3>
        <div className="grid gap-4 sm:grid-cols-2 lg:grid-cols-3">{LISTING_FEES.map(field)}</div>
      </section>
      <section className="card grid gap-4">
        <h3 className="kv-section-title">Processing Rates & Payout Cadence</h3>
        <div className="grid gap-4 sm:grid-cols-2 lg:grid-cols-3">
          {PROCESSING_FEES.map(field)}
          <div className="grid content-start gap-1">
            <SelectField
              label="Automated Payout Cadence"
              value={cadence}
              onChange={({ target }) => setCadence(target.value)}
              options={CADENCES}
            />
            <p className="text-muted text-sm">
              Interval at which seller balances are bundled for disbursement
            </p>
          </div>
        </div>
      </section>
      <button type="submit" className="btn btn-primary justify-self-start" disabled={isSaving}>
        {isSaving ? "Saving Settings..." : "Save Fee Configuration"}
      </button>
    </form>
  );
}

/**
 * Turns a stored value into the text to edit, the reverse of the scaling done for saving: 1250 in
 * a "_cents" column becomes "12.5". The check is for null and undefined rather than falsiness, so
 * a fee deliberately stored as 0 shows "0" and not the initial text.
 */
function textOf(field: FeeField, stored: Settings | null) {
  const value = stored?.[field.column];
  if (value === null || value === undefined) return "initial" in field ? field.initial : "0";
  return String(isMoney(field.column) ? Number(value) / 100 : value);
}
