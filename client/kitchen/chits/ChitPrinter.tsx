import { useEffect } from "react";
import { useLocation } from "react-router";
import { useApp } from "../../core/session/app-context";
import { printWaitingChits } from "./print-queue";
import { useChitChanges, useOpenChits } from "./queries";

/** The kitchen's own screen never prints by itself, and who has no till has no tickets to look after. */
export function useChitRestaurant() {
  const { restaurant, session, can } = useApp();
  const { pathname } = useLocation();
  const isTill = Boolean(session) && can("pos") && !pathname.startsWith("/kds");
  return isTill && restaurant ? restaurant.id : undefined;
}

/** Brings the kitchen's tickets to paper wherever a till is open, also while it is locked. */
export function ChitPrinter() {
  const restaurantId = useChitRestaurant();
  const chits = useOpenChits(restaurantId);
  useChitChanges(restaurantId);
  useEffect(() => {
    if (restaurantId) printWaitingChits(chits);
  }, [restaurantId, chits]);
  return null;
}
