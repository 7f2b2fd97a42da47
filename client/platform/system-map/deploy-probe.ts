/*
 * Asks an address for its .deploy-meta.json and turns each outcome, network failures included,
 * into a DeployProbe, so callers need no catch of their own.
 */
import { SERVICES } from "./topology";

/**
 * Telling the two shapes apart takes a look for note or commit, as reachable can be true in both.
 */
export type DeployProbe =
  | { reachable: boolean; note: string }
  | { reachable: true; commit: string; deployed_at: string; domain: string };

/** What an address has deployed, or why it doesn't say. */
export async function probeDeployMeta(address: string): Promise<DeployProbe> {
  if (!address) return { reachable: false, note: "No address is set for it" };
  const canceller = new AbortController();
  // It covers the way to the answer's head; a slow body has its time.
  const timer = setTimeout(() => canceller.abort(), 5000);
  try {
    // One trailing slash is dropped before the path is added. The time in the query makes the
    // address new, so a cached answer isn't reused.
    const url = `${address.replace(/\/$/, "")}/.deploy-meta.json?t=${Date.now()}`;
    const response = await fetch(url, { mode: "cors", signal: canceller.signal });
    clearTimeout(timer);
    if (!response.ok) {
      const note =
        response.status === 404
          ? `Connect ${SERVICES.web} Git (production branch) to publish .deploy-meta.json`
          : `HTTP ${response.status}`;
      // 404 or 403 gives true, 503 gives false.
      return { reachable: response.status < 500, note };
    }
    // A page served with status 200 lands here, before parsing could throw.
    if (!response.headers.get("content-type")?.includes("json")) {
      const note = `Domain live (awaiting first ${SERVICES.source} -> ${SERVICES.web} sync)`;
      return { reachable: true, note };
    }
    const { commit, deployed_at, domain } = await response.json();
    return { reachable: true, commit, deployed_at, domain };
  } catch {
    return { reachable: false, note: `Cross-origin / awaiting ${SERVICES.web} sync` };
  } finally {
    clearTimeout(timer);
  }
}
