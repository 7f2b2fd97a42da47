/*
 * Renders the credential fields for Cashfree, Razorpay and Stripe on top of the payment form that
 * the caller passes in. Typed keys go to the gateway's own section of the form through set, typed
 * secrets to form.secrets through setSecret. A secret saved earlier appears only as the hint that
 * storedSecret supplies for the placeholder, never as the field's value. Where a key reveals
 * whether it is a test key, the same keystroke also moves the gateway's test_mode.
 */
import { Field } from "../../../core/forms/Field";
import { WebhookSecretField } from "../../webhooks/WebhookSecretField";
import { isTestKey, storedSecret } from "./payment-form";
import type { PaymentFormState } from "./use-payment-form";

type Props = { payments: PaymentFormState };

/** A key tells its environment; the switch follows. */
const environmentOf = (gateway: Parameters<typeof isTestKey>[0], key: string) => {
  // The answer has three cases: true, false, or undefined when the text doesn't tell. Undefined
  // yields an empty patch, so test_mode stays as it was; false yields { test_mode: false }. A
  // plain falsy check would merge the two and switch to live on an unclear key.
  const isTest = isTestKey(gateway, key);
  return isTest === undefined ? {} : { test_mode: isTest };
};

/**
 * The environment is read from the secret key alone; typing an App ID leaves test_mode untouched.
 * test_mode in turn picks the sample texts in the placeholders.
 */
export function CashfreeKeys({ payments }: Props) {
  const { form, venue, set, setSecret, clear } = payments;
  const { test_mode } = form.cashfree;
  return (
    <>
      <Field
        label="Cashfree App ID / Client ID *"
        placeholder={test_mode ? "TEST10xxxxxxxxxxxx" : "1234567890"}
        autoComplete="off"
        value={form.cashfree.app_id}
        onChange={({ target }) => {
          set("cashfree", { app_id: target.value });
          // Edits call clear because the last check was made with the old key.
          clear("cashfree");
        }}
      />
      <Field
        label="Cashfree Secret Key *"
        type="password"
        autoComplete="new-password"
        placeholder={
          storedSecret(venue, "cashfree").hint || (test_mode ? "cfsk_ma_test_…" : "cfsk_ma_prod_…")
        }
        value={form.secrets.cashfree}
        onChange={({ target }) => {
          setSecret("cashfree", target.value);
          set("cashfree", environmentOf("cashfree", target.value));
          clear("cashfree");
        }}
      />
    </>
  );
}

export function RazorpayKeys({ payments }: Props) {
  const { form, venue, set, setSecret, clear } = payments;
  return (
    <>
      <Field
        label="Razorpay Key ID *"
        placeholder="rzp_live_… / rzp_test_…"
        autoComplete="off"
        value={form.razorpay.key_id}
        onChange={({ target }) => {
          const key_id = target.value;
          // Here the key ID tells the environment, so both values travel in one patch: a
          // recognised test ID gives { key_id, test_mode: true }, an unclear one just { key_id }.
          set("razorpay", { key_id, ...environmentOf("razorpay", key_id) });
          clear("razorpay");
        }}
      />
      <Field
        label="Razorpay Key Secret *"
        type="password"
        autoComplete="new-password"
        placeholder={storedSecret(venue, "razorpay").hint || "Razorpay Key Secret"}
        value={form.secrets.razorpay}
        onChange={({ target }) => {
          // The secret doesn't touch test_mode, which follows the key ID above.
          setSecret("razorpay", target.value);
          clear("razorpay");
        }}
      />
    </>
  );
}

/**
 * Unlike the API keys, this secret has a save of its own: saveWebhookSecret goes in as
 * onActivatePersist. Compact leaves out the portal instructions.
 */
export function RazorpayWebhookSecret({ payments, compact }: Props & { compact?: boolean }) {
  const { form, venue, setSecret, saveWebhookSecret } = payments;
  const stored = storedSecret(venue, "razorpayWebhook");
  return (
    <WebhookSecretField
      providerKey="razorpay"
      providerLabel="Razorpay"
      restaurantId={venue.id}
      value={form.secrets.razorpayWebhook}
      hasStored={stored.isStored}
      storedHint={stored.hint}
      onChange={(value) => setSecret("razorpayWebhook", value)}
      onActivatePersist={saveWebhookSecret}
      compact={compact}
      portalHint={
        compact
          ? undefined
          : 'Auto-generated for you — click "Copy & Use" and paste into Razorpay Dashboard → Developers → Webhooks → Secret.'
      }
    />
  );
}

export function StripeKeys({ payments }: Props) {
  const { form, venue, set, setSecret, clear } = payments;
  return (
    <>
      <Field
        label="Publishable Key"
        placeholder="pk_live_… / pk_test_…"
        autoComplete="off"
        value={form.stripe.publishable_key}
        onChange={({ target }) => {
          set("stripe", { publishable_key: target.value });
          clear("stripe");
        }}
      />
      <Field
        label="Secret Key"
        type="password"
        autoComplete="new-password"
        placeholder={storedSecret(venue, "stripe").hint || "sk_live_… / sk_test_…"}
        value={form.secrets.stripe}
        onChange={({ target }) => {
          setSecret("stripe", target.value);
          // The secret key sets the environment, not the publishable key. The signing secret
          // further down does neither this nor clear.
          set("stripe", environmentOf("stripe", target.value));
          clear("stripe");
        }}
      />
      <Field
        label="Stripe Signing Secret (whsec_)"
        type="password"
        autoComplete="new-password"
        placeholder={
          storedSecret(venue, "stripeWebhook").hint ||
          "Paste whsec_… from Stripe Dashboard → Webhooks"
        }
        hint="Stripe generates this whsec_… key after you add your location Webhook URL below in Stripe Dashboard → Developers → Webhooks."
        value={form.secrets.stripeWebhook}
        onChange={({ target }) => setSecret("stripeWebhook", target.value)}
      />
    </>
  );
}
