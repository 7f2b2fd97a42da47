/*
 * Lists the reports found by a query that the parent runs and passes in, with a button that hands
 * the wish to report back to the parent. The body shows one of four things: an error with retry,
 * loading rows, an empty notice or the cards.
 */
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { IncidentCard } from "./IncidentCard";
import type { useMyIncidents } from "./queries";

type Props = { incidents: ReturnType<typeof useMyIncidents>; onReport: () => void };

export function MyIncidents({ incidents: { data, error, refetch }, onReport }: Props) {
  // The heading shows a count only once data is there, and an empty list still counts as "(0)".
  // The error is tested first, since a failed first load has no data either and would otherwise
  // look like endless loading.
  return (
    <section className="grid gap-3">
      <header className="kv-page-header">
        <h2 className="kv-section-title">
          {data
            ? `My Reported Issues & SOS Alerts (${data.length})`
            : "My Reported Issues & SOS Alerts"}
        </h2>
        <button type="button" className="btn" onClick={onReport}>
          Report issue
        </button>
      </header>
      {error ? (
        <ErrorState error={error} onRetry={refetch} />
      ) : !data ? (
        <LoadingRows />
      ) : data.length === 0 ? (
        <EmptyState
          icon="🦺"
          title="You have not reported any workplace issues or safety hazards."
        />
      ) : (
        <div className="grid gap-3 md:grid-cols-2 xl:grid-cols-3">
          {data.map((report) => (
            <IncidentCard key={report.id} report={report} />
          ))}
        </div>
      )}
    </section>
  );
}
