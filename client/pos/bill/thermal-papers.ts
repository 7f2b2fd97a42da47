/*
 * Turns one bill into the ordered documents that a receipt printer prints. The bill document is
 * built first, and the layout then decides whether it goes out alone, is marked up to double as a
 * coupon, or is followed by separate coupons. Bill and coupons read the same Bill object, which is
 * never changed here: a layout that alters the bill document spreads it into a new one.
 */
import type { PrintDocument } from "../../printing";
import { type Bill, type BillLine, type CouponSplit, type Layout, paidState } from "./bill";

type ThermalChoice = {
  layout: Layout;
  split: CouponSplit;
  /** The payment has just come in. A copy that is printed later leaves the drawer shut. */
  opensDrawer?: boolean;
};

/** What a receipt printer prints: the bill, and the coupons that guests hand over at a food counter. */
export function thermalPapers(
  bill: Bill,
  { layout, split, opensDrawer = false }: ThermalChoice,
): [PrintDocument, ...PrintDocument[]] {
  // The drawer flag sits on the bill document, which comes first in each layout; coupons don't set
  // it. One cash payment among several is enough, so a bill paid partly by card and partly in cash
  // still opens the drawer.
  const paper = {
    ...thermalBill(bill),
    openCashDrawer: opensDrawer && bill.payments.some(({ method }) => method === "cash"),
  };
  // There is no default branch: the return type excludes undefined, so under strict checks a new
  // layout id fails to compile until it gets a case.
  switch (layout.id) {
    case "bill_only":
      return [paper];
    case "bill_as_food_coupon":
      return [
        {
          ...paper,
          subtitle: "BILL-CUM-FOOD COUNTER COUPON",
          orderBadge: token(bill),
          metaLines: [...(paper.metaLines ?? []), paidLine(bill)],
          items: paper.items?.map((item) => ({ ...item, name: `[ ] ${item.name}` })),
          footerLines: [bill.instructions, ...(paper.footerLines ?? [])],
        },
      ];
    case "bill_and_food_coupon":
      return [paper, ...foodCoupons(bill, split)];
  }
}

const token = ({ order }: Bill) => `TOKEN #${order.order_no}`;
/**
 * Prints the values of paidState in the order of its keys, so adding or reordering a key there
 * changes this line.
 */
const paidLine = (bill: Bill) => Object.values(paidState(bill)).join(" ");

function foodCoupons(bill: Bill, split: CouponSplit): PrintDocument[] {
  const { toServe: lines } = bill;
  const coupon = (title: string, dishes: readonly BillLine[]): PrintDocument => ({
    title,
    subtitle: bill.restaurantName,
    orderBadge: token(bill),
    metaLines: [bill.table, `${bill.date} ${bill.time}`, `${paidLine(bill)} ${bill.paidBy}`],
    items: dishes.map(({ qty, name, note }) => ({
      qty,
      name: `[ ] ${name}`,
      notes: note ? [note] : [],
    })),
    footerLines: [bill.instructions],
    cutPaper: true,
  });
  // Three lines give COUPON 1/3 to 3/3. The split is by line and not by piece: a line with qty 2
  // stays one coupon showing 2. A single line, or none, falls through to the combined coupon.
  if (split === "per_item" && lines.length > 1) {
    return lines.map((line, place) => coupon(`COUPON ${place + 1}/${lines.length}`, [line]));
  }
  const totals = [{ label: "TOTAL ITEMS TO SERVE", value: String(bill.itemsToServe), bold: true }];
  return [{ ...coupon("FOOD COUPON", lines), totals }];
}

function thermalBill(bill: Bill): PrintDocument {
  const { order, money } = bill;
  // An empty label counts as missing, hence || and not ??. A table_id without a label prints
  // "Dine-In", and neither of them "Counter".
  const table = order.dining_tables?.label || (order.table_id ? "Dine-In" : "Counter");
  const facts = [
    ["Table", table],
    ["Date", `${bill.date} ${bill.time}`],
    ["Tax ID", bill.taxId],
  ];
  return {
    title: bill.restaurantName,
    subtitle: bill.header || "CUSTOMER BILL",
    orderBadge: `ORDER #${order.order_no}`,
    metaLines: facts
      .filter(([, value]) => value)
      .map(([label = "", value]) => `${label.padEnd(8)}: ${value}`),
    items: bill.lines.map(({ qty, name, unit_price }) => ({
      qty,
      name,
      amount: money(qty * unit_price),
    })),
    totals: [
      { label: "Subtotal", value: money(bill.subtotal) },
      { label: bill.taxLabel, value: money(order.tax_total) },
      ...bill.taxRows,
      ...(order.delivery_fee > 0 ? [{ label: "Delivery", value: money(order.delivery_fee) }] : []),
      { label: "TOTAL", value: money(order.total), bold: true },
      // The lines above say what the dishes cost without it.
      ...(order.discount_total > 0
        ? [{ label: "Discounts included", value: `-${money(order.discount_total)}` }]
        : []),
      ...(bill.refunded > 0 ? [{ label: "Refunded", value: `-${money(bill.refunded)}` }] : []),
      ...(bill.isPaidInPart
        ? [{ label: "STILL TO PAY", value: money(bill.stillDue), bold: true }]
        : []),
    ],
    footerLines: [bill.legalName, bill.address, bill.footer].filter(Boolean),
    cutPaper: true,
  };
}
