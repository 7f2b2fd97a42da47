/*
 * Lets a supervisor work through leave requests: pending ones with their decision buttons,
 * reviewed ones as a history below. The parent supplies the query result, already split into these
 * two groups. A button does not decide anything by itself; it stores the leave with the intended
 * decision in review, and ReviewLeaveDialog takes over from there until it calls onClose.
 */
import { useState } from "react";
import { avatarAddress } from "../../core/files/store";
import { staffRoleLabel } from "../../core/session/roles";
import { ErrorState } from "../../core/ui/ErrorState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { StaffDocumentLink } from "../documents/StaffDocumentLink";
import { LeaveStatusChip } from "./LeaveStatusChip";
import { daysText, dayWritten, LEAVE_TYPES } from "./leave";
import type { Decision, TeamLeave, useTeamLeaves } from "./queries";
import { ReviewLeaveDialog } from "./ReviewLeaveDialog";

/**
 * isAboutEverybody only adds a line of text and filters nothing here; which requests appear is
 * settled by the query result passed in. isList changes the layout of the pending requests, while
 * the history looks the same either way.
 */
type Props = {
  restaurantId: string;
  requests: ReturnType<typeof useTeamLeaves>;
  isAboutEverybody: boolean;
  isList: boolean;
};

export function LeaveApprovals({ restaurantId, requests, isAboutEverybody, isList }: Props) {
  const { data, error, refetch } = requests;
  const { isExpanded, toggleRow } = useRowExpansion();
  // Leave and decision are kept in one value, so the dialog cannot get one without the other. Null
  // means that no review is under way.
  const [review, setReview] = useState<{ leave: TeamLeave; decision: Decision } | null>(null);
  // Tested before the data, so a failed refetch replaces the lists even if earlier data is still
  // there.
  if (error) return <ErrorState error={error} onRetry={refetch} />;
  if (!data) return <LoadingRows />;
  const { pending, reviewed } = data;

  // A function and not a component: it builds the same two buttons for a list row and for a card,
  // and both set the review state above.
  const actions = (leave: TeamLeave) => (
    <>
      <button
        type="button"
        className="btn btn-sm"
        onClick={() => setReview({ leave, decision: "rejected" })}
      >
        Reject
      </button>
      <button
        type="button"
        className="btn btn-success btn-sm"
        onClick={() => setReview({ leave, decision: "approved" })}
      >
        Approve leave
      </button>
    </>
  );

  return (
    <div className="grid gap-4">
      <div>
        <h3 className="font-bold">Pending Leave Requests ({pending.length})</h3>
        {isAboutEverybody && (
          <p className="text-muted text-sm">Showing requests across all restaurant staff</p>
        )}
      </div>
      {pending.length === 0 ? (
        <p className="card text-muted">No pending leave requests waiting for review.</p>
      ) : isList ? (
        <div className="kv-list">
          {pending.map((leave) => (
            <ExpandableListRow
              key={leave.id}
              open={isExpanded(leave.id)}
              onToggle={() => toggleRow(leave.id)}
              toggleLabel={`Toggle details for ${leave.full_name || "staff"} leave`}
              summary={<Summary leave={leave} />}
              actions={actions(leave)}
            >
              <Details leave={leave} />
            </ExpandableListRow>
          ))}
        </div>
      ) : (
        <div className="grid gap-3 md:grid-cols-2 xl:grid-cols-3">
          {pending.map((leave) => (
            <article key={leave.id} className="card grid content-start gap-3">
              <Summary leave={leave} />
              <Details leave={leave} />
              <div className="flex justify-end gap-2">{actions(leave)}</div>
            </article>
          ))}
        </div>
      )}
      {reviewed.length > 0 && <History leaves={reviewed} />}
      <ReviewLeaveDialog
        restaurantId={restaurantId}
        review={review}
        onClose={() => setReview(null)}
      />
    </div>
  );
}

/**
 * An empty full name falls through to the username as well, since || skips empty strings.
 */
const nameOf = ({ full_name, username }: TeamLeave) => full_name || username || "Staff";

/**
 * Shared by list rows and cards. Without a picture address it draws the first letter of the full
 * name: "anna" gives "A", while a missing or empty name gives "?", even where nameOf beside it can
 * print a username.
 */
function Summary({ leave }: { leave: TeamLeave }) {
  const { icon, label } = LEAVE_TYPES[leave.leave_type];
  // Common to the picture and its substitute, so both take the same space and the row does not
  // shift between people with and without a picture.
  const face = "size-9 shrink-0 rounded-full";
  return (
    <span className="flex items-center gap-3">
      {avatarAddress(leave.avatar_url) ? (
        <img src={avatarAddress(leave.avatar_url)} alt="" className={`${face} object-cover`} />
      ) : (
        <span
          aria-hidden
          className={`${face} grid place-items-center bg-brand-soft font-bold text-brand-text`}
        >
          {leave.full_name?.[0]?.toUpperCase() ?? "?"}
        </span>
      )}
      <span className="flex min-w-0 flex-wrap items-center gap-x-3 gap-y-1">
        <strong>{nameOf(leave)}</strong>
        <span className="chip">
          {icon} {label}
        </span>
        <span className="chip">{daysText(leave.days)}</span>
        <span>
          {leave.start_date} → {leave.end_date}
        </span>
      </span>
    </span>
  );
}

/**
 * The part that a list row hides until it is opened and a card shows at once. Role falls back to
 * "Staff"; emergency contact and document are left out when they are empty.
 */
function Details({ leave }: { leave: TeamLeave }) {
  return (
    <div className="grid justify-items-start gap-1">
      <p>Reason: “{leave.reason}”</p>
      <p className="text-muted text-sm">
        Role: {leave.role ? staffRoleLabel(leave.role) : "Staff"} · Submitted{" "}
        {dayWritten(leave.created_at)}
        {leave.emergency_contact && ` · Emergency: ${leave.emergency_contact}`}
      </p>
      {leave.document_url && (
        <StaffDocumentLink name="View attached document" url={leave.document_url} />
      )}
    </div>
  );
}

/**
 * Rendered only when there is at least one reviewed leave, so it has no empty state of its own. It
 * keeps the order it is given. Without reviewed_at a dash stands in for the date, and the
 * reviewer's name and note appear only where they exist.
 */
function History({ leaves }: { leaves: readonly TeamLeave[] }) {
  return (
    <section className="grid gap-2">
      <h3 className="font-bold">Reviewed Requests History ({leaves.length})</h3>
      <ul className="kv-list">
        {leaves.map((leave) => {
          const { icon, label } = LEAVE_TYPES[leave.leave_type];
          return (
            <li
              key={leave.id}
              className="kv-list-row flex flex-wrap items-center gap-x-4 gap-y-1 px-4 py-3"
            >
              <div className="min-w-0 flex-[1_1_16rem]">
                <p className="flex flex-wrap items-center gap-x-3 gap-y-1">
                  <strong>{nameOf(leave)}</strong>
                  <span>
                    {icon} {label}
                  </span>
                  <LeaveStatusChip status={leave.status} />
                </p>
                <p className="text-muted text-sm">
                  Period: {leave.start_date} to {leave.end_date} ({leave.days} days)
                  {leave.reviewer_notes && ` · Note: “${leave.reviewer_notes}”`}
                </p>
              </div>
              <p className="text-muted text-sm sm:text-end">
                {leave.reviewed_at ? dayWritten(leave.reviewed_at) : "—"}
                {leave.reviewer_name && ` · ${leave.reviewer_name}`}
              </p>
            </li>
          );
        })}
      </ul>
    </section>
  );
}
