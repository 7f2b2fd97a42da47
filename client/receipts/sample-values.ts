/*
 * Builds a full set of receipt texts from whatever a restaurant has filled in, with fixed samples
 * for the rest. Currency and tax rate shape the amounts; the order itself is fixed. `sampleTip`
 * works out further tips from the finished `grand_total`, so it keeps that text's symbol.
 */
import { sectionOf } from "../core/plain-object";
import type { Restaurant } from "../core/session/app-context";

type Named = Pick<
  Restaurant,
  "name" | "legal_name" | "address" | "currency" | "default_tax_rate" | "settings"
>;

const SYMBOLS: Record<string, string> = { USD: "$", EUR: "€", GBP: "£" };

/** What the designer shows in place of an order. */
export function buildSampleReceiptValues(restaurant: Partial<Named> | null | undefined) {
  const receipt = sectionOf(restaurant?.settings, "receipt");
  const text = (value: unknown, otherwise: string) =>
    typeof value === "string" && value ? value : otherwise;
  const currency = restaurant?.currency ?? "";
  // The code must match exactly: "usd" gets ₹, as does a missing currency. `hasOwn` keeps
  // inherited names such as "toString" out.
  const symbol = Object.hasOwn(SYMBOLS, currency) ? SYMBOLS[currency] : "₹";
  // A rate of 0 stays 0; only null or undefined becomes 5.
  const taxRate = Number(restaurant?.default_tax_rate ?? 5);

  // The fixed sums fit a rate of 5: 1,340 + 67 + 50 − 100 = 1,357, and 1,400 − 1,357 = 43.
  // `sampleTip` searches for the text "1,357.00", so both must change together.
  return {
    restaurant_name: text(restaurant?.name, "Your Restaurant"),
    legal_name: text(restaurant?.legal_name, "Your Restaurant Ltd"),
    tax_id: text(receipt.tax_id, "29ABCDE1234F1Z5"),
    restaurant_address: text(restaurant?.address, "12 Sample Street, Bengaluru 560001"),
    restaurant_phone: "+91 80 5550 0100",
    restaurant_email: "billing@restaurant.example",
    receipt_header: text(receipt.header, "Welcome to Your Restaurant"),
    receipt_footer: text(receipt.footer, "Thank you for dining with us!"),
    order_no: "104",
    table_name: "Table 4 (Patio)",
    server_name: "Asha K.",
    order_type: "Dine-In",
    guest_count: "4 Guests",
    order_date: "20 Oct 2026",
    order_time: "20:45",
    order_datetime: "20/10/2026 20:45:12",
    item_count: "8 items",
    subtotal: `${symbol}1,340.00`,
    tax_rate: Number.isInteger(taxRate * 10) ? taxRate.toFixed(1) : String(taxRate),
    tax_amount: `${symbol}${halfUp((taxRate / 100) * 1340, 2)}`,
    service_charge: `${symbol}50.00`,
    discount_amount: `${symbol}100.00`,
    tip_amount: `${symbol}50.00`,
    tip_15: `${symbol}203.55`,
    tip_18: `${symbol}244.26`,
    tip_20: `${symbol}271.40`,
    grand_total: `${symbol}1,357.00`,
    payment_method: "UPI / Credit Card",
    amount_paid: `${symbol}1,400.00`,
    change_due: `${symbol}43.00`,
    payment_ref: "TXN-98412-UPI",
    customer_name: "Ravi Sample",
    customer_phone: "+91 90000 00000",
    loyalty_points_earned: "135",
    loyalty_points_balance: "950 pts",
  };
}
export type ReceiptSampleValues = ReturnType<typeof buildSampleReceiptValues>;

/** What the designer shows for so many percent of its order. */
export const sampleTip =
  ({ grand_total }: Pick<ReceiptSampleValues, "grand_total">) =>
  (percentage: number) =>
    grand_total.replace("1,357.00", halfUp(13.57 * percentage, 2));

/**
 * `toPrecision(15)` drops binary noise before rounding: 1.005 * 100 is 100.49999999999999, becomes
 * 100.5 and ends as "1.01", not "1.00".
 */
const halfUp = (value: number, digits: number) =>
  (Math.round(Number((value * 10 ** digits).toPrecision(15))) / 10 ** digits).toFixed(digits);
