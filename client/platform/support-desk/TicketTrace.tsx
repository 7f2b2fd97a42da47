/**
 * Renders a collapsible panel with the page context stored on a support ticket. The trace arrives
 * as an untyped record, so plain values pass through `textOr` for a printable fallback, and the
 * two lists are used only if they really are arrays. A list that is missing or empty leaves out
 * its whole block, heading included. The page line prefers `pageUrl` and falls back to the route
 * in the trace.
 */
type Step = { at?: string; kind?: string; summary?: string };

/**
 * Tests truthiness, so 0, false and "" also give the fallback. That is why the online flag below
 * uses `??` instead: a stored false must print as "false", and only a missing value counts as
 * true.
 */
const textOr = (value: unknown, fallback: string) => (value ? String(value) : fallback);

/** What the reporter's page knew of itself when the ticket was written. */
export function TicketTrace(props: { pageUrl: string | null; trace: Record<string, unknown> }) {
  const { pageUrl, trace } = props;
  // One known fact is enough to show the panel: with a page address and an empty trace it still
  // renders, filled with fallbacks.
  if (!pageUrl && Object.keys(trace).length === 0) return null;
  // The cast checks nothing inside the array. Entries have to be objects because the list
  // destructures them, while each field may be absent. The time shown is characters 11 to 18 of
  // `at`, the hh:mm:ss part of an ISO timestamp.
  const steps = Array.isArray(trace.breadcrumbs) ? (trace.breadcrumbs as Step[]) : [];
  const errors = Array.isArray(trace.recent_errors) ? trace.recent_errors : [];
  return (
    <details className="rounded border border-line bg-sunk p-2 text-sm">
      <summary>
        System &amp; Route Trace (<span translate="no">{pageUrl || textOr(trace.route, "/")}</span>)
      </summary>
      <div className="mt-2 grid gap-1 font-mono text-xs wrap-anywhere" translate="no">
        <p>
          Page: {pageUrl || textOr(trace.route, "—")} · Workspace: {textOr(trace.workspace, "all")}{" "}
          · Viewport: {textOr(trace.viewport, "—")}
        </p>
        <p>
          Mode: {textOr(trace.app_mode, "live")} [{textOr(trace.app_env, "live")}] · Online:{" "}
          {String(trace.online ?? true)} · Timezone: {textOr(trace.timezone, "—")}
        </p>
        {steps.length > 0 && (
          <>
            <p className="font-bold">Breadcrumbs:</p>
            {steps.map(({ at, kind, summary }, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the list of a stored ticket never changes.
              <p key={index}>
                [{at?.slice(11, 19)}] ({kind}) {summary}
              </p>
            ))}
          </>
        )}
        {errors.length > 0 && (
          <div className="tone-danger grid gap-1 rounded p-2">
            <p className="font-bold">Captured Errors:</p>
            {errors.map((line, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the list of a stored ticket never changes.
              <p key={index}>{String(line)}</p>
            ))}
          </div>
        )}
      </div>
    </details>
  );
}
