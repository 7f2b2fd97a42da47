/*
 * Turns the state of a save into a short message: nothing when idle, otherwise saving, saved or
 * failed. A failure is an alert, which screen readers announce at once, while progress uses
 * `output`, which is announced politely.
 */
import { Icon } from "../../core/ui/Icon";
import type { SaveState } from "./section-save";

/**
 * `error` is added after "Not saved" if there is one, and the Retry button appears only with
 * `onRetry`.
 */
type Props = { state: SaveState; error?: string | null; onRetry?: () => void };

export function SaveStateIndicator({ state, error, onRetry }: Props) {
  if (state === "idle") return null;
  if (state === "failed") {
    return (
      <p role="alert" className="flex flex-wrap items-center justify-end gap-1 text-danger text-sm">
        Not saved{error && `: ${error}`}
        {onRetry && (
          <button type="button" className="btn btn-ghost btn-sm" onClick={onRetry}>
            Retry
          </button>
        )}
      </p>
    );
  }
  return (
    <output
      className={`flex items-center gap-1 text-sm ${state === "saved" ? "text-success" : "text-muted"}`}
    >
      {state === "saved" ? (
        <>
          <Icon name="check" size={14} /> Saved
        </>
      ) : (
        <>
          <Icon name="refresh" size={14} className="motion-safe:animate-spin" /> Saving…
        </>
      )}
    </output>
  );
}
