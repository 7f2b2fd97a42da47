/*
 * Turns payment rows into CSV text and hands that to `downloadFile` under a name made from the
 * restaurant and the UTC day. Building the text is kept apart from the download, so it can be
 * tested without a device.
 */
import { sheetText } from "../../core/csv";
import { downloadFile } from "../../core/device/download-file";
import type { IncomingMoneyRow } from "./money-row";

const HEADER =
  "Timestamp,Status,Order_Token_No,Counter_or_Table,Payment_Source,Category,Channel,Amount,Tip,Total_Received,UTR_or_Reference,Payer_Details";

/**
 * `sheetText` runs first, so quotes in its result are doubled, too: `The "Bar"` becomes `"The
 * ""Bar"""`.
 */
const quoted = (text: string | null) => `"${sheetText(text).replaceAll('"', '""')}"`;

export function incomingMoneyCsv(rows: readonly IncomingMoneyRow[]): string {
  // The fields must stay in the order of `HEADER`, as nothing else ties a value to its column.
  const lines = rows.map((row) => [
    new Date(row.received_at).toISOString(),
    row.status.toUpperCase(),
    row.order_no === null ? "" : `#${row.order_no}`,
    quoted(row.table_label),
    quoted(row.source_label),
    row.source_category.toUpperCase(),
    quoted(row.channel),
    row.amount.toFixed(2),
    row.tip.toFixed(2),
    row.total_received.toFixed(2),
    quoted(row.utr_or_ref),
    quoted(row.payer_details),
  ]);
  return [HEADER, ...lines.map((fields) => fields.join(","))].join("\n");
}

export function exportIncomingMoneyCsv(restaurantName: string, rows: readonly IncomingMoneyRow[]) {
  // Each run of other characters becomes one hyphen: "Joe's Bar" gives "joe-s-bar".
  const slug = (restaurantName || "restaurant").toLowerCase().replace(/[^a-z0-9]+/g, "-");
  const name = `incoming-money-${slug}-${new Date().toISOString().slice(0, 10)}.csv`;
  downloadFile(name, incomingMoneyCsv(rows), "text/csv;charset=utf-8;");
}
