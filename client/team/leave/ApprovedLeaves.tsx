/*
 * Shows approved absences as cards or as expandable rows. The parent runs the query and hands over
 * its result, so this component only chooses between error, loading, empty and filled. Both
 * layouts share Summary.
 */
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { daysText, LEAVE_TYPES } from "./leave";
import type { AwayLeave, useApprovedLeaves } from "./queries";

type Props = { away: ReturnType<typeof useApprovedLeaves>; isList: boolean };

/**
 * The hook for open rows stands before the early returns, so it runs on every render whatever
 * state the query is in.
 */
export function ApprovedLeaves({ away: { data, error, refetch }, isList }: Props) {
  const { isExpanded, toggleRow } = useRowExpansion();
  if (error) return <ErrorState error={error} onRetry={refetch} />;
  if (!data) return <LoadingRows />;
  if (data.length === 0) {
    return (
      <EmptyState
        icon="🙌"
        title="No upcoming approved leaves — all scheduled staff are available."
      />
    );
  }
  // Cards carry the summary alone; the reason and the written-out period appear only in the
  // expanded list rows.
  if (!isList) {
    return (
      <div className="grid gap-3 md:grid-cols-2 xl:grid-cols-3">
        {data.map((leave) => (
          <article key={leave.id} className="card">
            <Summary leave={leave} />
          </article>
        ))}
      </div>
    );
  }
  return (
    <div className="kv-list">
      {data.map((leave) => (
        <ExpandableListRow
          key={leave.id}
          open={isExpanded(leave.id)}
          onToggle={() => toggleRow(leave.id)}
          toggleLabel={`Toggle details for ${leave.full_name || "staff"} roster leave`}
          summary={<Summary leave={leave} />}
        >
          {leave.reason && <p>Reason: {leave.reason}</p>}
          <p>
            Approved absence for {daysText(leave.days)} ({leave.start_date} to {leave.end_date})
          </p>
        </ExpandableListRow>
      ))}
    </div>
  );
}

/**
 * Built from spans because it also serves as the summary of a list row. The leave type must have
 * an entry in LEAVE_TYPES, or the destructuring throws.
 */
function Summary({ leave }: { leave: AwayLeave }) {
  const { icon, label } = LEAVE_TYPES[leave.leave_type];
  return (
    <span className="flex flex-wrap items-center gap-x-3 gap-y-1">
      <span>{icon}</span>
      <strong translate="no">{leave.full_name || "Staff"}</strong>
      <span className="text-muted">{label}</span>
      <span>
        {leave.start_date} → {leave.end_date}
      </span>
      <span className="chip">{leave.days}d</span>
    </span>
  );
}
