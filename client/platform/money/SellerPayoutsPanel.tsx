/*
 * Shows what sellers are owed and were paid, starts the payout batch, and settles the open orders
 * of closed shops. The figures, the ledger and the stranded orders come from separate hooks;
 * nothing is summed here, amounts arrive in hundredths and are divided for display. The three
 * actions run alike: ask for confirmation, lock the buttons, call a database function, unlock,
 * then report an error or refresh the cache keys of what changed. After an error the cached
 * figures are left as they are.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { sendRelayEmails } from "../../core/messages/mail";
import { formatMoney } from "../../core/money";
import { describeRpcError, showToast } from "../../core/toast";
import { type Column, RecordTable } from "../../core/ui/RecordTable";
import { StatTile } from "../../core/ui/StatTile";
import { useConfirm } from "../../core/ui/use-confirm";
import { browserTimeZone, formatVenueDateTime } from "../../core/venue-time";
import {
  type SellerPayout,
  type StrandedOrder,
  useMoneyFigures,
  useSellerPayouts,
  useStrandedOrders,
} from "./queries";

/**
 * Amounts may be undefined before a read is done: 123456 is formatted as 1234.56, undefined as 0.
 */
const rupees = (cents: number | undefined) => formatMoney((cents ?? 0) / 100);
/**
 * A status without an entry falls back to tone-danger in the Status column, so a new status that
 * is no failure needs its own line here.
 */
const STATUS_TONES: Partial<Record<Row<"seller_payouts">["status"], string>> = {
  completed: "tone-success",
  pending: "tone-warning",
};

/**
 * Stands outside the component because no cell needs its state, so the columns stay the same array
 * between renders.
 */
const COLUMNS: Column<SellerPayout>[] = [
  {
    label: "Disbursement Ref",
    cell: ({ id }) => (
      <span translate="no" className="font-mono">
        {id.slice(0, 8)}...
      </span>
    ),
  },
  {
    label: "Supplier Name",
    cell: ({ seller }) => <b translate="no">{seller?.business_name || "Wholesale Supplier"}</b>,
  },
  { label: "Settlement Account", cell: ({ seller }) => accountText(seller?.account) },
  { label: "Gross Volume", isNumber: true, cell: (row) => rupees(row.gross_amount_cents) },
  { label: "Platform Fee", isNumber: true, cell: (row) => `-${rupees(row.platform_fee_cents)}` },
  { label: "Net Payout", isNumber: true, cell: (row) => <b>{rupees(row.net_payout_cents)}</b> },
  {
    label: "Status",
    cell: ({ status }) => (
      <span className={`chip ${STATUS_TONES[status] ?? "tone-danger"}`}>{status}</span>
    ),
  },
  {
    label: "Disbursed At",
    // A payout without paid_at shows when it was created, in the time zone of the reader's
    // browser.
    cell: ({ paid_at, created_at }) =>
      formatVenueDateTime(paid_at || created_at, browserTimeZone(), "MMM d, yyyy HH:mm"),
  },
];

type Account = NonNullable<SellerPayout["seller"]>["account"];
/**
 * A UPI id wins over bank details. The parts are tested for truth, so empty strings fall back just
 * as null does: a seller with no account at all reads Bank: Bank (A/C).
 */
function accountText(account: Account | undefined) {
  if (account?.payout_upi_id) return `UPI: ${account.payout_upi_id}`;
  return `Bank: ${account?.payout_bank_name || "Bank"} (${account?.payout_account_no || "A/C"})`;
}

/** What sellers of daily goods are owed, and what they were paid. */
export function SellerPayoutsPanel() {
  const cache = useQueryClient();
  // Undefined until the figures are read. The sums below then stand at 0, which hides the three
  // notes on due, waiting and owed money and keeps the payout button disabled.
  const figures = useMoneyFigures("pending_payout_orders").data?.payouts;
  const query = useSellerPayouts();
  // Defaults to an empty list, so the section on closed shops isn't drawn until there is an order
  // to show.
  const { data: stranded = [] } = useStrandedOrders();
  // The order that markDelivered or callOff is working on. Both of its buttons are disabled by
  // this one id, so while one call runs the other can't be started for the same order.
  const [deliveringId, setDeliveringId] = useState<string>();
  // The actions put their questions through dialog, which is why it has to be rendered at the end
  // of the panel.
  const { confirm, dialog } = useConfirm();
  const [isRunning, setIsRunning] = useState(false);
  const pending = figures?.pending_count ?? 0;
  const waiting = figures?.waiting_net_cents ?? 0;
  const owedBack = figures?.owed_back_cents ?? 0;
  const due = figures?.due_net_cents ?? 0;

  // Sends neither orders nor sums: which orders are eligible and what is deducted from them is
  // settled in the database function. The panel asks, starts the batch and reports what came back.
  async function payOut() {
    const question =
      "Execute automated seller payout batch now? This will bundle eligible pending orders, create disbursement records, and credit supplier accounts.";
    if (!(await confirm(question, "Trigger Scheduled Seller Payouts"))) return;
    setIsRunning(true);
    // A failed call comes back in error instead of being thrown, so the button is freed in either
    // case before the outcome is looked at.
    const { data, error } = await supabase.rpc("trigger_seller_payouts", { p_interval: "all" });
    setIsRunning(false);
    if (error) {
      showToast(`Payout trigger failed: ${describeRpcError(error)}`, "err");
      return;
    }
    const done = data as {
      payouts_created?: number;
      total_disbursed_cents?: number;
      failed?: { seller: string; why: string }[];
    } | null;
    // A batch can succeed in part without error being set. With 3 payouts made and 2 sellers in
    // failed, the toast says so and names the first of the two with the reason. With an empty or
    // absent list, failure is undefined and the plain success text is shown.
    const [failure] = done?.failed ?? [];
    if (failure) {
      showToast(
        `${done?.payouts_created ?? 0} payouts made. ${done?.failed?.length} seller(s) got none, first ${failure.seller}: ${failure.why}`,
        "err",
      );
    } else {
      showToast(
        `Disbursement complete: ${done?.payouts_created ?? 0} payouts, net ${rupees(done?.total_disbursed_cents)} transferred`,
      );
    }
    // Runs after a partly failed batch too, since the payouts that went through have already
    // changed these figures. Keys are matched by their beginning, so longer keys that start with
    // one of these names are read again as well.
    for (const key of [
      "pending_payout_orders",
      "seller_payouts_ledger",
      "platform_analytics",
    ] as const) {
      cache.invalidateQueries({ queryKey: [key] });
    }
  }

  // Records an arrival that the user has confirmed. The question depends on payout_status, because
  // an order that isn't paid yet leads to a payout, while for a paid one the seller already has
  // the money.
  async function markDelivered({ id, order_no, buyer_name, payout_status }: StrandedOrder) {
    const question =
      payout_status === "paid"
        ? `Has order #${order_no} arrived at ${buyer_name}? Its seller has been paid for it.`
        : `Has order #${order_no} arrived at ${buyer_name}? Its seller will be paid for it.`;
    // The row is locked after the answer, so a declined question sends nothing and leaves the
    // buttons as they were.
    if (!(await confirm(question, "Mark as delivered"))) return;
    setDeliveringId(id);
    const { error } = await supabase.rpc("platform_mark_order_delivered", { p_order_id: id });
    setDeliveringId(undefined);
    if (error) return showToast(describeRpcError(error), "err");
    showToast("Order marked as delivered");
    cache.invalidateQueries({ queryKey: ["pending_payout_orders"] });
  }

  // Ends an order that won't arrive. If the seller was paid, the question names his debt too: with
  // a total of 100000 and a net of 95000, the buyer gets 1000 rupees back and the seller owes 950.
  async function callOff(order: StrandedOrder) {
    const { id, order_no, buyer_name, total_cents, payout_status, seller_net_cents } = order;
    const question =
      payout_status === "paid"
        ? `Call off order #${order_no}? ${buyer_name} gets ${rupees(total_cents)} back, and the seller owes you the ${rupees(seller_net_cents)} of his payout.`
        : `Call off order #${order_no}? ${buyer_name} gets ${rupees(total_cents)} back.`;
    if (!(await confirm(question, "Call off the order"))) return;
    setDeliveringId(id);
    const { data, error } = await supabase.rpc("platform_call_off_order", { p_order_id: id });
    setDeliveringId(undefined);
    if (error) return showToast(describeRpcError(error), "err");
    // The values of the answer go to the mailer and its keys aren't used; no answer means an empty
    // list. The call isn't awaited, so the toast and the refresh don't wait for the mails.
    sendRelayEmails(Object.values((data ?? {}) as Record<string, string>));
    showToast(
      "Order called off. Its money stands under Payment Confirmations until you return it.",
    );
    // Three places change: the open orders, the incoming payments, where the buyer's money waits
    // to be returned, and the invoices, where the debt of a seller who was already paid is found.
    cache.invalidateQueries({ queryKey: ["pending_payout_orders"] });
    cache.invalidateQueries({ queryKey: ["platform_incoming_payments"] });
    cache.invalidateQueries({ queryKey: ["platform_invoices"] });
  }

  // In a stranded order's row, blank contact fields are filtered out before the join, so a missing
  // carrier leaves no empty separator behind.
  return (
    <div className="grid grid-cols-1 gap-4">
      <div className="grid gap-3 sm:grid-cols-3">
        <StatTile
          label="Pending Seller Payouts"
          value={rupees(figures?.pending_net_cents)}
          hint={
            pending === 1
              ? "1 wholesale order ready for settlement"
              : `${pending} wholesale orders ready for settlement`
          }
        />
        <StatTile
          label="Platform Take-Rate (Pending)"
          value={rupees(figures?.pending_fee_cents)}
          hint="Platform commission retained upon transfer"
        />
        <StatTile
          label="Total Disbursed to Date"
          value={rupees(figures?.disbursed_cents)}
          hint={`${figures?.disbursed_count ?? 0} successful batch disbursements`}
        />
      </div>
      <section className="card flex flex-wrap items-center justify-between gap-4">
        <div className="min-w-0 flex-1 basis-72">
          <h3 className="font-semibold">Automated Settlement Engine</h3>
          <p className="text-muted text-sm">
            Group confirmed wholesale deliveries, deduct platform take-rate percentages, and
            dispatch payouts via configured UPI/Bank routes.
          </p>
          {due > 0 && (
            <p className="mt-1 font-semibold text-sm">
              {`${rupees(due)} is due now by your payout cadence.`}
            </p>
          )}
          {waiting > 0 && (
            <p className="mt-1 text-sm text-warning">
              {`${rupees(waiting)} more waits: for a payment to be checked, a seller's receiving account, or the delivery of orders whose seller is suspended or had run out of goods.`}
            </p>
          )}
          {owedBack > 0 && (
            <p className="mt-1 text-sm text-warning">
              {`Sellers owe you ${rupees(owedBack)} for orders that were called off after their payout. You find it under Seller Billing.`}
            </p>
          )}
        </div>
        <button
          type="button"
          className="btn btn-primary"
          disabled={isRunning || pending === 0}
          onClick={payOut}
        >
          {isRunning ? "Processing Batch..." : "Trigger Scheduled Seller Payouts"}
        </button>
      </section>
      {stranded.length > 0 && (
        <section className="card grid grid-cols-1 gap-3">
          <header>
            <h3 className="kv-section-title">Open orders of closed shops</h3>
            <p className="text-muted text-sm">
              These sellers can't look after their orders any more. Ask the buyer: what has arrived,
              mark as delivered, and its seller is paid. What will never come, call off, and its
              buyer gets his money back.
            </p>
          </header>
          <ul className="divide-y divide-line">
            {stranded.map((order) => (
              <li key={order.id} className="flex flex-wrap items-center gap-x-4 gap-y-2 py-2">
                <span className="grid min-w-0 flex-1 basis-56 gap-0.5" translate="no">
                  <b>{`#${order.order_no} · ${order.seller.business_name}`}</b>
                  <span className="wrap-anywhere text-muted text-sm">
                    {[order.buyer_name, order.buyer_phone, order.carrier_name, order.tracking_no]
                      .filter(Boolean)
                      .join(" · ")}
                  </span>
                </span>
                {order.payout_status === "paid" && (
                  <span className="chip tone-warning">Seller was paid</span>
                )}
                <b>{rupees(order.seller_net_cents)}</b>
                <button
                  type="button"
                  className="btn btn-sm"
                  disabled={deliveringId === order.id}
                  onClick={() => markDelivered(order)}
                >
                  Mark as delivered
                </button>
                <button
                  type="button"
                  className="btn btn-sm"
                  disabled={deliveringId === order.id}
                  onClick={() => callOff(order)}
                >
                  Call off the order
                </button>
              </li>
            ))}
          </ul>
        </section>
      )}
      <section className="card grid grid-cols-1 gap-3">
        <h3 className="kv-section-title">Disbursements & Payouts Ledger</h3>
        <RecordTable
          label="Disbursements & Payouts Ledger"
          columns={COLUMNS}
          rows={query.data ?? []}
          query={query}
          empty="No payouts have been disbursed yet. When wholesale orders are fulfilled, trigger automated disbursements."
        />
      </section>
      {dialog}
    </div>
  );
}
