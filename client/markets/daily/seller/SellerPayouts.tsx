import { StatTile } from "../../../core/ui/StatTile";
import { formatVenueDateTime } from "../../../core/venue-time";
import { rupees, type SellerWithAccount } from "../goods";
import { useMyPayouts, useSellerFigures } from "../queries";

export function SellerPayouts({ seller }: { seller: SellerWithAccount }) {
  const payouts = useMyPayouts(seller.id).data ?? [];
  const figures = useSellerFigures(seller.id).data;
  const disbursed = payouts.reduce((sum, payout) => sum + payout.net_payout_cents, 0);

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
          hint={`${payouts.length} payout transfers completed`}
        />
        <div className="card min-w-0">
          <h3 className="font-bold text-muted text-xs uppercase tracking-wide">
            Receiving Account
          </h3>
          <p className="mt-1 font-bold text-lg wrap-anywhere">{receivingAccount(seller)}</p>
          <p className="text-muted text-sm">Platform transfers via UPI / NEFT</p>
        </div>
      </div>
      <div className="card overflow-x-auto p-0">
        <table className="w-full min-w-3xl text-sm [&_td]:p-3 [&_th]:p-3 [&_th]:text-start">
          <thead className="text-muted">
            <tr>
              <th>Reference #</th>
              <th>Orders</th>
              <th>Gross Sales</th>
              <th>Platform Fee</th>
              <th>Net Payout</th>
              <th>Status</th>
              <th>Disbursed Date</th>
            </tr>
          </thead>
          <tbody className="divide-y divide-line border-line border-t">
            {payouts.map((payout) => (
              <tr key={payout.id}>
                <td className="font-mono" translate="no">
                  {payout.reference_no || payout.id.slice(0, 8)}
                </td>
                <td>{`${payout.order_count} orders`}</td>
                <td>{rupees(payout.gross_amount_cents)}</td>
                <td>{rupees(payout.platform_fee_cents)}</td>
                <td className="font-semibold">{rupees(payout.net_payout_cents)}</td>
                <td>
                  <span className="chip tone-success">{payout.status.toUpperCase()}</span>
                </td>
                <td>
                  {formatVenueDateTime(payout.paid_at ?? payout.created_at, "MMM d, yyyy HH:mm")}
                </td>
              </tr>
            ))}
            {payouts.length === 0 && (
              <tr>
                <td colSpan={7} className="text-center text-muted">
                  No payout records yet. As orders are fulfilled, scheduled payouts will appear
                  here.
                </td>
              </tr>
            )}
          </tbody>
        </table>
      </div>
    </section>
  );
}

function receivingAccount(seller: SellerWithAccount) {
  if (seller.payout_upi_id) return `UPI: ${seller.payout_upi_id}`;
  if (seller.payout_bank_name)
    return `Bank: ${seller.payout_bank_name} - ${seller.payout_account_no ?? ""}`;
  return "Not configured yet";
}
