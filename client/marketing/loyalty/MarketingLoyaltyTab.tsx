/*
 * Puts the loyalty tab together from a hint that leads to the default rules, the head-office
 * banner and the programs hub. The session supplies the restaurants and the rights, and its
 * refresh is handed to the hub to run after a change.
 */
import { useApp, useRestaurant } from "../../core/session/app-context";
import { resolveHqPolicy } from "../../core/session/hq-policy";
import { Icon } from "../../core/ui/Icon";
import { SettingsLink } from "../../core/ui/SettingsLink";
import { HqPolicyBanner } from "../../franchise";
import { LoyaltyProgramsHub } from "./LoyaltyProgramsHub";

export function MarketingLoyaltyTab() {
  const { can, restaurants, refreshRestaurants } = useApp();
  const restaurant = useRestaurant();
  // Any state but "editable" locks the hub, and the lock outranks the person's rights: even
  // someone who has both "settings" and "marketing" can then only read.
  const isLocked = resolveHqPolicy(restaurant, restaurants, "loyalty.rules").state !== "editable";
  return (
    <div className="grid grid-cols-1 gap-4">
      <div className="tone-info hidden items-center gap-3 rounded-2xl px-4 py-2.5 text-sm sm:flex">
        <p className="min-w-0 flex-1">
          <strong>Day-to-day loyalty operations:</strong> Manage active reward campaigns, tiers, and
          member point balances here in Marketing. Base earning & redemption defaults live in
          Settings.
        </p>
        <SettingsLink className="btn btn-sm" to="/settings/guest-experience/loyalty">
          <Icon name="settings" size={16} /> Edit default loyalty rules
        </SettingsLink>
      </div>
      <HqPolicyBanner policyKey="loyalty.rules" />
      <LoyaltyProgramsHub
        restaurants={restaurants}
        currentRestaurant={restaurant}
        canManage={!isLocked && (can("settings") || can("marketing"))}
        onProgramChanged={refreshRestaurants}
      />
    </div>
  );
}
