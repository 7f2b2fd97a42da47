import { Navigate } from "react-router";
import { useApp } from "../core/session/app-context";
import { TodayDigest } from "./TodayDigest";

export function TodayScreen() {
  const { restaurant } = useApp();
  if (!restaurant) return null;
  // A head office has no evening of its own: it begins where its work is.
  if (restaurant.account_type === "franchise_company") return <Navigate to="/" replace />;
  return <TodayDigest restaurant={restaurant} />;
}
