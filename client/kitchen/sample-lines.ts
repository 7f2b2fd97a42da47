/*
 * Builds a complete KitchenLine from an id and the few values a test cares about. Values given for
 * the line replace its defaults, and those under order are merged one level deeper, so { order: {
 * channel: "x" } } still leaves order_no at 7.
 */
import type { KitchenLine, KitchenOrder } from "./tickets";

/** Kitchen lines for tests: what a test is about, and defaults for the rest. */
export function line(
  id: string,
  more: Partial<Omit<KitchenLine, "orders">> & { order?: Partial<KitchenOrder> } = {},
): KitchenLine {
  // Taken out here, or it would land on the line as a column of its own.
  const { order, ...columns } = more;
  return {
    id,
    order_id: "order",
    name: id,
    qty: 1,
    modifiers: [],
    note: null,
    course: 1,
    station: "kitchen",
    status: "new",
    sent_at: null,
    ready_at: null,
    served_at: null,
    line_total: 0,
    ...columns,
    orders: {
      order_no: 7,
      status: "placed",
      channel: "dine_in",
      total: 0,
      meta: {},
      closed_at: null,
      dining_tables: null,
      ...order,
    },
  } as KitchenLine;
}
