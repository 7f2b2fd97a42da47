/*
 * Lists what is in the cart with an estimated total and the button that sends it. Cart, currency
 * and the right to order come from the guest menu context, while sending itself belongs to the
 * parent, which reports back through isSending.
 */
import { EmptyState } from "../../core/ui/EmptyState";
import { CartLineRow } from "../menu/CartLineRow";
import { estimatedTotal, useCartLines } from "../menu/cart";
import { useGuestMenu } from "../menu/menu-context";

type Props = {
  pricesIncludeTax: boolean;
  /**
   * Changes the sentence under the total and nothing else; the order is sent the same way either
   * way.
   */
  isConfirmedByWaiter: boolean;
  isSending: boolean;
  onSend: () => void;
};

export function OrderTab({ pricesIncludeTax, isConfirmedByWaiter, isSending, onSend }: Props) {
  const { cart, currency, money, canOrder } = useGuestMenu();
  const lines = useCartLines(cart);
  // Stands below both hooks, which have to run for an empty cart too. It also keeps the send
  // button away, so onSend is not reachable from here without lines.
  if (lines.length === 0) {
    return <EmptyState icon="🍽️" title="Your order is empty. Add something from the menu." />;
  }
  // The button is disabled while an order is on its way, so a second tap does not send it twice,
  // and also where ordering is off. "Sending…" is tested first and wins over the other two labels.
  return (
    <div className="grid grid-cols-1 gap-4 p-3">
      <div className="kv-menu-card rounded-2xl border border-line px-4">
        {lines.map((line) => (
          <CartLineRow key={line.key} line={line} />
        ))}
      </div>
      <div>
        <p className="flex items-baseline justify-between gap-4 font-extrabold text-xl">
          Estimated total <span>{money(estimatedTotal(lines, currency))}</span>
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
