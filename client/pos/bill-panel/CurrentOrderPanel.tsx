/*
 * Shows the till's current order as header, lines, totals and actions, or an invitation to start
 * one when none is open. Everything comes from the `till` object passed in, and the panel keeps no
 * order data of its own. The footer with the two ways to the payments stays in place in both
 * cases.
 */
import { Link } from "react-router";
import { useKeptFocus } from "../../core/ui/keep-focus";
import { PlusSign } from "../../core/ui/PlusSign";
import { IncomingMoneyDialog } from "../incoming-money/IncomingMoneyDialog";
import type { Till } from "../till/use-till";
import { OrderActions } from "./OrderActions";
import { OrderHeader } from "./OrderHeader";
import { OrderLines } from "./OrderLines";
import { OrderTotals } from "./OrderTotals";

type Props = { till: Till; now: number };

/** The bill that is being built. */
export function CurrentOrderPanel({ till, now }: Props) {
  // Read once so that the check below narrows it: the four parts receive an order that is surely
  // there.
  const { order } = till;
  const ref = useKeptFocus<HTMLElement>();
  // Below the `lg` width the panel is visible only while `till.showsCart` is set; from `lg` on it
  // stands beside the rest regardless. It is hidden by CSS and not unmounted, so its parts keep
  // their state when a narrow screen switches away.
  return (
    <section
      ref={ref}
      aria-label="Current order"
      className={`flex min-h-0 flex-col bg-surface lg:w-[22.5rem] lg:border-line lg:border-s min-[87rem]:w-[25rem] ${till.showsCart ? "flex-1 lg:flex-none" : "max-lg:hidden"}`}
    >
      {order ? (
        <>
          <OrderHeader till={till} order={order} now={now} />
          <OrderLines till={till} order={order} />
          <OrderTotals till={till} order={order} />
          <OrderActions till={till} order={order} />
        </>
      ) : (
        <NoOrder till={till} />
      )}
      <footer className="flex justify-center gap-1 border-line border-t py-1 max-sm:hidden">
        <button
          type="button"
          className="btn btn-ghost btn-sm"
          title="Open Live & Historical Incoming Payments pop-up"
          onClick={() => till.open(IncomingMoneyDialog)}
        >
          💸 Payments
        </button>
        <Link
          className="btn btn-ghost btn-sm"
          title="Open full Live & Historical Payments page"
          to="/payments"
        >
          Full Page ↗
        </Link>
      </footer>
    </section>
  );
}

/**
 * Drawn only when the till has no order, which is also the case while it is still loading.
 */
function NoOrder({ till }: { till: Till }) {
  const { view } = till;
  // Comes first so that "No order open" and its button do not appear before the till has finished
  // loading.
  if (till.isLoading) return <p className="m-auto text-muted">Loading…</p>;
  // Paying first outranks the timing label: with `isPayFirst` set the box says "Pay before
  // kitchen" whatever `timing` holds. Otherwise it shows the timing's label, or "Pay at the end"
  // when there is none.
  return (
    <div className="m-auto grid max-w-72 justify-items-center gap-3 p-6 text-center">
      <span className="text-5xl">🧾</span>
      <h2 className="font-bold text-xl">No order open</h2>
      <p className="text-muted">Tap a dish, or start an order.</p>
      <button type="button" className="btn btn-primary btn-op" onClick={() => till.open("new")}>
        <PlusSign /> New order
      </button>
      <div
        data-testid="pos-workflow-rule"
        className={`mt-3 rounded-xl px-4 py-3 text-sm ${view.isPayFirst ? "tone-warning" : "tone-neutral"}`}
      >
        <strong>
          💳 {view.isPayFirst ? "Pay before kitchen" : (view.timing?.label ?? "Pay at the end")}
        </strong>
        {view.isPayFirst && <p>Payment is collected when sending orders to the kitchen.</p>}
      </div>
    </div>
  );
}
