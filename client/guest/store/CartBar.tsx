/*
 * Shows a bar at the foot of the store with the number of items, the sum to pay and the way to the
 * checkout. The sum comes from storeTotals, as in Checkout, so both begin with the same amount for
 * the same lines and delivery choice.
 */
import { countItems, useCartLines } from "../menu/cart";
import { useGuestMenu } from "../menu/menu-context";
import type { OnlineStoreState } from "./queries";
import { storeTotals } from "./totals";

type Props = { store: OnlineStoreState; isDelivery: boolean; onCheckout: () => void };

export function CartBar({ store, isDelivery, onCheckout }: Props) {
  const { cart, money } = useGuestMenu();
  const lines = useCartLines(cart);
  const count = countItems(lines);
  // An empty cart has no bar. This return must stay below the hooks, which React needs in the same
  // order on every render.
  if (count === 0) return null;
  return (
    <div className="kv-action-bar fixed inset-x-0 bottom-0 z-20 border-line border-t bg-surface pb-[env(safe-area-inset-bottom)]">
      <div className="mx-auto flex max-w-5xl items-center gap-3 p-3">
        <div className="min-w-0 flex-1 leading-tight">
          <p className="text-muted text-sm">
            {count === 1 ? "1 item" : `${count} items`} · No registration needed
          </p>
          <strong className="text-xl">{money(storeTotals(lines, store, isDelivery).total)}</strong>
        </div>
        <button type="button" className="btn kv-menu-btn btn-op text-base" onClick={onCheckout}>
          Checkout & Pay Online →
        </button>
      </div>
    </div>
  );
}
