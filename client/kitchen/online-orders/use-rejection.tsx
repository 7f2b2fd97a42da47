import { isOrderPaid } from "../../core/orders/order-payments";
import { useConfirm } from "../../core/ui/use-confirm";
import type { OnlineOrder } from "./AggregatorOrderDetail";

/** One tap too many must not send money back: a paid order is rejected after a question. */
export function useRejection() {
  const { confirm, dialog } = useConfirm();
  const mayReject = async (order: OnlineOrder) =>
    !isOrderPaid(order) ||
    confirm(`The guest has already paid. Reject order #${order.order_no}?`, "Reject");
  return { mayReject, dialog };
}
