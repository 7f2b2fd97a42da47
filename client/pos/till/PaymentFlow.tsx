import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import { isPlainObject } from "../../core/plain-object";
import { supabase } from "../../core/supabase";
import { Modal } from "../../core/ui/Modal";
import type { OrderLine } from "../order/lines";
import type { Payment, TillOrder } from "../order/queries";
import { BillDialog, CheckoutDialog, type CheckoutResult } from "./payment-dialogs";
import type { Till } from "./use-till";

/** Without lines and payments the bill's dialog reads them itself. */
type Bill = { order: TillOrder; change: number; items?: OrderLine[]; payments?: Payment[] };

/** From the pay button to the printed bill, and the bills of payments that arrive by themselves. */
export function PaymentFlow({ till }: { till: Till }) {
  const { order, view, payments, restaurant, dialog } = till;
  const [bill, setBill] = useState<Bill>();
  useBillOfIncomingPayment(till, setBill);

  function finish({ closed, change }: CheckoutResult) {
    till.close("checkout");
    till.refresh();
    if (closed && order) setBill({ order, change, items: view.live, payments: [...payments] });
  }

  return (
    <>
      {CheckoutDialog && order && (
        <Modal
          open={dialog === "checkout"}
          wide
          onClose={() => till.close("checkout")}
          title="Checkout"
        >
          <CheckoutDialog
            order={order}
            due={view.due}
            restaurant={restaurant}
            onOrderUpdated={till.refresh}
            onDone={finish}
          />
        </Modal>
      )}
      {BillDialog && order && (
        <BillDialog
          open={dialog === "receipt"}
          onClose={() => till.close("receipt")}
          order={order}
          restaurant={restaurant}
          items={view.live}
          payments={payments}
          tableName={order.dining_tables?.label}
        />
      )}
      {BillDialog && bill && (
        <BillDialog
          {...bill}
          open
          autoPrintOnOpen
          restaurant={restaurant}
          tableName={bill.order.dining_tables?.label}
          onClose={() => {
            setBill(undefined);
            till.leave();
          }}
        />
      )}
    </>
  );
}

/** Opens the bill of a payment that was confirmed elsewhere. Of all open tills, one prints it. */
function useBillOfIncomingPayment(till: Till, show: (bill: Bill) => void) {
  const cache = useQueryClient();
  const { id, settings } = till.restaurant;
  const printsAlone =
    isPlainObject(settings.receipt) && settings.receipt.auto_print_on_payment === true;
  const isInCheckout = till.dialog === "checkout";

  useEffect(() => {
    if (!BillDialog) return;
    async function onConfirmed(transaction: { id: string; order_id: string | null }) {
      cache.invalidateQueries({ queryKey: ["orders"] });
      if (!printsAlone || isInCheckout || !transaction.order_id) return;
      const claim = { p_transaction_id: transaction.id };
      const { data: isOurs } = await supabase.rpc("claim_payment_print", claim);
      if (!isOurs) return;
      const { data: order } = await supabase
        .from("orders")
        .select("*, dining_tables(label)")
        .eq("id", transaction.order_id)
        .maybeSingle();
      if (order) show({ order, change: 0 });
    }

    const channel = supabase.channel(`pos-auto-print-money-${id}`);
    const changes = {
      event: "*",
      schema: "public",
      table: "payment_transactions",
      filter: `restaurant_id=eq.${id}`,
    } as const;
    channel.on("postgres_changes", changes, ({ new: after, old: before }) => {
      const isNews = "status" in after && after.status === "confirmed";
      if (isNews && !("status" in before && before.status === "confirmed")) {
        onConfirmed(after as { id: string; order_id: string | null });
      }
    });
    channel.subscribe();
    return () => void supabase.removeChannel(channel);
  }, [id, printsAlone, isInCheckout, cache, show]);
}
