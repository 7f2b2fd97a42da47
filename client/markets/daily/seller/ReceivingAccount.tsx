import type { SellerWithAccount } from "../goods";

/** Where the platform pays a seller. */
export function ReceivingAccount({ seller, note }: { seller: SellerWithAccount; note: string }) {
  return (
    <div className="card min-w-0">
      <h3 className="font-bold text-muted text-xs uppercase tracking-wide">Receiving Account</h3>
      <p className="mt-1 font-bold text-lg wrap-anywhere">{inWords(seller)}</p>
      <p className="text-muted text-sm">{note}</p>
    </div>
  );
}

function inWords(seller: SellerWithAccount) {
  if (seller.payout_upi_id) return `UPI: ${seller.payout_upi_id}`;
  if (!seller.payout_bank_name) return "Not configured yet";
  return `Bank: ${seller.payout_bank_name} - ${seller.payout_account_no ?? ""}`;
}
