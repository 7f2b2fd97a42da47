import { roundMoney } from "../core/money";
import type { OnlineOrder } from "./online-orders/AggregatorOrderDetail";
import { isOpenLine, type Ticket } from "./tickets";

/** A ticket as the order that its detail shows. */
export function onlineOrderOfTicket({ orderId, order, lines }: Ticket): OnlineOrder {
  const first = lines[0];
  // It is as far as its slowest dish.
  const slowest = lines.find(isOpenLine) ?? first;
  return {
    id: orderId,
    order_no: order.order_no,
    channel: order.channel,
    status: slowest?.status ?? order.status,
    opened_at: first?.sent_at ?? new Date().toISOString(),
    total: roundMoney(lines.reduce((sum, { line_total }) => sum + (Number(line_total) || 0), 0)),
    meta: order.meta ?? {},
    order_items: lines,
  };
}
