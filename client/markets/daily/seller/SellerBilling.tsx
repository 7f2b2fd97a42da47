/*
 * Shows the monthly fee in force for one seller beside the account that receives the payouts, with
 * the platform's invoices underneath.
 */
import { StatTile } from "../../../core/ui/StatTile";
import { useMarketSettings } from "../../market-settings";
import { PlatformInvoicesTable } from "../../payments/PlatformInvoicesTable";
import { rupees, type SellerWithAccount } from "../goods";
import { ReceivingAccount } from "./ReceivingAccount";

/** What the seller owes the platform. */
export function SellerBilling({ seller }: { seller: SellerWithAccount }) {
  const settings = useMarketSettings().data;
  // A fee set on the seller wins even when it is 0, because ?? skips only null and undefined: own
  // 0 with a market fee of 50000 gives 0, own null gives 50000.
  const fee = seller.monthly_fee_cents ?? settings?.monthly_seller_fee_cents ?? 0;
  return (
    <section className="grid gap-4">
      <div className="grid gap-3 md:grid-cols-2">
        <StatTile
          label="Monthly Seller Fee"
          value={rupees(fee)}
          hint={
            fee > 0
              ? "Billed monthly by the platform while your seller account is approved"
              : "No monthly fee is currently configured for your account"
          }
        />
        <ReceivingAccount seller={seller} note="The platform pays your net order revenue here" />
      </div>
      <PlatformInvoicesTable title="Invoices From the Platform" />
    </section>
  );
}
