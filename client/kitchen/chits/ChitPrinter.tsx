import { useEffect } from "react";
import { useLocation } from "react-router";
import { useApp } from "../../core/session/app-context";
import { printWaitingChits } from "./print-queue";
import { useChitChanges, useOpenChits } from "./queries";

/** Whose tickets this device looks after: who has no till has none, and a cook has the dishes on his screen. */
export function useChitRestaurant() {
  const { can } = useApp();
  const { pathname } = useLocation();
  return useTillRestaurant(can("pos") && !pathname.startsWith("/kds"));
}

function useTillRestaurant(hasTill: boolean) {
  const { restaurant, session } = useApp();
  return session && hasTill ? restaurant?.id : undefined;
}

/**
 * Brings the kitchen's tickets to paper wherever a till's account is signed in, locked or in whoever's hands. On the
 * kitchen's screen, too: a small restaurant has one tablet.
 */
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
