import { roundMoney } from "../money";
import { formatVenueDateTime } from "../venue-time";
import { isDirectOnlineOrder, isOnlineOrder, isPartnerOrder } from "./order-channels";
import { metaOf, metaText } from "./order-meta";
import { isOrderOver } from "./order-statuses";

/** What an order row and its payments say about money: what came in, went back, and is still owed. */

type Amount = number | string | null | undefined;
export type PaidOrder = {
  channel?: string | null;
  status?: string | null;
  total?: Amount;
  meta?: unknown;
};
/** As the server keeps it: what the till still has to take, whoever has paid what. */
type OrderWithDue = PaidOrder & { still_due: number };
export type PaymentRow = { amount?: Amount; status?: string | null };
type MaybeOrder = PaidOrder | null | undefined;
type Payments = readonly PaymentRow[] | null | undefined;

const amountOf = (value: unknown) => Number(value ?? 0) || 0;
const roundedFromZero = (amount: number) => roundMoney(Math.max(0, amount));

function liveSum(payments: Payments): number {
  return (payments ?? [])
    .filter(({ status }) => status !== "failed" && status !== "refunded")
    .reduce((sum, { amount }) => sum + amountOf(amount), 0);
}

/** The `meta` of checkouts that nobody has paid: lists leave them out, because a busy store has hundreds. */
export const UNPAID_CHECKOUT = '{"awaiting_online_payment":true}';

export function isAwaitingOnlinePayment(order: MaybeOrder): boolean {
  return isDirectOnlineOrder(order) && Boolean(metaOf(order).awaiting_online_payment);
}

export function isAwaitingStaffConfirmation(order: MaybeOrder): boolean {
  return (
    isDirectOnlineOrder(order) &&
    !isOrderOver(order?.status) &&
    !isAwaitingOnlinePayment(order) &&
    Boolean(metaOf(order).awaiting_staff_confirmation)
  );
}

/** A delivery partner waits for the restaurant's word, and takes the order back without it. */
export function isAwaitingAcceptance(order: MaybeOrder): boolean {
  return order?.status === "placed" && Boolean(metaOf(order).awaiting_acceptance);
}

/** Wanted in hours: the kitchen gets it by itself when it is time to begin. */
export function isForLater(order: MaybeOrder): boolean {
  return order?.status === "placed" && Boolean(metaOf(order).cook_at);
}

/** What to say where such an order is accepted or sent before its time; undefined for all others. */
export function keptForLater(order: MaybeOrder, timezone: string): string | undefined {
  const cookAt = String(metaOf(order).cook_at);
  if (!isForLater(order) || !(Date.parse(cookAt) > Date.now())) return undefined;
  return `⏰ Kept for later. It goes to the kitchen ${formatVenueDateTime(cookAt, timezone, "EEE h:mm a")}`;
}

export function isCashOnDeliveryOrder(order: MaybeOrder): boolean {
  if (!isPartnerOrder(order)) return false;
  const mode = String(metaOf(order).payment_mode ?? "prepaid");
  return ["cod", "cash", "pay_on_delivery"].includes(mode.trim().toLowerCase());
}

export function paidAmount(order: MaybeOrder, payments?: Payments): number {
  // An online prepayment can stand in the order and among the payments: it is the same money.
  return roundMoney(Math.max(liveSum(payments), amountOf(metaOf(order).original_paid_amount)));
}

export function refundedAmount(order: MaybeOrder): number {
  return roundedFromZero(amountOf(metaOf(order).refunded_amount));
}

export function netPaidAmount(order: MaybeOrder, payments?: Payments): number {
  return roundedFromZero(paidAmount(order, payments) - refundedAmount(order));
}

/** What a guest gets back after dishes were taken off an order that was paid online. */
export function overpaidAmount(order: MaybeOrder, payments?: Payments): number {
  if (!isDirectOnlineOrder(order) || order?.status === "cancelled") return 0;
  if (isAwaitingOnlinePayment(order)) return 0;
  const total = roundedFromZero(amountOf(order?.total));
  const difference = roundMoney(netPaidAmount(order, payments) - total);
  return difference > 0.009 ? difference : 0;
}

/** What a delivery partner has taken from the guest. Dishes that staff add to his order are paid at the till. */
export function collectedByPartner(order: MaybeOrder): number {
  if (!isPartnerOrder(order) || isCashOnDeliveryOrder(order)) return 0;
  return amountOf(metaOf(order).partner_order_total);
}

/** Whether money covers the order or a partner collected it, whatever state the order is in. */
export function isOrderPaid(order: MaybeOrder, payments?: Payments): boolean {
  if (!order || order.status === "cancelled" || isAwaitingOnlinePayment(order)) return false;
  if (isDirectOnlineOrder(order)) {
    return metaOf(order).payment_status === "paid_online" || netPaidAmount(order, payments) > 0;
  }
  const total = amountOf(order.total);
  if (payments?.length && total > 0 && roundMoney(total - liveSum(payments)) <= 0.01) return true;
  return isOnlineOrder(order) && !isCashOnDeliveryOrder(order);
}

/** What staff have added to an order that was paid from afar. */
export const dueBeyondPrepayment = (order: OrderWithDue) =>
  isOrderPaid(order) ? order.still_due : 0;

/** For lists, which tell staff whether they may hand it over. */
export const isPaidInFull = (order: OrderWithDue) => isOrderPaid(order) && order.still_due === 0;

export function cancelReasonText(order: MaybeOrder): string {
  return metaText(order, "cancel_reason") || "Order cancelled";
}

type Line = { line_total?: Amount; unit_price?: Amount; qty?: Amount };

/** What an order was worth, also after its cancellation set the total to zero. */
export function orderDisplayTotal(order: MaybeOrder, lines?: readonly Line[] | null): number {
  const total = amountOf(order?.total);
  if (total > 0) return total;
  const { cancelled_total, original_paid_amount, partner_order_total } = metaOf(order);
  const kept = cancelled_total ?? original_paid_amount ?? partner_order_total;
  if (amountOf(kept) > 0) return amountOf(kept);
  return (lines ?? []).reduce((sum, { line_total, unit_price, qty }) => {
    const stored = amountOf(line_total);
    return sum + (stored > 0 ? stored : amountOf(unit_price) * amountOf(qty ?? 1));
  }, 0);
}
