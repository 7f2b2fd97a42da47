export const GROCERY_DELIVERY_STEPS = [
  { id: "confirmed", label: "Order Confirmed" },
  { id: "packed", label: "Packed & Weighed" },
  { id: "out_for_delivery", label: "Out for Delivery" },
  { id: "delivered", label: "Delivered" },
] as const;

type Ordered = { id: string; checkout_group_id: string | null; created_at: string };

/** The orders of one checkout stand together, where the newest of them stands. */
export function groupByCheckout<Order extends Ordered>(newestFirst: Order[]) {
  const groups = new Map<string, { id: string; createdAt: string; orders: Order[] }>();
  for (const order of newestFirst) {
    const id = order.checkout_group_id || order.id;
    const group = groups.get(id);
    if (group) group.orders.push(order);
    else groups.set(id, { id, createdAt: order.created_at, orders: [order] });
  }
  return [...groups.values()];
}

/** From 0. A status of which the buyer knows nothing counts as the first. */
export const deliveryStep = (status: string) =>
  Math.max(
    0,
    GROCERY_DELIVERY_STEPS.findIndex(({ id }) => id === status),
  );
