import { isPlainObject } from "../plain-object";

/** All that `orders.meta` can hold and a screen reads or writes. */
export type MetaKey =
  // Whom it is for. Partners and the till call the same thing by two names.
  | "customer_name"
  | "guest_name"
  | "customer_phone"
  | "phone"
  | "email"
  | "delivery_address"
  | "address"
  | "delivery_notes"
  | "guest_deleted"
  | "entry_id"
  // How it is eaten, and at which chairs.
  | "order_terminal"
  | "dining_option"
  | "fulfillment_type"
  | "seated_count"
  | "extra_guests"
  | "is_split_group"
  | "new_phone"
  | "temp_over_capacity"
  | "fired_courses"
  | "cook_at"
  | "guests_left"
  // What a delivery partner says.
  | "aggregator"
  | "aggregator_order_id"
  | "partner_faults"
  | "partner_order_total"
  | "payment_mode"
  | "pickup_otp"
  | "rider_name"
  | "rider_phone"
  | "rider_status"
  | "rider_eta_min"
  | "target_ready_at"
  | "awaiting_acceptance"
  // What was paid online, and what became of it.
  | "awaiting_online_payment"
  | "awaiting_staff_confirmation"
  | "payment_status"
  | "original_paid_amount"
  | "refunded_amount"
  | "removed_items"
  | "cancelled_total"
  | "cancel_reason"
  | "magicpin_voucher_code"
  | "magicpin_voucher_discount";

/** Guests and partners wrote parts of it: a value can be anything. */
type OrderMeta = { readonly [Key in MetaKey]?: unknown };
type WithMeta = { meta?: unknown } | null | undefined;

export const metaOf = (order: WithMeta): OrderMeta =>
  isPlainObject(order?.meta) ? order.meta : {};

/** Guests who paid early have gone without the rest: nobody waits for it any more. */
export const haveGuestsLeft = (order: WithMeta) => metaOf(order).guests_left === true;

/** The first of these that says something, or an empty text. */
export function metaText(order: WithMeta, ...keys: MetaKey[]): string {
  const meta = metaOf(order);
  for (const key of keys) {
    const value = meta[key];
    const text = typeof value === "string" || typeof value === "number" ? `${value}`.trim() : "";
    if (text) return text;
  }
  return "";
}

export function firedCourses(order: WithMeta): number[] {
  const { fired_courses } = metaOf(order);
  return Array.isArray(fired_courses) ? fired_courses.map(Number) : [];
}
