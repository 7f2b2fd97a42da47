/*
 * Merges collections, the tenders of orders and bank notices into one list of equally shaped rows.
 * The order of the steps matters: confirmed collections decide which tenders are left out, and
 * notices come last because they are compared with the references of the rows before them. Each
 * kind has its own function that makes a row, and they share `orderFields` and the classification
 * of sources. Sorting by time happens at the end, over all kinds together.
 */
import type { Database } from "../../../backend/schema";
import { classifyPaymentSource, type PaymentSource } from "./sources";

type Tables = Database["public"]["Tables"];
type MoneyOrder = Pick<Tables["orders"]["Row"], "id" | "order_no" | "table_id"> & {
  dining_tables: { label: string } | null;
};
type Tender = Pick<
  Tables["payments"]["Row"],
  "id" | "method" | "amount" | "tip" | "tendered" | "reference" | "idempotency_key" | "created_at"
>;
type Transaction = Tables["payment_transactions"]["Row"] & { orders: MoneyOrder | null };
type BankNotice = Tables["upi_bank_webhook_feed"]["Row"];
export type MoneyRecords = {
  transactions: Transaction[];
  orders: (MoneyOrder & { payments: Tender[] })[];
  notices: BankNotice[];
};

/** One payment as the monitor lists it, wherever it was recorded. */
export type IncomingMoneyRow = {
  /**
   * Prefixed with `tx_`, `pay_` or `wh_`, so that equal ids from different tables don't clash.
   */
  id: string;
  order_id: string | null;
  order_no: number | null;
  table_label: string;
  source: PaymentSource;
  channel: string;
  status: string;
  amount: number;
  tip: number;
  total_received: number;
  utr_or_ref: string | null;
  payer_details: string | null;
  created_at: string;
  confirmed_at: string | null;
};

/** All money that reached the restaurant, newest first, each payment once. */
export function buildIncomingMoney(
  { transactions, orders, notices }: MoneyRecords,
  money: (amount: number) => string,
): IncomingMoneyRow[] {
  // Other collections stay in the list but hide no tender.
  const confirmed = transactions.filter(({ status }) => status === "confirmed");
  // A confirmed collection was also recorded as a tender, under a key made from its id.
  const settled = new Set(confirmed.map(({ id }) => `collection:${id}`));
  const rows = transactions.map(transactionRow);
  for (const order of orders) {
    for (const tender of order.payments) {
      // Collection `a` settles the key `collection:a`, so the tender that carries it is skipped.
      // Equal amounts alone never hide a tender, since two guests may pay the same.
      if (!settled.has(tender.idempotency_key ?? "")) rows.push(tenderRow(order, tender, money));
    }
  }
  // These are the references as the rows show them: the UTR, or the transaction's own reference
  // where there is none. A null may get in, but the check below only looks up a number that is
  // there.
  const references = new Set(rows.map(({ utr_or_ref }) => utr_or_ref));
  for (const notice of notices) {
    const isKnown = notice.matched_tx_id || notice.claimed_by_tx_id;
    // A notice without a UTR can't be compared, so it is listed unless it was matched or claimed.
    if (isKnown || (notice.utr_number && references.has(notice.utr_number))) continue;
    rows.push(noticeRow(notice));
    // Makes a repeated notice count as known: of two with UTR 222, only the first gets a row.
    references.add(notice.utr_number);
  }
  // Each date is parsed once here, as the sort calls its comparison many times. The rows
  // themselves are the keys, so they must stay the same objects until the sort is done.
  const timeOf = new Map(rows.map((row) => [row, moneyTime(row)]));
  return rows.sort((a, b) => (timeOf.get(b) ?? 0) - (timeOf.get(a) ?? 0));
}

/**
 * Money counts from its confirmation. A collection asked for at 10:00 and confirmed at 10:05 is
 * placed at 10:05.
 */
export const moneyTime = (row: Pick<IncomingMoneyRow, "confirmed_at" | "created_at">) =>
  Date.parse(row.confirmed_at ?? row.created_at);

/**
 * Without an order or a table the label is "Order Counter". A table whose label didn't come along
 * is just "Table".
 */
const orderFields = (order: MoneyOrder | null) => ({
  order_id: order?.id ?? null,
  order_no: order?.order_no ?? null,
  table_label: order?.dining_tables
    ? `Table ${order.dining_tables.label}`
    : order?.table_id
      ? "Table"
      : "Order Counter",
});

function transactionRow(tx: Transaction): IncomingMoneyRow {
  // `||` rather than `??`, so an empty text gives way to the next choice as well.
  const reference = tx.utr_number || tx.transaction_ref;
  const verification = tx.verification_mode || tx.verification_source;
  // "Visa" and "4242" give "Visa •••• 4242". Without a brand it begins with "Card", and without
  // digits the trim removes the space at the end.
  const card =
    tx.card_brand || tx.card_last4
      ? `${tx.card_brand || "Card"} •••• ${tx.card_last4 ?? ""}`.trim()
      : null;
  // Absent parts are dropped before joining, so no separator is left dangling. If nothing remains,
  // the row shows the provider's app instead.
  const payer = [tx.customer_upi_id || tx.customer_vpa, tx.payer_name, card].filter(Boolean);
  return {
    ...orderFields(tx.orders),
    id: `tx_${tx.id}`,
    source: classifyPaymentSource(tx.method, tx.provider_app, reference, verification),
    channel:
      verification === "bank_webhook"
        ? "Webhook / AutoCollect"
        : tx.orders?.table_id
          ? "Table QR / Guest"
          : "POS / Order Counter",
    status: tx.status,
    amount: tx.amount,
    tip: tx.tip,
    total_received: tx.total_charged,
    utr_or_ref: reference,
    payer_details: payer.join(" · ") || tx.provider_app,
    created_at: tx.created_at,
    confirmed_at: tx.confirmed_at,
  };
}

/**
 * A tender counts as confirmed from the moment it was recorded, so both times are its creation.
 * Its total is worked out here: an amount of 50 and a tip of 5 give 55. What the guest handed over
 * is shown for cash only.
 */
function tenderRow(
  order: MoneyOrder,
  tender: Tender,
  money: (amount: number) => string,
): IncomingMoneyRow {
  const { method, reference, tendered } = tender;
  return {
    ...orderFields(order),
    id: `pay_${tender.id}`,
    source: classifyPaymentSource(method, null, reference, "pos_settlement"),
    channel: "POS / Order Counter",
    status: "confirmed",
    amount: tender.amount,
    tip: tender.tip,
    total_received: tender.amount + tender.tip,
    utr_or_ref: reference,
    payer_details: method === "cash" && tendered ? `Tendered ${money(tendered)}` : null,
    created_at: tender.created_at,
    confirmed_at: tender.created_at,
  };
}

function noticeRow(notice: BankNotice): IncomingMoneyRow {
  // The classification reads the prefix of a reference, and here the transaction's goes before the
  // UTR. The row below shows them the other way round.
  const reference = notice.transaction_ref || notice.utr_number;
  const source = classifyPaymentSource("upi", notice.provider_app, reference, "bank_webhook");
  // Both times of the row get this value, so a notice is sorted by when the money was paid, if the
  // bank told, and not by when the notice came in.
  const paidAt = notice.paid_at ?? notice.created_at;
  return {
    ...orderFields(null),
    table_label: "Webhook Feed",
    id: `wh_${notice.id}`,
    source: { ...source, label: `${source.label} (Webhook)` },
    channel: "Webhook / AutoCollect",
    status: "confirmed",
    amount: notice.amount,
    tip: 0,
    total_received: notice.amount,
    utr_or_ref: notice.utr_number || notice.transaction_ref,
    payer_details: notice.payer_vpa || notice.customer_vpa || notice.payer_name,
    created_at: paidAt,
    confirmed_at: paidAt,
  };
}
