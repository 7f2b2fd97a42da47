/*
 * Confirms a placed checkout in a dialog: a total for the whole, then one block for each seller's
 * order with its items, delivery fee and expected time. The amounts are printed as they come in
 * the server's answer and nothing is added up here. The parent decides through its callbacks what
 * follows, and whether there is a rest of the cart still to order.
 */
import { Modal } from "../../core/ui/Modal";
import { deliveryTime } from "./catalogue";
import { rupees } from "./goods";
import type { PlacedCheckout } from "./queries";

/** Shows what the server has recorded, not what the page had expected. */
export function OrderConfirmation({
  placed,
  isCharged,
  onDone,
  onOrderRest,
}: {
  /**
   * The heading counts by order_count while the blocks come from the orders list, so both have to
   * describe the same checkout.
   */
  placed: PlacedCheckout;
  /** Paid by UPI, where the other ways are only recorded. */
  isCharged: boolean;
  /**
   * Called by the main button and also when the dialog is closed, so both ways out lead to the
   * same place.
   */
  onDone: () => void;
  /** Where something was added to the cart after it had been sent. */
  onOrderRest?: () => void;
}) {
  // The dialog has no closed state of its own: it is open for as long as the parent renders it.
  // Passing onOrderRest brings in both the extra button and the warning, so the two can't appear
  // apart. A delivery fee of 0 reads as FREE, and an order without a transaction number simply has
  // no chip for it.
  return (
    <Modal
      open
      onClose={onDone}
      title="Order Confirmed"
      wide
      footer={
        <div className="flex flex-wrap justify-end gap-2">
          {onOrderRest && (
            <button type="button" className="btn w-full sm:w-auto" onClick={onOrderRest}>
              Order the rest
            </button>
          )}
          <button type="button" className="btn btn-primary w-full sm:w-auto" onClick={onDone}>
            View My Orders →
          </button>
        </div>
      }
    >
      <div className="grid gap-4">
        <div className="tone-success rounded-xl p-4">
          <h3 className="font-bold text-lg">
            {`${placed.order_count} ${placed.order_count === 1 ? "order" : "orders"} placed`}
          </h3>
          <p>
            {isCharged
              ? `Grand total recorded by the platform: ${rupees(placed.grand_total_cents)}.`
              : `Grand total recorded by the platform: ${rupees(placed.grand_total_cents)} — no real charge yet.`}
          </p>
        </div>
        {onOrderRest && (
          <p className="tone-warning rounded-xl p-3">
            This is what was in your cart when it was sent. What you have added since is still
            there, and not ordered yet.
          </p>
        )}
        {placed.orders.map((order) => (
          <article key={order.order_id} className="grid gap-2 rounded-xl border border-line p-3">
            <header className="flex flex-wrap items-center justify-between gap-2">
              <h4 className="font-semibold" translate="no">
                {`#${order.order_no} · ${order.seller_name}`}
              </h4>
              {order.transaction_no && (
                <code className="chip" translate="no">
                  {order.transaction_no}
                </code>
              )}
            </header>
            <p className="flex flex-wrap gap-x-4 text-sm">
              <span>{`Items: ${rupees(order.subtotal_cents)}`}</span>
              <span>
                {order.delivery_fee_cents
                  ? `Delivery: ${rupees(order.delivery_fee_cents)}`
                  : "Delivery: FREE"}
              </span>
              <strong>{`Total: ${rupees(order.total_cents)}`}</strong>
            </p>
            <p className="text-muted text-sm">
              {`Expected: ${deliveryTime(order.expected_delivery_at)}`}
            </p>
          </article>
        ))}
        <p className="text-muted text-sm">
          Each seller prepares and delivers their part of your checkout. Track everything under My
          Orders.
        </p>
      </div>
    </Modal>
  );
}
