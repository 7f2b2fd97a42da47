/*
 * Shows the last step for an order with nothing due: a summary of the amounts and one button that
 * calls onSettle. It keeps no state and does not work out the balance. The zero amounts are fixed
 * text, so the parent must show this panel only when nothing is left to pay.
 */
import type { ReactNode } from "react";
import type { CheckoutOrder } from "./use-checkout";

type Props = {
  order: CheckoutOrder;
  /** What was paid for dishes that left the bill afterwards. */
  overpaid: number;
  /**
   * Locks the button and changes its label while the order is being closed, so that a second tap
   * does not settle twice.
   */
  isBusy: boolean;
  onSettle: () => void;
  money: (amount: number) => string;
  /** Stands at the button. */
  children?: ReactNode;
};

/** Nothing is left to tender: the order only needs closing. */
export function SettlePanel({ order, overpaid, isBusy, onSettle, money, children }: Props) {
  // Points above zero choose the headline and add the discount row. The discount is added back to
  // the total to show the original: a total of 0 with 120 off reads as 120.
  const { loyalty_points_used: points, loyalty_discount: discount } = order;
  return (
    <section className="card flex flex-col gap-3 p-4 text-center">
      <span className="text-4xl" aria-hidden="true">
        🎉
      </span>
      <h3 className="font-bold text-lg">
        {points > 0 ? "Bill Fully Paid by Loyalty Points!" : "Nothing left to pay"}
      </h3>
      <p className="text-muted text-sm">
        Balance due is {money(0)}. No additional cash or card tender required.
      </p>
      <dl className="grid grid-cols-[1fr_auto] gap-2 text-left text-sm [&_dd]:text-right">
        <dt>Original Order Total:</dt>
        <dd>{money(order.total + discount)}</dd>
        {points > 0 && (
          <>
            <dt>Loyalty Points Discount:</dt>
            <dd>
              −{money(discount)} ({points} pts)
            </dd>
          </>
        )}
        <dt className="font-bold">Amount to Pay:</dt>
        <dd className="font-bold">{money(0)}</dd>
        {overpaid > 0 && (
          <>
            <dt className="font-bold">Goes back to the guest:</dt>
            <dd className="font-bold">{money(overpaid)}</dd>
          </>
        )}
      </dl>
      {children}
      <button
        type="button"
        className="btn btn-success btn-op w-full"
        disabled={isBusy}
        aria-busy={isBusy}
        onClick={onSettle}
      >
        {isBusy ? "Settling order…" : "✓ Settle & Complete Order"}
      </button>
    </section>
  );
}
