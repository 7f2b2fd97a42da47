/*
 * Draws what a guest sees between starting a payment and its confirmation, with words and controls
 * chosen by method, provider and demo mode. `payment` flows in from the parent, and what the guest
 * does flows back through callbacks; the screen keeps no verdict of its own on whether money came.
 * The clock from `useNow` drives both the code's countdown and the waiting time. In a demo, a
 * timer plays the bank and calls `onConfirm` by itself. Outside one, the last button sends a typed
 * UPI reference or just asks how the payment stands.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { isByGateway } from "../../core/payments/ways";
import { Icon } from "../../core/ui/Icon";
import { CodeTimer, ExpiredCode } from "./CodeTimer";
import { Disclosure, Facts } from "./Disclosure";
import type { ShownPayment } from "./desk";
import { GuestCode } from "./GuestCode";
import { capital, MoneyComing } from "./UpiPanel";
import { upiApp } from "./upi";
import { secondsUntil, useNow } from "./use-now";

/**
 * `isBusy` locks the two buttons at the bottom, while `isRenewing` goes only to the countdown and
 * the expired notice, so renewing a code doesn't by itself keep the guest from changing the
 * method.
 */
type Props = {
  payment: ShownPayment;
  merchantName: string;
  isDemo: boolean;
  isBusy: boolean;
  isRenewing: boolean;
  isMoneyComing: boolean;
  money: (amount: number) => string;
  onRenew: () => void;
  onCheck: () => void;
  onConfirm: (mode: string, reference?: string) => void;
  onOpenGateway: () => void;
  onChangeMethod: () => void;
  /** For money that no gateway reports. */
  proof?: React.ReactNode;
  children: React.ReactNode;
};

/**
 * Read by the demo's button; the automatic demo sends other modes. A method without an entry falls
 * back to `upi_verified` there.
 */
const DEMO_MODES: Record<string, string> = {
  upi: "upi_verified",
  card: "card_verified",
  cash: "cash_confirmed",
};

/** The guest comes from the end of a longer screen. */
const showFromTop = (screen: HTMLElement | null) => void screen?.scrollIntoView({ block: "start" });

/** Stands until the payment is confirmed, whoever confirms it. */
export function WaitingScreen({ payment, merchantName, isDemo, isBusy, money, ...rest }: Props) {
  const { method, provider_app, upi_uri } = payment;
  const now = useNow();
  // `useState` keeps the value of the first render, so this stays the moment the screen appeared
  // while `now` moves on. A renewed code doesn't reset it as long as the screen stays mounted.
  const [since] = useState(now);
  const [isAutomatic, setIsAutomatic] = useState(true);
  const [reference, setReference] = useState("");
  // Exactly 0 swaps the code and its open button for `ExpiredCode`, so the countdown has to stop
  // at 0 and not run below it. A later `deadline` brings the code back.
  const secondsLeft = secondsUntil(payment.deadline, now);
  // Whole seconds, and not below 0 even if `now` falls behind `since`: 2600 ms give 3. The step in
  // the payment details is therefore 1 at 0 and 1 s, 2 at 2 s, and 3 from 3 s on.
  const waited = Math.max(0, Math.round((now - since) / 1000));
  const isGateway = isByGateway(payment);
  const app = upiApp(provider_app);
  const renewal = { isRenewing: rest.isRenewing, onRenew: rest.onRenew };

  // An effect event sees the latest `onConfirm` and `method` without being a dependency. Otherwise
  // a new callback from the parent could restart the timer below on a render, and the demo might
  // never complete.
  const playBank = useEffectEvent(() =>
    rest.onConfirm(method === "upi" ? "upi_live_callback" : "direct_bank_card_verified"),
  );
  // Cash is left out: even in a demo somebody has to press "Confirm cash payment".
  const isPlayed = isDemo && isAutomatic && method !== "cash";
  // Runs once each time `isPlayed` turns true. Clearing the checkbox or leaving the screen cancels
  // the timer, and ticking it again starts the full 3.4 seconds anew. A confirmation that fails
  // isn't repeated from here.
  useEffect(() => {
    if (!isPlayed) return;
    const timer = setTimeout(() => playBank(), 3400);
    return () => clearTimeout(timer);
  }, [isPlayed]);

  const { chip, title, text } = wordsFor(payment, money);
  const isWaiter = method === "cash" || provider_app === "card_at_table";
  // Counts what is left after trimming: five digits and a space keep the status button, a sixth
  // digit turns it into "Submit reference". The demo is tested first in the markup, so there this
  // value changes nothing.
  const hasReference = method === "upi" && !isGateway && reference.trim().length >= 6;

  // `showFromTop` stands outside the component and so keeps its identity. React then scrolls on
  // mounting only; an inline function would pull the guest back to the top with every tick of the
  // clock.
  return (
    <div className="grid gap-4 text-center" ref={showFromTop}>
      <div className="grid justify-items-center gap-2">
        <span className="relative grid size-20 place-items-center">
          <span className="absolute inset-0 animate-spin rounded-full border-4 border-brand border-t-transparent" />
          <Icon
            name={method === "card" ? "payments" : method === "cash" ? "cash" : "qr"}
            size={32}
          />
        </span>
        <span className="chip tone-info">{chip}</span>
        <h3 className="font-extrabold text-xl">{title}</h3>
        <p className="text-muted text-sm">{text}</p>
      </div>

      {method === "upi" && (
        <div className="grid gap-3 rounded-2xl border border-line p-4">
          <CodeTimer secondsLeft={secondsLeft} {...renewal} />
          {secondsLeft === 0 ? (
            <ExpiredCode {...renewal} />
          ) : (
            <>
              {isGateway ? (
                <button type="button" className="btn btn-primary" onClick={rest.onOpenGateway}>
                  Open UPI app
                </button>
              ) : (
                upi_uri && (
                  <a
                    className="btn btn-primary btn-op"
                    href={upi_uri}
                    onClick={() => setIsAutomatic(true)}
                  >
                    Open {app && app.id !== "upi_qr" ? app.short : "UPI app"}
                  </a>
                )
              )}
              <p className="text-muted text-sm">Scan with another phone or open your UPI app</p>
              <GuestCode
                payment={payment}
                merchantName={merchantName}
                amount={money(payment.total_charged)}
                isDemo={isDemo}
                onPaid={rest.onCheck}
              />
            </>
          )}
          {rest.isMoneyComing && <MoneyComing />}
          {isDemo && (
            <label className="flex min-h-11 items-center justify-center gap-2 text-sm">
              <input
                type="checkbox"
                className="checkbox checkbox-primary"
                checked={isAutomatic}
                onChange={({ target }) => setIsAutomatic(target.checked)}
              />
              Auto-complete demo payment
            </label>
          )}
          {rest.proof}
          {!isGateway && (
            <input
              className="input"
              aria-label="UPI reference number"
              inputMode="numeric"
              autoComplete="off"
              maxLength={40}
              placeholder="Optional: enter 12-digit UPI reference number"
              value={reference}
              onChange={({ target }) => setReference(target.value)}
            />
          )}
        </div>
      )}

      <p className="text-muted text-sm">Need help? Show this screen to your server.</p>
      <div className="text-start">
        <Disclosure title="Payment details" aside={payment.transaction_ref}>
          <Facts
            facts={[
              ["Amount", money(payment.total_charged)],
              ["Method", capital(method)],
              ["Reference", payment.transaction_ref],
              [`Waiting time · step ${waited < 1.2 ? 1 : waited < 2.4 ? 2 : 3}/3`, `${waited}s`],
              ["Channel", payment.provider],
              ["Recipient UPI ID", method === "upi" && payment.upi_vpa],
            ]}
          />
        </Disclosure>
      </div>
      {rest.children}
      <div className="grid grid-cols-2 gap-2">
        <button type="button" className="btn h-12" disabled={isBusy} onClick={rest.onChangeMethod}>
          Change method
        </button>
        {isDemo ? (
          <Action
            isBusy={isBusy}
            label={method === "cash" ? "Confirm cash payment" : "Complete payment"}
            busy="Confirming…"
            onClick={() => rest.onConfirm(DEMO_MODES[method] ?? "upi_verified", reference)}
          />
        ) : hasReference ? (
          <Action
            isBusy={isBusy}
            label="Submit reference"
            busy="Submitting…"
            onClick={() => rest.onConfirm("upi_verified", reference)}
          />
        ) : (
          <Action
            isBusy={isBusy}
            label={isWaiter ? "Check confirmation" : "Check payment status"}
            busy="Checking…"
            onClick={rest.onCheck}
          />
        )}
      </div>
    </div>
  );
}

type ActionProps = { isBusy: boolean; label: string; busy: string; onClick: () => void };

/**
 * Disabled while busy, so a second tap can't send the same request again.
 */
const Action = ({ isBusy, label, busy, onClick }: ActionProps) => (
  <button type="button" className="btn btn-primary h-12" disabled={isBusy} onClick={onClick}>
    {isBusy ? busy : label}
  </button>
);

/**
 * Cash and the card reader come before the general words, because there a person has to come to
 * the guest. For a total of 366.66 with 500 tendered and 133.34 due back, the title asks for 500
 * and the text promises 133.34; without a tendered sum the title asks for the total.
 */
function wordsFor(payment: ShownPayment, money: Props["money"]) {
  const { method, provider_app, total_charged, cash_tendered, cash_change_due: change } = payment;
  const total = money(total_charged);
  if (method === "cash") {
    return {
      chip: "Waiter coming to collect cash",
      title: `Please hand ${money(cash_tendered ?? total_charged)} to your waiter`,
      text:
        change && change > 0
          ? `Your waiter will bring ${money(change)} in change along with your receipt.`
          : "Your waiter will confirm your cash payment and bring your receipt.",
    };
  }
  if (provider_app === "card_at_table") {
    return {
      chip: "Waiter bringing card reader",
      title: `Your waiter is bringing the card reader for ${total}`,
      text: "Pay contactless or chip & PIN when your waiter arrives.",
    };
  }
  // What is left is worded as UPI or else as a card payment. An app that `upiApp` doesn't know
  // becomes "your UPI app".
  return {
    chip: "Waiting for payment confirmation",
    title:
      method === "upi"
        ? `Complete ${total} in ${upiApp(provider_app)?.label ?? "your UPI app"}`
        : `Confirming your ${total} card payment…`,
    text: "Keep this screen open — it updates automatically as soon as your payment is confirmed.",
  };
}
