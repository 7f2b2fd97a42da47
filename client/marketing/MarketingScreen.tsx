/*
 * Shows a restaurant's marketing as tabs, with one section mounted at a time. The chosen tab lives
 * in this component, so a new visit starts at the customers. Modules that are closed on the
 * platform lose their tab, matched by id. Customers, coupons and reviews share one view mode,
 * while loyalty and offers take none. The default rules for points are reached by a link to the
 * settings.
 */
import { useState } from "react";
import { useClosedModules } from "../core/session/platform-status";
import { Icon } from "../core/ui/Icon";
import { SettingsLink } from "../core/ui/SettingsLink";
import { Tabs } from "../core/ui/Tabs";
import { useViewMode } from "../core/ui/view-mode";
import { CouponList } from "./coupons/CouponList";
import { CustomerList } from "./customer-list/CustomerList";
import { MarketingLoyaltyTab } from "./loyalty/MarketingLoyaltyTab";
import { HappyHourScreen } from "./offers/HappyHourScreen";
import { ReviewsList } from "./reviews/ReviewsList";

/**
 * These ids do three jobs: they type the tab state, choose the section below and are compared with
 * the closed modules. A changed id has to be changed in all of these places.
 */
const TABS = [
  { id: "customers", label: "👤 Customers" },
  { id: "coupons", label: "🎟 Coupons" },
  { id: "loyalty", label: "⭐ Loyalty" },
  { id: "happy_hours", label: "🏷️ Offers & Happy Hours" },
  { id: "reviews", label: "💬 Reviews" },
] as const;

/** A restaurant's day-to-day marketing. Its default rules for points are settings. */
export function MarketingScreen() {
  const [tab, setTab] = useState<(typeof TABS)[number]["id"]>("customers");
  // The three lists read and change the same value, so switching the view in one of them also
  // switches it in the other two.
  const [viewMode, onChangeViewMode] = useViewMode("marketing-campaigns");
  const view = { viewMode, onChangeViewMode };
  const closed = useClosedModules();
  // Filtering at each render lets a tab disappear or return while the screen is open, without
  // touching the chosen tab.
  const tabs = TABS.filter(({ id }) => !closed.includes(id));

  return (
    <div className="flex flex-col lg:h-full">
      <header className="px-4 pt-4 lg:px-6">
        <div className="mx-auto grid max-w-6xl grid-cols-1 gap-2">
          <h1 className="sr-only">Marketing</h1>
          <Tabs label="Marketing sections" tabs={tabs} value={tab} onChange={setTab} />
          <div className="flex items-center gap-3 text-muted text-sm">
            <p className="min-w-0 flex-1">
              <strong>Scope:</strong>{" "}
              <span className="sm:hidden">Loyalty campaigns, balances, coupons & offers.</span>
              <span className="max-sm:hidden">
                Marketing owns day-to-day loyalty operations (campaigns, member balances, tiers,
                coupons, and offers). Settings owns default point-earning & redemption rules.
              </span>
            </p>
            <SettingsLink className="btn btn-sm" to="/settings/guest-experience/loyalty">
              <Icon name="settings" size={16} />
              <span className="sm:hidden">Rules →</span>
              <span className="max-sm:hidden">Default loyalty rules</span>
            </SettingsLink>
          </div>
        </div>
      </header>
      <div className="scroll-y min-h-0 flex-1 p-4 lg:px-6">
        <div className="mx-auto max-w-6xl">
          {tab === "customers" && <CustomerList {...view} />}
          {tab === "coupons" && <CouponList {...view} />}
          {tab === "loyalty" && <MarketingLoyaltyTab />}
          {tab === "happy_hours" && <HappyHourScreen />}
          {tab === "reviews" && <ReviewsList {...view} />}
        </div>
      </div>
    </div>
  );
}
