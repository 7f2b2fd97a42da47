/*
 * Shows a warning about dishes that were tapped without a connection. The line store of the
 * restaurant holds two lists: edits, which may still wait to be saved, and missed, which ended up
 * on no order. The permission to take orders decides which of the two a person sees, so at most
 * one notice appears at a time. Both notices share one layout, which looks up the open orders and
 * tables to name the order of each dish.
 */
import { type ReactNode, useSyncExternalStore } from "react";
import { useDiningTables } from "../../core/records/tables";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { useTools } from "../../core/tools";
import { shortTableName, useOpenOrders } from "../../floor";
import { newsOf } from "../order/lines";
import { orderLabel } from "../order/names";
import { useLineStore } from "../order/queries";

/**
 * What was typed without a connection goes out from every screen, and its guests wait for it. So every screen says what
 * came on no order, to whoever takes orders, and to anybody else what still waits for such a person.
 */
export function KeptDishes() {
  // The inner component is separate so that its hooks, which need a restaurant, run only when
  // there is one.
  const { restaurant } = useApp();
  return restaurant && <Keeping restaurant={restaurant} />;
}

function Keeping({ restaurant }: { restaurant: Restaurant }) {
  const { can } = useApp();
  const { openTool } = useTools();
  const store = useLineStore(restaurant);
  const takesOrders = can("pos");
  // The till says itself what waits, and draws nothing here with each tap.
  const edits = useSyncExternalStore(store.subscribe, () =>
    takesOrders ? NONE : store.state().edits,
  );
  // The mirror image of the subscription above: whoever takes orders gets the missed dishes,
  // anybody else an empty list. React compares snapshots by identity, so the store has to return
  // the same array until its content changes.
  const missed = useSyncExternalStore(store.subscribe, () =>
    takesOrders ? store.state().missed : NONE,
  );
  // An edit without savedAt has not been saved yet. For those who take orders the list is empty
  // here, so they get past the missed dishes to the null below.
  const waiting = edits.filter(({ savedAt }) => savedAt === undefined);
  if (missed.length > 0) {
    return (
      <Notice
        restaurantId={restaurant.id}
        title="Tapped without a connection, and on no order now:"
        dishes={missed}
      >
        <button type="button" className="btn btn-sm" onClick={store.forgetMissed}>
          Got it
        </button>
      </Notice>
    );
  }
  if (waiting.length === 0) return null;
  return (
    <Notice
      restaurantId={restaurant.id}
      title="Tapped here without a connection, and not saved yet:"
      dishes={waiting.map((edit) => ({
        id: edit.id,
        orderId: edit.line.order_id,
        dish: newsOf(edit),
      }))}
      hint="It is saved as soon as somebody who takes orders enters the PIN here."
    >
      <button type="button" className="btn btn-sm" onClick={() => openTool("pin-switch")}>
        Switch PIN
      </button>
    </Notice>
  );
}
/**
 * One shared array, since a fresh [] in each snapshot would look like a change to React and make
 * it render without end.
 */
const NONE: readonly never[] = [];

type NoticeProps = {
  restaurantId: string;
  title: string;
  dishes: readonly { id: string; orderId: string; dish: string; reason?: string }[];
  hint?: string;
  children: ReactNode;
};

function Notice({ restaurantId, title, dishes, hint, children }: NoticeProps) {
  // Both lists default to empty while they load, so the dishes are shown at once and the order
  // names join them later.
  const { data: orders = [] } = useOpenOrders(restaurantId);
  const { data: tables = [] } = useDiningTables(restaurantId);
  const labels = new Map(tables.map(({ id, label }) => [id, shortTableName(label)]));
  return (
    <section role="alert" className="tone-warning flex items-center gap-3 px-4 py-2">
      <div className="min-w-0 flex-1">
        <p className="font-bold">{title}</p>
        <ul className="scroll-y max-h-[20dvh]">
          {dishes.map(({ id, orderId, dish, reason }) => {
            // An order that is not among the open ones gives no label, and the dish then stands
            // alone.
            const order = orders.find((open) => open.id === orderId);
            return (
              <li key={id}>
                <span translate="no">
                  {order && `${orderLabel(order, labels, orders)} · `}
                  {dish}
                </span>
                {reason && (
                  <>
                    {" "}
                    · <span>{reason}</span>
                  </>
                )}
              </li>
            );
          })}
        </ul>
        {hint && <p>{hint}</p>}
      </div>
      {children}
    </section>
  );
}
