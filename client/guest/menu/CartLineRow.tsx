/*
 * Draws one cart line with its name, extras, note and total, and turns the buttons under it into
 * quantity changes. The row keeps no state of its own: the line comes in as a prop, while the cart
 * and the money format come from the menu context. A press goes to the cart, and the new quantity
 * shows once the parent passes the changed line down again.
 */
import { useDishTexts } from "../../menu/dish";
import { type CartLine, lineTotal } from "./cart";
import { useGuestMenu } from "./menu-context";

/** One line of a guest's cart, with what he can still change of it. */
export function CartLineRow({ line }: { line: CartLine }) {
  const { cart, currency, money } = useGuestMenu();
  const { name } = useDishTexts(line.item);
  // The line is addressed by its own key and not by the dish's id. The new quantity is absolute:
  // at 3, minus sends 2 and plus sends 4. At 1, minus sends 0, which is the same call that Remove
  // makes, so what becomes of an emptied line is decided in cart.setQuantity and not here.
  const setQuantity = (qty: number) => cart.setQuantity(line.key, qty);
  // The typeof test lets a happy hour price of 0 still show the badge, while null or undefined
  // hides it. The extras are tested with length > 0 because React would print a bare 0.
  return (
    <div className="grid gap-2 border-line border-b py-3 last:border-0">
      <div className="flex justify-between gap-3">
        <div className="min-w-0">
          <p translate="no" className="font-bold leading-snug [overflow-wrap:anywhere]">
            {name}
          </p>
          {typeof line.item.happy_hour_price === "number" && (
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
        <span className="font-bold">{money(lineTotal(line, currency))}</span>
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
