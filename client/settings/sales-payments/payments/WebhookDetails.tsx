/*
 * Renders the technical part of the payment settings: an editor for the public base URL, one
 * webhook address per gateway, and the latest webhook deliveries of the venue. The base arrives
 * already resolved in `base`, while the text field edits the form's own `webhook_public_base_url`
 * through `setBaseUrl`; the addresses are built from the former, not from the typed text. The
 * delivery log shares nothing with that form state except the venue, and loads its rows through
 * its own query.
 */
import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../../core/backend/supabase";
import { Field } from "../../../core/forms/Field";
import { TechnicalDetails } from "../../kit/TechnicalDetails";
import {
  buildPaymentWebhookUrl,
  isLocalOrPrivateUrl,
  type WebhookBase,
} from "../../webhooks/address";
import { DeliveryLog } from "../../webhooks/DeliveryLog";
import { RazorpayWebhookSecret } from "./GatewayKeys";
import { storedSecret } from "./payment-form";
import type { PaymentFormState } from "./use-payment-form";
import { WebhookAddress } from "./WebhookAddress";

/**
 * `base.source` picks the entry, so the keys have to cover each value that the source can take.
 * One without an entry would leave `source` undefined, and reading its tone would break the
 * render.
 */
const SOURCES = {
  wan_tunnel: { text: "🟢 Active Live WAN Tunnel Detected", tone: "tone-success" },
  custom_override: { text: "✏️ Custom WAN Domain Active", tone: "tone-primary" },
  deployed_domain: { text: "🌍 Deployed Live Website Domain", tone: "tone-info" },
  public_app_url: { text: "🌍 Public App Domain (Never localhost)", tone: "tone-info" },
};

/**
 * `tunnel` is null where no tunnel is known; then the field's placeholder is the example address
 * and the button that adopts the tunnel stays away.
 */
type Props = { payments: PaymentFormState; base: WebhookBase; tunnel: string | null };

/** For whoever connects a gateway: the addresses that belong into its dashboard, and what came by them. */
export function WebhookDetails(props: Props) {
  return (
    <div data-testid="payments-technical-setup">
      <TechnicalDetails
        icon="plug"
        title="Webhook URLs & payment delivery logs"
        description="Only needed when connecting Cashfree, Razorpay or Stripe for automatic payment confirmation. Copy these URLs into your gateway dashboard."
      >
        <Addresses {...props} />
        <PaymentLog venue={props.payments.venue} />
      </TechnicalDetails>
    </div>
  );
}

/**
 * Edits go straight to `setBaseUrl` with each keystroke. The warning about a local or private
 * address is only shown: it doesn't hold the value back from the form.
 */
function Addresses({ payments, base, tunnel }: Props) {
  const { venue, form, upiGateway, isDemo, setBaseUrl } = payments;
  // Kept exactly as typed, spaces included, because the field shows it again. The address warning
  // therefore trims first and stays quiet for a blank field, while the tunnel button disappears
  // only on an exact match with `tunnel`. The localhost hint needs all three: a local browser, no
  // tunnel and an empty field.
  const typed = form.webhook_public_base_url;
  // Decides only where the link in the header leads; the three cards below name their gateways
  // themselves. The gateway that collects UPI comes first, then Stripe if it is switched on, and
  // Cashfree is the fallback. With no UPI gateway and Stripe enabled, the link opens the Stripe
  // address.
  const gateway = upiGateway ?? (form.stripe.enabled ? "stripe" : "cashfree");
  const source = SOURCES[base.source];
  // A secret typed in this visit counts as much as a stored one, so the note under the Stripe
  // address changes before anything is saved. Spaces alone don't count.
  const hasStripeSecret =
    Boolean(form.secrets.stripeWebhook.trim()) || storedSecret(venue, "stripeWebhook").isStored;

  return (
    <section className="grid min-w-0 grid-cols-1 gap-4">
      <header className="grid gap-2">
        <div className="flex flex-wrap items-center gap-2">
          <h5 className="font-bold">🌐 Per-Location Public WAN Webhook Endpoint ({venue.name})</h5>
          <span className="chip tone-neutral">Location ID: {venue.id.slice(0, 8)}…</span>
          <span className={`chip ${source.tone}`}>{source.text}</span>
        </div>
        <p className="break-words text-muted text-sm">
          Every restaurant & franchise outlet has its own cryptographically isolated webhook URL
          scoped to {venue.id}. Localhost is automatically replaced with your public WAN domain or
          active HTTPS tunnel.
        </p>
        <div>
          <a
            className="btn btn-sm"
            href={buildPaymentWebhookUrl(base.baseUrl, gateway, venue.id, isDemo)}
            target="_blank"
            rel="noreferrer"
          >
            🔗 Open Live WAN Webhook Page ↗
          </a>
        </div>
      </header>
      <div className="flex flex-wrap items-end gap-2">
        <Field
          className="min-w-0 flex-1 basis-72"
          label="Public WAN / HTTPS Tunnel Base URL Override (Leave blank in production to use website domain automatically)"
          placeholder={tunnel ?? "https://pos.example.com"}
          value={typed}
          error={
            typed.trim() && isLocalOrPrivateUrl(typed)
              ? "⚠️ Localhost / LAN IPs are not reachable from Cashfree, Razorpay, or Stripe servers — enter a public https:// WAN URL."
              : undefined
          }
          onChange={({ target }) => setBaseUrl(target.value)}
        />
        {tunnel && typed !== tunnel && (
          <button type="button" className="btn" onClick={() => setBaseUrl(tunnel)}>
            ⚡ Use Active WAN Tunnel
          </button>
        )}
        {typed && (
          <button type="button" className="btn" onClick={() => setBaseUrl("")}>
            Reset
          </button>
        )}
      </div>
      {base.browserIsLocal && !tunnel && !typed && (
        <p className="tone-info rounded-xl p-3 text-sm">
          💡 You are viewing POS on localhost — webhook URLs below use your public domain (
          {base.baseUrl}) instead of localhost. To test before deployment, paste a public tunnel
          address above.
        </p>
      )}
      <div className="grid items-start gap-4 [grid-template-columns:repeat(auto-fit,minmax(min(100%,18rem),1fr))]">
        <div className="card grid min-w-0 grid-cols-1 gap-3 p-3">
          <WebhookAddress
            payments={payments}
            base={base}
            gateway="cashfree"
            title="Cashfree Webhook"
            copied="Cashfree Webhook URL"
          />
          <p className="text-muted text-sm">
            🔑 No extra secret needed — Cashfree signs webhooks automatically with your API Secret
            Key.
          </p>
        </div>
        <div className="card grid min-w-0 grid-cols-1 gap-3 p-3">
          <WebhookAddress
            payments={payments}
            base={base}
            gateway="razorpay"
            title="Razorpay Webhook"
            copied="Razorpay Webhook URL"
          />
          <RazorpayWebhookSecret payments={payments} compact />
        </div>
        <div className="card grid min-w-0 grid-cols-1 gap-3 p-3">
          <WebhookAddress
            payments={payments}
            base={base}
            gateway="stripe"
            title="Stripe Webhook"
            copied="Stripe Webhook URL"
          />
          <p className="text-muted text-sm">
            🔑{" "}
            {hasStripeSecret
              ? "Stripe whsec_ signing secret active ✓"
              : "Stripe generates a whsec_… secret after you add this URL in Stripe Portal."}
          </p>
        </div>
      </div>
    </section>
  );
}

/**
 * Hands the whole query to DeliveryLog. A row's result column shows its `error_message`; where
 * that is null or empty, the row reads "Verified & Processed OK".
 */
function PaymentLog({ venue }: { venue: PaymentFormState["venue"] }) {
  // The venue's id is part of the key, so each venue has its own cache entry, and a switch of
  // venue loads its rows instead of showing those of the one before.
  const log = useQuery({
    queryKey: ["payment_webhook_logs", venue.id],
    queryFn: async () => {
      // The descending order has to go with the limit: together they give the ten newest rows.
      // `throwOnError` turns a database error into a rejected promise, which is what puts the
      // query into its error state; otherwise a failure would pass as a successful load with null
      // data.
      const { data } = await supabase
        .from("payment_webhook_logs")
        .select("*")
        .eq("restaurant_id", venue.id)
        .order("created_at", { ascending: false })
        .limit(10)
        .throwOnError();
      return data;
    },
  });
  return (
    <section className="@container grid min-w-0 grid-cols-1 gap-3">
      <DeliveryLog
        log={log}
        heading={
          <h5 className="font-bold">📡 Recent Payment Gateway Webhook Deliveries ({venue.name})</h5>
        }
        about="Shows live Cashfree, Razorpay & Stripe portal test pings and signed payment callbacks received for this location."
        refresh="↻ Refresh Webhook Logs"
        nothing={
          <>
            No payment webhook pings recorded yet for {venue.name}. Add your location's WAN URL
            above in your gateway portal and click “Test Webhook” to verify live delivery!
          </>
        }
        columns={["Time", "Provider", "Event", "Order / Ref", "HTTP", "Result"]}
        unnamed="portal_test_ping"
        outcomeOf={(row) => row.error_message || "Verified & Processed OK"}
      />
    </section>
  );
}
