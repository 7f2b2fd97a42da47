/*
 * Shows what a seller has been paid and what is still to come. The payout rows feed both the table
 * and the disbursed total, while the pending amount comes from a separate query, so the two tiles
 * can fill at different moments.
 */
import { type Column, RecordTable } from "../../../core/ui/RecordTable";
import { StatTile } from "../../../core/ui/StatTile";
import { formatVenueDateTime } from "../../../core/venue-time";
import { rupees, type SellerWithAccount } from "../goods";
import { useMyPayouts, useSellerFigures } from "../queries";
import { ReceivingAccount } from "./ReceivingAccount";

/**
 * Taken from the hook's result so that the columns follow the query: NonNullable drops the
 * undefined of the loading state and [number] picks one element.
 */
type Payout = NonNullable<ReturnType<typeof useMyPayouts>["data"]>[number];

const COLUMNS: Column<Payout>[] = [
  {
    label: "Reference #",
    // Uses || so that an empty reference also falls back to the first eight characters of the id,
    // for example "3f2a9c10".
    cell: ({ id, reference_no }) => (
      <span className="font-mono" translate="no">
        {reference_no || id.slice(0, 8)}
      </span>
    ),
  },
  { label: "Orders", cell: ({ order_count }) => `${order_count} orders` },
  {
    label: "Gross Sales",
    isNumber: true,
    cell: ({ gross_amount_cents }) => rupees(gross_amount_cents),
  },
  {
    label: "Platform Fee",
    isNumber: true,
    cell: ({ platform_fee_cents }) => rupees(platform_fee_cents),
  },
  {
    label: "Net Payout",
    isNumber: true,
    cell: ({ net_payout_cents }) => <strong>{rupees(net_payout_cents)}</strong>,
  },
  {
    label: "Status",
    cell: ({ status }) => <span className="chip tone-success">{status.toUpperCase()}</span>,
  },
  {
    label: "Disbursed Date",
    // A payout without a payment time shows when it was created.
    cell: ({ paid_at, created_at }) =>
      formatVenueDateTime(paid_at ?? created_at, "MMM d, yyyy HH:mm"),
  },
];

export function SellerPayouts({ seller }: { seller: SellerWithAccount }) {
  const payouts = useMyPayouts(seller.id);
  // The empty array lets the sum and the row count work before the payouts are loaded.
  const rows = payouts.data ?? [];
  const figures = useSellerFigures(seller.id).data;
  // Adds net amounts in cents, after the platform's fee: 120000 and 80000 give 200000. Starting
  // from 0 also covers an empty list, where reduce would otherwise throw.
  const disbursed = rows.reduce((sum, payout) => sum + payout.net_payout_cents, 0);

  return (
    <section className="grid gap-4">
      <div className="grid gap-3 md:grid-cols-3">
        <StatTile
          label="Pending Settlement"
          value={rupees(figures?.pendingCents ?? 0)}
          hint="Scheduled for automated transfer"
        />
        <StatTile
          label="Total Disbursed"
          value={rupees(disbursed)}
          hint={`${rows.length} payout transfers completed`}
        />
        <ReceivingAccount seller={seller} note="Platform transfers via UPI / NEFT" />
      </div>
      <RecordTable
        label="Payouts & Earnings"
        query={payouts}
        rows={rows}
        columns={COLUMNS}
        empty="No payout records yet. As orders are fulfilled, scheduled payouts will appear here."
      />
    </section>
  );
}
