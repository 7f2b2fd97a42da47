/*
 * Lists the parties that share a table in a card beside that table, and hands a tap on a party or
 * an action to the caller. The caller mounts it to open it: it then shows itself as a popover,
 * measures itself and takes its place once. It keeps no open state of its own, so the close
 * button, Escape, a click elsewhere and a choice all call `onClose`, and the caller has to unmount
 * it.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";
import { useCloseOnBack } from "../core/ui/back-button";
import { Icon } from "../core/ui/Icon";
import { type OpenOrder, partyName } from "./rows";

type Props = {
  label: string;
  orders: readonly OpenOrder[];
  guests: number;
  onClose: () => void;
  onOpenOrder?: (orderId: string) => void;
  onSeatAdditionalGroup?: () => void;
  onInitiateMove?: () => void;
};

/**
 * Pixels kept free between the card and its table, and between the card and the edges of the
 * window.
 */
const EDGE = 8;

/** Opens above a table, over everything else, so that a small map can neither shrink nor cut it. */
export function PartiesAtTable({
  label,
  orders,
  guests,
  onClose,
  onOpenOrder,
  onSeatAdditionalGroup,
  onInitiateMove,
}: Props) {
  const cardRef = useRef<HTMLDivElement>(null);

  // A layout effect runs before the browser paints, so the card isn't seen in the wrong place
  // first. The parent element must be the table, since its box decides the position. `showPopover`
  // has to come before measuring, because a closed popover isn't displayed and measures zero.
  useLayoutEffect(() => {
    const card = cardRef.current;
    const table = card?.parentElement?.getBoundingClientRect();
    if (!card || !table) return;
    card.showPopover();
    const { width, height } = card.getBoundingClientRect();
    // In a window 400 wide, a card 288 wide may start anywhere from 8 to 104. The lower limit is
    // applied last, so a card too large for the window still shows its beginning.
    const within = (at: number, size: number, room: number) =>
      Math.max(EDGE, Math.min(at, room - size - EDGE));
    // With the table's top at 100 and a card 200 high this is -108, so the card goes below the
    // table.
    const above = table.top - height - EDGE;
    card.style.left = `${within(table.left + (table.width - width) / 2, width, innerWidth)}px`;
    card.style.top = `${within(above < EDGE ? table.bottom + EDGE : above, height, innerHeight)}px`;
  }, []);

  useCloseOnBack(true, onClose);
  // Lets the listeners, which are attached once, call the `onClose` of the latest render.
  const closeSoon = useEffectEvent(onClose);
  useEffect(() => {
    const listening = new AbortController();
    // Capturing on the window hears a click before the elements inside can stop it. The click that
    // opened the card has already passed this phase, so it can't close the card again. Aborting
    // the signal removes both listeners.
    const options = { capture: true, signal: listening.signal };
    // The browser's own way to close a popover would also take a hurried second tap on the table.
    const onClick = ({ target }: Event) => cardRef.current?.contains(target as Node) || closeSoon();
    window.addEventListener("click", onClick, options);
    window.addEventListener("keydown", ({ key }) => key === "Escape" && closeSoon(), options);
    return () => listening.abort();
  }, []);

  // Calls `onClose` before the action, so that state set by the action has the last word.
  const choose = (action: () => void) => () => {
    onClose();
    action();
  };
  return (
    <div
      ref={cardRef}
      popover="manual"
      role="dialog"
      aria-label={`Parties at table ${label}`}
      className="kv-floating-menu fixed m-0 w-72 max-w-[94vw] rounded-2xl p-3 text-ink"
    >
      <div className="mb-2 flex items-center justify-between gap-2 font-bold">
        Table {label} · {orders.length} {orders.length === 1 ? "Group" : "Groups"} ({guests}p)
        <button type="button" className="btn btn-ghost btn-sm px-2" onClick={onClose}>
          <Icon name="close" size={16} label="Close" />
        </button>
      </div>
      <div className="scroll-y grid max-h-60 gap-2">
        {orders.map((order) => {
          const name = partyName(order, orders);
          const party = (
            <>
              <span className="truncate">
                🛒 #{order.order_no}
                {name && ` · ${name}`}
              </span>
              <span>({order.guest_count || 1}p)</span>
            </>
          );
          return onOpenOrder ? (
            <button
              key={order.id}
              type="button"
              className="btn btn-primary justify-between"
              onClick={choose(() => onOpenOrder(order.id))}
            >
              {party}
            </button>
          ) : (
            <p key={order.id} className="flex justify-between gap-2 font-semibold">
              {party}
            </p>
          );
        })}
      </div>
      {(onSeatAdditionalGroup || onInitiateMove) && (
        <div className="mt-2 grid auto-cols-fr grid-flow-col gap-2">
          {onSeatAdditionalGroup && (
            <button
              type="button"
              className="btn btn-sm"
              title="Assign another split group or guest to this table"
              onClick={choose(onSeatAdditionalGroup)}
            >
              🪑 Add Group
            </button>
          )}
          {onInitiateMove && (
            <button
              type="button"
              className="btn btn-sm"
              title="Move table order to another table"
              onClick={choose(onInitiateMove)}
            >
              🔄 Move
            </button>
          )}
        </div>
      )}
    </div>
  );
}
