/*
 * Tells a guest who paid on his own phone what became of that payment. `usePhonePayment` reads it
 * by its transaction; first come the answers without a payment (no connection, not known, not read
 * yet), in an order that matters. After that the payment's state picks one set of words, from
 * `atTerminal` or `atTill` depending on where the order was made. Both are plain functions of a
 * state and a few facts, so the page keeps no state itself.
 */
import { formatMoney } from "../../core/money";
import { padOrderNumber } from "../order-terminal/order-number";
import { FullPageMessage } from "../page/FullPageMessage";
import { useRealRestaurants } from "../page/real-restaurants";
import { type PhonePaymentState, usePhonePayment } from "./queries";

/**
 * `hasGivenUp` only changes how a waiting payment is worded; it doesn't overrule any other state.
 */
type Props = { transactionId: string; hasGivenUp: boolean };

/** Whoever pays on his own phone, by the code of a terminal or a till, comes back here from the gateway's page. */
export function PhonePayment({ transactionId, hasGivenUp }: Props) {
  // `payment` has three forms: undefined while nothing has been read, null when the answer is that
  // there is none, otherwise the payment.
  const { data: payment, error, isFetching, refetch } = usePhonePayment(transactionId);
  // True only for a definite null, so neither loading nor a failed first reading counts as an
  // unknown payment.
  useRealRestaurants(payment === null);
  // An error matters only while there is no payment to show. If a later reading fails, the one
  // read before stays on screen. Retry is withheld while a request is running.
  if (error && !payment) {
    return (
      <FullPageMessage
        icon="📡"
        title="No connection"
        text="Whether your payment has come can't be seen from here just now. The restaurant sees it, too."
        onRetry={isFetching ? undefined : refetch}
      />
    );
  }
  // Must come before the looser test below, which would take null for "still loading" and leave
  // the guest waiting for good.
  if (payment === null) {
    return (
      <FullPageMessage
        icon="❓"
        title="This payment isn't known here"
        text="Please show your payment at the counter."
      />
    );
  }
  // Only undefined is left at this point: no answer yet, and no error.
  if (!payment) {
    return (
      <p role="status" className="pulse-soft grid min-h-dvh place-content-center text-center">
        Confirming your payment…
      </p>
    );
  }

  const { restaurant, state, reference } = payment;
  const number = `#${padOrderNumber(payment.order_no)}`;
  const total = formatMoney(payment.total, restaurant.currency, restaurant.locale);
  // Picks the function, then the state. A guest who gave up while the payment is "waiting" gets
  // "left"; if it is "paid" after all, he reads "paid", because the money counts for more than how
  // he came back.
  const { icon, title, text, tone } = (payment.is_from_terminal ? atTerminal : atTill)(
    hasGivenUp && state === "waiting" ? "left" : state,
    { number, total, wasCancelled: payment.was_cancelled },
  );

  return (
    <main className="mx-auto grid min-h-dvh max-w-md content-center gap-4 p-4 text-center">
      <p translate="no" className="font-bold text-muted">
        {restaurant.name}
      </p>
      <section role="status" className={`grid justify-items-center gap-3 rounded-2xl p-6 ${tone}`}>
        <span aria-hidden className="text-5xl">
          {icon}
        </span>
        <h1 className="font-extrabold text-2xl">{title}</h1>
        <p>{text}</p>
      </section>
      <p className="text-muted text-sm">
        {total} · <span>{`Order ${number}`}</span>
        {reference && (
          <>
            {" · "}
            <span translate="no" className="[overflow-wrap:anywhere]">
              {reference}
            </span>
          </>
        )}
      </p>
    </main>
  );
}

/**
 * "left" doesn't come from the query. It is made in `PhonePayment` out of "waiting" and
 * `hasGivenUp`.
 */
type State = PhonePaymentState | "left";
/**
 * Both functions get the same facts, though `number` is used only at the terminal and
 * `wasCancelled` only at the till.
 */
type Facts = { number: string; total: string; wasCancelled: boolean };
type Words = { icon: string; title: string; text: string; tone: string };

/**
 * Builds the whole table and takes one entry from it. A new state needs its entry in both
 * functions, or the page would have no words to unpack. "owed" and "returned" differ in who has
 * the money: in the first the guest must still fetch it at the counter.
 */
const atTerminal = (state: State, { number, total }: Facts): Words =>
  ({
    paid: {
      icon: "✓",
      title: `Paid. Your number is ${number}`,
      text: `The kitchen has your order. Please watch for ${number} at the pickup counter!`,
      tone: "tone-success",
    },
    left: {
      icon: "💳",
      title: "You have not paid yet",
      text: "Your order waits at the terminal for a few minutes. Scan its code again, or choose another way to pay there.",
      tone: "tone-warning",
    },
    waiting: {
      icon: "⏳",
      title: "Confirming your payment…",
      text: "Your number appears here as soon as your money is there.",
      tone: "tone-info",
    },
    owed: {
      icon: "↩️",
      title: "Your order had ended before your money came",
      text: `It was not cooked, and ${total} is yours. Please show this page at the counter.`,
      tone: "tone-danger",
    },
    returned: {
      icon: "↩️",
      title: `${total} was given back to you`,
      text: "Your order had ended before your money came.",
      tone: "tone-neutral",
    },
    ended: {
      icon: "⌛",
      title: "This order has ended",
      text: "No payment for it has come. If you have paid, please show your payment at the counter.",
      tone: "tone-neutral",
    },
  })[state];

/**
 * The till's words speak of a bill and never of an order number to watch for, since nobody is
 * called to a counter here.
 */
function atTill(state: State, { total, wasCancelled }: Facts): Words {
  // Money can be left over for two reasons, and "owed" and "returned" share the sentence. With 300
  // owed and no cancellation the guest reads that 300 is his and that the bill needed less than he
  // has paid.
  const why = wasCancelled
    ? "Your order was cancelled before your money came."
    : "The bill needed less than you have paid.";
  return {
    paid: {
      icon: "✓",
      title: "Paid. Thank you!",
      text: `${total} has come.`,
      tone: "tone-success",
    },
    left: {
      icon: "💳",
      title: "You have not paid yet",
      text: "Scan the code at the till again, or pay another way there.",
      tone: "tone-warning",
    },
    waiting: {
      icon: "⏳",
      title: "Confirming your payment…",
      text: "This page says so as soon as your money is there.",
      tone: "tone-info",
    },
    owed: {
      icon: "↩️",
      title: `${total} is yours`,
      text: `${why} Please show this page at the till.`,
      tone: "tone-danger",
    },
    returned: {
      icon: "↩️",
      title: `${total} was given back to you`,
      text: why,
      tone: "tone-neutral",
    },
    ended: {
      icon: "⌛",
      title: "This bill is closed",
      text: "No payment of yours has come for it. If you have paid, please show your payment at the till.",
      tone: "tone-neutral",
    },
  }[state];
}
