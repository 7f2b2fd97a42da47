/*
 * Lists payments sent to the platform and lets an operator confirm, reject or mark them as
 * returned. One query, driven by the filter, the search text and a row limit, supplies the rows,
 * the totals, the filter counts and the manual UPI settings, so the parts of the screen share one
 * answer. Confirming and rejecting happen in dialogs opened through the decision state, while a
 * return is asked about and sent from here. Which action a row offers is decided by the predicates
 * imported with the query.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { sendRelayEmails } from "../../core/messages/mail";
import { describeRpcError, showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { type Column, RecordTable } from "../../core/ui/RecordTable";
import { StatRow } from "../../core/ui/StatRow";
import { StatTile } from "../../core/ui/StatTile";
import { useConfirm } from "../../core/ui/use-confirm";
import { useSettled } from "../../core/ui/use-settled";
import { FilterRail } from "../FilterRail";
import { formatAmountWithSymbol } from "./amount-text";
import { CopyValueButton } from "./CopyValueButton";
import {
  canConfirm,
  canReject,
  type IncomingPaymentRow,
  isOwedBack,
  MOST_PAYMENTS,
  PAYMENT_FILTERS,
  type PaymentFilter,
  useIncomingPayments,
} from "./incoming-payments";
import { ManualUpiSettingsForm } from "./ManualUpiSettingsForm";
import { ConfirmPaymentDialog, RejectPaymentDialog } from "./PaymentDecisions";

/**
 * A type that isn't listed is shown by its raw name, so a new one still appears. The two grocery
 * types share one label on purpose of display: the operator sees no difference between them.
 */
const INCOMING_PAYMENT_TYPE_LABELS: Record<string, string> = {
  ad_placement_fee: "Ad Placement Campaign",
  seller_invoice: "Seller / Platform Invoice",
  subscription_fee: "Seller Monthly Fee",
  grocery_cart: "Wholesale Grocery Order",
  grocery_order: "Wholesale Grocery Order",
  listing_fee_fixed: "Equipment Listing Fee",
  listing_fee_auction: "Auction Listing Fee",
  auction_settlement: "Auction Settlement",
};

/**
 * Both the number of rows asked for at first and the step by which that number grows.
 */
const PAGE = 250;
const STARTED: Intl.DateTimeFormatOptions = {
  day: "numeric",
  month: "short",
  hour: "2-digit",
  minute: "2-digit",
};

/** Money that participants of the markets send to the platform: what has come, and what an operator has to look for. */
export function IncomingPaymentsDesk() {
  const [filter, setFilter] = useState<PaymentFilter>("all");
  const [search, setSearch] = useState("");
  const [limit, setLimit] = useState(PAGE);
  // The search text is trimmed before it is settled, so leading or trailing spaces don't make a
  // different search. The input itself keeps the text as typed.
  const query = useIncomingPayments(filter, useSettled(search.trim()), limit);
  const { confirm, dialog } = useConfirm();
  // Undefined means that no dialog is open. The payment and the kind of decision sit in one state,
  // so the confirm and reject dialogs can't both be open. The row is kept as it was when clicked.
  const [decision, setDecision] = useState<{ payment: IncomingPaymentRow; isRejected: boolean }>();
  // Defaults let the page render before the first answer: no rows, zero counts. The manual UPI
  // settings stay undefined until then, which their form shows as loading.
  const { items = [], summary = {}, counts = {}, manual_upi: manualUpi } = query.data ?? {};
  // Used for the totals in the tiles, which carry no currency of their own.
  const symbol = manualUpi?.currency_symbol ?? "₹";
  const count = (key: string) => summary[key] ?? 0;
  const amount = (key: string) => formatAmountWithSymbol(summary[key], symbol);
  const marked = count("pending_marked_paid_count");
  const unchecked = count("unchecked_count");
  const recent = count("confirmed_30d_count");
  // Gives the table the paging fields it expects, on top of a query that has no pages. A full
  // answer suggests that more rows exist: 250 rows at limit 250 offer more, 180 rows are the end.
  // A result that happens to fill the limit exactly also offers one more step. Once the limit
  // reaches MOST_PAYMENTS, nothing further is offered.
  const pages = {
    ...query,
    hasNextPage: items.length === limit && limit < MOST_PAYMENTS,
    // Asks for a longer list from the start instead of appending a page: the limit goes from 250
    // to 500, then 750.
    fetchNextPage: () => setLimit(limit + PAGE),
  };

  // Records that money has been sent back; the question makes plain that the operator must have
  // sent it already. Order matters: ask, record, and only then send the e-mail and refresh. A
  // refusal by the operator or an error from the database ends the function before any message
  // goes out.
  async function markReturned(payment: IncomingPaymentRow) {
    const sum = formatAmountWithSymbol(payment.amount, symbolOf(payment));
    const question = `Have you sent ${sum} back to ${payment.entity_name}?`;
    if (!(await confirm(question, "Returned"))) return;
    const { data, error } = await supabase.rpc("platform_return_payment", { p_id: payment.id });
    if (error) return showToast(describeRpcError(error), "err");
    // The token for the e-mail comes from the database function's answer, so this can't run
    // earlier. The call isn't awaited, and the toast and the refresh don't wait for the mail.
    sendRelayEmails([(data as { relay_token?: string }).relay_token ?? ""]);
    showToast(`${payment.reference} marked as returned`);
    // The row's state, the tiles and the filter counts all come from this query, so one refetch
    // brings them up to date together.
    query.refetch();
  }

  // Built inside the component because the action buttons call markReturned and setDecision.
  const columns: Column<IncomingPaymentRow>[] = [
    {
      label: "Customer / Venue",
      // Missing contact details are dropped before joining, so a payer with just a name and a
      // phone number reads "name · phone" without a stray separator. Names and references are
      // marked so that a browser's translation leaves them alone.
      cell: (payment) => (
        <span translate="no" className="grid gap-0.5">
          <b>{payment.entity_name}</b>
          <span>
            {[payment.payer_name, payment.payer_email, payment.payer_phone]
              .filter(Boolean)
              .join(" · ")}
          </span>
          <span className="text-muted text-xs">
            {payment.reference} · {new Date(payment.created_at).toLocaleString(undefined, STARTED)}
          </span>
        </span>
      ),
    },
    {
      label: "Type & Item",
      cell: (payment) => (
        <span className="grid gap-1">
          <span className="flex flex-wrap gap-1">
            <span className={`chip ${payment.category === "ads" ? "tone-info" : "tone-neutral"}`}>
              {INCOMING_PAYMENT_TYPE_LABELS[payment.payment_type] ?? payment.payment_type}
            </span>
            <span className="chip tone-neutral uppercase" translate="no">
              {payment.provider}
            </span>
          </span>
          <span translate="no">{payment.item_label}</span>
        </span>
      ),
    },
    {
      label: "Amount",
      isNumber: true,
      // Each row uses its own currency, so rows in different currencies can stand in one list.
      cell: (payment) => <b>{formatAmountWithSymbol(payment.amount, symbolOf(payment))}</b>,
    },
    { label: "UTR / Verification Code", cell: (payment) => <Verification {...payment} /> },
    { label: "Status", cell: (payment) => <PaymentStatus {...payment} /> },
    {
      label: "Action",
      // The order of the cases counts. A payment that is owed back offers only "Returned", even if
      // it could also be confirmed. "Reject" is nested under the confirm case, so a payment that
      // can't be confirmed never shows it. A row with nothing to do gets a dash.
      cell: (payment) =>
        isOwedBack(payment) ? (
          <button type="button" className="btn btn-sm" onClick={() => markReturned(payment)}>
            Returned
          </button>
        ) : canConfirm(payment) ? (
          <span className="flex flex-wrap gap-2">
            <button
              type="button"
              className="btn btn-success btn-sm"
              onClick={() => setDecision({ payment, isRejected: false })}
            >
              ✓ Confirm & Activate
            </button>
            {canReject(payment) && (
              <button
                type="button"
                className="btn btn-sm"
                onClick={() => setDecision({ payment, isRejected: true })}
              >
                ✕ Reject
              </button>
            )}
          </span>
        ) : (
          "—"
        ),
    },
  ];

  // Row keys join source and id, so equal ids from two sources don't clash. Rows that wait for the
  // operator are tinted: those owed back, and pending ones that the customer has marked as paid.
  // The two decision dialogs depend on the same state and clear it on closing, while the dialog at
  // the end belongs to the question asked before a return.
  return (
    <div className="grid grid-cols-1 gap-4">
      <section className="card grid gap-4">
        <header>
          <h2 className="kv-section-title">📲 Incoming Payments & Manual UPI Confirmations</h2>
          <p className="text-muted text-sm">
            An additional checkout option beside the card and UPI gateways: buyers scan a UPI QR
            code with the exact amount due.
          </p>
        </header>
        <ManualUpiSettingsForm manualUpi={manualUpi} />
      </section>

      <StatRow label="Incoming Payments" className="sm:grid-cols-2 xl:grid-cols-4">
        <StatTile
          label="Awaiting Confirmation"
          value={`${count("pending_count")} (${amount("pending_amount")})`}
          hint={
            marked > 0 ? `🔔 ${marked} marked paid by customer` : "Pending Manual UPI checkouts"
          }
        />
        <StatTile
          label="Verified via 12-Digit UTR"
          value={`${count("utr_verified_count")} (${amount("utr_verified_amount")})`}
          hint={
            unchecked > 0
              ? `${unchecked} to look for in the bank's statement`
              : "Auto-activated via customer UTR"
          }
        />
        <StatTile
          label="Manually Confirmed"
          value={`${count("admin_confirmed_count")} (${amount("admin_confirmed_amount")})`}
          hint="Approved in Platform Admin"
        />
        <StatTile
          label="Confirmed (Last 30 Days)"
          value={amount("confirmed_30d_amount")}
          hint={recent === 1 ? "1 incoming payment" : `${recent} incoming payments`}
        />
      </StatRow>

      <section className="card grid grid-cols-1 gap-4">
        <header className="flex flex-wrap items-start justify-between gap-3">
          <div>
            <h2 className="kv-section-title">Incoming Payments & Manual Confirmations</h2>
            <p className="text-muted text-sm">
              Marketplace escrow, seller invoices and ad placements in one feed, refreshed every 6
              seconds.
            </p>
          </div>
          <button type="button" className="btn btn-sm" onClick={() => query.refetch()}>
            <Icon name="refresh" size={16} /> Refresh
          </button>
        </header>
        <FilterRail
          label="Show payments"
          options={PAYMENT_FILTERS.map(({ id, label }) => ({
            id,
            label: `${label} (${counts[id] ?? 0})`,
          }))}
          value={filter}
          onChange={setFilter}
        />
        <input
          type="search"
          className="input"
          aria-label="Search payments"
          placeholder="Search customer, venue, email, 12-digit UTR, or ref…"
          value={search}
          onChange={({ target }) => setSearch(target.value)}
        />
        {query.error && (
          <p role="alert" className="tone-danger rounded-xl p-3 text-sm">
            {describeRpcError(query.error)}
          </p>
        )}
        <RecordTable
          label="Incoming payments"
          columns={columns}
          rows={items}
          keyOf={({ source, id }) => `${source} ${id}`}
          rowClass={(payment) =>
            isOwedBack(payment) || (payment.status === "pending" && payment.customer_marked_paid)
              ? "tone-warning"
              : "bg-surface"
          }
          query={pages}
          empty="No incoming payments match this filter yet."
        />
      </section>
      {decision && !decision.isRejected && (
        <ConfirmPaymentDialog
          payment={decision.payment}
          symbol={decision.payment.currency === "INR" ? symbol : `${decision.payment.currency} `}
          onClose={() => setDecision(undefined)}
        />
      )}
      {decision?.isRejected && (
        <RejectPaymentDialog
          payment={decision.payment}
          symbol={decision.payment.currency === "INR" ? symbol : `${decision.payment.currency} `}
          onClose={() => setDecision(undefined)}
        />
      )}
      {dialog}
    </div>
  );
}

/**
 * Other currencies show their code and a space in place of a symbol, so a payment in USD gets "USD
 * " as its prefix.
 */
const symbolOf = ({ currency }: IncomingPaymentRow) => (currency === "INR" ? "₹" : `${currency} `);

/**
 * Shows the code the customer gave and how far it has been verified. The code appears whenever
 * there is one, whatever the verification mode. A code typed by the customer is called verified
 * only once is_checked is set; until then it is shown as a mere claim. An operator's confirmation
 * has its own line and doesn't depend on is_checked.
 */
function Verification(payment: IncomingPaymentRow) {
  const { utr_number, verification_mode, admin_notes, is_checked } = payment;
  return (
    <span className="grid gap-0.5">
      {utr_number ? (
        <span className="flex flex-wrap items-center gap-1">
          <code translate="no">{utr_number}</code>
          <CopyValueButton value={utr_number} label={`Copy verification code ${utr_number}`} />
        </span>
      ) : (
        <span className="text-muted">No UTR entered yet</span>
      )}
      {verification_mode === "customer_utr" && (
        <span className={`text-xs ${is_checked ? "text-success" : "text-warning"}`}>
          {is_checked ? "✓ Verified via 12-digit UTR" : "As typed by the customer"}
        </span>
      )}
      {verification_mode === "admin_confirmed" && (
        <span className="text-success text-xs">✓ Manually confirmed by Admin</span>
      )}
      {admin_notes && (
        <span className="text-muted text-xs">
          Note: <span translate="no">{admin_notes}</span>
        </span>
      )}
    </span>
  );
}

/**
 * Picks one of three views, tested in this order: still pending, owed back, and everything else.
 * An early return ends each of the first two, so a pending payment shows as pending even if
 * owed_back_at is set.
 */
function PaymentStatus(payment: IncomingPaymentRow) {
  const { status, customer_marked_paid, is_checked, invoice_number, error_message } = payment;
  // Pending payments can carry several notes at once: the customer says it's paid, another payment
  // has already settled the same thing, or an error was recorded. The stronger tone marks those
  // the customer claims to have paid.
  if (status === "pending") {
    return (
      <span className="grid justify-items-start gap-1">
        <span className={`chip ${customer_marked_paid ? "tone-warning-solid" : "tone-warning"}`}>
          Pending Confirmation
        </span>
        {customer_marked_paid && (
          <span className="font-semibold text-xs">🔔 Customer clicked “I've Paid”</span>
        )}
        {payment.is_settled && (
          <span className="font-semibold text-xs">Settled already by another payment</span>
        )}
        {error_message && <span className="text-danger text-xs">{error_message}</span>}
      </span>
    );
  }
  // This comes before the confirmed check, so a payment that is confirmed but owed back reads
  // "Owed back" and not "Confirmed". Once returned_at is set, it turns neutral and reads
  // "Returned".
  if (payment.owed_back_at) {
    return (
      <span className="grid justify-items-start gap-1">
        <span className={`chip ${payment.returned_at ? "tone-neutral" : "tone-warning-solid"}`}>
          {payment.returned_at ? "Returned" : "Owed back"}
        </span>
        {error_message && <span className="text-xs">{error_message}</span>}
      </span>
    );
  }
  // Whatever is left and isn't "confirmed" shows its raw status in the danger tone, with the error
  // message if there is one. A confirmed payment may still lack its match in the bank's statement,
  // so it gets a warning until is_checked is set.
  const isConfirmed = status === "confirmed";
  return (
    <span className="grid justify-items-start gap-1">
      <span className={`chip ${isConfirmed ? "tone-success" : "tone-danger"}`}>
        {isConfirmed ? "Confirmed" : status}
      </span>
      {isConfirmed && !is_checked && (
        <span className="text-warning text-xs">Not yet found in the bank's statement</span>
      )}
      {isConfirmed && invoice_number && (
        <span className="text-muted text-xs" translate="no">
          {invoice_number}
        </span>
      )}
      {!isConfirmed && error_message && <span className="text-xs">{error_message}</span>}
    </span>
  );
}
