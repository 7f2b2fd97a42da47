/*
 * Hosts the dialog for backing up a database or transferring it to another server. It creates the
 * source, the operation and the two jobs once, above both views, and passes them down, so
 * switching the view loses none of their state. Both jobs report through the same operation, whose
 * running flag locks the mode buttons, the source buttons and the closing of the dialog. A source
 * that isn't unlocked brings up a sign-in form between the source buttons and the chosen view.
 */
import { useState } from "react";
import { APP_ENV, type BackendEnvironment, getEnvUrl } from "../../core/backend/environments";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { BackupMode } from "./BackupMode";
import type { WizardMode } from "./SystemSettingsTab";
import { TransferMode } from "./TransferMode";
import { useBackup } from "./use-backup";
import { useOperation } from "./use-operation";
import { type Source, useSource } from "./use-source";
import { useTransfer } from "./use-transfer";

/**
 * The caller owns open; the wizard can only ask to be closed, through onClose.
 */
type Props = {
  open: boolean;
  /**
   * Taken up at each opening, and also if it changes while the dialog is open.
   */
  initialMode?: WizardMode;
  onClose: () => void;
  /**
   * Handed to both jobs; the wizard itself doesn't call it.
   */
  onCompleted?: () => void;
};

/**
 * The ids are the values setMode takes; "backup" picks BackupMode below and the other one
 * TransferMode.
 */
const MODES = [
  { id: "backup", label: "💾 1. Backup & Download File" },
  { id: "transfer", label: "🚀 2. Transfer DB to New Server" },
] as const;

/**
 * The tone colours the button of the chosen source only; the other one stays btn-secondary.
 */
const SOURCES: { env: BackendEnvironment; label: string; tone: string }[] = [
  { env: "live", label: "🟢 LIVE Database", tone: "tone-success-solid" },
  { env: "demo", label: "🧪 DEMO Database", tone: "tone-loyalty-solid" },
];

/** Writes a whole database to a file, or copies it to a new server. */
export function DatabaseBackupWizard({
  open,
  initialMode = "backup",
  onClose,
  onCompleted,
}: Props) {
  const [mode, setMode] = useState<WizardMode>(initialMode);
  // Gets open as well, so the hook can tell a shown dialog from a closed one.
  const source = useSource(open);
  // Shared by both jobs, so there is one progress, one log and one error for the dialog. It has to
  // be created before them, as each takes it as an argument.
  const operation = useOperation();
  const backup = useBackup({ source, operation, onCompleted });
  const transfer = useTransfer({ source, operation, onCompleted });
  const isBusy = operation.running;

  // Each opening begins anew; what was typed stays.
  const opening = open ? initialMode : null;
  // The opening that was last dealt with, null for closed. State is set during rendering here,
  // which React answers by rendering again at once; storing the new value first makes the two
  // equal and ends the loop. Opening with "transfer" goes from null to "transfer" and resets
  // everything once. Closing goes back to null and resets nothing, but makes the next opening
  // count as new.
  const [opened, setOpened] = useState<WizardMode | null>(null);
  if (opening !== opened) {
    setOpened(opening);
    if (opening) {
      setMode(opening);
      // Starts from the environment the console is connected to, whichever source was chosen last
      // time.
      source.setEnv(APP_ENV);
      operation.reset();
      backup.reset();
      transfer.reset();
    }
  }

  // For the dialog's own ways of closing. During a run it refuses and says why, so the progress
  // and the Stop button stay in view.
  function close() {
    if (isBusy) {
      showToast("Stop the active operation first before closing the wizard.", "err");
    } else onClose();
  }
  // Changing the source also resets the transfer, which reads from it. The flag says whether the
  // transfer view is the one showing; the reset at opening passes none.
  function choose(env: BackendEnvironment) {
    source.setEnv(env);
    transfer.reset(mode === "transfer");
  }

  return (
    <Modal
      open={open}
      onClose={close}
      staysOpen={isBusy}
      wide
      title="🧙‍♂️ Database Backup & New-Server Migration Wizard"
    >
      <div className="grid grid-cols-1 gap-4">
        <div className="grid grid-cols-1 gap-2 sm:grid-cols-2">
          {MODES.map(({ id, label }) => (
            <button
              key={id}
              type="button"
              aria-pressed={id === mode}
              className={`btn ${id === mode ? "btn-primary" : "btn-secondary"}`}
              disabled={isBusy}
              onClick={() => {
                setMode(id);
                // The error belongs to the shared operation, so without this a failed backup would
                // still show its message in the transfer view.
                operation.clearError();
              }}
            >
              {label}
            </button>
          ))}
        </div>
        <section className="grid grid-cols-1 gap-3 rounded-2xl bg-sunk p-3">
          <p className="font-semibold">
            {mode === "backup"
              ? "Select Source Database to Back Up:"
              : "Select Source Database to Transfer From:"}
          </p>
          <div className="grid grid-cols-2 gap-2">
            {SOURCES.map(({ env, label, tone }) => (
              <button
                key={env}
                type="button"
                aria-pressed={env === source.env}
                className={`btn ${env === source.env ? tone : "btn-secondary"}`}
                disabled={isBusy}
                onClick={() => choose(env)}
              >
                {label}
              </button>
            ))}
          </div>
          <p className="truncate text-sm">
            {"Source Endpoint: "}
            <code translate="no">{getEnvUrl(source.env)}</code>
          </p>
          {!source.checking && !source.unlocked && <UnlockForm source={source} />}
        </section>
        {mode === "backup" ? (
          <BackupMode backup={backup} source={source} operation={operation} onClose={onClose} />
        ) : (
          <TransferMode
            transfer={transfer}
            source={source}
            operation={operation}
            onClose={onClose}
          />
        )}
      </div>
    </Modal>
  );
}

/**
 * Shown once the access check has ended without the source being unlocked. Submitting passes both
 * fields to source.unlockSourceEnvironment, and a refusal comes back through source.error. When
 * the source is unlocked or being checked, the form is removed from the page.
 */
function UnlockForm({ source }: { source: Source }) {
  // Login and password are local to the form, so they are gone as soon as it is removed.
  const [login, setLogin] = useState("");
  const [password, setPassword] = useState("");
  // Names the server to sign in to, which can differ from the one the console uses, shown by
  // APP_ENV in the text.
  const env = source.env.toUpperCase();
  return (
    <form
      className="tone-warning grid grid-cols-1 gap-3 rounded-xl p-3"
      onSubmit={submits(() => source.unlockSourceEnvironment(login, password))}
    >
      <h3 className="font-bold">🔑 Authenticate Platform Admin on {env} Server</h3>
      <p className="text-sm">
        Your active console tab is connected to {APP_ENV.toUpperCase()}. Sign in once to {env} as
        Platform Admin to read its full backup stream:
      </p>
      <div className="grid grid-cols-1 gap-2 sm:grid-cols-[1fr_1fr_auto]">
        <input
          className="input"
          required
          autoComplete="username"
          aria-label="Platform Admin email / username"
          placeholder="Platform Admin email / username"
          value={login}
          onChange={({ target }) => setLogin(target.value)}
        />
        <input
          className="input"
          type="password"
          required
          autoComplete="current-password"
          aria-label="Password"
          placeholder="Password"
          value={password}
          onChange={({ target }) => setPassword(target.value)}
        />
        <button type="submit" className="btn btn-primary">
          Unlock {env} DB
        </button>
      </div>
      {source.error && (
        <p role="alert" className="font-semibold text-danger text-sm">
          {source.error}
        </p>
      )}
    </form>
  );
}
