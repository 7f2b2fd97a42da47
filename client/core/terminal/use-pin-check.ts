import { useState } from "react";

/** One check at a time, with the sentence of the last refusal. */
export function usePinCheck() {
  const [isChecking, setChecking] = useState(false);
  const [error, setError] = useState<string | null>(null);

  async function check(work: () => Promise<void>) {
    setChecking(true);
    setError(null);
    try {
      await work();
    } catch (refusal) {
      setError((refusal as Error).message);
    } finally {
      setChecking(false);
    }
  }
  return { isChecking, error, check };
}
