/*
 * Lets the platform set what sellers pay per month and issue the invoices for a period. The panel
 * reads the sellers once and hands them to the fee table and the invoice list, while the default
 * fee and the billing run keep their own form state. Fees are typed in rupees but stored in
 * hundredths, so both fee forms multiply by 100 and round. After a successful write the query
 * cache is refreshed under the keys of what changed, and the readers of those keys redraw from
 * there.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { Field, NumberField } from "../../core/forms/Field";
import { NumberInput } from "../../core/forms/NumberInput";
import { formatMoney } from "../../core/money";
import { describeRpcError, runWithToast, showToast } from "../../core/toast";
import { type Column, RecordTable } from "../../core/ui/RecordTable";
import { submits } from "../../core/ui/submits";
import { WhenRead } from "../../core/ui/WhenRead";
import { useMarketSettings } from "../../markets";
import { PlatformInvoices } from "./PlatformInvoices";
import { type BillingSeller, useBillingSellers, useMarketForm } from "./queries";

/** The day on this device's calendar, which can be another one than in Greenwich. */
function formatLocalYmd(date: Date) {
  // getMonth counts from 0, so 1 is added, and both parts are padded: 5 March 2025 gives
  // 2025-03-05. The fixed width is also what lets bill compare two days as plain text.
  const [month, day] = [date.getMonth() + 1, date.getDate()].map((n) => String(n).padStart(2, "0"));
  return `${String(date.getFullYear()).padStart(4, "0")}-${month}-${day}`;
}

/** What sellers pay each month for selling here, and every charge of the platform. */
export function SellerBillingPanel() {
  const sellers = useBillingSellers();
  return (
    <div className="grid grid-cols-1 gap-4">
      <div className="grid gap-4 lg:grid-cols-2">
        <DefaultFee />
        <MonthlyBillingForm />
      </div>
      <SellerFees query={sellers} />
      <PlatformInvoices sellers={sellers.data ?? []} />
    </div>
  );
}

/**
 * The settings pass through WhenRead first because the form copies the stored fee into its state
 * at mount; mounted too early, it would start at 0 and stay there.
 */
const DefaultFee = () => (
  <WhenRead query={useMarketSettings()}>{(stored) => <DefaultFeeForm stored={stored} />}</WhenRead>
);

function DefaultFeeForm({ stored }: { stored: Row<"marketplace_settings"> | null }) {
  const cache = useQueryClient();
  // Taken on the first render alone, so a later refresh of the settings doesn't overwrite the
  // field. A stored 4990 shows as 49.9.
  const [typed, setTyped] = useState(String((stored?.monthly_seller_fee_cents ?? 0) / 100));
  const [isSaving, setIsSaving] = useState(false);
  // Blank or unreadable text is saved as 0. The rounding is needed because 19.99 * 100 comes out
  // slightly under 1999 in floating point.
  const saveRow = useMarketForm(stored, {
    monthly_seller_fee_cents: Math.round((Number(typed) || 0) * 100),
  });

  async function save() {
    setIsSaving(true);
    const { ok } = await runWithToast(saveRow, "Default monthly seller fee saved");
    setIsSaving(false);
    if (ok) cache.invalidateQueries({ queryKey: ["marketplace_settings"] });
  }

  return (
    <form className="card grid content-start gap-3" onSubmit={submits(save)}>
      <h3 className="kv-section-title">Default Monthly Seller Fee</h3>
      <p className="text-muted text-sm">
        Charged to every approved seller each billing period. A seller with their own fee override
        uses that instead; sellers with an effective fee of ₹0 are skipped.
      </p>
      <NumberField
        label="Default fee (₹ / month)"
        min={0}
        decimals={2}
        placeholder="0.00"
        value={typed}
        onChange={setTyped}
      />
      <button type="submit" className="btn btn-primary justify-self-start" disabled={isSaving}>
        Save Default
      </button>
    </form>
  );
}

/**
 * The server's answer is cast to this type without a check, so each field is optional and its
 * readers put 0 for what is absent.
 */
type BillingRun = {
  invoices_created?: number;
  sellers_skipped?: number;
  total_billed_cents?: number;
};

function MonthlyBillingForm() {
  const cache = useQueryClient();
  // The function form makes lastMonth run once, at mount. Both days share one state, so the
  // handler of either field must pass the other day along unchanged.
  const [[start, end], setPeriod] = useState(() => lastMonth(new Date()));
  // Undefined until a run has succeeded, and again while the next one is going, so old counts
  // don't stand beside a new run.
  const [run, setRun] = useState<BillingRun>();
  const [isRunning, setIsRunning] = useState(false);

  async function bill() {
    // A cleared date field gives an empty string, hence the first two tests. The days are
    // yyyy-mm-dd, so text order is date order: 2025-02-01 comes before 2025-02-28. A period of a
    // single day passes.
    if (!start || !end || end < start) {
      showToast("Pick a valid billing period first", "err");
      return;
    }
    setIsRunning(true);
    setRun(undefined);
    const { data, error } = await supabase.rpc("bill_seller_monthly_fees", {
      p_period_start: start,
      p_period_end: end,
    });
    setIsRunning(false);
    if (error) {
      showToast(`Billing run failed: ${describeRpcError(error)}`, "err");
      return;
    }
    const done = (data ?? {}) as BillingRun;
    setRun(done);
    showToast(`Billing run complete: ${done.invoices_created ?? 0} invoices created`);
    // New invoices change both the invoice list and the platform's income, so both are marked
    // stale. A failed run has returned before this point and leaves the cache alone.
    cache.invalidateQueries({ queryKey: ["platform_invoices"] });
    cache.invalidateQueries({ queryKey: ["platform_analytics"] });
  }

  return (
    <form className="card grid content-start gap-3" onSubmit={submits(bill)}>
      <h3 className="kv-section-title">Run Monthly Billing</h3>
      <p className="text-muted text-sm">
        Issues one invoice per approved seller for the period. Sellers already invoiced for the same
        period are skipped automatically.
      </p>
      <div className="grid gap-3 sm:grid-cols-2">
        <Field
          label="Period start"
          type="date"
          value={start}
          onChange={({ target }) => setPeriod([target.value, end])}
        />
        <Field
          label="Period end"
          type="date"
          value={end}
          onChange={({ target }) => setPeriod([start, target.value])}
        />
      </div>
      <button type="submit" className="btn btn-primary justify-self-start" disabled={isRunning}>
        {isRunning ? "Running…" : "Run Billing"}
      </button>
      {run && (
        <output className="text-sm">
          {`${run.invoices_created ?? 0} invoices created (${formatMoney((run.total_billed_cents ?? 0) / 100)}), ${run.sellers_skipped ?? 0} sellers skipped.`}
        </output>
      )}
    </form>
  );
}

/** The first and the last day of the calendar month before this one. */
function lastMonth(today: Date): [string, string] {
  // Date carries parts that are out of range over. On 15 January 2025 month is 0: month -1 with
  // day 1 becomes 1 December 2024, and day 0 of January is the day before its first, 31 December
  // 2024. This also finds the length of a month without a table, leap years included.
  const [year, month] = [today.getFullYear(), today.getMonth()];
  return [formatLocalYmd(new Date(year, month - 1, 1)), formatLocalYmd(new Date(year, month, 0))];
}

/**
 * Keeps typed fees apart from the stored ones until a row is saved. An id absent from edits means
 * untouched, while an empty string means that the field was cleared to go back to the default.
 */
function SellerFees({ query }: { query: ReturnType<typeof useBillingSellers> }) {
  const cache = useQueryClient();
  const [edits, setEdits] = useState<Record<string, string>>({});
  const [savingId, setSavingId] = useState<string>();

  async function save({ id, business_name }: BillingSeller) {
    const typed = (edits[id] ?? "").trim();
    // Null and 0 differ: null hands the seller back to the platform default, 0 is a fee of their
    // own. 49.99 is stored as 4999.
    const fee = typed === "" ? null : Math.round(Number(typed) * 100);
    // Text that isn't a number turns into NaN, which fails isFinite. Null skips the test because a
    // blank field is a valid choice.
    if (fee !== null && !(Number.isFinite(fee) && fee >= 0)) {
      showToast("Enter a valid fee, or leave blank to use the platform default", "err");
      return;
    }
    setSavingId(id);
    const change = { monthly_fee_cents: fee, updated_at: new Date().toISOString() };
    const { error } = await changeRow("grocery_sellers", id, change);
    setSavingId(undefined);
    if (error) {
      showToast(`Failed to save fee: ${describeRpcError(error)}`, "err");
      return;
    }
    showToast(
      fee === null
        ? `${business_name} now uses the platform default fee`
        : `Monthly fee set for ${business_name}`,
    );
    // Waits until the sellers are read again before the typed value is dropped; the other way
    // round, the field would flash back to the old fee.
    await cache.invalidateQueries({ queryKey: ["platform_billing_sellers"] });
    // Takes out this one id and keeps what is typed for other sellers. A failed save has returned
    // earlier, so its text stays in the field for another try.
    setEdits(({ [id]: _, ...others }) => others);
  }

  const columns: Column<BillingSeller>[] = [
    { label: "Seller", cell: ({ business_name }) => <b translate="no">{business_name}</b> },
    {
      label: "Status",
      cell: ({ status }) =>
        status.replace("_", " ").replace(/(^|\s)\S/g, (start) => start.toUpperCase()),
    },
    {
      label: "Monthly Fee (₹)",
      // What is typed wins over the stored fee. The ?? matters here: a cleared field is an empty
      // string and must not fall back to the stored value.
      cell: ({ id, business_name, monthly_fee_cents: fee }) => (
        <span className="flex flex-wrap items-center gap-2">
          <NumberInput
            className="input w-32"
            aria-label={`Monthly fee for ${business_name}`}
            placeholder="Default"
            min={0}
            decimals={2}
            value={edits[id] ?? (fee === null ? "" : String(fee / 100))}
            onChange={(value) => setEdits((now) => ({ ...now, [id]: value }))}
          />
          {fee === null && edits[id] === undefined && (
            <span className="text-muted">platform default</span>
          )}
        </span>
      ),
    },
    {
      label: "Action",
      cell: (seller) => (
        <button
          type="button"
          className="btn btn-sm"
          disabled={edits[seller.id] === undefined || savingId === seller.id}
          onClick={() => save(seller)}
        >
          {savingId === seller.id ? "Saving…" : "Save"}
        </button>
      ),
    },
  ];

  return (
    <section className="card grid grid-cols-1 gap-3">
      <header className="flex flex-wrap items-baseline justify-between gap-2">
        <h3 className="kv-section-title">Per-Seller Fee Overrides</h3>
        <span className="text-muted text-sm">Blank = platform default</span>
      </header>
      <RecordTable
        label="Per-Seller Fee Overrides"
        columns={columns}
        rows={query.data ?? []}
        query={query}
        empty="No sellers registered yet."
      />
    </section>
  );
}
