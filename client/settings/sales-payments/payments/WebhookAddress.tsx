/*
 * Shows one gateway's webhook address for one venue, with a button that copies it and a link that
 * opens it in a new tab. The address is built again on each render from the base URL, gateway,
 * venue id and demo flag, so a changed base shows without any syncing.
 */
import { copyText, NOT_COPIED } from "../../../core/device/copy-text";
import { showToast } from "../../../core/toast";
import { buildPaymentWebhookUrl, type WebhookBase } from "../../webhooks/address";
import type { Gateway } from "./payment-form";
import type { PaymentFormState } from "./use-payment-form";

const NAMES = { cashfree: "Cashfree", razorpay: "Razorpay", stripe: "Stripe" };

type Props = {
  payments: PaymentFormState;
  base: WebhookBase;
  gateway: Gateway;
  title: string;
  /** What the toast calls the address that was copied. */
  copied?: string;
};

/** The address that belongs into the gateway's dashboard. */
export function WebhookAddress({ payments, base, gateway, title, copied }: Props) {
  const { venue, isDemo } = payments;
  const address = buildPaymentWebhookUrl(base.baseUrl, gateway, venue.id, isDemo);

  async function copy() {
    if (await copyText(address)) {
      // Without `copied` the toast builds its own name from the gateway: for stripe it reads "✓
      // Copied Stripe Per-Location Webhook URL".
      showToast(`✓ Copied ${copied ?? `${NAMES[gateway]} Per-Location Webhook URL`}`);
    } else showToast(NOT_COPIED, "err");
  }
  return (
    <div className="grid min-w-0 grid-cols-1 gap-2 text-sm">
      <p className="font-semibold">{title}</p>
      <code className="select-all break-all rounded-lg bg-sunk p-2">{address}</code>
      <div className="flex flex-wrap gap-2">
        <button type="button" className="btn btn-sm" onClick={copy}>
          📋 Copy URL
        </button>
        <a className="btn btn-sm btn-ghost" href={address} target="_blank" rel="noreferrer">
          🔗 Test Page ↗
        </a>
      </div>
    </div>
  );
}
