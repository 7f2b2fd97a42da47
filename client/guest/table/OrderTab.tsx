import { useSyncExternalStore } from "react";
import { EmptyState } from "../../core/ui/EmptyState";
import { useDishTexts } from "../../menu/dish";
import { type CartLine, estimatedTotal, lineTotal, withQuantity } from "./cart";
import { useTableContext } from "./table-context";

type Props = {
  pricesIncludeTax: boolean;
  isConfirmedByWaiter: boolean;
  isSending: boolean;
  onSend: () => void;
};

export function OrderTab({ pricesIncludeTax, isConfirmedByWaiter, isSending, onSend }: Props) {
  const { cart, money, canOrder } = useTableContext();
  const lines = useSyncExternalStore(cart.subscribe, cart.getLines);
  if (lines.length === 0) {
    return <EmptyState icon="🍽️" title="Your order is empty. Add something from the menu." />;
  }
  return (
    <div className="grid grid-cols-1 gap-4 p-3">
      <div className="kv-menu-card rounded-2xl border border-line px-4">
        {lines.map((line) => (
          <Line key={line.key} line={line} />
        ))}
      </div>
      <div>
        <p className="flex items-baseline justify-between gap-4 font-extrabold text-xl">
          Estimated total <span>{money(estimatedTotal(lines))}</span>
        </p>
        <p className="text-muted text-sm">
          {pricesIncludeTax ? "Prices include tax." : "Tax is added to your final bill."}{" "}
          {isConfirmedByWaiter
            ? "Sent to your waiter for confirmation before it goes to the kitchen."
            : "Your order goes straight to the kitchen."}
        </p>
      </div>
      <button
        type="button"
        className="btn kv-menu-btn btn-op sticky bottom-22 w-full shadow-lg"
        disabled={isSending || !canOrder}
        aria-busy={isSending}
        onClick={onSend}
      >
        {isSending ? "Sending…" : canOrder ? "Send order" : "Order with your waiter"}
      </button>
    </div>
  );
}

function Line({ line }: { line: CartLine }) {
  const { cart, money } = useTableContext();
  const { name } = useDishTexts(line.item);
  const setQuantity = (qty: number) => cart.change(withQuantity(cart.getLines(), line.key, qty));
  return (
    <div className="grid gap-2 border-line border-b py-3 last:border-0">
      <div className="flex justify-between gap-3">
        <div className="min-w-0">
          <p translate="no" className="font-bold leading-snug [overflow-wrap:anywhere]">
            {name}
          </p>
          {line.item.happy_hour_price !== null && (
            <span className="chip tone-success my-1">🍹 Happy Hour</span>
          )}
          {line.mods.length > 0 && (
            <p className="text-muted text-sm">{line.mods.map(({ name }) => name).join(", ")}</p>
          )}
          {line.note && (
            <p translate="no" className="text-sm [overflow-wrap:anywhere]">
              📝 {line.note}
            </p>
          )}
        </div>
        <span className="font-bold">{money(lineTotal(line))}</span>
      </div>
      <div className="flex items-center gap-1">
        <button
          type="button"
          className="btn size-11 p-0 text-2xl"
          aria-label="Decrease quantity"
          onClick={() => setQuantity(line.qty - 1)}
        >
          −
        </button>
        <output className="min-w-10 text-center font-extrabold text-lg">{line.qty}</output>
        <button
          type="button"
          className="btn size-11 p-0 text-2xl"
          aria-label="Increase quantity"
          onClick={() => setQuantity(line.qty + 1)}
        >
          +
        </button>
        <button
          type="button"
          className="btn btn-ghost ms-auto text-danger"
          onClick={() => setQuantity(0)}
        >
          Remove
        </button>
      </div>
    </div>
  );
}
