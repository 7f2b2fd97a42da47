/*
 * Works out what a store's order costs with its delivery, and names the first thing that keeps it
 * from checkout. Both functions use only their arguments and the cart's sums, so they can run
 * again at each change of the form.
 */
import { roundMoney } from "../../core/money";
import { type CartLine, estimatedTotal, taxedTotals } from "../menu/cart";
import type { OnlineStoreState } from "./queries";

type Store = {
  restaurant: Pick<OnlineStoreState["restaurant"], "currency" | "price_includes_tax">;
  direct_online: Pick<
    OnlineStoreState["direct_online"],
    "delivery_fee" | "free_delivery_above" | "min_order"
  >;
};

/** What the order will cost, with its delivery. */
export function storeTotals(
  lines: readonly CartLine[],
  { restaurant, direct_online: rules }: Store,
  isDelivery: boolean,
) {
  const subtotal = estimatedTotal(lines, restaurant.currency);
  const { tax, total } = taxedTotals(lines, restaurant);
  // A threshold of 0 or null means that delivery is never free. The subtotal is compared, not the
  // total, so tax added on top doesn't help to reach it. Rounding the difference keeps a tiny
  // floating-point remainder from costing a guest the free delivery at exactly the threshold.
  const isFree = Boolean(
    rules.free_delivery_above && roundMoney(subtotal - rules.free_delivery_above) >= 0,
  );
  const deliveryFee = isDelivery && !isFree ? rules.delivery_fee : 0;
  return {
    subtotal,
    /** What comes on top of the prices. */
    tax: restaurant.price_includes_tax ? 0 : tax,
    deliveryFee,
    total: roundMoney(total + deliveryFee),
  };
}

export type CheckoutForm = {
  isDelivery: boolean;
  name: string;
  phone: string;
  address: string;
  notes: string;
  method: "upi" | "card";
  savesDetails: boolean;
  password: string;
};

/** What is missing before the server is asked, as a sentence for the guest. */
export function checkoutProblem(
  { phone, isDelivery, address }: CheckoutForm,
  subtotal: number,
  { min_order: least }: Pick<Store["direct_online"], "min_order">,
  money: (amount: number) => string,
): string | undefined {
  // Only digits count, so "+91 98000-00001" has twelve and "98 00" just four.
  if (phone.replace(/\D/g, "").length < 7) {
    return "Please enter a valid phone number so the restaurant can reach you.";
  }
  if (isDelivery && address.trim().length < 5) return "Please enter your full delivery address.";
  // A minimum of 0 asks for nothing. Otherwise a gap of up to 0.01 is let through: with a minimum
  // of 300, 299.99 passes and 299.98 doesn't.
  if (least > 0 && roundMoney(least - subtotal) > 0.01) {
    return `Minimum order amount is ${money(least)}.`;
  }
}
