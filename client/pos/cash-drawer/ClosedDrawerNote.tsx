import { Link } from "react-router";
import { useApp } from "../../core/session/app-context";
import { useDrawerState } from "./queries";

/** Nobody should wonder at closing time where cash came from that no day had counted yet. */
export function ClosedDrawerNote({ restaurantId }: { restaurantId: string }) {
  const { can } = useApp();
  const drawer = useDrawerState(restaurantId);
  if (!drawer || drawer.is_open) return null;
  return (
    <p className="tone-warning rounded-xl px-3 py-2 text-sm">
      The cash drawer is closed. This cash counts towards the day that is started next.{" "}
      {can("cash") && (
        <Link className="font-semibold underline" to="/cash">
          Start the day
        </Link>
      )}
    </p>
  );
}
