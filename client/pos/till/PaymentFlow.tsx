import { notifyManager, useQueryClient } from "@tanstack/react-query";
import { useRef, useState } from "react";
import { formatMoney } from "../../core/money";
import { recordsChanged } from "../../core/records/changes";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { BillAndCouponDialog } from "../bill/BillAndCouponDialog";
import { CheckoutDialog } from "../checkout/CheckoutDialog";
import { type PaymentResult, useWaysToPay } from "../checkout/queries";
import { useBills } from "./use-bills";
import type { Till } from "./use-till";

type PaidPart = { change: number; balance: number };

/** From the pay button to the printed bill, and the bills of payments that arrive by themselves. */
export function PaymentFlow({ till }: { till: Till }) {
  const { order, view, restaurant, dialog } = till;
  const cache = useQueryClient();
  const { bill, showOwn, closeBill } = useBills(restaurant, dialog === "checkout");
  const [part, setPart] = useState<PaidPart>();
  const [shares, setShares] = useState<{ orderId: string; ways?: number }>();
  const [tenderCount, setTenderCount] = useState(0);
  const balanceRead = useRef<Promise<void>>(undefined);
  // The checkout opens with the answer at hand.
  useWaysToPay(restaurant.id);

  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  /** The checkout waits for the balance alone, not for every list that shows the order. */
  async function readBalance() {
    recordsChanged(cache, "orders", "order_items", "dining_tables");
    const reading = { queryKey: ["order", order?.id] as const, exact: true };
    await cache.refetchQueries(reading, { cancelRefetch: false });
    // The screens hear of it a moment later. Until then the checkout would take the till's own payment for news.
    await new Promise<void>((resolve) => notifyManager.schedule(resolve));
  }

  async function goOn({ closed, change, balance }: PaymentResult, ways?: number) {
    if (!order) return;
    // An online order stays open until its guest has it.
    if (closed || balance <= 0) {
      till.close("checkout");
      till.refresh();
      return showOwn(order.id, change);
    }
    setShares({ orderId: order.id, ways });
    balanceRead.current = readBalance();
    if (change > 0) {
      till.close("checkout");
      return setPart({ change, balance });
    }
    showToast(`✓ Payment received. ${money(balance)} still to pay`);
    await balanceRead.current;
    setTenderCount((count) => count + 1);
  }

  return (
    <>
      {order && (
        <Modal
          open={dialog === "checkout"}
          wide
          onClose={() => till.close("checkout")}
          title="Checkout"
        >
          <CheckoutDialog
            key={tenderCount}
            order={order}
            due={view.due}
            payments={till.payments}
            ways={shares?.orderId === order.id ? shares.ways : undefined}
            restaurant={restaurant}
            onOrderUpdated={readBalance}
            onDone={goOn}
          />
        </Modal>
      )}
      {part && (
        <ChangeDialog
          {...part}
          money={money}
          onClose={async () => {
            setPart(undefined);
            await balanceRead.current;
            till.open("checkout");
          }}
        />
      )}
      {bill && (
        <BillAndCouponDialog
          key={bill.orderId}
          order={{ id: bill.orderId }}
          change={bill.change}
          autoPrintOnOpen={bill.printsItself}
          opensDrawer
          restaurant={restaurant}
          onClose={() => {
            closeBill();
            // A payment from elsewhere takes nobody away from the order in hand.
            if (bill.orderId === order?.id) till.leave();
          }}
        />
      )}
    </>
  );
}

type ChangeProps = PaidPart & { money: (amount: number) => string; onClose: () => void };

/** No bill follows the first shares of a split, yet their guests wait for their change as well. */
function ChangeDialog({ change, balance, money, onClose }: ChangeProps) {
  return (
    <Modal
      open
      onClose={onClose}
      title="Money Received"
      footer={
        <button type="button" className="btn btn-primary btn-op w-full" onClick={onClose}>
          Next: {money(balance)} still to pay
        </button>
      }
    >
      <p className="tone-success break-words rounded-2xl px-4 py-8 text-center font-extrabold text-5xl sm:text-6xl">
        Change Due: {money(change)}
      </p>
    </Modal>
  );
}
