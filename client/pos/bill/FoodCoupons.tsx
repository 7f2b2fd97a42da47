/*
 * Draws the tear-off coupons below a bill, in one of two shapes: a section for each dish, or a
 * single section that lists them all. Both work from `bill.toServe`, so a void line gets no coupon
 * even where it keeps its price on the bill.
 */
import { Row, TokenBand } from "./BillPaper";
import type { Bill, CouponSplit } from "./bill";

/** What guests hand over at the food counter: one coupon for the order, or one for each dish. */
export function FoodCoupons({ bill, split }: { bill: Bill; split: CouponSplit }) {
  const { toServe: lines, money } = bill;
  // With one dish or none, splitting changes nothing, and the single coupon below is used.
  if (split === "per_item" && lines.length > 1) {
    // A coupon stands for a line, not for a piece: 3 of one dish share a coupon. The band leaves
    // out the order's total, so the line's price is the only sum on it.
    return lines.map((line, place) => (
      <section key={line.id} className="break-inside-avoid">
        <TearLine>
          ✂ - - - TEAR HERE · FOOD COUPON ({place + 1} OF {lines.length}) - - - ✂
        </TearLine>
        <Row isBold label="🎟️ FOOD COUNTER COUPON">
          {bill.date} {bill.time}
        </Row>
        <TokenBand bill={bill} caption="TOKEN / ORDER #" withTotal={false} />
        <Row isBold label={`[ ] ${line.qty} × ${line.name}`}>
          {money(line.line_total)}
        </Row>
        {line.note && <p>Note: {line.note}</p>}
        <p className="text-center">{bill.instructions}</p>
      </section>
    ));
  }
  // The closing count adds up quantities, not lines: 2 of one dish and 1 of another make 3.
  return (
    <section className="break-inside-avoid">
      <TearLine>✂ - - - - TEAR HERE · HAND OVER AT FOOD COUNTER - - - - ✂</TearLine>
      <p className="text-center font-bold">🎟️ FOOD COUNTER TOKEN COUPON</p>
      <p className="text-center">{bill.restaurantName}</p>
      <TokenBand bill={bill} caption="TOKEN NUMBER" />
      <Row label={bill.table}>
        {bill.date} · {bill.time}
      </Row>
      {lines.map((line) => (
        <div key={line.id}>
          <Row isBold label={`[ ] ${line.qty} × ${line.name}`}>
            Qty: {line.qty}
          </Row>
          {line.note && <p>Note: {line.note}</p>}
        </div>
      ))}
      <Row isBold label="TOTAL ITEMS TO SERVE:">
        {bill.itemsToServe}
      </Row>
      <p className="text-center">👉 {bill.instructions}</p>
    </section>
  );
}

const TearLine = ({ children }: { children: React.ReactNode }) => (
  <p className="my-3 text-balance border-black border-y border-dashed py-0.5 text-center text-[9px]">
    {children}
  </p>
);
