/*
 * Lays out the checkout of one order and joins its parts; amounts, chosen method, messages and the
 * payment itself are kept by useCheckout. Tiles, tip row, notes and number pad all write into the
 * same three texts, from which the hook's tender supplies the sum on the Charge button. Depending
 * on the order, the cashier sees a closed bill, the payment controls or a panel to settle what
 * needs no payment. Live payments end in the same finish call as the hook offers to the other
 * parts.
 */
import { useRef, useState } from "react";
import { metaText } from "../../core/orders/order-meta";
import { isOrderOver } from "../../core/orders/order-statuses";
import { readTipSuggestions } from "../../core/payments/tips";
import { NumberPad } from "../../core/ui/NumberPad";
import { ClosedDrawerNote } from "../cash-drawer/ClosedDrawerNote";
import { IncomingMoneyStrip } from "../incoming-money/IncomingMoneyStrip";
import { AmountTiles, CashNotes, TipRow } from "./AmountEntry";
import { Figures } from "./Figures";
import { LiveTransactions } from "./LiveTransactions";
import { LiveUpiPaymentDialog } from "./LiveUpiPaymentDialog";
import { MethodTabs } from "./MethodTabs";
import { PointsPayment } from "./PointsPayment";
import { SettlePanel } from "./SettlePanel";
import { SplitBill } from "./SplitBill";
import { type CheckoutProps, useCheckout } from "./use-checkout";
import { takesVouchers, VoucherPayment } from "./VoucherPayment";

/** Takes one tender for an order. Stands inside the till's modal and starts afresh for each. */
export function CheckoutDialog(props: CheckoutProps) {
  const { order, restaurant, onOrderUpdated } = props;
  const checkout = useCheckout(props);
  // While there is news, its button takes the place of the Charge button, so nobody can charge
  // again before answering it. The two buttons have different keys, which makes React mount a new
  // element and not relabel the one that was just pressed.
  const { money, due, isPayable, method, tender, texts, field, news, error, isBusy } = checkout;
  // A way with a text in missing can't be used for now: the text is shown above the button, the
  // reference field is left out and Charge is disabled.
  const { tenderMethod, way, isDemo } = checkout;
  // Both are undefined while no tender method is chosen; then neither instructions nor a reference
  // field are shown.
  const { Panel, reference } = tenderMethod ?? {};
  // Kept here and not in VoucherPayment, because the Charge button has to be disabled while a
  // voucher is being asked for.
  const [isAskingVoucher, setIsAskingVoucher] = useState(false);
  // Empty whenever the input isn't rendered, for example for an online payment, so it is read with
  // a question mark.
  const referenceField = useRef<HTMLInputElement>(null);

  // Not while this till's own payment closes it.
  const isClosed = isOrderOver(order.status) && !isBusy;
  // Good news comes before an error, and an error before other news. If an earlier error is still
  // set when a payment has gone through, the cashier reads the good news and not the old error.
  // The tone follows from this choice: danger if the text is the error, otherwise warning.
  const problem = news?.isGood ? news.text : error || news?.text;
  const problemNote = problem && (
    <p
      role="alert"
      className={`${problem === error ? "tone-danger" : "tone-warning"} rounded-xl p-3 text-sm`}
    >
      {problem}
    </p>
  );
  // Built once and placed at one of two spots. A method with a reference shows it above the
  // amounts, next to the field to be typed; one without shows it below them, after the tip and the
  // notes.
  const howToPay = Panel && (
    <Panel
      way={way}
      isDemo={isDemo}
      orderNo={order.order_no}
      charge={tender.charge}
      money={money}
      isCardOnline={checkout.isCardOnline}
      onCardOnline={checkout.setIsCardOnline}
    />
  );
  // The last area has three cases, and their order matters. A closed bill comes first, so that an
  // order finished elsewhere offers no payment even if isPayable still holds. Then comes the
  // payable order with number pad and Charge button, and what remains goes to the settle panel.
  // The message is rendered in the last two; a closed bill gets good news through ownPayment.
  return (
    <div className="flex flex-col gap-4 md:grid md:grid-cols-[minmax(0,1fr)_16rem] md:gap-5">
      <Figures
        orderNo={order.order_no}
        due={due}
        cash={
          isPayable && method === "cash"
            ? { received: tender.tendered, change: tender.change }
            : undefined
        }
        money={money}
      >
        {order.loyalty_points_used > 0 && (
          <span className="chip tone-loyalty mt-1">
            ⭐ {order.loyalty_points_used} pts applied (−{money(order.loyalty_discount)})
          </span>
        )}
      </Figures>

      {/* On a phone everything stands in one column, with what is seldom needed at its end. */}
      <div className="contents min-w-0 gap-4 md:flex md:flex-col">
        <div className="max-md:order-1">
          <IncomingMoneyStrip restaurant={restaurant} />
        </div>
        <LiveTransactions
          orderId={order.id}
          reference={checkout.reference}
          money={money}
          onError={checkout.setError}
          onChange={onOrderUpdated}
          onConfirmed={checkout.finish}
        />

        <PointsPayment
          order={order}
          due={due}
          restaurant={restaurant}
          money={money}
          onDiscount={checkout.takeOff}
        />
        {(takesVouchers(restaurant) || metaText(order, "magicpin_voucher_code")) && (
          <VoucherPayment
            order={order}
            restaurant={restaurant}
            money={money}
            isAsking={isAskingVoucher}
            onAsking={setIsAskingVoucher}
            onDiscount={checkout.takeOff}
          />
        )}

        {isPayable && !isClosed && (
          <>
            <SplitBill
              due={due}
              paid={checkout.paid}
              pay={texts.pay}
              ways={checkout.shares}
              currency={restaurant.currency}
              onPick={checkout.setPayText}
              money={money}
            />
            <MethodTabs
              offered={checkout.offered}
              chosen={method}
              onChoose={checkout.chooseMethod}
            />
            {/* What has to be typed stands in sight. */}
            {reference && howToPay}
            {reference && !checkout.isOnline && !way?.missing && (
              <input
                ref={referenceField}
                className="input"
                aria-label="Payment reference"
                aria-invalid={error !== "" && checkout.missingReference !== ""}
                placeholder={isDemo ? reference.hintInDemo : reference.hint}
                value={checkout.reference}
                onChange={(event) => checkout.setReference(event.target.value)}
              />
            )}
            <AmountTiles
              texts={texts}
              field={field}
              isCash={method === "cash"}
              onPick={checkout.setField}
            />
            <TipRow
              pay={tender.pay}
              percentages={readTipSuggestions(restaurant.settings.tip_suggestions)}
              tip={texts.tip}
              currency={restaurant.currency}
              onPick={checkout.setText.tip}
              money={money}
            />
            {method === "cash" && (
              <CashNotes
                charge={tender.charge}
                currency={restaurant.currency}
                onPick={(amount) => {
                  // A tapped note of 50 becomes the text "50", just as if it had been typed,
                  // because the number pad and the tiles work with texts.
                  checkout.setText.tendered(String(amount));
                  // Moves the number pad to the amount received, so that further digits correct
                  // the note just tapped and not the pay amount or the tip.
                  checkout.setField("tendered");
                }}
                money={money}
              />
            )}
            {method === "cash" && <ClosedDrawerNote restaurantId={restaurant.id} />}
            {!reference && howToPay}
            {tender.leftOpen > 0 && (
              <p className="text-muted text-sm">
                Partial payment — {money(tender.leftOpen)} will remain open on the bill.
              </p>
            )}
          </>
        )}
      </div>

      {isClosed ? (
        <ClosedBill
          order={order}
          // Behind the window of a UPI payment, which says how it went.
          ownPayment={news?.isGood ? news.text : checkout.session ? "Paid by UPI" : undefined}
          onShow={news?.isGood ? news.goOn : () => checkout.finish({ closed: true })}
        />
      ) : isPayable ? (
        // On a phone the button stays in reach while the rest scrolls.
        <div className="contents md:flex md:flex-col md:gap-3">
          <NumberPad
            value={texts[field]}
            onChange={checkout.setText[field]}
            currency={restaurant.currency}
          />
          <div className="kv-action-bar flex flex-col gap-2 border-line bg-surface max-md:sticky max-md:-bottom-4 max-md:z-10 max-md:order-2 max-md:-mx-5 max-md:-mb-4 max-md:border-t max-md:px-5 max-md:pt-3 max-md:pb-4">
            {tender.isTooMuch && (
              <p className="text-danger text-sm">Amount exceeds the balance due.</p>
            )}
            {way?.missing && <p className="tone-warning rounded-xl p-3 text-sm">{way.missing}</p>}
            {problemNote}
            {news ? (
              <button
                key="news"
                type="button"
                className="btn btn-primary btn-op w-full"
                onClick={news.goOn}
              >
                {news.answer}
              </button>
            ) : (
              <button
                key="charge"
                type="button"
                className="btn btn-success btn-op w-full"
                disabled={!tender.canCharge || isBusy || isAskingVoucher || Boolean(way?.missing)}
                aria-busy={isBusy}
                onClick={() => {
                  // Puts the cursor where something is to be typed. The charge is called all the
                  // same: the button isn't disabled for a missing reference, so charge has to deal
                  // with that case itself.
                  if (checkout.missingReference) referenceField.current?.focus();
                  checkout.charge();
                }}
              >
                {isBusy ? "Processing…" : `Charge ${money(tender.charge)}`}
              </button>
            )}
          </div>
        </div>
      ) : (
        <SettlePanel
          order={order}
          overpaid={checkout.overpaid}
          isBusy={isBusy}
          onSettle={checkout.settle}
          money={money}
        >
          {problemNote}
        </SettlePanel>
      )}

      {checkout.session && (
        <LiveUpiPaymentDialog
          key={checkout.session.transaction_id}
          session={checkout.session}
          order={order}
          restaurant={restaurant}
          onClose={() => checkout.setSession(null)}
          onOrderUpdated={onOrderUpdated}
          onConfirmedDone={(result) => {
            // The session goes first, which unmounts the payment window; then the result takes the
            // same way out as a confirmed live transaction.
            checkout.setSession(null);
            checkout.finish(result);
          }}
        />
      )}
    </div>
  );
}

type ClosedProps = {
  order: CheckoutProps["order"];
  /** What is to be said of this till's payment, where its answer got lost. */
  ownPayment?: string;
  /**
   * Goes on from the good news if there is some, otherwise finishes the checkout as closed. It can
   * be reached for a paid bill alone, since a cancelled order gets no button.
   */
  onShow: () => void;
};

/** A colleague was quicker, or the network slower than the payment. */
function ClosedBill({ order, ownPayment, onShow }: ClosedProps) {
  // Rendered when the order is over, so each status other than "paid" is worded as cancelled. A
  // further final status would need its own text here.
  const isPaid = order.status === "paid";
  return (
    <section className="card flex flex-col gap-3 p-4 text-center" role="alert">
      <h3 className="font-bold text-lg">
        {isPaid ? "This bill is paid and closed" : "This order was cancelled"}
      </h3>
      <p className="text-muted text-sm">
        {ownPayment ?? "That happened at another till. Nothing is left to do here."}
      </p>
      {isPaid && (
        <button type="button" className="btn btn-primary btn-op w-full" onClick={onShow}>
          Show the bill
        </button>
      )}
    </section>
  );
}
