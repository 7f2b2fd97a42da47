import { useApp } from "../core/session/app-context";
import { HqTodayDigest } from "./HqTodayDigest";
import { TodayDigest } from "./TodayDigest";

export function TodayScreen() {
  const { restaurant } = useApp();
  if (!restaurant) return null;
  // A head office has no evening of its own, but a whole network of them.
  if (restaurant.account_type === "franchise_company") return <HqTodayDigest hq={restaurant} />;
  return <TodayDigest restaurant={restaurant} />;
}
