import { useState } from "react";
import type { Database } from "../../../backend/schema";
import { isDemoEnvironment } from "../../core/backend/app-mode";
import { formatMoney, roundMoney } from "../../core/money";
import { newId } from "../../core/new-id";
import { GATEWAYS, type PaymentWay } from "../../core/payments/ways";
import type { Restaurant } from "../../core/session/app-context";
import type { Field } from "./AmountEntry";
import { nextShare } from "./equal-shares";
import type { LiveUpiSession } from "./live-collection";
import {
  closeZeroBalanceOrder,
  type PaymentResult,
  payOrder,
  startCardCollection,
  startUpiCollection,
  useWaysToPay,
} from "./queries";
import { readTender } from "./tender";
import { referenceProblem, TENDER_METHODS } from "./tender-methods";

export type CheckoutOrder = {
  id: string;
  order_no: number;
  status: string;
  total: number;
  loyalty_points_used: number;
  loyalty_discount: number;
  table_id: string | null;
  party_id: string | null;
  customer_id: string | null;
  meta: unknown;
};
type Payment = Pick<
  Database["public"]["Tables"]["payments"]["Row"],
  "amount" | "excess" | "status" | "change_due" | "idempotency_key"
>;
export type CheckoutProps = {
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

/** What the cashier chooses and types for one tender, and the steps by which its money is taken. */
export function useCheckout({
  order,
  payments,
  restaurant,
  onOrderUpdated,
  ...rest
}: CheckoutProps) {
  const paid = paidAmounts(payments);
  const [method, setMethod] = useState<PaymentWay>("cash");
  const [typedPay, setTypedPay] = useState(() =>
    firstPay(rest.due, paid, restaurant.currency, rest.ways),
  );
  const [tipText, setTipText] = useState("");
  const [tenderedText, setTenderedText] = useState("");
  const [field, setField] = useState<Field>("tendered");
  const [reference, setReference] = useState("");
  const [isCardOnline, setIsCardOnline] = useState(true);
  const [isBusy, setIsBusy] = useState(false);
  const [error, setError] = useState("");
  const [session, setSession] = useState<LiveUpiSession | null>(null);
  // Kept after a failure: its answer may have been lost on the way, with the money taken.
  const [key, setKey] = useState(newId);
  /** The balance that the cashier has seen. */
  const [knownDue, setKnownDue] = useState(rest.due);

  const isDemo = isDemoEnvironment() && restaurant.is_demo;
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  const ways = useWaysToPay(restaurant.id);
  const offered = TENDER_METHODS.filter(
    ({ id }) => ways?.some(({ method }) => method === id) ?? true,
  );
  const way = ways?.find((way) => way.method === method);
  const tenderMethod = TENDER_METHODS.find(({ id }) => id === method);
  const isOnline =
    method === "upi" ||
    Boolean(method === "card" && way && GATEWAYS[way.collector] && isCardOnline);

  // While a payment is under way, its own arrival changes nothing on the screen.
  const due = isBusy ? knownDue : rest.due;
  // A new balance makes what was typed for the old one void.
  const { text: payText, ways: shares } =
    typedPay.due === due ? typedPay : firstPay(due, paid, restaurant.currency, typedPay.ways);
  const setPayText = (text: string, ways?: number) => setTypedPay({ due, text, ways });
  const texts: Record<Field, string> = { pay: payText, tip: tipText, tendered: tenderedText };
  const setText: Record<Field, (text: string) => void> = {
    pay: setPayText,
    tip: setTipText,
    tendered: setTenderedText,
  };
  const tender = readTender({ method, due, ...texts });

  /** The tender whose answer got lost, found on the bill. */
  const arrived = payments.find((payment) => payment.idempotency_key === key);
  const changeNote = (now: number) =>
    `The bill has changed: ${money(now)} is due now, not ${money(knownDue)}.`;
  const news = findNews();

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

  function chooseMethod(chosen: PaymentWay) {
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

  const missingReference =
    isOnline || !tenderMethod ? "" : referenceProblem(tenderMethod, reference, isDemo);

  async function charge() {
    setError(missingReference);
    if (missingReference) return;

    setIsBusy(true);
    await (isOnline ? startCollection() : takeTender());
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
    // A colleague may have done what isn't possible any more.
    await onOrderUpdated();
  }

  async function settle() {
    setKnownDue(due);
    setIsBusy(true);
    setError("");
    const settled = await closeZeroBalanceOrder(order.id);
    if (settled.error !== undefined) await refuse(settled);
    else await finish({ ...settled.reply, change: arrived?.change_due ?? 0 });
    setIsBusy(false);
  }

  const finish = ({ closed, change, balance }: Partial<PaymentResult>) =>
    rest.onDone({ closed: Boolean(closed), change: change ?? 0, balance: balance ?? 0 }, shares);

  return {
    money,
    isDemo,
    due,
    isPayable: due > 0.001,
    paid,
    overpaid: roundMoney(paid.reduce((sum, amount) => sum + amount, 0) - order.total),
    offered,
    method,
    chooseMethod,
    tenderMethod,
    way,
    isOnline,
    isCardOnline,
    setIsCardOnline,
    /** The number of guests whose equal share is being paid. */
    shares,
    setPayText,
    texts,
    setText,
    field,
    setField,
    tender,
    reference,
    missingReference,
    setReference,
    isBusy,
    error,
    setError,
    news,
    takeOff,
    charge,
    settle,
    finish,
    session,
    setSession,
  };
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
