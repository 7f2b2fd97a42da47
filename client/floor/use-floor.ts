/*
 * Joins the floor's data, its view settings and the actions on a table into the one object that
 * ServiceQueues and others read. Steps and room come first, because the queues are worked out from
 * them. A single writes object is shared with moving and seating, so there is one busy marker and
 * one alert. A tap answers a running search for a table before it opens an order, cleans or seats.
 * Before a table is cleaned or given to a party, whenLeft asks about guests who may still be
 * there.
 */
import { useEffect, useMemo, useState } from "react";
import { useNavigate } from "react-router";
import { changeRow } from "../core/backend/write";
import { useApp, useRestaurant } from "../core/session/app-context";
import { useStableActions } from "../core/stable-actions";
import { showToast } from "../core/toast";
import { useNow } from "../core/venue-time";
import { useMoving } from "./moving/use-moving";
import { useGuestsLeft } from "./paid-early/use-guests-left";
import type { TableView } from "./room-view";
import { useSeating } from "./seating/use-seating";
import { useServiceQueues } from "./service-queues/use-service-queues";
import { useFloorSteps } from "./use-floor-steps";
import { useFloorWrites } from "./use-floor-writes";
import { useRoom } from "./use-room";
import type { FloorView } from "./views/RoomControls";
import { useShownPlan } from "./views/use-shown-plan";
import { useTableFilter } from "./views/use-table-filter";
import { useWaitingList } from "./waiting-list/use-waiting-list";

/** The room, how it is looked at, and what a tap on a table does. What one does there has a folder of its own. */
export function useFloor() {
  const restaurant = useRestaurant();
  const { can } = useApp();
  const navigate = useNavigate();
  const now = useNow(30_000);
  const steps = useFloorSteps(restaurant);
  const room = useRoom(restaurant.id);
  const queues = useServiceQueues(restaurant, room.tables, steps);
  const writes = useFloorWrites();

  const [view, setView] = useState<FloorView>("map");
  const [isEditing, setIsEditing] = useState(false);
  const [isLegendShown, setIsLegendShown] = useState(false);
  const plan = useShownPlan(room.plans, room.views);
  const filter = useTableFilter(room.views);

  const moving = useMoving(writes);
  const seating = useSeating(restaurant.id, writes);
  const { move, cancel: endMove } = moving;
  // Without isLoaded, tables that arrive before the orders would look empty and end the move. A
  // source table that has no view gives undefined, not 0, and leaves the move running.
  const isAlone = move !== null && room.isLoaded && room.viewOf(move.source)?.orders.length === 0;
  useEffect(() => {
    if (!isAlone) return;
    endMove();
    showToast("These guests no longer sit there");
  }, [isAlone, endMove]);
  const waitingList = useWaitingList(restaurant.id, steps, seating);
  const [seatAt, setSeatAt] = useState<string>();
  // A move that is under way goes before a party from the waiting list.
  const pick = moving.pick ?? waitingList.pick;
  const guestsLeft = useGuestsLeft();

  const mayServe = can("pos");
  const openOrder = (orderId: string) => navigate(`/pos/${orderId}`);
  // A tap cleans without a message, since success is then undefined; the clean action passes one
  // with the table's label.
  const clean = ({ table }: TableView, success?: string) =>
    writes.write(
      table.id,
      () =>
        changeRow(
          "dining_tables",
          table.id,
          { status: "free", status_since: new Date().toISOString() },
          { refusal: "Your role doesn't mark tables as cleaned" },
        ),
      { stale: ["dining_tables"], success },
    );

  /** Guests who have paid and still wait for food keep their table until somebody says that they have left. */
  const whenLeft = async (view: TableView, goOn: () => unknown) => {
    // Any answer but the two below does nothing. Ordering is offered only to those with the till
    // right, and not while a tap is meant to choose a table.
    const choice = await guestsLeft.ask(view, { mayOrder: mayServe && !pick });
    if (choice === "left") goOn();
    if (choice === "order") setSeatAt(view.table.id);
  };

  function tap(tapped: TableView) {
    const { table, orders } = tapped;
    writes.setAlert(null);
    // Comes before the till right is checked, so that a host without it can still seat a party. A
    // table with no role goes straight to pick, without the question about guests who have left.
    if (pick) {
      const isWanted = pick.roleOf(tapped) !== undefined;
      return isWanted ? whenLeft(tapped, () => pick.pick(tapped)) : pick.pick(tapped);
    }
    if (!mayServe) return;
    // A single order opens in the POS; with two or more, nothing is opened from here.
    if (orders.length > 0) return orders[1] ? undefined : openOrder(orders[0]?.id as string);
    if (table.status === "needs_cleaning") return whenLeft(tapped, () => clean(tapped));
    return whenLeft(tapped, () => setSeatAt(table.id));
  }

  const stable = useStableActions({
    tap,
    openOrder,
    seat: (view: TableView) => whenLeft(view, () => setSeatAt(view.table.id)),
    startMove: moving.start,
    moveAll: (from: TableView) => {
      // A table to move to can be tapped on the map only.
      setView("map");
      moving.startWithAll(from);
    },
    clean: (dirty: TableView) =>
      whenLeft(dirty, () => clean(dirty, `Table ${dirty.table.label} marked cleaned.`)),
    endEditing: () => {
      setIsEditing(false);
      setView("map");
    },
  });
  /** What one can do with a table, wherever it is shown. Who has no till looks on, and seats whom the host's lists name. */
  const actions = useMemo(() => {
    // tap and endEditing are kept for everybody, as tap checks the till right itself.
    const { tap, endEditing, ...atTill } = stable;
    const offered: Partial<typeof atTill> = mayServe ? atTill : {};
    return { tap, endEditing, ...offered };
  }, [stable, mayServe]);

  return {
    restaurant,
    can,
    now,
    steps,
    room,
    queues,
    writes,
    view,
    setView,
    plan,
    filter,
    isLegendShown,
    toggleLegend: () => setIsLegendShown(!isLegendShown),
    isEditing: isEditing && can("floor_edit"),
    startEditing: () => setIsEditing(true),
    moving,
    seating,
    waitingList,
    pick,
    tableToSeat: room.viewOf(seatAt),
    guestsLeftDialog: guestsLeft.dialog,
    closeSeating: () => setSeatAt(undefined),
    actions,
  };
}
export type Floor = ReturnType<typeof useFloor>;
export type TableActions = Floor["actions"];
