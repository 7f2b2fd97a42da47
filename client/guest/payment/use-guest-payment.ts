import { useState } from "react";
import {
  type GuestPaymentTransaction,
  type GuestsWord,
  type PaymentDesk,
  type PaymentNews,
  type ShownPayment,
  showPayment,
  usePaymentNews,
} from "./desk";
import { type GatewayWindow, payInGatewayWindow } from "./gateway-window";
import { useOfferedCode } from "./use-offered-code";

export type PaymentMessage = { text: string; isError?: boolean };

type Options<Start, Receipt> = {
  /** What this device had begun before its page was loaded anew. */
  started?: GuestPaymentTransaction | null;
  /** A payment whose code stands there while the guest still chooses; it is asked for anew when it changes. */
  offer?: Start | null;
  gateway: GatewayWindow;
  onPaid: (receipt: Receipt) => void;
  /** Each answer while the money isn't there. */
  onWaiting?: (news: PaymentNews<Receipt>) => void;
  onRefused?: (error: unknown) => void;
};

/** The steps of a guest's payment at a desk, from the first tap to its receipt. Screens put them together. */
export function useGuestPayment<Start, Receipt>(
  desk: PaymentDesk<Start, Receipt>,
  { started, offer = null, gateway, ...on }: Options<Start, Receipt>,
) {
  const [payment, setPayment] = useState(started ? showPayment(started) : null);
  const code = useOfferedCode(desk, payment ? null : offer);
  const [isBusy, setIsBusy] = useState(false);
  const [isRenewing, setIsRenewing] = useState(false);
  const [isMoneyComing, setIsMoneyComing] = useState(false);
  const [message, setMessage] = useState<PaymentMessage>();
  const followed = payment ?? code.payment;

  usePaymentNews(desk, followed?.transaction_id, (news) => {
    setIsMoneyComing(news.step === "payment_processing");
    if (news.receipt) on.onPaid(news.receipt);
    else on.onWaiting?.(news);
  });

  /** Runs one or more steps; what is refused becomes the message. */
  async function work(steps: () => Promise<unknown>, setRunning = setIsBusy) {
    setMessage(undefined);
    setRunning(true);
    try {
      await steps();
    } catch (error) {
      setMessage({ text: (error as Error).message, isError: true });
      on.onRefused?.(error);
    }
    setRunning(false);
  }

  function hear({ receipt, message: text }: PaymentNews<Receipt>) {
    if (receipt) on.onPaid(receipt);
    else if (text) setMessage({ text });
  }
  const begin = async (start: Start) => setPayment(showPayment(await desk.start(start)));
  const check = async ({ transaction_id }: GuestPaymentTransaction) =>
    hear(await desk.ask(transaction_id, true));
  const confirm = async ({ transaction_id }: GuestPaymentTransaction, word: GuestsWord) =>
    hear(await desk.confirm(transaction_id, word));

  /** Undefined where the gateway has no window for this payment; what happened in it, the desk knows. */
  async function payInWindow(at: ShownPayment) {
    const outcome = await payInGatewayWindow(at, gateway);
    if (outcome === "done") await check(at);
    return outcome;
  }

  function change(next: Partial<GuestPaymentTransaction>) {
    if (!followed) return;
    const changed = showPayment({ ...followed, ...next });
    if (payment) setPayment(changed);
    else code.change(changed);
  }

  const renew = () =>
    work(async () => {
      if (!followed) return code.retry();
      // Perhaps the old one was paid at the last moment.
      const { receipt } = await desk.ask(followed.transaction_id);
      if (receipt) return on.onPaid(receipt);
      const renewed = await desk.renew?.(followed.transaction_id);
      if (!renewed) throw new Error("Could not generate a new QR code. Please try again.");
      if (renewed.status === "confirmed") await check(followed);
      else change(renewed);
    }, setIsRenewing);

  const payToOwnAddress = () =>
    work(async () => {
      const direct = followed && (await desk.payToOwnAddress?.(followed.transaction_id));
      const noGateway = { qr_image: undefined, payment_session_id: undefined };
      if (direct) change({ ...noGateway, ...direct, provider: "direct_vpa" });
    });

  /** The guest chooses anew. Money that still comes is booked all the same. */
  const giveUp = () =>
    work(async () => {
      if (payment) await desk.cancel(payment.transaction_id).catch(() => {});
      setPayment(null);
    });

  return {
    payment,
    code,
    followed,
    isBusy,
    isRenewing,
    isMoneyComing,
    message,
    setMessage,
    work,
    begin,
    /** A payment that is at its gateway already. */
    show: setPayment,
    check,
    confirm,
    payInWindow,
    renew,
    payToOwnAddress,
    giveUp,
  };
}
