import { useState } from "react";
import type { Database } from "../../../backend/schema";
import { isDemoEnvironment } from "../../core/backend/app-mode";
import { formatMoney, roundMoney } from "../../core/money";
import { newId } from "../../core/new-id";
import { readTipSuggestions } from "../../core/payments/tips";
import type { Restaurant } from "../../core/session/app-context";
import { NumberPad } from "../../core/ui/NumberPad";
import { ClosedDrawerNote } from "../cash-drawer/ClosedDrawerNote";
import { IncomingMoneyStrip } from "../incoming-money/IncomingMoneyStrip";
import { AmountTiles, CashNotes, type Field, TipRow } from "./AmountEntry";
import { nextShare } from "./equal-shares";
import { Figures } from "./Figures";
import { LiveTransactions } from "./LiveTransactions";
import { LiveUpiPaymentDialog } from "./LiveUpiPaymentDialog";
import type { LiveUpiSession } from "./live-collection";
import { MethodPanel, MethodTabs } from "./MethodPanel";
import { PointsPayment } from "./PointsPayment";
import {
  closeZeroBalanceOrder,
  type PaymentResult,
  payOrder,
  startCardCollection,
  startUpiCollection,
} from "./queries";
import { SettlePanel } from "./SettlePanel";
import { SplitBill } from "./SplitBill";
import {
  collectingGateways,
  offeredTenders,
  readTender,
  referenceProblem,
  type TenderMethod,
} from "./tender";
import { VoucherPayment } from "./VoucherPayment";

export type CheckoutOrder = {
  id: string;
  order_no: number;
  total: number;
  loyalty_points_used: number;
  loyalty_discount: number;
  table_id: string | null;
  customer_id: string | null;
  meta: unknown;
};
type Payment = Pick<
  Database["public"]["Tables"]["payments"]["Row"],
  "amount" | "excess" | "status" | "change_due" | "idempotency_key"
>;
type Props = {
  order: CheckoutOrder;
  /** The balance as the till knows it. */
  due: number;
  /** The bill's payments so far, in their order. */
  payments: readonly Payment[];
  /** The number of guests whose equal shares were being paid before this opened. */
  ways?: number;
  restaurant: Restaurant;
  /** Reads the order again. */
  onOrderUpdated: () => Promise<void>;
  /** Goes on from a tender. Nothing more is charged here until that is done. */
  onDone: (result: PaymentResult, ways?: number) => void | Promise<void>;
};

/** Takes one tender for an order. Stands inside the till's modal and starts afresh for each. */
export function CheckoutDialog({ order, payments, restaurant, onOrderUpdated, ...rest }: Props) {
  const paid = paidAmounts(payments);
  const [method, setMethod] = useState<TenderMethod>("cash");
  const [typedPay, setTypedPay] = useState(() =>
    firstPay(rest.due, paid, restaurant.currency, rest.ways),
  );
  const [tipText, setTipText] = useState("");
  const [tenderedText, setTenderedText] = useState("");
  const [field, setField] = useState<Field>("tendered");
  const [reference, setReference] = useState("");
  const [isBusy, setIsBusy] = useState(false);
  const [error, setError] = useState("");
  const [session, setSession] = useState<LiveUpiSession | null>(null);
  // Kept after a failure: its answer may have been lost on the way, with the money taken.
  const [key, setKey] = useState(newId);
  /** The balance that the cashier has seen. */
  const [knownDue, setKnownDue] = useState(rest.due);

  const isDemo = isDemoEnvironment() && restaurant.is_demo;
  const [isCardOnline, setIsCardOnline] = useState(true);
  const { cardGateway } = collectingGateways(restaurant.settings);
  const goesOnline = method === "upi" || (method === "card" && cardGateway && isCardOnline);
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  // While a payment is under way, its own arrival changes nothing on the screen.
  const due = isBusy ? knownDue : rest.due;
  // A new balance makes what was typed for the old one void.
  const { text: payText, ways } =
    typedPay.due === due ? typedPay : firstPay(due, paid, restaurant.currency, typedPay.ways);
  const setPayText = (text: string, ways?: number) => setTypedPay({ due, text, ways });
  const texts: Record<Field, string> = { pay: payText, tip: tipText, tendered: tenderedText };
  const setText = {
    pay: (text: string) => setPayText(text),
    tip: setTipText,
    tendered: setTenderedText,
  };
  const tender = readTender({ method, due, ...texts });

  /** The tender whose answer got lost, found on the bill. */
  const arrived = payments.find((payment) => payment.idempotency_key === key);
  const changeNote = (now: number) =>
    `The bill has changed: ${money(now)} is due now, not ${money(knownDue)}.`;
  const news = findNews();
  const problem = news?.isGood ? news.text : error || news?.text;

  /** What happened to the bill meanwhile. The cashier answers before anything is charged. */
  function findNews() {
    if (isBusy) return;
    if (arrived) {
      const text = `The payment of ${money(arrived.amount)} has arrived after all.`;
      const goOn = () => finish({ change: arrived.change_due ?? 0, balance: due });
      return { text, isGood: true, answer: "Go on", goOn };
    }
    if (due !== knownDue) {
      const answer = `OK, ${money(due)} is due`;
      return { text: changeNote(due), isGood: false, answer, goOn: acceptNewDue };
    }
  }

  function chooseMethod(chosen: TenderMethod) {
    setMethod(chosen);
    setField(chosen === "cash" ? "tendered" : "pay");
    setError("");
  }

  function acceptNewDue() {
    setKnownDue(due);
    setError("");
  }

  /** The cashier's own discount is no news: only what else has changed is asked about. */
  async function takeOff(discount: number) {
    setIsBusy(true);
    setKnownDue(roundMoney(due - discount));
    await onOrderUpdated();
    setIsBusy(false);
  }

  async function charge() {
    const missing = goesOnline ? "" : referenceProblem(method, reference, isDemo);
    setError(missing);
    if (missing) return;

    setIsBusy(true);
    await (goesOnline ? startCollection() : takeTender());
    setIsBusy(false);
  }

  const orderOfTender = { orderId: order.id, due, amount: tender.pay, tip: tender.tip };

  async function startCollection() {
    const start = method === "upi" ? startUpiCollection : startCardCollection;
    const started = await start(orderOfTender);
    if (started.error !== undefined) return refuse(started);
    setSession(started.reply);
  }

  async function takeTender() {
    const answer = await payOrder({
      ...orderOfTender,
      method,
      tendered: method === "cash" ? tender.tendered : null,
      reference,
      key,
    });
    if (answer.error !== undefined) return refuse(answer);
    setKey(newId());
    const { duplicate, closed, ...first } = answer.reply;
    if (duplicate && !closed && (first.method !== method || first.amount !== tender.pay)) {
      // The cashier changed the tender after an attempt that seemed to have failed.
      setError(
        `The attempt before this one went through: ${money(first.amount ?? 0)} by ${first.method}. Look at the balance, then charge what is left.`,
      );
      return onOrderUpdated();
    }
    return finish(answer.reply);
  }

  async function refuse({ error, dueNow }: { error: string; dueNow?: number }) {
    setError(dueNow === undefined ? error : changeNote(dueNow));
    if (dueNow !== undefined) await onOrderUpdated();
  }

  async function settle() {
    setKnownDue(due);
    setIsBusy(true);
    setError("");
    const settled = await closeZeroBalanceOrder(order.id);
    if (settled.error !== undefined) setError(settled.error);
    else await finish({ ...settled.reply, change: arrived?.change_due ?? 0 });
    setIsBusy(false);
  }

  const finish = ({ closed, change, balance }: Partial<PaymentResult>) =>
    rest.onDone({ closed: Boolean(closed), change: change ?? 0, balance: balance ?? 0 }, ways);

  const isPayable = due > 0.001;
  const overpaid = roundMoney(paid.reduce((sum, amount) => sum + amount, 0) - order.total);
  const problemNote = problem && (
    <p
      role="alert"
      className={`${problem === error ? "tone-danger" : "tone-warning"} rounded-xl p-3 text-sm`}
    >
      {problem}
    </p>
  );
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
          reference={reference}
          money={money}
          onError={setError}
          onChange={onOrderUpdated}
          onConfirmed={finish}
        />

        <PointsPayment
          order={order}
          due={due}
          restaurant={restaurant}
          money={money}
          onDiscount={takeOff}
        />
        {restaurant.is_demo && (
          // No partner is connected yet who could tell a good voucher from a bad one.
          <VoucherPayment
            order={order}
            restaurant={restaurant}
            money={money}
            onDiscount={takeOff}
          />
        )}

        {isPayable && (
          <>
            <SplitBill
              due={due}
              paid={paid}
              pay={payText}
              ways={ways}
              currency={restaurant.currency}
              onPick={setPayText}
              money={money}
            />
            <MethodTabs
              offered={offeredTenders(restaurant.settings)}
              chosen={method}
              onChoose={chooseMethod}
            />
            <AmountTiles texts={texts} field={field} isCash={method === "cash"} onPick={setField} />
            <TipRow
              pay={tender.pay}
              percentages={readTipSuggestions(restaurant.settings.tip_suggestions)}
              tip={tipText}
              currency={restaurant.currency}
              onPick={setTipText}
              money={money}
            />
            {method === "cash" && (
              <CashNotes
                charge={tender.charge}
                onPick={(amount) => {
                  setTenderedText(String(amount));
                  setField("tendered");
                }}
                money={money}
              />
            )}
            {method === "cash" && <ClosedDrawerNote restaurantId={restaurant.id} />}
            <MethodPanel
              method={method}
              restaurant={restaurant}
              isDemo={isDemo}
              orderNo={order.order_no}
              charge={tender.charge}
              money={money}
              isCardOnline={isCardOnline}
              onCardOnline={setIsCardOnline}
            />
            {(method === "card" || method === "magicpin") && !goesOnline && (
              <input
                className="input"
                aria-label="Payment reference"
                placeholder={referenceHint(method, isDemo)}
                value={reference}
                onChange={(event) => setReference(event.target.value)}
              />
            )}
            {tender.leftOpen > 0 && (
              <p className="text-muted text-sm">
                Partial payment — {money(tender.leftOpen)} will remain open on the bill.
              </p>
            )}
          </>
        )}
      </div>

      {isPayable ? (
        // On a phone the button stays in reach while the rest scrolls.
        <div className="contents md:flex md:flex-col md:gap-3">
          <NumberPad value={texts[field]} onChange={setText[field]} />
          <div className="kv-action-bar flex flex-col gap-2 border-line bg-surface max-md:sticky max-md:-bottom-4 max-md:z-10 max-md:order-2 max-md:-mx-5 max-md:-mb-4 max-md:border-t max-md:px-5 max-md:pt-3 max-md:pb-4">
            {tender.isTooMuch && (
              <p className="text-danger text-sm">Amount exceeds the balance due.</p>
            )}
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
                disabled={!tender.canCharge || isBusy}
                aria-busy={isBusy}
                onClick={charge}
              >
                {isBusy ? "Processing…" : `Charge ${money(tender.charge)}`}
              </button>
            )}
          </div>
        </div>
      ) : (
        <SettlePanel
          order={order}
          overpaid={overpaid}
          isBusy={isBusy}
          onSettle={settle}
          money={money}
        >
          {problemNote}
        </SettlePanel>
      )}

      {session && (
        <LiveUpiPaymentDialog
          key={session.transaction_id}
          session={session}
          order={order}
          restaurant={restaurant}
          onClose={() => setSession(null)}
          onOrderUpdated={onOrderUpdated}
          onConfirmedDone={(result) => {
            setSession(null);
            finish(result);
          }}
        />
      )}
    </div>
  );
}

const paidAmounts = (payments: readonly Payment[]) =>
  payments
    .filter(({ status }) => status === "completed")
    .map(({ amount, excess }) => roundMoney(amount - excess));

/** The next equal share where guests are paying such, else everything. */
function firstPay(due: number, paid: readonly number[], currency: string, ways?: number) {
  const share = ways && nextShare(due, ways, paid, currency);
  if (share && share.place > 1) return { due, text: String(share.amount), ways };
  return { due, text: String(due), ways: undefined };
}

function referenceHint(method: TenderMethod, isDemo: boolean) {
  if (method === "magicpin") return "Magicpin Txn ID / Approval Ref *";
  if (isDemo) return "Card approval code (optional in Demo)";
  return "EDC Slip Approval Code / RRN (required) *";
}
