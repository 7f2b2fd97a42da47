/*
 * Lists the platform's invoices with three filters and lets staff mark an issued one as paid or
 * void it. The filter state feeds the query for the rows, while the open total in the header comes
 * from a second query that takes no filter. Settling a row changes its status on the backend and
 * then marks the related queries stale, so the table is updated by reading again and not by local
 * edits.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { changeRow } from "../../core/backend/write";
import { formatMoney } from "../../core/money";
import { runWithToast } from "../../core/toast";
import { type Column, RecordTable } from "../../core/ui/RecordTable";
import { browserTimeZone, formatVenueDateTime } from "../../core/venue-time";
import { PLATFORM_INVOICE_KIND_LABELS } from "../../markets";
import {
  type BillingSeller,
  type InvoiceFilter,
  type PlatformInvoice,
  useMoneyFigures,
  usePlatformInvoices,
} from "./queries";
import { sumsBeside } from "./sums";

/**
 * "unchecked" is not a status of an invoice but a key the status cell picks for a payment nobody
 * has confirmed yet. A status without an entry here, "void" among them, is shown as a neutral
 * "Void" chip.
 */
const STATUSES: Record<string, { label: string; tone: string }> = {
  issued: { label: "Issued", tone: "tone-warning" },
  recorded_paid: { label: "Paid", tone: "tone-success" },
  unchecked: { label: "To be confirmed", tone: "tone-info" },
};

/** Every charge of the platform. What was paid by other ways is ticked off here. */
export function PlatformInvoices({ sellers }: { sellers: readonly BillingSeller[] }) {
  const cache = useQueryClient();
  // "all" is the value of the first option in each select and stands for no restriction.
  const [filter, setFilter] = useState<InvoiceFilter>({
    kind: "all",
    status: "all",
    seller_id: "all",
  });
  const query = usePlatformInvoices(filter);
  const figures = useMoneyFigures("platform_invoices");
  // Until the figures have been read the sums are made from an empty list.
  const open = sumsBeside(figures.data?.open_invoices ?? []);
  const [busyId, setBusyId] = useState<string>();
  // Gives undefined when the id is null or the seller is not in the list passed in, and leaves the
  // fallback to the caller.
  const nameOf = (id: string | null) => sellers.find((seller) => seller.id === id)?.business_name;

  // The condition on "issued" travels with the write, so an invoice that someone else settled
  // after this table was read is not overwritten; the refusal text is there for that case.
  async function settle({ id, invoice_no }: PlatformInvoice, status: "recorded_paid" | "void") {
    setBusyId(id);
    await runWithToast(
      () =>
        changeRow(
          "platform_invoices",
          id,
          { status },
          { where: { status: "issued" }, refusal: `Invoice ${invoice_no} was settled meanwhile` },
        ),
      status === "void" ? `Invoice ${invoice_no} voided` : `Invoice ${invoice_no} recorded as paid`,
    );
    setBusyId(undefined);
    // Runs whether or not the change succeeded. After a refusal the row on screen is out of date,
    // and this is what brings in its real status.
    for (const key of [
      "platform_invoices",
      "platform_analytics",
      "platform_marketplace_transactions",
    ] as const) {
      cache.invalidateQueries({ queryKey: [key] });
    }
  }

  const columns: Column<PlatformInvoice>[] = [
    {
      label: "Invoice No",
      cell: ({ invoice_no }) => (
        <b translate="no" className="whitespace-nowrap font-mono text-xs">
          {invoice_no}
        </b>
      ),
    },
    { label: "Kind", cell: ({ kind }) => PLATFORM_INVOICE_KIND_LABELS[kind] ?? kind },
    {
      label: "Seller",
      // Prefers the name stored with the invoice, then the seller's present name, then a dash. A
      // `seller_name` that is not a string, such as a number, is passed over.
      cell: ({ metadata, seller_id }) => {
        const { seller_name: name } = metadata as { seller_name?: unknown };
        return (
          <span translate="no">{typeof name === "string" ? name : (nameOf(seller_id) ?? "—")}</span>
        );
      },
    },
    {
      label: "Period",
      // Needs both ends; a charge with only one date, or none, shows a dash.
      cell: ({ period_start, period_end }) =>
        period_start && period_end ? `${period_start} → ${period_end}` : "—",
    },
    {
      label: "Amount",
      isNumber: true,
      // Amounts are kept in hundredths, so 123450 is formatted as 1234.5. An invoice without a
      // currency is shown in INR.
      cell: ({ amount_cents, currency }) => formatMoney(amount_cents / 100, currency ?? "INR"),
    },
    {
      label: "Status",
      cell: ({ status, is_payment_checked }) => {
        // True for a payment that was reported but not verified: "recorded_paid" with
        // `is_payment_checked` false reads "To be confirmed", and with it true reads "Paid".
        const isSaid = status === "recorded_paid" && !is_payment_checked;
        const shown = STATUSES[isSaid ? "unchecked" : status];
        return (
          <span className={`chip ${shown?.tone ?? "tone-neutral"}`}>{shown?.label ?? "Void"}</span>
        );
      },
    },
    {
      label: "Issued",
      // Uses the time zone of the reader's browser, so near midnight two readers may see different
      // days.
      cell: ({ created_at }) => formatVenueDateTime(created_at, browserTimeZone(), "MMM d, yyyy"),
    },
    {
      label: "Actions",
      // Only an issued invoice can be settled, matching the condition in `settle`; for other rows
      // the cell is false and stays empty.
      cell: (invoice) =>
        invoice.status === "issued" && (
          <span className="flex flex-wrap gap-2">
            <button
              type="button"
              className="btn btn-sm btn-success"
              disabled={busyId === invoice.id}
              onClick={() => settle(invoice, "recorded_paid")}
            >
              Record paid
            </button>
            <button
              type="button"
              className="btn btn-sm"
              disabled={busyId === invoice.id}
              onClick={() => settle(invoice, "void")}
            >
              Void
            </button>
          </span>
        ),
    },
  ];
  // Each `key` is also a property of the filter, and `as const` keeps it a literal so that
  // `filter[key]` type-checks. Invoices shown as "To be confirmed" have no choice of their own,
  // since their status is "recorded_paid".
  const choices = [
    {
      key: "kind",
      name: "Filter invoices by kind",
      all: "All kinds",
      options: Object.entries(PLATFORM_INVOICE_KIND_LABELS),
    },
    {
      key: "status",
      name: "Filter invoices by status",
      all: "All statuses",
      options: [
        ["issued", "Issued"],
        ["recorded_paid", "Recorded paid"],
        ["void", "Void"],
      ],
    },
    {
      key: "seller_id",
      name: "Filter invoices by seller",
      all: "All sellers",
      options: sellers.map(({ id, business_name }) => [id, business_name]),
    },
  ] as const;

  return (
    <section className="card grid grid-cols-1 gap-3">
      <header className="flex flex-wrap items-start justify-between gap-2">
        <div className="min-w-0 flex-1 basis-72">
          <h3 className="kv-section-title">Platform Invoices</h3>
          <p className="text-muted text-sm">
            Every platform charge — ad placements, listing fees, auction final value fees, seller
            monthly fees and grocery commissions.
          </p>
        </div>
        <strong>{`Open issued invoices: ${open.value}${open.others}`}</strong>
      </header>
      <div className="grid gap-3 sm:grid-cols-2 lg:grid-cols-[1fr_1fr_1fr_auto]">
        {choices.map(({ key, name, all, options }) => (
          <select
            key={key}
            className="input"
            aria-label={name}
            value={filter[key]}
            onChange={({ target }) => setFilter((now) => ({ ...now, [key]: target.value }))}
          >
            <option value="all">{all}</option>
            {options.map(([id, label]) => (
              <option key={id} value={id}>
                {label}
              </option>
            ))}
          </select>
        ))}
        <button
          type="button"
          className="btn"
          onClick={() => {
            // The rows and the open total are separate queries, so both are read again to keep
            // them in step.
            query.refetch();
            figures.refetch();
          }}
        >
          Refresh
        </button>
      </div>
      <RecordTable
        label="Platform Invoices"
        columns={columns}
        rows={query.data ?? []}
        query={query}
        empty="No invoices match the selected filters."
      />
    </section>
  );
}
