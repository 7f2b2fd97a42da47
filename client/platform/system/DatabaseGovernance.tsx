/*
 * Lets an administrator edit the stored database settings and start maintenance actions by hand.
 * The form comes from useDatabaseConfig, which holds the edited values and saves them; save turns
 * the typed numbers into a DatabaseConfig first. Maintenance runs one action at a time and shows
 * its answer. Both refresh the diagnostics after a success, which matters for pruning: its button
 * compares the typed retention with the stored one and opens again when the two agree.
 */
import { useState } from "react";
import { APP_ENV } from "../../core/backend/environments";
import { Field, SelectField } from "../../core/forms/Field";
import { showToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";
import { type DatabaseConfig, type PlatformDbDiagnostics, utcText } from "../diagnostics";
import { type MaintenanceAction, runMaintenance, useRefreshDiagnostics } from "./queries";
import { useDatabaseConfig, wholeNumber } from "./use-database-config";

/** What is kept for how long, and what can be done for the database now. */
export function DatabaseGovernance({ record }: { record?: PlatformDbDiagnostics }) {
  // The form starts from the stored settings, which are missing until the record arrives. set
  // takes just the changed fields, and save is renamed because the function below wraps it.
  const { form, set, save: saveConfig } = useDatabaseConfig(record?.db_config);
  // Covers the time of the request only; it disables the submit button, so a second click can't
  // send the settings twice.
  const [isSaving, setIsSaving] = useState(false);
  const refresh = useRefreshDiagnostics();

  // Called through submits when the form is sent. It converts, saves, frees the button and, after
  // a success, refreshes the record.
  async function save() {
    setIsSaving(true);
    // The form keeps its number fields as text, while DatabaseConfig takes numbers. The spread
    // comes first so that the four converted values replace their text; cadence and the two
    // checkboxes pass through as they are.
    const config: DatabaseConfig = {
      ...form,
      retention_days: wholeNumber(form.retention_days, 30, 7),
      webhook_log_retention_days: wholeNumber(form.webhook_log_retention_days, 90, 7),
      audit_retention_days: wholeNumber(form.audit_retention_days, 365, 30),
      slow_query_threshold_ms: wholeNumber(form.slow_query_threshold_ms, 1500, 250),
    };
    // The second argument is the message for a successful save. The answer tells whether it
    // worked.
    const ok = await saveConfig(config, "Database governance & retention settings saved");
    setIsSaving(false);
    // After a failed save the stored settings are unchanged, so there is nothing new to fetch.
    // After a success the fresh record brings storedDays into line with the form.
    if (ok) refresh();
  }
  // Made a string because it is compared with the form's text by ===, where 90 and "90" would
  // never match. With 90 stored, typing 60 closes the prune button; once 60 is saved and the
  // record refreshed, both sides are "60" and it opens again. Without a stored value 90 is
  // assumed.
  const storedDays = String(record?.db_config?.webhook_log_retention_days ?? 90);

  // The form and the maintenance card are siblings, so a maintenance button can't submit the
  // settings. The note on slow queries appears only when the record says the engine is embedded.
  return (
    <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-3">
      <form className="card grid grid-cols-1 gap-4 lg:col-span-2" onSubmit={submits(save)}>
        <header className="flex flex-wrap items-start gap-2">
          <div className="min-w-0 flex-1">
            <h2 className="font-bold">🛠️ Database Governance, Retention & Safety Settings</h2>
            <p className="mt-1 text-muted text-sm">
              Stored server-side in platform_settings.db_config for the active{" "}
              {APP_ENV.toUpperCase()} database.
            </p>
          </div>
          <span className="chip tone-info">Server-Persisted</span>
        </header>
        <div className="grid grid-cols-1 gap-4 sm:grid-cols-2">
          <SelectField
            label="Automatic Snapshot Cadence"
            value={form.backup_cadence}
            onChange={({ target }) => set({ backup_cadence: target.value })}
          >
            <option value="hourly">Every 6 Hours</option>
            <option value="daily">Daily at 03:00 UTC</option>
            <option value="weekly">Weekly (Sunday 03:00 UTC)</option>
          </SelectField>
          <SelectField
            label="Snapshot Retention Window (Days)"
            value={form.retention_days}
            onChange={({ target }) => set({ retention_days: target.value })}
          >
            <option value="7">7 Days</option>
            <option value="30">30 Days (Standard Compliance)</option>
            <option value="90">90 Days (Extended)</option>
          </SelectField>
          <Field
            label="Payment & Aggregator Webhook Log Retention (Days)"
            type="number"
            min={7}
            max={365}
            value={form.webhook_log_retention_days}
            onChange={({ target }) => set({ webhook_log_retention_days: target.value })}
          />
          <Field
            label="Audit Ledger Retention Policy (Days)"
            type="number"
            min={90}
            max={3650}
            value={form.audit_retention_days}
            onChange={({ target }) => set({ audit_retention_days: target.value })}
          />
          <Field
            label="Slow Query Diagnostic Threshold (ms)"
            type="number"
            min={250}
            max={30000}
            step={50}
            value={form.slow_query_threshold_ms}
            onChange={({ target }) => set({ slow_query_threshold_ms: target.value })}
          />
        </div>
        {record?.engine.is_embedded && (
          <p className="text-muted text-sm">
            The embedded database keeps no log of slow queries. The threshold counts once a
            PostgreSQL server holds the records.
          </p>
        )}
        <label className="flex items-start gap-3 text-sm">
          <input
            type="checkbox"
            className="checkbox checkbox-primary"
            checked={form.auto_prune_webhook_logs}
            onChange={({ target }) => set({ auto_prune_webhook_logs: target.checked })}
          />
          <span>
            Allow pruning of expired <code>payment_webhook_logs</code> beyond retention window
          </span>
        </label>
        <label className="flex items-start gap-3 text-sm">
          <input
            type="checkbox"
            className="checkbox checkbox-primary"
            checked={form.enforce_rls_shield}
            onChange={({ target }) => set({ enforce_rls_shield: target.checked })}
          />
          <span>
            Enforce 100% Row-Level Security (RLS) verification across all <code>public.*</code>{" "}
            tables during checkpoints
          </span>
        </label>
        <button type="submit" className="btn btn-primary justify-self-start" disabled={isSaving}>
          {isSaving ? "Saving…" : "Save Database Settings"}
        </button>
      </form>
      <Maintenance
        days={form.webhook_log_retention_days}
        // What is deleted follows the stored number, not the one that is being typed.
        mayPrune={form.auto_prune_webhook_logs && form.webhook_log_retention_days === storedDays}
        lastCheckpoint={record?.last_checkpoint}
      />
    </div>
  );
}

/**
 * Used in the toasts and the result line. The Record type demands an entry for each
 * MaintenanceAction, so a new action without a label fails the type check.
 */
const LABELS: Record<MaintenanceAction, string> = {
  verify_checkpoint: "RLS & Row Integrity Checkpoint",
  analyze_tables: "PostgreSQL ANALYZE Planner Refresh",
  prune_webhook_logs: "Prune Expired Webhook Logs",
};

type MaintenanceProps = {
  /**
   * The form's text, put into the prune button's label as typed; it isn't sent with the action.
   */
  days: string;
  /**
   * Applies to the prune button alone; the other two actions don't depend on the settings.
   */
  mayPrune: boolean;
  /**
   * Missing until the record is there or when it names no operation; the paragraph is then left
   * out.
   */
  lastCheckpoint?: PlatformDbDiagnostics["last_checkpoint"];
};

/**
 * Keeps the running action and the last result to itself; what it shows of the settings comes in
 * through its props.
 */
function Maintenance({ days, mayPrune, lastCheckpoint }: MaintenanceProps) {
  // One value does two jobs: not being null it disables all three buttons, and its name decides
  // which one shows the busy text. During analyze_tables, only that button reads "⟳ Analyzing…".
  const [running, setRunning] = useState<MaintenanceAction | null>(null);
  // Holds the answer of the last successful action; empty hides the black box.
  const [result, setResult] = useState("");
  const refresh = useRefreshDiagnostics();

  // Marks the action as running, waits for its answer, reports it and frees the buttons again.
  async function run(action: MaintenanceAction) {
    setRunning(action);
    // Cleared before the call, so the answer of an earlier action can't be taken for this one's,
    // above all if this one fails.
    setResult("");
    // A failure comes back as a value beside data, so it is tested rather than caught.
    const { data, failure } = await runMaintenance(action);
    if (failure) {
      showToast(`${LABELS[action]} failed: ${failure}`, "err");
    } else {
      // The answer's shape depends on the action, so it is shown as raw JSON behind the label.
      setResult(`${LABELS[action]}: ${JSON.stringify(data)}`);
      showToast(`✓ ${LABELS[action]} completed`);
      // Fetches the record again, as the last logged operation shown below comes from there. It
      // isn't awaited, so the buttons are freed without waiting for it.
      refresh();
    }
    // Reached after a reported failure as well, so the action can be tried again.
    setRunning(null);
  }
  // A plain function returning markup, not a component, so it can read running and run directly.
  // isOpen is an extra condition that defaults to true; the prune button alone passes one.
  const button = (action: MaintenanceAction, text: string, busy: string, isOpen = true) => (
    <button
      type="button"
      className="btn btn-secondary w-full"
      disabled={running !== null || !isOpen}
      onClick={() => run(action)}
    >
      {running === action ? busy : text}
    </button>
  );

  // The result stays until the next action starts, while the last logged operation follows the
  // record, so the two can name different actions for a moment.
  return (
    <section className="card grid grid-cols-1 gap-3">
      <header>
        <h2 className="font-bold">🩺 Live Database Maintenance</h2>
        <p className="mt-1 text-muted text-sm">
          Safe on-demand PostgreSQL maintenance actions logged to the immutable platform audit
          trail.
        </p>
      </header>
      {button("verify_checkpoint", "🛡️ Verify RLS Shield & Log Checkpoint", "⟳ Verifying…")}
      {button("analyze_tables", "⚡ Refresh Query Planner Stats (ANALYZE)", "⟳ Analyzing…")}
      {button("prune_webhook_logs", `🧹 Prune Webhook Logs (> ${days}d)`, "⟳ Pruning…", mayPrune)}
      {lastCheckpoint && (
        <p className="rounded-xl bg-sunk p-3 text-sm">
          <span className="block text-muted">Last Logged DB Operation:</span>
          <span translate="no">
            {lastCheckpoint.action} · {utcText(lastCheckpoint.created_at)} UTC
          </span>
        </p>
      )}
      {result && (
        <pre
          className="wrap-anywhere whitespace-pre-wrap rounded-xl bg-black p-3 text-white text-xs"
          translate="no"
        >
          {result}
        </pre>
      )}
    </section>
  );
}
