import type { SellerWithAccount } from "../../markets";

export const SELLER_FILTERS = [
  "all",
  "pending_approval",
  "approved",
  "suspended",
  "rejected",
] as const;
export type SellerFilter = (typeof SELLER_FILTERS)[number];

export const SELLER_STATUS_TONES: Record<string, string> = {
  approved: "tone-success",
  pending_approval: "tone-warning animate-pulse",
  rejected: "tone-danger",
  suspended: "tone-neutral",
};

const REINSTATE = { label: "Reinstate & Approve", status: "approved", look: "btn-success" };

/** What an operator can decide about a seller. */
export const SELLER_DECISIONS: Record<string, { label: string; status: string; look: string }[]> = {
  pending_approval: [
    { label: "✓ Approve Vendor", status: "approved", look: "btn-success" },
    { label: "✕ Reject", status: "rejected", look: "btn-danger" },
  ],
  approved: [{ label: "Suspend Supplier", status: "suspended", look: "tone-danger" }],
  suspended: [REINSTATE],
  rejected: [REINSTATE],
};

export function payoutTarget(seller: SellerWithAccount) {
  if (seller.payout_upi_id) return `UPI: ${seller.payout_upi_id}`;
  return `Bank: ${seller.payout_bank_name || "N/A"} (A/C: ${seller.payout_account_no || "N/A"})`;
}
