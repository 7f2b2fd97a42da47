/*
 * Shows the tables of one floor plan, as a map or a grid, and turns a tap into either a new order
 * or an existing bill. Tables, open orders and paid orders come from separate queries and are
 * joined by table id into PickableTable entries, which both views draw from. A tap on a table with
 * several parties switches to a list of their bills. The chosen plan is held by the caller, while
 * the shared table is local state.
 */
import { useState } from "react";
import { formatMoneySmart } from "../../core/money";
import { tableStatusStyle } from "../../core/orders/table-statuses";
import { useDiningTables, useFloorPlans } from "../../core/records/tables";
import { type Restaurant, useRestaurant } from "../../core/session/app-context";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { NamedPicture } from "../../core/ui/NamedPicture";
import { formatMinutesCompact, minutesSince, useNow } from "../../core/venue-time";
import {
  compareTableLabels,
  elementsOf,
  groupRows,
  guestsOf,
  partyName,
  TableMap,
  useGuestsLeft,
  useOpenOrders,
  usePaidOrders,
} from "../../floor";

type Tables = NonNullable<ReturnType<typeof useDiningTables>["data"]>;
type Orders = NonNullable<ReturnType<typeof useOpenOrders>["data"]>;
type PaidOrders = NonNullable<ReturnType<typeof usePaidOrders>["data"]>;
/**
 * What a table view needs for drawing and for a tap. The order is the first of orders, or
 * undefined at a table without an open bill, and paid is filled only in that second case.
 */
export type PickableTable = {
  table: Tables[number];
  order: Orders[number] | undefined;
  /** Of every party there, oldest first. */
  orders: Orders;
  /** What its last guests have paid and still wait for. */
  paid: PaidOrders;
};

type Props = {
  planId: string | undefined;
  onChoosePlan: (planId: string) => void;
  isBusy: boolean;
  onBack: () => void;
  onPick: (tableId: string) => void;
  onOpenExisting: (orderId: string) => void;
};

export function TablePicker({
  planId,
  onChoosePlan,
  isBusy,
  onBack,
  onPick,
  onOpenExisting,
}: Props) {
  const restaurant = useRestaurant();
  const { id } = restaurant;
  // One moment is shared by the map and the grid, so the ages they show are counted from the same
  // time.
  const now = useNow();
  const { data: plans = [], isPending } = useFloorPlans(id);
  const { data: tables = [] } = useDiningTables(id);
  const { data: openOrders = [] } = useOpenOrders(id);
  const { data: paidOrders = [] } = usePaidOrders(id);
  const guestsLeft = useGuestsLeft();
  // Holds just the id of the table whose parties are listed; the entry itself is looked up again
  // on each render.
  const [sharedId, setSharedId] = useState<string>();

  // Falls back to the first plan when none has been chosen or the chosen one is no longer in the
  // list. It is undefined while there are no plans.
  const plan = plans.find((known) => known.id === planId) ?? plans[0];
  // Groups the orders once, so that each table below finds its own by id without searching the
  // whole list.
  const ordersAt = groupRows(openOrders, ({ table_id }) => table_id);
  const shown = tables
    .filter((table) => table.floor_plan_id === plan?.id)
    .sort(compareTableLabels)
    .map((table) => {
      const orders = ordersAt.get(table.id) ?? [];
      // An open bill takes precedence: paid orders are looked up only where no order is open, so a
      // table never carries both.
      const paid = orders[0] ? [] : paidOrders.filter(({ table_id }) => table_id === table.id);
      return { table, order: orders[0], orders, paid };
    });
  // The map is used once the plan has drawn elements or at least one table lies away from the
  // origin. A plan without elements whose tables are all at 0, 0 would stack them on one spot, so
  // it gets the grid.
  const isDrawn =
    plan &&
    (elementsOf(plan).length > 0 || shown.some(({ table }) => table.x !== 0 || table.y !== 0));

  // Several parties lead to the list of bills, one party straight to its bill. Only a table
  // without an open order reaches the guests-left question, and onPick follows only if the answer
  // allows it.
  async function pick({ table, order, orders, paid }: PickableTable) {
    if (orders.length > 1) return setSharedId(table.id);
    if (order) return onOpenExisting(order.id);
    if (await guestsLeft.ask({ table, paid }, { mayOrder: true, opensBill: true }))
      onPick(table.id);
  }
  // Built once for two uses: shown by itself, or handed to TableMap as its children.
  const grid = <TableGrid tables={shown} {...{ restaurant, now, isBusy }} onPick={pick} />;

  // Searches the current entries, so when the last bill at the table closes, the search finds
  // nothing and the normal view returns. It asks for more than 0 orders, not more than 1, so the
  // list stays open when two parties shrink to one.
  const shared = shown.find(({ table, orders }) => table.id === sharedId && orders.length > 0);
  if (shared) {
    return (
      <SharedTable
        entry={shared}
        restaurant={restaurant}
        onBack={() => setSharedId(undefined)}
        onOpen={onOpenExisting}
      />
    );
  }

  return (
    <div className="grid grid-cols-1 gap-4">
      <div className="kv-pill-rail">
        <button type="button" className="btn btn-sm" onClick={onBack}>
          ← Back
        </button>
        {plans.map(({ id, name }) => (
          <button
            key={id}
            type="button"
            aria-pressed={id === plan?.id}
            className={`btn btn-sm ${id === plan?.id ? "btn-primary" : ""}`}
            onClick={() => onChoosePlan(id)}
          >
            {name}
          </button>
        ))}
      </div>
      {isPending && <LoadingRows />}
      {!isPending && shown.length === 0 && (
        <p className="py-8 text-center text-muted">
          No tables here yet — add them on the Tables page.
        </p>
      )}
      {isDrawn && shown.length > 0 ? (
        <TableMap plan={plan} tables={shown} {...{ restaurant, now, isBusy }} onPick={pick}>
          {grid}
        </TableMap>
      ) : (
        grid
      )}
      {guestsLeft.dialog}
    </div>
  );
}

type SharedProps = {
  entry: PickableTable;
  restaurant: Restaurant;
  onBack: () => void;
  onOpen: (orderId: string) => void;
};

/** Whose bill is meant, where several parties sit at the table. */
function SharedTable({ entry: { table, orders }, restaurant, onBack, onOpen }: SharedProps) {
  const { currency, locale } = restaurant;
  return (
    <div className="grid gap-3">
      <div className="flex items-center gap-3">
        <button type="button" className="btn btn-sm" onClick={onBack}>
          ← Back
        </button>
        <h3 className="font-bold">
          Table {table.label} · {orders.length} {orders.length === 1 ? "Group" : "Groups"} (
          {guestsOf(orders)}p)
        </h3>
      </div>
      {orders.map((order) => {
        // Gets all orders of the table beside the one to be named. Without a name the button shows
        // just the order number.
        const name = partyName(order, orders);
        // A guest count of 0 is shown as 1p on the button.
        return (
          <button
            key={order.id}
            type="button"
            className="btn btn-op justify-between"
            onClick={() => onOpen(order.id)}
          >
            <span className="truncate">
              🛒 #{order.order_no}
              {name && ` · ${name}`}
            </span>
            <span>
              ({order.guest_count || 1}p) {formatMoneySmart(order.total, currency, locale)}
            </span>
          </button>
        );
      })}
    </div>
  );
}

type GridProps = {
  tables: readonly PickableTable[];
  restaurant: Restaurant;
  now: number;
  isBusy: boolean;
  /**
   * Receives the whole entry and not just an id, so pick can decide from its orders and paid lists
   * without another lookup.
   */
  onPick: (table: PickableTable) => void;
};

/**
 * Adds up the bills of all parties at a table: totals of 300 and 450 show as 750. An empty list
 * gives 0.
 */
const sumOf = (orders: Orders) => orders.reduce((sum, { total }) => sum + total, 0);

function TableGrid({ tables, restaurant, now, isBusy, onPick }: GridProps) {
  const { currency, locale } = restaurant;
  return (
    <div className="grid grid-cols-[repeat(auto-fill,minmax(6.75rem,1fr))] gap-2.5">
      {tables.map((entry) => {
        const { table, order, orders, paid } = entry;
        // The second argument tells whether the last guests have paid, which can affect the label
        // and colours beside the table's own status.
        const { label, colours } = tableStatusStyle(table.status, paid.length > 0);
        // Counted from the first order, which is the oldest. With parties that came 50 and 10
        // minutes ago the tile shows 50 minutes beside the sum of both bills. Without an order it
        // stays undefined, and the tile shows the status label instead.
        const age = order && formatMinutesCompact(minutesSince(order.opened_at, now));
        return (
          <button
            key={table.id}
            type="button"
            className={`focus-ring grid min-h-24 content-center gap-0.5 rounded-2xl px-2 py-2.5 text-center transition-transform active:scale-95 disabled:opacity-60 ${colours}`}
            disabled={isBusy}
            onClick={() => onPick(entry)}
          >
            <NamedPicture name={`Table ${table.label}, ${order ? "open bill" : label}`}>
              <span translate="no" className="truncate font-extrabold text-2xl leading-tight">
                {table.label}
              </span>
              <span className="text-sm">👥 {table.seats}</span>
              <span className="-mx-1.5 truncate font-semibold text-xs tracking-tight">
                {order ? `${formatMoneySmart(sumOf(orders), currency, locale)} · ${age}` : label}
              </span>
            </NamedPicture>
          </button>
        );
      })}
    </div>
  );
}
