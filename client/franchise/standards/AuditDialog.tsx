/*
 * Shows the dialog for recording an outlet audit, either a first one or a re-audit linked to a
 * parent audit. The parent decides the starting outlet, type, summary and scores; from then on the
 * inputs edit one form object. Publishing sends scores, notes and findings together in a single
 * record_franchise_audit call, and the overall score shown afterwards comes from its answer. The
 * auditor name is held outside the component, so it carries over to the next dialog.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { formatShortDate } from "../../core/short-date";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import { utcDay } from "../billing/fees";
import type { HqInputs } from "../console/inputs";
import { done } from "../console/use-write";
import { outletChoice } from "../outlets/terms";
import { AUDIT_TYPES, CAPA_CATEGORIES, CAPA_SEVERITIES, SCORE_AREAS } from "./audits";
import type { Audit, Writing } from "./HqAudits";

/**
 * A null parent means a first audit. The busy flag and the write function come from the caller,
 * not from a hook in here.
 */
type Props = HqInputs & Writing & { parent: Audit | null; onClose: () => void };
/**
 * A function and not a constant, so each added finding is its own object and its due date is
 * worked out at the moment of adding.
 */
const newFinding = () => ({
  category: "food_safety",
  severity: "major",
  title: "",
  action: "",
  due_date: utcDay(7),
});
/** Kept from one audit to the next: it is mostly the same person. */
let auditor = "HQ Quality Assurance Lead";

export function AuditDialog({ parent, onClose, outlets, isBusy, write }: Props) {
  // Without a parent this is 0 + 1 = 1; a re-audit of round 2 is round 3.
  const round = (parent?.audit_round ?? 0) + 1;
  // Filled once on mount. Re-audit scores start at the parent's score plus the lift of that area,
  // capped at 100: 97 with a lift of 5 gives 100, not 102. Scores are kept as strings, in the
  // order of SCORE_AREAS, so a field can be empty while typing. With no parent and no outlets the
  // outlet id is empty, which the check before saving refuses.
  const [form, setForm] = useState(() => ({
    outletId: parent?.franchisee_id ?? outlets[0]?.id ?? "",
    type: parent ? "re_audit" : "qscv_scheduled",
    auditor,
    next: "",
    summary: parent
      ? `Follow-up Re-Audit (Round #${round}) verifying corrective actions from ${formatShortDate(parent.audit_date)}.`
      : "",
    scores: SCORE_AREAS.map(({ key, first, lift }) =>
      String(parent ? Math.min(100, parent[key] + lift) : first),
    ),
    findings: [] as ReturnType<typeof newFinding>[],
  }));
  // Spreads the form of the current render, so two calls in one event would lose the first change;
  // put all changed fields into one call. setFinding goes through here and follows the same rule.
  const set = (part: Partial<typeof form>) => setForm({ ...form, ...part });
  const setFinding = (index: number, part: Partial<ReturnType<typeof newFinding>>) =>
    set({ findings: form.findings.map((one, at) => (at === index ? { ...one, ...part } : one)) });

  async function recordFranchiseAudit() {
    if (!form.outletId) return notify("Select an outlet to audit", "err");
    // Remembered before the write, so the name is kept for the next dialog even if saving fails.
    auditor = form.auditor;
    const isRecorded = await write(async () => {
      // Scores travel as a bare list without keys, so their meaning rests on the order of
      // SCORE_AREAS. An empty or non-numeric score is sent as 0. An unset re-audit date goes as
      // null because an empty string is no valid date, and the string casts only satisfy the type
      // checker.
      const { data } = await done(
        supabase.rpc("record_franchise_audit", {
          p_outlet_id: form.outletId,
          p_audit_type: form.type,
          p_auditor_name: form.auditor,
          p_scores: form.scores.map((score) => Number(score) || 0),
          p_findings: form.summary,
          p_next_reaudit_date: (form.next || null) as string,
          p_parent_audit_id: (parent?.id ?? null) as string,
          p_actions: form.findings,
        }),
      );
      // Counts findings with a real title: three rows, one of them titled with spaces, are
      // reported as 2. The count appears only in the message for a first audit.
      const count = form.findings.filter(({ title }) => title.trim()).length;
      return parent
        ? `Recorded Round #${round} Re-Audit (${data?.overall_score}%)!`
        : `Recorded QSC&V Audit (${data?.overall_score}%) with ${count} CAPA item(s)!`;
    }, "Failed to record audit");
    // Any other outcome leaves the dialog open with the entered audit still in place.
    if (isRecorded) onClose();
  }

  // The outlet is locked for a re-audit, which keeps it on the parent's outlet, while the audit
  // type can still be changed. Score inputs pair with their area by index, so the areas and
  // form.scores must keep the same order and length.
  return (
    <Modal
      open
      onClose={onClose}
      title={
        parent
          ? `🔁 Conduct Linked Re-Audit (Round #${round})`
          : "🛡️ Conduct Outlet QSC&V / Food Safety Audit"
      }
      wide
      sheet
      footer={
        <CancelOrConfirm onCancel={onClose} onConfirm={recordFranchiseAudit} disabled={isBusy}>
          {isBusy ? "Saving…" : "🛡️ Publish Audit Scorecard"}
        </CancelOrConfirm>
      }
    >
      <div className="grid gap-4">
        {parent && (
          <p className="chip tone-info justify-self-start">
            {`Linked to Round #${parent.audit_round} Audit from ${formatShortDate(parent.audit_date)} (Prior Score: ${parent.overall_score}%)`}
          </p>
        )}
        <div className="grid gap-3 sm:grid-cols-2">
          <SelectField
            label="Outlet *"
            disabled={parent !== null}
            value={form.outletId}
            onChange={(event) => set({ outletId: event.target.value })}
            options={outlets.map(outletChoice)}
          />
          <SelectField
            label="Audit Type"
            value={form.type}
            onChange={(event) => set({ type: event.target.value })}
            options={AUDIT_TYPES}
          />
          <Field
            label="Auditor Name"
            value={form.auditor}
            onChange={(event) => set({ auditor: event.target.value })}
          />
          <Field
            label="Next Re-Audit Date (Optional)"
            type="date"
            value={form.next}
            onChange={(event) => set({ next: event.target.value })}
          />
        </div>
        <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
          {SCORE_AREAS.map(({ key, short }, index) => (
            <NumberField
              key={key}
              label={short}
              min={0}
              max={100}
              value={form.scores[index] ?? ""}
              onChange={(score) =>
                set({ scores: form.scores.map((old, at) => (at === index ? score : old)) })
              }
            />
          ))}
        </div>
        <label className="label">
          Auditor Summary Notes
          <textarea
            className="input"
            rows={2}
            placeholder="Observations on kitchen SOPs, fryer oil TPM, packaging seals, speed of service…"
            value={form.summary}
            onChange={(event) => set({ summary: event.target.value })}
          />
        </label>
        <h3 className="font-bold">Actionable CAPA Findings (Tracked to Resolution)</h3>
        {form.findings.map((finding, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: lines are only ever added at the end
          <div key={index} className="card grid gap-3 p-3 sm:grid-cols-3">
            <SelectField
              label="Category"
              value={finding.category}
              onChange={(event) => setFinding(index, { category: event.target.value })}
              options={CAPA_CATEGORIES}
            />
            <SelectField
              label="Severity"
              value={finding.severity}
              onChange={(event) => setFinding(index, { severity: event.target.value })}
              options={CAPA_SEVERITIES}
            />
            <Field
              label="Due"
              type="date"
              value={finding.due_date}
              onChange={(event) => setFinding(index, { due_date: event.target.value })}
            />
            <Field
              className="sm:col-span-3"
              label="Finding"
              placeholder="Finding title (e.g. Walk-in chiller at 7.5°C above 4°C limit)"
              value={finding.title}
              onChange={(event) => setFinding(index, { title: event.target.value })}
            />
            <Field
              className="sm:col-span-3"
              label="Corrective Action"
              placeholder="Corrective action required from outlet…"
              value={finding.action}
              onChange={(event) => setFinding(index, { action: event.target.value })}
            />
          </div>
        ))}
        <button
          type="button"
          className="btn justify-self-start"
          onClick={() => set({ findings: [...form.findings, newFinding()] })}
        >
          <PlusSign /> Add CAPA Finding
        </button>
      </div>
    </Modal>
  );
}
