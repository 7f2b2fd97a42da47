import { utcText } from "./diagnostics";
import { usePlatformDbDiagnostics } from "./queries";

/** Stands where an operator looks first, until a copy succeeds again. */
export function SnapshotAlert() {
  const failed = usePlatformDbDiagnostics().data?.failed_snapshot;
  if (!failed) return null;
  return (
    <p role="alert" className="tone-danger rounded-xl p-3">
      <strong>The automatic backup failed.</strong> {utcText(failed.created_at, 16)} UTC:{" "}
      {failed.reason}
    </p>
  );
}
