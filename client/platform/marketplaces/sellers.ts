/*
 * Holds the rules by which sellers are filtered, coloured and moved between statuses. A status
 * added to the type fails to compile until it has a tone and its decisions.
 */
import type { SellerWithAccount } from "../../markets";

type SellerStatus = SellerWithAccount["status"];

export type SellerFilter = SellerStatus | "all";
export const SELLER_FILTERS: readonly SellerFilter[] = [
  "all",
  "pending_approval",
  "approved",
  "suspended",
  "rejected",
];

export const SELLER_STATUS_TONES: Record<SellerStatus, string> = {
  approved: "tone-success",
  pending_approval: "tone-warning animate-pulse",
  rejected: "tone-danger",
  suspended: "tone-neutral",
};

type Decision = { label: string; status: SellerStatus; look: string };
/**
 * Shared by suspended and rejected sellers: both go straight to approved, without a second wait.
 */
const REINSTATE: Decision = {
  label: "Reinstate & Approve",
  status: "approved",
  look: "btn-success",
};

/** What an operator can decide about a seller. */
export const SELLER_DECISIONS: Record<SellerStatus, Decision[]> = {
  pending_approval: [
    { label: "✓ Approve Vendor", status: "approved", look: "btn-success" },
    { label: "✕ Reject", status: "rejected", look: "btn-danger" },
  ],
  approved: [{ label: "Suspend Supplier", status: "suspended", look: "tone-danger" }],
  suspended: [REINSTATE],
  rejected: [REINSTATE],
};

export function payoutTarget(seller: SellerWithAccount) {
  // A UPI id wins even when bank details are filled in too.
  if (seller.payout_upi_id) return `UPI: ${seller.payout_upi_id}`;
  return `Bank: ${seller.payout_bank_name || "N/A"} (A/C: ${seller.payout_account_no || "N/A"})`;
}
