/*
 * Wraps the market access editor in a settings card that explains what the grants open, and passes
 * the restaurant and the onSaved callback straight through; the draft and the saving live in the
 * editor.
 */
import type { AreaProps } from "../areas/area";
import { SettingCard } from "../kit/SettingCard";
import { MarketAccessEditor } from "./MarketAccessEditor";

export function MarketAccessArea({ restaurant, onSaved }: AreaProps) {
  return (
    <SettingCard
      id="market-access"
      icon="market"
      tone="active"
      title="Marketplace & Ad Market role access"
      impact={{
        what: "Lets whole staff roles open the seller portal or the placement and ad market.",
        affects: ["Seller Portal", "Ad Market", "Navigation Menu"],
        preview: { label: "Open Daily Market", to: "/daily-market" },
      }}
    >
      <MarketAccessEditor restaurant={restaurant} onSaved={onSaved} />
    </SettingCard>
  );
}
