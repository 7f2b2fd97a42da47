/*
 * Gathers what the waitlist panel needs for the current restaurant and shows it below a switch
 * between the views. Waiting parties, tables and open orders are read separately, and the panel
 * joins them by table id.
 */
import { useDiningTables } from "../../core/records/tables";
import { useRestaurant } from "../../core/session/app-context";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { useNow } from "../../core/venue-time";
import { useFloorWaitlist, useOpenOrders } from "../../floor";
import { useRefreshReception } from "../use-refresh";
import { BookingsWaitlistPanel } from "./BookingsWaitlistPanel";

/** The waiting list among the guests: the same live queue as beside the bookings. */
export function GuestsWaitlistTab() {
  const restaurant = useRestaurant();
  // Entries fall back to an empty list, so isPending is what tells the panel a list still loading
  // from one with nobody in it.
  const { data: entries = [], isPending } = useFloorWaitlist(restaurant.id);
  const { data: tables = [] } = useDiningTables(restaurant.id);
  const { data: openOrders = [] } = useOpenOrders(restaurant.id);
  // The toggle below is given the same key, so both speak of one preference.
  const [viewMode, setViewMode] = useViewMode("guests-waitlist");
  const now = useNow();
  const refresh = useRefreshReception();
  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="justify-self-end">
        <ViewModeToggle
          value={viewMode}
          onChange={setViewMode}
          preferenceKey="guests-waitlist"
          label="Waitlist"
        />
      </div>
      <BookingsWaitlistPanel
        restaurant={restaurant}
        entries={entries}
        loading={isPending}
        tables={tables}
        occupiedTableIds={new Set(openOrders.map(({ table_id }) => table_id))}
        now={now}
        viewMode={viewMode}
        onRefresh={refresh}
      />
    </div>
  );
}
