/*
 * Shows one person's own leave requests, with ways to ask for a new one and to cancel one that is
 * still pending. useMyLeaves supplies the list, useLeaveWrites the cancelling, and
 * LeaveRequestDialog does the asking. The list and card layouts render the same Summary and
 * Details, so they differ only in whether the details are folded away.
 */
import { useState } from "react";
import type { Restaurant } from "../../core/session/app-context";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { useConfirm } from "../../core/ui/use-confirm";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { LeaveRequestDialog } from "./LeaveRequestDialog";
import { LeaveStatusChip } from "./LeaveStatusChip";
import { daysText, dayWritten, LEAVE_TYPES } from "./leave";
import { type OwnLeave, useLeaveWrites, useMyLeaves } from "./queries";

type Props = { restaurant: Restaurant; userId: string };

/** What somebody asked for, and what became of it. */
export function MyLeaves({ restaurant, userId }: Props) {
  // The name leaves stays undefined until data arrives, which is different from an empty list: the
  // first shows loading rows, the second the invitation to ask. An error takes precedence over
  // both.
  const { data: leaves, error, refetch } = useMyLeaves(restaurant.id, userId);
  const { cancel } = useLeaveWrites(restaurant.id);
  const { confirm, dialog } = useConfirm();
  const { isExpanded, toggleRow } = useRowExpansion();
  // The same key goes to ViewModeToggle as preferenceKey below; the two have to stay equal so that
  // they mean the same preference.
  const [view, setView] = useViewMode("team-leaves");
  // Only opens and closes the dialog. The dialog component stays mounted meanwhile, so a request
  // that was begun and then closed keeps its entries.
  const [isAsking, setIsAsking] = useState(false);

  // Waits for the answer first, and a refusal leaves the request as it is. Both layouts offer this
  // only while the status is "pending", so a decided leave has no cancel button.
  async function takeBack({ id }: OwnLeave) {
    if (await confirm("Cancel this leave request?", "Cancel request")) await cancel(id);
  }
  // Made once and used in two places, of which one shows at a time. With an empty list the button
  // moves from the header into the empty state; while loading, the length is undefined and not 0,
  // so the header keeps it.
  const askButton = (
    <button type="button" className="btn btn-primary" onClick={() => setIsAsking(true)}>
      Request time off
    </button>
  );

  return (
    <section className="grid gap-4">
      <header className="kv-page-header">
        <div className="min-w-0">
          <h2 className="kv-section-title">My Leave & Time-Off Requests</h2>
          <p className="text-muted text-sm max-sm:hidden">
            Submit personal time-off requests and track approval status from your supervisor.
          </p>
        </div>
        <div className="flex flex-wrap items-center gap-2">
          <ViewModeToggle
            value={view}
            onChange={setView}
            preferenceKey="team-leaves"
            label="Leaves"
          />
          {leaves?.length !== 0 && askButton}
        </div>
      </header>
      {error ? (
        <ErrorState error={error} onRetry={refetch} />
      ) : !leaves ? (
        <LoadingRows />
      ) : leaves.length === 0 ? (
        <EmptyState
          icon="🌴"
          title="You have not submitted any time-off requests yet."
          action={askButton}
        />
      ) : view === "list" ? (
        <div className="kv-list">
          {leaves.map((leave) => (
            <ExpandableListRow
              key={leave.id}
              open={isExpanded(leave.id)}
              onToggle={() => toggleRow(leave.id)}
              toggleLabel={`Toggle details for ${LEAVE_TYPES[leave.leave_type].label}`}
              summary={<Summary leave={leave} />}
              actions={
                leave.status === "pending" && (
                  <button type="button" className="btn btn-sm" onClick={() => takeBack(leave)}>
                    Cancel
                  </button>
                )
              }
            >
              <Details leave={leave} />
            </ExpandableListRow>
          ))}
        </div>
      ) : (
        <div className="grid gap-3 md:grid-cols-2 xl:grid-cols-3">
          {leaves.map((leave) => (
            <article key={leave.id} className="card grid content-start gap-3">
              <Summary leave={leave} />
              <Details leave={leave} />
              {leave.status === "pending" && (
                <button type="button" className="btn btn-sm" onClick={() => takeBack(leave)}>
                  Cancel request
                </button>
              )}
            </article>
          ))}
        </div>
      )}
      <LeaveRequestDialog
        open={isAsking}
        onClose={() => setIsAsking(false)}
        restaurant={restaurant}
        userId={userId}
      />
      {dialog}
    </section>
  );
}

/**
 * Unlike the team's summaries it names no person, since every row belongs to the reader; the
 * status chip takes that place.
 */
function Summary({ leave }: { leave: OwnLeave }) {
  const { icon, label } = LEAVE_TYPES[leave.leave_type];
  return (
    <span className="flex flex-wrap items-center gap-x-3 gap-y-1">
      <strong>
        {icon} {label}
      </strong>
      <span className="chip">{daysText(leave.days)}</span>
      <span>
        {leave.start_date} → {leave.end_date}
      </span>
      <LeaveStatusChip status={leave.status} />
    </span>
  );
}

/**
 * The reviewer's name sits inside the note's box, so a decision made without a note shows only its
 * status chip and no name.
 */
function Details({ leave }: { leave: OwnLeave }) {
  return (
    <div className="grid gap-1">
      <p>Reason: {leave.reason}</p>
      <p className="text-muted text-sm">Submitted: {dayWritten(leave.created_at)}</p>
      {leave.reviewer_notes && (
        <p className="tone-neutral rounded-xl p-3">
          Supervisor response: “{leave.reviewer_notes}”
          {leave.reviewer?.full_name && (
            <span className="block text-sm">Reviewed by {leave.reviewer.full_name}</span>
          )}
        </p>
      )}
    </div>
  );
}
