import { useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useEffect } from "react";
import { useApp } from "../../core/session/app-context";
import { LoadingPage } from "../../core/ui/LoadingPage";
import { lazyScreen } from "../../core/ui/lazy-screen";
import { clearOrderTerminalDevice, useTerminalRestaurant } from "./device";

const OrderTerminal = lazyScreen(() => import("./OrderTerminal"), "OrderTerminal");

/** A device that is bound as an order terminal shows nothing else. */
export function OrderTerminalGate({ children }: { children: ReactNode }) {
  const { appMode, session, restaurants, restaurant, setRestaurantId } = useApp();
  const cache = useQueryClient();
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

  const records = ["restaurants", appMode, session?.user.id] as const;
  const isUnread =
    session && boundId && restaurants.length === 0 && cache.getQueryState(records)?.error;
  if (isUnread) return <Reconnecting />;
  return session && bound ? <OrderTerminal restaurant={bound} /> : children;
}

const RETRY_MS = 10_000;

/** After a power cut the tablet may be up before the server: guests don't see the staff's pages meanwhile. */
function Reconnecting() {
  const cache = useQueryClient();
  useEffect(() => {
    const timer = setInterval(() => {
      for (const key of ["profile", "memberships", "restaurants"] as const) {
        cache.invalidateQueries({ queryKey: [key] });
      }
    }, RETRY_MS);
    return () => clearInterval(timer);
  }, [cache]);
  return <LoadingPage />;
}
