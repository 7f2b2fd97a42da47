/*
 * Builds one HTML page as a string, from a fixed table of texts for each gateway and from what the
 * caller knows of the location. Plain texts and the caller's values go through the escaping
 * helper, while the setup text goes in as it stands, because it carries markup of its own. Nothing
 * is fetched or sent here.
 */
import type { Gateway } from "./payment-webhooks";

/** What the page says of each gateway. */
const ABOUT: Record<Gateway, { name: string; serves: string; setup: string }> = {
  cashfree: {
    name: "Cashfree",
    serves: "Cashfree Payment Gateway & Dynamic UPI QR",
    setup:
      "Paste this address into Cashfree Merchant Dashboard → Developers → Webhooks, API version <code>2023-08-01</code>. No separate webhook secret is required: Cashfree signs deliveries with your API secret key.",
  },
  razorpay: {
    name: "Razorpay",
    serves: "Razorpay Orders & Dynamic UPI QR",
    setup:
      "Paste this address into Razorpay Dashboard → Developers → Webhooks with the events <code>payment.captured</code>, <code>qr_code.credited</code>, <code>order.paid</code> and <code>refund.failed</code>, and as its secret the auto-generated Webhook Secret from Dizodad Settings → Payments.",
  },
  stripe: {
    name: "Stripe",
    serves: "Stripe Checkout Sessions & Payment Intents",
    setup:
      "Paste this address into Stripe Dashboard → Developers → Webhooks with the events <code>checkout.session.completed</code>, <code>payment_intent.succeeded</code>, <code>refund.updated</code> and <code>refund.failed</code>. Then copy Stripe's signing secret into Dizodad Settings → Payments.",
  },
};

/** Shows a manager who opens a webhook's address that it is live and whose it is. */
export function infoPage(
  gateway: Gateway,
  info: Record<string, unknown>,
  restaurant: string | null,
  environment: string,
) {
  const { name, serves, setup } = ABOUT[gateway];
  // Only the truth of `ok` counts, since the record's values are unknown: a missing one gives the
  // red pill. The status is just words on the page, as the function returns text and sets no
  // response code.
  const pill = info.ok
    ? '<p class="pill">● LIVE WAN WEBHOOK READY (HTTP 200)</p>'
    : '<p class="pill bad">✕ LOCATION NOT FOUND (HTTP 404)</p>';
  // The value is made text and escaped here, so callers hand it over raw. The label is not escaped
  // and has to stay a literal.
  const row = (label: string, value: unknown) =>
    `<div><dt>${label}</dt><dd>${asHtml(String(value))}</dd></div>`;
  // `setup` must keep its `<code>` tags, so it is not escaped. `serves` holds a bare "&", which
  // would not be proper HTML without `asHtml`.
  return `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Dizodad ${name} WAN Webhook</title>
<style>
  body { margin: 0; padding: 1rem; min-height: 100vh; box-sizing: border-box; display: grid; place-items: center;
    background: #f3f4f6; color: #111827; font: 1rem/1.5 system-ui, sans-serif }
  main { max-width: 34rem; padding: 1.5rem; border-radius: 1rem; background: #fff; box-shadow: 0 1px 8px #0002 }
  h1 { font-size: 1.4rem; margin: .5rem 0 }
  .pill { display: inline-block; margin: 0; padding: .25rem .75rem; border-radius: 1rem; background: #dcfce7;
    color: #166534; font-weight: 600; font-size: .85rem }
  .bad { background: #fee2e2; color: #991b1b }
  dl div { display: flex; flex-wrap: wrap; justify-content: space-between; gap: 0 1rem; padding: .5rem 0;
    border-top: 1px solid #e5e7eb }
  dt { color: #6b7280 } dd { margin: 0; font-weight: 600; overflow-wrap: anywhere }
</style>
<main>
  <p>Dizodad ${name} WAN Webhook</p>
  ${pill}
  <h1>${name} Payment Webhook Receiver</h1>
  <p>Isolated per-restaurant / per-location webhook endpoint for ${asHtml(serves)}.</p>
  <dl>
    ${row("Restaurant / Location:", info.restaurant_name || "Unknown Location")}
    ${row("Location UUID:", restaurant ?? "none")}
    ${row("Environment:", environment.toUpperCase())}
  </dl>
  <p>${setup}</p>
</main>
</html>
`;
}

/**
 * One pass over the text, so the "&" of a new reference is not escaped again: `<b>` becomes
 * `&#60;b&#62;`. Both kinds of quotes are covered too, which lets the result stand in an
 * attribute.
 */
const asHtml = (text: string) =>
  text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);
