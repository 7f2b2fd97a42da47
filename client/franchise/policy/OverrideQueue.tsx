/*
 * Lists the override requests of one owner and, for those who lead the chain, lets pending ones be
 * approved or declined. One query loads requests of every status, and the pending and recent views
 * are both cut from that result in memory. Decisions go through the helper handed in by the panel,
 * which shows the outcome and invalidates the query, so a decided request changes its status here
 * without any local bookkeeping.
 */
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { withCount } from "../../core/counted";
import { findPolicyEntry, isPolicyState } from "../../core/session/hq-policy";
import { ErrorState } from "../../core/ui/ErrorState";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { formatVenueDayTime } from "../../core/venue-time";
import { useLeadsChain } from "../ForChainLeaders";
import { StateChip } from "./ChainPolicyPanel";
import { decideHqOverrideRequest, useOverrideRequests } from "./queries";

type Props = {
  mode: "hq" | "outlet";
  /** The head office that decides, or the outlet that asked. */
  ownerId: string;
  /**
   * Submission times are formatted in this zone, not in that of the reader's device.
   */
  timeZone: string;
  nameOf: (outletId: string) => string;
  /**
   * Expected to handle errors itself: decide has no catch of its own and clears its busy state
   * once this settles.
   */
  attempt: (act: () => Promise<void>, done: string, failure: string) => Promise<void>;
};

/**
 * Statuses without an entry, "pending" among them, are shown in the warning tone.
 */
const TONES: Partial<Record<Row<"hq_override_requests">["status"], string>> = {
  approved: "tone-success",
  rejected: "tone-danger",
};

export function OverrideQueue({ mode, ownerId, timeZone, nameOf, attempt }: Props) {
  const leadsChain = useLeadsChain();
  const requests = useOverrideRequests(mode, ownerId);
  const [filter, setFilter] = useState<"pending" | "all">("pending");
  // Notes are kept by request id, so text typed for one request can't end up on another and
  // survives switching the filter.
  const [notes, setNotes] = useState<Record<string, string>>({});
  const [busyId, setBusyId] = useState("");
  // Until the first load this is empty, so the chip reads "0 pending". The filter labels are given
  // undefined instead of a count during that time.
  const all = requests.data ?? [];
  const pending = all.filter(({ status }) => status === "pending");
  // The recent view is cut to 25 rows, counted from the newest because the query sorts that way.
  // With 40 requests of which 3 are pending, "Pending" lists those 3 and "Recent" the first 25,
  // though its label is given the full 40.
  const shown = filter === "pending" ? pending : all.slice(0, 25);

  // Sends the decision with the note typed for that request, if there is one. Only the buttons of
  // this request are disabled while it runs. The note field itself goes away once the refreshed
  // status is no longer pending.
  async function decide(id: string, isApproved: boolean) {
    setBusyId(id);
    await attempt(
      () => decideHqOverrideRequest(id, isApproved, notes[id]),
      isApproved ? "Override request approved and applied to outlet" : "Override request declined",
      "Could not decide request",
    );
    setBusyId("");
  }

  return (
    <section className="card grid gap-3 p-4" aria-label="HQ policy override queue">
      <div className="flex flex-wrap items-center gap-2">
        <h2 className="font-bold">
          {mode === "hq" ? "Override Approval Queue" : "My HQ Override Requests"}
        </h2>
        <span className={`chip ${pending.length ? "tone-warning" : "tone-success"}`}>
          {`${pending.length} pending`}
        </span>
        <SegmentedButtons
          label="Filter override requests"
          options={[
            { value: "pending", label: withCount("Pending", requests.data && pending.length) },
            { value: "all", label: withCount("Recent", requests.data && all.length) },
          ]}
          value={filter}
          onChange={setFilter}
        />
      </div>
      <p className="text-muted text-sm">
        {mode === "hq"
          ? "Approving a request automatically grants that per-outlet policy exception and logs it in change history."
          : "Track local exception requests sent from this outlet to Franchise HQ."}
      </p>
      {requests.isPending ? (
        <p className="text-muted">Loading override queue…</p>
      ) : !requests.data ? (
        <ErrorState error={requests.error} onRetry={requests.refetch} />
      ) : shown.length === 0 ? (
        <p className="text-muted">
          {filter === "pending"
            ? "No pending policy override requests right now."
            : "No override requests have been submitted yet."}
        </p>
      ) : (
        <ul className="kv-list">
          {shown.map((request) => {
            // The policy key and the requested state are plain stored values. A key missing from
            // the catalogue is shown as it is, and a state that isn't recognised gets no chip,
            // because StateChip looks up its label and tone by state.
            const { id, outlet_id, policy_key, requested_state, status, reason } = request;
            return (
              <li key={id} className="kv-list-row grid gap-2 px-4 py-3">
                <p className="flex flex-wrap items-center gap-2">
                  {mode === "hq" && <strong translate="no">{nameOf(outlet_id)}</strong>}
                  <span>{findPolicyEntry(policy_key)?.label ?? policy_key}</span>
                  {isPolicyState(requested_state) && (
                    <StateChip state={requested_state} prefix="Requested" />
                  )}
                  <span className={`chip ${TONES[status] ?? "tone-warning"}`}>{status}</span>
                </p>
                {reason && <p translate="no">{`Reason: “${reason}”`}</p>}
                <p className="text-muted text-sm">
                  {`Submitted ${formatVenueDayTime(request.created_at, timeZone)}`}
                  {request.decision_note && ` · HQ note: ${request.decision_note}`}
                </p>
                {mode === "hq" && leadsChain && status === "pending" && (
                  <div className="flex flex-wrap gap-2">
                    <input
                      className="input min-w-0 flex-1 basis-52"
                      aria-label={`Decision note for ${nameOf(outlet_id)}`}
                      placeholder="Optional note…"
                      value={notes[id] ?? ""}
                      onChange={(event) => setNotes({ ...notes, [id]: event.target.value })}
                    />
                    <button
                      type="button"
                      className="btn"
                      disabled={busyId === id}
                      onClick={() => decide(id, false)}
                    >
                      Decline
                    </button>
                    <button
                      type="button"
                      className="btn btn-success"
                      disabled={busyId === id}
                      onClick={() => decide(id, true)}
                    >
                      Approve
                    </button>
                  </div>
                )}
              </li>
            );
          })}
        </ul>
      )}
    </section>
  );
}
