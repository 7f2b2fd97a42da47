/*
 * Sends lines in three steps: a question about sold-out dishes, the store's own work on the order,
 * and the call that the caller supplied. The store gets that call as a function and runs it
 * itself, so it decides when, and whether, the kitchen hears of the lines. The busy flag covers
 * the second and third step, not the question.
 */
import { useState } from "react";
import { useRestaurant } from "../../core/session/app-context";
import { countsPortions } from "../../core/session/settings-sections";
import { useStableActions } from "../../core/stable-actions";
import { runWithToast, showToast } from "../../core/toast";
import { type MenuData, shortagesOf, useSoldOutQuestion } from "../../menu";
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

type Props = {
  orderId: string | undefined;
  menu: MenuData | undefined;
  store: LineStore;
  refresh: () => void;
};

export function useSending({ orderId, menu, store, refresh }: Props) {
  const [isBusy, setIsBusy] = useState(false);
  const restaurant = useRestaurant();
  const soldOut = useSoldOutQuestion();

  async function whileBusy<T>(action: () => Promise<T>): Promise<T> {
    setIsBusy(true);
    try {
      return await action();
    } finally {
      setIsBusy(false);
    }
  }

  /** The lines that shall go to the kitchen, without what sold out since they were entered. */
  async function withoutSoldOut(lines: readonly OrderLine[]) {
    const shortages = shortagesOf(
      lines,
      (dishId) => menu?.items.find(({ id }) => id === dishId),
      countsPortions(restaurant),
    );
    const choice = await soldOut.ask(shortages);
    // A falsy choice is handed on and stops the sending; another choice than "take off" sends the
    // lines unchanged.
    if (choice !== "take off") return choice && lines;
    // With 2 left, the line is changed to a quantity of 2 and stays; with 0 left, it is removed.
    for (const { line, left } of shortages) {
      if (left > 0) store.change(line, { qty: left });
      else store.remove(line);
    }
    const gone = shortages.filter(({ left }) => left === 0).map(({ line }) => line);
    return lines.filter((line) => !gone.includes(line));
  }

  const actions = useStableActions({
    whileBusy,
    async send(
      lines: Parameters<Sending["send"]>[0],
      call: Parameters<Sending["send"]>[1],
      success?: string,
    ) {
      // An empty array is truthy, so this stops for a missing order or a declined question, not
      // when everything was taken off.
      const wanted = orderId && (await withoutSoldOut(lines));
      if (!wanted) return false;
      return whileBusy(async () => {
        // All lines were taken off: there is nothing to call the kitchen for, but the removals
        // must still reach the server.
        if (wanted.length === 0 && lines.length > 0) return store.save(orderId);
        const ids = wanted.map(({ id }) => id);
        const outcome = await store.send(orderId, ids, async () => {
          // The signal is made inside the callback, so time the store spends beforehand doesn't
          // count against the 15 seconds.
          const { ok } = await runWithToast(() => call(AbortSignal.timeout(PATIENCE_MS)), success);
          return ok;
        });
        if (outcome === "unsaved") {
          showToast("No connection. Nothing has gone to the kitchen; your items are kept.", "err");
        }
        // Runs after failures too: a call given up after 15 seconds may still have done its work
        // on the server.
        refresh();
        return outcome === "sent";
      });
    },
  });
  return { isBusy, soldOutDialog: soldOut.dialog, ...(actions satisfies Partial<Sending>) };
}
