/*
 * Creates the one payment form that the UPI, bank, card and webhook sections share, and lays them
 * out under a header with a save button. An edit in one section is therefore seen at once by the
 * others, and busy locks the save button while a check or save runs. The webhook base address is
 * worked out here once and handed down, so that the sections show the same one.
 */
import { useState } from "react";
import { lazyScreen } from "../../../core/ui/lazy-screen";
import type { AreaProps } from "../../areas/area";
import { resolveWebhookBaseUrl, useWanTunnelUrl } from "../../webhooks/address";
import { BankSection } from "./BankSection";
import { CardGateways } from "./CardGateways";
import { UpiSection } from "./UpiSection";
import { usePaymentForm } from "./use-payment-form";
import { WebhookDetails } from "./WebhookDetails";

/**
 * The dynamic import keeps the POS module out of this panel's static imports. The dialog is
 * rendered only while showsMoney is true, so closing unmounts it.
 */
const IncomingMoneyDialog = lazyScreen(() => import("../../../pos"), "IncomingMoneyDialog");

type Props = Pick<AreaProps, "restaurant"> & { onUpdated: () => void };

/** How the restaurant gets its money: by UPI, into which account, by card. */
export function PaymentGatewaysPanel({ restaurant, onUpdated }: Props) {
  const payments = usePaymentForm(restaurant, onUpdated);
  const [showsMoney, setShowsMoney] = useState(false);
  const tunnel = useWanTunnelUrl();
  // The address comes from the form, not from the saved restaurant, so a base URL still being
  // typed already shows in the webhook addresses.
  const base = resolveWebhookBaseUrl(payments.form.webhook_public_base_url, tunnel);
  const { isDemo, busy, save } = payments;
  // A gateway without a result is left out instead of counting as failed.
  const checks = Object.values(payments.results).filter((result) => result !== undefined);
  // The length test is needed because every() is true for an empty list: without it the badge
  // would show before a check has run. One passed and one failed check give false.
  const isVerified = checks.length > 0 && checks.every(({ ok }) => ok);

  return (
    <div className="grid min-w-0 grid-cols-1 gap-5">
      <header className="grid gap-3 rounded-2xl bg-sunk p-4">
        <div className="flex flex-wrap items-center gap-2">
          <h4 className="font-bold">
            ⚡{" "}
            {isDemo
              ? "Zero-Signup Demo & Live Payment Gateways (UPI, Card & Cash)"
              : "Live Payment Processing & Gateway Verification (UPI, Card & Cash)"}
          </h4>
          {(isDemo || isVerified) && (
            <span className="chip tone-success">
              {isDemo ? "SANDBOX + LIVE API READY" : "100% LIVE API VERIFIED"}
            </span>
          )}
        </div>
        <p className="text-muted text-sm">
          Connect <strong>Cashfree</strong>, <strong>Razorpay</strong> or <strong>Stripe</strong>{" "}
          for live dynamic API QR codes and automatic payment settlement — or use a direct bank UPI
          VPA with manager UTR verification. Every credential and IFSC code is verified live against
          real upstream servers.
        </p>
        <div className="flex flex-wrap gap-2">
          <button type="button" className="btn" onClick={() => setShowsMoney(true)}>
            💸 Live & Historical Incoming Money
          </button>
          <button type="button" className="btn btn-primary" disabled={busy !== null} onClick={save}>
            {busy ? "Verifying & Saving…" : "💾 Verify & Save Payment Settings"}
          </button>
        </div>
      </header>

      <UpiSection payments={payments} base={base} />
      <BankSection payments={payments} />
      <CardGateways payments={payments} base={base} />
      <WebhookDetails payments={payments} base={base} tunnel={tunnel} />

      {showsMoney && (
        <IncomingMoneyDialog
          open
          restaurant={restaurant}
          initialTab="live"
          onClose={() => setShowsMoney(false)}
        />
      )}
    </div>
  );
}
