import { useState } from "react";

/** One step of a form that waits for the server, and the sentence that says why it failed. */
export function useAttempt(fallback: string) {
  const [isBusy, setIsBusy] = useState(false);
  const [problem, setProblem] = useState("");
  return {
    isBusy,
    problem,
    async attempt(step: () => Promise<void>) {
      if (isBusy) return;
      setProblem("");
      setIsBusy(true);
      try {
        await step();
      } catch (error) {
        setProblem((error as Error).message || fallback);
      }
      setIsBusy(false);
    },
  };
}
