import { useEffect, useEffectEvent, useRef, useState } from "react";
import { isByGateway } from "../../core/payments/ways";
import type { Restaurant } from "../../core/session/app-context";
import { type ShownPayment, showPayment } from "../payment/desk";
import { payInGatewayWindow } from "../payment/gateway-window";
import { useGuestPayment } from "../payment/use-guest-payment";
import { ENDED, type KioskStart, kioskDesk, type PaidOrder, STAFF_PIN } from "./queries";

const PHONE_MISSING = "Please enter a valid mobile number so we can send your order number by SMS.";

type Options = {
  restaurant: Restaurant;
  phone: string | null;
  onPaid: (order: PaidOrder) => void;
  /** Perhaps a dish is sold out by now, or its price another. */
  onRefused: (error: unknown) => void;
};

/** How long a terminal without a connection waits after a payment's time. */
const DEAF_MS = 60_000;
/** How long a guest who chooses anew waits for a gateway that doesn't answer. */
const PATIENCE_MS = 4_000;

/** Also an account without codes of its own takes UPI there. Cashfree's code is drawn here instead. */
export const hasGatewayWindow = ({ method, payment_session_id, rzp_order_id }: ShownPayment) =>
  Boolean(rzp_order_id || (method === "card" && payment_session_id));

/** The payment of one guest at the terminal. It is followed on every step until its money is there. */
export function useKioskPayment({ restaurant, phone, onPaid, onRefused }: Options) {
  const [desk] = useState(() => kioskDesk(restaurant));
  const [starting, setStarting] = useState<KioskStart["method"] | null>(null);
  /** Staff look for the money, however long that takes. */
  const [isLookedFor, setIsLookedFor] = useState(false);
  const heardAt = useRef(0);
  const gatewayWindow = useRef<AbortController>(null);
  const gateway = { currency: restaurant.currency, merchantName: restaurant.name, description: "" };
  const steps = useGuestPayment<KioskStart, PaidOrder>(desk, {
    gateway,
    onPaid,
    onRefused,
    onWaiting({ status, message }) {
      heardAt.current = Date.now();
      setIsLookedFor(status === "processing");
      if (status !== ENDED) return;
      drop();
      steps.setMessage(message ? { text: message, isError: true } : undefined);
    },
  });
  const { payment, work, message, isBusy } = steps;

  /** Nobody pays any more. The gateway's window would stand before the next guest, with the last one's number. */
  function drop() {
    steps.show(null);
    gatewayWindow.current?.abort();
  }

  // The server says when a payment has ended. While it can't, nobody's order stands here for hours.
  const deadline = payment?.deadline;
  const giveUpDeaf = useEffectEvent(() => {
    if (Date.now() - heardAt.current > DEAF_MS) drop();
  });
  useEffect(() => {
    if (!deadline) return;
    const timer = setInterval(() => {
      if (Date.now() > deadline + DEAF_MS) giveUpDeaf();
    }, DEAF_MS / 4);
    return () => clearInterval(timer);
  }, [deadline]);

  async function begin(start: KioskStart) {
    const begun = await desk.start(start);
    const shown = showPayment(begun);
    steps.show(shown);
    setStarting(null);
    if (!begun.is_demo && hasGatewayWindow(shown)) await payInWindow(shown);
  }

  async function payInWindow(shown: ShownPayment) {
    const digits = phone?.replace(/\D/g, "") ?? "";
    const opened = new AbortController();
    gatewayWindow.current = opened;
    if (shown.provider === "cashfree") {
      // Its window can't be closed from here.
      opened.signal.addEventListener("abort", () => window.location.reload());
    }
    const outcome = await payInGatewayWindow(shown, {
      ...gateway,
      description: `Order Terminal #${shown.transaction_ref?.split("-").at(-1)}`,
      payerName: "Kiosk Guest",
      contact: digits.length >= 10 ? digits : undefined,
      signal: opened.signal,
    }).finally(() => {
      gatewayWindow.current = null;
    });
    if (opened.signal.aborted) return;
    if (outcome === "done") await steps.check(shown);
  }

  return {
    payment,
    starting,
    message,
    isBusy,
    isMoneyComing: steps.isMoneyComing,
    isLookedFor,
    sayPaid: () => payment && desk.sayPaid(payment.transaction_id),
    clearMessage: () => steps.setMessage(undefined),
    /** For a guest who has closed it. */
    reopenWindow: () => payment && work(() => payInWindow(payment)),
    async startKioskPayment(start: Omit<KioskStart, "phone">, isPhoneMissing: boolean) {
      if (start.lines.length === 0 || starting) return;
      if (isPhoneMissing) return steps.setMessage({ text: PHONE_MISSING, isError: true });
      setStarting(start.method);
      await work(() => begin({ ...start, phone }));
      setStarting(null);
    },
    confirmKioskPayment: (reference?: string) =>
      work(async () => {
        if (payment) await steps.confirm(payment, { mode: "guest", reference });
      }),
    confirmByStaff: (pin: string) =>
      work(async () => {
        if (payment) await steps.confirm(payment, { mode: STAFF_PIN, reference: pin });
      }),
    /** The guest chooses anew, unless his phone has just paid. */
    cancelKioskPayment: (thenDo?: () => void) =>
      work(async () => {
        if (!payment) return thenDo?.();
        const cancelled = desk.cancel().then(() => desk.ask(payment.transaction_id));
        const news = await Promise.race([
          cancelled.catch(() => null),
          new Promise<null>((end) => setTimeout(end, isByGateway(payment) ? PATIENCE_MS : 0, null)),
        ]);
        if (news?.receipt) return onPaid(news.receipt);
        steps.show(null);
        thenDo?.();
      }),
    forget: () => steps.show(null),
  };
}
export type KioskPaymentSteps = ReturnType<typeof useKioskPayment>;
