/*
 * The dialog in which a guest pays a table's bill from a phone. It first loads what the restaurant
 * accepts, then `Payment` hands that configuration to `usePayAtTable`, which holds the amounts,
 * the chosen method and the running payment. From that state one of three screens is drawn: the
 * bill is over, a payment is waiting, or the guest is still choosing. Actions in the panels go
 * back to the hook, and the finished receipt leaves through `onDone`.
 */
import { useEffect, useEffectEvent } from "react";
import { isDemoEnvironment } from "../../core/backend/app-mode";
import { guestClient } from "../../core/backend/guest-client";
import { readTipSuggestions } from "../../core/payments/tips";
import { UpiProofPhotoUploader } from "../../core/payments/UpiProofPhotoUploader";
import { upiLink } from "../../core/payments/upi-link";
import { isByGateway } from "../../core/payments/ways";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import type { GuestCustomer } from "../account/queries";
import { AmountChoice } from "./AmountChoice";
import { CardPanel } from "./CardPanel";
import { CashPanel } from "./CashPanel";
import { CouponSection } from "./CouponSection";
import { type GuestPaymentConfig, type GuestPaymentReceipt, usePaymentConfig } from "./queries";
import { UpiPanel } from "./UpiPanel";
import { type Method, type TableBill, usePayAtTable } from "./use-pay-at-table";
import { WaitingScreen } from "./WaitingScreen";

type Props = {
  /**
   * Identifies the table to the configuration query, the coupon request, the photo upload and the
   * payment hook alike.
   */
  token: string;
  order: TableBill;
  restaurant: { id: string; name: string; currency: string };
  /** Who has signed in on this phone. */
  guest: GuestCustomer | null;
  happyHour: { name: string; allow_coupons: boolean } | null;
  money: (amount: number) => string;
  /**
   * Fires from two places: for a receipt found while loading, and from the payment hook.
   */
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
  ways: {
    upi: { collector: "direct_vpa", is_ready: false },
    card: { collector: "staff", is_ready: true },
    cash: { collector: "staff", is_ready: true },
  },
  tip_suggestions: null,
  started: null,
  unconfirmed: [],
});

/** Pays a part of the table's bill, or all of it, from a guest's phone. */
export function PayAtTableDialog(props: Props) {
  // Once loading has ended without data, `offlineConfig` stands in. There UPI is present but not
  // ready, while card and cash go through the staff, so the guest can still ask for a waiter.
  const { data, isPending } = usePaymentConfig(props.token);
  const found = data?.found;
  // Reads the newest `onDone` without making it a dependency. A parent that passes a new function
  // on each render therefore does not report the same receipt again.
  const showReceipt = useEffectEvent(props.onDone);
  useEffect(() => {
    if (found) showReceipt(found);
  }, [found]);
  // A found receipt also keeps the loading text, because the effect above is handing it to the
  // parent. `Payment` is not mounted in that case, so the guest cannot begin a second payment. It
  // also means that `Payment` has a full configuration from its first render.
  if (isPending || found) return <p role="status">Loading…</p>;
  return <Payment {...props} config={data ?? offlineConfig(props.restaurant.name)} />;
}

/**
 * The order matters twice: it is the order of the buttons, and the first ready entry becomes the
 * method the dialog opens with. `pay` builds the main button's text from an amount that is already
 * formatted.
 */
const METHODS: { value: Method; label: string; pay: (amount: string) => string }[] = [
  { value: "upi", label: "UPI / QR", pay: (amount) => `Pay ${amount} with UPI` },
  { value: "card", label: "Card", pay: (amount) => `Pay ${amount} by card` },
  { value: "cash", label: "Cash", pay: (amount) => `Pay ${amount} in cash` },
];

/**
 * The hook call stays above the early returns, since React needs the same hooks on each render.
 * The returns go by priority: a bill that is over, then a started payment, then the choice of
 * amount and method.
 */
function Payment({
  token,
  order,
  restaurant,
  money,
  config,
  ...props
}: Props & { config: GuestPaymentConfig }) {
  const { upi, online_card_provider: cardProvider } = config;
  // A method without an entry in `ways` disappears altogether. One that has an entry but is not
  // ready stays selectable and shows a warning.
  const methods = METHODS.filter(({ value }) => config.ways[value]);
  // With the offline configuration this holds card and cash, so the dialog opens on card. If
  // nothing is ready, it opens on cash and the main button stays disabled.
  const ready = methods.filter(({ value }) => config.ways[value]?.is_ready);
  const table = usePayAtTable({
    token,
    bill: order,
    guest: props.guest,
    currency: restaurant.currency,
    config,
    firstMethod: ready[0]?.value ?? "cash",
    onDone: props.onDone,
    onChange: props.onChange,
  });
  // From here on, use this `bill` and not the `order` prop: the hook decides which state of the
  // bill is shown.
  const { bill, method, amounts, isDemo, payment } = table;
  const { payment: started, code, followed, message, work } = payment;
  const { total } = amounts;

  // A photo as proof is offered only for a followed payment that no gateway reports, and only if
  // the restaurant allows it. The key gives each transaction a fresh uploader, so a photo's state
  // does not carry over to the next payment. A verified photo leads to a status check, not
  // straight to a receipt.
  const proof = followed && !isByGateway(followed) && upi.allow_screenshot_upload && (
    <UpiProofPhotoUploader
      key={followed.transaction_id}
      transactionId={followed.transaction_id}
      restaurant={restaurant}
      client={guestClient}
      tableToken={token}
      autoVerifyEnabled={upi.auto_verify_screenshot}
      onVerified={() => work(() => payment.check(followed))}
    />
  );
  // Built once and placed on both the waiting screen and the choosing screen, so a message stays
  // visible when a payment starts or is given up.
  const messageNote = message && (
    <p
      role={message.isError ? "alert" : "status"}
      className={`${message.isError ? "tone-danger" : "tone-info"} rounded-xl p-3 text-sm`}
    >
      {message.text}
    </p>
  );

  // Comes before the waiting screen on purpose: if someone else settles the bill while this phone
  // still waits, the guest learns it here and does not go on paying.
  if (table.isOver) {
    return (
      <div className="grid gap-3 py-4 text-center">
        <p className="text-5xl">{table.isCancelled ? "✕" : "✅"}</p>
        <strong className="text-xl">
          {table.isCancelled ? "This order was cancelled" : "This bill is paid"}
        </strong>
        <p className="text-muted text-sm">
          {table.isCancelled
            ? "If you have paid, show this screen to your server: the money is yours."
            : "Nothing is left to pay. If two of you have paid it, show this screen to your server: what came twice is yours."}
        </p>
        <button type="button" className="btn btn-op" onClick={props.onClose}>
          Close
        </button>
      </div>
    );
  }

  // The transaction id as key resets the waiting screen's own state for another payment. The
  // buttons that check, confirm or open the gateway run through `work`, while renewing and giving
  // up are passed on directly.
  if (started) {
    return (
      <WaitingScreen
        key={started.transaction_id}
        payment={started}
        merchantName={upi.merchant_name}
        isDemo={isDemo}
        isBusy={payment.isBusy}
        isRenewing={payment.isRenewing}
        isMoneyComing={payment.isMoneyComing}
        money={money}
        onRenew={payment.renew}
        onCheck={() => work(() => payment.check(started))}
        onConfirm={(mode, reference) => work(() => payment.confirm(started, { mode, reference }))}
        onOpenGateway={() => work(() => payment.payInWindow(started))}
        onChangeMethod={payment.giveUp}
        proof={proof}
      >
        {messageNote}
      </WaitingScreen>
    );
  }

  // The code's own address wins over the restaurant's general one, so the address shown belongs to
  // the prepared payment. Further down, the UPI link stays empty if a provider is active or no
  // address is known. Otherwise it carries the total and the code's reference; before a code
  // exists, order 42 uses "ORD42".
  const address = code.payment?.upi_vpa ?? upi.vpa ?? "";
  // Blocks the main button, as do a running request and a total of zero or less. The UPI panel is
  // not drawn at all without it, while the card and cash panels stay visible under the warning.
  const isReady = ready.some(({ value }) => value === method);
  // Mirrors the branch in `CardPanel` that promises a reader at the table, so that the button asks
  // for the reader instead of naming a payment. Change both together.
  const isReader = method === "card" && !isDemo && cardProvider === "none";
  return (
    <div className="grid gap-4">
      <AmountChoice
        order={bill}
        choice={table.split}
        tips={readTipSuggestions(config.tip_suggestions)}
        tipPercent={table.tipPercent}
        amounts={amounts}
        currency={restaurant.currency}
        money={money}
        onShare={table.setSplit}
        onTip={table.setTipPercent}
      />
      <CouponSection
        token={token}
        restaurantId={restaurant.id}
        guest={props.guest}
        happyHour={props.happyHour}
        money={money}
        onApplied={props.onChange}
      />
      <SegmentedButtons
        isOneRow
        label="Payment method"
        options={methods}
        value={method}
        onChange={table.chooseMethod}
      />
      {!isReady && (
        <p className="tone-warning rounded-xl p-3 text-sm">
          This way to pay isn't available here. Please choose another one.
        </p>
      )}
      {isReady && method === "upi" && (
        <UpiPanel
          code={code.payment}
          error={code.error}
          isPreparing={code.isPreparing}
          orderNo={bill.order_no}
          payee={{ name: upi.merchant_name, address }}
          link={
            upi.provider_active || !address
              ? ""
              : upiLink({
                  pa: address,
                  pn: upi.merchant_name,
                  mc: upi.mcc || "5812",
                  am: total,
                  cu: "INR",
                  tr: code.payment?.transaction_ref || `ORD${bill.order_no}`,
                  tn: `Order #${bill.order_no}`,
                })
          }
          amount={money(total)}
          isDemo={isDemo}
          isBusy={payment.isBusy}
          isRenewing={payment.isRenewing}
          isMoneyComing={payment.isMoneyComing}
          onRenew={payment.renew}
          onRetry={code.retry}
          onOwnAddress={payment.payToOwnAddress}
          onPaid={() =>
            work(async () => {
              // Without a prepared code there is no transaction to ask about, so the report is
              // dropped.
              if (!code.payment) return;
              // In a demo no money moves, so the guest's word confirms the payment. Otherwise it
              // only triggers a check, and the payment's real state decides.
              if (isDemo) await payment.confirm(code.payment, { mode: "upi_live_callback" });
              else await payment.check(code.payment);
            })
          }
          onPickApp={table.payByApp}
          proof={proof}
        />
      )}
      {method === "card" && (
        <CardPanel
          isDemo={isDemo}
          provider={cardProvider}
          card={table.card}
          payerName={table.name}
          onCard={table.setCard}
          onPayerName={table.setName}
        />
      )}
      {method === "cash" && (
        <CashPanel
          total={total}
          currency={restaurant.currency}
          tendered={table.tendered}
          note={table.note}
          money={money}
          onTendered={table.setTendered}
          onNote={table.setNote}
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
            disabled={payment.isBusy || total <= 0 || !isReady}
            aria-busy={payment.isBusy}
            onClick={table.pay}
          >
            {payment.isBusy
              ? "Starting…"
              : isReader
                ? `Ask for card reader (${money(total)})`
                : methods.find(({ value }) => value === method)?.pay(money(total))}
          </button>
        </div>
        <p className="text-center text-muted text-xs">
          Need help? Show this screen to your server.
        </p>
      </div>
    </div>
  );
}
