/*
 * Draws the console's database page from two independent queries. The diagnostics describe only
 * the database in use and travel down as `record`, while the probes report on both backends and
 * feed one environment card each. Cards and tiles that can do without a record show placeholder
 * text until it arrives; the record counts, buckets and migrations are left out until then. Backup
 * and transfer don't run here: the buttons only hand a mode to the caller, and the other
 * environment is reached through `switchEnvironment`.
 */
import { APP_ENV, type BackendEnvironment } from "../../core/backend/environments";
import { useConnectivityStore } from "../../core/backend/realtime-sync";
import { StatTile } from "../../core/ui/StatTile";
import { type PlatformDbDiagnostics, utcText } from "../diagnostics";
import { type BackendProbes, ProbeChip, switchEnvironment } from "../ProbeChip";
import { useDualBackendProbes, usePlatformDbDiagnostics } from "../queries";
import { DatabaseGovernance } from "./DatabaseGovernance";
import type { WizardMode } from "./SystemSettingsTab";
import { formatUptime } from "./times";

type Props = {
  /**
   * Left out by callers that have no architecture map to show; the button for it is then not drawn
   * at all.
   */
  onOpenArchitecture?: () => void;
  /**
   * Called with "backup" or "transfer", from the top bar and again from the wizard cards; opening
   * the wizard is up to the caller.
   */
  onLaunchWizard: (mode: WizardMode) => void;
};

/**
 * Wording and colours per environment, looked up by `APP_ENV` and by the `env` of a card. The
 * lookups have no fallback, so each environment the console can run in needs an entry with the
 * full set of fields.
 */
const ENVIRONMENTS = {
  live: {
    icon: "🟢",
    chip: "LIVE PRODUCTION",
    tone: "tone-success",
    title: "Live Production Database",
    about: "Real tenant restaurants, live payments, webhooks & production staff",
    switchTo: "Switch Console to Live →",
    counts: "Live Production DB",
  },
  demo: {
    icon: "🧪",
    chip: "DEMO SANDBOX",
    tone: "tone-loyalty",
    title: "Demo Sandbox Database",
    about: "Isolated demo restaurants & sample transactions (seeding allowed)",
    switchTo: "Switch Console to Demo →",
    counts: "Demo Sandbox DB",
  },
} as const;

/** The health of the database that the console is connected to, and what can be done for it. */
export function DatabaseStatusPanel({ onOpenArchitecture, onLaunchWizard }: Props) {
  const diagnostics = usePlatformDbDiagnostics();
  const probes = useDualBackendProbes();
  // Data and error are shown independently of each other. If a query result carries both, the
  // alert appears above the figures instead of replacing them.
  const { data: record, error } = diagnostics;
  // True while either query is under way, so the refresh button stays disabled until the slower of
  // the two has finished.
  const isProbing = diagnostics.isFetching || probes.isFetching;
  const active = ENVIRONMENTS[APP_ENV];

  return (
    <div className="grid grid-cols-1 gap-4">
      <section className="card flex flex-wrap items-center gap-x-3 gap-y-2">
        <span className="text-muted text-sm">Active Database Cluster:</span>
        <span className={`chip ${active.tone}`}>
          {active.icon} {active.chip}
        </span>
        <span className="min-w-0 text-sm">
          {"Multi-Tenancy: "}
          <strong>Shared Schema + PostgreSQL Row-Level Security (RLS)</strong>
        </span>
        <span className="flex flex-wrap gap-2 xl:ml-auto">
          <button
            type="button"
            className="btn btn-sm btn-secondary"
            onClick={() => onLaunchWizard("backup")}
          >
            💾 Backup & Download Wizard
          </button>
          <button
            type="button"
            className="btn btn-sm btn-secondary"
            onClick={() => onLaunchWizard("transfer")}
          >
            🚀 Transfer DB to New Server
          </button>
          {onOpenArchitecture && (
            <button type="button" className="btn btn-sm btn-secondary" onClick={onOpenArchitecture}>
              🗺️ View Visual Architecture Map
            </button>
          )}
          <button
            type="button"
            className="btn btn-sm btn-secondary"
            disabled={isProbing}
            onClick={() => {
              // Both queries are started together, without waiting for one before the other: the
              // first renews the tiles and lists, the second the environment cards. Progress shows
              // through `isProbing`, so the promises aren't needed here.
              diagnostics.refetch();
              probes.refetch();
            }}
          >
            {isProbing ? "⟳ Probing…" : "⟳ Refresh Live Status"}
          </button>
        </span>
      </section>

      <WizardCards record={record} onLaunchWizard={onLaunchWizard} />

      <div className="grid grid-cols-1 gap-4 md:grid-cols-2">
        <EnvironmentCard env="live" probe={probes.data?.live} />
        <EnvironmentCard env="demo" probe={probes.data?.demo} />
      </div>

      {error && (
        <p role="alert" className="tone-danger rounded-xl p-3">
          Failed to query live PostgreSQL diagnostics: {error.message}
        </p>
      )}

      <EngineTiles record={record} />
      {record && <RecordCounts record={record} />}
      <DatabaseGovernance record={record} />
      {record && (
        <div className="grid grid-cols-1 gap-4 lg:grid-cols-2">
          <Buckets buckets={record.storage_buckets} />
          <Migrations migrations={record.migrations} />
        </div>
      )}
    </div>
  );
}

/**
 * The record is optional because the wizard cards are drawn, and can be clicked, before the
 * diagnostics have arrived or when they fail.
 */
type Launch = Pick<Props, "onLaunchWizard"> & { record?: PlatformDbDiagnostics };

function WizardCards({ record, onLaunchWizard }: Launch) {
  // Before the record is there, the sentence stands without its numbers.
  const migrations = record ? `${record.migrations.applied_count} ` : "";
  // The trailing space belongs to the fragment, so the sentence closes up without it. With 64
  // tables it reads "all 64 multi-tenant tables", without a record "all multi-tenant tables". The
  // test is on the record and not on the number, so a count of 0 is still printed.
  const tables = record ? `${record.rls.total_public_tables} ` : "";
  return (
    <div className="grid grid-cols-1 gap-4 md:grid-cols-2">
      <section className="card flex flex-col gap-3">
        <h2 className="flex flex-wrap items-center gap-2 font-bold">
          💾 1. Database Backup & Download Wizard <span className="chip">.SQL / .JSON</span>
        </h2>
        <p className="text-muted text-sm">
          Export a complete, restorable backup of either the <strong>LIVE</strong> or{" "}
          <strong>DEMO</strong>
          {` database (all ${migrations}schema migrations, auth accounts with encrypted passwords & all ${tables}multi-tenant tables) with a live progress bar.`}
        </p>
        <button
          type="button"
          className="btn btn-primary mt-auto self-start"
          onClick={() => onLaunchWizard("backup")}
        >
          💾 Launch Backup & Download Wizard →
        </button>
      </section>
      <section className="card flex flex-col gap-3">
        <h2 className="flex flex-wrap items-center gap-2 font-bold">
          🚀 2. Transfer Live or Demo DB to New Server{" "}
          <span className="chip">Supabase / PostgreSQL</span>
        </h2>
        <p className="text-muted text-sm">
          Enter credentials for a new Supabase instance or direct PostgreSQL server, run a
          pre-flight connection check, and stream schema + auth + tenant data with a live progress
          bar & row-count verification.
        </p>
        <button
          type="button"
          className="btn btn-secondary mt-auto self-start"
          onClick={() => onLaunchWizard("transfer")}
        >
          🚀 Launch Server Transfer Wizard →
        </button>
      </section>
    </div>
  );
}

/**
 * One card per backend. The one whose `env` equals `APP_ENV` gets the coloured border, the session
 * chip and the realtime state; the other gets the button to switch over, so a card never offers a
 * switch to where the console already is.
 */
function EnvironmentCard({
  env,
  probe,
}: {
  env: BackendEnvironment;
  /**
   * Undefined until the probes have answered; the address and the HTTP status then show a dash.
   * The type is taken from the live entry but serves the demo card too, so both entries must keep
   * the same shape.
   */
  probe?: BackendProbes["live"];
}) {
  // This is the state of the console's own connection and says nothing about the other backend,
  // which is why only the active card prints it.
  const { realtime } = useConnectivityStore();
  const { icon, title, about, switchTo } = ENVIRONMENTS[env];
  const isActive = env === APP_ENV;
  // Worked out for both cards but applied only to the active one. The two class names are written
  // out in full because Tailwind finds classes by scanning the source text and would miss a name
  // put together at run time.
  const border = env === "live" ? "border-(--success-solid)" : "border-(--loyalty-solid)";
  return (
    <section
      className={`card grid grid-cols-1 content-start gap-2 ${isActive ? `border-2 ${border}` : ""}`}
    >
      <h2 className="flex flex-wrap items-center gap-2 font-bold">
        {icon} {title}
        {isActive && <span className="chip tone-info">ACTIVE SESSION</span>}
        <span className="ml-auto">
          <ProbeChip probe={probe} prefix="Online · " />
        </span>
      </h2>
      <p className="text-muted text-sm">{about}</p>
      <code className="truncate text-sm" translate="no">
        {probe?.url || "—"}
      </code>
      <p className="text-sm">
        {"REST Gateway: "}
        <strong>{probe?.httpStatus ? `HTTP ${probe.httpStatus}` : "—"}</strong>
        {isActive && (
          <>
            {" · Realtime: "}
            <strong>{realtime}</strong>
          </>
        )}
      </p>
      {!isActive && (
        <button
          type="button"
          className="btn btn-sm btn-secondary justify-self-start"
          onClick={() => switchEnvironment(env)}
        >
          {switchTo}
        </button>
      )}
    </section>
  );
}

/**
 * Four tiles that keep their place while loading: each value and hint has its own waiting text, so
 * the layout doesn't jump when the record comes in.
 */
function EngineTiles({ record }: { record?: PlatformDbDiagnostics }) {
  // With no record, all four parts are undefined together. That is why testing `engine` or `rls`
  // alone is enough to tell loading from loaded.
  const { engine, rls, storage_buckets, migrations } = record ?? {};
  // Warns by the edge colour of the last tile. With 3 unprotected tables the length is truthy and
  // the edge takes the warning colour; with 0, or while `rls` is still undefined, it takes the
  // info colour. The info edge during loading is therefore no result yet.
  const edge = rls?.unprotected_tables.length
    ? "border-l-4 border-l-(--warning-solid)"
    : "border-l-4 border-l-(--info-solid)";
  // The cache ratio is printed as it comes, with a percent sign behind it, so it has to arrive as
  // a percentage: 99.2 reads "99.2% Hit". The optional chaining on the buckets and migrations is
  // there for the type checker, which can't know that they come with the same record as `engine`
  // and `rls`.
  return (
    <div className="grid grid-cols-1 gap-4 sm:grid-cols-2 xl:grid-cols-4">
      <StatTile
        label="PostgreSQL Engine"
        value={engine ? `PostgreSQL ${engine.pg_version}` : "Loading…"}
        hint={
          engine
            ? `● Up ${formatUptime(engine.uptime_seconds)} · TZ ${engine.server_timezone}`
            : "Querying server…"
        }
      />
      <StatTile
        label="Database Footprint & Cache"
        value={engine ? `${engine.db_size_pretty} · ${engine.cache_hit_ratio}% Hit` : "Loading…"}
        hint={
          engine
            ? `${storage_buckets?.length} Storage buckets · DB "${engine.database_name}"`
            : "Measuring storage…"
        }
      />
      <StatTile
        label="Connection Pool & Commits"
        value={
          engine ? `${engine.total_connections} / ${engine.max_connections} Conns` : "Loading…"
        }
        hint={
          engine
            ? `${engine.active_connections} active · ${engine.idle_connections} idle · ${engine.xact_commit.toLocaleString()} txns`
            : "Reading pg_stat_activity…"
        }
      />
      <div className={`grid rounded-2xl ${edge}`}>
        <StatTile
          label="RLS Isolation & Schema Version"
          value={
            rls ? `${rls.rls_enabled_tables}/${rls.total_public_tables} Tables Locked` : "Loading…"
          }
          hint={
            rls
              ? `${rls.total_rls_policies} RLS policies · Migration #${migrations?.applied_count}`
              : "Auditing pg_policies…"
          }
        />
      </div>
    </div>
  );
}

/**
 * Keys are field names in `record.tenancy`, values are the labels on screen, and the order here is
 * the order of the tiles. A new key needs a number under the same name in the record, since the
 * count is formatted without a fallback. The eight entries fill exactly one row of the widest
 * grid, so another one would wrap.
 */
const COUNTED = {
  clients: "Clients",
  brands: "Brands / HQs",
  restaurants: "Restaurants",
  profiles: "User Profiles",
  memberships: "Staff Roles",
  menu_items: "Menu Items",
  orders: "Orders",
  payments: "Payments",
} as const;

/**
 * Drawn only once there is a record. `Object.entries` widens the keys to plain strings, hence the
 * cast back before the lookup. Each tile holds the label before the number, as a description list
 * requires, and the reversed column puts the number on top visually.
 */
function RecordCounts({ record }: { record: PlatformDbDiagnostics }) {
  return (
    <section className="card grid grid-cols-1 gap-3">
      <header className="flex flex-wrap items-baseline gap-x-4 gap-y-1">
        <h2 className="font-bold">
          📊 Live Multi-Tenant Record Counts ({ENVIRONMENTS[APP_ENV].counts})
        </h2>
        <span className="text-muted text-sm sm:ml-auto">
          Latest SQL Migration: <code>{record.migrations.latest?.name ?? "—"}</code>
        </span>
      </header>
      <dl className="grid grid-cols-2 gap-2 sm:grid-cols-4 xl:grid-cols-8">
        {Object.entries(COUNTED).map(([table, label]) => (
          <div key={table} className="flex flex-col-reverse rounded-xl bg-sunk p-3 text-center">
            <dt className="text-muted text-xs">{label}</dt>
            <dd className="font-extrabold text-xl">
              {record.tenancy[table as keyof typeof COUNTED].toLocaleString()}
            </dd>
          </div>
        ))}
      </dl>
    </section>
  );
}

/**
 * An empty list still draws the card, with 0 in its heading. `public` is renamed while
 * destructuring because it is a reserved word in strict mode and can't be a variable name there.
 */
function Buckets({ buckets }: { buckets: PlatformDbDiagnostics["storage_buckets"] }) {
  return (
    <section className="card grid grid-cols-1 content-start gap-3">
      <h2 className="font-bold">🪣 Supabase Storage Buckets ({buckets.length})</h2>
      <ul className="grid grid-cols-1 gap-2 sm:grid-cols-2">
        {buckets.map(({ id, name, public: isPublic, object_count }) => (
          <li key={id} className="flex items-center gap-2 rounded-xl bg-sunk p-3">
            <span className="min-w-0 flex-1">
              <span className="block truncate font-semibold" translate="no">
                {name}
              </span>
              <span className="text-muted text-sm">
                {isPublic ? "Public CDN read" : "Private signed URLs"}
              </span>
            </span>
            <span className="chip">{object_count} files</span>
          </li>
        ))}
      </ul>
    </section>
  );
}

/**
 * The heading counts all applied migrations while the list holds just the `recent` ones, so the
 * two numbers may differ. Rows are keyed by name, which must therefore be unique within the list.
 * The "UTC" is added here as fixed text, so the time in front of it must not be turned into local
 * time.
 */
function Migrations({ migrations }: { migrations: PlatformDbDiagnostics["migrations"] }) {
  return (
    <section className="card grid grid-cols-1 content-start gap-3">
      <h2 className="font-bold">
        📜 Latest Applied SQL Migrations ({migrations.applied_count} total)
      </h2>
      <ul className="scroll-y grid max-h-72 grid-cols-1 gap-1">
        {migrations.recent.map(({ name, applied_at }) => (
          <li key={name} className="flex items-baseline gap-3 text-sm">
            <code className="min-w-0 flex-1 truncate">{name}</code>
            <span className="text-muted">{utcText(applied_at, 16)} UTC</span>
          </li>
        ))}
      </ul>
    </section>
  );
}
