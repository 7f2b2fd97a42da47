/*
 * Shows the goods market as tabs for the catalogue, the buyer's orders and the seller portal, with
 * the chosen tab kept in the address. The session and the rights from useApp decide what a tab
 * holds: guests may browse, but get a sign-in prompt in place of orders. The catalogue can switch
 * to the orders tab through the callback it is given.
 */
import { Link } from "react-router";
import { supabase } from "../../core/backend/supabase";
import { useApp } from "../../core/session/app-context";
import { useAddressTab } from "../../core/ui/address-tab";
import { EmptyState } from "../../core/ui/EmptyState";
import { Tabs } from "../../core/ui/Tabs";
import { SponsoredAdSlot } from "../sponsored/SponsoredAdSlot";
import { GroceryCatalogue } from "./GroceryCatalogue";
import { MyMarketOrders } from "./MyMarketOrders";
import { SellerPortal } from "./seller/SellerPortal";

/**
 * The ids an address may ask for. They have to agree with the ids in TABS and with the comparisons
 * in the markup, or a button would lead to a tab that shows nothing.
 */
const DAILY_MARKET_TABS = ["catalog", "orders", "seller"] as const;

/**
 * Labels and icons in the order shown. The seller's entry is filtered out at render for those who
 * may not sell.
 */
const TABS = [
  { id: "catalog", label: "Shop the Market", icon: "basket" },
  { id: "orders", label: "My Orders", icon: "orders" },
  { id: "seller", label: "Seller Portal", icon: "market" },
] as const;

export function DailyMarketScreen() {
  // There may be no restaurant; the ad slot then gets undefined as its restaurantId.
  const { session, can, restaurant } = useApp();
  // An address may ask for the seller's tab even where it isn't offered: then it says why.
  const [tab, setTab] = useAddressTab(DAILY_MARKET_TABS, { staysOpen: true, namesFirst: true });
  // Guests count as allowed, so they see the seller's tab too. Only someone signed in without the
  // seller_portal right loses the button, and gets the restricted notice if the address still
  // names that tab.
  const maySell = !session || can("seller_portal");

  // On small screens the guest notice and the ad slot move below the tab's content through
  // order-last, so the goods come first there although they are last in the markup.
  return (
    // On phones the page scrolls, not the inner element: only then does the cart's button stay in sight.
    <div className="h-full">
      <div className="scroll-y h-full p-4 lg:p-6">
        <div className="mx-auto flex max-w-7xl flex-col gap-4">
          <header className="kv-page-header">
            <div className="min-w-0">
              <h1>Daily Goods Market</h1>
              <p className="hidden text-muted text-sm md:block">
                Fresh produce and supplies from approved local sellers. You pay the platform at
                checkout; the platform pays sellers.
              </p>
            </div>
            <Link to="/ad-market" className="btn btn-sm">
              Placement & Ad Market →
            </Link>
          </header>
          <Tabs
            label="Daily Goods Market"
            tabs={TABS.filter(({ id }) => id !== "seller" || maySell)}
            value={tab}
            onChange={setTab}
          />
          {!session && (
            <div className="card flex flex-wrap items-center justify-between gap-3 p-3 text-sm max-md:order-last">
              <p>
                <strong>Browsing as guest:</strong> sign in to check out, track orders, or sell on
                the market.
              </p>
              <SignInLink />
            </div>
          )}
          <SponsoredAdSlot
            placement="marketplace"
            client={supabase}
            restaurantId={restaurant?.id}
            className="max-md:order-last"
          />
          {tab === "catalog" && <GroceryCatalogue onViewOrders={() => setTab("orders")} />}
          {tab === "orders" &&
            (session ? (
              <MyMarketOrders />
            ) : (
              <div className="card">
                <EmptyState
                  icon="📦"
                  title="My Orders"
                  hint="Sign in to track your market orders and deliveries."
                  action={<SignInLink />}
                />
              </div>
            ))}
          {tab === "seller" &&
            (maySell ? (
              <SellerPortal />
            ) : (
              <div className="card">
                <EmptyState
                  icon="🔒"
                  title="Seller Portal is restricted"
                  hint="Your role doesn't have access to the Seller Portal. Ask your restaurant admin to grant it (Team → staff profile, or Settings → Market Access)."
                />
              </div>
            ))}
        </div>
      </div>
    </div>
  );
}

/**
 * Stands below the component that uses it. That works because the constant is read only when the
 * screen renders, after the whole module has run.
 */
const SignInLink = () => (
  <Link to="/login" className="btn btn-primary btn-sm">
    Sign In →
  </Link>
);
