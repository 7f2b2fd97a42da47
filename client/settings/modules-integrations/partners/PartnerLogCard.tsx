import type { PartnerLog } from "./partner-log";

const COLUMNS = ["Time", "Direction", "Provider", "Event", "Ref ID", "HTTP", "Details"];

/** What partners told us last, and what we asked of them. */
export function PartnerLogCard({ log }: { log: PartnerLog }) {
  const rows = log.data ?? [];
  return (
    <section className="@container grid min-w-0 grid-cols-1 gap-3 border-line border-t pt-4 sm:rounded-2xl sm:border sm:p-4">
      <header className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-60">
          <h4 className="font-bold">📡 Live Webhook & Partner API Delivery Logs</h4>
          <p className="text-muted text-sm">
            Recent inbound webhooks (aggregator-webhook) and outbound kitchen status / menu
            catalogue pushes.
          </p>
        </div>
        <button
          type="button"
          className="btn btn-sm"
          disabled={log.isFetching}
          onClick={() => log.refetch()}
        >
          {log.isFetching ? "Refreshing…" : "↻ Refresh Logs"}
        </button>
      </header>
      {rows.length === 0 ? (
        <p className="rounded-xl bg-sunk p-4 text-sm">
          No aggregator webhook deliveries or outbound API pushes recorded yet for this restaurant.
        </p>
      ) : (
        // Where the table would be wider than its card, each row becomes a few lines.
        <div className="overflow-x-auto">
          <table className="w-full text-left text-sm @max-3xl:block [&_td]:p-2 @max-3xl:[&_td]:py-1 [&_th]:p-2">
            <thead className="text-muted @max-3xl:sr-only">
              <tr>
                {COLUMNS.map((title) => (
                  <th key={title}>{title}</th>
                ))}
              </tr>
            </thead>
            <tbody className="@max-3xl:block">
              {rows.map((row) => {
                const status = row.http_status ?? 0;
                const isFine = row.processed && status >= 200 && status < 300;
                return (
                  <tr
                    key={row.id}
                    className="border-line border-t @max-3xl:flex @max-3xl:flex-wrap @max-3xl:items-center @max-3xl:py-1"
                  >
                    <td className="whitespace-nowrap">
                      {new Date(row.created_at).toLocaleString()}
                    </td>
                    <td>
                      <span className="chip tone-neutral">
                        {row.direction === "inbound" ? "⬇ Inbound" : "⬆ Outbound"}
                      </span>
                    </td>
                    <td>{row.provider.toUpperCase()}</td>
                    <td>{row.event_type}</td>
                    <td className="max-w-40 truncate" title={row.external_id ?? ""}>
                      {row.external_id || "—"}
                    </td>
                    <td>
                      <span className={`chip ${isFine ? "tone-success" : "tone-danger"}`}>
                        {row.http_status ?? "—"}
                      </span>
                    </td>
                    <td className="min-w-0">
                      {row.error_message || (row.processed ? "Processed OK" : "Rejected")}
                    </td>
                  </tr>
                );
              })}
            </tbody>
          </table>
        </div>
      )}
    </section>
  );
}
