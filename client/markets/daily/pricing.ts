import type { Row } from "../../../backend/schema";
import type { MarketCheckoutMethod } from "../payments/methods";
import type { CartLine, MarketSettings, Seller } from "./goods";

/** In paise, for each seller whose part comes by express. */
const EXPRESS_DELIVERY_SURCHARGE = 20_000;

export type DeliveryMode = Row<"grocery_orders">["delivery_mode"];
export type SellerGroup = {
  seller: Pick<Seller, "delivery_fee_cents" | "free_delivery_above_cents">;
  lines: { product: Pick<CartLine["product"], "price_cents">; quantity: number }[];
  mode: DeliveryMode;
};
type Rates = Pick<
  MarketSettings,
  "grocery_platform_fee_pct" | "card_processing_fee_pct" | "upi_processing_fee_pct"
>;

/** What one seller's part of a cart costs, in paise. The server works out the same when it takes the order. */
export function priceGroceryCart(
  { seller, lines, mode }: SellerGroup,
  method: MarketCheckoutMethod,
  rates?: Partial<Rates> | null,
) {
  const subtotal = lines.reduce((sum, line) => sum + lineTotal(line), 0);
  const freeAbove = seller.free_delivery_above_cents || 0;
  const delivery =
    (subtotal < freeAbove ? seller.delivery_fee_cents || 0 : 0) +
    (mode === "express" ? EXPRESS_DELIVERY_SURCHARGE : 0);
  const paymentRate =
    method === "card"
      ? (rates?.card_processing_fee_pct ?? 2)
      : (rates?.upi_processing_fee_pct ?? 0);
  const paymentFee = percentOf(subtotal + delivery, paymentRate);
  return {
    subtotal,
    delivery,
    platformFee: percentOf(subtotal, rates?.grocery_platform_fee_pct ?? 5),
    paymentFee,
    total: subtotal + delivery + paymentFee,
    freeAbove,
  };
}

/** Half a kilo can be sold, a gram is the least. */
export const lineTotal = ({ product, quantity }: SellerGroup["lines"][number]) =>
  divided(product.price_cents * Math.round(quantity * 1000), 1000);

/** In whole numbers, since 0.7 % of 5500 would come out at 38.499… and lose the half. Rates have three decimals. */
const percentOf = (amount: number, percent: number) =>
  divided(amount * Math.round(percent * 1000), 100_000);

/** Halves go up. */
const divided = (amount: number, by: number) => Math.floor((2 * amount + by) / (2 * by));
