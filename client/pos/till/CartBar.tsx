/*
 * Draws the bar that names the order in hand on small screens, with its number of dishes, what is
 * still unsent and the total. It reads everything from the till and changes only one thing there:
 * a tap shows the cart.
 */
import { formatMoney } from "../../core/money";
import { orderTitle } from "../order/names";
import { quantityOf } from "../order/order-view";
import type { Till } from "./use-till";

/** On small screens the order waits below the menu, under the thumb. */
export function CartBar({ till }: { till: Till }) {
  const { view, order, orderId, restaurant } = till;
  // The bar gives way once the cart itself is shown. It checks the id and not the order, because
  // the order may still be undefined; the title then falls back to “Current Order”.
  if (!orderId || till.showsCart) return null;
  const unsent = quantityOf(view.drafts);
  return (
    <button
      type="button"
      data-testid="pos-mobile-cart-bar"
      className="kv-action-bar btn-primary focus-ring mx-2 my-1.5 flex min-h-13 items-center gap-3 rounded-2xl bg-brand-600 px-4 text-start text-on-brand shadow-lg lg:hidden"
      onClick={till.showCart}
    >
      <span className="text-xl">🧾</span>
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-2 font-bold">
          <span className="truncate">{order ? orderTitle(order) : "Current Order"}</span>
          <span className="badge bg-white text-slate-900">{quantityOf(view.live)}</span>
        </span>
        {unsent > 0 && <span className="block text-sm">{unsent} unsent</span>}
      </span>
      <span className="font-extrabold">
        Cart · {formatMoney(view.total, restaurant.currency, restaurant.locale)} →
      </span>
    </button>
  );
}
