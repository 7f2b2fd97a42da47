/*
 * Shows the guest a live payment code and follows the collection until it is confirmed.
 * useLiveCollection supplies the current session, the countdown and the confirmation; the dialog
 * renders them and sends back checks, renewals and a switch to the restaurant's own address.
 * ManagerCrosscheck passes its settlement into the same hook through collection.confirm. Once a
 * confirmation exists, the code and the manager section give way to a success card, and closing
 * hands the result to the parent.
 */
import { useState } from "react";
import { isPublicDemo } from "../../core/backend/app-mode";
import { APP_ENV } from "../../core/backend/environments";
import { supabase } from "../../core/backend/supabase";
import { formatMoney } from "../../core/money";
import { CashfreeUpiQr } from "../../core/payments/CashfreeUpiQr";
import { PaymentQrDisplay } from "../../core/payments/PaymentQrDisplay";
import { formatMmSs } from "../../core/payments/qr-time";
import { UpiProofPhotoUploader } from "../../core/payments/UpiProofPhotoUploader";
import { GATEWAYS } from "../../core/payments/ways";
import { sectionOf } from "../../core/plain-object";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { GatewayCheckout } from "./GatewayCheckout";
import {
  type LiveUpiConfirmation,
  type LiveUpiSession,
  orderLabel,
  resultOf,
} from "./live-collection";
import { ManagerCrosscheck } from "./ManagerCrosscheck";
import { type PaymentResult, simulateGuestPayment } from "./queries";
import { useLiveCollection } from "./use-live-collection";

type Props = {
  /**
   * Only the session to start from. The markup below reads the one that the hook returns, which is
   * why this one is renamed to started.
   */
  session: LiveUpiSession;
  order: { order_no: number };
  restaurant: Restaurant;
  onClose: () => void;
  onOrderUpdated: () => void;
  /**
   * Called when the cashier closes the dialog after a confirmation, not at the moment of
   * confirmation, so the success card can be read first.
   */
  onConfirmedDone: (result: PaymentResult) => void;
};

/**
 * The name serves as React key, as tooltip and as the app passed to the simulated payment; the
 * mark is only the text in the circle.
 */
const UPI_APPS = [
  { name: "PhonePe", mark: "पे" },
  { name: "Google Pay", mark: "G" },
  { name: "BHIM", mark: "B" },
  { name: "Paytm", mark: "P" },
];

/** The till's window onto one collection: the code for the guest, and its money as soon as it is there. */
export function LiveUpiPaymentDialog({ session: started, order, restaurant, ...on }: Props) {
  // Does two jobs: it unfolds the manager section and it is handed to the hook as isPaused.
  const [isManagerOpen, setIsManagerOpen] = useState(false);
  // The label of the check in progress, or null when none runs. A label of any kind disables the
  // check button and the demo app buttons, so two checks cannot be started from them at once.
  const [runningCheck, setRunningCheck] = useState<string | null>(null);
  // Null means that nobody has edited the field, and the guest's submitted UTR is shown in it.
  // Once edited, the manager's text wins, even when he has emptied the field, because ?? falls
  // back on null but not on an empty text.
  const [utr, setUtr] = useState<string | null>(null);
  const collection = useLiveCollection({
    started,
    isPaused: isManagerOpen,
    onOrderUpdated: on.onOrderUpdated,
  });
  // With secondsLeft at 0 the code, the gateway button and the "New QR" button are all withheld,
  // and the renewal in ExpiredCode takes their place.
  const { session, confirmation, secondsLeft } = collection;

  // Undefined when the provider has no entry, which the dialog treats as a payment straight to a
  // bank address: it shows the UPI ID, may offer the proof photo upload and sends an unsuccessful
  // check on to the manager section.
  const gateway = GATEWAYS[session.provider];
  // The restaurant must be a demo one in any case. After that a public demo is enough; otherwise
  // the session's own flag decides, and APP_ENV is consulted only when that flag is null or
  // undefined. A session flag of false therefore means no demo, even where APP_ENV is "demo".
  const isDemo = restaurant.is_demo && (isPublicDemo() || (session.is_demo ?? APP_ENV === "demo"));
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  // Missing settings give the photo upload without automatic verification: the upload disappears
  // only on an explicit false, while auto_verify_screenshot has to be exactly true.
  const upi = sectionOf(restaurant.settings, "payments", "upi");
  const toggleManager = () => setIsManagerOpen(!isManagerOpen);
  // The Cancel or Done button and the modal's own closing share this handler, so a confirmed
  // payment reaches the parent whichever way the cashier leaves.
  const close = () => (confirmation ? on.onConfirmedDone(resultOf(confirmation)) : on.onClose());

  // Serves the check button, the QR display's demo click and the demo app circles. In a demo it
  // first simulates a payment by the given app; outside one the app is merely the label of the
  // running check.
  async function checkOrSimulate(app: string) {
    setRunningCheck(app);
    if (isDemo) {
      // Order 42 pays as guest.42@upi.
      const payer = `guest.${order.order_no}@upi`;
      const { error } = await simulateGuestPayment(session.transaction_id, app, payer);
      // A failed simulation is only reported. The check below still runs, so the dialog shows
      // whatever state the collection is really in.
      if (error) showToast(`Webhook error: ${error}`, "err");
    }
    // Must be awaited before the tests below, which depend on what this check found.
    await collection.check();
    setRunningCheck(null);
    // Asked through a function because the confirmation variable belongs to the render in which
    // the click happened and would still be empty after the wait. A gateway payment that is still
    // open gets a message and nothing else, since the gateway can be asked again.
    if (!isDemo && gateway && !collection.isConfirmed()) {
      showToast(`Checked ${gateway} live API — payment is still awaiting customer completion.`);
    } else if (!isDemo && !collection.isConfirmed()) {
      // Without a gateway the bank reference is the remaining way to settle, so the manager
      // section is opened for the cashier. This also turns isPaused on for the hook.
      setIsManagerOpen(true);
      showToast(
        "No incoming bank webhook received yet. For Direct Bank VPA, verify the 12-digit UTR below once credited.",
      );
    }
  }

  // The picture is chosen in order. An expired code gives way to ExpiredCode. A session with a
  // payment_session_id, no qr_image and a method other than card gets Cashfree's own QR.
  // Everything else goes to PaymentQrDisplay, which receives the gateway's image, and upi_uri or
  // else checkout_url as the text to encode. The "New QR" button appears for the last 90 seconds:
  // at 91 it is absent, at 90 it shows, at 0 it is gone.
  return (
    <Modal
      open
      onClose={close}
      title="Live Payment QR"
      footer={
        <button
          type="button"
          className={`btn btn-op w-full ${confirmation ? "btn-success" : ""}`}
          onClick={close}
        >
          {confirmation ? `✓ Done (${money(confirmation.total_charged)})` : "Cancel"}
        </button>
      }
    >
      <div className="flex flex-col gap-4">
        <header className="flex items-center justify-between gap-3">
          <div>
            <p className="font-bold text-brand-text">DizodadPay</p>
            <p className="text-muted text-sm">Order: {orderLabel(session, order.order_no)}</p>
          </div>
          <div className="text-right">
            <p className="font-bold text-2xl">{money(session.total_charged)}</p>
            {!confirmation && (
              <button type="button" className="btn btn-xs btn-ghost" onClick={toggleManager}>
                Merchant Info <span className="badge">i</span>
              </button>
            )}
          </div>
        </header>

        {confirmation ? (
          <ConfirmedCard confirmation={confirmation} money={money} />
        ) : (
          <>
            {collection.gatewayStep === "payment_processing" && (
              <output className="tone-warning rounded-xl p-3 font-semibold text-sm">
                ⚡ Bank Payment Detected — Finalizing Confirmation (Do Not Close)…
              </output>
            )}
            {collection.guestUtr && (
              <output className="tone-info rounded-xl p-3 text-sm">
                <strong className="block">📲 Guest Submitted UTR: {collection.guestUtr}</strong>
                Verify in your bank app and click Crosscheck below if not using an automated
                gateway.
              </output>
            )}
            <section className="card flex flex-col items-center gap-3 p-4">
              <div className="flex w-full items-center justify-between">
                <Countdown secondsLeft={secondsLeft} />
                <StatusNote isExpired={secondsLeft === 0} />
              </div>
              {secondsLeft === 0 ? (
                <ExpiredCode isRenewing={collection.isRenewing} onRenew={collection.renew} />
              ) : session.payment_session_id && !session.qr_image && session.method !== "card" ? (
                <CashfreeUpiQr
                  paymentSessionId={session.payment_session_id}
                  mode={session.cashfree_mode}
                  upiEligible={session.cf_upi_enabled}
                  s2sErrorCode={session.s2s_error_code}
                  onPaid={collection.check}
                />
              ) : (
                <PaymentQrDisplay
                  gatewayImage={session.qr_image}
                  encodableUri={session.upi_uri || session.checkout_url}
                  merchantName={session.upi_merchant_name || restaurant.name}
                  formattedAmount={money(session.total_charged)}
                  isDemoMode={isDemo}
                  onDemoSimulateClick={() => checkOrSimulate("Google Pay")}
                />
              )}
              {secondsLeft > 0 && (
                <GatewayCheckout
                  session={session}
                  order={order}
                  restaurant={restaurant}
                  onEnd={collection.check}
                />
              )}
              {session.payment_session_id && !session.qr_image && session.fallback_vpa && (
                <button
                  type="button"
                  className="btn btn-sm"
                  onClick={collection.switchToOwnAddress}
                >
                  Use our own UPI ID instead ({session.fallback_vpa})
                </button>
              )}
              <div className="text-center text-sm">
                <p className="break-all font-semibold">
                  {gateway ? `Collected by ${gateway}` : `UPI ID: ${session.upi_vpa}`}
                </p>
                <p className="text-muted">✓ Merchant: {session.upi_merchant_name}</p>
              </div>
              <div className="flex flex-wrap justify-center gap-2">
                <button
                  type="button"
                  className="btn btn-primary"
                  disabled={runningCheck !== null}
                  onClick={() => checkOrSimulate("UPI QR Scan")}
                >
                  🔄{" "}
                  {runningCheck !== null
                    ? "Checking Live Status…"
                    : isDemo
                      ? "Simulate Scan / Check Status"
                      : "Check Live Payment Status"}
                </button>
                {secondsLeft > 0 && secondsLeft <= 90 && (
                  <button
                    type="button"
                    className="btn"
                    disabled={collection.isRenewing}
                    onClick={collection.renew}
                  >
                    ↻ {collection.isRenewing ? "Refreshing…" : "New QR"}
                  </button>
                )}
              </div>
            </section>
            <UpiApps
              runningApp={runningCheck}
              onSimulate={isDemo ? (app) => checkOrSimulate(app) : undefined}
            />
            {!gateway && upi.allow_screenshot_upload !== false && (
              <UpiProofPhotoUploader
                transactionId={session.transaction_id}
                restaurant={restaurant}
                client={supabase}
                autoVerifyEnabled={upi.auto_verify_screenshot === true}
                onVerified={collection.check}
              />
            )}
          </>
        )}

        <dl className="card grid grid-cols-[1fr_auto] gap-x-4 gap-y-1 p-4 text-sm [&_dd]:text-right">
          <dt className="text-muted">Subtotal</dt>
          <dd>{money(session.amount)}</dd>
          <dt className="text-muted">{session.tip > 0 ? "Tip" : "Gateway Fee"}</dt>
          <dd>{money(session.tip)}</dd>
          <dt className="font-bold text-base">Total to Pay</dt>
          <dd className="font-bold text-base">{money(session.total_charged)}</dd>
        </dl>

        {!confirmation && (
          <section>
            <button
              type="button"
              className="btn btn-ghost btn-sm h-auto w-full whitespace-normal"
              aria-expanded={isManagerOpen}
              onClick={toggleManager}
            >
              {isManagerOpen
                ? "▲ Hide Manager Manual Transaction ID Crosscheck"
                : "🔒 Manager Manual Transaction ID Entry & Value Crosscheck ▼"}
            </button>
            {isManagerOpen && (
              <ManagerCrosscheck
                session={session}
                restaurant={restaurant}
                isDemo={isDemo}
                utr={utr ?? collection.guestUtr}
                onUtrChange={setUtr}
                onSettled={(settled) =>
                  collection.confirm(
                    settled,
                    `✓ Value Crosscheck Passed! Settled with UTR ${settled.utr_number}`,
                  )
                }
                money={money}
              />
            )}
          </section>
        )}
      </div>
    </Modal>
  );
}

/**
 * A formatter already bound to the restaurant's currency and locale, so the parts below need not
 * know the restaurant.
 */
type Money = (amount: number) => string;

/**
 * Takes the place of the code and all its tools. It shows the amount that the bank verified, while
 * the footer button shows total_charged; the two are separate fields of the confirmation.
 */
function ConfirmedCard({
  confirmation,
  money,
}: {
  confirmation: LiveUpiConfirmation;
  money: Money;
}) {
  return (
    <output className="tone-success flex flex-col items-center gap-2 rounded-2xl p-6 text-center">
      <span className="text-5xl" aria-hidden="true">
        ✓
      </span>
      <strong className="text-xl">Payment Confirmed!</strong>
      <span className="text-sm">{howVerified(confirmation)}</span>
      <dl className="mt-2 grid w-full grid-cols-[auto_1fr] gap-x-4 gap-y-1 text-left text-sm">
        <dt>Bank Reference / UTR</dt>
        <dd className="select-all break-all text-right font-bold">{confirmation.utr_number}</dd>
        <dt>Amount Verified</dt>
        <dd className="text-right font-bold">{money(confirmation.bank_verified_amount)}</dd>
      </dl>
    </output>
  );
}

/**
 * Turns the verification mode into the sentence on the success card. A photo verified with
 * provider_app "PhonePe" ends in "(PhonePe)", and without an app the brackets are left out.
 */
function howVerified({ verification_mode, verified_by_name, provider_app }: LiveUpiConfirmation) {
  switch (verification_mode) {
    case "ai_screenshot_verified":
      return `🤖 Verified Automatically via AI Vision${provider_app ? ` (${provider_app})` : ""}`;
    case "screenshot_uploaded":
      return "📸 Completed with Uploaded UPI Payment Photo";
    case "manager_crosscheck":
      // An empty name falls back as well as a missing one, because || is used here.
      return `Verified by ${verified_by_name || "Manager"} (Value Crosschecked)`;
    case "staff_confirmed":
      return `Confirmed by ${verified_by_name || "staff"}`;
    // Each mode not named above, and a missing one, reads as a gateway confirmation. A new way of
    // verifying needs its own case, or the card will credit the gateway.
    default:
      return "Verified Live via Payment Gateway API";
  }
}

/**
 * Draws the time it is given and keeps no timer of its own; the ticking comes from the hook
 * through secondsLeft.
 */
function Countdown({ secondsLeft }: { secondsLeft: number }) {
  // Tests for exactly 0, as the dialog does, so the chip and the replaced code change in the same
  // render.
  if (secondsLeft === 0) return <span className="chip tone-danger-solid">⛔ EXPIRED (00:00)</span>;
  // The last minute is marked: 61 seconds is still neutral, 60 turns to the pulsing danger tone.
  const tone = secondsLeft <= 60 ? "tone-danger pulse-soft" : "tone-neutral";
  return <span className={`chip ${tone}`}>⏱ {formatMmSs(secondsLeft)}</span>;
}

/**
 * Tells whether the code can still be used, not whether money has come. The coloured dot carries
 * no text, so the words beside it must say the same.
 */
function StatusNote({ isExpired }: { isExpired: boolean }) {
  return (
    <span className="flex items-center gap-2 font-semibold text-sm">
      <span
        className={`size-2.5 rounded-full ${isExpired ? "bg-red-600" : "pulse-soft bg-emerald-500"}`}
      />
      {isExpired ? "QR Invalid — Generate New" : "Live Status"}
    </span>
  );
}

/**
 * Stands where the code was, so that an expired one can no longer be scanned from this screen. The
 * button is disabled during a renewal, which keeps a second click from requesting another code.
 */
function ExpiredCode({ isRenewing, onRenew }: { isRenewing: boolean; onRenew: () => void }) {
  return (
    <div className="flex flex-col items-center gap-3 rounded-xl border-2 border-line border-dashed p-5 text-center">
      <span className="text-4xl" aria-hidden="true">
        ⌛
      </span>
      <strong>UPI QR Code Expired</strong>
      <p className="text-muted text-sm">
        For security, this QR code is now invalid after its countdown window. If the guest has not
        paid yet, generate a new QR code below.
      </p>
      <button type="button" className="btn btn-primary" disabled={isRenewing} onClick={onRenew}>
        {isRenewing ? "⏳ Generating Fresh Live QR…" : "↻ Generate New QR Code"}
      </button>
    </div>
  );
}

/**
 * Leaving out onSimulate is what makes the circles plain pictures; the dialog passes it only in a
 * demo.
 */
type UpiAppsProps = { runningApp: string | null; onSimulate?: (app: string) => void };

/**
 * The circle whose name equals runningApp shows dots, while all of them are disabled. The QR
 * display's demo click runs as "Google Pay" and so marks that circle; the general check runs as
 * "UPI QR Scan", which matches none.
 */
function UpiApps({ runningApp, onSimulate }: UpiAppsProps) {
  // Shared by the button and the span, so the row looks alike in a demo and outside it.
  const circle = "grid size-11 place-items-center rounded-full border border-line font-bold";
  return (
    <div className="flex items-center justify-between gap-3">
      <span className="text-muted text-sm">100+ UPI Apps Supported</span>
      <span className="flex gap-2">
        {UPI_APPS.map(({ name, mark }) =>
          onSimulate ? (
            <button
              key={name}
              type="button"
              className={circle}
              title={`Demo: simulate ${name}`}
              disabled={runningApp !== null}
              onClick={() => onSimulate(name)}
            >
              {runningApp === name ? "…" : mark}
            </button>
          ) : (
            <span key={name} className={circle} title={name}>
              {mark}
            </span>
          ),
        )}
      </span>
    </div>
  );
}
