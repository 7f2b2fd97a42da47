/*
 * Draws a bill as React markup from texts and sums that `readBill` has already worked out, so no
 * money is added up here. `BillPaper` chooses between the owner's template, with food coupons
 * below it when the layout asks for them, and `PlainBill`, which lays out its own rows. `Row` and
 * `TokenBand` are shared with `FoodCoupons`, which this module imports in turn. That circle holds
 * because each side uses the other only while rendering, not while the modules load.
 */
import type { ReactNode } from "react";
import { lazyScreen } from "../../core/ui/lazy-screen";
import type { Receipt } from "../../receipts";
import { type Bill, type CouponSplit, type Layout, paidState } from "./bill";
import { FoodCoupons } from "./FoodCoupons";

/**
 * The static import above takes only a type, so the receipt code is loaded when this loader runs.
 * The key of the returned object matches the name in the second argument.
 */
const PrintedReceipt = lazyScreen(async () => {
  const { PrintedReceipt } = await import("../../receipts");
  return { PrintedReceipt };
}, "PrintedReceipt");

type Props = {
  bill: Bill;
  /** The bill in the owner's own layout, where there is one. */
  receipt?: Receipt;
  layout: Layout;
  split: CouponSplit;
  /**
   * Only the plain bill heeds this: the preview leaves out the tax ID and the redeemed points and
   * writes its labels in mixed case. A receipt in the owner's layout looks the same either way.
   */
  isPreview?: boolean;
};

/** The bill as the browser prints it and as the preview shows it. */
export function BillPaper({ receipt, ...paper }: Props) {
  const { bill, layout, split } = paper;
  // The number and the boxes that the counter ticks off have no place in a template.
  if (!receipt || layout.id === "bill_as_food_coupon") return <PlainBill {...paper} />;
  // The coupons take their width from the template's format, so that they line up with the receipt
  // above: 48mm for `thermal_58mm`, 72mm for any other.
  return (
    <div
      data-no-dom-translate="true"
      className="bg-white font-mono text-[12px] text-black leading-snug"
    >
      <PrintedReceipt receipt={receipt} />
      {layout.id === "bill_and_food_coupon" && (
        <div
          className={`mx-auto max-w-full print:mx-0 ${receipt.template.format === "thermal_58mm" ? "w-[48mm]" : "w-[72mm]"}`}
        >
          <FoodCoupons bill={bill} split={split} />
        </div>
      )}
    </div>
  );
}

/**
 * Prints `bill.lines`, which still holds void lines that kept a price, because the total was made
 * with them. The coupons work from `bill.toServe` instead, where void lines are gone.
 */
function PlainBill({ bill, layout, split, isPreview = false }: Omit<Props, "receipt">) {
  const { order, money, isPaid } = bill;
  const isToken = layout.id === "bill_as_food_coupon";
  // The discount stands above the subtotal because the subtotal is already net of it: total 189
  // less tax 9 and delivery 0 gives 180, whatever the discount row says. From there subtotal, tax
  // and delivery add up to the total. The tip comes after the total, as it is no part of it.
  return (
    <div
      data-no-dom-translate="true"
      className="w-[72mm] max-w-full bg-white font-mono text-[12px] text-black leading-snug"
    >
      {isToken && (
        <div className="mb-2 border-2 border-black p-1 text-center">
          <strong>🎟️ BILL-CUM-FOOD COUNTER COUPON</strong>
          <TokenBand bill={bill} caption="TOKEN #" />
          <p>
            {isPreview && "👉 "}
            {bill.instructions}
          </p>
        </div>
      )}
      {layout.id === "bill_and_food_coupon" && (
        <p className="text-center">— CUSTOMER TAX BILL COPY —</p>
      )}
      {bill.logo && (
        <img src={bill.logo} alt="" className="mx-auto mb-1 max-h-[18mm] max-w-[50mm]" />
      )}
      <p className="text-center font-bold text-base">{bill.restaurantName}</p>
      {bill.legalName && <p className="text-center">{bill.legalName}</p>}
      {bill.address && <p className="text-center">{bill.address}</p>}
      <p className="text-center">{bill.header || "Welcome"}</p>
      {!isPreview && bill.taxId && <p className="text-center">GST/Tax ID: {bill.taxId}</p>}
      <Rule />
      <Row label={`Order / Token #${order.order_no}`}>{bill.table}</Row>
      <Row label={bill.date}>{bill.time}</Row>
      <Rule />
      {bill.lines.map((line) => (
        <Row
          key={line.id}
          isBold={isToken}
          label={`${isToken ? "[ ] " : ""}${line.name} × ${line.qty}`}
        >
          {money(line.line_total)}
        </Row>
      ))}
      <Rule />
      {order.discount_total > 0 && (
        <Row label={isPreview ? "Discounts / Points:" : "Discounts:"}>
          −{money(order.discount_total)}
        </Row>
      )}
      <Row label="Subtotal:">{money(bill.subtotal)}</Row>
      {order.tax_total > 0 && <Row label={`${bill.taxLabel}:`}>{money(order.tax_total)}</Row>}
      {order.tax_total > 0 &&
        bill.taxRows.map(({ label, value }) => (
          <Row key={label} label={`\u00a0 ${label}:`}>
            {value}
          </Row>
        ))}
      {order.delivery_fee > 0 && <Row label="Delivery:">{money(order.delivery_fee)}</Row>}
      <div className="border-black border-t-2 text-sm">
        <Row isBold label={totalLabel(isPaid, isPreview)}>
          {money(order.total)}
        </Row>
      </div>
      {order.tip_total > 0 && <Row label="Tip:">{money(order.tip_total)}</Row>}
      {bill.payments.map(({ id, method, reference, amount }) => (
        <Row key={id} label={`${method} ${reference ? `(${reference})` : ""}:`.toUpperCase()}>
          {money(amount)}
        </Row>
      ))}
      {bill.payments.length > 0 && bill.change > 0 && (
        <Row label={isPreview ? "Change:" : "CHANGE:"}>{money(bill.change)}</Row>
      )}
      {bill.refunded > 0 && (
        <Row isBold label={isPreview ? "Refunded:" : "REFUNDED:"}>
          −{money(bill.refunded)}
        </Row>
      )}
      {bill.stillDue > 0 && (
        <Row isBold label={isPreview ? "Still to pay:" : "STILL TO PAY:"}>
          {money(bill.stillDue)}
        </Row>
      )}
      {!isPreview && order.loyalty_points_used > 0 && (
        <>
          <Rule />
          <p>Points Redeemed: {order.loyalty_points_used} pts</p>
        </>
      )}
      <Rule />
      <p className="text-center">{bill.footer}</p>
      {layout.id === "bill_and_food_coupon" && <FoodCoupons bill={bill} split={split} />}
    </div>
  );
}

function totalLabel(isPaid: boolean, isPreview: boolean) {
  // A bill paid in part counts as unpaid, so it gets "Total:" here and its open amount in the
  // "Still to pay" row.
  const label = isPaid ? "Total Paid:" : "Total:";
  return isPreview ? label : label.toUpperCase();
}

export const Rule = () => <hr className="my-1 border-black border-dashed" />;

type RowProps = { label: string; children: ReactNode; isBold?: boolean };

export function Row({ label, children, isBold }: RowProps) {
  // A long label shrinks and wraps, while the amount keeps its full width and never breaks.
  return (
    <p className={`flex justify-between gap-2 ${isBold ? "font-bold" : ""}`}>
      <span className="min-w-0 break-words">{label}</span>
      <span className="shrink-0">{children}</span>
    </p>
  );
}

type BandProps = { bill: Bill; caption: string; withTotal?: boolean };

/** The number that the counter calls out. */
export function TokenBand({ bill, caption, withTotal = true }: BandProps) {
  // The amount follows the state: the whole total once paid, otherwise what is still open. With 50
  // paid of 105 the band asks for 55.
  const { mark, amount } = paidState(bill);
  // Browsers may drop backgrounds in print. Without `print-color-adjust:exact` the white text
  // could end up on white paper.
  return (
    <div className="my-1 flex items-center justify-between gap-2 bg-black p-1 text-left text-white [print-color-adjust:exact]">
      <span>
        {caption}
        <strong className="block text-2xl leading-none">#{bill.order.order_no}</strong>
      </span>
      <span className="min-w-0 break-words text-right">
        <strong className="block">{withTotal ? `${mark} · ${amount}` : mark}</strong>
        {bill.paidBy}
      </span>
    </div>
  );
}
