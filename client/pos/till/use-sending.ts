import { useState } from "react";
import { useStableActions } from "../../core/stable-actions";
import { runWithToast, showToast } from "../../core/toast";
import type { LineStore } from "../order/line-store";
import type { OrderLine } from "../order/lines";

const PATIENCE_MS = 15_000;

type Answer = { data: unknown; error: { message: string } | null };

export type Sending = {
  isBusy: boolean;
  /** An order has one action at a time: its buttons rest until this is done. */
  whileBusy: <T>(action: () => Promise<T>) => Promise<T>;
  /** Makes a call that brings these lines to the kitchen, once the server has everything typed. */
  send: (
    lines: readonly OrderLine[],
    call: (patience: AbortSignal) => PromiseLike<Answer>,
    success?: string,
  ) => Promise<boolean>;
};

type Props = { orderId: string | undefined; store: LineStore; refresh: () => void };

export function useSending({ orderId, store, refresh }: Props): Sending {
  const [isBusy, setIsBusy] = useState(false);

  async function whileBusy<T>(action: () => Promise<T>): Promise<T> {
    setIsBusy(true);
    try {
      return await action();
    } finally {
      setIsBusy(false);
    }
  }

  const actions = useStableActions({
    whileBusy,
    async send(
      lines: Parameters<Sending["send"]>[0],
      call: Parameters<Sending["send"]>[1],
      success?: string,
    ) {
      if (!orderId) return false;
      return whileBusy(async () => {
        const ids = lines.map(({ id }) => id);
        const outcome = await store.send(orderId, ids, async () => {
          const { ok } = await runWithToast(() => call(AbortSignal.timeout(PATIENCE_MS)), success);
          return ok;
        });
        if (outcome === "unsaved") {
          showToast("No connection. Nothing has gone to the kitchen; your items are kept.", "err");
        }
        refresh();
        return outcome === "sent";
      });
    },
  });
  return { isBusy, ...actions };
}
