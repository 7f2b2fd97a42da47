/*
 * Lists store audits for the head office and lets it record a first audit, repeat an earlier one,
 * and rule on the corrective findings tied to each. Records are joined at render time from the
 * flat lists in the props: outlet, parent audit, later audit and findings are looked up by id. Two
 * dialogs hang off local state, one for conducting an audit and one for judging a finding, and a
 * ruling goes through the write function handed in by the parent. FindingCard is exported and
 * draws a finding with or without the button that starts a ruling.
 */
import { useState } from "react";
import { changeRow } from "../../core/backend/write";
import { formatShortDate } from "../../core/short-date";
import { EmptyState } from "../../core/ui/EmptyState";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { ACCENTS, ConsoleRecord, ConsoleRecords } from "../console/ConsoleRecord";
import type { HqInputs } from "../console/inputs";
import { done, type useWrite } from "../console/use-write";
import { AuditDialog } from "./AuditDialog";
import { auditGradeOf, auditTypeOf, capaSeverityOf, capaStatusOf, SCORE_AREAS } from "./audits";

/**
 * What useWrite returns, passed down as props so that the sibling views take write and isBusy from
 * their parent instead of calling the hook themselves.
 */
export type Writing = ReturnType<typeof useWrite>;
export type Audit = HqInputs["audits"][number];
/**
 * Audit and Finding are read off HqInputs, so a change to the console's data shape reaches this
 * view through the compiler.
 */
type Finding = HqInputs["capaActions"][number];

/**
 * Bounds are inclusive from below: 90 gets the good accent, 89 and 75 the normal one, 74 the bad
 * one. This colours the record only; the grade chip is derived from the audit's stored status, so
 * the two are decided separately.
 */
const accentOf = (score: number) =>
  score >= 90 ? ACCENTS.good : score >= 75 ? ACCENTS.normal : ACCENTS.bad;

export function HqAudits(props: HqInputs & Writing) {
  const { audits, capaActions, outlets, viewMode, isBusy, write } = props;
  const rows = useRowExpansion();
  /** The audit to follow up, or `null` for a first one. */
  const [opened, setOpened] = useState<Audit | null | undefined>();
  // The finding under decision, as it was when its button was pressed; null keeps the dialog
  // closed.
  const [checked, setChecked] = useState<Finding | null>(null);
  // One draft serves whichever finding is open, which is why onCheck fills it before the dialog
  // appears.
  const [remarks, setRemarks] = useState("");

  // Records the head office's ruling on one finding. Verifying stamps the time, while reopening
  // writes null there, so any earlier stamp is lost and FindingCard dates the remark by updated_at
  // instead.
  async function decideCorrectiveAction(finding: Finding, status: "hq_verified" | "reopened") {
    const isVerified = status === "hq_verified";
    const isDecided = await write(async () => {
      // Remarks are trimmed and blank ones stored as null, in which case FindingCard leaves out
      // its verification paragraph. Three spaces become null, for instance. Either ruling replaces
      // the previous remark.
      const change = {
        status,
        hq_verification_notes: remarks.trim() || null,
        hq_verified_at: isVerified ? new Date().toISOString() : null,
      };
      // The message below is reached only once this await has finished without throwing.
      await done(changeRow("franchise_audit_actions", finding.id, change));
      return isVerified
        ? "CAPA verified & closed by HQ!"
        : "CAPA reopened and sent back to outlet for correction.";
    }, "Could not update CAPA");
    // A falsy result leaves the dialog and the typed remarks in place, so the ruling can be tried
    // again.
    if (isDecided) setChecked(null);
  }

  return (
    <section className="card grid gap-3 p-4">
      <button
        type="button"
        className="btn btn-primary justify-self-start"
        onClick={() => setOpened(null)}
      >
        <PlusSign /> Conduct QSC&amp;V / HACCP Audit
      </button>
      {audits.length === 0 ? (
        <EmptyState
          icon="🛡️"
          title="No store audits recorded yet"
          hint="Conduct scheduled QSC&V, Mystery Shopper, or Food Safety HACCP inspections with CAPA resolution tracing and linked Round #2 Re-Audits."
        />
      ) : (
        <ConsoleRecords viewMode={viewMode}>
          {audits.map((audit) => {
            // A missing outlet doesn't drop the audit: the record falls back to the name Outlet
            // and the code OUT.
            const outlet = outlets.find(({ id }) => id === audit.franchisee_id);
            // Undefined for a first audit, or when the parent isn't in the list passed in; the
            // score change chip is then left out.
            const parent = audits.find(({ id }) => id === audit.parent_audit_id);
            // An audit that another one names as its parent offers no re-audit button, which
            // steers the rounds into a single chain. When round 1 has been followed by round 2,
            // the button sits on round 2 and is labelled for round 3.
            const isFollowedUp = audits.some(({ parent_audit_id }) => parent_audit_id === audit.id);
            // The same filtered array feeds the count chip, the heading and the cards, so their
            // numbers agree.
            const findings = capaActions.filter(({ audit_id }) => audit_id === audit.id);
            const grade = auditGradeOf(audit.status);
            return (
              <ConsoleRecord
                key={audit.id}
                viewMode={viewMode}
                accent={accentOf(audit.overall_score)}
                toggleLabel={`Toggle audit details for ${outlet?.name ?? "Outlet"}`}
                open={rows.isExpanded(audit.id)}
                onToggle={() => rows.toggleRow(audit.id)}
                actions={
                  !isFollowedUp && (
                    <button type="button" className="btn btn-sm" onClick={() => setOpened(audit)}>
                      {viewMode === "list"
                        ? `🔁 Re-Audit (R#${audit.audit_round + 1})`
                        : `🔁 Conduct Re-Audit (Round #${audit.audit_round + 1})`}
                    </button>
                  )
                }
                summary={
                  <>
                    <span className="flex flex-wrap items-center gap-2">
                      <span className="badge">
                        {viewMode === "list"
                          ? `R#${audit.audit_round}`
                          : `ROUND #${audit.audit_round} ${auditTypeOf(audit.audit_type).badge}`}
                      </span>
                      <strong translate="no">
                        {`${outlet?.name ?? "Outlet"} (${outlet?.franchise_code ?? "OUT"})`}
                      </strong>
                      <span className={`chip ${grade.tone}`}>
                        {`${grade.label} · ${audit.overall_score}%`}
                      </span>
                      {parent && <Change from={parent} to={audit} isLong={viewMode !== "list"} />}
                      {findings.length > 0 && (
                        <span className="chip tone-neutral">{`${findings.length} CAPA`}</span>
                      )}
                    </span>
                    <span className="block text-muted text-sm">
                      {`${formatShortDate(audit.audit_date)} · Auditor: ${audit.auditor_name}`}
                      {audit.next_reaudit_date &&
                        ` · Scheduled Re-Audit: ${formatShortDate(audit.next_reaudit_date)}`}
                    </span>
                  </>
                }
              >
                <dl className="grid grid-cols-2 gap-2 lg:grid-cols-4">
                  {SCORE_AREAS.map(({ key, label }) => (
                    <div key={key} className="rounded-lg bg-sunk p-2">
                      <dt className="text-muted text-sm">{label}</dt>
                      <dd className="font-bold">{`${audit[key]}%`}</dd>
                    </div>
                  ))}
                </dl>
                {audit.findings && (
                  <p>
                    <strong>Auditor Summary:</strong> <span translate="no">{audit.findings}</span>
                  </p>
                )}
                {findings.length > 0 && (
                  <h4 className="font-semibold">{`🔍 CAPA Resolution Tracing (${findings.length})`}</h4>
                )}
                {findings.map((finding) => (
                  <FindingCard
                    key={finding.id}
                    finding={finding}
                    onCheck={() => {
                      // Seeds the draft with the remark already stored, or with blank text.
                      // Without this, text typed for another finding would carry over and could be
                      // saved on this one.
                      setRemarks(finding.hq_verification_notes ?? "");
                      setChecked(finding);
                    }}
                  />
                ))}
              </ConsoleRecord>
            );
          })}
        </ConsoleRecords>
      )}
      {opened !== undefined && (
        <AuditDialog {...props} parent={opened} onClose={() => setOpened(undefined)} />
      )}
      {checked && (
        <Modal
          open
          onClose={() => setChecked(null)}
          title="🔍 HQ CAPA Verification & Closure"
          footer={
            <>
              <button
                type="button"
                className="btn"
                disabled={isBusy}
                onClick={() => decideCorrectiveAction(checked, "reopened")}
              >
                ↺ Reject &amp; Reopen CAPA
              </button>
              <button
                type="button"
                className="btn btn-success"
                disabled={isBusy}
                onClick={() => decideCorrectiveAction(checked, "hq_verified")}
              >
                ✓ Verify &amp; Close CAPA
              </button>
            </>
          }
        >
          <div className="grid gap-3">
            <h3 className="font-bold" translate="no">
              {checked.finding_title}
            </h3>
            <p>{`Required: ${checked.corrective_action_required}`}</p>
            <div className="rounded-lg bg-sunk p-3">
              <strong className="block">Outlet Submitted Resolution:</strong>
              {checked.outlet_resolution_notes ? (
                <span translate="no">{checked.outlet_resolution_notes}</span>
              ) : (
                "Outlet has not submitted resolution notes yet."
              )}
            </div>
            <label className="label">
              HQ Verification / Reopen Remarks
              <textarea
                className="input"
                rows={3}
                placeholder="Verified temperature logs / photo evidence…"
                value={remarks}
                onChange={(event) => setRemarks(event.target.value)}
              />
            </label>
          </div>
        </Modal>
      )}
    </section>
  );
}

/**
 * Chip that compares a re-audit with the audit it follows. The long form also names the earlier
 * round and its score; the list view has room for the points only.
 */
function Change({ from, to, isLong }: { from: Audit; to: Audit; isLong: boolean }) {
  // Newer minus older, so a positive number means the outlet improved: 82 followed by 88 gives 6.
  const points = to.overall_score - from.overall_score;
  // The plus sign is written out because numbers print only their minus: 6 reads "▲ +6 pts" and -8
  // reads "▼ -8 pts". An unchanged score counts as a rise, with "▲ +0 pts" in the success tone.
  const text = `${points >= 0 ? "▲ +" : "▼ "}${points} pts`;
  return (
    <span className={`chip ${points >= 0 ? "tone-success" : "tone-danger"}`}>
      {isLong ? `${text} vs Round #${from.audit_round} (${from.overall_score}%)` : text}
    </span>
  );
}

/** What was found, what the outlet did about it, and what the head office said to that. */
export function FindingCard({ finding, onCheck }: { finding: Finding; onCheck?: () => void }) {
  // Without onCheck the card is read-only. With it, the button still goes away once the status is
  // hq_verified, so a closed finding can't be reopened from here. The outlet_resolved status only
  // changes the button's wording; a finding the outlet hasn't answered calls the same handler.
  const status = capaStatusOf(finding.status);
  return (
    <div className="grid gap-1 rounded-lg border border-line p-3 text-sm">
      <p className="flex flex-wrap items-center gap-2">
        <span className={`chip ${capaSeverityOf(finding.severity).tone}`}>
          {finding.severity.toUpperCase()}
        </span>
        <span className={`chip ${status.tone}`}>{status.label}</span>
        {finding.due_date && (
          <span className="text-muted">{`Due ${formatShortDate(finding.due_date)}`}</span>
        )}
      </p>
      <strong translate="no">{finding.finding_title}</strong>
      <p>{`Required Action: ${finding.corrective_action_required}`}</p>
      {finding.outlet_resolution_notes && (
        <p>
          <strong>{`🏪 Outlet Resolution (${formatShortDate(finding.outlet_resolved_at)}):`}</strong>{" "}
          <span translate="no">{finding.outlet_resolution_notes}</span>
        </p>
      )}
      {finding.hq_verification_notes && (
        <p>
          <strong>{`🏢 HQ Verification (${formatShortDate(finding.hq_verified_at ?? finding.updated_at)}):`}</strong>{" "}
          <span translate="no">{finding.hq_verification_notes}</span>
        </p>
      )}
      {onCheck && finding.status !== "hq_verified" && (
        <button type="button" className="btn btn-sm justify-self-start" onClick={onCheck}>
          {finding.status === "outlet_resolved" ? "✓ Review & Verify" : "Manage CAPA"}
        </button>
      )}
    </div>
  );
}
