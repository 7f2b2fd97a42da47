import { roundMoney } from "../../core/money";
import { CHANNEL_BADGES } from "../../core/orders/order-channels";
import { isPlainObject } from "../../core/plain-object";
import type { Restaurant } from "../../core/session/app-context";
import type { Receipt, ReceiptTemplate } from "../../receipts";
import { chosenExtras } from "../order/lines";
import type { Bill } from "./bill";

/** The layout that the owner chose for bills; without one they are printed as plain text. */
export function chosenTemplate(settings: Record<string, unknown>): ReceiptTemplate | undefined {
  const template = settings.receipt_template;
  if (!isPlainObject(template) || !Array.isArray(template.elements)) return undefined;
  if (!(Number(template.canvasWidthPx) > 0)) return undefined;
  // Whatever stands in the settings, a guest gets a bill.
  const elements = template.elements.filter(
    (element) => isPlainObject(element) && typeof (element.content ?? "") === "string",
  );
  return { ...template, elements } as ReceiptTemplate;
}

/** The bill as its template asks for it. */
export function drawnBill(bill: Bill, restaurant: Restaurant): Receipt | undefined {
  const template = chosenTemplate(restaurant.settings);
  if (!template) return undefined;
  const { order, lines, payments, money } = bill;
  const sum = (amounts: (number | null)[]) =>
    roundMoney(amounts.reduce<number>((total, amount) => total + (amount ?? 0), 0));
  const rates = new Set(lines.map(({ tax_rate }) => tax_rate).sort((one, other) => one - other));
  const guest = order.customers;
  const type = orderType(order.channel);

  return {
    template,
    values: {
      restaurant_name: restaurant.name,
      legal_name: restaurant.legal_name || restaurant.name,
      tax_id: bill.taxId,
      restaurant_address: restaurant.address ?? "",
      // Restaurants have neither; whoever wants them on paper writes them into the template.
      restaurant_phone: "",
      restaurant_email: "",
      receipt_header: bill.header || "Welcome",
      receipt_footer: bill.footer,
      order_no: String(order.order_no),
      table_name: order.dining_tables?.label ?? type,
      server_name: order.server_name ?? "",
      order_type: type,
      guest_count: `${order.guest_count} ${order.guest_count === 1 ? "Guest" : "Guests"}`,
      order_date: bill.date,
      order_time: bill.time,
      order_datetime: `${bill.date} ${bill.time}`,
      item_count: `${bill.itemsToServe} ${bill.itemsToServe === 1 ? "item" : "items"}`,
      subtotal: money(order.subtotal),
      tax_rate: [...rates].join("/") || "0",
      tax_amount: money(order.tax_total),
      service_charge: money(0),
      discount_amount: money(order.discount_total),
      tip_amount: money(order.tip_total),
      grand_total: money(order.total),
      payment_method: bill.paidBy,
      amount_paid: money(sum(payments.map(({ tendered, amount }) => tendered ?? amount))),
      change_due: money(bill.change || sum(payments.map(({ change_due }) => change_due))),
      payment_ref: payments.flatMap(({ reference }) => reference || []).join(", "),
      customer_name: guest?.name ?? "",
      customer_phone: guest?.phone ?? "",
      loyalty_points_earned: guest ? String(order.loyalty_points_earned ?? 0) : "",
      loyalty_points_balance: guest ? `${guest.points} pts` : "",
    },
    items: lines.map(({ qty, name, unit_price, modifiers, note }) => ({
      qty,
      name,
      price: unit_price,
      total: roundMoney(qty * unit_price),
      notes: [...chosenExtras(modifiers).map((extra) => extra.name), note]
        .filter(Boolean)
        .join(", "),
    })),
  };
}

function orderType(channel: string): string {
  if (channel === "takeaway") return "Takeaway";
  if (channel === "delivery") return "Delivery";
  return CHANNEL_BADGES.find(({ key }) => key === channel)?.name ?? "Dine-In";
}
