import { useState } from "react";
import { notify } from "../../core/toast";

type Answer = { error: { message: string } | null };

/** Throws what the server refused, so that the steps after it don't happen. */
export async function done<Result extends Answer>(write: PromiseLike<Result>) {
  const result = await write;
  if (result.error) throw new Error(result.error.message);
  return result as Exclude<Result, { data: null }>;
}

/** One write at a time: says how it went, and shows the new state. Answers whether it succeeded. */
export function useWrite(onRefresh: () => Promise<void>) {
  const [isBusy, setIsBusy] = useState(false);
  async function write(act: () => Promise<string>, failure: string) {
    setIsBusy(true);
    try {
      notify(await act());
      await onRefresh();
      return true;
    } catch (problem) {
      notify((problem as Error).message || failure, "err");
      return false;
    } finally {
      setIsBusy(false);
    }
  }
  return { isBusy, write };
}
