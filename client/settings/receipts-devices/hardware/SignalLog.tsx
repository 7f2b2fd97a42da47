/*
 * Lists the results its parent hands it and keeps no state of its own. The clear button only calls
 * back, so the parent has to empty the list, and with no entries a hint takes the place of both
 * list and button.
 */
import type { HardwareActionResult } from "./actions";

/**
 * Entries must arrive newest first, since nothing is sorted here and the keys count from the end.
 * Three entries have the keys 3, 2, 1; a new one in front gets 4 and the others keep theirs.
 * Dropping old entries at the tail would shift the keys.
 */
type Props = { entries: readonly HardwareActionResult[]; onClear: () => void };

/** What the devices answered, the latest first. */
export function SignalLog({ entries, onClear }: Props) {
  return (
    <section className="grid gap-2 rounded-xl bg-sunk p-4 text-sm">
      <header className="flex min-h-9 items-center gap-3">
        <h4 className="min-w-0 flex-1 font-bold">Live Hardware Socket & Protocol Signal Log</h4>
        {entries.length > 0 && (
          <button type="button" className="btn btn-ghost btn-sm" onClick={onClear}>
            Clear Logs
          </button>
        )}
      </header>
      {entries.length === 0 ? (
        <p className="text-muted">
          Ready to exchange signals. Press a test button on one of the paired devices above.
        </p>
      ) : (
        <ol className="grid max-h-80 gap-3 overflow-y-auto">
          {entries.map((entry, index) => (
            <li
              // biome-ignore lint/suspicious/noArrayIndexKey: two answers may be alike in everything
              key={entries.length - index}
              className="min-w-0 border-line border-t pt-2"
            >
              <p className="text-muted">
                [{entry.timestamp}] — {entry.deviceName}
              </p>
              <p className="font-semibold">{entry.action}</p>
              <p className={entry.success ? "" : "text-danger"}>{entry.responseMessage}</p>
              <p className="truncate font-mono text-muted text-xs">
                Payload: {entry.payloadPreview.replaceAll("\n", " ")}
              </p>
            </li>
          ))}
        </ol>
      )}
    </section>
  );
}
