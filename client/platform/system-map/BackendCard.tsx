/*
 * Shows the live and demo databases side by side, marks the one this build is connected to and
 * offers a switch to the other. Two independent inputs feed it: `probes` fills the chip and
 * address of each box, while `record` supplies the engine figures, the version chip and the bucket
 * count. Either may still be missing, and the card then renders with placeholders. The vital signs
 * appear once `record` brings an `engine`, under the name of the connected environment.
 */
import { APP_ENV, type BackendEnvironment } from "../../core/backend/environments";
import type { PlatformDbDiagnostics } from "../diagnostics";
import { type BackendProbes, ProbeChip, switchEnvironment } from "../ProbeChip";
import { formatUptime } from "../system/times";
import { SERVICES } from "./topology";

type Props = { record?: PlatformDbDiagnostics; probes?: BackendProbes };

/**
 * Each `env` does three jobs: it is compared with `APP_ENV`, looks up the matching entry in
 * `probes`, and is the target handed to `switchEnvironment`.
 */
const BOXES: { env: BackendEnvironment; title: string }[] = [
  { env: "live", title: "🟢 Live Production DB" },
  { env: "demo", title: "🧪 Demo Sandbox DB" },
];

/** The two databases, and how the connected one does. */
export function BackendCard({ record, probes }: Props) {
  // The empty object lets the destructuring work before `record` has loaded. `engine` is then
  // undefined, so the chip reads "Supabase PG" and the vital signs are left out. The bucket count
  // falls back to 7 only when there is no record; a loaded record with no buckets shows 0.
  const { engine } = record ?? {};
  return (
    <section className="card grid grid-cols-1 gap-3">
      <h3 className="flex flex-wrap items-center gap-2 font-bold">
        ③ Backend & Databases ({SERVICES.backend}){" "}
        <span className="chip">{engine ? `PG ${engine.pg_version}` : "Supabase PG"}</span>
      </h3>
      {BOXES.map(({ env, title }) => {
        // The two `env` values differ, so at most one box is highlighted. The switch button is
        // rendered only in a box that isn't connected, so it can't be used to switch to the
        // current environment.
        const isConnected = env === APP_ENV;
        // Undefined until the probes arrive. The address line then shows a dash, as it does for an
        // empty `url`, and the chip receives the missing probe as it is.
        const probe = probes?.[env];
        return (
          <div
            key={env}
            className={`grid grid-cols-1 gap-1 rounded-xl p-3 text-sm ${isConnected ? "tone-success border-2 border-(--success-solid)" : "border-2 border-transparent bg-sunk"}`}
          >
            <p className="flex flex-wrap items-center gap-2 font-semibold">
              {title}
              <span className="ml-auto">
                <ProbeChip probe={probe} failureTone="tone-neutral" />
              </span>
            </p>
            <code className="truncate" translate="no">
              {probe?.url || "—"}
            </code>
            {isConnected ? (
              <p>Currently connected to Console</p>
            ) : (
              <p className="flex items-center gap-3">
                Standby environment
                <button
                  type="button"
                  className="btn btn-xs btn-secondary"
                  onClick={() => switchEnvironment(env)}
                >
                  Switch →
                </button>
              </p>
            )}
          </div>
        );
      })}
      {engine && (
        <div className="grid grid-cols-1 gap-2 text-sm">
          <p className="font-semibold">Active Server Live Vital Signs ({APP_ENV.toUpperCase()}):</p>
          <ul className="grid grid-cols-2 gap-2">
            <li className="rounded-xl bg-sunk p-2">Size: {engine.db_size_pretty}</li>
            <li className="rounded-xl bg-sunk p-2">Cache: {engine.cache_hit_ratio}%</li>
            <li className="rounded-xl bg-sunk p-2">
              Conns: {engine.total_connections}/{engine.max_connections}
            </li>
            <li className="rounded-xl bg-sunk p-2">
              Uptime: {formatUptime(engine.uptime_seconds)}
            </li>
          </ul>
        </div>
      )}
      <p className="text-muted text-sm">
        <strong>Services:</strong> PostgreSQL + PostgREST + GoTrue Auth + Realtime WebSockets +
        Storage ({record?.storage_buckets.length ?? 7} buckets).
      </p>
    </section>
  );
}
