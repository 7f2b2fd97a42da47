import { type ReactNode, useEffect } from "react";
import { useApp } from "../../core/session/app-context";
import { lazyScreen } from "../../core/ui/lazy-screen";
import { clearOrderTerminalDevice, useTerminalRestaurant } from "./device";

const OrderTerminal = lazyScreen(() => import("./OrderTerminal"), "OrderTerminal");

/** A device that is bound as an order terminal shows nothing else. */
export function OrderTerminalGate({ children }: { children: ReactNode }) {
  const { appMode, session, restaurants, restaurant, setRestaurantId } = useApp();
  const boundId = useTerminalRestaurant(appMode);
  const bound = restaurants.find(({ id }) => id === boundId);
  const isOther = Boolean(bound) && restaurant?.id !== boundId;
  // While they load there are none.
  const isLost = boundId !== null && restaurants.length > 0 && !bound;

  useEffect(() => {
    if (isOther && boundId) setRestaurantId(boundId);
  }, [isOther, boundId, setRestaurantId]);
  useEffect(() => {
    if (isLost) clearOrderTerminalDevice(appMode);
  }, [isLost, appMode]);

  return session && bound ? <OrderTerminal restaurant={bound} /> : children;
}
