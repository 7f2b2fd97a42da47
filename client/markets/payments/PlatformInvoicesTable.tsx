/*
 * Lists the invoices billed to the signed-in person and starts the payment of those still due.
 * `pay` takes one of two routes: a UPI request, which opens the payment dialog, or a plain record
 * on the server for invoices that UPI can't settle. Either way the cached invoice list is
 * invalidated once the payment is through, so the rows follow the server and not a local guess.
 * `isByUpi` ties the parts together, as it picks the route, the button's wording and whether the
 * bank account is shown below the table.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { formatMoney } from "../../core/money";
import { entryOf } from "../../core/plain-object";
import { describeRpcError, showToast } from "../../core/toast";
import { type Column, RecordTable } from "../../core/ui/RecordTable";
import { formatVenueDateTime } from "../../core/venue-time";
import { PARTICIPANT_INVOICE_KIND_LABELS } from "./invoice-kinds";
import { ManualUpiPaymentDialog } from "./ManualUpiPaymentDialog";
import { EscrowAccount } from "./PaymentMethodPicker";
import { type MyInvoice, recordInvoicePaid, useMyInvoices } from "./queries";
import {
  createManualUpiPaymentRequest,
  type ManualUpiPaymentRequest,
  usePublicManualUpiConfig,
} from "./upi-payment";

/**
 * Keyed by the schema's status type, so a status added there won't compile until it has a label.
 * One that reaches an older page at run time is shown by its raw name.
 */
const INVOICE_STATUS_LABELS: Record<Row<"platform_invoices">["status"], string> = {
  issued: "Payment due",
  recorded_paid: "Paid (recorded)",
  void: "Void",
};

const INVOICE_STATUS_TONES: Record<Row<"platform_invoices">["status"], string> = {
  issued: "tone-warning",
  recorded_paid: "tone-success",
  void: "tone-neutral opacity-70",
};

/** What the platform has billed to who is signed in, and how to pay it. */
export function PlatformInvoicesTable({ title }: { title: string }) {
  const cache = useQueryClient();
  const query = useMyInvoices();
  const { data: payee } = usePublicManualUpiConfig();
  // ID of the invoice whose payment is being started. Only the button in that row is disabled and
  // reads "Working…".
  const [workingId, setWorkingId] = useState<string>();
  // Setting a request opens the dialog and null shuts it; there is no separate open flag.
  const [request, setRequest] = useState<ManualUpiPaymentRequest | null>(null);
  const invoices = query.data ?? [];
  // False while the config is still loading, so for that moment a rupee invoice is treated like
  // one that UPI can't pay.
  const isByUpi = ({ currency }: MyInvoice) =>
    currency === "INR" && Boolean(payee?.vpa && payee.enabled);

  async function pay(invoice: MyInvoice) {
    setWorkingId(invoice.id);
    // An invoice of zero takes the other branch even in rupees. The second handler of `then`
    // catches a failed request, so nothing is thrown and the line that frees the button is still
    // reached.
    if (isByUpi(invoice) && invoice.amount_cents > 0) {
      await createManualUpiPaymentRequest("seller_invoice", { invoice_id: invoice.id }).then(
        setRequest,
        (error) => showToast(`Could not open UPI QR: ${describeRpcError(error)}`, "err"),
      );
    } else {
      // Supabase hands back an error in the answer instead of throwing it, so it has to be looked
      // at here.
      const { data, error } = await recordInvoicePaid(invoice.id);
      if (error) showToast(`Could not record payment: ${describeRpcError(error)}`, "err");
      else {
        // The number in the server's answer comes first, and the one in the row stands in when the
        // answer has none.
        const number = data?.invoice_no ?? invoice.invoice_no;
        showToast(`Invoice ${number} marked as paid (record-only, no real charge).`);
        // Refetches the list, so that the row loses its button once the server reports it as paid.
        cache.invalidateQueries({ queryKey: ["my_invoices"] });
      }
    }
    setWorkingId(undefined);
  }

  const columns: Column<MyInvoice>[] = [
    {
      label: "Invoice #",
      cell: ({ invoice_no }) => (
        <span translate="no" className="whitespace-nowrap font-mono">
          {invoice_no}
        </span>
      ),
    },
    {
      label: "Fee",
      // A kind without a label shows its raw name. The note about the order appears only on
      // invoices that carry an order number.
      cell: ({ kind, order_no }) => (
        <>
          {PARTICIPANT_INVOICE_KIND_LABELS[kind] ?? kind}
          {order_no && (
            <span className="block text-muted text-sm">{`Order ${order_no} was called off`}</span>
          )}
        </>
      ),
    },
    { label: "Period", cell: periodOf },
    {
      label: "Amount",
      isNumber: true,
      cell: ({ amount_cents, currency }) => formatMoney(amount_cents / 100, currency),
    },
    {
      label: "Status",
      cell: ({ status }) => (
        <span
          className={`chip uppercase ${entryOf(INVOICE_STATUS_TONES, status) ?? "tone-neutral"}`}
        >
          {entryOf(INVOICE_STATUS_LABELS, status) ?? status}
        </span>
      ),
    },
    {
      label: "Action",
      // Only an issued invoice can be paid; recorded and void ones get a dash.
      cell: (invoice) =>
        invoice.status === "issued" ? (
          <button
            type="button"
            className="btn btn-primary btn-sm"
            title={isByUpi(invoice) ? undefined : "Record payment — no real charge yet"}
            disabled={workingId === invoice.id}
            onClick={() => pay(invoice)}
          >
            {workingId === invoice.id
              ? "Working…"
              : isByUpi(invoice)
                ? "Pay via UPI QR"
                : "Mark as paid"}
          </button>
        ) : (
          "—"
        ),
    },
  ];

  return (
    <section className="card grid grid-cols-1 gap-4">
      <header className="flex flex-wrap items-center justify-between gap-2">
        <h2 className="kv-section-title">{title}</h2>
        <span className="text-muted text-sm">
          {invoices.length === 1 ? "1 invoice" : `${invoices.length} invoices`}
        </span>
      </header>
      {query.isPending ? (
        <p role="status">Loading invoices…</p>
      ) : query.error && invoices.length === 0 ? (
        <p role="alert" className="text-danger">
          Could not load invoices: {describeRpcError(query.error)}
        </p>
      ) : (
        <RecordTable
          label={title}
          columns={columns}
          rows={invoices}
          query={query}
          empty="No invoices yet. Platform fees you are billed will appear here."
        />
      )}
      {/* UPI pays in rupees only: others go by bank transfer. */}
      {invoices.some((invoice) => invoice.status === "issued" && !isByUpi(invoice)) && (
        <EscrowAccount />
      )}
      <p className="text-muted text-sm">
        Payments are record-only for now — marking an invoice as paid updates the platform ledger
        without charging you.
      </p>
      <ManualUpiPaymentDialog
        open={request !== null}
        onClose={() => setRequest(null)}
        session={request}
        title="Pay Platform Invoice via UPI QR"
        onConfirmed={() => {
          // Shuts the dialog first, since it doesn't close itself on confirmation. The lists are
          // then marked stale, so those on screen load again.
          setRequest(null);
          showToast("Invoice payment confirmed!");
          cache.invalidateQueries({ queryKey: ["my_invoices"] });
          cache.invalidateQueries({ queryKey: ["platform_incoming_payments"] });
        }}
      />
    </section>
  );
}

/**
 * Without a start the invoice shows the day it was created. Without an end the start stands on
 * both sides, so a fee for 5 March alone reads as 5 March to 5 March. The year is written once,
 * after the end.
 */
function periodOf({ period_start, period_end, created_at }: MyInvoice) {
  // `created_at` is a full point in time and is formatted as it is, whereas the period's bounds
  // are bare dates and go through `localDay` first.
  if (!period_start) return formatVenueDateTime(created_at, "dd MMM yyyy");
  const end = formatVenueDateTime(localDay(period_end || period_start), "dd MMM yyyy");
  return `${formatVenueDateTime(localDay(period_start), "dd MMM")} – ${end}`;
}

/** A date alone would be read as midnight in Greenwich, which is the day before in America. */
const localDay = (date: string) => new Date(`${date}T00:00`);
