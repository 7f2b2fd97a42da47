/*
 * Adds up the orders at one table into guests, extra people, waiting time and money.
 */
import { metaOf } from "../core/orders/order-meta";
import { minutesSince } from "../core/venue-time";
import { type DiningTable, guestsOf, type OpenOrder } from "./rows";

type Table = Pick<DiningTable, "seats" | "status" | "status_since">;

/** What the parties at one table come to. */
export function tableFacts(table: Table, orders: readonly OpenOrder[], now: number) {
  const guests = guestsOf(orders);
  // Missing or non-numeric counts add 0.
  const stored = orders.reduce((sum, order) => sum + (Number(metaOf(order).extra_guests) || 0), 0);
  // The first order's opening time wins; a free table without orders has no start.
  const since = orders[0]?.opened_at ?? (table.status === "free" ? null : table.status_since);
  // Six guests at four seats, with none stored, give extraGuests 2 and seated 4.
  return {
    guests,
    extraGuests: stored || Math.max(0, guests - table.seats),
    seated: Math.min(guests, table.seats),
    waitingMinutes: minutesSince(since, now),
    total: orders.reduce((sum, order) => sum + Number(order.total), 0),
  };
}
