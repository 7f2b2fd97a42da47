/*
 * Tells a seller that their application is being reviewed and repeats the hub, delivery area and
 * payout they gave. It keeps no state: the button calls `onRefresh`, and a new status has to come
 * in from the caller through `seller`.
 */
import type { SellerWithAccount } from "../goods";

type Props = { seller: SellerWithAccount; onRefresh: () => void };

export function SellerUnderReviewCard({ seller, onRefresh }: Props) {
  // A missing lead time is shown as 24h, while a lead time of 0 stays 0, because `??` replaces
  // just null and undefined.
  return (
    <section className="tone-warning mx-auto grid max-w-2xl justify-items-center gap-4 rounded-xl p-6 text-center">
      <span aria-hidden className="text-5xl">
        ⏳
      </span>
      <h2 className="font-bold text-xl">Seller Application Under Review</h2>
      <p>
        {`Your application for ${seller.business_name} has been received. The platform team reviews new sellers before their catalog goes live — you'll be notified once you're approved.`}
      </p>
      <ul className="grid w-full gap-1 rounded-xl bg-surface p-4 text-start text-ink text-sm wrap-anywhere">
        <li>{`📍 Dispatch hub: ${seller.address ?? ""}`}</li>
        <li>
          {`🚚 Delivery area: ${seller.service_radius_km} km radius (${seller.lead_time_hours ?? 24}h lead time)`}
        </li>
        <li>{`🏦 Payout: ${payoutTarget(seller)}`}</li>
      </ul>
      <button type="button" className="btn" onClick={onRefresh}>
        Check Status
      </button>
      <p className="text-sm">
        No action needed from you — approval is handled by the platform team.
      </p>
    </section>
  );
}

/**
 * Picks one target in order of preference: a UPI id wins even when a bank is filled in as well.
 * Empty strings count as absent, so they fall through to the next choice.
 */
function payoutTarget(seller: SellerWithAccount) {
  if (seller.payout_upi_id) return `UPI: ${seller.payout_upi_id}`;
  if (seller.payout_bank_name)
    return `${seller.payout_bank_name} - ${seller.payout_account_no ?? ""}`;
  return "Not configured yet";
}
