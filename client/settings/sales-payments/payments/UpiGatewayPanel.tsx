/*
 * Shows the setup of the UPI gateway in use, Cashfree or Razorpay. Both build on one shared frame
 * with the title, environment chip and the verify and save buttons, and put their key fields, last
 * check result and webhook address inside it. All of them work on the payment form passed in and
 * keep no state of their own. The Cashfree side also runs the SoftPOS service, whose IDs are held
 * in both the cashfree and the terminal section and have to be kept in step.
 */
import type { ReactNode } from "react";
import { Field, SelectField } from "../../../core/forms/Field";
import { SwitchRow } from "../../kit/SwitchRow";
import type { WebhookBase } from "../../webhooks/address";
import { CheckResultBox } from "./CheckResultBox";
import { CashfreeKeys, RazorpayKeys, RazorpayWebhookSecret } from "./GatewayKeys";
import { SAMPLE_IDS, type UpiGateway } from "./payment-form";
import { TerminalNote } from "./TerminalCard";
import type { PaymentFormState } from "./use-payment-form";
import { WebhookAddress } from "./WebhookAddress";

type Props = { payments: PaymentFormState; base: WebhookBase };

export function CashfreePanel({ payments, base }: Props) {
  const { form, set, clear, results, venue } = payments;
  const { cashfree, terminal } = form;
  // This asks which provider the terminal uses, not whether the SoftPOS service is on. The two can
  // differ, for instance after another card machine has been chosen while the service stays
  // enabled.
  const isSoftpos = terminal.provider === "cashfree_softpos";

  // Turning the service on also makes it the active counter terminal. The IDs come from the
  // Cashfree section, with samples for empty ones: device "D7" and no merchant ID give terminal_id
  // "D7" and the sample merchant ID. Whatever IDs the terminal had before are overwritten here,
  // whereas choosing SoftPOS in the terminal card replaces just the samples.
  function switchSoftpos(softpos_enabled: boolean) {
    set("cashfree", { softpos_enabled });
    // Turning it off stops here, so the terminal keeps its provider, connection and IDs.
    if (!softpos_enabled) return;
    set("terminal", {
      enabled: true,
      provider: "cashfree_softpos",
      connection: "softpos_nfc",
      terminal_id: cashfree.softpos_device_id || SAMPLE_IDS.softposDevice,
      merchant_id: cashfree.softpos_merchant_id || SAMPLE_IDS.softposMerchant,
    });
  }
  return (
    <Panel
      payments={payments}
      gateway="cashfree"
      title="🟣 Cashfree Payment Gateway — Dynamic UPI QR, Online Card & SoftPOS"
      environment={
        cashfree.test_mode
          ? "🧪 SANDBOX (sandbox.cashfree.com)"
          : "🟢 LIVE PRODUCTION (api.cashfree.com)"
      }
      about="Generates order-locked dynamic QR codes through Cashfree's API and auto-confirms POS & Table QR payments in real time."
    >
      <fieldset className="flex flex-wrap items-center gap-2">
        <legend className="label float-left mr-2">Environment:</legend>
        {[false, true].map((test_mode) => (
          <button
            key={String(test_mode)}
            type="button"
            aria-pressed={cashfree.test_mode === test_mode}
            className={`btn btn-sm ${cashfree.test_mode === test_mode ? (test_mode ? "tone-warning" : "btn-success") : ""}`}
            onClick={() => {
              // A choice by hand holds until a secret key is typed that tells its environment;
              // CashfreeKeys then sets test_mode again. The call to clear follows because the last
              // check belonged to the other environment.
              set("cashfree", { test_mode });
              clear("cashfree");
            }}
          >
            {test_mode ? "🧪 Sandbox / Test" : "🟢 Live Production"}
          </button>
        ))}
      </fieldset>
      <div className="grid grid-cols-1 gap-4 md:grid-cols-2">
        <CashfreeKeys payments={payments} />
      </div>
      <CheckResultBox result={results.cashfree} />
      <SwitchRow
        title="Enable Cashfree SoftPOS Service"
        checked={cashfree.softpos_enabled}
        onChange={switchSoftpos}
      />
      {cashfree.softpos_enabled && <TerminalNote />}
      {cashfree.softpos_enabled && (
        <div className="grid grid-cols-1 gap-4 md:grid-cols-3">
          <Field
            label="SoftPOS Device / Agent ID"
            placeholder={`e.g. ${SAMPLE_IDS.softposDevice}`}
            value={cashfree.softpos_device_id}
            onChange={({ target }) => {
              set("cashfree", { softpos_device_id: target.value });
              // The terminal gets the new ID only while it runs on SoftPOS; otherwise this would
              // overwrite the ID of a different card machine. TerminalCard does the same in the
              // other direction.
              if (isSoftpos) set("terminal", { terminal_id: target.value });
            }}
          />
          <Field
            label="Cashfree SoftPOS Merchant ID"
            placeholder={`e.g. ${SAMPLE_IDS.softposMerchant}`}
            value={cashfree.softpos_merchant_id}
            onChange={({ target }) => {
              set("cashfree", { softpos_merchant_id: target.value });
              if (isSoftpos) set("terminal", { merchant_id: target.value });
            }}
          />
          <SelectField
            label="SoftPOS Acceptance Mode"
            className="content-start"
            value={cashfree.softpos_mode}
            onChange={({ target }) => set("cashfree", { softpos_mode: target.value })}
          >
            <option value="tap_and_upi">NFC Tap-to-Pay Card + Dynamic UPI QR</option>
            <option value="nfc_card_only">NFC Card Tap Only (Visa / Mastercard / RuPay)</option>
            <option value="upi_qr_soundbox">Dynamic UPI QR + Soundbox Voice Alert</option>
          </SelectField>
        </div>
      )}
      <WebhookAddress
        payments={payments}
        base={base}
        gateway="cashfree"
        title={`Cashfree Per-Location WAN Webhook URL (${venue.name}):`}
      />
      <p className="text-muted text-sm">
        🔑 Secret: None required in Cashfree Portal — Cashfree automatically signs webhooks using
        your API Secret Key above.
      </p>
    </Panel>
  );
}

/**
 * There is no environment switch here: the chip shows form.razorpay.test_mode, which RazorpayKeys
 * updates from the key ID. The webhook secret is needed as a field of its own, while for Cashfree
 * the API secret key serves that purpose.
 */
export function RazorpayPanel({ payments, base }: Props) {
  const { form, results, venue } = payments;
  return (
    <Panel
      payments={payments}
      gateway="razorpay"
      title="🇮🇳 Razorpay Dynamic UPI QR & Online Card Gateway"
      environment={
        form.razorpay.test_mode ? "🧪 TEST MODE (rzp_test_)" : "🟢 LIVE PRODUCTION (rzp_live_)"
      }
      about="Creates single-use fixed-amount UPI QR codes & Razorpay Orders via api.razorpay.com."
    >
      <div className="grid grid-cols-1 gap-4 md:grid-cols-2">
        <RazorpayKeys payments={payments} />
      </div>
      <CheckResultBox result={results.razorpay} />
      <RazorpayWebhookSecret payments={payments} />
      <WebhookAddress
        payments={payments}
        base={base}
        gateway="razorpay"
        title={`Razorpay Per-Location WAN Webhook URL (${venue.name}):`}
      />
    </Panel>
  );
}

type PanelProps = {
  payments: PaymentFormState;
  /**
   * Serves as the form section, as the argument to check and as the value busy takes during that
   * check, so these names have to stay the same.
   */
  gateway: UpiGateway;
  title: string;
  environment: string;
  about: string;
  children: ReactNode;
};

/**
 * Both buttons are locked while busy is not null, whichever task is running, but each changes its
 * label only for its own task: the gateway's name for a check, "save" for a save.
 */
function Panel({ payments, gateway, title, environment, about, children }: PanelProps) {
  const { form, busy, check, save } = payments;
  // Whatever isn't Cashfree is called Razorpay here, so a third gateway would need its own case.
  const name = gateway === "cashfree" ? "Cashfree" : "Razorpay";
  return (
    <div className="card grid min-w-0 grid-cols-1 gap-4 p-4">
      <header className="grid gap-2">
        <div className="flex flex-wrap items-center gap-2">
          <h6 className="font-bold">{title}</h6>
          <span className={`chip ${form[gateway].test_mode ? "tone-warning" : "tone-success"}`}>
            {environment}
          </span>
        </div>
        <p className="text-muted text-sm">{about}</p>
        <div className="flex flex-wrap gap-2">
          <button
            type="button"
            className="btn btn-sm"
            disabled={busy !== null}
            onClick={() => check(gateway)}
          >
            {busy === gateway ? `Checking ${name} Live…` : `⚡ Verify ${name} Keys`}
          </button>
          <button
            type="button"
            className="btn btn-sm btn-primary"
            disabled={busy !== null}
            onClick={save}
          >
            {busy === "save" ? "Saving…" : `💾 Save ${name}`}
          </button>
        </div>
      </header>
      {children}
    </div>
  );
}
