/*
 * Asks the `platform_audit` function for up to 200 events and shows them as a table, with times in
 * the browser's zone. React Query holds the answer under its key, and the Refresh button asks
 * again. The main fields of an event get columns of their own, while its reason and payload go
 * through `detailsOf` into one text that can be unfolded.
 */
import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import { isPlainObject } from "../../core/plain-object";
import { SideScroll } from "../../core/ui/SideScroll";
import { browserTimeZone, formatVenueDateTime } from "../../core/venue-time";

/**
 * The cells of a row are written out by hand in this order, so a new heading here needs its cell
 * below. The length also sets how wide the line for an empty table spans.
 */
const COLUMNS = ["When", "Restaurant", "Who", "Action", "Details"];

/** Who changed what, and when, at every restaurant and on the platform itself. */
export function PlatformAuditTab() {
  const zone = browserTimeZone();
  const {
    data: events = [],
    isPending,
    isFetching,
    refetch,
  } = useQuery({
    queryKey: ["platform", "audit"],
    queryFn: async () => {
      // The text under the heading names the same 200, so the two have to change together.
      const { data } = await supabase.rpc("platform_audit", { p_limit: 200 });
      // The default `events = []` stands in only for `undefined`. A `null` would get past it and
      // break `events.map`, so it becomes an empty list here.
      return data ?? [];
    },
  });
  return (
    <div className="grid grid-cols-1 gap-3">
      <header className="flex flex-wrap items-center justify-between gap-3">
        <h2 className="kv-section-title">Audit trail</h2>
        <button
          type="button"
          className="btn btn-sm"
          disabled={isFetching}
          onClick={() => refetch()}
        >
          ⟳ Refresh
        </button>
      </header>
      <p className="text-muted text-sm">
        Latest 200 events across all clients. Times shown in your time zone ({zone}).
      </p>
      <SideScroll label="Audit trail" className="card p-0">
        <table className="w-full text-start text-sm">
          <thead className="bg-sunk">
            <tr>
              {COLUMNS.map((column) => (
                <th key={column} className="px-4 py-2 text-start">
                  {column}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {events.map(({ id, created_at, restaurant_name, user_name, action, ...event }) => {
              // `event` is what the destructuring left over, `reason` and `payload` among it. An
              // empty text is falsy, so such a row gets an empty cell and nothing to unfold.
              const details = detailsOf(event);
              return (
                <tr
                  key={id}
                  className={`border-line border-t ${action.startsWith("platform.") ? "tone-loyalty" : ""}`}
                >
                  <td className="whitespace-nowrap px-4 py-2">
                    {formatVenueDateTime(created_at, zone, "d MMM HH:mm")}
                  </td>
                  <td translate="no" className="px-4 py-2">
                    {restaurant_name ?? "—"}
                  </td>
                  <td className="px-4 py-2">
                    {user_name ? <span translate="no">{user_name}</span> : <span>system</span>}
                  </td>
                  <td translate="no" className="px-4 py-2 font-mono font-semibold">
                    {action}
                  </td>
                  <td translate="no" className="max-w-96 px-4 py-2">
                    {details && (
                      // One line, until somebody taps it to read what it was before.
                      <details className="group">
                        <summary
                          title={details}
                          className="cursor-pointer list-none truncate group-open:whitespace-normal group-open:wrap-anywhere"
                        >
                          {details}
                        </summary>
                      </details>
                    )}
                  </td>
                </tr>
              );
            })}
            {events.length === 0 && (
              <tr>
                <td colSpan={COLUMNS.length} className="px-4 py-8 text-center text-muted">
                  {isPending ? "Loading…" : "No events"}
                </td>
              </tr>
            )}
          </tbody>
        </table>
      </SideScroll>
    </div>
  );
}

/**
 * Joins the parts that exist: the reason "Refund" with the payload `{ a: 1 }` gives `Refund
 * {"a":1}`, while no reason and `{}` give an empty text. Standing below the component is fine for
 * this constant, as it is first called when the table renders, after the module has loaded.
 */
const detailsOf = ({ reason, payload }: { reason: string | null; payload: unknown }) =>
  [reason, isPlainObject(payload) && Object.keys(payload).length > 0 && JSON.stringify(payload)]
    .filter(Boolean)
    .join(" ");
