/*
 * Gathers what a guest picks at the table and turns it into payments, with useGuestPayment
 * carrying them on to a receipt. The amounts are reckoned again on each render from the bill,
 * split and tip; while UPI is chosen and ready they also form the offer, for which a code is
 * fetched before a tap. The pay steps run inside payment.work, so what they throw becomes the
 * message. The latest bill and the news of the followed payment meet in isOver.
 */
import { useMemo, useState } from "react";
import { isDemoEnvironment } from "../../core/backend/app-mode";
import type { GuestCustomer } from "../account/queries";
import { cardBrandFromNumber, type Share, shareOf, toPay } from "./amounts";
import { demoCardProblem, TEST_CARD } from "./CardPanel";
import { showPayment } from "./desk";
import { visitGateway } from "./gateway-page";
import {
  type GuestPaymentConfig,
  type GuestPaymentReceipt,
  type PaymentStart,
  startCardCheckout,
  tableDesk,
} from "./queries";
import { useGuestPayment } from "./use-guest-payment";

export type TableBill = {
  order_no: number;
  status: string;
  balance: number;
  paid: number;
  total: number;
  items: readonly { name: string; qty: number; line_total: number }[];
};
export type Method = PaymentStart["p_method"];

type Options = {
  token: string;
  bill: TableBill;
  guest: GuestCustomer | null;
  currency: string;
  config: GuestPaymentConfig;
  firstMethod: Method;
  onDone: (receipt: GuestPaymentReceipt) => void;
  /** Perhaps the bill is another one by now. */
  onChange: () => void;
};

const UNKNOWN_GUEST = "Table Guest";
const NOT_FOUND =
  "Your waiter has not found this payment. Please show it in your UPI app, or pay another way.";

/** What a guest at a table chooses to pay, and the steps by which he pays it. */
export function usePayAtTable({
  token,
  bill: latest,
  guest,
  currency,
  config,
  ...options
}: Options) {
  // Once it is paid, the bill stands here as it was, until we know whose payment that was.
  const [bill, setBill] = useState(latest);
  const isCancelled = latest.status === "cancelled";
  // A cancelled bill counts as paid too: either way the bill shown stops following the latest one,
  // and isOver can come true. A balance of 0 or less is enough, whatever the status.
  const isPaid = isCancelled || latest.status === "paid" || latest.balance <= 0;
  if (bill !== latest && !isPaid) setBill(latest);
  /** A payment that ended without money, or for which none had come when the bill was paid. */
  const [late, setLate] = useState<string>();

  // Both the app and this table's config must say demo before TEST_CARD fills the form and
  // payByCard takes its details from there.
  const isDemo = isDemoEnvironment() && config.is_demo;
  const { upi, online_card_provider: cardProvider } = config;
  const [split, setSplit] = useState<Share>({ ways: 1, own: 0, paidBefore: bill.paid });
  const [tipPercent, setTipPercent] = useState(0);
  const [method, setMethod] = useState<Method>(options.firstMethod);
  const [card, setCard] = useState(isDemo ? TEST_CARD : { number: "", expiry: "", code: "" });
  const [name, setName] = useState("");
  const [typedTender, setTypedTender] = useState(0);
  const [note, setNote] = useState("");

  const amounts = toPay(shareOf(bill, split, currency), tipPercent, currency);
  // With a total of 540, a typed 0 or 500 gives 540, and 600 stays 600.
  const tendered = Math.max(typedTender, amounts.total);
  const payerName = guest?.name || name.trim() || UNKNOWN_GUEST;
  const sum = { p_amount: amounts.share, p_tip: amounts.tip };

  // The desk has to stay the same object between renders: the effect in useOfferedCode depends on
  // it, and a new one would drop the code and ask for another.
  const desk = useMemo(() => tableDesk(token), [token]);
  // The offer carries the guest's known name, not the typed one. useOfferedCode compares offers as
  // JSON, so a name still being typed would keep replacing the code.
  const payment = useGuestPayment<PaymentStart, GuestPaymentReceipt>(desk, {
    started: config.started,
    offer:
      method === "upi" && config.ways.upi?.is_ready && amounts.share > 0
        ? {
            ...sum,
            p_method: "upi",
            p_provider_app: "upi_qr",
            p_payer_name: guest?.name || UNKNOWN_GUEST,
          }
        : null,
    gateway: {
      currency,
      merchantName: upi.merchant_name,
      description: `Order #${bill.order_no}`,
      payerName,
      contact: guest?.phone ?? undefined,
    },
    onPaid: options.onDone,
    // Once the bill is paid, news without a receipt marks the followed payment as late, and isOver
    // no longer waits for it; an expired one is marked even before that. A cancelled one only
    // replaces a plain message on screen, not an error or an empty place.
    onWaiting({ status }) {
      // Its end can be heard before the bill is seen as paid.
      if (isPaid || status === "expired") setLate(payment.followed?.transaction_id);
      else if (status === "cancelled") {
        // Somebody has looked, and the guest still reads that somebody looks.
        payment.setMessage((shown) =>
          shown && !shown.isError ? { text: NOT_FOUND, isError: true } : shown,
        );
      }
    },
    onRefused: options.onChange,
  });
  const offered = payment.code.payment;

  const begin = (how: Omit<PaymentStart, "p_method" | "p_amount" | "p_tip" | "p_payer_name">) =>
    payment.begin({ ...sum, p_method: method, p_payer_name: payerName, ...how });

  // An outcome from the window, dismissed included, ends the step here. Only without an offered
  // code, or where no window exists for it, is a new payment begun for the app.
  async function payByApp(app = "gpay") {
    // The code on the screen is at the gateway already: its own window pays the same one.
    if (offered && (await payment.payInWindow(offered))) return;
    await begin({ p_provider_app: app });
  }

  async function payByCard() {
    if (isDemo) {
      const problem = demoCardProblem(card);
      if (problem) throw new Error(problem);
      return begin({
        p_provider_app: "direct_bank_card",
        p_card_brand: cardBrandFromNumber(card.number),
        p_card_last4: card.number.slice(-4),
        p_card_holder: payerName,
      });
    }
    if (cardProvider === "none") {
      return begin({
        p_provider_app: "card_at_table",
        p_card_brand: "EDC Terminal",
        p_card_holder: payerName,
        p_notes: "Guest requested wireless card terminal at table",
      });
    }
    const opened = showPayment(await startCardCheckout(token, { ...sum, p_payer_name: payerName }));
    if (opened.checkout_url) {
      await visitGateway(opened.checkout_url);
      const { receipt } = await desk.ask(opened.transaction_id);
      if (receipt) options.onDone(receipt);
      return;
    }
    // This payment didn't pass through begin, so nothing follows it yet. A dismissed window
    // cancels it and leaves the guest at the choice; otherwise, even where no window exists, show
    // makes it the followed one.
    const outcome = await payment.payInWindow(opened);
    if (outcome === "dismissed") return void desk.cancel(opened.transaction_id);
    payment.show(opened);
  }

  return {
    bill,
    /** Somebody else has paid the bill, or staff have cancelled it. */
    isOver: isPaid && (!payment.followed || payment.followed.transaction_id === late),
    isCancelled,
    isDemo,
    split,
    setSplit,
    tipPercent,
    setTipPercent,
    amounts,
    method,
    // Leaving UPI makes the offer null, which clears the offered code; coming back asks for a new
    // one.
    chooseMethod(chosen: Method) {
      setMethod(chosen);
      payment.setMessage(undefined);
    },
    card,
    setCard,
    name,
    setName,
    tendered,
    setTendered: setTypedTender,
    note,
    setNote,
    payment,
    payByApp: (app?: string) => payment.work(() => payByApp(app)),
    pay: () =>
      payment.work(() => {
        if (method === "upi") return payByApp();
        if (method === "card") return payByCard();
        return begin({ p_provider_app: "cash_at_table", p_cash_tendered: tendered, p_notes: note });
      }),
  };
}
