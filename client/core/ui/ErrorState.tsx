/*
 * Shows an error of any shape as one sentence, worded by `describeRpcError`, and offers another
 * try only when the caller passes `onRetry`.
 */
import { describeRpcError } from "../toast";

type Props = { error: unknown; onRetry?: () => void };

/** In place of content that could not be read. */
export function ErrorState({ error, onRetry }: Props) {
  return (
    <div role="alert" className="card grid justify-items-center gap-4 py-8 text-center">
      <p className="max-w-96 font-semibold">{describeRpcError(error)}</p>
      {onRetry && (
        <button type="button" className="btn" onClick={onRetry}>
          Try again
        </button>
      )}
    </div>
  );
}
