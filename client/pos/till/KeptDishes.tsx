import { useSyncExternalStore } from "react";
import { useDiningTables } from "../../core/records/tables";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { useTools } from "../../core/tools";
import { shortTableName, useOpenOrders } from "../../floor";
import { type LineEdit, newsOf } from "../order/lines";
import { orderLabel } from "../order/names";
import { useLineStore } from "../order/queries";

/**
 * What was typed without a connection goes out from every screen, not only from the till. Where whoever stands there takes
 * no orders, he reads what waits: its guests do, too.
 */
export function KeptDishes() {
  const { restaurant } = useApp();
  return restaurant && <Keeping restaurant={restaurant} />;
}

function Keeping({ restaurant }: { restaurant: Restaurant }) {
  const { can } = useApp();
  const store = useLineStore(restaurant);
  // The till says it itself, and draws nothing here with each tap.
  const edits = useSyncExternalStore(store.subscribe, () =>
    can("pos") ? NONE : store.state().edits,
  );
  const waiting = edits.filter(({ savedAt }) => savedAt === undefined);
  return waiting.length > 0 && <Notice restaurantId={restaurant.id} waiting={waiting} />;
}
const NONE: readonly LineEdit[] = [];

function Notice({ restaurantId, waiting }: { restaurantId: string; waiting: LineEdit[] }) {
  const { openTool } = useTools();
  const { data: orders = [] } = useOpenOrders(restaurantId);
  const { data: tables = [] } = useDiningTables(restaurantId);
  const labels = new Map(tables.map(({ id, label }) => [id, shortTableName(label)]));
  return (
    <section role="alert" className="tone-warning flex items-center gap-3 px-4 py-2">
      <div className="min-w-0 flex-1">
        <p className="font-bold">Tapped here without a connection, and not saved yet:</p>
        <ul translate="no" className="scroll-y max-h-[20dvh]">
          {waiting.map((edit) => {
            const order = orders.find(({ id }) => id === edit.line.order_id);
            return (
              <li key={edit.id}>
                {order && `${orderLabel(order, labels, orders)} · `}
                {newsOf(edit)}
              </li>
            );
          })}
        </ul>
        <p>It is saved as soon as somebody who takes orders enters the PIN here.</p>
      </div>
      <button type="button" className="btn btn-sm" onClick={() => openTool("pin-switch")}>
        Switch PIN
      </button>
    </section>
  );
}
