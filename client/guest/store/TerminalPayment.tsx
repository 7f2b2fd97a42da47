/*
 * Turns what is known of one payment into a full-page message on the guest's phone. Until a
 * payment has been loaded, the page shows a connection error, an unknown payment or a line that
 * asks for patience. After that the payment's `state` picks one entry from a table of icon, title,
 * text and tone, and a single layout draws whichever was picked.
 */
import { formatMoney } from "../../core/money";
import { padOrderNumber } from "../order-terminal/order-number";
import { FullPageMessage } from "../page/FullPageMessage";
import { useRealRestaurants } from "../page/real-restaurants";
import { useTerminalPayment } from "./queries";

type Props = { transactionId: string; hasGivenUp: boolean };

/** Whoever orders at a terminal and pays on his own phone comes back here from the gateway's page. */
export function TerminalPayment({ transactionId, hasGivenUp }: Props) {
  // `payment` has three cases that the returns below tell apart: undefined while nothing has been
  // answered, null when the answer knows no such payment, and otherwise the payment itself. Both
  // hooks stand above the first return, because React needs the same hooks in the same order at
  // each render.
  const { data: payment, error, isFetching, refetch } = useTerminalPayment(transactionId);
  useRealRestaurants(payment === null);
  // An error takes the page only while there is no payment to show, so a failure after one was
  // loaded leaves that on screen. The retry handler is withheld while a request is already
  // running.
  if (error && !payment) {
    return (
      <FullPageMessage
        icon="📡"
        title="No connection"
        text="Whether your payment has come can't be seen from here just now. Your number stands on the terminal, too."
        onRetry={isFetching ? undefined : refetch}
      />
    );
  }
  if (payment === null) {
    return (
      <FullPageMessage
        icon="❓"
        title="This payment isn't known here"
        text="Please show your payment at the counter."
      />
    );
  }
  // Null has been dealt with above, so only undefined is left here. From the next statement on
  // `payment` is an object.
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
  // The whole table is built before `state` picks from it, so a state without an entry would make
  // this destructuring throw. `hasGivenUp` matters only to `waiting`: a guest who turned back at
  // the gateway but whose payment is `paid` still sees his number.
  const { icon, title, text, tone } = {
    paid: {
      icon: "✓",
      title: `Paid. Your number is ${number}`,
      text: `The kitchen has your order. Please watch for ${number} at the pickup counter!`,
      tone: "tone-success",
    },
    waiting: hasGivenUp
      ? {
          icon: "💳",
          title: "You have not paid yet",
          text: "Your order waits at the terminal for a few minutes. Scan its code again, or choose another way to pay there.",
          tone: "tone-warning",
        }
      : {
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
  }[state];

  // `role="status"` lets a screen reader announce the new text when the state changes, say from
  // waiting to paid.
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
