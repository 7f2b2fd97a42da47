/*
 * Picks the row of buttons at the foot of the bill from the state of the order. The checks run in
 * a fixed order: a closed order offers the next one, an online order that needs no payment at the
 * till goes to `OnlineOrderActions`, and what is left gets the buttons for more, send and pay.
 * Amounts and states come ready from `till.view`; the taps go back to functions of the same
 * `till`.
 */
import { formatMoneySmart } from "../../core/money";
import { isDirectOnlineOrder, isOnlineOrder } from "../../core/orders/order-channels";
import { isAwaitingOnlinePayment } from "../../core/orders/order-payments";
import { OnlineOrderActions } from "../online-orders/OnlineOrderActions";
import { quantityOf } from "../order/order-view";
import type { TillOrder } from "../order/queries";
import { orderProps, type Till } from "../till/use-till";
import { MoreActions } from "./MoreActions";

/**
 * What moves the order on, where the thumb is. Each button keeps its place: a hurried second tap on "Send" must
 * not find "Pay" there.
 */
export function OrderActions({ till, order }: { till: Till; order: TillOrder }) {
  const { view, restaurant, isLoading } = till;
  // Loading counts as busy, so sending and paying wait until the order has arrived in full.
  const isBusy = till.isBusy || isLoading;
  const money = (amount: number) =>
    formatMoneySmart(amount, restaurant.currency, restaurant.locale);

  // This comes before the online check, so a finished online order also ends with "New order".
  if (view.isClosed) {
    return (
      <Actions>
        <p className="flex-1 text-center font-bold">{closedText(order)}</p>
        <button type="button" className="btn btn-primary btn-op" onClick={till.leave}>
          New order
        </button>
      </Actions>
    );
  }

  // With nothing unsent the send button disappears, and "More" grows into the free width so that
  // the pay button stays where it was.
  const unsent = quantityOf(view.drafts);
  // A direct online order counts from the start, one from another online channel once it is paid.
  // Either still gets the normal till buttons below while its online payment is awaited.
  const isPaidBefore = isDirectOnlineOrder(order) || (view.isPaid && isOnlineOrder(order));
  if (isPaidBefore && !isAwaitingOnlinePayment(order)) {
    // What it needs depends on dishes and payments, which are still on their way.
    if (isLoading) return null;
    // `orderProps` comes first, so the `isBusy` given here wins over one of the same name in it.
    return (
      <OnlineOrderActions
        {...orderProps(till, order)}
        isBusy={isBusy}
        onSend={till.sendToKitchen}
        onPay={till.pay}
      />
    );
  }
  // Paying leads when the house takes money first, dishes are unsent and something is due: with 2
  // unsent and 15 due the button reads "Pay & send · 15" as money, and the send button loses its
  // green.
  const paysFirst = view.isPayFirst && unsent > 0 && view.due > 0;
  // After a part payment the button names the rest: 12 due of a total of 30 shows 12. With nothing
  // due it falls back to the total.
  const amount = money(view.due > 0 ? view.due : view.total);
  // `canClose` lifts the ban on a zero amount: with 0 due the button is disabled, unless the bill
  // can be closed, when it reads "Close bill" without an amount. Being busy blocks it either way.
  const cannotPay = isBusy || ((view.total <= 0 || view.due <= 0) && !view.canClose);

  return (
    <>
      <Actions>
        <button
          type="button"
          className={`btn btn-op px-3 text-base ${unsent === 0 ? "flex-1" : ""}`}
          aria-label="More order actions"
          title="More: move table, park, repeat round, fire course, receipt, discounts"
          onClick={() => till.openOnOrder(MoreActions)}
        >
          ⋯{unsent === 0 && " More"}
        </button>
        {unsent > 0 && (
          <button
            type="button"
            className={`btn btn-op min-w-0 flex-1 px-2 text-base ${paysFirst ? "" : "btn-success"}`}
            disabled={isBusy}
            aria-busy={isBusy}
            onClick={till.sendToKitchen}
          >
            <span>
              Send to <span className="whitespace-nowrap">kitchen · {unsent}</span>
            </span>
          </button>
        )}
        <button
          type="button"
          className={`btn btn-op w-[42%] px-2 text-base ${paysFirst || unsent === 0 ? "btn-primary" : ""}`}
          data-testid={paysFirst ? "pos-pay-and-send-btn" : undefined}
          disabled={cannotPay}
          onClick={till.pay}
        >
          <span>
            {paysFirst ? "Pay & send" : view.canClose ? "Close bill" : "Pay"}{" "}
            {view.total > 0 && !view.canClose && (
              <span className="whitespace-nowrap">
                {paysFirst && "· "}
                {amount}
              </span>
            )}
          </span>
        </button>
      </Actions>
      {view.live.length === 0 && view.paid === 0 && !isLoading && (
        <div className="grid px-3 pb-3">
          <button
            type="button"
            className="btn btn-ghost text-danger"
            onClick={till.cancelEmptyOrder}
          >
            Cancel this empty order
          </button>
        </div>
      )}
    </>
  );
}

function Actions({ children }: { children: React.ReactNode }) {
  return <div className="kv-action-bar flex items-center gap-2 px-3 pt-1 pb-3">{children}</div>;
}

/**
 * Expects a closed order: whatever isn't cancelled is called paid here.
 */
function closedText(order: TillOrder) {
  if (order.status === "cancelled") return "✕ Order Cancelled";
  return isOnlineOrder(order) ? "✓ Paid Online & Handed Over" : "✓ Paid";
}
