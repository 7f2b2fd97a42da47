/*
 * Lays out the ad market: a heading, the tabs, a sponsored ad and the panel of the chosen tab. The
 * chosen tab comes from `useAddressTab`, and only its panel is mounted, so switching tabs drops
 * whatever component state the previous panel held. Guests see the same tabs as everyone else,
 * with an extra card that asks them to sign in.
 */
import { Link } from "react-router";
import { supabase } from "../../core/backend/supabase";
import { useApp } from "../../core/session/app-context";
import { useAddressTab } from "../../core/ui/address-tab";
import { Tabs } from "../../core/ui/Tabs";
import { EquipmentListingsBoard } from "../equipment/EquipmentListingsBoard";
import { SponsoredAdSlot } from "../sponsored/SponsoredAdSlot";
import { AdSlotCatalogue } from "./AdSlotCatalogue";
import { MyAdsPanel } from "./MyAdsPanel";

/**
 * Has to name the same IDs as `TABS`. A new tab needs an entry in both lists and a line for its
 * panel at the end of the screen.
 */
const AD_MARKET_TABS = ["listings", "placements", "my_ads"] as const;

const TABS = [
  { id: "listings", label: "Equipment & Auctions", icon: "tag" },
  { id: "placements", label: "Ad Placements", icon: "ads" },
  { id: "my_ads", label: "My Ads", icon: "person" },
] as const;

/** Equipment, and places for advertising. Visitors may look around. */
export function AdMarketScreen() {
  // Either may be missing. No session brings up the guest card, and without a restaurant the ad
  // slot gets an undefined ID.
  const { session, restaurant } = useApp();
  const [tab, setTab] = useAddressTab(AD_MARKET_TABS, { staysOpen: true, namesFirst: true });

  return (
    <div className="scroll-y h-full p-4 lg:p-6">
      <div className="mx-auto flex max-w-7xl flex-col gap-4">
        <header className="kv-page-header">
          <div className="min-w-0">
            <h1>📣 Sponsored Placements & Brand Partnerships</h1>
            <p className="hidden text-muted text-sm md:block">
              High-visibility sponsored placements across table QR ordering menus, diner digital
              receipts, and hospitality discovery screens.
            </p>
          </div>
          <Link to="/daily-market" className="btn btn-sm">
            Daily Goods Market →
          </Link>
        </header>
        <Tabs label="Ad market" tabs={TABS} value={tab} onChange={setTab} />
        {!session && (
          <div className="card flex flex-wrap items-center justify-between gap-3 p-3 text-sm max-md:order-last">
            <p>
              <strong>Browsing as guest:</strong> sign in to post listings, place bids, or buy ad
              placements.
            </p>
            <Link to="/login" className="btn btn-primary btn-sm">
              Sign In →
            </Link>
          </div>
        )}
        <SponsoredAdSlot
          placement="marketplace"
          client={supabase}
          restaurantId={restaurant?.id}
          className="max-md:order-last"
        />
        {tab === "listings" && <EquipmentListingsBoard />}
        {tab === "placements" && <AdSlotCatalogue />}
        {tab === "my_ads" && <MyAdsPanel />}
      </div>
    </div>
  );
}
