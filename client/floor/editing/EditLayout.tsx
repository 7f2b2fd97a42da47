/*
 * Puts the layout designer on screen where the live room would be. The studio's code comes in
 * separately through a dynamic import, with a loading row in its place until then. Errors raised
 * in the studio go back through writes.setAlert, the setter that also closes the alert bar above
 * it.
 */
import { useMemo } from "react";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { lazyScreen, WhileLoading } from "../../core/ui/lazy-screen";
import { groupRows } from "../rows";
import type { Floor } from "../use-floor";

const FloorCadStudio = lazyScreen(() => import("./FloorCadStudio"), "FloorCadStudio");

/** The designer in the place of the live room. */
export function EditLayout({ floor }: { floor: Floor }) {
  const { restaurant, room, plan, writes } = floor;
  // Orders without a table_id are dropped first, which is what makes the cast to string hold. The
  // memo keeps one grouping until room.orders changes, so a new floor.now alone does not regroup.
  const ordersAt = useMemo(
    () =>
      groupRows(
        room.orders.filter(({ table_id }) => table_id),
        ({ table_id }) => table_id as string,
      ),
    [room.orders],
  );
  return (
    <div className="kv-viewport-locked kv-drawing-board flex h-full flex-col">
      {writes.alert && (
        <div role="alert" className="tone-danger flex items-center gap-2 px-3 py-1 font-semibold">
          <span className="min-w-0 flex-1">{writes.alert}</span>
          <button
            type="button"
            className="btn btn-sm btn-ghost"
            aria-label="Close"
            onClick={() => writes.setAlert(null)}
          >
            ✕
          </button>
        </div>
      )}
      <WhileLoading value={<LoadingRows rows={1} className="min-h-96" />}>
        <FloorCadStudio
          restaurantId={restaurant.id}
          currency={restaurant.currency}
          locale={restaurant.locale}
          now={floor.now}
          plans={room.plans}
          plan={plan.plan}
          tables={room.tables}
          ordersAt={ordersAt}
          onSelectPlan={plan.choose}
          onError={writes.setAlert}
          onDone={floor.actions.endEditing}
        />
      </WhileLoading>
    </div>
  );
}
