import { useEffect, useEffectEvent } from "react";
import type { Answer, AnyOf } from "../../core/backend/answer";
import { paymentQrSecondsLeft } from "../../core/payments/qr-time";

type Started =
  | Answer<"qr_initiate_payment_transaction">
  | Answer<"qr_initiate_card_gateway_session">
  | Answer<"online_store_create_checkout">
  | Answer<"kiosk_create_order_and_initiate_payment">;

/**
 * A payment that a guest has begun, as the server tells of it. Its `provider` collects: a gateway, the restaurant's own
 * address or a person. What only some of them need may be missing.
 */
export type GuestPaymentTransaction = AnyOf<Started> &
  Pick<Started, "transaction_id" | "method" | "provider" | "total_charged">;

/** What has become of a payment: its receipt once the money is there, until then how far it is. */
export type PaymentNews<Receipt> = {
  receipt?: Receipt;
  status?: string;
  step?: string | null;
  /** For the guest, where there is more to say. */
  message?: string;
};

/** What a guest says for himself. Outside a demo it proves nothing, and staff or the bank are asked. */
export type GuestsWord = { mode: string; reference?: string };

/**
 * Who takes the money: the bill of a table, an order of the online store, a terminal. What a guest does to pay is the
 * same for all; a refusal is thrown, as a sentence for him.
 */
export type PaymentDesk<Start, Receipt> = {
  start: (start: Start) => Promise<GuestPaymentTransaction>;
  /** `saysPaid`: the guest has paid by an app, and no gateway will tell of it. */
  ask: (id: string, saysPaid?: boolean) => Promise<PaymentNews<Receipt>>;
  confirm: (id: string, word: GuestsWord) => Promise<PaymentNews<Receipt>>;
  cancel: (id: string) => Promise<unknown>;
  /** A new code for one that ran out. */
  renew?: (id: string) => Promise<Partial<GuestPaymentTransaction> | null>;
  /** For when the gateway's code fails. */
  payToOwnAddress?: (id: string) => Promise<Partial<GuestPaymentTransaction> | null>;
  /** How often to ask while somebody waits. */
  everyMs: number;
  /** A question that the server keeps until there is news, for as many seconds at most. */
  listen?: (id: string, seconds: number, signal: AbortSignal) => Promise<PaymentNews<Receipt>>;
  patience?: number;
};

/** A payment on this screen. */
export type ShownPayment = GuestPaymentTransaction & {
  /** When its code runs out. */
  deadline: number;
};

export const showPayment = (payment: GuestPaymentTransaction): ShownPayment => ({
  ...payment,
  deadline: Date.now() + paymentQrSecondsLeft({ expires_in_sec: payment.expires_in_sec }) * 1000,
});

/** Any longer, and the server would seldom ask a gateway that says nothing. */
const PATIENCE_SECONDS = 6;
const LONGEST_ANSWER_SECONDS = 20;

/** Follows a payment until its money is there. Whoever comes back from his UPI app hears at once. */
export function usePaymentNews<Receipt>(
  desk: Pick<PaymentDesk<never, Receipt>, "ask" | "listen" | "everyMs" | "patience">,
  id: string | undefined,
  hear: (news: PaymentNews<Receipt>) => void,
) {
  const heard = useEffectEvent(hear);
  useEffect(() => {
    if (!id) return;
    const { listen, everyMs } = desk;
    const patience = listen ? (desk.patience ?? PATIENCE_SECONDS) : 0;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let asking = new AbortController();
    const poll = async (seconds: number) => {
      const { signal } = asking;
      const start = performance.now();
      timer = setTimeout(pollNow, (seconds + LONGEST_ANSWER_SECONDS) * 1000);
      const question = listen ? listen(id, seconds, signal) : desk.ask(id);
      const news = await question.catch(() => null);
      if (signal.aborted) return;
      clearTimeout(timer);
      if (news) heard(news);
      if (news?.receipt) return stop();
      const wasKept = performance.now() - start > seconds * 900;
      timer = setTimeout(poll, seconds && wasKept ? 0 : everyMs, patience);
    };
    const stop = () => {
      clearTimeout(timer);
      asking.abort();
      document.removeEventListener("visibilitychange", pollNow);
    };
    const pollNow = () => {
      if (document.hidden) return;
      // A connection seldom outlives the phone's sleep or another Wi-Fi, and nobody tells the page.
      clearTimeout(timer);
      asking.abort();
      asking = new AbortController();
      poll(0);
    };
    timer = setTimeout(poll, everyMs, patience);
    document.addEventListener("visibilitychange", pollNow);
    return stop;
  }, [desk, id]);
}
