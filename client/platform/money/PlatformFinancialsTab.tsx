/*
 * Puts the platform's money panels behind one row of tabs and shows one at a time. The tab list is
 * the source of the panel ids, and the chosen id is the only state kept here. The fee rates panel
 * also gets a callback that switches to the gateways.
 */
import { useState } from "react";
import { Tabs } from "../../core/ui/Tabs";
import { FeeRatesForm } from "./FeeRatesForm";
import { MarketplaceGatewaySettings } from "./MarketplaceGatewaySettings";
import { MarketTransactionsLedger } from "./MarketTransactionsLedger";
import { PlatformRevenuePanel } from "./PlatformRevenuePanel";
import { SellerBillingPanel } from "./SellerBillingPanel";
import { SellerPayoutsPanel } from "./SellerPayoutsPanel";

/**
 * `as const` keeps the ids as literal types, from which `PanelId` is derived. A new tab also needs
 * its own line in the render below, or choosing it shows an empty space.
 */
const PLATFORM_FINANCIALS_TABS = [
  { id: "providers", label: "Payment Gateways" },
  { id: "transactions", label: "Inbound Transactions" },
  { id: "payouts", label: "Seller Payouts" },
  { id: "income", label: "Platform Revenue" },
  { id: "billing", label: "Seller Billing" },
  { id: "fees", label: "Fee Rates" },
] as const;

type PanelId = (typeof PLATFORM_FINANCIALS_TABS)[number]["id"];

/** The money desk of the platform's markets. */
export function PlatformFinancialsTab() {
  // Only the chosen panel is mounted, so leaving a tab discards the state inside it, including
  // gateway edits that were not saved.
  const [panel, setPanel] = useState<PanelId>("providers");
  return (
    <div className="grid grid-cols-1 gap-4">
      <header className="grid gap-3">
        <div>
          <h2 className="kv-section-title">Platform Financials & Seller Payouts</h2>
          <p className="hidden text-muted text-sm sm:block">
            Payment gateways, the inbound transactions ledger, platform revenue, seller billing and
            payout disbursements.
          </p>
        </div>
        <Tabs
          label="Platform finances"
          tabs={PLATFORM_FINANCIALS_TABS}
          value={panel}
          onChange={setPanel}
          isSmall
        />
      </header>
      {panel === "providers" && <MarketplaceGatewaySettings />}
      {panel === "transactions" && <MarketTransactionsLedger />}
      {panel === "payouts" && <SellerPayoutsPanel />}
      {panel === "income" && <PlatformRevenuePanel />}
      {panel === "billing" && <SellerBillingPanel />}
      {panel === "fees" && <FeeRatesForm onSwitchToProviders={() => setPanel("providers")} />}
    </div>
  );
}
