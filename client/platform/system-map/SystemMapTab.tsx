/*
 * Assembles the system map page from three independent queries: database diagnostics, probes of
 * both backends, and deploy probes of the two public domains. Their results go down to the cards
 * as props, so each card can render before its data is there. The diagnostics record feeds several
 * parts at once: the schema label, the backend card, the tenancy tiers and the table matrix. One
 * button refetches all three queries, and the build details come from constants in the bundle.
 */
import { useQuery } from "@tanstack/react-query";
import { BUILD_INFO } from "../build-info";
import { utcText } from "../diagnostics";
import { useDualBackendProbes, usePlatformDbDiagnostics } from "../queries";
import { BackendCard } from "./BackendCard";
import { DomainsCard } from "./DomainsCard";
import { probeDeployMeta } from "./deploy-probe";
import { SourceCard } from "./SourceCard";
import { TableMatrix } from "./TableMatrix";
import { TenancyTiers } from "./TenancyTiers";
import { DEPLOYMENT_TOPOLOGY, SERVICES } from "./topology";

/**
 * Results count as fresh for 30 seconds, so reopening the tab within that time uses the cached
 * pair without probing again. An explicit `refetch` ignores this limit.
 */
function useDeployProbes() {
  return useQuery({
    queryKey: ["platform_domain_deploy_probes"],
    staleTime: 30_000,
    queryFn: async () => {
      const { marketingDomain, appDomain } = DEPLOYMENT_TOPOLOGY;
      // Both probes run at once, so the wait is that of the slower one. The results follow the
      // order of the calls, so the destructured names must keep the same order. Should either call
      // reject, the whole query fails and neither result is delivered.
      const [website, app] = await Promise.all([
        probeDeployMeta(marketingDomain),
        probeDeployMeta(appDomain),
      ]);
      return { website, app };
    },
  });
}

/** Where the system runs, and how its data is divided. */
export function SystemMapTab({ onOpenDbSettings }: { onOpenDbSettings: () => void }) {
  const diagnostics = usePlatformDbDiagnostics();
  const backends = useDualBackendProbes();
  const domains = useDeployProbes();
  // Undefined until the first load succeeds. During a later refetch React Query keeps the previous
  // data, so the cards stay filled instead of falling back to placeholders.
  const record = diagnostics.data;
  // Drives the button's label and covers the diagnostics and backend queries. The button is also
  // disabled while the domain probes run, so during those alone it is inactive but keeps its
  // "Refresh" label.
  const isProbing = diagnostics.isFetching || backends.isFetching;
  // These values belong to the bundle now running in the browser, whereas the commits in
  // `DomainsCard` come from probing the domains, so the two can differ.
  const { version, commit, branch, builtAt } = BUILD_INFO;

  return (
    <div className="grid grid-cols-1 gap-4">
      <header className="flex flex-wrap items-start gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <h1 className="kv-section-title">
            🗺️ Platform Structure, Domains, {SERVICES.source} & Database Map
          </h1>
          <p className="mt-1 text-muted text-sm">
            Live end-to-end topology showing where the marketing site, POS app, {SERVICES.source} CI
            pipelines, and multi-tenant PostgreSQL servers live.
          </p>
        </div>
        <span className="flex flex-wrap gap-2">
          <button type="button" className="btn btn-sm btn-secondary" onClick={onOpenDbSettings}>
            🗄️ Database Settings & Maintenance
          </button>
          <button
            type="button"
            className="btn btn-sm btn-secondary"
            disabled={isProbing || domains.isFetching}
            onClick={() => {
              // The three calls start together and none waits for another. By default `refetch`
              // reports a failure through the query's state and doesn't reject, so the promises
              // can be left unawaited.
              diagnostics.refetch();
              backends.refetch();
              domains.refetch();
            }}
          >
            {isProbing ? "⟳ Probing…" : "⟳ Refresh Live Topology"}
          </button>
        </span>
      </header>

      <section className="card flex flex-wrap items-center gap-x-3 gap-y-1 text-sm">
        <span className="chip tone-success">RUNNING BUILD</span>
        <strong translate="no">Dizodad v{version}</strong>
        <code translate="no">
          commit {commit} ({branch})
        </code>
        <span className="text-muted">Built {utcText(builtAt, 16)} UTC</span>
        <span className="min-w-0 [overflow-wrap:anywhere] sm:ml-auto">
          {"Schema: "}
          <strong>
            {record
              ? `#${record.migrations.applied_count} (${record.migrations.latest?.name ?? "—"})`
              : "Loading…"}
          </strong>
        </span>
      </section>

      <h2 className="font-bold">
        1. Live Infrastructure Topology ({SERVICES.source} → {SERVICES.web} Domains → Supabase
        PostgreSQL)
      </h2>
      <div className="grid grid-cols-1 items-start gap-4 xl:grid-cols-3">
        <SourceCard />
        <DomainsCard probes={domains.data} />
        <BackendCard record={record} probes={backends.data} />
      </div>
      <TenancyTiers record={record} />
      <TableMatrix tables={record?.tables} isLoading={diagnostics.isLoading} />
    </div>
  );
}
