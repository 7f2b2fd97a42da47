import { useState } from "react";
import { useRecordsChanged } from "../core/records/changes";
import type { KeptTable } from "../core/records/kept";
import { showToast } from "../core/toast";

type Answer = { error: { message: string } | null };
type After = {
  stale?: readonly KeptTable[];
  success?: string;
  /** Refusals that the caller answers itself. */
  isExpected?: (error: object) => boolean;
};

export type FloorWrites = ReturnType<typeof useFloorWrites>;

/** The floor's writes, one marked as running at a time; a refusal shows above the room in the server's words. */
export function useFloorWrites() {
  const changed = useRecordsChanged();
  const [busy, setBusy] = useState<string | null>(null);
  const [alert, setAlert] = useState<string | null>(null);

  async function write<A extends Answer>(
    marker: string,
    call: () => PromiseLike<A>,
    { stale = [], success, isExpected }: After = {},
  ): Promise<A> {
    setBusy(marker);
    const answer = await call();
    setBusy(null);
    if (answer.error && isExpected?.(answer.error)) return answer;
    if (answer.error) {
      setAlert(answer.error.message || "Something went wrong. Please try again.");
      return answer;
    }
    if (success) showToast(success);
    changed(...stale);
    return answer;
  }
  return { busy, setBusy, alert, setAlert, write };
}
