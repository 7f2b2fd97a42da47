/*
 * Lists a restaurant's incident reports as cards and lets the reader settle the open ones. The
 * reports come from useIncidentReports; settling goes through useSettleIncident, which invalidates
 * that query, so a settled card moves behind the open ones once the new data arrives.
 */
import { useState } from "react";
import { useApp, useIsOneself } from "../../core/session/app-context";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { IncidentCard } from "./IncidentCard";
import { INCIDENT_REPORT_KINDS, type IncidentReport, nameOf } from "./incidents";
import { useIncidentReports, useSettleIncident } from "./queries";

/** What the team reported, open matters first. */
export function TeamIncidents({ restaurantId }: { restaurantId: string }) {
  const { data: reports, error, refetch } = useIncidentReports(restaurantId);
  const settle = useSettleIncident();
  const { can } = useApp();
  const isOneself = useIsOneself();
  // True for a report that its own author may not settle here. The author of a "safety" report
  // sees a note in place of the button, unless they hold the "settings" right; an "sos" report
  // keeps its button even for its author.
  const isMine = ({ user_id, report_type }: IncidentReport) =>
    isOneself(user_id) && report_type !== "sos" && !can("settings");
  // Holds the id of the report being settled, so only that card's button is disabled.
  const [settling, setSettling] = useState<string | null>(null);
  if (error) return <ErrorState error={error} onRetry={refetch} />;
  if (!reports) return <LoadingRows />;
  // Every status other than "resolved" counts as open.
  const isOpen = ({ status }: { status: string }) => status !== "resolved";
  const open = reports.filter(isOpen);
  // filter keeps the order of its input, so both groups stay newest first as the query delivered
  // them.
  const sorted = [...open, ...reports.filter((report) => !isOpen(report))];

  return (
    <section className="grid gap-3">
      <h2 className="kv-section-title">Incident Reports ({open.length} open)</h2>
      {reports.length === 0 && (
        <EmptyState
          icon="🦺"
          title="Nothing was reported"
          hint="What your team reports on its own page appears here."
        />
      )}
      <div className="grid gap-3 md:grid-cols-2 xl:grid-cols-3">
        {sorted.map((report) => (
          <IncidentCard key={report.id} report={report}>
            <p className="text-sm">
              {INCIDENT_REPORT_KINDS[report.report_type]} · urgency:{" "}
              {report.urgency.replaceAll("_", " ")} · {nameOf(report.staff)}
            </p>
            {isOpen(report) && isMine(report) ? (
              <p className="text-muted text-sm">Somebody else settles your own report</p>
            ) : isOpen(report) ? (
              <button
                type="button"
                className="btn btn-success btn-sm justify-self-start"
                disabled={settling === report.id}
                onClick={async () => {
                  setSettling(report.id);
                  await settle(report.id);
                  setSettling(null);
                }}
              >
                Mark as settled
              </button>
            ) : (
              report.resolver && (
                <p className="text-muted text-sm">Settled by {nameOf(report.resolver)}</p>
              )
            )}
          </IncidentCard>
        ))}
      </div>
    </section>
  );
}
