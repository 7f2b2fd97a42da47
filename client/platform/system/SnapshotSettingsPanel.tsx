import { useState } from "react";
import { SelectField } from "../../core/forms/Field";
import { showToast } from "../../core/toast";
import { utcText } from "../diagnostics";
import { usePlatformDbDiagnostics } from "../queries";
import { SnapshotAlert } from "../SnapshotAlert";
import { runMaintenance, useRefreshDiagnostics } from "./queries";
import type { WizardMode } from "./SystemSettingsTab";
import { useDatabaseConfig, wholeNumber } from "./use-database-config";

type Checkpoint = {
  row_counts?: { restaurants?: number; orders?: number; payments?: number };
  unprotected_tables?: number;
};

function summaryOf({ row_counts = {}, unprotected_tables = 0 }: Checkpoint) {
  const { restaurants = 0, orders = 0, payments = 0 } = row_counts;
  return `${restaurants} tenant(s) · ${orders} order(s) · ${payments} payment(s) · ${unprotected_tables} unprotected tables`;
}

/** How often a copy is put aside by itself, and for how long. */
export function SnapshotSettingsPanel({
  onLaunchWizard,
}: {
  onLaunchWizard: (mode: WizardMode) => void;
}) {
  const { data: record } = usePlatformDbDiagnostics();
  const { form, set, save: saveConfig } = useDatabaseConfig(record?.db_config);
  const [isSaving, setIsSaving] = useState(false);
  const [isVerifying, setIsVerifying] = useState(false);
  const [summary, setSummary] = useState("");
  const refresh = useRefreshDiagnostics();
  const checkpoint = record?.last_checkpoint;

  async function save() {
    setIsSaving(true);
    const { backup_cadence } = form;
    const retention_days = wholeNumber(form.retention_days, 30, 7);
    const ok = await saveConfig(
      { backup_cadence, retention_days },
      "Snapshot cadence & retention policy saved",
    );
    setIsSaving(false);
    if (ok) refresh();
  }
  async function verify() {
    setIsVerifying(true);
    const { data, failure } = await runMaintenance("verify_checkpoint");
    if (failure) {
      showToast(`Snapshot verification failed: ${failure}`, "err");
    } else {
      setSummary(summaryOf((data ?? {}) as Checkpoint));
      showToast("✓ Live database checkpoint verified & logged");
      refresh();
    }
    setIsVerifying(false);
  }

  return (
    <section className="card grid max-w-4xl grid-cols-1 gap-4">
      <header>
        <h2 className="kv-section-title">💾 Automated Database Snapshots & Backups</h2>
        <p className="mt-1 text-muted text-sm">
          The server puts a copy of the whole database aside at these times. What was entered since
          the last copy isn't in it. To go back to any moment, keep the records on a PostgreSQL
          server of your own and archive its log (WAL) there.
          <span translate="no"> {record?.engine.db_size_pretty}</span>
        </p>
      </header>
      <SnapshotAlert />
      <div className="flex flex-wrap items-center gap-3 rounded-xl bg-sunk p-3">
        <div className="min-w-0 flex-1">
          <p className="text-muted text-sm">Latest Verified Checkpoint</p>
          <p className="font-semibold">
            {checkpoint?.created_at
              ? `${utcText(checkpoint.created_at)} UTC (${checkpoint.action})`
              : "No checkpoint logged yet"}
          </p>
          {summary && <p className="text-sm text-success">{summary}</p>}
        </div>
        {record && <span className="chip tone-success">Live DB Healthy</span>}
      </div>
      <div className="grid grid-cols-1 gap-4 sm:grid-cols-2">
        <SelectField
          label="Automatic Snapshot Cadence"
          value={form.backup_cadence}
          onChange={({ target }) => set({ backup_cadence: target.value })}
        >
          <option value="hourly">Every 6 Hours</option>
          <option value="daily">Daily at 03:00 UTC</option>
          <option value="weekly">Weekly</option>
        </SelectField>
        <SelectField
          label="Retention Window"
          value={form.retention_days}
          onChange={({ target }) => set({ retention_days: target.value })}
        >
          <option value="7">7 Days</option>
          <option value="30">30 Days (Compliant)</option>
          <option value="90">90 Days</option>
        </SelectField>
      </div>
      <div className="flex flex-wrap gap-2">
        <button
          type="button"
          className="btn btn-secondary"
          onClick={() => onLaunchWizard("backup")}
        >
          💾 Backup & Download File Wizard
        </button>
        <button
          type="button"
          className="btn btn-secondary"
          onClick={() => onLaunchWizard("transfer")}
        >
          🚀 Transfer DB to New Server Wizard
        </button>
        <button type="button" className="btn btn-primary" disabled={isSaving} onClick={save}>
          {isSaving ? "Saving Schedule…" : "Save Schedule Policy"}
        </button>
        <button type="button" className="btn btn-secondary" disabled={isVerifying} onClick={verify}>
          {isVerifying ? "Capturing Snapshot..." : "🛡️ Verify Checkpoint"}
        </button>
      </div>
    </section>
  );
}
