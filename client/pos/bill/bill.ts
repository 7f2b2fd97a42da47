import type { Database } from "../../../backend/schema";
import { formatMoney, roundMoney } from "../../core/money";
import { sectionOf } from "../../core/plain-object";
import type { Restaurant } from "../../core/session/app-context";
import { type TaxAtRate, taxesOnReceipt } from "../../core/taxes";
import { readRestaurantBranding } from "../../core/theme/restaurant-branding";

type Tables = Database["public"]["Tables"];
export type BillLine = Tables["order_items"]["Row"];
export type BillPayment = Tables["payments"]["Row"];
export type BillOrder = Tables["orders"]["Row"] & {
  dining_tables: { label: string } | null;
  order_items: BillLine[];
  payments: BillPayment[];
  /** By rate, after discounts. */
  taxes?: TaxAtRate[];
  /** What only a drawn bill shows. */
  customers?: { name: string; phone: string | null; points: number } | null;
  server_name?: string | null;
};

export const LAYOUTS = [
  {
    id: "bill_only",
    name: "Standard Bill Only",
    icon: "🧾",
    title: "Standard Bill Only",
    subtitle: "Classic customer receipt",
    printLabel: "Skip & Print Paper Bill",
  },
  {
    id: "bill_and_food_coupon",
    name: "Food Coupon + Bill",
    icon: "🎟️ + 🧾",
    title: "Food Coupon & Bill",
    subtitle: "Customer bill + tear-off food coupon",
    printLabel: "Print Food Coupon + Bill",
  },
  {
    id: "bill_as_food_coupon",
    name: "Bill as Food Coupon",
    icon: "🎟️",
    title: "Bill as Food Coupon",
    subtitle: "Single combined token bill for counter",
    printLabel: "Print Bill as Food Coupon",
  },
] as const;
export type Layout = (typeof LAYOUTS)[number];
export type CouponSplit = "single_coupon" | "per_item";

type Seller = { legal_name: string | null; tax_id: string | null };

/** A store that was sold names whoever sold then on a copy of an old bill. */
export const asItWasSold = (restaurant: Restaurant, seller: Seller | null | undefined) =>
  seller
    ? {
        ...restaurant,
        legal_name: seller.legal_name,
        settings: {
          ...restaurant.settings,
          receipt: { ...sectionOf(restaurant.settings, "receipt"), tax_id: seller.tax_id },
        },
      }
    : restaurant;

export function readReceiptSettings(settings: Record<string, unknown>) {
  const receipt = sectionOf(settings, "receipt");
  const text = (key: string) => String(receipt[key] ?? "").trim();
  return {
    layout: LAYOUTS.find(({ id }) => id === receipt.coupon_print_mode) ?? LAYOUTS[0],
    split: (receipt.food_coupon_split_mode === "per_item"
      ? "per_item"
      : "single_coupon") as CouponSplit,
    instructions:
      text("food_counter_instructions") ||
      "HAND OVER THIS COUPON AT THE FOOD COUNTER TO COLLECT YOUR FOOD",
    isAutoPrintOn: receipt.auto_print_on_payment === true,
    header: text("header"),
    footer: text("footer") || "Thank you for dining with us!",
    taxId: text("tax_id"),
  };
}

const DATE = { day: "2-digit", month: "short", year: "numeric" } as const;
const TIME = { hour: "2-digit", minute: "2-digit" } as const;

type Extras = { paymentSourceLabel?: string; change: number };

/** Everything that stands on paper, as text. */
export function readBill(order: BillOrder, restaurant: Restaurant, extras: Extras) {
  const { currency, locale, timezone: timeZone } = restaurant;
  const money = (amount: number) => formatMoney(amount, currency, locale);
  // What was taken off the kitchen's board after the payment keeps its price: the bill was made with it.
  const lines = order.order_items.filter(
    ({ status, line_total }) => status !== "void" || line_total > 0,
  );
  const toServe = lines.filter(({ status }) => status !== "void");
  // What came on top of the bill is owed to a guest, and no part of it.
  const payments = order.payments
    .filter(({ status, amount, excess }) => status === "completed" && amount > excess)
    .map((payment) => ({ ...payment, amount: roundMoney(payment.amount - payment.excess) }));
  const isPaid =
    order.status === "paid" ||
    (order.status !== "cancelled" && order.total > 0 && order.still_due === 0);
  // A copy that is printed later carries the day of its bill.
  const time = new Date(order.closed_at ?? Date.now());
  const methods = payments.map(({ method, reference }) =>
    reference ? `${method.toUpperCase()} (${reference})` : method.toUpperCase(),
  );
  const taxes = taxesOnReceipt(order.taxes ?? [], money);
  const stillDue = order.still_due;
  return {
    ...readReceiptSettings(restaurant.settings),
    order,
    lines,
    toServe,
    payments,
    /** Net and tax are rounded apart. On paper they add up to the total, with whatever else is in it. */
    subtotal: roundMoney(order.total - order.tax_total - order.delivery_fee),
    taxLabel: taxes.label,
    /** What stands below the sum of all taxes, where there are several rates. */
    taxRows: taxes.rows,
    /** What has gone back to the guest since. */
    refunded: roundMoney(
      payments.reduce((sum, { returned, tip_returned }) => sum + returned + tip_returned, 0),
    ),
    isPaid,
    stillDue,
    isPaidInPart: !isPaid && stillDue < order.total,
    change: extras.change,
    table: order.dining_tables
      ? `Table ${order.dining_tables.label}`
      : order.table_id
        ? "Table"
        : "Order Counter / Takeaway",
    date: time.toLocaleDateString(locale, { ...DATE, timeZone }),
    time: time.toLocaleTimeString(locale, { ...TIME, timeZone }),
    paidBy: extras.paymentSourceLabel || methods.join(" + ") || (isPaid ? "PAID" : "NOT PAID YET"),
    itemsToServe: toServe.reduce((sum, { qty }) => sum + qty, 0),
    restaurantName: restaurant.name,
    /** Who sells, where that isn't the name over the door. */
    legalName: legalNameBeside(restaurant),
    address: restaurant.address?.trim() ?? "",
    logo: readRestaurantBranding(restaurant).logo_data_url,
    money,
  };
}
const legalNameBeside = ({ name, legal_name }: Restaurant) => {
  const legal = legal_name?.trim() ?? "";
  return legal.toLowerCase() === name.trim().toLowerCase() ? "" : legal;
};

export type Bill = ReturnType<typeof readBill>;

/** Only a bill that is paid says so. */
export const paidState = ({ isPaid, order, stillDue, money }: Bill) =>
  isPaid
    ? { mark: "✅ PAID", amount: money(order.total) }
    : { mark: "TO PAY", amount: money(stillDue) };
