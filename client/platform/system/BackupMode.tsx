/*
 * Draws the backup half of the wizard: the choice of format, what goes into the file, the progress
 * and the finished download. It holds no state of its own. Format, ticked parts and result live in
 * backup, the run's progress in operation, and the access to the database in source; clicks go
 * back through backup's methods. The diagnostics record only adds figures to two labels.
 */
import type { BackupFormat } from "../../../database/backup";
import { usePlatformDbDiagnostics } from "../queries";
import { OperationProgress } from "./BackupProgressPanel";
import type { Backup } from "./use-backup";
import type { Operation } from "./use-operation";
import type { Source } from "./use-source";

/**
 * The wizard builds these three and gives the same source and operation to useBackup, so what is
 * shown here belongs to the run that backup starts.
 */
type Props = { backup: Backup; source: Source; operation: Operation; onClose: () => void };

/**
 * The id is what goes to backup.setFormat and is compared with the current format to mark the
 * pressed card.
 */
const FORMATS: { id: BackupFormat; title: string; text: React.ReactNode }[] = [
  {
    id: "sql",
    title: "📜 Full PostgreSQL Script (.sql)",
    text: (
      <>
        Self-contained executable SQL file (DDL + Auth + Data + Sequences) ready for{" "}
        <code>psql</code> or SQL Editor.
      </>
    ),
  },
  {
    id: "json",
    title: "📦 Structured JSON Archive (.json)",
    text: "Portable JSON snapshot containing manifest metadata, migrations, auth records & all table rows.",
  },
];

/** What the file shall hold, and how far it is. */
export function BackupMode({ backup, source, operation, onClose }: Props) {
  // May be undefined while the query is under way; the labels below then do without figures.
  const { data: record } = usePlatformDbDiagnostics();
  const { format, components, ready } = backup;
  // Locks format, parts, Close and the start button together, so the choices can't change under a
  // running export.
  const isBusy = operation.running;
  // With a record showing 42 applied migrations this reads "All 42 SQL Migrations", without one
  // just "All".
  const migrations = record ? `All ${record.migrations.applied_count} SQL Migrations` : "All";
  const tables = record ? `${record.rls.total_public_tables} tables` : "all";
  // The ids index components and are passed to backup.toggle, so they have to be keys of that
  // object; the const assertion keeps them narrow enough for the type check. Sequences aren't
  // listed here because their box is drawn apart, for the SQL format alone.
  const parts = [
    {
      id: "schema",
      label: `Include Complete Schema DDL & RLS Policies (${migrations})`,
    },
    {
      id: "auth",
      label: "Include Auth Accounts, Encrypted Password Hashes & Storage Buckets",
    },
    { id: "tables", label: `Include All Multi-Tenant & Platform Table Records (${tables})` },
  ] as const;
  // Names the chosen source on the start button, which need not be the environment the console
  // itself is connected to.
  const env = source.env.toUpperCase();

  // The progress panel stays after a run has ended as long as percent is above 0, so its last
  // figures and log can still be read. The download link depends on ready alone. Starting needs
  // three things: no run under way, the access check finished, and the source unlocked. Close
  // calls the wizard's onClose directly; being disabled during a run, it needs no further guard.
  // Hiding the sequences box for JSON does not change components.sequences, so the tick is back
  // when SQL is chosen again.
  return (
    <>
      <div className="grid grid-cols-1 gap-3 sm:grid-cols-2">
        {FORMATS.map(({ id, title, text }) => (
          <button
            key={id}
            type="button"
            aria-pressed={id === format}
            disabled={isBusy}
            className={`card grid content-start gap-1 text-left ${id === format ? "border-2 border-(--primary-solid)" : "border-2 border-line"}`}
            onClick={() => backup.setFormat(id)}
          >
            <span className="font-semibold">{title}</span>
            <span className="text-muted text-sm">{text}</span>
          </button>
        ))}
      </div>
      <fieldset
        className="grid grid-cols-1 gap-1 rounded-2xl border border-line p-3"
        disabled={isBusy}
      >
        <legend className="px-1 font-semibold">Backup Scope & Contents</legend>
        {parts.map(({ id, label }) => (
          <label key={id} className="flex min-h-9 items-center gap-3 text-sm">
            <input
              type="checkbox"
              className="checkbox checkbox-primary"
              checked={components[id]}
              onChange={() => backup.toggle(id)}
            />
            <span>{label}</span>
          </label>
        ))}
        {format === "sql" && (
          <label className="flex min-h-9 items-center gap-3 text-sm">
            <input
              type="checkbox"
              className="checkbox checkbox-primary"
              checked={components.sequences}
              onChange={() => backup.toggle("sequences")}
            />
            <span>
              Include Identity & Serial Sequence Synchronization (<code>setval</code>)
            </span>
          </label>
        )}
      </fieldset>
      <p className="tone-warning rounded-xl p-3 text-sm">
        The file opens everything that is stored here, keys included: keep it like a password. Make
        it while nobody works: what is deleted meanwhile can still be in it.
      </p>
      {(isBusy || operation.percent > 0) && <OperationProgress operation={operation} />}
      {ready && (
        <section className="tone-success grid grid-cols-1 gap-2 rounded-2xl p-4">
          <p className="font-bold [overflow-wrap:anywhere]">
            ✓ Backup Ready: {ready.name} ({ready.size} MB)
          </p>
          <p className="text-sm">
            Your browser download has started automatically. Click the button if you want another
            copy.
          </p>
          <a className="btn btn-success justify-self-start" href={ready.link} download={ready.name}>
            ⬇️ Download {ready.size} MB File
          </a>
        </section>
      )}
      <div className="flex flex-wrap justify-end gap-2">
        <button type="button" className="btn btn-ghost" disabled={isBusy} onClick={onClose}>
          Close
        </button>
        <button
          type="button"
          className="btn btn-primary"
          disabled={isBusy || source.checking || !source.unlocked}
          onClick={backup.runBackupExport}
        >
          {isBusy ? "Creating Backup…" : `💾 Generate & Download ${env} Backup`}
        </button>
      </div>
    </>
  );
}
