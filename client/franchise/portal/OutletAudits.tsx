/*
 * Shows an outlet its audit findings, its audit history and its support tickets, and lets it
 * answer the findings. Findings not yet verified by the head office stand at the top as open
 * actions, each with a button that opens a single shared dialog. Submitting there marks the
 * finding as resolved by the outlet and triggers the refresh given by the parent, while the final
 * verification remains with the head office. The two history lists below share one layout helper
 * and one record of which rows are expanded.
 */
import { type ReactNode, useState } from "react";
import { changeRow } from "../../core/backend/write";
import { formatShortDate } from "../../core/short-date";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { Modal } from "../../core/ui/Modal";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { ACCENTS, ConsoleRecord, ConsoleRecords } from "../console/ConsoleRecord";
import type { OutletInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { auditGradeOf, capaStatusOf } from "../standards/audits";

/**
 * Derived from the inputs rather than declared apart, so it follows any change in what the console
 * loads.
 */
type Finding = OutletInputs["capaActions"][number];

/** What the head office found here, what was done about it, and what the outlet asked for. */
export function OutletAudits(inputs: OutletInputs) {
  const { audits, capaActions, tickets, onRefresh, viewMode } = inputs;
  const { isBusy, write } = useWrite(onRefresh);
  // One set of expanded rows serves both audits and tickets, each row being known by its own id.
  const rows = useRowExpansion();
  // These names must match the ids passed to the section helper below, which uses them to ask for
  // and toggle the open state.
  const groups = useCollapsibleGroups(["audits", "tickets"]);
  // Doubles as the dialog's open state: a finding means the dialog is shown for it, null means it
  // is closed.
  const [answered, setAnswered] = useState<Finding | null>(null);
  // Shared by all findings, as only one can be answered at a time. It is filled anew whenever the
  // dialog opens, so text left over from a cancelled answer to one finding doesn't show up under
  // the next.
  const [notes, setNotes] = useState("");
  // A finding the outlet has already resolved still counts as open. It leaves this list only on
  // reaching "hq_verified", and until then its answer can be updated.
  const open = capaActions.filter(({ status }) => status !== "hq_verified");

  // Stores the outlet's answer on the finding and closes the dialog if that worked. It serves
  // first answers and later updates alike: an update overwrites the earlier notes and sets the
  // resolution time again.
  async function replyToCorrectiveAction(finding: Finding | null) {
    // Notes made of spaces alone are refused here, before any write. The check for a finding also
    // narrows the type, so the code after it can use the id.
    if (!finding || !notes.trim()) return notify("Describe the corrective action completed", "err");
    const isSent = await write(async () => {
      // Taken once so that the resolution time and the update time are identical; two separate
      // calls could differ by some milliseconds.
      const now = new Date().toISOString();
      const change = {
        status: "outlet_resolved" as const,
        outlet_resolution_notes: notes.trim(),
        outlet_resolved_at: now,
        updated_at: now,
      };
      await done(changeRow("franchise_audit_actions", finding.id, change));
      return "Submitted CAPA resolution to Brand HQ for verification / re-audit!";
    }, "Failed to submit resolution");
    // After a failure the dialog stays open with the notes still in it, so the outlet can try
    // again without retyping.
    if (!isSent) return;
    setAnswered(null);
    setNotes("");
  }

  // Wraps either history list in a collapsible group. The count decides between the empty state
  // and the records, so it has to be the length of the same list the body was built from. The
  // audit rows passed in take the good accent from a score of 85 upwards and the waiting accent
  // below: 85 is good, 84 is not. The tone of the score chip is separate and follows the audit's
  // status.
  const section = (id: string, title: string, count: number, empty: ReactNode, body: ReactNode) => (
    <CollapsibleSection
      title={title}
      count={count}
      open={groups.isOpen(id)}
      onToggle={() => groups.toggle(id)}
      bodyClassName="px-3 pb-3"
    >
      {count === 0 ? empty : <ConsoleRecords viewMode={viewMode}>{body}</ConsoleRecords>}
    </CollapsibleSection>
  );

  return (
    <>
      {open.length > 0 && (
        <section className="card tone-warning grid gap-3 p-4">
          <h2 className="font-bold">
            {`⚠️ Action Required: Open Audit CAPA Findings (${open.length})`}
          </h2>
          {open.map((finding) => {
            // Supplies the label and tone for the chip. The button text further down goes by the
            // raw status instead, reading "Update Resolution" once the outlet has answered.
            const status = capaStatusOf(finding.status);
            return (
              <article key={finding.id} className="card grid gap-2 p-3">
                <p className="flex flex-wrap items-center gap-2">
                  <span className={`chip ${status.tone}`}>{status.label}</span>
                  {finding.due_date && (
                    <span className="text-muted text-sm">
                      {`Due ${formatShortDate(finding.due_date)}`}
                    </span>
                  )}
                </p>
                <strong translate="no">{finding.finding_title}</strong>
                <p>{`Required: ${finding.corrective_action_required}`}</p>
                {finding.hq_verification_notes && (
                  <p>
                    <strong>{`🏢 HQ Verification (${formatShortDate(finding.hq_verified_at ?? finding.updated_at)}):`}</strong>{" "}
                    <span translate="no">{finding.hq_verification_notes}</span>
                  </p>
                )}
                <button
                  type="button"
                  className="btn btn-primary justify-self-start"
                  onClick={() => {
                    // Starts from the answer given earlier, so an update edits the existing text
                    // rather than replacing it blindly; a finding without one starts empty. React
                    // applies both state changes in one render, so the dialog never appears with
                    // the notes of another finding.
                    setNotes(finding.outlet_resolution_notes ?? "");
                    setAnswered(finding);
                  }}
                >
                  {finding.status === "outlet_resolved"
                    ? "Update Resolution"
                    : "✓ Submit Resolution"}
                </button>
              </article>
            );
          })}
        </section>
      )}
      {section(
        "audits",
        "🛡️ My QSC&V Audit & Re-Audit History",
        audits.length,
        <EmptyState icon="🛡️" title="No audits yet" hint="HQ QSC&V scorecards will appear here." />,
        audits.map((audit) => (
          <ConsoleRecord
            key={audit.id}
            viewMode={viewMode}
            accent={audit.overall_score >= 85 ? ACCENTS.good : ACCENTS.waiting}
            toggleLabel={`Toggle audit findings for Round #${audit.audit_round}`}
            open={rows.isExpanded(audit.id)}
            onToggle={() => rows.toggleRow(audit.id)}
            summary={
              <span className="flex flex-wrap items-center gap-2">
                {`Round #${audit.audit_round} · ${formatShortDate(audit.audit_date)}`}
                <span className={`chip ${auditGradeOf(audit.status).tone}`}>
                  {`${audit.overall_score}%`}
                </span>
              </span>
            }
          >
            {audit.findings ? (
              <p translate="no">{audit.findings}</p>
            ) : (
              <p className="text-muted">No additional auditor notes.</p>
            )}
          </ConsoleRecord>
        )),
      )}
      {section(
        "tickets",
        "🎫 My HQ Support & Variance Requests",
        tickets.length,
        <EmptyState
          icon="🎫"
          title="No tickets submitted"
          hint="Need fryer repair, supply credit, or a local menu variance? Raise a ticket above."
        />,
        tickets.map((ticket) => (
          <ConsoleRecord
            key={ticket.id}
            viewMode={viewMode}
            accent={ACCENTS.normal}
            toggleLabel={`Toggle ticket details for ${ticket.ticket_number}`}
            open={rows.isExpanded(ticket.id)}
            onToggle={() => rows.toggleRow(ticket.id)}
            summary={
              <span className="flex flex-wrap items-center gap-2">
                <span className="badge" translate="no">
                  {ticket.ticket_number}
                </span>
                <strong translate="no">{ticket.subject}</strong>
                <span className="chip tone-neutral">
                  {ticket.status.replaceAll("_", " ").toUpperCase()}
                </span>
              </span>
            }
          >
            {ticket.description && <p translate="no">{ticket.description}</p>}
            {ticket.hq_response && (
              <p>
                <strong>HQ Response:</strong> <span translate="no">{ticket.hq_response}</span>
              </p>
            )}
          </ConsoleRecord>
        )),
      )}
      {answered && (
        <Modal
          open
          onClose={() => setAnswered(null)}
          title="✓ Submit Corrective Action (CAPA) to Brand HQ"
          footer={
            <CancelOrConfirm
              onCancel={() => setAnswered(null)}
              onConfirm={() => replyToCorrectiveAction(answered)}
              disabled={isBusy}
            >
              Submit for HQ Verification / Re-Audit
            </CancelOrConfirm>
          }
        >
          <div className="grid gap-3">
            <strong translate="no">{answered.finding_title}</strong>
            <p>{`Required by HQ: ${answered.corrective_action_required}`}</p>
            <label className="label">
              Corrective Action Completed at Store *
              <textarea
                className="input"
                rows={3}
                placeholder="Describe fix completed (e.g. Thermostat replaced, chiller calibrated to 2.8°C, crew retrained)…"
                value={notes}
                onChange={(event) => setNotes(event.target.value)}
              />
            </label>
          </div>
        </Modal>
      )}
    </>
  );
}
