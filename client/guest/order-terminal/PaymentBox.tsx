/*
 * Shows one open payment and offers the ways to settle it that suit its method and provider. Flags
 * worked out from the payment and the restaurant choose between QR code, reference entry, card
 * link, gateway window, simulated payment and confirmation by staff. Confirming, cancelling and
 * reopening go through `steps`, whose isBusy locks those buttons meanwhile. The component itself
 * remembers only the typed reference and whether the staff dialog is open.
 */
import { useEffect, useRef, useState } from "react";
import { PaymentQrDisplay } from "../../core/payments/PaymentQrDisplay";
import { formatMmSs } from "../../core/payments/qr-time";
import type { Restaurant } from "../../core/session/app-context";
import { PinPad } from "../../core/terminal/PinPad";
import { Modal } from "../../core/ui/Modal";
import { useGuestMenu } from "../menu/menu-context";
import type { ShownPayment } from "../payment/desk";
import { GuestCode } from "../payment/GuestCode";
import { MoneyComing } from "../payment/UpiPanel";
import { secondsUntil, useNow } from "../payment/use-now";
import { hasGatewayWindow, type KioskPaymentSteps } from "./use-kiosk-payment";

/**
 * Digits needed before the confirm button wakes. The field takes 16 characters, which leaves room
 * for a pasted "1234 5678 9012": its 14 characters are cut to 12 digits.
 */
const UTR_LENGTH = 12;

type Props = {
  restaurant: Restaurant;
  steps: KioskPaymentSteps;
  payment: ShownPayment;
  /**
   * Left out while the staff dialog is open, where the text of steps.message appears at the PIN
   * pad instead.
   */
  message: React.ReactNode;
};

/** Stands until the money is there, the guest chooses anew, or nobody will pay this any more. */
export function PaymentBox({ restaurant, steps, payment, message }: Props) {
  const { money } = useGuestMenu();
  // Holds digits only, as everything else is removed on input. It stays a string, so leading zeros
  // survive.
  const [reference, setReference] = useState("");
  const [isStaffAsked, setIsStaffAsked] = useState(false);
  // At zero only the countdown disappears from the chip; the box and its buttons stay until the
  // parent removes them. The countdown is also hidden while steps.isLookedFor is set.
  const secondsLeft = secondsUntil(payment.deadline, useNow());
  const { isBusy } = steps;
  const { method, provider, checkout_url } = payment;
  const isDemo = restaurant.is_demo;
  // Any method other than "upi" is drawn as a card payment.
  const isUpi = method === "upi";
  const total = money(payment.total_charged);
  // Wrapped so that a click handler's event is not handed on as the payment reference, which is
  // what the first argument means.
  const confirm = () => steps.confirmKioskPayment();
  // For a card payment without a checkout link, this decides between the gateway button and the
  // request to use the card reader.
  const hasWindow = !isDemo && hasGatewayWindow(payment);
  // For these two providers a member of staff can vouch for the money with a PIN. In a demo the
  // simulate button takes that place.
  const isByHand = !isDemo && (provider === "card_terminal" || provider === "direct_vpa");

  return (
    <section className="card grid justify-items-center gap-4 p-5 text-center">
      <span className="chip tone-info">
        {isUpi ? "📲 Scan UPI QR to Pay" : "💳 Card Payment"}
        {secondsLeft > 0 && !steps.isLookedFor && <span> · {formatMmSs(secondsLeft)}</span>}
      </span>
      <p className="font-extrabold text-5xl">{total}</p>
      {isUpi && (
        <GuestCode
          payment={payment}
          merchantName={payment.upi_merchant_name || restaurant.name}
          amount={total}
          isDemo={isDemo}
          onDemoScan={confirm}
          onPaid={confirm}
        />
      )}
      {isUpi && !isDemo && provider === "direct_vpa" && (
        <div className="grid w-full max-w-md gap-2">
          <label className="label">
            Enter 12-digit UPI Ref / UTR after paying:
            <input
              className="input text-center text-xl"
              inputMode="numeric"
              autoComplete="off"
              maxLength={16}
              placeholder="12-digit UTR number"
              value={reference}
              onChange={({ target }) => setReference(target.value.replace(/\D/g, ""))}
            />
          </label>
          <button
            type="button"
            className="btn btn-primary btn-op"
            disabled={isBusy || reference.length < UTR_LENGTH}
            onClick={() => steps.confirmKioskPayment(reference)}
          >
            {isBusy ? "Verifying…" : "Confirm UPI Payment"}
          </button>
        </div>
      )}
      {!isUpi && !isDemo && (
        <>
          <span aria-hidden className="text-6xl">
            💳
          </span>
          {checkout_url ? (
            <>
              <p className="text-lg">Scan or open secure card payment link below:</p>
              <PaymentQrDisplay encodableUri={checkout_url} audience="guest" maxSize={250} />
              <CardPage address={checkout_url} />
            </>
          ) : hasWindow ? null : (
            <p className="text-lg">
              Tap, insert, or swipe your card on the payment reader attached to this terminal.
            </p>
          )}
        </>
      )}
      {hasWindow && (
        <button
          type="button"
          className="btn btn-primary btn-op w-full"
          disabled={isBusy}
          onClick={steps.reopenWindow}
        >
          {isUpi ? "Pay with a UPI app" : "Pay by card"}
        </button>
      )}
      {isDemo && (
        <button
          type="button"
          className="btn btn-success btn-op w-full"
          disabled={isBusy}
          onClick={confirm}
        >
          {isBusy
            ? "Confirming Payment…"
            : isUpi
              ? "✓ Simulate Instant UPI Scan & Pay"
              : "✓ Simulate Tap Card Payment"}
        </button>
      )}
      {steps.isMoneyComing && <MoneyComing />}
      {!isStaffAsked && message}
      {isByHand && (
        <button
          type="button"
          className="btn"
          disabled={isBusy}
          onClick={() => {
            // The tap itself does not confirm the payment through confirmByStaff: that is called
            // only once the PIN pad reports a complete entry.
            steps.sayPaid();
            setIsStaffAsked(true);
          }}
        >
          {isUpi ? "Staff: payment received" : "✓ Card Approved on Reader"}
        </button>
      )}
      <button
        type="button"
        className="btn btn-ghost"
        disabled={isBusy}
        onClick={() => steps.cancelKioskPayment()}
      >
        Cancel & Change Payment Method
      </button>
      <Modal
        open={isStaffAsked}
        onClose={() => {
          setIsStaffAsked(false);
          // Without this, the error from a refused PIN would still stand at the pad when the
          // dialog is opened again.
          steps.clearMessage();
        }}
        title="A member of staff confirms this payment"
      >
        <PinPad
          label="Enter 4-digit staff PIN"
          disabled={isBusy}
          error={steps.message?.text}
          onComplete={steps.confirmByStaff}
        />
      </Modal>
    </section>
  );
}

/** The gateway's page stands before the terminal's only as long as its payment. */
function CardPage({ address }: { address: string }) {
  // A ref and not state, since nothing drawn depends on it. It stays null until the button is
  // tapped, and window.open also gives null when the browser blocks the window.
  const opened = useRef<Window>(null);
  // The empty list makes the cleanup run only on unmount, and it reads the ref at that moment, so
  // it closes the window opened last.
  useEffect(() => () => opened.current?.close(), []);
  return (
    <button
      type="button"
      className="btn btn-op"
      onClick={() => {
        // The fixed name makes a second tap load the page in the same window rather than open
        // another, so one reference is enough to close it.
        opened.current = window.open(address, "card-payment");
      }}
    >
      Open card payment
    </button>
  );
}
