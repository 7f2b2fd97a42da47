/*
 * Shows a paid order's number and receipt and hands the terminal to the next guest when a
 * countdown ends or the button is tapped. The order is a finished snapshot, so everything is drawn
 * from it and not from the cart. The results of printing and texting come in later as props and
 * add their lines when they arrive. A second receipt stays hidden on the screen and appears only
 * when the browser prints the page.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { roundMoney } from "../../core/money";
import type { Restaurant } from "../../core/session/app-context";
import { taxesOnReceipt } from "../../core/taxes";
import { IncludedTaxes } from "../menu/IncludedTaxes";
import type { Money } from "../menu/menu-context";
import { secondsUntil, useNow } from "../payment/use-now";
import type { OrderTerminalConfig } from "./config";
import { padOrderNumber } from "./order-number";
import { type KioskOrder, type KioskPrintResult, type KioskSmsResult, taxIdOf } from "./receipt";
import { DINING_LABELS } from "./TerminalHeader";

/**
 * `print` and `sms` are undefined until their work has ended, and stay so if it was never begun or
 * broke off. No line about them is shown then, neither success nor failure.
 */
type Props = {
  order: KioskOrder;
  restaurant: Restaurant;
  config: OrderTerminalConfig;
  print?: KioskPrintResult;
  sms?: KioskSmsResult;
  money: Money;
  onEnd: () => void;
};

/**
 * Amounts of a line are multiplied here and rounded afterwards, because floating point leaves
 * remainders: 3 × 0.1 is 0.30000000000000004.
 */
export function ConfirmedStep({ order, restaurant, config, print, sms, money, onEnd }: Props) {
  // The moment of the end is fixed once, when the step first appears: 30 seconds in the settings
  // give now + 30,000 ms. Later renders, or changed settings, don't push it back.
  const [end] = useState(() => Date.now() + config.autoResetSeconds * 1000);
  // Worked out anew from the clock on every render instead of being counted down, so a delayed
  // tick makes up for lost time.
  const secondsLeft = secondsUntil(end, useNow());
  // Tests for exactly 0, so it relies on `secondsUntil` to stop there and not to go below once the
  // end has passed.
  const isOver = secondsLeft === 0;
  // Lets the effect call the newest `onEnd` without depending on it. As a dependency, a new
  // function from the parent would run the effect again and could end the visit twice.
  const goOn = useEffectEvent(onEnd);
  // Runs its call when `isOver` turns true, not on every tick of the clock.
  useEffect(() => {
    if (isOver) goOn();
  }, [isOver]);
  // Padded in the same way as on the paper receipt, so that the guest hears, sees and holds the
  // same number.
  const number = padOrderNumber(order.orderNo);

  return (
    <main className="scroll-y mx-auto flex min-h-0 w-full max-w-3xl flex-1 flex-col gap-4 p-4 text-center upright:max-w-4xl upright:justify-center">
      <section
        role="status"
        className="card grid flex-1 place-content-center gap-3 p-6 upright:flex-none upright:gap-6 upright:py-24"
      >
        <p className="font-bold text-success text-xl">✓ Payment Confirmed · Sent to Kitchen</p>
        <p className="text-2xl">Your Order Number</p>
        <p
          data-testid="order-number"
          className="font-extrabold text-[8rem] leading-none upright:text-[13rem]"
        >
          #{number}
        </p>
        <p className="font-bold text-xl">
          <span>{DINING_LABELS[order.diningOption]}</span>
          {" · "}
          <span>{`Please watch for #${number} at the pickup counter!`}</span>
        </p>
        <p>{`🖥️ Order #${number} displayed on screen & sent to Kitchen Display`}</p>
        {config.printReceipt && print && (
          <p>
            {print.printed
              ? `🖨️ Receipt & Order #${number} printed on ${print.printerName}`
              : `🖨️ ${print.error || "Printer offline — please note your number on screen"}`}
          </p>
        )}
        {order.customerPhone && sms && (
          <p>
            {sms.sent
              ? `📱 Order #${number} & receipt sent by SMS to ${order.customerPhone}`
              : `📱 ${sms.error || "SMS could not be sent — please note your number above"}`}
          </p>
        )}
      </section>
      <section className="card p-4 text-start">
        <h2 className="flex flex-wrap justify-between gap-2 font-bold">
          <span>PAID RECEIPT</span>
          <span translate="no" className="font-normal text-muted">
            {order.reference}
          </span>
        </h2>
        <ul>
          {order.items.map(({ qty, name, unitPrice, modifiers }, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a paid receipt doesn't change
            <li key={place} className="flex justify-between gap-3">
              <span translate="no">
                {qty}× {name}
                {modifiers.length > 0 && ` (${modifiers.join(", ")})`}
              </span>
              <span>{money(roundMoney(qty * unitPrice))}</span>
            </li>
          ))}
        </ul>
        <p className="flex justify-between gap-3 border-line border-t pt-1 font-extrabold text-xl">
          <span>{`Total Paid (${order.method.toUpperCase()})`}</span>
          {money(order.total)}
        </p>
        <IncludedTaxes taxes={order.taxes} money={money} />
      </section>
      <button type="button" className="btn kv-menu-btn btn-op" onClick={onEnd}>
        {`Done — Next Customer (${secondsLeft}s)`}
      </button>
      <PageReceipt order={order} restaurant={restaurant} money={money} />
    </main>
  );
}

/** What the browser's own printing puts on paper. */
function PageReceipt({ order, restaurant, money }: Pick<Props, "order" | "restaurant" | "money">) {
  // Brings both the label for the sum of taxes and the rows that break it up, already formatted
  // with `money`.
  const taxes = taxesOnReceipt(order.taxes, money);
  // In the order of the paper: subtotal, tax, the single taxes, then what was paid. The labels
  // serve as React keys as well, so no two rows may share one.
  const rows = [
    { label: "Subtotal", value: money(order.subtotal) },
    { label: taxes.label, value: money(order.taxTotal) },
    ...taxes.rows,
    { label: `PAID (${order.method.toUpperCase()})`, value: money(order.total) },
  ];
  // Like the legal name and the address, it is left off the paper when the restaurant has none.
  const taxId = taxIdOf(restaurant);
  return (
    <div translate="no" className="receipt-print-root hidden text-center print:block">
      <p className="font-bold text-lg">{restaurant.name.toUpperCase()}</p>
      {restaurant.legal_name && <p>{restaurant.legal_name}</p>}
      {restaurant.address && <p>{restaurant.address}</p>}
      {taxId && <p>Tax ID: {taxId}</p>}
      <p>{order.diningOption === "eat_in" ? "EAT IN ORDER" : "TAKE AWAY ORDER"}</p>
      <p className="font-extrabold text-6xl">#{padOrderNumber(order.orderNo)}</p>
      {order.items.map(({ qty, name, unitPrice }, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a paid receipt doesn't change
        <p key={place} className="flex justify-between gap-2 text-start">
          <span>
            {qty}x {name}
          </span>
          {money(roundMoney(qty * unitPrice))}
        </p>
      ))}
      {rows.map(({ label, value }) => (
        <p key={label} className="flex justify-between gap-2 font-bold">
          <span>{label}</span> {value}
        </p>
      ))}
      <p>Ref: {order.reference} · Thank you!</p>
    </div>
  );
}
