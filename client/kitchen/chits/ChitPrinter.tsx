import { useEffect } from "react";
import { useLocation } from "react-router";
import { useApp } from "../../core/session/app-context";
import { printWaitingChits } from "./print-queue";
import { useChitChanges, useOpenChits } from "./queries";

/** The kitchen's own screen never prints by itself, and who has no till has no tickets to look after. */
export function useChitRestaurant() {
  const { can } = useApp();
  return useTillRestaurant(can("pos"));
}

function useTillRestaurant(hasTill: boolean) {
  const { restaurant, session } = useApp();
  const { pathname } = useLocation();
  const isTill = Boolean(session) && hasTill && !pathname.startsWith("/kds");
  return isTill && restaurant ? restaurant.id : undefined;
}

/** Brings the kitchen's tickets to paper wherever a till's account is signed in, locked or in whoever's hands. */
export function ChitPrinter() {
  const { accountCan } = useApp();
  const restaurantId = useTillRestaurant(accountCan("pos"));
  const chits = useOpenChits(restaurantId);
  useChitChanges(restaurantId);
  useEffect(() => {
    if (restaurantId) printWaitingChits(chits);
  }, [restaurantId, chits]);
  return null;
}
