import { useState } from "react";
import { isDemoEnvironment } from "../../core/backend/app-mode";
import { guestClient } from "../../core/backend/guest-client";
import { readTipSuggestions } from "../../core/payments/tips";
import { UpiProofPhotoUploader } from "../../core/payments/UpiProofPhotoUploader";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { AmountChoice } from "./AmountChoice";
import { cardBrandFromNumber, type Share, shareOf, toPay } from "./amounts";
import { CardPanel, demoCardProblem, TEST_CARD } from "./CardPanel";
import { CashPanel } from "./CashPanel";
import { CouponSection } from "./CouponSection";
import { payInGatewayWindow } from "./gateway-window";
import {
  cancelPayment,
  confirmPayment,
  type GuestPaymentConfig,
  type GuestPaymentReceipt,
  isReceipt,
  NOT_YET,
  type PaymentStart,
  payToOwnAddress,
  readPaymentStatus,
  renewCode,
  startCardCheckout,
  startPayment,
  usePaymentConfig,
  usePaymentNews,
  type VerificationMode,
} from "./queries";
import { isByGateway, type ShownPayment, showPayment } from "./shown-payment";
import { UpiPanel } from "./UpiPanel";
import { upiPayLink } from "./upi";
import { useUpiCode } from "./use-upi-code";
import { WaitingScreen } from "./WaitingScreen";

type Props = {
  token: string;
  order: {
    order_no: number;
    status: string;
    balance: number;
    paid: number;
    total: number;
    items: readonly { name: string; qty: number; line_total: number }[];
  };
  restaurant: { id: string; name: string; currency: string };
  happyHour: { name: string; allow_coupons: boolean } | null;
  money: (amount: number) => string;
  onDone: (receipt: GuestPaymentReceipt) => void;
  onClose: () => void;
  /** The bill has changed. */
  onChange: () => void;
};

/** What a guest's page offers when it could not ask. */
const offlineConfig = (name: string): GuestPaymentConfig => ({
  is_demo: isDemoEnvironment(),
  online_card_provider: "none",
  upi: {
    vpa: null,
    merchant_name: name,
    mcc: "",
    provider_active: false,
    active_api_provider: "direct_vpa",
    allow_screenshot_upload: true,
    auto_verify_screenshot: false,
  },
  takes_upi: true,
  takes_cards: true,
  tip_suggestions: null,
  started: null,
});

/** Pays a part of the table's bill, or all of it, from a guest's phone. */
export function PayAtTableDialog(props: Props) {
  const { data, isPending } = usePaymentConfig(props.token);
  if (isPending) return <p role="status">Loading…</p>;
  return <Payment {...props} config={data ?? offlineConfig(props.restaurant.name)} />;
}

type Method = PaymentStart["p_method"];
const METHODS: { value: Method; label: string }[] = [
  { value: "upi", label: "UPI / QR" },
  { value: "card", label: "Card" },
  { value: "cash", label: "Cash" },
];
const UNKNOWN_GUEST = "Table Guest";
const NOT_FOUND =
  "Your waiter has not found this payment. Please show it in your UPI app, or pay another way.";

function Payment({
  token,
  order: latest,
  restaurant,
  money,
  config,
  ...props
}: Props & { config: GuestPaymentConfig }) {
  // Once it is paid, the bill stands here as it was, until we know whose payment that was.
  const [order, setOrder] = useState(latest);
  const isPaid = latest.status === "paid" || latest.balance <= 0;
  if (order !== latest && !isPaid) setOrder(latest);
  const [isLate, setIsLate] = useState(false);

  const isDemo = isDemoEnvironment() && config.is_demo;
  const { upi, online_card_provider: cardProvider } = config;
  const hasUpi = config.takes_upi && (upi.provider_active || Boolean(upi.vpa));
  const methods = METHODS.filter(
    ({ value }) => value === "cash" || (value === "upi" ? hasUpi : config.takes_cards),
  );

  const [choice, setChoice] = useState<Share>({ ways: 1, own: 0, paidBefore: order.paid });
  const [tipPercent, setTipPercent] = useState(0);
  const [method, setMethod] = useState<Method>(methods[0]?.value ?? "cash");
  const [card, setCard] = useState(isDemo ? TEST_CARD : { number: "", expiry: "", code: "" });
  const [name, setName] = useState("");
  const [typedTender, setTypedTender] = useState(0);
  const [note, setNote] = useState("");

  const [started, setStarted] = useState<ShownPayment | null>(
    config.started && showPayment(config.started),
  );
  const [isBusy, setIsBusy] = useState(false);
  const [isRenewing, setIsRenewing] = useState(false);
  const [isMoneyComing, setIsMoneyComing] = useState(false);
  const [message, setMessage] = useState<{ text: string; isError?: boolean }>();

  const amounts = toPay(
    shareOf(order, choice, restaurant.currency),
    tipPercent,
    restaurant.currency,
  );
  const { share, tip, total } = amounts;
  const tendered = Math.max(typedTender, total);
  const payerName = name.trim() || UNKNOWN_GUEST;
  const isCodeWanted = method === "upi" && !started && share > 0;
  const code = useUpiCode(token, isCodeWanted ? { share, tip, payerName: UNKNOWN_GUEST } : null);
  const followed = started ?? code.code;

  usePaymentNews(token, followed?.transaction_id, (news) => {
    setIsMoneyComing(news.gateway_step === "payment_processing");
    if (isReceipt(news)) props.onDone(news);
    else if (isPaid) setIsLate(true);
    else if (news.status === "cancelled") {
      // Somebody has looked, and the guest still reads that somebody looks.
      setMessage((shown) => (shown && !shown.isError ? { text: NOT_FOUND, isError: true } : shown));
    }
  });

  /** Runs one step of a payment; what is refused is said below. */
  async function work(step: () => Promise<unknown>, setRunning = setIsBusy) {
    setMessage(undefined);
    setRunning(true);
    try {
      await step();
    } catch (error) {
      setMessage({ text: (error as Error).message, isError: true });
      // Perhaps the bill is another one by now.
      props.onChange();
    }
    setRunning(false);
  }

  async function check(payment: ShownPayment) {
    const news = await readPaymentStatus(token, payment.transaction_id, true);
    if (isReceipt(news)) return props.onDone(news);
    setMessage({
      text:
        news?.status === "processing"
          ? "Payment not confirmed yet — your waiter has been told and looks whether the money has arrived."
          : NOT_YET,
    });
  }

  async function confirm(payment: ShownPayment, mode: VerificationMode, reference = "") {
    const reply = await confirmPayment(token, payment.transaction_id, mode, reference);
    if (isReceipt(reply)) props.onDone(reply);
    else if ("message" in reply) setMessage({ text: reply.message });
  }

  const openGateway = (payment: ShownPayment) =>
    payInGatewayWindow(payment, {
      currency: restaurant.currency,
      merchantName: upi.merchant_name,
      orderNo: order.order_no,
      payerName,
    });

  async function payByApp(app?: string) {
    // The code on the screen is at the gateway already: its own window pays the same one.
    if (code.code && isByGateway(code.code)) {
      const outcome = await openGateway(code.code);
      if (outcome === "done") return check(code.code);
      if (outcome === "dismissed") return;
    }
    await begin({ p_provider_app: app ?? "gpay" });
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
    const opened = showPayment(
      await startCardCheckout(token, { p_amount: share, p_tip: tip, p_payer_name: payerName }),
    );
    if (opened.checkout_url) {
      window.location.assign(opened.checkout_url);
      // The page stays a moment longer; another tap would open a second payment.
      return new Promise(() => {});
    }
    const outcome = await openGateway(opened);
    if (outcome === "dismissed") return void cancelPayment(token, opened.transaction_id);
    setStarted(opened);
    if (outcome === "done") await check(opened);
  }

  async function begin(
    how: Omit<PaymentStart, "p_method" | "p_amount" | "p_tip" | "p_payer_name">,
  ) {
    const start = { p_method: method, p_amount: share, p_tip: tip, p_payer_name: payerName };
    const payment = await startPayment(token, { ...start, ...how });
    setStarted(showPayment(payment));
  }

  const pay = () =>
    work(() => {
      if (method === "upi") return payByApp();
      if (method === "card") return payByCard();
      return begin({ p_provider_app: "cash_at_table", p_cash_tendered: tendered, p_notes: note });
    });

  const renew = () =>
    work(async () => {
      if (!followed) return code.retry();
      const reply = await renewCode(token, followed.transaction_id);
      if (!reply) throw new Error("Could not generate a new QR code. Please try again.");
      if (reply.already_confirmed || reply.status === "confirmed") return check(followed);
      const renewed = showPayment({ ...followed, ...reply });
      if (started) setStarted(renewed);
      else code.change(renewed);
    }, setIsRenewing);

  async function switchToOwnAddress(payment: ShownPayment) {
    const reply = await payToOwnAddress(token, payment.transaction_id);
    if (!reply) return;
    const { qr_image: _, payment_session_id: __, ...rest } = payment;
    code.change({ ...rest, ...reply, provider: "direct_vpa" });
  }

  const changeMethod = () =>
    work(async () => {
      if (started) await cancelPayment(token, started.transaction_id).catch(() => {});
      setStarted(null);
    });

  const proof = followed && !isByGateway(followed) && upi.allow_screenshot_upload && (
    <UpiProofPhotoUploader
      key={followed.transaction_id}
      transactionId={followed.transaction_id}
      restaurant={restaurant}
      client={guestClient}
      tableToken={token}
      autoVerifyEnabled={upi.auto_verify_screenshot}
      onVerified={() => work(() => check(followed))}
    />
  );
  const messageNote = message && (
    <p
      role={message.isError ? "alert" : "status"}
      className={`${message.isError ? "tone-danger" : "tone-info"} rounded-xl p-3 text-sm`}
    >
      {message.text}
    </p>
  );

  if (isPaid && (isLate || !followed)) {
    return (
      <div className="grid gap-3 py-4 text-center">
        <p className="text-5xl">✅</p>
        <strong className="text-xl">This bill is paid</strong>
        <p className="text-muted text-sm">
          Somebody at your table was faster. If you have paid too, show this screen to your server:
          the money is yours.
        </p>
        <button type="button" className="btn btn-op" onClick={props.onClose}>
          Close
        </button>
      </div>
    );
  }

  if (started) {
    return (
      <WaitingScreen
        key={started.transaction_id}
        payment={started}
        merchantName={upi.merchant_name}
        isDemo={isDemo}
        isBusy={isBusy}
        isRenewing={isRenewing}
        isMoneyComing={isMoneyComing}
        money={money}
        onRenew={renew}
        onCheck={() => work(() => check(started))}
        onConfirm={(mode, reference) => work(() => confirm(started, mode, reference))}
        onOpenGateway={() =>
          work(async () => {
            if ((await openGateway(started)) === "done") await check(started);
          })
        }
        onChangeMethod={changeMethod}
        proof={proof}
      >
        {messageNote}
      </WaitingScreen>
    );
  }

  const address = code.code?.upi_vpa ?? upi.vpa ?? "";
  const isReader = method === "card" && !isDemo && cardProvider === "none";
  return (
    <div className="grid gap-4">
      <AmountChoice
        order={order}
        choice={choice}
        tips={readTipSuggestions(config.tip_suggestions)}
        tipPercent={tipPercent}
        amounts={amounts}
        currency={restaurant.currency}
        money={money}
        onShare={setChoice}
        onTip={setTipPercent}
      />
      <CouponSection
        token={token}
        restaurantId={restaurant.id}
        happyHour={props.happyHour}
        money={money}
        onApplied={props.onChange}
      />
      <SegmentedButtons
        isOneRow
        label="Payment method"
        options={methods}
        value={method}
        onChange={(chosen) => {
          setMethod(chosen);
          setMessage(undefined);
        }}
      />
      {method === "upi" && (
        <UpiPanel
          {...code}
          orderNo={order.order_no}
          payee={{ name: upi.merchant_name, address }}
          link={
            upi.provider_active || !address
              ? ""
              : upiPayLink({
                  address,
                  name: upi.merchant_name,
                  mcc: upi.mcc,
                  amount: total,
                  reference: code.code?.transaction_ref ?? "",
                  orderNo: order.order_no,
                })
          }
          amount={money(total)}
          isDemo={isDemo}
          isBusy={isBusy}
          isRenewing={isRenewing}
          isMoneyComing={isMoneyComing}
          onRenew={renew}
          onRetry={code.retry}
          onOwnAddress={() => work(async () => code.code && switchToOwnAddress(code.code))}
          onPaid={() =>
            work(async () => {
              if (!code.code) return;
              await (isDemo ? confirm(code.code, "upi_live_callback") : check(code.code));
            })
          }
          onPickApp={(app) => work(() => payByApp(app))}
          proof={proof}
        />
      )}
      {method === "card" && (
        <CardPanel
          isDemo={isDemo}
          provider={cardProvider}
          card={card}
          payerName={name}
          onCard={setCard}
          onPayerName={setName}
        />
      )}
      {method === "cash" && (
        <CashPanel
          total={total}
          tendered={tendered}
          note={note}
          money={money}
          onTendered={setTypedTender}
          onNote={setNote}
        />
      )}
      <div className="kv-action-bar sticky -bottom-4 z-10 -mx-5 -mb-4 grid gap-2 border-line border-t bg-surface px-5 pt-3 pb-4">
        {messageNote}
        <div className="flex gap-2">
          <button type="button" className="btn btn-op" onClick={props.onClose}>
            Cancel
          </button>
          <button
            type="button"
            className="btn btn-primary btn-op min-w-0 flex-1 whitespace-normal text-base"
            disabled={isBusy || total <= 0}
            aria-busy={isBusy}
            onClick={pay}
          >
            {isBusy
              ? "Starting…"
              : isReader
                ? `Ask for card reader (${money(total)})`
                : `Pay ${money(total)} ${{ upi: "with UPI", card: "by card", cash: "in cash" }[method]}`}
          </button>
        </div>
        <p className="text-center text-muted text-xs">
          Need help? Show this screen to your server.
        </p>
      </div>
    </div>
  );
}
