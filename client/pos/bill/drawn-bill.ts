import { formatAmount, roundMoney } from "../../core/money";
import { CHANNEL_BADGES } from "../../core/orders/order-channels";
import { isPlainObject } from "../../core/plain-object";
import type { Restaurant } from "../../core/session/app-context";
import type { Receipt, ReceiptTemplate } from "../../receipts";
import { chosenExtras, hasTaxOnTop } from "../order/lines";
import type { Bill } from "./bill";
import { hasTypedRate } from "./typed-rate";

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
  const chosen = chosenTemplate(restaurant.settings);
  if (!chosen) return undefined;
  const named = bill.legalName ? withLegalName(chosen) : chosen;
  const template = withWhatWasPaid(named, bill);
  const { order, lines, payments, money, date, time } = bill;
  const sum = (amounts: (number | null)[]) =>
    roundMoney(amounts.reduce<number>((total, amount) => total + (amount ?? 0), 0));
  const rates = new Set(lines.map(({ tax_rate }) => tax_rate).sort((one, other) => one - other));
  const guest = order.customers;
  const type = orderType(order.channel);
  const sums = sumsOnPaper(bill, template);
  const namesRate =
    template.elements.some(({ content }) => content?.includes("{{tax_rate}}")) ||
    hasTypedRate(template, rates.size === 1 ? [...rates][0] : undefined);
  const onlyRate = namesRate || order.tax_total === 0 ? "" : ` (${[...rates].join("/")}%)`;
  const taxByRate = bill.taxRows.map(({ label, value }) => `\n${label}: ${value}`).join("");

  return {
    template: withTaxRates(template),
    logo: bill.logo,
    formatAmount: (amount) => formatAmount(amount, restaurant.currency, restaurant.locale),
    suggestTip: (percentage) => money((order.total * percentage) / 100),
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
      order_date: date,
      order_time: time,
      order_datetime: `${date} ${time}`,
      item_count: `${bill.itemsToServe} ${bill.itemsToServe === 1 ? "item" : "items"}`,
      subtotal: money(sums.subtotal),
      tax_rate: [...rates].join("/") || "0",
      tax_amount: money(order.tax_total),
      tax_by_rate: taxByRate || onlyRate,
      service_charge: money(order.delivery_fee),
      discount_amount: money(sums.discount),
      tip_amount: money(order.tip_total),
      grand_total: money(sums.total),
      payment_method: tenders(bill),
      amount_paid: money(sum(payments.map((paid) => paid.tendered ?? paid.amount + paid.tip))),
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

/**
 * Whoever adds up the rows that a layout shows arrives at its total. An order's own subtotal is what remains after
 * discounts, so they are put back where a row takes them off; what has no row of its own stays in the subtotal.
 */
function sumsOnPaper({ order, lines }: Bill, template: ReceiptTemplate) {
  const shows = (name: string) =>
    template.elements.some(({ content }) => content?.includes(`{{${name}}}`));
  const fee = shows("service_charge") ? order.delivery_fee : 0;
  const afterDiscount = roundMoney(order.total - order.tax_total - fee);
  const total = roundMoney(order.total + (shows("tip_amount") ? order.tip_total : 0));
  if (order.discount_total === 0 || !shows("discount_amount")) {
    return { total, subtotal: afterDiscount, discount: order.discount_total };
  }
  // With prices before tax the dishes add up to the subtotal, and the discount is what it takes off these prices.
  const discount = lines.some(hasTaxOnTop)
    ? lines.reduce((sum, { line_net }) => sum + line_net, order.delivery_fee - fee) - afterDiscount
    : order.discount_total;
  return {
    total,
    subtotal: roundMoney(afterDiscount + discount),
    discount: roundMoney(discount),
  };
}

/** Where an invoice has it: over the address, or else at the foot, unless the layout has a place for it. */
function withLegalName(template: ReceiptTemplate): ReceiptTemplate {
  const shows = (token: string) =>
    template.elements.some(({ content }) => content?.includes(token));
  if (shows("{{legal_name}}")) return template;
  const place = ["{{restaurant_address}}", "{{receipt_footer}}"].find(shows);
  if (!place) return template;
  const elements = template.elements.map((element) => ({
    ...element,
    content: element.content?.replace(place, `{{legal_name}}\n${place}`),
  }));
  return { ...template, elements };
}

/**
 * Layouts say "PAID TOTAL" or "AMOUNT DUE" whoever has paid what. On a guest's bill the words are true, and below the
 * total stands what is still to pay or went back.
 */
function withWhatWasPaid(template: ReceiptTemplate, bill: Bill): ReceiptTemplate {
  const { isPaid, isPaidInPart, stillDue, refunded, order, money } = bill;
  const all = template.elements.map(({ content }) => content).join("\n");
  const news = [
    isPaidInPart && `STILL TO PAY: ${money(stillDue)}`,
    refunded > 0 && !all.includes("{{payment_method}}") && `REFUNDED: ${money(refunded)}`,
  ].filter((line) => line !== false);

  const reworded = (text: string) => {
    const content =
      order.discount_total > 0 ? text : text.replace(/-(?=\{\{discount_amount\}\})/, "");
    if (isPaid) return content.replace(DUE, "TOTAL PAID");
    const open = content
      .replace(PAID, "TOTAL")
      .replace("{{grand_total}} via {{payment_method}}", "{{grand_total}}");
    return isPaidInPart
      ? open.replace(DUE, "TOTAL")
      : open.replace(/\bpaid \{\{amount_paid\}\} via (?=\{\{payment_method\}\})/i, "");
  };
  const total = template.elements.find(({ content }) => content?.includes("{{grand_total}}"));
  return {
    ...template,
    elements: template.elements.map((element) => {
      if (!element.content || element.type === "image") return element;
      const content = reworded(element.content);
      if (element !== total) return { ...element, content };
      const below = (line: string) => [line, ...news].join("\n");
      return { ...element, content: content.replace(/^.*\{\{grand_total\}\}.*$/m, below) };
    }),
  };
}
const DUE = /\b(amount |total |balance )?due(?=:? *\{\{grand_total\}\})/i;
const PAID = /\b(total )?paid( total)?(?=:? *\{\{grand_total\}\})/i;

/** The only rate beside the sum, where the layout doesn't name it, or the tax of each on lines of their own. */
const withTaxRates = (template: ReceiptTemplate): ReceiptTemplate => ({
  ...template,
  elements: template.elements.map((element) => ({
    ...element,
    content: element.content?.replace(/\{\{tax_amount\}\}$/m, "$&{{tax_by_rate}}"),
  })),
});

/** How the guests paid, whatever the last payment was called; several with their amounts. */
function tenders({ payments, paidBy, refunded, money }: Bill): string {
  if (payments.length === 0) return paidBy;
  const all = payments
    .map(({ method, reference, amount, tip }) =>
      [
        method.toUpperCase(),
        payments.length > 1 && money(roundMoney(amount + tip)),
        reference && `(${reference})`,
      ]
        .filter(Boolean)
        .join(" "),
    )
    .join(" + ");
  return refunded > 0 ? `${all}, REFUNDED ${money(refunded)}` : all;
}

function orderType(channel: string): string {
  if (channel === "takeaway") return "Takeaway";
  if (channel === "delivery") return "Delivery";
  return CHANNEL_BADGES.find(({ key }) => key === channel)?.name ?? "Dine-In";
}
