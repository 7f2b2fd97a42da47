/*
 * Presents the marketing site and the app as two linked boxes, each with a line about what is
 * deployed there. Addresses come from the topology constants and are fixed when the module loads,
 * while the deploy results arrive later through `probes`. Each box passes its result to
 * `ProbeLine`, which turns it into a single line of text through `probeText`. An address that
 * isn't set gives a dash in place of a link.
 */
import type { DeployProbe } from "./deploy-probe";
import { DEPLOYMENT_TOPOLOGY, hostOf, SERVICES } from "./topology";

const { marketingDomain, appDomain } = DEPLOYMENT_TOPOLOGY;
/**
 * The host is the readable label and goes into the sentences; the full address is kept for the
 * link target.
 */
const marketingHost = hostOf(marketingDomain);
const appHost = hostOf(appDomain);
/**
 * Shown as chips only; nothing here calls these relays. The names double as React keys, so each
 * must be unique.
 */
const RELAYS = [
  "cashfree-webhook",
  "razorpay-webhook",
  "stripe-webhook",
  "aggregator-webhook",
  "ai-proxy",
  "smtp-relay",
];

/** The two public addresses, with what each has deployed. */
export function DomainsCard({ probes }: { probes?: { website: DeployProbe; app: DeployProbe } }) {
  // Without `probes` both boxes still render and their probe lines say that probing is under way.
  // The closing clause that names the marketing host is left out when no marketing domain is set.
  return (
    <section className="card grid grid-cols-1 gap-3">
      <h3 className="flex flex-wrap items-center gap-2 font-bold">
        ② Public Domains ({SERVICES.web}) <span className="chip">Strict 2-Domain Split</span>
      </h3>
      <div className="grid grid-cols-1 gap-2 rounded-xl bg-sunk p-3 text-sm">
        <p className="flex flex-wrap items-center gap-2">
          <DomainLink icon="🌐" host={marketingHost} address={marketingDomain} />
          <span className="chip">Website ONLY (~18 MB)</span>
        </p>
        <p>
          A public static landing site that contains <strong>zero POS app code</strong>. Its Login,
          Register and Demo buttons all link to {appHost}.
        </p>
        <ProbeLine host={marketingHost} probe={probes?.website} />
      </div>
      <p className="text-center text-muted text-sm">
        ↓ Login / Register / Demo links redirect to ↓
      </p>
      <div className="grid grid-cols-1 gap-2 rounded-xl border-2 border-(--primary-solid) bg-sunk p-3 text-sm">
        <p className="flex flex-wrap items-center gap-2">
          <DomainLink icon="🚀" host={appHost} address={appDomain} />
          <span className="chip">POS App ONLY (~16 MB)</span>
        </p>
        <p>
          Serves the POS, floor, kitchen display, the guest QR pages (<code>/t/:token</code>),
          franchise HQ, the marketplaces and the platform console, together with the relays:
        </p>
        <p className="flex flex-wrap gap-1" translate="no">
          {RELAYS.map((relay) => (
            <span key={relay} className="chip font-mono">
              {relay}
            </span>
          ))}
        </p>
        <ProbeLine host={appHost} probe={probes?.app} />
      </div>
      <p className="text-muted text-sm">
        <strong>WAN Webhooks:</strong> Payment & Zomato/Swiggy webhooks always hit{" "}
        <code>{appHost}/api/webhooks/…</code>
        {marketingDomain && (
          <>
            , never <code>{marketingHost}</code>
          </>
        )}
        .
      </p>
    </section>
  );
}

function DomainLink({ icon, host, address }: { icon: string; host: string; address: string }) {
  // An anchor with an empty `href` would lead back to the current page, so an unset address
  // becomes plain text.
  if (!address) return <span className="font-semibold">{icon} —</span>;
  return (
    <a
      className="font-semibold text-brand-text underline"
      href={address}
      target="_blank"
      rel="noreferrer"
      translate="no"
    >
      {icon} {host} ↗
    </a>
  );
}

function ProbeLine({ host, probe }: { host: string; probe?: DeployProbe }) {
  return <p className="font-mono text-muted text-xs">{probeText(host, probe)}</p>;
}

/**
 * Covers three states: no result yet, a result that carries a note in place of deploy data, and a
 * result with a commit.
 */
function probeText(host: string, probe?: DeployProbe) {
  // This check has to come first, because the `in` operator below throws on undefined.
  if (!probe) return `Probing ${host}…`;
  // The presence of the `note` key, not its content, picks this branch and narrows the type, so
  // `commit` and `deployed_at` can be read afterwards.
  if ("note" in probe) return probe.note;
  // Sixteen characters of an ISO timestamp reach to the minute. The cut removes seconds and any
  // zone mark, and the "UTC" is fixed text: nothing is converted here.
  return `Live commit: ${probe.commit} (${probe.deployed_at?.slice(0, 16)} UTC)`;
}
