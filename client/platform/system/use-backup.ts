/*
 * Drives a database export in the browser. The chosen format and components go to `writeBackup`,
 * whose text is collected in pieces, joined into one file and downloaded through an object URL.
 * `operation` runs the work and holds its progress, while this hook keeps the choices, the link
 * and whether the run came to its end. `ready` offers the link only after that end.
 */
import { useEffect, useState } from "react";
import {
  type BackupComponents,
  type BackupFormat,
  backupFileName,
  writeBackup,
} from "../../../database/backup";
import { APP_ENV, getEnvUrl } from "../../core/backend/environments";
import { showToast } from "../../core/toast";
import { callOn, fetchMigrationsBundle } from "./queries";
import type { Operation } from "./use-operation";
import type { Source } from "./use-source";

type Options = { source: Source; operation: Operation; onCompleted?: () => void };
type Download = { link: string; name: string; size: string };

const EVERYTHING: BackupComponents = { schema: true, auth: true, tables: true, sequences: true };
const TYPES = {
  sql: "application/sql;charset=utf-8",
  json: "application/json;charset=utf-8",
};

/**
 * The anchor need not be in the document: its click alone starts the download under the given
 * name.
 */
function startDownload({ link, name }: Download) {
  const anchor = document.createElement("a");
  anchor.href = link;
  anchor.download = name;
  anchor.click();
}

/** The backup to a file, with what it shall hold. */
export function useBackup({ source, operation, onCompleted }: Options) {
  const [format, setFormat] = useState<BackupFormat>("sql");
  const [components, setComponents] = useState(EVERYTHING);
  const [download, setDownload] = useState<Download | null>(null);
  const [done, setDone] = useState(false);

  // A link holds the whole file in memory until it is given up.
  useEffect(() => {
    if (download) return () => URL.revokeObjectURL(download.link);
  }, [download]);

  function runBackupExport() {
    const { env } = source;
    // `sequences` is left out of this test, so choosing it alone is refused as well.
    if (!components.schema && !components.auth && !components.tables) {
      return showToast("Select at least one backup component to export", "err");
    }
    setDone(false);
    // Dropping the old link lets the effect's cleanup revoke it, so the earlier file can be freed.
    setDownload(null);
    return operation.start({
      name: "Backup",
      stopText: "Backup cancelled by administrator.",
      unknownFailure: "Backup failed",
      begin: {
        percent: 2,
        phase: "Initializing Backup Manifest",
        detail: `Connecting to ${env.toUpperCase()} PostgreSQL cluster…`,
      },
      async run({ report, checkStop }) {
        // Text of a finished piece leaves the page's own memory.
        const pieces: Blob[] = [];
        await writeBackup({
          environment: env,
          url: getEnvUrl(env),
          format,
          components,
          call: callOn(env),
          loadMigrations: fetchMigrationsBundle,
          write: (text) => pieces.push(new Blob([text])),
          report,
          checkStop,
        });
        report({ percent: 99, detail: "Packaging downloadable backup file…" });
        const file = new Blob(pieces, { type: TYPES[format] });
        // Bytes to binary megabytes with two decimals: 5,242,880 gives `5.00`.
        const size = (file.size / 1_048_576).toFixed(2);
        const name = backupFileName(env, format);
        const made = { link: URL.createObjectURL(file), name, size };
        setDownload(made);
        startDownload(made);
        // Only the environment that the app itself runs in gets this call. Its failure is
        // swallowed, as the file is already downloaded and the run should not count as failed.
        if (env === APP_ENV) {
          const action = { p_action: "verify_checkpoint" };
          await callOn(env)("run_platform_database_maintenance", action).catch(() => undefined);
        }
        report({
          percent: 100,
          phase: "Backup Complete & Downloaded",
          detail: `${name} (${size} MB) downloaded successfully.`,
          log: `🎉 Backup archive ${name} (${size} MB) generated and downloaded!`,
        });
        // Set last, so a run that throws or is stopped earlier leaves `ready` at null.
        setDone(true);
        showToast(`✓ Database backup downloaded (${size} MB)`);
        onCompleted?.();
      },
    });
  }

  return {
    format,
    setFormat,
    components,
    toggle: (name: keyof BackupComponents) =>
      setComponents((old) => ({ ...old, [name]: !old[name] })),
    ready: done ? download : null,
    // Hides the finished download only; its link lives on until the next run or until the
    // component unmounts.
    reset: () => setDone(false),
    runBackupExport,
  };
}
export type Backup = ReturnType<typeof useBackup>;
