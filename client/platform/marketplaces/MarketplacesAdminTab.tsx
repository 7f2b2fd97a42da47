/*
 * Puts grocery sellers, listing moderation and a pointer to the payment gateways behind one row of
 * tabs. The choice lives in local state and not in the address, so each mount begins with the
 * sellers. Only the chosen panel is mounted, and switching away drops what it held, such as the
 * seller filter.
 */
import { useState } from "react";
import { Link } from "react-router";
import { Tabs } from "../../core/ui/Tabs";
import { ListingModerationPanel } from "../../markets";
import { GrocerySellersAdmin } from "./GrocerySellersAdmin";

/**
 * The literal ids give the state below its type. A new entry also needs its own branch in the
 * markup, or its tab opens on nothing.
 */
const TABS = [
  { id: "sellers", label: "Grocery Sellers" },
  { id: "listings", label: "Equipment & Auctions" },
  { id: "gateways", label: "Payment Providers" },
] as const;

export function MarketplacesAdminTab() {
  const [tab, setTab] = useState<(typeof TABS)[number]["id"]>("sellers");
  return (
    <div className="grid gap-4">
      <header>
        <h2 className="kv-section-title">Marketplaces & Supplier Network</h2>
        <p className="text-muted text-sm">
          Onboard wholesale grocery sellers and moderate commercial restaurant equipment listings
          and auctions.
        </p>
      </header>
      <Tabs
        label="Marketplaces & Supplier Network"
        tabs={TABS}
        value={tab}
        onChange={setTab}
        isSmall
      />
      {tab === "sellers" && <GrocerySellersAdmin />}
      {tab === "listings" && <ListingModerationPanel />}
      {tab === "gateways" && (
        <div className="card grid justify-items-start gap-2">
          <p className="font-semibold">Payment gateways are configured in one canonical screen.</p>
          <p className="text-muted">
            Merchant VPAs, API keys and escrow bank details live under Money → Seller Payouts & Fees
            → Payment Gateways.
          </p>
          <Link to="/platform?tab=financials" className="btn btn-primary">
            Open Payment Gateways →
          </Link>
        </div>
      )}
    </div>
  );
}
