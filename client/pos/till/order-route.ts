import { useState } from "react";
import { useNavigate, useParams } from "react-router";

/**
 * The order in the address. The page may follow the address a moment later; an order that one goes to counts at
 * once, so that a quick tap on a dish lands there.
 */
export function useOrderRoute() {
  const { orderId: routeId } = useParams();
  const navigate = useNavigate();
  const [move, setMove] = useState<{ from: string | undefined; to: string | undefined }>();
  // Whoever comes back here later hasn't just left: each new address makes the move forgotten.
  const [lastRouteId, setLastRouteId] = useState(routeId);
  if (routeId !== lastRouteId) {
    setLastRouteId(routeId);
    setMove(undefined);
  }
  return {
    orderId: move && move.from === routeId ? move.to : routeId,
    goTo(to: string | undefined) {
      setMove({ from: routeId, to });
      navigate(to ? `/pos/${to}` : "/pos");
    },
    /** For an order that has no place here: Back doesn't lead to it again. */
    dropOrder() {
      setMove({ from: routeId, to: undefined });
      navigate("/pos", { replace: true });
    },
  };
}
