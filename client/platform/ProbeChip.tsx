import { type BackendEnvironment, storeAppEnv } from "../core/backend/environments";
import type { useDualBackendProbes } from "./queries";

export type BackendProbes = NonNullable<ReturnType<typeof useDualBackendProbes>["data"]>;

type Props = { probe?: BackendProbes["live"]; prefix?: string; failureTone?: string };

/** How an environment answers, in a word. */
export function ProbeChip({ probe, prefix = "", failureTone = "tone-danger" }: Props) {
  if (!probe) return <span className="chip tone-neutral">Probing…</span>;
  if (!probe.reachable) {
    return <span className={`chip ${failureTone}`}>✕ {probe.error || "Offline"}</span>;
  }
  return <span className="chip tone-success">{`● ${prefix}${probe.latencyMs} ms`}</span>;
}

/** Everything on the page belongs to one environment, so the page begins anew. */
export function switchEnvironment(env: BackendEnvironment) {
  storeAppEnv(env);
  window.location.reload();
}
