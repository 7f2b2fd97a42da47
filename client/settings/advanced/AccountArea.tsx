/*
 * Shows what kind of account the restaurant is, with its id, and offers the conversion to a
 * Franchise HQ below. The conversion itself is left to FranchiseAccountCard, which gets onSaved as
 * its onConverted callback.
 */
import type { Restaurant } from "../../core/session/app-context";
import { FranchiseAccountCard } from "../../franchise";
import type { AreaProps } from "../areas/area";
import { SettingCard } from "../kit/SettingCard";

/**
 * The order of the checks decides: a franchise_company stays an HQ even if it has a parent. A
 * parent id alone makes an outlet, whatever other type is stored, and an empty type without a
 * parent reads as standalone.
 */
function accountTypeInWords({ account_type, parent_franchise_id }: Restaurant): string {
  if (account_type === "franchise_company") return "Corporate Franchise HQ";
  if (account_type === "franchisee" || parent_franchise_id) return "Franchise Partner Outlet";
  return "Standalone Restaurant";
}

export function AccountArea({ restaurant, onSaved }: AreaProps) {
  return (
    <SettingCard
      id="account"
      icon="hq"
      title="Account type & Franchise HQ conversion"
      impact={{
        what: "Shows what kind of account this is, and turns a restaurant into a Franchise HQ that leads outlets.",
        affects: ["Navigation Mode", "Franchise Console (/franchise)", "Outlet Governance"],
      }}
    >
      <div>
        <p>
          Current account type: <strong>{accountTypeInWords(restaurant)}</strong>
        </p>
        <p className="text-muted text-sm [overflow-wrap:anywhere]">ID: {restaurant.id}</p>
      </div>
      <FranchiseAccountCard restaurant={restaurant} onConverted={onSaved} />
    </SettingCard>
  );
}
