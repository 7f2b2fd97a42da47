/*
 * Sets up the online card gateways and the counter terminal within the shared payment form. The
 * panel is closed at first; once open, it shows one card per gateway, with keys, a test switch and
 * a live check appearing when that gateway is on. All edits go through `set` from `payments`, and
 * several switches also change other parts of the form, namely the UPI provider, the terminal or
 * card acceptance. Those links between sections live in the handlers here, while `GatewayCard`
 * only reports that its switch was moved.
 */
import { type ReactNode, useState } from "react";
import { SettingSwitch } from "../../kit/SettingSwitch";
import { SwitchRow } from "../../kit/SwitchRow";
import type { WebhookBase } from "../../webhooks/address";
import { CheckResultBox } from "./CheckResultBox";
import { CashfreeKeys, RazorpayKeys, RazorpayWebhookSecret, StripeKeys } from "./GatewayKeys";
import type { Gateway } from "./payment-form";
import { TerminalCard } from "./TerminalCard";
import type { PaymentFormState } from "./use-payment-form";
import { WebhookAddress } from "./WebhookAddress";

/**
 * `base` is needed only for the webhook address on the Stripe card.
 */
type Props = { payments: PaymentFormState; base: WebhookBase };

/** Folded away until somebody wants cards. */
export function CardGateways({ payments, base }: Props) {
  // Closing the panel unmounts the cards, but the values written with `set` belong to `payments`
  // and are there again when it is reopened.
  const [isOpen, setIsOpen] = useState(false);
  const { form, set, clear } = payments;
  const { upi, cashfree } = form;

  /** Who stops using a gateway also stops making UPI codes with it. */
  const toggle = (gateway: "cashfree" | "razorpay", enabled: boolean) => {
    set(gateway, { enabled });
    // Only the gateway that currently makes the codes resets the provider: turning off Razorpay
    // while UPI uses Cashfree leaves UPI as it is.
    if (!enabled && upi.webhook_provider === gateway) set("upi", { webhook_provider: "none" });
    // Turning on Cashfree takes over the UPI codes even from Razorpay, while turning on Razorpay
    // leaves the provider alone. Starting from "razorpay", switching Cashfree on and off again
    // ends at "none", not back at "razorpay".
    if (enabled && gateway === "cashfree") set("upi", { webhook_provider: gateway });
  };
  // A plain function that returns an element, not a component: a component defined in here would
  // be a new type on each render and remount its switch. The gateway goes into the label because
  // Stripe and Razorpay share the title "Test Mode" and would otherwise sound the same to a screen
  // reader.
  const testSwitch = (gateway: Gateway, title: string) => (
    <SwitchRow
      title={title}
      label={`${gateway}: ${title}`}
      checked={form[gateway].test_mode}
      onChange={(test_mode) => {
        set(gateway, { test_mode });
        if (gateway === "cashfree") clear(gateway);
      }}
    />
  );

  return (
    <section className="grid min-w-0 grid-cols-1 gap-4 border-line border-t pt-4 sm:rounded-2xl sm:border sm:p-4">
      <button
        type="button"
        className="flex w-full items-center gap-3 text-left"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
      >
        <span className="min-w-0 flex-1">
          <span className="block font-bold">
            🔌 External Card & Payment Gateways, SoftPOS & Counter EDC Terminals (Cashfree, Stripe,
            Razorpay, Hardware Machine)
          </span>
          <span className="block text-muted text-sm">
            Configure Stripe Checkout, Razorpay Orders, Cashfree PG, or counter swipe/dip card
            terminals with live API verification.
          </span>
        </span>
        <span className="shrink-0 font-semibold text-sm">
          {isOpen ? "▲ Hide Gateways" : "▼ Show Gateways"}
        </span>
      </button>

      {isOpen && (
        <>
          <div className="grid items-start gap-4 [grid-template-columns:repeat(auto-fit,minmax(min(100%,18rem),1fr))]">
            <GatewayCard
              payments={payments}
              gateway="cashfree"
              title="🟣 Cashfree (UPI, Card & SoftPOS)"
              about="Live Dynamic QR, PG & SoftPOS."
              onToggle={(isOn) => toggle("cashfree", isOn)}
            >
              <CashfreeKeys payments={payments} />
              <p className="text-muted text-sm">
                🔑 Cashfree automatically signs webhooks using your <strong>Secret Key</strong>{" "}
                above — no separate webhook secret is needed.
              </p>
              <SwitchRow
                title="Enable Cashfree SoftPOS (NFC + UPI)"
                checked={cashfree.softpos_enabled}
                onChange={(softpos_enabled) => {
                  set("cashfree", { softpos_enabled });
                  // Turning SoftPOS off ends here, so the terminal settings keep their values.
                  if (!softpos_enabled) return;
                  const provider = "cashfree_softpos";
                  // SoftPOS takes the place of the counter terminal, so turning it on also enables
                  // the terminal section and replaces the provider and connection chosen there.
                  set("terminal", { enabled: true, provider, connection: "softpos_nfc" });
                }}
              />
              {testSwitch("cashfree", "Sandbox Mode")}
            </GatewayCard>
            <GatewayCard
              payments={payments}
              gateway="stripe"
              title="💳 Stripe Card Processing"
              about="Live Stripe Checkout Sessions API."
              onToggle={(enabled) => {
                // Does not go through `toggle`, which handles only the two gateways that can also
                // make UPI codes.
                set("stripe", { enabled });
                // Turns on the card acceptance switch shown in `BankSection`, so enabling Stripe
                // is enough to accept cards. Turning Stripe off leaves that switch as it stands.
                if (enabled) set("bank_direct", { instant_card_settlement: true });
              }}
            >
              <StripeKeys payments={payments} />
              {testSwitch("stripe", "Test Mode")}
              <WebhookAddress
                payments={payments}
                base={base}
                gateway="stripe"
                title="Stripe Location Webhook URL:"
                copied="Stripe Location Webhook URL"
              />
            </GatewayCard>
            <GatewayCard
              payments={payments}
              gateway="razorpay"
              title="🇮🇳 Razorpay Payments"
              about="Live Razorpay Orders & QR API."
              onToggle={(isOn) => toggle("razorpay", isOn)}
            >
              <RazorpayKeys payments={payments} />
              <RazorpayWebhookSecret payments={payments} />
              {testSwitch("razorpay", "Test Mode")}
            </GatewayCard>
          </div>
          <TerminalCard payments={payments} />
        </>
      )}
    </section>
  );
}

type CardProps = {
  payments: PaymentFormState;
  /**
   * One key for everything about the gateway: its part of the form, its check result, and the
   * comparison with `busy`.
   */
  gateway: Gateway;
  title: string;
  about: string;
  /**
   * Left to the parent, because a gateway's switch may have to change other sections of the form
   * too.
   */
  onToggle: (isOn: boolean) => void;
  /**
   * Rendered only while the gateway is on, so its key fields are hidden along with the check
   * button.
   */
  children: ReactNode;
};

function GatewayCard({ payments, gateway, title, about, onToggle, children }: CardProps) {
  // With one `busy` value for the form, a running check disables the button on every card, but
  // only the card being checked says "Checking…".
  const { form, results, busy, check } = payments;
  // Read from the form and not kept here, so the card follows any change made through `set`.
  const isOn = form[gateway].enabled;
  return (
    <article className="card grid min-w-0 grid-cols-1 gap-4 p-4">
      <header className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          <h5 className="font-bold">{title}</h5>
          <p className="text-muted text-sm">{about}</p>
        </div>
        <SettingSwitch label={title} checked={isOn} onChange={onToggle} />
      </header>
      {isOn && (
        <>
          {children}
          <button
            type="button"
            className="btn btn-sm"
            disabled={busy !== null}
            onClick={() => check(gateway)}
          >
            {busy === gateway ? "Checking…" : "⚡ Verify Live"}
          </button>
          <CheckResultBox result={results[gateway]} />
        </>
      )}
    </article>
  );
}
