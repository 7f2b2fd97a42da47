/*
 * Lets the restaurant take UPI payments through Cashfree, through Razorpay or straight to its own
 * UPI ID. The form's upiGateway decides what is shown: with a gateway, its panel appears and the
 * manual ID is locked; without one, the ID can be edited, a sample QR code previewed and photo
 * proof of payment set up. The mode buttons change several form sections together but don't save;
 * that takes the save button. Apart from the preview link, the state belongs to the payment form
 * of the parent.
 */
import { useState } from "react";
import { Field } from "../../../core/forms/Field";
import { upiLink } from "../../../core/payments/upi-link";
import { showToast } from "../../../core/toast";
import { useQrImage } from "../../../core/ui/qr-image";
import { SettingSwitch } from "../../kit/SettingSwitch";
import type { WebhookBase } from "../../webhooks/address";
import { PaymentProof } from "./PaymentProof";
import { storedPayments } from "./payment-form";
import { CashfreePanel, RazorpayPanel } from "./UpiGatewayPanel";
import type { PaymentFormState } from "./use-payment-form";

const APPS = ["Google Pay", "PhonePe", "Paytm", "BHIM", "Amazon Pay", "Any Bank QR"];
/**
 * The keys must match the values of upiGateway, which is used as the index.
 */
const NAMES = { cashfree: "Cashfree", razorpay: "Razorpay" };

type Props = { payments: PaymentFormState; base: WebhookBase };

export function UpiSection({ payments, base }: Props) {
  const { form, upiGateway, set, isDemo, busy, check, save } = payments;
  const { upi, cashfree, razorpay } = form;
  // Passes null through when no gateway is active. The ID field is disabled by name !== null, so
  // upiGateway has to be null in that case; undefined would lock the field in manual mode as well.
  const name = upiGateway && NAMES[upiGateway];
  // Holds the link behind the sample QR code, empty until a preview is asked for.
  const [sample, setSample] = useState("");
  // Hooks must run on each render, so the gateway case is handled in the argument and not by
  // skipping the call. While a gateway is active the hook gets an empty string in place of the
  // sample link, since the manual ID isn't in use then. The link itself stays in state.
  const image = useQrImage(upiGateway ? "" : sample, { width: 220, margin: 1 });

  function preview() {
    const address = upi.vpa.trim();
    // Only the presence of an "@" is tested, after trimming: " cafe@bank " passes as "cafe@bank",
    // while "cafe" ends here with an error message and leaves an earlier preview in place. Whether
    // the ID exists at a bank is not looked up.
    if (!address.includes("@")) {
      return showToast("Please enter a valid UPI ID (e.g. restaurant@bank)", "err");
    }
    // The link is built at the moment of the click, from the current form. Later edits of the ID
    // or payee name don't alter it until the preview is asked for again.
    setSample(sampleLink(payments, address));
    showToast(`✓ NPCI UPI QR preview generated for ${address}`);
  }

  // Each entry pairs a test for being the current mode with the form changes that select it. A
  // mode lives in two places, the webhook_provider of the upi section and the enabled flags of the
  // gateways, so choose has to write both.
  const modes = [
    {
      title: "🏦 Direct Bank VPA (Manual UPI ID)",
      isChosen: !upiGateway && upi.webhook_provider === "none",
      choose() {
        // Both gateways are switched off, whichever was on. The typed keys and secrets aren't
        // touched, so going back to a gateway doesn't mean entering them again.
        set("upi", { webhook_provider: "none" });
        set("cashfree", { enabled: false });
        set("razorpay", { enabled: false });
      },
    },
    {
      title: "🟣 Cashfree Live API QR + SoftPOS",
      isChosen: upiGateway === "cashfree",
      choose() {
        set("upi", { webhook_provider: "cashfree" });
        set("cashfree", { enabled: true });
      },
    },
    {
      title: "🇮🇳 Razorpay Live API QR",
      isChosen: upiGateway === "razorpay",
      choose() {
        set("upi", { webhook_provider: "razorpay" });
        // Cashfree goes off in the same step, so the two gateways don't end up enabled side by
        // side.
        set("cashfree", { enabled: false });
        set("razorpay", { enabled: true });
      },
    },
  ];

  return (
    <section className="grid min-w-0 grid-cols-1 gap-4 border-line border-t pt-4 sm:rounded-2xl sm:border sm:p-4">
      <header className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          <div className="flex flex-wrap items-center gap-2">
            <h4 className="font-bold">
              📱 1. UPI Payments (Cashfree / Razorpay Dynamic API QR or Direct Bank VPA)
            </h4>
            {upi.enabled && (
              <span className={`chip ${upiGateway ? "tone-primary" : "tone-success"}`}>
                {upiGateway === "cashfree"
                  ? `🟣 Cashfree ${cashfree.test_mode ? "Sandbox" : "Live"} API QR Active`
                  : upiGateway === "razorpay"
                    ? `🇮🇳 Razorpay ${razorpay.test_mode ? "Test" : "Live"} API QR Active`
                    : "🏦 Direct Bank VPA Mode"}
              </span>
            )}
          </div>
          <p className="text-muted text-sm">
            When Cashfree or Razorpay is activated, manual UPI IDs are automatically disabled so
            every POS & Table QR bill generates a fresh order-linked QR directly via the provider
            API.
          </p>
        </div>
        <SettingSwitch
          label={`UPI payments: ${upi.enabled ? "Active" : "Disabled"}`}
          checked={upi.enabled}
          onChange={(enabled) => set("upi", { enabled })}
        />
      </header>

      {upi.enabled && (
        <>
          <div className="grid grid-cols-1 gap-4 md:grid-cols-2">
            <Field
              label={
                name
                  ? `Manual Restaurant UPI ID (VPA) 🔒 Deactivated (${name.toUpperCase()} API Active)`
                  : "Manual Restaurant UPI ID (VPA) *"
              }
              placeholder="restaurant@bank"
              autoCapitalize="none"
              disabled={name !== null}
              value={name ? `Managed via ${name} Dynamic QR API` : upi.vpa}
              hint={
                name
                  ? `🔒 Manual VPA is disabled because ${name} is active. Guest & POS QR codes are generated live through the ${name} API. Switch to “Direct Bank VPA” below to use a manual UPI ID instead.`
                  : "✓ Direct NPCI QR mode — requires cashier/manager UTR crosscheck in Live mode."
              }
              onChange={({ target }) => set("upi", { vpa: target.value })}
            />
            <Field
              label="Merchant / Payee Display Name"
              placeholder="Your Restaurant"
              value={upi.merchant_name}
              hint="Displayed on the customer's UPI app and order payment description."
              onChange={({ target }) => set("upi", { merchant_name: target.value })}
            />
          </div>
          <p className="flex flex-wrap items-center gap-1.5 text-sm">
            Supported UPI Apps:
            {APPS.map((app) => (
              <span key={app} className="chip tone-neutral">
                ✓ {app}
              </span>
            ))}
          </p>
          <div className="flex flex-wrap gap-2">
            {upiGateway ? (
              <button
                type="button"
                className="btn"
                disabled={busy !== null}
                onClick={() => check(upiGateway)}
              >
                {busy === upiGateway ? "Verifying Live API…" : `⚡ Verify ${name} Live API`}
              </button>
            ) : (
              <button type="button" className="btn" onClick={preview}>
                🔍 Preview Direct VPA QR
              </button>
            )}
            <button
              type="button"
              className="btn btn-primary"
              disabled={busy !== null}
              onClick={save}
            >
              {busy ? "Verifying & Saving…" : "💾 Verify & Save"}
            </button>
          </div>

          <section className="grid min-w-0 grid-cols-1 gap-3 rounded-xl bg-sunk p-3">
            <div className="flex flex-wrap items-center gap-2">
              <h5 className="font-bold">
                📡 Select UPI Mode: Live Gateway API (Cashfree / Razorpay) vs Direct Bank VPA
              </h5>
              <span className="chip tone-info">
                {name
                  ? `Live API QR: ${name.toUpperCase()}`
                  : isDemo
                    ? "Demo: Direct VPA Sandbox"
                    : "Live: Direct VPA (Manual UTR Crosscheck)"}
              </span>
            </div>
            <div className="grid grid-cols-1 gap-2 md:grid-cols-3">
              {modes.map(({ title, isChosen, choose }) => (
                <button
                  key={title}
                  type="button"
                  aria-pressed={isChosen}
                  className={`btn h-auto min-h-14 whitespace-normal ${isChosen ? "btn-primary" : ""}`}
                  onClick={choose}
                >
                  {title}
                </button>
              ))}
            </div>
            {upiGateway === "cashfree" && <CashfreePanel payments={payments} base={base} />}
            {upiGateway === "razorpay" && <RazorpayPanel payments={payments} base={base} />}
            {!upiGateway && <PaymentProof payments={payments} />}
          </section>

          {image && (
            <figure className="flex flex-wrap items-center gap-4 rounded-xl bg-sunk p-3">
              <img
                src={image}
                alt="Sample UPI QR"
                className="rounded-lg"
                width={220}
                height={220}
              />
              <figcaption className="min-w-0 flex-1 basis-60 text-sm">
                <strong className="block">Direct Bank UPI VPA QR Preview</strong>
                <span className="block">
                  Payee: {upi.merchant_name || payments.venue.name} ({upi.vpa.trim()})
                </span>
                <span className="block text-muted">
                  Note: Direct Bank VPA QR codes do not send automatic bank webhooks — POS staff
                  verify the 12-digit UTR on their bank app, or enable Cashfree / Razorpay above for
                  automatic API confirmation.
                </span>
              </figcaption>
            </figure>
          )}
        </>
      )}
    </section>
  );
}

/**
 * Takes the address as an argument because the caller has already trimmed and tested it; the rest
 * comes from the form and the venue.
 */
function sampleLink({ form, venue }: PaymentFormState, address: string) {
  // The category code is read from the stored settings, not from the form. The cast names the one
  // field used here and leaves it optional, as neither the upi section nor the code has to be
  // present.
  const upi = storedPayments(venue).upi as { mcc?: string } | undefined;
  // Blank values count as missing because they are trimmed before the fallback: a merchant name of
  // two spaces gives the venue's name, and a stored code of " 5411 " gives "5411", while an absent
  // or blank one gives "5812". The amount is a fixed 250.00 INR, so the preview doesn't stand for
  // a real bill.
  return upiLink({
    pa: address,
    pn: form.upi.merchant_name.trim() || venue.name,
    mc: upi?.mcc?.trim() || "5812",
    am: "250.00",
    cu: "INR",
    tn: "Table Bill Sample",
  });
}
